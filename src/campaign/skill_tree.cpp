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
using Party = Global_CampaignData::캐릭터;
using UI = Global_UIEventSystem;

namespace {

Ref<Data_SkillSet> skills;
int points, spent;
bool refused; // a class change; it is not offered again

struct Upgrade {
	SkillID base, upgraded;
};
std::vector<Upgrade> upgrades; // in the order in which they came

// What a class teaches, in the order of the set. Some of it replaces what an earlier class taught.
struct ClassSkills {
	CharacterID id;
	std::vector<SkillRange> skills;
	std::vector<std::pair<int, int>> upgrades = {};
};

const ClassSkills classes[] = {
    {CharacterID::Scarlett_Warrior, {9999, {9000, 9001}, {0, 14}}},
    {CharacterID::Scarlett_Knight, {{15, 29}}, {{9, 15}, {7, 16}, {5, 17}}},
    {CharacterID::Scarlett_Lancer, {{30, 44}}, {{5, 30}, {7, 31}, {9, 32}}},
    {CharacterID::Scarlett_Paladin, {{45, 52}, 54, 53, {55, 60}}, {{18, 45}, {29, 46}, {25, 47}, {21, 48}}},
    {CharacterID::Scarlett_ArchKnight, {{61, 64}, 66, 65, {67, 76}}, {{17, 61}, {29, 62}, {25, 63}, {21, 64}}},
    {CharacterID::Scarlett_Reaper, {{77, 92}}, {{14, 77}, {36, 78}, {40, 79}, {44, 80}}},
    {CharacterID::Scarlett_Berserker, {{93, 108}}, {{37, 93}, {36, 94}, {40, 95}, {44, 96}}},
    {CharacterID::Jade_Mage, {9999, {9000, 9001}, {110, 112}, 237, {113, 124}}},
    {CharacterID::Jade_Sorcerer, {{125, 127}, 157, {129, 140}}, {{113, 125}, {237, 126}, {119, 127}, {114, 157}}},
    {CharacterID::Jade_Magister, {{141, 143}, {145, 156}}, {{113, 141}, {237, 142}, {119, 143}}},
    {CharacterID::Jade_ArchMage, {{158, 161}, {163, 174}}, {{130, 158}, {132, 159}, {136, 160}, {139, 161}}},
    {CharacterID::Jade_Druid, {{175, 178}, {180, 191}}, {{121, 175}, {132, 176}, {136, 177}, {139, 178}}},
    {CharacterID::Jade_Warlock, {{198, 201}, {203, 214}}, {{148, 200}, {152, 201}, {154, 198}, {155, 199}}},
    {CharacterID::Jade_Summoner, {215, 217, 218, 216, {220, 231}}, {{124, 215}, {148, 217}, {152, 218}, {155, 216}}},
    {CharacterID::Iris_Ranger, {9999, {9000, 9001}, {238, 252}}},
    {CharacterID::Iris_Hunter, {{253, 255}, {257, 264}, 266, 265, {267, 268}}, {{247, 253}, {249, 254}, {252, 255}}},
    {CharacterID::Iris_Engineer, {{269, 271}, {273, 284}}, {{247, 269}, {248, 270}, {251, 271}}},
};

}

// --- the skills

Data_SkillSet *스킬트리::PlayerSkillSet() { return skills.get(); }
Data_Skill *스킬트리::GetSkill(SkillID id) { return skills && skills->HasSkill(id) ? skills->GetSkill(id) : nullptr; }

bool 스킬트리::IsTrained(SkillID id)
{
	const Data_Skill *skill = GetSkill(id);
	return skill && skill->isTrained();
}

bool 스킬트리::Unlocked(SkillID id)
{
	if(유물::Has유물(ArtifactID::이계의서_스킬랜덤))
		return 이계의서전용_Unlocked(id);
	const Data_Skill *skill = GetSkill(id);
	return skill && std::ranges::all_of(skill->prevSkills(), IsTrained);
}

// The book has shuffled the skills over the places of the tree; what must be known before belongs to the place.
bool 스킬트리::이계의서전용_Unlocked(SkillID id)
{
	using Book = Artifact_이계의서_스킬랜덤;
	const Data_Skill *place = GetSkill(Book::섞이기전ID(GetBasedID(id)));
	return place &&
	       std::ranges::all_of(place->prevSkills(), [](SkillID before) { return IsTrained(Book::섞인후ID(before)); });
}

bool 스킬트리::Trainable(SkillID id)
{
	if(!Unlocked(id) || IsTrained(id))
		return false;
	Data_Skill *skill = skills->GetSkill(id);
	return points >= skill->costSP() ||
	       (유물::Has유물(ArtifactID::붉은역오망성) && Artifact_붉은역오망성::CanTrain(skill));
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
	const Ref<Data_Skill> skill = skills->GetSkill(id);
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
	return 유물::Has유물(ArtifactID::지식백과) && skill && skill->isAvailable() &&
	       !skill->Has(SkillProperty::제외되지않음);
}

void 스킬트리::LockSkill(SkillID id) { skills->GetSkill(id)->Lock(); }
void 스킬트리::Train_AsDefaultSkill(SkillID id) { skills->GetSkill(id)->Train(); }
void 스킬트리::AddSingleSkill(SkillID id, bool trainImmediately) { skills->AddSkill(id, trainImmediately); }

// --- classes

void 스킬트리::AddSkillSet(CharacterID playerClass)
{
	const auto found = std::ranges::find(classes, playerClass, &ClassSkills::id);
	if(found == std::end(classes))
		return;
	skills->Offer(found->skills);
	for(const auto &[base, upgraded] : found->upgrades)
		SkillUpgrade(static_cast<SkillID>(base), static_cast<SkillID>(upgraded));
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
	upgrades.push_back({oldSkillID, newSkillID});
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
		if(const auto found = std::ranges::find(upgrades, id, &Upgrade::base); found != upgrades.end())
			id = found->upgraded;
	return id;
}

SkillID 스킬트리::GetBasedID(SkillID id)
{
	SkillID base = id;
	for(int step = 0; step < 2; ++step)
		if(const auto found = std::ranges::find(upgrades, base, &Upgrade::upgraded); found != upgrades.end())
			base = found->base;
	if(engine::InfoLogged())
		engine::Log(NameOrNumber(id) + (base == id ? "의 Base는 없음" : "의 Base는 : " + NameOrNumber(base)));
	return base;
}

void 스킬트리::OnUpgradeClass()
{
	Data_Character *player = Party::PlayerCharacter();
	skills->UpdateOwner(player);
	AddSkillSet(player->characterID());
}

// --- skill points

int 스킬트리::remainSkillPoint() { return points; }
int 스킬트리::누적소모SP() { return spent; }

void 스킬트리::SetRemainSkillPoint(int value)
{
	points = value;
	UI::Call_UIEvent(UIEventID::Global_OnSP변동);
}

void 스킬트리::AddSkillPoint(int amount)
{
	SetRemainSkillPoint(points + amount);
	누적기록::AddTotalSP(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, amount);
}

void 스킬트리::RemoveSkillPoint(int amount)
{
	SetRemainSkillPoint(points - amount);
	누적기록::AddConsumedSP(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, -amount);
}

void 스킬트리::ConsumeSkillPoint(int amount)
{
	spent += amount;
	SetRemainSkillPoint(points - amount);
	누적기록::AddConsumedSP(amount);
	Bus::CallOnSP소모(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, -amount);
}

void 스킬트리::SubtractUpgradePoint(int amount) { spent -= amount; }

// The third heroine changes her class but once.
static bool IsAtLastClass() { return Party::PlayerCharacter()->characterID() > CharacterID::Iris_Ranger; }

int 스킬트리::전직필요SP()
{
	if(IsAtLastClass() || Party::전직등급() > 1)
		return -1;
	DataEntity need = DataEntity::고유데이터(Party::전직등급() == 0 ? 52 : 146);
	Bus::CallOnCalc전직필요SP(&need);
	return need.FinalValue();
}

bool 스킬트리::플레이어전직가능()
{
	if(IsAtLastClass() || refused)
		return false;
	const int need = 전직필요SP();
	return (need > 0 && spent >= need) || 유물::Get유물Value(ArtifactID::퀸즈스탬프) > 0;
}

void 스킬트리::RejectClassUpgrade() { refused = true; }

// --- the module

void 스킬트리::OnCreateNewCampaign(Data_Character *playerCharacter)
{
	skills = new Data_SkillSet(playerCharacter);
	AddSkillSet(playerCharacter->characterID());
	TrainDefaultSkill(playerCharacter->characterID());
	AddSkillPoint(CONST::DEFAULT_START_SP);
	AddSkillPoint(CampaignAccount::Instance->CurrentUnlockData().sp);
	spent = 0;
	refused = false;
}

void 스킬트리::SaveCurrentState()
{
	using Save = Global_CampaignSaveLoadHelper;
	Save::Save(SaveDataKey::스킬포인트, Join({points, spent}, ',').append(",").append(Word(refused)));
	Save::Save(SaveDataKey::스킬업그레이드, Join(upgrades, ',', [](const Upgrade &pair) {
		           return Join({static_cast<int>(pair.base), static_cast<int>(pair.upgraded)}, '_');
	           }));
	Save::Save(SaveDataKey::스킬트리, skills->Serialize());
}

void 스킬트리::LoadLastCampaign()
{
	const std::string state = LoadSlot(SaveDataKey::스킬포인트), pairs = LoadSlot(SaveDataKey::스킬업그레이드);
	const SavedFields fields(state, ',', 2, 3);
	points = fields.Int(0);
	spent = fields.Int(1);
	refused = fields.Count() > 2 && fields[2] == Word(true);
	upgrades.clear();
	for(const std::string_view entry : SplitList(pairs, ',')) {
		const SavedFields pair(entry, '_', 2);
		upgrades.push_back({pair.Member<SkillID>(0), pair.Member<SkillID>(1)});
	}
	const std::string known = LoadSlot(SaveDataKey::스킬트리);
	skills = new Data_SkillSet(Party::PlayerCharacter());
	skills->Deserialize(SplitList(known, ','));
}

void 스킬트리::OnResetCampaignData()
{
	if(skills)
		skills->DisposeAllSkill();
	skills = nullptr;
	upgrades.clear();
	refused = false;
	points = spent = 0;
}

engine::Json 스킬트리::GetCampaignRecord()
{
	engine::Json known = engine::Json::object();
	for(const Ref<Data_Skill> &skill : skills->GetAllSkills())
		if(skill->isTrained())
			known[Key::GetKey(skill->id())] = 1;
	return {{"SkillList", known}};
}
