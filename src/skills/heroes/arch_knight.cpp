// Scarlett alone with a greatsword. She answers every blow, and her calm gives her strength.
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "campaign/party.h"
#include "core/ids/artifact_id.h"
#include "skills/heroes/scarlett.h"

using PartyEffects = Global_CampaignData::캐릭터::전역효과;
using Artifacts = Global_CampaignData::유물;

static constexpr SkillCostRule Guard(int value) { return {.effect = EffectID::수호, .value = value}; }

// --- attacks

static void 전광석화(Skill &self) // harder still when it hits critically
{
	// This event isn't limited to her own blows, so the type is compared to pick out hits of this
	// skill. The factor is Percent(2) + 1: with Value(2) at 50, 1.5.
	self.On(Bus::on피해입을예정, [&self](ActiveEntity *hit, int index) {
		DataEntity &damage = *hit->GetData(index);
		if(hit->type == self.type && damage.Has(DataEntity::크리티컬))
			damage.Add배수(self.Percent(2) + 1);
	});
	self.OnMine(Bus::onCalc피해입을예측, [&self](Who *, Who *, ICombatTargetSelectable *aimed, DataEntity *damage) {
		if(aimed == &self && IsCritical(*damage))
			damage->Add배수(self.Percent(2) + 1);
	});
}

static void 체크메이트(Skill &self, Who *, Who *target, DataEntity *damage)
{
	damage->Add기본값(Share(target->최대생명력(), self.Percent(2)));
}

static Node 무거운일격(Skill &self, Who *user, Target *target)
{
	// Measured before the armour is laid down, which happens as a sub-entity of the blow. 40
	// armour with Value(2) at 50 adds 20. The preview in the table repeats this term and must
	// change with it.
	const int weight = self.PercentOf(Armour(*user), 2);
	return Use(self, user, target->singleTarget)
	    ->Add피해(weight + self.GetRandomSkillValue(0, 1))
	    ->AddSubEntity(LaysDownArmour(user), 0);
}

static Node 연격(Skill &self, Who *user, Target *target)
{
	return Strike(self, user, target)
	    ->AddSubEntity(Then(user, target->singleTarget)->Add효과부여(EffectID::빈틈, 1), 0);
}

// --- stances

static Node 검기해방(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)->Add효과부여(EffectID::충격파, self.Value(0));
}

// Ends her turn; what she didn't do becomes guard.
static Node 명상(Skill &self, Who *user, Target *)
{
	user->ForceTurnEnd();
	// The hidden effect carries the unspent action points to the end of the turn, where
	// GuardFromCalm turns them into 수호. The table demands more than 0 points, so there is
	// something to carry.
	return Use(self, user, user)->Add효과부여(EffectID::Inv_명상_수호획득, user->현재행동력);
}
static void GuardFromCalm(Skill &self)
{
	self.OnMine(Bus::on개별턴종료_효과부여시점, [&self](Who *hero) {
		const int calm = hero->GetEffectValue(EffectID::Inv_명상_수호획득) * self.Value(0);
		// A tenth more for each point of 방어력: at 5 the factor is 1.5, so 2 points kept with
		// Value(0) at 4 make 8, and then 12 수호. The hidden effect is removed in the same action,
		// or the next turn's end would pay again.
		const float strength = static_cast<float>(hero->GetEffectValue(EffectID::방어력)) * 0.1f + 1;
		if(hero->HasEffect(EffectID::Inv_명상_수호획득))
			self.ActMyself()
			    ->Add효과부여(EffectID::수호, Share(calm, strength))
			    ->Add효과제거(EffectID::Inv_명상_수호획득)
			    ->ApplyDataAndGraphic();
	});
}

static Node 니르바나(Skill &self, Who *user, Target *target)
{
	const Node clarity =
	    Then(user, target->singleTarget)
	        ->Add효과부여(EffectID::깨우침, self.Value(0))
	        ->Add효과제거(Is정화가능)
	        ->AddSubEntity(Then(user, user)->Add효과부여(EffectID::Inv_니르바나_한턴후, self.Value(2)), 0);
	return Use(self, user, user)->Add추상이벤트()->AddSubEntity(clarity, 0);
}

static Node 응전태세(Skill &self, Who *user, Target *target)
{
	return Use(self, user, target->singleTarget)
	    ->Add효과부여(EffectID::반격, Armour(*user))
	    ->AddSubEntity(LaysDownArmour(user), 0);
}

static Node 순환(Skill &self, Who *user, Target *target)
{
	const int guard = user->GetEffectValue(EffectID::수호);
	return Use(self, user, target->singleTarget)
	    ->Add방어도(guard)
	    ->AddSubEntity(Then(user, user)->Add효과회수(EffectID::수호, guard), 0);
}

// --- what she has learned for good

static void 대검방어술(Skill &self)
{
	AsMyTurnBegins(self, [&self] {
		Who &hero = *self.Owner();
		const Node guard = self.ActMyself()->Add방어도(self.PercentOf(hero.최대생명력(), 0));
		// The new armour is so far only planned, not applied, so this asks about armour left over
		// from before. Applying the node above this line would let the fresh armour count as well.
		if(Armour(hero) > 0)
			guard->Add효과부여(EffectID::반사, self.Value(1));
		guard->ApplyDataAndGraphic();
	});
}

// Whoever provokes her alone is hit critically. The note says that such a skill is at work.
static void 소드마스터(Skill &self)
{
	// The note is set before the skill is handled, read by the hits it causes and cleared when the
	// skill has been used. Hits look at the note and not at their own victim, so it must not
	// outlast the skill that set it.
	self.OnMine(Bus::on스킬사용할예정_선처리, [&self](Who *, Skill *, Target *target) {
		if(target->targetType == CombatSelectConstraint::Type::SelectSingle && target->singleTarget &&
		   target->singleTarget->effectList.ContainsType(EffectType::도발류))
			self.note = 1;
	});
	self.OnCausedByMe(Bus::on피해입힐예정, [&self](ActiveEntity *hit, int index) {
		if(self.note)
			hit->GetData(index)->Macro_치명타피해로설정(self.Owner(), hit->대상캐릭터(), false);
	});
	self.On(Bus::on스킬사용, [&self](Who *, Skill *, Target *) { self.note = 0; });
	self.OnMine(Bus::onCalc피해입힐예측,
	            [](Who *user, Who *victim, ICombatTargetSelectable *aimed, DataEntity *damage) {
		            // A forecast comes before any use, when the note isn't set yet, so the same
		            // question is put to the aim instead. Something aimed that is no skill doesn't
		            // count.
		            const CombatSelectConstraint aim = aimed->GetSelectConstraint();
		            if(aimed->refSkill() && victim->effectList.ContainsType(EffectType::도발류) &&
		               aim.type == CombatSelectConstraint::Type::SelectSingle &&
		               aim.isSelectable(user, victim, victim->characterOrder, victim->characterSide))
			            damage->Macro_치명타피해로설정(user, victim, false);
	            });
}
static void Learn소드마스터(Skill &self)
{
	PartyEffects::공격력영구증가(self.Value(0));
	PartyEffects::방어력영구증가(self.Value(1));
}
// Takes back what Learn소드마스터 gave. Both must read the same values, or learning and forgetting
// would leave a remainder behind.
static void Unlearn소드마스터(Skill &self)
{
	PartyEffects::Sub효과(EffectID::Outer_공격력증가, self.Value(0));
	PartyEffects::Sub효과(EffectID::Outer_방어력증가, self.Value(1));
}

// An immunity that wards something off brings an action point, once a round. The counter of her sword says how it
// stands: 1 ready, 0 used while others had their turn, -1 used in her own, when the point came at once.
static Artifact *Sword() { return Artifacts::Get활성화된유물(ArtifactID::육중한대검); }
static void 이너피스(Skill &self)
{
	const auto change = [](int by) {
		if(Artifact *sword = Sword(); sword && by)
			Count(*sword, by);
	};
	self.On(Bus::on전투시작, [change] { change(1); });
	// Adding the negative of the count brings it to 0, from 1 as well as from -1, so that the next
	// fight can start by adding 1. Without the sword nothing is counted.
	self.On(Bus::on전투종료, [change] { change(Sword() ? -Sword()->value : 0); });
	self.OnAtMe(Bus::on효과회수, [&self](ActiveEntity *loss, int index) {
		Artifact *sword = Sword();
		if(!sword || sword->value < 1 || loss->GetData(index)->ref효과->id() != EffectID::면역)
			return;
		loss->AddPreprocessEntity(Counts(*sword, -1), index);
		if(FocusedCharacter() == self.Owner())
			loss->AddSubEntity(self.ActMyself()->AddAP변동(1), index);
	});
	OnceMyTurnHasBegun(self, [&self, change] {
		// The state is copied before it is changed, so -1 is raised to 1 and then leaves at the
		// next check without a point. A 0 means the point is still owed: it is paid and the count
		// goes back to 1. With no sword the state passes for 1 and nothing happens.
		const int state = Sword() ? Sword()->value : 1;
		if(state == -1)
			change(2);
		if(state != 0)
			return;
		change(1);
		self.ActMyself()->AddAP변동(1)->ApplyDataAndGraphic();
	});
	// A 0 at the end of her own turn was used during it, and its point was already given. Turning
	// it into -1 keeps the next turn from paying a second time.
	self.OnMine(Bus::on개별턴종료_효과부여시점, [change](Who *) {
		if(Sword() && Sword()->value == 0)
			change(-1);
	});
}

static void 방랑기사(Skill &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		if(Get동료취급Count() == 0)
			self.ActMyself()->AddAP변동(self.Value(0))->ApplyDataAndGraphic();
	});
}

static void 육참골단(Skill &self)
{
	self.OnCausedByMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->type == ActiveEntity::반격)
			hit->AddSubEntity(Then(self.Owner(), hit->대상캐릭터())->Add효과부여(EffectID::무방비, self.Value(0)),
			                  index);
	});
}

static void 검술티그리스(Skill &self)
{
	self.OnMine(Bus::on개별턴종료_효과부여시점, [&self](Who *) {
		self.ActMyself()->Add효과부여(EffectID::반격, self.Value(0))->ApplyDataAndGraphic();
	});
}

// Whoever falls to a blow that she answers feeds her sword, whose runes count how much.
static void 에고소드(Skill &self)
{
	WhenIHaveKilled(self, [&self](Who *, ActiveEntity *cause, int index) {
		Artifact *runes = Artifacts::Get활성화된유물(ArtifactID::룬문자);
		// Once the runes have reached Value(2) a kill brings nothing more, neither for the fight
		// nor for good. The runes rise by Value(1), the same amount as the permanent 공격력, so their
		// count tells how much was gained.
		if(!runes || cause->type != ActiveEntity::반격 || runes->value >= self.Value(2))
			return;
		cause->AddPreprocessEntity(Counts(*runes, self.Value(1)), index);
		cause->AddSubEntity(self.ActMyself()
		                        ->Add효과부여(EffectID::상급강화, self.Value(0))
		                        ->Add효과부여(EffectID::공격력, self.Value(1)),
		                    index);
		PartyEffects::공격력영구증가(self.Value(1));
	});
}
static void Learn에고소드(Skill &) // again, after it was forgotten, it finds the runes that are there
{
	if(!Artifacts::Has유물(ArtifactID::룬문자))
		Artifacts::AddNew유물(ArtifactID::룬문자);
}

// Some rows name their fields and others go by position, where nullptr holds the place of the rule
// before the cost. A field inserted earlier in SkillRow would shift the latter. Named fields must
// keep the order of their declaration.
static const SkillRow rows[] = {
    {.id = SkillID::ArchKnight_전광석화,
     .properties = 공격스킬로분류,
     .build = Strike,
     .rule = 전광석화,
     .pierces = true},
    {.id = SkillID::ArchKnight_체크메이트,
     .properties = 공격스킬로분류,
     .build = Strike,
     .cost = Guard(3),
     .pierces = true,
     .preview = 체크메이트},
    {.id = SkillID::ArchKnight_대검방어술, .rule = 대검방어술},
    {SkillID::ArchKnight_그레이트월, None, GiveAll<EffectID::보호, EffectID::면역>, nullptr, Guard(2)},
    {.id = SkillID::ArchKnight_무거운일격,
     .properties = 공격스킬로분류,
     .build = 무거운일격,
     .preview = [](Skill &self, Who *user, Who *,
                   DataEntity *damage) { damage->Add기본값(self.PercentOf(Armour(*user), 2)); }},
    {SkillID::ArchKnight_연격, 공격스킬로분류, 연격, nullptr, Guard(2)},
    {.id = SkillID::ArchKnight_소드마스터, .rule = 소드마스터, .onTrain = Learn소드마스터, .onLock = Unlearn소드마스터},
    {SkillID::ArchKnight_검기해방, None, 검기해방, nullptr, Guard(1)},
    {.id = SkillID::ArchKnight_명상,
     .build = 명상,
     .rule = GuardFromCalm,
     .usable = [](Skill &self) { return self.Owner()->현재행동력 > 0; }},
    {.id = SkillID::ArchKnight_이너피스, .rule = 이너피스},
    {.id = SkillID::ArchKnight_방랑기사, .rule = 방랑기사},
    {.id = SkillID::ArchKnight_니르바나, .build = 니르바나, .cost = Guard(3), .uses = oncePerFight},
    {.id = SkillID::ArchKnight_육참골단, .rule = 육참골단},
    {.id = SkillID::ArchKnight_검술티그리스, .rule = 검술티그리스},
    {.id = SkillID::ArchKnight_응전태세, .build = 응전태세},
    {.id = SkillID::ArchKnight_에고소드, .rule = 에고소드, .onTrain = Learn에고소드},
    {.id = SkillID::ArchKnight_순환, .properties = 제외되지않음, .build = 순환},
};
static const Members<SkillRow> added(rows);
