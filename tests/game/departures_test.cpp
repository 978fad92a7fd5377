// Somebody who climbs by taps and leaves at any moment, by every way out that players have. Whoever comes back finds
// the run as it was left on the board, and elsewhere as it was when the fight, the talk with those who have lost it,
// the rewards, the camp or the tile began.
//
// SEED=7 DEPARTURES=1000 plays a long night.
#include "campaign/saved_text.h"
#include "core/run_save.h"
#include "core/text.h"
#include "engine/chance.h"
#include "game/inn.h"
#include "game/tapper.h"
#include "run/dice.h"
#include "run/world_scene.h"

#include <map>
#include <regex>

using namespace Global_CampaignData;
using Save = Global_CampaignSaveLoadHelper;

namespace {

int Wanted(const char *setting, int otherwise)
{
	const char *wanted = std::getenv(setting);
	return wanted ? std::atoi(wanted) : otherwise;
}

// All that the run is, but for how long and how often it was played: a line for each part of it.
using Parts = std::vector<std::string>;

Parts Slots(const std::string &streams)
{
	Parts run;
	for(int slot = 0; slot <= static_cast<int>(SaveDataKey::업적); ++slot) {
		std::string text = Save::Load(static_cast<SaveDataKey>(slot)).value_or("");
		if(slot == static_cast<int>(SaveDataKey::누적상태))
			text = text.substr(text.find(','), text.rfind(',') - text.find(','));
		if(slot == static_cast<int>(SaveDataKey::업적)) // what was achieved stays so, also where the run goes back a step
			text = std::regex_replace(text, std::regex("_1(?=,|$)"), "_0");
		run.push_back(std::to_string(slot) + ": " + text);
	}
	run.push_back("chances: " + streams);
	return run;
}
Parts Saved() { return Slots(Global_LocalSaveLoadHelper::LoadRandomSeedData().value_or("")); }

Parts Present()
{
	const engine::KeyValueStore::Transaction trial(engine::Store()); // takes it back
	SaveModules();
	Parts run = Slots(Global_Random::ToData());
	if(월드::주사위::현재상태 == 월드::주사위::상태::굴린후)
		run.push_back("dice: " + SerializeRoll());
	return run;
}

std::string Difference(const Parts &before, const Parts &after)
{
	std::string text;
	for(std::size_t i = 0; i < std::max(before.size(), after.size()); ++i) {
		const std::string one = i < before.size() ? before[i] : "", other = i < after.size() ? after[i] : "";
		if(one != other)
			text += "  " + one + "\n  " + other + "\n";
	}
	return text;
}

struct Departures : Inn {
	enum Way { ByTitle, ByLogOut, ByWindow, ByEndOfProgram, Staying };
	static constexpr const char *names[] = {"through the settings", "by logging out", "by closing the window",
	                                        "as the program ends", "not, after all"};

	explicit Departures() : fate(Wanted("SEED", 1)), tapper(Wanted("SEED", 1))
	{
		// Where the run stands when something begins that begins anew for whoever leaves in it.
		Listen(UIEventID::World_HandleTileEvent, "a tile");
		Listen(UIEventID::Combat_On전투씬로드, "a fight");
		Listen(UIEventID::Combat_OpenCombatRewardUI, "the rewards");
		Listen(UIEventID::Combat_On휴식시작, "a camp");
		Forget(UIEventID::Combat_CloseCombatRewardUI);
		Forget(UIEventID::World_OpenDiceUI);
		UI::Register_UIEvent(
		    UIEventID::World_On월드씬로드, &ears, [this] { found = found ? found : std::optional(Present()); },
		    EventRegistOption::Permanent);
		for(int guide = 0; guide < 5; ++guide)
			Global_LocalSaveLoadHelper::LobbyGuideChecker::SetAsShowed(static_cast<LobbyGuideType>(guide));
		engine::SeedChance(Wanted("SEED", 1));
	}
	~Departures() override
	{
		if(Wanted("DEPARTURES", 0) > 0)
			for(const auto &[what, count] : counts)
				std::printf("%5d %s\n", count, what.c_str());
	}
	template <class... Args> void Listen(const UIEvent<Args...> &event, const char *place)
	{
		UI::Register_UIEvent(
		    event, &ears,
		    [this, place](const Args &...) {
			    begun = {place, Present()};
			    found = found ? found : std::optional(begun->run);
		    },
		    EventRegistOption::Permanent);
	}
	template <class... Args> void Forget(const UIEvent<Args...> &event)
	{
		UI::Register_UIEvent(
		    event, &ears, [this](const Args &...) { begun.reset(); }, EventRegistOption::Permanent);
	}

	static bool IsClimbing() { return Global_SceneManager::CurrentScene() != SceneType::Title; }
	void GoIn()
	{
		tapper.wishes = {
		    "Loading/Start",     "Guest",    "Ready", "Prepare", "Choice0", "Campaign/Start", "Stamps/Close",
		    "NoticeBoard/Close", "Continue", "New"};
		tapper.PlayUntil(IsClimbing);
		tapper.wishes.clear();
	}
	// Whether she is clever is asked elsewhere.
	static void Strengthen()
	{
		캐릭터::전역효과::최대생명력영구증가(3000);
		캐릭터::전역효과::공격력영구증가(40);
		캐릭터::RestoreStamina(200);
		Hero().SetFullHP();
		Master_World::SaveOnTheBoard(); // as if it were her own doing
	}

	// Says whether this way was open.
	bool Leave(Way way)
	{
		if(way == ByWindow || way == ByEndOfProgram) {
			Expect();
			if(way == ByWindow)
				Master_World::SaveOnTheBoard(); // as the program does
			Stage::Clear();
			engine::Input::Clear();
			UI::Clear_SceneLocalUIEvent();
			RunSteps::ForgetCampaign();
			Global_UserData::ResetAccountInfo();
			Global_SceneManager::RegisterCurrentScene(SceneType::Entry);
			Global_GraphicInterpreter::ClearAll();
			Stage::LoadScene("Entry");
			player::Wait();
			return true;
		}
		if(!Tapper::CanTap("Settings"))
			return false;
		Tap(*Find("Settings"));
		std::vector<std::string> taps{"SettingsWindow/Page0/Buttons/GiveUp"};
		if(way == ByTitle)
			taps = {"SettingsWindow/Page0/Buttons/ToTitle"};
		else if(way == ByLogOut)
			taps = {"SettingsWindow/Tabs/Tab1", "SettingsWindow/Page1/Ways/LogOut"};
		const auto comes = [](const std::string &path) { // or something else has happened, and the window went with it
			for(int beats = 0; beats < 12 && !Tapper::CanTap(path); ++beats)
				WaitSeconds(0.25f);
			if(!Tapper::CanTap(path))
				UI::Call_UIEvent(UIEventID::Share_CloseSettingUI);
			return Tapper::CanTap(path);
		};
		for(const std::string &path : taps) {
			if(!comes(path))
				return false;
			Tap(*Find(path));
		}
		const std::string answer = std::string("YesNoPanel/Answers/") + (way == Staying ? "No" : "Yes");
		if(!comes(answer) || RunSteps::IsCampaignEnding()) // some fall into a trap meanwhile
			return false;
		Expect();
		Tap(*Find(answer));
		return true;
	}

	// What whoever leaves now will find. Where nothing can be said of it from outside, it is the last save.
	void Expect()
	{
		found.reset();
		expected.reset();
		place = begun ? begun->place : "the board";
		if(Global_SceneManager::isSceneChanging || SceneHold::DoesSomebodyWait())
			place = "on the way";
		else if(월드::주사위::move)
			place = "a move";
		else if(!begun && Global_SceneManager::CurrentScene() == SceneType::World)
			expected = Present();
		else if(begun && (begun->place != "a fight" || !IsFightWon()))
			expected = begun->run;
	}

	struct Begun {
		std::string place;
		Parts run;
	};
	std::optional<Begun> begun;           // none on the board
	std::optional<Parts> expected, found; // by whoever comes back, as the scene loads
	std::string place;
	std::map<std::string, int> counts; // of each way from each place

	std::mt19937 fate;
	Tapper tapper;
	struct : engine::Mortal {
	} ears;
};

}

TEST_F(Departures, LoseNothing)
{
	ComeToTheLobby();
	GoIn();
	const int wanted = Wanted("DEPARTURES", 12);
	for(int departure = 0; departure < wanted;) {
		for(int acts = fate() % 60; acts > 0 && IsClimbing(); --acts) {
			tapper.Act();
			WaitSeconds(fate() % 4 ? 0.25f : 1.5f);
		}
		if(!IsClimbing()) { // a run is over
			GoIn();
			continue;
		}
		if(캐릭터::PlayerCharacter()->최대생명력() < 3000 && Tapper::CanTap("Roll"))
			Strengthen();
		if(RunSteps::IsCampaignEnding() || Hero().IsDead() || !Save::IsFlag(SaveFlagKey::is진행중캠페인존재))
			continue;
		if(begun && begun->place == "a fight" && fate() % 5) // they are long, and so would be most departures
			continue;
		const Way way = static_cast<Way>(fate() % 5);
		if(!Leave(way))
			continue;
		const std::string what = names[way] + std::string(" from ") + place;
		++counts[what];
		++departure;
		if(way == Staying) {
			WaitSeconds(1);
			UI::Call_UIEvent(UIEventID::Share_CloseSettingUI);
			WaitSeconds(1);
			if(place == "the board")
				EXPECT_EQ(Difference(*expected, Present()), "") << what;
			continue;
		}
		tapper.PlayUntil([] { return !IsClimbing(); });
		if(!expected && way != ByLogOut)
			expected = Saved();
		GoIn();
		tapper.PlayUntil([this] { return found.has_value(); });
		if(!expected) // the device had forgotten it
			expected = Saved();
		ASSERT_EQ(Difference(*expected, *found), "") << "departure " << departure << ", " << what;
	}
}
