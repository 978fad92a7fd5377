// Whole runs of a careful player: how far they get, what ends them, and who and what wins.
#include "many.h"
#include "rules/sensible_player.h"
#include "unwatched.h"

#include "artifacts/artifact.h"
#include "campaign/account.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/ids/effect_id.h"
#include "core/random.h"
#include "engine/chance.h"

#include <benchmark/benchmark.h>

#include <array>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <map>
#include <numeric>
#include <sstream>

using namespace Global_CampaignData;

namespace {

constexpr CharacterID heroes[] = {CharacterID::Scarlett_Warrior, CharacterID::Jade_Mage, CharacterID::Iris_Ranger};
// LEVEL=0 ./bench runs: only at that level of adversity. RUNS=2000 makes more of them.
const std::array<int, 3> levels = [] {
	const char *only = std::getenv("LEVEL");
	// One level fills all three places, so Climb can choose by number / 3 % 3 in both cases.
	return only ? std::array{std::atoi(only), std::atoi(only), std::atoi(only)} : std::array{0, 5, 10};
}();

// GIFTS=1 lets everybody begin with all that the inn gives for good.
struct Regular : CampaignAccount {
	Data_Unlock CurrentUnlockData() const override { return {.hp = 20, .gold = 100, .sp = 15}; }
};

// WITH=oaths lets each run take one of them, or none, and WITH=relics gives one to whoever comes to the floor before
// which half of all relics are found: what is each worth by itself? ONLY=장미왕관,무게추 keeps to those.
constexpr int floorOfRelics = 4;
enum class Extra { None, Oath, Relic };
const Extra extra = [] {
	const char *with = std::getenv("WITH");
	// Without a value, or with an empty one, nothing is added. Any other word than oaths means
	// relics.
	return !with || !*with ? Extra::None : std::string_view(with) == "oaths" ? Extra::Oath : Extra::Relic;
}();

// What the party has at some time. What is left in the end was of no use.
struct Figure {
	const char *name;
	int (*now)();
};
// The order is that of the numbers in a line: NoteStage writes them by it, and Run and Stages read
// them back by place, so all three go by this one table.
const Figure figures[] = {
    {"points", 스킬트리::총획득SP},
    {"unspent_points", 스킬트리::remainSkillPoint},
    {"points_to_learn_all",
     [] {
	     int sum = 0;
	     for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
		     if(!skill->isTrained() && !skill->isObsolete())
			     sum += skill->costSP();
	     return sum;
     }},
    {"skills", [] { return static_cast<int>(스킬트리::PlayerSkillSet()->GetAllSkills().size()); }},
    {"artifacts", [] { return static_cast<int>(유물::artifactList().size()) - 4; }}, // without gold and the first gifts
    {"percent_with_a_unique_one",
     [] {
	     const auto &unique = Global_DataSheetLoader::Instance().uniqueArtifactPool;
	     // 100 or 0, so that the mean in Stages is a percentage: 3 of 12 runs give 25.0.
	     return std::ranges::any_of(
	                유물::artifactList(),
	                [&](const Ref<Artifact> &each) { return std::ranges::count(unique, each->artifactID()) > 0; })
	                ? 100
	                : 0;
     }},
    {"gold", 유물::금화::CurrentAmount},
    {"stamina", 캐릭터::PlayerStamina},
    {"standing", 캐릭터::성향::PlayerVp},
    {"added_life", [] { return 캐릭터::전역효과::Get효과Value(EffectID::Outer_Inv_최대생명력증가); }},
    {"added_attack", [] { return 캐릭터::전역효과::Get효과Value(EffectID::Outer_공격력증가); }},
    {"percent_alone", [] { return 캐릭터::동료Count() == 0 ? 100 : 0; }},
    {"percent_with_one", [] { return 캐릭터::동료Count() == 1 ? 100 : 0; }},
    {"best_companion",
     [] {
	     int best = 0;
	     for(Data_Character *each : 캐릭터::availableAllies())
		     if(const auto *companion = dynamic_cast<Data_AllyCharacter *>(each))
			     best = std::max(best, companion->동료티어수치값());
	     return best;
     }},
};

// What a run leaves behind, as a line: hero, level, floor, whether it was won, the last fight, throws of the dice,
// milliseconds, and then who was in it: "class:", "with:", "relic:", each "fight:" with its floor, what it took of
// the hero's life in percent, which is all of it for whoever fell, its rounds and its kind, each "page:" of an event
// with the answer, the figures of each "stage:", and the "most:" that anybody had of something, and where.
struct Chronicler : SensiblePlayer {
	// The number settles extra, hero, level and seeds. Turn must come first, since it changes
	// number to that of the plain run. Then the old campaign goes, the new one begins, and Step is
	// called until the climb ends; the hooks below meanwhile add words to fought, and OnScore
	// fills who and lastFight.
	std::string Climb(int number)
	{
		run = number;
		relic.reset();
		oaths.clear();
		taken.clear();
		if(extra == Extra::Oath) {
			if(const auto oath = Turn(Global_DataSheetLoader::Instance().GetPossibleMagnaCartaIDs(), number))
				oaths = {*oath};
			taken = " took:" + (oaths.empty() ? "none" : std::string(NameOf(oaths.front())));
		} else if(extra == Extra::Relic) {
			relic = Turn(Relics(), number);
		}
		// Number 5 is heroes[2] at levels[1]. Nine numbers in a row meet each pair of places once.
		const CharacterID hero = heroes[number % 3];
		const int level = levels[number / 3 % 3];
		const auto start = std::chrono::steady_clock::now();
		DeleteCampaign();
		Global_Random::Init();
		engine::SeedChance(static_cast<unsigned>(number));
		who.clear();
		fought.clear();
		lastStage.clear();
		mosts.clear();
		BeginAnew(hero, level, static_cast<unsigned>(number));
		int steps = 0;
		// The limit ends a run that gets nowhere; it is still climbing then and is told as hangs:
		// with its place.
		while(IsClimbing() && ++steps < 40000)
			Step();
		const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - start;
		// Run reads the first seven words by their place and the rest by their beginning, so a
		// change here needs one there. who, taken and fought bring a space of their own in front
		// of each word.
		return std::string(NameOf(hero)) + ' ' + std::to_string(level) + ' ' + std::to_string(highestFloor) + ' ' +
		       (IsClimbing() ? "hangs:" + Place()
		        : isWon      ? "won"
		                     : "lost") +
		       ' ' + lastFight + ' ' + std::to_string(tiles) + ' ' + std::to_string(static_cast<int>(took.count())) +
		       who + taken + fought;
	}
	static std::vector<ArtifactID> Relics()
	{
		const auto &data = Global_DataSheetLoader::Instance();
		std::vector<ArtifactID> relics;
		for(const auto *pool :
		    {&data.commonArtifactPool, &data.uncommonArtifactPool, &data.rareArtifactPool, &data.uniqueArtifactPool})
			std::ranges::copy(*pool, std::back_inserter(relics));
		std::ranges::sort(relics);
		return relics;
	}
	// Everything in turn, and then nothing. The same nine runs go on with each of them.
	template <class ID> static std::optional<ID> Turn(std::vector<ID> all, int &number)
	{
		// Commas around both the list and the name let whole names match alone: a list of AB does
		// not keep A. When no name fits, turns is 1 and each run goes without.
		if(const char *only = std::getenv("ONLY"))
			std::erase_if(all, [only = ',' + std::string(only) + ','](ID id) {
				return only.find(',' + std::string(NameOf(id)) + ',') == only.npos;
			});
		// With two things there are three turns. Numbers 5, 14 and 23 give the first, the second
		// and nothing, and all become 5; 32 gives the first again and becomes 14. So hero, level
		// and the number used for the seeds are the same for the three, and their shares can be
		// compared.
		const int turns = static_cast<int>(all.size()) + 1;
		const std::size_t turn = static_cast<std::size_t>(number / 9 % turns);
		number = number / 9 / turns * 9 + number % 9;
		return turn < all.size() ? std::optional(all[turn]) : std::nullopt;
	}
	void TakeRelic()
	{
		// Found already: taken stays empty, so the run counts neither for the relic nor for none.
		if(relic && 유물::Has유물(*relic))
			return;
		taken = " took:" + (relic ? std::string(NameOf(*relic)) : "none");
		if(relic)
			유물::AddNew유물(*relic);
	}

	void ThrowDice() override
	{
		// Tried at a throw on that floor until taken is filled. Runs that never throw there come
		// under no extra, so those that end sooner do not blur the comparison.
		if(extra == Extra::Relic && taken.empty() && 월드::CurrentFloor() == floorOfRelics)
			TakeRelic();
		const bool isAtTheEnd = 월드::needToBossBattle();
		// On floor 4 the first throw from turn 5 on notes 4_half, and the first one with the boss
		// ahead 4_end; NoteStage drops repeats in a row. This stands before the throw, so the
		// figures are those the party comes with.
		if(isAtTheEnd || 환경::currentTurn() >= 5)
			NoteStage(std::to_string(월드::CurrentFloor()) + (isAtTheEnd ? "_end" : "_half"));
		SensiblePlayer::ThrowDice();
	}
	void NoteStage(const std::string &stage)
	{
		if(std::exchange(lastStage, stage) == stage)
			return;
		fought += " stage:" + stage;
		for(const Figure &figure : figures)
			fought += ' ' + std::to_string(figure.now());
	}

	void Fight(Data_Character &each) override
	{
		Data_Character &hero = *캐릭터::PlayerCharacter();
		// The first call of a fight keeps the hero's life; later calls find isFighting set until
		// NoteFight clears it.
		if(std::exchange(isFighting, true) == false) {
			lifeBefore = hero.현재생명력;
			wholeLife = hero.최대생명력() - hero.GetEffectValue(EffectID::Inv_생명반지); // lent for the fight
		}
		rounds = Master_Combat::Datas::TurnCount();
		for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
			for(const Data_Character *who : Master_Combat::Datas::GetSameSideAvailable(side))
				NoteMost(*who);
		// More than one of the party may act in round 60. longFight is read after the exchange, as
		// != takes it by reference, so the old key is compared with the new one and a second call
		// notes nothing.
		if(Master_Combat::Datas::TurnCount() == 60 &&
		   std::exchange(longFight, 월드::CurrentCombatSetKey()) != longFight)
			fought += " long:" + 월드::CurrentCombatSetKey();
		SensiblePlayer::Fight(each);
	}
	void NoteMost(const Data_Character &who)
	{
		const std::string side = who.characterSide == CharacterSide::Ally ? "our_" : "their_";
		const auto note = [&](std::string_view what, int amount) {
			// An equal amount does not replace an older one, so where tells the first time it was
			// reached. The place is joined by commas, since Run splits a line at spaces.
			if(auto &[most, where] = mosts[side + std::string(what)]; amount > most) {
				most = amount;
				where = std::string(NameOf(who.characterID())) + ',' + 월드::CurrentCombatSetKey() + ",round_" +
				        std::to_string(rounds) + ",run_" + std::to_string(run);
			}
		};
		note("life", who.현재생명력);
		note("block", who.현재방어도);
		for(const Ref<Effect> &effect : who.effectList.All())
			if(effect->ShowAtUI())
				note(NameOf(effect->id()), effect->EffectAmount());
	}
	void TakeRewards(FightRewards &rewards) override
	{
		NoteFight();
		SensiblePlayer::TakeRewards(rewards);
	}
	int ChooseAnswer(const Data_RandomEvent &event, const std::vector<int> &open) override
	{
		const int answer = SensiblePlayer::ChooseAnswer(event, open);
		fought += " page:" + std::to_string(event.eventID) + ' ' + std::to_string(answer);
		return answer;
	}
	void NoteFight()
	{
		// Both TakeRewards and OnScore come here; the exchange lets a fight be written once. 60
		// life before, 45 after and 75 in whole give 100 * 15 / 75 = 20. Whoever ends with more
		// life than before has a cost below zero.
		if(std::exchange(isFighting, false))
			fought += " fight:" + std::to_string(월드::CurrentFloor()) + '_' + 월드::CurrentCombatSetKey() + ' ' +
			          std::to_string(캐릭터::PlayerCharacter()->현재생명력 > 0
			                             ? 100. * (lifeBefore - 캐릭터::PlayerCharacter()->현재생명력) / wholeLife
			                             : 100.) +
			          ' ' + std::to_string(rounds) + ' ' + KindOfFight();
	}

	static std::string KindOfFight()
	{
		const std::string key = 월드::CurrentCombatSetKey();
		// A key such as BATTLESET_1700 is looked up by 1700. Without digits, or without a row for
		// them, the kind is OTHER, so there is still a word for Run to read.
		const std::size_t number = key.find_first_of("0123456789");
		const auto *set =
		    number == key.npos
		        ? nullptr
		        : Global_DataSheetLoader::Instance().GetBattleSetTableData(std::atoi(key.c_str() + number));
		return set ? set->tiletype : "OTHER";
	}

	void OnScore() override
	{
		NoteFight();
		for(const auto &[what, most] : mosts)
			fought += " most:" + what + ' ' + std::to_string(most.first) + ' ' + most.second;
		NoteStage("score");
		// A run whose last set is this one is told as lost, even if isWon was set.
		isWon = isWon && 월드::CurrentCombatSetKey() != "BATTLESET_1700"; // she was repaired
		// An empty key would leave a gap, and Run would take the next number for the last fight.
		lastFight = 월드::CurrentCombatSetKey().empty() ? "on_the_way" : 월드::CurrentCombatSetKey();
		// With goes by the first letter, so vp, class, with, relic, took and long must each begin
		// differently.
		who = " vp:" + std::to_string(캐릭터::성향::PlayerVp()) +
		      " class:" + std::string(NameOf(캐릭터::PlayerCharacter()->characterID()));
		for(const Data_Character *each : 캐릭터::availableAllies())
			if(each != 캐릭터::PlayerCharacter())
				who += " with:" + std::string(NameOf(each->characterID()));
		for(const Ref<Artifact> &each : 유물::artifactList())
			who += " relic:" + std::string(NameOf(each->artifactID()));
	}

	std::map<std::string, std::pair<int, std::string>> mosts;
	std::string lastFight = "none", lastStage, longFight, who, taken, fought;
	std::optional<ArtifactID> relic;
	int lifeBefore = 0, wholeLife = 1, rounds = 0, run = 0;
	bool isFighting = false;
};

const std::vector<std::string> &Runs()
{
	// Made at the first call and kept, so the benchmarks below read the same lines, and the first
	// of them to run bears the time.
	static const std::vector<std::string> runs = [] {
		const char *count = std::getenv("RUNS");
		// The 360 are 40 rounds of nine, so each hero meets each place in levels 40 times.
		return Many(count ? std::atoi(count) : 360, [] {
			// Made after the fork, so each process has its own. The returned function holds both
			// for as long as it is there itself.
			const auto ground = std::make_shared<Unwatched>();
			const auto climber = std::make_shared<Chronicler>();
			// static, because Instance keeps its address after this function returns.
			static Regular regular;
			if(std::getenv("GIFTS"))
				CampaignAccount::Instance = &regular;
			return [ground, climber](int number) { return climber->Climb(number); };
		});
	}();
	return runs;
}

// --- told in a few lines

struct Run {
	// Takes apart what Climb has put together. The numbers and names behind fight:, page:, most:
	// and stage: are read along with them; words of other kinds go into with as they are, for With
	// to sort out.
	explicit Run(const std::string &line)
	{
		std::istringstream words(line);
		words >> hero >> level >> floor >> end >> lastFight >> throws >> milliseconds;
		for(std::string word; words >> word;)
			if(word.starts_with("fight:")) {
				Fight &fight = fights.emplace_back(word.substr(6));
				words >> fight.cost >> fight.rounds >> fight.kind;
			} else if(word.starts_with("page:")) {
				words >> pages.emplace_back(std::stoi(word.substr(5)), 0).second;
			} else if(word.starts_with("most:")) {
				auto &[most, where] = mosts[word.substr(5)];
				words >> most >> where;
			} else if(word.starts_with("stage:")) {
				for(int &figure : stages[word.substr(6)])
					words >> figure;
			} else {
				with.push_back(word);
			}
	}
	bool IsWon() const { return end == "won"; }

	std::string hero, end, lastFight;
	int level = 0, floor = 0, throws = 0, milliseconds = 0;
	std::vector<std::string> with;
	struct Fight {
		explicit Fight(std::string set) : set(std::move(set)) {}
		std::string set, kind;
		double cost = 0;
		int rounds = 0;
	};
	std::vector<Fight> fights;
	std::vector<std::pair<int, int>> pages; // of events, and which answer was chosen
	std::map<std::string, std::array<int, std::size(figures)>> stages;
	std::map<std::string, std::pair<int, std::string>> mosts; // of what anybody had in a fight, and where
};

using Sorting = std::vector<std::string> (*)(const Run &run);

// How often each was there, and how often it then came to a good end.
std::string Shares(Sorting sort, int least)
{
	struct Share {
		int runs = 0, won = 0, floors = 0;
	};
	std::map<std::string, Share> shares;
	for(const std::string &line : Runs()) {
		const Run run(line);
		// A run counts under each of its keys, so the shares may add up to more than all runs.
		for(const std::string &key : sort(run)) {
			Share &share = shares[key];
			++share.runs;
			share.won += run.IsWon();
			share.floors += run.floor;
		}
	}
	std::vector<std::pair<std::string, Share>> sorted(shares.begin(), shares.end());
	// A map is ordered by its keys, so its entries are copied to be sorted by mean floor, highest
	// first. The stable sort leaves equals in the order of their names.
	std::ranges::stable_sort(sorted, std::greater(), [](const auto &entry) {
		return static_cast<double>(entry.second.floors) / entry.second.runs;
	});
	std::string text;
	for(const auto &[key, share] : sorted)
		if(share.runs >= least) {
			char entry[160];
			std::snprintf(entry, sizeof entry, " %s:%d_runs,%d%%_won,floor_%.1f", key.c_str(), share.runs,
			              share.won * 100 / share.runs, static_cast<double>(share.floors) / share.runs);
			text += entry;
		}
	// The leading space is cut. substr(1) on an empty text would throw, hence the test.
	return text.empty() ? "none" : text.substr(1);
}

template <char first> std::vector<std::string> With(const Run &run)
{
	// with:Popo gives Popo. The letter is a template argument, so that With<'w'> is a plain
	// function and fits Sorting.
	std::vector<std::string> found;
	for(const std::string &each : run.with)
		if(each.front() == first)
			found.push_back(each.substr(each.find(':') + 1));
	return found;
}

void Tell(benchmark::State &state, Sorting sort, int least)
{
	for(auto _ : state)
		state.SetLabel(Shares(sort, least));
}

// The share of all runs that come to each floor, and of those that clear the tower.
void HowFar(benchmark::State &state)
{
	for(auto _ : state) {
		std::map<int, int> reached;
		int won = 0, hangs = 0;
		long milliseconds = 0, throws = 0;
		for(const std::string &line : Runs()) {
			// The line of a process that broke off has none of the fields of a run, so it is told
			// as an error before Run reads it.
			if(line.starts_with("failed"))
				return state.SkipWithError(line.c_str());
			const Run run(line);
			for(int floor = 1; floor <= run.floor; ++floor)
				++reached[floor];
			won += run.IsWon();
			hangs += run.end != "won" && run.end != "lost";
			milliseconds += run.milliseconds;
			throws += run.throws;
		}
		const int all = static_cast<int>(Runs().size());
		std::string text;
		for(const auto &[floor, runs] : reached)
			text += "floor_" + std::to_string(floor) + ':' + std::to_string(runs * 100 / all) + "% ";
		state.SetLabel(text + "won:" + std::to_string(won * 100 / all) + "% throws:" + std::to_string(throws / all) +
		               " milliseconds:" + std::to_string(milliseconds / all) + " hangs:" + std::to_string(hangs));
	}
}

// What fights cost those who come to them in a run.
template <class KeyOf> void Costs(benchmark::State &state, KeyOf keyOf)
{
	struct Sum {
		int fights = 0, rounds = 0, fell = 0;
		double cost = 0;
	};
	for(auto _ : state) {
		std::map<std::string, Sum> sums;
		for(const std::string &line : Runs())
			for(const Run::Fight &fight : Run(line).fights) {
				Sum &sum = sums[keyOf(fight)];
				++sum.fights;
				sum.cost += fight.cost;
				sum.rounds += fight.rounds;
				// NoteFight writes exactly 100 for whoever fell, and that comes through the text
				// unchanged, so == works on this double.
				sum.fell += fight.cost == 100;
			}
		std::string text;
		for(const auto &[set, sum] : sums) {
			char entry[120];
			std::snprintf(entry, sizeof entry, " %s:%d_fights,%.1f%%_life,%.1f_rounds,fell_%d", set.c_str(), sum.fights,
			              -sum.cost / sum.fights, static_cast<double>(sum.rounds) / sum.fights, sum.fell);
			text += entry;
		}
		state.SetLabel(text.substr(1));
	}
}

// What a run has brought half way through each floor, to its end, and to the score.
void Stages(benchmark::State &state)
{
	for(auto _ : state) {
		std::map<std::string, std::pair<int, std::array<int, std::size(figures)>>> sums;
		for(const std::string &line : Runs())
			for(const auto &[stage, has] : Run(line).stages) {
				auto &[runs, sum] = sums[stage];
				++runs;
				std::ranges::transform(sum, has, sum.begin(), std::plus());
			}
		std::string text;
		for(const auto &[stage, sum] : sums) {
			text += ' ' + stage + ':' + std::to_string(sum.first) + "_runs";
			for(std::size_t i = 0; i < std::size(figures); ++i) {
				// Divided by the runs that came to this stage, not by all, so later stages speak
				// of those who got so far.
				char entry[60];
				std::snprintf(entry, sizeof entry, ",%s_%.1f", figures[i].name,
				              static_cast<double>(sum.second[i]) / sum.first);
				text += entry;
			}
		}
		state.SetLabel(text.substr(1));
	}
}

// How often each page of an event was read, the share of each answer in hundredths, and what nobody ever read.
void Pages(benchmark::State &state)
{
	const Global_DataSheetLoader data;
	for(auto _ : state) {
		std::map<int, std::array<int, 5>> answers;
		// Pages with a choice are entered with zeros first, so that those nobody came to can be
		// told under never.
		for(int page = 0; page < 10000; ++page)
			if(const auto *row = data.GetRandomEventTableData(page); row && !row->isautochoice)
				answers[page] = {};
		for(const std::string &line : Runs())
			for(const auto &[page, answer] : Run(line).pages)
				++answers[page][answer];
		std::string text, unread;
		for(const auto &[page, counts] : answers) {
			const int read = std::accumulate(counts.begin(), counts.end(), 0);
			(read ? text : unread) += ' ' + std::to_string(page);
			// A page read 8 times, with answers 6 and 2, gives 8_times,75/25/0/0/0. The test of
			// read keeps unread pages from a division by zero.
			for(std::size_t i = 0; i < counts.size() && read; ++i)
				text += (i ? "/" : ":" + std::to_string(read) + "_times,") + std::to_string(counts[i] * 100 / read);
		}
		state.SetLabel("never:" + unread + text);
	}
}

// The most that anybody ever had of everything, and what one run in a hundred sees: what grows without end stands out.
void Mosts(benchmark::State &state)
{
	for(auto _ : state) {
		std::map<std::string, std::vector<std::pair<int, std::string>>> all;
		for(const std::string &line : Runs())
			for(const auto &[what, most] : Run(line).mosts)
				all[what].push_back(most);
		std::vector<std::pair<int, std::string>> entries;
		for(auto &[what, mosts] : all) {
			// Highest first, so mosts[0] is the record. With 360 runs in the list, mosts[3] is the
			// fourth highest; with fewer than a hundred, it is the record itself.
			std::ranges::sort(mosts, std::greater());
			entries.emplace_back(mosts[0].first, what + ':' + std::to_string(mosts[0].first) + ',' + mosts[0].second +
			                                         ",usually_" + std::to_string(mosts[mosts.size() / 100].first));
		}
		std::ranges::sort(entries, std::greater());
		std::string text;
		for(const auto &[most, entry] : entries)
			text += ' ' + entry;
		state.SetLabel(text.empty() ? "none" : text.substr(1));
	}
}

BENCHMARK(HowFar)->Name("runs")->Iterations(1);
BENCHMARK_CAPTURE(
    Tell, heroes, [](const Run &run) { return std::vector{run.hero + '_' + std::to_string(run.level)}; }, 1)
    ->Name("runs_by_hero_and_level")
    ->Iterations(1);
BENCHMARK_CAPTURE(
    Tell, ends, [](const Run &run) { return std::vector{run.IsWon() ? "won" : run.lastFight}; }, 3)
    ->Name("runs_ended_by")
    ->Iterations(1);
BENCHMARK_CAPTURE(Costs, fights, [](const Run::Fight &fight) { return fight.set; })
    ->Name("runs_by_fight")
    ->Iterations(1);
// The set begins with its floor, so 4_ and the kind make a key that sums up the sets of one kind
// on floor 4.
BENCHMARK_CAPTURE(Costs, kinds, [](const Run::Fight &fight) { return fight.set.substr(0, 2) + fight.kind; })
    ->Name("runs_by_kind_of_fight")
    ->Iterations(1);
BENCHMARK_CAPTURE(Tell, longFights, With<'l'>, 1)->Name("runs_with_fights_of_60_rounds")->Iterations(1);
BENCHMARK(Mosts)->Name("runs_with_the_most_of")->Iterations(1);
BENCHMARK(Pages)->Name("runs_by_event")->Iterations(1);
BENCHMARK_CAPTURE(Tell, extras, With<'t'>, 1)->Name("runs_by_extra")->Iterations(1);
BENCHMARK(Stages)->Name("runs_by_stage")->Iterations(1);
BENCHMARK_CAPTURE(Tell, classes, With<'c'>, 1)->Name("runs_by_class")->Iterations(1);
BENCHMARK_CAPTURE(Tell, companions, With<'w'>, 5)->Name("runs_by_companion")->Iterations(1);
// What fewer than 10 runs held is left out, since so few say little.
BENCHMARK_CAPTURE(Tell, relics, With<'r'>, 10)->Name("runs_by_artifact")->Iterations(1);

}
