#include "run/random_event_generator.h"

#include "campaign/saved_text.h"
#include "campaign/world.h"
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
#include <array>
#include <numeric>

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
	std::array<int, 5> weights{};
	for(std::size_t i = 0; i < weights.size(); ++i)
		if(row.btn[i].condition.starts_with("WEIGHT"))
			weights[i] = Key::ExtractIndex(row.btn[i].condition);
	int draw = Global_Random::GetRandom(SeedType::랜덤이벤트가중치)
	               ->Next(0, std::accumulate(weights.begin(), weights.end(), 0));
	std::size_t chosen = 0;
	while(chosen < weights.size() - 1 && (draw -= weights[chosen]) >= 0)
		++chosen;

	RunTriggers(row.btn[chosen].triggers);
	const std::string &next = row.btn[chosen].next;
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
	int total = 0;
	for(const Row *row : _possibleList)
		if(std::ranges::all_of(row->appearconditions, DirectCheckConditionAsKey)) {
			(row->appearweight == -1 ? forced : candidates).push_back(row);
			total += std::max(row->appearweight, 0);
		}
	Global_Random::RandomClass &random = *Global_Random::GetRandom(SeedType::랜덤이벤트생성);
	const Row *drawn = nullptr;
	if(!forced.empty()) {
		drawn = forced[random.Next(0, static_cast<int>(forced.size()))];
	} else {
		int draw = random.Next(0, total);
		for(const Row *row : candidates)
			if((draw -= row->appearweight) < 0) {
				drawn = row;
				break;
			}
	}
	if(!drawn)
		return GetNewRandomEvent(Global_CampaignData::월드::CurrentFloor() == 7 ? 7010 : 1000);
	_exceptList.push_back(drawn);
	std::erase(_possibleList, drawn);
	return Generate(*drawn);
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
	OnArriveFloor(floor);
}
