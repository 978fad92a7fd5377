// The books of the local backend outlive whatever becomes of the program.
#include "account/settings.h"
#include "engine/log.h"
#include "engine/storage/database.h"
#include "online/backend_call.h"
#include "rules/signed_in.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <fstream>
#include <random>
#include <thread>

using engine::Json;
namespace fs = std::filesystem;

namespace {

// Every test gets a folder of its own that stays while backends are opened and closed on it.
// Destroying a LocalBackend and making another on the same folder stands for leaving the program
// and starting it again.
struct Books : Campaign {
	// In memory where there is such a place: what is tried here is the end of a program, not that of a disk.
	Books() : folder((fs::exists("/dev/shm") ? fs::path("/dev/shm") : fs::temp_directory_path()) / "sevenfloors.XXXXXX")
	{
		// mkdtemp writes the chosen letters over the six X, so it needs a string that may be
		// changed.
		std::string name = folder;
		folder = mkdtemp(name.data());
	}
	~Books() override
	{
		engine::Stage::Clear();
		fs::remove_all(folder);
	}

	// Makes a call and waits for its answer. A failure gives a null value, which is what the tests
	// mean when they compare with Json().
	static Json Send(const std::string &operation, const Json &parameters = Json::object())
	{
		std::optional<Json> answer;
		BackendCall{operation, parameters, false}.Send(
		    [&answer](const Json *result, const BackendError *) { answer = result ? *result : Json(); });
		// The callback writes to a local variable, so this must not return before it has run. The
		// stage has to be advanced meanwhile for the answer to come in.
		while(!answer)
			engine::Stage::Advance(1), std::this_thread::yield();
		return *answer;
	}

	// Everything that was ever sent is in a letter, in the purse, or has been changed into crystals: ten for a hundred.
	static int Worth()
	{
		// A letter, a hundred AC and ten CR each count as one, so neither claiming nor buying
		// changes the sum. One letter, 300 AC and 20 CR make 1 + 3 + 2 = 6.
		const Json balances = Send("GetUserInventory")["VirtualCurrency"],
		           mails = Send("getMailData")["mailData"]["Mails"];
		const auto isGift = [](const Json &mail) { return mail["Title"] == "Gift"; };
		return static_cast<int>(std::count_if(mails.begin(), mails.end(), isGift)) + balances["AC"].get<int>() / 100 +
		       balances["CR"].get<int>() / 10;
	}

	fs::path folder;
};

// What the child that is killed tells its parent.
struct Told {
	// Written by the child and read by its parent, and by the next child after it.
	int operations, gifts;
	bool isSending, isWrong;
};

}

TEST_F(Books, LoseNoCoinWhenTheProgramIsKilled)
{
	// An anonymous shared mapping is the same memory on both sides of a fork, and keeps what the
	// child wrote when the child is killed.
	void *const shared = mmap(nullptr, sizeof(Told), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
	ASSERT_NE(shared, MAP_FAILED);
	volatile Told &told = *new(shared) Told{};
	// The fixed seed gives the same delays in every run.
	std::mt19937 chance(7);
	{
		const LocalBackend first(folder); // each life begins faster with what this one has read
	}

	const pid_t parent = getpid();
	const auto live = [&] {
		LocalBackend backend(folder);
		Send("LoginWithDevice", {{"DeviceId", "the same"}});
		// What was under way has happened or not; everything else is as it was.
		const int worth = Worth();
		// The death may have come before or after a letter was written, so one more is allowed,
		// but only if one was being sent. With 12 gifts noted, 12 or 13 will do in that case. 11
		// and 14 are wrong.
		told.isWrong = worth != told.gifts && !(told.isSending && worth == told.gifts + 1);
		told.gifts = worth;
		told.isSending = false;
		while(!told.isWrong && getppid() == parent) { // it doesn't outlive the test
			// As 7 and 3 have no common divisor, the lost answers fall on all three kinds of
			// operation in turn: 0, 7 and 14 leave 0, 1 and 2.
			if(told.operations % 7 == 0)
				backend.faults.Plan({BackendFault::LoseAnswer});
			switch(told.operations % 3) {
			case 0:
				told.isSending = true;
				Send("sendMail", {{"Title", "Gift"}, {"Content", ""}, {"Rewards", {"AC_100"}}});
				// The gift is counted before isSending is taken back. The other way round, a kill
				// between the two lines would leave a letter that nobody had announced.
				told.gifts = told.gifts + 1;
				told.isSending = false;
				break;
			case 1:
				// Index 1 spares the letter that a new account already has. That one isn't a gift,
				// and its hundred crystals would count as ten. A refused claim is in order when no
				// other letter is left.
				if(Send("getMailRewardsV2", {{"Index", 1}})["errorCode"] != 0)
					told.isWrong = Send("getMailData")["mailData"]["Mails"].size() > 1;
				break;
			case 2:
				// The answer doesn't matter. Whether the purchase happens or not, 100 AC and 10
				// crystals are worth the same.
				Send("PurchaseItem", {{"CatalogVersion", "Cash_Shop"},
				                      {"ItemId", "SHOP_CRYSTAL_10"},
				                      {"VirtualCurrency", "AC"},
				                      {"Price", 100}});
				break;
			}
			// Counted once the operation is through. The parent waits for the first such step
			// before it thinks of killing.
			told.operations = told.operations + 1;
		}
	};

	int lives = 0;
	for(; lives < 50 && !told.isWrong; ++lives) {
		const int before = told.operations;
		const pid_t child = fork();
		if(child == 0) {
			live();
			// _exit leaves without running destructors. Otherwise the child would remove the
			// folder that its parent still needs.
			_exit(0);
		}
		// Also stops waiting when the child has ended by itself, which happens if it finds
		// something wrong at once.
		while(told.operations == before && waitpid(child, nullptr, WNOHANG) == 0) // it takes its time to begin
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		std::this_thread::sleep_for(std::chrono::microseconds(chance() % 200'000));
		// SIGKILL can't be caught, so no destructor gets to finish anything. The wait after it
		// makes sure that the old process is gone before the next one opens the books.
		kill(child, SIGKILL);
		waitpid(child, nullptr, 0);
	}
	EXPECT_FALSE(told.isWrong) << "in life " << lives << " after " << told.operations << " operations";
	LocalBackend backend(folder);
	Send("LoginWithDevice", {{"DeviceId", "the same"}});
	// The last child may have been killed with a letter under way, so its count can be one behind.
	EXPECT_NEAR(Worth(), told.gifts, 1);
	// Guards against a test that passes because hardly anything was done.
	EXPECT_GT(told.operations, 50);
	munmap(shared, sizeof(Told));
}

// There is a copy of every change.
TEST_F(Books, AreRestoredFromTheirCopy)
{
	const auto login = [] { return Send("LoginWithDevice", {{"DeviceId", "the same"}})["PlayerId"]; };
	Json player;
	{
		LocalBackend backend(folder);
		player = login();
		Send("getMailRewardsV2", {{"Index", 0}});
	}
	{
		LocalBackend backend(folder);
		login();
	}
	const auto damageFile = [this] {
		// The log beside the file has to go as well, as it might still hold pages of the former
		// content.
		std::ofstream(folder / "backend.db", std::ios::trunc) << "This is no database, and hasn't been one for long.";
		fs::remove(folder / "backend.db-wal");
	};
	damageFile();
	LocalBackend backend(folder);
	EXPECT_EQ(login(), player);
	// The crystals come from the letter claimed in the first visit, so the copy must hold that
	// change and not just the account.
	EXPECT_EQ(Send("GetUserInventory")["VirtualCurrency"]["CR"], 100);
	EXPECT_TRUE(fs::exists(folder / "backend.db.damaged"));
}

// Whoever was cut off has most of it in the log beside the file. Without that the file is sound, and far too old.
TEST_F(Books, AreTakenFromTheirCopyWhenTheirLogIsLost)
{
	const auto comeIn = [] { return Send("LoginWithDevice", {{"DeviceId", "the same"}})["PlayerId"]; };
	// Two sound databases that are out of date: one without any content, and one from before the
	// letter was claimed. Neither can be recognised by damage, only by being behind the copy.
	const fs::path file = folder / "backend.db", empty = folder / "empty", older = folder / "older";
	engine::OpenDatabase(empty);
	Json player;
	{
		LocalBackend backend(folder);
		player = comeIn();
	}
	// Taken after the backend is closed and before the next visit, so this file knows the player
	// but not the hundred crystals.
	fs::copy(file, older);
	{
		LocalBackend backend(folder);
		comeIn();
		Send("getMailRewardsV2", {{"Index", 0}});
	}
	for(const fs::path &before : {empty, older}) {
		fs::copy(before, file, fs::copy_options::overwrite_existing);
		LocalBackend backend(folder);
		EXPECT_EQ(comeIn(), player) << before;
		EXPECT_EQ(Send("GetUserInventory")["VirtualCurrency"]["CR"], 100) << before;
	}
}

// Wherever a bit has changed, there is a copy in which it hasn't.
TEST_F(Books, LetTheirPlayerInWhateverBitHasChanged)
{
	const auto comeIn = [] {
		const Json player = Send("LoginWithDevice", {{"DeviceId", "the same"}})["PlayerId"];
		// A login alone doesn't read everything. These pages make sure that the rest of the books
		// can be read too.
		for(const char *page : {"getMailData", "getUnlockDataV2", "GetUserInventory", "getStatisticsV3"})
			EXPECT_NE(Send(page), Json()) << page;
		return player;
	};
	Json player;
	// Two visits, so that there are two copies to fall back on.
	for(int visit = 0; visit < 2; ++visit) {
		LocalBackend backend(folder);
		player = comeIn();
		Send("UpdateDisplayName", {{"DisplayName", "Lanternkeeper"}});
		Send("getMailRewardsV2", {{"Index", 0}});
	}
	const fs::path good = folder / "good";
	fs::create_directory(good);
	for(const char *file : {"backend.db", "backend.db.copy1", "backend.db.copy2"})
		fs::copy(folder / file, good / file);
	std::ifstream in(good / "backend.db");
	const std::string bytes{std::istreambuf_iterator<char>(in), {}};

	std::mt19937 chance(7);
	std::vector<std::size_t> places{18}; // which says whether the file may be written to
	while(places.size() < 60)
		if(const std::size_t place = chance() % bytes.size(); bytes[place] != 0) // most of it is empty
			places.push_back(place);
	// Places chosen by chance would rarely hit what a player is found by. So every spot where the
	// player's id, the device's id or the word account stands gets a changed bit as well.
	for(const std::string &name : {player.get<std::string>(), std::string("the same"), std::string("account")})
		for(std::size_t place = bytes.find(name); place != bytes.npos; place = bytes.find(name, place + 1))
			places.push_back(place + chance() % name.size());
	for(const std::size_t place : places) {
		std::string damaged = bytes;
		// The shift binds tighter than ^, so exactly one bit is turned over. With a shift of 1,
		// the byte 65 becomes 67.
		damaged[place] = static_cast<char>(damaged[place] ^ 1 << chance() % 8);
		const fs::path home = folder / "home";
		// Each try starts from undamaged copies, because the backend may have repaired or replaced
		// files in the last one.
		fs::copy(good, home);
		std::ofstream(home / "backend.db", std::ios::trunc) << damaged;
		SCOPED_TRACE(place);
		{
			LocalBackend backend(home);
			EXPECT_EQ(comeIn(), player);
		}
		fs::remove_all(home);
	}
}

// A value that can't be read any more, or never could, is taken from the copy or lost, and nothing else with it.
TEST_F(Books, LoseNoMoreThanTheValueThatIsDamaged)
{
	const std::string marked = "\xEF\xBB\xBF{\"ARTIFACT_0001\": true}"; // as some editors begin a text
	const auto comeIn = [] { Send("LoginWithDevice", {{"DeviceId", "the same"}}); };
	{
		LocalBackend backend(folder);
		comeIn();
		Send("getMailRewardsV2", {{"Index", 0}});
		Send("updateSkin", {{"skin", "SKIN_0099"}});
		Send("sendMail", {{"Title", "Gift"}, {"Content", ""}, {"Rewards", {"AC_100"}}});
		Send("UpdateUserData", {{"Data", {{"C_ArtifactBan", marked}}}});
	}
	{
		// The values are damaged behind the backend's back, through the database itself. The file
		// stays sound, so no check of the file as a whole would notice.
		const engine::Database books = engine::OpenDatabase(folder / "backend.db");
		// Without its opening brace the text is no JSON any more. The copy still has the whole
		// value, which is expected back below.
		engine::Run(books, "UPDATE user_data SET value = substr(value, 2) WHERE key = 'P_Skin'");
		// This was never whole, so no copy can help. The key has to be missing from the answer,
		// without harm to its neighbours.
		engine::Run(books, "INSERT INTO user_data SELECT id, 'Achievement', '{\"Achievem' FROM account");
		engine::Run(books, "UPDATE letter SET gives = '[\"'");
		engine::Run(books, "INSERT INTO run SELECT id, 'entered', '[\"MK_', 0, 1 FROM account");
	}
	LocalBackend backend(folder);
	comeIn();
	const Json data = Send("GetUserData", {{"Keys", {"P_Skin", "C_ArtifactBan", "Achievement"}}})["Data"];
	EXPECT_EQ(data["P_Skin"], "{\"CHAR_0000\":\"SKIN_0099\"}");
	// The mark at the beginning and the space are gone: the text was read and written anew.
	EXPECT_EQ(data["C_ArtifactBan"], "{\"ARTIFACT_0001\":true}");
	EXPECT_FALSE(data.contains("Achievement"));
	// The first letter was claimed before the damage, so index 0 is the gift, whose rewards have
	// to come from the copy.
	EXPECT_EQ(Send("getMailRewardsV2", {{"Index", 0}})["results"], Json{"AC_100"});
	EXPECT_EQ(Send("tryEnterCampaignV7")["errorCode"], 0);
	EXPECT_EQ(Send("GetUserInventory")["VirtualCurrency"]["CR"], 100);
	// Single values are mended in place. The file as a whole was not put aside.
	EXPECT_FALSE(fs::exists(folder / "backend.db.damaged"));
}

// Numbers that nobody would have written stand in older files, or come from elsewhere.
TEST_F(Books, CanHoldAnyNumber)
{
	const auto comeIn = [] { return Send("LoginWithDevice", {{"DeviceId", "the same"}}); };
	{
		// An update changes nothing in an empty table, so the account first gets letters,
		// attendance, an unlock and a campaign.
		LocalBackend backend(folder);
		comeIn();
		Send("sendMail", {{"Title", "Gift"}, {"Content", ""}, {"Rewards", {"AC_10000", "ARTIFACT_0001"}}});
		Send("getMailRewardsV2", {{"Index", 1}});
		Send("tryAttendanceV3");
		Send("tryUnlockGachaV2");
		Send("chooseUnlockGachaV2", {{"index", 0}});
		Send("tryEnterCampaignV7", {{"isRank", true}});
	}
	std::vector<std::string> columns;
	{
		const engine::Database books = engine::OpenDatabase(folder / "backend.db");
		// The database writes the statements itself, one for each whole-number column outside the
		// primary keys, and a number is put behind each later. That way a new column is tried
		// without a change here. OR IGNORE passes over rows where a constraint forbids the number.
		engine::Statement all(books,
		                      "SELECT 'UPDATE OR IGNORE ' || t.name || ' SET ' || c.name || ' = ' "
		                      "FROM sqlite_schema t, pragma_table_info(t.name) c "
		                      "WHERE t.type = 'table' AND c.type = 'INTEGER' AND NOT c.pk AND c.name <> 'leaving'");
		while(all.Step())
			columns.push_back(all.Text(0));
	}
	// With no columns the loops below would pass without trying anything.
	ASSERT_GE(columns.size(), 10u);
	for(const std::string &column : columns)
		for(const char *number : {"-1", "2147483647", "-9223372036854775808", "9223372036854775807"}) {
			SCOPED_TRACE(column + number);
			const fs::path home = folder / "home";
			fs::create_directory(home);
			// The copies are not brought along, so the backend has to live with the number and
			// can't go back to an older value.
			fs::copy(folder / "backend.db", home / "backend.db");
			engine::Run(engine::OpenDatabase(home / "backend.db"), column + number);
			LocalBackend backend(home);
			comeIn();
			for(const char *page :
			    {"checkChickenArchive", "tryAttendanceV3", "getMailData", "getUnlockDataV2", "checkUnlockArchive",
			     "tryUnlockGachaV2", "GetUserInventory", "getStatisticsV3", "GetAccountInfo", "tryEnterCampaignV7"})
				EXPECT_NE(Send(page), Json()) << page;
			// A huge number must not turn into an equally long list in the answer.
			EXPECT_LT(Send("getUnlockDataV2")["unlockData"].dump().size(), 1000u);
			fs::remove_all(home);
		}
}

TEST_F(Books, ForgetWhoHasLeft)
{
	const std::string name = "Lanternkeeper";
	// Looks through the raw bytes of every file, so a name also counts as found in parts that the
	// database no longer uses.
	const auto filesWithName = [&] {
		std::string found;
		for(const auto &each : fs::directory_iterator(folder)) {
			std::ifstream in(each.path());
			const std::string all{std::istreambuf_iterator<char>(in), {}};
			if(all.find(name) != all.npos)
				found += each.path().filename().string() + " ";
		}
		return found;
	};
	const auto comeIn = [] { Send("LoginWithDevice", {{"DeviceId", "the same"}}); };
	const auto leave = [&] {
		comeIn();
		Send("UpdatePlayerStatistics", {{"Statistics", {{{"StatisticName", "IWANTDELETEMYACCOUNT"}, {"Value", 1}}}}});
	};
	for(const bool isKilled : {false, true}) { // at the very moment after
		SCOPED_TRACE(isKilled);
		for(int visit = 0; visit < 2; ++visit) { // both copies know the name
			LocalBackend backend(folder);
			comeIn();
			Send("UpdateDisplayName", {{"DisplayName", name}});
			Send("WritePlayerEvent", {{"EventName", "player_log_uploaded"}, {"Body", {{"DisplayName", name}}}});
		}
		// A space follows each file name, so this counts files. Four must hold the name at first,
		// or finding none later would prove nothing.
		EXPECT_EQ(std::ranges::count(filesWithName(), ' '), 4);
		if(!isKilled) {
			LocalBackend backend(folder);
			leave();
			EXPECT_EQ(filesWithName(), "") << "while the game goes on";
		} else if(const pid_t child = fork(); child == 0) {
			LocalBackend backend(folder);
			// The child dies right after the call that asks to be forgotten. _exit below is
			// reached only if it doesn't.
			backend.faults.Plan({BackendFault::KillAfter, "UpdatePlayerStatistics"});
			leave();
			_exit(0);
		} else {
			waitpid(child, nullptr, 0);
			// Opening the books once more has to finish what the killed program could not.
			LocalBackend next(folder);
		}
		EXPECT_EQ(filesWithName(), "");
	}
}

// What else is lost on this device doesn't make a guest somebody new.
TEST_F(Books, AreFoundAgainByAGuest)
{
	const auto comeIn = [this] {
		const engine::PlayerData device(folder);
		LocalBackend backend(folder);
		bool isThere = false;
		// The login is followed by loading the account, and only then is there an id to return.
		// Both answers come in while the stage is advanced below.
		Global_BackendHelper::TryLogin_Guest([&isThere](bool, const BackendError *) {
			Global_BackendHelper::LoadAccountInfo([&isThere](bool) { isThere = true; });
		});
		while(!isThere)
			engine::Stage::Advance(1), std::this_thread::yield();
		return Global_UserData::계정ID();
	};
	const std::string guest = comeIn();
	for(const char *lost : {"store.db", "store.db.copy"})
		std::ofstream(folder / lost, std::ios::trunc) << "?";
	EXPECT_EQ(comeIn(), guest);
	fs::remove(folder / "credentials");
	EXPECT_EQ(comeIn(), guest);
	// The account is kept outside the fixture, so it is reset for the tests that follow.
	Global_UserData::ResetAccountInfo();
}

TEST_F(Books, HoldReportsThatTellWhereAnErrorCameFrom)
{
	LocalBackend backend(folder);
	Send("LoginWithDevice", {{"DeviceId", "the same"}});
	Global_UserData::OnRefreshAccountInfo(Data_AccountInfo(Send("GetAccountInfo")["AccountInfo"]));
	Global_UserData::로그::Listen();
	// The first line is the message, and what follows the line break is reported as the stack
	// trace.
	engine::LogError("the stairs are broken\nat the third step");
	Global_UserData::로그::UploadLog("I fell");
	// Waits for one more answer, so that the two reports sent before it are in the file when it is
	// read.
	Send("GetAccountInfo");
	Global_UserData::ResetAccountInfo();
	std::ifstream in(folder / "reports.jsonl");
	std::string error, fall;
	std::getline(in, error);
	std::getline(in, fall);
	EXPECT_EQ(Json::parse(error)["Body"]["ErrorLog"]["StackTrace"], "at the third step");
	const Json log = Json::parse(fall)["Body"]["PlayerLog"]["Log"];
	// The log sent with the player's words also holds the trace of the error that came before
	// them.
	EXPECT_NE(std::ranges::find(log, "at the third step"), log.end());
}
