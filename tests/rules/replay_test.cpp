// Whole runs, fought out and told blow by blow: what their seed and choices lead to, whatever happens to the program.
#include "rules/sensible_player.h"

#include "account/settings.h"
#include "artifacts/artifact.h"
#include "campaign/account.h"
#include "campaign/consumables.h"
#include "campaign/hero_classes.h"
#include "campaign/skill_tree.h"
#include "characters/character_factory.h"
#include "core/local_save.h"
#include "core/magna_carta_option.h"
#include "core/random.h"
#include "core/tables/data_sheet_loader.h"
#include "core/text.h"
#include "effects/standing_rules.h"
#include "engine/chance.h"
#include "engine/log.h"
#include "engine/storage/player_data.h"
#include "run/combat.h"
#include "run/world_scene.h"
#include "skills/skill_set.h"

#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <optional>
#include <random>
#include <thread>

using namespace Global_CampaignData;
namespace Field = Master_Combat::Datas;

namespace {

// More of a test in a long night.
int Wanted(const char *setting, int otherwise)
{
	// An unset variable gives the default. A set one goes through atoi, so text without a leading
	// number counts as 0, and RUNS=0 plays no seed at all.
	const char *wanted = std::getenv(setting);
	return wanted ? std::atoi(wanted) : otherwise;
}

// Everything that a run was, but for how long and how often it was played.
struct Chronicle final : CampaignAccount {
	Chronicle() { Instance = this; }
	~Chronicle() { Instance = Nobody; }

	void KeepCampaignData(const std::string &run) override
	{
		constexpr std::size_t status = 2 + static_cast<std::size_t>(SaveDataKey::누적상태);
		std::string save;
		const std::vector<std::string_view> fields = Split(run, '~');
		if(fields[1].starts_with(std::to_string(static_cast<int>(PlayStateType::이동중))))
			return; // whoever closes the window on the way has one more
		for(std::size_t i = 0; i < fields.size(); ++i) {
			const std::string_view field = fields[i];
			// Of the status field only the part from its first comma up to its last is kept:
			// "12,a,b,99" becomes ",a,b". What is cut away may differ between runs that are
			// otherwise equal. The field needs a comma, or substr throws.
			save += i == status ? field.substr(field.find(','), field.rfind(',') - field.find(',')) : field;
			save += '\n';
		}
		save += Global_LocalSaveLoadHelper::LoadRandomSeedData().value_or("") + '\n';
		if(saves.empty() || saves.back() != save) {
			saves.push_back(save);
			// The flush hands the record to the system at once, so a SIGKILL right after it loses
			// nothing. The mark at its end lets Live tell a whole record from one cut short.
			if(book)
				*book << save + end << std::flush;
		}
	}

	std::vector<std::string> saves;   // that differ from the one before
	std::ofstream *book = nullptr;    // where they are written down at once
	static constexpr char end = '\1'; // of one that is written to its end
};

// Does anything that the rules allow, as the place and the moment have it. Only what can't be lost is not left to them.
struct Adventurer : Climber {
	// Nobody answers a talk here. With those who speak because they have lost it ends the fight.
	Adventurer()
	{
		On(UIEventID::Combat_LoadDLEvent_FromRootDL, [](const DLEventTableData *) {
			if(Global_CampaignSaveLoadHelper::PlayState::LoadState().starts_with(
			       std::to_string(static_cast<int>(PlayStateType::타일이벤트중_전투씬))))
				Master_Combat::GlobalCommand::SetForceCombatEnd(true);
		});
	}

	void ThrowDice() override
	{
		// Picks are counted from zero at each throw and each fight. A count carried on from before
		// a kill would give the same decision another number, and with it another outcome.
		acts = 0;
		Tell("tile");
		Learn();
		Find();
		Climber::ThrowDice();
	}

	void OnFight() override { acts = 0; }
	void Fight(Data_Character &who) override
	{
		Tell("turn " + std::to_string(Field::TurnCount()) + ' ' + who.ToString());
		Data_Character &hero = *캐릭터::PlayerCharacter();
		if(isInvincible)
			hero.현재생명력 = hero.최대생명력();
		if(Field::TurnCount() > 5)
			Master_Combat::GlobalCommand::SetDeadEnemy();
		// Staying is choice 0, so the list is never empty and Pick has something to divide by.
		// Each usable skill or item adds one choice per target: two skills with three targets each
		// make 7 in all.
		std::vector<std::function<void()>> choices{[&who] { who.HandleAction_Stay(); }};
		for(const Ref<Data_Skill> &skill : who.전투스킬셋->GetAvailableActiveSkills())
			if(skill->UsableNow())
				for(const Ref<Data_CombatTarget> &target : skill->GetSelectConstraint().Targets(&who))
					choices.push_back([=, &who] { who.HandleAction(skill.get(), target.get()); });
		for(Consumable *item : 소모품::availableConsumableList())
			if(item->UseRefusal().empty())
				for(const Ref<Data_CombatTarget> &target : item->GetSelectConstraint().Targets(&who))
					choices.push_back([item = Ref<Consumable>(item), target] { item->UseInCombat(target.get()); });
		const std::size_t choice = Pick(choices.size());
		story.push_back("choice " + std::to_string(choice) + " of " + std::to_string(choices.size()));
		choices[choice]();
		Global_GraphicInterpreter::CancelWait();
	}

	std::vector<std::string> story;

private:
	void Learn()
	{
		for(;;) {
			// Asked anew after each trained skill, as training may open a class and a class may
			// open skills. HeroClass::After must name at least one class here, because Pick
			// divides by their number.
			if(스킬트리::플레이어전직가능()) {
				const std::vector<CharacterID> next = HeroClass::After(캐릭터::PlayerCharacter()->characterID());
				캐릭터::UpgradePlayerClass(next[Pick(next.size())]);
			}
			std::vector<SkillID> open;
			for(const Ref<Data_Skill> &skill : 스킬트리::PlayerSkillSet()->GetAllSkills())
				if(스킬트리::Trainable(skill->id()))
					open.push_back(skill->id());
			if(open.empty())
				return;
			스킬트리::Train(open[Pick(open.size())]);
		}
	}

	// So that there is something of everything that the game has.
	void Find()
	{
		const auto &data = Global_DataSheetLoader::Instance();
		std::vector<ArtifactID> relics = data.GetAllArtifactIDs();
		for(const HeroClass &each : HeroClass::All()) // brings its own
			std::erase(relics, each.artifact);
		const auto &items = data.GetAllConsumableIDs();
		// A braced list is evaluated from left to right, so the relic takes its pick before the
		// item. All three are made before any is asked whether it can be given, which keeps the
		// number of picks the same.
		const Ref<Data_Reward> found[] = {Data_Reward::CreateReward_Artifact(relics[Pick(relics.size())]),
		                                  Data_Reward::CreateReward_Consumable(items[Pick(items.size())]),
		                                  Data_Reward::CreateReward_SkillPoint(3, false)};
		for(const Ref<Data_Reward> &each : found)
			if(each->CanBeGiven())
				each->AddRewardToMine();
		// Without an empty slot no pick is used up; with one, a pick in three brings an ally. The
		// argument grows by one every three floors: floor 2 gives 1, floor 7 gives 3.
		if(캐릭터::HasEmptyAllySlot() && Pick(3) == 0)
			캐릭터::ForceAddNewAlly(
			    Global_CharacterDataGenerator::GetRandom동료Data(1 + 월드::CurrentFloor() / 3).get(), true);
	}

	std::size_t Pick(std::size_t count)
	{
		// The product wraps around in unsigned arithmetic and spreads out neighbouring results of
		// Choose; then the low 8 bits are dropped. A 1 from Choose becomes 2654435761, then
		// 10368889, so Pick(3) gives 1. The count must not be 0.
		const unsigned mix = static_cast<unsigned>(Choose(100000, ++acts)) * 2654435761u;
		return (mix >> 8) % count;
	}

	void Tell(std::string line)
	{
		if(Global_SceneManager::CurrentScene() == SceneType::Combat)
			for(const CharacterSide side : {CharacterSide::Ally, CharacterSide::Enemy})
				for(Data_Character *each : Field::GetSameSideAvailable(side)) {
					line += " | " + each->ToString() + ' ' + std::to_string(each->현재생명력) + '+' +
					        std::to_string(each->현재방어도);
					for(const Ref<Effect> &effect : each->effectList.All())
						line += ' ' + std::to_string(static_cast<int>(effect->id())) + 'x' +
						        std::to_string(effect->EffectAmount());
				}
		// The random state closes each line, so two stories part at the first line told after a
		// draw differs, even if its result does not show yet.
		story.push_back(line + ' ' + Global_Random::ToData());
	}

	int acts = 0; // since the dice were thrown or the fight began
};

// Comes further than chance does, and whenever it comes to a place again it wants the same there.
struct Careful : SensiblePlayer {
	void ThrowDice() override
	{
		Forget();
		SensiblePlayer::ThrowDice();
	}
	void OnFight() override
	{
		SensiblePlayer::OnFight();
		// Forgetting comes after the base class here, so that nothing its OnFight may have drawn
		// or planned is carried into the fight.
		Forget();
	}
	void TakeRewards(FightRewards &rewards) override { Forget(), SensiblePlayer::TakeRewards(rewards); }
	int ChooseCard(const Data_RewardSet &set) override { return Forget(), SensiblePlayer::ChooseCard(set); }
	int Buy(ShopType type) override { return Forget(), SensiblePlayer::Buy(type); }
	void Dine() override { Forget(), SensiblePlayer::Dine(); }
	void Sleep() override { Forget(), SensiblePlayer::Sleep(); }
	int ChooseAnswer(const Data_RandomEvent &event, const std::vector<int> &open) override
	{
		// Only the taste is seeded anew, with answers as a second argument, so that several
		// questions at one place need not share one seed. Tactics and ways stay.
		taste.seed(Climber::Choose(1 << 30, answers));
		return SensiblePlayer::ChooseAnswer(event, open);
	}
	void Forget()
	{
		// Play keeps the same player through BeKilled, so these members could still hold what was
		// thought in steps that the kill has undone. Seeded from Choose and emptied, they give the
		// next decision the same start in both runs.
		taste.seed(Climber::Choose(1 << 30));
		tactics = {};
		ways = {};
	}
};

struct Replay : testing::Test {
	static void SetUpTestSuite()
	{
		EffectControl::Activate();
		static std::optional<Global_DataSheetLoader> tables;
		// The static keeps the tables alive between tests. They are built anew for each suite,
		// since Mortal inherits this set-up and runs it again.
		tables.emplace(); // the game's own
	}
	Replay() { engine::SetInfoLogged(false); }
	~Replay() override { engine::SetInfoLogged(true); }

	// What the run has saved.
	static std::vector<std::string> Play(Climber &player, unsigned seed, bool isKilled = false)
	{
		engine::PlayerData device;
		engine::SeedChance(seed);
		Chronicle chronicle;
		static constexpr CharacterID heroes[] = {CharacterID::Jade_Mage, CharacterID::Scarlett_Warrior,
		                                         CharacterID::Iris_Ranger};
		static constexpr int levels[] = {0, 3, 10};
		// Seed 5 takes heroes[2] and levels[1], which is 3. Nine seeds in a row meet each of the
		// nine pairs once, as the default number of RUNS does.
		player.Begin(heroes[seed % 3], levels[seed / 3 % 3]);
		// A generator of its own, so that deciding on a kill draws nothing from the engine's
		// chance and leaves the run's own draws alone.
		std::mt19937 fate(seed);
		for(int step = 0, death = 20; player.IsClimbing() && step < 20000; ++step) {
			player.Step();
			if(isKilled && step >= death && player.HasSave()) {
				// By closing the window; who does so on the way is asked anew where it forks.
				if(fate() % 2 && !월드::주사위::move)
					Master_World::SaveOnTheBoard();
				player.BeKilled();
				// The next kill falls due 1 to 150 steps later: after one at step 30, between 31
				// and 180. If there is no save by then, it waits for one.
				death = step + 1 + static_cast<int>(fate() % 150);
			}
		}
		// A run that uses up its 20000 steps without a score fails here, and so does one that is
		// scored twice.
		EXPECT_EQ(player.scores, 1) << "it hangs on " << player.Place();
		return chronicle.saves;
	}
	template <class Player> static void ExpectToGoOn(unsigned seed)
	{
		std::vector<std::string> saves[2];
		for(const bool isKilled : {false, true}) {
			Player player;
			saves[isKilled] = Play(player, seed, isKilled);
		}
		ExpectSame(saves[0], saves[1]);
	}

	static void ExpectSame(const std::vector<std::string> &one, const std::vector<std::string> &other)
	{
		for(std::size_t i = 0; i < std::max(one.size(), other.size()); ++i) {
			const std::string a = i < one.size() ? one[i] : "", b = i < other.size() ? other[i] : "";
			if(a == b)
				continue;
			// Both texts are shown from 60 letters before the first difference: for letter 100
			// from 40, for letter 30 from the start. FAIL then leaves the function, so only the
			// first differing entry is told.
			const std::size_t at = std::ranges::mismatch(a, b).in1 - a.begin(), from = at < 60 ? 0 : at - 60;
			FAIL() << "after " << i << " of " << one.size() << " and " << other.size() << ", from letter " << at
			       << ":\n"
			       << a.substr(std::min(from, a.size()), 200) << "\n---\n"
			       << b.substr(std::min(from, b.size()), 200);
		}
	}
};

TEST_F(Replay, TheSameSeedAndChoicesAreTheSameRun)
{
	const auto tell = [](unsigned seed) {
		Adventurer adventurer;
		std::vector<std::string> saves = Play(adventurer, seed);
		return std::pair(adventurer.story, saves);
	};
	// Seed 1 is played again after seed 2, so whatever a run leaves behind in global state would
	// show as a difference.
	const auto first = tell(1), other = tell(2), again = tell(1);
	EXPECT_GT(first.first.size(), 200u);
	ExpectSame(first.first, again.first);
	ExpectSame(first.second, again.second);
	EXPECT_NE(first.first, other.first);
}

TEST_F(Replay, KilledItGoesOnAsIfItHadNotBeen)
{
	const int first = Wanted("FROM", 1);
	for(int seed = first; seed < first + Wanted("RUNS", 9); ++seed) {
		SCOPED_TRACE("seed " + std::to_string(seed));
		ExpectToGoOn<Adventurer>(seed);
		ExpectToGoOn<Careful>(seed);
	}
}

// --- damage

// Something that a text can suffer, in the letters of its kind or in any.
std::string Damaged(std::string text, std::mt19937 &fate)
{
	static constexpr std::string_view letters = "0123456789-_,@/&|:.~'#* TrueFalsNUL";
	const auto any = [&fate](std::size_t count) { return fate() % std::max<std::size_t>(count, 1); };
	// The count is 1 to 4 or, half of the time, up to the whole rest. With ten letters and at = 7
	// the rest is 3, and erase and substr cut a count of 4 down to it. Empty text gives at 0 and
	// count 1.
	const std::size_t at = any(text.size()), count = 1 + any(fate() % 2 ? 4 : text.size() - at);
	switch(any(7)) {
	case 0:
		return text.substr(0, at);
	case 1:
		return text.erase(std::min(at, text.size()), count);
	case 2:
		return text.insert(at, text.substr(at, count));
	case 3:
		return text.insert(at, 1, letters[any(letters.size())]);
	case 4:
		return text.insert(at, std::string(1 + any(12), '9'));
	case 5:
		if(!text.empty())
			text[at] = static_cast<char>(fate());
		return text;
	default:
		if(!text.empty())
			text[at] = letters[any(letters.size())];
		return text;
	}
}

TEST_F(Replay, ADamagedRunIsRefusedOrGoesOn)
{
	struct Saved {
		std::string run, chances;
	};
	std::vector<Saved> saved;
	engine::PlayerData device;
	Adventurer adventurer;
	for(unsigned run = 5; saved.size() < 20 && run < 50; ++run) { // some are short
		engine::SeedChance(run);
		adventurer.Begin();
		for(int step = 0; adventurer.IsClimbing() && step < 20000; ++step) {
			adventurer.Step();
			if(step % 60 == 59 && adventurer.HasSave())
				saved.push_back({Global_CampaignSaveLoadHelper::Serialize(),
				                 Global_LocalSaveLoadHelper::LoadRandomSeedData().value()});
		}
	}
	ASSERT_GE(saved.size(), 20u);

	std::mt19937 fate(5);
	int refused = 0, wentOn = 0;
	for(int round = 0; round < Wanted("DAMAGES", 300); ++round) {
		const Saved &one = saved[fate() % saved.size()];
		const std::vector<std::string_view> fields = Split(one.run, '~');
		// A hit of 0 damages nothing, as the loop below starts at field 1. The highest value,
		// fields.size(), leaves the fields whole and damages the random state instead.
		const std::size_t hit = fate() % (fields.size() + 1);
		std::string run = "7", damage;
		for(std::size_t i = 1; i < fields.size(); ++i)
			run += '~' + (i == hit ? damage = Damaged(std::string(fields[i]), fate) : std::string(fields[i]));
		// A new '~' would shift the later fields, and the check on field hit would look at the
		// wrong piece, so such a round is left out.
		if(std::ranges::count(damage, '~'))
			continue;
		SCOPED_TRACE("field " + std::to_string(hit) + " is " + damage);
		adventurer.StartAgain();
		Global_CampaignSaveLoadHelper::Deserialize(run);
		Global_LocalSaveLoadHelper::SaveRandomSeedData(hit < fields.size() ? one.chances : Damaged(one.chances, fate));
		try {
			// Going on and refusing are both right. A refusal must leave no hero behind and the
			// damaged field still stored, so that the attempt does not overwrite the player's
			// save.
			RunSteps::ContinueCampaign();
		} catch(const std::exception &) {
			++refused;
			EXPECT_EQ(캐릭터::PlayerCharacter(), nullptr);
			const std::string kept = Global_CampaignSaveLoadHelper::Serialize();
			EXPECT_TRUE(hit == fields.size() || Split(kept, '~').at(hit) == damage) << "it is lost";
			continue;
		}
		++wentOn;
		for(int step = 0; step < 40; ++step)
			adventurer.Step();
	}
	EXPECT_GT(refused, 0);
	EXPECT_GT(wentOn, 0);
}

TEST_F(Replay, DamagedSettingsAreStillSome)
{
	using Save = Global_LocalSaveLoadHelper;
	engine::PlayerData device;
	const std::string options = Save::LoadOption(), beta = Save::LoadBetaOption();
	const std::string oaths = "3,0,1,2";
	std::mt19937 fate(5);
	for(int round = 0; round < Wanted("DAMAGES", 300); ++round) {
		Save::SaveOption(Damaged(options, fate));
		Save::SaveBetaOption(Damaged(beta, fate));
		engine::Store().SetText("_magnacarta2", Damaged(oaths, fate));
		EXPECT_NO_THROW(Global_UserData::설정::OnLoadUserData()) << Save::LoadOption();
		EXPECT_NO_THROW(Save::LoadRecentMagnaCartaOption());
	}
}

// The program itself is killed, at any moment, also as it writes. Each life ends so, until one reaches the score.
struct Mortal : Replay {
	Mortal()
	{
		std::string name = testing::TempDir() + "lives.XXXXXX";
		folder = mkdtemp(name.data());
	}
	~Mortal() override { std::filesystem::remove_all(folder); }

	// What a whole run has saved, and how long it took.
	std::vector<std::string> Live(unsigned seed, std::chrono::microseconds longest, int &lives)
	{
		// Each call adds at least one to lives, so its value at the start names a folder that no
		// other call uses, while all lives of this call share it.
		const std::filesystem::path home = folder / std::to_string(lives);
		std::filesystem::create_directories(home);
		for(std::mt19937 fate(seed);;) {
			++lives;
			const pid_t child = fork();
			// _exit runs no destructors. A child that left the normal way would go through ~Mortal
			// and delete the folder that the parent still reads.
			if(child == 0)
				_exit(LiveOnce(home, seed));
			int end = 0;
			pid_t gone = 0;
			if(longest.count() > 0) {
				// Cubing moves kills towards the start: a share of 0.5 becomes an eighth of
				// longest.
				const double share = static_cast<double>(fate() % 1000) / 1000; // short lives more often than long ones
				const auto death = std::chrono::steady_clock::now() + longest * (share * share * share);
				while(!(gone = waitpid(child, &end, WNOHANG)) && std::chrono::steady_clock::now() < death)
					std::this_thread::sleep_for(std::chrono::milliseconds(1));
				if(!gone)
					kill(child, SIGKILL);
				longest += longest / 10; // or a short run would never end on a busy machine
			}
			// Waits for an undisturbed child or collects a killed one. If it ended by itself just
			// before the kill, end holds that exit and the loop stops below.
			if(!gone)
				waitpid(child, &end, 0);
			if(WIFEXITED(end) || WTERMSIG(end) != SIGKILL) { // whoever has crashed would do so for ever
				EXPECT_EQ(end, 0);
				break;
			}
		}
		std::vector<std::string> saves;
		std::ifstream book(home / "book");
		for(std::string life; std::getline(book, life, '\0');) {
			std::vector<std::string_view> written = Split(life, Chronicle::end);
			written.pop_back(); // nothing, or what death cut short
			for(const std::string_view save : written) {
				// With A, B, C from one life and B, C from the next, B removes B and C before it
				// is added again, then C follows: A, B, C. A save not seen before erases nothing.
				saves.erase(std::ranges::find(saves, save),
				            saves.end()); // what came after it was lost, and comes again
				saves.emplace_back(save);
			}
		}
		return saves;
	}

private:
	static int LiveOnce(const std::filesystem::path &home, unsigned seed)
	{
		setenv("TEST_TMPDIR", home.c_str(), 1);
		engine::PlayerData device(home);
		// Death may come after the score is recorded but before the exit. The next life must then
		// end with 0, or it would begin a second run.
		if(Global_LocalSaveLoadHelper::Recorder::count() > 0)
			return 0; // it was over
		std::ofstream book(home / "book", std::ios::app);
		// Parts the lives, so that a record cut short by death does not run into the first one of
		// this life.
		book << '\0';
		Chronicle chronicle;
		chronicle.book = &book;
		Adventurer adventurer;
		// Only a new run is seeded. A resumed one has to go on with the random state of its save,
		// or it would leave the path of the undisturbed run.
		if(Adventurer::HasSave()) {
			adventurer.BeKilled();
		} else {
			engine::SeedChance(seed);
			adventurer.Begin();
		}
		for(int step = 0; adventurer.IsClimbing() && step < 20000; ++step)
			adventurer.Step();
		return adventurer.IsClimbing() || HasFailure();
	}

	std::filesystem::path folder;
};

TEST_F(Mortal, KilledAtAnyMomentItGoesOnAsIfItHadNotBeen)
{
	const int kills = Wanted("KILLS", 10);
	int lives = 0;
	for(unsigned seed = 1; lives < kills && !HasFailure(); ++seed) {
		const auto start = std::chrono::steady_clock::now();
		const std::vector<std::string> undisturbed = Live(seed, {}, lives);
		const auto took = std::chrono::steady_clock::now() - start;
		// The time of the undisturbed run sets the range in which the second is killed. Children
		// of both runs count as lives, so KILLS=10 takes new seeds until ten have been started.
		ExpectSame(undisturbed, Live(seed, std::chrono::duration_cast<std::chrono::microseconds>(took), lives));
	}
}

}
