// Who walks the tower: the hero and up to two companions, their stamina, what lies on all of them, how good or evil the
// hero is, and what the companions have learned.
#pragma once

#include "engine/json.h"
#include "engine/ref.h"

#include <array>
#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class Data_SkillSet;
struct Data_AllyCharacter;
struct Data_Character;
struct Effect;
enum class CharacterID : int;
enum class EffectID : int;
enum class SkillID : int;
enum class SpeciesID : int;
enum class Tendency : int;

namespace Global_CampaignData {

struct 캐릭터 {
	struct 성향;
	struct 전역효과;
	struct 동료스킬;

	static constexpr int staminaPenaltyBoundary = -1; // from here on the stamina bar shows its mark

	// --- the hero
	static Data_Character *PlayerCharacter() { return _playerCharacter; } // null outside a run
	static int PlayerStamina();
	static int 전직등급();                      // how often the class was changed
	static std::vector<CharacterID> 전직트리(); // from the first class to the present one
	static bool is스칼렛();
	static bool is제이드();
	static bool is아이리스();
	static void UpgradePlayerClass(CharacterID characterID);
	static void ReplacePlayerCharacter(Data_Character *other); // the one before stays as it is

	// --- the three places of the party, the hero's among them
	static const std::array<Ref<Data_Character>, 3> &allies();
	static std::vector<Data_Character *> availableAllies();
	static std::vector<Data_Character *> aliveAllies();
	static int 아군Count(); // those who can take part
	static int 동료Count();
	static int 동료Count_탈주및텔포포함();
	static int 경험치사용캐릭터Count();
	static bool HasEmptyAllySlot() { return GetEmptySlot() >= 0; }
	static int GetEmptySlot(); // -1 for none
	static Data_Character *GetAllyCharacter(CharacterID id);
	static bool ContainsAlly(const Data_Character *character);
	static bool HasAvailableAlly(const Data_Character *character);
	static bool HasAvailableAlly(SpeciesID species);
	static bool HasAvailabeAlly(CharacterID id);
	static std::vector<Data_AllyCharacter *> GetUpgradeAvailableAllyList(); // those who may learn something

	// A full party asks the player whom to send away.
	static void TryAddNewAlly(Data_Character *target, std::function<void()> onAddEnd, bool 스킬셋생성필요);
	static void ForceAddNewAlly(Data_Character *target, bool 스킬셋생성필요); // sent away when the party is full
	static void RemoveAlly(Data_Character *target);
	static void ReplaceAlly(const Data_Character *member, Data_Character *other); // who has become another in a fight
	static void Exchange(Data_Character *leaving, Data_Character *newcomer, bool 스킬셋생성필요);
	static void TurnAway(Data_Character *newcomer);  // who would have joined
	static void UpgradeAlly(Data_Character *target); // to the next stage, which must exist
	static void UpgradeAlly(Data_Character *target, CharacterID nextID);
	static void SwapAllies(int index1, int index2);
	static void CharacterOrder재설정(); // as the party stands
	static void RefreshAllyCount();
	static void AllAllyExpUp(int amount);
	static void AllyExpUp(Data_Character *target, int amount);

	static void UseStamina(int value); // it may fall below 0, which exhausts the party
	static void RestoreStamina(int value);
	static void StandUp(); // a hero at death's door gets a point of life, or no die would move anybody
	static void OnTileEventEnd(bool useStamina, bool spendTime);

	// --- the module
	static void CreateNewPlayer(CharacterID characterID);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
	static std::string Serialize(Data_Character &who); // of the party, or about to join it
	static Ref<Data_Character> Deserialize(std::string_view saved);

private:
	static void SetPlayer(Data_Character *character);
	static inline Data_Character *_playerCharacter = nullptr;
};

// How the hero stands between evil and good.
struct 캐릭터::성향 {
	static int PlayerVp();
	static void SetPlayerVp(int value);
	static void AddGood(int value) { SetPlayerVp(PlayerVp() + value); }
	static void AddEvil(int value) { SetPlayerVp(PlayerVp() - value); }
	static inline Tendency 성향등급{}; // of the present value
	static Tendency Calc성향등급(int vp);
	static Tendency Calc성향등급() { return Calc성향등급(PlayerVp()); }
	static int 성향변동횟수();
	static bool Is절대중립() { return PlayerVp() == 0; }
	static bool 피냄새남();
	static void RefreshVP_ForWorldOnly(); // shows what has changed since the world was last seen

	static void Init();
	static std::string Serialized성향();
	static void LoadData(std::string_view text);
	static void Reset();
};

// Effects that lie on the whole party while it walks: weather, exhaustion, food, curses, what lasts for the whole run.
struct 캐릭터::전역효과 {
	static int Get효과Value(EffectID id); // 0 for none, 1 for one without stacks
	static Effect *Get효과(EffectID id);  // null for none
	static std::vector<Ref<Effect>> ReadOnlyList();
	static void Add효과(EffectID id, int value);
	static void Sub효과(EffectID id, int value);
	static void Delete효과(EffectID id);
	static void Sub효과All(); // one stack of all that last so many tiles
	static void 공격력영구증가(int value);
	static void 방어력영구증가(int value);
	static void 최대생명력영구증가(int value);
	static void Set기력효과(int stamina);
	static void Reset노숙페널티();
	static void Refresh기상효과(int floor, int eventLevel);
	static std::pair<std::optional<EffectID>, std::optional<EffectID>> Get기상효과Type(int floor); // light, heavy
	static void DeleteAll기상효과();
	static void Refresh암전(); // darkness by night

	static void Init();
	static std::string Serialized전역효과();
	static void LoadData(std::string_view text);
	static void Reset();
};

// One set of skills for each place of the party that a companion holds.
struct 캐릭터::동료스킬 {
	static void OnAddNewAlly_NeedCreateSkillSet(Data_AllyCharacter *ally);
	static void OnAddNewAlly_AlreadyHaveSkillSet(Data_AllyCharacter *ally);
	static void OnRemoveAlly(int position);
	static void OnUpgradeAlly(Data_Character *ally);
	static void OnSwapAlly(int index1, int index2);
	static void TrainAllySkill(int allyIndex, SkillID id);
	static Data_SkillSet *GetAllySkillSet(const Data_Character *ally); // null for anybody without
	static std::vector<SkillID> GetRandomThreeUntrainSkill(int allyIndex);
	static bool IsAllySkillTrained(SkillID id);

	static std::string Serialized동료스킬();
	static void LoadData(std::string_view text);
	static void Reset();
};

}
