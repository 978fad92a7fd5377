/*
 * Shows one thing, held as a variant, as a card. Show stores it and then sets picture, figure and
 * name from it; name, description and tooltip read the same variant later, so they follow whatever
 * was shown last. The kinds are tested in turn with As, and an empty variant gives no picture,
 * empty texts and no tooltip event.
 */
#include "ui/hud/item_card.h"

#include "core/resource_loader.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/hud/descriptions.h"
#include "ui/hud/screen_figure.h"

using UI = Global_UIEventSystem;

static const engine::ComponentType<ItemCard> type{"ItemCard"};

void ItemCard::Describe(engine::Fields &fields) { fields("showsKind", _showsKind); }

static const char *PanelOf(const ItemCard::Thing &thing)
{
	if(std::holds_alternative<ArtifactID>(thing))
		return "Panel/Card/Artifact";
	// A character or an empty thing gives null here, so no row is looked up and the plain item
	// panel is chosen.
	const auto *item = std::get_if<ConsumableID>(&thing);
	const ConsumableTableData *row = item ? Global_DataSheetLoader::Instance().GetTableData(*item) : nullptr;
	return row && row->isfood ? "Panel/Card/Food" : "Panel/Card/Item";
}

void ItemCard::Show(Thing thing)
{
	_thing = thing;
	if(_showsKind)
		GetObject().Get<engine::Image>()->SetPicture(PanelOf(thing));
	if(const auto *artifact = As<ArtifactID>())
		_icon->SetPicture(Global_ResourceLoader::LoadIcon(*artifact));
	else if(const auto *item = As<ConsumableID>())
		_icon->SetPicture(Global_ResourceLoader::LoadIcon(*item));
	else
		_icon->SetPicture("");
	// A card that is used again still holds the figure of an earlier character, which would stay
	// beside the new thing.
	if(_figure)
		for(const auto &earlier : _figure->Children())
			earlier->Destroy();
	if(const auto *who = As<CharacterID>())
		StandOnScreen(*_figure, *who);
	if(_txtName)
		_txtName->SetText(Name());
}

void ItemCard::SetGrey(bool isGrey)
{
	const engine::Color color = isGrey ? engine::Color{0.62f, 0.62f, 0.62f, 1} : engine::Color{1, 1, 1, 1};
	GetObject().Get<engine::Image>()->SetColor(color);
	_icon->SetColor(color);
}

std::string ItemCard::Name() const
{
	// The lambda is built once for each alternative; the test at compile time keeps the empty one,
	// which is no enum, away from the name lookup.
	return std::visit(
	    [](auto id) -> std::string {
		    if constexpr(std::is_enum_v<decltype(id)>)
			    return EnumExtension::DataSheetName(id);
		    else
			    return "";
	    },
	    _thing);
}

std::string ItemCard::Description() const
{
	if(const auto *artifact = As<ArtifactID>())
		return DescriptionOf(*artifact);
	if(const auto *who = As<CharacterID>())
		return Global_DataSheetLoader::Instance().GetDescriptionByID(*who);
	const auto *item = As<ConsumableID>();
	return item ? DescriptionOf(*item).Whole() : "";
}

void ItemCard::ShowTooltip()
{
	const engine::Vec2 place = GetObject().Position();
	if(const auto *artifact = As<ArtifactID>())
		UI::Call_UIEvent(UIEventID::ToolTipShow_Artifact, *artifact, place);
	else if(const auto *item = As<ConsumableID>())
		UI::Call_UIEvent(UIEventID::ToolTipShow_Consumable, *item, place);
	else if(const auto *who = As<CharacterID>())
		UI::Call_UIEvent(UIEventID::ToolTipShow_Ally, *who, place);
}
