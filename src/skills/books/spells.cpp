// Books of magic, nature and wisdom.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "core/ids/artifact_id.h"
#include "core/ids/seed_type.h"
#include "items/words.h"
#include "skills/heroes/jade.h"

using Bag = Global_CampaignData::소모품;
using PartyEffects = Global_CampaignData::캐릭터::전역효과;

// Elves put all their patience into the greater spells.
static Node TakesPatience(const Node &spell, Who *user)
{
	// The removal hangs on entry 0 of the spell, so a builder calls this last, with a spell that
	// has an entry already. Other species get their spell back unchanged.
	if(user->speciesID() == SpeciesID::Elf)
		spell->AddSubEntity(Then(user, user)->Add효과제거(EffectID::인내), 0);
	return spell;
}

// --- attacks

static Node 스파크(Skill &self, Who *user, Target *target) // and one spark jumps to somebody behind
{
	Who *next = nullptr;
	// The first one found is taken without a roll, so a single character behind is always chosen.
	// Each later one may replace the choice made so far.
	for(Who *each : Behind(*target->singleTarget))
		if(!next || self.개별스킬RandomClass()->Next(0, 2) == 0)
			next = each;
	const Node spark = Strike(self, user, target);
	// With nobody behind, the strike stands alone. Otherwise the jump rolls its own damage instead
	// of copying that of the strike, and it carries the electric property and a stun with it.
	if(next)
		spark->AddSubEntity(ActiveEntity::Create(ActiveEntity::스파크튀김, user, next)
		                        ->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::전기속성)
		                        ->Add효과부여(EffectID::기절, 1),
		                    0);
	return TakesPatience(spark, user);
}

// Whole means exactly full life. The doubled damage, the stun and the choice of targets all ask
// here, so they can't disagree about who is unhurt.
static bool IsUnhurt(Who &who) { return who.현재생명력 == who.최대생명력(); }
static void TearTheWhole(Skill &, Who *, Who *target, DataEntity *damage)
{
	// A blow of 8 becomes 16 against somebody at full life and stays 8 once a single point is
	// missing.
	if(IsUnhurt(*target))
		damage->Add배수_곱연산(2);
}
static Node 차원균열(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &hit) {
		AddHit(hit, self, user);
		// Life is looked at while the entity is being put together, so the stun depends on how the
		// target stood before this blow.
		if(IsUnhurt(*hit->대상캐릭터()))
			hit->Add효과부여(EffectID::기절, 1);
	});
}

static void Overcharge(Skill &self, Who *, Who *, DataEntity *damage)
{
	damage->AddProperty(DataEntity::전기속성);
	// The electric property is added in any case, but the damage is tripled only while the skill
	// has an overload cost above 0.
	if(self.overloadCostAp() > 0)
		damage->Add배수_곱연산(3);
}
static Node 오버차지(Skill &self, Who *user, Target *target)
{
	// The aim names a whole side, so one character is drawn from it, marked ones first. The Ref
	// keeps the new target alive until Strike has returned.
	const Ref<Target> struck =
	    new Target(GetRandomAvailableCharacter(target->targetSide, self.개별스킬RandomClass(), true));
	return Strike(self, user, struck.get());
}

static CombatSelectConstraint TheUnhurt(Skill &)
{
	// The null test has to come first, because IsUnhurt takes a reference.
	return CombatSelectConstraint::SingleOtherSideTargetable_WithCondition(
	    [](Who *, Who *target, int, CharacterSide) { return target && IsUnhurt(*target); });
}

// --- blessings

static Node 공명(Skill &self, Who *user, Target *target)
{
	// The boons are gathered once, before anything is handed out, so everybody gets the same set.
	const auto boons = user->effectList.GetObjListWithCondition(IsBoon);
	// The empty event gives the entity an entry 0, on which the shares below can hang.
	const Node resonance = Use(self, user, user)->Add추상이벤트();
	OnEach(resonance, 0, GetSameSideAvailable(target->targetSide), [&](Who *each) -> Node {
		// Returning null leaves the user out, who has these boons already. The lambda names its
		// return type because null and a Node would not agree on one.
		if(each == user)
			return nullptr;
		const Node share = Then(user, each);
		// The others receive full amounts, not a division: a boon of 3 on the user gives 3 to each
		// of them.
		for(const Ref<Effect> &boon : boons)
			share->Add효과부여(boon->id(), boon->EffectAmount());
		return share;
	});
	return TakesPatience(resonance, user);
}

static Node 자연의파동(Skill &self, Who *user, Target *) // for the hero's party, whoever sends it
{
	// Unlike 공명, this hands on nothing of the user's. Each member gains 1 of every boon it already
	// has, and somebody without boons gains none.
	const Node pulse = UseOnEach(self, user, CharacterSide::Ally, [](const Node &growth) {
		for(const EffectID boon : growth->대상캐릭터()->effectList.GetIdListWithCondition(IsBoon))
			growth->Add효과부여(boon, 1);
	});
	return TakesPatience(pulse, user);
}

static Node 성장의파도(Skill &self, Who *user, Target *target) // a slime out of a soul stone grows with its stone
{
	Who *grown = target->singleTarget;
	const int more = self.Value(0);
	// The new maximum is counted in advance, because the growth comes below. With a maximum of 40,
	// 5 more and 30 life left, it heals 15, up to 45.
	const Node wave = Use(self, user, grown)->Add회복(grown->최대생명력() + more - grown->현재생명력);
	// The stone is looked up only for the one slime that comes out of it. For all others the
	// pointer is null, which selects the plain growth below.
	Artifact *stone = grown->characterID() == CharacterID::WingSlime
	                      ? Global_CampaignData::유물::Get유물(ArtifactID::윙슬라임의영혼석)
	                      : nullptr;
	// With a stone, the growth is counted on the stone and followed by a healing of the same size,
	// both hanging on the wave. Without one, Grow raises the stat right here, while the spell is
	// still being built.
	if(stone)
		wave->AddSubEntity(Counts(*stone, more), 0)->AddSubEntity(ActiveEntity::Create(grown)->Add회복(more), 0);
	else
		Grow(*grown, Stat::생명력, more);
	return TakesPatience(wave, user);
}

static Node 정화(Skill &self, Who *user, Target *target)
{
	Who *cleansed = target->singleTarget;
	return Give<EffectID::활력>(self, user, target)->AddSubEntity(Then(user, cleansed)->Add효과제거(Is정화가능), 0);
}

static Node 인버전(Skill &self, Who *user, Target *target)
{
	// Both kinds of armour are added up before the entity that strips them is built. The target
	// gets half, rounded down: 7 block and 4 plating make 11 and give 5, while the user loses all
	// 11.
	const int guard = user->현재방어도 + user->GetEffectValue(EffectID::철갑);
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::집중, guard / 2)
	    ->AddSubEntity(Then(user, user)->Add방어도지정(0)->Add효과제거(EffectID::철갑), 0);
}

static Node 마법각성(Skill &self, Who *user, Target *)
{
	return Use(self, user, user)->Add효과부여(EffectID::Inv_마법각성발동, 1);
}

static Node 환류(Skill &self, Who *user, Target *target)
{
	// The overload goes down at once, as the entity is built. The mark on the user counts the
	// uses, and the rule in this skill's row makes the next one dearer by it.
	target->singleTarget->progress.DecreaseAllOverload();
	return Use(self, user, user)->Add효과부여(EffectID::Inv_환류사용횟수, 1);
}

// --- scrolls and potions

// Remembers the last scroll that anybody of the party has read. A forbidden spell can't be copied.
// The party keeps it in mind: whatever lies on its members is gone after the fight.
static void RememberScrolls(Skill &self)
{
	self.On(Bus::on소모품사용, [](Consumable *item) {
		if(!item->Has(ConsumableProperty::Scroll) || item->id() == ConsumableID::금지된주문스크롤)
			return;
		// The old entry is deleted first, so the value is the id of the newest scroll alone. The
		// id is stored as a number, and 스크롤복제 casts it back.
		PartyEffects::Delete효과(EffectID::Inv_스크롤복제저장);
		PartyEffects::Add효과(EffectID::Inv_스크롤복제저장, static_cast<int>(item->id()));
	});
}

static Ref<Target> SomebodyFor(ConsumableID scroll, Who *reader)
{
	using enum ConsumableID;
	// Only this helper can return null, when nobody on the side is available; the caller has to
	// test for it. Targets made of a whole side or of the reader always exist.
	const auto anyOf = [](CharacterSide side, bool markedFirst) -> Ref<Target> {
		Who *somebody = GetRandomAvailableCharacter(side, SeedType::랜덤캐릭터, markedFirst);
		return somebody ? new Target(somebody) : nullptr;
	};
	switch(scroll) {
	case 치유스크롤:
	case 물방울스크롤:
	case 사일런스스크롤:
	case 축복스크롤:
		// For a single friend marks don't matter, so each available member of the side can be
		// drawn.
		return anyOf(reader->characterSide, false);
	case 불화살스크롤:
	case 낙뢰스크롤:
	case 블러디스피어스크롤:
	case 바인드스크롤:
	case 금지된주문스크롤:
		// For a single foe the marked ones come first.
		return anyOf(reader->상대진영(), true);
	case 화염지옥스크롤:
	case 천둥스크롤:
	case 지진스크롤:
	case 피의격노스크롤:
	case 포이즌샤워스크롤:
	case 컨퓨전스크롤:
		return new Target(reader->상대진영());
	case 광역치유스크롤:
	case 물의장벽스크롤:
	case 각성스크롤:
	case 연막스크롤:
		return new Target(reader->characterSide);
	// A scroll not listed above is aimed at its reader, so a new one for foes or for a side needs
	// its own case.
	default:
		return new Target(reader);
	}
}
static Node 스크롤복제(Skill &self, Who *user, Target *)
{
	const auto last = static_cast<ConsumableID>(PartyEffects::Get효과Value(EffectID::Inv_스크롤복제저장));
	if(const Ref<Target> target = SomebodyFor(last, user)) // what the copy cost may have been the end of the last one
		Consumable::Create(last)->CallAffectOnCombat(target.get());
	// The scroll has already been called by now, so the entity returned carries only an empty
	// event.
	return Use(self, user, user)->Add추상이벤트();
}

static Node 포션연성(Skill &self, Who *user, Target *)
{
	using enum ConsumableID;
	// Repeats are the weights. Of the 15 entries, the first three kinds have 3 each, the next two
	// have 2 each and the last two have 1 each, so an even pick brings 반격포션 in 3 of 15 cases and
	// 무적포션 in 1.
	static constexpr ConsumableID potions[] = {반격포션,   반격포션,   반격포션,   재생포션,   재생포션,
	                                           재생포션,   철갑포션,   철갑포션,   철갑포션,   광포화포션,
	                                           광포화포션, 요정의눈물, 요정의눈물, 최후의포션, 무적포션};
	const ConsumableID potion = self.개별스킬RandomClass()->Pick(potions);
	const Node brewing = Use(self, user, user);
	// With room in the bag, the potion travels as data of the entity and isn't added here. The row
	// has asked for an empty slot too, but that was before the skill was built.
	if(Bag::HasEmptySlot())
		return brewing->Add커스텀데이터(DataEntity::소모품획득(potion));
	Bag::TryAdd소모품(potion, nullptr, Arrival::Seen); // the bag was filled in the meantime
	return brewing->Add추상이벤트();
}

// The build function makes the entity for one use, and the preview function changes the damage
// that a strike starts from. A usable condition is asked apart from the count in uses, so both
// have to allow the skill.
static const SkillRow rows[] = {
    {.id = SkillID::G_스파크,
     .properties = 공격스킬로분류 | 전기마법으로분류 | 가변스킬임,
     .build = 스파크,
     .preview = Of<DataEntity::전기속성>},
    {.id = SkillID::G_차원균열, .properties = 공격스킬로분류 | 가변스킬임, .build = 차원균열, .preview = TearTheWhole},
    {.id = SkillID::G_오버차지,
     .properties = 공격스킬로분류 | 광역타겟이지만단일대상판정임 | 전기마법으로분류 | 가변스킬임,
     .build = 오버차지,
     .shown = {.hits = AtRandom, .isForOne = true},
     .preview = Overcharge},
    {.id = SkillID::G_정령강타, .properties = 공격스킬로분류 | 가변스킬임, .build = Strike, .aim = TheUnhurt},
    {.id = SkillID::G_공명, .properties = 가변스킬임, .build = 공명, .uses = oncePerFight},
    {.id = SkillID::G_자연의파동, .properties = 가변스킬임, .build = 자연의파동, .uses = oncePerFight},
    {.id = SkillID::G_성장의파도, .properties = 가변스킬임, .build = 성장의파도, .uses = oncePerDay},
    {.id = SkillID::G_정화, .properties = 가변스킬임, .build = 정화, .uses = oncePerRest},
    {.id = SkillID::G_인버전, .properties = 가변스킬임, .build = 인버전},
    {.id = SkillID::G_마법각성, .properties = 가변스킬임, .build = 마법각성, .uses = oncePerDay},
    {.id = SkillID::G_환류,
     .properties = 가변스킬임,
     .build = 환류,
     .rule = DearerWithEachUse<EffectID::Inv_환류사용횟수>},
    {.id = SkillID::G_스크롤복제,
     .properties = 가변스킬임,
     .build = 스크롤복제,
     .rule = RememberScrolls,
     .uses = oncePerFight,
     .usable = [](Skill &) { return PartyEffects::Get효과Value(EffectID::Inv_스크롤복제저장) > 0; }},
    {.id = SkillID::G_포션연성,
     .properties = 가변스킬임,
     .build = 포션연성,
     .uses = oncePerFight,
     .usable = [](Skill &) { return Bag::HasEmptySlot(); }},
};
static const Members<SkillRow> added(rows);
