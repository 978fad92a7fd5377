// What the run has earned: its scores, and the ancient coins that the account gets for them.
#pragma once

#include "engine/json.h"
#include "engine/ref.h"

#include <string>
#include <vector>

struct Score;

namespace Global_CampaignData {

struct 점수 {
	static inline int 닷지카운트 = 0; // ranked games that the account has backed out of

	static const std::vector<Ref<Score>> &scoreList();
	static Score *GetScore(int id);                  // a missing one is a failure
	static Score *FindScore(int id);                 // null for one that is off
	static std::vector<Score *> achievedScoreList(); // those that count; a higher one supersedes the one before
	static std::vector<Score *> savableScoreList();
	static std::string serializedAchievedScore();
	static int scoreSum();
	static int GetTotalScore(bool isClear);
	static void AddReward(int amount);
	static int GetTotalReward(int floor, bool isClear);

	// --- the module
	static void OnCreateNewCampaign(int dodgeCount);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord(bool isClear);
};

}
