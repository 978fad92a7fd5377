// What those who keep the tower running can do, and a chest that bites.
#include "engine/log.h"
#include "skills/others/monsters.h"

#include <algorithm>

// --- caretakers

static Node Numan_정신집중(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)
	    ->Add방어도(self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::주문, self.GetRandomSkillValue(1, 2)), 0);
}

// One missile after the other, each at whoever stands there then, until there have been as many as the first value
// says, or one was answered with death.
static Node NextMissile(Skill *self, ActiveEntity *before)
{
	Who *user = before->주체캐릭터.get();
	// Stays on the side that the last missile was aimed at, and falls back on the opponents only
	// when that one had no target.
	const CharacterSide side = before->대상캐릭터() ? before->대상캐릭터()->characterSide : user->상대진영();
	Who *victim = GetRandomAvailableCharacter(side, self->개별스킬RandomClass(), true);
	// The first missile sets the count to 1 and each later one adds 1. With value 0 at 4, the
	// counts 1, 2 and 3 let another fly and 4 stops it, so there are four in all. It also ends
	// when there is nobody left to aim at.
	if(!victim || !user->IsAvailable() || user->GetEffectValue(EffectID::Inv_마나미사일) >= self->Value(0))
		return nullptr;
	return ActiveEntity::Create(ActiveEntity::마나미사일, user, Aimed(*self, user, victim))
	    ->Add피해(self->GetRandomSkillValue(1, 2))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::Inv_마나미사일, 1), 0)
	    ->AddChainEntity([self](ActiveEntity *parent, int) { return NextMissile(self, parent); }, 0);
}
static Node Numan_마나미사일(Skill &self, Who *user, Target *target)
{
	// The count is cleared before it is set to 1, or what an earlier volley left would shorten
	// this one. The lambda holds the skill's address because it runs after this call has returned,
	// so the skill must outlive the volley.
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.GetRandomSkillValue(1, 2))
	    ->AddSubEntity(
	        Then(user, user)->Add효과제거(EffectID::Inv_마나미사일)->Add효과부여(EffectID::Inv_마나미사일, 1), 0)
	    ->AddChainEntity([self = &self](ActiveEntity *parent, int) { return NextMissile(self, parent); }, 0);
}

// Each of them marks another place, from the back on, and pierces it in its next turn.
static Node Numan_주문외우기(Skill &self, Who *user, Target *)
{
	const int marks = AvailableCountWithCondition(
	    user->characterSide, [](const Who &each) { return each.GetEffectValue(EffectID::Inv_주문외우기) > 0; });
	// With no mark on the own side yet this is place 2, with one mark place 1, with two place 0.
	// From three marks on, max keeps it at 0.
	const Data_CombatPosition place{user->상대진영(), std::max(2 - marks, 0)};
	// The place is stored as the number of stacks, and the count above looks for more than 0, so
	// no place may be encoded as 0.
	const int mark = Global_CombatPositionHelper::ToPrimitiveInt(place);
	if(engine::InfoLogged())
		engine::Log("지점은 " + std::to_string(mark));
	return ActiveEntity::Create(self.type, user, place)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::Inv_주문외우기, mark), 0);
}
static Node Numan_마나피어스(Skill &self, Who *user, Target *)
{
	const auto marked = Global_CombatPositionHelper::GetCombatPositions(user->GetEffectValue(EffectID::Inv_주문외우기));
	// Without a mark the turn passes with an empty event, and marked[0] below relies on this test.
	if(marked.empty())
		return Use(self, user, user)->Add추상이벤트();
	// The mark is wiped whether or not somebody is hit, so that it no longer counts when the next
	// place is chosen.
	const Node pierce = ActiveEntity::Create(self.type, user, marked[0])
	                        ->Add추상이벤트()
	                        ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::Inv_주문외우기), 0);
	// Looked up only now: who has left the place is spared, and who came there instead is hit.
	if(Who *victim = marked[0].대상캐릭터(); victim && !victim->IsDisposed())
		pierce->AddSubEntity(Then(user, victim)
		                         ->Add피해(self.GetRandomSkillValue(0, 1))
		                         ->Add효과부여(EffectID::역겨움, self.Value(2))
		                         ->Add효과부여(EffectID::무기력, self.Value(2)),
		                     0);
	return pierce;
}

// --- Quen and the Doctor

static Node Quen_개안(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)
	    ->Add효과부여(EffectID::쿠엔블링크, self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::주문, self.Value(1)), 0);
}

static Node Doctor_견인(Skill &self, Who *user, Target *target)
{
	// The amount is the target's whole maximum, not the missing part as in Doctor_자가수리, so it
	// covers whatever was lost.
	return Use(self, user, target->singleTarget)->Add회복(target->singleTarget->최대생명력());
}
static Node Doctor_자가수리(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add회복(user->최대생명력() - user->현재생명력);
}
// Both module skills build this, so they count up the same effect: one use of each makes 2.
static Node Doctor_모듈(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add효과부여(EffectID::Inv_닥터변신단계, 1);
}
static Node Doctor_정지장발사(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::정지장, 1);
}

// --- the mimic

static Node Mimic_포효(Skill &self, Who *user, Target *target)
{
	// 반사 goes to the chosen target, and 당황 to everybody available on the side opposite the user.
	return OnEach(Use(self, user, target->singleTarget)->Add효과부여(EffectID::반사, self.Value(0)), 0,
	              GetSameSideAvailable(user->상대진영()),
	              [user](Who *each) { return Then(user, each)->Add효과부여(EffectID::당황, 1); });
}
template <EffectID ailment> static Node MimicBites(Skill &self, Who *user, Target *target)
{
	return Strike(self, user, target)->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(ailment, 1), 0);
}

// In a cost rule, value is an index into the skill's values and not a number of stacks: .value = 3
// asks for as many 주문 as value 3 says.
static const SkillRow rows[] = {
    {SkillID::Numan_정신집중, None, Numan_정신집중},
    {.id = SkillID::Numan_마나미사일,
     .properties = 공격스킬로분류,
     .build = Numan_마나미사일,
     .cost = SkillCostRule{.effect = EffectID::주문, .value = 3},
     .shown = {1, 2}},
    {.id = SkillID::Numan_마나버스트,
     .properties = 위치를이동시키는스킬임 | 공격스킬로분류,
     .build = StrikeToTheBack,
     .cost = SkillCostRule{.effect = EffectID::주문, .value = 2}},
    {.id = SkillID::Numan_주문외우기,
     .build = Numan_주문외우기,
     .cost = SkillCostRule{.effect = EffectID::주문, .value = 0}},
    {SkillID::Numan_마나피어스, 공격스킬로분류, Numan_마나피어스},

    {SkillID::Quen_개안, 당황효과를받지않음, Quen_개안},
    {SkillID::Quen_주문외우기, 당황효과를받지않음, GiveSelf<EffectID::주문>},

    {SkillID::Doctor_견인, 도발효과를받지않음 | 당황효과를받지않음, Doctor_견인},
    {SkillID::Doctor_자가수리, None, Doctor_자가수리},
    {SkillID::Doctor_지지모듈, None, Doctor_모듈},
    {SkillID::Doctor_정지장발사, 도발효과를받지않음 | 당황효과를받지않음, Doctor_정지장발사},
    {SkillID::Doctor_정비모듈, None, Doctor_모듈},

    {SkillID::Mimic_포효, None, Mimic_포효},
    {SkillID::Mimic_깨물기, 공격스킬로분류, MimicBites<EffectID::출혈>},
    {SkillID::Mimic_핥기, 공격스킬로분류, MimicBites<EffectID::역겨움>},
};
static const Members<SkillRow> added(rows);
