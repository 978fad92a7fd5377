// The skills of one character, in the order in which they came.
#pragma once

#include "skills/skill.h"

#include <functional>
#include <string>
#include <vector>

enum class CharacterID : int;

// Skills in the order of their numbers, from one to another.
struct SkillRange {
	SkillRange(SkillID only) : first(only), last(only) {}
	SkillRange(SkillID first, SkillID last) : first(first), last(last) {}
	SkillID first, last;
};

class Data_SkillSet : public Shared<Data_SkillSet> {
public:
	using CheckConditionSkill = std::function<bool(const Data_Skill &)>;

	explicit Data_SkillSet(Data_Character *owner) : owner(owner) {}

	void AddSkill(Ref<Data_Skill> skill, bool trainImmediately);
	void AddSkill(SkillID id, bool trainImmediately);  // an identifier that is no skill is left out
	void Offer(const std::vector<SkillRange> &ranges); // what isn't there yet, to be learned
	void UpdateOwner(Data_Character *updatedOwner);

	Data_Skill *GetSkill(SkillID id) const; // a missing one is a failure
	bool HasSkill(SkillID id) const { return Find(id) != nullptr; }
	bool IsTrained(SkillID id) const;
	std::vector<Ref<Data_Skill>> GetSkills(const CheckConditionSkill &condition) const;
	const std::vector<Ref<Data_Skill>> &GetAllSkills() const { return skills; }
	// What can be used: an upgraded skill stands where the one it replaces stood.
	std::vector<Ref<Data_Skill>> GetAvailableActiveSkills() const;

	void DisposeAllSkill();
	void TemporaryDisposeAllSkill();
	void ResetTemporaryDisposeAllSkill();

	std::string Serialize() const;
	void Deserialize(const std::vector<std::string_view> &tokens);

private:
	Data_Skill *Find(SkillID id) const;

	Data_Character *owner;
	std::vector<Ref<Data_Skill>> skills;
};

struct Global_SkillSetLoader {
	// What the character table gives it, all learned; null for a character without skills.
	static Ref<Data_SkillSet> 고정스킬셋로드(Data_Character *skillOwner);
	// What a companion of this line can ever learn; nothing for everybody else.
	static std::vector<SkillRange> SkillsOf(CharacterID companion);
	// All of that, nothing learned yet; null for everybody else.
	static Ref<Data_SkillSet> 동료가변스킬셋로드(Data_Character *skillOwner);
	// What it brings along, with the skills of the stages below it if it never was one of them.
	static void 동료기본스킬획득처리(CharacterID allyId, Data_SkillSet &refSkillSet, bool accumulate);
};
