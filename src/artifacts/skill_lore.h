// What two artifacts change about learning skills, for the skill tree and its screen.
#pragma once

#include <utility>
#include <vector>

struct Data_Skill;
enum class SkillID : int;

// Pays missing skill points with life.
struct Artifact_붉은역오망성 {
	static int GetHpCost(Data_Skill *skill);
	static bool CanTrain(Data_Skill *skill);
};

// Shuffles the skills over the places of the hero's tree. A place is known by the skill that belongs there.
struct Artifact_이계의서_스킬랜덤 {
	static std::vector<std::pair<SkillID, SkillID>> remap; // the place, and the skill that it shows
	static SkillID 섞인후ID(SkillID place);
	static SkillID 섞이기전ID(SkillID shown);
};
