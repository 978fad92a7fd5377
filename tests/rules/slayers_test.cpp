// How the slayer and its replicas fight.
#include "rules/skill_uses.h"
#include "rules/turn_choices.h"

namespace {

struct Slayers : TurnChoices {
	Slayers()
	{
		ear->On(Bus::on스킬사용, [this](Data_Character *who, Data_Skill *skill, Data_CombatTarget *) {
			if(who->characterSide == CharacterSide::Enemy)
				Say(std::string(NameOf(skill->id())));
		});
	}
	// All that it does in a turn; which of its two attacks it chooses is a matter of luck.
	std::string Turn(CharacterID who, const char *state, const char *others = "")
	{
		const TurnCase turn{who, "e1", state, others, ""};
		Data_Character &self = FaceTheHero(turn);
		Clear("e2");
		At("a0").현재생명력 = 10000;
		std::string did = Choose(self, turn);
		for(const char *attack : {"다리찍기", "마나레이저"})
			if(const auto at = did.find(attack); at != did.npos)
				did.replace(at, std::string_view(attack).size(), "공격");
		return did;
	}
};

TEST_F(Slayers, ActByTheirMarks)
{
	using enum CharacterID;
	const struct {
		CharacterID who;
		const char *state, *does;
	} cases[] = {
	    {LastrySlayer, "엘프의눈 1,마나 2,Inv_라슬_턴카운트 4", "LastrySlayer_공격"},
	    {LastrySlayer, "엘프의눈 1,마나 3", "LastrySlayer_공격 LastrySlayer_포식자의시선"},
	    {LastrySlayer, "엘프의눈_과출혈 1,Inv_라슬_턴카운트 5", "LastrySlayer_공격 LastrySlayer_라스트리블래스터차징"},
	    {LastrySlayer, "엘프의눈 1,Inv_라슬_포식대상 1", "LastrySlayer_포식 LastrySlayer_먹이사슬의정점"},
	    {LastrySlayer, "엘프의눈 1,Inv_라슬_포식대상 1,주문 2", "LastrySlayer_라스트리블래스터"},
	    {LastrySlayer, "엘프의눈 1,Inv_라슬_페이즈3전환 1",
	     "LastrySlayer_폭주모드가동 LastrySlayer_먹이사슬의정점 LastrySlayer_공격"},
	    {SlayerReplica, "마나 2", "SlayerReplica_공격"},
	    {SlayerReplica, "마나 3", "SlayerReplica_공격 SlayerReplica_포식자의시선"},
	    {SlayerReplica, "마나 3,Inv_라슬짭퉁_포식대상 1", "SlayerReplica_포식"},
	};
	for(const auto &[who, state, does] : cases)
		EXPECT_EQ(Turn(who, state), does) << state;
	EXPECT_EQ(failures, "");
}

// Brought down once it runs wild in its next turn, whole again, and the second time it waits for its end.
TEST_F(Slayers, RunWildBeforeTheyFall)
{
	Data_Character &slayer = FaceTheHero({CharacterID::LastrySlayer, "e1"});
	At("a0").현재생명력 = 10000;
	slayer.GrantSelf({{EffectID::엘프의눈}, {EffectID::Inv_사망배틀이벤트}, {EffectID::마나, 2}, {EffectID::기절, 3}});
	slayer.Act()->Add고정피해(5000)->ApplyDataAndGraphic();
	EXPECT_FALSE(slayer.IsDisposed());
	EXPECT_EQ(slayer.현재생명력, 0);
	EXPECT_FALSE(slayer.HasEffect(EffectID::기절));
	slayer.AutoTurnPlay();
	EXPECT_EQ(slayer.현재생명력, slayer.최대생명력());
	EXPECT_FALSE(slayer.HasEffect(EffectID::엘프의눈));
	EXPECT_TRUE(slayer.HasEffect(EffectID::엘프의눈_과출혈));
	EXPECT_FALSE(slayer.HasEffect(EffectID::Inv_라슬_페이즈3전환));
	EXPECT_EQ(failures, "");
}

// Whoever it calls as the fight begins has started by then, and has one last stand like any other.
TEST_F(Slayers, CallSpidersThatStartOnce)
{
	FaceTheHero({CharacterID::LastrySlayer, "e1"});
	Clear("e2");
	Bus::CallOn전투시작전_초기화();
	Bus::CallOn전투시작();
	for(const char *place : {"e0", "e2"}) {
		ASSERT_TRUE(Place(place));
		EXPECT_EQ(At(place).GetEffectValue(EffectID::Inv_이빨거미_발악), 1);
	}
}

// It eats its own spiders and heals by them, but not itself, should it have come to stand on a marked place.
TEST_F(Slayers, EatWhatTheyMarked)
{
	Data_Character &slayer = FaceTheHero({CharacterID::LastrySlayer, "e1"});
	Data_Character &spider = Put("e0", Global_CharacterDataGenerator::GetCharacterData(CharacterID::ToothSpider));
	slayer.현재생명력 = 50;
	slayer.GrantSelf({{EffectID::Inv_라슬_포식대상, 8 + 16 + 1}});
	const int before = At("a0").현재생명력;
	slayer.HandleAction(SkillID::LastrySlayer_포식, CharacterSide::Ally);
	EXPECT_TRUE(spider.IsDisposed());
	EXPECT_GT(slayer.현재생명력, 50);
	EXPECT_LT(At("a0").현재생명력, before);
	EXPECT_FALSE(slayer.HasEffect(EffectID::Inv_라슬_포식대상));
}

const UseCase uses[] = {
    // the hero and her friend in front, against a monster in front and one at the back
    {SkillID::LastrySlayer_포식자의시선, "e0", "e0",
     "e0>e0 ... (e0>e0 no Inv_라슬_포식대상, +Inv_라슬_포식대상 35, -마나 20)"},
    {SkillID::LastrySlayer_포식자의시선,
     "e0",
     "e0",
     "e0>e0 ... (e0>e0 no Inv_라슬_포식대상, +Inv_라슬_포식대상 39, -마나 20)",
     {"e0", EffectID::엘프의눈_과출혈, 1}},
    {SkillID::SlayerReplica_포식자의시선, "e0", "e0",
     "e0>e0 ... (e0>e0 no Inv_라슬짭퉁_포식대상, +Inv_라슬짭퉁_포식대상 39)"},
};
TEST_F(Skills, OfSlayersDoWhatTheySay) { ExpectUses(uses); }

// Each wave hits everybody but itself, and burns away what protects the heroes.
TEST_F(Skills, TheBlasterSparesNobody)
{
	const Node blast = Build("e0", SkillID::LastrySlayer_라스트리블래스터, "a");
	ASSERT_EQ(blast->EventCount(), 22);
	for(int wave = 1; wave <= 21; ++wave)
		EXPECT_EQ(blast->GetSubEntities(wave).size(), 3u);
	for(const char *ally : {"a0", "a1"})
		At(ally).현재생명력 = 10000;
	Give("a0", EffectID::반사, 5);
	blast->ApplyDataAndGraphic();
	EXPECT_FALSE(At("a0").HasEffect(EffectID::반사));
}

}
