/*
 * Builds the actions, hit counts, aiming rules and life bonuses that skills share and that need no
 * template. The builders return a node and hang follow-ups under one of its data by index, so an
 * index must match the order in which the data were added. Amounts are read from the skill's
 * values by position.
 */
#include "skills/words.h"

#include "effects/standing_rules.h"

#include <algorithm>

Node BlockSelf(Skill &self, Who *user, Target *) { return Use(self, user, user)->Add방어도(self.Value(0)); }
Node HealAll(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &healing) { healing->Add회복(self.Value(0)); });
}
// Each wave adds one abstract event, so wave and index agree: three waves use 0, 1 and 2. Damage
// is rolled inside the callback, once for each character in each wave.
Node StrikeInWaves(Skill &self, Who *user, CharacterSide side, int waves)
{
	const Node strike = Use(self, user, user);
	for(int wave = 0; wave < waves; ++wave)
		OnEach(strike->Add추상이벤트(), wave, GetSameSideAvailable(side),
		       [&](Who *each) { return Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1)); });
	return strike;
}

Node StrikeToTheBack(Skill &self, Who *user, Target *target)
{
	// Place 2 is the end, as in PushBack. The move hangs under datum 0, the hit.
	return Strike(self, user, target)->AddSubEntity(Then(user, target->singleTarget)->Add이동(2), 0);
}
Node BlockAndStepBack(Skill &self, Who *user, Target *target)
{
	const Node block = Block(self, user, target);
	PushBack(block, user, target->singleTarget);
	return block;
}

CombatSelectConstraint AnotherOfUs(Skill &)
{
	return CombatSelectConstraint::SingleOurSideAvailable_WithCondition(
	    [](Who *from, Who *target, int, CharacterSide) { return target != from; });
}

Characters Behind(const Who &who)
{
	return GetSameSideAvailableWithCondition(
	    who.characterSide, [&who](const Who &each) { return each.characterOrder > who.characterOrder; });
}

// Listeners may put somebody else into the temporary target, so callers must go on with the
// returned character, not with victim.
Who *Aimed(Skill &self, Who *shooter, Who *victim)
{
	const Ref<Target> target = new Target(victim);
	Bus::CallOn스킬사용할예정_타겟체크(shooter, &self, target.get());
	return target->singleTarget;
}

int AtRandom(Skill &, const Who &victim)
{
	return static_cast<int>(std::ranges::count(GetRandomCandidates(victim.characterSide), &victim));
}
int AndAtRandom(Skill &self, const Who &victim)
{
	return IsSurelyPicked(victim) && self.FirstStruck(victim) == &victim ? 2 : 1;
}
// Counts the candidates whose shot would end at victim. With 3 candidates and 4 shots, drawing all
// 3 gives 4, drawing 1 or 2 gives 1, and drawing none gives 0.
int AimedAtAny(Skill &self, const Who &victim, int shots, const Characters &candidates)
{
	const auto drawn = std::ranges::count_if(
	    candidates, [&](Who *each) { return EffectControl::WhoDraws(self.Owner(), &self, each) == &victim; });
	return drawn == std::ssize(candidates) ? shots : std::min(static_cast<int>(drawn), 1);
}
int AndAimedAtAny(Skill &self, const Who &victim, int more, const Characters &candidates)
{
	// The aimed shot counts in any case, so a 0 is raised to 1.
	return std::max(AimedAtAny(self, victim, 1 + more, candidates), 1);
}

Node CallTo(Skill &self, Who *user, Target *target, CharacterID id, ActiveEntityType arrival)
{
	Who *called =
	    Master_Combat::GlobalCommand::CreateNewCharacterAt(user->characterSide, id, target->targetIndex, nullptr, true);
	const Node call = Use(self, user, called)->Add추상이벤트();
	// If nobody was created, there is no arrival to show.
	return called ? call->AddSubEntity(Shows(arrival, called), 0) : call;
}

void MoreLife(Skill &self)
{
	// The handler holds a reference to the skill and reads the value anew whenever it runs.
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(self.Value(0)); });
}
void FillNewLife(Skill &self) { self.Owner()->ApplyWorld회복(self.Value(0)); }
