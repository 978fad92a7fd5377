// Letters, and what lies in them. What was taken out rises from a box, one thing after the other.
#include "account/messages.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/reveal.h"
#include "ui/lobby/summary_list.h"

using Global_UserData::우편;
using UI = Global_UIEventSystem;

namespace {

// Shows the list of letters and the one picked from it. Init rebuilds the list, Show fills in a
// letter, and Take or Remove sends a request for the letter at _currentIndex, then calls Init
// again once it has succeeded.
class UI_MailBox final : public UI_Base {
public:
	void OnStart() override
	{
		UI_Base::OnStart();
		_btnGetReward->onClick.Set([this] { StartRoutine(Take()); });
		_btnConfirm->onClick.Set([this] { StartRoutine(Remove()); });
		_mailRewardOpen->GetObject().SetActive(false);
		Init();
	}

private:
	void Init()
	{
		// A copy of its own: the indices given to Show, Take and Remove count in this list, so it
		// has to be renewed together with the summaries.
		_mails = 우편::mails();
		std::vector<std::string> summaries;
		for(const Data_Mail &mail : _mails)
			summaries.push_back(mail.summary);
		_letter->SetActive(!_mails.empty());
		_txtNoMail->SetActive(_mails.empty());
		_list->Fill(summaries, [this](int index) { Show(index); });
	}
	void Show(int index)
	{
		_currentIndex = index;
		const Data_Mail &mail = _mails[index];
		// A letter without rewards and one with an empty list are treated alike from here on.
		const std::vector<std::string> rewards = mail.rewards.value_or(std::vector<std::string>{});
		_txtTitle->SetText(mail.title);
		_txtContent->SetText(mail.content);
		// The slots are fixed, so those beyond the rewards are hidden: with two rewards, slots 0
		// and 1 stay. Rewards beyond the last slot are not drawn.
		for(std::size_t i = 0; i < _mailRewards.size(); ++i) {
			_mailRewards[i]->SetActive(i < rewards.size());
			if(i >= rewards.size())
				continue;
			const GivenThing reward(rewards[i]);
			// Icons and frames get a general picture, so that the letter doesn't give away what
			// the box will show. FRAMEEFFECT falls under the same prefix.
			const bool isSurprise = rewards[i].starts_with("ICON") || rewards[i].starts_with("FRAME");
			_mailRewards[i]->Find("Icon")->Get<engine::Image>()->SetPicture(
			    isSurprise ? Global_ResourceLoader::LoadIcon_RankReward() : reward.picture);
			_mailRewards[i]->Find("Count")->Get<engine::Label>()->SetText(reward.count);
		}
		// Take and Remove leave their button disabled after a success, so the next letter has to
		// switch it on again.
		for(engine::Button *button : {_btnGetReward.Get(), _btnConfirm.Get()})
			button->SetInteractable(true);
		// Just one of the two is visible: a letter with rewards offers to take them, an empty one
		// can only be confirmed away.
		_btnGetReward->GetObject().SetActive(!rewards.empty());
		_btnConfirm->GetObject().SetActive(rewards.empty());
	}
	engine::Routine Take()
	{
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		// No second request may start while this one is under way.
		_btnGetReward->SetInteractable(false);
		const Ref<WaitForNetworkEvent> taken = new WaitForNetworkEvent;
		// The list is renewed first; the rewards may then be handed over in one go, since ShowOpen
		// queues them.
		const auto onComplete = [this](const std::vector<std::string> &rewards) {
			Init();
			for(const std::string &reward : rewards)
				_mailRewardOpen->ShowOpen(reward);
		};
		우편::GetMailRewards(_currentIndex, engine::IfAlive(this, onComplete), taken);
		co_await taken;
		// After a failure the letter is still open, so the button must work for another try.
		if(taken->ShowFailure())
			_btnGetReward->SetInteractable(true);
	}
	engine::Routine Remove()
	{
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		_btnConfirm->SetInteractable(false);
		const Ref<WaitForNetworkEvent> removed = new WaitForNetworkEvent;
		우편::RemoveMail(_currentIndex, removed);
		co_await removed;
		if(removed->ShowFailure())
			_btnConfirm->SetInteractable(true);
		else
			Init();
	}

	engine::Child<SummaryList> _list{this, "List"};
	engine::Child<engine::Object> _letter{this, "Letter"}, _txtNoMail{this, "Empty"};
	engine::Child<engine::Label> _txtTitle{this, "Letter/Heading"}, _txtContent{this, "Letter/Content"};
	engine::Children<engine::Object> _mailRewards{this, "Gift"};
	engine::Child<engine::Button> _btnGetReward{this, "Take"}, _btnConfirm{this, "Confirm"};
	engine::Child<SubUI_MailRewardOpen> _mailRewardOpen{this, "Reveal"};
	std::vector<Data_Mail> _mails;
	int _currentIndex = 0;
};
const engine::ComponentType<UI_MailBox> screenType{"UI_MailBox"};

const engine::ComponentType<PlainInterface<UI_MailBox, UIEventID::Title_Open우편UI, UIEventID::Title_Close우편UI>>
    controllerType{"Interface_MailBox"};

}
