// Effects that take control away, or draw blows to somebody else.
#include "effects/standing_rules.h"
#include "effects/words.h"
#include "run/combat_target.h"
#include "skills/skill.h"

using Select = CombatSelectConstraint::Type;

// --- stun: it is the character that can't act; the effect keeps others of its kind away

static void 혼절(Effect &self)
{
	RefusesStuns(self);
	WhenIAmHit(self, [](DataEntity &damage) { damage.Add배수_곱연산(1.5f); });
}
// Once it has run its course, the next one comes less easily.
static void HardensAgainstStun(Effect &self)
{
	if(self.is효과전부회수됨())
		ActAsEffect(self)->Add효과부여(EffectID::기절저항, 3)->ApplyDataAndGraphic();
}

// --- taunts: several may bid for a blow, the standing rules decide

static bool IsSingleBlowAtMySide(const Effect &self, const Who &user, const Data_Skill &skill,
                                 const Data_CombatTarget &target)
{
	return user.characterSide != self.target->characterSide && target.targetType == Select::SelectSingle &&
	       target.targetSide == self.target->characterSide && !skill.Has(SkillProperty::도발효과를받지않음);
}

static void Taunts(Effect &self) // for everybody who stands no further forward
{
	self.On(Bus::on스킬사용할예정_도발입찰, [&self](Who *user, Data_Skill *skill, Data_CombatTarget *target) {
		if(IsSingleBlowAtMySide(self, *user, *skill, *target) && target->targetIndex >= self.target->characterOrder)
			EffectControl::도발입찰(self);
	});
}

static void 결투(Effect &self)
{
	self.On(Bus::on스킬사용할예정_도발입찰, [&self](Who *user, Data_Skill *skill, Data_CombatTarget *target) {
		if(IsSingleBlowAtMySide(self, *user, *skill, *target) && user->GetEffectValue(EffectID::결투) > 0)
			EffectControl::도발입찰(self);
	});
	self.On(Bus::on팀별턴종료, [&self](CharacterSide side) {
		if(side == CharacterSide::Enemy)
			self.DecreaseSelf();
	});
	WhenIAmHit(self, [](DataEntity &damage, Who *attacker) {
		if(attacker && attacker->GetEffectValue(EffectID::결투) <= 0)
			damage.Add배수(0.8f);
	});
}

static void 표적(Effect &self) // for all
{
	self.On(Bus::on스킬사용할예정_도발입찰, [&self](Who *user, Data_Skill *skill, Data_CombatTarget *target) {
		if(IsSingleBlowAtMySide(self, *user, *skill, *target))
			EffectControl::도발입찰(self);
	});
	CriticalHitsOnMe(self, [](DataEntity &chance) { chance.Add증가량(5); });
}

// A guardian also takes the blows that fall on those behind it all the same.
static void 수호자(Effect &self)
{
	Taunts(self);
	const auto takes = [&self](const Who *attacker, const Who &victim) {
		const Who &guardian = *self.target;
		return victim.characterSide == guardian.characterSide && guardian.characterOrder < victim.characterOrder &&
		       attacker && attacker->characterSide != guardian.characterSide;
	};
	self.On(Bus::on피해입을예정, [&self, takes](ActiveEntity *hit, int index) {
		if(!takes(hit->주체캐릭터.get(), *hit->대상캐릭터()))
			return;
		DataEntity &damage = *hit->GetData(index);
		const int taken = damage.FinalValue();
		damage.수치초기화(0);
		hit->AddSubEntity(ActAsEffect(self)->Add피해(taken), index);
	});
	self.On(Bus::onCalc피해입을예측,
	        [takes](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		        if(takes(attacker, *victim))
			        damage->수치초기화(0);
	        });
}

// --- panic hits whoever is nearest at hand

static void 당황(Effect &self)
{
	self.OnMine(Bus::on스킬사용할예정_당황체크, [](Who *, Data_Skill *skill, Data_CombatTarget *target) {
		// Where nobody stands, or whoever did has fallen, there is nobody to take for somebody else.
		const bool isEmptyPlace = !target->singleTarget || !target->singleTarget->IsAvailable();
		if(target->targetType != Select::SelectSingle || isEmptyPlace || skill->Has(SkillProperty::당황효과를받지않음))
			return;
		if(Who *somebody = GetRandomAvailableCharacter(target->targetSide, nullptr, true))
			target->SetSingle(somebody);
	});
}

// --- flight

static void 도망(Effect &self)
{
	self.OnMine(Bus::on개별턴시작전처리_캐릭터재배치시점, [&self](Who *) { Spend(self)->ApplyDataAndGraphic(); });
}
static void Escape(Effect &self)
{
	if(self.amount != 0)
		return;
	const Ref<Who> carrier = self.target;
	carrier->SetEscape(true);
	ActiveEntity::Create(ActiveEntity::도망, carrier.get(), carrier.get())->ApplyDataAndGraphic();
}

static void 노예(Effect &self)
{
	self.OnAtMe(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		if(!self.target->HasEffect(EffectID::Inv_노예도망플래그) && LifeLeft(*self.target) <= 0.3f)
			hit->AddPreprocessEntity(self.Act()->Add효과부여(EffectID::Inv_노예도망플래그, 1), index);
	});
	self.OnMine(Bus::on팀별턴시작_효과회수시점, [&self](CharacterSide) {
		if(self.target->HasEffect(EffectID::Inv_노예도망플래그) && !self.target->HasEffect(EffectID::도망))
			ActAsEffect(self)->Add효과부여(EffectID::도망, 2)->ApplyDataAndGraphic();
	});
}

// --- bonds and sums

// The summoned go with those who are not.
static void 소환수(Effect &self)
{
	self.On(Bus::on사망할예정, [&self](Who *dying, ActiveEntity *cause, int index, DataEntity *) {
		if(dying->characterSide == self.target->characterSide && !dying->HasEffect(EffectID::소환수))
			self.target->ApplyCombatDead(cause, index);
	});
}

// Three stacks turn into something worse.
static void TurnsInto(Effect &self, ActiveEntity *given, int index, EffectID worse)
{
	if(self.target->GetEffectValue(self.id()) >= 3)
		given->AddSubEntity(ActAsEffect(self)->Add효과회수(self.id(), 3)->Add효과부여(worse, 1), index);
}
static void 현기증(Effect &self)
{
	self.OnAtMe(Bus::on효과부여,
	            [&self](ActiveEntity *given, int index) { TurnsInto(self, given, index, EffectID::허비); });
}
static void 어지러움(Effect &self)
{
	self.OnAtMe(Bus::on효과부여, [&self](ActiveEntity *given, int index) {
		if(given->GetData(index)->ref효과->id() == EffectID::어지러움)
			TurnsInto(self, given, index, EffectID::기절);
	});
}

static const EffectRow rows[] = {
    {EffectID::기절, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, RefusesStuns, Uncounted, HardensAgainstStun},
    {EffectID::혼절, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 혼절, Uncounted, HardensAgainstStun},
    {EffectID::소환수, 절대적, 반영구지속, 소환수},
    {EffectID::도발, 중첩가능, 반영구지속, Taunts},
    {EffectID::요새, 중첩가능, N턴후회수_진영턴시작, Taunts},
    {EffectID::수호자, 중첩가능, N턴후회수_개별턴시작, 수호자},
    {EffectID::표적, 중첩가능 | 절대적, N턴후회수_진영턴시작, 표적},
    {EffectID::결투, 중첩가능 | 절대적, 반영구지속, 결투},
    {EffectID::당황, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 당황},
    {EffectID::도망, 중첩가능 | 절대적, 반영구지속, 도망, Shown, Escape},
    {EffectID::노예, 절대적, 반영구지속, 노예},
    {EffectID::현기증, 중첩가능 | 부정적영향, 반영구지속, 현기증},
    {EffectID::어지러움, 중첩가능 | 부정적영향, 반영구지속, 어지러움},
};
static const Members<EffectRow> added(rows);
