// What things say about themselves, with their numbers filled in. The texts are still to be read as rich texts.
#pragma once

#include <string>
#include <vector>

enum class ArtifactID : int;
enum class ConsumableID : int;
enum class EffectID : int;
enum class SkillID : int;
struct Data_Reward;
struct Data_Skill;

// A text may have a second part, which some displays show below a line. "" is none.
struct Description {
	std::string main, additional;
	std::string Whole() const { return additional.empty() ? main : main + '\n' + additional; }
};

// A gap {0:SP} promises skill points.
std::string FillGaps(std::string text, const std::vector<int> &values);

std::string DescriptionOf(SkillID id);
std::string DescriptionAsFelt(Data_Skill &skill); // of one of the enemies: how hard it hits just now
std::string DescriptionOf(ArtifactID id);
Description DescriptionOf(ConsumableID id);
Description DescriptionOf(EffectID id); // the gap of the second part is still open: it wants a living effect
std::string DescriptionOf(const Data_Reward &reward); // "" for companions and packs
