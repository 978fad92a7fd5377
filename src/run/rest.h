// A night's rest: the meal, the points that the hours are worth, and what they are spent on. Tents on the board and the
// camp after a floor's last fight have it in common.
#pragma once

#include "engine/ref.h"

#include <string>
#include <string_view>
#include <vector>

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

// The rest that goes on. Whoever spends it, with a screen or without one, asks Refusal, then pays and carries out.
class Resting {
public:
	Resting(); // skills may add ways that not everybody has
	~Resting();
	Resting(const Resting &) = delete;
	static Resting *Now();  // null when nobody rests
	static bool IsAtCamp(); // where a camping kit helps

	int points() const { return _points; }
	const std::string &reasons() const { return _reasons; } // for the points, a line for each
	void AddPoints(int more);
	void RegisterRestSkill(RestSkillType type) { _added.push_back(type); }

	static int Cost(RestSkillType what);
	static bool Ends(RestSkillType what) { return what <= RestSkillType::완전한휴식; }
	static std::vector<int> NumbersOf(RestSkillType what); // that its text names, as they are today
	bool Offers(RestSkillType what) const;
	std::string_view Refusal(RestSkillType what) const; // the key of a notice

	void Pay(RestSkillType what);
	void CarryOut(RestSkillType what); // once it is paid and everybody has had their say

	static Ref<Consumable> PutOnFire(Consumable &food); // out of the bag
	static void Feast(Consumable &food);                // that lies on the fire
	static void Starve();

private:
	int _points = 2;
	std::string _reasons;
	std::vector<RestSkillType> _added, _used;
	bool _isBusy = false, _isOver = false;
};
