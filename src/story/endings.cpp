/*
 * Answers what endings the account has seen, and which one the run is heading for by its date,
 * tendency, floor and artifacts. The necklace checks combine both. Nothing is changed here.
 */
#include "story/endings.h"

#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "core/ids/artifact_id.h"
#include "core/ids/ending_type.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"

#include <algorithm>

using Endings = Global_EndingConditionChecker;
using namespace Global_CampaignData;

bool Endings::Is이엔딩본적있음(EndingType type) { return CampaignAccount::Instance->GetEndingStatistic(type) > 0; }
std::string Endings::Code(EndingType ending)
{
	// Indexed by the enum's value, so the entries must follow the order of EndingType.
	static constexpr const char *codes[] = {"", "SNO", "SNM", "SMJ", "", "SSN", "SHD", "SFN", ""};
	return codes[static_cast<int>(ending)];
}
bool Endings::목걸이있음_스칼렛()
{
	return Is이엔딩본적있음(EndingType::Nothingness) || Is이엔딩본적있음(EndingType::Normal);
}

// How the story of Harkins stands: the seed of life can still be found, or is held.
static bool LeadsToHarkinsDeath()
{
	// Above floor 2 the active artifact decides. Up to there the way is open, except in the
	// meeting itself, which asks for at least one prayer and a PlayerVp above 0.
	if(월드::CurrentFloor() > 2)
		return 유물::Has활성화된유물(ArtifactID::생명의씨앗);
	const bool isTheirMeeting =
	    Global_SceneManager::CurrentScene() == SceneType::Combat && 월드::CurrentCombatSetKey() == "BATTLESET_3600";
	return !isTheirMeeting || (누적기록::GetRestChoiceCount(RestType::기도) > 0 && 캐릭터::성향::PlayerVp() > 0);
}

bool Endings::Is목걸이불켜짐_스칼렛()
{
	const bool isEarly = 누적기록::campaignDate() <= 4, isNeutral = 캐릭터::성향::Is절대중립();
	// On date 5 a neutral hero heads for Normal and another for Nothingness; up to date 4 it is
	// SadNormal or MeetJade.
	const EndingType ahead = isNeutral ? (isEarly ? EndingType::SadNormal : EndingType::Normal)
	                                   : (isEarly ? EndingType::MeetJade : EndingType::Nothingness);
	return !Is이엔딩본적있음(ahead) || (!Is이엔딩본적있음(EndingType::HarkinsDead) && LeadsToHarkinsDeath());
}

bool Endings::이DL스킵가능(const DLEventTableData &data)
{
	static constexpr int talks[] = {100020, 110010, 110013, 110021, 110022, 120003, 120020, 120040,
	                                130000, 140000, 140001, 140002, 140003, 140004, 140005, 140051,
	                                140052, 140054, 140055, 140056, 150000, 150030};
	return std::ranges::any_of(talks, [&data](int talk) { return data.key == Key::Make("DLEVENT", talk); });
}
