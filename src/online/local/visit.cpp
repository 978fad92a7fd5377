/*
 * Carries out what operations ask of an account's page: it checks the request's parameters and
 * reads or writes purse, items, statistics, user data, letters and counted days in the database.
 * Nothing is cached here, so a later step of the same visit sees what an earlier one wrote.
 * Missing rows read as zero, nothing or an empty object, which lets new accounts do without
 * prepared rows. The table of operations is kept here too, filled by Operations objects and
 * searched by name.
 */
#include "online/local/visit.h"

#include "core/text.h"

#include <algorithm>
#include <map>

using engine::Run;
using engine::Statement;
using Json = Visit::Json;

// Being local to the function, the table is built on first use. Operations objects in other files
// can therefore fill it during static initialization in whatever order they come.
static std::map<std::string, Operation> &All()
{
	static std::map<std::string, Operation> all;
	return all;
}
// The full name goes first, then the part up to and including the first underscore: "abc_12" is
// served by "abc_". The pointer stays good while others are added, since a map doesn't move its
// entries.
const Operation *Operation::Find(const std::string &name)
{
	auto found = All().find(name);
	if(found == All().end())
		found = All().find(name.substr(0, name.find('_') + 1));
	return found == All().end() ? nullptr : &found->second;
}
Operations::Operations(std::initializer_list<Operation> operations)
{
	// With emplace the first operation of a name stays; a later one of the same name is ignored.
	for(const Operation &each : operations)
		All().emplace(each.name, each);
}

// --- what was asked

const Json &Visit::Object(const char *name) const
{
	// The reference points into the parameters; nothing is copied.
	const auto found = parameters.find(name);
	return found != parameters.end() && found->is_object() ? *found : throw Refusal{Refusal::NotUnderstood};
}
std::string Visit::Text(const char *name) const
{
	const auto found = parameters.find(name);
	return found != parameters.end() && found->is_string() ? found->get<std::string>()
	                                                       : throw Refusal{Refusal::NotUnderstood};
}
int Visit::Number(const char *name) const
{
	// A number with a fraction part, even 3.0, is refused as well.
	const auto found = parameters.find(name);
	return found != parameters.end() && found->is_number_integer() ? found->get<int>()
	                                                               : throw Refusal{Refusal::NotUnderstood};
}

// --- the purse and the shelf

constexpr int fullPurse = 2'000'000'000;

int Visit::Balance(const std::string &code) const
{
	Statement row(books, "SELECT amount FROM balance WHERE account = ? AND code = ?", account, code);
	return row.Step() ? row.Int(0) : 0;
}

static void SetBalance(Visit &visit, const std::string &code, int amount)
{
	Run(visit.books, "INSERT OR REPLACE INTO balance VALUES (?, ?, ?)", visit.account, code, amount);
}

// Adds in 64 bits, so the sum can't overflow before it is cut: 1,999,999,990 and 50 give
// 2,000,000,000.
void Visit::Earn(const std::string &code, int amount)
{
	SetBalance(*this, code, static_cast<int>(std::min<std::int64_t>(std::int64_t{Balance(code)} + amount, fullPurse)));
}

// A negative amount is refused because subtracting it would fill the purse. Nothing is written
// when the answer is false.
bool Visit::Spend(const std::string &code, int amount)
{
	const int present = Balance(code);
	if(amount < 0 || present < amount)
		return false;
	SetBalance(*this, code, present - amount);
	return true;
}

bool Visit::Holds(const std::string &item) const
{
	return Statement(books, "SELECT 1 FROM item WHERE account = ? AND item = ?", account, item).Step();
}

int Visit::Uses(const std::string &item) const
{
	Statement row(books, "SELECT uses FROM item WHERE account = ? AND item = ?", account, item);
	return row.Step() ? row.Int(0) : 0;
}

bool Visit::Use(const std::string &item, int count)
{
	const int uses = Uses(item);
	if(count < 0 || uses < count)
		return false;
	// The last use takes the row away, so Holds doesn't go on reporting an item that is used up.
	if(uses == count)
		Run(books, "DELETE FROM item WHERE account = ? AND item = ?", account, item);
	else
		Run(books, "UPDATE item SET uses = uses - ? WHERE account = ? AND item = ?", count, account, item);
	return true;
}

// A key is tried as an amount for the purse first, then as a counted item, which gains one use.
// Everything else is held without a count, and giving it again changes nothing.
void Visit::Give(const std::string &key)
{
	std::string code;
	int amount = 0;
	if(ReadAmount(key, code, amount))
		Earn(code, amount);
	else if(IsCounted(key))
		Run(books, "INSERT INTO item VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET uses = uses + 1", account, key);
	else
		Run(books, "INSERT OR IGNORE INTO item VALUES (?, ?, NULL)", account, key);
}

// --- statistics and user data

std::optional<int> Visit::Statistic(const std::string &name) const
{
	Statement row(books, "SELECT value FROM statistic WHERE account = ? AND name = ?", account, name);
	// The lower limit matters too, since the times that Rank enters are negative.
	return row.Step() ? std::optional(std::clamp(row.Int(0), -fullPurse, fullPurse)) : std::nullopt;
}

void Visit::SetStatistic(const std::string &name, int value)
{
	// Each write also stores the present time, by which Leaderboard orders equal values.
	Run(books, "INSERT OR REPLACE INTO statistic VALUES (?, ?, ?, ?)", account, name, value, now);
}

// Never goes below 0: taking 1 from a missing statistic leaves 0. Negative values have to go
// through SetStatistic or RaiseStatistic.
void Visit::AddStatistic(const std::string &name, std::int64_t value)
{
	SetStatistic(name, static_cast<int>(std::clamp<std::int64_t>(StatisticOr(name, 0) + value, 0, fullPurse)));
}

// A first value is stored whatever it is, even a negative one. An equal value isn't written, which
// keeps the time of the earlier one.
bool Visit::RaiseStatistic(const std::string &name, int value)
{
	const std::optional<int> before = Statistic(name);
	if(before && *before >= value)
		return false;
	SetStatistic(name, value);
	return true;
}

std::optional<std::string> Visit::UserData(const std::string &key) const
{
	Statement row(books, "SELECT value FROM user_data WHERE account = ? AND key = ?", account, key);
	return row.Step() ? std::optional(row.Text(0)) : std::nullopt;
}
Json Visit::UserObject(const std::string &key) const
{
	const std::optional<std::string> text = UserData(key);
	return text ? engine::ParseJson(*text) : Json::object();
}
void Visit::SetUserData(const std::string &key, const std::string &value)
{
	Run(books, "INSERT OR REPLACE INTO user_data VALUES (?, ?, ?)", account, key, value);
}
void Visit::DeleteUserData(const std::string &key)
{
	Run(books, "DELETE FROM user_data WHERE account = ? AND key = ?", account, key);
}

// --- letters, and what comes only once

bool Visit::Once(const std::string &what)
{
	if(Statement(books, "SELECT 1 FROM once WHERE account = ? AND what = ?", account, what).Step())
		return false;
	Run(books, "INSERT INTO once VALUES (?, ?)", account, what);
	return true;
}

void Visit::SendLetter(const std::string &letter, const std::string &title, const std::string &content,
                       const Json &gives)
{
	Run(books, "INSERT INTO letter (account, letter, title, content, gives) VALUES (?, ?, ?, ?, ?)", account, letter,
	    title, content, engine::JsonText(gives));
}

void Visit::SendLetter(const std::string &letter)
{
	// A letter that isn't on offer is passed over in silence.
	const auto found = std::ranges::find(offer.letters, letter, &Offer::Letter::letter);
	if(found != offer.letters.end())
		SendLetter(letter, "", "", found->gives);
}

// A letter's name says when it is due: "TRIAL_5" splits into the kind "TRIAL" and the bound 5, and
// is due from a highest difficulty of 5. With nothing cleared the level is -1, so even a bound of
// 0 isn't met.
void Visit::SendDueLetters()
{
	const Json endings = UserObject("S_Ending");
	const int level = StatisticOr("HighDifficulty", -1), streak = StatisticOr("C_RankStreak", 0);
	for(const Offer::Letter &each : offer.letters) {
		const std::size_t end = each.letter.find('_');
		const std::string kind = each.letter.substr(0, end),
		                  which = end == kind.npos ? "" : each.letter.substr(end + 1);
		const bool isDue = (kind == "ENDING" && endings.contains(which)) ||
		                   (kind == "TRIAL" && level >= ToInt(which)) || (kind == "STREAK" && streak >= ToInt(which)) ||
		                   kind == "WELCOME";
		// The order matters: Once notes the letter as sent, so it may be asked only about one that
		// is due.
		if(isDue && Once(each.letter))
			SendLetter(each.letter);
	}
}

std::chrono::sys_days Visit::Today() const
{
	using namespace std::chrono;
	// Four o'clock there is 19:00 UTC, and five hours more make it midnight. So 18:59 UTC still
	// belongs to the old day and 19:00 to the next.
	return floor<days>(sys_seconds(seconds(now)) + 5h);
}

bool Visit::IsRunning(const Json &event) const
{
	const std::vector<unsigned> months = event.value("Months", std::vector<unsigned>());
	const unsigned month(std::chrono::year_month_day(Today()).month());
	// An event without months, or with an empty list, is in season all year.
	return event.at("EventOn") == true && (months.empty() || std::ranges::find(months, month) != months.end());
}

std::optional<int> Visit::CountDay(const std::string &what)
{
	const std::int64_t today = Today().time_since_epoch().count();
	Statement row(books, "SELECT last, count FROM day WHERE account = ? AND what = ?", account, what);
	const bool isThere = row.Step();
	const std::int64_t last = isThere ? row.Int64(0) : 0;
	if(last >= today)
		return std::nullopt;
	// Counts days, not an unbroken row of them: after a gap the count goes on from where it stood.
	const int count = (isThere ? std::clamp(row.Int(1), 0, fullPurse) : 0) + 1;
	Run(books, "INSERT OR REPLACE INTO day VALUES (?, ?, ?, ?)", account, what, today, count);
	return count;
}

// Only the returned copy forgets; the stored "EventData" stays as it is. An event is forgotten
// when the last day counted under its name lies more than 180 days back. Events without "Months"
// are never forgotten, nor are those with no counted day.
Json Visit::GivenByEvents() const
{
	constexpr int halfAYear = 180; // longer than any season, shorter than the time until it returns
	const std::int64_t today = Today().time_since_epoch().count();
	Json given = UserObject("EventData");
	for(const Json &event : offer.title.at("Events").at("Events")) {
		if(!event.contains("Months"))
			continue;
		const std::string name = event.at("Name");
		Statement longAgo(books, "SELECT 1 FROM day WHERE account = ? AND what = ? AND last < ?", account, name,
		                  today - halfAYear);
		if(longAgo.Step())
			given.erase(name);
	}
	return given;
}
