// What Jade carries from the Magister on: one for each class, and each teaches a skill.
#include "artifacts/arbiter.h"
#include "artifacts/words.h"
#include "campaign/artifacts.h"
#include "core/ids/seed_type.h"
#include "skills/words.h"

#include <algorithm>

static void 어둠의징표(Artifact &self) // so much blood makes a little darkness
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		// The lower bound of 1 keeps the division from dividing by zero. With a price of 10, a
		// counter of 7 and 15 life lost, 22 / 10 pays twice.
		const int price = std::max(self.EffectValue(0), 1), paid = (self.value + lost) / price;
		if(paid > 0)
			hit->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::어둠원소, paid * self.EffectValue(1)), index);
		// What was not paid for stays: in that example the counter changes by 15 - 20, from 7 to
		// 2. So it ends below the price after each hit.
		hit->AddPreprocessEntity(Counts(self, lost - paid * price), index);
	});
	StartsAnewEachFight(self);
}

// --- the arbiter

Node ArbiterActs(ActiveEntityType type, Who *target)
{
	// All that the arbiter does carries this artifact as its source. By that mark 마나제어장치
	// recognises the work as its own, doubles it and warms up from it, so an action made in
	// another way would miss both.
	return ActiveEntity::Create(type, Global_CampaignData::유물::Get유물(ArtifactID::마나제어장치), target, nullptr);
}
Node ArbiterRestsAfter()
{
	return ArbiterActs(ActiveEntityType::Arbiter_비활성, PlayerCharacter())
	    ->Add효과부여(EffectID::Inv_중재자_비활성, 1);
}
Who *AimOfArbiter(Who *victim)
{
	// This skill is made for aiming and is not used. It needs its owner before Aimed can judge it,
	// and the character that comes back may be another than the victim passed in.
	const Ref<Data_Skill> attack = Data_Skill::Create(SkillID::Arbiter_공격행동);
	attack->SetOwner(PlayerCharacter());
	return Aimed(*attack, PlayerCharacter(), victim);
}

// Its output rises to the full and no further, and stands still while it rests. The counter shows it.
static void KeepsOutput(Artifact &self)
{
	const auto isOf = [](const ActiveEntity &change, int index, EffectID id) {
		return change.GetData(index)->ref효과->id() == id;
	};
	self.OnAtMe(Bus::on효과부여할예정, [isOf](ActiveEntity *gift, int index) {
		if(isOf(*gift, index, EffectID::Inv_오버클럭_스택)) {
			// A reference, so that the gift itself is cut before it lands. With fullOutput at 10
			// and an output of 8, a gift of 5 becomes 2; at full output it becomes 0.
			int &amount = gift->GetData(index)->ref효과->amount;
			amount = ArbiterRests() ? 0 : std::min(amount, fullOutput - Output());
		}
	});
	self.OnAtMe(Bus::on효과회수할예정, [isOf](ActiveEntity *loss, int index) {
		if(isOf(*loss, index, EffectID::Inv_오버클럭_스택) && ArbiterRests())
			loss->GetData(index)->ref효과->amount = 0;
	});
	// The counter is a copy of the output and follows it after each kind of change. It moves by
	// the difference, so a change that left the output as it was makes no entry.
	for(auto *stage : {&Bus::on효과부여, &Bus::on효과회수, &Bus::on효과제거})
		self.OnAtMe(*stage, [&self, isOf](ActiveEntity *change, int index) {
			if(isOf(*change, index, EffectID::Inv_오버클럭_스택) && Output() != self.value)
				change->AddPreprocessEntity(Counts(self, Output() - self.value), index);
		});

	// Here begins a chain: going to rest removes the overclocking, and that removal clears the
	// output in the next handler. Clearing is a removal and not a loss, so the rule that freezes
	// the output during a rest does not stop it.
	self.OnAtMe(Bus::on효과부여, [&self, isOf](ActiveEntity *gift, int index) {
		if(isOf(*gift, index, EffectID::Inv_중재자_비활성))
			gift->AddSubEntity(ActAsArtifact(self)->Add효과제거(EffectID::Inv_오버클럭), index);
	});
	self.OnAtMe(Bus::on효과제거, [&self, isOf](ActiveEntity *loss, int index) {
		if(isOf(*loss, index, EffectID::Inv_오버클럭))
			loss->AddSubEntity(ActAsArtifact(self)->Add효과제거(EffectID::Inv_오버클럭_스택), index);
	});
	StartsAnewEachFight(self);
}

// At full output it is overclocked until the next turn of its side has begun. Then it goes on as usual, as it does
// after a rest.
static void ChangesState(Artifact &self)
{
	const auto overclock = [&self] {
		if(Output() >= fullOutput && !IsOverclocked())
			ActAsArtifact(self, ActiveEntityType::Arbiter_오버클럭, self.Owner())
			    ->Add효과부여(EffectID::Inv_오버클럭, 1)
			    ->ApplyDataAndGraphic();
	};
	const auto end = [&self](ActiveEntityType type, EffectID state) {
		ActAsArtifact(self, type, self.Owner())->Add효과제거(state)->ApplyDataAndGraphic();
	};
	self.On(Bus::on전투행동, [overclock](Who *) { overclock(); });
	self.OnMine(Bus::on팀별턴시작_처리완료, [overclock, end](CharacterSide) {
		// One step each turn: when overclocking or a rest ends, a new overclocking is not tried in
		// the same call. The last branch catches an output that became full outside a combat
		// action.
		if(IsOverclocked())
			end(ActiveEntityType::Arbiter_오버클럭해제, EffectID::Inv_오버클럭);
		else if(ArbiterRests())
			end(ActiveEntityType::Arbiter_비활성해제, EffectID::Inv_중재자_비활성);
		else
			overclock();
	});
	self.OnMine(Bus::on팀별턴시작_효과회수시점, [&self](CharacterSide) {
		// In its usual state it cools by 1 each turn, so output has to be earned faster than that.
		if(!IsOverclocked() && !ArbiterRests())
			ActAsArtifact(self)->Add효과회수(EffectID::Inv_오버클럭_스택, 1)->ApplyDataAndGraphic();
	});
}

static void 마나제어장치(Artifact &self)
{
	KeepsOutput(self);
	ChangesState(self);
	// The address of the artifact is compared, not its kind.
	const auto isMine = [&self](const ActiveEntity &action) { return action.주체유물.get() == &self; };
	// Doubling must happen before the values are applied, warming up after them, hence the two
	// sets of stages.
	for(auto *stage : {&Bus::on피해입힐예정, &Bus::on회복할예정, &Bus::on방어도획득할예정})
		self.On(*stage, [isMine](ActiveEntity *action, int index) {
			if(isMine(*action) && IsOverclocked())
				action->GetData(index)->Add배수(2);
		});
	for(auto *stage : {&Bus::on피해입음, &Bus::on회복, &Bus::on방어도획득}) // its work warms it up
		self.On(*stage, [&self, isMine](ActiveEntity *action, int index) {
			if(isMine(*action) && Global_Random::GetRandom(SeedType::마나제어장치)->Next(0, 100) < 30)
				action->AddSubEntity(ActAsArtifact(self)->Add효과부여(EffectID::Inv_오버클럭_스택, 1), index);
		});
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		// A resting arbiter draws no random target. Without a living enemy there is no shot
		// either.
		Who *victim =
		    ArbiterRests() ? nullptr : GetRandomAvailableCharacter(CharacterSide::Enemy, SeedType::마나제어장치, true);
		if(!victim)
			return;
		// Replaced before the action is built, so that the damage and the effect after it hit the
		// same character. The damage is 10 to 15, since Next leaves out its upper bound.
		victim = AimOfArbiter(victim);
		ActAsArtifact(self, ActiveEntityType::Arbiter_중재자의눈, victim)
		    ->Add피해(Global_Random::GetRandom(SeedType::마나제어장치)->Next(10, 16))
		    ->AddSubEntity(ActAsArtifact(self, victim)->Add효과부여(EffectID::무방비, 1), 0)
		    ->ApplyDataAndGraphic();
	});
}

static const ArtifactRow rows[] = {
    {.id = ArtifactID::마도서, .onGet = Teaches<SkillID::Magister_스크롤제작>},
    {.id = ArtifactID::어둠의징표,
     .properties = ArtifactProperty::수치표시,
     .rule = 어둠의징표,
     .onGet = Teaches<SkillID::Warlock_금기의발현>},
    {.id = ArtifactID::마나제어장치,
     .properties = ArtifactProperty::수치표시,
     .rule = 마나제어장치,
     .onGet = Teaches<SkillID::Summoner_목표지목>},
};
static const Members<ArtifactRow> added(rows);
