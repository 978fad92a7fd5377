/*
 * Tests sides and characters against the current owner, answering false when there is no owner or
 * no character, and has hero-bound rules look the hero up anew on each call.
 */
#include "characters/affector.h"

#include "campaign/party.h"
#include "characters/character.h"

bool Affector::IsMySide(CharacterSide side) const { return Owner() && side == Owner()->characterSide; }
bool Affector::IsTheirSide(CharacterSide side) const { return Owner() && side == Owner()->상대진영(); }
bool Affector::IsOurs(const Data_Character *who) const { return who && IsMySide(who->characterSide); }
bool Affector::IsTheirs(const Data_Character *who) const { return who && IsTheirSide(who->characterSide); }

Data_Character *HeroAffector::Owner() const { return Global_CampaignData::캐릭터::PlayerCharacter(); }
