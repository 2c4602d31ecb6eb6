#pragma once

#include <string>
#include <vector>

struct SDL_Window;

namespace engine {

// The window in which the player plays, or a phone's whole screen. While there is one, frames are drawn into it, real
// time follows the machine's clock, and what the player does reaches Input.
class Window {
 public:
  Window(const std::string& title, int width, int height);  // throws std::runtime_error where there is no display
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  // Hands on what happened since the last call, and waits as long as the window is hidden. False once it was closed.
  bool ReadEvents();
  void Show();  // the frame that was drawn; returns when it is time for the next one

 private:
  void Close();
  void Measure();
  int FingerOf(long long id);

  SDL_Window* _window = nullptr;
  void* _context = nullptr;
  std::vector<long long> _fingers;  // what the system calls the fingers 0, 1 ...; 0 where one is free
  double _shown = 0;                // when the last frame was, in seconds
  int _verticalSync = 1;
  bool _isHidden = false;
  bool _isOpen = true;
};

}  // namespace engine
