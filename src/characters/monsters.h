// What several monsters have in common: turns that keep to a rhythm, colours, summons, growing up.
#pragma once

#include "characters/words.h"
#include "core/sound.h"

#include <span>

// --- turns, for the rows of characters

template <SkillID skill> void OnItself(Who &self) { self.HandleAction(skill, &self); }

// Something for itself in odd turns, an attack in the others.
template <SkillID onItself, SkillID attack> void ItselfThenAttack(Who &self)
{
	if(self.TurnCount() % 2 == 1)
		self.HandleAction(onItself, &self);
	else
		self.HandleAction(attack, self.GetSingleTarget_Auto());
}

// --- colours, summons, stages

// The colour of mushrooms and pumpkins, which says what they do next.
enum class MushState : int { Red, Green, Blue };
MushState GetCurrentMushState(const Who &who);
void SetMushColor(Who &who, MushState color);  // the state, and what is seen of it
void ShowMushColor(Who &who, MushState color); // only that

void SetAs소환수(Who &who);
// Calls somebody who goes when the summoner and its like are gone. Null when the side is full.
Who *Summon(Who &summoner, CharacterID id, bool actsThisTurn = true);
// Shows how those who were created appear; places without anybody are passed over.
void ShowSummons(Who &summoner, ActiveEntityType summoning, ActiveEntityType appearing, std::span<Who *const> summons);

// The colour of a cube says the same of it. These only build the action.
ActiveEntity::Node SetCubeColor(Who &cube, int color);
ActiveEntity::Node CloneCube(Who &cube); // two more of its colour, if there is room

// When a boss turns, its music follows; not when the fight is left before.
void PlayCombatMusicLater(Sound_Combat::BGMID music, float seconds);

// An egg becomes a hatchling, a hatchling grows up: the next stage takes over its place and what clings to it.
Who *CreateNextCharacterAndDiposeSelf(Who &stage);
