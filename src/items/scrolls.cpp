// Spells on paper, for fights. Unlike potions they are never stronger than they are written.
#include "campaign/party.h"
#include "core/constants.h"
#include "core/ids/seed_type.h"
#include "items/words.h"

using Combat = CombatSelectConstraint;
using World = WorldSelectConstraint;

// Good effects that can't be removed stay, whoever is silenced.
static bool CanBeSilenced(const Effect &effect) { return !effect.is부정적인효과() && effect.is해제가능(); }
// Measured by the most life the patient can have and not by what is missing: 30 hundredths of 200
// are 60, even for somebody barely scratched.
static int PercentHealed(const Consumable &self, Who &who) { return HundredthsOf(who.최대생명력(), self.Value(0)); }

// --- one of them

static void 치유(Consumable &self, Target &target)
{
	Who *patient = target.singleTarget;
	// The healing is the main event at index 0, and the cleansing hangs on it as a sub-entity, so
	// both are sent off by the one call at the end.
	self.Act(patient)
	    ->Add회복(PercentHealed(self, *patient))
	    ->AddSubEntity(self.Act(patient)->Add효과제거(Is정화가능), 0)
	    ->ApplyDataAndGraphic();
}
static void 불화살(Consumable &self, Target &target)
{
	// Value 0 is the damage and value 1 the strength of the burning, an order that Hurting<0> in
	// the rows depends on.
	self.Act(ActiveEntity::Scroll_불화살, target.singleTarget)
	    ->Add피해(self.Value(0))
	    ->Add효과부여(EffectID::화상, self.Value(1))
	    ->ApplyDataAndGraphic();
}
static void 낙뢰(Consumable &self, Target &target)
{
	Who *victim = target.singleTarget;
	// The outer entity carries just the spell. Its empty event gives the sub-entity something to
	// hang on at index 0, and the damage and stun sit in that sub-entity.
	self.Act(ActiveEntity::Scroll_낙뢰, victim)
	    ->Add추상이벤트()
	    ->AddSubEntity(self.Act(victim)->Add피해(self.Value(0))->Add효과부여(EffectID::기절, self.Value(1)), 0)
	    ->ApplyDataAndGraphic();
}
static void 물방울(Consumable &self, Target &target)
{
	self.Act(ActiveEntity::Scroll_물방울, target.singleTarget)
	    ->Add효과부여(EffectID::보호, self.Value(0))
	    ->ApplyDataAndGraphic();
}
static void 사일런스(Consumable &self, Target &target) // takes from friends what is bad, and from others what is good
{
	// The side is read from the target, not from the reader, to pick the test. Both tests need the
	// same signature, or the choice between them wouldn't compile.
	Who *hushed = target.singleTarget;
	const bool isFriend = hushed->characterSide == CharacterSide::Ally;
	self.Act(ActiveEntity::Scroll_사일런스, hushed)
	    ->Add추상이벤트()
	    ->AddSubEntity(self.Act(hushed)->Add효과제거(isFriend ? Is정화가능 : CanBeSilenced), 0)
	    ->ApplyDataAndGraphic();
}
static void 블러디스피어(Consumable &self, Target &target)
{
	self.Act(ActiveEntity::Scroll_블러디스피어, target.singleTarget)
	    ->Add방어무시피해(self.Value(0))
	    ->Add효과부여(EffectID::출혈, self.Value(1))
	    ->ApplyDataAndGraphic();
}
static void 축복(Consumable &self, Target &target)
{
	// One value feeds both effects, so they can't be tuned apart; 바인드 below has a value for each.
	self.Act(ActiveEntity::Scroll_축복, target.singleTarget)
	    ->Add효과부여(EffectID::면역, self.Value(0))
	    ->Add효과부여(EffectID::상급강화, self.Value(0))
	    ->ApplyDataAndGraphic();
}
static void 바인드(Consumable &self, Target &target)
{
	self.Act(ActiveEntity::Scroll_바인드, target.singleTarget)
	    ->Add효과부여(EffectID::상처, self.Value(0))
	    ->Add효과부여(EffectID::무방비, self.Value(1))
	    ->ApplyDataAndGraphic();
}
static void 금지된주문(Consumable &self, Target &target) // drains whoever it hits, friend or foe
{
	// The order is the spell: the draining effect must be there before the damage, and it is taken
	// away right after so that it serves this one blow. Note that value 1 is used before value 0.
	self.Act(ActiveEntity::Scroll_금지된주문, target.singleTarget)
	    ->Add효과부여(EffectID::Inv_대상흡혈, self.Value(1))
	    ->Add피해(self.Value(0), DataEntity::어둠속성)
	    ->Add효과제거(EffectID::Inv_대상흡혈)
	    ->ApplyDataAndGraphic();
}

// --- a whole side

template <class Fill> static Node OverAll(Consumable &self, const Node &spell, int index, CharacterSide side, Fill fill)
{
	// Makes an entity for each available character of the side, lets fill write on it, and hangs
	// it on the spell at the given index. The spell needs an event at that index beforehand. The
	// lambda holds self and fill by reference, so it must not be kept beyond this call.
	return OnEach(spell, index, GetSameSideAvailable(side), [&](Who *who) {
		const Node its = self.Act(who);
		fill(its);
		return its;
	});
}
// One thing for everybody on the side.
template <class Fill> static void Cast(Consumable &self, ActiveEntityType type, const Target &target, Fill fill)
{
	// No single target is given; the empty event becomes index 0, where everybody's entity hangs.
	OverAll(self, self.Act(type, nullptr)->Add추상이벤트(), 0, target.targetSide, fill)->ApplyDataAndGraphic();
}

static void 광역치유(Consumable &self, Target &target)
{
	Cast(self, ActiveEntity::Scroll_광역치유, target, [&self](const Node &healing) {
		// The patient is asked from his own entity because the amount differs: at 30 hundredths,
		// 200 life gives 60 and 100 life gives 30.
		Who *patient = healing->대상캐릭터();
		healing->Add회복(PercentHealed(self, *patient))->AddSubEntity(self.Act(patient)->Add효과제거(Is정화가능), 0);
	});
}
static void 화염지옥(Consumable &self, Target &target)
{
	// Held at zero because the count is also the index of the embers. Two waves take the events 0
	// and 1 and the embers take 2; with no waves the embers take 0.
	const int waves = std::max(self.Value(1), 0);
	const Node hell = self.Act(ActiveEntity::Scroll_화염지옥, nullptr);
	for(int wave = 0; wave < waves; ++wave)
		OverAll(self, hell->Add추상이벤트(), wave, target.targetSide,
		        [&self](const Node &hit) { hit->Add피해(self.Value(0)); });
	// The burning comes once, after the last wave. The one apply at the end sends off the whole
	// spell, waves included, so the waves above must not apply themselves.
	OverAll(self, hell->Add추상이벤트(), waves, target.targetSide, [&self](const Node &embers) {
		embers->Add효과부여(EffectID::화상, self.Value(2));
	})->ApplyDataAndGraphic();
}
static void 천둥(Consumable &self, Target &target) // strikes where it likes
{
	const Node storm = self.Act(ActiveEntity::Scroll_천둥, nullptr);
	// Each strike adds one event and hangs on it, so the strike's number is also its index.
	// Victims are drawn before the storm is applied, so an earlier strike hasn't hurt anybody yet
	// when the next one is drawn.
	for(int strike = 0; strike < self.Value(0); ++strike) {
		Who *victim = GetRandomAvailableCharacter(target.targetSide, SeedType::랜덤캐릭터, true);
		// Leaves before an event is added, so the storm has no event without a victim; strikes
		// already gathered are still applied below.
		if(!victim)
			break;
		storm->Add추상이벤트()->AddSubEntity(
		    self.Act(victim)->Add피해(self.Value(1))->Add효과부여(EffectID::기절, self.Value(2)), strike);
	}
	storm->ApplyDataAndGraphic();
}
static void 물의장벽(Consumable &self, Target &target)
{
	Cast(self, ActiveEntity::Scroll_물의장벽, target, [&self](const Node &wall) { wall->Add방어도(self.Value(0)); });
}
static void 지진(Consumable &self, Target &target)
{
	// Two events are made ahead: index 0 holds the blows and index 1 the shuffling that follows
	// them.
	const Node quake = self.Act(ActiveEntity::Scroll_지진, nullptr)->Add추상이벤트()->Add추상이벤트();
	// Value 0 goes to the effect and value 1 to the damage, which is why the row uses Hurting<1>.
	OverAll(self, quake, 0, target.targetSide,
	        [&self](const Node &blow) { blow->Add효과부여(EffectID::무기력, self.Value(0))->Add피해(self.Value(1)); });
	quake->ShuffleSide(target.targetSide, 1)->ApplyDataAndGraphic();
}
static void 피의격노(Consumable &self, Target &target)
{
	Cast(self, ActiveEntity::Scroll_피의격노, target, [&self](const Node &rage) {
		rage->Add방어무시피해(self.Value(0))->Add효과부여(EffectID::출혈, self.Value(1));
	});
}
template <ActiveEntityType type, EffectID... effects> static void GivesAll(Consumable &self, Target &target)
{
	// The fold adds the effects in the order they are listed, each with value 0. With two effects
	// and a value of 3, everybody gets 3 of both.
	Cast(self, type, target, [&self](const Node &gift) { (gift->Add효과부여(effects, self.Value(0)), ...); });
}

// --- the rows

using InCombat = void (*)(Consumable &self, Target &target);

static Combat AnybodyInSight(Consumable &) { return Combat::SingleAnySideTargetable(); }
static Combat EitherSide(Consumable &) { return Combat::AnySide(); }
static Combat AnybodyButTheReader(Consumable &)
{
	return Combat::SingleAnySide_WithCondition([](Who *reader, Who *target, int, CharacterSide) {
		// The null check has to come first. Someone hidden is out of reach just for the other
		// side; a hidden friend can still be picked.
		return target && target->IsAvailable() && target != reader &&
		       !(target->Is은신() && target->characterSide != reader->characterSide);
	});
}
static std::string_view OnlyForTheHero(const Consumable &)
{
	// Refused unless somebody is in focus and that is the player; the null check comes before the
	// question.
	const Who *reader = FocusedCharacter();
	return reader && reader->IsPlayer() ? "" : CONSTKEY::MSG_플레이어턴에만사용가능;
}
// The index is a template argument so that each one is a plain function, which fits into the row's
// damage fields.
template <int value> static int Shown(const Consumable &self) { return self.Value(value); }

static constexpr ConsumableRow AtOne(ConsumableID id, InCombat spell)
{
	return {.id = id, .properties = ConsumableProperty::Scroll, .onCombat = spell, .aimInCombat = AnybodyInSight};
}
static constexpr ConsumableRow AtAll(ConsumableID id, InCombat spell)
{
	return {.id = id, .properties = ConsumableProperty::Scroll, .onCombat = spell, .aimInCombat = EitherSide};
}
// Which of its values is the damage that is shown before the choice.
template <int value> static constexpr ConsumableRow Hurting(ConsumableRow row)
{
	// Lowest and highest are the same, as these scrolls don't roll their damage. The index must
	// match what the spell deals: 천둥 keeps its number of strikes in value 0, so its damage is
	// Shown<1>.
	row.minDamage = row.maxDamage = Shown<value>;
	return row;
}
// Takes the row by value and gives back a changed copy, so it can be wrapped around AtOne or AtAll
// without losing what they set.
static constexpr ConsumableRow AlsoOnTheWay(ConsumableRow row, void (*onWorld)(Consumable &self, Who *target),
                                            World (*aim)(Consumable &))
{
	row.onWorld = onWorld;
	row.aimOnWorld = aim;
	return row;
}
static constexpr ConsumableRow Illegible(ConsumableID id) // read in vain
{
	// There is an aim but no spell: the row leaves onCombat unset.
	return {.id = id, .properties = ConsumableProperty::Scroll, .aimInCombat = [](Consumable &) {
		        return Combat::SingleSelf();
	        }};
}

using enum ConsumableID;
// On the way, the healing scrolls give back life and leave out the cleansing they do in a fight.
static const ConsumableRow rows[] = {
    AlsoOnTheWay(
        AtOne(치유스크롤, 치유),
        [](Consumable &self, Who *patient) { patient->ApplyWorld회복(PercentHealed(self, *patient)); },
        [](Consumable &) { return World::AnyAlly(); }),
    Hurting<0>(AtOne(불화살스크롤, 불화살)),
    Hurting<0>(AtOne(낙뢰스크롤, 낙뢰)),
    AtOne(물방울스크롤, 물방울),
    AlsoOnTheWay(
        AtAll(광역치유스크롤, 광역치유),
        [](Consumable &self, Who *) {
	        // The target handed in is ignored, since the aim is None; each available ally is
	        // healed by his own share.
	        for(Who *each : Global_CampaignData::캐릭터::availableAllies())
		        each->ApplyWorld회복(PercentHealed(self, *each));
        },
        [](Consumable &) { return World::None(); }),
    Hurting<0>(AtAll(화염지옥스크롤, 화염지옥)),
    Hurting<1>(AtAll(천둥스크롤, 천둥)),
    AtAll(물의장벽스크롤, 물의장벽),
    Illegible(종말스크롤),
    Illegible(물음표스크롤),
    AtOne(사일런스스크롤, 사일런스),
    Hurting<0>(AtOne(블러디스피어스크롤, 블러디스피어)),
    AtOne(축복스크롤, 축복),
    Hurting<1>(AtAll(지진스크롤, 지진)),
    AtOne(바인드스크롤, 바인드),
    AtAll(각성스크롤, GivesAll<ActiveEntityType::Scroll_각성, EffectID::활력>),
    Hurting<0>(AtAll(피의격노스크롤, 피의격노)),
    AtAll(포이즌샤워스크롤, GivesAll<ActiveEntityType::Scroll_포이즌샤워, EffectID::중독>),
    AtAll(컨퓨전스크롤, GivesAll<ActiveEntityType::Scroll_컨퓨전, EffectID::당황, EffectID::역겨움>),
    AtAll(연막스크롤, GivesAll<ActiveEntityType::Scroll_연막, EffectID::연막>),
    {.id = 금지된주문스크롤,
     .properties = ConsumableProperty::Scroll,
     .onCombat = 금지된주문,
     .aimInCombat = AnybodyButTheReader,
     .refusal = OnlyForTheHero,
     .minDamage = Shown<0>,
     .maxDamage = Shown<0>},
};
// Registers the table above, which is built first because it stands first.
static const Members<ConsumableRow> added(rows);
