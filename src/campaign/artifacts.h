// The artifacts and the gold of the party, and which artifacts this run may offer.
#pragma once

#include "campaign/arrival.h"
#include "engine/json.h"
#include "engine/ref.h"

#include <optional>
#include <vector>

struct Artifact;
enum class ArtifactID : int;
enum class CharacterID : int;
enum class Rarity : int;

namespace Global_CampaignData {

struct 유물 {
	struct 금화;

	// Every artifact that was gained, in the order of gain. Removed ones stay, disposed; gold comes first.
	static const std::vector<Ref<Artifact>> &artifactList();
	static std::vector<ArtifactID> GetArtifactList_EachRarity(Rarity rarity);

	// It was gained once, and is never offered again. Most rules ask for this, and so outlast an artifact that was
	// given away, or handed over for a contract.
	static bool Has유물(ArtifactID id) { return Get유물(id) != nullptr; }
	static Artifact *Get유물(ArtifactID id);
	// It is there and works. Whatever is shown, paid or told of has to be.
	static bool Has활성화된유물(ArtifactID id) { return Get활성화된유물(id) != nullptr; }
	static Artifact *Get활성화된유물(ArtifactID id);
	static int Get유물Value(ArtifactID id); // the counter of an active artifact, otherwise 0
	static bool IsGoldBar(ArtifactID id);   // in place of an artifact where none is left; spent as it is gained

	// One that was gained before, even if it is gone, is a failure.
	static void AddNew유물(ArtifactID id, Arrival arrival = Arrival::Quiet);
	static void HandOver유물(ArtifactID id); // the one that a contract was for, which is fulfilled
	// What a card, a shop or an event has named. If it was gained on another way meanwhile, there is gold in its place.
	static ArtifactID OrGold(ArtifactID id);
	static void Give유물(ArtifactID id, Arrival arrival = Arrival::Quiet);
	static std::optional<ArtifactID> 직업유물(CharacterID playerClass); // that a class comes with
	static void Add직업유물(CharacterID playerClass);
	static void Add랭크게임유물(int rankLevel);
	static void Remove유물(ArtifactID id);
	static void Replace유물(ArtifactID fromId, ArtifactID toId, Arrival arrival = Arrival::Quiet);

	// --- what the run may offer, fixed when it begins
	static const std::vector<ArtifactID> &commonArtifactPool();
	static const std::vector<ArtifactID> &uncommonArtifactPool();
	static const std::vector<ArtifactID> &rareArtifactPool();
	static const std::vector<ArtifactID> &uniqueArtifactPool();
	static void ConstructArtifactPool();
	static void SaveArtifactPool();
	static void LoadArtifactPool();

	// --- the module
	static void OnCreateNewCampaign(CharacterID playerClass);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
};

// Gold is an artifact whose counter is the amount.
struct 유물::금화 {
	enum class Loss : int {
		Paid,
		PaidInAFight, // which is played back later, with its sounds
		Lost,
	};
	using enum Loss;

	static Artifact *artifact();
	static int CurrentAmount();
	static bool CanSpend(int amount) { return CurrentAmount() >= amount; }
	static void Add(int amount, Arrival arrival = Arrival::Seen);
	static void ForceSubtract(int amount, Loss loss = Paid); // it may fall below 0
};

}
