// The clock and the weather of the run, and when the party may camp again.
#pragma once

enum class TileType : int;

namespace Global_CampaignData {

struct 환경 {
	static inline bool needToShow몇일째 = true; // the world shows the number of the day when it is next seen

	static int currentTime(); // 0 to 11; always 0 in the depths of the facility
	static int currentTimeForGraphic();
	static int currentTurn();    // tiles walked on this floor
	static int timeAfterSleep(); // hours since the run began
	static int 휴식쿨타임();     // hours until the party may camp
	static bool 휴식쿨아님() { return 휴식쿨타임() == 0; }
	static bool is낮() { return Check_Is낮(currentTime()); }
	static bool is저녁() { return Check_Is저녁(currentTime()); }
	static bool is밤() { return Check_Is밤(currentTime()); }
	static bool Check_Is낮(int time);
	static bool Check_Is저녁(int time);
	static bool Check_Is밤(int time);
	static TileType AtThisTime(TileType type); // night brings out what is worse
	static int 기상효과상태();                 // 0 fair, 1 bad, 2 worse; elites and bosses are fought in fair weather

	static void SpendWorldTurn(bool spendTime); // a tile
	static void SpendTurn(int amount);
	static void SpendTime(int amount);
	static void SpendTimeWithEvent(int value) { SpendTime(value); }
	static void SpendTimeWithRest(int value) { SpendTime(value); }
	static void SpendCombatTurn() { SpendTime(1); }
	static void SleepTime();
	static void OnRestEnd();
	static void 휴식쿨감소(int amount);
	static void SetCurrentTime(int targetValue); // 12 and more are hours of the days after
	static void Debug_SetTime(int time) { SpendTime(time); }
	static void OnNextFloor();
	static void OnDayStart() {}

	// --- the module
	static void OnCreateNewCampaign();
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
};

}
