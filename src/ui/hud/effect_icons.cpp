/*
 * Shows the effects on a character or the party as icons with amounts, and fits them into two
 * rows. SetEffect and RemoveEffect find an effect's slot through PlaceOf, change it and let
 * MakeRoom lay out everything anew; LeaveOut then hides the lightest icons if room runs out. An
 * icon keeps only owner and id and looks its effect up when needed. Cost effects must be
 * registered before their first SetEffect, since PlaceOf and Make sort by the registered ids.
 * Presses reach the list, which hands them to the nearest icon.
 */
#include "ui/hud/effect_icons.h"

#include "campaign/party.h"
#include "characters/character.h"
#include "core/resource_loader.h"
#include "core/ui_event_id.h"
#include "effects/effect.h"
#include "engine/tween.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"

#include <algorithm>
#include <cmath>

using UI = Global_UIEventSystem;

static const engine::ComponentType<Graphic_EffectIcon> iconType{"Graphic_EffectIcon"};
static const engine::ComponentType<SubUI_EffectList> listType{"SubUI_EffectList"};

// --- one icon

void Graphic_EffectIcon::Describe(engine::Fields &fields) { fields("iconImage", _iconImage); }

void Graphic_EffectIcon::SetEffect(Data_Character *owner, EffectID id)
{
	_owner = owner;
	_targetEffect = id;
	_iconImage->SetPicture(Global_ResourceLoader::LoadIcon(id));
	MarkHarm();
}

// Asked anew at each use instead of keeping a pointer, because the effect can end while its icon
// still stands. Callers must expect null.
Effect *Graphic_EffectIcon::Live() const
{
	using Party = Global_CampaignData::캐릭터::전역효과;
	return _owner ? _owner->GetEffect(_targetEffect) : Party::Get효과(_targetEffect);
}

void Graphic_EffectIcon::MarkHarm() // a boon driven below zero harms too
{
	const Effect *effect = Live();
	_harm->SetActive(effect && effect->is부정적인효과());
}

void Graphic_EffectIcon::SetValue(int value)
{
	// Only a visible icon whose number really changes jumps: from 3 to 4 it does, from 3 to 3 it
	// does not.
	if(const std::string text = std::to_string(value); IsActive() && text != _txtValue->GetText()) {
		// A jump still running would pull at the scale together with the new one.
		engine::Tweens::Stop(GetObject());
		GetObject().SetScale(1.5f);
		ScaleTo(GetObject(), 1, 0.3f);
	}
	_txtValue->GetObject().SetActive(true);
	_txtValue->SetText(std::to_string(value));
	// Whether an effect harms can turn with its amount, so the mark is renewed with each value.
	MarkHarm();
}

void Graphic_EffectIcon::HideValue() { _txtValue->GetObject().SetActive(false); }

bool Graphic_EffectIcon::IsWide() const
{
	// Three signs or more are wide: 100 and -12 are, 99 and -5 are not. Only the label's own
	// switch is asked, so an icon that LeaveOut has hidden still counts.
	return _txtValue->GetObject().IsActiveSelf() && _txtValue->GetText().size() > 2;
}

// What is soon over and what other rules ask for decides the next move; of the rest, much says more than little.
int Graphic_EffectIcon::Weight() const
{
	const Effect *effect = Live();
	if(!effect)
		return 0;
	const bool isPressing =
	    effect->row.duration != EffectDurationType::반영구지속 || TypeOf(_targetEffect) != EffectType::None;
	// An amount of -7 weighs 7, a pressing effect of 2 weighs 1002. So a pressing one stays before
	// any other whose amount is below 1000.
	return std::abs(effect->EffectAmount()) + (isPressing ? 1000 : 0);
}

void Graphic_EffectIcon::ShowAmount(int value)
{
	// Switched first, because SetValue lets only an active icon jump.
	GetObject().SetActive(value > 0);
	SetValue(value);
}

void Graphic_EffectIcon::ShowTooltip()
{
	const engine::Vec2 place = GetObject().Position();
	// A living effect is handed over itself; one that is gone, or was never there, can only be
	// explained by its id.
	if(Effect *effect = Live())
		UI::Call_UIEvent(UIEventID::ToolTipShow_EffectInstance, effect, place);
	else
		UI::Call_UIEvent(UIEventID::ToolTipShow_Effect, _targetEffect, place);
}

// --- all of them

void SubUI_EffectList::Describe(engine::Fields &fields)
{
	LongTouchHandler::Describe(fields);
	fields("prefabIcon", _prefabIcon);
	fields("prefabCostIcon", _prefabCostIcon);
}

void SubUI_EffectList::OnCreate()
{
	_onDown.Add(this, &SubUI_EffectList::PressNearest);
	_onUp.Add(this, [](const engine::PointerEvent &) { UI::Call_UIEvent(UIEventID::ToolTipHide_Current); });
}

void SubUI_EffectList::SetDirection(CharacterSide side)
{
	if(side != CharacterSide::Ally && side != CharacterSide::Enemy)
		return;
	const bool isEnemy = side == CharacterSide::Enemy;
	_iconGrid->align = {isEnemy ? 0.f : 1.f, 1};
	engine::Vec2 place = _costEffectsParent->AnchoredPosition();
	// Goes by the size of x and not its sign, so calling this twice for the same side does not
	// flip the costs back.
	place.x = isEnemy ? std::abs(place.x) : -std::abs(place.x);
	_costEffectsParent->SetAnchoredPosition(place);
}

// An unknown id gets an empty slot at the end, which the caller must fill or erase. The reference
// holds only until _effectIcons changes its size.
SubUI_EffectList::Icon &SubUI_EffectList::PlaceOf(EffectID id)
{
	if(id == _costEffectID)
		return _costEffectIcon;
	if(id == _secondaryCostEffectID)
		return _secondaryCostEffectIcon;
	const auto found = std::ranges::find(_effectIcons, id, &std::pair<EffectID, Icon>::first);
	return found == _effectIcons.end() ? _effectIcons.emplace_back(id, nullptr).second : found->second;
}

SubUI_EffectList::Icon SubUI_EffectList::Make(EffectID id)
{
	const bool isCost = id == _costEffectID || id == _secondaryCostEffectID;
	engine::Object &icon =
	    isCost ? _prefabCostIcon.Make(_costEffectsParent) : _prefabIcon.Make(&_iconGrid->GetObject());
	// Keeps the first cost before the secondary one, whichever of them came first.
	if(id == _costEffectID)
		icon.SetAsFirst();
	return icon.Get<Graphic_EffectIcon>();
}

// A few icons stand large in one row. Long amounts stand apart, or two of them would read as one.
void SubUI_EffectList::MakeRoom()
{
	const int count = static_cast<int>(_effectIcons.size());
	const bool isOneRow = count <= 3;
	// Every slot is followed without a check, so empty ones must be filled or erased before
	// MakeRoom runs.
	const bool isWide = std::ranges::any_of(_effectIcons, [](const auto &each) { return each.second->IsWide(); });
	const float height = isOneRow ? 38.f : 30.f, largest = isWide ? 44.f : height;
	engine::Object &grid = _iconGrid->GetObject();
	// What skills are paid with stands at the end where the others begin or end, one above the other.
	const engine::Vec2 forCosts = _costEffectsParent->Area().size;
	// Two costs share the height of their area, half each; a single one takes its width.
	const float ofCost = _costEffectIcon && _secondaryCostEffectIcon ? forCosts.y / 2 : forCosts.x;
	for(const Icon *icon : {&_costEffectIcon, &_secondaryCostEffectIcon})
		if(*icon)
			(*icon)->GetObject().SetSize({ofCost, ofCost});
	const float costs = _costEffectIcon || _secondaryCostEffectIcon ? forCosts.x : 0;
	const float width = GetObject().Area().size.x - costs, gap = _iconGrid->spacing.x;
	// With a width of 200 and a gap of 4, icons of 30 give 204 / 34, so 6 columns; wide ones of 44
	// give 204 / 48, so 4.
	const int columns = isOneRow ? std::max(count, 1) : static_cast<int>((width + gap) / (largest + gap));
	// Moves the icons away from the costs by half their width: costs of 40 on the right shift the
	// grid by -20.
	grid.SetAnchoredPosition(
	    {std::copysign(costs / 2, -_costEffectsParent->AnchoredPosition().x), grid.AnchoredPosition().y});
	grid.SetSize({width, grid.Area().size.y});
	_iconGrid->columns = columns;
	// Cells shrink if the columns would not fit: three in a width of 100 with a gap of 4 get about
	// 30.7 instead of 38.
	_iconGrid->cell = {std::min(largest, (width + gap) / static_cast<float>(columns) - gap), height};
	// The counter needs a cell too, hence the 1. With 6 columns, 13 icons leave out 2, and the
	// other 11 and the counter fill the 12 cells.
	LeaveOut(count <= 2 * columns ? 0 : count - 2 * columns + 1);
}

// The others stay in their order.
void SubUI_EffectList::LeaveOut(int count)
{
	std::vector<Graphic_EffectIcon *> lightestFirst;
	for(const auto &[id, icon] : _effectIcons)
		lightestFirst.push_back(icon.Get());
	// Stable, so among equal weights those that came first are left out first, and the choice does
	// not jump about between calls.
	std::ranges::stable_sort(lightestFirst, {}, &Graphic_EffectIcon::Weight);
	// Goes through all of them, so that icons hidden earlier come back once there is room.
	for(int i = 0; i < static_cast<int>(lightestFirst.size()); ++i)
		lightestFirst[static_cast<std::size_t>(i)]->GetObject().SetActive(i >= count);
	_more->SetText("+" + std::to_string(count));
	_more->GetObject().SetActive(count > 0);
	_more->GetObject().SetAsLast();
}

void SubUI_EffectList::SetEffect(Data_Character *owner, EffectID id, int amount, bool countable)
{
	// An icon that is already there keeps the owner it was made with; only its amount changes.
	Icon &icon = PlaceOf(id);
	if(!icon) {
		icon = Make(id);
		icon->SetEffect(owner, id);
	}
	if(countable)
		icon->SetValue(amount);
	else
		icon->HideValue();
	MakeRoom();
}

void SubUI_EffectList::RemoveEffect(EffectID id)
{
	// For an unknown id this makes an empty slot, which the erasing below takes away again.
	Icon &icon = PlaceOf(id);
	if(icon)
		icon->GetObject().Destroy();
	icon = nullptr;
	std::erase_if(_effectIcons, [](const auto &each) { return !each.second; });
	MakeRoom();
}

void SubUI_EffectList::Clear()
{
	for(const Icon *icon : {&_costEffectIcon, &_secondaryCostEffectIcon})
		if(*icon)
			(*icon)->GetObject().Destroy();
	for(const auto &[id, icon] : std::exchange(_effectIcons, {}))
		if(icon)
			icon->GetObject().Destroy();
	MakeRoom();
}

void SubUI_EffectList::Hide()
{
	_costEffectsParent->SetActive(false);
	_iconGrid->GetObject().SetActive(false);
}

void SubUI_EffectList::PressNearest(const engine::PointerEvent &event) const
{
	constexpr float reach = 0.3f; // squared, in the world
	Graphic_EffectIcon *nearest = nullptr;
	// Starts at the reach, so a press farther away than about 0.55, the root of 0.3, finds no
	// icon.
	float least = reach;
	for(const auto &[id, icon] : _effectIcons) {
		// A hidden icon answers where the counter stands. All hidden ones are equally far then,
		// and the first in the list wins.
		const engine::Object &shown = icon->IsActive() ? icon->GetObject() : _more->GetObject();
		if(const float distance = (shown.Position() - event.world).SquaredLength(); distance < least) {
			nearest = icon;
			least = distance;
		}
	}
	if(nearest)
		nearest->OnPress(event);
}
