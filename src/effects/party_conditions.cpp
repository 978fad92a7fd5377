// How the party is on its way: what a rest, a prayer, a sickness or a curse has left with it, fight after fight.
#include "effects/words.h"
#include "run/dice.h"

using Give = EffectGrant;
using enum EffectID;

// --- stiff after a bad night, fresh after a good one: each uses the other up before it comes

template <EffectID opposite> static void Cancels(Effect &self)
{
	self.On(Bus::on전역효과부여할예정, [&self](Effect *coming) {
		if(coming->id() != opposite)
			return;
		const int cancelled = std::min(self.amount, coming->amount);
		coming->Collect(*Effect::GetNewEffect(opposite, cancelled));
		PartyEffects::Sub효과(self.id(), cancelled);
	});
}
static void 결림(Effect &self)
{
	GivesAllies<Give{허비, 2}>(self);
	Cancels<Outer_상쾌함>(self);
}
static void 상쾌함(Effect &self)
{
	GivesAllies<Give{활력, 2}>(self);
	Cancels<Outer_결림>(self);
}

// --- exhaustion, which each die that is chosen makes felt

static void 탈진(Effect &self)
{
	self.On(Bus::on주사위선택, [](Data_Dice *) { PlayerCharacter()->ApplyWorld피해(LifeForDie()); });
}

static void 피냄새(Effect &self)
{
	self.On(Bus::on휴식진입, [&self] { PartyEffects::Sub효과(Outer_피냄새, self.amount / 2); });
}

// --- blessings

static void 축복(Effect &self) // after everything else
{
	self.On(Bus::on전투시작전_외부효과부여_처리완료, [] { GiveEach(Allies(), {{활력, 2}, {면역, 2}}); });
}

static void 지옥사우나(Effect &self)
{
	self.On(Bus::on효과부여할예정, [](ActiveEntity *given, int index) {
		DataEntity &datum = *given->GetData(index);
		const EffectID id = datum.ref효과->id();
		if((id == 폭염 || id == 더위) && given->대상캐릭터()->characterSide == CharacterSide::Ally)
			datum.효과무효화();
	});
}

// --- poison that stays for good, unless it wears off on the way

static void Poisons(Effect &self)
{
	self.On(Bus::on전투시작전_외부효과부여, [&self] {
		GiveEach({PlayerCharacter()}, {{복어독}});
		if(self.amount == 1)
			PartyEffects::Add효과(Outer_맹독성, 1);
	});
}

// --- the tower's magic, as strong in each enemy as it is over the party

template <EffectID magic> static void BringsMagic(Effect &self)
{
	GivesAllWhoCome(self, magic,
	                [&self](const Who &who) { return who.characterSide == CharacterSide::Enemy ? self.amount : 0; });
}

static constexpr EffectRow ForSomeTiles(EffectID id, EffectRow::Rule rule)
{
	return {.id = id, .properties = 중첩가능, .duration = 타일이벤트시작, .rule = rule};
}

static const EffectRow rows[] = {
    ForSomeTiles(Outer_결림, 결림),
    ForSomeTiles(Outer_상쾌함, 상쾌함),
    ForSomeTiles(Outer_축복, 축복),
    ForSomeTiles(Outer_불곰의기운, GivesHero<Give{활력, 3}>),
    ForSomeTiles(Outer_청룡의가호, GivesHero<Give{철갑, 100}, Give{강화, 5}>),
    ForSomeTiles(Outer_질병, GivesAllies<Give{질병}, Give{무기력, 5}, Give{역겨움, 5}>),
    ForSomeTiles(Outer_유적의저주, GivesAllies<Give{유적의저주}>),
    ForSomeTiles(Outer_지옥사우나, 지옥사우나),
    ForSomeTiles(Outer_장비손질, GivesAllies<Give{공격력, 2}, Give{방어력, 2}>),
    ForSomeTiles(Outer_복어독, Poisons),
    ForSomeTiles(Outer_숙취, GivesAllies<Give{메스꺼움, 5}, Give{당황, 5}>),
    {Outer_맹독성, EffectProperty::None, 반영구지속, GivesHero<Give{맹독성}>},
    {Outer_탈진, 중첩가능, 반영구지속, 탈진},
    {Outer_피냄새, 중첩가능, N시간후회수, 피냄새},
    {Outer_탑의마력, 중첩가능, 반영구지속, BringsMagic<탑의마력>},
    {Outer_강력한탑의마력, 중첩가능, 반영구지속, BringsMagic<강력한탑의마력>},
};
static const Members<EffectRow> added(rows);
