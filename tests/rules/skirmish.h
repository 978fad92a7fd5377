// A small fight in which nobody acts by themselves: the hero (a0) and an ally (a1) against two enemies (e0, e1), each
// with a hundred hit points.
#pragma once

#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/interpreter.h"
#include "core/ids/character_id.h"
#include "core/ids/scene_type.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "engine/log.h"
#include "rules/run.h"
#include "run/combat.h"
#include "run/combat_set.h"

#include <string>
#include <string_view>
#include <utility>

struct Skirmish : Campaign {
	Skirmish()
	{
		Begin();
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(true);
		Global_CampaignData::월드::SetCurrentCombatSet(
		    new Data_CombatSet(TileType::Monster, {}, {}, nullptr, "", "", ""));
		Master_Combat::CombatInstance::Init();
		Master_Combat::CombatInstance::LoadCharacters(false, false);
		StandReady();
	}
	~Skirmish() override { ear->Disable(); }

	void StandReady()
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
	static Data_Character &Put(std::string_view place, Ref<Data_Character> who = nullptr)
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
	static void Clear(std::string_view place)
	{
		const Ref<Data_Character> before = std::exchange(Place(place), nullptr);
		if(before && !before->IsPlayer())
			before->Dispose();
	}

	static CharacterSide Side(std::string_view place)
	{
		return place[0] == 'a' ? CharacterSide::Ally : CharacterSide::Enemy;
	}
	static Ref<Data_Character> &Place(std::string_view place)
	{
		using Instance = Master_Combat::CombatInstance;
		return (place[0] == 'a' ? Instance::_allies : Instance::Enemies()).at(place[1] - '0');
	}
	static Data_Character &At(std::string_view place) { return *Place(place); }
	static std::string Name(const Data_Character *who)
	{
		return who ? (who->characterSide == CharacterSide::Ally ? "a" : "e") + std::to_string(who->characterOrder) : "";
	}
	static void Give(std::string_view place, EffectID id, int amount = 1)
	{
		At(place).effectList.TryAddEffect(*Effect::GetNewEffect(id, amount));
	}

	// What was heard so far, word by word.
	void Say(const std::string &word) { heard += (heard.empty() ? "" : " ") + word; }
	std::string Heard() { return std::exchange(heard, {}); }
	std::string heard;

	const Ref<Listener> ear = new Listener; // for what a test listens to
	std::string failures;
	const std::shared_ptr<void> log = engine::ListenToLog([this](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failures += std::string(text) + '\n';
	});
};
