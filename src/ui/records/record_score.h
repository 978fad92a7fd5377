// What the score sheet of a finished run shows.
#pragma once

#include <string>
#include <utility>
#include <vector>

enum class CampaignMode : int;

struct RecordScoreInfo {
	CampaignMode campaignMode{};
	std::vector<std::pair<std::string, int>> scores; // the key of each, and its points
	int coin = 0, difficulty = 0;                    // the level of its adversities
	bool isClear = false;
	std::vector<std::pair<std::string, int>> cartas; // the key of each oath, and its difficulty
};
