/*
 * Keeps small entries in two places: the engine's key-value store, and a separate credential store
 * for the custom id and password of the login. Values are flattened to numbers or text under fixed
 * keys, so a changed key or enum number loses or misreads what players already have. A change to
 * the store reaches the disk with a flush, which also carries the changes made before it; methods
 * that write several entries therefore flush last. Guides, records and favourites each build their
 * keys in one place and share the same helpers.
 */
#include "core/local_save.h"

#include "core/constants.h"
#include "core/ids/character_id.h"
#include "core/login_info.h"
#include "core/magna_carta_option.h"
#include "core/text.h"
#include "engine/storage/player_data.h"

#include <algorithm>
#include <span>

using engine::Store;
using Save = Global_LocalSaveLoadHelper;

namespace {

// The flush takes along whatever was set before, so in a group of writes this call belongs at the
// end.
void SaveText(std::string_view key, std::string_view value)
{
	Store().SetText(key, value);
	Store().Flush();
}

std::string LoadText(std::string_view key, std::string_view byDefault)
{
	return Store().GetText(key).value_or(std::string(byDefault));
}

}

bool Save::CheckAgreeEULA() { return Store().GetBool("_eula_agree"); }
void Save::SetAgreeEULA() { Store().SetBool("_eula_agree", true); }

Save::UserReviewStatus Save::CheckUserReview()
{
	const auto status = static_cast<UserReviewStatus>(Store().GetInt("_review"));
	// The entry moves on to Showed, but the old status is returned, so the caller sees NeedToShow
	// this one time.
	if(status == UserReviewStatus::NeedToShow)
		SetUserReviewStatus(UserReviewStatus::Showed);
	return status;
}

void Save::SetUserReviewStatus(UserReviewStatus status)
{
	// Showed is final: a later NeedToShow is dropped, and the player isn't asked again.
	if(Store().GetInt("_review") != static_cast<int>(UserReviewStatus::Showed))
		Store().SetInt("_review", static_cast<int>(status));
}

// --- login: the credential lives apart from the rest, where secrets belong

void Save::SaveRecentLoginInfo(const Data_LoginInfo &loginInfo)
{
	// The kind that stays is the lowest ever used: an account that was linked is preferred to the guest it began as.
	const int type = static_cast<int>(loginInfo.type), before = Store().GetInt("_rlogintype", -1);
	// -1 means that nothing is stored yet; without this case the minimum would stay -1 for good.
	// With 2 stored, a login of type 1 stores 1; with 1 stored, type 2 leaves it at 1.
	Store().SetInt("_rlogintype", before == -1 ? type : std::min(type, before));
	Store().SetText("_rloginid", loginInfo.userId);
	engine::Credentials().Put("_rlogincustomid", loginInfo.customId);
	engine::Credentials().Put("_rlogincustompw", loginInfo.customPW);
	Store().Flush();
}

std::optional<Data_LoginInfo> Save::LoadRecentLoginInfo()
{
	const auto type = static_cast<LoginType>(Store().GetInt("_rlogintype", -1));
	// The type alone decides whether there is a login. A missing id or password doesn't prevent
	// one and comes back as empty text.
	if(type == LoginType::None)
		return std::nullopt;
	return Data_LoginInfo{type, LoadText("_rloginid", ""), engine::Credentials().Get("_rlogincustomid").value_or(""),
	                      engine::Credentials().Get("_rlogincustompw").value_or("")};
}

void Save::DeleteRecentLoginInfo()
{
	// This also resets the minimum that SaveRecentLoginInfo keeps: the next login stores its own
	// type, whatever was used before.
	Store().Delete("_rlogintype");
	Store().Delete("_rloginid");
	engine::Credentials().Delete("_rlogincustomid");
	engine::Credentials().Delete("_rlogincustompw");
	Store().Flush();
}

// --- texts whose content belongs to others

std::string Save::LoadRecentDate() { return LoadText("_rdate", "1,1,1"); }
std::string Save::LoadUserDate() { return LoadText("_udate", "0"); }
void Save::SaveDate(const std::string &recentDate, const std::string &userDate)
{
	// No flush here, as SaveText below writes both dates together.
	Store().SetText("_rdate", recentDate);
	SaveText("_udate", userDate);
}

std::string Save::LoadOption() { return LoadText("_uoption", "1,1,True,True,False,False,False,False,False,True,KR"); }
void Save::SaveOption(const std::string &value) { SaveText("_uoption", value); }
std::string Save::LoadBetaOption() { return LoadText("_ubetaoption", "False,False,False,False,False,False"); }
void Save::SaveBetaOption(const std::string &value) { SaveText("_ubetaoption", value); }

std::optional<std::string> Save::LoadRandomSeedData() { return Store().GetText("sd_rand"); }
void Save::SaveRandomSeedData(const std::string &value) { Store().SetText("sd_rand", value); }
void Save::DeleteRandomSeedData() { Store().Delete("sd_rand"); }

std::optional<std::string> Save::LoadReadNotice() { return Store().GetText("_readnotice"); }
void Save::SaveReadNotice(const std::string &value) { SaveText("_readnotice", value); }

int Save::LoadShopRedDot() { return Store().GetInt("_readshoprd"); }
void Save::SaveShopRedDot(int value)
{
	Store().SetInt("_readshoprd", value);
	Store().Flush();
}
void Save::DeleteShopRedDot() { Store().Delete("_readshoprd"); }
std::optional<std::string> Save::LoadShopRdName() { return Store().GetText("_shoprd_n"); }
void Save::SaveShopRdName(const std::string &value) { SaveText("_shoprd_n", value); }

MagnaCartaOption Save::LoadRecentMagnaCartaOption()
{
	return MagnaCartaOption::Deserialize(LoadText("_magnacarta2", ""));
}
void Save::SaveRecentMagnaCartaOption(const MagnaCartaOption &option) { SaveText("_magnacarta2", option.Serialize()); }

// --- last choices

int Save::GetChoice(const char *key, int byDefault) { return Store().GetInt(key, byDefault); }
// Every setter made by CHOICE ends here with its value as an int, a bool as 0 or 1.
void Save::SetChoice(const char *key, int value) { Store().SetInt(key, value); }

// Capped on reading only; the stored number stays as it was set.
int Save::GetRecentShowedCampaignLevel() { return std::min(Store().GetInt("_ui_campaignlevel"), CONST::ADVERSITY_MAX); }
void Save::SetRecentShowedCampaignLevel(int level) { Store().SetInt("_ui_campaignlevel", level); }

// --- guides

namespace {

// Indexed by the number of MiniGuideType, so the order must follow that enumeration: 밤 is 6 and
// gets "_minig_ni2". "_minig_sl2" and "_minig_sl" are two guides, 수면 at 7 and 졸림 at 13. A new
// member needs its key at the same place, and a renamed key makes its guide show again.
constexpr const char *miniGuides[] = {"_minig_dc2",  "_minig_ap2", "_minig_oc2", "_minig_st2", "_minig_std2",
                                      "_minig_lc2",  "_minig_ni2", "_minig_sl2", "_minig_up2", "_minig_al2",
                                      "_minig_ddl2", "_minig_mc2", "_minig_nf",  "_minig_sl",  "_minig_rk"};
// In the order of LobbyGuideType, by the same rule.
constexpr const char *lobbyGuides[] = {"_lobbyg_st", "_lobbyg_ach", "_lobbyg_lg", "_lobbyg_gc", "_lobbyg_stac"};

const char *GuideKey(std::span<const char *const> keys, int type)
{
	// A number outside the table gives null instead of reading past its end.
	return type >= 0 && type < static_cast<int>(keys.size()) ? keys[type] : nullptr;
}

// The null test comes first, so a guide without a key counts as seen and the store isn't asked.
bool IsUnseen(const char *key) { return key && Store().GetInt(key) == 0; }
void SetSeen(const char *key)
{
	if(!key)
		return;
	Store().SetInt(key, 1);
	Store().Flush(); // or it comes again after a game that was simply switched off
}

}

const char *Save::MiniGuideChecker::TypeToKey(MiniGuideType type)
{
	return GuideKey(miniGuides, static_cast<int>(type));
}
bool Save::MiniGuideChecker::NeedToShowGuide(MiniGuideType type) { return IsUnseen(TypeToKey(type)); }
void Save::MiniGuideChecker::SetAsShowed(MiniGuideType type) { SetSeen(TypeToKey(type)); }
void Save::MiniGuideChecker::DEBUG_DELETE_ALLGUIDERECORD()
{
	for(const char *key : miniGuides)
		Store().Delete(key);
	Store().Delete("_minig_to2"); // of a guide that is no more
}

const char *Save::LobbyGuideChecker::TypeToKey(LobbyGuideType type)
{
	return GuideKey(lobbyGuides, static_cast<int>(type));
}
bool Save::LobbyGuideChecker::NeedToShowGuide(LobbyGuideType type) { return IsUnseen(TypeToKey(type)); }
void Save::LobbyGuideChecker::SetAsShowed(LobbyGuideType type) { SetSeen(TypeToKey(type)); }

// --- records

int Save::Recorder::currentHead() { return Store().GetInt("_rec_hd", -1); }
int Save::Recorder::count() { return Store().GetInt("_rec_count"); }

void Save::Recorder::Save(const std::string &value)
{
	// An empty ring has its head at -1, so the first record lands in slot 0. After the last slot,
	// RECORD_COUNT_MAX - 1, the head returns to 0 and the oldest record is overwritten.
	const int head = (currentHead() + 1) % CONST::RECORD_COUNT_MAX;
	Store().SetInt("_rec_hd", head);
	// The count stops at the size of the ring, since from then on each record replaces another.
	Store().SetInt("_rec_count", std::min(count() + 1, CONST::RECORD_COUNT_MAX));
	// The finished record takes the place of the announced one; if that stayed, SaveAnnounced
	// would add the same run a second time.
	Store().Delete("_rec_next");
	// Comes last, because its flush writes the head, the count and the deletion along with the
	// record.
	SaveText(GetKey(head), value);
}

void Save::Recorder::Announce(const std::string &value) { SaveText("_rec_next", value); }
void Save::Recorder::SaveAnnounced()
{
	// The text is held here as a copy of its own, so Save may delete the entry while using it. A
	// second call finds nothing and does nothing.
	if(const std::optional<std::string> value = Store().GetText("_rec_next"))
		Save(*value);
}

std::string Save::Recorder::GetKey(int index) { return "_rec_rec" + std::to_string(index); }
std::string Save::Recorder::Load(int index) { return LoadText(GetKey(index), ""); }
// With no records the head is -1 and the key "_rec_rec-1", which Save never writes, so the result
// is empty text.
std::string Save::Recorder::LoadRecentRecord() { return Load(currentHead()); }

// --- favourites

template <> const char *Save::ItemFavorite::GetFavoriteKey<ArtifactID>() { return "_fv_startartfiact3"; }
template <> const char *Save::ItemFavorite::GetFavoriteKey<ConsumableID>() { return "_fv_startconsumable2"; }

template <class T> std::vector<T> Save::ItemFavorite::GetFavoriteList()
{
	std::vector<T> list;
	const std::string text = LoadText(GetFavoriteKey<T>(), "");
	for(const std::string_view id : SplitList(text, ','))
		list.push_back(static_cast<T>(ToInt(id)));
	return list;
}

template <class T> void Save::ItemFavorite::SetFavoirteList(T id)
{
	std::vector<T> list = GetFavoriteList<T>();
	// std::erase returns how many it removed, which makes this a switch: with 3 and 7 stored, 7
	// leaves 3, while 5 gives 3,5,7 after sorting.
	if(!std::erase(list, id))
		list.push_back(id);
	std::ranges::sort(list);
	SaveText(GetFavoriteKey<T>(), Join(list, ',', [](T each) { return std::to_string(static_cast<int>(each)); }));
}

// The bodies of the templates are in this source file, so other files can link only to the types
// instantiated here. Another type needs its GetFavoriteKey and both of these lines.
template std::vector<ArtifactID> Save::ItemFavorite::GetFavoriteList();
template std::vector<ConsumableID> Save::ItemFavorite::GetFavoriteList();
template void Save::ItemFavorite::SetFavoirteList(ArtifactID);
template void Save::ItemFavorite::SetFavoirteList(ConsumableID);

void Save::ItemFavorite::Debug_DeleteAll()
{
	Store().Delete(GetFavoriteKey<ArtifactID>());
	Store().Delete(GetFavoriteKey<ConsumableID>());
}

// --- skins

bool Save::SkinOption::GetSkinOption(CharacterID characterId)
{
	// The option counts as on until it is switched off, as a missing entry reads as 1. Other
	// characters get false without a look at the store.
	return characterId == CharacterID::Maid && Store().GetInt("_skinop_maidg", 1) == 1;
}
void Save::SkinOption::UpdateSkinOption(CharacterID characterId, bool value)
{
	if(characterId == CharacterID::Maid)
		Store().SetInt("_skinop_maidg", value ? 1 : 0);
}

void Save::DANGER_DELETE_ALL_DATA()
{
	Store().DeleteAll();
	Store().Flush();
	// The credentials are a store of their own, which the deletion above doesn't reach.
	engine::Credentials().DeleteAll();
}
