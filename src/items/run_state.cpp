/*
 * Answers yes-or-no questions about relics, gold and companions from the current state of the
 * campaign, changing nothing.
 */
#include "items/run_state.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "characters/ally_character.h"
#include "core/ids/ally_favorability.h"
#include "items/goal.h"

#include <algorithm>

using Relics = Global_CampaignData::유물;

bool HoldsFewRelics(const Goal &self)
{
	const auto counts = [](const Ref<Artifact> &relic) {
		// Relics that are disposed of or marked as not counting are left out, so a player may hold
		// more than the limit and still pass.
		return !relic->IsDisposed() && !relic->Has(ArtifactProperty::유물카운트제외);
	};
	return std::ranges::count_if(Relics::artifactList(), counts) <= self.ConditionValue();
}
bool IsRich(const Goal &self) { return Relics::금화::CurrentAmount() >= self.ConditionValue(); }

const Data_AllyCharacter *AsCompanion(const Data_Character &who)
{
	return dynamic_cast<const Data_AllyCharacter *>(&who);
}
bool IsFriend(const Data_Character &who)
{
	const Data_AllyCharacter *companion = AsCompanion(who);
	// The null check comes first, since the hero and monsters are no companions and have no such
	// bond.
	return companion &&
	       (companion->친밀도() == AllyFavorability::전우애 || companion->친밀도() == AllyFavorability::맹우);
}
bool WasASlave(const Data_Character &who)
{
	const Data_AllyCharacter *companion = AsCompanion(who);
	return companion && companion->초기친밀도 < AllyFavorability::일반;
}
bool WasInParty(const Data_Character &dead)
{
	// Either is enough: the mark covers those who have already left, the list those who are still
	// in.
	return dead.progress.WasInParty || Global_CampaignData::캐릭터::ContainsAlly(&dead);
}
