// The game's fixed data: reads the tables and texts of the pack, and finds rows, texts and the lists that things are
// drawn from. Made once at the start, before the first look-up; rows never change afterwards.
#pragma once

#include "core/ids/combat_tile_type.h"
#include "core/tables/key.h"

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

struct AchievementTableData;
struct ArtifactTableData;
struct BattleEventTableData;
struct BattleSetTableData;
struct CharacterTableData;
struct ConsumableTableData;
struct DLEventTableData;
struct MagnaCartaTableData;
struct RandomEventTableData;
struct RewardPoolData;
struct RewardSetTableData;
struct ScoreTableData;
struct SkillTableData;

class Global_DataSheetLoader {
public:
	// Gives the text of a table by its file name, such as "skills.csv".
	using Source = std::function<std::string(const std::string &file)>;
	static std::string ReadFromPack(const std::string &file);

	// Reads and indexes everything, and is the instance from then on. A table that does not hold what it should is an
	// engine::DataError with its file, line, row and column, and nothing is loaded.
	explicit Global_DataSheetLoader(const Source &source = ReadFromPack);
	~Global_DataSheetLoader();
	static const Global_DataSheetLoader &Instance();

	// --- rows; null when there is none
	const CharacterTableData *GetTableData(CharacterID id) const;
	const SkillTableData *GetTableData(SkillID id) const;
	const ArtifactTableData *GetTableData(ArtifactID id) const;     // only what exists in the game
	const ConsumableTableData *GetTableData(ConsumableID id) const; // the same
	const ScoreTableData *GetScoreTableData(int id) const;
	const AchievementTableData *GetAchievementTableData(int id) const;
	const MagnaCartaTableData *GetMagnaCartaTableData(MagnaCartaID id) const;
	const BattleSetTableData *GetBattleSetTableData(int index) const;
	const RandomEventTableData *GetRandomEventTableData(int index) const;
	const BattleEventTableData *GetBattleEventTableData(std::string_view eventID) const;
	const DLEventTableData *GetDLEventTableData(std::string_view dlEventID) const;
	const RewardSetTableData *GetRewardSet(std::string_view rewardSetKey) const;
	const RewardPoolData *GetRewardPool(std::string_view rewardPoolKey) const;

	// --- what is drawn from, in the order of the tables, on which the draws depend; copy a list to change it
	std::vector<ArtifactID> commonArtifactPool, uncommonArtifactPool, rareArtifactPool, uniqueArtifactPool;
	std::vector<ConsumableID> commonConsumablePool, uncommonConsumablePool, rareConsumablePool, uniqueConsumablePool;
	std::vector<ConsumableID> commonFishPool, uncommonFishPool, rareFishPool, uniqueFishPool;
	std::vector<ConsumableID> randomRewardFoodPool, entireConsumablePool;
	const std::vector<ArtifactID> &GetAllArtifactIDs() const;
	const std::vector<ConsumableID> &GetAllConsumableIDs() const { return entireConsumablePool; }
	const std::vector<int> &GetPossibleScoreIDs() const;
	const std::vector<int> &GetPossibleAchievementIDs() const;
	const std::vector<MagnaCartaID> &GetPossibleMagnaCartaIDs() const;
	// Null for no kind of fight. Fails for a floor without such a fight: every floor that can draw one has some.
	std::span<const BattleSetTableData *const> GetBattleSetTable(CombatTileType tileType, int floor) const;
	std::span<const RandomEventTableData *const> GetRandomEventTable(int floor) const;
	std::span<const DLEventTableData *const> GetPossibleDLEvent_PartyCombi(std::string_view party) const;
	// One that may stand in for "RANDOM_MONSTER" on the floor; null when there is none.
	const CharacterTableData *GetRandomMonsterTableData(int floor) const;

	// --- texts; the key itself stands in for a missing one
	std::string GetTextByKey(std::string_view key) const;
	std::string GetNameByKey(std::string_view key) const { return GetTextByKey(Key::GetNameKey(key)); }
	std::string GetDescriptionByKey(std::string_view key) const { return GetTextByKey(Key::GetDescriptionKey(key)); }
	std::string GetFlavorByKey(std::string_view key) const { return GetTextByKey(Key::GetFlavorKey(key)); }
	std::string GetDesconditionByKey(std::string_view key) const { return GetTextByKey(Key::GetDesconditionKey(key)); }
	template <class ID> std::string GetNameByID(ID id) const { return GetNameByKey(Key::GetKey(id)); }
	template <class ID> std::string GetDescriptionByID(ID id) const { return GetDescriptionByKey(Key::GetKey(id)); }
	template <class ID> std::string GetFlavorByID(ID id) const { return GetFlavorByKey(Key::GetKey(id)); }
	bool HasTextKey(std::string_view key) const;
	bool TryGetTextByKey(std::string_view key, std::string &result) const;

private:
	struct Tables;
	std::unique_ptr<const Tables> tables;
	static const Global_DataSheetLoader *instance;
};
