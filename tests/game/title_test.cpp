// The way from the start of the program to the lobby.
#include "core/ids/cut_scene_type.h"
#include "core/ids/lobby_menu.h"
#include "core/ids/scene_type.h"
#include "core/login_info.h"
#include "core/run_save.h"
#include "engine/ui/button.h"
#include "game/inn.h"
#include "online/sign_in.h"
#include "ui/title/names.h"

#include <filesystem>
#include <fstream>

using Save = Global_LocalSaveLoadHelper;

// Both terms must be ticked before the button works, and a second tap takes a tick away again.
TEST_F(Inn, LetsANewPlayerIn)
{
	Show("Title");
	const auto *confirm = WaitFor("Terms/Confirm").Get<engine::Button>();
	EXPECT_FALSE(confirm->IsInteractable());
	Tap(*Find("Terms/Service"));
	Tap(*Find("Terms/Privacy"));
	EXPECT_TRUE(confirm->IsInteractable());
	Tap(*Find("Terms/Privacy"));
	EXPECT_FALSE(confirm->IsInteractable());
	Tap(*Find("Terms/Privacy"));
	Tap(confirm->GetObject());
	EXPECT_TRUE(Save::CheckAgreeEULA());

	Tap(WaitFor("Start"));
	Tap(WaitFor("Guest"));
	Write("Name/Input", "둘");
	Tap(*Find("Name/Confirm"));
	EXPECT_EQ(TextOf(*Find("Name/Result")), "이름이 너무 짧습니다.");
	// A refused name leaves no login behind; only the accepted one further down does.
	EXPECT_FALSE(Save::LoadRecentLoginInfo());
	Write("Name/Input", "눈길의손님");
	Tap(*Find("Name/Confirm"));
	Tap(WaitFor("CutScene/Skip")); // whoever is new hears the story first
	EXPECT_FALSE(Find("Profile"));
	// Skipping the story does not end the scene: its Memory page is still to be answered, and the
	// lobby waits behind it.
	EXPECT_TRUE(Find("CutScene/Memory"));
	EXPECT_EQ(Save::LoadRecentLoginInfo()->type, LoginType::Guest);
}

TEST_F(Inn, TellsTheStoryInItsTime)
{
	Show("Title");
	bool isOver = false;
	UI::Call_UIEvent(UIEventID::Share_Open컷씬, CutSceneType::인트로, [&isOver] { isOver = true; });
	const struct {
		float seconds;
		const char *place;
		int line;
	} lines[] = {{0.1f, "Middle", 0}, {5, "Low", 1}, {5, "Low", 2}, {6, "Low", 3}, {27, "Low", 8}, {5, "Middle", 9}};
	for(const auto &[seconds, place, line] : lines) {
		WaitSeconds(seconds);
		EXPECT_EQ(TextOf(*Find("CutScene/Intro/" + std::string(place))),
		          KeyExtension::GetText("INTRONARRATION_" + std::to_string(line)));
	}
	// This makes 54.3 seconds in all, and the next wait 54.7. The story has to report its end
	// between the two.
	WaitSeconds(6.2f);
	EXPECT_FALSE(isOver);
	WaitSeconds(0.4f);
	EXPECT_TRUE(isOver);
}

TEST_F(Inn, KnowsItsGuestsAgain)
{
	ComeIn();
	// Only the account in memory is forgotten. The login kept on the device remains, so Start
	// leads to the profile without asking which door to take.
	Global_UserData::ResetAccountInfo();
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title);
	WaitSeconds(3);
	Tap(WaitFor("Start"));
	EXPECT_EQ(TextOf(WaitFor("Profile/Name")), "눈길의손님");
	EXPECT_FALSE(Find("Doors"));

	// This time the account is still in memory, so the title goes straight to the lobby and shows
	// no Start.
	UI::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title); // as after a run
	WaitSeconds(3);
	EXPECT_TRUE(Find("Profile"));
	EXPECT_FALSE(Find("Start"));
}

TEST_F(Inn, TellsOfDamagedFilesOnce)
{
	// Otherwise the terms would stand before Start.
	Save::SetAgreeEULA();
	// The process number keeps test programs that run side by side out of each other's folder.
	const std::filesystem::path folder = testing::TempDir() + "damaged_device" + std::to_string(getpid());
	std::filesystem::create_directories(folder);
	std::ofstream(folder / "store.db") << std::string(5000, '?');
	{
		// The block closes the store again before its folder is removed.
		const engine::PlayerData damaged(folder);
	}
	std::filesystem::remove_all(folder);
	// Opening the store must have reported an error. Taking the errors out leaves the list empty
	// for the rest of the test.
	EXPECT_FALSE(std::exchange(errors, {}).empty());
	Show("Title");
	EXPECT_EQ(TextOf(WaitFor("NoticePanel/Title/Label")), "손상된 저장 파일");
	Tap(*Find("NoticePanel/Okay"));
	Tap(WaitFor("Start"));
	WaitFor("Guest");
	EXPECT_FALSE(Find("NoticePanel"));
}

TEST_F(Inn, KeepsNoPasswordAndForgetsWhoLeaves)
{
	ComeIn();
	Tap(*Find("Settings"));
	Tap(WaitFor("SettingsWindow/Tabs/Tab1"));
	EXPECT_FALSE(Find("IdLinked"));
	Tap(WaitFor("SettingsWindow/Page1/Ways/Register"));
	WaitFor("NewId");
	Write("NewId/Id", "keeper");
	Write("NewId/Password", "lantern77");
	player::PressKey(engine::Key::Return);
	Tap(WaitFor("NoticePanel/Okay"));
	EXPECT_TRUE(Find("IdLinked"));
	bool isOut = false;
	GameService::signOut = [&isOut] { isOut = true; };
	Global_UserData::LogOut();
	// The exchange comes first and takes the hook away, because it refers to a local of this test.
	// Then isOut tells whether LogOut has called it.
	EXPECT_TRUE(std::exchange(GameService::signOut, nullptr) && isOut);
	Tap(WaitFor("Start"));
	Tap(WaitFor("Doors/Id"));
	WaitFor("IdLogin");
	Write("IdLogin/Id", "keeper");
	Write("IdLogin/Password", "lantern77");
	Tap(*Find("IdLogin/Login"));
	EXPECT_EQ(TextOf(WaitFor("Profile/Name")), "눈길의손님");
	EXPECT_NE(Save::LoadRecentLoginInfo()->customPW, "lantern77");

	// What an older game has kept still opens the door, once.
	for(const char *kept : {"", "lantern77"}) {
		// The first round changes nothing and enters with what the login above has kept. The
		// second puts a readable password there first. Neither may ask for anything, and
		// afterwards the readable one must be gone.
		if(*kept)
			Save::SaveRecentLoginInfo({LoginType::Backend, "", "keeper", kept});
		// Without this the account in memory would open the lobby, and the kept login would not be
		// tried.
		Global_UserData::ResetAccountInfo();
		Show("Title");
		Tap(WaitFor("Start"));
		EXPECT_EQ(TextOf(WaitFor("Profile/Name")), "눈길의손님");
		EXPECT_NE(Save::LoadRecentLoginInfo()->customPW, "lantern77");
	}

	// Gives the deletion a record to remove, so that a count of 0 at the end means something.
	Save::Recorder::Save("{}");
	UI::Call_UIEvent(UIEventID::Title_Open계정삭제동의패널);
	WaitFor("LeaveForGood");
	// The sentence has to be the phrase on the panel, so it is copied from there, whatever the
	// language says.
	Write("LeaveForGood/Sentence", TextOf(*Find("LeaveForGood/Phrase")));
	Tap(*Find("LeaveForGood/Delete"));
	Tap(WaitFor("NoticePanel/Okay"));
	WaitFor("Terms");
	EXPECT_EQ(Save::Recorder::count(), 0);
	EXPECT_FALSE(Save::LoadRecentLoginInfo());
}

TEST_F(Inn, RefusesAWrongPassword)
{
	Save::SetAgreeEULA();
	// A kept login that the backend refuses. It must be dropped and lead to the doors instead of
	// being tried at each start.
	Save::SaveRecentLoginInfo({LoginType::Backend, "", "nobody", "password1"});
	Show("Title");
	Tap(WaitFor("Start"));
	Tap(WaitFor("Doors/Id"));
	EXPECT_FALSE(Save::LoadRecentLoginInfo());
	Write("IdLogin/Id", "nobody");
	Write("IdLogin/Password", "password2");
	Tap(*Find("IdLogin/Login"));
	WaitSeconds(1);
	EXPECT_EQ(TextOf(*Find("IdLogin/Notice")), "아이디나 비밀번호가 다릅니다.");
}

TEST_F(Inn, LetsAnOlderGameInOnlyWhileItMay)
{
	ComeIn();
	const struct {
		const char *state, *notice;
	} cases[] = {{"PreDownload", "새 버전이 준비되었습니다"},
	             {"Blocked", "문을 고치는 중입니다"},
	             {"Updated", "버전이 오래되었습니다"},
	             {"Elsewhere", nullptr},
	             {"Opened", nullptr}};
	// Elsewhere has neither a notice nor a way in: the player stays at the title without a word.
	for(const auto &[state, notice] : cases) {
		// Events, Notices and Ban are JSON texts inside the JSON, so each is written as a string.
		const engine::Json title = {{"ServerState", state},
		                            {"Version", "1.0.1"},
		                            {"Events", R"({"Events": []})"},
		                            {"Notice", R"({"Notices": []})"},
		                            {"GlobalBan", R"({"Ban": []})"}};
		backend.faults.Plan(
		    {.kind = BackendFault::Answer, .operation = "GetTitleData", .answer = engine::JsonText({{"Data", title}})});
		// Each state needs a fresh login, or the account of the round before would skip the
		// question.
		Global_UserData::ResetAccountInfo();
		Show("Title");
		Tap(WaitFor("Start"));
		WaitSeconds(3);
		// The std::string makes this a comparison of the letters and not of two pointers.
		EXPECT_EQ(Find("Profile") != nullptr, state == std::string("Opened")) << state;
		EXPECT_EQ(Find("NoticePanel") != nullptr, notice != nullptr) << state;
		if(notice)
			EXPECT_EQ(TextOf(*Find("NoticePanel/Title/Label")), notice);
	}
}

// Also for those who were in the lobby already: what they see there may be true no longer.
TEST_F(Inn, StartsOverWhenTheBackendIsGone)
{
	ComeIn();
	const std::string run = "7~0~0" + std::string(25, '~');
	Global_CampaignSaveLoadHelper::Deserialize(run);
	// So many that trying again cannot use them up: the backend stays away until the plan is
	// cleared.
	backend.faults.Plan({.kind = BackendFault::LoseRequest, .operation = "", .times = 1000});
	Tap(*Find("Menu1"));
	WaitSeconds(10);
	bool isOut = false;
	GameService::signOut = [&isOut] { isOut = true; };
	Tap(WaitFor("NoticePanel/Okay"));
	EXPECT_TRUE(std::exchange(GameService::signOut, nullptr) && isOut);
	WaitFor("Start");
	// The player is logged out, but the run in memory has to come through unchanged, character by
	// character.
	EXPECT_EQ(Global_CampaignSaveLoadHelper::Serialize(), run) << "nobody else may have this save";
	EXPECT_FALSE(Global_UserData::로그인됨());
	EXPECT_FALSE(Find("Purse"));
	Tap(*Find("Start"));
	// The backend is still away, so this attempt must end in a notice too and lead back to Start.
	Tap(WaitFor("Guest"));
	WaitSeconds(10);
	Tap(WaitFor("NoticePanel/Okay"));
	backend.faults.planned.clear();

	Tap(WaitFor("Start"));
	Tap(WaitFor("Guest"));
	EXPECT_EQ(TextOf(WaitFor("Profile/Name")), "눈길의손님");
}

// Whoever leaves a page before its answer has come finds everything as it was.
TEST_F(Inn, ForgivesAnswersThatComeTooLate)
{
	ComeIn();
	// Answers are kept back until Release is called.
	backend.faults.Plan({.kind = BackendFault::Hold, .operation = "", .times = 1000});
	for(const LobbyMenu menu : {LobbyMenu::유산, LobbyMenu::상점, LobbyMenu::랭킹}) {
		UI::Call_UIEvent(UIEventID::Title_Open로비메뉴UI, menu);
		WaitSeconds(0.5f);
		// The page is left while its answer is held. Release then delivers the answer to a page
		// that is no longer open, which must harm nothing.
		UI::Call_UIEvent(UIEventID::Title_Open로비메뉴UI, LobbyMenu::입장);
		WaitSeconds(1);
		backend.faults.Release();
		WaitSeconds(1);
	}
	EXPECT_TRUE(Find("New"));
}

TEST_F(Inn, WritesDownFitNames)
{
	// Three characters are the fewest and fifteen the most; the long name here has exactly
	// fifteen. GM may stand at the end of a name.
	for(const char *fine : {"abc", "눈길의손님", "열다섯글자인이름은아직됩니다아", "aGM"})
		EXPECT_EQ(ProblemOfNickname(fine), std::nullopt) << fine;
	// Too short or too long come first, with sixteen characters in the long one, then a space, a
	// sign, single Hangul letters and emoji. GM is refused at the front in any mix of cases, and
	// the word for an administrator behind other letters too.
	for(const char *refused :
	    {"", "ab", "열여섯글자인이름은이제안됩니다아", "눈 길", "a_b", "ㄱㄴㄷ", "😀😀", "gMan", "왕관리자"})
		EXPECT_TRUE(ProblemOfNickname(refused)) << refused;
}

TEST(Versions, AreComparedByNumber)
{
	// Parts are compared as numbers, so 1.10 comes after 1.9. Where all else is equal, the longer
	// one is newer, be it by .0 or by a letter.
	const struct {
		const char *server, *client;
		bool isNewer;
	} cases[] = {{"1.2.0", "1.2", true}, {"1.2", "1.2.5", false}, {"1.10", "1.9", true},
	             {"1.2a", "1.2", true},  {"1.2", "1.2", false},   {"0.9", "1.0.0", false}};
	for(const auto &[server, client, isNewer] : cases)
		EXPECT_EQ(IsNewerVersion(server, client), isNewer) << server << " and " << client;
}
