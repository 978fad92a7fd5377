// The kinds of tiles that draw a fight from the battle sets.
#pragma once

enum class CombatTileType : int { People, Monster, HardMonster, UltraMonster, Elite, Boss };
