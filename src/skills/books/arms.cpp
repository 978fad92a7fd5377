// Books for those who fight with steel, fists and nerve.
#include "effects/turn_ticks.h"
#include "items/words.h"
#include "skills/heroes/jade.h"

// --- attacks

// A strike that leaves one stack of something.
template <EffectID effect> static Node StrikeOnce(Skill &self, Who *user, Target *target)
{
	// The events of an entity are numbered from 0 in the order in which they are added, and what
	// is hung on an index goes with that event. Here the effect goes with the blow itself.
	return Strike(self, user, target)->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(effect, 1), 0);
}

static Node 마그마스피어(Skill &self, Who *user, Target *target) // who burns already is stunned
{
	// Asked before the strike is built, so that the 화상 it brings along can't count as burning
	// already.
	const bool burns = target->singleTarget->effectList.ContainsType(EffectType::화상류);
	const Node spear = Strike<EffectID::화상>(self, user, target);
	return burns ? spear->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::기절, 1), 0) : spear;
}

static Node 날카로운일격(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	// As many stacks of 상처 as the victim has of 출혈: 4 bring 4. Without any, the strike stays as it
	// is, rather than granting an effect of 0.
	const int bleeding = victim->GetEffectValue(EffectID::출혈);
	const Node strike = Strike(self, user, target);
	return bleeding > 0 ? strike->AddSubEntity(Then(user, victim)->Add효과부여(EffectID::상처, bleeding), 0) : strike;
}

static Node 파동권(Skill &self, Who *user, Target *target) // goes through the first
{
	// The one aimed at gets an empty event, which carries the hits on those behind. The damage is
	// rolled inside the lambda, so it is drawn anew for each of them.
	return OnEach(Use(self, user, target->singleTarget)->Add추상이벤트(), 0, Behind(*target->singleTarget),
	              [&](Who *each) { return Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1)); });
}

static void ByBleeding(Skill &, Who *, Who *target, DataEntity *damage)
{
	damage->Add기본값(Calc출혈피해(target->GetEffectValue(EffectID::출혈), false));
}
static void 블러드크러쉬(Skill &self)
{
	// The stat grows by Value(2) and the same amount is healed, so the owner gains the life and
	// not just room for it. The healing hangs on the event that killed.
	WhenItKills(self, [&self](ActiveEntity &strike, int index) {
		Grow(*self.Owner(), Stat::생명력, self.Value(2));
		strike.AddSubEntity(self.ActMyself()->Add회복(self.Value(2)), index);
	});
}

// All life but the last point, for twice as much damage.
static int LifeToGive(const Who &user) { return user.현재생명력 - 1; }
static Node 파멸의일격(Skill &self, Who *user, Target *target)
{
	// Read once, so that price and damage rest on the same number: with 21 life, 20 are paid at
	// event 0 and 40 dealt at event 1. With 1 life there is nothing to give, and .usable in the
	// table refuses the skill.
	const int life = LifeToGive(*user);
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add피해(2 * life)
	    ->AddSubEntity(PayLife(user, life), 0);
}

// Both the aim and the strike use this number, so whoever can be aimed at has at least as many
// stacks as are taken away.
constexpr int poisonTaken = 5;
static CombatSelectConstraint ThePoisoned(Skill &)
{
	return CombatSelectConstraint::SingleOtherSideTargetable_WithCondition([](Who *, Who *target, int, CharacterSide) {
		// There may be no target to ask about, so null is tested first.
		return target && target->GetEffectValue(EffectID::중독) >= poisonTaken;
	});
}
static void ByLostLife(Skill &, Who *, Who *target, DataEntity *damage)
{
	// A fifth of the life that is missing: with 40 left of 100 it is a fifth of 60, which adds 12.
	damage->Add기본값(Share(target->최대생명력() - target->현재생명력, 0.2f));
}
static Node 독성격류(Skill &self, Who *user, Target *target)
{
	return Strike(self, user, target)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과회수(EffectID::중독, poisonTaken), 0);
}

static Node 헤비크러쉬(Skill &self, Who *user, Target *target) // worse for those beside
{
	// Three events in a row: the empty 0 carries the price in life, 1 hits the target, and the
	// empty 2 carries the hits on the neighbours.
	const Node crush = Use(self, user, target->singleTarget)
	                       ->Add추상이벤트()
	                       ->Add피해(self.GetRandomSkillValue(0, 1))
	                       ->Add추상이벤트()
	                       ->AddSubEntity(PayLife(user, self.Value(0)), 0);
	return OnEach(crush, 2, NextTo(*target->singleTarget), [&](Who *each) {
		const Node hit = Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1));
		// Each neighbour has a roll of its own, doubled afterwards: a 10 becomes 20.
		hit->GetData(0)->Add배수_곱연산(2);
		return hit;
	});
}

static void HitTheStunned(Skill &, Who *, Who *target, DataEntity *damage)
{
	// The property is added whoever is hit; only the doubling depends on 기절.
	damage->AddProperty(DataEntity::어둠속성);
	if(target->HasEffect(EffectID::기절))
		damage->Add배수_곱연산(2);
}

// --- places

static int AnotherPlace(Skill &self, const Who &user)
{
	// Draws 0 or 1 and puts 2 in place of the user's own position. From 0 that leaves 2 or 1, from
	// 1 it leaves 0 or 2, and from 2 the draw stands as it is, so the leap never ends where it
	// began.
	const int place = self.개별스킬RandomClass()->Next(0, 2);
	return place == user.characterOrder ? 2 : place;
}

static Node 곡예(Skill &self, Who *user, Target *) // the mark between both leaps lets it happen once more
{
	const Node leap = Then(user, user)->Add방어도(self.Value(0));
	// The first leap sets the mark and the second takes it away, so a third would start over with
	// setting it.
	if(user->HasEffect(EffectID::Inv_곡예))
		leap->Add효과제거(EffectID::Inv_곡예);
	else
		leap->Add효과부여(EffectID::Inv_곡예, 1);
	return Use(self, user, user)->Add이동(AnotherPlace(self, *user))->AddSubEntity(leap, 0);
}

static Node 그림자춤(Skill &self, Who *user, Target *)
{
	// Happens right here while the node is built, unlike the move and the effects, which are part
	// of the node.
	user->progress.ResetAllOverload();
	const Node dance = Use(self, user, user)->Add이동(AnotherPlace(self, *user));
	return With<EffectID::민첩함, EffectID::은밀>(dance, self, user, user, 0);
}

static Node 전술적재배치(Skill &self, Who *user, Target *)
{
	// Positions are compared as they are before the move. From 0 the user goes to 1: an ally at 1
	// is given 도발, one at 2 gets nullptr, which adds nothing. From 1 the user goes to 2, and both
	// others are given it.
	const int behind = user->characterOrder + 1;
	return OnEach(Use(self, user, user)->Add이동(behind), 0, OthersBeside(*user), [&](Who *each) -> Node {
		return each->characterOrder <= behind ? Then(user, each)->Add효과부여(EffectID::도발, self.Value(0)) : nullptr;
	});
}

// --- defence

static Node 담금질(Skill &self, Who *user, Target *)
{
	// The empty event is there so that the damage to oneself has something to hang on.
	const Node heat = Use(self, user, user)->Add추상이벤트();
	heat->AddSubEntity(ActiveEntity::Create(user)->Add고정피해(self.Value(0)), 0); // nobody's doing, as in PayLife
	return With<EffectID::방어력>(heat, self, user, user, 1);
}

static Node 결의(Skill &self, Who *user, Target *target)
{
	const Node block = Block(self, user, target);
	// Block has to be built first, since the factor is put on the value that it has laid down as
	// event 0.
	block->GetData(0)->Add배수_곱연산(MoreWhenHurt(*user, 100 * self.Value(1)));
	return block;
}

static Node 배수의진(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)
	    ->Add효과부여(EffectID::Inv_배수의진, 1)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::방어력, 10), 0);
}

static Node 피의노래(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide,
	                 [](const Node &song) { song->Add효과부여(EffectID::피의노래, 1); });
}

// The named fields must keep the order in which SkillRow declares them, and those left out keep
// their defaults. A .build makes the node of a use, while a .rule sets up listeners for the skill.
static const SkillRow rows[] = {
    {.id = SkillID::G_폭풍연타,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Blows<5>,
     .uses = oncePerFight,
     .shown = {.hits = Always<5>}},
    {.id = SkillID::G_라이트닝소드, .properties = 공격스킬로분류 | 가변스킬임, .build = StrikeOnce<EffectID::혼절>},
    {.id = SkillID::G_마그마스피어,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 마그마스피어,
     .preview = Of<DataEntity::불속성>},
    {.id = SkillID::G_날카로운일격,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 날카로운일격,
     .uses = oncePerFight},
    {.id = SkillID::G_그로기임팩트,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Strike<EffectID::취약>,
     .uses = oncePerFight,
     .aim = OneOfThemWith<EffectID::무방비>,
     .usable =
         [](Skill &self) {
	         // Must ask for the same effect as .aim, so that the skill can't be chosen when there
	         // is nobody to aim it at.
	         return HasTargetableWithCondition(self.Owner()->상대진영(),
	                                           [](const Who &each) { return each.HasEffect(EffectID::무방비); });
         }},
    {.id = SkillID::G_파동권,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 파동권,
     .shown = {-1, -1}}, // whoever it is aimed at isn't hurt
    {.id = SkillID::G_블러드크러쉬,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Strike,
     .rule = 블러드크러쉬,
     .aim = OneOfThemWith<EffectID::출혈>,
     .pierces = true,
     .preview = ByBleeding},
    {.id = SkillID::G_파멸의일격,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 파멸의일격,
     .usable = [](Skill &self) { return LifeToGive(*self.Owner()) > 0; },
     .shown = {-1, -1},
     .preview = [](Skill &, Who *user, Who *, DataEntity *damage) { damage->Add기본값(2 * LifeToGive(*user)); }},
    {.id = SkillID::G_독성격류,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 독성격류,
     .aim = ThePoisoned,
     .preview = ByLostLife},
    {.id = SkillID::G_헤비크러쉬,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 헤비크러쉬,
     .shown = {.spreads = ToBothSides},
     .preview =
         [](Skill &self, Who *, Who *target, DataEntity *damage) {
	         // Has to agree with the doubling in 헤비크러쉬. With a range of 2, those at 0 and 1 can be
	         // aimed at and show the plain damage, while the one at 2 shows twice as much.
	         if(target->relativeOrder() >= self.range()) // who can only be hit from beside
		         damage->Add배수_곱연산(2);
         },
     .costSprite = "Sprite/HP",
     .costText = [](Skill &self) { return std::to_string(self.Value(0)); }},
    {.id = SkillID::G_다크피스톨,
     .properties = 공격스킬로분류 | 도발효과를받지않음 | 가변스킬임,
     .build = Strike,
     .aim = [](Skill &) { return CombatSelectConstraint::SingleOtherSideTargetable(); },
     .preview = HitTheStunned},
    {.id = SkillID::G_태클,
     .properties = 공격스킬로분류 | 위치를이동시키는스킬임 | 가변스킬임,
     .build = StrikeToTheBack},

    {.id = SkillID::G_곡예,
     .properties = 이동스킬로분류 | 가변스킬임,
     .build = 곡예,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::G_그림자춤,
     .properties = 이동스킬로분류 | 가변스킬임,
     .build = 그림자춤,
     .uses = oncePerFight,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::G_전술적재배치, .properties = 이동스킬로분류 | 가변스킬임, .build = 전술적재배치},

    {.id = SkillID::G_담금질, .properties = 공격스킬로분류 | 가변스킬임, .build = 담금질, .uses = oncePerFight},
    {.id = SkillID::G_결의, .properties = 가변스킬임, .build = 결의},
    {.id = SkillID::G_배수의진, .properties = 가변스킬임, .build = 배수의진, .uses = oncePerRest},
    {.id = SkillID::G_피의노래, .properties = 가변스킬임, .build = 피의노래, .uses = oncePerRest},
};
// Stands below the table because the objects of one source file are built from top to bottom.
static const Members<SkillRow> added(rows);
