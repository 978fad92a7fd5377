// What scores and achievements both ask of a run.
#pragma once

struct Data_AllyCharacter;
struct Data_Character;
struct Goal;

bool HoldsFewRelics(const Goal &self); // at most as many as its row says
bool IsRich(const Goal &self);         // at least as much gold
const Data_AllyCharacter *AsCompanion(const Data_Character &who); // null for the hero, monsters and summons
bool IsFriend(const Data_Character &who);                         // who would die for the hero
bool WasASlave(const Data_Character &who);

// Nearly all of the dead have left it already. Whoever was called for one fight never came in.
bool WasInParty(const Data_Character &dead);
