// Where the pictures and templates of things lie under assets/.
// Pictures are given by their path, "" where there is none. Objects are made from their template and stand below the
// parent, or at the top of the scene; callers take the component that they need with Get.
#pragma once

#include "core/enum_names.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/currency_type.h"
#include "core/ids/tile_type.h"
#include "engine/geometry.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {
class Object;
}

enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class EffectID : int;
enum class SkillID : int;

struct Global_ResourceLoader {
	using Object = engine::Object;

	// --- pictures
	static std::string LoadIcon(EffectID id);
	static std::string LoadIcon(SkillID id);
	static std::string LoadIcon(ArtifactID id);
	static std::string LoadIcon(ConsumableID id);
	static std::string LoadIcon(CurrencyType type, bool nativeSize);
	static std::string LoadIcon(TileType type);
	static std::string LoadIcon(AllyFavorability favorability);
	static std::string LoadIcon_Shop(std::string_view itemKey);
	static std::string LoadIcon_Skin(std::string_view skinKey);
	static std::string LoadIcon_ProfileIcon(std::string_view profileKey); // "ICON_3", "FRAME_3", "FRAMEEFFECT_3"
	static std::string LoadIcon_InventoryItem(std::string_view itemKey);
	static std::string LoadIcon_RewardGold() { return "Sprite/GOLD"; }
	static std::string LoadIcon_RewardSkillPoint() { return "Sprite/SP"; }
	static std::string LoadIcon_RewardEXP() { return "Sprite/EXP"; }
	static std::string LoadIcon_RewardHP() { return "Sprite/HP"; }
	static std::string LoadIcon_RankReward() { return "Sprite/RankReward"; }
	static std::string LoadIcon_Attendance(std::string_view item);
	static std::string LoadIcon_Badge(CharacterID id);
	// The face of a figure: as it always looks, or in that colour and those clothes ("Mushroam/1").
	static std::string LoadCharacterIcon(CharacterID id, std::string_view look = {}, bool isFoe = false);
	static std::string LoadAchievementIcon(int grade);
	static std::string LoadDice(int value);
	static std::string LoadRandomEventCutScene(int eventID);

	// --- characters
	// The skin that a character wears, as the account has it.
	static int (*currentSkin)(CharacterID);
	// The character's name, and the number of the skin unless it is the default one.
	static std::string SkinName(CharacterID id, std::optional<int> skin = {});
	static Object &LoadWorldCharacterGraphic(CharacterID id);
	// The usual figure for those without a template of their own.
	static Object &LoadCharacterGraphic(CharacterID id, Object *parent, std::optional<int> skin = {});
	static Object *LoadCharacterPortraitObject(CharacterID id, Object *parent, std::optional<int> skin = {});
	static Object &LoadSylph(Object *parent);

	// --- places and screens
	static Object &LoadFloorMap(int floor, int variation);
	static int FloorMapVariationCount(int floor);
	static Object &LoadCombatHUD(Object *parent);
	static Object &LoadArtifactUI(ArtifactID id, Object *parent);
	static Object &LoadAllySkillTreeGrid(Object *parent); // for the skills of any companion
	static Object &LoadDefaultSkillTreeGrid(CharacterID id, Object *parent);
	static Object &LoadSkillTreeGrid(CharacterID id, Object *parent);

private:
	static Object &Load(std::string_view folder, std::string_view name, Object *parent);
};
