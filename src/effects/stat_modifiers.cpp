// Effects that change a number while it is worked out: damage dealt and taken, block, the most hit points.
#include "core/ids/skill_id.h"
#include "effects/words.h"
#include "skills/skill.h"

// --- attack and defence power: a tenth a stack, and never less than a half

static float PowerFactor(const Effect &self)
{
	return self.amount < -5 ? 0.5f : 1 + 0.1f * static_cast<float>(self.amount);
}

// Nobody is brought below -5, neither by giving nor by taking.
static void KeepAboveFloor(Effect &self)
{
	self.On(Bus::on효과부여할예정, [&self](ActiveEntity *action, int index) {
		Effect *given = action->GetData(index)->ref효과.get();
		if(!given || given->id() != self.id() || given->amount >= 0)
			return;
		const int present = action->대상캐릭터()->GetEffectValue(self.id());
		if(given->amount + present < -5)
			given->Merge(*Effect::GetNewEffect(self.id(), -given->amount - present - 5));
	});
	self.On(Bus::on효과회수할예정, [&self](ActiveEntity *action, int index) {
		Effect *taken = action->GetData(index)->ref효과.get();
		if(!taken || taken->id() != self.id() || taken->amount < 1)
			return;
		const int present = action->대상캐릭터()->GetEffectValue(self.id());
		if(present - taken->amount < -5)
			taken->Collect(*Effect::GetNewEffect(self.id(), taken->amount - present - 5));
	});
}

static void 공격력(Effect &self)
{
	WhenIAttack(self, [&self](DataEntity &damage) { damage.Add배수(PowerFactor(self)); });
	KeepAboveFloor(self);
}

static void 방어력(Effect &self)
{
	WhenIGiveBlock(self, [&self](DataEntity &block) { block.Add배수(PowerFactor(self)); });
	KeepAboveFloor(self);
}

// --- plain factors. Hundredths, since a template takes no fractions.

template <int percent> static void Attacks(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수(percent / 100.f); });
}
template <int percent> static void IsHit(Effect &self)
{
	WhenIAmHit(self, [](DataEntity &damage, Who *) { damage.Add배수(percent / 100.f); });
}
template <int percent> static void AttacksAndBlocks(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(percent / 100.f); });
	WhenIGiveBlock(self, [](DataEntity &block) { block.Add배수_곱연산(percent / 100.f); });
}

static void 연참(Effect &self)
{
	WhenIAttack(self, [&self](DataEntity &damage) { damage.Add증가량(self.amount); });
}

static void 비틀거림(Effect &self)
{
	WhenIGiveBlock(self, [](DataEntity &block) { block.Add배수(0.5f); });
}

static void 무기력(Effect &self)
{
	self.OnMine(Bus::onCalc획득할방어도, [](Who *giver, Who *receiver, DataEntity *block) {
		if(giver == receiver)
			block->Add배수(0.66f);
	});
}

static void 풋내기신도(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(0.85f); });
	self.OnMaxHP([](DataEntity &hp) { hp.Add배수_곱연산(0.85f); });
}

static void 광포화(Effect &self)
{
	Attacks<200>(self);
	IsHit<150>(self);
}

// --- those that do more

static void 거인(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsEffect(self)->Add효과부여(EffectID::도발, 1)->ApplyDataAndGraphic(); });
	AttacksAndBlocks<200>(self);
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(ActAsEffect(self, hit->대상캐릭터())->Add효과부여(EffectID::기절, 1), index);
	});
}

// When a comrade falls, the others rage.
static void 전우애(Effect &self)
{
	AttacksAndBlocks<150>(self);
	self.OnMine(Bus::on사망_Dispose이전, [](Who *dying, ActiveEntity *cause, int index) {
		Node mourning = ActiveEntity::Create(dying, dying)->Add추상이벤트();
		for(Who *comrade : Master_Combat::Datas::GetSameSideAvailable(dying->characterSide))
			if(comrade != dying)
				mourning->AddSubEntity(ActiveEntity::Create(dying, comrade)
				                           ->Add효과부여(EffectID::광포화, 2)
				                           ->Add효과부여(EffectID::활력, 2),
				                       0);
		cause->AddSubEntity(mourning, index);
	});
}

// Goes into the next block, whatever becomes of that.
static void 갑옷(Effect &self)
{
	WhenIGiveBlock(self, [&self](DataEntity &block) {
		block.Add증가량(self.amount);
		ActAsEffect(self)->Add효과제거(EffectID::갑옷)->ApplyDataAndGraphic();
	});
}

static void 깨우침(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(1.5f); });
	WhenIGetBlock(self, [](DataEntity &block) { block.Add배수_곱연산(1.5f); });
	self.OnAtMe(Bus::on피해입을예정_보호체크, [](ActiveEntity *hit, int index) {
		if(hit->type == ActiveEntity::반격)
			hit->GetData(index)->수치초기화(0);
	});
	WhenIAmGiven(self, Bus::on효과부여할예정_선처리, [](DataEntity &datum, Effect &given) {
		if(given.is부정적인효과() && given.is해제가능())
			datum.효과무효화();
	});
}

// Open to every hit until the next deed.
static void 한계(Effect &self)
{
	WhenIAmHit(self, [&self](DataEntity &damage, Who *) { damage.Add배수(static_cast<float>(self.amount + 1)); });
	self.OnMine(Bus::on스킬사용, [&self](Who *, Data_Skill *skill, Data_CombatTarget *) {
		if(skill->id() != SkillID::Elf_한계돌파 && skill->id() != SkillID::Share_이동)
			self.DeleteSelf();
	});
}

static const EffectRow rows[] = {
    {EffectID::공격력, 음수가능, 반영구지속, 공격력},
    {EffectID::방어력, 음수가능, 반영구지속, 방어력},
    {EffectID::연참, 중첩가능, 반영구지속, 연참},
    {EffectID::역겨움, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, Attacks<66>},
    {EffectID::무방비, 중첩가능 | 부정적영향, N턴후회수_진영턴시작, IsHit<133>},
    {EffectID::강화, 중첩가능, N턴후회수_개별턴종료, Attacks<125>},
    {EffectID::상급강화, 중첩가능, N턴후회수_개별턴종료, Attacks<150>},
    {EffectID::비틀거림, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 비틀거림},
    {EffectID::풋내기신도, 절대적, 반영구지속, 풋내기신도},
    {EffectID::거인, None, 반영구지속, 거인},
    {EffectID::유대감, 절대적, 반영구지속, AttacksAndBlocks<120>},
    {EffectID::전우애, 절대적, 반영구지속, 전우애},
    {EffectID::광포화, 중첩가능, N턴후회수_개별턴종료, 광포화},
    {EffectID::무기력, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 무기력},
    {EffectID::갑옷, 중첩가능, 반영구지속, 갑옷},
    {EffectID::깨우침, 중첩가능, N턴후회수_진영턴시작, 깨우침},
    {EffectID::한계, 중첩가능 | 부정적영향 | 절대적, 반영구지속, 한계},
};
static const Members<EffectRow> added(rows);
