/*
 * Writes each line to standard error while that is switched on, then hands it to the listeners
 * still alive. The list holds weak pointers, so dropping a token ends its listener. Info lines can
 * be switched off ahead of both; errors and exceptions can't.
 */
#include "engine/log.h"

#include <cstdio>
#include <vector>

namespace engine {

namespace {

std::vector<std::weak_ptr<LogListener>> &Listeners()
{
	static std::vector<std::weak_ptr<LogListener>> listeners;
	return listeners;
}

bool infoLogged = true, isShown = true;

void Write(LogLevel level, std::string_view text)
{
	static constexpr const char *marks[] = {"", "error: ", "exception: "};
	if(isShown)
		std::fprintf(stderr, "%s%.*s\n", marks[static_cast<int>(level)], static_cast<int>(text.size()), text.data());

	// A listener may log, listen or stop listening itself, so the present ones are held while they hear this line.
	std::vector<std::shared_ptr<LogListener>> now;
	// One pass collects the living and erases the dead: of two listeners with one token dropped,
	// one is called and one entry stays.
	std::erase_if(Listeners(), [&now](const std::weak_ptr<LogListener> &each) {
		if(auto listener = each.lock())
			now.push_back(std::move(listener));
		return each.expired();
	});
	for(const auto &listener : now)
		(*listener)(level, text);
}

}

void Log(std::string_view text)
{
	if(infoLogged)
		Write(LogLevel::Info, text);
}

void LogError(std::string_view text) { Write(LogLevel::Error, text); }
void LogException(const std::exception &failure) { Write(LogLevel::Exception, failure.what()); }

bool InfoLogged() { return infoLogged; }
void SetInfoLogged(bool on) { infoLogged = on; }
void SetLogShown(bool on) { isShown = on; }

std::shared_ptr<void> ListenToLog(LogListener listener)
{
	// The void pointer shares this one's count, so dropping it still destroys the function.
	auto token = std::make_shared<LogListener>(std::move(listener));
	Listeners().push_back(token);
	return token;
}

}
