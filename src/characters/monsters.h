// What several monsters have in common: colours, summons, growing up.
#pragma once

#include "characters/active_entity.h"
#include "core/sound.h"

#include <span>

// The colour of mushrooms and pumpkins, which says what they do next.
enum class MushState : int { Red, Green, Blue };
MushState GetCurrentMushState(const Data_Character &who);
void SetMushColor(Data_Character &who, MushState color); // the state, and what is seen of it

void SetAs소환수(Data_Character &who);
// Shows how those who were created appear; places without anybody are passed over.
void ShowSummons(Data_Character &summoner, ActiveEntityType summoning, ActiveEntityType appearing,
                 std::span<Data_Character *const> summons);

// The colour of a cube says the same of it. These only build the action.
ActiveEntity::Node SetCubeColor(Data_Character &cube, int color);
ActiveEntity::Node CloneCube(Data_Character &cube); // two more of its colour, if there is room

// When a boss turns, its music follows; not when the fight is left before.
void PlayCombatMusicLater(Sound_Combat::BGMID music, float seconds);

// An egg becomes a hatchling, a hatchling grows up: the next stage takes over its place and what clings to it.
Data_Character *CreateNextCharacterAndDiposeSelf(Data_Character &stage);
