// Scores, achievements, oaths and adversities at work in runs.
#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "core/ids/adversity_type.h"
#include "core/ids/artifact_id.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/reward_type.h"
#include "items/achievement.h"
#include "items/run_modifiers.h"
#include "items/score.h"
#include "rules/skirmish.h"

using namespace Global_CampaignData;

namespace {

// Goals are enabled before the events that they should hear, and watched keeps them alive until
// the end of the test. A test can therefore create several of the same id in a loop and look at
// the newest alone.
struct RunGoals : Skirmish {
	template <class Kind> Ref<Kind> Watch(int id)
	{
		const Ref<Kind> goal = Kind::Create(id);
		goal->Enable();
		watched.push_back(goal);
		return goal;
	}
	Ref<Score> Counts(int id) { return Watch<Score>(id); }
	Ref<Achievement> Aims(int id) { return Watch<Achievement>(id); }
	void FightAt(TileType tile)
	{
		// The tile is set first, so that whoever hears of the start of the fight already finds the
		// right one.
		월드::currentCombatSet()->tileType = tile;
		Bus::on전투시작();
	}
	static void Kill(Data_Character &victim)
	{
		ActiveEntity::Create(캐릭터::PlayerCharacter(), &victim)->Add방어무시고정피해(9999)->ApplyDataAndGraphic();
	}
	~RunGoals() override
	{
		// This runs before the destructors of the base classes, so the goals stop listening while
		// the fixture beneath them still stands.
		for(const Ref<Goal> &goal : watched)
			goal->Disable();
	}
	std::vector<Ref<Goal>> watched;
};

TEST_F(RunGoals, AreWorthWhatWasDone)
{
	const Ref<Score> floors = Counts(3), haste = Counts(4), points = Counts(0);
	Bus::on층진입(1);
	EXPECT_FALSE(floors->isAchieved());
	// Going from floor 1 straight to 4 is worth three floors, though it is a single event: what
	// counts is how far one got, not how often a floor was entered. The clear then makes it six.
	Bus::on층진입(4);
	EXPECT_EQ(floors->ScoreValue(), 3 * floors->Points());
	스킬트리::SetRemainSkillPoint(37);
	for(int day = 0; day < 9; ++day)
		누적기록::AddDate(1);
	Bus::on클리어();
	EXPECT_EQ(floors->ScoreValue(), 6 * floors->Points());
	EXPECT_EQ(haste->ScoreValue(), 200);
	EXPECT_EQ(points->ScoreValue(), 3);
}

TEST_F(RunGoals, KnowWhetherARuleWasKept)
{
	const Ref<Score> peaceful = Counts(34), warlike = Counts(33), alone = Counts(32);
	// Two visits to people, each with a fight, satisfy 33 and spoil 34, its counterpart.
	for(int people = 0; people < 2; ++people) {
		Bus::on타일도착(TileType::People);
		FightAt(TileType::People);
	}
	Bus::on클리어();
	EXPECT_TRUE(warlike->isAchieved());
	EXPECT_FALSE(peaceful->isAchieved());
	EXPECT_TRUE(alone->isAchieved()); // the ally of this fight belongs to nobody's party
}

TEST_F(RunGoals, DontPraiseWhatWasNeverReached)
{
	// A clear on floor 4 must not earn what asks for something further on, even if the rule was
	// not broken on the way. Each pass takes a new score after the floor is set and checks that
	// one.
	for(const int floor : {4, 6}) {
		월드::SetFloor(floor);
		const Ref<Score> aloneInTheHeat = Counts(31);
		Bus::on전투시작();
		Bus::on클리어();
		EXPECT_EQ(aloneInTheHeat->isAchieved(), floor == 6);
	}
}

TEST_F(RunGoals, MeanTheRightKills)
{
	const Ref<Achievement> ghosts = Aims(1022), hardGhosts = Aims(1033), popos = Aims(1000), many = Aims(3000);
	// One death has to count for the goals that it fits and leave the others alone: 1000 is
	// achieved, 3000 stands at one, and neither 1022 nor 1033 moves.
	Kill(At("e0"));
	EXPECT_TRUE(popos->isAchieved());
	EXPECT_EQ(many->Value(), 1);
	EXPECT_FALSE(ghosts->isAchieved());
	EXPECT_EQ(hardGhosts->Value(), 0);
}

TEST_F(RunGoals, CountWhoWasSacrificedAsLost)
{
	for(const CharacterID id : {CharacterID::Elf_Pilgrim, CharacterID::Popo}) { // monsters may join, too
		// A loss disposes of these goals for good, so each pass needs new ones.
		const Ref<Achievement> all = Aims(42);
		const Ref<Score> everywhere = Counts(53);
		const Ref<Data_Character> friendly = Global_CharacterDataGenerator::GetCharacterData(id);
		캐릭터::TryAddNewAlly(friendly.get(), nullptr, true);
		friendly->OnCreatedDuringCombat(-1); // in the middle of this fight
		// The event is the victim's own, so no enemy has a hand in this death. It has to count as
		// a loss all the same.
		friendly->ApplyCombatDead(ActiveEntity::Create(friendly.get())->Add추상이벤트().get(), 0);
		EXPECT_TRUE(all->isDisposed() && everywhere->isDisposed());
	}
}

// Nobody hears of the death of some bosses, since the story tells their end, and others leave.
TEST_F(RunGoals, KnowWhoWasBeatenHoweverTheyWent)
{
	namespace Command = Master_Combat::GlobalCommand;
	// Each entry brings the boss to a different state before the victory is announced, from
	// untouched to replaced. The achievement must come out the same for all of them.
	const std::pair<const char *, std::function<void(Data_Character &)>> ways[] = {
	    {"stays", [](Data_Character &) {}},
	    {"is killed", Kill},
	    {"falls in a talk", [](Data_Character &boss) { boss.SetDead(); }},
	    {"leaves in a talk", [](Data_Character &boss) { boss.SetEscape(false); }},
	    {"falls with all others", [](Data_Character &) { Command::SetDeadEnemy(); }},
	    {"leaves with all others", [](Data_Character &) { Command::SetEscapeEnemy(); }},
	    {"makes room for somebody else", [](Data_Character &boss) {
		     // After this the place of the boss is taken by a Popo, so looking at who stands there
		     // at the end would not find the boss.
		     Kill(boss);
		     Command::CreateNewCharacterAt(CharacterSide::Enemy, CharacterID::Popo, 1, nullptr, true);
	     }}};
	const std::pair<CharacterID, int> bosses[] = {
	    {CharacterID::Leylia, 1017}, {CharacterID::Harkins, 1020}, {CharacterID::LastrySlayer, 1023}};
	// Three bosses and seven ways make 21 fights in one test; the trace says which of them a
	// failure belongs to.
	for(const auto &[boss, number] : bosses)
		for(const auto &[how, leave] : ways) {
			SCOPED_TRACE(NameOrNumber(boss) + ' ' + how);
			const Ref<Achievement> beaten = Aims(number), hard = Aims(1031), other = Aims(7011);
			// The boss is in the middle of three places, which is the place 1 that is asked for
			// below. The list has to be filled before Init.
			월드::currentCombatSet()->enemyCharacters = {nullptr, Global_CharacterDataGenerator::GetCharacterData(boss),
			                                             nullptr};
			Master_Combat::CombatInstance::Init();
			Data_Character &enemy = *Master_Combat::Datas::GetCharacter(CharacterSide::Enemy, 1);
			// LoadCharacters isn't called here, so side and place are set by hand before anything
			// is done to the boss.
			enemy.characterSide = CharacterSide::Enemy;
			enemy.characterOrder = 1;
			leave(enemy);
			// Even a boss who is already dead earns nothing until the victory is announced.
			EXPECT_FALSE(beaten->isAchieved());
			Bus::on전투승리();
			EXPECT_TRUE(beaten->isAchieved());
			EXPECT_FALSE(hard->isAchieved() || other->isAchieved());
		}
}

TEST_F(RunGoals, PraiseNobodyForALastFightThatNeverWas)
{
	// Of the four combinations only floor 6 with a boss tile is a last fight. The scores in the
	// list must be achieved there and in none of the other three, while 32 holds in all of them.
	for(const int floor : {4, 6}) // where the story can end
		for(const bool isLast : {false, true}) {
			월드::SetFloor(floor);
			월드::currentCombatSet()->tileType = isLast ? TileType::BossMonster : TileType::RandomEvent;
			std::vector<Ref<Score>> ofLastFight;
			for(const int id : {14, 17, 30, 39})
				ofLastFight.push_back(Counts(id));
			const Ref<Score> alone = Counts(32);
			캐릭터::PlayerCharacter()->현재생명력 = 5;
			At("a1").현재생명력 = 5;
			// The events of the last fight enclose the start of the ordinary one and come before
			// the clear. They are sent under the game's own condition, so the other three cases do
			// without them.
			if(월드::CurrentCombatIsLastBoss())
				Bus::on마지막전투시작();
			Bus::on전투시작();
			if(월드::CurrentCombatIsLastBoss())
				Bus::on마지막전투종료();
			Bus::on클리어();
			EXPECT_TRUE(alone->isAchieved());
			for(const Ref<Score> &score : ofLastFight)
				EXPECT_EQ(score->isAchieved(), floor == 6 && isLast) << score->id() << " on floor " << floor;
		}
}

TEST_F(RunGoals, CountOnlyRelicsThatAreStillHeld)
{
	const Ref<Score> few = Counts(6);
	// The pool is copied, so the loop holds even if adding a relic changes the pool. As each relic
	// goes before the next one comes, a score that counted relics gained instead of held would
	// fail here.
	for(const ArtifactID relic : std::vector(유물::commonArtifactPool())) {
		유물::AddNew유물(relic);
		유물::Remove유물(relic);
	}
	Bus::on클리어();
	EXPECT_TRUE(few->isAchieved());
}

TEST_F(RunGoals, CountGoldAndTendency)
{
	const Ref<Achievement> gold = Aims(2000), kind = Aims(2015), thrifty = Aims(1039);
	Bus::on금화획득(70);
	Bus::on금화획득(30);
	// Of the changes 0, -3 and 2 just one may count, and it counts as one, whatever its size.
	Bus::on성향수치변동(0);
	Bus::on성향수치변동(-3);
	Bus::on성향수치변동(2);
	EXPECT_EQ(gold->Value(), 100);
	EXPECT_EQ(kind->Value(), 1);
	// Spending a single coin is enough to lose 1039.
	Bus::on금화소모(1);
	Bus::on클리어();
	EXPECT_FALSE(thrifty->isAchieved());
}

struct RunRules : Campaign {};

TEST_F(RunRules, GetHarderWithEachLevel)
{
	Begin();
	// Level 0 gives the amounts to compare with. The same seed is set again before the second
	// campaign, so that the level is the difference between them.
	const int gold = 유물::금화::CurrentAmount(), stamina = 캐릭터::PlayerStamina();
	DeleteCampaign();
	Seed(7);
	Begin(CampaignMode::시련의탑, 5);
	EXPECT_EQ(유물::금화::CurrentAmount(), gold - 250);
	EXPECT_EQ(캐릭터::PlayerStamina(), stamina - 4);
	EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_Inv_탑의마력), 1);
	// 100 gold lose a quarter and become 75. The 7 of the rest become a whole 6, which also pins
	// down the rounding.
	DataEntity reward = DataEntity::고유데이터(100), rest = DataEntity::고유데이터(7);
	Bus::CallOnCalc보상수치(RewardType::Gold, &reward);
	Bus::CallOnCalc휴식기력회복량(&rest);
	EXPECT_EQ(reward.FinalValue(), 75);
	EXPECT_EQ(rest.FinalValue(), 6);

	// Loading must bring the adversities back without charging their starting price a second time.
	SaveAll_기본상태();
	LoadLastCampaign();
	EXPECT_EQ(유물::금화::CurrentAmount(), gold - 250); // it is taken once
	EXPECT_TRUE(시련::CheckExist(AdversityType::보상금화감소));
}

TEST_F(RunRules, FollowOaths)
{
	using enum MagnaCartaID;
	// Two curses may be the same one.
	Begin(CampaignMode::라스트리대헌장, 0, {}, {적피해량강화_소, 적피해량강화_대, 저주유물획득_레거시, 저주유물_동전});
	// This monster is in no fight, so it has to be told that it is an enemy before its damage is
	// worked out.
	const Ref<Data_Character> monster = Global_CharacterDataGenerator::GetCharacterData(CharacterID::Popo);
	monster->characterSide = CharacterSide::Enemy;
	DataEntity damage = DataEntity::고유데이터(100);
	Bus::CallOnCalc피해량(monster.get(), 캐릭터::PlayerCharacter(), &damage);
	// The two oaths are added to each other, not multiplied. Their values are read from the
	// tables, so a change of balance there doesn't break the test.
	EXPECT_EQ(damage.FinalValue(), 100 + Data_MagnaCarta::Create(적피해량강화_소)->Value() +
	                                   Data_MagnaCarta::Create(적피해량강화_대)->Value());
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::저주의동전));
}

}
