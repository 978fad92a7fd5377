// What Jade carries as a master of the elements: one for each class, and each teaches a skill.
#include "artifacts/words.h"

#include <algorithm>

struct Element {
	DataEntityProperty hit;
	EffectID charge;
};
constexpr Element elements[] = {{DataEntity::불속성, EffectID::불원소},
                                {DataEntity::전기속성, EffectID::전기원소},
                                {DataEntity::얼음속성, EffectID::얼음원소}};

static void 수정구(Artifact &self) // what she hits with leaves charges in the crystal
{
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *) {
		ActAsArtifact(self)->Add효과부여(EffectID::마나, self.EffectValue(0))->ApplyDataAndGraphic();
	});
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		for(const Element &element : elements)
			if(hit->GetData(index)->Has(element.hit))
				hit->AddPreprocessEntity(ActAsArtifact(self)->Add효과부여(element.charge, 1), index);
	});
}

static void 세계수의잎(Artifact &self) // nothing is lost in the forest
{
	self.OnAtMe(Bus::on효과회수할예정, [&self](ActiveEntity *loss, int index) {
		const Effect &spent = *loss->GetData(index)->ref효과;
		const int returned = std::min(spent.EffectAmount(), self.Owner()->GetEffectValue(spent.id()));
		if(returned > 0 && std::ranges::count(elements, spent.id(), &Element::charge))
			loss->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::숲원소, returned), index);
	});
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::수정구, .rule = 수정구, .onGet = Teaches<SkillID::Sorcerer_엘리멘탈볼트>},
    {.id = ArtifactID::현자의로브, .onGet = Teaches<SkillID::ArchMage_원소변환>},
    {.id = ArtifactID::세계수의잎, .rule = 세계수의잎, .onGet = Teaches<SkillID::Druid_자연의섭리>},
};
static const Members<ArtifactRow> added(rows);
