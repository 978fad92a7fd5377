// The rules to read again, and a word to those who make the game.
#include "account/settings.h"
#include "core/format.h"
#include "core/ids/mini_guide_type.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/text_input.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/summary_list.h"
#include "ui/run/mini_guide.h"

#include <algorithm>

using KeyExtension::GetText;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

// Shows the guides to read again and, in a second screen, takes a message to upload with the log.
// At its start the help screen lists the guide types and chooses the one read last; each choice
// fills the heading, the description and the picture and is stored as the new last one. The names
// in the list and _types run in parallel, so an index from the list must be looked up in _types
// and never cast to a type.
class UI_Help final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		std::vector<std::string> names;
		// Counts on the types running without gaps from 0 to 랭크게임; a type added behind that one
		// would not be listed.
		for(int type = 0; type <= static_cast<int>(MiniGuideType::랭크게임); ++type)
			if(static_cast<MiniGuideType>(type) != MiniGuideType::졸림) { // which says no more than the one about camps
				_types.push_back(static_cast<MiniGuideType>(type));
				names.push_back(TextOf(_types.back(), "NAME"));
			}
		// Read before the list is filled, because a selection goes through OnGuideSelected and
		// overwrites the stored type.
		const MiniGuideType recent = Save::GetRecentShowedHelp();
		_list->Fill(names, [this](int index) { OnGuideSelected(_types[index]); });
		// A stored type that is not listed, such as the one left out above, leads to no choice
		// here.
		if(const auto found = std::ranges::find(_types, recent); found != _types.end())
			_list->Choose(static_cast<int>(found - _types.begin()));
	}

private:
	static std::string TextOf(MiniGuideType type, const char *part)
	{
		return GetText(Format("UI_HELP_{0}_{1}", UI_MiniGuide::GetTextKey(type), part));
	}
	void OnGuideSelected(MiniGuideType type)
	{
		_txtName->SetText(TextOf(type, "NAME"));
		_txtDescription->SetText(TextOf(type, "DESCRIPTION"));
		_imgGuide->SetPicture("Guide/" + UI_MiniGuide::GetTextKey(type));
		Save::SetRecentShowedHelp(type);
	}

	engine::Child<SummaryList> _list{this, "List"};
	engine::Child<engine::Label> _txtName{this, "Letter/Heading"}, _txtDescription{this, "Letter/Content"};
	engine::Child<engine::Image> _imgGuide{this, "Picture"};
	std::vector<MiniGuideType> _types;
};
const engine::ComponentType<UI_Help> helpType{"UI_Help"};

const engine::ComponentType<PlainInterface<UI_Help, UIEventID::Share_OpenHelpUI, UIEventID::Share_CloseHelpUI>>
    helpControllerType{"Interface_Help"};

class UI_UploadError final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_btnConfirm->onClick.Set([this] {
			Global_UserData::로그::UploadLog(_txtMessage->GetText());
			// The screen stays until the player confirms the notice, whose okay closes it.
			UI::Call_UIEvent(UIEventID::Share_OpenNoticePopUp,
			                 {"", "UI_SETTING_LOGUPLOAD_COMPLETE", "UI_COMMON_OKAY",
			                  [] { UI::Call_UIEvent(UIEventID::Share_CloseUploadErorrUI); }, true});
		});
	}

private:
	engine::Child<engine::TextInput> _txtMessage{this, "Message"};
	engine::Child<engine::Button> _btnConfirm{this, "Send"};
};
const engine::ComponentType<UI_UploadError> uploadType{"UI_UploadError"};

const engine::ComponentType<
    PlainInterface<UI_UploadError, UIEventID::Share_OpenUploadErorrUI, UIEventID::Share_CloseUploadErorrUI>>
    uploadControllerType{"Interface_UploadError"};

}
