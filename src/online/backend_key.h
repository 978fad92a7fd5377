// The names by which the backend knows things.
#pragma once

#include <optional>
#include <string>
#include <string_view>

enum class CampaignMode : int;
enum class CatalogType : int {
	Cash_Shop,
	Attendance,
	Skins,
	Gacha_Artifact_Common,
	Gacha_Artifact_Uncommon,
	Gacha_Consumable_Common,
	Gacha_Consumable_Uncommon,
	Artifact_Etc
};
enum class CharacterID : int;
enum class CurrencyType : int;

struct BackendKey {
	static constexpr std::string_view RANKGAME_RECORDKEY = "Data_RankGame";
	static constexpr std::string_view RANKGAME_THUMBNAILKEY = "Data_RankThumbnail";

	// Classes that have no rankings, and modes that no name exists for, are a failure.
	static std::string GetLeaderBoardKey(CharacterID id, std::optional<CampaignMode> mode = {});
	static std::string GetBestRecordKey(CharacterID id, std::optional<CampaignMode> mode = {});
	static std::string_view ClassName(CharacterID id); // "" for a class without rankings

	static std::string GetCatalogKey(CatalogType type);
	static std::string GetCurrencyKey(CurrencyType type);
	static CurrencyType GetCurrencyType(std::string_view code);
};
