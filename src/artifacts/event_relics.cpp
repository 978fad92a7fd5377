// What strangers, ruins and the story leave with the party.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "core/ids/consumable_id.h"
#include "core/ids/tile_type.h"
#include "core/scene_manager.h"
#include "run/dice.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;
using Gold = Global_CampaignData::유물::금화;
using SkillTree = Global_CampaignData::스킬트리;
using enum ArtifactProperty;

// --- the beginning of a fight and of turns

static void 녹용(Artifact &self)
{
	self.On(Bus::on전투시작,
	        [&self] { GiveEach(self, Allies(), [&self](const Node &gift) { gift->Add회복(self.EffectValue(0)); }); });
}
static void 칼날(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] { ActAsArtifact(self)->Add효과부여(EffectID::칼날, 1)->ApplyDataAndGraphic(); });
}
static void 나무껍질(Artifact &self) // for who stands where the turn began
{
	// The place is noted at one event and compared at another, so the two ends of the turn decide:
	// a hero who steps away and comes back still earns the block. The reward is a share of the
	// block held at that moment, so a hero without block gains nothing from standing still.
	AsMyTurnBegins(self, [&self] { self.value = self.Owner()->characterOrder; });
	self.OnMine(Bus::on개별턴종료_효과부여시점, [&self](const Who *hero) {
		if(hero->characterOrder == self.value)
			ActAsArtifact(self)->Add방어도(PercentOf(hero->현재방어도, self.EffectValue(0)))->ApplyDataAndGraphic();
	});
}
static void 청동향로_저주(Artifact &self) // its smoke gives strength, and takes the breath
{
	self.On(Bus::on전투시작, [&self] { ActAsArtifact(self)->Add효과부여(EffectID::활력, 3)->ApplyDataAndGraphic(); });
	// The roll is repeated at each of the hero's own turns, while the strength above is given at
	// the start of the fight alone.
	self.OnMine(Bus::on개별턴시작전처리_기력페널티부여시점, [&self](Who *hero) {
		if(HasLuck(SeedType::청동향로_저주, 20))
			ActAsArtifact(self, ActiveEntity::Artifact_청동향로, hero)->AddAP변동(-1)->ApplyDataAndGraphic();
	});
}
static void 건전지(Artifact &self) // stores what a turn leaves over
{
	// The cap holds for each deposit. With EffectValue(0) at 2 and 3 points left over, 2 go into
	// the counter; a turn that ends with no points leaves it as it is.
	AsMyTurnEnds(self, [&self] {
		if(const int left = self.Owner()->현재행동력; left > 0)
			Count(self, std::min(self.EffectValue(0), left));
	});
	OnceMyTurnHasBegun(self, [&self] {
		// Counts builds the change without making it, so the withdrawal and the payment both read
		// the counter before ApplyDataAndGraphic empties it. A counter of 2 falls to 0 and the
		// hero gets 2 points.
		if(self.value > 0)
			Counts(self, -self.value)
			    ->AddSubEntity(ActAsArtifact(self)->AddAP변동(self.value), 0)
			    ->ApplyDataAndGraphic();
	});
}
static void 수다쟁이해골(Artifact &self) // says what everybody hates to hear
{
	// One roll decides for both effects, so they come together or not at all.
	OnceMyTurnHasBegun(self, [&self] {
		if(HasLuck(SeedType::수다쟁이해골, self.EffectValue(0)))
			ActAsArtifact(self, ActiveEntity::Artifact_수다쟁이해골, self.Owner())
			    ->Add효과부여(EffectID::도발, self.EffectValue(1))
			    ->Add효과부여(EffectID::치명, self.EffectValue(2))
			    ->ApplyDataAndGraphic();
	});
}
static void 모래병사(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// Places are counted from the line between the sides, so 0 is the ally nearest to the
		// enemy, whoever owns the artifact. That place may be empty or hold a dead character,
		// hence both tests.
		if(Who *front = GetCharacter(CharacterSide::Ally, 0); front && !front->IsDead())
			ActAsArtifact(self, front)
			    ->Add효과부여(EffectID::도발, self.EffectValue(0))
			    ->Add방어도(self.EffectValue(1))
			    ->ApplyDataAndGraphic();
	});
}
static void 망가진튜라늄코어(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과부여시점, [&self](Who *ally) {
		if(!HasLuck(SeedType::망가진튜라늄코어, self.EffectValue(0)))
			return;
		Global_Random::RandomClass &luck = *Global_Random::GetRandom(SeedType::망가진튜라늄코어);
		// Next leaves out its upper bound: with 5 and 10 in EffectValue(1) and (2) the block is 5
		// to 9. It is drawn after the first roll has succeeded, and each ally gets its own draw.
		ActAsArtifact(self, ActiveEntity::Artifact_망가진튜라늄코어, ally)
		    ->Add방어도(luck.Next(self.EffectValue(1), self.EffectValue(2)))
		    ->Add효과부여(EffectID::공격력, self.EffectValue(3))
		    ->ApplyDataAndGraphic();
	});
}
static void 흑철건틀릿(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과적용시점, [&self](Who *ally) {
		// The block follows the plating up to a ceiling. At 50 percent and a ceiling of 10,
		// plating of 12 gives 6 and plating of 30 gives 10 instead of 15. The plating itself is
		// not used up.
		if(const int plating = ally->GetEffectValue(EffectID::철갑); plating > 0)
			ActAsArtifact(self, ally)
			    ->Add방어도(std::min(PercentOf(plating, self.EffectValue(0)), self.EffectValue(1)))
			    ->ApplyDataAndGraphic();
	});
}
static void 고풍스러운뱅글(Artifact &self)
{
	self.OnMine(Bus::on개별턴시작_선처리시점,
	            [&self](Who *) { ActAsArtifact(self)->AddAP변동(1)->ApplyDataAndGraphic(); });
}

// --- hits and kills

static void 잿더미(Artifact &self) // glows with each action point, and bursts
{
	self.OnMine(Bus::on스킬AP소모, [&self](const Who *hero, Data_Skill *, int points) {
		// Decided before the counter moves, because both the burst and the new count depend on it.
		// With a threshold of 10, a counter of 8 and 3 points spent, 11 is enough to burst; the
		// counter then changes by 3 - 10 and stands at 1.
		const bool bursts = self.value + points >= self.EffectValue(0);
		// The abstract event does nothing itself. It is datum 0, on which OnEach can hang one blow
		// for each enemy, so that all of them belong to a single action.
		if(bursts)
			OnEach(ActAsArtifact(self, ActiveEntity::Artifact_잿더미, self.Owner())->Add추상이벤트(), 0,
			       GetSameSideAvailable(hero->상대진영()),
			       [&self](Who *enemy) { return ActAsArtifact(self, enemy)->Add피해(self.EffectValue(1)); })
			    ->ApplyDataAndGraphic();
		// What goes beyond the threshold is kept for the next burst. One payment makes one burst
		// at most, even if the points would be enough for two.
		Count(self, points - (bursts ? self.EffectValue(0) : 0));
	});
}
static void 대리석조각(Artifact &self)
{
	self.OnCausedByOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Index names the one datum of the action that is being reported, so each blow of a longer
		// attack is judged by itself, and the strength is hung on the blow that broke the armour.
		if(hit->GetData(index)->TookLastArmour())
			hit->AddSubEntity(
			    ActAsArtifact(self, hit->주체캐릭터.get())->Add효과부여(EffectID::강화, self.EffectValue(0)), index);
	});
}
static void 블러드레이디(Artifact &self) // avenges all the blood that the hero lost in this fight, turn by turn
{
	// Healing does not bring the counter down again: it adds up life lost, not life missing.
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(Counts(self, hit->GetData(index)->LifeLost()), index);
	});
	AsMyTurnBegins(self, [&self] {
		// The counter is read and not spent, so the same blood is avenged again at each of the
		// hero's turns. At 50 percent, 20 life lost makes a blow of 10; after 10 more the next
		// blow is 15.
		if(self.value <= 0)
			return;
		if(Who *enemy = GetRandomAvailableCharacter(CharacterSide::Enemy, SeedType::블러드레이디, true))
			ActiveEntity::Create(ActiveEntity::Artifact_블러드레이디, &self, enemy, self.Owner())
			    ->Add피해(PercentOf(self.value, self.EffectValue(0)))
			    ->ApplyDataAndGraphic();
	});
	StartsAnewEachFight(self);
}
static void 폭살검(Artifact &self) // who dies by it bursts, and the hero is too close
{
	WhenIHaveKilled(self, [&self](const Who *dead, ActiveEntity *cause, int index) {
		const Characters neighbours = NextTo(*dead);
		// Kills by striking back do not burst. Without neighbours the whole burst is left out, so
		// the hero does not pay life for it either.
		if(cause->type == ActiveEntity::반격 || neighbours.empty())
			return;
		// Two empty data are needed: 0 carries the damage to the neighbours and 1 carries the
		// price in life. The cast is there because the event reports the dead as const, while an
		// action wants a target that it may change.
		const Node burst = ActAsArtifact(self, ActiveEntity::Artifact_폭살검폭발, const_cast<Who *>(dead))
		                       ->Add추상이벤트()
		                       ->Add추상이벤트();
		OnEach(burst, 0, neighbours, [&self](Who *neighbour) {
			// The hero is named as the source here, so the damage to the neighbours is dealt by
			// the hero and not by the artifact alone.
			return ActiveEntity::Create(ActiveEntity::Artifact_폭살검, &self, neighbour, self.Owner())
			    ->Add피해(self.EffectValue(0));
		});
		// Paid once for each burst, however many neighbours it reaches.
		burst->AddSubEntity(PayLife(self.Owner(), self.EffectValue(1)), 1);
		cause->AddSubEntity(burst, index);
	});
}
static void 붉은송곳니(Artifact &self)
{
	// The chance may be asked for without a victim, and then there is no bonus. The side is taken
	// from the victim, so it is the victim who has to be the last one standing there.
	self.OnOurs(Bus::onCalc치명타율, [](Who *, const Who *victim, DataEntity *chance) {
		if(victim && AvailableCount(victim->characterSide) == 1)
			chance->Add추가량(25);
	});
}
static void 선인장(Artifact &self) // for who walks alone
{
	self.OnAtMe(Bus::on방어도획득, [&self](ActiveEntity *block, int index) {
		// FinalValue is the block after its modifiers. At 50 percent, 8 block gives 4 of the
		// effect, as long as no companion travels with the hero.
		const int amount = block->GetData(index)->FinalValue();
		if(Party::동료Count() == 0 && amount >= 0)
			block->AddSubEntity(
			    ActAsArtifact(self)->Add효과부여(EffectID::반격, PercentOf(amount, self.EffectValue(0))), index);
	});
}
static void 낙타의눈물(Artifact &self) // block that was lost comes back as action points
{
	// The division comes first and drops the remainder, so a unit that is not complete pays
	// nothing: at 10 block a unit, 25 lost block counts as 2 units. EffectValue(0) must not be 0.
	const auto earned = [&self] { return self.value / self.EffectValue(0) * self.EffectValue(1); };
	// Earned is captured by copy, as give is further down. The handlers live on after this
	// function has returned, and a reference to one of its locals would dangle.
	const auto give = [&self, earned] {
		if(const int points = earned(); points > 0)
			Counts(self, -points * self.EffectValue(0))
			    ->AddSubEntity(ActAsArtifact(self)->AddAP변동(points), 0)
			    ->ApplyDataAndGraphic();
	};
	self.OnAtOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Block lost by any ally counts, though the points go to the hero. The loss is read from
		// before and after, so a hit that took no block adds nothing.
		const DataEntity::Change &block = hit->GetData(index)->방어도변화;
		if(block.before > block.after)
			Count(self, block.before - block.after);
	});
	// Block is mostly lost while others act, so there are two moments to pay: after a skill of the
	// hero and at the start of the hero's turn.
	self.OnMine(Bus::on스킬사용, [give](Who *, Data_Skill *, Data_CombatTarget *) { give(); });
	OnceMyTurnHasBegun(self, give);
}
static void 몽키스패너(Artifact &self)
{
	WhenWeAttack(self, [&self](DataEntity &damage, Who *victim) {
		// Life is compared while the damage is still being calculated, so the first blow at an
		// unhurt victim gets the bonus and the following ones do not, unless the victim is healed
		// to the full again.
		if(victim && victim->현재생명력 == victim->최대생명력())
			damage.Add배수(1 + Percent(self.EffectValue(0)));
	});
}
static void 에바참치(Artifact &self)
{
	self.OnCausedByOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(IsCritical(*hit, index))
			hit->AddSubEntity(ActAsArtifact(self, hit->대상캐릭터())->Add효과부여(EffectID::상처, self.EffectValue(0)),
			                  index);
	});
}
static void 말라붙은고대의서(Artifact &self) // power that is written in blood
{
	HeroStartsWith<EffectID::공격력>(self);
	self.OnByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Each hit that the hero deals costs a share of its damage, limited by a share of the
		// hero's maximum life. A hit of 40 at 10 percent would cost 4, but with 100 maximum life
		// and a limit of 3 percent it costs 3.
		const int share = PercentOf(hit->GetData(index)->FinalValue(), self.EffectValue(1));
		const int most = PercentOf(self.Owner()->최대생명력(), self.EffectValue(3));
		hit->AddSubEntity(ActAsArtifact(self)->Add방어무시고정피해(std::min(share, most)), index);
	});
	// Any death but the hero's own heals, that of an ally too, and it does not matter who killed.
	self.On(Bus::on사망, [&self](const Who *dead, ActiveEntity *cause, int index) {
		if(dead != self.Owner())
			cause->AddSubEntity(ActAsArtifact(self)->Add회복(10), index);
	});
}
static void 독도마뱀(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		ActAsArtifact(self)->Add효과부여(EffectID::독성, self.EffectValue(0))->ApplyDataAndGraphic();
	});
	// This stage comes before the effect lands, so the poison is voided for the whole party and
	// need not be cured later. Other data of the same action are left alone.
	self.OnAtOurs(Bus::on효과부여할예정, [](ActiveEntity *gift, int index) {
		if(gift->GetData(index)->ref효과->id() == EffectID::중독)
			gift->GetData(index)->효과무효화();
	});
}

// --- the way through the tower

static void 쉽게배우는드로잉스킬(Artifact &self)
{
	self.On(Bus::on휴식진입, [&self] {
		// Each gift is an action with its own target, so everyone is healed by a share of their
		// own maximum life.
		GiveEach(self, Allies(), [&self](const Node &gift) {
			gift->Add회복(PercentOf(gift->대상캐릭터()->최대생명력(), self.EffectValue(0)));
		});
		Party::RestoreStamina(1);
		Fired(self);
	});
}
static void 함정의역사(Artifact &self)
{
	self.On(Bus::on타일도착, [&self](TileType tile) {
		if(tile == TileType::Trap)
			SkillTree::AddSkillPoint(self.EffectValue(0));
	});
	self.On(Bus::onCalc함정피해량, [&self](DataEntity *damage) {
		// The damage is set to zero while it is calculated, so there is nothing to heal
		// afterwards. The skill points come from the arrival and do not depend on this.
		damage->수치초기화(0);
		Fired(self);
	});
}
static void 락픽(Artifact &self)
{
	self.On(Bus::on타일도착, [&self](TileType tile) {
		if(tile != TileType::Treasure)
			return;
		Gold::Add(self.EffectValue(0));
		Fired(self);
	});
}
static void 약초바구니(Artifact &self)
{
	self.On(Bus::on층진입, [&self](int floor) {
		// The herb is not kept for later: a floor that is entered with full slots gives none.
		// Floor 6 is the last that gives one.
		if(floor > 6 || !Global_CampaignData::소모품::HasEmptySlot())
			return;
		Global_CampaignData::소모품::TryAdd소모품(ConsumableID::약초, nullptr, Arrival::Seen);
		Fired(self);
	});
}
static void 곰방대(Artifact &self)
{
	self.On(Bus::on휴식포인트남기고종료, [&self](int left) {
		SkillTree::AddSkillPoint(left * self.EffectValue(0));
		Fired(self);
	});
}
static void 음유석_회복(Artifact &self)
{
	// The size of the change does not matter. A step of 1 heals as much as a step of 10, and a
	// loss or a change of 0 does nothing.
	self.On(Bus::on성향수치변동, [&self](int change) {
		if(change <= 0)
			return;
		self.Owner()->ApplyWorld회복(self.EffectValue(0));
		Fired(self);
	});
}
static void 음유석_참회(Artifact &self) // evil deeds hurt, good ones teach
{
	self.On(Bus::on성향수치변동, [&self](int change) {
		// A loss has to be paid differently in each scene: in a fight as an action that is applied
		// and shown, on the map directly to the hero's life. In other scenes it costs nothing, and
		// Fired is not reached.
		const SceneType scene = Global_SceneManager::CurrentScene();
		if(change > 0)
			SkillTree::AddSkillPoint(self.EffectValue(1));
		else if(change < 0 && scene == SceneType::Combat)
			return ActAsArtifact(self)->Add방어무시고정피해(self.EffectValue(0))->ApplyDataAndGraphic();
		else if(change < 0 && scene == SceneType::World)
			self.Owner()->ApplyWorld피해(self.EffectValue(0));
		else
			return;
		Fired(self);
	});
}
static void 계약의반지(Artifact &self) // buys life for the pips of each roll
{
	self.On(Bus::on주사위굴림, [&self](const std::vector<Data_Dice *> &dice, bool) {
		const int price = PipsOf(dice);
		// The roll is paid in full or not at all. A hero who lacks 3 life still pays 9 gold for 9
		// pips, but one at full life pays nothing.
		if(!Gold::CanSpend(price) || self.Owner()->현재생명력 >= self.Owner()->최대생명력())
			return;
		Gold::ForceSubtract(price, Gold::Lost);
		self.Owner()->ApplyWorld회복(price);
		Fired(self);
	});
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::고급통계학, .rule = HeroStartsWith<EffectID::치명>},
    {.id = ArtifactID::쉽게배우는드로잉스킬, .rule = 쉽게배우는드로잉스킬},
    {.id = ArtifactID::함정의역사, .rule = 함정의역사},
    {.id = ArtifactID::녹용, .rule = 녹용},
    {.id = ArtifactID::락픽, .rule = 락픽},
    {.id = ArtifactID::칼날, .rule = 칼날},
    {.id = ArtifactID::나무껍질, .rule = 나무껍질},
    {.id = ArtifactID::정령석, .rule = HeroStartsWith<EffectID::면역>},
    {.id = ArtifactID::파이론의반지_저주,
     .properties = 거래불가,
     .rule = [](Artifact &self) { self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(-self.EffectValue(0)); }); },
     .onGet =
         [](Artifact &self) {
	         // The rule lowers the maximum whenever it is calculated; the refresh then brings the
	         // hero's life into line with it as soon as the ring is taken.
	         Teaches<SkillID::인페르노>(self);
	         self.Owner()->WorldRefresh생명력();
         }},
    {.id = ArtifactID::약초바구니, .rule = 약초바구니},
    {.id = ArtifactID::곰방대, .rule = 곰방대},
    {.id = ArtifactID::음유석_회복, .rule = 음유석_회복},
    {.id = ArtifactID::음유석_참회, .rule = 음유석_참회},
    {.id = ArtifactID::청동향로_저주, .properties = 거래불가, .rule = 청동향로_저주},
    {.id = ArtifactID::잿더미, .properties = 수치표시, .rule = 잿더미},
    {.id = ArtifactID::건전지, .properties = 수치표시, .rule = 건전지},
    {.id = ArtifactID::계약의반지, .rule = 계약의반지},
    {.id = ArtifactID::독도마뱀, .rule = 독도마뱀},
    {.id = ArtifactID::대리석조각, .rule = 대리석조각},
    {.id = ArtifactID::블러드레이디, .properties = 수치표시 | 모험가선호레어유물, .rule = 블러드레이디},
    {.id = ArtifactID::폭살검, .properties = 모험가선호레어유물, .rule = 폭살검},
    {.id = ArtifactID::골렘코어, .rule = HeroStartsWith<EffectID::면역>},
    {.id = ArtifactID::수다쟁이해골, .rule = 수다쟁이해골},
    {.id = ArtifactID::붉은송곳니, .rule = 붉은송곳니},
    {.id = ArtifactID::선인장, .rule = 선인장},
    {.id = ArtifactID::모래병사, .rule = 모래병사},
    {.id = ArtifactID::낙타의눈물, .properties = 수치표시, .rule = 낙타의눈물},
    {.id = ArtifactID::몽키스패너, .rule = 몽키스패너},
    {.id = ArtifactID::망가진튜라늄코어, .rule = 망가진튜라늄코어},
    {.id = ArtifactID::흑철건틀릿, .rule = 흑철건틀릿},
    {.id = ArtifactID::에바참치, .rule = 에바참치},
    {.id = ArtifactID::말라붙은고대의서, .rule = 말라붙은고대의서},
    {.id = ArtifactID::고풍스러운뱅글, .properties = 유물카운트제외, .rule = 고풍스러운뱅글},
    // The story asks for these.
    {.id = ArtifactID::할로윈초대장},
    {.id = ArtifactID::ID카드, .properties = 유물카운트제외},
    {.id = ArtifactID::지저분한ID카드},
    {.id = ArtifactID::생명의씨앗},
};
// Nothing reads this object: constructing it at program start is what hands the rows over. It
// stands below the table because objects of one file are initialised from top to bottom.
static const Members<ArtifactRow> added(rows);
