// Jade as a master of the elements. She bends them, and the weather and time with them.
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "skills/heroes/jade.h"

#include <algorithm>
#include <array>
#include <cmath>

static Characters FromHerOn(Skill &self) // the flare comes to the friend next to her first
{
	Characters path = PathOfFlare(self);
	// Turns round the part of the path before the first enemy and leaves the rest alone: friends
	// A, B and enemies C, D become B, A, C, D. It relies on the path listing friends first. With
	// no enemy in it, the whole path is reversed.
	std::reverse(path.begin(), std::ranges::find(path, self.Owner()->상대진영(), &Who::characterSide));
	return path;
}

static int StandingBefore(const Who &who)
{
	return AvailableCountWithCondition(who.characterSide,
	                                   [&who](const Who &each) { return each.characterOrder < who.characterOrder; });
}
static void AsHotAsFar(Skill &self, Who *user, Who *target, DataEntity *damage)
{
	// Counts those in front of her and those in front of the target. With 3 passed and Value(3) at
	// 20 the factor is 1.6, so a base of 50 becomes 80.
	const int passed = StandingBefore(*user) + StandingBefore(*target);
	damage->AddProperty(DataEntity::불속성);
	damage->기본값 = Share(damage->기본값, Percent(passed * self.Value(3)) + 1);
}

// --- the strongest element takes in the others

using Charges = std::array<int, 3>;
constexpr EffectID elements[] = {EffectID::불원소, EffectID::얼음원소, EffectID::전기원소};
static Charges ChargesOf(const Who &who)
{
	Charges charges;
	std::ranges::transform(elements, charges.begin(), [&](EffectID id) { return who.GetEffectValue(id); });
	return charges;
}
static bool HasAStrongerOne(Skill &self)
{
	Charges charges = ChargesOf(*self.Owner());
	std::ranges::sort(charges);
	// After sorting, the strongest is last. Either it beats a second one that isn't empty, or the
	// upper two tie and a smaller one is left to take in. So 5, 0, 0 and 2, 2, 2 are refused,
	// while 3, 3, 1 passes.
	return (charges[2] > charges[1] && charges[1] > 0) || (charges[1] > charges[0] && charges[0] > 0);
}
static Node 원소변환(Skill &self, Who *user, Target *)
{
	const Charges charges = ChargesOf(*user);
	// The position found here also indexes elements, so both arrays must keep the same order. Of
	// equals the first wins: 3, 3, 1 makes fire the strongest, which gains 4 and ends at 7 while
	// the other two are taken back.
	const auto strongest = std::ranges::max_element(charges) - charges.begin();
	const int others = charges[0] + charges[1] + charges[2] - charges[strongest];
	const Node change = Use(self, user, user)->Add효과부여(elements[strongest], others);
	for(int i = 0; i < 3; ++i)
		if(i != strongest)
			change->AddSubEntity(Then(user, user)->Add효과회수(elements[i], charges[i]), 0);
	return change;
}

// --- every burn on the field, her friends' too, gathers on one of them

static bool Burns(const Effect &effect) { return TypeOf(effect.id()) == EffectType::화상류; }
static int AllThatBurns(EffectID kind)
{
	int stacks = 0;
	for(const Who *each : Everybody())
		stacks += each->GetEffectValue(kind);
	return stacks;
}
static int AllThatBurns()
{
	int stacks = 0;
	for(const EffectID kind : EffectsOf(EffectType::화상류))
		stacks += AllThatBurns(kind);
	return stacks;
}
static Node 화염집중(Skill &self, Who *user, Target *target)
{
	Who *victim = target->singleTarget;
	// The clearing is put in before the new burns so that it doesn't sweep them away. Nothing has
	// been applied yet, so the counts below still see the stacks about to be removed, the victim's
	// own among them.
	const Node blaze = OnEach(Use(self, user, victim)->Add추상이벤트(), 0, Everybody(),
	                          [&](Who *each) { return Then(user, each)->Add효과제거(Burns); });
	for(const EffectID kind : EffectsOf(EffectType::화상류))
		if(const int stacks = AllThatBurns(kind); stacks > 0)
			blaze->AddSubEntity(Then(user, victim)->Add효과부여(kind, stacks), 0);
	// Stacks of different kinds count alike: 3 of one and 4 of another with Value(0) at 2 make 14
	// damage. The preview in the table uses the same product.
	return blaze->AddSubEntity(Then(user, victim)->Add피해(AllThatBurns() * self.Value(0), DataEntity::불속성), 0);
}

// --- a meteor: the farther from where it falls, the less it hits

static void 메테오(Skill &self)
{
	ComesDown<EffectID::Inv_메테오>(self, [&self](Data_CombatPosition place) {
		Who *user = self.Owner();
		OnEach(ActiveEntity::Create(ActiveEntity::메테오, user, place)->Add추상이벤트(), 0,
		       GetSameSideAvailable(place.side),
		       [&](Who *each) {
			       const auto away = static_cast<float>(std::abs(each->characterOrder - place.index));
			       // The share is raised to the power of the distance. With Value(4) at 50, a roll
			       // of 40 stays 40 where it falls, is 20 one place away and 10 two places away.
			       // The roll is made anew for each victim, and the burn doesn't fade with
			       // distance.
			       const int damage = Share(self.GetRandomSkillValue(1, 2), std::pow(self.Percent(4), away));
			       return Then(user, each)
			           ->Add피해(damage, DataEntity::불속성)
			           ->Add효과부여(EffectID::화상, self.Value(3));
		       })
		    ->AddSubEntity(self.ActMyself()->Add효과제거(EffectID::Inv_메테오), 0)
		    ->ApplyDataAndGraphic();
	});
}

// --- ice and weather

static bool IsWeather(const Effect &effect) { return TypeOf(effect.id()) == EffectType::기상효과; }

static bool IsStunned(const Who &who) { return who.effectList.ContainsType(EffectType::기절류); }

static void ByFrostbite(Skill &self, Who *, Who *target, DataEntity *damage)
{
	damage->AddProperty(DataEntity::얼음속성);
	damage->Add기본값(self.Value(2) * target->GetEffectValue(EffectID::동상));
}
static Node 프로즌브레이크(Skill &self, Who *user, Target *target)
{
	return Strike(self, user, target)->Add효과부여(EffectID::상처, self.Value(3));
}

static Characters InTheOpen(Skill &)
{
	// Serves both the storm and the victims shown for it, so the two agree. Once 실용마법 is
	// available, friends are left out of the damage too, not just spared the effect.
	const bool sheltered = Global_CampaignData::스킬트리::IsAvailable(SkillID::ArchMage_실용마법);
	return sheltered ? Enemies() : Everybody();
}
static Node 블리자드(Skill &self, Who *user, Target *)
{
	const Node storm = Use(self, user, user)->Add추상이벤트();
	OnEach(storm, 0, Everybody(), [&](Who *each) { return Then(user, each)->Add효과제거(IsWeather); });
	// This takes hold while the skill is being built, whereas the storm's nodes wait to be
	// applied.
	Global_CampaignData::캐릭터::전역효과::Add효과(EffectID::Outer_Inv_눈보라, 1);
	return OnEach(storm, 0, InTheOpen(self), [&](Who *each) {
		return Then(user, each)
		    ->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::얼음속성)
		    ->Add효과부여(EffectID::눈보라, 1);
	});
}

static void 실용마법(Skill &self) // no friend of hers suffers from the weather
{
	self.On(Bus::on효과부여할예정_처리완료완료, [](ActiveEntity *gift, int index) {
		const Who *who = gift->대상캐릭터();
		DataEntity &datum = *gift->GetData(index);
		if(who && who->characterSide == CharacterSide::Ally && IsWeather(*datum.ref효과))
			datum.효과무효화_면역아님();
	});
}

// --- lightning strikes in every other round, and is seen coming

static void 콜라이트닝(Skill &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		Who *user = self.Owner();
		if(TurnCount() % 2 == 0 || user->HasEffect(EffectID::Inv_콜라이트닝_대상)) // the last one is still to come
			return;
		const Data_CombatPosition place{user->상대진영(), self.개별스킬RandomClass()->Next(0, 3)};
		// The place is stored as the number of one hidden effect, and the wait as the stacks of
		// another. Both handlers below work from these two, so they must be given together.
		const Node mark = self.ActMyself()
		                      ->Add효과부여(EffectID::Inv_콜라이트닝_대상, Positions::ToPrimitiveInt(place))
		                      ->Add효과부여(EffectID::Inv_콜라이트닝_한턴후, self.Value(0));
		ActiveEntity::Create(ActiveEntity::콜라이트닝위치지정, user, place)
		    ->Add추상이벤트()
		    ->AddSubEntity(mark, 0)
		    ->ApplyDataAndGraphic();
	});
	// Lowers the wait at an earlier point of her turn's start than the one where the bolt is
	// checked. With a wait of 1, the bolt therefore falls as her next turn starts.
	self.OnMine(Bus::on개별턴시작_효과회수시점, [&self](Who *user) {
		if(user->HasEffect(EffectID::Inv_콜라이트닝_한턴후))
			self.ActMyself()->Add효과회수(EffectID::Inv_콜라이트닝_한턴후, 1)->ApplyDataAndGraphic();
	});
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *user) {
		const int mark = user->GetEffectValue(EffectID::Inv_콜라이트닝_대상);
		if(mark <= 0 || user->GetEffectValue(EffectID::Inv_콜라이트닝_한턴후) > 0)
			return;
		const Data_CombatPosition place = Positions::GetCombatPositions(mark).at(0);
		const Node bolt = ActiveEntity::Create(ActiveEntity::콜라이트닝, user, place)
		                      ->Add추상이벤트()
		                      ->AddSubEntity(self.ActMyself()->Add효과제거(EffectID::Inv_콜라이트닝_대상), 0);
		// What was marked is a place, not a person: whoever stands there now is struck. If nobody
		// does, the bolt still falls and its mark is still removed.
		if(Who *struck = place.대상캐릭터(); struck && !struck->IsDisposed())
			bolt->AddSubEntity(Then(user, struck)
			                       ->Add피해(self.GetRandomSkillValue(1, 2), DataEntity::전기속성)
			                       ->Add효과부여(EffectID::취약, self.Value(3)),
			                   0);
		bolt->ApplyDataAndGraphic();
	});
}

// --- time

static Node 순리역행(Skill &self, Who *user, Target *) { return Use(self, user, user)->AddAP변동(self.Value(1)); }

static Node 타임스톱(Skill &self, Who *user, Target *) // her turn begins again
{
	user->ResetAllOverload();
	// Adds just what is missing: with 2 of 5 points left, 3. Overload and points are restored
	// before the event is called, so its listeners find them already renewed.
	user->Add행동력(user->최대행동력() - user->현재행동력);
	Bus::CallOn시간역행(user);
	return Use(self, user, user)->Add추상이벤트();
}

static Node 에어버스트(Skill &self, Who *user, Target *target)
{
	const Node gust = Strike(self, user, target);
	PushBack(gust, user, target->singleTarget);
	return gust;
}

// --- what she has learned for good

// Whatever burns an enemy burns as hellfire. Whoever has set it alight is still behind it.
static void 꺼지지않는불꽃(Skill &self)
{
	self.On(Bus::on효과부여할예정_선처리완료, [&self](ActiveEntity *gift, int index) {
		Who *burning = gift->대상캐릭터();
		DataEntity &burn = *gift->GetData(index);
		// The hellfire given below is itself an effect being granted, but its kind is 업화 and not
		// 화상, so it isn't converted again. A burn that was already voided is left alone, or it
		// would come back as hellfire.
		if(!self.IsTheirs(burning) || burning->IsDisposed() || burn.is효과무효 || burn.ref효과->id() != EffectID::화상)
			return;
		burn.효과무효화_면역아님();
		// The burn is voided by now, so an amount of 0 leaves the enemy with neither. Otherwise 3
		// stacks with Value(0) at 2 become 6 of 업화.
		const int stacks = burn.ref효과->EffectAmount() * self.Value(0);
		if(stacks <= 0)
			return;
		// A burn that came from an effect passes that effect on as the source, and otherwise the
		// character who gave it, so the hellfire keeps its origin.
		const Node hellfire = gift->주체효과 ? ActiveEntity::Create(gift->주체효과.get(), burning, nullptr)
		                                     : Then(gift->주체캐릭터.get(), burning);
		gift->AddSubEntity(hellfire->Add효과부여(EffectID::업화, stacks), index);
	});
}

static void 대마도(Skill &self)
{
	// Shared by the real hit and the forecast, so a critical one gets the same factor in both:
	// 1.25 with Value(0) at 25.
	const auto refine = [&self](DataEntity &damage) {
		if(IsCritical(damage))
			damage.Add배수(self.Percent(0) + 1);
	};
	self.OnByMe(Bus::on피해입을예정, [refine](ActiveEntity *hit, int index) { refine(*hit->GetData(index)); });
	self.OnMine(Bus::onCalc피해입을예측,
	            [refine](Who *, Who *, ICombatTargetSelectable *, DataEntity *damage) { refine(*damage); });
}

// 메테오 has both a build and a rule: casting only marks the place, and the rule brings the meteor
// down later. Either one alone would do nothing useful.
static const SkillRow rows[] = {
    {.id = SkillID::ArchMage_메가플레어,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = [](Skill &self, Who *user, Target *) { return Flare(self, user, FromHerOn(self), self.Value(3)); },
     .cost = Costs(EffectID::불원소, 4),
     .shown = {.victims = FromHerOn},
     .preview = AsHotAsFar},
    {.id = SkillID::ArchMage_디스트럭션,
     .properties = 공격스킬로분류 | 불마법으로분류 | 얼음마법으로분류,
     .build = Storm,
     .cost = Costs(EffectID::불원소, 3),
     .secondaryCost = Costs(EffectID::얼음원소, 3),
     .preview = StormOf<DataEntity::불속성 | DataEntity::얼음속성>},
    {.id = SkillID::ArchMage_영구동토,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = StrikeAll<EffectID::동상, EffectID::기절>,
     .cost = Costs(EffectID::얼음원소, 4),
     .preview = Of<DataEntity::얼음속성>},
    {.id = SkillID::ArchMage_궁니르,
     .properties = 공격스킬로분류 | 전기마법으로분류,
     .build = Strike,
     .cost = Costs(EffectID::전기원소, 3),
     .preview =
         [](Skill &self, Who *, Who *target, DataEntity *damage) {
	         damage->AddProperty(DataEntity::전기속성);
	         // Grows with the target's wounds, where ByOwnWounds of the archons looks at the
	         // user's.
	         damage->Add배수_곱연산(MoreWhenHurt(*target, self.Value(2)));
         }},
    {.id = SkillID::ArchMage_원소변환, .build = 원소변환, .usable = HasAStrongerOne},
    {.id = SkillID::ArchMage_증폭마법진, .build = Give<EffectID::상급강화>, .cost = Mana(1)},
    {.id = SkillID::ArchMage_화염집중,
     .properties = 공격스킬로분류 | 불마법으로분류,
     .build = 화염집중,
     .cost = Mana(1),
     .usable = [](Skill &) { return AllThatBurns() > 0; },
     .shown = {-1, -1},
     .preview =
         [](Skill &self, Who *, Who *, DataEntity *damage) {
	         damage->AddProperty(DataEntity::불속성);
	         damage->Add기본값(AllThatBurns() * self.Value(0));
         }},
    {.id = SkillID::ArchMage_꺼지지않는불꽃, .rule = 꺼지지않는불꽃},
    {.id = SkillID::ArchMage_메테오,
     .properties = 불마법으로분류,
     .build = MarkPlace<EffectID::Inv_메테오>,
     .rule = 메테오,
     .cost = Costs(EffectID::불원소, 5),
     .aim = AnyOfTheirPlaces},
    {.id = SkillID::ArchMage_순리역행, .build = 순리역행, .cost = Mana(0)},
    {.id = SkillID::ArchMage_실용마법, .rule = 실용마법},
    {.id = SkillID::ArchMage_프로즌브레이크,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = 프로즌브레이크,
     .aim =
         [](Skill &) {
	         // A place may be empty, so the target is checked before it is asked. The usable test
	         // below asks IsStunned as well, so the skill isn't offered when nobody could be aimed
	         // at.
	         return CombatSelectConstraint::SingleOtherSideTargetable_WithCondition(
	             [](Who *, Who *target, int, CharacterSide) { return target && IsStunned(*target); });
         },
     .usable = [](Skill &self) { return HasTargetableWithCondition(self.Owner()->상대진영(), IsStunned); },
     .preview = ByFrostbite},
    {.id = SkillID::ArchMage_블리자드,
     .properties = 공격스킬로분류 | 얼음마법으로분류,
     .build = 블리자드,
     .cost = Costs(EffectID::얼음원소, 2),
     .shown = {.victims = InTheOpen},
     .preview = Of<DataEntity::얼음속성>},
    {.id = SkillID::ArchMage_대마도, .rule = 대마도},
    {.id = SkillID::ArchMage_에어버스트,
     .properties = 공격스킬로분류 | 위치를이동시키는스킬임,
     .build = 에어버스트,
     .cost = Mana(2)},
    {.id = SkillID::ArchMage_콜라이트닝, .rule = 콜라이트닝},
    {.id = SkillID::ArchMage_타임스톱, .build = 타임스톱, .uses = oncePerFight},
};
// Constructed at program start. Objects in one source file are initialised in the order of their
// definitions, so this has to stay below the table it reads.
static const Members<SkillRow> added(rows);
