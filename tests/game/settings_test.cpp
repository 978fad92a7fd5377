// What the player can switch on or off makes a difference.
#include "account/settings.h"
#include "campaign/world.h"
#include "core/ids/artifact_id.h"
#include "core/time_scale.h"
#include "engine/drawing/painter.h"
#include "engine/ui/toggle.h"
#include "game/inn.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "ui/framework/portrait.h"
#include "ui/hud/skill_button.h"

using Global_UserData::설정;

namespace {

// Everybody begins alike, so that whatever looks different comes from the setting.
struct Visit final : Screens {
	// The base class demands a body. An empty one lets a test build visits itself, several in a
	// row.
	void TestBody() override {}
	Visit()
	{
		engine::SetScreenSize({800, 360});
		// Screens has made its own device by now, so the settings are read from that one and start
		// out alike in each visit.
		설정::OnLoadUserData(); // of a new device
	}
	~Visit() override
	{
		// The settings outlive the visit. Reading them again from another new device keeps what
		// was touched out of the next one.
		const engine::PlayerData another;
		설정::OnLoadUserData();
	}

	// Touches one thing on the page of the settings, looks around, and begins a fight.
	std::string PlayWith(const std::string &touched)
	{
		// Returns all that a setting could change as one string: the picture of the board, whether
		// a card asks for a target, the speed of time and the frame rate.
		Show("World");
		WaitFor("Roll");
		Tap(WaitFor("Settings"));
		options.clear();
		// Names are collected from the page itself, so a new option is tested without being listed
		// here.
		for(const engine::Toggle *toggle : WaitFor("SettingsWindow/Page0/Options").GetAllBelow<engine::Toggle>())
			options.push_back(toggle->GetObject().Name());
		Tap(WaitFor("SettingsWindow/" + touched));
		Tap(*Find("SettingsWindow/Close"));
		WaitSeconds(1);
		Show("World");
		WaitSeconds(1);
		Look();

		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(106));
		Show("Combat");
		WaitFor("ActionPanel");
		for(SubUI_SkillButton *card : WaitFor("Cards").GetAllBelow<SubUI_SkillButton>())
			if(card->GetObject().Find("Words/Name")->Get<engine::Label>()->GetText() == "방어")
				Tap(card->GetObject());
		WaitSeconds(0.5f);
		return seen + (Find("TargetSelection") ? " asks whom " : " acts ") + std::to_string(Global_Time::TimeScale()) +
		       ' ' + std::to_string(engine::Program::FrameRate());
	}
	void Look()
	{
		static engine::Painter painter;
		const auto width = static_cast<int>(engine::ScreenSize().x), height = static_cast<int>(engine::ScreenSize().y);
		painter.Begin(width, height);
		engine::DrawStage(painter);
		// Every third pixel in both directions, and only its green: 267 * 120 = 32040 characters
		// at 800 by 360, enough to compare two pictures.
		for(int y = 0; y < height; y += 3)
			for(int x = 0; x < width; x += 3)
				seen += static_cast<char>(painter.PixelAt(x, y).g * 255);
	}

	std::vector<std::string> options;
	std::string seen;
};

}

TEST(Settings, EachOptionMakesADifference)
{
	std::vector<std::string> options;
	const auto play = [&options](const std::string &touched) {
		// Ends with the lambda, so one visit is torn down before the next begins.
		Visit visit;
		const std::string seen = visit.PlayWith(touched);
		options = visit.options;
		return seen;
	};
	// Touching the title changes nothing, which gives the picture to compare with.
	const std::string usual = play("Title");
	// If two equal visits differed, each option would seem to make a difference.
	ASSERT_TRUE(play("Title") == usual) << "two visits differ anyway";
	ASSERT_GT(options.size(), 5u);
	// Loops over a copy, because play assigns options anew in each round.
	for(const std::string &option : std::vector(options))
		EXPECT_FALSE(play("Page0/Options/" + option) == usual) << option;
}

TEST_F(Inn, ShowsWhatIsOnTrial)
{
	ComeIn();
	EXPECT_FALSE(Find("Iris"));
	Tap(*Find("Settings"));
	Tap(WaitFor("SettingsWindow/Tabs/Tab2"));
	std::size_t switches = 0;
	for(engine::Toggle *toggle : WaitFor("SettingsWindow/Page2").GetAllBelow<engine::Toggle>())
		if(toggle->GetObject().IsActive()) {
			Tap(toggle->GetObject());
			++switches;
		}
	EXPECT_EQ(switches, 3u) << "a new one needs its line here";
	Tap(*Find("SettingsWindow/Close"));
	WaitSeconds(1);
	EXPECT_TRUE(Find("Iris"));

	std::optional<ArtifactID> taken;
	const auto take = [&taken](ArtifactID id) { taken = id; };
	UI::Call_UIEvent(UIEventID::Title_Open시작유물선택UI, take, CharacterID::Scarlett_Warrior, CampaignBonus::None);
	Tap(WaitFor("Cards/1"));
	EXPECT_EQ(taken, ArtifactID::이계의서_스킬랜덤);
	// Switched back by hand, so that the trials don't stay on after this test.
	for(Setting<bool> *beta : {&설정::betaAll, &설정::betaRanger, &설정::betaOtherWorld})
		*beta = false;
}

TEST_F(Inn, ShowsTheHeroOnlyIfThatIsWanted)
{
	ComeIn();
	// Looks the portrait up each time. No frame is awaited after the setting changes, so the
	// colour has to follow it at once.
	const auto strength = [] { return WaitFor("Enter/Portrait").GetBelow<Graphic_Portrait>()->GetColor().a; };
	EXPECT_EQ(strength(), 1);
	설정::displayStandingIllust = false;
	EXPECT_EQ(strength(), 0);
	설정::displayStandingIllust = true;
	EXPECT_EQ(strength(), 1);
}
