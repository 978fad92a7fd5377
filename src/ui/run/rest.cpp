// Spends the points of a rest: on training, prayer and treatment, and on the sleep that ends it. The same screen serves
// the tents of the world and the camp after a floor's last fight.
#include "run/rest.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/words.h"
#include "core/constants.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/seed_type.h"
#include "core/ids/tile_type.h"
#include "core/popup_data.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/data_sheet_loader.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/log.h"
#include "engine/ui/button.h"
#include "engine/ui/label.h"
#include "events/in_world_events.h"
#include "run/combat_set.h"
#include "story/dialogue_loader.h"
#include "ui/framework/condition_button.h"
#include "ui/framework/interface_base.h"
#include "ui/framework/rich_text.h"
#include "ui/hud/tooltip_source.h"

using namespace Global_CampaignData;
using Bus = Global_InWorldEventSystem;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;
using 전역효과 = 캐릭터::전역효과;

namespace {

bool IsInCombat() { return Global_SceneManager::CurrentScene() == SceneType::Combat; }

// A number as whoever listens makes it.
template <class Hook> int Hooked(int base, const Hook &hook)
{
	DataEntity number = DataEntity::고유데이터(base);
	hook(&number);
	return number.FinalValue();
}

// --- one way to spend them

class SubUI_RestSkill final : public engine::Component {
public:
	void Describe(engine::Fields &fields) override
	{
		fields("type", _type);
		fields("costRP", _costRP);
	}
	void Init(std::function<void()> onClick) { Btn().onClick.Set(std::move(onClick)); }
	void SetSelect(bool isSelected) { _selectEffect->SetActive(isSelected); }
	void RefreshColor(int points)
	{
		Btn().SetColor(IsDisabled || points < _costRP ? engine::Color{0.5f, 0.5f, 0.5f, 1} : engine::Color{1, 1, 1, 1});
	}
	RestSkillType refType() const { return static_cast<RestSkillType>(_type); }
	int refCostRP() const { return _costRP; }

	bool IsDisabled = false; // used up

private:
	int _type = 0, _costRP = 0;
	engine::Button &Btn() const { return *GetObject().Get<engine::Button>(); }

	engine::Child<engine::Object> _selectEffect{this, "Chosen"};
};
const engine::ComponentType<SubUI_RestSkill> skillType{"SubUI_RestSkill"};

}

// --- the screen

class RestScreen final : public UI_Base, public UI_RestTile {
public:
	void Init(const std::function<void()> &onRestEnd);
	void AddRP(int rp);
	void RegisterRestSkill(RestSkillType type) override;

private:
	static constexpr int TRAINSP_DEFAULT = 6, TRAINEXP_DEFAULT = 4;

	void CalcRP();
	void RefreshRPAndRestSkills();
	void OnClickSkill(SubUI_RestSkill &skill);
	std::string Refusal() const;
	void OnClickUse();
	void OnUse(SubUI_RestSkill &skill);
	void AfterTalk(const Global_DialogueLoader::Lines &lines, void (RestScreen::*use)());
	void OnRestSkillComplete();

	void Sleep(int stamina);
	void End();
	void Train();
	void Pray();
	void Cure();
	void FindHerbs();
	void StockScrolls();

	std::vector<SubUI_RestSkill *> Skills() const { return GetObject().GetAllBelow<SubUI_RestSkill>(true); }

	engine::Child<SubUI_ButtonWithCondition> _btnConfirm{this, "Confirm"};
	engine::Child<engine::Label> _txtRP{this, "Points"}, _txtSkillName{this, "SkillName"};
	engine::Child<TextRich> _txtSkillDesc{this, "SkillText"};
	engine::Child<SubUI_ToolTipableObject> _rpInfo{this, "PointsInfo"};
	engine::Child<engine::Object> _dimObj{this, "Busy"}, _about{this, "About"};
	engine::Weak<SubUI_RestSkill> _currentSelectRSkill;
	int _currentRP = 0;
	std::function<void()> _onRestEnd;
	bool _휴식스킬진행중 = false;
};
static const engine::ComponentType<RestScreen> screenType{"UI_RestTile"};

void RestScreen::Init(const std::function<void()> &onRestEnd)
{
	_onRestEnd = onRestEnd;
	_휴식스킬진행중 = false;
	_currentSelectRSkill = nullptr;
	_dimObj->SetActive(false);
	_about->SetActive(false);
	for(SubUI_RestSkill *skill : Skills()) {
		skill->IsDisabled = false;
		skill->SetSelect(false);
		skill->Init([this, skill] { OnClickSkill(*skill); });
	}
	_btnConfirm->SetData([this] { OnClickUse(); });
	_btnConfirm->SetCondition(new Data_Condition({[this] { return Refusal(); }}));
	_btnConfirm->SetInteractable(false);
	CalcRP();
	RefreshRPAndRestSkills();
	Bus::CallOn휴식스킬등록(this);
}

void RestScreen::RegisterRestSkill(RestSkillType type)
{
	for(SubUI_RestSkill *skill : Skills())
		if(skill->refType() == type)
			skill->GetObject().SetActive(true);
}

void RestScreen::CalcRP()
{
	std::string reasons = GetText("UI_RPBONUS_0");
	_currentRP = 2;
	const auto add = [&](bool applies, int points, const std::string &why) {
		if(!applies)
			return;
		_currentRP += points;
		reasons += '\n' + why;
	};
	const Data_CombatSet *lastFight = 월드::currentCombatSet();
	const int meal = 캐릭터::PlayerCharacter()->GetEffectValue(EffectID::Inv_휴식포인트);
	const int mealBonus = meal < 0 || meal > 3 ? 3 : meal;
	add(캐릭터::PlayerStamina() <= 4, 1, GetText("UI_RPBONUS_1"));
	add(캐릭터::동료Count() == 0, 1, GetText("UI_RPBONUS_2"));
	add(lastFight && lastFight->tileType != TileType::Rest, 3, GetText("UI_RPBONUS_3"));
	add(mealBonus != 0, mealBonus, Format(GetText("UI_RPBONUS_4"), mealBonus));
	add(유물::Has활성화된유물(ArtifactID::유랑배낭), 1, GetText("UI_RPBONUS_5"));
	_rpInfo->SetData(GetText("UI_RPNAME"), reasons, std::nullopt, false).SetOption(false, true);
}

void RestScreen::AddRP(int rp)
{
	_currentRP += rp;
	RefreshRPAndRestSkills();
}

void RestScreen::RefreshRPAndRestSkills()
{
	_txtRP->SetText(std::to_string(_currentRP));
	for(SubUI_RestSkill *skill : Skills())
		skill->RefreshColor(_currentRP);
	_btnConfirm->RefreshColor();
}

void RestScreen::OnClickSkill(SubUI_RestSkill &skill)
{
	_btnConfirm->SetInteractable(_onRestEnd != nullptr);
	_currentSelectRSkill = &skill;
	const auto &texts = Global_DataSheetLoader::Instance();
	const std::string key = Format("RESTSKILL_{0}", static_cast<int>(skill.refType()));
	_about->SetActive(true);
	_txtSkillName->SetText(texts.GetNameByKey(key));
	_txtSkillDesc->SetText(texts.GetDescriptionByKey(key));
	for(SubUI_RestSkill *each : Skills())
		each->SetSelect(each == &skill);
	_btnConfirm->RefreshColor();
}

std::string RestScreen::Refusal() const
{
	const SubUI_RestSkill *skill = _currentSelectRSkill;
	return std::string(!skill                            ? CONSTKEY::MSG_에러
	                   : _휴식스킬진행중                 ? CONSTKEY::MSG_현재수행불가
	                   : skill->IsDisabled               ? CONSTKEY::MSG_스킬사용불가
	                   : _currentRP < skill->refCostRP() ? CONSTKEY::MSG_소모값없음
	                                                     : "");
}

void RestScreen::OnClickUse()
{
	SubUI_RestSkill &skill = *_currentSelectRSkill;
	skill.SetSelect(false);
	const bool endsRest = skill.refType() <= RestSkillType::완전한휴식;
	if(!endsRest || _currentRP <= skill.refCostRP())
		return OnUse(skill);
	const auto endAllTheSame = [screen = engine::Weak<RestScreen>(this), &skill] {
		if(!screen || !screen->_onRestEnd)
			return;
		screen->OnUse(skill);
		Bus::CallOn휴식포인트남기고종료(screen ? screen->_currentRP : 0);
	};
	UI::Call_UIEvent(UIEventID::Share_OpenYesNoPopUp,
	                 Data_YesNoPanel("", GetText("UI_RESTEND_REMAINRP"), GetText("UI_COMMON_YES"),
	                                 GetText("UI_COMMON_NO"), endAllTheSame, nullptr, false));
}

void RestScreen::OnUse(SubUI_RestSkill &skill)
{
	using Lines = Global_DialogueLoader;
	skill.IsDisabled = true;
	_휴식스킬진행중 = true;
	_currentRP -= skill.refCostRP();
	_dimObj->SetActive(true);
	switch(skill.refType()) {
	case RestSkillType::휴식없음:
		End();
		break;
	case RestSkillType::초라한휴식:
		Sleep(5);
		break;
	case RestSkillType::괜찮은휴식:
		Sleep(10);
		break;
	case RestSkillType::완전한휴식:
		Sleep(15);
		break;
	case RestSkillType::수련:
		AfterTalk(Lines::LoadDialog_휴식_수련(), &RestScreen::Train);
		break;
	case RestSkillType::기도:
		AfterTalk(Lines::LoadDialog_휴식_기도(), &RestScreen::Pray);
		break;
	case RestSkillType::치료:
		AfterTalk(Lines::LoadDialog_휴식_치료(), &RestScreen::Cure);
		break;
	case RestSkillType::약초찾기:
		FindHerbs();
		break;
	case RestSkillType::스크롤비축:
		StockScrolls();
		break;
	}
	RefreshRPAndRestSkills();
}

// Whatever fails in between, the rest goes on.
void RestScreen::AfterTalk(const Global_DialogueLoader::Lines &lines, void (RestScreen::*use)())
{
	const std::function<void()> then = [screen = engine::Weak<RestScreen>(this), use] {
		if(!screen)
			return;
		engine::Guarded([&] { (screen.Get()->*use)(); });
		if(screen)
			screen->OnRestSkillComplete();
	};
	if(IsInCombat())
		UI::Call_UIEvent(UIEventID::Combat_ShowDialogChain, lines, then);
	else
		then();
}

void RestScreen::OnRestSkillComplete()
{
	_휴식스킬진행중 = false;
	_dimObj->SetActive(false);
	RefreshRPAndRestSkills();
}

// --- what ends it

void RestScreen::End()
{
	if(_currentRP > 0)
		전역효과::Add효과(EffectID::Outer_상쾌함, _currentRP);
	_btnConfirm->SetInteractable(false);
	if(const auto onRestEnd = std::exchange(_onRestEnd, nullptr))
		onRestEnd();
}

void RestScreen::Sleep(int stamina)
{
	Data_Character *hero = 캐릭터::PlayerCharacter();
	DataEntity restored = DataEntity::기력변동(stamina);
	Bus::CallOnCalc휴식기력회복량(&restored);
	ActiveEntity::Create(hero, hero)->Add커스텀데이터(restored)->ApplyDataAndGraphic();
	if(stamina == 5)
		전역효과::Add효과(EffectID::Outer_결림, 2);
	환경::SpendTimeWithEvent(2);
	End();
}

// --- what is done while it lasts

// At the camp it can be seen what everybody gets, on the board it is simply there.
template <class Get, class Show> static void GiveParty(Get give, Show show)
{
	if(!IsInCombat()) {
		for(Data_Character *member : 캐릭터::availableAllies())
			give(*member);
		return;
	}
	Who *hero = PlayerCharacter();
	OnEach(Then(hero, hero)->Add추상이벤트(), 0, 캐릭터::availableAllies(), [&](Who *member) {
		return show(Then(hero, member), *member);
	})->ApplyDataAndGraphic();
}

template <class Amount> static void HealParty(Amount amountFor)
{
	GiveParty([&](Data_Character &member) { member.ApplyWorld회복(amountFor(member)); },
	          [&](const ActiveEntity::Node &node, Data_Character &member) {
		          return node->Add커스텀데이터(DataEntity::회복량(amountFor(member)));
	          });
}

void RestScreen::Train()
{
	engine::Log("휴식 : 수련");
	환경::SpendTimeWithRest(1);
	const int points = Hooked(TRAINSP_DEFAULT, Bus::CallOnCalc수련SP획득량);
	const int experience = Hooked(TRAINEXP_DEFAULT, Bus::CallOnCalc수련동료경험치획득량);
	UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 1.f);
	std::vector<Data_AllyCharacter *> learners;
	for(Data_Character *member : 캐릭터::availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(member); companion && companion->is경험치사용함())
			learners.push_back(companion);
	if(IsInCombat()) {
		Data_Character *hero = 캐릭터::PlayerCharacter();
		const ActiveEntity::Node training =
		    ActiveEntity::Create(hero, hero)->Add커스텀데이터(DataEntity::SP변동(points));
		for(Data_AllyCharacter *companion : learners)
			training->AddSubEntity(ActiveEntity::Create(hero, companion)->Add경험치(experience), 0);
		training->ApplyDataAndGraphic();
		Global_AsyncDelegate::InvokeDelay_Unscaled([] { Sound_Combat::Instance->Play(Sound_Combat::휴식_수련); }, 0.5f);
	} else {
		스킬트리::AddSkillPoint(points);
		for(Data_AllyCharacter *companion : learners)
			companion->Add경험치(experience);
		Sound_World::Instance->Play(Sound_World::휴식타일_훈련, SoundPlayOption::FadeBGM);
	}
	Bus::CallOn수련();
	누적기록::UpdateData(RestType::수련);
}

void RestScreen::Pray()
{
	engine::Log("휴식 : 기도");
	환경::SpendTimeWithRest(1);
	UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 1.5f);
	DataEntity healing = DataEntity::회복량(0);
	Bus::CallOnCalc기도회복량(&healing);
	if(const int amount = healing.FinalValue(); amount > 0)
		HealParty([amount](Data_Character &member) {
			return amount + static_cast<int>(0.15f * static_cast<float>(member.최대생명력()));
		});
	if(IsInCombat())
		Sound_Combat::Instance->Play(Sound_Combat::휴식_기도);
	else
		Sound_World::Instance->Play(Sound_World::휴식타일_기도, SoundPlayOption::FadeBGM);
	if(const int good = Hooked(15, Bus::CallOnCalc기도선성향증가량); good > 0)
		캐릭터::성향::AddGood(good);
	전역효과::Add효과(EffectID::Outer_축복, Hooked(5, Bus::CallOnCalc기도버프획득량));
	Bus::CallOn기도();
	누적기록::UpdateData(RestType::기도);
}

void RestScreen::Cure()
{
	engine::Log("휴식 : 치료");
	환경::SpendTimeWithRest(1);
	const int percent = Hooked(50, Bus::CallOnCalc치료회복량);
	for(Data_Character *member : 캐릭터::availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(member))
			companion->동료생명력영구증가(percent / 10);
	전역효과::최대생명력영구증가(percent / 10);
	HealParty([percent](Data_Character &member) {
		return static_cast<int>(static_cast<float>(member.최대생명력() * percent) * 0.01f);
	});
	Bus::CallOn치료();
	누적기록::UpdateData(RestType::치료);
}

// Counted before anything is put in.
static int FreeSlots() { return 소모품::maxCount() - static_cast<int>(소모품::availableConsumableList().size()); }

void RestScreen::FindHerbs()
{
	환경::SpendTimeWithRest(1);
	for(int i = FreeSlots(); i > 0; --i) {
		const bool isUsual = Global_Random::GetRandom(SeedType::랜덤소모품)->Next(0, 5) != 0;
		소모품::TryAdd소모품(isUsual ? ConsumableID::약초 : ConsumableID::희귀약초, nullptr, true);
	}
	OnRestSkillComplete();
}

void RestScreen::StockScrolls()
{
	using enum ConsumableID;
	static const std::vector<ConsumableID> common{치유스크롤,         불화살스크롤, 낙뢰스크롤, 사일런스스크롤,
	                                              블러디스피어스크롤, 축복스크롤,   지진스크롤, 바인드스크롤},
	    uncommon{광역치유스크롤, 화염지옥스크롤,   천둥스크롤,   물의장벽스크롤, 각성스크롤,
	             피의격노스크롤, 포이즌샤워스크롤, 컨퓨전스크롤, 연막스크롤};
	환경::SpendTimeWithRest(1);
	Global_Random::RandomClass &chance = *Global_Random::GetRandom(SeedType::전술재정비);
	for(int i = FreeSlots(); i > 0; --i) {
		const auto &pool = chance.Next(0, 100) < 35 ? uncommon : common;
		소모품::TryAdd소모품(pool[chance.Next(0, static_cast<int>(pool.size()))], nullptr, true);
	}
	OnRestSkillComplete();
}

// --- who opens it

class Interface_RestTile final : public Interface_Base<RestScreen> {
public:
	void OnCreate() override
	{
		Interface_Base::OnCreate();
		OpenOn(UIEventID::Share_OpenRestUI, &RestScreen::Init);
		CloseOn(UIEventID::Share_CloseRestUI);
		DoOn(UIEventID::Share_AddRestPoint, &RestScreen::AddRP);
		UI_RestTile::isRestUIOpen = [controller = engine::Weak<Interface_RestTile>(this)] {
			return controller && controller->IsShowing() && IsInCombat();
		};
	}
	void OnRefObjectOpenedOrPrewarmed() override
	{
		if(Global_SceneManager::CurrentScene() == SceneType::World)
			_restAmbientInstance = Sound_World::Instance->Play(Sound_World::휴식타일_휴식,
			                                                   SoundPlayOption::FadeBGM | SoundPlayOption::Loop);
	}
	void OnAfterCloseCalled() override { std::exchange(_restAmbientInstance, {}).Stop(); }

private:
	SoundPlayer::SoundInstance _restAmbientInstance;
};
static const engine::ComponentType<Interface_RestTile> controllerType{"Interface_RestTile"};
