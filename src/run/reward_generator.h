// Draws what the party may be given, from the keys of the tables and from what the run may offer. All of it comes from
// the seeded streams, so a run that is loaded again gives the same.
#pragma once

#include "core/flags.h"
#include "engine/ref.h"

#include <string_view>
#include <vector>

struct Data_Reward;
struct Data_RewardSet;
enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class Rarity : int;

// What isn't among some items.
enum class LeftOut : int { Nothing = 0, CampingKit = 1, Food = 2, SalePotion = 4, All = 7 };
template <> inline constexpr bool isFlags<LeftOut> = true;

struct Global_RewardGenerator {
	// What a row of the reward sets offers. The same item is not offered twice, nor is an artifact.
	static Ref<Data_RewardSet> GenerateRewardSet(std::string_view rewardSetKey);
	// GOLD_30, RANDOM_RARE_ARTIFACT, ARTIFACT_0025; null for a key that gives nothing.
	static Ref<Data_Reward> ToRewardObject(std::string_view key, const std::vector<ArtifactID> &exceptKeys = {});

	// One that the run hasn't had yet, or a gold bar when there is none left.
	static ArtifactID GetRandomArtifactID(Rarity rarity, const std::vector<ArtifactID> &exceptKeys = {});
	static ConsumableID GetRandomConsumableID(Rarity rarity, LeftOut leftOut = LeftOut::Nothing);
	static ConsumableID GetRandomFishID(Rarity rarity);
	static ConsumableID GetRandomFoodID(bool exceptCampThing);

	// Companions of level 1 to 3; beyond that they are like those of 3.
	static CharacterID GetRandomAllyID(int level, bool only모험가);
	static CharacterID GetRandomNonAdventureAllyID(int level);
	static CharacterID GetFelineAllyID(int level);
};
