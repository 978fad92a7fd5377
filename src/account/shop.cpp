/*
 * Remembers which version of each catalog the backend named, loads catalogs by that version, and
 * sorts the shop's catalog into menus and parts of bundles. The versions have to arrive first,
 * since LoadCatalog reports failure for a catalog without one. Whether an item tied to events is
 * offered is settled while the catalog is sorted, so a later change of events shows only after the
 * next OnLoadUserData.
 */
#include "account/shop.h"

#include "account/events.h"
#include "account/of_player.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/local_save.h"
#include "engine/log.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <map>

using namespace Global_UserData;
using Wait = Ref<WaitForNetworkEvent>;

// --- catalogs

static std::map<std::string, std::string> versions;

void 카탈로그::OnLoad게임고정데이터(const engine::Json &loaded)
{
	// Read into a map of its own first: a version that isn't text throws, and the former versions
	// then stay whole.
	std::map<std::string, std::string> read;
	for(const auto &[name, version] : loaded.items()) {
		read[name] = version;
		engine::Log("[Network] 카탈로그 버전 " + name + " 로드: " + read[name]);
	}
	versions = std::move(read);
}

std::string 카탈로그::GetCatalogVersion(CatalogType type)
{
	const std::string name = BackendKey::GetCatalogKey(type);
	const auto version = versions.find(name);
	return version == versions.end() ? throw TarselException("no version of the catalog " + name) : version->second;
}

void 카탈로그::LoadCatalog(CatalogType type, std::function<void(const CatalogItems &items)> onComplete,
                           Wait networkEvent)
{
	std::string version;
	// Without a version nothing is requested and onComplete isn't called, but the event is told of
	// the failure, so that nobody is left waiting for it.
	if(engine::Guarded([&] { version = GetCatalogVersion(type); }))
		Global_BackendHelper::LoadCatalog(version, std::move(onComplete), std::move(networkEvent));
	else if(networkEvent)
		networkEvent->Callback(false);
}

// --- the shop

static std::map<ShopMenu, CatalogItems> menus;
static CatalogItems bundledItems, skins;
static const OfPlayer offers(menus, bundledItems, skins);

static void Register(const Ref<CatalogItem> &item)
{
	const std::string_view category = item->Word(1), name = item->Word(2);
	// Stays the menu for RECOMMEND and for a category not named below.
	ShopMenu menu = ShopMenu::추천;
	bool forPatrons = false;
	if(category == "RECOMMEND")
		forPatrons = name == "DONATE1" || name == "DONATE2";
	else if(category == "SKIN") {
		menu = ShopMenu::스킨;
		forPatrons = name == "0011" || name == "0012" || name == "0013";
	} else if(category == "PET")
		menu = ShopMenu::장신구;
	else if(category == "PACKAGE" || category == "DLC")
		menu = ShopMenu::확장팩;
	else if(category == "CRYSTAL")
		menu = ShopMenu::크리스탈;
	else if(category == "DONATE")
		menu = ShopMenu::후원자;
	// A second place besides the item's own menu: the words SHOP, SKIN, 0011 put it into both 후원자
	// and 스킨. The category DONATE already has 후원자 as its menu and leaves forPatrons false, so it
	// is listed once.
	if(forPatrons)
		menus[ShopMenu::후원자].push_back(item);
	menus[menu].push_back(item);
}

// What is tagged with live events is there while one of them is.
static bool IsOffered(const CatalogItem &item)
{
	const auto isEvent = [](const std::string &tag) { return tag != CONSTKEY::BACKEND_신규상품태그; };
	const auto isOn = [](const std::string &tag) {
		return 이벤트::IsExist([&tag](const Data_Event &event) { return event.name == tag; });
	};
	// An item with no tag, or only the one for new products, passes at once. Of several event
	// tags, one live event is enough.
	return std::ranges::none_of(item.tags, isEvent) || std::ranges::any_of(item.tags, isOn);
}

void 캐시샵::OnLoadUserData(Wait networkEvent)
{
	// The sorting below only appends, so without this a second load would list the items twice.
	menus.clear();
	bundledItems.clear();
	skins.clear();
	const auto sort = [](const CatalogItems &items) {
		for(const Ref<CatalogItem> &item : items)
			if(item->Word(0) != "SHOP")
				bundledItems.push_back(item);
			else if(IsOffered(*item))
				Register(item);
	};
	카탈로그::LoadCatalog(CatalogType::Cash_Shop, sort, SubEventOf(networkEvent));
	카탈로그::LoadCatalog(
	    CatalogType::Skins, [](const CatalogItems &items) { skins = items; }, SubEventOf(networkEvent));
}

// A menu that got no items is given an empty list here, so the reference is valid for it too.
const CatalogItems &캐시샵::GetCatalog(ShopMenu menu) { return menus[menu]; }
const CatalogItems &캐시샵::catalogedSkinList() { return skins; }
const CatalogItem *캐시샵::GetBundledItem(std::string_view id)
{
	const auto found =
	    std::ranges::find(bundledItems, id, [](const auto &item) -> const std::string & { return item->id; });
	return found == bundledItems.end() ? nullptr : found->get();
}

FlaggedShopMenu 캐시샵::GetShopRedDotInfo()
{
	// The marks that were seen belong to one event, and are worth nothing after it.
	const std::string seen = Global_LocalSaveLoadHelper::LoadShopRdName().value_or("");
	// Has to come before LoadShopRedDot below, or the marks of a past event could hide new ones.
	if(seen.empty() || !이벤트::IsExist([&seen](const Data_Event &event) { return event.name == seen; }))
		Global_LocalSaveLoadHelper::DeleteShopRedDot();
	FlaggedShopMenu marked = FlaggedShopMenu::None;
	for(const Ref<Data_Event> &event : 이벤트::eventList())
		marked |= static_cast<FlaggedShopMenu>(event->redDotTab);
	// Takes away the bits already seen: 추천 is 1 and 스킨 is 8, so 9 marked with 1 seen leaves 8.
	return marked & ~static_cast<FlaggedShopMenu>(Global_LocalSaveLoadHelper::LoadShopRedDot());
}
