/*
 * Plays an attack through in numbers and writes what it uses up into a ForetoldAttack instead of
 * into the characters. Foretell does so twice, with the least and the greatest damage: HitsOn goes
 * through waves and victims, and Hit works out one blow, stage by stage, through the Bus. Each
 * number carries a pointer to the record, and StacksFor, ArmourFor and LifeFor set it off against
 * the live values, so later blows meet what earlier ones left. Without a record they give the live
 * values. ValuesAsFelt uses the same stages for a skill's description.
 */
#include "characters/foretold.h"

#include "campaign/party.h"
#include "characters/character.h"
#include "run/combat.h"
#include "run/combat_target.h"
#include "skills/skill.h"

#include <algorithm>
#include <numeric>

using Damage = DataEntity;

// Keys are addresses, so the very same object is meant, not an equal one. What has no entry hasn't
// changed and counts as 0.
template <class Key> static int In(const std::map<const Key *, int> &changes, const Key &key)
{
	const auto found = changes.find(&key);
	return found == changes.end() ? 0 : found->second;
}

int StacksFor(const DataEntity &number, const Effect &effect)
{
	return effect.amount - (number.foretold ? In(number.foretold->spent, effect) : 0);
}
int ArmourFor(const DataEntity &number, const Data_Character &who)
{
	// Block and plating count as one sum. Losses stand in the record as negative numbers and are
	// therefore added: 10 block, 4 철갑 and a recorded -6 leave 8. Wounds are kept as positive
	// numbers and are subtracted.
	const int armour = who.현재방어도 + who.GetEffectValue(EffectID::철갑);
	return std::max(armour + (number.foretold ? In(number.foretold->armour, who) : 0), 0);
}
int LifeFor(const DataEntity &number, const Data_Character &who)
{
	return std::max(who.현재생명력 - (number.foretold ? In(number.foretold->wounds, who) : 0), 0);
}

// The number must carry a record, for foretold is used without a test. That it is const doesn't
// matter, since the record lies behind a pointer.
void ForetellGift(const DataEntity &damage, const Data_Character &victim, EffectID gift, int stacks)
{
	using enum EffectID;
	const auto has = [&victim](EffectID id) { return victim.HasEffect(id); };
	const bool isStun = TypeOf(gift) == EffectType::기절류;
	// What is refused here costs no immunity, so this has to come before the stacks of 면역 are
	// spent.
	const bool isRefused =
	    has(죽음극복) || has(깨우침) || has(봉인) ||
	    (isStun && (has(기절저항) || has(기절면역) || victim.effectList.ContainsType(EffectType::기절류)));
	if(isRefused)
		return;
	if(const Effect *immunity = victim.GetEffect(면역)) {
		// Immunity takes off stack for stack: with 2 left and 3 coming, 2 are spent and 1 arrives.
		// The next gift then finds none left, though the effect itself still shows 2.
		const int refused = std::min(StacksFor(damage, *immunity), stacks);
		damage.foretold->spent[immunity] += refused;
		stacks -= refused;
	}
	damage.foretold->gifts[{&victim, gift}] += stacks;
}

// What the hits before have left with the victim, as the effects themselves would have it.
static void AddGifts(Damage &damage, ForetoldAttack &attack, const Data_Character *victim)
{
	damage.Add증가량(attack.gifts[{victim, EffectID::상처}]);
	if(attack.gifts[{victim, EffectID::혼절}] > 0)
		damage.Add배수_곱연산(1.5f);
	// Counted for a victim that is defenceless in the record alone, not for one that really has
	// the effect.
	if(attack.gifts[{victim, EffectID::무방비}] > 0 && !victim->HasEffect(EffectID::무방비))
		damage.Add배수(1.33f);
}

std::vector<int> ValuesAsFelt(Data_Skill &skill)
{
	Data_Character *user = skill.Owner(), *hero = Global_CampaignData::캐릭터::PlayerCharacter();
	std::vector<int> values = skill.skillValues;
	ForetoldAttack attack;
	// Skills that fit neither case keep their plain numbers. A negative index means that there is
	// no such number to work out.
	if(skill.UseDamagePrediction() || skill.row.shown.isNoAttack)
		for(const int index : {skill.row.shown.low, skill.row.shown.high})
			if(index >= 0) {
				Damage damage = Damage::피해량(skill.Value(index));
				damage.foretold = &attack;
				skill.Calc스킬자체로직(user, hero, &damage);
				if(!damage.Has(Damage::고정수치))
					Bus::CallOnCalc피해량예측(user, hero, &skill, &damage);
				values.at(index) = damage.FinalValue();
			}
	return values;
}

// --- the way of a hit, as in Data_Character::ApplyCombat피해

static bool IsSurelyCritical(ForetoldAttack &attack, Data_Character *striker, Data_Character *victim)
{
	// Chance itself is not foretold, just certainty. From the 7 at the start, 92 more still leave
	// a plain blow, and 93 more make it critical.
	DataEntity chance = DataEntity::고유데이터(7);
	chance.foretold = &attack;
	Bus::CallOnCalc치명타율(striker, victim, &chance);
	return chance.FinalValue() >= 100;
}

static int Hit(ForetoldAttack &attack, Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing,
               int amount)
{
	const Data_Skill *skill = thing.refSkill();
	// When userFalls is set, the stages that ask who strikes get null, while the skill's own logic
	// and the amount still get the attacker.
	Data_Character *striker = skill && skill->row.shown.userFalls ? nullptr : attacker;
	Damage damage = Damage::피해량(amount);
	damage.foretold = &attack;
	thing.Calc스킬자체로직(attacker, victim, &damage);
	if(!damage.Has(Damage::고정수치) && !damage.Has(Damage::크리티컬))
		AddGifts(damage, attack, victim);
	Bus::CallOnCalc피해입힐예측(striker, victim, &thing, &damage);
	if(!damage.Has(Damage::고정수치))
		Bus::CallOnCalc피해량예측(attacker, victim, &thing, &damage);
	// Asked after the amount has been worked out, and not for a blow that is fixed or already
	// critical, which would otherwise be raised again.
	if(skill && !damage.Has(Damage::고정수치) && !damage.Has(Damage::크리티컬) &&
	   IsSurelyCritical(attack, striker, victim))
		damage.Macro_치명타피해로설정(striker, victim, false);
	const int armour = ArmourFor(damage, *victim); // what this hit hardens only keeps off the next
	Bus::CallOnCalc피해입을예측(striker, victim, &thing, &damage);

	const int felt = std::max(damage.FinalValue(), 0);
	// A blow of 12 against 5 armour: 5 are kept off and 7 go to life. The record then gets armour
	// -5, wounds +7 and taken +12. If armour is ignored, all 12 are wounds.
	const int kept = damage.Has(Damage::방어도무시) ? 0 : std::min(felt, armour);
	damage.방어도변화 = {armour, armour - kept}; // and plating
	attack.armour[victim] -= kept;
	attack.wounds[victim] += felt - kept;
	attack.taken[victim] += felt;
	// Comes after the record is written, so that whoever answers finds this blow already counted.
	if(felt > 0)
		Bus::CallOnCalc피해입음예측(striker, victim, &thing, &damage);
	return felt;
}

static std::vector<Data_Character *> Victims(Data_Character *victim, ICombatTargetSelectable &thing)
{
	Data_Skill *skill = thing.refSkill();
	if(skill && skill->row.shown.victims)
		return skill->row.shown.victims(*skill);
	std::vector<Data_Character *> victims = Master_Combat::Datas::GetSameSideAvailable(victim->characterSide);
	if(const auto spreads = skill ? skill->row.shown.spreads : nullptr) {
		// With nobody struck first, the list is emptied, and Foretell ends with 0 hits.
		const Data_Character *first = skill->FirstStruck(*victim);
		std::erase_if(victims,
		              [&](Data_Character *each) { return !first || (each != first && !spreads(*first, *each)); });
		// The one struck first must also be reckoned first, since it uses up what the others would
		// find. The rest keep their order.
		std::ranges::stable_partition(victims, [first](Data_Character *each) { return each == first; });
		return victims;
	}
	const bool isForAll = thing.GetSelectConstraint().type == CombatSelectConstraint::Type::SelectSide &&
	                      !(skill && skill->row.shown.isForOne);
	return isForAll ? victims : std::vector{victim};
}

// All hits on one of them. Those on the others count, too, since they use up what the attacker has for some hits only.
static std::vector<int> HitsOn(Data_Character *victim, Data_Character *attacker, ICombatTargetSelectable &thing,
                               int amount)
{
	const std::vector<Data_Character *> victims = Victims(victim, thing);
	ForetoldAttack attack;
	std::vector<int> hits;
	// A wave goes through all victims before the next begins. With 2 waves on 3 victims, Hit runs
	// six times, and two results are kept.
	for(int wave = thing.HitsOn(*victim); wave > 0; --wave)
		for(Data_Character *each : victims)
			if(const int felt = Hit(attack, attacker, each, thing, amount); each == victim)
				hits.push_back(felt);
	return hits;
}

static bool AreAlike(const std::vector<int> &hits)
{
	// Needs at least one hit because of front; Foretell has turned away the empty case before.
	return std::ranges::count(hits, hits.front()) == std::ssize(hits);
}
static int Sum(const std::vector<int> &hits) { return std::accumulate(hits.begin(), hits.end(), 0); }

Foretold Foretell(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing)
{
	const std::vector<int> least = HitsOn(victim, attacker, thing, thing.MajorMinDamage()),
	                       most = HitsOn(victim, attacker, thing, thing.MajorMaxDamage());
	if(least.empty())
		return {.hits = 0};
	// Blows of 5, 5, 5 at least and 8, 8, 8 at most are shown as 5 to 8, three times. If the least
	// were 5, 5, 7, it would be 17 to 24, once.
	if(AreAlike(least) && AreAlike(most))
		return {least.front(), most.front(), static_cast<int>(least.size())};
	return {Sum(least), Sum(most), 1};
}
