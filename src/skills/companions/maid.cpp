// The maid serves the hero, shields her if need be, and keeps the purse and the larder. As a chief maid she also calls
// the whole party to arms.
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "core/ids/consumable_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/seed_type.h"
#include "core/scene_manager.h"
#include "run/rest.h"
#include "run/reward_generator.h"
#include "skills/words.h"

using Bag = Global_CampaignData::소모품;
using Gold = Global_CampaignData::유물::금화;

// --- the bag: heavy, and full of things

static Node SwingsHard(Who *user) // a critical hit stuns
{
	return Then(user, user)->Add효과부여(EffectID::Inv_메이드_가방휘두르기, 1);
}
static Node Swing(const Node &swing, const Node &effort, Skill &self, Who *user, Target *target)
{
	// The effort is hung on index 0 before the damage, so it is in place when the blow lands.
	return swing->AddSubEntity(effort, 0)->AddSubEntity(
	    Then(user, target->singleTarget)->Add피해(self.GetRandomSkillValue(0, 1)), 0);
}
static Node 가방휘두르기(Skill &self, Who *user, Target *target)
{
	return Swing(Use(self, user, target->singleTarget)->Add추상이벤트(), SwingsHard(user), self, user, target);
}
static Node 노련한가방휘두르기(Skill &self, Who *user, Target *target) // knocks something out of them for the hero
{
	Who *victim = target->singleTarget;
	const Node swing = Use(self, user, victim)->Add추상이벤트();
	const auto boons = victim->effectList.GetIdListWithCondition(IsBoon);
	// Without boons there is nothing to pick from. One stack moves, not the whole boon, and as it
	// is added before Swing it changes hands ahead of the damage.
	if(!boons.empty()) {
		const EffectID boon = self.개별스킬RandomClass()->Pick(boons);
		swing->AddSubEntity(Then(user, victim)->Add효과회수(boon, 1), 0)
		    ->AddSubEntity(Then(user, PlayerCharacter())->Add효과부여(boon, 1), 0);
	}
	return Swing(swing, SwingsHard(user)->Add효과부여(EffectID::투지, self.Value(3)), self, user, target);
}

static Node 비상품꺼내기(Skill &self, Who *user, Target *)
{
	using enum ConsumableID;
	// With an even pick, what stands here twice is found twice as often: 2 places in 20 against 1
	// in 20.
	static constexpr ConsumableID supplies[] = {공격력포션,   공격력포션, 방어력포션,   방어력포션,     행동력포션,
	                                            행동력포션,   반격포션,   치유스크롤,   치유스크롤,     불화살스크롤,
	                                            불화살스크롤, 낙뢰스크롤, 물방울스크롤, 철갑포션,       재생포션,
	                                            면역포션,     활력포션,   흡혈포션,     화염지옥스크롤, 천둥스크롤};
	const ConsumableID found = Global_Random::GetRandom(SeedType::랜덤소모품)->Pick(supplies);
	const Node search = Use(self, user, user);
	// Below zero means this use was bought beyond the stock, which the row's canBuyMore allows
	// while the purse can pay the same Value(0). When it is free, the empty event keeps a datum in
	// this place.
	if(self.usesLeft() < 0)
		search->Add커스텀데이터(DataEntity::금화수치변동(-self.Value(0)));
	else
		search->Add추상이벤트();
	// With room in the bag, the find travels with the node and arrives when that is carried out.
	// Otherwise the bag is asked right here, while the node is being built, and an empty event
	// takes the place of the find.
	if(Bag::HasEmptySlot())
		return search->Add커스텀데이터(DataEntity::소모품획득(found));
	Bag::TryAdd소모품(found, nullptr, Arrival::Seen);
	return search->Add추상이벤트();
}

// --- the rest of her work in a fight

static Node 노련한방어(Skill &self, Who *user, Target *)
{
	return With<EffectID::반격, EffectID::투지>(Use(self, user, user)->Add방어도(self.Value(0)), self, user, user, 1);
}
static Node 메이드장의부름(Skill &self, Who *user, Target *) // her call is for the hero's party, whoever she fights for
{
	return UseOnEach(self, user, CharacterSide::Ally,
	                 [&self](const Node &call) { call->Add효과부여(EffectID::활력, self.Value(0)); });
}

template <EffectID strength> static void Serves(Skill &self) // in front of the hero she shields, behind she supports
{
	OnceMyTurnHasBegun(self, [&self] {
		// A smaller order stands further forward. With the hero at 1, a maid at 0 taunts and
		// shields, and one at 2 gains strength. The two rows that use this differ in which effect
		// that strength is.
		if(self.Owner()->characterOrder >= PlayerCharacter()->characterOrder)
			self.Owner()->GrantSelf({{strength, self.Value(2)}});
		else
			self.ActMyself()
			    ->Add효과부여(EffectID::도발, self.Value(0))
			    ->Add방어도(self.Value(1))
			    ->ApplyDataAndGraphic();
	});
}
static void 침착함(Skill &self)
{
	AsMyTurnEnds(self, [&self] {
		// 2 action points left over give 2 of both effects; with none left, nothing is granted.
		if(const int points = self.Owner()->현재행동력; points > 0)
			self.Owner()->GrantSelf({{EffectID::공격력, points}, {EffectID::방어력, points}});
	});
}

static void 관찰력(Skill &self) // sees where the party's enemies are weak, also when she is one
{
	OnceMyTurnHasBegun(self, [&self] {
		const Node look = self.ActMyself()->Add추상이벤트();
		// The chance is rolled for each enemy apart, and nullptr means this one is passed over. If
		// the look has no follow-up in the end, it is not carried out at all.
		OnEach(look, 0, GetSameSideAvailable(CharacterSide::Enemy), [&self](Who *each) -> Node {
			return self.Chance(0) ? Then(self.Owner(), each)->Add효과부여(EffectID::취약, self.Value(1)) : nullptr;
		});
		if(!look->GetSubEntities(0).empty())
			look->ApplyDataAndGraphic();
	});
}
static void 교양(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		self.Owner()->GrantSelf(
		    {{EffectID::투지, self.Value(0)}, {EffectID::공격력, self.Value(1)}, {EffectID::방어력, self.Value(1)}});
	});
}

static void 펜은칼보다강하다(Skill &self) // what her victims were proud of is the hero's now
{
	MyCriticalHits(self, [&self](DataEntity &chance) { chance.Add증가량(self.Value(0)); });
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		Who *victim = hit->대상캐릭터();
		if(!hit->GetData(index)->Has(DataEntity::크리티컬))
			return;
		for(const EffectID boon : victim->effectList.GetIdListWithCondition(IsBoon)) {
			// The stacks are read now, while the victim still has them, and the same number is
			// taken and given: 3 go, 3 arrive. The chief maid's bag moves a single stack instead.
			const int stacks = victim->GetEffectValue(boon);
			hit->AddSubEntity(Then(self.Owner(), victim)->Add효과회수(boon, stacks), index);
			hit->AddSubEntity(Then(self.Owner(), PlayerCharacter())->Add효과부여(boon, stacks), index);
		}
	});
}

// --- on the road

static void 계약(Skill &self) // the hero learns with her
{
	self.OnMine(Bus::on동료경험치획득, [&self](Who *maid) {
		// In a fight the points go through an event on the hero; on the map they are booked
		// straight away. In other scenes nothing is learned.
		if(Global_SceneManager::CurrentScene() == SceneType::Combat)
			Then(maid, PlayerCharacter())->Add커스텀데이터(DataEntity::SP변동(self.Value(0)))->ApplyDataAndGraphic();
		else if(Global_SceneManager::CurrentScene() == SceneType::World)
			Global_CampaignData::스킬트리::AddSkillPoint(self.Value(0));
	});
}
static void 식자재공수(Skill &self)
{
	OnQuietTiles(self, Bus::on타일도착, [&self] {
		// A draw from 0 to 99 against Value(0): with 30, the numbers 0 to 29 pass, which is 30 in
		// 100.
		if(Global_Random::GetRandom(SeedType::식자재공수)->Next(0, 100) < self.Value(0))
			Bag::TryAdd소모품(Global_RewardGenerator::GetRandomFoodID(false), nullptr, Arrival::Seen);
	});
}
static void 약초학(Skill &self)
{
	self.On(Bus::on휴식스킬등록, [](Resting *rest) { rest->RegisterRestSkill(RestSkillType::약초찾기); });
}
static void 비상금(Skill &self)
{
	self.On(Bus::on상점방문, [&self] { Gold::Add(self.Value(0)); });
}

// 비상품꺼내기 holds one free use, but is empty when learned and waits for a visit to the shop. Price
// text, purse check and payment all use Value(0), so they stay in step.
static const SkillRow rows[] = {
    {.id = SkillID::Maid_가방휘두르기, .properties = 공격스킬로분류, .build = 가방휘두르기},
    {.id = SkillID::Maid_방어, .build = Block},
    {.id = SkillID::Maid_시종, .rule = Serves<EffectID::강화>},
    {.id = SkillID::Maid_비상품꺼내기,
     .build = 비상품꺼내기,
     .uses = {.max = 1,
              .refill = 상점방문시충전,
              .fullWhenLearned = false,
              .canBuyMore = [](const Skill &self) { return Gold::CanSpend(self.Value(0)); }},
     .costSprite = "Sprite/COIN",
     .costText = [](Skill &self) { return std::to_string(self.Value(0)); },
     .freeSprite = "Sprite/FREE"},

    {.id = SkillID::ChiefMaid_노련한가방휘두르기, .properties = 공격스킬로분류, .build = 노련한가방휘두르기},
    {.id = SkillID::ChiefMaid_노련한방어, .build = 노련한방어},
    {.id = SkillID::ChiefMaid_메이드장의부름,
     .build = 메이드장의부름,
     .cost = SkillCostRule{.effect = EffectID::투지, .value = 1}},
    {.id = SkillID::ChiefMaid_시종장, .rule = Serves<EffectID::상급강화>},
    {.id = SkillID::ChiefMaid_침착함, .rule = 침착함},

    // what either may or may not learn
    {.id = SkillID::Maid_관찰력, .properties = 가변스킬임, .rule = 관찰력},
    {.id = SkillID::Maid_계약, .properties = 가변스킬임, .rule = 계약},
    {.id = SkillID::Maid_교양, .properties = 가변스킬임, .rule = 교양},
    {.id = SkillID::Maid_식자재공수, .properties = 가변스킬임, .rule = 식자재공수},
    {.id = SkillID::Maid_약초학, .properties = 가변스킬임, .rule = 약초학},
    {.id = SkillID::Maid_비상금, .properties = 가변스킬임, .rule = 비상금},
    {.id = SkillID::Maid_펜은칼보다강하다, .properties = 가변스킬임, .rule = 펜은칼보다강하다},
};
// Nothing else in this file refers to the rows; without this object the skills would be written
// down but not handed on.
static const Members<SkillRow> added(rows);
