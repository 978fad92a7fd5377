/*
 * Keeps where the party is in the run: the floor with its boss, the map, the prepared fight and
 * the dice. SetFloor chooses a boss and marks the floor as not laid out; LoadFloorMap then draws a
 * map, or rebuilds it from text if the floor was laid out before. Moves and paths work on the live
 * map, which exists only with its scene, while the state here outlasts it. Fights are prepared
 * into the state and read from there. Saving and loading turn all but the prepared fight into text
 * slots.
 */
#include "campaign/world.h"

#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/saved_text.h"
#include "characters/data_entity.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/effect_id.h"
#include "core/ids/floor_theme.h"
#include "core/ids/seed_type.h"
#include "core/random.h"
#include "core/resource_loader.h"
#include "core/run_save.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "events/in_world_events.h"
#include "run/combat_generator.h"
#include "run/combat_loop.h"
#include "run/combat_set.h"
#include "run/dice.h"
#include "run/floor_map.h"
#include "run/random_event_generator.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using 월드 = Global_CampaignData::월드;
using UI = Global_UIEventSystem;
using Save = Global_CampaignSaveLoadHelper;

namespace {

struct State {
	int currentFloor = 0;
	int variation = -1;     // of its map; none until one was drawn
	bool isLaidOut = false; // from then on the map comes from its text
	std::string mapText;    // as it was last saved; in a fight the map itself is gone
	TilePosition party;
	CharacterID boss = CharacterID::Mushlord;
	Ref<Data_CombatSet> combatSet;
	std::optional<TileType> lastFight; // or camp
} state;
// Weak, so it doesn't keep the map alive and turns null once the map is gone.
engine::Weak<FloorMap> map; // of the scene

struct Boss {
	int floor;
	CharacterID id;
	int battleSet;
	std::optional<EffectID> trait = {}; // what is special about it, where one sign can say so
};
// Must stay sorted by floor, because SetFloor finds a floor's bosses with a binary search.
constexpr Boss bosses[] = {{1, CharacterID::Mushlord, 3000, EffectID::포자변환},
                           {1, CharacterID::JTB, 3300, EffectID::과부하},
                           {1, CharacterID::Deeroth, 3001, EffectID::살아있는뿌리},
                           {2, CharacterID::Leylia, 3600},
                           {3, CharacterID::GiantTonze, 4000, EffectID::매우단단함},
                           {3, CharacterID::Goku_Chief, 4300, EffectID::야만},
                           {3, CharacterID::CrystalGolem, 4001, EffectID::반응형크리스탈},
                           {4, CharacterID::Harkins, 4600},
                           {5, CharacterID::WhiteSkull_Leader, 5000, EffectID::언데드},
                           {5, CharacterID::RedDesertGhost, 5300, EffectID::쌍둥이},
                           {5, CharacterID::AkhetonStatue, 5001, EffectID::반발},
                           {6, CharacterID::LastrySlayer, 5600},
                           {7, CharacterID::Gilia, 6000},
                           {CONST::FLOOR_OF_PUMPKINS, CharacterID::PumpkinReaper, 7000}};

// For code that can't go on without a map: it throws instead of giving null. Saving asks the weak
// reference itself, since it has to work without one.
FloorMap &Map()
{
	if(FloorMap *present = map.Get())
		return *present;
	throw InWorldException("the floor's map is not there");
}

void ReplaceTile(Data_Tile *tile)
{
	UI::Call_UIEvent(UIEventID::World_타일이미지교체_단일, tile);
	UI::Call_UIEvent(UIEventID::World_타일이미지새로고침);
}

}

// --- the floor

int 월드::CurrentFloor() { return state.currentFloor; }
bool 월드::HasFloor(int floor)
{
	return (floor >= 0 && floor <= CONST::FLOOR_MAX) || floor == CONST::FLOOR_OF_PUMPKINS;
}

void 월드::SetFloor(int floor)
{
	state.currentFloor = floor;
	// Makes the next LoadFloorMap draw a fresh variation and put the party at its start.
	state.isLaidOut = false;
	주사위::SetStatus(주사위::상태::굴리기전); // whatever lay or was left on the one before
	engine::Log("현재 층 : " + std::to_string(floor));
	환경::OnNextFloor();
	Global_RandomEventGenerator::OnArriveFloor(floor);

	// Floor 1 picks one of three, floor 2 has just Leylia. On a floor without a row nothing is
	// drawn and the boss of before stays.
	if(const auto these = std::ranges::equal_range(bosses, floor, {}, &Boss::floor); !these.empty())
		state.boss = Global_Random::GetRandom(SeedType::보스엘리트)->Pick(these).id;
	// Comes last, so the hooks already find the new floor and its boss.
	Bus::CallOn층진입(floor);
}

FloorTheme 월드::Get테마(int floor)
{
	using enum FloorTheme;
	constexpr FloorTheme themes[] = {숲, 숲, 동굴, 동굴, 사막, 용암, 시설_진, 시설_진, 시설, 할로윈};
	// Floor 1 is entry 0, so floor 5 gives 사막. Floors outside 1 to 10, the tutorial's 0 among
	// them, give 시설.
	return floor >= 1 && floor <= 10 ? themes[floor - 1] : 시설;
}

CharacterID 월드::CurrentBossID() { return state.boss; }

static const Boss *CurrentBoss()
{
	const auto found = std::ranges::find(bosses, state.boss, &Boss::id);
	return found == std::end(bosses) ? nullptr : found;
}
std::optional<int> 월드::CurrentBossBattleSetID()
{
	const Boss *boss = CurrentBoss();
	return boss ? std::optional(boss->battleSet) : std::nullopt;
}
std::optional<EffectID> 월드::TraitOfCurrentBoss()
{
	// Empty for a boss that isn't in the table and also for one listed without a trait, such as
	// Leylia.
	const Boss *boss = CurrentBoss();
	return boss ? boss->trait : std::nullopt;
}

TileType 월드::GetLastTile()
{
	// Floors 1, 3 and 5 end with an elite; the even ones and those from 7 on end with a boss.
	return state.currentFloor % 2 == 1 && state.currentFloor < 7 ? TileType::EliteMonster : TileType::BossMonster;
}

// --- its map

void 월드::LoadFloorMap()
{
	// A floor that is laid out keeps its variation, since the saved tiles belong to that map.
	if(!state.isLaidOut)
		state.variation = Global_Random::GetRandom(SeedType::랜덤맵생성)
		                      ->Next(0, Global_ResourceLoader::FloorMapVariationCount(state.currentFloor));
	map = Global_ResourceLoader::LoadFloorMap(state.currentFloor, state.variation).Get<FloorMap>();
	if(state.isLaidOut) {
		// The text is as new as the last SaveFloorMapOnly, so the map has to be saved before its
		// scene is left.
		Map().LoadTiles(state.mapText);
	} else {
		Map().FirstLoadTiles();
		state.party = Map().GetStartLogicalPos();
		// Set after the tiles and the start position, so a failure there leaves the floor as not
		// laid out.
		state.isLaidOut = true;
	}
	// Runs before the tiles are drawn, so that changes which hooks make to them are seen.
	Bus::CallOn월드맵로드(state.currentFloor);
	Map().DrawTileType();
}

FloorMap *월드::CurrentFloorMap() { return map; }

TutorialFloorMap *월드::GetTutorialFloorMap()
{
	if(state.currentFloor == 0)
		return Map().GetObject().Get<TutorialFloorMap>();
	engine::LogError("튜토리얼 층이 아닙니다.");
	return nullptr;
}

TilePosition 월드::PlayerLogicalPos() { return state.party; }
engine::Vec2 월드::GetWorldPos(TilePosition position) { return Map().GetWorldPos(position) - engine::Vec2{0, 0.6f}; }

TileType 월드::MovePlayerTo(TilePosition position, bool contraflow)
{
	// Marks the tile that is being left, so it must come before the position changes. Against the
	// flow it is marked with false.
	Map().SetArrive(state.party, !contraflow);
	state.party = position;
	return Map().GetTileType(position);
}

void 월드::SetArriveAt(TilePosition position) { Map().SetArrive(position, true); }
Ref<Data_Path> 월드::GetPath(int diceValue, bool contraflow)
{
	return Map().GetPath(state.party, diceValue, contraflow);
}
TileType 월드::GetTileType(TilePosition position) { return Map().GetTileType(position); }
bool 월드::needToBossBattle() { return state.party == FloorMap::bossShopLogicalPos; }

// Tells whether a tile was made; its picture is exchanged only when the caller asks for it.
bool 월드::Load보물지도(bool needRefreshGraphic)
{
	Data_Tile *tile = Map().Create보물지도Event(state.party);
	if(tile && needRefreshGraphic)
		ReplaceTile(tile);
	return tile;
}
void 월드::Remove보물지도() { ReplaceTile(Map().RemoveTile(state.party)); }

void 월드::Debug_DestroyCurrentFloor()
{
	if(map)
		map->GetObject().Destroy();
}

// --- the prepared fight

Data_CombatSet *월드::currentCombatSet() { return state.combatSet.get(); }
void 월드::SetCurrentCombatSet(Ref<Data_CombatSet> next)
{
	// Remembered apart from the set, so that it outlasts a later call with null.
	if(next) // there may be nobody to meet
		state.lastFight = next->tileType;
	state.combatSet = std::move(next);
}
std::string 월드::CurrentCombatSetKey() { return state.combatSet ? state.combatSet->combatSetKey : ""; }
bool 월드::CurrentCombatIsLastBoss()
{
	// True for a boss tile from floor 6 on, so not just on one floor.
	return state.combatSet && state.combatSet->tileType == TileType::BossMonster && state.currentFloor > 5;
}

void 월드::PrepareCombatSet(CombatTileType tileType)
{
	// The party lines up before the fight is generated; a fight restored from text skips this.
	LineUp();
	SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(tileType, state.currentFloor));
}
void 월드::PrepareCombatSet(int combatSetID)
{
	LineUp();
	SetCurrentCombatSet(Global_CombatGenerator::GenerateNewCombatSet(combatSetID));
}
void 월드::PrepareCombatSet(std::string_view serialized) { SetCurrentCombatSet(new Data_CombatSet(serialized)); }
void 월드::PrepareOnlyRest()
{
	SaveFloorMapOnly(); // the first lesson saves nothing else on the way
	SetCurrentCombatSet(new Data_CombatSet(TileType::Rest, {}, {}, nullptr, "NULL", "REST", ""));
}

// False at the start of a run, when nothing has been met, and again once a rest is prepared.
bool 월드::HasFoughtSinceCamp() { return state.lastFight && state.lastFight != TileType::Rest; }

// --- the module

void 월드::OnCreateNewCampaign()
{
	state.currentFloor = 0;
	state.variation = -1;
	state.isLaidOut = false;
	// Adds two dice to the list, so the list must have been emptied by a reset.
	주사위::SetDefaultState();
}

void 월드::SaveCurrentState()
{
	Save::Save(SaveDataKey::랜덤이벤트기록, Global_RandomEventGenerator::Serialize());
	// Six fields in the order in which loading reads them: floor, variation, laid out as 1 or 0,
	// x, y and boss. What was last met follows as a seventh, if there was anything.
	std::string world = Join({state.currentFloor, state.variation, state.isLaidOut, state.party.x, state.party.y,
	                          static_cast<int>(state.boss)},
	                         ',');
	if(state.lastFight)
		world += ',' + Number(*state.lastFight);
	Save::Save(SaveDataKey::월드, world);
	SaveFloorMapOnly();
	Save::Save(SaveDataKey::주사위, 주사위::Serialize());
}

void 월드::SaveFloorMapOnly()
{
	// Without a map, as in a fight, the text from the last time is written again.
	if(map)
		state.mapText = map->Serialize();
	Save::Save(SaveDataKey::플로어맵, state.mapText);
}

static bool HasTile(std::string_view savedMap, TilePosition position)
{
	// The closing underscore keeps position 1_2 from matching a tile at 1_20.
	const std::string start = Join({position.x, position.y}, '_') + '_';
	return std::ranges::any_of(Split(savedMap, ','), [&](std::string_view tile) { return tile.starts_with(start); });
}

void 월드::LoadLastCampaign()
{
	const std::string world = LoadSlot(SaveDataKey::월드);
	const SavedFields fields(world, ',', 6, 9); // older saves end with who was met, and what was told
	state.currentFloor = fields.Int(0);
	// Checked before the floor is used to ask for its number of variations.
	if(!HasFloor(state.currentFloor))
		throw TarselStringParseException("there is no such floor: " + world);
	state.isLaidOut = fields.Int(2) == 1;
	// With three variations a laid-out floor accepts 0 to 2. Otherwise the number may still be -1,
	// as it will be drawn anew.
	state.variation = state.isLaidOut
	                      ? fields.Int(1, 0, Global_ResourceLoader::FloorMapVariationCount(state.currentFloor) - 1)
	                      : fields.Int(1);
	state.party = {fields.Int(3), fields.Int(4)};
	state.boss = fields.Member<CharacterID>(5);
	if(state.isLaidOut)
		state.mapText = LoadSlot(SaveDataKey::플로어맵);
	// The party's tile must be in the saved map, as paths and moves start from it.
	if(state.isLaidOut && !HasTile(state.mapText, state.party))
		throw TarselStringParseException("the party stands beside the map: " + world);
	if(fields.Count() > 6)
		state.lastFight = fields.Member<TileType>(6);

	Global_RandomEventGenerator::Deserialize(state.currentFloor, LoadSlot(SaveDataKey::랜덤이벤트기록));
	주사위::Deserialize(LoadSlot(SaveDataKey::주사위));
}

void 월드::OnResetCampaignData()
{
	Master_Combat::StopCombat();
	// The state is emptied before the set is disposed of, so whatever that calls finds no prepared
	// fight.
	if(const Ref<Data_CombatSet> last = std::exchange(state, {}).combatSet)
		last->Dispose();
	주사위::Reset();
	Global_RandomEventGenerator::Reset();
}

engine::Json 월드::GetCampaignRecord() { return {{"Floor", state.currentFloor}}; }

// --- the dice

using 주사위 = 월드::주사위;

static std::vector<DiceType> dice;
std::vector<Ref<Data_Dice>> 주사위::thrown;

// Results of a throw last only in the status 굴린후, and a chosen move is dropped at each change of
// status.
void 주사위::SetStatus(상태 status)
{
	현재상태 = status;
	if(status != 상태::굴린후)
		thrown.clear();
	if(status == 상태::선택후) // not before: a new class in between gives no second reroll
		isRerolled = false;
	move.reset();
}

int 주사위::rerollCost() { return Hooked(1, Bus::CallOnCalc리롤소모값); }

const std::vector<DiceType> &주사위::diceList() { return dice; }
void 주사위::AddDice(DiceType type) { dice.push_back(type); }
void 주사위::RemoveDice(DiceType type)
{
	// Takes away one die of the type, not all of them; if there is none, nothing happens.
	if(const auto found = std::ranges::find(dice, type); found != dice.end())
		dice.erase(found);
}

void 주사위::SetDefaultState()
{
	AddDice(DiceType::Normal);
	AddDice(DiceType::Normal);
	SetStatus(상태::굴리기전);
	// Cleared by hand, because SetStatus does so only for 선택후.
	isRerolled = false;
}

void 주사위::Reset()
{
	dice.clear();
	SetStatus(상태::굴리기전);
	isRerolled = false;
}

std::string 주사위::Serialize() { return Join(dice, ',', Number); }

void 주사위::Deserialize(std::string_view text)
{
	if(text.empty())
		return SetDefaultState(); // nobody gets anywhere without dice
	const SavedFields fields(text, ',', 1, SavedFields::any);
	// Appends to the list, so it too needs an empty one; otherwise a load would add to the dice
	// already there.
	for(std::size_t i = 0; i < fields.Count(); ++i)
		AddDice(fields.Member<DiceType>(i));
}
