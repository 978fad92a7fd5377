// What the local backend has to give: the files of assets/tables/backend. Read once, never changed.
//
// What is given is written the same way everywhere: "CR_50" is an amount of a currency, "CONSUMABLE_0005" one use of an
// item. Looks, pets and what the shop sells once are held or not.
#pragma once

#include "engine/json.h"

#include <nlohmann/json.hpp>

#include <functional>
#include <string>
#include <vector>

struct Offer {
	using Json = engine::Json;
	using Source = std::function<std::string(const std::string &file)>;
	explicit Offer(const Source &source);

	struct Letter {
		std::string letter, when;
		std::vector<std::string> gives;
	};
	struct Coupon {
		std::string coupon;
		std::vector<std::string> words, gives;
	};
	// Somebody who has long been at the inn, with the records that stand in the rankings.
	struct Guest {
		std::string name;
		int icon, frame, frameEffect, climbs;
	};
	struct GuestRecord {
		std::string player, board, result;
		int hero, level, floor, standing, seconds, daysAgo, days;
		std::vector<std::string> oaths, party, scores;
		std::vector<int> artifacts, skills;
	};

	Json title, catalogs, draws;
	std::vector<Letter> letters;
	std::vector<Coupon> coupons;
	std::vector<Guest> guests;
	std::vector<GuestRecord> records;

	// By its name or its version, null when there is none. The name comes back with it.
	const Json *FindCatalog(const std::string &nameOrVersion, std::string *name = nullptr) const;
	static const Json *FindItem(const Json &catalog, const std::string &id);
	bool IsStartItem(const std::string &id) const; // can be drawn, taken along and exchanged
};

// Whether a key stands for an amount, and of what.
bool ReadAmount(const std::string &key, std::string &code, int &amount);
// A pet comes along whenever it is owned.
bool IsPet(const std::string &id);
// Has uses, which add up.
bool IsCounted(const std::string &id);
