// A book with everything that can be found in the tower. What is missing keeps its outline, as an invitation.
#include "account/collection.h"

#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/rarity.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/ui/pointer.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"
#include "ui/lobby/tab_bar.h"

#include <algorithm>
#include <array>
#include <optional>

using Global_UserData::도감;
using UI = Global_UIEventSystem;

namespace {

// Lays out all artifacts and consumables as icons on shelves and describes the chosen one.
// LoadList sorts the ids, asks ShelfOf for the place and gives each icon a press handler; the
// handler calls Show, which fills the description and remembers the icon for the current page.
// ShowPage switches between the two pages and presses the remembered icon, or the first one it
// finds. Things not yet collected appear in these tints, dimmed and without name or text.
constexpr engine::Color found{1, 1, 1, 1}, missing{0.45f, 0.45f, 0.5f, 0.8f};

class SubUI_CollectionIcon final : public engine::Component, public engine::PointerListener {
public:
	void Init(const std::string &picture, bool isFound, std::function<void()> onPress)
	{
		_image->SetPicture(picture);
		_image->SetColor(isFound ? found : missing);
		_onPress = std::move(onPress);
	}
	void SetChosen(bool isChosen) { _chosen->SetActive(isChosen); }
	// ShowPage calls this too, with an empty event, so the handler can't rely on where the pointer
	// is. Init must have run first: calling an empty function throws.
	void OnPress(const engine::PointerEvent &) override { _onPress(); }

private:
	engine::Child<engine::Image> _image{this, "Icon"};
	engine::Child<engine::Object> _chosen{this, "Chosen"};
	std::function<void()> _onPress;
};
const engine::ComponentType<SubUI_CollectionIcon> iconType{"SubUI_CollectionIcon"};

// The shelf of a thing, from 0; none for what doesn't lie on any.
std::optional<int> ShelfOf(ArtifactID id)
{
	// Number 7200 gives entry 7 and so shelf 0. Entries 3 and 8 share shelf 5. Ids have to lie
	// below 10000, or the index leaves the array.
	static constexpr int shelves[] = {2, 3, 4, 5, 6, 7, 1, 0, 5, 8}; // by the thousands of their numbers
	return id == ArtifactID::금화 ? std::nullopt : std::optional(shelves[static_cast<int>(id) / 1000]);
}
std::optional<int> ShelfOf(ConsumableID id)
{
	const auto *row = Global_DataSheetLoader::Instance().GetTableData(id);
	// From 3000 on they share shelf 4 whatever their rarity; below that the rarity's number is the
	// shelf. An id without a row in the table has no shelf.
	return !row ? std::nullopt : std::optional(static_cast<int>(id) >= 3000 ? 4 : static_cast<int>(row->rarity));
}

// Brings both kinds of description under one name and one return type, so that Show can be written
// once for both ids.
std::string Describe(ArtifactID id) { return DescriptionOf(id); }
std::string Describe(ConsumableID id) { return DescriptionOf(id).main; }

class UI_Collection final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabIcon", _prefabIcon);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		// Opens the lobby again before this page closes, as OnStart has closed it.
		_btnExit->onClick.Set([this] {
			UI::Call_UIEvent(UIEventID::Title_Open로비UI);
			OnClickClose();
		});
		_btnSetting->onClick.Set([] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
		LoadList(_artifactShelves, Global_DataSheetLoader::Instance().GetAllArtifactIDs());
		LoadList(_consumableShelves, Global_DataSheetLoader::Instance().GetAllConsumableIDs());
		// Comes after both lists are filled, because ShowPage searches the shelves for an icon to
		// press.
		_tabs->Init([this](int index) { ShowPage(index); }, 0, std::nullopt);
		UI::Call_UIEvent(UIEventID::Title_Close로비UI);
	}

private:
	void ShowPage(int index)
	{
		// Set before any icon is pressed, since Show files the choice under this page.
		_page = index;
		for(int i = 0; i < static_cast<int>(_pages.size()); ++i)
			_pages[i]->SetActive(i == index);
		// Returning to a page brings back what was chosen there. The call to at() throws for an
		// index beyond the two pages.
		if(_chosen.at(_page))
			return _chosen[_page]->OnPress({});
		const auto &shelves = index == 0 ? _artifactShelves : _consumableShelves;
		// Empty shelves are passed over. If the whole page is empty, the description stays as it
		// was.
		for(engine::Object *shelf : shelves)
			if(auto *first = shelf->GetBelow<SubUI_CollectionIcon>(true))
				return first->OnPress({});
	}
	template <class ID> void LoadList(const engine::Children<engine::Object> &shelves, std::vector<ID> ids)
	{
		std::ranges::sort(ids);
		for(const ID id : ids) {
			const std::optional<int> shelf = ShelfOf(id);
			// The screen may have fewer shelves than ShelfOf can name; what would lie beyond them
			// is left out and not put elsewhere.
			if(!shelf || *shelf < 0 || *shelf >= static_cast<int>(shelves.size()))
				continue;
			auto *icon = _prefabIcon.Make(shelves[*shelf]).template Get<SubUI_CollectionIcon>();
			icon->SetChosen(false);
			icon->Init(Global_ResourceLoader::LoadIcon(id), 도감::IsCollected(id),
			           [this, id, icon] { Show(id, *icon); });
		}
	}
	template <class ID> void Show(ID id, SubUI_CollectionIcon &icon)
	{
		// The old mark goes first. When the same icon is pressed twice, the other order would
		// leave it unmarked.
		if(_chosen[_page])
			_chosen[_page]->SetChosen(false);
		_chosen[_page] = &icon;
		icon.SetChosen(true);
		const bool isFound = 도감::IsCollected(id);
		_image->SetPicture(Global_ResourceLoader::LoadIcon(id));
		_image->SetColor(isFound ? found : missing);
		_txtName->SetText(isFound ? EnumExtension::DataSheetName(id) : "???");
		// The leading colons are needed, because the member Describe of this class hides the free
		// functions.
		_txtDesc->SetText(isFound ? ::Describe(id) : KeyExtension::GetText("UI_COLLECTION_NOINFO"));
		// Decided at run time and not by if constexpr, so GetFlavorByID has to compile for both
		// kinds of id, though consumables never reach it.
		const bool hasFlavor = isFound && std::is_same_v<ID, ArtifactID>;
		_txtFlavor->SetText(hasFlavor ? Global_DataSheetLoader::Instance().GetFlavorByID(id) : "");
	}

	engine::Prefab _prefabIcon;
	engine::Child<engine::Button> _btnExit{this, "Back"}, _btnSetting{this, "Settings"};
	engine::Child<TabBar> _tabs{this, "Tabs"};
	engine::Children<engine::Object> _pages{this, "Page"}, _artifactShelves{this, "Artifacts"},
	    _consumableShelves{this, "Items"};
	engine::Child<engine::Image> _image{this, "Picture"};
	engine::Child<engine::Label> _txtName{this, "Name"};
	engine::Child<TextRich> _txtDesc{this, "About"}, _txtFlavor{this, "Flavor"};
	// Entry 0 is for artifacts, 1 for consumables. An icon that has been destroyed counts as no
	// choice.
	std::array<engine::Weak<SubUI_CollectionIcon>, 2> _chosen; // on each page
	int _page = 0;
};
const engine::ComponentType<UI_Collection> screenType{"UI_Collection"};

const engine::ComponentType<PlainInterface<UI_Collection, UIEventID::Title_Open도감UI, UIEventID::Title_Close도감UI>>
    controllerType{"Interface_Collection"};

}
