// For tests of screens: a new run on a device of its own, and what a player sees and taps. Each screen has a test file
// of its own. Whatever was logged as an error fails the test.
//
//     TEST_F(Screens, AShopSellsOnce)
//     {
//         Show("World");
//         UI::Call_UIEvent(UIEventID::Share_OpenShopUI, ...);
//         Tap(WaitFor("Shop/Buy"));
//         EXPECT_EQ(TextOf(WaitFor("Shop/Gold")), "120");
//     }
#pragma once

#include "campaign/campaign.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/interpreter.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/local_save.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "effects/standing_rules.h"
#include "engine/chance.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "engine/template.h"
#include "engine/ui/label.h"
#include "game/pack.h"
#include "player.h"
#include "run/run_steps.h"
#include "ui/framework/global_canvas.h"

#include <gtest/gtest.h>

#include <stdexcept>

using engine::Object;
using engine::Stage;
using engine::Vec2;
using player::Tap;
using player::WaitSeconds;
using UI = Global_UIEventSystem;

inline Object *FindShown(Object &from, std::string_view name)
{
	if(!from.IsActive() || from.IsOver())
		return nullptr;
	if(from.Name() == name)
		return &from;
	for(const auto &child : from.Children())
		if(Object *found = FindShown(*child, name))
			return found;
	return nullptr;
}

struct Screens : testing::Test {
	Screens()
	{
		EffectControl::Activate();
		engine::SetInfoLogged(false);
		engine::SetScreenSize({1280, 720});
		engine::SeedChance(1);
		Global_LocalSaveLoadHelper::SaveRandomSeedData("생성기|7:0");
		Global_Random::Init();
		Global_CampaignData::CreateNewCampaign(
		    {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {}, 0);
		Global_CampaignData::월드::SetFloor(1);
		RunSteps::전투완료처리 = [this](bool) { ++left; };
		RunSteps::캠페인종료처리 = [this](RecordType, EndingType) { ++lost; };
	}
	~Screens() override
	{
		Stage::Clear();
		engine::Input::Clear();
		UI::Clear_SceneLocalUIEvent();
		Global_SceneManager::RegisterCurrentScene(SceneType::Entry);
		Global_GraphicInterpreter::ClearAll();
		Global_GraphicInterpreter::SetInstant(true);
		RunSteps::전투완료처리 = nullptr;
		RunSteps::캠페인종료처리 = nullptr;
		Global_CampaignData::DeleteCampaign();
		Global_CharacterDataGenerator::ForgetTheGone();
		engine::SetInfoLogged(true);
		EXPECT_EQ(errors, "");
	}

	// A scene as the game shows it, with what lies above all scenes.
	static void Show(const char *scene)
	{
		engine::Instantiate("UI/Global");
		UI::Call_UIEvent(UIEventID::Global_암전); // as whatever leads there does
		Stage::LoadScene(scene);
		player::Wait();
	}
	// Screens alone, without a scene behind them.
	static void Lay(std::initializer_list<const char *> templates)
	{
		engine::Instantiate("UI/Global");
		Object &canvas = Object::Create("Canvas");
		canvas.Add<engine::Canvas>();
		for(const char *path : templates)
			engine::Instantiate(path, &canvas);
		player::Wait();
	}
	// Something of that name, maybe with a path below it, that can be seen; null for none.
	static Object *Find(const std::string &path)
	{
		const std::size_t end = path.find('/');
		Object *found = FindShown(Stage::SceneRoot(), path.substr(0, end));
		if(!found)
			found = FindShown(Stage::KeptRoot(), path.substr(0, end));
		if(found && end != std::string::npos)
			found = found->Find(path.substr(end + 1));
		return found && found->IsActive() ? found : nullptr;
	}
	// By what lies above all scenes. The darkness behind a screen doesn't count.
	static bool IsCovered()
	{
		const auto *canvas = Stage::KeptRoot().GetBelow<Global_Canvas>();
		if(!canvas)
			canvas = Stage::SceneRoot().GetBelow<Global_Canvas>();
		return canvas &&
		       (canvas->GetObject().Find("Blocker")->IsActive() || canvas->GetObject().Find("Dim")->IsActive());
	}
	// Until it has come and can be tapped.
	static Object &WaitFor(const std::string &path, float seconds = 20)
	{
		for(int frame = 0, calm = 0; frame < seconds * 60 && calm < 2; ++frame) {
			calm = Find(path) && !IsCovered() ? calm + 1 : 0;
			player::Wait();
		}
		if(!Find(path))
			throw std::runtime_error("it never came: " + path);
		return *Find(path);
	}
	static Data_Character &Hero() { return *Global_CampaignData::캐릭터::PlayerCharacter(); }
	static std::string TextOf(const Object &label) { return label.Get<engine::Label>()->GetText(); }

	// Two taps before the game can look up.
	static void TapTwiceAtOnce(const Object &object)
	{
		const Vec2 place = player::PlaceOf(object);
		for(int i = 0; i < 2; ++i)
			for(const auto kind : {engine::InputEvent::Press, engine::InputEvent::Release})
				engine::Input::Feed({kind, place});
		player::Wait();
	}

	engine::PlayerData device;
	int left = 0, lost = 0; // fights and runs that ended
	std::string errors;
	std::shared_ptr<void> ear = engine::ListenToLog([this](engine::LogLevel level, std::string_view line) {
		if(level != engine::LogLevel::Info)
			errors += std::string(line) + "\n";
	});
};
