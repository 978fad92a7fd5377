/*
 * Counts what happens in a run, for its save and its final record. All of it lies in one object,
 * which a new or loaded run replaces as a whole and a reset empties. Sums go through Add and
 * counts by key through Entry, while a routine adds the playing time frame by frame. One table of
 * the count lists drives saving, loading and the record. In saved text a comma parts fields and an
 * ampersand parts the items within a field.
 */
#include "campaign/statistics.h"

#include "artifacts/artifact.h"
#include "campaign/saved_text.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/numbers.h"
#include "core/run_save.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "engine/parse.h"
#include "engine/routine.h"
#include "engine/time.h"
#include "items/consumable.h"
#include "run/combat_set.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <charconv>

using 누적기록 = Global_CampaignData::누적기록;
using Counts = 누적기록::Counts;
using Save = Global_CampaignSaveLoadHelper;

namespace {

// In the order in which they are saved.
struct Statistics {
	int difficulty = 0;
	// "NULL" stands for none here and in the save, so that no field is left empty.
	std::string startArtifact = "NULL", startConsumable = "NULL";
	bool masterKeyUsed = false;

	float playTime = 0; // real seconds
	int totalSP = 0, totalStamina = 0, totalGold = 0;
	int consumedSP = 0, consumedStamina = 0, consumedGold = 0;
	int date = 0;
	std::vector<std::string> route; // every tile that brought something
	// Goes up by one in LoadLastCampaign.
	int loads = 0;

	Counts tiles, allies, gainedConsumables, usedConsumables, randomEventChoices, restChoices, usedSkills;

	struct {
		std::string battleSet = "NULL", character = "NULL", artifact = "NULL", effect = "NULL", consumable = "NULL",
		            title = "NULL";
	} death;
} run;

// The name is the key in the record; the member pointer lets one loop reach each list.
struct NamedCounts {
	const char *name;
	Counts Statistics::*counts;
};
// The order is part of the save format: list i fills the fields 2i and 2i + 1. Moving a row would
// read existing saves into the wrong lists.
constexpr NamedCounts allCounts[] = {{"TileCount", &Statistics::tiles},
                                     {"AllyCount", &Statistics::allies},
                                     {"GainedConsumable", &Statistics::gainedConsumables},
                                     {"ConsumedConsumable", &Statistics::usedConsumables},
                                     {"RandomEventChoice", &Statistics::randomEventChoices},
                                     {"RestChoice", &Statistics::restChoices},
                                     {"UsedSkill", &Statistics::usedSkills}};

// Finds the count for a key, or appends it with 0. The reference holds until the list next grows,
// so it should be used at once.
int &Entry(Counts &counts, const std::string &key)
{
	const auto found = std::ranges::find(counts, key, &Counts::value_type::first);
	return found == counts.end() ? counts.emplace_back(key, 0).second : found->second;
}

std::string TileKey(TileType type) { return "TILE_" + ToUpper(NameOf(type)); }
// Built from the number of the enum value, so renumbering RestType would change what saved counts
// mean.
std::string RestKey(RestType type) { return "REST_" + Number(type); }

// --- the clock of the run, which runs from its beginning or loading to its reset

engine::RoutineHandle playClock;

// Has no end of its own; StartClock and the reset stop it through its handle.
engine::Routine CountPlayTime()
{
	for(;;) {
		co_await engine::NextFrame();
		run.playTime += engine::Time::RealDelta();
	}
}

void StartClock()
{
	// The old clock is stopped first, or two of them would add the same time twice.
	engine::Routines::Stop(playClock);
	playClock = engine::Routines::Start(CountPlayTime());
}

}

// --- counting

static void Add(int &sum, int value) { sum = Kept(static_cast<long long>(sum) + value); }

// These sums are formed in long long inside Add, so they can't overflow before Kept turns them
// back into an int.
void 누적기록::AddTotalSP(int value) { Add(run.totalSP, value); }
void 누적기록::AddConsumedSP(int value) { Add(run.consumedSP, value); }
void 누적기록::AddTotalStamina(int value) { Add(run.totalStamina, value); }
void 누적기록::AddConsumedStamina(int value) { Add(run.consumedStamina, value); }
void 누적기록::AddTotalGold(int value) { Add(run.totalGold, value); }
void 누적기록::AddConsumedGold(int value) { Add(run.consumedGold, value); }
void 누적기록::AddDate(int value) { run.date += value; }

void 누적기록::UpdateData(TileType type)
{
	// The route keeps order and repeats, the counts don't: two tiles of one type give two entries
	// here and a single count of 2.
	run.route.push_back(TileKey(type));
	++Entry(run.tiles, run.route.back());
}
void 누적기록::UpdateData(CharacterID id) { ++Entry(run.allies, Key::GetKey(id)); }
void 누적기록::UpdateData(RestType type) { ++Entry(run.restChoices, RestKey(type)); }
void 누적기록::UpdateData(SkillID id) { ++Entry(run.usedSkills, Key::GetKey(id)); }
void 누적기록::UpdateData_GainedConsumable(ConsumableID id) { ++Entry(run.gainedConsumables, Key::GetKey(id)); }
void 누적기록::UpdateData_ConsumedConsumable(ConsumableID id) { ++Entry(run.usedConsumables, Key::GetKey(id)); }
void 누적기록::UpdateData_RandomEventChoice(int id, int index)
{
	// This list holds the index of the choice, not a number of times. Option 2 is stored as 2, and
	// a later choice in the same event overwrites it.
	Entry(run.randomEventChoices, Key::Make("RANDOMEVENT", id)) = index;
}

void 누적기록::RecordDeath(ActiveEntity *entity)
{
	// Cleared first, so that a death outside a fight has neither battle set nor title.
	run.death.title = run.death.battleSet = "NULL";
	if(const Data_CombatSet *fight = 월드::currentCombatSet()) {
		run.death.battleSet = fight->combatSetKey;
		// The second part is the number of the effect: from "3_120" the title becomes the key of
		// effect 120. Text with more or fewer parts leaves "NULL".
		if(const auto title = Split(fight->monsterTitleData, '_'); title.size() == 2) // place and effect
			run.death.title = Key::GetKey(static_cast<EffectID>(ToInt(title[1])));
	}
	// The four sources are checked independently, so more than one can be recorded for the same
	// death.
	if(entity->주체캐릭터)
		run.death.character = Key::GetKey(entity->주체캐릭터->characterID());
	if(entity->주체유물)
		run.death.artifact = Key::GetKey(entity->주체유물->artifactID());
	if(entity->주체효과)
		run.death.effect = Key::GetKey(entity->주체효과->id());
	if(entity->주체소모품)
		run.death.consumable = Key::GetKey(entity->주체소모품->id());
}

// --- reading

bool 누적기록::masterKeyUsed() { return run.masterKeyUsed; }
int 누적기록::loadCount() { return run.loads; }
int 누적기록::campaignDate() { return run.date; }
int 누적기록::GetRestChoiceCount(RestType type)
{
	// Searches without Entry, so that asking doesn't add an empty count to the save.
	const auto found = std::ranges::find(run.restChoices, RestKey(type), &Counts::value_type::first);
	return found == run.restChoices.end() ? 0 : found->second;
}
// This is the live list, not a copy; it changes with further gains and is emptied by a reset.
const Counts &누적기록::GetGainedConsumable_ForCollection() { return run.gainedConsumables; }

// --- the module

void 누적기록::OnCreateNewCampaign(int difficulty, std::optional<ArtifactID> startArtifactID,
                                   std::optional<ConsumableID> startConsumableID, bool masterKeyUsed)
{
	// Emptied before anything is set, so nothing of the run before carries over.
	run = {};
	run.difficulty = difficulty;
	run.masterKeyUsed = masterKeyUsed;
	if(startArtifactID)
		run.startArtifact = Key::GetKey(*startArtifactID);
	if(startConsumableID) // counted as gained once it lies in the bag
		run.startConsumable = Key::GetKey(*startConsumableID);
	StartClock();
}

// Seven digits at most, as 1.234568E+07 beyond them.
static std::string SecondsToText(float seconds)
{
	// Seven digits with sign, point and exponent fit easily into 32 characters.
	char text[32];
	const auto [end, error] = std::to_chars(text, std::end(text), seconds, std::chars_format::general, 7);
	std::replace(text, end, 'e', 'E');
	return std::string(text, end);
}

static float TextToSeconds(std::string_view text) // 0 for what is no number
{
	return engine::ParseNumber<float>(text).value_or(0.f);
}

static const auto AsItIs = [](const std::string &text) { return text; };

// Writes ten fields: the playing time, seven numbers, the route and the loads. It stands apart
// from SaveCurrentState because loading needs this slot written too.
static void SaveStatus()
{
	const std::string numbers = Join(
	    {run.totalSP, run.totalStamina, run.totalGold, run.consumedSP, run.consumedStamina, run.consumedGold, run.date},
	    ',');
	const std::string route = run.route.empty() ? "NULL" : Join(run.route, '&', AsItIs);
	Save::Save(SaveDataKey::누적상태,
	           SecondsToText(run.playTime) + ',' + numbers + ',' + route + ',' + std::to_string(run.loads));
}

// Gives two fields, keys and then numbers, such as "A&B,3&1". An empty list also gives two, which
// keeps the lists behind it at their positions.
static std::string Serialize(const Counts &counts)
{
	if(counts.empty())
		return "NULL,NULL";
	return Join(counts, '&', [](const auto &entry) { return entry.first; }) + ',' +
	       Join(counts, '&', [](const auto &entry) { return std::to_string(entry.second); });
}

static Counts ToCounts(std::string_view keys, std::string_view values)
{
	if(keys == "NULL")
		return {};
	const auto names = Split(keys, '&');
	// Asks for as many numbers as there are keys, since the two are matched by position.
	const SavedFields numbers(values, '&', names.size());
	Counts counts;
	for(std::size_t i = 0; i < names.size(); ++i)
		counts.emplace_back(names[i], numbers.Int(i));
	return counts;
}

void 누적기록::SaveCurrentState()
{
	Save::Save(SaveDataKey::시작설정, std::to_string(run.difficulty) + ',' + run.startArtifact + ',' +
	                                      run.startConsumable + ',' + std::string(Word(run.masterKeyUsed)));
	SaveStatus();
	// Seven lists of two fields each make the 14 that loading expects.
	Save::Save(SaveDataKey::누적횟수,
	           Join(allCounts, ',', [](const NamedCounts &each) { return Serialize(run.*each.counts); }));
	const auto &death = run.death;
	// The order must match that of the causes in LoadLastCampaign.
	Save::Save(SaveDataKey::패배원인,
	           Join(std::initializer_list<std::string>{death.battleSet, death.character, death.artifact, death.effect,
	                                                   death.consumable, death.title},
	                ',', AsItIs));
}

void 누적기록::LoadLastCampaign()
{
	const std::string setting = LoadSlot(SaveDataKey::시작설정), status = LoadSlot(SaveDataKey::누적상태);
	const SavedFields start(setting, ',', 4), state(status, ',', 10);
	// The route is appended to below, so it has to start empty.
	run = {};
	run.difficulty = start.Int(0);
	run.startArtifact = start[1];
	run.startConsumable = start[2];
	run.masterKeyUsed = start.Bool(3);

	run.playTime = TextToSeconds(state[0]);
	// In the order in which SaveStatus writes them. Field 0 is the playing time, so totalSP is
	// field 1 and the date field 7.
	int *const numbers[] = {&run.totalSP,         &run.totalStamina, &run.totalGold, &run.consumedSP,
	                        &run.consumedStamina, &run.consumedGold, &run.date};
	for(std::size_t i = 0; i < std::size(numbers); ++i)
		*numbers[i] = state.Int(i + 1);
	if(state[8] != "NULL")
		for(const std::string_view tile : Split(state[8], '&'))
			run.route.emplace_back(tile);
	// This load is included: a saved 2 becomes 3.
	run.loads = state.Int(9) + 1;

	const std::string countTexts = LoadSlot(SaveDataKey::누적횟수), deathTexts = LoadSlot(SaveDataKey::패배원인);
	const SavedFields counts(countTexts, ',', 2 * std::size(allCounts)), death(deathTexts, ',', 6);
	// For i = 1, the fields 2 and 3 become the keys and numbers of the allies.
	for(std::size_t i = 0; i < std::size(allCounts); ++i)
		run.*allCounts[i].counts = ToCounts(counts[2 * i], counts[2 * i + 1]);
	std::string *const causes[] = {&run.death.battleSet, &run.death.character,  &run.death.artifact,
	                               &run.death.effect,    &run.death.consumable, &run.death.title};
	for(std::size_t i = 0; i < std::size(causes); ++i)
		*causes[i] = death[i];

	StartClock();
	// The other slots still hold what was just read; the load count is what has changed.
	SaveStatus();
	Save::WriteFile(); // a load counts even if the run is never saved again
}

void 누적기록::OnResetCampaignData()
{
	// Stopped before the run is emptied, or the clock would go on adding time to it.
	engine::Routines::Stop(playClock);
	playClock = nullptr;
	run = {};
}

engine::Json 누적기록::GetCampaignRecord()
{
	engine::Json counts;
	for(const auto &[name, member] : allCounts) {
		// Made an object at once, so that an empty list appears as {} and not as null.
		engine::Json &list = counts[name] = engine::Json::object();
		for(const auto &[key, value] : run.*member)
			list[key] = value;
	}
	return {{"StartSetting",
	         {{"Difficulty", run.difficulty},
	          {"StartArtifact", run.startArtifact},
	          {"StartConsumable", run.startConsumable},
	          {"MasterKeyUsed", run.masterKeyUsed}}},
	        {"CampaignStatus",
	         {{"PlayTime", ToWhole(run.playTime)},
	          {"TotalSP", run.totalSP},
	          {"TotalStamina", run.totalStamina},
	          {"TotalGold", run.totalGold},
	          {"ConsumedSP", run.consumedSP},
	          {"ConsumedStamina", run.consumedStamina},
	          {"ConsumedGold", run.consumedGold},
	          {"CampaignDate", run.date},
	          {"PassedRoute", run.route},
	          {"LoadCount", run.loads}}},
	        {"RecordedCount", counts}};
}

engine::Json 누적기록::GetDefeatRecord()
{
	// These two are in the record even as "NULL", while the causes below are left out when there
	// is none.
	engine::Json record = {{"Defeat_BattleSet", run.death.battleSet}, {"Defeat_TitleEffectID", run.death.title}};
	const auto add = [&record](const char *name, const std::string &key) {
		if(key != "NULL")
			record[name] = key;
	};
	add("Defeat_CharacterID", run.death.character);
	add("Defeat_ArtifactID", run.death.artifact);
	add("Defeat_EffectID", run.death.effect);
	add("Defeat_ConsumableID", run.death.consumable);
	return record;
}
