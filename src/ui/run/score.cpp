// What a run was worth, line by line, and what the account gets for it.
#include "items/score.h"

#include "account/settings.h"
#include "campaign/campaign.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/scores.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/resource_loader.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "engine/fade.h"
#include "engine/tween.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/scroll_view.h"
#include "items/run_modifiers.h"
#include "ui/framework/colors.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/tooltip_data.h"
#include "ui/run/poster.h"
#include "ui/run/score_row.h"

using namespace Global_CampaignData;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;

static const engine::ComponentType<SubUI_Score> rowType{"SubUI_Score"};

// The shared end of the three Init forms. Rows are reused, so the name's colour is set each time;
// otherwise a row that last held an oath would keep that oath's tint. The key is stored for the
// tooltip.
void SubUI_Score::Show(std::string key, const std::string &name, int value)
{
	_scoreKey = std::move(key);
	_txtName->SetText(name);
	_txtName->SetColor({1, 0.96f, 0.86f, 1});
	_txtValue->SetText(std::to_string(value));
}

void SubUI_Score::Init(const Score &score)
{
	// The id is padded to four digits, so 7 gives SCORE_0007. A score that shows its value gets it
	// behind the name, as in "Name x 3", while the number column holds the points from
	// ScoreValue().
	const std::string key = Format("SCORE_{0:D4}", score.id()), name = KeyExtension::GetName(key);
	Show(key, score.showsValue() ? Format("{0} x {1}", name, score.Value()) : name, score.ScoreValue());
}

// Here the points come ready-made and no count is put behind the name.
void SubUI_Score::Init(const std::string &key, int score) { Show(key, KeyExtension::GetName(key), score); }

void SubUI_Score::Init(MagnaCartaID oath)
{
	const MagnaCartaTableData &row = *Global_DataSheetLoader::Instance().GetMagnaCartaTableData(oath);
	Show("", KeyExtension::GetName(row.key), row.difficulty * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY);
	// Must follow Show, which resets the name to its normal colour. A difficulty below zero also
	// makes the points negative; zero still gets the good colour.
	_txtName->SetColor(row.difficulty < 0 ? badColor : goodColor);
}

void SubUI_Score::ShowTooltip()
{
	// A row without a key has no tooltip.
	if(!_scoreKey.empty())
		UI::Call_UIEvent(UIEventID::ToolTipShow, Data_Tooltip(_scoreKey, true, false, false), GetObject().Position());
}

namespace {

// The score screen. Init fills in rows, totals, bonus lines and portrait in one go, then starts
// ShowUI, which plays the entrance and frees the confirm button at its end. Confirming calls the
// callback and asks for the screen to be closed.
class UI_Score final : public UI_Base {
public:
	void Describe(engine::Fields &fields) override
	{
		UI_Base::Describe(fields);
		fields("prefabRow", _prefabRow);
	}
	void OnCreate() override
	{
		UI_Base::OnCreate();
		_btnConfirm->SetInteractable(false);
	}
	void Init(const std::function<void()> &onConfirmClicked, bool campaignClear);

private:
	SubUI_Score &NextRow();
	void ShowBonus(bool campaignClear);
	void ShowPortrait();
	engine::Routine ShowUI();
	void OnClick_Confirm();

	engine::Prefab _prefabRow;
	engine::Child<engine::Button> _btnConfirm{this, "Confirm"};
	engine::Child<engine::Label> _uiNameText{this, "Title"}, _totalScoreText{this, "Total"}, _coinText{this, "Coins"},
	    _scoreBonusText{this, "ScoreBonus"}, _coinBonusText{this, "CoinBonus"}, _heroName{this, "HeroName"};
	engine::Child<engine::Image> _badgeImage{this, "Badge"};
	engine::Child<engine::ScrollView> _scrollRect{this, "Rows"};
	engine::Child<engine::Object> _scorePanel{this, "Panel"}, _parentPortrait{this, "Portrait"},
	    _subUIGridTransform{this, "Rows/Content"};
	std::vector<engine::Weak<SubUI_Score>> _scoreUIList; // it only grows
	// Rows in use, counted from the front of _scoreUIList. Those behind are spares, which Init
	// hides.
	std::size_t _rowCount = 0;
	engine::Weak<Graphic_Portrait> _portrait;
	std::function<void()> _onConfirmClicked;
};
const engine::ComponentType<UI_Score> screenType{"UI_Score"};

// Hands out rows in order and makes a new one from the prefab only when the existing ones are used
// up: with five made and five in use, a sixth is added. A reused row still shows its old text, so
// the caller has to Init it.
SubUI_Score &UI_Score::NextRow()
{
	if(_rowCount == _scoreUIList.size())
		_scoreUIList.push_back(_prefabRow.Make(_subUIGridTransform).Get<SubUI_Score>());
	SubUI_Score &row = *_scoreUIList[_rowCount++];
	row.GetObject().SetActive(true);
	return row;
}

void UI_Score::Init(const std::function<void()> &onConfirmClicked, bool campaignClear)
{
	_onConfirmClicked = onConfirmClicked;
	_btnConfirm->onClick.Set(this, &UI_Score::OnClick_Confirm);
	// Starting again from zero lets NextRow reuse the rows of an earlier showing.
	_rowCount = 0;
	for(const Score *score : 점수::achievedScoreList())
		NextRow().Init(*score);
	// Oaths get lines only after a clear in this mode, so a failed run lists its scores alone.
	if(campaignClear && 캠페인모드 == CampaignMode::라스트리대헌장)
		for(const Ref<Data_MagnaCarta> &oath : 대헌장::cartaList())
			NextRow().Init(oath->id());
	// If eight rows exist and this sheet needs five, rows 5 to 7 are switched off here.
	for(std::size_t i = _rowCount; i < _scoreUIList.size(); ++i)
		_scoreUIList[i]->GetObject().SetActive(false);

	_uiNameText->SetText(GetText(campaignClear ? "UI_SCORE_CLEAR" : "UI_SCORE_CAMPAIGNEND"));
	// Both totals are asked of 점수 rather than added up from the rows, so changing which rows are
	// listed doesn't change them.
	_totalScoreText->SetText(std::to_string(점수::GetTotalScore(campaignClear)));
	_coinText->SetText(std::to_string(점수::GetTotalReward(월드::CurrentFloor(), campaignClear)));
	ShowBonus(campaignClear);
	ShowPortrait();
	// Comes last, since ShowUI hides and slides in the portrait that ShowPortrait has just loaded.
	StartRoutine(ShowUI());
}

// Chooses at most one pair of lines by game mode. When no case fits, both texts stay blank and
// their labels are hidden, which also clears what an earlier run left there.
void UI_Score::ShowBonus(bool campaignClear)
{
	std::string score, coins;
	const auto adversity = [](float factor) { return Format(GetText("UI_SCORE_ADVERSITYBONUS"), factor); };
	const int level = 시련::CurrentAdvValue(), difficulty = 대헌장::totalDifficulty();
	if(캠페인모드 == CampaignMode::랭크게임) {
		score = adversity(2);
		coins = adversity(1.5f);
	} else if(캠페인모드 == CampaignMode::시련의탑 && level > 0) {
		// The bonus grows in a straight line with the level: with a constant of 0.1, level 3 would
		// read 1.3. Level 0 doesn't get here, so a factor of 1 isn't shown.
		score = adversity(1 + static_cast<float>(level) * CONST::ADVERSITY_SCORE_BONUS);
		coins = adversity(1 + static_cast<float>(level) * CONST::ADVERSITY_COIN_BONUS);
	} else if(캠페인모드 == CampaignMode::라스트리대헌장 && campaignClear && !대헌장::cartaList().empty()) {
		// A negative number brings its own minus sign, so only the plus is added by hand: 30
		// becomes "+30", 0 becomes "+0" and -20 stays "-20".
		const int points = difficulty * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY;
		score = Format(GetText("UI_SCORE_CARTABONUS"), (points < 0 ? "" : "+") + std::to_string(points));
		coins = Format(GetText("UI_SCORE_CARTABONUS_REWARD"),
		               1 + static_cast<float>(difficulty) * CONST::MAGNACARTA_COIN_BONUS);
	}
	_scoreBonusText->SetText(score);
	_coinBonusText->SetText(coins);
	_scoreBonusText->GetObject().SetActive(!score.empty());
	_coinBonusText->GetObject().SetActive(!coins.empty());
}

void UI_Score::ShowPortrait()
{
	const CharacterID hero = 캐릭터::PlayerCharacter()->characterID();
	// The portrait of an earlier showing has to go, or two would stand on one another.
	if(_portrait)
		_portrait->GetObject().Destroy();
	_portrait = LoadPoster(hero, *_parentPortrait);
	_badgeImage->SetPicture(Global_ResourceLoader::LoadIcon_Badge(hero));
	_heroName->SetText(EnumExtension::DataSheetName(hero));
}

// The panel pops up, then the hero steps in. Nothing can be pulled or pressed before.
engine::Routine UI_Score::ShowUI()
{
	constexpr engine::Color hidden{1, 1, 1, 0}, white{1, 1, 1, 1};
	_scrollRect->SetEnabled(false);
	_btnConfirm->SetInteractable(false);
	_badgeImage->SetColor(hidden);
	if(_portrait)
		_portrait->SetColor(hidden);
	_scorePanel->SetScale(0);
	// Overshoots to 1.1 and settles at 1, 0.3 s in all. Each wait is as long as its tween, so the
	// second starts where the first ended.
	ScaleTo(*_scorePanel, 1.1f, 0.201f);
	co_await engine::Seconds(0.201f);
	ScaleTo(*_scorePanel, 1, 0.099f);
	co_await engine::Seconds(0.099f);
	_scrollRect->SetEnabled(true);
	// With this setting off, the portrait stays at alpha 0 and the button is freed 0.3 s sooner.
	if(_portrait && Global_UserData::설정::displayStandingIllust) {
		engine::Object &portrait = _portrait->GetObject();
		// The template's place is the goal. The portrait starts 300 away along x and slides back
		// in 0.3 s, coming up grey in the first 0.1 s and then brightening to white.
		const engine::Vec2 place = portrait.AnchoredPosition();
		portrait.SetAnchoredPosition(place + engine::Vec2{300, 0});
		_portrait->DOColor({0.7f, 0.7f, 0.7f, 1}, 0.1f);
		MoveAnchoredTo(portrait, place, 0.3f);
		co_await engine::Seconds(0.1f);
		_portrait->DOColor(white, 0.3f);
		co_await engine::Seconds(0.2f);
	}
	_btnConfirm->SetInteractable(true);
	ColorTo(*_badgeImage, white, 0.3f);
}

void UI_Score::OnClick_Confirm()
{
	// Emptying the member before the call means that a second press finds nothing to report, and
	// that the function stays alive while it runs.
	if(const auto onConfirm = std::exchange(_onConfirmClicked, nullptr))
		onConfirm();
	// Sent even when there was no callback, so the screen can be closed in any case.
	UI::Call_UIEvent(UIEventID::Share_CloseScoreUI);
}

// Ties the opening event to UI_Score::Init and the screen's end to the event OnClick_Confirm
// sends.
const engine::ComponentType<
    PlainInterface<UI_Score, UIEventID::Share_OpenScoreUI, UIEventID::Share_CloseScoreUI, &UI_Score::Init>>
    controllerType{"Interface_Score"};

}
