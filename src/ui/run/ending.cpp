// How a run that was won ends: pictures, and the story below them, page by page. After some endings somebody who has
// seen it all asks a few questions (last_questions.cpp).
#include "account/settings.h"
#include "core/ids/cut_scene_type.h"
#include "core/ids/ending_type.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/fade.h"
#include "engine/sound/clip.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "story/endings.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/typing_text.h"

using engine::ColorTo;
using engine::Routine;
using engine::Seconds;
using engine::Tweens;
using UI = Global_UIEventSystem;

namespace {

// Tells the ending of a run and then passes control on. Interface_EndingScene opens the screen for
// endings that have a story and calls back at once for the others. Tell runs the whole course:
// Open shows the first line without a picture, TellEnding picks the routine for the ending type,
// and OnEnd closes the screen and decides who gets the callback. Each ending is written as a
// sequence of Picture, Line, Add, ShowScene and ClearScene, where Line and Add return only after a
// tap.
constexpr engine::Color opaque{1, 1, 1, 1}, clear{1, 1, 1, 0};

class UI_EndingScene final : public UI_Base {
public:
	void OnCreate() override;
	void ShowEnding(const Data_EndingParameter &data, std::function<void()> onEndEndingScene);
	// An ending counts as told if it has a code. The same code names its texts and its still
	// picture, so it must not be empty from here on.
	static bool IsTold(EndingType type) { return !Global_EndingConditionChecker::Code(type).empty(); }

private:
	void OnClick_Next();
	void ShowScene(const char *picture, bool changeImmediately);
	void ClearScene(bool changeImmediately);
	void OnEnd();

	Routine Tell();
	Routine TellEnding();
	Routine 허무엔딩();
	Routine 노멀엔딩();
	Routine 새드노멀엔딩();
	Routine 제이드만남엔딩();
	Routine 하킨스사망엔딩();
	Routine 고쳐진뉴먼엔딩();

	std::string LineOf(int line) const;
	Routine TurnPage(); // by a tap
	Routine Open();
	Routine Picture(const char *picture);
	Routine Line(int line);
	Routine Add(int line, int lineFeeds = 2);

	engine::Child<engine::Image> _sceneImage1{this, "Backdrop/Pictures/1"}, _sceneImage2{this, "Backdrop/Pictures/2"};
	engine::Child<engine::Image> _stillness{this, "Stillness"}; // behind the pictures, for when they have faded
	engine::Child<engine::Object> _pictures{this, "Backdrop/Pictures"};
	engine::Child<TypingText> _txtNarrate{this, "Story"};
	engine::Child<engine::Button> _btnNext{this, "Next"};
	// One of the two images, whichever was shown last. ShowScene puts the next picture on the
	// other one, so the two can fade across each other.
	engine::Image *_currentShowingImage = nullptr;
	std::function<void()> _onEndEndingScene;
	Data_EndingParameter _endingParameter{};
	bool _isPageRead = false;
};
const engine::ComponentType<UI_EndingScene> screenType{"UI_EndingScene"};

void UI_EndingScene::OnCreate()
{
	UI_Base::OnCreate();
	// ShowScene and ClearScene dereference this, so it has to be set before the first of them.
	// Both images start clear, which is how the first ClearScene knows that nothing has been shown
	// yet.
	_currentShowingImage = _sceneImage1;
	for(engine::Image *image : {_sceneImage1.Get(), _sceneImage2.Get()})
		image->SetColor(clear);
	_btnNext->onClick.Set([this] { OnClick_Next(); });
}

void UI_EndingScene::ShowEnding(const Data_EndingParameter &data, std::function<void()> onEndEndingScene)
{
	Global_UserData::설정::DisableQuickBattle_ForCutscene();
	UI::Call_UIEvent(UIEventID::Global_암전);
	// Copied, because Tell reads it for as long as the story lasts, well after the caller's
	// reference may be gone.
	_endingParameter = data;
	_onEndEndingScene = std::move(onEndEndingScene);
	StartRoutine(Tell());
}

void UI_EndingScene::OnClick_Next()
{
	// The first tap on a running text only completes it; it takes another to turn the page.
	if(_txtNarrate->IsStreaming())
		_txtNarrate->Skip();
	else
		_isPageRead = true;
}

// --- pictures

void UI_EndingScene::ShowScene(const char *picture, bool changeImmediately)
{
	engine::Image *before = _currentShowingImage;
	_currentShowingImage = before == _sceneImage1 ? _sceneImage2 : _sceneImage1;
	// Ends fades still running from the last change, so that they don't work against the colours
	// set below.
	Tweens::Complete(*before);
	Tweens::Complete(*_currentShowingImage);
	_currentShowingImage->SetPicture(std::string("Ending/") + picture);
	if(changeImmediately) {
		_currentShowingImage->SetColor(opaque);
		before->SetColor(clear);
		return;
	}
	ColorTo(*_currentShowingImage, opaque, 2);
	// The old picture goes slowly at first: after one of the two seconds it is still at 0.875, as
	// 0.5 cubed is 0.125. By then the new one is well on its way, so the background hardly shows
	// through.
	ColorTo(*before, clear, 2)->With(engine::Ease::InCubic);
}

void UI_EndingScene::ClearScene(bool changeImmediately)
{
	// Completing first also settles the alpha tested below. It leaves the picture before the
	// current one clear, so only the current one has to fade.
	Tweens::Complete(*_sceneImage1);
	Tweens::Complete(*_sceneImage2);
	if(_currentShowingImage->GetColor().a > 0) { // the first line stands alone on black
		_stillness->SetPicture("Ending/" + Global_EndingConditionChecker::Code(_endingParameter.endingType));
		_stillness->GetObject().SetActive(true);
	}
	if(changeImmediately)
		_currentShowingImage->SetColor(clear);
	else
		ColorTo(*_currentShowingImage, clear, 0.5f);
}

// --- pages

std::string UI_EndingScene::LineOf(int line) const
{
	return KeyExtension::GetText("ENDING_" + Global_EndingConditionChecker::Code(_endingParameter.endingType) + "_" +
	                             std::to_string(line));
}

Routine UI_EndingScene::TurnPage()
{
	_isPageRead = false; // an earlier tap meant something else
	co_await engine::Until([this] { return _isPageRead; });
}

Routine UI_EndingScene::Open()
{
	co_await Seconds(0.5f);
	ClearScene(false);
	UI::Call_UIEvent(UIEventID::Global_암전해제);
	// The first line appears whole instead of streaming, so a single tap is enough to go on.
	_txtNarrate->SetTextWithoutEffect(LineOf(0));
	co_await TurnPage();
}

Routine UI_EndingScene::Picture(const char *picture)
{
	_txtNarrate->Clear();
	ShowScene(picture, true);
	// The scale belongs to the parent of both images. A later ShowScene within the same nine
	// seconds therefore fades over without disturbing the movement.
	_pictures->SetScale(1.06f); // one step back, slowly
	ScaleTo(*_pictures, 1, 9);
	co_await Seconds(0.5f);
}

Routine UI_EndingScene::Line(int line)
{
	const Ref<WaitForEvent> told = new WaitForEvent;
	_txtNarrate->Stream(LineOf(line), told->Callback());
	// TurnPage starts only when the text is out, and resets the flag then. A tap that hurried the
	// text along doesn't turn the page too.
	co_await told;
	co_await TurnPage();
}

Routine UI_EndingScene::Add(int line, int lineFeeds)
{
	const Ref<WaitForEvent> told = new WaitForEvent;
	// Adds to the page instead of replacing it. Two line feeds leave an empty line between the
	// paragraphs, one continues right below.
	for(int i = 0; i < lineFeeds; ++i)
		_txtNarrate->AddLineFeed();
	_txtNarrate->StreamAppend(LineOf(line), told->Callback());
	co_await told;
	co_await TurnPage();
}

// --- the endings

Routine UI_EndingScene::허무엔딩()
{
	co_await Picture("InnAlone");
	co_await Line(1);
	ShowScene("InnTogether", false);
	co_await Line(2);
	const int vp = _endingParameter.vp; // whoever comes to eat remembers it
	co_await Add(vp < -50 ? 6 : vp < 0 ? 5 : vp < 50 ? 3 : 4);
	co_await Line(7);
	co_await Add(8);
	co_await Line(9);
	Sound_Combat::Instance->StopBGM();
}

Routine UI_EndingScene::노멀엔딩()
{
	co_await Picture("Embrace");
	co_await Line(1);
	co_await Add(2);
	co_await Line(3);
	co_await Add(4);
	ClearScene(false);
	SoundPlayer::Instance->PlayBGM(engine::FindSound("tune_to_its_end"), false); // everywhere else it breaks off
	co_await Line(5);
	co_await Line(6);
	Sound_Combat::Instance->StopBGM();
}

Routine UI_EndingScene::새드노멀엔딩()
{
	co_await Picture("Embrace");
	co_await Line(1);
	co_await Add(2);
	ShowScene("Grief", false);
	co_await Line(3);
	co_await Add(4);
	ClearScene(false);
	co_await Line(5);
	// Unlike the other endings this one leaves the music on. OnEnd goes on to the memory 회상1,
	// whose routine disposes of it.
	co_await Line(6);
}

Routine UI_EndingScene::제이드만남엔딩()
{
	Sound_Combat::Instance->PlayBGM(Sound_Combat::제이드를만나다, true);
	co_await Picture("MeetJade");
	co_await Line(1);
	co_await Line(2);
	ClearScene(false);
	co_await Add(3);
	co_await Line(4);
	co_await Add(5);
	Sound_Combat::Instance->StopBGM();
	co_await Line(6);
}

Routine UI_EndingScene::하킨스사망엔딩()
{
	co_await Picture("QuenSmiles");
	co_await Line(1);
	co_await Add(2);
	ShowScene("JadeAims", false);
	co_await Line(3);
	co_await Add(4, 1);
	ClearScene(false);
	Sound_Combat::Instance->StopBGM();
	co_await Line(5);
}

Routine UI_EndingScene::고쳐진뉴먼엔딩()
{
	// Continues from the line shown by Open in the same manner, still without a picture. Picture
	// then clears the words.
	_txtNarrate->SetTextWithoutEffect(LineOf(1));
	co_await TurnPage();
	co_await Picture("Mended");
	co_await Line(2);
	co_await Line(3);
	co_await Line(4);
	ClearScene(false);
	co_await Line(5);
	Sound_Combat::Instance->StopBGM();
}

Routine UI_EndingScene::TellEnding()
{
	// Not a coroutine itself: it hands back the routine of the chosen ending, and Tell awaits
	// that. FixedNuman has no case of its own and falls to the default, as would a new type with a
	// code.
	switch(_endingParameter.endingType) {
	case EndingType::Nothingness:
		return 허무엔딩();
	case EndingType::Normal:
		return 노멀엔딩();
	case EndingType::SadNormal:
		return 새드노멀엔딩();
	case EndingType::MeetJade:
		return 제이드만남엔딩();
	case EndingType::HarkinsDead:
		return 하킨스사망엔딩();
	default:
		return 고쳐진뉴먼엔딩();
	}
}

Routine UI_EndingScene::Tell()
{
	co_await Open();
	co_await TellEnding();
	if(_endingParameter.endingType != EndingType::HarkinsDead) {
		UI::Call_UIEvent(UIEventID::Global_암전);
		co_await Seconds(1);
	}
	OnEnd();
}

void UI_EndingScene::OnEnd()
{
	// Both are taken out before the screen closes, so nothing below depends on its fields any
	// more.
	const Data_EndingParameter ending = _endingParameter;
	const std::function<void()> onEnd = std::exchange(_onEndEndingScene, nullptr);
	OnClickClose();
	switch(ending.endingType) {
	case EndingType::SadNormal:
		return Global_AsyncDelegate::InvokeDelay(
		    [onEnd] {
			    // The memory is opened first and Global_암전해제 sent after it. The callback goes
			    // along and is called when the memory ends.
			    UI::Call_UIEvent(UIEventID::Share_Open컷씬, CutSceneType::회상1, onEnd);
			    UI::Call_UIEvent(UIEventID::Global_암전해제);
		    },
		    2.5f);
	case EndingType::HarkinsDead:
	case EndingType::FixedNuman:
		if(onEnd)
			onEnd();
		return;
	default:
		// Nothingness, Normal and MeetJade come here. The callback is handed on with the event, so
		// this screen doesn't call it.
		UI::Call_UIEvent(UIEventID::Combat_OpenLastryDialog, ending, onEnd);
	}
}

class Interface_EndingScene final : public Interface_Base<UI_EndingScene> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Combat_LoadEndingScene, &Interface_EndingScene::OpenWithEndingType);
	}

private:
	void OpenWithEndingType(const Data_EndingParameter &data, const std::function<void()> &onEnd)
	{
		if(UI_EndingScene::IsTold(data.endingType)) {
			Open();
			_refObject->ShowEnding(data, onEnd);
		} else if(onEnd)
			onEnd();
	}
};
const engine::ComponentType<Interface_EndingScene> controllerType{"Interface_EndingScene"};

}
