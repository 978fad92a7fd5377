// What pets do: an elemental rabbit, a little devil, a winged slime, walking pumpkins, and the slavers' hounds.
#include "campaign/artifacts.h"
#include "characters/monsters.h"
#include "core/ids/artifact_id.h"
#include "skills/words.h"

// --- the rabbit burns, heals or guards by its colour

static Node 래빗공격(Skill &self, Who *user, Target *target)
{
	// The strike is the same for each colour and is built first; every branch adds its own extra
	// to it.
	const Node hit = Strike(self, user, target);
	const CharacterSide side = user->characterSide;
	// The counter only goes up by one with 속성변환, and the remainder turns it into a colour: 0, 3
	// and 6 burn, 4 heals like 1, 5 guards like 2.
	switch(user->GetEffectValue(EffectID::Inv_래빗컬러) % 3) {
	case 0:
		return With<EffectID::화상>(hit, self, user, target->singleTarget, 2);
	case 1: {
		// The healing is a share of the weakest one's own maximum life, not of the rabbit's. The
		// braces round this case are needed, as C++ doesn't let a switch jump past the
		// initialisation of weakest into default.
		Who *weakest = 생명력비율이가장낮은캐릭터(side, true);
		return hit->AddSubEntity(Then(user, weakest)->Add회복(self.PercentOf(weakest->최대생명력(), 3)), 0);
	}
	default:
		// The armour goes to the first one available on the rabbit's own side, by Value(4).
		return hit->AddSubEntity(Then(user, GetFirstAvailable(side))->Add방어도(self.Value(4)), 0);
	}
}
static Node 속성변환(Skill &self, Who *user, Target *target)
{
	// One step further round the three colours; nothing is reset, since 래빗공격 takes the remainder.
	const Node change = Use(self, user, target->singleTarget)->Add효과부여(EffectID::Inv_래빗컬러, 1);
	return With<EffectID::공격력>(change, self, user, target->singleTarget, 0);
}

// --- the devil

static Node 악마공격(Skill &self, Who *user, Target *)
{
	// The list is made once and used twice, for the size of the gain and for the blows: three
	// victims and a Value(2) of 2 give 6 연참.
	const Characters victims = GetSameSideAvailable(user->상대진영());
	const int flurry = static_cast<int>(victims.size()) * self.Value(2);
	// Two empty events: the blows hang on index 0, the price in life and the gain of 연참 on 1. So
	// this rampage isn't helped by the 연참 it brings.
	const Node rampage = Use(self, user, user)
	                         ->Add추상이벤트()
	                         ->Add추상이벤트()
	                         ->AddSubEntity(PayLife(user, self.Value(1)), 1)
	                         ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::연참, flurry), 1);
	return OnEach(rampage, 0, victims, [&](Who *each) { return Then(user, each)->Add피해(self.Value(0)); });
}
static Node 생명강탈(Skill &self, Who *user, Target *target)
{
	constexpr EffectID thirst = EffectID::Inv_작은악마_생명강탈;
	// All three steps hang on index 0 and count on their order: the thirst is given, the blow
	// falls, the thirst is taken away. It is there for this one blow only.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(ActiveEntity::Create(user)->Add효과부여(thirst, self.Value(2)), 0)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add피해(self.GetRandomSkillValue(0, 1)), 0)
	    ->AddSubEntity(ActiveEntity::Create(user)->Add효과제거(thirst), 0);
}

// --- the slime is as strong as it is big

static void BySize(Skill &self, Who *user, Who *, DataEntity *damage)
{
	// Goes by the maximum life, so wounds don't make the slime weaker, while 과잉성장 makes it
	// stronger.
	damage->Add기본값(HundredthsOf(user->최대생명력(), self.Value(2)));
}
static Node 슬라임재생(Skill &self, Who *user, Target *target) // with all the strength it has left
{
	// Read once, so that the healing and the price come from the same number. With 3 points, a
	// Value(0) of 5 and 200 life at most, it heals 15 percent, which is 30, and pays 3 points. The
	// row forbids the skill at 0 points.
	const int points = user->현재행동력;
	const int healing = PercentOf(user->최대생명력(), self.Value(0) * points);
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(ActiveEntity::Create(user)->Add회복(healing)->AddAP변동(-points), 0);
}
static Node 과잉성장(Skill &self, Who *user, Target *target) // for good: its stone remembers
{
	const Node growth = Use(self, user, target->singleTarget)->Add추상이벤트();
	// The stone may not be there, and then the growth is left out but the healing below still
	// happens.
	if(Artifact *stone = Global_CampaignData::유물::Get유물(ArtifactID::윙슬라임의영혼석))
		growth->AddSubEntity(ActiveEntity::Create유물수치변동(stone, self.Value(0)), 0);
	// Heals by the same Value(0) that the stone gains, and is added after it.
	return growth->AddSubEntity(ActiveEntity::Create(user)->Add회복(self.Value(0)), 0);
}

// --- pumpkins gather souls in the way of their colour, until they burst

template <MushState color> static bool Is(Skill &self) { return GetCurrentMushState(*self.Owner()) == color; }

template <Node (*act)(Skill &, Who *, Target *), int souls> static Node AndSouls(Skill &self, Who *user, Target *target)
{
	// The template's number is the index of a value, not an amount of souls: Strike goes with
	// index 2, BlockSelf and HealAll with index 1. The souls go to the user.
	return With<EffectID::영혼>(act(self, user, target), self, user, user, souls);
}

static Node 포자대폭발(Skill &self, Who *user, Target *target)
{
	// Every soul adds Value(0) percent: 4 souls at 10 make a factor of 1.4. It is worked out once
	// for the whole burst, and the row asks for at least one soul.
	const float strength = 1 + Percent(user->GetEffectValue(EffectID::영혼) * self.Value(0));
	const Node burst = UseOnEach(self, user, target->targetSide, [&](const Node &spores) {
		// The colour decides what the spores do: red hurts, with a roll for each one hit, green
		// heals and blue guards. It must fit .aim in the row, which picks the side by the same
		// colour.
		switch(GetCurrentMushState(*user)) {
		case MushState::Red:
			spores->Add피해(Share(self.GetRandomSkillValue(1, 2), strength));
			break;
		case MushState::Green:
			spores->Add회복(Share(self.Value(4), strength));
			break;
		case MushState::Blue:
			spores->Add방어도(Share(self.Value(3), strength));
		}
	});
	// The price is its whole maximum life, however much is left, and is added after the spores
	// have been dealt out.
	return burst->AddSubEntity(PayLife(user, user->최대생명력()), 0);
}

// Through Is, each of the three ordinary pumpkin skills can be used in one colour only, so the
// colour settles which of them gathers the souls.
static const SkillRow rows[] = {
    {.id = SkillID::Hound_물어뜯기, .properties = 공격스킬로분류, .build = Strike<EffectID::출혈>},
    {.id = SkillID::Hound_방어, .build = BlockSelf},

    {.id = SkillID::ElementalRabbit_공격, .properties = 공격스킬로분류, .build = 래빗공격},
    {.id = SkillID::ElementalRabbit_속성변환, .properties = 당황효과를받지않음, .build = 속성변환},

    {.id = SkillID::LittleDevil_공격, .properties = 공격스킬로분류, .build = 악마공격, .shown = {0, 0}},
    {.id = SkillID::LittleDevil_생명강탈, .properties = 공격스킬로분류, .build = 생명강탈},

    {.id = SkillID::WingSlime_공격, .properties = 공격스킬로분류, .build = Strike, .preview = BySize},
    {.id = SkillID::WingSlime_재생,
     .properties = 회복스킬로분류,
     .build = 슬라임재생,
     .usable = [](Skill &self) { return self.Owner()->현재행동력 > 0; }},
    {.id = SkillID::WingSlime_과잉성장,
     .build = 과잉성장,
     .cost = SkillCostRule{.effect = EffectID::생기,
                           .count = [](const Skill &self) { return self.Owner()->최대생명력() / 2; }}},

    {.id = SkillID::Pumpkinroam_공격,
     .properties = 공격스킬로분류,
     .build = AndSouls<Strike, 2>,
     .usable = Is<MushState::Red>},
    {.id = SkillID::Pumpkinroam_방어, .build = AndSouls<BlockSelf, 1>, .usable = Is<MushState::Blue>},
    {.id = SkillID::Pumpkinroam_포자번식,
     .properties = 회복스킬로분류,
     .build = AndSouls<HealAll, 1>,
     .usable = Is<MushState::Green>},
    {.id = SkillID::Pumpkinroam_포자대폭발,
     .build = 포자대폭발,
     .aim =
         [](Skill &self) {
	         // Red hurts and so goes to the other side. Green and blue help and go to its own,
	         // matching the cases in 포자대폭발.
	         return Is<MushState::Red>(self) ? CombatSelectConstraint::AllOtherSide()
	                                         : CombatSelectConstraint::AllOurSide();
         },
     .usable = [](Skill &self) { return self.Owner()->GetEffectValue(EffectID::영혼) > 0; }},
};
static const Members<SkillRow> added(rows);
