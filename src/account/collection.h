// Which artifacts and items the player has ever found.
#pragma once

#include "account/user_data.h"

enum class ArtifactID : int;
enum class ConsumableID : int;

namespace Global_UserData {

struct 도감 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static void UpdateOnCampaignEnd(); // with what the run held and gained; the backend hears of it with the run's end

	static bool IsCollected(ArtifactID id);
	static bool IsCollected(ConsumableID id);
	static engine::Json GetUserRecord_Artifact();
	static engine::Json GetUserRecord_Consumable();
};

}
