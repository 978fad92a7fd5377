// Every ending, read to its last page.
#include "core/ids/cut_scene_type.h"
#include "core/ids/ending_type.h"
#include "core/tables/key.h"
#include "game/pack.h"
#include "game/screens.h"
#include "story/endings.h"

namespace {

// Plays an ending from its first page to its last by tapping whichever button is there, and notes
// on the way which lines could be read. Each line leaves one sign, a digit for the story and a
// letter for the questions, so a whole ending comes down to a short string that a table can hold.
// Callbacks are counted, as an ending has to report its end exactly once.
struct Ending : Screens {
	Ending() { Lay({"UI/Run/Endings"}); }

	// Notes which of these lines can be read just now.
	void Read(const std::string &label, const std::string &key)
	{
		const Object *text = Find(label);
		std::string words;
		// Keys are numbered from 0 without gaps, so the first one without a text ends the search.
		for(int line = 0; text && pack.TryGetTextByKey(key + std::to_string(line), words); ++line) {
			const std::string sign =
			    label == "Story" ? std::to_string(line) : std::string(1, static_cast<char>('a' + line));
			if(TextOf(*text).find(words) != std::string::npos && read.find(sign) == std::string::npos)
				read += sign;
		}
	}
	std::string ReadToTheEnd(const Data_EndingParameter &ending)
	{
		read.clear();
		ended = 0;
		UI::Call_UIEvent(UIEventID::Combat_LoadEndingScene, ending, [this] { ++ended; });
		const std::string code = Global_EndingConditionChecker::Code(ending.endingType);
		// The limit gives up after 1000 rounds, so an ending that hangs fails the test and doesn't
		// block it.
		for(int frame = 0; !ended && frame < 10000; frame += 10) {
			Read("Story", "ENDING_" + code + "_");
			for(const char *label : {"Middle", "Upper", "Lower"})
				Read(label, "LASTRY_" + code + "_");
			for(const char *button : {"Answer", "Next", "Hurry"})
				if(const Object *found = Find(button); found && !IsCovered()) {
					Tap(*found);
					break;
				}
			player::Wait(9);
		}
		// Leaves time for a second report, which would make the count 2.
		WaitSeconds(1);
		EXPECT_EQ(ended, 1);
		for(const char *screen : {"LastQuestions", "CutScene"}) // as leaving the scene does
			if(Object *left = Find(screen))
				left->Destroy();
		return read;
	}
	std::string read;
	int ended = 0;
};

}

TEST_F(Ending, TellsWhatBelongsToIt)
{
	struct Case {
		EndingType ending;
		int vp;
		bool isFirst;
		const char *lines; // those of the story, then the questions
	};
	using enum EndingType;
	constexpr Case cases[] = {
	    {Nothingness, -51, true, "0126789abdef"}, // the first time there is a keepsake
	    {Nothingness, -50, false, "0125789abc"},
	    {Nothingness, 49, false, "0123789abc"},
	    {Nothingness, 50, false, "0124789abc"},
	    {Normal, 0, false, "0123456abc"},
	    {MeetJade, 10, true, "0123456abc"},
	    {SadNormal, 0, true, "0123456"},
	    {HarkinsDead, 0, true, "012345"},
	    {FixedNuman, 0, true, "012345"},
	    {KillQuen, 0, true, ""},
	    {True, 0, true, ""},
	};
	for(const Case &each : cases)
		EXPECT_EQ(ReadToTheEnd({each.ending, CharacterID::Scarlett_Warrior, each.vp, each.isFirst}), each.lines)
		    << static_cast<int>(each.ending) << " with " << each.vp;
}

TEST_F(Ending, TheOpeningCanBeSkippedAndLeadsOnOnce)
{
	// The second scene is opened from within the callback of the first, so skipping must finish
	// the first one before it reports.
	UI::Call_UIEvent(UIEventID::Share_Open컷씬, CutSceneType::인트로, [this] {
		++ended;
		UI::Call_UIEvent(UIEventID::Share_Open컷씬, CutSceneType::회상0, [this] { ++ended; });
	});
	WaitSeconds(6);
	Tap(WaitFor("Skip"));
	EXPECT_EQ(ended, 1);
	EXPECT_FALSE(Find("Skip"));
	int lines = 0;
	for(; ended == 1 && lines < 30; ++lines)
		Tap(WaitFor("Next"));
	EXPECT_EQ(lines, 18);
	WaitSeconds(60); // what was skipped doesn't come back
	EXPECT_EQ(ended, 2);
}
