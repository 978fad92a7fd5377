// Iris among runes and wires. Every action point she spends becomes current, and current drives all she has built.
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "core/ids/artifact_id.h"
#include "effects/standing_rules.h"
#include "run/dice.h"
#include "skills/heroes/iris.h"

#include <algorithm>

using PartyEffects = Global_CampaignData::캐릭터::전역효과;

// Builds the skill rows of a hero who gathers the effect 전류 and turns it into damage, critical
// chance and healing. Current reads its amount, and the rows that spend it share one cost rule.
// Active skills return trees of nodes, while learned ones hook handlers to battle events. Two
// skills remember more: the long volley keeps its open shots and its number of uses as effects on
// the hero, and the final shot keeps a count in the skill's note. Damage shown in advance has to
// allow for what the use itself will charge and cost, so it is worked out apart from the real one.
static int Current(const Who &who) { return who.GetEffectValue(EffectID::전류); }
// Shared by several rows, so a new value changes the price of all of them.
static constexpr SkillCostRule current{.effect = EffectID::전류, .value = 2};

// --- shots

static Node 긴급탈출(Skill &self, Who *user, Target *target)
{
	return LeapsBack(Use(self, user, target->singleTarget)->Add추상이벤트()->Add피해(self.GetRandomSkillValue(0, 1)),
	                 user);
}

// What a shot costs charges her first, and then she pays with current, too.
static int CurrentOnceItIsPaid(Skill &self, const Who &user)
{
	const bool charges = Global_CampaignData::유물::Has활성화된유물(ArtifactID::마나변환장치);
	// With 5 current, a cost of 1 action point, the artifact active and a price of 2, it is 5 + 1
	// - 2 = 4. The max keeps a cost below zero from draining her.
	return Current(user) + (charges ? std::max(self.CostNow(), 0) : 0) - self.additionalCost().amount;
}
static void AddsCurrent(Skill &self, Who *user, Who *, DataEntity *damage)
{
	// A preview is made before anything is paid, so the payment is worked in. For the real hit
	// charge and payment are already done, and the present amount is right as it stands.
	damage->Add기본값(damage->foretold ? CurrentOnceItIsPaid(self, *user) : Current(*user));
}

static void 룬사격(Skill &self) // sharpens the next shots
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Whole numbers, rounded down: 7 damage gives 3, and 1 damage gives 0, which the test
		// below drops.
		const int edge = hit->GetData(index)->FinalValue() / 2;
		// The event reports every hit in the fight, so the type picks out those of this skill.
		if(hit->type == self.type && edge > 0)
			hit->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::날카로움, edge), index);
	});
}

static Node 임펄스밤(Skill &self, Who *user, Target *target)
{
	const Node bomb = Use(self, user, target->singleTarget)->Add추상이벤트();
	// The target and the place right behind it. If that place is empty, only the target is hit.
	for(const int place : {target->targetIndex, target->targetIndex + 1})
		if(Who *each = GetIfAvailable(target->targetSide, place))
			bomb->AddSubEntity(
			    Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1))->Add효과부여(EffectID::기절, 1), 0);
	return bomb;
}

// One shot after the other at whoever stands in front. Each use costs one more and lasts longer. Shots for which nobody
// was left come with the next use.
static Node Shot(Skill &self, ActiveEntityType type, Who *shooter, Who *victim)
{
	// Captures only the skill. The chain runs after this call has returned, so shooter and victim
	// are found anew from the last shot, and a fallen victim gives way to the next in front.
	const auto next = [&self](ActiveEntity *last, int) -> Node {
		Who *shooter = last->주체캐릭터.get(), *victim = GetFirstAvailable(shooter->상대진영());
		// With no victim left the chain stops before a charge is taken, so the unused shots stay
		// on her as an effect.
		if(!victim || !shooter->HasEffect(EffectID::Inv_무차별난사))
			return nullptr;
		return Shot(self, ActiveEntityType::무차별난사, shooter, victim)
		    ->AddSubEntity(Then(shooter, shooter)->Add효과회수(EffectID::Inv_무차별난사, 1), 0);
	};
	// The first shot carries the skill's own type, and the chained ones carry 무차별난사.
	return ActiveEntity::Create(type, shooter, Aimed(self, shooter, victim))
	    ->Add피해(self.GetRandomSkillValue(0, 1))
	    ->AddChainEntity(next, 0);
}
// 4 further shots on the first use, then 6, then 8.
static int FurtherShots(const Who &user) { return 2 * user.GetEffectValue(EffectID::Inv_무차별난사사용수) + 4; }
static int ShotsAt(Skill &self, const Who &victim)
{
	Who *user = self.Owner(), *first = GetFirstAvailable(victim.characterSide);
	const int kept = user->GetEffectValue(EffectID::Inv_무차별난사);
	// All shots are shown on the one who draws the first, and the others get 0. With 3 shots kept
	// from the first use, the second shows 1 + 3 + 6 = 10.
	return EffectControl::WhoDraws(user, &self, first) == &victim ? 1 + kept + FurtherShots(*user) : 0;
}
static Node 무차별난사(Skill &self, Who *user, Target *target)
{
	// The shots are granted along with the first one, so the chain finds them when it looks.
	// FurtherShots is read before the use is counted, which is why the first use gives 4.
	return Shot(self, self.type, user, GetFirstAvailable(target->targetSide))
	    ->AddSubEntity(Then(user, user)
	                       ->Add효과부여(EffectID::Inv_무차별난사, FurtherShots(*user))
	                       ->Add효과부여(EffectID::Inv_무차별난사사용수, 1),
	                   0);
}

static void 파이널샷(Skill &self) // the last one of a turn is the cheapest; the note counts the skills before it
{
	// The note lives in the skill and not in the turn, so it has to be set back each time.
	AsMyTurnBegins(self, [&self] { self.note = 0; });
	self.OnMine(Bus::on스킬사용, [&self](Who *, Skill *, Target *) { ++self.note; });
	self.OnMine(Bus::onCalc스킬기본소모AP, [&self](Who *, Skill *skill, DataEntity *cost) {
		// After three skills in a turn the cost falls by 3. The counter takes in every skill she
		// uses, this one too, so a second shot is cheaper still.
		if(skill == &self)
			cost->Add증가량(-self.note);
	});
}

// --- between them

static Node 튜닝(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::민첩함, self.Value(0))
	    ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::비축, self.Value(1)), 0);
}
static Node 부동진(Skill &self, Who *user, Target *target)
{
	// She steps back at index 0 and the effects come at index 1. If she is the target herself, she
	// has moved before 이동불가 reaches her.
	return Use(self, user, target->singleTarget)
	    ->Add추상이벤트()
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add이동(user->characterOrder + 1), 0)
	    ->AddSubEntity(Then(user, target->singleTarget)
	                       ->Add효과부여(EffectID::이동불가, self.Value(0))
	                       ->Add효과부여(EffectID::공격력, self.Value(1)),
	                   1);
}
static Node 포커스(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::철갑, self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::치명, self.Value(1)), 0);
}

// --- what she has learned for good

static void 엔트로피역전(Skill &self) // what is left of the current heals whoever has least
{
	self.On(Bus::on전투종료_처리전, [&self] {
		Who *engineer = self.Owner();
		const auto life = [](Who &who) { return static_cast<float>(who.현재생명력); };
		// Goes by life in points, not by share: somebody with 10 of 12 is chosen before somebody
		// with 30 of 100. If the engineer is dead, nobody is healed.
		Who *weakest = engineer->IsDead() ? nullptr : 값이가장낮은캐릭터(engineer->characterSide, life, true);
		if(weakest)
			ActiveEntity::Create(ActiveEntityType::Engineer_엔트로피역전, engineer, weakest)
			    ->Add회복(2 * Current(*engineer))
			    ->ApplyDataAndGraphic();
	});
}

static void 회로각인(Skill &self) // the dice charge her for the next fight
{
	self.On(Bus::on주사위선택, [](Data_Dice *chosen) {
		// The old charge is deleted first, so only the last die chosen counts. It is kept with the
		// party's effects, because it has to outlast this fight.
		PartyEffects::Delete효과(EffectID::Outer_Inv_회로각인);
		PartyEffects::Add효과(EffectID::Outer_Inv_회로각인, chosen->Value);
	});
}

static void 정전기공명(Skill &self)
{
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Looks at the single entry, so in a hit with several only the critical ones shock.
		if(hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(Then(self.Owner(), hit->대상캐릭터())->Add효과부여(EffectID::감전, self.Value(0)), index);
	});
}

static void 가속프로토콜(Skill &self)
{
	// Current is read each time the chance is asked for, so the bonus follows it up and down.
	MyCriticalHits(self, [&self](DataEntity &chance) { chance.Add추가량(Current(*self.Owner())); });
}

static void 인내의사수(Skill &self) // the mark goes as soon as she moves
{
	OnceMyTurnHasBegun(self, [&self] {
		// Read before the mark is renewed below. If last turn's mark is still there, she hasn't
		// moved; on her first turn there is none yet, and so no focus.
		const bool stoodStill = self.Owner()->HasEffect(EffectID::Inv_이동플래그);
		const Node patience = self.ActMyself()->Add효과부여(EffectID::Inv_이동플래그, 1);
		if(stoodStill)
			patience->Add효과부여(EffectID::집중, self.Value(0));
		patience->ApplyDataAndGraphic();
	});
}

// Rows without field names are positional: id, properties, build, rule, cost. That is why a
// nullptr stands where a skill has a cost but no rule.
static const SkillRow rows[] = {
    {.id = SkillID::Engineer_긴급탈출,
     .properties = 공격스킬로분류 | 이동스킬로분류,
     .build = 긴급탈출,
     .shown = {.stepsBack = 2}},
    {.id = SkillID::Engineer_프리즘스트라이크, .properties = 공격스킬로분류, .build = Strike, .preview = AddsCurrent},
    {.id = SkillID::Engineer_합성추출물, .rule = PoisonsPlainShots<EffectID::중독, EffectID::감전>},
    {.id = SkillID::Engineer_튜닝, .build = 튜닝, .uses = oncePerFight},
    {.id = SkillID::Engineer_엔트로피역전, .rule = 엔트로피역전},
    {.id = SkillID::Engineer_룬사격,
     .properties = 공격스킬로분류,
     .build = Strike,
     .rule = 룬사격,
     .cost = current,
     .preview = AddsCurrent},
    {.id = SkillID::Engineer_회로각인, .rule = 회로각인},
    {.id = SkillID::Engineer_무차별난사,
     .properties = 공격스킬로분류,
     .build = 무차별난사,
     .rule = DearerWithEachUse<EffectID::Inv_무차별난사사용수>,
     .shown = {.hits = ShotsAt, .isForOne = true}},
    {SkillID::Engineer_임펄스밤, 공격스킬로분류, 임펄스밤, nullptr, current},
    {.id = SkillID::Engineer_정전기공명, .rule = 정전기공명},
    {SkillID::Engineer_공명탄, 공격스킬로분류,
     [](Skill &self, Who *user, Target *target) {
	     // The effect hangs on index 0 of the strike, so it comes with the hit and doesn't add to
	     // that hit's own roll.
	     return Strike(self, user, target)
	         ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::전도체, 1), 0);
     },
     nullptr, current},
    {.id = SkillID::Engineer_부동진,
     .properties = 이동스킬로분류,
     .build = 부동진,
     .usable = Without<EffectID::이동불가>},
    {SkillID::Engineer_포커스, None, 포커스, nullptr, current},
    {.id = SkillID::Engineer_가속프로토콜, .rule = 가속프로토콜},
    {.id = SkillID::Engineer_인내의사수, .rule = 인내의사수},
    {SkillID::Engineer_파이널샷, 공격스킬로분류, Strike, 파이널샷, current},
};
static const Members<SkillRow> added(rows);
