// What the monsters of the upper floors are born with.
#include "effects/words.h"
#include "run/combat_target.h"

// --- what they begin a fight with

// Who joins later brings it along.
template <int plating> static void Hard(Effect &self)
{
	// Copied into both hooks, since they live on after this function has returned.
	const auto harden = [&self] { self.ActMyself()->Add효과부여(EffectID::철갑, plating)->ApplyDataAndGraphic(); };
	self.On(Bus::on전투시작, harden);
	self.OnMine(Bus::on전투중캐릭터생성, [harden](Who *) {
		// Those created before the first turn get their plating from the start of the fight.
		// Without this check they would have it twice, 160 in place of 80.
		if(TurnCount() > 0)
			harden();
	});
}

// --- what they do each turn

static void 갑각(Effect &self)
{
	// Strengthens itself only while some plating is left, so breaking the plating stops the
	// growth.
	OnceMyTurnHasBegun(self, [&self] {
		if(self.target->GetEffectValue(EffectID::철갑) > 0)
			ActAsEffect(self)->Add효과부여(EffectID::공격력, 2)->ApplyDataAndGraphic();
	});
}

static void 화염비늘(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		ActAsEffect(self)->Add효과부여(EffectID::철갑, 10)->Add효과부여(EffectID::불꽃, 1)->ApplyDataAndGraphic();
	});
}

// Tires in the first turns, but never misses the heart of somebody who stands alone.
static void 붉은송곳니(Effect &self)
{
	// The hidden counter stops this after five turns. By then 5 attack power are gone, which alone
	// brings its damage down to half.
	AsMyTurnBegins(self, [&self] {
		if(self.target->GetEffectValue(EffectID::Inv_붉은송곳니) < 5)
			ActAsEffect(self)
			    ->Add효과부여(EffectID::공격력, -1)
			    ->Add효과부여(EffectID::Inv_붉은송곳니, 1)
			    ->ApplyDataAndGraphic();
	});
	MyCriticalHits(self, [](DataEntity &chance, Who *victim) {
		// Counts those still available on the victim's side; as soon as a second one stands there,
		// the chance stays as it was.
		if(AvailableCount(victim->characterSide) == 1)
			chance.Add추가량(100);
	});
}

// Each turn a rock falls where the ground shook the turn before.
static void 지각변동(Effect &self)
{
	// The order matters: first the rock falls on the place marked last turn, then the mark is
	// moved. The other way round it would strike where nobody had been warned.
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *who) {
		// The amount is no count but says which place is meant; 0 means that none is marked yet.
		if(const int shaking = who->GetEffectValue(EffectID::Inv_지각변동); shaking > 0)
			ActiveEntity::Create(ActiveEntity::StoneGolem_낙석, who,
			                     Global_CombatPositionHelper::GetCombatPositions(shaking).at(0))
			    ->Add피해(self.luck->Next(24, 37), DataEntity::반격무시)
			    ->Add효과부여(EffectID::무방비, 1)
			    ->ApplyDataAndGraphic();
		int next = 0;
		// Writes the chosen place on the other side into next, in the same form that is read back
		// above.
		Global_CombatPositionHelper::AddPosition(next, who->상대진영(), self.luck->Next(0, 3));
		// The old mark has to go before the new one comes. Added to each other, the two would name
		// some other place.
		ActiveEntity::Create(ActiveEntity::StoneGolem_지각변동, who, who)
		    ->Add효과제거(EffectID::Inv_지각변동)
		    ->Add효과부여(EffectID::Inv_지각변동, next)
		    ->ApplyDataAndGraphic();
	});
}

// --- what a hit does to them

template <EffectID effect> static void GainsWhenHurt(Effect &self)
{
	// Hangs on the hit itself, and only if the carrier lost life and survived. One stack for each
	// such hit, however hard it was.
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		hit->AddSubEntity(ActAsEffect(self)->Add효과부여(effect, 1), index);
	});
}

// The reverse of 화염충전: each wound it survives costs it one 분노.
static void 난폭함(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		hit->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::분노, 1), index);
	});
}

// What one blow can take of a crystal; the rest hardens it.
static constexpr auto mostOfCrystal = PartOfLife<7>;
static void 반응형크리스탈(Effect &self)
{
	// Comes late among the checks before a hit. What goes beyond the limit is held off and given
	// back as block.
	self.OnAtMe(Bus::on피해입을예정_후순위, [&self](ActiveEntity *hit, int index) {
		if(const int kept = KeepOffBeyond(mostOfCrystal(self), *self.target, *hit->GetData(index)))
			hit->AddSubEntity(ActAsEffect(self)->Add방어도(kept), index);
	});
	// The forecast must use the same limit as the real hit. It only notes the block in the
	// forecast, added to what is there already, and gives none.
	ForetellAtMe(self, Bus::onCalc피해입을예측_후순위, [&self](DataEntity &damage) {
		damage.foretold->armour[self.target] += KeepOffBeyond(mostOfCrystal(self), *self.target, damage);
	});
}

// Whoever strikes it drinks.
static void 오아시스(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		// Three points for each wound, for the attacker and not for the carrier, and only where
		// the hit counts as the character's own.
		if(hit->캐릭터is표면주체())
			hit->AddSubEntity(ActAsEffect(self, hit->주체캐릭터.get())->Add회복(3), index);
	});
}

static void 작은여우(Effect &self)
{
	// Any hit leaves a mark, even one that cost no life.
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::Inv_작은여우, 1), index);
	});
	OnceMyTurnHasBegun(self, [&self] {
		// One mark or ten, the reward is the same 2 투지. All marks are then removed, so it has to
		// be hit again to earn more.
		if(self.target->HasEffect(EffectID::Inv_작은여우))
			ActAsEffect(self)
			    ->Add효과부여(EffectID::투지, 2)
			    ->Add효과제거(EffectID::Inv_작은여우)
			    ->ApplyDataAndGraphic();
	});
}

static void 주시자(Effect &self)
{
	self.OnAtMe(Bus::on효과부여, [&self](ActiveEntity *given, int index) {
		// Only stuns of whatever kind count. Each one given adds a single stack, regardless of its
		// own amount.
		if(TypeOf(given->GetData(index)->ref효과->id()) == EffectType::기절류)
			given->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::Inv_석화의시선, 1), index);
	});
}

// --- death

static void 야만(Effect &self)
{
	// Three stacks of attack power are worth three tenths more damage, and they add up from kill
	// to kill.
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		if(cause->캐릭터is표면주체())
			cause->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::공격력, 3), index);
	});
}

static void 망자의저주(Effect &self)
{
	// The curse is gathered under one empty event and hung on the cause of death, before the
	// carrier is disposed of.
	self.OnMine(Bus::on사망_Dispose이전, [&self](Who *dying, ActiveEntity *cause, int index) {
		Node curse = ActAsEffect(self)->Add추상이벤트();
		for(Who *each : GetSameSideAvailable(dying->상대진영()))
			curse->AddSubEntity(
			    ActAsEffect(self, each)->Add효과부여(EffectID::당황, 1)->Add효과부여(EffectID::무방비, 1), 0);
		cause->AddSubEntity(curse, index);
	});
}

static void 쌍둥이(Effect &self)
{
	// Listens to every death, since it is the survivor who must act. Each twin hears of its own
	// death too and has to leave that out.
	self.On(Bus::on사망_Dispose이전, [&self](Who *dying, ActiveEntity *cause, int index) {
		Who &left = *self.target;
		// The dead one still has its effects at this moment, so it can be recognised. The survivor
		// gets back half of what it lacks: with 40 of 100 left, 30.
		if(dying != &left && dying->HasEffect(EffectID::쌍둥이))
			cause->AddSubEntity(ActAsEffect(self)
			                        ->Add효과부여(EffectID::광포화, 10)
			                        ->Add회복(Share(left.최대생명력() - left.현재생명력, 0.5f)),
			                    index);
	});
}

// Leaves a grave, out of which it may rise.
static void 언데드(Effect &self)
{
	// Acts while death is still to come. 분노 is named separately, so that it goes even if it can't
	// be dispelled.
	self.OnMine(Bus::on사망할예정, [&self](Who *, ActiveEntity *cause, int index, DataEntity *) {
		cause->AddSubEntity(ActAsEffect(self)
		                        ->Add효과제거([](const Effect &effect) { return effect.is해제가능(); })
		                        ->Add효과제거(EffectID::분노)
		                        ->Add효과부여(EffectID::무덤, 1),
		                    index);
	});
}

// --- whom they go for, and who gets at them

// Takes a taunt as an insult: the next hit is critical. The note says that there was one.
static void 호전성(Effect &self)
{
	// Remembers the insult when the carrier aims at a single enemy who has 도발. The hit comes later
	// by another hook, so the note has to bridge the two.
	self.OnMine(Bus::on스킬사용할예정_선처리, [&self](Who *user, Data_Skill *, Data_CombatTarget *target) {
		const Who *victim = target->singleTarget;
		if(target->targetType == CombatSelectConstraint::Type::SelectSingle && victim &&
		   victim->characterSide != user->characterSide && victim->GetEffectValue(EffectID::도발) > 0)
			self.note = true;
	});
	self.On(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		// The exchange clears the note as it reads it, so of a skill that hits several times no
		// more than one hit is made critical.
		if(std::exchange(self.note, false) && hit->주체캐릭터.get() == self.target)
			hit->GetData(index)->Macro_치명타피해로설정(self.target, hit->대상캐릭터(), false);
	});
}

// Hides behind the others: blows go astray, or only half land.
static void 어둠속의눈(Effect &self)
{
	// Asked anew each time, so coming out of hiding takes effect at once in all three hooks.
	const auto isHidden = [&self] { return self.target->HasEffect(EffectID::Inv_섀도우뱃_숨어있음); };
	self.On(Bus::onCalc피해량, [&self, isHidden](Who *, Who *victim, DataEntity *damage) {
		if(victim == self.target && isHidden())
			damage->Add배수(0.5f);
	});
	// The forecast has a hook of its own and must halve as well, or it would promise twice the
	// damage.
	self.On(Bus::onCalc피해량예측,
	        [&self, isHidden](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		        if(victim == self.target && isHidden())
			        damage->Add배수(0.5f);
	        });
	// Acts before the taunts are weighed, so a taunt may still draw the blow away from whoever is
	// picked here.
	self.On(Bus::on스킬사용할예정_도발선체크, [&self, isHidden](Who *user, Data_Skill *, Data_CombatTarget *target) {
		// 표적 gives it away: whoever is marked can be aimed at in spite of hiding. Blows from its
		// own side and those not aimed at it alone aren't diverted.
		if(self.target->HasEffect(EffectID::표적) || !isHidden() || user->characterSide == self.target->characterSide ||
		   target->targetType != CombatSelectConstraint::Type::SelectSingle || target->singleTarget != self.target)
			return;
		const Characters others = OthersBeside(*self.target);
		// With nobody else to hide behind, the blow stays on it, though still halved.
		if(!others.empty())
			target->SetSingle(self.luck->Pick(others));
	});
}

// Most go through Trait. 반응형크리스탈 is written out because its tooltip shows the limit for one blow,
// from the same function the rule uses.
static const EffectRow rows[] = {
    Trait(EffectID::단단함, Hard<80>),
    Trait(EffectID::매우단단함, Hard<200>),
    Trait(EffectID::뾰족함, StartsWith<EffectID::반사, 7>),
    Trait(EffectID::매우뾰족함, StartsWith<EffectID::반사, 15>),
    Trait(EffectID::장벽, StartsWith<EffectID::도발, 3>),
    Trait(EffectID::그림자의힘, StartsWith<EffectID::보호, 1>),
    Trait(EffectID::갑각, 갑각),
    Trait(EffectID::화염비늘, 화염비늘),
    Trait(EffectID::붉은송곳니, 붉은송곳니),
    Trait(EffectID::지각변동, 지각변동),
    Trait(EffectID::화염충전, GainsWhenHurt<EffectID::분노>),
    Trait(EffectID::난폭함, 난폭함),
    {.id = EffectID::반응형크리스탈,
     .properties = 고유특성,
     .rule = 반응형크리스탈,
     .look = Hidden,
     .tooltipValue = mostOfCrystal},
    Trait(EffectID::오아시스, 오아시스),
    Trait(EffectID::작은여우, 작은여우),
    Trait(EffectID::주시자, 주시자),
    Trait(EffectID::야만, 야만),
    Trait(EffectID::망자의저주, 망자의저주),
    Trait(EffectID::쌍둥이, 쌍둥이),
    Trait(EffectID::언데드, 언데드),
    Trait(EffectID::호전성, 호전성),
    Trait(EffectID::어둠속의눈, 어둠속의눈),
    // known by those who ask
    Trait(EffectID::요물),
    Trait(EffectID::무리사냥),
    Trait(EffectID::영악함),
    Trait(EffectID::발악),
    Trait(EffectID::반발),
    Trait(EffectID::파수꾼),
    Trait(EffectID::악동),
    Trait(EffectID::고중량),
    Trait(EffectID::겁쟁이),
    Trait(EffectID::청소용로봇),
    Trait(EffectID::자가수리),
    Trait(EffectID::큐브알고리즘),
    Trait(EffectID::복제모듈),
};
static const Members<EffectRow> added(rows);
