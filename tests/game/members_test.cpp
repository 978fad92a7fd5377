// Holds what the code knows against what the tables say, both ways: a member of a family needs its row, its texts and a
// picture of its own, and a row needs its member.
#include "artifacts/artifact.h"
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
#include "engine/template.h"
#include "engine/text_file.h"
#include "game/pack.h"
#include "items/achievement.h"
#include "items/consumable.h"
#include "items/run_modifiers.h"
#include "items/score.h"
#include "skills/skill_set.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>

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

}
