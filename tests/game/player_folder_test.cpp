// The whole game with a player's own folder, whatever happens to it.
//
// It is killed at any moment: as it starts, on the board, in a fight, at a reward, while it writes. The next start
// offers to go on where it was saved last. KILLS=300 plays a long night.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "core/ids/scene_type.h"
#include "core/login_info.h"
#include "core/run_save.h"
#include "core/text.h"
#include "full_disk.h"
#include "game/inn.h"
#include "game/tapper.h"
#include "items/consumable.h"

#include <poll.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <fstream>
#include <thread>

using namespace Global_CampaignData;
using Save = Global_CampaignSaveLoadHelper;
namespace fs = std::filesystem;

namespace {

// The player's things at some moment.
struct Sight {
	std::string run;    // as it is saved; empty for none
	std::string record; // of the last run that ended
	std::string guest;
	std::string party; // and what it has, while it is under way

	static Sight Now()
	{
		return {Save::IsFlag(SaveFlagKey::is진행중캠페인존재) ? Save::Serialize() : "",
		        Global_LocalSaveLoadHelper::Recorder::LoadRecentRecord(),
		        Global_UserData::로그인됨() ? Global_UserData::계정ID() : "", Party()};
	}
	static std::string Party()
	{
		if(!캐릭터::PlayerCharacter())
			return "";
		std::string party =
		    "floor " + std::to_string(월드::CurrentFloor()) + ", gold " + std::to_string(유물::금화::CurrentAmount());
		for(const Data_Character *each : 캐릭터::availableAllies())
			party += ", person " + std::to_string(static_cast<int>(each->characterID()));
		for(const Ref<Artifact> &each : 유물::artifactList())
			party += ", artifact " + std::to_string(static_cast<int>(each->artifactID()));
		for(const Consumable *each : 소모품::availableConsumableList())
			party += ", item " + std::to_string(static_cast<int>(each->id()));
		return party;
	}
};

struct PlayerFolder : Inn {
	PlayerFolder()
	{
		// In memory where there is such a place: what is tried here is the end of a program, not that of a disk.
		std::string name = (fs::exists("/dev/shm") ? "/dev/shm/" : testing::TempDir()) + "sevenfloors.XXXXXX";
		home = mkdtemp(name.data());
	}
	~PlayerFolder() override { fs::remove_all(home); }

	static void Check(bool isFine, const std::string &complaint)
	{
		if(!isFine)
			throw std::runtime_error(complaint);
	}

	static void StartTheGame()
	{
		Global_SceneManager::RegisterCurrentScene(SceneType::Entry);
		Stage::LoadScene("Entry");
	}

	// The backend's time is not that of the frames.
	static engine::Routine WaitForBackend()
	{
		for(;; co_await engine::NextFrame())
			if(IsCovered())
				std::this_thread::sleep_for(std::chrono::microseconds(200));
	}

	// --- what was seen of the run and its record is written down as soon as it changes

	static constexpr char next = '\1', end = '\2';

	static engine::Routine Watch(fs::path book, Sight last)
	{
		std::ofstream out(book, std::ios::app);
		for(;; co_await engine::NextFrame())
			if(Sight now = Sight::Now(); now.run != last.run || now.record != last.record) {
				out << now.run << next << now.record << next << now.guest << next << now.party << end << std::flush;
				last = std::move(now);
			}
	}
	std::vector<Sight> Book() const
	{
		std::vector<Sight> sights;
		std::ifstream in(home / "book");
		for(std::string line; std::getline(in, line, end) && !in.eof();) { // what death cut short is left out
			const std::vector<std::string_view> parts = Split(line, next);
			sights.push_back({std::string(parts.at(0)), std::string(parts.at(1)), std::string(parts.at(2)),
			                  std::string(parts.at(3))});
		}
		return sights;
	}

	// --- a life, until it is killed or something is wrong

	void Live(int toldWhenIn) const
	{
		const std::vector<Sight> book = Book();
		const Sight last = book.empty() ? Sight() : book.back();
		const engine::PlayerData kept(home);
		LocalBackend itsBackend(home);
		itsBackend.faults.clock = backend.faults.clock;
		const Sight found = Sight::Now();
		Check(found.run == last.run || found.run.empty() ||
		          std::ranges::find(book, found.run, &Sight::run) == book.end(),
		      "an older save is there again,\n" + found.run + "\nin place of\n" + last.run);
		Check(!found.run.empty() || last.run.empty() || found.record != last.record, "a run is gone");

		engine::Routines::Start(WaitForBackend());
		engine::Routines::Start(Watch(home / "book", found));
		StartTheGame();
		for(int guide = 0; guide < 5; ++guide)
			Global_LocalSaveLoadHelper::LobbyGuideChecker::SetAsShowed(static_cast<LobbyGuideType>(guide));
		if(!Global_LocalSaveLoadHelper::LoadRecentLoginInfo())
			ComeToTheLobby();
		Tapper tapper(static_cast<unsigned>(getpid()));
		const auto isInLobby = [] { return Find("New") || Find("Continue"); };
		tapper.wishes = {"Loading/Start"};
		tapper.PlayUntil(isInLobby);

		// Only a run of whose first saves the backend hasn't heard is undone, as if it had never been entered.
		const Sight signedIn = Sight::Now();
		const bool isNew =
		    book.size() < 3 || std::ranges::any_of(book.end() - 3, book.end(), &std::string::empty, &Sight::run);
		Check(signedIn.run == found.run || (signedIn.run.empty() && (isNew || signedIn.record != found.record)),
		      "after " + std::to_string(book.size()) + " saves, the login puts\n" + signedIn.run + "\nin place of\n" +
		          found.run);
		Check(last.guest.empty() || signedIn.guest == last.guest, "it is somebody else");

		for(bool isFirst = true;; isFirst = false) {
			Check(!Find("New") == !Sight::Now().run.empty(), "it doesn't offer to go on");
			tapper.wishes = {"Ready",        "Prepare",           "Choice0",  "Campaign/Start",
			                 "Stamps/Close", "NoticeBoard/Close", "Continue", "New"};
			tapper.PlayUntil([] { return Global_SceneManager::CurrentScene() != SceneType::Title; });
			if(isFirst && !signedIn.run.empty() && signedIn.run == last.run)
				Check(Sight::Party() == last.party, "it had " + last.party + "\nand goes on with " + Sight::Party());
			Check(write(toldWhenIn, "!", 1) == 1, "nobody listens");
			tapper.wishes.clear();
			tapper.PlayUntil([&] { return Global_SceneManager::CurrentScene() == SceneType::Title && isInLobby(); },
			                 10000);
			Check(errors.empty(), errors);
		}
	}

	fs::path home;
};

TEST_F(PlayerFolder, OutlivesAKillAtAnyMoment)
{
	StartTheGame(); // what it has read is there for all lives
	WaitFor("Loading/Start");
	Stage::Clear();

	const char *wanted = std::getenv("KILLS");
	const int kills = wanted ? std::atoi(wanted) : 6;
	std::mt19937 fate(7);
	std::chrono::steady_clock::duration wayIn{};
	for(int life = 0; life < kills; ++life) {
		const auto start = std::chrono::steady_clock::now();
		int told[2];
		ASSERT_EQ(pipe(told), 0);
		const pid_t child = fork();
		if(child == 0) {
			close(told[0]);
			try {
				Live(told[1]);
			} catch(const std::exception &complaint) {
				std::fprintf(stderr, "life %d: %s\n", life, complaint.what());
			}
			_exit(1);
		}
		close(told[1]);
		const double share = static_cast<double>(fate() % 1000) / 1000; // short lives more often than long ones
		if(life > 0 && fate() % 4 == 0) {
			std::this_thread::sleep_for(wayIn * share);
		} else {
			pollfd news{told[0], POLLIN, 0};
			poll(&news, 1, 60'000);
			if(life == 0)
				wayIn = std::chrono::steady_clock::now() - start;
			std::this_thread::sleep_for(wayIn * share * share * 3);
		}
		kill(child, SIGKILL);
		int outcome = 0;
		waitpid(child, &outcome, 0);
		close(told[0]);
		ASSERT_TRUE(WIFSIGNALED(outcome) && WTERMSIG(outcome) == SIGKILL) << "in life " << life;
	}
	EXPECT_FALSE(Book().empty());
}

// Any file may be damaged in any way: the player is told, the file is set aside, and all the rest is there.
TEST_F(PlayerFolder, LosesNothingToADamagedFile)
{
	const auto open = [this](const fs::path &folder, const auto &play) {
		Global_UserData::ResetAccountInfo();
		const engine::PlayerData kept(folder);
		LocalBackend itsBackend(folder);
		itsBackend.faults.clock = backend.faults.clock;
		engine::Routines::Start(WaitForBackend());
		play();
		Stage::Clear();
	};
	Sight whole;
	int crystals = 0;
	open(home, [&] {
		ComeIn();
		Give({"CR_70"});
		Global_LocalSaveLoadHelper::Recorder::Save("{}");
		Tapper tapper;
		tapper.wishes = {"Ready", "Prepare", "Choice0", "Campaign/Start", "New"};
		tapper.PlayUntil([] { return Tapper::CanTap("Roll"); });
		WaitSeconds(2);
		whole = Sight::Now();
		crystals = Global_UserData::인벤토리::재화::crystal();
	});

	const auto write = [](const fs::path &file, const std::string &text) {
		std::ofstream(file, std::ios::trunc) << text;
	};
	using Damage = std::function<void(const fs::path &)>;
	const std::pair<const char *, Damage> damages[] = {
	    {"cut in half", [](const fs::path &file) { fs::resize_file(file, fs::file_size(file) / 2); }},
	    {"emptied", [](const fs::path &file) { fs::resize_file(file, 0); }},
	    {"overwritten", [&](const fs::path &file) { write(file, std::string(fs::file_size(file), '?')); }},
	    {"something else", [&](const fs::path &file) {
		     if(file.extension() == "")
			     return write(file, "[1, 2]");
		     const bool isStore = file.filename().string().starts_with("store");
		     fs::copy_file(home / (isStore ? "backend.db" : "store.db"), file, fs::copy_options::overwrite_existing);
	     }}};
	// An empty file has nothing to set aside: what it held is taken from its copy.
	for(const char *file : {"store.db", "store.db.copy", "backend.db", "credentials"})
		for(const auto &[how, damage] : damages) {
			SCOPED_TRACE(std::string(file) + ", " + how);
			const fs::path folder = home / "damaged";
			fs::remove_all(folder);
			fs::create_directory(folder);
			for(const auto &each : fs::directory_iterator(home))
				if(each.is_regular_file())
					fs::copy_file(each, folder / each.path().filename());
			damage(folder / file);
			const bool isSetAside = fs::file_size(folder / file) > 0 || fs::path(file).extension() == "";
			open(folder, [&] {
				Show("Title");
				if(isSetAside)
					Tap(WaitFor("NoticePanel/Okay"));
				Tap(WaitFor("Start"));
				WaitFor("Continue");
				const Sight now = Sight::Now();
				EXPECT_EQ(now.run, whole.run);
				EXPECT_EQ(now.record, whole.record);
				EXPECT_EQ(now.guest, whole.guest);
				EXPECT_EQ(Global_UserData::인벤토리::재화::crystal(), crystals);
			});
			const fs::path aside = folder / (std::string(file) + ".damaged");
			EXPECT_EQ(fs::exists(aside), isSetAside);
			if(file == std::string("credentials"))
				EXPECT_EQ(fs::status(aside).permissions(), fs::perms::owner_read | fs::perms::owner_write);
			EXPECT_TRUE(!std::exchange(errors, {}).empty() || !isSetAside);
		}
}

TEST_F(PlayerFolder, SaysSoWhenItCannotSave)
{
	const engine::PlayerData kept(home);
	Show("World");
	WaitFor("Roll");
	{
		const FullDisk disk;
		유물::금화::Add(1, Arrival::Quiet);
		SaveAll_기본상태();
	}
	EXPECT_EQ(TextOf(WaitFor("Message/Label")), "저장하지 못했습니다. 디스크에 빈 공간이 있는지 확인해 주세요.");
	EXPECT_NE(std::exchange(errors, {}), "");
	EXPECT_TRUE(engine::Store().Flush()) << "what was not written is kept for later";
}

TEST_F(PlayerFolder, BlamesTheDiskAndNotTheConnection)
{
	LocalBackend itsBackend(home);
	itsBackend.faults.clock = backend.faults.clock;
	engine::Routines::Start(WaitForBackend());
	ComeIn();
	Tap(*Find("Mail"));
	Object &take = WaitFor("Letter/Take");
	{
		const FullDisk disk;
		Tap(take);
		EXPECT_EQ(TextOf(WaitFor("NoticePanel/Content")),
		          "저장하지 못했습니다. 디스크에 빈 공간이 있는지 확인해 주세요.");
	}
	Tap(*Find("NoticePanel/Okay"));
	{
		const FullDisk disk; // also at the login
		Tap(WaitFor("Loading/Start"));
		Tap(WaitFor("NoticePanel/Okay"));
	}
	Tap(WaitFor("Loading/Start"));
	WaitFor("Mail"); // nobody is asked who they are
	EXPECT_TRUE(itsBackend.CanWrite());
}
}
