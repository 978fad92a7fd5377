/*
 * Turns the game's enums into the strings under which the backend files things, and currency codes
 * back into the enum. Keys for leaderboards and records are put together from a class name and a
 * short mode name, whose helpers throw when there is none, so a caller gets a complete key or an
 * exception. Currencies go through one table in both directions, but an unknown code ends as
 * Undefined instead of throwing.
 */
#include "online/backend_key.h"

#include "campaign/hero_classes.h"
#include "core/enum_table.h"
#include "core/failures.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/currency_type.h"

#include <algorithm>
#include <array>

ENUM_NAMES(CatalogType, ShortEnum<CatalogType>())

static TarselException Unknown() { return TarselException("여기로 오면 안댐"); }

// Scarlett_Warrior gives "Warrior", what follows the first '_'. A name without one comes back
// whole, since npos + 1 is 0.
std::string_view BackendKey::ClassName(CharacterID id)
{
	if(!HeroClass::Find(id))
		return "";
	const std::string_view name = NameOf(id);
	return name.substr(name.find('_') + 1);
}

static std::string ClassNameOrFail(CharacterID id)
{
	const std::string_view name = BackendKey::ClassName(id);
	return name.empty() ? throw Unknown() : std::string(name);
}

static std::string ModeName(CampaignMode mode)
{
	switch(mode) {
	case CampaignMode::시련의탑:
		return "Adv";
	case CampaignMode::라스트리대헌장:
		return "Car";
	case CampaignMode::시련10스피드런:
		return "Spd";
	default:
		throw Unknown();
	}
}

std::string BackendKey::GetLeaderBoardKey(CharacterID id, std::optional<CampaignMode> mode)
{
	// An empty mode is unequal to this one and goes on below. The class isn't looked at here, so
	// even one without a name gets the key.
	if(mode == CampaignMode::랭크게임)
		return "L_RankGame";
	return (mode ? "L_" + ModeName(*mode) + "_" : "") + ClassNameOrFail(id);
}

std::string BackendKey::GetBestRecordKey(CharacterID id, std::optional<CampaignMode> mode)
{
	if(mode == CampaignMode::랭크게임)
		return std::string(RANKGAME_RECORDKEY);
	// Scarlett_Warrior in 시련의탑 gives "Data_Warrior_Adv", and "Data_Warrior" without a mode.
	return "Data_" + ClassNameOrFail(id) + (mode ? "_" + ModeName(*mode) : "");
}

std::string BackendKey::GetCatalogKey(CatalogType type)
{
	const std::string_view name = NameOf(type);
	return name.empty() ? throw Unknown() : std::string(name);
}

// Undefined has a row of its own, so GetCurrencyKey answers for it too. A type without a row
// throws there.
constexpr std::array<std::pair<CurrencyType, std::string_view>, 6> currencies{{{CurrencyType::Crystal, "CR"},
                                                                               {CurrencyType::AncientCoin, "AC"},
                                                                               {CurrencyType::MasterKey, "MK"},
                                                                               {CurrencyType::ExploreTicket, "ET"},
                                                                               {CurrencyType::DonationCoin, "DC"},
                                                                               {CurrencyType::Undefined, "Undefined"}}};

std::string BackendKey::GetCurrencyKey(CurrencyType type)
{
	const auto found = std::ranges::find(currencies, type, [](const auto &each) { return each.first; });
	return found == currencies.end() ? throw Unknown() : std::string(found->second);
}

CurrencyType BackendKey::GetCurrencyType(std::string_view code)
{
	const auto found = std::ranges::find(currencies, code, [](const auto &each) { return each.second; });
	return found == currencies.end() ? CurrencyType::Undefined : found->first;
}
