// What the backend's operators have switched on for a while: seasons of the tower, presents, achievements, offers.
#pragma once

#include "account/user_data.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

enum class ExpansionID : int;

struct Data_Event : Shared<Data_Event> {
	enum class Type { Attendance, Expansion, Achievement, CashShop };
	explicit Data_Event(const engine::Json &event);

	bool eventOn() const { return on && forThisVersion; }
	bool HasType(Type type) const;
	static bool HasPage(const std::string &name); // one that has texts
	bool hasSomethingToday() const;               // a present that the player hasn't taken yet

	std::string name;
	int redDotTab = 0;                   // menus of the shop to be marked
	std::vector<ExpansionID> expansions; // content that it brings into runs
	int maxAttendance = 0;               // days
	std::vector<std::string> gives;      // for each of them, as far as it is told

private:
	bool on = false, forThisVersion = false;
	std::vector<Type> types;
};

namespace Global_UserData {

struct 이벤트 {
	static void OnLoad게임고정데이터(const std::string &text);
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);
	static void OnLoadUserDataComplete();

	static const std::vector<Ref<Data_Event>> &eventList();
	static Data_Event *primaryEvent();  // the first; null when there is none
	static Data_Event *eventWithPage(); // the same among those that have one
	static bool IsExist(const std::function<bool(const Data_Event &)> &condition);
	static std::vector<ExpansionID> currentExpansions();
	static bool hasEventAchievement();

	// What the player has done in an event; null for nothing yet.
	static const engine::Json *GetUserEventData(const std::string &name);
	static inline bool needAttendance = false; // an event has something for today
};

}
