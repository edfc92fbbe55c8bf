// The game's log, and Guarded(), which catches errors and logs them.
#pragma once
#include <exception>
#include <functional>
#include <string>
#include <string_view>

enum class LogLevel { Info, Warning, Error };

void Log(LogLevel level, std::string_view text);
inline void LogInfo(std::string_view text) { Log(LogLevel::Info, text); }
inline void LogWarning(std::string_view text) { Log(LogLevel::Warning, text); }
inline void LogError(std::string_view text) { Log(LogLevel::Error, text); }

// Sets the function that gets the log lines, and returns the one before. The first one writes to stderr. Tests collect
// the lines to check that only the expected errors were logged.
using LogSink = std::function<void(LogLevel, std::string_view)>;
LogSink SetLogSink(LogSink sink);

// How many errors were logged since the process began.
int LoggedErrors();

void LogException(std::string_view place, const std::exception* error);

// Calls `call`, and logs an error that it throws, with `place`. Frames, timers, clicks and replies call the game's
// rules through this function, so that one error doesn't stop the game. Returns whether `call` came to its end.
template <class F>
bool Guarded(std::string_view place, F&& call) {
  try {
    call();
    return true;
  } catch (const std::exception& error) {
    LogException(place, &error);
  } catch (...) {
    LogException(place, nullptr);
  }
  return false;
}
