// A fight at its fullest: six figures that strike all the time, with effects, texts, weather and falling leaves.
#include "characters/character.h"
#include "characters/character_row.h"
#include "characters/figure.h"
#include "core/ids/character_id.h"
#include "core/main_camera.h"
#include "engine/camera.h"
#include "engine/drawing/painter.h"
#include "engine/program.h"
#include "engine/stage.h"
#include "engine/template.h"
#include "presentation/effects/vfx_pool.h"
#include "run/combat.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <ctime>

using namespace engine;

namespace {

class Fight {
public:
	Fight()
	{
		SetScreenSize({1280, 720});
		Object::Create("Camera").Add<MainCamera>();
		field = &Instantiate("Combat/Field");
		for(const CharacterRow &row : rows) {
			// The index is taken before push_back, so it is the place in rows: 0 to 2 are allies,
			// 3 to 5 enemies, and i % 3 is the stand on their side. Figure 4 is an enemy at stand
			// 1.
			const std::size_t i = fighters.size();
			const Ref<Data_Character> fighter = new Data_Character(row);
			fighter->characterSide = i < 3 ? CharacterSide::Ally : CharacterSide::Enemy;
			auto &stand =
			    (i < 3 ? Master_Combat::CombatInstance::_alliesPos : Master_Combat::CombatInstance::_enemiesPos)[i % 3];
			fighter->AttachCombatGraphic(FigureLoader::Instance->LoadCharacterGraphic(row.id, stand.place),
			                             &Object::Create("Hud", stand.hud).Add<CharacterHud>());
			fighters.push_back(fighter);
		}
		field->Find("Environment/Rain")->SetActive(true);
		field->Find("Environment/Fireflies")->SetActive(true);
	}
	// The stage is cleared while the fighters are still there, as members go after the body of a
	// destructor.
	~Fight() { Stage::Clear(); }

	void Step()
	{
		// A blow begins on each twelfth frame, five in a second of 60 frames. Frame 12 gives who =
		// 1 and the victim (1 + 3) % 6 = 4, the enemy at the same stand; frame 72 gives 0 and 3.
		// So a figure strikes once in 72 frames.
		if(++frame % 12 == 0) {
			const std::size_t who = static_cast<std::size_t>(frame) / 12 % fighters.size();
			Data_Character &user = *fighters[who], &victim = *fighters[(who + 3) % fighters.size()];
			const ActiveEntity::Node blow = ActiveEntity::Create(ActiveEntity::Warrior_공격, &user, &victim)
			                                    ->Add커스텀데이터(DataEntity::피해량(7));
			blow->isRoot = true;
			// The callback holds its own blow, because the local one ends with Step and the blow
			// may land in a later frame. The victim can be held by reference, since fighters keeps
			// it.
			user.graphic->PlayAsSubject(blow.get(), [blow, &victim] { Land(*blow, victim); }, {});
		}
		Program::StepFrame(1 / 60.f);
	}
	void Note()
	{
		painter.Begin(1280, 720);
		DrawStage(painter);
	}

	Painter painter;

private:
	static void Land(ActiveEntity &blow, const Data_Character &victim)
	{
		if(!victim.graphic) // the fight is over
			return;
		victim.graphic->PlayAsObject(&blow, 0);
		Global_VfxPool::Instance->EnqueueVfxText(*victim.hud, "7", TextType::생명력피해량);
	}

	static inline const CharacterRow rows[] = {
	    {.id = CharacterID::Scarlett_Warrior}, {.id = CharacterID::Feline_Private}, {.id = CharacterID::Elf_Wanderer},
	    {.id = CharacterID::Mushroam},         {.id = CharacterID::KnightBoar},     {.id = CharacterID::Treant}};
	Object *field;
	std::vector<Ref<Data_Character>> fighters;
	int frame = 0;
};

}

// The first one of a program also reads the tables and paints all pictures.
static void OpenFight(benchmark::State &state)
{
	for(auto _ : state) {
		// Built inside the loop, so that opening and clearing count too; StepFight builds its
		// fight before the loop.
		Fight fight;
		fight.Step();
		fight.Note();
		benchmark::DoNotOptimize(fight.painter.PixelAt(0, 0));
	}
}
BENCHMARK(OpenFight)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

static void StepFight(benchmark::State &state)
{
	Fight fight;
	for(auto _ : state) {
		fight.Step();
		fight.Note();
	}
}
BENCHMARK(StepFight)->Unit(benchmark::kMillisecond);

static void ShowFight(benchmark::State &state)
{
	Fight fight;
	for(auto _ : state) {
		fight.Step();
		fight.Note();
		benchmark::DoNotOptimize(fight.painter.PixelAt(0, 0));
	}
}
BENCHMARK(ShowFight)->Unit(benchmark::kMillisecond)->UseRealTime();

// What pictures take of a core in windows of several heights, sixty a second: of a fight, and where nothing moves.
static void ShowInWindow(benchmark::State &state)
{
	// SDL picks its video driver on init, so the variable must be set before. The 1 replaces a
	// value that is already there.
	SDL_setenv("SDL_VIDEODRIVER", "dummy", 1); // has windows, but no screen
	SDL_InitSubSystem(SDL_INIT_VIDEO);
	// Larger windows still get a picture of 1080 lines: 2160 means a window of 3840 by 2160 and a
	// picture of 1920 by 1080.
	const int height = static_cast<int>(state.range(0)), painted = std::min(height, 1080);
	SDL_Window *window = SDL_CreateWindow("", 0, 0, height * 16 / 9, height, 0);
	{
		// The inner block ends the fight and its painter before the window they showed in is
		// destroyed.
		Fight fight;
		const auto percent = [&](int frames, auto step) {
			const std::clock_t before = std::clock();
			for(int i = 0; i < frames; ++i) {
				step();
				SetScreenSize({static_cast<float>(painted * 16 / 9), static_cast<float>(painted)});
				fight.painter.Begin(painted * 16 / 9, painted);
				DrawStage(fight.painter);
				fight.painter.Show(window);
			}
			// clock counts processor time, not waiting. 300 frames are five seconds at sixty a
			// second, so 1.5 seconds of work are 100 * 1.5 * 60 / 300 = 30%.
			const double seconds = static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC;
			return std::to_string(std::lround(100 * seconds * 60 / frames)) + '%';
		};
		for(auto _ : state) {
			percent(60, [&] { fight.Step(); }); // until all pictures are made
			const std::string moving = percent(300, [&] { fight.Step(); });
			// The empty step leaves the fight as it is, while the picture is still drawn and shown
			// 300 times.
			state.SetLabel("fight:" + moving + " still:" + percent(300, [] {}));
		}
	}
	SDL_DestroyWindow(window);
	SDL_QuitSubSystem(SDL_INIT_VIDEO);
}
BENCHMARK(ShowInWindow)->Arg(720)->Arg(1080)->Arg(1440)->Arg(2160)->Iterations(1);
