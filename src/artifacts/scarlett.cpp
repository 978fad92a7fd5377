// What Scarlett carries from her second class on: one for each class, and each teaches a skill.
#include "artifacts/fate.h"
#include "artifacts/rage.h"
#include "artifacts/words.h"
#include "core/ids/seed_type.h"
#include "core/numbers.h"

#include <algorithm>

using enum ArtifactProperty;

// Turns lost armour into protection: a hit that takes 6 armour gives whoever was hit 6 of 수호, and
// one that takes none adds nothing.
static void 수호의방패(Artifact &self)
{
	self.OnAtOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(const int heldOff = hit->GetData(index)->ArmourLost(); heldOff > 0)
			hit->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::수호, heldOff), index);
	});
}

static void 스파이럴랜스(Artifact &self)
{
	self.OnMine(Bus::on스킬사용, [&self](Who *, Data_Skill *used, Data_CombatTarget *) {
		if(used->Has(SkillProperty::공격스킬로분류))
			ActAsArtifact(self)->Add효과부여(EffectID::연참, self.EffectValue(0))->ApplyDataAndGraphic();
	});
}

// --- the holy symbol keeps her faith from one fight to the next. The note says that it gives back what it kept.

static void 라스트리의성표(Artifact &self)
{
	const auto isFaith = [](const ActiveEntity &action, int index) {
		return action.GetData(index)->ref효과->id() == EffectID::신앙;
	};
	// Tops her faith up to the counter: with 12 kept and 4 already on her, 8 are given. The note
	// is up while this grant is applied, because the handler for given effects would otherwise
	// count the same faith twice.
	self.On(Bus::on전투시작, [&self] {
		self.note = 1;
		ActAsArtifact(self)
		    ->Add효과부여(EffectID::신앙, self.value - self.Owner()->GetEffectValue(EffectID::신앙))
		    ->ApplyDataAndGraphic();
		self.note = 0;
	});
	// Takes off the share that is not kept: at a value of 10 and an effect value of 50, the
	// counter changes by -5.
	self.On(Bus::on전투종료, [&self] {
		const float part = 1 - Percent(self.EffectValue(0));
		Count(self, ToWholeUp(static_cast<float>(self.value) * -part));
	});
	self.OnAtMe(Bus::on효과부여, [&self, isFaith](ActiveEntity *gift, int index) {
		if(!self.note && isFaith(*gift, index))
			gift->AddSubEntity(Counts(self, gift->GetData(index)->ref효과->EffectAmount()), index);
	});
	self.OnAtMe(Bus::on효과회수, [&self, isFaith](ActiveEntity *loss, int index) {
		if(isFaith(*loss, index))
			loss->AddSubEntity(Counts(self, -loss->GetData(index)->ref효과->EffectAmount()), index);
	});
	self.OnAtMe(Bus::on효과제거, [&self, isFaith](ActiveEntity *loss, int index) {
		if(isFaith(*loss, index))
			loss->AddSubEntity(Counts(self, -self.value), index);
	});
	// A healing shows as negative lost life, hence the sign. The faith is not counted here,
	// because the handler for given effects does that.
	self.OnAtMe(Bus::on회복, [&self](ActiveEntity *healing, int index) {
		if(const int healed = -healing->GetData(index)->LifeLost(); healed > 0)
			healing->AddPreprocessEntity(ActAsArtifact(self)->Add효과부여(EffectID::신앙, healed), index);
	});
	// Outside a fight the counter grows directly, with no effect given. The healing is still to
	// come, so only missing life counts: at 75 of 80, a healing of 12 adds 5.
	self.OnMine(Bus::on월드회복할예정, [&self](Who *hero, int amount) {
		const int healed = std::min(hero->최대생명력() - hero->현재생명력, amount);
		if(healed <= 0)
			return;
		self.ApplyWorld유물수치변동(healed);
		Fired(self);
	});
}

static void 육중한대검(Artifact &self)
{
	self.OnMine(Bus::on개별턴종료_효과부여시점, [&self](Who *hero) {
		if(hero->현재행동력 > 0)
			self.ActMyself()->Add효과부여(EffectID::면역, hero->현재행동력)->ApplyDataAndGraphic();
	});
	ShowsItsCounterWith<SkillID::ArchKnight_이너피스>(self);
}

// --- the lantern: its counter says which fate, in thousands, and how far it is

namespace {

struct Fate {
	EffectID effect, prophecy;
	int limit;
};
// The order matters: a position plus one is the fate's number in the counter and in the calls of
// progress, and the bare position is the case in Draw. Limits must stay below 1000, or progress
// would spill into the fate's number.
constexpr Fate fates[] = {{EffectID::파괴의운명, EffectID::예언_파괴, 100},
                          {EffectID::수호의운명, EffectID::예언_수호, 50},
                          {EffectID::방랑의운명, EffectID::예언_방랑, 3}};

}

static const Fate &Draw(const Who &hero)
{
	Global_Random::RandomClass &luck = *Global_Random::GetRandom(SeedType::운명의랜턴);
	// With no fate present the search ends at position 3, which leads to the default and a draw
	// among three. Otherwise the other two are drawn from, so a drawn fate never repeats the
	// present one.
	const auto present = std::ranges::find_if(fates, [&](const Fate &fate) { return hero.HasEffect(fate.effect); });
	switch(present - std::begin(fates)) {
	case 0:
		return fates[luck.Next(0, 2) ? 2 : 1];
	case 1:
		return fates[luck.Next(0, 2) ? 2 : 0];
	case 2:
		return fates[luck.Next(0, 2) ? 1 : 0];
	default:
		return fates[luck.Next(0, 3)];
	}
}

Node NextFate(Artifact &self)
{
	// The change is only built here, and the caller applies it or hangs it under a cause. So the
	// hero still has the old fate when Draw looks for it.
	const Who &hero = *self.Owner();
	const Node change = ActAsArtifact(self);
	for(const Fate &fate : fates)
		change->Add효과제거(fate.effect);
	// A prophecy replaces the draw and is used up by it. Unlike the draw, it may name the present
	// fate again.
	const auto told = std::ranges::find_if(fates, [&](const Fate &fate) { return hero.HasEffect(fate.prophecy); });
	if(told != std::end(fates))
		change->Add효과제거(told->prophecy);
	const Fate &next = told != std::end(fates) ? *told : Draw(hero);
	// The counter is set through a difference: going from 1080 to the second fate adds 2000 - 1080
	// = 920, which also wipes the old progress.
	const int base = 1000 * static_cast<int>(&next - fates + 1);
	return change->Add효과부여(next.effect, 1)->AddSubEntity(Counts(self, base - self.value), 0);
}

Node Brand(Artifact &self, Who *marked)
{
	return ActAsArtifact(self, ActiveEntityType::Artifact_운명의랜턴낙인, marked)->Add효과부여(EffectID::낙인, 1);
}

static void 운명의랜턴(Artifact &self)
{
	// Only the current fate advances, and the 0 left after a fight matches none. From 2045, 4 more
	// make 2049, but 5 reach the limit of 50 and bring the next fate; any excess is dropped.
	const auto progress = [&self](int fate, int amount, ActiveEntity *cause, int index) {
		if(self.value / 1000 != fate)
			return;
		if(self.value % 1000 + amount < fates[fate - 1].limit) {
			cause->AddPreprocessEntity(Counts(self, amount), index);
		} else {
			cause->AddPreprocessEntity(NextFate(self), index);
			Bus::CallOn리퍼운명달성(cause, index);
		}
	};
	self.On(Bus::on전투시작, [&self] { NextFate(self)->ApplyDataAndGraphic(); });
	self.On(Bus::on전투종료, [&self] { self.value = 0; });
	self.OnCausedByMe(Bus::on피해입음, [progress](ActiveEntity *hit, int index) {
		progress(1, hit->GetData(index)->FinalValue(), hit, index);
	});
	self.OnAtMe(Bus::on방어도획득, [progress](ActiveEntity *block, int index) {
		progress(2, block->GetData(index)->FinalValue(), block, index);
	});
	self.OnAtMe(Bus::on효과부여, [progress](ActiveEntity *gift, int index) {
		const Effect &given = *gift->GetData(index)->ref효과;
		if(given.id() == EffectID::철갑 && gift->type != ActiveEntity::방어도초기화)
			progress(2, given.EffectAmount(), gift, index);
	});
	self.OnMine(Bus::on이동, [progress](Who *, ActiveEntity *cause, int index) { progress(3, 1, cause, index); });
	self.On(Bus::on리퍼운명달성, [&self](ActiveEntity *cause, int index) {
		cause->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::영혼, self.EffectValue(0)), index);
		// Without an enemy to pick the pointer is null, and the reached fate gives only its 영혼.
		if(Who *marked = GetRandomAvailableCharacter(CharacterSide::Enemy, SeedType::운명의랜턴, true))
			cause->AddSubEntity(Brand(self, marked), index);
	});
}

static void 분노의쌍도끼(Artifact &self)
{
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *hero) {
		const Rage *now = RageOf(*hero), *due = RageDueTo(*hero);
		if(now != due)
			ChangeRage(ActAsArtifact(self), now, due)->ApplyDataAndGraphic();
	});
	ShowsItsCounterWith<SkillID::Berserker_영원한흉터>(self);
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::수호의방패, .rule = 수호의방패, .onGet = Teaches<SkillID::Knight_수호집중>},
    {.id = ArtifactID::스파이럴랜스, .rule = 스파이럴랜스, .onGet = Teaches<SkillID::Lancer_몸풀기>},
    {.id = ArtifactID::라스트리의성표,
     .properties = 수치표시,
     .rule = 라스트리의성표,
     .onGet = Teaches<SkillID::Paladin_치유의기도>},
    {.id = ArtifactID::육중한대검,
     .properties = 수치표시,
     .rule = 육중한대검,
     .onGet = Teaches<SkillID::ArchKnight_순환>,
     .showsCounter = ShowsWith<SkillID::ArchKnight_이너피스>},
    {.id = ArtifactID::운명의랜턴,
     .properties = 수치표시,
     .rule = 운명의랜턴,
     .onGet = Teaches<SkillID::Reaper_영혼태우기>},
    {.id = ArtifactID::분노의쌍도끼,
     .properties = 수치표시,
     .rule = 분노의쌍도끼,
     .onGet = Teaches<SkillID::Berserker_필사의각오>,
     .showsCounter = ShowsWith<SkillID::Berserker_영원한흉터>},
    {.id = ArtifactID::룬문자, .properties = 수치표시 | 유물카운트제외}, // the sword's own skill counts on it
};
// Nothing here uses this object by name; it exists for its constructor, which takes the rows
// during static initialization.
static const Members<ArtifactRow> added(rows);
