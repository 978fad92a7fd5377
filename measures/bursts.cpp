// The most that each class can do in its first turn and in three, by any order of its skills: what somebody finds who
// thinks longer than the careful player. Popos with much life stand there for it, one or three.
//
//     ./bench bursts/floor:3/turns:1 | tr ' ' '\n'
//
// WHO=Iris keeps to the classes called like that; with RELICS=1 they have what a run has found by then, and with
// BESIDE=Elf_Pilgrim,Drokan_Blacksmith those two fight beside them.
#include "campaign/companion_lines.h"
#include "campaign/hero_classes.h"
#include "many.h"
#include "rules/sensible_player.h"
#include "unwatched.h"

#include "characters/character_factory.h"
#include "core/enum_names.h"
#include "core/random.h"
#include "engine/chance.h"

#include <benchmark/benchmark.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <map>
#include <set>
#include <sstream>

using namespace Global_CampaignData;

namespace {

struct Stage {
	int floor, tier; // of the classes played there
	int skillPoints, artifacts;
	int life, lifeOfMany; // of one monster, as much as a boss, and of each of three
	int rate;             // what an action point that isn't spent yet may still bring
};
constexpr Stage stages[] = {{1, 0, 45, 3, 200, 150, 12},
                            {2, 1, 90, 6, 400, 200, 18},
                            {3, 1, 140, 10, 550, 250, 22},
                            {4, 2, 210, 13, 800, 300, 26},
                            {6, 2, 305, 20, 900, 350, 30}};

const std::vector<CharacterID> beside = [] {
	std::vector<CharacterID> fellows;
	const char *only = std::getenv("BESIDE");
	std::istringstream names(only ? only : "");
	for(std::string name; std::getline(names, name, ',');)
		fellows.push_back(ParseEnum<CharacterID>(name).value());
	return fellows;
}();

struct Trial {
	const HeroClass *who;
	const Stage *stage;
	int foes, rounds, taste;
};
std::vector<Trial> Trials(const benchmark::State &state)
{
	const char *only = std::getenv("WHO");
	const Stage &stage = *std::ranges::find(stages, state.range(0), &Stage::floor);
	std::vector<Trial> trials;
	for(const HeroClass &each : HeroClass::All()) {
		const int tier = static_cast<int>(HeroClass::WayTo(each.id).size()) - 1;
		const bool isPlayed = tier == stage.tier || (tier < stage.tier && HeroClass::After(each.id).empty());
		if(isPlayed && (!only || NameOf(each.id).find(only) != std::string_view::npos))
			for(int taste = 0; taste < (beside.empty() ? 4 : 12); ++taste) // what they have learned differs
				trials.push_back(
				    {&each, &stage, static_cast<int>(state.range(2)), static_cast<int>(state.range(1)), taste});
	}
	return trials;
}

struct Move {
	SkillID skill;
	CharacterSide side;
	int place;
	bool ends; // the turn, without a skill
};
struct Outcome {
	int damage, round, turns, points; // as it is the player's turn again
	Move move;
};
struct Way {
	std::vector<Move> moves;
	int damage = 0, promise = 0;
};

class Drill : public SensiblePlayer {
public:
	// "damage class", and the skills.
	std::string Practise(const Trial &trial)
	{
		now = trial;
		Prepare();
		std::vector<Way> best = Search();
		for(Way &way : best) { // luck made some of them look good
			way.damage = 0;
			for(luck = 1; luck <= 4; ++luck)
				for(const Outcome &end : Apart(way.moves, false))
					way.damage += end.damage / 4;
			luck = 0;
		}
		const Way &winner = *std::ranges::max_element(best, {}, &Way::damage);
		std::string line = std::to_string(winner.damage) + ' ' + std::string(NameOf(trial.who->id));
		for(const Move &each : winner.moves)
			line += ',' + (each.ends ? "-" : std::string(NameOf(each.skill)));
		return line;
	}

private:
	// Goes on from the most promising ways, skill by skill.
	std::vector<Way> Search()
	{
		std::vector<Way> ways{{}}, all{{}};
		const std::size_t steps = 8 * now.rounds * (1 + beside.size());
		for(std::size_t step = 0; step < steps && !ways.empty(); ++step) {
			std::vector<Way> next;
			std::set<std::pair<int, int>> seen; // what does the same is the same, in another order
			for(const Way &way : ways)
				for(const Outcome &each : Apart(way.moves, true)) {
					const int left = each.points + 3 * (now.rounds * (1 + beside.size()) - each.turns);
					all.push_back({way.moves, each.damage, each.damage + now.stage->rate * left});
					all.back().moves.push_back(each.move);
					if(each.round <= now.rounds && seen.emplace(each.damage, all.back().promise).second)
						next.push_back(all.back());
				}
			ways = Best(std::move(next), 10, &Way::promise);
		}
		return Best(std::move(all), 5, &Way::damage);
	}
	static std::vector<Way> Best(std::vector<Way> ways, std::size_t count, int Way::*value)
	{
		std::ranges::stable_sort(ways, std::greater(), value);
		ways.resize(std::min(ways.size(), count));
		return ways;
	}

	void Prepare()
	{
		DeleteCampaign();
		Global_Random::Init();
		engine::SeedChance(static_cast<unsigned>(now.taste));
		taste.seed(static_cast<unsigned>(now.taste));
		const std::vector<CharacterID> way = HeroClass::WayTo(now.who->id);
		wishes = {way.begin() + 1, way.end()};
		CreateNewCampaign({CampaignMode::시련의탑, 0, way[0], CampaignBonus::None, {}, 0, {}}, {}, 0);
		월드::SetFloor(now.stage->floor);
		스킬트리::AddSkillPoint(now.stage->skillPoints - 스킬트리::총획득SP());
		Learn();
		if(std::getenv("RELICS"))
			while(std::ssize(유물::artifactList()) < now.stage->artifacts + 4)
				if(const ArtifactID id =
				       Global_RewardGenerator::GetRandomArtifactID(Taste(3) ? Rarity::Common : Rarity::Uncommon);
				   !유물::Has유물(id))
					유물::AddNew유물(id);
		for(const CharacterID fellow : beside)
			Join(fellow);
		캐릭터::PlayerCharacter()->SetFullHP();
		Arrange();
		const Ref<Data_Dice> die = new Data_Dice(DiceType::Normal, 3); // that has led here
		Bus::CallOn주사위선택(die.get());
	}

	// Has learned a skill for each of its stages.
	void Join(CharacterID fellow)
	{
		const Ref<Data_Character> who = Global_CharacterDataGenerator::GetCharacterData(fellow);
		캐릭터::ForceAddNewAlly(who.get(), true);
		const int place = static_cast<int>(std::ranges::find(캐릭터::allies(), who) - 캐릭터::allies().begin());
		for(int stage = 0; stage < CompanionLine::StageOf(fellow); ++stage)
			if(const std::vector<SkillID> open = 캐릭터::동료스킬::GetRandomThreeUntrainSkill(place); !open.empty())
				캐릭터::동료스킬::TrainAllySkill(place, open[Taste(open.size())]);
	}

	// Where these moves lead, or all that could follow them. Every try is a process of its own, so that nothing has to
	// be put back.
	std::vector<Outcome> Apart(const std::vector<Move> &moves, bool goesOn)
	{
		int ends[2];
		if(pipe(ends) != 0)
			return {};
		const pid_t child = fork();
		if(child == 0) {
			plan = moves;
			tries = goesOn;
			answer = ends[1];
			Fight();
			_exit(0);
		}
		close(ends[1]);
		std::vector<Outcome> outcomes;
		for(Outcome each; read(ends[0], &each, sizeof each) == sizeof each;)
			outcomes.push_back(each);
		close(ends[0]);
		waitpid(child, nullptr, 0);
		return outcomes;
	}

	void Fight()
	{
		std::array<Ref<Data_Character>, 3> foes;
		for(int i = 0; i < now.foes; ++i) {
			foes[i] = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo);
			foes[i]->characterSide = CharacterSide::Enemy;
			foes[i]->characterOrder = i;
			foes[i]->최대생명력_Default = Life();
			foes[i]->SetFullHP();
		}
		월드::SetCurrentCombatSet(new Data_CombatSet(TileType::Monster, {}, foes, nullptr, "", "", ""));
		Global_SceneManager::RegisterCurrentScene(SceneType::Combat);
		Global_GraphicInterpreter::SetInstant(true);
		Master_Combat::CombatInstance::Init();
		Master_Combat::CombatInstance::LoadCharacters(false, false);
		for(int i = 0; i < luck; ++i)
			캐릭터::PlayerCharacter()->InitRandomSeed(Global_Random::CreateInstance());
		const Ref<Listener> ear = new Listener;
		ear->On(Bus::on피해입음, [this](ActiveEntity *hit, int index) {
			if(hit->대상캐릭터()->characterSide == CharacterSide::Enemy)
				damage += hit->GetData(index)->총피해량();
		});
		ear->On(Bus::on개별턴시작전처리,
		        [this](Data_Character *who) { turns += who->characterSide == CharacterSide::Ally; });
		Master_Combat::StartCombat();
	}

	void Report(const Data_Character &who)
	{
		const Outcome outcome{damage, Master_Combat::Datas::TurnCount(), turns, who.현재행동력,
		                      plan.empty() ? Move() : plan.back()};
		if(write(answer, &outcome, sizeof outcome) != sizeof outcome)
			std::perror("bursts");
		_exit(0);
	}

	void Fight(Data_Character &who) override
	{
		for(Data_Character *foe : Master_Combat::Datas::GetSameSideAvailable(CharacterSide::Enemy))
			foe->현재생명력 = std::max(foe->현재생명력, Life() * 9 / 10); // nobody falls
		if(done < plan.size())
			return Make(plan[done++], who);
		if(!tries)
			Report(who);
		for(const Move &move : Moves(who))
			if(const pid_t child = fork(); child == 0) {
				tries = false;
				plan.push_back(move);
				++done;
				return Make(move, who);
			} else {
				waitpid(child, nullptr, 0);
			}
		_exit(0);
	}

	std::vector<Move> Moves(Data_Character &who) const
	{
		std::vector<Move> moves{{{}, {}, 0, true}};
		for(const Ref<Data_Skill> &skill : who.전투스킬셋->GetAvailableActiveSkills())
			if(skill->UsableNow())
				for(const Ref<Data_CombatTarget> &target : skill->GetSelectConstraint().Targets(&who))
					moves.push_back({skill->id(), target->targetSide, target->targetIndex, false});
		return moves;
	}
	static void Make(const Move &move, Data_Character &who)
	{
		if(move.ends)
			return who.HandleAction_Stay(), Global_GraphicInterpreter::CancelWait();
		for(const Ref<Data_Skill> &skill : who.전투스킬셋->GetAvailableActiveSkills())
			if(skill->id() == move.skill && skill->UsableNow())
				for(const Ref<Data_CombatTarget> &target : skill->GetSelectConstraint().Targets(&who))
					if(target->targetSide == move.side && target->targetIndex == move.place)
						return who.HandleAction(skill.get(), target.get());
		_exit(0); // with other luck it can't be done
	}

	int Life() const { return now.foes == 1 ? now.stage->life : now.stage->lifeOfMany; }

	Trial now{};
	std::vector<Move> plan;
	std::size_t done = 0;
	bool tries = false;
	int answer = 0, damage = 0, turns = 0, luck = 0;
};

// The best of each class, from the strongest to the weakest, with the skills in their order.
void Bursts(benchmark::State &state)
{
	const std::vector<Trial> trials = Trials(state);
	for(auto _ : state) {
		std::map<std::string, std::pair<int, std::string>> classes;
		for(const std::string &line : Many(static_cast<int>(trials.size()), [&trials] {
			    const auto ground = std::make_shared<Unwatched>();
			    const auto drill = std::make_shared<Drill>();
			    return [&trials, ground, drill](int number) { return drill->Practise(trials[number]); };
		    })) {
			std::istringstream words(line);
			std::pair<int, std::string> burst;
			words >> burst.first >> burst.second;
			auto &best = classes[burst.second.substr(0, burst.second.find(','))];
			best = std::max(best, burst);
		}
		std::vector<std::pair<int, std::string>> sorted;
		for(const auto &[who, best] : classes)
			sorted.push_back(best);
		std::ranges::sort(sorted, std::greater());
		std::string text = sorted.empty() ? "nobody" : "middle:" + std::to_string(sorted[sorted.size() / 2].first);
		for(const auto &[damage, skills] : sorted)
			text += ' ' + std::to_string(damage) + ':' + skills;
		state.SetLabel(text);
	}
}
BENCHMARK(Bursts)
    ->Name("bursts")
    ->ArgNames({"floor", "turns", "against"})
    ->ArgsProduct({{1, 2, 3, 4, 6}, {1, 3}, {1, 3}})
    ->Iterations(1);

}
