// Iris with a bow. Where she stands, and how far away the others are, makes her shots what they are.
#include "skills/heroes/iris.h"

#include <algorithm>

// --- shots

static Node 트리플샷(Skill &self, Who *user, Target *target) // at the next ones behind, too; who is last takes the rest
{
	// The victims are settled from this one list while the action is being built, so an arrow
	// doesn't look for someone else if an earlier one kills. The iterator points into the list,
	// which must not change during the loop.
	const Characters row = GetSameSideAvailable(target->targetSide);
	auto victim = std::ranges::find(row, target->singleTarget);
	const Node shots = Use(self, user, target->singleTarget);
	for(int arrow = 0; arrow < 3; ++arrow) {
		// For a row of A, B and C, aiming at A hits A, B and C, while aiming at B hits B, C and C.
		// A target who is not in the list takes all three.
		Who *hit = victim == row.end() ? target->singleTarget : *victim;
		// Each arrow brings an event of its own, so its number is also the index it hangs on. Each
		// is rolled separately.
		shots->Add추상이벤트()->AddSubEntity(Then(user, hit)->Add피해(self.GetRandomSkillValue(0, 1)), arrow);
		if(victim != row.end() && std::next(victim) != row.end())
			++victim;
	}
	return shots;
}
static int ArrowsFor(Skill &self, const Who &victim) // aimed as near as can be
{
	// Counts the arrows that are used up on the way to this victim. At order 2 with a range of 2
	// she has to aim one place ahead, so before is 2 - 2 + 1 = 1, and the last in the row takes 3
	// - 1 = 2. Anyone with somebody behind them takes just one.
	const int before = std::max(victim.relativeOrder() - self.range() + 1, 0);
	return Behind(victim).empty() ? 3 - before : 1;
}

// Only at whom she hurt last.
struct Skill_Ranger_재사격 final : Data_Skill {
	using Data_Skill::Data_Skill;
	// Kept apart from the skill's number, because a character is needed here. The Ref may still
	// hold someone who is no longer available, so it should be read through LastHurt, which checks
	// that.
	Ref<Data_Character> _마지막으로피해입힌대상;
};
static Who *LastHurt(Skill &self)
{
	// The cast holds only for a skill made by MakeSkill<Skill_Ranger_재사격>, as its row demands.
	// With any other skill it would be undefined behaviour.
	Who *last = static_cast<Skill_Ranger_재사격 &>(self)._마지막으로피해입힌대상.get();
	return last && last->IsAvailable() ? last : nullptr;
}
static void RemembersWhomSheHurt(Skill &self)
{
	auto &shot = static_cast<Skill_Ranger_재사격 &>(self);
	self.On(Bus::on전투시작, [&shot] { shot._마지막으로피해입힌대상 = nullptr; });
	self.On(Bus::on전투종료, [&shot] { shot._마지막으로피해입힌대상 = nullptr; });
	// Every damage of hers overwrites the one before, so after a blow at many the last one hurt
	// remains. The side is not checked, and the aim allows any side, too.
	self.OnByMe(Bus::on피해입음, [&shot](ActiveEntity *hit, int) { shot._마지막으로피해입힌대상 = hit->대상캐릭터(); });
}
// It may have been herself, who would never go then.
static void ForgetsWhomSheHurt(Skill &self)
{
	static_cast<Skill_Ranger_재사격 &>(self)._마지막으로피해입힌대상 = nullptr;
}
static Node 재사격(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->Add피해(self.GetRandomSkillValue(0, 1));
}
static CombatSelectConstraint AtWhomSheHurt(Skill &self)
{
	// The target is checked for null first, because LastHurt may be null as well, and two nulls
	// would match.
	return CombatSelectConstraint::SingleAnySide_WithCondition(
	    [&self](Who *, Who *target, int, CharacterSide) { return target && target == LastHurt(self); });
}

// Steps back and covers whoever takes her place. The shot hits as hard as the cover is thick.
static Node 엄폐사격(Skill &self, Who *user, Target *target)
{
	// Looked up before she moves, since afterwards this one stands in her place. If nobody is
	// there, she covers herself.
	Who *behind = GetIfAvailable(user->characterSide, user->characterOrder + 1);
	// Runs later, as the third event's chain, and so takes everything from the action instead of
	// capturing locals. It relies on the cover being the first entity at index 1. Only what was
	// gained counts: from 4 to 10 the shot deals 6.
	const auto shoot = [](ActiveEntity *cover, int) -> Node {
		const DataEntity &plating = *cover->GetSubEntities(1).at(0)->GetData(0);
		return Then(cover->주체캐릭터.get(), cover->대상캐릭터())
		    ->Add피해(plating.효과변화.after - plating.효과변화.before);
	};
	// The three events are the move, the cover and the shot, in this order. The shot needs the
	// finished cover, because its damage is read from it.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add추상이벤트()
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add이동(user->characterOrder + 1), 0)
	    ->AddSubEntity(Then(user, behind ? behind : user)->Add효과부여(EffectID::철갑, self.Value(0)), 1)
	    ->AddChainEntity(shoot, 2);
}

static void AsThickAsCover(Skill &self, Who *user, Who *, DataEntity *damage)
{
	Who *behind = GetIfAvailable(user->characterSide, user->characterOrder + 1);
	DataEntity cover = DataEntity::고유데이터(self.Value(0));
	cover.foretold = damage->foretold;
	Bus::CallOnCalc획득할방어도(user, behind ? behind : user, &cover);
	damage->Add기본값(cover.FinalValue());
}

static Node 위기탈출(Skill &self, Who *user, Target *target)
{
	// The abstract event comes first, so the damage is datum 1 here and not datum 0.
	return LeapsBack(Use(self, user, target->singleTarget)->Add추상이벤트()->Add피해(self.GetRandomSkillValue(0, 1)),
	                 user);
}

static Node 엘리멘탈애로우(Skill &self, Who *user, Target *target) // from each place another spirit flies along
{
	const Node arrow = Strike(self, user, target);
	// Her place decides while the action is being built: at 0 the target burns, at 1 the ally with
	// the lowest share of life is healed, and from 2 on the first available ally gets block. The
	// effects use value slots 2, 3 and 4.
	switch(user->characterOrder) {
	case 0:
		return arrow->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::화상, self.Value(2)), 0);
	case 1:
		return arrow->AddSubEntity(
		    Then(user, 생명력비율이가장낮은캐릭터(user->characterSide, true))->Add회복(self.Value(3)), 0);
	default:
		return arrow->AddSubEntity(Then(user, GetFirstAvailable(user->characterSide))->Add방어도(self.Value(4)), 0);
	}
}

// --- between them

static Node 방어(Skill &self, Who *user, Target *target)
{
	Who *guarded = target->singleTarget;
	return Use(self, user, guarded)
	    ->Add이동(user->characterOrder + 1)
	    ->Add방어도(self.Value(0))
	    ->AddSubEntity(Then(user, guarded)->Add효과부여(EffectID::민첩함, self.Value(1)), 0);
}
static Node 천리안(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::천리안, 1);
}
static Node 정령의노래(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::재생, self.Value(0));
}

// --- what she has learned for good

static void 관통화살(Skill &self) // the note counts her attacks
{
	self.OnMine(Bus::on스킬사용, [&self](Who *, Skill *used, Target *) {
		// The count rises only for attacks, since the second half isn't reached otherwise. With a
		// Value(0) of 3 the note goes 1, 2, 3, and the third attack sets it back to 0 and brings
		// the gift.
		if(!used->Has(공격스킬로분류) || ++self.note != self.Value(0))
			return;
		self.note = 0;
		self.ActMyself()
		    ->Add효과부여(EffectID::관통, self.Value(1))
		    ->Add효과부여(EffectID::집중, self.Value(2))
		    ->ApplyDataAndGraphic();
	});
	// A count begun in one fight must not shorten the way to the gift in the next.
	self.On(Bus::on전투종료, [&self] { self.note = 0; });
}

static void 야수의눈(Skill &self)
{
	// The farther back both stand, the more is added. From place 1 at someone on place 2 it is
	// Value(0) * (2 + 1 + 1), four times the value; with both in front it is once. Steps back
	// count no further than place 2.
	const auto sharpen = [&self](const Who *attacker, const Who *victim, int stepsBack, DataEntity *damage) {
		if(attacker && attacker == self.Owner() && victim)
			damage->Add증가량(self.Value(0) *
			                  (victim->characterOrder + std::min(attacker->characterOrder + stepsBack, 2) + 1));
	};
	// For real damage her present place is read, so no steps are added.
	self.On(Bus::onCalc받는피해량,
	        [sharpen](Who *victim, Who *attacker, DataEntity *damage) { sharpen(attacker, victim, 0, damage); });
	self.On(Bus::onCalc피해량예측,
	        [sharpen](Who *attacker, Who *victim, ICombatTargetSelectable *means, DataEntity *damage) {
		        // A forecast comes before she has moved, so the steps in the skill's row are added
		        // to her place. Means without a skill add none.
		        const Data_Skill *skill = means->refSkill();
		        sharpen(attacker, victim, skill ? skill->row.shown.stepsBack : 0, damage);
	        });
}

static void 손쉬운사냥(Skill &self)
{
	HelpsAgainstTheStunned(self, [&self](const Node &shot) { shot->Add피해(self.Value(0)); });
}

// What a row foretells has to follow its builder: 재사격 shows two hits for its two rolls, and 엄폐사격
// one step back for its move. 재사격 also needs its own make, or the casts to its type would not
// hold.
static const SkillRow rows[] = {
    {SkillID::Ranger_공격, 공격스킬로분류, Strike},
    {SkillID::Ranger_방어, None, 방어},
    {.id = SkillID::Ranger_트리플샷,
     .properties = 공격스킬로분류,
     .build = 트리플샷,
     .shown = {.hits = ArrowsFor, .spreads = ToAllBehind}},
    {.id = SkillID::Ranger_재사격,
     .properties = 공격스킬로분류 | 당황효과를받지않음 | 도발효과를받지않음,
     .build = 재사격,
     .rule = RemembersWhomSheHurt,
     .aim = AtWhomSheHurt,
     .usable = [](Skill &self) { return LastHurt(self) != nullptr; },
     .onEnd = ForgetsWhomSheHurt,
     .shown = {.hits = Always<2>},
     .make = MakeSkill<Skill_Ranger_재사격>},
    {.id = SkillID::Ranger_관통화살, .rule = 관통화살},
    {.id = SkillID::Ranger_야수의눈, .rule = 야수의눈},
    {.id = SkillID::Ranger_천리안, .build = 천리안, .uses = oncePerFight},
    {.id = SkillID::Ranger_재빠른몸놀림, .rule = GrantAtStart<EffectID::민첩함>},
    {.id = SkillID::Ranger_엄폐사격,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 엄폐사격,
     .shown = {.low = -1, .high = -1, .stepsBack = 1},
     .preview = AsThickAsCover},
    {.id = SkillID::Ranger_위기탈출,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 위기탈출,
     .usable = StandsInFront,
     .shown = {.stepsBack = 2}},
    {SkillID::Ranger_저격, 공격스킬로분류, Strike},
    {.id = SkillID::Ranger_정령의노래, .build = 정령의노래, .uses = oncePerFight},
    {SkillID::Ranger_엘리멘탈애로우, 공격스킬로분류, 엘리멘탈애로우},
    {.id = SkillID::Ranger_신경독, .rule = PoisonsPlainShots<EffectID::중독, EffectID::어지러움>},
    {.id = SkillID::Ranger_손쉬운사냥, .rule = 손쉬운사냥},
};
// Needs the finished table and so stays below it.
static const Members<SkillRow> added(rows);
