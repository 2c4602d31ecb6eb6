// Repeats every game's recorded win and prints what a frame of play costs, the slowest games first. After ./test, from
// the project's folder: build/GameCosts [GAME...]

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <map>
#include <set>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Scene/World.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Play/Replay.h"

namespace fs = std::filesystem;
using namespace engine;

namespace {

struct Cost {
  std::string game;
  double average = 0, longest = 0;  // milliseconds, without drawing
  double longestAt = 0;             // seconds into the recording
  int drawCalls = 0;                // the most, of a picture every five seconds
};

double Milliseconds() {
  timespec now;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
  return static_cast<double>(now.tv_sec) * 1e3 + static_cast<double>(now.tv_nsec) / 1e6;
}

// The milliseconds of each frame of play, by its number. Pictures are only taken if draw calls are asked for.
std::map<int, double> TimeFrames(const std::string& game, const fs::path& touches, int* drawCalls) {
  const LogRecord quiet;
  Pack::Get().Open("Content/" + game);
  OpenWithoutWindow();
  std::map<int, double> frames;
  for (Replay replay(ReadTouches(touches)); replay.HasTouchesLeft();) {
    const bool isPlayed = GameplayManager::Instance && GameplayManager::Instance->IsInGameplay();
    const double before = Milliseconds();
    replay.Step();
    if (!isPlayed) continue;
    frames[replay.GetFrame()] = Milliseconds() - before;
    if (drawCalls && frames.size() % 300 == 0 && TakePicture()) *drawCalls = std::max(*drawCalls, CountDrawCalls());
  }
  World::Get().Reset();
  Pack::Get().Close();
  return frames;
}

// Each frame counts with the shorter of two tries: the machine's own hiccups seldom hit the same frame twice.
Cost Measure(const std::string& game, const fs::path& touches) {
  Cost cost{game};
  const std::map<int, double> first = TimeFrames(game, touches, &cost.drawCalls),
                              second = TimeFrames(game, touches, nullptr);
  for (const auto& [frame, once] : first) {
    const double spent = second.contains(frame) ? std::min(once, second.at(frame)) : once;
    cost.average += spent / static_cast<double>(first.size());
    if (spent <= cost.longest) continue;
    cost.longest = spent;
    cost.longestAt = static_cast<double>(frame) / Touch::kFramesPerSecond;
  }
  return cost;
}

}  // namespace

int main(int count, char** arguments) {
  const std::set<fs::path> asked(arguments + 1, arguments + count);
  std::vector<Cost> costs;
  std::error_code missing;
  for (const auto& game : fs::directory_iterator("build/played", missing))
    if (const fs::path win = game.path() / "win.touches";
        fs::exists(win) && (asked.empty() || asked.contains(game.path().filename())))
      costs.push_back(Measure(game.path().filename(), win));
  if (costs.empty()) {
    std::fputs("No wins in build/played: ./test records them\n", stderr);
    return 1;
  }
  std::ranges::sort(costs, std::greater(), &Cost::average);
  std::printf("%-22s %12s %12s %12s %12s\n", "game", "ms a frame", "longest", "at second", "draw calls");
  for (const Cost& cost : costs)
    std::printf("%-22s %12.3f %12.1f %12.2f %12d\n", cost.game.c_str(), cost.average, cost.longest, cost.longestAt,
                cost.drawCalls);
}
