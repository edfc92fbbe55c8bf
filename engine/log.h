// What the game says of itself, and the border at which an error stops.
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

// Replaces where lines go (stderr at first) and returns what was there before. A test collects them to see that nothing
// went wrong, or that exactly the expected thing did.
using LogSink = std::function<void(LogLevel, std::string_view)>;
LogSink SetLogSink(LogSink sink);

// How many errors were logged since the process began.
int LoggedErrors();

void LogException(std::string_view place, const std::exception* error);

// The rules throw freely; whoever calls into them from outside (a frame, a timer, a click, a reply) does so through here:
// the error is logged with its place, and the next call runs as usual. Tells whether `call` came to its end.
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
