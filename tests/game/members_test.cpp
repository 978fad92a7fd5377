// Holds what the code knows against what the tables say, both ways: a member of a family needs its row, its texts and a
// picture of its own, and a row needs its member.
#include "account/profile.h"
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
#include <functional>
#include <map>
#include <regex>
#include <set>
#include <sstream>

namespace {

// What the tests share for holding code and tables together. The helpers note a failure and go on,
// so one run names every gap they meet and not just the first.
struct FamilyMembers : testing::Test {
	// Every picture that a table of looks names by itself; a "*" stands for all that have none.
	static bool HasOwnPicture(const std::string &path)
	{
		// Read once and kept, as hundreds of rows ask for it. The first column of each table is
		// taken whole and compared whole, so a "*" answers to no real path, and whoever relies on
		// it is reported.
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

	// Goes both ways. Rows are turned into numbers and looked up among the members, while the
	// numbers are gathered. Then the members are looked up among those numbers. Taking the type
	// from Row::id lets one template serve families that have an enum as well as those with a
	// plain number.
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

// The template can't tell by itself which table belongs to which family, so a new family needs a
// line of its own here.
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
		// Traits come from two places, the row in the code and the table of innate effects. Both
		// are shown with name and description, so both need the texts.
		for(const auto &traits : {row->innate, GetInnateEffects(row->id)})
			for(const EffectID trait : traits) {
				HasText(Key::GetNameKey(trait));
				HasText(Key::GetDescriptionKey(trait));
			}
	}
	for(const EffectRow *row : Members<EffectRow>::List()) {
		// A hidden effect needs no text and no icon, unless it counts as a trait of somebody,
		// because traits are shown all the same.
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
	for(const auto &row : ReadRows<RandomEventTableData>("random_events.csv",
	                                                     Global_DataSheetLoader::ReadFromPack("random_events.csv"))) {
		// The steps of one event share a picture, filed under the number with its last digit set
		// to zero: 3051 and 3057 both ask for 3050.
		EXPECT_TRUE(HasOwnPicture(Global_ResourceLoader::LoadRandomEventCutScene(row.index / 10 * 10)))
		    << "no picture of its own: " << row.key;
		if(row.isautochoice) // nobody reads it
			continue;
		HasText(Key::GetEventNameKey(row.key));
		HasText(Key::GetEventDescriptionKey(row.key));
		// Buttons are counted from 0 in the row and from 1 in the key of their text. One that
		// leads nowhere isn't offered and needs no text.
		for(int i = 0; i < 5; ++i)
			if(!NullKeyExtension::IsNullKey(row.btn[i].next))
				HasText(Key::GetEventButtonKey(row.key, i + 1));
	}
}

// Its card has little more than an icon for each of them.
TEST_F(FamilyMembers, TellTheirSkillsApart)
{
	// Builds a word from what makes an icon look as it does and remembers which skill had it
	// first. The same skill may come twice, which happens when two lists are joined. A different
	// skill with the same word fails.
	const auto areApart = [](CharacterID id, const std::vector<SkillID> &skills) {
		std::map<std::string, SkillID> seen;
		for(const SkillID skill : skills) {
			const engine::Look *look = engine::FindLook(Global_ResourceLoader::LoadIcon(skill));
			std::string picture;
			// The name of the gap goes in before its value, so one value in two different places
			// doesn't look the same. A skill without a look gives an empty word, and two of those
			// clash as well.
			for(const char *gap : {"$emoji", "$mark", "$hue", "$tint"})
				if(const std::string *value = look ? look->Fill(gap) : nullptr)
					picture += gap + *value;
			const auto [other, isNew] = seen.try_emplace(picture, skill);
			EXPECT_TRUE(isNew || other->second == skill)
			    << NameOf(id) << " has one icon for " << NameOf(other->second) << " and " << NameOf(skill);
		}
	};
	// The ranges may have holes, so a number counts when the code has a member for it.
	const auto learnedBy = [](CharacterID companion) {
		std::vector<SkillID> skills;
		for(const auto &[first, last] : Global_SkillSetLoader::SkillsOf(companion))
			for(int id = static_cast<int>(first); id <= static_cast<int>(last); ++id)
				if(Members<SkillRow>::Find(static_cast<SkillID>(id)))
					skills.push_back(static_cast<SkillID>(id));
		return skills;
	};
	for(const CharacterID id : MembersOf<CharacterID>()) {
		if(const CharacterTableData *data = pack.GetTableData(id))
			areApart(id, data->unitskills);
		// What is known from the start and what is learned are judged apart, as a skill may
		// resemble one from the other list.
		areApart(id, learnedBy(id));
	}
	// Who is promoted into another line keeps what it knows.
	for(const auto &event :
	    ReadRows<RandomEventTableData>("random_events.csv", Global_DataSheetLoader::ReadFromPack("random_events.csv")))
		for(const auto &button : event.btn)
			for(const std::string &trigger : button.triggers)
				if(const std::vector<std::string_view> words = Split(trigger, '_'); words[0] == "UPGRADE") {
					// "UPGRADE_a_b" turns a into b. The skills of both are joined and judged as
					// one card, since the old ones are kept.
					const auto next = static_cast<CharacterID>(ToInt(words.at(2)));
					std::vector<SkillID> skills = learnedBy(static_cast<CharacterID>(ToInt(words.at(1))));
					std::ranges::copy(learnedBy(next), std::back_inserter(skills));
					areApart(next, skills);
				}
}

// A class, a companion, a monster or a book knows it, or a rule names it besides its own row.
TEST_F(FamilyMembers, SkillsCanBeKnownByAnybody)
{
	// First comes everything that somebody has by the tables: ranges of the skill trees, ranges of
	// companions, and the skills listed with each character.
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

	// The whole source is put into one string, so that a skill can be looked for wherever a rule
	// may name it.
	std::string code;
	for(const auto &file : std::filesystem::recursive_directory_iterator(engine::AssetsFolder() + "/../src")) {
		if(file.path().extension() != ".cpp" && file.path().extension() != ".h")
			continue;
		code += engine::ReadTextFile(file.path());
	}
	const auto countNamed = [&code](const std::string &name) {
		int count = 0;
		// Steps on by the length of the name, so finds don't overlap.
		for(std::size_t at = 0; (at = code.find(name, at)) != code.npos; at += name.size())
			++count;
		return count;
	};
	known.insert(SkillID::Harkins_이터널어비스_1); // which he has outgrown
	for(const SkillRow *row : Members<SkillRow>::List())
		if(!known.contains(row->id) && (row->build || row->rule)) // the others only stand for what an artifact does
			EXPECT_GT(countNamed(std::string(NameOf(row->id))), 1) << "nobody can know " << NameOf(row->id);
}

// What a run, the inn or a season can bring somebody: the rows that give it, or a line of a rule that does.
struct WaysToGet : FamilyMembers {
	template <class Row> static std::vector<Row> Rows(const std::string &table)
	{
		return ReadRows<Row>(table, Global_DataSheetLoader::ReadFromPack(table));
	}
	// The fixture is built anew for each test, and so is everything gathered here. The tables
	// declared below are already filled by then, as members are set up before this body runs.
	WaysToGet()
	{
		for(const auto &event : events)
			for(const auto &button : event.btn) {
				Take(button.triggers);
				// Where a button leads is a key like those it triggers, and that is how talks,
				// fights and further events come to be known as reachable.
				Take({button.next});
			}
		for(const auto &talk : talks) {
			Take(talk.triggers);
			for(const auto &answer : talk.choicebtn) {
				Take(answer.triggers);
				Take({answer.next});
			}
		}
		for(const auto &set : Rows<RewardSetTableData>("reward_sets.csv"))
			Take({set.reward1, set.reward2, set.reward3});
		for(const auto &achievement : Rows<AchievementTableData>("achievements.csv"))
			if(achievement.isonoff)
				Take({achievement.reward});
		for(const auto &fight : fights) {
			Take({fight.enemy.begin(), fight.enemy.end()});
			Take({fight.backchar, fight.randomevent});
			for(const auto &rewards : {fight.day, fight.night}) {
				Take(rewards.bonusreward);
				Take({rewards.rewardset1, rewards.rewardset2});
			}
		}
		for(const char *table : {"letters.csv", "coupons.csv"}) {
			const std::string text = Global_DataSheetLoader::ReadFromPack(std::string("backend/") + table);
			TableReader read(table, text);
			// The reading is in the body and Take in the step of the loop, so a row is taken after
			// its column has been filled and before the next one is read.
			for(std::vector<std::string> gives; read.Next(); Take(gives))
				read("gives", gives);
		}
		for(const char *shelves : {"catalogs", "draws", "title"})
			TakeFrom(
			    engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/" + std::string(shelves) + ".json")));
		for(const auto &file : std::filesystem::recursive_directory_iterator(engine::AssetsFolder() + "/../src"))
			if(file.is_regular_file() && file.path().string().find("/devtools/") == std::string::npos) {
				std::istringstream text(engine::ReadTextFile(file.path()));
				for(std::string line; std::getline(text, line);)
					code.push_back(line);
			}
	}
	// What is bought, drawn or given at the inn.
	void TakeFrom(const engine::Json &shelf)
	{
		for(const char *gift : {"gives", "Gives", "profile"})
			if(shelf.is_object() && shelf.contains(gift))
				Take(shelf[gift].is_array() ? shelf[gift].get<std::vector<std::string>>()
				                            : std::vector{shelf[gift].get<std::string>()});
		if(shelf.is_structured())
			for(const engine::Json &each : shelf)
				TakeFrom(each);
	}
	// Keeps each key twice: whole in named, and as a word with a number in given. "EFFECT_11000_4"
	// becomes EFFECT 11000, because an amount follows the number there; with other words the last
	// part is the number. A leading "#" is dropped. A key without "_" has no number and is kept in
	// named alone.
	void Take(const std::vector<std::string> &keys)
	{
		for(const std::string &key : keys) {
			named.insert(key);
			const std::vector<std::string_view> tokens = Split(key, '_');
			const bool hasAmount = tokens[0] == "EFFECT" || tokens[0] == "#EFFECT"; // EFFECT_11000_4
			std::string word(tokens[0].substr(tokens[0].starts_with('#')));
			// Several words bring the same kind of thing, so they are brought to one: relics to
			// ARTIFACT, people to CHAR. For "UPGRADE_a_b" the last part counts, which is who comes
			// out of it.
			word = word == "GETA" || word == "REPLACEA"                                             ? "ARTIFACT"
			       : word == "GETALLY" || word == "BUYSLAVE" || word == "ALLY" || word == "UPGRADE" ? "CHAR"
			                                                                                        : word;
			if(tokens.size() > 1)
				given.insert({word, std::atoi(std::string(tokens[hasAmount ? 1 : tokens.size() - 1]).c_str())});
		}
	}
	// Asks for the row as well as the member, since a thing with just one of the two can't be
	// handed out.
	template <class ID, class Row> static bool IsThere(int number)
	{
		return pack.GetTableData(static_cast<ID>(number)) && Members<Row>::Find(static_cast<ID>(number));
	}
	template <class ID> bool IsGiven(const char *word, ID id) const
	{
		return given.contains({word, static_cast<int>(id)});
	}
	// A line with one of the words that names it, whole.
	bool IsGivenByRule(std::string_view name, std::initializer_list<std::string_view> words) const
	{
		// Names here hold Korean, whose bytes in UTF-8 have the highest bit set. Those count as
		// letters too, or a name could be found in the middle of a longer one.
		const auto isLetter = [](char letter) { return letter == '_' || (letter & 0x80) || std::isalnum(letter); };
		// The name and one of the words must stand on the same line, in whatever order. A rule
		// that is broken over two lines isn't found, so it matters how such lines are laid out.
		return std::ranges::any_of(code, [&](const std::string &line) {
			if(std::ranges::none_of(words, [&](std::string_view word) { return line.find(word) != line.npos; }))
				return false;
			// A find inside a longer word is passed over and the search goes on one further:
			// "3050" isn't found in "30501", but may still follow later in the line.
			for(std::size_t at = line.find(name); at != line.npos; at = line.find(name, at + 1))
				if((at == 0 || !isLetter(line[at - 1])) &&
				   (at + name.size() == line.size() || !isLetter(line[at + name.size()])))
					return true;
			return false;
		});
	}
	// By the number that a constant has, which leads to a fight.
	bool IsEnteredByRule(int fight) const
	{
		// The call names a constant and not the number. So it takes two steps: the name is read
		// from the call, then a constexpr line is looked for that sets this name to the number of
		// the fight.
		static const std::regex entered(R"((EnterCombat|MeetInPlaceOfTile)\((\w+)\);)");
		return std::ranges::any_of(code, [&](const std::string &line) {
			std::smatch constant;
			return std::regex_search(line, constant, entered) &&
			       IsGivenByRule(constant.str(2) + " = " + std::to_string(fight), {"constexpr"});
		});
	}

	const std::vector<RandomEventTableData> events = Rows<RandomEventTableData>("random_events.csv");
	const std::vector<DLEventTableData> talks = Rows<DLEventTableData>("dl_events.csv");
	const std::vector<BattleSetTableData> fights = Rows<BattleSetTableData>("battle_sets.csv");
	const std::vector<TextKeyTableData> texts = Rows<TextKeyTableData>("texts.csv");
	std::set<std::string> named;                 // all keys as they stand there
	std::set<std::pair<std::string, int>> given; // what they name
	// Lines of the sources outside the devtools, kept apart because a rule is recognised by what
	// stands together on one line.
	std::vector<std::string> code;
};

TEST_F(WaysToGet, Relics)
{
	// Both ends belong to the range.
	const auto isInRange = [](ArtifactID id, int first, int last) {
		return first <= static_cast<int>(id) && static_cast<int>(id) <= last;
	};
	for(const ArtifactRow *row : Members<ArtifactRow>::List()) {
		const ArtifactTableData *data = pack.GetTableData(row->id);
		if(!data || data->randomreward || isInRange(row->id, 3200, 3209) || isInRange(row->id, 6000, 6032))
			continue; // ranks and the answers at the inn go by their numbers
		// These words are the beginnings of code that hands out a relic. A new way of doing so has
		// to be added here, or what it brings is reported as out of reach.
		EXPECT_TRUE(IsGiven("ARTIFACT", row->id) ||
		            IsGivenByRule(NameOf(row->id), {"AddNew유물(", "Replace유물(", "Cursed<",
		                                            ".artifact = ", "return Art", "list.insert(", "Artifact::Create("}))
		    << "nobody can find " << NameOf(row->id);
	}
}

TEST_F(WaysToGet, Items)
{
	// Unique items aren't reached by the random draw alone. They count as drawn once some button
	// asks for one of them by this trigger.
	bool drawsUnique = false;
	for(const auto &event : events)
		for(const auto &button : event.btn)
			drawsUnique = drawsUnique || std::ranges::count(button.triggers, "RANDOM_UNIQUE_CONSUMABLE");
	for(const ConsumableRow *row : Members<ConsumableRow>::List()) {
		const ConsumableTableData *data = pack.GetTableData(row->id);
		// No entry in the table, the empty item and promises aren't things to be found, so they
		// are passed over.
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
		// Effects with this beginning last outside of a fight and need somebody who brings them.
		// Those with "Outer_Inv_" are left out.
		if(name.starts_with("Outer_") && !name.starts_with("Outer_Inv_"))
			EXPECT_TRUE(IsGiven("EFFECT", row->id) || IsGivenByRule(name, {"Add효과(", "Lasts<", "return {Outer_"}))
			    << "nothing brings " << name;
	}
}

TEST_F(WaysToGet, FightsAndWhoIsMetInThem)
{
	for(const BattleSetTableData &fight : fights)
		if(fight.appearweight == 0)
			EXPECT_TRUE(IsGiven("BATTLESET", fight.index) || IsEnteredByRule(fight.index))
			    << "nothing leads to " << fight.key;
	for(const CharacterRow *row : Members<CharacterRow>::List()) {
		if(!Global_CampaignData::스킬트리::SkillsOf(row->id).empty()) // a class of a hero
			continue;
		// Somebody who is met in one stage can grow into the others, so one stage that can be met
		// is enough for the whole line. Whoever has no line must be met in person.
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
	for(const auto &event : events)
		if(event.appearweight == 0)
			EXPECT_TRUE(IsGiven("RANDOMEVENT", event.index) ||
			            IsGivenByRule(std::to_string(event.index), {"Event", "DEFAULT_RANDOMEVENT"}))
			    << "nothing leads to " << event.key;
}

// Some are looked for by their type, others are where an answer or a rule leads.
TEST_F(WaysToGet, Talks)
{
	const auto isBegun = [this](const DLEventTableData &talk) {
		const int number = Key::ExtractIndex(talk.key);
		// Drops the digit of the hundreds, which tells the people: 80310 gives 80000 + 10, so
		// 80010, the number that the enum holds for all of them.
		const int moment = number / 1000 * 1000 + number % 100; // said by the way, with a row for each people
		return IsGiven("DLEVENT", number) || IsGivenByRule(talk.key, {"\""}) ||
		       IsGivenByRule(std::to_string(moment), {"enum class SimpleDLEventType"});
	};
	// A type is asked for with one of these beginnings or with none, either by a key in the tables
	// or by a rule that draws a talk.
	const auto isLookedFor = [this](const std::string &type) {
		return std::ranges::any_of(
		    std::initializer_list<std::string>{"", "RANDOM_", "ESELECT_", "NSELECT_", "CUSTOM_"},
		    [&](const std::string &search) {
			    return named.contains(search + type) || IsGivenByRule(search + type, {"Draw(", "Kind::"});
		    });
	};
	std::set<std::string> types;
	for(const DLEventTableData &talk : talks)
		if(talk.type.empty())
			EXPECT_TRUE(isBegun(talk)) << "nobody begins " << talk.key;
		else
			types.insert(talk.type);
	for(const std::string &type : types)
		EXPECT_TRUE(isLookedFor(type)) << "nobody looks for a talk of the type " << type;

	// "<rdl_80010_80090>" is what companions say to it, each people with lines of its own.
	std::set<int> reactions;
	static const std::regex reaction("<rdl_([0-9]+)_([0-9]+)>"), line("DLEVENT_([0-9]+)_[0-9]+");
	for(const TextKeyTableData &text : texts)
		if(std::smatch found; std::regex_match(text.kr, found, reaction))
			for(int people = 0; people < 7; ++people)
				reactions.insert({std::stoi(found[1]) + 100 * people, std::stoi(found[2]) + 100 * people});
	// Then the other way: a line is said by somebody if its number is a talk or one of those
	// reactions.
	for(const TextKeyTableData &text : texts)
		if(std::smatch found; std::regex_match(text.textkey, found, line))
			EXPECT_TRUE(pack.GetDLEventTableData("DLEVENT_" + found[1].str()) ||
			            reactions.contains(std::stoi(found[1])))
			    << "nobody says " << text.textkey;
}

// One for each people at the camp, the others with somebody in a fight.
TEST_F(WaysToGet, BattleEvents)
{
	for(const auto &event : Rows<BattleEventTableData>("battle_events.csv")) {
		const std::string number = event.key.substr(event.key.find('_') + 1);
		// Without a trigger type it is one of a set that differs in its last digit, so the key is
		// looked for without that digit, next to "moment". The others are looked for by the number
		// alone, where a rule returns it.
		EXPECT_TRUE(event.eventtriggertype.empty()
		                ? IsGivenByRule(event.key.substr(0, event.key.size() - 1), {"moment"})
		                : IsGivenByRule(number, {"return {"}))
		    << "nothing leads to " << event.key;
	}
}

TEST_F(WaysToGet, CostumesAndPortraits)
{
	static const std::regex name("(ICON|FRAME|FRAMEEFFECT|SKIN)_([0-9]+)_NAME");
	for(const TextKeyTableData &text : texts)
		if(std::smatch found; std::regex_match(text.textkey, found, name) && !found[2].str().ends_with("99"))
			EXPECT_TRUE(IsGiven(found[1].str().c_str(), std::stoi(found[2]))) << "nobody gets " << text.textkey;
}

TEST_F(WaysToGet, Scenery)
{
	std::istringstream pictures(engine::ReadTextFile(engine::AssetsFolder() + "/looks/backgrounds.csv"));
	const std::string fights = "Background/Combat/";
	for(std::string line; std::getline(pictures, line);)
		if(line.starts_with(fights)) {
			// The name lies between the common beginning and the first comma, so the length of
			// that beginning is taken off the position of the comma.
			const std::string place = line.substr(fights.size(), line.find(',') - fights.size());
			EXPECT_TRUE(IsGivenByRule(place, {"Facility\",", "ChangeBG("})) << "nobody comes to " << place;
		}
}

// The card of a monster tells what it is up to.
TEST_F(WaysToGet, SkillsOfMonsters)
{
	const std::string source = engine::AssetsFolder() + "/../src/";
	// Turns are written with the characters, apart from those in the story scenes, so these texts
	// are searched instead of the whole source. A mention elsewhere wouldn't show that the monster
	// does it.
	std::string turns = engine::ReadTextFile(source + "presentation/figures/story_scenes.cpp");
	for(const auto &file : std::filesystem::directory_iterator(source + "characters"))
		turns += engine::ReadTextFile(file.path());
	for(const CharacterRow *row : Members<CharacterRow>::List())
		if(row->turn && !row->playedByUser)
			for(const SkillID skill : pack.GetTableData(row->id)->unitskills)
				if(pack.GetTableData(skill)->isactiveskill)
					EXPECT_NE(turns.find(NameOf(skill)), turns.npos)
					    << NameOf(row->id) << " never does " << NameOf(skill);
}

// The other way round: whatever is given is there, and of use to somebody.
TEST_F(WaysToGet, NothingOfNoUse)
{
	const auto has = [](const char *word, int id) { return pack.HasTextKey(Key::GetNameKey(Key::Make(word, id))); };
	// Tells for each word what it takes to be of use. Words that aren't in here, such as
	// currencies, are passed over below.
	const std::map<std::string, std::function<bool(int)>> isOfUse{
	    {"ARTIFACT", IsThere<ArtifactID, ArtifactRow>},
	    {"CONSUMABLE", IsThere<ConsumableID, ConsumableRow>},
	    {"CHAR", IsThere<CharacterID, CharacterRow>},
	    {"EFFECT", [](int id) { return Members<EffectRow>::Find(EffectID(id)) != nullptr; }},
	    {"BATTLESET", [](int id) { return pack.GetBattleSetTableData(id) != nullptr; }},
	    {"RANDOMEVENT", [](int id) { return pack.GetRandomEventTableData(id) != nullptr; }},
	    {"DLEVENT", [](int id) { return pack.GetDLEventTableData("DLEVENT_" + std::to_string(id)) != nullptr; }},
	    {"REWARDSET", [](int id) { return pack.GetRewardSet(Key::Make("REWARDSET", id)) != nullptr; }},
	    {"REWARDPOOL", [](int id) { return pack.GetRewardPool(Key::Make("REWARDPOOL", id)) != nullptr; }},
	    {"SKIN",
	     [&](int id) {
		     // The wearer is worked out from the number of the costume, and has to be somebody the
		     // user plays, or it could never be put on.
		     const auto *wearer = Members<CharacterRow>::Find(Data_Skin(Key::Make("SKIN", id)).characterID);
		     return has("SKIN", id) && wearer && wearer->playedByUser;
	     }},
	    {"ICON", [&](int id) { return has("ICON", id); }},
	    {"FRAME", [&](int id) { return has("FRAME", id); }},
	    {"FRAMEEFFECT", [&](int id) { return has("FRAMEEFFECT", id); }},
	};
	for(const auto &[word, number] : given)
		if(const auto use = isOfUse.find(word); use != isOfUse.end())
			EXPECT_TRUE(use->second(number)) << word << '_' << number << " is of no use to anybody";

	// As CHAR the key has been judged already, but that lets monsters through too. Whoever is to
	// join must also be marked as a companion.
	for(const std::string &key : named)
		if(key.starts_with("GETALLY_")) {
			const auto *row = Members<CharacterRow>::Find(static_cast<CharacterID>(Key::ExtractIndex(key)));
			EXPECT_TRUE(row && row->companion) << key << " is nobody who goes along";
		}
	// Some relics do nothing by themselves: somebody has to ask for them.
	std::set<std::string> asked;
	// Conditions of answers, events and buttons are gathered as whole keys. On buttons a leading
	// "#" is dropped, so they compare with the plain key of a relic.
	for(const auto &talk : talks)
		for(const auto &answer : talk.choicebtn)
			asked.insert(answer.conditions.begin(), answer.conditions.end());
	for(const auto &event : events) {
		asked.insert(event.appearconditions.begin(), event.appearconditions.end());
		for(const auto &button : event.btn)
			asked.insert(button.condition.substr(button.condition.starts_with('#')));
	}
	for(const ArtifactRow *row : Members<ArtifactRow>::List())
		if(pack.GetTableData(row->id) && !row->rule && !row->onGet && !row->beforeEnable && !row->onValueChange)
			EXPECT_TRUE(asked.contains(Key::GetKey(row->id)) ||
			            IsGivenByRule(NameOf(row->id), {"유물(", "Owns(", "Holds("}))
			    << "nobody asks for " << NameOf(row->id);
	// What the inn opens up is drawn in runs from then on.
	const engine::Json unlocks =
	    engine::ParseJson(Global_DataSheetLoader::ReadFromPack("backend/draws.json"))["unlocks"];
	// Unlocking puts a thing among the random rewards. One that isn't marked for them would be
	// unlocked and still never turn up.
	for(const std::string key : unlocks["Artifact"])
		EXPECT_TRUE(pack.GetTableData(Key::GetID<ArtifactID>(key))->randomreward) << key;
	for(const std::string key : unlocks["Consumable"])
		EXPECT_TRUE(pack.GetTableData(Key::GetID<ConsumableID>(key))->randomreward) << key;
}

// Nobody could ever reach a goal without a rule, and an oath without one would be no oath.
TEST_F(WaysToGet, GoalsAndOathsOfARun)
{
	for(const int index : pack.GetPossibleScoreIDs())
		EXPECT_TRUE(Members<ScoreRow>::Find(index) &&
		            (Members<ScoreRow>::Find(index)->rule || Members<ScoreRow>::Find(index)->scoreValue))
		    << "score " << index;
	for(const int index : pack.GetPossibleAchievementIDs())
		EXPECT_TRUE(Members<AchievementRow>::Find(index) && Members<AchievementRow>::Find(index)->rule)
		    << "achievement " << index;
	for(const MagnaCartaID id : pack.GetPossibleMagnaCartaIDs()) {
		const MagnaCartaRow *row = Members<MagnaCartaRow>::Find(id);
		// An oath may be kept in several ways: by a rule, by what it does at the start, by the
		// gold it takes, or by code elsewhere that checks for it by name.
		EXPECT_TRUE(row && (row->rule || row->init || row->takesGold || IsGivenByRule(NameOf(id), {"CheckExist("})))
		    << "nothing keeps the oath " << NameOf(id);
	}
}

}
