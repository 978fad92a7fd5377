// What the account brings into its runs: what is unlocked, what is sealed, the endings it has seen, and the copy of the
// run in progress.
#pragma once

#include "account/user_data.h"

#include <string>
#include <vector>

struct CampaignAccount;
enum class ArtifactID : int;
enum class ConsumableID : int;
enum class EndingType : int;
enum class Rarity : int;

namespace Global_UserData {

struct 캠페인 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static void LoadCampaignData(Ref<WaitForNetworkEvent> networkEvent); // puts the kept run on this device
	static void LoadEndingStatistics(Ref<WaitForNetworkEvent> networkEvent);
	static int GetEndingStatistic(EndingType type); // how often it came to this end
	static CampaignAccount *ForRuns();              // all that runs are told of the profile

	struct 해금;
	struct 유물관리;
};

struct 캠페인::해금 {
	struct Data_Unlock {
		std::vector<std::string> totalUnlockable_Artifacts, totalUnlockable_Consumables, totalUnlockable_Stats;
		std::vector<std::string> unlocked_Artifacts, unlocked_Consumables, unlocked_Stats;
		int hp = 0, gold = 0, sp = 0; // what the unlocked bonuses add up to

		std::vector<ArtifactID> lockedArtifacts() const;
		std::vector<ConsumableID> lockedConsumables() const;
		int unlockedArtifactCount() const { return static_cast<int>(unlocked_Artifacts.size()); }
	};
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static const Data_Unlock &CurrentUnlockData();
};

// Artifacts that the player has sealed are never offered. Each seal takes a card, and every rarity has room for so
// many; artifacts on trial need neither. Changes are kept once UploadUserData was called.
struct 캠페인::유물관리 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static void OnLoad게임고정데이터(const std::string &text);
	static void UploadUserData(Ref<WaitForNetworkEvent> networkEvent = nullptr);

	static bool CanBan(ArtifactID id); // ask before AddBan
	static void AddBan(ArtifactID id);
	static void RemoveBan(ArtifactID id);
	static bool IsBanned(ArtifactID id);
	static std::vector<ArtifactID> banList();
	static int banCardCount();
	static int availableBanCardCount();
	static int CurrentBanCount(Rarity rarity);
	static int BanMaxCount(Rarity rarity); // -1 for no limit

	static const std::vector<ArtifactID> &globalBanList(); // sealed for everybody
	static bool IsGlobalBanned(ArtifactID id);
};

}
