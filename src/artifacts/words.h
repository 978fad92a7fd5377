// The words that artifacts are written in, besides those of artifact.h and characters/words.h.
#pragma once

#include "artifacts/artifact.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "characters/words.h"
#include "core/ids/seed_type.h"
#include "core/ui_event_id.h"
#include "skills/skill.h"

// An action of the artifact itself, on the hero or on somebody else. Amounts are worked out as if the hero gave them.
// (self.Act() would be nobody's doing.)
inline Node ActAsArtifact(Artifact &self, ActiveEntityType type, Who *target)
{
	return ActiveEntity::Create(type, &self, target, nullptr);
}
inline Node ActAsArtifact(Artifact &self, Who *target) { return ActiveEntity::Create(&self, target, nullptr); }
inline Node ActAsArtifact(Artifact &self) { return ActAsArtifact(self, self.Owner()); }

// One action for several of them at once, if there are any, with something for each:
//     GiveEach(self, Allies(), [](const Node &gift) { gift->Add효과부여(EffectID::견고, 1); });
template <class Fill> void GiveEach(Artifact &self, const Characters &those, Fill fill)
{
	if(those.empty())
		return;
	OnEach(ActAsArtifact(self)->Add추상이벤트(), 0, those, [&](Who *who) {
		const Node gift = ActAsArtifact(self, who);
		fill(gift);
		return gift;
	})->ApplyDataAndGraphic();
}

Characters AlliesOf(SpeciesID species);

// What an ailment does by itself, without waiting for a turn: a share of its next bite, or of all that are left. None
// for what doesn't hurt.
Node Bites(Effect &ailment, Who *victim, bool allThatAreLeft, float share = 1);

// Its icon lights up. An action of its own does that by itself.
void Fired(Artifact &self);

// --- its counter

inline Node Counts(Artifact &self, int change = 1) { return ActiveEntity::Create유물수치변동(&self, change); }
void Count(Artifact &self, int change = 1); // at once, in a fight
void StartsAnewEachFight(Artifact &self);
// For .onGet: it begins with one of its values.
template <int index> void CountsFrom(Artifact &self) { self.value = self.EffectValue(index); }
// Takes one of its charges. The last one leaves -1, which an icon doesn't show.
inline int OneCharge(const Artifact &self) { return self.value == 1 ? -2 : -1; }

// --- chance, dice and attacks

bool HasLuck(SeedType stream, int percent);
int PipsOf(const std::vector<Data_Dice *> &dice);

inline bool IsCritical(const ActiveEntity &hit, int index) { return hit.GetData(index)->Has(DataEntity::크리티컬); }
bool IsNight();

// An attack that means one of them, even if it looks like more.
bool HitsOne(const Data_Skill &skill, CombatSelectConstraint::Type aim);

// --- whatever anybody hits with, also as it is shown before the choice: change(damage, attacker, victim)

template <class Change> void WhenAnybodyAttacks(Affector &self, Change change)
{
	self.On(Bus::onCalc피해량,
	        [change](Who *attacker, Who *victim, DataEntity *damage) { change(*damage, attacker, victim); });
	self.On(Bus::onCalc피해량예측, [change](Who *attacker, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		change(*damage, attacker, victim);
	});
}

// --- the reward of the fight that was won: its first set becomes another one. Gives the old one, or -1 for none.

int ExchangeRewardSet(int (*next)(int set));

// --- ready rules

// Gives the hero effects as each fight begins, as many of each as the artifact's values say in their order.
template <EffectID... effects> void HeroStartsWith(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		const Node gift = ActAsArtifact(self);
		int value = 0;
		(gift->Add효과부여(effects, self.EffectValue(value++)), ...);
		gift->ApplyDataAndGraphic();
	});
}

template <EffectID... effects> void AlliesStartWith(Artifact &self) // the same for the whole party
{
	self.On(Bus::on전투시작, [&self] {
		GiveEach(self, Allies(), [&self](const Node &gift) {
			int value = 0;
			(gift->Add효과부여(effects, self.EffectValue(value++)), ...);
		});
	});
}

// For .onGet: the hero knows a skill from now on.
template <SkillID skill> void Teaches(Artifact &)
{
	if(!Global_CampaignData::스킬트리::GetSkill(skill))
		Global_CampaignData::스킬트리::AddSingleSkill(skill, true);
}

// A counter that means something only to one skill shows once that is known: .showsCounter = ShowsWith<skill>, and in
// the rule ShowsItsCounterWith<skill>.
template <SkillID skill> bool ShowsWith(const Artifact &) { return Global_CampaignData::스킬트리::IsTrained(skill); }
template <SkillID skill> void ShowsItsCounterWith(Artifact &self)
{
	self.On(Bus::on스킬배움, [&self](Data_Skill *learned) {
		if(learned->id() == skill)
			Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물갱신, &self);
	});
}
