/*
 * Fills the shared popups and ties them to the UI events that open and close them. The controllers
 * sign up for their events in OnCreate; when one arrives, the screen is opened and its Init puts
 * in the texts and the answers. Notices about errors are put together here, along with what Okay
 * then does. The quit question uses the same screen as any other yes-or-no question, but makes its
 * own data.
 */
#include "ui/framework/popups.h"

#include "account/user_data.h"
#include "core/format.h"
#include "core/popup_data.h"
#include "core/scene_manager.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/program.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "online/analytics.h"
#include "online/backend_client.h"

using KeyExtension::GetText;

static const engine::ComponentType<UI_YesNoPanel> yesNoType{"UI_YesNoPanel"};
static const engine::ComponentType<UI_NoticePanel> noticeType{"UI_NoticePanel"};
static const engine::ComponentType<Interface_YesNoPanel> yesNoControllerType{"Interface_YesNoPanel"};
static const engine::ComponentType<Interface_NoticePanel> noticeControllerType{"Interface_NoticePanel"};
static const engine::ComponentType<Interface_QuitPanel> quitControllerType{"Interface_QuitPanel"};

// --- the screens

void MessagePanel::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("titlePanel", _titlePanel);
	fields("txtTitle", _txtTitle);
	fields("txtContent", _txtContent);
}

// With an empty title the whole title panel is hidden, not just its letters.
void MessagePanel::ShowMessage(const std::string &title, const std::string &content)
{
	_titlePanel->SetActive(!title.empty());
	_txtTitle->SetText(title);
	_txtContent->SetText(content);
	engine::Pointer::HasNewMeaning(GetObject()); // one answer may lead to the next question
}

// The panel may show one question after another, so texts, picture and listeners are all set anew.
void UI_YesNoPanel::Init(const Data_YesNoPanel &data)
{
	ShowMessage(data.txtTitle, data.txtContent);
	_txtYes->SetText(data.txtYes);
	_txtNo->SetText(data.txtNo);
	_imgYes->SetPicture(data.isWarning ? "Panel/Button/Red" : "Panel/Button");
	// An answer belongs to the question that shows, not to one before it. It is heeded first, then the popup closes.
	const auto answer = [this](engine::Button &button, const Data_YesNoPanel::Action &action) {
		button.onClick.Clear();
		// An answer may come without an action, like the No of the quit question; its button then
		// just closes the popup.
		if(action)
			button.onClick.Add(action);
		button.onClick.Add(this, &UI_YesNoPanel::OnClickClose);
	};
	answer(*_btnYes, data._onYes);
	answer(*_btnNo, data._onNo);
}

void UI_NoticePanel::Init(const Data_NoticePanel &data)
{
	ShowMessage(data.txtTitle, data.txtContent);
	_txtOkay->SetText(data.txtOkay);
	// The data is copied into the listener, since the caller's may be a temporary that is gone
	// long before the click.
	_btnOkay->onClick.Set([data] { data.OnClick_Okay(); });
}

// --- who opens them

void Interface_YesNoPanel::OnCreate()
{
	Interface_Base::OnCreate();
	OpenOn(UIEventID::Share_OpenYesNoPopUp, &UI_YesNoPanel::Init);
	CloseOn(UIEventID::Share_CloseYesNoPopUp);
}

void Interface_NoticePanel::OnCreate()
{
	Interface_Base::OnCreate();
	OpenOn(UIEventID::Share_OpenNoticePopUp, &UI_NoticePanel::Init);
	CloseOn(UIEventID::Share_CloseNoticePopUp);
	CallOn(UIEventID::Share_NetworkError, &Interface_NoticePanel::OpenWithNetworkError);
	CallOn(UIEventID::Share_AbnormalAccessDetected, &Interface_NoticePanel::OpenWithAbnormalAccess);
	CallOn(UIEventID::Share_ErrorGenerated, &Interface_NoticePanel::OpenWithError);
}

// Opens before it fills, as Toggle does below, because Init works on the opened screen.
void Interface_NoticePanel::OpenWithData(const Data_NoticePanel &data)
{
	Open();
	_refObject->Init(data);
}

// The saved run stays: it may be newer than what arrived at the backend, which the next login finds out.
void Interface_NoticePanel::OpenWithNetworkError()
{
	// Asked once and kept, so that what Okay does fits the notice that was shown, even if the
	// answer changes in the meantime.
	const bool canWrite = BackendClient::Current().CanWrite();
	const auto startOver = [canWrite] {
		Global_UserData::ResetAccountInfo();
		if(canWrite) // a full disk says nothing against the login
			Global_UserData::ForgetLogin();
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title);
	};
	if(canWrite)
		OpenWithData(
		    {"UI_NOTICE_NETWORKERROR_TITLE", "UI_NOTICE_NETWORKERROR_CONTENT", "UI_COMMON_OKAY", startOver, true});
	else
		OpenWithData({"", "UI_NOTICE_UNSAVED", "UI_COMMON_OKAY", startOver, true});
}

// The scene flag is read when Okay is pressed, not when the notice opens. The text is looked up
// here because the error code has to be put into it; that is why the last argument is false, where
// callers that pass bare keys give true.
void Interface_NoticePanel::OpenWithAbnormalAccess(int errorCode)
{
	// Whoever was giving up a run leaves it all the same; it waits at the title.
	const auto leave = [] {
		if(Global_SceneManager::isSceneChanging)
			Global_UIEventSystem::Call_UIEvent(UIEventID::Global_씬이동, SceneType::Title);
	};
	OpenWithData({GetText("UI_NOTICE_ABNORMALACCESS_TITLE"),
	              Format(GetText("UI_NOTICE_ABNORMALACCESS_CONTENT"), errorCode), GetText("UI_COMMON_OKAY"), leave,
	              false});
}

// The details go to the upload, while the player gets a general text that shows none of them.
void Interface_NoticePanel::OpenWithError(const std::string &message, const std::string &stackTrace,
                                          const std::vector<std::string> &log)
{
	Global_AnalyzeHelper::Upload_ErrorLog(message, stackTrace, log);
	OpenWithData(
	    {"UI_NOTICE_ERRORGENERATED_TITLE", "UI_NOTICE_ERRORGENERATED_CONTENT", "UI_COMMON_OKAY", nullptr, true});
}

void Interface_QuitPanel::OnCreate()
{
	Interface_Base::OnCreate();
	CallOn(UIEventID::Share_ToggleQuit, &Interface_QuitPanel::Toggle);
}

// The same event opens and closes the question. Any scene but the title counts as a run, which
// changes the text and turns the question into a warning.
void Interface_QuitPanel::Toggle()
{
	if(IsShowing())
		return Close();
	const bool inRun = Global_SceneManager::CurrentScene() != SceneType::Title;
	Open();
	const Data_YesNoPanel question("UI_GAMEQUIT", inRun ? "UI_GAMEQUIT_CAMPAIGN" : "UI_GAMEQUIT_TITLE", "UI_COMMON_YES",
	                               "UI_COMMON_NO", engine::Program::Quit, nullptr, true);
	_refObject->Init(inRun ? question.AsWarning() : question);
}
