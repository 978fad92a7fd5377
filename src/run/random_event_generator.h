// The random events of a run. Each is met but once.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct RandomEventTableData;

struct Global_RandomEventGenerator {
	static void OnArriveFloor(int floor); // what it can bring, less what was met

	static void Reset();
	static std::string Serialize();
	static void Deserialize(int floor, std::string_view saved);

private:
	using Events = std::vector<const RandomEventTableData *>;
	static Events _exceptList, _possibleList;
};
