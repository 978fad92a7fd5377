// The screen framework, the canvas over all scenes and the shared popups, played like a person would.
#include "account/settings.h"
#include "core/popup_data.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "game/pack.h"
#include "player.h"
#include "ui/framework/interface_base.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

// What the test screen and its controller were called for, in order, each word with a space behind
// it. Heard() hands it over and empties it, so each expectation covers only what came since the
// last one.
std::string heard;

// A screen that does nothing but note when it is filled, shown and gone.
class UI_Test final : public UI_Base {
public:
	void Init(int number) { heard += "fill" + std::to_string(number) + " "; }
	void OnShowAnimationEnd() override { heard += "shown "; }
	void OnDestroy() override
	{
		UI_Base::OnDestroy();
		heard += "gone ";
	}
};
const ComponentType<UI_Test> screenType{"UI_Test"};

constexpr UIEvent<int> openTest{9001, "OpenTest"};
constexpr UIEvent<> closeTest{9002, "CloseTest"};

// Notes the four hooks of a controller. Opening goes through an event whose number is passed on to
// UI_Test::Init; closing has an event of its own.
class Interface_Test final : public Interface_Base<UI_Test> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(openTest, &UI_Test::Init);
		CloseOn(closeTest);
	}
	void OnOpenCalled() override { heard += "open "; }
	void OnRefObjectOpenedOrPrewarmed() override { heard += "opened "; }
	void OnAfterCloseCalled() override { heard += "closing "; }
	void OnRefObjectClosed() override { heard += "closed "; }

	void OpenSecond() { OpenSpecificObject(second); }
	// A slot besides the one from the template. Neither event is bound to it; only OpenSecond
	// fills it.
	ScreenSlot<UI_Test> second;
};
const ComponentType<Interface_Test> controllerType{"Interface_Test"};

// type_identity_t keeps the arguments out of deduction. Args comes from the event alone, so a
// lambda or a literal is converted to the type that the event declares.
template <class... Args> void Raise(const UIEvent<Args...> &event, std::type_identity_t<const Args &>... args)
{
	Global_UIEventSystem::Call_UIEvent(event, args...);
}

// The global canvas and an empty one for the scene, without a run. Errors in the log fail the test
// unless it fetches them with Errors() first.
struct ScreensTest : testing::Test {
	ScreensTest()
	{
		heard.clear();
		SetScreenSize({1280, 720});
		global = &Instantiate("UI/Global");
		canvas = &Object::Create("Canvas");
		canvas->Add<Canvas>();
	}
	~ScreensTest() override
	{
		// The stage goes before the errors are compared, so that whatever is logged while objects
		// are destroyed is still caught.
		Stage::Clear();
		Input::Clear();
		Global_UIEventSystem::Clear_SceneLocalUIEvent();
		EXPECT_EQ(errors, "");
	}
	static std::string Heard() { return std::exchange(heard, {}); }
	bool IsBlocked() const { return global->Find("Blocker")->IsActive(); }
	std::string Errors() { return std::exchange(errors, {}); }

	std::string errors;
	// Declared after errors and therefore destroyed before it; the listener writes into that
	// string.
	std::shared_ptr<void> ear = ListenToLog([this](LogLevel level, std::string_view line) {
		if(level != LogLevel::Info)
			errors += std::string(line) + "\n";
	});
	// Weak, because the stage owns both and a test may destroy the canvas while the fixture lives
	// on.
	Weak<Object> global, canvas;
};

// A controller whose screen pops up over a dim background.
struct TestScreen : ScreensTest {
	// Templates come from a folder of the test's own, while looks and animations are links to the
	// real ones. The process number in its name keeps tests that run side by side apart.
	TestScreen()
	{
		std::filesystem::create_directories(folder + "/templates");
		for(const char *shared : {"looks", "animations"})
			std::filesystem::create_symlink(AssetsFolder() + "/" + shared, folder + "/" + shared);
		// The darkness takes 0.5 seconds, longer than the panel, so a test can look between the
		// two ends.
		std::ofstream(folder + "/templates/Popup.yaml")
		    << "frame: {size: [400, 300]}\n"
		       "components: [UI_Test: {}, Graphic_PopUp: {}, Graphic_DimBackground: {animationTime: 0.5}]\n";
		std::ofstream(folder + "/templates/Plain.yaml") << "components: [UI_Test: {}]\n";
		std::ofstream(folder + "/templates/Controller.yaml")
		    << "frame: {anchor: [0, 0, 1, 1]}\ncomponents: [Interface_Test: {prefabUIObject: Popup}]\n";
		SetAssetsFolder(folder);
	}
	~TestScreen() override
	{
		// Runs before the destructor of ScreensTest, so the stage is cleared here, while the
		// templates are still in place.
		Stage::Clear();
		SetAssetsFolder(assets);
		std::filesystem::remove_all(folder);
	}
	Interface_Test &Controller(const char *path = "Controller") const
	{
		return *Instantiate(path, canvas).Get<Interface_Test>();
	}
	// Initialised before the constructor body switches folders, so it holds the real one, for the
	// links and for the way back.
	const std::string assets = AssetsFolder();
	const std::string folder = testing::TempDir() + "screens_test_" + std::to_string(getpid());
};

}

TEST_F(TestScreen, OpensFillsShowsAndCloses)
{
	Interface_Test &controller = Controller();
	Raise(openTest, 1);
	Raise(openTest, 2);
	// The second call finds the screen already there: it is filled again with 2, but "opened"
	// isn't heard twice.
	EXPECT_EQ(Heard(), "open opened fill1 open fill2 ");
	player::Wait();
	EXPECT_TRUE(IsBlocked());
	player::WaitSeconds(0.4f); // the panel has arrived, the darkness has not
	EXPECT_TRUE(IsBlocked());
	EXPECT_EQ(Heard(), "");
	// Now 0.6 seconds have passed. Only when the slower of the two animations is over do touches
	// come back and "shown" is heard, once for both calls.
	player::WaitSeconds(0.2f);
	EXPECT_FALSE(IsBlocked());
	EXPECT_EQ(Heard(), "shown ");

	Raise(closeTest);
	// The controller counts as closed at once, though the screen is still leaving and touches stay
	// blocked until it has gone.
	EXPECT_FALSE(controller.IsShowing());
	EXPECT_TRUE(IsBlocked());
	EXPECT_EQ(Heard(), "closing ");
	player::WaitSeconds(0.6f);
	EXPECT_FALSE(IsBlocked());
	EXPECT_EQ(Heard(), "closed gone ");
	EXPECT_EQ(controller.GetObject().Children().size(), 0u); // the darkness went with it
	// Nothing is open any more: the call itself is still noted, but nothing closes a second time.
	Raise(closeTest);
	EXPECT_EQ(Heard(), "closing ");
}

// Whatever becomes of a screen, touches come back.
TEST_F(TestScreen, NeverKeepsTouchesForGood)
{
	Controller();
	Raise(openTest, 1);
	// No frame has run since the opening, so there is nothing to animate back. The screen closes
	// within the call, which is why "closed" comes before "closing" here and "shown" never comes.
	Raise(closeTest);
	EXPECT_FALSE(IsBlocked());
	player::WaitSeconds(1);
	EXPECT_FALSE(IsBlocked());
	EXPECT_EQ(Heard(), "open opened fill1 closed closing gone ");

	// After one frame the screen is still arriving, after 60 it stands. In both cases the closing
	// is three frames old when the canvas is destroyed, and the block must go with the screen that
	// asked for it.
	for(const int frames : {1, 60}) {
		Raise(openTest, 1);
		player::Wait(frames);
		Raise(closeTest);
		player::Wait(3);
		EXPECT_TRUE(IsBlocked());
		canvas->Destroy(); // the scene ends in the middle of it
		player::Wait();
		EXPECT_FALSE(IsBlocked()) << frames;
		player::WaitSeconds(1);
		canvas = &Object::Create("Canvas");
		canvas->Add<Canvas>();
		Controller();
	}
}

TEST_F(TestScreen, FurtherSlotsCloseAlone)
{
	Interface_Test &controller = Controller();
	controller.OpenSecond();
	player::WaitSeconds(1);
	EXPECT_EQ(Heard(), "shown ");
	controller.second->OnClickClose();
	// The second click arrives while the screen is leaving and must not close it again; "gone" is
	// heard once. The hooks for closing stay silent, as this isn't the controller's main slot.
	controller.second->OnClickClose();
	player::WaitSeconds(1);
	EXPECT_FALSE(controller.second);
	EXPECT_EQ(Heard(), "gone ");
}

TEST_F(TestScreen, TakesOverAScreenThatStandsThere)
{
	// The screen is already a child in the template, so the controller takes it over without any
	// event: "opened" is heard, but neither "open" nor a filling.
	std::ofstream(folder + "/templates/Prewarmed.yaml") << "template: Controller\nchildren: [{template: Plain}]\n";
	Interface_Test &controller = Controller("Prewarmed");
	EXPECT_TRUE(controller.IsShowing());
	player::Wait();
	EXPECT_EQ(Heard(), "opened ");
	controller.GetObject().Find("Plain")->Get<UI_Test>()->OnClickClose();
	player::Wait();
	EXPECT_EQ(Heard(), "closed closing gone ");
}

TEST_F(ScreensTest, APopupAnswersTheQuestionThatShows)
{
	Instantiate("UI/Popups", canvas);
	const auto ask = [](const char *about) {
		return Data_YesNoPanel(about, [about] { heard += std::string("yes to ") + about + " "; });
	};
	Raise(UIEventID::Share_OpenYesNoPopUp, ask("A"));
	// Asked before the first question was answered. B takes the place of A, and only its answer
	// may be called.
	Raise(UIEventID::Share_OpenYesNoPopUp, ask("B"));
	player::WaitSeconds(0.5f);
	Object &panel = *canvas->Find("Popups/YesNo/YesNoPanel");
	EXPECT_FALSE(panel.Find("Title")->IsActive());
	player::Tap(*panel.Find("Answers/Yes"));
	player::Tap(*panel.Find("Answers/Yes")); // too late: it is on its way
	player::WaitSeconds(0.5f);
	EXPECT_EQ(Heard(), "yes to B ");
	EXPECT_FALSE(canvas->Find("Popups/YesNo/YesNoPanel"));

	Raise(UIEventID::Share_AbnormalAccessDetected, 42);
	player::WaitSeconds(0.5f);
	Object &notice = *canvas->Find("Popups/Notice/NoticePanel");
	EXPECT_NE(notice.Find("Content")->Get<Label>()->GetText().find("42"), std::string::npos);
	player::Tap(*notice.Find("Okay"));
	player::WaitSeconds(0.5f);
	EXPECT_FALSE(canvas->Find("Popups/Notice/NoticePanel"));
}

TEST_F(ScreensTest, TheBackKeyAsksBehindEverything)
{
	Instantiate("UI/Popups", canvas);
	// Touches are blocked and the canvas is dark, yet the key still opens the question; pressed
	// again, it closes it.
	Raise(UIEventID::Global_입력차단);
	Raise(UIEventID::Global_암전);
	player::PressKey(engine::Key::Escape);
	player::WaitSeconds(0.5f);
	EXPECT_TRUE(canvas->Find("Popups/Quit/YesNoPanel"));
	player::PressKey(engine::Key::Escape);
	player::WaitSeconds(0.5f);
	EXPECT_FALSE(canvas->Find("Popups/Quit/YesNoPanel"));
}

TEST_F(ScreensTest, TheCanvasCountsWhoAsked)
{
	// Two requests need two releases. The third release has no partner and must be logged, which
	// Errors() takes out so that the fixture doesn't fail over it.
	Raise(UIEventID::Global_입력차단);
	Raise(UIEventID::Global_입력차단);
	Raise(UIEventID::Global_입력차단해제);
	EXPECT_TRUE(IsBlocked());
	Raise(UIEventID::Global_입력차단해제);
	EXPECT_FALSE(IsBlocked());
	Raise(UIEventID::Global_입력차단해제);
	EXPECT_EQ(Errors(), "Blocking On Off 짝이 맞지않음\n");

	Object &dim = *global->Find("Dim");
	const Visual &darkness = *dim.Get<Visual>();
	// Three requests and one release leave two, so it stays dark. Releasing all brings the count
	// to none whatever it was, and the darkness begins to fade.
	for(int i = 0; i < 3; ++i)
		Raise(UIEventID::Global_암전);
	player::WaitSeconds(0.9f);
	EXPECT_EQ(darkness.GetAlpha(), 1);
	Raise(UIEventID::Global_암전해제);
	player::WaitSeconds(0.9f);
	EXPECT_EQ(darkness.GetAlpha(), 1);
	Raise(UIEventID::Global_모든암전해제);
	player::WaitSeconds(0.4f);
	const float halfway = darkness.GetAlpha();
	// A new request in the middle of the fading counts as the first again. One frame later it must
	// be darker than at the turn, and a single release is enough to end it.
	Raise(UIEventID::Global_암전); // goes on from where it is
	player::Wait();
	EXPECT_GT(darkness.GetAlpha(), halfway);
	Raise(UIEventID::Global_암전해제);
	player::WaitSeconds(0.9f);
	EXPECT_FALSE(dim.IsActive());

	const Object &sign = *global->Find("Waiting");
	// Touches are blocked by the wait at once or soon after, while the sign has a delay. A wait
	// that ended after 0.4 seconds must not bring the sign later; one that goes on for 0.6 seconds
	// shows it.
	Raise(UIEventID::Global_네트워크대기);
	player::WaitSeconds(0.4f);
	EXPECT_TRUE(IsBlocked());
	Raise(UIEventID::Global_네트워크대기해제);
	player::WaitSeconds(0.4f);
	EXPECT_FALSE(sign.IsActive());
	Raise(UIEventID::Global_네트워크대기);
	player::WaitSeconds(0.6f);
	EXPECT_TRUE(sign.IsActive());
	Raise(UIEventID::Global_네트워크대기해제);
	EXPECT_FALSE(sign.IsActive());
	EXPECT_FALSE(IsBlocked());
}
