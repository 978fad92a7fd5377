// The spirit of the forest. It fights in the place of the druid who has called it down, until it is let go, the fight
// is over, or it dies, and she with it. What she has learned works for it meanwhile.
#pragma once

#include "characters/character.h"

struct Data_ForestSpirit final : Data_Character {
	using Data_Character::Data_Character;
	~Data_ForestSpirit() override;

	// What lies on her and the same share of life go over to it. Its figure waits for the action that shows it.
	void TakePlaceOf(Data_Character &caller);
	// And the way back. The action shows it.
	ActiveEntity::Node GiveBack(bool shareOfLife);
	void DieWithDruid();
	Data_Character *Druid() const { return druid.get(); }

private:
	Ref<Data_Character> druid;
};
