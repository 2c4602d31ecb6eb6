/*
 * Turns the touches of a finger into swipe and tap events, and swipe directions into steps,
 * vectors and angles. OnFrame starts tracking when a touch begins and hands each movement to Move,
 * which reports a swipe once it has lasted long enough and gone far enough. Tracking stops there,
 * so lifting the finger afterwards gives neither a tap nor OnSwipeEnded.
 */
#include "ZidFramework/Core/SwipeGestures.h"

#include "Engine/Interface/Pointer.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Time.h"

using namespace engine;

namespace {

struct DirectionData {
  Vector2Int step;
  Vector3 turn;
};
// Indexed by the value of SwipeDirection: the rows have to stay in its order of up, down, right,
// left.
const DirectionData kDirections[] = {
    {{0, 1}, {180, 0, 0}}, {{0, -1}, {-180, 0, 0}}, {{1, 0}, {0, 0, -180}}, {{-1, 0}, {0, 0, 180}}};
const DirectionData& DataOf(SwipeDirection direction) { return kDirections[static_cast<int>(direction)]; }

}  // namespace

Vector2Int SwipeDirectionUtilities::ToVector2Int(SwipeDirection direction) { return DataOf(direction).step; }

Vector3 SwipeDirectionUtilities::ToVector3XZ(SwipeDirection direction) {
  const Vector2Int step = DataOf(direction).step;
  // The step's y becomes z, so up is (0, 0, 1).
  return Vector3(step.x, 0, step.y);
}

Vector3 SwipeDirectionUtilities::ToVector3RotationEuler(SwipeDirection direction) { return DataOf(direction).turn; }

SwipeDirection SwipeDirectionUtilities::ToSwipeDirection(std::string_view text) {
  if (text == "up") return SwipeDirection::Up;
  if (text == "down") return SwipeDirection::Down;
  if (text == "left") return SwipeDirection::Left;
  return SwipeDirection::Right;
}

DESCRIBE(SwipeGestureRecognizer,
         FIELDS(MinTouchDurationTime, MinTouchMagnitudeScreenPercent, TrackingType, UseTap, UseMaxTouchDurationForTap,
                MaxTouchDurationForTap, CanUpdate),
         OPERATIONS(CancelSwipe))

void SwipeGestureRecognizer::OnFrame() {
  if (!CanUpdate || !Input::GetPlayingFinger() || IsTouchOfInterface()) return;
  const Finger finger = *Input::GetPlayingFinger();
  if (finger.Phase == FingerPhase::Began) {
    IsTrackingMoves = true;
    startPos = finger.Position;
    _touchStartTime = Time::Real();
    OnSwipeStarted.Invoke(startPos);
  } else if (!IsTrackingMoves) {
    // The touch began where it wasn't heard, or has already swiped or been cancelled.
    return;
  } else if (finger.Phase == FingerPhase::Moved) {
    Move(finger.Position);
  } else if (finger.Phase == FingerPhase::Cancelled) {
    CancelSwipe();
  } else if (finger.Phase == FingerPhase::Ended) {
    // No swipe was completed if this is reached. With the default limit, lifting after 0.2 seconds
    // is a tap and then an end, after 0.3 seconds only an end.
    if (UseTap && (!UseMaxTouchDurationForTap || GetTouchDuration() <= MaxTouchDurationForTap)) OnTapCompleted.Invoke();
    IsTrackingMoves = false;
    OnSwipeEnded.Invoke();
  }
}

double SwipeGestureRecognizer::GetTouchDuration() const { return Time::Real() - _touchStartTime; }

void SwipeGestureRecognizer::Move(const Vector2& position) {
  OnSwipeMoved.Invoke(position);
  const Vector2 way = position - startPos;
  // On a screen 1920 pixels high, a share of 0.1 asks for 192 pixels. A movement that falls short
  // keeps the tracking going, and the next one is measured from the start again.
  if (GetTouchDuration() < MinTouchDurationTime || way.Length() / Screen::Height < MinTouchMagnitudeScreenPercent)
    return;
  IsTrackingMoves = false;  // the rest of this touch says nothing more
  OnSwipeCompleted.Invoke(Classify(way));
  OnSwipeCompletedVector.Invoke(way);
}

SwipeDirection SwipeGestureRecognizer::Classify(const Vector2& way) const {
  const float angle = std::atan2(way.y, way.x) * Degrees;  // from the right, counter-clockwise
  // The same angle from 0 up to 360: -90 becomes 270.
  const float fullAngle = Repeat(angle + 360, 360);
  if (TrackingType == SwipeTrackingType::LeftRight)
    return fullAngle >= 90 && fullAngle <= 270 ? SwipeDirection::Left : SwipeDirection::Right;
  if (TrackingType == SwipeTrackingType::UpDown) return fullAngle <= 180 ? SwipeDirection::Up : SwipeDirection::Down;
  // Left lies across the jump from 180 to -180, so it is tested with the full angle: a way of
  // (-10, -1) has about -174, which is 186 there. Of the diagonals, 45 is right, 135 is up, and
  // both lower ones are down.
  if (angle > -45 && angle <= 45) return SwipeDirection::Right;
  if (angle > 45 && angle <= 135) return SwipeDirection::Up;
  return fullAngle > 135 && fullAngle < 225 ? SwipeDirection::Left : SwipeDirection::Down;
}

void SwipeGestureRecognizer::CancelSwipe() {
  IsTrackingMoves = false;
  OnSwipeCancelled.Invoke();
}
