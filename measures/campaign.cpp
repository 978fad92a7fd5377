/*
 * Measures how long it takes to save and to load a run that holds a lot, on player data in a
 * temporary folder. LongRun fills the global campaign and saves it once, then each benchmark works
 * on that same state until the destructor deletes the run and its folder. Only one LongRun may
 * exist at a time, since the campaign and the random generators are shared by the whole program.
 */
#include "campaign/campaign.h"
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/options.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/ids/character_id.h"
#include "core/ids/seed_type.h"
#include "core/ids/tile_type.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "skills/skill.h"

#include <benchmark/benchmark.h>

#include <cstdlib>

using namespace Global_CampaignData;

namespace {

// A run near its end, on a disk of its own, with as much in it as the game has to give.
struct LongRun {
	LongRun()
	{
		engine::SetInfoLogged(false);
		Global_Random::Init();
		CreateNewCampaign({CampaignMode::시련의탑, 0, CharacterID::Scarlett_Warrior, {}, {}, 0, {}}, {}, 0);
		월드::SetFloor(7);
		// The limit of 60 is on the whole list, so relics that the new run already has count
		// towards it.
		for(const ArtifactID id : data.GetAllArtifactIDs())
			if(Members<ArtifactRow>::Find(id) && !유물::Has유물(id) && 유물::artifactList().size() < 60)
				유물::AddNew유물(id);
		// The check for the skill's row doesn't change while looping: without that row no
		// companion joins at all, with it they join until no slot is empty.
		while(캐릭터::HasEmptyAllySlot() && Members<SkillRow>::Find(SkillID(4018)))
			캐릭터::ForceAddNewAlly(Global_CharacterDataGenerator::GetCharacterData(CharacterID::Feline_Leader).get(),
			                        true);
		// The remainder runs from 0 to 11, so the types 1 to 12 are each noted 25 times.
		for(int tile = 0; tile < 300; ++tile)
			누적기록::UpdateData(static_cast<TileType>(1 + tile % 12));
		for(int skill = 0; skill < 60; ++skill)
			누적기록::UpdateData(SkillID(skill));
		for(const SeedType type : MembersOf<SeedType>())
			for(int draw = 0; draw < 500; ++draw)
				Global_Random::GetRandom(type)->Next();
		// LoadRun never saves, so this is the run that it reads.
		SaveAll_기본상태();
	}
	~LongRun()
	{
		DeleteCampaign();
		Global_CharacterDataGenerator::ForgetTheGone();
		engine::SetInfoLogged(true);
		std::filesystem::remove_all(folder);
	}

	static std::string MakeFolder()
	{
		std::string name = (std::filesystem::temp_directory_path() / "sevenfloors.XXXXXX").string();
		if(!mkdtemp(name.data()))
			throw std::runtime_error("no temporary folder");
		return name;
	}
	// The order matters: members are built as declared, and device needs the finished path.
	const std::string folder = MakeFolder();
	const engine::PlayerData device{folder};
	const Global_DataSheetLoader data;
};

void SaveRun(benchmark::State &state)
{
	const LongRun run;
	for(auto _ : state) {
		// One more coin each time, so that no save is of the same run as the one before. Adding it
		// is part of the measured time.
		유물::금화::Add(1, Arrival::Quiet);
		SaveAll_기본상태();
	}
}
BENCHMARK(SaveRun)->Unit(benchmark::kMicrosecond)->UseRealTime();

void LoadRun(benchmark::State &state)
{
	const LongRun run;
	for(auto _ : state) {
		LoadLastCampaign();
		Global_CharacterDataGenerator::ForgetTheGone();
	}
}
BENCHMARK(LoadRun)->Unit(benchmark::kMicrosecond)->UseRealTime();

}
