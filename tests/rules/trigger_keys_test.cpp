/*
 * Runs trigger keys, strings such as "GOLD_10", against a live campaign and compares the state
 * before and after. The fixture begins the campaign and keeps the hero, and the campaign's global
 * functions then show what a key did to gold, life, skills, items or the pending fight. The later
 * tests turn keys into the words a player reads, first for chosen keys and then for the buttons in
 * the random event sheet. Within one test the state carries over from step to step, so the order
 * of the calls matters.
 */
#include "run/trigger_keys.h"

#include "campaign/artifacts.h"
#include "campaign/campaign.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/world.h"
#include "characters/ally_character.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/tile_type.h"
#include "core/popup_data.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "core/ui_event_id.h"
#include "items/consumable.h"
#include "rules/run.h"
#include "run/combat_set.h"
#include "skills/skill_set.h"

#include <regex>

using namespace Global_CampaignData;

namespace {

struct Triggers : Campaign {
	Triggers()
	{
		Begin();
		hero = 캐릭터::PlayerCharacter();
		// A known middle value leaves room for both directions: DAMAGE_9 brings it to 41 and
		// HEAL_4 then to 45.
		hero->현재생명력 = 50;
	}
	// Gives a braced list a type to become before it reaches RunTriggers, which is also called
	// with a plain array below.
	static void Run(std::vector<std::string> keys) { RunTriggers(keys); }

	Data_Character *hero;
};

TEST_F(Triggers, ChangeTheRun)
{
	// Keys of a row run together and their changes add up: VP_-5, VP_0, GOOD_1 and EVIL_3 make -5
	// + 0 + 1 - 3 = -7. A leading # doesn't stop a key from running, so the two gold keys make 20,
	// while "-" and TEXT_LUCK add nothing.
	const struct {
		std::vector<std::string> keys;
		int (*value)();
		int change;
	} cases[] = {
	    {{"GOLD_10", "#GOLD_10", "-", "TEXT_LUCK"}, 유물::금화::CurrentAmount, 20},
	    {{"GOLD_-100000"}, 유물::금화::CurrentAmount, -100000},
	    {{"STAMINA_-2"}, 캐릭터::PlayerStamina, -2},
	    {{"SKILLPOINT_3"}, 스킬트리::remainSkillPoint, 3},
	    {{"DAMAGE_9"}, [] { return 캐릭터::PlayerCharacter()->현재생명력; }, -9},
	    {{"HEAL_4"}, [] { return 캐릭터::PlayerCharacter()->현재생명력; }, 4},
	    {{"MAXHP_6"}, [] { return 캐릭터::PlayerCharacter()->최대생명력(); }, 6},
	    {{"VP_-5", "VP_0", "GOOD_1", "EVIL_3"}, 캐릭터::성향::PlayerVp, -7},
	    {{"TIME_3"}, 환경::currentTime, 3},
	    {{"EFF_WALK", "@PASSALLY"}, 유물::금화::CurrentAmount, 0},
	};
	for(const auto &[keys, value, change] : cases) {
		// Rows share one campaign, so only the difference counts. Gold may fall below zero, or
		// -100000 would not come out in full.
		const int before = value();
		RunTriggers(keys);
		EXPECT_EQ(value() - before, change) << keys[0];
	}
	// Both bounds belong to the range: 50 - 5 = 45 and 50 - 3 = 47. Life is reset before a draw so
	// that the damage doesn't pile up.
	for(int draw = 0; draw < 20; ++draw) {
		hero->현재생명력 = 50;
		Run({"RANDOMDAMAGE_3_5"});
		EXPECT_TRUE(hero->현재생명력 >= 45 && hero->현재생명력 <= 47) << hero->현재생명력;
	}
}

TEST_F(Triggers, GiveAndTake)
{
	Run({"CONSUMABLE_0028", "CONSUMABLE_0028", "CONSUMABLE_0028", "REMOVEFOOD_2"});
	EXPECT_EQ(소모품::식재료List().size(), 1u);
	// Only one of the three is left here, so asking for five takes that one and must not fail.
	Run({"REMOVEFOOD_5", "CONSUMABLE_0000", "REMOVE_CONSUMABLE_0000"});
	EXPECT_TRUE(소모품::IsEmpty());

	Run({"ARTIFACT_8007"});
	EXPECT_TRUE(유물::Has활성화된유물(ArtifactID(8007)));
	Run({"REMOVE_ARTIFACT_8007"});
	EXPECT_FALSE(유물::Has활성화된유물(ArtifactID(8007)));

	const auto known = [] {
		return 스킬트리::PlayerSkillSet()
		    ->GetSkills([](const Data_Skill &skill) { return skill.isAvailable(); })
		    .size();
	};
	// Counted before the training, so that learning one skill and forgetting one must lead back to
	// the same number.
	const std::size_t before = known();
	스킬트리::Train_AsDefaultSkill(스킬트리::PlayerSkillSet()
	                                   ->GetSkills([](const Data_Skill &skill) {
		                                   return !skill.isTrained() && !skill.Has(SkillProperty::제외되지않음);
	                                   })
	                                   .at(0)
	                                   ->id());
	std::string told;
	// Owner named in the registration. It is declared after the string that the handler writes to
	// by reference, and so is destroyed before it.
	struct : engine::Mortal {
	} player;
	Global_UIEventSystem::Register_UIEvent(UIEventID::Share_OpenNoticePopUp, &player,
	                                       [&told](const Data_NoticePanel &notice) { told = notice.txtContent; });
	Run({"REMOVE_SKILL_1"});
	EXPECT_EQ(known(), before);
	const auto forgotten =
	    스킬트리::PlayerSkillSet()->GetSkills([](const Data_Skill &skill) { return skill.isObsolete(); });
	EXPECT_EQ(told, EnumExtension::DataSheetName(forgotten.at(0)->id()));
	// The delegate is called at once, so the test passes whether the unknown key is refused when
	// it is parsed or when it runs.
	EXPECT_THROW(ToTriggerDelegate("NONSENSE_1")(), TarselException);
}

TEST_F(Triggers, LetPeopleJoinNowOrAfterTheFight)
{
	// No fight has been set by this test yet, so the companion joins at once instead of becoming a
	// reward.
	Run({"GETALLY_X_3021"});
	EXPECT_EQ(캐릭터::동료Count(), 1);

	월드::SetCurrentCombatSet(new Data_CombatSet(TileType::People, {"GOLD_5"}, {}, nullptr, "-", "-", ""));
	const Data_CombatSet &fight = *월드::currentCombatSet();
	// CLRR has to come first: it drops GOLD_5 from the rewards, and what the later keys add must
	// stay.
	Run({"CLRR", "TALKREWARD", "GETNEUTALLY"});
	EXPECT_EQ(fight.rewards, (std::vector<std::string>{"SKILLPOINT_5", "EXP_1"}));
	EXPECT_TRUE(fight.additionalCharRewards.empty()) << "nobody stands there";
	const std::string promise[] = {"@PROMALLY"};
	// The second argument is the character the promise is about. A companion becomes one more
	// reward, while the hero leaves the count at 1.
	RunTriggers(promise, 캐릭터::GetAllyCharacter(CharacterID::Feline_Private));
	EXPECT_EQ(fight.additionalCharRewards.size(), 1u);
	RunTriggers(promise, hero);
	EXPECT_EQ(fight.additionalCharRewards.size(), 1u) << "the hero is no companion";
}

TEST_F(Triggers, AreDescribed)
{
	// Floor and found artifacts must be set before the texts are asked for, since notices depend
	// on the run: an artifact found earlier is announced as another one, 0025 as 3003.
	월드::SetFloor(5);
	유물::AddNew유물(ArtifactID::착시그림);
	const std::pair<const char *, const char *> cases[] = {
	    {"GOLD_30", "<#금화 +30>"},
	    {"GOLD_-30", "<!금화 -30>"},
	    {"GOLD_0", "<!금화 -0>"},
	    {"#GOLD_30", ""},
	    {"MAXHP_-5", "<!최대 생명력 -5>"},
	    {"TIME_2", "시간이 조금 흐른다"},
	    {"GETRANDOMALLY_ADVENTURE_CURRENT", "모험가가 동료가 된다 (3단계)"},
	    {"CONSUMABLE_0000", "소모품: [CONSUMABLE_0000]"},
	    {"ARTIFACT_0027", "유물: [ARTIFACT_0027]"},
	    {"ARTIFACT_0025", "유물: [ARTIFACT_3003]"}, // it was found before
	    {"REMOVE_GOLD_3", ""},
	    {"VP_3", ""},
	    {"TEXT_LUCK", "운에 달렸다"},
	    {"RANDOM_UNCOMMON_CONSUMABLE", "무작위 고급 소모품"},
	};
	for(const auto &[key, text] : cases)
		EXPECT_EQ(TriggerKeyToNotice(key), text) << key;
	EXPECT_EQ(ConditionKeyToNotice("*GOLD_30"), "금화 30닢 필요");
	EXPECT_EQ(ConditionKeyToNotice("FOOD_ANY_1"), "먹을 것 1개 필요");
	EXPECT_EQ(ConditionKeyToNotice("CONSUMABLE_0000"), "필요: [CONSUMABLE_0000]");
	// The # silences a condition as it silences a trigger. Without it a condition that has no
	// words throws instead of showing its key.
	EXPECT_EQ(ConditionKeyToNotice("#SEEDABLE"), "");
	EXPECT_THROW(ConditionKeyToNotice("SEEDABLE"), TarselException);
}

// A missing text would show its key. Links are named by the screen.
TEST_F(Triggers, AreDescribedInWordsByEveryEvent)
{
	using Event = RandomEventTableData;
	for(const Event &event :
	    ReadRows<Event>("random_events.csv", Global_DataSheetLoader::ReadFromPack("random_events.csv")))
		for(const Event::Button &button : event.btn) {
			std::string told = event.isautochoice ? "" : ConditionKeyToNotice(button.condition);
			for(const std::string &trigger : button.triggers) {
				const std::string notice = TriggerKeyToNotice(trigger);
				// Taking something away silently is allowed only if the button's first trigger is
				// a TEXT_ key that can tell of it.
				if(trigger.starts_with("REMOVE") && notice.empty())
					EXPECT_TRUE(button.triggers[0].starts_with("TEXT_")) << event.key << " doesn't tell of " << trigger;
				told += notice;
			}
			// Links such as [CONSUMABLE_0000] hold underscores of their own and go first. An
			// underscore that remains belongs to a raw key.
			told = std::regex_replace(told, std::regex(R"(\[\w+\])"), "");
			EXPECT_EQ(told.find('_'), told.npos) << event.key << ": " << told;
		}
}
}
