// What the backend offers: its catalogs, and the shop that is sorted out of one of them.
#pragma once

#include "account/user_data.h"
#include "core/flags.h"
#include "online/catalog_item.h"

#include <functional>

enum class CatalogType : int;
enum class ShopMenu : int { 추천, 장신구, 룬, 스킨, 후원자, 확장팩, 크리스탈 };
enum class FlaggedShopMenu : int { None = 0 }; // a bit for each menu
template <> inline constexpr bool isFlags<FlaggedShopMenu> = true;
constexpr FlaggedShopMenu Flagged(ShopMenu menu) { return static_cast<FlaggedShopMenu>(1 << static_cast<int>(menu)); }

namespace Global_UserData {

struct 카탈로그 {
	static void OnLoad게임고정데이터(const engine::Json &versions);
	static std::string GetCatalogVersion(CatalogType type); // fails for one that the backend didn't name
	static void LoadCatalog(CatalogType type, std::function<void(const CatalogItems &items)> onComplete,
	                        Ref<WaitForNetworkEvent> networkEvent);
};

struct 캐시샵 {
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static const CatalogItems &GetCatalog(ShopMenu menu);
	static const CatalogItems &catalogedSkinList();
	static const CatalogItem *GetBundledItem(std::string_view id); // a part of a bundle; null when there is none
	static FlaggedShopMenu GetShopRedDotInfo();                    // menus with something new in them
};

}
