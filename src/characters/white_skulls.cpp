// The dead who keep the ruins of the desert. They gather strength in their graves, and strike as they rise.
#include "characters/monsters.h"

using enum SkillID;

// The turns below ask for more than 1, so the stronger moves begin at 2.
static int Rage(const Who &self) { return self.GetEffectValue(EffectID::분노); }

// Whether it has risen, to strike in the same turn.
static bool Rises(Who &self, SkillID wait, SkillID rise)
{
	// Read before the action, so that the answer still tells which one was chosen even if rising
	// uses the strength up.
	const bool isStrong = self.GetEffectValue(EffectID::죽음의기운) >= 1;
	self.HandleAction(isStrong ? rise : wait, &self);
	return isStrong;
}

static void WhiteSkull_Swordsman(Who &self)
{
	// The fallen keep taking turns, so death has to be asked first. Without strength the turn is
	// spent waiting; with it, rising and the strike fall in one turn.
	if(self.IsDead()) {
		if(Rises(self, WhiteSkull_Swordsman_망자의기다림, WhiteSkull_Swordsman_망자의부활))
			self.HandleAction(WhiteSkull_Swordsman_공격, self.GetSingleTarget_Auto());
	} else if(Rage(self) > 1) {
		self.HandleAction(WhiteSkull_Swordsman_습격, self.GetSingleTarget_MostBack());
	} else {
		self.HandleAction(WhiteSkull_Swordsman_공격, self.GetSingleTarget_Auto());
	}
}

static void WhiteSkull_Archer(Who &self)
{
	if(self.IsDead()) {
		if(Rises(self, WhiteSkull_Archer_망자의기다림, WhiteSkull_Archer_망자의부활))
			self.HandleAction(WhiteSkull_Archer_공격, self.GetSingleTarget_MostBack());
		// Ends the turn of a fallen archer, risen or not. Without it the code below would shoot a
		// second time.
		return;
	}
	// No return here: preparing the arrows and shooting happen in the same turn.
	if(Rage(self) > 1)
		self.HandleAction(WhiteSkull_Archer_맹독화살촉, &self);
	// Read after the preparation, so that poison gained there already moves the aim from the back
	// to the front.
	const bool isPoisoned = self.GetEffectValue(EffectID::독성) > 0; // its arrows are
	self.HandleAction(WhiteSkull_Archer_공격,
	                  isPoisoned ? self.GetSingleTarget_MostFront() : self.GetSingleTarget_MostBack());
}

static void WhiteSkull_Leader(Who &self)
{
	if(self.IsDead()) {
		if(Rises(self, WhiteSkull_Leader_망자의기다림, WhiteSkull_Leader_망자의부활))
			self.HandleAction(WhiteSkull_Leader_공격, self.GetSingleTarget_Auto());
	} else if(Rage(self) > 1) {
		// The tests go from strong to weak. Rage 2 charges, rage 1 attacks, and so does rage 0
		// with any 강화; with neither it acts on itself.
		self.HandleAction(WhiteSkull_Leader_돌격, self.GetSingleTarget_Auto());
	} else if(Rage(self) > 0 || self.GetEffectValue(EffectID::강화) > 0) {
		self.HandleAction(WhiteSkull_Leader_공격, self.GetSingleTarget_Auto());
	} else {
		self.HandleAction(WhiteSkull_Leader_고삐당기기, &self);
	}
}

static CharacterRow Undead(CharacterID id, CharacterRow::Rule turn)
{
	// Shared by all three, so a change here reaches the whole family; only the id and the turn
	// differ.
	return {.id = id,
	        .cost = EffectID::죽음의기운,
	        .secondaryCost = EffectID::분노,
	        .innate = {EffectID::언데드, EffectID::출혈면역},
	        .turn = turn,
	        .bannedTitles = {EffectID::불사의}};
}

static const CharacterRow rows[] = {
    Undead(CharacterID::WhiteSkull_Swordsman, WhiteSkull_Swordsman),
    Undead(CharacterID::WhiteSkull_Archer, WhiteSkull_Archer),
    Undead(CharacterID::WhiteSkull_Leader, WhiteSkull_Leader),
};
static const Members<CharacterRow> added(rows);
