// What happened in the run, counted for its record.
#pragma once

#include "engine/json.h"

#include <optional>
#include <string>
#include <utility>
#include <vector>

struct ActiveEntity;
enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class SkillID : int;
enum class TileType : int;

enum class RestType : int { 대화, 수련, 치료, 기도 };

namespace Global_CampaignData {

struct 누적기록 {
	// Counts by key, in the order in which the keys came.
	using Counts = std::vector<std::pair<std::string, int>>;

	static void AddTotalSP(int value);
	static void AddConsumedSP(int value);
	static void AddTotalStamina(int value);
	static void AddConsumedStamina(int value);
	static void AddTotalGold(int value);
	static void AddConsumedGold(int value);
	static void AddDate(int value);
	static void UpdateData(TileType type);
	static void UpdateData(CharacterID id); // a companion joined
	static void UpdateData(RestType type);
	static void UpdateData(SkillID id);
	static void UpdateData_GainedConsumable(ConsumableID id);
	static void UpdateData_ConsumedConsumable(ConsumableID id);
	static void UpdateData_RandomEventChoice(int id, int index);
	static void RecordDeath(ActiveEntity *entity); // what killed the hero

	static bool masterKeyUsed();
	static int loadCount();
	static int campaignDate(); // days that have passed
	static int GetRestChoiceCount(RestType type);
	static const Counts &GetGainedConsumable_ForCollection();

	// --- the module
	static void OnCreateNewCampaign(int difficulty, std::optional<ArtifactID> startArtifactID,
	                                std::optional<ConsumableID> startConsumableID, bool masterKeyUsed);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
	static engine::Json GetDefeatRecord();
};

}
