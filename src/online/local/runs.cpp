// Runs as the backend sees them: how one is entered, what is kept of it, and what its end brings.
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_bonus.h"
#include "core/ids/character_id.h"
#include "core/tables/key.h"
#include "online/backend_key.h"
#include "online/local/guests.h"
#include "online/local/visit.h"

#include <algorithm>
#include <array>

using engine::Run;
using engine::Statement;
using Json = Visit::Json;

// --- entering

// What was chosen on Sunday night is still free after a night's sleep.
static bool IsFreeDay(const Visit &visit)
{
	const std::chrono::sys_seconds now(std::chrono::seconds(visit.now));
	// The second test looks twelve hours back, so a visit within twelve hours after the weekend's
	// end still counts as one during it.
	return IsWeekend(now) || IsWeekend(now - std::chrono::hours(12));
}

// Only a row still in the state 'entered' is undone. Keep moves it to 'running' with the first
// save, and from then on nothing is given back. Without such a row the call does nothing.
void RunPage::UndoEmptyEntry(Visit &visit)
{
	Statement row(visit.books, "SELECT taken, ranked FROM run WHERE account = ? AND state = 'entered'", visit.account);
	if(!row.Step())
		return;
	// The list holds keys in the form that Give takes, such as "MK_1" for the one "MK" that
	// TryEnterCampaign spent.
	visit.GiveAll(engine::ParseJson(row.Text(0)).get<std::vector<std::string>>());
	// Takes back the one that a ranked entry added to the count.
	if(row.Int(1))
		visit.AddStatistic("C_RankDodge", -1);
	// If the row still said 'entered', the next call would give everything back once more.
	Run(visit.books, "UPDATE run SET state = 'ended' WHERE account = ?", visit.account);
	visit.SendLetter("RETURNED");
}

// The former entry is undone first because the new row replaces the old one, and with it the list
// of what had been taken. What comes back can already pay for this entry. Spending before all is
// checked does no harm, since a refusal thrown later undoes it.
static Json TryEnterCampaign(Visit &visit)
{
	RunPage::UndoEmptyEntry(visit);
	Json taken = Json::array();
	const bool withKey = JsonObjectExtension::GetBool(visit.parameters, "isMasterKey");
	const bool isRanked = JsonObjectExtension::GetBool(visit.parameters, "isRank");
	// One "MK" frees both chosen items, so neither loses a use below.
	if(withKey) {
		if(!visit.Spend("MK", 1))
			throw Refusal{Refusal::NotEnough};
		taken.push_back("MK_1");
	}
	for(const char *member : {"selectedArtifact", "selectedConsumable"}) {
		const std::string item = JsonObjectExtension::GetString(visit.parameters, member).value_or("");
		// A pet that is held comes along without being used up or noted. One that isn't held has
		// to pass the same test as other items.
		if(item.empty() || (IsPet(item) && visit.Holds(item)))
			continue;
		const bool isFree = withKey || IsFreeDay(visit);
		// Even a free item must be among the start items on offer. Uses are asked for each member
		// in turn: an item with one use left that is chosen twice passes first, loses its row in
		// Use, and is refused the second time.
		if(!visit.offer.IsStartItem(item) || (!isFree && !visit.Uses(item)))
			throw Refusal{Refusal::NotHeld};
		// Only what was really used up is noted. A free item in this list would be handed out by
		// UndoEmptyEntry though nothing had been paid for it.
		if(!isFree && visit.Use(item))
			taken.push_back(item);
	}
	// A missing count reads as 1, so the first ranked entry makes it 2. UndoEmptyEntry brings it
	// down to 1 again, and RankStreak sets it to 1 when the result arrives. What stays above 1
	// comes from ranked entries whose end was never told.
	if(isRanked)
		visit.SetStatistic("C_RankDodge", visit.StatisticOr("C_RankDodge", 1) + 1);
	visit.DeleteUserData("C_CampaignData");
	// The account's former row is replaced, and the run starts on floor 1.
	Run(visit.books, "INSERT OR REPLACE INTO run VALUES (?, 'entered', ?, ?, 1)", visit.account,
	    engine::JsonText(taken), isRanked);
	return Json::object();
}

static Json OnNextFloor(Visit &visit)
{
	Run(visit.books, "UPDATE run SET floor = ? WHERE account = ?",
	    JsonObjectExtension::GetInt(visit.parameters, "Floor"), visit.account);
	return Json::object();
}

// True for 'entered' and 'running' alike, false after the end and for an account without a row.
static bool IsUnderWay(const Visit &visit)
{
	return Statement(visit.books, "SELECT 1 FROM run WHERE account = ? AND state <> 'ended'", visit.account).Step();
}

// What comes late, after the end, would bring the run back at the next login.
void RunPage::Keep(Visit &visit, const std::string &run)
{
	if(!IsUnderWay(visit))
		return;
	visit.SetUserData("C_CampaignData", run);
	// Closes the way back: UndoEmptyEntry no longer finds the row, so what was taken for the run
	// is spent for good.
	Run(visit.books, "UPDATE run SET state = 'running' WHERE account = ?", visit.account);
}

// The row stays, marked 'ended'. That is how IsUnderWay can tell a late save or a repeated end
// from one that counts.
void RunPage::End(Visit &visit)
{
	visit.DeleteUserData("C_CampaignData");
	Run(visit.books, "UPDATE run SET state = 'ended' WHERE account = ?", visit.account);
}

// --- the end: what the record says, as far as the account counts it

namespace {

// Reads a run's record once, so that the counting functions below share the same values. A member
// that at() doesn't find throws while this is built, which OnCampaignEnd does before it writes
// anything.
struct Result {
	explicit Result(const Json &run)
	    : run(run), info(run.at("RecordInfo")), status(run.at("CampaignRecord").at("CampaignStatus")),
	      type(info.at("RecordType")), mode(info.at("CampaignMode")),
	      hero(Key::GetID<CharacterID>(run.at("Character").at("PlayerID").get<std::string>())),
	      score(run.at("Score").at("TotalScore")), level(run.at("CampaignRecord").at("StartSetting").at("Difficulty")),
	      oaths(run.at("MagnaCarta").at("TotalDifficulty"))
	{
	}
	bool IsClear() const { return type == "Clear"; }
	bool IsGivenUp() const { return type == "GiveUp"; }
	// Negative numbers become 0, so a reported value can't lower a total.
	int Of(const char *name) const { return std::max(0, JsonObjectExtension::GetInt(status, name)); }

	// These point into the caller's document, which has to outlive the Result. They must also stay
	// declared before the values below, because type and mode are initialized from info.
	const Json &run, &info, &status;
	const std::string type, mode;
	const CharacterID hero;
	const int score, level, oaths;
};

}

// Runs twice for a run with a marked hero: with an empty who for the whole account, and with "W_"
// or "M_" for the hero's own totals. A playing time thus goes to "S_PlayTime" and to
// "S_W_PlayTime". Names with "S_" are sums, the "High" ones keep the best.
static void Count(Visit &visit, const Result &result, const std::string &who)
{
	visit.AddStatistic("S_" + who + "PlayTime", result.Of("PlayTime"));
	visit.AddStatistic("S_" + who + "CampaignDate", result.Of("CampaignDate"));
	visit.AddStatistic("S_" + who + "CampaignCount", 1);
	visit.AddStatistic("S_" + who + "ClearCount", result.IsClear());
	// A run that was given up adds to the time and the number of runs, but can't set a high score.
	if(!result.IsGivenUp())
		visit.RaiseStatistic(who + "HighScore", result.score);
	if(result.IsClear() && result.mode == "MagnaCarta")
		visit.RaiseStatistic(who + "HighCartaDifficulty", result.oaths);
	// SendDueLetters compares the account's "HighDifficulty" with the "TRIAL" letters.
	if(result.IsClear() && result.mode == "Adversity")
		visit.RaiseStatistic(who + "HighDifficulty", result.level);
}

static void CountTiles(Visit &visit, const Result &result)
{
	static constexpr std::pair<const char *, const char *> tiles[] = {{"Boss", "TILE_BOSSMONSTER"},
	                                                                  {"Elite", "TILE_ELITEMONSTER"},
	                                                                  {"Monster", "TILE_MONSTER"},
	                                                                  {"HardMonster", "TILE_HARDMONSTER"},
	                                                                  {"UltraMonster", "TILE_ULTRAMONSTER"},
	                                                                  {"People", "TILE_PEOPLE"},
	                                                                  {"Treasure", "TILE_TREASURE"},
	                                                                  {"Trap", "TILE_TRAP"},
	                                                                  {"Shop", "TILE_SHOP"},
	                                                                  {"RandomEvent", "TILE_RANDOMEVENT"}};
	const Json &counts = result.run.at("CampaignRecord").at("RecordedCount").at("TileCount");
	// Kinds that weren't met are skipped, so they leave no rows of 0. Four tiles of "TILE_TRAP"
	// add 4 to "S_Tile_Trap".
	for(const auto &[name, tile] : tiles)
		if(const int count = JsonObjectExtension::GetInt(counts, tile); count > 0)
			visit.AddStatistic(std::string("S_Tile_") + name, count);
}

// The mark becomes part of the statistic names, and GetStatistics sorts by it. Heroes outside both
// ranges get an empty one, and CountHero leaves them out.
static std::string HeroMark(CharacterID hero)
{
	return hero <= CharacterID::Scarlett_Berserker                                ? "W_"
	       : hero >= CharacterID::Jade_Mage && hero <= CharacterID::Jade_Summoner ? "M_"
	                                                                              : "";
}

static void CountHero(Visit &visit, const Result &result)
{
	const std::string who = HeroMark(result.hero);
	if(who.empty())
		return;
	Count(visit, result, who);
	for(const char *name : {"TotalStamina", "TotalGold", "TotalSP"})
		visit.AddStatistic("S_" + who + name, result.Of(name));
	const Json &artifacts = result.run.at("Artifact").at("ArtifactList");
	const std::size_t gold = artifacts.count(Key::GetKey(ArtifactID::금화)); // lies among them, but is none
	// The count of a key in an object is 0 or 1, and 1 only if it is among those counted by size,
	// so the difference can't fall below zero.
	visit.AddStatistic("S_" + who + "ArtifactCount", static_cast<std::int64_t>(artifacts.size() - gold));

	// The artifacts of the classes stand in their order: six of Scarlett's, then six of Jade's.
	for(int number = 0; number < 12; ++number)
		if(artifacts.contains(Key::Make("ARTIFACT", 7000 + number)))
			visit.AddStatistic("S_Upgrade_" + std::string(BackendKey::ClassName(
			                                      static_cast<CharacterID>(number < 6 ? 1 + number : 5 + number))),
			                   1);
}

static void CountEnding(Visit &visit, const Result &result)
{
	if(!result.IsClear())
		return;
	// Keeps how often each ending was reached. SendDueLetters looks only for the names, so an
	// ending must be entered here before the letters are sent.
	Json endings = visit.UserObject("S_Ending");
	const std::string ending = result.info.at("EndingType");
	endings[ending] = endings.value(ending, 0) + 1;
	visit.SetUserData("S_Ending", engine::JsonText(endings));
}

// --- rankings

static void Rank(Visit &visit, const Result &result, const Json &record)
{
	// A hero without a class name has no boards, and a run that was given up enters none.
	const std::string hero(BackendKey::ClassName(result.hero));
	if(hero.empty() || result.IsGivenUp())
		return;
	// The record is stored only when the value rises, so the run kept beside a board is the one
	// that earned its place there. A value of 0 is not entered, as Leaderboard leaves zeros out
	// too.
	const auto enter = [&](const std::string &board, int value) {
		if(value != 0 && visit.RaiseStatistic("L_" + board + "_" + hero, value))
			visit.SetUserData("Data_" + hero + "_" + board, engine::JsonText(record));
	};
	if(result.mode == "Adversity")
		enter("Adv", result.score);
	// Boards put the highest value first, so times are entered as negative numbers: 1800 becomes
	// -1,800,000 and stands above 2400 with -2,400,000. The limit keeps the product at
	// -2,000,000,000 or above, which still fits an int and the range that Statistic returns.
	if(result.mode == "Adversity" && result.IsClear() && result.level == 10)
		enter("Spd", -std::min(result.Of("PlayTime"), 2'000'000) * 1000);
	if(result.mode == "MagnaCarta")
		enter("Car", result.score);
}

static void RankStreak(Visit &visit, const Result &result)
{
	if(result.mode != "RankGame")
		return;
	// The result has arrived, so this entry no longer counts as a dodge.
	visit.SetStatistic("C_RankDodge", 1);
	const std::string key(BackendKey::RANKGAME_RECORDKEY);
	Json data = visit.UserObject(key);
	if(data.empty())
		data = {{"CurrentData", EmptyStreak()}, {"HighScoreData", EmptyStreak()}};
	// A reference into data: what is changed through it is saved by SetUserData at the end.
	Json &current = data["CurrentData"];
	AddToStreak(current, result.run);
	// Has to come before the streak is emptied below. The "STREAK" letters depend on this best
	// number of wins.
	visit.RaiseStatistic("C_RankStreak", current["WinCount"]);
	// An equal score leaves the older streak in place. The copy is made before current may be
	// emptied, so the best streak outlives its own end.
	if(current["TotalScore"] > data["HighScoreData"]["TotalScore"]) {
		data["HighScoreData"] = current;
		visit.RaiseStatistic("L_RankGame", current["TotalScore"]);
		visit.SetUserData(std::string(BackendKey::RANKGAME_THUMBNAILKEY), engine::JsonText(ThumbnailOf(current)));
	}
	// A defeat ends it, and so does the tenth win: there are no more rules to add.
	if(!result.IsClear() || current["WinCount"] == 10)
		current = EmptyStreak();
	visit.SetUserData(key, engine::JsonText(data));
}

// Guests and accounts are put into one list, sorted, and cut to the part that was asked for.
// Accounts that are leaving and values of 0 don't appear.
static Json Leaderboard(Visit &visit, bool isAroundPlayer)
{
	const std::string board = visit.Text("StatisticName");
	std::vector<Standing> all = GuestStandings(visit, board);
	Statement rows(visit.books,
	               "SELECT id, account.name, value, since FROM statistic JOIN account ON id = account "
	               "WHERE statistic.name = ? AND value <> 0 AND NOT leaving",
	               board);
	while(rows.Step()) {
		// The reference holds only until the next emplace_back, which may move the list. It is
		// used within this pass alone.
		Standing &standing = all.emplace_back(Standing{rows.Text(1), rows.Text(0), rows.Int(2), rows.Int64(3), {}});
		Statement statistics(visit.books,
		                     "SELECT name, value FROM statistic WHERE account = ? AND name IN ('P_Icon', 'P_Frame', "
		                     "'P_FrameEffect')",
		                     standing.playerId);
		while(statistics.Step())
			standing.statistics.emplace_back(statistics.Text(0), statistics.Int(1));
	}
	// Among equal values the one reached earlier stands higher. RaiseStatistic helps here: it
	// doesn't rewrite an equal value, so the older time is kept.
	std::ranges::stable_sort(all, [](const Standing &a, const Standing &b) {
		return a.value != b.value ? a.value > b.value : a.since < b.since;
	});

	// Limiting count to the size also keeps size - count from going negative, which the clamp
	// below relies on.
	const int size = static_cast<int>(all.size()), count = std::clamp(visit.Number("MaxResultsCount"), 0, size);
	int first = 0;
	// The player is put in the middle, and the window is pushed back inside at both ends. With 50
	// entries, a count of 10 and the player at 48, 43 becomes 40 and positions 40 to 49 are shown.
	// "StartPosition" isn't read in this case. A player who isn't on the board gets an empty list.
	if(isAroundPlayer) {
		const auto own = std::ranges::find(all, visit.account, &Standing::playerId);
		if(own == all.end())
			return {{"Leaderboard", Json::array()}};
		first = std::clamp(static_cast<int>(own - all.begin()) - count / 2, 0, size - count);
	} else
		first = std::clamp(visit.Number("StartPosition"), 0, size);
	Json entries = Json::array();
	// A start near the end gives fewer entries: from 45 with a count of 10 among 50, five remain.
	// Positions are counted from 0.
	for(int position = first; position < std::min(first + count, size); ++position) {
		const Standing &each = all[position];
		Json statistics = Json::array();
		for(const auto &[name, value] : each.statistics)
			statistics.push_back({{"Name", name}, {"Value", value}});
		entries.push_back({{"DisplayName", each.name},
		                   {"PlayerId", each.playerId},
		                   {"Position", position},
		                   {"StatValue", each.value},
		                   {"Profile", {{"DisplayName", each.name}, {"Statistics", statistics}}}});
	}
	return {{"Leaderboard", entries}};
}
static Json GetLeaderboard(Visit &visit) { return Leaderboard(visit, false); }
static Json GetLeaderboardAroundPlayer(Visit &visit) { return Leaderboard(visit, true); }

// --- the end

// What was reached once stays so, and nothing is rewarded on the player's word.
static void MergeAchievements(Visit &visit, const Json &reported)
{
	Json kept = visit.UserObject("Achievement");
	for(const auto &[key, now] : reported.at("AchievementList").items()) {
		Json &one = kept["AchievementList"][key];
		// A copy, because the entry it comes from is emptied next and rebuilt from the members
		// named below.
		const Json before = one.is_object() ? one : Json::object();
		one = Json::object();
		// The higher value wins: 7 kept and 5 reported leaves 7.
		if(now.contains("Value"))
			one["Value"] =
			    std::max(JsonObjectExtension::GetInt(before, "Value"), JsonObjectExtension::GetInt(now, "Value"));
		one["Achieved"] =
		    JsonObjectExtension::GetBool(before, "Achieved") || JsonObjectExtension::GetBool(now, "Achieved");
		// Taken from the kept entry alone; what the report says about it isn't read.
		one["Received"] = JsonObjectExtension::GetBool(before, "Received");
	}
	visit.SetUserData("Achievement", engine::JsonText(kept));
}

static void MergeCollection(Visit &visit, const char *key)
{
	// Only adds: an item reported as anything but true changes nothing, and one that is missing
	// from the report stays collected.
	Json kept = visit.UserObject(key);
	for(const auto &[item, collected] : visit.Object(key).items())
		if(collected == true)
			kept[item] = true;
	visit.SetUserData(key, engine::JsonText(kept));
}

static Json OnCampaignEnd(Visit &visit)
{
	const Json &record = visit.Object("Record");
	// Built before the test below, so a repeated end gets the same answer as the first.
	const Json answer = {{"record", record}};
	const Result result(record.at("CampaignData"));
	// An end that is told again changes nothing.
	if(!IsUnderWay(visit))
		return answer;
	// From here on IsUnderWay is false, which keeps the same end from being counted twice.
	RunPage::End(visit);
	// The reported sum is held between 0 and 100,000 before it reaches the purse.
	visit.Earn("AC", std::clamp(JsonObjectExtension::GetInt(result.info, "AncientCoin"), 0, 100'000));
	Count(visit, result, "");
	CountTiles(visit, result);
	CountHero(visit, result);
	CountEnding(visit, result);
	Rank(visit, result, record);
	RankStreak(visit, result);
	MergeAchievements(visit, visit.Object("Achievement"));
	MergeCollection(visit, "Collection_Artifact");
	MergeCollection(visit, "Collection_Consumable");
	if(!result.IsGivenUp()) {
		// Added first and read afterwards, so the letter goes out with the third, sixth and ninth
		// finished run, not with the first.
		visit.AddStatistic("C_FinishedRuns", 1);
		if(visit.StatisticOr("C_FinishedRuns", 0) % 3 == 0)
			visit.SendLetter("RUNS");
	}
	// Comes last because it reads the endings, the highest difficulty and the best streak that
	// were written above.
	visit.SendDueLetters();
	return answer;
}

static Json UpdateAchievement(Visit &visit)
{
	MergeAchievements(visit, visit.Object("achievement"));
	return Json::object();
}

static Json GetStatistics(Visit &visit)
{
	// All three groups are there from the start, so an empty one is still answered as an empty
	// list.
	Json groups = {
	    {"UserStatistics", Json::array()}, {"WarriorStatistics", Json::array()}, {"MageStatistics", Json::array()}};
	Statement rows(visit.books, "SELECT name, value FROM statistic WHERE account = ?", visit.account);
	while(rows.Step()) {
		const std::string name = rows.Text(0);
		std::string group = "UserStatistics";
		// These names carry a class instead of a mark, and the class begins after the ten
		// characters of the prefix. It is compared with the names of characters 0 to 9, which
		// include Scarlett's 1 to 6; what matches none goes to the mage.
		if(name.starts_with("S_Upgrade_")) {
			bool isScarletts = false;
			for(int hero = 0; hero < 10; ++hero)
				isScarletts |= name.substr(10) == BackendKey::ClassName(static_cast<CharacterID>(hero));
			group = isScarletts ? "WarriorStatistics" : "MageStatistics";
		} else if(name.starts_with("W_") || name.starts_with("S_W_"))
			group = "WarriorStatistics";
		else if(name.starts_with("M_") || name.starts_with("S_M_"))
			group = "MageStatistics";
		groups[group].push_back({{"StatisticName", name}, {"Value", rows.Int(1)}});
	}
	return {{"statistics", groups}};
}

// Constructing this enters the operations into the table that Operation::Find searches. Those
// without a kind count as Reads.
static const Operations added{{"tryEnterCampaignV7", TryEnterCampaign, Operation::Changes},
                              {"onNextFloorV5", OnNextFloor, Operation::Changes},
                              {"onCampaignEndV15", OnCampaignEnd, Operation::Changes},
                              {"updateAchievement", UpdateAchievement, Operation::Changes},
                              {"getStatisticsV3", GetStatistics},
                              {"GetLeaderboard", GetLeaderboard},
                              {"GetLeaderboardAroundPlayer", GetLeaderboardAroundPlayer}};
