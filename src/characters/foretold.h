// What an attack will do to somebody, as it is shown before the choice. It goes the way of a hit, and whatever changes
// hits has its part in both: Bus::onCalc피해량예측 goes with onCalc피해량 and onCalc받는피해량, Bus::onCalc타격예측
// with on피해입힐예정 and on피해입을예정, where also fixed damage and critical hits are changed.
#pragma once

#include <vector>

struct Data_Character;
struct Data_Skill;
struct ICombatTargetSelectable;

struct Foretold {
	int least = 0, most = 0; // of each hit, or of all together when they differ
	int hits = 1;

	// While a hit is foretold: how many of the same attack come before it, on the same victim and altogether. They use
	// up what lasts for one hit only.
	static inline int before = 0, beforeAtAll = 0;
	static inline bool isOnlyAsked = false; // then nothing may be spent on the numbers that are worked out
};

// The numbers of a skill of those whom nobody aims for, for its description: its blows as hard as they would hit the
// hero now. What changes only the next hit doesn't count, for that may be another's.
std::vector<int> ValuesAsFelt(Data_Skill &skill);

Foretold Foretell(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing);
