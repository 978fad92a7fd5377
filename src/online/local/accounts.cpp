// Who is who: logins, names, and what an account can read and write about itself.
#include "core/constants.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/characters.h"
#include "online/local/guests.h"
#include "online/local/visit.h"

#include <sodium.h>

#include <algorithm>
#include <array>
#include <deque>
#include <fstream>

using engine::Run;
using engine::Statement;
using Json = Visit::Json;

// --- logins

static std::string NewAccount(Visit &visit)
{
	// Twelve characters out of 36 make about 4.7 * 10^18 ids, so two accounts practically never
	// draw the same one, and none is looked up before the insert.
	std::string id;
	while(id.size() < 12)
		id += "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789"[randombytes_uniform(36)];
	Run(visit.books, "INSERT INTO account (id, created) VALUES (?, ?)", id, visit.now);
	return id;
}

// Whoever comes anew forgets what was asked before; accounts that wanted to be gone are.
static Json SignIn(Visit &visit, std::string account)
{
	// The account has to be set first: the reply to forget, the letters and the answer below all
	// go by it.
	visit.account = std::move(account);
	Run(visit.books, "DELETE FROM account WHERE leaving");
	Run(visit.books, "DELETE FROM reply WHERE account = ?", visit.account);
	visit.SendDueLetters();
	return {{"PlayerId", visit.account}};
}

// Device and game service sign in alike: the key leads to an account through the login table, and
// an unknown key gets a new account and a row, so that the next login finds it.
static Json Login(Visit &visit, const char *kind, const char *parameter)
{
	const std::string key = visit.Text(parameter);
	std::string account;
	// The statement lives no longer than this if, so it is finished before the inserts below.
	if(Statement row(visit.books, "SELECT account FROM login WHERE kind = ? AND key = ?", kind, key); row.Step())
		account = row.Text(0);
	if(account.empty()) {
		account = NewAccount(visit);
		Run(visit.books, "INSERT INTO login VALUES (?, ?, ?)", kind, key, account);
	}
	return SignIn(visit, account);
}
static Json LoginWithDevice(Visit &visit) { return Login(visit, "device", "DeviceId"); }
static Json LoginWithGameService(Visit &visit) { return Login(visit, "service", "ServerAuthCode"); }

// sodium_bin2hex writes two digits a byte and a closing zero, which needs room and is then cut
// off: 32 bytes take a buffer of 65 and give 64 characters.
template <std::size_t size> static std::string Hex(const std::array<unsigned char, size> &bytes)
{
	std::string text(2 * size + 1, 0);
	sodium_bin2hex(text.data(), text.size(), bytes.data(), size);
	text.pop_back();
	return text;
}

// The text holds the salt and the limits along with the hash, so verifying needs nothing else
// stored. Each call draws a new salt: the same password gives another text every time, and can't
// be checked by comparing two of them. The call fails when the memory it asks for isn't to be had,
// hence bad_alloc.
static std::string Hashed(const std::string &password)
{
	char hash[crypto_pwhash_STRBYTES];
	if(crypto_pwhash_str(hash, password.data(), password.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
	                     crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
		throw std::bad_alloc();
	return hash;
}

// What signs in again in place of the password, so that nobody has to keep that one.
static std::string HashOfToken(const std::string &token)
{
	// Unlike Hashed, this gives the same result for the same token, which it must, since login
	// rows are looked up by it. A fast hash is enough for 32 random bytes, which nobody can try
	// out the way one tries passwords.
	std::array<unsigned char, crypto_generichash_BYTES> hash;
	crypto_generichash(hash.data(), hash.size(), reinterpret_cast<const unsigned char *>(token.data()), token.size(),
	                   nullptr, 0);
	return Hex(hash);
}

// An account has one token at a time: a new one ends the one before, wherever that is still kept.
// The books get the hash alone, so the token itself can be told just this once, in the answer to
// the login.
static std::string NewToken(Visit &visit, const std::string &account)
{
	std::array<unsigned char, 32> chance;
	randombytes_buf(chance.data(), chance.size());
	const std::string token = Hex(chance);
	Run(visit.books, "DELETE FROM login WHERE kind = 'token' AND account = ?", account);
	Run(visit.books, "INSERT INTO login VALUES ('token', ?, ?)", HashOfToken(token), account);
	return token;
}

// Takes what was sent for a token first and for a password after that. A token stays valid and is
// handed back as it came; a password brings a new one, which replaces the old.
static Json LoginWithPassword(Visit &visit)
{
	const std::string password = visit.Text("Password"); // or the token that came with the last login
	Statement row(visit.books, "SELECT id, password FROM account WHERE user = ? AND NOT leaving",
	              visit.Text("Username"));
	const bool isKnown = row.Step();
	// Reads the id from the row that is still open above, so it may be called for a known user
	// alone.
	const auto signIn = [&](const std::string &token) {
		Json answer = SignIn(visit, row.Text(0));
		answer["Token"] = token;
		return answer;
	};
	// isKnown stands first because there is no row to read otherwise. The token must also belong
	// to the account of the given user name; one of another account falls through to the password
	// check and fails there.
	if(isKnown && Statement(visit.books, "SELECT 1 FROM login WHERE kind = 'token' AND key = ? AND account = ?",
	                        HashOfToken(password), row.Text(0))
	                  .Step())
		return signIn(password);
	// Who guesses ids learns nothing, not even from the time it takes.
	static const std::string nobody = Hashed("nobody");
	// An unknown id is checked against a hash made for the purpose, so that the slow verification
	// runs either way. isKnown is asked again after it, because the password "nobody" does match
	// that hash and would otherwise pass.
	const std::string hash = isKnown ? row.Text(1) : nobody;
	if(crypto_pwhash_str_verify(hash.c_str(), password.data(), password.size()) != 0 || !isKnown)
		throw BackendError{BackendError::RefusedLogin, "unknown id or wrong password"};
	return signIn(NewToken(visit, row.Text(0)));
}

static Json LinkGameService(Visit &visit)
{
	// The account's earlier link goes first, so that it has one service login at most. OR REPLACE
	// then lets the new row push out one it would clash with instead of failing.
	Run(visit.books, "DELETE FROM login WHERE kind = 'service' AND account = ?", visit.account);
	Run(visit.books, "INSERT OR REPLACE INTO login VALUES ('service', ?, ?)", visit.Text("ServerAuthCode"),
	    visit.account);
	return Json::object();
}

// Where nothing is linked, nothing is deleted, and that counts as success too.
static Json Unlink(Visit &visit, const char *kind)
{
	Run(visit.books, "DELETE FROM login WHERE kind = ? AND account = ?", kind, visit.account);
	return Json::object();
}
static Json UnlinkGameService(Visit &visit) { return Unlink(visit, "service"); }
static Json UnlinkDevice(Visit &visit) { return Unlink(visit, "device"); }

// --- names

static bool IsLetter(char character) { return std::isalpha(static_cast<unsigned char>(character)); }
// The cast, here and in IsLetter, is needed because bytes above 127 may be negative as char, and
// the functions of the C library aren't defined for those.
static bool IsDigit(char character) { return std::isdigit(static_cast<unsigned char>(character)); }
static bool IsPlain(const std::string &text, std::size_t least, std::size_t most)
{
	return text.size() >= least && text.size() <= most &&
	       std::ranges::all_of(text, [](char each) { return IsLetter(each) || IsDigit(each); });
}

static Json AddUsernamePassword(Visit &visit)
{
	const std::string user = visit.Text("Username"), password = visit.Text("Password");
	if(!IsPlain(user, 3, 16))
		throw BackendError{BackendError::InvalidId, "an id has 3 to 16 letters and digits"};
	if(password.size() < 8 || password.size() > 20 || std::ranges::none_of(password, IsLetter) ||
	   std::ranges::none_of(password, IsDigit))
		throw BackendError{BackendError::InvalidPassword, "a password has 8 to 20 characters, letters and digits"};
	// Refuses in two cases with the same code: somebody has this user name, or the account already
	// has one of its own. So a name and password can be added once and not changed here. The
	// numbered parameters tie each value to its place in the condition.
	if(Statement(visit.books, "SELECT 1 FROM account WHERE user = ?1 OR (id = ?2 AND user IS NOT NULL)", user,
	             visit.account)
	       .Step())
		throw BackendError{BackendError::IdNotAvailable, "the id is taken"};
	Run(visit.books, "UPDATE account SET user = ?, password = ? WHERE id = ?", user, Hashed(password), visit.account);
	return Json::object();
}

static Json UpdateDisplayName(Visit &visit)
{
	const std::string name = visit.Text("DisplayName");
	// Length is counted in characters, not bytes: "가나다" takes 9 bytes in UTF-8 but counts as 3 and
	// is just long enough.
	const std::u32string characters = engine::ToCharacters(name);
	// Whole Hangul syllables are letters here, single jamo aren't. The test for < 128 has to come
	// before the cast to char, which would cut a larger character down to some other one.
	const bool isPlain = std::ranges::all_of(characters, [](char32_t each) {
		return (each >= U'가' && each <= U'힣') || (each < 128 && (IsLetter(char(each)) || IsDigit(char(each))));
	});
	if(!isPlain || characters.size() < 3 || characters.size() > 15)
		throw BackendError{BackendError::NotWritable, "a name has 3 to 15 letters and digits"};
	// Names of the offer's guests are taken as well, though they have no need of a row in account.
	// The query leaves out the own account, so setting the present name again succeeds.
	const bool isGuest = std::ranges::find(visit.offer.guests, name, &Offer::Guest::name) != visit.offer.guests.end();
	if(isGuest ||
	   Statement(visit.books, "SELECT 1 FROM account WHERE name = ? AND id <> ?", name, visit.account).Step())
		throw BackendError{BackendError::NameNotAvailable, "the name is taken"};
	Run(visit.books, "UPDATE account SET name = ? WHERE id = ?", name, visit.account);
	return {{"DisplayName", name}};
}

static Json GetAccountInfo(Visit &visit)
{
	Statement row(visit.books, "SELECT name, user, created FROM account WHERE id = ?", visit.account);
	row.Step();
	// A link is nothing but a row in login, so these two change as soon as one of the link or
	// unlink operations has run.
	const auto isLinked = [&visit](const char *kind) {
		return Statement(visit.books, "SELECT 1 FROM login WHERE kind = ? AND account = ?", kind, visit.account).Step();
	};
	return {{"AccountInfo",
	         {{"Id", visit.account},
	          {"TitleId", visit.account},
	          {"DisplayName", row.Text(0)},
	          {"UserName", row.Text(1)},
	          {"Created", row.Int64(2)},
	          {"HasDevice", isLinked("device")},
	          {"HasGameService", isLinked("service")}}}};
}

// --- user data and statistics

static Json GetUserData(Visit &visit)
{
	Json data = Json::object();
	// Without a PlayerId the question is about the own account. Keys for which no value is found
	// are left out of the answer rather than told as empty.
	const std::string player = JsonObjectExtension::GetString(visit.parameters, "PlayerId").value_or(visit.account);
	for(const std::string key : visit.parameters.at("Keys")) {
		if(const std::optional<std::string> value = GuestData(visit, player, key))
			data[key] = *value;
		// Comes after the guest's value, so a row in the books wins if there are both.
		Statement row(visit.books, "SELECT value FROM user_data WHERE account = ? AND key = ?", player, key);
		// The own EventData is worked out at the moment of asking, provided that a row exists; for
		// another player the stored text is told as it is.
		if(row.Step())
			data[key] = key == "EventData" && player == visit.account ? engine::JsonText(visit.GivenByEvents())
			                                                          : row.Text(0);
	}
	return {{"Data", data}};
}

static Json UpdateUserData(Visit &visit)
{
	for(const auto &[key, value] : visit.Object("Data").items()) {
		// The value has to be a string, and any other type throws here. The ban list is then
		// parsed and printed anew, so what gets stored is a JSON object; text that isn't one is
		// refused like an unknown key.
		const std::string text = value;
		if(key == "C_CampaignData")
			RunPage::Keep(visit, text);
		else if(const Json bans = engine::TryParseJson(text); key == "C_ArtifactBan" && bans.is_object())
			visit.SetUserData(key, engine::JsonText(bans));
		else
			throw BackendError{BackendError::NotWritable, key + " can't be written"};
	}
	return Json::object();
}

static Json DeleteUserData(Visit &visit)
{
	const std::string key = visit.Text("Key");
	// A run isn't simply struck from user_data: RunPage has to end it, just as RunPage::Keep is
	// what takes its data in UpdateUserData.
	if(key == "C_CampaignData")
		RunPage::End(visit);
	else if(key == "C_ArtifactBan")
		visit.DeleteUserData(key);
	else
		throw Refusal{Refusal::NotUnderstood};
	return Json::object();
}

// The player's name also stands in the copies of the books, which are made anew, and in what was damaged.
static void ForgetReportsAndCopies(const Visit &visit)
{
	if(visit.folder.empty())
		return;
	// The files are gathered first and removed afterwards, since it is unspecified whether a
	// directory iterator notices changes made while it is under way. The dot at the end of
	// "backend.db." matters: it matches a copy such as "backend.db.1" but not "backend.db", the
	// books in use.
	std::vector<std::filesystem::path> files;
	for(const auto &each : std::filesystem::directory_iterator(visit.folder))
		if(const std::string name = each.path().filename();
		   name.starts_with("reports.jsonl") || name.starts_with("backend.db.") || name.find(".damaged") != name.npos)
			files.push_back(each.path());
	for(const std::filesystem::path &file : files)
		std::filesystem::remove(file);
}

static Json GetPlayerStatistics(Visit &visit)
{
	Json statistics = Json::array();
	// A statistic without a value is left out, so the caller can tell "never set" from 0.
	for(const std::string name : visit.parameters.at("StatisticNames"))
		if(const std::optional<int> value = visit.Statistic(name))
			statistics.push_back({{"StatisticName", name}, {"Value", *value}});
	return {{"Statistics", statistics}};
}

static Json UpdatePlayerStatistics(Visit &visit)
{
	// Three names may be written, and 1 is the sole value for them. Other statistics can't be set
	// by asking for it.
	for(const Json &each : visit.parameters.at("Statistics")) {
		const std::string name = each.at("StatisticName");
		if((name != "TutorialClear" && name != "T_CreditSubmited" && name != "IWANTDELETEMYACCOUNT") ||
		   each.at("Value") != 1)
			throw BackendError{BackendError::NotWritable, name + " can't be written"};
		visit.SetStatistic(name, 1);
		if(name != "IWANTDELETEMYACCOUNT")
			continue;
		// All that belongs to it goes with it. The empty page that takes its place answers until the next login.
		Run(visit.books, "DELETE FROM account WHERE id = ?", visit.account);
		// The new row has the same id but neither name nor user. Its leaving mark keeps
		// LoginWithPassword from finding it, and SignIn deletes it at the next login, whoever's
		// that is.
		Run(visit.books, "INSERT INTO account (id, created, leaving) VALUES (?, ?, 1)", visit.account, visit.now);
		ForgetReportsAndCopies(visit);
		visit.leavesNoTrace = true;
	}
	return Json::object();
}

// --- what everybody is told

static std::string TextOf(const Json &key)
{
	return Global_DataSheetLoader::Instance().GetTextByKey(key.get<std::string>());
}

static Json GetTitleData(Visit &visit)
{
	// A copy, so that what is filled in below lasts for this one answer and the offer stays as it
	// was loaded.
	Json title = visit.offer.title;
	const auto fill = [](Json &version) {
		if(version == "")
			version = CONST::VERSION;
	};
	fill(title["Version"]);
	for(Json &event : title["Events"]["Events"]) {
		// Decided anew each time the data is asked for, so an event can begin or end without a
		// change to the offer.
		event["EventOn"] = visit.IsRunning(event);
		for(Json &version : event["Version"])
			fill(version);
	}
	for(Json &ban : title["GlobalBan"]["Ban"])
		fill(ban["Version"]);
	// The offer holds keys of the text tables here; the client gets the texts themselves.
	for(Json &notice : title["Notice"]["Notices"])
		for(const char *text : {"Summary", "Title", "Content"})
			notice[text] = TextOf(notice[text]);
	// The client expects a text for each key, so objects and lists are printed as JSON. This must
	// come last: the steps above reach into them as objects.
	for(Json &value : title)
		if(!value.is_string())
			value = engine::JsonText(value);
	return {{"Data", title}};
}

static Json GetCatalogData(Visit &visit)
{
	Json versions;
	for(const auto &[name, catalog] : visit.offer.catalogs.items())
		versions[name] = catalog.at("version");
	return {{"catalogVersion", versions}};
}

static Json GetCatalogItems(Visit &visit)
{
	std::string name;
	const Json *catalog = visit.offer.FindCatalog(visit.Text("CatalogVersion"), &name);
	if(!catalog)
		throw BackendError{BackendError::NotForSale, "no such catalog"};
	Json items = Json::array();
	for(const Json &item : catalog->at("items")) {
		const std::string id = item.at("id");
		// Missing tags or prices become an empty list or object, because CatalogItem insists on
		// finding both. An empty price makes CatalogItem::Price null, which means not sold.
		Json told = {{"ItemId", id},
		             {"CatalogVersion", name},
		             {"Tags", item.value("tags", Json::array())},
		             {"VirtualCurrencyPrices", item.value("price", Json::object())}};
		// Whoever has bought a pet may take it along from then on; the game reads that out of what the offer holds.
		if(item.contains("gives") && (!id.starts_with("SHOP_PET_") || visit.Holds(id))) {
			// One list in the offer is parted in two: keys that ReadAmount understands as an
			// amount of currency go by their code, the rest are items.
			Json things = Json::array(), amounts = Json::object();
			for(const std::string key : item.at("gives")) {
				std::string code;
				int amount = 0;
				if(ReadAmount(key, code, amount))
					amounts[code] = amount;
				else
					things.push_back(key);
			}
			told["Bundle"] = {{"BundledItems", things}, {"BundledVirtualCurrencies", amounts}};
		} else if(item.contains("gives")) {
			// A pet not yet bought tells its content under another name, so that
			// CatalogItem::bundle stays empty. After the purchase Holds is true and the same
			// content comes as "Bundle".
			told["Brings"] = item.at("gives");
		}
		// The same "repeat" makes PurchaseItem skip its look at what the account already holds.
		if(item.value("repeat", false))
			told["Consumable"] = {{"UsagePeriod", 5}};
		items.push_back(std::move(told));
	}
	return {{"Catalog", items}};
}

// --- the inventory and purchases

static Json GetUserInventory(Visit &visit)
{
	Json items = Json::array(), balances;
	Statement rows(visit.books, "SELECT rowid, item, uses FROM item WHERE account = ? ORDER BY rowid", visit.account);
	while(rows.Step()) {
		// The rowid serves as the id of the single piece, so two of the same item can be told
		// apart.
		Json &item = items.emplace_back(Json{{"ItemInstanceId", rows.Text(0)}, {"ItemId", rows.Text(1)}});
		// Items without a count of uses get no RemainingUses at all, instead of a 0 that would
		// read as used up.
		if(rows.HoldsInt(2))
			item["RemainingUses"] = rows.Int(2);
	}
	// The codes that BackendKey knows, without Undefined. Each gets an entry, so the client
	// needn't deal with a missing one.
	for(const char *code : {"CR", "AC", "MK", "ET", "DC"})
		balances[code] = visit.Balance(code);
	return {{"Inventory", items}, {"VirtualCurrency", balances}};
}

static Json PurchaseItem(Visit &visit)
{
	const Json *catalog = visit.offer.FindCatalog(visit.Text("CatalogVersion"));
	const Json *item = catalog ? Offer::FindItem(*catalog, visit.Text("ItemId")) : nullptr;
	const std::string code = visit.Text("VirtualCurrency");
	const int price = visit.Number("Price");
	if(!item || !item->contains("gives") || item->value("price", Json::object()).value(code, -1) != price)
		throw BackendError{BackendError::NotForSale, "not for sale at this price"};
	const std::string id = item->at("id");
	const bool isRepeated = item->value("repeat", false);
	// Buying a second time what can be had once succeeds without taking or giving anything, so a
	// repeated request costs the player nothing.
	if(!isRepeated && visit.Holds(id))
		return Json::object();
	// Paying comes before giving: whoever hasn't enough leaves here with nothing handed out.
	if(!visit.Spend(code, price))
		throw BackendError{BackendError::NotEnough, "not enough " + code};
	visit.GiveAll(item->at("gives").get<std::vector<std::string>>());
	// The shop item itself is put down as held next to what it gave. Holds finds it by this, both
	// in the check above and in GetCatalogItems for pets.
	if(!isRepeated)
		visit.Give(id);
	return Json::object();
}

// --- what is only noted

// The latest reports of a player stay on this device, for whoever is asked to look at them.
static Json WritePlayerEvent(Visit &visit)
{
	const std::string name = visit.Text("EventName");
	// Other events are answered with success and dropped, so the client needn't know which ones
	// are kept.
	if(visit.folder.empty() || (name != "player_log_uploaded" && name != "error_log_uploaded"))
		return Json::object();
	const std::filesystem::path path = visit.folder / "reports.jsonl", fresh = visit.folder / "reports.jsonl.new";
	std::deque<std::string> reports;
	std::ifstream before(path);
	// If there is no file yet, the stream fails at the first read and the list begins empty.
	for(std::string line; std::getline(before, line);)
		reports.push_back(line);
	// Printed without indentation, a report takes exactly one line, as line breaks inside texts
	// are escaped; reading back by lines depends on that. Bytes that aren't valid UTF-8 are
	// replaced, where dump would throw by default.
	reports.push_back(Json{{"Time", visit.now}, {"EventName", name}, {"Body", visit.Object("Body")}}.dump(
	    -1, ' ', false, Json::error_handler_t::replace));
	// With 50 reports in the file the new one makes 51, and the oldest, at the front, goes.
	while(reports.size() > 50)
		reports.pop_front();
	std::ofstream after(fresh, std::ios::trunc);
	for(const std::string &report : reports)
		after << report << '\n';
	// Closing writes out what is still buffered, so the stream has to be asked after it. If
	// anything failed, the rename doesn't happen and the old file stays whole.
	if(after.close(); after)
		std::filesystem::rename(fresh, path);
	return Json::object();
}

static Json CheckChickenArchive(Visit &visit)
{
	RunPage::UndoEmptyEntry(visit);
	// SignIn sends these too; here they also reach a player who has stayed signed in since they
	// fell due.
	visit.SendDueLetters();
	return Json::object();
}

static Json CheckCreditRequestNeeded(Visit &) { return {{"result", false}}; }

// The handlers are static to this file, so this table is what makes them reachable, each by the
// name a request carries. WritePlayerEvent has no kind beside it although it writes: that is a
// file of its own and not the books.
static const Operations added{{"LoginWithDevice", LoginWithDevice, Operation::Login},
                              {"LoginWithGameService", LoginWithGameService, Operation::Login},
                              {"LoginWithPassword", LoginWithPassword, Operation::Login},
                              {"LinkGameService", LinkGameService, Operation::Changes},
                              {"UnlinkGameService", UnlinkGameService, Operation::Changes},
                              {"UnlinkDevice", UnlinkDevice, Operation::Changes},
                              {"AddUsernamePassword", AddUsernamePassword, Operation::Changes},
                              {"UpdateDisplayName", UpdateDisplayName, Operation::Changes},
                              {"GetAccountInfo", GetAccountInfo},
                              {"GetUserData", GetUserData},
                              {"UpdateUserData", UpdateUserData, Operation::Changes},
                              {"deleteUserData", DeleteUserData, Operation::Changes},
                              {"GetPlayerStatistics", GetPlayerStatistics},
                              {"UpdatePlayerStatistics", UpdatePlayerStatistics, Operation::Changes},
                              {"GetTitleData", GetTitleData, Operation::Open},
                              {"getCatalogData", GetCatalogData, Operation::Open},
                              {"GetCatalogItems", GetCatalogItems, Operation::Open},
                              {"GetUserInventory", GetUserInventory},
                              {"PurchaseItem", PurchaseItem, Operation::Changes},
                              {"WritePlayerEvent", WritePlayerEvent},
                              {"checkChickenArchive", CheckChickenArchive, Operation::Changes},
                              {"checkCreditRequestNeeded", CheckCreditRequestNeeded}};
