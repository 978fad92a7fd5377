// Jade from the Magister on: scrolls, blood, golems and the arbiter.
#include "artifacts/arbiter.h"
#include "artifacts/artifact.h"
#include "characters/golems.h"
#include "core/ids/artifact_id.h"
#include "core/ids/skill_property.h"
#include "items/consumable.h"
#include "rules/skill_uses.h"

#include <set>

namespace {

// In these rows a bare a or e aims at a whole side. An outcome such as ">a0 piercing hit" has no
// attacker before the arrow: it is the price in life that the user pays.
const UseCase uses[] = {
    // the Magister
    {SkillID::Magister_파이어버스트, "a0", "e", "a0>a0 ... (a0>e0 hit (a0>e0 +화상 2); a0>e2 hit (a0>e2 +화상 2))"},
    {SkillID::Magister_마나공급, "a0", "a0", "a0>a0 +마나 20 (a0>a0 +마나멀미 20)"},
    {SkillID::Magister_페인버스트, "a0", "e2", "a0>e2 +페인버스트 2"},

    // the Warlock
    {SkillID::Warlock_혈인증폭, "a0", "a0", "a0>a0 +혈인증폭 1 (>a0 piercing hit)"},
    {SkillID::Warlock_사혈, "a0", "a0", "a0>a0 +마나 21 (>a0 piercing hit)"},
    {SkillID::Warlock_피의교리, "a0", "a", "a0>a0 ... (a0>a0 +출혈 20, +공격력 21; a0>a1 +출혈 20, +공격력 21)"},

    // the Summoner
    {SkillID::Summoner_집중포화, "a0", "e0", "a0>e0 +페인버스트 2 (a0>e0 +표적 21)"},

    // golems
    {SkillID::ManaGolem_Alpha_공격, "a1", "e0", "a1>e0 hit (a1>a1 +공격력 2; a1>e0 move 1)"},
    {SkillID::ManaGolem_Alpha_역장, "a1", "a0", "a1>a0 block 0 (a1>a0 +반사 0)"}, // it is whole
    {SkillID::ManaGolem_Alpha_몸통박치기, "a1", "e0", "a1>e0 hit (a1>a1 no 철갑, other 0)", {"a1", EffectID::철갑, 10}},
    {SkillID::ManaGolem_Gamma_공격, "a1", "e0", "a1>e0 hit, hit"},
};

struct Magister : Skills {
	Data_Character &hero = At("a0");

	static int Of(std::string_view place, EffectID effect) { return At(place).GetEffectValue(effect); }
	// Applies a fixed amount without any skill, so the tests can count with exact numbers.
	static void Hit(std::string_view from, std::string_view at, int damage, DataEntityProperty element = {})
	{
		ActiveEntity::Create(&At(from), &At(at))->Add고정피해(damage, element)->ApplyDataAndGraphic();
	}
	// Adds the artifact and returns the one that the campaign holds, so tests can read and set its
	// value directly.
	static Artifact &Hold(ArtifactID id)
	{
		유물::AddNew유물(id);
		return *유물::Get유물(id);
	}
	// Aims at a place and not at a character, so that an empty place can be chosen for a summons.
	// It hides the Use of Skills, which is why some tests below name that one in full.
	void Use(Data_Skill &skill, CharacterSide side, int place) // at a place
	{
		hero.HandleAction(&skill, Ref<Data_CombatTarget>(new Data_CombatTarget(side, place)).get(), false);
	}
	static void ReadScroll()
	{
		// The id is that of a potion, but the property says Scroll, and the property is what has
		// to count for the skills tested here.
		static const ConsumableRow row{.id = ConsumableID::생명력포션, .properties = ConsumableProperty::Scroll};
		Bus::CallOn소모품사용(Ref<Consumable>(new Consumable(row)).get());
	}
};

TEST_F(Magister, DoesWhatHerSkillsSay) { ExpectUses(uses); }

TEST_F(Magister, HasGolemsWhoseFieldGrowsWithTheirWounds)
{
	Data_Character &golem = At("a1");
	golem.최대생명력_Default = 40;
	// The maximum is derived from the default, so it has to be calculated again before the wounds
	// are set. With 8 of 40 left, 32 are missing, and that is the block.
	golem.Calc최대생명력();
	golem.현재생명력 = 8;
	EXPECT_EQ(Tell(Build("a1", SkillID::ManaGolem_Alpha_역장, "a0")), "a1>a0 block 32 (a1>a0 +반사 33)");
}

TEST_F(Magister, GetsHalfOfHerScrollsBack)
{
	Data_Skill &plan = Learn("a0", SkillID::Magister_비책전개);
	// Enough action points, so that the refusals below come from the scrolls or the mana.
	hero.현재행동력 = 3;
	EXPECT_FALSE(plan.UsableNow());
	for(int scroll = 0; scroll < 3; ++scroll)
		ReadScroll();
	EXPECT_FALSE(plan.UsableNow()); // two mana
	Give("a0", EffectID::마나, 2);
	EXPECT_TRUE(plan.UsableNow());
	const Ref<Data_CombatTarget> self = new Data_CombatTarget(&hero);
	// Of three scrolls two come back, half of them rounded up, and each is one event of the
	// action.
	EXPECT_EQ(plan.BuildAction(&hero, self.get())->GetSubEntities(0)[0]->EventCount(), 2);

	Data_Skill &feast = Learn("a0", SkillID::Warlock_죽음의향연); // the same for blood
	ActiveEntity::Create(&hero)->Add효과제거(EffectID::마나)->ApplyDataAndGraphic();
	hero.현재생명력 = 42;
	// Two scrolls at 21 cost 42, which would leave nothing of 42 life; with 43 she pays and keeps
	// the 1 that is checked below.
	EXPECT_FALSE(feast.UsableNow()); // 21 each
	hero.현재생명력 = 43;
	EXPECT_TRUE(feast.UsableNow());
	Bus::CallOn스킬사용할예정(&hero, &feast, self.get());
	EXPECT_EQ(hero.현재생명력, 1);
}

TEST_F(Magister, AnswersWithHerLastAttack)
{
	Learn("a0", SkillID::Magister_미러이미지);
	Learn("a0", SkillID::Magister_이중영창);
	// This is her last attack, which both learned skills repeat: the mirror image when e2 strikes
	// at her, the other at the end of her turn.
	Data_Skill &blow = *스킬트리::GetSkill(SkillID::Warrior_더블슬래시);
	Skills::Use("a0", blow, "e0");
	Give("a0", EffectID::미러이미지, 1);
	Skills::Use("e2", Learn("e2", SkillID::Warrior_공격), "a0");
	EXPECT_EQ(hero.현재생명력, hero.최대생명력()); // it missed
	EXPECT_LT(At("e2").현재생명력, 1000);

	// Adds up both enemies, so the check holds whichever of them the repeated attack strikes.
	const auto life = [] { return At("e0").현재생명력 + At("e2").현재생명력; };
	const int before = life();
	Bus::on개별턴종료_효과적용시점(&hero);
	EXPECT_LT(life(), before);
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_이중영창));
}

TEST_F(Magister, RepeatsNothingThatTheGoldDoesntPay)
{
	Learn("a0", SkillID::Magister_이중영창);
	스킬트리::AddSingleSkill(SkillID::돈던지기, true);
	Data_Skill &money = *스킬트리::GetSkill(SkillID::돈던지기);
	// Leaves gold for exactly two throws. In the first turn the throw and its repetition use it
	// up; in the second there is gold for the throw alone, and the repetition must not push the
	// amount below zero.
	유물::금화::Add(2 * money.Value(0) - 유물::금화::CurrentAmount());
	for(int turn = 0; turn < 2; ++turn) {
		Skills::Use("a0", money, "e0");
		Bus::on개별턴종료_효과적용시점(&hero);
		EXPECT_EQ(유물::금화::CurrentAmount(), 0);
		유물::금화::Add(money.Value(0));
	}
}

TEST_F(Magister, HandsPainOnToTheNeighboursOnly)
{
	Learn("a0", SkillID::Warlock_디스페어);
	// Fills the place between e0 and e2, so that there is a neighbour to take the poison and
	// another enemy behind it that must not get any.
	PutMonster(1);
	Give("e0", EffectID::중독, 3);
	Give("e0", EffectID::페인버스트, 1);
	At("e0").현재생명력 = 5;
	hero.현재생명력 = 1;
	Bus::on팀별턴시작(CharacterSide::Enemy);
	EXPECT_EQ(Of("e1", EffectID::중독), 3);
	EXPECT_EQ(Of("e2", EffectID::중독), 0);
	// One life and the 8 that she gains.
	EXPECT_EQ(hero.현재생명력, 9); // 20 % of 40
}

TEST_F(Magister, LinksLives)
{
	Data_Character &ally = At("a1");
	ally.현재생명력 = 1;
	hero.현재생명력 = hero.최대생명력() / 2;
	// The link evens out the lives first: the ally rises from 1 to half of its maximum, the share
	// that she has. After that, a hit on the ally costs her the same 7.
	Use(Learn("a0", SkillID::Magister_결속), CharacterSide::Ally, 1);
	EXPECT_EQ(ally.현재생명력, ally.최대생명력() / 2);
	const int before = hero.현재생명력;
	Hit("e0", "a1", 7);
	EXPECT_EQ(hero.현재생명력, before - 7);
}

TEST_F(Magister, CallsGolemsOnce)
{
	Learn("a0", SkillID::Magister_골렘강화_알파);
	Data_Skill &call = Learn("a0", SkillID::Magister_골렘소환_알파);
	hero.현재행동력 = 3;
	EXPECT_FALSE(call.UsableNow());
	// Action points alone are not enough: an effect on her counts the golems she can still call,
	// and the call uses one up.
	Give("a0", alphaGolem.left, 1);
	EXPECT_TRUE(call.UsableNow());
	Use(call, CharacterSide::Ally, 2);
	EXPECT_EQ(At("a2").characterID(), CharacterID::ManaGolem_Alpha);
	// The golem arrives with its trait and with its trick already trained, thanks to the skill
	// learned first.
	EXPECT_TRUE(At("a2").HasEffect(alphaGolem.trait));
	EXPECT_TRUE(At("a2").전투스킬셋->IsTrained(alphaGolem.trick));
	EXPECT_FALSE(call.UsableNow());

	// A friend goes home, and the golem of that place comes.
	Give("a0", betaGolem.left, 1);
	// The friend at a1 is exchanged for the beta golem in the same place, which uses up the one
	// that was left.
	Use(Learn("a0", SkillID::Summoner_긴급전송), CharacterSide::Ally, 1);
	EXPECT_EQ(At("a1").characterID(), CharacterID::ManaGolem_Beta);
	EXPECT_EQ(Of("a0", betaGolem.left), 0);
}

TEST_F(Magister, SacrificesAndRaises)
{
	const CharacterID friendly = At("a1").characterID();
	Data_Skill &raise = Learn("a0", SkillID::Warlock_역천의비술);
	Give("a0", EffectID::어둠원소, 20);
	hero.현재행동력 = 3;
	// Darkness and action points are there, but nobody has fallen yet whom she could raise.
	EXPECT_FALSE(raise.UsableNow());
	Use(Learn("a0", SkillID::Warlock_새크리파이스), CharacterSide::Ally, 1);
	EXPECT_NEAR(1000 - At("e0").현재생명력, 41, 1); // 20 or 21, twice for a whole life
	EXPECT_FALSE(캐릭터::HasAvailabeAlly(friendly));

	EXPECT_TRUE(raise.UsableNow());
	Use(raise, CharacterSide::Ally, 2);
	EXPECT_EQ(At("a2").characterID(), friendly);
	// The friend was sacrificed at place 1 and comes back at the place that was aimed at.
	EXPECT_EQ(At("a2").characterOrder, 2); // in the fight, wherever the party has room
	EXPECT_TRUE(캐릭터::HasAvailabeAlly(friendly));
	EXPECT_FALSE(raise.UsableNow());
}

TEST_F(Magister, LivesOnBlood)
{
	Artifact &mark = Hold(ArtifactID::어둠의징표); // 10 lost make one darkness
	// The 7 already lost and the 25 of this hit make 32: three darkness, and 2 are carried over in
	// the artifact's value.
	mark.value = 7;
	Hit("e0", "a0", 25);
	EXPECT_EQ(Of("a0", EffectID::어둠원소), 3);
	EXPECT_EQ(mark.value, 2);

	Use(Learn("a0", SkillID::Warlock_다크스피어), CharacterSide::Enemy, 0); // and three bounces
	EXPECT_EQ(Of("a0", EffectID::어둠원소), 0);
	// The three darkness are spent on the bounces, so there are four hits of at least 20 each,
	// whichever enemy they fall on.
	EXPECT_LE(At("e0").현재생명력 + At("e2").현재생명력, 2000 - 4 * 20);

	Learn("a0", SkillID::Warlock_선혈의만찬);
	At("e0").현재생명력 = 202;
	Hit("a0", "e0", 2);
	EXPECT_FALSE(At("e0").IsDead()); // 200 of 1000 are a little more than a Percent of 20
	// Brings e0 from 200 to 199, just below the threshold, and the rest of its life no longer
	// matters.
	Hit("a0", "e0", 1, DataEntityProperty::어둠속성);
	EXPECT_TRUE(At("e0").IsDead());
	EXPECT_EQ(Of("a0", EffectID::어둠원소), 21);

	hero.현재생명력 = 10;
	const int before = At("e2").현재생명력;
	Use(Learn("a0", SkillID::Warlock_새크리파이스), CharacterSide::Ally, 1); // she feasts on no given life
	// With e0 dead, the sacrifice strikes e2, and what e2 loses is all that she gains.
	EXPECT_EQ(hero.현재생명력, 10 + before - At("e2").현재생명력);
}

struct Summoner : Magister {
	// Initialised after the base fixture, whose campaign has to exist before an artifact can be
	// added to it.
	Artifact &arbiter = Hold(ArtifactID::마나제어장치);
	// Goes through an effect instead of setting the artifact's value, so the artifact's own limits
	// and refusals apply.
	void Heat(int stacks)
	{
		ActiveEntity::Create(&hero)->Add효과부여(EffectID::Inv_오버클럭_스택, stacks)->ApplyDataAndGraphic();
	}
	void BeginTurn() { Bus::CallOn팀별턴시작(CharacterSide::Ally); }
};

TEST_F(Summoner, OverclocksTheArbiterForATurn)
{
	Heat(5);
	Heat(3);
	// 5 and 3 would be 8, but the heat stops at 6. Being full is not yet being overclocked; that
	// comes with her next action in combat.
	EXPECT_EQ(arbiter.value, 6);
	EXPECT_FALSE(IsOverclocked());
	Bus::CallOn전투행동(&hero);
	EXPECT_TRUE(IsOverclocked());

	Data_Character &victim = At("e0");
	// The mark makes e0 the arbiter's target, so the damage can be read from one enemy.
	Give("e0", EffectID::표적, 3);
	BeginTurn();
	EXPECT_GE(1000 - victim.현재생명력, 20); // twice as much
	// The strike at the start of the turn spends the overclocking and all of the heat.
	EXPECT_FALSE(IsOverclocked());
	EXPECT_EQ(arbiter.value, 0);
}

TEST_F(Summoner, WearsTheArbiterOut)
{
	Data_Skill &beam = Learn("a0", SkillID::Summoner_새틀라이트빔);
	hero.현재행동력 = 3;
	EXPECT_FALSE(beam.UsableNow());
	Heat(6);
	Bus::CallOn전투행동(&hero);
	EXPECT_TRUE(beam.UsableNow());
	hero.HandleAction(&beam, Ref<Data_CombatTarget>(new Data_CombatTarget(CharacterSide::Enemy)).get(), false);
	// Four times about 20.5 make 82; the tolerance covers the rounding of each hit.
	EXPECT_NEAR(1000 - At("e2").현재생명력, 82, 2); // two hits, doubled
	EXPECT_TRUE(ArbiterRests());
	// While the arbiter rests it takes up no heat.
	Heat(2);
	EXPECT_EQ(arbiter.value, 0);

	const int before = At("e0").현재생명력 + At("e2").현재생명력;
	// The rest costs one strike: no enemy is hurt at the start of this turn, and after it the
	// arbiter can be heated again.
	BeginTurn(); // it rests, and wakes
	EXPECT_EQ(At("e0").현재생명력 + At("e2").현재생명력, before);
	EXPECT_FALSE(ArbiterRests());
}

TEST_F(Summoner, GivesTheArbiterModules)
{
	Learn("a0", SkillID::Summoner_모듈_폭격);
	Learn("a0", SkillID::Summoner_모듈_강습);
	Learn("a0", SkillID::Summoner_모듈부착);
	Give("a0", gammaGolem.left, 1);
	Heat(6);
	Bus::CallOn전투행동(&hero);
	// A set keeps each amount of damage once, so more than one entry means that the hits were not
	// all alike.
	std::set<int> bombs;
	const Ref<Listener> ear = new Listener;
	ear->On(Bus::on피해입음, [&bombs](ActiveEntity *hit, int index) { bombs.insert(hit->GetData(index)->총피해량()); });
	BeginTurn();
	// The callback writes into the local set through a reference, so it is disabled as soon as the
	// turn has begun.
	ear->Disable();
	EXPECT_GT(bombs.size(), 1u); // between two numbers
	EXPECT_EQ(Of("a0", EffectID::Inv_중재자_폭격), 6);
	// The assault module brings the gamma golem by itself at the start of the turn and uses up the
	// one that was left.
	EXPECT_EQ(At("a2").characterID(), CharacterID::ManaGolem_Gamma);
	EXPECT_EQ(Of("a0", gammaGolem.left), 0);
	Heat(6);
	Bus::CallOn전투행동(&hero);
	// The golem is already there at the second overclocking, and now it gains 공격력 instead.
	EXPECT_EQ(Of("a2", EffectID::공격력), 20);
}

}
