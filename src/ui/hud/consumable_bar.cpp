// The party's bag: a slot for each item. A tap tells what is in there, and lets it be used or thrown away.
#include "campaign/consumables.h"
#include "core/main_camera.h"
#include "core/popup_data.h"
#include "core/resource_loader.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/fade.h"
#include "engine/if_alive.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "items/consumable.h"
#include "items/skill_book.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/descriptions.h"

#include <algorithm>

using 소모품 = Global_CampaignData::소모품;
using UI = Global_UIEventSystem;

// The clear colour is white without opacity, so a fade between the two changes the opacity and not
// the tint.
static constexpr engine::Color white{1, 1, 1, 1}, clear{1, 1, 1, 0};

// --- a slot

class SubUI_Consumable final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;

	void SetConsumable(const Consumable *item); // null for an empty slot
	// Changes the look of the slot alone; the bag isn't touched.
	void SetManaPotionFromScroll_WithVfx(ConsumableID potion);

	engine::Weak<engine::Button> _btnConsume;

private:
	// The second picture lies idle except during a change, when it shows what was in the slot
	// before.
	engine::Child<engine::Image> _consumableIcon{this, "Icon"}, _iconForVfx{this, "Before"};
};
static const engine::ComponentType<SubUI_Consumable> slotType{"SubUI_Consumable"};

void SubUI_Consumable::Describe(engine::Fields &fields) { fields("btnConsume", _btnConsume); }

// Puts the slot into a settled state, whatever it was doing before. An empty slot loses its
// picture and can't be pressed.
void SubUI_Consumable::SetConsumable(const Consumable *item)
{
	// A fade under way would go on changing the colours set below. As it may be stopped halfway,
	// the old picture is hidden here and the new one gets its full colour back.
	engine::Tweens::Stop(*_iconForVfx);
	engine::Tweens::Stop(*_consumableIcon);
	_iconForVfx->GetObject().SetActive(false);
	_consumableIcon->SetColor(white);
	_btnConsume->SetInteractable(item != nullptr);
	_consumableIcon->GetObject().SetActive(item != nullptr);
	if(item)
		_consumableIcon->SetPicture(Global_ResourceLoader::LoadIcon(item->id()));
}

// Fades from the old picture to that of the potion within half a second. Both pictures are shown
// meanwhile, one growing clear as the other appears.
void SubUI_Consumable::SetManaPotionFromScroll_WithVfx(ConsumableID potion)
{
	// The old picture has to be copied first, since the next line replaces it.
	_iconForVfx->SetPicture(_consumableIcon->PicturePath());
	_consumableIcon->SetPicture(Global_ResourceLoader::LoadIcon(potion));
	_iconForVfx->GetObject().SetActive(true);
	_consumableIcon->GetObject().SetActive(true);
	_btnConsume->SetInteractable(true);
	_iconForVfx->SetColor(white);
	_consumableIcon->SetColor(clear);
	ColorTo(*_iconForVfx, clear, 0.5f);
	// Once the new picture is fully there, the old one is switched off rather than left clear on
	// top.
	ColorTo(*_consumableIcon, white, 0.5f)->Then([this] { _iconForVfx->GetObject().SetActive(false); });
}

// --- what an item is, and what can be done with it

class SubUI_ConsumableInfo final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override;
	void OnCreate() override;

	void SetConsumable(Consumable *item);
	// The bar asks for this to find out whether the item on show is still in the bag.
	Consumable *refConsumable() const { return _refConsumable.get(); }

	// Has to be set before a button is pressed, as it is called without a check; the bar does so
	// in its OnStart.
	std::function<void()> _onAction; // after it was used, thrown away or changed

private:
	void ShowText(const Description &description);
	void OnClickUse();
	void OnClickRemove();
	void OnClickRetrieve();

	std::string _tkUse, _tkRemove, _tkRetrieve;
	engine::Child<engine::Label> _txtName{this, "Name"};
	engine::Child<TextRich> _txtDescription{this, "Text"}, _txtAdditionalDescription{this, "More"};
	engine::Child<engine::Object> _lineForAdditional{this, "Line"};
	engine::Child<SubUI_ButtonWithCondition> _btnUse{this, "Use"}, _btnRemove{this, "Remove"};
	Ref<Consumable> _refConsumable;
};
static const engine::ComponentType<SubUI_ConsumableInfo> infoType{"SubUI_ConsumableInfo"};

void SubUI_ConsumableInfo::Describe(engine::Fields &fields)
{
	fields("tkUse", _tkUse);
	fields("tkRemove", _tkRemove);
	fields("tkRetrieve", _tkRetrieve);
}

void SubUI_ConsumableInfo::OnCreate()
{
	// Using is the same action for every item, so it is set once. The other button gets its action
	// in SetConsumable, because it depends on the item.
	_btnUse->SetData([this] { OnClickUse(); }, _tkUse);
}

// The item must not be null, as it is read at once. The caller checks that before it comes here.
void SubUI_ConsumableInfo::SetConsumable(Consumable *item)
{
	_refConsumable = item;
	// The condition keeps its own reference to the item, so its answer concerns the item it was
	// made for. What it hands on is the text of the refusal.
	_btnUse->SetCondition(
	    new Data_Condition({[item = Ref<Consumable>(item)] { return std::string(item->UseRefusal()); }}));
	_txtName->SetText(item->ToString());
	_txtName->SetColor(RarityMethod::ToColor(item->rarity()));
	Description description = DescriptionOf(item->id());
	// A book that teaches a skill also tells what the skill does, on a new line below its own
	// text.
	if(const std::optional<SkillID> taught = SkillBook::Taught(item->id()))
		description.main += '\n' + DescriptionOf(*taught);
	ShowText(description);

	// One button serves two ends. An item that becomes mana gets a cyan button that takes it back
	// at once; for others it is white and throws them away after a question.
	const bool isRetrieved = item->BecomesMana();
	_btnRemove->ChangeEnableColor(isRetrieved ? engine::Color{0, 1, 1, 1} : white);
	if(isRetrieved)
		_btnRemove->SetData([this] { OnClickRetrieve(); }, _tkRetrieve);
	else
		_btnRemove->SetData([this] { OnClickRemove(); }, _tkRemove);
	// Hidden, not greyed out, when the item doesn't allow it at all. A use that is refused just
	// now is a matter for the condition above.
	_btnRemove->GetObject().SetActive(!item->Has(ConsumableProperty::Undiscardable));
	_btnUse->GetObject().SetActive(!item->Has(ConsumableProperty::Unusable));
}

// Without an additional text, the line and the second label go too, so that no gap is left for
// them.
void SubUI_ConsumableInfo::ShowText(const Description &description)
{
	_txtDescription->SetText(description.main);
	_txtAdditionalDescription->SetText(description.additional);
	_lineForAdditional->SetActive(!description.additional.empty());
	_txtAdditionalDescription->GetObject().SetActive(!description.additional.empty());
}

void SubUI_ConsumableInfo::OnClickUse()
{
	// The field may be given another item while this one is being used, so the call works on its
	// own copy of the reference.
	const Ref<Consumable> item = _refConsumable;
	item->ForceUse();
	_onAction();
}

// Only asks; the item goes when the question is answered with yes.
void SubUI_ConsumableInfo::OnClickRemove()
{
	// The answer may come late. The item is the one that was shown at the click, even if the panel
	// shows another by then, and the panel is told only if it still exists.
	const auto remove = [tell = IfAlive(this, [this] { _onAction(); }), item = _refConsumable] {
		item->ThrowAway();
		tell();
		UI::Call_UIEvent(UIEventID::Combat_RefreshSkillUI);
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("UI_NOTICE_REALLYREMOVECONSUMABLE", remove, nullptr, false).AsWarning());
}

// Does the same as a confirmed removal, but without the question.
void SubUI_ConsumableInfo::OnClickRetrieve()
{
	_refConsumable->ThrowAway();
	_onAction();
	UI::Call_UIEvent(UIEventID::Combat_RefreshSkillUI);
}

// --- an item that comes

class SubUI_ConsumableAppearVfx final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override { fields("imageConsumable", _imageConsumable); }

	// The target is a fixed point taken at the start, so the picture doesn't follow a slot that
	// moves later. After a delay of 1.5 seconds the move takes half a second.
	void Emit(ConsumableID id, engine::Vec2 target, std::function<void()> onArrive)
	{
		_imageConsumable->SetPicture(Global_ResourceLoader::LoadIcon(id));
		MoveTo(GetObject(), target, 0.5f)->After(1.5f)->With(engine::Ease::OutExpo)->Then([this, onArrive] {
			// The slot is filled before the picture goes. Destroying the object comes last because
			// this component goes with it.
			onArrive();
			GetObject().Destroy();
		});
	}

private:
	engine::Weak<engine::Image> _imageConsumable;
	SceneHold _hold; // until it has arrived
};
static const engine::ComponentType<SubUI_ConsumableAppearVfx> appearType{"SubUI_ConsumableAppearVfx"};

// --- the bar

class UI_Consumable final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;
	void OnStart() override;

	void Refresh();
	void AddNewConsumable_WithVfx(ConsumableID id, int index);
	void AddNewConsumable_WithScrollToManaVfx(ConsumableID id, int index);
	void CloseInfo();

private:
	void OnClickConsumable(int index);

	std::vector<engine::Weak<SubUI_Consumable>> _consumableUIs; // also those that can't be used now
	engine::Child<SubUI_ConsumableInfo> _consumableInfoUI{this, "Info"};
	engine::Child<engine::Button> _btnCancel{this, "Elsewhere"};
	engine::Prefab _prefabAppearVfx;
};
static const engine::ComponentType<UI_Consumable> screenType{"UI_Consumable"};

void UI_Consumable::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("consumableUIs", _consumableUIs);
	fields("prefabAppearVfx", _prefabAppearVfx);
}

void UI_Consumable::OnStart()
{
	UI_Base::OnStart();
	// The place of a slot in the list is also the index of its item in the bag, and each handler
	// keeps its own copy of it.
	for(int i = 0; i < static_cast<int>(_consumableUIs.size()); ++i)
		_consumableUIs[i]->_btnConsume->onClick.Add(this, [this, i] { OnClickConsumable(i); });
	_btnCancel->onClick.Add(this, &UI_Consumable::CloseInfo);
	_consumableInfoUI->_onAction = [this] { CloseInfo(); };
	// Closed before the first Refresh, which then finds no open panel to check.
	CloseInfo();
	Refresh();
}

// Brings the slots in line with the bag. With 3 items and 8 slots, the first three are filled and
// the other five hidden; items beyond the last slot aren't shown.
void UI_Consumable::Refresh()
{
	const std::vector<Consumable *> items = 소모품::consumableList();
	// The panel stays open as long as this very item is in the bag. Another of the same kind
	// doesn't count, since pointers are compared.
	if(_consumableInfoUI->IsActive() && !std::ranges::count(items, _consumableInfoUI->refConsumable()))
		CloseInfo(); // it is gone
	for(std::size_t i = 0; i < _consumableUIs.size(); ++i) {
		_consumableUIs[i]->GetObject().SetActive(i < items.size());
		if(i < items.size())
			_consumableUIs[i]->SetConsumable(items[i]);
	}
}

void UI_Consumable::OnClickConsumable(int index)
{
	// The bag is asked again at the click, so a slot that shows an old state opens nothing if its
	// item has gone.
	Consumable *item = 소모품::GetConsumable(index);
	if(!item)
		return;
	_btnCancel->GetObject().SetActive(true);
	_consumableInfoUI->GetObject().SetActive(true);
	_consumableInfoUI->SetConsumable(item);
	// Looking at an item ends the choice of a target that may have been going on.
	UI::Call_UIEvent(UIEventID::Combat_OnTargetSelectCanceled);
}

// The button behind the panel has to go along with it, or it would still catch clicks. Calling
// this with the panel closed does no harm.
void UI_Consumable::CloseInfo()
{
	_consumableInfoUI->GetObject().SetActive(false);
	_btnCancel->GetObject().SetActive(false);
}

// Lets the new item fly from the middle of the view to its slot. The bar is refreshed when it
// arrives, not before.
void UI_Consumable::AddNewConsumable_WithVfx(ConsumableID id, int index)
{
	engine::Object &effect = _prefabAppearVfx.Make(&GetObject());
	effect.SetPosition(MainCamera::CameraWorldPosition());
	// A negative index is taken as slot 0, so -1 flies to the first one. An index past the last
	// slot makes at() throw.
	effect.Get<SubUI_ConsumableAppearVfx>()->Emit(id, _consumableUIs.at(std::max(index, 0))->GetObject().Position(),
	                                              [this] { Refresh(); });
}

// Here the slot must exist, since the index isn't raised to 0: a negative one makes at() throw. No
// Refresh follows, as it would stop the fade.
void UI_Consumable::AddNewConsumable_WithScrollToManaVfx(ConsumableID id, int index)
{
	_consumableUIs.at(index)->SetManaPotionFromScroll_WithVfx(id);
}

// Joins the news about the bag to the bar. A plain change refreshes it at once, while the two with
// a show of their own pass on the item and its index.
class Interface_Consumable final : public Interface_Base<UI_Consumable> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		DoOn(UIEventID::Global_On소모품갱신, &UI_Consumable::Refresh);
		DoOn(UIEventID::Global_On소모품갱신_With등장연출, &UI_Consumable::AddNewConsumable_WithVfx);
		DoOn(UIEventID::Global_On소모품갱신_With스크롤회수연출, &UI_Consumable::AddNewConsumable_WithScrollToManaVfx);
		DoOn(UIEventID::Global_On소모품팝업강제종료, &UI_Consumable::CloseInfo);
		CloseOn(UIEventID::Tutorial_HideWorldUI);
		CloseOn(UIEventID::Share_HideConsumableUI);
	}
};
static const engine::ComponentType<Interface_Consumable> controllerType{"Interface_Consumable"};
