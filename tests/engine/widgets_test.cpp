/*
 * Plays a finger and a keyboard against widgets on a 1280 by 720 canvas and compares what they
 * tell with an expected text. Listeners add words to the one string heard; Heard() hands it over
 * and empties it, so an expectation covers what came since the last call. Input comes from the
 * player helpers, from Input::Feed or, in TypingTest, through SDL's queue, and takes effect as
 * frames pass, hence the many waits. Places on the canvas count from its middle with y upwards, so
 * a box at (0, 0) lies at (640, 360) on the screen. The last test needs no stage and only reads
 * replays.
 */
#include "engine/failure.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/text_input.h"
#include "engine/ui/toggle.h"
#include "player.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

std::string heard;

// Says what the pointer does to it.
struct Ear : Component, PointerListener {
	void OnPress(const PointerEvent &) override { heard += "press "; }
	void OnRelease(const PointerEvent &event) override { heard += event.over ? "release " : "release-elsewhere "; }
	void OnClick(const PointerEvent &) override { heard += "click "; }
	void OnPressLost() override { heard += "lost "; }
	void OnEnter(const PointerEvent &) override { heard += "enter "; }
	void OnExit(const PointerEvent &) override { heard += "exit "; }
};

struct WidgetsTest : testing::Test {
	WidgetsTest() : canvas(Object::Create("Canvas"))
	{
		heard.clear();
		SetScreenSize({1280, 720});
		canvas.Add<Canvas>();
	}
	// Pointer, input and stage are shared by all tests, so a finger still down or an event still
	// queued would reach the next one.
	~WidgetsTest() override
	{
		Pointer::Clear();
		Input::Clear();
		Stage::Clear();
	}
	static std::string Heard() { return std::exchange(heard, {}); }

	// Lies on the canvas unless a parent is given. Within the tests this name hides the type
	// engine::Box, which is why they write that one out in full.
	Object &Box(Vec2 position, Vec2 size, Object *parent = nullptr) const
	{
		Object &object = Object::Create("Box", parent ? parent : &canvas);
		Frame frame;
		frame.position = position;
		frame.size = size;
		object.SetFrame(frame);
		return object;
	}
	// The root of the template has to carry a T, since the result of Get is used unchecked.
	template <class T> T &Make(const std::string &path, Vec2 position = {}) const
	{
		Object &object = Instantiate(path, &canvas);
		object.SetAnchoredPosition(position);
		return *object.Get<T>();
	}

	Object &canvas;
};

}

TEST_F(WidgetsTest, AReleaseGoesToWhatWasPressed)
{
	Object &below = Box({0, 0}, {100, 100});
	below.Add<TouchArea>();
	below.Add<Ear>();
	Box({-25, 0}, {50, 50}, &below).Add<TouchArea>(); // a part of it
	// The child covers x from 590 to 640. The pointer goes from it to the bare part of its parent,
	// and the parent hears a single enter, because the child counts as part of it.
	player::Move({640 - 25, 360});
	player::Move({640 + 25, 360});
	player::Tap(below);
	player::Move({100, 100});
	EXPECT_EQ(Heard(), "enter press release click exit ");

	player::Press(below);
	// It comes up while the finger is down and covers everything. The press still belongs to what
	// lies below, which hears of the release but gets no click.
	Object &blocker = Box({0, 0}, {1280, 720});
	blocker.Add<TouchArea>();
	player::Release();
	EXPECT_EQ(Heard(), "enter press release-elsewhere ");
	// This one lands on the blocker; all that is heard below is that the pointer has left.
	player::Tap(below);
	EXPECT_EQ(Heard(), "exit ");

	// An opacity group can let the pointer through.
	blocker.Add<OpacityGroup>().blocksPointer = false;
	player::Tap(below);
	EXPECT_EQ(Heard(), "enter press release click ");
}

// Small things are hard to hit, so what lies right beside the finger counts, unless it came down on something else.
TEST_F(WidgetsTest, AFingerFeelsWhatLiesBesideIt)
{
	// The small box reaches 10 units from the middle, so a tap at 22 is 12 beside it and counts,
	// while one at 40 is 30 beside it and doesn't. The other box begins 20 to the right of the
	// middle.
	Object &small = Box({0, 0}, {20, 20}), &other = Box({60, 0}, {80, 80});
	for(Object *object : {&small, &other})
		object->Add<TouchArea>();
	small.Add<Ear>();
	const auto tap = [](Vec2 place) {
		player::Press(place);
		player::Release();
		return Heard();
	};
	EXPECT_NE(tap({640 - 22, 360}).find("click"), std::string::npos);
	EXPECT_NE(tap({640, 360 + 22}).find("click"), std::string::npos);
	EXPECT_EQ(tap({640 - 40, 360}).find("click"), std::string::npos);
	Object &ground = Box({0, 0}, {1280, 720}); // that closes a window, say
	ground.SetAsFirst();
	ground.Add<TouchArea>();
	ground.Add<PressIcon>();
	// The ground lies right under this finger, and still the small box 12 units away is meant.
	EXPECT_NE(tap({640 - 22, 360}).find("click"), std::string::npos);
	ground.Destroy();
	other.Add<PressIcon>();
	// Again 12 beside the small box, but 2 units inside the other one, which can be pressed
	// itself.
	EXPECT_EQ(tap({640 + 22, 360}).find("click"), std::string::npos);

	// They end 10 units left and begin 10 units right of the middle. A tap at 640 is equally far
	// from both and goes to neither; 6 further left it is 4 from the left one and 16 from the
	// right one.
	Object &left = Box({-60, 200}, {100, 50}), &right = Box({60, 200}, {100, 50});
	for(Object *object : {&left, &right}) {
		object->Add<TouchArea>();
		object->Add<Ear>();
	}
	EXPECT_EQ(tap({640, 560}).find("click"), std::string::npos); // between two
	EXPECT_NE(tap({640 - 6, 560}).find("click"), std::string::npos);
}

// Whoever taps twice doesn't mean what the first tap brought up; whoever taps elsewhere does.
TEST_F(WidgetsTest, WhatHasJustAppearedUnderAFingerWaits)
{
	// Each event gets a single short wait, so that taps follow each other quickly.
	const auto tap = [](Vec2 place) {
		Input::Feed({InputEvent::Press, place});
		player::Wait();
		Input::Feed({InputEvent::Release, place});
		player::Wait();
		return Heard().find("click") != std::string::npos;
	};
	const auto put = [this](Vec2 position) -> Object & {
		Object &object = Box(position, {100, 100});
		object.Add<TouchArea>();
		object.Add<Ear>();
		return object;
	};
	put({0, 0});
	EXPECT_TRUE(tap({640, 360}));
	EXPECT_TRUE(tap({640, 360}));
	// Lies exactly over the first box, where a finger has just tapped, so the next tap there is
	// refused. The box at 200 to the right is as new, but nobody has tapped there, and it answers
	// at once.
	Object &later = put({0, 0});
	put({200, 0});
	EXPECT_FALSE(tap({650, 350}));
	EXPECT_TRUE(tap({840, 360}));
	player::WaitSeconds(0.5f);
	EXPECT_TRUE(tap({640, 360}));
	// Something old can be declared new, and then has to wait like something that has just
	// appeared.
	Pointer::HasNewMeaning(later);
	EXPECT_FALSE(tap({640, 360}));
	player::WaitSeconds(0.5f);
	EXPECT_TRUE(tap({640, 360}));

	// A screen that lets itself be waited for is new when it can be touched.
	player::WaitSeconds(1);
	// The last tap is more than a second ago, so it is the newness of the box itself that makes
	// this tap fail.
	put({0, 0});
	player::Wait();
	EXPECT_FALSE(tap({640, 360}));
}

TEST_F(WidgetsTest, AFingerThatHasReadOnlyLetsGo)
{
	Object &object = Box({0, 0}, {100, 100});
	object.Add<TouchArea>();
	object.Add<Ear>();
	for(const bool longEnough : {false, true}) {
		player::Press(object);
		// Said while the finger is already down: it turns this one press into reading. After 0.2
		// seconds letting go is still a click, after 0.7 it isn't.
		Pointer::BeginReading();
		player::WaitSeconds(longEnough ? 0.7f : 0.2f);
		player::Release();
		EXPECT_EQ(Heard().find("click") == std::string::npos, longEnough);
	}
	player::Press(object); // where nothing is said, a long press is one like others
	player::WaitSeconds(0.7f);
	player::Release();
	EXPECT_NE(Heard().find("click"), std::string::npos);
	// The answer is put in the same place.
	object.Destroy();

	Button &answer = Make<Button>("UI/Answer"); // is itself a text to read
	answer.onClick.Add([] { heard += "answered "; });
	// Nobody calls BeginReading here. Half a second still answers, 1.2 seconds don't.
	for(const bool longEnough : {false, true}) {
		player::Press(answer.GetObject());
		player::WaitSeconds(longEnough ? 1.2f : 0.5f);
		player::Release();
		EXPECT_EQ(Heard().find("answered") == std::string::npos, longEnough);
	}
}

TEST_F(WidgetsTest, APressIsLostWithItsWidget)
{
	// Hiding and destroying have to end the press alike, and it is the parent that goes, not the
	// pressed object itself.
	for(const bool destroyed : {false, true}) {
		Object &parent = Box({0, 0}, {200, 200}), &object = Box({0, 0}, {100, 100}, &parent);
		object.Add<TouchArea>();
		object.Add<Ear>();
		player::Press(object);
		if(destroyed)
			parent.Destroy();
		else
			parent.SetActive(false);
		// The loss is told while frames pass, not within SetActive or Destroy.
		player::Wait();
		EXPECT_TRUE(Heard().ends_with("press lost ")) << destroyed;
		EXPECT_FALSE(Pointer::Pressed());
		// The finger comes up with nothing pressed any more, so no release may be heard.
		player::Release();
		EXPECT_EQ(Heard().find("release"), std::string::npos) << destroyed;
	}
}

// The finger may come up over another window, and nobody says so here.
TEST_F(WidgetsTest, APressIsLetGoWithTheWindow)
{
	Object &object = Box({0, 0}, {100, 100});
	object.Add<TouchArea>();
	object.Add<Ear>();
	SDL_Event event{};
	event.type = SDL_MOUSEBUTTONDOWN;
	// The event is a union, and assigning button overwrites type as well, so it is named again
	// inside.
	event.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 640, .y = 360};
	Input::Feed(event, {1280, 720});
	player::Wait();
	event.type = SDL_WINDOWEVENT;
	event.window.event = SDL_WINDOWEVENT_FOCUS_LOST;
	Input::Feed(event, {1280, 720});
	player::Wait();
	EXPECT_TRUE(Heard().ends_with("lost "));
	// The system has missed that, too, and only tells how the next tap ends.
	event.window.event = SDL_WINDOWEVENT_FOCUS_GAINED;
	Input::Feed(event, {1280, 720});
	event.type = SDL_MOUSEBUTTONUP;
	// No button-down came before this. The lone button-up has to count as a whole tap, or the
	// first tap after coming back would be lost.
	event.button = {.type = SDL_MOUSEBUTTONUP, .button = SDL_BUTTON_LEFT, .x = 640, .y = 360};
	Input::Feed(event, {1280, 720});
	player::Wait();
	EXPECT_TRUE(Heard().ends_with("click "));
}

TEST_F(WidgetsTest, AClickMayTakeItsButtonAway)
{
	Button &button = Make<Button>("UI/Button");
	// Empties itself when the button is gone, which shows that Destroy has really taken effect.
	const Weak<Button> alive = &button;
	std::string log;
	const auto ear = ListenToLog([&log](LogLevel, std::string_view line) { log += line; });
	// An exception from one listener goes to the log, and the listeners after it are still called.
	button.onClick.Add([] { throw std::runtime_error("oh"); });
	// Given with the button as its owner. It destroys that owner in the middle of the round of
	// calls, so the list of listeners has to outlast its own button.
	button.onClick.Add(&button, [&button] {
		heard += "first ";
		button.GetObject().Destroy();
		Instantiate("UI/Button");
	});
	button.onClick.Add(&button, [] { heard += "dead "; }); // its owner is gone by then
	// Has no owner, so it is called although the button is gone.
	button.onClick.Add([] { heard += "last "; });
	player::Tap(button.GetObject());
	EXPECT_EQ(Heard(), "first last ");
	EXPECT_EQ(log, "oh");
	EXPECT_FALSE(alive);

	Button &again = Make<Button>("UI/Button");
	again.onClick.Add([] { heard += "old "; });
	// Set throws out the listeners that were there, whereas Add puts one more beside them.
	again.onClick.Set([] { heard += "new "; });
	player::Tap(again.GetObject());
	// The second tap must add nothing, so "new" is heard once for two taps.
	again.SetInteractable(false);
	player::Tap(again.GetObject());
	EXPECT_EQ(Heard(), "new ");
	player::WaitSeconds(0.5f);
	// The press has changed the scale; by now it has to be back at its full size.
	EXPECT_EQ(again.GetObject().Scale(), (Vec2{1, 1}));
}

TEST_F(WidgetsTest, AButtonHeldAtItsEdgeIsPressedAllTheSame)
{
	Button &button = Make<Button>("UI/Button");
	// Measured before the press, while the button has its full size.
	const engine::Box area = button.GetObject().Area();
	// Would write "enter press" if the finger slipped through the edge of the button, and the
	// exact comparison at the end would fail.
	Object &behind = Box({0, 0}, {800, 600});
	behind.Add<TouchArea>();
	behind.Add<Ear>();
	behind.SetAsFirst();
	button.onClick.Add([] { heard += "clicked "; });
	// One unit inside the upper right corner, which the shrinking button draws away from.
	player::Press(WorldToScreen(button.GetObject().World() * (area.Max() - Vec2{1, 1})));
	player::WaitSeconds(0.1f); // it shrinks under the finger
	player::Release();
	EXPECT_EQ(Heard(), "clicked ");
}

TEST_F(WidgetsTest, AListMovesByTheButtonsOnIt)
{
	ScrollView &list = Make<ScrollView>("UI/Scroll"); // 300 high
	std::vector<Button *> buttons;
	for(int i = 0; i < 8; ++i) {
		buttons.push_back(Instantiate("UI/Button", list.content).Get<Button>()); // 56 high, 8 apart
		buttons.back()->onClick.Add([i] { heard += std::to_string(i) + " "; });
	}
	player::Wait();
	// That is 504 in a window of 300, so 204 can be scrolled.
	EXPECT_EQ(list.content->Area().size.y, 8 * 56 + 7 * 8);
	player::Tap(buttons[1]->GetObject());
	EXPECT_EQ(Heard(), "1 ");

	const Vec2 at = player::PlaceOf(buttons[1]->GetObject());
	// Four moves of 16 pull the list up by 64. A press that has become a pull is no click any
	// more, so button 1 stays silent.
	player::Press(at);
	for(int i = 1; i <= 4; ++i)
		player::Move(at + Vec2{0, i * 16.f});
	player::WaitSeconds(0.5f); // the finger rests, so the list doesn't fly on
	player::Release();
	player::Wait(10);
	EXPECT_EQ(Heard(), "");
	EXPECT_NEAR(player::PlaceOf(buttons[1]->GetObject()).y, at.y + 64, 1);
	// Rows are 64 apart, so row 7 begins 448 below the top of the content. Pulled up by 64 it is
	// at 384, still beyond the 300 of the window.
	player::Tap(buttons[7]->GetObject()); // outside the window of the list
	EXPECT_EQ(Heard(), "");

	// A thick finger between the rows means one of them, and can still pull.
	const engine::Box row = buttons[2]->GetObject().Area();
	// Two units above row 2, in the gap of 8: row 1 is 6 away, so row 2 is nearer.
	const Vec2 above = WorldToScreen(buttons[2]->GetObject().World() * Vec2{row.Center().x, row.Max().y + 2});
	EXPECT_EQ(Pointer::FeltAt(above), &buttons[2]->GetObject());
	player::Press(above);
	player::Release();
	EXPECT_EQ(Heard(), "2 ");
	player::Press(above);
	player::Move(above - Vec2{0, 32});
	player::Release();
	// Lets the list come to rest. It was 64 up and has been pulled back by 32 at least, so the row
	// is now less than 40 above its first place.
	player::WaitSeconds(2);
	EXPECT_EQ(Heard(), "");
	EXPECT_LT(player::PlaceOf(buttons[1]->GetObject()).y, at.y + 40);

	player::Move(at);
	// The wheel works on what lies under the pointer, hence the move before it. It turns much
	// further than the list is long, and the place stops at 1, the lower end.
	Input::Feed({InputEvent::Wheel, {0, -100}});
	player::Wait();
	EXPECT_EQ(list.GetPlace().y, 1);
	player::Tap(buttons[7]->GetObject());
	EXPECT_EQ(Heard(), "7 ");
	list.ScrollToTop();
	EXPECT_EQ(list.GetPlace().y, 0);
}

TEST_F(WidgetsTest, TogglesAndSlidersTellOfChangesOnly)
{
	ToggleGroup &group = canvas.Add<ToggleGroup>();
	std::vector<Toggle *> tabs;
	for(int i = 0; i < 2; ++i) {
		Toggle &tab = Make<Toggle>("UI/Toggle", {0, i * 100.f});
		tab.Join(group);
		// Added after Join, so that only what happens from here on is heard.
		tab.onChange.Add([i](bool on) { heard += std::to_string(i) + (on ? "on " : "off "); });
		tabs.push_back(&tab);
	}
	tabs[0]->SetOn(true);
	// A tab that is on stays on when tapped and says nothing, so "0on" is heard once.
	player::Tap(tabs[0]->GetObject());
	EXPECT_EQ(Heard(), "0on ");
	player::Tap(tabs[1]->GetObject());
	// The old tab goes off before the new one comes on.
	EXPECT_EQ(Heard(), "0off 1on ");
	EXPECT_FALSE(tabs[0]->GetObject().Find("Box/Mark")->IsActive());

	Slider &slider = Make<Slider>("UI/Slider", {0, -200});
	slider.onChange.Add([](float value) { heard += std::to_string(static_cast<int>(value * 100 + 0.5f)) + " "; });
	const Vec2 middle = player::PlaceOf(slider.GetObject());
	player::Press(middle);
	// The middle is 50 and 65 further is 75, so the slider is 260 long. The finger is 40 above it
	// by now and still holds it.
	player::Move(middle + Vec2{65, 40});
	player::Move(middle + Vec2{500, 40});
	// Both this place and the one before lie beyond the end and give 100, so the second move tells
	// nothing.
	player::Move(middle + Vec2{600, 40});
	player::Release();
	EXPECT_EQ(Heard(), "50 75 100 ");
}

TEST_F(WidgetsTest, HangulIsWrittenSyllableBySyllable)
{
	TextInput &input = Make<TextInput>("UI/TextInput");
	const Label &shown = *input.GetObject().Find("Window/Text")->Get<Label>();
	input.longest = 5;
	input.onChange.Add([](const std::string &text) { heard += text + " "; });
	player::Type("무시");
	EXPECT_EQ(input.GetText(), ""); // nobody asked for it

	player::Tap(input.GetObject());
	// Each call replaces the syllable in the making. It is shown at once, but belongs to the text
	// only when it is finished.
	for(const char *syllable : {"ㅎ", "하", "한"})
		player::Compose(syllable);
	EXPECT_EQ(shown.GetText(), "한");
	EXPECT_EQ(input.GetText(), "");
	// The next consonant finishes a syllable and begins another.
	Input::Feed({InputEvent::Text, {}, Key::None, "한"});
	player::Compose("ㄱ");
	player::PressKey(Key::Backspace); // takes the consonant, which is the system's work
	// An empty composition ends it; the finished syllable before it must have survived the
	// backspace.
	player::Compose("");
	EXPECT_EQ(input.GetText(), "한");
	// With the syllable already there this makes six characters, and the limit of 5 drops the last
	// one.
	player::Type("글 <b>");
	EXPECT_EQ(shown.GetText(), "한글 <b"); // five characters, and no marks
	player::PressKey(Key::Home);
	// The caret stands behind the first syllable, so backspace takes that one and the next is
	// composed in its place.
	player::PressKey(Key::Right);
	player::PressKey(Key::Backspace);
	player::Compose("큰");
	EXPECT_EQ(shown.GetText(), "큰글 <b");
	player::Press({10, 10}); // what stands there when the field is left is written
	EXPECT_EQ(input.GetText(), "큰글 <b");
	EXPECT_FALSE(input.IsWriting());
	// One entry for each change of the text itself, with all that was typed at once as a single
	// change; half-made syllables are not told.
	EXPECT_EQ(Heard(), "한 한글 <b 글 <b 큰글 <b ");
}

TEST_F(WidgetsTest, ReturnIsForWhateverLiesOnTop)
{
	TextInput &input = Make<TextInput>("UI/TextInput");
	input.onSubmit.Add([] { heard += "sent "; });
	player::Tap(input.GetObject());
	player::PressKey(Key::Return);
	// Lies over the middle of the field, so the second Return isn't meant for it: "sent" is heard
	// once for two keys.
	Box({0, 0}, {100, 100}).Add<TouchArea>();
	player::PressKey(Key::Return);
	EXPECT_EQ(Heard(), "sent ");
}

// Clicks and keys take the way that they take in the program: through the queue of a window.
struct TypingTest : WidgetsTest {
	TypingTest()
	{
		// SDL chooses its video driver when the subsystem starts, so this has to come first. The
		// dummy driver needs no display.
		setenv("SDL_VIDEODRIVER", "dummy", 1);
		SDL_InitSubSystem(SDL_INIT_VIDEO);
		window = SDL_CreateWindow("", 0, 0, 1280, 720, 0);
	}
	~TypingTest() override
	{
		SDL_DestroyWindow(window);
		SDL_QuitSubSystem(SDL_INIT_VIDEO);
	}

	static void Push(SDL_Event event) { SDL_PushEvent(&event); }
	static void PushKey(SDL_Keycode key)
	{
		for(const SDL_EventType type : {SDL_KEYDOWN, SDL_KEYUP})
			Push({.key = {.type = type, .keysym = {.sym = key}}});
	}
	// The system says nothing of letters that nobody has asked for.
	static void PushText(const std::string &letters)
	{
		// What isn't named here is zero. Since copy writes no end of its own and leaves the last
		// byte alone, the letters still end with a zero.
		SDL_Event event{.text = {.type = SDL_TEXTINPUT}};
		letters.copy(event.text.text, sizeof event.text.text - 1);
		if(SDL_IsTextInputActive())
			Push(event);
	}
	static void PushSyllable(const std::string &composed)
	{
		SDL_Event event{.edit = {.type = SDL_TEXTEDITING}};
		composed.copy(event.edit.text, sizeof event.edit.text - 1);
		if(SDL_IsTextInputActive())
			Push(event);
	}
	// Empties the whole queue before any time passes, so everything pushed since the last step
	// arrives together.
	static void Step()
	{
		for(SDL_Event event; SDL_PollEvent(&event);)
			Input::Feed(event, {1280, 720});
		player::Wait();
	}
	// SDL counts y from the top and the stage from the bottom, hence 720 - y.
	static void Click(const TextInput &input)
	{
		const Vec2 at = player::PlaceOf(input.GetObject());
		for(const SDL_EventType type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
			Push({.button = {.type = type,
			                 .button = SDL_BUTTON_LEFT,
			                 .x = static_cast<int>(at.x),
			                 .y = static_cast<int>(720 - at.y)}});
		Step();
	}

	SDL_Window *window;
	TextInput &first = Make<TextInput>("UI/TextInput", {0, 200}), &second = Make<TextInput>("UI/TextInput");
};

TEST_F(TypingTest, EachFieldHearsTheKeysOnceItIsEntered)
{
	// The first round writes a into first and b into second, the next one a into second and b into
	// first: "ab" and "ba".
	for(const auto &[from, to] : {std::pair(&first, &second), {&second, &first}}) {
		Click(*from);
		PushText("a");
		Step();
		Click(*to);
		PushText("b");
		Step();
	}
	EXPECT_EQ(first.GetText() + " " + second.GetText(), "ab ba");

	// Faster than the game looks up, and around.
	for(const char *letters : {"1", "2", "3"}) {
		// All three letters and tabs wait in the queue for the one Step below. 1 goes to first, 2
		// to second, 3 to first again, as Tab goes around, and the last Tab leaves second writing.
		PushText(letters);
		PushKey(SDLK_TAB);
	}
	Step();
	EXPECT_EQ(first.GetText() + " " + second.GetText(), "ab13 ba2");
	EXPECT_TRUE(second.IsWriting());
}

// Some systems drop the syllable that a click has ended, others hand it over as if nobody had it.
TEST_F(TypingTest, ASyllableThatAClickEndsIsWrittenOnce)
{
	// Four cases: the syllable is dropped or handed over, and the click goes to the same field or
	// to the other.
	for(const bool isHandedOver : {false, true})
		for(TextInput *clicked : {&first, &second}) {
			first.SetText("한");
			second.SetText("");
			Click(first);
			// The click has put the caret wherever it hit, and the syllable belongs at the end.
			PushKey(SDLK_END);
			PushSyllable("그");
			PushSyllable("글");
			Step();
			// The field itself writes the unfinished syllable now. If the system hands it over as
			// well, it must not be written twice.
			Click(*clicked);
			if(isHandedOver)
				PushText("글");
			Step();
			EXPECT_EQ(first.GetText() + second.GetText(), "한글") << isHandedOver;
			PushSyllable("글"); // the next one may be the same
			PushText("글");
			Step();
			// Only the length counts, since the click decides where the new syllable goes: three
			// syllables of 3 bytes make 9.
			EXPECT_EQ((first.GetText() + second.GetText()).size(), std::string("한글글").size()) << isHandedOver;
		}
}

TEST_F(WidgetsTest, BoxesPutThemselvesInOrder)
{
	// A card as wide as it was made and as high as its text.
	Object &card = Box({0, 0}, {200, 10});
	Column &column = card.Add<Column>();
	// Left, right, top and bottom: the lines get 200 - 20 = 180 of width, and 6 + 6 = 12 is added
	// to their height.
	column.padding = {10, 10, 6, 6};
	column.spacing = 4;
	column.stretch = true;
	card.Add<FitSize>().height = true;
	Label *lines[2];
	for(Label *&line : lines) {
		Object &object = Box({}, {}, &card);
		line = &object.Add<Label>();
		object.Add<FitSize>().height = true;
	}
	lines[0]->SetText("짧은 글");
	lines[1]->SetText("한 줄에 다 들어가지 않을 만큼 긴 글은 여러 줄이 된다");
	// Arranges the card at once, without waiting for a frame.
	Layout::Arrange(card);
	const float line = 25; // of letters of size 20
	EXPECT_EQ(lines[0]->GetObject().Area().size, (Vec2{180, line}));
	const int count = lines[1]->LaidOut().LineCount();
	EXPECT_GE(count, 3);
	EXPECT_EQ(card.Area().size, (Vec2{200, 12 + 4 + line * static_cast<float>(count + 1)}));
	const float top = card.Area().size.y / 2;
	// Places count from the middle of the card. With three lines in the second label the card is
	// 116 high, so its top is at 58 and the first line at 58 - 6 - 12.5 = 39.5.
	EXPECT_EQ(lines[0]->GetObject().LocalPosition(), (Vec2{0, top - 6 - line / 2}));

	// Cards that overlap, in the middle of their row; a hidden one leaves no gap.
	Object &row = Box({0, 0}, {300, 100});
	row.Add<Row>().spacing = -20;
	Object *cards[4];
	for(Object *&each : cards)
		each = &Box({}, {80, 50}, &row);
	cards[1]->SetActive(false);
	player::Wait();
	// Three visible cards take 3 * 80 - 2 * 20 = 200, so they begin at -100 and their middles are
	// at -60, 0 and 60.
	EXPECT_EQ(cards[0]->LocalPosition(), (Vec2{-60, 0}));
	EXPECT_EQ(cards[2]->LocalPosition(), (Vec2{0, 0}));
	EXPECT_EQ(cards[3]->LocalPosition(), (Vec2{60, 0}));
	cards[3]->SetLocalPosition({60, 30}); // moved by hand, it stays there until something changes
	player::Wait();
	EXPECT_EQ(cards[3]->LocalPosition(), (Vec2{60, 30}));
	cards[1]->SetActive(true);
	player::Wait();
	// Four take 260 and begin at -130, which puts the last at 90. The new arrangement also undoes
	// the height set by hand.
	EXPECT_EQ(cards[3]->LocalPosition(), (Vec2{90, 0}));

	Object &table = Box({0, 0}, {320, 300});
	Grid &grid = table.Add<Grid>();
	grid.cell = {100, 40};
	grid.spacing = {5, 10};
	// At the left and at the top.
	grid.align = {0, 1};
	Object *cells[5];
	for(Object *&each : cells)
		each = &Box({}, {}, &table);
	player::Wait();
	// Three columns take 310 of the 320. The third has its middle at 2 * 105 + 50 = 260 from the
	// left edge. Cell 4 is the second of the second row: 105 + 50 = 155 across and 50 + 20 = 70
	// down.
	EXPECT_EQ(cells[2]->LocalPosition(), (Vec2{-160 + 260, 150 - 20}));
	EXPECT_EQ(cells[4]->LocalPosition(), (Vec2{-160 + 155, 150 - 70}));
}

TEST_F(WidgetsTest, MarksAreNoPartOfTheText)
{
	Label &label = Box({}, {400, 100}).Add<Label>();
	// Known marks count nothing even if they are never closed, as with the size in the second
	// case. Unknown or broken ones stay as text: <i> and </i> add 7 characters, and a colour with
	// two digits counts all its 11.
	const std::pair<const char *, int> cases[] = {
	    {"<color=#ffaa55>1<b>2</b></color>3", 3},
	    {"<size=18><color=red>가</color>", 1},
	    {"1 < 2 <i>3</i>", 14},
	    {"<color=#12>", 11},
	    {"<b", 2},
	    {"", 0},
	};
	for(const auto &[text, characters] : cases) {
		label.SetText(text);
		EXPECT_EQ(label.LaidOut().Length(), characters) << text;
	}
	label.SetText("<size=40>크게</size>");
	// Twice the size of 20, so twice its line height of 25.
	EXPECT_EQ(label.PreferredSize(0).y, 50);
}

TEST(InputTest, ReplaysSayWhereTheyAreWrong)
{
	// The text is read in the constructor, so making the replay is enough to bring out its first
	// error.
	const auto failure = [](const std::string &text) -> std::string {
		try {
			InputReplay replay(text, "taps");
		} catch(const DataError &error) {
			return error.what();
		}
		return "none";
	};
	// Comments and empty lines are skipped, and one frame may hold several things.
	EXPECT_EQ(failure("# nothing yet\n\n5 tap 1 2\n5 type a b\n"), "none");
	// The message gives the name passed in and the line, counted from 1.
	EXPECT_EQ(failure("5 tap 1 2\ntap 1 2"), "taps:2: a line is the number of a frame and what happens in it");
	EXPECT_EQ(failure("5 tap 1"), "taps:1: the pointer needs a place, x and y");
	EXPECT_EQ(failure("5 key Nowhere"), "taps:1: there is no such key");
	EXPECT_EQ(failure("5 sing"), "taps:1: this is nothing a player can do");
}
