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
	Skirmish();
	~Skirmish() override;

	void StandReady();
	static Data_Character &Put(std::string_view place, Ref<Data_Character> who = nullptr);
	static void Clear(std::string_view place);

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
