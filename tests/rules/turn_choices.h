// What characters choose to do in a turn of their own, told as text without a blow being struck:
//
//     {Rockster, "e0", "철갑 1", "e1 life 9", "Rockster_공격 a0"}
#pragma once

#include "core/enum_names.h"
#include "core/text.h"
#include "rules/skirmish.h"
#include "run/combat_target.h"
#include "skills/skill.h"

#include <span>

struct TurnCase {
	CharacterID who;
	const char *place;
	const char *state;  // effects, and numbers by their names
	const char *others; // the same with a place before it, and who stands there: "e1 Tonze 1"
	const char *choice; // all that it would do if nobody died of it
};

struct TurnChoices : Skirmish {
	// From now on whoever wants to use a skill only says so.
	void OnlyWish()
	{
		ear->On(Bus::on스킬사용할예정_카운터체크,
		        [this](Data_Character *who, Data_Skill *skill, Data_CombatTarget *target) {
			        const std::string side = target->targetSide == CharacterSide::Ally ? "a" : "e";
			        Say(std::string(NameOf(skill->id())) + ' ' + side +
			            (target->targetIndex < 0 ? "" : std::to_string(target->targetIndex)));
			        who->progress.IsDead = true;
		        });
	}

	// One against the hero alone.
	Data_Character &FaceTheHero(const TurnCase &turn)
	{
		StandReady();
		for(const char *place : {"a1", "e0", "e1"})
			Clear(place);
		return Put(turn.place, Global_CharacterDataGenerator::GetCharacterData(turn.who));
	}
	std::string Choose(Data_Character &self, const TurnCase &turn)
	{
		for(const std::string_view text : Split(turn.state, ','))
			if(const auto words = Split(text, ' '); words.size() > 1)
				Set(self, words[0], ToInt(words[1]));
		for(const std::string_view text : Split(turn.others, ','))
			if(const auto words = Split(text, ' '); words.size() > 2) {
				const std::string place(words[0]);
				if(const auto other = ParseEnum<CharacterID>(words[1]))
					Put(place, Global_CharacterDataGenerator::GetCharacterData(*other));
				else
					Set(Place(place) ? At(place) : Put(place), words[1], ToInt(words[2]));
			}
		self.AutoTurnPlay();
		return Heard();
	}
	void ExpectChoices(std::span<const TurnCase> cases)
	{
		for(const TurnCase &each : cases) {
			SCOPED_TRACE(std::string(NameOf(each.who)) + ": " + each.state + "; " + each.others);
			EXPECT_EQ(Choose(FaceTheHero(each), each), each.choice);
		}
		EXPECT_EQ(failures, "");
	}

private:
	static void Set(Data_Character &who, std::string_view name, int amount)
	{
		if(name == "points")
			who.현재행동력 = amount;
		else if(name == "life")
			who.현재생명력 = amount;
		else if(name == "turn")
			who.progress.TurnCount = amount;
		else
			who.effectList.TryAddEffect(*Effect::GetNewEffect(*ParseEnum<EffectID>(name), amount));
	}
};
