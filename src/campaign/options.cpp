/*
 * Puts together the choices with which a run begins, and turns answers to the opening questions
 * into artifacts.
 */
#include "campaign/options.h"

#include "core/constants.h"
#include "core/ids/artifact_id.h"

// A ranked game is played at the highest adversity, whatever level was passed in.
Data_CampaignOption::Data_CampaignOption(CampaignMode campaignMode, int advDifficulty, CharacterID character,
                                         CampaignBonus campaignBonus, std::vector<MagnaCartaID> cartas, int rankLevel,
                                         std::vector<ExpansionID> expansions)
    : advDifficulty(campaignMode == CampaignMode::랭크게임 ? CONST::ADVERSITY_MAX : advDifficulty),
      campaignMode(campaignMode), character(character), campaignBonus(campaignBonus), cartas(std::move(cartas)),
      rankLevel(rankLevel), expansions(std::move(expansions))
{
}

// Question 1, choice 2 and variation 1 give 6015 + 1 = 6016. Nothing checks the ranges, so
// question must be 0 to 2 and choice 0 to 4.
ArtifactID Data_StartQuestionOption::ArtifactFor(int question, int choice, int variation)
{
	// The first of them; the others have the next numbers.
	static constexpr int first[3][5] = {
	    {6000, 6003, 6006, 6024, 6021}, {6009, 6012, 6015, 6027, 6030}, {6018, 6019, 6020, 6020, 6020}};
	return static_cast<ArtifactID>(first[question][choice] + variation);
}

// Answering a question again replaces its earlier artifact.
ArtifactID Data_StartQuestionOption::Answer(int question, int choice, int variation)
{
	const ArtifactID artifact = ArtifactFor(question, choice, variation);
	(question == 0 ? 출신유물ID : question == 1 ? 신분유물ID : 목적유물ID) = artifact;
	return artifact;
}
