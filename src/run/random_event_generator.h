// The random events of a run. Each is met but once.
#pragma once

#include "engine/ref.h"

#include <string>
#include <string_view>
#include <vector>

struct Data_RandomEvent;
struct RandomEventTableData;

struct Global_RandomEventGenerator {
	static void OnArriveFloor(int floor);   // what it can bring, less what was met
	static bool IsRandomEventReady(int id); // the floor can still bring it

	// Null when it was over before there was anything to read.
	static Ref<Data_RandomEvent> GetNewRandomEvent();
	static Ref<Data_RandomEvent> GetNewRandomEvent(int eventID); // a certain one, as often as it is asked for

	static void Reset();
	static std::string Serialize();
	static void Deserialize(int floor, std::string_view saved);

private:
	using Events = std::vector<const RandomEventTableData *>;
	static Events _exceptList, _possibleList;
};
