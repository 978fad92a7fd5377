/*
 * Checks in which order one scene gives way to the next. The fixture writes two small scene
 * templates into a folder of its own and loads World from it; the master, the listener and the
 * handlers for the fades each add a word to one shared transcript. The tests ask for a change,
 * move the stage's time on by hand and compare the transcript. Reading it empties it, so each
 * check sees what is new since the one before.
 */
#include "run/scene_master.h"

#include "core/ui_event_id.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "events/in_world_events.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <optional>
#include <utility>

using engine::Stage;

namespace {

std::string heard;
std::string Heard() { return std::exchange(heard, {}); }

struct Master_Test : Global_SceneManager::SceneMaster {
	void OnCreate() override
	{
		// The base class goes first here and in Dispose, so the words come after its own work.
		SceneMaster::OnCreate();
		Global_SceneManager::RegisterCurrentScene(Stage::CurrentScene() == "Title" ? SceneType::Title
		                                                                           : SceneType::World);
		heard += "create ";
	}
	void Dispose() override
	{
		SceneMaster::Dispose();
		heard += "dispose ";
		// Thrown after the word is noted, so the transcript shows that the farewell had begun. The
		// flag is static because the stage makes the masters from the templates and the test holds
		// none of them.
		if(fails)
			throw std::runtime_error("a broken farewell");
	}
	static inline bool fails = false;
};
// The name has to match the one in the templates below.
const engine::ComponentType<Master_Test> type{"Master_Test"};

struct Ear : Listener {
	void Bind() override
	{
		On(Bus::on씬전환, [](SceneType) { heard += "changed "; });
		On(Bus::on전부Dispose필요, [] { heard += "dispose-all "; });
	}
};

struct SceneMasterTest : testing::Test {
	SceneMasterTest()
	{
		Stage::Clear();
		std::filesystem::create_directories(folder / "templates/Scene");
		Write("Title", "components: [Master_Test: {}]");
		Write("World", "children:\n"
		               "  - {name: Canvas, components: [Global_DontDestroy: {}]}\n"
		               "  - {name: Master, components: [Master_Test: {}]}\n");
		engine::SetAssetsFolder(folder);
		// The ear listens before the first scene is loaded, while the handlers for the fades are
		// added after it. So the first load leaves just two words, which are read away here to let
		// each test begin with an empty transcript.
		ear->Enable();
		Global_SceneManager::LoadSceneAsync("World");
		Stage::Advance(0.1f);
		for(const auto event : {&UIEventID::Global_암전, &UIEventID::Global_암전해제, &UIEventID::Global_모든암전해제})
			Global_UIEventSystem::Register_UIEvent(
			    *event, &life, [event] { heard += std::string(event->name) + ' '; }, EventRegistOption::Permanent);
		EXPECT_EQ(Heard(), "create changed ");
	}
	~SceneMasterTest() override
	{
		ear->Disable();
		Stage::Clear();
		Global_UIEventSystem::Clear_SceneLocalUIEvent();
		engine::SetAssetsFolder(assets);
		std::filesystem::remove_all(folder);
	}
	void Write(const std::string &scene, const char *text) const
	{
		std::ofstream(folder / "templates/Scene" / (scene + ".yaml")) << text;
	}
	static void Go(SceneType target) { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_씬이동, target); }

	// Remembered before the constructor's body sets another folder, so that the destructor can put
	// it back.
	const std::string assets = engine::AssetsFolder();
	// The process number keeps tests that run at the same time out of each other's folders.
	const std::filesystem::path folder = testing::TempDir() + "scene_master_test" + std::to_string(getpid());
	const Ref<Ear> ear = new Ear;
	struct : engine::Mortal {
	} life;
};

}

TEST_F(SceneMasterTest, AChangeWaitsForEverythingThatHoldsTheScene)
{
	// One hold is let go before the change is asked for, one while it waits, and one is taken
	// while it already waits. The last has to delay the change as well.
	std::optional<SceneHold> early(std::in_place), late(std::in_place), later;
	early.reset();
	Go(SceneType::World);
	EXPECT_TRUE(Global_SceneManager::isSceneChanging);
	later.emplace();
	late.reset();
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "");
	Go(SceneType::Title); // back to the title, after all
	EXPECT_EQ(Heard(), "");
	later.reset();
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "dispose dispose-all Global_암전 ");
	// By now the old scene is disposed of, so the target stays the title. While a hold was left,
	// it could still be changed.
	Go(SceneType::World); // too late
	// The fade lasts longer than these 0.9 seconds. With 0.2 more it is over, and the next step of
	// the stage creates the new scene.
	Stage::Advance(0.9f);
	EXPECT_EQ(Heard(), "");
	Stage::Advance(0.2f);
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "create Global_모든암전해제 changed ");
	EXPECT_EQ(Global_SceneManager::CurrentScene(), SceneType::Title);
	EXPECT_FALSE(Global_SceneManager::isSceneChanging);
	EXPECT_TRUE(Stage::KeptRoot().Find("Canvas")); // what outlives its scene
}

TEST_F(SceneMasterTest, ABrokenFarewellDoesNotKeepTheNextSceneAway)
{
	// Nothing holds the scene, so the old master is disposed of within Go itself, and the flag is
	// needed no longer than that.
	Master_Test::fails = true;
	Go(SceneType::World);
	Master_Test::fails = false;
	EXPECT_EQ(Heard(), "dispose Global_암전 ");
	Stage::Advance(1.1f);
	Stage::Advance(0.1f);
	EXPECT_EQ(Heard(), "create Global_암전해제 changed ");
}
