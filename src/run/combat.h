// The fight that is going on: its state, the questions that rules ask about it, and what they may do to the field.
#pragma once

#include "core/ids/character_side.h"
#include "core/random.h"
#include "engine/geometry.h"
#include "engine/life.h"
#include "engine/ref.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

namespace engine {
class Object;
}
struct Data_Character;
struct Data_CombatSet;
struct Figure;
enum class CharacterID : int;

namespace Master_Combat {

using Places = std::array<Ref<Data_Character>, 3>; // front, middle, back; a place may keep one who is gone

struct CombatInstance {
	static inline int _currentTurn = 0;
	static inline bool _진영턴종료됨 = false; // the running side turn ends after the acting character
	static inline bool _다음턴스킵됨 = false; // the next side turn does nothing
	static inline bool _isAllyTurn = false;
	static Ref<Data_Character> _focusedCharacter; // whose own turn it is
	static inline bool _combatIsEnd = false;
	static inline bool _skip동료능력개방 = false;
	static inline bool _전투없이평화적으로끝남 = true; // until the fight begins
	static inline bool _canUseConsumable = true;
	static inline bool _isRestPhase = false; // the camp is shown
	static Ref<Data_CombatSet> _combatSet;
	static std::vector<Ref<Data_Character>> _enemiesOnTurnStart, _alliesOnTurnStart; // the order of a side turn
	static Places _allies;
	static Ref<Data_Character> _neutralCharacter; // behind the field
	static std::vector<Ref<Data_Character>> _additionalCutsceneCharacters;
	static inline std::vector<CharacterID> _opponents; // who has stood against the party, also those who have left
	static inline std::string _cutSceneResultKey; // left by a scene, read as the fight is left

	// Where things stand in the scene; null in a fight that isn't shown.
	struct Stand {
		engine::Weak<engine::Object> place, hud;
	};
	static std::array<Stand, 3> _alliesPos, _enemiesPos, _restPos; // at the camp: the hero and two companions
	static engine::Weak<engine::Object> _backCharPos, _skullKeyPos, _arbiterPos, _restPosPet, _campFirePos;
	static std::vector<engine::Weak<engine::Object>> _infiniteVfxList;

	static Places &Enemies();                    // those of the combat set
	static Places &PlacesOf(CharacterSide side); // of the allies or the enemies

	static void Init();
	static void LoadCharacters(bool isRestFormation, bool isReload);
	static void SetAs전투종료And소모품사용가능상태();
	static bool PlayerIsDead();
};

// Questions. "Available" is a character that is there and takes part. Only the two sides of the field can be asked for.
namespace Datas {

using CheckCharacterCondition = std::function<bool(const Data_Character &)>;
using Characters = std::vector<Data_Character *>;

inline bool IsCombatEnd() { return CombatInstance::_combatIsEnd; }
inline bool IsRestPhase() { return CombatInstance::_isRestPhase; }
inline bool IsAllyTurn() { return CombatInstance::_isAllyTurn; }
inline int TurnCount() { return CombatInstance::_currentTurn; }
inline Data_Character *FocusedCharacter() { return CombatInstance::_focusedCharacter.get(); }

const Places &GetSameSideAll(CharacterSide side);
Data_Character *GetCharacter(CharacterSide side, int index); // null for an empty place
Data_Character *GetIfAvailable(CharacterSide side, int characterOrder);
Data_Character *TryGetAllyCharacter(CharacterID id);
bool IsEmptyPlace(CharacterSide side, int index);
int GetEmptyPlace(CharacterSide side); // -1 for none
int GetEmptyPlace_Backward(CharacterSide side);
int GetEmptyPlace_Random(CharacterSide side);

int AvailableCount(CharacterSide side);
int AvailableCountWithCondition(CharacterSide side, const CheckCharacterCondition &condition);
bool HasAvailable(CharacterSide side);
bool HasAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition);
bool HasTargetableWithCondition(CharacterSide side, const CheckCharacterCondition &condition);
Data_Character *GetFirstAvailable(CharacterSide side);
Data_Character *GetLastAvailable(CharacterSide side);
Data_Character *GetFirstAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition);
Data_Character *GetLastAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition);
Characters GetSameSideAvailable(CharacterSide side); // from the front; at the camp the party and no enemy
Characters GetSameSideAvailableWithCondition(CharacterSide side, const CheckCharacterCondition &condition);

// 표적우선: someone marked is taken without a draw.
Data_Character *GetRandomAvailableCharacter(CharacterSide side, Global_Random::RandomClass *random, bool 표적우선);
Data_Character *GetRandomAvailableCharacter(CharacterSide side, SeedType seed, bool 표적우선);
Characters GetRandomCandidates(CharacterSide side); // whom these may pick when the marked ones come first
bool IsSurelyPicked(const Data_Character &who);     // the only one of them
// The smallest or largest value; of equals the one in front, or the one at the back.
using CharacterComparisonValue = std::function<float(Data_Character &)>;
Data_Character *값이가장낮은캐릭터(CharacterSide side, const CharacterComparisonValue &value,
                                   bool 같은값이면앞에높이우선순위);
Data_Character *값이가장높은캐릭터(CharacterSide side, const CharacterComparisonValue &value,
                                   bool 같은값이면앞에높이우선순위);
Data_Character *생명력비율이가장낮은캐릭터(CharacterSide side, bool 같은값이면앞에높이우선순위);
int Get동료취급Count();

engine::Vec2 GetCenterPos(CharacterSide side);
engine::Vec2 GetPosition(CharacterSide side, int index);
engine::Object *GetPlaceParent(CharacterSide side, int index);
void RegisterInfiniteStreamVfx(engine::Object &effect); // lives until the fight is left

void AddCutSceneCharacter(Data_Character *character);
Data_Character *GetCutSceneCharacter(int index);
void ClearCutSceneCharacter();
void OnEndCutScene();

}

namespace GlobalCommand {

using Moved = std::vector<Ref<Data_Character>>;

Moved MoveCharacterOrder(Data_Character *mover, int 도착지점); // those between slide; the mover comes first
void MoveCharacterOrder_WithoutSwap(Data_Character *mover, int 도착지점);
Moved MoveCharsOrderRandom(CharacterSide targetSide);

// Gives back who stood there.
Ref<Data_Character> PlaceNewCharacter(CharacterSide side, int index, Data_Character *newCharacter, bool addToTurnList,
                                      bool replaceBefore, Figure *preLoadedGraphic = nullptr);
using OnCreated = std::function<void(Data_Character *)>;
Data_Character *CreateNewCharacterAt(CharacterSide side, CharacterID id, int place, const OnCreated &onCreated,
                                     bool addToTurnList);
// Null when the side is full.
Data_Character *CreateNewCharacter(CharacterSide side, CharacterID id, const OnCreated &onCreated, bool addToTurnList,
                                   bool 빈자리순방향탐색);
void SetEscapeCharacter(CharacterSide side, int index);

void SetForceCombatEnd(bool canGetReward);
void 전투없이종료();
void SetCombatIsNotEnd();
void ForceSideTurnEnd();
void SkipNextTurn();
void SetDeadEnemy();
void SetEscapeEnemy();
void DisposeCombat();

}

}
