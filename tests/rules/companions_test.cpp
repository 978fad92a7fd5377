// What companions and summons can do.
#include "characters/ally_character.h"
#include "characters/monsters.h"
#include "core/ids/ally_favorability.h"
#include "rules/skill_uses.h"
#include "run/reward.h"

namespace {

// Each row names the skill, who uses it, whom it is aimed at and what has to come of it; the last
// part, where there is one, is an effect somebody has beforehand. Places are a or e for the side
// and a number counted from 0, and a letter alone aims at the side. A skill has several rows where
// its outcome depends on the place or on such an effect: ElementalRabbit_공격 gives e0 화상 2, but
// with Inv_래빗컬러 2 on a0 it gives a0 block 4 instead.
const UseCase uses[] = {
    // Halfrins
    {SkillID::Halfrin_방어, "a1", "a1", "a1>a1 block 20 (a1>a1 move 2)"},
    {SkillID::Halfrin_단검던지기, "a0", "e0", "a0>e0 ... (a0>e0 hit), ... (a0>e2 hit)", {"e2", EffectID::표적, 1}},
    {SkillID::Halfrin_위험수당, "a0", "a1", "a0>a1 other -20 (a0>a1 +공격력 21, +은밀 2)"},
    {SkillID::Halfrin_정신집중, "a0", "a1", "a0>a0 +은밀 20 (a0>a1 +집중 21)"},

    // elves
    {SkillID::Elf_방어, "a0", "a1", "a0>a1 block 83 (a0>a0 no 인내)", {"a0", EffectID::인내, 3}},
    {SkillID::Elf_자연의보호, "a0", "a1", "a0>a1 block 20 (a0>a1 +면역 2; a0>a0 no 인내)"},
    {SkillID::Elf_가호, "a0", "a1", "a0>a1 +집중 41 (a0>a0 no 인내)", {"a0", EffectID::인내, 1}},
    {SkillID::Elf_치유의물결,
     "a0",
     "a0",
     "a0>a0 heal 60, ... (a0>a1 heal 45), ... (a0>a0 no 인내)",
     {"a0", EffectID::인내, 3}},
    {SkillID::Elf_한계돌파, "a0", "a0", "a0>a0 ... (a0>a0 +인내 38, +한계 21)", {"a0", EffectID::인내, 2}},

    // Drokans
    {SkillID::Drokan_공격, "a0", "e0", "a0>e0 hit (a0>e0 move 1)"},
    {SkillID::Drokan_공격, "a0", "e2", "a0>e2 hit"},
    {SkillID::Drokan_인상찌푸리기, "a0", "a0", "a0>a0 ..., +도발 20"},
    {SkillID::Drokan_인상찌푸리기, "a1", "a1", "a1>a1 move 0, +도발 20"},
    {SkillID::Drokan_마그마스킨,
     "a0",
     "a0",
     "a0>a0 ... (a0>a1 no 철갑, other 0), ... (a0>a0 block 0, +철갑 4, +불꽃 20, +화염 21)",
     {"a1", EffectID::철갑, 4}},
    {SkillID::Drokan_무장해제, "a0", "e0", "a0>e0 hit (a0>e0 -공격력 2)"},
    {SkillID::Drokan_정권지르기, "a0", "e0", "a0>e0 hit 41"}, // and 2 % of 1000

    // followers of Zheral
    {SkillID::Zheral_피묻은기도, "a0", "a1", "a0>a1 +공격력 2 (>a0 piercing hit)"},
    {SkillID::Zheral_살점찢기, "a1", "e0", "a1>e0 ... (a1>a1 move 0), hit (a1>e0 +출혈 2)"},
    {SkillID::Zheral_산제물선포, "a0", "e0", "a0>e0 +무방비 20 (a0>e0 +무기력 21)"},
    {SkillID::Zheral_찢어발기기, "a0", "e", "a0>a0 ... (a0>e0 hit, +출혈 2; a0>e2 hit, +출혈 2)"},
    {SkillID::Zheral_저돌맹진, "a0", "e0", "a0>e0 hit (a0>e0 move 2)"},
    {SkillID::ZheralArchon_피의교리, "a0", "a", "a0>a0 ... (a0>a0 +출혈 20, +공격력 21; a0>a1 +출혈 20, +공격력 21)"},

    // slavers
    {SkillID::Slave_기절시키기, "a0", "e0", "a0>e0 +기절 2 (a0>e0 hit)"},
    {SkillID::Slave_사슬당기기, "a0", "e2", "a0>e2 move 1 (a0>e2 +무방비 20)"},
    {SkillID::Slave_사슬당기기, "a0", "e0", "a0>e0 ... (a0>e0 +무방비 20)"},
    {SkillID::Slave_고함,
     "a0",
     "e",
     "a0>a0 ... (a0>e0 no 재생, +당황 20, +무기력 20; a0>e2 +당황 20, +무기력 20)",
     {"e0", EffectID::재생, 3}},

    // angels
    {SkillID::ArchAngel_공격, "a0", "e0", "a0>e0 hit (a0>a0 +분노 2)"},
    {SkillID::ArchAngel_디바인소드, "a0", "e0", "a0>e0 hit (a0>e2 hit 10)"},
    {SkillID::ChaosAngel_공격, "a0", "e", "a0>a0 ... (a0>a0 +분노 2; a0>e0 hit; a0>e2 hit)"},

    // maids
    {SkillID::Maid_가방휘두르기, "a0", "e0", "a0>e0 ... (a0>a0 +Inv_메이드_가방휘두르기 1; a0>e0 hit)"},
    {SkillID::ChiefMaid_노련한가방휘두르기,
     "a1",
     "e0",
     "a1>e0 ... (a1>e0 -재생 1; a1>a0 +재생 1; a1>a1 +Inv_메이드_가방휘두르기 1, +투지 3; a1>e0 hit)",
     {"e0", EffectID::재생, 3}},
    {SkillID::ChiefMaid_메이드장의부름, "a0", "a0", "a0>a0 ... (a0>a0 +활력 20; a0>a1 +활력 20)"},

    // pets
    {SkillID::ElementalRabbit_공격, "a0", "e0", "a0>e0 hit (a0>e0 +화상 2)"},
    {SkillID::ElementalRabbit_공격, "a0", "e0", "a0>e0 hit (a0>a0 block 4)", {"a0", EffectID::Inv_래빗컬러, 2}},
    {SkillID::LittleDevil_공격, "a0", "e", "a0>a0 ... (a0>e0 hit; a0>e2 hit), ... (>a0 piercing hit; a0>a0 +연참 4)"},
    {SkillID::Pumpkinroam_방어, "a0", "a0", "a0>a0 block 20 (a0>a0 +영혼 21)"},
    {SkillID::Hound_물어뜯기, "a0", "e0", "a0>e0 hit (a0>e0 +출혈 2)"},
};

struct Companions : Skills {
	static int Of(std::string_view place, EffectID effect) { return At(place).GetEffectValue(effect); }
	// Measured against the present maximum, so a change of the maximum between two calls shows up
	// as well.
	static int Lost(std::string_view place) { return At(place).최대생명력() - At(place).현재생명력; }
	// Goes through an ActiveEntity instead of lowering the health directly, because skills that
	// answer to pain or death are to take notice, and some of them ask who struck.
	static void Hit(std::string_view from, std::string_view place, int damage)
	{
		ActiveEntity::Create(&At(from), &At(place))->Add고정피해(damage)->ApplyDataAndGraphic();
	}
	// Meant for those who really die: somebody who escapes death would fail the check. The fallen
	// can still be found at their place afterwards.
	static void Kill(std::string_view place, std::string_view killer = "e0")
	{
		Hit(killer, place, 99999);
		EXPECT_TRUE(At(place).IsDead());
	}
};

TEST_F(Companions, DoWhatTheySay) { ExpectUses(uses); }

TEST_F(Companions, StrikeOnWithPatience)
{
	Give("a0", EffectID::인내, 2);
	Use("a0", Learn("a0", SkillID::Elf_토네이도), "e0");
	// Two 인내 add two blows to the first. Each takes a little over 20, and the division drops the
	// rest: a loss of 60 to 79 gives 3.
	EXPECT_EQ(Lost("e0") / 20, 3);
	EXPECT_EQ(Of("a0", EffectID::인내), 0);

	Give("a0", EffectID::인내, 2);
	// One blow leaves next to nothing of 21 or kills outright, and the second surely kills. So one
	// or two 인내 are left over, which is why the check below asks for at least one.
	At("e0").현재생명력 = 21;
	Use("a0", Learn("a0", SkillID::Elf_토네이도), "e0");
	EXPECT_TRUE(At("e0").IsDead());
	EXPECT_GE(Of("a0", EffectID::인내), 1); // what a dead one doesn't need is kept
}

// Who is afraid of whose death, and who lives off it.
TEST_F(Companions, LiveOffPainAndDeath)
{
	Learn("a0", SkillID::Zheral_즈랄의가르침);
	Learn("a0", SkillID::Zheral_죽음이함께한다);
	Hit("e0", "a0", 10);
	EXPECT_EQ(Of("a0", EffectID::공격력), 1);
	// The maximum is raised and the health lowered afterwards, so that the healing isn't cut off
	// at the top.
	At("a0").최대생명력_Default = 240;
	At("a0").SetFullHP();
	At("a0").현재생명력 = 10;
	// a1 strikes, yet a0 gains by the death: 20 공격력 on top of the 1 from its own pain make 21.
	Kill("e2", "a1");
	EXPECT_EQ(Of("a0", EffectID::공격력), 21);
	// Twenty hundredths of 240 would be 48, but the fraction falls just short and is cut to 47.
	// Reckoning in whole numbers would change this result.
	EXPECT_EQ(At("a0").현재생명력, 10 + 47); // a hundredth of 240 is a little less than 2.4
}

TEST_F(Companions, FleeFromDeath)
{
	Learn("a1", SkillID::ArchAngel_불사의존재);
	// Held here because the angel leaves its place, and At could not find it there afterwards.
	const Ref<Data_Character> angel = &At("a1");
	Hit("e0", "a1", 9999);
	EXPECT_FALSE(angel->IsDead());
	// Escaping means leaving the fight but not the party, and with some health left.
	EXPECT_TRUE(Master_Combat::Datas::IsEmptyPlace(CharacterSide::Ally, 1));
	EXPECT_TRUE(캐릭터::ContainsAlly(angel.get()));
	EXPECT_GT(angel->현재생명력, 0);
}

TEST_F(Companions, FleeOnceTheyHaveStruck)
{
	const Ref<Data_Character> halfrin = &At("a1");
	Use("a1", Learn("a1", SkillID::Halfrin_그림자탈주), "e0");
	EXPECT_GT(Lost("e0"), 0);
	// The blow was aimed at e0 alone, but e2 is struck as well before the halfrin leaves.
	EXPECT_GT(Lost("e2"), 0);
	EXPECT_TRUE(Master_Combat::Datas::IsEmptyPlace(CharacterSide::Ally, 1));
	EXPECT_TRUE(캐릭터::ContainsAlly(halfrin.get()));
}

TEST_F(Companions, DontFleeOnceTheyHaveFallen)
{
	const Ref<Data_Character> halfrin = &At("a1");
	// With 1 health left, the answer from 반격 kills the halfrin during its own attack. The flight
	// that follows must notice this, or a dead companion would stay in the party.
	halfrin->현재생명력 = 1;
	Give("e0", EffectID::반격, 99);
	Use("a1", Learn("a1", SkillID::Halfrin_그림자탈주), "e0");
	EXPECT_TRUE(halfrin->IsDead());
	EXPECT_FALSE(캐릭터::ContainsAlly(halfrin.get()));
}

TEST_F(Companions, CaptureTheStunned)
{
	Learn("a1", SkillID::Slave_포박술);
	// A reference to the list of the running fight, so each size below is the present one. It
	// holds only as long as that fight does.
	std::vector<std::string> &rewards = 월드::currentCombatSet()->rewards;
	Give("e0", EffectID::기절, 1);
	Kill("e0", "a1");
	EXPECT_EQ(rewards.size(), 1u);
	// The count stays at 1 from here on: e2 is killed without 기절, and the next one has it but
	// stands on a BossMonster tile.
	Kill("e2", "a1"); // fully awake
	EXPECT_EQ(rewards.size(), 1u);

	PutMonster(0);
	월드::currentCombatSet()->tileType = TileType::BossMonster;
	Give("e0", EffectID::기절, 1);
	Kill("e0", "a1");
	EXPECT_EQ(rewards.size(), 1u);
}

TEST_F(Companions, ComeAlongAliveOnceCaptured)
{
	Learn("a1", SkillID::Slave_포박술);
	// A kind that can also be a companion, since such a captive is kept as a character and not
	// only as a reward key.
	PutMonster(0, CharacterID::Elf_Wanderer);
	const Ref<Data_Character> elf = &At("e0");
	Give("e0", EffectID::기절, 1);
	Kill("e0", "a1");
	// Must stop the test when it fails, because the first entry is used right after.
	ASSERT_EQ(월드::currentCombatSet()->additionalCharRewards.size(), 1u);
	Data_Reward::CreateReward_Character_ObeySlave(월드::currentCombatSet()->additionalCharRewards[0].get())
	    ->AddRewardToMine();
	// The fight is put away after the elf has joined. That must not take along a character who now
	// belongs to the party, though it was one of the enemies and had died.
	Master_Combat::GlobalCommand::DisposeCombat();
	EXPECT_TRUE(캐릭터::HasAvailableAlly(elf.get()));
	EXPECT_GT(elf->현재생명력, 0);
}

TEST_F(Companions, KnockOutInsteadOfStunning)
{
	Learn("a1", SkillID::Slave_육중한타격);
	Use("a1", Learn("a1", SkillID::Slave_기절시키기), "e0");
	EXPECT_EQ(Of("e0", EffectID::기절), 0);
	EXPECT_EQ(Of("e0", EffectID::혼절), 2);
	// The other way round: a0 has not learned Slave_육중한타격, so its blow still gives plain 기절. The
	// change belongs to the one who learned it, not to the whole side.
	Use("a0", Learn("a0", SkillID::Slave_기절시키기), "e2");
	EXPECT_EQ(Of("e2", EffectID::기절), 2);
}

TEST_F(Companions, TurnBlowsAside)
{
	Learn("a1", SkillID::Elf_왜곡);
	const int before = At("a1").현재생명력;
	Use("e0", Learn("e0", SkillID::Warrior_공격), "a1");
	EXPECT_EQ(At("a1").현재생명력, before);
	// The blow is not lost but lands on the neighbour.
	EXPECT_GT(Lost("a0"), 0);
}

// The first of each visit to a shop is free, and more can be bought.
TEST_F(Companions, HaveSuppliesInTheBag)
{
	Data_Skill &supplies = Learn("a1", SkillID::Maid_비상품꺼내기);
	// Enough for the three uses, so that gold alone decides whether the skill can be used.
	At("a1").현재행동력 = 9;
	const auto take = [&] {
		At("a1").HandleAction(&supplies, Ref<Data_CombatTarget>(new Data_CombatTarget(&At("a1"))).get());
		return 유물::금화::CurrentAmount();
	};
	// Adding the difference makes it exactly 30, whatever the campaign began with. The first use
	// is free and leaves 30, the second costs 20 and leaves 10, and a third can't be paid until
	// the next visit makes one free again.
	유물::금화::Add(30 - 유물::금화::CurrentAmount(), Arrival::Quiet);
	Bus::on상점방문();
	EXPECT_EQ(take(), 30);
	EXPECT_TRUE(supplies.UsableNow());
	EXPECT_EQ(take(), 10);
	EXPECT_FALSE(supplies.UsableNow());
	Bus::on상점방문();
	EXPECT_TRUE(supplies.UsableNow());
	EXPECT_EQ(take(), 10);
}

// Each knows from the start what its kind knows, grows to the top, and takes along what it has learned.
TEST_F(Companions, GrowUp)
{
	for(const CharacterID first :
	    {CharacterID::Halfrin_SlowHand, CharacterID::Elf_Wanderer, CharacterID::Drokan_Servant,
	     CharacterID::Zheral_Layman, CharacterID::Slave_Chaser, CharacterID::Maid, CharacterID::ArchAngel,
	     CharacterID::ChaosAngel, CharacterID::Zheral_Archon}) {
		SCOPED_TRACE(NameOf(first));
		// Clears place 1, so that the newcomer is the one found there, also in later rounds of the
		// loop.
		캐릭터::RemoveAlly(캐릭터::allies()[1].get());
		Join(first);
		auto *companion = dynamic_cast<Data_AllyCharacter *>(캐릭터::allies()[1].get());
		ASSERT_TRUE(companion);
		// Takes the pointer by reference and so counts for whoever it points to after an upgrade.
		const auto known = [&companion] {
			return 캐릭터::동료스킬::GetAllySkillSet(companion)
			    ->GetSkills([](const Data_Skill &skill) { return skill.isAvailable(); })
			    .size();
		};
		const auto atFirst = known();
		EXPECT_GE(atFirst, 4u);
		while(companion->is자동승급가능한다음단계존재()) {
			캐릭터::UpgradeAlly(companion);
			// An upgrade may put another object in this place, so the old pointer must not be used
			// any longer.
			companion = dynamic_cast<Data_AllyCharacter *>(캐릭터::allies()[1].get());
			EXPECT_GT(known(), atFirst);
		}
		companion->전투스킬셋 = 캐릭터::동료스킬::GetAllySkillSet(companion);
		companion->InitRandomSeed(Global_Random::CreateInstance());
		// Whatever it could learn is learned now, so that the events below meet as many skills as
		// possible at once. They must neither throw nor kill the companion.
		for(const Ref<Data_Skill> &skill : 캐릭터::동료스킬::GetAllySkillSet(companion)->GetAllSkills())
			if(!skill->isTrained())
				skill->Train();
		Bus::CallOn전투시작();
		Bus::CallOn개별턴시작(companion);
		Bus::CallOn개별턴종료(companion);
		EXPECT_FALSE(companion->IsDead());
	}
}

TEST_F(Companions, ComeWhenCalledAndLeaveNothingBehind)
{
	for(const CharacterID pet : {CharacterID::Hound, CharacterID::ElementalRabbit, CharacterID::AncientGolem,
	                             CharacterID::WingSlime, CharacterID::Pumpkinroam}) {
		SCOPED_TRACE(NameOf(pet));
		const Ref<Data_Character> called =
		    Master_Combat::GlobalCommand::CreateNewCharacterAt(CharacterSide::Ally, pet, 2, nullptr, true);
		ASSERT_TRUE(called);
		EXPECT_EQ(called->현재생명력, called->최대생명력());
		EXPECT_TRUE(called->전투스킬셋);
		// Those who are called fight on the side of the party without belonging to it.
		EXPECT_FALSE(캐릭터::ContainsAlly(called.get()));
		Kill("a2");
		// The place has to be free again, as the next pet of the loop is called to the same one.
		EXPECT_TRUE(Master_Combat::Datas::IsEmptyPlace(CharacterSide::Ally, 2));
	}
}

TEST_F(Companions, BurstWhenFullOfSouls)
{
	// Puts a new pumpkin on e1 with the given colour and souls, lets it play one turn and tells
	// whether it died of it.
	const auto turnOf = [](MushState color, int souls) {
		Master_Combat::CombatInstance::Enemies().at(1) = nullptr; // the one before makes room
		const Ref<Data_Character> pumpkin = Master_Combat::GlobalCommand::CreateNewCharacterAt(
		    CharacterSide::Enemy, CharacterID::Pumpkinroam, 1, nullptr, false);
		pumpkin->InitRandomSeed(Global_Random::CreateInstance());
		SetMushColor(*pumpkin, color);
		Give("e1", EffectID::영혼, souls);
		pumpkin->AutoTurnPlay();
		return pumpkin->IsDead();
	};
	// 19 is one short of bursting and 20 is enough. The block has to be looked at before the next
	// call, which replaces the pumpkin on e1.
	EXPECT_FALSE(turnOf(MushState::Blue, 19));
	EXPECT_GT(At("e1").현재방어도, 0);
	// Almost dead, so that the healing has room to show.
	At("e0").현재생명력 = 1;
	EXPECT_TRUE(turnOf(MushState::Green, 20)); // heals its own
	EXPECT_GT(At("e0").현재생명력, 1);
}

}
