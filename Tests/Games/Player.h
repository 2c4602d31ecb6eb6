#pragma once

// Somebody who plays a game: who looks at the world, and acts with one finger and nothing else. Each game has one in
// Tests/Games/<Game>/Player.cpp, and EveryGame.cpp puts the game through its paces with it.
//
//   struct ChickPlayer : Player {
//     void Win() override {
//       for (;; Frame()) Steer(FreeLane() - Chick().x, 7);
//     }
//   };
//   PLAYER(Chick, ChickPlayer)

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Play/Replay.h"

class Player {
 public:
  virtual ~Player() = default;

  // Each plays one level, from its first frame of play. Whatever lets time pass leaves them, by an exception, as soon
  // as the level ends or the test has seen enough; so they may loop for ever, and keep nothing in members. They call
  // nothing of the game that changes it, and draw no engine::Random.
  virtual void Win() = 0;
  virtual void Lose() {}  // by doing nothing, unless a game says how
  // Once a frame outside of play, before the buttons are looked for: for screens that want more than a tap.
  virtual void BetweenLevels() {}

  // ---------------------------------------------------------------------------- what the test must know about the game
  int Levels = 0;        // to be won; 0: as many as the level list holds
  int LevelToLose = 1;   // 0: the game can't be lost
  float Patience = 180;  // seconds that a level may take
  // What leads from any screen back into play. The first that can be touched is tapped, again and again.
  std::vector<std::string> Buttons{"Play", "Next", "Again"};
  std::string PauseButton = "Pause", ResumeButton = "Resume", HomeButton = "Home";  // none: there is no way home
  std::vector<std::string> MeantErrors;  // parts of the error lines that the game means to write
  std::vector<std::string> Lasting;      // names of active objects that rightly outlive a level, with all below them
  bool StartsByChance = false;           // the camera doesn't begin a level in the same place each time
  bool IsWonByWaiting = false;           // by its rules every level ends won, and playing well only earns more
  int PortraitLevel = 2;                 // the moment that stands for the game in Docs/Games.md
  float PortraitShare = 0.5f;            // of that level's time

  // -------------------------------------------------------------------------------------------------------------- time
  void Frame();
  void Wait(float seconds);
  void WaitUntil(const std::function<bool()>& condition);
  static int Level();  // from 1

  // -------------------------------------------------------------------------------------------------------- the finger
  // Places are fractions of the screen from the bottom left, and the finger never leaves it. Each of these takes effect
  // in the next frame and lets no time pass.
  void Down(const engine::Vector2& place = kThumb);  // if it is down already, it moves there
  void Up();
  void Slide(const engine::Vector2& way);  // comes down at kThumb first; no faster than a person, the rest is dropped
  void Steer(float metres, float metresPerScreen) { Slide({metres / metresPerScreen, 0}); }  // sideways
  void Push(const engine::Vector2& stick);  // a joystick that appears under the finger; length 1 is all the way
  bool IsDown() const { return _isDown; }
  const engine::Vector2& GetPlace() const { return _place; }

  // These take their time.
  void Tap(const engine::Vector2& place = kThumb);
  void Hold(const engine::Vector2& place, float seconds);
  void MoveTo(const engine::Vector2& place, float seconds);  // and stays down
  void Drag(const engine::Vector2& from, const engine::Vector2& to, float seconds = 0.25f);
  void TapButton(const std::string& name);  // waits until an interface element of that name can be touched

  // ---------------------------------------------------------------------------------------------------------- the eyes
  static engine::Vector2 OnScreen(const engine::Vector3& point);       // of the world, as the main camera shows it
  static engine::Vector2 OnScreen(const engine::SceneObject& object);  // the middle of an interface element, too
  static bool IsInView(const engine::Vector3& point);
  static engine::Ref<engine::SceneObject> FindTouchable(const std::string& name);  // active, and nothing covers it

  static constexpr engine::Vector2 kThumb{0.5f, 0.3f};

 private:
  friend class Match;
  struct Enough {};

  Replay* _replay = nullptr;
  std::function<bool()> _hasSeenEnough;
  engine::Vector2 _place = kThumb;
  bool _isDown = false;
};

extern const char* const kGame;  // the name of its pack
std::unique_ptr<Player> MakePlayer();

#define PLAYER(Game, Class)        \
  const char* const kGame = #Game; \
  std::unique_ptr<Player> MakePlayer() { return std::make_unique<Class>(); }
