// How the next run is to be: the tower at some level of adversity, under oaths, or ranked; with a master key or
// without.
#include "account/inventory.h"
#include "account/settings.h"
#include "account/user_data.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/campaign_mode.h"
#include "core/ids/character_id.h"
#include "core/local_save.h"
#include "core/magna_carta_option.h"
#include "core/resource_loader.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "online/backend_helper.h"
#include "online/backend_key.h"
#include "story/mini_guides.h"
#include "ui/framework/interface_base.h"
#include "ui/hud/item_card.h"
#include "ui/hud/tooltip_source.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <optional>

using KeyExtension::GetText;
using UI = Global_UIEventSystem;
using namespace Global_UserData;

namespace {

// One step below level 0 of the tower. The left arrow leads to it, OnConfirmClicked turns it into
// a mode of its own, and it is never saved as the recent level.
constexpr int tutorialLevel = -1;

// What the panel of a mode has to show.
struct Choice {
	CampaignMode mode = CampaignMode::시련의탑;
	// The arrows keep it between tutorialLevel and CONST::ADVERSITY_MAX. It is kept while another
	// mode is shown, so going back to the tower finds it again.
	int level = 0;
	MagnaCartaOption oaths;
	// Zero outside the ranked game, as ChangeMode clears it for the other modes. The label of the
	// start button relies on that.
	int winCount = 0;
};

// Why the mode can't be played yet: the key of its text, or nothing.
const char *LockOf(const Choice &choice)
{
	switch(choice.mode) {
	case CampaignMode::라스트리대헌장:
		return 최고난이도 < 0 ? "UI_MAGNACARTA_UNLOCKNOTICE" : nullptr;
	case CampaignMode::랭크게임:
		// The beta option is asked first, so it locks the ranked game even for those who have
		// reached the highest level.
		return 설정::betaAll                       ? "UI_RANKGAME_BETAOPTION"
		       : 최고난이도 < CONST::ADVERSITY_MAX ? "UI_RANKGAME_UNLOCKNOTICE"
		                                           : nullptr;
	default:
		// One level above the best is open: with a best of 3, level 4 can be played and 5 can't.
		// With a best of -1, level 0 is open.
		return 최고난이도 + 1 < choice.level ? "UI_TITLE_ENTER_HIGHDIFFICULTY" : nullptr;
	}
}

// All ten adversities, those of the level lit.
std::string BuildAdversityDescription(int level)
{
	std::string text;
	for(int i = 1; i <= CONST::ADVERSITY_MAX; ++i) {
		const std::string line = GetText(Format("ADVERSITY_{0}_DESCRIPTION", i));
		text += (i > 1 ? "\n" : "") +
		        (i <= level ? Format("<${0}:> ", i) + line : Format("<~{0}:> ", i) + "<~" + line + ">");
	}
	return text;
}

// Draws a Choice and changes nothing in it. An arrow only reports the new level through
// onLevelChanged; the screen stores it and calls SetData again.
class SubUI_CampaignMode final : public engine::Component {
public:
	void SetData(const Choice &choice);

	// Has to be set before an arrow can be clicked, as calling an empty std::function throws. Init
	// does so before the first SetData.
	std::function<void(int level)> onLevelChanged;
	// Open to the screen, because what these two do depends on things that only the screen holds.
	engine::Child<engine::Button> btnSelectCarta{this, "ChooseOaths"}, btnShowRankRecord{this, "Record"};

private:
	void ShowAdversity(int level);
	void ShowOaths(const MagnaCartaOption &oaths, bool isOpen);
	void ShowRankGame(int winCount, bool isOpen);

	engine::Child<engine::Button> _leftBtn{this, "Easier"}, _rightBtn{this, "Harder"};
	engine::Child<SubUI_ToolTipableObject> _infoBtn{this, "Info"};
	engine::Child<engine::Label> _txtMode{this, "Mode"}, _txtLevel{this, "Level"}, _txtAbout{this, "AboutMode"},
	    _txtCartaScore{this, "OathScore"}, _txtLockPanel{this, "LockText"};
	engine::Child<engine::Image> _imgLevel{this, "Picture"};
	engine::Child<ItemCard> _rankArtifact{this, "RankArtifact"};
	engine::Child<engine::Object> _lockPanel{this, "Lock"};
};
const engine::ComponentType<SubUI_CampaignMode> modeType{"SubUI_CampaignMode"};

// Puts out the parts that not every mode uses, and lets one of the three Show methods light its
// own. A new part of that kind belongs in the list below, or it would stay visible after a change
// of mode.
void SubUI_CampaignMode::SetData(const Choice &choice)
{
	const char *lock = LockOf(choice);
	for(engine::Component *part :
	    std::initializer_list<engine::Component *>{_leftBtn, _rightBtn, _infoBtn, _txtLevel, _txtAbout, _txtCartaScore,
	                                               btnSelectCarta, btnShowRankRecord, _rankArtifact})
		part->GetObject().SetActive(false);
	_lockPanel->SetActive(lock != nullptr);
	_txtLockPanel->SetText(lock ? GetText(lock) : "");
	if(choice.mode == CampaignMode::라스트리대헌장)
		ShowOaths(choice.oaths, !lock);
	else if(choice.mode == CampaignMode::랭크게임)
		ShowRankGame(choice.winCount, !lock);
	else
		ShowAdversity(choice.level);
}

// Isn't told of the lock, unlike the other two: the arrows have to work on a locked level too, or
// the player couldn't get back down from it.
void SubUI_CampaignMode::ShowAdversity(int level)
{
	_txtMode->SetText(GetText("UI_TITLE_MODE_ADVERSITY"));
	_txtLevel->GetObject().SetActive(true);
	_txtLevel->SetText(GetText(Format("ADVERSITY_{0}_NAME", level)));
	_txtAbout->GetObject().SetActive(true);
	_txtAbout->SetText(GetText(Format("ADVERSITY_{0}_DESCRIPTION", level)));
	_imgLevel->SetPicture(level < 1 ? "Sign/Tower" : "Sign/Tower/Hard");
	// The target is fixed when the arrow is set up: at level 2 the left one leads to 1 and the
	// right one to 3. This holds because each change of level comes back through SetData.
	const auto arrow = [this](engine::Button &button, bool isOpen, int to) {
		button.GetObject().SetActive(true);
		button.SetInteractable(isOpen);
		button.onClick.Set([this, to] {
			Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
			onLevelChanged(to);
		});
	};
	// At either end of the range the arrow stays visible but can't be pressed, so no level outside
	// it is ever reported.
	arrow(*_leftBtn, level > tutorialLevel, level - 1);
	arrow(*_rightBtn, level < CONST::ADVERSITY_MAX, level + 1);
	// Levels 0 and below have no adversity to list.
	_infoBtn->GetObject().SetActive(level > 0);
	_infoBtn->SetData(GetText("ADVERSITY_NAME"), BuildAdversityDescription(level), std::nullopt, false)
	    .SetOption(false, true)
	    .SetOffset({-0.15f, 0});
}

void SubUI_CampaignMode::ShowOaths(const MagnaCartaOption &oaths, bool isOpen)
{
	const int score = oaths.difficulty * CONST::MAGNACARTA_SCORE_PER_DIFFICULTY;
	_txtMode->SetText(GetText("UI_TITLE_MODE_MAGNACARTA"));
	_imgLevel->SetPicture("Sign/Oath");
	btnSelectCarta->GetObject().SetActive(true);
	_txtAbout->GetObject().SetActive(true);
	_txtAbout->SetText(GetText("UI_CAMPAIGN_MAGNACARTA"));
	// While the mode is locked the count and the score stay hidden; the button and the description
	// show either way.
	_txtLevel->GetObject().SetActive(isOpen);
	_txtLevel->SetText(oaths.magnaCartaIDs.empty()
	                       ? GetText("UI_MAGNACARTA_NEEDTOSELECT")
	                       : Format(GetText("UI_MAGNACARTA_CARTACOUNT"), oaths.magnaCartaIDs.size()));
	_txtCartaScore->GetObject().SetActive(isOpen);
	// The plus sign depends on the difficulty and is put in by hand, so no oaths at all read as
	// +0.
	_txtCartaScore->SetText(
	    Format(GetText("UI_MAGNACARTA_TOTALSCORE"), (oaths.difficulty < 0 ? "" : "+") + std::to_string(score)));
}

void SubUI_CampaignMode::ShowRankGame(int winCount, bool isOpen)
{
	// Counts on from the first rank artifact: no wins give 랭크1단계 itself, two wins the second one
	// after it. So the ids have to follow each other without a gap, and winCount has to be clamped
	// before it gets here.
	const auto rule = static_cast<ArtifactID>(static_cast<int>(ArtifactID::랭크1단계) + winCount);
	const std::string about = Format(GetText("UI_TITLE_RANKGAME_DESCRIPTION"), '[' + Key::GetKey(rule) + ']');
	_txtMode->SetText(GetText("UI_TITLE_MODE_RANKGAME"));
	_imgLevel->SetPicture("Sign/Cup");
	_infoBtn->GetObject().SetActive(true);
	_infoBtn->SetData(GetText("UI_TITLE_RANKGAME_NAME"), about, std::nullopt, false)
	    .SetOption(false, true)
	    .SetOffset({-0.15f, 0});
	// Without a win there is no streak to look at yet.
	btnShowRankRecord->GetObject().SetActive(winCount > 0);
	_rankArtifact->GetObject().SetActive(isOpen);
	if(isOpen)
		_rankArtifact->Show(rule);
}

// --- the screen

class UI_CampaignSetting final : public UI_Base {
public:
	using OnCampaignSettingCompleted = std::function<void(CampaignMode, int level, const std::vector<MagnaCartaID> &,
	                                                      int rankLevel, bool useMasterKey)>;

	// Connects the buttons, takes up what was chosen last time and draws it. The callbacks come
	// first, since the drawing makes the buttons usable.
	void Init(const OnCampaignSettingCompleted &onCompleted, CharacterID hero);

private:
	void ChangeMode(CampaignMode mode, bool firstOpen);
	void LoadRankGame(bool firstOpen);
	void ApplyMode(CampaignMode mode);
	void RefreshUI();
	void RefreshMasterKey();
	void OnLevelChanged(int level);
	void OnCartaSelected(const MagnaCartaOption &option);
	void OnClickMasterKey();
	void OnConfirmClicked();

	// In the order of the tabs: Init and RefreshUI use the index of a tab to find its mode, so
	// there may be no more tabs than entries. ChangeMode also takes it as the list of modes that
	// can be shown.
	static constexpr CampaignMode modes[] = {CampaignMode::시련의탑, CampaignMode::라스트리대헌장,
	                                         CampaignMode::랭크게임};

	engine::Child<engine::Button> _confirmBtn{this, "Start"}, _btnMasterKeyToggle{this, "Key"};
	engine::Children<engine::Button> _btnModes{this, "Tab"};
	engine::Child<engine::Label> _txtStartCampaign{this, "Start/Label"}, _txtKeys{this, "KeyCount"},
	    _txtHero{this, "HeroName"}, _txtAboutHero{this, "HeroAbout"};
	engine::Child<engine::Image> _imgHero{this, "Hero"};
	engine::Child<SubUI_CampaignMode> _campaignMode{this, "Paper"};
	engine::Child<engine::Object> _mkOnObject{this, "KeyOn"}, _mkOffObject{this, "KeyOff"};

	OnCampaignSettingCompleted _onCompleted;
	Choice _choice;
	// Filled only once the ranked record has been loaded, and emptied again when another mode is
	// chosen.
	std::optional<engine::Json> _rankGameRecord; // "CurrentData" of it
	bool _useMasterKey = false;
	int _request = 0; // only the latest one's answer counts
};
const engine::ComponentType<UI_CampaignSetting> screenType{"UI_CampaignSetting"};

void UI_CampaignSetting::Init(const OnCampaignSettingCompleted &onCompleted, CharacterID hero)
{
	using Save = Global_LocalSaveLoadHelper;
	_onCompleted = onCompleted;
	_useMasterKey = false;
	_txtHero->SetText(EnumExtension::DataSheetName(hero));
	_txtAboutHero->SetText(Global_DataSheetLoader::Instance().GetDescriptionByID(hero));
	_imgHero->SetPicture("Portrait/" + Global_ResourceLoader::SkinName(hero));
	for(std::size_t i = 0; i < _btnModes.size(); ++i)
		_btnModes[i]->onClick.Set([this, mode = modes[i]] {
			Sound_Global::Instance->Play(Sound_Global::UI_버튼클릭);
			ChangeMode(mode, false);
		});
	_confirmBtn->onClick.Set(this, &UI_CampaignSetting::OnConfirmClicked);
	_btnMasterKeyToggle->onClick.Set(this, &UI_CampaignSetting::OnClickMasterKey);
	_campaignMode->onLevelChanged = [this](int level) { OnLevelChanged(level); };
	_campaignMode->btnSelectCarta->onClick.Set([this] {
		// Another screen gets this callback and may call it after this one is gone, so it holds a
		// weak reference and asks first.
		const auto onSelected = [screen = engine::Weak<UI_CampaignSetting>(this)](const MagnaCartaOption &option) {
			if(screen)
				screen->OnCartaSelected(option);
		};
		UI::Call_UIEvent(UIEventID::Title_Open서약선택UI, onSelected);
	});
	_campaignMode->btnShowRankRecord->onClick.Set([this] {
		if(_rankGameRecord)
			UI::Call_UIEvent(UIEventID::Title_Open진행중인랭크기록UI, *_rankGameRecord);
	});
	// Whatever isn't named here falls back to its default, so no streak is left from an earlier
	// opening.
	_choice = {.level = Save::GetRecentShowedCampaignLevel(), .oaths = Save::LoadRecentMagnaCartaOption()};
	RefreshMasterKey();
	ChangeMode(Save::GetRecentShowedCampaignMode(), true);
}

void UI_CampaignSetting::ChangeMode(CampaignMode mode, bool firstOpen)
{
	// Counted up for each mode and not just for the ranked one. If the ranked game is request 5
	// and the player then picks the tower, that is 6, and the late answer to 5 can't pull them
	// back.
	++_request;
	if(!std::ranges::count(modes, mode))
		mode = CampaignMode::시련의탑; // as an older game may have kept it
	if(mode == CampaignMode::랭크게임)
		return LoadRankGame(firstOpen);
	_rankGameRecord.reset();
	_choice.winCount = 0;
	ApplyMode(mode);
}

// The streak is kept by the backend. Without it there is no ranked game, and what was chosen before stays.
void UI_CampaignSetting::LoadRankGame(bool firstOpen)
{
	// On opening there is no earlier choice to leave on show, so the ranked panel is drawn at once
	// with no wins. On a later change the panel before stays until the answer is there.
	if(firstOpen) {
		_choice.mode = CampaignMode::랭크게임;
		RefreshUI();
		// Has to follow RefreshUI, which sets the button by the lock alone. Nobody can start
		// before the streak is known.
		_confirmBtn->SetInteractable(false);
	}
	const auto answer = [screen = engine::Weak<UI_CampaignSetting>(this), request = _request,
	                     firstOpen](bool isThere, const std::optional<std::string> &text) {
		if(!screen || screen->_request != request)
			return;
		// A missing text is read as an empty object, which counts as a streak of zero and not as a
		// failure.
		const engine::Json record = engine::TryParseJson(text.value_or("{}"));
		// On opening a failure leads to the tower, as something playable has to be shown; later it
		// changes nothing.
		if(!isThere || !record.is_object())
			return firstOpen ? screen->ApplyMode(CampaignMode::시련의탑) : void();
		screen->_rankGameRecord = record.value("CurrentData", engine::Json::object());
		// Keeps the count in the range that ShowRankGame adds to the first artifact: with a
		// maximum of 10, a stored 12 becomes 9.
		screen->_choice.winCount =
		    std::clamp(screen->_rankGameRecord->value("WinCount", 0), 0, CONST::ADVERSITY_MAX - 1);
		screen->ApplyMode(CampaignMode::랭크게임);
	};
	Global_NetworkHelper::LoadSingleUserData("", std::string(BackendKey::RANKGAME_RECORDKEY), answer);
}

// The one place where the mode is saved as the recent one, so the ranked game is remembered only
// after its record has come.
void UI_CampaignSetting::ApplyMode(CampaignMode mode)
{
	_choice.mode = mode;
	RefreshUI();
	Global_LocalSaveLoadHelper::SetRecentShowedCampaignMode(mode);
	if(mode == CampaignMode::랭크게임)
		Global_MiniGuideChecker::Check_On랭크게임();
	else if(mode == CampaignMode::라스트리대헌장)
		Global_MiniGuideChecker::Check_On라스트리대헌장();
}

// Draws everything that hangs on _choice anew, so a change to it needs just this one call. The
// master key has its own.
void UI_CampaignSetting::RefreshUI()
{
	for(std::size_t i = 0; i < _btnModes.size(); ++i)
		_btnModes[i]->GetObject().Get<engine::Image>()->SetPicture(modes[i] == _choice.mode ? "Panel/Button"
		                                                                                    : "Panel/Slot");
	_campaignMode->SetData(_choice);
	// Asks the same LockOf as the panel, so the button and the lock shown there can't disagree.
	_confirmBtn->SetInteractable(!LockOf(_choice));
	// Names the game about to be played: after two wins it is the third.
	_txtStartCampaign->SetText(_choice.winCount > 0
	                               ? Format(GetText("UI_RANKGAME_STARTWINSTREAK"), _choice.winCount + 1)
	                               : GetText("UI_TITLE_STARTCAMPAIGN"));
}

void UI_CampaignSetting::OnLevelChanged(int level)
{
	_choice.level = level;
	RefreshUI();
	// The next opening thus shows the last real level instead of the tutorial. A locked level is
	// kept as well.
	if(level != tutorialLevel)
		Global_LocalSaveLoadHelper::SetRecentShowedCampaignLevel(level);
}

void UI_CampaignSetting::OnCartaSelected(const MagnaCartaOption &option)
{
	_choice.oaths = option;
	RefreshUI();
	Global_LocalSaveLoadHelper::SaveRecentMagnaCartaOption(option);
}

void UI_CampaignSetting::RefreshMasterKey()
{
	const int keys = 인벤토리::재화::masterKey();
	_mkOnObject->SetActive(_useMasterKey);
	_mkOffObject->SetActive(!_useMasterKey);
	_txtKeys->SetText(Format(GetText("UI_CAMPAIGN_KEYCOUNT"), keys));
	// OnClickMasterKey answers a click without keys with a message.
	_btnMasterKeyToggle->SetRefusing(keys < 1);
}

// Only turns the wish on or off; no key is spent here. The keys are counted anew at each click, as
// their number may have changed since the last drawing.
void UI_CampaignSetting::OnClickMasterKey()
{
	if(인벤토리::재화::masterKey() < 1)
		return UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string(CONSTKEY::MSG_마스터열쇠없음));
	_useMasterKey = !_useMasterKey;
	RefreshMasterKey();
	Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
}

void UI_CampaignSetting::OnConfirmClicked()
{
	// The tutorial has no tab; it is the tower at tutorialLevel. In another mode the same level
	// means nothing, so the mode is asked as well.
	const bool isTutorial = _choice.mode == CampaignMode::시련의탑 && _choice.level == tutorialLevel;
	// Level and oaths are handed over in every mode, just as they were last chosen, so the
	// receiver has to go by the mode to know which of them count.
	_onCompleted(isTutorial ? CampaignMode::튜토리얼 : _choice.mode, _choice.level, _choice.oaths.magnaCartaIDs,
	             _choice.winCount, _useMasterKey);
}

const engine::ComponentType<PlainInterface<UI_CampaignSetting, UIEventID::Title_Open캠페인설정UI,
                                           UIEventID::Title_Close캠페인설정UI, &UI_CampaignSetting::Init>>
    controllerType{"Interface_CampaignSetting"};

}
