// The desktop's own keyring. One that is locked stays so: the game never makes its player type a password for it.
#pragma once

#include <optional>
#include <string>

namespace engine {

class Keyring {
public:
	// False when no keyring took the secret.
	bool Put(const std::string &name, const std::string &secret);
	std::optional<std::string> Get(const std::string &name);
	void Delete(const std::string &name);
	void DeleteAll();

private:
	template <class Request> void Ask(Request request);

	bool answers = true; // one that failed is not asked again
};

}
