// Two angels, of heaven and of the deep. Their blows make them angry, and they spend their anger on one great strike.
#include "skills/words.h"

// Builds the blows of two angels and hooks up what they have learned, with 분노 as the resource they
// share. Ordinary attacks pass through InAnger, which adds anger for the user to the finished
// strike, and Wrath grants more after attacks. One great strike pays 2 anger through the cost in
// its row, while the other turns all the anger present into damage and kills its user. The lasting
// rules answer events and hang their healing, block or boons on the entity that caused them, at
// the same index.
static Node InAnger(const Node &strike, Skill &self, Who *user)
{
	return With<EffectID::분노>(strike, self, user, user, 2);
}

// --- heaven

static Node 천사공격(Skill &self, Who *user, Target *target) { return InAnger(Strike(self, user, target), self, user); }
static Node 디바인소드(Skill &self, Who *user, Target *target) // through the whole line
{
	// The damage is rolled once, so those behind take half of the very blow that hit the first.
	// Halves are rounded down: a roll of 9 gives 4.
	const int damage = self.GetRandomSkillValue(0, 1);
	return OnEach(Use(self, user, target->singleTarget)->Add피해(damage), 0, Behind(*target->singleTarget),
	              [&](Who *each) { return Then(user, each)->Add피해(damage / 2); });
}

// --- the deep

static Node 혼돈공격(Skill &self, Who *user, Target *target)
{
	// The angel itself is the target of the outer entity, whose empty event carries the hits on
	// the other side. So anger is added once for each attack, however many foes are struck.
	return OnEach(InAnger(Use(self, user, user)->Add추상이벤트(), self, user), 0,
	              GetSameSideAvailable(target->targetSide),
	              [&](Who *each) { return AddHit(Then(user, each), self, user); });
}

static void Punishment(Skill &self, Who *user, Who *, DataEntity *damage)
{
	// Anger is read when the damage is worked out and isn't used up by this. With Value(0) at 10,
	// Value(1) at 4 and 3 anger, the base grows by 22.
	damage->Add기본값(self.Value(0) + user->GetEffectValue(EffectID::분노) * self.Value(1));
}
static Node 카오스퍼니쉬먼트(Skill &self, Who *user, Target *target) // nobody survives it, least of all the angel
{
	// The hit starts at 0, and its size comes from Punishment, named in the row. Without that
	// function the strike would have no base damage.
	const Node punishment = AddHit(Use(self, user, target->singleTarget), self, user, DataEntity::피해량(0));
	// The user's death hangs on entry 0 of the punishment, so the punishment has to be built
	// first.
	user->ApplyCombatDead(punishment.get(), 0);
	return punishment;
}

// --- what both have learned for good

static void 이계의존재(Skill &self)
{
	// An effect that is already void is left alone, and so is one that can't be cleansed.
	// Everything else given to the angel is voided before it lands.
	WhenIAmGiven(self, Bus::on효과부여할예정_일반면역, [](DataEntity &datum, Effect &given) {
		if(!datum.is효과무효 && given.is정화가능())
			datum.효과무효화();
	});
}

static void 불사의존재(Skill &self) // flees from death, healed a little
{
	self.OnMine(Bus::on사망할예정, [&self](Who *angel, ActiveEntity *cause, int index, DataEntity *dies) {
		// Setting the value to 0 calls off the death before it happens. The healing then hangs on
		// the entity that would have killed, with the sight of the flight beneath it, and only
		// then does the angel escape.
		dies->수치초기화(0);
		cause->AddSubEntity(self.ActMyself()
		                        ->Add회복(self.PercentOf(angel->최대생명력(), 0))
		                        ->AddSubEntity(Shows(ActiveEntity::도망, angel), 0),
		                    index);
		angel->SetEscape(false);
	});
}

static int Tithe(const Skill &self, const ActiveEntity &hit, int index)
{
	// The share is taken from one entry of the hit, the one at index, and not from the sum of all
	// its entries.
	return PercentOfUp(hit.GetData(index)->총피해량(), self.Value(0));
}
static void 천상의권능(Skill &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// This answers each damage by itself, so a skill that hurts three foes pays block three
		// times, each time from the damage of that one.
		hit->AddSubEntity(self.ActMyself()->Add방어도(Tithe(self, *hit, index)), index);
	});
}
static void 지저의권능(Skill &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(self.ActMyself()->Add회복(Tithe(self, *hit, index)), index);
	});
}

static void 천상의계약(Skill &self)
{
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		// Each member is healed by a share of its own maximum, so the strong get more. The angel
		// belongs to its own side and isn't left out.
		OnEach(cause, index, GetSameSideAvailable(self.Owner()->characterSide),
		       [&self](Who *each) { return Then(self.Owner(), each)->Add회복(self.PercentOf(each->최대생명력(), 0)); });
	});
}
static void 지저의계약(Skill &self)
{
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		// A fixed amount here, the same for everybody on the side, the angel included.
		OnEach(cause, index, GetSameSideAvailable(self.Owner()->characterSide),
		       [&self](Who *each) { return Then(self.Owner(), each)->Add효과부여(EffectID::공격력, self.Value(0)); });
	});
}

static void Wrath(Skill &self)
{
	// The anger is granted directly to the owner and doesn't hang on the strike, so it comes on
	// top of what InAnger adds.
	WhenIHaveAttacked(self, [&self](Skill &) { self.Owner()->GrantSelf({{EffectID::분노, self.Value(0)}}); });
}

// Each angel has ids of its own, even where the two share a function, as with 불사의존재 and Wrath. A
// change in such a function touches both.
static const SkillRow rows[] = {
    {.id = SkillID::Angel_이계의존재, .rule = 이계의존재},

    {.id = SkillID::ArchAngel_공격, .properties = 공격스킬로분류, .build = 천사공격},
    {.id = SkillID::ArchAngel_디바인소드,
     .properties = 공격스킬로분류,
     .build = 디바인소드,
     .cost = SkillCostRule{.effect = EffectID::분노, .value = 2}},
    {.id = SkillID::ArchAngel_천상의사도, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::무적>},
    {.id = SkillID::ArchAngel_불사의존재, .properties = 가변스킬임, .rule = 불사의존재},
    {.id = SkillID::ArchAngel_스워드마스터리, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::공격력>},
    {.id = SkillID::ArchAngel_천상의권능, .properties = 가변스킬임, .rule = 천상의권능},
    {.id = SkillID::ArchAngel_천상의계약, .properties = 가변스킬임, .rule = 천상의계약},
    {.id = SkillID::ArchAngel_천상의분노, .properties = 가변스킬임, .rule = Wrath},

    {.id = SkillID::ChaosAngel_공격, .properties = 공격스킬로분류, .build = 혼돈공격},
    {.id = SkillID::ChaosAngel_카오스퍼니쉬먼트,
     .properties = 공격스킬로분류,
     .build = 카오스퍼니쉬먼트,
     .shown = {.low = -1, .high = -1, .userFalls = true},
     .pierces = true,
     .preview = Punishment},
    {.id = SkillID::ChaosAngel_지저의사도, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::광포화>},
    {.id = SkillID::ChaosAngel_불사의존재, .properties = 가변스킬임, .rule = 불사의존재},
    {.id = SkillID::ChaosAngel_랜스마스터리, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::공격력>},
    {.id = SkillID::ChaosAngel_지저의권능, .properties = 가변스킬임, .rule = 지저의권능},
    {.id = SkillID::ChaosAngel_지저의계약, .properties = 가변스킬임, .rule = 지저의계약},
    {.id = SkillID::ChaosAngel_지저의분노, .properties = 가변스킬임, .rule = Wrath},
};
static const Members<SkillRow> added(rows);
