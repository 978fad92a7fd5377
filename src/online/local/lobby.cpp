// What the inn has for its guests: presents, letters, draws, exchange, and what they wear.
#include "account/profile.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "online/local/visit.h"

#include <algorithm>

using engine::Run;
using engine::Statement;
using Json = Visit::Json;
using Keys = std::vector<std::string>;

// Takes every currency of the price, each amount times over: {"ET": 2} with times 5 spends 10. The
// first one that isn't covered throws, and since the transaction around the call is then never
// committed, nothing of a price paid by half is kept.
static void Pay(Visit &visit, const Json &price, int times = 1)
{
	for(const auto &[code, amount] : price.items())
		if(!visit.Spend(code, amount.get<int>() * times))
			throw Refusal{Refusal::NotEnough};
}

// One of several, by their weights.
template <class Weight> static std::size_t DrawByWeight(Visit &visit, std::size_t count, Weight weightOf)
{
	// The weights needn't add up to any fixed number, for the draw is made over their sum.
	int sum = 0;
	for(std::size_t i = 0; i < count; ++i)
		sum += weightOf(i);
	int drawn = visit.Draw(sum);
	std::size_t which = 0;
	// Walks along the weights until the drawn number is used up. With weights 5, 3, 2 and 6 drawn,
	// 6 - 5 leaves 1, 1 - 3 falls below zero, and the second one is taken. There is no check for
	// the end of the list: what is drawn has to be less than the sum.
	while((drawn -= weightOf(which)) >= 0)
		++which;
	return which;
}

// --- presents

static Json TryAttendance(Visit &visit)
{
	const std::optional<int> count = visit.CountDay("attendance");
	if(!count)
		return {{"userDate", -1}};
	const Json &catalog = visit.offer.catalogs.at("Attendance"), &days = catalog.at("items");
	// The count is taken to start at 1, hence the minus one. After the last entry the list begins
	// again: with 28 entries, day 29 gives the first.
	visit.GiveAll(days.at((*count - 1) % days.size()).at("gives").get<Keys>());
	visit.SetStatistic("S_" + catalog.at("version").get<std::string>() + "_Date", *count);
	return {{"userDate", *count}};
}

static Json CallEventAction(Visit &visit)
{
	// The game gets these as plain numbers, 0 to 2, so their order must not change.
	enum Result { Given, HadTodays, NothingLeft };
	// The event is named by the operation itself. Only the first underscore separates, so the name
	// of an event may contain more of them.
	const std::string event = visit.operation.substr(visit.operation.find('_') + 1);
	const Json &events = visit.offer.title.at("Events").at("Events");
	const auto found = std::ranges::find_if(
	    events, [&](const Json &each) { return each.at("Name") == event && visit.IsRunning(each); });
	if(found == events.end())
		return {{"result", NothingLeft}};
	// How many days of this event were already given, kept in the player's own data. An event that
	// isn't in there yet counts as 0.
	Json data = visit.GivenByEvents();
	const int had = data.contains(event) ? JsonObjectExtension::GetInt(data[event], "Date") : 0;
	if(had >= JsonObjectExtension::GetInt(*found, "MaxAttendance"))
		return {{"result", NothingLeft}};
	// Asked after everything else that could end the call. Those ends return a result instead of
	// throwing, so whatever was counted before them would be committed.
	if(!visit.CountDay(event))
		return {{"result", HadTodays}};
	// The days had so far are the index of today's key: none had gives the first. With 7 keys and
	// 7 days had, it starts over with the first.
	if(const auto gives = found->find("Gives"); gives != found->end()) // a key for each day
		visit.Give(gives->at(had % gives->size()));
	const std::chrono::year_month_day today(visit.Today());
	// Month, day and year without leading zeros, as in 3-7-2025.
	data[event] = {{"Date", had + 1},
	               {"LastDate", std::to_string(unsigned(today.month())) + '-' + std::to_string(unsigned(today.day())) +
	                                '-' + std::to_string(int(today.year()))}};
	visit.SetUserData("EventData", engine::JsonText(data));
	return {{"result", Given}};
}

static Json GetCouponReward(Visit &visit)
{
	// Sent as numbers as well: 0, 1 and 2.
	enum Result { Given, NoSuchWord, Used };
	std::string word;
	// Spaces are dropped wherever they stand, and the rest is put in capitals: "ab cd" becomes
	// "ABCD". The comparison below is exact, so a word in the table is only found if it is written
	// that way. The cast is needed because isspace is undefined for negative characters.
	for(const char letter : visit.Text("Coupon"))
		if(!std::isspace(static_cast<unsigned char>(letter)))
			word += letter;
	word = ToUpper(word);
	for(const Offer::Coupon &coupon : visit.offer.coupons)
		if(std::ranges::find(coupon.words, word) != coupon.words.end()) {
			// Remembered by coupon and not by word, so that all words of one coupon together can
			// be used once.
			if(!visit.Once("COUPON_" + coupon.coupon))
				return {{"couponCode", Used}};
			visit.GiveAll(coupon.gives);
			return {{"couponCode", Given}};
		}
	return {{"couponCode", NoSuchWord}};
}

static Json GetAchievementReward(Visit &visit)
{
	const std::string key = visit.Text("Key");
	// The row is looked up by the number in the key alone. That is why the whole key is compared
	// below: another key with the same number would find this row too.
	const AchievementTableData *row =
	    Global_DataSheetLoader::Instance().GetAchievementTableData(Key::ExtractIndex(key));
	Json record = visit.UserObject("Achievement");
	// This adds an empty entry when there is none, but the record is only saved once all
	// conditions are met. "Received" is only read after "Achieved" was found true, which takes an
	// object.
	Json &one = record["AchievementList"][key];
	if(!row || row->key != key || !row->isonoff || row->reward == "NULL" ||
	   !JsonObjectExtension::GetBool(one.is_object() ? one : Json::object(), "Achieved") ||
	   JsonObjectExtension::GetBool(one, "Received"))
		throw Refusal{Refusal::NothingThere};
	// The mark and the reward are committed together, so a later request for the same key meets
	// the mark and is refused.
	one["Received"] = true;
	visit.SetUserData("Achievement", engine::JsonText(record));
	visit.Give(row->reward);
	return Json::object();
}

// --- letters

static Json GetMailData(Visit &visit)
{
	Json mails = Json::array();
	// A letter has no number the game could name it by, only its place in this list. TakeLetter
	// counts in the same order, and the two must stay alike, or the wrong letter is taken.
	Statement rows(visit.books, "SELECT letter, title, content, gives FROM letter WHERE account = ? ORDER BY id",
	               visit.account);
	while(rows.Step()) {
		const std::string key = rows.Text(0);
		const auto text = [&key](const char *part) {
			return Global_DataSheetLoader::Instance().GetTextByKey("LETTER_" + key + part);
		};
		// A letter without a key carries its own words, and its title serves as the summary. One
		// with a key finds its texts in the tables, under names like LETTER_key_TITLE.
		Json mail = {{"Summary", rows.Text(1)}, {"Title", rows.Text(1)}, {"Content", rows.Text(2)}};
		if(!key.empty())
			mail = {{"Summary", text("_SUMMARY")}, {"Title", text("_TITLE")}, {"Content", text("_CONTENT")}};
		if(const Json gives = engine::ParseJson(rows.Text(3)); !gives.empty())
			mail["Rewards"] = gives;
		mails.push_back(std::move(mail));
	}
	return {{"mailData", {{"Mails", mails}}}};
}

// Takes the letter at this place out of the box, and tells what it held.
static Keys TakeLetter(Visit &visit, bool withRewards)
{
	// A negative place is raised to 0 only for the query. The next condition refuses it before a
	// row is read, otherwise -1 would take the first letter.
	Statement row(visit.books, "SELECT id, gives FROM letter WHERE account = ? ORDER BY id LIMIT 1 OFFSET ?",
	              visit.account, std::max(visit.Number("Index"), 0));
	if(visit.Number("Index") < 0 || !row.Step())
		throw Refusal{Refusal::NothingThere};
	const Keys gives = engine::ParseJson(row.Text(1));
	// A letter with presents can only be taken by way of its rewards, and one without only by
	// removing it. So nobody throws presents away unseen.
	if(gives.empty() == withRewards)
		throw Refusal{Refusal::NothingThere};
	Run(visit.books, "DELETE FROM letter WHERE id = ?", row.Int64(0));
	return gives;
}

static Json GetMailRewards(Visit &visit)
{
	const Keys gives = TakeLetter(visit, true);
	visit.GiveAll(gives);
	return {{"results", gives}};
}

static Json RemoveMail(Visit &visit)
{
	TakeLetter(visit, false);
	return Json::object();
}

static Json SendMail(Visit &visit)
{
	// The empty key makes GetMailData show title and content just as they are given here. If
	// "Rewards" is missing or is no list of strings, the exception becomes a NotUnderstood.
	visit.SendLetter("", visit.Text("Title"), visit.Text("Content"), visit.parameters.at("Rewards").get<Keys>());
	return Json::object();
}

// --- draws

static Json TryStuffGacha(Visit &visit)
{
	const int count = visit.Number("Count");
	if(count != 1 && count != 5)
		throw Refusal{Refusal::NotUnderstood};
	const std::string code = JsonObjectExtension::GetBool(visit.parameters, "TicketUsed") ? "ET" : "AC";
	// Paid for all draws at once and before the first of them, so that whoever can't pay is
	// refused before any dice are thrown.
	Pay(visit, {{code, visit.offer.draws.at("itemPrice").at(code)}}, count);
	const Json &rows = visit.offer.draws.at("items");
	Keys drawn;
	while(drawn.size() < static_cast<std::size_t>(count)) {
		// Every round draws from all rows again, so the same thing can come more than once. A row
		// either gives a fixed key or names a catalog, out of which one item is then drawn with
		// equal chances.
		const Json &row =
		    rows[DrawByWeight(visit, rows.size(), [&rows](std::size_t i) { return rows[i].at("weight").get<int>(); })];
		if(row.contains("gives"))
			drawn.push_back(row.at("gives"));
		else {
			Keys items; // without those that were drawn in earlier versions, and are only of use to who has them
			for(const Json &item : visit.offer.catalogs.at(row.at("catalog").get<std::string>()).at("items"))
				if(item.value("drawn", true))
					items.push_back(item.at("id"));
			drawn.push_back(items[static_cast<std::size_t>(visit.Draw(static_cast<int>(items.size())))]);
		}
	}
	visit.GiveAll(drawn);
	return {{"result", drawn}};
}

// Bonuses come several times. Whatever number stands there, it neither keeps anybody out nor makes them rich.
constexpr int mostOfEach = 10;

// Lists each key as often as it was unlocked: a number of 3 gives it three times, 50 gives it ten
// times and -1 not at all. The callers rely on these repetitions.
static Keys Unlocked(const Visit &visit)
{
	Keys keys;
	Statement rows(visit.books, "SELECT key, number FROM unlocked WHERE account = ? ORDER BY rowid", visit.account);
	while(rows.Step())
		keys.insert(keys.end(), std::clamp(rows.Int(1), 0, mostOfEach), rows.Text(0));
	return keys;
}

template <class List> static auto Find(List &keys, const std::string &key)
{
	return std::find(keys.begin(), keys.end(), Json(key));
}

// Some can be unlocked several times.
static Json StillLocked(const Visit &visit)
{
	// Works on a copy, from which every unlocking crosses out one entry of that key. What is
	// listed three times and was unlocked twice can still be had once.
	Json locked = visit.offer.draws.at("unlocks");
	for(const std::string &key : Unlocked(visit))
		for(Json &keys : locked)
			if(const auto found = Find(keys, key); found != keys.end())
				keys.erase(found);
	return locked;
}

static std::string WaitingOffer(const Visit &visit)
{
	Statement row(visit.books, "SELECT keys FROM offer WHERE account = ?", visit.account);
	return row.Step() ? row.Text(0) : "";
}

static Json TryUnlockGacha(Visit &visit)
{
	// An offer that was paid for but not chosen from comes back unchanged and costs nothing more.
	std::string cards = WaitingOffer(visit);
	if(!cards.empty())
		return {{"data", cards}};
	Json locked = StillLocked(visit);
	const Json &weights = visit.offer.draws.at("unlockKinds");
	for(int card = 0; card < visit.offer.draws.at("unlockCards").get<int>(); ++card) {
		// Gathered anew for each card, as the card before may have taken the last key of a kind.
		// The weights then count among the kinds that are left.
		Keys kinds;
		for(const auto &[kind, keys] : locked.items())
			if(!keys.empty())
				kinds.push_back(kind);
		if(kinds.empty())
			break;
		Json &keys = locked[kinds[DrawByWeight(visit, kinds.size(),
		                                       [&](std::size_t i) { return weights.at(kinds[i]).get<int>(); })]];
		// A key that is still listed three times has three times the chance of one that is listed
		// once.
		const std::string key = keys[visit.Draw(static_cast<int>(keys.size()))];
		cards += (cards.empty() ? "" : ",") + key;
		// All entries of the key go, not just one, so that this kind can't show the same card
		// twice in one offer. Only the copy shrinks, and the others can be drawn another time.
		keys.erase(std::remove(keys.begin(), keys.end(), key), keys.end());
	}
	if(cards.empty())
		throw Refusal{Refusal::NothingThere};
	// Only now is it certain that there is something to choose from. With nothing left to unlock,
	// the refusal above comes before the payment.
	Pay(visit, visit.offer.draws.at("unlockPrice"));
	Run(visit.books, "INSERT INTO offer VALUES (?, ?)", visit.account, cards);
	return {{"data", cards}};
}

static Json GetUnlockGachaBuffer(Visit &visit) { return {{"buffer", WaitingOffer(visit)}}; }

static Json ChooseUnlockGacha(Visit &visit)
{
	const std::string offered = WaitingOffer(visit);
	// The cards are views into offered, which therefore has to live until the end, even after the
	// row is deleted.
	const std::vector<std::string_view> cards = Split(offered, ',');
	const int index = visit.Number("index");
	if(offered.empty() || index < 0 || index >= static_cast<int>(cards.size()))
		throw Refusal{Refusal::NothingThere};
	// A first unlocking is written with 1. Later ones add to it within limits: 3 becomes 4, 10
	// stays 10, and a negative number counts as 0 and becomes 1.
	Run(visit.books,
	    "INSERT INTO unlocked VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET number = min(max(number, 0) + 1, ?)",
	    visit.account, cards[index], mostOfEach);
	// With the offer gone, the next TryUnlockGacha draws new cards and has to be paid.
	Run(visit.books, "DELETE FROM offer WHERE account = ?", visit.account);
	return {{"data", cards[index]}};
}

static Json GetUnlockData(Visit &visit)
{
	const Json &all = visit.offer.draws.at("unlocks");
	Json unlocked;
	for(const auto &[kind, keys] : all.items()) {
		// Set to an empty list first, so that a kind without anything unlocked is sent as a list
		// and not as null.
		Json &some = unlocked[kind] = Json::array();
		for(const std::string &key : Unlocked(visit))
			if(Find(keys, key) != keys.end())
				some.push_back(key);
	}
	return {{"unlockData", unlocked}, {"unlockableData", all}};
}

// What can't be unlocked any more is paid back.
static Json CheckUnlockArchive(Visit &visit)
{
	const Json &all = visit.offer.draws.at("unlocks");
	// A key comes here once for each time it was unlocked, and each time pays the price back:
	// unlocked three times, three prices. The first round already deletes the row, and the further
	// ones find nothing to delete.
	for(const std::string &key : Unlocked(visit)) {
		if(std::any_of(all.begin(), all.end(), [&key](const Json &keys) { return Find(keys, key) != keys.end(); }))
			continue;
		Run(visit.books, "DELETE FROM unlocked WHERE account = ? AND key = ?", visit.account, key);
		for(const auto &[code, amount] : visit.offer.draws.at("unlockPrice").items())
			visit.Earn(code, amount);
	}
	return Json::object();
}

static Json TryProfileGacha(Visit &visit)
{
	static const std::string entry = "SHOP_DONATE_PROFILEGACHA"; // sold once there is nothing left to draw
	Keys missing = visit.offer.draws.at("profile");
	// Only what isn't held yet stays in the draw, so whoever pays gets something new.
	std::erase_if(missing, [&visit](const std::string &key) { return visit.Holds(key); });
	if(missing.empty())
		throw Refusal{Refusal::NothingThere};
	Pay(visit, Offer::FindItem(visit.offer.catalogs.at("Cash_Shop"), entry)->at("price"));
	const std::string reward = missing[visit.Draw(static_cast<int>(missing.size()))];
	visit.Give(reward);
	// The list was made before the reward was given. One entry means that this was the last, and
	// the shop's own entry is now held as well.
	if(missing.size() == 1)
		visit.Give(entry);
	return {{"reward", reward}};
}

static Json ExchangeItem(Visit &visit)
{
	const std::string from = visit.Text("FromID"), to = visit.Text("ToID");
	const int count = visit.Number("Count");
	if(count <= 0 || !visit.offer.IsStartItem(from) || !visit.offer.IsStartItem(to))
		throw Refusal{Refusal::NotUnderstood};
	if(from == to)
		return Json::object();
	// Three of one for one of the other. With 7 uses, 7 / 3 allows 2 and refuses 3. Dividing
	// instead of multiplying the count keeps a huge count from overflowing, and after this check 3
	// * count can't overflow either.
	if(visit.Uses(from) / 3 < count)
		throw Refusal{Refusal::NotHeld};
	visit.Use(from, 3 * count);
	for(int i = 0; i < count; ++i)
		visit.Give(to);
	return Json::object();
}

// --- what the player wears

static Json UpdateSkin(Visit &visit)
{
	const std::string key = visit.Text("skin");
	// The key is taken apart and put together again, and has to come out the same. A skin with the
	// number 99 can be worn without being held.
	const Data_Skin skin(key);
	if(key != skin.Key() || (skin.uniqueNum != 99 && !visit.Holds(key)))
		throw Refusal{Refusal::NotHeld};
	Json worn = visit.UserObject("P_Skin");
	// One skin is kept for each character, so changing one leaves the others as they are.
	worn[Key::GetKey(skin.characterID)] = key;
	visit.SetUserData("P_Skin", engine::JsonText(worn));
	return Json::object();
}

static Json Wear(Visit &visit, const char *parameter, const char *statistic)
{
	const std::string key = visit.Text(parameter);
	// The parameter's name in capitals is also the start of the key: "frameEffect" takes
	// FRAMEEFFECT_ keys. The underscore belongs to the comparison, or "frame" would accept those
	// too. The number 9999 of each kind can be worn without being held.
	const std::string kind = ToUpper(parameter);
	if(!key.starts_with(kind + '_') || (key != kind + "_9999" && !visit.Holds(key)))
		throw Refusal{Refusal::NotHeld};
	visit.SetStatistic(statistic, Key::ExtractIndex(key));
	return Json::object();
}
static Json UpdateIcon(Visit &visit) { return Wear(visit, "icon", "P_Icon"); }
static Json UpdateFrame(Visit &visit) { return Wear(visit, "frame", "P_Frame"); }
static Json UpdateFrameEffect(Visit &visit) { return Wear(visit, "frameEffect", "P_FrameEffect"); }

// What writes to the books has to be listed with Changes. This gives it the transaction, the check
// of the session and the stored answer for a repeated request.
static const Operations added{{"tryAttendanceV3", TryAttendance, Operation::Changes},
                              {"callEventAction_", CallEventAction, Operation::Changes},
                              {"getCouponRewardV2", GetCouponReward, Operation::Changes},
                              {"getAchievementReward", GetAchievementReward, Operation::Changes},
                              {"getMailData", GetMailData},
                              {"getMailRewardsV2", GetMailRewards, Operation::Changes},
                              {"removeMail", RemoveMail, Operation::Changes},
                              {"sendMail", SendMail, Operation::Changes},
                              {"tryStuffGachaV5", TryStuffGacha, Operation::Changes},
                              {"tryUnlockGachaV2", TryUnlockGacha, Operation::Changes},
                              {"getUnlockGachaBuffer", GetUnlockGachaBuffer},
                              {"chooseUnlockGachaV2", ChooseUnlockGacha, Operation::Changes},
                              {"getUnlockDataV2", GetUnlockData},
                              {"checkUnlockArchive", CheckUnlockArchive, Operation::Changes},
                              {"tryProfileGacha", TryProfileGacha, Operation::Changes},
                              {"exchangeItem", ExchangeItem, Operation::Changes},
                              {"updateSkin", UpdateSkin, Operation::Changes},
                              {"updateIcon", UpdateIcon, Operation::Changes},
                              {"updateFrame", UpdateFrame, Operation::Changes},
                              {"updateFrameEffect", UpdateFrameEffect, Operation::Changes}};
