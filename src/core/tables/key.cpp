/*
 * Makes keys out of a prefix and a number, takes them apart again, and answers a few questions
 * about identifiers and table words. The Key functions work on the text alone, while texts, names
 * and rarities are fetched through Global_DataSheetLoader::Instance(), so the loader has to exist
 * before those are asked for. Numbers are written with at least four digits, and TableReader holds
 * row keys that carry a number to that form.
 */
#include "core/tables/key.h"

#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"

#include <array>
#include <utility>

namespace Key {

std::string Make(std::string_view prefix, int number)
{
	const std::string digits = std::to_string(number);
	std::string key(prefix);
	key += '_';
	// 7 becomes "0007" and 12345 stays as it is. A minus sign counts towards the four, so -1 gives
	// "00-1".
	if(digits.size() < 4)
		key.append(4 - digits.size(), '0');
	return key += digits;
}

// Without any '_' rfind gives npos, and npos + 1 wraps to 0, so the whole key is read as the
// number.
int ExtractIndex(std::string_view key) { return ToInt(key.substr(key.rfind('_') + 1)); }

Type GetKeyType(std::string_view key)
{
	using enum Type;
	static constexpr std::pair<std::string_view, Type> types[] = {
	    {"EFFECT", Effect}, {"SKILL", Skill}, {"ARTIFACT", Artifact}, {"CHAR", Character}, {"CONSUMABLE", Consumable}};
	// Only the beginning is compared, and no prefix here begins another, so their order does not
	// matter. A "CARTA" key matches none and throws.
	for(const auto &[prefix, type] : types)
		if(key.starts_with(prefix))
			return type;
	throw TarselNotImplementedException("Key Type Not Found : " + std::string(key));
}

static std::string Join(std::string_view key, std::string_view suffix)
{
	std::string joined(key);
	return (joined += '_') += suffix;
}

std::string GetNameKey(std::string_view key) { return Join(key, "NAME"); }
std::string GetDescriptionKey(std::string_view key) { return Join(key, "DESCRIPTION"); }
std::string GetFlavorKey(std::string_view key) { return Join(key, "DESFLAVOR"); }
std::string GetDesconditionKey(std::string_view key) { return Join(key, "DESCONDITION"); }
std::string GetEventNameKey(std::string_view eventID) { return Join(eventID, "EVENTNAME"); }
std::string GetEventDescriptionKey(std::string_view eventID) { return Join(eventID, "EVENTDES"); }
std::string GetEventButtonKey(std::string_view eventID, int buttonIndex)
{
	return Join(eventID, "CHOICEBTN") + std::to_string(buttonIndex);
}

}

namespace KeyExtension {

std::string GetText(std::string_view key) { return Global_DataSheetLoader::Instance().GetTextByKey(key); }
std::string GetName(std::string_view key) { return GetText(Key::GetNameKey(key)); }

static bool IsWithin(ArtifactID id, int first, int last)
{
	return first <= static_cast<int>(id) && static_cast<int>(id) <= last;
}
bool Is서버체크필요없는유물(ArtifactID id) { return IsWithin(id, 9000, 9999); }
bool Is펫유물(ArtifactID id) { return IsWithin(id, 5000, 5999) || static_cast<int>(id) == 3009; }

}

namespace EnumExtension {

template <class ID> static Rarity RarityOf(ID id)
{
	if(const auto *row = Global_DataSheetLoader::Instance().GetTableData(id))
		return row->rarity;
	throw TarselException("테이블에 없음 : " + Key::GetKey(id));
}
Rarity GetRarity(ArtifactID id) { return RarityOf(id); }
Rarity GetRarity(ConsumableID id) { return RarityOf(id); }

bool IsBetaArtifact(ArtifactID id) { return static_cast<int>(id) > 9999; }

TileType ToTileType(std::string_view battleType)
{
	using enum TileType;
	// These are the words that the tiletype column accepts in row_columns.cpp; a new one belongs
	// in both places. Whole words are compared, so "HARDMONSTER" is not taken for "MONSTER".
	static constexpr std::pair<std::string_view, TileType> types[] = {
	    {"MONSTER", Monster},   {"ELITE", EliteMonster},      {"BOSS", BossMonster},         {"PEOPLE", People},
	    {"EVENT", RandomEvent}, {"HARDMONSTER", HardMonster}, {"ULTRAMONSTER", UltraMonster}};
	for(const auto &[word, type] : types)
		if(battleType == word)
			return type;
	return None;
}

}

namespace NullKeyExtension {

bool IsNullKey(std::string_view key) { return key.empty() || key == "-" || key == "NULL"; }
// Only the first entry decides: "-" followed by others still counts as nothing.
bool IsNullKeyArray(const std::vector<std::string> &keys) { return keys.empty() || IsNullKey(keys.front()); }
bool IsEmptyTokens(const std::vector<std::string_view> &tokens)
{
	return tokens.empty() || (tokens.size() == 1 && tokens.front().empty());
}

}
