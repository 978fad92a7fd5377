// Walks the whole pack: what its tables and texts name must exist, and what they hold must make sense.
#include "core/enum_names.h"
#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/skill_id.h"
#include "core/ids/tile_type.h"
#include "core/resource_loader.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "core/tables/table_reader.h"
#include "core/text.h"
#include "engine/drawing/looks.h"
#include "engine/json.h"
#include "engine/template.h"
#include "engine/text_file.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <filesystem>
#include <map>
#include <numeric>
#include <regex>
#include <set>

using NullKeyExtension::IsNullKey;

// GoogleTest builds a new fixture for each test, so the pack is loaded again each time and no test
// sees what another did. The helpers report with EXPECT and go on, so one run can list many broken
// references instead of stopping at the first.
class Pack : public testing::Test {
protected:
	// Reads the file itself, beside the loader, and returns the rows by value. A range-for over
	// the result keeps the vector alive for its loop; a pointer to a row must not outlive that.
	template <class Row> static std::vector<Row> Rows(const std::string &file)
	{
		return ReadRows<Row>(file, Global_DataSheetLoader::ReadFromPack(file));
	}

	// The text must be there and may use as many values as the row has.
	void HasText(const std::string &key, size_t values = 0)
	{
		std::string text;
		EXPECT_TRUE(pack.TryGetTextByKey(key, text)) << "there is no text " << key;
		// Each round looks at the number behind the next brace, then cuts the text off after that
		// brace. With one value "{0}" passes as 0 < 1 and "{1}" fails. With the default of no
		// values any brace fails, which is what names rely on.
		for(size_t open; (open = text.find('{')) != text.npos; text.erase(0, open + 1))
			EXPECT_LT(std::atoi(text.c_str() + open + 1), static_cast<int>(values)) << key << " wants more values";
	}

	// The type of the ID picks the table. The message names both the user and the missing row,
	// since the broken reference stands in the user's row.
	template <class ID> void Exists(ID id, const std::string &user)
	{
		EXPECT_NE(pack.GetTableData(id), nullptr) << user << " names " << Key::GetKey(id);
	}

	// What the rules can turn into a reward.
	void IsReward(const std::string &key, const std::string &user)
	{
		// The first word decides which table must know the key. RANDOM keys and plain amounts have
		// no row, so their spelling is checked as a whole: "RANDOM_RARE_FISH" and "GOLD_50" pass,
		// "GOLD_0" and "GOLD_050" fail because an amount starts with 1 to 9. A new kind of reward
		// needs a branch here, or it falls through to the pattern for amounts.
		const std::vector<std::string_view> words = Split(key, '_');
		if(words[0] == "REWARDSET")
			EXPECT_NE(pack.GetRewardSet(key), nullptr) << user << " names " << key;
		else if(words[0] == "REWARDPOOL")
			EXPECT_NE(pack.GetRewardPool(key), nullptr) << user << " names " << key;
		else if(words[0] == "ARTIFACT")
			Exists(Key::GetID<ArtifactID>(key), user);
		else if(words[0] == "CONSUMABLE")
			Exists(Key::GetID<ConsumableID>(key), user);
		else if(words[0] == "CHAR" || words[0] == "ALLY")
			Exists(Key::GetID<CharacterID>(key), user);
		else if(words[0] == "RANDOM")
			EXPECT_TRUE(std::regex_match(
			    key, std::regex("RANDOM_(COMMON|UNCOMMON|RARE|UNIQUE)_(ARTIFACT|CONSUMABLE|FISH|FIXEDREWARD)")))
			    << user << " names " << key;
		else
			EXPECT_TRUE(std::regex_match(key, std::regex("(GOLD|SKILLPOINT|EXP|AC)_[1-9][0-9]*")))
			    << user << " names " << key;
	}

	const Global_DataSheetLoader pack;
};

TEST_F(Pack, Skills)
{
	for(const SkillTableData &skill : Rows<SkillTableData>("skills.csv")) {
		// Adds the key to every failure below, also to those raised inside the helpers.
		SCOPED_TRACE(skill.key);
		HasText(Key::GetNameKey(skill.id));
		// The description may use one placeholder for each number in the row, so removing a value
		// from the table shows up here if the text still asks for it.
		HasText(Key::GetDescriptionKey(skill.id), skill.skillvalues.size());
		for(SkillID previous : skill.prevskills)
			Exists(previous, skill.key);
		if(skill.replacedskill)
			Exists(*skill.replacedskill, skill.key);
		// An empty optional is unequal to any id, so skills that replace nothing pass. Only a
		// skill that names itself fails.
		EXPECT_NE(skill.replacedskill, skill.id);
		EXPECT_TRUE(-1 <= skill.range && skill.range <= 6);
		EXPECT_TRUE(0 <= skill.actionpointrequired && skill.actionpointrequired <= 6);
		// A skill that is not active must cost nothing. The reverse is allowed: an active skill
		// may cost 0.
		EXPECT_TRUE(skill.isactiveskill || skill.actionpointrequired == 0);
	}
}

// The column devskillvalues says what each number is; what is called low may not be above its high.
TEST_F(Pack, SkillValuesAreWhatTheirNotesSay)
{
	// Reads three columns directly instead of whole rows, because the notes are needed next to the
	// numbers: note i describes value i.
	const std::string text = Global_DataSheetLoader::ReadFromPack("skills.csv");
	TableReader read("skills.csv", text);
	while(read.Next()) {
		std::string key;
		std::vector<int> values;
		std::vector<std::string> notes;
		read("key", key);
		read("skillvalues", values);
		read("devskillvalues", notes);
		SCOPED_TRACE(key);
		// Has to be an ASSERT: the loop below uses one index for both lists, so a shorter list of
		// values would be read past its end.
		ASSERT_EQ(values.size(), notes.size());
		// Starts at 1 because each step looks back at its neighbour. Rows with no note or a single
		// one have nothing to compare.
		for(size_t i = 1; i < notes.size(); ++i) {
			// Notes ending in "low" and "high" with the values 3 and 5 pass, 5 and 3 fail. Equal
			// values are allowed.
			if(notes[i - 1].ends_with("low") && notes[i].ends_with("high"))
				EXPECT_LE(values[i - 1], values[i]);
			// The same for pairs noted the other way round. It also ties neighbouring pairs
			// together: for low, high, low, high the values 2, 4, 3, 5 pass, as 2 <= 4, 4 >= 3 and
			// 3 <= 5, but with 6 as the third value the step from 4 to 6 fails.
			if(notes[i - 1].ends_with("high") && notes[i].find("low") != std::string::npos)
				EXPECT_GE(values[i - 1], values[i]);
		}
	}
}

TEST_F(Pack, Characters)
{
	for(const CharacterTableData &character : Rows<CharacterTableData>("characters.csv")) {
		HasText(Key::GetNameKey(character.id));
		EXPECT_GT(character.hp, 0) << character.key;
		// An empty list of skills is fine; only a skill that is named has to exist.
		for(SkillID skill : character.unitskills)
			Exists(skill, character.key);
	}
}

TEST_F(Pack, ArtifactsAndConsumables)
{
	for(const ArtifactTableData &artifact : Rows<ArtifactTableData>("artifacts.csv")) {
		HasText(Key::GetNameKey(artifact.id));
		HasText(Key::GetDescriptionKey(artifact.id), artifact.artifactvalues.size());
		HasText(Key::GetFlavorKey(artifact.id));
	}
	for(const ConsumableTableData &item : Rows<ConsumableTableData>("consumables.csv")) {
		HasText(Key::GetNameKey(item.id));
		// Contracts fill in how much is fulfilled, and of how much.
		const bool contract = ConsumableID::계약_금화 <= item.id && item.id <= ConsumableID::계약_만찬;
		// The bool adds 1 for a contract and 0 otherwise. A contract with one value may therefore
		// write {0} and {1}, any other item with one value only {0}. Contracts are known by their
		// number alone, so a new one must lie between the two ids above.
		HasText(Key::GetDescriptionKey(item.id), item.consumablevalues.size() + contract);
		// An item that can be drawn as a reward needs a price above 0; one that cannot may stay at
		// 0.
		EXPECT_TRUE(!item.randomreward || item.buyprice > 0) << item.key;
	}
	// Rewards draw until they find an ordinary item.
	for(const auto *pool : {&pack.commonConsumablePool, &pack.uncommonConsumablePool, &pack.rareConsumablePool,
	                        &pack.uniqueConsumablePool})
		EXPECT_TRUE(std::ranges::any_of(*pool, [&](ConsumableID id) {
			// If a pool had no item that passes all these conditions, a draw that repeats until it
			// finds one would not end. An empty pool fails as well, since any_of over nothing is
			// false.
			return static_cast<int>(id) < 1000 && id != ConsumableID::캠핑키트 && id != ConsumableID::판매포션 &&
			       !std::ranges::count(pack.randomRewardFoodPool, id);
		}));
}

TEST_F(Pack, Fights)
{
	for(const BattleSetTableData &set : Rows<BattleSetTableData>("battle_sets.csv")) {
		SCOPED_TRACE(set.key);
		int enemies = 0;
		for(const std::string &enemy : set.enemy) {
			// Unused places in the row hold a null key and do not count as enemies.
			if(IsNullKey(enemy))
				continue;
			++enemies;
			// RANDOM_MONSTER is no row of its own. It stands for a draw among the characters of
			// the floor, so every floor on which the set appears must have at least one.
			if(enemy != "RANDOM_MONSTER")
				Exists(Key::GetID<CharacterID>(enemy), set.key);
			else
				for(int floor : set.appearfloors)
					EXPECT_TRUE(std::ranges::any_of(
					    Rows<CharacterTableData>("characters.csv"),
					    [&](const auto &row) { return std::ranges::count(row.randommonsterappearance, floor) > 0; }))
					    << "no monster for floor " << floor;
		}
		// Catches a set whose places are all null keys, which the loop above would let pass
		// without a word.
		EXPECT_GT(enemies, 0);
		if(!IsNullKey(set.backchar))
			Exists(Key::GetID<CharacterID>(set.backchar), set.key);
		if(!IsNullKey(set.randomevent))
			EXPECT_NE(pack.GetRandomEventTableData(Key::ExtractIndex(set.randomevent)), nullptr);
		// Day and night have their own rewards and follow the same rules.
		for(const auto &rewards : {set.day, set.night}) {
			int weights = 0;
			for(const auto &[key, weight] : {std::pair(rewards.rewardset1, rewards.weightrewardset1),
			                                 std::pair(rewards.rewardset2, rewards.weightrewardset2)})
				if(!IsNullKey(key)) {
					EXPECT_NE(pack.GetRewardSet(key), nullptr) << key;
					// Only sets that are named add their weight, so a number left beside a null
					// key cannot hide a missing weight.
					weights += weight;
				}
			// If the first set is named, there must be something to draw. A first set of weight 0
			// beside a null key of weight 5 gives a sum of 0 and fails.
			EXPECT_TRUE(weights > 0 || IsNullKey(rewards.rewardset1));
			for(const std::string &key : rewards.bonusreward)
				IsReward(key, set.key);
		}
	}
}

// Whoever lies bound behind the enemies is the one who may come along afterwards.
TEST_F(Pack, CaptivesJoinThemselves)
{
	for(const BattleSetTableData &set : Rows<BattleSetTableData>("battle_sets.csv")) {
		if(IsNullKey(set.backchar) || IsNullKey(set.randomevent))
			continue;
		// The prefixes differ, so only the numbers are compared: GETALLY_0012 fits CHAR_0012, as
		// both give 12. Triggers of other kinds are passed over.
		for(const auto &button : pack.GetRandomEventTableData(Key::ExtractIndex(set.randomevent))->btn)
			for(const std::string &trigger : button.triggers)
				if(trigger.starts_with("GETALLY_"))
					EXPECT_EQ(Key::ExtractIndex(trigger), Key::ExtractIndex(set.backchar)) << set.key;
	}
}

TEST_F(Pack, Rewards)
{
	for(const RewardSetTableData &set : Rows<RewardSetTableData>("reward_sets.csv")) {
		EXPECT_TRUE(1 <= set.rewardtier && set.rewardtier <= 6) << set.key;
		// Null keys are not skipped here as they are in Fights. A "-" ends at the last pattern of
		// IsReward and fails, so all three rewards must be filled in.
		for(const std::string &reward : {set.reward1, set.reward2, set.reward3})
			IsReward(reward, set.key);
	}
	for(const RewardPoolData &pool : Rows<RewardPoolData>("reward_pools.csv")) {
		const auto weights = {pool.c0, pool.c1, pool.c2, pool.a0, pool.a1, pool.a2, pool.a3};
		// Together the two checks make sure that the sum is positive: 0, 0, 0, 0, 0, 5, 0 passes,
		// seven zeros fail on the maximum, and a negative weight fails even if others outweigh it.
		EXPECT_GE(std::ranges::min(weights), 0) << pool.key;
		EXPECT_GT(std::ranges::max(weights), 0) << pool.key;
	}
}

TEST_F(Pack, Texts)
{
	for(const TextKeyTableData &text : Rows<TextKeyTableData>("texts.csv")) {
		SCOPED_TRACE(text.textkey);
		EXPECT_FALSE(text.kr.empty());
		EXPECT_FALSE(text.en.empty());
		EXPECT_EQ(std::ranges::count(text.kr, '<'), std::ranges::count(text.kr, '>'));
		EXPECT_EQ(std::ranges::count(text.kr, '['), std::ranges::count(text.kr, ']'));
		// "[EFFECT_0003]" shows the name of what it links, "[EFFECT_0003|bleeds]" other words.
		static const std::regex link("\\[[#*]?([^\\]|]*)(\\|[^\\]]+)?\\]");
		// Collects the bare keys: "[#EFFECT_0003|bleeds]" gives EFFECT_0003, without the mark in
		// front and the words behind the bar. A set is used because a translation may name the
		// same things in another order or more often.
		const auto linked = [](const std::string &shown) {
			std::set<std::string> keys;
			for(std::sregex_iterator found(shown.begin(), shown.end(), link), end; found != end; ++found)
				keys.insert((*found)[1].str());
			return keys;
		};
		const std::set<std::string> inKorean = linked(text.kr);
		for(const std::string &key : inKorean) {
			// GetKeyType throws for a key of a kind it does not know, so a misspelt prefix is
			// reported here and the loop goes on.
			EXPECT_NO_THROW(Key::GetKeyType(key));
			HasText(Key::GetNameKey(key));
		}
		// Both languages must link the same things, whatever words they show for them. The Korean
		// keys were checked above, so equality covers the English ones too.
		EXPECT_EQ(linked(text.en), inKorean);
		// The names of rows and effects belong to something.
		for(const auto &[prefix, exists] :
		    {std::pair<std::string, bool (*)(int)>{"EFFECT_", [](int id) { return !NameOf(EffectID(id)).empty(); }},
		     {"SKILL_", [](int id) { return !NameOf(SkillID(id)).empty(); }},
		     {"CHAR_", [](int id) { return !NameOf(CharacterID(id)).empty(); }}})
			if(text.textkey.starts_with(prefix))
				EXPECT_TRUE(exists(std::atoi(text.textkey.c_str() + prefix.size())));
	}
}

// Numbers change more often than words do.
TEST_F(Pack, OneThingIsNoPlural)
{
	// Maps the key of each description to the numbers that fill its placeholders.
	std::map<std::string, std::vector<int>> values;
	for(const SkillTableData &skill : Rows<SkillTableData>("skills.csv"))
		values[skill.key + "_DESCRIPTION"] = skill.skillvalues;
	for(const ArtifactTableData &artifact : Rows<ArtifactTableData>("artifacts.csv"))
		values[artifact.key + "_DESCRIPTION"] = artifact.artifactvalues;
	for(const ConsumableTableData &item : Rows<ConsumableTableData>("consumables.csv"))
		values[item.key + "_DESCRIPTION"] = item.consumablevalues;

	// Finds a placeholder followed by a plural, with up to two words between. In "{0} more turns"
	// it catches 0, and the row's first value must then not be 1, or players would read "1 more
	// turns".
	static const std::regex counted("\\{(\\d)\\} (\\w+ ){0,2}(points|turns|times|places|enemies|hits|stops|skills)\\b");
	for(const TextKeyTableData &text : Rows<TextKeyTableData>("texts.csv"))
		if(const auto row = values.find(text.textkey); row != values.end())
			for(std::sregex_iterator found(text.en.begin(), text.en.end(), counted), end; found != end; ++found)
				EXPECT_NE(row->second.at(std::stoul((*found)[1].str())), 1) << text.textkey << ": " << text.en;
}

TEST_F(Pack, TextsOfTheTemplates)
{
	// The quote is optional, as YAML allows a key with or without it.
	static const std::regex named("textKey: *\"?([A-Za-z0-9_]+)");
	int count = 0;
	for(const auto &file : std::filesystem::recursive_directory_iterator(engine::AssetsFolder() + "/templates")) {
		if(!file.is_regular_file())
			continue;
		// Needs a name of its own: the iterator below points into this string, and a temporary
		// would be gone before the first match is read.
		const std::string text = engine::ReadTextFile(file.path());
		for(std::sregex_iterator found(text.begin(), text.end(), named), end; found != end; ++found, ++count)
			EXPECT_TRUE(pack.HasTextKey((*found)[1].str())) << (*found)[1] << " of " << file.path().filename();
	}
	// Without a single match the loop would check nothing and still pass, for instance after the
	// property was renamed.
	EXPECT_GT(count, 0);
}

// What players are told of their luck is what the draws hold.
TEST_F(Pack, OddsAreWhatTheySay)
{
	const engine::Json draws = engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/draws.json"));
	std::vector<int> items, kinds;
	for(const auto &item : draws.at("items"))
		items.push_back(item.at("weight"));
	for(const auto &kind : draws.at("unlockKinds"))
		kinds.push_back(kind);
	// Points to the lists, so that the loop can sort them in place.
	const std::pair<std::string, std::vector<int> *> texts[] = {{"UI_TITLE_LEGACY_TREASUREHUNTPERCENTAGE", &items},
	                                                            {"UI_TITLE_LEGACY_EXCAVATIONPERCENTAGE", &kinds}};
	for(const TextKeyTableData &row : Rows<TextKeyTableData>("texts.csv"))
		for(const auto &[key, weights] : texts) {
			if(row.textkey != key)
				continue;
			// The text may list the odds in any order, so both sides are sorted. Weights 50, 30,
			// 20 and a text telling 20%, 50%, 30% both become 20, 30, 50.
			std::ranges::sort(*weights);
			// Weights count as percentages only because they add up to 100.
			EXPECT_EQ(std::accumulate(weights->begin(), weights->end(), 0), 100);
			for(const std::string &text : {row.kr, row.en}) {
				static const std::regex percent("([0-9]+)%");
				std::vector<int> told;
				for(std::sregex_iterator found(text.begin(), text.end(), percent), end; found != end; ++found)
					told.push_back(std::stoi((*found)[1]));
				std::ranges::sort(told);
				// Compares whole lists, so a percentage too many or too few fails as well. Two
				// items of weight 10 need "10%" twice in each language.
				EXPECT_EQ(told, *weights) << text;
			}
		}
	const engine::Json catalogs = engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/catalogs.json"));
	// The last parameter is there only for its type: the call hands over an empty ArtifactID or
	// ConsumableID, and ID is deduced from it.
	const auto areAs = [&catalogs]<class ID>(Rarity rarity, const std::string &catalog, ID) {
		// The name of the rarity completes the name of the catalog, as in Gacha_Artifact_Common.
		// An item without the field "drawn" counts as drawn; only an explicit false takes it out
		// of the check.
		for(const engine::Json &item : catalogs.at(catalog + std::string(NameOf(rarity))).at("items"))
			if(item.value("drawn", true))
				EXPECT_EQ(EnumExtension::GetRarity(Key::GetID<ID>(item.at("id").get<std::string>())), rarity) << item;
	};
	for(const Rarity rarity : {Rarity::Common, Rarity::Uncommon}) {
		areAs(rarity, "Gacha_Artifact_", ArtifactID());
		areAs(rarity, "Gacha_Consumable_", ConsumableID());
	}
}

// Every text that the code asks for by its whole key.
TEST_F(Pack, TextsOfTheCode)
{
	// The last character must be a letter or digit. A literal such as "UI_TITLE_" is the start of
	// a key that is put together elsewhere, and is left alone.
	static const std::regex literal("\"((NOTICE|VFX|UI|SDIALOG)_[A-Z0-9_]*[A-Z0-9])\"");
	for(const auto &file : std::filesystem::recursive_directory_iterator(engine::AssetsFolder() + "/../src")) {
		if(!file.is_regular_file())
			continue;
		const std::string code = engine::ReadTextFile(file.path());
		for(std::sregex_iterator found(code.begin(), code.end(), literal), end; found != end; ++found) {
			const std::string key = (*found)[1].str();
			// The space ends the name, so that UI_SHOP is not taken for a screen because of a
			// class UI_SHOPLIST.
			if(code.find("class " + key + ' ') != code.npos) // a screen of that name
				continue;
			const auto has = [&](const char *first, const char *second) {
				return pack.HasTextKey(key + first) && pack.HasTextKey(key + second);
			};
			// A key may also stand for a pair of texts. Half a pair is not enough: with _TITLE
			// there must be _CONTENT, and with _NAME there must be _DESCRIPTION.
			EXPECT_TRUE(pack.HasTextKey(key) || has("_TITLE", "_CONTENT") || has("_NAME", "_DESCRIPTION"))
			    << key << " of " << file.path().filename();
		}
	}
}

TEST_F(Pack, SeasonsOfTheInn)
{
	const engine::Json title = engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/title.json"));
	const std::string pictures = engine::ReadTextFile(engine::AssetsFolder() + "/looks/backgrounds.csv");
	for(const engine::Json &season : title["Events"]["Events"]) {
		const std::string name = season["Name"];
		// These entries need neither texts nor a picture.
		if(name.starts_with("JustForNotice"))
			continue;
		HasText("EVENT_" + ToUpper(name) + "_NAME");
		HasText("EVENT_" + ToUpper(name) + "_DESCRIPTION");
		// The comma closes the cell, so a season "Summer" is not satisfied by the picture of a
		// "Summer2".
		EXPECT_NE(pictures.find("Background/Event/" + name + ","), pictures.npos) << name << " has no picture";
	}
}

// A tile that a finger rests on says what it is.
TEST_F(Pack, NamesOfTiles)
{
	for(const TileType type : MembersOf<TileType>()) {
		std::string key(NameOf(type));
		// toupper is undefined for negative values, which a plain char can have for letters
		// outside ASCII; hence the unsigned char.
		std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::toupper(letter); });
		if(type != TileType::None)
			HasText(key + "_NAME");
	}
}

// Puts into one string what makes up a picture, so that equal strings mean equal pictures. The
// value "name" is left out, as with it two pictures that differ in nothing else would count as
// different.
static std::string Drawn(const std::string &icon)
{
	const engine::Look *look = engine::FindLook(icon);
	EXPECT_TRUE(look) << icon;
	// The missing look is already reported. A second icon without one gives the same empty string,
	// so it is also reported as looking like the first.
	if(!look)
		return "";
	std::string drawn = std::to_string(look->style->line) + ' ';
	for(const auto &[gap, value] : look->values)
		if(gap != "name")
			drawn += gap + '=' + value + ' ';
	return drawn;
}

TEST(Icons, TellOneEffectFromAnother)
{
	std::map<std::string, std::string> owners; // by what is drawn
	for(const EffectID id : MembersOf<EffectID>()) {
		if(static_cast<int>(id) >= 10'000)
			continue; // the whole party's look like what they give its members
		// emplace keeps an entry that is already there and returns it, so the message can name
		// both effects.
		const auto [owner, isNew] = owners.emplace(Drawn(Global_ResourceLoader::LoadIcon(id)), NameOf(id));
		EXPECT_TRUE(isNew) << NameOf(id) << " looks like " << owner->second;
	}
}

// Relics lie side by side on their bar, and items in the bag.
template <class Id> static void TellApart()
{
	// Each kind has its own map: a relic may look like an item, but not like another relic.
	std::map<std::string, std::string> owners;
	for(const Id id : MembersOf<Id>()) {
		const auto [owner, isNew] = owners.emplace(Drawn(Global_ResourceLoader::LoadIcon(id)), NameOf(id));
		EXPECT_TRUE(isNew) << NameOf(id) << " looks like " << owner->second;
	}
}
TEST(Icons, TellOneRelicFromAnother) { TellApart<ArtifactID>(); }
TEST(Icons, TellOneItemFromAnother) { TellApart<ConsumableID>(); }

// What a companion could learn lies side by side.
TEST(Icons, TellOneSkillOfACompanionFromAnother)
{
	std::map<std::string, std::string> owners; // by people and by what is drawn
	for(const SkillID id : MembersOf<SkillID>()) {
		const std::string icon = Global_ResourceLoader::LoadIcon(id), name(NameOf(id));
		// Only skills whose icon lies under an Allies folder are compared.
		if(icon.find("/Allies") == icon.npos)
			continue;
		// The name up to its last underscore tells whose skill it is, as "Warrior_" in
		// "Warrior_공격". Two people may share a drawing, one person's skills may not. A name
		// without an underscore gives an empty prefix, since npos + 1 is 0.
		const auto [owner, isNew] = owners.emplace(name.substr(0, name.rfind('_') + 1) + Drawn(icon), name);
		EXPECT_TRUE(isNew) << name << " looks like " << owner->second;
	}
}
