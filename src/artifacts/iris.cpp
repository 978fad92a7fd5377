// What Iris carries from her second class on.
#include "artifacts/words.h"

using enum ArtifactProperty;

static void 사냥꾼의활(Artifact &self) // counts the first wounds that she gave; each makes the next ones deeper
{
	MyCriticalHits(self, [&self](DataEntity &chance, Who *victim) {
		if(victim && victim->HasEffect(EffectID::표적))
			chance.Add증가량(self.EffectValue(0));
	});
	self.On(Bus::on전투시작, [&self] {
		// The counter outlives the fight and the effect may not, so the effect is filled up to the
		// counter: with 5 counted and 2 present, 3 are given. If nothing is missing, no action is
		// made.
		const int missing = self.value - self.Owner()->GetEffectValue(EffectID::Inv_사냥꾼의표식);
		if(missing > 0)
			ActAsArtifact(self)->Add효과부여(EffectID::Inv_사냥꾼의표식, missing)->ApplyDataAndGraphic();
	});
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// The flag on the damage marks what counts. Effect and counter rise by 1 in the same
		// action, which keeps them equal for the next fight.
		if(hit->GetData(index)->Has(DataEntity::사냥꾼의표식))
			ActAsArtifact(self)
			    ->Add효과부여(EffectID::Inv_사냥꾼의표식, 1)
			    ->AddSubEntity(Counts(self), 0)
			    ->ApplyDataAndGraphic();
	});
	ShowsItsCounterWith<SkillID::Hunter_사냥꾼의표식>(self);
}

static void 마나변환장치(Artifact &self)
{
	self.OnMine(Bus::on스킬AP소모, [&self](Who *, Data_Skill *, int points) {
		// Skills that cost nothing give no current; the others give as much as the points they
		// took.
		if(points <= 0)
			return;
		ActAsArtifact(self)->Add효과부여(EffectID::전류, points)->ApplyDataAndGraphic();
		Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물갱신, &self);
	});
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::사냥꾼의활,
     .properties = 수치표시,
     .rule = 사냥꾼의활,
     .onGet = Teaches<SkillID::Hunter_곡사>,
     .showsCounter = ShowsWith<SkillID::Hunter_사냥꾼의표식>},
    {.id = ArtifactID::마나변환장치, .rule = 마나변환장치, .onGet = Teaches<SkillID::Engineer_튜닝>},
};
static const Members<ArtifactRow> added(rows);
