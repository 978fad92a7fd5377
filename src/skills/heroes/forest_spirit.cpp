// The spirit of the forest, in the druid's place. Its fire grows each turn and burns it: either it spends the fire, or
// it goes in time.
#include "characters/forest_spirit.h"
#include "skills/heroes/druid.h"

// Gives the summoned spirit its attacks and the way back, and registers them as skill rows. Its
// fire is an effect on the spirit itself, and HasFire decides both whether the blasts may start
// and whether they go on. Each blast spends one fire and then asks for the next, so the effect is
// the only counter of the volley.
static bool HasFire(const Who &who) { return who.GetEffectValue(EffectID::신령불) > 0; }

// One blast for each fire, at whoever is there.
static Node NextBlast(Skill &self, const ActiveEntity &last)
{
	Who *spirit = last.주체캐릭터.get();
	// Drawn anew for each blast, so the volley spreads and passes over the fallen.
	Who *victim = GetRandomAvailableCharacter(spirit->상대진영(), self.개별스킬RandomClass(), true);
	// Ends when nobody is left or the fire is out. With 3 fires there are three blasts; if the
	// last enemy falls after two, one fire remains.
	if(!victim || !HasFire(*spirit))
		return nullptr;
	return ActiveEntity::Create(ActiveEntity::스피릿블래스트, spirit, Aimed(self, spirit, victim))
	    ->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::숲속성)
	    ->AddSubEntity(Then(spirit, spirit)->Add효과회수(EffectID::신령불, 1), 0)
	    ->AddChainEntity([&self](ActiveEntity *blast, int) { return NextBlast(self, *blast); }, 0);
}
static Node 스피릿블래스트(Skill &self, Who *user, Target *)
{
	// The use itself strikes nobody. It only gives the chain a place to start, so the first blast
	// spends a fire like the others.
	return Use(self, user, user)
	    ->Add추상이벤트()
	    ->AddChainEntity([&self](ActiveEntity *blasts, int) { return NextBlast(self, *blasts); }, 0);
}

// The cast is unchecked, so this row must belong to nobody but the spirit.
static Node 강림해제(Skill &, Who *user, Target *) { return static_cast<Data_ForestSpirit &>(*user).GiveBack(true); }

static SkillRow Attack(SkillID id, SkillRow::Build build, SkillRow::Shown shown = {})
{
	return {.id = id,
	        .properties = 공격스킬로분류 | 숲마법으로분류,
	        .build = build,
	        .shown = shown,
	        .preview = Of<DataEntity::숲속성>};
}
static int BlastsAt(Skill &self, const Who &victim)
{
	// As many blasts as there are fires now, to match what the chain will do.
	return AimedAtAny(self, victim, self.Owner()->GetEffectValue(EffectID::신령불),
	                  GetRandomCandidates(victim.characterSide));
}
static SkillRow Blasts()
{
	SkillRow row = Attack(SkillID::ForestSpirit_스피릿블래스트, 스피릿블래스트, {.hits = BlastsAt, .isForOne = true});
	// Set afterwards, because Attack takes no usable test. Without fire the use would do nothing.
	row.usable = [](Skill &self) { return HasFire(*self.Owner()); };
	return row;
}

// The blessing and the release are written out because they are no attacks and must not get the
// properties and preview that Attack fills in.
static const SkillRow rows[] = {
    Attack(SkillID::ForestSpirit_송곳뿌리, PiercingRoots, {.hits = AndAtRandom, .spreads = ToWhoeverIsPicked}),
    Attack(SkillID::ForestSpirit_스파이럴피어스, Strike<EffectID::혼절, EffectID::중독>),
    Attack(SkillID::ForestSpirit_숲의진노, StrikeAll),
    Blasts(),
    {.id = SkillID::ForestSpirit_숲의축복, .build = GiveAll<EffectID::상급강화>},
    {.id = SkillID::ForestSpirit_강림해제, .build = 강림해제},
};
static const Members<SkillRow> added(rows);
