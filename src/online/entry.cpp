// Where the game begins, and where every run leads back to. Until there is a title with a menu, the saved run goes on
// at once, or one begins.
#include "campaign/options.h"
#include "core/ids/character_id.h"
#include "core/tables/data_sheet_loader.h"
#include "core/waiting.h"
#include "effects/standing_rules.h"
#include "engine/failure.h"
#include "engine/template.h"
#include "run/run_steps.h"
#include "run/scene_master.h"

#include <cstdlib>

using Command = Global_SceneManager::Command;

void StartFights();

namespace {

void Play()
{
	if(!std::getenv("SEVENFLOORS_WORLD")) // until the board can be played by hand
		return StartFights();
	RunSteps::LeadThroughTower();
	bool goesOn = false;
	engine::Guarded([&] { goesOn = Command::ContinueCampaign(); }); // one that can't be read makes room for the next
	if(!goesOn)
		Command::BeginCampaign(
		    {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {}, 0);
}

struct Master_Title : Global_SceneManager::SceneMaster {
	void OnCreate() override
	{
		SceneMaster::OnCreate();
		Global_SceneManager::RegisterCurrentScene(SceneType::Title);
		Command::ForgetCampaign();
	}
	void OnStart() override
	{
		SceneMaster::OnStart();
		Global_AsyncDelegate::InvokeDelay(Play, 1.5f); // long enough to read the title
	}
};
const engine::ComponentType<Master_Title> title{"Master_Title"};

struct Master_Entry final : Global_SceneManager::SceneMaster {
	void OnCreate() override
	{
		static const Global_DataSheetLoader tables;
		SceneMaster::OnCreate();
		EffectControl::Activate();
	}
	void OnStart() override
	{
		SceneMaster::OnStart();
		Global_AsyncDelegate::InvokeDelay(Play, 1.5f);
	}
};
const engine::ComponentType<Master_Entry> type{"Master_Entry"};

}
