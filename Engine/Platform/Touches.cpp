/*
 * Reads and writes recorded touches as lines of text, and plays a touch back into Input as finger
 * 0. ReadTouches turns a file into a list in the order of time, and WriteTouches prints such a
 * list in the same form. Places stay fractions until Send multiplies them by the Screen size of
 * that moment, so a recording fits a screen of another size.
 */
#include "Engine/Platform/Touches.h"

#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <stdexcept>

#include "Engine/Platform/Files.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/Text.h"

namespace engine {
namespace {
// In the order of Touch::Kind, as a kind's value serves as the index here for reading and writing.
constexpr std::array<std::string_view, 3> kTouchKinds{"down", "move", "up"};
}

void Touch::Send() const {
  const auto tell = What == Kind::Down ? &Input::Down : What == Kind::Move ? &Input::Move : &Input::Up;
  tell(0, Place.x * static_cast<float>(Screen::Width), Place.y * static_cast<float>(Screen::Height));
}

std::vector<Touch> ReadTouches(const std::string& path) {
  std::ifstream file(path);
  if (!file || std::filesystem::is_directory(path)) throw std::invalid_argument("no file " + path);
  std::vector<Touch> touches;
  std::string line;
  for (int number = 1; std::getline(file, line); ++number) {
    std::istringstream words(line);
    // Skipped lines still count, so the number in an error is the line's place in the file.
    if ((words >> std::ws).eof() || words.peek() == '#') continue;
    Touch touch;
    std::string what, rest;
    const bool isWhole = words >> touch.Time >> what >> touch.Place.x >> touch.Place.y && !(words >> rest);
    const auto kind = std::ranges::find(kTouchKinds, what);
    // Two touches may share a time; only a step back is refused.
    if (!isWhole || kind == kTouchKinds.end() || (!touches.empty() && touch.Time < touches.back().Time))
      throw std::invalid_argument(
          Join(path, ":", number, ": \"", line, "\" is not TIME down|move|up X Y, in the order of time"));
    touch.What = static_cast<Touch::Kind>(kind - kTouchKinds.begin());
    touches.push_back(touch);
  }
  return touches;
}

bool WriteTouches(const std::string& path, const std::vector<Touch>& touches) {
  std::string text;
  for (const Touch& touch : touches) {
    char line[96];  // nine digits give back the very same float, and so the very same game
    // Times are rounded to milliseconds: 1.23456 is written as 1.235.
    std::snprintf(line, sizeof line, "%.3f %s %.9g %.9g\n", touch.Time,
                  kTouchKinds[static_cast<std::size_t>(touch.What)].data(), touch.Place.x, touch.Place.y);
    text += line;
  }
  return WriteFile(path, text);
}

}  // namespace engine
