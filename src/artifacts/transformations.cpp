// Relics that become others, and those that oaths lay on the party.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/world.h"
#include "core/ids/consumable_id.h"
#include "core/scene_manager.h"
#include "run/combat_set.h"
#include "run/dice.h"

#include <algorithm>

using Gold = Global_CampaignData::유물::금화;
using Bag = Global_CampaignData::소모품;
using enum ArtifactProperty;

static void 용의심장(Artifact &self) // beats stronger each day
{
	// The handlers hold self by reference, so the artifact must stay at the same address for as
	// long as they are subscribed.
	self.On(Bus::on하루시작, [&self] {
		self.ApplyWorld유물수치변동(1);
		Fired(self);
	});
	self.On(Bus::on전투시작, [&self] {
		if(self.value > 0)
			ActAsArtifact(self)->Add효과부여(EffectID::마나, self.value)->ApplyDataAndGraphic();
	});
}
static void 신성한수호갑옷(Artifact &self)
{
	// Measures the life that was lost, not the damage dealt, and hangs the block on the same hit
	// at the same index.
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		hit->AddSubEntity(ActAsArtifact(self)->Add방어도(PercentOf(lost, self.EffectValue(0))), index);
	});
}

// Slows the party down until it has swallowed its tail.
static void 우로보로스(Artifact &self)
{
	// The event's own amount is ignored: five hours at once add EffectValue(1) just as one hour
	// does.
	const auto swallow = [&self](int) { self.ApplyWorld유물수치변동(self.EffectValue(1)); };
	self.On(Bus::on시간흐름, swallow);
	self.On(Bus::on기력소모, swallow);
	self.On(Bus::on전투시작, [] {
		const TileType tile = Global_CampaignData::월드::currentCombatSet()->tileType;
		if(tile != TileType::RandomEvent && !IsEliteOrBoss(tile))
			Master_Combat::GlobalCommand::SkipNextTurn();
	});
}
static void BecomesTheStone(Artifact &self, int, int after)
{
	// Tests with >= because steps of EffectValue(1) may jump past the goal; IsDisposed keeps a
	// relic that is already gone from being replaced again.
	if(after >= self.EffectValue(2) && !self.IsDisposed())
		Global_CampaignData::유물::Replace유물(ArtifactID::우로보로스, ArtifactID::현자의돌, Arrival::Seen);
}
static void Get현자의돌(Artifact &self)
{
	// Outside a fight the rewards are given directly; during one they travel on an entity that is
	// applied at the end.
	if(Global_SceneManager::CurrentScene() != SceneType::Combat) {
		Global_CampaignData::스킬트리::AddSkillPoint(self.EffectValue(0));
		return Bag::TryAdd소모품(ConsumableID::엘릭서, nullptr, Arrival::Seen);
	}
	const Node gift = ActAsArtifact(self)->Add커스텀데이터(DataEntity::SP변동(self.EffectValue(0)));
	// The elixir joins the gift only while a slot is free; with a full bag the request goes to
	// TryAdd소모품 instead.
	if(Bag::HasEmptySlot())
		gift->Add커스텀데이터(DataEntity::소모품획득(ConsumableID::엘릭서));
	else
		Bag::TryAdd소모품(ConsumableID::엘릭서, nullptr, Arrival::Seen);
	gift->ApplyDataAndGraphic();
}
static void 현자의돌(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과적용시점,
	            [&self](Who *ally) { ActAsArtifact(self, ally)->AddAP변동(1)->ApplyDataAndGraphic(); });
}

// --- cursed

static void 저주의동전(Artifact &self) // always falls on the wrong side
{
	self.On(Bus::on전투시작, [&self] {
		static constexpr EffectID bad[] = {EffectID::출혈, EffectID::중독, EffectID::화상};
		static constexpr EffectID good[] = {EffectID::강화, EffectID::칼날, EffectID::독성, EffectID::화염,
		                                    EffectID::재생};
		Global_Random::RandomClass &luck = *Global_Random::GetRandom(SeedType::저주의동전);
		GiveEach(self, Everybody(), [&](const Node &gift) {
			const bool isOurs = self.IsOurs(gift->대상캐릭터());
			// The upper bounds 3 and 5 are exclusive and equal the lengths of bad and good, so a
			// longer list needs a larger bound.
			gift->Add효과부여(isOurs ? bad[luck.Next(0, 3)] : good[luck.Next(0, 5)], 1);
		});
	});
}
static void 저주의주사위(Artifact &self)
{
	self.On(Bus::on주사위선택, [&self](const Data_Dice *chosen) {
		// Takes no more than is there: a die of 4 with EffectValue(0) at 3 asks 12, but 10 gold
		// yield 10. A negative purse counts as 0.
		const int toll = std::min(chosen->Value * self.EffectValue(0), std::max(Gold::CurrentAmount(), 0));
		Gold::ForceSubtract(toll, Gold::Lost);
		Fired(self);
	});
}
static void 저주의시계(Artifact &self) // strikes once in each fight
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		// Looks one ahead since the count rises afterwards: with EffectValue(0) at 3 it strikes
		// while the value is still 2.
		if(self.value + 1 == self.EffectValue(0))
			GiveEach(self, Allies(), [&self](const Node &chime) {
				chime->Add효과부여(EffectID::메스꺼움, self.EffectValue(1))
				    ->AddSubEntity(ActAsArtifact(self, chime->대상캐릭터())
				                       ->Add효과부여(EffectID::공격력, -self.EffectValue(2))
				                       ->Add효과부여(EffectID::방어력, -self.EffectValue(2)),
				                   0);
			});
		Count(self);
	});
	StartsAnewEachFight(self);
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::용의심장, .properties = 수치표시 | 유물카운트제외, .rule = 용의심장},
    {.id = ArtifactID::신성한수호갑옷, .properties = 유물카운트제외, .rule = 신성한수호갑옷},
    {.id = ArtifactID::우로보로스, .properties = 수치표시, .rule = 우로보로스, .onValueChange = BecomesTheStone},
    {.id = ArtifactID::현자의돌, .properties = 유물카운트제외, .rule = 현자의돌, .onGet = Get현자의돌},
    {.id = ArtifactID::저주의동전, .properties = 유물카운트제외, .rule = 저주의동전},
    {.id = ArtifactID::저주의주사위, .properties = 유물카운트제외, .rule = 저주의주사위},
    {.id = ArtifactID::저주의시계, .properties = 수치표시 | 유물카운트제외, .rule = 저주의시계},
};
// Defined after rows because statics in one file are initialised in order.
static const Members<ArtifactRow> added(rows);
