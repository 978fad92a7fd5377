// The popups that every scene shares: a question, a notice, and whether to leave the game.
#pragma once

#include "engine/template.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/interface_base.h"

// Declared by name alone, which is enough for the references below. Whoever fills in the data
// needs the full definitions.
struct Data_NoticePanel;
struct Data_YesNoPanel;

// What questions and notices have in common: a title that may be missing, and a text. The parts
// here are named by the template's fields, those of the derived screens by their path.
class MessagePanel : public UI_Base {
public:
	void Describe(engine::Fields &fields) override;

protected:
	void ShowMessage(const std::string &title, const std::string &content); // "" is no title

private:
	engine::Weak<engine::Object> _titlePanel;
	engine::Weak<engine::Label> _txtTitle, _txtContent;
};

// Serves two controllers, the one for questions from elsewhere and the one for quitting.
class UI_YesNoPanel final : public MessagePanel {
public:
	void Init(const Data_YesNoPanel &data);

private:
	engine::Child<engine::Label> _txtYes{this, "Answers/Yes/Label"}, _txtNo{this, "Answers/No/Label"};
	engine::Child<engine::Button> _btnYes{this, "Yes"}, _btnNo{this, "No"};
	// The same path as _btnYes: this is the button's own picture, which turns red for a warning.
	engine::Child<engine::Image> _imgYes{this, "Yes"};
};

class UI_NoticePanel final : public MessagePanel {
public:
	void Init(const Data_NoticePanel &data);

private:
	engine::Child<engine::Label> _txtOkay{this, "Okay/Label"};
	engine::Child<engine::Button> _btnOkay{this, "Okay"};
};

class Interface_YesNoPanel final : public Interface_Base<UI_YesNoPanel> {
public:
	void OnCreate() override;
};

class Interface_NoticePanel final : public Interface_Base<UI_NoticePanel> {
public:
	void OnCreate() override;

private:
	// The three below prepare their data and end here.
	void OpenWithData(const Data_NoticePanel &data);
	void OpenWithNetworkError();
	void OpenWithAbnormalAccess(int errorCode);
	void OpenWithError(const std::string &message, const std::string &stackTrace, const std::vector<std::string> &log);
};

// Takes no data from its event but words the question itself, by the current scene.
class Interface_QuitPanel final : public Interface_Base<UI_YesNoPanel> {
public:
	void OnCreate() override;

private:
	void Toggle();
};
