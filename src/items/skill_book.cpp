#include "items/skill_book.h"

#include "characters/character.h"

#include <algorithm>

static bool Is(const Data_Character *target, std::initializer_list<SpeciesID> species)
{
	return std::ranges::count(species, target->speciesID()) > 0;
}
static bool Is(const Data_Character *target, std::initializer_list<CharacterID> characters)
{
	return std::ranges::count(characters, target->characterID()) > 0;
}

bool SkillBook::is적성에맞음(const Data_Character *target, 스킬북적성 적성)
{
	switch(적성) {
	case 스킬북적성::근접:
		return Is(target, {SpeciesID::Scarlett, SpeciesID::Halfrin, SpeciesID::Drokan, SpeciesID::Zheral,
		                   SpeciesID::Slave, SpeciesID::Maid, SpeciesID::ArchAngel, SpeciesID::ChaosAngel});
	case 스킬북적성::마법:
		return Is(target, {SpeciesID::Jade, SpeciesID::Elf, SpeciesID::ZheralArchon}) ||
		       Is(target, {CharacterID::Scarlett_Reaper});
	case 스킬북적성::자연:
		return Is(target, {SpeciesID::Elf}) || Is(target, {CharacterID::Jade_Druid, CharacterID::Scarlett_ArchKnight});
	case 스킬북적성::어둠:
		return Is(target, {SpeciesID::ZheralArchon, SpeciesID::ChaosAngel}) ||
		       Is(target, {CharacterID::Jade_Warlock, CharacterID::Scarlett_Reaper});
	case 스킬북적성::신성:
		return Is(target, {SpeciesID::ArchAngel}) || Is(target, {CharacterID::Scarlett_Paladin});
	case 스킬북적성::타락:
		return Is(target, {SpeciesID::Zheral, SpeciesID::Slave, SpeciesID::ChaosAngel});
	case 스킬북적성::원거리:
		return Is(target, {SpeciesID::Iris, SpeciesID::Halfrin, SpeciesID::Feline});
	case 스킬북적성::기술:
		return Is(target, {CharacterID::Jade_Magister, CharacterID::Jade_Warlock, CharacterID::Jade_Summoner});
	case 스킬북적성::야만:
		return Is(target, {SpeciesID::Zheral, SpeciesID::Slave}) || Is(target, {CharacterID::Scarlett_Berserker});
	case 스킬북적성::투지:
		return Is(target, {SpeciesID::Drokan, SpeciesID::Slave, SpeciesID::Maid});
	case 스킬북적성::영혼:
		return Is(target, {CharacterID::Scarlett_Reaper});
	case 스킬북적성::기교:
		return Is(target, {SpeciesID::Halfrin, SpeciesID::Feline}) ||
		       Is(target,
		          {CharacterID::Scarlett_Lancer, CharacterID::Scarlett_Reaper, CharacterID::Scarlett_Berserker});
	case 스킬북적성::지혜:
		return Is(target, {SpeciesID::Elf, SpeciesID::ZheralArchon, SpeciesID::Maid});
	case 스킬북적성::의지:
		return Is(target, {SpeciesID::Drokan}) ||
		       Is(target,
		          {CharacterID::Scarlett_Knight, CharacterID::Scarlett_Paladin, CharacterID::Scarlett_ArchKnight});
	case 스킬북적성::마나:
		return Is(target, {SpeciesID::Jade});
	case 스킬북적성::원소:
		return Is(target, {CharacterID::Jade_Sorcerer, CharacterID::Jade_ArchMage, CharacterID::Jade_Druid});
	case 스킬북적성::은밀:
		return Is(target, {SpeciesID::Halfrin});
	case 스킬북적성::수호:
		return Is(target,
		          {CharacterID::Scarlett_Knight, CharacterID::Scarlett_Paladin, CharacterID::Scarlett_ArchKnight});
	case 스킬북적성::고위:
		return Is(target, {CharacterID::Jade_ArchMage});
	default:
		return true;
	}
}
