// Rules that belong to no single effect and hold as long as the program runs.
#pragma once

struct Data_Character;
struct Data_Skill;
struct Effect;

struct EffectControl {
	static void Activate(); // once is enough, more does nothing

	// A taunt wants the blow that is about to fall. The strongest gets it.
	static void 도발입찰(Effect &bid);
	// Who would take it: whoever is aimed at, if nobody taunts. To be asked before a skill is used.
	static Data_Character *WhoDraws(Data_Character *user, Data_Skill *skill, Data_Character *aimed);

	// How much faster those learn who have fallen behind.
	static float CalcSpRate();  // skill points
	static float CalcExpRate(); // companions' experience
};
