// Effects that answer what befalls their carrier, or burst when their time has come.
#include "core/ids/seed_type.h"
#include "effects/words.h"

#include <algorithm>
#include <cstdlib>

// --- bursts, the harder the more ails the carrier

static int AllThatAils(const Who &who)
{
	int sum = 0;
	for(const Ref<Effect> &effect : who.effectList.All())
		if(effect->is부정적인효과())
			sum += effect->EffectAmount();
	return sum;
}
static bool AreNeighbours(const Who &a, const Who &b) { return std::abs(a.characterOrder - b.characterOrder) == 1; }

// Hurts those beside the carrier, too, and if the carrier dies of it, they inherit everything.
static void 디스페어(Effect &self)
{
	self.On(Bus::on사망할예정, [&self](Who *dying, ActiveEntity *cause, int index, DataEntity *) {
		if(!cause->parentEntity || cause->parentEntity->type != ActiveEntity::디스페어 || dying != self.target ||
		   dying->Is불사상태())
			return;
		for(Who *each : GetSameSideAvailable(dying->characterSide)) {
			if(!AreNeighbours(*each, *dying))
				continue;
			Node legacy = ActiveEntity::Create(dying, each);
			for(const Ref<Effect> &effect : dying->effectList.All())
				if(effect->is부정적인효과())
					legacy->Add효과부여(effect->id(), effect->EffectAmount());
			cause->AddSubEntity(legacy, index);
		}
	});
	self.OnMine(Bus::on개별턴시작_선처리시점, [&self](Who *who) {
		const int burden = AllThatAils(*who);
		if(burden < 1)
			return;
		Node burst = ActiveEntity::Create(ActiveEntity::디스페어, &self, who, PlayerCharacter())
		                 ->Add추상이벤트()
		                 ->Add효과제거(EffectID::디스페어);
		for(Who *each : GetSameSideAvailable(who->characterSide))
			if(each == who || AreNeighbours(*each, *who))
				burst->AddSubEntity(
				    ActAsEffect(self, each)->Add고정피해((each == who ? 10 : 5) * burden, DataEntity::어둠속성), 0);
		burst->ApplyDataAndGraphic();
	});
}

// Bursts when its last turn comes, as if the hero had struck.
static void 페인버스트(Effect &self)
{
	self.OnMine(Bus::on팀별턴시작, [&self](CharacterSide) {
		if(self.amount > 1)
			return Spend(self)->ApplyDataAndGraphic();
		const int damage =
		    Hooked(10 * AllThatAils(*self.target), Bus::CallOnCalc피해량, PlayerCharacter(), self.target);
		ActiveEntity::Create(ActiveEntity::페인버스트, &self, self.target, PlayerCharacter())
		    ->Add피해(damage, DataEntity::어둠속성)
		    ->Add효과제거(EffectID::페인버스트)
		    ->ApplyDataAndGraphic();
	});
}

// The whole party leaves, when the last stack is gone.
static void 귀환(Effect &self)
{
	self.OnMine(Bus::on개별턴시작전처리_캐릭터재배치시점, [&self](Who *) { Spend(self)->ApplyDataAndGraphic(); });
}
static void LeaveTheFight(Effect &self)
{
	if(self.amount != 0)
		return;
	Master_Combat::GlobalCommand::SetForceCombatEnd(false);
	for(Who *each : GetSameSideAvailable(CharacterSide::Ally))
		ActiveEntity::Create(ActiveEntity::도망, &self, each, nullptr)
		    ->Add회복(Share(each->최대생명력(), 0.3f))
		    ->ApplyDataAndGraphic();
}

// --- answers to a hit

static void 금광(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		const int gold = std::min(hit->GetData(index)->FinalValue(), self.amount);
		if(gold > 0)
			hit->AddSubEntity(ActAsEffect(self, nullptr)
			                      ->Add커스텀데이터(DataEntity::금화수치변동(gold))
			                      ->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::금광, gold), 0),
			                  index);
	});
}

// Who didn't die because somebody else has borne this loss.
static const Who *InWhosePlace(const ActiveEntity &loss)
{
	const Effect *way = loss.주체효과.get();
	if(way && way->id() == EffectID::라이프포스베슬)
		return PlayerCharacter();
	return way && way->id() == EffectID::피로맺은계약 ? way->target : nullptr;
}
// What one of the linked loses, all of them lose. Only whoever was spared a loss doesn't get it back: it would go back
// and forth between the two until one of them is dead.
static void 생명연결(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입음, [&self](ActiveEntity *hit, int index, int lost) {
		if(hit->주체효과 && hit->주체효과->id() == EffectID::생명연결)
			return;
		const Who *spared = InWhosePlace(*hit);
		for(const CharacterSide side : {self.target->characterSide, self.target->상대진영()})
			for(Who *each : GetSameSideAvailable(side))
				if(each != self.target && each != spared && each->HasEffect(EffectID::생명연결))
					hit->AddSubEntity(ActAsEffect(self, each)->Add방어무시고정피해(lost), index);
	});
}

static void 피의노래(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		if(Global_Random::GetRandom(SeedType::피의노래)->Next(0, 100) < 50) // goes on from fight to fight
			hit->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::출혈, 1), index);
	});
}

// --- answers to more of the same

static void 감전(Effect &self)
{
	self.OnAtMe(Bus::on효과부여, [&self](ActiveEntity *given, int index) {
		if(given->GetData(index)->ref효과->id() != EffectID::감전 || self.amount < 3)
			return;
		using enum EffectID;
		const bool resists = std::ranges::any_of(std::initializer_list<EffectID>{기절저항, 기절면역, 기절, 혼절},
		                                         [&self](EffectID id) { return self.target->GetEffectValue(id) > 0; });
		given->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::감전, 3)->Add효과부여(resists ? 취약 : 혼절, 1),
		                    index);
	});
}

static const EffectRow rows[] = {
    {EffectID::디스페어, 중첩가능 | 부정적영향, 반영구지속, 디스페어},
    {EffectID::페인버스트, 중첩가능 | 부정적영향, 반영구지속, 페인버스트},
    {EffectID::귀환, 중첩가능, 반영구지속, 귀환, Shown, LeaveTheFight},
    {EffectID::금광, 중첩가능 | 부정적영향, 반영구지속, 금광},
    {EffectID::생명연결, 중첩가능, N턴후회수_진영턴시작, 생명연결},
    {EffectID::피의노래, 부정적영향 | 절대적, 반영구지속, 피의노래},
    {EffectID::감전, 중첩가능 | 부정적영향, 반영구지속, 감전},
};
static const Members<EffectRow> added(rows);
