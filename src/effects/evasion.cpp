// Effects that let a hit miss, or halve it.
#include "effects/words.h"
#include "skills/skill.h"

// By somebody in person, or by the wave that follows such a blow.
static bool IsBlow(const ActiveEntity &hit)
{
	// Damage from other effects is no blow, so it neither meets these evasions nor uses up their
	// stacks.
	return hit.캐릭터is표면주체() || (hit.주체효과 && hit.주체효과->id() == EffectID::충격파);
}

static void 민첩함(Effect &self)
{
	// A blow of 14 becomes 7 and costs one stack. The forecast below does the same to foretold
	// data, with ForetellSpent in place of Spend, so that looking ahead uses up nothing.
	self.OnAtMe(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
		if(!IsBlow(*hit))
			return;
		hit->GetData(index)->Add배수_곱연산(0.5f);
		hit->AddPreprocessEntity(Spend(self), index);
	});
	ForetellAtMe(self, Bus::onCalc피해입을예측, [&self](DataEntity &damage) {
		damage.Add배수_곱연산(0.5f);
		ForetellSpent(self, damage);
	});
}

static void ForetellMiss(Effect &self)
{
	ForetellAtMe(self, Bus::onCalc피해입힐예측, [&self](DataEntity &damage) {
		damage.빗나감(false);
		ForetellSpent(self, damage);
	});
}

static void 회피(Effect &self)
{
	ForetellMiss(self);
	self.OnAtMe(Bus::on피해입힐예정_빗나감체크, [&self](ActiveEntity *hit, int index) {
		if(!IsBlow(*hit))
			return;
		hit->GetData(index)->빗나감(true);
		hit->AddSubEntity(Spend(self), index);
	});
}

// So many in a hundred of the blows that are struck in person.
template <class Percent> static void Dodges(Effect &self, Percent percent)
{
	// With 25, the draws 0 to 24 miss. The attacker is checked first, so other hits draw no number
	// and leave the sequence of luck alone. The percentage is a function, asked at each hit,
	// because stacks may change after the rule is bound.
	self.OnAtMe(Bus::on피해입힐예정_빗나감체크, [&self, percent](ActiveEntity *hit, int index) {
		if(hit->캐릭터is표면주체() && self.luck->Next(0, 100) < percent())
			hit->GetData(index)->빗나감(true);
	});
}
static void 연막(Effect &self)
{
	Dodges(self, [] { return 25; });
}
static void 미래예지(Effect &self)
{
	// The same amount serves twice: 10 stacks add 10 to the critical chance and let 10 blows in a
	// hundred miss. None is spent here.
	MyCriticalHits(self, [&self](DataEntity &chance) { chance.Add추가량(self.amount); });
	Dodges(self, [&self] { return self.amount; });
}

static void 쿠엔블링크(Effect &self)
{
	ForetellMiss(self);
	// Unlike 회피, this has no test for a blow: whatever reaches this check misses and costs a
	// stack.
	self.OnAtMe(Bus::on피해입힐예정_빗나감체크, [&self](ActiveEntity *hit, int index) {
		hit->GetData(index)->빗나감(true);
		hit->AddPreprocessEntity(
		    ActiveEntity::Create(ActiveEntity::블링크, self.target, self.target)->Add효과회수(EffectID::쿠엔블링크, 1),
		    index);
	});
}

// --- out of the way of a whole skill, to an empty place

namespace {

// Keeps state from the first hit of an attack until the skill is over, so that one leap and one
// stack answer all its hits.
struct Leap : Effect {
	using Effect::Effect;

	void Dodge(ActiveEntity &hit, int index)
	{
		// Hits without a character behind them, from its own side, or struck as a counter are not
		// dodged.
		if(!hit.주체캐릭터 || hit.주체캐릭터->characterSide != target->상대진영() || hit.type == ActiveEntity::반격)
			return;
		const int place = GetEmptyPlace_Random(target->characterSide);
		// No empty place is left, so the hit goes on as usual.
		if(place < 0)
			return;
		// Of three hits under one root, the first leaps and remembers the root; the second and
		// third just miss. AfterSkill then spends one stack, not three.
		const bool isFirstHit = hit.rootEntity != attack.get();
		hit.GetData(index)->빗나감(isFirstHit);
		if(!isFirstHit)
			return;
		const bool flashes = id() == EffectID::플래시;
		Node leap = ActiveEntity::Create(flashes ? ActiveEntity::플래시 : ActiveEntity::블링크, target, target);
		// When the skill mixes up the places, an abstract event replaces the teleport, so that the
		// sub-actions below still have an index 0 to hang on.
		if(placesAreMixedUp)
			leap->Add추상이벤트();
		else
			leap->Add순간이동(place);
		if(flashes)
			leap->AddSubEntity(ActiveEntity::Create(target, hit.주체캐릭터.get())
			                       ->Add피해(8, DataEntity::전기속성)
			                       ->Add효과부여(EffectID::혼절, 2),
			                   0);
		// The old mark goes first, as stacks would add up: 2 followed by 1 has to read 1, not 3.
		if(id() == EffectID::미러이미지) // remembers where the attacker stands
			leap->AddSubEntity(ActAsEffect(*this)
			                       ->Add효과제거(EffectID::Inv_미러이미지_대상)
			                       ->Add효과부여(EffectID::Inv_미러이미지_대상, hit.주체캐릭터->characterOrder),
			                   0);
		hit.AddPreprocessEntity(leap, index);
		// Holding the reference keeps the root alive, so no later attack can have the same address
		// and pass for this one.
		attack = hit.rootEntity;
		hasDodged = true;
	}

	void AfterSkill()
	{
		attack = nullptr;
		placesAreMixedUp = false;
		// Cleared before the stack is spent, so that nothing set off by the spending can spend it
		// again.
		if(std::exchange(hasDodged, false))
			Spend(*this)->ApplyDataAndGraphic();
	}

	bool placesAreMixedUp = false; // by the skill that is being used

protected:
	void Unbound() override
	{
		attack = nullptr; // which may hold this effect in turn
		Effect::Unbound();
	}

private:
	Ref<ActiveEntity> attack; // the one that it is getting out of the way of
	bool hasDodged = false;
};

}

static void Leaps(Effect &self)
{
	// The cast holds because LeapingAway makes a Leap for each row that has this rule. A row with
	// the rule but without that make would break it.
	Leap &leap = static_cast<Leap &>(self);
	self.On(Bus::on스킬사용할예정, [&leap](Who *, Data_Skill *skill, Data_CombatTarget *) {
		leap.placesAreMixedUp |= skill->Has(SkillProperty::위치를랜덤으로섞는스킬임);
	});
	self.OnAtMe(Bus::on피해입힐예정_빗나감체크, [&leap](ActiveEntity *hit, int index) { leap.Dodge(*hit, index); });
	self.OnAtMe(Bus::on이동할예정, [&self](ActiveEntity *action, int index) {
		DataEntity &move = *action->GetData(index);
		// Others cannot move the carrier, but moves that it makes itself go through.
		if(move.type == DataEntity::Type::이동 && action->주체캐릭터.get() != self.target)
			move.이동무효화();
	});
	self.On(Bus::on스킬사용, [&leap](Who *, Data_Skill *, Data_CombatTarget *) { leap.AfterSkill(); });
	ForetellAtMe(self, Bus::onCalc피해입힐예측, [&self](DataEntity &damage) {
		// A forecast draws no place, so it goes by numbers: with one or two available on the side
		// it foretells a miss, with three it does not.
		if(AvailableCount(self.target->characterSide) < 3)
			damage.빗나감(false);
	});
}

static EffectRow LeapingAway(EffectID id)
{
	return {.id = id, .properties = 중첩가능, .rule = Leaps, .make = Make<Leap>};
}

static const EffectRow rows[] = {
    {EffectID::민첩함, 중첩가능, 반영구지속, 민첩함},
    {EffectID::회피, 중첩가능, 반영구지속, 회피},
    {EffectID::연막, 중첩가능, N턴후회수_진영턴시작, 연막},
    {EffectID::미래예지, 중첩가능, 반영구지속, 미래예지},
    {EffectID::쿠엔블링크, 중첩가능 | 절대적, 반영구지속, 쿠엔블링크},
    LeapingAway(EffectID::블링크),
    LeapingAway(EffectID::플래시),
    LeapingAway(EffectID::미러이미지),
};
static const Members<EffectRow> added(rows);
