// Keys join tables, texts and identifiers: "SKILL_0007" names a row, "SKILL_0007_NAME" a text, "-" nothing.
#pragma once

#include "core/ids/rarity.h"
#include "core/ids/tile_type.h"

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class EffectID : int;
enum class MagnaCartaID : int;
enum class SkillID : int;

namespace Key {

template <class T>
concept Identifier = std::is_enum_v<T>;

template <Identifier ID> constexpr std::string_view Prefix()
{
	if constexpr(std::is_same_v<ID, SkillID>)
		return "SKILL";
	else if constexpr(std::is_same_v<ID, CharacterID>)
		return "CHAR";
	else if constexpr(std::is_same_v<ID, ArtifactID>)
		return "ARTIFACT";
	else if constexpr(std::is_same_v<ID, EffectID>)
		return "EFFECT";
	else if constexpr(std::is_same_v<ID, ConsumableID>)
		return "CONSUMABLE";
	else {
		static_assert(std::is_same_v<ID, MagnaCartaID>, "only these identifiers have keys");
		return "CARTA";
	}
}

// The prefix, '_' and the number in at least four digits.
std::string Make(std::string_view prefix, int number);
template <Identifier ID> std::string GetKey(ID id) { return Make(Prefix<ID>(), static_cast<int>(id)); }

// The number after the last '_'.
int ExtractIndex(std::string_view key);
template <Identifier ID> ID GetID(std::string_view key) { return static_cast<ID>(ExtractIndex(key)); }

enum class Type { Effect, Skill, Artifact, Character, Consumable };
// What kind of thing a key in a reward, condition or rich text names.
Type GetKeyType(std::string_view key);

// The keys of the texts that belong to a row.
std::string GetNameKey(std::string_view key);
std::string GetDescriptionKey(std::string_view key);
std::string GetFlavorKey(std::string_view key);
std::string GetDesconditionKey(std::string_view key);
template <Identifier ID> std::string GetNameKey(ID id) { return GetNameKey(GetKey(id)); }
template <Identifier ID> std::string GetDescriptionKey(ID id) { return GetDescriptionKey(GetKey(id)); }
template <Identifier ID> std::string GetFlavorKey(ID id) { return GetFlavorKey(GetKey(id)); }
std::string GetEventNameKey(std::string_view eventID);
std::string GetEventDescriptionKey(std::string_view eventID);
std::string GetEventButtonKey(std::string_view eventID, int buttonIndex);

}

namespace KeyExtension {

std::string GetText(std::string_view key);
std::string GetName(std::string_view key);
bool Is서버체크필요없는유물(ArtifactID id);
bool Is펫유물(ArtifactID id);

}

namespace EnumExtension {

// The name that players see.
template <Key::Identifier ID> std::string DataSheetName(ID id) { return KeyExtension::GetName(Key::GetKey(id)); }
Rarity GetRarity(ArtifactID id);
Rarity GetRarity(ConsumableID id);
bool IsBetaArtifact(ArtifactID id);
// The word in a battle set's tiletype column.
TileType ToTileType(std::string_view battleType);

}

namespace NullKeyExtension {

// "", "-" and "NULL" name nothing.
bool IsNullKey(std::string_view key);
bool IsNullKeyArray(const std::vector<std::string> &keys);
// Whether what was split held no entries: an empty text has one empty part.
bool IsEmptyTokens(const std::vector<std::string_view> &tokens);

}
