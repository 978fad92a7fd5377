// Either the player taps anywhere, or everything but one button is dark until that is pressed. A hint counts as shown
// once the player has followed it.
#include "ui/lobby/guide.h"

#include "account/achievements.h"
#include "account/inventory.h"
#include "core/ids/currency_type.h"
#include "core/ids/lobby_guide_type.h"
#include "core/local_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/lifted.h"

using UI = Global_UIEventSystem;
using Marks = Global_LocalSaveLoadHelper::LobbyGuideChecker;

// Weak handles, so a button that goes away with its page reads as null here instead of dangling.
// There is one slot for each LobbyTutorialObjectID, so a further id needs a larger array.
static engine::Weak<engine::Button> tutorialObjects[2];

void Global_LobbyGuideChecker::RegisterTutorialObject(LobbyTutorialObjectID id, engine::Button *button)
{
	tutorialObjects[static_cast<int>(id)] = button;
}

engine::Button *Global_LobbyGuideChecker::GetTutorialObject(LobbyTutorialObjectID id)
{
	return tutorialObjects[static_cast<int>(id)].Get();
}

// Shows one hint at most. The start hint goes before the others, which also wait until the
// Recorder has counted something.
void Global_LobbyGuideChecker::Check_On로비씬진입()
{
	using enum LobbyGuideType;
	using namespace Global_UserData;
	if(Marks::NeedToShowGuide(캠페인시작)) {
		UI::Call_UIEvent(UIEventID::Tutorial_Lobby_툴팁로드, 캠페인시작);
		return UI::Call_UIEvent(UIEventID::Tutorial_Lobby_아무곳이나터치, [] { Marks::SetAsShowed(캠페인시작); });
	}
	if(Global_LocalSaveLoadHelper::Recorder::count() <= 0)
		return;
	// The text goes in first, then the dark plane comes on; both events open the same screen. The
	// hint is captured by value because the press comes long after this function has returned.
	const auto pointAt = [](LobbyGuideType hint, LobbyTutorialObjectID id) {
		engine::Button *button = GetTutorialObject(id);
		// Without a visible button the dark plane would leave the player nothing to press. The
		// hint stays unmarked, so a later call tries again.
		if(!button || !button->GetObject().IsActive())
			return; // on another day
		UI::Call_UIEvent(UIEventID::Tutorial_Lobby_툴팁로드, hint);
		UI::Call_UIEvent(UIEventID::Tutorial_Lobby_대상버튼클릭강제, &button->GetObject(), button,
		                 [hint] { Marks::SetAsShowed(hint); });
	};
	if(Marks::NeedToShowGuide(깬업적이있음) && 업적::canGetReward())
		pointAt(깬업적이있음, LobbyTutorialObjectID::업적버튼);
	else if(Marks::NeedToShowGuide(유산탭소개) && 인벤토리::재화::CanSpend(CurrencyType::AncientCoin, 100, false))
		pointAt(유산탭소개, LobbyTutorialObjectID::유산탭버튼);
}

namespace {

class UI_LobbyGuide final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		// Both start hidden; whichever way of guiding is asked for switches its own one on.
		_btnNext->GetObject().SetActive(false);
		_focusPlane->SetActive(false);
	}
	void OnDestroy() override
	{
		_lifted.PutBack(); // however it ends
		UI_Base::OnDestroy();
	}
	void ShowGuideToolTip(LobbyGuideType type)
	{
		_txtTips->SetText(KeyExtension::GetText(TextKey(type)));
		// New text changes the size of the tip, so it is arranged again.
		engine::Layout::Arrange(*_toolTip);
	}
	void GuideSetAs_AnyTouch(const std::function<void()> &onEnd)
	{
		_btnNext->GetObject().SetActive(true);
		_btnNext->onClick.Set([this, onEnd] { End(onEnd); });
	}
	void GuideSetAs_FocusButton(engine::Object *focused, engine::Button *button, const std::function<void()> &onEnd)
	{
		_focusPlane->SetActive(true);
		_lifted.Lift(*focused, *_focusPlane);
		// Beside what stands at the edge, else above or below it.
		const engine::Vec2 at = focused->Position();
		// A button at x = -7 gets its tip 4.4 to the right; one at (0, 2) gets it 1.4 below, one
		// at (0, -3) 1.6 above.
		_toolTip->SetPosition(at + (at.x < -6 ? engine::Vec2{4.4f, 0} : engine::Vec2{0, at.y > 0 ? -1.4f : 1.6f}));
		// Added under this screen's key instead of Set, so that the button keeps its own handler
		// and the press still does what it normally does.
		button->onClick.Add(this, [this, button = engine::Weak<engine::Button>(button), onEnd] {
			if(button)
				button->onClick.Remove(this);
			_lifted.PutBack();
			// Emptied, so that the PutBack in OnDestroy finds nothing left to move.
			_lifted = {};
			End(onEnd);
		});
	}

private:
	// The order must follow the values of LobbyGuideType, which index this array directly; with
	// five keys, 4 is the highest value allowed.
	static const char *TextKey(LobbyGuideType type)
	{
		static constexpr const char *keys[] = {"LOBBYGUIDE_START", "LOBBYGUIDE_ACHIEVE", "LOBBYGUIDE_LEGACY",
		                                       "LOBBYGUIDE_GACHA", "LOBBYGUIDE_START_A_C"};
		return keys[static_cast<int>(type)];
	}
	void End(const std::function<void()> &onEnd)
	{
		// Marking the hint as shown hangs on onEnd, which only the player's press reaches. A
		// screen closed in another way leaves the hint due.
		OnClickClose();
		if(onEnd)
			onEnd();
	}

	engine::Child<engine::Object> _focusPlane{this, "Dark"}, _toolTip{this, "Tip"};
	engine::Child<engine::Label> _txtTips{this, "Tip/Text"};
	engine::Child<engine::Button> _btnNext{this, "Anywhere"};
	Lifted _lifted;
};
const engine::ComponentType<UI_LobbyGuide> screenType{"UI_LobbyGuide"};

struct Interface_LobbyGuide final : Interface_Base<UI_LobbyGuide> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Tutorial_Lobby_툴팁로드, &UI_LobbyGuide::ShowGuideToolTip);
		OpenOn(UIEventID::Tutorial_Lobby_아무곳이나터치, &UI_LobbyGuide::GuideSetAs_AnyTouch);
		OpenOn(UIEventID::Tutorial_Lobby_대상버튼클릭강제, &UI_LobbyGuide::GuideSetAs_FocusButton);
	}
};
const engine::ComponentType<Interface_LobbyGuide> controllerType{"Interface_LobbyGuide"};

}
