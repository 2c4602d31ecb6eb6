#pragma once

#include <string>
#include <vector>

#include "Engine/Math/Geometry.h"

struct SDL_Window;

namespace engine {

// The window in which the player plays, or a phone's whole screen. While there is one, frames are drawn into it, real
// time follows the machine's clock, and what the player does reaches Input. The screen keeps the shape that was asked
// for, with dark bars where the window has more: games frame their boards and measure their steering by it.
class Window {
 public:
  Window(const std::string& title, int width, int height);  // throws std::runtime_error where there is no display
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Hands on what happened since the last call, and waits as long as the window is hidden. False once it was closed.
  bool ReadEvents();
  void Show();  // the frame that was drawn; returns when it is time for the next one

  // The largest part of that shape in the middle of a window, in whole pixels.
  static Rect FitScreen(const Vector2& shape, const Vector2& window);

 private:
  void Close();
  void Measure();
  Vector2 ToScreen(float x, float y) const;  // from fractions of the window, counted from the top left
  int FingerOf(long long id);

  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  std::vector<long long> _fingers;  // what the system calls the fingers 0, 1 ...; 0 where one is free
  double _due = 0;                  // when the frame that is being made was to begin, in seconds
  Vector2 _shape, _pixels;          // that was asked for; of the whole window
  Rect _screen;                     // within those pixels
  int _verticalSync = 1;
  bool _isHidden = false;
  bool _isOpen = true;
};

}  // namespace engine
