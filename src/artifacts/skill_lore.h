// What two artifacts change about learning skills, for the skill tree and its screen.
#pragma once

#include <vector>

struct Data_Character;
struct Data_Skill;
struct SkillRange;
enum class SkillID : int;

// The places of a skill tree, each named by the skill that belongs there. An upgrade stands in the place of what it
// replaces, and what every class knows has a tree of its own.
std::vector<SkillID> PlacesOf(Data_Character *owner, const std::vector<SkillRange> &skills);

// Pays missing skill points with life.
struct Artifact_붉은역오망성 {
	static int GetHpCost(Data_Skill *skill);
	static bool CanTrain(Data_Skill *skill);
};

// Shuffles the skills of each of the hero's classes over the places of its tree. Its counter is the seed.
struct Artifact_이계의서_스킬랜덤 {
	static SkillID 섞인후ID(SkillID place);   // the skill that a place shows; its own without the book
	static SkillID 섞이기전ID(SkillID shown); // the place of a skill that is shown
};
