// Ten thousand fights of the first floor, from their opening to the reward, each a different one.
#include "rules/scripted_player.h"

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "campaign/skill_tree.h"
#include "characters/character_factory.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "events/in_world_events.h"

#include <benchmark/benchmark.h>

#include <chrono>

using namespace Global_CampaignData;

namespace {

using Clock = std::chrono::steady_clock;

// Up to the end of each fight: then the run is saved.
struct SkillCounter : Listener {
	void Bind() override
	{
		using Bus = Global_InWorldEventSystem;
		On(Bus::on스킬사용, [this](Data_Character *, Data_Skill *, Data_CombatTarget *) { ++uses; });
		On(Bus::on전투종료, [this] { took += Clock::now() - start; });
	}
	long uses = 0;
	Clock::time_point start;
	std::chrono::duration<double> took{0};
};

// Where fights are measured, and who plays them.
struct Arena {
	Arena()
	{
		engine::SetInfoLogged(false);
		EffectControl::Activate();
	}
	~Arena()
	{
		DeleteCampaign();
		Global_CharacterDataGenerator::ForgetTheGone();
		engine::SetInfoLogged(true);
	}

	const engine::PlayerData device;
	const Global_DataSheetLoader data;
	std::string failure;
	// failure stands before log among the members, so it is there before the listener can write to
	// it and goes after it. The text is copied, since a string_view owns nothing.
	const std::shared_ptr<void> log = engine::ListenToLog([this](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failure = text;
	});
	ScriptedPlayer player;
};

void BeginRun()
{
	DeleteCampaign();
	Global_CharacterDataGenerator::ForgetTheGone();
	Global_Random::Init();
	CreateNewCampaign({CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, {}, {}, 0, {}}, {}, 0);
	월드::SetFloor(1);
}

// What a hero may carry near the end of a run: every seventh of all that can be found.
void HoldTwentyRelics()
{
	// The number runs on from pool to pool and also counts relics that are already held, since
	// number++ stands before the test of Has유물. So 0, 7, 14 and so on are picked, whatever the
	// sizes of the pools: 140 relics would give 20.
	int number = 0;
	for(const auto *pool : {&유물::commonArtifactPool(), &유물::uncommonArtifactPool(), &유물::rareArtifactPool(),
	                        &유물::uniqueArtifactPool()})
		for(const ArtifactID id : *pool)
			if(number++ % 7 == 0 && !유물::Has유물(id))
				유물::AddNew유물(id);
}

void Fights(benchmark::State &state, bool countSkills, bool withRelics = false)
{
	Arena arena;
	ScriptedPlayer &player = arena.player;
	const Ref<SkillCounter> counter = new SkillCounter;
	counter->Enable();
	// The lambda holds the flag, so a run begun after a defeat gets its relics again.
	const auto begin = [withRelics] {
		BeginRun();
		if(withRelics)
			HoldTwentyRelics();
	};
	begin();

	int fight = 0;
	for(auto _ : state) {
		counter->start = Clock::now();
		// The sets 101 to 107 take turns: the first fight is 101, the seventh 107, the eighth 101
		// again. fight goes on over defeats, so a new run does not start again at 101.
		player.Fight(101 + fight++ % 7);
		Master_Combat::GlobalCommand::DisposeCombat();
		if(player.lost)
			begin();
		else
			캐릭터::PlayerCharacter()->SetFullHP();
		// Exactly one of won and lost must be set after a fight; two equal values are taken as a
		// fight without an end.
		if(player.won == player.lost)
			state.SkipWithError("a fight hangs");
		if(!arena.failure.empty())
			state.SkipWithError(arena.failure.c_str());
	}
	// Uses by the seconds summed in took, cut to a whole number: 5000 uses in 2.5 seconds give
	// 2000 a_second.
	if(countSkills)
		state.SetLabel(std::to_string(static_cast<long>(static_cast<double>(counter->uses) / counter->took.count())) +
		               " a_second");

	counter->Disable();
}
BENCHMARK_CAPTURE(Fights, whole, false)->Name("fight")->Iterations(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Fights, skills, true)->Name("skill_uses")->Iterations(10000);
BENCHMARK_CAPTURE(Fights, relics, true, true)->Name("skill_uses_with_twenty_relics")->Iterations(10000);

}
