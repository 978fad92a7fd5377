// What a book changes in its reader for good.
#include "core/ids/scene_type.h"
#include "core/scene_manager.h"
#include "core/tables/rows.h"
#include "skills/words.h"

// --- a bigger body, for a price in each fight

template <EffectID price, int sign> static void MoreLifeFor(Skill &self)
{
	// The gain in life is set up first and the hook for its price second. The hook keeps a
	// reference to the skill, so the skill has to outlive it.
	MoreLife(self);
	// Value(1) gives the size of the price and the template's sign its direction: with Value(1) at
	// 2, the pair <방어력, -1> grants -2 of that effect. It is granted anew as each fight starts.
	self.On(Bus::on전투시작, [&self] { self.Owner()->GrantSelf({EffectGrant{price, sign * self.Value(1)}}); });
}
static void FeelNewLife(Skill &self) // on the scene of a fight it is a healing like any other
{
	// In combat the healing has to be an entity that is applied at once, so that it is both
	// counted and drawn. Anywhere else FillNewLife does the work.
	if(Global_SceneManager::CurrentScene() == SceneType::Combat)
		self.ActMyself()->Add회복(self.Value(0))->ApplyDataAndGraphic();
	else
		FillNewLife(self);
}

// --- in its own turns

static void 거인의힘(Skill &self)
{
	self.OnMine(Bus::on스킬사용, [&self](Who *user, Skill *used, Target *) {
		// The listed cost decides, and a cost equal to Value(0) is enough. The grant is a share of
		// the life the user has now, so the same skill gives less to a hurt reader.
		if(used->defaultCostAP() >= self.Value(0))
			user->GrantSelf({{EffectID::집중, self.PercentOf(user->현재생명력, 1)}});
	});
}

static void 속사(Skill &self)
{
	AsMyTurnEnds(self, [&self] {
		Who *shooter = self.Owner();
		// The last argument tells whether marked characters come first; with false they get no
		// precedence.
		Who *victim = GetRandomAvailableCharacter(shooter->상대진영(), self.개별스킬RandomClass(), false);
		// Nobody may be left to shoot at when the turn ends, and then nothing is built or applied.
		if(victim)
			Use(self, shooter, victim)->Add피해(self.GetRandomSkillValue(0, 1))->ApplyDataAndGraphic();
	});
}

static void 자연의정기(Skill &self)
{
	AsMyTurnBegins(self, [&self] {
		if(self.Owner()->HasEffect(EffectID::활력))
			self.ActMyself()->AddAP변동(1)->ApplyDataAndGraphic();
	});
}

static void 경량화(Skill &self)
{
	self.OnMine(Bus::onCalc스킬기본소모AP, [](Who *, Skill *skill, DataEntity *cost) {
		// The test reads the cost in the skill's data and not the one being calculated, so other
		// changes don't sway it. A skill listed at 3 gets -1, while one listed at 2 or less is
		// left alone.
		if(skill->data.actionpointrequired > 2)
			cost->Add증가량(-1);
	});
}
static void 원기왕성(Skill &self)
{
	self.OnMine(Bus::onCalc최대행동력, [](Who *who, DataEntity *points) {
		// The comparison is exact: one missing point of life takes the extra action point away
		// until the reader is whole again.
		if(who->현재생명력 == who->최대생명력())
			points->Add증가량(1);
	});
}

// --- as it strikes

static void 고립된표적(Skill &self)
{
	WhenIAttack(self, [](DataEntity &damage, Who *victim) {
		// The victim can be null here, so it is tested before its neighbours are looked up.
		// Anybody standing next to it cancels the bonus.
		if(victim && NextTo(*victim).empty())
			damage.Add배수(1.2f);
	});
}
static void 치명적한수(Skill &self)
{
	MyCriticalHits(self, [&self](DataEntity &chance) {
		// Defence is read whenever the chance is calculated, so it counts as it stands then: 3 of
		// it with Value(0) at 5 add 15.
		chance.Add증가량(self.Owner()->GetEffectValue(EffectID::방어력) * self.Value(0));
	});
}
static void 치명적연쇄(Skill &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// One entity can carry several entries, and the index picks the one that did this damage.
		// The reward hangs on the same index, so it belongs to the critical blow and not to
		// another part of the skill.
		if(hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::집중, self.Value(0)), index);
	});
}

// --- as it is struck

template <EffectID... any> static void EnduresWith(Skill &self)
{
	WhenIAmHit(self, [&self](DataEntity &damage) {
		// One of the listed effects is enough, and having several doesn't stack: with both 반격 and
		// 반사 the factor is still 0.8 and not 0.64.
		if((self.Owner()->HasEffect(any) || ...))
			damage.Add배수(0.8f);
	});
}
static void 카운터플레이(Skill &self)
{
	self.OnAtMe(Bus::on효과부여할예정, [&self](ActiveEntity *gift, int index) {
		if(gift->GetData(index)->ref효과->id() == EffectID::도발)
			gift->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::반사, self.Value(0)), index);
	});
}
static void 철인(Skill &self) // block heals when it goes, instead of turning into plating
{
	// Multiplying by 0 leaves no plating from the block that goes, so the same block can't be
	// turned into plating and healing both.
	self.OnMine(Bus::onCalc방어도초기화후전환철갑량, [](Who *, DataEntity *plating) { plating->Add배수_곱연산(0); });
	self.OnAtMe(Bus::on턴시작방어도초기화할예정, [&self](ActiveEntity *reset, int index) {
		// This runs while the reset is still to come, so the block can still be read. The half is
		// rounded down: 7 block heal 3, and 1 block heals nothing and adds no entity.
		if(const int healing = self.Owner()->현재방어도 / 2; healing > 0)
			reset->AddSubEntity(self.ActMyself()->Add회복(healing), index);
	});
}

// Each row ties a skill to the rule that sets up its hooks. Rows that differ only in effects share
// one template, and onTrain names what happens once, at the moment of learning.
static const SkillRow rows[] = {
    {.id = SkillID::G_활력의문신,
     .properties = 가변스킬임,
     .rule = MoreLifeFor<EffectID::회복불가, 1>,
     .onTrain = FeelNewLife},
    {.id = SkillID::G_야수화,
     .properties = 가변스킬임,
     .rule = MoreLifeFor<EffectID::방어력, -1>,
     .onTrain = FeelNewLife},
    {.id = SkillID::G_거인의힘, .properties = 가변스킬임, .rule = 거인의힘},
    {.id = SkillID::G_가시외피, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::견고, EffectID::반사>},
    {.id = SkillID::G_바람의길, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::연참>},
    {.id = SkillID::G_속사, .properties = 가변스킬임, .rule = 속사},
    {.id = SkillID::G_자연의정기, .properties = 가변스킬임, .rule = 자연의정기},
    {.id = SkillID::G_경량화, .properties = 가변스킬임, .rule = 경량화},
    {.id = SkillID::G_원기왕성, .properties = 가변스킬임, .rule = 원기왕성},
    {.id = SkillID::G_고립된표적, .properties = 가변스킬임, .rule = 고립된표적},
    {.id = SkillID::G_치명적한수, .properties = 가변스킬임, .rule = 치명적한수},
    {.id = SkillID::G_치명적연쇄, .properties = 가변스킬임, .rule = 치명적연쇄},
    {.id = SkillID::G_면역력, .properties = 가변스킬임, .rule = EnduresWith<EffectID::면역>},
    {.id = SkillID::G_유술, .properties = 가변스킬임, .rule = EnduresWith<EffectID::반격, EffectID::반사>},
    {.id = SkillID::G_카운터플레이, .properties = 가변스킬임, .rule = 카운터플레이},
    {.id = SkillID::G_철인, .properties = 가변스킬임, .rule = 철인},
};
static const Members<SkillRow> added(rows);
