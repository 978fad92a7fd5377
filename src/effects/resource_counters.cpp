// What skills are paid with besides action points. They last for one fight.
#include "effects/words.h"

// --- the few that go by themselves

// Half of it fades with each turn, unless its keeper has meditated.
static void 수호(Effect &self)
{
	// The loss is taken from the amount as it stands when the turn ends, so it shrinks with every
	// turn: 20 falls to 10, then 10 to 5.
	self.OnMine(Bus::on개별턴종료_효과회수시점, [&self](Who *who) {
		if(who->GetEffectValue(EffectID::Inv_명상_수호획득) == 0)
			ActAsEffect(self)->Add효과회수(EffectID::수호, Share(self.amount, 0.5f))->ApplyDataAndGraphic();
	});
}

// A stun breaks the chant.
static void 주문(Effect &self)
{
	// The chant goes whole, whatever is left of it, and whichever effect of that type was given.
	// The loss hangs on the action that gave the stun.
	self.OnAtMe(Bus::on효과부여, [&self](ActiveEntity *given, int index) {
		if(TypeOf(given->GetData(index)->ref효과->id()) == EffectType::기절류)
			given->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::주문, self.amount), index);
	});
}

static void 요력(Effect &self)
{
	// Both hooks get their own copy of this closure, for they outlive the function.
	const auto wear = [&self](ActiveEntity *hit, int index, int lost) {
		hit->AddSubEntity(ActAsEffect(self)->Add효과회수(EffectID::요력, lost), index);
	};
	self.OnAtMe(Bus::on생명력피해입고생존, wear);
	// Loss beyond the last hit point wears it down as well, but only while 불사의 is on the carrier.
	self.OnAtMe(Bus::on초과피해발생, [&self, wear](ActiveEntity *hit, int index, int beyond) {
		if(self.target->HasEffect(EffectID::불사의))
			wear(hit, index, beyond);
	});
}

static void 도마뱀표피(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입고생존, [&self](ActiveEntity *hit, int index, int lost) {
		Node wear = ActAsEffect(self)->Add효과회수(EffectID::도마뱀표피, lost);
		// Taking away is only prepared so far, so the amount is still the old one. With 30 left, a
		// loss of 30 stuns, one of 29 doesn't.
		if(lost >= self.amount)
			wear->Add효과부여(EffectID::기절, 1);
		hit->AddSubEntity(wear, index);
	});
	AsMyTurnBegins(self, [&self] { ActAsEffect(self)->Add회복(50)->ApplyDataAndGraphic(); });
}

static void 행동력(Effect &self)
{
	// Nothing is saved up: whatever is unspent goes as the carrier's own turn ends.
	self.OnMine(Bus::on개별턴종료_효과회수시점,
	            [&self](Who *) { ActAsEffect(self)->Add효과제거(EffectID::행동력)->ApplyDataAndGraphic(); });
}

// Without a rule a counter is a bare number that others raise, spend and ask for.
static constexpr EffectRow Counter(EffectID id, EffectRow::Rule rule = nullptr)
{
	return {.id = id, .properties = 중첩가능 | 절대적, .rule = rule};
}
static constexpr EffectRow KeptAtZero(EffectID id) { return {.id = id, .properties = 중첩가능 | 절대적 | 제로가능}; }
static constexpr EffectRow Element(EffectID id)
{
	return {.id = id, .properties = 중첩가능 | 절대적, .look = PrivateUI};
}

static const EffectRow rows[] = {
    Counter(EffectID::수호, 수호),
    Counter(EffectID::인내),
    Counter(EffectID::은밀),
    Counter(EffectID::투지),
    Counter(EffectID::주문, 주문),
    KeptAtZero(EffectID::마나),
    Counter(EffectID::신앙),
    Counter(EffectID::영혼),
    Counter(EffectID::분노),
    Counter(EffectID::포자),
    Counter(EffectID::충전),
    Counter(EffectID::요력, 요력),
    Counter(EffectID::도마뱀표피, 도마뱀표피),
    Counter(EffectID::죽음의기운),
    KeptAtZero(EffectID::스트레스),
    Counter(EffectID::정기),
    Counter(EffectID::요정),
    Counter(EffectID::생기),
    Element(EffectID::불원소),
    Element(EffectID::얼음원소),
    Element(EffectID::전기원소),
    Element(EffectID::숲원소),
    Counter(EffectID::어둠원소),
    Counter(EffectID::화살),
    Counter(EffectID::신령불),
    Counter(EffectID::행동력, 행동력),
    Counter(EffectID::전류),
};
static const Members<EffectRow> added(rows);
