// Scarlett's later classes.
#include "artifacts/artifact.h"
#include "core/ids/artifact_id.h"
#include "rules/skill_uses.h"

namespace {

// Each case names the skill, who uses it, whom it is aimed at and what should happen, with an
// effect to be given beforehand where one is needed. A letter with a number is a place, a letter
// alone a whole side. In the result, what follows from an action stands in brackets behind it, so
// the Knight's 요새화 blocks 20 first and brings its two effects after that.
const UseCase uses[] = {
    // the Knight
    {SkillID::Knight_요새화, "a0", "a0", "a0>a0 block 20 (a0>a0 +도발 21, +반격 2)"},
    {SkillID::Knight_의지단결, "a0", "a", "a0>a0 ... (a0>a0 block 20, +견고 21; a0>a1 block 20, +견고 21)"},
    {SkillID::Knight_티탄즈배리어, "a0", "a", "a0>a0 ... (a0>a0 +보호 20; a0>a1 +보호 20)"},
    {SkillID::Knight_전진방어, "a1", "a1", "a1>a1 move 0 (a1>a1 block 20, +이동저항 21)"},
    {SkillID::Knight_명예로운결투, "a0", "e2",
     "a0>a0 ... (a0>e2 move 0, +결투 20, +이동불가 20; a0>a0 +결투 20, +이동불가 20)"},
    {SkillID::Knight_실드태클, "a0", "e0", "a0>e0 hit (a0>e0 +기절 2; a0>e0 move 1)"},
    {SkillID::Knight_실드태클, "a0", "e2", "a0>e2 hit (a0>e2 +기절 2)"},
    {SkillID::Knight_거인사냥, "a0", "e0", "a0>e0 hit 40"}, // and 2 % of 1000

    // the Lancer
    {SkillID::Lancer_경계태세, "a0", "a0", "a0>a0 block 20 (a0>a0 +반격 27)", {"a0", EffectID::연참, 3}},
    {SkillID::Lancer_깊이찌르기, "a0", "e0", "a0>e0 +Inv_깊이찌르기 1 (a0>e0 hit, no Inv_깊이찌르기)"},
    {SkillID::Lancer_사우전드드롭스, "a0", "e", "a0>a0 ... (a0>e0 hit; a0>e2 hit), ... (a0>e0 hit; a0>e2 hit)"},
    {SkillID::Lancer_전진찌르기, "a1", "e0", "a1>e0 ... (a1>a1 move 0, block 2), hit"},
    {SkillID::Lancer_투창, "a0", "e2", "a0>e2 ... (a0>a0 move 1), hit 28"}, // one step back, then four places far
    {SkillID::Lancer_발경, "a0", "e0", "a0>e0 critical hit 30 (a0>e0 move 2)"},
    {SkillID::Lancer_혼신의일격,
     "a0",
     "e0",
     "a0>e0 ... (a0>a0 move 0), ... (a0>e0 hit 30; a0>a0 no 연참)",
     {"a0", EffectID::연참, 3}},

    // the Paladin
    {SkillID::Paladin_신성보호, "a0", "a1", "a0>a1 block 20 (a0>a1 +도발 21, +재생 2)"},
    {SkillID::Paladin_수호자, "a0", "a1", "a0>a1 block 41 (a0>a1 +수호자 2)", {"a0", EffectID::신앙, 100}},
    {SkillID::Paladin_축복, "a0", "a1", "a0>a1 ... (a0>a1 +재생 20, +상급강화 20; a0>a0 +재생 20, +상급강화 20)"},
    {SkillID::Paladin_치유의기도,
     "a0",
     "a",
     "a0>a0 ... (a0>a0 no 재생, heal 20; a0>a1 no 재생, heal 50)",
     {"a1", EffectID::재생, 3}},

    // the ArchKnight
    {SkillID::ArchKnight_체크메이트, "a0", "e0", "a0>e0 piercing hit 40"},
    {SkillID::ArchKnight_무거운일격, "a0", "e0", "a0>e0 hit (a0>a0 other 0, no 철갑)"},
    {SkillID::ArchKnight_연격, "a0", "e0", "a0>e0 hit (a0>e0 +빈틈 1)"},
    {SkillID::ArchKnight_순환, "a0", "a1", "a0>a1 block 9 (a0>a0 -수호 9)", {"a0", EffectID::수호, 9}},

    // the Reaper
    {SkillID::Reaper_소울스트라이크,
     "a1",
     "e0",
     "a1>e0 ... (a1>a1 move 0; a1>e0 hit 25; a1>a1 +철갑 5; a1>a1 no 연참)",
     {"a1", EffectID::영혼, 5}},
    {SkillID::Reaper_소울아머, "a0", "a0", "a0>a0 +철갑 62 (a0>a0 no 영혼)", {"a0", EffectID::영혼, 2}},

    // the Berserker
    {SkillID::Berserker_페이탈블로우, "a1", "e0", "a1>e0 ... (a1>a1 move 0, block 2, +연참 3), hit"},
    {SkillID::Berserker_블러디드롭스, "a0", "e",
     "a0>a0 ... (a0>e0 hit; a0>e2 hit), ... (a0>e0 hit; a0>e2 hit; a0>e0 +출혈 3; a0>e2 +출혈 3)"},
};

// The base class is built before the members, so the place a0 can be looked up for hero here. hero
// stays the same character when she moves, while At("a0") asks who stands there now.
struct Scarlett : Skills {
	Data_Character &hero = At("a0");
	Artifact &Hold(ArtifactID id)
	{
		유물::AddNew유물(id);
		return *유물::Get유물(id);
	}
	// The blow comes from e0 and has a fixed size, so the tests can work out exactly what should
	// be left.
	void Hit(std::string_view place, int damage)
	{
		ActiveEntity::Create(&At("e0"), &At(place))->Add고정피해(damage)->ApplyDataAndGraphic();
	}
	static int Of(std::string_view place, EffectID effect) { return At(place).GetEffectValue(effect); }
};

TEST_F(Scarlett, DoesWhatHerSkillsSay) { ExpectUses(uses); }

TEST_F(Scarlett, TurnsBrokenArmourIntoGuardAndGuardIntoFocus)
{
	Hold(ArtifactID::수호의방패);
	// The 30 block take all of the 12, so no life is lost, and what is broken off an ally's block
	// becomes guard for a0.
	At("a1").현재방어도 = 30;
	Hit("a1", 12);
	EXPECT_EQ(Of("a0", EffectID::수호), 12);

	Data_Skill &focus = *스킬트리::GetSkill(SkillID::Knight_수호집중); // taught by the shield
	// Enough action points to pay for the skill, which is used directly here. Of the 12 guard, 20
	// % are 2.4, so 3 are turned into focus and 9 remain.
	hero.현재행동력 = 3;
	hero.HandleAction(&focus, Ref<Data_CombatTarget>(new Data_CombatTarget(&hero)).get());
	EXPECT_EQ(Of("a0", EffectID::집중), 3); // 20 % of it, rounded up
	EXPECT_EQ(Of("a0", EffectID::수호), 9);
	EXPECT_EQ(Of("a0", EffectID::Inv_수호집중), 0);
}

TEST_F(Scarlett, LosesTheCoverOfWhoeverFalls)
{
	Learn("a0", SkillID::Knight_수비진형);
	Bus::on전투시작();
	EXPECT_EQ(Of("a0", EffectID::방어력), 2);
	// Both hits are in one event and the second kills. The cover must shrink by the one who fell,
	// from 2 to 1, and not by one for each hit.
	ActiveEntity::Create(&At("e0"), &At("a1"))->Add고정피해(1)->Add고정피해(100'000)->ApplyDataAndGraphic();
	EXPECT_EQ(Of("a0", EffectID::방어력), 1);
}

TEST_F(Scarlett, GrowsStrongerInFrontWhoeverMakesRoom)
{
	Learn("a0", SkillID::Lancer_정면돌파);
	// Her own step back earns nothing.
	ActiveEntity::Create(&hero, &hero)->Add이동(1)->ApplyDataAndGraphic();
	EXPECT_EQ(hero.GetEffectValue(EffectID::강화), 0);
	// Now somebody else stands in front and is pushed back by the enemy. She gets to place 0
	// without a move of her own, and that has to count, too.
	ActiveEntity::Create(&At("e0"), &At("a0"))->Add고정피해(1)->Add이동(1)->ApplyDataAndGraphic();
	EXPECT_EQ(hero.characterOrder, 0);
	EXPECT_EQ(hero.GetEffectValue(EffectID::강화), 20);
}

TEST_F(Scarlett, FindsNewFates)
{
	Artifact &lantern = Hold(ArtifactID::운명의랜턴);
	Give("a0", EffectID::예언_파괴, 1);
	Bus::on전투시작();
	// The value holds two things: the thousands tell the fate, and the rest is the damage done
	// towards it. From 1000 it goes to 1060 with the first blow, and the 40 that complete the
	// hundred bring another fate.
	EXPECT_EQ(lantern.value, 1000);
	const auto strike = [&](int damage) {
		ActiveEntity::Create(&hero, &At("e2"))->Add고정피해(damage)->ApplyDataAndGraphic();
	};
	strike(60);
	EXPECT_EQ(lantern.value, 1060);
	strike(40);
	// Which fate comes next is left open; it just must not be the old one again.
	EXPECT_NE(lantern.value / 1000, 1);
	EXPECT_EQ(Of("a0", EffectID::영혼), lantern.EffectValue(0));
	// The mark may land on either enemy, whoever was struck, so the sum is checked.
	EXPECT_EQ(Of("e0", EffectID::낙인) + Of("e2", EffectID::낙인), 1);
}

TEST_F(Scarlett, RagesTheNearerSheIsToDeath)
{
	Hold(ArtifactID::분노의쌍도끼);
	// Sets her life, starts her turn and folds the three stages into one number by weighing them
	// 1, 2 and 3. The second number is her attack. The calls build on each other, and the last
	// one, at 90 %, shows that rage and attack go away again.
	const auto turn = [&](int percent) {
		hero.현재생명력 = hero.최대생명력() * percent / 100;
		Bus::on개별턴시작_효과처리완료시점(&hero);
		return std::pair(Of("a0", EffectID::격분) + 2 * Of("a0", EffectID::흉포) + 3 * Of("a0", EffectID::광폭),
		                 Of("a0", EffectID::공격력));
	};
	EXPECT_EQ(turn(65), std::pair(1, 2));
	EXPECT_EQ(turn(45), std::pair(2, 3));
	EXPECT_EQ(turn(20), std::pair(3, 5));
	EXPECT_EQ(turn(90), std::pair(0, 0));
}

TEST_F(Scarlett, DoesNotDieWhileSomethingPays)
{
	Give("a0", EffectID::죽음극복, 3); // she has been at death's door
	Learn("a0", SkillID::Paladin_신의가호);
	Give("a0", EffectID::신앙, 100);
	hero.현재생명력 = 10;
	hero.현재방어도 = 5;
	Give("a0", EffectID::철갑, 10);
	// Of the 35, the block takes 5, the plating 10 and her life 10, which leaves 10 beyond. 20 %
	// of those 10 and of the 10 plating make 4, so the faith falls from 100 to 96.
	Hit("a0", 35); // 20 % of the 10 beyond and of the plating
	EXPECT_FALSE(hero.IsDead());
	EXPECT_EQ(Of("a0", EffectID::신앙), 96);

	Learn("a0", SkillID::Berserker_라스트발키리아);
	Bus::on전투시작();
	// The 96 faith left can't pay for this: 20 % of nearly 10000 would be about 2000. So the other
	// skill has to save her.
	Hit("a0", 9999);
	EXPECT_EQ(hero.현재생명력, 21);
	EXPECT_EQ(Of("a0", EffectID::발키리아), 2);
}

// Those of a fight before this one are as forgotten as if the run had been left and loaded.
TEST_F(Scarlett, WoundsWhomHerLastAttackMeant)
{
	Data_Skill &mace = Learn("a0", SkillID::Paladin_가시철퇴), &strike = Learn("a0", SkillID::Warrior_공격);
	const auto counter = [&] { ActiveEntity::Create반격(&hero, &At("e0"), 5)->ApplyDataAndGraphic(); };
	Use("a0", strike, "e0");
	counter();
	// Strike and counter together come to two doses of the wound.
	EXPECT_EQ(Of("e0", EffectID::상처), 2 * mace.Value(0));
	// A new fight begins, so the strike at e0 no longer counts. The next counter adds nothing and
	// the sum stays as it was.
	Bus::on전투시작();
	counter();
	EXPECT_EQ(Of("e0", EffectID::상처), 2 * mace.Value(0));
}

TEST_F(Scarlett, CallsAnAngelWhoCanFight)
{
	Learn("a0", SkillID::Paladin_대천사소환);
	Bus::on전투시작();
	Bus::on팀별턴시작(CharacterSide::Ally);
	// Stops here if nobody with skills has come, since the next line goes through this pointer.
	ASSERT_TRUE(At("a2").전투스킬셋);
	EXPECT_TRUE(At("a2").전투스킬셋->IsTrained(SkillID::ArchAngel_공격));
}

TEST_F(Scarlett, IsAsStrongInBlocksAndCountersMadeOfOtherThings)
{
	Give("a0", EffectID::방어력, 5);
	Give("a0", EffectID::공격력, 5);
	Give("a0", EffectID::수호, 20);
	// In the table above 9 guard give 9 block. Here 20 give 30, and the 10 beyond the guard come
	// from the effects given before.
	Use("a0", Learn("a0", SkillID::ArchKnight_순환), "a0");
	EXPECT_EQ(hero.현재방어도, 30);
	Use("a0", Learn("a0", SkillID::ArchKnight_응전태세), "a0");
	EXPECT_EQ(Of("a0", EffectID::반격), 45);
}

TEST_F(Scarlett, IsCalmOnceARound)
{
	Artifact &sword = Hold(ArtifactID::육중한대검);
	Learn("a0", SkillID::ArchKnight_이너피스);
	Bus::on전투시작();
	// Gives her an immunity and takes it away again at once, as if it had been used up on
	// something.
	const auto wardOff = [&] {
		Give("a0", EffectID::면역, 1);
		ActiveEntity::Create(&hero)->Add효과회수(EffectID::면역, 1)->ApplyDataAndGraphic();
	};
	hero.현재행동력 = 0;
	// Two in a row outside her turn are worth one point together, and it stays out of sight until
	// her turn starts.
	wardOff(); // while others have their turn: the point comes with hers
	wardOff();
	EXPECT_EQ(hero.현재행동력, 0);
	Bus::on개별턴시작_효과부여시점(&hero);
	EXPECT_EQ(hero.현재행동력, 1);
	// Set by hand to make it her turn, as no real combat loop runs here. It is static and would
	// outlast her, so it is cleared at the end.
	Master_Combat::CombatInstance::_focusedCharacter = &hero;
	wardOff(); // in her own: at once
	EXPECT_EQ(hero.현재행동력, 2);
	Bus::on전투종료();
	EXPECT_EQ(sword.value, 0);
	Master_Combat::CombatInstance::_focusedCharacter = nullptr;
}

}
