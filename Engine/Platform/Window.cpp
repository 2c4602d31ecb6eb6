/*
 * Opens an SDL window with an OpenGL ES context, turns its events into calls on Input, World and
 * SoundDevice, and paces the frames. ReadEvents takes in what happened, and Show swaps in the
 * drawn frame and then sleeps until the next is due. Measure fits the asked shape into the window
 * and shares the result through Screen and PlaceInWindow; ToScreen uses the same measures to place
 * fingers and the mouse. The constructor hooks up the clock, drawing and sound, and the destructor
 * unhooks them before the context goes.
 */
#include "Engine/Platform/Window.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "Engine/Audio/SoundDevice.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Haptics.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Platform/StoredSettings.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Scene/World.h"

namespace engine {
namespace {

// Seconds since the first call, as the static start is set only then. The constructor makes that
// call when it sets _due.
double Now() {
  static const Uint64 start = SDL_GetPerformanceCounter();
  return static_cast<double>(SDL_GetPerformanceCounter() - start) / static_cast<double>(SDL_GetPerformanceFrequency());
}

// By its place on the keyboard, so that W A S D lie together everywhere.
KeyCode KeyOf(SDL_Scancode code) {
  // Counts on both enumerations running in the same order within a range: the scancode two after
  // SDL_SCANCODE_A gives the key two after KeyCode::A. Outside the range it gives None, and the
  // next range is tried.
  const auto within = [code](SDL_Scancode first, SDL_Scancode last, KeyCode key) {
    return code < first || code > last ? KeyCode::None
                                       : static_cast<KeyCode>(static_cast<int>(key) + static_cast<int>(code - first));
  };
  for (const KeyCode key :
       {within(SDL_SCANCODE_A, SDL_SCANCODE_Z, KeyCode::A), within(SDL_SCANCODE_1, SDL_SCANCODE_9, KeyCode::Digit1),
        within(SDL_SCANCODE_F1, SDL_SCANCODE_F12, KeyCode::F1)})
    if (key != KeyCode::None) return key;
  // Keys that form no common run with KeyCode. Digit 0 is here because SDL puts it after 9, not
  // before 1. Several scancodes may share a key: both enter keys are Return, and a phone's back
  // button is Escape.
  constexpr std::pair<SDL_Scancode, KeyCode> kKeys[] = {
      {SDL_SCANCODE_0, KeyCode::Digit0},
      {SDL_SCANCODE_LEFT, KeyCode::Left},
      {SDL_SCANCODE_RIGHT, KeyCode::Right},
      {SDL_SCANCODE_UP, KeyCode::Up},
      {SDL_SCANCODE_DOWN, KeyCode::Down},
      {SDL_SCANCODE_SPACE, KeyCode::Space},
      {SDL_SCANCODE_RETURN, KeyCode::Return},
      {SDL_SCANCODE_KP_ENTER, KeyCode::Return},
      {SDL_SCANCODE_TAB, KeyCode::Tab},
      {SDL_SCANCODE_BACKSPACE, KeyCode::Backspace},
      {SDL_SCANCODE_ESCAPE, KeyCode::Escape},
      {SDL_SCANCODE_AC_BACK, KeyCode::Escape},
      {SDL_SCANCODE_HOME, KeyCode::Home},
      {SDL_SCANCODE_AC_HOME, KeyCode::Home},
      {SDL_SCANCODE_END, KeyCode::End},
      {SDL_SCANCODE_PAGEUP, KeyCode::PageUp},
      {SDL_SCANCODE_PAGEDOWN, KeyCode::PageDown},
      {SDL_SCANCODE_INSERT, KeyCode::Insert},
      {SDL_SCANCODE_DELETE, KeyCode::Delete},
      {SDL_SCANCODE_LSHIFT, KeyCode::LeftShift},
      {SDL_SCANCODE_RSHIFT, KeyCode::RightShift},
      {SDL_SCANCODE_LCTRL, KeyCode::LeftControl},
      {SDL_SCANCODE_RCTRL, KeyCode::RightControl},
      {SDL_SCANCODE_LALT, KeyCode::LeftAlt},
      {SDL_SCANCODE_RALT, KeyCode::RightAlt},
      {SDL_SCANCODE_MINUS, KeyCode::Minus},
      {SDL_SCANCODE_EQUALS, KeyCode::Equals},
      {SDL_SCANCODE_LEFTBRACKET, KeyCode::LeftBracket},
      {SDL_SCANCODE_RIGHTBRACKET, KeyCode::RightBracket},
      {SDL_SCANCODE_BACKSLASH, KeyCode::Backslash},
      {SDL_SCANCODE_SEMICOLON, KeyCode::Semicolon},
      {SDL_SCANCODE_APOSTROPHE, KeyCode::Quote},
      {SDL_SCANCODE_GRAVE, KeyCode::Backquote},
      {SDL_SCANCODE_COMMA, KeyCode::Comma},
      {SDL_SCANCODE_PERIOD, KeyCode::Period},
      {SDL_SCANCODE_SLASH, KeyCode::Slash},
  };
  for (const auto& [known, key] : kKeys)
    if (known == code) return key;
  return KeyCode::None;
}

}  // namespace

// The steps depend on their order: hints come before SDL_Init, attributes before the window whose
// pixel format they choose, and the context before anything that measures or draws. _shape keeps
// the size that was asked for, even where the window opens smaller.
Window::Window(const std::string& title, int width, int height)
    : _shape(static_cast<float>(width), static_cast<float>(height)) {
#if defined(__linux__) && !defined(__ANDROID__)
  // Else a window that nobody sees would open.
  const auto isSet = [](const char* name) { return std::getenv(name) != nullptr; };
  if (!isSet("DISPLAY") && !isSet("WAYLAND_DISPLAY") && !isSet("SDL_VIDEODRIVER"))
    throw std::runtime_error("there is no display");
#endif
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // Input itself makes a mouse of a finger, and a finger of a mouse
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
  // Makes the back button arrive as SDL_SCANCODE_AC_BACK, which KeyOf knows, instead of leaving
  // the game.
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
  if (SDL_Init(SDL_INIT_VIDEO) != 0) throw std::runtime_error(SDL_GetError());
  // The result isn't looked at, so a machine without a motor still gets its window.
  SDL_InitSubSystem(SDL_INIT_HAPTIC);  // few machines have a motor

  SDL_Rect space;
  if (SDL_GetDisplayUsableBounds(0, &space) == 0 && space.h > 0) {
    // Only ever shrinks, by one factor for both sides. A window of 900 by 1800 on a usable space
    // of 1600 by 1000 gets the lesser of 1, 1.69 and 0.5, and opens with 450 by 900.
    const float scale = std::min({1.0f, space.w * 0.95f / width, space.h * 0.9f / height});
    width = static_cast<int>(width * scale);
    height = static_cast<int>(height * scale);
  }
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
  SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
  // First with four samples for each pixel, then without. The samples belong to the pixel format
  // that a window is created with, so a failed try destroys its window and the next makes a new
  // one.
  for (const int samples : {4, 0}) {
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLEBUFFERS, samples > 0);
    SDL_GL_SetAttribute(SDL_GL_MULTISAMPLESAMPLES, samples);
    _window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (_window) _context = SDL_GL_CreateContext(_window);
    if (_context) break;
    if (_window) SDL_DestroyWindow(_window);
    _window = nullptr;
  }
  if (!_context) {
    // Copied before Close, whose SDL calls may replace the message. Close must be called here
    // because the destructor doesn't run for an object whose constructor throws.
    const std::string reason = SDL_GetError();
    Close();
    throw std::runtime_error(reason);
  }
  SDL_GL_SetSwapInterval(_verticalSync);
  Measure();
  Time::Clock = &Now;
  _due = Now();
  if (SDL_Locale* locales = SDL_GetPreferredLocales()) {
    // The country may be missing: "en" with "US" becomes "en-US", without one it stays "en".
    const std::string country = locales->country ? std::string("-") + locales->country : "";
    if (locales->language) Device::SetLocale(locales->language + country);
    SDL_free(locales);
  }
  DrawInWindow(true);
  SoundDevice::Open();
}

// Sound and drawing are shut off while SDL and the context still exist; Close then takes those
// away.
Window::~Window() {
  SoundDevice::Close();
  DrawInWindow(false);
  Time::Clock = nullptr;
  Close();
}

// Also serves a constructor that failed halfway, so either pointer may be null. The context goes
// before the window it was made for.
void Window::Close() {
  if (_context) SDL_GL_DeleteContext(_context);
  if (_window) SDL_DestroyWindow(_window);
  SDL_Quit();
}

// Called at the start and whenever the size changes. It counts in drawable pixels, which on a
// dense display are more than the window's own units.
void Window::Measure() {
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(_window, &width, &height);
  // A window without area keeps the last measures, so Screen never gets a size from it.
  if (width <= 0 || height <= 0) return;
  _pixels = {static_cast<float>(width), static_cast<float>(height)};
  _screen = FitScreen(_shape, _pixels);
  Screen::Width = static_cast<int>(_screen.width);
  Screen::Height = static_cast<int>(_screen.height);
  PlaceInWindow(static_cast<int>(_screen.x), static_cast<int>(_screen.y));
}

// The smaller of the two ratios makes both sides fit. A shape of 9 by 16 in a window of 1000 by
// 1000 has the scale 62.5, so the width 562.5 is rounded to 563, the height is 1000, and the left
// bar is 218 pixels wide. Neither side falls below one pixel, but the shape's own sides must not
// be 0.
Rect Window::FitScreen(const Vector2& shape, const Vector2& window) {
  const float scale = std::min(window.x / shape.x, window.y / shape.y);
  const float width = std::max(std::round(shape.x * scale), 1.0f), height = std::max(std::round(shape.y * scale), 1.0f);
  return {std::floor((window.x - width) / 2), std::floor((window.y - height) / 2), width, height};
}

// A finger on a bar counts as one at the screen's edge.
Vector2 Window::ToScreen(float x, float y) const {
  // Turns y around, since the system counts from the top and the screen from the bottom. The
  // limits are the middles of the outermost pixels.
  return {std::clamp(x * _pixels.x - _screen.x, 0.5f, _screen.width - 0.5f),
          std::clamp((1 - y) * _pixels.y - _screen.y, 0.5f, _screen.height - 0.5f)};
}

// Gives a finger the lowest free number and keeps it until the finger is lifted. With 7, 0, 9 in
// the list, a new id 12 takes place 1; with no 0 left the list grows by one.
int Window::FingerOf(long long id) {
  const auto known = std::find(_fingers.begin(), _fingers.end(), id);
  if (known != _fingers.end()) return static_cast<int>(known - _fingers.begin());
  auto free = std::find(_fingers.begin(), _fingers.end(), 0);
  if (free == _fingers.end()) free = _fingers.insert(free, 0);
  *free = id;
  return static_cast<int>(free - _fingers.begin());
}

bool Window::ReadEvents() {
  SDL_Event event;
  // While hidden, the loop sleeps in SDL_WaitEvent and uses no processor time. The event that
  // restores the window clears _isHidden, so the loop polls again and ends once the queue is
  // empty.
  while (_isOpen && (_isHidden ? SDL_WaitEvent(&event) : SDL_PollEvent(&event))) {
    int width = 1, height = 1;
    // Mouse places come in the window's units, not in pixels, so they are divided by this size.
    // The added half points to the middle of a unit.
    SDL_GetWindowSize(_window, &width, &height);
    const auto mouse = [&](void (*tell)(int, float, float), int x, int y) {
      const Vector2 place = ToScreen((x + 0.5f) / width, (y + 0.5f) / height);
      tell(0, place.x, place.y);
    };
    const auto finger = [&](void (*tell)(int, float, float)) {
      // One is added because the system may call a finger 0, which marks a free place in _fingers.
      const int which = FingerOf(event.tfinger.fingerId + 1);
      const Vector2 place = ToScreen(event.tfinger.x, event.tfinger.y);
      tell(which, place.x, place.y);
      // Freed only after Input has heard of the lift under the same number.
      if (event.type == SDL_FINGERUP) _fingers[which] = 0;
    };
    switch (event.type) {
      case SDL_QUIT:
        _isOpen = false;
        break;
      case SDL_FINGERDOWN:
        finger(&Input::Down);
        break;
      case SDL_FINGERMOTION:
        finger(&Input::Move);
        break;
      case SDL_FINGERUP:
        finger(&Input::Up);
        break;
      case SDL_MOUSEMOTION:
        mouse(&Input::Move, event.motion.x, event.motion.y);
        break;
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP: {
        const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
        const int button = event.button.button == SDL_BUTTON_RIGHT    ? 1
                           : event.button.button == SDL_BUTTON_MIDDLE ? 2
                                                                      : 0;
        // The right and middle buttons go on as mouse buttons 1 and 2, the left one as finger 0.
        // Further buttons get 0 here and are not left either, so nothing is told of them.
        if (button > 0) (isDown ? &Input::MouseDown : &Input::MouseUp)(button);
        if (event.button.button == SDL_BUTTON_LEFT)
          mouse(isDown ? &Input::Down : &Input::Up, event.button.x, event.button.y);
        break;
      }
      case SDL_KEYDOWN:
        Input::KeyDown(KeyOf(event.key.keysym.scancode));
        break;
      case SDL_KEYUP:
        Input::KeyUp(KeyOf(event.key.keysym.scancode));
        break;
      case SDL_TEXTINPUT:
        Input::Type(event.text.text);
        break;
      case SDL_WINDOWEVENT:
        switch (event.window.event) {
          case SDL_WINDOWEVENT_SIZE_CHANGED:
            Measure();
            break;
          case SDL_WINDOWEVENT_FOCUS_GAINED:
            World::Get().SetFocus(true);
            break;
          case SDL_WINDOWEVENT_FOCUS_LOST:
            // Once the focus is gone, the release of a held key goes to another window, and the
            // key would stay down here.
            Input::ReleaseAll();
            World::Get().SetFocus(false);
            break;
          case SDL_WINDOWEVENT_MINIMIZED:
          case SDL_WINDOWEVENT_RESTORED: {
            const bool isHidden = event.window.event == SDL_WINDOWEVENT_MINIMIZED;
            // Restoring also follows a maximized window, which was never hidden; only a real
            // change is passed on.
            if (isHidden == _isHidden) break;
            _isHidden = isHidden;
            World::Get().SetPaused(isHidden);
            SoundDevice::SetPaused(isHidden);
            StoredSettings::Flush();  // a phone may end what is hidden without a word
            break;
          }
        }
    }
  }
  return _isOpen;
}

void Window::Show() {
  SDL_GL_SwapWindow(_window);
  Haptics::Update();
  // Compared with SDL's own state, so that text input, which brings up the keyboard on a phone, is
  // started or stopped only on a change.
  if (Input::WantsText != (SDL_IsTextInputActive() == SDL_TRUE)) {
    if (Input::WantsText) {
      SDL_StartTextInput();
    } else {
      SDL_StopTextInput();
    }
  }
  if (_verticalSync != Time::VerticalSync) SDL_GL_SetSwapInterval(Time::VerticalSync);
  _verticalSync = Time::VerticalSync;

  // Swapping waits for the display; where it doesn't, or a game wants fewer frames, the rest of the time passes here.
  SDL_DisplayMode mode;
  const bool isKnown = SDL_GetWindowDisplayMode(_window, &mode) == 0 && mode.refresh_rate > 0;
  // The game's own rate comes first, then the display's, then 60.
  const int rate = Time::TargetFrameRate > 0 ? Time::TargetFrameRate : isKnown ? mode.refresh_rate : 60;
  // By a timetable, so that what one frame sleeps too little or too much the next makes up for; but not a stall.
  _due = std::max(_due + 1.0 / rate, Now() - 1.0 / rate);
  // At 50 frames a second, a due time of 10.00 moves to 10.02; if it is 10.015 now, about 5 ms are
  // slept. After a stall until 12.00 it becomes 11.98 instead, so at most one frame's time is
  // caught up.
  const double rest = _due - Now();
  if (rest > 0.001) SDL_Delay(static_cast<Uint32>(rest * 1000));
}

}  // namespace engine
