/*
 * Changes artifacts, rewards, the members of a fight and its end at the points where a scene
 * turns; each step acts directly on the running campaign and fight.
 */
#include "story/turning_points.h"

#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/ids/artifact_id.h"
#include "run/combat.h"
#include "run/combat_set.h"
#include "run/fight_dialogue.h"

using 유물 = Global_CampaignData::유물;
namespace Command = Master_Combat::GlobalCommand;

// Only to be called while there is a current combat set.
static Data_CombatSet &Fight() { return *Global_CampaignData::월드::currentCombatSet(); }

bool TurningPoint::IsPious()
{
	// One prayer is enough, but a leaning of exactly 0 doesn't count.
	return Global_CampaignData::누적기록::GetRestChoiceCount(RestType::기도) >= 1 &&
	       Global_CampaignData::캐릭터::성향::PlayerVp() > 0;
}

void TurningPoint::LeyliaGivesHerSeed()
{
	// Coming here again adds no second seed.
	if(!유물::Has유물(ArtifactID::생명의씨앗))
		유물::AddNew유물(ArtifactID::생명의씨앗, Arrival::Seen);
}

void TurningPoint::HarkinsTakesTheSeed()
{
	Fight().RemoveDefaultRewards();
	유물::Replace유물(ArtifactID::생명의씨앗, ArtifactID::ID카드, Arrival::Seen);
}

void TurningPoint::HarkinsLeaves()
{
	Command::SetForceCombatEnd(true);
	Command::SetEscapeEnemy();
}

void TurningPoint::QuenTakesTheSeed()
{
	유물::Replace유물(ArtifactID::생명의씨앗, ArtifactID::고풍스러운뱅글, Arrival::Seen);
}

void TurningPoint::TheSlayersFightGoesOn()
{
	Fight().UpdateKey("QUEN");
	Fight().RemoveDefaultRewards();
	Command::SetCombatIsNotEnd();
}

void TurningPoint::JoinEnemies(Data_Character &guest)
{
	guest.ClearDispose();
	// The side is set before the guest is created and placed, and listeners are told only once it
	// has its place.
	guest.characterSide = CharacterSide::Enemy;
	guest.OnCreatedDuringCombat(-1);
	Command::PlaceNewCharacter(CharacterSide::Enemy, RoomForStoryEnemy(1), &guest, true, false, guest.graphic);
	Bus::CallOn전투중캐릭터생성(&guest);
	guest.SetFullHP(); // as an enemy there may be more of it
}
