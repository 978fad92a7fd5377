// What the great enemies of the story are born with, or turn into.
#include "effects/words.h"

// --- Harkins

static void 라스트리의저주(Effect &self)
{
	// The carrier is source and target alike: it deals itself 20 at the beginning of its own turn.
	AsMyTurnBegins(self, [&self] { ActAsEffect(self)->Add방어무시고정피해(20)->ApplyDataAndGraphic(); });
}

// --- Gilia, who counts her turns in kills

static void 타오르는투지(Effect &self)
{
	// The gains hang on the action that killed, at the index of that blow, instead of being
	// applied on their own. The second is added only if the carrier is the focused character.
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		cause->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::행동력, 1), index);
		if(FocusedCharacter() == self.target)
			cause->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::Inv_연속행동, 1), index);
	});
}

// She keeps her action points as a counter of her own.
static void 부러진검(Effect &self)
{
	// Both ways of earning points end here. It is copied into the handlers, since they outlive
	// this function.
	const auto gain = [&self](int points) {
		ActAsEffect(self)->Add효과부여(EffectID::행동력, points)->ApplyDataAndGraphic();
	};
	// A skill of her own earns one point, but only during the allies' turn.
	self.OnMine(Bus::on스킬사용, [gain](Who *, Data_Skill *, Data_CombatTarget *) {
		if(IsAllyTurn())
			gain(1);
	});
	self.On(Bus::onCalcAP변동, [&self, gain](Who *, Who *receiver, DataEntity *points) {
		if(receiver != self.target)
			return;
		// The value must be read before it is cleared. A change of 2 becomes 2 stacks of the
		// effect, while the ordinary change drops to 0 and isn't counted twice.
		gain(points->FinalValue());
		points->수치초기화(0);
	});
}

// --- the slayer and its replica

static void 포식자(Effect &self)
{
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		cause->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::공격력, 2), index);
	});
}

// Shared by both forms of 엘프의눈: the mana and the turn count go up together by one each turn.
static void GathersMana(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		ActAsEffect(self)
		    ->Add효과부여(EffectID::마나, 1)
		    ->Add효과부여(EffectID::Inv_라슬_턴카운트, 1)
		    ->ApplyDataAndGraphic();
	});
}

// Brought down, it doesn't die, but changes.
static void 엘프의눈(Effect &self)
{
	GathersMana(self);
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		Who *slayer = self.target;
		// The change itself gives the Inv_라슬_페이즈3전환 effect tested here, so further hits on the
		// fallen carrier don't start it again.
		if(slayer->현재생명력 > 0 || slayer->HasEffect(EffectID::Inv_라슬_페이즈3전환))
			return;
		Node change = ActiveEntity::Create(ActiveEntity::LastrySlayer_경직, slayer, slayer)
		                  ->Add효과부여(EffectID::Inv_라슬_페이즈3전환, 1)
		                  ->Add효과제거(EffectID::Inv_라슬_턴카운트)
		                  ->Add효과제거(EffectID::마나)
		                  ->Add효과제거(EffectID::주문);
		// Stuns are looked up by type, so whichever ones the carrier has go away along with the
		// change.
		for(const EffectID stun : slayer->effectList.GetIdListWithType(EffectType::기절류))
			change->AddSubEntity(ActAsEffect(self)->Add효과제거(stun), 0);
		hit->AddSubEntity(change, index);
	});
}

static void 엘프의눈_과출혈(Effect &self)
{
	GathersMana(self);
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Unlike the other form, this one has no further phase: at zero life or less its death is
		// added to the hit.
		if(self.target->현재생명력 < 1)
			hit->AddSubEntity(ActiveEntity::Create(ActiveEntity::LastrySlayer_사망, self.target, self.target), index);
	});
}

// A row without a function gives the effect no behaviour of its own.
static const EffectRow rows[] = {
    Trait(EffectID::라스트리의저주, 라스트리의저주),
    Trait(EffectID::타오르는투지, 타오르는투지),
    Trait(EffectID::부러진검, 부러진검),
    Trait(EffectID::포식자, 포식자),
    Trait(EffectID::마나코어_불안정, GainsEachTurn<EffectID::마나>),
    Trait(EffectID::엘프의눈, 엘프의눈),
    Trait(EffectID::엘프의눈_과출혈, 엘프의눈_과출혈),
    // known by those who ask
    Trait(EffectID::대행성파괴병기),
    Trait(EffectID::뉴먼모델E),
    Trait(EffectID::살아있는시체),
    Trait(EffectID::암막),
};
static const Members<EffectRow> added(rows);
