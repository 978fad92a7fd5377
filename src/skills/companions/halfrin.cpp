// The Halfrins fight with knives, out of hiding. Stealth is what they pay with, and what makes them deadly.
#include "campaign/artifacts.h"
#include "skills/words.h"

static int Stealth(const Who &who) { return who.GetEffectValue(EffectID::은밀); }

// --- knives

static Node 단검던지기(Skill &self, Who *user, Target *target) // one more at anybody; nobody strikes back
{
	const auto knife = [&](Who *victim) { return Then(user, victim)->Add피해(self.Value(0), DataEntity::반격무시); };
	// Two empty events make two places to hang a knife from: the first victim at index 0, the
	// second at 1.
	const Node both = Use(self, user, target->singleTarget)->Add추상이벤트()->Add추상이벤트();
	both->AddSubEntity(knife(target->singleTarget), 0);
	// The pick is not told who was hit first, so the same foe can get both knives. It may also
	// find nobody, and then the first knife flies alone.
	Who *second = GetRandomAvailableCharacter(target->targetSide, self.개별스킬RandomClass(), true);
	return second ? both->AddSubEntity(knife(second), 1) : both;
}

static void FromHiding(Skill &self, Who *user, Who *, DataEntity *damage)
{
	// 3 stealth with a Value(2) of 4 adds 12 to the base damage; without stealth nothing is added.
	damage->Add기본값(Stealth(*user) * self.Value(2));
}
static Node 암살(Skill &self, Who *user, Target *target) // the mark brings those who fail into the open
{
	return AddHit(Use(self, user, target->singleTarget)->Add효과부여(EffectID::Inv_암살, 1), self, user)
	    ->Add추상이벤트()
	    ->AddSubEntity(Then(user, user)->Add효과제거(EffectID::은밀), 0);
}

// Strikes at everybody, and is gone, unless somebody strikes back too hard.
static Node 그림자탈주(Skill &self, Who *user, Target *target)
{
	// Asked for after the strikes. The halfrin may have fallen to a counterblow by then, and
	// nullptr means there is no flight to show.
	const auto flee = [](ActiveEntity *strike, int) -> Node {
		Who *halfrin = strike->주체캐릭터.get();
		return halfrin->IsAvailable() ? Shows(ActiveEntity::도망, halfrin) : nullptr;
	};
	// At least one wave, even with a Value(2) of 0. The waves take the indices from 0, so with 3
	// of them the extra event gets index 3, and the flight chained there comes after the last
	// wave.
	const int waves = std::max(self.Value(2), 1);
	return StrikeInWaves(self, user, target->targetSide, waves)->Add추상이벤트()->AddChainEntity(flee, waves);
}
static void IsGone(Skill &, Who *user, Target *)
{
	// The flight above is just for show; this is where the halfrin leaves the fight, and again
	// only if still standing.
	if(user->IsAvailable())
		user->SetEscape(false);
}

// --- in between

static Node 위험수당(Skill &self, Who *user, Target *target)
{
	Who *paid = target->singleTarget;
	// The row's usable asks for the same Value(0), so price and check must change together. The 1
	// passed on to With skips the price.
	const Node payment = Use(self, user, paid)->Add커스텀데이터(DataEntity::금화수치변동(-self.Value(0)));
	return With<EffectID::공격력, EffectID::은밀>(payment, self, user, paid, 1);
}
static Node 정신집중(Skill &self, Who *user, Target *target)
{
	const Node calm = Use(self, user, user)->Add효과부여(EffectID::은밀, self.Value(0));
	return With<EffectID::집중>(calm, self, user, target->singleTarget, 1);
}

// --- what a Halfrin has learned for good

static void 기척숨기기(Skill &self) // behind the backs of others
{
	self.OnMine(Bus::on개별턴종료_효과부여시점, [](Who *who) {
		// Strictly smaller orders count, so the halfrin is left out of the number. Two available
		// companions in front give 2 stealth, the first place gives none.
		const int inFront = AvailableCountWithCondition(
		    who->characterSide, [who](const Who &each) { return each.characterOrder < who->characterOrder; });
		if(inFront > 0)
			who->GrantSelf({{EffectID::은밀, inFront}});
	});
}

static void 맹독(Skill &self)
{
	self.On(Bus::on전투시작, [&self] {
		// At the start of a fight there is no action to hang this on, so each node is applied at
		// once. The owner counts as one of the side.
		for(Who *each : GetSameSideAvailable(self.Owner()->characterSide))
			Then(self.Owner(), each)->Add효과부여(EffectID::독성, self.Value(0))->ApplyDataAndGraphic();
	});
}

static void 은밀한자객(Skill &self)
{
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		cause->AddSubEntity(self.ActMyself()->Add효과부여(EffectID::회피, self.Value(0)), index);
	});
}
static void 재빠른몸놀림(Skill &self)
{
	WhenIHaveAttacked(self, [&self](Skill &) { self.Owner()->GrantSelf({{EffectID::은밀, self.Value(0)}}); });
}

static void 기회주의자(Skill &self) // a turn without an attack prepares the next
{
	WhenIHaveAttacked(self, [&self](Skill &) { self.Owner()->GrantSelf({{EffectID::Inv_기회주의자}}); });
	// The hidden effect is the memory of an attack. Attack, wait, wait gives nothing and then the
	// reward twice: the first turn end takes the mark off, the next two find none.
	AsMyTurnEnds(self, [&self] {
		if(self.Owner()->HasEffect(EffectID::Inv_기회주의자))
			self.ActMyself()->Add효과제거(EffectID::Inv_기회주의자)->ApplyDataAndGraphic();
		else
			self.Owner()->GrantSelf({{EffectID::치명, self.Value(0)}, {EffectID::공격력, self.Value(1)}});
	});
}

static const SkillRow rows[] = {
    {.id = SkillID::Halfrin_공격, .properties = 공격스킬로분류, .build = Strike},
    {.id = SkillID::Halfrin_방어,
     .properties = 이동스킬로분류,
     .build = BlockAndStepBack,
     .usable = Without<EffectID::이동불가>},
    {.id = SkillID::Halfrin_기척숨기기, .rule = 기척숨기기},
    {.id = SkillID::Halfrin_독바르기, .build = Give<EffectID::독성>},
    {.id = SkillID::Halfrin_단검던지기,
     .properties = 공격스킬로분류,
     .build = 단검던지기,
     .cost = SkillCostRule{.effect = EffectID::은밀, .value = 1},
     .shown = {.low = 0, .high = 0, .hits = AndAtRandom, .spreads = ToWhoeverIsPicked}},
    {.id = SkillID::Halfrin_암살,
     .properties = 공격스킬로분류,
     .build = 암살,
     .cost = SkillCostRule{EffectID::은밀}, // all there is
     .pierces = true,
     .preview = FromHiding},
    {.id = SkillID::Halfrin_그림자탈주, .build = 그림자탈주, .afterUse = IsGone},

    // what each of them may or may not learn
    {.id = SkillID::Halfrin_독살,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Give<EffectID::중독>,
     .uses = oncePerFight,
     .shown = {-1, -1}},
    {.id = SkillID::Halfrin_위험수당,
     .properties = 가변스킬임,
     .build = 위험수당,
     .usable = [](Skill &self) { return Global_CampaignData::유물::금화::CanSpend(self.Value(0)); }},
    {.id = SkillID::Halfrin_정신집중, .properties = 가변스킬임, .build = 정신집중},
    {.id = SkillID::Halfrin_트리플슬래시,
     .properties = 공격스킬로분류 | 가변스킬임,
     .build = Blows<3>,
     .shown = {.hits = Always<3>}},
    {.id = SkillID::Halfrin_맹독, .properties = 가변스킬임, .rule = 맹독},
    {.id = SkillID::Halfrin_동물적감각, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::회피>},
    {.id = SkillID::Halfrin_보물사냥꾼, .properties = 가변스킬임}, // finds more in treasure chests
    {.id = SkillID::Halfrin_예리한칼날, .properties = 가변스킬임, .rule = HitsLeave<EffectID::상처>},
    {.id = SkillID::Halfrin_은밀한자객, .properties = 가변스킬임, .rule = 은밀한자객},
    {.id = SkillID::Halfrin_재빠른몸놀림, .properties = 가변스킬임, .rule = 재빠른몸놀림},
    {.id = SkillID::Halfrin_대거마스터리, .properties = 가변스킬임, .rule = GrantAtStart<EffectID::공격력>},
    {.id = SkillID::Halfrin_기회주의자, .properties = 가변스킬임, .rule = 기회주의자},
};
// The names rows and added come back in each of these files; static keeps them apart.
static const Members<SkillRow> added(rows);
