// Jade as a master of the elements, and the spirit of the forest in her place.
#include "artifacts/artifact.h"
#include "campaign/party.h"
#include "characters/forest_spirit.h"
#include "core/ids/artifact_id.h"
#include "rules/skill_uses.h"
#include "rules/skirmish.h"
#include "run/combat_generator.h"

namespace {

// Each row names a skill, its user, the target and the deed expected of it, in which "a0>e0"
// stands for doer and receiver and brackets hold what follows from a deed. Some rows end with an
// effect that somebody has beforehand: 전기원소 3 on a0 is used up by the bolt, which then hits for
// 26. A target "e" reaches e0 and e2 only, since e1 is empty unless a test puts a monster there.
const UseCase uses[] = {
    // the Mage
    {SkillID::Mage_공격, "a0", "e0", "a0>e0 piercing hit"},
    {SkillID::Mage_파이어볼, "a0", "e", "a0>a0 ... (a0>e0 hit (a0>e0 +화상 2); a0>e2 hit (a0>e2 +화상 2))"},
    {SkillID::Mage_화염방패, "a0", "a0", "a0>a0 block 20 (a0>a0 +도발 21, +반격 2)"},
    {SkillID::Mage_마나실드, "a0", "a1", "a0>a1 block 60 (a0>a0 -마나 3)", {"a0", EffectID::마나, 3}},
    {SkillID::Mage_힐링필드, "a0", "a2", "a0>a0 no Inv_힐링필드 (a0>a0 +Inv_힐링필드 4)"},
    {SkillID::Mage_가속, "a0", "a0", "a0>a0 +마나 20 (a0>a0 +마나멀미 20)"},

    // the Sorcerer
    {SkillID::Sorcerer_증폭, "a0", "a0", "a0>a0 +마나 20 (a0>a0 +마나멀미 21)"},
    {SkillID::Sorcerer_엘리멘탈볼트,
     "a0",
     "e0",
     "a0>e0 hit 26 (a0>a0 -불원소 0, -얼음원소 0, -전기원소 3, -숲원소 0)",
     {"a0", EffectID::전기원소, 3}},
    {SkillID::Sorcerer_익스플로전, "a1", "e",
     "a1>a1 ... (a1>a0 hit, +화상 2; a1>e0 hit, +화상 2; a1>e2 hit, +화상 2), move 2"},
    {SkillID::Sorcerer_템페스트,
     "a0",
     "e",
     "a0>a0 ... (a0>e0 hit 29 (a0>e0 no 화상); a0>e2 hit (a0>e2))",
     {"e0", EffectID::화상, 4}},

    // the ArchMage
    {SkillID::ArchMage_메가플레어, "a1", "e",
     "a1>a1 ... (a1>a0 hit, +화상 2; a1>e0 hit, +화상 2; a1>e2 hit 22, +화상 2), move 2"},
    {SkillID::ArchMage_영구동토, "a0", "e",
     "a0>a0 ... (a0>e0 hit (a0>e0 +동상 2, +기절 3); a0>e2 hit (a0>e2 +동상 2, +기절 3))"},
    {SkillID::ArchMage_원소변환,
     "a0",
     "a0",
     "a0>a0 +전기원소 0 (a0>a0 -불원소 0; a0>a0 -얼음원소 0)",
     {"a0", EffectID::전기원소, 2}},
    {SkillID::ArchMage_화염집중,
     "a0",
     "e2",
     "a0>e2 ... (a0>a0; a0>a1 no 화상; a0>e0; a0>e2; a0>e2 +화상 3; a0>e2 hit 60)",
     {"a1", EffectID::화상, 3}},
    {SkillID::ArchMage_프로즌브레이크, "a0", "e0", "a0>e0 hit 29, +상처 3", {"e0", EffectID::동상, 4}},
    {SkillID::ArchMage_에어버스트, "a0", "e0", "a0>e0 hit (a0>e0 move 1)"},

    // the Druid
    {SkillID::Druid_자연의섭리,
     "a0",
     "a0",
     "a0>a0 +숲원소 2 (a0>a0 no 불원소; a0>a0 no 얼음원소; a0>a0 no 전기원소)",
     {"a0", EffectID::얼음원소, 2}},
    {SkillID::Druid_광휘폭발, "a0", "e", "a0>a0 ... (a0>e0 hit, +씨앗 1; a0>e2 hit, +씨앗 1)"},
    {SkillID::Druid_생명의안개, "a0", "a", "a0>a0 ... (a0>a0 +재생 20, +활력 20; a0>a1 +재생 20, +활력 20)"},

    // the spirit of the forest
    {SkillID::ForestSpirit_스파이럴피어스, "a0", "e0", "a0>e0 hit (a0>e0 +혼절 2, +중독 3)"},
    {SkillID::ForestSpirit_숲의축복, "a0", "a", "a0>a0 ... (a0>a0 +상급강화 20; a0>a1 +상급강화 20)"},
};

struct Elements : Skills {
	// Bound once to whoever stands at a0 at the start. It goes on meaning that character when
	// another takes the place, whereas Of() and Lost() look up the place each time.
	Data_Character &hero = At("a0");
	static int Of(std::string_view place, EffectID effect) { return At(place).GetEffectValue(effect); }
	static int Lost(std::string_view place) { return At(place).최대생명력() - At(place).현재생명력; }
	// Fills the action points up to three before each use, so that one skill doesn't keep the next
	// from being used. What is left afterwards tells the price of this skill alone.
	void Cast(SkillID skill, const char *at)
	{
		hero.현재행동력 = 3;
		const CharacterSide side = at[0] == 'a' ? CharacterSide::Ally : CharacterSide::Enemy;
		hero.HandleAction(&Learn("a0", skill), Ref<Data_CombatTarget>(new Data_CombatTarget(side, at[1] - '0')).get());
	}
	// Sets the round by hand and sends only the signal for the start of a turn; nothing is
	// prepared before it and nothing is ended after it.
	static void BeginTurn(Data_Character &who, int round = 1)
	{
		Instance::_currentTurn = round;
		Bus::CallOn개별턴시작(&who);
	}
	// Somebody else strikes.
	static void Hit(std::string_view place, int damage, DataEntity::Property element = DataEntity::None)
	{
		// The blow comes from a1 and not from the hero, so it doesn't count as a deed of hers.
		ActiveEntity::Create(&At("a1"), &At(place))->Add고정피해(damage, element)->ApplyDataAndGraphic();
	}
};

TEST_F(Elements, DoWhatTheSkillsSay) { ExpectUses(uses); }

TEST_F(Elements, BurnFriendsOnTheWay)
{
	PutMonster(1);
	// The skill is only built and not carried out, so both can be tried on the same unhurt
	// characters. The order of the deeds within it is the order in which the fire reaches them.
	const auto burned = [this](SkillID flare) {
		const Node fire = Build("e2", flare, "a");
		std::string order;
		for(const Node &hit : fire->GetSubEntities(0))
			order += Place(hit->대상캐릭터());
		return order;
	};
	EXPECT_EQ(burned(SkillID::Sorcerer_익스플로전), "e0e1a0a1");
	EXPECT_EQ(burned(SkillID::ArchMage_메가플레어), "e1e0a0a1"); // it grows on its way from her
}

TEST_F(Elements, SpendManaOnWhatFollows)
{
	Give("a0", EffectID::마나, 5);
	Cast(SkillID::Mage_매직미사일, "e0");
	// Two of the five are spent for two more missiles, three in all. Each does 20 or 21, and the
	// losses of both enemies are added up so that it doesn't matter whom each one has hit.
	EXPECT_EQ(Of("a0", EffectID::마나), 3); // the value allows two more
	EXPECT_GE(Lost("e0") + Lost("e2"), 3 * 20);
	EXPECT_LE(Lost("e0") + Lost("e2"), 3 * 21);

	const int before = Lost("e0") + Lost("e2");
	Give("e0", EffectID::도발, 1);
	EXPECT_EQ(Learn("a0", SkillID::Mage_체인라이트닝).HitsOn(At("e0")), 2);
	Cast(SkillID::Mage_체인라이트닝, "e0"); // one leap for two, then a bolt of three for each
	// Of the three that were left the leaps have taken two. The damage is two hits of 20 or 21,
	// and three more for each of the two enemies.
	EXPECT_EQ(Of("a0", EffectID::마나), 1);
	EXPECT_EQ(Of("a0", EffectID::Inv_체인라이트닝), 0);
	EXPECT_GE(Lost("e0") + Lost("e2") - before, 2 * 20 + 6);
	EXPECT_LE(Lost("e0") + Lost("e2") - before, 2 * 21 + 6);

	Learn("a0", SkillID::Mage_정신감응);
	Cast(SkillID::Mage_마나집중, "a0");
	EXPECT_EQ(hero.현재행동력, 0);
	EXPECT_EQ(Of("a0", EffectID::마나), 1 + 2 + 20);
	// The mana rises from 1 to 23, so 22 are gained, and each of them is worth 21 points of block
	// on top of the first 20.
	EXPECT_EQ(hero.현재방어도, 20 + 22 * 21);
}

TEST_F(Elements, SendACompanionOutOfTheFight)
{
	// A reference is kept because she leaves her place and can't be found there afterwards. She
	// starts with a single point so that the healing of a fifth of her maximum isn't cut off by
	// it.
	const Ref<Data_Character> friendly = &At("a1");
	friendly->현재생명력 = 1;
	Cast(SkillID::Mage_텔레포트, "a1");
	EXPECT_EQ(friendly->현재생명력, 1 + friendly->최대생명력() * 20 / 100);
	EXPECT_FALSE(Master_Combat::Datas::GetCharacter(CharacterSide::Ally, 1));
	EXPECT_TRUE(캐릭터::ContainsAlly(friendly.get()));
}

TEST_F(Elements, SpreadFireOnceAndTurnItIntoHellfire)
{
	PutMonster(1);
	Learn("a0", SkillID::Sorcerer_화염전이);
	// The 2 on e0 bring 20 to its neighbour e1. From there the fire goes no further: e2 stays
	// without, and e0 keeps its 2.
	ActiveEntity::Create(&hero, &At("e0"))->Add효과부여(EffectID::화상, 2)->ApplyDataAndGraphic();
	EXPECT_EQ(Of("e0", EffectID::화상), 2);
	EXPECT_EQ(Of("e1", EffectID::화상), 20);
	EXPECT_EQ(Of("e2", EffectID::화상), 0);

	Learn("a0", SkillID::ArchMage_꺼지지않는불꽃);
	// Now burning turns into hellfire at twenty for one: the 2 on e2 become 40, and the 20 passed
	// on to e1 become 400. The fire is again passed on once, so e0 gets none.
	ActiveEntity::Create(&hero, &At("e2"))->Add효과부여(EffectID::화상, 2)->ApplyDataAndGraphic();
	EXPECT_EQ(Of("e2", EffectID::업화), 40);
	EXPECT_EQ(Of("e2", EffectID::화상), 0);
	EXPECT_EQ(Of("e1", EffectID::업화), 400);
	EXPECT_EQ(Of("e0", EffectID::업화), 0);
}

TEST_F(Elements, LetTheForestPayForWhatIsMissing)
{
	Data_Skill &storm = Learn("a0", SkillID::Druid_스톰레이지); // wants three of fire and three of ice
	// The skill wants six charges. One of fire and four of the forest make five, which is too few;
	// with two more of the forest there are seven. It takes the one of fire and five of the
	// forest, which leaves one.
	Give("a0", EffectID::불원소, 1);
	Give("a0", EffectID::숲원소, 4);
	hero.현재행동력 = 3;
	EXPECT_FALSE(storm.UsableNow());
	Give("a0", EffectID::숲원소, 2);
	EXPECT_TRUE(storm.UsableNow());
	hero.SetLockSkill(storm.id(), true);
	EXPECT_TRUE(storm.UsableNow()); // nothing locks the forest out

	Learn("a0", SkillID::Druid_생명의마나);
	// The companion is hurt first, as healing wouldn't show on somebody at full life.
	Hit("a1", 60);
	const int hurt = At("a1").현재생명력;
	hero.HandleAction(&storm, Ref<Data_CombatTarget>(new Data_CombatTarget(CharacterSide::Enemy)).get());
	EXPECT_EQ(Of("a0", EffectID::숲원소), 1);
	EXPECT_EQ(Of("a0", EffectID::불원소), 0);
	EXPECT_GT(At("a1").현재생명력, hurt);
}

TEST_F(Elements, MakeFriendsOfMonstersButNotOfTheDoctor)
{
	Learn("a0", SkillID::Druid_자연의친구);
	for(const int set : {101, 1700}) {
		const Ref<Data_CombatSet> fight = Global_CombatGenerator::GenerateNewCombatSet(set);
		월드::SetCurrentCombatSet(fight);
		// Counted before the victory is announced, since the fight brings rewards of its own. Only
		// the first of the two sets may get one more.
		const std::size_t usual = fight->rewards.size();
		Bus::on전투승리();
		EXPECT_EQ(fight->rewards.size(), usual + (set == 101));
	}
}

TEST_F(Elements, BurstEverySeed)
{
	Give("e0", EffectID::씨앗, 3);
	Cast(SkillID::Druid_흡혈수_만개, "e0");
	EXPECT_EQ(Of("e0", EffectID::씨앗), 0);
	// The hit itself does at least 20. The three seeds then burst at 7 for each that is still
	// there: 21, 14 and 7.
	EXPECT_GE(Lost("e0"), 20 + 21 + 14 + 7);
}

TEST_F(Elements, LeaveChargesInTheCrystalAndTheLeaf)
{
	유물::AddNew유물(ArtifactID::수정구);
	유물::AddNew유물(ArtifactID::세계수의잎);
	EXPECT_TRUE(스킬트리::IsTrained(SkillID::Sorcerer_엘리멘탈볼트));
	// A single hit of two elements leaves one charge of each.
	ActiveEntity::Create(&hero, &At("e0"))
	    ->Add고정피해(5, DataEntity::불속성 | DataEntity::전기속성)
	    ->ApplyDataAndGraphic();
	EXPECT_EQ(Of("a0", EffectID::불원소), 1);
	EXPECT_EQ(Of("a0", EffectID::전기원소), 1);
	// Three are to be taken but only one is there, and the leaf gives back what was really taken.
	ActiveEntity::Create(&hero)->Add효과회수(EffectID::불원소, 3)->ApplyDataAndGraphic();
	EXPECT_EQ(Of("a0", EffectID::숲원소), 1); // no more than there was
}

// --- what comes down later, with the numbers of the game

struct Delayed : Skirmish {
	Delayed() { Put("e2"); }
	~Delayed() override { Forget(); }
	// A trained skill listens to the fight, so it has to be turned off before another takes its
	// place and before the fixture goes.
	void Forget()
	{
		if(skill)
			skill->Disable();
	}
	void Learn(SkillID id)
	{
		Forget();
		skill = Data_Skill::Create(id);
		skill->SetOwner(&hero);
		skill->InitRandomSeed(Global_Random::CreateInstance());
		skill->SetTrain();
	}
	// Aims at a place and not at a person, which is what the tests of delayed skills are about:
	// somebody else may stand there when it comes down.
	void Cast(SkillID id, int place)
	{
		Learn(id);
		hero.HandleAction(skill.get(), Ref<Data_CombatTarget>(new Data_CombatTarget(CharacterSide::Enemy, place)).get(),
		                  false);
	}
	static void BeginTurn(Data_Character &who, int round = 1)
	{
		Instance::_currentTurn = round;
		Bus::CallOn개별턴시작(&who);
	}
	static int Lost(const char *place) { return 100 - At(place).현재생명력; }
	Data_Character &hero = At("a0");
	Ref<Data_Skill> skill;
};

TEST_F(Delayed, AnIcebergHitsWhoeverStandsThereByThen)
{
	Cast(SkillID::Sorcerer_아이스버그, 0);
	BeginTurn(At("a1"));
	EXPECT_EQ(Lost("e0"), 0);
	// After the exchange the one who was aimed at stands at e1 and the other at e0. The blow has
	// to fall on the place, so e1 stays unhurt.
	Master_Combat::GlobalCommand::MoveCharacterOrder(&At("e1"), 0);
	BeginTurn(hero);
	EXPECT_GE(Lost("e0"), 26);
	EXPECT_EQ(Lost("e1"), 0);
	EXPECT_EQ(At("e0").GetEffectValue(EffectID::동상), 3);
	EXPECT_EQ(hero.GetEffectValue(EffectID::얼음원소), 1);

	// This time the place is empty when it falls. No new charge is earned, so it stays at one, but
	// the waiting effect is used up all the same.
	Cast(SkillID::Sorcerer_아이스버그, 2);
	Clear("e2");
	BeginTurn(hero);
	EXPECT_EQ(hero.GetEffectValue(EffectID::얼음원소), 1);
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_아이스버그));

	const Ref<Data_Character> spirit = Global_CharacterDataGenerator::GetCharacterData(CharacterID::ForestSpirit);
	dynamic_cast<Data_ForestSpirit &>(*spirit).TakePlaceOf(hero);
	// The place is given as the amount of the effect, without casting anything, so the spirit
	// carries an iceberg that was begun before it came. The three of 동상 from the first one become
	// six.
	spirit->GrantSelf({{EffectID::Inv_아이스버그, Global_CombatPositionHelper::Enemy_Front}});
	BeginTurn(*spirit);
	EXPECT_EQ(At("e0").GetEffectValue(EffectID::동상), 6);
	EXPECT_EQ(spirit->GetEffectValue(EffectID::얼음원소), 0); // it has no use for that
}

TEST_F(Delayed, AMeteorIsFeltAllAround)
{
	// Aimed at the middle, which is then emptied, so that only what reaches the neighbours on both
	// sides is left to see.
	Cast(SkillID::ArchMage_메테오, 1);
	Clear("e1");
	BeginTurn(hero);
	EXPECT_GE(Lost("e0"), 21);
	EXPECT_GE(Lost("e2"), 21);
	EXPECT_LE(Lost("e0"), 39); // half of it, even if it is a critical hit
	EXPECT_EQ(At("e2").GetEffectValue(EffectID::화상), 1);
}

TEST_F(Delayed, LightningStrikesInEveryOtherRound)
{
	Learn(SkillID::ArchMage_콜라이트닝);
	// Counts who has been hurt and not by how much, because any of the three may be the one
	// struck.
	const auto struck = [] { return (Lost("e0") > 0) + (Lost("e1") > 0) + (Lost("e2") > 0); };
	BeginTurn(hero, 1);
	EXPECT_EQ(struck(), 0);
	EXPECT_TRUE(hero.HasEffect(EffectID::Inv_콜라이트닝_대상));
	BeginTurn(hero, 2);
	EXPECT_EQ(struck(), 1);
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_콜라이트닝_대상));
	BeginTurn(hero, 3);
	EXPECT_TRUE(hero.HasEffect(EffectID::Inv_콜라이트닝_대상));
	// The mark was set in round 3 for round 4, which never came for her. It must not be left over
	// in round 5.
	BeginTurn(hero, 5); // she missed a turn
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_콜라이트닝_대상));
}

// --- the spirit of the forest

struct ForestSpirit : Elements {
	// The run is saved before anything is changed, so the save knows only the druid. Life, block,
	// skills and effects are then set up on her, and the spirit is called last so that it has all
	// of them to take over.
	ForestSpirit()
	{
		SaveAll_기본상태();
		SaveOnEnterCombat();
		hero.현재생명력 = hero.최대생명력() / 2;
		hero.현재방어도 = 7;
		Learn("a0", SkillID::Druid_세라핌소환);
		Learn("a0", SkillID::Mage_마나의주인);
		Bus::on전투시작();
		Give("a0", EffectID::재생, 3);
		Give("a0", EffectID::숲원소, 20);
		Cast(SkillID::Druid_신령강림, "a0");
	}
	// Keeps her within reach while she stands at no place, for Spirit() gives whoever is at a0 at
	// the moment.
	const Ref<Data_Character> druid = &hero;
	Data_Character &Spirit() { return At("a0"); }
	// She has to be back in the party and at her place alike, and the link to the one who stood in
	// for her must be cut.
	void ExpectDruidBack()
	{
		EXPECT_EQ(캐릭터::PlayerCharacter(), druid.get());
		EXPECT_TRUE(캐릭터::ContainsAlly(druid.get()));
		EXPECT_EQ(&At("a0"), druid.get());
		EXPECT_EQ(druid->standIn, nullptr);
	}
};

TEST_F(ForestSpirit, FightsInHerPlaceWithAllThatSheHasLearned)
{
	EXPECT_EQ(Spirit().characterID(), CharacterID::ForestSpirit);
	EXPECT_EQ(캐릭터::PlayerCharacter(), &Spirit());
	EXPECT_EQ(Spirit().현재생명력, Spirit().최대생명력() / 2);
	EXPECT_EQ(Spirit().현재방어도, 7);
	EXPECT_EQ(Of("a0", EffectID::재생), 3);
	EXPECT_TRUE(druid->턴끝남());
	EXPECT_EQ(Instance::_alliesOnTurnStart.back().get(), &Spirit()); // it acts in the same turn

	const int inFront = Lost("e0") + Lost("e2");
	// The turn that is ending belongs to the druid, though she has already left her place; what
	// she has learned must still answer to it once.
	Bus::CallOn개별턴종료(druid.get()); // the seraph doesn't miss the turn that called it
	EXPECT_GE(Lost("e0") + Lost("e2") - inFront, 20);

	BeginTurn(Spirit());
	EXPECT_EQ(Of("a0", EffectID::마나), 0); // it has no use for that
	EXPECT_EQ(Of("a0", EffectID::신령불), 1);
	const int before = Lost("e0") + Lost("e2");
	Bus::CallOn개별턴종료(&Spirit()); // the seraph has come along
	EXPECT_GE(Lost("e0") + Lost("e2") - before, 20);
}

TEST_F(ForestSpirit, LetsHerGoWithItsShareOfLife)
{
	// Two charges make for two hits of at least 20, and the skill uses them up.
	Give("a0", EffectID::신령불, 2);
	Spirit().현재생명력 = Spirit().최대생명력() / 4;
	Spirit().HandleAction(SkillID::ForestSpirit_스피릿블래스트, CharacterSide::Enemy);
	EXPECT_EQ(Of("a0", EffectID::신령불), 0);
	EXPECT_GE(Lost("e0") + Lost("e2"), 2 * 20);
	ActiveEntity::Create(&Spirit())->Add효과회수(EffectID::재생, 1)->ApplyDataAndGraphic();
	Spirit().HandleAction(SkillID::ForestSpirit_강림해제, &Spirit());
	ExpectDruidBack();
	// It is the share that counts and not the points: a quarter of the spirit's life becomes a
	// quarter of hers, give or take one for rounding. The 재생 has gone from 3 to 2 in the meantime
	// and comes back as 2.
	EXPECT_NEAR(druid->현재생명력, druid->최대생명력() / 4, 1);
	EXPECT_EQ(druid->GetEffectValue(EffectID::재생), 2);
	Bus::on개별턴시작_효과부여시점(druid.get());
	EXPECT_EQ(druid->GetEffectValue(EffectID::마나), 20); // what she knows is hers again
}

TEST_F(ForestSpirit, IsGoneAfterTheFight)
{
	const int life = druid->현재생명력;
	Bus::CallOn전투종료();
	ExpectDruidBack();
	EXPECT_EQ(druid->현재생명력, life);
}

TEST_F(ForestSpirit, LeavesBeforeTheHeroIsTakenCareOf)
{
	유물::AddNew유물(ArtifactID::찻잔);
	const int life = druid->현재생명력;
	Give("a0", EffectID::방어력, 2);
	Bus::CallOn전투종료();
	// The 방어력 was given to the spirit, yet the healing is worked out from it for the druid. That
	// comes out right only if she is back with its effects before the artifact acts at the end of
	// the fight.
	EXPECT_EQ(druid->현재생명력, life + 2 * 유물::Get유물(ArtifactID::찻잔)->EffectValue(0));
}

TEST_F(ForestSpirit, IsUnknownToTheSavedRun)
{
	LoadLastCampaign();
	EXPECT_EQ(캐릭터::PlayerCharacter()->characterID(), druid->characterID());
	EXPECT_FALSE(캐릭터::HasAvailabeAlly(CharacterID::ForestSpirit));
}

TEST_F(ForestSpirit, StandsForNobodyWhenItWasRaised)
{
	// A second spirit that took nobody's place. Sending it away must leave it where it is, and its
	// death must not touch the druid, who is bound to the first one only.
	const Ref<Data_Character> raised = Global_CharacterDataGenerator::GetCharacterData(CharacterID::ForestSpirit);
	Skirmish::Put("a1", raised);
	raised->HandleAction(SkillID::ForestSpirit_강림해제, raised.get());
	EXPECT_EQ(&At("a1"), raised.get());
	raised->ApplyCombatDead(false);
	EXPECT_FALSE(druid->IsDead());
	EXPECT_EQ(캐릭터::PlayerCharacter(), &Spirit());
	Bus::CallOn전투종료();
	ExpectDruidBack();
}

TEST_F(ForestSpirit, DiesWithHer)
{
	// Holds on to the spirit, since it loses its place to her while it dies.
	const Ref<Data_Character> spirit = &Spirit();
	spirit->ApplyCombatDead(false);
	EXPECT_TRUE(druid->IsDead());
	EXPECT_EQ(캐릭터::PlayerCharacter(), druid.get());
	EXPECT_TRUE(Instance::PlayerIsDead());
}

}
