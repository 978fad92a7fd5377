/*
 * Reads the tables from CSV texts once, at construction, and answers lookups from memory
 * afterwards. Tables keeps the rows, an index for each table and lists of what may appear, by
 * floor, kind or party; the loader's constructor then sorts artifacts and consumables into pools
 * by rarity. Indexes and lists point into the rows, so nothing may change the rows after loading,
 * and the pointers and spans handed out last only as long as the loader. The newest loader is the
 * one that Instance returns.
 */
#include "core/tables/data_sheet_loader.h"

#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "core/tables/text_column.h"
#include "engine/log.h"
#include "engine/template.h"
#include "engine/text_file.h"

#include <algorithm>
#include <unordered_map>

namespace {

// Lets texts be found by views of texts.
struct TextHash : std::hash<std::string_view> {
	using is_transparent = void;
};
template <class Value> using ByText = std::unordered_map<std::string, Value, TextHash, std::equal_to<>>;
// Ids that are texts get the map that can be searched by a view without building a std::string;
// numbers and enums get the ordinary one.
template <class ID, class Value> using By =
    std::conditional_t<std::is_same_v<ID, std::string>, ByText<Value>, std::unordered_map<ID, Value>>;

// The rows of a table, found by one of their fields.
template <auto field> class Table;
// Row and ID are deduced from the member pointer: Table<&RewardSetTableData::key> holds
// RewardSetTableData rows and finds them by key.
template <class Row, class ID, ID Row::*field> class Table<field> {
public:
	// The order matters: erasing moves the rows that remain, so the index may take their addresses
	// only afterwards. If two rows share an id, emplace keeps the first for Find, while a walk
	// over the table still meets both.
	void Read(const Global_DataSheetLoader::Source &source, const std::string &file)
	{
		rows = ReadRows<Row>(file, source(file));
		// What has been switched off does not exist.
		if constexpr(std::is_same_v<Row, ArtifactTableData> || std::is_same_v<Row, ConsumableTableData>)
			std::erase_if(rows, [](const Row &row) { return !row.isonoff; });
		for(const Row &row : rows)
			index.emplace(row.*field, &row);
	}
	// Null for an id that no row has. The parameter is a template so that a std::string_view
	// reaches the map as it is.
	template <class Any> const Row *Find(const Any &id) const
	{
		const auto found = index.find(id);
		return found == index.end() ? nullptr : found->second;
	}
	auto begin() const { return rows.begin(); }
	auto end() const { return rows.end(); }

private:
	std::vector<Row> rows;
	By<ID, const Row *> index;
};

template <class Row> using ByFloor = std::unordered_map<int, std::vector<const Row *>>;

}

// Everything loaded, kept out of the header. The members from artifactIDs on are derived from the
// tables above them and are filled only after these have been read.
struct Global_DataSheetLoader::Tables {
	explicit Tables(const Source &source);

	Table<&CharacterTableData::id> characters;
	Table<&SkillTableData::id> skills;
	Table<&ArtifactTableData::id> artifacts;
	Table<&ConsumableTableData::id> consumables;
	Table<&BattleSetTableData::index> battleSets;
	Table<&RandomEventTableData::index> randomEvents;
	Table<&BattleEventTableData::key> battleEvents;
	Table<&DLEventTableData::key> dlEvents;
	Table<&RewardSetTableData::key> rewardSets;
	Table<&RewardPoolData::key> rewardPools;
	Table<&ScoreTableData::index> scores;
	Table<&AchievementTableData::index> achievements;
	Table<&MagnaCartaTableData::id> magnaCartas;
	ByText<std::string> texts;

	std::vector<ArtifactID> artifactIDs;
	std::vector<int> possibleScores, possibleAchievements;
	std::vector<MagnaCartaID> possibleMagnaCartas;
	std::array<ByFloor<BattleSetTableData>, 6> possibleBattleSets; // by CombatTileType
	ByFloor<RandomEventTableData> possibleRandomEvents;
	ByText<std::vector<const DLEventTableData *>> possibleDLEvents; // by party
};

const Global_DataSheetLoader *Global_DataSheetLoader::instance = nullptr;

std::string Global_DataSheetLoader::ReadFromPack(const std::string &file)
{
	return engine::ReadTextFile(engine::AssetsFolder() + "/tables/" + file);
}

Global_DataSheetLoader::Tables::Tables(const Source &source)
{
	// The rows are temporary, so key and text are moved out of them. Of all the columns only the
	// one that textColumn points to is kept, and of a repeated key only the first text.
	for(TextKeyTableData &row : ReadRows<TextKeyTableData>("texts.csv", source("texts.csv")))
		texts.emplace(std::move(row.textkey), std::move(row.*textColumn));
	characters.Read(source, "characters.csv");
	skills.Read(source, "skills.csv");
	artifacts.Read(source, "artifacts.csv");
	consumables.Read(source, "consumables.csv");
	battleSets.Read(source, "battle_sets.csv");
	randomEvents.Read(source, "random_events.csv");
	battleEvents.Read(source, "battle_events.csv");
	dlEvents.Read(source, "dl_events.csv");
	rewardSets.Read(source, "reward_sets.csv");
	rewardPools.Read(source, "reward_pools.csv");
	scores.Read(source, "scores.csv");
	achievements.Read(source, "achievements.csv");
	magnaCartas.Read(source, "oaths.csv");

	for(const ArtifactTableData &row : artifacts)
		artifactIDs.push_back(row.id);

	// The position of a name must be the number of its CombatTileType, because GetBattleSetTable
	// uses that number as the index. An "ELITE" row with the floors 2 and -1 goes into
	// possibleBattleSets[4][2] and nowhere else. A row with any other name gets into no list, but
	// can still be found by its index.
	static constexpr std::string_view fights[] = {"PEOPLE", "MONSTER", "HARDMONSTER", "ULTRAMONSTER", "ELITE", "BOSS"};
	for(const BattleSetTableData &row : battleSets)
		for(size_t kind = 0; kind < std::size(fights); ++kind)
			if(row.tiletype == fights[kind])
				for(int floor : row.appearfloors)
					if(floor != -1)
						possibleBattleSets[kind][floor].push_back(&row);

	// An event of weight 0 is kept out of the lists by floor, yet GetRandomEventTableData still
	// finds it.
	for(const RandomEventTableData &row : randomEvents)
		if(row.appearweight != 0)
			for(int floor : row.appearfloors)
				possibleRandomEvents[floor].push_back(&row);

	// Each known party gets its list first, even if it stays empty. So
	// GetPossibleDLEvent_PartyCombi can tell a party without events from a text that is no party,
	// and at() below stops the loading with an exception when a row names an unknown party.
	for(std::string_view party : DLEventTableData::parties)
		possibleDLEvents.emplace(party, std::vector<const DLEventTableData *>());
	for(const DLEventTableData &row : dlEvents)
		if(!NullKeyExtension::IsNullKey(row.party))
			possibleDLEvents.at(row.party).push_back(&row);

	// Unlike artifacts and consumables, scores, achievements and magna cartas that are switched
	// off stay in their tables: they are missing from these lists, but can be found by id.
	for(const ScoreTableData &row : scores)
		if(row.activation)
			possibleScores.push_back(row.index);
	for(const AchievementTableData &row : achievements)
		if(row.isonoff)
			possibleAchievements.push_back(row.index);
	for(const MagnaCartaTableData &row : magnaCartas)
		if(row.activation)
			possibleMagnaCartas.push_back(row.id);
}

Global_DataSheetLoader::Global_DataSheetLoader(const Source &source) : tables(std::make_unique<Tables>(source))
{
	std::vector<ArtifactID> *const artifactPools[] = {&commonArtifactPool, &uncommonArtifactPool, &rareArtifactPool,
	                                                  &uniqueArtifactPool};
	// The rarity is used as the index, so Common to Unique must be numbered 0 to 3 in the order of
	// the pool arrays. An id of any other rarity goes into no pool.
	const auto byRarity = [](auto &pools, Rarity rarity, auto id) {
		if(Rarity::Common <= rarity && rarity <= Rarity::Unique)
			pools[static_cast<int>(rarity)]->push_back(id);
	};
	for(const ArtifactTableData &row : tables->artifacts)
		if(row.randomreward)
			byRarity(artifactPools, row.rarity, row.id);

	std::vector<ConsumableID> *const consumablePools[] = {&commonConsumablePool, &uncommonConsumablePool,
	                                                      &rareConsumablePool, &uniqueConsumablePool};
	std::vector<ConsumableID> *const fishPools[] = {&commonFishPool, &uncommonFishPool, &rareFishPool, &uniqueFishPool};
	// Food must also be a random reward to get into its pool, but fish need not be: a fish without
	// randomreward stands in entireConsumablePool and its fish pool only.
	for(const ConsumableTableData &row : tables->consumables) {
		entireConsumablePool.push_back(row.id);
		if(row.randomreward) {
			byRarity(consumablePools, row.rarity, row.id);
			if(row.isfood)
				randomRewardFoodPool.push_back(row.id);
		}
		if(row.isfish)
			byRarity(fishPools, row.rarity, row.id);
	}
	// Set last, so that a loader whose tables fail to load never takes the place of the one before
	// it.
	instance = this;
}

Global_DataSheetLoader::~Global_DataSheetLoader()
{
	// A newer loader may have taken over already, and must then stay in place.
	if(instance == this)
		instance = nullptr;
}

const Global_DataSheetLoader &Global_DataSheetLoader::Instance()
{
	if(!instance)
		throw TarselNotImplementedException("싱글톤 인스턴스 없음");
	return *instance;
}

const CharacterTableData *Global_DataSheetLoader::GetTableData(CharacterID id) const
{
	return tables->characters.Find(id);
}
const SkillTableData *Global_DataSheetLoader::GetTableData(SkillID id) const { return tables->skills.Find(id); }
// Also null for an artifact that is switched off, since Read has dropped its row; the same holds
// for consumables.
const ArtifactTableData *Global_DataSheetLoader::GetTableData(ArtifactID id) const
{
	return tables->artifacts.Find(id);
}
const ConsumableTableData *Global_DataSheetLoader::GetTableData(ConsumableID id) const
{
	return tables->consumables.Find(id);
}
const ScoreTableData *Global_DataSheetLoader::GetScoreTableData(int id) const { return tables->scores.Find(id); }
const AchievementTableData *Global_DataSheetLoader::GetAchievementTableData(int id) const
{
	return tables->achievements.Find(id);
}
const MagnaCartaTableData *Global_DataSheetLoader::GetMagnaCartaTableData(MagnaCartaID id) const
{
	return tables->magnaCartas.Find(id);
}
const BattleSetTableData *Global_DataSheetLoader::GetBattleSetTableData(int index) const
{
	return tables->battleSets.Find(index);
}
const RandomEventTableData *Global_DataSheetLoader::GetRandomEventTableData(int index) const
{
	return tables->randomEvents.Find(index);
}
const BattleEventTableData *Global_DataSheetLoader::GetBattleEventTableData(std::string_view eventID) const
{
	return tables->battleEvents.Find(eventID);
}
const DLEventTableData *Global_DataSheetLoader::GetDLEventTableData(std::string_view dlEventID) const
{
	return tables->dlEvents.Find(dlEventID);
}
const RewardSetTableData *Global_DataSheetLoader::GetRewardSet(std::string_view rewardSetKey) const
{
	return tables->rewardSets.Find(rewardSetKey);
}
const RewardPoolData *Global_DataSheetLoader::GetRewardPool(std::string_view rewardPoolKey) const
{
	return tables->rewardPools.Find(rewardPoolKey);
}

const std::vector<ArtifactID> &Global_DataSheetLoader::GetAllArtifactIDs() const { return tables->artifactIDs; }
const std::vector<int> &Global_DataSheetLoader::GetPossibleScoreIDs() const { return tables->possibleScores; }
const std::vector<int> &Global_DataSheetLoader::GetPossibleAchievementIDs() const
{
	return tables->possibleAchievements;
}
const std::vector<MagnaCartaID> &Global_DataSheetLoader::GetPossibleMagnaCartaIDs() const
{
	return tables->possibleMagnaCartas;
}

// A type outside the six kinds gives an empty span; a negative one becomes a huge size_t and ends
// there too. A known kind without any set on this floor is an error in the tables and throws, so
// the span is otherwise never empty.
std::span<const BattleSetTableData *const> Global_DataSheetLoader::GetBattleSetTable(CombatTileType tileType,
                                                                                     int floor) const
{
	const auto kind = static_cast<size_t>(tileType);
	if(kind >= tables->possibleBattleSets.size())
		return {};
	const auto &sets = tables->possibleBattleSets[kind];
	const auto found = sets.find(floor);
	if(found == sets.end())
		throw TarselException(std::to_string(floor) + "층에 전투 세트가 없음 : " + NameOrNumber(tileType));
	return found->second;
}

// Here a floor without events is no error, and callers must expect an empty span.
std::span<const RandomEventTableData *const> Global_DataSheetLoader::GetRandomEventTable(int floor) const
{
	const auto found = tables->possibleRandomEvents.find(floor);
	if(found == tables->possibleRandomEvents.end())
		return {};
	return found->second;
}

std::span<const DLEventTableData *const>
Global_DataSheetLoader::GetPossibleDLEvent_PartyCombi(std::string_view party) const
{
	const auto found = tables->possibleDLEvents.find(party);
	if(found == tables->possibleDLEvents.end())
		throw TarselException("파티 조합이 아님 : " + std::string(party));
	return found->second;
}

// Collects the candidates anew at each call, in the order of the table. A floor listed twice in a
// row still adds that row once. With no candidate it returns null before the random stream is
// touched.
const CharacterTableData *Global_DataSheetLoader::GetRandomMonsterTableData(int floor) const
{
	std::vector<const CharacterTableData *> possible;
	for(const CharacterTableData &row : tables->characters)
		if(std::ranges::count(row.randommonsterappearance, floor))
			possible.push_back(&row);
	if(possible.empty())
		return nullptr;
	return Global_Random::GetRandom(SeedType::랜덤몬스터)->Pick(possible);
}

// An unknown key is logged and shown in place of its text, so that the gap can be seen on the
// screen. A null key without a text gives an empty text and no log.
std::string Global_DataSheetLoader::GetTextByKey(std::string_view key) const
{
	std::string text;
	if(!TryGetTextByKey(key, text) && !NullKeyExtension::IsNullKey(key)) {
		engine::LogError("there is no text " + std::string(key));
		text = key;
	}
	return text;
}

bool Global_DataSheetLoader::HasTextKey(std::string_view key) const { return tables->texts.contains(key); }

// Leaves result as it was when the key is unknown; GetTextByKey relies on this for its empty text.
bool Global_DataSheetLoader::TryGetTextByKey(std::string_view key, std::string &result) const
{
	const auto found = tables->texts.find(key);
	if(found == tables->texts.end())
		return false;
	result = found->second;
	return true;
}
