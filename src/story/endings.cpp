#include "story/endings.h"

#include "campaign/account.h"
#include "core/ids/ending_type.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"

#include <algorithm>

using Endings = Global_EndingConditionChecker;

bool Endings::Is이엔딩본적있음(EndingType type) { return CampaignAccount::Instance->GetEndingStatistic(type) > 0; }
bool Endings::목걸이있음_스칼렛()
{
	return Is이엔딩본적있음(EndingType::Nothingness) || Is이엔딩본적있음(EndingType::Normal);
}

bool Endings::이DL스킵가능(const DLEventTableData &data)
{
	static constexpr int talks[] = {100020, 110010, 110013, 110021, 110022, 120003, 120020, 120040,
	                                130000, 140000, 140001, 140002, 140003, 140004, 140005, 140051,
	                                140052, 140054, 140055, 140056, 150000, 150030};
	return std::ranges::binary_search(talks, Key::ExtractIndex(data.key));
}
