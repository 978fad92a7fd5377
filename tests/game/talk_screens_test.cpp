// Talks, a trade and a night at the camp, played with a finger.
#include "campaign/artifacts.h"
#include "characters/ally_character.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/time_scale.h"
#include "game/screens.h"
#include "run/combat.h"
#include "run/combat_generator.h"
#include "run/combat_set.h"
#include "run/dialogue.h"
#include "run/trade.h"
#include "ui/run/text_bubble.h"

namespace Datas = Master_Combat::Datas;
using 금화 = Global_CampaignData::유물::금화;

namespace {

struct TalkScreens : Screens {
	static void Meet(const std::vector<CharacterID> &people)
	{
		// Places left over stay null. There are three, so people may not name more than that.
		std::array<Ref<Data_Character>, 3> enemies;
		for(std::size_t i = 0; i < people.size(); ++i) {
			enemies[i] = Global_CharacterDataGenerator::GetCharacterData(people[i]);
			enemies[i]->characterSide = CharacterSide::Enemy;
			enemies[i]->characterOrder = static_cast<int>(i);
		}
		Global_CampaignData::월드::SetCurrentCombatSet(
		    new Data_CombatSet(TileType::People, {"GOLD_10"}, enemies, nullptr, "", "", ""));
		Show("Combat");
	}
	// Hurries whoever speaks until there is something to answer, then taps on it.
	static void Answer(const std::string &text)
	{
		// Gives up after 2400 frames, forty seconds at 60 a second, and throws, so that a missing
		// answer names itself instead of hanging the test.
		for(int frame = 0; frame < 60 * 40; ++frame) {
			player::Wait();
			// The choices slide up and are tapped only once they stand above 30, because a tap
			// that comes too soon is not taken.
			if(Object *choices = Find("Talk/Talk/Choices"); choices && choices->AnchoredPosition().y > 30)
				for(const auto &choice : choices->Children())
					if(choice->IsActive() && TextOf(*choice->Find("Label")) == text)
						return Tap(*choice);
			if(Object *hurry = Find("Talk/Talk/Hurry"); hurry && !Find("Blocker"))
				player::Press({640, 400}), player::Release();
		}
		throw std::runtime_error("nobody lets one answer: " + text);
	}
};

}

TEST_F(TalkScreens, PeopleTradeAndPartInPeace)
{
	// Brings the purse to exactly 200, whatever was in it before.
	금화::Add(200 - 금화::CurrentAmount(), Arrival::Quiet);
	Meet({CharacterID::Elf_Wanderer, CharacterID::Elf_Wanderer});
	WaitFor("Talk/Talk/Bubble");
	WaitSeconds(1);
	Answer(KeyExtension::GetText("DLCHOICE_FOLK_BUSINESS"));
	WaitSeconds(2);
	Answer(KeyExtension::GetText("DLCHOICE_FOLK_TRADE"));
	Object &swap = WaitFor("Trade/Trade/Offers/1/Trade", 30);
	WaitSeconds(1.5f);
	const int before = 금화::CurrentAmount();
	Tap(swap);
	Tap(*Find("Trade/Trade/End")); // not while things change hands
	// Paying takes time: after half a second nothing is gone yet, after two and a half the price
	// is. The early tap on End must have no effect, as the later one needs the screen still open.
	WaitSeconds(0.5f);
	EXPECT_EQ(금화::CurrentAmount(), before);
	WaitSeconds(2);
	EXPECT_LT(금화::CurrentAmount(), before);
	Tap(WaitFor("Trade/Trade/End"));
	for(int frame = 0; frame < 60 * 20 && Dialogue::IsShowing(); ++frame)
		player::Wait();
	EXPECT_FALSE(Dialogue::IsShowing());
	// Parting in peace ends the fight before its first turn.
	EXPECT_TRUE(Datas::IsCombatEnd());
	EXPECT_EQ(Datas::TurnCount(), 0);
}

// They stand where the last ones stood.
TEST_F(TalkScreens, AnswersThatNobodyHasReadWait)
{
	Meet({CharacterID::Elf_Wanderer, CharacterID::Elf_Wanderer});
	Answer(KeyExtension::GetText("DLCHOICE_FOLK_BUSINESS"));
	const Vec2 place = engine::Input::PointerPosition();
	const std::string next = KeyExtension::GetText("DLCHOICE_FOLK_TRADE");
	WaitSeconds(0.2f);
	// Taps at the very spot of the last answer, where the next choices have just appeared. It must
	// count for none of them, so that Answer can still find the trade afterwards.
	for(const auto kind : {engine::InputEvent::Press, engine::InputEvent::Release}) {
		engine::Input::Feed({kind, place});
		player::Wait();
	}
	WaitSeconds(1);
	EXPECT_FALSE(Find("Trade/Trade"));
	Answer(next);
}

TEST_F(TalkScreens, WhoSkipsAllIsStillAsked)
{
	Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(106));
	Show("Combat");
	WaitFor("ActionPanel");
	UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL,
	                 Global_DataSheetLoader::Instance().GetDLEventTableData("DLEVENT_110010"));
	WaitSeconds(1);
	Tap(WaitFor("Talk/Talk/AllSkip"));
	WaitSeconds(3);
	// Skipping runs to the question and stops there: choices up, bubble gone, and time at its
	// usual pace again.
	EXPECT_GT(Find("Talk/Talk/Choices")->AnchoredPosition().y, 30);
	EXPECT_EQ(Find("Talk/Talk/Bubble")->Scale().x, 0);
	EXPECT_EQ(Global_Time::TimeScale(), 1);
}

TEST_F(TalkScreens, SomebodyIsHired)
{
	금화::Add(200 - 금화::CurrentAmount(), Arrival::Quiet);
	Meet({CharacterID::Drokan_Servant, CharacterID::Drokan_Blacksmith});
	Answer(KeyExtension::GetText("DLCHOICE_FOLK_BUSINESS"));
	Answer(KeyExtension::GetText("DLCHOICE_FOLK_HIRE"));
	WaitSeconds(0.5f);
	// Enemy1 is the second of those met, since Meet numbers them from 0. The hire costs 40, which
	// leaves 160 of the 200.
	Tap(WaitFor("TargetSelection/Enemy1"));
	WaitSeconds(3);
	Answer(KeyExtension::GetText("DLCHOICE_FOLK_PAY40"));
	WaitFor("Reward", 30);
	WaitSeconds(1);
	EXPECT_EQ(금화::CurrentAmount(), 160);
	const auto &joining = Master_Combat::CombatInstance::_combatSet->additionalCharRewards;
	ASSERT_EQ(joining.size(), 1u);
	EXPECT_EQ(joining[0]->characterID(), CharacterID::Drokan_Blacksmith);
}

TEST_F(TalkScreens, SomebodyAsksForFreedomAtTheCamp)
{
	const Ref<Data_Character> elf = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Private);
	Global_CampaignData::캐릭터::ForceAddNewAlly(elf.get(), true);
	auto &companion = static_cast<Data_AllyCharacter &>(*elf);
	companion.SetAs구매한노예();
	Global_CampaignData::월드::PrepareOnlyRest();
	Show("Combat");
	Object &answer = WaitFor("BattleEvent/BattleEvent/Choices/1", 30);
	// Held weakly, because the bubble may go away with the dialogue while the loop below still
	// asks for it.
	const engine::Weak<TypingText> line = WaitFor("BattleEvent/BattleEvent/Bubble").GetBelow<TypingText>();
	const std::string question = line->GetText();
	Tap(answer);
	// Starting at 1 and 0 makes the check fail if the reply is never written. Time counts only
	// once the line has changed and stands in full, 1/60 second a frame.
	float toRead = 1, stayed = 0;
	for(int frame = 0; frame < 60 * 20 && Dialogue::IsShowing(); ++frame) {
		player::Wait();
		if(!line || line->GetText() == question || line->IsStreaming())
			continue;
		toRead = TimeToRead(line->GetText());
		stayed += 1 / 60.f;
	}
	EXPECT_GT(stayed, toRead + 0.4f); // as any bubble does
	EXPECT_FALSE(Dialogue::IsShowing());
	EXPECT_FALSE(companion.Is노예());
	WaitSeconds(5);
}

// Who is silent and only lets one choose somebody must not stand in the way.
TEST_F(TalkScreens, NobodyIsHurriedBeforeTheySpeak)
{
	Lay({"UI/Combat/Screens"});
	// The event gets a pointer to this row, which therefore has to last through the talk. It has a
	// choice but no words, so there is nothing to hurry.
	DLEventTableData silent;
	silent.key = "DLEVENT_99999";
	silent.choicebtn[0].text = "FOLK_HIRE";
	UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL, &silent);
	WaitFor("Talk/Talk/Choices/1");
	EXPECT_FALSE(Find("Talk/Talk/Hurry"));
}

TEST_F(TalkScreens, AWordIsWrittenWithoutATouch)
{
	Lay({"UI/Combat/Screens"});
	std::string word;
	UI::Call_UIEvent(UIEventID::Combat_OpenPasswordEvent, [&word](const std::string &written) { word = written; });
	WaitFor("Password/Password/Board/Enter");
	player::Type("door");
	// One frame for the letters to arrive before Enter is tapped. They come back in capitals.
	player::Wait();
	Tap(WaitFor("Password/Password/Board/Enter"));
	EXPECT_EQ(word, "DOOR");
}
