/*
 * Puts the stores for saved data and credentials through the ways a program or disk can let them
 * down: a kill, a cut or unreadable file, a failing disk, a second opening. Most tests write to a
 * store, then open it again, or open a copy of its folder, and compare what is there. Flush and
 * Commit mark the points from which data must survive; what comes later may be lost, but a save is
 * never half there.
 */
#include "engine/failure.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "full_disk.h"

#include <gtest/gtest.h>

#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <fstream>
#include <random>
#include <thread>

namespace fs = std::filesystem;
using engine::CredentialStore;
using engine::KeyValueStore;

namespace {

// Each test works in a fresh folder, deleted with everything in it at the end.
struct Storage : testing::Test {
	Storage()
	{
		// mkdtemp replaces the X's in place, so it needs a buffer it can write to.
		std::string name = testing::TempDir() + "storage.XXXXXX";
		folder = mkdtemp(name.data());
	}
	~Storage() override { fs::remove_all(folder); }

	// As the folder stands when the power goes: nothing was closed.
	fs::path Snapshot(const std::string &name) const
	{
		// A name may be used again and again, and files left from the last copy would falsify the
		// next.
		fs::remove_all(folder / name);
		fs::create_directory(folder / name);
		// Earlier snapshots lie in the same folder; as directories they are passed over.
		for(const auto &file : fs::directory_iterator(folder))
			if(file.is_regular_file())
				fs::copy_file(file, folder / name / file.path().filename());
		return folder / name;
	}

	fs::path folder;
};

TEST_F(Storage, KeepsWhatWasFlushed)
{
	{
		KeyValueStore store(folder / "store");
		store.SetInt("int", -5);
		store.SetBool("on", true);
		store.SetText("text", "지도\n'한 장'");
		store.SetText("empty", "");
		store.SetText("gone", "x");
		EXPECT_TRUE(store.Flush());
		store.Delete("gone");
		// A deletion is seen at once, before any flush.
		EXPECT_EQ(store.GetText("gone"), std::nullopt);
		EXPECT_TRUE(store.Flush());
		store.SetInt("int", 6);
		// Opening the copy works while the original is open, because it is another file; opening
		// the original twice is refused below.
		EXPECT_EQ(KeyValueStore(Snapshot("killed") / "store").GetInt("int"), -5) << "not flushed yet";
	}
	KeyValueStore store(folder / "store");
	EXPECT_EQ(store.GetInt("int"), 6) << "a regular end keeps everything";
	EXPECT_TRUE(store.GetBool("on"));
	EXPECT_EQ(store.GetText("text"), "지도\n'한 장'");
	EXPECT_EQ(store.GetText("empty"), "") << "empty is not absent";
	EXPECT_EQ(store.GetText("gone"), std::nullopt);
	EXPECT_EQ(store.GetInt("absent", 3), 3);
	EXPECT_TRUE(store.GetBool("absent", true));

	try {
		const KeyValueStore second(folder / "store");
		ADD_FAILURE() << "two games at once";
	} catch(const engine::StartFailure &refusal) {
		EXPECT_EQ(refusal.reason, engine::StartFailure::IsRunning);
	}

	store.DeleteAll();
	EXPECT_TRUE(store.Flush());
	EXPECT_EQ(KeyValueStore(Snapshot("wiped") / "store").GetText("text"), std::nullopt);
}

TEST_F(Storage, TransactionIsAllOrNothing)
{
	KeyValueStore store(folder / "store");
	store.SetInt("a", 1);
	{
		KeyValueStore::Transaction save(store);
		store.SetInt("a", 2);
		store.Delete("a");
		store.SetInt("b", 2);
		// Within a transaction Flush must not let anything out: the copy still gives 0 for b.
		store.Flush();
		EXPECT_EQ(KeyValueStore(Snapshot("during") / "store").GetInt("b"), 0);
	}
	// Leaving the scope without Commit takes everything back, so a is 1 again although it was
	// changed and then deleted.
	EXPECT_EQ(store.GetInt("a"), 1);
	EXPECT_EQ(store.GetInt("b"), 0);
	{
		KeyValueStore::Transaction save(store);
		store.SetInt("b", 3);
		// Commit alone makes the change last; the copy is taken without a Flush.
		EXPECT_TRUE(save.Commit());
	}
	KeyValueStore after(Snapshot("after") / "store");
	EXPECT_EQ(after.GetInt("a"), 1);
	EXPECT_EQ(after.GetInt("b"), 3);
}

// A game that saves all the time is killed at some moment: each save is there whole or not at all,
// and none that was reported done is lost.
TEST_F(Storage, OutlivesAKillAtAnyMoment)
{
	// Each save rewrites about 14 kilobytes, so that the kill has a good chance of falling into
	// the middle of a write.
	constexpr int slots = 28;
	std::mt19937 random(7);
	int last = 0;
	for(int round = 0; round < 15; ++round) {
		int reports[2];
		ASSERT_EQ(pipe(reports), 0);
		const pid_t child = fork();
		if(child == 0) {
			close(reports[0]); // so that it doesn't outlive the test
			KeyValueStore store(folder / "store");
			for(int save = last + 1;; ++save) {
				// Every slot carries the number of its save, so a mixture of two saves would show.
				for(int slot = 0; slot < slots; ++slot)
					store.SetText(std::to_string(slot), std::string(500, 'x') + std::to_string(save));
				store.SetInt("save", save);
				// Reports a save only after Flush has confirmed it; the parent holds the store to
				// these reports.
				if(!store.Flush() || write(reports[1], &save, sizeof save) != sizeof save)
					_exit(1);
			}
		}
		// As long as the parent held this end open, the reading loop below would wait forever
		// instead of finding the end of the pipe.
		close(reports[1]);
		int reported = last;
		// Waits for the first report, so every round has at least one finished save before the
		// kill.
		ASSERT_EQ(read(reports[0], &reported, sizeof reported), static_cast<ssize_t>(sizeof reported));
		std::this_thread::sleep_for(std::chrono::microseconds(random() % 20000));
		kill(child, SIGKILL);
		// The child must be gone before the store is opened again.
		waitpid(child, nullptr, 0);
		while(read(reports[0], &reported, sizeof reported) > 0) {
		}
		close(reports[0]);

		KeyValueStore store(folder / "store");
		last = store.GetInt("save");
		EXPECT_GE(last, reported);
		// The kill may fall between Flush and the report. If 41 was the last one reported, the
		// store holds 41 or 42, and nothing else is right.
		EXPECT_LE(last, reported + 1);
		for(int slot = 0; slot < slots; ++slot)
			ASSERT_EQ(store.GetText(std::to_string(slot)), std::string(500, 'x') + std::to_string(last));
	}
}

TEST_F(Storage, OutlivesTheLossOfAnyPartOfAFile)
{
	const std::string large(20000, 'k');
	{
		KeyValueStore store(folder / "store");
		store.SetText("large", large);
	}
	KeyValueStore store(folder / "store");
	for(int save = 1; save <= 3; ++save) {
		store.SetInt("save", save);
		ASSERT_TRUE(store.Flush());
	}

	// The names are gathered first, because the loop below adds snapshot folders to this one.
	std::vector<fs::path> files;
	for(const auto &file : fs::directory_iterator(folder))
		files.push_back(file.path().filename());
	// One file alone couldn't make up for its own loss.
	ASSERT_GE(files.size(), 2u);
	for(const fs::path &file : files) {
		const auto size = fs::file_size(folder / file);
		// Tries about 25 lengths from 0 upwards; the added 1 keeps the step above zero for files
		// shorter than 25 bytes.
		for(std::uintmax_t length = 0; length < size; length += 1 + size / 25) {
			// A new copy each time, so that only one file is damaged, and only by this cut.
			const fs::path cut = Snapshot("cut");
			fs::resize_file(cut / file, length);
			KeyValueStore reopened(cut / "store");
			ASSERT_EQ(reopened.GetInt("save"), 3) << file << " cut to " << length;
			ASSERT_TRUE(reopened.GetText("large") == large) << file << " cut to " << length;
		}
	}
}

TEST_F(Storage, StartsAnewWhenNothingCanBeRead)
{
	int errors = 0;
	const auto listening =
	    engine::ListenToLog([&errors](auto level, auto) { errors += level == engine::LogLevel::Error; });
	for(int time = 1; time <= 3; ++time) {
		for(const char *name : {"store", "store.copy"})
			std::ofstream(folder / name) << time << " is no store, but as long as one: " << std::string(5000, '?');
		KeyValueStore store(folder / "store");
		// One error for each of the two unreadable files in every round.
		EXPECT_EQ(errors, 2 * time);
		store.SetInt("a", 1);
		EXPECT_TRUE(store.Flush());
	}
	// The first character is the round whose text the file must begin with; the name starts after
	// it. So store.damaged still holds round 1, although two more rounds set files aside.
	for(const char *kept : {"1store.damaged", "2store.damaged2", "3store.copy.damaged3"})
		EXPECT_EQ(std::ifstream(folder / (kept + 1)).get(), kept[0]) << "set aside, and never again touched";
}

// What can't be read or written today may be fine tomorrow.
TEST_F(Storage, LeavesFilesAloneWhenTheDiskFails)
{
	{
		KeyValueStore store(folder / "store");
		store.SetInt("a", 1);
	}
	// The disk fails with both files there, then without the copy, then without the main file. The
	// value outlasts all three, so the file lost in one pass must have been replaced before the
	// next loses the other.
	for(const char *lost : {"", "store.copy", "store"}) {
		if(*lost)
			fs::remove(folder / lost);
		{
			// Lasts only to the end of this block; the opening further down finds a working disk
			// again.
			const FullDisk failing;
			EXPECT_THROW(KeyValueStore(folder / "store"), std::runtime_error) << lost;
		}
		for(const auto &file : fs::directory_iterator(folder))
			EXPECT_EQ(file.path().string().find("damaged"), std::string::npos) << file.path();
		EXPECT_EQ(KeyValueStore(folder / "store").GetInt("a"), 1) << lost;
	}
}

TEST_F(Storage, CredentialsAreForTheirUserOnly)
{
	// No keyring answers here, and the game doesn't wait for one.
	setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/nowhere", 1);
	const fs::path file = folder / "credentials";
	// What can't be read must not keep new credentials from being stored.
	std::ofstream(file) << "damaged";
	// With no mask in force, the mode checked below is the store's own doing. The mask belongs to
	// the whole process and is put back afterwards.
	const mode_t open = umask(0);
	{
		CredentialStore store(file, true);
		store.Put("id", "누구");
		store.Put("pw", "비밀");
		store.Delete("id");
	}
	umask(open);
	struct stat state;
	ASSERT_EQ(stat(file.c_str(), &state), 0);
	EXPECT_EQ(state.st_mode & 0777, 0600u);
	CredentialStore store(file, true);
	EXPECT_EQ(store.Get("pw"), "비밀");
	EXPECT_EQ(store.Get("id"), std::nullopt);
}

TEST_F(Storage, PlayerDataIsInMemoryUntilAFolderIsOpened)
{
	engine::Store().SetInt("a", 1);
	{
		const engine::PlayerData data(folder);
		// The opened folder takes the place of the store in memory and brings in none of its
		// values.
		EXPECT_EQ(engine::Store().GetInt("a"), 0);
		engine::Store().SetInt("a", 2);
	}
	// Once PlayerData is gone, the store in memory is back with its old value, while the folder
	// has kept 2.
	EXPECT_EQ(engine::Store().GetInt("a"), 1);
	EXPECT_EQ(engine::PlayerData(folder).store.GetInt("a"), 2);
}

}
