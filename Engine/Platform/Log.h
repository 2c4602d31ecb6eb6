#pragma once

#include <string>
#include <vector>

#include "Engine/Platform/Text.h"
#include "Engine/Types/Object.h"

namespace engine {

enum class LogLevel { Info, Warning, Error };

// The game's log: UTF-8 lines on standard output. The context is the object the line is about, if any. What is wrong in
// every frame, or in every cell of a level, is written once.
void Log(LogLevel level, const std::string& text, const Object* context = nullptr);

template <class... Parts>
void LogInfo(const Parts&... parts) {
  Log(LogLevel::Info, Join(parts...));
}
template <class... Parts>
void LogWarning(const Parts&... parts) {
  Log(LogLevel::Warning, Join(parts...));
}
template <class... Parts>
void LogError(const Parts&... parts) {
  Log(LogLevel::Error, Join(parts...));
}

bool HasLoggedErrors();  // to the output, since the program began

// Keeps what is logged while it lives, for whoever wants to look at it; the lines don't go to the output then.
class LogRecord {
 public:
  struct Line {
    LogLevel level;
    std::string text;
    Ref<Object> context;
  };
  LogRecord();
  ~LogRecord();
  std::vector<Line> Lines;
  bool Has(const std::string& part) const;
  int Count(LogLevel level) const;

 private:
  LogRecord* _outer;
};

}  // namespace engine
