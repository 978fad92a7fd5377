#include "characters/words.h"

#include "campaign/party.h"

Who *PlayerCharacter() { return Global_CampaignData::캐릭터::PlayerCharacter(); }

Characters Allies() { return GetSameSideAvailable(CharacterSide::Ally); }
Characters Enemies() { return GetSameSideAvailable(CharacterSide::Enemy); }
Characters Everybody()
{
	Characters everybody = Allies();
	for(Who *enemy : Enemies())
		everybody.push_back(enemy);
	return everybody;
}
Characters OthersBeside(const Who &who)
{
	return GetSameSideAvailableWithCondition(who.characterSide, [&who](const Who &each) { return &each != &who; });
}
