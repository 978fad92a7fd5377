/*
 * Turns rows of the battle set table into ready combat sets. A row is drawn by tile type and floor
 * or fetched by its number, and both ways end in GenerateFromTableData, which makes the enemies,
 * the character behind the field, the titles and the rewards. Companions among those characters
 * are taught skills on the way. Rows, bearers of titles, rewards and skills are drawn from
 * generators of different seed types.
 */
#include "run/combat_generator.h"

#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/seed_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "effects/elite_titles.h"
#include "engine/log.h"
#include "run/combat_set.h"
#include "run/condition_keys.h"
#include "skills/skill_set.h"

#include <algorithm>

using Enemies = std::array<Ref<Data_Character>, 3>;

// --- picking a row

Ref<Data_CombatSet> Global_CombatGenerator::GenerateNewCombatSet(CombatTileType tileType, int floor)
{
	std::vector<const BattleSetTableData *> possible;
	for(const BattleSetTableData *row : Global_DataSheetLoader::Instance().GetBattleSetTable(tileType, floor))
		if(std::ranges::all_of(row->appearconditions, DirectCheckConditionAsKey))
			possible.push_back(row);
	// A weight of -1 forces a row: the first such one whose conditions hold is taken, without a
	// draw.
	const auto forced = std::ranges::find(possible, -1, &BattleSetTableData::appearweight);
	if(forced != possible.end())
		return GenerateFromTableData(**forced);
	const auto *drawn =
	    Global_Random::GetRandom(SeedType::랜덤전투)->PickByWeight(possible, &BattleSetTableData::appearweight);
	// Null when nothing could be drawn, unlike the lookup by number below, which throws.
	return drawn ? GenerateFromTableData(**drawn) : nullptr;
}

Ref<Data_CombatSet> Global_CombatGenerator::GenerateNewCombatSet(int targetSetID)
{
	const BattleSetTableData *row = Global_DataSheetLoader::Instance().GetBattleSetTableData(targetSetID);
	if(!row)
		throw InWorldException("there is no battle set " + std::to_string(targetSetID));
	return GenerateFromTableData(*row);
}

// --- building it

static Ref<Data_Character> MakeEnemy(const std::string &key, int place)
{
	// Null leaves this place empty; the other enemies keep theirs.
	if(NullKeyExtension::IsNullKey(key))
		return nullptr;
	const Ref<Data_Character> enemy = Global_CharacterDataGenerator::GetCharacterData(key);
	if(!enemy)
		return nullptr;
	enemy->characterOrder = place;
	enemy->characterSide = CharacterSide::Enemy;
	Global_CombatGenerator::동료캐릭터스킬획득처리(enemy.get());
	return enemy;
}

// Gives one of the enemies a title that it may have; returns how that is saved.
static std::string GiveTitle(const Enemies &enemies, std::vector<EffectID> &exclusions)
{
	std::vector<Data_Character *> present;
	for(const Ref<Data_Character> &enemy : enemies)
		if(enemy)
			present.push_back(enemy.get());
	if(present.empty())
		return "";
	Data_Character &chosen = *Global_Random::GetRandom(SeedType::랜덤등장몬스터)->Pick(present);
	const EffectID title = GetRandomTitleEffectID(exclusions);
	chosen.AddInnateEffect(title);
	// Keeps a second title from being the same one, though the same enemy may bear both. An enemy
	// at place 2 given title number 15 is saved as 2_15.
	exclusions.push_back(title);
	return std::to_string(chosen.characterOrder) + '_' + std::to_string(static_cast<int>(title));
}

static std::string GiveTitles(const Enemies &enemies, const std::string &tiletype)
{
	const bool hard = tiletype == "HARDMONSTER", ultra = tiletype == "ULTRAMONSTER";
	if(!hard && !ultra)
		return "";
	// The bans of all enemies are pooled, so a title forbidden to one is given to none of them.
	std::vector<EffectID> exclusions;
	for(const Ref<Data_Character> &enemy : enemies)
		if(enemy)
			exclusions.insert(exclusions.end(), enemy->row.bannedTitles.begin(), enemy->row.bannedTitles.end());
	const std::string first = GiveTitle(enemies, exclusions);
	return ultra ? first + '/' + GiveTitle(enemies, exclusions) : first;
}

static std::vector<std::string> DrawRewards(const BattleSetTableData::Rewards &rewards)
{
	const std::pair<const std::string &, int> sets[] = {{rewards.rewardset1, rewards.weightrewardset1},
	                                                    {rewards.rewardset2, rewards.weightrewardset2}};
	std::vector<std::string> keys;
	// A null set counts with weight 0 whatever the table says: null with 70 beside a real one with
	// 30 is drawn as 0 against 30.
	if(const auto *drawn = Global_Random::GetRandom(SeedType::랜덤보상)->PickByWeight(sets, [](const auto &set) {
		   return NullKeyExtension::IsNullKey(set.first) ? 0 : set.second;
	   }))
		keys.push_back(drawn->first);
	// The bonus comes on top of whichever set was drawn, and also when none was.
	if(!NullKeyExtension::IsNullKeyArray(rewards.bonusreward))
		keys.insert(keys.end(), rewards.bonusreward.begin(), rewards.bonusreward.end());
	return keys;
}

Ref<Data_CombatSet> Global_CombatGenerator::GenerateFromTableData(const BattleSetTableData &row)
{
	if(engine::InfoLogged())
		engine::Log("Battle 돌입 " + row.key);
	Enemies enemies;
	for(int place = 0; place < 3; ++place)
		enemies[place] = MakeEnemy(row.enemy[place], place);
	Ref<Data_Character> back;
	if(!NullKeyExtension::IsNullKey(row.backchar)) {
		back = Global_CharacterDataGenerator::GetCharacterData(row.backchar);
		if(back)
			SetAsBackCharacter(*back);
	}
	// Titles go to the three enemies; the character behind the field isn't among those drawn from.
	const std::string titles = GiveTitles(enemies, row.tiletype);
	const bool night = Global_CampaignData::환경::is밤();
	return new Data_CombatSet(EnumExtension::ToTileType(row.tiletype), DrawRewards(night ? row.night : row.day),
	                          enemies, back, row.randomevent, row.key, titles);
}

// --- companions on the other side

void Global_CombatGenerator::동료캐릭터스킬획득처리(Data_Character *character)
{
	auto *companion = dynamic_cast<Data_AllyCharacter *>(character);
	if(!companion)
		return;
	const Ref<Data_SkillSet> skills = Global_SkillSetLoader::동료가변스킬셋로드(companion);
	if(!skills)
		return;
	Global_SkillSetLoader::동료기본스킬획득처리(companion->characterID(), *skills, true);
	int points = companion->스킬습득포인트;
	// With this artifact one point fewer is spent: 3 points teach two skills, 1 teaches none.
	if(points > 0 && Global_CampaignData::유물::Has유물(ArtifactID::군주의서))
		--points;
	for(; points > 0; --points) {
		// Asked for again each time, as the skill just trained has to drop out. The loop ends
		// early when none is left.
		const auto untrained = skills->GetSkills(
		    [](const Data_Skill &skill) { return skill.Has(SkillProperty::가변스킬임) && !skill.isTrained(); });
		if(untrained.empty())
			break;
		Global_Random::GetRandom(SeedType::랜덤몬스터)->Pick(untrained)->Train();
		companion->On가변스킬습득();
	}
	companion->FightWith(skills.get());
}

void Global_CombatGenerator::SetAsBackCharacter(Data_Character &character)
{
	// It has no place on the field, hence -1 and neutral; skills are learned before it's disposed,
	// so that it has them when somebody takes it along.
	character.characterOrder = -1;
	character.characterSide = CharacterSide::Nuetral;
	동료캐릭터스킬획득처리(&character);
	character.Dispose();
}
