// What the first lesson lays over a scene: a bubble, a hand that points, and a sheet that lets only one thing be
// touched.
#include "core/ids/guide_hand_option.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/button.h"
#include "ui/framework/input_manager.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/lifted.h"
#include "ui/run/text_bubble.h"

#include <algorithm>

using engine::Child;
using engine::Object;
using engine::Vec2;
using UI = Global_UIEventSystem;
using Call = std::function<void()>;

namespace {

// Lays the lesson's overlay over the world and over combat, driven by events. The two interfaces
// at the end bind tutorial events to methods of their screens, and a shared base holds the bubble,
// the next button, the blocker and the hand. A text goes one of two ways: SayAndWait keeps the
// caller's callback until the next button is pressed, while Say hands it straight to the bubble.
// The world screen also remembers where its bubble belongs and applies that again every frame, and
// it can repeat lines in a routine until it is told to stop.
class Graphic_GuideHand final : public engine::Component {
public:
	void Show(Vec2 place, float degrees, GuideHandOption option)
	{
		GetObject().SetActive(true);
		GetObject().SetPosition(place);
		_hand->SetRotation(degrees);
		// The option is read as bits, so both extras can show together. Each call sets both, which
		// clears what an earlier call left on.
		_txtLongTouch->SetActive((static_cast<int>(option) & static_cast<int>(GuideHandOption::LongTouch)) != 0);
		_guideBoxForEffectIcon->SetActive(
		    (static_cast<int>(option) & static_cast<int>(GuideHandOption::UseGuideBoxForEffectIcon)) != 0);
	}

private:
	Child<Object> _hand{this, "Hand"}, _txtLongTouch{this, "Hold"}, _guideBoxForEffectIcon{this, "Frame"};
};
const engine::ComponentType<Graphic_GuideHand> handType{"Graphic_GuideHand"};

// The parts that both scenes have.
class TutorialScreen : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_btnNext->GetObject().SetActive(false);
		_hand->GetObject().SetActive(false);
		_blocker->SetActive(false);
	}
	void ShowGuideHand(Vec2 place, float degrees, GuideHandOption option) { _hand->Show(place, degrees, option); }
	void HideGuideHand() { _hand->GetObject().SetActive(false); }
	void Block() { _blocker->SetActive(true); }
	void Unblock() { _blocker->SetActive(false); }
	void HideBubble() { _textBubble->Hide(); }

protected:
	// The player goes on.
	void SayAndWait(const std::string &text, const Call &onEnd)
	{
		// Hidden until the text reports its end, so a press cannot run onEnd before that.
		_btnNext->GetObject().SetActive(false);
		_btnNext->onClick.Set([this, onEnd] {
			// Hidden before onEnd runs, because onEnd may start the next text and bring the button
			// back for it.
			_btnNext->GetObject().SetActive(false);
			if(onEnd)
				onEnd();
		});
		_textBubble->ShowText(text, [this] { _btnNext->GetObject().SetActive(true); });
	}
	void Say(const std::string &text, const Call &onEnd)
	{
		// A button left over from SayAndWait would still carry the callback of that earlier text.
		_btnNext->GetObject().SetActive(false);
		_textBubble->ShowText(text, onEnd);
	}

	Child<Graphic_EventTextBubble> _textBubble{this, "Bubble"};
	Child<engine::Button> _btnNext{this, "Next"};
	Child<Object> _blocker{this, "Blocker"};
	Child<Graphic_GuideHand> _hand{this, "Pointing"};
};

class UI_WorldTutorial final : public TutorialScreen {
public:
	void OnCreate() override
	{
		TutorialScreen::OnCreate();
		_btnSetting->onClick.Set([] { UI::Call_UIEvent(UIEventID::Share_OpenSettingUI); });
	}
	void OnDestroy() override
	{
		// What Focus lifted was handed in from outside, so it is put back before the screen itself
		// goes.
		_lifted.PutBack();
		TutorialScreen::OnDestroy();
	}
	void ShowWaiting(const std::string &text, Vec2 place, const Call &onEnd)
	{
		PlaceBubble(place);
		SayAndWait(text, onEnd);
	}
	void ShowAutomatic(const std::string &text, Vec2 place, const Call &onEnd)
	{
		PlaceBubble(place);
		Say(text, onEnd);
	}
	void ShowAgainAndAgain(const std::vector<std::string> &texts, Vec2 place, float interval)
	{
		_loop = StartRoutine(Repeat(texts, place, interval));
	}
	void StopRepeating() { engine::Routines::Stop(_loop); }
	void LateUpdate() override { PlaceBubble(_currentBubbleTargetPos); } // wherever the camera has gone
	// Lifts one object over the blocker and waits for a single press on the button, which need not
	// be the same object. Anything still lifted from an earlier call is put back first.
	void Focus(Object *focused, engine::Button *button, const Call &onEnd)
	{
		_lifted.PutBack();
		_lifted.Lift(*focused, *_blocker);
		// Added beside the button's own handlers, with this screen as the key for removal. The
		// button is held weakly because it may be gone by the time the handler runs.
		button->onClick.Add(this, [this, button = engine::Weak<engine::Button>(button), onEnd] {
			if(button)
				button->onClick.Remove(this);
			_lifted.PutBack();
			// Forgotten before onEnd, which may call Focus again and fill it anew.
			_lifted = {};
			if(onEnd)
				onEnd();
		});
	}

private:
	// Keeps the wanted place as given and limits only what is shown, each axis by itself: with a
	// limit of (800, 400), a place of (900, 300) is shown at (800, 300). LateUpdate can so work
	// from the unlimited place again.
	void PlaceBubble(Vec2 place)
	{
		_currentBubbleTargetPos = place;
		const Vec2 limit = _clampPos->Position();
		_textBubble->GetObject().SetPosition({std::min(place.x, limit.x), std::min(place.y, limit.y)});
	}
	// The texts are taken by value because the routine outlives the call that started it; a
	// reference could dangle after the first wait. The list must hold at least one text, as the
	// first round reads texts[0].
	engine::Routine Repeat(std::vector<std::string> texts, Vec2 place, float interval)
	{
		for(std::size_t i = 0;; i = (i + 1) % texts.size()) {
			// Each line gets a wait of its own, since the last one has already been fulfilled. The
			// interval counts from the end of a text, not from its beginning.
			const Ref<WaitForEvent> told = new WaitForEvent;
			ShowAutomatic(texts[i], place, told->Callback());
			co_await told;
			co_await engine::Seconds(interval);
		}
	}

	Child<Object> _clampPos{this, "Limit"};
	Child<engine::Button> _btnSetting{this, "Settings"};
	Vec2 _currentBubbleTargetPos;
	engine::RoutineHandle _loop;
	Lifted _lifted;
};
const engine::ComponentType<UI_WorldTutorial> worldType{"UI_WorldTutorial"};

class UI_CombatTutorial final : public TutorialScreen {
public:
	void Cube(const std::string &text, const Call &onEnd)
	{
		Place(*_cubePos);
		SayAndWait(text, onEnd);
	}
	void Quen(const std::string &text, const Call &onEnd)
	{
		Place(*_quenPos);
		SayAndWait(text, onEnd);
	}
	void QuenAutomatic(const std::string &text, const Call &onEnd)
	{
		Place(*_quenPos);
		Say(text, onEnd);
	}

private:
	// Set once for each text, unlike in the world screen, where LateUpdate sets the place again.
	void Place(const Object &place) { _textBubble->GetObject().SetPosition(place.Position()); }
	Child<Object> _cubePos{this, "CubePlace"}, _quenPos{this, "QuenPlace"};
};
const engine::ComponentType<UI_CombatTutorial> combatType{"UI_CombatTutorial"};

struct Interface_WorldTutorial final : Interface_Base<UI_WorldTutorial> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Tutorial_Open월드튜토리얼UI);
		OpenOn(UIEventID::Tutorial_ShowWorld말풍선_아무곳이나터치시진행, &UI_WorldTutorial::ShowWaiting);
		OpenOn(UIEventID::Tutorial_ShowWorld말풍선_자동진행, &UI_WorldTutorial::ShowAutomatic);
		OpenOn(UIEventID::Tutorial_ShowWorld말풍선_대사반복, &UI_WorldTutorial::ShowAgainAndAgain);
		DoOn(UIEventID::Tutorial_HideWorld말풍선, &UI_WorldTutorial::HideBubble);
		OpenOn(UIEventID::Tutorial_World입력차단, &UI_WorldTutorial::Block);
		OpenOn(UIEventID::Tutorial_World입력차단해제, &UI_WorldTutorial::Unblock);
		OpenOn(UIEventID::Tutorial_World버튼클릭강제하기, &UI_WorldTutorial::Focus);
		OpenOn(UIEventID::Tutorial_ShowGuideHand, &UI_WorldTutorial::ShowGuideHand);
		OpenOn(UIEventID::Tutorial_HideGuideHand, &UI_WorldTutorial::HideGuideHand);
	}
	// Has to run before the method bound to the event: after ShowAgainAndAgain it would stop the
	// loop that had just been started.
	void OnAfterOpenCalled() override { _refObject->StopRepeating(); } // the lesson has gone on
};
const engine::ComponentType<Interface_WorldTutorial> worldControllerType{"Interface_WorldTutorial"};

struct Interface_CombatTutorial final : Interface_Base<UI_CombatTutorial> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Tutorial_ShowCombatButtle_Cube, &UI_CombatTutorial::Cube);
		OpenOn(UIEventID::Tutorial_ShowCombatButtle_Quen아무곳이나터치시진행, &UI_CombatTutorial::Quen);
		OpenOn(UIEventID::Tutorial_ShowCombatButtle_Quen자동진행, &UI_CombatTutorial::QuenAutomatic);
		OpenOn(UIEventID::Tutorial_Combat입력차단, &UI_CombatTutorial::Block);
		OpenOn(UIEventID::Tutorial_Combat입력차단해제, &UI_CombatTutorial::Unblock);
		// Interface_WorldTutorial binds the same two events, so a change to what they carry has to
		// suit both screens.
		OpenOn(UIEventID::Tutorial_ShowGuideHand, &UI_CombatTutorial::ShowGuideHand);
		OpenOn(UIEventID::Tutorial_HideGuideHand, &UI_CombatTutorial::HideGuideHand);
		// Closes the whole screen, where the world's counterpart hides only the bubble.
		CloseOn(UIEventID::Tutorial_HideCombatBubble);
	}
};
const engine::ComponentType<Interface_CombatTutorial> combatControllerType{"Interface_CombatTutorial"};

}
