// The other guests of the inn: invented, always there, and good enough to be worth passing in the rankings.
#pragma once

#include "online/local/visit.h"

#include <vector>

struct Standing {
	std::string name, playerId;
	int value;
	std::int64_t since; // who was first stands first
	std::vector<std::pair<std::string, int>> statistics;
};
std::vector<Standing> GuestStandings(const Visit &visit, const std::string &board);

// The records behind their places. None for what they don't have, and for everybody else.
std::optional<std::string> GuestData(const Visit &visit, const std::string &player, const std::string &key);

// What follows from a row of ranked runs, for guests and players alike: "WinCount", "TotalScore" and "Datas".
void AddToStreak(Offer::Json &streak, const Offer::Json &run);
Offer::Json EmptyStreak();
Offer::Json ThumbnailOf(const Offer::Json &streak);
