// The game's own texts and small widgets.
#include "core/korean.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "game/pack.h"
#include "player.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/key_map.h"
#include "ui/framework/long_touch_handler.h"
#include "ui/framework/numeric_text.h"
#include "ui/framework/rich_text.h"
#include "ui/framework/typing_text.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

// Canvas is a default member initialiser, so it exists before the constructor's body adds the
// Canvas component to it. Tests delete nothing they make: the destructor clears the whole stage.
struct TextsTest : testing::Test {
	TextsTest()
	{
		SetScreenSize({1280, 720});
		canvas.Add<Canvas>();
	}
	// Stage, input and event listeners outlive a fixture, so each is emptied here. A listener such
	// as the one in AClosedChoiceSaysWhy holds a reference to a local of its test and must not be
	// called after it.
	~TextsTest() override
	{
		Stage::Clear();
		Input::Clear();
		Global_UIEventSystem::Clear_SceneLocalUIEvent();
	}
	Object &Make() const
	{
		Object &object = Object::Create("Widget", &canvas);
		object.SetSize({400, 60});
		return object;
	}

	Object &canvas = Object::Create("Canvas");
};

}

TEST_F(TextsTest, MarkersBecomeColoursAndKeysNames)
{
	// The last pair has a bracket that is never closed. The error replaces the whole text and
	// names the place of the bracket, counted from 0.
	const std::pair<const char *, const char *> marks[] = {
	    {"<!7~9> 피해", "<color=#ffaa55>7~9</color> 피해"},
	    {"<b>굵게</b> <~흐리게>", "<b>굵게</b> <color=#dddddd99>흐리게</color>"},
	    {"가<나", "Parsing Error at Index : 1"},
	};
	for(const auto &[text, wanted] : marks)
		EXPECT_EQ(TextConstructor::ParseRichText(text), wanted);

	const std::string name = pack.GetNameByKey("SKILL_0017");
	std::vector<std::string> keys;
	// Five markers hold two different keys, and each key is collected once, in the order of its
	// first showing. A star gives the bare name without colour; an unknown key is shown as its own
	// name with _NAME behind it.
	EXPECT_EQ(TextConstructor::ReplaceAllKeys("[SKILL_0017] [SKILL_0017] [#SKILL_0017] [*SKILL_0017] [NOBODY]", keys),
	          "<color=#ffffaa>" + name + "</color> <color=#ffffaa>" + name + "</color> <color=#ffffaa>" + name +
	              "</color> " + name + " <color=#ffffaa>NOBODY_NAME</color>");
	EXPECT_EQ(keys, (std::vector<std::string>{"SKILL_0017", "NOBODY"}));
	// Words after the bar stand in for the name, yet the key before it is still added to the list,
	// behind those already there.
	EXPECT_EQ(TextConstructor::ReplaceAllKeys("[SKILL_0018|strikes]", keys), "<color=#ffffaa>strikes</color>");
	EXPECT_EQ(keys.back(), "SKILL_0018");
	// Places are counted in characters, not bytes: two Hangul syllables stand before the bracket,
	// so it is 2, though they take six bytes in UTF-8.
	EXPECT_EQ(TextConstructor::ReplaceAllKeys("가나[다", keys), "Parsing Error at Index : 2");
	// With the last argument set, an unknown key is an error instead of a coloured NOBODY_NAME.
	EXPECT_EQ(TextConstructor::ReplaceAllKeys("가[NOBODY]", keys, true), "Parsing Error at Index : 1");
}

TEST_F(TextsTest, ColoursDarkenOnPaper)
{
	// The ink of the label decides: TextRich looks at its colour and darkens its own marks when
	// the ink is dark. The label must therefore have its colour before SetText.
	const auto shown = [this](engine::Color ink) {
		Object &object = Make();
		object.Add<Label>().SetColor(ink);
		TextRich &text = object.Add<TextRich>();
		text.SetText("<@3> [SKILL_0017]");
		return text.GetText();
	};
	const std::string dark = shown({0.17f, 0.13f, 0.22f, 1}), bright = shown({1, 0.96f, 0.86f, 1});
	EXPECT_EQ(bright, "<color=#88ffff>3</color> <color=#ffffaa>" + pack.GetNameByKey("SKILL_0017") + "</color>");
	// Only the digits of the colours may differ, so both texts are equally long.
	EXPECT_EQ(dark.size(), bright.size());
	// In #rrggbb the green pair starts three places after the sign. It is read as a hexadecimal
	// number and must stay below 112; in the bright text it is ff.
	for(std::size_t at = 0; (at = dark.find('#', at)) != std::string::npos; ++at) // green weighs most to the eye
		EXPECT_LT(std::stoi(dark.substr(at + 3, 2), nullptr, 16), 0x70) << dark;
}

TEST_F(TextsTest, NumbersCountToTheirEnd)
{
	Object &object = Make();
	const Label &label = object.Add<Label>();
	NumericText &number = object.Add<NumericText>();
	number.SetPrefix("x");
	std::string seen;
	number.NumberTextAnimate(0, 10);
	// The label is read before the first wait, so x2 is there as soon as the animation starts. The
	// steps shrink from 2 to 1 near the end, and the loop stops at 10 before that is written down.
	for(; !number.IsAnimationEnd() && number.CurrentValue() < 10; player::Wait())
		seen += label.GetText() + " ";
	EXPECT_EQ(seen, "x2 x4 x6 x7 x8 x9 ");
	number.NumberTextAnimate(-1000000);
	// A million takes no longer than this either: the time does not grow in step with the
	// distance.
	player::WaitSeconds(1.1f);
	EXPECT_EQ(label.GetText(), "x-1000000");
	number.LinearAnimate(0, 60, 1);
	player::WaitSeconds(0.5f);
	EXPECT_NEAR(static_cast<double>(number.CurrentValue()), 30, 2);
	// Hiding a number halfway puts it at its end at once, and a hidden one that is told to count
	// shows its end without any frame passing.
	object.SetActive(false);
	EXPECT_EQ(label.GetText(), "x60");
	number.NumberTextAnimate(7);
	EXPECT_EQ(label.GetText(), "x7");
}

TEST_F(TextsTest, TextsAreTypedAtTheirPace)
{
	engine::Program::SetFrameRate(60); // as the test's frames are, whatever the settings were
	TypingText &text = Make().Add<TypingText>();
	int ends = 0;
	const auto end = [&ends] { ++ends; };
	const std::string line(40, 'a');
	text.Stream(line, end);
	player::Wait(40); // 0.03 seconds are two frames
	EXPECT_NEAR(text.shownCharacters, 20, 1);
	{
		// The scale holds until this object goes at the end of the block. Ten frames at three
		// times the speed are half a second, about 16 characters at 0.03 each, on top of the 20.
		const auto fast = Global_Time::SetTimeScale(3);
		player::Wait(10); // faster than the frames: one or two in each
		EXPECT_NEAR(text.shownCharacters, 36, 2);
	}
	// The first call finishes the line and reports its end; the second finds nothing to finish and
	// must not report it again.
	text.Skip();
	text.Skip();
	EXPECT_EQ(ends, 1);
	EXPECT_FALSE(text.IsStreaming());

	text.Stream("가\n나", end);
	player::WaitSeconds(0.2f);
	EXPECT_EQ(text.shownCharacters, 1); // a line break takes its time
	player::WaitSeconds(0.3f);
	EXPECT_EQ(ends, 2);
	text.GetObject().SetActive(false);
	// Nothing is typed on a hidden object, so the end is reported before Stream returns.
	text.Stream("아무도 보지 않는 글", end);
	EXPECT_EQ(ends, 3);
}

TEST_F(TextsTest, ALongTouchActsWhenTheFingerLetsGo)
{
	Object &object = Make();
	object.Add<TouchArea>();
	LongTouchHandler &handler = object.Add<LongTouchHandler>();
	std::string heard;
	handler._onDown.Add([&heard](const PointerEvent &) { heard += "down "; });
	handler._onUp.Add([&heard](const PointerEvent &) { heard += "up "; });
	// Returns what was heard during one touch and empties it, so that each expectation starts from
	// nothing.
	const auto hold = [&](float seconds) {
		player::Press(object);
		player::WaitSeconds(seconds);
		player::Release();
		return std::exchange(heard, {});
	};
	EXPECT_EQ(hold(1.2f), "down up "); // nobody waits for a long one
	handler.AddLongTouchListener([&heard] { heard += "long "; });
	EXPECT_EQ(hold(0.8f), "down up ");
	EXPECT_EQ(hold(1.2f), "down up long ");
	// The hold is measured in game time: 1.2 seconds at half speed count as 0.6, less than the 0.8
	// that was too short above.
	const auto slow = Global_Time::SetTimeScale(0.5f);
	EXPECT_EQ(hold(1.2f), "down up ");
	player::Press(object);
	player::WaitSeconds(3);
	// Three seconds at half speed would be long enough, but destroying the object ends the touch
	// with an up and without the long call.
	object.Destroy();
	player::Wait();
	EXPECT_EQ(heard, "down up "); // whatever shows while it is held can close
}

TEST_F(TextsTest, AClosedChoiceSaysWhy)
{
	Object &object = Instantiate("UI/Button", &canvas);
	SubUI_ConditionalButton &button = object.Add<SubUI_ConditionalButton>();
	bool rich = false;
	std::string heard;
	Global_UIEventSystem::Register_UIEvent(UIEventID::Global_ShowMsg,
	                                       [&heard](const std::string &key) { heard += key; });
	button.SetListener([&heard] { heard += "bought"; });
	// An empty answer means that the condition is met; any other is the key of the message to
	// show.
	const Tarsel_ConditionDelegate gold = [&rich] { return rich ? "" : "NOTICE_NOTENOUGH_GOLD"; };
	// Both conditions refuse, and only the first one's message may be heard.
	button.SetCondition(new Data_Condition({gold, [] { return "never asked"; }}));
	EXPECT_EQ(object.Get<Button>()->GetGraphic()->GetColor(), (Color{0.5f, 0.5f, 0.5f, 1}));
	player::Tap(object);
	EXPECT_EQ(std::exchange(heard, {}), "NOTICE_NOTENOUGH_GOLD");
	button.SetCondition(new Data_Condition({gold}));
	// Nobody tells the button of the change. The tap has to ask the condition again, while the
	// colour is brought up to date by RefreshColor.
	rich = true;
	player::Tap(object);
	EXPECT_EQ(heard, "bought");
	button.RefreshColor();
	EXPECT_EQ(object.Get<Button>()->GetGraphic()->GetColor(), Color());
}

TEST_F(TextsTest, ShortcutsKnowTheirModifiers)
{
	// Presses a key without letting go of it, then gives one digit for each of the three codes, 1
	// if it fires in this frame.
	const auto fired = [](engine::Key key) {
		Input::Feed({InputEvent::KeyDown, {}, key});
		Input::BeginFrame();
		std::string all;
		for(const auto code : {CustomKeyCode::Consumable1, CustomKeyCode::ConsumableFast1, CustomKeyCode::G_NextTab})
			all += KeyMap::IsKeyEvent(code) ? '1' : '0';
		return all;
	};
	EXPECT_EQ(fired(engine::Key{'1'}), "100");
	Input::Clear();
	EXPECT_EQ(fired(engine::Key::Space), "000");
	// Space is still down from the line before, since nothing has cleared it. It adds the fast
	// shortcut and does not silence the plain one.
	EXPECT_EQ(fired(engine::Key{'1'}), "110");
}
