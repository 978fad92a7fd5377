/*
 * Provides the account that stands in until another is set, and confirms a run's end at once.
 */
#include "campaign/account.h"

#include <nlohmann/json.hpp>

static struct : CampaignAccount {
} nobody;
CampaignAccount *CampaignAccount::Instance = &nobody;
CampaignAccount *const CampaignAccount::Nobody = &nobody;

void CampaignAccount::OnCampaignEnd(const engine::Json &record, const OnRecordKept &onEnd)
{
	onEnd(true, 0, {{"CampaignData", record}});
}
