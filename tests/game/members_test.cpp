// Holds what the code knows against what the tables say, both ways: a member of a family needs its row, its texts and a
// picture of its own, and a row needs its member.
#include "artifacts/artifact.h"
#include "campaign/companion_lines.h"
#include "campaign/skill_tree.h"
#include "characters/ally_character.h"
#include "core/enum_names.h"
#include "core/ids/consumable_id.h"
#include "core/resource_loader.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/row_columns.h"
#include "core/tables/rows.h"
#include "core/tables/table_reader.h"
#include "core/text.h"
#include "effects/effect.h"
#include "engine/drawing/looks.h"
#include "engine/json.h"
#include "engine/template.h"
#include "engine/text_file.h"
#include "game/pack.h"
#include "items/achievement.h"
#include "items/consumable.h"
#include "items/run_modifiers.h"
#include "items/score.h"
#include "skills/skill_set.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace {

struct FamilyMembers : testing::Test {
	// Every picture that a table of looks names by itself; a "*" stands for all that have none.
	static bool HasOwnPicture(const std::string &path)
	{
		static const std::set<std::string> pictures = [] {
			std::set<std::string> found;
			for(const auto &file : std::filesystem::directory_iterator(engine::AssetsFolder() + "/looks")) {
				if(file.path().extension() != ".csv")
					continue;
				std::ifstream stream(file.path());
				for(std::string line; std::getline(stream, line);)
					found.insert(line.substr(0, line.find(',')));
			}
			return found;
		}();
		return pictures.contains(path);
	}
	static void HasText(const std::string &key) { EXPECT_TRUE(pack.HasTextKey(key)) << "there is no text " << key; }

	template <class Row, class TableRow> static void BothAreThere(const std::string &table)
	{
		std::set<int> numbers;
		for(const TableRow &row : ReadRows<TableRow>(table, Global_DataSheetLoader::ReadFromPack(table))) {
			const int number = Key::ExtractIndex(row.key);
			numbers.insert(number);
			EXPECT_TRUE(Members<Row>::Find(static_cast<decltype(Row::id)>(number)))
			    << "the code has no member for " << row.key;
		}
		for(const Row *row : Members<Row>::List())
			EXPECT_TRUE(numbers.contains(static_cast<int>(row->id)))
			    << table << " has no row for member " << static_cast<int>(row->id);
	}
};

TEST_F(FamilyMembers, HaveRowsAndRowsHaveMembers)
{
	BothAreThere<SkillRow, SkillTableData>("skills.csv");
	BothAreThere<ArtifactRow, ArtifactTableData>("artifacts.csv");
	BothAreThere<ConsumableRow, ConsumableTableData>("consumables.csv");
	BothAreThere<CharacterRow, CharacterTableData>("characters.csv");
	BothAreThere<MagnaCartaRow, MagnaCartaTableData>("oaths.csv");
	BothAreThere<ScoreRow, ScoreTableData>("scores.csv");
	BothAreThere<AchievementRow, AchievementTableData>("achievements.csv");
}

TEST_F(FamilyMembers, HaveTextsAndPictures)
{
	for(const SkillRow *row : Members<SkillRow>::List())
		EXPECT_TRUE(HasOwnPicture(Global_ResourceLoader::LoadIcon(row->id)))
		    << "no icon of its own: " << NameOf(row->id);
	for(const ArtifactRow *row : Members<ArtifactRow>::List())
		EXPECT_TRUE(HasOwnPicture(Global_ResourceLoader::LoadIcon(row->id)))
		    << "no icon of its own: " << NameOf(row->id);
	for(const ConsumableRow *row : Members<ConsumableRow>::List())
		EXPECT_TRUE(HasOwnPicture(Global_ResourceLoader::LoadIcon(row->id)))
		    << "no icon of its own: " << NameOf(row->id);
	for(const CharacterRow *row : Members<CharacterRow>::List()) {
		EXPECT_TRUE(HasOwnPicture("Character/" + std::string(NameOf(row->id)))) << "no figure: " << NameOf(row->id);
		if(row->playedByUser) // the party's page says what they are like
			HasText(Key::GetDescriptionKey(row->id));
		for(const auto &traits : {row->innate, GetInnateEffects(row->id)})
			for(const EffectID trait : traits) {
				HasText(Key::GetNameKey(trait));
				HasText(Key::GetDescriptionKey(trait));
			}
	}
	for(const EffectRow *row : Members<EffectRow>::List()) {
		const bool isSeen = !Has(row->look, EffectLook::Hidden) || Has(row->properties, EffectProperty::고유특성);
		if(!isSeen)
			continue;
		HasText(Key::GetNameKey(row->id));
		HasText(Key::GetDescriptionKey(row->id));
		EXPECT_TRUE(HasOwnPicture(Global_ResourceLoader::LoadIcon(row->id)))
		    << "no icon of its own: " << NameOf(row->id);
	}
	for(const AchievementRow *row : Members<AchievementRow>::List()) {
		if(!row->rule) // nobody can reach it, and nobody sees it
			continue;
		HasText(Key::GetNameKey(Key::Make("ACHIEVEMENT", row->id)));
		HasText(Key::GetDesconditionKey(Key::Make("ACHIEVEMENT", row->id)));
	}
	for(const ScoreRow *row : Members<ScoreRow>::List())
		HasText(Key::GetNameKey(Key::Make("SCORE", row->id)));
	for(const auto &row :
	    ReadRows<RandomEventTableData>("random_events.csv", Global_DataSheetLoader::ReadFromPack("random_events.csv")))
		EXPECT_TRUE(HasOwnPicture(Global_ResourceLoader::LoadRandomEventCutScene(row.index / 10 * 10)))
		    << "no picture of its own: " << row.key;
}

// Its card has little more than an icon for each of them.
TEST_F(FamilyMembers, TellTheirSkillsApart)
{
	for(const CharacterID id : MembersOf<CharacterID>()) {
		const CharacterTableData *data = pack.GetTableData(id);
		std::map<std::string, SkillID> seen;
		for(const SkillID skill : data ? data->unitskills : std::vector<SkillID>{}) {
			const engine::Look *look = engine::FindLook(Global_ResourceLoader::LoadIcon(skill));
			std::string picture;
			for(const char *gap : {"$emoji", "$mark", "$hue", "$tint"})
				if(const std::string *value = look ? look->Fill(gap) : nullptr)
					picture += gap + *value;
			const auto [other, isNew] = seen.try_emplace(picture, skill);
			EXPECT_TRUE(isNew) << NameOf(id) << " has one icon for " << NameOf(other->second) << " and "
			                   << NameOf(skill);
		}
	}
}

// A class, a companion, a monster or a book knows it, or a rule names it besides its own row.
TEST_F(FamilyMembers, SkillsCanBeKnownByAnybody)
{
	std::set<SkillID> known;
	for(const CharacterID id : MembersOf<CharacterID>()) {
		for(const auto &ranges : {Global_CampaignData::스킬트리::SkillsOf(id), Global_SkillSetLoader::SkillsOf(id)})
			for(const SkillRange &range : ranges)
				for(int skill = static_cast<int>(range.first); skill <= static_cast<int>(range.last); ++skill)
					known.insert(static_cast<SkillID>(skill));
		if(const CharacterTableData *data = pack.GetTableData(id))
			known.insert(data->unitskills.begin(), data->unitskills.end());
	}
	for(const ConsumableRow *row : Members<ConsumableRow>::List())
		if(Has(row->properties, ConsumableProperty::SkillBook))
			known.insert(static_cast<SkillID>(static_cast<int>(row->id) + 5000));

	std::string code;
	for(const auto &file : std::filesystem::recursive_directory_iterator(engine::AssetsFolder() + "/../src")) {
		if(file.path().extension() != ".cpp" && file.path().extension() != ".h")
			continue;
		code += engine::ReadTextFile(file.path());
	}
	const auto countNamed = [&code](const std::string &name) {
		int count = 0;
		for(std::size_t at = 0; (at = code.find(name, at)) != code.npos; at += name.size())
			++count;
		return count;
	};
	for(const SkillRow *row : Members<SkillRow>::List())
		if(!known.contains(row->id) && (row->build || row->rule)) // the others only stand for what an artifact does
			EXPECT_GT(countNamed(std::string(NameOf(row->id))), 1) << "nobody can know " << NameOf(row->id);
}

// What a run, the inn or a season can bring somebody: the rows that give it, or a line of a rule that does.
struct WaysToGet : FamilyMembers {
	WaysToGet()
	{
		const auto read = []<class Row>(const char *table, Row *) {
			return ReadRows<Row>(table, Global_DataSheetLoader::ReadFromPack(table));
		};
		for(const auto &event : read("random_events.csv", static_cast<RandomEventTableData *>(nullptr)))
			for(const auto &button : event.btn) {
				Take(button.triggers);
				Take({button.next});
			}
		for(const auto &talk : read("dl_events.csv", static_cast<DLEventTableData *>(nullptr))) {
			Take(talk.triggers);
			for(const auto &answer : talk.choicebtn) {
				Take(answer.triggers);
				Take({answer.next});
			}
		}
		for(const auto &set : read("reward_sets.csv", static_cast<RewardSetTableData *>(nullptr)))
			Take({set.reward1, set.reward2, set.reward3});
		for(const auto &achievement : read("achievements.csv", static_cast<AchievementTableData *>(nullptr)))
			if(achievement.isonoff)
				Take({achievement.reward});
		fights = read("battle_sets.csv", static_cast<BattleSetTableData *>(nullptr));
		for(const auto &fight : fights) {
			Take({fight.enemy.begin(), fight.enemy.end()});
			Take({fight.backchar, fight.randomevent});
			Take(fight.day.bonusreward);
			Take(fight.night.bonusreward);
		}
		const engine::Json inn = engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/catalogs.json"));
		TakeFrom(inn);
		for(const auto &file : std::filesystem::recursive_directory_iterator(engine::AssetsFolder() + "/../src"))
			if(file.is_regular_file() && file.path().string().find("/devtools/") == std::string::npos) {
				std::istringstream text(engine::ReadTextFile(file.path()));
				for(std::string line; std::getline(text, line);)
					code.push_back(line);
			}
	}
	void TakeFrom(const engine::Json &shelf) // what is bought at the inn
	{
		if(shelf.is_object() && shelf.contains("gives"))
			Take(shelf["gives"].get<std::vector<std::string>>());
		else if(shelf.is_structured())
			for(const engine::Json &each : shelf)
				TakeFrom(each);
	}
	void Take(const std::vector<std::string> &keys)
	{
		for(const std::string &key : keys) {
			const std::vector<std::string_view> tokens = Split(key, '_');
			const bool hasAmount = tokens[0] == "EFFECT" || tokens[0] == "#EFFECT"; // EFFECT_11000_4
			std::string word(tokens[0].substr(tokens[0].starts_with('#')));
			word = word == "GETA" || word == "REPLACEA"                                             ? "ARTIFACT"
			       : word == "GETALLY" || word == "BUYSLAVE" || word == "ALLY" || word == "UPGRADE" ? "CHAR"
			                                                                                        : word;
			if(tokens.size() > 1)
				given.insert({word, std::atoi(std::string(tokens[hasAmount ? 1 : tokens.size() - 1]).c_str())});
		}
	}
	template <class ID> bool IsGiven(const char *word, ID id) const
	{
		return given.contains({word, static_cast<int>(id)});
	}
	// A line with one of the words that names it, whole.
	bool IsGivenByRule(std::string_view name, std::initializer_list<std::string_view> words) const
	{
		const auto isLetter = [](char letter) { return letter == '_' || (letter & 0x80) || std::isalnum(letter); };
		return std::ranges::any_of(code, [&](const std::string &line) {
			if(std::ranges::none_of(words, [&](std::string_view word) { return line.find(word) != line.npos; }))
				return false;
			for(std::size_t at = line.find(name); at != line.npos; at = line.find(name, at + 1))
				if((at == 0 || !isLetter(line[at - 1])) &&
				   (at + name.size() == line.size() || !isLetter(line[at + name.size()])))
					return true;
			return false;
		});
	}

	std::set<std::pair<std::string, int>> given;
	std::vector<BattleSetTableData> fights;
	std::vector<std::string> code;
};

TEST_F(WaysToGet, Relics)
{
	const auto isInRange = [](ArtifactID id, int first, int last) {
		return first <= static_cast<int>(id) && static_cast<int>(id) <= last;
	};
	for(const ArtifactRow *row : Members<ArtifactRow>::List()) {
		const ArtifactTableData *data = pack.GetTableData(row->id);
		if(!data || data->randomreward || isInRange(row->id, 3200, 3209) || isInRange(row->id, 6000, 6032))
			continue; // ranks and the answers at the inn go by their numbers
		EXPECT_TRUE(IsGiven("ARTIFACT", row->id) ||
		            IsGivenByRule(NameOf(row->id), {"AddNew유물(", "Replace유물(", "Cursed<",
		                                            ".artifact = ", "return Art", "list.insert(", "Artifact::Create("}))
		    << "nobody can find " << NameOf(row->id);
	}
}

TEST_F(WaysToGet, Items)
{
	bool drawsUnique = false;
	for(const auto &event :
	    ReadRows<RandomEventTableData>("random_events.csv", Global_DataSheetLoader::ReadFromPack("random_events.csv")))
		for(const auto &button : event.btn)
			drawsUnique = drawsUnique || std::ranges::count(button.triggers, "RANDOM_UNIQUE_CONSUMABLE");
	for(const ConsumableRow *row : Members<ConsumableRow>::List()) {
		const ConsumableTableData *data = pack.GetTableData(row->id);
		if(!data || row->id == ConsumableID::None || Has(row->properties, ConsumableProperty::Promise))
			continue;
		const bool isDrawn = data->randomreward && (data->rarity != Rarity::Unique || drawsUnique);
		EXPECT_TRUE(isDrawn || IsGiven("CONSUMABLE", row->id) ||
		            IsGivenByRule(NameOf(row->id), {"TryAdd소모품(", "소모품획득(", "Key::GetKey(",
		                                            "const ConsumableID pouches[]", "희귀유물주머니, "}))
		    << "nobody can find " << NameOf(row->id);
	}
}

TEST_F(WaysToGet, EffectsOfTheParty)
{
	for(const EffectRow *row : Members<EffectRow>::List()) {
		const std::string_view name = NameOf(row->id);
		if(name.starts_with("Outer_") && !name.starts_with("Outer_Inv_"))
			EXPECT_TRUE(IsGiven("EFFECT", row->id) || IsGivenByRule(name, {"Add효과(", "Lasts<", "return {Outer_"}))
			    << "nothing brings " << name;
	}
}

TEST_F(WaysToGet, FightsAndWhoIsMetInThem)
{
	for(const BattleSetTableData &fight : fights)
		if(fight.appearweight == 0)
			EXPECT_TRUE(IsGiven("BATTLESET", fight.index) ||
			            IsGivenByRule(std::to_string(fight.index), {"BATTLESET_", "= ", "{"}))
			    << "nothing leads to " << fight.key;
	for(const CharacterRow *row : Members<CharacterRow>::List()) {
		if(!Global_CampaignData::스킬트리::SkillsOf(row->id).empty()) // a class of a hero
			continue;
		const CompanionLine *line = CompanionLine::Of(row->id); // they grow into one another
		const auto isMet = [this](CharacterID id) {
			return IsGiven("CHAR", id) ||
			       IsGivenByRule(NameOf(id), {"CreateNewCharacter", "Call<", "Calls<", "CallTo(", "GetCharacterData(",
			                                  "return CharacterID::", "constexpr Golem ", "영혼석, ", "Invite("});
		};
		EXPECT_TRUE(isMet(row->id) || (line && std::ranges::any_of(line->stages, isMet)))
		    << "nobody can meet " << NameOf(row->id);
	}
}

TEST_F(WaysToGet, EventsThatOthersLeadTo)
{
	for(const auto &event :
	    ReadRows<RandomEventTableData>("random_events.csv", Global_DataSheetLoader::ReadFromPack("random_events.csv")))
		if(event.appearweight == 0)
			EXPECT_TRUE(IsGiven("RANDOMEVENT", event.index) ||
			            IsGivenByRule(std::to_string(event.index), {"Event", "DEFAULT_RANDOMEVENT"}))
			    << "nothing leads to " << event.key;
}

// Nobody could ever reach a goal without a rule.
TEST_F(WaysToGet, GoalsOfARun)
{
	for(const int index : pack.GetPossibleScoreIDs())
		EXPECT_TRUE(Members<ScoreRow>::Find(index) &&
		            (Members<ScoreRow>::Find(index)->rule || Members<ScoreRow>::Find(index)->scoreValue))
		    << "score " << index;
	for(const int index : pack.GetPossibleAchievementIDs())
		EXPECT_TRUE(Members<AchievementRow>::Find(index) && Members<AchievementRow>::Find(index)->rule)
		    << "achievement " << index;
}

}
