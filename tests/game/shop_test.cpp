// A shop, with taps.
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "core/ids/consumable_id.h"
#include "core/ids/shop_type.h"
#include "game/screens.h"
#include "items/consumable.h"

using Gold = Global_CampaignData::유물::금화;
using Bag = Global_CampaignData::소모품;

namespace {

struct ShopTest : Screens {
	// The popups are needed too: the question before the goods are changed is one of them.
	ShopTest() { Lay({"UI/Run/Screens", "UI/Popups"}); }

	void Open(ShopType type = ShopType::필라인상점)
	{
		UI::Call_UIEvent(UIEventID::Share_OpenShopUI, type, [this](int bought) { visits.push_back(bought); });
		WaitFor("Shop");
	}
	static int Number(const std::string &path) { return std::stoi(TextOf(WaitFor(path))); }

	// One entry for each shop that was left, added by the callback given to Open.
	std::vector<int> visits; // what was bought in each
};

}

TEST_F(ShopTest, SellsAThingOnceForWhatItSays)
{
	Gold::Add(1000, Arrival::Quiet);
	Open();
	EXPECT_FALSE(Find("Shop/Buttons/Buy/Price")); // nothing is chosen
	// Read before anything is chosen, to compare the tag with the button and with what is really
	// taken.
	const int price = Number("8/Tag/Price"), before = Gold::CurrentAmount();
	Tap(WaitFor("8"));
	EXPECT_EQ(Number("Buy/Price/Number"), price);
	// Both taps arrive before the next frame, yet the price may be taken only once.
	TapTwiceAtOnce(WaitFor("Buy"));
	EXPECT_EQ(Gold::CurrentAmount(), before - price);
	EXPECT_TRUE(Bag::HasConsumable(ConsumableID::생명력포션));
	EXPECT_TRUE(Find("8/Sold"));
	// Sold goods can still be touched, but buying them again must cost nothing.
	Tap(WaitFor("8"));
	Tap(WaitFor("Buy"));
	EXPECT_EQ(Gold::CurrentAmount(), before - price);

	Tap(WaitFor("Leave"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("Shop"));
	Open(ShopType::장물거래);
	Tap(WaitFor("Leave"));
	// One thing bought in the first shop, none in the second.
	EXPECT_EQ(visits, (std::vector<int>{1, 0}));
}

TEST_F(ShopTest, KeepsTheGoldOfWhoeverCantHaveIt)
{
	Open();
	// The purse is emptied to exactly zero, so the first refusal is for want of gold. The second,
	// after the purse is filled, is for want of room.
	Gold::ForceSubtract(Gold::CurrentAmount(), Gold::Lost);
	Tap(WaitFor("8"));
	Tap(WaitFor("Buy"));
	EXPECT_FALSE(Find("8/Sold"));
	EXPECT_EQ(Gold::CurrentAmount(), 0);
	Gold::Add(1000, Arrival::Quiet);
	while(Bag::HasEmptySlot())
		Bag::TryAdd소모품(ConsumableID::행동력포션);
	// Number 8 is still chosen after the refusal, so only Buy is tapped.
	Tap(WaitFor("Buy"));
	EXPECT_FALSE(Find("8/Sold"));
	EXPECT_EQ(Gold::CurrentAmount(), 1000);
	EXPECT_EQ(TextOf(*Find("Refusal")), KeyExtension::GetText("NOTICE_NOSLOT"));
	// Room in the bag takes the refusal away without another tap.
	Bag::GetConsumable(0)->ThrowAway();
	EXPECT_EQ(TextOf(*Find("Refusal")), "");
	Tap(WaitFor("Buy"));
	EXPECT_TRUE(Find("8/Sold"));
}

TEST_F(ShopTest, ChangesItsGoodsOnceAndSellsAgain)
{
	Gold::Add(1000, Arrival::Quiet);
	Open();
	Tap(WaitFor("5"));
	Tap(WaitFor("Buy"));
	ASSERT_TRUE(Find("5/Sold"));
	const int before = Gold::CurrentAmount();
	Tap(WaitFor("Refresh"));
	Tap(WaitFor("Answers/No"));
	// Declining costs nothing and leaves the offer open.
	EXPECT_TRUE(WaitFor("Shop").Find("Buttons/Refresh")->IsActive());
	EXPECT_EQ(Gold::CurrentAmount(), before);
	Tap(WaitFor("Refresh"));
	Tap(WaitFor("Answers/Yes"));
	WaitFor("Shop");
	// The change costs 50, brings unsold goods to place 5, and can't be had a second time.
	EXPECT_EQ(Gold::CurrentAmount(), before - 50);
	EXPECT_FALSE(Find("5/Sold"));
	EXPECT_FALSE(Find("Refresh"));
}
