// The Felines are archers. They count their arrows, and pay most shots with them.
#include "campaign/artifacts.h"
#include "core/numbers.h"
#include "skills/skill_set.h"
#include "skills/words.h"

using Gold = Global_CampaignData::유물::금화;

// --- shots

static int Opponents(const Skill &self) { return AvailableCount(self.Owner()->상대진영()); }

// The blows hang under the one empty event at index 0, one for each available opponent, and each
// rolls its own damage. The row prices the shot by Opponents, which counts that same side, so cost
// and blows must go on asking for the same people.
static Node 멀티샷(Skill &self, Who *user, Target *target)
{
	return OnEach(Use(self, user, target->singleTarget)->Add추상이벤트(), 0, GetSameSideAvailable(user->상대진영()),
	              [&](Who *each) { return Then(user, each)->Add피해(self.GetRandomSkillValue(0, 1)); });
}

// More through armour, and more to who is hurt already: shown before the choice of a target, too.
static void PierceArmour(Skill &self, Who *, Who *target, DataEntity *damage)
{
	// Either the effect or plain block is enough, and having both adds the factor just once.
	if(target->GetEffectValue(EffectID::철갑) > 0 || target->현재방어도 > 0)
		damage->Add배수(self.Percent(3));
}
static void FinishOff(Skill &self, Who *, Who *target, DataEntity *damage)
{
	damage->Add배수(MoreWhenHurt(*target, self.Value(2)));
}

// Whatever ails the target gets worse.
static Node 인챈티드애로우(Skill &self, Who *user, Target *target)
{
	// The list is taken before the strike is built, so what the strike itself may inflict is left
	// out. Two fitting ailments and a Value(2) of 3 make two entries of 3. With none, the curse
	// stays empty and is hung on all the same.
	Node curse = Then(user, target->singleTarget);
	for(const EffectID ailment : target->singleTarget->effectList.GetIdListWithCondition(
	        [](const Effect &effect) { return effect.is정화가능() && effect.Countable(); }))
		curse->Add효과부여(ailment, self.Value(2));
	return Strike(self, user, target)->AddSubEntity(curse, 0);
}

// Value(0) is the damage per arrow: 4 with 5 arrows makes 20, an empty quiver 0. The row's preview
// adds the same number, so what is shown and what is dealt stay together.
static int WholeQuiver(Skill &self, Who *user) { return self.Value(0) * user->GetEffectValue(EffectID::화살); }
static Node 정조준일격(Skill &self, Who *user, Target *target)
{
	// The damage is worked out while this node is built, and the arrows go later, as a follow-up.
	// Were they taken first, WholeQuiver would read 0.
	return Use(self, user, target->singleTarget)
	    ->Add피해(WholeQuiver(self, user))
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::화살), 0);
}

// One volley after the other, as long as there are arrows and somebody to hit.
static Node Volley(Skill &self, ActiveEntityType type, Who *archer, CharacterSide side)
{
	// This is called after Volley has returned, so it asks the last volley for its archer. A
	// reference to the parameter of the same name would dangle by then.
	const auto next = [&self](ActiveEntity *last, int) -> Node {
		Who *archer = last->주체캐릭터.get();
		// Each volley takes one arrow, so 3 arrows give three volleys, and then nullptr ends the
		// chain. The first volley is not asked, so with 0 arrows one still flies, just as Volleys
		// counts for the display.
		if(archer->GetEffectValue(EffectID::화살) < 1 || !HasAvailable(archer->상대진영()))
			return nullptr;
		return Volley(self, ActiveEntity::화살비, archer, archer->상대진영());
	};
	Node volley = ActiveEntity::Create(type, archer, archer)->Add효과회수(EffectID::화살, 1)->AddChainEntity(next, 0);
	return OnEach(volley, 0, GetSameSideAvailable(side),
	              [&](Who *each) { return Then(archer, each)->Add피해(self.GetRandomSkillValue(0, 1)); });
}
static Node 화살비(Skill &self, Who *user, Target *target) { return Volley(self, self.type, user, target->targetSide); }

// --- between the shots

// New arrows, and something on their tips.
static Node 전술재장전(Skill &self, Who *user, Target *target)
{
	static constexpr EffectID tips[] = {EffectID::칼날, EffectID::독성, EffectID::화염};
	// Whoever has trained 독화살 gets poison for certain, and no random number is drawn. Otherwise
	// the draw must stay within 0 to 2, the places in tips.
	const EffectID tip = user->전투스킬셋->IsTrained(SkillID::Feline_독화살)
	                         ? EffectID::독성
	                         : tips[self.개별스킬RandomClass()->Next(0, 3)];
	return Use(self, user, user)
	    ->Add효과부여(EffectID::화살, self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(tip, self.Value(1)), 0);
}

static Node 헤이스트(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::활력, self.Value(0))
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::연참, self.Value(1)), 0);
}

// --- what an archer has learned for good

// Gold guides the arrows of a multishot, and some who fall leave more of it.
static void 럭키(Skill &self)
{
	// A share of the purse in hundredths: 250 gold with a Value(2) of 10 adds 25. Both handlers
	// below keep a copy of this lambda, since it is gone once 럭키 returns.
	const auto luck = [&self](DataEntity &damage) {
		damage.Add추가량(HundredthsOf(Gold::CurrentAmount(), self.Value(2)));
	};
	// The damage event does not say which skill it belongs to, so note remembers it until a skill
	// is completed. The |= keeps the mark if the archer announces another skill in between.
	self.OnMine(Bus::on스킬사용할예정,
	            [&self](Who *, Skill *skill, Target *) { self.note |= skill->id() == SkillID::Feline_멀티샷; });
	self.On(Bus::on스킬사용_처리완료, [&self](Who *, Skill *, Target *) { self.note = 0; });
	self.OnMine(Bus::onCalc피해량, [&self, luck](Who *, Who *, DataEntity *damage) {
		if(self.note)
			luck(*damage);
	});
	// While aiming, no skill has been announced and note is no help, so the preview asks the shown
	// object for its skill, which may be missing.
	self.OnMine(Bus::onCalc피해량예측, [luck](Who *, Who *, ICombatTargetSelectable *shown, DataEntity *damage) {
		if(shown->refSkill() && shown->refSkill()->id() == SkillID::Feline_멀티샷)
			luck(*damage);
	});
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		Who *archer = self.Owner();
		if(archer->characterSide == CharacterSide::Ally && self.Chance(0))
			cause->AddSubEntity(
			    Then(archer, PlayerCharacter())->Add커스텀데이터(DataEntity::금화수치변동(self.Value(1))), index);
	});
}

static void 독화살(Skill &self)
{
	WhenIAttack(self, [&self](DataEntity &damage, Who *victim) {
		// The victim can be null here. Percent(0) is a surplus, and the 1 makes it a whole factor:
		// 0.5 becomes 1.5.
		if(victim && victim->GetEffectValue(EffectID::중독) > 0)
			damage.Add배수(self.Percent(0) + 1);
	});
}

// Sees far, and hits harder from afar.
static void 저격수의눈(Skill &self)
{
	const auto fromAfar = [&self](Who &victim, DataEntity &damage) {
		// Both places count towards the distance: order 2 against order 1 makes 2 + 1 + 1 = 4
		// times Value(1). Two in front still count as 1.
		damage.Add증가량(self.Value(1) * (victim.characterOrder + self.Owner()->characterOrder + 1));
	};
	self.OnMine(Bus::onCalc사거리, [](Who *, DataEntity *range) { range->Add증가량(100); });
	self.OnMine(Bus::onCalc치명타피해량,
	            [&self](Who *, Who *, DataEntity *percent) { percent->Add증가량(self.Value(0)); });
	// On hears of damage to anybody, whoever dealt it, hence the question for the attacker. The
	// preview below uses fromAfar too, so the shown number keeps up.
	self.On(Bus::onCalc받는피해량, [&self, fromAfar](Who *victim, Who *attacker, DataEntity *damage) {
		if(attacker == self.Owner())
			fromAfar(*victim, *damage);
	});
	self.OnMine(Bus::onCalc피해량예측, [fromAfar](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		fromAfar(*victim, *damage);
	});
}

static void 백발백중(Skill &self)
{
	self.OnMine(Bus::on스킬사용_처리완료, [&self](Who *archer, Skill *skill, Target *) {
		if(skill->Has(공격스킬로분류) && self.Chance(0))
			archer->GrantSelf({{EffectID::치명}});
	});
}
static void 명사수(Skill &self)
{
	WhenIHaveAttacked(self, [&self](Skill &) {
		if(self.Chance(0))
			self.Owner()->GrantSelf({{EffectID::치명, self.Value(1)}});
	});
}

// Shoots the same once more, for nothing. That, too, may be followed by another.
static void 연사(Skill &self)
{
	WhenIHaveAttacked(self, [&self](Skill &skill) {
		Who *archer = self.Owner();
		const CharacterSide side = archer->상대진영();
		// This ends the run of repeats, as HandleAction below can bring this handler round again.
		// Asking for opponents first also keeps the random pick from coming up empty.
		if(!HasAvailable(side) || !self.Chance(0))
			return;
		// Range 6 gets the whole side again; other skills get a fresh random opponent, not
		// necessarily the one just hit. The Ref holds the target until HandleAction has returned.
		const Ref<Target> target =
		    skill.range() == 6 ? new Target(side)
		                       : new Target(GetRandomAvailableCharacter(side, self.개별스킬RandomClass(), true));
		archer->HandleAction(&skill, target.get(), false);
	});
}

// Skills out of books stay as hard as they are.
static void 날렵한화살(Skill &self)
{
	self.OnMine(Bus::onCalc스킬기본소모AP, [&self](Who *, Skill *skill, DataEntity *cost) {
		if(static_cast<int>(skill->id()) < 6000)
			cost->Add증가량(-self.Value(0));
	});
}

// Picks up arrows from those it felled, and what they had in their pockets.
static void 노련한용병(Skill &self)
{
	GrantAtStart<EffectID::화살>(self);
	WhenIHaveKilled(self, [&self](Who *dead, ActiveEntity *cause, int index) {
		Who *archer = self.Owner();
		// No spoils when the kill was not openly a character's doing, or when the dead was not on
		// the opposing side.
		if(!cause->캐릭터is표면주체() || dead->characterSide != archer->상대진영())
			return;
		Node spoils = Then(archer, archer)->Add효과부여(EffectID::화살, self.Value(1));
		if(archer->characterSide == CharacterSide::Ally)
			spoils->Add커스텀데이터(DataEntity::금화수치변동(self.Value(2)));
		cause->AddSubEntity(spoils, index);
	});
}

// --- the rows. Where it says so, the last of a skill's values is what it costs in arrows.

static SkillCostRule Arrows(int value) { return {.effect = EffectID::화살, .value = value}; }
static int Quiver(const Who &archer) { return archer.GetEffectValue(EffectID::화살); }
static int Volleys(Skill &self, const Who &) { return std::max(Quiver(*self.Owner()), 1); } // the first is free
static constexpr SkillCostRule freeArrows{EffectID::화살}; // shown as a cost, though it takes what there is

// A row with build is a skill to be used, one with rule works through the handlers it sets up.
// Fields must be named in the order SkillRow declares them.
static const SkillRow rows[] = {
    {.id = SkillID::Feline_공격, .properties = 공격스킬로분류, .build = Strike, .cost = Arrows(2)},
    {.id = SkillID::Feline_방어, .build = BlockAndStepBack, .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Feline_전술재장전, .build = 전술재장전},
    {.id = SkillID::Feline_멀티샷,
     .properties = 공격스킬로분류,
     .build = 멀티샷,
     .cost = SkillCostRule{.effect = EffectID::화살, .count = Opponents},
     .shown = {.victims = [](Skill &self) { return GetSameSideAvailable(self.Owner()->상대진영()); }}},
    {.id = SkillID::Feline_파쇄살,
     .properties = 공격스킬로분류,
     .build = Strike<EffectID::무방비>,
     .cost = Arrows(4),
     .preview = PierceArmour},
    {.id = SkillID::Feline_숨통끊기,
     .properties = 공격스킬로분류,
     .build = Strike,
     .cost = Arrows(3),
     .preview = FinishOff},
    {.id = SkillID::Feline_노련한용병, .rule = 노련한용병},
    {.id = SkillID::Feline_명사수, .rule = 명사수},

    // what each of them may or may not learn
    {.id = SkillID::Feline_인챈티드애로우,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 인챈티드애로우,
     .cost = Arrows(3),
     .pierces = true},
    {.id = SkillID::Feline_헤이스트, .properties = 가변스킬임, .build = 헤이스트},
    {.id = SkillID::Feline_정조준일격,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 정조준일격,
     .cost = freeArrows,
     .shown = {-1, -1},
     .preview = [](Skill &self, Who *user, Who *, DataEntity *damage) { damage->Add기본값(WholeQuiver(self, user)); }},
    {.id = SkillID::Feline_화살비,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = 화살비,
     .cost = freeArrows,
     .shown = {.hits = Volleys}},
    {.id = SkillID::Feline_럭키, .properties = 가변스킬임, .rule = 럭키},
    {.id = SkillID::Feline_독화살, .properties = 가변스킬임, .rule = 독화살},
    {.id = SkillID::Feline_저격수의눈, .properties = 가변스킬임, .rule = 저격수의눈},
    {.id = SkillID::Feline_백발백중, .properties = 가변스킬임, .rule = 백발백중},
    {.id = SkillID::Feline_화살보급, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::활력, EffectID::화살>},
    {.id = SkillID::Feline_연사, .properties = 가변스킬임, .rule = 연사},
    {.id = SkillID::Feline_애로우마스터리, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::공격력>},
    {.id = SkillID::Feline_날렵한화살, .properties = 가변스킬임, .rule = 날렵한화살},
};
// This must stand below rows: statics within a file are set up from top to bottom, and the
// constructor is handed the table.
static const Members<SkillRow> added(rows);
