// What a won fight gives: an offer for each thing, which is a card or a pack from which one card is chosen. Any of them
// may be left behind; the others are taken all at once.
#pragma once

#include "engine/ref.h"

#include <string>
#include <vector>

struct Data_CombatSet;
struct Data_Reward;
struct Data_RewardSet;

struct FightRewards {
	struct Offer {
		Ref<Data_Reward> card;    // null until it was chosen from the pack
		Ref<Data_RewardSet> pack; // null for a card that lies open
		bool isLeftBehind = false;
	};

	FightRewards() = default;
	explicit FightRewards(const Data_CombatSet &fight);

	bool AreChosen() const; // from each pack
	void Take();

	std::vector<Offer> offers;

private:
	void Add(const std::string &key);
};
