// Ten thousand fights of the first floor, from their opening to the reward, each a different one.
#include "rules/scripted_player.h"

#include "campaign/campaign.h"
#include "campaign/options.h"
#include "characters/character_factory.h"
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

struct SkillCounter : Listener {
	void Bind() override
	{
		On(Global_InWorldEventSystem::on스킬사용,
		   [this](Data_Character *, Data_Skill *, Data_CombatTarget *) { ++uses; });
	}
	long uses = 0;
};

void BeginRun()
{
	DeleteCampaign();
	Global_CharacterDataGenerator::ForgetTheGone();
	Global_Random::Init();
	CreateNewCampaign({CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, {}, {}, 0, {}}, {}, 0);
	월드::SetFloor(1);
}

void Fights(benchmark::State &state, bool countSkills)
{
	const engine::PlayerData device;
	const Global_DataSheetLoader data;
	engine::SetInfoLogged(false);
	std::string failure;
	const auto log = engine::ListenToLog([&failure](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failure = text;
	});
	EffectControl::Activate();
	ScriptedPlayer player;
	const Ref<SkillCounter> counter = new SkillCounter;
	counter->Enable();
	BeginRun();

	const auto start = std::chrono::steady_clock::now();
	int fight = 0;
	for(auto _ : state) {
		player.Fight(101 + fight++ % 7);
		Master_Combat::GlobalCommand::DisposeCombat();
		if(player.lost)
			BeginRun();
		else
			캐릭터::PlayerCharacter()->SetFullHP();
		if(player.won == player.lost)
			state.SkipWithError("a fight hangs");
		if(!failure.empty())
			state.SkipWithError(failure.c_str());
	}
	const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
	if(countSkills)
		state.SetLabel(std::to_string(static_cast<long>(static_cast<double>(counter->uses) / took.count())) +
		               " a_second");

	counter->Disable();
	DeleteCampaign();
	Global_CharacterDataGenerator::ForgetTheGone();
	engine::SetInfoLogged(true);
}
BENCHMARK_CAPTURE(Fights, whole, false)->Name("fight")->Iterations(10000)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Fights, skills, true)->Name("skill_uses")->Iterations(10000);

}
