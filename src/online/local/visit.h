// One request at the local backend: who asks, for what, and the account's page in the books.
//
// An operation is a function that reads and writes that page and returns the answer. All of it is one transaction:
// whatever is thrown leaves the books as they were.
//
//     static Json RemoveMail(Visit &visit) { ... }
//     static const Operations added{{"removeMail", RemoveMail, Operation::Changes}};
#pragma once

#include "engine/storage/database.h"
#include "online/backend_client.h"
#include "online/local/offer.h"

#include <chrono>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <random>

// The "errorCode" of a server function. Screens let nothing through that would be refused, except what a player has
// changed elsewhere meanwhile.
struct Refusal {
	enum Code { NotUnderstood = 1, NotEnough = 2, NotHeld = 3, NothingThere = 4 } code;
};

struct Visit {
	using Json = Offer::Json;

	const engine::Database &books;
	const Offer &offer;
	const std::filesystem::path &folder; // empty when nothing is kept
	const std::string &operation;
	const Json &parameters;
	std::int64_t now; // UTC, in seconds
	std::mt19937 &dice;
	std::string &account; // of the session; logins set it
	bool leavesNoTrace = false; // what was deleted can't be read in any file once this is answered

	// --- what was asked; a member that is missing or of another kind isn't understood
	std::string Text(const char *name) const;
	int Number(const char *name) const;
	const Json &Object(const char *name) const;

	// --- the purse and the shelf
	int Balance(const std::string &code) const;
	void Earn(const std::string &code, int amount);
	bool Spend(const std::string &code, int amount); // false when there isn't enough
	bool Holds(const std::string &item) const;
	int Uses(const std::string &item) const; // 0 for what has none
	bool Use(const std::string &item, int count = 1);
	void Give(const std::string &key);
	template <class Keys> void GiveAll(const Keys &keys)
	{
		for(const auto &key : keys)
			Give(key);
	}

	// --- statistics and user data
	std::optional<int> Statistic(const std::string &name) const;
	int StatisticOr(const std::string &name, int none) const { return Statistic(name).value_or(none); }
	void SetStatistic(const std::string &name, int value);
	void AddStatistic(const std::string &name, std::int64_t value);
	bool RaiseStatistic(const std::string &name, int value); // true when it is higher than before, or the first
	std::optional<std::string> UserData(const std::string &key) const;
	Json UserObject(const std::string &key) const; // an empty one when there is none
	void SetUserData(const std::string &key, const std::string &value);
	void DeleteUserData(const std::string &key);

	// --- letters, and what comes only once
	bool Once(const std::string &what); // true the first time
	void SendLetter(const std::string &letter, const std::string &title, const std::string &content, const Json &gives);
	void SendLetter(const std::string &letter); // as it stands among those on offer
	void SendDueLetters();

	// Days begin at four, nine hours east of Greenwich.
	std::chrono::sys_days Today() const;
	bool IsRunning(const Json &event) const; // switched on, and in season

	// Counts a day on which something happened, each day once. None when it or a later one has been counted:
	// setting the clock forth and back brings nothing.
	std::optional<int> CountDay(const std::string &what);
	Json GivenByEvents() const; // "EventData" as it holds today: a season gives everything anew each year

	int Draw(int count) { return std::uniform_int_distribution(0, count - 1)(dice); }
};

// The run that the account is in, as far as the backend knows.
struct RunPage {
	static void UndoEmptyEntry(Visit &visit); // gives back what was taken for a run that never began
	static void Keep(Visit &visit, const std::string &run);
	static void End(Visit &visit);
};

struct Operation {
	std::string name; // one that ends in "_" serves all that begin so
	Offer::Json (*carryOut)(Visit &visit);
	enum Kind { Reads, Changes, Login, Open } kind = Reads; // what is open needs no login

	static const Operation *Find(const std::string &name);
};

struct Operations {
	Operations(std::initializer_list<Operation> operations);
};
