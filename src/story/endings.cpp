#include "story/endings.h"

#include "campaign/account.h"
#include "core/ids/ending_type.h"

using Endings = Global_EndingConditionChecker;

bool Endings::Is이엔딩본적있음(EndingType type) { return CampaignAccount::Instance->GetEndingStatistic(type) > 0; }
bool Endings::목걸이있음_스칼렛()
{
	return Is이엔딩본적있음(EndingType::Nothingness) || Is이엔딩본적있음(EndingType::Normal);
}
