// What stands at the roots of the engine: a failure is logged there and the game goes on, unless its own data are
// broken. Then it ends.
#pragma once

#include "engine/log.h"
#include "engine/program.h"

#include <stdexcept>
#include <string>

namespace engine {

// Data that the game can't use, with the place where it stands: "file:line: what is wrong".
struct DataError : std::runtime_error {
	using std::runtime_error::runtime_error;
	DataError(const std::string &file, int line, const std::string &what)
	    : std::runtime_error(file + ":" + std::to_string(line) + ": " + what)
	{
	}
};

// What keeps the game from beginning, with what the system says about it.
struct StartFailure : std::runtime_error {
	enum Reason { IsRunning, NoFolder, DiskFull, NoScreen } reason;
	StartFailure(Reason reason, const std::string &what) : std::runtime_error(what), reason(reason) {}
};

// Runs a step; says whether it came to its end.
template <class Step> bool Guarded(Step &&step)
{
	try {
		step();
		return true;
	} catch(const DataError &failure) {
		LogException(failure);
		Program::Fail();
	} catch(const std::exception &failure) {
		LogException(failure);
	} catch(...) {
		LogException(std::runtime_error("unknown failure"));
	}
	return false;
}

}
