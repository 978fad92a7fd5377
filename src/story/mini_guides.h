// The short guides that explain a rule when it first matters. They are queued here and shown by whatever screen is
// open.
#pragma once

struct Global_MiniGuideChecker {
	static void Check_On월드씬진입();
	static void Check_OnWorldTileEventEnd();
	static void Check_OnCombatStart();
	static void Check_On장기전돌입();
	static void Check_On처음이동();
	static void Check_On튜토리얼전투UI처음열림();
	static void Check_On튜토리얼스킬사용();
	static void Check_On데들리();
	static void Check_On스킬배움();
	static void Check_OnSpendTime();
	static void Check_On랭크게임();
	static void Check_On라스트리대헌장();
};
