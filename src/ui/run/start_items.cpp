// What the account has laid by for a run: an artifact, or an item. Favourites come first.
#include "account/campaigns.h"
#include "account/inventory.h"
#include "account/settings.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_bonus.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/local_save.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "run/condition.h"
#include "story/endings.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/item_card.h"

#include <algorithm>

using Favorites = Global_LocalSaveLoadHelper::ItemFavorite;
using UI = Global_UIEventSystem;
using namespace Global_UserData;

namespace {

// --- what there is of a thing

constexpr int unlimited = -1;

int CountOf(ConsumableID id) { return 인벤토리::GetItemCount(id); }
int CountOf(ArtifactID id)
{
	// These two kinds aren't counted by the inventory and come back as -1. Callers therefore
	// compare with 0: a test for more than 0 would treat them as missing.
	const bool isFree = KeyExtension::Is서버체크필요없는유물(id) || KeyExtension::Is펫유물(id);
	return isFree ? unlimited : 인벤토리::GetItemCount(id);
}

// Why nobody, or not this account, can begin with it: the key of a notice, or nothing.
std::string_view Refusal(ConsumableID id, bool allItemFree)
{
	return !allItemFree && CountOf(id) == 0 ? CONSTKEY::MSG_아이템부족 : "";
}
// The order matters. A global ban holds even when all is free; then anything owned or unlimited
// passes; then a missing artifact is refused unless all is free. What is left is missing but free,
// and only those for which IsEtcArtifact holds are still refused.
std::string_view Refusal(ArtifactID id, bool allItemFree)
{
	if(캠페인::유물관리::IsGlobalBanned(id))
		return CONSTKEY::MSG_시작유물이글로벌밴됨;
	if(CountOf(id) != 0)
		return "";
	if(!allItemFree)
		return CONSTKEY::MSG_아이템부족;
	return 인벤토리::IsEtcArtifact(id) ? CONSTKEY::MSG_시작유물해금안됨 : "";
}

bool CanBeFavorite(ConsumableID) { return true; }
bool CanBeFavorite(ArtifactID id) { return !KeyExtension::Is서버체크필요없는유물(id); }

// --- one of them

template <class ID> class ChoiceCell final : public ItemCard {
public:
	using Action = std::function<void(ID)>;

	// Must run before SetData, which uses _allItemFree to decide on count and greyness.
	void Init(Action onSelect, Action onFavorite, bool allItemFree)
	{
		_onSelect = std::move(onSelect);
		_onFavorite = std::move(onFavorite);
		_allItemFree = allItemFree;
	}
	void SetData(ID id, bool isFavorite);

	// A tap takes it, a longer touch explains it first. Whoever slides off it has changed their mind.
	void OnPress(const engine::PointerEvent &) override
	{
		GetObject().SetScale(1.1f);
		// The handle is kept so that LetGo can stop the wait: a touch shorter than 0.3 s shows no
		// tooltip.
		_pointerDownRoutine = StartRoutine(ExplainLater());
	}
	void OnRelease(const engine::PointerEvent &event) override
	{
		// Size and tooltip are put right before OnClicked, which may close the screen.
		LetGo();
		if(event.over)
			OnClicked();
	}
	void OnPressLost() override { LetGo(); }

private:
	engine::Routine ExplainLater()
	{
		co_await engine::Seconds(0.3f);
		ShowTooltip();
	}
	// Undoes what a press started, at whatever stage it is, whether or not the tooltip has
	// appeared yet.
	void LetGo()
	{
		engine::Routines::Stop(_pointerDownRoutine);
		GetObject().SetScale(1);
		HideTooltip();
	}
	void OnClicked()
	{
		// Relies on SetData having shown an ID here; UpdatePage hides the cells it gives none.
		const ID id = *As<ID>();
		const Data_Condition condition({[&] { return std::string(Refusal(id, _allItemFree)); }});
		// The refusal is worked out again at the tap, and a refused thing gives a notice instead
		// of being taken.
		if(!condition.ConditionCheckWithNotice())
			return;
		const Action onSelect = _onSelect; // the screen closes with it
		onSelect(id);
		UI::Call_UIEvent(UIEventID::Title_Close시작아이템선택UI);
	}

	engine::Child<engine::Label> _txtCount{this, "Count"};
	engine::Child<engine::Button> _btnFavorite{this, "Favorite"};
	engine::Child<engine::Image> _imgFavorite{this, "Favorite/Icon"};
	Action _onSelect, _onFavorite;
	bool _allItemFree = false;
	engine::RoutineHandle _pointerDownRoutine;
};
const engine::ComponentType<ChoiceCell<ArtifactID>> artifactCellType{"SubUI_ArtifactChoiceCell"};
const engine::ComponentType<ChoiceCell<ConsumableID>> consumableCellType{"SubUI_ConsumableChoiceCell"};

template <class ID> void ChoiceCell<ID>::SetData(ID id, bool isFavorite)
{
	Show(id);
	const int count = CountOf(id);
	// The count gives way to the endless sign both when a bonus makes all free and when the thing
	// is unlimited by itself.
	const bool isOpen = Refusal(id, _allItemFree).empty(), isEndless = _allItemFree || count == unlimited;
	_txtCount->SetText(isEndless ? "∞" : "x" + std::to_string(count));
	_txtCount->size = isEndless ? 35 : 24;
	// What can't be taken turns grey and shows no count, so "x0" isn't seen.
	_txtCount->GetObject().SetActive(isOpen);
	SetGrey(!isOpen);
	_btnFavorite->GetObject().SetActive(CanBeFavorite(id));
	// Set again on every page, since the cell then stands for another id; the id is captured by
	// value.
	_btnFavorite->onClick.Set([this, id] { _onFavorite(id); });
	_imgFavorite->SetPicture(isFavorite ? "Sign/Star" : "Sign/Star/Off");
}

// --- the pages

template <class ID> class ItemChoice final : public UI_Base {
public:
	using Action = std::function<void(ID)>;

	void Init(const Action &onSelect, CharacterID hero, CampaignBonus bonus);

private:
	// Has to equal the number of cells in the template: UpdatePage fills as many as it finds,
	// starting at page * 10, so fewer cells would skip things and more would repeat them.
	static constexpr int _cellPerPage = 10;

	static const std::vector<ID> &Catalog();
	void AddExtras(std::vector<ID> &list) const;
	void LoadLists();
	void SetActive_ShowOnlyHave(bool isOn);
	void SetFavorite(ID id);
	// When all is free the filter is ignored, in keeping with its toggle being hidden.
	const std::vector<ID> &Shown() const { return _allItemFree || !_showOnlyHave ? _all : _owned; }
	// Counted from 0. Taking one off keeps a full page from opening another: 10 things give 9 / 10
	// = 0, 11 give 10 / 10 = 1. An empty list still has page 0.
	int LastPage() const { return std::max(0, static_cast<int>(Shown().size()) - 1) / _cellPerPage; }
	void UpdatePage(int page);

	engine::Child<engine::Button> _exitBtn{this, "Close"}, _prevBtn{this, "Previous"}, _nextBtn{this, "Next"};
	engine::Child<engine::Label> _pageText{this, "Page"};
	engine::Child<engine::Toggle> _toggleShowOnlyHave{this, "OnlyOwned"};
	engine::Child<engine::Object> _nothing{this, "Nothing"}, _bonusMasterkey{this, "MasterKey"},
	    _bonusWeekend{this, "Weekend"}, _usedUp{this, "UsedUp"};
	CharacterID _selectedChar{};
	// _all and _owned are in the order shown: extras, favourites, then the rest of the catalogue.
	std::vector<ID> _all, _owned, _favorites;
	int _currentPage = 0;
	bool _showOnlyHave = true, _allItemFree = false;
};
const engine::ComponentType<ItemChoice<ArtifactID>> artifactScreenType{"UI_ArtifactChoice"};
const engine::ComponentType<ItemChoice<ConsumableID>> consumableScreenType{"UI_ConsumableChoice"};

template <> const std::vector<ArtifactID> &ItemChoice<ArtifactID>::Catalog()
{
	return 인벤토리::startArtifactCatalog();
}
template <> const std::vector<ConsumableID> &ItemChoice<ConsumableID>::Catalog()
{
	return 인벤토리::startConsumableCatalog();
}

// What a player may have without owning it.
template <> void ItemChoice<ConsumableID>::AddExtras(std::vector<ConsumableID> &) const {}
template <> void ItemChoice<ArtifactID>::AddExtras(std::vector<ArtifactID> &list) const
{
	// Each extra goes to the very front. When both apply, the second ends up before the first, and
	// both stand before the favourites already in the list.
	if(_selectedChar == CharacterID::Scarlett_Warrior && Global_EndingConditionChecker::목걸이있음_스칼렛())
		list.insert(list.begin(), ArtifactID::라스트리목걸이_스칼렛);
	if(설정::betaAll && 설정::betaOtherWorld)
		list.insert(list.begin(), ArtifactID::이계의서_스킬랜덤);
}

template <class ID> void ItemChoice<ID>::Init(const Action &onSelect, CharacterID hero, CampaignBonus bonus)
{
	const bool hasKey = Has(bonus, CampaignBonus::마스터키사용), isWeekend = Has(bonus, CampaignBonus::주말);
	_selectedChar = hero;
	// Either bonus is enough. If both apply, only the master key's sign is shown.
	_allItemFree = hasKey || isWeekend;
	_bonusMasterkey->SetActive(hasKey);
	_bonusWeekend->SetActive(isWeekend && !hasKey);
	_toggleShowOnlyHave->GetObject().SetActive(!_allItemFree);
	_usedUp->SetActive(!_allItemFree);
	for(auto *cell : GetObject().template GetAllBelow<ChoiceCell<ID>>(true))
		cell->Init(
		    onSelect, [this](ID id) { SetFavorite(id); }, _allItemFree);
	_exitBtn->onClick.Set([this] { OnClickClose(); });
	_prevBtn->onClick.Set([this] { UpdatePage(_currentPage - 1); });
	_nextBtn->onClick.Set([this] { UpdatePage(_currentPage + 1); });
	// Needs _selectedChar from above, because AddExtras asks for the hero.
	LoadLists();
	// The old handler comes off before the saved option is restored, so that SetOn can't trigger
	// it; the page is drawn once, at the end.
	_toggleShowOnlyHave->onChange.Clear();
	_toggleShowOnlyHave->SetOn(Global_LocalSaveLoadHelper::GetRecentStartItemOption());
	_toggleShowOnlyHave->onChange.Set([this](bool isOn) {
		Global_LocalSaveLoadHelper::SetRecentStartItemOption(isOn);
		SetActive_ShowOnlyHave(isOn);
	});
	SetActive_ShowOnlyHave(_toggleShowOnlyHave->IsOn());
}

template <class ID> void ItemChoice<ID>::LoadLists()
{
	_favorites = Favorites::GetFavoriteList<ID>();
	// One that nobody can begin with any more is kept on the device, but not shown.
	std::erase_if(_favorites, [](ID id) { return !std::ranges::count(Catalog(), id); });
	// Favourites enter both lists without a look at their count, so one that has run out stays in
	// view under the owned filter, greyed.
	_all = _favorites;
	_owned = _favorites;
	for(const ID id : Catalog()) {
		// Already at the front, so adding it here would show it twice.
		if(std::ranges::count(_favorites, id))
			continue;
		_all.push_back(id);
		// Unlimited things count as -1 and so pass as owned.
		if(CountOf(id) != 0)
			_owned.push_back(id);
	}
	AddExtras(_all);
	AddExtras(_owned);
}

template <class ID> void ItemChoice<ID>::SetActive_ShowOnlyHave(bool isOn)
{
	_showOnlyHave = isOn;
	// The two lists differ in length, so the old page number means nothing after switching.
	UpdatePage(0);
}

template <class ID> void ItemChoice<ID>::SetFavorite(ID id)
{
	Favorites::SetFavoirteList<ID>(id);
	LoadLists();
	// The page is kept where possible. Unmarking a favourite with count 0 removes it from _owned:
	// going from 11 things to 10, page 1 is gone and page 0 is shown instead.
	UpdatePage(std::min(_currentPage, LastPage()));
}

template <class ID> void ItemChoice<ID>::UpdatePage(int page)
{
	// Sounds before the range check, so a page that doesn't exist is heard but changes nothing.
	Sound_Global::Instance->Play(Sound_Global::ID::UI_일반클릭);
	if(page < 0 || page > LastPage())
		return;
	_currentPage = page;
	// Page 2 starts at index 20. The index runs on through the cells, and those past the end of
	// the list are switched off.
	std::size_t next = static_cast<std::size_t>(page) * _cellPerPage;
	for(auto *cell : GetObject().template GetAllBelow<ChoiceCell<ID>>(true)) {
		const bool isThere = next < Shown().size();
		cell->GetObject().SetActive(isThere);
		if(isThere)
			cell->SetData(Shown()[next], std::ranges::count(_favorites, Shown()[next]) != 0);
		++next;
	}
	_nothing->SetActive(Shown().empty());
	// Pages count from 0 inside and from 1 on the label, so an empty list reads 1/1.
	_pageText->SetText(Format("{0}/{1}", page + 1, LastPage() + 1));
	_prevBtn->SetRefusing(page == 0);
	_nextBtn->SetRefusing(page == LastPage());
}

// --- who opens them

class Interface_ArtifactChoice final : public Interface_Base<ItemChoice<ArtifactID>> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open시작유물선택UI, &ItemChoice<ArtifactID>::Init);
		// Both screens listen to this one event, which a cell sends after its choice has been
		// accepted.
		CloseOn(UIEventID::Title_Close시작아이템선택UI);
	}
};
const engine::ComponentType<Interface_ArtifactChoice> artifactControllerType{"Interface_ArtifactChoice"};

class Interface_ConsumableChoice final : public Interface_Base<ItemChoice<ConsumableID>> {
public:
	using Screen = ItemChoice<ConsumableID>;
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		// This event carries no hero, so Init gets a default one; AddExtras for consumables
		// doesn't read it.
		OpenOn(UIEventID::Title_Open시작소모품선택UI, [](Screen &screen, const Screen::Action &onSelect,
		                                                 CampaignBonus bonus) { screen.Init(onSelect, {}, bonus); });
		CloseOn(UIEventID::Title_Close시작아이템선택UI);
	}
};
const engine::ComponentType<Interface_ConsumableChoice> consumableControllerType{"Interface_ConsumableChoice"};

}
