// What several monsters have in common: turns that keep to a rhythm, colours, summons, growing up.
#pragma once

#include "characters/words.h"
#include "core/ids/skill_id.h"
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

// Hardens until its shell holds, or nobody is left to stand before.
template <SkillID harden, SkillID attack> void HardensThenAttacks(Who &self)
{
	if(self.GetEffectValue(EffectID::철갑) > 0 || OthersBeside(self).empty())
		self.HandleAction(attack, self.GetSingleTarget_Auto());
	else
		self.HandleAction(harden, &self);
}

// Attacks in the way of its place, and changes it. Badly hurt, it calls another one of its kind, if there is room.
struct PackSkills {
	SkillID fromFront, fromMiddle, fromBack, call;
};
void HuntInPack(Who &self, const PackSkills &skills);
template <SkillID front, SkillID middle, SkillID back, SkillID call> void InPack(Who &self)
{
	HuntInPack(self, {front, middle, back, call});
}

// Goes for those who taunt it, then for the weakest. Its last stand comes once.
struct SpiderSkills {
	SkillID bite, feed, lastStand;
};
void HuntAsSpider(Who &self, const SpiderSkills &skills);
template <SkillID bite, SkillID feed, SkillID lastStand> void AsSpider(Who &self)
{
	HuntAsSpider(self, {bite, feed, lastStand});
}

// --- what turns depend on

bool GuardsSomebody(const Who &self); // who isn't a guard as well
void StepBack(Who &self);
// Once for each mark that it carries.
bool TakeMark(Who &self, EffectID mark);

// Who is brought down in the middle of the allies' turn ends it.
void EndTheirTurn();

// --- colours, summons, stages

// The colour of mushrooms and pumpkins, which says what they do next.
enum class MushState : int { Red, Green, Blue };
MushState GetCurrentMushState(const Who &who);
void SetMushColor(Who &who, MushState color);  // the state, and what is seen of it
void ShowMushColor(Who &who, MushState color); // only that
void ShowFirstMushColor(Who &who);             // with which it begins a fight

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
