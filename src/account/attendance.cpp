/*
 * Keeps the presents by day and works out which one is today's. Async_TryAttendance comes first
 * and sets the player's date and whether today was newly counted. OnLoadUserData then fetches the
 * catalogue and the stored date side by side, and Read uses the date it finds to pick today's
 * present into attendanceOffset.
 */
#include "account/attendance.h"

#include "account/of_player.h"
#include "account/shop.h"
#include "core/ids/currency_type.h"
#include "core/text.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"

#include <map>

using namespace Global_UserData;
using Wait = Ref<WaitForNetworkEvent>;

std::pair<CurrencyType, int> 출석::attendanceOffset{CurrencyType::Crystal, 0};

static std::map<int, Ref<CatalogItem>> days;
static int date = 0; // of the player, from 1
static const OfPlayer profile(days, date, 출석::attendanceOffset, 출석::showAttendance, 출석::showX2);

void 출석::Async_TryAttendance(Wait networkEvent)
{
	Global_NetworkHelper::TryAttendance([event = SubEventOf(networkEvent)](bool isSuccess, int, int userDate) {
		TellWhen(event, isSuccess, [userDate] {
			showAttendance = userDate > 0; // a refusal names no day
			date = userDate;
		});
	});
}

static void Read(const CatalogItems &items)
{
	// The item's second word is its day, in the numbering of currentAttendanceDate, which begins
	// at 0. If two items name the same day, the later one stays.
	for(const Ref<CatalogItem> &item : items)
		if(!item->HasTag("NotInAttendance"))
			days[ToInt(item->Word(1))] = item;
	// Has to follow the loop: the date wraps at the number of days just read.
	const auto today = days.find(출석::currentAttendanceDate());
	if(!출석::showAttendance || today == days.end())
		return;
	// Only the first currency of the bundle is held back from display.
	if(const auto &bundle = today->second->bundle; bundle && !bundle->currencies.empty()) {
		const auto &[code, amount] = bundle->currencies.front();
		출석::attendanceOffset = {BackendKey::GetCurrencyType(code), amount};
	}
}

void 출석::OnLoadUserData(Wait networkEvent)
{
	days.clear();
	attendanceOffset = {CurrencyType::Crystal, 0};
	카탈로그::LoadCatalog(CatalogType::Attendance, Read, SubEventOf(networkEvent));

	const Wait dateEvent = SubEventOf(networkEvent);
	std::string version;
	// Without a version there is nothing to ask for, but the event made for the date still needs
	// its answer, or whoever waits for the whole would not hear the end.
	if(!engine::Guarded([&version] { version = 카탈로그::GetCatalogVersion(CatalogType::Attendance); }))
		return TellWhen(dateEvent, false, [] {});
	// The name contains the catalogue's version, so each version has a date count of its own.
	Global_NetworkHelper::LoadStatistics("S_" + version + "_Date", [dateEvent](bool isSuccess, int value) {
		TellWhen(dateEvent, isSuccess, [value] { date = value; });
	});
}

int 출석::dayCount() { return static_cast<int>(days.size()); }
// With 7 days, date 7 gives 6 and date 8 gives 0 again. No days means no division by zero, just
// date - 1. The wrap expects days numbered without gaps.
int 출석::currentAttendanceDate() { return days.empty() ? date - 1 : (date - 1) % dayCount(); }
const CatalogItem &출석::GetCatalogItem(int day) { return *days.at(day); }
