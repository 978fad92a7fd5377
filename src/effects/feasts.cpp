// What a feast leaves behind: the party lives on it for some tiles, and everybody who ate has something of it in
// fights.
#include "effects/words.h"

using Give = EffectGrant;
using enum EffectID;

// --- with each who ate, at each turn. Nothing that the carrier has changes the block.

template <int block> static void BlockEachTurn(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsEffect(self)->Add방어도(block)->ApplyDataAndGraphic(); });
}
static void PointEachTurn(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsEffect(self)->AddAP변동(1)->ApplyDataAndGraphic(); });
}

// --- with the party

static void 정체불명의고기(Effect &self) // which the hero has left to the others
{
	self.On(Bus::on전투시작전_외부효과부여, [] {
		GiveEach(
		    GetSameSideAvailableWithCondition(CharacterSide::Ally, [](const Who &each) { return !each.IsPlayer(); }),
		    {{역겨움, 2}});
	});
}

static constexpr EffectRow Eaten(EffectID id, EffectRow::Rule rule)
{
	return {.id = id, .properties = 중첩가능, .duration = 타일이벤트시작, .rule = rule};
}

static const EffectRow rows[] = {
    {만찬_송이버섯, EffectProperty::None, 반영구지속, PointEachTurn},
    {만찬_양파, EffectProperty::None, 반영구지속, BlockEachTurn<5>},
    {만찬_게, EffectProperty::None, 반영구지속, GainsEachTurn<칼날>},
    {만찬_떡붕어, EffectProperty::None, 반영구지속, GainsEachTurn<치명>},
    {만찬_복어, EffectProperty::None, 반영구지속, GainsEachTurn<독성, 2>},
    {만찬_대왕양파, EffectProperty::None, 반영구지속, BlockEachTurn<15>},

    Eaten(Outer_송이버섯, GivesAllies<Give{만찬_송이버섯}>),
    Eaten(Outer_양파, GivesAllies<Give{만찬_양파}>),
    Eaten(Outer_생고기, GivesAllies<Give{공격력, 2}>),
    Eaten(Outer_정체불명의고기, 정체불명의고기),
    Eaten(Outer_게, GivesAllies<Give{만찬_게}>),
    Eaten(Outer_떡붕어, GivesAllies<Give{만찬_떡붕어}>),
    Eaten(Outer_버들치, GivesAllies<Give{재생, 3}>),
    Eaten(Outer_블루길, GivesAllies<Give{방어력, 2}>),
    Eaten(Outer_돌비늘, GivesAllies<Give{철갑, 30}>),
    Eaten(Outer_복어, GivesAllies<Give{만찬_복어}>),
    Eaten(Outer_대왕양파, GivesAllies<Give{만찬_대왕양파}>),
};
static const Members<EffectRow> added(rows);
