/*
 * Changes the fight under way directly, at places named by a side and a digit. Each function turns
 * the name into a side and an index and works on the shared state of Master_Combat, so nothing is
 * kept here between calls. Put empties a place through Clear before it fills it. Cast finds the
 * actor with At, teaches the skill through Learn and then picks the target to hand over. A name
 * that can't be read throws std::runtime_error.
 */
#include "game/rehearsal.h"

#include "characters/character.h"
#include "characters/character_factory.h"
#include "characters/figure.h"
#include "presentation/figures/graphic_character.h"
#include "run/combat.h"
#include "run/combat_target.h"
#include "skills/skill_set.h"

#include <stdexcept>
#include <string>

static CharacterSide SideOf(std::string_view place)
{
	if(place.empty() || (place[0] != 'a' && place[0] != 'e'))
		throw std::runtime_error("no such side: " + std::string(place));
	return place[0] == 'a' ? CharacterSide::Ally : CharacterSide::Enemy;
}
static int IndexOf(std::string_view place)
{
	// The length is checked first, so place[1] is there to be read; "e2" gives 2.
	if(place.size() != 2 || place[1] < '0' || place[1] > '2')
		throw std::runtime_error("no such place: " + std::string(place));
	return place[1] - '0';
}

Data_Character &Rehearsal::At(std::string_view place)
{
	Data_Character *who = Master_Combat::Datas::GetCharacter(SideOf(place), IndexOf(place));
	return who ? *who : throw std::runtime_error("nobody stands at " + std::string(place));
}

void Rehearsal::Clear(std::string_view place)
{
	// The slot is emptied first, and this reference keeps the character alive while the figure and
	// the display are taken down.
	const Ref<Data_Character> before =
	    std::exchange(Master_Combat::CombatInstance::PlacesOf(SideOf(place)).at(IndexOf(place)), nullptr);
	if(!before)
		return;
	if(Graphic_Character *figure = Graphic_Character::Of(before.get())) {
		figure->DropMarks();
		figure->GetObject().Destroy();
	}
	if(before->hud)
		before->hud->GetObject().Destroy();
	if(!before->IsPlayer()) // who goes on with the run
		before->Dispose();
}

Data_Character &Rehearsal::Put(std::string_view place, CharacterID id)
{
	// This comes before the lookup, so an unknown id throws with the place already empty.
	Clear(place);
	const Ref<Data_Character> who = Global_CharacterDataGenerator::GetCharacterData(id);
	if(!who)
		throw std::runtime_error("there is nobody with that number");
	who->OnCreatedDuringCombat(-1);
	Master_Combat::GlobalCommand::PlaceNewCharacter(SideOf(place), IndexOf(place), who.get(), false, false);
	who->최대생명력_Default = 2000;
	who->SetFullHP();
	return *who;
}

void Rehearsal::Give(std::string_view place, EffectID effect, int amount)
{
	// Below zero counts like 0: the effect is removed, whatever the number.
	const ActiveEntity::Node action = At(place).ActMyself();
	(amount > 0 ? action->Add효과부여(effect, amount) : action->Add효과제거(effect))->ApplyDataAndGraphic();
}

// Each step is skipped if it is already done, so learning a skill twice does no harm.
Data_Skill &Rehearsal::Learn(Data_Character &who, SkillID id)
{
	if(!who.전투스킬셋)
		who.전투스킬셋 = new Data_SkillSet(&who);
	if(!who.전투스킬셋->HasSkill(id))
		who.AddSkill_동적생성(id, false);
	Data_Skill &skill = *who.전투스킬셋->GetSkill(id);
	if(!skill.isTrained())
		skill.Train();
	return skill;
}

void Rehearsal::Cast(std::string_view place, SkillID id, std::string_view target)
{
	Data_Character &who = At(place);
	Data_Skill &skill = Learn(who, id);
	const CombatSelectConstraint choice = skill.GetSelectConstraint();
	const CharacterSide side = SideOf(target);
	// A skill for a side needs just the letter of the place. An empty place is a target if the
	// skill allows it; otherwise At throws, because nobody stands there.
	Ref<Data_CombatTarget> aim;
	if(choice.type == CombatSelectConstraint::Type::SelectSide)
		aim = new Data_CombatTarget(side);
	else if(Master_Combat::Datas::IsEmptyPlace(side, IndexOf(target)) &&
	        choice.isSelectable(&who, nullptr, IndexOf(target), side))
		aim = new Data_CombatTarget(side, IndexOf(target));
	else
		aim = new Data_CombatTarget(&At(target));
	who.HandleAction(&skill, aim.get(), false);
}
