#include "campaign/skill_tree.h"

#include "artifacts/skill_lore.h"
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/statistics.h"
#include "characters/character.h"
#include "core/constants.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/run_save.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "engine/log.h"
#include "skills/skill_set.h"
#include "story/mini_guides.h"

#include <nlohmann/json.hpp>

#include <algorithm>

using 스킬트리 = Global_CampaignData::스킬트리;
using 유물 = Global_CampaignData::유물;
using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;

namespace {

struct Upgrade {
	SkillID base, upgraded;
};
struct State {
	Ref<Data_SkillSet> skills;
	int points = 0, spent = 0;
	bool refused = false;          // a class change; it is not offered again
	std::vector<Upgrade> upgrades; // in the order in which they came
} state;

// What a class teaches, in the order of the set. Some of it replaces what an earlier class taught.
struct ClassSkills {
	CharacterID id;
	std::vector<SkillRange> skills;
	std::vector<std::pair<SkillID, SkillID>> upgrades = {};
};

using enum SkillID;
const ClassSkills classes[] = {
    {CharacterID::Scarlett_Warrior, {Share_이동, {Share_치명타, Share_데들리}, {Warrior_공격, Warrior_포식}}},
    {CharacterID::Scarlett_Knight,
     {{Knight_철통방어, Knight_거인사냥}},
     {{Warrior_전력방어, Knight_철통방어},
      {Warrior_카운터디펜스, Knight_요새화},
      {Warrior_약점노리기, Knight_단호한응징}}},
    {CharacterID::Scarlett_Lancer,
     {{Lancer_급소찌르기, Lancer_혼신의일격}},
     {{Warrior_약점노리기, Lancer_급소찌르기},
      {Warrior_카운터디펜스, Lancer_경계태세},
      {Warrior_전력방어, Lancer_방세전환}}},
    {CharacterID::Scarlett_Paladin,
     {{Paladin_신성보호, Paladin_크루세이드}, Paladin_축복, Paladin_고행자, {Paladin_생명활성, Paladin_홀리나이트}},
     {{Knight_포인트가드, Paladin_신성보호},
      {Knight_거인사냥, Paladin_신의징벌},
      {Knight_타워실드, Paladin_홀리실드},
      {Knight_티탄즈배리어, Paladin_홀리배리어}}},
    {CharacterID::Scarlett_ArchKnight,
     {{ArchKnight_전광석화, ArchKnight_그레이트월},
      ArchKnight_연격,
      ArchKnight_무거운일격,
      {ArchKnight_소드마스터, ArchKnight_에고소드}},
     {{Knight_단호한응징, ArchKnight_전광석화},
      {Knight_거인사냥, ArchKnight_체크메이트},
      {Knight_타워실드, ArchKnight_대검방어술},
      {Knight_티탄즈배리어, ArchKnight_그레이트월}}},
    {CharacterID::Scarlett_Reaper,
     {{Reaper_영혼강탈, Reaper_불멸자}},
     {{Warrior_포식, Reaper_영혼강탈},
      {Lancer_사우전드드롭스, Reaper_죽음의저주},
      {Lancer_아크로배틱, Reaper_에테르},
      {Lancer_혼신의일격, Reaper_소울스트라이크}}},
    {CharacterID::Scarlett_Berserker,
     {{Berserker_페이탈블로우, Berserker_라스트발키리아}},
     {{Lancer_전진찌르기, Berserker_페이탈블로우},
      {Lancer_사우전드드롭스, Berserker_블러디드롭스},
      {Lancer_아크로배틱, Berserker_아드레날린},
      {Lancer_혼신의일격, Berserker_최후의일격}}},
    {CharacterID::Jade_Mage,
     {Share_이동,
      {Share_치명타, Share_데들리},
      {Mage_공격, Mage_매직미사일},
      Mage_가속,
      {Mage_파이어볼, Mage_텔레포트}}},
    {CharacterID::Jade_Sorcerer,
     {{Sorcerer_인페르노, Sorcerer_플래시}, Sorcerer_파이어애로우, {Sorcerer_화염전이, Sorcerer_스톤스킨}},
     {{Mage_파이어볼, Sorcerer_인페르노},
      {Mage_가속, Sorcerer_증폭},
      {Mage_블링크, Sorcerer_플래시},
      {Mage_파이어애로우, Sorcerer_파이어애로우}}},
    {CharacterID::Jade_Magister,
     {{Magister_파이어버스트, Magister_미러이미지}, {Magister_이중영창, Magister_지식의보고}},
     {{Mage_파이어볼, Magister_파이어버스트}, {Mage_가속, Magister_마나공급}, {Mage_블링크, Magister_미러이미지}}},
    {CharacterID::Jade_ArchMage,
     {{ArchMage_메가플레어, ArchMage_궁니르}, {ArchMage_증폭마법진, ArchMage_타임스톱}},
     {{Sorcerer_익스플로전, ArchMage_메가플레어},
      {Sorcerer_템페스트, ArchMage_디스트럭션},
      {Sorcerer_아이스스톰, ArchMage_영구동토},
      {Sorcerer_썬더, ArchMage_궁니르}}},
    {CharacterID::Jade_Druid,
     {{Druid_생츄어리, Druid_천벌}, {Druid_송곳뿌리, Druid_알프헤임}},
     {{Mage_힐링필드, Druid_생츄어리},
      {Sorcerer_템페스트, Druid_스톰레이지},
      {Sorcerer_아이스스톰, Druid_아이스에이지},
      {Sorcerer_썬더, Druid_천벌}}},
    {CharacterID::Jade_Warlock,
     {{Warlock_부당계약, Warlock_죽음의향연}, {Warlock_다크스피어, Warlock_역천의비술}},
     {{Magister_페인버스트, Warlock_디스페어},
      {Magister_비책전개, Warlock_죽음의향연},
      {Magister_결속, Warlock_부당계약},
      {Magister_골렘강화_알파, Warlock_골렘개조}}},
    {CharacterID::Jade_Summoner,
     {Summoner_긴급전송,
      Summoner_집중포화,
      Summoner_최고출력전개,
      Summoner_구조개선,
      {Summoner_골렘소환_베타, Summoner_모듈_강습}},
     {{Mage_텔레포트, Summoner_긴급전송},
      {Magister_페인버스트, Summoner_집중포화},
      {Magister_비책전개, Summoner_최고출력전개},
      {Magister_골렘강화_알파, Summoner_구조개선}}},
    {CharacterID::Iris_Ranger, {Share_이동, {Share_치명타, Share_데들리}, {Ranger_공격, Ranger_손쉬운사냥}}},
    {CharacterID::Iris_Hunter,
     {{Hunter_윈드러너, Hunter_지원사격},
      {Hunter_그래플링, Hunter_절단화살},
      Hunter_함정설계,
      Hunter_생존본능,
      {Hunter_덩굴화살, Hunter_사냥시작}},
     {{Ranger_위기탈출, Hunter_윈드러너}, {Ranger_정령의노래, Hunter_숲의노래}, {Ranger_손쉬운사냥, Hunter_지원사격}}},
    {CharacterID::Iris_Engineer,
     {{Engineer_긴급탈출, Engineer_합성추출물}, {Engineer_엔트로피역전, Engineer_파이널샷}},
     {{Ranger_위기탈출, Engineer_긴급탈출},
      {Ranger_저격, Engineer_프리즘스트라이크},
      {Ranger_신경독, Engineer_합성추출물}}},
};

}

// --- the skills

Data_SkillSet *스킬트리::PlayerSkillSet() { return state.skills.get(); }
Data_Skill *스킬트리::GetSkill(SkillID id)
{
	return state.skills && state.skills->HasSkill(id) ? state.skills->GetSkill(id) : nullptr;
}

bool 스킬트리::IsTrained(SkillID id)
{
	const Data_Skill *skill = GetSkill(id);
	return skill && skill->isTrained();
}
bool 스킬트리::IsAvailable(SkillID id)
{
	const Data_Skill *skill = GetSkill(id);
	return skill && skill->isAvailable();
}

// There is a book that shuffles the skills over the places of the tree. What must be known before belongs to the place.
static const Data_Skill *PlaceOf(SkillID id)
{
	const bool isShuffled = 유물::Has활성화된유물(ArtifactID::이계의서_스킬랜덤);
	return 스킬트리::GetSkill(isShuffled ? Artifact_이계의서_스킬랜덤::섞이기전ID(스킬트리::GetBasedID(id)) : id);
}

bool 스킬트리::Unlocked(SkillID id) { return PlaceOf(id) && StillNeeded(id).empty(); }

std::vector<SkillID> 스킬트리::StillNeeded(SkillID id)
{
	const Data_Skill *place = PlaceOf(id);
	std::vector<SkillID> needed = place ? place->prevSkills() : std::vector<SkillID>();
	std::ranges::transform(needed, needed.begin(), Artifact_이계의서_스킬랜덤::섞인후ID);
	std::erase_if(needed, IsTrained);
	return needed;
}

bool 스킬트리::Trainable(SkillID id)
{
	if(!Unlocked(id) || IsTrained(id))
		return false;
	Data_Skill *skill = state.skills->GetSkill(id);
	return state.points >= skill->costSP() ||
	       (유물::Has활성화된유물(ArtifactID::붉은역오망성) && Artifact_붉은역오망성::CanTrain(skill));
}

static void Replace(std::optional<SkillID> id)
{
	// An upgrade may itself have been upgraded.
	for(int depth = 0; id && depth < 2; ++depth) {
		Data_Skill *skill = 스킬트리::GetSkill(*id);
		if(!skill)
			return;
		if(!skill->isTrained())
			skill->Train();
		if(!skill->isObsolete())
			skill->SetObsolete();
		id = skill->replacedSkill();
	}
}

void 스킬트리::Train(SkillID id)
{
	const Ref<Data_Skill> skill = state.skills->GetSkill(id);
	Bus::CallOn스킬배울예정(skill.get());
	skill->Train();
	Replace(skill->replacedSkill());
	ConsumeSkillPoint(skill->costSP());
	Global_MiniGuideChecker::Check_On스킬배움();
	Bus::CallOn스킬배움(skill.get());
}

bool 스킬트리::Refundable(SkillID id)
{
	const Data_Skill *skill = GetSkill(id);
	return 유물::Has활성화된유물(ArtifactID::지식백과) && skill && skill->isAvailable() &&
	       !skill->Has(SkillProperty::제외되지않음);
}

void 스킬트리::LockSkill(SkillID id) { state.skills->GetSkill(id)->Lock(); }
void 스킬트리::Train_AsDefaultSkill(SkillID id) { state.skills->GetSkill(id)->Train(); }
void 스킬트리::AddSingleSkill(SkillID id, bool trainImmediately) { state.skills->AddSkill(id, trainImmediately); }

// --- classes

std::vector<SkillRange> 스킬트리::SkillsOf(CharacterID playerClass)
{
	const auto found = std::ranges::find(classes, playerClass, &ClassSkills::id);
	return found == std::end(classes) ? std::vector<SkillRange>() : found->skills;
}

void 스킬트리::AddSkillSet(CharacterID playerClass)
{
	const auto found = std::ranges::find(classes, playerClass, &ClassSkills::id);
	if(found == std::end(classes))
		return;
	state.skills->Offer(found->skills);
	for(const auto &[base, upgraded] : found->upgrades)
		SkillUpgrade(base, upgraded);
}

void 스킬트리::TrainDefaultSkill(CharacterID playerClass)
{
	using enum SkillID;
	for(const SkillID id : {Share_이동, Share_치명타, Share_데들리})
		Train_AsDefaultSkill(id);
	std::vector<SkillID> first;
	switch(playerClass) {
	case CharacterID::Scarlett_Warrior:
		first = {Warrior_공격, Warrior_방어};
		if(캠페인모드 != CampaignMode::튜토리얼)
			first.push_back(Warrior_더블슬래시);
		break;
	case CharacterID::Jade_Mage:
		first = {Mage_공격, Mage_마나집중, Mage_매직미사일, Mage_가속};
		break;
	case CharacterID::Iris_Ranger:
		first = {Ranger_공격, Ranger_방어, Ranger_트리플샷};
		break;
	default:
		engine::LogError("정의되지않은 시작클래스");
		break;
	}
	for(const SkillID id : first)
		Train_AsDefaultSkill(id);
}

void 스킬트리::SkillUpgrade(SkillID oldSkillID, SkillID newSkillID)
{
	if(HasUpgradedSkill(oldSkillID))
		throw InWorldException("a skill is upgraded twice: " + NameOrNumber(oldSkillID));
	state.upgrades.push_back({oldSkillID, newSkillID});
	Data_Skill *before = GetSkill(oldSkillID), *now = GetSkill(newSkillID);
	if(!before || !now)
		return;
	if(before->isObsolete() && !now->isObsolete())
		now->SetObsolete();
	if(before->isTrained()) {
		if(!before->isObsolete())
			before->SetObsolete();
		now->Train();
	}
}

SkillID 스킬트리::GetUpgradedID(SkillID id)
{
	for(int step = 0; step < 2; ++step)
		if(const auto found = std::ranges::find(state.upgrades, id, &Upgrade::base); found != state.upgrades.end())
			id = found->upgraded;
	return id;
}

SkillID 스킬트리::GetBasedID(SkillID id)
{
	SkillID base = id;
	for(int step = 0; step < 2; ++step)
		if(const auto found = std::ranges::find(state.upgrades, base, &Upgrade::upgraded);
		   found != state.upgrades.end())
			base = found->base;
	if(engine::InfoLogged())
		engine::Log(NameOrNumber(id) + (base == id ? "의 Base는 없음" : "의 Base는 : " + NameOrNumber(base)));
	return base;
}

void 스킬트리::OnUpgradeClass()
{
	Data_Character *player = Party::PlayerCharacter();
	state.skills->UpdateOwner(player);
	AddSkillSet(player->characterID());
}

// --- skill points

int 스킬트리::remainSkillPoint() { return state.points; }
int 스킬트리::누적소모SP() { return state.spent; }

void 스킬트리::SetRemainSkillPoint(int value)
{
	state.points = value;
	UI::Call_UIEvent(UIEventID::Global_OnSP변동);
}

void 스킬트리::AddSkillPoint(int amount)
{
	SetRemainSkillPoint(state.points + amount);
	누적기록::AddTotalSP(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, amount);
}

void 스킬트리::RemoveSkillPoint(int amount)
{
	SetRemainSkillPoint(state.points - amount);
	누적기록::AddConsumedSP(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, -amount);
}

void 스킬트리::ConsumeSkillPoint(int amount)
{
	state.spent += amount;
	SetRemainSkillPoint(state.points - amount);
	누적기록::AddConsumedSP(amount);
	Bus::CallOnSP소모(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, -amount);
}

void 스킬트리::SubtractUpgradePoint(int amount) { state.spent -= amount; }

// The third heroine changes her class but once.
static bool IsAtLastClass() { return Party::PlayerCharacter()->characterID() > CharacterID::Iris_Ranger; }

int 스킬트리::전직필요SP()
{
	if(IsAtLastClass() || Party::전직등급() > 1)
		return -1;
	return Hooked(Party::전직등급() == 0 ? 52 : 146, Bus::CallOnCalc전직필요SP);
}

bool 스킬트리::플레이어전직가능()
{
	if(IsAtLastClass() || state.refused)
		return false;
	const int need = 전직필요SP();
	return (need > 0 && state.spent >= need) || 유물::Get유물Value(ArtifactID::퀸즈스탬프) > 0;
}

void 스킬트리::RejectClassUpgrade() { state.refused = true; }

// --- the module

void 스킬트리::OnCreateNewCampaign(Data_Character *playerCharacter)
{
	state.skills = new Data_SkillSet(playerCharacter);
	AddSkillSet(playerCharacter->characterID());
	TrainDefaultSkill(playerCharacter->characterID());
	AddSkillPoint(CONST::DEFAULT_START_SP);
	AddSkillPoint(CampaignAccount::Instance->CurrentUnlockData().sp);
	state.spent = 0;
	state.refused = false;
}

void 스킬트리::SaveCurrentState()
{
	using Save = Global_CampaignSaveLoadHelper;
	Save::Save(SaveDataKey::스킬포인트, Join({state.points, state.spent}, ',').append(",").append(Word(state.refused)));
	Save::Save(SaveDataKey::스킬업그레이드, Join(state.upgrades, ',', [](const Upgrade &pair) {
		           return Join({static_cast<int>(pair.base), static_cast<int>(pair.upgraded)}, '_');
	           }));
	Save::Save(SaveDataKey::스킬트리, state.skills->Serialize());
}

void 스킬트리::LoadLastCampaign()
{
	const std::string progress = LoadSlot(SaveDataKey::스킬포인트), pairs = LoadSlot(SaveDataKey::스킬업그레이드);
	const SavedFields fields(progress, ',', 2, 3);
	state.points = fields.Int(0);
	state.spent = fields.Int(1);
	state.refused = fields.Count() > 2 && fields[2] == Word(true);
	state.upgrades.clear();
	for(const std::string_view entry : SplitList(pairs, ',')) {
		const SavedFields pair(entry, '_', 2);
		state.upgrades.push_back({pair.Member<SkillID>(0), pair.Member<SkillID>(1)});
	}
	const std::string known = LoadSlot(SaveDataKey::스킬트리);
	state.skills = new Data_SkillSet(Party::PlayerCharacter());
	state.skills->Deserialize(SplitList(known, ','));
}

void 스킬트리::OnResetCampaignData()
{
	if(state.skills)
		state.skills->DisposeAllSkill();
	state = {};
}

engine::Json 스킬트리::GetCampaignRecord()
{
	engine::Json known = engine::Json::object();
	for(const Ref<Data_Skill> &skill : state.skills->GetAllSkills())
		if(skill->isTrained())
			known[Key::GetKey(skill->id())] = 1;
	return {{"SkillList", known}};
}
