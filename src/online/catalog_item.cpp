/*
 * Builds catalog items and leaderboard entries out of the backend's JSON. What is read with at()
 * has to be there and of the right type, or the constructor throws; Bundle, Brings and Consumable
 * may be missing and leave their members empty.
 */
#include "online/catalog_item.h"

#include "core/text.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using engine::Json;

static CatalogItem::Amounts ReadAmounts(const Json &amounts)
{
	CatalogItem::Amounts read;
	for(const auto &[code, amount] : amounts.items())
		read.emplace_back(code, amount.get<int>());
	return read;
}

CatalogItem::CatalogItem(const Json &item)
    : id(item.at("ItemId")), catalogVersion(item.at("CatalogVersion")), tags(item.at("Tags")),
      prices(ReadAmounts(item.at("VirtualCurrencyPrices")))
{
	if(const auto content = item.find("Bundle"); content != item.end())
		bundle = {content->at("BundledItems"), ReadAmounts(content->at("BundledVirtualCurrencies"))};
	if(const auto later = item.find("Brings"); later != item.end())
		brings = later->get<std::vector<std::string>>();
	if(const auto consumable = item.find("Consumable"); consumable != item.end())
		usagePeriod = consumable->at("UsagePeriod").get<int>();
}

bool CatalogItem::HasTag(std::string_view tag) const { return std::ranges::find(tags, tag) != tags.end(); }

// Word(1) of "SHOP_PET_X" is "PET". The result points into id rather than into the local list, so
// it must not outlive the item.
std::string_view CatalogItem::Word(std::size_t index) const
{
	const std::vector<std::string_view> words = Split(id, '_');
	return index < words.size() ? words[index] : "";
}

PlayerLeaderboardEntry::PlayerLeaderboardEntry(const Json &entry)
    : displayName(entry.at("DisplayName")), playerId(entry.at("PlayerId")), position(entry.at("Position")),
      value(entry.at("StatValue"))
{
	for(const Json &statistic : entry.at("Profile").at("Statistics"))
		statistics[statistic.at("Name")] = statistic.at("Value");
}
