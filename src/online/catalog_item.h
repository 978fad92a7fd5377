// What the backend sells, gives and ranks, as it tells the game.
#pragma once

#include "engine/json.h"
#include "engine/ref.h"

#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

enum class CurrencyType : int;

struct CatalogItem : Shared<CatalogItem> {
	explicit CatalogItem(const engine::Json &item);

	using Amounts = std::vector<std::pair<std::string, int>>; // by currency code, in the backend's order
	struct Content {
		std::vector<std::string> items;
		Amounts currencies;
	};

	std::string id, catalogVersion;
	std::vector<std::string> tags;
	Amounts prices;
	std::optional<Content> bundle;
	std::vector<std::string> brings; // once it is bought
	std::optional<int> usagePeriod;  // seconds; what has one may be bought again

	// An item has one price: the first. Null for what isn't sold.
	const Amounts::value_type *Price() const { return prices.empty() ? nullptr : &prices.front(); }
	bool HasTag(std::string_view tag) const;
	std::string_view Word(std::size_t index) const; // of the id, whose words are parted by '_'; "" beyond its end
};
using CatalogItems = std::vector<Ref<CatalogItem>>;

struct PlayerLeaderboardEntry : Shared<PlayerLeaderboardEntry> {
	explicit PlayerLeaderboardEntry(const engine::Json &entry);

	std::string displayName, playerId;
	int position, value;                   // the first stands at 0
	std::map<std::string, int> statistics; // of the player: "P_Icon", "P_Frame", "P_FrameEffect"
};
