// The account's achievements and how far each is.
#pragma once

#include "account/user_data.h"
#include "items/achievement.h"

#include <string_view>
#include <vector>

namespace Global_UserData {

struct 업적 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static void Forget(); // whoever signs in next has their own

	static const std::vector<Ref<Achievement>> &achievementList();
	static std::vector<Ref<Achievement>> achievedList();
	static std::vector<Ref<Achievement>> notAchievedList();
	static bool canGetReward();                 // one is waiting
	static Achievement *GetAchievement(int id); // null when there is none
	static bool IsAchieved(int id);

	static engine::Json GetUserRecord();
	static void UpdateAchievement(std::function<void()> onComplete); // tells the backend how far they are
	// Tells it at once, and nobody waits: the reward can be asked for, whatever becomes of the run.
	static void OnAchieved(const Achievement &achievement);

	// --- as a part of the run
	static void OnCreateNewCampaign();
	static std::string SaveCurrentState();
	static void LoadLastCampaign(std::string_view saved);
	static void OnResetCampaignData();
};

}
