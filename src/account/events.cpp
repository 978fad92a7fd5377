/*
 * Keeps the events that are switched on for this version, and beside them what the player has done
 * in each. The events come from a text for everybody, the player's part from their own data, and
 * the two meet under the event's name. Once both are there, OnLoadUserDataComplete works out
 * whether a present is waiting today. The other queries go through the same list in the order in
 * which it was told.
 */
#include "account/events.h"

#include "account/of_player.h"
#include "core/constants.h"
#include "core/enum_table.h"
#include "core/ids/expansion_id.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "engine/log.h"
#include "online/backend_helper.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <chrono>

using namespace Global_UserData;
using engine::Json;

ENUM_NAMES(Data_Event::Type, ShortEnum<Data_Event::Type>())

Data_Event::Data_Event(const Json &event)
    : name(JsonObjectExtension::GetString(event, "Name").value_or("")),
      on(JsonObjectExtension::GetBool(event, "EventOn"))
{
	const std::vector<std::string> versions = event.at("Version");
	// The remaining fields are read only for this version, so an event meant for another one may
	// lack them without failing the load.
	forThisVersion = std::ranges::find(versions, CONST::VERSION) != versions.end();
	if(!forThisVersion)
		return;
	for(const Json &word : event.at("Type"))
		if(const auto type = ParseEnum<Type>(word.get<std::string>()))
			types.push_back(*type);
	redDotTab = JsonObjectExtension::GetInt(event, "RDTab");
	if(HasType(Type::Expansion))
		for(const Json &expansion : event.at("Expansion"))
			expansions.push_back(static_cast<ExpansionID>(expansion.get<int>()));
	if(!HasType(Type::Attendance))
		return;
	maxAttendance = JsonObjectExtension::GetInt(event, "MaxAttendance");
	if(const auto told = event.find("Gives"); told != event.end())
		gives = told->get<std::vector<std::string>>();
}

// An event called "Winter" has a page if there is a text under EVENT_WINTER_NAME.
bool Data_Event::HasPage(const std::string &name)
{
	return Global_DataSheetLoader::Instance().HasTextKey("EVENT_" + ToUpper(name) + "_NAME");
}

bool Data_Event::HasType(Type type) const { return std::ranges::find(types, type) != types.end(); }

static std::vector<Ref<Data_Event>> events;
static Json done = Json::object(); // by the player, under each event's name
// The list of events is left out here because it belongs to no player and outlasts a sign-out.
static const OfPlayer profile(done, 이벤트::needAttendance);

void 이벤트::OnLoad게임고정데이터(const std::string &text)
{
	// The new list is built aside, so a text that fails halfway leaves the old events in place.
	std::vector<Ref<Data_Event>> loaded;
	const Json told = engine::ParseJson(text);
	for(const Json &each : told.at("Events"))
		if(const Ref<Data_Event> event = new Data_Event(each); event->eventOn())
			loaded.push_back(event);
	events = std::move(loaded);
	engine::Log("[Network] 현재 이벤트 정보 로드 완료");
}

void 이벤트::OnLoadUserData(Ref<WaitForNetworkEvent> networkEvent)
{
	// Emptied first, so a player without a stored value has an empty record and not that of an
	// earlier load.
	done = Json::object();
	const auto read = [](const std::optional<std::string> &value) {
		if(value && !value->empty())
			done = engine::ParseJson(*value);
	};
	Global_BackendHelper::LoadSingleUserData("EventData", read, std::move(networkEvent));
}

// Days begin at four in the morning, nine hours east of Greenwich.
static bool IsBeforeToday(const std::string &monthDayYear)
{
	using namespace std::chrono;
	// The parts are month, day and year. Five hours on top of UTC put the change of day at 19:00
	// UTC, which is 04:00 at nine hours east. For "3-9-2024" the answer is false until 18:59 UTC
	// on March 9 and true from 19:00.
	const std::vector<std::string_view> parts = Split(monthDayYear, '-');
	const sys_days last = year(ToInt(parts.at(2))) / ToInt(parts.at(0)) / ToInt(parts.at(1));
	return floor<days>(BackendClient::Current().Now() + 5h) > last;
}

bool Data_Event::hasSomethingToday() const
{
	if(!HasType(Type::Attendance))
		return false;
	const Json *data = 이벤트::GetUserEventData(name);
	const std::optional<std::string> last = data ? JsonObjectExtension::GetString(*data, "LastDate") : std::nullopt;
	if(!last)
		return true;
	bool isNewDay = true; // also if the last one can't be read
	engine::Guarded([&] { isNewDay = IsBeforeToday(*last); });
	// The count still limits what an unreadable date lets through: with a maximum of 7, a "Date"
	// of 6 leaves one more present and 7 leaves none.
	return isNewDay && JsonObjectExtension::GetInt(*data, "Date") < maxAttendance;
}

void 이벤트::OnLoadUserDataComplete()
{
	needAttendance = IsExist([](const Data_Event &event) { return event.hasSomethingToday(); });
}

const std::vector<Ref<Data_Event>> &이벤트::eventList() { return events; }
Data_Event *이벤트::primaryEvent() { return events.empty() ? nullptr : events.front().get(); }
Data_Event *이벤트::eventWithPage()
{
	const auto found = std::ranges::find_if(events, [](const auto &event) { return Data_Event::HasPage(event->name); });
	return found == events.end() ? nullptr : found->get();
}
bool 이벤트::IsExist(const std::function<bool(const Data_Event &)> &condition)
{
	return std::ranges::any_of(events, [&condition](const auto &event) { return condition(*event); });
}
bool 이벤트::hasEventAchievement()
{
	return IsExist([](const Data_Event &event) { return event.HasType(Data_Event::Type::Achievement); });
}

std::vector<ExpansionID> 이벤트::currentExpansions()
{
	std::vector<ExpansionID> all;
	// An expansion that two events bring is listed twice.
	for(const Ref<Data_Event> &event : events)
		all.insert(all.end(), event->expansions.begin(), event->expansions.end());
	return all;
}

// The pointer leads into the player's record and is good only until that is loaded again or
// forgotten.
const Json *이벤트::GetUserEventData(const std::string &name)
{
	const auto found = done.find(name);
	return found == done.end() ? nullptr : &*found;
}
