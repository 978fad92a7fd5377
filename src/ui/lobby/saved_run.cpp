/*
 * Reads a few values of the saved run and puts them into words for the lobby. Read gathers them
 * through Value, which takes one number out of a comma-separated entry, and returns nothing if
 * there is no run to speak of. Describe and FloorAndMode then build the text from the result
 * alone, without touching the save again.
 */
#include "ui/lobby/saved_run.h"

#include "core/constants.h"
#include "core/format.h"
#include "core/ids/character_id.h"
#include "core/run_save.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "engine/parse.h"

#include <algorithm>

using KeyExtension::GetText;
using Save = Global_CampaignSaveLoadHelper;

// The number at a place in an entry: from "3,5", index 1 gives 5. A missing entry, a list that is
// too short and a word that is no number all give nothing.
static std::optional<int> Value(SaveDataKey key, std::size_t index)
{
	const std::optional<std::string> text = Save::Load(key);
	if(!text)
		return std::nullopt;
	// The words are views into text, which therefore has to stay alive until the number is parsed.
	const std::vector<std::string_view> values = Split(*text, ',');
	return index < values.size() ? engine::ParseNumber<int>(values[index]) : std::nullopt;
}

std::optional<SavedRun> SavedRun::Read()
{
	// The mode is the one value without a fallback, since nothing sensible can be said about a run
	// whose mode is unknown.
	const std::optional<int> mode = Value(SaveDataKey::캠페인모드, 0);
	if(!Save::IsFlag(SaveFlagKey::is진행중캠페인존재) || !mode || *mode == static_cast<int>(CampaignMode::튜토리얼))
		return std::nullopt;
	// The values follow the order of the members in SavedRun, so a change there must be made here
	// too. What can't be read becomes floor 1 or otherwise 0, and the level is capped at
	// ADVERSITY_MAX.
	return SavedRun{Save::CheckSaveVersion(),
	                static_cast<CampaignMode>(*mode),
	                static_cast<CharacterID>(Value(SaveDataKey::플레이어, 0).value_or(0)),
	                Value(SaveDataKey::월드, 0).value_or(1),
	                std::min(Value(SaveDataKey::시련, 0).value_or(0), CONST::ADVERSITY_MAX),
	                Value(SaveDataKey::누적상태, 9).value_or(0)};
}

int SavedRun::RemainingLoads() const { return CONST::MAX_LOAD_COUNT - loads; }

std::string FloorAndMode(int floor, CampaignMode mode, int level)
{
	// The level matters for 시련의탑 only, where it picks the name.
	const std::string modeName = mode == CampaignMode::랭크게임         ? GetText("UI_TITLE_MODE_RANKGAMESHORT")
	                             : mode == CampaignMode::라스트리대헌장 ? GetText("UI_TITLE_MODE_MAGNACARTASHORT")
	                             : mode == CampaignMode::시련의탑       ? GetText(Format("ADVERSITY_{0}_NAME", level))
	                                                                    : "";
	// Floors from 8 on have a text of their own, such as UI_FLOOR_8; floor 4 is the number with
	// the postfix.
	const std::string floorName =
	    floor >= 8 ? GetText(Format("UI_FLOOR_{0}", floor)) : std::to_string(floor) + GetText("UI_FLOOR_POSTFIX");
	return Format("{0}({1})", floorName, modeName);
}

std::string SavedRun::Describe() const
{
	// For a run from an older game the other values are not mentioned at all.
	if(!isCurrent)
		return GetText("UI_TITLE_ENTER_OLDDATA");
	return Format("{0} {1}", FloorAndMode(floor, mode, level), EnumExtension::DataSheetName(hero));
}
