// A book that explains the rules of walking, of fighting or of artifacts, page by page. Time stands still while
// somebody reads.
#include "core/format.h"
#include "core/ids/guide_type.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/time_scale.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "ui/framework/interface_base.h"

namespace {

// Shows a book one page at a time and holds the time scale at 0 while it is open. Interface_Guide
// stores the callback, sets the pause, opens the screen and calls Read, which starts at page 0.
// ShowPage alone decides which buttons are visible, and closing ends the pause before the callback
// runs.
class UI_Guide final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_btnNext->onClick.Set([this] { ShowPage(_currentShowingPage + 1); });
		_btnPrev->onClick.Set([this] { ShowPage(_currentShowingPage - 1); });
	}
	void Read(GuideType type)
	{
		// Type 2 gives GUIDE_2_, and its first page has the key GUIDE_2_0, used for both text and
		// picture.
		_book = Format("GUIDE_{0}_", static_cast<int>(type));
		ShowPage(0);
	}

private:
	// A book ends at the first missing number, so its pages must be numbered from 0 without a gap.
	bool HasPage(int page) const { return Global_DataSheetLoader::Instance().HasTextKey(_book + std::to_string(page)); }
	void ShowPage(int page)
	{
		_currentShowingPage = page;
		const std::string key = _book + std::to_string(page);
		_imgPage->SetPicture("Guide/" + key);
		_txtPage->SetText(KeyExtension::GetText(key));
		_btnPrev->GetObject().SetActive(page > 0);
		_btnNext->GetObject().SetActive(HasPage(page + 1));
		_btnOkay->GetObject().SetActive(!HasPage(page + 1));
	}

	engine::Child<engine::Image> _imgPage{this, "Picture"};
	engine::Child<engine::Label> _txtPage{this, "Text"};
	engine::Child<engine::Button> _btnPrev{this, "Previous"}, _btnNext{this, "Next"}, _btnOkay{this, "Okay"};
	std::string _book; // how the keys of its pages begin
	int _currentShowingPage = 0;
};
const engine::ComponentType<UI_Guide> screenType{"UI_Guide"};

class Interface_Guide final : public Interface_Base<UI_Guide> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Global_OpenGuide, &Interface_Guide::OpenGuide);
		CloseOn(UIEventID::Global_CloseGuide);
	}
	void OnRefObjectClosed() override
	{
		// Given up before the callback, which may open another guide; later, this would end the
		// new guide's pause.
		_pause = {};
		if(const auto onClose = std::exchange(_onCloseGuide, nullptr))
			onClose();
	}

private:
	void OpenGuide(GuideType type, const std::function<void()> &onCloseGuide)
	{
		_onCloseGuide = onCloseGuide;
		_pause = Global_Time::SetTimeScale(0);
		Open();
		_refObject->Read(type);
	}

	std::function<void()> _onCloseGuide;
	Global_Time::TimeScaleInstance _pause;
};
const engine::ComponentType<Interface_Guide> controllerType{"Interface_Guide"};

}
