/*
 * Puts together the texts that tell what skills, artifacts, items, effects and rewards do. A text
 * comes from the data sheets by id, and the numbers of its table row are filled into its gaps.
 * Some texts have a second part, which is split off for a separate place on the screen. Items add
 * what depends on the campaign, such as a waiting time or how far a contract has come.
 */
#include "ui/hud/descriptions.h"

#include "campaign/consumables.h"
#include "campaign/environment.h"
#include "campaign/party.h"
#include "characters/foretold.h"
#include "core/format.h"
#include "core/ids/artifact_id.h"
#include "core/ids/consumable_id.h"
#include "core/ids/effect_id.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/key.h"
#include "core/tables/rows.h"
#include "items/skill_book.h"
#include "run/rest.h"
#include "run/reward.h"
#include "skills/skill.h"

#include <regex>

static const Global_DataSheetLoader &Data() { return Global_DataSheetLoader::Instance(); }

static std::string Promise(int points)
{
	return Format(KeyExtension::GetText(points == 1 ? "PROMISED_SP_ONE" : "PROMISED_SP"), points);
}

// A gap such as {0:SP} takes a whole phrase and {0} the bare number. With the values 2 and 5,
// "{0:SP}, {1}" first gets the phrase for 2 and then the 5. The phrases go in first, because
// Format is given nothing but numbers.
std::string FillGaps(std::string text, const std::vector<int> &values)
{
	for(std::size_t i = 0; i < values.size(); ++i) {
		const std::string gap = '{' + std::to_string(i) + ":SP}";
		if(const std::size_t at = text.find(gap); at != text.npos)
			text.replace(at, gap.size(), Promise(values[i]));
	}
	return Format(text, std::vector<FormatValue>(values.begin(), values.end()));
}

// The sign itself is dropped: "a^b" gives "a" and "b". Without a sign the second part stays empty.
static Description SplitParts(const std::string &text)
{
	const std::size_t sign = text.find('^');
	if(sign == std::string::npos)
		return {text, {}};
	return {text.substr(0, sign), text.substr(sign + 1)};
}

std::string DescriptionOf(SkillID id)
{
	const SkillTableData *row = Data().GetTableData(id);
	const std::string text = Data().GetDescriptionByID(id);
	// Without a row there are no numbers, and the text is returned with its gaps as they are.
	return row ? FillGaps(text, row->skillvalues) : text;
}

std::string DescriptionAsFelt(Data_Skill &skill)
{
	// What has changed the numbers may have made them equal.
	static const std::regex range(R"(\b(\d+)(~| to )\1\b)");
	// Both "3~3" and "3 to 3" become "3", while "3~35" stays, as the second number has to end
	// where the first does.
	return std::regex_replace(FillGaps(Data().GetDescriptionByID(skill.id()), ValuesAsFelt(skill)), range, "$1");
}

std::string DescriptionOf(ArtifactID id)
{
	const ArtifactTableData *row = Data().GetTableData(id);
	const std::string text = Data().GetDescriptionByID(id);
	return row ? FillGaps(text, row->artifactvalues) : text;
}

Description DescriptionOf(ConsumableID id)
{
	const ConsumableTableData *row = Data().GetTableData(id);
	const std::string text = Data().GetDescriptionByID(id);
	if(!row)
		return {text, {}};
	// The cases are tried in order and the first that fits returns. This one leaves the second
	// part to the text from SkillBook.
	if(const ConsumableRow *item = Members<ConsumableRow>::Find(id); item && item->suits)
		return {FillGaps(text, row->consumablevalues), SkillBook::Get적성Text(id)};
	// The notice about waiting appears just for a kit in the bag, while hours remain and the party
	// isn't at camp.
	const int hours = Global_CampaignData::환경::휴식쿨타임();
	if(id == ConsumableID::캠핑키트 && hours > 0 && !Resting::IsAtCamp() &&
	   Global_CampaignData::소모품::HasConsumable(id))
		return {FillGaps(text, row->consumablevalues), Format(KeyExtension::GetText("NOTICE_RESTLATER"), hours)};
	if(id < ConsumableID::계약_금화 || id > ConsumableID::계약_만찬)
		return {FillGaps(text, row->consumablevalues), {}};

	// Contracts tell how much of them has been fulfilled. They count only once they are in the bag.
	const int number = static_cast<int>(id) - static_cast<int>(ConsumableID::계약_금화);
	// The effects have to stand in the same order as the contracts: the third contract has number
	// 2 and finds its count two places after the first effect.
	const auto stack = static_cast<EffectID>(static_cast<int>(EffectID::Outer_Inv_금화계약스택) + number);
	const int whole = row->consumablevalues.at(0);
	const Description parts = SplitParts(text);
	// The effect holds what is still owed. With 10 in all and 4 owed the text says 6 of 10;
	// outside the bag everything is owed, so it says 0.
	const int owed = Global_CampaignData::소모품::HasConsumable(id)
	                     ? Global_CampaignData::캐릭터::전역효과::Get효과Value(stack)
	                     : whole;
	return {parts.main, Format(parts.additional, whole - owed, whole)};
}

Description DescriptionOf(EffectID id) { return SplitParts(Data().GetDescriptionByID(id)); }

std::string DescriptionOf(const Data_Reward &reward)
{
	// One overload for each kind of thing a reward can be about; std::visit doesn't compile if a
	// kind has none. Characters and empty rewards give no text.
	struct {
		std::string operator()(const char *amount) { return KeyExtension::GetText(Key::GetDescriptionKey(amount)); }
		std::string operator()(ArtifactID id) { return DescriptionOf(id); }
		std::string operator()(ConsumableID id) { return DescriptionOf(id).Whole(); }
		std::string operator()(SkillID id) { return DescriptionOf(id); }
		std::string operator()(CharacterID) { return ""; }
		std::string operator()(std::monostate) { return ""; }
	} describe;
	return std::visit(describe, reward.Look().about);
}
