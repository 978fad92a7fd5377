// Who can be called into a fight and is played by hand there. On the other side some of them play their own turn.
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "characters/monsters.h"
#include "core/ids/floor_theme.h"
#include "skills/skill_set.h"

using enum SkillID;

static void Hound(Who &self) { self.HandleAction(Hound_물어뜯기, self.GetSingleTarget_MostFront()); }

static void Pumpkinroam(Who &self)
{
	const MushState color = GetCurrentMushState(self);
	// Tested before the colours, so with 20 or more of 영혼 the big skill wins whatever the colour.
	// Red aims it at the other side, while green and the rest give it to their own.
	if(self.GetEffectValue(EffectID::영혼) >= 20)
		self.HandleAction(Pumpkinroam_포자대폭발, color == MushState::Red ? self.상대진영() : self.characterSide);
	else if(color == MushState::Red)
		self.HandleAction(Pumpkinroam_공격, self.GetSingleTarget_Auto());
	else if(color == MushState::Green)
		self.HandleAction(Pumpkinroam_포자번식, self.characterSide);
	else
		self.HandleAction(Pumpkinroam_방어, &self);
}
static void AtHomeAmongPumpkins(Who &self)
{
	if(Global_CampaignData::월드::현재테마() != FloorTheme::할로윈)
		return;
	// The grant comes first, so that if it changes the maximum, the filling already reaches the
	// new one.
	self.GrantSelf({{EffectID::명계의마력}});
	self.SetFullHP();
}

static CharacterRow Pet(CharacterID id, std::optional<EffectID> cost = {}, int actionPoints = 3)
{
	// Fields not named here keep their defaults, .turn among them. A character that plays its own
	// turn needs a row written out, as Hound has.
	return {.id = id, .cost = cost, .innate = GetInnateEffects(id), .actionPoints = actionPoints, .playedByUser = true};
}
static CharacterRow Golem() // only stands there
{
	CharacterRow golem = Pet(CharacterID::AncientGolem, {}, 0);
	golem.onCreate = [](Who &self) { self.전투스킬셋 = new Data_SkillSet(&self); };
	return golem;
}

static const CharacterRow rows[] = {
    {.id = CharacterID::Hound, .actionPoints = 3, .playedByUser = true, .turn = Hound},
    Pet(CharacterID::ElementalRabbit),
    Pet(CharacterID::LittleDevil),
    Golem(),
    Pet(CharacterID::WingSlime, EffectID::생기),
    {.id = CharacterID::Pumpkinroam,
     .cost = EffectID::영혼,
     .innate = {EffectID::변덕},
     .actionPoints = 3,
     .playedByUser = true,
     .turn = Pumpkinroam,
     .onStartCombat = AtHomeAmongPumpkins,
     .onGraphic = ShowFirstMushColor},
};
// Must stay below rows: statics of one file are built from top to bottom, and rows is filled by
// calls such as Pet() and Golem().
static const Members<CharacterRow> added(rows);
