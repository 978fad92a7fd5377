// Jade's first class. Mana is all she has: she makes it out of spare action points, and every spell wants some.
#include "campaign/party.h"
#include "run/dice.h"
#include "skills/heroes/jade.h"

#include <algorithm>

static int ManaOf(const Who &who) { return who.GetEffectValue(EffectID::마나); }

// --- missiles: the first is free, and more follow while there is mana

static Node NextMissile(Skill &self, const ActiveEntity &last)
{
	// All that a missile needs to know it reads from the one before and from the effects on the
	// mage; nothing is kept in the skill.
	Who *mage = last.주체캐릭터.get();
	Who *victim = GetRandomAvailableCharacter(last.대상캐릭터()->characterSide, self.개별스킬RandomClass(), true);
	// A null node ends the chain: nobody left to hit, no mana, or as many further missiles as
	// Value(2) allows. With 5 mana and a limit of 3, three follow and 2 mana remain.
	if(!victim || ManaOf(*mage) <= 0 || mage->GetEffectValue(EffectID::Inv_매직미사일) >= self.Value(2))
		return nullptr;
	// Each missile pays 1 mana and counts itself beneath its own hit. The next link is made by a
	// callback and not here, because it has to see the mana and the count as this one leaves them.
	return ActiveEntity::Create(ActiveEntity::매직미사일, mage, Aimed(self, mage, victim))
	    ->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::얼음속성)
	    ->AddSubEntity(Then(mage, mage)->Add효과회수(EffectID::마나, 1)->Add효과부여(EffectID::Inv_매직미사일, 1), 0)
	    ->AddChainEntity([&self](ActiveEntity *missile, int) { return NextMissile(self, *missile); }, 0);
}
static int Missiles(Skill &self, const Who &victim)
{
	// The same two limits as in NextMissile, for the forecast: 2 mana under a limit of 3 promise 2
	// further missiles.
	return AndAimedAtAny(self, victim, std::min(ManaOf(*self.Owner()), self.Value(2)),
	                     GetRandomCandidates(victim.characterSide));
}
static Node 매직미사일(Skill &self, Who *user, Target *target)
{
	// The count of an earlier use is wiped beneath the first hit. Otherwise it would still stand
	// at its limit, and the new chain would end too soon.
	return Strike(self, user, target)
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_매직미사일), 0)
	    ->AddChainEntity([&self](ActiveEntity *missile, int) { return NextMissile(self, *missile); }, 0);
}

// --- lightning leaps on, preferably to somebody else, while she pays for each leap. The last bolt discharges it all.

static Node NextBolt(Skill &self, const ActiveEntity &last)
{
	Who *mage = last.주체캐릭터.get(), *struck = last.대상캐릭터();
	// Others come first; only if there is nobody beside the one just struck does the whole side
	// come into question, so somebody who stands alone is struck again.
	Characters near = OthersBeside(*struck);
	if(near.empty())
		near = GetSameSideAvailable(struck->characterSide);
	if(near.empty())
		return nullptr;
	Who *victim = self.개별스킬RandomClass()->Pick(near);
	const Node bolt = ActiveEntity::Create(ActiveEntity::체인라이트닝, mage, Aimed(self, mage, victim));
	// At least 1, because a leap that costs nothing would never use up the mana, and the chain
	// stops only when the mana falls short.
	const int price = std::max(self.Value(2), 1);
	// The last bolt has no chain entity, and that ends it. Its damage is all that was paid on the
	// way times Value(3): with 7 mana at a price of 2, three leaps pay 6, 1 mana is left over, and
	// the discharge is 6 times the value. The sum is then removed, so that the next use begins at
	// nothing.
	if(ManaOf(*mage) < price)
		return bolt->Add피해(mage->GetEffectValue(EffectID::Inv_체인라이트닝) * self.Value(3), DataEntity::전기속성)
		    ->AddSubEntity(Then(mage, mage)->Add효과제거(EffectID::Inv_체인라이트닝), 0);
	return bolt->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::전기속성)
	    ->AddSubEntity(
	        Then(mage, mage)->Add효과회수(EffectID::마나, price)->Add효과부여(EffectID::Inv_체인라이트닝, price), 0)
	    ->AddChainEntity([&self](ActiveEntity *leap, int) { return NextBolt(self, *leap); }, 0);
}
static int Bolts(Skill &self, const Who &victim) // what is discharged comes on top
{
	// Whole leaps only: 7 mana at a price of 2 make 3. The lower bound of 1 matches NextBolt and
	// keeps the division from failing on zero.
	return AndAimedAtAny(self, victim, ManaOf(*self.Owner()) / std::max(self.Value(2), 1),
	                     GetSameSideAvailable(victim.characterSide));
}
static Node 체인라이트닝(Skill &self, Who *user, Target *target)
{
	// The first strike costs no mana; paying begins with the first leap in NextBolt.
	return Strike(self, user, target)
	    ->AddChainEntity([&self](ActiveEntity *bolt, int) { return NextBolt(self, *bolt); }, 0);
}

// --- what she does with mana besides

static Node 마나집중(Skill &self, Who *user, Target *target) // all the action points that are left
{
	// The points are read before they are taken, and taken while the node is built, not when it is
	// applied. Whoever listens for spent points is told by hand, with a null skill.
	const int points = user->현재행동력;
	user->Add행동력(-points);
	Bus::CallOn스킬AP소모(user, nullptr, points);
	// 정신감응 reaches into this shape: mana in the node itself, block as the first entry of the first
	// node beneath. Rearranging it means changing that rule as well.
	return Use(self, user, user)
	    ->Add효과부여(EffectID::마나, points)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add방어도(self.Value(0)), 0);
}

static Node 마나실드(Skill &self, Who *user, Target *target)
{
	// Read once, so that the block and the loss rest on the same amount: 4 mana at a value of 3
	// make 12 block and cost all 4.
	const int mana = ManaOf(*user);
	return Use(self, user, target->singleTarget)
	    ->Add방어도(mana * self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::마나, mana), 0);
}

// --- what she has learned for good

static void 속성강화_불(Skill &self) // fire leaves wounds
{
	self.On(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		Who *burning = hit->대상캐릭터();
		// Only damage that an effect of the burning kind has done to an enemy counts. A hit
		// without an effect behind it has none to ask, so the null check comes first.
		if(!hit->주체효과 || TypeOf(hit->주체효과->id()) != EffectType::화상류 || !self.IsTheirs(burning))
			return;
		const int stacks = burning->GetEffectValue(EffectID::화상) + burning->GetEffectValue(EffectID::업화);
		// For this one type only a third counts, rounded down: 8 stacks leave 2 wounds instead of
		// 8.
		const int wounds = hit->type == ActiveEntity::Artifact_대못발동된화상 ? stacks / 3 : stacks;
		hit->AddSubEntity(Then(self.Owner(), burning)->Add효과부여(EffectID::상처, wounds), index);
	});
}

static void 정신감응(Skill &self) // she concentrates better
{
	self.On(Bus::on효과부여할예정, [&self](ActiveEntity *gift, int index) {
		if(gift->type != ActiveEntity::Mage_마나집중)
			return;
		// The effect is changed before it is given. The extra mana is merged first, so the block
		// grows with it: 3 points and a value of 2 make 5 mana, and the block rises by 5 times
		// Value(1).
		Effect &mana = *gift->GetData(index)->ref효과;
		mana.Merge(*Effect::GetNewEffect(EffectID::마나, self.Value(0)));
		DataEntity &block = *gift->GetSubEntities(index).at(0)->GetData(0);
		block.Add증가량(mana.EffectAmount() * self.Value(1));
	});
}

static void 마법설계(Skill &self) // the last roll before a fight is her mana in it
{
	self.On(Bus::on주사위선택, [](Data_Dice *die) {
		using PartyEffects = Global_CampaignData::캐릭터::전역효과;
		// Deleting comes before adding, so that only the latest roll remains and rolls don't pile
		// up. It is kept with the party's campaign effects, not on somebody in a fight.
		PartyEffects::Delete효과(EffectID::Outer_Inv_마법설계);
		PartyEffects::Add효과(EffectID::Outer_Inv_마법설계, die->Value);
	});
}

static void 마나의주인(Skill &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// Given only when she has none, so this is a floor and not an income: with even 1 mana
		// left she gets nothing.
		if(ManaOf(*self.Owner()) < 1 && !IsForestSpirit(*self.Owner()))
			self.ActMyself()->Add효과부여(EffectID::마나, self.Value(0))->ApplyDataAndGraphic();
	});
}

// A .cost that names 마나 but no value leaves the paying to the builders: missiles take 1 each, 마나실드
// takes everything. 힐링필드 needs both its halves, since MarkPlace writes the mark that TendField
// reads each turn. LendMana<0> takes its sickness from the same value as the mana, so as much is
// taken back as was lent.
static const SkillRow rows[] = {
    {.id = SkillID::Mage_공격,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = Strike,
     .pierces = true,
     .preview = Of<DataEntity::얼음속성>},
    {.id = SkillID::Mage_마나집중,
     .properties = 제외되지않음 | 당황효과를받지않음,
     .build = 마나집중,
     .usable = [](Skill &self) { return self.Owner()->현재행동력 > 0; }},
    {.id = SkillID::Mage_매직미사일,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = 매직미사일,
     .cost = SkillCostRule{.effect = EffectID::마나}, // for each further missile
     .shown = {.hits = Missiles},
     .preview = Of<DataEntity::얼음속성>},
    {.id = SkillID::Mage_파이어볼,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = StrikeAll<EffectID::화상>,
     .cost = Mana(3),
     .preview = Of<DataEntity::불속성>},
    {.id = SkillID::Mage_파이어애로우,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = Strike<EffectID::화상>,
     .cost = Mana(3),
     .preview = Of<DataEntity::불속성>},
    {.id = SkillID::Mage_화염방패,
     .properties = 불마법으로분류,
     .build = Block<EffectID::도발, EffectID::반격>,
     .cost = Mana(3)},
    {.id = SkillID::Mage_속성강화_불, .rule = 속성강화_불},
    {.id = SkillID::Mage_마나실드,
     .build = 마나실드,
     .cost = SkillCostRule{.effect = EffectID::마나}, // all there is
     .usable = [](Skill &self) { return ManaOf(*self.Owner()) > 0; }},
    {.id = SkillID::Mage_정신감응, .rule = 정신감응},
    {.id = SkillID::Mage_블링크,
     .properties = 당황효과를받지않음,
     .build = Give<EffectID::블링크>,
     .cost = Mana(1),
     .uses = {.refill = 전투시작시충전, .value = 2}},
    {.id = SkillID::Mage_체인라이트닝,
     .properties = 공격스킬로분류 | 전기마법으로분류,
     .build = 체인라이트닝,
     .shown = {.hits = Bolts},
     .preview = Of<DataEntity::전기속성>},
    {.id = SkillID::Mage_힐링필드,
     .properties = 당황효과를받지않음 | 숲마법으로분류,
     .build = MarkPlace<EffectID::Inv_힐링필드>,
     .rule = [](Skill &self) { TendField(self, false); },
     .cost = Mana(1),
     .aim = AnyOfOurPlaces},
    {.id = SkillID::Mage_마법설계, .rule = 마법설계},
    {.id = SkillID::Mage_마나의주인, .rule = 마나의주인},
    {.id = SkillID::Mage_텔레포트,
     .properties = 당황효과를받지않음,
     .build = SendHome,
     .cost = Mana(1),
     .aim = AnotherOfUs},
    {.id = SkillID::Mage_가속, .build = LendMana<0>},
};
static const Members<SkillRow> added(rows);
