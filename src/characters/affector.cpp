#include "characters/affector.h"

#include "characters/character.h"

bool Affector::IsMySide(CharacterSide side) const { return Owner() && side == Owner()->characterSide; }
bool Affector::IsTheirSide(CharacterSide side) const { return Owner() && side == Owner()->상대진영(); }
