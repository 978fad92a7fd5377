// The opening, a story told over pictures, and two memories: what was said then, in two bubbles and nothing else.
#include "core/ids/cut_scene_type.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/ui/button.h"
#include "engine/ui/color_tween.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/interface_base.h"
#include "ui/run/text_bubble.h"

#include <string_view>

using engine::ColorTo;
using engine::Routine;
using engine::Seconds;

namespace {

constexpr engine::Color opaque{1, 1, 1, 1}, clear{0, 0, 0, 0};

struct Memory {
	const char *lines;
	std::string_view speakers; // of each line: whoever is on the right, on the left, or on the left and startled
};
constexpr Memory memories[] = {{"CUTSCENE_0_", "RRLRLLLRRRLRLRLSLS"}, {"CUTSCENE_1_", "RRLRLLLRRRLLRLRRLLRLLRR"}};

class UI_CutScene final : public UI_Base {
public:
	void OnCreate() override;
	void LoadCutScene(CutSceneType type, std::function<void()> onEndCutScene);

private:
	void Skip();
	void End();
	void ShowPicture(int progress);
	void ShowNarration(bool isShown);
	void Narrate(engine::Label &label, int line);
	Routine Intro();
	Routine Remember(Memory memory);

	engine::Child<engine::Object> _intro{this, "Intro"}, _dialogSpace{this, "Memory"};
	engine::Child<engine::Image> _picture{this, "Intro/Picture"};
	engine::Child<engine::Label> _txtNarration_Mid{this, "Intro/Middle"}, _txtNarration_Low{this, "Intro/Low"};
	engine::Child<Graphic_EventTextBubble> _textBubble_Left{this, "Memory/Left"},
	    _textBubble_Right{this, "Memory/Right"};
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
	engine::Routines::Stop(_routine);
	_btnSkip->GetObject().SetActive(false);
	_intro->SetActive(false);
	Sound_Title::Instance->StopIntro();
	End();
}

void UI_CutScene::ShowPicture(int progress)
{
	_picture->SetPicture("Intro/" + std::to_string(progress));
	_picture->SetColor({1, 1, 1, 0});
	ColorTo(*_picture, opaque, 1);
}

void UI_CutScene::Narrate(engine::Label &label, int line)
{
	label.SetText(KeyExtension::GetText("INTRONARRATION_" + std::to_string(line)));
}

Routine UI_CutScene::Intro()
{
	engine::Label &middle = *_txtNarration_Mid, &low = *_txtNarration_Low;
	_btnSkip->GetObject().SetActive(true);
	_dialogSpace->SetActive(false);
	_intro->SetActive(true);
	ShowPicture(0);
	middle.SetColor(clear);
	low.SetColor(clear);
	Narrate(middle, 0);
	ColorTo(middle, opaque, 0.5f);
	co_await Seconds(4);
	ColorTo(middle, clear, 0.3f);
	for(int picture = 1; picture <= 4; ++picture) { // each has two lines
		ShowPicture(picture);
		co_await Seconds(1);
		for(const int line : {picture * 2 - 1, picture * 2}) {
			Narrate(low, line);
			if(line == 1)
				ColorTo(low, opaque, 0.5f);
			co_await Seconds(5);
		}
	}
	ColorTo(low, clear, 0.3f);
	ShowPicture(5);
	Narrate(middle, 9);
	ColorTo(middle, opaque, 0.5f);
	co_await Seconds(2.5f);
	ColorTo(middle, clear, 0.5f);
	co_await Seconds(4);
	_btnSkip->GetObject().SetActive(false);
	End();
}

// --- memories

Routine UI_CutScene::Remember(Memory memory)
{
	_dialogSpace->SetActive(true);
	_intro->SetActive(false);
	for(std::size_t line = 0; line < memory.speakers.size(); ++line) {
		const char speaker = memory.speakers[line];
		Graphic_EventTextBubble &bubble = speaker == 'R' ? *_textBubble_Right : *_textBubble_Left;
		(speaker == 'R' ? _textBubble_Left : _textBubble_Right)->Hide();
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
