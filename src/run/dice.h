// The dice by which the party moves: each as it was rolled, and a turn on the board. The dice are rolled, perhaps once
// more, and one of them is chosen.
#pragma once

#include "engine/ref.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class SavedFields;
struct Data_Path;
enum class DiceType : int;

struct Data_Dice : Shared<Data_Dice> {
	// The forward dice of one roll, exceptList, never show the same. A preset die draws nothing.
	explicit Data_Dice(DiceType diceType, std::optional<int> presetValue = {},
	                   const std::vector<Data_Dice *> &exceptList = {});
	explicit Data_Dice(const SavedFields &saved);
	std::string Serialize() const;

	bool IsBackwards() const;
	Ref<Data_Path> Way() const; // where it leads from here

	const DiceType diceType;
	const int Value; // 1 to 4
	const bool isPreset;
};

using RolledDice = std::vector<Ref<Data_Dice>>;

// The party's own dice, or a free choice when the stars tell the way. In the first lesson all of them show its face.
RolledDice RollDice(std::optional<int> lesson = {});
RolledDice RollEveryNumber(); // one of each, to choose freely
RolledDice RollNumbers(const std::vector<int> &numbers);

// Once until a die is chosen, every number can be had for stamina.
bool CanRollAgain();
RolledDice RollAgain();

// What choosing one costs who is exhausted, or will be once that much stamina is spent.
int LifeForDie(int staminaBefore = 0);
void ChooseDie(Data_Dice &chosen); // to move by
void TakeBack();                   // nobody chose: the next roll is the same
void PutAway();                    // nobody can choose any more: the next roll is another one

// For the run's save: whether the second roll was had before the next one, dice that lie there, and a move that is
// under way.
std::string SerializeWait();
void DeserializeWait(std::string_view saved);
std::string SerializeRoll();
void DeserializeRoll(std::string_view saved);
std::string SerializeMove();
void DeserializeMove(std::string_view saved);
