/*
 * Turns a side and an index from 0 to 2 into world coordinates, into whoever stands there, or into
 * one bit of a mask, and reads such a mask back into places.
 */
#include "run/combat_position.h"

#include "core/failures.h"
#include "core/ids/character_side.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "run/combat.h"

Data_CombatPosition Data_CombatPosition::Ally(int index) { return {CharacterSide::Ally, index}; }
Data_CombatPosition Data_CombatPosition::Enemy(int index) { return {CharacterSide::Enemy, index}; }
Data_CombatPosition Data_CombatPosition::RandomAlly()
{
	return Ally(Global_Random::GetRandom(SeedType::랜덤아군위치)->Next(0, 3));
}
Data_CombatPosition Data_CombatPosition::RandomEnemy()
{
	return Enemy(Global_Random::GetRandom(SeedType::랜덤적군위치)->Next(0, 3));
}

engine::Vec2 Data_CombatPosition::pos() const
{
	// Index 2 lies at 1.85 + 2.4 * 2 = 6.65, so -6.65 for an ally.
	const float x = pos_x_origin + pos_x_interval * static_cast<float>(index);
	return {side == CharacterSide::Ally ? -x : x, pos_y};
}

Data_Character *Data_CombatPosition::대상캐릭터() const { return Master_Combat::Datas::GetCharacter(side, index); }

Global_CombatPositionHelper::Position Global_CombatPositionHelper::ToPosition(CharacterSide side, int index)
{
	if((side != CharacterSide::Ally && side != CharacterSide::Enemy) || index < 0 || index > 2)
		throw TarselException("여기까지 오면 안됨");
	// Enemy index 2 gives 8 << 2 = 32, Enemy_Back. Ally index 3 would give 8, an enemy's bit,
	// hence the check above.
	return static_cast<Position>((side == CharacterSide::Ally ? Ally_Front : Enemy_Front) << index);
}

std::vector<Data_CombatPosition> Global_CombatPositionHelper::GetCombatPositions(int mask)
{
	std::vector<Data_CombatPosition> places;
	// Allies come first, front to back, in whatever order the bits were set.
	for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
		for(int index = 0; index < 3; ++index)
			if(mask & ToPosition(side, index))
				places.push_back({side, index});
	return places;
}
