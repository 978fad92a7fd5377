/*
 * Holds the skill tree of one run: the skill set, the points left and spent, and the pairs of
 * skills that class changes replaced. Lookups go through GetSkill, which answers null instead of
 * failing. A class puts its skills on offer first and registers its upgrades after that. Learning
 * a skill retires what it replaces, takes its price and tells the hooks. A new or loaded run must
 * have filled the state before anything is trained or saved.
 */
#include "campaign/skill_tree.h"

#include "artifacts/skill_lore.h"
#include "campaign/account.h"
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/hero_classes.h"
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

// GetUpgradedID follows such a pair forwards, GetBasedID backwards.
struct Upgrade {
	SkillID base, upgraded;
};
struct State {
	Ref<Data_SkillSet> skills;
	// Spent grows in ConsumeSkillPoint, falls by a refund and decides when the next class is open.
	int points = 0, spent = 0;
	bool refused = false;          // a class change; it is not offered again
	std::vector<Upgrade> upgrades; // in the order in which they came
} state;

}

// --- the skills

Data_SkillSet *스킬트리::PlayerSkillSet() { return state.skills.get(); }
Data_Skill *스킬트리::GetSkill(SkillID id)
{
	// HasSkill is asked first, so an id that isn't on offer gives null, as does a time without a
	// run.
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
	// With the book, an upgraded skill is first traced to its base, and from there to the id that
	// held the place before the shuffle.
	const bool isShuffled = 유물::Has유물(ArtifactID::이계의서_스킬랜덤);
	return 스킬트리::GetSkill(isShuffled ? Artifact_이계의서_스킬랜덤::섞이기전ID(스킬트리::GetBasedID(id)) : id);
}

// The place is asked for as well, because StillNeeded is also empty for an id that has none.
bool 스킬트리::Unlocked(SkillID id) { return PlaceOf(id) && StillNeeded(id).empty(); }

std::vector<SkillID> 스킬트리::StillNeeded(SkillID id)
{
	const Data_Skill *place = PlaceOf(id);
	std::vector<SkillID> needed = place ? place->prevSkills() : std::vector<SkillID>();
	// The translation comes before the test, so that the skills now standing in those places are
	// the ones checked. An id that isn't on offer counts as untrained and stays in the list.
	std::ranges::transform(needed, needed.begin(), Artifact_이계의서_스킬랜덤::섞인후ID);
	std::erase_if(needed, IsTrained);
	return needed;
}

bool 스킬트리::Trainable(SkillID id)
{
	// An unlocked skill was found through GetSkill, so the skill set is known to exist below.
	if(!Unlocked(id) || IsTrained(id))
		return false;
	Data_Skill *skill = state.skills->GetSkill(id);
	// Only a star that is there takes its price in life.
	return state.points >= skill->costSP() ||
	       (유물::Has활성화된유물(ArtifactID::붉은역오망성) && Artifact_붉은역오망성::CanTrain(skill));
}

// Retires what a newly learned skill replaces, up to two steps back. If C replaces B and B
// replaces A, learning C leaves both B and A trained and obsolete, even if they were skipped. The
// checks keep a skill from being trained or retired twice.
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

// Doesn't ask Trainable; that is up to the caller. One hook runs before anything has changed, the
// other when the skill is trained, its predecessors are retired and the price is paid.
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
	return 유물::Has유물(ArtifactID::지식백과) && skill && skill->isAvailable() &&
	       !skill->Has(SkillProperty::제외되지않음);
}

// One and a half times the price: a skill for 4 points gives back 6.
int 스킬트리::RefundOf(Data_Skill &skill) { return ToWhole(static_cast<float>(skill.costSP()) * 1.5f); }

void 스킬트리::Refund(SkillID id)
{
	if(!Refundable(id))
		return;
	Data_Skill &skill = *GetSkill(id);
	// Both amounts are taken before the lock. With a price of 4, the points rise by 6 but the
	// spent sum falls by 4, which moves the next class further away.
	const int cost = skill.costSP(), back = RefundOf(skill);
	skill.Lock();
	AddSkillPoint(back);
	state.spent -= cost;
}

// Goes straight to the skill set, past price and hooks, so the skill must already be on offer.
void 스킬트리::Train_AsDefaultSkill(SkillID id) { state.skills->GetSkill(id)->Train(); }
void 스킬트리::AddSingleSkill(SkillID id, bool trainImmediately) { state.skills->AddSkill(id, trainImmediately); }

// --- classes

std::vector<SkillRange> 스킬트리::SkillsOf(CharacterID playerClass)
{
	const HeroClass *row = HeroClass::Find(playerClass);
	return row ? row->skills : std::vector<SkillRange>();
}

void 스킬트리::AddSkillSet(CharacterID playerClass)
{
	const HeroClass *row = HeroClass::Find(playerClass);
	if(!row)
		return;
	// The offer comes first, since SkillUpgrade passes nothing on while either skill of a pair
	// can't be found.
	state.skills->Offer(row->skills);
	for(const auto &[base, upgraded] : row->upgrades)
		SkillUpgrade(base, upgraded);
}

void 스킬트리::TrainDefaultSkill(CharacterID playerClass)
{
	using enum SkillID;
	// These three are trained for whatever class is given, even one that ends in the error below.
	for(const SkillID id : {Share_이동, Share_치명타, Share_데들리})
		Train_AsDefaultSkill(id);
	const HeroClass *row = HeroClass::Find(playerClass);
	if(!row || row->known.empty())
		return engine::LogError("정의되지않은 시작클래스");
	for(const SkillID id : row->known)
		if(id != Warrior_더블슬래시 || 캠페인모드 != CampaignMode::튜토리얼) // the first lesson teaches it
			Train_AsDefaultSkill(id);
}

// Records the pair even when one of the skills isn't on offer, then passes the state on. A trained
// base becomes obsolete and its successor trained; a base that was already obsolete makes its
// successor obsolete too.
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

// Follows up to two pairs, so with A to B and B to C, A gives C. An id without a pair comes back
// unchanged.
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

// The player must already carry the new class, since its id picks the skills to add.
void 스킬트리::OnUpgradeClass()
{
	Data_Character *player = Party::PlayerCharacter();
	state.skills->UpdateOwner(player);
	AddSkillSet(player->characterID());
}

// --- skill points

int 스킬트리::remainSkillPoint() { return state.points; }
int 스킬트리::누적소모SP() { return state.spent; }

// Gains and losses during a run pass through here, so that the display hears of them; loading
// writes the value directly.
void 스킬트리::SetRemainSkillPoint(int value)
{
	state.points = value;
	UI::Call_UIEvent(UIEventID::Global_OnSP변동);
}

void 스킬트리::AddSkillPoint(int amount)
{
	// Added in long long, so the sum can't overflow before Kept gets it.
	SetRemainSkillPoint(Kept(static_cast<long long>(state.points) + amount));
	누적기록::AddTotalSP(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, amount);
}

// The statistics book it as consumed, but the spent sum stays, so it doesn't count towards a
// class.
void 스킬트리::RemoveSkillPoint(int amount)
{
	SetRemainSkillPoint(state.points - amount);
	누적기록::AddConsumedSP(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, -amount);
}

void 스킬트리::ConsumeSkillPoint(int amount)
{
	// With 10 points left and 3 spent, a price of 4 leaves 6 and 7; the sum stays 13.
	state.spent += amount;
	SetRemainSkillPoint(state.points - amount);
	누적기록::AddConsumedSP(amount);
	Bus::CallOnSP소모(amount);
	UI::Call_UIEvent(UIEventID::World_OnSP변동, -amount);
}

static bool IsAtLastClass() { return HeroClass::After(Party::PlayerCharacter()->characterID()).empty(); }

int 스킬트리::전직필요SP()
{
	if(IsAtLastClass() || Party::전직등급() > 1)
		return -1;
	// Both numbers are compared with all points spent in the run. After a first change at 52, the
	// second takes 94 more, unless a hook alters it.
	return Hooked(Party::전직등급() == 0 ? 52 : 146, Bus::CallOnCalc전직필요SP);
}

bool 스킬트리::플레이어전직가능()
{
	const int need = 전직필요SP();
	// The stamp stands in for the points, but overrides neither a refusal nor a missing next
	// class.
	return !state.refused && need != -1 && (state.spent >= need || 유물::Get유물Value(ArtifactID::퀸즈스탬프) > 0);
}

void 스킬트리::RejectClassUpgrade() { state.refused = true; }

// --- the module

void 스킬트리::OnCreateNewCampaign(Data_Character *playerCharacter)
{
	// Expects a state that was reset: a pair left in the upgrades would make SkillUpgrade throw.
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
		// Pairs go straight into the list, as SkillUpgrade would also change skills, and those are
		// read further down.
		const SavedFields pair(entry, '_', 2);
		state.upgrades.push_back({pair.Member<SkillID>(0), pair.Member<SkillID>(1)});
	}
	const std::string known = LoadSlot(SaveDataKey::스킬트리);
	// The party must be loaded before, because the player owns the set.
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
	// Begins as an object, so a hero without skills gives {} and not null.
	engine::Json known = engine::Json::object();
	for(const Ref<Data_Skill> &skill : state.skills->GetAllSkills())
		if(skill->isTrained())
			known[Key::GetKey(skill->id())] = 1;
	return {{"SkillList", known}};
}
