// What kind of person or creature a character is. A hero's species is the hero, whatever the class.
#pragma once

enum class SpeciesID : int {
	None,
	Scarlett,
	Jade,
	Iris,
	Halfrin,
	Elf,
	Drokan,
	Feline,
	Zheral,
	ZheralArchon,
	Slave,
	Maid,
	ArchAngel,
	ChaosAngel,
	ManaGolem,
	DefensiveMonster
};
