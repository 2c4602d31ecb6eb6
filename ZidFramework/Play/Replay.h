#pragma once

#include <string>
#include <vector>

#include "Engine/Platform/Touches.h"

// How a level ended.
struct LevelOutcome {
  int Level = 0;  // from 1
  bool IsWon = false;
  int Frame = 0;

  std::string ToText() const;  // "level 1 won at 23.4 s"
  bool operator==(const LevelOutcome&) const = default;
};

// Runs the open scenes without a window, frame by frame, with touches that were written down, and notes how the levels
// end. The program, the tests and the benchmark all play by it, so that what one recorded the others can repeat.
class Replay {
 public:
  explicit Replay(std::vector<engine::Touch> touches = {}) : _touches(std::move(touches)) {}

  void Add(engine::Touch::Kind what, const engine::Vector2& place);  // for the next frame
  bool Step();                                                       // one frame; whether a level ended in it

  int GetFrame() const { return _frame; }  // frames so far
  bool HasTouchesLeft() const { return _next < _touches.size(); }
  const std::vector<engine::Touch>& GetTouches() const { return _touches; }
  const std::vector<LevelOutcome>& GetOutcomes() const { return _outcomes; }

 private:
  std::vector<engine::Touch> _touches;
  std::size_t _next = 0;
  std::vector<LevelOutcome> _outcomes;
  int _frame = 0;
};

// Opens a scene of the open pack, on a screen as large as the pack asks for.
void OpenWithoutWindow(int sceneIndex = 0);
