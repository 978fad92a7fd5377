// What a run needs to know of the player's account, and what it tells it. The profile stands behind it; while nobody is
// signed in, it is a fresh account that nobody keeps anything for.
#pragma once

#include "engine/json.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

enum class ArtifactID : int;
enum class ConsumableID : int;
enum class EndingType : int;

struct CampaignAccount {
	static CampaignAccount *Instance, *const Nobody;

	// --- what it brings into a run
	struct Data_Unlock {
		int hp = 0, gold = 0, sp = 0; // beyond what every run starts with
		std::vector<ArtifactID> lockedArtifacts;
		std::vector<ConsumableID> lockedConsumables;
		int unlockedArtifacts = 0;
	};
	virtual Data_Unlock CurrentUnlockData() const { return {}; }
	virtual std::vector<ArtifactID> BannedArtifacts() const { return {}; } // by the player, or for everybody
	// Content on trial, with identifiers from 10000 on.
	virtual bool BetaArtifacts() const { return false; }
	virtual bool BetaConsumables() const { return false; }
	virtual int GetEndingStatistic(EndingType) const { return 0; } // how often it came to this end

	// --- its achievements, as far as they are saved with the run
	virtual void OnCreateNewCampaign() {}
	virtual std::string SaveAchievements() { return {}; }
	virtual void LoadAchievements(std::string_view /*saved*/) {}
	virtual void OnResetCampaignData() {}
	virtual void LineUp() {} // they hear of everything after the rules of the run

	// --- the backend
	virtual void KeepCampaignData(const std::string & /*run*/) {} // nobody waits for it
	virtual void UploadCampaignRecord(const engine::Json & /*record*/, const std::function<void(bool)> &onEnd)
	{
		onEnd(false);
	}

	// Both must be answered before the run goes on. An error code other than 0 means that something isn't right.
	virtual void OnNextFloor(int /*finishedFloor*/, const std::function<void(bool isSuccess, int errorCode)> &onEnd)
	{
		onEnd(true, 0);
	}
	using OnRecordKept = std::function<void(bool isSuccess, int errorCode, const engine::Json &kept)>;
	virtual void OnCampaignEnd(const engine::Json &record, const OnRecordKept &onEnd);

	// --- the end of a run
	virtual void UpdateCollection() {} // with what it held and gained, unless it was given up
	// What the end has changed: the inventory, the highest level, achievements, endings.
	virtual void ReloadProfile(const std::function<void(bool isSuccess, int errorCode)> &onEnd) { onEnd(true, 0); }

protected:
	~CampaignAccount() = default;
};
