// The board of a floor while the player pulls it along, and how long it takes to open.
#include "campaign/world.h"
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/camera.h"
#include "engine/drawing/painter.h"
#include "engine/drawing/shelf.h"
#include "engine/program.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "run/world_scene.h"

#include <benchmark/benchmark.h>

#include <cmath>

using namespace engine;

namespace {

// A campaign on floor 1 with its scene open, and a painter to draw it. The tables are a member, so
// they are loaded before the constructor's body creates the campaign and outlast its deletion.
struct Board {
	Board()
	{
		SetScreenSize({1280, 720});
		Global_Random::Init();
		Global_CampaignData::CreateNewCampaign(
		    {CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, CampaignBonus::None, {}, 0, {}}, {}, 0);
		Global_CampaignData::월드::SetFloor(1);
		Open();
	}
	~Board()
	{
		Stage::Clear();
		Global_CampaignData::DeleteCampaign();
	}

	void Open()
	{
		Stage::LoadScene("World");
		// Both frames belong to opening, so OpenWorld times them with the load.
		Program::StepFrame(1 / 60.f);
		Program::StepFrame(1 / 60.f);
	}
	void Scroll()
	{
		Graphic_CameraWork &camera = *Stage::SceneRoot().GetBelow<Graphic_CameraWork>();
		// Tracking is off so that the camera does not work against the move below.
		camera.SetTrackingState(false);
		// The sine keeps the value between -0.05 and 0.05 and comes round about every 63 frames,
		// so the board stays near its place however long the measure runs. Frame 1 gives about
		// 0.005.
		camera.MovePosition({0.05f * std::sin(static_cast<float>(++frame) * 0.1f), 0});
		Program::StepFrame(1 / 60.f);
		painter.Begin(1280, 720);
		DrawStage(painter);
	}

	const Global_DataSheetLoader data;
	PlayerData device;
	Painter painter;
	int frame = 0;
};

}

// What a frame costs before its pixels.
static void NoteWorld(benchmark::State &state)
{
	Board board;
	for(auto _ : state)
		board.Scroll();
}
BENCHMARK(NoteWorld)->Unit(benchmark::kMillisecond);

static void DrawWorld(benchmark::State &state)
{
	Board board;
	for(auto _ : state) {
		board.Scroll();
		// Asking for a pixel is the one difference from NoteWorld, and brings the cost of the
		// pixels into the figure.
		benchmark::DoNotOptimize(board.painter.PixelAt(0, 0));
	}
}
// Real time is the wall clock; the library's default, the CPU time of the main thread, would leave
// out work done on others.
BENCHMARK(DrawWorld)->Unit(benchmark::kMillisecond)->UseRealTime();

// The first time, when all its pictures are painted, and again, when they are there.
template <bool afresh> static void OpenWorld(benchmark::State &state)
{
	Board board;
	for(auto _ : state) {
		// The refresh is inside the timing as well, on each pass.
		if(afresh)
			RefreshPictures();
		board.Open();
		board.painter.Begin(1280, 720);
		DrawStage(board.painter);
		benchmark::DoNotOptimize(board.painter.PixelAt(0, 0));
	}
}
BENCHMARK(OpenWorld<true>)->Name("OpenWorldFirst")->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(OpenWorld<false>)->Name("OpenWorld")->Unit(benchmark::kMillisecond)->UseRealTime();
