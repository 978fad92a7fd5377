/*
 * Knows what the player's characters and profile wear. A costume's number holds both its character
 * and its look, and the first part of the code translates between numbers and characters. The
 * second keeps the chosen costume under the first form of each companion, so that the later forms
 * share it. Loading fills the profile's three keys and the costumes through separate requests, and
 * a character without an entry wears the default.
 */
#include "account/profile.h"

#include "account/of_player.h"
#include "campaign/companion_lines.h"
#include "core/constants.h"
#include "core/ids/character_id.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "online/backend_helper.h"

#include <nlohmann/json.hpp>

#include <map>

using namespace Global_UserData;
using Wait = Ref<WaitForNetworkEvent>;

// --- looks

static constexpr CharacterID families[] = {CharacterID::Halfrin_SlowHand,
                                           CharacterID::Elf_Wanderer,
                                           CharacterID::Drokan_Servant,
                                           CharacterID::Zheral_Layman,
                                           CharacterID::Slave_Chaser,
                                           CharacterID::Feline_Private,
                                           CharacterID::Maid};
// The last two digits of a costume's number are the look. What stands before them is a character's
// ID, or from 10000 on the place of a companion family, counted from 1. Stored keys depend on
// these places, so a new family belongs at the end of the table.
constexpr int familyNumbers = 10000, classNumbers = 100;

std::span<const CharacterID> Data_Skin::CompanionFamilies() { return families; }

static CharacterID CharacterOf(int skin)
{
	// 305 has family 0 and gives character 3 with look 5. 20005 has family 2 and gives the second
	// entry, Elf_Wanderer, also with look 5. A family beyond the table gives the empty ID.
	const int family = skin / familyNumbers;
	if(family == 0)
		return static_cast<CharacterID>(skin / classNumbers);
	return family <= static_cast<int>(std::size(families)) ? families[family - 1] : CharacterID{};
}

// The character and the look are worked out from id, so id has to be declared before them in the
// class.
Data_Skin::Data_Skin(std::string_view key)
    : id(Key::ExtractIndex(key)), characterID(CharacterOf(id)), uniqueNum(id % classNumbers)
{
}

std::string Data_Skin::Key() const { return Key::Make("SKIN", id); }

int Data_Skin::AllyIdToSkinIndex(CharacterID id)
{
	// Later forms are traced back to the first, as only that one is in the table. A form of the
	// third family gives 30000; 0 means that it belongs to no family.
	const CharacterID first = 프로필::GetAllyBaseID(id);
	for(std::size_t i = 0; i < std::size(families); ++i)
		if(families[i] == first)
			return static_cast<int>(i + 1) * familyNumbers;
	return 0;
}

Ref<Data_Skin> Data_Skin::GetDefaultSkin(CharacterID id)
{
	const int number = static_cast<int>(id);
	const int first = number < 2000 ? number * classNumbers : AllyIdToSkinIndex(id);
	return new Data_Skin(Key::Make("SKIN", first + CONST::SKIN_DEFAULT_UNIQUENUM));
}

// --- what is worn

static std::map<CharacterID, Ref<Data_Skin>> skins;
static const OfPlayer profile(skins, 프로필::iconKey, 프로필::frameKey, 프로필::frameEffectKey);

// Pictures show what is worn.
static const bool isAsked = [] {
	// Set while the program's static values are made, so pictures can ask without anyone having to
	// call a setup first.
	Global_ResourceLoader::currentSkin = [](CharacterID id) { return 프로필::GetCurrentSkin(id)->uniqueNum; };
	return true;
}();

void 프로필::OnLoadUserData(Wait networkEvent)
{
	const auto load = [&networkEvent](const char *statistic, std::string &key, std::string_view prefix) {
		// The answer comes after load has returned. So the event is captured by value, while key
		// may be a reference, since it names a static member.
		const auto set = [event = SubEventOf(networkEvent), &key, prefix](bool isSuccess, int number) {
			TellWhen(event, isSuccess, [&] { key = Key::Make(prefix, number); });
		};
		Global_NetworkHelper::LoadStatistics(statistic, set, 9999);
	};
	load("P_Frame", frameKey, "FRAME");
	load("P_Icon", iconKey, "ICON");
	load("P_FrameEffect", frameEffectKey, "FRAMEEFFECT");

	// Until the costumes arrive, and if they never do, everyone wears the default.
	skins.clear();
	const auto read = [](const std::optional<std::string> &value) {
		const engine::Json worn = value && !value->empty() ? engine::ParseJson(*value) : engine::Json::object();
		// Whoever's costume can't be read any more wears the one of the first day.
		for(const auto &[character, skin] : worn.items())
			engine::Guarded([&] {
				const CharacterID whose = Key::GetID<CharacterID>(character);
				skins[whose] = new Data_Skin(skin.get<std::string>());
			});
	};
	Global_BackendHelper::LoadSingleUserData("P_Skin", read, SubEventOf(networkEvent));
}

// Changes only the copy kept here and uploads nothing. The costume must not be null, as its
// character is the key.
void 프로필::SetSkin(Ref<Data_Skin> skin) { skins[skin->characterID] = skin; }

Ref<Data_Skin> 프로필::GetCurrentSkin(CharacterID id)
{
	const auto worn = skins.find(GetAllyBaseID(id));
	// The default is made anew for each call and isn't entered into the map.
	return worn == skins.end() ? Data_Skin::GetDefaultSkin(id) : worn->second;
}

bool 프로필::isNowWearing(const Data_Skin &skin)
{
	const auto worn = skins.find(skin.characterID);
	// Compares the object, not the number: another Data_Skin with the same ID doesn't count as
	// worn, nor does a default that was never set.
	return worn != skins.end() && worn->second.get() == &skin;
}

CharacterID 프로필::GetAllyBaseID(CharacterID id) { return CompanionLine::At(id, 1); }
