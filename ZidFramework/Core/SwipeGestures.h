#pragma once

#include <string_view>

#include "Engine/Math/Vector.h"
#include "Engine/Platform/Input.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

enum class SwipeDirection { Up, Down, Right, Left };

namespace SwipeDirectionUtilities {

engine::Vector2Int ToVector2Int(SwipeDirection direction);
engine::Vector3 ToVector3XZ(SwipeDirection direction);
engine::Vector3 ToVector3RotationEuler(SwipeDirection direction);  // degrees that roll something half over
SwipeDirection ToSwipeDirection(std::string_view text);            // "up", "down", "left"; anything else is right

}  // namespace SwipeDirectionUtilities

// Hears swipes and taps of the first finger beside the interface, also while the game is paused.
class SwipeGestureRecognizer : public engine::Component {
 public:
  enum class SwipeTrackingType { FourDirections, LeftRight, UpDown };
  inline static Singleton<SwipeGestureRecognizer> Instance;

  float MinTouchDurationTime = 0.05f;           // seconds until a swipe counts
  float MinTouchMagnitudeScreenPercent = 0.1f;  // its way as a share of the screen's height
  SwipeTrackingType TrackingType = SwipeTrackingType::FourDirections;
  bool UseTap = true;
  bool UseMaxTouchDurationForTap = true;
  float MaxTouchDurationForTap = 0.25f;  // seconds
  bool CanUpdate = true;
  bool IsTrackingMoves = false;  // a finger is down and has not swiped yet
  engine::Vector2 startPos;      // pixels on the screen

  SafeEvent<engine::Vector2> OnSwipeStarted;  // these two: where the finger is
  SafeEvent<engine::Vector2> OnSwipeMoved;
  SafeEvent<SwipeDirection> OnSwipeCompleted;
  SafeEvent<engine::Vector2> OnSwipeCompletedVector;  // its way in pixels
  SafeEvent<> OnSwipeCancelled;
  SafeEvent<> OnSwipeEnded;  // without a swipe
  SafeEvent<> OnTapCompleted;

  void CancelSwipe();
  void OnFrame() override;

 private:
  void Move(const engine::Vector2& position);
  SwipeDirection Classify(const engine::Vector2& way) const;
  double GetTouchDuration() const;

  double _touchStartTime = 0;
  COMPONENT(SwipeGestureRecognizer, engine::Component)
};
