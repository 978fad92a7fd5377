// At the camp, before anybody sleeps: something from the bag goes on the fire, or everybody goes hungry.
#include "campaign/consumables.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "items/consumable.h"
#include "run/rest.h"
#include "story/dialogue_loader.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/item_card.h"

using namespace Global_CampaignData;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

// Lets the player choose one food from the bag or go without. Init stores the callback and builds
// the cards through Refresh식재료, which also runs whenever the bag changes. Confirming or starving
// first calls StopChoosing, which sets _isDecided and so blocks further choices and rebuilding.
// Then ThenEnd has the party speak, and the end of that talk runs the meal's effect if there is
// one, the callback, and the event that closes the screen, in this order.
class UI_Feast final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabFood", _prefabFood);
	}
	void Init(const std::function<void()> &onEndFeast);
	void Refresh식재료();

private:
	void ShowFood();
	void ShowText(const std::string &text); // about the chosen food
	void OnClick_EachFood(ItemCard &card, Consumable *food);
	void OnClick_Confirm();
	void OnClick_Starve();
	void StopChoosing();
	void ThenEnd(const Global_DialogueLoader::Lines &lines, std::function<void()> before);

	engine::Prefab _prefabFood;
	engine::Child<engine::Object> _foodLayout{this, "Food"}, _about{this, "About"};
	engine::Child<engine::Label> _txtNoFood{this, "NoFood"};
	engine::Child<TextRich> _txtDescription{this, "FoodText"};
	engine::Child<SubUI_ButtonWithCondition> _btnFeast{this, "Feast"};
	engine::Child<engine::Button> _btnCancel{this, "Starve"};
	std::vector<engine::Weak<ItemCard>> _foodCards;
	Ref<Consumable> _currentSelected;
	std::function<void()> _onEndFeast;
	bool _isDecided = false;
};
const engine::ComponentType<UI_Feast> screenType{"UI_Feast"};

void UI_Feast::Init(const std::function<void()> &onEndFeast)
{
	_onEndFeast = onEndFeast;
	// Has to come before the refresh below, which returns at once when a decision has been made.
	_isDecided = false;
	_btnFeast->SetData([this] { OnClick_Confirm(); });
	_btnFeast->SetCondition(
	    new Data_Condition({[this] { return std::string(_currentSelected ? "" : "UI_FOODCHOICE_TARGET"); }}));
	_btnCancel->onClick.Set(this, &UI_Feast::OnClick_Starve);
	Refresh식재료();
}

void UI_Feast::Refresh식재료()
{
	if(_isDecided)
		return; // the food on the fire is out of the bag by now
	for(const auto &card : _foodCards)
		card->GetObject().Destroy();
	_foodCards.clear();
	// The cards are built anew, and the chosen food may have left the bag, so the choice is
	// dropped too. The button is recoloured last, when its condition already sees that nothing is
	// chosen.
	_currentSelected = nullptr;
	ShowText("");
	ShowFood();
	_btnFeast->RefreshColor();
}

void UI_Feast::ShowFood()
{
	const std::vector<Consumable *> foods = 소모품::식재료List();
	_txtNoFood->SetText(foods.empty() ? GetText("NOTICE_NOTENOUGH_FOOD") : "");
	for(Consumable *each : foods) {
		ItemCard &card = *_prefabFood.Make(_foodLayout).Get<ItemCard>();
		card.Show(each->id());
		// The handler holds a reference of its own to the food, since the list of plain pointers
		// ends with this method.
		card.GetObject().Get<engine::Button>()->onClick.Add(
		    [this, &card, food = Ref<Consumable>(each)] { OnClick_EachFood(card, food.get()); });
		_foodCards.emplace_back(&card);
	}
}

void UI_Feast::ShowText(const std::string &text)
{
	_txtDescription->SetText(text);
	_txtDescription->GetObject().SetActive(!text.empty());
}

void UI_Feast::OnClick_EachFood(ItemCard &chosen, Consumable *food)
{
	// Compares the cards themselves, not what is on them, so a second card with the same food
	// would not light up as well.
	for(const auto &card : _foodCards)
		card->SetChosen(card.Get() == &chosen);
	_currentSelected = food;
	ShowText(chosen.Description());
	_btnFeast->RefreshColor();
}

void UI_Feast::StopChoosing()
{
	_isDecided = true;
	for(const auto &card : _foodCards)
		card->GetObject().Get<engine::Button>()->SetInteractable(false);
	for(engine::Object *done : {_about.Get(), &_btnFeast->GetObject(), &_btnCancel->GetObject()})
		done->SetActive(false);
}

// What the party says about it comes first. Whatever fails, the camp goes on.
void UI_Feast::ThenEnd(const Global_DialogueLoader::Lines &lines, std::function<void()> before)
{
	// Captures no part of the screen, and takes the callback out of its field so it can't be used
	// twice. The dialogue calls this at the end of the talk, at once if there are no lines, or
	// when another chain takes over.
	const std::function<void()> end = [before, onEnd = std::exchange(_onEndFeast, nullptr)] {
		if(before)
			engine::Guarded(before);
		if(onEnd)
			onEnd();
		UI::Call_UIEvent(UIEventID::Share_CloseFeastUI);
	};
	UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, end);
}

void UI_Feast::OnClick_Confirm()
{
	if(!_currentSelected || _isDecided)
		return;
	UI::Call_UIEvent(UIEventID::Global_On소모품팝업강제종료);
	UI::Call_UIEvent(UIEventID::Combat_OnTargetSelectCanceled);
	// Must precede PutOnFire: taking the food out of the bag can trigger a refresh, and _isDecided
	// keeps that from rebuilding the cards.
	StopChoosing();
	const Ref<Consumable> food = Resting::PutOnFire(*_currentSelected);
	// The lambda keeps the food alive until the talk is over, when the meal takes effect.
	// Starving, by contrast, takes effect before the talk.
	ThenEnd(Global_DialogueLoader::LoadDialog_휴식_만찬(food->id()), [food] { Resting::Feast(*food); });
}

void UI_Feast::OnClick_Starve()
{
	if(_isDecided)
		return;
	StopChoosing();
	Resting::Starve();
	ThenEnd(Global_DialogueLoader::LoadDialog_휴식_만찬굶음(), nullptr);
}

class Interface_Feast final : public Interface_Base<UI_Feast> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenFeastUI, &UI_Feast::Init);
		CloseOn(UIEventID::Share_CloseFeastUI);
		// Ignores whatever the event brings along, so one handler fits both events.
		const auto refresh = [](UI_Feast &screen, const auto &...) { screen.Refresh식재료(); };
		DoOn(UIEventID::Global_On소모품갱신, refresh);
		DoOn(UIEventID::Global_On소모품갱신_With등장연출, refresh);
	}
};
const engine::ComponentType<Interface_Feast> controllerType{"Interface_Feast"};

}
