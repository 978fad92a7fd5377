// What endings the account has seen, as far as rules ask.
#pragma once

#include <string>

struct DLEventTableData;
enum class CharacterID : int;
enum class EndingType : int;

// What an ending's scene needs to know of the run.
struct Data_EndingParameter {
	EndingType endingType;
	CharacterID characterID; // the hero
	int vp;                  // how good or evil the hero was
	bool isFirstEnding;      // the account hasn't been to the end before
};

struct Global_EndingConditionChecker {
	static bool Is이엔딩본적있음(EndingType ending);
	static std::string Code(EndingType ending); // a part of its texts' keys; empty where nothing is told
	static bool 목걸이있음_스칼렛();                        // she has been to the end once
	static bool Is목걸이불켜짐_스칼렛();                    // an ending that nobody has seen is near
	static bool 이DL스킵가능(const DLEventTableData &data); // a long talk of the story, which may be known by heart
};
