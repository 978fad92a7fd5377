#include "run/random_event_generator.h"

#include "campaign/saved_text.h"
#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"

#include <algorithm>

using Generator = Global_RandomEventGenerator;

Generator::Events Generator::_exceptList, Generator::_possibleList;

void Generator::OnArriveFloor(int floor)
{
	const auto events = Global_DataSheetLoader::Instance().GetRandomEventTable(floor);
	_possibleList.assign(events.begin(), events.end());
	std::erase_if(_possibleList, [](const auto *event) { return std::ranges::count(_exceptList, event) > 0; });
}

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
