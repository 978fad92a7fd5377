// The monsters of the desert: packs, shells, ghosts, and a statue that others guard.
#include "characters/monsters.h"

using enum SkillID;

// --- those who hide, cry and stare

static void DesertTurtle(Who &self)
{
	// While the shell effect lasts the turtle does nothing. Without it, it attacks if it guards
	// nobody; otherwise it hides at half its life or less, and hardens the shell above that.
	if(self.GetEffectValue(EffectID::사막등껍질) != 0)
		self.HandleAction_Stay();
	else if(!GuardsSomebody(self))
		self.HandleAction(DesertTurtle_공격, self.GetSingleTarget_Auto());
	else
		self.HandleAction(LifeLeft(self) <= 0.5f ? DesertTurtle_사막등껍질숨기 : DesertTurtle_사막등껍질다지기, &self);
}

static void Mojave(Who &self)
{
	if(OthersBeside(self).empty())
		self.HandleAction(Mojave_엉엉울기, self.상대진영());
	else if(self.GetEffectValue(EffectID::투지) < 1)
		self.HandleAction(Mojave_방어, &self);
	else
		self.HandleAction(Mojave_모하모하, self.characterSide);
}

static void SandBeholder(Who &self)
{
	// The stare takes the whole turn: the return skips the attack and what follows it.
	if(self.GetEffectValue(EffectID::Inv_석화의시선) > 0)
		return self.HandleAction(SandBeholder_석화의시선, self.상대진영());
	self.HandleAction(SandBeholder_공격, self.GetSingleTarget_Auto());
	// Asked again because the attack may have left the beholder unable to go on, for instance
	// through a counter.
	if(self.IsAvailable())
		self.HandleAction(SandBeholder_입맛다시기, &self);
}

static void DesertBighand(Who &self)
{
	// The order is a ranking: 광포화 overrides everything, then 10 or more 분노. Only without both does
	// the turn number decide, odd for attack and even for defence.
	if(self.GetEffectValue(EffectID::광포화) >= 1)
		self.HandleAction(DesertBighand_난타, self.GetSingleTarget_MostFront());
	else if(self.GetEffectValue(EffectID::분노) > 9)
		self.HandleAction(DesertBighand_분노, &self);
	else if(self.TurnCount() % 2 == 1)
		self.HandleAction(DesertBighand_공격, self.GetSingleTarget_MostFront());
	else
		self.HandleAction(DesertBighand_방어, &self);
}

// --- twin ghosts, who draw their blades when it gets serious

static void BlueDesertGhost(Who &self)
{
	const float life = LifeLeft(self);
	// The lower threshold is tested first, so 열처리 belongs to the range above 40% and up to 60%. At
	// 50% it is used once, then 강한재생 blocks it while it lasts.
	if(life <= 0.4f)
		self.HandleAction(BlueDesertGhost_발도, self.GetSingleTarget_Auto());
	else if(life <= 0.6f && !self.HasEffect(EffectID::강한재생))
		self.HandleAction(BlueDesertGhost_열처리, &self);
	else if(self.GetEffectValue(EffectID::분노) > 1)
		self.HandleAction(BlueDesertGhost_저주, self.상대진영());
	else
		self.HandleAction(BlueDesertGhost_공격, self.GetSingleTarget_MostBack());
}
static void RedDesertGhost(Who &self)
{
	// Tested before life: any 투지 means 발도, however healthy the ghost is. Only without it can 납도 be
	// chosen, at half its life or less.
	if(self.GetEffectValue(EffectID::투지) > 0)
		self.HandleAction(RedDesertGhost_발도, self.GetSingleTarget_Auto());
	else if(LifeLeft(self) <= 0.5f)
		self.HandleAction(RedDesertGhost_납도, &self);
	else if(self.GetEffectValue(EffectID::분노) > 2)
		self.HandleAction(RedDesertGhost_저주, self.상대진영());
	else
		self.HandleAction(RedDesertGhost_공격, self.GetSingleTarget_MostFront());
}

// --- the statue wakes gargoyles with the souls that it has gathered

static void AkhetonStatue(Who &self)
{
	// Without a soul there is neither summoning nor strengthening in this turn.
	if(self.GetEffectValue(EffectID::영혼) < 1)
		return self.HandleAction(Akheton_반발, &self);
	const bool isInNeed = LifeLeft(self) <= 0.5f;
	// Handed to CreateNewCharacter for the new gargoyle. 도발 is hung beneath the 소환수 node before
	// the one call that applies them, and only when the statue is down to half its life.
	const auto guards = [isInNeed](Who *gargoyle) {
		const ActiveEntity::Node bond = gargoyle->ActMyself()->Add효과부여(EffectID::소환수, 1);
		if(isInNeed)
			bond->Add효과부여(EffectID::도발, 2);
		bond->ApplyDataAndGraphic();
	};
	// A null result means that no gargoyle came, and the turn goes to strengthening the side
	// instead.
	if(Who *gargoyle = Master_Combat::GlobalCommand::CreateNewCharacter(self.characterSide, CharacterID::SandGargoyle,
	                                                                    guards, false, false))
		self.HandleAction(Akheton_소환, gargoyle);
	else
		self.HandleAction(Akheton_강화, self.characterSide);
}
static void SandGargoyle(Who &self)
{
	// Each amount of 분노 has its own move: 0 the missile, 1 the headbutt, 2 the petrifying. Any
	// other amount ends the turn without an action.
	switch(self.GetEffectValue(EffectID::분노)) {
	case 0:
		return self.HandleAction(SandGargoyle_샌드미사일, self.GetSingleTarget_Auto());
	case 1:
		return self.HandleAction(SandGargoyle_박치기, self.GetSingleTarget_MostFront());
	case 2:
		return self.HandleAction(SandGargoyle_석화, self.상대진영());
	default:
		return;
	}
}

// --- who they are

static const CharacterRow rows[] = {
    {.id = CharacterID::Spyco,
     .cost = EffectID::분노,
     .innate = {EffectID::악동, EffectID::무리사냥, EffectID::뾰족함},
     .luck = true,
     .turn = InPack<Spyco_뿔공룡박치기, Spyco_불시의일격, Spyco_공격, Spyco_스파이코호출>},
    {.id = CharacterID::DesertTurtle,
     .species = SpeciesID::DefensiveMonster,
     .cost = EffectID::투지,
     .innate = {EffectID::장벽},
     .turn = DesertTurtle},
    {.id = CharacterID::Mojave, .cost = EffectID::투지, .innate = {EffectID::오아시스}, .turn = Mojave},
    {.id = CharacterID::SandBeholder, .innate = {EffectID::주시자}, .turn = SandBeholder},
    {.id = CharacterID::DesertBighand, .cost = EffectID::분노, .innate = {EffectID::난폭함}, .turn = DesertBighand},
    {.id = CharacterID::BlueDesertGhost,
     .cost = EffectID::분노,
     .innate = {EffectID::영악함, EffectID::쌍둥이, EffectID::중독면역},
     .atStart = {{EffectID::방어력, 3}},
     .turn = BlueDesertGhost},
    {.id = CharacterID::RedDesertGhost,
     .cost = EffectID::분노,
     .secondaryCost = EffectID::투지,
     .innate = {EffectID::쌍둥이, EffectID::호전성},
     .atStart = {{EffectID::공격력, 3}},
     .turn = RedDesertGhost},
    {.id = CharacterID::AkhetonStatue,
     .cost = EffectID::영혼,
     .innate = {EffectID::반발, EffectID::이동면역, EffectID::출혈면역, EffectID::기절면역},
     .turn = AkhetonStatue,
     .onStartCombat = OnItself<Akheton_반발>},
    {.id = CharacterID::SandGargoyle,
     .cost = EffectID::분노,
     .innate = {EffectID::파수꾼, EffectID::이동면역, EffectID::출혈면역},
     .turn = SandGargoyle},
};
// Defined after rows because it is built from them.
static const Members<CharacterRow> added(rows);
