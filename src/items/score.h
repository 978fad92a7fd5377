// The lines of a run's score sheet. Each is a row: what it listens to, and what it is worth.
//
//     static const ScoreRow rows[] = {
//         {.id = 18, .rule = NeverBoughtAnything},
//         {.id = 3, .rule = Floors, .scoreValue = PointsForEach, .showsValue = true},
//     };
//     static const Members<ScoreRow> added(rows);
//
// items/goal.h has the words for their rules.
#pragma once

#include "campaign/saved_text.h"
#include "core/members.h"
#include "items/goal.h"

#include <string>
#include <string_view>

struct Score;
struct ScoreTableData;

struct ScoreRow {
	int id;
	void (*rule)(Score &self) = nullptr;
	int (*scoreValue)(const Score &self) = nullptr; // the table says it if not given
	bool showsValue = false;
};

struct Score final : Goal {
	explicit Score(const ScoreRow &row);
	static Ref<Score> Create(int id); // one that doesn't exist is a failure
	static Ref<Score> Create(std::string_view serialized);

	int id() const { return row.id; }
	int ScoreValue() const; // what it is worth now
	int Points() const;     // what the table says that it is worth
	int ConditionValue() const override;
	bool showsValue() const { return row.showsValue; } // beside its name
	bool isSavable() const { return savable; }         // changed since the run was saved

	void Achieve() override;
	void SetPrevScoreDispose(); // once achieved, the one before it in its chain doesn't count
	void OnSave() { savable = false; }
	std::string Serialize() const;

private:
	void Bind() override;
	void OnChange() override { savable = true; }

	const ScoreRow &row;
	const ScoreTableData &data;
	bool savable = false;
};

// For .scoreValue: the points of the table for each that was counted.
inline int PointsForEach(const Score &self) { return Kept(static_cast<long long>(self.Points()) * self.Value()); }
