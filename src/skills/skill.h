// The skills of heroes, companions, monsters and books. Each is a row: what kind it is, and what using it does, or what
// it listens to while it is known. The numbers stand in the skill table and are read by index.
//
//     // Two hits, each with its own luck.
//     static Node 더블슬래시(Skill &self, Who *user, Target *target)
//     {
//         return Use(self, user, target->singleTarget)
//             ->Add피해(self.GetRandomSkillValue(0, 1))
//             ->Add피해(self.GetRandomSkillValue(0, 1));
//     }
//     static const SkillRow rows[] = {{SkillID::Warrior_더블슬래시, 공격스킬로분류, 더블슬래시}};
//     static const Members<SkillRow> added(rows);
//
// skills/words.h has the words for this, and the plainest skills ready to use.
#pragma once

#include "characters/affector.h"
#include "core/ids/skill_id.h"
#include "core/ids/skill_property.h"
#include "core/ids/skill_use_count_reset_phase.h"
#include "core/members.h"
#include "core/numbers.h"
#include "core/random.h"
#include "run/combat_target.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct SkillTableData;

// Stacks of an effect that a use takes from the user.
struct SkillCost {
	std::optional<EffectID> effect = {};
	int amount = 0;
};
// As a row says it: a fixed amount, one of the skill's values, or as many as there are of something.
struct SkillCostRule {
	EffectID effect;
	int amount = 0;
	int value = -1;
	int (*count)(const Data_Skill &self) = nullptr;
};

// Skills that can be used only so often.
struct SkillUses {
	int max = -1; // without limit
	SkillUseCountResetPhase refill = SkillUseCountResetPhase::충전되지않음;
	bool fullWhenLearned = true;
	int value = -1;                                       // the skill's value that holds the limit, in place of max
	bool (*refillsNow)(const Data_Skill &self) = nullptr; // as the moment comes; always if not given
	bool (*canBuyMore)(const Data_Skill &self) = nullptr; // the skill itself takes the price once usesLeft is below 0
};

struct SkillRow {
	using Build = ActiveEntity::Node (*)(Data_Skill &self, Data_Character *user, Data_CombatTarget *target);
	using Rule = void (*)(Data_Skill &self);

	SkillID id;
	SkillProperty properties = SkillProperty::None;
	Build build = nullptr; // none for a passive skill
	Rule rule = nullptr;   // what it listens to while it is known

	std::optional<SkillCostRule> cost = {}, secondaryCost = {};
	bool (*canPay)(Data_Skill &self) = nullptr; // in place of the plain test, where something else makes up for them
	SkillUses uses = {};
	CombatSelectConstraint (*aim)(Data_Skill &self) = nullptr; // for a range of -1, and other rules than the range's
	bool (*usable)(Data_Skill &self) = nullptr;                // besides the costs
	bool isNeverLocked = false;                                // whatever locks skills for a fight
	Rule onTrain = nullptr, onLock = nullptr;                  // once, when it is learned and unlearned; not by loading
	Rule onEnd = nullptr; // once its rule works no more: unlearned, replaced, or the run is over
	void (*afterUse)(Data_Skill &self, Data_Character *user, Data_CombatTarget *target) = nullptr;
	// The damage that is shown before the choice, and by monsters in their tooltips: which of its values each hit lies
	// between, and the skill's own part in it.
	struct Shown {
		int low = 0, high = 1;                                                 // -1 for no value
		int (*hits)(Data_Skill &self, const Data_Character &victim) = nullptr; // once if not given; luck doesn't count
		bool (*spreads)(const Data_Character &aimed, const Data_Character &other) = nullptr; // from one to the other
		std::vector<Data_Character *> (*victims)(Data_Skill &self) = nullptr; // in their order, whoever it is aimed at
		int stepsBack = 0;       // that the user takes before the hit lands
		bool userFalls = false;  // before the hit lands, so that nothing of the user's own adds to it
		bool isForOne = false;   // of the whole side that it is aimed at
		bool isNoAttack = false; // only its tooltip tells how hard it hits
	} shown = {};
	bool pierces = false; // block and plating: so it is shown, and so AddHit hits
	void (*preview)(Data_Skill &self, Data_Character *user, Data_Character *target, DataEntity *data) = nullptr;
	const char *costSprite = nullptr; // for a cost that isn't action points, with its text
	std::string (*costText)(Data_Skill &self) = nullptr;
	const char *freeSprite = nullptr;                   // in its place, without a text, while there are uses left
	Data_Skill *(*make)(const SkillRow &row) = nullptr; // for the few that are a class of their own
};
extern template class Members<SkillRow>;

struct Data_Skill : Affector, ICombatTargetSelectable {
	explicit Data_Skill(const SkillRow &row);
	// Null, and told in the log, for an identifier that is no skill.
	static Ref<Data_Skill> Create(SkillID id);

	// Who knows it, or who fights in that one's place just now.
	Data_Character *Owner() const override;
	void SetOwner(Data_Character *value) { owner = value; }

	// --- what it is
	SkillID id() const { return row.id; }
	bool Has(SkillProperty property) const { return ::Has(row.properties, property); }
	bool IsActive() const;
	const std::vector<SkillID> &prevSkills() const;
	std::optional<SkillID> replacedSkill() const;
	bool 스킬추천사용() const;
	int Value(int index) const { return skillValues.at(index); }
	float Percent(int index) const { return ::Percent(Value(index)); } // a factor
	int PercentOf(int whole, int index) const { return ::PercentOf(whole, Value(index)); }
	int GetRandomSkillValue(int index1, int index2); // from one value to another, both included
	bool Chance(int index) { return 개별스킬RandomClass()->Next(0, 100) < Value(index); } // a value in a hundred

	// --- what it costs, in action points, skill points and stacks
	int defaultCostAP();
	int overloadCostAp() const;
	int costAP() { return defaultCostAP() + overloadCostAp(); }
	int CostNow(); // less what is waived just now, which may be more than there is
	int costSP();
	SkillCost additionalCost() const { return Cost(row.cost); }
	SkillCost secondAdditionalCost() const { return Cost(row.secondaryCost); }

	// --- how often
	int usableCountMax() const { return row.uses.value >= 0 ? Value(row.uses.value) : row.uses.max; }
	bool useUsableCount() const { return usableCountMax() != -1; }
	bool HasUsableCount() const { return !useUsableCount() || usableCount > 0; }
	void ResetUsableCount();
	int usesLeft() const { return usableCount; }
	void DecreaseUsableCount() { usableCount -= useUsableCount() ? 1 : 0; }

	// --- whether it is known
	bool isTrained() const { return trained; }
	bool isObsolete() const { return obsolete; }
	bool isAvailable() const { return trained && !obsolete; }
	bool IsAvailableActiveSkill() const { return IsActive() && isAvailable(); }
	bool IsTrainedActiveSkill_IncludeObsolete() const { return IsActive() && trained; }
	bool isTempLocked() const;
	void Train(); // learned now
	void Lock();
	void SetTrain(); // known, by whatever way
	void SetObsolete();
	void Train_Off() { trained = false; }
	void TemporaryDispose(); // while its owner is away
	void ResetTemporaryDispose();
	void InitRandomSeed(const Ref<Global_Random::RandomClass> &base);

	// --- using it
	int range();
	CombatSelectConstraint GetSelectConstraint() override;
	bool UsableNow()
	{
		const bool isLeft = HasUsableCount() || (row.uses.canBuyMore && row.uses.canBuyMore(*this));
		return isLeft && UsableNow_WithoutUsableCount();
	}
	bool UsableNow_WithoutUsableCount();
	bool CanPay(); // what it takes besides action points
	ActiveEntity::Node BuildAction(Data_Character *user, Data_CombatTarget *target);
	void 스킬사용후판정(Data_Character *user, Data_CombatTarget *target);

	bool UseDamagePrediction() const override
	{
		return Has(SkillProperty::공격스킬로분류) && (row.shown.low >= 0 || row.preview);
	}
	// Wherever it is aimed: taunts draw it elsewhere, and some spread.
	bool CanHit(const Data_Character &victim) { return FirstStruck(victim) != nullptr; }
	// By a blow that hits this one: itself, or whom it spreads from.
	const Data_Character *FirstStruck(const Data_Character &victim);
	int MajorMinDamage() override { return ShownValue(row.shown.low); }
	int MajorMaxDamage() override { return ShownValue(row.shown.high); }
	int HitsOn(Data_Character &victim) override { return row.shown.hits ? row.shown.hits(*this, victim) : 1; }
	void Calc스킬자체로직(Data_Character *user, Data_Character *target, DataEntity *data) override;
	Data_Skill *refSkill() override { return this; }

	std::string Serialize() const;
	void Deserialize(const std::vector<std::string_view> &tokens);

	const SkillRow &row;
	const ActiveEntityType type; // of its action: the one of the skill's own name, or DataOnly
	const SkillTableData &data;
	const std::vector<int> &skillValues;
	Ref<Global_Random::RandomClass> baseRandomClass;
	Global_Random::RandomClass *개별스킬RandomClass(); // its own, from the first draw on
	int note = 0; // for the skill's own rule to remember something during a fight; not saved

protected:
	void Bind() override;
	void Unbound() override;

private:
	SkillCost Cost(const std::optional<SkillCostRule> &rule) const;
	bool CanPay(const SkillCost &cost) const;
	int ShownValue(int index) const;

	Ref<Global_Random::RandomClass> ownRandomClass;
	Data_Character *owner = nullptr;
	bool trained = false, obsolete = false, tempObsolete = false;
	int usableCount = 0;
};

// For a skill that has to remember more than its note: .make = MakeSkill<Refire>
template <class Kind> Data_Skill *MakeSkill(const SkillRow &row) { return new Kind(row); }
