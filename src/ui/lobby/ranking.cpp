// Who climbed best, by hero, class and mode. One's own row is found by its colour.
#include "account/user_data.h"
#include "core/format.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/ids/lobby_menu.h"
#include "core/local_save.h"
#include "core/resource_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/if_alive.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"
#include "ui/framework/interface_base.h"
#include "ui/lobby/tab_bar.h"
#include "ui/run/poster.h"

#include <algorithm>

using KeyExtension::GetText;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

std::string MsToTime(int ms)
{
	if(ms < 1 || ms >= 86'400'000)
		return "Out of Range";
	return Format("{0:D2}:{1:D2}:{2:D2}.{3:D3}", ms / 3'600'000, ms / 60'000 % 60, ms / 1000 % 60, ms % 1000);
}

class SubUI_RankingElement final : public engine::Component {
public:
	void SetValue(const PlayerLeaderboardEntry &entry, CampaignMode mode)
	{
		const bool isOwn = entry.displayName == Global_UserData::닉네임();
		_txtRank->SetText(std::to_string(entry.position + 1));
		_txtNickName->SetText(entry.displayName);
		_txtScore->SetText(mode == CampaignMode::시련10스피드런 ? MsToTime(-entry.value)
		                                                         : std::to_string(entry.value));
		_imgFrame->SetPicture(PictureOf(entry, "FRAME", "P_Frame"));
		_imgIcon->SetPicture(PictureOf(entry, "ICON", "P_Icon"));
		GetObject().Get<engine::Image>()->SetPicture(isOwn ? "Panel/Waiting" : "Panel/Slot");
		for(engine::Label *label : {_txtRank.Get(), _txtNickName.Get(), _txtScore.Get()})
			label->SetColor(isOwn ? engine::Color{1, 0.5f, 0, 1} : engine::Color{1, 0.96f, 0.86f, 1});
	}

private:
	static std::string PictureOf(const PlayerLeaderboardEntry &entry, const char *kind, const char *statistic)
	{
		const auto found = entry.statistics.find(statistic);
		const int number = found == entry.statistics.end() ? 9999 : found->second;
		return Global_ResourceLoader::LoadIcon_ProfileIcon(Format("{0}_{1:D4}", kind, number));
	}

	engine::Child<engine::Label> _txtRank{this, "Rank"}, _txtNickName{this, "Name"}, _txtScore{this, "Score"};
	engine::Child<engine::Image> _imgFrame{this, "Frame"}, _imgIcon{this, "Icon"};
};
const engine::ComponentType<SubUI_RankingElement> rowType{"SubUI_RankingElement"};

class UI_Ranking final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabRow", _prefabRow);
	}
	void OnStart() override
	{
		UI_Base::OnStart();
		UI::Call_UIEvent(UIEventID::Share_Hide상단바재화);
		const int character = static_cast<int>(Save::GetRecentShowedRankingCharacter());
		_heroes->Init([this](int index) { OnClick_CharacterTab(index); }, character / 10);
		_classes->Init([this](int index) { OnClick_ClassView(index); }, character % 10);
		_modes->Init([this](int index) { OnClick_CampaignMode(static_cast<CampaignMode>(index)); },
		             static_cast<int>(Save::GetRecentShowedRankingMode()));
		_kinds->Init([this](int index) { OnClick_RankType(index == 0); }, Save::GetRecentShowedRankingType() ? 0 : 1);
		_isReady = true;
		RefreshRanking();
	}
	void Dispose(std::function<void()> onEndDispose) override
	{
		UI::Call_UIEvent(UIEventID::Share_Show상단바재화);
		UI_Base::Dispose(std::move(onEndDispose));
	}
	void RefreshPortrait()
	{
		if(_portrait)
			_portrait->GetObject().Destroy();
		_portrait = LoadPoster(_character, *_parentPortrait);
		_txtClass->SetText(EnumExtension::DataSheetName(_character));
	}

private:
	void OnClick_CharacterTab(int hero)
	{
		const int classes = hero == 2 ? 3 : static_cast<int>(_classes->tabs.size()); // of Iris, so far
		for(int i = 0; i < static_cast<int>(_classes->tabs.size()); ++i) {
			engine::Object &tab = _classes->tabs[i]->GetObject();
			tab.SetActive(i < classes);
			if(i < classes)
				tab.Find("Label")->Get<engine::Label>()->SetText(
				    EnumExtension::DataSheetName(static_cast<CharacterID>(hero * 10 + i)));
		}
		_hero = hero;
		if(_isReady)
			_classes->Choose(0);
	}
	void OnClick_ClassView(int index)
	{
		_character = static_cast<CharacterID>(_hero * 10 + index);
		Save::SetRecentShowedRankingCharacter(_character);
		RefreshPortrait();
		RefreshRanking();
	}
	void OnClick_CampaignMode(CampaignMode mode)
	{
		_mode = mode;
		Save::SetRecentShowedRankingMode(mode);
		RefreshRanking();
	}
	void OnClick_RankType(bool isMyRankMode)
	{
		_isMyRankMode = isMyRankMode;
		Save::SetRecentShowedRankingType(isMyRankMode);
		RefreshRanking();
	}

	void RefreshRanking()
	{
		if(!_isReady)
			return;
		const auto show = [this, request = ++_request](bool isSuccess, const std::vector<Ref<PlayerLeaderboardEntry>> &all) {
			if(request == _request) // else something else was chosen meanwhile
				Show(isSuccess, all);
		};
		Global_NetworkHelper::LoadRankingData(BackendKey::GetLeaderBoardKey(_character, _mode), _isMyRankMode, 20,
		                                      engine::IfAlive(this, show));
	}
	void Show(bool isSuccess, std::vector<Ref<PlayerLeaderboardEntry>> entries)
	{
		// Who has no result yet stands on no board.
		const auto own = std::ranges::find(entries, Global_UserData::닉네임(), &PlayerLeaderboardEntry::displayName);
		bool isThere = own != entries.end();
		if(isThere && (*own)->value == 0) {
			entries.erase(own);
			isThere = false;
		}
		const char *notice = !isSuccess                   ? "NOTICE_NETWORKERROR"
		                     : _isMyRankMode && !isThere ? "NOTICE_NOMYRANK"
		                                                  : nullptr;
		if(notice)
			entries.clear();
		_txtNotice->SetText(notice ? GetText(notice) : "");
		while(_elements.size() < entries.size())
			_elements.push_back(_prefabRow.Make(_elementParent).Get<SubUI_RankingElement>());
		for(std::size_t i = 0; i < _elements.size(); ++i) {
			_elements[i]->GetObject().SetActive(i < entries.size());
			if(i < entries.size())
				_elements[i]->SetValue(*entries[i], _mode);
		}
	}

	engine::Prefab _prefabRow;
	engine::Child<TabBar> _heroes{this, "Heroes"}, _classes{this, "Classes"}, _modes{this, "Modes"},
	    _kinds{this, "Kinds"};
	engine::Child<engine::Object> _parentPortrait{this, "Portrait"}, _elementParent{this, "Content"};
	engine::Child<engine::Label> _txtClass{this, "Class"}, _txtNotice{this, "Notice"};
	engine::Weak<Graphic_Portrait> _portrait;
	std::vector<SubUI_RankingElement *> _elements;
	CharacterID _character{};
	CampaignMode _mode{};
	int _hero = 0, _request = 0;
	bool _isMyRankMode = true, _isReady = false;
};
const engine::ComponentType<UI_Ranking> screenType{"UI_Ranking"};

class Interface_Ranking final : public Interface_Base<UI_Ranking> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		CallOn(UIEventID::Title_Open로비메뉴UI, [this](LobbyMenu menu) {
			if(menu != LobbyMenu::랭킹)
				Close();
			else if(!IsShowing())
				Open();
		});
		DoOn(UIEventID::Share_캐릭터초상화갱신, &UI_Ranking::RefreshPortrait);
		CloseOn(UIEventID::Title_Close로비UI);
	}
};
const engine::ComponentType<Interface_Ranking> controllerType{"Interface_Ranking"};

}
