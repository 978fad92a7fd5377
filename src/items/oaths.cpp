// Oaths that are taken before a run, and the adversities of its level. Some are only asked for elsewhere.
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "characters/words.h"
#include "core/ids/artifact_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/reward_type.h"
#include "core/ids/tile_type.h"
#include "items/run_modifiers.h"
#include "run/combat_set.h"

#include <algorithm>

using Oath = Data_MagnaCarta;
using Party = Global_CampaignData::캐릭터;
using Relics = Global_CampaignData::유물;
using World = Global_CampaignData::월드;

// --- the tower

template <EffectID effect> static void LiesOnTheParty() { Party::전역효과::Add효과(effect, 1); }

// A further monster steps in when the fight seems over.
static void LetBreakIn(int monsters)
{
	// The old effect is taken off first, so a call sets the number and doesn't add to it. If an
	// oath asks for 1 and an adversity for 2 at the same fight, the later call decides and the sum
	// of 3 never arises.
	ActiveEntity::Create(PlayerCharacter())
	    ->Add효과제거(EffectID::Inv_몬스터난입)
	    ->Add효과부여(EffectID::Inv_몬스터난입, monsters)
	    ->ApplyDataAndGraphic();
}
// Type and factor are copied into the handler, which runs long after this call has returned. Other
// reward types pass through untouched; with a factor of 0.75, 100 gold becomes 75 if nothing else
// bears on it.
static void RewardsBy(Affector &self, RewardType type, float factor)
{
	self.On(Bus::onCalc보상수치, [type, factor](RewardType given, DataEntity *amount) {
		if(given == type)
			amount->Add배수(factor);
	});
}
static void RestsLess(Affector &self, int fifths)
{
	// The loss is measured from the base amount, so other bonuses don't enlarge it. With a base of
	// 10 and two fifths, 10 / 5 = 2 and the change is -4. If the base is a whole number, dividing
	// first drops the remainder before it is multiplied.
	self.On(Bus::onCalc휴식기력회복량,
	        [fifths](DataEntity *stamina) { stamina->Add추가량(-fifths * (stamina->기본값 / 5)); });
}
static void TiresSooner(Affector &self)
{
	self.On(Bus::onCalc장기전시점, [](DataEntity *turn) { turn->Add증가량(-1); });
}
// This shortens the period, while TiresSooner moves the starting turn. The count is a template
// argument, so the handler needs no capture. Each rule in force takes off its own share: the two
// oaths together ask for 1 + 2 = 3 turns less.
template <int turns> static void TiresFaster(Affector &self)
{
	self.On(Bus::onCalc장기전주기, [](DataEntity *period) { period->Add증가량(-turns); });
}

// --- oaths

static float More(const Oath &self) { return 1 + Percent(self.Value()); }
// The factor is worked out once, when the rule is bound. With Percent(20) being 0.2, a table value
// of 20 gives 1.2.
static void TheyHitHarder(Oath &self) { TheyHitBy(self, More(self)); }
static void TheyEndureMore(Oath &self) { TheyEndureBy(self, More(self)); }
template <ArtifactID relic> static void Cursed(Oath &)
{
	// A relic that is already held is not given a second time; the oath then does nothing.
	if(!Relics::Has유물(relic))
		Relics::AddNew유물(relic);
}
static void CursedByLuck(Oath &self)
{
	using enum ArtifactID;
	static constexpr void (*curses[])(Oath &) = {Cursed<저주의동전>, Cursed<저주의주사위>, Cursed<저주의시계>};
	// The upper bound has to match the length of the array above. The draw comes before the check
	// in Cursed, so drawing a relic that is already held gives nothing and is not repeated.
	curses[Global_Random::CreateInstance()->Next(0, 3)](self);
}
static void BreakInElsewhere(Oath &self)
{
	self.On(Bus::on전투시작, [] {
		static constexpr TileType spared[] = {TileType::BossMonster, TileType::EliteMonster, TileType::Monster,
		                                      TileType::People, TileType::RandomEvent};
		// Floor and tile are read anew at each fight. Up to floor 6, one monster breaks in on a
		// tile that is not in the list; from floor 7 on this oath does nothing.
		if(World::CurrentFloor() <= 6 &&
		   std::ranges::find(spared, World::currentCombatSet()->tileType) == std::end(spared))
			LetBreakIn(1);
	});
}
static void MoreAP(Oath &self)
{
	// The oath is captured by reference and its number read at each calculation, so it must
	// outlive the handler. The rules above copy plain numbers instead.
	self.OnMine(Bus::onCalc최대행동력, [&self](Who *, DataEntity *points) { points->Add추가량(self.Value()); });
}
static void CompanyFromTheStart(Oath &self)
{
	// The new companion is held by a temporary that lives until the end of this statement, so the
	// bare pointer is good for the length of the call.
	self.On(Bus::on캠페인시작,
	        [] { Party::ForceAddNewAlly(Global_CharacterDataGenerator::GetRandom모험가동료Data(1).get(), true); });
}

using enum MagnaCartaID;
// A row with nothing but an id is still needed, because Data_MagnaCarta::Create throws for an id
// without one. Rules that take an Affector are wrapped in lambdas: a pointer to such a function
// doesn't convert to one that takes an Oath, though the oath itself converts to its base.
static const MagnaCartaRow oaths[] = {
    {.id = 탑의마력, .init = [](Oath &) { LiesOnTheParty<EffectID::Outer_Inv_탑의마력>(); }},
    {.id = 강력한탑의마력, .init = [](Oath &) { LiesOnTheParty<EffectID::Outer_Inv_강력한탑의마력>(); }},
    {.id = 장기전시점단축, .rule = [](Oath &self) { TiresSooner(self); }},
    {.id = 장기전페널티강화, .rule = [](Oath &self) { TiresFaster<1>(self); }},
    {.id = 속전속결, .rule = [](Oath &self) { TiresFaster<2>(self); }},
    {.id = 휴식효율감소_소, .rule = [](Oath &self) { RestsLess(self, 1); }},
    {.id = 휴식효율감소_중, .rule = [](Oath &self) { RestsLess(self, 2); }},
    {.id = 상품리필불가},
    {.id = 시작금화감소, .takesGold = true},
    {.id = 보상금화감소, .rule = [](Oath &self) { RewardsBy(self, RewardType::Gold, 1 - Percent(self.Value())); }},
    {.id = 시작기력감소_소, .init = [](Oath &self) { Party::UseStamina(self.Value()); }},
    {.id = 시작기력감소_중, .init = [](Oath &self) { Party::UseStamina(self.Value()); }},
    {.id = 전직및승급회복불가},
    {.id = 기력페널티강화},
    {.id = 몬스터강력비중증가},
    {.id = 적피해량강화_소, .rule = TheyHitHarder},
    {.id = 적피해량강화_중, .rule = TheyHitHarder},
    {.id = 적피해량강화_대, .rule = TheyHitHarder},
    {.id = 적생명력강화_소, .rule = TheyEndureMore},
    {.id = 적생명력강화_중, .rule = TheyEndureMore},
    {.id = 적생명력강화_대, .rule = TheyEndureMore},
    {.id = 기상효과강화_소},
    {.id = 기상효과강화_중},
    {.id = 작아진배낭,
     .rule = [](Oath &self) { self.On(Bus::onCalc소모품칸, [](DataEntity *room) { room->Add증가량(-1); }); }},
    {.id = 주사위감소, .init = [](Oath &) { World::주사위::RemoveDice(DiceType::Normal); }},
    {.id = 몬스터난입, .rule = BreakInElsewhere},
    {.id = 저주유물획득_레거시, .init = CursedByLuck},
    {.id = 몬스터초강력타일등장},
    {.id = 저주유물_동전, .init = Cursed<ArtifactID::저주의동전>},
    {.id = 저주유물_주사위, .init = Cursed<ArtifactID::저주의주사위>},
    {.id = 저주유물_시계, .init = Cursed<ArtifactID::저주의시계>},
    {.id = 플레이어행동력증가, .rule = MoreAP},
    {.id = SP보상증가, .rule = [](Oath &self) { RewardsBy(self, RewardType::SkillPoint, More(self)); }},
    {.id = 무작위동료획득, .rule = CompanyFromTheStart},
    {.id = 시작기력증가, .init = [](Oath &self) { Party::RestoreStamina(self.Value()); }},
    {.id = 주사위추가, .init = [](Oath &) { World::주사위::AddDice(DiceType::Normal); }},
};
// Each oath that is created keeps a reference to its row, so the array has to live as long as the
// program, as it does here.
static const Members<MagnaCartaRow> addedOaths(oaths);

// --- adversities

static void BreakInWhereItIsHard(Affector &self)
{
	self.On(Bus::on전투시작, [] {
		const TileType tile = World::currentCombatSet()->tileType;
		const bool isHard = IsHard(tile);
		// The two conditions add up as 0 or 1. A hard tile gives 1, or 2 with the relic; an
		// ordinary Monster tile that isn't hard gives 0, or 1 with the relic; other tiles give 0.
		const int monsters = isHard + (Relics::Has유물(ArtifactID::랭크5단계) && (isHard || tile == TileType::Monster));
		// Calling LetBreakIn with 0 would not be harmless: it would first remove the effect that
		// an oath may have set for this fight.
		if(World::CurrentFloor() <= 6 && monsters > 0)
			LetBreakIn(monsters);
	});
}

// The ids carry meaning beyond lookup, since GoldLostAtStart compares them with the level. At
// level 1 nothing is lost, and from level 2 on the 250 of the second row are.
static const AdversityRow adversities[] = {
    {.id = 1,
     .type = AdversityType::장기전적용턴수,
     .rule =
         [](Affector &self) {
	         // One adversity does both here: long fights start to tire a turn earlier, and the
	         // period is a turn shorter.
	         TiresSooner(self);
	         TiresFaster<1>(self);
         }},
    {.id = 2,
     .type = AdversityType::보상금화감소,
     .rule = [](Affector &self) { RewardsBy(self, RewardType::Gold, 0.75f); },
     .goldLost = 250},
    {.id = 3, .type = AdversityType::탑의마력, .init = LiesOnTheParty<EffectID::Outer_Inv_탑의마력>},
    {.id = 4, .type = AdversityType::전직생명력회복불가},
    {.id = 5,
     .type = AdversityType::시작기력,
     .rule = [](Affector &self) { RestsLess(self, 1); },
     .init = [] { Party::UseStamina(4); }},
    {.id = 6, .type = AdversityType::몬스터강력타일증가},
    {.id = 7, .type = AdversityType::몬스터난입, .rule = BreakInWhereItIsHard},
    {.id = 8, .type = AdversityType::기상효과강화},
    {.id = 9, .type = AdversityType::매우어려움타일등장},
    {.id = 10, .type = AdversityType::강력한탑의마력, .init = LiesOnTheParty<EffectID::Outer_Inv_강력한탑의마력>},
};
static const Members<AdversityRow> addedAdversities(adversities);
