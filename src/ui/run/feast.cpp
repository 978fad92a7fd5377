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
#include "ui/hud/consumable_images.h"
#include "ui/hud/descriptions.h"

using namespace Global_CampaignData;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

namespace {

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
	void OnClick_EachFood(SubUI_SelectableConsumable &food);
	void OnClick_Confirm();
	void OnClick_Starve();
	void StopChoosing();
	void ThenEnd(const Global_DialogueLoader::Lines &lines, std::function<void()> before);

	engine::Prefab _prefabFood;
	engine::Child<engine::Object> _foodLayout{this, "Food"}, _selectEffect{this, "Chosen"};
	engine::Child<engine::Label> _txtNoFood{this, "NoFood"}, _txtName{this, "FoodName"};
	engine::Child<TextRich> _txtDescription{this, "FoodText"};
	engine::Child<SubUI_ButtonWithCondition> _btnFeast{this, "Feast"};
	engine::Child<engine::Button> _btnCancel{this, "Starve"};
	std::vector<engine::Weak<SubUI_SelectableConsumable>> _foodBtnList;
	Ref<Consumable> _currentSelected;
	std::function<void()> _onEndFeast;
	bool _isDecided = false;
};
const engine::ComponentType<UI_Feast> screenType{"UI_Feast"};

void UI_Feast::Init(const std::function<void()> &onEndFeast)
{
	_onEndFeast = onEndFeast;
	_isDecided = false;
	_btnFeast->SetData([this] { OnClick_Confirm(); });
	_btnFeast->SetCondition(
	    new Data_Condition({[this] { return std::string(_currentSelected ? "" : "UI_FOODCHOICE_TARGET"); }}));
	_btnCancel->onClick.Set(this, &UI_Feast::OnClick_Starve);
	_btnFeast->GetObject().SetActive(true);
	_btnCancel->GetObject().SetActive(true);
	Refresh식재료();
}

void UI_Feast::Refresh식재료()
{
	if(_isDecided)
		return; // the food on the fire is out of the bag by now
	for(const auto &food : _foodBtnList)
		food->GetObject().Destroy();
	_foodBtnList.clear();
	_selectEffect->SetActive(false);
	_currentSelected = nullptr;
	_txtName->SetText("");
	_txtDescription->SetText("");
	ShowFood();
	_btnFeast->RefreshColor();
}

void UI_Feast::ShowFood()
{
	const std::vector<Consumable *> foods = 소모품::식재료List();
	_txtNoFood->SetText(foods.empty() ? GetText("NOTICE_NOTENOUGH_FOOD") : "");
	for(Consumable *each : foods) {
		auto &food = *_prefabFood.Make(_foodLayout).Get<SubUI_SelectableConsumable>();
		food.SetConsumable(each);
		food.AddListener([this, &food] { OnClick_EachFood(food); });
		_foodBtnList.emplace_back(&food);
	}
}

void UI_Feast::OnClick_EachFood(SubUI_SelectableConsumable &food)
{
	_selectEffect->SetActive(true);
	_selectEffect->SetPosition(food.GetObject().Position());
	_currentSelected = food.refConsumable();
	_txtName->SetText(EnumExtension::DataSheetName(_currentSelected->id()));
	const Description description = DescriptionOf(_currentSelected->id());
	_txtDescription->SetText(description.additional.empty() ? description.main : description.additional);
	_btnFeast->RefreshColor();
}

void UI_Feast::StopChoosing()
{
	_isDecided = true;
	for(const auto &food : _foodBtnList)
		food->DisableButton();
	_btnFeast->GetObject().SetActive(false);
	_btnCancel->GetObject().SetActive(false);
}

// What the party says about it comes first. Whatever fails, the camp goes on.
void UI_Feast::ThenEnd(const Global_DialogueLoader::Lines &lines, std::function<void()> before)
{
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
	StopChoosing();
	const Ref<Consumable> food = Resting::PutOnFire(*_currentSelected);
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
		const auto refresh = [](UI_Feast &screen, const auto &...) { screen.Refresh식재료(); };
		DoOn(UIEventID::Global_On소모품갱신, refresh);
		DoOn(UIEventID::Global_On소모품갱신_With등장연출, refresh);
	}
};
const engine::ComponentType<Interface_Feast> controllerType{"Interface_Feast"};

}
