// Relics: each through a day of a run, and those whose rules are more than a line.
#include "artifacts/artifact.h"
#include "artifacts/skill_lore.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "characters/ally_character.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/dice_type.h"
#include "engine/stage.h"
#include "rules/scripted_player.h"
#include "rules/skill_uses.h"
#include "run/dice.h"
#include "run/floor_map.h"

namespace {

// A morning on the way, with a bit of everything.
void WalkOn()
{
	// Calls the events of a day directly, so that whatever a relic listens to outside a fight
	// happens at least once. Gold, skill points and leanings move in both directions, since
	// gaining and losing are separate calls: 500 - 300 leaves 200 more gold, 9 - 5 leaves 4 more
	// points.
	const Ref<Data_Dice> dice = new Data_Dice(DiceType::Normal, 4);
	Bus::CallOn층진입(2);
	Bus::CallOn주사위굴림({dice.get()}, false);
	Bus::CallOn주사위리롤();
	Bus::CallOn주사위선택(dice.get());
	for(const TileType tile : {TileType::Trap, TileType::Treasure})
		Bus::CallOn타일도착(tile);
	// Passed by address, so that a relic can change the damage in place.
	DataEntity trap = DataEntity::피해량(10);
	Bus::CallOnCalc함정피해량(&trap);
	유물::금화::Add(500);
	유물::금화::ForceSubtract(300);
	스킬트리::AddSkillPoint(9);
	스킬트리::ConsumeSkillPoint(5);
	캐릭터::성향::AddGood(2);
	캐릭터::성향::AddEvil(1);
	소모품::TryAdd소모품(ConsumableID::생명력포션);
	// The bag may have refused the potion, so it is looked up and used only if it is there.
	if(Consumable *potion = 소모품::GetConsumable(ConsumableID::생명력포션))
		potion->CallAffectOnWorld(캐릭터::PlayerCharacter());
	캐릭터::UseStamina(1);
	환경::SpendTime(13);
	Bus::CallOn휴식진입();
	Bus::CallOn휴식포인트남기고종료(1);
	Bus::CallOn만찬();
	Bus::CallOn휴식();
}

struct RelicRuns : Campaign {
	// The body of the destructor runs before the members and the campaign are torn down, so the
	// board is cleared while they still exist.
	~RelicRuns() override { engine::Stage::Clear(); } // the board
	// Declared ahead of log on purpose: members go in reverse order, so the text outlives the
	// listener that writes to it.
	std::string failures;
	const std::shared_ptr<void> log = engine::ListenToLog([this](engine::LogLevel level, std::string_view text) {
		if(level != engine::LogLevel::Info)
			failures += std::string(text) + '\n';
	});
	ScriptedPlayer player;
};

TEST_F(RelicRuns, GoWellWithEach)
{
	for(const ArtifactRow *row : Members<ArtifactRow>::List()) {
		SCOPED_TRACE(NameOf(row->id));
		// Each relic gets a new campaign from the same seed, so the relic is what differs between
		// rounds, and a failure can be repeated.
		DeleteCampaign();
		Seed(7);
		Begin();
		Join(CharacterID::Feline_Private);
		월드::LoadFloorMap();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
		// The hero may already own the relic from the start.
		if(!유물::Has유물(row->id))
			유물::AddNew유물(row->id);
		for(const int set : {103, 106}) {
			WalkOn();
			캐릭터::PlayerCharacter()->SetFullHP();
			player.Fight(set);
			// Exactly one of the two must be set; if they are equal, the fight never came to an
			// end.
			ASSERT_NE(player.won, player.lost);
			if(player.lost)
				break;
		}
		// Saving is part of the trial, since a message logged here still counts against this
		// relic.
		SaveAll_기본상태();
		EXPECT_EQ(failures, "");
		// Emptied so that the next relic isn't blamed for this one's messages.
		failures.clear();
	}
}

// Many at once, as at the end of a run.
TEST_F(RelicRuns, GoWellTogether)
{
	const auto &relics = Members<ArtifactRow>::List();
	for(int run = 1; run <= 120; ++run) {
		DeleteCampaign();
		Seed(run);
		Begin();
		Join(CharacterID::Feline_Private);
		월드::LoadFloorMap();
		std::string held;
		// The relics are picked by a generator of their own, seeded with the number of the run, so
		// each run gets the same picks every time.
		const Ref<Global_Random::RandomClass> luck = Global_Random::CreateInstanceBySeed(run);
		// Counts what the hero begins with, too. Picks already held are drawn again, so the loop
		// ends at 22 different relics.
		while(유물::artifactList().size() < 22) {
			const ArtifactID id = luck->Pick(relics)->id;
			if(유물::Has유물(id) || id == ArtifactID::온실속의화초)
				continue;
			held += std::string(NameOf(id)) + ' ';
			유물::AddNew유물(id);
		}
		SCOPED_TRACE(held);
		WalkOn();
		for(int fight = 0; fight < 5; ++fight) {
			캐릭터::PlayerCharacter()->SetFullHP();
			player.Fight(101 + luck->Next(0, 7));
			ASSERT_NE(player.won, player.lost);
			if(player.lost)
				break;
		}
		// Stops at the first bad run, unlike the test of single relics, so the text needs no
		// clearing between runs.
		ASSERT_EQ(failures, "");
	}
}

TEST_F(RelicRuns, ATreasureMapLeadsSomewhere)
{
	for(const int floor : {1, 2, 3, 4, 5, 6, CONST::FLOOR_MAX, CONST::FLOOR_OF_PUMPKINS}) {
		DeleteCampaign();
		Seed(floor);
		Begin();
		월드::SetFloor(floor);
		// The map has to be loaded before the relic is added, because the test then looks for the
		// relic's tile on it.
		월드::LoadFloorMap();
		Global_SceneManager::RegisterCurrentScene(SceneType::World);
		유물::AddNew유물(ArtifactID::보물지도);
		const bool isHere = std::ranges::any_of(월드::GetPath(99, false)->allTileList(), [](TilePosition tile) {
			return 월드::GetTileType(tile) == TileType::ConstEvent_Map;
		});
		// Either the tile lies on this floor's path, or the relic's value names a later floor. On
		// floor 2 a value of 3 will do, while a value of 2 needs the tile.
		EXPECT_TRUE(isHere || 유물::Get유물Value(ArtifactID::보물지도) > floor) << floor;
	}
}

// --- what they do. The amounts come from their rows.

struct Relics : Skills {
	// References to places on the board, bound once the base has set it up. e1 is left out here; a
	// later test puts a monster there.
	Data_Character &hero = At("a0"), &friendly = At("a1"), &front = At("e0"), &back = At("e2");

	// Returns the relic that is really held, so a test can set its counter close to the point
	// where it acts.
	static Artifact &Hold(ArtifactID id)
	{
		유물::AddNew유물(id);
		return *유물::Get유물(id);
	}
	static int Of(const char *place, EffectID effect) { return At(place).GetEffectValue(effect); }
	// Deals fixed damage, which lets the tests reckon with exact losses of life.
	static void Hit(Data_Character &by, Data_Character &whom, int damage)
	{
		ActiveEntity::Create(&by, &whom)->Add고정피해(damage)->ApplyDataAndGraphic();
	}
	static void Critical(Data_Character &by, Data_Character &whom, int damage)
	{
		ActiveEntity::Create(&by, &whom)->Add피해(damage, DataEntity::크리티컬)->ApplyDataAndGraphic();
	}
	// Builds the damage and reads its final value without applying it, so nobody is hurt and it
	// can be asked again and again.
	static int Shown(Data_Character &by, Data_Character &whom) // what 100 damage become
	{
		return ActiveEntity::Create(&by, &whom)->Add피해(100)->UniqueData().FinalValue();
	}
};

TEST_F(Relics, SaveFromDeathAsOftenAsTheyCan)
{
	Artifact &bones = Hold(ArtifactID::백골);
	bones.value = 2;
	// The counter goes from 2 to 1, and the last rescue leaves -1 rather than 0.
	for(const int left : {1, -1}) {
		hero.SetHP(1);
		Hit(front, hero, 50);
		EXPECT_FALSE(hero.IsDead());
		EXPECT_EQ(bones.value, left);
		// Whatever the first rescue left on the hero must not help with the second.
		hero.effectList.Clear(false);
	}
}

TEST_F(Relics, OpenWhenEnoughIsGathered)
{
	Artifact &parasol = Hold(ArtifactID::파라솔);
	// Two short of opening: the block given to the friend is the first step, the armour for the
	// hero the second.
	parasol.value = parasol.EffectValue(0) - 2;
	ActiveEntity::Create(&hero, &friendly)->Add고정방어도(1)->ApplyDataAndGraphic();
	EXPECT_EQ(parasol.value, parasol.EffectValue(0) - 1);
	Give("a1", EffectID::면역, 9);
	ActiveEntity::Create(&hero, &hero)->Add효과부여(EffectID::철갑, 3)->ApplyDataAndGraphic();
	EXPECT_EQ(parasol.value, 0);
	EXPECT_EQ(Of("a0", EffectID::면역), parasol.EffectValue(1));
	// The friend keeps exactly 9, so the reward went to the hero alone.
	EXPECT_EQ(Of("a1", EffectID::면역), 9);
}

TEST_F(Relics, TurnOneThingIntoAnother)
{
	Hold(ArtifactID::너클);
	ActiveEntity::Create(&hero, &hero)->Add효과부여(EffectID::집중, 5)->ApplyDataAndGraphic();
	// Half of the gift, rounded down, is turned: of 5, 2 change and 3 stay.
	EXPECT_EQ(Of("a0", EffectID::집중), 3);
	EXPECT_EQ(Of("a0", EffectID::날카로움), 2);

	Hold(ArtifactID::금강석);
	ActiveEntity::Create(&hero, &hero)->Add방어도(7)->ApplyDataAndGraphic();
	EXPECT_EQ(hero.현재방어도, 0);
	EXPECT_EQ(Of("a0", EffectID::철갑), 7);

	Hold(ArtifactID::바닥장판);
	Give("a0", EffectID::공격력, 2);
	ActiveEntity::Create(&front, &hero)->Add효과부여(EffectID::공격력, -5)->ApplyDataAndGraphic();
	// 2 - 5 would be -3, but the relic stops the loss at 0.
	EXPECT_EQ(Of("a0", EffectID::공격력), 0);
}

TEST_F(Relics, BreakArmourAfterSomeHitsAtOne)
{
	Artifact &hammer = Hold(ArtifactID::쿠룬타의쇠망치);
	Data_Skill &attack = Learn("a0", SkillID::Warrior_공격);
	// The first hits only raise the counter; the relic acts on the one after them.
	for(int hit = 1; hit <= hammer.EffectValue(0); ++hit) {
		Use("a0", attack, "e0");
		EXPECT_EQ(hammer.value, hit);
	}
	// So much block that the life can fall only if the block is broken before the damage lands.
	front.현재방어도 = 500;
	const int life = front.현재생명력;
	Use("a0", attack, "e0");
	EXPECT_LT(front.현재생명력, life);
	EXPECT_EQ(front.현재방어도, 0);
	EXPECT_EQ(Of("e0", EffectID::방어력), -hammer.EffectValue(1));
	// The blow that breaks the armour is already the first of the next count.
	EXPECT_EQ(hammer.value, 1);
}

TEST_F(Relics, LetAilmentsBite)
{
	Artifact &nail = Hold(ArtifactID::대못);
	Give("e0", EffectID::출혈, 100);
	Hit(hero, front, 1);
	// Bleeding counts 7 for each point, so 100 make 700, of which the relic deals its percentage
	// on top of the hit. With 50 percent that would be 1000 - 1 - 350 = 649. The bleeding itself
	// isn't used up.
	EXPECT_EQ(front.현재생명력, 1000 - 1 - ToWhole(700 * Percent(nail.EffectValue(0))));
	EXPECT_EQ(Of("e0", EffectID::출혈), 100);

	Give("a0", EffectID::출혈, 8); // whoever it is, and once
	const int life = hero.현재생명력;
	Hit(hero, hero, 1);
	EXPECT_EQ(hero.현재생명력, life - 1 - 56 * nail.EffectValue(0) / 100);
}

// A gift may be made worthless, but doesn't take what it should give.
TEST_F(Relics, TheSpoonLeavesReflectionAtNothing)
{
	Hold(ArtifactID::숟가락);
	for(const EffectID answer : {EffectID::반사, EffectID::반격})
		for(const int amount : {0, 1, 3}) {
			// Each amount starts from none, or the gifts would pile up over the rounds.
			hero.effectList.TryRemoveEffect(answer);
			ActiveEntity::Create(&hero, &hero)->Add효과부여(answer, amount)->ApplyDataAndGraphic();
			// The gift is one less but never below zero: 0 and 1 give 0, 3 gives 2.
			EXPECT_EQ(Of("a0", answer), std::max(amount - 1, 0));
		}
}

TEST_F(Relics, BringTheEndOfAllAilmentsAtOnce)
{
	Artifact &doom = Hold(ArtifactID::예정된죽음);
	for(const EffectID ailment : {EffectID::출혈, EffectID::화상, EffectID::업화})
		Give("e2", ailment, 2);
	// The relic waits for a certain turn, so the turn is set by hand and its start announced.
	Instance::_currentTurn = doom.EffectValue(0);
	Bus::on팀별턴시작(CharacterSide::Ally);
	// The 21 fit 7 for each point of bleeding as it runs out, 14 at 2 and 7 at 1. The other two
	// ailments make up the 20 and 30.
	EXPECT_EQ(back.현재생명력, 1000 - 21 - 20 - 30);
	EXPECT_FALSE(back.HasEffect(EffectID::출혈));
	EXPECT_FALSE(back.HasEffect(EffectID::화상));
	EXPECT_EQ(Of("e2", EffectID::업화), 2);
}

TEST_F(Relics, KnowWhomTheyMean)
{
	// Measures what a relic adds to 100 damage. It is switched on by itself, without being added
	// to the party's relics, and switched off again; the check after that shows that nothing of it
	// stays behind and spoils the next measurement.
	const auto gains = [&](ArtifactID id, Data_Character &by, Data_Character &whom) {
		const int before = Shown(by, whom);
		const Ref<Artifact> relic = Artifact::Create(id);
		relic->ActiveArtifact();
		const int after = Shown(by, whom);
		relic->DisposeArtifact();
		EXPECT_EQ(Shown(by, whom), before);
		return after - before;
	};
	back.SetHP(900);
	EXPECT_GT(gains(ArtifactID::녹슨단검, friendly, front), 0);
	EXPECT_EQ(gains(ArtifactID::검은화살촉, hero, front), 0);
	EXPECT_GT(gains(ArtifactID::몽키스패너, hero, front), 0);
	EXPECT_EQ(gains(ArtifactID::에카톤기어, hero, front), 0);
	// A single point of block is enough to tell front from back for the relic that follows.
	front.현재방어도 = 1;
	EXPECT_EQ(gains(ArtifactID::송곳, hero, front), 0);
	EXPECT_GT(gains(ArtifactID::송곳, hero, back), 0);
	// This relic does nothing for a monster's blow, while the next one raises the damage on both
	// sides.
	EXPECT_EQ(gains(ArtifactID::송곳, front, hero), 0);
	EXPECT_GT(gains(ArtifactID::죽창, front, hero), 0);
	EXPECT_GT(gains(ArtifactID::죽창, hero, front), 0);
}

TEST_F(Relics, TheEyeOpensOnceMoreThanHalfOfTheLifeIsLost)
{
	const Artifact &eye = Hold(ArtifactID::명계를보는눈);
	for(const int beyond : {-1, 0, 1}) {
		hero.SetFullHP();
		friendly.SetFullHP();
		// The start of the fight comes after the healing, so the relic starts each round with both
		// at full life.
		Bus::on전투시작();
		// A friend's loss must not count towards the hero's.
		Hit(front, friendly, friendly.현재생명력 / 2);
		Hit(front, hero, eye.value + beyond);
		// Losing exactly the relic's value isn't enough, it has to be more. With a value of 40,
		// losses of 39 and 40 give nothing and 41 gives the armour.
		EXPECT_EQ(Of("a0", EffectID::철갑), beyond > 0 ? eye.EffectValue(0) : 0) << beyond;
		Hit(front, hero, 2);
		// After 39 or 40 the two further points open the eye now. After 41 it is already open, so
		// they only wear the armour down by 2 and no new armour comes.
		EXPECT_EQ(Of("a0", EffectID::철갑), eye.EffectValue(0) - (beyond > 0 ? 2 : 0)) << beyond << ", once";
		for(Data_Character *each : {&hero, &friendly})
			each->effectList.TryRemoveEffect(EffectID::철갑);
	}
}

TEST_F(Relics, PayForOverload)
{
	Hold(ArtifactID::전자부품);
	Data_Skill &attack = Learn("a0", SkillID::Warrior_공격);
	// Clears the gain and refills the action points before each use, so the result is that of one
	// use alone. The overload is left to grow: the first use meets none, the second 1, the third
	// 2.
	const auto gained = [&] {
		hero.effectList.TryRemoveEffect(EffectID::활력);
		hero.현재행동력 = 9;
		hero.HandleAction(&attack, Ref<Data_CombatTarget>(new Data_CombatTarget(&front)).get());
		return Of("a0", EffectID::활력);
	};
	EXPECT_EQ(gained(), 0);
	EXPECT_EQ(gained(), 1);
	Hold(ArtifactID::엔버의모래시계); // though it costs nothing more
	EXPECT_EQ(gained(), 2);
}

TEST_F(Relics, BuyLifeForThePipsOfARoll)
{
	Hold(ArtifactID::계약의반지);
	const Ref<Data_Dice> dice = new Data_Dice(DiceType::Normal, 4);
	유물::금화::Add(10);
	const int gold = 유물::금화::CurrentAmount();
	hero.SetHP(hero.최대생명력() - 4);
	for(int rolls = 0; rolls < 2; ++rolls)
		Bus::CallOn주사위굴림({dice.get()}, false);
	EXPECT_EQ(hero.현재생명력, hero.최대생명력());
	EXPECT_EQ(유물::금화::CurrentAmount(), gold - 4) << "only who is hurt pays";
}

TEST_F(Relics, StrikeAgainAfterAKill)
{
	Hold(ArtifactID::수룡의발톱);
	// With 1 life each, the first blow is sure to kill, and as the skill is aimed at e0, the death
	// of the one behind comes from the second strike.
	for(Data_Character *weak : {&front, &back})
		weak->SetHP(1);
	Use("a0", Learn("a0", SkillID::Warrior_공격), "e0");
	EXPECT_TRUE(front.IsDead());
	EXPECT_TRUE(back.IsDead());
	PutMonster(1);
	Use("a0", Learn("a0", SkillID::Warrior_공격), "e1");
	EXPECT_GE(At("e1").현재생명력, 1000 - 25); // once only
}

TEST_F(Relics, ForgetAllOverloadAfterAKill)
{
	Hold(ArtifactID::오래된부적);
	Hold(ArtifactID::혁명가의깃발); // lets overload pass slowly, but for this
	for(int use = 0; use < 3; ++use)
		hero.Overload(SkillID::Warrior_공격);
	front.SetHP(1);
	Hit(hero, front, 1);
	// Hit goes past the use of a skill, so the end of the action has to be announced by hand; the
	// overload is checked only after that.
	Bus::CallOn전투행동(&hero);
	EXPECT_EQ(hero.GetSkillOverloadAmount(SkillID::Warrior_공격), 0);
}

TEST_F(Relics, FireAMissileForEachSkill)
{
	Artifact &stone = Hold(ArtifactID::보석박힌사암);
	stone.value = 4;
	Bus::on팀별턴종료(CharacterSide::Ally);
	EXPECT_EQ(stone.value, 0);
	// Both monsters began with 1000 life, and the missiles may strike either, so the losses are
	// added up. Four missiles of 3 to 7 each make 12 to 28.
	const int damage = 2000 - front.현재생명력 - back.현재생명력;
	EXPECT_GE(damage, 4 * 3);
	EXPECT_LE(damage, 4 * 7);
}

TEST_F(Relics, PayDeathWithStamina)
{
	Artifact &pendant = Hold(ArtifactID::캣시의팬던트);
	// Leaves exactly the price of one rescue, so that the stamina ends at 0.
	캐릭터::UseStamina(캐릭터::PlayerStamina() - pendant.EffectValue(1));
	Give("a0", EffectID::죽음극복, 1); // no other way out
	hero.SetHP(1);
	Hit(front, hero, 50);
	EXPECT_FALSE(hero.IsDead());
	EXPECT_EQ(hero.현재생명력, hero.최대생명력() * pendant.EffectValue(2) / 100);
	EXPECT_EQ(캐릭터::PlayerStamina(), 0);
	// The second half is about the start of a turn, so what the rescue left behind is cleared
	// first.
	hero.effectList.Clear(false);
	hero.현재행동력 = 0;
	Bus::on개별턴시작_효과부여시점(&hero);
	EXPECT_EQ(hero.현재행동력, pendant.EffectValue(0));
}

TEST_F(Relics, GiveAnEdgeEachTurn)
{
	const Artifact &clover = Hold(ArtifactID::네잎클로버);
	Hold(ArtifactID::숫돌);
	환경::SpendTime(5);
	for(int turn = 1; turn <= 2; ++turn) {
		Bus::on개별턴시작_효과부여시점(&hero);
		EXPECT_EQ(Of("a0", EffectID::날카로움), 5 * turn);
		hero.현재행동력 = 0;
		for(int hits = 0; hits < 3; ++hits)
			Critical(hero, front, 1);
		// The same amount is expected in both turns, so what was gained in the first must not
		// count against the second.
		EXPECT_EQ(hero.현재행동력, clover.EffectValue(0) * clover.EffectValue(1));
	}
}

TEST_F(Relics, LetTheMorningPayForALongNight)
{
	const Artifact &mug = Hold(ArtifactID::후안의맥주잔);
	Bus::on후안의맥주잔발동();
	// One use is spent, and the hangover is kept in the party's effects.
	EXPECT_EQ(mug.value, mug.EffectValue(0) - 1);
	EXPECT_EQ(캐릭터::전역효과::Get효과Value(EffectID::Outer_숙취), 1);
}

TEST_F(Relics, SoftenCriticalHits)
{
	Hold(ArtifactID::샤카르나무수액);
	hero.현재방어도 = 100;
	const int life = hero.현재생명력;
	Critical(front, hero, 35);
	// The block could have swallowed all 35, but the hit costs 10 life and leaves the block whole.
	EXPECT_EQ(hero.현재생명력, life - 10);
	EXPECT_EQ(hero.현재방어도, 100);
}

TEST_F(Relics, ChangeWhatAWinIsWorth)
{
	const auto rewards = [](std::vector<std::string> before, ArtifactID relic) {
		월드::currentCombatSet()->rewards = std::move(before);
		Instance::_currentTurn = 1;
		Hold(relic);
		// The change is given several tries, and the loop ends with the first one, or a further
		// win could move the reward another step.
		for(int tries = 0; tries < 20 && 월드::currentCombatSet()->rewards[0] == "REWARDSET_0005"; ++tries)
			Bus::CallOn전투승리();
		유물::Remove유물(relic);
		return 월드::currentCombatSet()->rewards;
	};
	using Rewards = std::vector<std::string>;
	const Rewards before = {"REWARDSET_0005", "SKILLPOINT_2"};
	EXPECT_EQ(rewards(before, ArtifactID::나무컵), (Rewards{"REWARDSET_0006", "SKILLPOINT_2"}));
	EXPECT_EQ(rewards(before, ArtifactID::랭크9단계), (Rewards{"REWARDSET_0004", "SKILLPOINT_2"}));
}

TEST_F(Relics, RaiseTheMostLifeAtOnce)
{
	const int most = hero.최대생명력();
	Artifact &heart = Hold(ArtifactID::차가운심장);
	EXPECT_EQ(hero.최대생명력(), most + heart.EffectValue(0));
	// Taking the relic away takes the life back, so the next relic is measured from the old
	// maximum.
	유물::Remove유물(ArtifactID::차가운심장);
	EXPECT_EQ(hero.최대생명력(), most);
	Artifact &letter = Hold(ArtifactID::해방증명서);
	Bus::CallOn전투승리();
	EXPECT_EQ(hero.최대생명력(), most + letter.EffectValue(0));
}

TEST_F(Relics, LendLifeForOneFight)
{
	const int most = hero.최대생명력();
	Hold(ArtifactID::생명반지);
	Bus::on전투시작전처리();
	EXPECT_EQ(hero.최대생명력(), most + most / 2);
	hero.SetFullHP();
	Bus::CallOn전투종료();
	// Both the maximum and the life that was filled up beyond it come back: 80 would become 120
	// and then 80 again.
	EXPECT_EQ(hero.최대생명력(), most);
	EXPECT_EQ(hero.현재생명력, most);
}

TEST_F(Relics, BindWhoeverIsUnderContractMost)
{
	dynamic_cast<Data_AllyCharacter &>(friendly).SetAs계약관계();
	const Artifact &thread = Hold(ArtifactID::유대의실타래);
	ActiveEntity::Create(&hero, &hero)->Add고정방어도(1)->ApplyDataAndGraphic();
	// One point of block on the hero is enough to set it off. The contract counts as nine steps on
	// top of the fixed part.
	EXPECT_EQ(friendly.현재방어도, thread.EffectValue(0) + 9 * thread.EffectValue(1));
}

// Who has left the fight is asked, too, when the ring takes back what it has lent.
TEST_F(Relics, TakeNothingFromWhoWentHome)
{
	auto &cat = dynamic_cast<Data_AllyCharacter &>(*Join(CharacterID::Feline_Private));
	cat.동료생명력영구증가(50);
	// At full life any maximum lowered too far would cut into it, and that would show at the end.
	cat.SetFullHP();
	const int life = cat.현재생명력;
	Hold(ArtifactID::생명반지);
	Bus::on전투시작전처리();
	// Leaves between the lending and the taking back, which is the order that matters here.
	cat.SetEscape(false);
	Bus::CallOn전투종료();
	Master_Combat::GlobalCommand::DisposeCombat();
	EXPECT_EQ(cat.현재생명력, life);
}

TEST_F(Relics, BecomeOthers)
{
	Artifact &snake = Hold(ArtifactID::우로보로스);
	// One step short, so that a single unit of time completes the change.
	snake.value = snake.EffectValue(2) - 1;
	환경::SpendTime(1);
	EXPECT_FALSE(유물::Has활성화된유물(ArtifactID::우로보로스));
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::현자의돌));

	Artifact &armour = Hold(ArtifactID::수호갑옷);
	// Five short, which the hit of 5 on the hero makes up exactly.
	armour.value = armour.EffectValue(0) - 5;
	Hit(front, hero, 5);
	EXPECT_FALSE(유물::Has활성화된유물(ArtifactID::수호갑옷));
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID::신성한수호갑옷));
}

TEST_F(Relics, ShuffleTheSkillsOfAClass)
{
	using Book = Artifact_이계의서_스킬랜덤;
	Hold(ArtifactID::이계의서_스킬랜덤).value = 5;
	const std::vector<SkillID> places = PlacesOf(&hero, 스킬트리::SkillsOf(CharacterID::Scarlett_Warrior));
	std::vector<SkillID> shown;
	for(const SkillID place : places) {
		shown.push_back(Book::섞인후ID(place));
		// The way back must undo the shuffle for each skill.
		EXPECT_EQ(Book::섞이기전ID(shown.back()), place);
	}
	EXPECT_NE(shown, places);
	// Together with the check above: the order has changed, but no skill is lost or appears twice.
	EXPECT_TRUE(std::ranges::is_permutation(shown, places));
}

}
