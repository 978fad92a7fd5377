// Where the run is: the floor, its map, the tile the party stands on, the dice, and the fight that comes next.
#pragma once

#include "engine/geometry.h"
#include "engine/json.h"
#include "engine/ref.h"
#include "run/tile_position.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Data_CombatSet;
struct Data_Dice;
struct Data_Path;
struct FloorMap;
struct TutorialFloorMap;
enum class CharacterID : int;
enum class CombatTileType : int;
enum class DiceType : int;
enum class EffectID : int;
enum class FloorTheme : int;
enum class TileType : int;

namespace Global_CampaignData {

struct 월드 {
	using 테마 = FloorTheme;
	struct 주사위;

	// --- the floor
	static int CurrentFloor(); // 0 is the tutorial's, 7 the last; CONST::FLOOR_OF_PUMPKINS lies aside
	static bool HasFloor(int floor);
	static void SetFloor(int floor);
	static 테마 Get테마(int floor);
	static 테마 현재테마() { return Get테마(CurrentFloor()); }
	static CharacterID CurrentBossID();
	static std::optional<int> CurrentBossBattleSetID();
	static std::optional<EffectID> TraitOfCurrentBoss(); // for a sign on the board
	static TileType GetLastTile(); // what kind of fight ends the floor

	// --- its map, which is there while the world scene is
	static void LoadFloorMap();
	static FloorMap *CurrentFloorMap();
	static TutorialFloorMap *GetTutorialFloorMap();
	static TilePosition PlayerLogicalPos();
	static engine::Vec2 PlayerWorldPos() { return GetWorldPos(PlayerLogicalPos()); }
	static engine::Vec2 GetWorldPos(TilePosition position);
	static TileType MovePlayerTo(TilePosition position, bool contraflow); // one step
	static void SetArriveAt(TilePosition position);
	static Ref<Data_Path> GetPath(int diceValue, bool contraflow);
	static TileType GetTileType(TilePosition position);
	static bool needToBossBattle(); // the party stands at the end of the floor
	static bool Load보물지도(bool needRefreshGraphic);
	static void Remove보물지도();
	static void Debug_DestroyCurrentFloor();

	// --- the prepared fight
	static Data_CombatSet *currentCombatSet(); // null when none is
	static void SetCurrentCombatSet(Ref<Data_CombatSet> combatSet);
	static std::string CurrentCombatSetKey(); // "" when none is
	static bool CurrentCombatIsLastBoss();
	static void PrepareCombatSet(CombatTileType tileType);
	static void PrepareCombatSet(int combatSetID);
	static void PrepareCombatSet(std::string_view serialized);
	static void PrepareOnlyRest();
	static bool HasFoughtSinceCamp(); // the next rest gives more then

	// --- the module
	static void OnCreateNewCampaign();
	static void SaveCurrentState();
	static void SaveFloorMapOnly();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
};

struct 월드::주사위 {
	enum class 상태 : int { 굴리기전, 굴린후, 선택후 };
	static inline 상태 현재상태 = 상태::굴리기전;
	static inline bool isRerolled = false;
	static std::vector<Ref<Data_Dice>> thrown; // they lie there to be chosen from
	static inline int drawsBefore = 0;         // from there on they are drawn again if nobody chooses

	// What is left of a move, from the choice of a die until its tile is reached.
	struct Move {
		int steps;
		bool isBackwards;
		TileType last; // that it has come to
	};
	static inline std::optional<Move> move;

	static void SetStatus(상태 status);
	static void OnReroll() { isRerolled = true; }
	static int rerollCost(); // in stamina
	static const std::vector<DiceType> &diceList();
	static void AddDice(DiceType type);
	static void RemoveDice(DiceType type); // one of them

	static void SetDefaultState();
	static void Reset();
	static std::string Serialize();
	static void Deserialize(std::string_view text);
};

}
