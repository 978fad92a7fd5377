// Finished runs and what is counted of them: on the boards, in the profile, on this device.
#include "core/ids/campaign_mode.h"
#include "core/ids/ending_type.h"
#include "core/ids/lobby_menu.h"
#include "core/ids/profile_menu.h"
#include "core/ids/record_type.h"
#include "game/inn.h"
#include "ui/records/record_score.h"
#include "ui/records/words.h"

#include <nlohmann/json.hpp>

using engine::Json;
using Recorder = Global_LocalSaveLoadHelper::Recorder;

// The record of the run as it stands, as if it had ended in this way.
static Json RecordOf(RecordType type) { return Global_CampaignData::GetCampaignRecord(type, EndingType::None); }

TEST(Records, TellTimes)
{
	// 3725 seconds are 3600 + 2 × 60 + 5.
	EXPECT_EQ(PlayTimeText(3725), "1시간 2분 5초");
	// Race times are in milliseconds: 3600000 + 120000 + 3000 + 4. Zero means no record, and so
	// does a full day, 24 × 3600000.
	EXPECT_EQ(RaceTimeText(3723004), "01:02:03.004");
	EXPECT_EQ(RaceTimeText(0), "기록 없음");
	EXPECT_EQ(RaceTimeText(86400000), "기록 없음");
	// Single digits are padded, and the seconds are dropped.
	EXPECT_EQ(DateText("2031/3/5/14/7/9"), "2031/03/05 - 14:07");
}

TEST_F(Screens, ReckonUpAFinishedRun)
{
	Lay({"UI/Records/Pages", "UI/Records/Screens"});
	using enum CampaignMode;
	// Scores are summed first. In the first case 300 + 200 = 500, and 500 × 1.9 = 950; the second
	// has the same scores without the bonus. In the third the pledge is added, 400 + 2500 = 2900.
	// The fourth has a pledge too, but its flag is false and nothing is added. A sum below zero is
	// shown as 0.
	const struct {
		RecordScoreInfo info;
		const char *total, *scoreBonus, *coinBonus; // "" for none
	} cases[] = {
	    {{시련의탑, {{"SCORE_0001", 300}, {"SCORE_0002", 200}}, 9, 9, true, {}}, "950", "시련 ×1.9", "시련 ×1.45"},
	    {{시련의탑, {{"SCORE_0001", 300}, {"SCORE_0002", 200}}, 9, 0, true, {}}, "500", "", ""},
	    {{라스트리대헌장, {{"SCORE_0001", 400}}, 9, 0, true, {{"CARTA_0000", 2}, {"CARTA_0001", 3}}},
	     "2900",
	     "서약 +2500",
	     "서약 ×1.125"},
	    {{라스트리대헌장, {{"SCORE_0001", 400}}, 9, 0, false, {{"CARTA_0000", 2}}}, "400", "", ""},
	    {{시련의탑, {{"SCORE_0001", -400}}, 9, 0, false, {}}, "0", "", ""},
	};
	for(const auto &each : cases) {
		UI::Call_UIEvent(UIEventID::Title_Open기록점수UI, each.info);
		player::Wait();
		EXPECT_EQ(TextOf(*Find("RecordScore/Sums/Total")), each.total);
		// A missing label counts as "", so the empty entries above also hold when a bonus has no
		// line at all.
		const auto textOf = [](const char *name) { return Find(name) ? TextOf(*Find(name)) : ""; };
		EXPECT_EQ(textOf("ScoreBonus"), each.scoreBonus);
		EXPECT_EQ(textOf("CoinBonus"), each.coinBonus);
	}
}

TEST_F(Screens, ListTheRunsOfThisDevice)
{
	// Saved from oldest to newest. The page opens with the last one, the defeat, and the list runs
	// the other way round: defeat, cleared, given up.
	Recorder::Save(engine::JsonText(RecordOf(RecordType::GiveUp)));
	Recorder::Save(engine::JsonText(RecordOf(RecordType::Clear)));
	Recorder::Save("{}");
	Recorder::Save(engine::JsonText(RecordOf(RecordType::WorldDefeat)));
	Lay({"UI/Records/Pages", "UI/Records/Screens"});
	UI::Call_UIEvent(UIEventID::Title_Open프로필메뉴UI, ProfileMenu::기록);
	EXPECT_EQ(TextOf(WaitFor("Header/Cause")), "쓰러진 이유: 험한 길");
	Tap(*Find("Others"));
	Object &list = *WaitFor("Records").Find("List")->Find("Content");
	// Four were saved; the empty one is left out without hiding those before and after it.
	ASSERT_EQ(list.Children().size(), 3u) << "one can't be read";
	EXPECT_EQ(TextOf(*list.Children()[2]->Find("Result")), KeyExtension::GetText("RECORD_DEFEAT")) << "given up";
	Tap(*list.Children()[1]);
	WaitSeconds(1);
	EXPECT_FALSE(Find("Records"));
	// Six bytes are two Korean syllables in UTF-8.
	EXPECT_EQ(TextOf(WaitFor("Header/Result")).substr(0, 6), "해냄");
	EXPECT_FALSE(Find("Header/Cause"));
	EXPECT_TRUE(TextOf(*Find("Left/Values")).starts_with("0시간 0분 0초\n0\n1\n")) << "the gold";
	EXPECT_EQ(Find("Artifacts/List/Icons")->Children().size(), 1u);
}

// The second run is the one shown at first, and its artifact is faint because it was given away.
// Run0 leads back to the first run, whose artifact is drawn in full.
TEST_F(Screens, ShowWhichArtifactsEachRunOfAStreakGaveAway)
{
	Json kept = RecordOf(RecordType::Clear), given = kept;
	kept["Artifact"]["ArtifactList"] = {{"ARTIFACT_0001", 1}};
	given["Artifact"]["ArtifactList"] = {{"ARTIFACT_0000", 2}};
	Lay({"UI/Records/Pages", "UI/Records/Screens"});
	UI::Call_UIEvent(UIEventID::Title_Open기록UI_연승기록, Json::array({kept, given}));
	WaitFor("Streak/Runs/Run0");
	// Looked up anew on each call, since choosing another run changes the icons.
	const auto opacity = [] {
		Object &icon = *Find("Artifacts/List/Icons")->Children()[0];
		return icon.Find("Picture")->Get<engine::Image>()->GetColor().a;
	};
	EXPECT_LT(opacity(), 1);
	Tap(*Find("Streak/Runs/Run0"));
	EXPECT_EQ(opacity(), 1);
}

TEST_F(Screens, PutAwayARecordThatCannotBeRead)
{
	Json record = RecordOf(RecordType::Clear);
	record["CampaignRecord"]["CampaignStatus"]["PassedRoute"] = {"TILE_MOON"};
	Lay({"UI/Records/Pages", "UI/Records/Screens"});
	// A route with an unknown tile and a streak without runs have to end alike: the page goes away
	// by itself.
	for(const Json &runs : {Json::array({record}), Json::array()}) {
		UI::Call_UIEvent(UIEventID::Title_Open기록UI_연승기록, runs);
		WaitSeconds(1);
		EXPECT_FALSE(Find("Record"));
	}
}

TEST_F(Inn, RanksEveryClassWithoutAnError)
{
	ComeIn();
	Tap(*Find("Menu2"));
	// Goes through 3 × 4 × 7 = 84 rounds. Hero and mode are tapped again before each class, and a
	// class that has no button is skipped.
	for(const char *hero : {"Hero2", "Hero1", "Hero0"})
		for(const char *mode : {"Mode0", "Mode1", "Mode2", "Mode3"})
			for(int i = 0; i < 7; ++i) {
				Tap(WaitFor(hero));
				Tap(WaitFor(mode));
				if(const std::string playerClass = "Class" + std::to_string(i); Find(playerClass))
					Tap(*Find(playerClass));
			}
	WaitSeconds(1);
}

TEST_F(Inn, PutsAwayALatestRecordThatCannotBeRead)
{
	ComeIn();
	// The text breaks off in the middle, so it isn't even valid JSON.
	Global_LocalSaveLoadHelper::Recorder::Save("{\"Character\": ");
	UI::Call_UIEvent(UIEventID::Title_Open프로필UI);
	Tap(WaitFor("Profile/Pages/Page2"));
	EXPECT_EQ(TextOf(WaitFor("Message/Label")), KeyExtension::GetText("NOTICE_OLDRECORD"));
	WaitSeconds(1);
	// The whole profile closes, not just the page of the record.
	EXPECT_FALSE(Find("Profile/Pages"));
}

TEST_F(Inn, ShowsTheBestGuestsAndTheirRuns)
{
	ComeIn();
	Tap(*Find("Menu2"));
	WaitFor("Ranking");
	EXPECT_TRUE(Find("Notice")) << "nobody knows the new guest yet";
	Tap(*Find("Type1"));
	// The pointer holds as long as this board is shown; it is fetched again below, after the lobby
	// has been opened anew.
	Object *row = WaitFor("Ranking/Page/Board/Rows/Content").Children()[0].get();
	EXPECT_EQ(TextOf(*row->Find("Rank")), "1");
	Tap(*row->Find("More"));
	const std::string guest = TextOf(*row->Find("Guest/Names/Name"));
	EXPECT_EQ(TextOf(WaitFor("Header/Whose")), guest + " 손님의 기록");
	EXPECT_TRUE(TextOf(*Find("Header/Result")).starts_with("해냄"));
	EXPECT_FALSE(Find("Party/Nobody")) << "whoever comes back is still standing";
	EXPECT_FALSE(Find("Party/Member0")->Children().empty());
	// Leaving somebody else's record for this page has to bring back the guest's own.
	Tap(*Find("Profile/Pages/Page2"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("Header/Whose")) << "one's own name stands above one's own runs";
	UI::Call_UIEvent(UIEventID::Title_Open로비UI); // it opens with the page that was left

	Tap(WaitFor("Mode3"));
	row = WaitFor("Ranking/Page/Board/Rows/Content").Children()[0].get();
	// A row of this board has to know the wins of the streak and show at least its first run.
	EXPECT_NE(TextOf(*row->Find("Guest/Names/Wins")), "?");
	EXPECT_TRUE(row->Find("Runs/Run0")->IsActive());
	Tap(*row->Find("More"));
	WaitFor("Streak/Runs/Run0");
	UI::Call_UIEvent(UIEventID::Title_Open프로필메뉴UI, ProfileMenu::통계);
	WaitSeconds(1);
	EXPECT_FALSE(Find("Record"));
	// The guest has just arrived, so the first number is 0. Anything else would be left over from
	// the streak that was open before.
	EXPECT_EQ(TextOf(WaitFor("ScarlettClimbs/Values")).substr(0, 2), "0\n");
}
