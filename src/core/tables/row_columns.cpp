/*
 * Turns the text of a table into typed rows and settles which column fills which field. ReadRows
 * steps a TableReader through the file and, for each row that has a key, calls the Columns
 * overload that fits the row type. The type of the field then picks how the reader parses and
 * checks the cell. Columns are found by name, so their order in the file is free, but a missing
 * one is an error, and so is one that no Columns asks for unless its name starts with "dev".
 */
#include "core/tables/row_columns.h"

#include "core/ids/artifact_id.h"
#include "core/ids/character_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/magna_carta_id.h"
#include "core/ids/skill_id.h"
#include "core/tables/rows.h"
#include "core/tables/table_reader.h"

// Every read has to run for each row, in the same order, whatever the cells hold: the reader finds
// a column by name only for the first row and goes by position afterwards. A read skipped for one
// row would hand the following fields the wrong cells.
static void Columns(CharacterTableData &row, TableReader &read)
{
	read.RowKey(row.key, row.id);
	read("hp", row.hp);
	// Each part of the cell has to be a full key with a known identifier, written as in
	// "SKILL_0007;SKILL_0012"; "-" or an empty cell leaves the list empty.
	read("unitskills", row.unitskills);
	read("randommonsterappearance", row.randommonsterappearance);
}

static void Columns(SkillTableData &row, TableReader &read)
{
	read.RowKey(row.key, row.id);
	read("isactiveskill", row.isactiveskill);
	read("prevskills", row.prevskills);
	// Stays without a value for an empty cell, "-" or "NULL".
	read("replacedskill", row.replacedskill);
	read("skillpointrequired", row.skillpointrequired);
	read("actionpointrequired", row.actionpointrequired);
	read("skilltype", row.skilltype);
	read("range", row.range);
	read("skillvalues", row.skillvalues);
}

static void Columns(ArtifactTableData &row, TableReader &read)
{
	read.RowKey(row.key, row.id);
	// An empty cell counts as rarity 0, and a number that names no rarity is an error.
	read("rarity", row.rarity);
	read("randomreward", row.randomreward);
	read("buyprice", row.buyprice);
	read("artifactvalues", row.artifactvalues);
	read("isonoff", row.isonoff);
}

static void Columns(ConsumableTableData &row, TableReader &read)
{
	read.RowKey(row.key, row.id);
	read("rarity", row.rarity);
	read("startconsumableweight", row.startconsumableweight);
	read("unlockcondition", row.unlockcondition);
	read("randomreward", row.randomreward);
	read("isfood", row.isfood);
	read("isfish", row.isfish);
	read("buyprice", row.buyprice);
	read("isusableinworld", row.isusableinworld);
	read("isusableincombat", row.isusableincombat);
	read("consumablevalues", row.consumablevalues);
	read("isonoff", row.isonoff);
}

static void Columns(BattleSetTableData &row, TableReader &read)
{
	// "BATTLESET_0012" gives index 12, while "BATTLESET_12" fails, because the key is built again
	// from the number and compared.
	read.RowKey(row.key, "BATTLESET", row.index);
	read("appearconditions", row.appearconditions);
	static constexpr std::string_view tiles[] = {"PEOPLE", "MONSTER", "HARDMONSTER", "ULTRAMONSTER",
	                                             "ELITE",  "BOSS",    "EVENT"};
	// A misspelt word fails here with its line and column; without the list it would only become
	// TileType::None in ToTileType.
	read("tiletype", row.tiletype, tiles);
	// The places are kept as text and not read as identifiers, since "RANDOM_MONSTER" may stand
	// where a character's key would.
	read("enemyfront", row.enemy[0]);
	read("enemymiddle", row.enemy[1]);
	read("enemyback", row.enemy[2]);
	read("enemyfrontevents", row.enemyevents[0]);
	read("enemymiddleevents", row.enemyevents[1]);
	read("enemybackevents", row.enemyevents[2]);
	read("appearweight", row.appearweight);
	read("appearfloors", row.appearfloors);
	read("appeardifficulties", row.appeardifficulties);
	read("dayrewardset1", row.day.rewardset1);
	read("dayweightrewardset1", row.day.weightrewardset1);
	read("dayrewardset2", row.day.rewardset2);
	read("dayweightrewardset2", row.day.weightrewardset2);
	read("bonusrewardday", row.day.bonusreward);
	read("nightrewardset1", row.night.rewardset1);
	read("nightweightrewardset1", row.night.weightrewardset1);
	read("nightrewardset2", row.night.rewardset2);
	read("nightweightrewardset2", row.night.weightrewardset2);
	read("bonusrewardnight", row.night.bonusreward);
	read("backchar", row.backchar);
	read("randomevent", row.randomevent);
}

static void Columns(RewardSetTableData &row, TableReader &read)
{
	// The key may be any text that no other row of the table has; no number is taken from it.
	read.RowKey(row.key);
	read("rewardtier", row.rewardtier);
	read("reward1", row.reward1);
	read("reward2", row.reward2);
	read("reward3", row.reward3);
}

static void Columns(RewardPoolData &row, TableReader &read)
{
	read.RowKey(row.key);
	read("c0", row.c0);
	read("c1", row.c1);
	read("c2", row.c2);
	read("a0", row.a0);
	read("a1", row.a1);
	read("a2", row.a2);
	read("a3", row.a3);
}

static void Columns(BattleEventTableData &row, TableReader &read)
{
	read.RowKey(row.key);
	read("triggerwithoutchoice", row.triggerwithoutchoice);
	static constexpr std::string_view triggers[] = {
	    "MEET",           "DIE",         "SURRENDER",       "LL_PHASE1",          "LL_PHASE2",
	    "LL_CURE",        "LL_CANCEL",   "GILIA_PHASE",     "GILIA_DIE",          "HARKINS_PHASE",
	    "HARKINS_SPHASE", "HARKINS_DIE", "TRUEHARKINS_DIE", "LASTRYSLAYER_PHASE", "LASTRYSLAYER_DIE",
	    "QUEN_PHASE",     "QUEN_DIE",    "DOCTOR_PHASE"};
	read("eventtriggertype", row.eventtriggertype, triggers);
	read("starttalkpop1", row.starttalkpop[0]);
	read("starttalkpop2", row.starttalkpop[1]);
	read("starttalkpop3", row.starttalkpop[2]);
	int number = 0;
	for(BattleEventTableData::Choice &choice : row.choicebtn) {
		// Gives choicebtn1 to choicebtn3, one for each element of the array. A longer array needs
		// the further columns in the file too, since a missing column is an error.
		const std::string name = "choicebtn" + std::to_string(++number);
		read(name, choice.text);
		read(name + "endtalkpop", choice.endtalkpop);
		read(name + "nextevent", choice.nextevent);
		read(name + "conditions", choice.conditions);
		read(name + "triggers", choice.triggers);
	}
}

static void Columns(RandomEventTableData &row, TableReader &read)
{
	read.RowKey(row.key, "RANDOMEVENT", row.index);
	read("appearweight", row.appearweight);
	read("appearfloors", row.appearfloors);
	read("appearconditions", row.appearconditions);
	read("isautochoice", row.isautochoice);
	int number = 0;
	for(RandomEventTableData::Button &button : row.btn) {
		const std::string name = "btn" + std::to_string(++number);
		read(name + "condition", button.condition);
		read(name + "triggers", button.triggers);
		read(name + "next", button.next);
	}
}

static void Columns(DLEventTableData &row, TableReader &read)
{
	read.RowKey(row.key);
	read("type", row.type);
	// The allowed words are kept with the row type. "-" and an empty cell pass as well.
	read("party", row.party, DLEventTableData::parties);
	read("always", row.always);
	read("conditions", row.conditions);
	read("triggers", row.triggers);
	int number = 0;
	for(DLEventTableData::Choice &choice : row.choicebtn) {
		const std::string name = "choicebtn" + std::to_string(++number);
		read(name, choice.text);
		read(name + "conditions", choice.conditions);
		read(name + "triggers", choice.triggers);
		read(name + "next", choice.next);
	}
}

static void Columns(ScoreTableData &row, TableReader &read)
{
	read.RowKey(row.key, "SCORE", row.index);
	read("prevscore", row.prevscore);
	read("activation", row.activation);
	read("conditionvalue", row.conditionvalue);
	read("scorevalue", row.scorevalue);
}

static void Columns(AchievementTableData &row, TableReader &read)
{
	read.RowKey(row.key, "ACHIEVEMENT", row.index);
	read("isonoff", row.isonoff);
	read("category", row.category);
	read("isstackable", row.isstackable);
	read("conditionvalue", row.conditionvalue);
	read("reward", row.reward);
	read("grade", row.grade);
}

static void Columns(MagnaCartaTableData &row, TableReader &read)
{
	// The keys of this table begin with "CARTA", as Key::Prefix says, and so do those listed under
	// dependency.
	read.RowKey(row.key, row.id);
	read("dependency", row.dependency);
	read("difficulty", row.difficulty);
	read("values", row.values);
	read("activation", row.activation);
}

static void Columns(TextKeyTableData &row, TableReader &read)
{
	// The key column has another name here, so Unique is called directly; RowKey would ask for
	// "key".
	read.Unique("textkey", row.textkey);
	read("kr", row.kr);
	read("en", row.en);
	read("jp", row.jp);
	read("cn", row.cn);
}

// The reader keeps only a view of the text, which therefore has to live until the end of the call;
// the rows own copies. A failure leaves by exception and takes the rows read so far with it, so no
// caller gets half a table.
template <class Row> std::vector<Row> ReadRows(const std::string &file, std::string_view text)
{
	std::vector<Row> rows;
	TableReader read(file, text);
	while(read.Next()) {
		// An empty key ends the table of dialogue events; in other tables it only leaves out the row.
		if(std::is_same_v<Row, DLEventTableData> && read.FirstCell().empty())
			break;
		// "-" and "NULL" leave out the row in the table of dialogue events too. The new row starts
		// with the defaults of rows.h, which matters because an empty number cell leaves its field
		// untouched.
		if(!NullKeyExtension::IsNullKey(read.FirstCell()))
			Columns(rows.emplace_back(), read);
	}
	return rows;
}

// The body of the template is visible only in this file, so a new row type needs its own line
// here, or its callers do not link.
template std::vector<CharacterTableData> ReadRows(const std::string &, std::string_view);
template std::vector<SkillTableData> ReadRows(const std::string &, std::string_view);
template std::vector<ArtifactTableData> ReadRows(const std::string &, std::string_view);
template std::vector<ConsumableTableData> ReadRows(const std::string &, std::string_view);
template std::vector<BattleSetTableData> ReadRows(const std::string &, std::string_view);
template std::vector<RewardSetTableData> ReadRows(const std::string &, std::string_view);
template std::vector<RewardPoolData> ReadRows(const std::string &, std::string_view);
template std::vector<BattleEventTableData> ReadRows(const std::string &, std::string_view);
template std::vector<RandomEventTableData> ReadRows(const std::string &, std::string_view);
template std::vector<DLEventTableData> ReadRows(const std::string &, std::string_view);
template std::vector<ScoreTableData> ReadRows(const std::string &, std::string_view);
template std::vector<AchievementTableData> ReadRows(const std::string &, std::string_view);
template std::vector<MagnaCartaTableData> ReadRows(const std::string &, std::string_view);
template std::vector<TextKeyTableData> ReadRows(const std::string &, std::string_view);
