// The reaper of the pumpkin fields, who calls up two servants whenever there is room.
#include "campaign/world.h"
#include "characters/monsters.h"
#include "core/ids/floor_theme.h"

// Takes the array by reference and writes both places, null where there was no room, so callers
// can pass it uninitialised.
static void SummonPumpkinroams(Who &self, Who *(&summons)[2])
{
	for(Who *&summoned : summons)
		summoned = Summon(self, CharacterID::Pumpkinroam);
}

static void Starts(Who &self)
{
	self.GrantSelf({{EffectID::Inv_사망배틀이벤트}});
	Who *summons[2];
	SummonPumpkinroams(self, summons);
	// Only the look is set here, not the effect behind it; Turn sets both.
	for(int i = 0; i < 2; ++i)
		if(summons[i])
			ShowMushColor(*summons[i], i == 0 ? MushState::Red : MushState::Blue);
	ShowSummons(self, ActiveEntity::PumpkinReaper_명계의힘, ActiveEntity::Pumpkinroam_소환완료, summons);
	if(Global_CampaignData::월드::현재테마() == FloorTheme::할로윈) {
		self.GrantSelf({{EffectID::명계의마력}});
		self.SetFullHP();
	}
}

static void Turn(Who &self)
{
	// From ten 영혼 on. This doesn't end the turn: the summoning and an attack still follow.
	if(self.GetEffectValue(EffectID::영혼) > 9)
		self.HandleAction(SkillID::PumpkinReaper_영혼흡수, &self);
	Who *summons[2];
	SummonPumpkinroams(self, summons);
	// The first place is filled first, so if it is null, the second isn't asked for. With a single
	// free place, the one newcomer is Red.
	if(summons[0]) {
		SetMushColor(*summons[0], MushState::Red);
		if(summons[1])
			SetMushColor(*summons[1], MushState::Blue);
		ShowSummons(self, ActiveEntity::PumpkinReaper_명계의힘, ActiveEntity::Pumpkinroam_소환완료, summons);
	}
	// Read after the skill above, so what that changed counts. From 2 on, the attack goes to the
	// whole other side, otherwise to one target.
	if(self.GetEffectValue(EffectID::분노) > 1)
		self.HandleAction(SkillID::PumpkinReaper_죽음의교향곡, self.상대진영());
	else
		self.HandleAction(SkillID::PumpkinReaper_수확, self.GetSingleTarget_Auto());
}

static const CharacterRow rows[] = {{.id = CharacterID::PumpkinReaper,
                                     .cost = EffectID::영혼,
                                     .secondaryCost = EffectID::분노,
                                     .innate = {EffectID::수확하는자, EffectID::사신의낫, EffectID::이동면역},
                                     .turn = Turn,
                                     .onStartCombat = Starts}};
static const Members<CharacterRow> added(rows);
