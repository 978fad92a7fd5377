// What an attack will do to somebody, as it is shown before the choice. It goes the way of a hit, and whatever changes
// hits has its part in both: Bus::onCalc피해량예측 goes with onCalc피해량 and onCalc받는피해량, and each stage of a hit
// has its own, as onCalc피해입힐예측 goes with on피해입힐예정. There also fixed damage and critical hits are changed.
#pragma once

#include <map>
#include <utility>
#include <vector>

struct Data_Character;
struct Data_Skill;
struct DataEntity;
struct Effect;
struct ICombatTargetSelectable;
enum class EffectID : int;

struct Foretold {
	int least = 0, most = 0; // of each hit, or of all together when they differ
	int hits = 1;
};
Foretold Foretell(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing);

// The numbers of a skill of those whom nobody aims for, for its description: its blows as hard as they would hit the
// hero now. What changes only the next hit doesn't count, for that may be another's.
std::vector<int> ValuesAsFelt(Data_Skill &skill);

// What the hits of an attack have changed so far, while it is only foretold. It travels with all numbers that are
// worked out for the next one, as DataEntity::foretold.
struct ForetoldAttack {
	std::map<const Effect *, int> spent;                              // stacks
	std::map<const Data_Character *, int> armour;                     // block and plating, gained or lost
	std::map<const Data_Character *, int> wounds;                     // life lost
	std::map<const Data_Character *, int> taken;                      // by either
	std::map<std::pair<const Data_Character *, EffectID>, int> gifts; // stacks that they have left with somebody
};

// How much is left when this number is worked out, be it for a hit or for one that is only foretold.
int StacksFor(const DataEntity &number, const Effect &effect);
int ArmourFor(const DataEntity &number, const Data_Character &who);
int LifeFor(const DataEntity &number, const Data_Character &who);

// A hit that is only foretold leaves something with its victim, which the next ones find there: 혼절, 상처 or 무방비.
// Whatever else it leaves before these is told, too, since it uses up immunity.
void ForetellGift(const DataEntity &damage, const Data_Character &victim, EffectID gift, int stacks);
