// What the local backend takes for what a player does, down to the disk, without the frames in between.
#include "account/user_data.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "online/backend_call.h"
#include "online/local/local_backend.h"

#include <benchmark/benchmark.h>

#include <cstdlib>
#include <thread>

namespace {

using engine::Json;

// The members come first: device and data are built before the constructor's body, while backend
// stays empty until the folder it is given exists.
struct Inn {
	Inn() : folder((std::filesystem::temp_directory_path() / "sevenfloors.XXXXXX").string())
	{
		engine::SetInfoLogged(false);
		// mkdtemp writes the real name over the X's in the string's own buffer, so the backend and
		// the clean-up both get the folder that was made.
		if(!mkdtemp(folder.data()))
			std::abort();
		backend.emplace(folder);
		Ask("LoginWithDevice", {{"DeviceId", "a device"}});
		Ask("sendMail", {{"Title", ""}, {"Content", ""}, {"Rewards", {"AC_2000000000"}}});
		Ask("getMailRewardsV2", {{"Index", 1}});
	}
	~Inn()
	{
		// The backend goes before its folder does, so it is never left running over files that
		// have been removed.
		backend.reset();
		engine::Stage::Clear();
		std::filesystem::remove_all(folder);
		engine::SetInfoLogged(true);
	}

	template <class Condition> static void PlayUntil(Condition condition)
	{
		// The condition is asked first, so what is already over costs no step. There is no time
		// limit: a condition that stays false keeps this loop going.
		while(!condition()) {
			engine::Stage::Advance(0.01f);
			std::this_thread::yield();
		}
	}
	static void Ask(const std::string &operation, const Json &parameters)
	{
		// The callback holds a reference to this local, which lives long enough because Ask
		// returns only after it was set. An error ends the wait just as a result does.
		bool isOver = false;
		BackendCall{operation, parameters, false}.Send(
		    [&isOver](const Json *, const BackendError *) { isOver = true; });
		PlayUntil([&isOver] { return isOver; });
	}

	const engine::PlayerData device;
	const Global_DataSheetLoader data;
	std::string folder;
	std::optional<LocalBackend> backend;
};

void LoadProfile(benchmark::State &state)
{
	const Inn inn;
	const auto load = [&state](auto part) {
		const Ref<WaitForNetworkEvent> loaded = new WaitForNetworkEvent;
		part(loaded);
		Inn::PlayUntil([&loaded] { return !loaded->keepWaiting(); });
		// SkipWithError doesn't leave the function: the rest of this iteration still runs, and the
		// benchmark's loop stops after it.
		if(!loaded->isSuccess())
			state.SkipWithError("the profile can't be loaded");
	};
	for(auto _ : state) {
		load(Global_UserData::Async_Load게임고정데이터);
		load(Global_UserData::LoadUserData);
	}
}
BENCHMARK(LoadProfile)->Unit(benchmark::kMillisecond)->UseRealTime();

void DrawAnItem(benchmark::State &state)
{
	const Inn inn;
	for(auto _ : state)
		Inn::Ask("tryStuffGachaV5", {{"Count", 5}, {"TicketUsed", false}});
}
BENCHMARK(DrawAnItem)->Unit(benchmark::kMillisecond)->UseRealTime();

void ReadTheInventory(benchmark::State &state)
{
	const Inn inn;
	for(auto _ : state)
		Inn::Ask("GetUserInventory", Json::object());
}
BENCHMARK(ReadTheInventory)->Unit(benchmark::kMillisecond)->UseRealTime();

}
