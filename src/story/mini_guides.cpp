#include "story/mini_guides.h"

#include "campaign/environment.h"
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

void Global_MiniGuideChecker::Check_OnCombatStart()
{
	if(Global_CampaignData::환경::is밤())
		Queue(MiniGuideType::밤전투);
}
void Global_MiniGuideChecker::Check_On장기전돌입() { Queue(MiniGuideType::장기전); }
void Global_MiniGuideChecker::Check_On튜토리얼스킬사용() { Queue(MiniGuideType::과부하); }
void Global_MiniGuideChecker::Check_On데들리() { Queue(MiniGuideType::데들리); }

void Global_MiniGuideChecker::Check_On스킬배움()
{
	if(Global_CampaignData::스킬트리::플레이어전직가능())
		Queue(MiniGuideType::전직);
}

void Global_MiniGuideChecker::Check_OnSpendTime()
{
	if(Global_SceneManager::CurrentScene() != SceneType::World || !Global_CampaignData::환경::is밤())
		return;
	Queue(MiniGuideType::밤);
	Queue(MiniGuideType::수면);
}
