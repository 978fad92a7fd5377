/*
 * Plays actions from a small table and compares what an animator reports, in order, with one
 * expected string. The fixture writes the table to a folder of its own, loads it and lets
 * listeners and cues add to that string: "[path] " on entering a state, "name/end " on leaving an
 * action, "datum " for each datum delivered and "over " when the cue is done. Tests set triggers
 * or parameters, advance frames with Run and then read the string, which empties it.
 */
#include "engine/animator.h"

#include "engine/animation.h"
#include "engine/failure.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "engine/time.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace engine;

namespace {

// "*" serves triggers that have no state of their own, such as Attack and Combo. Volley gives only
// its events and still goes on to Back, which it takes from "*". Among the states of rest, Idle
// has no condition and comes last, for when neither of the others applies.
const char *const tables = R"(
motions:
  Hit:
    strike: [0.4, 0.5]
    move: {0.5: [2, 0, Linear]}
    parts: {Hand: {turn: {0.5: 90}}}
  Breathe: {scale: {0.5: 1.1}}
  Lie: {turn: {0: 84, 1: 84}}
animations:
  Figure:
    Stunned: {motion: Breathe, is: rest, when: isStun}
    Fallen:  {motion: Lie, is: rest, when: isDown}
    Idle:    {motion: Breathe, is: rest}
    Ouch:    {seconds: 0.2, is: reaction, next: ""}
    Back:    {seconds: 0.3, next: ""}
    Fake:    {seconds: 0.4, next: ""}
    Slow:    {motion: Hit, seconds: 1, beat: 0.5, next: ""}
    "*":     {motion: Hit, seconds: 1, next: Back}
  Figure/Archer:
    Volley:  {events: [Aim @0.1, Arrow 3 @each, Shake @0.9]}
  Card:
    Open:    {motion: Hit, seconds: 0.5}
)";

struct AnimatorTest : testing::Test {
	AnimatorTest()
	{
		std::filesystem::create_directories(folder);
		Load(tables);
		animator = &figure.Add<Animator>();
		Use("Figure/Archer");
		// Added after the first Use, so that a test does not hear the figure entering Idle. Tests
		// that call Use again have to empty the string themselves.
		animator->onEvent.Add([this](const std::string &name, float value) {
			heard += name + (value != 0 ? std::to_string(static_cast<int>(value)) : "") + " ";
		});
		animator->onEnter.Add([this](const std::string &, const std::string &path) { heard += "[" + path + "] "; });
		animator->onLeave.Add([this](const std::string &name) { heard += name + "/end "; });
	}
	~AnimatorTest() override
	{
		// The stage goes first, so the animator is gone before its tables are replaced. The tables
		// are shared by the whole program, so those of the game are read back.
		Stage::Clear();
		LoadAnimations(AssetsFolder() + "/animations");
		std::filesystem::remove_all(folder);
	}
	void Load(const std::string &text) const
	{
		// The stream is a temporary and closes at the end of this statement, so the text is on
		// disk before it is loaded.
		std::ofstream(folder + "/all.yaml") << text;
		LoadAnimations(folder);
	}
	void Use(const char *path)
	{
		animator->SetAnimations(FindAnimationTable(path));
		Run(0.02f);
	}
	static void Run(float seconds)
	{
		// The small margin keeps rounding from adding a frame: five steps of 0.02 may sum to
		// slightly less than 0.1, which would otherwise start a sixth.
		for(float time = 0; time < seconds - 1e-4f; time += 0.02f)
			Stage::Advance(0.02f);
	}
	Cue Count(int data)
	{
		return {data, [this] { heard += "datum "; }, [this] { heard += "over "; }};
	}
	std::string Heard() { return std::exchange(heard, {}); }

	const std::string folder = testing::TempDir() + "animator_test" + std::to_string(getpid());
	Object &figure = Object::Create("Figure");
	Animator *animator;
	std::string heard;
};

}

TEST_F(AnimatorTest, StrikesOnceForEachDatumAndThenGoesHome)
{
	// Without data no arrow flies, but the cue is still told that it is over. Even sixty data have
	// to fit into the five seconds.
	for(const int data : {0, 1, 4, 60}) {
		Heard();
		animator->SetTrigger("Volley", Count(data));
		Run(5);
		std::string expected = "[Volley] Aim ";
		for(int i = 0; i < data; ++i)
			expected += "Arrow3 datum ";
		EXPECT_EQ(Heard(), expected + "Shake [Volley/Back] over Volley/end [Idle] ") << data;
	}
}

TEST_F(AnimatorTest, MovesWhatItsMotionSaysAndLeavesTheRestAsItWas)
{
	Object &hand = Object::Create("Hand", &figure);
	hand.SetRotation(10);
	figure.SetPosition({5, 1});
	animator->SetTrigger("Attack");
	Run(0.5f);
	// At half time the motion adds its full 2 to x and 90 degrees to the hand: 5 + 2 = 7 and 10 +
	// 90 = 100. Going home takes back only what the motion added, so the 3 given here remains and
	// the figure ends at (5, 4).
	figure.SetPosition(figure.Position() + Vec2{0, 3}); // others may move it meanwhile
	EXPECT_NEAR(figure.Position().x, 7, 0.1f);
	EXPECT_NEAR(hand.Rotation(), 100, 2);
	Run(1.2f);
	EXPECT_NEAR(figure.Position().x, 5, 1e-4f);
	EXPECT_NEAR(figure.Position().y, 4, 1e-4f);
	EXPECT_NEAR(hand.Rotation(), 10, 1e-3f);
}

TEST_F(AnimatorTest, KeepsItsBeat)
{
	animator->SetTrigger("Slow", Count(3));
	// The checks fall at 0.48, 0.98, 1.48 and 1.98 seconds, a frame short of each half second,
	// which keeps them clear of a datum that falls on the beat.
	Run(0.48f);
	EXPECT_EQ(Heard(), "[Slow] ");
	for(int i = 0; i < 3; ++i) {
		Run(0.5f);
		EXPECT_EQ(Heard(), "datum ");
	}
	Run(0.5f);
	EXPECT_EQ(Heard(), "over Slow/end [Idle] ");
}

TEST_F(AnimatorTest, NoHitCutsAnActionAndTheNextActionWaitsForTheData)
{
	Heard();
	animator->SetTrigger("Attack", Count(2));
	Run(0.1f);
	// A reaction during an action is dropped and not kept for later, while the next action waits.
	// It starts as soon as both data are delivered, so Attack never gets to its Back.
	animator->SetTrigger("Ouch");
	animator->SetTrigger("Combo", Count(1));
	Run(0.3f);
	EXPECT_EQ(Heard(), "[Attack] ");
	Run(0.5f); // its data are home now: what is left of it is cut
	EXPECT_EQ(Heard(), "datum datum over Attack/end [Combo] ");
	Run(1.5f);
	EXPECT_EQ(Heard(), "datum [Combo/Back] over Combo/end [Idle] ");

	animator->SetTrigger("Ouch");
	Run(0.1f);
	EXPECT_EQ(animator->CurrentState(), "Ouch");
	animator->SetTrigger("Attack"); // but a hit holds nobody up
	Run(0.02f);
	EXPECT_EQ(animator->CurrentState(), "Attack");
}

TEST_F(AnimatorTest, WhoeverHasFallenIsHitWhereTheyLie)
{
	animator->SetBool("isDown", true);
	Run(0.2f);
	animator->SetTrigger("Ouch");
	Run(0.1f);
	EXPECT_EQ(animator->CurrentState(), "Ouch");
	// The turn of 84 comes from Lie, which goes on under the reaction. Ouch names no motion and
	// moves as "*" does: 0.1 of its 0.2 seconds is half way, where Hit has moved it by about 2.
	EXPECT_NEAR(figure.Rotation(), 84, 0.1f);
	EXPECT_GT(figure.Position().x, 1);
}

TEST_F(AnimatorTest, WhoeverWaitsHearsTheEndWhateverHappens)
{
	const struct {
		const char *name;
		std::function<void()> happens;
	} cases[] = {
	    {"hidden", [this] { figure.SetActive(false); }},
	    {"switched off", [this] { animator->SetEnabled(false); }},
	    {"something else is played", [this] { animator->Play("Idle"); }},
	    {"destroyed", [this] { figure.Destroy(); }},
	};
	for(const auto &[name, happens] : cases) {
		figure.SetActive(true);
		animator->SetEnabled(true);
		Run(0.02f);
		animator->SetTrigger("Attack", Count(3));
		Run(0.52f);
		EXPECT_TRUE(Heard().ends_with("[Attack] datum ")) << name;
		// One of three data has been delivered so far. Whatever breaks the action off, the other
		// two and the end must follow, or whoever waits for them would wait for good.
		happens();
		Run(0.02f);
		EXPECT_TRUE(Heard().starts_with("datum datum over ")) << name;
	}
}

TEST_F(AnimatorTest, TriggersThatNothingComesOfAreOverAtOnce)
{
	Heard();
	animator->SetTrigger("Attack", Count(1));
	// No frame has passed, so the action has not begun. Taking the trigger back delivers its datum
	// and its end inside this very call.
	animator->ResetTrigger("Attack");
	EXPECT_EQ(Heard(), "datum over ");
	Use("Card");
	Heard();
	animator->SetTrigger("Attack", Count(2)); // a card can't
	EXPECT_EQ(Heard(), "datum datum over ");
	animator->SetEnabled(false);
	animator->SetTrigger("Open", Count(1));
	EXPECT_EQ(Heard(), "datum over ");
}

TEST_F(AnimatorTest, ParametersChooseHowItRests)
{
	Heard();
	animator->SetBool("isStun", true);
	Run(0.1f);
	animator->SetBool("isStun", false);
	Run(0.1f);
	EXPECT_EQ(Heard(), "[Stunned] [Idle] ");

	animator->SetBool("Fake", true, Count(1)); // begins the action of its name
	// Setting what is set already begins nothing, so this cue is over at once, while the first one
	// still waits for its action to play.
	animator->SetBool("Fake", true, Count(0)); // is on already
	EXPECT_EQ(Heard(), "over ");
	Run(1);
	EXPECT_EQ(Heard(), "[Fake] datum over Fake/end [Idle] ");
	animator->SetBool("Fake", false, Count(0));
	EXPECT_EQ(Heard(), "over ");
}

TEST_F(AnimatorTest, WithoutAStateOfRestItStaysAsTheLastActionLeftIt)
{
	Use("Card");
	animator->Play("Open");
	Run(1);
	EXPECT_EQ(animator->CurrentState(), "Open");
	EXPECT_EQ(animator->NormalizedTime(), 1);
	animator->Play("Open"); // and again from its start
	EXPECT_EQ(animator->NormalizedTime(), 0);
}

TEST_F(AnimatorTest, SaysWhatIsWrongWithATable)
{
	const std::pair<const char *, const char *> cases[] = {
	    {"motions:\n  A: {move: {0.5: [1, x]}}", ":2: a number is wanted here"},
	    {"motions:\n  A: {strike: [0.6, 0.2]}", ":2: a strike goes from one part of the whole to a later one"},
	    {"animations:\n  F:\n    Idle: {motion: Nap}", ":3: there is no motion \"Nap\""},
	    {"animations:\n  F:\n    Idle: {lasts: 3}", ":3: a state has no \"lasts\""},
	    {"animations: [", "all.yaml:"},
	};
	// The number after the colon is the line in the written file. For broken YAML only the file
	// name is checked.
	for(const auto &[text, problem] : cases)
		try {
			Load(text);
			ADD_FAILURE() << text;
		} catch(const DataError &failure) {
			EXPECT_NE(std::string(failure.what()).find(problem), std::string::npos) << failure.what();
		}
}
