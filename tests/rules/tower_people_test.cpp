// How those who keep the tower running choose what to do, Gilia and Croydon among them, and what their skills do then.
#include "rules/skill_uses.h"
#include "rules/turn_choices.h"
#include "skills/skill_set.h"

#include <algorithm>

namespace {

TEST_F(TurnChoices, OfTowerPeople)
{
	OnlyWish();
	using enum CharacterID;
	// Each row names who acts and where, the actor's own state, the state of others by place, and
	// the skills expected in order. Gilia's first four rows go down through 행동력: 3, 2, 1 and none
	// lead to four different skills. TutoCube shows a border: at life 50 it strikes a0, at 49 it
	// repairs itself.
	const TurnCase cases[] = {
	    {Gilia, "e0", "행동력 3", "a1 life 9", "Gilia_데들리스트라이크 a0"},
	    {Gilia, "e0", "행동력 2", "", "Gilia_더블슬래시 a0"},
	    {Gilia, "e0", "행동력 1", "", "Gilia_횡베기 a"},
	    {Gilia, "e0", "", "", "Gilia_공격 a0"},
	    {Gilia, "e0", "Inv_길리아_페이즈전환 1", "", "Gilia_폭주 e0 Gilia_명예로운결투 a0"},
	    {Croydon, "e2", "Inv_길리아_페이즈전환 1", "a1 life 9", "Croydon_허무의감옥 a"},
	    {Croydon, "e2", "Inv_길리아_페이즈전환 1", "", ""}, // nobody to lock away
	    {Croydon, "e2", "", "a0 Inv_암막 -1", ""},
	    {Croydon, "e2", "", "a0 Inv_암막 7", "Croydon_망각의파동 a0"},

	    {Quen, "e1", "", "", "Quen_개안 e1"},
	    {Quen, "e1", "쿠엔블링크 1", "", "Quen_주문외우기 e1"},
	    {Doctor, "e1", "turn 1", "", "Doctor_지지모듈 e1"},
	    {Doctor, "e1", "turn 2,life 49", "", "Doctor_자가수리 e1 Doctor_정지장발사 a0"},
	    {Doctor, "e1", "turn 3,life 49,Inv_닥터변신단계 2", "", "Doctor_정비모듈 e1"},
	    {Doctor, "e1", "turn 4", "", ""},

	    {E_129, "e0", "", "", "Numan_정신집중 e0"},
	    {E_213, "e0", "주문 1", "", "Numan_마나미사일 a0"},
	    {E_111, "e0", "주문 2", "a1 life 9", "Numan_마나버스트 a0"},
	    {E_129, "e0", "주문 3", "", "Numan_주문외우기 e0"},
	    {E_129, "e0", "주문 1,Inv_주문외우기 4", "", "Numan_마나피어스 a"},
	    {E_129, "e0", "주문 4", "", ""},

	    {TutoCube, "e1", "life 50", "", "TutoCube_공격 a0"},
	    {TutoCube, "e1", "life 49", "", "TutoCube_수리 e1"},
	    {Cube, "e0", "", "", "Cube_복제 e0 Cube_공격 a0"},
	    {Cube, "e0", "Inv_큐브컬러 1,Inv_큐브_이번턴생성됨 1", "", "Cube_방어 e0"},
	    {Cube, "e0", "Inv_큐브컬러 8", "e1 life 9", "Cube_섬멸 a"},
	    {Mimic, "e0", "turn 1", "", "Mimic_핥기 a0"},
	    {Mimic, "e0", "turn 2", "", "Mimic_깨물기 a0"},
	};
	ExpectChoices(cases);
}

// Every third skill, and each one that is aimed at Croydon.
TEST_F(TurnChoices, GiliaAnswers)
{
	Data_Character &gilia = FaceTheHero({CharacterID::Gilia, "e0"});
	Put("e2", Global_CharacterDataGenerator::GetCharacterData(CharacterID::Croydon));
	gilia.GrantSelf({{EffectID::빈틈감지, 3}});
	// The hero's own strikes raise the same event, so only Gilia's skills are written down.
	ear->On(Bus::on스킬사용, [this](Data_Character *who, Data_Skill *skill, Data_CombatTarget *) {
		if(who->characterID() == CharacterID::Gilia)
			Say(std::string(NameOf(skill->id())));
	});
	const auto strikes = [this](const char *place) {
		At("a0").HandleAction(SkillID::Warrior_공격, &At(place));
		return Heard();
	};
	// The strike at e2 is answered at once but still counts: it is the second, so the next one at
	// e0 is the third and gets its answer too.
	EXPECT_EQ(strikes("e0"), "");
	EXPECT_EQ(strikes("e2"), "Gilia_요새화");
	EXPECT_NE(strikes("e0"), "");
	EXPECT_EQ(gilia.GetEffectValue(EffectID::빈틈감지), 3);
}

// Whatever he makes the hero forget, something is left to hit with.
TEST_F(TurnChoices, CroydonLeavesOneAttack)
{
	Data_Character &croydon = FaceTheHero({CharacterID::Croydon, "e0"}), &hero = At("a0");
	const auto isOpen = [](const Ref<Data_Skill> &skill) { return !skill->isTempLocked(); };
	// Taken once, before anything is locked, so the count at the end runs over the same skills
	// even after they are no longer available.
	const auto skills = hero.전투스킬셋->GetAvailableActiveSkills();
	for(const Ref<Data_Skill> &skill : skills) {
		// The effect carries the id of the skill whose turn it is. It is removed after each use,
		// so that the next round names only its own skill.
		hero.effectList.TryAddEffect(*Effect::GetNewEffect(EffectID::Inv_암막, static_cast<int>(skill->id())));
		croydon.HandleAction(SkillID::Croydon_망각의파동, &hero);
		hero.effectList.TryRemoveEffect(EffectID::Inv_암막);
	}
	EXPECT_EQ(std::ranges::count_if(skills, isOpen), 1);
	EXPECT_TRUE(std::ranges::find_if(skills, isOpen)->get()->Has(SkillProperty::공격스킬로분류));
	EXPECT_EQ(failures, "");
}

// Brought down in the hero's turn, she ends it, and marks Croydon.
TEST_F(TurnChoices, GiliaGetsUpAgain)
{
	Data_Character &gilia = FaceTheHero({CharacterID::Gilia, "e0"});
	Data_Character &croydon = Put("e2", Global_CharacterDataGenerator::GetCharacterData(CharacterID::Croydon));
	gilia.GrantSelf({{EffectID::Inv_길리아_페이즈}, {EffectID::Inv_사망배틀이벤트}});
	// Without the cast the list would mix nullptr_t with a pointer type and have no common element
	// type.
	for(Data_Character *acting : {static_cast<Data_Character *>(nullptr), &At("a0")}) { // also between two turns
		// The first pass leaves the turn ended, so the statics are set afresh; otherwise the
		// second pass would find the result already there.
		Master_Combat::CombatInstance::_isAllyTurn = true;
		Master_Combat::CombatInstance::_진영턴종료됨 = false;
		Master_Combat::CombatInstance::_focusedCharacter = acting;
		gilia.effectList.TryRemoveEffect(EffectID::Inv_길리아_페이즈전환);
		gilia.Act()->Add고정피해(1000)->ApplyDataAndGraphic();
		EXPECT_TRUE(Master_Combat::CombatInstance::_진영턴종료됨);
		EXPECT_TRUE(gilia.HasEffect(EffectID::Inv_길리아_페이즈전환));
		EXPECT_TRUE(croydon.HasEffect(EffectID::Inv_길리아_페이즈전환));
	}
	// Only the second pass had the hero acting, and his own turn must be over along with his
	// side's.
	EXPECT_TRUE(At("a0").턴끝남());
	Master_Combat::CombatInstance::_isAllyTurn = false;
	EXPECT_EQ(failures, "");
}

// Each row gives the skill, its user, its target and the expected outcome, and may end with an
// effect to be put on somebody beforehand. 주문외우기 alone brings its user 4, but 2 when e2 already
// holds it. 마나피어스 uses up the 2 that e0 was given.
const UseCase uses[] = {
    {SkillID::Gilia_무장해제, "e0", "a1", "e0>a1 hit (e0>a1 +무기력 2, move 2)"},
    {SkillID::Gilia_명예로운결투, "e0", "a1",
     "e0>a1 ... (e0>a1 move 0, +결투 5, +이동불가 5; e0>e0 +결투 5, +이동불가 5)"},
    {SkillID::Croydon_허무의감옥, "e0", "a", "e0>e0 ... (e0>a1 +봉인 20)"}, // not the hero
    {SkillID::Numan_주문외우기, "e0", "e0", "e0> ... (e0>e0 +Inv_주문외우기 4)"},
    {SkillID::Numan_주문외우기, "e0", "e0", "e0>a1 ... (e0>e0 +Inv_주문외우기 2)", {"e2", EffectID::Inv_주문외우기, 4}},
    {SkillID::Numan_마나피어스,
     "e0",
     "a",
     "e0>a1 ... (e0>e0 no Inv_주문외우기; e0>a1 hit, +역겨움 2, +무기력 2)",
     {"e0", EffectID::Inv_주문외우기, 2}},
};
TEST_F(Skills, OfTowerPeopleDoWhatTheySay) { ExpectUses(uses); }

// As many missiles as the skill says, each of them at whoever is marked. The dead throw no more.
TEST_F(TurnChoices, MissilesFollowOneAnother)
{
	Data_Character &caretaker = Put("e0", Global_CharacterDataGenerator::GetCharacterData(CharacterID::E_129));
	Give("e0", EffectID::주문, 1);
	Give("a1", EffectID::표적);
	At("a1").현재방어도 = 999;
	ear->On(Bus::on피해입음, [this](ActiveEntity *hit, int) { Say(Name(hit->대상캐릭터())); });
	caretaker.HandleAction(SkillID::Numan_마나미사일, &At("a0"));
	EXPECT_EQ(Heard(), "a1 a1 a1");
	// Now the first hit on a1 is thrown back and kills the caretaker, so e0 is heard second and
	// the other two missiles never come.
	Give("a1", EffectID::반사, 999);
	caretaker.HandleAction(SkillID::Numan_마나미사일, &At("a0"));
	EXPECT_EQ(Heard(), "a1 e0");
}

}
