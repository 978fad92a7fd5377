/*
 * Finds the stage of rage that a character is in and the one that its remaining life calls for,
 * and writes the step between two stages into an action, with null for calm.
 */
#include "artifacts/rage.h"

#include <algorithm>

const Rage *RageOf(const Who &who)
{
	const auto found = std::ranges::find_if(rages, [&](const Rage &rage) { return who.HasEffect(rage.stage); });
	return found == std::end(rages) ? nullptr : found;
}

const Rage *RageDueTo(Who &who)
{
	const float left = LifeLeft(who);
	const Rage *due = nullptr;
	// The table runs from mild to wild and the last match wins: at 0.4 of life both 0.7 and 0.5
	// fit, so 흉포 is due.
	for(const Rage &rage : rages)
		if(left <= rage.upTo)
			due = &rage;
	return due;
}

Node ChangeRage(const Node &action, const Rage *from, const Rage *to)
{
	if(from)
		action->Add효과제거(from->stage)->Add효과회수(EffectID::공격력, from->attackPower);
	if(to)
		action->Add효과부여(to->stage, 1)->Add효과부여(EffectID::공격력, to->attackPower);
	return action;
}
