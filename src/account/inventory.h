// What the account owns: items, currencies, and the start items that the game offers.
#pragma once

#include "account/user_data.h"
#include "core/tables/key.h"

#include <map>
#include <optional>
#include <vector>

enum class ArtifactID : int;
enum class ConsumableID : int;
enum class CurrencyType : int;
struct CatalogItem;

enum class ItemType : int {
	StartArtifact,
	StartConsumable,
	ProfileIcon,
	ProfileFrame,
	ProfileFrameEffect,
	StartQuestion,
	Skin,
	System,
	Undefined
};

struct Data_Item {
	Data_Item(std::string instanceID, std::string id, std::optional<int> uses);
	static ItemType ParseType(std::string_view id);

	std::string instanceID, id; // "SYSTEM_BANCARD"
	int count;                  // -1 for what is held or not
	ItemType type;
	bool operator<(const Data_Item &other) const { return id < other.id; }
};

struct Data_Inventory {
	std::vector<Data_Item> itemList; // in the order in which they were first given
	void AddItem(Data_Item item);
	const Data_Item *TryGetItem(std::string_view id) const;
	std::vector<Data_Item> GetAllItemWithTypes(const std::vector<ItemType> &types, bool sort) const;

	int GetCurrencyAmount(CurrencyType type) const;
	void AddCurrencyAmount(CurrencyType type, int amount);

private:
	std::map<CurrencyType, int> wallets;
};

namespace Global_UserData {

struct 인벤토리 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	// With immediateRefresh the screens are told at once.
	static void LoadInventory(Ref<WaitForNetworkEvent> networkEvent, bool immediateRefresh = true);

	static bool HasItem(std::string_view id) { return GetItemData(id); }
	static int GetItemCount(std::string_view id);
	template <Key::Identifier ID> static bool HasItem(ID id) { return HasItem(Key::GetKey(id)); }
	template <Key::Identifier ID> static int GetItemCount(ID id) { return GetItemCount(Key::GetKey(id)); }
	static const Data_Item *GetItemData(std::string_view id); // null when there is none
	static std::vector<Data_Item> GetItemDatas(const std::vector<ItemType> &types, bool sort = false);
	static std::vector<std::string> GetItems(ItemType type);
	static std::vector<std::string> GetProfileIcons() { return GetItems(ItemType::ProfileIcon); }
	static std::vector<std::string> GetProfileFrames() { return GetItems(ItemType::ProfileFrame); }
	static std::vector<std::string> GetProfileFrameEffects() { return GetItems(ItemType::ProfileFrameEffect); }
	static bool IsItemSoldOut(const CatalogItem &item);
	static engine::Json GetUserRecord();

	// What a run may begin with: what can be drawn, and the pets that are owned.
	static const std::vector<ArtifactID> &startArtifactCatalog();
	static const std::vector<ConsumableID> &startConsumableCatalog();
	static void LoadStartArtifactCatalog(Rarity rarity, Ref<WaitForNetworkEvent> networkEvent);
	static void LoadStartConsumableCatalog(Rarity rarity, Ref<WaitForNetworkEvent> networkEvent);
	static void LoadPetArtifactCatalog();
	static bool IsEtcArtifact(ArtifactID id);

	struct 재화;
};

struct 인벤토리::재화 {
	static int Amount(CurrencyType type);
	static int crystal();
	static int ancientCoin();
	static int masterKey();
	static int exploreTicket();
	static int donationCoin();
	static bool CanSpend(CurrencyType type, int value, bool withNotice);
	static engine::Json GetUserRecord();
};

}
