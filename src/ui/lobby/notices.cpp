// The notice board of the inn.
#include "account/messages.h"
#include "core/ui_event_id.h"
#include "core/web_pages.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/summary_list.h"

using Global_UserData::공지;

namespace {

// The board lists the notices and shows the picked one. A callback given through Init runs when
// the screen is disposed of.
class UI_Notice final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		공지::OnReadNotice();
		std::vector<std::string> summaries;
		for(const Data_Notice &notice : 공지::notices())
			summaries.push_back(notice.summary);
		_empty->SetActive(summaries.empty());
		// Hidden until a notice is picked, as before that there is no page to open.
		_btnMoreInfo->GetObject().SetActive(false);
		// The handler keeps its own list, so an index still fits the summaries shown if the
		// account's notices change while the board is open.
		_list->Fill(summaries, [this, notices = 공지::notices()](int index) { Show(notices[index]); });
	}
	void Init(const std::function<void()> &onClose) { _onClose = onClose; }
	void Dispose(std::function<void()> onEndDispose) override
	{
		// The member is emptied before the call, so the callback runs once at most, even if
		// Dispose is entered again. Without a callback this step does nothing.
		if(const auto onClose = std::exchange(_onClose, nullptr))
			onClose();
		UI_Base::Dispose(std::move(onEndDispose));
	}

private:
	void Show(const Data_Notice &notice)
	{
		_txtTitle->SetText(notice.title);
		_txtContent->SetText(notice.content);
		_btnMoreInfo->GetObject().SetActive(WebPage::IsOne(notice.url));
		// The address is copied, so the button doesn't depend on the notice outliving this call.
		_btnMoreInfo->onClick.Set([url = notice.url] { WebPage::Open(url); });
	}

	engine::Child<SummaryList> _list{this, "List"};
	engine::Child<engine::Label> _txtTitle{this, "Letter/Heading"}, _txtContent{this, "Letter/Content"};
	engine::Child<engine::Button> _btnMoreInfo{this, "More"};
	engine::Child<engine::Object> _empty{this, "Empty"};
	std::function<void()> _onClose;
};
const engine::ComponentType<UI_Notice> screenType{"UI_Notice"};

const engine::ComponentType<
    PlainInterface<UI_Notice, UIEventID::Title_Open공지UI, UIEventID::Title_Close공지UI, &UI_Notice::Init>>
    controllerType{"Interface_Notice"};

}
