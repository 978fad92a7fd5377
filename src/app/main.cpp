// Opens the game in a window, or plays it without one.
#include "app/options.h"
#include "app/words.h"

#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/text_column.h"
#include "core/time_scale.h"
#include "devtools/console.h"
#include "engine/camera.h"
#include "engine/chance.h"
#include "engine/input.h"
#include "engine/program.h"
#include "engine/sound/source.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"
#include "online/local/local_backend.h"
#include "run/world_scene.h"

#include <SDL.h>

#include <algorithm>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <thread>

using namespace engine;

static std::string Told(const Words &words, const std::string &detail)
{
	return (textColumn == &TextKeyTableData::en ? words.en : words.kr) + (detail.empty() ? "" : "\n" + detail);
}
static void Tell(const Words &words) { std::fprintf(stderr, "%s\n", Told(words, "").c_str()); }

static void DrawFrame(Painter &painter, Vec2 size)
{
	painter.Begin(static_cast<int>(size.x), static_cast<int>(size.y));
	DrawStage(painter);
}

static void PlayHeadless(const Options &options, const std::optional<InputReplay> &replay)
{
	const Vec2 size{static_cast<float>(options.width), static_cast<float>(options.height)};
	SetScreenSize(size);
	for(long frame = 0; frame < options.frames && !Program::IsQuitting(); ++frame) {
		if(replay)
			replay->Feed(frame, size.y);
		Program::StepFrame(1 / 60.f);
	}
	if(!options.shot.empty()) {
		Painter painter;
		DrawFrame(painter, size);
		painter.Save(options.shot);
	}
	Stage::Clear();
}

// The picture is as large as the window, but no higher than can be painted sixty times a second.
static Vec2 PictureSize(SDL_Window *window)
{
	int width = 0, height = 0;
	SDL_GetWindowSize(window, &width, &height);
	const float scale = std::min(1.f, 1080 / static_cast<float>(std::max(height, 1)));
	return {std::max(1.f, std::round(static_cast<float>(width) * scale)),
	        std::max(1.f, std::round(static_cast<float>(height) * scale))};
}

static void PlayInWindow(const Options &options, const std::optional<InputReplay> &replay)
{
	SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"); // the painter finds the quickest way into a window itself
	SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // the click that leads back into the window is one in the game
	if(SDL_Init(SDL_INIT_VIDEO) != 0)
		throw StartFailure(StartFailure::NoScreen, SDL_GetError());
	struct End {
		~End() { SDL_Quit(); }
	} end;
	if(SDL_GetCurrentVideoDriver() == std::string_view("offscreen") && !SDL_getenv("SDL_VIDEODRIVER"))
		throw StartFailure(StartFailure::NoScreen, "./play --headless --shot picture.png");
	SDL_Window *window = SDL_CreateWindow("Seven Floors", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
	                                      options.height, SDL_WINDOW_RESIZABLE);
	if(!window)
		throw StartFailure(StartFailure::NoScreen, SDL_GetError());
	SDL_SetWindowMinimumSize(window, 640, 360);
	if(!OpenSoundDevice())
		Tell(noSound);
	// Whoever closes the terminal ends the game as with the window's cross. Its last words may then reach nobody.
	std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
	std::signal(SIGPIPE, SIG_IGN);

	Painter painter;
	using Clock = std::chrono::steady_clock;
	Clock::time_point last = Clock::now();
	bool rests = false;
	for(long frame = 0; !Program::IsQuitting(); ++frame) {
		SDL_PumpEvents(); // the window may have another size by now
		const Vec2 size = PictureSize(window);
		SetScreenSize(size);
		for(SDL_Event event; SDL_PollEvent(&event);) {
			if(event.type == SDL_QUIT)
				Program::Quit();
			Input::Feed(event, size);
		}
		// Nobody sees a minimised game, so that it rests.
		const bool isHidden = SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN);
		if(std::exchange(rests, isHidden) != isHidden)
			PauseSoundDevice(isHidden);
		if(isHidden) {
			SDL_WaitEventTimeout(nullptr, 200);
			continue;
		}
		if(replay)
			replay->Feed(frame, size.y);

		// After a pause of the whole program the game goes on where it was.
		const Clock::time_point now = Clock::now();
		Program::StepFrame(std::min(std::chrono::duration<float>(now - last).count(), 0.1f));
		last = now;

		DrawFrame(painter, size);
		painter.Show(window);
		std::this_thread::sleep_until(now + std::chrono::microseconds(1'000'000 / std::max(Program::FrameRate(), 1)));
	}
	if(!Program::HasFailed())
		Master_World::SaveOnTheBoard();
	if(!Store().Flush())
		Tell(unsaved);
	Stage::Clear();
	CloseSoundDevice();
}

int main(int count, char **words)
{
	bool hasWindow = false;
	try {
		const Options options = Options::Read(count, words);
		SetLogShown(options.log);
		hasWindow = !options.headless && !options.help;
		if(options.help) {
			std::fputs(Options::usage, stdout);
			return 0;
		}
		if(options.seed)
			SeedChance(*options.seed);
		if(options.language == "EN")
			textColumn = &TextKeyTableData::en;
		std::optional<InputReplay> replay;
		if(!options.input.empty())
			replay = InputReplay::FromFile(options.input);

		std::optional<Global_DataSheetLoader> tables; // the entry reads them itself
		if(options.scene != "Entry")
			tables.emplace();
		Stage::LoadScene(options.scene);
		if(options.console) {
			Global_Time::EnableDebugMode();
			Global_CommandLine::EnableCommand();
			Global_CommandLine::EnableScreenCaptureKey();
		}
		SoundPlayer::Instance->SetActiveBGM(options.music);
		SoundPlayer::Instance->SetActiveSFX(options.effects);
		const auto play = options.headless ? PlayHeadless : PlayInWindow;
		if(options.headless || options.scene != "Entry") { // a new player each time
			const PlayerData kept;
			const LocalBackend backend;
			play(options, replay);
		} else {
			const std::filesystem::path folder = PlayerFolder();
			const PlayerData kept(folder, true);
			const LocalBackend backend(folder);
			play(options, replay);
		}
		return Program::HasFailed() ? 1 : 0;
	} catch(const StartFailure &failure) {
		const Words words = WordsFor(failure.reason);
		std::fprintf(stderr, "%s\n", Told(words, failure.what()).c_str());
		if(hasWindow) // whose player may see no terminal; not every system has Korean letters for its boxes
			SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Seven Floors",
			                         (std::string(words.kr) + '\n' + words.en + '\n' + failure.what()).c_str(),
			                         nullptr);
		return 1;
	} catch(const std::exception &failure) {
		std::fprintf(stderr, "sevenfloors: %s\n", failure.what());
		if(hasWindow)
			SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Seven Floors", failure.what(), nullptr);
		return 1;
	}
}
