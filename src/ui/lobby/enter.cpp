// The page from which runs begin: who goes, and whether a climb waits to be taken up again. Around it are the player's
// things and what is new.
#include "account/achievements.h"
#include "account/events.h"
#include "account/inventory.h"
#include "account/messages.h"
#include "account/settings.h"
#include "campaign/campaign.h"
#include "campaign/options.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/ending_type.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/record_type.h"
#include "core/local_save.h"
#include "core/popup_data.h"
#include "core/random.h"
#include "core/resource_loader.h"
#include "core/run_save.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "core/web_pages.h"
#include "engine/failure.h"
#include "engine/if_alive.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "online/backend_helper.h"
#include "run/run_steps.h"
#include "ui/hud/tooltip_source.h"
#include "ui/lobby/guide.h"
#include "ui/lobby/lobby_page.h"
#include "ui/lobby/saved_run.h"
#include "ui/run/poster.h"
#include "ui/run/tutorial.h"

#include <algorithm>

using KeyExtension::GetText;
using namespace Global_UserData;
using Save = Global_LocalSaveLoadHelper;
using UI = Global_UIEventSystem;

namespace {

// Runs the lobby's entry page: choosing a hero, starting, continuing or giving up a run, and the
// buttons with news dots. A new run goes from the settings screen through OnClick_CampaignEnter to
// CampaignEnterRoutine, which waits for the start questions, then the rank statistics, then the
// backend's leave to enter, before RunSteps begins the run. A saved run swaps the button for a new
// one with the panel to continue or give up. The chosen hero and the flag against entering twice
// are the state these steps share.
bool IsBonusTime() { return IsWeekend(BackendClient::Current().Now()); }

class UI_Lobby_Enter final : public UI_Base {
public:
	void OnCreate() override;
	void OnStart() override;
	void RefreshPortrait();
	void Beta_RefreshRanger();
	void HideNoticeDot() { _btnNotice->GetObject().Find("Dot")->SetActive(false); }

private:
	struct Hero {
		CharacterID id;
		engine::Button *button;
	};
	// Ties each hero to a button in one place, from which both the click handlers and the chosen
	// marks are set. Another hero needs an entry here and a larger array.
	std::array<Hero, 3> Heroes() const
	{
		return {{{CharacterID::Scarlett_Warrior, _btnScarlett},
		         {CharacterID::Jade_Mage, _btnJade},
		         {CharacterID::Iris_Ranger, _btnIris}}};
	}
	CharacterID MainClass() const; // of the hero, as chosen in the profile
	void OnSelectCharacter(CharacterID id);
	void ShowSavedRun();
	void ShowWayIn(bool isSaved);
	void ShowNews();
	engine::Routine WatchWeekend();

	void OnClick_CampaignEnter(CampaignMode mode, int level, const std::vector<MagnaCartaID> &oaths, int rankLevel,
	                           bool useMasterKey);
	engine::Routine CampaignEnterRoutine(Data_CampaignOption option);
	void OnClick_CampaignLoad();
	void OnClick_GiveUp();
	void GiveUp();

	engine::Child<engine::Button> _btnScarlett{this, "Scarlett"}, _btnJade{this, "Jade"}, _btnIris{this, "Iris"},
	    _btnCampaignEnter{this, "New"}, _btnCampaignLoad{this, "Continue"}, _btnCampaignGiveUp{this, "GiveUp"},
	    _btnAttendance{this, "Attendance"}, _btnAchievement{this, "Achievements"}, _btnLogBook{this, "Collection"},
	    _btnEvent{this, "Event"}, _btnNotice{this, "Notices"}, _btnMailBox{this, "Mail"}, _btnCafe{this, "Forum"};
	engine::Child<engine::Object> _bgEastern{this, "Eastern"}, _loadCampaignUI{this, "Saved"}, _stand{this, "Stand"},
	    _parentPortrait{this, "Portrait"}, _loadOverCount{this, "OverCount"}, _weekendBonusObj{this, "Weekend"};
	engine::Child<engine::Label> _txtCampaignState{this, "Saved/State"}, _txtRemainLoad{this, "Saved/Remaining"},
	    _txtHero{this, "HeroName"};
	engine::Child<SubUI_ToolTipableObject> _overCountTip{this, "OverCount"}, _weekendBonus{this, "Weekend"};

	// The hero as picked by button or saved from last time. MainClass turns it into the class that
	// portrait and name show, while a new run gets this id itself.
	CharacterID _curCharacterID{};
	engine::Weak<Graphic_Portrait> _portrait;
	// Set when entering starts. The routine clears it when the player turns back and once the
	// backend has answered, so both ways leave the button usable.
	bool _isEntering = false;
};
const engine::ComponentType<UI_Lobby_Enter> screenType{"UI_Lobby_Enter"};

void UI_Lobby_Enter::OnCreate()
{
	UI_Base::OnCreate();
	Global_LobbyGuideChecker::RegisterTutorialObject(LobbyTutorialObjectID::업적버튼, _btnAchievement);
}

void UI_Lobby_Enter::OnStart()
{
	UI_Base::OnStart();
	ShowNews();
	ShowSavedRun();
	_btnCampaignEnter->onClick.Set([this] {
		// The settings screen keeps this callback and may outlive the page, hence IfAlive around
		// the captured pointer.
		const auto onCompleted = engine::IfAlive(
		    this, [this](CampaignMode mode, int level, const std::vector<MagnaCartaID> &oaths, int rankLevel,
		                 bool useMasterKey) { OnClick_CampaignEnter(mode, level, oaths, rankLevel, useMasterKey); });
		UI::Call_UIEvent(UIEventID::Title_Open캠페인설정UI, onCompleted, _curCharacterID);
	});
	_btnCampaignLoad->onClick.Set(this, &UI_Lobby_Enter::OnClick_CampaignLoad);
	_btnCampaignGiveUp->onClick.Set(this, &UI_Lobby_Enter::OnClick_GiveUp);
	_overCountTip->SetData("UI_TITLE_OVERCOUNT", true, false, false).SetOption(false, true).SetOffset({0.3f, 0});
	_weekendBonus->SetData("UI_TITLE_WEEKEND", true, false, false).SetOption(false, true).SetOffset({0.3f, 0});
	StartRoutine(WatchWeekend());
	for(const Hero &hero : Heroes())
		hero.button->onClick.Set([this, id = hero.id] { OnSelectCharacter(id); });
	// The saved hero is chosen first and then checked: if it is Iris and she isn't open, the next
	// call falls back to Scarlett.
	OnSelectCharacter(Save::GetRecentShowedStartCharacter());
	Beta_RefreshRanger();
}

engine::Routine UI_Lobby_Enter::WatchWeekend()
{
	// Asks at once and then each minute, so the sign can be up to a minute late when the bonus
	// time begins or ends. The bonus itself is asked for again on entering.
	for(;;) {
		_weekendBonusObj->SetActive(IsBonusTime());
		co_await engine::Seconds(60);
	}
}

// --- who goes

CharacterID UI_Lobby_Enter::MainClass() const
{
	// Scarlett and Jade have a main class chosen in the profile; any other id stands for itself.
	return _curCharacterID == CharacterID::Scarlett_Warrior ? Save::GetMainCharacter_Scarlett()
	       : _curCharacterID == CharacterID::Jade_Mage      ? Save::GetMainCharacter_Jade()
	                                                        : _curCharacterID;
}

void UI_Lobby_Enter::OnSelectCharacter(CharacterID id)
{
	// Set before RefreshPortrait, which reads it through MainClass.
	_curCharacterID = id;
	RefreshPortrait();
	for(const Hero &hero : Heroes())
		hero.button->GetObject().Find("Chosen")->SetActive(hero.id == id);
	Save::SetRecentShowedStartCharacter(id);
}

void UI_Lobby_Enter::RefreshPortrait()
{
	// The old portrait has to go first, or the new one would be added to the same parent beside
	// it. The weak pointer is empty on the first call.
	if(_portrait)
		_portrait->GetObject().Destroy();
	_portrait = LoadPoster(MainClass(), *_parentPortrait);
	_stand->SetActive(Global_UserData::설정::displayStandingIllust);
	_txtHero->SetText(EnumExtension::DataSheetName(MainClass()));
	// In the dress from the east she brings its winter along.
	_bgEastern->SetActive(MainClass() == CharacterID::Scarlett_Lancer &&
	                      Global_ResourceLoader::SkinName(MainClass()) == "Scarlett_Lancer_1");
}

void UI_Lobby_Enter::Beta_RefreshRanger()
{
	// Both settings are needed; with either one off the button is hidden.
	const bool isOpen = 설정::betaAll && 설정::betaRanger;
	_btnIris->GetObject().SetActive(isOpen);
	// Without this a hero whose button has just vanished would stay chosen and could still be sent
	// on a run.
	if(!isOpen && _curCharacterID == CharacterID::Iris_Ranger)
		OnSelectCharacter(CharacterID::Scarlett_Warrior);
}

// --- what is new

void UI_Lobby_Enter::ShowNews()
{
	// Gives a button its dot and its action together. The dot goes out on the press, before the
	// screen opens, whatever the player does there.
	const auto lead = [](engine::Button &button, bool isNew, std::function<void()> open) {
		engine::Object *dot = button.GetObject().Find("Dot");
		dot->SetActive(isNew);
		button.onClick.Set([dot, open = std::move(open)] {
			dot->SetActive(false);
			open();
		});
	};
	lead(*_btnAttendance, false, [] { UI::Call_UIEvent(UIEventID::Title_Open출석UI); });
	lead(*_btnAchievement, 업적::canGetReward(), [] { UI::Call_UIEvent(UIEventID::Title_Open업적UI); });
	lead(*_btnLogBook, false, [] {
		Sound_Global::Instance->Play(Sound_Global::UI_일반클릭);
		UI::Call_UIEvent(UIEventID::Title_Open도감UI);
	});
	// The unread flag alone isn't enough: with an empty list of notices there would be nothing to
	// find behind the dot.
	lead(*_btnNotice, 공지::hasUnreadNotice && !공지::notices().empty(),
	     [] { UI::Call_UIEvent(UIEventID::Title_Open공지UI, nullptr); });
	lead(*_btnMailBox, 우편::hasUnreadMail(), [] { UI::Call_UIEvent(UIEventID::Title_Open우편UI); });
	_btnCafe->GetObject().SetActive(!WebPage::forum.empty());
	lead(*_btnCafe, false, [] { WebPage::Open(WebPage::forum); });
	// Shown while there is an event with a page. The receiver of the open event reads the event's
	// name without checking for null, so the button must stay hidden when there is none.
	_btnEvent->GetObject().SetActive(이벤트::eventWithPage() != nullptr);
	lead(*_btnEvent, false, [] { UI::Call_UIEvent(UIEventID::Title_Open이벤트UI, 이벤트::eventWithPage(), nullptr); });
}

// --- a climb that waits

void UI_Lobby_Enter::ShowWayIn(bool isSaved)
{
	// Exactly one of the two is visible: the button for a new run or the panel of the saved one.
	_btnCampaignEnter->GetObject().SetActive(!isSaved);
	_loadCampaignUI->SetActive(isSaved);
	_weekendBonusObj->SetAnchoredPosition({-320, isSaved ? 285.f : 228.f}); // above either
}

void UI_Lobby_Enter::ShowSavedRun()
{
	const std::optional<SavedRun> run = SavedRun::Read();
	// Called before the early return, so that the button for a new run comes back when no save is
	// found.
	ShowWayIn(run.has_value());
	if(!run)
		return;
	const bool isRanked = run->mode == CampaignMode::랭크게임;
	_txtCampaignState->SetText(run->Describe());
	// A run that isn't current is still described and can be given up, but not continued.
	_btnCampaignLoad->SetInteractable(run->isCurrent);
	_txtRemainLoad->GetObject().SetActive(isRanked);
	// With 2 loads left the text names the 2, with 0 it says that they are used up. Other modes
	// get the text as well, but its label is hidden for them.
	_txtRemainLoad->SetText(run->RemainingLoads() < 1
	                            ? GetText("UI_TITLE_ENTER_OVERCOUNT")
	                            : Format(GetText("UI_TITLE_ENTER_REMAINCOUNT"), run->RemainingLoads()));
	_loadOverCount->SetActive(isRanked && run->RemainingLoads() < 1);
}

void UI_Lobby_Enter::OnClick_CampaignLoad()
{
	// Locked against a second press. Declining the warning unlocks it, and so does ShowSavedRun if
	// the run it finds is current.
	_btnCampaignLoad->SetInteractable(false);
	const auto goOn = engine::IfAlive(this, [this] {
		bool isThere = false;
		// After a failure isThere is still false, so the message is followed by a fresh look at
		// the save. If the run simply isn't there, the page is redrawn without a message.
		if(!engine::Guarded([&] { isThere = RunSteps::ContinueCampaign(); }))
			UI::Call_UIEvent(UIEventID::Global_ShowMsg, std::string("UI_TITLE_ENTER_DAMAGED"));
		if(!isThere)
			ShowSavedRun();
	});
	const std::optional<SavedRun> run = SavedRun::Read();
	// The warning is for a ranked run with exactly one load left; in all other cases the run goes
	// on without a question. The save is read again here, as the page keeps no copy.
	if(!run || run->mode != CampaignMode::랭크게임 || run->RemainingLoads() != 1)
		return goOn();
	// Wrapped like goOn, because the popup can still be open when the page is gone.
	const auto stay = engine::IfAlive(this, [this] { _btnCampaignLoad->SetInteractable(true); });
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp, {"UI_TITLE_LOADWARNING", goOn, stay, false});
}

void UI_Lobby_Enter::OnClick_GiveUp()
{
	UI::Call_UIEvent(
	    UIEventID::Share_OpenYesNoPopUp,
	    Data_YesNoPanel("UI_GIVEUP", engine::IfAlive(this, [this] { GiveUp(); }), nullptr, true).AsWarning());
}

// A run that can't be read any more is only forgotten, here and by the backend, which would bring it back.
void UI_Lobby_Enter::GiveUp()
{
	// With a save of another version the right side isn't run at all. So false means either that
	// the version didn't fit or that reading or ending the run failed, and both take the way
	// below.
	const bool isReported = Global_CampaignSaveLoadHelper::CheckSaveVersion() && engine::Guarded([] {
		                        RunSteps::ForgetCampaign();
		                        Global_CampaignData::LoadLastCampaign();
		                        RunSteps::캠페인종료처리(RecordType::GiveUp, EndingType::None);
	                        });
	if(!isReported) {
		Global_CampaignData::DeleteCampaign();
		Global_BackendHelper::DeleteUserData("C_CampaignData", nullptr, nullptr, false);
	}
	// Switches straight to the button for a new run, without reading the save again.
	ShowWayIn(false);
}

// --- a new one

void UI_Lobby_Enter::OnClick_CampaignEnter(CampaignMode mode, int level, const std::vector<MagnaCartaID> &oaths,
                                           int rankLevel, bool useMasterKey)
{
	// Stops a second entry while the first is still waiting for answers.
	if(std::exchange(_isEntering, true))
		return;
	UI::Call_UIEvent(UIEventID::Title_Close캠페인설정UI);
	// The tutorial takes its own way, without bonuses, start questions or the routine below.
	if(mode == CampaignMode::튜토리얼)
		return Global_TutorialSystem::CreateAndStartTutorialCampaign();
	// Set for each run of this kind. The others are added as flags, so a master key used in bonus
	// time gives all three together.
	CampaignBonus bonus = CampaignBonus::카밀라증서;
	if(useMasterKey)
		bonus = bonus | CampaignBonus::마스터키사용;
	if(IsBonusTime())
		bonus = bonus | CampaignBonus::주말;
	// The level counts in one mode and the oaths in another. Elsewhere they are replaced by 0 and
	// an empty list, whatever the settings screen passed along. The rank level goes through
	// unchanged.
	StartRoutine(CampaignEnterRoutine({mode, mode == CampaignMode::시련의탑 ? level : 0, _curCharacterID, bonus,
	                                   mode == CampaignMode::라스트리대헌장 ? oaths : std::vector<MagnaCartaID>{},
	                                   rankLevel, 이벤트::currentExpansions()}));
}

engine::Routine UI_Lobby_Enter::CampaignEnterRoutine(Data_CampaignOption option)
{
	// Shared through a Ref by the routine and its callbacks, so an answer that comes late still
	// has somewhere to be written.
	struct Choices : Shared<Choices> {
		Data_StartQuestionOption answers;
		int dodgeCount = 1;
	};
	const Ref<Choices> choices = new Choices;

	Global_Random::Init();
	const Ref<WaitForEvent> answered = new WaitForEvent;
	UI::Call_UIEvent(UIEventID::Title_Open시작선택, option, {},
	                 [choices, answered](const Data_StartQuestionOption &answers) {
		                 choices->answers = answers;
		                 answered->End();
	                 });
	co_await answered;
	if(!choices->answers.출신유물ID) { // turned round at the door
		// Turning back has to free the flag, or the next press on the button would do nothing.
		_isEntering = false;
		Sound_Title::Instance->PlayLoginTheme();
		co_return;
	}

	// Two waits for two questions in a row: the entry isn't asked for until the statistics have
	// come.
	const Ref<WaitForNetworkEvent> dodge = new WaitForNetworkEvent, entry = new WaitForNetworkEvent;
	Global_NetworkHelper::LoadStatistics(
	    "C_RankDodge",
	    [choices, dodge](bool isSuccess, int value) {
		    choices->dodgeCount = value;
		    dodge->Callback(isSuccess);
	    },
	    1);
	co_await dodge;
	// Without the statistics no entry is tried. The second wait is then answered with a failure at
	// once, so both kinds of failure end at the same check below; co_await meets a wait that is
	// already over.
	if(dodge->isSuccess())
		Global_NetworkHelper::TryEnterCampaign(
		    choices->answers.시작유물ID, choices->answers.시작소모품ID, option.masterKeyUsed(),
		    option.campaignMode == CampaignMode::랭크게임,
		    [entry](bool isSuccess, int error) { entry->Callback(isSuccess, error); });
	else
		entry->Callback(false);
	co_await entry;
	// Cleared before the answer is looked at, so a refused entry can be tried again.
	_isEntering = false;
	if(entry->ShowFailure()) {
		Sound_Title::Instance->PlayLoginTheme();
		co_return;
	}
	// Reached when the backend has agreed, not before. The count goes in less one: a loaded value
	// of 3 arrives as 2.
	RunSteps::BeginCampaign(option, choices->answers, choices->dodgeCount - 1);
	// The entry named a start item and perhaps a master key, so the inventory is loaded anew.
	// Nothing here waits for it.
	인벤토리::LoadInventory(nullptr);
}

class Interface_Lobby_Enter final : public LobbyPage<UI_Lobby_Enter, LobbyMenu::입장> {
public:
	void OnCreate() override
	{
		LobbyPage::OnCreate();
		DoOn(UIEventID::Share_캐릭터초상화갱신, &UI_Lobby_Enter::RefreshPortrait);
		// Listens to the event and not just to the button, so the dot also goes out when something
		// else opens the notices.
		DoOn(UIEventID::Title_Open공지UI, [](UI_Lobby_Enter &page, const auto &) { page.HideNoticeDot(); });
		DoOn(UIEventID::Title_베타옵션레인저갱신, &UI_Lobby_Enter::Beta_RefreshRanger);
	}
};
const engine::ComponentType<Interface_Lobby_Enter> controllerType{"Interface_Lobby_Enter"};

}
