// What was chosen before a run began.
#pragma once

#include "core/ids/campaign_bonus.h"
#include "core/ids/campaign_mode.h"

#include <optional>
#include <vector>

enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class ExpansionID : int;
enum class MagnaCartaID : int;

struct Data_CampaignOption {
	Data_CampaignOption(CampaignMode campaignMode, int advDifficulty, CharacterID character,
	                    CampaignBonus campaignBonus, std::vector<MagnaCartaID> cartas, int rankLevel,
	                    std::vector<ExpansionID> expansions);
	bool masterKeyUsed() const { return Has(campaignBonus, CampaignBonus::마스터키사용); }

	int advDifficulty; // the highest for a ranked game
	CampaignMode campaignMode;
	CharacterID character;
	CampaignBonus campaignBonus;
	std::vector<MagnaCartaID> cartas; // for the oath mode
	int rankLevel;
	std::vector<ExpansionID> expansions;
};

// The answers to the questions at the start. Each may bring something along.
struct Data_StartQuestionOption {
	static constexpr int variations = 3; // of the artifact for an answer
	static ArtifactID ArtifactFor(int question, int choice, int variation);
	ArtifactID Answer(int question, int choice, int variation);

	std::optional<ArtifactID> 출신유물ID, 신분유물ID, 목적유물ID, 시작유물ID;
	std::optional<ConsumableID> 시작소모품ID;
};
