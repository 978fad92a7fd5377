// Makes characters.
#pragma once

#include "engine/ref.h"

#include <string_view>

struct Data_Character;
enum class CharacterID : int;

struct Global_CharacterDataGenerator {
	// Null, with a line in the log, for an identifier that is nobody.
	static Ref<Data_Character> GetCharacterData(CharacterID id);
	static Ref<Data_Character> GetCharacterData(std::string_view key); // or "RANDOM_MONSTER"
	static Ref<Data_Character> GetRandom모험가동료Data(int level);
	static Ref<Data_Character> GetRandom동료Data(int level);

	// Characters stay in memory while a raise or an action may still speak of them, whoever has let go of them.
	// Called where none is going on.
	static void ForgetTheGone();
};
