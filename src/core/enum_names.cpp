/*
 * Builds the tables that turn enumeration members into text and back. Long enumerations bring a
 * list from their .inc file through MEMBER; short ones have their names read out of the compiler's
 * own description of each value. ENUM_NAMES then defines TableOf for the type and instantiates the
 * lookups that other files link to. Each table is built at its first use and only read afterwards.
 * ShortEnum tries -5 to 100, so a member beyond that range needs a list.
 */
#include "core/enum_table.h"

#include "core/ids/active_entity_type.h"
#include "core/ids/ally_favorability.h"
#include "core/ids/artifact_id.h"
#include "core/ids/bullet_vfx_type.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/combat_tile_type.h"
#include "core/ids/consumable_id.h"
#include "core/ids/currency_type.h"
#include "core/ids/dice_type.h"
#include "core/ids/effect_id.h"
#include "core/ids/ending_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/one_shot_vfx_type.h"
#include "core/ids/rarity.h"
#include "core/ids/record_type.h"
#include "core/ids/scene_type.h"
#include "core/ids/seed_type.h"
#include "core/ids/skill_id.h"
#include "core/ids/stream_vfx_type.h"
#include "core/ids/tile_type.h"

#include <algorithm>

EnumTable::EnumTable(std::span<const Member> list) : members(list.begin(), list.end())
{
	// Name() searches by halves and MembersOf() promises ascending order, so both rest on this
	// sort.
	std::ranges::sort(members, {}, &Member::value);
	for(const Member &member : members)
		byName.emplace(member.name, member.value);
}

std::string_view EnumTable::Name(int value) const
{
	// Finds the first member that is not smaller, which need not be equal: among 1, 3, 5 a search
	// for 4 lands on 5. Hence the second test below.
	const auto found = std::ranges::lower_bound(members, value, {}, &Member::value);
	return found == members.end() || found->value != value ? "" : found->name;
}

std::optional<int> EnumTable::Parse(std::string_view name) const
{
	const auto found = byName.find(name);
	return found == byName.end() ? std::nullopt : std::optional(found->second);
}

std::vector<EnumTable::Member> EnumTable::FromCompiler(std::span<const std::string_view> names, int first)
{
	std::vector<Member> list;
	for(std::string_view name : names) {
		// The 8 is the length of "value = ". What follows runs to a semicolon or a closing
		// bracket, whichever comes first.
		name.remove_prefix(name.find("value = ") + 8);
		name = name.substr(0, name.find_first_of(";]"));
		// A bracket in front marks a number without a member, which is left out. Otherwise the
		// part after the last colon stays: "Rarity::X" gives "X", and a name without a colon stays
		// whole.
		if(!name.starts_with('('))
			list.push_back({first, name.substr(name.rfind(':') + 1)});
		// Counts the skipped places too, or later names would get wrong numbers. Starting from -5,
		// the sixth text belongs to 0.
		++first;
	}
	return list;
}

// Turns each entry of an .inc file into one row of the array around the include, with #name making
// the text.
#define MEMBER(name, value) {value, #name},
static constexpr EnumTable::Member actions[] = {
#include "core/ids/active_entity_type.inc"
};
ENUM_NAMES(ActiveEntityType, actions)

static constexpr EnumTable::Member artifacts[] = {
#include "core/ids/artifact_id.inc"
};
ENUM_NAMES(ArtifactID, artifacts)

static constexpr EnumTable::Member characters[] = {
#include "core/ids/character_id.inc"
};
ENUM_NAMES(CharacterID, characters)

static constexpr EnumTable::Member consumables[] = {
#include "core/ids/consumable_id.inc"
};
ENUM_NAMES(ConsumableID, consumables)

static constexpr EnumTable::Member effects[] = {
#include "core/ids/effect_id.inc"
};
ENUM_NAMES(EffectID, effects)

static constexpr EnumTable::Member oaths[] = {
#include "core/ids/magna_carta_id.inc"
};
ENUM_NAMES(MagnaCartaID, oaths)

static constexpr EnumTable::Member oneShots[] = {
#include "core/ids/one_shot_vfx_type.inc"
};
ENUM_NAMES(OneShotVfxType, oneShots)

static constexpr EnumTable::Member seeds[] = {
#include "core/ids/seed_type.inc"
};
ENUM_NAMES(SeedType, seeds)

static constexpr EnumTable::Member skills[] = {
#include "core/ids/skill_id.inc"
};
ENUM_NAMES(SkillID, skills)

ENUM_NAMES(AllyFavorability, ShortEnum<AllyFavorability>())
ENUM_NAMES(BulletVfxType, ShortEnum<BulletVfxType>())
ENUM_NAMES(CampaignMode, ShortEnum<CampaignMode>())
ENUM_NAMES(CombatTileType, ShortEnum<CombatTileType>())
ENUM_NAMES(CurrencyType, ShortEnum<CurrencyType>())
ENUM_NAMES(DiceType, ShortEnum<DiceType>())
ENUM_NAMES(EndingType, ShortEnum<EndingType>())
ENUM_NAMES(Rarity, ShortEnum<Rarity>())
ENUM_NAMES(RecordType, ShortEnum<RecordType>())
ENUM_NAMES(SceneType, ShortEnum<SceneType>())
ENUM_NAMES(StreamVfxType, ShortEnum<StreamVfxType>())
ENUM_NAMES(TileType, ShortEnum<TileType>())
