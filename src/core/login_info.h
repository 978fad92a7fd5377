// A login that the game can repeat at its next start.
#pragma once

#include <string>

enum class LoginType : int {
	None = -1,
	Google,
	Apple,
	Facebook,
	Guest,
	Backend, // with an id and a password of our own
};

struct Data_LoginInfo {
	LoginType type = LoginType::None;
	std::string userId;
	// The credential; empty for logins that have none. The password signs in once. What is kept is the token that stands
	// for it from then on.
	std::string customId, customPW;
};
