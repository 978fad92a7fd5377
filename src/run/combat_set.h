// One prepared fight: who stands there, what a win gives, and what may be said. Saved with the run.
#pragma once

#include "characters/character.h"
#include "core/ids/tile_type.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct Data_AllyCharacter;

// What is due after a fight that was over, or as good as won, when the run was saved.
struct Aftermath {
	enum Step : int { Rewards, Growth, Event, Camp, Talk } due{};
	bool wasPeaceful = false, nobodyGrows = false;
	std::string cutSceneResult;
	// Of a talk with those who have lost: its key, and what is asked of the fight when it ends.
	std::string talk;
	int turns = 0;
	std::vector<CharacterID> opponents;
};

struct Data_CombatSet : Shared<Data_CombatSet> {
	Data_CombatSet(TileType tileType, std::vector<std::string> rewards,
	               std::array<Ref<Data_Character>, 3> enemyCharacters, Ref<Data_Character> backCharacter,
	               std::string randomEventKey, std::string combatSetKey, std::string monsterTitleData);
	explicit Data_CombatSet(std::string_view serialized); // a text that is no fight is a failure
	~Data_CombatSet() override;

	std::string Serialize() const;
	std::string SerializeWithoutEnemies() const;
	void Dispose(); // what may be said is no longer said

	void AddConditionalReward(std::string rewardKey, bool insertAtFirst);
	void AddPeacefulReward(std::string rewardKey, bool insertAtFirst);
	void AddConditionalReward(Data_AllyCharacter *companion, bool isPeaceful);
	void RemoveReward(std::string_view rewardKey); // "SKILLPOINT" for those of any amount
	void RemoveDefaultRewards();
	void RemoveAllRewards();
	void UpdateKey(std::string newKey) { combatSetKey = std::move(newKey); }
	void AddNewRootDL_Dynamically(Ref<Listener> rootDL);

	TileType tileType;
	std::vector<std::string> rewards; // in the order in which they are offered
	bool IsPeacefulReward = false;
	std::vector<Ref<Data_AllyCharacter>> additionalCharRewards; // saved once the fight is over
	std::array<Ref<Data_Character>, 3> enemyCharacters;         // front, middle, back
	Ref<Data_Character> backCharacter;                          // dormant until somebody takes it along
	std::string randomEventKey, combatSetKey, monsterTitleData;
	std::optional<Aftermath> aftermath; // none in a fight that is still to come

private:
	std::string Serialize(const std::string &enemies, const std::string &titles) const;
	void DerivateRootDL_AndActivate();
	std::vector<Ref<Listener>> rootDls; // dialogue that belongs to this fight
};
