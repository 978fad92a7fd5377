// Sells artifacts, items and, among the cats, a mercenary for the gold of the run. The goods can be changed once.
#include "run/shop.h"

#include "campaign/artifacts.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/shop_type.h"
#include "core/ids/tile_type.h"
#include "core/popup_data.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/chance.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/item_card.h"
#include "ui/run/text_bubble.h"

#include <optional>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// --- one place on the shelves

constexpr engine::Color ink{0.17f, 0.13f, 0.22f, 1}, rust{0.66f, 0.27f, 0.24f, 1}; // what costs too much

// A place for one thing on sale. It draws price and marks from a ShopItem and passes presses on to
// the screen, which does the selecting and buying.
class SubUI_SaleItem final : public ItemCard {
public:
	void Init(std::function<void()> onSelectItem) { _onSelectItem = std::move(onSelectItem); }
	void Refresh(const ShopItem &item);

	void OnPress(const engine::PointerEvent &event) override;
	void OnRelease(const engine::PointerEvent &event) override;

private:
	engine::Child<engine::Label> _txtOldPrice{this, "OldPrice"}, _txtPrice{this, "Price"};
	engine::Child<engine::Object> _coin{this, "Coin"}, _imgSale{this, "Sale"}, _imgFree{this, "Free"},
	    _soldOutMark{this, "Sold"};
	std::function<void()> _onSelectItem;
	// Taken over by Refresh, so presses go by the last drawn state; after a change to the shelves
	// the place has to be refreshed.
	bool _isOnSale = false;
};
const engine::ComponentType<SubUI_SaleItem> itemType{"SubUI_SaleItem"};

void SubUI_SaleItem::Refresh(const ShopItem &item)
{
	// Alternative 0 stands for an empty place, which is hidden and needs nothing else drawn.
	const bool isThere = item.thing().index() != 0;
	GetObject().SetActive(isThere);
	if(!isThere)
		return;
	// The card is rebuilt only for a different thing; otherwise just price and marks are renewed.
	// The name is blanked here because the screen writes it in its explanation.
	if(thing() != item.thing()) {
		Show(item.thing());
		_txtName->SetText("");
	}
	_isOnSale = item.IsOnSale();
	const int price = item.Price();
	// Free doesn't count as reduced. With a list price of 100, a price of 70 shows the old price
	// and the sale mark, 0 shows only the free mark, and 100 shows neither.
	const bool isReduced = price > 0 && price < item.ListPrice();
	_txtPrice->SetText(std::to_string(price));
	// The colour depends on the gold held at this moment, so places have to be refreshed after
	// gold is spent.
	_txtPrice->SetColor(Global_CampaignData::유물::금화::CanSpend(price) ? ink : rust);
	_txtOldPrice->SetText(isReduced ? std::to_string(item.ListPrice()) : "");
	_txtOldPrice->GetObject().SetActive(isReduced);
	_imgSale->SetActive(_isOnSale && isReduced);
	_imgFree->SetActive(_isOnSale && price == 0);
	_soldOutMark->SetActive(!_isOnSale);
}

void SubUI_SaleItem::OnPress(const engine::PointerEvent &event)
{
	if(!_isOnSale)
		return;
	ItemCard::OnPress(event);
	// Called without a check, so Init must have set it before the place can be pressed; an empty
	// std::function would throw.
	_onSelectItem();
}

void SubUI_SaleItem::OnRelease(const engine::PointerEvent &event)
{
	if(_isOnSale)
		ItemCard::OnRelease(event);
}

// --- the cat behind the counter, who talks now and then

class SubUI_ShopTextBubble final : public engine::Component {
public:
	// Starts a cycle that keeps itself going: after 10 s Wait shows a text, the bubble's callback
	// starts HideAndWait, and that hides the text after 3 s and shows the next one 10 s later.
	void StartShowRoutine() { Talk(Wait(10)); }
	// Cuts short the current wait; the cycle then goes on from the buying text.
	void ShowBuyText() { ShowText("SHOPCATCHAT_BUY_", tkBuy_Max); }

private:
	static constexpr int tkWait_Max = 5, tkBuy_Max = 3;

	void Talk(engine::Routine routine)
	{
		// Only one routine may run. Overwriting the handle without stopping the old one would
		// leave two cycles talking across each other.
		engine::Routines::Stop(_routine);
		_routine = StartRoutine(std::move(routine));
	}
	void ShowText(const std::string &key, int count)
	{
		// Wait and HideAndWait call this as their last step, so the routine stopped here can be
		// the caller's own. Keep it last there.
		engine::Routines::Stop(_routine);
		_textBubble->ShowText(key + std::to_string(engine::RandomBetween(0, count)),
		                      [cat = engine::Weak<SubUI_ShopTextBubble>(this)] {
			                      // The callback may come when the cat is gone or hidden, so it
			                      // holds a weak pointer and starts a new routine only on an
			                      // active cat.
			                      if(cat && cat->IsActive())
				                      cat->Talk(cat->HideAndWait());
		                      });
	}
	engine::Routine Wait(float seconds)
	{
		co_await engine::Seconds(seconds);
		ShowText("SHOPCATCHAT_WAIT_", tkWait_Max);
	}
	engine::Routine HideAndWait()
	{
		co_await engine::Seconds(3);
		_textBubble->Hide();
		co_await engine::Seconds(10);
		ShowText("SHOPCATCHAT_WAIT_", tkWait_Max);
	}

	engine::Child<Graphic_EventTextBubble> _textBubble{this, "Bubble"};
	engine::RoutineHandle _routine;
};
const engine::ComponentType<SubUI_ShopTextBubble> bubbleType{"SubUI_ShopTextBubble"};

// --- the screen

class UI_ShopTile final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("itemSlots", _itemSlots);
	}
	void InitializeShopTileUI(ShopType type, const std::function<void(int)> &onEnd);
	void OnBagChanged() { OnSelectSlot(_currentSelectedSlot); } // there may be room now

private:
	void ArrangeAsOneShelf();
	void ShowGoods();

	void OnSelectSlot(int slot);
	void OnClickBuy();
	void OnClickRefresh();
	void Refresh();
	void OnClickLeave();

	std::vector<engine::Weak<SubUI_SaleItem>> _itemSlots; // nine
	engine::Child<engine::Object> _upperShelf{this, "Upper"}, _lowerShelf{this, "Lower"}, _rowBelow{this, "LowerBoard"},
	    _beside{this, "Beside"};
	engine::Child<engine::Object> _explanation{this, "About"}, _price{this, "Buy/Price"};
	engine::Child<engine::Label> _txtItem{this, "About/Name"}, _txtPrice{this, "Buy/Price/Number"},
	    _txtRefusal{this, "Refusal"}, _txtRefreshPrice{this, "Refresh/Price/Number"};
	engine::Child<TextRich> _txtDescription{this, "About/Text"};
	engine::Child<SubUI_ButtonWithCondition> _btnBuy{this, "Buy"}, _btnRefresh{this, "Refresh"};
	engine::Child<engine::Button> _btnLeave{this, "Leave"};
	engine::Child<SubUI_ShopTextBubble> _cat{this, "Cat"};
	std::optional<ShopShelves> _shelves;
	// -1 while nothing is chosen; otherwise an index into both _itemSlots and the shelves.
	int _currentSelectedSlot = -1;
	std::function<void(int)> _onEnd;
	// Successful purchases, handed to _onEnd on leaving.
	int 물품구매수 = 0;
};
const engine::ComponentType<UI_ShopTile> screenType{"UI_ShopTile"};

void UI_ShopTile::InitializeShopTileUI(ShopType type, const std::function<void(int)> &onEnd)
{
	_onEnd = onEnd;
	if(Global_SceneManager::CurrentScene() == SceneType::World)
		Sound_World::Instance->Play(Sound_World::상점진입);
	else
		Sound_Combat::Instance->Play(Sound_Combat::상점진입);
	// Has to precede everything below that reads the shelves: the button conditions, the refresh
	// price and ShowGoods. It also replaces the goods of an earlier opening.
	_shelves.emplace(type);
	// Place i on the shelves is drawn by slot i. A template with fewer slots than places makes
	// at() throw.
	for(int i = 0; i < ShopShelves::places; ++i)
		_itemSlots.at(i)->Init([this, i] { OnSelectSlot(i); });
	const bool isCats = type == ShopType::필라인상점 || type == ShopType::필라인특별상점;
	const bool isStolen = type == ShopType::장물거래;
	if(isCats || isStolen) // whose shelf is full
		_explanation->SetParent(_beside);
	// The cat appears only in the remaining kinds of shop. Its talk is started only there, and
	// OnClickBuy checks that it is active before letting it speak.
	_cat->GetObject().SetActive(!isCats && !isStolen);
	if(isStolen)
		ArrangeAsOneShelf();
	else if(!isCats)
		_cat->StartShowRoutine();

	_btnBuy->SetData([this] { OnClickBuy(); });
	// Looks up the selection when it is asked, not when it is set. With nothing chosen it answers
	// with an error key, which keeps index -1 away from the shelves.
	_btnBuy->SetCondition(new Data_Condition({[this] {
		return std::string(_currentSelectedSlot >= 0 ? (*_shelves)[_currentSelectedSlot].Refusal()
		                                             : CONSTKEY::MSG_에러);
	}}));
	_btnRefresh->SetData([this] { OnClickRefresh(); });
	_btnRefresh->SetCondition(
	    new Data_Condition({[this] { return std::string(_shelves->CanRefresh() ? "" : CONSTKEY::MSG_돈부족); }}));
	_txtRefreshPrice->SetText(std::to_string(_shelves->RefreshPrice()));
	_btnLeave->onClick.Set(this, &UI_ShopTile::OnClickLeave);
	ShowGoods();
	// Brings the price, refusal, explanation and buy button into their state for no choice.
	OnSelectSlot(-1);
	// Done last, because the lines above have moved, hidden and filled parts of the screen.
	engine::Layout::Arrange(GetObject());
}

// For a handful of pouches.
void UI_ShopTile::ArrangeAsOneShelf()
{
	// The fourth slot moves up, takes the size of the first and stands behind the three already
	// there, at index 3. This has to happen before the lower shelf is hidden, or the slot would
	// vanish with it.
	_itemSlots.at(3)->GetObject().SetParent(_upperShelf);
	_itemSlots.at(3)->GetObject().SetSize(_itemSlots.at(0)->GetObject().Area().size);
	_itemSlots.at(3)->GetObject().SetSiblingIndex(3);
	_lowerShelf->SetActive(false);
	_rowBelow->SetActive(false);
	_btnRefresh->GetObject().SetActive(false);
}

void UI_ShopTile::ShowGoods()
{
	for(int i = 0; i < ShopShelves::places; ++i)
		_itemSlots[i]->Refresh((*_shelves)[i]);
}

// Moves the mark from the old slot to the new one and rewrites all that depends on the choice; -1
// clears it. OnBagChanged passes the current slot again, which simply renews the refusal text.
void UI_ShopTile::OnSelectSlot(int slot)
{
	if(_currentSelectedSlot >= 0)
		_itemSlots[_currentSelectedSlot]->SetChosen(false);
	_currentSelectedSlot = slot;
	const bool isChosen = slot >= 0;
	_price->SetActive(isChosen);
	// Any chosen slot makes the button pressable, even one that is refused; the reason stands in
	// _txtRefusal, and the button's condition gives it too.
	_btnBuy->SetInteractable(isChosen);
	if(isChosen) {
		_itemSlots[slot]->SetChosen(true);
		_txtPrice->SetText(std::to_string((*_shelves)[slot].Price()));
	}
	const std::string_view refusal = isChosen ? (*_shelves)[slot].Refusal() : "";
	_txtRefusal->SetText(refusal.empty() ? "" : GetText(refusal));
	_explanation->SetActive(isChosen);
	_txtItem->SetText(isChosen ? _itemSlots[slot]->Name() : "");
	_txtDescription->SetText(isChosen ? _itemSlots[slot]->Description() : "");
	// Follows the change of _currentSelectedSlot, since the button's condition reads it.
	_btnBuy->RefreshColor();
}

void UI_ShopTile::OnClickBuy()
{
	// A failed purchase isn't counted and leaves the choice as it was.
	if(_currentSelectedSlot < 0 || !_shelves->Buy(_currentSelectedSlot))
		return;
	++물품구매수;
	// Every place is redrawn, not just the sold one, because the gold spent can put other prices
	// out of reach.
	ShowGoods();
	OnSelectSlot(-1);
	if(_cat->IsActive())
		_cat->ShowBuyText();
}

void UI_ShopTile::OnClickRefresh()
{
	// The answer may come after the screen is gone, so the popup gets a weak pointer. Nothing
	// changes until the player says yes.
	const auto refresh = [screen = engine::Weak<UI_ShopTile>(this)] {
		if(screen)
			screen->Refresh();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", Format(GetText("UI_NOTICE_SHOPTILEREFRESH"), _shelves->RefreshPrice()),
	                                 GetText("UI_COMMON_YES"), GetText("UI_COMMON_NO"), refresh, nullptr, false));
}

void UI_ShopTile::Refresh()
{
	// Checked again, because things may have changed while the question was open.
	if(!_shelves->CanRefresh())
		return;
	_shelves->Refresh();
	_btnRefresh->GetObject().SetActive(false);
	ShowGoods();
	OnSelectSlot(-1);
}

void UI_ShopTile::OnClickLeave()
{
	// Clearing the handler first keeps a second click from ending the visit twice.
	_btnLeave->onClick.Clear();
	// The member is emptied before the call, so the count is reported once.
	if(const auto onEnd = std::exchange(_onEnd, nullptr))
		onEnd(물품구매수);
	OnClickClose();
	UI::Call_UIEvent(UIEventID::World_OnTileEventEnd, TileType::Shop, false, true);
}

class Interface_ShopTile final : public Interface_Base<UI_ShopTile> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenShopUI, &UI_ShopTile::InitializeShopTileUI);
		// A change to the consumables can lift or cause a refusal for the chosen slot, so it is
		// evaluated again.
		DoOn(UIEventID::Global_On소모품갱신, &UI_ShopTile::OnBagChanged);
	}
	// Belongs together with the fade-in on closing; without that one the music would stay faded
	// out.
	void OnRefObjectOpenedOrPrewarmed() override { SoundPlayer::Instance->ManualFadeOutBGM(); }
	void OnRefObjectClosed() override { SoundPlayer::Instance->ManualFadeInBGM(); }
};
const engine::ComponentType<Interface_ShopTile> controllerType{"Interface_ShopTile"};

}
