// The profile: what one wears and shows, what lies on the shelves, and seals.
#include "account/campaigns.h"
#include "account/inventory.h"
#include "account/profile.h"
#include "account/settings.h"
#include "core/ids/artifact_id.h"
#include "core/ids/inventory_tab.h"
#include "engine/ui/image.h"
#include "game/inn.h"

#include <nlohmann/json.hpp>

using namespace Global_UserData;

namespace {

struct Profile : Inn {
	// Signed in, with these things.
	explicit Profile(std::vector<std::string> things = {})
	{
		ComeIn();
		Give(things);
	}
};

// Seven pieces cover two exchanges at three for one, 2 × 3 = 6, and leave one over.
struct Swapper : Profile {
	// The first on the shelf of which there are so many.
	static Object &CellWith(const std::string &count)
	{
		// The match is on the text of the label, so of several things with the same count the
		// first in shelf order is returned. "0" therefore finds something the guest doesn't own.
		for(const auto &cell : WaitFor("Inventory/Shelf/Window/Content/Items").Children())
			if(TextOf(*cell->Find("Count")) == count)
				return *cell;
		throw std::runtime_error("nothing is there " + count + " times");
	}
	Swapper() : Profile(std::vector<std::string>(7, "CONSUMABLE_0005")) {}
};
struct Sealer : Profile {
	Sealer() : Profile({"SYSTEM_BANCARD"}) {}
};
struct Dresser : Profile {
	Dresser() : Profile({"ICON_0014", "SKIN_0000", "FRAMEEFFECT_0000", "FRAMEEFFECT_0002"}) {}
};

}

TEST_F(Swapper, GetsOneForThree)
{
	UI::Call_UIEvent(UIEventID::Title_Open인벤토리UI, InventoryTab::시작소모품);
	WaitFor("OpenSwap");
	// This count is needed twice: its text finds the cell to give from, and the end is measured
	// against it.
	const int before = 인벤토리::GetItemCount("CONSUMABLE_0005");
	Tap(CellWith("0"));
	Tap(*Find("OpenSwap"));
	Tap(WaitFor("Exchange")); // for nothing yet
	WaitSeconds(1);
	// What was chosen when OpenSwap was tapped is what one gets. Tapping it again must not put it
	// on the giving side, so From/Missing stays.
	Tap(CellWith("0")); // not for itself
	EXPECT_TRUE(Find("From/Missing"));
	Tap(CellWith(std::to_string(before)));
	EXPECT_EQ(TextOf(*Find("FromCount")), "x3");
	// The trade starts at three for one. After both taps it stands at six for two, still within
	// the seven that were given to the guest.
	Tap(*Find("More0"));
	Tap(*Find("More1"));
	EXPECT_EQ(TextOf(*Find("FromCount")), "x6");
	EXPECT_EQ(TextOf(*Find("ToCount")), "x2");
	Tap(*Find("Exchange"));
	WaitFor("OpenSwap");
	WaitSeconds(1);
	EXPECT_EQ(인벤토리::GetItemCount("CONSUMABLE_0005"), before - 6);
}

// The exchange is refused by the backend itself, so the guest has to be told quickly and the swap
// has to close.
TEST_F(Swapper, HearsAtOnceOfARefusal)
{
	UI::Call_UIEvent(UIEventID::Title_Open인벤토리UI, InventoryTab::시작소모품);
	WaitFor("OpenSwap");
	Tap(CellWith("0"));
	Tap(*Find("OpenSwap"));
	WaitSeconds(1);
	Tap(CellWith(std::to_string(인벤토리::GetItemCount("CONSUMABLE_0005"))));
	// Planned just before the tap and for this operation by name, so that nothing earlier uses up
	// the fault.
	backend.faults.Plan({.kind = BackendFault::Refuse, .operation = "exchangeItem", .code = 1});
	Tap(*Find("Exchange"));
	// The short wait is the point of the test: the notice has to be there within half a second.
	WaitFor("NoticePanel", 0.5f);
	EXPECT_FALSE(Find("Exchange"));
}

TEST_F(Swapper, LooksOnOtherShelvesForWhatToGive)
{
	UI::Call_UIEvent(UIEventID::Title_Open인벤토리UI, InventoryTab::시작유물);
	Tap(WaitFor("OpenSwap")); // for the first one
	WaitSeconds(1);
	// Looks up the mark of the first cell anew on each call, because the same cell stands for
	// something else once another tab is open. The mark's parent is the cell itself.
	const auto wanted = [] { return WaitFor("Inventory/Shelf/Window/Content/Items").Children()[0]->Find("Chosen"); };
	const int relics = std::stoi(TextOf(*wanted()->Parent()->Find("Count")));
	const int before = 인벤토리::GetItemCount("CONSUMABLE_0005");
	const std::string count = std::to_string(before);

	Tap(*Find("Inventory/Tabs/Tab1"));
	// The first cell now shows a thing of the other shelf, which isn't the one that was asked for.
	EXPECT_FALSE(wanted()->IsActive());
	Tap(*WaitFor("Inventory/Shelf/Window/Content/Items").Children()[0]); // like any other
	EXPECT_FALSE(Find("From/Missing"));
	// A second tap on this shelf replaces what was to be given by the first one.
	Tap(CellWith(count));
	Tap(*Find("Inventory/Tabs/Tab0"));
	EXPECT_TRUE(wanted()->IsActive());
	Tap(*wanted()->Parent()); // not for itself
	Tap(*Find("Inventory/Tabs/Tab1"));
	// The tap on the wanted relic in between must not have changed what is given, and the mark has
	// to survive two changes of tab.
	EXPECT_TRUE(CellWith(count).Find("Given")->IsActive());

	Tap(*Find("Exchange"));
	WaitFor("OpenSwap");
	WaitSeconds(1);
	// One step of the trade: three consumables go and, as the last line checks, one relic comes.
	EXPECT_EQ(인벤토리::GetItemCount("CONSUMABLE_0005"), before - 3);
	EXPECT_TRUE(wanted()->IsActive()) << "the first on the shelf that is looked at";
	Tap(*Find("Inventory/Tabs/Tab0"));
	EXPECT_EQ(TextOf(*wanted()->Parent()->Find("Count")), std::to_string(relics + 1));
}

// The guest has one charm, so one seal can be held at a time. Undoing it has to free the charm for
// the next.
TEST_F(Sealer, HasACharmForEachSeal)
{
	using Seals = 캠페인::유물관리;
	UI::Call_UIEvent(UIEventID::Title_Open해금관리UI);
	Tap(WaitFor("Seal"));
	ASSERT_EQ(Seals::banList().size(), 1u);
	EXPECT_FALSE(Find("Seal"));
	Tap(*Find("Unseal"));
	EXPECT_TRUE(Seals::banList().empty());
	Tap(*Find("Seal"));
	const auto &shelf = *Find("SealedArtifacts/Shelf/Window/Content/Items");
	// Another artifact is picked while the first is sealed. Tapping Seal for it must leave the
	// list at one entry.
	Tap(*shelf.Children()[1]);
	Tap(*Find("Seal"));
	EXPECT_EQ(Seals::banList().size(), 1u);

	// It is kept at once.
	WaitSeconds(1);
	const Ref<WaitForNetworkEvent> loaded = new WaitForNetworkEvent;
	Seals::OnLoadUserData(loaded);
	// Gives up after 600 waits, so that a load that never finishes can't hang the test.
	for(int i = 0; i < 600 && loaded->keepWaiting(); ++i)
		player::Wait();
	EXPECT_EQ(Seals::banList().size(), 1u);

	// Five losses in a row also swallow four repetitions of the same request.
	backend.faults.Plan({.kind = BackendFault::LoseRequest, .operation = "UpdateUserData", .times = 5});
	// The second artifact is still picked, so the sealed one has to be chosen again before it can
	// be unsealed.
	Tap(*shelf.Children()[0]);
	Tap(*Find("Unseal"));
	WaitFor("NoticePanel"); // tells that this wasn't kept
}

TEST_F(Dresser, KeepsWhatTheBackendHasAgreedTo)
{
	Tap(*Find("Profile"));
	Tap(WaitFor("Pen"));
	Tap(*WaitFor("IconChange/Window/Content/Cells").Children()[1]);
	// Picking a cell changes the preview and nothing else; the profile still has the old icon.
	EXPECT_EQ(프로필::iconKey, "ICON_9999");
	Tap(*Find("IconChange/Tabs/Tab2"));
	const auto &lights = WaitFor("IconChange/Window/Content/Cells").Children();
	Tap(*lights[1]);
	EXPECT_TRUE(Find("Preview/Light/Sparks")) << "gold sparkles";
	Tap(*lights[2]);
	EXPECT_TRUE(Find("Preview/Light") && !Find("Preview/Light/Sparks")) << "iron doesn't";
	Tap(*Find("Confirm"));
	WaitSeconds(1);
	EXPECT_FALSE(Find("IconChange"));
	// The icon was picked before the change to Tab2, so one Confirm has to keep the choices of
	// both tabs.
	EXPECT_EQ(프로필::iconKey, "ICON_0014");

	Tap(WaitFor("Profile/Pages/Page0"));
	// Finds the card anew on each call, so no reference outlives a change of hero or setting.
	const auto card = [](int index) -> Object & {
		return *WaitFor("Wardrobe/Shelf/Window/Content/Cards").Children()[index];
	};
	EXPECT_TRUE(card(1).Find("Wear")->IsActive());
	EXPECT_FALSE(card(2).Find("Wear")->IsActive()); // isn't theirs
	// The open page has to follow the setting at once, without being shown again. It is turned
	// back on right after, since the looks are checked further down.
	설정::displayStandingIllust = false;
	EXPECT_FALSE(card(1).FindBelow("Look0")->IsActive());
	설정::displayStandingIllust = true;
	EXPECT_TRUE(card(1).FindBelow("Look0")->IsActive());
	Tap(*card(1).Find("Wear"));
	WaitSeconds(1);
	EXPECT_EQ(프로필::GetCurrentSkin(CharacterID::Scarlett_Warrior)->Key(), "SKIN_0000");
	EXPECT_TRUE(Find("Wardrobe/Mirror/Portrait")->GetBelow<engine::Image>());

	Tap(*Find("Hero2"));
	Tap(*Find("Previous"));
	// Tells the two looks apart by the path of the picture, which loses its "/Option" part once
	// Option is tapped.
	const auto maid = [card] { return card(0).FindBelow("Look0")->Get<engine::Image>()->PicturePath(); };
	EXPECT_EQ(maid(), "Character/Maid/Option") << "with her glasses";
	Tap(*Find("Option"));
	EXPECT_EQ(maid(), "Character/Maid");
}

// Whoever has one of everything finds no shelf that can never hold anything.
TEST_F(Dresser, HasSomethingOnEveryShelf)
{
	// Opens each visible tab of a page, expects something on its shelf, and returns how many tabs
	// there were. Comparing that number keeps the test from passing on a page without tabs.
	const auto look = [](const std::string &page) {
		WaitFor(page + "/Shelf");
		int shelves = 0;
		for(const auto &tab : Find(page + "/Tabs")->Children()) {
			if(!tab->IsActive())
				continue;
			++shelves;
			Tap(*tab);
			const auto &items = Find(page + "/Shelf/Window/Content/Items")->Children();
			// Cells may exist and be hidden, so it isn't enough that the shelf has children.
			EXPECT_TRUE(std::ranges::any_of(items, [](const auto &item) { return item->IsActive(); }))
			    << page << ' ' << TextOf(*tab->Find("Label"));
		}
		return shelves;
	};
	UI::Call_UIEvent(UIEventID::Title_Open해금관리UI);
	EXPECT_EQ(look("SealedArtifacts"), 4);
	Tap(*Find("Profile/Back"));
	WaitSeconds(1);
	UI::Call_UIEvent(UIEventID::Title_Open인벤토리UI, InventoryTab::시작유물);
	EXPECT_EQ(look("Inventory"), 4);
}
