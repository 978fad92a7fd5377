// Rules that belong to no single effect and hold as long as the program runs.
#pragma once

struct Effect;

struct EffectControl {
	static void Activate(); // once is enough, more does nothing

	// A taunt wants the blow that is about to fall. The strongest gets it.
	static void 도발입찰(Effect &bid);

	// How much faster those learn who have fallen behind.
	static float CalcSpRate();  // skill points
	static float CalcExpRate(); // companions' experience
};
