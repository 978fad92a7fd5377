// The lines of the companions: who is promoted to whom, and what each stage knows. Whoever needs to know reads it here.
#pragma once

#include "skills/skill_set.h"

#include <optional>
#include <vector>

struct CompanionLine {
	std::vector<CharacterID> stages;
	std::vector<SkillRange> skills;                // of the whole line, in the order of the set
	std::vector<std::vector<SkillID>> baseOfStage; // what each stage brings along

	static const CompanionLine *Of(CharacterID id);       // null for who isn't in one
	static int StageOf(CharacterID id);                   // from 1; 0 for who isn't in a line
	static CharacterID At(CharacterID member, int stage); // of the same line, the last one if it has fewer
	static std::optional<CharacterID> After(CharacterID id);
};
