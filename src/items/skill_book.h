// Who can read which skill book.
#pragma once

struct Data_Character;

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

struct SkillBook {
	static bool is적성에맞음(const Data_Character *target, 스킬북적성 적성);
};
