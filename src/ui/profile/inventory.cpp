// What the account holds, on five shelves. Three of a kind can be swapped for one of another.
#include "account/inventory.h"

#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/inventory_tab.h"
#include "core/ids/profile_menu.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/fade.h"
#include "engine/tween.h"
#include "engine/ui/pointer.h"
#include "online/backend_helper.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/framework/row_pool.h"
#include "ui/hud/descriptions.h"
#include "ui/lobby/tab_bar.h"

using Global_UserData::인벤토리;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// So many are given for each one received; prices and the limits on the buttons are reckoned from
// it.
constexpr int ITEM_EXCHANGE_RATE = 3;

// One item on a shelf. It only shows and reports presses; what a press means is decided by the
// screen, according to whether a swap is under way.
class SubUI_InventoryItem final : public engine::Component, public engine::PointerListener {
public:
	using OnItemSelected = std::function<void(SubUI_InventoryItem &)>;

	// A count below nothing is for what is held or not.
	void SetData(const std::string &id, int count, OnItemSelected onSelected)
	{
		_itemId = id;
		_onSelected = std::move(onSelected);
		_imgIcon->SetPicture(Global_ResourceLoader::LoadIcon_InventoryItem(id));
		// With 0 the icon is grey and the text is "0"; with -1 the icon is bright and there is no
		// number.
		_imgIcon->SetColor(count == 0 ? engine::Color{0.5f, 0.5f, 0.5f, 1} : engine::Color{1, 1, 1, 1});
		_txtCount->SetText(count < 0 ? "" : std::to_string(count));
	}
	const std::string &refItemId() const { return _itemId; }
	// Two separate marks: the item looked at or wanted, and the one given for it.
	void SetChosen(bool isTarget, bool isSource)
	{
		_target->SetActive(isTarget);
		_source->SetActive(isSource);
	}
	void OnPress(const engine::PointerEvent &) override { _onSelected(*this); }

private:
	engine::Child<engine::Image> _imgIcon{this, "Icon"};
	engine::Child<engine::Label> _txtCount{this, "Count"};
	engine::Child<engine::Object> _target{this, "Chosen"}, _source{this, "Given"};
	std::string _itemId;
	OnItemSelected _onSelected;
};
const engine::ComponentType<SubUI_InventoryItem> cellType{"SubUI_InventoryItem"};

// The swap panel. SetData names what is wanted, OnSelect_ExchangeFromItem what is given, the plus
// buttons raise the amount, and _onEnd reports true after a successful swap or false after a
// cancel or failure. Init has to come first, as it sets _onEnd and the buttons.
class SubUI_ItemExchanger final : public engine::Component {
public:
	void Init(std::function<void(bool isDone)> onEnd)
	{
		_onEnd = std::move(onEnd);
		// ShowAmounts enables these buttons by the same steps in the same order, so the two must
		// be changed together.
		constexpr int steps[] = {1, 10, 100};
		for(std::size_t i = 0; i < std::size(steps); ++i)
			_exchangePlus.at(i)->onClick.Set([this, step = steps[i]] {
				_amount += step;
				RefreshExchangeInfo();
			});
		_btnExchange->onClick.Set([this] { StartRoutine(Exchange()); });
		// Cancelling before anything was picked leaves the blinking hint running, so it is stopped
		// here.
		_btnCancel->onClick.Set([this] {
			_onEnd(false);
			AskForSource(false);
		});
	}
	void SetData(const std::string &target)
	{
		_target = target;
		_source.clear();
		_amount = 0;
		_imageExchangeTo->SetPicture(Global_ResourceLoader::LoadIcon_InventoryItem(target));
		_imageExchangeFrom->SetPicture("");
		AskForSource(true);
		_txtExchangeInfo->SetText(GetText("UI_INVENTORY_PLEASESELECT"));
		// Shows x3 for x1 as an example of the rate. A holding of 0 turns off the swap button and
		// every plus button until something is picked.
		ShowAmounts(1, 0);
	}
	// Starts again at one even when another item was picked before, since the old amount may be
	// more than the new one can pay for.
	void OnSelect_ExchangeFromItem(const std::string &source)
	{
		_source = source;
		_amount = 1;
		AskForSource(false);
		_imageExchangeFrom->SetPicture(Global_ResourceLoader::LoadIcon_InventoryItem(source));
		RefreshExchangeInfo();
	}
	const std::string &Target() const { return _target; }
	const std::string &Source() const { return _source; }

private:
	void AskForSource(bool isOn)
	{
		// Both are stopped first whether it goes on or off: the routine would begin further fades,
		// and a fade already begun would go on colouring the image.
		engine::Routines::Stop(_beckoning);
		engine::Tweens::Stop(*_fromItemNotSelected);
		_fromItemNotSelected->GetObject().SetActive(isOn);
		if(isOn)
			_beckoning = StartRoutine(Beckon());
	}
	// Never ends by itself; AskForSource stops it. Each fade takes half of the one-second turn and
	// the colour rests for the other half.
	engine::Routine Beckon()
	{
		constexpr engine::Color white{1, 1, 1, 1}, grey{0.5f, 0.5f, 0.5f, 1};
		_fromItemNotSelected->SetColor(white);
		for(bool isGrey = true;; isGrey = !isGrey) {
			ColorTo(*_fromItemNotSelected, isGrey ? grey : white, 0.5f);
			co_await engine::Seconds(1);
		}
	}
	// Runs after a new pick and after each plus. Being able to pay for a single one decides text
	// and sound: with 2 held it asks for more, with 3 it states the bargain.
	void RefreshExchangeInfo()
	{
		const int held = 인벤토리::GetItemCount(_source), price = _amount * ITEM_EXCHANGE_RATE;
		const bool isEnough = held >= ITEM_EXCHANGE_RATE;
		Sound_Global::Instance->Play(isEnough ? Sound_Global::UI_일반클릭 : Sound_Global::UI_부정적);
		_txtExchangeInfo->SetText(isEnough
		                              ? Format(GetText("UI_INVENTORY_EXCHANGESTATE"), KeyExtension::GetName(_source),
		                                       price, KeyExtension::GetName(_target), _amount)
		                              : GetText("UI_INVENTORY_NEEDMOREITEM"));
		ShowAmounts(_amount, held);
	}
	// Keeps the amount payable by closing each button whose step would cost too much. With 40 held
	// and an amount of 1 the price is 3; one more makes 6 and ten more 33, which are allowed, but
	// a hundred more makes 303, so the third button is off.
	void ShowAmounts(int amount, int held)
	{
		const int price = amount * ITEM_EXCHANGE_RATE;
		_txtFromCount->SetText("x" + std::to_string(price));
		_txtToCount->SetText("x" + std::to_string(amount));
		_btnExchange->SetInteractable(held >= price);
		for(int i = 0, more = ITEM_EXCHANGE_RATE; i < static_cast<int>(_exchangePlus.size()); ++i, more *= 10)
			_exchangePlus[i]->SetInteractable(held >= price + more);
	}
	// The request and the animation start together. Success waits for both; a failure cuts the
	// animation short.
	engine::Routine Exchange()
	{
		// Lives as long as the routine, so it covers the waits too, and goes when the routine
		// ends.
		const InputBlock block;
		Sound_Global::Instance->Play(Sound_Global::UI_중요한결정);
		const Ref<WaitForNetworkEvent> exchanged = new WaitForNetworkEvent;
		// The callback holds its own reference to the wait. Both the flag and the error code must
		// be good to count as success.
		Global_BackendHelper::ExchangeItem(_source, _target, _amount, [exchanged](bool isSuccess, int errorCode) {
			exchanged->Callback(isSuccess && errorCode == 0); // a refusal is told as any other failure
		});
		const engine::RoutineHandle handing = StartRoutine(HandOver());
		co_await exchanged;
		// After a quick answer the animation still runs to its end, about 1.5 seconds in all;
		// after a failure this loop is skipped.
		while(exchanged->isSuccess() && handing->IsRunning())
			co_await engine::NextFrame();
		engine::Routines::Stop(handing);
		// When the routine was cut short, the icon may still be swinging, so its movement is
		// brought to its end.
		engine::Tweens::Complete(_imageExchangeFrom->GetObject());
		// ShowFailure returns true when there was a failure, hence the negation.
		_onEnd(!exchanged->ShowFailure());
	}
	engine::Routine HandOver()
	{
		engine::MoveAnchoredXTo(_imageExchangeFrom->GetObject(), 12, 0.25f)->BackAndForth(4);
		co_await engine::Seconds(0.5f);
		Sound_Global::Instance->PlayScrollSound();
		co_await engine::Seconds(1);
	}

	engine::Child<engine::Image> _imageExchangeTo{this, "To/Icon"}, _imageExchangeFrom{this, "From/Icon"},
	    _fromItemNotSelected{this, "From/Missing"};
	engine::Child<engine::Label> _txtToCount{this, "ToCount"}, _txtFromCount{this, "FromCount"},
	    _txtExchangeInfo{this, "State"};
	engine::Children<engine::Button> _exchangePlus{this, "More"};
	engine::Child<engine::Button> _btnExchange{this, "Exchange"}, _btnCancel{this, "Cancel"};
	std::string _target, _source;
	// The price is this times ITEM_EXCHANGE_RATE: 11 cost 33.
	int _amount = 0; // of what one gets
	std::function<void(bool)> _onEnd;
	engine::RoutineHandle _beckoning;
};
const engine::ComponentType<SubUI_ItemExchanger> exchangerType{"SubUI_ItemExchanger"};

// The shelves on one side, and beside them either the description or the swap panel.
// _isExchangingPhase decides what a press on a cell does and which marks the cells carry.
class UI_Profile_Inventory final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabCell", _cells.prefab);
	}
	// Runs at each opening and puts everything back to the start. The tabs come last, because
	// their Init fills the first shelf at once and that needs the phase, the exchanger and the
	// selection already reset.
	void Init(InventoryTab tab)
	{
		ShowExchange(false);
		_exchanger->Init([this](bool isDone) { OnExchangeEnd(isDone); });
		_btnOpenExchange->onClick.Set(this, &UI_Profile_Inventory::OnClick_OpenItemExchange);
		// Without this, opening on the shelf shown last would keep the old selection instead of
		// taking the first item.
		_selected.clear();
		const int stories = static_cast<int>(InventoryTab::확장팩); // which not every inn has
		// The enum value serves as the index of the tab, so tabs and InventoryTab must keep the
		// same order.
		_tabs->tabs[stories]->GetObject().SetActive(!ItemsOf(InventoryTab::확장팩).empty());
		_tabs->Init([this](int index) { OnSelectTab(static_cast<InventoryTab>(index)); }, static_cast<int>(tab));
	}
	// Fills the same shelf anew with fresh counts; the selection stays, as the tab is unchanged.
	void Refresh() { OnSelectTab(_currentTab); }

private:
	struct Item {
		std::string id;
		int count;
	};
	// Takes the whole catalogue, with whatever count each entry has, so items held 0 times appear
	// too, in grey.
	template <class ID> static std::vector<Item> AllOf(const std::vector<ID> &catalog)
	{
		std::vector<Item> items;
		for(const ID id : catalog)
			items.push_back({Key::GetKey(id), 인벤토리::GetItemCount(id)});
		return items;
	}
	// Artifacts and consumables come from catalogues, the other shelves from the account's items
	// by type. A tab not named here gets the skins.
	static std::vector<Item> ItemsOf(InventoryTab tab)
	{
		using enum ItemType;
		if(tab == InventoryTab::시작유물)
			return AllOf(인벤토리::startArtifactCatalog());
		if(tab == InventoryTab::시작소모품)
			return AllOf(인벤토리::startConsumableCatalog());
		const std::vector<ItemType> types = tab == InventoryTab::프로필
		                                        ? std::vector{ProfileIcon, ProfileFrame, ProfileFrameEffect}
		                                    : tab == InventoryTab::확장팩 ? std::vector{StartQuestion}
		                                                                  : std::vector{Skin};
		std::vector<Item> items;
		for(const Data_Item &item : 인벤토리::GetItemDatas(types, true))
			items.push_back({item.id, item.count});
		return items;
	}

	void OnSelectTab(InventoryTab tab)
	{
		// Has to be worked out before _currentTab is overwritten, or each tab would look like the
		// current one.
		const bool keep = tab == _currentTab && !_selected.empty();
		_currentTab = tab;
		const std::vector<Item> items = ItemsOf(tab);
		// These point at cells that the pool is about to fill anew, so the list is rebuilt along
		// with them.
		_shown.clear();
		_cells.Fill(_itemGrid, items, [this](SubUI_InventoryItem &cell, const Item &item) {
			cell.SetData(item.id, item.count, [this](SubUI_InventoryItem &pressed) { OnGridItemSelected(pressed); });
			_shown.push_back(&cell);
		});
		// Another shelf selects its first item, or nothing if it is empty. During a swap this
		// moves only _selected; the exchanger keeps its own target.
		if(!keep)
			_selected = items.empty() ? "" : items.front().id;
		UpdateInfoPanel();
		Mark();
	}
	// What one wants stays while one looks on other shelves for what to give.
	void Mark()
	{
		const std::string &target = _isExchangingPhase ? _exchanger->Target() : _selected;
		// Outside a swap, or before a pick, this is empty and matches no item.
		const std::string source = _isExchangingPhase ? _exchanger->Source() : "";
		for(SubUI_InventoryItem *cell : _shown)
			cell->SetChosen(cell->refItemId() == target, cell->refItemId() == source);
	}
	// During a swap a press names what to give and leaves _selected and the description alone;
	// otherwise it selects the item.
	void OnGridItemSelected(SubUI_InventoryItem &cell)
	{
		if(_isExchangingPhase) {
			if(cell.refItemId() != _exchanger->Target()) { // for itself nothing can be had
				_exchanger->OnSelect_ExchangeFromItem(cell.refItemId());
				Mark();
			}
			return;
		}
		_selected = cell.refItemId();
		UpdateInfoPanel();
		Mark();
	}
	void UpdateInfoPanel()
	{
		const bool isThere = !_selected.empty();
		_noItemNotice->SetActive(!isThere);
		_details->SetActive(isThere);
		// CanBeExchanged parses _selected, so it is asked only when there is one.
		_btnOpenExchange->GetObject().SetActive(isThere && CanBeExchanged());
		if(!isThere)
			return;
		const int count = 인벤토리::GetItemCount(_selected);
		const std::string name = KeyExtension::GetName(_selected);
		_imageItem->SetPicture(Global_ResourceLoader::LoadIcon_InventoryItem(_selected));
		// A negative count marks something merely held or not, so the name stands alone.
		_txtName->SetText(count < 0 ? name : Format("{0} x{1}", name, count));
		const auto &sheets = Global_DataSheetLoader::Instance();
		const ItemType type = Data_Item::ParseType(_selected);
		_txtFlavor->SetText(type == ItemType::StartArtifact ? sheets.GetFlavorByKey(_selected) : "");
		// Artifacts and consumables have descriptions of their own. Of the rest, those on the
		// profile shelf use the text sheet and the others repeat their name.
		if(type == ItemType::StartArtifact)
			_txtDescription->SetText(DescriptionOf(Key::GetID<ArtifactID>(_selected)));
		else if(type == ItemType::StartConsumable)
			_txtDescription->SetText(DescriptionOf(Key::GetID<ConsumableID>(_selected)).main);
		else
			_txtDescription->SetText(_currentTab == InventoryTab::프로필 ? sheets.GetDescriptionByKey(_selected)
			                                                             : name);
	}
	// Consumables can be swapped, and artifacts only if their row exists and has randomreward set;
	// other types cannot.
	bool CanBeExchanged() const
	{
		const ItemType type = Data_Item::ParseType(_selected);
		if(type != ItemType::StartArtifact)
			return type == ItemType::StartConsumable;
		const auto *row = Global_DataSheetLoader::Instance().GetTableData(Key::GetID<ArtifactID>(_selected));
		return row && row->randomreward;
	}

	// --- swapping: its panel lies where the description was, so the shelf never moves
	void ShowExchange(bool isOn)
	{
		_isExchangingPhase = isOn;
		_infoPanel->SetActive(!isOn);
		_exchanger->GetObject().SetActive(isOn);
		Place(isOn ? _exchanger->GetObject() : *_infoPanel, _height);
	}
	static void Place(engine::Object &panel, float height)
	{
		panel.SetAnchoredPosition({panel.AnchoredPosition().x, height});
	}
	// It comes from below and pushes the description out, which comes back from above.
	engine::Routine SlideExchange(bool isOn)
	{
		const InputBlock block;
		const auto slide = [](engine::Object &panel, float from, float to) {
			// Both panels have to be visible while they move; ShowExchange hides the one that
			// left.
			panel.SetActive(true);
			Place(panel, from);
			engine::MoveAnchoredYTo(panel, to, 0.3f);
		};
		// Changes before the wait and not after the slide: OnExchangeEnd calls Mark right after
		// starting this routine, and Mark reads it.
		_isExchangingPhase = isOn;
		slide(_exchanger->GetObject(), isOn ? _below : _height, isOn ? _height : _below);
		slide(*_infoPanel, isOn ? _height : _above, isOn ? _above : _height);
		// As long as the movement itself, so that ShowExchange does not cut it off. The two times
		// must be changed together.
		co_await engine::Seconds(0.3f);
		ShowExchange(isOn);
	}
	void OnClick_OpenItemExchange()
	{
		Sound_Global::Instance->Play(Sound_Global::UI_양피지열기);
		StartRoutine(SlideExchange(true));
		// The cells need no new marks here: the target is the selected item, which is marked
		// already, and nothing is given yet.
		_exchanger->SetData(_selected);
	}
	// Reached by a cancel, a failure or a finished swap; all three close the panel, but only the
	// last reloads the inventory, as the others changed no counts here.
	void OnExchangeEnd(bool isDone)
	{
		Sound_Global::Instance->Play(Sound_Global::UI_양피지닫기);
		StartRoutine(SlideExchange(false));
		// Takes the mark off the item given and puts the other back on _selected.
		Mark();
		if(isDone)
			인벤토리::LoadInventory(nullptr);
	}

	// Resting height, and 700 below and above it: -36, -736 and 664.
	static constexpr float _height = -36, _below = _height - 700, _above = _height + 700; // of both panels
	engine::Child<engine::Object> _infoPanel{this, "Info"}, _details{this, "Info/Details"},
	    _noItemNotice{this, "Info/Empty"}, _itemGrid{this, "Items"};
	engine::Child<engine::Image> _imageItem{this, "Details/Picture"};
	engine::Child<engine::Label> _txtName{this, "Details/Name"};
	engine::Child<TextRich> _txtDescription{this, "Details/About"}, _txtFlavor{this, "Details/Flavor"};
	engine::Child<SubUI_ItemExchanger> _exchanger{this, "Swap"};
	engine::Child<engine::Button> _btnOpenExchange{this, "OpenSwap"};
	engine::Child<TabBar> _tabs{this, "Tabs"};
	RowPool<SubUI_InventoryItem> _cells;
	std::vector<SubUI_InventoryItem *> _shown;
	InventoryTab _currentTab{};
	std::string _selected; // "" is none
	bool _isExchangingPhase = false;
};
const engine::ComponentType<UI_Profile_Inventory> screenType{"UI_Profile_Inventory"};

class Interface_Profile_Inventory final : public Interface_Base<UI_Profile_Inventory> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		// Another menu closes this screen. Its own opens it on the artifacts, but if it is showing
		// already, the shelf and selection are left as they are.
		CallOn(UIEventID::Title_Open프로필메뉴UI, [this](ProfileMenu menu) {
			if(menu != ProfileMenu::인벤토리)
				Close();
			else if(!IsShowing())
				OpenWith(InventoryTab::시작유물);
		});
		// Unlike the menu event, this starts afresh on the requested shelf even when the screen is
		// already showing.
		CallOn(UIEventID::Title_Open인벤토리UI, [this](InventoryTab tab) { OpenWith(tab); });
		// Lets the counts follow a change without losing the shelf or the selection.
		DoOn(UIEventID::Title_인벤토리갱신, &UI_Profile_Inventory::Refresh);
		CloseOn(UIEventID::Title_Close프로필메뉴UI);
	}

private:
	void OpenWith(InventoryTab tab)
	{
		Open();
		_refObject->Init(tab);
	}
};
const engine::ComponentType<Interface_Profile_Inventory> controllerType{"Interface_Profile_Inventory"};

}
