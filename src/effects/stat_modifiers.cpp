// Effects that change a number while it is worked out: damage dealt and taken, block, the most hit points.
#include "campaign/world.h"
#include "core/ids/skill_id.h"
#include "effects/words.h"
#include "skills/skill.h"

#include <algorithm>
#include <array>
#include <cmath>

// --- attack and defence power: a tenth a stack, and never less than a half

static float PowerFactor(const Effect &self)
{
	// Three stacks make 1.3, five below zero 0.5. There is no upper limit.
	return self.amount < -5 ? 0.5f : 1 + 0.1f * static_cast<float>(self.amount);
}

// Nobody is brought below -5, neither by giving nor by taking.
static void KeepAboveFloor(Effect &self)
{
	// Trims the gift before it is applied. With -3 present and -4 given, 2 are merged in, so -2
	// arrive and the sum is -5. Several carriers may listen at once: after the first has trimmed,
	// the sum is no longer below -5 and the others leave it alone.
	self.On(Bus::on효과부여할예정, [&self](ActiveEntity *action, int index) {
		Effect *given = action->GetData(index)->ref효과.get();
		if(!given || given->id() != self.id() || given->amount >= 0)
			return;
		// Asks whoever the action is aimed at, who needn't be the carrier of this effect.
		const int present = action->대상캐릭터()->GetEffectValue(self.id());
		if(given->amount + present < -5)
			given->Merge(*Effect::GetNewEffect(self.id(), -given->amount - present - 5));
	});
	// The same for taking. With 2 present and 10 to be taken, 3 are struck off, so 7 go and -5
	// remain.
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
	// The factor is worked out anew for each attack, so a change of stacks counts at once.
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
	WhenIAmHit(self, [](DataEntity &damage) { damage.Add배수(percent / 100.f); });
}
template <int percent> static void AttacksAndBlocks(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(percent / 100.f); });
	WhenIGiveBlock(self, [](DataEntity &block) { block.Add배수_곱연산(percent / 100.f); });
}

// Also the rule of 날카로움; the rows differ in how long the effect lasts. It adds a flat amount for
// each stack, no factor.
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
		// Weakens the block one gives oneself. What is given to a comrade stays whole.
		if(giver == receiver)
			block->Add배수(0.66f);
	});
}

static void 풋내기신도(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(0.85f); });
	self.OnMaxHP([](DataEntity &hp) { hp.Add배수_곱연산(0.85f); });
}

// Deals double and takes half as much again. Rules are plain functions, so one may be built from
// others.
static void 광포화(Effect &self)
{
	Attacks<200>(self);
	IsHit<150>(self);
}

static void 상처(Effect &self)
{
	WhenIAmHit(self, [&self](DataEntity &damage) { damage.Add증가량(self.amount); });
}

// --- magic that makes the whole of a character stronger

template <class Change> static void ChangesAllItDoes(Effect &self, Change change)
{
	WhenIAttack(self, change);
	WhenIHeal(self, change);
	WhenIGiveBlock(self, change);
}

template <int percent> static void TowerMagic(Effect &self) // for each stack upon the last
{
	const auto grow = [&self](DataEntity &value) {
		// Three stacks of TowerMagic<105> make 1.05 to the third, about 1.16, where simple adding
		// would give 1.15.
		value.Add배수(std::pow(percent / 100.f, static_cast<float>(self.amount)));
	};
	ChangesAllItDoes(self, grow);
	self.OnMaxHP(grow);
}

// The same out of sight, which grows with the floor.
using ByFloor = std::array<float, 7>;
// One factor for each floor from 1 to 7. Both tables need static storage, since a template takes
// them by reference.
static constexpr ByFloor normal{1, 1.1f, 1.2f, 1.35f, 1.55f, 1.8f, 2},
    strong{1.3f, 1.4f, 1.5f, 1.85f, 2.25f, 2.8f, 3.4f};
template <const ByFloor &factors> static void HiddenMagic(Effect &self)
{
	const auto grow = [](DataEntity &value) {
		// Keeps the index within the table: floors above 7 use the last factor, and anything below
		// 1 uses the first. The floor is asked for at each calculation, not when the effect is
		// given.
		const int floor = std::clamp(Global_CampaignData::월드::CurrentFloor(), 1, 7);
		value.Add기본배수(factors[floor - 1]);
	};
	ChangesAllItDoes(self, grow);
	self.OnMaxHP(grow);
}

static void 명계의마력(Effect &self)
{
	ChangesAllItDoes(self, [](DataEntity &value) { value.Add배수(2); });
	self.OnMaxHP([](DataEntity &hp) { hp.Add배수(3); });
}

static void AddsHP(Effect &self)
{
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(self.amount); });
}
// The rule only has its say while the most hit points are worked out, so each change of the amount
// must ask for that again, or the old maximum would stand.
static constexpr EffectRow HitPoints(EffectID id, EffectProperty properties)
{
	return {.id = id,
	        .properties = properties,
	        .rule = AddsHP,
	        .look = Hidden,
	        .onValueChange = [](Effect &self, int, int) { self.RefreshMaxHP(); }};
}

// Frostbite takes from whatever is more than five.
static void 동상(Effect &self)
{
	// With 3 stacks, 12 becomes 9. With 10 stacks it becomes 5, as no more than the 7 above five
	// can be taken. Attacks, healing and block are all treated so.
	ChangesAllItDoes(self, [&self](DataEntity &value) { value.Add기본값(-std::min(value.기본값 - 5, self.amount)); });
}

// --- what skills cost, and how far they reach

static void 페더라이트(Effect &self)
{
	self.OnMine(Bus::onCalc스킬기본소모AP, [](Who *, Data_Skill *, DataEntity *cost) { cost->Add증가량(-1); });
}
static void 천리안(Effect &self)
{
	self.OnMine(Bus::onCalc사거리, [](Who *, DataEntity *range) { range->Add증가량(100); });
	// Reaches far until the first attack skill is used. Other skills don't use it up.
	self.OnMine(Bus::on스킬사용, [&self](Who *, Data_Skill *skill, Data_CombatTarget *) {
		if(skill->Has(SkillProperty::공격스킬로분류))
			ActAsEffect(self)->Add효과제거(EffectID::천리안)->ApplyDataAndGraphic();
	});
}

// --- those that do more

static void 거인(Effect &self)
{
	GainsEachTurn<EffectID::도발>(self);
	AttacksAndBlocks<200>(self);
	// Listens to hits the carrier deals: a critical one stuns whoever was struck.
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(ActAsEffect(self, hit->대상캐릭터())->Add효과부여(EffectID::기절, 1), index);
	});
}

// When a comrade falls, the others rage.
template <int percent> static void Comrade(Effect &self)
{
	AttacksAndBlocks<percent>(self);
	// Comes before the dead one is disposed of, while those beside it can still be found.
	self.OnMine(Bus::on사망_Dispose이전, [](Who *dying, ActiveEntity *cause, int index) {
		// An empty event that holds the gifts to all comrades together, so that they hang on the
		// cause of death as one.
		Node mourning = ActiveEntity::Create(dying, dying)->Add추상이벤트();
		for(Who *comrade : OthersBeside(*dying))
			mourning->AddSubEntity(
			    ActiveEntity::Create(dying, comrade)->Add효과부여(EffectID::광포화, 2)->Add효과부여(EffectID::활력, 2),
			    0);
		cause->AddSubEntity(mourning, index);
	});
}

static void 충성(Effect &self)
{
	AttacksAndBlocks<150>(self);
	self.On(Bus::on전투시작, [&self] {
		// One stack of each makes the hero's attack and block a tenth stronger.
		ActAsEffect(self, PlayerCharacter())
		    ->Add효과부여(EffectID::공격력, 1)
		    ->Add효과부여(EffectID::방어력, 1)
		    ->ApplyDataAndGraphic();
	});
}

// Goes into the next block, whatever becomes of that.
static void 갑옷(Effect &self)
{
	WhenIGiveBlock(self, [&self](DataEntity &block) {
		block.Add증가량(self.amount);
		// A mere forecast runs through here as well and must not use the armour up.
		if(!block.foretold)
			ActAsEffect(self)->Add효과제거(EffectID::갑옷)->ApplyDataAndGraphic();
	});
}

static void 깨우침(Effect &self)
{
	WhenIAttack(self, [](DataEntity &damage) { damage.Add배수_곱연산(1.5f); });
	WhenIGetBlock(self, [](DataEntity &block) { block.Add배수_곱연산(1.5f); });
	// Counterattacks are set to nothing before they land; other hits pass unchanged.
	self.OnAtMe(Bus::on피해입을예정_보호체크, [](ActiveEntity *hit, int index) {
		if(hit->type == ActiveEntity::반격)
			hit->GetData(index)->수치초기화(0);
	});
	RefusesAilments(self);
}

// Open to every hit until the next deed.
static void 한계(Effect &self)
{
	// One stack doubles what a hit does, two stacks triple it.
	WhenIAmHit(self, [&self](DataEntity &damage) { damage.Add배수(static_cast<float>(self.amount + 1)); });
	self.OnMine(Bus::on스킬사용, [&self](Who *, Data_Skill *skill, Data_CombatTarget *) {
		// Moving and 한계돌파 itself don't count as a deed; any other skill ends the effect, whatever
		// its amount.
		if(skill->id() != SkillID::Elf_한계돌파 && skill->id() != SkillID::Share_이동)
			self.DeleteSelf();
	});
}

// One rule may serve several rows with other numbers or another duration. A rule given to 반영구지속
// must end the effect itself if it is to be used up, as 갑옷, 천리안 and 한계 do.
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
    {EffectID::전우애, 절대적, 반영구지속, Comrade<150>},
    {EffectID::맹우, 절대적, 반영구지속, Comrade<200>},
    {EffectID::충성, None, 반영구지속, 충성},
    {EffectID::광포화, 중첩가능, N턴후회수_개별턴종료, 광포화},
    {EffectID::무기력, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 무기력},
    {EffectID::갑옷, 중첩가능, 반영구지속, 갑옷},
    {EffectID::깨우침, 중첩가능, N턴후회수_진영턴시작, 깨우침},
    {EffectID::한계, 중첩가능 | 부정적영향 | 절대적, 반영구지속, 한계},
    {EffectID::상처, 중첩가능 | 부정적영향, 반영구지속, 상처},
    {EffectID::날카로움, 중첩가능, 이번턴종료시회수_개별턴, 연참},
    {EffectID::견고, 중첩가능, N턴후회수_상대진영턴종료, IsHit<67>},
    {EffectID::동상, 중첩가능 | 부정적영향, 반영구지속, 동상},
    {EffectID::페더라이트, None, 이번턴종료시회수_개별턴, 페더라이트},
    {EffectID::천리안, None, 반영구지속, 천리안},
    {EffectID::탑의마력, 중첩가능 | 절대적, 반영구지속, TowerMagic<105>},
    {EffectID::강력한탑의마력, 중첩가능 | 절대적, 반영구지속, TowerMagic<110>},
    {EffectID::명계의마력, 절대적, 반영구지속, 명계의마력},
    Mark(EffectID::Inv_탑의마력, 절대적, HiddenMagic<normal>),
    Mark(EffectID::Inv_강력한탑의마력, 절대적, HiddenMagic<strong>),
    HitPoints(EffectID::Inv_추가생명력, 중첩가능 | 절대적),
    HitPoints(EffectID::Inv_섀도우뱃_추가생명력, 중첩가능 | 절대적),
    HitPoints(EffectID::Inv_생명반지, 중첩가능 | 절대적),
    HitPoints(EffectID::Outer_Inv_최대생명력증가, 음수가능),
};
static const Members<EffectRow> added(rows);
