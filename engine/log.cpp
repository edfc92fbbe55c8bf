#include "engine/log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <utility>

namespace {
std::atomic<int> errors = 0;
std::mutex sink_mutex;

void ToStderr(LogLevel level, std::string_view text) {
  const char* mark = level == LogLevel::Error ? "error: " : level == LogLevel::Warning ? "warning: " : "";
  std::fprintf(stderr, "%s%.*s\n", mark, static_cast<int>(text.size()), text.data());
}

LogSink& Sink() {
  static LogSink sink = ToStderr;
  return sink;
}
}  // namespace

void Log(LogLevel level, std::string_view text) {
  if (level == LogLevel::Error) ++errors;
  LogSink sink;
  {
    std::lock_guard lock(sink_mutex);
    sink = Sink();
  }
  sink(level, text);
}

LogSink SetLogSink(LogSink sink) {
  std::lock_guard lock(sink_mutex);
  return std::exchange(Sink(), sink ? std::move(sink) : LogSink(ToStderr));
}

int LoggedErrors() { return errors; }

void LogException(std::string_view place, const std::exception* error) {
  LogError("[" + std::string(place) + "] " + (error ? error->what() : "unknown failure"));
}
