/*
 * Turns condition keys into tests, in two separate dialects. For choices, ToConditionDelegate()
 * compiles a key into a delegate that is asked later and answers with a refusal or an empty
 * string; it looks in words first and leaves other keys to Presence(). ToCondition() gathers a
 * list of such delegates into one Data_Condition. For rows, DirectCheckConditionAsKey() looks in
 * directWords and answers true or false at once.
 */
#include "run/condition_keys.h"

#include "campaign/artifacts.h"
#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/modifiers.h"
#include "campaign/party.h"
#include "campaign/skill_tree.h"
#include "campaign/statistics.h"
#include "campaign/world.h"
#include "characters/character.h"
#include "core/constants.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/expansion_id.h"
#include "core/ids/tendency.h"
#include "core/tables/key.h"
#include "core/text.h"
#include "engine/failure.h"
#include "skills/skill_set.h"
#include "story/endings.h"

#include <algorithm>
#include <map>

using namespace Global_CampaignData;
using Tokens = std::vector<std::string_view>;

namespace {

// --- conditions of choices: what must hold, and what is said when it doesn't

bool HasFood(int count) { return static_cast<int>(소모품::식재료List().size()) >= count; }
bool HasMaid() { return 캐릭터::HasAvailableAlly(SpeciesID::Maid); }

// Somebody in the party who acts on their own and is no companion.
bool HasMonster()
{
	return std::ranges::any_of(캐릭터::availableAllies(),
	                           [](const Data_Character *each) { return each->row.turn && !each->Is동료로취급함(); });
}

bool IsEarly() { return 누적기록::campaignDate() < 5; }

// The test is a plain function pointer, so the lambdas in the table can't capture anything and
// take their state from the campaign.
struct Word {
	bool (*holds)(int number);
	std::string_view refusal = CONSTKEY::CONDITION불만족;
	// Zero is free to mean none, because token 0 is the word itself.
	int numberAt = 0; // the token with the number; 0 for none
};

// GOLD has its number in token 1, as in GOLD_30, but FOOD has it in token 2, and the token between
// isn't read. HASNNC holds with two companions, or with one as long as HasMaid() is false.
const std::map<std::string_view, Word> words{
    {"GOLD", {유물::금화::CanSpend, CONSTKEY::MSG_돈부족, 1}},
    {"FOOD", {HasFood, CONSTKEY::MSG_음식없음, 2}},
    {"GOOD", {[](int) { return 캐릭터::성향::성향등급 >= Tendency::자비로운; }, CONSTKEY::MSG_현재수행불가}},
    {"EVIL", {[](int) { return 캐릭터::성향::성향등급 <= Tendency::악질적인; }, CONSTKEY::MSG_현재수행불가}},
    {"OPTICAL", {[](int) { return 유물::Get유물Value(ArtifactID::착시그림) >= 5; }}},
    {"PYRON", {[](int) { return 유물::Has활성화된유물(ArtifactID::파이론의반지_저주); }}},
    {"HASANYA", {[](int) { return 캐릭터::아군Count() >= 2; }}},
    {"HASMAID", {[](int) { return HasMaid(); }}},
    {"HASNNC", {[](int) { return 캐릭터::동료Count() == 2 || (캐릭터::동료Count() == 1 && !HasMaid()); }}},
    {"HAS2NNC", {[](int) { return 캐릭터::동료Count() == 2 && !HasMaid(); }}},
    {"HASMON", {[](int) { return HasMonster(); }}},
    {"SEEDABLE",
     {[](int) { return 누적기록::GetRestChoiceCount(RestType::기도) > 0 && 캐릭터::성향::PlayerVp() > 0; }}},
    {"ENCSAD", {[](int) { return IsEarly(); }}},
    {"ENCQUEN", {[](int) { return IsEarly() && Global_EndingConditionChecker::목걸이있음_스칼렛(); }}},
};

// If the player's set holds the skill, that set alone decides, even when the skill is unavailable
// there. The allies are asked only if there is no set or it lacks the skill.
bool KnowsSkill(SkillID skill)
{
	const Data_SkillSet *known = 스킬트리::PlayerSkillSet();
	return known && known->HasSkill(skill) ? known->GetSkill(skill)->isAvailable()
	                                       : 캐릭터::동료스킬::IsAllySkillTrained(skill);
}

std::string Unless(bool holds, std::string_view refusal) { return std::string(holds ? "" : refusal); }

// Something that must be there, named by its own key.
Tarsel_ConditionDelegate Presence(std::string key)
{
	// The type is settled when the key is compiled, while the presence is looked up at each
	// asking. A key of another type always refuses, with MSG_에러.
	return [type = Key::GetKeyType(key), key] {
		const int id = Key::ExtractIndex(key);
		switch(type) {
		case Key::Type::Artifact:
			return Unless(유물::Has활성화된유물(static_cast<ArtifactID>(id)), CONSTKEY::MSG_유물없음);
		case Key::Type::Consumable:
			return Unless(소모품::HasConsumable(static_cast<ConsumableID>(id)), CONSTKEY::MSG_소모품없음);
		case Key::Type::Character:
			return Unless(캐릭터::HasAvailabeAlly(static_cast<CharacterID>(id)), CONSTKEY::MSG_타겟없음);
		case Key::Type::Skill:
			return Unless(KnowsSkill(static_cast<SkillID>(id)), CONSTKEY::MSG_스킬사용불가);
		default:
			return std::string(CONSTKEY::MSG_에러);
		}
	};
}

// --- conditions of rows

// "UNDER" and a number, or another word and a number
bool Compare(const Tokens &tokens, int value)
{
	// Strict both ways: DATE_UNDER_5 holds on 4, any other word in place of UNDER holds from 6 on,
	// and 5 itself fails both. Since at(2) throws on a short key, tokens[1] is in range
	// afterwards.
	const int bound = ToInt(tokens.at(2));
	return tokens[1] == "UNDER" ? value < bound : value > bound;
}

// In whole numbers: fractions would miss the bound itself.
bool CompareHealth(const Tokens &tokens)
{
	Data_Character *hero = 캐릭터::PlayerCharacter();
	// Multiplies instead of dividing. With a maximum of 45, HPP_UNDER_50 has the bound 2250, so a
	// health of 22 (2200) passes and 23 (2300) doesn't. Unlike in Compare(), the bound itself
	// counts, in both directions. The long long operands widen the products before they could
	// overflow an int.
	const long long percent = ToInt(tokens.at(2)), has = hero->현재생명력 * 100LL, bound = hero->최대생명력() * percent;
	return tokens[1] == "UNDER" ? has <= bound : has >= bound;
}

bool StandsWhereHarkinsHides()
{
	const TilePosition at = 월드::PlayerLogicalPos();
	return at == TilePosition{3, -2} || at == TilePosition{3, -3} || at == TilePosition{3, -4};
}

// Each test reads its tokens with at(), so a key that is too short throws instead of reading past
// the end. WEATHER_OFF holds while the state is 0, and WEATHER with any other word while it isn't.
const std::map<std::string_view, bool (*)(const Tokens &)> directWords{
    {"WEATHER", [](const Tokens &t) { return (환경::기상효과상태() == 0) == (t.at(1) == "OFF"); }},
    {"RAINY", [](const Tokens &) { return 환경::기상효과상태() > 0; }},
    {"DAY", [](const Tokens &) { return !환경::is밤(); }},
    {"NIGHT", [](const Tokens &) { return 환경::is밤(); }},
    {"ARTIFACT", [](const Tokens &t) { return 유물::Has활성화된유물(static_cast<ArtifactID>(ToInt(t.at(1)))); }},
    {"CHAR", [](const Tokens &t) { return 캐릭터::HasAvailabeAlly(static_cast<CharacterID>(ToInt(t.at(1)))); }},
    {"GOLD", [](const Tokens &t) { return 유물::금화::CanSpend(ToInt(t.at(1))); }},
    {"FOOD", [](const Tokens &t) { return HasFood(ToInt(t.at(2))); }},
    {"EXPANSION", [](const Tokens &t) { return 추가컨텐츠::CheckExist(static_cast<ExpansionID>(ToInt(t.at(1)))); }},
    {"VP", [](const Tokens &t) { return Compare(t, 캐릭터::성향::PlayerVp()); }},
    {"HPP", CompareHealth},
    {"DATE", [](const Tokens &t) { return Compare(t, 누적기록::campaignDate()); }},
    {"CATNIP", [](const Tokens &) { return 유물::Get유물Value(ArtifactID::캣닢) > 0; }},
    {"HIDE", [](const Tokens &t) { return t.at(1) == "HARKINS" && StandsWhereHarkinsHides(); }},
    {"NONHIDE", [](const Tokens &) { return !StandsWhereHarkinsHides(); }},
    {"GILIAPOS",
     [](const Tokens &) {
	     return Global_EndingConditionChecker::목걸이있음_스칼렛() && 월드::PlayerLogicalPos() == TilePosition{0, -5};
     }},
};

}

Tarsel_ConditionDelegate ToConditionDelegate(std::string_view key)
{
	if(NullKeyExtension::IsNullKey(key))
		return [] { return std::string(); };
	if(key[0] == '#' || key[0] == '*')
		key.remove_prefix(1);
	const Tokens tokens = Split(key, '_');
	const auto word = words.find(tokens[0]);
	// The whole key then names a thing, as ARTIFACT_0025 does. It is copied into a string, because
	// the view's text belongs to the caller and may be gone when the delegate is asked.
	if(word == words.end())
		return Presence(std::string(key));
	const Word &rule = word->second;
	// Read while compiling, so a missing token throws here and not when the choice is shown.
	const int number = rule.numberAt ? ToInt(tokens.at(static_cast<std::size_t>(rule.numberAt))) : 0;
	// Holding a reference is fine, as words is constant and lives as long as the program.
	return [&rule, number] { return Unless(rule.holds(number), rule.refusal); };
}

Ref<Data_Condition> ToCondition(const std::vector<std::string> &keys)
{
	const Ref<Data_Condition> all = new Data_Condition;
	if(NullKeyExtension::IsNullKeyArray(keys))
		return all;
	for(const std::string &key : keys) {
		// Begins as a refusal and is replaced only if the key compiles. A broken key thus blocks
		// the choice instead of silently dropping out of the list.
		Tarsel_ConditionDelegate condition = [] { return std::string(CONSTKEY::MSG_에러); };
		engine::Guarded([&] { condition = ToConditionDelegate(key); });
		all->AddCondition(std::move(condition));
	}
	return all;
}

bool DirectCheckConditionAsKey(std::string_view key)
{
	if(NullKeyExtension::IsNullKey(key))
		return true;
	// No mark is stripped here: a key with '#' in front matches no word and is false.
	const Tokens tokens = Split(key, '_');
	const auto word = directWords.find(tokens[0]);
	return word != directWords.end() && word->second(tokens);
}
