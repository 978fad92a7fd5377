// Jade and the forest. It pays for her where an element is missing, gives her a seraph, and in the end its own spirit.
#include "skills/heroes/druid.h"
#include "campaign/party.h"
#include "campaign/world.h"
#include "characters/character_factory.h"
#include "characters/forest_spirit.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "effects/turn_ticks.h"
#include "run/combat_set.h"

#include <algorithm>

using Party = Global_CampaignData::캐릭터;

// --- forest charges make up for the elements that are missing

static int Missing(Skill &self)
{
	// Adds up the shortfall of both costs. If 3 fire and 3 ice are needed and she holds 1 and 5,
	// it is 2 + 0 = 2; the max keeps spare ice from covering missing fire.
	int missing = 0;
	// A cost without an effect is skipped, and the test must come before the effect is
	// dereferenced.
	for(const SkillCost &cost : {self.additionalCost(), self.secondAdditionalCost()})
		if(cost.effect)
			missing += std::max(0, cost.amount - self.Owner()->GetEffectValue(*cost.effect));
	return missing;
}
// With nothing missing this is true even without forest charges. It suits only costs in other
// elements: for a cost of 3 forest charges with 2 held, 1 would be missing and the same 2 would
// seem to cover it.
static bool ForestCanPay(Skill &self) { return Missing(self) <= self.Owner()->GetEffectValue(EffectID::숲원소); }
static void ForestPays(Skill &self)
{
	// Runs as the skill is about to be used, while the other elements are still held. Once they
	// had been spent, Missing would count too much and the forest would pay more than its part.
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *, Skill *used, Target *) {
		// The event comes for any skill she uses, so others count as 0.
		const int missing = used == &self ? Missing(self) : 0;
		if(missing > 0)
			self.Act()->Add효과회수(EffectID::숲원소, missing)->ApplyDataAndGraphic();
	});
}

static void 천벌(Skill &self) // who falls to it makes the others faint
{
	// A row has room for one rule, so this one has to set up the forest's payment itself.
	ForestPays(self);
	self.On(Bus::on사망할예정, [&self](Who *dying, ActiveEntity *cause, int index, DataEntity *) {
		// Only deaths caused by this skill count, and those who can't die at the moment are passed
		// over.
		if(cause->type != self.type || dying->Is불사상태())
			return;
		// Hangs on the very entry that kills, so the others faint along with that death. The one
		// who struck is taken as the source.
		OnEach(cause, index, OthersBeside(*dying), [&](Who *each) {
			return Then(cause->주체캐릭터.get(), each)->Add효과부여(EffectID::혼절, self.Value(2));
		});
	});
}

// --- fire, ice and lightning return to the forest

constexpr EffectID elements[] = {EffectID::불원소, EffectID::얼음원소, EffectID::전기원소};
// Also decides whether 자연의섭리 can be used, so the skill isn't offered when there is nothing to
// change.
static int Elements(const Who &who)
{
	int charges = 0;
	for(const EffectID element : elements)
		charges += who.GetEffectValue(element);
	return charges;
}
static Node 자연의섭리(Skill &self, Who *user, Target *)
{
	// The sum is taken while the tree is being built, before the removals below are applied. 2
	// fire and 1 ice become 3 forest charges, and then the old ones go.
	const Node change = Use(self, user, user)->Add효과부여(EffectID::숲원소, Elements(*user));
	for(const EffectID element : elements)
		change->AddSubEntity(Then(user, user)->Add효과제거(element), 0);
	return change;
}

// --- roots, light and seeds

Node PiercingRoots(Skill &self, Who *user, Target *target)
{
	// Called once per root, so each root rolls its own damage. The numbers come from the skill
	// passed in, which lets the spirit's row use the same builder with values of its own.
	const auto root = [&](Who *victim) {
		return Then(user, victim)->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::숲속성);
	};
	// Two abstract events give indices 0 and 1, one for each root, so that the second follows the
	// first.
	const Node roots = Use(self, user, target->singleTarget)
	                       ->Add추상이벤트()
	                       ->Add추상이벤트()
	                       ->AddSubEntity(root(target->singleTarget), 0);
	// The first target isn't passed in, so it can be drawn again and take both roots. If nobody is
	// found, index 1 simply carries nothing.
	if(Who *another = GetRandomAvailableCharacter(user->상대진영(), self.개별스킬RandomClass(), true))
		roots->AddSubEntity(root(another), 1);
	return roots;
}

static Node 광휘폭발(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &light) {
		light->Add피해(self.GetRandomSkillValue(0, 1), DataEntity::숲속성)->Add효과부여(EffectID::씨앗, 1);
	});
}

// All the seeds in the target burst, one after the other.
static Node BurstSeeds(ActiveEntity *last, int)
{
	Who *victim = last->대상캐릭터();
	// The last hit may have removed the victim, so that is asked before its seeds are counted.
	const int seeds = victim->IsDisposed() ? 0 : victim->GetEffectValue(EffectID::씨앗);
	// Returning null ends the chain.
	if(seeds <= 0)
		return nullptr;
	const Ref<Effect> seed = Effect::GetNewEffect(EffectID::씨앗, 1);
	// Each burst is computed from the seeds still there and takes one away. With 3 seeds the
	// damage is worked out for 3, then 2, then 1, and the next call finds none. Without the
	// withdrawal the count would never fall and the chain would have no end of its own.
	return ActiveEntity::Create(seed.get(), victim, nullptr)
	    ->Add방어무시피해(Calc씨앗피해(seeds, false))
	    ->AddSubEntity(Then(last->주체캐릭터.get(), victim)->Add효과회수(EffectID::씨앗, 1), 0)
	    ->AddChainEntity(BurstSeeds, 0);
}
static Node 흡혈수_만개(Skill &self, Who *user, Target *target)
{
	// The seeds are counted only after the strike has landed, since the chain runs behind it.
	return Strike(self, user, target)->AddChainEntity(BurstSeeds, 0);
}

// --- the seraph strikes as her turns end, with the elements of her last spell

struct School {
	// One school flag as it appears in a row's properties, with the damage element that goes with
	// it.
	SkillProperty spell;
	DataEntityProperty element;
};
constexpr School schools[] = {{불마법으로분류, DataEntity::불속성},
                              {얼음마법으로분류, DataEntity::얼음속성},
                              {전기마법으로분류, DataEntity::전기속성},
                              {숲마법으로분류, DataEntity::숲속성}};

static DataEntityProperty ElementsOf(SkillProperty spell)
{
	DataEntityProperty elements = DataEntity::None;
	// Doesn't stop at the first match, because a spell can belong to several schools: 스톰레이지 yields
	// fire, ice and forest together. A skill of no school yields None, which the callers take as
	// "not a spell".
	for(const School &school : schools)
		if(Has(spell, school.spell))
			elements |= school.element;
	return elements;
}

static void 세라핌소환(Skill &self)
{
	// The marker stands for the seraph's presence. Both handlers below ask for it, so taking it
	// away silences the seraph.
	self.On(Bus::on전투시작, [&self] {
		ActiveEntity::Create(self.type, self.Owner(), self.Owner())
		    ->Add효과부여(EffectID::Inv_세라핌소환, 1)
		    ->ApplyDataAndGraphic();
	});
	self.OnMine(Bus::on스킬사용할예정, [&self](Who *user, Skill *used, Target *) {
		if(ElementsOf(used->row.properties) == DataEntity::None || !user->HasEffect(EffectID::Inv_세라핌소환))
			return;
		// The old note is removed before the new one is given, so the flags of two spells don't
		// mix. The amount holds all the properties of the skill, and ElementsOf later picks out
		// the schools.
		self.ActMyself()
		    ->Add효과제거(EffectID::Inv_세라핌소환_마지막속성)
		    ->Add효과부여(EffectID::Inv_세라핌소환_마지막속성, static_cast<int>(used->row.properties))
		    ->ApplyDataAndGraphic();
	});
	self.On(Bus::on개별턴종료_효과적용시점, [&self](Who *who) {
		Who *user = self.Owner();
		if(who != user && who->standIn != user) // her turn ends, too, when she calls the spirit
			return;
		// Turns the stored amount back into flags. The note isn't cleared after the strike, so
		// without a new spell the seraph uses the same elements again.
		const auto last = static_cast<SkillProperty>(user->GetEffectValue(EffectID::Inv_세라핌소환_마지막속성));
		const DataEntityProperty elements = ElementsOf(last);
		if(elements == DataEntity::None || !user->HasEffect(EffectID::Inv_세라핌소환))
			return;
		// The victim is drawn anew at each turn's end; with no enemy available there is no strike.
		if(Who *victim = GetRandomAvailableCharacter(user->상대진영(), self.개별스킬RandomClass(), true))
			ActiveEntity::Create(ActiveEntity::세라핌_공격, user, victim)
			    ->Add피해(self.GetRandomSkillValue(0, 1), elements | DataEntity::반격무시)
			    ->ApplyDataAndGraphic();
	});
}

static Node 결속해제(Skill &self, Who *user, Target *)
{
	// Takes back the one marker given at the start of the fight, in exchange for action points and
	// forest charges. The row offers the skill only while the marker is there.
	return Use(self, user, user)
	    ->AddAP변동(self.Value(0))
	    ->AddSubEntity(
	        Then(user, user)->Add효과부여(EffectID::숲원소, self.Value(1))->Add효과회수(EffectID::Inv_세라핌소환, 1),
	        0);
}

// --- the spirit of the forest takes her place, and what she has called goes along

static Node 신령강림(Skill &self, Who *user, Target *)
{
	// Held in a Ref for the whole function, because the nodes below are given bare pointers. The
	// cast that follows is unchecked and relies on this id yielding a Data_ForestSpirit.
	const Ref<Who> spirit = Global_CharacterDataGenerator::GetCharacterData(CharacterID::ForestSpirit);
	static_cast<Data_ForestSpirit &>(*spirit).TakePlaceOf(*user);
	const Node call = Use(self, user, user)
	                      ->Add추상이벤트()
	                      ->AddSubEntity(Shows(ActiveEntity::ForestSpirit_소환완료, spirit.get()), 0);
	// Each effect is given to the spirit in the same amount, and those she doesn't have are
	// skipped. The loop takes nothing from the druid: the seraph's rule goes on reading the
	// markers from its owner, even at the spirit's turn end.
	for(const EffectID called : {EffectID::Inv_세라핌소환, EffectID::Inv_세라핌소환_마지막속성,
	                             EffectID::Inv_아이스버그, EffectID::Inv_힐링필드})
		if(const int amount = user->GetEffectValue(called); amount > 0)
			call->AddSubEntity(Then(user, spirit.get())->Add효과부여(called, amount), 0);
	return call;
}

// --- life

static Node 생명의안개(Skill &self, Who *user, Target *target)
{
	return UseOnEach(self, user, target->targetSide, [&](const Node &fog) {
		// Both effects share Value(0), so they can't be tuned apart.
		fog->Add효과부여(EffectID::재생, self.Value(0))->Add효과부여(EffectID::활력, self.Value(0));
	});
}

static Node 알프헤임(Skill &self, Who *user, Target *)
{
	// Deleted first so that a second use starts again from Value(5) and doesn't pile up. Both
	// calls act at once, while the tree is still being built.
	Party::전역효과::Delete효과(EffectID::Outer_Inv_알프헤임);
	Party::전역효과::Add효과(EffectID::Outer_Inv_알프헤임, self.Value(5));
	const Node world = Use(self, user, user)->Add추상이벤트();
	// The result can be dropped, since OnEach adds to the node it is given. Healing and damage
	// both hang on the one event at index 0.
	OnEach(world, 0, GetSameSideAvailable(user->characterSide),
	       [&](Who *friendly) { return Then(user, friendly)->Add회복(self.Value(1)); });
	return OnEach(world, 0, GetSameSideAvailable(user->상대진영()), [&](Who *enemy) {
		return Then(user, enemy)
		    ->Add피해(self.GetRandomSkillValue(2, 3), DataEntity::숲속성)
		    ->Add효과부여(EffectID::기절, self.Value(4));
	});
}

// What she spends of the forest heals whoever needs it most.
static void 생명의마나(Skill &self)
{
	self.OnAtMe(Bus::on효과회수, [&self](ActiveEntity *loss, int index) {
		const Effect &spent = *loss->GetData(index)->ref효과;
		Who *weakest = 생명력비율이가장낮은캐릭터(self.Owner()->characterSide, true);
		// Counts only forest charges, and needs somebody to heal. With Value(0) at 2, spending 3
		// charges heals 6. What ForestPays takes is withdrawn in the same way and so heals as
		// well.
		if(spent.id() == EffectID::숲원소 && weakest)
			loss->AddSubEntity(Then(self.Owner(), weakest)->Add회복(self.Value(0) * spent.EffectAmount()), index);
	});
}

// The whole party has more life, and heals better.
static void TellParty()
{
	// Empty slots in the party are null and are skipped.
	for(const Ref<Who> &each : Party::allies())
		if(each) {
			// The new maximum is announced first, so that the refresh of life works with it.
			Bus::CallOn최대생명력변동(each.get());
			each->WorldRefresh생명력();
		}
}
static void 세계수의축복(Skill &self)
{
	self.On(Bus::onCalc최대생명력, [&self](Who *who, DataEntity *hp) {
		// Goes by side, so it holds for all allies and not just for the owner.
		if(who->characterSide == CharacterSide::Ally)
			hp->Add증가량(self.Value(0));
	});
	self.On(Bus::on회복할예정, [&self](ActiveEntity *healing, int index) {
		// The 1 keeps the healing itself: if Percent(0) is 0.2, the factor is 1.2.
		if(self.IsOurs(healing->대상캐릭터()))
			healing->GetData(index)->Add배수(self.Percent(0) + 1);
	});
	// Must come after the handlers are hooked, or the new maximum would be worked out without
	// them. The row calls it again when the skill ends, to take the bonus back out.
	TellParty();
}

// --- what she beats may come along

static void 자연의친구(Skill &self)
{
	self.On(Bus::on전투승리, [&self] {
		using World = Global_CampaignData::월드;
		Data_CombatSet &fight = *World::currentCombatSet();
		const bool isWild = fight.tileType == TileType::Monster || IsHard(fight.tileType);
		// Only fights against monsters or on hard tiles, up to floor 6, and only while the party
		// has a free slot.
		if(!isWild || World::CurrentFloor() > 6 || !Party::HasEmptyAllySlot())
			return;
		const BattleSetTableData *set =
		    Global_DataSheetLoader::Instance().GetBattleSetTableData(Key::ExtractIndex(fight.combatSetKey));
		if(!set)
			return;
		std::vector<std::string> met;
		std::ranges::copy_if(set->enemy, std::back_inserter(met), [](const std::string &key) {
			// The null key is ruled out first, so no id is read from it. The random entry names no
			// particular character, so it can't be offered either.
			return !NullKeyExtension::IsNullKey(key) && key != "RANDOM_MONSTER" &&
			       Key::GetID<CharacterID>(key) != CharacterID::Doctor; // whose own story goes on
		});
		// Picking needs at least one candidate, and the filter may have left none.
		if(!met.empty())
			fight.AddConditionalReward(self.개별스킬RandomClass()->Pick(met), false);
	});
}

// A row with ForestCanPay also needs a rule that reaches ForestPays, directly or as 천벌 does.
// Without it the skill could be used with elements missing and the forest would not be charged for
// them.
static const SkillRow rows[] = {
    {.id = SkillID::Druid_생츄어리,
     .properties = 당황효과를받지않음 | 숲마법으로분류,
     .build = MarkPlace<EffectID::Inv_힐링필드>,
     .rule = [](Skill &self) { TendField(self, true); },
     .aim = AnyOfOurPlaces},
    {.id = SkillID::Druid_스톰레이지,
     .properties = 공격스킬로분류 | 불마법으로분류 | 얼음마법으로분류 | 숲마법으로분류,
     .build = Storm,
     .rule = ForestPays,
     .cost = Costs(EffectID::불원소, 3),
     .secondaryCost = Costs(EffectID::얼음원소, 3),
     .canPay = ForestCanPay,
     .isNeverLocked = true,
     .preview = StormOf<DataEntity::불속성 | DataEntity::얼음속성 | DataEntity::숲속성>},
    {.id = SkillID::Druid_아이스에이지,
     .properties = 공격스킬로분류 | 얼음마법으로분류 | 숲마법으로분류,
     .build = StrikeAll<EffectID::기절>,
     .rule = ForestPays,
     .cost = Costs(EffectID::얼음원소, 3),
     .canPay = ForestCanPay,
     .isNeverLocked = true,
     .preview = Of<DataEntity::얼음속성 | DataEntity::숲속성>},
    {.id = SkillID::Druid_천벌,
     .properties = 공격스킬로분류 | 전기마법으로분류 | 숲마법으로분류,
     .build = Strike,
     .rule = 천벌,
     .cost = Costs(EffectID::전기원소, 3),
     .canPay = ForestCanPay,
     .isNeverLocked = true,
     .preview = Of<DataEntity::전기속성 | DataEntity::숲속성>},
    {.id = SkillID::Druid_자연의섭리,
     .build = 자연의섭리,
     .usable = [](Skill &self) { return Elements(*self.Owner()) > 0; }},
    {.id = SkillID::Druid_송곳뿌리,
     .properties = 공격스킬로분류 | 숲마법으로분류,
     .build = PiercingRoots,
     .cost = Costs(EffectID::숲원소, 2),
     .shown = {.hits = AndAtRandom, .spreads = ToWhoeverIsPicked},
     .preview = Of<DataEntity::숲속성>},
    {.id = SkillID::Druid_속성강화_숲, .rule = LeavesBehind<DataEntity::숲속성, EffectID::씨앗>},
    {.id = SkillID::Druid_광휘폭발,
     .properties = 공격스킬로분류 | 숲마법으로분류,
     .build = 광휘폭발,
     .cost = Costs(EffectID::숲원소, 2),
     .preview = Of<DataEntity::숲속성>},
    {.id = SkillID::Druid_흡혈수_만개,
     .properties = 공격스킬로분류 | 숲마법으로분류,
     .build = 흡혈수_만개,
     .preview = Of<DataEntity::숲속성>},
    {.id = SkillID::Druid_세라핌소환, .rule = 세라핌소환},
    {.id = SkillID::Druid_자연의친구, .rule = 자연의친구},
    {.id = SkillID::Druid_결속해제,
     .build = 결속해제,
     .usable = [](Skill &self) { return self.Owner()->HasEffect(EffectID::Inv_세라핌소환); }},
    {.id = SkillID::Druid_신령강림,
     .properties = 숲마법으로분류,
     .build = 신령강림,
     .cost = Costs(EffectID::숲원소, 0)},
    {.id = SkillID::Druid_생명의마나, .rule = 생명의마나},
    {.id = SkillID::Druid_생명의안개, .build = 생명의안개, .cost = Costs(EffectID::숲원소, 1)},
    {.id = SkillID::Druid_세계수의축복, .rule = 세계수의축복, .onEnd = [](Skill &) { TellParty(); }},
    {.id = SkillID::Druid_알프헤임,
     .properties = 공격스킬로분류 | 숲마법으로분류,
     .build = 알프헤임,
     .cost = Costs(EffectID::숲원소, 6),
     .shown = {2, 3},
     .preview = Of<DataEntity::숲속성>},
};
static const Members<SkillRow> added(rows);
