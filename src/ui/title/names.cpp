/*
 * Judges nicknames, ids and passwords, and compares version numbers written with dots.
 * ProblemOfNickname goes through its rules in a fixed order and returns the text for the first one
 * broken, while ids and passwords share one ASCII test and get a plain yes or no. The refused
 * words are read from the pack when a name first gets as far as that rule, and are kept from then
 * on.
 */
#include "ui/title/names.h"

#include "core/format.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/table_reader.h"
#include "core/text.h"
#include "engine/characters.h"
#include "engine/parse.h"

#include <algorithm>
#include <cctype>

using KeyExtension::GetText;

// Nobody should read these over the head of another player.
static const std::vector<std::string> &RefusedWords()
{
	static const std::vector<std::string> words = [] {
		const std::string file = "refused_words.csv", text = Global_DataSheetLoader::ReadFromPack(file);
		std::vector<std::string> read;
		for(TableReader rows(file, text); rows.Next();)
			rows.Unique("word", read.emplace_back());
		return read;
	}();
	return words;
}

static bool IsAllowed(char32_t letter)
{
	// std::isalnum is defined only for small values, so it is asked only below 128. Beyond that,
	// whole Hangul syllables pass, but a single ㄱ lies outside the range and doesn't.
	return letter < 128 ? std::isalnum(static_cast<int>(letter)) != 0 : letter >= U'가' && letter <= U'힣';
}

bool HasOnlyNameLetters(std::string_view name)
{
	return !name.empty() && std::ranges::all_of(engine::ToCharacters(name), IsAllowed);
}

std::optional<std::string> ProblemOfNickname(std::string_view name)
{
	const std::u32string letters = engine::ToCharacters(name);
	// A letter above 0xffff counts twice, as it does in UTF-16: "ab" and one emoji make 4.
	const auto length = letters.size() + static_cast<std::size_t>(std::ranges::count_if(
	                                         letters, [](char32_t letter) { return letter > 0xffff; }));
	if(length < 3)
		return GetText("NOTICE_SHORTNICK");
	if(length > 15)
		return GetText("NOTICE_LONGNICK");
	if(!HasOnlyNameLetters(name))
		return GetText("NOTICE_REGEXNICK");
	// Compared in capitals, so "gmkim" is turned away like "GMkim".
	if(ToUpper(name).starts_with("GM"))
		return "<color=yellow>" + GetText("NOTICE_GMNICK") + "</color>";
	for(const std::string &word : RefusedWords())
		if(name.find(word) != name.npos)
			return Format("{0} : \"{1}\"", GetText("NOTICE_NOTALLOWEDNICK"), word);
	return std::nullopt;
}

static bool IsPlain(std::string_view text, std::size_t shortest, std::size_t longest)
{
	// Bytes are taken as unsigned, because a negative char must not reach std::isalnum. Size in
	// bytes equals the number of letters for whatever passes.
	return text.size() >= shortest && text.size() <= longest &&
	       std::ranges::all_of(text, [](unsigned char letter) { return letter < 128 && std::isalnum(letter); });
}

bool IsFitId(std::string_view id) { return IsPlain(id, 3, 16); }

bool IsFitPassword(std::string_view password)
{
	return IsPlain(password, 8, 20) &&
	       std::ranges::any_of(password, [](unsigned char letter) { return std::isdigit(letter); }) &&
	       std::ranges::any_of(password, [](unsigned char letter) { return std::isalpha(letter); });
}

bool IsNewerVersion(std::string_view server, std::string_view client)
{
	const std::vector<std::string_view> ours = Split(client, '.');
	std::size_t i = 0;
	for(const std::string_view part : Split(server, '.')) {
		const std::optional<int> theirs = engine::ParseNumber<int>(part);
		// A part the client lacks becomes nullopt and ends the comparison as newer: server 1.9.1
		// against client 1.9 gives true. The other way round the loop ends after two equal parts
		// and gives false.
		const std::optional<int> own = i < ours.size() ? engine::ParseNumber<int>(ours[i++]) : std::nullopt;
		if(!theirs || !own)
			return true;
		if(*theirs != *own)
			return *theirs > *own;
	}
	return false;
}
