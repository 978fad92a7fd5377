// What a player is told before a skill is used, against what happens then: for all skills of heroes, companions, relics
// and books, and for whatever changes a hit.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "characters/character_row.h"
#include "characters/foretold.h"
#include "core/enum_names.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "effects/effect.h"
#include "effects/elite_titles.h"
#include "rules/skirmish.h"
#include "skills/skill.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <map>
#include <optional>
#include <set>

using namespace Global_CampaignData;

namespace {

using Who = Data_Character;
// Asks Foretell what a blow will do, lets the blow happen, and compares the two. Prepare fills six
// places with sturdy characters, Learn and GivePrice make a skill ready, and Use plays it while an
// Ear on the event bus counts what lands. Try does this for one Blow, and Compare repeats it over
// several seeds and returns a complaint, or an empty string. The foretelling has to be asked
// before the skill is used, since using it changes the field. A place is a side letter and a digit
// that serves as the index there, so "e2" is index 2 among the enemies.
constexpr const char *places[] = {"a0", "a1", "a2", "e0", "e1", "e2"}, *theirPlaces[] = {"e0", "e1", "e2"};

// Nobody aims for a monster. The last one is the forest spirit's alone.
bool IsPlayed(const SkillRow &row)
{
	// Leaves out the numbers 1000 to 1999: 999 and 2000 pass, 1000 doesn't. The test of the
	// monsters' tooltips takes just that range.
	const int number = static_cast<int>(row.id);
	return row.build && (number < 1000 || number >= 2000) && row.id != SkillID::ForestSpirit_강림해제;
}
// For these the tests pass false as isHero to Prepare, so that somebody other than the hero uses
// the skill.
bool IsOfCompanions(SkillID id) { return static_cast<int>(id) >= 3000 && static_cast<int>(id) < 6000; }

// An effect to be given to whoever stands at a place. In the list of changes further down only the
// side of the place matters, and the amount is drawn anew.
struct Condition {
	const char *place;
	EffectID effect;
	int amount = 1;
};
using Conditions = std::vector<Condition>;

// A listener made of a lambda. It enables itself in its constructor, by when the function is
// already stored. The lambdas refer to locals of the caller, so callers disable it before those go
// out of scope.
struct Ear : Listener {
	explicit Ear(std::function<void(Ear &)> bind) : bind(std::move(bind)) { Enable(); }
	void Bind() override { bind(*this); }
	std::function<void(Ear &)> bind;
};

struct Foretelling : Skirmish {
	// Everybody anew, and full of life. Only the hero stays who she is.
	Who &Prepare(const char *user, bool isHero, const Conditions &conditions = {})
	{
		// The hero takes the user's place for her own skills. Otherwise she stands at a1, or at a2
		// if the user is at a1: a companion acting from a0 has her at a1.
		const std::string_view heros = isHero ? user : user == std::string_view("a1") ? "a2" : "a1";
		for(const char *place : places) {
			Who &who = Put(place, place == heros ? 캐릭터::PlayerCharacter() : nullptr);
			// She is the same object from one round to the next, so what the last round left on
			// her has to be removed by hand.
			if(who.IsPlayer())
				who.effectList.Clear(false);
			// So much life that ordinary blows don't fell anybody, which would cut a volley short.
			// The maximum is set first because filling up goes by it.
			who.최대생명력_Default = 100'000;
			who.SetFullHP();
			who.현재행동력 = 99;
		}
		Master_Combat::CombatInstance::_focusedCharacter = &At(user);
		// Given last, because clearing the hero's effects above would take hers away again.
		for(const Condition &each : conditions)
			Give(each.place, each.effect, each.amount);
		return At(user);
	}

	// With its own life, and its traits.
	static void Meet(std::string_view place, const Ref<Who> &who)
	{
		// Read before Put and written back after it, so that the newcomer has the life of its own
		// row. Unlike the others it can therefore fall, which Outcome::IsTrue allows for.
		const int life = who->최대생명력_Default;
		Put(place, who);
		who->최대생명력_Default = life;
		who->SetFullHP();
	}

	static Ref<Data_Skill> Learn(Who &who, SkillID id)
	{
		// Gives the skill an owner, its own random source, training and its uses. Whoever calls
		// this disables the skill when done, or it could still have a say in the next round.
		const Ref<Data_Skill> skill = Data_Skill::Create(id);
		skill->SetOwner(&who);
		skill->InitRandomSeed(Global_Random::CreateInstance());
		skill->SetTrain();
		skill->ResetUsableCount();
		return skill;
	}
	static void GivePrice(std::string_view user, Data_Skill &skill, int least)
	{
		// Covers both extra costs and skips one without an effect. With a least of 4, a cost of 2
		// gives 4 and a cost of 6 gives 6, so skills that take more than they need have something
		// to take.
		for(const SkillCost &cost : {skill.additionalCost(), skill.secondAdditionalCost()})
			if(const int amount = std::max(cost.amount, least); cost.effect && amount > 0)
				Give(user, *cost.effect, amount);
	}
	static bool CanAim(Data_Skill &skill, Who &user, std::string_view place)
	{
		// The skill must be usable at all before its constraint is asked about the character, the
		// index and the side.
		return skill.UsableNow() &&
		       skill.GetSelectConstraint().isSelectable(&user, Place(place).get(), place[1] - '0', Side(place));
	}
	static void Use(Data_Skill &skill, Who &user, std::string_view place)
	{
		// A skill that selects a side gets a target without an index; the others get the side and
		// the digit of the place.
		const bool isSide = skill.GetSelectConstraint().type == CombatSelectConstraint::Type::SelectSide;
		const Ref<Data_CombatTarget> target =
		    isSide ? new Data_CombatTarget(Side(place)) : new Data_CombatTarget(Side(place), place[1] - '0');
		user.HandleAction(&skill, target.get());
	}

	// How everybody is. The price of a skill and its user's action points can be left out.
	static std::string TellAll(const Data_Skill *paid = nullptr)
	{
		// A snapshot as text, so that two of them can be compared and the difference printed.
		// Empty places are skipped, and effects stand in the order of their list, so a mere change
		// of that order shows, too.
		std::string text;
		for(const char *place : places) {
			Who *who = Place(place).get();
			if(!who)
				continue;
			text += std::string(" ") + place;
			for(const int number :
			    {who->최대생명력(), who->현재생명력, who->현재방어도,
			     paid && who == paid->Owner() ? 0 : who->현재행동력, static_cast<int>(who->characterID())})
				text += ' ' + std::to_string(number);
			// A cost without an effect equals no id and so hides nothing.
			for(const Ref<Effect> &each : who->effectList.All())
				if(!paid ||
				   (each->id() != paid->additionalCost().effect && each->id() != paid->secondAdditionalCost().effect))
					text += ' ' + std::string(NameOf(each->id())) + std::to_string(each->amount);
		}
		return text;
	}

	// A skill, who uses it and at whom, and whatever has to do with it.
	struct Blow {
		// Try puts this together in a fixed order: the victim, its block, the conditions, the
		// passive and finally the skill.
		SkillID skill;
		const char *user, *place;
		Conditions conditions = {};
		std::optional<SkillID> passive = {};
		Ref<Who> victim = nullptr; // somebody whom one meets, in place of one who endures everything
		int block = 0;
	};
	struct Outcome {
		Foretold foretold;
		// Counted by the Ear for the victim alone: one hit for each damage event, and the sum of
		// their final values.
		int hits = 0, total = 0;
		bool hasFallen = false;
		std::string change; // for which there was no reason

		bool IsTrue() const
		{
			// One point of tolerance for each foretold hit. Foretold 10 to 14 three times, a total
			// from 27 to 45 is true. A victim that has fallen may have taken less, since the rest
			// of the volley was spared it, but not more. If nothing landed, the foretelling must
			// have had a least of 0 or no hits.
			const int off = foretold.hits; // they are rounded one by one
			return hits == 0 ? foretold.least == 0 || foretold.hits == 0
			       : total > foretold.most * foretold.hits + off
			           ? false
			           : hasFallen || total >= foretold.least * foretold.hits - off;
		}
	};
	// Nothing if it can't be aimed there at all.
	std::optional<Outcome> Try(const Blow &blow)
	{
		// The conditions are not passed on here. Meet may still replace whoever stands at the
		// target, and effects given now would go with the one replaced.
		Who &attacker = Prepare(blow.user, !IsOfCompanions(blow.skill));
		for(const std::string_view other : theirPlaces)
			if(isAlone && other != blow.place)
				Clear(other);
		if(blow.victim)
			Meet(blow.place, blow.victim);
		At(blow.place).현재방어도 = blow.block;
		for(const Condition &each : blow.conditions)
			Give(each.place, each.effect, each.amount);
		std::vector<Ref<Data_Skill>> known;
		// Runs at the end of the scope, also on the early return below: a shared_ptr calls its
		// deleter even for a null pointer. It is declared after the list and so destroyed before
		// it, while the skills are still there.
		const std::shared_ptr<void> end(nullptr, [&known](void *) {
			for(const Ref<Data_Skill> &each : known)
				each->Disable();
		});
		// Learned first, so that the skill under trial is the last in the list, where it is
		// fetched from.
		if(blow.passive)
			known.push_back(Learn(attacker, *blow.passive));
		known.push_back(Learn(attacker, blow.skill));
		Data_Skill &skill = *known.back();
		GivePrice(blow.user, skill, 4);
		// Holds on to the victim, whose life is read after the blow even if it has fallen.
		const Ref<Who> victim = &At(blow.place);
		// Done before the snapshot and before the Ear listens, so this one point is neither a
		// change nor a hit.
		if(!skill.UsableNow()) // it may want somebody whom she has hurt
			ActiveEntity::Create(&attacker, victim.get())->Add고정피해(1)->ApplyDataAndGraphic();
		if(!skill.UseDamagePrediction() || !CanAim(skill, attacker, blow.place))
			return {};

		// Counts only blows that could be aimed, so that a test can tell a skill that was right
		// from one that was skipped throughout.
		++tried;
		// Foretelling is only a question. Whatever differs between the two snapshots was changed
		// by asking.
		const std::string before = TellAll();
		Outcome outcome{.foretold = Foretell(&attacker, victim.get(), skill)};
		if(const std::string after = TellAll(); after != before)
			outcome.change = before + " became" + after;
		// Set when the bus reports the skill as used; damage that comes later is not part of the
		// blow.
		bool isOver = false; // others may help afterwards
		const Ref<Ear> ear = new Ear([&](Ear &self) {
			self.On(Bus::on스킬사용, [&](Who *, Data_Skill *, Data_CombatTarget *) { isOver = true; });
			self.On(Bus::on피해입음, [&](ActiveEntity *hit, int index) {
				const bool isHelp = isOver || hit->type == ActiveEntityType::Ranger_손쉬운사냥;
				if(isHelp || hit->대상캐릭터() != victim.get() || !hit->캐릭터is표면주체())
					return;
				++outcome.hits;
				outcome.total += hit->GetData(index)->FinalValue();
			});
			// A chance below 100 becomes 0, so 35 can't make a total depend on luck. One of 100 or
			// more stays, because a certain critical hit has to be foretold.
			self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { // no luck
				if(chance->FinalValue() < 100)
					chance->수치초기화(0);
			});
		});
		Use(skill, attacker, blow.place);
		ear->Disable();
		outcome.hasFallen = victim->현재생명력 <= 0;
		return outcome;
	}

	// What is wrong with it over some seeds.
	std::string Compare(SkillID id, const char *user, const char *place, const Conditions &conditions = {},
	                    std::optional<SkillID> passive = {})
	{
		Foretold foretold;
		// The starting values lie beyond any total expected here, so the first seed replaces them.
		int least = 1 << 30, most = 0, fewest = 1 << 30, mostHits = 0;
		for(int seed = 1; seed <= seeds; ++seed) {
			Seed(seed);
			const std::optional<Outcome> outcome = Try({id, user, place, conditions, passive});
			// One seed with which the blow can't be aimed ends the comparison without a complaint.
			// That is why tried is checked elsewhere.
			if(!outcome)
				return "";
			if(!outcome->change.empty())
				return std::string(NameOf(id)) + " was only asked about, and" + outcome->change + '\n';
			foretold = outcome->foretold;
			least = std::min(least, outcome->total), most = std::max(most, outcome->total);
			fewest = std::min(fewest, outcome->hits), mostHits = std::max(mostHits, outcome->hits);
		}
		// If the number of hits varies with the seed, one foretelling can't fit them all, and
		// nothing is claimed.
		const bool isLuck = fewest != mostHits, isNothing = foretold.most == 0 && most == 0;
		const int blows = foretold.hits;
		// Foretold as one blow, the range must hold the whole total, however many hits it came in.
		// Otherwise the number of hits must agree. Either way each blow may be off by one: 20 to
		// 24 once accepts 19 to 25. The foretelling is that of the last seed, while the totals
		// span all of them.
		const bool isTrue = (blows == 1 || blows == mostHits) && least >= (foretold.least - 1) * blows &&
		                    most <= (foretold.most + 1) * blows;
		if(isLuck || isNothing || isTrue)
			return "";
		return std::string(NameOf(id)) + " from " + user + " at " + place + ": foretold " +
		       std::to_string(foretold.least) + "~" + std::to_string(foretold.most) + " x" + std::to_string(blows) +
		       ", happened " + std::to_string(least) + "~" + std::to_string(most) + " x" + std::to_string(mostHits) +
		       "\n";
	}
	// Fixture state that tests change: how many seeds Compare runs, and how many blows Try has
	// really aimed.
	int seeds = 4, tried = 0;
	bool isAlone = false; // whoever is hit, on their side
};

// With them the blow goes elsewhere, or nowhere; the last is answered by Gilia only.
bool LeadsElsewhere(EffectID id)
{
	using enum EffectID;
	return id == 당황 || id == 표적 || id == 정지장 || id == 전사의극의;
}

constexpr SkillID plainAttacks[] = {SkillID::Warrior_공격, SkillID::Lancer_트리플스탭,
                                    SkillID::Warrior_횡베기}; // at one of them, once and thrice, and at all
}

TEST_F(Foretelling, ComesTrueForEverySkill)
{
	// Complaints are gathered for a whole skill before they are reported, so that one run shows
	// all the places and conditions that fail.
	for(const SkillRow *row : Members<SkillRow>::List()) {
		if(!IsPlayed(*row))
			continue;
		std::string wrong;
		tried = 0;
		for(const char *user : {"a0", "a2"})
			for(const char *place : theirPlaces) {
				using enum EffectID;
				// Built anew for each pair of places, as most entries belong to the user or to the
				// target.
				const Conditions ailing = {{place, 기절, 3},   {place, 출혈, 3}, {place, 화상, 3},   {place, 업화, 3},
				                           {place, 무방비, 3}, {place, 동상, 3}, {place, 중독, 9},   {user, 집중, 5},
				                           {user, 공격력, 3},  {user, 동상, 3},  {user, 영혼, 12},   {user, 신령불, 1},
				                           {user, 갑옷, 4},    {user, 인내, 2},  {user, 어둠원소, 2}},
				                 marked = {{place, 표적, 1}, {place, 취약, 2}},
				                 taunting = {{place, 도발, 3},
				                             {place, 무방비, 3},
				                             {user, 마나, 4},
				                             {user, 신령불, 3},
				                             {user, 어둠원소, 2}};
				wrong += Compare(row->id, user, place) + Compare(row->id, user, place, ailing);
				wrong += Compare(row->id, user, place, marked);
				if(row->id == SkillID::Mage_체인라이트닝) // its last bolt isn't like the others
					continue;
				wrong += Compare(row->id, user, place, taunting);
				// Try reads this field and clears the other two enemies. It has to be reset, or
				// the next target would be tried alone from the start.
				isAlone = true;
				wrong += Compare(row->id, user, place, taunting);
				isAlone = false;
			}
		EXPECT_TRUE(wrong.empty()) << wrong;
		// Compare is silent about a skill that can't be aimed, so an attack that was not aimed
		// once would otherwise pass unnoticed.
		const bool isAttack = Ref<Data_Skill>(Data_Skill::Create(row->id))->UseDamagePrediction();
		EXPECT_TRUE(tried > 0 || !isAttack || row->id == SkillID::G_담금질) << NameOf(row->id) << " was never tried";
	}
}

// Whatever comes together: somebody whom one meets, with a title or without, what changes hits on either side, and what
// the attacker has learned and found. FORETELL=100000 tries so many.
TEST_F(Foretelling, ComesTrueWhateverComesTogether)
{
	using enum EffectID;
	// Yields 0 if the blow can't be aimed, which also counts as different from the usual total
	// below.
	const auto totalOf = [this](int seed, const Blow &blow) {
		Seed(seed);
		const std::optional<Outcome> outcome = Try(blow);
		return outcome ? outcome->total : 0;
	};
	std::vector<SkillID> attacks, passives;
	for(const SkillRow *row : Members<SkillRow>::List()) {
		if(IsPlayed(*row) && Ref<Data_Skill>(Data_Skill::Create(row->id))->UseDamagePrediction()) {
			// By luck: who is hit first, what is taken from them before, and how often the same one is hit.
			if(Has(row->properties, SkillProperty::위치를랜덤으로섞는스킬임) ||
			   row->id == SkillID::ChiefMaid_노련한가방휘두르기)
				continue;
			// A set of the hit counts over eight seeds. Exactly one entry means a steady count;
			// none means that it couldn't be aimed from a0 at e0, and more mean luck. Only the
			// steady ones are mixed later, because IsTrue judges a single try.
			std::set<int> hits;
			for(int seed = 1; seed <= 8; ++seed) {
				Seed(seed);
				if(const std::optional<Outcome> outcome = Try({row->id, "a0", "e0"}))
					hits.insert(outcome->hits);
			}
			if(hits.size() == 1)
				attacks.push_back(row->id);
		} else if(row->rule && !row->build && !row->make && static_cast<int>(row->id) < 1000)
			passives.push_back(row->id);
	}
	// Found by trying: two of each effect on the attacker or the target, with the same seed as the
	// usual total, and those that alter it are kept.
	std::vector<Condition> changes; // of three stabs
	const Blow stabs{SkillID::Lancer_트리플스탭, "a0", "e0"};
	const int usual = totalOf(1, stabs);
	for(const EffectRow *row : Members<EffectRow>::List())
		for(const char *place : {"a0", "e0"}) {
			// Some leave it to luck, and what the last one takes some skills have paid with before.
			if(LeadsElsewhere(row->id) || row->id == 연막 || row->id == 미래예지 || row->id == 강우 ||
			   row->id == 필사의각오)
				continue;
			Blow changed = stabs;
			changed.conditions = {{place, row->id, 2}};
			if(totalOf(1, changed) != usual)
				changes.push_back({place, row->id});
		}
	// Keeps the mix from running dry unnoticed if effects stopped altering the stabs.
	EXPECT_GT(changes.size(), 40u);
	std::vector<CharacterID> monsters;
	for(const CharacterRow *row : Members<CharacterRow>::List())
		if(row->turn && !row->companion && std::ranges::none_of(row->innate, LeadsElsewhere))
			monsters.push_back(row->id);
	std::vector<ArtifactID> relics;
	for(const ArtifactRow *row : Members<ArtifactRow>::List())
		if(!유물::Has유물(row->id) && row->id != ArtifactID::온실속의화초 && row->id != ArtifactID::야만적인돌칼 &&
		   row->id != ArtifactID::대리석조각)
			relics.push_back(row->id); // brings a maid; hits whomever it likes; strengthens between two volleys
	// The relic held at the moment. The first trial sets it, so the report can read it from then
	// on.
	std::optional<ArtifactID> relic;

	const char *wanted = std::getenv("FORETELL");
	const int trials = wanted ? std::atoi(wanted) : 3000;
	std::string wrong;
	for(int seed = 1; seed <= trials; ++seed) {
		Seed(seed);
		// The choices come from a generator of their own, seeded with the trial's number, which
		// also begins its line in the report.
		const Ref<Global_Random::RandomClass> luck = Global_Random::CreateInstanceBySeed(seed);
		// Braces evaluate their parts from left to right, so the three draws keep their order with
		// any compiler; as arguments in parentheses they might not.
		Blow blow{luck->Pick(attacks), luck->Next(0, 2) ? "a0" : "a2", luck->Pick(theirPlaces)};
		std::string with;
		// Adds the condition and its wording together, so that the report names everything that
		// was in play.
		const auto add = [&](const char *place, EffectID effect, int amount) {
			blow.conditions.push_back({place, effect, amount});
			with += std::string(" ") + place + ":" + std::string(NameOf(effect)) + std::to_string(amount);
		};
		if(luck->Next(0, 3) > 0) {
			const CharacterID id = luck->Pick(monsters);
			blow.victim = Global_CharacterDataGenerator::GetCharacterData(id);
			with += " " + std::string(NameOf(id));
			if(luck->Next(0, 2) == 0)
				add(blow.place, GetRandomTitleEffectID({}), 1);
			// The assignment sets the block and passes it on to the report. The first factor may
			// be 0, so that some victims have no block.
			with += " " + std::to_string(blow.block = luck->Next(0, 2) * luck->Next(0, 20));
		}
		for(int more = luck->Next(0, 4); more > 0; --more) {
			const Condition &change = luck->Pick(changes);
			// Only the side is taken from the list: a change found at a0 goes to the user, even if
			// that is a2.
			add(change.place[0] == 'a' ? blow.user : blow.place, change.effect, luck->Next(1, 4));
		}
		if(luck->Next(0, 4) == 0)
			with += " " + std::string(NameOf(*(blow.passive = luck->Pick(passives))));
		// Each relic is gained once, and stays for a while.
		if(const ArtifactID next = relics[seed * std::ssize(relics) / (trials + 1)]; !유물::Has유물(next)) {
			// The index above is seed times size divided by trials plus one. With 100 relics and
			// 3000 trials, seeds 1 to 30 give 0, seed 31 gives 1 and seed 3000 gives 99, so it
			// stays within the list. The old relic leaves before the new one comes, so that they
			// don't add up.
			if(relic)
				유물::Remove유물(*relic);
			유물::AddNew유물(*(relic = next));
		}
		const std::optional<Outcome> outcome = Try(blow);
		if(!outcome || (outcome->change.empty() && outcome->IsTrue()))
			continue;
		const auto [least, most, hits] = outcome->foretold;
		wrong += std::to_string(seed) + ": " + std::string(NameOf(blow.skill)) + " from " + blow.user + " at " +
		         blow.place + with + ' ' + std::string(NameOf(*relic)) + ": foretold " + std::to_string(least) + '~' +
		         std::to_string(most) + " x" + std::to_string(hits) + ", happened " + std::to_string(outcome->total) +
		         " x" + std::to_string(outcome->hits) + outcome->change + '\n';
	}
	EXPECT_TRUE(wrong.empty()) << wrong;
}

TEST_F(Foretelling, KnowsWhateverChangesAHit)
{
	using enum EffectID;
	const Conditions open = {{"e0", 취약, 3}}; // to critical hits
	// Half the usual number, which still makes 48 tries for an effect: four places, two amounts,
	// three attacks, two seeds.
	seeds = 2;
	std::string wrong;
	const auto compare = [&](std::string_view what, const Conditions &conditions, std::optional<SkillID> passive = {}) {
		for(const SkillID attack : plainAttacks)
			if(const std::string text = Compare(attack, "a0", "e0", conditions, passive); !text.empty())
				wrong += std::string(what) + ": " + text;
	};
	for(const EffectRow *row : Members<EffectRow>::List()) {
		if(LeadsElsewhere(row->id))
			continue;
		// The neighbours are included, since an effect may work on those beside its bearer.
		for(const char *place : {"a0", "a1", "e0", "e1"})
			for(const int amount : {1, 3})
				compare(NameOf(row->id), {{place, row->id, amount}});
	}
	for(const SkillRow *row : Members<SkillRow>::List())
		if(row->rule && !row->build && !row->make && static_cast<int>(row->id) < 1000)
			for(const Conditions &conditions : {Conditions{}, open})
				compare(NameOf(row->id), conditions, row->id);
	for(const ArtifactRow *row : Members<ArtifactRow>::List()) {
		if(유물::Has유물(row->id) || row->id == ArtifactID::온실속의화초 || row->id == ArtifactID::야만적인돌칼)
			continue; // brings a maid; hits whomever it likes
		// Held only while it is compared, so that a complaint concerns this relic and not several
		// together.
		유물::AddNew유물(row->id);
		for(const Conditions &conditions : {Conditions{}, open})
			compare(NameOf(row->id), conditions);
		유물::Remove유물(row->id);
	}
	EXPECT_TRUE(wrong.empty()) << wrong;
}

// What a skill is paid with, a leap, and what each hit leaves behind are felt by the next hit.
TEST_F(Foretelling, KnowsWhatComesBetweenHits)
{
	const Conditions weak = {{"e0", EffectID::한계, 20}}; // each point counts
	EXPECT_EQ(Compare(SkillID::Mage_파이어볼, "a0", "e0", weak, SkillID::Magister_마나공명), "");
	for(const SkillID leap : {SkillID::Ranger_엄폐사격, SkillID::Ranger_위기탈출, SkillID::Engineer_긴급탈출})
		for(const char *user : {"a0", "a1"})
			EXPECT_EQ(Compare(leap, user, "e0", weak, SkillID::Ranger_야수의눈), ""); // the farther, the harder
	const Conditions armoured = {{"e0", EffectID::한계, 20}, {"e0", EffectID::철갑, 5}};
	for(const int immunity : {0, 2, 3}) { // of which 무기력 takes one
		// A copy, so that the immunity of one round doesn't stay for the next.
		Conditions immune = armoured;
		if(immunity > 0)
			immune.push_back({"e0", EffectID::면역, immunity});
		EXPECT_EQ(Compare(SkillID::Lancer_트리플스탭, "a0", "e0", immune, SkillID::Warrior_가드브레이크), "");
	}
	유물::AddNew유물(ArtifactID::미늘창);
	EXPECT_EQ(Compare(SkillID::Lancer_트리플스탭, "a0", "e0", armoured), "");
	Conditions springy = armoured; // whose armour breaks again and again
	springy.push_back({"e0", EffectID::탄력적인, 1});
	EXPECT_EQ(Compare(SkillID::Lancer_사우전드드롭스, "a0", "e0", springy), "");
	유물::Remove유물(ArtifactID::미늘창);
	유물::AddNew유물(ArtifactID::절구);
	EXPECT_EQ(Compare(SkillID::G_폭풍연타, "a0", "e0", weak), "");

	// Tried directly and judged by IsTrue, because this victim has its own life and may fall,
	// which Compare makes no allowance for.
	Blow blow{SkillID::Warrior_더블슬래시, "a0", "e0", {{"a0", EffectID::공격력, 30}}};
	blow.victim = Global_CharacterDataGenerator::GetCharacterData(CharacterID::CrystalGolem);
	const std::optional<Outcome> outcome = Try(blow);
	ASSERT_TRUE(outcome);
	EXPECT_TRUE(outcome->IsTrue()) << "foretold " << outcome->foretold.most << ", was " << outcome->total;
}

// Beyond the reach of a skill some are hit together with another one; who isn't is promised nothing.
TEST_F(Foretelling, KnowsWhoIsHitBesideTheOneAimedAt)
{
	for(const SkillRow *row : Members<SkillRow>::List())
		for(const std::string_view gap : {"", "e0", "e1", "e2"})
			for(const char *place : theirPlaces) {
				// Skills with an aim rule of their own are left out, and so is the gap itself,
				// where nobody stands to be hit.
				if(!IsPlayed(*row) || row->aim || place == gap)
					continue;
				Seed(1);
				Who &user =
				    Prepare("a0", !IsOfCompanions(row->id), {{"e1", EffectID::무방비, 3}, {"a0", EffectID::집중, 5}});
				if(!gap.empty())
					Clear(gap);
				const Ref<Data_Skill> skill = Learn(user, row->id);
				GivePrice("a0", *skill, 4);
				// The loop goes on after a match, so the last one that can be aimed at remains: if
				// e0 and e1 can be, it is e1, the closest to those beyond reach.
				const char *nearest = nullptr; // from the front on, as far as it reaches
				for(const char *each : theirPlaces)
					if(Place(each) && CanAim(*skill, user, each))
						nearest = each;
				if(skill->UseDamagePrediction() && nearest && !CanAim(*skill, user, place)) {
					Who &victim = At(place);
					// Asked before the skill is used, while everybody still stands as prepared.
					const bool isTold = skill->CanHit(victim);
					const auto [least, most, hits] = Foretell(&user, &victim, *skill);
					const Ref<Ear> noLuck = new Ear([](Ear &self) {
						self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { chance->수치초기화(0); });
					});
					Use(*skill, user, nearest);
					noLuck->Disable();
					// Prepare has filled everybody up, so the gap to the maximum is what this one
					// use took.
					const int lost = victim.최대생명력() - victim.현재생명력;
					// Who was told nothing must not lose a single point. Here there is no
					// tolerance for rounding.
					EXPECT_TRUE(isTold ? lost >= least * hits && lost <= most * hits : lost == 0)
					    << NameOf(row->id) << " at " << place << ", nobody at " << gap << ": " << isTold << ' ' << least
					    << '~' << most << " x" << hits << ", lost " << lost;
				}
				skill->Disable();
			}
}

// Whoever taunts takes what is aimed at others, also beyond the reach of the skill.
TEST_F(Foretelling, KnowsWhoDrawsABlow)
{
	using enum EffectID;
	for(const SkillID id : {SkillID::Warrior_공격, SkillID::Ranger_트리플샷, SkillID::Hunter_절단화살})
		for(const EffectID taunt : {도발, 요새, 수호자, 표적, 결투})
			for(const char *place : theirPlaces) {
				// Gathered over all three aims, with the field prepared anew for each, and
				// compared as a whole: whoever is told of a blow must be hurt by some aim, and
				// whoever is hurt must have been told.
				std::set<std::string_view> told, hurt;
				for(const char *aimed : theirPlaces) {
					Who &user = Prepare("a0", true, {{place, taunt, 3}, {"a0", 결투, 3}});
					const Ref<Data_Skill> skill = Learn(user, id);
					for(const char *each : theirPlaces)
						if(skill->CanHit(At(each)) && Foretell(&user, &At(each), *skill).most > 0)
							told.insert(each);
					// An aim out of reach is skipped, though what was told in that round still
					// counts.
					if(CanAim(*skill, user, aimed))
						Use(*skill, user, aimed);
					for(const char *each : theirPlaces)
						if(At(each).현재생명력 < At(each).최대생명력())
							hurt.insert(each);
					skill->Disable();
				}
				EXPECT_EQ(told, hurt) << NameOf(id) << ", " << NameOf(taunt) << " at " << place;
			}
}

// Who is marked takes whatever is left to chance, unless a taunt draws that, too: what is told comes true by some aim,
// and who is told nothing isn't hit.
TEST_F(Foretelling, KnowsWhomAMarkLeavesToChance)
{
	using enum EffectID;
	for(const SkillID id : {SkillID::Mage_매직미사일, SkillID::Warlock_다크스피어, SkillID::Druid_송곳뿌리,
	                        SkillID::ForestSpirit_스피릿블래스트, SkillID::Engineer_무차별난사,
	                        SkillID::Halfrin_단검던지기, SkillID::Elf_바람의격노, SkillID::G_오버차지})
		for(const std::string_view marked : theirPlaces)
			for(const char *taunting : theirPlaces) {
				// If both places are the same, the second entry is another mark, so that one round
				// has no taunt at all.
				const Conditions conditions = {
				    {marked.data(), 표적, 1}, {taunting, marked == taunting ? 표적 : 도발, 1},
				    {"a1", 마나, 3},          {"a1", 신령불, 3},
				    {"a1", 어둠원소, 3},      {"a1", 집중, 5}};
				std::map<std::string_view, Foretold> told;
				// Holds what was lost with each aim, whereas the foretelling above is overwritten
				// and remains that of the last one.
				std::map<std::string_view, std::set<int>> lost;
				for(const char *aimed : theirPlaces) {
					// The same seed for each aim, so that only the aim differs.
					Seed(1);
					Who &user = Prepare("a1", !IsOfCompanions(id), conditions);
					const Ref<Data_Skill> skill = Learn(user, id);
					GivePrice("a1", *skill, 3);
					for(const char *each : theirPlaces)
						told[each] = skill->CanHit(At(each)) ? Foretell(&user, &At(each), *skill) : Foretold{};
					const Ref<Ear> noLuck = new Ear([](Ear &self) {
						self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { chance->수치초기화(0); });
					});
					Use(*skill, user, aimed);
					noLuck->Disable();
					for(const char *each : theirPlaces)
						lost[each].insert(At(each).최대생명력() - At(each).현재생명력);
					skill->Disable();
				}
				for(const auto &[place, foretold] : told) {
					const auto [least, most, hits] = foretold;
					const bool isTrue =
					    most * hits == 0 ? lost[place] == std::set{0} : std::ranges::any_of(lost[place], [&](int each) {
						    // One aim whose loss fits is enough, with a point of tolerance for
						    // each hit: told 5 to 6 twice, a loss from 8 to 14 will do. Told
						    // nothing, the set must hold 0 alone, so no aim may have hurt.
						    return each >= (least - 1) * hits && each <= (most + 1) * hits;
					    });
					EXPECT_TRUE(isTrue) << NameOf(id) << ", marked " << marked << ", taunting " << taunting << ": told "
					                    << place << ' ' << least << '~' << most << " x" << hits << ", lost up to "
					                    << *lost[place].rbegin();
				}
			}
}

// Tooltips of monsters tell how hard they would hit just now, in the gaps that their texts have for it.
TEST_F(Foretelling, MonstersHitAsHardAsTheirSkillsSay)
{
	using enum EffectID;
	const Conditions conditions = {{"e1", 공격력, 4}, {"e1", 강력한탑의마력, 5}, {"e1", 철갑, 100}, {"e1", 요력, 30},
	                               {"a0", 무방비, 3}, {"a1", 무방비, 3},         {"a2", 무방비, 3}};
	// Counts the skills that did damage and hides the fixture's field of the same name.
	int tried = 0;
	for(const SkillRow *row : Members<SkillRow>::List()) {
		const int number = static_cast<int>(row->id);
		if(!row->build || number < 1000 || number >= 2000)
			continue;
		int hardest = 0;
		std::vector<int> told;
		for(int seed = 1; seed <= 4; ++seed) {
			Seed(seed);
			Who &user = Prepare("e1", false, conditions);
			const Ref<Data_Skill> skill = Learn(user, row->id);
			GivePrice("e1", *skill, 4);
			// Asked once the effects and the price are in place, for the values depend on the
			// state of the user, and before the skill is used.
			told = ValuesAsFelt(*skill);
			const Ref<Ear> ear = new Ear([&](Ear &self) {
				// Only what this user does to the heroes' side counts, and only the hardest single
				// hit over all seeds.
				self.On(Bus::on피해입음, [&](ActiveEntity *hit, int index) {
					if(hit->주체캐릭터.get() == &user && hit->대상캐릭터()->characterSide == CharacterSide::Ally)
						hardest = std::max(hardest, hit->GetData(index)->FinalValue());
				});
				self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { chance->수치초기화(0); });
			});
			// The skill names its own targets and the first is taken. If there are none, this seed
			// adds nothing.
			if(const auto targets = skill->GetSelectConstraint().Targets(&user); !targets.empty())
				user.HandleAction(skill.get(), targets.front().get());
			ear->Disable();
			skill->Disable();
		}
		if(hardest == 0)
			continue;
		++tried;
		// Positions in the list of told values, not damage itself.
		const auto [low, high] = std::pair(row->shown.low, row->shown.high);
		EXPECT_TRUE(hardest >= told.at(low) && hardest <= told.at(high))
		    << NameOf(row->id) << ": told " << told.at(low) << '~' << told.at(high) << ", hit for " << hardest;
		// The text must contain both positions in braces, such as {2} for position 2, or the
		// tooltip would have no gap to show the value in.
		const std::string text = Global_DataSheetLoader::Instance().GetDescriptionByID(row->id);
		for(const int value : {low, high})
			EXPECT_NE(text.find('{' + std::to_string(value) + '}'), text.npos)
			    << NameOf(row->id) << " doesn't tell its value " << value;
	}
	// Skills that did no damage were skipped, so this makes sure that enough were really judged.
	EXPECT_GT(tried, 70);
}

// What a card costs in life is no blow at oneself: nobody is made stronger or weaker by it. Only what strikes everybody
// strikes its user, too.
TEST_F(Foretelling, APriceIsNoBlow)
{
	유물::Add직업유물(CharacterID::Scarlett_Reaper); // which holds the fates
	for(const SkillRow *row : Members<SkillRow>::List())
		for(const bool isAlone : {false, true}) // with room for whoever is called
			for(const char *place : places) {
				if(!IsPlayed(*row))
					continue;
				SCOPED_TRACE(std::string(NameOf(row->id)) + " at " + place + (isAlone ? ", alone" : ""));
				Who &user = Prepare("a1", !IsOfCompanions(row->id));
				// Leaves the user, e0 and the hero. She is the user for her own skills, which
				// makes two; with a companion's skill she stands at a2, which makes three.
				for(const char *each : {"a0", "a2", "e1", "e2"})
					if(isAlone && !At(each).IsPlayer())
						Clear(each);
				const Ref<Data_Skill> skill = Learn(user, row->id);
				GivePrice("a1", *skill, 4);
				// A set, so that somebody hit several times counts once.
				std::set<const Who *> struck;
				const Ref<Ear> ear = new Ear([&](Ear &self) {
					self.On(Bus::on피해입음, [&](ActiveEntity *hit, int) {
						if(hit->캐릭터is표면주체() && hit->주체캐릭터.get() == &user)
							struck.insert(hit->대상캐릭터());
					});
				});
				// Counted before the skill is used, so that whoever is called or falls through it
				// doesn't shift the number.
				const auto present =
				    std::ranges::count_if(places, [](const char *each) { return Place(each) != nullptr; });
				if(CanAim(*skill, user, place))
					Use(*skill, user, place);
				ear->Disable();
				// If the user is among the struck, everybody present must be: with six on the
				// field, six struck. A skill that couldn't be aimed here has struck nobody and
				// passes.
				EXPECT_TRUE(!struck.contains(&user) || std::ssize(struck) == present);
				skill->Disable();
			}
}
