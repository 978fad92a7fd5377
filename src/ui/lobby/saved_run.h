// What the lobby says about the run that waits on this device, without loading it.
#pragma once

#include "core/ids/campaign_mode.h"

#include <optional>
#include <string>

enum class CharacterID : int;

struct SavedRun {
	static std::optional<SavedRun> Read(); // none also when it can't be read, or was only the tutorial
	std::string Describe() const;          // "4층(랭크) 스칼렛"
	int RemainingLoads() const;            // of a ranked game, before it costs points

	bool isCurrent = false; // else it comes from an older game and can't go on
	CampaignMode mode{};
	CharacterID hero{};
	int floor = 0, level = 0, loads = 0;
};

std::string FloorAndMode(int floor, CampaignMode mode, int level); // "4층(랭크)"
