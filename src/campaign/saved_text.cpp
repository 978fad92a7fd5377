/*
 * Reads saved text strictly: LoadSlot fetches it and refuses numbers that are too long, and
 * SavedFields splits it and checks each field as it is asked for. Whatever doesn't fit ends in an
 * exception that quotes the text.
 */
#include "campaign/saved_text.h"

#include "core/failures.h"
#include "core/run_save.h"

#include <algorithm>
#include <cctype>

std::string LoadSlot(SaveDataKey key)
{
	std::optional<std::string> text = Global_CampaignSaveLoadHelper::Load(key);
	if(!text)
		throw TarselStringParseException("nothing is saved under " + Global_CampaignSaveLoadHelper::GetSaveKey(key));
	RefuseHugeNumbers(*text);
	return *std::move(text);
}

void RefuseHugeNumbers(std::string_view text)
{
	// Counts the digits in a row before a decimal point, so 99999999 passes and 100000000 does
	// not. Leading zeros count as well. Digits after a point are free until another character ends
	// the fraction.
	int digits = 0;
	bool isFraction = false;
	for(const char letter : text) {
		const bool isDigit = letter >= '0' && letter <= '9';
		isFraction = letter == '.' || (isFraction && isDigit);
		digits = isDigit && !isFraction ? digits + 1 : 0;
		if(digits > 8)
			throw TarselStringParseException("a number is too large: " + std::string(text));
	}
}

// Text and fields are views, so the string they come from must outlive this object.
SavedFields::SavedFields(std::string_view text, char separator, std::size_t atLeast, std::size_t atMost)
    : text(text), fields(Split(text, separator))
{
	if(Count() < atLeast || Count() > atMost)
		throw TarselStringParseException(std::to_string(Count()) + " fields are not what belongs here: \"" +
		                                 std::string(text) + '"');
}

int SavedFields::Int(std::size_t index) const { return ToInt((*this)[index]); }

int SavedFields::Int(std::size_t index, int least, int most) const
{
	// Both bounds are allowed values.
	const int value = Int(index);
	if(value < least || value > most)
		Refuse(index);
	return value;
}

bool SavedFields::Bool(std::size_t index) const
{
	const auto is = [word = (*this)[index]](std::string_view other) {
		// Only the saved word is lowered, so the word it is compared with must be in small
		// letters.
		return std::ranges::equal(word, other, {}, [](unsigned char letter) { return std::tolower(letter); });
	};
	if(!is("true") && !is("false"))
		Refuse(index);
	return is("true");
}

void SavedFields::Refuse(std::size_t index) const
{
	throw TarselStringParseException('"' + std::string((*this)[index]) + "\" can't stand in \"" + std::string(text) +
	                                 '"');
}
