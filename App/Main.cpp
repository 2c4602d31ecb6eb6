// Plays a content pack: in a window, or without one as fast as the machine can.

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <optional>
#include <random>
#include <stdexcept>

#include "Engine/Content/Pack.h"
#include "Engine/Math/Random.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Platform/Text.h"
#include "Engine/Platform/Window.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Scene/World.h"
#include "ZidFramework/Play/Replay.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

using BadArguments = std::invalid_argument;

// Turns the command line into an Arguments, finds and opens the content pack, seeds chance, and
// then runs one scene in one of two loops: by the clock in a window, or by a counted number of
// frames without one. The pack must be open before either loop starts, because FindScene and the
// window's title and size read it from the shared Pack. Failures travel as exceptions up to main,
// which turns bad arguments into exit code 2 and other failures into 1.
struct Arguments {
  std::string pack = "Quarnovex";
  std::string scene = "0";
  std::string settings;
  std::optional<int> seed;
  bool hasWindow = true;
  std::optional<double> seconds;
  std::vector<Touch> touches;
  std::string picture, pictures;
  double every = 1;
};

// The whole text must be the number: "12x" stops early and gives nothing, as does a number too
// large for the type. from_chars also reads "inf" and "nan" as a double, hence the test for finite
// ones.
template <class Number>
std::optional<Number> ToNumber(std::string_view text) {
  Number number{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(static_cast<double>(number)))
    return {};
  return number;
}

Arguments ReadArguments(int count, char** words) {
  Arguments arguments;
  bool hasPack = false;
  std::string needsNoWindow;
  for (int i = 1; i < count; ++i) {
    const std::string word = words[i];
    // Moves i on, so that the loop doesn't take the value for a word of its own. Two dashes mark a
    // missing value but one doesn't, so that "--seed -5" works.
    const auto next = [&]() -> std::string {
      if (i + 1 >= count || !*words[i + 1] || std::string_view(words[i + 1]).starts_with("--"))
        throw BadArguments(word + " needs a value");
      return words[++i];
    };
    // The upper limit also keeps the later sum of seconds times frames far inside a long long.
    const auto positive = [&] {
      const std::string text = next();
      const std::optional<double> number = ToNumber<double>(text);
      if (!number || *number <= 0 || *number > 1e6)
        throw BadArguments(word + " needs a number of seconds, not " + text);
      return *number;
    };
    if (word == "--scene") {
      arguments.scene = next();
    } else if (word == "--settings") {
      arguments.settings = next();
      if (fs::is_directory(arguments.settings)) throw BadArguments(arguments.settings + " is a folder, not a file");
    } else if (word == "--seed") {
      const std::string text = next();
      arguments.seed = ToNumber<int>(text);
      if (!arguments.seed) throw BadArguments("--seed needs a whole number, not " + text);
    } else if (word == "--lines") {
      Lines::AreShown = true;
    } else if (word == "--no-window") {
      arguments.hasWindow = false;
    } else if (!word.starts_with("-")) {
      if (hasPack) throw BadArguments("one pack at a time: " + arguments.pack + " or " + word);
      arguments.pack = word;
      hasPack = true;
    } else {
      // Only remembered here and judged after the loop, so that --no-window may stand before or
      // after the options that need it. Of several, the last is named in the message.
      needsNoWindow = word;
      if (word == "--seconds") {
        arguments.seconds = positive();
      } else if (word == "--touches") {
        arguments.touches = ReadTouches(next());
      } else if (word == "--picture") {
        arguments.picture = next();
      } else if (word == "--pictures") {
        arguments.pictures = next();
      } else if (word == "--every") {
        arguments.every = positive();
      } else {
        throw BadArguments("no option " + word + "; ./play --help lists them");
      }
    }
  }
  if (arguments.hasWindow && !needsNoWindow.empty()) throw BadArguments(needsNoWindow + " goes with --no-window");
  return arguments;
}

// A path, or a folder of the Content/ beside the build folder that this program was called in.
std::string FindPack(const std::string& name, const char* program) {
  // A path comes first: a fitting folder where the program is called wins over one of that name in
  // Content/.
  if (fs::exists(fs::path(name) / "Pack.yaml")) return name;
  const fs::path content = fs::absolute(program).parent_path().parent_path() / "Content";
  if (fs::exists(content / name / "Pack.yaml")) return (content / name).string();
  throw BadArguments("no pack \"" + name + "\"");
}

int FindScene(const std::string& wanted) {
  Pack& pack = Pack::Get();
  // Names go before numbers, so a scene that is named "2" is found even if it isn't at index 2.
  // Text that is neither becomes -1 and fails the range check below.
  int index = pack.FindScene(wanted);
  if (index < 0) index = ToNumber<int>(wanted).value_or(-1);
  if (index < 0 || index >= pack.CountScenes()) {
    std::string known;
    for (int i = 0; i < pack.CountScenes(); ++i)
      known += Join(i == 0 ? "; there are " : ", ", i, " ", pack.GetSceneName(i));
    throw BadArguments("no scene \"" + wanted + "\" in " + pack.GetFolder() + known);
  }
  return index;
}

void PlayInWindow(const Arguments& arguments) {
  Pack& pack = Pack::Get();
  const int scene = FindScene(arguments.scene);
  // Declared outside the try block, so that only the failure to open is reworded and the window
  // lives until after Quit.
  std::optional<Window> window;
  try {
    window.emplace(pack.GetTitle(), pack.GetScreenWidth(), pack.GetScreenHeight());
  } catch (const std::exception& failure) {
    throw std::runtime_error(
        Join("no window: ", failure.what(), "; without one: ./play --no-window --seconds 10 --picture last.png"));
  }
  // Whatever the display could do: many games steer and ease by the frame, and are tuned for this many.
  Time::TargetFrameRate = Touch::kFramesPerSecond;
  World::Get().Open(pack.GetSceneName(scene), pack.GetScene(scene), scene);
  // Taken after the scene is open, or the first frame would be as long as the loading.
  double before = Time::Real();
  while (!IsProgramOver() && window->ReadEvents()) {
    const double now = Time::Real();
    World::Get().Frame(static_cast<float>(now - before));
    before = now;
    StoredSettings::Flush();
    window->Show();
  }
  World::Get().Quit();  // while what was drawn with still has its window
}

void PlayWithoutWindow(const Arguments& arguments) {
  const auto draw = [](const std::string& path) {
    if (!WritePicture(path)) throw std::runtime_error("no picture " + path);
  };
  // At least one frame: a tiny --every would otherwise round to 0, and the remainder in the loop
  // would divide by it.
  const auto toFrames = [](double seconds) { return std::max(std::llround(seconds * Touch::kFramesPerSecond), 1LL); };
  // Without --seconds the run lasts until just after the last touch, but ten seconds at least: a
  // last touch at 42 gives 42.02 seconds, one at 3 gives 10. A given --seconds wins even if it
  // cuts touches off.
  const double lastTouch = arguments.touches.empty() ? 0 : std::min(arguments.touches.back().Time + 0.02, 1e6);
  const long long frames = toFrames(arguments.seconds.value_or(std::max(10.0, lastTouch)));
  const long long framesAPicture = toFrames(arguments.every);
  OpenWithoutWindow(FindScene(arguments.scene));
  if (!arguments.pictures.empty()) fs::create_directories(arguments.pictures);
  Replay replay(arguments.touches);
  for (long long frame = 1; frame <= frames && !IsProgramOver(); ++frame) {
    // Relies on Step returning true just when there is an outcome to read, since back() of an
    // empty list is undefined.
    if (replay.Step()) LogInfo(replay.GetOutcomes().back().ToText());
    // Frames count from 1, so the first picture comes after a full interval: with 60 frames a
    // picture, frames 60 and 120 become 0001.png and 0002.png.
    if (!arguments.pictures.empty() && frame % framesAPicture == 0) {
      char name[32];
      std::snprintf(name, sizeof name, "%04lld.png", frame / framesAPicture);
      draw((fs::path(arguments.pictures) / name).string());
    }
  }
  // Before Quit, while the scene still stands. It is also drawn if the program ended before its
  // last frame.
  if (!arguments.picture.empty()) draw(arguments.picture);
  World::Get().Quit();
}

// Where the player's machine keeps what programs remember.
std::string SettingsFile(const std::string& pack) {
  // A variable that isn't set becomes empty text, because a std::string can't be made from a null
  // pointer.
  const auto folder = [](const char* name) { return std::string(std::getenv(name) ? std::getenv(name) : ""); };
  const std::string data = folder("XDG_DATA_HOME").empty() ? folder("HOME") + "/.local/share" : folder("XDG_DATA_HOME");
  // The canonical path gives the folder's real name even for "." or a path that ends in a slash,
  // whose own filename would be "." or empty. It throws for a path that doesn't exist, so FindPack
  // has to come first.
  return (fs::path(data) / "ZidGames" / fs::canonical(pack).filename() / "settings.json").string();
}

}  // namespace

int main(int count, char** words) {
  std::setvbuf(stdout, nullptr, _IOLBF, 0);  // what was logged is seen even if the program is killed
  try {
    const Arguments arguments = ReadArguments(count, words);
    const std::string pack = FindPack(arguments.pack, words[0]);
    Pack::Get().Open(pack);
    // Without a window the seed is 0 unless one is given, so that runs can be repeated; in a
    // window each start differs.
    Random::Seed(arguments.seed.value_or(arguments.hasWindow ? static_cast<int>(std::random_device()()) : 0));
    if (!arguments.settings.empty()) {
      // Comes before the scene opens, so that its objects can already read what was stored.
      // Without a window, a file is opened here only if --settings names one, and the player's own
      // is left alone.
      StoredSettings::Open(arguments.settings);
    } else if (arguments.hasWindow) {
      StoredSettings::Open(SettingsFile(pack));
    }
    if (arguments.hasWindow) {
      PlayInWindow(arguments);
    } else {
      PlayWithoutWindow(arguments);
    }
    StoredSettings::Flush();
    // A window that the player closes is no failure; one that closes by itself over a broken scene is.
    return HasLoggedErrors() && (!arguments.hasWindow || IsProgramOver()) ? 1 : 0;
  } catch (const BadArguments& fault) {
    // This handler must stay above the next one: invalid_argument is a std::exception too and
    // would end there with code 1.
    std::fprintf(stderr, "play: %s\n", fault.what());
    return 2;
  } catch (const std::exception& fault) {
    std::fprintf(stderr, "play: %s\n", fault.what());
    return 1;
  }
}
