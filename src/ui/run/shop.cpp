// Sells artifacts, items and, among the cats, a mercenary for the gold of the run. The goods can be changed once.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/adversity_type.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/seed_type.h"
#include "core/ids/shop_type.h"
#include "core/popup_data.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/chance.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "events/in_world_events.h"
#include "run/reward_generator.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/item_card.h"
#include "ui/run/text_bubble.h"

#include <algorithm>

using namespace Global_CampaignData;
using Bus = Global_InWorldEventSystem;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

enum class SaleItemType : int {
	상점유물,
	야시장유물,
	캠핑키트,
	상점소모품,
	야시장소모품,
	무작위음식,
	생명력포션,
	필라인용병
};

int Draw(SeedType stream, int from, int to) { return Global_Random::GetRandom(stream)->Next(from, to); }
bool Owns(ArtifactID id) { return 유물::Has활성화된유물(id); }

// --- one place on the shelves

class SubUI_SaleItem final : public ItemCard {
public:
	using ExceptList = std::vector<ArtifactID>;

	void Init(std::function<void()> onSelectItem) { _onSelectItem = std::move(onSelectItem); }
	void SetSlot(SaleItemType type, bool is고정품목, ExceptList &exceptList);
	void SetAsPouch(ConsumableID pouch);
	void Hide() { GetObject().SetActive(false); }
	void Set할인() { _상점자체할인계수 = 0.5f; }

	void Refill(); // after all goods were changed
	void RefreshPrice();
	bool BuyItem();

	int Price() const { return _price; }
	bool IsOnSale() const { return GetObject().IsActiveSelf() && !_isDisposed; }
	// Why it can't be bought: the key of a notice, or nothing.
	std::string_view Refusal() const;

	void OnPress(const engine::PointerEvent &event) override;
	void OnRelease(const engine::PointerEvent &event) override;

private:
	bool 할인적용됨() const { return _상점자체할인계수 != -1; }
	Thing Choose() const;
	void FillItem();
	void SetItem(Thing thing);
	int BuyPrice() const;
	std::optional<ArtifactID> FreeTicket() const;
	void SpendDiscount() const;
	void SetSold(bool isSold);

	engine::Child<engine::Label> _txtOldPrice{this, "OldPrice"}, _txtPrice{this, "Price"};
	engine::Child<engine::Object> _coin{this, "Coin"}, _imgSale{this, "Sale"}, _imgFree{this, "Free"},
	    _soldOutMark{this, "Sold"};
	std::function<void()> _onSelectItem;
	SaleItemType _type{};
	bool _is고정품목 = false, _isDisposed = false;
	float _상점자체할인계수 = -1;
	int _price = 0;
	ExceptList *_exceptList = nullptr; // of the screen, which lives longer
};
const engine::ComponentType<SubUI_SaleItem> itemType{"SubUI_SaleItem"};

void SubUI_SaleItem::SetSlot(SaleItemType type, bool is고정품목, ExceptList &exceptList)
{
	_type = type;
	_is고정품목 = is고정품목;
	_exceptList = &exceptList;
	FillItem();
}

void SubUI_SaleItem::SetAsPouch(ConsumableID pouch)
{
	_is고정품목 = true;
	SetItem(pouch);
	SetSold(false);
}

// Money isn't for sale: where no artifact is left to offer, the place stays empty.
bool CanBeSold(const ItemCard::Thing &thing)
{
	using enum ArtifactID;
	if(const auto *artifact = std::get_if<ArtifactID>(&thing))
		return *artifact != 금괴_소 && *artifact != 금괴_중 && *artifact != 금괴_대;
	const auto *item = std::get_if<ConsumableID>(&thing);
	return item ? Global_DataSheetLoader::Instance().GetTableData(*item) != nullptr : thing.index() != 0;
}

ItemCard::Thing SubUI_SaleItem::Choose() const
{
	using Generator = Global_RewardGenerator;
	const auto rarity = [](Rarity usual, Rarity better) {
		return Draw(SeedType::상점레어도, 0, 100) > 64 ? better : usual;
	};
	switch(_type) {
	case SaleItemType::상점유물:
		return Generator::GetRandomArtifactID(rarity(Rarity::Common, Rarity::Uncommon), *_exceptList);
	case SaleItemType::야시장유물:
		return Generator::GetRandomArtifactID(rarity(Rarity::Uncommon, Rarity::Rare), *_exceptList);
	case SaleItemType::캠핑키트:
		return ConsumableID::캠핑키트;
	case SaleItemType::상점소모품:
		return Generator::GetRandomConsumableID(rarity(Rarity::Common, Rarity::Uncommon), true, true, true);
	case SaleItemType::야시장소모품:
		return Generator::GetRandomConsumableID(rarity(Rarity::Uncommon, Rarity::Rare), true, true, true);
	case SaleItemType::무작위음식:
		if(Global_DataSheetLoader::Instance().randomRewardFoodPool.empty())
			return {};
		return Generator::GetRandomFoodID(true);
	case SaleItemType::생명력포션:
		return ConsumableID::생명력포션;
	case SaleItemType::필라인용병:
		return Generator::GetFelineAllyID((월드::CurrentFloor() - 1) / 2 + 1);
	}
	return {};
}

void SubUI_SaleItem::FillItem()
{
	const bool isKept = _is고정품목 && thing().index() != 0;
	const Thing next = isKept ? thing() : Choose();
	if(!CanBeSold(next))
		return Hide();
	SetItem(next);
	SetSold(false);
}

void SubUI_SaleItem::SetItem(Thing thing)
{
	Show(thing);
	_txtName->SetText("");
	if(const auto *artifact = As<ArtifactID>())
		_exceptList->push_back(*artifact); // a visit offers it once
	RefreshPrice();
}

void SubUI_SaleItem::Refill()
{
	if(_type == SaleItemType::캠핑키트 || _type == SaleItemType::생명력포션) {
		_type = SaleItemType::상점소모품;
		_is고정품목 = false;
	}
	FillItem();
}

int SubUI_SaleItem::BuyPrice() const
{
	const auto &tables = Global_DataSheetLoader::Instance();
	if(const auto *artifact = As<ArtifactID>())
		return tables.GetTableData(*artifact)->buyprice;
	if(As<CharacterID>())
		return 300;
	const ConsumableID item = *As<ConsumableID>();
	const int price = tables.GetTableData(item)->buyprice;
	switch(item) {
	case ConsumableID::일반유물주머니:
		return price + Draw(SeedType::랜덤상점할인, -2, 4) * 5;
	case ConsumableID::희귀유물주머니:
		return price + Draw(SeedType::랜덤상점할인, -3, 6) * 5;
	case ConsumableID::레어유물주머니:
		return price + Draw(SeedType::랜덤상점할인, -2, 4) * 10;
	default:
		return price;
	}
}

// What makes it cost nothing.
std::optional<ArtifactID> SubUI_SaleItem::FreeTicket() const
{
	if(As<CharacterID>() && 유물::Get유물Value(ArtifactID::캣닢) > 0)
		return ArtifactID::캣닢;
	if(!환경::is밤() && 유물::Get유물Value(ArtifactID::츄르) > 0)
		return ArtifactID::츄르;
	return std::nullopt;
}

void SubUI_SaleItem::RefreshPrice()
{
	DataEntity price = DataEntity::고유데이터(BuyPrice());
	Bus::CallOnCalc시련데이터(AdversityType::상점가격, &price);
	if(Owns(ArtifactID::암시장티켓) && 환경::is밤())
		price.Add배수_곱연산(0.5f);
	for(const ArtifactID rank : {ArtifactID::랭크8단계, ArtifactID::랭크10단계})
		if(Owns(rank))
			price.Add배수_곱연산(1.5f);
	const int listPrice = price.FinalValue();

	if(FreeTicket()) {
		price.수치초기화(0);
	} else {
		if(유물::Get유물Value(ArtifactID::VIC우대권) > 0)
			price.Add배수_곱연산(0.5f);
		if(할인적용됨())
			price.Add배수_곱연산(Owns(ArtifactID::주판) ? _상점자체할인계수 * 0.5f : _상점자체할인계수);
	}
	_price = price.FinalValue();

	const bool isReduced = _price > 0 && _price < listPrice;
	_txtPrice->SetText(std::to_string(_price));
	_txtOldPrice->SetText(isReduced ? std::to_string(listPrice) : "");
	_txtOldPrice->GetObject().SetActive(isReduced);
	_imgSale->SetActive(isReduced);
	_imgFree->SetActive(_price == 0);
}

void SubUI_SaleItem::SetSold(bool isSold)
{
	_isDisposed = isSold;
	_soldOutMark->SetActive(isSold);
	if(isSold) {
		_imgSale->SetActive(false);
		_imgFree->SetActive(false);
	}
}

std::string_view SubUI_SaleItem::Refusal() const
{
	if(!유물::금화::CanSpend(_price))
		return CONSTKEY::MSG_돈부족;
	if(As<ConsumableID>() && !소모품::HasEmptySlot())
		return CONSTKEY::MSG_슬롯없음;
	// It may have come out of a pouch meanwhile.
	const auto *artifact = As<ArtifactID>();
	return artifact && 유물::Has유물(*artifact) ? CONSTKEY::MSG_이미구매한상품 : "";
}

void SubUI_SaleItem::SpendDiscount() const
{
	const ArtifactID ticket = FreeTicket().value_or(ArtifactID::VIC우대권);
	const int uses = 유물::Get유물Value(ticket);
	if(uses > 0) // below nothing it counts as used up
		유물::Get유물(ticket)->ApplyWorld유물수치변동(uses == 1 ? -2 : -1);
}

bool SubUI_SaleItem::BuyItem()
{
	if(!IsOnSale() || !Refusal().empty())
		return false;
	SetChosen(false);
	유물::금화::ForceSubtract(_price, false, true);
	if(const auto *item = As<ConsumableID>())
		소모품::TryAdd소모품(*item, nullptr, false);
	else if(const auto *artifact = As<ArtifactID>())
		유물::AddNew유물(*artifact, false, false);
	else if(const auto *mercenary = As<CharacterID>())
		캐릭터::TryAddNewAlly(Global_CharacterDataGenerator::GetCharacterData(*mercenary).get(), nullptr, true);
	SpendDiscount();
	_상점자체할인계수 = -1;
	SetSold(true);
	return true;
}

void SubUI_SaleItem::OnPress(const engine::PointerEvent &event)
{
	if(_isDisposed)
		return;
	ItemCard::OnPress(event);
	_onSelectItem();
}

void SubUI_SaleItem::OnRelease(const engine::PointerEvent &event)
{
	if(!_isDisposed)
		ItemCard::OnRelease(event);
}

// --- the cat behind the counter, who talks now and then

class SubUI_ShopTextBubble final : public engine::Component {
public:
	void StartShowRoutine() { Talk(Wait(10)); }
	void ShowBuyText() { ShowText("SHOPCATCHAT_BUY_", tkBuy_Max); }

private:
	static constexpr int tkWait_Max = 5, tkBuy_Max = 3;

	void Talk(engine::Routine routine)
	{
		engine::Routines::Stop(_routine);
		_routine = StartRoutine(std::move(routine));
	}
	void ShowText(const std::string &key, int count)
	{
		engine::Routines::Stop(_routine);
		_textBubble->ShowText(key + std::to_string(engine::RandomBetween(0, count)),
		                      [cat = engine::Weak<SubUI_ShopTextBubble>(this)] {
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

private:
	using ItemType = SaleItemType;
	void 할인적용(ShopType type);
	void Stock(ShopType type);
	void StockStolenGoods();
	void ResetExceptList() { _exceptList = {ArtifactID::츄르, ArtifactID::VIC우대권}; }
	int refreshPrice() const { return Owns(ArtifactID::아이쇼핑티켓) ? 0 : 50; }

	void OnSelectSlot(SubUI_SaleItem *slot);
	void OnClickBuy();
	void OnClickRefresh();
	void Refresh();
	void OnClickLeave();

	std::vector<engine::Weak<SubUI_SaleItem>> _itemSlots; // nine
	engine::Child<engine::Object> _upperShelf{this, "Upper"}, _lowerShelf{this, "Lower"}, _rowBelow{this, "LowerBoard"};
	engine::Child<engine::Object> _explanation{this, "About"}, _price{this, "Buy/Price"};
	engine::Child<engine::Label> _txtItem{this, "About/Name"}, _txtPrice{this, "Buy/Price/Number"},
	    _txtRefreshPrice{this, "Refresh/Price/Number"};
	engine::Child<TextRich> _txtDescription{this, "About/Text"};
	engine::Child<SubUI_ButtonWithCondition> _btnBuy{this, "Buy"}, _btnRefresh{this, "Refresh"};
	engine::Child<engine::Button> _btnLeave{this, "Leave"};
	engine::Child<SubUI_ShopTextBubble> _cat{this, "Cat"};
	engine::Weak<SubUI_SaleItem> _currentSelectedSlot;
	std::vector<ArtifactID> _exceptList;
	std::function<void(int)> _onEnd;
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
	Bus::CallOn상점방문();
	for(const auto &slot : _itemSlots)
		slot->Init([this, slot] { OnSelectSlot(slot); });
	할인적용(type);
	ResetExceptList();
	Stock(type);

	_btnBuy->SetData([this] { OnClickBuy(); });
	_btnBuy->SetCondition(new Data_Condition(
	    {[this] { return std::string(_currentSelectedSlot ? _currentSelectedSlot->Refusal() : CONSTKEY::MSG_에러); }}));
	_btnRefresh->SetData([this] { OnClickRefresh(); });
	_btnRefresh->SetCondition(new Data_Condition(
	    {[this] { return std::string(유물::금화::CanSpend(refreshPrice()) ? "" : CONSTKEY::MSG_돈부족); }}));
	_txtRefreshPrice->SetText(std::to_string(refreshPrice()));
	_btnLeave->onClick.Set(this, &UI_ShopTile::OnClickLeave);
	OnSelectSlot(nullptr);
	engine::Layout::Arrange(GetObject());
}

void UI_ShopTile::할인적용(ShopType type)
{
	if(type == ShopType::장물거래)
		return;
	const auto discount = [this](int from, int to) {
		_itemSlots.at(Draw(SeedType::랜덤상점할인, from, to))->Set할인();
	};
	discount(0, 3);
	discount(3, 8);
	if(Owns(ArtifactID::주판))
		discount(0, 8);
	if(type == ShopType::필라인특별상점)
		for(int i = 0; i < 3; ++i)
			discount(0, 9);
}

void UI_ShopTile::Stock(ShopType type)
{
	using enum SaleItemType;
	if(type == ShopType::장물거래)
		return StockStolenGoods();
	const bool isCats = type == ShopType::필라인상점 || type == ShopType::필라인특별상점;
	const bool isGeneral = type == ShopType::일반상점;
	const auto set = [this](int slot, SaleItemType what, bool isFixed = false) {
		_itemSlots.at(slot)->SetSlot(what, isFixed, _exceptList);
	};
	for(int slot = 0; slot < 3; ++slot)
		set(slot, isGeneral ? 상점유물 : 야시장유물);
	set(3, 캠핑키트, true);
	for(const int slot : {4, 5})
		set(slot, isGeneral ? 상점소모품 : 야시장소모품);
	set(6, isCats ? 야시장소모품 : 무작위음식);
	set(7, 생명력포션, type != ShopType::야시장);
	if(isCats)
		set(8, 필라인용병);
	else
		_itemSlots.at(8)->Hide();
	_explanation->SetActive(!isCats);
	_cat->GetObject().SetActive(!isCats);
	if(!isCats)
		_cat->StartShowRoutine();
}

// Four pouches on one shelf, and nothing else.
void UI_ShopTile::StockStolenGoods()
{
	using enum ConsumableID;
	const int luck = Draw(SeedType::랜덤소모품, 0, 3);
	const ConsumableID pouches[] = {일반유물주머니, luck != 0 ? 희귀유물주머니 : 일반유물주머니,
	                                luck == 2 ? 레어유물주머니 : 희귀유물주머니, 레어유물주머니};
	for(int slot = 0; slot < 4; ++slot)
		if(CanBeSold(pouches[slot]))
			_itemSlots.at(slot)->SetAsPouch(pouches[slot]);
		else
			_itemSlots.at(slot)->Hide();
	for(int slot = 4; slot < 9; ++slot)
		_itemSlots.at(slot)->Hide();
	_itemSlots.at(3)->GetObject().SetParent(_upperShelf);
	_itemSlots.at(3)->GetObject().SetSize(_itemSlots.at(0)->GetObject().Area().size);
	_itemSlots.at(3)->GetObject().SetSiblingIndex(3);
	_explanation->SetActive(false);
	_lowerShelf->SetActive(false);
	_rowBelow->SetActive(false);
	_cat->GetObject().SetActive(false);
	_btnRefresh->GetObject().SetActive(false);
}

void UI_ShopTile::OnSelectSlot(SubUI_SaleItem *slot)
{
	if(_currentSelectedSlot)
		_currentSelectedSlot->SetChosen(false);
	_currentSelectedSlot = slot;
	_price->SetActive(slot != nullptr);
	_btnBuy->SetInteractable(slot != nullptr);
	if(slot) {
		slot->SetChosen(true);
		_txtPrice->SetText(std::to_string(slot->Price()));
	}
	_txtItem->SetText(slot ? slot->Name() : "");
	_txtDescription->SetText(slot ? slot->Description() : "");
	_btnBuy->RefreshColor();
}

void UI_ShopTile::OnClickBuy()
{
	SubUI_SaleItem *slot = _currentSelectedSlot;
	if(!slot)
		return;
	const int cost = slot->Price();
	if(!slot->BuyItem())
		return;
	++물품구매수;
	OnSelectSlot(nullptr);
	for(const auto &each : _itemSlots)
		if(each->IsOnSale())
			each->RefreshPrice(); // what made things cheap may be used up
	Bus::CallOn상점구매(cost);
	if(_cat->IsActive())
		_cat->ShowBuyText();
}

void UI_ShopTile::OnClickRefresh()
{
	const auto refresh = [screen = engine::Weak<UI_ShopTile>(this)] {
		if(screen)
			screen->Refresh();
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", Format(GetText("UI_NOTICE_SHOPTILEREFRESH"), refreshPrice()),
	                                 GetText("UI_COMMON_YES"), GetText("UI_COMMON_NO"), refresh, nullptr, false));
}

void UI_ShopTile::Refresh()
{
	if(!_btnRefresh->GetObject().IsActiveSelf() || !유물::금화::CanSpend(refreshPrice()))
		return;
	ResetExceptList();
	유물::금화::ForceSubtract(refreshPrice(), false, true);
	_btnRefresh->GetObject().SetActive(false);
	OnSelectSlot(nullptr);
	for(const auto &slot : _itemSlots)
		if(slot->GetObject().IsActiveSelf())
			slot->Refill();
}

void UI_ShopTile::OnClickLeave()
{
	_btnLeave->onClick.Clear();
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
	}
	void OnRefObjectOpenedOrPrewarmed() override { SoundPlayer::Instance->ManualFadeOutBGM(); }
	void OnRefObjectClosed() override { SoundPlayer::Instance->ManualFadeInBGM(); }
};
const engine::ComponentType<Interface_ShopTile> controllerType{"Interface_ShopTile"};

}
