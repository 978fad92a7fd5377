// Iris as a huntress. She marks her prey, moves around it, and the forest hunts with her.
#include "characters/foretold.h"
#include "core/ids/seed_type.h"
#include "skills/heroes/iris.h"

// --- shots

static Node 윈드러너(Skill &self, Who *user, Target *target)
{
	return LeapsBack(AddHit(Use(self, user, target->singleTarget)->Add추상이벤트(), self, user), user);
}

static CombatSelectConstraint OppositeHer(Skill &)
{
	// From place 1 she can aim only at the enemy in place 1, so moving changes whom she can reach.
	return CombatSelectConstraint::SingleOtherSideAvailable_WithCondition(
	    [](Who *from, Who *, int place, CharacterSide) { return place == from->characterOrder; });
}

static Node 그래플링(Skill &self, Who *user, Target *target) // face to face, both in front
{
	// The damage has index 0 and the two abstract events are 1 and 2. Both are drawn to the front
	// together at 1, and only then does she gain her speed at 2.
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add추상이벤트()
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, target->singleTarget)->Add이동(0), 1)
	    ->AddSubEntity(Then(user, user)->Add이동(0), 1)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::민첩함, self.Value(2)), 2);
}

// Flies over everybody: friends in front of her grow stronger, then it goes through the others, one after another.
static Node 에테리얼애로우(Skill &self, Who *user, Target *target)
{
	const Node arrow = Use(self, user, user);
	for(int step = 0; step < 6; ++step)
		arrow->Add추상이벤트();
	// Goes from the friend right before her to the very front: from place 2, place 1 comes at step
	// 0 and place 0 at step 1. At place 0 the loop doesn't run.
	for(int step = 0; step < user->characterOrder; ++step)
		if(Who *each = GetIfAvailable(user->characterSide, user->characterOrder - 1 - step))
			arrow->AddSubEntity(Then(user, each)->Add효과부여(EffectID::상급강화, self.Value(0)), step);
	// The index grows with the enemy's place, so the front is pierced first. From place 1, enemy 0
	// is hit at index 2 and enemy 1 at index 3.
	for(Who *each : GetSameSideAvailable(target->targetSide))
		arrow->AddSubEntity(
		    Then(user, each)->Add피해(self.GetRandomSkillValue(1, 2))->Add효과부여(EffectID::취약, self.Value(3)),
		    user->characterOrder + 1 + each->characterOrder);
	return arrow;
}

static Node 애로우스톰(Skill &self, Who *user, Target *) // where they fall, nobody knows
{
	const Node storm = Use(self, user, user);
	for(int arrow = 0; arrow < 5; ++arrow) {
		// Draws a place, not a person, from a seed kept for this purpose. Several arrows can fall
		// on the same place, and one can fall where nobody stands.
		const int place = Global_Random::GetRandom(SeedType::랜덤적군위치)->Next(0, 3);
		// Each round adds one event and hangs its arrow there, so the loop counter is also the
		// index and the arrows fall one by one.
		storm->Add추상이벤트()->AddSubEntity(ActiveEntity::Create(user, Data_CombatPosition{user->상대진영(), place})
		                                         ->Add피해(self.GetRandomSkillValue(0, 1)),
		                                     arrow);
	}
	return storm;
}

static Node 덩굴화살(Skill &self, Who *user, Target *target) // grows from her own blood
{
	// The price is a share of present life, not of the maximum: at 10 percent, 40 life costs 4 and
	// 20 life costs 2. She pays at index 0, before the damage and the seeds at index 1.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->AddSubEntity(PayLife(user, self.PercentOf(user->현재생명력, 2)), 0)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::씨앗, self.Value(3)), 1);
}

// --- between them

static Node 숲의노래(Skill &self, Who *user, Target *target)
{
	Who *healed = target->singleTarget;
	return Use(self, user, healed)
	    ->Add효과부여(EffectID::재생, self.Value(0))
	    ->AddSubEntity(Then(user, healed)->Add방어도(self.Value(1)), 0);
}
static Node 교감(Skill &self, Who *user, Target *target)
{
	Who *companion = target->singleTarget;
	// Attack and vigour both take Value(1), so they grow together; only the block has a number of
	// its own.
	return Use(self, user, companion)
	    ->Add방어도(self.Value(0))
	    ->AddSubEntity(Then(user, companion)
	                       ->Add효과부여(EffectID::공격력, self.Value(1))
	                       ->Add효과부여(EffectID::활력, self.Value(1)),
	                   0);
}
static Node 사냥시작(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::사냥시작, 1);
}

// --- what she has learned for good

static void 지원사격(Skill &self)
{
	// The added damage ignores block and is a fixed value without a roll.
	HelpsAgainstTheStunned(self, [&self](const Node &shot) { shot->Add방어무시피해(self.Value(0)); });
}

static void 백스텝(Skill &self) // each step back protects her; the note holds the place from which she moves
{
	// Must be taken before the move, since afterwards only the new place is known.
	self.OnCausedByMe(Bus::on이동할예정, [&self](ActiveEntity *, int) { self.note = self.Owner()->characterOrder; });
	self.OnMine(Bus::on이동, [&self](Who *who, ActiveEntity *cause, int index) {
		// From place 0 to 2 with Value(0) at 5 she gets 2 * 5 = 10 block. Steps forward are
		// negative and give nothing. Moves that others cause are left out, because the note isn't
		// renewed for them and would hold an old place.
		if(const int steps = who->characterOrder - self.note; steps > 0 && cause->주체캐릭터.get() == who)
			cause->AddSubEntity(self.ActMyself()->Add방어도(steps * self.Value(0)), index);
	});
}

static void 사냥꾼의표식(Skill &self) // the first wound is the deepest
{
	// Shared by the real hit and the forecast, so both follow the same condition.
	const auto mark = [&self](Who &victim, DataEntity &damage) {
		// Only a victim at full life is marked; one point less and the damage stays as it is.
		if(LifeFor(damage, victim) != victim.최대생명력())
			return;
		damage.Add증가량(self.Owner()->GetEffectValue(EffectID::Inv_사냥꾼의표식));
		damage.AddProperty(DataEntity::사냥꾼의표식);
	};
	// The lambda keeps its own copy of mark, because the local one is gone when the event comes.
	self.OnCausedByMe(Bus::on피해입을예정, [mark](ActiveEntity *hit, int index) {
		// A hit can be aimed at a place instead of a person, as in 애로우스톰, and then there may be no
		// victim.
		if(Who *victim = hit->대상캐릭터())
			mark(*victim, *hit->GetData(index));
	});
	self.OnMine(Bus::onCalc피해입을예측,
	            [mark](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) { mark(*victim, *damage); });
}

static void 생존본능(Skill &self)
{
	self.OnMine(Bus::on스킬사용, [&self](Who *hunter, Skill *used, Target *) {
		// The null test has to come first. Attacks don't count, and once she holds Value(1) of the
		// immunity she gets no more.
		if(!used || used->Has(공격스킬로분류) || hunter->GetEffectValue(EffectID::면역) >= self.Value(1))
			return;
		// Drawn only after the tests, so skills that can't earn anything leave the random sequence
		// of this skill untouched.
		if(self.개별스킬RandomClass()->Next(0, 2) == 0)
			self.ActMyself()->Add효과부여(EffectID::면역, self.Value(0))->ApplyDataAndGraphic();
	});
}

static void 함정설계(Skill &self) // whoever she protects strikes back
{
	// Serves both events below, and hangs the counterattack on the entry that gave the protection.
	const auto trap = [&self](ActiveEntity *cover, int index) {
		cover->AddSubEntity(Then(self.Owner(), cover->대상캐릭터())->Add효과부여(EffectID::반격, self.Value(0)), index);
	};
	self.OnByMe(Bus::on방어도획득, trap);
	self.OnByMe(Bus::on효과부여할예정_처리완료, [trap](ActiveEntity *gift, int index) {
		// Of all the effects she gives, only armour counts. The counterattack given by the trap
		// has another id, so it doesn't set the trap off again.
		if(gift->GetData(index)->ref효과->id() == EffectID::철갑)
			trap(gift, index);
	});
}

// 곡사 and 표적사격 belong together: the first leaves 표적 on its victim, and the second can be aimed only
// at somebody who has it.
static const SkillRow rows[] = {
    {.id = SkillID::Hunter_윈드러너,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 윈드러너,
     .usable = StandsInFront,
     .shown = {.stepsBack = 2},
     .pierces = true},
    {.id = SkillID::Hunter_숲의노래, .build = 숲의노래, .uses = oncePerFight},
    {.id = SkillID::Hunter_지원사격, .rule = 지원사격},
    {.id = SkillID::Hunter_곡사,
     .properties = 공격스킬로분류 | 도발효과를받지않음,
     .build = Strike<EffectID::표적>,
     .aim = OppositeHer},
    {SkillID::Hunter_그래플링, 공격스킬로분류 | 이동스킬로분류 | 위치를이동시키는스킬임, 그래플링},
    {.id = SkillID::Hunter_백스텝, .rule = 백스텝},
    {SkillID::Hunter_교감, None, 교감},
    {.id = SkillID::Hunter_에테리얼애로우,
     .properties = 공격스킬로분류,
     .build = 에테리얼애로우,
     .uses = oncePerFight,
     .shown = {1, 2}},
    {.id = SkillID::Hunter_표적사격,
     .properties = 공격스킬로분류,
     .build =
         [](Skill &self, Who *user, Target *target) {
	         return Strike(self, user, target)
	             ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::기절, 1), 0);
         },
     .aim =
         [](Skill &) {
	         // The condition can be asked about a place where nobody stands, so the target is
	         // tested before its effects.
	         return CombatSelectConstraint::SingleOtherSideAvailable_WithCondition(
	             [](Who *, Who *target, int, CharacterSide) { return target && target->HasEffect(EffectID::표적); });
         }},
    {SkillID::Hunter_애로우스톰, 공격스킬로분류, 애로우스톰},
    {.id = SkillID::Hunter_사냥꾼의표식, .rule = 사냥꾼의표식},
    {.id = SkillID::Hunter_절단화살,
     .properties = 공격스킬로분류,
     .build = Strike<EffectID::출혈>,
     .uses = oncePerFight,
     .pierces = true},
    {.id = SkillID::Hunter_생존본능, .rule = 생존본능},
    {.id = SkillID::Hunter_함정설계, .rule = 함정설계},
    {SkillID::Hunter_덩굴화살, 공격스킬로분류, 덩굴화살},
    {.id = SkillID::Hunter_사냥시작, .build = 사냥시작, .uses = oncePerFight},
};
// Refers to the table above and has to be defined after it.
static const Members<SkillRow> added(rows);
