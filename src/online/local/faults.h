// What can go wrong between the game and the local backend, switched on by tests and the developers' console.
//
//     backend.faults.Plan({BackendFault::LoseAnswer, "PurchaseItem"});
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct BackendFault {
	enum Kind {
		LoseRequest, // fails, and nothing was carried out
		LoseAnswer,  // is carried out, and then fails
		Twice,       // arrives twice, and so does the answer
		Refuse,      // with a code, and nothing was carried out
		Answer,      // with whatever is given, and nothing was carried out
		Hold,        // the answer waits until Release
		Delay,       // the answer takes so many seconds
		KillBefore,  // the program ends at once, before the books are written
		KillAfter    // and after they were
	} kind;
	std::string operation; // none for any
	int times = 1;
	int code = 0;
	float seconds = 0;
	std::string answer; // as JSON
};

struct BackendFaults {
	void Plan(BackendFault fault) { planned.push_back(std::move(fault)); }
	std::optional<BackendFault> Take(const std::string &operation);
	void Release() { ++released; }

	std::vector<BackendFault> planned;
	int released = 0;
	std::optional<std::int64_t> clock; // a time that stands still, UTC in seconds
	std::int64_t later = 0;            // or so many seconds from now
	std::optional<unsigned> dice;      // a seed for the next draws
};
