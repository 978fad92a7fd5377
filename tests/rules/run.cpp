/*
 * Gives the rule tests a run that starts the same way each time. The suite setup loads the game's
 * tables with test rows worked in, the constructor registers the World scene and seeds the random
 * numbers, and the destructor deletes the campaign again. In between a test calls Begin and, if it
 * wants company, Join. Seeding comes before Begin, so a test that begins twice and compares the
 * two has to call Seed again in between.
 */
#include "rules/run.h"

#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/local_save.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "items/achievement.h"
#include "items/score.h"
#include "run/run_steps.h"

#include <algorithm>
#include <map>
#include <optional>

using namespace Global_CampaignData;

namespace {

// The ids here and in the rows below have to agree: 8001 goes with SCORE_8001 in scores.csv, and
// 9011 with ACHIEVEMENT_9011 in achievements.csv.
const ScoreRow scores[] = {{.id = 8001}, {.id = 8002}};
const Members<ScoreRow> addedScores(scores);
const AchievementRow achievements[] = {{9011}, {9012}};
const Members<AchievementRow> addedAchievements(achievements);

// The game's own tables, with these rows as the tests know them. Columns that aren't named are empty.
std::string Tables(const std::string &file)
{
	// The first string of each list names the columns and the others are rows in that order. The
	// columns may be fewer than those of the real table and stand in another order, since they are
	// matched by name.
	static const std::map<std::string, std::vector<std::string_view>> more{
	    {"achievements.csv",
	     {"key,isonoff,isstackable,conditionvalue,reward", "ACHIEVEMENT_9011,TRUE,TRUE,3,AC_50",
	      "ACHIEVEMENT_9012,TRUE,FALSE,0,NULL"}},
	    {"battle_sets.csv",
	     {"key,appearconditions,tiletype,enemymiddle,appearweight,appearfloors", "BATTLESET_9001,,ELITE,CHAR_1000,1,9",
	      "BATTLESET_9002,,ELITE,CHAR_1000,3,9", "BATTLESET_9003,,ELITE,CHAR_1000,0,9",
	      "BATTLESET_9004,NIGHT,ELITE,CHAR_1000,-1,9", "BATTLESET_9005,NIGHT,BOSS,CHAR_1000,1,9"}},
	    {"characters.csv", {"key,hp", "CHAR_0001,90", "CHAR_3025,20"}},
	    {"consumables.csv",
	     {"key,isonoff,randomreward,isfood,isfish,rarity", "CONSUMABLE_0027,TRUE,TRUE,,,0",
	      "CONSUMABLE_0028,TRUE,TRUE,TRUE,,0", "CONSUMABLE_0030,TRUE,TRUE,TRUE,,0", "CONSUMABLE_0036,TRUE,,,TRUE,1",
	      "CONSUMABLE_0050,TRUE,TRUE,,,0"}},
	    {"reward_pools.csv", {"key,c0,c1,c2,a0,a1,a2,a3", "REWARDPOOL_9000,0,0,0,0,0,1,0"}},
	    {"reward_sets.csv",
	     {"key,rewardtier,reward1,reward2,reward3", "REWARDSET_9000,2,CONSUMABLE_0000,CONSUMABLE_0000,CONSUMABLE_0000",
	      "REWARDSET_9001,2,CONSUMABLE_0000,CONSUMABLE_0000,CONSUMABLE_0001",
	      "REWARDSET_9002,2,CONSUMABLE_0001,CONSUMABLE_0000,CONSUMABLE_0000",
	      "REWARDSET_9003,2,CONSUMABLE_0000,CONSUMABLE_0001,CONSUMABLE_0000",
	      "REWARDSET_9004,5,RANDOM_RARE_ARTIFACT,REWARDPOOL_9000,RANDOM_RARE_ARTIFACT",
	      "REWARDSET_9005,1,GOLD_10,EFFECT_0005,GOLD_10"}},
	    {"scores.csv",
	     {"key,scorevalue,activation,prevscore", "SCORE_8001,100,TRUE,", "SCORE_8002,150,TRUE,SCORE_8001"}},
	    {"texts.csv",
	     {"textkey,kr", "DLEVENT_7700_0,<h_e>First.", "DLEVENT_7700_1,<vfx_nobody_knows>",
	      "DLEVENT_7700_2,notautoatonce<p_x>Second.", "DLEVENT_7700_3,<rdl_7000>", "DLEVENT_7700_4,noskipThird.",
	      "DLEVENT_7100_0,<c_x>And I?"}},
	    {"oaths.csv", {"key,difficulty,values", "CARTA_0008,3,250", "CARTA_0023,1,0"}}};
	std::string text = Global_DataSheetLoader::ReadFromPack(file);
	const auto found = more.find(file);
	if(found == more.end())
		return text;
	const std::string header = text.substr(0, text.find('\n'));
	const std::vector<std::string_view> &lines = found->second, columns = Split(lines[0], ',');
	for(std::size_t i = 1; i < lines.size(); ++i) {
		const std::vector<std::string_view> cells = Split(lines[i], ',');
		const std::string key(cells[0]);
		// The newline before and the comma after make sure that the whole key matches, not the
		// beginning of a longer one. The erased part starts at the newline before the row and
		// stops short of the one after it, so the neighbours stay on lines of their own. The new
		// row goes to the end of the table.
		if(const std::size_t present = text.find('\n' + key + ','); present != text.npos)
			text.erase(present, text.find('\n', present + 1) - present);
		std::string line;
		// Puts the cells into the order of the real header: with a header of key,name,hp the row
		// CHAR_0001,90 becomes CHAR_0001,,90. A column that the real header lacks is dropped, and
		// a row with fewer cells than its own column list makes at() throw.
		for(const std::string_view column : Split(header, ',')) {
			const auto at = std::ranges::find(columns, column) - columns.begin();
			line += (line.empty() ? "" : ",") + std::string(at < std::ssize(columns) ? cells.at(at) : "");
		}
		text += line + '\n';
	}
	return text;
}

}

void Campaign::SetUpTestSuite()
{
	EffectControl::Activate();
	// Anew for each, since others bring tables of their own. Whoever comes after may use it, too.
	static std::optional<Global_DataSheetLoader> data;
	// The old tables are gone before the new ones are read, so the two never exist side by side.
	data.reset();
	data.emplace(Tables);
}

Campaign::Campaign()
{
	engine::SetInfoLogged(false);
	Global_SceneManager::RegisterCurrentScene(SceneType::World);
	Seed(7);
}

Campaign::~Campaign()
{
	DeleteCampaign();
	RunSteps::ForgetCampaign();
	engine::SetInfoLogged(true);
}

void Campaign::Seed(int seed)
{
	// The seed goes in by way of the save, so it has to be written before Init is called. Seed(7)
	// saves 생성기|7:0.
	Global_LocalSaveLoadHelper::SaveRandomSeedData("생성기|" + std::to_string(seed) + ":0");
	Global_Random::Init();
}

void Campaign::Begin(CampaignMode mode, int level, const Data_StartQuestionOption &answers,
                     std::vector<MagnaCartaID> cartas)
{
	CreateNewCampaign({mode, level, CharacterID::Scarlett_Warrior, CampaignBonus::None, std::move(cartas), 0, {}},
	                  answers, 0);
	월드::SetFloor(1);
}

Data_Character *Campaign::Join(CharacterID id)
{
	// This Ref ends with the method, so the returned pointer is good only as long as somebody
	// else, such as the party, holds the character.
	const Ref<Data_Character> companion = Global_CharacterDataGenerator::GetCharacterData(id);
	캐릭터::ForceAddNewAlly(companion.get(), true);
	return companion.get();
}
