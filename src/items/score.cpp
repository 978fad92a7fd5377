/*
 * Creates the lines of the score sheet, writes them to a saved run and restores them. A score
 * needs both a registered row and a line in the data table, and creating it throws if either is
 * missing. Achieving one also disposes of the one before it in its chain.
 */
#include "items/score.h"

#include "campaign/party.h"
#include "campaign/saved_text.h"
#include "campaign/scores.h"
#include "core/failures.h"
#include "core/tables/data_sheet_loader.h"
#include "core/tables/rows.h"
#include "engine/log.h"

static TarselException NotFound(int id)
{
	return TarselException("정의된 점수를 찾을 수 없음. ID : " + std::to_string(id));
}

static const ScoreTableData &TableRow(int id)
{
	if(const ScoreTableData *data = Global_DataSheetLoader::Instance().GetScoreTableData(id))
		return *data;
	throw NotFound(id);
}

Score::Score(const ScoreRow &row) : row(row), data(TableRow(row.id)) {}

Ref<Score> Score::Create(int id)
{
	if(const ScoreRow *row = Members<ScoreRow>::Find(id))
		return new Score(*row);
	throw NotFound(id);
}

// In a saved run.
constexpr int achievedFlag = 1, disposedFlag = 2, savableFlag = 4, showsValueFlag = 8;

Ref<Score> Score::Create(std::string_view serialized)
{
	const SavedFields fields(serialized, '_', 3);
	const int value = fields.Int(1), flags = fields.Int(2);
	const Ref<Score> score = Create(fields.Int(0));
	// The value is set before Achieve, which logs a score that may depend on it. Restoring through
	// Achieve also disposes of the previous score again, if that one can be found already.
	score->value = value;
	if(flags & achievedFlag)
		score->Achieve();
	if(flags & disposedFlag)
		score->Dispose();
	return score;
}

std::string Score::Serialize() const
{
	// An achieved, savable score that shows its value gives 1 + 4 + 8 = 13. Reading back uses just
	// the first two flags.
	const int flags =
	    achieved * achievedFlag | disposed * disposedFlag | savable * savableFlag | row.showsValue * showsValueFlag;
	return Join({row.id, value, flags}, '_');
}

int Score::ScoreValue() const { return row.scoreValue ? row.scoreValue(*this) : Points(); }
int Score::Points() const { return data.scorevalue; }
int Score::ConditionValue() const { return data.conditionvalue; }

void Score::Bind()
{
	if(row.rule)
		row.rule(*this);
}

void Score::Achieve()
{
	if(achieved)
		return;
	// Must be set before the next call, which returns at once for a score that isn't achieved.
	achieved = savable = true;
	SetPrevScoreDispose();
	engine::Log("[Data] " + Key::Make("Score", row.id) + " 달성... : " + std::to_string(ScoreValue()));
}

void Score::SetPrevScoreDispose()
{
	if(!achieved || NullKeyExtension::IsNullKey(data.prevscore))
		return;
	if(Score *before = Global_CampaignData::점수::FindScore(Key::ExtractIndex(data.prevscore)))
		before->Dispose();
}
