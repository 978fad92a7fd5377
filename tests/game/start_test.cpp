// Everything between the title and a run, with taps.
#include "account/user_data.h"
#include "campaign/artifacts.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_bonus.h"
#include "core/ids/consumable_id.h"
#include "core/ids/magna_carta_id.h"
#include "core/magna_carta_option.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/ui/button.h"
#include "game/inn.h"

#include <memory>

namespace {

using Favorites = Global_LocalSaveLoadHelper::ItemFavorite;

struct StartTest : Screens {
	StartTest() { Lay({"UI/Title/Screens"}); }
	// The highest difficulty is global and outlives the screens, so it goes back to 0 for the next
	// test.
	~StartTest() override { Global_UserData::최고난이도 = 0; }

	// Taps answers as they come, and returns what was asked for.
	Data_StartQuestionOption Answer(CampaignMode mode, const std::vector<const char *> &taps)
	{
		// Counts the callbacks, since each button is tapped twice at once and the questions must
		// still end just once. The callback writes to these locals, so it has to come within the
		// wait below.
		int ended = 0;
		Data_StartQuestionOption answers;
		UI::Call_UIEvent(UIEventID::Title_Open시작선택,
		                 {mode, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {},
		                 [&](const Data_StartQuestionOption &given) {
			                 ++ended;
			                 answers = given;
		                 });
		for(const char *tap : taps)
			TapTwiceAtOnce(WaitFor(tap));
		WaitSeconds(5);
		EXPECT_EQ(ended, 1);
		return answers;
	}
};

// The tables of the game with a few oaths.
struct Oaths {
	Oaths() = default;
	~Oaths() // whoever comes next finds the usual ones
	{
		// The list is static, so the fresh loader outlives this object and stays for later tests.
		static std::vector<std::unique_ptr<Global_DataSheetLoader>> usual;
		usual.push_back(std::make_unique<Global_DataSheetLoader>());
	}
	const Global_DataSheetLoader tables{[](const std::string &file) -> std::string {
		if(file != "oaths.csv")
			return Global_DataSheetLoader::ReadFromPack(file);
		// The first two oaths name each other and so exclude one another. With 5 and -6 the first
		// and the third add up to -1, which is less than swearing nothing.
		return "key,devname,dependency,difficulty,values,activation\nCARTA_0000,,CARTA_0001,5,,TRUE\n"
		       "CARTA_0001,,CARTA_0000,8,,TRUE\nCARTA_0002,,,-6,,TRUE\n";
	}};
};

}

TEST_F(StartTest, AnswersGoIntoTheBag)
{
	const Data_StartQuestionOption chosen =
	    Answer(CampaignMode::라스트리대헌장,
	           {"Choice4/Variants/Select14", "Choice0/Variants/Select1", "Choice2", "Prepare", "Ready"});
	EXPECT_EQ(chosen.출신유물ID, ArtifactID::소매치기장갑);
	EXPECT_EQ(chosen.신분유물ID, ArtifactID::해방증명서);
	EXPECT_EQ(chosen.목적유물ID, ArtifactID::배움의서);
	EXPECT_FALSE(chosen.시작유물ID);
}

TEST_F(StartTest, AnAnswerCanBeTakenBack)
{
	// Three answers are given, the third is changed, then Back leads to the first question again.
	// The second round answers 0, 1 and 0, and after two steps back from the preparations the last
	// becomes 2. What counts is 0, 1, 2, with no trace of the first Choice4.
	const Data_StartQuestionOption chosen = Answer(
	    CampaignMode::시련의탑, {"Choice4", "Choice0", "Choice2", "Back", "Choice1", "Back", "Back", "Back", "Choice0",
	                             "Choice1", "Choice0", "Prepare", "Back", "Back", "Choice2", "Prepare", "Ready"});
	EXPECT_LT(static_cast<int>(*chosen.출신유물ID), 6003);
	EXPECT_EQ(chosen.목적유물ID, ArtifactID::배움의서);
	// Back at the first question ends the screen with empty answers, and Answer still expects the
	// callback once.
	EXPECT_FALSE(Answer(CampaignMode::시련의탑, {"Back"}).출신유물ID);
	EXPECT_FALSE(Find("StartQuestion"));
}

TEST_F(StartTest, TheGuestBookSaysWhatWasAnswered)
{
	UI::Call_UIEvent(UIEventID::Title_Open시작선택,
	                 {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {},
	                 [](const Data_StartQuestionOption &) {});
	Tap(WaitFor("Choice1"));
	Tap(WaitFor("Choice3"));
	WaitFor("Choice0");
	// The keys end in the question and the choice, both from 0: Choice1 at the first question
	// gives 0_1, Choice3 at the second gives 1_3.
	EXPECT_EQ(TextOf(*Find("Line0")), KeyExtension::GetText("STARTQUESTION_0_1"));
	EXPECT_EQ(TextOf(*Find("Line1")), KeyExtension::GetText("STARTQUESTION_1_3"));
	EXPECT_TRUE(Find("Gift")) << "it can be read until the next answer";
	Tap(WaitFor("Back"));
	EXPECT_EQ(TextOf(*Find("Line1")), "");
}

TEST_F(StartTest, TheRunBeginsWithTheGoldInTheBag)
{
	const Data_CampaignOption option{
	    CampaignMode::라스트리대헌장, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}};
	Data_StartQuestionOption answers;
	UI::Call_UIEvent(UIEventID::Title_Open시작선택, option, {},
	                 [&answers](const Data_StartQuestionOption &given) { answers = given; });
	for(const char *tap : {"Choice0/Variants/Select0", "Choice3/Variants/Select9", "Choice0", "Prepare"})
		TapTwiceAtOnce(WaitFor(tap));
	// The amount is read while the screen is still open. The campaign made below from the same
	// option and answers has to arrive at it.
	const std::string gold = TextOf(WaitFor("Gold"));
	Tap(WaitFor("Ready"));
	WaitSeconds(5);
	EXPECT_EQ(answers.신분유물ID, ArtifactID::수정티아라);
	Global_CampaignData::DeleteCampaign();
	Global_Random::Init();
	Global_CampaignData::CreateNewCampaign(option, answers, 0);
	EXPECT_EQ(gold, std::to_string(Global_CampaignData::유물::금화::CurrentAmount()));
}

TEST_F(StartTest, ChanceChoosesWhereThePlayerCant)
{
	// These taps name no variant, so one of three artifacts is drawn for each: Choice1 at the
	// first question leads to 6003 to 6005, Choice3 at the second to 6027 to 6029.
	const Data_StartQuestionOption drawn =
	    Answer(CampaignMode::시련의탑, {"Choice1", "Choice3", "Choice0", "Prepare", "Ready"});
	const int origin = static_cast<int>(*drawn.출신유물ID), status = static_cast<int>(*drawn.신분유물ID);
	EXPECT_TRUE(origin >= 6003 && origin <= 6005) << origin;
	EXPECT_TRUE(status >= 6027 && status <= 6029) << status;
}

TEST_F(Inn, FavouritesAreShownFirstAndTakenOnlyWhenOwned)
{
	ComeIn();
	std::optional<ConsumableID> taken;
	const auto open = [&taken](CampaignBonus bonus) {
		UI::Call_UIEvent(
		    UIEventID::Title_Open시작소모품선택UI, [&taken](ConsumableID id) { taken = id; }, bonus);
	};
	open(CampaignBonus::None);
	WaitFor("Page");
	EXPECT_EQ(TextOf(*Find("Page")), "1/1");
	EXPECT_FALSE(Find("Cards/1"));
	Tap(WaitFor("Close"));
	WaitSeconds(1);

	Favorites::SetFavoirteList(ConsumableID::생명력포션);
	Favorites::SetFavoirteList(ConsumableID::엘릭서); // from when the inn still had it
	open(CampaignBonus::None);
	Tap(WaitFor("Cards/1"));
	EXPECT_FALSE(taken);
	EXPECT_FALSE(Find("Cards/2"));
	Tap(WaitFor("Close"));
	WaitSeconds(1);
	open(CampaignBonus::마스터키사용);
	// Letting go away from the card cancels, while letting go over it takes it, even after it was
	// held for half a second.
	player::Press(WaitFor("Cards/1")); // a look, and a change of mind
	WaitSeconds(0.5f);
	player::Release({5, 5});
	EXPECT_FALSE(taken);
	player::Press(WaitFor("Cards/1")); // a look before it is taken
	WaitSeconds(0.5f);
	player::Release();
	EXPECT_EQ(taken, ConsumableID::생명력포션);
	WaitSeconds(1);
	EXPECT_FALSE(Find("Page"));
}

TEST_F(StartTest, TheTowerOpensLevelByLevel)
{
	// With 0 as the highest, level 1 is open and level 2 is locked, so the second Start begins
	// nothing. From there the way down is 1, 0 and -1, and the fourth tap on Easier changes
	// nothing.
	Global_UserData::최고난이도 = 0;
	std::vector<std::pair<CampaignMode, int>> begun;
	UI::Call_UIEvent(
	    UIEventID::Title_Open캠페인설정UI,
	    [&begun](CampaignMode mode, int level, const std::vector<MagnaCartaID> &, int, bool) {
		    begun.emplace_back(mode, level);
	    },
	    CharacterID::Scarlett_Warrior);
	Tap(WaitFor("Harder"));
	Tap(WaitFor("Start"));
	Tap(WaitFor("Harder")); // not yet
	EXPECT_TRUE(Find("Lock"));
	Tap(WaitFor("Start"));
	for(int i = 0; i < 4; ++i) // the tutorial is the lowest
		Tap(WaitFor("Easier"));
	Tap(WaitFor("Start"));
	using Begun = std::pair<CampaignMode, int>;
	EXPECT_EQ(begun, (std::vector{Begun{CampaignMode::시련의탑, 1}, Begun{CampaignMode::튜토리얼, -1}}));
	Tap(WaitFor("Campaign/Close"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("Campaign"));
}

TEST_F(StartTest, SomeOathsCantBeSwornTogether)
{
	// Has to exist before the screen opens, whose cards come from these tables.
	const Oaths oaths;
	MagnaCartaOption sworn;
	const auto open = [&sworn] {
		UI::Call_UIEvent(UIEventID::Title_Open서약선택UI, [&sworn](const MagnaCartaOption &option) { sworn = option; });
		return WaitFor("Oaths/Oaths/Content").GetAllBelow<engine::Button>();
	};
	const auto cards = open();
	ASSERT_EQ(cards.size(), 3u);
	Tap(cards[1]->GetObject());
	Tap(cards[0]->GetObject()); // takes the place of the other
	Tap(cards[2]->GetObject());
	EXPECT_TRUE(cards[1]->GetObject().Find("Lock")->IsActive());
	EXPECT_TRUE(Find("Warning")); // easier than without any
	Tap(WaitFor("Swear"));
	// The difficulty comes first, then the oaths: 5 - 6 = -1, with 0 and 2 sworn. Had the second
	// oath stayed, its 8 would be in the sum.
	EXPECT_EQ(sworn.Serialize(), "-1,0,2");
	WaitSeconds(1);
	EXPECT_FALSE(Find("Oaths"));

	// Emptied so that a second visit which reported the old oaths would show as -1 instead of 0.
	sworn.Reset();
	open();
	Tap(WaitFor("Reset"));
	Tap(WaitFor("Oaths/Close")); // keeps nothing
	WaitSeconds(1);
	EXPECT_FALSE(Find("Oaths"));
	EXPECT_EQ(sworn.difficulty, 0);
}
