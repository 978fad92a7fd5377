// Effects that answer a blow, or keep it off.
#include "effects/words.h"

// A blow by an enemy in person, which may be answered.
static bool CanBeAnswered(const Effect &self, const ActiveEntity &hit, int index)
{
	// The test for a character comes first, because the next one reads through that pointer.
	// Counterblows are left out, or two carriers would go on answering each other.
	return hit.캐릭터is표면주체() && hit.주체캐릭터->characterSide == self.target->상대진영() &&
	       hit.type != ActiveEntity::반격 && !hit.GetData(index)->Has(DataEntity::반격무시);
}

static void AnswerWith(Effect &self, ActiveEntity *hit, int index, int damage)
{
	// The answer is attached to the blow at its index, so it belongs to the same action.
	hit->AddSubEntity(ActiveEntity::Create반격(self.target, hit->주체캐릭터.get(), damage), index);
}

static void 반격(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Adds the carrier's 반사 to its own strength: 5 and 3 answer with a single blow of 8.
		if(CanBeAnswered(self, *hit, index))
			AnswerWith(self, hit, index, self.amount + self.target->GetEffectValue(EffectID::반사));
	});
	self.OnMine(Bus::on팀별턴종료, [&self](CharacterSide) {
		ActiveEntity::Create(ActiveEntity::반격모드돌입, self.target, self.target)->ApplyDataAndGraphic();
	});
}
// The counterpart of the stance that 반격 takes up at the end of its team's turn; the table names it
// as the last function of that row.
static void LeaveStance(Effect &self)
{
	ActiveEntity::Create(ActiveEntity::반격모드해제, self.target, self.target)->ApplyDataAndGraphic();
}

static void 반사(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Keeps silent while 반격 is there, since that effect has already counted this amount in its
		// own answer.
		if(CanBeAnswered(self, *hit, index) && self.target->GetEffectValue(EffectID::반격) < 1)
			AnswerWith(self, hit, index, self.amount);
	});
}

// The hit has counted on the plating; here it is used up.
static void 철갑(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const DataEntity &damage = *hit->GetData(index);
		// The difference is what the blow wore off: plating that went from 10 to 4 costs 6 stacks.
		// Blows that ignore block take none.
		const int used = damage.철갑변화.before - damage.철갑변화.after;
		if(used > 0 && !damage.Has(DataEntity::방어도무시))
			hit->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::철갑, used), index);
	});
}

static void 회복불가(Effect &self)
{
	self.OnAtMe(Bus::on회복할예정, [](ActiveEntity *healing, int index) { healing->GetData(index)->수치초기화(0); });
}

static void TakesNothing(Effect &self)
{
	// The real hit and its forecast are cleared by separate handlers. Both must agree, or the
	// forecast would announce damage that never lands.
	self.OnAtMe(Bus::on피해입을예정_무적체크, [](ActiveEntity *hit, int index) { hit->GetData(index)->수치초기화(0); });
	ForetellAtMe(self, Bus::onCalc피해입을예측_무적체크, [](DataEntity &damage) { damage.수치초기화(0); });
}
static void FallOnceItIsSpent(Effect &self)
{
	// Runs for 발키리아, whose carrier dies when its last stack is gone.
	if(self.EffectAmount() == 0)
		self.target->ApplyCombatDead(false);
}

// One stack for each hit that somebody or something is behind.
static void 보호(Effect &self)
{
	self.OnAtMe(Bus::on피해입을예정_보호체크, [&self](ActiveEntity *hit, int index) {
		DataEntity &damage = *hit->GetData(index);
		// Damage from no source passes through, and a hit already brought down to 0 costs no
		// stack.
		if(hit->주체없음() || damage.FinalValue() <= 0)
			return;
		// The size of the hit makes no difference: 1 or 50 points are cancelled alike for one
		// Spend.
		damage.수치초기화(0);
		hit->AddSubEntity(Spend(self), index);
	});
	// Follows the real hit without using up the effect: ForetellSpent takes the place of Spend.
	// The source isn't known here, so only the amount is tested.
	ForetellAtMe(self, Bus::onCalc피해입을예측_보호체크, [&self](DataEntity &damage) {
		if(damage.FinalValue() <= 0)
			return;
		damage.수치초기화(0);
		ForetellSpent(self, damage);
	});
}

// Nothing reaches the carrier, and nothing helps it, except what can't be dispelled.
static void 봉인(Effect &self)
{
	// Clears the amount and leaves the action in place; healing and block gains both use it.
	const auto nothing = [](ActiveEntity *action, int index) { action->GetData(index)->수치초기화(0); };
	TakesNothing(self);
	self.OnAtMe(Bus::on회복할예정_후순위, nothing);
	self.OnAtMe(Bus::on방어도획득할예정_획득취소체크, nothing);
	WhenIAmGiven(self, Bus::on효과부여할예정, [](DataEntity &datum, Effect &given) {
		// Effects that can be dispelled are voided as they are given; the others still reach the
		// carrier.
		if(given.is해제가능())
			datum.효과무효화();
	});
}

// Four effects share TakesNothing and differ in how long they last, in what they block besides,
// and in what happens at their end.
static const EffectRow rows[] = {
    {EffectID::반격, 중첩가능, 다음턴시작시회수_진영턴, 반격, Shown, LeaveStance},
    {EffectID::철갑, 중첩가능 | 절대적, 반영구지속, 철갑},
    {EffectID::회복불가, 중첩가능 | 부정적영향 | 절대적, N턴후회수_개별턴종료, 회복불가},
    {EffectID::무적, 중첩가능, N턴후회수_상대진영턴종료, TakesNothing},
    {EffectID::발키리아, 중첩가능, N턴후회수_개별턴종료, TakesNothing, Shown, FallOnceItIsSpent},
    {EffectID::반사, 중첩가능, 반영구지속, 반사},
    {EffectID::보호, 중첩가능, 반영구지속, 보호},
    {EffectID::봉인, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 봉인},
    {EffectID::보호됨, 절대적, 반영구지속, TakesNothing},
};
static const Members<EffectRow> added(rows);
