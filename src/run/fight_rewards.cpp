/*
 * Turns the reward keys of a fight into offers and hands out what was chosen. The constructor
 * fills the list, a card is then set for each pack, and Take empties the list again. Take uses the
 * card of every offer, even of one left behind, so AreChosen must be true first.
 */
#include "run/fight_rewards.h"

#include "characters/ally_character.h"
#include "core/ids/reward_type.h"
#include "core/tables/key.h"
#include "engine/failure.h"
#include "engine/log.h"
#include "items/run_state.h"
#include "run/combat_set.h"
#include "run/reward.h"
#include "run/reward_generator.h"

#include <algorithm>

static Ref<Data_Reward> CardOf(Data_AllyCharacter *companion)
{
	return WasASlave(*companion) ? Data_Reward::CreateReward_Character_ObeySlave(companion)
	                             : Data_Reward::CreateReward_Character_Ally(companion);
}

FightRewards::FightRewards(const Data_CombatSet &fight)
{
	for(const std::string &key : fight.rewards)
		engine::Guarded([&] { Add(key); }); // one that fails must not keep the others
	for(const Ref<Data_AllyCharacter> &companion : fight.additionalCharRewards)
		offers.push_back({CardOf(companion.get())});
}

void FightRewards::Add(const std::string &key)
{
	const Ref<Data_Reward> reward =
	    NullKeyExtension::IsNullKey(key) ? nullptr : Global_RewardGenerator::ToRewardObject(key);
	// A null key, or one without a reward object, is passed over without a log entry.
	if(!reward)
		return;
	if(!reward->CanBeGiven())
		return engine::LogError("a reward can't be given: " + key);
	if(reward->rewardType() != RewardType::ChoiceReward)
		return offers.push_back({reward});
	const Ref<Data_RewardSet> pack = Global_RewardGenerator::GenerateRewardSet(reward->choiceReward());
	std::vector<Ref<Data_Reward>> cards = pack->rewards;
	std::erase_if(cards, [](const Ref<Data_Reward> &card) { return !card->CanBeGiven(); });
	// The null card marks a pack still to be chosen from. An empty pack is no offer, as AreChosen
	// could never become true.
	if(!cards.empty())
		offers.push_back({nullptr, new Data_RewardSet(std::move(cards), pack->rewardTier)});
}

bool FightRewards::AreChosen() const
{
	return std::ranges::all_of(offers, [](const Offer &offer) { return offer.card != nullptr; });
}

void FightRewards::Take()
{
	// The list is emptied first, so a second call gives nothing twice.
	for(const Offer &offer : std::exchange(offers, {}))
		engine::Guarded([&] {
			if(offer.isLeftBehind)
				offer.card->LeaveBehind();
			else
				offer.card->AddWonReward();
		});
}
