// A run to try the rules in, on a device of its own and with some content that only tests have.
#pragma once

#include "campaign/options.h"
#include "core/ids/campaign_mode.h"
#include "engine/storage/player_data.h"

#include <gtest/gtest.h>

struct Data_Character;

struct Campaign : testing::Test {
	static void SetUpTestSuite();
	Campaign();
	~Campaign() override;

	static void Seed(int seed);
	static void Begin(CampaignMode mode = CampaignMode::시련의탑, int level = 0,
	                  const Data_StartQuestionOption &answers = {}, std::vector<MagnaCartaID> cartas = {});
	static Data_Character *Join(CharacterID id);

	engine::PlayerData device; // a new one, in memory
};
