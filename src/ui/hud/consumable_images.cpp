/*
 * Shows an item as a picture, with its name where there is a label, and asks for its tooltip at
 * the place of the picture. One kind is given an id and keeps just that; the other keeps a
 * reference to an item, so that a screen can ask which one was chosen. Both need their item set
 * before they have anything to show.
 */
#include "ui/hud/consumable_images.h"

#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "items/consumable.h"

static const engine::ComponentType<SubUI_ConsumableImage> imageType{"SubUI_ConsumableImage"};
static const engine::ComponentType<SubUI_SelectableConsumable> selectableType{"SubUI_SelectableConsumable"};

void SubUI_ConsumableImage::Describe(engine::Fields &fields)
{
	fields("image", _image);
	// The label may be left out, which is why SetData checks for it.
	fields.Optional("text", _text);
}

void SubUI_ConsumableImage::SetData(ConsumableID consumableID, bool focusUse)
{
	_consumableID = consumableID;
	_focusUse = focusUse;
	_image->SetPicture(Global_ResourceLoader::LoadIcon(consumableID));
	if(_text)
		_text->SetText(EnumExtension::DataSheetName(consumableID));
}

void SubUI_ConsumableImage::ShowTooltip()
{
	Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow_Consumable, _consumableID, GetObject().Position());
}

void SubUI_SelectableConsumable::Describe(engine::Fields &fields) { fields("btn", _btn); }

void SubUI_SelectableConsumable::SetConsumable(Consumable *item)
{
	// Kept for ShowTooltip and refConsumable; the item must not be null, as its id is read next.
	_refConsumable = item;
	_icon->SetPicture(Global_ResourceLoader::LoadIcon(item->id()));
	if(_text)
		_text->SetText(EnumExtension::DataSheetName(item->id()));
}

// Adds to the listeners that are there already, so calling it twice for one action runs that
// action twice.
void SubUI_SelectableConsumable::AddListener(std::function<void()> action) { _btn->onClick.Add(std::move(action)); }
void SubUI_SelectableConsumable::DisableButton() { _btn->SetInteractable(false); }

void SubUI_SelectableConsumable::ShowTooltip()
{
	// Without an item there is no id to ask about, so holding the picture down shows nothing.
	if(_refConsumable)
		Global_UIEventSystem::Call_UIEvent(UIEventID::ToolTipShow_Consumable, _refConsumable->id(),
		                                   GetObject().Position());
}
