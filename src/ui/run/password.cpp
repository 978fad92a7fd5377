// A word of four letters that somebody has to know. Who asked for it judges it.
#include "core/ui_event_id.h"
#include "engine/characters.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/text_input.h"
#include "ui/framework/interface_base.h"

#include <algorithm>
#include <cctype>

// Takes a typed word, spreads it over single-letter labels and hands it to whoever opened the
// screen. Init stores the callback and enters the input field; each change passes through
// OnInputFieldChanged, which cuts and capitalizes the word and enables the button when it is
// complete. Submitting and clicking share OnBtnClicked_Enter, which relies on that button's state.
// The number of labels decides the length.
class UI_PasswordEvent final : public UI_Base {
public:
	using OnPasswordEventCompleted = std::function<void(const std::string &password)>;

	void Describe(engine::Fields &fields) override;
	void OnCreate() override;
	void Init(OnPasswordEventCompleted onComplete)
	{
		_onComplete = std::move(onComplete);
		_inputField->Enter();
	}

private:
	void OnInputFieldChanged(const std::string &value);
	void OnBtnClicked_Enter();

	engine::Weak<engine::TextInput> _inputField;
	std::vector<engine::Weak<engine::Label>> _txtAlphabets;
	engine::Weak<engine::Button> _btnEnter;
	OnPasswordEventCompleted _onComplete;
};
static const engine::ComponentType<UI_PasswordEvent> screenType{"UI_PasswordEvent"};

void UI_PasswordEvent::Describe(engine::Fields &fields)
{
	UI_Base::Describe(fields);
	fields("inputField", _inputField);
	fields("txtAlphabets", _txtAlphabets);
	fields("btnEnter", _btnEnter);
}

void UI_PasswordEvent::OnCreate()
{
	UI_Base::OnCreate();
	_inputField->onChange.Add(this, &UI_PasswordEvent::OnInputFieldChanged);
	_inputField->onSubmit.Add(this, &UI_PasswordEvent::OnBtnClicked_Enter);
	_btnEnter->onClick.Add(this, &UI_PasswordEvent::OnBtnClicked_Enter);
	// Called once by hand, so the labels are blank and the button is disabled before anything is
	// typed.
	OnInputFieldChanged("");
}

void UI_PasswordEvent::OnInputFieldChanged(const std::string &value)
{
	// Cut after decoding, so that letters are counted and not bytes: with four labels, abcde keeps
	// abcd.
	std::u32string letters = engine::ToCharacters(value).substr(0, _txtAlphabets.size());
	// std::toupper is only defined for values that fit an unsigned char, so other letters stay as
	// typed.
	for(char32_t &letter : letters)
		if(letter < 128)
			letter = static_cast<char32_t>(std::toupper(static_cast<int>(letter)));
	// substr throws for a start beyond the end, hence the min: with AB, the third label starts at
	// 2 and gets an empty text.
	for(std::size_t i = 0; i < _txtAlphabets.size(); ++i)
		_txtAlphabets[i]->SetText(engine::ToText(letters.substr(std::min(i, letters.size()), 1)));
	_btnEnter->SetInteractable(letters.size() == _txtAlphabets.size());
	// Written back only if it differs, so a change reported by this very call ends here: ab
	// becomes AB, and AB stays.
	if(const std::string word = engine::ToText(letters); word != value)
		_inputField->SetText(word);
}

void UI_PasswordEvent::OnBtnClicked_Enter()
{
	// Submitting from the field does not pass through the button, so a word that is too short is
	// stopped here.
	if(!_btnEnter->IsInteractable())
		return;
	// Callback and word are taken out before closing, and the callback runs last, when the screen
	// is no longer needed.
	const OnPasswordEventCompleted onComplete = std::exchange(_onComplete, nullptr);
	const std::string word = _inputField->GetText();
	OnClickClose();
	if(onComplete)
		onComplete(word);
}

static const engine::ComponentType<PlainInterface<UI_PasswordEvent, UIEventID::Combat_OpenPasswordEvent,
                                                  UIEventID::Combat_ClosePasswordEvent, &UI_PasswordEvent::Init>>
    controllerType{"Interface_PasswordEvent"};
