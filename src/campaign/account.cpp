#include "campaign/account.h"

static struct : CampaignAccount {
} nobody;
CampaignAccount *CampaignAccount::Instance = &nobody;
