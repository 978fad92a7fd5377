// What the hero has learned and may learn, and the skill points for it.
#pragma once

#include "engine/json.h"

#include <vector>

class Data_SkillSet;
struct Data_Character;
struct Data_Skill;
struct SkillRange;
enum class CharacterID : int;
enum class SkillID : int;

namespace Global_CampaignData {

struct 스킬트리 {
	static Data_SkillSet *PlayerSkillSet();  // null outside a run
	static Data_Skill *GetSkill(SkillID id); // null when the hero's classes don't offer it
	static bool IsTrained(SkillID id);
	static bool IsAvailable(SkillID id);                 // known, and not replaced by a better one
	static bool Unlocked(SkillID id);                    // everything that must be known before is
	static std::vector<SkillID> StillNeeded(SkillID id); // what must be learned first
	static bool Trainable(SkillID id);
	static void Train(SkillID id);
	static bool Refundable(SkillID id);
	static int RefundOf(Data_Skill &skill);       // in points
	static void Refund(SkillID id);               // it can never be learned again
	static void Train_AsDefaultSkill(SkillID id); // for nothing, and no rule hears of it
	static void AddSingleSkill(SkillID id, bool trainImmediately);

	// A class change replaces some skills by better ones.
	static SkillID GetUpgradedID(SkillID id);
	static SkillID GetBasedID(SkillID id);
	static bool HasUpgradedSkill(SkillID id) { return GetUpgradedID(id) != id; }
	static std::vector<SkillRange> SkillsOf(CharacterID playerClass); // that it teaches; none for who is no hero
	static void AddSkillSet(CharacterID playerClass);
	static void TrainDefaultSkill(CharacterID playerClass);
	static void SkillUpgrade(SkillID oldSkillID, SkillID newSkillID);
	static void OnUpgradeClass();

	// --- skill points
	static int remainSkillPoint();
	static void SetRemainSkillPoint(int value);
	static int 누적소모SP(); // spent so far, less refunds
	static int 총획득SP() { return 누적소모SP() + remainSkillPoint(); }
	static void AddSkillPoint(int amount);
	static void RemoveSkillPoint(int amount); // lost, not spent
	static void ConsumeSkillPoint(int amount);
	static int 전직필요SP(); // spent points that the next class takes; -1 when none is left
	static bool 플레이어전직가능();
	static void RejectClassUpgrade(); // for the rest of the run

	// --- the module
	static void OnCreateNewCampaign(Data_Character *playerCharacter);
	static void SaveCurrentState();
	static void LoadLastCampaign();
	static void OnResetCampaignData();
	static engine::Json GetCampaignRecord();
};

}
