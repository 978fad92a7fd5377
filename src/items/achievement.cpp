/*
 * Pairs each goal's rule with its table data and carries its progress through a run and between
 * runs. Bind hands the goal to its rule; Achieve or Reset then disables it. Serialize and
 * Deserialize keep a run in progress as text, Parse and ToRecord the lasting record as JSON.
 * Stackable goals keep their count when a run ends, while the others lose value and disposed but
 * not achieved or received.
 */
#include "items/achievement.h"

#include "account/achievements.h"
#include "campaign/saved_text.h"
#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "core/text.h"
#include "engine/log.h"

#include <nlohmann/json.hpp>

#include <algorithm>

static TarselException NotFound(int id)
{
	return TarselException("정의된 업적을 찾을 수 없음. ID : " + Key::Make("Achievement", id));
}

static const AchievementTableData &TableRow(int id)
{
	if(const AchievementTableData *data = Global_DataSheetLoader::Instance().GetAchievementTableData(id))
		return *data;
	throw NotFound(id);
}

// Row and table data are held by reference, so both must outlive the goal.
Achievement::Achievement(const AchievementRow &row) : row(row), data(TableRow(row.id)) {}

Ref<Achievement> Achievement::Create(int id)
{
	if(const AchievementRow *row = Members<AchievementRow>::Find(id))
		return new Achievement(*row);
	throw NotFound(id);
}

std::string Achievement::key() const { return Key::Make("ACHIEVEMENT", row.id); }
std::string Achievement::name() const { return Global_DataSheetLoader::Instance().GetNameByKey(key()); }
std::string Achievement::description() const { return Global_DataSheetLoader::Instance().GetDesconditionByKey(key()); }
int Achievement::grade() const { return data.grade; }
int Achievement::category() const { return data.category; }
bool Achievement::isStackable() const { return data.isstackable; }
const std::string &Achievement::reward() const { return data.reward; }
int Achievement::ConditionValue() const { return data.conditionvalue; }

void Achievement::Bind()
{
	if(row.rule)
		row.rule(*this);
}

void Achievement::Achieve()
{
	if(achieved)
		return;
	// Set before the calls below, so a nested Achieve returns at once and OnAchieved sees the
	// finished state.
	achieved = true;
	Disable();
	ForgetRun();
	engine::Log("[Data] " + Key::Make("Achievement", row.id) + " 달성!");
	Global_UserData::업적::OnAchieved(*this);
}

void Achievement::Reset()
{
	Disable();
	ForgetRun();
}

void Achievement::ForgetRun()
{
	if(isStackable())
		return;
	value = 0;
	disposed = false;
}

// --- saved

constexpr int achievedFlag = 1, disposedFlag = 2;

std::string Achievement::Serialize() const
{
	// The flags share one number: id 11 with value 4, achieved but not disposed, gives 11, 4 and
	// 1; with both flags the last is 3.
	return Join({row.id, value, achieved * achievedFlag | disposed * disposedFlag}, '_');
}

void Achievement::Deserialize(const std::vector<std::string_view> &tokens)
{
	// Both numbers are read before any field changes, so a missing token throws and leaves the
	// goal as it was.
	const int savedValue = ToInt(tokens.at(1)), flags = ToInt(tokens.at(2));
	value = savedValue;
	// Only adds: a saved 0 doesn't take back what the account has already achieved.
	achieved |= (flags & achievedFlag) != 0;
	disposed |= (flags & disposedFlag) != 0;
}

void Achievement::Parse(const engine::Json &record)
{
	achieved |= JsonObjectExtension::GetBool(record, "Achieved");
	if(isStackable())
		value = std::max(0, JsonObjectExtension::GetInt(record, "Value")); // what can't be read is no progress
	received = JsonObjectExtension::GetBool(record, "Received");
}

engine::Json Achievement::ToRecord() const
{
	engine::Json record = engine::Json::object();
	if(isStackable())
		record["Value"] = value;
	record["Achieved"] = achieved;
	record["Received"] = received;
	return record;
}
