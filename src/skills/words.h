// The words that skills are written in, besides those of skill.h and characters/words.h.
#pragma once

#include "characters/words.h"
#include "core/ids/tile_type.h"
#include "skills/skill.h"

using Skill = Data_Skill;
using Target = Data_CombatTarget;
using enum SkillProperty;
using enum SkillUseCountResetPhase;

// The skill at work, as everybody sees it. What it does to the one it is used on follows.
inline Node Use(const Skill &self, Who *user, Who *target) { return ActiveEntity::Create(self.type, user, target); }

// A skill that does one thing to each who is there of a side, and nothing else.
//     return UseOnEach(self, user, target->targetSide,
//                      [&](const Node &hit) { hit->Add피해(self.GetRandomSkillValue(0, 1)); });
template <class Each> Node UseOnEach(const Skill &self, Who *user, CharacterSide side, Each each)
{
	return OnEach(Use(self, user, user)->Add추상이벤트(), 0, GetSameSideAvailable(side), [&](Who *who) {
		const Node its = Then(user, who);
		each(its);
		return its;
	});
}

// Hangs effects under the first datum of an action, as many of each as the skill's values say from an index on.
template <EffectID... effects> Node With(const Node &action, const Skill &self, Who *user, Who *target, int index)
{
	if constexpr(sizeof...(effects) > 0) {
		const Node gift = Then(user, target);
		(gift->Add효과부여(effects, self.Value(index++)), ...);
		action->AddSubEntity(gift, 0);
	}
	return action;
}

// A hit with the skill's own part in it, as the preview shows it. What others make of it comes after that.
inline Node AddHit(const Node &hit, Skill &self, Who *user, DataEntity damage)
{
	self.Calc스킬자체로직(user, hit->대상캐릭터(), &damage);
	return hit->Add피해(std::move(damage));
}
inline Node AddHit(const Node &hit, Skill &self, Who *user)
{
	return AddHit(hit, self, user, DataEntity::피해량(self.GetRandomSkillValue(0, 1)));
}

// --- the plainest skills, which many characters have under names of their own. They read their values in order:
// the least and the most damage, or an amount, then the stacks of each effect that comes with it.

template <EffectID... effects> Node Strike(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	return With<effects...>(AddHit(Use(self, user, victim), self, user), self, user, victim, 2);
}
template <EffectID... effects> Node Block(Skill &self, Who *user, Target *target)
{
	Who *guarded = target->singleTarget;
	return With<effects...>(Use(self, user, guarded)->Add방어도(self.Value(0)), self, user, guarded, 1);
}
Node BlockSelf(Skill &self, Who *user, Target *target);
template <EffectID... effects> Node StrikeAll(Skill &self, Who *user, Target *target) // each with its own luck
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &hit) {
		With<effects...>(AddHit(hit, self, user), self, user, hit->대상캐릭터(), 2);
	});
}
// The same, but whatever answers the hit comes before the effect.
template <EffectID effect> Node HitAll(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&self](const Node &hit) {
		hit->Add피해(self.GetRandomSkillValue(0, 1))->Add효과부여(effect, self.Value(2));
	});
}
Node HealAll(Skill &self, Who *user, Target *target);

// Several blows, each with its own luck.
template <int blows> Node Blows(Skill &self, Who *user, Target *target)
{
	const Node flurry = Use(self, user, target->singleTarget);
	for(int blow = 0; blow < blows; ++blow)
		flurry->Add피해(self.GetRandomSkillValue(0, 1));
	return flurry;
}
Node StrikeToTheBack(Skill &self, Who *user, Target *target); // and there the target stays
Node BlockAndStepBack(Skill &self, Who *user, Target *target);

// Something good for the one it was aimed at, as many of each as the values say in their order.
template <EffectID... effects> Node Give(Skill &self, Who *user, Target *target)
{
	const Node gift = Use(self, user, target->singleTarget);
	int value = 0;
	(gift->Add효과부여(effects, self.Value(value++)), ...);
	return gift;
}
// The first of them, and once it is there the others.
template <EffectID effect, EffectID... more> Node GiveThen(Skill &self, Who *user, Target *target)
{
	return With<more...>(Give<effect>(self, user, target), self, user, target->singleTarget, 1);
}
// All of them for each of a side.
template <EffectID... effects> Node GiveAll(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&self](const Node &gift) {
		int value = 0;
		(gift->Add효과부여(effects, self.Value(value++)), ...);
	});
}

// Wave after wave over a whole side, each hit with its own luck. What else it does hangs under the last wave.
Node StrikeInWaves(Skill &self, Who *user, CharacterSide side, int waves);

// Drives the target one place back, unless it stands at the end.
inline void PushBack(const Node &hit, Who *user, Who *target)
{
	if(target->characterOrder < 2)
		hit->AddSubEntity(Then(user, target)->Add이동(target->characterOrder + 1), 0);
}

// Block and plating, which some spend together.
inline int Armour(const Who &who) { return who.현재방어도 + who.GetEffectValue(EffectID::철갑); }
inline Node LaysDownArmour(Who *user) { return Then(user, user)->Add방어도지정(0)->Add효과제거(EffectID::철갑); }

// The share of its hit points that is gone.
inline float LostShare(Who &who)
{
	const int most = who.최대생명력();
	return static_cast<float>(most - who.현재생명력) / static_cast<float>(most);
}
// A factor that grows with it: 1 for somebody unhurt, up to so many percent for somebody with none left.
inline float MoreWhenHurt(Who &who, int percent) { return LostShare(who) * (Percent(percent) - 1) + 1; }

// --- ready parts of rows

// for .shown.hits
template <int times> int Always(Skill &, const Who &) { return times; }
template <int value> int ByValue(Skill &self, const Who &) { return std::max(self.Value(value), 1); }
int AtRandom(Skill &self, const Who &victim);    // at anybody, but a marked one leaves no choice
int AndAtRandom(Skill &self, const Who &victim); // one is aimed, the other goes to anybody
// Shots that are Aimed at any of these, where a taunt may draw them. Where there is a choice, one counts.
int AimedAtAny(Skill &self, const Who &victim, int shots, const Characters &candidates);
// The first is aimed by the player.
int AndAimedAtAny(Skill &self, const Who &victim, int more, const Characters &candidates);

// for .shown.spreads
inline bool ToWhoeverIsPicked(const Who &, const Who &other) { return IsSurelyPicked(other); }
inline bool ToAllBehind(const Who &aimed, const Who &other) { return other.characterOrder > aimed.characterOrder; }
inline bool ToTheNextBehind(const Who &aimed, const Who &other)
{
	return other.characterOrder == aimed.characterOrder + 1;
}
inline bool ToBothSides(const Who &aimed, const Who &other)
{
	return std::abs(other.characterOrder - aimed.characterOrder) == 1;
}

inline constexpr SkillUses oncePerFight{1, 전투시작시충전}, oncePerRest{1, 휴식시충전}, oncePerDay{1, 하루시작시충전};
template <EffectID hinders> bool Without(Skill &self) { return self.Owner()->GetEffectValue(hinders) <= 0; } // .usable

// --- whom it may be aimed at, for .aim

inline CombatSelectConstraint AnEmptyPlace(Skill &) { return CombatSelectConstraint::SingleOurSideEmptyPlace(); }
CombatSelectConstraint AnotherOfUs(Skill &);
template <EffectID carried> CombatSelectConstraint OneOfThemWith(Skill &)
{
	return CombatSelectConstraint::SingleOtherSideTargetable_WithCondition(
	    [](Who *, Who *target, int, CharacterSide) { return target && target->HasEffect(carried); });
}

// --- what comes in the middle of a skill

// Who stands behind somebody.
Characters Behind(const Who &who);

// What can be taken away or passed on, of all that does somebody good.
inline bool IsBoon(const Effect &effect) { return !effect.is부정적인효과() && effect.is해제가능(); }

// Whom a further shot hits: somebody may step in, as for every attack.
Who *Aimed(Skill &self, Who *shooter, Who *victim);

// Calls somebody to the empty place that the skill was aimed at. arrival shows how they come.
Node CallTo(Skill &self, Who *user, Target *target, CharacterID id, ActiveEntityType arrival);

// --- skills that work by themselves

// Each stack of an effect on the owner, which the skill itself gives, makes it cost an action point more.
template <EffectID uses> void DearerWithEachUse(Skill &self)
{
	self.OnMine(Bus::onCalc스킬기본소모AP, [&self](Who *user, Skill *skill, DataEntity *cost) {
		if(skill == &self)
			cost->Add증가량(user->GetEffectValue(uses));
	});
}

// Gives the owner these as each fight begins, as many as its values say in their order.
template <EffectID... effects> void GrantAtStart(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		int value = 0;
		self.Owner()->GrantSelf({EffectGrant{effects, self.Value(value++)}...});
	});
}

// A bigger body, by the first of its values. FillNewLife is for .onTrain: it is felt at once, but not by loading.
void MoreLife(Skill &self);
void FillNewLife(Skill &self);

// Whatever the owner hurts has something more to suffer.
template <EffectID effect> void HitsLeave(Skill &self)
{
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(Then(self.Owner(), hit->대상캐릭터())->Add효과부여(effect, self.Value(0)), index);
	});
}

// Somebody else has died, friend or foe: gain(action) says what the owner has of it.
template <class Gain> void WhenAnotherDies(Skill &self, Gain gain)
{
	self.On(Bus::on사망, [&self, gain](Who *dead, ActiveEntity *cause, int index) {
		if(dead == self.Owner())
			return;
		const Node its = self.ActMyself();
		gain(its);
		cause->AddSubEntity(its, index);
	});
}

// The party has come to a place where nobody wants to fight: act()
template <class Act> void OnQuietTiles(Skill &self, Event<TileType> &arrival, Act act)
{
	self.On(arrival, [act](TileType tile) {
		using enum TileType;
		if(tile != Monster && tile != EliteMonster && tile != BossMonster && tile != HardMonster &&
		   tile != UltraMonster)
			act();
	});
}

// Once the owner has used a skill that attacks: act(skill).
template <class Act> void WhenIHaveAttacked(Skill &self, Act act)
{
	self.OnMine(Bus::on스킬사용, [act](Who *, Skill *used, Target *) {
		if(used->Has(공격스킬로분류))
			act(*used);
	});
}

// Somebody falls by this very skill, in its owner's hands: act(action, index), to hang the reward under it.
template <class Act> void WhenItKills(Skill &self, Act act)
{
	self.On(Bus::on사망할예정, [&self, act](Who *dying, ActiveEntity *cause, int index, DataEntity *) {
		if(cause->type == self.type && cause->주체캐릭터.get() == self.Owner() && !dying->Is불사상태())
			act(*cause, index);
	});
}
