// Titles turn monsters into elites. They mustn't make them unfair.
#include "core/ids/combat_tile_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "effects/elite_titles.h"
#include "rules/skirmish.h"

#include <set>

namespace {

// Shockwaves strike the neighbours of whoever is hit. If everybody is, whoever stands in the middle is hit three times.
TEST_F(Skirmish, WhoSpreadsItsHitsFellsNobodyAtOnce)
{
	std::set<CharacterID> elites;
	for(const CombatTileType tile : {CombatTileType::HardMonster, CombatTileType::UltraMonster})
		for(int floor = 1; floor <= 4; ++floor)
			for(const BattleSetTableData *fight : Global_DataSheetLoader::Instance().GetBattleSetTable(tile, floor))
				for(const std::string &enemy : fight->enemy)
					if(enemy.starts_with("CHAR_"))
						elites.insert(Global_CharacterDataGenerator::GetCharacterData(enemy)->characterID());
	for(const CharacterID elite : elites) {
		StandReady();
		Clear("e1");
		Data_Character &monster = Put("e0", Global_CharacterDataGenerator::GetCharacterData(elite));
		if(std::ranges::count(monster.row.bannedTitles, EffectID::퍼트리는))
			continue;
		Give("e0", EffectID::공격력, 3);
		for(int turn = 0; turn < 6; ++turn) {
			At("a0").SetFullHP();
			Put("a2");
			const Ref<Data_Character> middle = &Put("a1");
			monster.effectList.TryAddEffect(*Effect::GetNewEffect(EffectID::충격파, 1));
			monster.AutoTurnPlay();
			EXPECT_FALSE(middle->IsDead()) << monster.ToString();
		}
	}
}

}
