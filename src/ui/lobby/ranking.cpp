// The page with the best guests, for each class and way to climb. The modes are told apart by what they count; ranked
// games also show the streak of each guest.
#include "account/user_data.h"
#include "core/format.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/local_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/failure.h"
#include "engine/if_alive.h"
#include "engine/ui/scroll_view.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"
#include "online/catalog_item.h"
#include "ui/framework/row_pool.h"
#include "ui/lobby/identity.h"
#include "ui/lobby/lobby_page.h"
#include "ui/lobby/tab_bar.h"
#include "ui/records/words.h"
#include "ui/run/poster.h"

#include <nlohmann/json.hpp>

using engine::Json;
using Global_UserData::닉네임;
using KeyExtension::GetText;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

constexpr int CLASSES_PER_HERO = 10; // their numbers begin anew with each hero
constexpr int BOARD_SIZE = 20;

// One guest on the board. SetValue may be called again for another guest, so it sets or clears
// everything the row shows, and the streak arrives later by its own request.
class SubUI_RankingElement final : public engine::Component {
public:
	void SetValue(Ref<PlayerLeaderboardEntry> entry, CampaignMode mode);
	engine::Button &moreInfo() const { return *_btnMoreInfo; }

private:
	void LoadWinStreakInfo();
	void ShowStreak(const std::optional<std::string> &value);

	engine::Child<SubUI_Identity> _identity{this, "Guest"};
	engine::Child<engine::Label> _txtRank{this, "Rank"}, _txtNickName{this, "Name"}, _txtScore{this, "Score"},
	    _txtWinStreak{this, "Wins"};
	engine::Child<engine::Button> _btnMoreInfo{this, "More"};
	engine::Children<SubUI_RunFace> _charIcons{this, "Run"};
	// The entry now on show; it also tells whether a streak that arrives late still belongs here.
	Ref<PlayerLeaderboardEntry> _refInfo;
};
const engine::ComponentType<SubUI_RankingElement> rowType{"SubUI_RankingElement"};

void SubUI_RankingElement::SetValue(Ref<PlayerLeaderboardEntry> entry, CampaignMode mode)
{
	_refInfo = std::move(entry);
	_identity->Show(*_refInfo);
	// Positions count from zero: position 0 is shown as 1.
	_txtRank->SetText(std::to_string(_refInfo->position + 1));
	// Times of the speed run are stored negated, so that the shorter one is the greater value:
	// -754 goes to RaceTimeText as 754.
	_txtScore->SetText(mode == CampaignMode::시련10스피드런 ? RaceTimeText(-_refInfo->value)
	                                                        : std::to_string(_refInfo->value));
	// The own entry is known by its displayed name, as in ShowBoard, and is drawn in orange.
	const bool isOwn = _refInfo->displayName == 닉네임();
	for(engine::Label *label : {_txtRank.Get(), _txtNickName.Get(), _txtScore.Get()})
		label->SetColor(isOwn ? engine::Color{1, 0.5f, 0, 1} : engine::Color{1, 0.96f, 0.86f, 1});
	// Puts "?" and no faces in place of the former guest's streak until the answer comes. In the
	// other modes the faces simply stay hidden.
	ShowStreak({});
	const bool hasStreak = mode == CampaignMode::랭크게임;
	_txtWinStreak->GetObject().SetActive(hasStreak);
	_txtNickName->GetObject().SetSize({hasStreak ? 152.f : 372.f, 30}); // as far as the runs or the points
	if(hasStreak)
		LoadWinStreakInfo();
}

void SubUI_RankingElement::LoadWinStreakInfo()
{
	// Holds on to the entry it asks for. If the row has been given another one by the time of the
	// answer, the two differ and the answer is dropped.
	const auto onLoaded = [this, asked = _refInfo](bool isSuccess, const std::optional<std::string> &value) {
		if(asked == _refInfo)
			ShowStreak(isSuccess ? value : std::nullopt);
	};
	Global_NetworkHelper::LoadSingleUserData(_refInfo->playerId, std::string(BackendKey::RANKGAME_THUMBNAILKEY),
	                                         engine::IfAlive(this, onLoaded));
}

// Draws the faces of a streak and the number of its wins. A missing, empty or unreadable record
// leaves "?" and no faces.
void SubUI_RankingElement::ShowStreak(const std::optional<std::string> &value)
{
	std::vector<CharacterID> heroes;
	bool isLost = false;
	std::string wins = "?";
	try {
		if(value && !value->empty()) {
			const Json streak = engine::ParseJson(*value).at("HighScoreData");
			for(const Json &face : streak.at("Faces"))
				heroes.push_back(Key::GetID<CharacterID>(face.at("PlayerID").get<std::string>()));
			isLost = JsonObjectExtension::GetInt(streak, "ClearState") <= 0;
			// The last run of a streak may be the lost one and doesn't count as a win: four faces
			// with ClearState 0 give 3. The test for an empty list keeps the unsigned size from
			// wrapping below zero.
			wins = Format(GetText("UI_RANKING_WINSTREAK"), heroes.size() - (isLost && !heroes.empty()));
		}
	} catch(const std::exception &) { // from another version of the game: as if there were none
		// Some heroes may have been added before the failure, so they are thrown away. The text is
		// still "?", as it is set last.
		heroes.clear();
	}
	_txtWinStreak->SetText(wins);
	// Runs beyond the number of icons are left out. The lost mark below compares with the full
	// list, not with this count: of seven runs on five icons none is marked, because the lost
	// seventh isn't among them.
	const std::size_t count = std::min(heroes.size(), _charIcons.size());
	for(std::size_t i = 0; i < _charIcons.size(); ++i) {
		_charIcons[i]->GetObject().SetActive(i < count);
		if(i < count)
			_charIcons[i]->SetData(heroes[i], isLost && i + 1 == heroes.size());
	}
}

// Shows one board for the chosen class, mode and type. A tab stores its choice and calls Refresh,
// which redraws tabs and portrait at once and requests the entries; ShowBoard fills the rows when
// they arrive, or ShowNotice takes their place.
class UI_Ranking final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabRow", _elements.prefab);
	}
	void OnStart() override;
	// Raises the counterpart of the event that OnStart raised, so the currencies in the top bar
	// are gone only while this screen is there.
	void Dispose(std::function<void()> onEndDispose) override
	{
		UI_Base::Dispose(std::move(onEndDispose));
		UI::Call_UIEvent(UIEventID::Share_Show상단바재화);
	}
	void RefreshPortrait();

private:
	using Tabs = engine::Children<engine::Button>;
	// Gives each tab its click. The function passed in gets the tab's index, stores the choice and
	// returns whether it differs from the one before; only then do the sound and Refresh follow.
	template <class Choose> void Wire(Tabs &tabs, Choose choose);
	void Refresh();
	void RefreshTabs();
	void RefreshRanking();
	void ShowBoard(bool isSuccess, std::vector<Ref<PlayerLeaderboardEntry>> entries);
	void ShowNotice(const char *textKey);
	void OnClick_MoreInfoOfEntry(const Ref<PlayerLeaderboardEntry> &entry);

	// An id holds both choices: 12 is hero 1 with class 2.
	int HeroIndex() const { return static_cast<int>(_currentCharacterID) / CLASSES_PER_HERO; }
	int ClassIndex() const { return static_cast<int>(_currentCharacterID) % CLASSES_PER_HERO; }

	Tabs _heroes{this, "Hero"}, _classes{this, "Class"}, _modes{this, "Mode"}, _types{this, "Type"};
	engine::Child<engine::Object> _parentPortrait{this, "Portrait"}, _elementParent{this, "Rows/Content"};
	engine::Child<engine::ScrollView> _scrollRect{this, "Rows"};
	engine::Child<engine::Label> _txtNotice{this, "Notice"}, _className{this, "ClassName"}, _valueName{this, "Counted"};
	RowPool<SubUI_RankingElement> _elements;
	// Weak, because the portrait is an object of the scene and not owned here; it is tested before
	// each use.
	engine::Weak<Graphic_Portrait> _portrait;
	CharacterID _currentCharacterID{};
	CampaignMode _campaignMode{};
	bool _isMyRankMode = true;
};
const engine::ComponentType<UI_Ranking> screenType{"UI_Ranking"};

void PlayClick() { Sound_Global::Instance->Play(Sound_Global::UI_일반클릭); }

// Pressing the chosen one again changes nothing.
template <class Choose> void UI_Ranking::Wire(Tabs &tabs, Choose choose)
{
	for(int i = 0; i < static_cast<int>(tabs.size()); ++i)
		tabs[i]->onClick.Set([this, i, choose] {
			if(!choose(i))
				return;
			PlayClick();
			Refresh();
		});
}

void UI_Ranking::OnStart()
{
	UI_Base::OnStart();
	UI::Call_UIEvent(UIEventID::Share_Hide상단바재화);
	// The page opens with the choices saved when the tabs were last pressed.
	_currentCharacterID = Save::GetRecentShowedRankingCharacter();
	_campaignMode = Save::GetRecentShowedRankingMode();
	_isMyRankMode = Save::GetRecentShowedRankingType();
	// Shared by the hero and class tabs, as both end in one id.
	const auto chooseClass = [this](int id) {
		const auto chosen = static_cast<CharacterID>(id);
		Save::SetRecentShowedRankingCharacter(chosen);
		// The exchange stores the new id and hands back the old one, so a single comparison tells
		// whether anything changed.
		return std::exchange(_currentCharacterID, chosen) != chosen;
	};
	// The first test is needed: with id 12 chosen, pressing hero 1 would otherwise lead to id 10
	// and lose the class. Another hero starts with the first class.
	Wire(_heroes, [this, chooseClass](int i) { return i != HeroIndex() && chooseClass(i * CLASSES_PER_HERO); });
	// Keeps the hero and changes the class: with hero 1, tab 2 gives 12.
	Wire(_classes, [this, chooseClass](int i) { return chooseClass(HeroIndex() * CLASSES_PER_HERO + i); });
	Wire(_modes, [this](int i) {
		const auto chosen = static_cast<CampaignMode>(i);
		Save::SetRecentShowedRankingMode(chosen);
		return std::exchange(_campaignMode, chosen) != chosen;
	});
	// The first tab stands for the own rank, any other for the general board.
	Wire(_types, [this](int i) {
		const bool isMine = i == 0;
		Save::SetRecentShowedRankingType(isMine);
		return std::exchange(_isMyRankMode, isMine) != isMine;
	});
	Refresh();
}

void UI_Ranking::Refresh()
{
	RefreshTabs();
	RefreshPortrait();
	RefreshRanking();
}

// Marks the chosen tab in each group and renames the class tabs, whose meaning depends on the
// hero.
void UI_Ranking::RefreshTabs()
{
	const auto show = [](Tabs &tabs, int chosen) {
		for(int i = 0; i < static_cast<int>(tabs.size()); ++i)
			ShowChosen(*tabs[i], i == chosen);
	};
	const auto classAt = [this](int i) { return static_cast<CharacterID>(HeroIndex() * CLASSES_PER_HERO + i); };
	for(int i = 0; i < static_cast<int>(_classes.size()); ++i) {
		engine::Object &tab = _classes[i]->GetObject();
		// The test goes by id, so a hero numbered after her would lose the fourth class as well.
		tab.SetActive(i < 3 || _currentCharacterID < CharacterID::Iris_Ranger); // she has no more classes yet
		// A hidden tab may stand for an id without a class, so no name is asked for it.
		if(tab.IsActive())
			tab.Find("Label")->Get<engine::Label>()->SetText(EnumExtension::DataSheetName(classAt(i)));
	}
	show(_heroes, HeroIndex());
	show(_classes, ClassIndex());
	show(_modes, static_cast<int>(_campaignMode));
	show(_types, _isMyRankMode ? 0 : 1);
	_className->SetText(EnumExtension::DataSheetName(_currentCharacterID));
	_valueName->SetText(
	    GetText(_campaignMode == CampaignMode::시련10스피드런 ? "UI_RANKING_TIME" : "UI_RANKING_SCORE"));
}

// Also called from outside Refresh, by the event that Interface_Ranking listens to. The old
// portrait goes first, and as LoadPoster may return nothing, the new one is tested before it is
// posed.
void UI_Ranking::RefreshPortrait()
{
	if(_portrait)
		_portrait->GetObject().Destroy();
	_portrait = LoadPoster(_currentCharacterID, *_parentPortrait);
	if(_portrait)
		_portrait->SetAs(PortraitState::Normal);
}

void UI_Ranking::RefreshRanking()
{
	const auto onLoaded = [this](bool isSuccess, const std::vector<Ref<PlayerLeaderboardEntry>> &entries) {
		ShowBoard(isSuccess, entries);
	};
	Global_NetworkHelper::LoadRankingData(BackendKey::GetLeaderBoardKey(_currentCharacterID, _campaignMode),
	                                      _isMyRankMode, BOARD_SIZE, engine::IfAlive(this, onLoaded));
}

// Takes the entries by value, because the own one may have to be removed.
void UI_Ranking::ShowBoard(bool isSuccess, std::vector<Ref<PlayerLeaderboardEntry>> entries)
{
	if(!isSuccess)
		return ShowNotice("NOTICE_NETWORKERROR");
	const auto own = std::ranges::find_if(entries, [](const auto &entry) { return entry->displayName == 닉네임(); });
	// A value of 0 counts as not ranked, though the backend sent an entry for it.
	const bool isRanked = own != entries.end() && (*own)->value != 0;
	// An own entry without a score is left out of the general board too. The iterator is dead
	// after this, which is why isRanked was worked out before.
	if(own != entries.end() && !isRanked)
		entries.erase(own);
	// Only the view of the own rank needs an own score; the general board is shown without one.
	if(_isMyRankMode && !isRanked)
		return ShowNotice("NOTICE_NOMYRANK");
	// These two lines undo what an earlier ShowNotice has switched.
	_txtNotice->GetObject().SetActive(false);
	_valueName->GetObject().SetActive(true);
	_scrollRect->ScrollToTop();
	_elements.Fill(_elementParent, entries, [this](SubUI_RankingElement &row, const auto &entry) {
		row.SetValue(entry, _campaignMode);
		// The button keeps its own reference to the entry, since the list is gone when this method
		// ends.
		row.moreInfo().onClick.Set([this, entry] { OnClick_MoreInfoOfEntry(entry); });
	});
}

void UI_Ranking::ShowNotice(const char *textKey)
{
	// Without this the rows of the former board would stay under the notice.
	_elements.Clear();
	_valueName->GetObject().SetActive(false);
	_txtNotice->GetObject().SetActive(true);
	_txtNotice->SetText(GetText(textKey));
}

// Opens the run, or the runs of the streak, that brought this place. Somebody without one has nothing to show.
void UI_Ranking::OnClick_MoreInfoOfEntry(const Ref<PlayerLeaderboardEntry> &entry)
{
	// Read now and carried along, because another mode may be chosen before the answer arrives;
	// the answer must be read as what was asked for.
	const bool isStreak = _campaignMode == CampaignMode::랭크게임;
	const auto onLoaded = [entry, isStreak](bool isSuccess, const std::optional<std::string> &value) {
		if(!isSuccess || !value)
			return;
		Json record;
		try {
			// Text that can't be parsed and a streak without its data both throw, and either way
			// nothing is opened.
			record = engine::ParseJson(*value);
			if(isStreak)
				record = Json(record.at("HighScoreData").at("Datas"));
		} catch(const std::exception &) {
			return;
		}
		// A streak has to be a list of runs and a single record an object; a record of another
		// shape opens nothing.
		if(isStreak && record.is_array())
			UI::Call_UIEvent(UIEventID::Title_Open랭킹기록UI_연승기록, entry.get(), record);
		else if(!isStreak && record.is_object())
			UI::Call_UIEvent(UIEventID::Title_Open랭킹기록UI, entry.get(), record);
	};
	// Streaks lie under one key for all classes, while a best record has a key for each class and
	// mode.
	const std::string key = isStreak ? std::string(BackendKey::RANKGAME_RECORDKEY)
	                                 : BackendKey::GetBestRecordKey(_currentCharacterID, _campaignMode);
	Global_NetworkHelper::LoadSingleUserData(entry->playerId, key, engine::IfAlive(this, onLoaded));
}

struct Interface_Ranking final : LobbyPage<UI_Ranking, LobbyMenu::랭킹> {
	void OnCreate() override
	{
		LobbyPage::OnCreate();
		// This redraws the portrait alone; the board isn't requested again.
		DoOn(UIEventID::Share_캐릭터초상화갱신, &UI_Ranking::RefreshPortrait);
	}
};
const engine::ComponentType<Interface_Ranking> controllerType{"Interface_Ranking"};

}
