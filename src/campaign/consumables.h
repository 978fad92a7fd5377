// The bag of the party, and which items this run may offer.
#pragma once

#include "campaign/arrival.h"

#include <functional>
#include <vector>

struct Consumable;
enum class ConsumableID : int;

namespace Global_CampaignData {

struct 소모품 {
	// --- the places of the bag. How many there are may change; what lies beyond them is kept, but out of reach.
	static int maxCount();
	static std::vector<Consumable *> consumableList(); // null for an empty place
	static std::vector<Consumable *> availableConsumableList();
	static Consumable *GetConsumable(int index);
	static Consumable *GetConsumable(ConsumableID id); // null when there is none
	static std::vector<Consumable *>
	GetConsumablesWithCondition(const std::function<bool(const Consumable &)> &condition);
	static bool HasConsumable(ConsumableID id) { return GetConsumable(id) != nullptr; }
	static bool Has계약서();
	static bool Has식재료();
	static std::vector<Consumable *> 식재료List(); // also those out of reach
	static bool IsEmpty() { return availableConsumableList().empty(); }
	static int GetEmptyIndex(); // -1 for none
	static bool HasEmptySlot() { return GetEmptyIndex() >= 0; }
	static int GetLastIndex(ConsumableID id); // -1 for none

	// A full bag asks the player what to leave.
	static void TryAdd소모품(ConsumableID id, std::function<void()> onAddEnd = {}, Arrival arrival = Arrival::Quiet);
	static void ForceAdd소모품(Consumable *consumable, Arrival arrival); // nothing happens when the bag is full
	static void Exchange(Consumable *left, Consumable *found);           // in a full bag
	static void ForceCombatAdd소모품(ConsumableID id);
	static void ReplaceTo마나포션From스크롤(Consumable *srcScroll);
	static int 소모품제거(Consumable *consumable); // the place it was in, or -1
	static void 소모품제거(int index);
	static void 소모품제거(ConsumableID id);

	// --- what the run may offer
	static const std::vector<ConsumableID> &commonConsumablePool();
	static const std::vector<ConsumableID> &uncommonConsumablePool();
	static const std::vector<ConsumableID> &rareConsumablePool();
	static const std::vector<ConsumableID> &uniqueConsumablePool();
	static void ConstructCounsumable();
	static void UpdateCharacterPool(); // without the skill books that the hero can't read

	// --- the module
	static void OnCreateNewCampaign() {}
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
};

}
