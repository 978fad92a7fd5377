// What the game remembers on this device apart from the run: consent, login, settings, last choices, guides that were
// shown, and the records of the last runs. An entry that was never set reads as its default.
// Save... writes to the disk at once; what is Set... gets there with the next write.
#pragma once

#include <optional>
#include <string>
#include <vector>

struct Data_LoginInfo;
struct MagnaCartaOption;
enum class ArtifactID : int;
enum class CampaignMode : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class GachaType : int;
enum class LobbyGuideType : int;
enum class LobbyMenu : int;
enum class MiniGuideType : int;
enum class ShopMenu : int;

struct Global_LocalSaveLoadHelper {
	static bool CheckAgreeEULA();
	static void SetAgreeEULA();

	// Whether to ask for a review in the store. Reading NeedToShow makes it Showed: the player is asked once.
	enum class UserReviewStatus : int { NotShowed, NeedToShow, Showed };
	static UserReviewStatus CheckUserReview();
	static void SetUserReviewStatus(UserReviewStatus status);

	static void SaveRecentLoginInfo(const Data_LoginInfo &loginInfo);
	static std::optional<Data_LoginInfo> LoadRecentLoginInfo();
	static void DeleteRecentLoginInfo();

	static std::string LoadRecentDate();
	static std::string LoadUserDate();
	static void SaveDate(const std::string &recentDate, const std::string &userDate);

	static std::string LoadOption();
	static void SaveOption(const std::string &value);
	static std::string LoadBetaOption();
	static void SaveBetaOption(const std::string &value);

	// The state of the random streams belongs to the run's slots, so it is written to the disk with them.
	static std::optional<std::string> LoadRandomSeedData();
	static void SaveRandomSeedData(const std::string &value);
	static void DeleteRandomSeedData();

	static std::optional<std::string> LoadReadNotice();
	static void SaveReadNotice(const std::string &value);
	static int LoadShopRedDot();
	static void SaveShopRedDot(int value);
	static void DeleteShopRedDot();
	static std::optional<std::string> LoadShopRdName();
	static void SaveShopRdName(const std::string &value);

	static MagnaCartaOption LoadRecentMagnaCartaOption();
	static void SaveRecentMagnaCartaOption(const MagnaCartaOption &option);

	// What was chosen last on a screen.
#define CHOICE(Type, getter, setter, key, byDefault)                                                                   \
	static Type getter() { return static_cast<Type>(GetChoice(key, byDefault)); }                                      \
	static void setter(Type value) { SetChoice(key, static_cast<int>(value)); }
	// clang-format off
	CHOICE(CharacterID,   GetRecentShowedRankingCharacter, SetRecentShowedRankingCharacter, "_ui_rankchar", 0)
	CHOICE(bool,          GetRecentShowedRankingType,      SetRecentShowedRankingType,      "_ui_rankmode", true)
	CHOICE(CampaignMode,  GetRecentShowedRankingMode,      SetRecentShowedRankingMode,      "_ui_rankcampaignmode", 0)
	CHOICE(CharacterID,   GetRecentShowedSkinCharacter,    SetRecentShowedSkinCharacter,    "_ui_skinchar", 0)
	CHOICE(GachaType,     GetRecentShowedGachaType,        SetRecentShowedGachaType,        "_ui_gacha", 0)
	CHOICE(ShopMenu,      GetRecentShowedCashShop,         SetRecentShowedCashShop,         "_ui_cashshop", 0)
	CHOICE(MiniGuideType, GetRecentShowedHelp,             SetRecentShowedHelp,             "_ui_help", 2)
	CHOICE(LobbyMenu,     GetRecentShowedLobbyMenu,        SetRecentShowedLobbyMenu,        "_ui_lobbymenu", 3)
	CHOICE(CampaignMode,  GetRecentShowedCampaignMode,     SetRecentShowedCampaignMode,     "_ui_campaignmode", 0)
	CHOICE(CharacterID,   GetMainCharacter_Scarlett,       SetMainCharacter_Scarlett,       "_ui_mainchar_sc", 0)
	CHOICE(CharacterID,   GetMainCharacter_Jade,           SetMainCharacter_Jade,           "_ui_mainchar_jd", 10)
	CHOICE(CharacterID,   GetRecentShowedStartCharacter,   SetRecentShowedStartCharacter,   "_ui_startchar", 0)
	CHOICE(bool,          GetRecentShowedArtifactFold,     SetRecentArtifactFold,           "_ui_artfold", false)
	CHOICE(bool,          GetRecentStartItemOption,        SetRecentStartItemOption,        "_ui_startitem", true)
	// clang-format on
#undef CHOICE
	// Never above the highest adversity level there is.
	static int GetRecentShowedCampaignLevel();
	static void SetRecentShowedCampaignLevel(int level);

	struct MiniGuideChecker;
	struct LobbyGuideChecker;
	struct Recorder;
	struct ItemFavorite;
	struct SkinOption;

	// Everything, the credential and the run included: for players who leave for good, and the developers' console.
	static void DANGER_DELETE_ALL_DATA();

private:
	static int GetChoice(const char *key, int byDefault);
	static void SetChoice(const char *key, int value);
};

// Which guides were shown already. A guide without a key never needs showing.
struct Global_LocalSaveLoadHelper::MiniGuideChecker {
	static const char *TypeToKey(MiniGuideType type); // null when it has none
	static bool NeedToShowGuide(MiniGuideType type);
	static void SetAsShowed(MiniGuideType type);
	static void DEBUG_DELETE_ALLGUIDERECORD();
};

struct Global_LocalSaveLoadHelper::LobbyGuideChecker {
	static const char *TypeToKey(LobbyGuideType type);
	static bool NeedToShowGuide(LobbyGuideType type);
	static void SetAsShowed(LobbyGuideType type);
};

// The records of the last finished runs, in a ring: the newest stands at currentHead, the one before it a slot earlier.
struct Global_LocalSaveLoadHelper::Recorder {
	static int currentHead(); // -1 when there is none
	static int count();
	static void Save(const std::string &value);
	// Of a run that is about to end. It becomes one of the records if the program doesn't live to save it.
	static void Announce(const std::string &value);
	static void SaveAnnounced();
	static std::string GetKey(int index);
	static std::string Load(int index);
	static std::string LoadRecentRecord();
};

// The favourite start items: T is ArtifactID or ConsumableID.
struct Global_LocalSaveLoadHelper::ItemFavorite {
	template <class T> static const char *GetFavoriteKey();
	template <class T> static std::vector<T> GetFavoriteList();
	template <class T> static void SetFavoirteList(T id); // adds it, or removes it when it is there
	static void Debug_DeleteAll();
};

// The glasses of the Maid; no other character has an option.
struct Global_LocalSaveLoadHelper::SkinOption {
	static bool GetSkinOption(CharacterID characterId);
	static void UpdateSkinOption(CharacterID characterId, bool value);
};
