/*
 * Builds the contents of popups, with keys turned into texts at construction, so a panel holds
 * finished strings from then on. The flag of the general constructors covers all their texts at
 * once.
 */
#include "core/popup_data.h"

#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"

using KeyExtension::GetText;

// With titleUse the key "QUIT" becomes "QUIT_TITLE" and "QUIT_CONTENT"; without it "QUIT" itself
// is the key of the content.
Data_YesNoPanel::Data_YesNoPanel(const std::string &textKey, Action onYes, Action onNo, bool titleUse)
    : Data_YesNoPanel(titleUse ? textKey + "_TITLE" : "", titleUse ? textKey + "_CONTENT" : textKey, "UI_COMMON_YES",
                      "UI_COMMON_NO", std::move(onYes), std::move(onNo), true)
{
}

Data_YesNoPanel::Data_YesNoPanel(std::string_view title, std::string_view content, std::string_view yes,
                                 std::string_view no, Action onYes, Action onNo, bool textKeyUse)
    : txtTitle(textKeyUse ? GetText(title) : title), txtContent(textKeyUse ? GetText(content) : content),
      txtYes(textKeyUse ? GetText(yes) : yes), txtNo(textKeyUse ? GetText(no) : no), _onYes(std::move(onYes)),
      _onNo(std::move(onNo))
{
}

// Only the two buttons are looked up here; the title and _onNo stay empty.
Data_YesNoPanel::Data_YesNoPanel(std::string directString, Action onYes)
    : txtContent(std::move(directString)), txtYes(GetText("UI_COMMON_YES")), txtNo(GetText("UI_COMMON_NO")),
      _onYes(std::move(onYes))
{
}

Data_YesNoPanel Data_YesNoPanel::AsWarning() const
{
	// Works on a copy, so the panel it is called on keeps its look.
	Data_YesNoPanel warning = *this;
	warning.isWarning = true;
	return warning;
}

Data_NoticePanel::Data_NoticePanel(std::string_view title, std::string_view content, std::string_view okay,
                                   Action onOkay, bool textKeyUsed)
    : txtTitle(textKeyUsed ? GetText(title) : title), txtContent(textKeyUsed ? GetText(content) : content),
      txtOkay(textKeyUsed ? GetText(okay) : okay), _onOkay(std::move(onOkay))
{
}

void Data_NoticePanel::OnClick_Okay() const
{
	// Calling an empty std::function would throw. The action runs before the event that closes the
	// popup.
	if(_onOkay)
		engine::Guarded(_onOkay);
	Global_UIEventSystem::Call_UIEvent(UIEventID::Share_CloseNoticePopUp);
}
