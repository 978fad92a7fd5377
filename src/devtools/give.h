#pragma once

void OfferRewards(int rewardSet); // a choice of cards, as the reward sets have it
