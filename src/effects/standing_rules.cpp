/*
 * Decides who takes a skill that several taunt for, heals with what seeds suck out, and scales
 * training and rewards for those ahead or behind. For each skill the listener first clears the
 * winner, then the taunts hand in their bids, the final check turns a single target towards the
 * best of them, and the last hook empties the winner again. WhoDraws runs the same bidding by
 * itself to tell beforehand who would be struck. Nothing here listens before Activate has been
 * called.
 */
#include "effects/standing_rules.h"

#include "campaign/artifacts.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/ids/ally_tier.h"
#include "core/ids/artifact_id.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/reward_type.h"
#include "effects/words.h"
#include "run/combat_target.h"

#include <algorithm>

// The preview and the real use share it, so WhoDraws must not be called between the bids and the
// end of a skill: it would throw the winner away.
static Ref<Effect> winner; // of the taunts, while a skill is being used

// The lower number wins. A taunt not listed here gets 99: it loses to each of the listed, but
// still draws the blow if nobody else bids.
static int Get우선순위(const Effect &taunt)
{
	switch(taunt.id()) {
	case EffectID::결투:
		return 1;
	case EffectID::도발:
	case EffectID::요새:
	case EffectID::수호자:
		return 2;
	case EffectID::표적:
		return 3;
	default:
		return 99;
	}
}

// Rank decides first, then the lower place in the line, then the kind. So 도발 in place 0 beats 수호자
// in place 2, as both have rank 2.
static bool Beats(const Effect &bid, const Effect &present)
{
	const int mine = Get우선순위(bid), its = Get우선순위(present);
	if(mine != its)
		return mine < its;
	if(bid.target->characterOrder != present.target->characterOrder)
		return bid.target->characterOrder < present.target->characterOrder;
	// Same rank and same carrier: these two replace what is there, while 도발 leaves it alone.
	return bid.id() == EffectID::수호자 || bid.id() == EffectID::요새;
}

void EffectControl::도발입찰(Effect &bid)
{
	if(!winner || Beats(bid, *winner))
		winner = &bid;
}

Data_Character *EffectControl::WhoDraws(Data_Character *user, Data_Skill *skill, Data_Character *aimed)
{
	winner = nullptr;
	// The target is made for this one call, so a bidder that changes it doesn't touch the real
	// one.
	Bus::on스킬사용할예정_도발입찰(user, skill, Ref<Data_CombatTarget>(new Data_CombatTarget(aimed)).get());
	// Emptied at once, or the next skill could inherit a taunt from a mere question.
	const Ref<Effect> taunt = std::exchange(winner, nullptr);
	return taunt ? taunt->target : aimed;
}

// --- catching up

static float AtMost1(float value) { return std::min(value, 1.f); }

// Gives a factor between 0.5 and 2; floor 1 leaves everything as it is.
float EffectControl::CalcSpRate()
{
	const int floor = Global_CampaignData::월드::CurrentFloor();
	if(floor <= 1)
		return 1;
	struct Expected { // who has less than low learns faster, who has more than high slower
		int low, span, high, end;
	};
	static constexpr Expected floors[] = {
	    {50, 40, 150, 200}, {100, 50, 170, 230}, {150, 50, 230, 300}, {200, 50, 250, 350}, {230, 50, 300, 400}};
	// The table begins with floor 2 and its last row serves all floors from 6 on: floor 2 reads
	// row 0, floor 9 row 4.
	const Expected &expected = floors[std::min(floor, 6) - 2];
	const int gained = Global_CampaignData::스킬트리::총획득SP();
	if(gained > expected.high) {
		// Either of these lifts the brake on those ahead. The help for those behind doesn't ask
		// for them.
		if(Global_CampaignData::유물::Has유물(ArtifactID::랭크6단계) ||
		   Global_CampaignData::대헌장::CheckExist(MagnaCartaID::SP보상증가))
			return 1;
		// On floor 2 with 175 points: 25 of 50 beyond high makes 1 / 1.5, about 0.67. From 200 on
		// it stays at 0.5.
		return 1 / (1 + AtMost1(static_cast<float>(gained - expected.high) /
		                        static_cast<float>(expected.end - expected.high)));
	}
	// On floor 3 with 75 points: 25 of 50 below low makes 1.5. At 50 or less it stays at 2.
	if(gained < expected.low)
		return 1 + AtMost1(static_cast<float>(expected.low - gained) / static_cast<float>(expected.span));
	return 1;
}

float EffectControl::CalcExpRate()
{
	int sum = 0, count = 0;
	for(const Ref<Data_Character> &member : Global_CampaignData::캐릭터::allies())
		if(const auto *companion = dynamic_cast<const Data_AllyCharacter *>(member.get())) {
			sum += static_cast<int>(companion->tier());
			++count;
		}
	// Rounds down, so tiers 1, 2 and 2 count as 1. Without companions the average is 0 and passes
	// for far behind.
	const int average = count ? sum / count : 0;
	switch(Global_CampaignData::월드::CurrentFloor()) {
	case 3:
		return average <= 1 ? 1.5f : 1;
	case 4:
		return average <= 1 ? 2 : 1;
	case 5:
		return average <= 1 ? 2 : average == 2 ? 1.5f : 1;
	case 6:
	case 7:
		return average <= 2 ? 2 : 1;
	default:
		return 1;
	}
}

// --- the rules

namespace {

struct StandingRules : Listener {
	void Bind() override
	{
		// Who takes a blow that several taunt for
		On(Bus::on스킬사용할예정_도발선체크, [](Who *, Data_Skill *, Data_CombatTarget *) { winner = nullptr; });
		// Skills that don't aim at one character keep their target, even if somebody has bid.
		On(Bus::on스킬사용할예정_최종타겟판단, [](Who *, Data_Skill *, Data_CombatTarget *target) {
			if(winner && target->targetType == CombatSelectConstraint::Type::SelectSingle)
				target->SetSingle(winner->target);
		});
		// The winner is cleared after each skill, but only 도발 pays with a stack, and only if the
		// skill was aimed at one.
		On(Bus::on스킬사용_처리완료, [](Who *, Data_Skill *, Data_CombatTarget *target) {
			const Ref<Effect> taunt = std::exchange(winner, nullptr);
			if(taunt && taunt->id() == EffectID::도발 &&
			   target->targetType == CombatSelectConstraint::Type::SelectSingle)
				ActAsEffect(*taunt)->Add효과회수(EffectID::도발, 1)->ApplyDataAndGraphic();
		});
		// What a seed sucks out of one side goes to the weakest of the other
		On(Bus::on피해입음, [](ActiveEntity *hit, int index) {
			if(hit->type != ActiveEntity::Effect_씨앗)
				return;
			// Heals as much as the hit finally did. If nobody is found on the other side, nothing
			// is healed.
			if(Who *weakest = 생명력비율이가장낮은캐릭터(hit->대상캐릭터()->상대진영(), true))
				hit->AddSubEntity(ActiveEntity::Create(hit->주체효과.get(), weakest, hit->주체캐릭터.get())
				                      ->Add회복(hit->GetData(index)->FinalValue()),
				                  index);
		});
		// Catching up
		On(Bus::onCalc수련동료경험치획득량, [](DataEntity *exp) { exp->Add기본배수(EffectControl::CalcExpRate()); });
		On(Bus::onCalc수련SP획득량, [](DataEntity *points) { points->Add기본배수(EffectControl::CalcSpRate()); });
		On(Bus::onCalc이벤트SP획득량, [](DataEntity *points) { points->Add기본배수(EffectControl::CalcSpRate()); });
		// This hook comes for rewards of every type, hence the check.
		On(Bus::onCalc보상수치, [](RewardType type, DataEntity *amount) {
			if(type == RewardType::SkillPoint)
				amount->Add기본배수(EffectControl::CalcSpRate());
		});
	}
};

}

void EffectControl::Activate()
{
	static const Ref<StandingRules> rules = new StandingRules;
	rules->Enable();
}
