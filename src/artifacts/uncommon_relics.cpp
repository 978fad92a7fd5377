// Relics that are worth a detour.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/party.h"
#include "characters/foretold.h"
#include "core/ids/consumable_id.h"
#include "core/ids/species_id.h"
#include "core/scene_manager.h"
#include "engine/log.h"

#include <algorithm>
#include <utility>

using Party = Global_CampaignData::캐릭터;
using Bag = Global_CampaignData::소모품;
using enum ArtifactProperty;

// --- kills

static void 블러드스톤(Artifact &self)
{
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		Who *killer = cause->주체캐릭터.get();
		// The share is of the killer's own maximum life, and the healing is hung on the entity
		// that caused the death.
		if(self.IsOurs(killer))
			cause->AddSubEntity(
			    ActAsArtifact(self, killer)->Add회복(PercentOfUp(killer->최대생명력(), self.EffectValue(0))), index);
	});
}
static void 전장의뿔피리(Artifact &self)
{
	self.On(Bus::on사망, [&self](const Who *dead, ActiveEntity *cause, int index) {
		if(self.IsTheirs(dead))
			OnEach(cause, index, Allies(), [&self](Who *ally) {
				return ActAsArtifact(self, ally)->Add효과부여(EffectID::공격력, self.EffectValue(0));
			});
	});
}
static void 우정의증표(Artifact &self) // what fallen companions leave behind
{
	self.On(Bus::on사망, [&self](const Who *dead, ActiveEntity *cause, int index) {
		if(!self.IsOurs(dead) || !dead->Is동료로취급함())
			return;
		// The permanent changes come first; the entity added below repeats the same amounts as
		// healing and effects for the fight under way. Defence is the price, hence the minus.
		Party::전역효과::공격력영구증가(self.EffectValue(0));
		Party::전역효과::방어력영구증가(-self.EffectValue(2));
		Party::전역효과::최대생명력영구증가(self.EffectValue(1));
		cause->AddSubEntity(Counts(self), index);
		cause->AddSubEntity(ActAsArtifact(self)
		                        ->Add회복(self.EffectValue(1))
		                        ->Add효과부여(EffectID::공격력, self.EffectValue(0))
		                        ->Add효과부여(EffectID::방어력, -self.EffectValue(2)),
		                    index);
	});
}

// --- critical hits

static void 네잎클로버(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// Tops the charges up instead of adding to them: with EffectValue(1) at 3 and 1 left, the
		// count goes up by 2. When full, nothing is counted.
		if(self.value != self.EffectValue(1))
			Count(self, self.EffectValue(1) - self.value);
	});
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.value > 0 && IsCritical(*hit, index))
			hit->AddSubEntity(ActAsArtifact(self)->AddAP변동(self.EffectValue(0))->AddSubEntity(Counts(self, -1), 0),
			                  index);
	});
}
static void 복수의도끼(Artifact &self)
{
	self.OnAtOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(IsCritical(*hit, index))
			hit->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::치명, self.EffectValue(0)), index);
	});
}
static void 무거운닻(Artifact &self)
{
	self.OnOurs(Bus::onCalc치명타율,
	            [&self](Who *, Who *, DataEntity *chance) { chance->Add추가량(-self.EffectValue(1)); });
	// One rule serves both the real hit and its forecast, so the two agree. At EffectValue(0) 50
	// the factor is 1.5. The handlers copy press, as this local is gone when they run.
	const auto press = [&self](DataEntity &damage) {
		if(IsCritical(damage))
			damage.Add배수(1 + Percent(self.EffectValue(0)));
	};
	self.OnCausedByOurs(Bus::on피해입을예정, [press](ActiveEntity *hit, int index) { press(*hit->GetData(index)); });
	self.OnOurs(Bus::onCalc피해입을예측,
	            [press](Who *, Who *, ICombatTargetSelectable *, DataEntity *damage) { press(*damage); });
}
static void 피묻은작두(Artifact &self)
{
	self.OnOurs(Bus::onCalc치명타율,
	            [&self](Who *, Who *, DataEntity *chance) { chance->Add증가량(self.EffectValue(0)); });
}
static void 돌바늘(Artifact &self) // pricks whoever it can
{
	// Subscribes without a side filter, unlike the relic above, so the enemies' chance rises as
	// well.
	self.On(Bus::onCalc치명타율, [&self](Who *, Who *, DataEntity *chance) { chance->Add증가량(self.EffectValue(0)); });
}
static void 부싯돌(Artifact &self)
{
	self.OnCausedByOurs(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->캐릭터is표면주체() && IsCritical(*hit, index))
			hit->AddSubEntity(ActAsArtifact(self, hit->대상캐릭터())->Add효과부여(EffectID::화상, self.EffectValue(0)),
			                  index);
	});
}

// --- harder hits

static void 황금곡괭이(Artifact &self) // until its vein is exhausted
{
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(self.value <= 0)
			return;
		// The counter pays for the gold one to one: EffectValue(1) leaves the count and the same
		// amount is gained. Both run as preprocess entities of the hit.
		hit->AddPreprocessEntity(Counts(self, -self.EffectValue(1)), index);
		hit->AddPreprocessEntity(
		    ActiveEntity::Create유물효과발동(&self)->Add커스텀데이터(DataEntity::금화수치변동(self.EffectValue(1))),
		    index);
	});
}
static void 절구(Artifact &self) // grinds whom the hero aims at alone
{
	// The hit handler below is given no skill, so the verdict whether this attack has a single
	// target is kept in note until the damage comes.
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, Data_Skill *skill, Data_CombatTarget *target) {
		if(skill->Has(SkillProperty::공격스킬로분류))
			self.note = HitsOne(*skill, target->targetType);
	});
	self.OnByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		Who *victim = hit->대상캐릭터();
		if(self.note && victim != self.Owner())
			hit->AddSubEntity(ActAsArtifact(self, victim)->Add효과부여(EffectID::상처, self.EffectValue(0)), index);
	});
	self.OnMine(Bus::onCalc피해입음예측,
	            [&self](Who *, Who *victim, ICombatTargetSelectable *aimed, DataEntity *damage) {
		            // A forecast is made while the hero is still aiming, so note is no help here;
		            // the target type is read from the aimed skill itself.
		            const Data_Skill *skill = aimed->refSkill();
		            if(skill && HitsOne(*skill, aimed->GetSelectConstraint().type))
			            ForetellGift(*damage, *victim, EffectID::상처, self.EffectValue(0));
	            });
}
static void 원형톱날(Artifact &self)
{
	self.On(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
		// Damage may come without a source effect, so that pointer is tested before its id is
		// read. Bleeding on the enemy side is then multiplied by EffectValue(0): 4 at 2 becomes 8.
		if(hit->주체효과 && hit->주체효과->id() == EffectID::출혈 && self.IsTheirs(hit->대상캐릭터()))
			hit->GetData(index)->Add배수_곱연산(static_cast<float>(self.EffectValue(0)));
	});
}
static void 죽창(Artifact &self) // you stab me, I stab you
{
	// The factor is fixed here and not read from EffectValue; it applies to whichever side
	// attacks, so 10 damage becomes 15 both ways.
	WhenAnybodyAttacks(self, [](DataEntity &damage, Who *, Who *) { damage.Add배수_곱연산(1.5f); });
}
static void 가시나무(Artifact &self) // attacks that move somebody
{
	const auto pricks = [](const Data_Skill &skill) {
		return skill.Has(SkillProperty::공격스킬로분류) && skill.Has(SkillProperty::위치를이동시키는스킬임);
	};
	// Raises note from the announcement of a moving attack until a skill has been processed;
	// damage calculated in between gets the increase.
	self.OnOurs(Bus::on스킬사용할예정, [&self, pricks](Who *, Data_Skill *skill, Data_CombatTarget *) {
		if(pricks(*skill))
			self.note = 1;
	});
	self.On(Bus::on스킬사용_처리완료, [&self](Who *, Data_Skill *, Data_CombatTarget *) { self.note = 0; });
	self.On(Bus::onCalc피해량, [&self](Who *, Who *, DataEntity *damage) {
		if(self.note)
			damage->Add증가량(self.EffectValue(0));
	});
	self.OnOurs(Bus::onCalc피해량예측,
	            [&self, pricks](Who *, Who *, ICombatTargetSelectable *means, DataEntity *damage) {
		            // The forecast runs outside that span and judges the skill itself. There may
		            // be no means, or means without a skill; either way nothing is added.
		            if(const Data_Skill *skill = means ? means->refSkill() : nullptr; skill && pricks(*skill))
			            damage->Add증가량(self.EffectValue(0));
	            });
}

// --- the beginning of a fight

static void 흡혈귀의이빨(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		if(IsNight())
			ActAsArtifact(self)->Add효과부여(EffectID::흡혈, self.EffectValue(0))->ApplyDataAndGraphic();
	});
}
static void 도깨비가면(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		// Two abstract events give two places to hang things on: the shuffle goes to index 0 and
		// the 무방비 to index 1, which keeps the shuffle ahead of the effects.
		const Node fright = ActAsArtifact(self)->Add추상이벤트()->Add추상이벤트();
		fright->ShuffleSide(CharacterSide::Enemy, 0);
		OnEach(fright, 1, Enemies(), [&self](Who *enemy) {
			return ActAsArtifact(self, enemy)->Add효과부여(EffectID::무방비, self.EffectValue(0));
		})->ApplyDataAndGraphic();
	});
}
static void 찬란한깃털(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		if(Who *first = GetFirstAvailable(CharacterSide::Enemy))
			ActAsArtifact(self, first)->Add효과부여(EffectID::취약, self.EffectValue(0))->ApplyDataAndGraphic();
	});
}
static void 붉은방패(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		GiveEach(self, AlliesOf(SpeciesID::Drokan),
		         [&self](const Node &gift) { gift->Add효과부여(EffectID::방어력, self.EffectValue(0)); });
	});
}
static void 야만족의투구(Artifact &self) // one of each side loses its head
{
	self.On(Bus::on전투시작, [&self] {
		Characters wild;
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			if(Who *who = GetRandomAvailableCharacter(side, SeedType::랜덤캐릭터, false))
				wild.push_back(who);
		GiveEach(self, wild, [&self](const Node &gift) { gift->Add효과부여(EffectID::광포화, self.EffectValue(0)); });
	});
}
static void 캣닢(Artifact &self)
{
	self.On(Bus::on전투시작, [&self] {
		for(Who *ally : Allies())
			if(ally->speciesID() == SpeciesID::Feline)
				ActAsArtifact(self, ally)
				    ->Add효과부여(EffectID::활력, self.EffectValue(1))
				    ->Add효과부여(EffectID::당황, self.EffectValue(2))
				    ->ApplyDataAndGraphic();
	});
}
static void 생명반지(Artifact &self) // lends half as much life again until the fight is over
{
	self.On(Bus::on전투시작전처리, [&self] {
		OnEach(ActAsArtifact(self)->Add추상이벤트(), 0, Allies(), [&self](Who *ally) {
			// Whoever still carries the effect gets an empty Node, so it is not stacked. Otherwise
			// a maximum of 60 gives an effect of 30.
			return ally->HasEffect(EffectID::Inv_생명반지)
			           ? Node()
			           : ActAsArtifact(self, ally)->Add효과부여(EffectID::Inv_생명반지, ally->최대생명력() / 2);
		})->ApplyDataAndGraphic();
	});
	// Changes no life; it only reports current life and the maximum to the interface, for the
	// allies that carry the effect.
	self.On(Bus::on전투시작준비끝, [] {
		for(Who *ally : Allies())
			if(ally->HasEffect(EffectID::Inv_생명반지))
				Global_UIEventSystem::Call_UIEvent(UIEventID::Combat_On생명력변동, ally, ally->현재생명력,
				                                   ally->최대생명력());
	});
	self.On(Bus::on전투종료_처리전, [&self] {
		// The same list serves both steps. The effect has to go first, so that the refresh
		// measures life against the ordinary maximum.
		const Characters living = Party::aliveAllies();
		GiveEach(self, living, [](const Node &end) { end->Add효과제거(EffectID::Inv_생명반지); });
		for(Who *ally : living)
			ally->CombatRefresh생명력(true); // nobody keeps more than the usual
	});
}

// --- the beginning of turns

static void 펜타그램(Artifact &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// Looks one ahead: with EffectValue(0) at 1 and EffectValue(1) at 3 the value goes 0, 1,
		// 2, and the next turn resets it and hands out the effects.
		if(self.value + 1 != self.EffectValue(1))
			return Count(self, self.EffectValue(0));
		Counts(self, -self.value)
		    ->AddSubEntity(ActAsArtifact(self)
		                       ->Add효과부여(EffectID::상급강화, self.EffectValue(2))
		                       ->Add효과부여(EffectID::치명, self.EffectValue(3)),
		                   0)
		    ->ApplyDataAndGraphic();
	});
}
static void 그림자망토(Artifact &self) // wraps whoever is worst off, once that is bad enough
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		Who *weakest = 생명력비율이가장낮은캐릭터(CharacterSide::Ally, true);
		// Chosen by share of life, not by points, and there may be nobody to choose. At
		// EffectValue(0) 25 and a maximum of 80, 20 life still qualifies and 21 does not.
		if(weakest && weakest->현재생명력 <= PercentOf(weakest->최대생명력(), self.EffectValue(0)))
			ActAsArtifact(self, weakest)
			    ->Add효과부여(EffectID::견고, self.EffectValue(1))
			    ->Add효과부여(EffectID::치명, self.EffectValue(1))
			    ->ApplyDataAndGraphic();
	});
}
static void 뾰족한말뚝(Artifact &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		// Works on a local list, so filtering it leaves the party untouched. Whoever has block or
		// 철갑 drops out.
		Characters bare = Allies();
		std::erase_if(bare, [](const Who *ally) { return ally->현재방어도 != 0 || ally->HasEffect(EffectID::철갑); });
		GiveEach(self, bare, [&self](const Node &gift) { gift->Add효과부여(EffectID::날카로움, self.EffectValue(0)); });
	});
}
static void 암살자의로브(Artifact &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		if(TurnCount() == 1 && IsNight())
			GiveEach(self, Allies(), [&self](const Node &gift) {
				gift->Add효과부여(EffectID::무방비, self.EffectValue(0))->Add효과부여(EffectID::Inv_스킬무료사용, 1);
			});
	});
}
static void 대도의복면(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_효과부여시점, [&self](Who *ally) {
		if(ally->characterOrder == 0 && ally->speciesID() == SpeciesID::Halfrin)
			ActAsArtifact(self, ally)
			    ->Add효과부여(EffectID::은밀, self.EffectValue(0))
			    ->Add효과부여(EffectID::공격력, self.EffectValue(0))
			    ->ApplyDataAndGraphic();
	});
}
static void 란데미르의귀걸이(Artifact &self)
{
	self.OnOurs(Bus::on개별턴시작_선처리시점, [&self](Who *ally) {
		if(ally->GetEffectValue(EffectID::보호) > 0)
			ActAsArtifact(self, ally)->AddAP변동(self.EffectValue(0))->ApplyDataAndGraphic();
	});
}
static void 숫돌(Artifact &self) // the longer the way, the sharper the blades
{
	// Here the hours themselves are added, so waits of 3 and 2 hours make 5.
	self.On(Bus::on시간흐름, [&self](int hours) { self.ApplyWorld유물수치변동(hours); });
	self.OnOurs(Bus::on개별턴시작_효과부여시점, [&self](Who *ally) {
		if(self.value > 0)
			ActAsArtifact(self, ally)->Add효과부여(EffectID::날카로움, self.value)->ApplyDataAndGraphic();
	});
	StartsAnewEachFight(self);
}

static void 예정된죽음(Artifact &self) // all that still gnaws at them is over at once; only hellfire burns on
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		// Counts on every such turn, even after the blow has fallen, because the check comes
		// afterwards. Equality confines the blow to one turn.
		Count(self);
		if(TurnCount() != self.EffectValue(0))
			return;
		// Gathers everything on one abstract event and applies it after the loops, so removing
		// effects does not disturb effectList while it is being walked.
		const Node doom = ActAsArtifact(self, ActiveEntity::Artifact_예정된죽음, self.Owner())->Add추상이벤트();
		for(Who *enemy : Enemies())
			for(const Ref<Effect> &ailment : enemy->effectList.All())
				if(const Node bites = Bites(*ailment, enemy, true)) {
					// The harm is added before the removal of its source. Effects that yield no
					// bite are left alone, and 업화 bites but stays.
					doom->AddSubEntity(bites, 0);
					if(ailment->id() != EffectID::업화)
						doom->AddSubEntity(ActAsArtifact(self, enemy)->Add효과제거(ailment->id()), 0);
				}
		doom->ApplyDataAndGraphic();
	});
	StartsAnewEachFight(self);
}

// --- the use of skills

static void 쇠도리깨(Artifact &self)
{
	self.OnMine(Bus::on스킬AP소모, [&self](Who *, Data_Skill *, int points) {
		if(points >= self.EffectValue(0))
			GiveEach(self, Allies(), [&self](const Node &gift) {
				gift->Add효과부여(EffectID::공격력, self.EffectValue(1))
				    ->Add효과부여(EffectID::방어력, self.EffectValue(1));
			});
	});
	self.OnMine(Bus::onCalc피해량예측, [&self](Who *, Who *, ICombatTargetSelectable *means, DataEntity *damage) {
		// The attack bonus is not there yet when the forecast is made, so it is estimated as 10%
		// per point: EffectValue(1) at 2 gives a factor of 1.2.
		if(Data_Skill *skill = means->refSkill(); skill && skill->CostNow() >= self.EffectValue(0))
			damage->Add배수(1 + 0.1f * static_cast<float>(self.EffectValue(1)));
	});
}
static void 전자부품(Artifact &self)
{
	self.OnOurs(Bus::on스킬AP소모, [&self](Who *ally, const Data_Skill *skill, int) {
		// The surcharge comes back as 활력 of the same size: 2 AP extra give 2.
		if(skill && skill->overloadCostAp() > 0)
			ActAsArtifact(self, ally)->Add효과부여(EffectID::활력, skill->overloadCostAp())->ApplyDataAndGraphic();
	});
}
static void 엔버의모래시계(Artifact &self) // the hero's first skills that would cost more don't
{
	// Cancels the surcharge in the calculation only. A cost may be worked out without being paid,
	// so the charge is taken in the next handler, when AP are really spent.
	self.OnMine(Bus::onCalc스킬소모AP, [&self](Who *, const Data_Skill *skill, DataEntity *cost) {
		if(self.value > 0 && skill->overloadCostAp() > 0)
			cost->Add증가량(-skill->overloadCostAp());
	});
	self.OnMine(Bus::on스킬AP소모, [&self](Who *, const Data_Skill *skill, int) {
		if(self.value > 0 && skill && skill->overloadCostAp() > 0)
			Count(self, -1);
	});
	// Refills by the difference: 1 left out of 3 counts 2 up.
	self.On(Bus::on전투종료, [&self] { Count(self, self.EffectValue(0) - self.value); });
}

// --- what the party gets and takes

static void 바닥장판(Artifact &self) // nobody's strength falls below the floor
{
	const auto isStrength = [](const Effect &effect) {
		return effect.id() == EffectID::공격력 || effect.id() == EffectID::방어력;
	};
	self.OnAtOurs(Bus::on효과부여할예정, [isStrength](ActiveEntity *gift, int index) {
		// Trims the gift before it lands: an ally at 1 given -3 would end at -2, so collecting -2
		// from the gift leaves -1 and the ally ends at 0.
		Effect &given = *gift->GetData(index)->ref효과;
		const int after = gift->대상캐릭터()->GetEffectValue(given.id()) + given.EffectAmount();
		if(isStrength(given) && after < 0)
			given.Collect(*Effect::GetNewEffect(given.id(), after));
	});
	self.OnAtOurs(Bus::on효과회수할예정, [isStrength](ActiveEntity *loss, int index) {
		// The mirror case: taking 5 from 2 would leave -3, so merging -3 shrinks the loss to 2 and
		// the ally stops at 0.
		Effect &taken = *loss->GetData(index)->ref효과;
		const int after = loss->대상캐릭터()->GetEffectValue(taken.id()) - taken.EffectAmount();
		if(isStrength(taken) && after < 0)
			taken.Merge(*Effect::GetNewEffect(taken.id(), after));
	});
}
static void 가시방패(Artifact &self)
{
	// The threshold applies to a single gain, not to a sum: two gains just below it trigger
	// nothing. Block and 철갑 share this test.
	const auto bristle = [&self](ActiveEntity *cause, int index, int amount) {
		if(amount >= self.EffectValue(0))
			cause->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::반격, self.EffectValue(1)), index);
	};
	self.OnAtMe(Bus::on방어도획득, [bristle](ActiveEntity *block, int index) {
		bristle(block, index, block->GetData(index)->FinalValue());
	});
	self.OnAtMe(Bus::on효과부여, [bristle](ActiveEntity *gift, int index) {
		const Effect &given = *gift->GetData(index)->ref효과;
		if(given.id() == EffectID::철갑)
			bristle(gift, index, given.EffectAmount());
	});
}
static void 너클(Artifact &self) // half of all focus becomes an edge
{
	self.OnAtOurs(Bus::on효과부여할예정, [&self](ActiveEntity *gift, int index) {
		Effect &given = *gift->GetData(index)->ref효과;
		// Integer division rounds down: 집중 of 5 keeps 3 and yields 2 날카로움, while 1 gives a half of
		// 0 and passes unchanged, as does a negative amount.
		const int half = given.EffectAmount() / 2;
		if(given.id() != EffectID::집중 || half <= 0)
			return;
		given.Collect(*Effect::GetNewEffect(EffectID::집중, half));
		gift->AddSubEntity(ActAsArtifact(self, gift->대상캐릭터())->Add효과부여(EffectID::날카로움, half), index);
	});
}
static void 대사제의모자(Artifact &self)
{
	self.OnOurs(Bus::onCalc회복량, [&self](const Who *healer, Who *, DataEntity *healing) {
		if(healer->speciesID() == SpeciesID::Elf)
			healing->Add배수(1 + Percent(self.EffectValue(0)));
	});
}
static void 찻잔(Artifact &self)
{
	self.On(Bus::on전투종료_처리전, [&self] {
		// Requiring at least 1 keeps a negative 방어력 from turning the healing below zero. With 3
		// and EffectValue(0) at 2, the healing is 6.
		const auto isCalm = [](const Who &ally) { return ally.GetEffectValue(EffectID::방어력) >= 1; };
		GiveEach(self, GetSameSideAvailableWithCondition(CharacterSide::Ally, isCalm), [&self](const Node &gift) {
			gift->Add회복(gift->대상캐릭터()->GetEffectValue(EffectID::방어력) * self.EffectValue(0));
		});
	});
}

// --- damage that the party takes

static void 버클러(Artifact &self)
{
	self.OnAtOurs(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
		if(!hit->주체없음() && !self.IsOurs(hit->주체캐릭터.get()))
			hit->GetData(index)->RemoveProperty(DataEntity::방어도무시);
	});
}
static void 오색빛깃털(Artifact &self)
{
	self.OnOurs(Bus::onCalc받는피해량, [&self](Who *ally, Who *, DataEntity *damage) {
		// Holds just while life is full; at EffectValue(0) 20 the damage is multiplied by 0.8.
		if(ally->현재생명력 == ally->최대생명력())
			damage->Add배수(Percent(100 - self.EffectValue(0)));
	});
}
static void 탄력성피부(Artifact &self)
{
	self.OnAtOurs(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		Who *ally = hit->대상캐릭터();
		// Compares the loss of one hit with a share of maximum life: at 25 and a maximum of 40,
		// losing 10 is enough.
		if(lost >= PercentOf(ally->최대생명력(), self.EffectValue(0)))
			hit->AddSubEntity(ActAsArtifact(self, ally)
			                      ->Add효과부여(EffectID::견고, self.EffectValue(1))
			                      ->Add효과부여(EffectID::재생, self.EffectValue(1)),
			                  index);
	});
}
static void 화산암(Artifact &self) // hardens round whoever of that people strikes, on either side
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// A hit may have no character behind it, so striker is tested before its species. Half the
		// final damage becomes block: 12 gives 6.
		Who *striker = hit->주체캐릭터.get();
		if(striker && striker->speciesID() == SpeciesID::Drokan)
			hit->AddSubEntity(ActAsArtifact(self, striker)->Add방어도(hit->GetData(index)->FinalValue() / 2), index);
	});
}
static void 추억이담긴로켓(Artifact &self)
{
	self.OnAtOurs(Bus::onCalc데들리, [&self](ActiveEntity *hit, int index, DataEntity *chance) {
		// A charge is spent only where it changes something: not when the chance is already 100 or
		// more, and not for anyone who does not count as a companion.
		if(self.value <= 0 || !hit->대상캐릭터()->Is동료로취급함() || chance->FinalValue() >= 100)
			return;
		chance->Add추가량(100);
		hit->AddPreprocessEntity(Counts(self, -1), index);
	});
}
static void 피를삼키는병(Artifact &self) // fills with the party's blood until it is a potion
{
	const auto potion = [&self] {
		return ActAsArtifact(self)->Add커스텀데이터(DataEntity::소모품획득(ConsumableID::생명력포션));
	};
	self.OnAtOurs(Bus::on생명력피해입고생존, [&self, potion](ActiveEntity *hit, int index, int lost) {
		const int full = self.EffectValue(0);
		// With EffectValue(0) at 30, a value of 25 and a loss of 8, the bottle empties to 0, the
		// surplus 3 is gone and a potion comes. Without a free slot only 5 are counted, so the
		// value stops at 30 and waits.
		if(self.value + lost >= full && Bag::HasEmptySlot()) {
			hit->AddPreprocessEntity(Counts(self, -self.value), index);
			hit->AddSubEntity(potion(), index);
		} else {
			hit->AddPreprocessEntity(Counts(self, std::min(lost, full - self.value)), index);
		}
	});
	// A full bottle that found no slot is cashed in here, when an item is used or thrown away.
	// Either condition failing leaves the value as it is.
	const auto onRoom = [&self, potion](Consumable *) { // in the bag
		if(self.value < self.EffectValue(0) || !Bag::HasEmptySlot())
			return;
		if(Global_SceneManager::CurrentScene() == SceneType::Combat) {
			potion()->AddSubEntity(Counts(self, -self.EffectValue(0)), 0)->ApplyDataAndGraphic();
		} else {
			self.ApplyWorld유물수치변동(-self.EffectValue(0));
			Bag::TryAdd소모품(ConsumableID::생명력포션, nullptr, Arrival::Seen);
			Fired(self);
		}
	};
	self.On(Bus::on소모품사용, onRoom);
	self.On(Bus::on소모품버림, onRoom);
}

// --- the way through the tower

static void 피어나는꽃(Artifact &self)
{
	self.On(Bus::onSP소모, [&self](int spent) {
		if(Global_SceneManager::CurrentScene() != SceneType::World)
			return engine::LogError("SP소모를 월드가 아닌곳에서 했다고??");
		// The healing grows with the points: 2 spent at EffectValue(0) 5 give a healing of 10 to
		// each available ally.
		for(Who *ally : Party::availableAllies())
			ally->ApplyWorld회복(spent * self.EffectValue(0));
		Fired(self);
	});
}
static void 신성한촛대(Artifact &self) // burns down with good deeds
{
	self.On(Bus::on성향수치변동, [&self](int change) {
		// Only a rise counts, whatever its size: a change of 5 burns one step just as a change of
		// 1 does. At 0 the candle is spent.
		if(change < 1 || self.value < 1)
			return;
		// The maximum rises for the whole party, but the healing goes to the owner alone and comes
		// second so that it can fill the new room.
		Party::전역효과::최대생명력영구증가(self.EffectValue(0));
		self.Owner()->ApplyWorld회복(self.EffectValue(0));
		self.ApplyWorld유물수치변동(-1);
		Fired(self);
		// Read after the deduction, so the item comes with the very last step; the guard above
		// prevents a second one.
		if(self.value == 0)
			Bag::TryAdd소모품(ConsumableID::신성한촛대, nullptr, Arrival::Seen);
	});
}
static void 후안의맥주잔(Artifact &self)
{
	self.On(Bus::on전투종료, [&self] {
		if(self.value >= self.EffectValue(0))
			return;
		self.ApplyWorld유물수치변동(self.EffectValue(0) - self.value);
		Fired(self);
	});
	// Each trigger costs one step and lays 숙취 on the party.
	self.On(Bus::on후안의맥주잔발동, [&self] {
		self.ApplyWorld유물수치변동(-1);
		Party::전역효과::Add효과(EffectID::Outer_숙취, self.EffectValue(1));
		Fired(self);
	});
}
// Serves both as the onGet hook and as the reaction to a rest, so the two give the same drink.
static void PoursVodka(Artifact &self)
{
	Bag::TryAdd소모품(ConsumableID::보드카한잔, nullptr, Arrival::Seen);
	Fired(self);
}

// Ties each id to its behaviour: rule sets up the subscriptions, onGet is a hook of its own. A
// field that is left out keeps its default, so a relic may lack either one or both.
static const ArtifactRow rows[] = {
    {.id = ArtifactID::블러드스톤, .rule = 블러드스톤},
    {.id = ArtifactID::피어나는꽃, .rule = 피어나는꽃},
    {.id = ArtifactID::네잎클로버, .properties = 수치표시, .rule = 네잎클로버},
    {.id = ArtifactID::황금곡괭이, .properties = 수치표시, .rule = 황금곡괭이, .onGet = CountsFrom<0>},
    {.id = ArtifactID::절구, .rule = 절구},
    {.id = ArtifactID::복수의도끼, .rule = 복수의도끼},
    {.id = ArtifactID::전장의뿔피리, .rule = 전장의뿔피리},
    {.id = ArtifactID::신성한촛대, .properties = 수치표시, .rule = 신성한촛대, .onGet = CountsFrom<1>},
    {.id = ArtifactID::장검, .rule = AlliesStartWith<EffectID::공격력>},
    {.id = ArtifactID::사슬갑옷, .rule = AlliesStartWith<EffectID::견고>},
    {.id = ArtifactID::무거운닻, .rule = 무거운닻},
    {.id = ArtifactID::엔버의모래시계, .properties = 수치표시, .rule = 엔버의모래시계, .onGet = CountsFrom<0>},
    {.id = ArtifactID::흡혈귀의이빨, .rule = 흡혈귀의이빨},
    {.id = ArtifactID::펜타그램, .properties = 수치표시, .rule = 펜타그램},
    {.id = ArtifactID::도깨비가면, .rule = 도깨비가면},
    {.id = ArtifactID::피묻은작두, .rule = 피묻은작두},
    {.id = ArtifactID::VIC우대권, .properties = 수치표시, .onGet = CountsFrom<0>}, // for the shops
    {.id = ArtifactID::그림자망토, .properties = 모험가선호레어유물, .rule = 그림자망토},
    {.id = ArtifactID::바닥장판, .rule = 바닥장판},
    {.id = ArtifactID::쇠도리깨, .rule = 쇠도리깨},
    {.id = ArtifactID::가시방패, .rule = 가시방패},
    {.id = ArtifactID::원형톱날, .rule = 원형톱날},
    {.id = ArtifactID::뾰족한말뚝, .rule = 뾰족한말뚝},
    {.id = ArtifactID::부싯돌, .rule = 부싯돌},
    {.id = ArtifactID::피를삼키는병, .properties = 수치표시, .rule = 피를삼키는병},
    {.id = ArtifactID::후안의맥주잔, .properties = 수치표시, .rule = 후안의맥주잔, .onGet = CountsFrom<0>},
    {.id = ArtifactID::귀환석, .onGet = Teaches<SkillID::귀환>},
    {.id = ArtifactID::보드카,
     .rule = [](Artifact &self) { self.On(Bus::on휴식, [&self] { PoursVodka(self); }); },
     .onGet = PoursVodka},
    {.id = ArtifactID::예정된죽음, .properties = 수치표시, .rule = 예정된죽음},
    {.id = ArtifactID::찬란한깃털, .rule = 찬란한깃털},
    {.id = ArtifactID::버클러, .rule = 버클러},
    {.id = ArtifactID::아이쇼핑티켓}, // for the shops
    {.id = ArtifactID::암살자의로브, .rule = 암살자의로브},
    {.id = ArtifactID::우정의증표, .properties = 수치표시, .rule = 우정의증표},
    {.id = ArtifactID::생명반지, .rule = 생명반지},
    {.id = ArtifactID::캣닢, .properties = 수치표시 | 음수여도딤처리하지않음, .rule = 캣닢, .onGet = CountsFrom<0>},
    {.id = ArtifactID::탄력성피부, .rule = 탄력성피부},
    {.id = ArtifactID::추억이담긴로켓, .properties = 수치표시, .rule = 추억이담긴로켓, .onGet = CountsFrom<0>},
    {.id = ArtifactID::숫돌, .properties = 수치표시, .rule = 숫돌},
    {.id = ArtifactID::가시나무, .rule = 가시나무},
    {.id = ArtifactID::너클, .rule = 너클},
    {.id = ArtifactID::대도의복면, .rule = 대도의복면},
    {.id = ArtifactID::대사제의모자, .rule = 대사제의모자},
    {.id = ArtifactID::돌바늘, .rule = 돌바늘},
    {.id = ArtifactID::붉은방패, .rule = 붉은방패},
    {.id = ArtifactID::야만족의투구, .rule = 야만족의투구},
    {.id = ArtifactID::오색빛깃털, .rule = 오색빛깃털},
    {.id = ArtifactID::전자부품, .rule = 전자부품},
    {.id = ArtifactID::죽창, .rule = 죽창},
    {.id = ArtifactID::찻잔, .rule = 찻잔},
    {.id = ArtifactID::화산암, .rule = 화산암},
    {.id = ArtifactID::란데미르의귀걸이, .rule = 란데미르의귀걸이},
};
static const Members<ArtifactRow> added(rows);
