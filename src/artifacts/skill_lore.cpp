#include "artifacts/skill_lore.h"

#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/character.h"
#include "skills/skill.h"

#include <algorithm>

using Tree = Global_CampaignData::스킬트리;

int Artifact_붉은역오망성::GetHpCost(Data_Skill *skill)
{
	if(!skill || skill->isTrained() || skill->isObsolete())
		return 0;
	const Artifact *star = Global_CampaignData::유물::Get유물(ArtifactID::붉은역오망성);
	return star->EffectValue(0) * (skill->costSP() - Tree::remainSkillPoint());
}

bool Artifact_붉은역오망성::CanTrain(Data_Skill *skill)
{
	return skill && Tree::remainSkillPoint() >= 1 &&
	       GetHpCost(skill) < Global_CampaignData::캐릭터::PlayerCharacter()->현재생명력;
}

std::vector<std::pair<SkillID, SkillID>> Artifact_이계의서_스킬랜덤::remap;

SkillID Artifact_이계의서_스킬랜덤::섞인후ID(SkillID place)
{
	const auto found = std::ranges::find(remap, place, &std::pair<SkillID, SkillID>::first);
	return found == remap.end() ? place : found->second;
}

SkillID Artifact_이계의서_스킬랜덤::섞이기전ID(SkillID shown)
{
	const auto found = std::ranges::find(remap, shown, &std::pair<SkillID, SkillID>::second);
	return found == remap.end() ? shown : found->first;
}
