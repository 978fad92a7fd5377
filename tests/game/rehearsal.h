// Puts anybody onto the stage of the fight that is shown, and lets them act. Places are a0 to a2 for the party and e0
// to e2 for the others, from the front.
#pragma once

#include <string_view>

struct Data_Character;
struct Data_Skill;
enum class CharacterID : int;
enum class EffectID : int;
enum class SkillID : int;

namespace Rehearsal {

Data_Character &At(std::string_view place);
// With so many hit points that nothing fells them. Whoever stood there is gone.
Data_Character &Put(std::string_view place, CharacterID who);
void Clear(std::string_view place);
void Give(std::string_view place, EffectID effect, int amount); // 0 takes it away
Data_Skill &Learn(Data_Character &who, SkillID skill); // unless they know it
// They learn the skill, and it costs nothing. What is meant for a whole side takes that of the place.
void Cast(std::string_view place, SkillID skill, std::string_view target);

}
