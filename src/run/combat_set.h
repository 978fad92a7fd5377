// One prepared fight: who stands there, what a win gives, and what may be said. Saved with the run.
#pragma once

#include "characters/character.h"
#include "core/ids/tile_type.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

struct Data_AllyCharacter;

struct Data_CombatSet : Shared<Data_CombatSet> {
	Data_CombatSet(TileType tileType, std::vector<std::string> rewards,
	               std::array<Ref<Data_Character>, 3> enemyCharacters, Ref<Data_Character> backCharacter,
	               std::string randomEventKey, std::string combatSetKey, std::string monsterTitleData);
	explicit Data_CombatSet(std::string_view serialized); // a text that is no fight is a failure
	~Data_CombatSet() override;

	std::string Serialize() const;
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
	std::vector<Ref<Data_AllyCharacter>> additionalCharRewards; // never saved
	std::array<Ref<Data_Character>, 3> enemyCharacters;         // front, middle, back
	Ref<Data_Character> backCharacter;                          // dormant until somebody takes it along
	std::string randomEventKey, combatSetKey, monsterTitleData;

private:
	void DerivateRootDL_AndActivate();
	std::vector<Ref<Listener>> rootDls; // dialogue that belongs to this fight
};
