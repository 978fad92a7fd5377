// A rest, as far as the rules have to do with its screen.
#pragma once

#include <functional>

enum class RestSkillType : int {
	휴식없음, // the first four end the rest
	초라한휴식,
	괜찮은휴식,
	완전한휴식,
	수련,
	기도,
	치료,
	약초찾기, // these two want somebody who knows how
	스크롤비축
};

struct UI_RestTile {
	virtual void RegisterRestSkill(RestSkillType type) = 0; // adds one that not everybody has

	static inline std::function<bool()> isRestUIOpen;                     // set by whoever opens it
	static bool IsRestUIOpen() { return isRestUIOpen && isRestUIOpen(); } // at a camp, where a camping kit helps

protected:
	~UI_RestTile() = default;
};
