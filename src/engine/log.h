// What the program says about itself. Lines go to every listener and, for those who build the game, to standard error.
#pragma once

#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Error, Exception };

void Log(std::string_view text);
void LogError(std::string_view text);
// A failure that was caught at a root of the engine; the game goes on.
void LogException(const std::exception &failure);

// While info lines are off, code on a hot path can skip putting its texts together.
bool InfoLogged();
void SetInfoLogged(bool on);
void SetLogShown(bool on); // on standard error

// Hears every line until the returned token is dropped.
using LogListener = std::function<void(LogLevel, std::string_view)>;
[[nodiscard]] std::shared_ptr<void> ListenToLog(LogListener listener);

}
