/*
 * Starts a fight without enemies of its own and then seats known characters by place. StandReady
 * clears the hero's effects, puts her back at a0, fills a1, e0 and e1 afresh and empties the third
 * places, so a test can call it again for a new start.
 */
#include "rules/skirmish.h"

Skirmish::Skirmish()
{
	Begin();
	Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
	Global_GraphicInterpreter::SetInstant(true);
	Global_CampaignData::월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
	Master_Combat::CombatInstance::Init();
	Master_Combat::CombatInstance::LoadCharacters(false, false);
	StandReady();
}

Skirmish::~Skirmish() { ear->Disable(); }

void Skirmish::StandReady()
{
	Data_Character *hero = Global_CampaignData::캐릭터::PlayerCharacter();
	hero->effectList.Clear(false);
	Put("a0", hero);
	for(const char *place : {"a1", "e0", "e1"})
		Put(place);
	Clear("a2");
	Clear("e2");
	Master_Combat::CombatInstance::_focusedCharacter = nullptr;
}

Data_Character &Skirmish::Put(std::string_view place, Ref<Data_Character> who)
{
	if(!who)
		who = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo);
	Clear(place);
	Place(place) = who;
	who->characterSide = Side(place);
	who->characterOrder = place[1] - '0';
	who->최대생명력_Default = 100;
	who->SetFullHP();
	who->현재방어도 = 0;
	who->현재행동력 = 3;
	who->progress = {};
	who->InitRandomSeed(Global_Random::CreateInstance());
	return *who;
}

void Skirmish::Clear(std::string_view place)
{
	// The player is unseated but not disposed of, which lets StandReady put the same hero back
	// again and again.
	const Ref<Data_Character> before = std::exchange(Place(place), nullptr);
	if(before && !before->IsPlayer())
		before->Dispose();
}
