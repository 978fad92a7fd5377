// Books that only Scarlett or Jade can read, some of them only as a certain class.
#include "core/ids/character_id.h"
#include "skills/heroes/jade.h"

// --- Scarlett

static Node 집념(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)
	    ->Add효과부여(EffectID::Inv_스킬무료사용, 1)
	    ->AddSubEntity(PayLife(user, self.Value(0)), 0);
}

// The soul is granted whether or not the victim lives on. What a death brings in addition comes
// from RewardTheSacrifice.
static Node 제물의식(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add고정피해(self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::영혼, self.Value(1)), 0);
}
static void RewardTheSacrifice(Skill &self) // even of a life that can't end
{
	// This hears of other deaths too, so the type of the entity is compared. The reward goes to
	// whoever performed the rite and hangs on the event that kills.
	self.On(Bus::on사망할예정, [&self](Who *, ActiveEntity *rite, int index, DataEntity *) {
		Who *priest = rite->주체캐릭터.get();
		if(rite->type == self.type)
			rite->AddSubEntity(Then(priest, priest)->Add효과부여(EffectID::연참, self.Value(2)), index);
	});
}

static Node 영혼흡수(Skill &self, Who *user, Target *)
{
	// Counted before the node that removes them is built: 3 souls become 3 stacks of 집중.
	const int souls = user->GetEffectValue(EffectID::영혼);
	return Use(self, user, user)
	    ->Add효과제거(EffectID::영혼)
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::집중, souls), 0);
}

// --- Jade

static Node 강제수복(Skill &self, Who *user, Target *target)
{
	Who *healed = target->singleTarget;
	// Heals exactly what is missing, so 30 of 80 brings 50. The block and the 기절 follow upon the
	// healing.
	return Use(self, user, healed)
	    ->Add회복(healed->최대생명력() - healed->현재생명력)
	    ->AddSubEntity(Then(user, healed)->Add방어도(self.Value(0))->Add효과부여(EffectID::기절, 1), 0);
}

// Shared by the preview and the blast, so that both count alike: 3 stacks are worth 90.
static int Hellfire(const Who &target) { return 30 * target.GetEffectValue(EffectID::업화); }
static void ByHellfire(Skill &, Who *, Who *target, DataEntity *damage)
{
	damage->AddProperty(DataEntity::불속성);
	damage->Add기본값(Hellfire(*target));
}
static Node 파이로클라즘(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	// One roll serves everybody, and the stacks are counted before the node takes them away. With
	// 2 stacks and a roll of 11 the victim takes 71 and those beside it 35, as the half is rounded
	// down.
	const int blast = Hellfire(*victim) + self.GetRandomSkillValue(0, 1);
	const Node burst = Use(self, user, victim)
	                       ->Add피해(blast, DataEntity::불속성)
	                       ->AddSubEntity(Then(user, victim)->Add효과제거(EffectID::업화), 0);
	return OnEach(burst, 0, NextTo(*victim),
	              [&](Who *each) { return Then(user, each)->Add피해(blast / 2, DataEntity::불속성); });
}

static Node 페더라이트(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::페더라이트, 1);
}

static void 원소학(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Read when the fight begins, not when the rule is set up, so it is the value of that
		// moment.
		const int charges = self.Value(0);
		std::vector<EffectGrant> elements = {
		    {EffectID::불원소, charges}, {EffectID::얼음원소, charges}, {EffectID::전기원소, charges}};
		if(self.Owner()->characterID() == CharacterID::Jade_Druid)
			elements.push_back({EffectID::숲원소, charges});
		self.Owner()->GrantSelf(elements);
	});
}

static void 프로즌하트(Skill &self)
{
	self.OnOurs(Bus::onCalc획득할방어도, [&self](Who *, Who *, DataEntity *block) {
		// The owner's own stacks count, and they are asked for at each calculation, so the bonus
		// follows them as they come and go.
		block->Add증가량(self.Owner()->GetEffectValue(EffectID::얼음원소));
	});
}

static void 불의격노(Skill &self)
{
	// One rule for the hit and for its forecast, so that the two agree: against the last available
	// enemy, 20 fire damage becomes 30. The listeners hold a copy of the lambda, because the local
	// one is gone once this function returns.
	const auto rage = [&self](Who *victim, DataEntity &damage) {
		if(self.IsTheirs(victim) && damage.Has(DataEntity::불속성) && AvailableCount(victim->characterSide) == 1)
			damage.Add배수_곱연산(1.5f);
	};
	self.On(Bus::on피해입을예정,
	        [rage](ActiveEntity *hit, int index) { rage(hit->대상캐릭터(), *hit->GetData(index)); });
	self.On(Bus::onCalc피해입을예측,
	        [rage](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) { rage(victim, *damage); });
}

static void 마력흡수(Skill &self)
{
	WhenAnotherDies(self, [&self](const Node &gain) { gain->Add효과부여(EffectID::마나, self.Value(0)); });
}

// Rows with a .rule but no .build do their work through listeners alone.
static const SkillRow rows[] = {
    {.id = SkillID::G_집념, .properties = 가변스킬임, .build = 집념, .uses = oncePerFight},
    {.id = SkillID::G_제물의식,
     .properties = 가변스킬임,
     .build = 제물의식,
     .rule = RewardTheSacrifice,
     .aim = AnotherOfUs},
    {.id = SkillID::G_영혼흡수, .properties = 가변스킬임, .build = 영혼흡수, .uses = oncePerFight},

    {.id = SkillID::G_강제수복,
     .properties = 회복스킬로분류 | 가변스킬임,
     .build = 강제수복,
     .cost = Mana(1),
     .uses = oncePerRest},
    {.id = SkillID::G_파이로클라즘,
     .properties = 공격스킬로분류 | 불마법으로분류 | 가변스킬임,
     .build = 파이로클라즘,
     .aim = OneOfThemWith<EffectID::업화>,
     .preview = ByHellfire},
    {.id = SkillID::G_페더라이트, .properties = 가변스킬임, .build = 페더라이트, .cost = Mana(0), .uses = oncePerDay},
    {.id = SkillID::G_서리칼날,
     .properties = 공격스킬로분류 | 얼음마법으로분류 | 가변스킬임,
     .build = Strike<EffectID::상처>,
     .cost = Mana(3),
     .aim = OneOfThemWith<EffectID::동상>,
     .pierces = true},
    {.id = SkillID::G_원소학, .properties = 가변스킬임, .rule = 원소학},
    {.id = SkillID::G_프로즌하트, .properties = 가변스킬임, .rule = 프로즌하트},
    {.id = SkillID::G_불의격노, .properties = 가변스킬임, .rule = 불의격노},
    {.id = SkillID::G_마력흡수, .properties = 가변스킬임, .rule = 마력흡수},
};
// Hands over the table at program start, and so has to come after it.
static const Members<SkillRow> added(rows);
