// The words that items are written in, besides those of consumable.h and characters/words.h.
#pragma once

#include "campaign/party.h"
#include "characters/ally_character.h"
#include "characters/words.h"
#include "items/consumable.h"

using Target = Data_CombatTarget;

enum class Stat { 공격력, 방어력, 생명력 };

// Makes somebody stronger for the rest of the run, or weaker: the hero through what lies on the party, a companion by
// itself, and nobody else.
inline void Grow(Who &who, Stat stat, int amount)
{
	using PartyEffects = Global_CampaignData::캐릭터::전역효과;
	auto *companion = dynamic_cast<Data_AllyCharacter *>(&who);
	const bool isPlayer = who.IsPlayer();
	if(!isPlayer && !companion)
		return;
	switch(stat) {
	case Stat::공격력:
		return isPlayer ? PartyEffects::공격력영구증가(amount) : companion->동료공격력영구증가(amount);
	case Stat::방어력:
		return isPlayer ? PartyEffects::방어력영구증가(amount) : companion->동료방어력영구증가(amount);
	case Stat::생명력:
		return isPlayer ? PartyEffects::최대생명력영구증가(amount) : companion->동료생명력영구증가(amount);
	}
}
