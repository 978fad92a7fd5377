/*
 * Checks what is remembered on the device between runs and how a run is packed into one text. The
 * Local tests write through the helper and read back, at times looking at the raw store to fix the
 * saved format. The Run tests go through Serialize and Deserialize, which must be exact opposites.
 * Each test starts with an empty store, so the order of the tests does not matter.
 */
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/lobby_guide_type.h"
#include "core/ids/mini_guide_type.h"
#include "core/local_save.h"
#include "core/login_info.h"
#include "core/magna_carta_option.h"
#include "core/run_save.h"
#include "core/tables/data_sheet_loader.h"
#include "engine/storage/player_data.h"

#include <gtest/gtest.h>

namespace {

using Local = Global_LocalSaveLoadHelper;
using Run = Global_CampaignSaveLoadHelper;

struct Saves : testing::Test {
	engine::PlayerData device; // a new one, in memory
};

TEST_F(Saves, NewDeviceHasItsDefaults)
{
	EXPECT_FALSE(Local::CheckAgreeEULA());
	EXPECT_EQ(Local::CheckUserReview(), Local::UserReviewStatus::NotShowed);
	EXPECT_FALSE(Local::LoadRecentLoginInfo());
	EXPECT_EQ(Local::LoadOption(), "1,1,True,True,False,False,False,False,False,True,KR");
	EXPECT_EQ(Local::Recorder::count(), 0);
	// -1 means that nothing was recorded yet; 0 would already be the first place of the ring.
	EXPECT_EQ(Local::Recorder::currentHead(), -1);
	EXPECT_EQ(Local::GetMainCharacter_Jade(), CharacterID::Jade_Mage);
	EXPECT_EQ(static_cast<int>(Local::GetRecentShowedLobbyMenu()), 3);
	EXPECT_TRUE(Local::GetRecentStartItemOption());
	EXPECT_TRUE(Local::SkinOption::GetSkinOption(CharacterID::Maid));
	EXPECT_FALSE(Local::SkinOption::GetSkinOption(CharacterID::Jade_Mage));
}

TEST_F(Saves, ReviewIsAskedForOnce)
{
	using enum Local::UserReviewStatus;
	Local::SetUserReviewStatus(NeedToShow);
	// Asking changes the answer: reading NeedToShow turns it into Showed. From then on a new
	// request is ignored, as the last line checks.
	EXPECT_EQ(Local::CheckUserReview(), NeedToShow);
	EXPECT_EQ(Local::CheckUserReview(), Showed);
	Local::SetUserReviewStatus(NeedToShow);
	EXPECT_EQ(Local::CheckUserReview(), Showed);
}

TEST_F(Saves, LoginKeepsTheBestKindAndTheNewestCredential)
{
	Local::SaveRecentLoginInfo({LoginType::Guest, "손님", "", ""});
	Local::SaveRecentLoginInfo({LoginType::Backend, "누구", "id", "비밀"});
	const auto login = Local::LoadRecentLoginInfo();
	ASSERT_TRUE(login);
	EXPECT_EQ(login->type, LoginType::Guest);
	// The kind stays Guest although Backend came later, while name, id and password are the
	// newest. Joining the three checks them at once.
	EXPECT_EQ(login->userId + login->customId + login->customPW, "누구id비밀");
	Local::SaveRecentLoginInfo({LoginType::Google, "", "", ""});
	EXPECT_EQ(Local::LoadRecentLoginInfo()->type, LoginType::Google);
	// An empty password replaces the old one instead of leaving it in place.
	EXPECT_EQ(Local::LoadRecentLoginInfo()->customPW, "");

	Local::DeleteRecentLoginInfo();
	EXPECT_FALSE(Local::LoadRecentLoginInfo());
	// The password is kept apart from the other values, so deleting the login has to remove it
	// there as well.
	EXPECT_EQ(engine::Credentials().Get("_rlogincustompw"), std::nullopt);
}

TEST_F(Saves, RecordsGoRoundInTheirRing)
{
	// The ring has 20 places. Records 1 to 20 fill places 0 to 19, and record 21 overwrites place
	// 0, so place 1 still holds record 2.
	for(int i = 1; i <= 21; ++i)
		Local::Recorder::Save("record " + std::to_string(i));
	EXPECT_EQ(Local::Recorder::count(), 20);
	EXPECT_EQ(Local::Recorder::currentHead(), 0);
	EXPECT_EQ(Local::Recorder::LoadRecentRecord(), "record 21");
	EXPECT_EQ(Local::Recorder::Load(1), "record 2");
}

TEST_F(Saves, ChoicesGuidesAndFavourites)
{
	Local::SetRecentShowedCampaignLevel(15);
	// Levels above 10 are cut to 10.
	EXPECT_EQ(Local::GetRecentShowedCampaignLevel(), 10);

	using Guides = Local::MiniGuideChecker;
	EXPECT_TRUE(Guides::NeedToShowGuide(MiniGuideType::랭크게임));
	Guides::SetAsShowed(MiniGuideType::랭크게임);
	EXPECT_FALSE(Guides::NeedToShowGuide(MiniGuideType::랭크게임));
	EXPECT_TRUE(Guides::NeedToShowGuide(MiniGuideType::졸림));
	EXPECT_FALSE(Guides::NeedToShowGuide(MiniGuideType(15))) << "no such guide";
	EXPECT_TRUE(Local::LobbyGuideChecker::NeedToShowGuide(LobbyGuideType::시작유물소모품));

	using Favourites = Local::ItemFavorite;
	for(const int id : {25, 3, 100})
		Favourites::SetFavoirteList(ArtifactID(id));
	// Setting a favourite again takes it out: 25, 3, 100 becomes 3, 100, in the order in which
	// they were added.
	Favourites::SetFavoirteList(ArtifactID(25));
	EXPECT_EQ(engine::Store().GetText("_fv_startartfiact3"), "3,100");
	EXPECT_EQ(Favourites::GetFavoriteList<ArtifactID>(), (std::vector{ArtifactID(3), ArtifactID(100)}));
	engine::Store().SetText("_fv_startartfiact3", "3,x");
	EXPECT_THROW(Favourites::GetFavoriteList<ArtifactID>(), TarselStringParseException);
}

TEST_F(Saves, OathsAreRememberedWhileTheGameOffersThem)
{
	// Has to live until the end of the test though nothing names it again, because loading the
	// oaths looks them up in the tables. All tables but oaths.csv are cut down to their header.
	const Global_DataSheetLoader tables([](const std::string &file) {
		const std::string table = Global_DataSheetLoader::ReadFromPack(file);
		const std::string header = table.substr(0, table.find('\n') + 1);
		return file != "oaths.csv" ? header
		                           : "key,devname,dependency,difficulty,values,activation\n"
		                             "CARTA_0003,,,2,,TRUE\nCARTA_0012,,,3,,TRUE\nCARTA_0013,,,3,,FALSE\n";
	});
	EXPECT_TRUE(Local::LoadRecentMagnaCartaOption().magnaCartaIDs.empty());
	Local::SaveRecentMagnaCartaOption({9, {MagnaCartaID(12), MagnaCartaID(3)}});
	EXPECT_EQ(engine::Store().GetText("_magnacarta2"), "9,12,3");
	// The saved 9 is ignored and the worth is added up from the table: 3 for oath 12 and 2 for
	// oath 3.
	EXPECT_EQ(Local::LoadRecentMagnaCartaOption().difficulty, 5) << "what they are worth today";
	EXPECT_TRUE(Local::LoadRecentMagnaCartaOption().Contains(MagnaCartaID(3)));
	Local::SaveRecentMagnaCartaOption({5, {MagnaCartaID(3), MagnaCartaID(13)}});
	// Oath 13 is switched off. That drops the whole choice, or the 2 of oath 3 would be left.
	EXPECT_EQ(Local::LoadRecentMagnaCartaOption().difficulty, 0);
}

TEST_F(Saves, RunTravelsAsOneText)
{
	// 28 fields parted by 27 tildes, with the version first. 0 is the version of no run.
	EXPECT_EQ(Run::Serialize(), "0" + std::string(27, '~'));
	EXPECT_FALSE(Run::CheckSaveVersion());

	Run::InitCampaignData();
	Run::Save(SaveDataKey::캠페인모드, "0");
	Run::Save(SaveDataKey::플레이어, "1,2");
	Run::Save(SaveDataKey::업적, "7_1_0");
	Run::PlayState::WriteState_전투진입("3000,x");
	const std::string run = Run::Serialize();
	// Version, state with its number in front, mode and player come first, and the achievements
	// last. Fields never written stay empty but keep their place.
	EXPECT_EQ(run, "7~2:3000,x~0~1,2" + std::string(24, '~') + "7_1_0");

	// An empty text is no damage: it clears the run without throwing.
	Run::Deserialize("");
	EXPECT_FALSE(Run::IsFlag(SaveFlagKey::is진행중캠페인존재));
	EXPECT_FALSE(Run::CheckSaveVersion());
	EXPECT_EQ(Run::Load(SaveDataKey::플레이어), std::nullopt);

	Run::Deserialize(run);
	EXPECT_TRUE(Run::IsFlag(SaveFlagKey::is진행중캠페인존재));
	EXPECT_TRUE(Run::CheckSaveVersion());
	EXPECT_EQ(Run::PlayState::LoadState(), "2:3000,x");
	// After reading a run an unwritten field is present but empty, unlike the nullopt above when
	// there is no run.
	EXPECT_EQ(Run::Load(SaveDataKey::동료), "");

	// A damaged copy changes nothing.
	const std::string end = run.substr(1);
	// Too few fields, one too many, a text cut short, and versions that are a letter, missing or a
	// fraction. Deserialize has to check everything before it stores anything.
	for(const std::string &damaged : {std::string("7~0"), run + "~", run.substr(0, 20), "x" + end, end, "7.5" + end}) {
		EXPECT_THROW(Run::Deserialize(damaged), TarselStringParseException) << damaged;
		EXPECT_EQ(Run::Serialize(), run);
	}
}

}
