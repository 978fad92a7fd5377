// What the hero brings along: where it comes from decides how its whole run goes.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/floor_theme.h"
#include "core/scene_manager.h"
#include "run/reward_generator.h"

using Party = Global_CampaignData::캐릭터;
using Gold = Global_CampaignData::유물::금화;
using Bag = Global_CampaignData::소모품;
using World = Global_CampaignData::월드;
using SkillTree = Global_CampaignData::스킬트리;
using enum ArtifactProperty;

static void Find(Artifact &self, ConsumableID item)
{
	Bag::TryAdd소모품(item, nullptr, Arrival::Seen);
	Fired(self);
}

// --- more life for the hero, or less for something else

static void MoreLife(Artifact &self)
{
	// Adds to the calculation of the maximum, which leaves current life alone. Artifacts that
	// should also fill the new room use Heals as their onGet, with the same effect value.
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(self.EffectValue(0)); });
}
static void LessLife(Artifact &self)
{
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(-self.EffectValue(0)); });
}
static void Heals(Artifact &self) { self.Owner()->ApplyWorld회복(self.EffectValue(0)); }
static void RefreshesLife(Artifact &self) { self.Owner()->WorldRefresh생명력(); }
static void Grows(Artifact &self)
{
	// The counter goes first, because its change refreshes the maximum through onValueChange. At
	// 80 of 80 and an effect value of 3, the maximum becomes 83 and the healing has room; the
	// other way round it would be lost.
	self.ApplyWorld유물수치변동(self.EffectValue(0));
	Heals(self);
}

static void 차가운심장(Artifact &self)
{
	MoreLife(self);
	// Acts on the effect that is about to be given, so poison and bleeding are cancelled before
	// they arrive. Other effects pass untouched.
	self.OnAtMe(Bus::on효과부여할예정, [&self](ActiveEntity *gift, int index) {
		const EffectID id = gift->GetData(index)->ref효과->id();
		if(id != EffectID::중독 && id != EffectID::출혈)
			return;
		gift->GetData(index)->효과무효화();
		gift->AddSubEntity(ActiveEntity::Create유물효과발동(&self), index);
	});
}
static void 해방증명서(Artifact &self)
{
	// Uses the counter and not the effect value: the effect value is the size of one step, and the
	// counter is the sum of the steps so far.
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(self.value); });
	self.On(Bus::on전투승리, [&self] { Grows(self); });
}
static void 풀어진사슬(Artifact &self)
{
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(self.value); });
	self.On(Bus::on층진입, [&self](int floor) {
		if(floor <= 6)
			Grows(self);
	});
}
static void Get온실속의화초(Artifact &self)
{
	Party::ForceAddNewAlly(Global_CharacterDataGenerator::GetCharacterData(CharacterID::Maid).get(), true);
	RefreshesLife(self);
}
static void 가문의목걸이(Artifact &self)
{
	LessLife(self);
	self.On(Bus::on전투시작, [&self] {
		// The threshold is a plain amount of life, not a share of the maximum. At an effect value
		// of 40, a hero with 39 life is helped and one with 40 is not.
		if(self.Owner()->현재생명력 < self.EffectValue(1))
			ActAsArtifact(self)
			    ->Add효과부여(EffectID::보호, self.EffectValue(2))
			    ->Add효과부여(EffectID::재생, self.EffectValue(3))
			    ->ApplyDataAndGraphic();
	});
}
static void 방랑자의팔찌(Artifact &self)
{
	LessLife(self);
	self.On(Bus::on전투시작, [&self] {
		if(Party::동료Count() == 0)
			ActAsArtifact(self)
			    ->Add효과부여(EffectID::활력, self.EffectValue(1))
			    ->Add효과부여(EffectID::재생, self.EffectValue(2))
			    ->ApplyDataAndGraphic();
	});
}

// --- skill points

static void 수집도감(Artifact &self)
{
	self.On(Bus::on유물획득, [&self](Artifact *) {
		self.ApplyWorld유물수치변동(1);
		// The count grows by one at a time, so a single check is enough. With an effect value of
		// 3, the third artifact brings the points and the counter falls from 3 to 0.
		if(self.value >= self.EffectValue(0)) {
			self.ApplyWorld유물수치변동(-self.EffectValue(0));
			SkillTree::AddSkillPoint(self.EffectValue(1));
		}
		Fired(self);
	});
}
static void 산수화(Artifact &self)
{
	self.On(Bus::on층진입, [&self](int floor) {
		if(floor > 6)
			return;
		// Pays more the deeper the hero is: with an effect value of 2, floor 1 gives nothing and
		// floor 4 gives 6 points. Floors after the sixth are turned away above.
		SkillTree::AddSkillPoint(self.EffectValue(0) * std::max(World::CurrentFloor() - 1, 0));
		Fired(self);
	});
}
static void 낡은붕대(Artifact &self)
{
	self.On(Bus::onCalc수련SP획득량, [&self](DataEntity *points) {
		points->Add증가량(self.EffectValue(0));
		Fired(self);
	});
}
// All the skills of a first class together would cost too little for the next one, so that takes less as well.
static void 배움의서(Artifact &self)
{
	// The effect values are discounts, so 20 makes a factor of 0.8. Both prices are changed while
	// they are calculated, and nothing is stored.
	self.On(Bus::onCalc스킬SP요구량, [&self](DataEntity *price) { price->Add배수(1 - Percent(self.EffectValue(0))); });
	self.On(Bus::onCalc전직필요SP, [&self](DataEntity *price) { price->Add배수(1 - Percent(self.EffectValue(1))); });
}
static void 성스러운셉터(Artifact &self)
{
	self.On(Bus::onCalc전직필요SP, [&self](DataEntity *price) { price->Add배수(Percent(100 - self.EffectValue(0))); });
	self.On(Bus::on전직, [&self](Who *) {
		// Pays out once the hero's class rank is 2; later class changes get only the lower price.
		if(Party::전직등급() == 2)
			SkillTree::AddSkillPoint(self.EffectValue(1));
	});
}

// --- gold

static void 탐욕의서(Artifact &self)
{
	self.On(Bus::onCalc금화획득량, [&self](DataEntity *gold) {
		gold->Add배수(1 + Percent(self.EffectValue(0)));
		Fired(self);
	});
}
static void 강도의나이프(Artifact &self)
{
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// The gold hangs under the critical hit as data of its own, so it is booked together with
		// that hit.
		if(hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(ActAsArtifact(self)->Add커스텀데이터(DataEntity::금화수치변동(self.EffectValue(0))),
			                  index);
	});
}
static void 소매치기장갑(Artifact &self)
{
	self.On(Bus::on타일도착, [&self](TileType) {
		if(!HasLuck(SeedType::소매치기장갑, self.EffectValue(0)))
			return;
		Gold::Add(self.EffectValue(1));
		Fired(self);
	});
}
static void Get수정티아라(Artifact &self)
{
	Bag::TryAdd소모품(ConsumableID::요정의눈물);
	Gold::Add(self.EffectValue(0));
}

// --- items and rests

static void 투박한그물(Artifact &self)
{
	self.On(Bus::on휴식진입, [&self] {
		// One of four equally likely numbers is 0, so a quarter of the catches are uncommon.
		const bool isGoodCatch = Global_Random::GetRandom(SeedType::투박한그물)->Next(0, 4) == 0;
		Find(self, Global_RewardGenerator::GetRandomFishID(isGoodCatch ? Rarity::Uncommon : Rarity::Common));
	});
}
static void 양파망(Artifact &self)
{
	self.On(Bus::on층진입, [&self](int floor) {
		if(floor == 1 || floor == 2)
			Find(self, ConsumableID::대왕양파);
	});
}
static void 약초꾼의호미(Artifact &self)
{
	self.On(Bus::on타일도착, [&self](TileType) {
		// Room in the bag is checked first, so with a full bag no luck is rolled for at all.
		if(!Bag::HasEmptySlot() || !HasLuck(SeedType::약초꾼의호미, self.EffectValue(0)))
			return;
		Bag::TryAdd소모품(ConsumableID::약초);
		Fired(self);
	});
}
static void 마을사람의옷(Artifact &self) // feels at home with any meal or potion
{
	self.On(Bus::on소모품사용, [&self](Consumable *) {
		// The amount comes from the owner's maximum life in both scenes. In a fight it heals the
		// focused character, who may be someone else, and nobody if there is none; in the world it
		// heals the owner.
		const int comfort = PercentOfUp(self.Owner()->최대생명력(), self.EffectValue(0));
		if(Global_SceneManager::CurrentScene() == SceneType::Combat) {
			if(Who *user = FocusedCharacter())
				ActAsArtifact(self, user)->Add회복(comfort)->ApplyDataAndGraphic();
		} else if(Global_SceneManager::CurrentScene() == SceneType::World) {
			self.Owner()->ApplyWorld회복(comfort);
			Fired(self);
		}
	});
}
static void 짐꾼의머리띠(Artifact &self)
{
	self.On(Bus::onCalc소모품칸, [](DataEntity *room) { room->Add증가량(1); });
	// The new slot exists only in the calculation, so the screen has to be told to ask for the
	// room again.
	Global_UIEventSystem::Call_UIEvent(UIEventID::Global_On소모품갱신);
	self.On(Bus::on층진입_처리완료, [&self](int floor) {
		if(floor < 2 || floor > 6)
			return;
		// Each item has to take up a slot, since a full bag is what ends the loop. The extra slot
		// from above is filled too.
		while(Bag::HasEmptySlot())
			Bag::TryAdd소모품(Global_RewardGenerator::GetRandomConsumableID(Rarity::Common, LeftOut::All), nullptr,
			                  Arrival::Seen);
		Fired(self);
	});
}
static void 즉석냄비(Artifact &self)
{
	self.On(Bus::onCalc만찬효과, [&self](DataEntity *meal) {
		meal->Add배수(1.75f);
		Fired(self);
	});
	self.On(Bus::on만찬, [&self] {
		ActAsArtifact(self)->Add커스텀데이터(DataEntity::SP변동(self.EffectValue(0)))->ApplyDataAndGraphic();
	});
}
static void Get점술카드(Artifact &self)
{
	// The extra die stays in the pool as long as the counter is above 0. It is taken out either by
	// the roll that uses up the last charge or by losing the artifact earlier, and the checks on
	// the counter keep it from being taken out twice.
	World::주사위::AddDice(DiceType::Normal);
	self.value = self.EffectValue(0);
}
static void Lose점술카드(Artifact &self)
{
	if(self.value > 0)
		World::주사위::RemoveDice(DiceType::Normal);
}
static void 점술카드(Artifact &self) // one more die for some rolls
{
	self.On(Bus::on주사위굴림, [&self](const std::vector<Data_Dice *> &, bool allByThemselves) {
		// Rolls marked allByThemselves cost no charge, and neither does a roll after the charges
		// have run out.
		if(allByThemselves || self.value < 1)
			return;
		self.ApplyWorld유물수치변동(-1);
		if(self.value == 0)
			World::주사위::RemoveDice(DiceType::Normal);
		Fired(self);
	});
}

// --- fights

static void 숲지기의램프(Artifact &self)
{
	// Darkness is kept from the whole side wherever the fight is, while the bonus below needs both
	// the forest and the night.
	self.OnAtOurs(Bus::on효과부여할예정, [](ActiveEntity *gift, int index) {
		if(gift->GetData(index)->ref효과->id() == EffectID::암전)
			gift->GetData(index)->효과무효화();
	});
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		if(World::현재테마() == FloorTheme::숲 && Global_CampaignData::환경::is밤())
			GiveEach(self, Allies(),
			         [&self](const Node &light) { light->Add효과부여(EffectID::집중, self.EffectValue(0)); });
	});
}
static void 마법공학전지(Artifact &self) // skills that are used again in a turn
{
	// The note is raised before an attack skill with an overload cost is used, and lowered once
	// the skill is fully processed. Hits in between stun enemies, and damage from other sources
	// finds the note down.
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		if(skill->Has(SkillProperty::공격스킬로분류) && skill->overloadCostAp() > 0)
			self.note = 1;
	});
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.note && self.IsTheirs(hit->대상캐릭터()))
			hit->AddSubEntity(ActAsArtifact(self, hit->대상캐릭터())->Add효과부여(EffectID::혼절, self.EffectValue(0)),
			                  index);
	});
	self.OnMine(Bus::on스킬사용_처리완료, [&self](Who *, Data_Skill *, Data_CombatTarget *) { self.note = 0; });
}
static void 소형발전기(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		Count(self);
		// The cost is subtracted in the same change that gives the AP. With an effect value of 3,
		// every third turn pays, and the count runs on into the next fight because nothing here
		// resets it.
		if(self.value >= self.EffectValue(0))
			ActAsArtifact(self)
			    ->AddAP변동(self.EffectValue(1))
			    ->AddSubEntity(Counts(self, -self.EffectValue(0)), 0)
			    ->ApplyDataAndGraphic();
	});
}
static void 회중시계(Artifact &self) // for who takes the time
{
	self.On(Bus::onCalc장기전시점, [&self](DataEntity *turn) { turn->Add증가량(self.EffectValue(0)); });
	OnceMyTurnHasBegun(self, [&self] {
		// The counter holds the turns before this one, so an effect value of 3 is met when it
		// stands at 2, on the third turn. Equality makes this happen once a fight, and counting
		// must come after the check.
		if(self.value + 1 == self.EffectValue(1))
			ActAsArtifact(self)->Add효과부여(EffectID::공격력, self.EffectValue(2))->ApplyDataAndGraphic();
		Count(self);
	});
	// Without a fresh start the counter would already be past the awaited turn in later fights,
	// and the bonus would not come again.
	StartsAnewEachFight(self);
}

// Fits RefreshMaxHP to the shape of onValueChange. Artifacts whose counter feeds the maximum need
// it, because a changed counter alone does not cause a new calculation.
static void RefreshesMaxHP(Artifact &self, int, int) { self.RefreshMaxHP(); }

// A row with nothing but an id gives its artifact no rule here. Where onGet stands beside a rule,
// it does what happens once on receipt, while the rule sets up the lasting handlers.
static const ArtifactRow rows[] = {
    {.id = ArtifactID::숲지기의램프, .rule = 숲지기의램프},
    {.id = ArtifactID::수집도감, .properties = 수치표시, .rule = 수집도감},
    {.id = ArtifactID::차가운심장, .rule = 차가운심장, .onGet = Heals},
    {.id = ArtifactID::투박한그물, .rule = 투박한그물},
    {.id = ArtifactID::양파망, .rule = 양파망},
    {.id = ArtifactID::약초꾼의호미, .rule = 약초꾼의호미},
    {.id = ArtifactID::산수화, .rule = 산수화},
    {.id = ArtifactID::전통예복, .onGet = [](Artifact &self) { SkillTree::AddSkillPoint(self.EffectValue(0)); }},
    {.id = ArtifactID::낡은붕대, .rule = 낡은붕대},
    {.id = ArtifactID::단단한족쇄, .rule = MoreLife, .onGet = Heals},
    {.id = ArtifactID::해방증명서, .properties = 수치표시, .rule = 해방증명서, .onValueChange = RefreshesMaxHP},
    {.id = ArtifactID::풀어진사슬, .properties = 수치표시, .rule = 풀어진사슬, .onValueChange = RefreshesMaxHP},
    {.id = ArtifactID::주판}, // for the shops
    {.id = ArtifactID::마을사람의옷, .rule = 마을사람의옷},
    {.id = ArtifactID::짐꾼의머리띠, .rule = 짐꾼의머리띠},
    {.id = ArtifactID::온실속의화초, .rule = LessLife, .onGet = Get온실속의화초},
    {.id = ArtifactID::가문의목걸이, .rule = 가문의목걸이, .onGet = RefreshesLife},
    {.id = ArtifactID::방랑자의팔찌, .rule = 방랑자의팔찌, .onGet = RefreshesLife},
    {.id = ArtifactID::탐욕의서, .rule = 탐욕의서},
    {.id = ArtifactID::군주의서}, // companions learn more
    {.id = ArtifactID::배움의서, .rule = 배움의서},
    {.id = ArtifactID::강도의나이프, .rule = 강도의나이프},
    {.id = ArtifactID::암시장티켓}, // for the shops
    {.id = ArtifactID::소매치기장갑, .rule = 소매치기장갑},
    {.id = ArtifactID::마법공학전지, .rule = 마법공학전지},
    {.id = ArtifactID::소형발전기, .properties = 수치표시, .rule = 소형발전기},
    {.id = ArtifactID::회중시계, .properties = 수치표시, .rule = 회중시계},
    {.id = ArtifactID::수정티아라, .onGet = Get수정티아라},
    {.id = ArtifactID::왕의보검}, // companions are loyal
    {.id = ArtifactID::성스러운셉터, .rule = 성스러운셉터},
    {.id = ArtifactID::즉석냄비, .rule = 즉석냄비},
    {.id = ArtifactID::점술카드,
     .properties = 수치표시,
     .rule = 점술카드,
     .onGet = Get점술카드,
     .onLose = Lose점술카드},
    {.id = ArtifactID::유랑배낭}, // a rest is longer
};
static const Members<ArtifactRow> added(rows);
