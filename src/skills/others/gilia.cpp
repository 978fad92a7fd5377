// What Gilia and Croydon can do.
#include "skills/others/monsters.h"
#include "skills/skill_set.h"

#include <algorithm>

// --- her answers

static Node 요새화(Skill &self, Who *user, Target *)
{
	// The block is the skill's own event, and both effects hang on it at index 0, so she has her
	// armour before she is ready to strike back.
	return Use(self, user, user)
	    ->Add방어도(self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::요새, 1)->Add효과부여(EffectID::반격, self.Value(1)), 0);
}
static Node 무장해제(Skill &self, Who *user, Target *target)
{
	Who *disarmed = target->singleTarget;
	const Node then = Then(user, disarmed)->Add효과부여(EffectID::무기력, self.Value(2));
	// Only somebody in front of place 2 is moved there; one who already stands last gets no move
	// at all. The weakening applies either way.
	if(disarmed->characterOrder < 2)
		then->Add이동(2);
	return Strike(self, user, target)->AddSubEntity(then, 0);
}
static Node 몸풀기(Skill &self, Who *user, Target *)
{
	// One value serves all three effects, so they can't drift apart.
	const int strength = self.Value(0);
	return Use(self, user, user)
	    ->Add효과부여(EffectID::활력, strength)
	    ->AddSubEntity(
	        Then(user, user)->Add효과부여(EffectID::공격력, strength)->Add효과부여(EffectID::방어력, strength), 0);
}

// --- her blows, which she pays with action points of her own

static Node 더블슬래시(Skill &self, Who *user, Target *target)
{
	// Two calls and so two rolls: the blows may differ, and each is an event of its own.
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add피해(self.GetRandomSkillValue(0, 1));
}

// --- her second wind

static Node 폭주(Skill &self, Who *user, Target *)
{
	// The cleansing is added before the frenzy and the healing. The healing is what she lacks when
	// the node is built: with 100 at most and 30 left, it is 70.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add효과제거(Is정화가능), 0)
	    ->AddSubEntity(
	        Then(user, user)->Add효과부여(EffectID::광포화, 5)->Add고정회복(user->최대생명력() - user->현재생명력), 0);
}
static Node 명예로운결투(Skill &self, Who *user, Target *target)
{
	// Both fighters get the same two effects of 5. For the opponent the move to place 0 is already
	// on the node when bind adds 이동불가, so it comes before the ban on moving.
	const auto bind = [](const Node &fighter) {
		return fighter->Add효과부여(EffectID::결투, 5)->Add효과부여(EffectID::이동불가, 5);
	};
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->AddSubEntity(bind(Then(user, target->singleTarget)->Add이동(0)), 0)
	    ->AddSubEntity(bind(Then(user, user)), 0);
}

// --- Croydon takes away what the hero has done last, and seals the others

// One attack that takes nothing but action points always stays: without any, the hero could neither win nor lose.
static bool IsSpared(const Who &hero, SkillID noted)
{
	// True when no other skill would remain that is an attack, costs nothing extra, has no
	// condition or limit of uses, and isn't locked. With two such attacks A and B, A can be taken
	// because B remains; when B is noted next, A is locked and B stays.
	return std::ranges::none_of(hero.전투스킬셋->GetAvailableActiveSkills(), [noted](const Ref<Data_Skill> &each) {
		return each->id() != noted && each->Has(공격스킬로분류) && !each->row.cost && !each->row.usable &&
		       !each->useUsableCount() && !each->isTempLocked();
	});
}
static Node 망각의파동(Skill &self, Who *user, Target *target)
{
	Who *hero = PlayerCharacter();
	const int noted = hero->GetEffectValue(EffectID::Inv_암막);
	// A value below 0 means that nothing is noted; from 0 up it is a SkillID. The lock is set on
	// the hero right here, while the node is built, and not by the node.
	if(noted >= 0 && !IsSpared(*hero, static_cast<SkillID>(noted)))
		hero->SetLockSkill(static_cast<SkillID>(noted), true);
	// The note is removed first and then set to -1. Added to an old note of 7, the -1 would leave
	// 6, another skill's number.
	return Use(self, user, target->singleTarget)
	    ->Add효과제거(EffectID::Inv_암막)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::Inv_암막, -1), 0);
}
static Node 허무의감옥(Skill &self, Who *user, Target *target)
{
	// The hero is passed over by returning nullptr instead of a node. The lambda names Node as its
	// return type because nullptr and a Node in two returns couldn't be deduced as one type.
	return OnEach(Use(self, user, user)->Add추상이벤트(), 0, GetSameSideAvailable(target->targetSide),
	              [&](Who *each) -> Node {
		              if(each == PlayerCharacter())
			              return nullptr;
		              return Then(user, each)->Add효과부여(EffectID::봉인, self.Value(0));
	              });
}

// Shared by her sweeping, double and deadly blows, so that their price changes in one place.
static constexpr SkillCostRule pointsOfHerOwn{.effect = EffectID::행동력, .value = 2};

static const SkillRow rows[] = {
    {SkillID::Gilia_요새화, None, 요새화},
    {SkillID::Gilia_무장해제, 위치를이동시키는스킬임 | 공격스킬로분류, 무장해제},
    {SkillID::Gilia_몸풀기, None, 몸풀기},
    {SkillID::Gilia_발목부수기, 공격스킬로분류, Strike<EffectID::이동불가>},
    {SkillID::Gilia_상처헤집기, 공격스킬로분류, Strike<EffectID::회복불가, EffectID::출혈>},

    {SkillID::Gilia_공격, 공격스킬로분류, Strike},
    {.id = SkillID::Gilia_횡베기,
     .properties = 공격스킬로분류,
     .build = [](Skill &self, Who *user, Target *target) { return StrikeAll(self, user, target); },
     .cost = pointsOfHerOwn},
    {.id = SkillID::Gilia_더블슬래시, .properties = 공격스킬로분류, .build = 더블슬래시, .cost = pointsOfHerOwn},
    {.id = SkillID::Gilia_데들리스트라이크, .properties = 공격스킬로분류, .build = Strike, .cost = pointsOfHerOwn},

    {SkillID::Gilia_폭주, None, 폭주},
    {SkillID::Gilia_명예로운결투, 위치를이동시키는스킬임 | 도발효과를받지않음 | 당황효과를받지않음, 명예로운결투},

    {SkillID::Croydon_망각의파동, 당황효과를받지않음, 망각의파동},
    {SkillID::Croydon_허무의감옥, 당황효과를받지않음, 허무의감옥},
};
static const Members<SkillRow> added(rows);
