// What the party may be given: a card with one thing on it, and the sets of cards that are offered together.
#pragma once

#include "campaign/arrival.h"
#include "core/ids/rarity.h"
#include "engine/ref.h"

#include <functional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct Data_AllyCharacter;
enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class RewardType : int;
enum class SkillID : int;

// How a type of reward shows, wherever it does: on cards, in tooltips and descriptions.
struct RewardLook {
	// What it is about; an amount has texts of its own, such as "SP". A pack is about nothing.
	std::variant<std::monostate, const char *, ArtifactID, ConsumableID, SkillID, CharacterID> about;
	std::string picture;            // its path, "" for none
	Rarity rarity = Rarity::None;   // of its frame
	const char *unlocked = nullptr; // the text with which the account gives it
};

struct Data_Reward : Shared<Data_Reward> {
	// 보상보정사용안함: the amount stays, whatever raises rewards.
	static Ref<Data_Reward> CreateReward_Gold(int goldAmount, bool 보상보정사용안함);
	static Ref<Data_Reward> CreateReward_SkillPoint(int spAmount, bool 보상보정사용안함);
	static Ref<Data_Reward> CreateReward_HP(int amount);
	static Ref<Data_Reward> CreateReward_Artifact(ArtifactID id);
	static Ref<Data_Reward> CreateReward_Consumable(ConsumableID id);
	static Ref<Data_Reward> CreateReward_EXP(int expAmount);
	static Ref<Data_Reward> CreateReward_AC(int acAmount);
	static Ref<Data_Reward> CreateReward_Character_Ally(CharacterID id); // made when it is taken
	static Ref<Data_Reward> CreateReward_Character_Ally(Data_AllyCharacter *ally);
	static Ref<Data_Reward> CreateReward_Character_ObeySlave(Data_AllyCharacter *ally);
	static Ref<Data_Reward> CreateReward_ChoiceReward(std::string rewardSetID);
	static Ref<Data_Reward> CreateReward_Skill(SkillID skillID, Data_AllyCharacter *learner = nullptr);
	// One that the account unlocks, which a run doesn't give.
	static Ref<Data_Reward> CreateUnlockGachaReward_FromKey(std::string_view key);

	// Asking for what the card doesn't hold is a failure.
	RewardType rewardType() const { return type; }
	int gold() const;
	int skillPoint() const;
	int hp() const;
	int exp() const;
	int ancientCoin() const;
	ArtifactID artifactID() const;
	ConsumableID consumableID() const;
	SkillID skillID() const;
	CharacterID characterID() const;
	// Who comes, or learns; null when it is still to be made.
	Data_AllyCharacter *allyCharacter() const { return ally.get(); }
	const std::string &choiceReward() const { return choice; }
	bool IsUnlockReward() const { return isUnlock; }
	// Not what the game doesn't have, nor an artifact that the party has.
	bool CanBeGiven() const;

	void AddRewardToMine(std::function<void()> onAddEnd = {}, Arrival arrival = Arrival::Quiet);
	void AddWonReward(); // the same, but an open contract for an artifact takes it
	void RemoveFromMine();
	void LeaveBehind(); // a companion who isn't wanted goes away
	// In place of an item that is offered twice. Nothing happens to anything else.
	void ChangeTo대체보상_금화();
	void ChangeTo대체보상_스킬포인트();
	bool IsSameConsumableWith(const Data_Reward &other) const;

	RewardLook Look() const;
	std::string GetIcon() const;  // the path of its picture, "" for none
	std::string ToString() const; // what it gives, "" for a pack

	~Data_Reward() override;

private:
	Data_Reward(RewardType type, int number);
	int Number(RewardType expected) const;

	RewardType type;
	int number; // the amount, or the identifier
	Ref<Data_AllyCharacter> ally;
	std::string choice;
	bool isUnlock = false;
};

struct Data_RewardSet : Shared<Data_RewardSet> {
	// Null ones are left out, and at the eighth rank the second of three.
	Data_RewardSet(std::vector<Ref<Data_Reward>> rewards, int rewardTier);

	const std::vector<Ref<Data_Reward>> rewards;
	const int rewardTier;
};
