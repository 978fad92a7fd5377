// A run to try the rules in, on a device of its own and with content for what the game has nothing of yet.
#pragma once

#include "campaign/options.h"
#include "core/ids/campaign_mode.h"
#include "core/members.h"
#include "engine/storage/player_data.h"

#include <gtest/gtest.h>

struct Data_Character;

// Rows of a family for what the game has nothing of yet. They must last.
template <class Rows> void Provide(const Rows &rows)
{
	using Row = std::remove_cvref_t<decltype(*std::begin(rows))>;
	for(const Row &row : rows)
		if(!Members<Row>::Find(row.id))
			Members<Row>({&row, 1});
}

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
