/*
 * Carries out the helpers that relic rules share: ailment damage on demand, counter changes,
 * chance, and the exchange of a fight's reward. Bites only builds an action and leaves it to the
 * caller to apply, while Count applies its own at once. StartsAnewEachFight builds on Count, so
 * both need a fight.
 */
#include "artifacts/words.h"

#include "campaign/environment.h"
#include "campaign/world.h"
#include "core/ids/species_id.h"
#include "core/tables/key.h"
#include "core/ui_event_id.h"
#include "effects/turn_ticks.h"
#include "run/combat_set.h"
#include "run/dice.h"

#include <algorithm>

Characters AlliesOf(SpeciesID species)
{
	return GetSameSideAvailableWithCondition(CharacterSide::Ally,
	                                         [species](const Who &ally) { return ally.speciesID() == species; });
}

Node Bites(Effect &ailment, Who *victim, bool all, float share)
{
	const int stacks = ailment.EffectAmount();
	const auto bite = [&](ActiveEntityType type) { return ActiveEntity::Create(type, &ailment, victim, nullptr); };
	// Burns that go off all at once come as plain data, a single one with a type of its own.
	const ActiveEntityType burns = all ? ActiveEntity::DataOnly : ActiveEntity::Artifact_대못발동된화상;
	switch(ailment.id()) {
	case EffectID::출혈:
		return bite(ActiveEntity::DataOnly)->Add방어무시피해(Share(Calc출혈피해(stacks, all), share));
	case EffectID::중독:
		return bite(ActiveEntity::DataOnly)
		    ->Add방어무시피해(Share(Calc중독피해(victim->현재생명력, stacks, all), share));
	case EffectID::씨앗:
		return bite(ActiveEntity::Effect_씨앗)->Add방어무시피해(Share(Calc씨앗피해(stacks, all), share));
	case EffectID::화상:
		return bite(burns)->Add피해(Share(all ? 10 * stacks : Calc화상피해(stacks, false), share));
	case EffectID::업화:
		// All that is left of 3 stacks is 5 * 3 * 4 = 60, the same as 30 + 20 + 10.
		return bite(burns)->Add피해(Share(all ? 5 * stacks * (stacks + 1) : Calc업화피해(stacks, false), share));
	default:
		return {};
	}
}

void Fired(Artifact &self) { Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물효과발동, &self); }

void Count(Artifact &self, int change) { Counts(self, change)->ApplyDataAndGraphic(); }

void StartsAnewEachFight(Artifact &self)
{
	self.On(Bus::on전투종료, [&self] { Count(self, -self.value); });
}

// 25 percent wins on 0 to 24; 0 percent never wins.
bool HasLuck(SeedType stream, int percent) { return Global_Random::GetRandom(stream)->Next(0, 100) < percent; }

int PipsOf(const std::vector<Data_Dice *> &dice)
{
	int pips = 0;
	for(const Data_Dice *each : dice)
		pips += each->Value;
	return pips;
}

bool IsNight() { return Global_CampaignData::환경::is밤(); }

bool HitsOne(const Data_Skill &skill, CombatSelectConstraint::Type aim)
{
	return skill.Has(SkillProperty::광역타겟이지만단일대상판정임) || aim == CombatSelectConstraint::Type::SelectSingle;
}

int ExchangeRewardSet(int (*next)(int set))
{
	Data_CombatSet &fight = *Global_CampaignData::월드::currentCombatSet();
	const auto set =
	    std::ranges::find_if(fight.rewards, [](const std::string &key) { return key.starts_with("REWARDSET"); });
	if(set == fight.rewards.end())
		return -1;
	// A copy, because RemoveReward changes the list that set points into.
	const std::string old = *set;
	const int index = Key::ExtractIndex(old);
	fight.RemoveReward(old);
	fight.AddConditionalReward(Key::Make("REWARDSET", next(index)), true);
	return index;
}
