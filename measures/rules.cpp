// What the rules take in time for each action, and in memory for as long as a run lasts.
#include "rules/scripted_player.h"

#include "campaign/campaign.h"
#include "campaign/options.h"
#include "characters/character_factory.h"
#include "core/ids/character_id.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/standing_rules.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "engine/storage/player_data.h"

#include <benchmark/benchmark.h>

#include <malloc.h>

using namespace Global_CampaignData;

namespace {

struct Ground {
	Ground()
	{
		engine::SetInfoLogged(false);
		Global_Random::Init();
	}
	~Ground()
	{
		DeleteCampaign();
		Global_CharacterDataGenerator::ForgetTheGone();
		engine::SetInfoLogged(true);
	}
	const engine::PlayerData device;
	const Global_DataSheetLoader data;
};

// A blow and a guard on one who is there, while nobody listens.
void ApplyAction(benchmark::State &state)
{
	const Ground ground;
	const auto create = [](CharacterID id) {
		const Ref<Data_Character> who = Global_CharacterDataGenerator::GetCharacterData(id);
		who->InitRandomSeed(Global_Random::CreateInstance());
		who->Disable();
		return who;
	};
	const Ref<Data_Character> user = create(CharacterID::Treant), target = create(CharacterID::Popo);
	for(auto _ : state) {
		ActiveEntity::Create(ActiveEntity::Treant_공격, user.get(), target.get())
		    ->Add피해(7)
		    ->Add방어도(20)
		    ->ApplyDataAndGraphic();
		if(target->현재방어도 < 20)
			state.SkipWithError("the action does nothing");
		target->현재방어도 = 20;
	}
}
BENCHMARK(ApplyAction);

// How much more memory a run holds after another ten thousand uses of skills, fight after fight.
void MemoryOfARun(benchmark::State &state)
{
	const Ground ground;
	EffectControl::Activate();
	ScriptedPlayer player;
	CreateNewCampaign({CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, {}, {}, 0, {}}, {}, 0);
	월드::SetFloor(1);
	캐릭터::PlayerCharacter()->최대생명력_Default = 1'000'000;

	int fight = 0;
	const auto heldAfter = [&](int uses) {
		for(player.uses = 0; player.uses < uses;) {
			캐릭터::PlayerCharacter()->SetFullHP();
			player.Fight(101 + fight++ % 7);
			Master_Combat::GlobalCommand::DisposeCombat();
			engine::Stage::Advance(0.02f); // what has ended goes with the frame
		}
		월드::SetCurrentCombatSet(nullptr);
		Master_Combat::CombatInstance::_combatSet = nullptr;
		Global_CharacterDataGenerator::ForgetTheGone();
		return static_cast<long>(mallinfo2().uordblks);
	};
	for(auto _ : state) {
		const long before = heldAfter(1000);
		state.SetLabel(std::to_string((heldAfter(10000) - before) / 1024) + " KiB_more");
	}
}
BENCHMARK(MemoryOfARun)->Iterations(1);

}
