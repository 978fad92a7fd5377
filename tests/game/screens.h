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
#include "core/local_save.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "engine/template.h"
#include "engine/ui/label.h"
#include "game/pack.h"
#include "player.h"
#include "run/run_steps.h"
#include "stand_in.h"

#include <gtest/gtest.h>

#include <optional>
#include <stdexcept>

using engine::Object;
using engine::Stage;
using engine::Vec2;
using player::Tap;
using player::WaitSeconds;
using UI = Global_UIEventSystem;

Object *FindShown(Object &from, std::string_view name);

// What was looked for, or null. Whoever takes it for granted fails with its name, and the other tests go on.
class Found {
public:
	Found(Object *object, std::string path) : object(object), path(std::move(path)) {}
	operator Object *() const { return object; }
	Object *operator->() const { return &**this; }
	Object &operator*() const { return object ? *object : throw std::runtime_error("it can't be seen: " + path); }

private:
	Object *object;
	std::string path;
};

// The stage, the fight and the run are gone, and the next test finds the game as the first one did.
void EndGame();

struct Screens : testing::Test {
	Screens();
	~Screens() override;

	// A scene as the game shows it, with what lies above all scenes.
	static void Show(const char *scene);
	// Screens alone, without a scene behind them.
	static void Lay(std::initializer_list<const char *> templates);
	// Something of that name, maybe with a path below it, that can be seen; null for none.
	static Found Find(const std::string &path);
	// By what lies above all scenes. The darkness behind a screen doesn't count.
	static bool IsCovered();
	// Until it has come and can be tapped.
	static Object &WaitFor(const std::string &path, float seconds = 20);
	static Data_Character &Hero() { return *Global_CampaignData::캐릭터::PlayerCharacter(); }
	static std::string TextOf(const Object &label) { return label.Get<engine::Label>()->GetText(); }

	// Two taps before the game can look up.
	static void TapTwiceAtOnce(const Object &object);

	engine::PlayerData device;
	// Fights and runs that end are counted, and lead nowhere before LeadOn.
	int left = 0, lost = 0;
	void LeadOn() { leftFights.reset(), lostRuns.reset(); }
	std::optional<StandIn> leftFights{std::in_place, RunSteps::전투완료처리, [this](bool) { ++left; }};
	std::optional<StandIn> lostRuns{std::in_place, RunSteps::캠페인종료처리,
	                                [this](RecordType, EndingType) { ++lost; }};
	std::string errors;
	std::shared_ptr<void> ear;
};
