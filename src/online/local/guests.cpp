/*
 * Makes up the leaderboard entries and saved data of guests from the short records in visit.offer.
 * GuestStandings gives each guest an id made of its position in the list, and GuestData turns such
 * an id back into the guest and builds the JSON for one key. Records belong to a guest by name.
 * RunOf expands a record into a whole run, which is returned by itself or gathered into a streak.
 * Dates count back from the creation of the visiting account, so they stay the same from one call
 * to the next.
 */
#include "online/local/guests.h"

#include "core/constants.h"
#include "core/ids/character_id.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "engine/parse.h"
#include "online/backend_key.h"

#include <algorithm>
#include <ctime>

using Json = Visit::Json;
using Record = Offer::GuestRecord;

// --- streaks

Json EmptyStreak() { return {{"WinCount", 0}, {"TotalScore", 0}, {"Datas", Json::array()}}; }

// Expects the fields of EmptyStreak, since reading a missing number would throw. A run that isn't
// cleared adds its score but no win.
void AddToStreak(Json &streak, const Json &run)
{
	streak["WinCount"] = streak["WinCount"].get<int>() + (run.at("RecordInfo").at("RecordType") == "Clear");
	streak["TotalScore"] = streak["TotalScore"].get<int>() + run.at("Score").at("TotalScore").get<int>();
	streak["Datas"].push_back(run);
}

// The last run alone decides the state: two cleared runs and then a defeat give 0. A streak
// without runs gives 1.
Json ThumbnailOf(const Json &streak)
{
	Json faces = Json::array();
	const Json &runs = streak.at("Datas");
	for(const Json &run : runs)
		faces.push_back({{"PlayerID", run.at("Character").at("PlayerID")}});
	const bool isLost = !runs.empty() && runs.back().at("RecordInfo").at("RecordType") != "Clear";
	return {{"HighScoreData", {{"Faces", faces}, {"ClearState", isLost ? 0 : 1}}}};
}

// --- runs

static Json Pairs(const std::vector<std::string> &pairs, const char *prefix, bool asNumbers)
{
	// With the prefix SCORE, the pair below becomes the key for 3 with the text "6/600". As
	// numbers, "3:6" gives 6. Starting from an object makes an empty list come out as {} and not
	// as null.
	Json all = Json::object();
	for(const std::string &pair : pairs) { // "3:6/600"
		const std::size_t colon = pair.find(':');
		const std::string key = Key::Make(prefix, ToInt(pair.substr(0, colon))), value = pair.substr(colon + 1);
		all[key] = asNumbers ? Json(ToInt(value)) : Json(value);
	}
	return all;
}

static Json Ones(const std::vector<int> &ids, const char *prefix)
{
	// An id that appears twice still counts as 1.
	Json all = Json::object();
	for(const int id : ids)
		all[Key::Make(prefix, id)] = 1;
	return all;
}

static std::string LocalTime(std::time_t time)
{
	std::tm date;
	localtime_r(&time, &date); // the other one belongs to the main thread
	char text[40];
	// Years count from 1900 and months from 0 in tm. Nothing is padded, so a date looks like
	// 2024/3/7/9/5/0.
	std::snprintf(text, sizeof text, "%d/%d/%d/%d/%d/%d", date.tm_year + 1900, date.tm_mon + 1, date.tm_mday,
	              date.tm_hour, date.tm_min, date.tm_sec);
	return text;
}

static int ScoreOf(const Record &record)
{
	// What follows the slash counts, so "3:6/600" adds 600. On the board Car the oaths add to
	// that, for a cleared run only, and the level plays no part. Elsewhere each level adds a
	// tenth: 600 at level 5 is 600 * 15 / 10 = 900, with fractions cut off.
	int sum = 0, oaths = 0;
	for(const std::string &score : record.scores)
		sum += ToInt(score.substr(score.find('/') + 1));
	for(const std::string &oath : record.oaths)
		oaths += ToInt(oath.substr(oath.find(':') + 1));
	if(record.board == "Car")
		return sum + (record.result == "Clear" ? oaths * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY : 0);
	return sum * (10 + record.level) / 10;
}

static std::time_t MadeAt(const Visit &visit)
{
	engine::Statement row(visit.books, "SELECT created FROM account WHERE id = ?", visit.account);
	// An account without a row counts as made now.
	return row.Step() ? row.Int64(0) : visit.now;
}

static Json RouteOf(const Record &record)
{
	static constexpr const char *tiles[] = {"TILE_MONSTER", "TILE_PEOPLE",  "TILE_MONSTER", "TILE_RANDOMEVENT",
	                                        "TILE_REST",    "TILE_MONSTER", "TILE_TREASURE"};
	const bool isClear = record.result == "Clear";
	Json route = Json::array();
	// The floor on which a run ended counts only if it was cleared. A defeat on floor 3 leaves 2 *
	// 6 = 12 tiles, a clear 18 and the boss.
	for(int floor = 0; floor < record.floor - 1 + isClear; ++floor)
		for(int place = 0; place < 6; ++place)
			route.push_back(tiles[(place * 3 + floor) % std::size(tiles)]);
	if(isClear)
		route.push_back("TILE_BOSSMONSTER");
	return route;
}

static Json InfoOf(const Visit &visit, const Record &record)
{
	const char *const mode = record.board == "Car" ? "MagnaCarta" : record.board == "Rank" ? "RankGame" : "Adversity";
	// The days are widened before multiplying, so that a large number of them doesn't overflow an
	// int.
	const std::time_t time = MadeAt(visit) - std::time_t{record.daysAgo} * 86400;
	Json info = {
	    {"RecordedDate", LocalTime(time)}, {"CampaignMode", mode}, {"RecordType", record.result}, {"AncientCoin", 0}};
	if(record.result == "Clear")
		info["EndingType"] = "Nothingness";
	else
		info["DefeatReason"] = "Trap";
	return info;
}

// The whole record of a run, as the game itself writes one.
static Json RunOf(const Visit &visit, const Record &record)
{
	// The order here is the order of the formation: the hero first if still standing, then the
	// companions.
	std::vector<std::string> standing;
	if(record.result == "Clear") // otherwise the hero has fallen
		standing.push_back(Key::Make("CHAR", record.hero));
	// The allies are the companions without the hero, and all of them, even those for whom the
	// formation has no place.
	Json formation, allies = Json::object();
	for(const std::string &companion : record.party) {
		standing.push_back(Key::Make("CHAR", ToInt(companion)));
		allies[standing.back()] = 1;
	}
	// All three places are written, and an empty one holds the text "NULL". After a defeat with
	// two companions, they take places 0 and 1, and 2 stays empty.
	for(std::size_t place = 0; place < 3; ++place) {
		Json &who = formation[std::to_string(place)] = "NULL";
		if(place < standing.size())
			who = {{"AllyID", standing[place]}, {"AllySkin", CONST::SKIN_DEFAULT_UNIQUENUM}};
	}
	const Json route = RouteOf(record);
	// Tallied from the route itself, so the counts and the route in the record agree.
	Json counts = Json::object();
	for(const std::string tile : route)
		counts[tile] = counts.value(tile, 0) + 1;
	const Json oaths = Pairs(record.oaths, "CARTA", true);
	// Oaths of 3 and 1 make a difficulty of 4.
	int difficulty = 0;
	for(const int each : oaths)
		difficulty += each;
	// What was earned and spent grows with the floor reached. On floor 5 that is 1550 gold, of
	// which 1200 is gone.
	return {{"Character",
	         {{"PlayerID", Key::Make("CHAR", record.hero)},
	          {"SkinNum", CONST::SKIN_DEFAULT_UNIQUENUM},
	          {"Formation", formation},
	          {"Vp", record.standing}}},
	        {"Skill", {{"SkillList", Ones(record.skills, "SKILL")}}},
	        {"Artifact",
	         {{"ArtifactList", Ones(record.artifacts, "ARTIFACT")},
	          {"ArtifactCount", {{"ArtifactCount_Total", record.artifacts.size()}}}}},
	        {"World", {{"Floor", record.floor}}},
	        {"Score",
	         {{"AchievedScoreList", Pairs(record.scores, "SCORE", false)},
	          {"TotalScore", ScoreOf(record)},
	          {"BonusReward", 0}}},
	        {"MagnaCarta", {{"Cartas", oaths}, {"TotalDifficulty", difficulty}}},
	        {"CampaignRecord",
	         {{"StartSetting",
	           {{"Difficulty", record.level},
	            {"StartArtifact", "NULL"},
	            {"StartConsumable", "NULL"},
	            {"MasterKeyUsed", false}}},
	          {"CampaignStatus",
	           {{"PlayTime", record.seconds},
	            {"TotalSP", 52 * record.floor},
	            {"TotalStamina", 9 * record.floor},
	            {"TotalGold", 310 * record.floor},
	            {"ConsumedSP", 50 * record.floor},
	            {"ConsumedStamina", 12 * record.floor},
	            {"ConsumedGold", 240 * record.floor},
	            {"CampaignDate", record.days},
	            {"PassedRoute", route},
	            {"LoadCount", 0}}},
	          {"RecordedCount",
	           {{"TileCount", counts},
	            {"AllyCount", allies},
	            {"GainedConsumable", {{"CONSUMABLE_0000", 2 * record.floor}}},
	            {"ConsumedConsumable", Json::object()},
	            {"RandomEventChoice", Json::object()},
	            {"RestChoice", Json::object()},
	            {"UsedSkill", Json::object()}}}}},
	        {"Expansion", {{"ExpansionList", Json::array()}}},
	        {"RecordInfo", InfoOf(visit, record)}};
}

// --- places and what is behind them

static std::string ClassOf(const Record &record)
{
	// The name is part of both the boards, as in "L_Car_" and the class, and the data keys, as in
	// "Data_", the class and "_Car".
	return std::string(BackendKey::ClassName(static_cast<CharacterID>(record.hero)));
}

std::vector<Standing> GuestStandings(const Visit &visit, const std::string &board)
{
	std::vector<Standing> standings;
	const std::time_t made = MadeAt(visit);
	for(std::size_t i = 0; i < visit.offer.guests.size(); ++i) {
		const Offer::Guest &guest = visit.offer.guests[i];
		// The id is the position in the list, which GuestData reads back, so both must see the
		// guests in the same order.
		Standing standing{guest.name,
		                  "guest" + std::to_string(i),
		                  0,
		                  made,
		                  {{"P_Icon", guest.icon}, {"P_Frame", guest.frame}, {"P_FrameEffect", guest.frameEffect}}};
		for(const Record &record : visit.offer.records) {
			// Ranked runs of all heroes share one board and are added up. The other boards belong
			// to one class and take the best run.
			const bool isRanked = record.board == "Rank" && board == "L_RankGame";
			if(record.player != guest.name || (!isRanked && "L_" + record.board + "_" + ClassOf(record) != board))
				continue;
			// Times are negative so that the shorter one is the greater: 90 seconds give -90000,
			// which beats -120000.
			const int score = record.board == "Spd" ? -record.seconds * 1000 : ScoreOf(record);
			// A value of 0 means that no record has been found yet. Without that case, the maximum
			// of 0 and a negative time would stay 0.
			standing.value = isRanked         ? standing.value + score
			                 : standing.value ? std::max(standing.value, score)
			                                  : score;
			standing.since = made - std::int64_t{record.daysAgo} * 86400;
		}
		// Guests without a record on this board are left out.
		if(standing.value != 0)
			standings.push_back(std::move(standing));
	}
	return standings;
}

std::optional<std::string> GuestData(const Visit &visit, const std::string &player, const std::string &key)
{
	// Ids that don't belong to a guest, have no readable number or point past the list give no
	// data.
	const auto number = player.starts_with("guest") ? engine::ParseNumber<unsigned>(player.substr(5)) : std::nullopt;
	if(!number || *number >= visit.offer.guests.size())
		return std::nullopt;
	const Offer::Guest &guest = visit.offer.guests[*number];
	Json streak = EmptyStreak();
	const Record *best = nullptr;
	// Ranked runs join the streak in the order of the records, so the last of them decides the
	// thumbnail. For the other boards, the first of several equal scores is kept.
	for(const Record &record : visit.offer.records)
		if(record.player != guest.name)
			continue;
		else if(record.board == "Rank")
			AddToStreak(streak, RunOf(visit, record));
		else if("Data_" + ClassOf(record) + "_" + record.board == key && (!best || ScoreOf(record) > ScoreOf(*best)))
			best = &record;
	// The two ranked keys are answered even for a guest without ranked runs, with an empty streak.
	if(key == BackendKey::RANKGAME_THUMBNAILKEY)
		return engine::JsonText(ThumbnailOf(streak));
	// A guest has no streak under way, so the finished one stands as the high score.
	if(key == BackendKey::RANKGAME_RECORDKEY)
		return engine::JsonText({{"CurrentData", EmptyStreak()}, {"HighScoreData", streak}});
	// This also covers keys that a guest doesn't have at all.
	if(!best)
		return std::nullopt;
	return engine::JsonText({{"CampaignData", RunOf(visit, *best)},
	                         {"UserData",
	                          {{"DisplayName", guest.name},
	                           {"UserDate", guest.climbs},
	                           {"AccountDate", guest.climbs * 2},
	                           {"Version", CONST::VERSION}}}});
}
