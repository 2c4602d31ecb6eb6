/*
 * Turns what a scripted player wants to do into touches of one finger, and finds places on the
 * screen for it. Down and Up queue touches in the replay and remember the finger's state; Frame
 * steps the replay and is where time passes, so the calls that take time are built on it and may
 * be left by the Enough it throws. OnScreen answers in the fractions of the screen that Down
 * takes, so its result can go straight to Tap.
 */
#include "Tests/Games/Player.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "ZidFramework/Core/Levels.h"

using namespace engine;

namespace {

constexpr float kFastestSlide = 3;  // screens a second
constexpr float kStickReach = 130;  // pixels

Vector2 ScreenSize() { return {static_cast<float>(Screen::Width), static_cast<float>(Screen::Height)}; }
Vector2 ToShare(float x, float y) { return {x / ScreenSize().x, y / ScreenSize().y}; }
int ToFrames(float seconds) { return std::max(1, static_cast<int>(seconds * Touch::kFramesPerSecond + 0.5f)); }

}  // namespace

void Player::Frame() {
  _replay->Step();
  if (_hasSeenEnough && _hasSeenEnough()) throw Enough();
}

void Player::Wait(float seconds) {
  for (int i = ToFrames(seconds); i > 0; --i) Frame();
}

void Player::WaitUntil(const std::function<bool()>& condition) {
  while (!condition()) Frame();
}

int Player::Level() { return LevelManager::Instance->GetCurrentLevelIndex() + 1; }

void Player::Down(const Vector2& place) {
  // The sum catches a NaN or an infinity in either part before Clamp01 could hide it.
  if (!std::isfinite(place.x + place.y)) throw std::domain_error("the finger was sent to a place that is no number");
  const Vector2 within(Clamp01(place.x), Clamp01(place.y));
  if (_isDown && within.x == _place.x && within.y == _place.y) return;
  _replay->Add(_isDown ? Touch::Kind::Move : Touch::Kind::Down, within);
  _place = within;
  _isDown = true;
}

void Player::Up() {
  if (_isDown) _replay->Add(Touch::Kind::Up, _place);
  _isDown = false;
}

void Player::Slide(const Vector2& way) {
  // Meant for one call a frame: it moves the finger by one frame's share of kFastestSlide at most.
  // The first call just puts the finger down, and its way is lost.
  Down(_isDown ? MoveTowards(_place, _place + way, kFastestSlide / Touch::kFramesPerSecond) : kThumb);
}

void Player::Push(const Vector2& stick) {
  // A stick longer than 1 is cut to 1: (3, 4) becomes (0.6, 0.8), which is 78 by 104 pixels from
  // the thumb.
  const Vector2 pixels = MoveTowards(Vector2(), stick, 1) * kStickReach;
  Down(_isDown ? kThumb + ToShare(pixels.x, pixels.y) : kThumb);
}

void Player::Tap(const Vector2& place) { Hold(place, 0.05f); }

void Player::Hold(const Vector2& place, float seconds) {
  // The release gets a frame of its own, apart from the new touch.
  if (_isDown) {
    Up();
    Frame();
  }
  Down(place);
  Wait(seconds);
  Up();
  Frame();
}

void Player::MoveTo(const Vector2& place, float seconds) {
  const Vector2 from = _place;
  const int frames = ToFrames(seconds);
  for (int i = 1; i <= frames; ++i) {
    Down(Lerp(from, place, static_cast<float>(i) / static_cast<float>(frames)));
    Frame();
  }
}

void Player::Drag(const Vector2& from, const Vector2& to, float seconds) {
  if (_isDown) {
    Up();
    Frame();
  }
  Down(from);
  Frame();
  MoveTo(to, seconds);
  Up();
  Frame();
}

void Player::TapButton(const std::string& name) {
  WaitUntil([&] { return static_cast<bool>(FindTouchable(name)); });
  Tap(OnScreen(*FindTouchable(name)));
}

Vector2 Player::OnScreen(const Vector3& point) {
  const Vector3 pixels = Camera::GetMain()->WorldToScreen(point);
  return ToShare(pixels.x, pixels.y);
}

Vector2 Player::OnScreen(const SceneObject& object) {
  const Ref<Rectangle> rectangle = object.Find<Rectangle>();
  if (!rectangle || !rectangle->GetCanvas()) return OnScreen(object.GetTransform().GetPosition());
  const auto corners = rectangle->GetCorners();
  Vector3 middle = (corners[0] + corners[2]) / 2;
  // With a camera the corners lie in the world and must be projected; without one they are taken
  // as pixels already.
  if (const Ref<Camera> camera = rectangle->GetCanvas()->GetCamera()) middle = camera->WorldToScreen(middle);
  return ToShare(middle.x, middle.y);
}

bool Player::IsInView(const Vector3& point) {
  const Vector3 seen = Camera::GetMain()->WorldToViewport(point);
  // A point behind the camera can have x and y within range as well, so its depth counts too.
  return seen.z > 0 && seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
}

Ref<SceneObject> Player::FindTouchable(const std::string& name) {
  for (const Ref<Rectangle>& rectangle : FindAllInScenes<Rectangle>()) {
    SceneObject& object = rectangle->GetObject();
    if (object.Name != name) continue;
    const Vector2 place = OnScreen(object);
    if (place.x < 0 || place.x > 1 || place.y < 0 || place.y > 1) continue;
    const Ref<SceneObject> front = FindInterfaceAt({place.x * ScreenSize().x, place.y * ScreenSize().y});
    // What lies in front may be a part of the element, such as the label on a button, and still
    // counts. A covered namesake is passed over and the search goes on.
    if (front && front->GetTransform().IsChildOf(object.GetTransform())) return &object;
  }
  return nullptr;
}
