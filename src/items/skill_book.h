// Books teach a skill to whoever is fit to read them. The skill has the number of the book and 5000.
//     static const ConsumableRow rows[] = {Book(ConsumableID::스킬북_공명, 스킬북적성::마법)};
#pragma once

#include "items/consumable.h"

struct Data_Character;
enum class SkillID : int;

enum class 스킬북적성 : int {
	공통,
	근접,
	마법,
	자연,
	어둠,
	신성,
	타락,
	원거리,
	기술,
	야만,
	투지,
	영혼,
	기교,
	지혜,
	의지,
	마나,
	원소,
	은밀,
	수호,
	고위
};

ConsumableRow Book(ConsumableID id, 스킬북적성 suits);

struct SkillBook {
	static bool is적성에맞음(const Data_Character *target, 스킬북적성 적성);
	static std::optional<SkillID> Taught(ConsumableID item); // nothing by what is no book
	// What it takes to read it, and who of the party can.
	static std::string Get적성Text(ConsumableID book);
};
