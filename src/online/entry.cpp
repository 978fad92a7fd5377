// Where the game begins, and where every run leads back to.
#include "account/settings.h"
#include "account/user_data.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "effects/standing_rules.h"
#include "engine/storage/database.h"
#include "engine/template.h"
#include "run/run_steps.h"
#include "run/scene_master.h"

using UI = Global_UIEventSystem;

namespace {

// Opens the first screen according to whether somebody is logged in: the lobby for a player who
// comes back from a run, the loading screen otherwise.
struct Master_Title final : Global_SceneManager::SceneMaster {
	void OnCreate() override
	{
		SceneMaster::OnCreate();
		Global_SceneManager::RegisterCurrentScene(SceneType::Title);
		RunSteps::ForgetCampaign();
	}
	void OnStart() override
	{
		SceneMaster::OnStart();
		Sound_Title::Instance->PlayLoginTheme();
		UI::Call_UIEvent(Global_UserData::로그인됨() ? UIEventID::Title_Open로비UI : UIEventID::Title_Open로딩UI);
		// This check and the next don't exclude each other: the EULA and the notice of damage can
		// both be opened on top of the first screen.
		if(!Global_LocalSaveLoadHelper::CheckAgreeEULA())
			UI::Call_UIEvent(UIEventID::Title_OpenEULA);
		if(engine::TakeNewsOfDamage())
			UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
			                 {"UI_NOTICE_DAMAGED_TITLE", "UI_NOTICE_DAMAGED_CONTENT", "UI_COMMON_OKAY", nullptr, true});
	}
};
const engine::ComponentType<Master_Title> title{"Master_Title"};

// Prepares the program once.
struct Master_Entry final : Global_SceneManager::SceneMaster {
	void OnCreate() override
	{
		// Being static, it is built when this scene is first created, before OnStart runs, and
		// stays until the program ends.
		static const Global_DataSheetLoader tables;
		SceneMaster::OnCreate();
	}
	void OnStart() override
	{
		SceneMaster::OnStart();
		Global_UserData::설정::OnLoadUserData();
		Global_UserData::로그::Listen();
		EffectControl::Activate();
		// The change of scene comes last, so that settings, log and effects are set up before the
		// title is asked for.
		UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title);
	}
};
const engine::ComponentType<Master_Entry> type{"Master_Entry"};

}
