/*
 * Builds what several of Jade's spells share: sending a friend out of the fight, a storm, a flare
 * and a healing field. The builders return a tree of nodes, with the use of the spell as its root
 * and what follows from it beneath, and leave applying it to the caller. TendField is a rule
 * instead: it hooks itself to the turn and applies its own nodes.
 */
#include "skills/heroes/jade.h"

#include "campaign/party.h"

#include <algorithm>

Node SendHome(Skill &self, Who *user, Target *target)
{
	const Ref<Who> sent = target->singleTarget;
	// Set while the node is built, not when it is applied.
	sent->SetEscape(!Global_CampaignData::캐릭터::HasAvailableAlly(sent.get()));
	return Use(self, user, sent.get())
	    ->Add회복(self.PercentOf(sent->최대생명력(), 0))
	    ->AddSubEntity(Shows(ActiveEntity::도망, sent.get()), 0);
}

static bool FeedsStorms(const Effect &effect)
{
	// Counting and blowing away share this test, so a storm removes just what StormFood counts.
	return TypeOf(effect.id()) == EffectType::화상류 || effect.id() == EffectID::동상;
}
int StormFood(const Who &who)
{
	int stacks = 0;
	for(const Ref<Effect> &each : who.effectList.GetObjListWithCondition(FeedsStorms))
		stacks += each->EffectAmount();
	return stacks;
}
Node Storm(Skill &self, Who *user, Target *target)
{
	const Node storm = StrikeAll(self, user, target);
	for(const Node &hit : storm->GetSubEntities(0))
		hit->AddSubEntity(Then(user, hit->대상캐릭터())->Add효과제거(FeedsStorms), 0);
	return storm;
}

Characters PathOfFlare(Skill &self)
{
	const Who &user = *self.Owner();
	// From order 2 the path is her friends at 0 and 1, then the enemies.
	Characters path = GetSameSideAvailableWithCondition(
	    user.characterSide, [&user](const Who &each) { return each.characterOrder < user.characterOrder; });
	std::ranges::copy(GetSameSideAvailable(user.상대진영()), std::back_inserter(path));
	return path;
}
Node Flare(Skill &self, Who *user, const Characters &path, int growth)
{
	int passed = 0;
	return OnEach(Use(self, user, user)->Add추상이벤트()->Add이동(2), 0, path, [&](Who *each) {
		// With a growth of 20, the first takes 1 times the roll, the second 1.2, the third 1.4.
		const float heat = 1 + Percent(passed++ * growth);
		return Then(user, each)
		    ->Add피해(Share(self.GetRandomSkillValue(0, 1), heat), DataEntity::불속성)
		    ->Add효과부여(EffectID::화상, self.Value(2));
	});
}

void TendField(Skill &self, bool cleanses)
{
	self.OnMine(Bus::on팀별턴시작, [&self, cleanses](CharacterSide) {
		const int field = self.Owner()->GetEffectValue(EffectID::Inv_힐링필드);
		for(const Data_CombatPosition &place : Positions::GetCombatPositions(field)) {
			Who *who = place.대상캐릭터();
			if(!who || who->IsDisposed())
				continue;
			const Node care = ActiveEntity::Create(self.Owner(), place);
			if(cleanses)
				care->Add효과제거(Is정화가능);
			// A share of what is missing: at 10 of 40 health, 50 percent heals 15.
			care->Add회복(self.PercentOf(who->최대생명력() - who->현재생명력, 0))->ApplyDataAndGraphic();
		}
	});
}
