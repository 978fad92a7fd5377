/*
 * Decides whom or what place a skill, an item or an action on the map may be aimed at, and records
 * the choice. The Selectable_ functions are tests over the one who aims, the character in a place,
 * and the index and side of that place; the factories pair such a test with a selection type.
 * Targets() runs the test over three places on each side and turns what passes into
 * Data_CombatTarget objects. On the map, WorldSelectConstraint filters the available allies with a
 * simpler test that sees the character alone.
 */
#include "run/combat_target.h"

#include "campaign/party.h"
#include "characters/character.h"
#include "items/skill_book.h"
#include "run/combat.h"

using Constraint = CombatSelectConstraint;
using Smart = Constraint::SmartTargetingType;

static Data_Character *Hero() { return Global_CampaignData::캐릭터::PlayerCharacter(); }

// --- who qualifies

bool Constraint::Selectable_AnySideAvailable(Data_Character *, Data_Character *target, int, CharacterSide)
{
	// The null test has to come first, since Targets() passes null for an empty place.
	return target && target->IsAvailable();
}
bool Constraint::Selectable_AnySideTargetable(Data_Character *, Data_Character *target, int, CharacterSide)
{
	// Targetable is narrower than Available by one test: whoever is 은신 drops out.
	return target && target->IsAvailable() && !target->Is은신();
}
bool Constraint::Selectable_OtherSideAvailable(Data_Character *from, Data_Character *target, int, CharacterSide)
{
	// Sides are relative to the one who aims, so for an enemy the other side is that of the
	// allies.
	return target && target->IsAvailable() && target->characterSide != from->characterSide;
}
bool Constraint::Selectable_OtherSideTargetable(Data_Character *from, Data_Character *target, int i, CharacterSide side)
{
	return Selectable_OtherSideAvailable(from, target, i, side) && !target->Is은신();
}
bool Constraint::Selectable_OurSideAvailable(Data_Character *from, Data_Character *target, int, CharacterSide)
{
	return target && target->IsAvailable() && target->characterSide == from->characterSide;
}
bool Constraint::Selectable_OurSideTargetable(Data_Character *from, Data_Character *target, int i, CharacterSide side)
{
	return Selectable_OurSideAvailable(from, target, i, side) && !target->Is은신();
}
bool Constraint::Selectable_OurSideAnywhere(Data_Character *from, Data_Character *, int, CharacterSide side)
{
	// Looks at the side of the place and not at who stands there, so empty places pass too.
	return side == from->characterSide;
}
bool Constraint::Selectable_OtherSideAnywhere(Data_Character *from, Data_Character *, int, CharacterSide side)
{
	return side != from->characterSide;
}
bool Constraint::Selectable_OurSideEmptyPlace(Data_Character *from, Data_Character *, int index, CharacterSide side)
{
	return side == from->characterSide && Master_Combat::Datas::IsEmptyPlace(side, index);
}
bool Constraint::Selectable_OnlySelf(Data_Character *from, Data_Character *target, int, CharacterSide)
{
	// Compares pointers and nothing else: availability isn't asked, and from must not be null, or
	// it would match the empty places.
	return target == from;
}
bool Constraint::Selectable_OnlyPlayer(Data_Character *, Data_Character *target, int, CharacterSide)
{
	return target && target == Hero();
}
bool Constraint::Selectable_OnlySelfPlayer(Data_Character *from, Data_Character *target, int, CharacterSide)
{
	return target == from && from == Hero();
}
bool Constraint::Selectable_OnlySelf비약섭취가능자(Data_Character *from, Data_Character *target, int i,
                                                   CharacterSide side)
{
	return target == from && Selectable_Only비약섭취가능자(from, target, i, side);
}
// Not the fallen, nor those of another party: after a fight they still have their places.
bool Constraint::Selectable_Only비약섭취가능자(Data_Character *from, Data_Character *target, int i, CharacterSide side)
{
	return Selectable_OurSideAvailable(from, target, i, side) && (target == Hero() || target->row.companion);
}

// --- the usual rules

Constraint Constraint::None()
{
	// Targets() returns before asking this, but a direct call gets false instead of the exception
	// that an empty std::function throws.
	return {Type::None, [](Data_Character *, Data_Character *, int, CharacterSide) { return false; }};
}
Constraint Constraint::SingleSelf() { return {Type::SelectSingle, Selectable_OnlySelf, Smart::스스로또는플레이어만}; }
Constraint Constraint::PlayerOnly() { return {Type::SelectSingle, Selectable_OnlyPlayer, Smart::스스로또는플레이어만}; }
Constraint Constraint::PlayerSelfOnly()
{
	return {Type::SelectSingle, Selectable_OnlySelfPlayer, Smart::스스로또는플레이어만};
}
Constraint Constraint::SingleOtherSideTargetable() { return {Type::SelectSingle, Selectable_OtherSideTargetable}; }
Constraint Constraint::SingleOurSideAvailable() { return {Type::SelectSingle, Selectable_OurSideAvailable}; }
Constraint Constraint::SingleOurSideAnywhere() { return {Type::SelectSingle, Selectable_OurSideAnywhere}; }
Constraint Constraint::SingleOtherSideAnywhere() { return {Type::SelectSingle, Selectable_OtherSideAnywhere}; }
Constraint Constraint::SingleOurSideEmptyPlace()
{
	// The smart type is the default one, written out only because the refusal comes after it in
	// the aggregate.
	return {Type::SelectSingle, Selectable_OurSideEmptyPlace, Smart::스마트시전대상아님, CONSTKEY::MSG_빈자리없음};
}
Constraint Constraint::SingleAnySideTargetable() { return {Type::SelectSingle, Selectable_AnySideTargetable}; }
// Even for a whole side the test is asked place by place; one character who passes is enough.
Constraint Constraint::AllOurSide() { return {Type::SelectSide, Selectable_OurSideAvailable, Smart::아군전체대상}; }
Constraint Constraint::AllOurSide_AlwaysImmdeiate()
{
	return {Type::SelectSide, Selectable_OurSideAvailable, Smart::옵션과상관없이무조건아군전체대상으로스마트시전함};
}
// Available and not Targetable: a side can still be chosen when everybody on it is 은신.
Constraint Constraint::AllOtherSide() { return {Type::SelectSide, Selectable_OtherSideAvailable}; }
Constraint Constraint::AnySide() { return {Type::SelectSide, Selectable_AnySideTargetable}; }
Constraint Constraint::비약섭취가능Only_전투중()
{
	return {Type::SelectSingle, Selectable_OnlySelf비약섭취가능자, Smart::스스로또는플레이어만};
}
Constraint Constraint::비약섭취가능Only_전투중아님() { return {Type::SelectSingle, Selectable_Only비약섭취가능자}; }

// Joins two tests, the second asked only if the first passes. The first tests handed in below all
// reject null, so a condition may use its target without checking it.
static Constraint Both(bool (*first)(Data_Character *, Data_Character *, int, CharacterSide),
                       Constraint::IsSelectable then)
{
	return {
	    Constraint::Type::SelectSingle,
	    [first, then = std::move(then)](Data_Character *from, Data_Character *target, int index, CharacterSide side) {
		    return first(from, target, index, side) && then(from, target, index, side);
	    }};
}

Constraint Constraint::SingleOtherSideTargetable_WithRange(int range)
{
	// The bound is exclusive: with a range of 2, an order of 1 passes and an order of 2 doesn't.
	return Both(Selectable_OtherSideTargetable, [range](Data_Character *, Data_Character *target, int, CharacterSide) {
		return target->relativeOrder() < range;
	});
}
Constraint Constraint::SingleOtherSideTargetable_WithCondition(IsSelectable condition)
{
	return Both(Selectable_OtherSideTargetable, std::move(condition));
}
Constraint Constraint::SingleOtherSideAvailable_WithCondition(IsSelectable condition)
{
	return Both(Selectable_OtherSideAvailable, std::move(condition));
}
Constraint Constraint::SingleOurSideAvailable_WithCondition(IsSelectable condition)
{
	return Both(Selectable_OurSideAvailable, std::move(condition));
}
Constraint Constraint::SingleOurSideTargetable_WithCondition(IsSelectable condition)
{
	return Both(Selectable_OurSideTargetable, std::move(condition));
}
Constraint Constraint::SingleAnySide_WithCondition(IsSelectable condition)
{
	// No first test guards this one, so the condition itself must cope with a null target.
	return {Type::SelectSingle, std::move(condition)};
}
Constraint Constraint::SkillBookCompatible(스킬북적성 적성)
{
	return Both(Selectable_OurSideAvailable, [적성](Data_Character *, Data_Character *target, int, CharacterSide) {
		return SkillBook::is적성에맞음(target, 적성);
	});
}

// --- what can be chosen

std::vector<Ref<Data_CombatTarget>> Constraint::Targets(Data_Character *from) const
{
	using namespace Master_Combat::Datas;
	std::vector<Ref<Data_CombatTarget>> targets;
	if(type == Type::None)
		return targets;
	// This fixes the order of the result: allies before enemies, and places 0 to 2 within a side.
	for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
		for(int place = 0; place < 3; ++place) {
			Data_Character *there = GetCharacter(side, place);
			// Skipped before the test is asked, so in the rest phase even rules that accept a bare
			// place, such as SingleOurSideAnywhere(), yield only places with somebody available.
			if(IsRestPhase() && !GetIfAvailable(side, place)) // around the fire there are no empty places
				continue;
			if(!isSelectable(from, there, place, side))
				continue;
			if(type == Type::SelectSide) {
				// The break leaves only the loop over places, so the other side still gets its
				// turn. If places 0 and 2 both pass, their side is listed once.
				targets.emplace_back(new Data_CombatTarget(side));
				break;
			}
			// Built from side and place, because there may be null and the constructor that takes
			// a character would dereference it.
			targets.emplace_back(new Data_CombatTarget(side, place));
		}
	return targets;
}

// --- what was chosen

Data_CombatTarget::Data_CombatTarget(CharacterSide targetSide)
    : targetType(Constraint::Type::SelectSide), targetSide(targetSide)
{
}

// Aims at a place, empty or not. Both overloads write all five members, so an object that is aimed
// anew keeps nothing of its earlier aim.
void Data_CombatTarget::SetSingle(CharacterSide side, int index)
{
	targetType = Constraint::Type::SelectSingle;
	// For Nuetral no place is looked up; the index and the position are still kept as given.
	singleTarget = side == CharacterSide::Nuetral ? nullptr : Master_Combat::Datas::GetCharacter(side, index);
	targetPosition = Data_CombatPosition{side, index};
	targetIndex = index;
	targetSide = side;
}

// The target must not be null. Its order and side are read once, so a later change of place isn't
// followed.
void Data_CombatTarget::SetSingle(Data_Character *target)
{
	targetType = Constraint::Type::SelectSingle;
	singleTarget = target;
	targetIndex = target->characterOrder;
	targetSide = target->characterSide;
	// Comes last, as it is built from the two members set just above.
	targetPosition = Data_CombatPosition{targetSide, targetIndex};
}

// --- on the map

std::vector<Data_Character *> WorldSelectConstraint::Targets() const
{
	// Has to be tested before the filter, which would otherwise call an empty std::function and
	// throw.
	if(!IsAvailable())
		return {Hero()};
	std::vector<Data_Character *> targets = Global_CampaignData::캐릭터::availableAllies();
	std::erase_if(targets, std::not_fn(isSelectable));
	return targets;
}

WorldSelectConstraint WorldSelectConstraint::OnlyPlayer()
{
	// Still a filter over the available allies: if the hero isn't among them the list is empty,
	// whereas None() gives the hero regardless.
	return {[](Data_Character *target) { return target == Hero(); }};
}
WorldSelectConstraint WorldSelectConstraint::AllyWithoutPlayer()
{
	return {[](Data_Character *target) { return target != Hero(); }};
}
WorldSelectConstraint WorldSelectConstraint::DrokanOnly()
{
	return {[](Data_Character *target) { return target->speciesID() == SpeciesID::Drokan; }};
}
WorldSelectConstraint WorldSelectConstraint::비약섭취가능()
{
	// The counterpart of Selectable_Only비약섭취가능자, without its test of availability, since Targets()
	// starts from the available allies.
	return {[](Data_Character *target) { return target == Hero() || target->row.companion; }};
}
WorldSelectConstraint WorldSelectConstraint::SlaveOnly()
{
	return {[](Data_Character *) { return false; }};
}
WorldSelectConstraint WorldSelectConstraint::AnyAlly()
{
	return {[](Data_Character *) { return true; }};
}
WorldSelectConstraint WorldSelectConstraint::SkillBookCompatible(스킬북적성 적성)
{
	return {[적성](Data_Character *target) { return SkillBook::is적성에맞음(target, 적성); }};
}
