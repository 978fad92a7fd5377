/*
 * Checks how the tables are read: the form of keys, the names of enumerations, the refusal of
 * damaged files and the lists built for drawing. Most tests hand the loader a Source, a function
 * that returns the text of a file by its name. Pack builds such a source from a few rows, with the
 * headers of the real tables, so a renamed column shows up here. A loader also serves code that is
 * not handed one, as the last test shows.
 */
#include "core/tables/data_sheet_loader.h"

#include "core/enum_names.h"
#include "core/failures.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/skill_id.h"
#include "core/random.h"
#include "core/tables/rows.h"
#include "core/tables/text_column.h"
#include "engine/failure.h"
#include "engine/template.h"
#include "engine/ui/label.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <random>

using Cells = std::map<std::string, std::string>;
using Changes = std::map<std::string, std::vector<Cells>>;

// A pack with only these rows. The columns are those of the game's own tables; those not named are left empty.
static Global_DataSheetLoader::Source Pack(const Changes &tables)
{
	// The function keeps its own copy of the rows, since it may be called after the argument is
	// gone.
	return [tables](const std::string &file) {
		const std::string real = Global_DataSheetLoader::ReadFromPack(file);
		const std::string header = real.substr(0, real.find('\n'));
		std::string text = header + "\n";
		const auto found = tables.find(file);
		// Copies each row, because the loop below takes the cells out of it.
		for(Cells row : found == tables.end() ? std::vector<Cells>() : found->second) {
			std::string line;
			// Walks the header name by name. For "key,c0" it takes 0 to 3, then 4 to 6, and ends
			// as from becomes 7, past the size of 6.
			for(size_t from = 0; from <= header.size();) {
				const size_t to = std::min(header.find(',', from), header.size());
				const auto cell = row.extract(header.substr(from, to - from));
				// Cells are written as they stand, without quotes, so they must not contain a
				// comma or a line break. Lists inside a cell use semicolons.
				line += (from ? "," : "") + (cell ? cell.mapped() : "");
				from = to + 1;
			}
			// Each cell that found its column was taken out, so what is left has a misspelt column
			// name.
			EXPECT_TRUE(row.empty()) << file << " has no column " << row.begin()->first;
			text += line + "\n";
		}
		return text;
	};
}

TEST(Keys, NameRowsAndTexts)
{
	EXPECT_EQ(Key::GetKey(SkillID(7)), "SKILL_0007");
	// Numbers are filled up to four digits, and longer ones are kept whole.
	EXPECT_EQ(Key::GetKey(SkillID(12345)), "SKILL_12345");
	EXPECT_EQ(Key::GetKey(MagnaCartaID(3)), "CARTA_0003");
	EXPECT_EQ(Key::GetNameKey(ArtifactID(25)), "ARTIFACT_0025_NAME");
	EXPECT_EQ(Key::GetEventButtonKey("RANDOMEVENT_0003", 2), "RANDOMEVENT_0003_CHOICEBTN2");
	EXPECT_EQ(Key::ExtractIndex("BATTLEEVENT_HARKINSCHAT_3"), 3);
	EXPECT_EQ(Key::GetID<ConsumableID>("CONSUMABLE_0064"), ConsumableID::마나포션);
	EXPECT_EQ(Key::GetKeyType("CHAR_0003"), Key::Type::Character);
	// CARTA keys can be made by GetKey, but GetKeyType does not know their kind.
	EXPECT_THROW(Key::GetKeyType("CARTA_0001"), TarselNotImplementedException);
	// No number at all, something behind it, a space before it, and a number too large for an int.
	for(const char *bad : {"", "SKILL_", "SKILL_1x", "SKILL_ 1", "SKILL_99999999999"})
		EXPECT_THROW(Key::ExtractIndex(bad), TarselStringParseException) << bad;
}

TEST(Keys, SomeNameNothing)
{
	for(const char *nothing : {"", "-", "NULL"})
		EXPECT_TRUE(NullKeyExtension::IsNullKey(nothing));
	// The comparison is exact: case, a space or anything behind NULL makes it an ordinary key.
	for(const char *key : {"null", " ", "NULL_0001"})
		EXPECT_FALSE(NullKeyExtension::IsNullKey(key));
	// The first entry alone decides.
	EXPECT_TRUE(NullKeyExtension::IsNullKeyArray({"-", "GOLD_1"}));
	EXPECT_FALSE(NullKeyExtension::IsNullKeyArray({"GOLD_1", "-"}));
	EXPECT_TRUE(NullKeyExtension::IsEmptyTokens({""}));
	// Only a single empty token counts as empty, which is what splitting an empty cell leaves.
	EXPECT_FALSE(NullKeyExtension::IsEmptyTokens({"", ""}));
}

TEST(EnumNames, GoBothWays)
{
	EXPECT_EQ(NameOf(SkillID::Warrior_공격), "Warrior_공격");
	EXPECT_EQ(ParseEnum<SkillID>("Warrior_공격"), SkillID::Warrior_공격);
	// The start of a name is not enough.
	EXPECT_EQ(ParseEnum<SkillID>("Warrior_"), std::nullopt);
	EXPECT_EQ(NameOrNumber(SkillID(3003)), "3003");
	EXPECT_EQ(NameOf(Rarity::None), "None"); // a short enumeration, below zero
	EXPECT_EQ(ParseEnum<Rarity>("Beta"), Rarity::Beta);
	EXPECT_EQ(NameOf(Rarity(5)), "");
}

// What does not fit is refused, and said with its place.
TEST(Tables, RefuseWhatDoesNotFit)
{
	const struct {
		std::string file, text;
		std::vector<std::string> says;
	} cases[] = {
	    {"reward_pools.csv",
	     "key,c0,c1,c2,a0,a1,a2,a3\nA,1,2,3,4,5,6,7\nB,1,2,x,4,5,6,7\n",
	     {"reward_pools.csv:3", "B", "c2", "\"x\" is no number"}},
	    {"reward_pools.csv", "key,c0,c1,c2,a0,a1,a2\nA,1,2,3,4,5,6\n", {"reward_pools.csv:1", "a3", "missing"}},
	    {"reward_pools.csv", "key,c0,c1,c2,a0,a1,a2,a3,a4\nA,1,2,3,4,5,6,7,8\n", {"reward_pools.csv:1", "a4"}},
	    {"reward_pools.csv",
	     "key,c0,c1,c2,a0,a1,a2,a3\nA,1,2,3,4,5,6,7\nA,1,2,3,4,5,6,7\n",
	     {"reward_pools.csv:3", "A", "line 2"}},
	    {"reward_pools.csv", "key,c0,c1,c2,a0,a1,a2,a3\nA,1,2\n", {"reward_pools.csv:2", "3 cells"}},
	    {"reward_pools.csv", "", {"reward_pools.csv:1", "empty"}},
	    {"reward_pools.csv", "key,c0,c1,c2,a0,a1,a2,a3\n\"A,1,2,3,4,5,6,7\n", {"reward_pools.csv:2", "does not end"}},
	    {"oaths.csv",
	     "key,dependency,difficulty,values,activation\nCARTA_0001,CARTA_0099,1,1,TRUE\n",
	     {"oaths.csv:2", "CARTA_0001", "dependency", "CARTA_0099"}},
	    {"oaths.csv", "key,dependency,difficulty,values,activation\nCARTA_1,,1,1,TRUE\n", {"oaths.csv:2", "CARTA_1"}},
	    {"oaths.csv",
	     "key,dependency,difficulty,values,activation\nCARTA_0001,,1,1,yes\n",
	     {"oaths.csv:2", "activation", "yes"}},
	};
	for(const auto &bad : cases)
		try {
			// The other tables come with their header only, so nothing but the damaged one can
			// cause the failure.
			Global_DataSheetLoader loader(
			    [&](const std::string &file) { return file == bad.file ? bad.text : Pack({})(file); });
			// Reached only if the constructor did not throw.
			ADD_FAILURE() << "accepted: " << bad.text;
		} catch(const engine::DataError &failure) {
			for(const std::string &word : bad.says)
				EXPECT_NE(std::string(failure.what()).find(word), std::string::npos) << failure.what();
		}
	// The refused loaders above must not stay behind as the current instance.
	EXPECT_THROW(Global_DataSheetLoader::Instance(), TarselNotImplementedException);

	// The party "hh" is refused, while "hs" is accepted in the next test.
	EXPECT_THROW(Global_DataSheetLoader(Pack({{"dl_events.csv", {{{"key", "DLEVENT_1"}, {"party", "hh"}}}}})),
	             engine::DataError);
	EXPECT_THROW(
	    Global_DataSheetLoader(Pack({{"battle_sets.csv", {{{"key", "BATTLESET_0001"}, {"tiletype", "BOS"}}}}})),
	    engine::DataError);
}

TEST(Tables, ListWhatIsDrawnFrom)
{
	// Each row is here for one rule: switched off, not drawable, fish, food, a floor of -1, a
	// weight of 0, a commented key or an empty key.
	const Global_DataSheetLoader pack(Pack({
	    {"artifacts.csv",
	     {{{"key", "ARTIFACT_0000"}, {"rarity", "0"}, {"randomreward", "TRUE"}, {"isonoff", "TRUE"}},
	      {{"key", "ARTIFACT_0001"}, {"rarity", "0"}, {"randomreward", "TRUE"}, {"isonoff", "FALSE"}},
	      {{"key", "ARTIFACT_0005"}, {"rarity", "0"}, {"randomreward", "FALSE"}, {"isonoff", "TRUE"}}}},
	    {"consumables.csv",
	     {{{"key", "CONSUMABLE_0030"}, {"rarity", "1"}, {"isfish", "TRUE"}, {"isonoff", "TRUE"}},
	      {{"key", "CONSUMABLE_0031"},
	       {"rarity", "4"},
	       {"randomreward", "TRUE"},
	       {"isfood", "TRUE"},
	       {"isonoff", "TRUE"}}}},
	    {"battle_sets.csv",
	     {{{"key", "BATTLESET_0001"}, {"tiletype", "ELITE"}, {"appearfloors", "1;-1;3"}},
	      {{"key", "BATTLESET_0002"}, {"tiletype", "EVENT"}, {"appearfloors", "1"}}}},
	    {"random_events.csv",
	     {{{"key", "RANDOMEVENT_0001"}, {"appearweight", "0"}, {"appearfloors", "1"}},
	      {{"key", "RANDOMEVENT_0002"}, {"appearweight", "3"}, {"appearfloors", "1"}}}},
	    {"dl_events.csv",
	     {{{"key", "DLEVENT_1"}, {"party", "hs"}},
	      {{"key", "#DLEVENT_2"}, {"party", "hs"}},
	      {{"key", "DLEVENT_3"}, {"party", "-"}},
	      {{"key", ""}, {"party", "-"}},
	      {{"key", "DLEVENT_4"}, {"party", "hs"}}}},
	}));

	// A row that is switched off is not loaded at all, so it cannot be found by its id either.
	EXPECT_EQ(pack.GetTableData(ArtifactID(1)), nullptr);
	EXPECT_EQ(pack.GetAllArtifactIDs(), (std::vector{ArtifactID(0), ArtifactID(5)}));
	// Artifact 5 exists but may not be drawn, so it is missing only here.
	EXPECT_EQ(pack.commonArtifactPool, std::vector{ArtifactID(0)});
	EXPECT_EQ(pack.uncommonFishPool, std::vector{ConsumableID(30)});
	EXPECT_EQ(pack.randomRewardFoodPool, std::vector{ConsumableID(31)});
	// Fish have pools of their own and do not appear among the ordinary items.
	EXPECT_TRUE(pack.uncommonConsumablePool.empty());

	EXPECT_EQ(pack.GetBattleSetTable(CombatTileType::Elite, 3).front(), pack.GetBattleSetTableData(1));
	// The row lists -1 among its floors, yet asking for that floor is an error.
	EXPECT_THROW(pack.GetBattleSetTable(CombatTileType::Elite, -1), TarselException);
	// An unknown kind of tile gives an empty list instead of an exception.
	EXPECT_EQ(pack.GetBattleSetTable(CombatTileType(6), 3).data(), nullptr);
	EXPECT_NE(pack.GetBattleSetTableData(2), nullptr);
	// Event 1 has the weight 0 and is left out of the draw.
	ASSERT_EQ(pack.GetRandomEventTable(1).size(), 1u);
	EXPECT_EQ(pack.GetRandomEventTable(1).front()->index, 2);
	EXPECT_TRUE(pack.GetRandomEventTable(2).empty());

	ASSERT_EQ(pack.GetPossibleDLEvent_PartyCombi("hs").size(), 1u);
	EXPECT_NE(pack.GetDLEventTableData("DLEVENT_3"), nullptr);
	// The row with the empty key ends the table, so DLEVENT_4 behind it is not read. The row with
	// "#" is only skipped, as DLEVENT_3 after it is found.
	EXPECT_EQ(pack.GetDLEventTableData("DLEVENT_4"), nullptr);
}

TEST(Tables, DrawMonstersOfTheFloor)
{
	const Global_DataSheetLoader pack(Pack({{"characters.csv",
	                                         {{{"key", "CHAR_1000"}, {"randommonsterappearance", "1"}},
	                                          {{"key", "CHAR_1001"}, {"randommonsterappearance", "2"}},
	                                          {{"key", "CHAR_1002"}, {"randommonsterappearance", "1;2"}}}}}));
	// Asked before Init on purpose: without a candidate there is nothing to draw, so no stream is
	// needed.
	EXPECT_EQ(pack.GetRandomMonsterTableData(3), nullptr);
	Global_Random::Init();
	std::map<std::string, int> drawn;
	// With two candidates, 100 draws make it practically certain that both turn up.
	for(int i = 0; i < 100; ++i)
		++drawn[pack.GetRandomMonsterTableData(1)->key];
	Global_Random::ClearAll();
	EXPECT_EQ(drawn.size(), 2u);
	EXPECT_FALSE(drawn.contains("CHAR_1001"));
}

TEST(Tables, KeepTextsAsTheyStand)
{
	// Holds what spreadsheets tend to write: a byte order mark, CRLF, a quoted cell with a line
	// break and doubled quotes, a commented row, a blank line and a last line without an end.
	const Global_DataSheetLoader::Source source = [](const std::string &file) {
		return file != "texts.csv" ? Pack({})(file)
		                           : "\xEF\xBB\xBFtextkey,kr,en,jp,cn\r\n"
		                             "A_NAME,\"한 줄,\n\"\"둘째\"\"\",,,\r\n"
		                             "#B,주석,,,\r\n"
		                             "\r\n"
		                             "C,끝,end,,";
	};
	{
		textColumn = &TextKeyTableData::en;
		const Global_DataSheetLoader english(source);
		// textColumn is global and must be set back for the tests that follow. The loader took its
		// texts when it was built, so it still answers in English.
		textColumn = &TextKeyTableData::kr;
		EXPECT_EQ(english.GetTextByKey("C"), "end");
	}
	const Global_DataSheetLoader pack(source);
	EXPECT_EQ(pack.GetNameByKey("A"), "한 줄,\n\"둘째\"");
	EXPECT_EQ(pack.GetTextByKey("C"), "끝");
	// A key without a text comes back as it is, which makes the gap visible, while a null key
	// gives an empty text.
	EXPECT_EQ(pack.GetTextByKey("#B"), "#B");
	EXPECT_EQ(pack.GetTextByKey("NULL"), "");
	EXPECT_EQ(pack.GetNameByID(SkillID(7)), "SKILL_0007_NAME");
}

TEST(ConstantKey, FillsTheLabelBesideIt)
{
	const Global_DataSheetLoader pack(Pack({{"texts.csv", {{{"textkey", "A"}, {"kr", "가"}}}}}));
	const std::string folder = engine::AssetsFolder();
	// The random number keeps test runs at the same time from sharing a folder.
	const std::filesystem::path assets =
	    std::filesystem::temp_directory_path() / ("assets" + std::to_string(std::random_device()()));
	std::filesystem::create_directories(assets / "templates");
	// The temporary stream is closed at the end of the statement, so the file is complete before
	// it is read.
	std::ofstream(assets / "templates/Title.yaml")
	    << "components:\n  - Label: {text: old}\n  - ConstantKey: {textKey: A}\n";
	engine::SetAssetsFolder(assets);
	engine::Object &title = engine::Instantiate("Title");
	// The assets folder is a global setting, so it is put back before the temporary folder is
	// removed.
	engine::SetAssetsFolder(folder);
	std::filesystem::remove_all(assets);
	// ConstantKey looks up its key in the loaded tables and replaces "old" in the Label of the
	// same object.
	EXPECT_EQ(title.Get<engine::Label>()->GetText(), "가");
}
