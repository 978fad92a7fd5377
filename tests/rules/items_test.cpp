// Scrolls, food, herbs and tools.
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "core/constants.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/scene_manager.h"
#include "items/consumable.h"
#include "rules/skill_uses.h"

namespace {

struct Items : Skills {
	Data_Character &hero = At("a0"), &front = At("e0"), &back = At("e2");
	// The fixture sets by hand whose turn it is and who acts, which the refusals below depend on.
	Items()
	{
		Instance::_isAllyTurn = true;
		Instance::_focusedCharacter = &hero;
	}
	// The target is a temporary that lives until the end of the statement, so it is valid for the
	// whole call and no longer. The overload below aims at a side instead of one character.
	static void Read(ConsumableID id, Data_Character *target)
	{
		Consumable::Create(id)->CallAffectOnCombat(Ref<Data_CombatTarget>(new Data_CombatTarget(target)).get());
	}
	static void Read(ConsumableID id, CharacterSide side)
	{
		Consumable::Create(id)->CallAffectOnCombat(Ref<Data_CombatTarget>(new Data_CombatTarget(side)).get());
	}
	// Reads the numbers from the item itself, so the expectations follow the table when it is
	// rebalanced.
	static int Value(ConsumableID id, int index) { return Consumable::Create(id)->Value(index); }
	static int Of(const char *place, EffectID effect) { return At(place).GetEffectValue(effect); }
	static void Carry(ConsumableID id) { 소모품::TryAdd소모품(id); }
};

TEST_F(Items, CastWhatIsWritten)
{
	using enum ConsumableID;
	Read(화염지옥스크롤, CharacterSide::Enemy);
	// Damage of one hit times the number of hits.
	const int hell = Value(화염지옥스크롤, 0) * Value(화염지옥스크롤, 1);
	EXPECT_EQ(back.현재생명력, 1000 - hell);
	EXPECT_EQ(Of("e0", EffectID::화상), Value(화염지옥스크롤, 2));

	// The mark draws the thunder to e2 alone: the front enemy keeps the life it had after the
	// first scroll.
	Give("e2", EffectID::표적, 1);
	Read(천둥스크롤, CharacterSide::Enemy);
	EXPECT_EQ(back.현재생명력, 1000 - hell - Value(천둥스크롤, 0) * Value(천둥스크롤, 1));
	EXPECT_EQ(front.현재생명력, 1000 - hell);

	Give("e0", EffectID::강화, 2);
	Give("a0", EffectID::강화, 2);
	Give("a0", EffectID::출혈, 2);
	// The same scroll works in opposite ways: an enemy loses 강화 and keeps the 화상 from the first
	// scroll, an ally keeps 강화 and loses 출혈.
	Read(사일런스스크롤, &front);
	Read(사일런스스크롤, &hero);
	EXPECT_FALSE(front.HasEffect(EffectID::강화));
	EXPECT_TRUE(front.HasEffect(EffectID::화상));
	EXPECT_TRUE(hero.HasEffect(EffectID::강화));
	EXPECT_FALSE(hero.HasEffect(EffectID::출혈));

	// Starting from one life makes the healing visible. The effect that brings it is needed only
	// during the spell and must remain on neither side.
	hero.SetHP(1);
	Read(금지된주문스크롤, &front);
	EXPECT_GT(hero.현재생명력, 1);
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_대상흡혈));
	EXPECT_FALSE(front.HasEffect(EffectID::Inv_대상흡혈));
}

// The state is changed step by step and asked again after each change: boss tile, focus on another
// ally, end of combat, world scene. Nothing is set back in between, so the steps can't be
// reordered freely.
TEST_F(Items, AreRefusedWhereTheyMakeNoSense)
{
	using enum ConsumableID;
	const auto refusal = [](ConsumableID id) { return Consumable::Create(id)->UseRefusal(); };
	EXPECT_EQ(refusal(약초), CONSTKEY::MSG_전투중사용불가);
	EXPECT_EQ(refusal(휴식포션), CONSTKEY::MSG_전투중사용불가);
	EXPECT_EQ(refusal(별모양쿠키), CONSTKEY::MSG_타겟없음);
	EXPECT_EQ(refusal(탈출포션), "");
	월드::currentCombatSet()->tileType = TileType::BossMonster;
	EXPECT_EQ(refusal(탈출포션), CONSTKEY::MSG_현재전투에서사용불가);
	EXPECT_EQ(refusal(금지된주문스크롤), "");
	Instance::_focusedCharacter = &At("a1");
	EXPECT_EQ(refusal(금지된주문스크롤), CONSTKEY::MSG_플레이어턴에만사용가능);
	// From here on no fight is running, so the answers turn round: the escape potion is refused
	// for want of one, and the herb is allowed.
	Instance::_combatIsEnd = true;
	EXPECT_EQ(refusal(탈출포션), CONSTKEY::MSG_전투중에만사용가능);
	EXPECT_EQ(refusal(약초), "");
	EXPECT_EQ(refusal(휴식포션), CONSTKEY::MSG_소모품사용불가) << "this is a camp, no fight";
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	EXPECT_EQ(refusal(비상식량), CONSTKEY::MSG_소모품사용불가) << "no fight would let anybody eat it";
	EXPECT_EQ(refusal(생명력포션), "");
	EXPECT_EQ(refusal(겔로트담배), CONSTKEY::MSG_타겟없음) << "there is no Drokan";
}

TEST_F(Items, SellAndCopyOthers)
{
	using enum ConsumableID;
	// Empties the bag first, so that the counts below don't depend on what a campaign starts with.
	while(!소모품::IsEmpty())
		소모품::소모품제거(소모품::availableConsumableList().front());
	Carry(생명력포션);
	Carry(별모양쿠키);
	// Read uses a fresh cookie and not the carried one, so the two items stay and the copy makes
	// three. The copy is a 생명력포션, not another cookie.
	Read(별모양쿠키, &hero);
	EXPECT_EQ(소모품::availableConsumableList().size(), 3u);
	EXPECT_EQ(소모품::availableConsumableList().back()->id(), 생명력포션);
	const int gold = 유물::금화::CurrentAmount();
	Read(판매포션, &hero);
	// All three items are sold at the price of Value(0) each.
	EXPECT_EQ(유물::금화::CurrentAmount(), gold + 3 * Value(판매포션, 0));
	EXPECT_TRUE(소모품::IsEmpty());
}

TEST_F(Items, MakeRoomWhenTheyAreThrownAway)
{
	using enum ConsumableID;
	while(!소모품::IsEmpty())
		소모품::availableConsumableList().front()->ThrowAway();
	// Tells whether a 마나포션 is in the bag after the item was thrown away. A scroll without the 마도서
	// and a potion with it leave nothing; only a scroll with it does.
	const auto throwAway = [](ConsumableID id) {
		Carry(id);
		소모품::GetConsumable(id)->ThrowAway();
		return 소모품::HasConsumable(마나포션);
	};
	EXPECT_FALSE(throwAway(치유스크롤));
	유물::AddNew유물(ArtifactID::마도서);
	EXPECT_FALSE(throwAway(생명력포션));
	EXPECT_TRUE(throwAway(치유스크롤)) << "the magic book keeps something of a scroll";
	EXPECT_EQ(소모품::availableConsumableList().size(), 1u);
}

TEST_F(Items, FeedTheParty)
{
	using enum ConsumableID;
	// Both maxima are noted beforehand, because the fruit raises them for the companion as well as
	// for the hero.
	const int most = hero.최대생명력(), friends = At("a1").최대생명력();
	const Ref<Consumable> fruit = Consumable::Create(나무열매);
	fruit->CallAffectOnSpecialWay();
	EXPECT_EQ(hero.최대생명력(), most + fruit->Value(1));
	EXPECT_EQ(At("a1").최대생명력(), friends + fruit->Value(1));
	const int points = 스킬트리::remainSkillPoint();
	Consumable::Create(심해어)->CallAffectOnSpecialWay();
	EXPECT_EQ(스킬트리::remainSkillPoint(), points + Value(심해어, 1));
	Consumable::Create(양파)->CallAffectOnSpecialWay();
	// The onion's effect is looked up among the effects of the whole party, not on one character.
	EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_양파), Value(양파, 1));
}

}
