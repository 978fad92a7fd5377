// The lines of a run's score sheet. Each is a row: what it listens to, and what it is worth.
#pragma once

#include "characters/affector.h"
#include "core/members.h"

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

struct Score final : HeroAffector {
	explicit Score(const ScoreRow &row);
	static Ref<Score> Create(int id); // one that doesn't exist is a failure
	static Ref<Score> Create(std::string_view serialized);

	int id() const { return row.id; }
	int ScoreValue() const;
	int ConditionValue() const;

	int Value() const { return value; } // how far it is
	void SetValue(int newValue);
	bool isAchieved() const { return achieved; }
	bool isDisposed() const { return disposed; } // it doesn't count: a rule was broken, or a better one was reached
	bool isSavable() const { return savable; }   // changed since the run was saved

	void Achieve();
	void Dispose();
	void SetPrevScoreDispose(); // once achieved, the one before it in its chain doesn't count
	void OnSave() { savable = false; }
	std::string Serialize() const;

private:
	void Bind() override;

	const ScoreRow &row;
	const ScoreTableData &data;
	int value = 0;
	bool achieved = false, disposed = false, savable = false;
};
