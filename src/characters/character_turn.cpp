// How a character uses a skill, and whom it picks when it plays its own turn.
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/statistics.h"
#include "characters/character.h"
#include "characters/interpreter.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/seed_type.h"
#include "core/ui_event_id.h"
#include "run/combat.h"
#include "run/combat_target.h"
#include "skills/skill_set.h"
#include "story/dialog.h"

using namespace Master_Combat::Datas;

void Data_Character::AutoTurnPlay()
{
	if(!row.turn)
		throw TarselNotImplementedException("this character has no turn of its own: " + ToString());
	row.turn(*this);
}

// --- using a skill

void Data_Character::HandleAction(Data_Skill *skill, Data_CombatTarget *target, bool useCost)
{
	const Ref<Data_Character> keep = this; // it may die of what it does
	Bus::CallOn스킬사용할예정_카운터체크(this, skill, target);
	// Listeners to the counter check may have killed the user. It then stops before anything is
	// paid, unless 언데드 stands at 1 or more.
	if(IsDead() && GetEffectValue(EffectID::언데드) < 1)
		return;
	if(speciesID() == SpeciesID::Scarlett && GetEffectValue(EffectID::정지장) >= 1)
		return Handle정지장Action(skill, useCost);

	// Action points go before listeners hear of the coming use, the additional costs after it, so
	// those listeners see the points already spent and the other costs still whole.
	if(useCost)
		PayAP(skill);
	Bus::CallOn스킬사용할예정(this, skill, target);
	if(useCost)
		PayAdditionalCosts(skill);

	// What it costs may already have finished the last of them.
	const bool isNobodyLeft =
	    target && target->targetType == CombatSelectConstraint::Type::SelectSide && !HasAvailable(target->targetSide);
	// The empty action takes the place of the skill's own, so the events, the overload and the
	// statistics below run as for any other use.
	const ActiveEntity::Node action = isNobodyLeft ? ActMyself()->Add추상이벤트() : skill->BuildAction(this, target);
	Bus::CallOn스킬계산완료(this, skill, target);
	action->ApplyDataAndGraphic();
	if(useCost)
		OverloadAfterUse(skill, true);
	Bus::CallOn스킬사용(this, skill, target);
	Bus::CallOn전투행동(this);
	skill->스킬사용후판정(this, target);
	if(useCost && characterSide == CharacterSide::Ally)
		Global_CampaignData::누적기록::UpdateData(skill->id());
}

void Data_Character::PayAP(Data_Skill *skill)
{
	// A cost of 2 takes 5 points down to 3. A cost of -1 takes nothing, yet listeners are handed
	// the -1.
	const int points = skill->CostNow();
	현재행동력 -= std::max(points, 0);
	Bus::CallOn스킬AP소모(this, skill, points);
}

void Data_Character::PayAdditionalCosts(Data_Skill *skill)
{
	// Both costs are read before the first is paid. Each is then an action of its own, applied at
	// once, so whatever the first sets off has happened when the second is taken.
	for(const SkillCost &cost : {skill->additionalCost(), skill->secondAdditionalCost()})
		if(cost.effect && cost.amount > 0)
			ActMyself()->Add효과회수(*cost.effect, cost.amount)->ApplyDataAndGraphic();
	if(skill->useUsableCount())
		skill->DecreaseUsableCount();
}

// A skill costs more each time it is used in a turn. Some artifacts make it worse, or put it on another skill.
void Data_Character::OverloadAfterUse(Data_Skill *skill, bool mayMiss)
{
	if(skill->Has(SkillProperty::과부하되지않음))
		return;
	SkillID id = skill->id();
	if(mayMiss && characterSide == CharacterSide::Ally && !isDisposed &&
	   Global_CampaignData::유물::Has유물(ArtifactID::마법교란장치) && skill->costAP() >= 1) {
		// The draw doesn't leave out the skill just used, and with no usable skill the overload
		// stays where it was.
		const auto usable = 전투스킬셋->GetSkills([](const Data_Skill &each) { return each.IsAvailableActiveSkill(); });
		if(!usable.empty())
			id = Global_Random::GetRandom(SeedType::마법교란장치)->Pick(usable)->id();
	}
	Overload(id);
	// The second overload goes to the same id as the first, also when the draw above has moved it
	// to another skill.
	if(IsPlayer() && Global_CampaignData::유물::Has유물(ArtifactID::혁명가의깃발))
		Overload(id);
}

// Held in a stasis field, the hero spends everything for nothing.
void Data_Character::Handle정지장Action(Data_Skill *skill, bool useCost)
{
	if(useCost) {
		PayAP(skill);
		PayAdditionalCosts(skill);
		// False keeps the overload on the skill that was used; no other is drawn for it.
		OverloadAfterUse(skill, false);
	}
	const Ref<Data_Dialog> surprise =
	    new Data_Dialog(Global_CampaignData::캐릭터::PlayerCharacter(), "SDIALOG_SURPRISE");
	Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_ShowSimpleDialog, surprise.get());
	Global_GraphicInterpreter::CancelWait();
}

void Data_Character::HandleAction(SkillID id, Data_Character *target)
{
	// Only side and order are handed on, not the pointer. A picker that found nobody gives null,
	// and then nothing is paid or raised.
	if(target)
		HandleAction(id, target->characterSide, target->characterOrder);
}
void Data_Character::HandleAction(SkillID id, CharacterSide side)
{
	// The temporary Ref lives until the whole call has returned, so the bare pointer stays valid
	// throughout the action.
	HandleAction(전투스킬셋->GetSkill(id), Ref<Data_CombatTarget>(new Data_CombatTarget(side)).get());
}
void Data_Character::HandleAction(SkillID id, CharacterSide side, int index)
{
	HandleAction(전투스킬셋->GetSkill(id), Ref<Data_CombatTarget>(new Data_CombatTarget(side, index)).get());
}

// --- whom it picks

Data_Character *Data_Character::GetSingleTarget(const std::vector<Data_Character *> &candidates)
{
	// Indexed by characterOrder, so candidates need an order from 0 to 2; the neutral character's
	// -1 has no entry. With all three places filled the chances are 12, 6 and 2 in 20, or 60, 30
	// and 10 percent. Without the front they are 6 and 2 in 8, or 75 and 25.
	static constexpr int weights[] = {12, 6, 2}; // the front is hit most
	Data_Character *const *target =
	    랜덤_타겟팅->PickByWeight(candidates, [](const Data_Character *who) { return weights[who->characterOrder]; });
	// When nothing could be picked, the answer is the hero and not null.
	return target ? *target : Global_CampaignData::캐릭터::PlayerCharacter();
}

Data_Character *Data_Character::GetSingleTarget_Auto() { return GetSingleTarget(GetSameSideAvailable(상대진영())); }

Data_Character *Data_Character::GetSingleTargetWithCondition(CheckCharacterCondition condition)
{
	const auto candidates = GetSameSideAvailableWithCondition(상대진영(), condition);
	// Checked here because GetSingleTarget would answer an empty list with the hero, who may not
	// meet the condition.
	return candidates.empty() ? nullptr : GetSingleTarget(candidates);
}

Data_Character *Data_Character::GetSingleTarget_Random(bool 표적우선)
{
	// Shares its stream with the weighted pick, so one draw more or less here changes whom later
	// picks hit.
	return GetRandomAvailableCharacter(상대진영(), 랜덤_타겟팅.get(), 표적우선);
}

Data_Character *Data_Character::GetSingleTarget_MostFront() const { return GetFirstAvailable(상대진영()); }
Data_Character *Data_Character::GetSingleTarget_MostBack() const { return GetLastAvailable(상대진영()); }
Data_Character *Data_Character::GetOurSingle_MostFront() const { return GetFirstAvailable(characterSide); }
Data_Character *Data_Character::GetOurSingle_MostBack() const { return GetLastAvailable(characterSide); }

// A float holds whole numbers exactly up to 16,777,216; above that, neighbouring values can
// compare as equal.
static float HitPoints(Data_Character &who) { return static_cast<float>(who.현재생명력); }

Data_Character *Data_Character::GetSingleTarget_Lowest현재생명력() const
{
	return 값이가장낮은캐릭터(상대진영(), HitPoints, true);
}
Data_Character *Data_Character::GetOurSingle_Lowest현재생명력() const
{
	return 값이가장낮은캐릭터(characterSide, HitPoints, true);
}
Data_Character *Data_Character::GetSingleTarget_Lowest생명력비율() const
{
	return 생명력비율이가장낮은캐릭터(상대진영(), true);
}
Data_Character *Data_Character::GetSingleTarget_Lowest최대생명력() const
{
	// Takes a non-const reference because 최대생명력() is not a const method.
	return 값이가장낮은캐릭터(
	    상대진영(), [](Data_Character &who) { return static_cast<float>(who.최대생명력()); }, true);
}
