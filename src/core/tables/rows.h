// The rows of the game's tables, one type for each file under assets/tables/. A field bears the name of its column and
// keeps its value here when the cell is empty; columns that start with "dev" are notes of the authors.
// What a column may hold is said in row_columns.cpp.
#pragma once

#include "core/ids/rarity.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

enum class ArtifactID : int;
enum class CharacterID : int;
enum class ConsumableID : int;
enum class MagnaCartaID : int;
enum class SkillID : int;

struct CharacterTableData {
	std::string key;
	CharacterID id{};
	int hp = 0;
	std::vector<SkillID> unitskills;          // the fixed skill set, in order
	std::vector<int> randommonsterappearance; // floors where it may stand in for "RANDOM_MONSTER"
};

struct SkillTableData {
	std::string key;
	SkillID id{};
	bool isactiveskill = false;
	std::vector<SkillID> prevskills;
	std::optional<SkillID> replacedskill;
	int skillpointrequired = 0;
	int actionpointrequired = 0;
	int skilltype = 0;            // the reason for which it is recommended; -1 is never recommended
	int range = 0;                // whom it can be aimed at
	std::vector<int> skillvalues; // the numbers that the skill reads by index
};

struct ArtifactTableData {
	std::string key;
	ArtifactID id{};
	Rarity rarity{};
	bool randomreward = false;
	int buyprice = 0;
	std::vector<int> artifactvalues;
	bool isonoff = false; // whether it exists in the game
};

struct ConsumableTableData {
	std::string key;
	ConsumableID id{};
	Rarity rarity{};
	int startconsumableweight = 0;
	std::string unlockcondition;
	bool randomreward = false;
	bool isfood = false;
	bool isfish = false;
	int buyprice = 0;
	bool isusableinworld = false;
	bool isusableincombat = false;
	std::vector<int> consumablevalues;
	bool isonoff = false;
};

struct BattleSetTableData {
	std::string key;
	int index = 0;
	std::vector<std::string> appearconditions;
	std::string tiletype;
	// By place: enemyfront, enemymiddle, enemyback. "RANDOM_MONSTER" is one that the floor allows.
	std::array<std::string, 3> enemy;
	std::array<std::vector<std::string>, 3> enemyevents;
	int appearweight = 0; // -1 is taken before any draw
	std::vector<int> appearfloors, appeardifficulties;
	struct Rewards {
		std::string rewardset1, rewardset2; // one of the two, by weight
		int weightrewardset1 = 0, weightrewardset2 = 0;
		std::vector<std::string> bonusreward;
	} day, night; // dayrewardset1, dayweightrewardset1, bonusrewardday and so on
	std::string backchar;
	std::string randomevent;
};

struct RewardSetTableData {
	std::string key;
	int rewardtier = 0;
	std::string reward1, reward2, reward3;
};

// The weights of an item or artifact of each rarity.
struct RewardPoolData {
	std::string key;
	int c0 = 0, c1 = 0, c2 = 0;
	int a0 = 0, a1 = 0, a2 = 0, a3 = 0;
};

struct BattleEventTableData {
	std::string key;
	std::string triggerwithoutchoice;
	std::string eventtriggertype;
	std::array<std::string, 3> starttalkpop;
	struct Choice {
		std::string text; // nothing here: no such button
		std::string endtalkpop;
		std::string nextevent;
		std::vector<std::string> conditions, triggers;
	};
	std::array<Choice, 3> choicebtn; // choicebtn1, choicebtn1endtalkpop and so on
};

struct RandomEventTableData {
	std::string key;
	int index = 0;
	int appearweight = 0; // 0 is never drawn, -1 is taken before any draw
	std::vector<int> appearfloors;
	std::vector<std::string> appearconditions;
	bool isautochoice = false;
	struct Button {
		std::string condition;
		std::vector<std::string> triggers;
		std::string next; // nothing here: no such button
	};
	std::array<Button, 5> btn; // btn1condition and so on
};

struct DLEventTableData {
	// The combinations of companions that events are listed under.
	static constexpr std::string_view parties[] = {"h",   "hs", "e",  "es", "d",  "ds", "he", "hd",   "ed",
	                                               "hed", "f",  "fs", "s",  "ss", "z",  "zs", "other"};

	std::string key;
	std::string type;
	std::string party;
	bool always = false;
	std::vector<std::string> conditions;
	std::vector<std::string> triggers;
	struct Choice {
		std::string text; // nothing here: no such button
		std::vector<std::string> conditions, triggers;
		std::string next;
	};
	std::array<Choice, 3> choicebtn; // choicebtn1, choicebtn1conditions and so on
};

struct ScoreTableData {
	std::string key;
	int index = 0;
	std::string prevscore;
	bool activation = false;
	int conditionvalue = 0;
	int scorevalue = 0;
};

struct AchievementTableData {
	std::string key;
	int index = 0;
	bool isonoff = false;
	int category = 0;
	bool isstackable = false;
	int conditionvalue = 0;
	std::string reward;
	int grade = 0;
};

struct MagnaCartaTableData {
	std::string key;
	MagnaCartaID id{};
	std::vector<MagnaCartaID> dependency;
	int difficulty = 0;
	std::vector<int> values;
	bool activation = false;
};

struct TextKeyTableData {
	std::string textkey;
	std::string kr, en, jp, cn;
};
