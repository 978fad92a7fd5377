// The party's page: places, pages of companions, farewells, and who comes when there is no room.
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/skill_id.h"
#include "engine/ui/image.h"
#include "game/screens.h"
#include "run/reward.h"

using Party = Global_CampaignData::캐릭터;

namespace {

// Every test starts on the board with the hero and the thief in the party, so one of the three
// places is still free and a single further Join fills it.
struct PartyScreens : Screens {
	PartyScreens()
	{
		Show("World");
		WaitFor("Roll");
		Join(CharacterID::Halfrin_Theif);
	}
	static Ref<Data_Character> Newcomer(CharacterID id)
	{
		// Callers may pass get() of the returned Ref straight into a call, since the temporary
		// lives until the full expression ends.
		const Ref<Data_Character> who = Global_CharacterDataGenerator::GetCharacterData(id);
		who->characterSide = CharacterSide::Ally;
		return who;
	}
	static void Join(CharacterID id) { Party::ForceAddNewAlly(Newcomer(id).get(), true); }
	// Gives 0 to 2 for Front, Middle and Back, skipping empty places, and -1 for somebody who
	// isn't in the party. Use it as an index only for a member known to be there.
	static int PlaceOf(CharacterID id)
	{
		for(int place = 0; place < 3; ++place)
			if(const auto &member = Party::allies()[static_cast<std::size_t>(place)];
			   member && member->characterID() == id)
				return place;
		return -1;
	}
	static void TapPlace(const char *name) { Tap(WaitFor(std::string("PartyPage/Window/Places/") + name + "/Touch")); }
};

}

TEST_F(PartyScreens, TwoTapsMoveSomebody)
{
	Tap(*Find("Status"));
	const int before = PlaceOf(CharacterID::Halfrin_Theif);
	static constexpr const char *places[] = {"Front", "Middle", "Back"};
	TapPlace(places[before]);
	EXPECT_EQ(TextOf(WaitFor("MemberPage/Name")), EnumExtension::DataSheetName(CharacterID::Halfrin_Theif));
	// With the page open, a tap on another place is a move. The modulo keeps the target in range:
	// from Back, (2 + 1) % 3 is 0, which is Front.
	TapPlace(places[(before + 1) % 3]);
	EXPECT_EQ(PlaceOf(CharacterID::Halfrin_Theif), (before + 1) % 3);
	// Find looks only at this moment, while WaitFor gives a thing time to appear. So a check that
	// something is gone needs a pause first.
	WaitSeconds(1);
	EXPECT_FALSE(Find("MemberPage"));

	TapPlace(places[PlaceOf(Hero().characterID())]); // the hero can't be sent away
	WaitFor("MemberPage");
	EXPECT_FALSE(Find("MemberPage/Dismiss"));
	EXPECT_FALSE(Find("MemberPage/Skills"));
}

// Whoever has read a page and closed it moves nobody with the next tap.
TEST_F(PartyScreens, AClosedPageIsDone)
{
	Tap(*Find("Status"));
	const int before = PlaceOf(CharacterID::Halfrin_Theif);
	static constexpr const char *places[] = {"Front", "Middle", "Back"};
	TapPlace(places[before]);
	Tap(WaitFor("MemberPage/Skills"));
	WaitSeconds(1);
	// Closes the page by event, and further down by its own button. Either way the choice of the
	// thief must be forgotten with it.
	UI::Call_UIEvent(UIEventID::World_Close동료정보창);
	WaitSeconds(1);
	EXPECT_FALSE(Find("MemberPage"));
	// Were the thief still chosen, this tap would move her to the hero's place. Instead it has to
	// open the hero's page and leave her at the old place.
	TapPlace(places[PlaceOf(Hero().characterID())]);
	EXPECT_EQ(TextOf(WaitFor("MemberPage/Name")), EnumExtension::DataSheetName(Hero().characterID()));
	EXPECT_EQ(PlaceOf(CharacterID::Halfrin_Theif), before);

	Tap(*Find("MemberPage/Close"));
	WaitSeconds(1);
	TapPlace(places[before]);
	EXPECT_EQ(TextOf(WaitFor("MemberPage/Name")), EnumExtension::DataSheetName(CharacterID::Halfrin_Theif));
	// The member's page is still open here, and closing the party's page has to take it along.
	Tap(*Find("PartyPage/Window/Close"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("PartyPage"));
	EXPECT_FALSE(Find("MemberPage"));
}

TEST_F(PartyScreens, AbilitiesAreChosenForSomebodyByName)
{
	const Ref<Data_AllyCharacter> thief = static_cast<Data_AllyCharacter *>(Newcomer(CharacterID::Halfrin_Theif).get());
	const Ref<Data_RewardSet> abilities =
	    new Data_RewardSet({Data_Reward::CreateReward_Skill(SkillID::Warrior_횡베기, thief.get())}, 0);
	UI::Call_UIEvent(UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::동료능력개방, abilities.get(),
	                 [](Data_Reward *) {});
	// The title may hold other words too, so only the name within it is looked for.
	EXPECT_NE(TextOf(WaitFor("Choice/Title")).find(EnumExtension::DataSheetName(CharacterID::Halfrin_Theif)),
	          std::string::npos);
}

TEST_F(PartyScreens, ACompanionShowsItsSkillsAndLeaves)
{
	Join(CharacterID::ArchAngel);
	Tap(*Find("Status"));
	static constexpr const char *places[] = {"Front", "Middle", "Back"};
	// The thief comes last because the dismissal below needs her page still open.
	for(const auto &[id, wanted] : {std::pair{CharacterID::ArchAngel, 9}, {CharacterID::Halfrin_Theif, 19}}) {
		TapPlace(places[PlaceOf(id)]);
		Tap(WaitFor("MemberPage/Skills"));
		int skills = 0;
		// The tree holds other images as well. Each comparison adds 1 for an image named Icon and
		// 0 for the rest.
		for(const engine::Image *image : WaitFor("MemberSkills/Window/Tree").GetAllBelow<engine::Image>())
			skills += image->GetObject().Name() == "Icon";
		EXPECT_EQ(skills, wanted) << "all that it can learn";
		Tap(WaitFor("MemberSkills/Window/Close"));
		WaitSeconds(1);
		// Tapping the angel's own place ends the choice without a move. Otherwise the next round's
		// tap on the thief's place would move the angel instead of opening a page.
		if(id == CharacterID::ArchAngel)
			TapPlace(places[PlaceOf(id)]); // it stays there
		WaitSeconds(1);
	}
	Tap(WaitFor("MemberPage/Dismiss"));
	Tap(WaitFor("Yes"));
	WaitSeconds(1);
	EXPECT_EQ(PlaceOf(CharacterID::Halfrin_Theif), -1);
	EXPECT_FALSE(Find("MemberPage"));
}

// Two come in the same moment, and neither is forgotten. Until there is room, their fight is over.
TEST_F(PartyScreens, AFullPartyIsAskedForEachNewcomer)
{
	Join(CharacterID::Elf_Wanderer);
	int answered = 0;
	// Both ask before either is answered, and each is disposed of right after asking, so the
	// questions have to outlast that.
	for(const CharacterID id : {CharacterID::Drokan_Servant, CharacterID::Feline_Private}) {
		const Ref<Data_Character> newcomer = Newcomer(id);
		Party::TryAddNewAlly(
		    newcomer.get(), [&answered] { ++answered; }, true);
		newcomer->Dispose();
	}
	EXPECT_NE(TextOf(WaitFor("FullParty/Party/3/Name")), "");
	Tap(WaitFor("FullParty/Party/3/Touch"));
	Tap(WaitFor("FullParty/Okay"));
	EXPECT_EQ(answered, 1);
	EXPECT_TRUE(Party::HasAvailabeAlly(CharacterID::Drokan_Servant));
	WaitSeconds(1);
	// The second question comes up only once the first is settled. Refusing counts as an answer
	// too, so the callback brings the count to 2.
	Tap(WaitFor("FullParty/Cancel"));
	Tap(WaitFor("YesNoPanel/Answers/Yes"));
	WaitSeconds(1);
	EXPECT_EQ(answered, 2);
	EXPECT_EQ(PlaceOf(CharacterID::Feline_Private), -1);
	EXPECT_FALSE(Find("FullParty"));
}

TEST_F(PartyScreens, WhoIsSentAwayIsOwedNothing)
{
	using Bag = Global_CampaignData::소모품;
	Join(CharacterID::Elf_Wanderer);
	const Ref<Data_Character> newcomer = Newcomer(CharacterID::Drokan_Servant);
	dynamic_cast<Data_AllyCharacter &>(*newcomer).SetAs계약관계();
	Bag::TryAdd소모품(ConsumableID::계약_금화);
	// Without this the check after the refusal would prove nothing, as the bag might never have
	// held one.
	ASSERT_TRUE(Bag::Has계약서());
	// No callback is given here: the outcome is read from the bag and the effect's value.
	Party::TryAddNewAlly(newcomer.get(), nullptr, true);
	Tap(WaitFor("FullParty/Cancel"));
	Tap(WaitFor("YesNoPanel/Answers/Yes"));
	WaitSeconds(1);
	EXPECT_FALSE(Bag::Has계약서());
	EXPECT_EQ(Party::전역효과::Get효과Value(EffectID::Outer_Inv_금화계약스택), 0) << "all gold is the party's own";
}
