// What a skill or an item may be aimed at, and what it was aimed at in the end.
#pragma once

#include "core/constants.h"
#include "engine/ref.h"
#include "run/combat_position.h"

#include <functional>
#include <optional>
#include <vector>

struct Consumable;
struct DataEntity;
struct Data_Skill;
enum class 스킬북적성 : int;
struct Data_CombatTarget;

struct CombatSelectConstraint {
	enum class Type : int { None, SelectSingle, SelectSide };
	enum class SmartTargetingType : int { // when the choice is made without a tap
		스스로또는플레이어만,
		아군전체대상,
		스마트시전대상아님,
		옵션과상관없이무조건아군전체대상으로스마트시전함,
	};
	// target is null for an empty place.
	using IsSelectable = std::function<bool(Data_Character *from, Data_Character *target, int targetIndex,
	                                        CharacterSide targetPlaceSide)>;

	Type type;
	IsSelectable isSelectable;
	SmartTargetingType smartTargetingType = SmartTargetingType::스마트시전대상아님;
	std::string_view refusal = CONSTKEY::MSG_타겟없음; // when nothing can be selected

	// All that somebody can aim at: places, with or without somebody there, or whole sides.
	std::vector<Ref<Data_CombatTarget>> Targets(Data_Character *from) const;

	static bool Selectable_AnySideAvailable(Data_Character *, Data_Character *target, int, CharacterSide);
	static bool Selectable_AnySideTargetable(Data_Character *, Data_Character *target, int, CharacterSide);
	static bool Selectable_OtherSideAvailable(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_OtherSideTargetable(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_OurSideAvailable(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_OurSideTargetable(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_OurSideAnywhere(Data_Character *from, Data_Character *, int, CharacterSide side);
	static bool Selectable_OtherSideAnywhere(Data_Character *from, Data_Character *, int, CharacterSide side);
	static bool Selectable_OurSideEmptyPlace(Data_Character *from, Data_Character *, int index, CharacterSide side);
	static bool Selectable_OnlySelf(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_OnlyPlayer(Data_Character *, Data_Character *target, int, CharacterSide);
	static bool Selectable_OnlySelfPlayer(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_OnlySelf비약섭취가능자(Data_Character *from, Data_Character *target, int, CharacterSide);
	static bool Selectable_Only비약섭취가능자(Data_Character *, Data_Character *target, int, CharacterSide);

	static CombatSelectConstraint None();
	static CombatSelectConstraint SingleSelf();
	static CombatSelectConstraint PlayerOnly();
	static CombatSelectConstraint PlayerSelfOnly();
	static CombatSelectConstraint SingleOtherSideTargetable();
	static CombatSelectConstraint SingleOurSideAvailable();
	static CombatSelectConstraint SingleOurSideAnywhere();
	static CombatSelectConstraint SingleOtherSideAnywhere();
	static CombatSelectConstraint SingleOurSideEmptyPlace();
	static CombatSelectConstraint SingleAnySideTargetable();
	static CombatSelectConstraint AllOurSide();
	static CombatSelectConstraint AllOurSide_AlwaysImmdeiate();
	static CombatSelectConstraint AllOtherSide();
	static CombatSelectConstraint AnySide();
	static CombatSelectConstraint 비약섭취가능Only_전투중();
	static CombatSelectConstraint 비약섭취가능Only_전투중아님();

	// The first test is the name's, then comes the condition.
	static CombatSelectConstraint SingleOtherSideTargetable_WithRange(int range);
	static CombatSelectConstraint SingleOtherSideTargetable_WithCondition(IsSelectable condition);
	static CombatSelectConstraint SingleOtherSideAvailable_WithCondition(IsSelectable condition);
	static CombatSelectConstraint SingleOurSideAvailable_WithCondition(IsSelectable condition);
	static CombatSelectConstraint SingleOurSideTargetable_WithCondition(IsSelectable condition);
	static CombatSelectConstraint SingleAnySide_WithCondition(IsSelectable condition);
	static CombatSelectConstraint SkillBookCompatible(스킬북적성 적성);
};

// One character with its place, one place (that may be empty), or a whole side. Shared: listeners may aim it anew.
struct Data_CombatTarget : Shared<Data_CombatTarget> {
	explicit Data_CombatTarget(CharacterSide targetSide);
	Data_CombatTarget(CharacterSide targetSide, int targetIndex) { SetSingle(targetSide, targetIndex); }
	explicit Data_CombatTarget(Data_Character *target) { SetSingle(target); }

	void SetSingle(CharacterSide side, int index);
	void SetSingle(Data_Character *target);

	CombatSelectConstraint::Type targetType;
	Data_Character *singleTarget = nullptr;
	std::optional<Data_CombatPosition> targetPosition;
	int targetIndex = -1;
	CharacterSide targetSide;
};

// Anything that is aimed in a fight: skills, items, some choices.
struct ICombatTargetSelectable {
	virtual CombatSelectConstraint GetSelectConstraint() = 0;
	virtual bool UseDamagePrediction() const = 0;
	virtual int MajorMaxDamage() = 0;
	virtual int MajorMinDamage() = 0;
	virtual int HitsOn(Data_Character &) { return 1; }
	// Its own part of the damage that is shown before the choice.
	virtual void Calc스킬자체로직(Data_Character *, Data_Character *, DataEntity *) {}
	virtual Data_Skill *refSkill() { return nullptr; }
	virtual Consumable *refConsumable() { return nullptr; }

protected:
	~ICombatTargetSelectable() = default;
};

struct WorldSelectConstraint {
	std::function<bool(Data_Character *target)> isSelectable; // none: used without a choice
	bool IsAvailable() const { return isSelectable != nullptr; }
	std::vector<Data_Character *> Targets() const; // of the party; the hero if there is no choice

	static WorldSelectConstraint OnlyPlayer();
	static WorldSelectConstraint AllyWithoutPlayer();
	static WorldSelectConstraint DrokanOnly();
	static WorldSelectConstraint 비약섭취가능();
	static WorldSelectConstraint SlaveOnly(); // nobody
	static WorldSelectConstraint AnyAlly();
	static WorldSelectConstraint None() { return {}; }
	static WorldSelectConstraint SkillBookCompatible(스킬북적성 적성);
};
