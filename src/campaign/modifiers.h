// What was chosen to change the rules of the run: the level of adversity, oaths, and content of live events.
#pragma once

#include "engine/json.h"
#include "engine/ref.h"

#include <vector>

struct Adversity;
struct Data_MagnaCarta;
enum class AdversityType : int;
enum class ExpansionID : int;
enum class MagnaCartaID : int;

namespace Global_CampaignData {

// A level brings the adversities of all levels up to it.
struct 시련 {
	static int CurrentAdvValue();
	static const std::vector<Ref<Adversity>> &advList();
	static bool CheckExist(AdversityType type);
	static void AddNewAdversity(int id, bool isNewCampaign);

	static void OnCreateNewCampaign(int advValue);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
};

struct 대헌장 {
	static const std::vector<Ref<Data_MagnaCarta>> &cartaList();
	static int totalDifficulty();
	static bool CheckExist(MagnaCartaID id);
	static void AddNewCarta(MagnaCartaID id, bool isNewCampaign);

	static void OnCreateNewCampaign(const std::vector<MagnaCartaID> &cartas);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
};

struct 추가컨텐츠 {
	static const std::vector<ExpansionID> &expansionList();
	static bool CheckExist(ExpansionID id);

	static void OnCreateNewCampaign(const std::vector<ExpansionID> &expansions);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
};

}
