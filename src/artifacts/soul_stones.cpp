// Stones that pets sleep in, a diary, and the necklace that knows of the end.
#include "artifacts/words.h"
#include "core/ids/character_id.h"
#include "story/endings.h"

#include <algorithm>

using enum ArtifactProperty;

static void 엘리멘탈래빗의영혼석(Artifact &self) // tires when called, and recovers at the camp
{
	self.OnMine(Bus::on스킬사용, [&self](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		if(skill->id() == SkillID::엘리멘탈래빗소환)
			Count(self, -1);
	});
	self.On(Bus::on휴식진입, [&self] { Count(self); });
}
static void 고대골렘의영혼석(Artifact &self) // keeps up to two protections for the next time
{
	// The golem starts with one protection plus the kept ones, and the counter is emptied in the
	// same change so that they are not handed out again: 2 kept give 3 and leave 0.
	self.On(Bus::on전투중캐릭터생성, [&self](Who *newcomer) {
		if(newcomer->characterID() == CharacterID::AncientGolem)
			ActAsArtifact(self, newcomer)
			    ->Add효과부여(EffectID::보호, self.value + 1)
			    ->AddSubEntity(Counts(self, -self.value), 0)
			    ->ApplyDataAndGraphic();
	});
	// Reads the protections before the end of the fight is processed, while the golem still has
	// them. With 5 left, 2 are kept; without a golem, the counter stays as it is.
	self.On(Bus::on전투종료_처리전, [&self] {
		int kept = 0;
		for(const Who *ally : Allies())
			if(ally->characterID() == CharacterID::AncientGolem)
				kept = std::min(ally->GetEffectValue(EffectID::보호), 2);
		if(kept > 0)
			Count(self, kept);
	});
}
static void 루시의일기장(Artifact &self) // a page for each day
{
	// The pages are also the strength of the effect in a fight: from the 5 it begins with, three
	// days later it gives 8.
	self.On(Bus::on하루시작, [&self] { self.ApplyWorld유물수치변동(1); });
	self.On(Bus::on전투시작, [&self] {
		ActAsArtifact(self, ActiveEntity::일기장부여, self.Owner())
		    ->Add효과부여(EffectID::미래예지, self.value)
		    ->ApplyDataAndGraphic();
	});
}
static void 윙슬라임의영혼석(Artifact &self)
{
	// The counter is not written into the slime's life but added whenever its maximum is
	// calculated. A changed counter therefore needs SlimesGrow to announce the new maximum.
	self.On(Bus::onCalc최대생명력, [&self](const Who *who, DataEntity *hp) {
		if(self.value > 0 && who->characterID() == CharacterID::WingSlime)
			hp->Add증가량(self.value);
	});
}
static void SlimesGrow(Artifact &, int, int)
{
	for(const Ref<Who> &ally : GetSameSideAll(CharacterSide::Ally))
		if(ally && ally->characterID() == CharacterID::WingSlime) {
			// The change of the maximum is announced first, so that the screen is then sent the
			// life and maximum that follow from it.
			Bus::CallOn최대생명력변동(ally.get());
			Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On생명력변동, ally.get(), ally->현재생명력,
			                                   ally->최대생명력());
		}
}

// Shines while an ending that nobody has seen yet is near.
static void RefreshLight(Artifact &self)
{
	const int light = Global_EndingConditionChecker::Is목걸이불켜짐_스칼렛();
	// Several events ask for this, often with nothing new, so the screen is told only when the
	// light really changes.
	if(self.value == light)
		return;
	self.value = light;
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On유물갱신, &self);
}
static void 라스트리목걸이_스칼렛(Artifact &self)
{
	// The light is a stored answer, not a live one. It is asked for again at these four moments,
	// and between them the counter keeps the last result.
	self.On(Bus::on하루시작, [&self] { RefreshLight(self); });
	self.On(Bus::on성향수치변동, [&self](int) { RefreshLight(self); });
	self.On(Bus::on전투시작전_초기화, [&self] { RefreshLight(self); });
	self.On(Bus::on층진입, [&self](int) { RefreshLight(self); });
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::엘리멘탈래빗의영혼석,
     .properties = 수치표시,
     .rule = 엘리멘탈래빗의영혼석,
     .onGet =
         [](Artifact &self) {
	         CountsFrom<0>(self);
	         Teaches<SkillID::엘리멘탈래빗소환>(self);
         }},
    {.id = ArtifactID::작은악마의영혼석, .onGet = Teaches<SkillID::작은악마소환>},
    {.id = ArtifactID::고대골렘의영혼석,
     .properties = 수치표시,
     .rule = 고대골렘의영혼석,
     .onGet = Teaches<SkillID::고대골렘소환>},
    {.id = ArtifactID::루시의일기장,
     .properties = 수치표시,
     .rule = 루시의일기장,
     .onGet =
         [](Artifact &self) {
	         // The diary is not empty when found, so even a fight before the next day begins has 5
	         // pages to draw on.
	         self.value = 5;
	         Teaches<SkillID::일기장넘기기>(self);
         }},
    {.id = ArtifactID::윙슬라임의영혼석,
     .properties = 수치표시,
     .rule = 윙슬라임의영혼석,
     .onGet = Teaches<SkillID::윙슬라임소환>,
     .onValueChange = SlimesGrow},
    {.id = ArtifactID::펌킨롬의영혼석, .onGet = Teaches<SkillID::펌킨롬소환>},
    {.id = ArtifactID::라스트리목걸이_스칼렛,
     .rule = 라스트리목걸이_스칼렛,
     .onGet = [](Artifact &self) { self.value = Global_EndingConditionChecker::Is목걸이불켜짐_스칼렛(); }},
};
static const Members<ArtifactRow> added(rows);
