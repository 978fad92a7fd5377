/*
 * Rolls the dice for a move and keeps what is needed to choose from a roll, take it back or save
 * it. The shared state is in 주사위: Rolled(), where every new roll ends, sets the status to 굴린후,
 * ChooseDie() moves it on to 선택후, and TakeBack() returns it to 굴리기전. Alongside goes drawsBefore,
 * the count of the random source from before the roll, which TakeBack() restores.
 */
#include "run/dice.h"

#include "campaign/artifacts.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/world.h"
#include "characters/words.h"
#include "core/ids/artifact_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/effect_id.h"
#include "core/ids/floor_theme.h"
#include "core/ids/seed_type.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/random.h"
#include "events/in_world_events.h"
#include "run/floor_map.h"

#include <algorithm>

using namespace Global_CampaignData;
using 주사위 = 월드::주사위;

// --- a die

static int Draw(DiceType type, const std::vector<Data_Dice *> &exceptList)
{
	// Normal dice of one roll differ while faces last: with 2 and 4 thrown, the next picks from 1
	// and 3. Other types pick from all four and take none away.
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
    : diceType(diceType), Value(presetValue ? *presetValue : Draw(diceType, exceptList)),
      isPreset(presetValue.has_value())
{
}

// Reads the fields in the order in which Serialize() writes them: type, value, preset.
Data_Dice::Data_Dice(const SavedFields &saved)
    : diceType(saved.Member<DiceType>(0)), Value(saved.Int(1, 1, 4)), isPreset(saved.Bool(2))
{
}
std::string Data_Dice::Serialize() const
{
	return Number(diceType) + '_' + std::to_string(Value) + '_' + std::string(Word(isPreset));
}

bool Data_Dice::IsBackwards() const { return diceType == DiceType::Contraflow; }
Ref<Data_Path> Data_Dice::Way() const { return 월드::GetPath(Value, IsBackwards()); }

// --- a roll

static std::vector<Data_Dice *> Each(const RolledDice &dice)
{
	std::vector<Data_Dice *> each;
	for(const Ref<Data_Dice> &die : dice)
		each.push_back(die.get());
	return each;
}

// On the floor of pumpkins every die shows a four.
static std::optional<int> FaceOfFloor()
{
	return 월드::현재테마() == FloorTheme::할로윈 ? std::optional(4) : std::nullopt;
}

static int Draws() { return Global_Random::GetRandom(SeedType::주사위)->Count(); }

// With a count of 7 and three dice, drawsBefore becomes 4; it stops at 0 if there are more dice
// than draws. Status and dice are stored before the bus is called, so listeners find the new roll
// in place.
static RolledDice Rolled(RolledDice dice, bool isEveryNumber)
{
	// Each die counts as drawn, also one that was given its number.
	주사위::drawsBefore = std::max(Draws() - static_cast<int>(dice.size()), 0);
	주사위::SetStatus(주사위::상태::굴린후);
	주사위::thrown = dice;
	Bus::CallOn주사위굴림(Each(dice), isEveryNumber);
	return dice;
}

// Where numbers are given, the wax wings still fly back.
static RolledDice WithWings(const std::vector<int> &numbers)
{
	RolledDice dice;
	for(const int number : numbers)
		dice.emplace_back(new Data_Dice(DiceType::Normal, number));
	// Unless the floor fixes its face this die is drawn, so it may repeat one of the given
	// numbers.
	if(유물::Get유물Value(ArtifactID::밀랍날개) >= 1)
		dice.emplace_back(new Data_Dice(DiceType::Contraflow, FaceOfFloor()));
	return dice;
}

// An elf who reads the stars can do so from the evening on.
static bool StarsTellTheWay()
{
	return 캐릭터::동료스킬::IsAllySkillTrained(SkillID::Elf_점성술) && (환경::is밤() || 환경::is저녁());
}

RolledDice RollDice(std::optional<int> lesson)
{
	// Goes before the floor and the lesson, neither of which then changes the four numbers.
	if(StarsTellTheWay())
		return RollEveryNumber();
	const std::optional<int> face = FaceOfFloor() ? FaceOfFloor() : lesson;
	RolledDice dice;
	// Each die is given those thrown before it, which is how Draw() knows the faces already taken.
	for(const DiceType type : 주사위::diceList())
		dice.emplace_back(new Data_Dice(type, face, Each(dice)));
	return Rolled(std::move(dice), false);
}

RolledDice RollEveryNumber() { return Rolled(WithWings({1, 2, 3, 4}), true); }

RolledDice RollNumbers(const std::vector<int> &numbers)
{
	const std::optional<int> face = FaceOfFloor();
	// The floor changes the faces but not how many dice there are: {1, 3} becomes {4, 4}.
	return Rolled(WithWings(face ? std::vector(numbers.size(), *face) : numbers), numbers.size() == 4);
}

// --- what follows

bool CanRollAgain() { return 주사위::현재상태 == 주사위::상태::굴린후 && !주사위::isRerolled; }

// Doesn't check CanRollAgain(), so the caller must. Nothing is left to luck for the normal dice:
// they show 1 to 4.
RolledDice RollAgain()
{
	캐릭터::UseStamina(주사위::rerollCost());
	주사위::OnReroll();
	Bus::CallOn주사위리롤();
	return RollEveryNumber();
}

int LifeForDie(int staminaBefore)
{
	// Stamina below 0 counts as 0, and a gain as no loss: from 5 down to 2 makes 3 missing. With
	// an effect value of 1 and a maximum life of 50, Share() gets 4 * 50 = 200.
	const int missing = std::max(staminaBefore - std::max(캐릭터::PlayerStamina(), 0), 0),
	          exhaustion = 캐릭터::전역효과::Get효과Value(EffectID::Outer_탈진) + missing;
	return Share(exhaustion * 캐릭터::PlayerCharacter()->최대생명력(), 0.1f);
}

void ChooseDie(Data_Dice &chosen)
{
	주사위::SetStatus(주사위::상태::선택후);
	// Filled in before the bus is called, so that listeners can already read the move.
	주사위::move = {chosen.Value, chosen.IsBackwards(), TileType::None};
	Bus::CallOn주사위선택(&chosen);
}

void TakeBack()
{
	if(주사위::현재상태 != 주사위::상태::굴린후)
		return;
	주사위::SetStatus(주사위::상태::굴리기전);
	Global_Random::GetRandom(SeedType::주사위)->SetCount(주사위::drawsBefore);
}

// Accepts the draws made so far: with the mark at the present count, restoring it changes nothing.
void PutAway() { 주사위::drawsBefore = Draws(); }

// --- saving it

std::string SerializeWait() { return 주사위::isRerolled ? "1" : ""; }
void DeserializeWait(std::string_view saved) { 주사위::isRerolled = saved == "1"; }

std::string SerializeRoll()
{
	// The separators nest: commas between fields, slashes between dice, underscores within a die.
	return Join({주사위::drawsBefore, static_cast<int>(주사위::isRerolled)}, ',') + ',' +
	       Join(주사위::thrown, '/', [](const Ref<Data_Dice> &die) { return die->Serialize(); });
}

void DeserializeRoll(std::string_view saved)
{
	const SavedFields fields(saved, ',', 3);
	RolledDice dice;
	for(const std::string_view die : SplitList(fields[2], '/'))
		dice.emplace_back(new Data_Dice(SavedFields(die, '_', 3)));
	// Set directly and not through Rolled(), which would work out drawsBefore anew and call the
	// listeners again.
	주사위::SetStatus(주사위::상태::굴린후);
	주사위::drawsBefore = fields.Int(0, 0, Global_Random::RandomClass::MAX_COUNT);
	주사위::isRerolled = fields.Int(1) == 1;
	주사위::thrown = std::move(dice);
}

std::string SerializeMove()
{
	// There must be a move, as there is after ChooseDie() or DeserializeMove().
	const 주사위::Move &move = *주사위::move;
	return Join({move.steps, static_cast<int>(move.isBackwards), static_cast<int>(move.last)}, ',');
}

void DeserializeMove(std::string_view saved)
{
	const SavedFields fields(saved, ',', 3);
	const 주사위::Move move{fields.Int(0, 0, 99), fields.Int(1) == 1, fields.Member<TileType>(2)};
	주사위::SetStatus(주사위::상태::선택후);
	주사위::move = move;
}
