/*
 * Draws the events of a run from the rows that the current floor allows, and turns a row into a
 * story, a fight or nothing at all. Arriving on a floor fills _possibleList with its rows less
 * those in _exceptList, and a draw moves its row from the one list to the other. Only _exceptList
 * is saved, as the other is worked out again from the floor.
 */
#include "run/random_event_generator.h"

#include "campaign/saved_text.h"
#include "campaign/world.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "engine/log.h"
#include "run/condition_keys.h"
#include "run/random_event.h"
#include "run/trigger_keys.h"

#include <algorithm>

using Generator = Global_RandomEventGenerator;

Generator::Events Generator::_exceptList, Generator::_possibleList;

void Generator::OnArriveFloor(int floor)
{
	const auto events = Global_DataSheetLoader::Instance().GetRandomEventTable(floor);
	_possibleList.assign(events.begin(), events.end());
	std::erase_if(_possibleList, [](const auto *event) { return std::ranges::count(_exceptList, event) > 0; });
}

bool Generator::IsRandomEventReady(int id)
{
	return std::ranges::any_of(_possibleList, [id](const auto *event) { return event->index == id; });
}

// --- drawing

using Row = RandomEventTableData;

// The row tells nothing, but chooses for itself what happens.
static Ref<Data_RandomEvent> PlayItself(const Row &row)
{
	// Only conditions beginning with WEIGHT carry a weight; other buttons count 0. When nothing is
	// drawn the last button is taken, so btn must not be empty.
	const Row::Button *drawn =
	    Global_Random::GetRandom(SeedType::랜덤이벤트가중치)->PickByWeight(row.btn, [](const Row::Button &button) {
		    return button.condition.starts_with("WEIGHT") ? Key::ExtractIndex(button.condition) : 0;
	    });
	const Row::Button &chosen = drawn ? *drawn : row.btn.back();

	RunTriggers(chosen.triggers);
	const std::string &next = chosen.next;
	// Null tells the caller that it is over; the triggers above have run all the same.
	if(next == "EXIT" || NullKeyExtension::IsNullKey(next))
		return nullptr;
	const int number = Key::ExtractIndex(next);
	return next.starts_with("BATTLESET") ? new Data_RandomEvent(number) : Generator::GetNewRandomEvent(number);
}

static Ref<Data_RandomEvent> Generate(const Row &row)
{
	return row.isautochoice ? PlayItself(row) : new Data_RandomEvent(row);
}

Ref<Data_RandomEvent> Generator::GetNewRandomEvent()
{
	Events candidates, forced;
	// One row with weight -1 is enough to shut out the weighted ones; among several such rows
	// weights play no part.
	for(const Row *row : _possibleList)
		if(std::ranges::all_of(row->appearconditions, DirectCheckConditionAsKey))
			(row->appearweight == -1 ? forced : candidates).push_back(row);
	Global_Random::RandomClass &random = *Global_Random::GetRandom(SeedType::랜덤이벤트생성);
	const Row *const *drawn =
	    forced.empty() ? random.PickByWeight(candidates, &Row::appearweight) : &random.Pick(forced);
	// Fetching by number goes past _exceptList, so the default events can come again.
	if(!drawn)
		return GetNewRandomEvent(Global_CampaignData::월드::CurrentFloor() == CONST::FLOOR_MAX
		                             ? CONST::DEFAULT_RANDOMEVENT_END
		                             : CONST::DEFAULT_RANDOMEVENT);
	// Noted before Generate, which may run triggers and lead on to further events.
	_exceptList.push_back(*drawn);
	std::erase(_possibleList, *drawn);
	return Generate(**drawn);
}

Ref<Data_RandomEvent> Generator::GetNewRandomEvent(int eventID)
{
	if(const Row *row = Global_DataSheetLoader::Instance().GetRandomEventTableData(eventID))
		return Generate(*row);
	engine::LogError("there is no random event " + std::to_string(eventID));
	return nullptr;
}

// --- the run

void Generator::Reset() { _exceptList.clear(); }

std::string Generator::Serialize()
{
	return Join(_exceptList, ',', [](const auto *event) { return std::to_string(event->index); });
}

void Generator::Deserialize(int floor, std::string_view saved)
{
	for(const std::string_view number : SplitList(saved, ',')) {
		const auto *event = Global_DataSheetLoader::Instance().GetRandomEventTableData(ToInt(number));
		if(!event)
			throw TarselStringParseException("there is no such random event: " + std::string(number));
		_exceptList.push_back(event);
	}
	// Has to come last, since it filters by the _exceptList filled above.
	OnArriveFloor(floor);
}
