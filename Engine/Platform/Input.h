#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Math/Vector.h"

namespace engine {

// clang-format off
enum class KeyCode {
  None,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  Left, Right, Up, Down,
  Space, Return, Tab, Backspace,
  Escape,  // the back key of a phone, too
  Home, End, PageUp, PageDown, Insert, Delete,
  LeftShift, RightShift, LeftControl, RightControl, LeftAlt, RightAlt,
  Minus, Equals, LeftBracket, RightBracket, Backslash, Semicolon, Quote, Backquote, Comma, Period, Slash,
};
// clang-format on

enum class FingerPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Finger {
  int Id = 0;
  FingerPhase Phase = FingerPhase::Began;
  Vector2 Position;      // pixels from the bottom left
  Vector2 RestingPlace;  // while another plays, where it is; then it plays itself once it moves on from there
};

// What the player's hands do, as it stood when the frame began: the same for every reader of the frame, physics steps
// included.
//
// Of several fingers one plays: whoever comes down, or first moves, while nobody plays. It plays until it leaves, and
// is also mouse button 0 and the mouse position. So a thumb takes over from the other, and a palm that rests on the
// glass is nobody. On a desktop the mouse with button 0 held is finger 0.
class Input {
 public:
  static bool IsMousePressed(int button);   // went down in this frame; buttons 0 to 2
  static bool IsMouseHeld(int button);      // also in the frame in which it went down
  static bool IsMouseReleased(int button);  // went up in this frame
  static int GetMousePressCount();          // of button 0, so far: tells one touch from the next
  static Vector2 GetMousePosition();        // pixels from the bottom left; stays where the last finger left

  static const Finger* GetPlayingFinger();         // none while nobody plays; one that left, once more
  static const std::vector<Finger>& GetFingers();  // who plays first, then as they came; one that left, once more
  static float GetTremble();                       // how far a finger that rests may still move, in pixels

  static bool IsKeyPressed(KeyCode key);
  static bool IsKeyHeld(KeyCode key);
  static bool IsKeyReleased(KeyCode key);

  static const std::string& GetTypedText();  // in this frame, UTF-8; without backspace and return, which are keys
  static inline bool WantsText = false;      // written by the field that is typed into: a phone shows its keyboard

  // "Horizontal" (A D, left and right) and "Vertical" (S W, down and up), -1 to 1; any other name reads as 0.
  static float GetAxis(std::string_view name);     // glides there within a third of a second
  static float GetRawAxis(std::string_view name);  // -1, 0 or 1

  // ------------------------------------------------------------------------- for the main loop and for tests that play
  // What happens from here on is seen in the next frame. A press and its release are never seen in the same one, so
  // that no tap is lost however short it is. Places are pixels from the bottom left.
  static void Down(int finger, float x, float y);
  static void Move(int finger, float x, float y);  // of a finger that is not down: a mouse that hovers
  static void Up(int finger, float x, float y);
  static void Cancel(int finger);
  static void MouseDown(int button);  // 1 or 2; button 0 is finger 0
  static void MouseUp(int button);
  static void KeyDown(KeyCode key);
  static void KeyUp(KeyCode key);
  static void Type(const std::string& text);
  static void ReleaseAll();  // the program lost the player's attention: fingers are cancelled, keys go up

  static void BeginFrame();
};

}  // namespace engine
