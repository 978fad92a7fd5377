// What artifacts say with the words that they share.
#include "artifacts/words.h"

#include "core/ids/artifact_id.h"
#include "rules/skirmish.h"

namespace {

struct Artifacts : Skirmish {
	// At work until the test ends. The table gives a small gold bar the value 50.
	Artifact &Hold(ArtifactRow::Rule rule)
	{
		static ArtifactRow row;
		row = {.id = ArtifactID::금괴_소, .rule = rule};
		held = new Artifact(row);
		held->ActiveArtifact();
		return *held;
	}
	~Artifacts() override { held->DisposeArtifact(); }
	Ref<Artifact> held;
};

TEST_F(Artifacts, give_to_the_party_as_a_fight_begins)
{
	Hold(AlliesStartWith<EffectID::연참>);
	Bus::on전투시작();
	EXPECT_EQ(At("a0").GetEffectValue(EffectID::연참), 50);
	EXPECT_EQ(At("a1").GetEffectValue(EffectID::연참), 50);
	EXPECT_EQ(At("e0").GetEffectValue(EffectID::연참), 0);
}

TEST_F(Artifacts, strengthen_what_the_party_does_to_those_they_mean)
{
	Hold([](Artifact &self) {
		WhenWeAttack(self, [&self](DataEntity &damage, const Who *victim) {
			if(victim->현재방어도 == 0)
				damage.Add증가량(self.EffectValue(0));
		});
	});
	At("e1").현재방어도 = 1;
	const auto damage = [](const char *attacker, const char *victim) {
		return ActiveEntity::Create(&At(attacker), &At(victim))->Add피해(1)->UniqueData().FinalValue();
	};
	EXPECT_EQ(damage("a1", "e0"), 51);
	EXPECT_EQ(damage("a1", "e1"), 1);
	EXPECT_EQ(damage("e0", "a1"), 1);
}

}
