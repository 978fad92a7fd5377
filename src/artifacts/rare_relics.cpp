// Relics that a party builds its way of fighting on.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/ids/choice_reward_title.h"
#include "core/ids/consumable_id.h"
#include "core/ids/dice_type.h"
#include "core/ids/species_id.h"
#include "core/ids/tile_type.h"
#include "core/random.h"
#include "core/scene_manager.h"
#include "engine/object.h"
#include "items/consumable.h"
#include "run/dice.h"
#include "run/reward.h"
#include "run/reward_generator.h"

#include <algorithm>
#include <iterator>

using Party = Global_CampaignData::캐릭터;
using Gold = Global_CampaignData::유물::금화;
using Relics = Global_CampaignData::유물;
using World = Global_CampaignData::월드;
using SkillTree = Global_CampaignData::스킬트리;
using Clock = Global_CampaignData::환경;
using enum ArtifactProperty;

static bool IsHit(const ActiveEntity &hit) { return hit.type != ActiveEntity::반격; } // not merely answered

// --- the turn of the party

static void 광대의동전(Artifact &self) // heads for the party, tails for the others
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		static constexpr EffectID heads[] = {EffectID::강화, EffectID::칼날, EffectID::독성, EffectID::화염,
		                                     EffectID::재생};
		static constexpr EffectID tails[] = {EffectID::무방비, EffectID::출혈, EffectID::중독, EffectID::화상};
		// Both sides are checked before the coin is tossed, so an empty field uses up no random
		// number.
		if(!HasAvailable(CharacterSide::Ally) || !HasAvailable(CharacterSide::Enemy))
			return;
		Global_Random::RandomClass &luck = *Global_Random::GetRandom(SeedType::광대의동전);
		// One toss decides for everybody, but each of them then draws an effect of their own.
		const bool isHeads = luck.Next(0, 100) < self.EffectValue(0);
		OnEach(ActAsArtifact(self, ActiveEntity::Artifact_광대의동전, self.Owner())->Add추상이벤트(), 0,
		       isHeads ? Allies() : Enemies(),
		       [&](Who *who) {
			       // The bounds have to match the lengths of the tables, 5 and 4. Next leaves out
			       // its upper bound, so the last index drawn is 4 or 3. Whoever adds an effect
			       // above must raise the bound here, or it will not come up.
			       const EffectID gift = isHeads ? heads[luck.Next(0, 5)] : tails[luck.Next(0, 4)];
			       return ActAsArtifact(self, who)->Add효과부여(gift, 1);
		       })
		    ->ApplyDataAndGraphic();
	});
}
static void 백작의깃발(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과적용시점, [&self](Who *ally) {
		if(ally != self.Owner())
			ActAsArtifact(self, ally)->AddAP변동(self.EffectValue(0))->ApplyDataAndGraphic();
	});
}
static void 해골열쇠(Artifact &self) // an archer at the edge of the field shoots at whoever hides behind the rest
{
	self.On(Bus::on팀별턴종료, [&self](CharacterSide side) {
		// This is the last available enemy, and it is null when none is left. The event is heard
		// for both sides, so the side has to be tested too.
		Who *farthest = GetLastAvailable(CharacterSide::Enemy);
		if(side == CharacterSide::Ally && farthest)
			ActAsArtifact(self, ActiveEntity::Artifact_해골열쇠, farthest)
			    ->Add피해(self.EffectValue(0))
			    ->AddSubEntity(ActAsArtifact(self, farthest)->Add효과부여(EffectID::중독, self.EffectValue(1)), 0)
			    ->ApplyDataAndGraphic();
	});
}
static void 피뢰침(Artifact &self)
{
	self.OnMine(Bus::on팀별턴시작_타워실드, [&self](CharacterSide) {
		if(!HasLuck(SeedType::피뢰침, self.EffectValue(0)))
			return;
		// The bolt picks a place and not a character, so it can strike where nobody stands. Both
		// actions below aim at the place for the same reason.
		const Data_CombatPosition place = Data_CombatPosition::RandomEnemy();
		Who *struck = place.대상캐릭터();
		// An empty place gets the base of 8. A character with 50 maximum life takes 8 + 5 = 13.
		const int damage = 8 + (struck && !struck->IsDisposed() ? PercentOf(struck->최대생명력(), 10) : 0);
		ActiveEntity::Create(ActiveEntity::Artifact_피뢰침, &self, place, nullptr)
		    ->Add고정피해(damage)
		    ->AddSubEntity(
		        ActiveEntity::Create(ActiveEntity::DataOnly, &self, place, nullptr)->Add효과부여(EffectID::혼절, 1), 0)
		    ->ApplyDataAndGraphic();
	});
}
// Day is 0, evening 1 and night 2. The flower keeps this number as its counter.
static int TimeOfDay() { return Clock::is저녁() ? 1 : Clock::is밤() ? 2 : 0; }
static void 시간의꽃(Artifact &self) // its petals follow the sun
{
	// The world changes a counter by steps and does not set it, so the difference is passed: from
	// night to day that is 0 - 2.
	self.On(Bus::on시간흐름, [&self](int) { self.ApplyWorld유물수치변동(TimeOfDay() - self.value); });
	self.OnMine(Bus::on팀별턴시작_후처리, [&self](CharacterSide) {
		// The evening is the generous time: everyone gets both gifts. By day and by night one
		// random ally gets one of them, so the target is drawn after this branch.
		if(Clock::is저녁())
			return GiveEach(self, Allies(), [&self](const Node &gift) {
				gift->Add효과부여(EffectID::날카로움, self.EffectValue(1))->Add방어도(self.EffectValue(2));
			});
		Who *ally = GetRandomAvailableCharacter(CharacterSide::Ally, SeedType::시간의꽃, false);
		if(!ally)
			return;
		if(Clock::is낮())
			ActAsArtifact(self, ally)->Add효과부여(EffectID::날카로움, self.EffectValue(0))->ApplyDataAndGraphic();
		else if(Clock::is밤())
			ActAsArtifact(self, ally)->Add방어도(self.EffectValue(3))->ApplyDataAndGraphic();
	});
}

// --- attacks of the hero

static void 영혼의활(Artifact &self) // shoots as the hero moves in its own turn, the farther the harder
{
	self.OnMine(Bus::on이동, [&self](Who *hero, ActiveEntity *cause, int index) {
		Who *farthest = GetLastAvailable(CharacterSide::Enemy);
		// The hero can also be moved in the turn of another, by a push for instance. Then another
		// character has the focus and no arrow flies.
		if(hero != FocusedCharacter() || !farthest)
			return;
		// Both orders count from the line between the sides, so two characters who face each other
		// there are 0 + 0 + 1 = 1 apart. A hero at 1 and an enemy at 3 are 5 apart, and
		// EffectValue(1) is added five times.
		const int distance = hero->characterOrder + farthest->characterOrder + 1;
		cause->AddSubEntity(ActAsArtifact(self, ActiveEntity::Artifact_영혼의활, farthest)
		                        ->Add방어무시피해(self.EffectValue(0) + self.EffectValue(1) * distance)
		                        ->Add효과부여(EffectID::혼절, self.EffectValue(2)),
		                    index);
	});
}
static void 쿠룬타의쇠망치(Artifact &self) // after some hits at one enemy the next one breaks the armour
{
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, Data_Skill *skill, Data_CombatTarget *target) {
		// The hits do not tell which skill they come from, so note remembers before the first one
		// lands whether the attack is aimed at one enemy. Skills that are no attacks leave it as
		// it is.
		if(skill->Has(SkillProperty::공격스킬로분류))
			self.note = HitsOne(*skill, target->targetType);
	});
	const auto counts = [&self](const ActiveEntity &hit) {
		return self.note && IsHit(hit) && self.IsTheirs(hit.대상캐릭터());
	};
	self.OnByMe(Bus::on피해입음, [&self, counts](ActiveEntity *hit, int index) {
		// Counted after the hit, while the test for the breaking blow comes before it. With
		// EffectValue(0) at 3, three hits fill the counter and the fourth breaks.
		if(counts(*hit))
			hit->AddSubEntity(Counts(self), index);
	});
	self.OnByMe(Bus::on피해입을예정, [&self, counts](ActiveEntity *hit, int index) {
		if(!counts(*hit) || self.value < self.EffectValue(0))
			return;
		Who *victim = hit->대상캐릭터();
		// The armour is taken by a sub-action, so this hit needs its own leave to ignore the
		// block.
		hit->GetData(index)->AddProperty(DataEntity::방어도무시);
		// Block is datum 0 and plating datum 1, on which the counter hangs. The breaking hit still
		// counts itself: 3 - 3 + 1 leaves 1, the first hit of the next round.
		const Node blow = ActAsArtifact(self, ActiveEntity::Artifact_쿠룬타의쇠망치, victim)
		                      ->Add방어도지정(0)
		                      ->Add효과제거(EffectID::철갑)
		                      ->AddSubEntity(Counts(self, -self.value), 1);
		// Looks at the victim before the blow is applied; afterwards there would be no armour to
		// find. This datum is added last, so the index used above stays right.
		if(victim->HasEffect(EffectID::철갑) || victim->현재방어도 > 0)
			blow->Add효과부여(EffectID::방어력, -self.EffectValue(1));
		hit->AddSubEntity(blow, index);
	});
}
static void 강철밤송이(Artifact &self) // the hero strikes back at all of them
{
	self.OnCausedByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		// Goes on for answers alone, and not for those that this artifact made. They are of the
		// same type and would otherwise call forth new ones without end.
		if(IsHit(*hit) || hit->주체유물.get() == &self)
			return;
		DataEntity &damage = *hit->GetData(index);
		damage.AddProperty(DataEntity::방어도무시);
		// The enemy who provoked the answer is already being hit, so the others get a copy of the
		// final damage.
		for(Who *enemy : Enemies())
			if(enemy != hit->대상캐릭터())
				hit->AddSubEntity(ActiveEntity::Create(ActiveEntity::반격, &self, enemy, self.Owner())
				                      ->Add방어무시피해(damage.FinalValue()),
				                  index);
	});
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// The copies are answers too, so each of them that is critical makes its own victim bleed.
		if(!IsHit(*hit) && IsCritical(*hit, index))
			hit->AddSubEntity(ActAsArtifact(self, hit->대상캐릭터())->Add효과부여(EffectID::출혈, self.EffectValue(0)),
			                  index);
	});
}
static void 저주의흔적(Artifact &self)
{
	OnceMyTurnHasBegun(
	    self, [&self] { ActAsArtifact(self)->Add방어무시고정피해(self.EffectValue(0))->ApplyDataAndGraphic(); });
	self.OnCausedByMe(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		if(self.IsTheirs(hit->대상캐릭터()))
			hit->AddSubEntity(ActAsArtifact(self, hit->대상캐릭터())->Add효과부여(EffectID::중독, self.EffectValue(1)),
			                  index);
	});
}
static void 증폭의돌(Artifact &self) // skills that are used again in a turn
{
	self.OnOurs(Bus::on스킬사용할예정, [&self](Who *, const Data_Skill *skill, Data_CombatTarget *) {
		// The damage event further down does not name a skill, so note bridges the time from the
		// start of an overloaded skill to its end. While it is set, all damage that is calculated
		// is multiplied.
		if(skill->overloadCostAp() > 0)
			self.note = 1;
	});
	self.OnOurs(Bus::on스킬사용_처리완료, [&self](Who *, Data_Skill *, Data_CombatTarget *) { self.note = 0; });
	self.On(Bus::onCalc피해량, [&self](Who *, Who *, DataEntity *damage) {
		if(self.note)
			damage->Add배수_곱연산(static_cast<float>(self.EffectValue(0)));
	});
	self.OnOurs(Bus::onCalc피해량예측, [&self](Who *, Who *, ICombatTargetSelectable *means, DataEntity *damage) {
		// A forecast is made before a skill is used, when note is still 0, so it asks the skill
		// itself. Means can be null or hold no skill, and then nothing is multiplied.
		if(const Data_Skill *skill = means ? means->refSkill() : nullptr; skill && skill->overloadCostAp() > 0)
			damage->Add배수_곱연산(static_cast<float>(self.EffectValue(0)));
	});
}
static void 비수(Artifact &self) // in the hands of a maid
{
	// Only the species is asked for, so a maid on the other side profits as well.
	const auto isMaid = [](const Who *who) { return who && who->speciesID() == SpeciesID::Maid; };
	self.On(Bus::onCalc치명타피해량, [&self, isMaid](const Who *attacker, Who *, DataEntity *damage) {
		if(isMaid(attacker))
			damage->Add배수_곱연산(static_cast<float>(self.EffectValue(0)));
	});
	self.On(Bus::on피해입음, [&self, isMaid](ActiveEntity *hit, int index) {
		// This action carries no data and changes nothing; it is there to be shown at the critical
		// hit.
		if(isMaid(hit->주체캐릭터.get()) && IsCritical(*hit, index))
			hit->AddSubEntity(ActAsArtifact(self, ActiveEntity::Artifact_비수, hit->대상캐릭터()), index);
	});
}

// --- armour and life

static void 수호갑옷(Artifact &self) // soaks up blood until it is holy
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		hit->AddPreprocessEntity(Counts(self, lost), index);
		// Counts has not been applied yet, so the new loss is added by hand. With 100 needed, 95
		// in the counter and 10 lost, the armour turns holy now and not at the next hit. That hit
		// gives no block, and self is not used after the replacement.
		if(self.value + lost >= self.EffectValue(0))
			Relics::Replace유물(ArtifactID::수호갑옷, ArtifactID::신성한수호갑옷, Arrival::Seen);
		else
			hit->AddSubEntity(ActAsArtifact(self)->Add방어도(PercentOf(lost, self.EffectValue(1))), index);
	});
}
static void 절대방패(Artifact &self) // nobody can look away from anybody
{
	// Everybody is provoked, but defence goes to the own side alone. The same function serves the
	// start of the fight and those who join later, so latecomers do not escape.
	const auto challenge = [&self](Who *who) {
		const Node gift = ActAsArtifact(self, who)->Add효과부여(EffectID::도발, self.EffectValue(0));
		return self.IsOurs(who) ? gift->Add효과부여(EffectID::방어력, self.EffectValue(1)) : gift;
	};
	self.On(Bus::on전투시작전_외부효과부여, [&self, challenge] {
		OnEach(ActAsArtifact(self)->Add추상이벤트(), 0, Everybody(), challenge)->ApplyDataAndGraphic();
	});
	self.On(Bus::on전투중캐릭터생성, [challenge](Who *newcomer) { challenge(newcomer)->ApplyDataAndGraphic(); });
}
static void 금강석(Artifact &self) // block that lasts
{
	self.OnAtOurs(Bus::on방어도획득할예정_금강석, [](ActiveEntity *block, int index) {
		DataEntity &datum = *block->GetData(index);
		// Read before the datum is set to 0, since the plating takes its amount from here. The
		// block is replaced one for one: 8 block become 0 block and 8 plating.
		const int amount = datum.FinalValue();
		datum.수치초기화(0);
		block->AddSubEntity(ActiveEntity::Create(block->대상캐릭터())->Add효과부여(EffectID::철갑, amount), index);
	});
}
static void 명계를보는눈(Artifact &self) // opens once more than half of the party's life is lost
{
	self.On(Bus::on전투시작, [&self] {
		// Half of the present life counts, not of the maximum. A party with 81 life starts at 40,
		// as the division drops the rest.
		int life = 0;
		for(const Who *ally : Allies())
			life += ally->현재생명력;
		self.value = 0;
		self.note = 1; // closed
		Count(self, life / 2);
	});
	self.OnAtOurs(Bus::on생명력피해입음, [&self](ActiveEntity *hit, int index, int lost) {
		// Once open it stays open for this fight, and the counter no longer moves.
		if(!self.note)
			return;
		// More than half must be lost. With 40 on the counter, a loss of exactly 40 brings it to 0
		// and the eye stays closed; the next point of damage opens it.
		if(self.value < lost) {
			self.note = 0;
			OnEach(hit, index, Allies(), [&self](Who *ally) {
				return ActAsArtifact(self, ActiveEntity::Artifact_명계를보는눈, ally)
				    ->Add효과부여(EffectID::철갑, self.EffectValue(0));
			});
		}
		// The smaller of the two is taken off, so the counter ends at 0 and not below.
		hit->AddPreprocessEntity(Counts(self, -std::min(lost, self.value)), index);
	});
	StartsAnewEachFight(self);
}
static void 블러드메탈(Artifact &self)
{
	self.OnAtOurs(Bus::on회복, [&self](ActiveEntity *healing, int index) {
		healing->AddSubEntity(
		    ActAsArtifact(self, healing->대상캐릭터())->Add효과부여(EffectID::날카로움, self.EffectValue(0)), index);
	});
}
static void 인내의목걸이(Artifact &self) // the last patience of the party leaves a half behind
{
	self.OnAtOurs(Bus::on효과완전히회수될예정, [&self](ActiveEntity *loss, int index) {
		Who *ally = loss->대상캐릭터();
		// The ally whose effect is running out still has it at this stage and must be left out, or
		// it would always find itself.
		const auto isPatientToo = [ally](const Who &other) {
			return &other != ally && other.HasEffect(EffectID::인내);
		};
		if(loss->GetData(index)->ref효과->id() == EffectID::인내 &&
		   !HasAvailableWithCondition(CharacterSide::Ally, isPatientToo))
			loss->AddSubEntity(
			    ActAsArtifact(self, ally)->Add효과부여(EffectID::인내, ally->GetEffectValue(EffectID::인내) / 2),
			    index);
	});
}
static void 톤즈코어(Artifact &self)
{
	self.OnMaxHP([&self](DataEntity &hp) { hp.Add증가량(-self.EffectValue(1)); });
	HeroStartsWith<EffectID::철갑>(self);
}
static void 노예장의플레일(Artifact &self) // the more follow, the more they all endure
{
	// The owner and true companions belong to it. Others who stand on the same side for a fight
	// fail the cast, and so does null.
	const auto isOfTheParty = [&self](const Who *who) {
		return who == self.Owner() || dynamic_cast<const Data_AllyCharacter *>(who);
	};
	self.On(Bus::on동료획득, [&self](const Who *newcomer) {
		if(!dynamic_cast<const Data_AllyCharacter *>(newcomer))
			return;
		// The counter is what each maximum is raised by, so it must grow before the healing. In
		// the other order, someone at full life would have no room for the life that comes with
		// it.
		self.ApplyWorld유물수치변동(self.EffectValue(1));
		for(Who *ally : Party::availableAllies())
			ally->ApplyWorld회복(self.EffectValue(1));
		Fired(self);
	});
	self.OnOurs(Bus::onCalc최대생명력, [&self, isOfTheParty](const Who *who, DataEntity *hp) {
		if(isOfTheParty(who))
			hp->Add증가량(self.value);
	});
	self.On(Bus::on전투시작, [&self, isOfTheParty] {
		Characters companions = Allies();
		// The owner leads and does not follow, so the owner gets life but no strength. Allies was
		// copied above, so the erasing touches just this list.
		std::erase_if(companions, [&](const Who *who) { return who == self.Owner() || !isOfTheParty(who); });
		GiveEach(self, companions,
		         [&self](const Node &gift) { gift->Add효과부여(EffectID::공격력, self.EffectValue(0)); });
	});
}

// --- dice and gold

static void 탐욕의주사위(Artifact &self) // pays until the first coin is spent
{
	self.On(Bus::on주사위굴림, [&self](const std::vector<Data_Dice *> &dice, bool) {
		const int gold = PipsOf(dice) * self.EffectValue(0);
		// A counter of 1 means that no coin has been spent yet. A roll without pips does not fire.
		if(self.value < 1 || gold <= 0)
			return;
		Gold::Add(gold);
		Fired(self);
	});
	self.On(Bus::on금화소모, [&self](int spent) {
		if(spent >= 1 && self.value > 0)
			Count(self, -self.value - 1);
	});
}
static void Get밀랍날개(Artifact &self)
{
	self.value = 3;
	World::주사위::AddDice(DiceType::Contraflow);
}
static void Lose밀랍날개(Artifact &self)
{
	// At 0 the die has already been taken by the last flight, and a second removal would reach for
	// a die that is not from here.
	if(self.value > 0)
		World::주사위::RemoveDice(DiceType::Contraflow);
}
static void 밀랍날개(Artifact &self) // three flights back
{
	self.On(Bus::on주사위선택, [&self](const Data_Dice *chosen) {
		if(chosen->diceType != DiceType::Contraflow)
			return;
		// The counter is lowered first and tested afterwards, so the die goes with the third
		// flight: 3, 2, 1, 0.
		self.ApplyWorld유물수치변동(-1);
		if(self.value == 0)
			World::주사위::RemoveDice(DiceType::Contraflow);
	});
}
static void 쌍두수리(Artifact &self)
{
	self.On(Bus::on주사위선택, [&self](const Data_Dice *chosen) {
		// Only even dice teach. The number on the die does not change how much.
		if(chosen->Value % 2 != 0)
			return;
		SkillTree::AddSkillPoint(self.EffectValue(0));
		Fired(self);
	});
}
static void 도박사의카드(Artifact &self) // the exact number wins
{
	self.On(Bus::on주사위선택, [&self](const Data_Dice *chosen) {
		self.ApplyWorld유물수치변동(chosen->Value);
		// Below the limit the dice just add up. Suppose a limit of 21, a step back of 21 and a
		// winning number of 0: 18 + 3 comes to 0 and wins, 18 + 5 comes to 2 and loses.
		if(self.value < self.EffectValue(0))
			return;
		self.ApplyWorld유물수치변동(-self.EffectValue(1));
		// Read once before anything is paid, so gain and loss are shares of the same purse.
		const int gold = Gold::CurrentAmount();
		if(self.value == self.EffectValue(2))
			Gold::Add(PercentOf(gold, self.EffectValue(3)));
		else
			Gold::ForceSubtract(PercentOf(gold, self.EffectValue(4)), Gold::Lost);
		Fired(self);
	});
}
static void 검은소조각상(Artifact &self) // gives something back to who spends enough
{
	self.On(Bus::on금화소모, [&self](int spent) {
		self.ApplyWorld유물수치변동(spent);
		// One reward is offered, however far the sum is passed, and the surplus is lost: with 100
		// needed, spending 250 at once opens one choice and sets the counter to 0.
		if(self.value >= self.EffectValue(0)) {
			// One roll chooses between the two reward sets, and the first is the likelier one.
			const bool isPlain = HasLuck(SeedType::검은소조각상, 70);
			const auto onSelect = [](Data_Reward *chosen) { chosen->AddWonReward(); };
			Global_UIEventSystem::Call_UIEvent(
			    UIEventID::Share_OpenChoiceRewardUI, ChoiceRewardTitle::흑우상보상,
			    Global_RewardGenerator::GenerateRewardSet(isPlain ? "REWARDSET_0000" : "REWARDSET_0001").get(),
			    onSelect);
			self.ApplyWorld유물수치변동(-self.value);
		}
		Fired(self);
	});
}
static void Get상평통보(Artifact &self)
{
	Teaches<SkillID::돈던지기>(self);
	Gold::Add(self.EffectValue(0));
}

// --- items

static void 적응의물약(Artifact &self)
{
	self.On(Bus::on소모품사용할예정, [&self](Consumable *item) {
		static constexpr ConsumableID unscaled[] = {ConsumableID::주사위포션, ConsumableID::탈출포션,
		                                            ConsumableID::휴식포션};
		// Without a charge, with an item that is no potion, or with one of the listed potions,
		// nothing is strengthened and no charge is spent.
		if(self.value <= 0 || !item->Has(ConsumableProperty::Potion) ||
		   std::ranges::find(unscaled, item->id()) != std::end(unscaled))
			return;
		// The factor is added to and not replaced, hence the - 1: an EffectValue(0) of 2 adds 1,
		// which turns a plain factor of 1 into 2.
		item->Add계수(static_cast<float>(self.EffectValue(0) - 1));
		// The last charge can go on the map or in a fight, and the counter is changed in a
		// different way in each.
		if(Global_SceneManager::CurrentScene() == SceneType::World)
			self.ApplyWorld유물수치변동(-1);
		else
			Count(self, -1);
	});
}

// --- the treasure map: the counter is the floor that it shows, or -1 once that is found

static void DrawMap(Artifact &self)
{
	const int here = World::CurrentFloor(), luck = Global_Random::CreateInstance()->Next(0, 100);
	// One draw decides how far away the treasure lies: 0 to 29 puts it as many floors on as are
	// left to the boss, 30 to 89 on the next floor, 90 to 99 two floors on.
	const int floors = luck < 30 ? World::needToBossBattle() : luck < 90 ? 1 : 2;
	const int lastFloor = std::max(here, 6); // no climb is sure to go beyond 6
	// From floor 5, two floors on would be 7, so the map shows 6. Beyond floor 6 it shows the
	// present one.
	self.value = std::min(here + floors, lastFloor);
	// The map of this floor is already loaded, so the load event will not come for it and the
	// treasure must be placed now. If that works, or there is no higher floor to count on, the map
	// is done; otherwise it points one floor up.
	if(self.value == here && Global_SceneManager::CurrentScene() == SceneType::World)
		self.value = World::Load보물지도(true) || here >= lastFloor ? -1 : here + 1;
}
static void 보물지도(Artifact &self)
{
	self.On(Bus::on월드맵로드, [&self](int floor) {
		if(self.value != floor)
			return;
		World::Load보물지도(false);
		// No floor has this number, so the treasure is placed once.
		self.value = -1;
	});
	self.On(Bus::on타일이벤트종료, [](TileType tile) {
		if(tile == TileType::ConstEvent_Map)
			World::Remove보물지도();
	});
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::광대의동전, .properties = 모험가선호레어유물, .rule = 광대의동전},
    {.id = ArtifactID::백작의깃발, .rule = 백작의깃발},
    {.id = ArtifactID::탐욕의주사위, .rule = 탐욕의주사위, .onGet = [](Artifact &self) { self.value = 1; }},
    {.id = ArtifactID::해골열쇠, .rule = 해골열쇠},
    {.id = ArtifactID::영혼의활, .rule = 영혼의활},
    {.id = ArtifactID::쿠룬타의쇠망치, .properties = 수치표시, .rule = 쿠룬타의쇠망치},
    {.id = ArtifactID::피뢰침, .rule = 피뢰침},
    {.id = ArtifactID::밀랍날개,
     .properties = 수치표시,
     .rule = 밀랍날개,
     .onGet = Get밀랍날개,
     .onLose = Lose밀랍날개},
    {.id = ArtifactID::상평통보, .onGet = Get상평통보},
    {.id = ArtifactID::쌍두수리, .rule = 쌍두수리},
    {.id = ArtifactID::강철밤송이, .rule = 강철밤송이},
    {.id = ArtifactID::라돈의갈고리, .onGet = Teaches<SkillID::갈고리던지기>},
    {.id = ArtifactID::검은소조각상, .properties = 수치표시, .rule = 검은소조각상},
    {.id = ArtifactID::수호갑옷, .properties = 수치표시, .rule = 수호갑옷},
    {.id = ArtifactID::노예장의플레일,
     .properties = 수치표시,
     .rule = 노예장의플레일,
     .onValueChange =
         [](Artifact &, int, int) {
	         // All maxima contain the counter, so each member has to be told when it changes. The
	         // list can hold empty places.
	         for(const Ref<Who> &each : Party::allies())
		         if(each)
			         Bus::CallOn최대생명력변동(each.get());
         }},
    {.id = ArtifactID::증폭의돌, .rule = 증폭의돌},
    {.id = ArtifactID::저주의흔적, .rule = 저주의흔적},
    {.id = ArtifactID::도박사의카드, .properties = 수치표시, .rule = 도박사의카드},
    {.id = ArtifactID::시간의꽃, .rule = 시간의꽃, .onGet = [](Artifact &self) { self.value = TimeOfDay(); }},
    {.id = ArtifactID::적응의물약, .properties = 수치표시, .rule = 적응의물약, .onGet = CountsFrom<1>},
    {.id = ArtifactID::절대방패, .properties = 모험가선호레어유물, .rule = 절대방패},
    {.id = ArtifactID::보물지도, .properties = 거래불가, .rule = 보물지도, .onGet = DrawMap},
    {.id = ArtifactID::금강석, .rule = 금강석},
    {.id = ArtifactID::마법교란장치}, // whoever uses a skill asks for it
    {.id = ArtifactID::명계를보는눈, .properties = 수치표시, .rule = 명계를보는눈},
    {.id = ArtifactID::블러드메탈, .rule = 블러드메탈},
    {.id = ArtifactID::비수, .rule = 비수},
    {.id = ArtifactID::인내의목걸이, .properties = 모험가선호레어유물, .rule = 인내의목걸이},
    {.id = ArtifactID::톤즈코어, .rule = 톤즈코어, .onGet = [](Artifact &self) { self.Owner()->WorldRefresh생명력(); }},
};
// Its constructor takes in the table above when the program starts, so a relic without a row there
// would stay unknown, whatever functions it has.
static const Members<ArtifactRow> added(rows);
