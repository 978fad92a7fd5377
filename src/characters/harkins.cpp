// Harkins, who is brought down more than once, and rises angrier each time.
#include "characters/monsters.h"

using enum SkillID;

static void Screams(Who &self)
{
	// The mark goes first; with it still there, Attacks would lead here again next turn.
	self.ActMyself()->Add효과제거(EffectID::Inv_하킨스_영원한절규)->ApplyDataAndGraphic();
	self.HandleAction(Harkins_영원한절규, &self);
	self.HandleAction(Harkins_다크스피어즈, self.상대진영());
}

static void SpearsOrClaws(Who &self)
{
	if(self.GetEffectValue(EffectID::분노) > 1)
		self.HandleAction(Harkins_다크스피어즈, self.상대진영());
	else
		self.HandleAction(Harkins_맹독발톱, self.GetSingleTarget_MostFront());
}

static void Attacks(Who &self, SkillID abyss)
{
	if(self.HasEffect(EffectID::Inv_하킨스_영원한절규))
		return Screams(self);
	// Regrowing the tail doesn't end the turn; an attack still follows.
	if(!self.HasEffect(EffectID::도마뱀표피))
		self.HandleAction(Harkins_꼬리재생, &self);
	// At 2 주문 the abyss takes the whole turn. Below that he attacks and then chants.
	if(self.GetEffectValue(EffectID::주문) >= 2)
		return self.HandleAction(abyss, self.상대진영());
	SpearsOrClaws(self);
	self.HandleAction(Harkins_주문외우기, &self);
}

// In the fight for the seed he rises five times, before he shows what he has become.
static void FightsForTheSeed(Who &self, int risen)
{
	if(risen >= 6) {
		// The first turn after the last rise just removes this mark. The claws begin with the next
		// turn, and each of the three draws its own target.
		if(self.HasEffect(EffectID::Inv_하킨스페이즈))
			return self.ActMyself()->Add효과제거(EffectID::Inv_하킨스페이즈)->ApplyDataAndGraphic();
		for(int claw = 0; claw < 3; ++claw)
			self.HandleAction(TrueHarkins_맹독발톱, self.GetSingleTarget_Random(true));
	} else if(self.GetEffectValue(EffectID::Inv_하킨스페이즈전환) >= 1) {
		// The count goes up by one with each rise, so the fifth takes it from 5 to 6 and into the
		// branch above. The mark for the change is removed along with it, or he would rise again
		// next turn.
		self.ActMyself()
		    ->Add효과제거(EffectID::Inv_하킨스페이즈전환)
		    ->Add효과부여(EffectID::Inv_하킨스, 1)
		    ->Add효과부여(EffectID::Inv_카운트용공용, 1)
		    ->ApplyDataAndGraphic();
		self.HandleAction(Harkins_절망의사자, &self);
		self.HandleAction(Harkins_이터널어비스_2, self.상대진영());
	} else {
		Attacks(self, Harkins_이터널어비스_2);
	}
}

static void Harkins(Who &self)
{
	// A count of 0 means the ordinary fight, which has one rise.
	if(const int risen = self.GetEffectValue(EffectID::Inv_카운트용공용); risen >= 1)
		return FightsForTheSeed(self, risen);
	// He starts with this mark and keeps to spears and claws. Once the mark for the change is
	// there too, both are removed below, and from the next turn on this line leads to Attacks.
	if(self.GetEffectValue(EffectID::Inv_하킨스페이즈) < 1)
		return Attacks(self, Harkins_이터널어비스_3);
	if(self.GetEffectValue(EffectID::Inv_하킨스페이즈전환) < 1)
		return SpearsOrClaws(self);
	self.ActMyself()
	    ->Add효과제거(EffectID::Inv_하킨스페이즈)
	    ->Add효과제거(EffectID::Inv_하킨스페이즈전환)
	    ->Add효과부여(EffectID::Inv_하킨스, 1)
	    ->ApplyDataAndGraphic();
	self.HandleAction(Harkins_절망의사자, &self);
	self.HandleAction(Harkins_이터널어비스_3, self.상대진영());
	Sound_Combat::Instance->PlayBGM(Sound_Combat::하킨스2페이즈, true);
}

static const CharacterRow rows[] = {{.id = CharacterID::Harkins,
                                     .cost = EffectID::분노,
                                     .secondaryCost = EffectID::주문,
                                     .innate = {EffectID::라스트리의저주, EffectID::이동면역},
                                     .atStart = {{EffectID::Inv_하킨스페이즈}, {EffectID::Inv_사망배틀이벤트}},
                                     .turn = Harkins}};
static const Members<CharacterRow> added(rows);
