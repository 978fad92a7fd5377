// How every class fares in the fights of the floors where it is played, and what every fight takes: a careful
// player comes to each of them unhurt, with what a run has brought by then.
#include "campaign/hero_classes.h"
#include "many.h"
#include "rules/sensible_player.h"
#include "unwatched.h"

#include "characters/ally_character.h"
#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/random.h"
#include "engine/chance.h"
#include "run/world_scene.h"

#include <benchmark/benchmark.h>

#include <array>
#include <cstdlib>
#include <map>
#include <sstream>

using namespace Global_CampaignData;
using enum CharacterID;

namespace {

struct Class {
	CharacterID id, hero;
	std::vector<CharacterID> way; // up to it
	int tier;
};
// Each on the floors of its own tier. Where no other class follows it, it goes on to the later ones.
const std::vector<Class> &Classes()
{
	static std::vector<Class> all;
	if(!all.empty())
		return all;
	for(int tier = 0; tier <= 2; ++tier)
		for(const HeroClass &each : HeroClass::All()) {
			const std::vector<CharacterID> way = HeroClass::WayTo(each.id);
			const int own = static_cast<int>(way.size()) - 1;
			if(own == tier || (own < tier && HeroClass::After(each.id).empty()))
				all.push_back({each.id, way[0], {way.begin() + 1, way.end()}, tier});
		}
	return all;
}

// What the fights are made for: some three relics a floor, and a friend or two from floor 3 on. A thoughtful player
// brings more of both (runs_by_stage of ./bench runs says how much), and has it easier.
struct Stage {
	int skillPoints, artifacts; // in all
	std::array<int, 2> company; // of a hundred heroes, how many are alone, and how many have one companion
	int companionLevel;
};
struct Floor {
	int tier; // of the classes played there
	Stage halfWay, atItsEnd;
};
constexpr Floor floors[] = {{},
                            {0, {28, 2, {78, 20}, 1}, {45, 3, {60, 30}, 1}},
                            {1, {78, 5, {35, 45}, 1}, {103, 7, {20, 40}, 2}},
                            {1, {136, 9, {15, 35}, 2}, {160, 11, {12, 26}, 3}},
                            {2, {197, 12, {12, 26}, 3}, {225, 14, {12, 26}, 3}},
                            {2, {251, 16, {10, 25}, 3}, {268, 18, {10, 20}, 3}},
                            {2, {296, 19, {10, 20}, 3}, {314, 21, {10, 20}, 3}},
                            {2, {330, 22, {10, 20}, 3}, {345, 24, {10, 20}, 3}}};
// The season's floor is entered from the sixth.
int Height(int floor) { return floor <= 7 ? floor : 6; }

struct Trial {
	const Class *who;
	int floor, set;
};
// SET=4000 ./bench balance: only that fight, which TELL=1 tells blow by blow.
std::vector<Trial> Trials()
{
	std::vector<Trial> trials;
	const char *only = std::getenv("SET");
	const Global_DataSheetLoader data;
	for(int set = only ? std::atoi(only) : 100; set < (only ? std::atoi(only) + 1 : 7001); ++set)
		if(const BattleSetTableData *row = data.GetBattleSetTableData(set))
			for(const int floor : row->appearfloors)
				if(floor > 0)
					for(const Class &each : Classes())
						if(each.tier == floors[Height(floor)].tier &&
						   (floor != 7 || each.hero == Scarlett_Warrior)) // the others end below
							trials.push_back({&each, floor, set});
	return trials;
}

struct Contender : SensiblePlayer {
	// "class tier floor kind set won rounds life", and the skills that were known.
	std::string Fight(const Trial &trial, int number)
	{
		DeleteCampaign();
		Global_Random::Init();
		engine::SeedChance(static_cast<unsigned>(number));
		now = trial;
		wishes = trial.who->way;
		const BattleSetTableData &row = *Global_DataSheetLoader::Instance().GetBattleSetTableData(trial.set);
		picksQuarrels = row.tiletype == "PEOPLE";
		isReady = isOver = false;
		life = rounds = 0;
		BeginAnew(trial.who->hero, 0, static_cast<unsigned>(number));
		for(int steps = 0; IsClimbing() && (!isOver || scores > 0) && steps < 3000; ++steps)
			Step();
		const bool hangs = std::exchange(tactics.isStalemate, false) || (!isOver && IsClimbing());
		const char *result = hangs ? "hangs" : isOver ? "won" : "lost";
		std::ostringstream line;
		line << NameOf(trial.who->id) << ' ' << trial.who->tier << ' ' << trial.floor << ' ' << row.tiletype << ' '
		     << trial.set << ' ' << result << ' ' << rounds << ' ' << life << known;
		return line.str();
	}

	void ThrowDice() override
	{
		if(isReady) {
			isOver = true; // back on the way, with all that follows a fight behind
			return;
		}
		if(월드::CurrentFloor() != now.floor)
			return RunSteps::층완료처리(now.floor);
		isReady = true;
		const std::string &kind = Global_DataSheetLoader::Instance().GetBattleSetTableData(now.set)->tiletype;
		const bool isLast = kind == "BOSS" || kind == "ELITE";
		const Floor &floor = floors[Height(now.floor)];
		Equip(isLast ? floor.atItsEnd : floor.halfWay);
		Master_World::EnterCombat(now.set);
	}

	void Equip(const Stage &stage)
	{
		스킬트리::AddSkillPoint(stage.skillPoints - 스킬트리::총획득SP());
		Learn();
		for(int i = 유물::artifactList().size(); i < stage.artifacts + 4; ++i) {
			static constexpr Rarity found[] = {Rarity::Common, Rarity::Common,   Rarity::Uncommon,
			                                   Rarity::Common, Rarity::Uncommon, Rarity::Rare};
			const ArtifactID id = Global_RewardGenerator::GetRandomArtifactID(found[Taste(6)]);
			if(!유물::Has유물(id))
				유물::AddNew유물(id);
		}
		for(int i = 소모품::availableConsumableList().size(); i < 2 + Height(now.floor) / 3; ++i)
			소모품::TryAdd소모품(Global_RewardGenerator::GetRandomConsumableID(Rarity::Common, LeftOut::All));
		const int luck = Taste(100);
		int companions = luck < stage.company[0] ? 0 : luck < stage.company[0] + stage.company[1] ? 1 : 2;
		for(; companions > 0; --companions)
			캐릭터::ForceAddNewAlly(Global_CharacterDataGenerator::GetCharacterData(
			                            Global_RewardGenerator::GetRandomAllyID(stage.companionLevel, false))
			                            .get(),
			                        true);
		캐릭터::전역효과::최대생명력영구증가(5 * (Height(now.floor) - 1)); // by treatments and potions
		캐릭터::전역효과::공격력영구증가(Height(now.floor) / 5);
		캐릭터::성향::AddGood(3); // nobody is perfectly level by then
		Arrange();
		for(Data_Character *each : 캐릭터::availableAllies()) {
			if(auto *companion = dynamic_cast<Data_AllyCharacter *>(each)) {
				companion->Add친밀도(); // by then they are friends, and later good ones
				if(now.floor >= 3)
					companion->Add친밀도();
			}
			each->SetFullHP();
		}
		known.clear();
		for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
			if(skill->isAvailable())
				known += ' ' + std::string(NameOf(skill->id()));
	}

	void Fight(Data_Character &who) override
	{
		rounds = Master_Combat::Datas::TurnCount();
		SensiblePlayer::Fight(who);
	}
	void TakeRewards(FightRewards &) override { life = static_cast<int>(100 * LifeShare()); }

	void OnScore() override // some fights end the run well
	{
		if(!isWon || isOver)
			return;
		life = static_cast<int>(100 * LifeShare());
		isOver = true;
	}

	Trial now{};
	bool isReady = false, isOver = false;
	int rounds = 0, life = 0;
	std::string known; // skills
};

struct Result {
	explicit Result(const std::string &line)
	{
		std::istringstream(line) >> who >> tier >> floor >> kind >> set >> end >> rounds >> life;
	}
	std::string who, tier, floor, kind, set, end;
	int rounds = 0, life = 0;
};

const std::vector<Result> &Results()
{
	static const std::vector<Result> results = [] {
		const std::vector<Trial> trials = Trials();
		const char *wanted = std::getenv("RUNS");
		const int each = wanted ? std::atoi(wanted) : 6;
		std::vector<Result> found;
		for(const std::string &line : Many(static_cast<int>(trials.size()) * each, [&trials, each] {
			    const auto ground = std::make_shared<Unwatched>();
			    const auto contender = std::make_shared<Contender>();
			    return [&trials, each, ground, contender](int number) {
				    return contender->Fight(trials[number / each], number);
			    };
		    }))
			found.emplace_back(line);
		return found;
	}();
	return results;
}

// By what a key says of each result: what was won, how many rounds that took, and what it cost of the hero's life.
void Tell(benchmark::State &state, std::string (*key)(const Result &result))
{
	struct Sum {
		int fights = 0, won = 0, rounds = 0, lost = 0, hangs = 0;
	};
	for(auto _ : state) {
		std::map<std::string, Sum> sums;
		for(const Result &result : Results()) {
			Sum &sum = sums[key(result)];
			++sum.fights;
			sum.won += result.end == "won";
			sum.hangs += result.end == "hangs";
			sum.rounds += result.rounds;
			sum.lost += 100 - (result.end == "won" ? result.life : 0);
		}
		std::string text;
		for(const auto &[name, sum] : sums) {
			char entry[160];
			std::snprintf(entry, sizeof entry, " %s:%d%%_won,%.1f_rounds,%d%%_life%s", name.c_str(),
			              sum.won * 100 / sum.fights, static_cast<double>(sum.rounds) / sum.fights,
			              -sum.lost / sum.fights, sum.hangs ? ",hangs" : "");
			text += entry;
		}
		state.SetLabel(text.empty() ? "no such fight" : text.substr(1));
	}
}

BENCHMARK_CAPTURE(Tell, classes, [](const Result &result) { return result.tier + '_' + result.who; })
    ->Name("balance_of_classes")
    ->Iterations(1);
BENCHMARK_CAPTURE(Tell, kinds, [](const Result &result) { return result.floor + '_' + result.kind; })
    ->Name("balance_of_floors")
    ->Iterations(1);
BENCHMARK_CAPTURE(Tell, sets, [](const Result &result) { return result.floor + '_' + result.kind + '_' + result.set; })
    ->Name("balance_of_sets")
    ->Iterations(1);

}
