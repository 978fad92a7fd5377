// Scarlett with a lance. She reaches past the first row, never stands still, and every attack speeds up the next.
#include "characters/foretold.h"
#include "skills/heroes/scarlett.h"

#include <algorithm>

// --- attacks

static Node 트리플스탭(Skill &self, Who *user, Target *target)
{
	// Three entries with a roll each, so the blows can differ, say 4, 6 and 5. The row's Always<3>
	// has to name the same number.
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add피해(self.GetRandomSkillValue(0, 1));
}

static Node 깊이찌르기(Skill &self, Who *user, Target *target) // the mark passes the hit on to whoever stands behind
{
	// The mark goes on first, the damage comes beneath it, and the mark is taken off after the
	// damage in the same node. Without that last step it would still be there for later hits.
	Who *victim = target->singleTarget;
	return Use(self, user, victim)
	    ->Add효과부여(EffectID::Inv_깊이찌르기, 1)
	    ->AddSubEntity(
	        Then(user, victim)->Add피해(self.GetRandomSkillValue(0, 1))->Add효과제거(EffectID::Inv_깊이찌르기), 0);
}

// Whoever is hit through the one before takes what that one has taken.
static void AsMuchAsTheFirst(Skill &, Who *, Who *victim, DataEntity *damage)
{
	// Works only if the one in front has been reckoned before the one behind. If that one has
	// taken 9, the roll is replaced by 9 and marked as 고정수치; if nothing was taken, the roll stays
	// as it is.
	const Who *before = GetCharacter(victim->characterSide, victim->characterOrder - 1);
	if(const int taken = damage->foretold->taken[before]; taken > 0) {
		damage->수치초기화(taken);
		damage->AddProperty(DataEntity::고정수치);
	}
}

static Node 사우전드드롭스(Skill &self, Who *user, Target *target)
{
	// Value(2) is the number of waves, and the row shows the same value as its number of hits.
	return StrikeInWaves(self, user, target->targetSide, self.Value(2));
}

static Node 전진찌르기(Skill &self, Who *user, Target *target)
{
	// The thrust is on the root, the step and the block beneath it. One step forward is order - 1:
	// from 2 to 1.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->AddSubEntity(Then(user, user)->Add이동(user->characterOrder - 1)->Add방어도(self.Value(2)), 0);
}

// A step back, then the throw: the farther it flies, the harder it hits.
static int Flight(const Skill &self, const Who &user, const Who &target)
{
	// Her place after the step back, no farther than 2, plus the target's order plus 1. From order
	// 0 at a target of order 1 that is 1 + 1 + 1 = 3, so a value of 2 gives 6. From order 1 and
	// from order 2 the share of her own place is the same.
	return self.Value(2) * (std::min(user.characterOrder + 1, 2) + target.characterOrder + 1);
}
static Node 투창(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	// Flight reads her order while she hasn't moved yet and adds the step by itself. Calling it
	// after the move would count the step twice.
	return Use(self, user, victim)
	    ->Add추상이벤트()
	    ->Add피해(self.GetRandomSkillValue(0, 1) + Flight(self, *user, *victim))
	    ->AddSubEntity(Then(user, user)->Add이동(user->characterOrder + 1), 0);
}

static Node 혼신의일격(Skill &self, Who *user, Target *target)
{
	// Each point of Flurry counts Value(2) times: 4 points at a value of 3 make 12.
	return LastBlow(self, user, target, Flurry(*user) * self.Value(2));
}

// --- between them

static Node 경계태세(Skill &self, Who *user, Target *)
{
	// Flurry adds to the counter here and leaves the block alone: a value of 3 and 2 points make
	// 5.
	return Use(self, user, user)
	    ->Add방어도(self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::반격, self.Value(1) + Flurry(*user)), 0);
}
static Node 회전방어(Skill &self, Who *user, Target *target)
{
	// The block goes to the one she has chosen, but it is her own Flurry that raises it.
	return Use(self, user, target->singleTarget)->Add방어도(self.Value(0) + Flurry(*user));
}
static Node 몸풀기(Skill &self, Who *user, Target *target)
{
	// The action points are hers; the 무방비 goes to the chosen target.
	return Use(self, user, user)
	    ->AddAP변동(self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::무방비, self.Value(1)), 0);
}

// --- what she has learned for good

static void 정면돌파(Skill &self)
{
	// Only the place where she is found counts. What moved her isn't asked, so it need not be a
	// skill of her own.
	self.OnMine(Bus::on이동, [&self](Who *who, ActiveEntity *cause, int index) {
		if(who->characterOrder == 0)
			cause->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::강화, self.Value(0)), index);
	});
}

static void 아크로배틱(Skill &self)
{
	// When this happens is up to Acrobatics; the callback only puts block on the node that it is
	// handed.
	Acrobatics(self, 1, [&self](const Node &move) { move->Add방어도(self.Value(0)); });
}

static void 약점강타(Skill &self)
{
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// The comparison adds 1 when the hit is a counter: with a value of 1, a critical counter
		// stuns for 2 and another critical hit for 1. Hits that aren't critical add nothing.
		const int stuns = self.Value(0) + (hit->type == ActiveEntity::반격);
		if(hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(Then(self.Owner(), hit->대상캐릭터())->Add효과부여(EffectID::기절, stuns), index);
	});
}

// Moving skills that refuse to work under 이동불가 say so through .usable, not in their builders,
// which move without asking. What .shown says about hits is kept apart from the builder too, so a
// change of their number has to be made in both.
static const SkillRow rows[] = {
    {.id = SkillID::Lancer_급소찌르기, .properties = 공격스킬로분류, .build = Strike<EffectID::출혈>, .pierces = true},
    {SkillID::Lancer_경계태세, None, 경계태세},
    {SkillID::Lancer_방세전환, None, AllOutBlock},
    {.id = SkillID::Lancer_트리플스탭, .properties = 공격스킬로분류, .build = 트리플스탭, .shown = {.hits = Always<3>}},
    {.id = SkillID::Lancer_깊이찌르기,
     .properties = 공격스킬로분류,
     .build = 깊이찌르기,
     .shown = {.spreads = ToTheNextBehind},
     .preview = AsMuchAsTheFirst},
    {.id = SkillID::Lancer_준비만전, .rule = GrantAtStart<EffectID::연참>},
    {.id = SkillID::Lancer_사우전드드롭스,
     .properties = 공격스킬로분류,
     .build = 사우전드드롭스,
     .uses = oncePerFight,
     .shown = {.hits = ByValue<2>}},
    {.id = SkillID::Lancer_전진찌르기,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 전진찌르기,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Lancer_정면돌파, .rule = 정면돌파},
    {.id = SkillID::Lancer_투창,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 투창,
     .aim = [](Skill &) { return CombatSelectConstraint::SingleOtherSideTargetable(); },
     .usable = Without<EffectID::이동불가>,
     .preview = [](Skill &self, Who *user, Who *target,
                   DataEntity *damage) { damage->Add기본값(Flight(self, *user, *target)); }},
    {.id = SkillID::Lancer_아크로배틱, .rule = 아크로배틱},
    {SkillID::Lancer_회전방어, None, 회전방어},
    {.id = SkillID::Lancer_발경,
     .properties = 공격스킬로분류 | 위치를이동시키는스킬임,
     .build = StrikeToTheBack,
     .preview = [](Skill &, Who *user, Who *target,
                   DataEntity *damage) { damage->Macro_치명타피해로설정(user, target, false); }},
    {.id = SkillID::Lancer_약점강타, .rule = 약점강타},
    {.id = SkillID::Lancer_혼신의일격,
     .properties = 공격스킬로분류 | 연참이고정감소됨 | 이동스킬로분류,
     .build = 혼신의일격,
     .preview = [](Skill &self, Who *user, Who *,
                   DataEntity *damage) { damage->Add기본값(Flurry(*user) * self.Value(2)); }},
    {.id = SkillID::Lancer_몸풀기, .build = 몸풀기, .uses = oncePerFight},
};
static const Members<SkillRow> added(rows);
