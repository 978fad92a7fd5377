/*
 * Turns moments of the game into guides for the UI to queue. The Check_ methods test what their
 * moment needs, and all of them end in Queue, which asks NeedToShowGuide before it sends anything,
 * so a moment may be reported repeatedly.
 */
#include "story/mini_guides.h"

#include "account/user_data.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "core/ids/mini_guide_type.h"
#include "core/local_save.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"

static void Queue(MiniGuideType guide)
{
	if(Global_LocalSaveLoadHelper::MiniGuideChecker::NeedToShowGuide(guide))
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_EnqueueMiniGuide, guide);
}

static void CheckNight()
{
	if(!Global_CampaignData::환경::is밤())
		return;
	Queue(MiniGuideType::밤);
	Queue(MiniGuideType::수면);
}
static void CheckCompany()
{
	if(Global_CampaignData::캐릭터::아군Count() > 1)
		Queue(MiniGuideType::동료);
}
// The limits overlap: stamina 2 queues the warning alone, while -1 queues the warning and then the
// penalty guide.
static void CheckStamina()
{
	const int stamina = Global_CampaignData::캐릭터::PlayerStamina();
	if(stamina <= 2)
		Queue(MiniGuideType::기력페널티경고);
	if(stamina < 0)
		Queue(MiniGuideType::기력페널티);
}

void Global_MiniGuideChecker::Check_On월드씬진입()
{
	CheckCompany();
	CheckNight();
	CheckStamina();
}
void Global_MiniGuideChecker::Check_OnWorldTileEventEnd()
{
	CheckCompany();
	CheckStamina();
}

void Global_MiniGuideChecker::Check_OnCombatStart()
{
	if(Global_CampaignData::환경::is밤())
		Queue(MiniGuideType::밤전투);
}
void Global_MiniGuideChecker::Check_On장기전돌입() { Queue(MiniGuideType::장기전); }
void Global_MiniGuideChecker::Check_On처음이동() { Queue(MiniGuideType::주사위); }
void Global_MiniGuideChecker::Check_On튜토리얼전투UI처음열림() { Queue(MiniGuideType::행동력); }
void Global_MiniGuideChecker::Check_On튜토리얼스킬사용() { Queue(MiniGuideType::과부하); }
void Global_MiniGuideChecker::Check_On데들리() { Queue(MiniGuideType::데들리); }

// Only once the player may play so.
void Global_MiniGuideChecker::Check_On랭크게임()
{
	if(Global_UserData::최고난이도 > 9)
		Queue(MiniGuideType::랭크게임);
}
void Global_MiniGuideChecker::Check_On라스트리대헌장()
{
	// 0 is enough here, while the guide above needs at least 10; a negative value queues nothing.
	if(Global_UserData::최고난이도 >= 0)
		Queue(MiniGuideType::라스트리대헌장);
}

void Global_MiniGuideChecker::Check_On스킬배움()
{
	if(Global_CampaignData::스킬트리::플레이어전직가능())
		Queue(MiniGuideType::전직);
}

void Global_MiniGuideChecker::Check_OnSpendTime()
{
	// In other scenes the night guides aren't queued; Check_On월드씬진입 asks about the night again
	// when the world opens.
	if(Global_SceneManager::CurrentScene() == SceneType::World)
		CheckNight();
}
