// Titles turn monsters into elites.
#include "core/ids/combat_tile_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "effects/elite_titles.h"
#include "rules/skirmish.h"

#include <set>

namespace {

// Collects the distinct characters named in the hard and ultra monster groups of floors one to
// six, then puts them into a skirmish one by one and checks which titles their rows ban.
std::set<CharacterID> Elites()
{
	std::set<CharacterID> elites;
	for(const CombatTileType tile : {CombatTileType::HardMonster, CombatTileType::UltraMonster})
		for(int floor = 1; floor <= 6; ++floor)
			for(const BattleSetTableData *fight : Global_DataSheetLoader::Instance().GetBattleSetTable(tile, floor))
				for(const std::string &enemy : fight->enemy)
					if(enemy.starts_with("CHAR_"))
						elites.insert(Global_CharacterDataGenerator::GetCharacterData(enemy)->characterID());
	return elites;
}

// Whoever is spoken to when its HP runs out never falls, and so never screams.
TEST_F(Skirmish, WhoCannotDieDoesNotPromiseAScream)
{
	int spared = 0;
	for(const CharacterID elite : Elites()) {
		StandReady();
		Data_Character &monster = Put("e0", Global_CharacterDataGenerator::GetCharacterData(elite));
		// Runs before the effect is looked for, so that one given at the start of combat counts as
		// well.
		if(monster.row.onStartCombat)
			monster.row.onStartCombat(monster);
		if(!monster.HasEffect(EffectID::Inv_사망배틀이벤트))
			continue;
		++spared;
		EXPECT_TRUE(std::ranges::count(monster.row.bannedTitles, EffectID::비명지르는)) << monster.ToString();
	}
	// If nobody had the effect, the loop would skip them all and prove nothing.
	EXPECT_GT(spared, 0);
}

}
