/*
 * Keeps the points of one rest and carries out what they buy, in the combat scene as well as on
 * the board. The constructor counts the points and makes itself the current rest; for each choice
 * a caller then asks Refusal, calls Pay and later CarryOut, until a choice for which Ends holds
 * closes it. Healing and training differ by scene: in combat they run as ActiveEntity trees,
 * elsewhere they change the characters directly.
 */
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
#include "core/random.h"
#include "core/scene_manager.h"
#include "core/sound.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "core/waiting.h"
#include "engine/log.h"
#include "events/in_world_events.h"
#include "items/consumable.h"

#include <algorithm>

using namespace Global_CampaignData;
using Bus = Global_InWorldEventSystem;
using KeyExtension::GetText;
using UI = Global_UIEventSystem;
using 전역효과 = 캐릭터::전역효과;

static constexpr int TRAINSP_DEFAULT = 6, TRAINEXP_DEFAULT = 4;

static bool IsInCombat() { return Global_SceneManager::CurrentScene() == SceneType::Combat; }

// --- the points

static Resting *now = nullptr;

// Starts from the 2 points of the header; each reason that applies adds its amount and a line.
// With stamina 4, no companions and a fight since the last camp it comes to 2 + 1 + 1 + 3 = 7.
Resting::Resting() : _reasons(GetText("UI_RPBONUS_0"))
{
	const auto add = [&](bool applies, int amount, const std::string &why) {
		if(!applies)
			return;
		_points += amount;
		_reasons += '\n' + why;
	};
	const int meal = 캐릭터::PlayerCharacter()->GetEffectValue(EffectID::Inv_휴식포인트);
	// Anything outside 0 to 3 counts as 3: 2 gives 2, 5 and -1 both give 3, and 0 adds neither
	// points nor a line.
	const int mealBonus = meal < 0 || meal > 3 ? 3 : meal;
	add(캐릭터::PlayerStamina() <= 4, 1, GetText("UI_RPBONUS_1"));
	add(캐릭터::동료Count() == 0, 1, GetText("UI_RPBONUS_2"));
	add(월드::HasFoughtSinceCamp(), 3, GetText("UI_RPBONUS_3"));
	add(mealBonus != 0, mealBonus, Format(GetText("UI_RPBONUS_4"), mealBonus));
	add(유물::Has유물(ArtifactID::유랑배낭), 1, GetText("UI_RPBONUS_5"));
	// Set before the call, so that handlers which ask Now() find this rest.
	now = this;
	Bus::CallOn휴식스킬등록(this);
}

Resting::~Resting()
{
	// A newer rest may have taken the place already, and it must stay.
	if(now == this)
		now = nullptr;
}

// From the moment an ending choice is carried out this gives null, even while the object still
// lives.
Resting *Resting::Now() { return now && !now->_isOver ? now : nullptr; }
bool Resting::IsAtCamp() { return Now() && IsInCombat(); }

void Resting::AddPoints(int more)
{
	_points += more;
	UI::Call_UIEvent(UIEventID::Share_AddRestPoint, more);
}

// --- what the points are spent on

// At the camp it can be seen what everybody gets, on the board it is simply there.
template <class Get, class Show> static void GiveParty(Get give, Show show)
{
	// Just one of the two callables is used: give changes the member at once, while show only
	// builds a node, which takes effect with ApplyDataAndGraphic.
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

static int PointsOfTraining() { return Hooked(TRAINSP_DEFAULT, Bus::CallOnCalc수련SP획득량); }
static int ExperienceOfTraining() { return Hooked(TRAINEXP_DEFAULT, Bus::CallOnCalc수련동료경험치획득량); }

static void Train()
{
	engine::Log("휴식 : 수련");
	환경::SpendTimeWithRest(1);
	const int points = PointsOfTraining(), experience = ExperienceOfTraining();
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

static void Pray()
{
	engine::Log("휴식 : 기도");
	환경::SpendTimeWithRest(1);
	UI::Call_UIEvent(UIEventID::Global_일정시간동안암전, 1.5f);
	DataEntity healing = DataEntity::회복량(0);
	Bus::CallOnCalc기도회복량(&healing);
	// At 0 or less nobody is healed, so the share of 15% is lost too. With 10 and a maximum of 200
	// a member gets 10 + 30 = 40.
	if(const int amount = healing.FinalValue(); amount > 0)
		HealParty([amount](Data_Character &member) { return amount + Share(member.최대생명력(), 0.15f); });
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

static void Cure()
{
	engine::Log("휴식 : 치료");
	환경::SpendTimeWithRest(1);
	const int percent = Hooked(50, Bus::CallOnCalc치료회복량);
	// Raised before the healing, which is thus reckoned from the new maximum. Only whole tens
	// count: 50 passes on 5, and 59 still 5.
	for(Data_Character *member : 캐릭터::availableAllies())
		if(auto *companion = dynamic_cast<Data_AllyCharacter *>(member))
			companion->동료생명력영구증가(percent / 10);
	전역효과::최대생명력영구증가(percent / 10);
	HealParty([percent](Data_Character &member) { return PercentOf(member.최대생명력(), percent); });
	Bus::CallOn치료();
	누적기록::UpdateData(RestType::치료);
}

// Counted before anything is put in.
static int FreeSlots() { return 소모품::maxCount() - static_cast<int>(소모품::availableConsumableList().size()); }

static void FindHerbs()
{
	환경::SpendTimeWithRest(1);
	// Counts down from a single reading of FreeSlots; comparing with a fresh one each time would
	// stop about halfway, as the bag fills.
	for(int i = FreeSlots(); i > 0; --i) {
		const bool isUsual = Global_Random::GetRandom(SeedType::랜덤소모품)->Next(0, 5) != 0;
		소모품::TryAdd소모품(isUsual ? ConsumableID::약초 : ConsumableID::희귀약초, nullptr, Arrival::Seen);
	}
}

static void StockScrolls()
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
		소모품::TryAdd소모품(chance.Pick(pool), nullptr, Arrival::Seen);
	}
}

static DataEntity StaminaOf(RestSkillType sleep)
{
	// The enum's value is the measure: 1, 2 and 3 give 5, 10 and 15 before the hook. NumbersOf
	// calls this too, so text and effect share one reckoning.
	DataEntity stamina = DataEntity::기력변동(5 * static_cast<int>(sleep));
	Bus::CallOnCalc휴식기력회복량(&stamina);
	return stamina;
}

static void Sleep(RestSkillType how)
{
	Data_Character *hero = 캐릭터::PlayerCharacter();
	ActiveEntity::Create(hero, hero)->Add커스텀데이터(StaminaOf(how))->ApplyDataAndGraphic();
	if(how == RestSkillType::초라한휴식)
		전역효과::Add효과(EffectID::Outer_결림, 2);
}

// --- choosing

int Resting::Cost(RestSkillType what)
{
	// The enum's value is the price here: 0 for no rest, then 1, 2 and 3. Reordering RestSkillType
	// would change the prices.
	if(Ends(what))
		return static_cast<int>(what);
	return what == RestSkillType::약초찾기 || what == RestSkillType::스크롤비축 ? 1 : 2;
}

std::vector<int> Resting::NumbersOf(RestSkillType what)
{
	if(what == RestSkillType::수련)
		return {PointsOfTraining(), ExperienceOfTraining()};
	if(Ends(what) && what != RestSkillType::휴식없음)
		return {StaminaOf(what).FinalValue()};
	return {};
}

bool Resting::Offers(RestSkillType what) const
{
	return what < RestSkillType::약초찾기 || std::ranges::find(_added, what) != _added.end();
}

std::string_view Resting::Refusal(RestSkillType what) const
{
	// The first ground that applies wins, and an empty text means it may go ahead. As _used is
	// searched, each way works once in a rest.
	return _isBusy || _isOver                                               ? CONSTKEY::MSG_현재수행불가
	       : std::ranges::find(_used, what) != _used.end() || !Offers(what) ? CONSTKEY::MSG_스킬사용불가
	       : _points < Cost(what)                                           ? CONSTKEY::MSG_휴식포인트없음
	                                                                        : "";
}

void Resting::Pay(RestSkillType what)
{
	// Checks nothing itself: unless Refusal was asked first, the points could fall below 0. Being
	// busy holds further choices off until CarryOut.
	_points -= Cost(what);
	_used.push_back(what);
	_isBusy = true;
}

void Resting::CarryOut(RestSkillType what)
{
	_isBusy = false;
	// Set before the effects, so hooks that they call already find Now() null.
	_isOver = Ends(what);
	switch(what) {
	case RestSkillType::휴식없음:
		break;
	case RestSkillType::초라한휴식:
	case RestSkillType::괜찮은휴식:
	case RestSkillType::완전한휴식:
		Sleep(what);
		break;
	case RestSkillType::수련:
		// Returning here skips the closing part below, which only the choices that end the rest
		// reach.
		return Train();
	case RestSkillType::기도:
		return Pray();
	case RestSkillType::치료:
		return Cure();
	case RestSkillType::약초찾기:
		return FindHerbs();
	case RestSkillType::스크롤비축:
		return StockScrolls();
	}
	// What is left after paying turns into the effect: with 7 points the full sleep costs 3 and
	// leaves a value of 4.
	if(_points > 0)
		전역효과::Add효과(EffectID::Outer_상쾌함, _points);
	if(what != RestSkillType::휴식없음)
		환경::SpendTimeWithEvent(2);
	if(_points > 0)
		Bus::CallOn휴식포인트남기고종료(_points);
}

// --- the meal before it

Ref<Consumable> Resting::PutOnFire(Consumable &food)
{
	// Feast still needs the food after the removal, so this reference is taken first.
	const Ref<Consumable> meal = &food; // the bag lets go of it
	소모품::소모품제거(meal.get());
	return meal;
}

void Resting::Feast(Consumable &food)
{
	food.CallAffectOnSpecialWay();
	if(IsInCombat()) {
		Sound_Combat::Instance->Play(Sound_Combat::휴식_만찬);
		Who *hero = PlayerCharacter();
		OnEach(Then(hero, hero)->Add추상이벤트(), 0, 캐릭터::availableAllies(), [hero](Who *each) {
			return Then(hero, each)->Add고정회복(Share(each->최대생명력(), 0.1f));
		})->ApplyDataAndGraphic();
	}
	Bus::CallOn만찬();
}

void Resting::Starve()
{
	Who *hero = PlayerCharacter();
	OnEach(Then(hero, hero)->Add추상이벤트(), 0, 캐릭터::availableAllies(), [](Who *each) {
		// Measured on the life that is left, not on the maximum: 100 loses 30, 50 loses 15.
		return PayLife(each, Share(each->현재생명력, 0.3f));
	})->ApplyDataAndGraphic();
}
