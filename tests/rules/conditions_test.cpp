/*
 * Asks the text keys that guard choices and table rows about a campaign whose state is known, and
 * compares their answers. The keys are read in two ways: ToConditionDelegate makes a function that
 * returns the refusal to show, where an empty text means yes, and DirectCheckConditionAsKey
 * answers true or false at once. Data_Condition asks several such functions in order and stops at
 * the first refusal. The tests change gold, party or hour as they go, so their steps can't be
 * reordered.
 */
#include "run/condition_keys.h"

#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "characters/character.h"
#include "characters/character_factory.h"
#include "core/failures.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ui_event_id.h"
#include "rules/run.h"

using namespace Global_CampaignData;

namespace {

struct Conditions : Campaign {
	Conditions()
	{
		Begin();
		// Exactly 30, so that GOLD_30 is just met and GOLD_31 just missed.
		유물::금화::Add(30 - 유물::금화::CurrentAmount(), Arrival::Quiet);
	}
};

TEST_F(Conditions, OfChoicesSayWhatIsMissing)
{
	const auto expect = [](std::initializer_list<std::pair<const char *, const char *>> refusals) {
		for(const auto &[key, refusal] : refusals)
			EXPECT_EQ(ToConditionDelegate(key)(), refusal) << key;
	};
	// A leading # or * doesn't change the answer here. EFFECT_0005 can be read but not answered,
	// so it refuses with a notice, while the broken keys below throw.
	expect({{"-", ""},
	        {"GOLD_30", ""},
	        {"GOLD_31", "NOTICE_NOTENOUGH_GOLD"},
	        {"#GOLD_31", "NOTICE_NOTENOUGH_GOLD"},
	        {"*GOLD_30", ""},
	        {"FOOD_ANY_1", "NOTICE_NOTENOUGH_FOOD"},
	        {"GOOD", "NOTICE_CANNOTACTION"},
	        {"EVIL", "NOTICE_CANNOTACTION"},
	        {"OPTICAL", "NOPE"},
	        {"SEEDABLE", "NOPE"},
	        {"HASANYA", "NOPE"},
	        {"HASNNC", "NOPE"},
	        {"ENCSAD", ""},
	        {"ENCQUEN", "NOPE"},
	        {"ARTIFACT_9999", ""},
	        {"ARTIFACT_8007", "NOTICE_NOTENOUGH_ARTIFACT"},
	        {"CONSUMABLE_0000", "NOTICE_NOTENOUGH_CONSUMABLE"},
	        {"CHAR_0000", ""},
	        {"CHAR_3021", "NOTICE_NOTARGET"},
	        {"SKILL_0002", ""},
	        {"SKILL_0003", "NOTICE_CANNOTUSETHISSKILL"},
	        {"SKILL_4018", "NOTICE_CANNOTUSETHISSKILL"},
	        {"EFFECT_0005", "NOTICE_ERROR"}});
	// These throw while the key is being read, before anybody asks for an answer.
	for(const char *broken : {"FOO_1", "GOLD", "FOOD_2", "GOLD_much"})
		EXPECT_ANY_THROW(ToConditionDelegate(broken)) << broken;

	캐릭터::성향::AddGood(60);
	소모품::TryAdd소모품(ConsumableID::생명력포션);
	캐릭터::ForceAddNewAlly(Global_CharacterDataGenerator::GetCharacterData(CharacterID::Maid).get(), false);
	expect({{"GOOD", ""}, {"CONSUMABLE_0000", ""}, {"HASANYA", ""}, {"HASMAID", ""}, {"HASNNC", "NOPE"}});
	// One companion opens four of these keys together, but HAS2NNC still refuses.
	Join(CharacterID::Feline_Private);
	expect({{"HASNNC", ""}, {"HAS2NNC", "NOPE"}, {"HASMON", "NOPE"}, {"CHAR_3021", ""}, {"SKILL_4018", ""}});
}

TEST_F(Conditions, OfRowsAreTrueOrFalse)
{
	const auto expect = [](bool holds, std::initializer_list<const char *> keys) {
		for(const char *key : keys)
			EXPECT_EQ(DirectCheckConditionAsKey(key), holds) << key;
	};
	캐릭터::성향::AddGood(10);
	// At three tenths exactly, where fractions would fall short.
	Data_Character *hero = 캐릭터::PlayerCharacter();
	// Three tenths must be a whole number for the health to lie exactly on the limit: a maximum of
	// 80, say, would give 24.
	ASSERT_EQ(hero->최대생명력() % 10, 0);
	hero->현재생명력 = hero->최대생명력() * 3 / 10;
	// HPP includes its limit, so at 30 both UNDER_30 and OVER_30 hold. VP and DATE leave it out:
	// at 10, neither VP_UNDER_10 nor VP_OVER_10 does.
	expect(true, {"", "NULL", "DAY", "WEATHER_OFF", "GOLD_30", "ARTIFACT_9999", "CHAR_0000", "HPP_UNDER_30",
	              "HPP_OVER_30", "VP_UNDER_11", "VP_OVER_9", "DATE_UNDER_1", "FOOD_ANY_0"});
	expect(false, {"NIGHT", "RAINY", "WEATHER_ON", "GOLD_31", "ARTIFACT_8007", "CHAR_3021", "HPP_UNDER_29",
	               "HPP_OVER_31", "VP_UNDER_10", "VP_OVER_10", "DATE_OVER_0", "FOOD_ANY_1", "EXPANSION_0", "CATNIP",
	               "GILIAPOS", "HIDE_SOMEBODY", "ZHERAL"});
	환경::SetCurrentTime(11);
	expect(true, {"NIGHT"});
	EXPECT_THROW(DirectCheckConditionAsKey("GOLD_much"), TarselException);
}

TEST_F(Conditions, TheFirstRefusalIsShownAndEndsTheQuestions)
{
	std::string shown;
	int asked = 0;
	// The handler refers to a local variable, so it has to be cleared before the test ends.
	Global_UIEventSystem::Register_UIEvent(UIEventID::Global_ShowMsg, [&](const std::string &key) { shown += key; });
	const Ref<Data_Condition> condition = new Data_Condition;
	EXPECT_TRUE(condition->ConditionCheckWithNotice());
	for(const char *key : {"GOLD_30", "GOLD_50"})
		condition->AddCondition(ToConditionDelegate(key));
	condition->AddCondition([&] {
		++asked;
		return std::string("NOPE");
	});
	// With 30 gold the first key passes, GOLD_50 refuses, and the third question is never put.
	// Only the check with notice shows the reason. With 20 more both pass, and the third is asked
	// once.
	EXPECT_FALSE(condition->ConditionCheck());
	EXPECT_EQ(shown, "");
	EXPECT_FALSE(condition->ConditionCheckWithNotice());
	EXPECT_EQ(shown, "NOTICE_NOTENOUGH_GOLD");
	EXPECT_EQ(asked, 0);
	유물::금화::Add(20, Arrival::Quiet);
	EXPECT_FALSE(condition->ConditionCheck());
	EXPECT_EQ(asked, 1);
	Global_UIEventSystem::Clear_SceneLocalUIEvent();
}

}
