// What the monsters of the desert can do.
#include "skills/others/monsters.h"

#include <algorithm>

// --- the big hand loses its temper

static Node DesertBighand_분노(Skill &self, Who *user, Target *target)
{
	// The 철갑 goes to the chosen target, but the frenzy and the loss of 분노 always fall on the user,
	// whoever the target is.
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::철갑, self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::광포화, self.Value(1))->Add효과제거(EffectID::분노), 0);
}
static Node DesertBighand_난타(Skill &self, Who *user, Target *target)
{
	const Node blows = Use(self, user, target->singleTarget);
	// The blows use value 0 as it is, without a roll, which is why the row shows {0, 0} as its
	// range.
	for(int fist = 0; fist < 3; ++fist)
		blows->Add피해(self.Value(0));
	// Step 2 is the third blow, so the stun comes with the last one. If the number of blows
	// changes, this index must change with it.
	return blows->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::기절, self.Value(1)), 2);
}

// --- the turtle goes to the front before it hides

static Node DesertTurtle_사막등껍질다지기(Skill &self, Who *user, Target *target)
{
	// The move is added before the armour, so the turtle steps forward first, for example from
	// order 2 to order 1, and hardens there.
	return Use(self, user, target->singleTarget)->Add이동(user->characterOrder - 1)->Add방어도(self.Value(0));
}
static Node DesertTurtle_사막등껍질숨기(Skill &self, Who *user, Target *target)
{
	// One value feeds four effects, so that the shell and the three that support it are given in
	// equal amounts.
	const int turns = self.Value(0);
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::사막등껍질, turns)
	    ->AddSubEntity(Then(user, target->singleTarget)
	                       ->Add효과부여(EffectID::도발, turns)
	                       ->Add효과부여(EffectID::견고, turns)
	                       ->Add효과부여(EffectID::이동저항, turns),
	                   0);
}

// --- Mojave, which everybody feels sorry for

static Node Mojave_모하모하(Skill &self, Who *user, Target *target)
{
	// The 투지 is taken back on the root, once for the whole skill, while the healing and 강화 are
	// built for each one on the side aimed at.
	return OnEach(Use(self, user, user)->Add효과회수(EffectID::투지, self.Value(2)), 0,
	              GetSameSideAvailable(target->targetSide), [&](Who *each) {
		              return Then(user, each)->Add회복(self.Value(0))->Add효과부여(EffectID::강화, self.Value(1));
	              });
}
static Node Mojave_엉엉울기(Skill &self, Who *user, Target *target)
{
	// The damage is on the root, which has the user as its own target: Mojave hurts itself, and
	// the side aimed at gets 죄책감 instead of a wound.
	return OnEach(Use(self, user, user)->Add피해(self.Value(1)), 0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::죄책감, self.Value(0)); });
}

static Node SandBeholder_석화의시선(Skill &self, Who *user, Target *target)
{
	// The marker is removed from the user in step 0, the same step in which the stuns are dealt,
	// so it does not outlast the gaze.
	return OnEach(Use(self, user, user)
	                  ->Add추상이벤트()
	                  ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_석화의시선), 0),
	              0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::기절, self.Value(0)); });
}

// --- the ghosts curse the others and draw strength from it

template <EffectID curse, EffectID gain, EffectID... more> static Node Curse(Skill &self, Who *user, Target *target)
{
	// The skill values are shared out by position: 0 for the curse on the others, 1 for the user's
	// gain, and from 2 on for the further effects in more. BlueDesertGhost_저주 gets 도발 that way;
	// RedDesertGhost_저주 leaves the pack empty, and With has nothing to add.
	const Node spell = Use(self, user, user)->Add효과부여(gain, self.Value(1));
	return OnEach(With<more...>(spell, self, user, user, 2), 0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return Then(user, each)->Add효과부여(curse, self.Value(0)); });
}
static Node BlueDesertGhost_발도(Skill &self, Who *user, Target *target)
{
	// 방어력 can be negative after a weakening, and a negative amount must not be given as 반사. A
	// defence of 7 gives 7, and one of -3 gives 0.
	const int defence = std::max(user->GetEffectValue(EffectID::방어력), 0);
	return Strike(self, user, target)->AddSubEntity(Then(user, user)->Add효과부여(EffectID::반사, defence), 0);
}
// Sharper each time, but not beyond all measure.
static Node RedDesertGhost_납도(Skill &self, Who *user, Target *target)
{
	const int strength = user->GetEffectValue(EffectID::공격력);
	// What is given comes on top of the strength already there, hence the factor less one, and
	// value 3 caps the total. With a factor of 2 and a cap of 10, strength 4 gains 4 and becomes
	// 8, strength 8 gains just 2, and strength 12 gains nothing because the inner max stops at 0.
	const int sharpened = std::min(strength * (self.Value(1) - 1), std::max(self.Value(3) - strength, 0));
	return Use(self, user, target->singleTarget)
	    ->Add회복(self.Value(0))
	    ->AddSubEntity(
	        Then(user, user)->Add효과부여(EffectID::공격력, sharpened)->Add효과부여(EffectID::투지, self.Value(2)), 0);
}

// --- the statue and its gargoyles

static Node SpendsSoul(Skill &self, Who *user) { return Use(self, user, user)->Add효과회수(EffectID::영혼, 1); }
static Node Akheton_반발(Skill &self, Who *user, Target *)
{
	// Gives 2 of 영혼. SpendsSoul takes 1 each time, so one use of this pays for two uses of
	// Akheton_소환 or Akheton_강화.
	return Use(self, user, user)->Add효과부여(EffectID::반격, self.Value(0))->Add효과부여(EffectID::영혼, 2);
}
static Node Akheton_소환(Skill &self, Who *user, Target *target)
{
	// The soul is paid on the user's own root, and the arrival is shown at the target's place in
	// the same step.
	return SpendsSoul(self, user)->AddSubEntity(Shows(ActiveEntity::SandGargoyle_소환완료, target->singleTarget), 0);
}
static Node Akheton_강화(Skill &self, Who *user, Target *target)
{
	// SpendsSoul builds the root, so a single soul is paid however many are strengthened.
	return OnEach(SpendsSoul(self, user), 0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return Then(user, each)->Add효과부여(EffectID::공격력, self.Value(0)); });
}

// Builds a loose node that does nothing until the caller hangs it on a step. The 분노 gathered this
// way is what the cost of SandGargoyle_석화 draws on.
static Node Angrier(Who *user) { return Then(user, user)->Add효과부여(EffectID::분노, 1); }
static Node SandGargoyle_샌드미사일(Skill &self, Who *user, Target *target)
{
	const Node missiles = Use(self, user, target->singleTarget);
	// Unlike the blows of DesertBighand_난타, each missile makes its own roll.
	for(int missile = 0; missile < 3; ++missile)
		missiles->Add피해(self.GetRandomSkillValue(0, 1));
	// Index 2 is the third missile, so the anger comes once, with the last of them, and must
	// follow the loop's count.
	return missiles->AddSubEntity(Angrier(user), 2);
}
static Node SandGargoyle_박치기(Skill &self, Who *user, Target *target)
{
	// The node is kept in a variable because PushBack adds to it afterwards, and the same node has
	// to be returned.
	const Node ram = Strike(self, user, target)->AddSubEntity(Angrier(user), 0);
	PushBack(ram, user, target->singleTarget);
	return ram;
}
static Node SandGargoyle_석화(Skill &self, Who *user, Target *target)
{
	// The roll is made once for each target, and 허비 comes with the same hit.
	return UseOnEach(self, user, target->targetSide, [&](const Node &hit) {
		hit->Add피해(self.GetRandomSkillValue(0, 1))->Add효과부여(EffectID::허비, self.Value(2));
	});
}

// --- the dead

static Node Waits(Skill &self, Who *user, Target *target)
{
	// Lays down 1 of 죽음의기운 for each use. That effect is the cost of the row built by RisesAgain,
	// so waiting is what makes rising possible.
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::죽음의기운, 1);
}
static Node Rises(Skill &self, Who *user, Target *target)
{
	// This acts at once, while the tree is still being built; the healing and the removal of 무덤
	// below are merely added to the tree.
	user->ApplyCombatAlive(); // before it is healed
	// The healing is a share of the maximum life, and the 0 picks the skill value that holds the
	// percentage.
	return Use(self, user, target->singleTarget)
	    ->Add고정회복(self.PercentOf(user->최대생명력(), 0))
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::무덤), 0);
}
static SkillRow RisesAgain(SkillID id)
{
	// One helper for the three skulls, so that their rows differ in nothing but the id. Rises
	// takes value 0 for its healing, and the cost names value 1.
	return {.id = id, .build = Rises, .cost = SkillCostRule{.effect = EffectID::죽음의기운, .value = 1}};
}

// Rows without a function of their own are put together from shared templates. As with the cost of
// RedDesertGhost_저주, which names 2 after a build that uses 0 and 1, these numbers must be moved
// along when a build takes one more value.
static const SkillRow rows[] = {
    {SkillID::Spyco_공격, 공격스킬로분류, Strike<EffectID::출혈>},
    {SkillID::Spyco_뿔공룡박치기, 위치를이동시키는스킬임 | 공격스킬로분류, StrikeToTheBack},
    {SkillID::Spyco_불시의일격, 공격스킬로분류, Strike<EffectID::무방비>},
    {SkillID::Spyco_스파이코호출, 당황효과를받지않음, Call<ActiveEntityType::Spyco_소환완료>},

    {SkillID::DesertTurtle_공격, 공격스킬로분류, Strike},
    {SkillID::DesertTurtle_사막등껍질다지기, 이동스킬로분류, DesertTurtle_사막등껍질다지기},
    {SkillID::DesertTurtle_사막등껍질숨기, 당황효과를받지않음, DesertTurtle_사막등껍질숨기},
    {SkillID::Mojave_방어, None, Gaining<Block, EffectID::투지, 1>},
    {SkillID::Mojave_모하모하, 회복스킬로분류, Mojave_모하모하},
    {SkillID::Mojave_엉엉울기, None, Mojave_엉엉울기},
    {SkillID::SandBeholder_공격, 공격스킬로분류, Strike},
    {SkillID::SandBeholder_입맛다시기, None, Give<EffectID::공격력>},
    {SkillID::SandBeholder_석화의시선, None, SandBeholder_석화의시선},
    {SkillID::DesertBighand_공격, 공격스킬로분류, Gaining<Strike, EffectID::분노, 2>},
    {SkillID::DesertBighand_방어, None, Gaining<Block, EffectID::분노, 1>},
    {SkillID::DesertBighand_분노, None, DesertBighand_분노},
    {.id = SkillID::DesertBighand_난타, .properties = 공격스킬로분류, .build = DesertBighand_난타, .shown = {0, 0}},
    {SkillID::ToothSpider_깨물기, 공격스킬로분류, Gaining<Strike<EffectID::출혈>, EffectID::분노, 3>},
    {SkillID::ToothSpider_식사준비, None, Spending<Block<EffectID::흡혈>, EffectID::분노, 2>},
    {SkillID::ToothSpider_발악, None, LastStand},

    {SkillID::BlueDesertGhost_공격, 공격스킬로분류, Gaining<Strike<EffectID::역겨움>, EffectID::분노, 3>},
    {.id = SkillID::BlueDesertGhost_저주,
     .build = Curse<EffectID::역겨움, EffectID::방어력, EffectID::도발>,
     .cost = SkillCostRule{.effect = EffectID::분노, .value = 3}},
    {SkillID::BlueDesertGhost_열처리, None, GiveThen<EffectID::강한재생, EffectID::불꽃>},
    {SkillID::BlueDesertGhost_발도, 공격스킬로분류, BlueDesertGhost_발도},
    {SkillID::RedDesertGhost_공격, 공격스킬로분류, Gaining<Strike<EffectID::무기력>, EffectID::분노, 3>},
    {.id = SkillID::RedDesertGhost_저주,
     .build = Curse<EffectID::무기력, EffectID::공격력>,
     .cost = SkillCostRule{.effect = EffectID::분노, .value = 2}},
    {SkillID::RedDesertGhost_납도, 회복스킬로분류, RedDesertGhost_납도},
    {.id = SkillID::RedDesertGhost_발도,
     .properties = 공격스킬로분류,
     .build = Strike<EffectID::출혈>,
     .cost = SkillCostRule{.effect = EffectID::투지, .value = 3}},

    {SkillID::Akheton_반발, None, Akheton_반발},
    {SkillID::Akheton_소환, 당황효과를받지않음, Akheton_소환},
    {SkillID::Akheton_강화, None, Akheton_강화},
    {SkillID::SandGargoyle_샌드미사일, 공격스킬로분류, SandGargoyle_샌드미사일},
    {SkillID::SandGargoyle_박치기, 공격스킬로분류, SandGargoyle_박치기},
    {.id = SkillID::SandGargoyle_석화,
     .properties = 공격스킬로분류,
     .build = SandGargoyle_석화,
     .cost = SkillCostRule{.effect = EffectID::분노, .amount = 2}},

    {SkillID::WhiteSkull_Swordsman_공격, 공격스킬로분류, Gaining<Strike, EffectID::분노, 2>},
    {SkillID::WhiteSkull_Swordsman_습격, 공격스킬로분류, Spending<Strike<EffectID::출혈>, EffectID::분노, 3>},
    {SkillID::WhiteSkull_Swordsman_망자의기다림, None, Waits},
    RisesAgain(SkillID::WhiteSkull_Swordsman_망자의부활),
    {SkillID::WhiteSkull_Archer_공격, 공격스킬로분류, Gaining<Strike, EffectID::분노, 2>},
    {SkillID::WhiteSkull_Archer_맹독화살촉, None,
     Spending<GiveThen<EffectID::독성, EffectID::무방비>, EffectID::분노, 2>},
    {SkillID::WhiteSkull_Archer_망자의기다림, None, Waits},
    RisesAgain(SkillID::WhiteSkull_Archer_망자의부활),
    {SkillID::WhiteSkull_Leader_공격, 공격스킬로분류, Gaining<Strike<EffectID::출혈>, EffectID::분노, 3>},
    {SkillID::WhiteSkull_Leader_돌격, 공격스킬로분류, Spending<Strike<EffectID::기절>, EffectID::분노, 3>},
    {SkillID::WhiteSkull_Leader_고삐당기기, None, Block<EffectID::강화>},
    {SkillID::WhiteSkull_Leader_망자의기다림, None, Waits},
    RisesAgain(SkillID::WhiteSkull_Leader_망자의부활),
};
// Defined last because it reads rows while it is being constructed, and statics in a file are
// initialised in order.
static const Members<SkillRow> added(rows);
