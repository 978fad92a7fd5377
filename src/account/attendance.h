// A small present for each day on which the player comes by.
#pragma once

#include "account/user_data.h"

#include <utility>

enum class CurrencyType : int;
struct CatalogItem;

namespace Global_UserData {

struct 출석 {
	static void Async_TryAttendance(Ref<WaitForNetworkEvent> networkEvent); // before the profile is loaded
	static void OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent);

	static inline bool showAttendance = false; // today was newly counted
	static inline bool showX2 = false;
	// Today's present, which is in the purse already but not shown there before the stamp has come down.
	static std::pair<CurrencyType, int> attendanceOffset;

	static int currentAttendanceDate();                // from 0; after the last day the first comes again
	static int dayCount();                             // before it starts again
	static const CatalogItem &GetCatalogItem(int day); // there must be such a day
};

}
