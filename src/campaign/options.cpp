#include "campaign/options.h"

#include "core/constants.h"

Data_CampaignOption::Data_CampaignOption(CampaignMode campaignMode, int advDifficulty, CharacterID character,
                                         CampaignBonus campaignBonus, std::vector<MagnaCartaID> cartas, int rankLevel,
                                         std::vector<ExpansionID> expansions)
    : advDifficulty(campaignMode == CampaignMode::랭크게임 ? CONST::ADVERSITY_MAX : advDifficulty),
      campaignMode(campaignMode), character(character), campaignBonus(campaignBonus), cartas(std::move(cartas)),
      rankLevel(rankLevel), expansions(std::move(expansions))
{
}
