// Effects that ride on single hits: those an attacker adds to them, and those that wait for the carrier to be hit.
#include "core/ids/seed_type.h"
#include "effects/words.h"
#include "items/consumable.h"
#include "skills/skill.h"

#include <algorithm>
#include <cstdlib>

using Select = CombatSelectConstraint::Type;

// --- coated blades: each hit spends one stack and leaves something with the victim, even if it does no damage

template <EffectID left, ActiveEntityType type = ActiveEntityType::DataOnly> static void Coats(Effect &self)
{
	// Bound to the event before the damage, so a blocked hit counts too. The spent stack hangs
	// under the grant, and the grant under the hit, which keeps the three in order. Only 뇌전 asks
	// for an action type of its own.
	self.OnByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(ActiveEntity::Create(type, &self, hit->대상캐릭터(), nullptr)
		                      ->Add효과부여(left, 1)
		                      ->AddSubEntity(Spend(self), 0),
		                  index);
	});
}

static void 뇌전(Effect &self)
{
	Coats<EffectID::혼절, ActiveEntityType::Effect_뇌전>(self);
	// A forecast must not change the fight: the gift and the spent stack are written to the
	// forecast's own number, while the real stacks stay as they are.
	ForetellByMe(self, Bus::onCalc피해입힐예측, [&self](DataEntity &damage, Who *victim) {
		ForetellGift(damage, *victim, EffectID::혼절, 1);
		ForetellSpent(self, damage);
	});
}

static void 독성(Effect &self)
{
	self.OnByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		// Given in the carrier's name, where Coats names the effect as the source. The stack is
		// spent by a second entity beside it.
		hit->AddSubEntity(ActiveEntity::Create(self.target, hit->대상캐릭터())->Add효과부여(EffectID::중독, 1), index);
		hit->AddSubEntity(Spend(self), index);
	});
}

// --- what else the carrier's hits do

static void 흡혈(Effect &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Counts the life that was really lost, not the size of the hit: a hit of 30 of which 10
		// were blocked takes 20 life, and a fifth of that, 4, is healed. A fully blocked hit heals
		// nothing.
		const DataEntity::Change life = hit->GetData(index)->생명력변화;
		if(const int stolen = Share(life.before - life.after, 0.2f); stolen > 0)
			hit->AddSubEntity(ActAsEffect(self)->Add회복(stolen), index);
	});
}

static void 개화(Effect &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// No stack is spent, so each hit of the carrier gives one more.
		hit->AddSubEntity(ActAsEffect(self, hit->대상캐릭터())->Add효과부여(EffectID::무기력, 1), index);
	});
}

static void 사냥시작(Effect &self)
{
	// Listens for survivors only, so a victim that dies gets no wounds. This event is heard for
	// all hits, hence the check for the attacker.
	self.On(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		if(hit->주체캐릭터.get() == self.target)
			hit->AddSubEntity(ActiveEntity::Create(self.target, hit->대상캐릭터())->Add효과부여(EffectID::상처, 3),
			                  index);
	});
	ForetellByMe(self, Bus::onCalc피해입음예측,
	             [](DataEntity &damage, Who *victim) { ForetellGift(damage, *victim, EffectID::상처, 3); });
}

static void 충격파(Effect &self)
{
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		DataEntity &damage = *hit->GetData(index);
		damage.AddProperty(DataEntity::충격파주체);
		const Who &victim = *hit->대상캐릭터();
		// Neighbours are those exactly one place away: for a victim at 2, those at 1 and 3. The
		// victim itself has distance 0 and is left out. Each neighbour takes the full final
		// number, not a share of it.
		for(Who *each : GetSameSideAvailable(victim.characterSide))
			if(std::abs(each->characterOrder - victim.characterOrder) == 1)
				hit->AddSubEntity(ActiveEntity::Create(&self, each, self.target)->Add고정피해(damage.FinalValue()),
				                  index);
	});
}

static void 치명(Effect &self)
{
	// StacksFor also knows what a forecast has already used up. With one stack, the first foretold
	// hit gets the 100 and the second gets 0.
	MyCriticalHits(self, [&self](DataEntity &chance) { chance.Add증가량(StacksFor(chance, self) > 0 ? 100 : 0); });
	self.OnByMe(Bus::on피해입음,
	            [&self](ActiveEntity *hit, int index) { hit->AddPreprocessEntity(Spend(self), index); });
	ForetellByMe(self, Bus::onCalc피해입음예측, [&self](DataEntity &damage) { ForetellSpent(self, damage); });
}

// Through block and plating.
static void 관통(Effect &self)
{
	// The property has to be set before the damage is dealt, while the stack is spent after it.
	// Both handlers leave out counterattacks, so these neither pierce nor cost anything.
	self.OnByMe(Bus::on피해입힐예정, [](ActiveEntity *hit, int index) {
		if(hit->type != ActiveEntity::반격)
			hit->GetData(index)->AddProperty(DataEntity::방어도무시);
	});
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->type != ActiveEntity::반격)
			hit->AddPreprocessEntity(Spend(self), index);
	});
	// The forecast follows the same two steps: first the property, then, once the hit is foretold
	// as taken, the stack.
	ForetellByMe(self, Bus::onCalc피해입힐예측, [](DataEntity &damage) { damage.AddProperty(DataEntity::방어도무시); });
	ForetellByMe(self, Bus::onCalc피해입음예측, [&self](DataEntity &damage) { ForetellSpent(self, damage); });
}

// Goes into the first hit of the next skill that is aimed at a single target. The note says whether the last one was.
static void 집중(Effect &self)
{
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, Data_Skill *skill, Data_CombatTarget *target) {
		// A skill that isn't an attack leaves the note as it was.
		if(skill->Has(SkillProperty::공격스킬로분류))
			self.note =
			    skill->Has(SkillProperty::광역타겟이지만단일대상판정임) || target->targetType == Select::SelectSingle;
	});
	self.OnByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		if(!self.note || hit->type == ActiveEntity::반격)
			return;
		hit->GetData(index)->Add증가량(self.amount);
		// All stacks go at once, before the hit is carried out, so with 5 stacks the first hit
		// gains 5 and the second finds nothing.
		hit->AddPreprocessEntity(ActAsEffect(self)->Add효과제거(EffectID::집중), index);
	});
	self.OnMine(Bus::onCalc피해입힐예측, [&self](Who *, Who *, ICombatTargetSelectable *aimed, DataEntity *damage) {
		// The note is written only when a skill is really used, so the forecast has to ask the
		// skill itself. What is aimed may have no skill at all.
		Data_Skill *skill = aimed->refSkill();
		if(skill && StacksFor(*damage, self) > 0 &&
		   (skill->Has(SkillProperty::광역타겟이지만단일대상판정임) ||
		    skill->GetSelectConstraint().type == Select::SelectSingle)) {
			damage->Add증가량(self.amount);
			ForetellSpent(self, *damage, self.amount);
		}
	});
}

// A tenth of the carrier's own life goes into each blow.
static void 필사의각오(Effect &self)
{
	self.OnByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		DataEntity &damage = *hit->GetData(index);
		if(damage.Has(DataEntity::고정수치))
			return;
		// Read anew for each blow: at 60 life the blow gains 6 and costs 6, and the next one
		// reckons with the 54 that are left. Fixed numbers are passed over above.
		const int life = Share(self.target->현재생명력, 0.1f);
		damage.Add증가량(life);
		hit->AddSubEntity(self.Act()->Add방어무시고정피해(life), index);
	});
	ForetellByMe(self, Bus::onCalc피해입힐예측, [&self](DataEntity &damage) {
		if(damage.Has(DataEntity::고정수치))
			return;
		// LifeFor takes off the wounds foretold so far, and the price is added to them below. So
		// the later blows of a forecast reckon with less life, as the real ones do.
		const int life = Share(LifeFor(damage, *self.target), 0.1f);
		damage.Add증가량(life);
		damage.foretold->wounds[self.target] += life;
	});
}

// Scrolls feed on the dark element, whoever reads them.
static void 혈인증폭(Effect &self)
{
	const auto darkness = [&self] { return self.target->GetEffectValue(EffectID::어둠원소); };
	// The factor is 2 with no darkness and grows by a half for each stack: 3 stacks make it 3.5.
	// Darkness is read at each call, not kept from when the effect began.
	const auto amplify = [darkness](DataEntity &datum) { datum.Add배수(0.5f * static_cast<float>(darkness()) + 2); };
	const auto isScroll = [](const Consumable *item) { return item && item->Has(ConsumableProperty::Scroll); };
	// One handler serves damage, healing and block, which is why it asks for the kind of number
	// before adding the dark property. The number is raised first, while the darkness that is
	// about to be used up still counts.
	const auto feed = [&self, isScroll, darkness, amplify](ActiveEntity *action, int index) {
		if(!isScroll(action->주체소모품.get()))
			return;
		DataEntity &datum = *action->GetData(index);
		amplify(datum);
		if(datum.type == DataEntity::Type::피해량)
			datum.AddProperty(DataEntity::어둠속성);
		if(const int used = darkness(); used > 0)
			action->AddPreprocessEntity(ActAsEffect(self)->Add효과회수(EffectID::어둠원소, used), index);
	};
	self.On(Bus::on피해입힐예정, feed);
	self.On(Bus::on회복할예정, feed);
	self.On(Bus::on방어도획득할예정, feed);
	// Only raises the number that is shown; no darkness is used.
	self.OnMine(Bus::onCalc피해량예측,
	            [isScroll, amplify](Who *, Who *, ICombatTargetSelectable *aimed, DataEntity *damage) {
		            if(isScroll(aimed->refConsumable()))
			            amplify(*damage);
	            });
	// The stack is spent once for each scroll used, however many numbers that scroll had.
	self.On(Bus::on소모품사용, [&self, isScroll](Consumable *item) {
		if(isScroll(item))
			Spend(self)->ApplyDataAndGraphic();
	});
}

// --- what waits for the carrier to be hit

static void 불꽃(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Hits that aren't openly a character's own, or that are marked to ignore counters,
		// neither burn anybody nor cost a stack.
		if(hit->캐릭터is표면주체() && !hit->GetData(index)->Has(DataEntity::반격무시))
			hit->AddSubEntity(
			    ActAsEffect(self, hit->주체캐릭터.get())->Add효과부여(EffectID::화상, 1)->AddSubEntity(Spend(self), 0),
			    index);
	});
}

// Half of it leaps over to somebody else of the same side. Of what has leapt already only that counts, not what came on
// top: between two of them it would never end.
static void 전도체(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const DataEntity &damage = *hit->GetData(index);
		const bool hasLeapt = hit->주체효과 && hit->주체효과->id() == EffectID::전도체;
		// A first hit of 20 sends on 10. If that grows to 14 on arrival, the base of 10 counts and
		// 5 goes on; if it shrinks to 6, 3 goes on. Integer division brings it to 0 in the end,
		// which stops the chain.
		const int half = (hasLeapt ? std::min(damage.기본값, damage.FinalValue()) : damage.FinalValue()) / 2;
		const Characters others = OthersBeside(*self.target);
		if(half == 0 || others.empty())
			return;
		Who *next = Global_Random::GetRandom(SeedType::랜덤캐릭터)->Pick(others);
		// Naming this effect as the source is what lets the next 전도체 see that the hit has already
		// leapt.
		hit->AddSubEntity(ActiveEntity::Create(&self, next, self.target)->Add고정피해(half), index);
	});
}

// For the hero to strike, this turn.
static void 낙인(Effect &self)
{
	self.OnAtMe(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
		if(hit->주체캐릭터.get() != PlayerCharacter())
			return;
		DataEntity &damage = *hit->GetData(index);
		damage.AddProperty(DataEntity::방어도무시 | DataEntity::낙인데미지);
		// A hit of 20 becomes 30. The mark is then removed whole, so the hero's next hit is an
		// ordinary one.
		damage.Add배수_곱연산(1.5f);
		hit->AddSubEntity(ActAsEffect(self)->Add효과제거(EffectID::낙인), index);
	});
	// Ends with the hero's turn, not the carrier's, which is why the listener isn't limited to the
	// carrier.
	self.On(Bus::on개별턴종료_효과회수시점, [&self](Who *who) {
		if(who == PlayerCharacter())
			self.DeleteSelf();
	});
	self.On(Bus::onCalc피해입을예측, [&self](Who *user, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		if(victim != self.target || user != PlayerCharacter() || StacksFor(*damage, self) <= 0)
			return;
		damage->AddProperty(DataEntity::방어도무시);
		damage->Add배수_곱연산(1.5f);
		ForetellSpent(self, *damage);
	});
}

// A hit that was kept off doesn't set it off.
static void 폭탄(Effect &self)
{
	// Grows faster than the stacks: 1 adds 20, 2 add 60, 3 add 120.
	const auto explode = [&self](DataEntity &damage) { damage.Add증가량(self.amount * (self.amount + 1) * 10); };
	self.OnAtMe(Bus::on피해입을예정, [&self, explode](ActiveEntity *hit, int index) {
		DataEntity &damage = *hit->GetData(index);
		if(damage.FinalValue() == 0)
			return;
		explode(damage);
		// Goes in ahead of the hit, so that a second hit doesn't set off the same bomb.
		hit->AddPreprocessEntity(
		    ActiveEntity::Create(ActiveEntity::폭탄터짐, &self, self.target, nullptr)->Add효과제거(EffectID::폭탄),
		    index);
	});
	ForetellAtMe(self, Bus::onCalc피해입을예측, [&self, explode](DataEntity &damage) {
		if(damage.FinalValue() == 0)
			return;
		explode(damage);
		ForetellSpent(self, damage, self.amount);
	});
}

static void 취약(Effect &self)
{
	CriticalHitsOnMe(self, [&self](DataEntity &chance) { chance.Add증가량(StacksFor(chance, self) > 0 ? 100 : 0); });
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Hits without a character openly behind them leave the stack for one that has.
		if(hit->캐릭터is표면주체())
			hit->AddPreprocessEntity(Spend(self), index);
	});
	ForetellAtMe(self, Bus::onCalc피해입음예측, [&self](DataEntity &damage) { ForetellSpent(self, damage); });
}

// The first hit widens the opening, the second is critical and closes it, all within the hero's turn.
static void 빈틈(Effect &self)
{
	self.On(Bus::on개별턴종료_효과회수시점, [&self](Who *who) {
		if(who == PlayerCharacter())
			ActAsEffect(self)->Add효과제거(EffectID::빈틈)->ApplyDataAndGraphic();
	});
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(!hit->캐릭터is표면주체())
			return;
		Node change = ActAsEffect(self);
		// With one stack the hit adds the second; with two it takes all. The critical chance below
		// asks for more than one, so the first hit only prepares the next.
		if(self.amount < 2)
			change->Add효과부여(EffectID::빈틈, 1);
		else
			change->Add효과제거(EffectID::빈틈);
		hit->AddSubEntity(change, index);
	});
	CriticalHitsOnMe(self, [&self](DataEntity &chance) {
		if(StacksFor(chance, self) > 1)
			chance.Add추가량(100);
	});
	ForetellAtMe(self, Bus::onCalc피해입음예측, [&self](DataEntity &damage) {
		const int stacks = StacksFor(damage, self);
		// Spending -1 foretells a gain: from 1 stack the first hit leads to 2, which makes the
		// second critical, and that one then spends both.
		ForetellSpent(self, damage, stacks < 2 ? -1 : stacks);
	});
}

// 흡혈, 전도체, 사냥시작, 충격파 and 필사의각오 spend nothing in their rules, so the duration given here is what
// ends them.
static const EffectRow rows[] = {
    {EffectID::흡혈, 중첩가능, N턴후회수_개별턴종료, 흡혈},
    {EffectID::화염, 중첩가능, 반영구지속, Coats<EffectID::화상>},
    {EffectID::뇌전, 중첩가능, 반영구지속, 뇌전},
    {EffectID::개화, 절대적, 반영구지속, 개화},
    {EffectID::독성, 중첩가능, 반영구지속, 독성},
    {EffectID::전도체, 절대적, N턴후회수_진영턴시작, 전도체},
    {EffectID::사냥시작, 절대적, 다음턴시작시회수_진영턴, 사냥시작},
    {EffectID::낙인, 부정적영향, 반영구지속, 낙인},
    {EffectID::불꽃, 중첩가능, 반영구지속, 불꽃},
    {EffectID::치명, 중첩가능, 반영구지속, 치명},
    {EffectID::칼날, 중첩가능, 반영구지속, Coats<EffectID::출혈>},
    {EffectID::빈틈, 중첩가능 | 부정적영향, 반영구지속, 빈틈},
    {EffectID::충격파, 중첩가능, N턴후회수_개별턴종료, 충격파},
    {EffectID::필사의각오, None, N턴후회수_개별턴종료, 필사의각오},
    {EffectID::집중, 중첩가능, 반영구지속, 집중},
    {EffectID::폭탄, 중첩가능 | 부정적영향, 반영구지속, 폭탄},
    {EffectID::취약, 중첩가능 | 부정적영향, 반영구지속, 취약},
    {EffectID::혈인증폭, 중첩가능, 반영구지속, 혈인증폭},
    {EffectID::관통, 중첩가능, 반영구지속, 관통},
};
static const Members<EffectRow> added(rows);
