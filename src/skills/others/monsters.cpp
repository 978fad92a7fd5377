/*
 * Builds two monster skills as nodes of events and picks random places of a side, packed into one
 * number.
 */
#include "skills/others/monsters.h"

#include <algorithm>
#include <array>

Node Ram(Skill &self, Who *user, Target *target)
{
	const Node ram = Strike(self, user, target);
	PushBack(ram, user, target->singleTarget);
	return ram;
}

Node LastStand(Skill &self, Who *user, Target *target)
{
	Who *spider = target->singleTarget;
	return Use(self, user, spider)
	    ->Add효과부여(EffectID::광포화, self.Value(0))
	    ->AddSubEntity(Then(user, spider)->Add효과부여(EffectID::강한재생, self.Value(1))->Add회복(self.Value(2)), 0);
}

int ChoosePlaces(Skill &self, CharacterSide side, int count)
{
	std::array<int, 3> places{0, 1, 2};
	for(int i = 2; i > 0; --i)
		std::swap(places[i], places[self.개별스킬RandomClass()->Next(0, i + 1)]);
	// The partition is stable, so the shuffled order survives within each half: 2, 0, 1 with place
	// 2 empty becomes 0, 1, 2. Empty places are used only when the occupied ones run out; count
	// may not exceed 3.
	std::ranges::stable_partition(places, [side](int place) { return GetIfAvailable(side, place) != nullptr; });
	int mask = 0;
	for(int i = 0; i < count; ++i)
		Global_CombatPositionHelper::AddPosition(mask, side, places[i]);
	return mask;
}
