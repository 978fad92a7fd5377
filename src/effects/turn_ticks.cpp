// Effects that act by themselves at their moment of the carrier's turn.
#include "effects/turn_ticks.h"

#include "effects/words.h"
#include "skills/skill_set.h"

#include <algorithm>

// --- what a course of stacks does, now or to its end

int Calc출혈피해(int stacks, bool is예정된죽음) { return 7 * (is예정된죽음 ? stacks * (stacks + 1) / 2 : stacks); }
// Shares the sum for bleeding: 3 stacks burn for 7 * 3 = 21 now and 7 * (3 + 2 + 1) = 42 to the
// end, as if one stack went after each tick.
int Calc화상피해(int stacks, bool is예정된죽음) { return Calc출혈피해(stacks, is예정된죽음); }
int Calc씨앗피해(int stacks, bool is예정된죽음) { return Calc출혈피해(stacks, is예정된죽음); }
// Here the whole course counts all stacks each time: 3 of them make 30 now and 10 * 3 * 3 = 90 in
// all.
int Calc업화피해(int stacks, bool is예정된죽음) { return 10 * stacks * (is예정된죽음 ? stacks : 1); }
int Calc중독피해(int hp, int stacks, bool is예정된죽음)
{
	// 0.035 is half of 0.07, which leaves the sum 1 + 2 + ... + stacks. With 100 hp and 3 stacks
	// that is about 21 now and 42 in all; the hp given stands for every tick and doesn't shrink on
	// the way.
	const float share =
	    is예정된죽음 ? 0.035f * static_cast<float>(stacks * (stacks + 1)) : 0.07f * static_cast<float>(stacks);
	return ToWhole(share * static_cast<float>(hp));
}

// --- harm

static void 출혈(Effect &self)
{
	// self is captured by reference, so each tick takes the stacks there are at that moment, not
	// those from when the rule was set up.
	AsMyTurnBegins(
	    self, [&self] { ActAsEffect(self)->Add방어무시피해(Calc출혈피해(self.amount, false))->ApplyDataAndGraphic(); });
}

static void 중독(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		ActAsEffect(self)
		    ->Add방어무시고정피해(Calc중독피해(self.target->현재생명력, self.amount, false))
		    ->ApplyDataAndGraphic();
	});
}

static void HalvesHealing(Effect &self)
{
	// The factor goes on the one datum that index points to, before the healing happens. 화상 and 업화
	// both set this up, so a carrier of both gets two factors.
	self.OnAtMe(Bus::on회복할예정, [](ActiveEntity *action, int index) { action->GetData(index)->Add배수(0.5f); });
}
static void 화상(Effect &self)
{
	HalvesHealing(self);
	AsMyTurnBegins(self, [&self] {
		ActAsEffect(self)->Add피해(Calc화상피해(self.amount, false), DataEntity::불속성)->ApplyDataAndGraphic();
	});
}

// Burns as the turn begins and as it ends, and doesn't go out.
static void 업화(Effect &self)
{
	HalvesHealing(self);
	// Copied into both registrations; it holds nothing but a reference to the effect, so it may
	// outlive this function. 2 stacks burn for 20 at either end of the turn.
	const auto burn = [&self] {
		ActAsEffect(self)->Add피해(Calc업화피해(self.amount, false), DataEntity::불속성)->ApplyDataAndGraphic();
	};
	AsMyTurnBegins(self, burn);
	AsMyTurnEnds(self, burn);
}

static void 씨앗(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		// Built like ActAsEffect, but with a type of its own by which the action can be told from
		// those of other effects.
		ActiveEntity::Create(ActiveEntity::Effect_씨앗, &self, self.target, nullptr)
		    ->Add방어무시피해(Calc씨앗피해(self.amount, false))
		    ->ApplyDataAndGraphic();
	});
}

static void 기분나쁨(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		// The carrier's life sets the harm, not the victim's: 50 life left means about 10 to a
		// random opponent, and with nobody to pick nothing happens.
		if(Who *victim = GetRandomAvailableCharacter(self.target->상대진영(), self.luck.get(), true))
			ActAsEffect(self, victim)->Add고정피해(Share(self.target->현재생명력, 0.2f))->ApplyDataAndGraphic();
	});
}

// --- healing

template <int percent> static void HealsAsTurnBegins(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		ActAsEffect(self)->Add회복(Share(self.target->최대생명력(), percent / 100.f))->ApplyDataAndGraphic();
	});
}
template <int percent> static void HealsAsTurnEnds(Effect &self)
{
	AsMyTurnEnds(self, [&self] {
		ActAsEffect(self)->Add회복(Share(self.target->최대생명력(), percent / 100.f))->ApplyDataAndGraphic();
	});
}

static void 사막등껍질(Effect &self)
{
	AsMyTurnBegins(self, [&self] { self.ActMyself()->Add회복(25)->ApplyDataAndGraphic(); });
}

static void 기분좋음(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		// Lowest by life left, yet healed by a share of its own greatest life: about 30 of 100.
		Who *weakest = self.target->GetOurSingle_Lowest현재생명력();
		if(weakest)
			ActAsEffect(self, weakest)->Add회복(Share(weakest->최대생명력(), 0.3f))->ApplyDataAndGraphic();
	});
}

static void 슬라임재생(Effect &self)
{
	self.OnMine(Bus::on개별턴시작_효과처리완료시점, [&self](Who *) {
		// Heals by all stacks and removes itself in the same action, so it works once.
		ActAsEffect(self)->Add회복(self.amount)->Add효과제거(EffectID::슬라임재생)->ApplyDataAndGraphic();
	});
}

// --- action points and mana

static void 비축(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		ActAsEffect(self)->AddAP변동(self.amount)->Add효과제거(EffectID::비축)->ApplyDataAndGraphic();
	});
}
static void 활력(Effect &self)
{
	AsMyTurnBegins(self, [&self] { ActAsEffect(self)->AddAP변동(1)->ApplyDataAndGraphic(); });
}
static void 허비(Effect &self)
{
	self.OnMine(Bus::on개별턴시작전처리_기력페널티부여시점,
	            [&self](Who *) { ActAsEffect(self)->AddAP변동(-1)->ApplyDataAndGraphic(); });
}

static void 피흘리는심장(Effect &self)
{
	OnceMyTurnHasBegun(self,
	                   [&self] { ActAsEffect(self)->Add방어무시고정피해(20)->AddAP변동(1)->ApplyDataAndGraphic(); });
}
static void 마나멀미(Effect &self)
{
	self.OnMine(Bus::on개별턴종료_효과적용전시점, [&self](Who *) {
		// The removal of the effect hangs below the action that takes the mana, so one call
		// applies both.
		ActAsEffect(self)
		    ->Add효과회수(EffectID::마나, self.amount)
		    ->AddSubEntity(ActAsEffect(self)->Add효과제거(EffectID::마나멀미), 0)
		    ->ApplyDataAndGraphic();
	});
}

// --- more effects

static void 유적의저주(Effect &self)
{
	OnceMyTurnHasBegun(self, [&self] {
		ActAsEffect(self)->Add효과부여(EffectID::공격력, -1)->Add효과부여(EffectID::방어력, -1)->ApplyDataAndGraphic();
	});
}

// Two skills in five get harder to use, by chance.
static void 메스꺼움(Effect &self)
{
	AsMyTurnBegins(self, [&self] {
		if(!self.target->전투스킬셋)
			return;
		// Each skill that can be overloaded gets a random key; sorting by key and keeping the
		// front picks without repeats. Five such skills leave two.
		std::vector<std::pair<int, SkillID>> drawn;
		for(const Ref<Data_Skill> &skill : self.target->전투스킬셋->GetAllSkills())
			if(skill->IsAvailableActiveSkill() && !skill->Has(SkillProperty::과부하되지않음))
				drawn.emplace_back(self.luck->Next(), skill->id());
		std::ranges::stable_sort(drawn, {}, &std::pair<int, SkillID>::first);
		drawn.resize(static_cast<std::size_t>(Share(static_cast<int>(drawn.size()), 0.4f)));
		for(const auto &[key, skill] : drawn)
			self.target->Overload(skill);
	});
}

// --- ailments that tell beforehand what they are going to take

template <int (*damage)(int stacks, bool is예정된죽음)> static int Next(const Effect &self)
{
	return damage(self.amount, false);
}
static int NextPoison(const Effect &self)
{
	// A tooltip may be asked for without a carrier; the poison then shows 0.
	return Calc중독피해(self.target ? self.target->현재생명력 : 0, self.amount, false);
}

static constexpr EffectRow Ailment(EffectID id, EffectRow::Rule rule, int (*next)(const Effect &),
                                   EffectDurationType duration = N턴후회수_개별턴시작)
{
	return {.id = id, .properties = 중첩가능 | 부정적영향, .duration = duration, .rule = rule, .tooltipValue = next};
}

static const EffectRow rows[] = {
    Ailment(EffectID::출혈, 출혈, Next<Calc출혈피해>),
    {EffectID::비축, 중첩가능, 반영구지속, 비축},
    {EffectID::재생, 중첩가능, N턴후회수_개별턴시작, HealsAsTurnBegins<10>},
    {EffectID::강한재생, 중첩가능, N턴후회수_개별턴시작, HealsAsTurnBegins<20>},
    {EffectID::활력, 중첩가능, N턴후회수_개별턴시작, 활력},
    Ailment(EffectID::중독, 중독, NextPoison),
    {EffectID::사막등껍질, 중첩가능, N턴후회수_개별턴시작, 사막등껍질},
    Ailment(EffectID::화상, 화상, Next<Calc화상피해>),
    {EffectID::허비, 중첩가능 | 부정적영향, N턴후회수_개별턴시작, 허비},
    {EffectID::흉포, 절대적, 반영구지속, HealsAsTurnEnds<5>},
    {EffectID::광폭, 절대적, 반영구지속, HealsAsTurnEnds<10>},
    {EffectID::유적의저주, 부정적영향 | 절대적, 반영구지속, 유적의저주},
    {EffectID::기분좋음, None, 반영구지속, 기분좋음},
    {EffectID::기분나쁨, None, 반영구지속, 기분나쁨},
    {EffectID::메스꺼움, 중첩가능 | 부정적영향, N턴후회수_개별턴종료, 메스꺼움},
    {EffectID::복어독, 부정적영향, 반영구지속, GainsEachTurn<EffectID::중독>},
    Ailment(EffectID::업화, 업화, Next<Calc업화피해>, 반영구지속),
    Ailment(EffectID::씨앗, 씨앗, Next<Calc씨앗피해>),
    {EffectID::슬라임재생, 중첩가능, 반영구지속, 슬라임재생},
    {EffectID::피흘리는심장, 절대적, 반영구지속, 피흘리는심장},
    {EffectID::마나멀미, 중첩가능 | 부정적영향 | 절대적, 반영구지속, 마나멀미},
};
// Must stay below rows: objects of one file are set up in the order they are written.
static const Members<EffectRow> added(rows);
