// Each rank of the ranked game is an artifact that makes the tower harder. A run holds only its own.
#include "artifacts/words.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "core/ids/character_id.h"
#include "core/ids/dice_type.h"

using Party = Global_CampaignData::캐릭터;
using People = Global_CharacterDataGenerator;
using World = Global_CampaignData::월드;
using enum ArtifactProperty;

constexpr float harder = 1.35f, hardest = 1.6f;

static void AllEnemiesBy(Artifact &self, float factor)
{
	TheyHitBy(self, factor);
	TheyEndureBy(self, factor);
}

static void 랭크1단계(Artifact &self) // each relic costs life
{
	self.On(Bus::on유물획득, [&self](const Artifact *gained) {
		// Artifacts outside the count cost no life. All ranks carry that mark, so a rank does not
		// charge for itself.
		if(gained->Has(유물카운트제외))
			return;
		Party::전역효과::최대생명력영구증가(-7);
		// The maximum has just been lowered by 7, and the hero's life has to be brought into line
		// with it at once.
		self.Owner()->WorldRefresh생명력();
	});
	self.On(Bus::on층진입, [&self](int floor) {
		if(floor == 1)
			self.Owner()->WorldRefresh생명력();
	});
}
static void 랭크2단계(Artifact &self)
{
	// Tied to the start of the campaign and not to onGet, since dice and stamina of the run are
	// changed here.
	self.On(Bus::on캠페인시작, [] {
		World::주사위::RemoveDice(DiceType::Normal);
		Party::RestoreStamina(20);
	});
}
static void 랭크5단계(Artifact &self)
{
	TheyEndureBy(self, harder);
	self.On(Bus::on캠페인시작, [] { Party::ForceAddNewAlly(People::GetRandom모험가동료Data(1).get(), true); });
}
static void 랭크6단계(Artifact &self)
{
	TheyHitBy(self, harder);
	self.On(Bus::on캠페인시작, [] { Party::성향::AddEvil(100); });
	// Multiplies the price instead of adding to it, so a skill of 3 points costs 6.
	self.On(Bus::onCalc스킬SP요구량, [](DataEntity *price) { price->Add배수_곱연산(2); });
}
static void 랭크9단계(Artifact &self)
{
	AllEnemiesBy(self, harder);
	self.On(Bus::on캠페인시작,
	        [] { Party::ForceAddNewAlly(People::GetCharacterData(CharacterID::Slave_Chaser).get(), true); });
	// Sets 2 to 8 are replaced by the one below: 2 becomes 1 and 8 becomes 7. All other numbers
	// stay, so there is no way down from 1, and 9 is not touched.
	self.On(Bus::on전투승리, [] { ExchangeRewardSet([](int set) { return set >= 2 && set <= 8 ? set - 1 : set; }); });
}
static void 랭크10단계(Artifact &self)
{
	AllEnemiesBy(self, hardest);
	self.On(Bus::on캠페인시작, [] { Party::RestoreStamina(10); });
	// The number of slots is calculated anew when it is asked for, so the loss lasts as long as
	// this rank is held and nothing has to be given back.
	self.On(Bus::onCalc소모품칸, [](DataEntity *room) { room->Add증가량(-1); });
}

// A new rank needs 유물카운트제외 as well, or gaining it would count as a relic for whoever listens to
// that event. Ranks that just scale the enemies have their rule in the row itself.
static const ArtifactRow rows[] = {
    {.id = ArtifactID::랭크1단계, .properties = 유물카운트제외, .rule = 랭크1단계},
    {.id = ArtifactID::랭크2단계, .properties = 유물카운트제외, .rule = 랭크2단계},
    {.id = ArtifactID::랭크3단계,
     .properties = 유물카운트제외,
     .rule = [](Artifact &self) { TheyEndureBy(self, hardest); }},
    {.id = ArtifactID::랭크4단계,
     .properties = 유물카운트제외,
     .rule = [](Artifact &self) { TheyHitBy(self, hardest); }},
    {.id = ArtifactID::랭크5단계, .properties = 유물카운트제외, .rule = 랭크5단계},
    {.id = ArtifactID::랭크6단계, .properties = 유물카운트제외, .rule = 랭크6단계},
    {.id = ArtifactID::랭크7단계,
     .properties = 유물카운트제외,
     .rule = [](Artifact &self) { AllEnemiesBy(self, hardest); }},
    {.id = ArtifactID::랭크8단계,
     .properties = 유물카운트제외,
     .rule = [](Artifact &self) { AllEnemiesBy(self, harder); }},
    {.id = ArtifactID::랭크9단계, .properties = 유물카운트제외, .rule = 랭크9단계},
    {.id = ArtifactID::랭크10단계, .properties = 유물카운트제외, .rule = 랭크10단계},
};
// Constructed at program start, and by that the ranks become known; the name is not used again.
static const Members<ArtifactRow> added(rows);
