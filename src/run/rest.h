// A night's rest: the meal, the points that the hours are worth, and what they are spent on. Tents on the board and the
// camp after a floor's last fight have it in common.
#pragma once

#include "engine/ref.h"

#include <functional>
#include <string>

struct Consumable;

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

struct Resting {
	struct Points {
		int amount;
		std::string reasons; // a line for each
	};
	static Points PointsNow();

	struct Training {
		int skillPoints, experience;
	};
	static Training TrainingNow(); // who is ahead of the floor learns less

	static int Cost(RestSkillType what);
	static bool Ends(RestSkillType what) { return what <= RestSkillType::완전한휴식; }
	static void Spend(RestSkillType what, int pointsLeft); // what is left matters as it ends

	static Ref<Consumable> PutOnFire(Consumable &food); // out of the bag
	static void Feast(Consumable &food);                // that lies on the fire
	static void Starve();
};

// A rest, as far as the rules have to do with its screen.
struct UI_RestTile {
	virtual void RegisterRestSkill(RestSkillType type) = 0; // adds one that not everybody has

	static inline std::function<bool()> isRestUIOpen;                     // set by whoever opens it
	static bool IsRestUIOpen() { return isRestUIOpen && isRestUIOpen(); } // at a camp, where a camping kit helps

protected:
	~UI_RestTile() = default;
};
