// What the monsters of the forest and the pumpkin fields are born with.
#include "characters/monsters.h"
#include "effects/words.h"

// --- plants and mushrooms

static void 식물(Effect &self)
{
	// Rain and storm together still heal 5, not 10.
	AsMyTurnBegins(self, [&self] {
		if(self.target->GetEffectValue(EffectID::강우) > 0 || self.target->GetEffectValue(EffectID::폭풍우) > 0)
			ActAsEffect(self)->Add회복(5)->ApplyDataAndGraphic();
	});
	self.OnAtMe(Bus::on피해입을예정, [](ActiveEntity *hit, int index) {
		// Asks for the group, so both 화상 and 업화 count: 6 damage becomes 12.
		if(hit->주체효과 && TypeOf(hit->주체효과->id()) == EffectType::화상류)
			hit->GetData(index)->Add배수_곱연산(2);
	});
}

static Node NextColour(Who *who, ActiveEntityType change)
{
	// The colour is kept as a number of stacks, and each change adds one.
	return ActiveEntity::Create(change, who, who)->Add효과부여(EffectID::Inv_머쉬컬러, 1);
}
template <ActiveEntityType change> static void ChangesColourAsTurnEnds(Effect &self)
{
	AsMyTurnEnds(self, [&self] {
		// The carrier may have died by the time its turn ends, and the dead change no more.
		if(!self.target->IsDead())
			NextColour(self.target, change)->ApplyDataAndGraphic();
	});
}

// Its place says with which colour it begins.
static void 변덕(Effect &self)
{
	// Removed before it is given, so that the stacks equal the place instead of being added to
	// what was there.
	self.On(Bus::on전투시작전처리, [&self] {
		self.Act()
		    ->Add효과제거(EffectID::Inv_머쉬컬러)
		    ->Add효과부여(EffectID::Inv_머쉬컬러, self.target->characterOrder)
		    ->ApplyDataAndGraphic();
	});
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int) {
		hit->AddSubEntity(NextColour(self.target, ActiveEntity::Mushroam_색깔변경), index);
	});
	ChangesColourAsTurnEnds<ActiveEntity::Mushroam_색깔변경>(self);
}

static void 포자변환(Effect &self)
{
	self.On(Bus::on전투시작, [&self] { self.Act()->Add효과부여(EffectID::Inv_머쉬컬러, 1)->ApplyDataAndGraphic(); });
	ChangesColourAsTurnEnds<ActiveEntity::Mushlord_색깔변경>(self);
}

static void 포자주머니(Effect &self)
{
	// Each point of life lost takes one stack of 포자. Hits without a source take none, and a deadly
	// one does not get here.
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		if(!hit->주체없음())
			hit->AddPreprocessEntity(ActAsEffect(self)->Add효과회수(EffectID::포자, lost), index);
	});
}

// Gathers strength until it blooms; hits shake it off.
static void 봉오리(Effect &self)
{
	// Damage comes off one for one: after a gain of 25, a hit of 10 leaves 15. Once 개화 is there,
	// no more is gathered, though hits still take it away.
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::정기, hit->GetData(index)->FinalValue()), index);
	});
	OnceMyTurnHasBegun(self, [&self] {
		if(!self.target->HasEffect(EffectID::개화))
			ActAsEffect(self)->Add효과부여(EffectID::정기, 25)->ApplyDataAndGraphic();
	});
}

// --- popos grow up in the middle of a fight

static void Grows(Effect &self)
{
	// Two stacks of 정기 are enough. The grown one has to be created first, because the action
	// starts on the old character and its sub-action ends on the new one.
	self.OnMine(Bus::on개별턴시작전처리_캐릭터재배치시점, [](Who *who) {
		if(who->GetEffectValue(EffectID::정기) < 2)
			return;
		Who *grown = CreateNextCharacterAndDiposeSelf(*who);
		ActiveEntity::Create(ActiveEntity::Popo_진화시작, who, who)
		    ->Add추상이벤트()
		    ->AddSubEntity(ActiveEntity::Create(ActiveEntity::Popo_진화완료, grown, grown), 0)
		    ->ApplyDataAndGraphic();
	});
}

// --- JTB, a machine that takes just so much in a turn

static void 튜라늄코어(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		ActAsEffect(self)->Add방어도(self.luck->Next(5, 11))->Add효과부여(EffectID::공격력, 1)->ApplyDataAndGraphic();
	});
}

// Hit hard enough, it is stunned. Hit any harder, it goes wild, and nobody else gets a turn.
static void 과부하(Effect &self)
{
	// The whole charge is taken as its turn starts, so what counts is the life lost since then.
	self.OnMine(Bus::on개별턴시작_효과회수시점, [&self](Who *who) {
		ActAsEffect(self)->Add효과회수(EffectID::충전, who->GetEffectValue(EffectID::충전))->ApplyDataAndGraphic();
	});
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		const Who &who = *self.target;
		// In any of these states a hit adds no charge either, so it cannot be stunned twice or go
		// wild while stunned.
		if(who.HasEffect(EffectID::Inv_JTB웅크림) || who.HasEffect(EffectID::기절) || who.HasEffect(EffectID::광포화))
			return;
		// The new charge is only queued, so this hit is added by hand. From 40, losing 9 gives 49
		// and does nothing, 10 to 12 stun, and 13 gives 53 and sends it wild without a stun.
		const int charge = who.GetEffectValue(EffectID::충전) + lost;
		Node overload = ActAsEffect(self)->Add효과부여(EffectID::충전, lost);
		if(charge > 52) {
			overload->Add효과부여(EffectID::광포화, 1);
			// The character who is acting ends its turn before the side does. Outside the allies'
			// turn nothing is cut short.
			if(IsAllyTurn()) {
				if(Who *acting = FocusedCharacter()) // nobody between two turns
					acting->ForceTurnEnd();
				Master_Combat::GlobalCommand::ForceSideTurnEnd();
			}
		} else if(charge > 49) {
			overload->Add효과부여(EffectID::기절, 1);
		}
		hit->AddSubEntity(overload, index);
	});
}

// --- the pumpkin reaper

static void 수확하는자(Effect &self)
{
	// Listens to every death and not just to those of one side; each gives 10 souls.
	self.On(Bus::on사망, [&self](Who *, ActiveEntity *cause, int index) {
		cause->AddSubEntity(ActAsEffect(self)->Add효과부여(EffectID::영혼, 10), index);
	});
}

static void 사신의낫(Effect &self)
{
	// The boundary counts: of 100 life, a victim with 30 left adds 100 to the chance, one with 31
	// adds nothing.
	MyCriticalHits(self, [](DataEntity &chance, Who *victim) {
		if(0.3f * static_cast<float>(victim->최대생명력()) >= static_cast<float>(victim->현재생명력))
			chance.Add추가량(100);
	});
}

// 부화 and 성장 share one rule. Traits listed without a rule do nothing by themselves; they can only
// be asked for.
static const EffectRow rows[] = {
    Trait(EffectID::식물, 식물),         Trait(EffectID::변덕, 변덕),         Trait(EffectID::부화, Grows),
    Trait(EffectID::성장, Grows),        Trait(EffectID::포자변환, 포자변환), Trait(EffectID::포자주머니, 포자주머니),
    Trait(EffectID::봉오리, 봉오리),     Trait(EffectID::과부하, 과부하),     Trait(EffectID::튜라늄코어, 튜라늄코어),
    Trait(EffectID::타락한엘프),         Trait(EffectID::살아있는뿌리),       Trait(EffectID::수확하는자, 수확하는자),
    Trait(EffectID::사신의낫, 사신의낫),
};
static const Members<EffectRow> added(rows);
