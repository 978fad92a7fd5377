// What drinking does, in a fight and on the map.
#include "items/consumable.h"

#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "core/ui_event_id.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_set.h"

#include <nlohmann/json.hpp>

using namespace Global_CampaignData;
using Instance = Master_Combat::CombatInstance;

namespace {

// The hero member is initialised before the constructor body runs, and its initialiser begins the
// campaign, so Join already finds a running one. The body then builds a fight by hand: the combat
// set and the scene come first, then Init, then the characters, and last the state the tests rely
// on, an ally turn with the hero in focus.
struct Potions : Campaign {
	Potions()
	{
		Join(CharacterID::Feline_Private);
		월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Instance::Init();
		Instance::LoadCharacters(false, false);
		Instance::_isAllyTurn = true;
		Instance::_focusedCharacter = &hero;
		// Half of the life is missing, so that healing has room to show its full amount.
		hero.현재생명력 = hero.최대생명력() / 2;
	}

	// Makes a new potion on each call instead of taking one from the bag. What is passed as
	// stronger is added to the coefficient: 0.5 gives one and a half times the amount.
	void Drink(ConsumableID id, float stronger = 0)
	{
		const Ref<Consumable> potion = Consumable::Create(id);
		potion->Add계수(stronger);
		potion->CallAffectOnCombat(Ref<Data_CombatTarget>(new Data_CombatTarget(&hero)).get());
	}
	int Has(EffectID effect) const { return hero.GetEffectValue(effect); }

	static Data_Character &BeginWithHero()
	{
		Begin();
		return *캐릭터::PlayerCharacter();
	}
	Data_Character &hero = BeginWithHero();
};

// The numbers are those of the table; a stronger potion does more of everything.
TEST_F(Potions, GiveWhatTheTableSays)
{
	for(const auto &[potion, effect] : {std::pair{ConsumableID::공격력포션, EffectID::공격력},
	                                    {ConsumableID::철갑포션, EffectID::철갑},
	                                    {ConsumableID::재생포션, EffectID::재생},
	                                    {ConsumableID::활력포션, EffectID::활력}}) {
		const int amount = Consumable::Create(potion)->Value(0);
		Drink(potion);
		EXPECT_EQ(Has(effect), amount) << NameOf(potion);
		Drink(potion, 0.5f);
		// The effects of both drinks add up, and the second is rounded down: an amount of 3 would
		// give 3 + 9 / 2 = 7.
		EXPECT_EQ(Has(effect), amount + amount * 3 / 2) << NameOf(potion);
	}
	Drink(ConsumableID::미묘한방어력포션);
	EXPECT_GT(Has(EffectID::방어력), 0);

	const int wounded = hero.현재생명력;
	Drink(ConsumableID::생명력포션);
	EXPECT_EQ(hero.현재생명력, wounded + Consumable::Create(ConsumableID::생명력포션)->Value(0));
	// This one sets the life to its amount; what the potion before has healed is not part of the
	// sum.
	Drink(ConsumableID::최후의포션);
	EXPECT_EQ(hero.현재생명력, Consumable::Create(ConsumableID::최후의포션)->Value(0));
	EXPECT_EQ(Has(EffectID::상급강화), 1);
}

TEST_F(Potions, Cleanse)
{
	for(const ConsumableID potion : {ConsumableID::면역포션, ConsumableID::요정의눈물}) {
		hero.GrantSelf({{EffectID::출혈, 2}, {EffectID::유적의저주, 1}, {EffectID::연참, 3}});
		hero.Overload(SkillID::Warrior_공격);
		Drink(potion);
		EXPECT_EQ(Has(EffectID::출혈), 0);
		EXPECT_EQ(Has(EffectID::유적의저주), 1); // nothing takes that away
		// A lower bound, because a potion may add to a good effect but must not take from it.
		EXPECT_GE(Has(EffectID::연참), 3);
		EXPECT_EQ(hero.GetSkillOverloadAmount(SkillID::Warrior_공격), 0);
		// The second potion expects a curse of 1 again, so the one that stayed has to go before
		// the next round.
		hero.effectList.Clear(true);
	}
	// The fixture began with half the life, so the two potions between them have healed the rest.
	EXPECT_EQ(hero.현재생명력, hero.최대생명력());
}

TEST_F(Potions, TurnSkillPointsToGold)
{
	const int each = Consumable::Create(ConsumableID::엘릭서)->Value(0);
	스킬트리::SetRemainSkillPoint(3);
	const int gold = 유물::금화::CurrentAmount();
	Drink(ConsumableID::엘릭서);
	EXPECT_EQ(스킬트리::remainSkillPoint(), 0);
	EXPECT_EQ(유물::금화::CurrentAmount(), gold + 3 * each);
}

// The hero grows through the party's effects, a companion by itself.
TEST_F(Potions, LetSomebodyGrowForGood)
{
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	auto &companion = *static_cast<Data_AllyCharacter *>(캐릭터::GetAllyCharacter(CharacterID::Feline_Private));
	const Ref<Consumable> life = Consumable::Create(ConsumableID::생명의비약),
	                      strength = Consumable::Create(ConsumableID::미묘한공격의비약);
	// Value(0) is what an elixir gives; Value(1) of the second is the maximum life that it costs.
	const int more = life->Value(0), less = strength->Value(1);
	for(Data_Character *drinker : std::initializer_list<Data_Character *>{&hero, &companion}) {
		// Both numbers are taken anew for each drinker. With 80 at most and an elixir of 10, the
		// life goes from 40 to 50 and the maximum from 80 to 90.
		const int most = drinker->최대생명력(), now = drinker->현재생명력 = most / 2;
		life->CallAffectOnWorld(drinker);
		EXPECT_EQ(drinker->최대생명력(), most + more);
		EXPECT_EQ(drinker->현재생명력, now + more);
		strength->CallAffectOnWorld(drinker);
		EXPECT_EQ(drinker->최대생명력(), most + more - less);
	}
	EXPECT_EQ(companion.추가공격력, strength->Value(0));
	EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_공격력증가), strength->Value(0));
}

// --- when an item may be used, and when it counts

TEST_F(Potions, AreForTheRightMoment)
{
	const Ref<Consumable> potion = Consumable::Create(ConsumableID::공격력포션);
	EXPECT_EQ(potion->UseRefusal(), "");
	Instance::_isAllyTurn = false;
	EXPECT_EQ(potion->UseRefusal(), "NOTICE_ONLYALLYTURN");
	// The turn is not handed back to the allies here, yet the potion is accepted: once the fight
	// is over, the turn no longer matters.
	Instance::SetAs전투종료And소모품사용가능상태();
	EXPECT_EQ(potion->UseRefusal(), "");
	Instance::_canUseConsumable = false;
	EXPECT_EQ(potion->UseRefusal(), "NOTICE_CANNOTACTION");
	// _canUseConsumable is still false, so this answer also shows that the wrong scene is reported
	// ahead of it.
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	EXPECT_EQ(potion->UseRefusal(), "NOTICE_ONLYCOMBATUSE");
}

TEST_F(Potions, AreNotWastedOnTheFallen)
{
	const Ref<Consumable> elixir = Consumable::Create(ConsumableID::생명의비약);
	Instance::SetAs전투종료And소모품사용가능상태();
	EXPECT_EQ(elixir->GetSelectConstraint().Targets(&hero).size(), 2u);
	캐릭터::GetAllyCharacter(CharacterID::Feline_Private)->ApplyCombatDead(false);
	EXPECT_EQ(elixir->GetSelectConstraint().Targets(&hero).size(), 1u);
}

TEST_F(Potions, AreGoneAndCountOnceTheyAreDrunk)
{
	// Compares the whole campaign record as text, so a change in any of its counters is noticed.
	const auto drunk = [] { return engine::JsonText(누적기록::GetCampaignRecord()); };
	for(const SceneType scene : {SceneType::Combat, SceneType::World}) {
		Global_SceneManager::RegisterCurrentScene(scene);
		소모품::TryAdd소모품(ConsumableID::생명력포션);
		const std::string before = drunk();
		// The Ref keeps the potion alive while its use takes it out of the bag.
		const Ref<Consumable> potion = 소모품::GetConsumable(ConsumableID::생명력포션);
		potion->ForceUse(); // the player may still think better of it
		EXPECT_TRUE(소모품::HasConsumable(ConsumableID::생명력포션));
		Drink(ConsumableID::생명력포션); // as a skill does, which makes one of nothing
		EXPECT_EQ(drunk(), before);
		if(scene == SceneType::World)
			potion->UseOnWorld(potion->GetWorldSelectConstraint().Targets().at(0));
		else
			potion->UseInCombat(potion->GetSelectConstraint().Targets(&hero).at(0).get());
		EXPECT_FALSE(소모품::HasConsumable(ConsumableID::생명력포션));
		EXPECT_NE(drunk(), before);
	}
}

}
