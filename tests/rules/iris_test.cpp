// Iris and her bow.
#include "core/ids/artifact_id.h"
#include "rules/skill_uses.h"
#include "run/dice.h"

namespace {

// A row holds the skill, its user, its target and the told outcome, with a and e for the sides and
// the number for the place. A last entry gives an effect beforehand, such as the 출혈 that 위기탈출 then
// removes.
const UseCase uses[] = {
    // the Ranger
    {SkillID::Ranger_방어, "a0", "a0", "a0>a0 move 1 (a0>a0 +민첩함 21), block 20"},
    {SkillID::Ranger_트리플샷, "a0", "e0", "a0>e0 ... (a0>e0 hit), ... (a0>e2 hit), ... (a0>e2 hit)"},
    {SkillID::Ranger_트리플샷, "a0", "e2", "a0>e2 ... (a0>e2 hit), ... (a0>e2 hit), ... (a0>e2 hit)"},
    {SkillID::Ranger_위기탈출, "a0", "e0", "a0>e0 ... (a0>a0 move 2, no 출혈), hit", {"a0", EffectID::출혈, 1}},
    {SkillID::Ranger_엘리멘탈애로우, "a0", "e0", "a0>e0 hit (a0>e0 +화상 2)"},
    {SkillID::Ranger_엘리멘탈애로우, "a1", "e0", "a1>e0 hit (a1>a0 heal 3)"},

    // the Hunter
    {SkillID::Hunter_그래플링, "a1", "e2", "a1>e2 hit, ... (a1>e2 move 0; a1>a1 move 0), ... (a1>a1 +민첩함 2)"},
    {SkillID::Hunter_교감, "a0", "a1", "a0>a1 block 20 (a0>a1 +공격력 21, +활력 21)"},

    // the Engineer
    {SkillID::Engineer_임펄스밤, "a0", "e0", "a0>e0 ... (a0>e0 hit, +기절 1)"},
    {SkillID::Engineer_공명탄, "a0", "e0", "a0>e0 hit (a0>e0 +전도체 1)"},
};

struct Iris : Skills {
	// Bound once to whoever stands at a0 when the test begins. The reference stays with her when
	// she moves, while a later At("a0") finds whoever stands there by then.
	Data_Character &hero = At("a0");
	static int Of(std::string_view place, EffectID effect) { return At(place).GetEffectValue(effect); }
	static Ref<Data_CombatTarget> All() { return new Data_CombatTarget(CharacterSide::Enemy); }
};

TEST_F(Iris, DoesWhatHerSkillsSay) { ExpectUses(uses); }

// The action points are raised first, so that their lack can't be why the skill is refused. After
// the attack on e2 only that enemy can be chosen.
TEST_F(Iris, ShootsAgainOnlyAtWhomSheHurt)
{
	Data_Skill &again = Learn("a0", SkillID::Ranger_재사격);
	hero.현재행동력 = 9;
	EXPECT_FALSE(again.UsableNow());
	Use("a0", Learn("a0", SkillID::Ranger_공격), "e2");
	EXPECT_TRUE(again.UsableNow());
	const CombatSelectConstraint aim = again.GetSelectConstraint();
	EXPECT_TRUE(aim.isSelectable(&hero, &At("e2"), 2, CharacterSide::Enemy));
	EXPECT_FALSE(aim.isSelectable(&hero, &At("e0"), 0, CharacterSide::Enemy));
}

TEST_F(Iris, CoversWhoTakesHerPlace)
{
	Use("a0", Learn("a0", SkillID::Ranger_엄폐사격), "e0");
	EXPECT_EQ(hero.characterOrder, 1);
	EXPECT_EQ(Of("a0", EffectID::철갑), 20); // the Feline, who stands in front now
	EXPECT_EQ(At("e0").현재생명력, 980);
}

TEST_F(Iris, FiresLongerEachTime)
{
	Data_Skill &barrage = Learn("a0", SkillID::Engineer_무차별난사);
	const int price = barrage.defaultCostAP();
	hero.HandleAction(&barrage, All().get(), false);
	// Each arrow takes 20, so the life lost divided by 20 is the number of arrows: 100 lost are 5.
	// Filling the life up again lets the second volley be counted alone.
	EXPECT_EQ((1000 - At("e0").현재생명력) / 20, 5);
	EXPECT_EQ(barrage.defaultCostAP(), price + 1);
	At("e0").SetFullHP();
	hero.HandleAction(&barrage, All().get(), false);
	EXPECT_EQ((1000 - At("e0").현재생명력) / 20, 7);
}

// An artifact that strikes with each action point can kill the last enemy while a skill is still being paid.
TEST_F(Iris, SparesHerArrowsOnceNobodyIsLeft)
{
	Data_Skill &barrage = Learn("a0", SkillID::Engineer_무차별난사);
	for(const char *place : {"e0", "e2"})
		At(place).Dispose();
	// Both enemies are gone before the skill is used, so the volley has to end without leaving its
	// effect on her.
	hero.HandleAction(&barrage, All().get(), true);
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_무차별난사));
}

TEST_F(Iris, KeepsShotsForWhoeverBreaksIn)
{
	// With one life each, the two enemies cost one arrow apiece, and three of the first five
	// remain.
	for(const char *place : {"e0", "e2"})
		At(place).SetHP(1);
	Data_Skill &barrage = Learn("a0", SkillID::Engineer_무차별난사);
	hero.HandleAction(&barrage, All().get(), false);
	PutMonster(0);
	EXPECT_EQ(barrage.HitsOn(At("e0")), 10); // three of the first five, and seven more
	hero.HandleAction(&barrage, All().get(), false);
	EXPECT_EQ((1000 - At("e0").현재생명력) / 20, 10);
	// Once all ten have been shot, the effect that kept the spare arrows has to be gone.
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_무차별난사));
}

TEST_F(Iris, HelpsWhoeverHitsTheStunned)
{
	Learn("a0", SkillID::Ranger_손쉬운사냥);
	Give("e0", EffectID::기절, 1);
	Give("a1", EffectID::화살, 5);
	Use("a1", Learn("a1", SkillID::Feline_공격), "e0");
	// One blow takes 20, so a loss of 40 or more means that the Feline's hit was not the only one.
	EXPECT_LE(At("e0").현재생명력, 1000 - 40);
}

TEST_F(Iris, HuntsDeeperWithEachFirstWound)
{
	유물::AddNew유물(ArtifactID::사냥꾼의활);
	Learn("a0", SkillID::Hunter_사냥꾼의표식);
	Use("a0", Learn("a0", SkillID::Ranger_공격), "e0");
	EXPECT_EQ(Of("a0", EffectID::Inv_사냥꾼의표식), 1);
	Use("a0", Learn("a0", SkillID::Ranger_공격), "e0"); // hurt already
	EXPECT_EQ(Of("a0", EffectID::Inv_사냥꾼의표식), 1);
	// The effect is taken away but comes back with the value 1 when a fight starts, so the count
	// has to be kept outside the effect.
	hero.effectList.TryRemoveEffect(EffectID::Inv_사냥꾼의표식); // as between fights
	Bus::on전투시작();
	EXPECT_EQ(Of("a0", EffectID::Inv_사냥꾼의표식), 1);
}

TEST_F(Iris, GuardsHerOwnStepsBackOnly)
{
	Learn("a0", SkillID::Hunter_백스텝);
	Use("a0", Learn("a0", SkillID::Ranger_위기탈출), "e0");
	EXPECT_EQ(hero.현재방어도, 40);
	// Her own step back earned the 40 block. This time the user is the Feline, whose move shifts
	// her to place 1, and the block must not grow from that.
	Use("a0", Learn("a0", SkillID::Ranger_위기탈출), "e0"); // the Feline, who now stands in front
	EXPECT_EQ(hero.characterOrder, 1);
	EXPECT_EQ(hero.현재방어도, 40);
}

}
