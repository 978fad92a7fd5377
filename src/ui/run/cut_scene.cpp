// The opening, a story told over pictures, and two memories: what was said then, and where.
#include "core/ids/cut_scene_type.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/fade.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/interface_base.h"
#include "ui/run/text_bubble.h"

#include <string_view>

using engine::ColorTo;
using engine::Routine;
using engine::Seconds;

namespace {

// Plays one of three scenes and then runs the callback it was given. LoadCutScene stops the
// routine that is running, stores the callback and starts either Intro, which is timed by the
// clock, or Remember, which waits for a tap after each spoken line. Both routines finish in End,
// as does Skip, and End empties the callback before calling it. An unknown type goes straight to
// End, so the caller is not left waiting.
constexpr engine::Color opaque{1, 1, 1, 1}, clear{1, 1, 1, 0};

// The length of speakers is also the number of lines told, 18 in the first memory and 23 in the
// second. A new text therefore needs a new letter, and a line put in before the night moves
// morning as well.
struct Memory {
	const char *lines;
	std::string_view speakers; // of each line: whoever is on the right, on the left, or on the left and startled
	const char *place;
	std::size_t morning; // the line before which a night passes
};
constexpr Memory memories[] = {{"CUTSCENE_0_", "RRLRLLLRRRLRLRLSLS", "Memory/Inn", 14},
                               {"CUTSCENE_1_", "RRLRLLLRRRLLRLRRLLRLLRR", "Memory/Road", 99}};

class UI_CutScene final : public UI_Base {
public:
	void OnCreate() override;
	void LoadCutScene(CutSceneType type, std::function<void()> onEndCutScene);

private:
	void Skip();
	void End();
	void ShowPicture(int progress);
	Routine Intro();
	Routine Remember(Memory memory);

	engine::Child<engine::Object> _intro{this, "Intro"}, _dialogSpace{this, "Memory"};
	engine::Child<engine::Image> _before{this, "Intro/Pictures/Before"}, _picture{this, "Intro/Pictures/Picture"};
	engine::Child<engine::Label> _txtNarration_Mid{this, "Intro/Middle"}, _txtNarration_Low{this, "Intro/Low"};
	engine::Child<Graphic_EventTextBubble> _textBubble_Left{this, "Memory/Words/Left"},
	    _textBubble_Right{this, "Memory/Words/Right"};
	engine::Child<engine::ColorBox> _curtain{this, "Curtain"};
	engine::Child<engine::Button> _btnNext{this, "Next"}, _btnSkip{this, "Skip"};
	engine::RoutineHandle _routine;
	std::function<void()> _onEndCutScene;
};
const engine::ComponentType<UI_CutScene> screenType{"UI_CutScene"};

void UI_CutScene::OnCreate()
{
	UI_Base::OnCreate();
	_btnNext->GetObject().SetActive(false);
	_btnSkip->onClick.Set([this] { Skip(); });
	_btnSkip->GetObject().SetActive(false);
	_textBubble_Right->SetDirection(TextBubbleDirection::FromRightToLeft);
}

void UI_CutScene::LoadCutScene(CutSceneType type, std::function<void()> onEndCutScene)
{
	engine::Routines::Stop(_routine);
	_onEndCutScene = std::move(onEndCutScene);
	// The comparison serves as the index: false picks memories[0] for 회상0, true picks memories[1]
	// for 회상1.
	if(type == CutSceneType::인트로)
		_routine = StartRoutine(Intro());
	else if(type == CutSceneType::회상0 || type == CutSceneType::회상1)
		_routine = StartRoutine(Remember(memories[type == CutSceneType::회상1]));
	else
		End();
}

void UI_CutScene::End()
{
	if(const auto onEnd = std::exchange(_onEndCutScene, nullptr)) // which may begin the next one
		onEnd();
}

// --- the opening

void UI_CutScene::Skip()
{
	// Without this the routine would go on changing pictures and call End a second time, perhaps
	// for a scene begun by the callback.
	engine::Routines::Stop(_routine);
	_btnSkip->GetObject().SetActive(false);
	_intro->SetActive(false);
	Sound_Title::Instance->StopIntro();
	End();
}

// It comes up over the one before, and comes slowly closer.
void UI_CutScene::ShowPicture(int progress)
{
	engine::Object &place = _picture->GetObject();
	_before->SetPicture("Intro/" + std::to_string(progress ? progress - 1 : 5));
	// The old picture keeps the size it had reached while the new one covers it. This has to be
	// read before the scale goes back to 1 below, or the old picture would jump.
	_before->GetObject().SetScale(place.Scale());
	_picture->SetPicture("Intro/" + std::to_string(progress));
	_picture->SetColor(clear);
	ColorTo(*_picture, opaque, 1);
	engine::Tweens::Stop(place);
	place.SetScale(1);
	// Pictures 1 to 4 stay for 11 of these 12 seconds, so they are still growing, at about 1.055,
	// when the next one comes.
	engine::ScaleTo(place, 1.06f, 12)->With(engine::Ease::Linear);
}

static void Narrate(engine::Label &label, int line)
{
	label.SetText(KeyExtension::GetText("INTRONARRATION_" + std::to_string(line)));
	ColorTo(label, label.GetColor().WithAlpha(1), 0.5f);
}

static void FadeOut(engine::Label &label, float seconds) { ColorTo(label, label.GetColor().WithAlpha(0), seconds); }

Routine UI_CutScene::Intro()
{
	_btnSkip->GetObject().SetActive(true);
	_dialogSpace->SetActive(false);
	_intro->SetActive(true);
	for(engine::Label *label : {_txtNarration_Mid.Get(), _txtNarration_Low.Get()})
		label->SetColor(label->GetColor().WithAlpha(0));
	ShowPicture(0);
	Narrate(*_txtNarration_Mid, 0);
	co_await Seconds(4);
	FadeOut(*_txtNarration_Mid, 0.3f);
	for(int picture = 1; picture <= 4; ++picture) { // each has two lines
		ShowPicture(picture);
		co_await Seconds(1);
		Narrate(*_txtNarration_Low, picture * 2 - 1);
		co_await Seconds(5);
		Narrate(*_txtNarration_Low, picture * 2);
		co_await Seconds(5);
	}
	FadeOut(*_txtNarration_Low, 0.3f);
	ShowPicture(5);
	Narrate(*_txtNarration_Mid, 9);
	co_await Seconds(2.5f);
	FadeOut(*_txtNarration_Mid, 0.5f);
	co_await Seconds(4);
	_btnSkip->GetObject().SetActive(false);
	End();
}

// --- memories

Routine UI_CutScene::Remember(Memory memory)
{
	engine::Object &place = *GetObject().Find(memory.place);
	_dialogSpace->SetActive(true);
	_intro->SetActive(false);
	place.SetActive(true);
	_curtain->SetAlpha(1);
	ColorTo(*_curtain, _curtain->GetColor().WithAlpha(0), 0.8f);
	co_await Seconds(0.6f);
	for(std::size_t line = 0; line < memory.speakers.size(); ++line) {
		if(line == memory.morning) {
			_textBubble_Right->Hide();
			// The curtain closes in 0.8 seconds and the wait is 1.4, so Sister disappears while it
			// is fully dark.
			ColorTo(*_curtain, _curtain->GetColor().WithAlpha(1), 0.8f);
			co_await Seconds(1.4f);
			place.Find("Sister")->SetActive(false);
			ColorTo(*_curtain, _curtain->GetColor().WithAlpha(0), 0.8f);
			co_await Seconds(0.6f);
		}
		const char speaker = memory.speakers[line];
		Graphic_EventTextBubble &bubble = speaker == 'R' ? *_textBubble_Right : *_textBubble_Left;
		(speaker == 'R' ? _textBubble_Left : _textBubble_Right)->Hide();
		// Fresh events for each line, so a tap on an earlier line can't count for this one. The
		// next button appears only after told has fired.
		const Ref<WaitForEvent> told = new WaitForEvent, touched = new WaitForEvent;
		bubble.ShowText(memory.lines + std::to_string(line), told->Callback());
		if(speaker == 'S')
			bubble.Shake(0.5f);
		co_await told;
		_btnNext->GetObject().SetActive(true);
		_btnNext->onClick.Set(touched->Callback());
		co_await touched;
		_btnNext->GetObject().SetActive(false);
	}
	// This compares pointers, not text. It works because memory is a copy of the table entry and
	// carries the same pointer.
	if(memory.lines == memories[1].lines) {
		co_await Seconds(2);
		SoundPlayer::Instance->DisposeBGM();
		co_await Seconds(2);
	}
	End();
}

const engine::ComponentType<
    PlainInterface<UI_CutScene, UIEventID::Share_Open컷씬, UIEventID::Share_Close컷씬, &UI_CutScene::LoadCutScene>>
    controllerType{"Interface_CutScene"};

}
