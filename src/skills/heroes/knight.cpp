// Scarlett behind a shield. What she holds off becomes guard, and guard pays for all that she does for the others.
#include "core/numbers.h"
#include "skills/heroes/scarlett.h"

// Takes the index of the value that holds the price, not the price itself: Guard(2) costs whatever
// Value(2) says.
static constexpr SkillCostRule Guard(int value) { return {.effect = EffectID::수호, .value = value}; }

// --- guard becomes focus. Its mark remembers from the payment to the action how much it was.

static int GuardToFocus(const Skill &self)
{
	// Serves both as the price in the skill's row and as the amount that is remembered, so the two
	// can't drift apart. It rounds up: 5 guard at 50 percent makes 3.
	return PercentOfUp(PlayerCharacter()->GetEffectValue(EffectID::수호), self.Value(0));
}
static void RemembersThePrice(Skill &self)
{
	// The hook hears of each skill that she is about to use, hence the comparison with self. The
	// mark is applied at once, since the action that reads it is built only after the guard has
	// been paid.
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, Skill *used, Target *) {
		const int price = used == &self ? GuardToFocus(self) : 0;
		if(price > 0)
			self.Act()->Add효과부여(EffectID::Inv_수호집중, price)->ApplyDataAndGraphic();
	});
}
static Node 수호집중(Skill &self, Who *user, Target *)
{
	// The guard is already gone here, so the amount comes from the mark. Removing the mark beneath
	// matters: left in place, it would add to the next use.
	return Use(self, user, user)
	    ->Add효과부여(EffectID::집중, user->GetEffectValue(EffectID::Inv_수호집중))
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_수호집중), 0);
}

// --- blocks

static void 요새화(Skill &self) // only its figure stands up again
{
	AsMyTurnBegins(self, [&self] { Shows(ActiveEntityType::Knight_요새화해제, self.Owner())->ApplyDataAndGraphic(); });
}

static Node 의지단결(Skill &self, Who *user, Target *target)
{
	// The callback gets one node for each of that side and puts the block and the 견고 on the same
	// one.
	return UseOnEach(self, user, target->targetSide, [&](const Node &block) {
		block->Add방어도(self.Value(0))->Add효과부여(EffectID::견고, self.Value(1));
	});
}

static Node 전진방어(Skill &self, Who *user, Target *target)
{
	// Order 0 is the front, so order - 1 is one step forward: from 2 to 1. The friend's block
	// hangs beneath her move.
	return Use(self, user, user)
	    ->Add이동(user->characterOrder - 1)
	    ->AddSubEntity(
	        Then(user, target->singleTarget)->Add방어도(self.Value(0))->Add효과부여(EffectID::이동저항, self.Value(1)),
	        0);
}

// --- attacks

static Node 명예로운결투(Skill &self, Who *user, Target *target)
{
	// Both sides of the duel get the same bond, for the same Value(0), so neither is bound longer
	// than the other.
	const auto duel = [&](const Node &bond) {
		return bond->Add효과부여(EffectID::결투, self.Value(0))->Add효과부여(EffectID::이동불가, self.Value(0));
	};
	// The victim is drawn to order 0, and that move stands ahead of the 이동불가 in the same node. She
	// herself is bound where she stands.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(duel(Then(user, target->singleTarget)->Add이동(0)), 0)
	    ->AddSubEntity(duel(Then(user, user)), 0);
}

static Node 실드태클(Skill &self, Who *user, Target *target)
{
	// PushBack extends the node that it is given, so the strike that comes back carries both the
	// stun and the push.
	const Node hit = Strike<EffectID::기절>(self, user, target);
	PushBack(hit, user, target->singleTarget);
	return hit;
}

static void 분쇄(Skill &self) // what she breaks protects her
{
	// This hears of every hit in the fight, so the type picks out those of this skill. A hit that
	// costs its victim 7 armour gives her 7 block, tied to the very damage entry that broke it.
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const int broken = hit->type == self.type ? hit->GetData(index)->ArmourLost() : 0;
		if(broken > 0)
			hit->AddSubEntity(Then(PlayerCharacter(), PlayerCharacter())->Add방어도(broken), index);
	});
}

static void 거인사냥(Skill &self, Who *, Who *target, DataEntity *damage)
{
	// Taken from the greatest health, not from what is left, so wounds don't make the blow weaker:
	// 10 percent of 80 adds 8. The row's build is a plain Strike; this extra comes in through
	// .preview.
	damage->Add기본값(Share(target->최대생명력(), self.Percent(2)));
}

// --- what she has learned for good

static void 수비진형(Skill &self) // they cover each other, the better the more they are
{
	self.On(Bus::on전투시작, [] {
		// The list is taken once, and its size is what each one gets: three allies start with 3
		// each.
		const Characters allies = Allies();
		OnEach(Then(PlayerCharacter(), PlayerCharacter())->Add추상이벤트(), 0, allies, [&](Who *each) {
			return Then(PlayerCharacter(), each)->Add효과부여(EffectID::방어력, static_cast<int>(allies.size()));
		})->ApplyDataAndGraphic();
	});
	// Each death on her side takes one stack back from each ally, so the bonus shrinks along with
	// the line that it was counted from.
	self.OnOurs(Bus::on사망, [](Who *, ActiveEntity *cause, int index) {
		OnEach(cause, index, Allies(),
		       [](Who *each) { return Then(PlayerCharacter(), each)->Add효과회수(EffectID::방어력, 1); });
	});
}

static void 타워실드(Skill &self)
{
	// Counted anew each turn from her greatest health: with 60 of it, 5 percent gives 3 block.
	AsMyTurnBegins(self, [&self] {
		self.ActMyself()->Add방어도(self.PercentOf(self.Owner()->최대생명력(), 0))->ApplyDataAndGraphic();
	});
}

static void 방패술훈련(Skill &self) // fading guard wards off blows; guard that was paid doesn't
{
	self.OnMine(Bus::on개별턴종료_효과부여시점, [&self](Who *) {
		self.ActMyself()->Add효과부여(EffectID::도발, self.Value(1))->ApplyDataAndGraphic();
	});
	// What is lost must be guard, and what caused the loss must be guard too, which means that it
	// faded by itself. A loss without an effect behind it, or with a different one, gives nothing,
	// so the null check has to come first. If 6 fade at 50 percent, she gets 3 반격-like thorns as
	// 반사.
	self.OnAtMe(Bus::on효과회수, [&self](ActiveEntity *loss, int index) {
		const Effect &faded = *loss->GetData(index)->ref효과;
		if(faded.id() == EffectID::수호 && loss->주체효과 && loss->주체효과->id() == EffectID::수호)
			loss->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::반사, self.PercentOf(faded.EffectAmount(), 0)),
			                   index);
	});
}

// Rows without field names go by position: id, properties, build, rule, cost. That is why a
// nullptr stands where a skill has a cost but no rule. Rows with only a .rule have no action of
// their own and work through their hooks.
static const SkillRow rows[] = {
    {.id = SkillID::Knight_수호집중,
     .properties = 제외되지않음,
     .build = 수호집중,
     .rule = RemembersThePrice,
     .cost = SkillCostRule{.effect = EffectID::수호, .count = GuardToFocus}},
    {SkillID::Knight_철통방어, None, AllOutBlock},
    {SkillID::Knight_요새화, None, Block<EffectID::도발, EffectID::반격>, 요새화},
    {.id = SkillID::Knight_단호한응징, .properties = 공격스킬로분류, .build = Strike, .pierces = true},
    {SkillID::Knight_포인트가드, None, Block<EffectID::도발>, nullptr, Guard(2)},
    {SkillID::Knight_의지단결, None, 의지단결, nullptr, Guard(2)},
    {.id = SkillID::Knight_수비진형, .rule = 수비진형},
    {SkillID::Knight_티탄즈배리어, None, GiveAll<EffectID::보호>, nullptr, Guard(1)},
    {.id = SkillID::Knight_전진방어,
     .properties = 이동스킬로분류,
     .build = 전진방어,
     .cost = Guard(2),
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Knight_위기극복, .rule = GrantAtStart<EffectID::수호>},
    {.id = SkillID::Knight_명예로운결투,
     .properties = 위치를이동시키는스킬임 | 도발효과를받지않음,
     .build = 명예로운결투,
     .aim = [](Skill &) { return CombatSelectConstraint::SingleOtherSideTargetable(); },
     .usable = Without<EffectID::결투>},
    {.id = SkillID::Knight_타워실드, .rule = 타워실드},
    {SkillID::Knight_실드태클, 공격스킬로분류 | 위치를이동시키는스킬임, 실드태클, nullptr, Guard(3)},
    {.id = SkillID::Knight_방패술훈련, .rule = 방패술훈련},
    {SkillID::Knight_분쇄, 공격스킬로분류, Strike, 분쇄, Guard(3)},
    {.id = SkillID::Knight_거인사냥,
     .properties = 공격스킬로분류,
     .build = Strike,
     .cost = Guard(3),
     .preview = 거인사냥},
};
// Statics of one file are initialized in the order of their definition, so this has to stay below
// the rows that it is handed.
static const Members<SkillRow> added(rows);
