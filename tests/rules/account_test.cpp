#include "account/achievements.h"
#include "account/inventory.h"
#include "account/messages.h"
#include "account/shop.h"
#include "rules/signed_in.h"

using namespace Global_UserData;

TEST_F(SignedIn, AFreshAccountIsLoadedWhole)
{
	LoadProfile();
	EXPECT_EQ(최고난이도, -1);
	EXPECT_FALSE(튜토리얼클리어);
	EXPECT_EQ(인벤토리::startArtifactCatalog().size(), 49u);
	EXPECT_EQ(우편::mails().size(), 1u);
	EXPECT_FALSE(캐시샵::GetCatalog(ShopMenu::장신구).empty());
	EXPECT_EQ(인벤토리::재화::crystal(), 0);
}
