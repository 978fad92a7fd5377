// The tower's last questions: after some endings a voice asks how it was. There is one answer, and the first time a
// keepsake.
#include "account/settings.h"
#include "core/ids/artifact_id.h"
#include "core/ids/ending_type.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "story/endings.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/typing_text.h"
#include "ui/hud/tooltip_source.h"

using engine::Routine;
using engine::Seconds;
using UI = Global_UIEventSystem;

namespace {

// Plays a scripted conversation as one coroutine: a text types itself out, a button waits to be
// pressed, the next text follows. The interface below opens the screen on an event and hands its
// arguments to Narrate, which stores them and starts Talk. Talk awaits Stream for the lines and
// Press for the buttons, so the order of its co_awaits is the order of the scene. The stored
// parameter picks the texts and decides about the keepsake; the stored callback is called at the
// very end.
class UI_LastryDialog final : public UI_Base {
public:
	void OnCreate() override;
	void Narrate(const Data_EndingParameter &data, std::function<void()> onEnd);

private:
	std::string TextOf(const char *kind, const std::string &end) const;
	Routine Stream(TypingText &label, int line);
	Routine Press(engine::Button &button); // shows it until it was pressed
	Routine Talk();
	Routine GiveKeepsake();

	engine::Child<TypingText> _txtMiddle{this, "Middle"}, _txtUpper{this, "Upper"}, _txtLower{this, "Lower"};
	engine::Child<engine::Button> _btnSkip{this, "Hurry"}, _btnNext{this, "Next"}, _btnChoice{this, "Answer"};
	engine::Child<engine::Label> _txtChoice{this, "Answer/Label"};
	engine::Child<ThingTooltip> _keepsake{this, "Keepsake"};
	engine::Child<engine::Image> _imgKeepsake{this, "Keepsake/Picture"};
	Data_EndingParameter _endingParameter{};
	std::function<void()> _onEnd;
};
const engine::ComponentType<UI_LastryDialog> screenType{"UI_LastryDialog"};

void UI_LastryDialog::OnCreate()
{
	UI_Base::OnCreate();
	// Which label is typing is not tracked, so all three are told to skip.
	_btnSkip->onClick.Set([this] {
		for(TypingText *label : {_txtMiddle.Get(), _txtUpper.Get(), _txtLower.Get()})
			label->Skip();
	});
	for(TypingText *label : {_txtMiddle.Get(), _txtUpper.Get(), _txtLower.Get()}) {
		label->SetLineStreamSpeed(0.5f); // somebody who has time
		label->Clear();
	}
	for(engine::Object *hidden : {&_btnNext->GetObject(), &_btnChoice->GetObject(), &_keepsake->GetObject()})
		hidden->SetActive(false);
}

void UI_LastryDialog::Narrate(const Data_EndingParameter &data, std::function<void()> onEnd)
{
	_endingParameter = data;
	_onEnd = std::move(onEnd);
	UI::Call_UIEvent(UIEventID::Global_암전해제);
	Sound_Combat::Instance->PlayBGM(Sound_Combat::라스트리와의대화, true);
	StartRoutine(Talk());
}

std::string UI_LastryDialog::TextOf(const char *kind, const std::string &end) const
{
	return KeyExtension::GetText(kind + Global_EndingConditionChecker::Code(_endingParameter.endingType) + end);
}

Routine UI_LastryDialog::Stream(TypingText &label, int line)
{
	const Ref<WaitForEvent> told = new WaitForEvent;
	label.Stream(TextOf("LASTRY_", "_" + std::to_string(line)), told->Callback());
	co_await told;
}

// Each call waits on an event of its own, so Next can serve several pauses and needs a new press
// each time.
Routine UI_LastryDialog::Press(engine::Button &button)
{
	const Ref<WaitForEvent> pressed = new WaitForEvent;
	button.GetObject().SetActive(true);
	button.onClick.Set(pressed->Callback());
	co_await pressed;
	button.GetObject().SetActive(false);
}

Routine UI_LastryDialog::GiveKeepsake()
{
	co_await Stream(*_txtUpper, 3);
	engine::Object &keepsake = _keepsake->GetObject();
	keepsake.SetActive(true);
	_keepsake->SetThing(Key::GetKey(ArtifactID::라스트리목걸이_스칼렛));
	_imgKeepsake->SetPicture(Global_ResourceLoader::LoadIcon(ArtifactID::라스트리목걸이_스칼렛));
	// No co_await lies between showing it and shrinking it, so it does not appear at full size
	// first.
	keepsake.SetScale(0);
	ScaleTo(keepsake, 1, 0.8f)->With(engine::Ease::OutBack);
	co_await Seconds(1.5f);
	co_await Stream(*_txtLower, 4);
	co_await Press(*_btnNext);
	keepsake.SetActive(false);
	_txtUpper->Clear();
	_txtLower->Clear();
}

Routine UI_LastryDialog::Talk()
{
	co_await Seconds(2.5f);
	co_await Stream(*_txtMiddle, 0);
	co_await Seconds(0.5f);
	_txtChoice->SetText(TextOf("LASTRY_CHOICE_", ""));
	co_await Press(*_btnChoice);
	co_await Stream(*_txtMiddle, 1);
	co_await Press(*_btnNext);
	_txtMiddle->Clear();
	// With the keepsake the lines run 0, 1, 3, 4, 5; without it 0, 1, 2. MeetJade takes the short
	// way even as a first ending.
	const bool isGiven = _endingParameter.isFirstEnding && _endingParameter.endingType != EndingType::MeetJade;
	if(isGiven)
		co_await GiveKeepsake();
	co_await Stream(*_txtMiddle, isGiven ? 5 : 2);
	Sound_Combat::Instance->StopBGM();
	co_await Seconds(2.5f); // a question to take along
	Global_UserData::설정::EnableQuickBattle_ForCutscene();
	// Taken out of the member before the call, so it can't run twice, and nothing of the screen is
	// touched after it.
	if(const auto onEnd = std::exchange(_onEnd, nullptr))
		onEnd();
}

struct Interface_LastryDialog final : Interface_Base<UI_LastryDialog> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Combat_OpenLastryDialog, &UI_LastryDialog::Narrate);
	}
};
const engine::ComponentType<Interface_LastryDialog> controllerType{"Interface_LastryDialog"};

}
