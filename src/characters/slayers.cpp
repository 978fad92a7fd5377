// The slayer, a machine that marks its prey in one turn and devours it in the next, and the replicas made after it.
#include "characters/figure.h"
#include "characters/monsters.h"
#include "engine/chance.h"

using enum SkillID;

// The attacks below may bring down the last opponent, so this is asked again before each skill
// that follows one.
static bool IsAnybodyLeft(const Who &self) { return HasAvailable(self.상대진영()); }

static void SlayerAttacks(Who &self)
{
	// The order is the priority: the blaster at two or more 주문, then devouring marked prey, then
	// one of two plain attacks.
	if(self.GetEffectValue(EffectID::주문) > 1) {
		self.HandleAction(LastrySlayer_라스트리블래스터, self.상대진영());
	} else if(self.GetEffectValue(EffectID::Inv_라슬_포식대상) >= 1) {
		self.HandleAction(LastrySlayer_포식, self.상대진영());
		self.HandleAction(LastrySlayer_먹이사슬의정점, &self);
	} else {
		const SkillID attack = self.랜덤_행동->Next(0, 2) == 1 ? LastrySlayer_다리찍기 : LastrySlayer_마나레이저;
		self.HandleAction(attack, self.GetSingleTarget_Auto());
	}
	// The 마나 is read after the attack, so what it brought in counts. Both this and the charging
	// below can follow in the same turn.
	if(IsAnybodyLeft(self) && self.GetEffectValue(EffectID::마나) >= 3)
		self.HandleAction(LastrySlayer_포식자의시선, &self);
	if(IsAnybodyLeft(self) && self.GetEffectValue(EffectID::Inv_라슬_턴카운트) >= 5)
		self.HandleAction(LastrySlayer_라스트리블래스터차징, &self);
}

// Brought down once, it runs wild.
static void SlayerRunsWild(Who &self)
{
	PlayCombatMusicLater(Sound_Combat::라슬2페이즈, 2.7f);
	self.HandleAction(LastrySlayer_폭주모드가동, &self);
	// Exchanges one eye for the other and takes away the mark that led here, all in one action.
	// Without the mark, the next turn doesn't run wild again.
	ActiveEntity::Create(ActiveEntity::LastrySlayer_페이즈변경2, &self, &self)
	    ->Add효과제거(EffectID::엘프의눈)
	    ->AddSubEntity(
	        self.ActMyself()->Add효과부여(EffectID::엘프의눈_과출혈, 1)->Add효과제거(EffectID::Inv_라슬_페이즈3전환), 0)
	    ->ApplyDataAndGraphic();
	self.HandleAction(LastrySlayer_먹이사슬의정점, &self);
}

static void LastrySlayer(Who &self)
{
	// Running wild doesn't use up the turn: the eye it grants lets the attack below follow at
	// once.
	if(self.GetEffectValue(EffectID::Inv_라슬_페이즈3전환) >= 1)
		SlayerRunsWild(self);
	// With neither eye, the turn passes without an attack.
	if(self.HasEffect(EffectID::엘프의눈) || self.HasEffect(EffectID::엘프의눈_과출혈))
		SlayerAttacks(self);
}

static void SlayerReplica(Who &self)
{
	// Devouring takes the whole turn, with no gaze after it, unlike the slayer, which goes on to
	// its follow-ups.
	if(self.GetEffectValue(EffectID::Inv_라슬짭퉁_포식대상) >= 1)
		return self.HandleAction(SlayerReplica_포식, self.상대진영());
	const SkillID attack = self.랜덤_행동->Next(0, 2) == 0 ? SlayerReplica_다리찍기 : SlayerReplica_마나레이저;
	self.HandleAction(attack, self.GetSingleTarget_Auto());
	if(IsAnybodyLeft(self) && self.GetEffectValue(EffectID::마나) >= 3)
		self.HandleAction(SlayerReplica_포식자의시선, self.상대진영());
}

// Touches only the figure, and is drawn apart from 랜덤_행동, which chooses the attacks.
static void LooksLikeNoOther(Who &self)
{
	if(self.graphic)
		self.graphic->SetColor(engine::RandomBetween(0, 3));
}

static const CharacterRow rows[] = {
    {.id = CharacterID::LastrySlayer,
     .cost = EffectID::마나,
     .secondaryCost = EffectID::주문,
     .innate = {EffectID::포식자, EffectID::대행성파괴병기, EffectID::이동면역},
     .atStart = {{EffectID::엘프의눈}, {EffectID::Inv_사망배틀이벤트}},
     .luck = true,
     .turn = LastrySlayer,
     .onStartCombat = OnItself<LastrySlayer_먹이사슬의정점>},
    {.id = CharacterID::SlayerReplica,
     .cost = EffectID::마나,
     .innate = {EffectID::포식자, EffectID::이동면역, EffectID::마나코어_불안정},
     .luck = true,
     .turn = SlayerReplica,
     .onGraphic = LooksLikeNoOther},
};
static const Members<CharacterRow> added(rows);
