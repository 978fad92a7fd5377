// What endings the account has seen, as far as rules ask.
#pragma once

enum class EndingType : int;

struct Global_EndingConditionChecker {
	static bool Is이엔딩본적있음(EndingType ending);
	static bool 목걸이있음_스칼렛(); // she has been to the end once
};
