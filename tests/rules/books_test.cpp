// The skills that books teach, and who can read which book.
#include "campaign/campaign.h"
#include "core/constants.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "items/consumable.h"
#include "items/skill_book.h"
#include "rules/skill_uses.h"

#include <algorithm>

namespace {

// Each row names the skill, its user, its target and the expected result as text, and may add an
// effect that somebody has beforehand. A skill stands twice where such an effect matters: G_날카로운일격
// adds 상처 4 only in the row where e0 already has 출혈 4. The letters a and e are the two sides, the
// number is the place.
const UseCase uses[] = {
    // steel, fists and nerve
    {SkillID::G_폭풍연타, "a0", "e0", "a0>e0 hit, hit, hit, hit, hit"},
    {SkillID::G_마그마스피어, "a0", "e0", "a0>e0 hit (a0>e0 +화상 2)"},
    {SkillID::G_마그마스피어, "a0", "e0", "a0>e0 hit (a0>e0 +화상 2; a0>e0 +기절 1)", {"e0", EffectID::화상, 1}},
    {SkillID::G_날카로운일격, "a0", "e0", "a0>e0 hit"},
    {SkillID::G_날카로운일격, "a0", "e0", "a0>e0 hit (a0>e0 +상처 4)", {"e0", EffectID::출혈, 4}},
    {SkillID::G_파동권, "a0", "e0", "a0>e0 ... (a0>e2 hit)"},
    {SkillID::G_파동권, "a0", "e2", "a0>e2 ..."}, // nobody stands behind
    {SkillID::G_헤비크러쉬, "a0", "e0", "a0>e0 ... (>a0 piercing hit), hit, ..."},
    {SkillID::G_다크피스톨, "a0", "e2", "a0>e2 hit 42", {"e2", EffectID::기절, 1}},
    {SkillID::G_태클, "a0", "e0", "a0>e0 hit (a0>e0 move 2)"},
    {SkillID::G_전술적재배치, "a0", "a0", "a0>a0 move 1 (a0>a1 +도발 20)"},
    {SkillID::G_담금질, "a0", "a0", "a0>a0 ... (>a0 hit; a0>a0 +방어력 21)"},

    // magic, nature and wisdom
    {SkillID::G_스파크, "a0", "e0", "a0>e0 hit (a0>e2 hit, +기절 1)"},
    {SkillID::G_스파크, "a0", "e2", "a0>e2 hit"},
    {SkillID::G_차원균열, "a0", "e", "a0>a0 ... (a0>e0 hit 42, +기절 1; a0>e2 hit 42, +기절 1)"},
    {SkillID::G_오버차지, "a0", "e", "a0>e2 hit", {"e2", EffectID::표적, 1}},
    {SkillID::G_공명, "a0", "a", "a0>a0 ... (a0>a1 +재생 3)", {"a0", EffectID::재생, 3}},
    {SkillID::G_자연의파동, "a0", "a", "a0>a0 ... (a0>a0; a0>a1 +재생 1)", {"a1", EffectID::재생, 3}},
    {SkillID::G_자연의파동, "e0", "e", "e0>e0 ... (e0>a0; e0>a1 +재생 1)", {"a1", EffectID::재생, 3}},
    {SkillID::G_정화, "a0", "a1", "a0>a1 +활력 20 (a0>a1 no 출혈)", {"a1", EffectID::출혈, 3}},
    {SkillID::G_인버전, "a0", "a1", "a0>a1 +집중 4 (a0>a0 other 0, no 철갑)", {"a0", EffectID::철갑, 9}},

    // Scarlett and Jade
    {SkillID::G_집념, "a0", "a0", "a0>a0 +Inv_스킬무료사용 1 (>a0 piercing hit)"},
    {SkillID::G_영혼흡수, "a0", "a0", "a0>a0 no 영혼 (a0>a0 +집중 6)", {"a0", EffectID::영혼, 6}},
    {SkillID::G_페더라이트, "a0", "a1", "a0>a1 +페더라이트 1"},
};

// Sets up the fight of Skills with the hero in place a0, and lets tests read books the way a fight
// does.
struct SkillBooks : Skills {
	Data_Character &hero = At("a0");
	static int Of(std::string_view place, EffectID effect) { return At(place).GetEffectValue(effect); }
	static void Read(ConsumableID book, std::string_view reader)
	{
		// The target is held by a Ref that lasts until the call is over, and the book itself is
		// made for this one reading.
		Consumable::Create(book)->CallAffectOnCombat(Ref<Data_CombatTarget>(new Data_CombatTarget(&At(reader))).get());
	}
};

TEST_F(SkillBooks, TeachWhatTheySay) { ExpectUses(uses); }

TEST_F(SkillBooks, AreReadByThoseWhoCan)
{
	const auto canRead = [](std::string_view reader, 스킬북적성 book) {
		return SkillBook::is적성에맞음(&At(reader), book);
	};
	EXPECT_TRUE(canRead("a1", 스킬북적성::원거리)); // a Feline
	EXPECT_FALSE(canRead("a1", 스킬북적성::투지));
	EXPECT_TRUE(canRead("a1", 스킬북적성::공통));
	const auto isNamed = [](ConsumableID book, CharacterID reader) {
		// The text shown to the player names its readers, so it has to agree with the rule that
		// canRead asks.
		return SkillBook::Get적성Text(book).find(EnumExtension::DataSheetName(reader)) != std::string::npos;
	};
	EXPECT_TRUE(isNamed(ConsumableID::스킬북_속사, CharacterID::Feline_Private));
	EXPECT_FALSE(isNamed(ConsumableID::스킬북_속사, hero.characterID()));
	EXPECT_TRUE(isNamed(ConsumableID::스킬북_철인, hero.characterID()));
	Read(ConsumableID::스킬북_철인, "a0");
	const WorldSelectConstraint rule = Consumable::Create(ConsumableID::스킬북_철인)->GetWorldSelectConstraint();
	EXPECT_TRUE(rule.isSelectable(&hero)) << "a second one can be read, in vain";

	// A book and the skill it teaches are tied by their numbers alone: the skill's is the book's
	// plus 5000. A book added without its skill is found here. Blank books and those that refuse
	// any use are passed over.
	for(const ConsumableRow *row : Members<ConsumableRow>::List())
		if(row->suits && Global_DataSheetLoader::Instance().GetTableData(row->id) &&
		   Consumable::Create(row->id)->UseRefusal() != CONSTKEY::MSG_소모품사용불가)
			EXPECT_TRUE(Members<SkillRow>::Find(static_cast<SkillID>(static_cast<int>(row->id) + 5000)))
			    << NameOf(row->id) << " teaches nothing";
	for(const ConsumableID blank : {ConsumableID::스킬북_가호, ConsumableID::스킬북_각성})
		EXPECT_FALSE(Global_DataSheetLoader::Instance().GetTableData(blank)) << "a blank book is met";
}

TEST_F(SkillBooks, HaveAReader)
{
	// One of each character that a player can be. A book that suits none of them could never be
	// read.
	std::vector<Ref<Data_Character>> people;
	for(const CharacterRow *row : Members<CharacterRow>::List())
		if(row->playedByUser)
			people.push_back(Global_CharacterDataGenerator::GetCharacterData(row->id));
	for(const ConsumableRow *row : Members<ConsumableRow>::List())
		if(row->suits && Global_DataSheetLoader::Instance().GetTableData(row->id))
			EXPECT_TRUE(std::ranges::any_of(people, [row](const auto &who) {
				return SkillBook::is적성에맞음(who.get(), *row->suits);
			})) << NameOf(row->id);
}

// A bigger body is felt at once, and neither a second copy nor a saved game makes it bigger.
TEST_F(SkillBooks, TeachEverybodyOnce)
{
	for(const char *reader : {"a0", "a1"}) {
		Data_Character &who = At(reader);
		const int most = who.최대생명력();
		// From 10, the 20 added to the maximum have to raise the present life to 30. A second
		// effect of the second copy would show as 50.
		who.현재생명력 = 10;
		Read(ConsumableID::스킬북_야수화, reader);
		Read(ConsumableID::스킬북_야수화, reader);
		EXPECT_EQ(who.최대생명력(), most + 20) << reader;
		EXPECT_EQ(who.현재생명력, 30) << reader;
	}
	hero.현재생명력 = 10;
	Ref<Data_Skill> saved = Data_Skill::Create(SkillID::G_활력의문신);
	// The owner comes first, so that loading the skill has somebody whose life it could wrongly
	// raise.
	saved->SetOwner(&hero);
	saved->Deserialize({"6003", "1", "10"});
	EXPECT_EQ(hero.현재생명력, 10);
	// This skill was made by hand, outside the hero's own set, so the test has to switch it off
	// itself.
	saved->Disable();
}

TEST_F(SkillBooks, MakeSomeLeapTwice)
{
	Use("a0", Learn("a0", SkillID::G_곡예), "a0");
	EXPECT_EQ(hero.현재방어도, 40);
	EXPECT_FALSE(hero.HasEffect(EffectID::Inv_곡예));
}

TEST_F(SkillBooks, GrowOnBlood)
{
	Data_Skill &crush = Learn("a0", SkillID::G_블러드크러쉬);
	const int most = hero.최대생명력();
	Give("e0", EffectID::출혈, 2);
	// 20 and twice 7 make 34, so the blow kills even at its weakest, and the reward doesn't depend
	// on luck.
	At("e0").현재생명력 = 34; // the least of the blow, and 7 for each bleed
	Use("a0", crush, "e0");
	EXPECT_TRUE(At("e0").IsDead());
	EXPECT_EQ(hero.최대생명력(), most + 2);

	// The skill is still known, but an enemy killed by another one must not raise the maximum
	// again.
	At("e2").현재생명력 = 1; // by other means
	Use("a0", Learn("a0", SkillID::Warrior_공격), "e2");
	EXPECT_EQ(hero.최대생명력(), most + 2);
}

TEST_F(SkillBooks, TakeAllLifeButOne)
{
	Data_Skill &ruin = Learn("a0", SkillID::G_파멸의일격);
	hero.현재행동력 = 9;
	// At 31 the hero gives 30 and keeps 1, and the enemy loses 60.
	hero.현재생명력 = 31;
	Use("a0", ruin, "e0");
	EXPECT_EQ(At("e0").현재생명력, 1000 - 60);
	EXPECT_EQ(hero.현재생명력, 1);
	// There are points enough to act, so it is the life of 1 that forbids a second use.
	EXPECT_FALSE(ruin.UsableNow());
}

// What is shown before the choice is what happens.
TEST_F(SkillBooks, BlowUpHellfire)
{
	// Fills the place beside the target, to see what the neighbour gets.
	PutMonster(1);
	Give("e0", EffectID::업화, 3);
	Data_Skill &blast = Learn("a0", SkillID::G_파이로클라즘);
	// Passes a plain damage of 20 through the skill's own calculation, as the prediction does.
	// With three of 업화 on the target it becomes 110.
	DataEntity shown = DataEntity::피해량(20);
	blast.Calc스킬자체로직(&hero, &At("e0"), &shown);
	EXPECT_EQ(shown.FinalValue(), 110);
	Use("a0", blast, "e0");
	EXPECT_NEAR(1000 - At("e0").현재생명력, 110, 1);
	// The neighbour takes half of the 110.
	EXPECT_EQ(1000 - At("e1").현재생명력, 55);
	EXPECT_EQ(Of("e0", EffectID::업화), 0);
}

TEST_F(SkillBooks, PromiseNoDamageToWhomTheyPass)
{
	EXPECT_FALSE(Learn("a0", SkillID::G_파동권).UseDamagePrediction());
	EXPECT_TRUE(Learn("a0", SkillID::G_태클).UseDamagePrediction());
}

TEST_F(SkillBooks, LightenHeavySkills)
{
	Data_Skill &heavy = Learn("a0", SkillID::G_스파크);
	const int before = heavy.defaultCostAP();
	Learn("a0", SkillID::G_경량화);
	EXPECT_EQ(heavy.defaultCostAP(), before); // it costs one

	Data_Skill &reflux = Learn("a0", SkillID::G_환류);
	At("a1").Overload(SkillID::Feline_공격);
	Use("a0", reflux, "a1");
	EXPECT_EQ(At("a1").GetSkillOverloadAmount(SkillID::Feline_공격), 0);
	// One more than the light skill above, although 경량화 has been learned in between.
	EXPECT_EQ(reflux.defaultCostAP(), before + 1);
}

TEST_F(SkillBooks, KeepTheLastScrollForTheNextFight)
{
	Data_Skill &copy = Learn("a0", SkillID::G_스크롤복제);
	hero.현재행동력 = 9;
	copy.ResetUsableCount();
	// There are points to act and uses left, but no scroll has been used that could be copied.
	EXPECT_FALSE(copy.UsableNow());
	// Only the news of a used scroll is sent, since that is what the skill listens for.
	Bus::CallOn소모품사용(Consumable::Create(ConsumableID::불화살스크롤).get());
	hero.effectList.Clear(true); // as a fight ends
	EXPECT_TRUE(copy.UsableNow());
	Use("a0", copy, "a0");
	// The copy may strike either enemy. Both began with 1000, so together they have to be below
	// 2000.
	EXPECT_LT(At("e0").현재생명력 + At("e2").현재생명력, 2000);

	// The scroll is remembered as an effect of the whole run, with the scroll's number as its
	// value, and is saved together with the others.
	Global_CampaignData::SaveAll_기본상태(); // and for the next day
	Global_CampaignData::LoadLastCampaign();
	EXPECT_EQ(Global_CampaignData::캐릭터::전역효과::Get효과Value(EffectID::Inv_스크롤복제저장),
	          static_cast<int>(ConsumableID::불화살스크롤));
}

// What the copy costs may be the end of the last enemy.
TEST_F(SkillBooks, CopyNoScrollForNobody)
{
	Learn("a0", SkillID::G_스크롤복제);
	Bus::CallOn소모품사용(Consumable::Create(ConsumableID::불화살스크롤).get());
	// Each enemy is taken out of its place before it is disposed of, so the list has only empty
	// places when the skill looks for a target.
	for(Ref<Data_Character> &enemy : Instance::Enemies())
		if(enemy)
			std::exchange(enemy, nullptr)->Dispose();
	// The use is only built and told. It has to be possible without a target, and it contains
	// nothing.
	EXPECT_EQ(Tell(Build("a0", SkillID::G_스크롤복제, "a0")), "a0>a0 ...");
}

TEST_F(SkillBooks, RewardASacrificeThatWontDie)
{
	Data_Skill &rite = Learn("a0", SkillID::G_제물의식);
	Give("a1", EffectID::불사의, 1);
	At("a1").현재생명력 = 1;
	Use("a0", rite, "a1");
	// The victim survives through 불사의, yet the reward is paid in full, as it hangs on the
	// sacrifice and not on the death.
	EXPECT_FALSE(At("a1").IsDead());
	EXPECT_EQ(Of("a0", EffectID::영혼), 21);
	EXPECT_EQ(Of("a0", EffectID::연참), 2);
}

TEST_F(SkillBooks, TurnBlockIntoHealth)
{
	Learn("a0", SkillID::G_철인);
	hero.현재생명력 = 10;
	hero.현재방어도 = 9;
	// The start of the side's turn is what sets it off: 9 of block bring 4 of health, so the half
	// is rounded down.
	Bus::on팀별턴시작(CharacterSide::Ally);
	EXPECT_EQ(hero.현재생명력, 14);
	EXPECT_EQ(Of("a0", EffectID::철갑), 0);
}

}
