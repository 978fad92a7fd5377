/*
 * Answers who stands in the fight, and lets a rule scale the hits or the life of the other side.
 * The lists are asked for anew at each call, while the two scaling rules stay behind as listeners.
 */
#include "characters/words.h"

#include "campaign/party.h"

#include <cstdlib>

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
	// Compares addresses, so that a twin with the same id still counts as another.
	return GetSameSideAvailableWithCondition(who.characterSide, [&who](const Who &each) { return &each != &who; });
}
Characters NextTo(const Who &who)
{
	// Places 1 and 3 are beside 2.
	return GetSameSideAvailableWithCondition(
	    who.characterSide, [&who](const Who &each) { return std::abs(each.characterOrder - who.characterOrder) == 1; });
}

void TheyHitBy(Affector &self, float factor)
{
	WhenTheyAttack(self, [factor](DataEntity &damage) { damage.Add배수(factor); });
}
void TheyEndureBy(Affector &self, float factor)
{
	self.On(Bus::onCalc최대생명력, [&self, factor](Who *who, DataEntity *hp) {
		if(self.IsTheirs(who))
			hp->Add배수(factor);
	});
}
