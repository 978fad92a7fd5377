/*
 * Holds the signed-in player's items and currencies, and the lists of artifacts and consumables
 * that a run may start with. LoadInventory replaces items and wallets as a whole, and the queries
 * for both read that one copy. The start lists are filled separately, by appending one catalog
 * after another, so the order of the loads is the order of the lists. Pets come from the shop's
 * catalog and are added by a call of their own. Signing out empties everything here.
 */
#include "account/inventory.h"

#include "account/campaigns.h"
#include "account/of_player.h"
#include "account/shop.h"
#include "core/constants.h"
#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/currency_type.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "online/analytics.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>

using namespace Global_UserData;
using engine::Json;
using Wait = Ref<WaitForNetworkEvent>;

// --- the records

Data_Item::Data_Item(std::string instanceID, std::string itemID, std::optional<int> uses)
    : instanceID(std::move(instanceID)), id(std::move(itemID)), count(uses.value_or(-1)), type(ParseType(id))
{
}

ItemType Data_Item::ParseType(std::string_view id)
{
	static constexpr std::array<std::string_view, 8> kinds{"ARTIFACT",    "CONSUMABLE",    "ICON", "FRAME",
	                                                       "FRAMEEFFECT", "STARTQUESTION", "SKIN", "SYSTEM"};
	// The word before the first underscore is compared whole, and its place in the table is the
	// value of the ItemType, so both must keep the same order. "SYSTEM_BANCARD" gives "SYSTEM",
	// place 7, which is System. A word that isn't there gives 8, the place after the last, which
	// is Undefined.
	return static_cast<ItemType>(std::ranges::find(kinds, id.substr(0, id.find('_'))) - kinds.begin());
}

void Data_Inventory::AddItem(Data_Item item)
{
	// An ID stands in the list only once, which lets the lookups stop at the first match. A
	// further stack is merged into the entry: 3 held and 2 added make 5, in the old place but
	// under the new instance ID.
	const auto present = std::ranges::find(itemList, item.id, &Data_Item::id);
	if(present == itemList.end())
		return itemList.push_back(std::move(item));
	item.count += present->count;
	*present = std::move(item);
}

const Data_Item *Data_Inventory::TryGetItem(std::string_view id) const
{
	// The pointer leads into the vector, so adding an item or loading the inventory again can
	// leave it dangling.
	const auto found = std::ranges::find(itemList, id, &Data_Item::id);
	return found == itemList.end() ? nullptr : &*found;
}

std::vector<Data_Item> Data_Inventory::GetAllItemWithTypes(const std::vector<ItemType> &types, bool sort) const
{
	std::vector<Data_Item> items;
	std::ranges::copy_if(itemList, std::back_inserter(items), [&types](const Data_Item &item) {
		return std::ranges::find(types, item.type) != types.end();
	});
	// IDs are sorted as text, so "ICON_10" comes before "ICON_2". Unsorted, the items stay in the
	// order in which they were first given.
	if(sort)
		std::ranges::stable_sort(items, {}, &Data_Item::id);
	return items;
}

int Data_Inventory::GetCurrencyAmount(CurrencyType type) const
{
	// A currency without a wallet counts as 0, and asking for it doesn't create one.
	const auto wallet = wallets.find(type);
	return wallet == wallets.end() ? 0 : wallet->second;
}

void Data_Inventory::AddCurrencyAmount(CurrencyType type, int amount)
{
	if(type != CurrencyType::Undefined)
		wallets[type] += amount;
}

// --- the inventory

static Data_Inventory inventory;
static std::vector<ArtifactID> startArtifacts, etcArtifacts;
static std::vector<ConsumableID> startConsumables;
static const OfPlayer profile(inventory, startArtifacts, etcArtifacts, startConsumables);

void 인벤토리::LoadInventory(Wait networkEvent, bool immediateRefresh)
{
	// After a failure the old inventory stays, and loaded isn't touched. After a success it is
	// replaced first, so that the screens and whoever waits for the event already see the new one.
	Global_InventoryHelper::LoadInventory([=](bool isSuccess, const Data_Inventory *loaded) {
		if(isSuccess) {
			inventory = *loaded;
			if(immediateRefresh)
				Global_UIEventSystem::Call_UIEvent(UIEventID::Title_인벤토리갱신);
		}
		if(networkEvent)
			networkEvent->Callback(isSuccess);
		if(isSuccess)
			Global_AnalyzeHelper::Upload_InventoryLog();
	});
}

const Data_Item *인벤토리::GetItemData(std::string_view id) { return inventory.TryGetItem(id); }
int 인벤토리::GetItemCount(std::string_view id)
{
	const Data_Item *item = inventory.TryGetItem(id);
	// An item that is held without a count gives -1 here, so whether it is owned is a question for
	// HasItem, not for a count above 0.
	return item ? item->count : 0;
}
std::vector<Data_Item> 인벤토리::GetItemDatas(const std::vector<ItemType> &types, bool sort)
{
	return inventory.GetAllItemWithTypes(types, sort);
}
std::vector<std::string> 인벤토리::GetItems(ItemType type)
{
	std::vector<std::string> ids;
	for(const Data_Item &item : inventory.GetAllItemWithTypes({type}, false))
		ids.push_back(item.id);
	return ids;
}

Json 인벤토리::GetUserRecord()
{
	Json record = Json::object();
	for(const Data_Item &item : inventory.itemList)
		record[item.id] = item.count;
	return record;
}

bool 인벤토리::IsItemSoldOut(const CatalogItem &item)
{
	// Offers with a usage period aren't judged by what is held. The only one among them that runs
	// out is the ban card: at 30 cards it can still be bought, at 31 it can't.
	if(item.usagePeriod)
		return item.id == "SHOP_RECOMMEND_BANCARD" && 캠페인::유물관리::banCardCount() > 30;
	static constexpr std::pair<std::string_view, std::string_view> marks[] = {
	    {"SHOP_RECOMMEND_GOLDENKEY", "recommend_goldenkey"},
	    {"SHOP_RECOMMEND_CAMILLA", "recommend_camilla"},
	    {"SHOP_RECOMMEND_DONATE1", "recommend_donate1"},
	    {"SHOP_RECOMMEND_DONATE2", "recommend_donate2"}};
	// The offers in the table also count as sold out when the item named beside them is held,
	// since that one has another ID than the offer.
	const auto mark = std::ranges::find(marks, item.id, [](const auto &each) { return each.first; });
	return HasItem(item.id) || (mark != std::end(marks) && HasItem(mark->second));
}

// --- start items

const std::vector<ArtifactID> &인벤토리::startArtifactCatalog() { return startArtifacts; }
const std::vector<ConsumableID> &인벤토리::startConsumableCatalog() { return startConsumables; }
bool 인벤토리::IsEtcArtifact(ArtifactID id) { return std::ranges::find(etcArtifacts, id) != etcArtifacts.end(); }

// Adds to what is there and removes no duplicates; emptying the list is up to the caller.
template <class ID> static void Append(std::vector<ID> &to, const CatalogItems &items)
{
	for(const Ref<CatalogItem> &item : items)
		to.push_back(Key::GetID<ID>(item->id));
}

void 인벤토리::LoadStartArtifactCatalog(Rarity rarity, Wait networkEvent)
{
	if(rarity != Rarity::Common && rarity != Rarity::Uncommon && rarity != Rarity::None)
		throw TarselException("여기로 오면 안댐");
	// Rarity::None stands for the catalog of artifacts outside the draw by rarity. They go into
	// both lists, so they can be start artifacts and IsEtcArtifact can still tell them apart.
	const CatalogType type = rarity == Rarity::Common     ? CatalogType::Gacha_Artifact_Common
	                         : rarity == Rarity::Uncommon ? CatalogType::Gacha_Artifact_Uncommon
	                                                      : CatalogType::Artifact_Etc;
	const auto append = [rarity](const CatalogItems &items) {
		Append(startArtifacts, items);
		if(rarity == Rarity::None)
			Append(etcArtifacts, items);
	};
	카탈로그::LoadCatalog(type, append, networkEvent);
}

void 인벤토리::LoadStartConsumableCatalog(Rarity rarity, Wait networkEvent)
{
	if(rarity != Rarity::Common && rarity != Rarity::Uncommon)
		throw TarselException("여기로 오면 안댐");
	카탈로그::LoadCatalog(
	    rarity == Rarity::Common ? CatalogType::Gacha_Consumable_Common : CatalogType::Gacha_Consumable_Uncommon,
	    [](const CatalogItems &items) { Append(startConsumables, items); }, networkEvent);
}

// The common ones come first.
static engine::Routine LoadStartCatalogs(Wait networkEvent)
{
	// All three lists are emptied before the first request, because the answers only append.
	// Without this a second load would double them.
	startArtifacts.clear();
	startConsumables.clear();
	etcArtifacts.clear();
	const Wait loaded = new WaitForNetworkEvent;
	for(const Rarity rarity : {Rarity::Common, Rarity::Uncommon}) {
		인벤토리::LoadStartArtifactCatalog(rarity, loaded->CreateSubEvent());
		인벤토리::LoadStartConsumableCatalog(rarity, loaded->CreateSubEvent());
		// Waiting inside the loop keeps the rarities apart. If the four requests ran together, an
		// uncommon catalog could be answered first and stand before the common ones.
		co_await loaded;
	}
	if(networkEvent)
		networkEvent->Callback(loaded->isSuccess());
}

void 인벤토리::OnLoadUserData(Wait networkEvent)
{
	// The catalogs and the inventory load side by side, each with its own part of the event, as
	// neither needs the other.
	Global_AsyncDelegate::StartRoutineDelegate(LoadStartCatalogs(SubEventOf(networkEvent)));
	LoadInventory(SubEventOf(networkEvent), true);
}

void 인벤토리::LoadPetArtifactCatalog()
{
	// Call this after the start catalogs and the shop's catalog are loaded: LoadStartCatalogs
	// empties the list that this appends to. Each call appends the pets again. Shop items without
	// a bundle are passed over.
	for(const Ref<CatalogItem> &item : 캐시샵::GetCatalog(ShopMenu::장신구))
		if(item->bundle)
			for(const std::string &id : item->bundle->items)
				startArtifacts.push_back(Key::GetID<ArtifactID>(id));
}

// --- currencies

int 인벤토리::재화::Amount(CurrencyType type) { return inventory.GetCurrencyAmount(type); }
int 인벤토리::재화::crystal() { return Amount(CurrencyType::Crystal); }
int 인벤토리::재화::ancientCoin() { return Amount(CurrencyType::AncientCoin); }
int 인벤토리::재화::masterKey() { return Amount(CurrencyType::MasterKey); }
int 인벤토리::재화::exploreTicket() { return Amount(CurrencyType::ExploreTicket); }
int 인벤토리::재화::donationCoin() { return Amount(CurrencyType::DonationCoin); }

static std::string_view NotEnoughNotice(CurrencyType type)
{
	switch(type) {
	case CurrencyType::Crystal:
		return CONSTKEY::MSG_크리스탈없음;
	case CurrencyType::AncientCoin:
		return CONSTKEY::MSG_주화없음;
	case CurrencyType::MasterKey:
		return CONSTKEY::MSG_마스터열쇠없음;
	case CurrencyType::ExploreTicket:
		return CONSTKEY::MSG_티켓없음;
	case CurrencyType::DonationCoin:
		return CONSTKEY::MSG_후원자코인없음;
	default:
		return "";
	}
}

bool 인벤토리::재화::CanSpend(CurrencyType type, int value, bool withNotice)
{
	// Only compares and takes nothing away. An amount equal to the price is enough, and the notice
	// is shown only when it falls short.
	const bool enough = Amount(type) >= value;
	if(!enough && withNotice)
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(NotEnoughNotice(type)));
	return enough;
}

Json 인벤토리::재화::GetUserRecord()
{
	Json record;
	// Currencies that the player has never had are written too, with 0.
	for(const CurrencyType type : MembersOf<CurrencyType>())
		record[BackendKey::GetCurrencyKey(type)] = Amount(type);
	return record;
}
