#include "run/dice.h"

#include "core/ids/dice_type.h"
#include "core/ids/seed_type.h"
#include "core/random.h"

static int Roll(DiceType type, const std::vector<Data_Dice *> &exceptList)
{
	std::vector<int> faces{1, 2, 3, 4};
	if(type == DiceType::Normal)
		for(const Data_Dice *other : exceptList)
			if(other->diceType == DiceType::Normal)
				std::erase(faces, other->Value);
	if(faces.empty()) // a fifth one
		faces = {1, 2, 3, 4};
	return Global_Random::GetRandom(SeedType::주사위)->Pick(faces);
}

Data_Dice::Data_Dice(DiceType diceType, std::optional<int> presetValue, const std::vector<Data_Dice *> &exceptList)
    : diceType(diceType), Value(presetValue ? *presetValue : Roll(diceType, exceptList))
{
}
