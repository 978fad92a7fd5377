// The change of class, with taps.
#include "campaign/artifacts.h"
#include "core/ids/artifact_id.h"
#include "core/ids/skill_id.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/ui/label.h"
#include "game/screens.h"

TEST_F(Screens, AClassIsReadThenTakenOnce)
{
	using Party = Global_CampaignData::캐릭터;
	Lay({"UI/World/Screens"});
	UI::Call_UIEvent(UIEventID::World_Open전직UI);
	Tap(WaitFor("Side1/Look"));
	WaitSeconds(1);
	EXPECT_TRUE(Find("Side1/Panel"));
	Tap(WaitFor("Side0/Goto")); // the other one stays a tap away
	Tap(WaitFor("Side1/Goto")); // and back, before its page has gone
	WaitSeconds(1);
	EXPECT_TRUE(Find("Side1/Panel"));
	Tap(WaitFor("Side0/Goto"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("Side1/Panel"));
	EXPECT_TRUE(Find("Side0/Panel/Pairs/Pair2"));
	EXPECT_FALSE(Find("Side0/Panel/Pairs/Pair3"));

	player::Press(*Find("Side0/Panel/Artifact")); // whoever rests on it reads what it teaches
	WaitSeconds(0.5f);
	std::string told;
	for(const engine::Label *label : Find("Tooltips")->GetAllBelow<engine::Label>())
		told += label->GetText() + "\n";
	EXPECT_NE(told.find(EnumExtension::DataSheetName(SkillID::Knight_수호집중)), std::string::npos) << told;
	player::Release();
	WaitSeconds(0.5f);
	TapTwiceAtOnce(WaitFor("Side0/Panel/Become"));
	EXPECT_EQ(Hero().characterID(), CharacterID::Scarlett_Knight);
	EXPECT_TRUE(Global_CampaignData::유물::Has활성화된유물(ArtifactID::수호의방패));
	EXPECT_EQ(Party::전직등급(), 1);
	WaitSeconds(2);
	EXPECT_FALSE(Find("ClassUpgrade"));

	// The next one offers others, and the last none: then the screen goes by itself.
	UI::Call_UIEvent(UIEventID::World_Open전직UI);
	Tap(WaitFor("Side1/Look"));
	WaitSeconds(1);
	Tap(WaitFor("Side1/Panel/Become"));
	EXPECT_EQ(Hero().characterID(), CharacterID::Scarlett_ArchKnight);
	WaitSeconds(2);
	UI::Call_UIEvent(UIEventID::World_Open전직UI);
	WaitSeconds(1);
	EXPECT_FALSE(Find("ClassUpgrade"));
}

TEST_F(Screens, ABetterFireArrowIsNoOtherSkill)
{
	RunSteps::ForgetCampaign();
	Global_CampaignData::CreateNewCampaign(
	    {CampaignMode::시련의탑, 0, CharacterID::Jade_Mage, CampaignBonus::None, {}, 0, {}}, {}, 0);
	Lay({"UI/World/Screens"});
	UI::Call_UIEvent(UIEventID::World_Open전직UI);
	Tap(WaitFor("Side0/Look"));
	WaitSeconds(1);
	EXPECT_TRUE(Find("Side0/Panel/Pairs/Pair2"));
	EXPECT_FALSE(Find("Side0/Panel/Pairs/Pair3"));
}
