// Goals of the account: judged while runs are played, rewarded once. Each is a row with its rule, in the words of
// items/goal.h; whether it counts over many runs, its reward and its number to reach stand in the table.
//
//     static const AchievementRow rows[] = {{11, [](Achievement &self) { Tally(self, Bus::on만찬); }}};
//     static const Members<AchievementRow> added(rows);
#pragma once

#include "core/members.h"
#include "engine/json.h"
#include "items/goal.h"

#include <string>
#include <string_view>
#include <vector>

struct Achievement;
struct AchievementTableData;

struct AchievementRow {
	int id;
	void (*rule)(Achievement &self) = nullptr; // none for what can't be reached at present
};

struct Achievement final : Goal {
	explicit Achievement(const AchievementRow &row);
	static Ref<Achievement> Create(int id); // one that doesn't exist is a failure

	int id() const { return row.id; }
	std::string key() const; // of its texts, and where the backend keeps it
	std::string name() const;
	std::string description() const;
	int grade() const;
	int category() const;
	bool isStackable() const; // counts over all runs; the others begin anew with each
	const std::string &reward() const;
	bool hasReward() const { return reward() != "NULL"; }
	bool canGetReward() const { return hasReward() && achieved && !received; }
	int ConditionValue() const override;

	void Achieve() override;
	void Reset(); // the run is over

	// --- with the run in progress, and what the backend keeps of it
	std::string Serialize() const;
	void Deserialize(const std::vector<std::string_view> &tokens);
	void Parse(const engine::Json &record);
	engine::Json ToRecord() const;

	bool received = false; // its reward

private:
	void Bind() override;
	void ForgetRun();

	const AchievementRow &row;
	const AchievementTableData &data;
};
