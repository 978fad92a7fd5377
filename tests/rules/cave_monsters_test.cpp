// How the monsters of the caves choose what to do, and what their skills do then.
#include "rules/skill_uses.h"
#include "rules/turn_choices.h"

namespace {

// The table drives the whole test: a row sets the scene, and its last string is the choice that
// scene must lead to. Neighbouring rows mostly differ in one detail, so a failing row points at
// the condition that tipped the choice.
TEST_F(TurnChoices, OfCaveMonsters)
{
	OnlyWish();
	using enum CharacterID;
	// A row reads: monster, its place, its own state, the state of others, then the expected skill
	// and target, where "a0" is one place and a bare "a" a whole side. Pairs pin the thresholds:
	// Tyracco at e0 with life 31 attacks a0, with life 30 it calls. The call goes to e0, but to e1
	// when 이동불가 keeps it where it is, and with e1 and e2 both taken it attacks instead. Some
	// Harkins rows expect several skills in one string, so their order counts too. Keep both sides
	// of a threshold when changing a number.
	const TurnCase cases[] = {
	    {DarkFire, "e0", "", "", "DarkFire_방어 e0"},
	    {DarkFire, "e0", "요력 1", "", "DarkFire_어둠삼키기 a"},
	    {Rockster, "e0", "", "", "Rockster_공격 a0"}, // alone, it has nobody to stand before
	    {Rockster, "e0", "", "e1 life 9", "Rockster_껍질굳히기 e0"},
	    {Rockster, "e0", "철갑 1", "e1 life 9", "Rockster_공격 a0"},
	    {StoneGolem, "e0", "분노 1", "", "StoneGolem_바위던지기 a0"},
	    {StoneGolem, "e0", "분노 2", "", "StoneGolem_거암의지진 a"},
	    {GiantTonze, "e0", "분노 2", "", "GiantTonze_벽돌다지기 e"},

	    {Tonze, "e1", "투지 1", "e0 Tonze 1", "Tonze_공격 a0"}, // guards don't guard each other
	    {Tonze, "e1", "투지 1", "e0 life 9", "Tonze_길목막기 e1"},
	    {Tonze, "e1", "투지 2", "e0 life 9", "Tonze_매스임팩트 a"},

	    {Tyracco, "e0", "life 31", "", "Tyracco_공룡박치기 a0"},
	    {Tyracco, "e1", "life 31", "", "Tyracco_불시의일격 a0"},
	    {Tyracco, "e2", "life 31", "", "Tyracco_공격 a0"},
	    {Tyracco, "e0", "life 30", "", "Tyracco_티라코호출 e0"}, // makes room before it calls
	    {Tyracco, "e0", "life 30,이동불가 1", "", "Tyracco_티라코호출 e1"},
	    {Tyracco, "e0", "life 30", "e1 life 9,e2 life 9", "Tyracco_공룡박치기 a0"},

	    {Goku_Worker, "e0", "life 41", "", "Goku_Worker_공격 a0"},
	    {Goku_Worker, "e0", "life 41", "e1 life 9,a2 life 9", "Goku_Worker_기회살피기 e1"},
	    {Goku_Worker, "e0", "life 41,이동불가 1", "e1 life 9,a2 life 9", "Goku_Worker_공격 a2"},
	    {Goku_Worker, "e0", "life 40", "", "Goku_Worker_죽은척하기 e0"},
	    {Goku_Worker, "e0", "life 40,죽은척 1", "", ""},
	    {Goku_Worker, "e0", "life 40,Inv_고쿠족일꾼_죽은척 1", "", "Goku_Worker_공격 a0"},
	    {Goku_Fighter, "e0", "분노 1", "a2 life 9", "Goku_Fighter_공격 a2"},
	    {Goku_Fighter, "e0", "분노 2,life 30", "", "Goku_Fighter_방어 e0"},
	    {Goku_Fighter, "e0", "분노 2,life 30,Inv_고쿠족투사_투사의고함 1", "", "Goku_Fighter_투사의고함 a"},
	    {Goku_Shaman, "e0", "Inv_고쿠족주술사_커스스트라이크 3", "e1 life 9,a1 life 9", "Goku_Shaman_해골흔들기 a1"},
	    {Goku_Shaman, "e0", "", "", "Goku_Shaman_주문외우기 e0"},
	    {Goku_Shaman, "e0", "Inv_고쿠족주술사_커스스트라이크 3", "", "Goku_Shaman_커스스트라이크 a"},
	    {Goku_Chief, "e0", "분노 2", "a1 life 9", "Goku_Chief_곤봉내려치기 a1"},
	    {Goku_Chief, "e0", "분노 2", "", "Goku_Chief_곤봉내려치기 a0"},
	    {Goku_Chief, "e0", "분노 3", "", "Goku_Chief_야만의함성 e"},

	    {CrystalGolem, "e0", "turn 4,Inv_카운트용공용 1", "", "CrystalGolem_순행 a"},
	    {CrystalGolem, "e0", "turn 5,Inv_카운트용공용 2", "", "CrystalGolem_역행 a"},
	    {CrystalGolem, "e0", "turn 6,Inv_카운트용공용 1", "", "CrystalGolem_코어강화 e0"},

	    {RedToothSpider, "e0", "분노 1", "a1 life 9", "RedToothSpider_깨물기 a1"},
	    {RedToothSpider, "e0", "분노 1", "a1 life 9,a2 도발 1", "RedToothSpider_깨물기 a2"},
	    {RedToothSpider, "e0", "분노 2,life 30", "", "RedToothSpider_식사준비 e0"},
	    {RedToothSpider, "e0", "분노 2,life 30,Inv_이빨거미_발악 1", "", "RedToothSpider_발악 e0"},

	    {ShadowBat, "e0", "Inv_섀도우뱃_숨어있음 1", "e1 life 9", "ShadowBat_흡혈 e"},
	    {ShadowBat, "e0", "Inv_섀도우뱃_숨어있음 1", "e1 ShadowBat 1", "ShadowBat_하이퍼소닉레이지 a"}, // no cover
	    {CodexUmbra, "e0", "turn 1", "", "CodexUmbra_모독 a0"},
	    {CodexUmbra, "e0", "turn 2", "e1 life 9", "CodexUmbra_모독 a0"},

	    {Harkins, "e0", "Inv_하킨스페이즈 1,분노 1", "a1 life 9", "Harkins_맹독발톱 a0"},
	    {Harkins, "e0", "Inv_하킨스페이즈 1,분노 2", "", "Harkins_다크스피어즈 a"},
	    {Harkins, "e0", "Inv_하킨스페이즈 1,Inv_하킨스페이즈전환 1", "",
	     "Harkins_절망의사자 e0 Harkins_이터널어비스_3 a"},
	    {Harkins, "e0", "주문 2", "", "Harkins_꼬리재생 e0 Harkins_이터널어비스_3 a"},
	    {Harkins, "e0", "도마뱀표피 1,분노 2", "", "Harkins_다크스피어즈 a Harkins_주문외우기 e0"},
	    {Harkins, "e0", "Inv_하킨스_영원한절규 1", "", "Harkins_영원한절규 e0 Harkins_다크스피어즈 a"},
	    {Harkins, "e0", "Inv_카운트용공용 1,Inv_하킨스페이즈 1,도마뱀표피 1,주문 2", "", "Harkins_이터널어비스_2 a"},
	    {Harkins, "e0", "Inv_카운트용공용 6,Inv_하킨스페이즈 1", "", ""},
	    {Harkins, "e0", "Inv_카운트용공용 6", "",
	     "TrueHarkins_맹독발톱 a0 TrueHarkins_맹독발톱 a0 TrueHarkins_맹독발톱 a0"},
	};
	ExpectChoices(cases);
}

// Those who are weak already are hit twice as hard, and aren't weakened again.
TEST_F(TurnChoices, TheDarkFirePreysOnTheWeak)
{
	// Held by reference, so the last check reads what the fire has left after the skill, not a
	// copy from before it.
	Data_Character &fire = Put("e0", Global_CharacterDataGenerator::GetCharacterData(CharacterID::DarkFire));
	Give("e0", EffectID::요력, 10);
	// Only a0 is weakened, and a1 stays as the one to compare with. The weakness is in 공격력, not in
	// the 방어력 checked below, so the two can't be confused.
	Give("a0", EffectID::공격력, -1);
	// Called directly on the whole side, so no turn choice is involved and one use strikes both a0
	// and a1.
	fire.HandleAction(SkillID::DarkFire_어둠삼키기, CharacterSide::Ally);
	// Compares the life left, not the damage, so it relies on both starting with equal life.
	EXPECT_LT(At("a0").현재생명력, At("a1").현재생명력);
	// Nothing here gave a0 any 방어력, so a value below 0 could only come from the skill.
	EXPECT_EQ(At("a0").GetEffectValue(EffectID::방어력), 0);
	// Shows that the skill does lower 방어력, without which the 0 of a0 would prove nothing.
	EXPECT_LT(At("a1").GetEffectValue(EffectID::방어력), 0);
	// The skill must use up some of the 10 given above; how much is left open.
	EXPECT_LT(fire.GetEffectValue(EffectID::요력), 10);
}

// A row holds the skill, its user, its target, the expected record and, where needed, an effect
// held beforehand. In the record "e0>a1" means from e0 to a1, and brackets hold what follows from
// a step. The last two rows mark a limit: with 분노 20 the scream adds 1 more, with 21 it adds none.
// The target isn't always who is affected: 주문외우기 is aimed at e2, yet the 주문 goes to e0.
const UseCase uses[] = {
    {SkillID::Tonze_길목막기, "e2", "e2", "e2>e2 ... (e2>e2 move 1), block 20 (e2>e2 +도발 21; e2>e2 +투지 2)"},
    {SkillID::GiantTonze_공격, "e0", "a1", "e0>a1 hit (e0>a1 move 2; e0>e0 +분노 2)"},
    {SkillID::Goku_Fighter_공격, "e0", "a1", "e0>a1 hit (e0>a1 +출혈 2; e0>e0 +분노 3)"},
    {SkillID::Goku_Shaman_커스스트라이크,
     "e0",
     "a",
     "e0>e0 ... (e0>a1 hit; e0> hit; e0>e0 no Inv_고쿠족주술사_커스스트라이크)", // nobody stands at the back
     {"e0", EffectID::Inv_고쿠족주술사_커스스트라이크, 6}},
    {SkillID::CodexUmbra_모독, "e0", "a0", "e0>a0 hit, hit (e0>a0 +역겨움 2)"},
    {SkillID::Harkins_주문외우기, "e0", "e2", "e0>e0 +주문 20"}, // in a panic
    {SkillID::Harkins_다크스피어즈, "e0", "a",
     "e0>e0 ... (e0>a0 hit; e0>a1 hit), ... (e0>a0 hit; e0>a1 hit), ... (e0>a0 hit; e0>a1 hit), -분노 2"},
    {SkillID::Harkins_영원한절규, "e0", "e0", "e0>e0 +공격력 20 (e0>e0 +분노 1)", {"e0", EffectID::분노, 20}},
    {SkillID::Harkins_영원한절규, "e0", "e0", "e0>e0 +공격력 20", {"e0", EffectID::분노, 21}},
};
// The choice table stops at the name and target of a skill; this one checks what the skill then
// does, so a changed effect shows up here.
TEST_F(Skills, OfCaveMonstersDoWhatTheySay) { ExpectUses(uses); }

}
