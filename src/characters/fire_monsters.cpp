// The monsters of the burning ground, and the tooth spiders, who live wherever it is warm.
#include "characters/monsters.h"

using enum SkillID;

static void FireFox(Who &self) // the weakest is healed, the foremost shielded, and then all of them
{
	// Read once, before an action can change it. At 2 or more the action goes to its whole side,
	// at exactly 1 to the foremost ally, at 0 or below to the ally with the least life.
	const int spirit = self.GetEffectValue(EffectID::투지);
	if(spirit > 1)
		self.HandleAction(FireFox_불여우의불꽃, self.characterSide);
	else if(spirit == 1)
		self.HandleAction(FireFox_화염방패, self.GetOurSingle_MostFront());
	else
		self.HandleAction(FireFox_회복의화염, self.GetOurSingle_Lowest현재생명력());
}

static void FlameBlaster(Who &self)
{
	// From 2 주문 on it turns on the whole opposing side; with 0 or 1 it acts on itself.
	if(self.GetEffectValue(EffectID::주문) > 1)
		self.HandleAction(FlameBlaster_화염방사, self.상대진영());
	else
		self.HandleAction(FlameBlaster_화염충전, &self);
}

static void FlameDrake(Who &self)
{
	// The other way round from FlameBlaster: from 2 분노 on it acts on itself, and below that on a
	// single target.
	if(self.GetEffectValue(EffectID::분노) > 1)
		self.HandleAction(FlameDrake_화염키우기, &self);
	else
		self.HandleAction(FlameDrake_화염내뿜기, self.GetSingleTarget_MostFront());
}

static const CharacterRow rows[] = {
    {.id = CharacterID::ToothSpider,
     .cost = EffectID::분노,
     .innate = {EffectID::호전성, EffectID::발악},
     .atStart = {{EffectID::Inv_이빨거미_발악}},
     .turn = AsSpider<ToothSpider_깨물기, ToothSpider_식사준비, ToothSpider_발악>},
    {.id = CharacterID::FireRockster,
     .innate = {EffectID::갑각, EffectID::화상면역},
     .turn = HardensThenAttacks<FireRockster_불꽃껍질굳히기, FireRockster_공격>},
    {.id = CharacterID::FireFox,
     .cost = EffectID::투지,
     .innate = {EffectID::작은여우, EffectID::화상면역},
     .turn = FireFox},
    {.id = CharacterID::FlameBlaster,
     .cost = EffectID::주문,
     .secondaryCost = EffectID::분노,
     .innate = {EffectID::화염충전, EffectID::화상면역},
     .turn = FlameBlaster},
    {.id = CharacterID::FlameDrake,
     .cost = EffectID::분노,
     .innate = {EffectID::화염비늘, EffectID::화상면역},
     .turn = FlameDrake},
};
// Static objects of one file are initialised in the order they stand, so rows is complete when
// this takes it.
static const Members<CharacterRow> added(rows);
