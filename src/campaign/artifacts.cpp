/*
 * Keeps the relics of a run, its gold and the pools that new relics are drawn from, all in one
 * state that is filled by a new or loaded run and emptied on reset. A relic is created,
 * registered, activated and only then announced on the bus. Losing one disposes it but leaves it
 * in the list, so the run still knows it for saves and records. Gold is a relic too, and its
 * counter is the amount, so it must exist before gold is added.
 */
#include "campaign/artifacts.h"

#include "artifacts/artifact.h"
#include "campaign/account.h"
#include "campaign/hero_classes.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/statistics.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/scene_type.h"
#include "core/main_camera.h"
#include "core/run_save.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "items/contract.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <array>
#include <unordered_map>

using 유물 = Global_CampaignData::유물;
using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;

namespace {

// Bits that can be combined: a relic that was handed over is saved with 1 | 2 = 3.
constexpr int removedFlag = 1, handedOverFlag = 2; // in a saved run

using Pool = std::vector<ArtifactID>;

struct State {
	std::vector<Ref<Artifact>> gained;
	std::vector<Ref<Artifact>> handedOver; // those that a contract was for; the run knows them, but never had them
	// Looks up both lists, so a relic that was handed over still counts as known and can't be
	// created again.
	std::unordered_map<ArtifactID, Ref<Artifact>> byID; // both
	Ref<Artifact> gold;
	std::array<Pool, 4> pools; // from common to unique
} state;

void Register(const Ref<Artifact> &artifact, std::vector<Ref<Artifact>> &list = state.gained)
{
	list.push_back(artifact);
	state.byID[artifact->artifactID()] = artifact;
}

}

const std::vector<Ref<Artifact>> &유물::artifactList() { return state.gained; }

// Counts lost relics too, as they stay in the list.
std::vector<ArtifactID> 유물::GetArtifactList_EachRarity(Rarity rarity)
{
	std::vector<ArtifactID> ids;
	for(const Ref<Artifact> &artifact : state.gained)
		if(artifact->rarity == rarity)
			ids.push_back(artifact->artifactID());
	return ids;
}

// Also finds relics that are disposed; whoever needs a working one asks the next method.
Artifact *유물::Get유물(ArtifactID id)
{
	const auto found = state.byID.find(id);
	return found == state.byID.end() ? nullptr : found->second.get();
}

Artifact *유물::Get활성화된유물(ArtifactID id)
{
	Artifact *artifact = Get유물(id);
	return artifact && !artifact->IsDisposed() ? artifact : nullptr;
}

int 유물::Get유물Value(ArtifactID id)
{
	const Artifact *artifact = Get활성화된유물(id);
	return artifact ? artifact->value : 0;
}

bool 유물::IsGoldBar(ArtifactID id)
{
	return id == ArtifactID::금괴_소 || id == ArtifactID::금괴_중 || id == ArtifactID::금괴_대;
}

// --- gaining and losing them

static Ref<Artifact> CreateFirst(ArtifactID id)
{
	if(유물::Has유물(id))
		throw TarselException("유물 중복 추가");
	return Artifact::Create(id);
}

void 유물::HandOver유물(ArtifactID id)
{
	const Ref<Artifact> artifact = CreateFirst(id);
	// A gold bar that was registered would make CreateFirst throw at the next one.
	if(!IsGoldBar(id)) // of those there are many
		Register(artifact, state.handedOver);
	artifact->DisposeArtifact();
	Contract::계약완료();
	Party::전역효과::Delete효과(EffectID::Outer_Inv_유물계약스택);
}

void 유물::AddNew유물(ArtifactID id, Arrival arrival)
{
	const Ref<Artifact> artifact = CreateFirst(id);
	// A bar does its work in OnGetArtifact and isn't kept, so any number of them can come.
	if(IsGoldBar(id)) {
		artifact->OnGetArtifact();
		Bus::CallOn유물획득(artifact.get());
		return;
	}
	// Registered first, so that whatever the following steps set off already finds the relic. The
	// bus hears of it last, when it is active.
	Register(artifact);
	artifact->OnGetArtifact_BeforeEnable();
	artifact->ActiveArtifact();
	artifact->OnGetArtifact();
	if(arrival == Arrival::Seen) {
		Sound_Global::Instance->Play(Sound_Global::UI_랜덤이벤트보상);
		UI::Call_UIEvent(UIEventID::Global_On유물갱신_With등장연출, artifact.get(), MainCamera::CameraWorldPosition());
	} else {
		UI::Call_UIEvent(UIEventID::Global_On유물갱신, artifact.get());
	}
	Bus::CallOn유물획득(artifact.get());
}

std::optional<ArtifactID> 유물::직업유물(CharacterID playerClass)
{
	const HeroClass *row = HeroClass::Find(playerClass);
	return row ? row->artifact : std::nullopt;
}

// Turns a relic the run already knows into a gold bar, so that Give유물 doesn't run into the
// exception for duplicates.
ArtifactID 유물::OrGold(ArtifactID id) { return Has유물(id) ? ArtifactID::금괴_중 : id; }
void 유물::Give유물(ArtifactID id, Arrival arrival) { AddNew유물(OrGold(id), arrival); }

void 유물::Add직업유물(CharacterID playerClass)
{
	if(const std::optional<ArtifactID> artifact = 직업유물(playerClass))
		AddNew유물(*artifact);
}

void 유물::Add랭크게임유물(int rankLevel)
{
	// Level 0 is 랭크1단계 itself and level 2 the second identifier after it, so these identifiers
	// must follow one another without a gap.
	AddNew유물(static_cast<ArtifactID>(static_cast<int>(ArtifactID::랭크1단계) + rankLevel));
}

void 유물::Remove유물(ArtifactID id)
{
	const Ref<Artifact> artifact = Get유물(id);
	if(!artifact)
		return;
	artifact->Lose();
	UI::Call_UIEvent(UIEventID::Global_On유물제거, artifact.get());
}

void 유물::Replace유물(ArtifactID fromId, ArtifactID toId, Arrival arrival)
{
	Remove유물(fromId);
	// If the new one is there already, the old one is still lost and nothing takes its place.
	if(!Has유물(toId)) // there is only one of each
		AddNew유물(toId, arrival);
}

// --- gold

Artifact *유물::금화::artifact() { return state.gold.get(); }
int 유물::금화::CurrentAmount() { return state.gold ? state.gold->value : 0; }

void 유물::금화::Add(int amount, Arrival arrival)
{
	DataEntity gain = DataEntity::고유데이터(amount);
	Bus::CallOnCalc금화획득량(&gain);
	Bus::CallOn금화획득할예정(&gain);
	// The listeners above may have changed the gain, so everything from here on uses this amount
	// and not the one asked for.
	const int more = gain.FinalValue();
	// Added up as long long, so that the sum can't overflow before Kept brings it back into range.
	state.gold->value = Kept(static_cast<long long>(state.gold->value) + more);
	누적기록::AddTotalGold(more);
	Bus::CallOn금화획득(more);
	if(arrival == Arrival::Quiet)
		return;
	UI::Call_UIEvent(UIEventID::Global_On유물갱신, state.gold.get());
	UI::Call_UIEvent(UIEventID::World_On금화변동, more);
	Sound_Global::Instance->Play(Sound_Global::UI_골드획득);
}

// Doesn't ask whether there is enough, so a caller who must not go below zero has to check
// beforehand.
void 유물::금화::ForceSubtract(int amount, Loss loss)
{
	if(amount == 0)
		return;
	state.gold->value -= amount;
	누적기록::AddConsumedGold(amount);
	// Gold that was merely lost isn't reported as spent, though the statistics above count it
	// either way.
	if(loss != Lost)
		Bus::CallOn금화소모(amount);
	UI::Call_UIEvent(UIEventID::Global_On유물갱신, state.gold.get());
	UI::Call_UIEvent(UIEventID::World_On금화변동, -amount);
	if(loss != PaidInAFight && Global_SceneManager::CurrentScene() != SceneType::Title)
		Sound_Global::Instance->Play(Sound_Global::UI_골드소모);
}

// --- what the run may offer

const std::vector<ArtifactID> &유물::commonArtifactPool() { return state.pools[0]; }
const std::vector<ArtifactID> &유물::uncommonArtifactPool() { return state.pools[1]; }
const std::vector<ArtifactID> &유물::rareArtifactPool() { return state.pools[2]; }
const std::vector<ArtifactID> &유물::uniqueArtifactPool() { return state.pools[3]; }

void 유물::ConstructArtifactPool()
{
	const CampaignAccount &account = *CampaignAccount::Instance;
	const Pool locked = account.CurrentUnlockData().lockedArtifacts, banned = account.BannedArtifacts();
	const bool withTrials = account.BetaArtifacts();
	const auto &data = Global_DataSheetLoader::Instance();
	const Pool *all[] = {&data.commonArtifactPool, &data.uncommonArtifactPool, &data.rareArtifactPool,
	                     &data.uniqueArtifactPool};
	for(int rarity = 0; rarity < 4; ++rarity) {
		state.pools[rarity] = *all[rarity];
		std::erase_if(state.pools[rarity], [&](ArtifactID id) {
			// Identifiers above 9999 are content on trial and stay out unless the account takes
			// part.
			return std::ranges::count(locked, id) || std::ranges::count(banned, id) ||
			       (!withTrials && static_cast<int>(id) > 9999);
		});
	}
}

void 유물::SaveArtifactPool()
{
	// Commas part the four rarities and underscores the identifiers, as in 101_102,,205,301, where
	// the second pool is empty. Four empty pools still give ",,,", so loading can tell them from a
	// missing save.
	Global_CampaignSaveLoadHelper::Save(
	    SaveDataKey::유물풀, Join(state.pools, ',', [](const Pool &pool) { return Join(pool, '_', Number); }));
}

void 유물::LoadArtifactPool()
{
	const std::string text = Global_CampaignSaveLoadHelper::Load(SaveDataKey::유물풀).value_or("");
	if(text.empty())
		return ConstructArtifactPool();
	const SavedFields fields(text, ',', 4, SavedFields::any);
	for(int rarity = 0; rarity < 4; ++rarity) {
		state.pools[rarity].clear();
		if(fields[rarity].empty())
			continue;
		const SavedFields ids(fields[rarity], '_', 1, SavedFields::any);
		for(std::size_t i = 0; i < ids.Count(); ++i)
			if(const auto id = ids.Member<ArtifactID>(i); Global_DataSheetLoader::Instance().GetTableData(id))
				state.pools[rarity].push_back(id); // what the game doesn't have can't be offered
	}
}

// --- the module

void 유물::OnCreateNewCampaign(CharacterID playerClass)
{
	// Gold comes first, because Add writes to it. The class relic follows after both amounts, so
	// its rule has no part in them.
	state.gold = Artifact::Create(ArtifactID::금화);
	Register(state.gold);
	금화::Add(CONST::DEFAULT_START_GOLD);
	금화::Add(CampaignAccount::Instance->CurrentUnlockData().gold);
	Add직업유물(playerClass);
}

// After the number, the counter and the flags of each; those that were handed over have a flag of their own.
void 유물::SaveCurrentState()
{
	std::string text = Join(state.gained, ',', [](const Ref<Artifact> &artifact) { return artifact->Serialize(); });
	// The comma in front relies on the first list not being empty, which holds as gold is in it. A
	// relic 57 that was handed over is written as 57_0_3.
	for(const Ref<Artifact> &artifact : state.handedOver)
		text +=
		    ',' + Join({static_cast<int>(artifact->artifactID()), artifact->value, removedFlag | handedOverFlag}, '_');
	Global_CampaignSaveLoadHelper::Save(SaveDataKey::유물, text);
}

void 유물::LoadLastCampaign()
{
	const std::string text = LoadSlot(SaveDataKey::유물);
	for(const std::string_view entry : SplitList(text, ',')) {
		// The flags may be absent, which counts as neither removed nor handed over.
		const SavedFields fields(entry, '_', 2, 3);
		if(Has유물(fields.Member<ArtifactID>(0)))
			throw TarselStringParseException("an artifact is there twice: " + std::string(entry));
		const Ref<Artifact> artifact = Artifact::Create(entry);
		const bool wasHandedOver = fields.Count() > 2 && (fields.Int(2) & handedOverFlag);
		Register(artifact, wasHandedOver ? state.handedOver : state.gained);
		if(wasHandedOver)
			artifact->DisposeArtifact(); // whatever a damaged save says
		else
			artifact->ActiveArtifact();
	}
	state.gold = Get활성화된유물(ArtifactID::금화);
	// Gold that was removed or is listed as handed over is refused as well, since the rest of the
	// run relies on it.
	if(!state.gold || !std::ranges::count(state.gained, state.gold))
		throw TarselStringParseException("there is no gold among the artifacts: " + text);
}

void 유물::OnResetCampaignData()
{
	// Disposed before the list is cleared, since a Ref held elsewhere could keep one alive. Those
	// handed over were disposed on arrival.
	for(const Ref<Artifact> &artifact : state.gained)
		artifact->DisposeArtifact();
	state = {};
}

engine::Json 유물::GetCampaignRecord()
{
	engine::Json list = engine::Json::object();
	// 1 is a relic still held at the end, 2 one that was lost on the way.
	for(const Ref<Artifact> &artifact : state.gained)
		list[Key::GetKey(artifact->artifactID())] = artifact->IsDisposed() ? 2 : 1;
	engine::Json counts;
	for(const Rarity rarity : {Rarity::None, Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Unique})
		counts["ArtifactCount_" + std::string(NameOf(rarity))] = GetArtifactList_EachRarity(rarity).size();
	counts["ArtifactCount_Total"] = state.gained.size();
	return {{"ArtifactList", list}, {"ArtifactCount", counts}};
}
