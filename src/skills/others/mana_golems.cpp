// What the golems of mana do: the alpha holds the front, the beta helps, the gamma shoots.
#include "skills/heroes/magister.h"

// --- alpha and omega

static Node 바위주먹(Skill &self, Who *user, Target *target)
{
	// The strength goes to the golem itself, while the push below is meant for the one it struck.
	const Node hit = With<EffectID::공격력>(Strike(self, user, target), self, user, user, 2);
	PushBack(hit, user, target->singleTarget);
	return hit;
}

// Nothing while it is whole, twice as much when it is all but broken.
static Node 역장(Skill &self, Who *user, Target *target)
{
	// The factor runs from 0 towards 2: with a quarter of its life lost it is 0.5, with half lost
	// 1, so that the plain values apply.
	const float strength = 2 * LostShare(*user);
	const Node field = Use(self, user, target->singleTarget)->Add방어도(self.Value(0));
	const Node thorns = Then(user, target->singleTarget)->Add효과부여(EffectID::반사, self.Value(1));
	// Data 0 is the block added just above. The factor is set on it, while the thorns below have
	// their amount worked out at once.
	field->GetData(0)->Add배수_곱연산(strength);
	// A reference into the node's own effect, so the assignment below changes what will be given;
	// a copy would leave the thorns at full Value(1). It counts on the thorns being the node's
	// first event.
	int &amount = thorns->GetData(0)->ref효과->amount;
	amount = Share(amount, strength);
	return field->AddSubEntity(thorns, 0);
}

static Node 몸통박치기(Skill &self, Who *user, Target *target)
{
	// The armour is lost only in the sub-entity, added once the strike has been built. The preview
	// in the row works out its extra damage from the armour that the golem still has.
	return Strike(self, user, target)->AddSubEntity(Then(user, user)->Add효과제거(EffectID::철갑)->Add방어도지정(0), 0);
}

// --- beta

static Node 마나웨이브(Skill &self, Who *user, Target *target)
{
	// Those who don't use mana are left out by returning nullptr, so no empty gift is made for
	// them.
	return OnEach(Use(self, user, user)->Add추상이벤트(), 0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) -> Node {
		              return UsesMana(*each) ? Then(user, each)->Add효과부여(EffectID::마나, self.Value(0)) : nullptr;
	              });
}

// --- gamma

static Node 연속사격(Skill &self, Who *user, Target *target)
{
	const Node shots = Use(self, user, target->singleTarget);
	// Value(2) is the number of shots, and each is rolled anew. At 0 there are none. The row shows
	// the same number through ByValue<2>.
	for(int shot = 0; shot < self.Value(2); ++shot)
		shots->Add피해(self.GetRandomSkillValue(0, 1));
	return shots;
}

static CombatSelectConstraint AMarkedOne(Skill &) // hiding doesn't help it
{
	// The target is tested first because the condition may be asked about a place where nobody
	// stands.
	return CombatSelectConstraint::SingleOtherSideAvailable_WithCondition(
	    [](Who *, Who *target, int, CharacterSide) { return target && target->HasEffect(EffectID::표적); });
}
// The limit itself counts as well. The blow and its preview both ask here, so they agree on who
// melts away.
static bool MeltsAway(const Skill &self, Who &victim) { return LifeLeft(victim) <= self.Percent(4); }
static Node 초고열광선(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	const int heat = self.GetRandomSkillValue(1, 2);
	// The roll is made once and then raised by how hurt the victim is, so the node holds the
	// finished damage. It has to be the first event, since the critical mark below is set on data
	// 0.
	const Node beam = Use(self, user, victim)->Add피해(Share(heat, MoreWhenHurt(*victim, self.Value(3))));
	if(MeltsAway(self, *victim))
		beam->GetData(0)->Macro_치명타피해로설정(user, victim, false);
	return beam;
}
// Repeats for the preview what 초고열광선 does with its damage: the same factor from Value(3) and the
// same critical mark. A change to one is needed in the other.
static void ShowBeam(Skill &self, Who *user, Who *victim, DataEntity *damage)
{
	damage->Add기본배수(MoreWhenHurt(*victim, self.Value(3)));
	damage->Add증가량(-self.additionalCost().amount); // what it is paid with sharpens it no more
	if(MeltsAway(self, *victim))
		damage->Macro_치명타피해로설정(user, victim, false);
}

// Where a row gives .shown, it names the values its build reads: {1, 2} for the beam's roll, and
// ByValue<2> for the number of shots.
static const SkillRow rows[] = {
    {SkillID::ManaGolem_Alpha_공격, 공격스킬로분류 | 위치를이동시키는스킬임, 바위주먹},
    {SkillID::ManaGolem_Alpha_방어, None, Block},
    {.id = SkillID::ManaGolem_Alpha_역장, .build = 역장, .cost = Mana(2)},
    {.id = SkillID::ManaGolem_Alpha_몸통박치기,
     .properties = 공격스킬로분류,
     .build = 몸통박치기,
     .preview = [](Skill &self, Who *user, Who *,
                   DataEntity *damage) { damage->Add기본값(self.PercentOf(Armour(*user), 2)); }},
    {.id = SkillID::ManaGolem_Beta_공격,
     .properties = 공격스킬로분류,
     .build = Strike<EffectID::동상>,
     .pierces = true},
    {SkillID::ManaGolem_Beta_보호, None, Block},
    {.id = SkillID::ManaGolem_Beta_활성입자방출, .build = GiveAll<EffectID::활력>, .cost = Mana(1)},
    {.id = SkillID::ManaGolem_Beta_마나웨이브, .build = 마나웨이브},
    {.id = SkillID::ManaGolem_Gamma_공격,
     .properties = 공격스킬로분류,
     .build = 연속사격,
     .shown = {.hits = ByValue<2>}},
    {SkillID::ManaGolem_Gamma_방어, None, Block},
    {.id = SkillID::ManaGolem_Gamma_플레임블래스트,
     .properties = 공격스킬로분류,
     .build = HitAll<EffectID::화상>,
     .cost = Mana(3)},
    {.id = SkillID::ManaGolem_Gamma_초고열광선,
     .properties = 공격스킬로분류,
     .build = 초고열광선,
     .cost = Costs(EffectID::연참, 0),
     .aim = AMarkedOne,
     .shown = {1, 2},
     .preview = ShowBeam},
};
static const Members<SkillRow> added(rows);
