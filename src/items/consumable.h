// Items that are used up: potions, scrolls, food, contracts, books. Each is a row: when it may be used, on whom, and
// what it does there.
//
//     static void 생명력포션(Consumable &self, Data_CombatTarget &target)
//     {
//         self.Act(target.singleTarget)->Add회복(self.Scaled(0))->ApplyDataAndGraphic();
//     }
//     static const ConsumableRow rows[] = {{.id = ConsumableID::생명력포션, .onCombat = 생명력포션}};
//     static const Members<ConsumableRow> added(rows);
//
// items/words.h has the words for this.
#pragma once

#include "characters/active_entity.h"
#include "core/flags.h"
#include "core/ids/consumable_id.h"
#include "core/ids/rarity.h"
#include "core/members.h"
#include "run/combat_target.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct ConsumableTableData;
enum class 스킬북적성 : int;

enum class ConsumableProperty : int {
	None = 0,
	Food = 1,
	Potion = 2,
	Scroll = 4,
	SkillBook = 8,
	Promise = 16, // a contract
	Unusable = 32,
	Undiscardable = 64,
	UnCopyable = 128,
};
template <> inline constexpr bool isFlags<ConsumableProperty> = true;

struct ConsumableRow {
	ConsumableID id;
	ConsumableProperty properties = ConsumableProperty::None;
	void (*onWorld)(Consumable &self, Data_Character *target) = nullptr;
	void (*onCombat)(Consumable &self, Data_CombatTarget &target) = nullptr;
	void (*onSpecialWay)(Consumable &self) = nullptr; // eaten at a feast
	void (*onGet)(Consumable &self) = nullptr;        // as it enters a slot
	WorldSelectConstraint (*aimOnWorld)(Consumable &self) = nullptr;
	CombatSelectConstraint (*aimInCombat)(Consumable &self) = nullptr;
	std::optional<스킬북적성> suits = {}; // of a book: who can read it
	// Why it can't be used now: the key of a notice, or nothing.
	std::string_view (*refusal)(const Consumable &self) = nullptr;
	// Shown before the choice of a target.
	int (*minDamage)(const Consumable &self) = nullptr;
	int (*maxDamage)(const Consumable &self) = nullptr;
};
extern template class Members<ConsumableRow>;

struct Consumable : Shared<Consumable>, ICombatTargetSelectable {
	explicit Consumable(const ConsumableRow &row);
	static Ref<Consumable> Create(ConsumableID id); // one that doesn't exist is a failure
	static Ref<Consumable> Create(std::string_view serialized);

	ConsumableID id() const { return row.id; }
	Rarity rarity() const;
	bool Has(ConsumableProperty property) const { return ::Has(row.properties, property); }
	std::string ToString() const;
	int Value(int index) const { return values.at(index); }
	int Scale(int amount) const; // an amount as strong as this very item makes it
	int Scaled(int index) const { return Scale(Value(index)); }
	int 만찬Value() const; // how long a meal of it lasts

	std::string_view UseRefusal(); // the key of a notice, or nothing
	void ForceUse();               // asks for a target if it needs one, then works

	// The party uses it up, on one of GetWorldSelectConstraint().Targets() or GetSelectConstraint().Targets(user).
	void UseOnWorld(Data_Character *target);
	void UseInCombat(Data_CombatTarget *target);

	void ThrowAway();
	bool BecomesMana() const; // with the magic book at hand, a scroll that is thrown away isn't wasted

	// What it does, also a copy that was never in the bag.
	void CallAffectOnWorld(Data_Character *target);
	void CallAffectOnCombat(Data_CombatTarget *target);
	void CallAffectOnSpecialWay();
	void CallOnGetConsumable();
	void Add계수(float deltaValue) { effect계수 += deltaValue; }

	// Its action on a character; whoever has the turn is behind it.
	ActiveEntity::Node Act(Data_Character *target) { return ActiveEntity::Create(this, target); }
	ActiveEntity::Node Act(ActiveEntityType type, Data_Character *target)
	{
		return ActiveEntity::Create(type, this, target);
	}

	WorldSelectConstraint GetWorldSelectConstraint();
	CombatSelectConstraint GetSelectConstraint() override;
	bool UseDamagePrediction() const override { return row.maxDamage != nullptr; }
	int MajorMinDamage() override { return row.minDamage ? row.minDamage(*this) : 0; }
	int MajorMaxDamage() override { return row.maxDamage ? row.maxDamage(*this) : 0; }
	Consumable *refConsumable() override { return this; }

	std::string Serialize() const { return std::to_string(static_cast<int>(row.id)); }

	const ConsumableRow &row;
	const ConsumableTableData &data;
	const std::vector<int> &values;

private:
	void UseUp();

	float effect계수 = 1;
};
