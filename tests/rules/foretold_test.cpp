// What a player is told before a skill is used, against what happens then: for all skills of heroes, companions, relics
// and books, and for whatever changes a hit.
#include "artifacts/artifact.h"
#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/skill_tree.h"
#include "characters/foretold.h"
#include "core/enum_names.h"
#include "core/tables/data_sheet_loader.h"
#include "effects/effect.h"
#include "rules/skirmish.h"
#include "skills/skill.h"

#include <algorithm>
#include <functional>
#include <optional>

using namespace Global_CampaignData;

namespace {

using Who = Data_Character;
constexpr const char *places[] = {"a0", "a1", "a2", "e0", "e1", "e2"}, *theirPlaces[] = {"e0", "e1", "e2"};

// Nobody aims for a monster. The last one is the forest spirit's alone.
bool IsPlayed(const SkillRow &row)
{
	const int number = static_cast<int>(row.id);
	return row.build && (number < 1000 || number >= 2000) && row.id != SkillID::ForestSpirit_강림해제;
}
bool IsOfCompanions(SkillID id) { return static_cast<int>(id) >= 3000 && static_cast<int>(id) < 6000; }

struct Condition {
	const char *place;
	EffectID effect;
	int amount;
};
using Conditions = std::vector<Condition>;

struct Ear : Listener {
	explicit Ear(std::function<void(Ear &)> bind) : bind(std::move(bind)) { Enable(); }
	void Bind() override { bind(*this); }
	std::function<void(Ear &)> bind;
};

struct Foretelling : Skirmish {
	// Everybody anew, and full of life. Only the hero stays who she is.
	Who &Prepare(const char *user, bool isHero, const Conditions &conditions = {})
	{
		const std::string_view heros = isHero ? user : user == std::string_view("a1") ? "a2" : "a1";
		for(const char *place : places) {
			Who &who = Put(place, place == heros ? 캐릭터::PlayerCharacter() : nullptr);
			if(who.IsPlayer())
				who.effectList.Clear(false);
			who.최대생명력_Default = 100'000;
			who.SetFullHP();
			who.현재행동력 = 99;
		}
		Master_Combat::CombatInstance::_focusedCharacter = &At(user);
		for(const Condition &each : conditions)
			Give(each.place, each.effect, each.amount);
		return At(user);
	}

	static Ref<Data_Skill> Learn(Who &who, SkillID id)
	{
		const Ref<Data_Skill> skill = Data_Skill::Create(id);
		skill->SetOwner(&who);
		skill->InitRandomSeed(Global_Random::CreateInstance());
		skill->SetTrain();
		skill->ResetUsableCount();
		return skill;
	}
	static void GivePrice(std::string_view user, Data_Skill &skill, int least)
	{
		for(const SkillCost &cost : {skill.additionalCost(), skill.secondAdditionalCost()})
			if(const int amount = std::max(cost.amount, least); cost.effect && amount > 0)
				Give(user, *cost.effect, amount);
	}
	static bool CanAim(Data_Skill &skill, Who &user, std::string_view place)
	{
		return skill.UsableNow() &&
		       skill.GetSelectConstraint().isSelectable(&user, Place(place).get(), place[1] - '0', Side(place));
	}
	static void Use(Data_Skill &skill, Who &user, std::string_view place)
	{
		const bool isSide = skill.GetSelectConstraint().type == CombatSelectConstraint::Type::SelectSide;
		const Ref<Data_CombatTarget> target =
		    isSide ? new Data_CombatTarget(Side(place)) : new Data_CombatTarget(Side(place), place[1] - '0');
		user.HandleAction(&skill, target.get());
	}

	// How everybody is. The price of a skill and its user's action points can be left out.
	static std::string TellAll(const Data_Skill *paid = nullptr)
	{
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
			for(const Ref<Effect> &each : who->effectList.All())
				if(!paid ||
				   (each->id() != paid->additionalCost().effect && each->id() != paid->secondAdditionalCost().effect))
					text += ' ' + std::string(NameOf(each->id())) + std::to_string(each->amount);
		}
		return text;
	}

	// What is wrong with it, if it can be aimed there at all; then it counts as tried.
	std::string Compare(SkillID id, const char *user, const char *place, const Conditions &conditions = {},
	                    std::optional<SkillID> passive = {})
	{
		Foretold foretold;
		int least = 1 << 30, most = 0, fewest = 1 << 30, mostHits = 0;
		for(int seed = 1; seed <= seeds; ++seed) {
			Seed(seed);
			Who &attacker = Prepare(user, !IsOfCompanions(id), conditions);
			std::vector<Ref<Data_Skill>> known;
			const std::shared_ptr<void> end(nullptr, [&known](void *) {
				for(const Ref<Data_Skill> &each : known)
					each->Disable();
			});
			if(passive)
				known.push_back(Learn(attacker, *passive));
			known.push_back(Learn(attacker, id));
			Data_Skill &skill = *known.back();
			GivePrice(user, skill, 4);
			Who *victim = &At(place);
			if(!skill.UsableNow()) // it may want somebody whom she has hurt
				ActiveEntity::Create(&attacker, victim)->Add고정피해(1)->ApplyDataAndGraphic();
			if(!skill.UseDamagePrediction() || !CanAim(skill, attacker, place))
				return "";

			++tried;
			const std::string before = TellAll();
			foretold = Foretell(&attacker, victim, skill);
			if(TellAll() != before)
				return std::string(NameOf(id)) + " was only asked about, and changed" + before + '\n';
			int hits = 0, total = 0;
			const Ref<Ear> ear = new Ear([&](Ear &self) {
				self.On(Bus::on피해입음, [&](ActiveEntity *hit, int index) {
					if(hit->대상캐릭터() != victim || !hit->캐릭터is표면주체())
						return;
					++hits;
					total += hit->GetData(index)->FinalValue();
				});
				self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { // no luck
					if(chance->FinalValue() < 100)
						chance->수치초기화(0);
				});
			});
			Use(skill, attacker, place);
			ear->Disable();
			least = std::min(least, total), most = std::max(most, total);
			fewest = std::min(fewest, hits), mostHits = std::max(mostHits, hits);
		}
		const bool isLuck = fewest != mostHits, isNothing = foretold.most == 0 && most == 0;
		const int blows = foretold.hits;
		const bool isTrue = (blows == 1 || blows == mostHits) && least >= (foretold.least - 1) * blows &&
		                    most <= (foretold.most + 1) * blows;
		if(isLuck || isNothing || isTrue)
			return "";
		return std::string(NameOf(id)) + " from " + user + " at " + place + ": foretold " +
		       std::to_string(foretold.least) + "~" + std::to_string(foretold.most) + " x" + std::to_string(blows) +
		       ", happened " + std::to_string(least) + "~" + std::to_string(most) + " x" + std::to_string(mostHits) +
		       "\n";
	}
	int seeds = 4, tried = 0;
};

constexpr SkillID plainAttacks[] = {SkillID::Warrior_공격, SkillID::Warrior_횡베기}; // at one of them, and at all

}

TEST_F(Foretelling, ComesTrueForEverySkill)
{
	for(const SkillRow *row : Members<SkillRow>::List()) {
		if(!IsPlayed(*row))
			continue;
		std::string wrong;
		tried = 0;
		for(const char *user : {"a0", "a2"})
			for(const char *place : theirPlaces) {
				using enum EffectID;
				const Conditions ailing = {{place, 기절, 3},   {place, 출혈, 3}, {place, 화상, 3}, {place, 업화, 3},
				                           {place, 무방비, 3}, {place, 동상, 3}, {place, 중독, 9}, {user, 집중, 5},
				                           {user, 공격력, 3},  {user, 동상, 3},  {user, 영혼, 12}, {user, 신령불, 1},
				                           {user, 갑옷, 4}},
				                 marked = {{place, 표적, 1}, {place, 취약, 2}};
				wrong += Compare(row->id, user, place) + Compare(row->id, user, place, ailing);
				if(row->id != SkillID::Engineer_무차별난사) // leaves the front for whoever is marked
					wrong += Compare(row->id, user, place, marked);
			}
		EXPECT_TRUE(wrong.empty()) << wrong;
		const bool isAttack = Ref<Data_Skill>(Data_Skill::Create(row->id))->UseDamagePrediction();
		EXPECT_TRUE(tried > 0 || !isAttack || row->id == SkillID::G_담금질) << NameOf(row->id) << " was never tried";
	}
}

TEST_F(Foretelling, KnowsWhateverChangesAHit)
{
	using enum EffectID;
	const Conditions open = {{"e0", 취약, 3}}; // to critical hits
	seeds = 2;
	std::string wrong;
	const auto compare = [&](std::string_view what, const Conditions &conditions, std::optional<SkillID> passive = {}) {
		for(const SkillID attack : plainAttacks)
			if(const std::string text = Compare(attack, "a0", "e0", conditions, passive); !text.empty())
				wrong += std::string(what) + ": " + text;
	};
	for(const EffectRow *row : Members<EffectRow>::List()) {
		if(row->id == 당황 || row->id == 표적 || row->id == 정지장 || row->id == 전사의극의)
			continue; // the blow goes elsewhere, or nowhere; the last is answered by Gilia only
		for(const char *place : {"a0", "a1", "e0", "e1"})
			for(const int amount : {1, 3})
				compare(NameOf(row->id), {{place, row->id, amount}});
	}
	for(const SkillRow *row : Members<SkillRow>::List())
		if(row->rule && !row->build && !row->make && static_cast<int>(row->id) < 1000)
			for(const Conditions &conditions : {Conditions{}, open})
				compare(NameOf(row->id), conditions, row->id);
	for(const ArtifactRow *row : Members<ArtifactRow>::List()) {
		if(유물::Knows유물(row->id) || row->id == ArtifactID::온실속의화초 || row->id == ArtifactID::야만적인돌칼)
			continue; // brings a maid; hits whomever it likes
		유물::AddNew유물(row->id);
		for(const Conditions &conditions : {Conditions{}, open})
			compare(NameOf(row->id), conditions);
		유물::Remove유물(row->id);
	}
	EXPECT_TRUE(wrong.empty()) << wrong;
}

// Beyond the reach of a skill some are hit together with another one; who isn't is promised nothing.
TEST_F(Foretelling, KnowsWhoIsHitBesideTheOneAimedAt)
{
	for(const SkillRow *row : Members<SkillRow>::List())
		for(const std::string_view gap : {"", "e0", "e1", "e2"})
			for(const char *place : theirPlaces) {
				if(!IsPlayed(*row) || row->aim || place == gap)
					continue;
				Seed(1);
				Who &user = Prepare("a0", !IsOfCompanions(row->id), {{"e1", EffectID::무방비, 3}});
				if(!gap.empty())
					Clear(gap);
				const Ref<Data_Skill> skill = Learn(user, row->id);
				GivePrice("a0", *skill, 4);
				const char *nearest = nullptr; // from the front on, as far as it reaches
				for(const char *each : theirPlaces)
					if(Place(each) && CanAim(*skill, user, each))
						nearest = each;
				if(skill->UseDamagePrediction() && nearest && !CanAim(*skill, user, place)) {
					Who &victim = At(place);
					const bool isTold = skill->SpreadsTo(victim);
					const auto [least, most, hits] = Foretell(&user, &victim, *skill);
					const Ref<Ear> noLuck = new Ear([](Ear &self) {
						self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { chance->수치초기화(0); });
					});
					Use(*skill, user, nearest);
					noLuck->Disable();
					const int lost = victim.최대생명력() - victim.현재생명력;
					EXPECT_TRUE(isTold ? lost >= least * hits && lost <= most * hits : lost == 0)
					    << NameOf(row->id) << " at " << place << ", nobody at " << gap << ": " << isTold << ' ' << least
					    << '~' << most << " x" << hits << ", lost " << lost;
				}
				skill->Disable();
			}
}

// Tooltips of monsters tell how hard they would hit just now, in the gaps that their texts have for it.
TEST_F(Foretelling, MonstersHitAsHardAsTheirSkillsSay)
{
	using enum EffectID;
	const Conditions conditions = {{"e1", 공격력, 4}, {"e1", 강력한탑의마력, 5}, {"e1", 철갑, 100}, {"e1", 요력, 30},
	                               {"a0", 무방비, 3}, {"a1", 무방비, 3},         {"a2", 무방비, 3}};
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
			told = ValuesAsFelt(*skill);
			const Ref<Ear> ear = new Ear([&](Ear &self) {
				self.On(Bus::on피해입음, [&](ActiveEntity *hit, int index) {
					if(hit->주체캐릭터.get() == &user && hit->대상캐릭터()->characterSide == CharacterSide::Ally)
						hardest = std::max(hardest, hit->GetData(index)->FinalValue());
				});
				self.On(Bus::onCalc치명타율, [](Who *, Who *, DataEntity *chance) { chance->수치초기화(0); });
			});
			if(const auto targets = skill->GetSelectConstraint().Targets(&user); !targets.empty())
				user.HandleAction(skill.get(), targets.front().get());
			ear->Disable();
			skill->Disable();
		}
		if(hardest == 0)
			continue;
		++tried;
		const auto [low, high] = std::pair(row->shown.low, row->shown.high);
		EXPECT_TRUE(hardest >= told.at(low) && hardest <= told.at(high))
		    << NameOf(row->id) << ": told " << told.at(low) << '~' << told.at(high) << ", hit for " << hardest;
		const std::string text = Global_DataSheetLoader::Instance().GetDescriptionByID(row->id);
		for(const int value : {low, high})
			EXPECT_NE(text.find('{' + std::to_string(value) + '}'), text.npos)
			    << NameOf(row->id) << " doesn't tell its value " << value;
	}
	EXPECT_GT(tried, 70);
}

// Whatever can be used does something, and a price is no blow of the user's own.
TEST_F(Foretelling, PromisesNoCardThatDoesNothing)
{
	using enum SkillID;
	const auto tellAll = [](const Data_Skill &skill) {
		return std::to_string(유물::금화::CurrentAmount()) + ' ' + std::to_string(스킬트리::remainSkillPoint()) + ' ' +
		       std::to_string(소모품::GetEmptyIndex()) + TellAll(&skill);
	};
	const std::vector<SkillID> changesOnlyTurns = {Paladin_크루세이드}, movesTheDiary = {일기장넘기기},
	                           hitsByLuck = {Hunter_애로우스톰},
	                           heals = {Elf_치유의손길, Elf_치유의물결}, // too much of it may be worth something
	    hitEverybody = {Berserker_라그나로크, ArchMage_블리자드};
	for(const SkillRow *row : Members<SkillRow>::List()) {
		const auto isOneOf = [row](const std::vector<SkillID> &those) {
			return std::ranges::count(those, row->id) > 0;
		};
		if(!IsPlayed(*row) || isOneOf(changesOnlyTurns) || isOneOf(movesTheDiary) || isOneOf(hitsByLuck) ||
		   isOneOf(heals))
			continue;
		for(const bool isAlone : {false, true})
			for(const char *place : places) {
				SCOPED_TRACE(std::string(NameOf(row->id)) + " at " + place + (isAlone ? ", alone" : ""));
				Who &user = Prepare("a1", !IsOfCompanions(row->id));
				for(const char *other : {"a0", "a2", "e1", "e2"})
					if(isAlone && !At(other).IsPlayer())
						Clear(other);
				const Ref<Data_Skill> skill = Learn(user, row->id);
				GivePrice("a1", *skill, 0);
				user.현재행동력 = skill->costAP();
				for(Consumable *item : 소모품::GetConsumablesWithCondition([](const Consumable &) { return true; }))
					소모품::소모품제거(item);
				if(CanAim(*skill, user, place)) {
					bool hitsItself = false;
					const Ref<Ear> ear = new Ear([&](Ear &self) {
						self.On(Bus::on피해입음, [&](ActiveEntity *hit, int) {
							hitsItself |= hit->캐릭터is표면주체() && hit->대상캐릭터() == hit->주체캐릭터.get();
						});
					});
					const std::string before = tellAll(*skill);
					Use(*skill, user, place);
					EXPECT_TRUE(tellAll(*skill) != before || user.현재행동력 != 0);
					EXPECT_TRUE(!hitsItself || isOneOf(hitEverybody));
					ear->Disable();
				}
				skill->Disable();
			}
	}
}
