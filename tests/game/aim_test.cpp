// Things from the bag are given to somebody wherever the bag is open: there a target and the way out can be tapped.
#include "campaign/consumables.h"
#include "core/enum_names.h"
#include "core/ids/consumable_id.h"
#include "core/tables/data_sheet_loader.h"
#include "game/tapper.h"
#include "items/consumable.h"
#include "run/combat_generator.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"

#include <set>

using Bag = Global_CampaignData::소모품;
using Master_Combat::CombatInstance;
namespace Datas = Master_Combat::Datas;

namespace {

// The using declaration lifts ReachableBelow into this struct's public part, so that the tests can
// count what can be reached below a path.
struct Hand : Tapper {
	using Tapper::ReachableBelow;
};

// One row of the table at the end. The name becomes part of the test's name, so it has to be
// unique and made of letters, digits or underscores.
struct Place {
	const char *name;
	void (*come)();
	const char *there; // can be tapped again afterwards
};

// A second ally joins before each test, so there is more than one of the party to choose from. The
// places are static functions, which lets the table hold them as plain pointers, and they build on
// each other: Night goes through Meal, and Rewards, Event and Question through Fight.
struct Aims : Screens {
	Aims()
	{
		const Ref<Data_Character> elf = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Elf_Wanderer);
		Global_CampaignData::캐릭터::ForceAddNewAlly(elf.get(), true);
	}

	// --- places, each up to the moment when something there can be tapped
	static void Board() { Show("World"), WaitFor("Roll"); }
	static void Fight()
	{
		Global_CampaignData::월드::SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(106));
		Show("Combat");
		WaitFor("TurnEnd");
	}
	static void Rewards()
	{
		Fight();
		// Nobody is fought here: each enemy is marked dead directly, and the wait that is still
		// running is cancelled, so that the rewards come without a single blow.
		for(Data_Character *enemy : Datas::GetSameSideAvailable(CharacterSide::Enemy))
			enemy->ApplyCombatDead(false);
		Global_GraphicInterpreter::CancelWait();
		WaitFor("Reward/Pivot/TakeAll");
	}
	static void Meal()
	{
		Global_CampaignData::월드::PrepareOnlyRest();
		Show("Combat");
		WaitFor("Feast/Camp/Starve", 40);
	}
	static void Night()
	{
		Meal();
		Tap(*Find("Feast/Camp/Starve"));
		WaitFor("Rest/Camp/Ways/End/Cards/Leave", 40);
	}
	static void Event()
	{
		Fight();
		// The random event is laid over a fight that has been loaded already, so that fight is
		// first put into its finished state.
		CombatInstance::SetAs전투종료And소모품사용가능상태();
		RunSteps::랜덤이벤트(1010, [] {});
		Tap(WaitFor("RandomEvent/Skip"));
		WaitFor("RandomEvent/Choices");
	}
	// A boss asks, and the answer may end the run.
	static void Ask()
	{
		UI::Call_UIEvent(UIEventID::Combat_LoadDLEvent_FromRootDL,
		                 Global_DataSheetLoader::Instance().GetDLEventTableData("DLEVENT_120021"));
		// At most 60 rounds, and giving up is not reported here. Whoever calls this has to check
		// for the first answer, as Calm does for the Question place and an expectation does in
		// EndWhenSomebodyAsks.
		for(int i = 0; i < 60 && !Tapper::CanTap("Talk/Talk/Choices/1"); ++i)
			if(Tapper::CanTap("Talk/Talk/Hurry"))
				player::Press({640, 400}), player::Release(), WaitSeconds(0.5f);
	}
	static void Question() { Fight(), Ask(); }

	// --- what is aimed
	static bool IsAimed(Consumable &item)
	{
		// Aim waits for a target selection to open, so whatever can't be used now, or has nobody
		// to be given to, must be sorted out beforehand. The answer depends on the scene and on
		// who is focused, and holds only for the moment.
		if(item.Has(ConsumableProperty::Unusable) || !item.UseRefusal().empty())
			return false;
		if(Global_SceneManager::CurrentScene() == SceneType::World)
			return item.GetWorldSelectConstraint().IsAvailable() && !item.GetWorldSelectConstraint().Targets().empty();
		const CombatSelectConstraint aim = item.GetSelectConstraint();
		return aim.smartTargetingType !=
		           CombatSelectConstraint::SmartTargetingType::옵션과상관없이무조건아군전체대상으로스마트시전함 &&
		       !aim.Targets(Datas::FocusedCharacter()).empty();
	}
	static std::vector<ConsumableID> OneOfEachKind()
	{
		// Items that share properties and both aims count as one kind, and only the first of them
		// is tried. IsAimed stands before emplace on purpose: an item that can't be aimed now
		// would otherwise use up its kind and hide a later one that can.
		std::set<
		    std::tuple<ConsumableProperty, decltype(ConsumableRow::aimOnWorld), decltype(ConsumableRow::aimInCombat)>>
		    kinds;
		std::vector<ConsumableID> all;
		for(const ConsumableRow *row : Members<ConsumableRow>::List())
			if(Global_DataSheetLoader::Instance().GetTableData(row->id) && IsAimed(*Consumable::Create(row->id)) &&
			   kinds.emplace(row->properties, row->aimOnWorld, row->aimInCombat).second)
				all.push_back(row->id);
		return all;
	}
	// Until it can be tapped; some things come with a word of advice.
	static void Calm(const std::string &there)
	{
		// Gives up after 100 waits of a tenth, about ten seconds. It throws instead of noting a
		// failure, so the test ends there and doesn't go on tapping at something that isn't ready.
		for(int i = 0; !Tapper::CanTap(there); ++i) {
			if(i == 100)
				throw std::runtime_error(there + " can't be tapped " + Tapper().WhatStandsThere());
			if(Tapper::CanTap("MiniGuide/Okay"))
				Tap(*Find("MiniGuide/Okay"));
			WaitSeconds(0.1f);
		}
	}
	// By taps on the bag.
	static void Aim(ConsumableID id)
	{
		// The bag is emptied first, so that the new item lies in the first slot, the one tapped
		// below.
		for(Consumable *item : Bag::availableConsumableList())
			Bag::소모품제거(item);
		Bag::ForceAdd소모품(Consumable::Create(id).get(), Arrival::Quiet);
		Calm("Consumables/Safe/Bag/1");
		Tap(*Find("Consumables/Safe/Bag/1"));
		Tap(WaitFor("Consumables/Safe/Info/Buttons/Use"));
		WaitFor(Global_SceneManager::CurrentScene() == SceneType::World ? "SelectWorldTarget" : "TargetSelection");
		WaitSeconds(0.3f);
	}
	static bool CanGiveOrCancel()
	{
		// Looks only at the selection used in combat; on the world board the paths are different.
		return Hand::ReachableBelow("TargetSelection").size() >= 2 && Tapper::CanTap("TargetSelection/Cancel");
	}
};

struct AimTest : Aims, testing::WithParamInterface<Place> {};

}

// Only a question that somebody waits to have answered keeps the bag closed.
TEST_P(AimTest, ReachesSomebodyAndTheWayOut)
{
	for(const Vec2 size : {Vec2{1280, 720}, {800, 360}}) {
		engine::SetScreenSize(size);
		// The place is entered only at the first size. The second pass shrinks the screen to 800
		// by 360 while the game stays where it is, so the same place has to work after a change of
		// size too.
		if(size.y == 720)
			GetParam().come();
		Calm(GetParam().there);
		const std::vector<ConsumableID> things = OneOfEachKind();
		// A question must leave nothing to aim, and each other place at least one thing. Without
		// this check an empty list would pass the loop below unnoticed.
		EXPECT_EQ(things.empty(), GetParam().come == Question);
		for(const ConsumableID id : things) {
			SCOPED_TRACE(std::string(NameOf(id)) + " at " + std::to_string(size.y));
			Aim(id);
			// The board's selection lies one level deeper, under a child of the same name.
			const std::string aim = Find("TargetSelection") ? "TargetSelection" : "SelectWorldTarget/SelectWorldTarget";
			EXPECT_GE(Hand::ReachableBelow(aim).size(), 2u) << Tapper().WhatStandsThere();
			// An assertion, since the next line dereferences what Find gives back.
			ASSERT_TRUE(Tapper::CanTap(aim + "/Cancel")) << Tapper().WhatStandsThere();
			Tap(*Find(aim + "/Cancel"));
			// The next item is aimed only when the place has come back; it also shows that
			// cancelling gives the place back.
			Calm(GetParam().there);
		}
	}
}

INSTANTIATE_TEST_SUITE_P(Everywhere, AimTest,
                         testing::Values(Place{"Board", AimTest::Board, "Roll"},
                                         Place{"Fight", AimTest::Fight, "TurnEnd"},
                                         Place{"Rewards", AimTest::Rewards, "Reward/Pivot/TakeAll"},
                                         Place{"Meal", AimTest::Meal, "Feast/Camp/Starve"},
                                         Place{"Night", AimTest::Night, "Rest/Camp/Ways/End/Cards/Leave"},
                                         Place{"Event", AimTest::Event, "RandomEvent/Choices/1"},
                                         Place{"Question", AimTest::Question, "Talk/Talk/Choices/1"}),
                         [](const auto &info) { return info.param.name; });

// The cards come while an item is aimed that was taken up during a blow.
TEST_F(Aims, KeepTheCardsAside)
{
	Fight();
	// The cards are closed before the item is aimed and opened again while the selection stands,
	// which is the order of events during a blow.
	UI::Call_UIEvent(UIEventID::Combat_CloseAllActionUI);
	Aim(ConsumableID::생명력포션);
	UI::Call_UIEvent(UIEventID::Combat_OpenActionUI, Datas::FocusedCharacter());
	WaitSeconds(1);
	EXPECT_TRUE(CanGiveOrCancel()) << Tapper().WhatStandsThere();
	// The cards' own button has to stay away while somebody is being chosen, and come back after
	// the cancel.
	EXPECT_FALSE(Find("TurnEnd"));
	Tap(*Find("TargetSelection/Cancel"));
	Calm("TurnEnd");
}

TEST_F(Aims, KeepRewardsAsideThatComeLater)
{
	Fight();
	CombatInstance::SetAs전투종료And소모품사용가능상태();
	Aim(ConsumableID::생명력포션);
	// The rewards are called while the selection is already open. They must wait behind it and
	// still come once it is cancelled.
	UI::Call_UIEvent(UIEventID::Combat_OpenCombatRewardUI, CombatInstance::_combatSet.get(), [] {});
	WaitSeconds(2);
	EXPECT_TRUE(CanGiveOrCancel()) << Tapper().WhatStandsThere();
	Tap(*Find("TargetSelection/Cancel"));
	Calm("Reward/Pivot/TakeAll");
}

TEST_F(Aims, FollowEachOther)
{
	Rewards();
	for(int i = 0; i < 2; ++i) {
		Aim(ConsumableID::생명력포션);
		// No wait for the first item, three seconds for the second: its selection has to outlast
		// the end of what the first one set going.
		WaitSeconds(static_cast<float>(i) * 3); // while the first one is still seen at work
		ASSERT_TRUE(CanGiveOrCancel()) << i << Tapper().WhatStandsThere();
		Tap(*Find("TargetSelection/Ally0"));
		// The item leaves the bag with the tap, not when its effect has been played.
		EXPECT_TRUE(Bag::IsEmpty());
	}
	Calm("Reward/Pivot/TakeAll");
}

TEST_F(Aims, ShowWhoWasCalled)
{
	Rewards();
	Aim(ConsumableID::신성한촛대);
	// The target may stand in either of two slots, so the second is taken where the first isn't
	// offered.
	Tap(*Find(Find("TargetSelection/Ally0") ? "TargetSelection/Ally0" : "TargetSelection/Ally2"));
	for(const float seconds : {0.8f, 0.8f}) { // before the gate, and as she comes out of it
		WaitSeconds(seconds);
		EXPECT_FALSE(Tapper::CanTap("Reward/Pivot/TakeAll"));
	}
	// The two who were there from the start, and the one who was called.
	EXPECT_EQ(Datas::AvailableCount(CharacterSide::Ally), 3);
	Calm("Reward/Pivot/TakeAll");
}

// Its answer lies where the way out was.
TEST_F(Aims, EndWhenSomebodyAsks)
{
	Fight();
	Aim(ConsumableID::생명력포션);
	Ask();
	// The question closes the selection without using the item, which therefore still lies in the
	// bag.
	EXPECT_FALSE(Find("TargetSelection"));
	EXPECT_TRUE(Tapper::CanTap("Talk/Talk/Choices/1"));
	EXPECT_FALSE(Bag::IsEmpty());
}
