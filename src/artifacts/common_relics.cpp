// The small relics that a party finds everywhere.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/foretold.h"
#include "core/ids/consumable_id.h"
#include "core/ids/species_id.h"
#include "core/scene_manager.h"
#include "items/consumable.h"
#include "run/combat_set.h"
#include "run/dice.h"

#include <algorithm>
#include <utility>

using Party = Global_CampaignData::캐릭터;
using Gold = Global_CampaignData::유물::금화;
using World = Global_CampaignData::월드;
using SkillTree = Global_CampaignData::스킬트리;
using enum ArtifactProperty;

// Somebody without block who still has 철갑 doesn't count as bare.
static bool IsBare(const Who &who) { return who.현재방어도 == 0 && !who.HasEffect(EffectID::철갑); }

// --- harder hits

static void 녹슨단검(Artifact &self)
{
	WhenWeAttack(self, [&self](DataEntity &damage, Who *victim) {
		if(victim && victim->relativeOrder() == 0)
			damage.Add증가량(self.EffectValue(0));
	});
}
static void 송곳(Artifact &self)
{
	WhenWeAttack(self, [&self](DataEntity &damage, Who *victim) {
		// The 1 stands for the hit itself, so the row's number is only what comes on top.
		if(victim && IsBare(*victim))
			damage.Add배수(1 + Percent(self.EffectValue(0)));
	});
}
static void 검은화살촉(Artifact &self)
{
	WhenWeAttack(self, [&self](DataEntity &damage, Who *victim) {
		// The comparison is strict, so those who tie for the lowest life all qualify: among 12, 8
		// and 8 either of the two with 8 takes the extra damage. The pointer is read only after
		// the test for null below.
		const auto isWeaker = [victim](const Who &other) { return other.현재생명력 < victim->현재생명력; };
		if(victim && !HasAvailableWithCondition(victim->characterSide, isWeaker))
			damage.Add증가량(self.EffectValue(0));
	});
}
static void 톱(Artifact &self)
{
	WhenWeAttack(self, [&self](DataEntity &damage, Who *victim) {
		if(victim && victim->Is행동불가상태이상())
			damage.Add증가량(self.EffectValue(0));
	});
}
static void 양날대검(Artifact &self) // cuts everybody, whoever swings it
{
	// The real hit and its forecast share this lambda, so that the number shown beforehand agrees
	// with the blow. It asks whose turn it is, not who strikes or who is struck, so the party's
	// own members are cut as well. A hit of 0 stays 0.
	const auto cut = [&self](DataEntity &damage) {
		if(IsAllyTurn() && damage.FinalValue() > 0)
			damage.Add증가량(self.EffectValue(0));
	};
	// Both listeners take a copy of cut, because the local one is gone when this function returns.
	self.On(Bus::on피해입을예정, [cut](ActiveEntity *hit, int index) { cut(*hit->GetData(index)); });
	self.On(Bus::onCalc피해입을예측,
	        [cut](Who *, Who *, ICombatTargetSelectable *, DataEntity *damage) { cut(*damage); });
}
static void 숟가락(Artifact &self) // a hundred feeble hits, then more strength for the rest of the run
{
	constexpr int practice = 100;
	WhenIAttack(self, [&self](DataEntity &damage) {
		// The penalty ends when the counter reaches 100; until then each attack loses the row's
		// first number.
		if(self.value < practice)
			damage.Add증가량(-self.EffectValue(0));
	});
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.value >= practice)
			return;
		// The counter still reads 99 while the hundredth hit is handled, since that hit is counted
		// by the entity added below. The strength is given twice over: as an effect inside this
		// fight, and as one of the party's lasting effects. From 100 on the return above keeps it
		// from being given again.
		if(self.value == practice - 1) {
			hit->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::공격력, self.EffectValue(1)), index);
			Party::전역효과::Add효과(EffectID::Outer_공격력증가, self.EffectValue(1));
		}
		hit->AddPreprocessEntity(Counts(self), index);
	});
}
static void 수리검(Artifact &self)
{
	self.OnOurs(Bus::onCalc치명타율, [&self](Who *, Who *, DataEntity *chance) {
		if(IsNight())
			chance->Add증가량(self.EffectValue(0));
	});
}
static void 돋보기(Artifact &self)
{
	self.OnOurs(Bus::onCalc치명타피해량,
	            [&self](Who *, Who *, DataEntity *damage) { damage->Add증가량(self.EffectValue(0)); });
}
static void 미늘창(Artifact &self)
{
	// Counts when the hit took the last of an enemy's armour and the enemy lived. The effects are
	// given in the name of the attacker, not of the relic.
	self.OnCausedByOurs(Bus::on방어피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		if(self.IsTheirs(hit->대상캐릭터()) && hit->GetData(index)->TookLastArmour())
			hit->AddSubEntity(Then(hit->주체캐릭터.get(), hit->대상캐릭터())
			                      ->Add효과부여(EffectID::출혈, self.EffectValue(0))
			                      ->Add효과부여(EffectID::상처, self.EffectValue(1)),
			                  index);
	});
	// The forecast repeats the conditions of the real hit but only foretells the two effects.
	// Change one listener and the other must follow, or players are shown something else than what
	// happens.
	self.OnOurs(Bus::onCalc피해입음예측, [&self](Who *, Who *victim, ICombatTargetSelectable *, DataEntity *damage) {
		if(self.IsTheirs(victim) && damage->TookLastArmour()) {
			ForetellGift(*damage, *victim, EffectID::출혈, self.EffectValue(0));
			ForetellGift(*damage, *victim, EffectID::상처, self.EffectValue(1));
		}
	});
}
static void 서리단검(Artifact &self)
{
	self.OnCausedByOurs(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		// A hit may have no parent, so that is tested first. Only hits that come from the dagger
		// throw qualify, not other attacks of the party.
		if(hit->parentEntity && hit->parentEntity->type == ActiveEntity::Halfrin_단검던지기)
			hit->AddSubEntity(ActAsArtifact(self, hit->대상캐릭터())->Add효과부여(EffectID::동상, self.EffectValue(0)),
			                  index);
	});
}
static void 안경(Artifact &self)
{
	self.OnOurs(Bus::onCalc사거리, [](Who *, DataEntity *range) { range->Add증가량(1); });
}

static void 대못(Artifact &self) // drives in what ails them already
{
	self.OnCausedByMe(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		Who *victim = hit->대상캐릭터();
		// An empty event that collects the bites, so that they hang on the hit as one blow. Bites
		// may return an empty node for an effect that has none, and a blow without bites isn't
		// added at all.
		const Node blow = ActAsArtifact(self, victim)->Add추상이벤트();
		for(const Ref<Effect> &ailment : victim->effectList.All())
			if(const Node bite = Bites(*ailment, victim, false, Percent(self.EffectValue(0))))
				blow->AddSubEntity(bite, 0);
		if(!blow->GetSubEntities(0).empty())
			hit->AddSubEntity(blow, index);
	});
}

// --- armour

static void 허름한갑옷(Artifact &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		GiveEach(self, Allies(), [&self](const Node &gift) { gift->Add효과부여(EffectID::갑옷, self.EffectValue(0)); });
	});
}
static void 유대의실타래(Artifact &self) // who holds together is covered together
{
	self.OnAtMe(Bus::on방어도획득할예정_획득확정됨, [&self](ActiveEntity *block, int index) {
		// The block given below can reach the hero and raise this same event. Without this return
		// the relic would answer itself without end.
		if(block->주체유물.get() == &self)
			return;
		int favour = 0;
		for(const Who *ally : Allies())
			if(ally->Is동료로취급함())
				favour += std::max(ally->친밀도수치값(), 0);
		OnEach(block, index, Allies(), [&self, favour](Who *ally) {
			return ActAsArtifact(self, ally)->Add방어도(self.EffectValue(0) + favour * self.EffectValue(1));
		});
	});
}
static void 조개껍질(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과부여시점, [&self](Who *ally) {
		// The luck is tried separately for each ally whose turn begins, and the row's second
		// number is the block that a success brings.
		if(HasLuck(SeedType::조개껍데기, self.EffectValue(0)))
			ActAsArtifact(self, ActiveEntity::Artifact_조개껍데기, ally)
			    ->Add방어도(self.EffectValue(1))
			    ->ApplyDataAndGraphic();
	});
}
static void 호두껍질(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		Who &hero = *self.Owner();
		// The share is of the life that is missing: a hero with 30 of 80 and a 20 in the row gets
		// 20 percent of 50, which is 10.
		ActAsArtifact(self)
		    ->Add효과부여(EffectID::철갑, PercentOf(hero.최대생명력() - hero.현재생명력, self.EffectValue(0)))
		    ->ApplyDataAndGraphic();
	});
}
static void 표주박(Artifact &self) // the first block of a turn, in tenths
{
	// Listens to all block and then asks who receives it, since the giver may be somebody else. A
	// 5 in the row makes the factor 1.5. The test is that the receiver has no block at this
	// moment.
	self.On(Bus::onCalc획득할방어도, [&self](Who *, Who *receiver, DataEntity *block) {
		if(self.IsOurs(receiver) && receiver->현재방어도 == 0)
			block->Add배수(1 + static_cast<float>(self.EffectValue(0)) * 0.1f);
	});
}
static void 아르마딜로(Artifact &self)
{
	self.OnAtOurs(Bus::on효과부여, [&self](ActiveEntity *gift, int index) {
		const Effect &given = *gift->GetData(index)->ref효과;
		// The amount of an effect can be negative, hence the absolute value: an ailment of -3 with
		// a 2 in the row gives 6.
		if(given.is부정적인효과())
			gift->AddSubEntity(ActAsArtifact(self, gift->대상캐릭터())
			                       ->Add효과부여(EffectID::철갑, self.EffectValue(0) * std::abs(given.EffectAmount())),
			                   index);
	});
}
static void 파라솔(Artifact &self) // opens once enough block was gathered
{
	const auto gather = [&self](ActiveEntity *cause, int index, int amount) {
		if(amount <= 0)
			return;
		// The counter hasn't moved yet, so the new amount is added for the test. When it opens,
		// the counter goes back to 0 and the surplus is lost: with 50 needed, 45 gathered and 20
		// coming in, the change is -45 and not a carry of 15.
		const bool opens = self.value + amount >= self.EffectValue(0);
		if(opens)
			OnEach(cause, index, Allies(), [&self](Who *ally) {
				// Who is immune already gets an empty node, so immunity isn't piled up.
				return ally->HasEffect(EffectID::면역)
				           ? Node()
				           : ActAsArtifact(self, ally)->Add효과부여(EffectID::면역, self.EffectValue(1));
			});
		cause->AddPreprocessEntity(Counts(self, opens ? -self.value : amount), index);
	};
	self.OnAtOurs(Bus::on방어도획득, [gather](ActiveEntity *block, int index) {
		gather(block, index, block->GetData(index)->FinalValue());
	});
	self.OnAtOurs(Bus::on효과부여, [gather](ActiveEntity *gift, int index) {
		const Effect &given = *gift->GetData(index)->ref효과;
		// 철갑 fills the parasol like block does, except when it is handed out by an action of the
		// type 방어도초기화.
		if(given.id() == EffectID::철갑 && gift->type != ActiveEntity::방어도초기화)
			gather(gift, index, given.EffectAmount());
	});
}
static void 세실문양(Artifact &self) // for who stands in front, on both sides
{
	self.On(Bus::on전투시작, [&self] {
		const Node mark = ActAsArtifact(self, ActiveEntity::Artifact_세실문양, nullptr)->Add추상이벤트();
		// Either side may have nobody available, so each is tested. Both gifts hang on one event
		// and are applied together.
		for(Who *first : {GetFirstAvailable(CharacterSide::Ally), GetFirstAvailable(CharacterSide::Enemy)})
			if(first)
				mark->AddSubEntity(ActAsArtifact(self, first)->Add효과부여(EffectID::방어력, self.EffectValue(0)), 0);
		mark->ApplyDataAndGraphic();
	});
}

// --- who lives on

static void 백골(Artifact &self)
{
	self.OnAtMe(Bus::onCalc데들리, [&self](ActiveEntity *hit, int index, DataEntity *chance) {
		// With no charges left nothing happens, and a chance of 100 or more needs no help, so no
		// charge is spent on it.
		if(self.value <= 0 || chance->FinalValue() > 99)
			return;
		chance->Add추가량(100);
		hit->AddSubEntity(Counts(self, OneCharge(self)), index);
	});
}
static void 오래된물병(Artifact &self) // some potions in fights, then a draught for everybody
{
	self.On(Bus::on소모품사용, [&self](const Consumable *item) {
		if(Global_SceneManager::CurrentScene() != SceneType::Combat || !item->Has(ConsumableProperty::Potion))
			return;
		Count(self);
		// Compared after the potion was counted, so the potion that reaches the number is the one
		// that brings the draught. Then the counter is taken back by its own value, to 0, and each
		// ally is healed by their full maximum.
		if(self.value != self.EffectValue(0))
			return;
		Count(self, -self.value);
		GiveEach(self, Allies(), [](const Node &draught) { draught->Add회복(draught->대상캐릭터()->최대생명력()); });
	});
}
static void 생명의오르골(Artifact &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		GiveEach(self, Allies(), [&self](const Node &tune) {
			Who &ally = *tune->대상캐릭터();
			// Heals a share of the missing life, worked out for each ally: with 50 of 90 and a 10
			// in the row that is 4.
			tune->Add회복(PercentOf(ally.최대생명력() - ally.현재생명력, self.EffectValue(0)));
		});
	});
}
static void 맹수의가죽(Artifact &self) // a hunter that feeds on its prey, and wildest when hurt
{
	OnceMyTurnHasBegun(self, [&self] {
		Who &hero = *self.Owner();
		// Multiplied out so that no integer division rounds the share away. The limit itself
		// counts: 24 of 80 with a 30 in the row is 2400 against 2400, so the points are given.
		if(hero.현재생명력 * 100 <= hero.최대생명력() * self.EffectValue(0))
			ActAsArtifact(self)->AddAP변동(self.EffectValue(1))->ApplyDataAndGraphic();
	});
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		// The lasting maximum is raised at once, while the healing by the same number joins the
		// action that killed. The counter is a tally of kills; this rule doesn't read it.
		Party::전역효과::최대생명력영구증가(self.EffectValue(2));
		cause->AddSubEntity(ActAsArtifact(self)->Add회복(self.EffectValue(2)), index);
		cause->AddSubEntity(Counts(self), index);
	});
}
static void 뱀의비늘(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// The weakest is meant by share of life, not by points, and there may be nobody to choose.
		if(Who *weakest = 생명력비율이가장낮은캐릭터(CharacterSide::Ally, true))
			ActAsArtifact(self, weakest)->Add효과부여(EffectID::재생, self.EffectValue(0))->ApplyDataAndGraphic();
	});
}
static void 먹물주머니(Artifact &self)
{
	self.OnAtOurs(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		Who *ally = hit->대상캐릭터();
		// Needs an attacker from outside the party, so damage without a source is left out. An
		// ally who still has 연막 gets no more of it.
		if(!hit->주체없음() && !self.IsOurs(hit->주체캐릭터.get()) && ally->GetEffectValue(EffectID::연막) < 1)
			hit->AddSubEntity(ActAsArtifact(self, ActiveEntity::Artifact_먹물주머니, ally)
			                      ->Add효과부여(EffectID::연막, self.EffectValue(0)),
			                  index);
	});
}
static void 환영나비(Artifact &self) // flutters round one enemy and two of the party
{
	const auto settleOn = [&self](Who *who) {
		return ActAsArtifact(self, ActiveEntity::Artifact_환영나비, who)
		    ->Add효과부여(EffectID::회피, self.EffectValue(0));
	};
	self.On(Bus::on전투시작, [settleOn] {
		// The enemy is drawn before the ally and with the same seed type, so swapping the two
		// draws could change what a seed brings. Without an enemy the allies get nothing either.
		Who *enemy = GetRandomAvailableCharacter(CharacterSide::Enemy, SeedType::환영나비, true);
		if(!enemy)
			return;
		Characters allies = Allies();
		// Of three allies one is dropped at random. With one or two nobody is dropped and no
		// number is drawn.
		if(allies.size() > 2)
			allies.erase(allies.begin() + Global_Random::GetRandom(SeedType::환영나비)->Next(0, 3));
		// The gift to the enemy is the root and those to the allies hang on it, so one call
		// applies them all.
		OnEach(settleOn(enemy), 0, allies, settleOn)->ApplyDataAndGraphic();
	});
}

// --- the beginning of a fight and of turns

static void 난쟁이의투구(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		const TileType tile = World::currentCombatSet()->tileType;
		if(IsEliteOrBoss(tile))
			GiveEach(self, Allies(),
			         [&self](const Node &gift) { gift->Add효과부여(EffectID::면역, self.EffectValue(0)); });
	});
}
static void 월광도(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Both effects use the row's second number; the first is the lasting strength that onGet
		// gives once.
		if(IsNight())
			ActAsArtifact(self)
			    ->Add효과부여(EffectID::치명, self.EffectValue(1))
			    ->Add효과부여(EffectID::공격력, self.EffectValue(1))
			    ->ApplyDataAndGraphic();
	});
}
static void 해골견갑(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Whole hundreds count: 350 gold gives 3, and less than 100 gives 0. Gaining the relic
		// takes all the gold there is, so the strength comes from what is gathered afterwards.
		GiveEach(self, AlliesOf(SpeciesID::Feline),
		         [](const Node &gift) { gift->Add효과부여(EffectID::공격력, Gold::CurrentAmount() / 100); });
	});
}
static void 비상용초코바(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과부여시점, [&self](Who *ally) {
		// This is the ally's own count of turns, not that of the fight.
		if(ally->TurnCount() == 1)
			ActAsArtifact(self, ally)->AddAP변동(1)->ApplyDataAndGraphic();
	});
}
static void 분재(Artifact &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		if(Who *enemy = GetRandomAvailableCharacter(CharacterSide::Enemy, SeedType::랜덤캐릭터, true))
			ActAsArtifact(self, enemy)->Add효과부여(EffectID::씨앗, self.EffectValue(0))->ApplyDataAndGraphic();
	});
}

// --- the use of skills

static void 오래된부적(Artifact &self) // a kill makes the hero forget what was used already
{
	WhenIHaveKilled(self, [&self](const Who *dead, ActiveEntity *, int) {
		if(self.IsTheirs(dead))
			self.note = 1;
	});
	self.On(Bus::on전투행동, [&self](Who *) {
		// A kill only leaves a mark, and the reset waits for this event. The exchange clears the
		// mark, so several kills before it bring one reset.
		if(std::exchange(self.note, 0))
			self.Owner()->progress.ResetAllOverload();
	});
}
static void 낫(Artifact &self)
{
	self.OnOurs(Bus::on스킬AP소모, [&self](Who *ally, Data_Skill *, int points) {
		if(TurnCount() == 1 && points > 0)
			ActAsArtifact(self, ally)->Add효과부여(EffectID::연참, points)->ApplyDataAndGraphic();
	});
	// The forecast comes before any points are spent, so the cost of the skill takes their place:
	// one that costs 2 is foretold 2 more damage. A means without a skill adds nothing, and a
	// negative cost counts as 0.
	self.OnOurs(Bus::onCalc피해량예측, [](Who *, Who *, ICombatTargetSelectable *means, DataEntity *damage) {
		if(Data_Skill *skill = means->refSkill(); skill && TurnCount() == 1)
			damage->Add증가량(std::max(skill->CostNow(), 0));
	});
}
static void 다트(Artifact &self)
{
	self.OnMine(Bus::on스킬사용, [&self](Who *, Data_Skill *, Data_CombatTarget *) {
		// The use at hand isn't counted yet, hence the + 1: with a 3 in the row the third skill of
		// a turn gives the effect. The counter runs on past that number, so a fourth skill gives
		// nothing.
		if(self.value + 1 == self.EffectValue(0))
			ActAsArtifact(self)->Add효과부여(EffectID::집중, self.EffectValue(1))->ApplyDataAndGraphic();
		Count(self);
	});
	self.OnMine(Bus::on개별턴종료_효과회수시점, [&self](Who *) { Count(self, -self.value); });
	// A fight can end in the middle of a turn, before the listener above has cleared the counter.
	StartsAnewEachFight(self);
}

// --- the way through the tower

static void 가죽침낭(Artifact &self)
{
	self.On(Bus::on휴식진입, [&self] { Party::전역효과::Add효과(EffectID::Outer_상쾌함, self.EffectValue(0)); });
}
static void 황금방석(Artifact &self)
{
	self.On(Bus::on휴식, [&self] {
		Gold::Add(self.EffectValue(0));
		Fired(self);
	});
}
static void 전투교본(Artifact &self)
{
	self.On(Bus::onSP소모, [&self](int spent) {
		self.ApplyWorld유물수치변동(spent);
		// Integer division, so only full batches count: 7 collected with a batch of 3 makes 2,
		// each worth the row's second number.
		const int points = self.value / self.EffectValue(0) * self.EffectValue(1);
		if(points <= 0)
			return;
		SkillTree::AddSkillPoint(points);
		self.ApplyWorld유물수치변동(-points * self.EffectValue(0));
		Fired(self);
	});
}
static void 착시그림(Artifact &self)
{
	self.On(Bus::on타일도착, [&self](TileType tile) {
		if(tile != TileType::Trap)
			return;
		// Raised directly, without the event for the display, as this relic has no 수치표시.
		++self.value;
		Party::RestoreStamina(self.EffectValue(0));
		Fired(self);
	});
}
static void 주사위컵(Artifact &self) // one free roll on each floor
{
	self.On(Bus::onCalc리롤소모값, [&self](DataEntity *cost) {
		if(self.value > 0)
			cost->수치초기화(0);
	});
	// The charge is taken by the roll and not by the question of its price, which can be asked
	// without rolling.
	self.On(Bus::on주사위리롤, [&self] {
		if(self.value <= 0)
			return;
		self.ApplyWorld유물수치변동(-1);
		Fired(self);
	});
	self.On(Bus::on층진입, [&self](int floor) {
		// Refills an empty cup only, so an unused roll isn't added to the next. Beyond floor 6
		// there are no more refills.
		if(floor <= 6 && self.value == 0)
			self.ApplyWorld유물수치변동(1);
	});
}
static void 부서진주사위조각(Artifact &self)
{
	self.On(Bus::on주사위굴림, [&self](const std::vector<Data_Dice *> &dice, bool) {
		// A die thrown alone counts several times: with a 2 in the row a single 4 adds 8, while a
		// 4 and a 3 together add 7. One roll brings one potion at most and the rest is kept: 28 +
		// 8 with 30 needed leaves 6.
		self.ApplyWorld유물수치변동(PipsOf(dice) * (dice.size() == 1 ? self.EffectValue(1) : 1));
		if(self.value >= self.EffectValue(0)) {
			self.ApplyWorld유물수치변동(-self.EffectValue(0));
			Global_CampaignData::소모품::TryAdd소모품(ConsumableID::주사위포션);
		}
		Fired(self);
	});
}
static void Get월계관(Artifact &self) // a wreath for beginners: each class takes a leaf
{
	// Classes taken before the relic was found are deducted at once: a 5 in the row and a grade of
	// 2 leave 3, as counter and as lasting strength. Later each new class takes 1 from both, so
	// the two stay in step.
	self.value = self.EffectValue(0) - Party::전직등급();
	Party::전역효과::공격력영구증가(self.value);
}
static void 월계관(Artifact &self)
{
	self.On(Bus::on전직, [&self](Who *) {
		self.ApplyWorld유물수치변동(-1);
		Party::전역효과::공격력영구증가(-1);
	});
}
static void 나무컵(Artifact &self) // a quick win is worth more
{
	self.On(Bus::on전투승리, [] {
		// The luck is asked first, so it is tried at slow wins too; swapping the tests would
		// change when it is drawn. The win must come by the third turn.
		if(!HasLuck(SeedType::나무컵, 70) || TurnCount() >= 4)
			return;
		// Sets 1 to 6 move up by one, so 6 becomes 7; 100 becomes 8, and others stay as they are.
		const auto better = [](int set) { return set >= 1 && set <= 6 ? set + 1 : set == 100 ? 8 : set; };
		if(ExchangeRewardSet(better) == 200) // there is none
			World::currentCombatSet()->AddConditionalReward("GOLD_70", false);
	});
}

// Designated initializers must follow the order of the fields in ArtifactRow. A hook left out
// stays null and is skipped; a relic without a rule, such as 풍선껌, does its work when it is gained.
static const ArtifactRow rows[] = {
    {.id = ArtifactID::녹슨단검, .rule = 녹슨단검},
    {.id = ArtifactID::허름한갑옷, .rule = 허름한갑옷},
    {.id = ArtifactID::백골, .properties = 수치표시, .rule = 백골, .onGet = CountsFrom<0>},
    {.id = ArtifactID::오래된물병, .properties = 수치표시, .rule = 오래된물병},
    {.id = ArtifactID::유대의실타래, .rule = 유대의실타래},
    {.id = ArtifactID::조개껍질, .rule = 조개껍질},
    {.id = ArtifactID::호두껍질, .rule = 호두껍질},
    {.id = ArtifactID::가죽침낭, .rule = 가죽침낭},
    {.id = ArtifactID::표주박, .rule = 표주박},
    {.id = ArtifactID::생명의오르골, .rule = 생명의오르골},
    {.id = ArtifactID::송곳, .rule = 송곳},
    {.id = ArtifactID::난쟁이의투구, .rule = 난쟁이의투구},
    {.id = ArtifactID::오래된부적, .rule = 오래된부적},
    {.id = ArtifactID::전투교본, .properties = 수치표시, .rule = 전투교본},
    {.id = ArtifactID::수리검, .rule = 수리검},
    {.id = ArtifactID::검은화살촉, .rule = 검은화살촉},
    {.id = ArtifactID::풍선껌, .onGet = [](Artifact &self) { Party::RestoreStamina(self.EffectValue(0)); }},
    {.id = ArtifactID::츄르, .properties = 수치표시, .onGet = CountsFrom<0>}, // for the shops
    {.id = ArtifactID::성냥개비, .rule = AlliesStartWith<EffectID::불꽃>},
    {.id = ArtifactID::아르마딜로, .rule = 아르마딜로},
    {.id = ArtifactID::대못, .rule = 대못},
    {.id = ArtifactID::착시그림, .rule = 착시그림},
    {.id = ArtifactID::맹수의가죽, .properties = 수치표시, .rule = 맹수의가죽},
    {.id = ArtifactID::파라솔, .properties = 수치표시, .rule = 파라솔},
    {.id = ArtifactID::뱀의비늘, .rule = 뱀의비늘},
    {.id = ArtifactID::황금방석, .rule = 황금방석},
    {.id = ArtifactID::안경, .rule = 안경},
    {.id = ArtifactID::주사위컵,
     .properties = 수치표시,
     .rule = 주사위컵,
     .onGet = [](Artifact &self) { self.value = 1; }},
    {.id = ArtifactID::월계관, .properties = 수치표시, .rule = 월계관, .onGet = Get월계관},
    {.id = ArtifactID::미늘창, .rule = 미늘창},
    {.id = ArtifactID::부서진주사위조각, .properties = 수치표시, .rule = 부서진주사위조각},
    {.id = ArtifactID::비상용초코바, .rule = 비상용초코바},
    {.id = ArtifactID::월광도,
     .rule = 월광도,
     .onGet = [](Artifact &self) { Party::전역효과::공격력영구증가(self.EffectValue(0)); }},
    {.id = ArtifactID::먹물주머니, .rule = 먹물주머니},
    {.id = ArtifactID::환영나비, .rule = 환영나비},
    {.id = ArtifactID::숟가락, .properties = 수치표시, .rule = 숟가락},
    {.id = ArtifactID::나무컵, .rule = 나무컵},
    {.id = ArtifactID::낫, .rule = 낫},
    {.id = ArtifactID::다트, .properties = 수치표시, .rule = 다트},
    {.id = ArtifactID::돋보기, .rule = 돋보기},
    {.id = ArtifactID::분재, .rule = 분재},
    {.id = ArtifactID::서리단검, .rule = 서리단검},
    {.id = ArtifactID::세실문양, .rule = 세실문양},
    {.id = ArtifactID::양날대검, .rule = 양날대검},
    {.id = ArtifactID::톱, .rule = 톱},
    {.id = ArtifactID::해골견갑,
     .rule = 해골견갑,
     .onGet = [](Artifact &) { Gold::ForceSubtract(Gold::CurrentAmount(), Gold::Lost); }},
};
// Constructed at program start, which enters the rows. They are static because each Artifact keeps
// a reference to its row.
static const Members<ArtifactRow> added(rows);
