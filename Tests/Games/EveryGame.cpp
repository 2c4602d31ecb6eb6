// What every game must pass, played by its own player. Into build/played/<Game>/ go the touches of a win and of a loss,
// and pictures: levels.png with a row for each level, from its start screen to its end, and portrait.png.
// With LEVEL=3 in the environment, only that level is won.

#include <ctime>
#include <filesystem>
#include <random>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Math/Random.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Picture.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Meta/AudioManager.h"

using namespace engine;

namespace {

#ifdef __SANITIZE_ADDRESS__
constexpr bool kRecords = false;  // what is kept is of the program that players get
#else
constexpr bool kRecords = true;
#endif
constexpr int kMostDrawCalls = 200;

std::string PlayedFile(const std::string& name) {
  const std::string folder = Join("build/played/", kGame, "/");
  std::filesystem::create_directories(folder);
  return folder + name;
}

// It shows the game, not the channel's ad.
void WritePortrait() {
  const Ref<SceneObject> banner = FindObject("ChannelBanner");
  if (banner) banner->SetActive(false);
  WritePicture(PlayedFile("portrait.png"));
  if (banner) banner->SetActive(true);
}

// Small pictures in rows.
class Sheet {
 public:
  static constexpr int kColumns = 7, kShrink = 3;

  explicit Sheet(int rows) : _rows(rows), _pixels(static_cast<std::size_t>(_width * kColumns * _height * rows)) {}

  void Put(Texture& picture, int row, int column) {
    const std::vector<Pixel> pixels = picture.GetPixels();
    const Pixel* from = pixels.data();
    const int stride = picture.GetWidth();
    Pixel* to = _pixels.data() + ((_rows - 1 - row) * _height * kColumns + column) * _width;
    for (int y = 0; y < _height; ++y)
      for (int x = 0; x < _width; ++x) {
        int r = 0, g = 0, b = 0;
        constexpr int kCount = kShrink * kShrink;
        for (int i = 0; i < kCount; ++i) {
          const Pixel& pixel = from[(y * kShrink + i / kShrink) * stride + x * kShrink + i % kShrink];
          r += pixel.r, g += pixel.g, b += pixel.b;
        }
        Pixel& mean = to[y * _width * kColumns + x];
        mean.r = r / kCount, mean.g = g / kCount, mean.b = b / kCount, mean.a = 255;
      }
  }
  void Save(const std::string& path) const {
    Texture texture(_width * kColumns, _height * _rows);
    texture.SetPixels(_pixels);
    texture.Save(path);
  }

 private:
  int _width = Screen::Width / kShrink, _height = Screen::Height / kShrink, _rows;
  std::vector<Pixel> _pixels;
};

// What a level finds when it begins.
struct Outset {
  float timeScale = Time::Scale, physicsStep = Time::PhysicsStep;
  Vector3 gravity = Physics::Gravity;
  Vector3 camera = Camera::GetMain()->GetTransform().GetPosition();
};

// What a level could leave behind.
struct Census {
  std::map<std::string, int> objects;  // the active ones, by their paths

  explicit Census(const std::vector<std::string>& lasting) {
    for (const Ref<Scene>& scene : GetScenes())
      for (const Ref<SceneObject>& root : scene->GetRoots()) Count(*root, "", lasting);
  }
  void Count(const SceneObject& object, const std::string& above, const std::vector<std::string>& lasting) {
    if (!object.IsActive() || std::ranges::count(lasting, object.Name) > 0) return;
    const Vector3 place = object.GetTransform().GetPosition();
    EXPECT_TRUE(std::isfinite(place.x + place.y + place.z)) << above << object.Name << " is at no place";
    if (!object.Find<AudioSource>()) ++objects[above + object.Name];  // those are kept for the next sound
    for (const auto& child : object.GetTransform().GetChildren())
      Count(child->GetObject(), above + object.Name + "/", lasting);
  }
};

// Where everything is that is active, a line each.
class Snapshot {
 public:
  Snapshot() {
    for (const Ref<Scene>& scene : GetScenes())
      for (const Ref<SceneObject>& root : scene->GetRoots()) Add(*root, "");
  }
  std::string FindDifference(const Snapshot& other) const {
    const auto [own, others] = std::ranges::mismatch(_lines, other._lines);
    const auto tell = [](auto line, const auto& lines) { return line == lines.end() ? "nothing" : *line; };
    return own == _lines.end() && others == other._lines.end()
               ? ""
               : Join(tell(own, _lines), " instead of ", tell(others, other._lines));
  }

 private:
  void Add(const SceneObject& object, const std::string& above) {
    if (!object.IsActive()) return;
    const Transform& transform = object.GetTransform();
    const Vector3 place = transform.GetPosition(), angles = transform.GetEuler();
    _lines.push_back(Join(above, object.Name, " at ", place.x, " ", place.y, " ", place.z, ", turned ", angles.x, " ",
                          angles.y, " ", angles.z));
    for (const auto& child : transform.GetChildren()) Add(child->GetObject(), above + object.Name + "/");
  }

  std::vector<std::string> _lines;
};

// Where everything in the world is, but for the interface and what sounds are made with.
using Places = std::map<const SceneObject*, Vector3>;
void NotePlaces(const SceneObject& object, Places& places) {
  if (!object.IsActive() || object.Find<Canvas>() || object.Find<AudioSource>()) return;
  places[&object] = object.GetTransform().GetPosition();
  for (const auto& child : object.GetTransform().GetChildren()) NotePlaces(child->GetObject(), places);
}
Places FindPlaces() {
  Places places;
  for (const Ref<Scene>& scene : GetScenes())
    for (const Ref<SceneObject>& root : scene->GetRoots()) NotePlaces(*root, places);
  return places;
}

// Clicks a button where a finger's clicks come: within a frame, whose length is settled by then.
class Clicker : public Component {
 public:
  Ref<Button> Target;

  void OnFirstFrame() override {
    Target->Click();
    Destroy(&GetObject());
  }
  COMPONENT(Clicker, Component)
};
DESCRIBE(Clicker)

class EveryGame : public Match {
 protected:
  struct Span {
    int start, end;  // frames
  };

  // The recording ends a little after the level, so that whoever repeats it sees the last screen.
  void Record(const std::string& name) {
    Someone->Wait(2);
    Run.Add(Touch::Kind::Move, Someone->GetPlace());
    if (!kRecords) return;
    std::string log;
    for (const LevelOutcome& outcome : Run.GetOutcomes()) log += outcome.ToText() + "\n";
    std::string meant;
    for (const std::string& error : Someone->MeantErrors) meant += error + "\n";
    EXPECT_TRUE(WriteTouches(PlayedFile(name + ".touches"), Run.GetTouches()) &&
                WriteFile(PlayedFile(name + ".log"), log) && WriteFile(PlayedFile("meant.errors"), meant));
  }

  // Plays what was just played once more, by its touches alone, and looks at it.
  void RepeatWithPictures(int firstLevel, const std::vector<Span>& levels) {
    const Replay played = Run;
    Launch(firstLevel, played.GetTouches());
    Replay& replay = Run;
    double spent = 0;
    int drawCalls = 0;
    const auto pictureAt = [&](int frame) {
      for (const std::clock_t before = std::clock(); replay.GetFrame() < frame;) {
        replay.Step();
        if (replay.GetFrame() == frame) spent += static_cast<double>(std::clock() - before);
      }
      const Ref<Texture> picture = TakePicture();
      drawCalls = std::max(drawCalls, CountDrawCalls());
      return picture;
    };

    const int count = static_cast<int>(levels.size()), rows = std::min(count, 6);
    Sheet sheet(rows);
    for (int row = 0; row < rows; ++row) {
      const int level = rows == 1 ? 0 : row * (count - 1) / (rows - 1);
      const auto [start, end] = levels[static_cast<std::size_t>(level)];
      const auto at = [&](float share) { return start + static_cast<int>(share * static_cast<float>(end - start)); };
      std::multimap<int, int> columns{{level == 0 ? start - 7 : start, 0},
                                      {at(0.08f), 1},
                                      {at(0.3f), 2},
                                      {at(0.5f), 3},
                                      {at(0.7f), 4},
                                      {at(0.92f), 5},
                                      {end + 50, 6}};
      if (rows == 1 || row + 1 == Someone->PortraitLevel) columns.emplace(at(Someone->PortraitShare), -1);
      for (const auto& [frame, column] : columns) {
        const Ref<Texture> picture = pictureAt(frame);
        ASSERT_TRUE(picture) << "nothing can be drawn here";
        if (column < 0) {
          WritePortrait();
        } else {
          sheet.Put(*picture, row, column);
        }
      }
    }
    sheet.Save(PlayedFile("levels.png"));
    EXPECT_TRUE(replay.GetOutcomes() == played.GetOutcomes()) << "the same touches gave another game";
    EXPECT_LT(drawCalls, kMostDrawCalls);
    std::printf("%.2f ms a frame, %d draw calls; %s\n", spent * 1000 / CLOCKS_PER_SEC / replay.GetFrame(), drawCalls,
                PlayedFile("levels.png").c_str());
  }

  void Press(const std::string& button) {
    Let([&] { Someone->TapButton(button); }, 10);
  }
  bool HasEnded() const { return !Run.GetOutcomes().empty(); }  // a level may end just as the finger comes to a button
  static bool IsPaused() { return IsState<GameStatePaused>(GameLogic::Instance->CurrentState); }

  // By the buttons, as a player would.
  void GoHome() {
    Press(Someone->PauseButton);
    Random::Seed(0);  // the level that waits behind the start screen is dressed alike each time
    if (Someone->HomeButton.empty()) {
      GameplayManager::Instance->GoToMenu();
    } else {
      Press(Someone->HomeButton);
    }
    Someone->Wait(0.5f);
  }
  static std::string FindLitter(const Census& found, const Census& clean) {
    std::string litter;
    for (const auto& [path, count] : found.objects) {
      const int more = count - (clean.objects.contains(path) ? clean.objects.at(path) : 0);
      if (more > 0 && litter.size() < 400) litter += Join(path, " (", more, ") ");
    }
    return litter;
  }
};

TEST_F(EveryGame, IsWonLevelByLevel) {
  const int only = std::getenv("LEVEL") ? std::atoi(std::getenv("LEVEL")) : 0;
  const int first = std::max(only, 1);
  Launch(first);
  std::vector<Span> levels;
  for (int level = first; !HasFailure() && (level == first || (!only && level <= CountLevels())); ++level) {
    GetIntoPlay();
    EXPECT_EQ(Player::Level(), level);
    const int start = Run.GetFrame();
    const Ending ending = PlayLevel(&Player::Win);
    levels.push_back({start, Run.GetFrame()});
    const std::string text = ending == Ending::None ? "didn't end" : ending == Ending::Won ? "won" : "lost";
    std::printf("level %d %s after %.1f s\n", level, text.c_str(), (Run.GetFrame() - start) / 60.0);
    EXPECT_EQ(text, "won") << "level " << level;
    Someone->Wait(1.5f);
  }
  EXPECT_GE(CountLevels(), 3) << "a game has three levels at least";
  if (!only && !HasFailure()) Record("win");
  if (kRecords) RepeatWithPictures(first, levels);
}

TEST_F(EveryGame, IsLostAndPlayedOn) {
  if (Someone->LevelToLose == 0) return;
  Launch();
  for (int level = 1; level < Someone->LevelToLose; ++level) {
    GetIntoPlay();
    ASSERT_TRUE(PlayLevel(&Player::Win) == Ending::Won) << "level " << level;
  }
  GetIntoPlay();
  ASSERT_TRUE(PlayLevel(&Player::Lose) == Ending::Lost);
  Record("lose");
  if (kRecords) WritePicture(PlayedFile("lost.png"));
  GetIntoPlay();
  EXPECT_EQ(Player::Level(), LevelManager::Instance->RestartLevelOnLose ? Someone->LevelToLose : 1);
  EXPECT_TRUE(PlayLevel(&Player::Win) == Ending::Won) << "at the second try";
}

TEST_F(EveryGame, IsNotWonByDoingNothing) {
  if (Someone->IsWonByWaiting) return;
  Launch();
  GetIntoPlay();
  while (PlayLevel(nullptr, 90) == Ending::Won) {
    ASSERT_LT(Player::Level(), CountLevels());
    GetIntoPlay();
  }
}

// Wherever in the level a pause comes: nothing moves, appears or goes until it ends.
TEST_F(EveryGame, StandsStillWhilePaused) {
  constexpr int kPauses = 6;
  Launch();
  GetIntoPlay();
  const int start = Run.GetFrame();
  PlayLevel(&Player::Win);
  const float length = static_cast<float>(Run.GetFrame() - start) / Touch::kFramesPerSecond;
  Launch();
  GetIntoPlay();
  for (int i = 0; i < kPauses && PlayLevel(&Player::Win, length / (kPauses + 1)) == Ending::None; ++i) {
    SCOPED_TRACE(Join("pause ", i + 1, " of ", kPauses));
    Press(Someone->PauseButton);
    if (HasEnded()) break;
    ASSERT_TRUE(IsPaused());
    const double now = Time::Now;
    const Places before = FindPlaces();
    Someone->Wait(5);
    EXPECT_TRUE(IsPaused());
    EXPECT_EQ(Time::Now, now);
    const Places after = FindPlaces();
    EXPECT_EQ(after.size(), before.size());
    std::string moved;
    for (const auto& [object, place] : after)
      if ((!before.contains(object) || Distance(before.at(object), place) > 0.001f) && moved.size() < 300)
        moved += object->Name + " ";
    EXPECT_EQ(moved, "");
    for (const Ref<AudioSource>& source : FindAllInScenes<AudioSource>())
      EXPECT_FALSE(source->Loop && source->IsPlaying() && source->Pitch > 0 &&
                   source != AudioManager::Instance->AudioSourceMusic)
          << source->GetObject().Name << " sounds on";
    Press(Someone->ResumeButton);
    Someone->Wait(0.1f);
    EXPECT_FALSE(IsPaused());
    EXPECT_GT(Time::Now, now);
  }
}

// After the taps on Pause and Resume a game stands as it does when both are clicked without a finger.
TEST_F(EveryGame, TakesNoTouchOfAButtonForAMove) {
  const auto pause = [this](bool isByFinger) {
    Someone->Wait(0.1f);
    for (const std::string& name : {Someone->PauseButton, Someone->ResumeButton}) {
      if (isByFinger) {
        Someone->TapButton(name);
      } else {
        Someone->Wait(0.05f);  // as long as a tap holds it down
        if (HasEnded()) return;
        const Ref<Button> button = Player::FindTouchable(name)->Find<Button>();
        if (Time::Scale > 0) {
          button->Click();  // a button that stops the clock stops its own frame too
        } else {
          NewObject("Clicker")->Add<Clicker>()->Target = button;
        }
        Someone->Frame();
      }
      Someone->Wait(0.3f);
    }
  };
  const auto play = [&](int level, bool isByFinger) {
    std::vector<Snapshot> world;
    Launch(level);
    GetIntoPlay();
    while (world.size() < 3 && IsInPlay() && PlayLevel(&Player::Win, 2) == Ending::None) {
      Let([&] { pause(isByFinger); }, 2);
      if (HasEnded()) break;
      PlayLevel(nullptr, 1);
      world.emplace_back();
    }
    return world;
  };
  Launch();
  GetIntoPlay();
  const int levels = CountLevels();
  for (const int level : {1, (levels + 1) / 2, levels}) {
    const std::vector<Snapshot> touched = play(level, true), clicked = play(level, false);
    ASSERT_EQ(touched.size(), clicked.size()) << "level " << level;
    for (std::size_t i = 0; i < touched.size(); ++i)
      ASSERT_EQ(touched[i].FindDifference(clicked[i]), "") << "level " << level << ", pause " << i + 1;
  }
}

// A level is left at several moments, the last of them just before it would be won, and begun anew. The start screen
// and the level must then be as they are for somebody who left it at once.
TEST_F(EveryGame, LeavesNothingBehind) {
  struct Remains {
    Census startScreen, end;
    Outset outset;
  };
  Launch();
  GetIntoPlay();
  for (const int level : {1, CountLevels()}) {
    const auto leaveAfter = [&](float seconds) {
      Launch(level);
      GetIntoPlay();
      PlayLevel(&Player::Win, seconds);
      GoHome();
      const Census startScreen(Someone->Lasting);
      if (Someone->HomeButton.empty()) GameplayManager::Instance->GoToSetup();  // nor is there one back from it
      GetIntoPlay();
      EXPECT_TRUE(PlayLevel(nullptr, 1) == Ending::None) << "the level that was left ended the next one";
      const Outset outset;
      EXPECT_TRUE(PlayLevel(nullptr, 2) != Ending::Won) << "the level that was left won the next one";
      GameplayManager::Instance->GoToMenu();
      Someone->Wait(0.2f);
      GameplayManager::Instance->Unsetup(true);  // the one that may stand behind the menu
      Time::Scale = 1;
      Someone->Wait(5);  // for smoke to clear
      return Remains{startScreen, Census(Someone->Lasting), outset};
    };
    const Remains clean = leaveAfter(0.1f);

    Launch(level);
    GetIntoPlay();
    const int start = Run.GetFrame();
    PlayLevel(&Player::Win);
    const float length = static_cast<float>(Run.GetFrame() - start) / Touch::kFramesPerSecond;
    for (const float seconds : {length * 0.35f, length * 0.7f, length - 0.4f}) {
      SCOPED_TRACE(Join("level ", level, ", left after ", seconds, " s"));
      const auto [startScreen, end, outset] = leaveAfter(seconds);
      EXPECT_EQ(FindLitter(startScreen, clean.startScreen), "") << "on the start screen";
      EXPECT_EQ(FindLitter(end, clean.end), "");
      EXPECT_FLOAT_EQ(outset.timeScale, clean.outset.timeScale);
      EXPECT_FLOAT_EQ(outset.physicsStep, clean.outset.physicsStep);
      EXPECT_EQ(outset.gravity, clean.outset.gravity);
      EXPECT_TRUE(Someone->StartsByChance || Distance(outset.camera, clean.outset.camera) < 1)
          << "the camera wasn't put back";
      if (HasFailure()) return;
    }
  }
}

// Nor does one that has ended, however quickly the player goes on.
TEST_F(EveryGame, LeavesNothingOfAnEndBehind) {
  for (const bool wins : {true, false}) {
    const int level = wins ? 1 : Someone->LevelToLose;
    if (level == 0) continue;
    SCOPED_TRACE(wins ? "won" : "lost");
    Launch(wins ? 2 : level);
    GetIntoPlay();
    GoHome();
    const Census clean(Someone->Lasting);
    Launch(level);
    GetIntoPlay();
    ASSERT_TRUE(PlayLevel(wins ? &Player::Win : &Player::Lose) == (wins ? Ending::Won : Ending::Lost));
    GetIntoPlay();
    GoHome();
    EXPECT_EQ(FindLitter(Census(Someone->Lasting), clean), "");
  }
}

// It speaks Chinese, so that missing words are found too.
TEST_F(EveryGame, BearsARandomFinger) {
  std::mt19937 chance(7);
  const auto share = [&] { return static_cast<float>(chance() % 1000) / 1000; };
  const auto fumble = [&] {
    for (;;) {
      const Vector2 from{share(), share()}, to{share(), share()};
      const float seconds = share();
      if (seconds < 0.4f) {
        Someone->Tap(from);
      } else {
        Someone->Drag(from, to, seconds - 0.35f);
      }
      if (share() < 0.3f) Someone->Wait(share());
    }
  };
  Locale = "zh-CN";
  Someone->Buttons.push_back(Someone->ResumeButton);
  Launch();
  GetIntoPlay();
  const int levels = CountLevels();
  for (const int level : {1, (levels + 1) / 2, levels, levels + 1}) {
    Launch(level);
    for (int round = 0; round < 4; ++round) {
      GetIntoPlay();
      Let(fumble, 6);
      const Census placesAreNumbers({});
    }
  }
}

}  // namespace
