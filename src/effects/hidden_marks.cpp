// What the rules remember about a character, and nobody sees: phases, colours, uses of a skill. Most are only counted.
#include "campaign/world.h"
#include "characters/interpreter.h"
#include "characters/monsters.h"
#include "core/ids/skill_id.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "effects/words.h"
#include "skills/skill.h"
#include "story/mini_guides.h"

using enum EffectID;
// Shorthands for the property column of the table at the end. The properties are flags joined with
// |, so countedAndKept carries both of the others.
static constexpr EffectProperty plain = EffectProperty::None, counted = 중첩가능, kept = 절대적,
                                countedAndKept = 중첩가능 | 절대적;

// --- those whose end is told by the story

static void CantDie(Effect &self)
{
	// This event comes before the death itself, so the pending entry can still be changed. No
	// stack is spent, so it works again for each death that threatens the carrier.
	self.OnMine(Bus::on사망할예정, [](Who *, ActiveEntity *, int, DataEntity *dies) { dies->수치초기화(0); });
}

static bool IsStunned(const Who &who) { return who.effectList.ContainsType(EffectType::기절류); }
// Appends two removals to the action it is given and hands the chain on. Nothing happens until the
// caller applies the result or hangs it under another action.
static Node WithoutStun(const Node &action) { return action->Add효과제거(기절)->Add효과제거(혼절); }

static void 하킨스페이즈(Effect &self)
{
	CantDie(self);
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// 250 itself counts, 251 doesn't. The check for the second mark keeps later hits below the
		// line from giving it again.
		if(self.target->현재생명력 <= 250 && !self.target->HasEffect(Inv_하킨스페이즈전환))
			hit->AddSubEntity(ActAsEffect(self)->Add효과부여(Inv_하킨스페이즈전환, 1), index);
	});
	// Uses the same line of 250 as above. It doesn't ask for a stun first: the removal is simply
	// applied at each of the carrier's turns while its life is that low.
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *who) {
		if(who->현재생명력 <= 250)
			WithoutStun(ActAsEffect(self))->ApplyDataAndGraphic();
	});
}
static void 하킨스페이즈전환(Effect &self)
{
	// Unlike the rule before it, this one asks no longer about life, only whether there is a stun,
	// and lets the carrier itself take it off.
	AsMyTurnBegins(self, [&self] {
		if(IsStunned(*self.target))
			WithoutStun(self.target->ActMyself())->ApplyDataAndGraphic();
	});
}
static void 하킨스(Effect &self)
{
	// The new mark is given only if a stun is there to be broken. The removal hangs under entry 0,
	// which is that grant, so both go out as one action.
	OnceMyTurnHasBegun(self, [&self] {
		if(IsStunned(*self.target))
			self.ActMyself()
			    ->Add효과부여(Inv_하킨스_영원한절규, 1)
			    ->AddSubEntity(WithoutStun(self.target->ActMyself()), 0)
			    ->ApplyDataAndGraphic();
	});
}
static void 길리아_페이즈전환(Effect &self)
{
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [](Who *who) {
		// The removal takes a test here instead of an id, so whatever has the stun type goes, not
		// just the two effects that WithoutStun names.
		const auto isStun = [](const Effect &effect) { return TypeOf(effect.id()) == EffectType::기절류; };
		who->ActMyself()->Add효과제거(isStun)->ApplyDataAndGraphic();
	});
}

// The dark grows in Leylia while nobody strikes her.
static void 레일리아잠식(Effect &self)
{
	self.OnMine(Bus::on팀별턴종료, [&self](CharacterSide) {
		Node growth = self.Act()->Add효과부여(Inv_레일리아잠식, 1);
		// The amount is read before the growth is applied: 4 here means that this turn's end
		// brings the fifth stack, and the second mark comes with it. At 5 and above the test
		// fails, so it isn't given again while the count goes on.
		if(self.amount == 4)
			growth->Add효과부여(Inv_레일리아잠식예정, 1);
		growth->ApplyDataAndGraphic();
	});
	// A hit that the carrier survives takes the whole mark, not one stack, and this rule goes with
	// it. Inv_레일리아잠식예정 isn't touched here.
	self.OnAtMe(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		hit->AddSubEntity(self.Act()->Add효과제거(Inv_레일리아잠식), index);
	});
}

// --- those that count for one skill, or until the next

static void 메이드_가방휘두르기(Effect &self)
{
	// Listens to all hits, since the carrier has to be the attacker here, not the victim. The
	// critical flag is read from the entry at this index, so in an action with several entries
	// each is judged by itself.
	self.On(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		if(hit->주체캐릭터.get() == self.target && hit->GetData(index)->Has(DataEntity::크리티컬))
			hit->AddSubEntity(ActiveEntity::Create(self.target, hit->대상캐릭터())->Add효과부여(기절, 1), index);
	});
	// Any skill of the carrier ends the mark, whether or not there was a critical hit.
	self.OnMine(Bus::on스킬사용, [&self](Who *, Data_Skill *, Data_CombatTarget *) {
		self.ActMyself()->Add효과제거(Inv_메이드_가방휘두르기)->ApplyDataAndGraphic();
	});
}

static void 분노하는영혼(Effect &self)
{
	self.OnMine(Bus::on스킬사용, [&self](Who *who, Data_Skill *, Data_CombatTarget *) {
		// The removal is entry 0 and the blows hang under it. The amount is read while the action
		// is being built, before the mark is gone: with 6 stacks each available enemy takes 6.
		Node anger = ActAsEffect(self)->Add효과제거(Inv_분노하는영혼);
		for(Who *each : GetSameSideAvailable(who->상대진영()))
			anger->AddSubEntity(ActiveEntity::Create(each)->Add방어무시피해(self.amount), 0);
		anger->ApplyDataAndGraphic();
	});
}

static void 스킬무료사용(Effect &self)
{
	// Only works out the price, so it may be asked any number of times without using up the mark.
	// A cost of 2 gets -2; a cost of 0 or less is left alone, as negating it would make the skill
	// dearer.
	self.OnMine(Bus::onCalc스킬소모AP, [](Who *, Data_Skill *skill, DataEntity *cost) {
		if(const int points = skill->costAP(); points > 0)
			cost->Add증가량(-points);
	});
	// The stack goes here, when points are really being spent. Points can be spent without a
	// skill, and then the mark stays.
	self.OnMine(Bus::on스킬AP소모, [&self](Who *, Data_Skill *skill, int) {
		if(skill)
			Spend(self)->ApplyDataAndGraphic();
	});
}

// The same once more, for nothing. The skill itself gives this mark, or takes it.
static void 곡예(Effect &self)
{
	self.OnMine(Bus::on스킬사용, [](Who *who, Data_Skill *skill, Data_CombatTarget *target) {
		// The skill is already through at this point: its user may have been disposed of, or
		// nobody may be left to strike. Either one ends the repeats.
		if(skill->id() == SkillID::G_곡예 && !who->IsDisposed() && HasAvailable(who->상대진영()))
			who->HandleAction(skill, target, false);
	});
}

static void 그림리퍼_연속체크(Effect &self)
{
	self.OnMine(Bus::on스킬사용, [&self](Who *who, Data_Skill *skill, Data_CombatTarget *target) {
		if(skill->id() != SkillID::Reaper_그림리퍼)
			return;
		// The amount is a threshold, not a number of repeats: with 5 stacks the skill goes again
		// as long as its user has at least 5 of 영혼 and there is somebody to strike. Each repeat
		// comes back through this event.
		if(who->GetEffectValue(영혼) >= self.amount && HasAvailable(who->상대진영()))
			return who->HandleAction(skill, target);
		ActAsEffect(self)->Add효과제거(Inv_그림리퍼_연속체크)->ApplyDataAndGraphic();
		// Reached only when the chain is over. Points that have fallen below zero are brought back
		// up, -2 to 0, while 3 stays 3.
		who->현재행동력 = std::max(who->현재행동력, 0);
	});
}

static void 마법각성발동(Effect &self)
{
	// Asks neither who gives nor who receives, so the rule holds for both sides. Merging the
	// effect with its own clone doubles what is about to be given: 3 stacks arrive as 6.
	self.On(Bus::on효과부여할예정, [](ActiveEntity *action, int index) {
		Effect &given = *action->GetData(index)->ref효과;
		if(given.id() == 인내 || given.id() == 마나 || given.id() == 영혼)
			given.Merge(*given.Clone());
	});
}

// And through to whoever stands behind. What spreads from there doesn't go back: it would never end.
static void 깊이찌르기(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// The neighbour is looked up by order on the enemy side: for a carrier at 1 that is
		// whoever stands at 2. There may be nobody.
		Who *behind = GetCharacter(CharacterSide::Enemy, self.target->characterOrder + 1);
		if(!behind || behind->IsDead() || behind->IsDisposed())
			return;
		// Climbs through the actions that led to this hit and stops if one of them was already
		// aimed at the neighbour. If a hit on 1 spreads to 2 and something there throws it back to
		// 1, then 2 is found among the causes and the chain ends.
		for(const ActiveEntity *cause = hit->parentEntity; cause; cause = cause->parentEntity)
			if(cause->대상캐릭터() == behind)
				return;
		// Passes on the final number as fixed damage in the attacker's name: a hit of 12 gives 12
		// to the one behind.
		hit->AddSubEntity(
		    ActiveEntity::Create(hit->주체캐릭터.get(), behind)->Add고정피해(hit->GetData(index)->FinalValue()), index);
	});
}

// An assassin who has failed stands in the first row, for all to see.
static void 암살(Effect &self)
{
	// Bound to the event for survivors, so an assassination that kills never gets here and the
	// mark isn't removed by it.
	self.On(Bus::on피해입고생존, [&self](ActiveEntity *hit, int index) {
		if(hit->type != ActiveEntity::Halfrin_암살)
			return;
		Who *assassin = hit->주체캐릭터.get();
		// The move, the two effects and the removal of the mark are hung on the entry after the
		// hit, or on the last if there is none after it. With 3 entries, index 0 gives 1, while
		// index 2 stays 2, because 3 would be out of range.
		hit->AddSubEntity(ActiveEntity::Create(assassin, assassin)
		                      ->Add이동(0)
		                      ->Add효과부여(무방비, 1)
		                      ->Add효과부여(도발, 1)
		                      ->AddSubEntity(self.Act()->Add효과제거(Inv_암살), 0),
		                  std::min(index + 1, hit->EventCount() - 1));
	});
}

// --- those that come due

static void 이동플래그(Effect &self) // until the carrier moves
{
	self.OnMine(Bus::on이동, [&self](Who *, ActiveEntity *cause, int index) {
		// Added as a preprocess entity, so the mark is taken ahead of the move and not after it.
		cause->AddPreprocessEntity(self.ActMyself()->Add효과제거(Inv_이동플래그), index);
	});
}

static void JTB웅크림(Effect &self) // as long as it crouches
{
	// 웅크림 can end in more than one way, by a hit or by its duration. So this looks after each
	// action whether it is still there, instead of following each way separately.
	self.On(Bus::on전투행동, [&self](Who *) {
		if(!self.target->HasEffect(웅크림))
			self.Act()->Add효과제거(Inv_JTB웅크림)->ApplyDataAndGraphic();
	});
}

static void 니르바나_한턴후(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		// The mark removes itself in the same action as the three grants, so it comes due at one
		// turn start and no more.
		ActAsEffect(self)
		    ->Add효과부여(역겨움, 1)
		    ->Add효과부여(무방비, 1)
		    ->Add효과부여(기절, 1)
		    ->Add효과제거(Inv_니르바나_한턴후)
		    ->ApplyDataAndGraphic();
	});
}

static void 정신연결(Effect &self)
{
	// The turn isn't skipped: it begins, goes through its effects and is then ended. Nothing here
	// spends the mark, so this repeats each turn while it lasts.
	self.OnMine(Bus::on개별턴시작_효과처리완료완료완료시점, [](Who *who) { who->ForceTurnEnd(); });
}

static void 배수의진(Effect &self)
{
	// A factor of 0 wipes out the plating that would be gained by conversion, however much it is.
	// Plating that the carrier already has is removed separately, at the start of the turn.
	self.OnMine(Bus::onCalc방어도초기화후전환철갑량, [](Who *, DataEntity *plating) { plating->Add배수_곱연산(0); });
	self.OnMine(Bus::on팀별턴시작_효과회수시점,
	            [&self](CharacterSide) { self.Act()->Add효과제거(철갑)->ApplyDataAndGraphic(); });
}

static void 경계태세(Effect &self)
{
	// Takes back only as much 반사 as the mark counts, so what came from elsewhere stays: of 5, with
	// 3 stacks here, 2 remain. The amount is read before the mark itself is removed.
	const auto relax = [&self] {
		ActAsEffect(self)->Add효과회수(반사, self.amount)->Add효과제거(Inv_경계태세)->ApplyDataAndGraphic();
	};
	// Two events can end the guard, the carrier's next turn or a skill about to be used, whichever
	// comes first. The first takes the mark away, so 반사 isn't taken back twice.
	AsMyTurnBegins(self, relax);
	self.OnMine(Bus::on스킬사용할예정, [relax](Who *, Data_Skill *, Data_CombatTarget *) { relax(); });
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->type == ActiveEntity::반격 && hit->주체캐릭터.get() == self.target)
			hit->AddSubEntity(ActAsEffect(self)->Add효과부여(연참, 1), index);
	});
}

// --- blood: a part of the damage, in hundredths, heals whoever struck

static int Blood(const Effect &self, const ActiveEntity &hit, int index)
{
	// The amount is the percentage: with 25 stacks a hit of 40 gives 10. It uses the final number
	// of the hit, not the life that was lost.
	return HundredthsOf(hit.GetData(index)->FinalValue(), self.amount);
}
static void 생명강탈(Effect &self)
{
	self.On(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		if(hit->주체캐릭터.get() == self.target)
			hit->AddSubEntity(ActAsEffect(self)->Add회복(Blood(self, *hit, index)), index);
	});
}
static void 라슬_포식(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// Here the victim carries the mark and the attacker is healed, the reverse of 생명강탈. A hit
		// may have no attacker, and then nobody is.
		if(hit->주체캐릭터)
			hit->AddSubEntity(ActAsEffect(self, hit->주체캐릭터.get())->Add회복(Blood(self, *hit, index)), index);
	});
}
// Attackers heal themselves, as well as they can heal.
static void 대상흡혈(Effect &self)
{
	self.OnAtMe(Bus::on피해입음, [&self](ActiveEntity *hit, int index) {
		// The attacker is the one who acts here, where in 라슬_포식 the effect does the healing.
		if(const Who *attacker = hit->주체캐릭터.get())
			hit->AddSubEntity(attacker->ActMyself()->Add회복(Blood(self, *hit, index)), index);
	});
}

// --- more monsters than there were: each enemy that is gone may be followed by another

namespace {

// Remembers one vacancy between events. Deaths and flights fill it, a later one overwriting an
// earlier, and the intrusion check uses it: Intrude takes a stack, then Follow puts a new monster
// in the vacant place.
struct Intrusion : Effect {
	using Effect::Effect;

	void OnDeath(Who *dead, ActiveEntity *cause, int index)
	{
		if(dead->characterSide != CharacterSide::Enemy)
			return;
		// An undead leaves no vacancy. If none is open already, its death costs a stack instead;
		// if one is open, nothing changes.
		if(!dead->HasEffect(언데드))
			gone = dead;
		else if(!gone)
			cause->AddSubEntity(Act()->Add효과회수(Inv_몬스터난입, 1), index);
	}
	void OnFlight(Who *fled)
	{
		if(fled->characterSide == CharacterSide::Enemy)
			gone = fled;
	}
	void Intrude()
	{
		if(!gone)
			return;
		// Taking the last stack can end this effect before the chained step runs. The reference
		// captured by the lambda keeps it alive until Follow is done.
		const Ref<Intrusion> keep = this; // the last stack goes first
		Act()
		    ->Add효과회수(Inv_몬스터난입, 1)
		    ->AddChainEntity([keep](ActiveEntity *, int) { return keep->Follow(); }, 0)
		    ->ApplyDataAndGraphic();
	}

private:
	Node Follow()
	{
		const CharacterTableData *next =
		    Global_DataSheetLoader::Instance().GetRandomMonsterTableData(Global_CampaignData::월드::CurrentFloor());
		// Asked again after the stack was taken, since things may have changed: the one who was
		// gone may be available once more, and then its place isn't free.
		if(!next || !gone || gone->IsAvailable())
			return nullptr;
		// Empties the vacancy before the newcomer is made, so one loss brings one monster. The
		// local reference keeps the old character for its side and order.
		const Ref<Who> before = std::exchange(gone, nullptr);
		Who *intruder = Master_Combat::GlobalCommand::CreateNewCharacterAt(before->characterSide, next->id,
		                                                                   before->characterOrder, nullptr, false);
		if(!intruder)
			return nullptr;
		if(intruder->characterID() == CharacterID::Mushroam)
			SetMushColor(*intruder, MushState::Red);
		return ActAsEffect(*this, intruder);
	}

	Ref<Who> gone; // whom the next one replaces
};

}

static void 몬스터난입(Effect &self)
{
	// The cast is valid only because the row for this effect has Make<Intrusion>; both must be
	// changed together.
	Intrusion &intrusion = static_cast<Intrusion &>(self);
	self.On(Bus::on사망,
	        [&intrusion](Who *dead, ActiveEntity *cause, int index) { intrusion.OnDeath(dead, cause, index); });
	self.On(Bus::on도망, [&intrusion](Who *fled) { intrusion.OnFlight(fled); });
	// A death or a flight only notes the vacancy. The newcomer waits for this separate check.
	self.On(Bus::on몬스터난입체크, [&intrusion] { intrusion.Intrude(); });
}

// --- for the tutorial

static void 치명타제거(Effect &self)
{
	// Applies to everybody in the fight, the hero as well as the enemies, since neither of the two
	// characters is looked at.
	self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { chance->수치초기화(0); });
}
static void 미니가이드과부하(Effect &self)
{
	self.OnAtMe(Bus::on생명력피해입고생존, [](ActiveEntity *, int, int) {
		// Queued among the graphic events, so the check takes its turn there instead of running in
		// the middle of the hit.
		Global_GraphicInterpreter::EnqueueEvent(Global_MiniGuideChecker::Check_On튜토리얼스킬사용);
	});
}

// A row without a rule is pure memory: other code gives it, counts it and reads it. Rows written
// out in braces need something that the calls to Mark don't pass, a duration or a type of their
// own.
static const EffectRow rows[] = {
    // monsters and bosses
    Mark(Inv_카운트용공용, counted),
    Mark(Inv_탈피),
    Mark(Inv_작은여우),
    Mark(Inv_분노하는영혼, counted, 분노하는영혼),
    Mark(Inv_길리아_페이즈, kept),
    Mark(Inv_길리아_페이즈전환, kept, 길리아_페이즈전환),
    Mark(Inv_라스트리슬레이어_회복모드, counted),
    Mark(Inv_고쿠족투사_투사의고함, counted),
    Mark(Inv_이빨거미_발악, counted),
    Mark(Inv_붉은송곳니, counted),
    Mark(Inv_하킨스페이즈, plain, 하킨스페이즈),
    Mark(Inv_하킨스페이즈전환, plain, 하킨스페이즈전환),
    Mark(Inv_하킨스_초강력재생),
    Mark(Inv_하킨스_영원한절규),
    Mark(Inv_메이드_가방휘두르기, plain, 메이드_가방휘두르기),
    Mark(Inv_JTB웅크림, counted, JTB웅크림),
    Mark(Inv_고쿠족일꾼_죽은척, counted),
    Mark(Inv_머쉬컬러, counted),
    Mark(Inv_큐브컬러, counted),
    Mark(Inv_톤즈소환여부, counted),
    Mark(Inv_피로맺은계약, counted),
    Mark(Inv_래빗컬러, counted),
    Mark(Inv_작은악마_생명강탈, counted, 생명강탈),
    Mark(Inv_하킨스, plain, 하킨스),
    Mark(Inv_라슬_포식, counted, 라슬_포식),
    Mark(Inv_라슬_포식대상, counted),
    Mark(Inv_라슬_페이즈2전환),
    Mark(Inv_라슬_페이즈3전환, plain, RefusesStuns),
    {Inv_라슬_포식자의시선, counted, N턴후회수_개별턴시작, nullptr, Hidden},
    Mark(Inv_라슬_블래스터차징, counted),
    Mark(Inv_라이프포스베슬, counted),
    Mark(Inv_고쿠족주술사_커스스트라이크, counted),
    Mark(Inv_지각변동, counted),
    Mark(Inv_섀도우뱃_숨어있음, kept),
    Mark(Inv_라슬_턴카운트, countedAndKept),
    Mark(Inv_쑥쑥자라는, countedAndKept),
    Mark(Inv_석화의시선, kept),
    Mark(Inv_마나미사일, countedAndKept),
    Mark(Inv_주문외우기, countedAndKept),
    Mark(Inv_라슬짭퉁_포식대상, countedAndKept),
    Mark(Inv_큐브_이번턴생성됨, kept),
    Mark(Inv_암막, 음수가능 | 제로가능 | 절대적), // the hero's last skill, by its number
    Mark(Inv_연속행동, kept),
    Mark(Inv_레일리아잠식, counted, 레일리아잠식),
    Mark(Inv_레일리아잠식예정, counted),
    Mark(Inv_레일리아암흑폭발, counted),
    Mark(Inv_닥터변신단계, counted),

    // heroes
    Mark(Inv_이동플래그, counted, 이동플래그),
    Mark(Inv_사냥꾼의표식, counted),
    Mark(Inv_휴식포인트, counted),
    Mark(Inv_노예도망플래그, counted),
    Mark(Inv_대천사소환, counted),
    Mark(Inv_혼자남음체크, counted),
    Mark(Inv_인간형레일리아, counted),
    Mark(Inv_라스트발키리아, counted),
    {Inv_그림자망토, counted, N턴후회수_진영턴시작, nullptr, Hidden},
    Mark(Inv_새로운운명, counted),
    Mark(Inv_경계태세, counted, 경계태세),
    Mark(Inv_깊이찌르기, counted, 깊이찌르기),
    Mark(Inv_니르바나_한턴후, plain, 니르바나_한턴후),
    Mark(Inv_그림리퍼_연속체크, counted, 그림리퍼_연속체크),
    Mark(Inv_영원한흉터),
    Mark(Inv_빈사중첩, counted),
    Mark(Inv_체인라이트닝, counted),
    Mark(Inv_힐링필드, counted),
    Mark(Inv_아이스버그, counted),
    Mark(Inv_어스퀘이크, counted),
    Mark(Inv_미러이미지, counted),
    Mark(Inv_미러이미지_대상, counted),
    Mark(Inv_이중영창, counted),
    Mark(Inv_비책전개, counted),
    Mark(Inv_골렘소환_알파, counted),
    Mark(Inv_골렘소환_오메가, counted),
    Mark(Inv_화염전이, counted),
    Mark(Inv_매직미사일, counted),
    Mark(Inv_무차별난사, counted),
    Mark(Inv_메테오, counted),
    Mark(Inv_콜라이트닝_한턴후, counted),
    Mark(Inv_콜라이트닝_대상, counted),
    Mark(Inv_생츄어리, counted),
    Mark(Inv_세라핌소환, counted),
    Mark(Inv_세라핌소환_마지막속성, counted),
    Mark(Inv_죽음의향연, counted),
    Mark(Inv_골렘소환_베타, counted),
    Mark(Inv_골렘소환_감마, counted),
    Mark(Inv_오버클럭_스택, counted),
    Mark(Inv_오버클럭),
    Mark(Inv_중재자_비활성),
    Mark(Inv_중재자_폭격, counted),
    Mark(Inv_무차별난사사용수, counted),
    Mark(Inv_명상),
    Mark(Inv_명상_수호획득, counted),
    Mark(Inv_수호집중, counted),
    Mark(Inv_선혈의만찬처형됨),
    Mark(Inv_영혼갈망),

    // companions, books and artifacts
    Mark(Inv_스크롤복제저장, counted),
    {Inv_마법각성발동, plain, N턴후회수_상대진영턴종료, 마법각성발동, Hidden},
    Mark(Inv_환류사용횟수, counted),
    Mark(Inv_곡예, plain, 곡예),
    Mark(Inv_배수의진, plain, 배수의진),
    Mark(Inv_암살, counted, 암살),
    Mark(Inv_드로칸_투혼),
    Mark(Inv_사냥개풀기, counted),
    Mark(Inv_엘리멘탈래빗소환, counted),
    Mark(Inv_펌킨롬소환, counted),
    Mark(Inv_기회주의자),
    Mark(Inv_기합, counted),
    Mark(Inv_독살, counted),
    Mark(Inv_정신연결, countedAndKept, 정신연결),
    Mark(Inv_스킬무료사용, plain, 스킬무료사용),

    // the fight itself
    Mark(Inv_빠른턴시작, kept),
    Mark(Inv_대상흡혈, countedAndKept, 대상흡혈),
    {.id = Inv_몬스터난입, .properties = countedAndKept, .rule = 몬스터난입, .look = Hidden, .make = Make<Intrusion>},
    Mark(Inv_사망배틀이벤트, kept, CantDie),
    Mark(Inv_치명타제거, plain, 치명타제거),
    Mark(Inv_소환중),
    Mark(System_Inv_미니가이드과부하, plain, 미니가이드과부하),
};
// Statics of one file are initialised from top to bottom, so the table has to stay above this
// line.
static const Members<EffectRow> added(rows);
