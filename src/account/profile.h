// What the player shows to others: icon, frame and its effect, and the look of each hero and companion.
#pragma once

#include "account/user_data.h"

#include <span>
#include <string_view>

enum class CharacterID : int;

// A look of a hero's class or of a family of companions, "SKIN_0301": the number 1 of class 3.
struct Data_Skin : Shared<Data_Skin> {
	explicit Data_Skin(std::string_view key);
	static Ref<Data_Skin> GetDefaultSkin(CharacterID id);
	static std::span<const CharacterID> CompanionFamilies(); // each by its first member, in the order of their numbers
	static int AllyIdToSkinIndex(CharacterID id); // where the family's numbers begin; 0 for those without looks

	std::string Key() const;
	bool IsPortraitSkin() const { return id < 10000; } // of a hero

	int id;
	CharacterID characterID; // the class, or the first of the family
	int uniqueNum;           // 99 is the default look, which everybody has
};

namespace Global_UserData {

struct 프로필 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);

	// "ICON_0007". The backend is told first; then the choice is recorded here.
	static inline std::string iconKey = "ICON_9999", frameKey = "FRAME_9999", frameEffectKey = "FRAMEEFFECT_9999";

	static void SetSkin(Ref<Data_Skin> skin);
	static Ref<Data_Skin> GetCurrentSkin(CharacterID id);
	static bool isNowWearing(const Data_Skin &skin);
	static CharacterID GetAllyBaseID(CharacterID id); // the one whose look the whole family wears
};

}
