// What a player agrees to once, before anything else.
#include "core/local_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "ui/framework/interface_base.h"

namespace {

// Both agreements are needed before Confirm can be pressed. The two full texts share one panel
// with one title, so at most one of them is shown at a time.
class UI_EULA final : public UI_Base {
public:
	void OnCreate() override
	{
		UI_Base::OnCreate();
		// The text to show comes first, the one to hide second; the two buttons differ only in
		// that order and in the title.
		_btnShowService->onClick.Set([this] { ShowText("UI_TITLE_EULA_SERVICE", *_textForService, *_textForPrivacy); });
		_btnShowPrivacy->onClick.Set([this] { ShowText("UI_TITLE_EULA_PRIVACY", *_textForPrivacy, *_textForService); });
		_btnCloseFullText->onClick.Set([this] { _objFullText->SetActive(false); });
		_toggleAgreeService->onChange.Set([this](bool) { Refresh(); });
		_toggleAgreePrivacy->onChange.Set([this](bool) { Refresh(); });
		_btnConfirm->onClick.Set([this] {
			// The agreement is stored before the screen closes, and nowhere else in this class.
			Global_LocalSaveLoadHelper::SetAgreeEULA();
			OnClickClose();
		});
		_objFullText->SetActive(false);
		// No toggle has changed yet, so the button has to be brought in line with them once by
		// hand.
		Refresh();
	}

private:
	// Runs on every change of either toggle, so taking one agreement back locks the button again.
	void Refresh() { _btnConfirm->SetInteractable(_toggleAgreeService->IsOn() && _toggleAgreePrivacy->IsOn()); }
	void ShowText(const char *title, engine::ScrollView &shown, engine::ScrollView &hidden)
	{
		_objFullText->SetActive(true);
		hidden.GetObject().SetActive(false);
		shown.GetObject().SetActive(true);
		// The same view is used again at each opening and would otherwise stand where the last
		// reading left it.
		shown.ScrollToTop();
		_txtFullTextTitle->SetText(KeyExtension::GetText(title));
	}

	engine::Child<engine::Button> _btnShowService{this, "ReadService"}, _btnShowPrivacy{this, "ReadPrivacy"},
	    _btnConfirm{this, "Confirm"}, _btnCloseFullText{this, "FullText/Close"};
	engine::Child<engine::Toggle> _toggleAgreeService{this, "Service"}, _toggleAgreePrivacy{this, "Privacy"};
	engine::Child<engine::Object> _objFullText{this, "FullText"};
	engine::Child<engine::Label> _txtFullTextTitle{this, "FullText/Title"};
	engine::Child<engine::ScrollView> _textForService{this, "FullText/ServiceText"},
	    _textForPrivacy{this, "FullText/PrivacyText"};
};
const engine::ComponentType<UI_EULA> screenType{"UI_EULA"};

struct Interface_EULA final : Interface_Base<UI_EULA> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		// Only opening is bound to an event; the screen closes itself when Confirm is clicked.
		OpenOn(UIEventID::Title_OpenEULA);
	}
};
const engine::ComponentType<Interface_EULA> controllerType{"Interface_EULA"};

}
