// The short guides that explain a rule when it first matters.
#pragma once

enum class MiniGuideType : int {
	주사위,
	행동력,
	과부하,
	기력페널티경고,
	기력페널티,
	장기전,
	밤,
	수면,
	전직,
	동료,
	데들리,
	라스트리대헌장,
	밤전투,
	졸림,
	랭크게임,
};
