// The shop of the inn. What it sells, for how much and to whom, the backend says. Nothing costs real money.
#include "account/shop.h"

#include "account/events.h"
#include "account/inventory.h"
#include "account/profile.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/currency_type.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/if_alive.h"
#include "engine/parse.h"
#include "online/analytics.h"
#include "online/backend_helper.h"
#include "ui/framework/colors.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/item_card.h"
#include "ui/lobby/lobby_page.h"
#include "ui/lobby/purchase_panel.h"
#include "ui/lobby/reveal.h"
#include "ui/lobby/tab_bar.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using namespace Global_UserData;
using KeyExtension::GetText;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

using OnSelectCatalogItem = std::function<void(CatalogItem *)>;

// Two items with a path of their own: the first is drawn by ProfileGachaRoutine instead of being
// purchased, the second can't even be opened once it is sold out.
constexpr std::string_view profileDraw = "SHOP_DONATE_PROFILEGACHA", sealingCard = "SHOP_RECOMMEND_BANCARD";

// Declared here because the page needs it, while its rules stand below with the information
// screen.
bool HasInfo(const CatalogItem &item);
bool IsNew(const CatalogItem &item) { return item.HasTag(CONSTKEY::BACKEND_신규상품태그); }
// Any tag besides the one for new items makes it an event item. An item with both kinds of tag
// therefore shows both badges.
bool IsOfEvent(const CatalogItem &item)
{
	return std::ranges::any_of(item.tags, [](const auto &tag) { return tag != CONSTKEY::BACKEND_신규상품태그; });
}

// --- a card

class SubUI_CashShopCard final : public engine::Component {
public:
	void SetData(CatalogItem &item, OnSelectCatalogItem onClicked)
	{
		const bool isSoldOut = 인벤토리::IsItemSoldOut(item);
		_txtName->SetText(KeyExtension::GetName(item.id));
		_imgContent->SetPicture(Global_ResourceLoader::LoadIcon_Shop(item.id));
		_imgEvent->SetActive(IsOfEvent(item));
		_imgNew->SetActive(IsNew(item));
		const Price price(item);
		price.Show(*_imgCurrency, *_txtPrice);
		// A price out of reach is only coloured; the card can still be pressed.
		_txtPrice->SetColor(price.CanBePaid() ? engine::Color{1, 1, 1, 1} : badColor);
		_onSoldOutObject->SetActive(isSoldOut);
		auto *button = GetObject().Get<engine::Button>();
		// Sold-out items may still be looked at, except for the sealing card.
		button->SetInteractable(!isSoldOut || item.id != sealingCard);
		// The handler holds a reference to the item, so it stays alive as long as the card can be
		// pressed. The page's purchase callback is passed on and is not called here.
		button->onClick.Set([item = Ref<CatalogItem>(&item), onClicked] {
			UI::Call_UIEvent(UIEventID::Title_Open상점아이템정보UI, item.get(), onClicked);
		});
	}

private:
	engine::Child<engine::Label> _txtName{this, "Name"}, _txtPrice{this, "Amount"};
	engine::Child<engine::Image> _imgContent{this, "Icon"}, _imgCurrency{this, "Currency"};
	engine::Child<engine::Object> _imgEvent{this, "Event"}, _imgNew{this, "New"}, _onSoldOutObject{this, "SoldOut"};
};
const engine::ComponentType<SubUI_CashShopCard> cardType{"SubUI_CashShopCard"};

// --- the page

class UI_Lobby_Shop final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabCard", _prefabCard);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		_gachaRewardOpen->GetObject().SetActive(false);
		_txtNoItem->SetActive(false);
		StartRoutine(Load());
	}

private:
	engine::Routine Load();
	void OnClickedMenu(ShopMenu menu);
	void UpdateRedDot(ShopMenu menu);
	void OnClickPurchase(CatalogItem &item);
	void OnPurchaseComplete();
	// Both routines are static and know the page only weakly, because a purchase under way has to
	// be finished even if the page is closed meanwhile.
	static engine::Routine PurchaseRoutine(engine::Weak<UI_Lobby_Shop> page, Ref<CatalogItem> item);
	static engine::Routine ProfileGachaRoutine(engine::Weak<UI_Lobby_Shop> page);
	// Tabs are found by the number of their menu, so their order on the screen must be that of
	// ShopMenu.
	engine::Object *DotOf(int tab) const { return _tabs->tabs[tab]->GetObject().Find("Dot"); }

	engine::Prefab _prefabCard;
	engine::Child<TabBar> _tabs{this, "Tabs"};
	engine::Child<engine::Object> _parentCards{this, "Content"}, _txtNoItem{this, "Empty"};
	engine::Child<SubUI_MailRewardOpen> _gachaRewardOpen{this, "Reveal"};
	// The cards of the open tab; they are destroyed and made anew with each fill.
	std::vector<engine::Object *> _cashShopCards;
	ShopMenu _currentMenu{};
};
const engine::ComponentType<UI_Lobby_Shop> screenType{"UI_Lobby_Shop"};

// Waits for the shop's data before the tabs are set up. If loading fails, it stops there and no
// cards are made.
engine::Routine UI_Lobby_Shop::Load()
{
	const Ref<WaitForNetworkEvent> loaded = new WaitForNetworkEvent;
	캐시샵::OnLoadUserData(loaded->CreateSubEvent());
	co_await loaded;
	if(loaded->ShowFailure())
		co_return;
	// The dots have to be set before the tabs start, because OnClickedMenu puts out the dot of the
	// tab it opens.
	for(int i = 0; i < static_cast<int>(_tabs->tabs.size()); ++i)
		DotOf(i)->SetActive((캐시샵::GetShopRedDotInfo() & Flagged(static_cast<ShopMenu>(i))) != FlaggedShopMenu::None);
	_tabs->Init([this](int index) { OnClickedMenu(static_cast<ShopMenu>(index)); },
	            static_cast<int>(Save::GetRecentShowedCashShop()), Sound_Global::UI_일반클릭);
}

// What is new comes first, then the innkeeper's order.
static std::vector<Ref<CatalogItem>> Sorted(ShopMenu menu)
{
	std::vector<Ref<CatalogItem>> items = 캐시샵::GetCatalog(menu);
	// A lower rank comes first. Recommended items take their place in the short list, and one that
	// isn't in it gets 4, behind them all. Crystals go by the number in their id, and other menus
	// rank everything 0.
	const auto rank = [menu](const CatalogItem &item) {
		static constexpr std::string_view first[] = {"SHOP_RECOMMEND_CAMILLA", "SHOP_RECOMMEND_GOLDENKEY",
		                                             "SHOP_RECOMMEND_EXPLORER", sealingCard};
		if(menu == ShopMenu::추천)
			return static_cast<int>(std::ranges::find(first, item.id) - std::begin(first));
		return menu == ShopMenu::크리스탈 ? ToInt(item.Word(2)) : 0;
	};
	// Stable, so items that compare equal keep the order of the catalog.
	std::ranges::stable_sort(items, [&](const Ref<CatalogItem> &a, const Ref<CatalogItem> &b) {
		if(const int first = rank(*a), second = rank(*b); first != second)
			return first < second;
		// Only accessories and costumes are further ordered by id; elsewhere equal ranks are left
		// as they came.
		return (menu == ShopMenu::장신구 || menu == ShopMenu::스킨) && a->id < b->id;
	});
	// Runs last, so a tag outweighs every rank. Both halves keep the order they were just given.
	std::ranges::stable_partition(items, [](const Ref<CatalogItem> &item) { return !item->tags.empty(); });
	return items;
}

// Fills the page for a menu. It also serves to redraw the current one after a purchase, so the old
// cards are always cleared first.
void UI_Lobby_Shop::OnClickedMenu(ShopMenu menu)
{
	_currentMenu = menu;
	for(engine::Object *card : _cashShopCards)
		card->Destroy();
	_cashShopCards.clear();
	for(const Ref<CatalogItem> &item : Sorted(menu)) {
		_cashShopCards.push_back(&_prefabCard.Make(_parentCards));
		_cashShopCards.back()->Get<SubUI_CashShopCard>()->SetData(
		    *item, engine::IfAlive(this, [this](CatalogItem *chosen) { OnClickPurchase(*chosen); }));
	}
	_txtNoItem->SetActive(_cashShopCards.empty());
	UpdateRedDot(menu);
	Save::SetRecentShowedCashShop(menu);
}

void UI_Lobby_Shop::UpdateRedDot(ShopMenu menu)
{
	engine::Object *dot = DotOf(static_cast<int>(menu));
	// Without a lit dot there is nothing to put out and nothing to save.
	if(!dot->IsActiveSelf())
		return;
	dot->SetActive(false);
	// The dot is remembered together with the name of the event now running, if there is one.
	if(const Data_Event *event = 이벤트::primaryEvent())
		Save::SaveShopRdName(event->name);
	// Adds this menu to those already seen: a saved 1 and a flag of 4 make 5.
	Save::SaveShopRedDot(Save::LoadShopRedDot() | static_cast<int>(Flagged(menu)));
}

void UI_Lobby_Shop::OnClickPurchase(CatalogItem &item)
{
	// What is owned for good can't be bought twice, so this ends with a message. Items with a
	// usage period pass and can be bought again.
	if(!item.usagePeriod && 인벤토리::HasItem(item.id)) {
		Sound_Global::Instance->Play(Sound_Global::UI_텍스트팝업);
		return UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(CONSTKEY::MSG_이미구매한상품));
	}
	// Checked before the question is asked, so nobody confirms what can't be paid.
	const Price price(item);
	if(!인벤토리::재화::CanSpend(price.type, price.amount, true))
		return;
	std::string question = Format(GetText("UI_CASHSHOP_PURCHASE_CONTENT"), KeyExtension::GetName(item.id));
	// An item without an information screen comes here straight from its card, so its description
	// has to be part of the question.
	if(!HasInfo(item))
		question = GetText(Key::GetDescriptionKey(item.id)) + "\n\n" + question;
	// Runs only after Yes. The routine is started through the global delegate and not by the page,
	// so closing the page doesn't end it; the item is held by reference until then.
	const auto buy = [page = engine::Weak<UI_Lobby_Shop>(this), item = Ref<CatalogItem>(&item)] {
		Global_AsyncDelegate::StartRoutineDelegate(item->id == profileDraw ? ProfileGachaRoutine(page)
		                                                                   : PurchaseRoutine(page, item));
	};
	// The values follow the members of Data_PurchasePanel. The nullptr at the end is No, which
	// then just closes the panel.
	UI::Call_UIEvent(UIEventID::Share_OpenPurchasePopUp,
	                 {GetText("UI_CASHSHOP_PURCHASE_TITLE"), question, price.type, price.amount, buy, nullptr});
}

engine::Routine UI_Lobby_Shop::PurchaseRoutine(engine::Weak<UI_Lobby_Shop> page, Ref<CatalogItem> item)
{
	// Taken before the first wait, because the report further down needs the state from before the
	// purchase.
	const engine::Json before = GetUserRecord();
	const Ref<WaitForNetworkEvent> event = new WaitForNetworkEvent;
	Global_InventoryHelper::PurchaseItem(
	    *item, [answer = event->CreateSubEvent()](bool isSuccess) { answer->Callback(isSuccess); });
	co_await event;
	if(event->ShowFailure())
		co_return;
	// The same event is given a new part and awaited again. The inventory must be fresh before the
	// cards are redrawn, since owned and sold-out items are judged by it.
	인벤토리::LoadInventory(event->CreateSubEvent());
	co_await event;
	if(event->ShowFailure())
		co_return;
	// Reached only when both the purchase and the reload have succeeded.
	Global_AnalyzeHelper::Upload_PurchaseRecord(*item, before);
	// By the time the notice is confirmed the page may be gone; then there is nothing to redraw.
	const auto onOkay = [page] {
		if(page)
			page->OnPurchaseComplete();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
	                 {"UI_CASHSHOP_PURCHASESUCCESSED_TITLE", "UI_CASHSHOP_PURCHASESUCCESSED_CONTENT", "UI_COMMON_OKAY",
	                  onOkay, true});
}

engine::Routine UI_Lobby_Shop::ProfileGachaRoutine(engine::Weak<UI_Lobby_Shop> page)
{
	// Shared between the routine and the answer's handler, so each can rely on it without the
	// other still being there.
	struct Drawn : Shared<Drawn> {
		std::string reward;
	};
	const Ref<Drawn> drawn = new Drawn;
	const Ref<WaitForNetworkEvent> event = new WaitForNetworkEvent;
	// An answer without a reward leaves the text empty.
	Global_BackendHelper::ProfileGacha_Call(
	    [drawn](const engine::Json &result) { drawn->reward = result.value("reward", ""); }, event);
	co_await event;
	if(event->ShowFailure())
		co_return;
	인벤토리::LoadInventory(event->CreateSubEvent());
	co_await event;
	// With the page closed there is no box to show, and the draw is done all the same.
	if(event->ShowFailure() || !page)
		co_return;
	UI::Call_UIEvent(UIEventID::Title_Close상점아이템정보UI); // the box opens where it was
	page->_gachaRewardOpen->ShowOpen(drawn->reward);
	// A box left untapped takes 1.5, 0.2 and 2.3 seconds, 4 in all; the cards are redrawn just
	// before it is over.
	co_await engine::Seconds(3.9f);
	// Tested again, because the page may have been closed during the wait.
	if(page)
		page->OnPurchaseComplete();
}

// Redraws the current menu, so that prices, colours and sold-out marks fit the new inventory.
void UI_Lobby_Shop::OnPurchaseComplete()
{
	UI::Call_UIEvent(UIEventID::Title_Close상점아이템정보UI);
	OnClickedMenu(_currentMenu);
}

const engine::ComponentType<LobbyPage<UI_Lobby_Shop, LobbyMenu::상점>> controllerType{"Interface_Lobby_Shop"};

// --- what is inside, before anything is paid

class UI_ShopItemInfo final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabContent", _prefabContent);
	}
	// Fills the screen for one item, and may be called again for another while it is open.
	void Init(CatalogItem &item, OnSelectCatalogItem onClickPurchase)
	{
		// The second word of the id names the kind: SHOP_SKIN_3 leads to UI_CASHSHOP_SKIN,
		// followed by the wearer.
		_txtCatalogName->SetText(GetText(Format("UI_CASHSHOP_{0}", item.Word(1))) + WearerOf(item));
		_txtName->SetText(KeyExtension::GetName(item.id));
		const bool isDraw = item.id == profileDraw;
		// The draw has a block of its own with chances and names, so the plain description stays
		// empty.
		_txtDescription->SetText(isDraw ? "" : GetText(item.id + "_DESCRIPTION") + WhatItDoes(item));
		_drawObject->SetActive(isDraw);
		if(isDraw)
			DescribeDraw();
		Price(item).Show(*_imgCurrency, *_txtPrice);
		// Sold out disables the button, while a price out of reach goes through SetRefusing
		// instead.
		_btnPurchase->SetInteractable(!인벤토리::IsItemSoldOut(item));
		_btnPurchase->SetRefusing(!Price(item).CanBePaid());
		_btnPurchase->onClick.Set([item = Ref<CatalogItem>(&item), onClickPurchase] { onClickPurchase(item.get()); });
		// Cards of an item shown before would otherwise stay among the new ones.
		for(engine::Object *old : _contents)
			old->Destroy();
		_contents.clear();
		// What the item brings itself comes first, then the items of its bundle, then the bundle's
		// currencies.
		for(const std::string &key : item.brings)
			ShowContent(key);
		if(!item.bundle)
			return;
		for(const std::string &key : item.bundle->items)
			ShowContent(key);
		// Puts code and amount back into the form "CR_50", which GivenThing reads as an amount.
		for(const auto &[code, amount] : item.bundle->currencies)
			ShowContent(Format("{0}_{1}", code, amount));
	}

private:
	// A costume fits one of them only.
	static std::string WearerOf(const CatalogItem &item)
	{
		// The wearer is taken from the first item of the bundle, so a costume without one gets no
		// addition.
		if(item.Word(1) != "SKIN" || !item.bundle || item.bundle->items.empty())
			return "";
		return " · " + EnumExtension::DataSheetName(Data_Skin(item.bundle->items.front()).characterID);
	}
	// Company comes as a relic; what that does is why it is taken along.
	static std::string WhatItDoes(const CatalogItem &item)
	{
		if(item.Word(1) != "PET")
			return "";
		// The relic is the first item of the bundle, or the first thing brought if there is no
		// bundle. An empty list throws here, so a PET item has to bring something.
		const auto relic = Key::GetID<ArtifactID>(item.bundle ? item.bundle->items.at(0) : item.brings.at(0));
		return "\n<$" + EnumExtension::DataSheetName(relic) + ":> " + DescriptionOf(relic);
	}
	void ShowContent(const std::string &key)
	{
		engine::Object &card = _prefabContent.Make(_parentContents);
		_contents.push_back(&card);
		auto *thing = card.Get<ItemCard>();
		// Relics and consumables have cards that fill themselves from the number in the key.
		if(key.starts_with("ARTIFACT_"))
			return thing->Show(static_cast<ArtifactID>(Key::ExtractIndex(key)));
		if(key.starts_with("CONSUMABLE_"))
			return thing->Show(static_cast<ConsumableID>(Key::ExtractIndex(key)));
		// For the rest only picture and name are set; the name of a currency already holds its
		// amount.
		const GivenThing given(key);
		card.Find("Icon")->Get<engine::Image>()->SetPicture(given.picture);
		card.Find("Name")->Get<engine::Label>()->SetText(given.name);
	}
	// Nothing comes twice, so every box makes the rest likelier.
	void DescribeDraw()
	{
		struct Range {
			const char *kind;
			int first, last;
		};
		// Both ends belong to each range, which makes 13, 10 and 4, so 27 prizes. They serve only
		// this display: what is drawn comes with the backend's answer.
		static constexpr Range ranges[] = {{"ICON", 14, 26}, {"FRAME", 19, 28}, {"FRAMEEFFECT", 3, 6}};
		int remaining = 0;
		std::string names;
		for(const auto &[kind, first, last] : ranges)
			for(int i = first; i <= last; ++i) {
				// The number is padded to four digits, so 14 gives ICON_0014.
				const std::string key = Format("{0}_{1:D4}", kind, i), name = KeyExtension::GetName(key);
				const bool isOwned = 인벤토리::HasItem(key);
				// Adds 1 for each prize that isn't owned yet.
				remaining += !isOwned;
				names +=
				    (isOwned ? "<color=#553826>" + Format(GetText("PROFILEGACHA_OWNED"), name) + "</color>" : name) +
				    "\n";
			}
		// Every prize left is shown as equally likely: 27 left give 3.70 percent, 20 give 5.00.
		// With none left the test avoids dividing by zero.
		const float chance = remaining ? 100 / static_cast<float>(remaining) : 0;
		_txtInfo->SetText(Format(GetText("PROFILEGACHA_INFODESC"), remaining, Format("{0:N2}", chance)));
		_txtListInfo->SetText(names);
	}

	engine::Prefab _prefabContent;
	engine::Child<engine::Label> _txtCatalogName{this, "Kind"}, _txtName{this, "Title"}, _txtPrice{this, "Amount"},
	    _txtInfo{this, "Draw/Chance"}, _txtListInfo{this, "Names"};
	engine::Child<TextRich> _txtDescription{this, "About"};
	engine::Child<engine::Image> _imgCurrency{this, "Currency"};
	engine::Child<engine::Button> _btnPurchase{this, "Buy"};
	engine::Child<engine::Object> _parentContents{this, "Contents"}, _drawObject{this, "Draw"};
	std::vector<engine::Object *> _contents;
};
const engine::ComponentType<UI_ShopItemInfo> infoType{"UI_ShopItemInfo"};

// The others say everything on their cards.
bool HasInfo(const CatalogItem &item)
{
	static constexpr std::string_view recommended[] = {"GOLDENKEY",    "CAMILLA",     "ATTENDANCE14",
	                                                   "ATTENDANCE28", "EXPLORER",    "DONATE1",
	                                                   "DONATE2",      "CHUSEOK2021", "HALLOWEEN2021"};
	const std::string_view kind = item.Word(1), name = item.Word(2);
	// A name that is no number becomes -1 and so falls outside every range below.
	const int number = engine::ParseNumber<int>(name).value_or(-1);
	// The kinds are told apart by name or by number. An item outside these lists and ranges skips
	// the information screen, so a new one has to be entered here to get it.
	if(kind == "RECOMMEND")
		return std::ranges::find(recommended, name) != std::end(recommended);
	if(kind == "SKIN")
		return (number >= 0 && number <= 14) || (number >= 1000 && number <= 1013);
	return item.id == profileDraw || (kind == "PACKAGE" && number >= 0 && number <= 3) ||
	       (kind == "PET" && number >= 0 && number <= 6);
}

// Decides between showing an item first and going straight to the purchase. In both cases the
// callback that came with the event leads back to the page that holds the card.
class Interface_ShopItemInfo final : public Interface_Base<UI_ShopItemInfo> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open상점아이템정보UI, [this](CatalogItem *item, const OnSelectCatalogItem &onClicked) {
			// Nothing is opened here; the callback goes on to the purchase question, which then
			// includes the description.
			if(!HasInfo(*item))
				return onClicked(item);
			// Has to come before Init, which fills the screen that is opened here.
			Open();
			_refObject->Init(*item, onClicked);
		});
		CloseOn(UIEventID::Title_Close상점아이템정보UI);
	}
};
const engine::ComponentType<Interface_ShopItemInfo> infoControllerType{"Interface_ShopItemInfo"};

}
