#include "characters/foretold.h"

#include "campaign/party.h"
#include "characters/character.h"
#include "run/combat.h"
#include "run/combat_target.h"
#include "skills/skill.h"

#include <algorithm>

static DataEntity Blow(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing, int amount)
{
	DataEntity damage = DataEntity::피해량(amount);
	thing.Calc스킬자체로직(attacker, victim, &damage);
	if(!damage.Has(DataEntity::고정수치))
		Bus::CallOnCalc피해량예측(attacker, victim, &thing, &damage);
	return damage;
}

std::vector<int> ValuesAsFelt(Data_Skill &skill)
{
	std::vector<int> values = skill.skillValues;
	if(skill.UseDamagePrediction())
		for(const int index : {skill.row.shown.low, skill.row.shown.high})
			if(index >= 0)
				values.at(index) =
				    Blow(skill.Owner(), Global_CampaignData::캐릭터::PlayerCharacter(), skill, skill.Value(index))
				        .FinalValue();
	return values;
}

static int ForetellHit(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing, int amount)
{
	DataEntity damage = Blow(attacker, victim, thing, amount);
	const Data_Skill *skill = thing.refSkill();
	Data_Character *striker = skill && skill->row.shown.userFalls ? nullptr : attacker;
	const bool isCertain = skill && Hooked(7, Bus::CallOnCalc치명타율, striker, victim) >= 100;
	if(isCertain && !damage.Has(DataEntity::고정수치) && !damage.Has(DataEntity::크리티컬))
		damage.Macro_치명타피해로설정(striker, victim, false);
	Bus::CallOnCalc타격예측(striker, victim, &thing, &damage);
	return std::max(damage.FinalValue(), 0);
}

Foretold Foretell(Data_Character *attacker, Data_Character *victim, ICombatTargetSelectable &thing)
{
	const struct End {
		~End()
		{
			Foretold::before = Foretold::beforeAtAll = 0;
			Foretold::isOnlyAsked = false;
		}
	} end;
	Foretold::isOnlyAsked = true;
	const Data_Skill *skill = thing.refSkill();
	const bool hitsAll = (skill && skill->row.shown.hitsAll) ||
	                     thing.GetSelectConstraint().type == CombatSelectConstraint::Type::SelectSide;
	const int victims = hitsAll ? Master_Combat::Datas::AvailableCount(victim->characterSide) : 1;
	const int place = hitsAll ? victim->relativeOrder() : 0, hits = thing.HitsOn(*victim);
	Foretold first, all{.hits = hits};
	bool areAlike = true;
	for(int hit = 0; hit < hits; ++hit) {
		Foretold::before = hit;
		Foretold::beforeAtAll = hit * victims + place; // wave by wave, from the front on
		const Foretold next{.least = ForetellHit(attacker, victim, thing, thing.MajorMinDamage()),
		                    .most = ForetellHit(attacker, victim, thing, thing.MajorMaxDamage())};
		first = hit == 0 ? next : first;
		areAlike = areAlike && next.least == first.least && next.most == first.most;
		all.least += next.least;
		all.most += next.most;
	}
	return areAlike ? Foretold{first.least, first.most, hits} : Foretold{all.least, all.most, 1};
}
