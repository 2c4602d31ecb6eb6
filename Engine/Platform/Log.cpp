/*
 * Sends lines to the innermost living LogRecord or, without one, to standard output. Records form
 * a stack through one shared pointer, each keeping the one it displaced, so they have to end in
 * the reverse order of their making.
 */
#include "Engine/Platform/Log.h"

#include <algorithm>
#include <cstdio>
#include <set>

namespace engine {
namespace {
LogRecord* record = nullptr;
bool hasLoggedErrors = false;
}  // namespace

void Log(LogLevel level, const std::string& text, const Object* context) {
  if (record) {
    record->Lines.push_back({level, text, const_cast<Object*>(context)});
    return;
  }
  std::string line = level == LogLevel::Error ? "error: " : level == LogLevel::Warning ? "warning: " : "";
  line += text;
  const std::string about = context ? context->GetLabel() : "";
  // Without a context the label is empty, and an empty text is found in any other, so nothing is
  // added.
  if (text.find(about) == std::string::npos) line += " (" + about + ")";
  static std::set<std::string> faults;
  // Compared with its label, so the same fault is written again for an object with another label.
  if (level != LogLevel::Info && !faults.insert(line).second) return;
  std::fprintf(stdout, "%s\n", line.c_str());
  if (level != LogLevel::Error) return;
  hasLoggedErrors = true;
  std::fflush(stdout);
}

bool HasLoggedErrors() { return hasLoggedErrors; }

LogRecord::LogRecord() : _outer(record) { record = this; }
LogRecord::~LogRecord() { record = _outer; }

bool LogRecord::Has(const std::string& part) const {
  return std::any_of(Lines.begin(), Lines.end(),
                     [&](const Line& line) { return line.text.find(part) != std::string::npos; });
}
int LogRecord::Count(LogLevel level) const {
  return static_cast<int>(std::count_if(Lines.begin(), Lines.end(), [&](const Line& l) { return l.level == level; }));
}

}  // namespace engine
