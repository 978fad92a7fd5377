// How the monsters of the desert and of the burning ground choose what to do, and what their skills do then.
#include "rules/skill_uses.h"
#include "rules/turn_choices.h"

namespace {

// Rows mostly come in groups that differ in one value, to pin the point where the choice turns.
// Spyco chooses by its place at life 31 but calls for help at 30, and DesertBighand changes
// between 분노 9 and 10, and again between turn 1 and 2.
TEST_F(TurnChoices, OfDesertMonsters)
{
	// Has to be registered before the first turn is played, or the skills would really be carried
	// out and nothing would be heard.
	OnlyWish();
	using enum CharacterID;
	// A target without a number, as in "Mojave_엉엉울기 a", means a negative index, so no single place
	// is named. Two skills in one text were wished for in the same turn, and an empty text means
	// that the monster lets its turn pass.
	const TurnCase cases[] = {
	    {Spyco, "e0", "life 31", "", "Spyco_뿔공룡박치기 a0"},
	    {Spyco, "e1", "life 31", "", "Spyco_불시의일격 a0"},
	    {Spyco, "e2", "life 31", "", "Spyco_공격 a0"},
	    {Spyco, "e0", "life 30", "", "Spyco_스파이코호출 e0"},
	    {DesertTurtle, "e1", "", "e0 DesertTurtle 1", "DesertTurtle_공격 a0"}, // guards don't guard each other
	    {DesertTurtle, "e1", "life 51", "e0 life 9", "DesertTurtle_사막등껍질다지기 e1"},
	    {DesertTurtle, "e1", "life 50", "e0 life 9", "DesertTurtle_사막등껍질숨기 e1"},
	    {DesertTurtle, "e1", "사막등껍질 1", "e0 life 9", ""},
	    {Mojave, "e0", "투지 1", "", "Mojave_엉엉울기 a"},
	    {Mojave, "e0", "", "e1 life 9", "Mojave_방어 e0"},
	    {Mojave, "e0", "투지 1", "e1 life 9", "Mojave_모하모하 e"},
	    {SandBeholder, "e0", "", "", "SandBeholder_공격 a0 SandBeholder_입맛다시기 e0"},
	    {SandBeholder, "e0", "Inv_석화의시선 1", "", "SandBeholder_석화의시선 a"},
	    {DesertBighand, "e0", "turn 1,분노 9", "", "DesertBighand_공격 a0"},
	    {DesertBighand, "e0", "turn 2,분노 9", "", "DesertBighand_방어 e0"},
	    {DesertBighand, "e0", "turn 1,분노 10", "", "DesertBighand_분노 e0"},
	    {DesertBighand, "e0", "turn 2,분노 10,광포화 1", "", "DesertBighand_난타 a0"},
	    {ToothSpider, "e0", "분노 1", "a1 life 9,a2 도발 1", "ToothSpider_깨물기 a2"},

	    {BlueDesertGhost, "e0", "분노 1", "a1 life 9", "BlueDesertGhost_공격 a1"},
	    {BlueDesertGhost, "e0", "분노 2", "", "BlueDesertGhost_저주 a"},
	    {BlueDesertGhost, "e0", "분노 2,life 60", "", "BlueDesertGhost_열처리 e0"},
	    {BlueDesertGhost, "e0", "분노 2,life 60,강한재생 1", "", "BlueDesertGhost_저주 a"},
	    {BlueDesertGhost, "e0", "분노 2,life 40", "", "BlueDesertGhost_발도 a0"},
	    {RedDesertGhost, "e0", "분노 2", "", "RedDesertGhost_공격 a0"},
	    {RedDesertGhost, "e0", "분노 3", "", "RedDesertGhost_저주 a"},
	    {RedDesertGhost, "e0", "분노 3,life 50", "", "RedDesertGhost_납도 e0"},
	    {RedDesertGhost, "e0", "투지 1,life 50", "", "RedDesertGhost_발도 a0"},

	    {AkhetonStatue, "e1", "", "", "Akheton_반발 e1"},
	    {AkhetonStatue, "e1", "영혼 1", "", "Akheton_소환 e2"},
	    {AkhetonStatue, "e1", "영혼 1", "e0 life 9,e2 life 9", "Akheton_강화 e"},
	    {SandGargoyle, "e0", "", "", "SandGargoyle_샌드미사일 a0"},
	    {SandGargoyle, "e0", "분노 1", "", "SandGargoyle_박치기 a0"},
	    {SandGargoyle, "e0", "분노 2", "", "SandGargoyle_석화 a"},
	    {SandGargoyle, "e0", "분노 3", "", ""},

	    {FireRockster, "e0", "", "e1 life 9", "FireRockster_불꽃껍질굳히기 e0"},
	    {FireRockster, "e0", "철갑 1", "e1 life 9", "FireRockster_공격 a0"},
	    {FireFox, "e2", "", "e1 life 9", "FireFox_회복의화염 e1"},
	    {FireFox, "e2", "투지 1", "e0 life 99", "FireFox_화염방패 e0"},
	    {FireFox, "e2", "투지 2", "", "FireFox_불여우의불꽃 e"},
	    {FlameBlaster, "e0", "주문 1", "", "FlameBlaster_화염충전 e0"},
	    {FlameBlaster, "e0", "주문 2", "", "FlameBlaster_화염방사 a"},
	    {FlameDrake, "e0", "분노 1", "", "FlameDrake_화염내뿜기 a0"},
	    {FlameDrake, "e0", "분노 2", "", "FlameDrake_화염키우기 e0"},
	};
	ExpectChoices(cases);
}

// They do what they choose, since death doesn't keep them from it.
TEST_F(TurnChoices, OfTheDead)
{
	using enum CharacterID;
	const TurnCase cases[] = {
	    {WhiteSkull_Swordsman, "e0", "분노 1", "", "WhiteSkull_Swordsman_공격 a0"},
	    {WhiteSkull_Swordsman, "e0", "분노 2", "a1 life 99", "WhiteSkull_Swordsman_습격 a1"},
	    {WhiteSkull_Archer, "e2", "분노 1", "a1 life 99", "WhiteSkull_Archer_공격 a1"},
	    {WhiteSkull_Archer, "e2", "분노 2", "a1 life 99", "WhiteSkull_Archer_맹독화살촉 e2 WhiteSkull_Archer_공격 a0"},
	    {WhiteSkull_Leader, "e1", "", "", "WhiteSkull_Leader_고삐당기기 e1"},
	    {WhiteSkull_Leader, "e1", "강화 1", "", "WhiteSkull_Leader_공격 a0"},
	    {WhiteSkull_Leader, "e1", "분노 2", "", "WhiteSkull_Leader_돌격 a0"},
	};
	// OnlyWish would not do here, as it holds a character back by marking it dead. This listener
	// only reports, so the skills take effect. It writes the index without a check for negative
	// ones, which is enough for the single places expected here.
	ear->On(Bus::on스킬사용할예정_카운터체크, [this](Data_Character *, Data_Skill *skill, Data_CombatTarget *target) {
		Say(std::string(NameOf(skill->id())) + (target->targetSide == CharacterSide::Ally ? " a" : " e") +
		    std::to_string(target->targetIndex));
	});
	ExpectChoices(cases);

	for(const CharacterID id : {WhiteSkull_Swordsman, WhiteSkull_Archer, WhiteSkull_Leader}) {
		const std::string name(NameOf(id));
		// Only who and place are given. The other texts stay null, which is fine because
		// FaceTheHero doesn't read them, but Choose would.
		Data_Character &skull = FaceTheHero({id, "e1"});
		for(int fall = 0; fall < 2; ++fall) { // as often as it is struck down
			// Granted before the fall so that the check for 0 below shows that falling takes it
			// away.
			skull.GrantSelf({{EffectID::분노, 1}});
			skull.Act()->Add고정피해(1000)->ApplyDataAndGraphic();
			// Fallen but not disposed of: the skull keeps its place, and 무덤 marks it until it
			// rises.
			EXPECT_TRUE(skull.IsDead());
			EXPECT_FALSE(skull.IsDisposed());
			EXPECT_EQ(skull.GetEffectValue(EffectID::분노), 0);
			EXPECT_TRUE(skull.HasEffect(EffectID::무덤));
			// The first turn after the fall is spent waiting, and the skull is still dead after
			// it. Only the second turn raises it.
			skull.AutoTurnPlay();
			EXPECT_EQ(Heard(), name + "_망자의기다림 e1");
			EXPECT_TRUE(skull.IsDead());
			// With 분노 2 a standing skull chooses something else, as the rows above show: the
			// swordsman 습격, the leader 돌격. The plain attack expected below therefore proves that
			// rising ignores it.
			skull.GrantSelf({{EffectID::분노, 2}}); // it only strikes as it rises
			skull.AutoTurnPlay();
			EXPECT_EQ(Heard(), name + "_망자의부활 e1 " + name + "_공격 a0");
			EXPECT_TRUE(skull.IsAvailable());
			EXPECT_GT(skull.현재생명력, 0);
			EXPECT_FALSE(skull.HasEffect(EffectID::무덤));
		}
	}
	// ExpectChoices looked at the failures before the falls were played, so they are checked again
	// for those turns.
	EXPECT_EQ(failures, "");
}

// Its gargoyles stand before the statue as soon as it is half broken.
TEST_F(TurnChoices, TheCrackedStatueIsGuarded)
{
	// Just above and exactly at the limit: at 51 the gargoyle comes without 도발, at 50 it comes
	// with 도발 2.
	for(const int life : {51, 50}) {
		Data_Character &statue = FaceTheHero({CharacterID::AkhetonStatue, "e1"});
		// The gargoyle is expected here, so the place must be free, also of the one from the round
		// before. FaceTheHero names only a1, e0 and e1 when it clears.
		Clear("e2");
		// Without 영혼 the statue chooses 반발 and summons nobody, as its rows above show.
		statue.GrantSelf({{EffectID::영혼, 1}});
		statue.현재생명력 = life;
		// No listener holds the statue back in this test, so the summoning really happens and can
		// be looked at on the board.
		statue.AutoTurnPlay();
		EXPECT_EQ(At("e2").characterID(), CharacterID::SandGargoyle);
		EXPECT_EQ(At("e2").GetEffectValue(EffectID::도발), life == 50 ? 2 : 0);
	}
}

// A row names the skill, the place of its user, the target and the expected report, where "e0>a0"
// reads as from e0 to a0. The optional last part is an effect held beforehand: with 공격력 1 납도 adds
// only 2, which makes 3, and 화염충전 turns 분노 3 into 공격력 3.
const UseCase uses[] = {
    {SkillID::DesertTurtle_사막등껍질다지기, "e2", "e2", "e2>e2 move 1, block 20"},
    {SkillID::DesertBighand_난타, "e0", "a0", "e0>a0 hit, hit, hit (e0>a0 +기절 21)"},
    {SkillID::Mojave_엉엉울기, "e0", "a", "e0>e0 hit (e0>a0 +죄책감 1; e0>a1 +죄책감 1)"},
    {SkillID::BlueDesertGhost_저주, "e0", "a", "e0>e0 +방어력 21 (e0>e0 +도발 2; e0>a0 +역겨움 20; e0>a1 +역겨움 20)"},
    {SkillID::BlueDesertGhost_발도, "e0", "a0", "e0>a0 hit (e0>e0 +반사 3)", {"e0", EffectID::방어력, 3}},
    {SkillID::RedDesertGhost_납도,
     "e0",
     "e0",
     "e0>e0 heal 20 (e0>e0 +공격력 2, +투지 2)", // up to 3, where 21 times as much would be more
     {"e0", EffectID::공격력, 1}},
    {SkillID::SandGargoyle_샌드미사일, "e0", "a0", "e0>a0 hit, hit, hit (e0>e0 +분노 1)"},
    {SkillID::WhiteSkull_Archer_맹독화살촉, "e2", "e2", "e2>e2 +독성 20 (e2>e2 +무방비 21; e2>e2 -분노 2)"},
    {SkillID::FlameBlaster_화염충전, "e0", "e2", "e0>e2 +불꽃 20 (e0>e0 +주문 21)"}, // in a panic
    {SkillID::FlameBlaster_화염충전,
     "e0",
     "e0",
     "e0>e0 +불꽃 20 (e0>e0 +주문 21; e0>e0 +공격력 3, -분노 3)",
     {"e0", EffectID::분노, 3}},
    {SkillID::FlameBlaster_화염방사, "e0", "a",
     "e0>e0 ... (e0>a0 hit; e0>a1 hit), ... (e0>a0 hit; e0>a1 hit), ... (e0>a0 hit; e0>a1 hit; e0>a0 +화상 21; e0>a1 "
     "+화상 21)"},
    {SkillID::FlameDrake_화염내뿜기, "e0", "a0", "e0>a0 hit, hit (e0>a0 +화상 3; e0>e0 +분노 4)"},
};
// Uses another fixture than the tests above, since here the outcome of a given skill counts and
// not which one a monster would choose.
TEST_F(Skills, OfDesertMonstersDoWhatTheySay) { ExpectUses(uses); }

}
