// What the account has achieved, and the presents that wait for it.
#include "account/achievements.h"

#include "account/events.h"
#include "account/inventory.h"
#include "core/format.h"
#include "core/ids/currency_type.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "core/ui_event_id.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/guide.h"
#include "ui/lobby/tab_bar.h"

#include <algorithm>

using Global_UserData::업적;
using UI = Global_UIEventSystem;

namespace {

// Shows the achievements as rows under category tabs and hands out their rewards. The page makes a
// row for each achievement and gives it a callback that takes the id; pressing the button starts
// ReceiveAchievement, which asks the backend, loads inventory and achievements again, redraws that
// row and sorts the list. Rows keep no achievement themselves: the page stores pairs of id and
// row, and looks the current state up by id whenever it filters, sorts or redraws.
class SubUI_Achievement final : public engine::Component {
public:
	void SetData(const Achievement &data, std::function<void(int)> onBtnClicked)
	{
		// The lambdas below outlive this call, so they take the id and not the reference to the
		// data.
		const int id = data.id();
		_btnReceive->SetData([id, onBtnClicked] { onBtnClicked(id); });
		// An empty string stands for an achieved entry, otherwise it is the key of the notice. The
		// state is asked for when the condition is evaluated, not when the row is built.
		_btnReceive->SetCondition(new Data_Condition(
		    {[id] { return std::string(업적::IsAchieved(id) ? "" : "NOTICE_NOTACHIEVEDACHIEVEMENT"); }}));
		_imgGrade->SetPicture(Global_ResourceLoader::LoadAchievementIcon(data.grade()));
		_txtName->SetText(Format("{0}<size=18>({1})</size>", data.name(), data.description()));
		ShowReward(data);
		RefreshUI(data);
	}
	void RefreshUI(const Achievement &data)
	{
		// What doesn't stack counts as a goal of 1 and reads 0/1 or 1/1. A stackable one with 30
		// of 50 reads 30/50 and fills the gauge to 0.6.
		const int goal = data.isStackable() ? data.ConditionValue() : 1;
		const int value = data.isStackable() ? data.Value() : 업적::IsAchieved(data.id());
		// A goal of 0 would divide by zero and counts as full. The clamp holds the picture at 1
		// for 70 of 50, while the text still says 70/50.
		_imgGauge->SetFill(goal > 0 ? std::clamp(static_cast<float>(value) / static_cast<float>(goal), 0.f, 1.f) : 1);
		_txtGauge->SetText(Format("{0}/{1}", value, goal));
		// True from the start for whatever has a reward, achieved or not. The button is therefore
		// there early, and its gray picture tells that nothing can be taken yet.
		const bool isWaiting = data.hasReward() && !data.received;
		_btnReceive->GetObject().SetActive(isWaiting);
		_btnReceive->GetObject().Get<engine::Image>()->SetPicture(data.canGetReward() ? "Panel/Button"
		                                                                              : "Panel/Button/Gray");
		_btnReceive->RefreshColor();
		// An achieved entry whose reward still waits isn't marked as done; one without a reward
		// is, as soon as it is achieved.
		_onAchieved->SetActive(data.received || (!isWaiting && 업적::IsAchieved(data.id())));
		GetObject().Get<engine::Image>()->SetPicture(data.canGetReward() ? "Panel/Waiting" : "Panel/Slot");
	}

private:
	void ShowReward(const Achievement &data) // "AC_50", or the key of a thing
	{
		// Emptied first, because the ways below don't fill both: without a reward neither is set,
		// and the key of a thing sets just the text.
		_imgReward->SetPicture("");
		_txtReward->SetText("");
		if(!data.hasReward())
			return;
		const std::vector<std::string_view> words = Split(data.reward(), '_');
		// "AC_50" splits into "AC" and "50", which gives a currency icon and the text 50. A longer
		// first word, or a third part, makes the whole string a key to look up.
		if(words[0].size() == 2 && words.size() == 2) {
			_imgReward->SetPicture(Global_ResourceLoader::LoadIcon(BackendKey::GetCurrencyType(words[0]), true));
			_txtReward->SetText(std::string(words[1]));
		} else {
			_txtReward->SetText(KeyExtension::GetName(data.reward()));
		}
	}

	engine::Child<engine::Image> _imgGrade{this, "Grade"}, _imgGauge{this, "Fill"}, _imgReward{this, "RewardIcon"};
	engine::Child<engine::Label> _txtName{this, "Name"}, _txtGauge{this, "Progress"}, _txtReward{this, "Reward"};
	engine::Child<SubUI_ButtonWithCondition> _btnReceive{this, "Take"};
	engine::Child<engine::Object> _onAchieved{this, "Done"};
};
const engine::ComponentType<SubUI_Achievement> rowType{"SubUI_Achievement"};

class UI_Achievement final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabRow", _prefabRow);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		for(const Ref<Achievement> &each : 업적::achievementList()) {
			auto *row = _prefabRow.Make(_parentAchievements).Get<SubUI_Achievement>();
			row->SetData(*each, [this](int id) { StartRoutine(ReceiveAchievement(id)); });
			_achievementList.push_back({each->id(), row});
		}
		SortUI();
		// Tab i stands for categories[i], so there can't be more tabs than entries in that array.
		// A dot lights up when at least one reward of its category can be taken.
		for(int i = 0; i < static_cast<int>(_tabs->tabs.size()); ++i)
			DotOf(i)->SetActive(std::ranges::any_of(업적::achievementList(), [i](const Ref<Achievement> &each) {
				return each->category() == categories[i] && each->canGetReward();
			}));
		const int season = static_cast<int>(_tabs->tabs.size()) - 1; // what was earned in it can be taken after it, too
		// Reads the dot that the loop above has just set, so it has to come after it.
		_tabs->tabs[season]->GetObject().SetActive(Global_UserData::이벤트::hasEventAchievement() ||
		                                           DotOf(season)->IsActive());
		_tabs->Init([this](int index) { OnTabButtonClicked(index); });
	}

private:
	static constexpr int categories[] = {0, 1, 2, 3, 10}; // the last belongs to a season
	engine::Object *DotOf(int tab) const { return _tabs->tabs[tab]->GetObject().Find("Dot"); }

	void OnTabButtonClicked(int index)
	{
		// The dot goes out once the tab has been looked at, even if its rewards are left lying.
		DotOf(index)->SetActive(false);
		for(const auto &[id, row] : _achievementList) {
			// An id that is no longer found gives null, and its row is hidden.
			const Achievement *data = 업적::GetAchievement(id);
			row->GetObject().SetActive(data && data->category() == categories[index]);
		}
	}
	// What can be taken comes first, what is done last.
	void SortUI()
	{
		// Counts the places already taken at the top, so rows with a reward keep their order among
		// themselves. With A done, B takeable, C open and D takeable, A goes to the end, B to 0
		// and D to 1, which gives B, D, C, A.
		int waiting = 0;
		for(const auto &[id, row] : _achievementList) {
			const Achievement *data = 업적::GetAchievement(id);
			if(data && data->canGetReward())
				row->GetObject().SetSiblingIndex(waiting++);
			else if(업적::IsAchieved(id))
				row->GetObject().SetAsLast();
		}
	}
	engine::Routine ReceiveAchievement(int id)
	{
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		const Ref<WaitForNetworkEvent> event = new WaitForNetworkEvent;
		Global_NetworkHelper::ReceiveAchievement(
		    id, [answer = event->CreateSubEvent()](bool isSuccess, int error) { answer->Callback(isSuccess, error); });
		co_await event;
		if(event->ShowFailure())
			co_return;
		// Both loads report to sub-events of the same wait, so the rows are redrawn after the
		// account's new state has come in.
		Global_UserData::인벤토리::LoadInventory(event->CreateSubEvent());
		업적::OnLoadUserData(event->CreateSubEvent());
		co_await event;
		if(event->ShowFailure())
			co_return;
		// Looks the achievement up afresh, since the load may have replaced the object that the
		// row was built from.
		for(const auto &[rowId, row] : _achievementList)
			if(const Achievement *data = 업적::GetAchievement(rowId); data && rowId == id)
				row->RefreshUI(*data);
		SortUI();
	}

	engine::Prefab _prefabRow;
	engine::Child<TabBar> _tabs{this, "Tabs"};
	engine::Child<engine::Object> _parentAchievements{this, "Content"};
	std::vector<std::pair<int, SubUI_Achievement *>> _achievementList;
};
const engine::ComponentType<UI_Achievement> screenType{"UI_Achievement"};

struct Interface_Achievement final : Interface_Base<UI_Achievement> {
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Title_Open업적UI);
		CloseOn(UIEventID::Title_Close업적UI);
	}
	void OnRefObjectClosed() override { Global_LobbyGuideChecker::Check_On로비씬진입(); }
};
const engine::ComponentType<Interface_Achievement> controllerType{"Interface_Achievement"};

}
