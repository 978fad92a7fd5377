// What Scarlett's classes have in common.
#pragma once

#include "skills/words.h"

// Block and attack power for somebody, paid with her own defence.
Node AllOutBlock(Skill &self, Who *user, Target *target);

// The blows that she has strung together, and the last one, for which she leaps to the front.
inline int Flurry(const Who &who) { return who.GetEffectValue(EffectID::연참); }
Node LastBlow(Skill &self, Who *user, Target *target, int more);

// Each move in her own turn brings her something: reward(action). In front she draws the blows, with as many taunts as
// a value says.
template <class Reward> void Acrobatics(Skill &self, int tauntValue, Reward reward)
{
	self.OnMine(Bus::on이동, [&self, reward](Who *mover, ActiveEntity *cause, int index) {
		if(mover != FocusedCharacter())
			return;
		const Node gain = self.ActMyself();
		reward(gain);
		cause->AddSubEntity(gain, index);
	});
	self.OnMine(Bus::on개별턴종료_효과부여시점, [&self, tauntValue](Who *who) {
		if(who->characterOrder == 0)
			self.ActMyself()->Add효과부여(EffectID::도발, self.Value(tauntValue))->ApplyDataAndGraphic();
	});
}
