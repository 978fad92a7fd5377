/*
 * Keeps a run in the store as separate texts under fixed keys, and packs them into one text or
 * unpacks them again. Save, Load and Reset reach one slot through GetSaveKey; Serialize,
 * Deserialize and DeleteLastCampaignData walk the whole list of slots, with the version and the
 * play state beside it. Changes stay in the store until WriteFile flushes it.
 */
#include "core/run_save.h"

#include "core/constants.h"
#include "core/failures.h"
#include "core/local_save.h"
#include "core/text.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"

#include <iterator>

using engine::Store;
using RunSave = Global_CampaignSaveLoadHelper;

namespace {

// The position of a name is the number of its SaveDataKey, and also its place in the text of
// Serialize. Both lists must therefore grow together, and a new order would put the texts of older
// runs into the wrong slots.
constexpr const char *slots[] = {
    "md_md",      "ch_player", "ch_allies",   "ch_allyskill",    "ch_vp",          "ch_outerfx",    "sk_sp",
    "sk_upgrade", "sk_tree",   "af_artifact", "af_artifactpool", "cb_consumable",  "wd_world",      "wd_floormap",
    "wd_random",  "wd_dice",   "ev_env",      "sc_score",        "av_adversity",   "mc_magnacarta", "ep_expansion",
    "rc_setting", "rc_status", "rc_count",    "rc_defeat",       "ac_achievement",
};
constexpr int slotCount = std::size(slots);
constexpr const char *version = "vs_vs", *playState = "st_st";

}

void RunSave::InitCampaignData() { Store().SetInt(version, CONST::CURRENT_SAVE_VERSION); }
// Only the same number passes, so a run of a newer version is refused like one of an older
// version.
bool RunSave::CheckSaveVersion() { return Store().GetInt(version) == CONST::CURRENT_SAVE_VERSION; }

void RunSave::Save(SaveDataKey type, std::string_view value) { Store().SetText(GetSaveKey(type), value); }
std::optional<std::string> RunSave::Load(SaveDataKey type) { return Store().GetText(GetSaveKey(type)); }
void RunSave::Reset(SaveDataKey type) { Store().Delete(GetSaveKey(type)); }

void RunSave::SetFlag(SaveFlagKey type, bool value, bool immediateWrite)
{
	Store().SetInt(GetFlagKey(type), value ? 1 : 0);
	if(immediateWrite)
		WriteFile();
}
bool RunSave::IsFlag(SaveFlagKey type) { return Store().GetInt(GetFlagKey(type)) == 1; }

void RunSave::WriteFile() { Store().Flush(); }

void RunSave::DeleteLastCampaignData()
{
	Store().Delete(playState);
	Store().Delete(version);
	Store().Delete(GetFlagKey(SaveFlagKey::is진행중캠페인존재));
	for(const char *slot : slots)
		Store().Delete(slot);
}

// Version, play state and the 26 slots, joined by '~', make 28 fields; the random streams, if
// there are any, are the 29th. A slot without a text still gives an empty field, so that those
// after it keep their places. No text may contain '~' itself, since Deserialize counts the fields.
std::string RunSave::Serialize()
{
	std::string data = std::to_string(Store().GetInt(version)) + '~' + PlayState::LoadState();
	for(const char *slot : slots)
		data += '~' + Store().GetText(slot).value_or("");
	if(const auto streams = Global_LocalSaveLoadHelper::LoadRandomSeedData())
		data += '~' + *streams;
	return data;
}

void RunSave::Deserialize(std::string_view dataStr)
{
	if(dataStr.empty())
		return DeleteLastCampaignData();

	const auto fields = Split(dataStr, '~');
	const bool hasStreams = fields.size() == 3 + slotCount && !fields.back().empty();
	if(fields.size() != 2 + slotCount && !hasStreams)
		throw TarselStringParseException("a saved run of " + std::to_string(fields.size()) + " fields");
	Store().SetInt(version, ToInt(fields[0])); // the last that can fail
	// Not flushed yet: the one WriteFile at the end covers the flag, the slots and the streams.
	SetFlag(SaveFlagKey::is진행중캠페인존재, true, false);
	Store().SetText(playState, fields[1]);
	for(int slot = 0; slot < slotCount; ++slot)
		Store().SetText(slots[slot], fields[2 + slot]);
	if(hasStreams)
		Global_LocalSaveLoadHelper::SaveRandomSeedData(std::string(fields.back()));
	else
		Global_LocalSaveLoadHelper::DeleteRandomSeedData(); // those of another run
	WriteFile();
}

std::string RunSave::GetSaveKey(SaveDataKey type)
{
	const int slot = static_cast<int>(type);
	if(slot >= 0 && slot < slotCount)
		return slots[slot];
	// A key out of range gets a name of its own, so that it can't overwrite a real slot.
	engine::LogError("SAVE DATA KEY ERROR : " + std::to_string(slot));
	return "trash_s";
}

std::string RunSave::GetFlagKey(SaveFlagKey type)
{
	if(type == SaveFlagKey::is진행중캠페인존재)
		return "is_campaign";
	engine::LogError("SAVE FLAG KEY ERROR : " + std::to_string(static_cast<int>(type)));
	return "trash_i";
}

void RunSave::PlayState::WriteState_기본() { Store().SetText(playState, "0"); }
void RunSave::PlayState::WriteState_전투진입(std::string_view serializedCombatSet)
{
	WriteState(PlayStateType::전투진입, serializedCombatSet);
}
// 전투진입 is number 2, so with "abc" the state becomes "2:abc", and with nothing to add just "2".
void RunSave::PlayState::WriteState(PlayStateType where, std::string_view what)
{
	Store().SetText(playState, std::to_string(static_cast<int>(where)) + (what.empty() ? "" : ':' + std::string(what)));
}
std::string RunSave::PlayState::LoadState() { return Store().GetText(playState).value_or(""); }
