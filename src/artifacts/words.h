// The words that artifacts are written in, besides those of artifact.h and characters/words.h.
#pragma once

#include "artifacts/artifact.h"
#include "campaign/skill_tree.h"
#include "characters/words.h"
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

// Its icon lights up. An action of its own does that by itself.
void Fired(Artifact &self);

// --- its counter

inline Node Counts(Artifact &self, int change = 1) { return ActiveEntity::Create유물수치변동(&self, change); }
void Count(Artifact &self, int change = 1); // at once, in a fight
void StartsAnewEachFight(Artifact &self);

// --- ready rules

// Gives effects to the party as each fight begins, as many of each as the artifact's values say in their order.
template <EffectID... effects> void AlliesStartWith(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		OnEach(ActAsArtifact(self)->Add추상이벤트(), 0, Allies(), [&self](Who *ally) {
			const Node gift = ActAsArtifact(self, ally);
			int value = 0;
			(gift->Add효과부여(effects, self.EffectValue(value++)), ...);
			return gift;
		})->ApplyDataAndGraphic();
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
