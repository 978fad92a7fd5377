// Whole lives of one account, by taps: each climb brings about what an ending asks for, and comes to it by the way that
// leads there. Its pages are read to the last one.
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/statistics.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "devtools/console.h"
#include "events/event.h"
#include "game/inn.h"
#include "game/tapper.h"

using namespace Global_CampaignData;

namespace {

// Somebody who has learned a lot.
struct Strong : Listener {
	// The bonuses hang on the calculation events instead of stored stats, and both ask for the
	// side, so companions gain by them as well as the hero while enemies keep their own numbers.
	void Bind() override
	{
		On(Bus::onCalc최대생명력, [](Data_Character *who, DataEntity *hp) {
			if(who->characterSide == CharacterSide::Ally)
				hp->Add배수(200);
		});
		// Damage may come with nobody behind it, so the attacker is tested for null before the
		// side is read.
		On(Bus::onCalc피해량, [](Data_Character *attacker, Data_Character *, DataEntity *damage) {
			if(attacker && attacker->characterSide == CharacterSide::Ally)
				damage->Add배수(500);
		});
	}
};

struct Climbs : Inn {
	Climbs()
	{
		ComeIn();
		for(int guide = 0; guide < 5; ++guide)
			Global_LocalSaveLoadHelper::LobbyGuideChecker::SetAsShowed(static_cast<LobbyGuideType>(guide));
		strong->Enable();
	}
	// Unbound together with the fixture, or the bonus would reach into whatever test runs next in
	// the same process.
	~Climbs() override { strong->Disable(); }

	static bool IsIn(SceneType scene) { return Global_SceneManager::CurrentScene() == scene; }
	// The scene alone doesn't tell enough: a talk or a panel may still lie over the board, and
	// then the next command would come too early.
	static bool IsOnBoard() { return IsIn(SceneType::World) && Tapper::CanTap("Roll"); }

	void Begin(int hero)
	{
		Global_CommandLine::ParseText("/CFS " + std::to_string(hero));
		tapper.PlayUntil(IsOnBoard);
		Screens::Hero().SetFullHP();
	}
	// On the right floor already, no command is sent, but the wait for the board still holds.
	void Reach(int floor)
	{
		if(월드::CurrentFloor() != floor)
			Global_CommandLine::ParseText("/FLOOR " + std::to_string(floor));
		tapper.PlayUntil([floor] { return 월드::CurrentFloor() == floor && IsOnBoard(); });
	}
	// An answer that begins with a digit is the number of a talk choice and is turned into its
	// text: "120021_2" becomes what stands under DLCHOICE_120021_2. "TurnEnd" or a path goes in as
	// it is. Wishes of an earlier step are dropped first, and the new ones are set before the
	// fight is called up, as its talk may ask at once.
	void Enter(int fight, const std::vector<std::string> &answers)
	{
		tapper.wishes.clear();
		for(const std::string &answer : answers)
			tapper.wishes.push_back(
			    answer.find_first_of("0123456789") == 0 ? KeyExtension::GetText("DLCHOICE_" + answer) : answer);
		Global_CommandLine::ParseText("/BATTLE " + std::to_string(fight));
		tapper.PlayUntil([] { return IsIn(SceneType::Combat); });
	}

	// Lets Leylia lose herself, washes it off, and takes what she has kept.
	void FreeLeylia()
	{
		누적기록::UpdateData(RestType::기도);
		소모품::TryAdd소모품(ConsumableID::치유스크롤);
		Reach(2);
		// Ending turns is the one wish here, since a blow with the bonus of Strong could finish
		// her before the effect has taken hold.
		Enter(3600, {"TurnEnd"});
		// She may not be there yet while the fight is being set up, hence the test for null.
		tapper.PlayUntil([] {
			const Data_Character *leylia = Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 1);
			return leylia && leylia->GetEffectValue(EffectID::잠식) > 0 && Tapper::CanTap("TurnEnd");
		});
		// The wishes must stand before the scroll is tapped: that opens the choice of a target,
		// then its use, then the talk. The way ends on floor 3, and callers go on from there.
		tapper.wishes = {"TargetSelection/Enemy1", "Use", KeyExtension::GetText("DLCHOICE_100022_1")};
		Tap(*Find("Consumables/Safe/Bag/1"));
		tapper.PlayUntil([] { return 월드::CurrentFloor() == 3 && IsOnBoard(); });
	}

	// Those who have lost speak, and wait for an answer.
	static bool IsAsked() { return IsFightWon() && Tapper::CanTap("Talk/Talk/Choices/1"); }
	// Goes to bed over the question, and finds it again.
	void SleepOnIt()
	{
		const std::string answer = TextOf(*Find("Talk/Talk/Choices/1/Label"));
		const int life = Hero().현재생명력;
		// Swapped out so that the tapper walks to the title instead of answering. They are put
		// back at the end, and the answer the caller wanted is still given.
		const std::vector<std::string> wishes = std::exchange(tapper.wishes, {"Buttons/ToTitle"});
		Tap(*Find("Settings"));
		tapper.PlayUntil([] { return IsIn(SceneType::Title); });
		tapper.wishes = {"NoticeBoard/Close", "Continue"};
		tapper.PlayUntil([] { return IsIn(SceneType::Combat); });
		tapper.wishes.clear();
		tapper.PlayUntil(IsAsked);
		EXPECT_EQ(TextOf(*Find("Talk/Talk/Choices/1/Label")), answer);
		EXPECT_EQ(Hero().현재생명력, life);
		tapper.wishes = wishes;
	}

	// Which pages of that ending are read until the inn is there again. What belongs to another one is a question mark.
	std::string ReadToTheEnd(const std::string &code)
	{
		// A text is polled many times while it stands there, so a page is added just when it
		// differs from the last one: 0, 0, 1, 1 gives "01".
		std::string pages;
		tapper.PlayUntil([&] {
			EXPECT_FALSE(code == "none" && Find("YesNoPanel")) << "asked whether to skip nothing";
			if(const Object *story = Find("Ending/Story"); story && !TextOf(*story).empty()) {
				const std::string shown = TextOf(*story);
				std::string words;
				// Counts up through ENDING_SNO_0, ENDING_SNO_1 and so on until the shown text ends
				// with one of them. The first key that is lacking stops the search, so the keys of
				// an ending have to be numbered without a gap.
				char page = '0';
				while(pack.TryGetTextByKey("ENDING_" + code + "_" + page, words) && !shown.ends_with(words))
					++page;
				if(!shown.ends_with(words))
					page = '?';
				if(pages.empty() || pages.back() != page)
					pages += page;
			}
			return IsIn(SceneType::Title);
		});
		tapper.wishes.clear();
		WaitSeconds(1);
		return pages;
	}

	const Ref<Strong> strong = new Strong;
	Tapper tapper;
};

}

TEST_F(Climbs, ComeToEveryEnd)
{
	struct Climb {
		const char *name, *ending, *pages;
		// The days are the date wanted at the fight, not an amount to add. Deeds may be negative,
		// and zero leaves the balance untouched.
		int hero, days, deeds;
		int floor, fight;
		std::vector<std::string> answers = {};
		bool hasSeed = false, hasTraded = false;
	};
	const char *readAgain = "YesNoPanel/Answers/No"; // an ending that was seen before can be skipped
	// The order matters, as the climbs share one account: SNO is new in the first row, so the
	// later rows with it must decline to skip. Its fourth page is the one that varies, 3, 4 or 5,
	// and page 6 shows in none of them.
	const Climb climbs[] = {
	    {"early, but with nothing to remember her by", "SNO", "0123789", 0, 1, 20, 6, 5600},
	    {"too late", "SNO", "0124789", 0, 5, 60, 6, 5600, {readAgain}},
	    {"says that she saw nobody", "SNO", "0125789", 0, 1, -20, 6, 5600, {"120021_2", readAgain}},
	    {"has seen her sister", "SMJ", "0123456", 0, 1, 20, 6, 5600, {"120021_1"}},
	    {"level, and in time", "SNM", "0123456", 0, 5, 0, 6, 5600},
	    {"level, and a night too early", "SSN", "0123456", 0, 4, 0, 6, 5600},
	    {"keeps the seed", "SHD", "012345", 0, 3, 5, 4, 4600, {"110010_2", "110012_1"}, true},
	    {"trades the seed for a leash", "none", "", 0, 3, 5, 6, 5600, {}, true, true},
	    {"lets the Doctor finish", "SFN", "012345", 0, 3, 5, 5, 1700, {"TurnEnd"}},
	    {"Jade", "none", "", 1, 5, 20, 6, 5600},
	    {"Iris", "none", "", 2, 5, 0, 6, 5600},
	    {"sits down at the reaper's table", "none", "", 1, 3, 5, 10, 7000},
	};
	for(const Climb &climb : climbs) {
		SCOPED_TRACE(climb.name);
		Begin(climb.hero);
		if(climb.deeds != 0)
			캐릭터::성향::AddGood(climb.deeds);
		if(climb.hasSeed)
			FreeLeylia();
		if(climb.hasTraded) {
			tapper.wishes = {KeyExtension::GetText("RANDOMEVENT_3050_CHOICEBTN1")};
			Global_CommandLine::ParseText("/EVENT 3050");
			tapper.PlayUntil([] { return 유물::Has활성화된유물(ArtifactID::고풍스러운뱅글) && IsOnBoard(); });
		}
		Reach(climb.floor);
		// Adds the difference to the present date: for day 5 on day 2 that is 3. It comes after
		// Reach, so that days spent on the way are made up for.
		누적기록::AddDate(climb.days - 누적기록::campaignDate());
		Enter(climb.fight, climb.answers);
		if(climb.deeds == 0 && climb.hero == 0) { // let through, to the last floor
			tapper.PlayUntil([] { return 월드::CurrentFloor() == 7 && IsOnBoard(); });
			// The date is set once more, because the way up may have used some days, and between
			// SNM and SSN one day decides.
			누적기록::AddDate(climb.days - 누적기록::campaignDate());
			Enter(6000, {});
		}
		EXPECT_EQ(ReadToTheEnd(climb.ending), climb.pages);
	}
}

TEST_F(Climbs, GoOnWithAPassForTheSeed)
{
	Begin(0);
	캐릭터::성향::AddGood(5);
	FreeLeylia();
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::생명의씨앗));
	Reach(4);
	// The other answer to the same question, 110010_2, keeps the seed and leads to the SHD ending
	// above. This one gives it away and the climb goes on.
	Enter(4600, {"110010_1"});
	tapper.PlayUntil([] { return 월드::CurrentFloor() == 5 && IsOnBoard(); });
	EXPECT_FALSE(유물::Has활성화된유물(ArtifactID::생명의씨앗));
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::ID카드));
}

TEST_F(Climbs, ComeBackToWhatIsAskedAfterTheLastBlow)
{
	struct Climb {
		const char *name, *ending, *pages;
		int floor, fight;
		std::vector<std::string> answers;
		int questions = 1;
	};
	// Harkins has no ending here: once he is answered, the climb goes on to the next floor, which
	// is what the last branch waits for.
	const Climb climbs[] = {
	    {"Harkins", nullptr, "", 4, 4600, {}},
	    {"the slayer", "SNO", "0123789", 6, 5600, {}},
	    {"Quen, who comes after it", "SMJ", "0123456", 6, 5600, {"120021_1"}, 2},
	    {"the Doctor", "SFN", "012345", 5, 1700, {"TurnEnd"}},
	};
	for(const Climb &climb : climbs) {
		SCOPED_TRACE(climb.name);
		Begin(0);
		캐릭터::성향::AddGood(20);
		Reach(climb.floor);
		Enter(climb.fight, climb.answers);
		for(int question = 0; question < climb.questions; ++question) {
			tapper.PlayUntil(IsAsked);
			SleepOnIt();
			// Without waiting for the question to go, the next round would take the same one for a
			// new one.
			tapper.PlayUntil([] { return !IsAsked(); });
		}
		if(climb.ending)
			EXPECT_EQ(ReadToTheEnd(climb.ending), climb.pages);
		else
			tapper.PlayUntil([&] { return 월드::CurrentFloor() == climb.floor + 1 && IsOnBoard(); });
	}
}

// The last of them gives up, and somebody whom they have bound is free. Both come along.
TEST_F(Climbs, ComeBackToWhoeverMayJoin)
{
	const auto answer = [](const char *key) { return KeyExtension::GetText(std::string("DLCHOICE_FOLK_") + key); };
	Begin(0);
	Reach(3);
	Enter(366, {answer("FREE"), answer("FREEBYFORCE")});
	tapper.PlayUntil([] { return Tapper::CanTap("TurnEnd"); });
	// The end of the fight is set up by hand: the slaver is left with one point of life and enemy
	// 1 is out of it. The new wishes must be there before the turn ends, as that leads to the
	// questions.
	Data_Character &slaver = *Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 0);
	slaver.GrantSelf({{EffectID::Inv_혼자남음체크}});
	slaver.SetHP(1);
	Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 1)->ApplyCombatDead(false);
	tapper.wishes = {answer("ASKALONG"), answer("ASKNAME")};
	Tap(*Find("TurnEnd"));
	for(int question = 0; question < 2; ++question) {
		tapper.PlayUntil(IsAsked);
		SleepOnIt();
		tapper.PlayUntil([] { return !IsAsked(); });
	}
	tapper.PlayUntil(IsOnBoard);
	EXPECT_EQ(캐릭터::동료Count(), 2);
}
