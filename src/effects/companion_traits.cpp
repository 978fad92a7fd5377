// What summoned helpers and pets are born with: golems, the forest spirit, the rabbit and their like.
#include "core/ids/seed_type.h"
#include "effects/words.h"
#include "items/consumable.h"
#include "skills/skill.h"

#include <algorithm>

// --- golems of mana

// Takes after the hero, twice as much where its kind is strong.
static void 마나동력(Effect &self)
{
	self.OnMine(Bus::on전투중캐릭터생성, [&self](Who *golem) {
		// Doubles an amount only for the matching kind of golem. With a hero's 공격력 of 4, a 공격형골렘
		// gets 8 and the others 4.
		const auto twiceFor = [golem](EffectID kind, int amount) {
			return golem->HasEffect(kind) ? 2 * amount : amount;
		};
		Who &hero = *PlayerCharacter();
		// Of the hero's life only the part above the default is passed on: a maximum of 70 over a
		// default of 50 gives 20, or 40 to a 지원형골렘.
		ActAsEffect(self)
		    ->Add효과부여(EffectID::공격력, twiceFor(EffectID::공격형골렘, hero.GetEffectValue(EffectID::공격력)))
		    ->Add효과부여(EffectID::방어력, twiceFor(EffectID::방어형골렘, hero.GetEffectValue(EffectID::방어력)))
		    ->Add효과부여(EffectID::Inv_추가생명력,
		                  twiceFor(EffectID::지원형골렘, hero.최대생명력() - hero.최대생명력_Default))
		    ->ApplyDataAndGraphic();
	});
	AsMyTurnBegins(self, [&self] { ActAsEffect(self)->Add효과부여(EffectID::마나, 1)->ApplyDataAndGraphic(); });
}

static void 공격형골렘(Effect &self)
{
	// The victim can be null, so it is tested before its effects are read; without a marked victim
	// the damage stays as it was.
	WhenIAttack(self, [](DataEntity &damage, Who *victim) {
		if(victim && victim->GetEffectValue(EffectID::표적) > 0)
			damage.Add증가량(3);
	});
}

// A boon for whoever stands in front of it, or for itself.
static void 지원형골렘(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		using enum EffectID;
		// The bounds of the draw below are written as numbers, so they must be changed together
		// with this list.
		static constexpr EffectID boons[] = {강화, 칼날, 독성, 화염, 재생};
		// Order 0 is the front. A golem at 3 helps the one at 2, and one at 0 would reach -1,
		// which is raised to 0, so it helps itself.
		Who *next = GetCharacter(self.target->characterSide, std::max(self.target->characterOrder - 1, 0));
		// If the place is empty or its holder dead, the boon is lost for this turn rather than
		// passed to someone else.
		if(next && !next->IsDead())
			ActAsEffect(self, next)->Add효과부여(boons[self.luck->Next(0, 5)], 1)->ApplyDataAndGraphic();
	});
}

// Mana that their side spends on skills makes them resound, and so does every scroll.
template <class Act, class ActOnScroll> static void Resounds(Effect &self, Act act, ActOnScroll actOnScroll)
{
	self.On(Bus::on스킬사용, [&self, act](Who *user, Data_Skill *skill, Data_CombatTarget *) {
		// What counts is the kind of the extra cost, not how much was paid. 어둠원소 counts for
		// 마나공명_오메가 alone, which is why the shared handler looks at its own id.
		const auto cost = skill->additionalCost().effect;
		const bool feedsIt =
		    cost == EffectID::마나 || (cost == EffectID::어둠원소 && self.id() == EffectID::마나공명_오메가);
		if(feedsIt && user->characterSide == self.target->characterSide)
			act(self);
	});
	// This event brings no user along, so scrolls are answered without the test for sides that
	// skills go through.
	self.On(Bus::on소모품사용, [&self, actOnScroll](Consumable *item) {
		if(item->Has(ConsumableProperty::Scroll))
			actOnScroll(self);
	});
}
static void Block10(Effect &self) { self.ActMyself()->Add방어도(10)->ApplyDataAndGraphic(); }

static void 마나공명_알파(Effect &self) { Resounds(self, Block10, Block10); }
static void 마나공명_오메가(Effect &self)
{
	// The one resonance whose two answers differ: skills give it block, scrolls give it 철갑.
	Resounds(self, Block10,
	         [](Effect &self) { self.ActMyself()->Add효과부여(EffectID::철갑, 10)->ApplyDataAndGraphic(); });
}
static void 마나공명_베타(Effect &self)
{
	const auto heal = [](Effect &self) {
		// There may be nobody to heal, and then nothing happens.
		if(Who *weakest = 생명력비율이가장낮은캐릭터(CharacterSide::Ally, true))
			ActAsEffect(self, weakest)->Add회복(3)->ApplyDataAndGraphic();
	};
	Resounds(self, heal, heal);
}
static void 마나공명_감마(Effect &self)
{
	const auto sharpen = [](Effect &self) { ActAsEffect(self)->Add효과부여(EffectID::연참, 1)->ApplyDataAndGraphic(); };
	Resounds(self, sharpen, sharpen);
}

// --- those who pay for the death of another: the golem for the hero, and the hero for the little devil

struct Bond {
	EffectID owed; // what is paid after the deed at hand
	// If true, the hero is kept alive and the carrier pays; if false, the carrier is kept alive
	// and the hero pays.
	bool isHeroSaved;
};
// These need static storage because they are passed as reference template arguments. Each one thus
// makes a plain function that the table can hold.
static constexpr Bond vessel{EffectID::Inv_라이프포스베슬, true}, contract{EffectID::Inv_피로맺은계약, false};

template <const Bond &bond> static void PaysWithBlood(Effect &self)
{
	// Works out who pays when an event comes, not when the effect is set up.
	const auto payer = [&self] { return bond.isHeroSaved ? self.target : PlayerCharacter(); };
	self.On(Bus::on사망할예정, [&self, payer](Who *dying, ActiveEntity *cause, int index, DataEntity *dies) {
		if(dying != (bond.isHeroSaved ? PlayerCharacter() : self.target))
			return;
		// Clearing this value calls the death off; the rest of the handler settles the price.
		dies->수치초기화(0);
		const DataEntity &hit = *cause->GetData(index);
		// Life lost is negative here, so adding it leaves what the blow had to spare. A hit of 30
		// that takes life from 12 to 0 leaves 18. When the hero pays, block counts too: 8 lost
		// block brings it down to 10.
		int beyond = hit.FinalValue() + hit.생명력변화.after - hit.생명력변화.before;
		if(!bond.isHeroSaved)
			beyond += hit.방어도변화.after - hit.방어도변화.before;
		// Harm from another effect, an artifact or no source is paid for at once. A blow by a
		// character or a consumable is noted as a debt on the carrier, to be paid by the handler
		// below.
		if((cause->주체효과 && cause->주체효과->id() != self.id()) || cause->주체유물 || cause->주체없음())
			cause->AddSubEntity(ActAsEffect(self, payer())->Add방어무시고정피해(beyond), index);
		else if(cause->주체캐릭터 || cause->주체소모품)
			cause->AddSubEntity(ActAsEffect(self)->Add효과부여(bond.owed, beyond), index);
	});
	self.On(Bus::on전투행동, [&self, payer](Who *) {
		// The removal of the debt is attached to its payment, so the same sum isn't asked for
		// again at the next action.
		if(const int owed = self.target->GetEffectValue(bond.owed); owed > 0)
			ActAsEffect(self, payer())
			    ->Add방어무시고정피해(owed)
			    ->AddSubEntity(ActAsEffect(self)->Add효과제거(bond.owed), 0)
			    ->ApplyDataAndGraphic();
	});
}

// --- the forest spirit burns itself up

static void 신적인존재(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// A function rather than a stored value, because it is read again after the gain. With 3
		// stacks one is added and the damage is 40; from 6 on nothing is added and it stays at 60.
		const auto fire = [&self] { return self.target->GetEffectValue(EffectID::신령불); };
		if(fire() <= 5)
			ActAsEffect(self)->Add효과부여(EffectID::신령불, 1)->ApplyDataAndGraphic();
		ActAsEffect(self)->Add피해(10 * fire())->ApplyDataAndGraphic();
	});
}

// --- pets

static void 충실한펫(Effect &self)
{
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		// What matters is that the hero caused the death; who died isn't looked at.
		if(cause->주체캐릭터.get() == PlayerCharacter())
			cause->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::활력, 1)->Add효과부여(EffectID::면역, 1),
			                    index);
	});
}

static void 고대의유산(Effect &self)
{
	self.On(Bus::on개별턴시작_효과적용시점, [&self](Who *who) {
		// The carrier leaves itself out: the others on its side get one point as their own turns
		// start.
		if(who != self.target && who->characterSide == self.target->characterSide)
			ActAsEffect(self, who)->AddAP변동(1)->ApplyDataAndGraphic();
	});
}

static void 슬라임점액질(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		// Half the lost life in whole numbers, so 7 lost gives 3.
		hit->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::슬라임재생, lost / 2), index);
	});
	self.OnAtMe(Bus::on회복, [&self](ActiveEntity *healing, int index) {
		// Measures the life really gained, not the size of the healing: 10 healed at 47 of 50
		// counts as 3.
		const DataEntity::Change life = healing->GetData(index)->생명력변화;
		healing->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::생기, life.after - life.before), index);
	});
}

static void 부식성(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Damage without a character behind it leaves nobody to poison.
		if(!hit->주체캐릭터)
			return;
		// A critical hit gives 2 without a draw, and any other hit gives 1 if the draw comes out
		// as 0. The draws come from a seed of their own, so drawing on critical hits as well would
		// shift the later results.
		const int poison = hit->GetData(index)->Has(DataEntity::크리티컬)                ? 2
		                   : Global_Random::GetRandom(SeedType::부식성)->Next(0, 2) == 0 ? 1
		                                                                                 : 0;
		if(poison > 0)
			hit->AddSubEntity(ActAsEffect(self, hit->주체캐릭터.get())->Add효과부여(EffectID::중독, poison), index);
	});
}

// The two blood bonds share one template and differ only in the Bond they are given.
static const EffectRow rows[] = {
    Trait(EffectID::마나동력, 마나동력),
    Trait(EffectID::공격형골렘, 공격형골렘),
    Trait(EffectID::방어형골렘, GainsEachTurn<EffectID::요새>),
    Trait(EffectID::지원형골렘, 지원형골렘),
    Trait(EffectID::마나공명_알파, 마나공명_알파),
    Trait(EffectID::마나공명_베타, 마나공명_베타),
    Trait(EffectID::마나공명_감마, 마나공명_감마),
    Trait(EffectID::마나공명_오메가, 마나공명_오메가),
    Trait(EffectID::라이프포스베슬, PaysWithBlood<vessel>),
    Trait(EffectID::피로맺은계약, PaysWithBlood<contract>),
    Trait(EffectID::이계의존재),
    Trait(EffectID::신적인존재, 신적인존재),
    Trait(EffectID::충실한펫, 충실한펫),
    Trait(EffectID::고대의유산, 고대의유산),
    Trait(EffectID::슬라임점액질, 슬라임점액질),
    Trait(EffectID::부식성, 부식성),
};
static const Members<EffectRow> added(rows);
