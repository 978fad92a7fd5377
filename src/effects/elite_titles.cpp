/*
 * Draws a random title and defines what the titles do. Each rule subscribes to the bus and answers
 * with actions, either applied at once or hung on the hit or death that caused them. Where a title
 * changes damage, a second handler does the same for the forecast. The rows at the end join
 * identifiers to rules and are registered when the program loads.
 */
#include "effects/elite_titles.h"

#include "core/ids/seed_type.h"
#include "effects/words.h"

#include <algorithm>

EffectID GetRandomTitleEffectID(const std::vector<EffectID> &exceptList)
{
	// Kept apart from the rows below: a new title needs an entry in both to be drawn.
	std::vector<EffectID> titles{EffectID::쑥쑥자라는, EffectID::탄력적인, EffectID::퍼트리는, EffectID::비명지르는,
	                             EffectID::재빠른,     EffectID::불사의,   EffectID::완강한};
	std::erase_if(titles, [&](EffectID title) { return std::ranges::count(exceptList, title) > 0; });
	return Global_Random::GetRandom(SeedType::랜덤타이틀효과)->Pick(titles);
}

// Grows with every turn, and towers over all from the fifth on.
static void 쑥쑥자라는(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		Node growth = ActAsEffect(self)
		                  ->Add효과부여(EffectID::공격력, 2)
		                  ->Add효과부여(EffectID::방어력, 2)
		                  ->Add효과부여(EffectID::Inv_쑥쑥자라는, 1);
		// Read before this turn's growth is applied, so the counter is 0 on the first turn and 4
		// on the fifth. The test for equality gives 거인 just once.
		if(self.target->GetEffectValue(EffectID::Inv_쑥쑥자라는) == 4)
			growth->Add효과부여(EffectID::거인, 1);
		growth->ApplyDataAndGraphic();
	});
}

// No single blow takes more than a part of its life.
static constexpr auto mostOfLife = PartOfLife<30>;
static void 완강한(Effect &self)
{
	// The limit is worked out anew at each hit, and the forecast uses the same function, as does
	// the tooltip.
	self.OnAtMe(Bus::on피해입을예정_후순위, [&self](ActiveEntity *hit, int index) {
		KeepOffBeyond(mostOfLife(self), *self.target, *hit->GetData(index));
	});
	ForetellAtMe(self, Bus::onCalc피해입을예측_후순위,
	             [&self](DataEntity &damage) { KeepOffBeyond(mostOfLife(self), *self.target, damage); });
}

static void 탄력적인(Effect &self) // against what hits it, not against what it suffers from
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Damage from an effect that lies on the carrier itself, or from no source at all, gives
		// no armour. Otherwise a hit of 20 gives 10.
		const bool isItsOwn = hit->주체효과 && hit->주체효과->target == self.target;
		if(!hit->주체없음() && !isItsOwn)
			hit->AddSubEntity(ActAsEffect(self)->Add방어도(Share(hit->GetData(index)->FinalValue(), 0.5f)), index);
	});
	ForetellAtMe(self, Bus::onCalc피해입음예측, [&self](DataEntity &damage) {
		damage.foretold->armour[self.target] += Share(damage.FinalValue(), 0.5f);
	});
}

static void 퍼트리는(Effect &self)
{
	StartsWith<EffectID::공격력, 3>(self);
	GainsEachTurn<EffectID::충격파>(self);
}

// Its last scream scatters those opposite.
static void 비명지르는(Effect &self)
{
	// All of it hangs on the cause of death as one action: 20 damage and one 메스꺼움 for each
	// opponent available, then the shuffle of their side.
	self.OnMine(Bus::on사망_Dispose이전, [&self](Who *dying, ActiveEntity *cause, int index) {
		const CharacterSide others = dying->상대진영();
		Node scream = ActiveEntity::Create(ActiveEntity::비명지르는몬스터폭발, &self, dying, nullptr)->Add추상이벤트();
		for(Who *each : GetSameSideAvailable(others))
			scream->AddSubEntity(ActAsEffect(self, each)->Add피해(20)->Add효과부여(EffectID::메스꺼움, 1), 0);
		cause->AddSubEntity(scream->ShuffleSide(others, 0), index);
	});
}

static void 불사의(Effect &self)
{
	self.OnMine(Bus::on사망할예정, [](Who *dying, ActiveEntity *, int, DataEntity *dies) {
		// Nothing counts the uses, so each death is annulled while all three conditions hold; from
		// turn 5 on it dies like others.
		if(!dying->HasEffect(EffectID::언데드) && TurnCount() <= 4 && AvailableCount(dying->characterSide) >= 2)
			dies->수치초기화(0);
	});
}

// Without stacks and with the default duration, a title does not run out by itself. Being hidden
// also makes is해제가능 false, so it does not count as removable.
static EffectRow Title(EffectID id, EffectRow::Rule rule, int (*tooltip)(const Effect &) = nullptr)
{
	return {.id = id, .properties = 타이틀, .rule = rule, .look = Hidden, .tooltipValue = tooltip};
}

static const EffectRow rows[] = {
    Title(EffectID::쑥쑥자라는, 쑥쑥자라는), Title(EffectID::완강한, 완강한, mostOfLife),
    Title(EffectID::탄력적인, 탄력적인),     Title(EffectID::퍼트리는, 퍼트리는),
    Title(EffectID::비명지르는, 비명지르는), Title(EffectID::재빠른, nullptr), // the turn of the enemies knows it
    Title(EffectID::불사의, 불사의),
};
static const Members<EffectRow> added(rows);
