// The classes of the heroes: which one grows out of which, and what each brings. Whoever needs to know reads it here.
#pragma once

#include "skills/skill_set.h"

#include <optional>
#include <span>
#include <utility>
#include <vector>

enum class ArtifactID : int;

struct HeroClass {
	CharacterID id;
	std::optional<CharacterID> before = {}; // the class that it grows out of; none for a hero's first
	std::optional<ArtifactID> artifact = {};
	std::vector<SkillRange> skills;                         // what it teaches, in the order of the set
	std::vector<SkillID> known = {};                        // a hero's first class has learned these
	std::vector<std::pair<SkillID, SkillID>> upgrades = {}; // of an earlier class, and what replaces them

	static std::span<const HeroClass> All();               // each behind the one it grows out of
	static const HeroClass *Find(CharacterID id);          // null for everybody else
	static std::vector<CharacterID> WayTo(CharacterID id); // from the hero's first class to this one
	static std::vector<CharacterID> After(CharacterID id); // what it can become
};
