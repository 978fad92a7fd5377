// Finds the talk that comes next. A key names a row outright, or says what kind of talk is looked for; then the people
// who stand there, the hero's standing and the conditions of the rows decide, and chance among those that are left.
#pragma once

#include "engine/ref.h"

#include <string>
#include <string_view>
#include <vector>

struct Data_Character;
struct DLEventTableData;

struct Global_PossibleDLEventFinder {
	// Opens a talk, or goes on with the one that is shown. What param means depends on the key: the place that was
	// aimed at, how many things changed hands, whether the word was right.
	static void FindAndShowDLEvent_FromRootDL(std::string_view key);
	static void FindAndShowDLEvent_FromPrevDLEvent(std::string_view key, int param);
	// Null when nothing follows. Some keys end the fight instead.
	static const DLEventTableData *GetDLEventTableData(std::string_view key, int param);

	struct Finder;
};

struct Global_PossibleDLEventFinder::Finder {
	static void LoadList(std::string_view searchType, Data_Character *paramCharacter);
	static const DLEventTableData *GetRandomData(); // one of those that LoadList has found
	static const std::vector<const DLEventTableData *> &PossibleDatas() { return _possibleDatas; }

	static int GetPartyCombi(); // who stands there: a bit for each people, and one for somebody alone
	static bool CheckConditions(const std::vector<std::string> &conditions);
	static bool CheckCondition(std::string_view condition);
	static void SetParam(int param) { _cachedParam = param; }

private:
	static bool LoadFromExactTopology(std::string_view party);

	static inline std::vector<const DLEventTableData *> _possibleDatas;
	static inline std::string _searchType;
	static Ref<Data_Character> _paramCharacter; // whom the talk is about
	static inline int _cachedParam = 0;         // of the last trade; later talks ask for it, too
};
