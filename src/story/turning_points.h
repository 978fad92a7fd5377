// Where the story turns in the middle of a scene. The scene knows when; what changes hands, who joins the fight and how
// it ends is said here.
#pragma once

struct Data_Character;

struct TurningPoint {
	static bool IsPious(); // has prayed, and means it
	static void LeyliaGivesHerSeed();

	static void HarkinsTakesTheSeed(); // for his card, and nothing else
	static void HarkinsLeaves();       // in peace
	static void QuenTakesTheSeed();    // for her bangle

	static void TheSlayersFightGoesOn();            // with Quen, who sent it
	static void JoinEnemies(Data_Character &guest); // somebody who was only looked at until now
};
