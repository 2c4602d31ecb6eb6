#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "Engine/Animation/Ease.h"
#include "Engine/Math/Color.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Callback.h"
#include "Engine/Scene/Transform.h"

namespace engine {

class Curve;

// A change over time that runs by itself:
//
//   MoveTo(&GetTransform(), point, 0.5f).Ease(Ease::OutBack).OnComplete({this, &Door::Opened});
//
// It starts in the frame that made it, after every OnFrame, and reads there where its target stands. Several run on one
// target side by side. One whose target is destroyed ends silently, without its completion call.
//
// This is its handle. It reads as false once the tween has completed or was killed; then every call is harmless.
class Tween {
 public:
  Tween() = default;
  explicit Tween(std::shared_ptr<class RunningTween> running) : _running(std::move(running)) {}

  explicit operator bool() const;
  bool IsPlaying() const;    // not paused, and not yet at its end
  bool IsComplete() const;   // it stands at its end, also when it is gone since
  float GetElapsed() const;  // seconds, without the delay

  // How it runs. To be said when it is made.
  Tween Ease(engine::Ease ease) const;      // OutQuad if nothing is said; a sequence runs evenly
  Tween Ease(const Curve& curve) const;     // over 0 to 1
  Tween Delay(float seconds) const;         // before it reads its start value
  Tween Loops(int count) const;             // -1 for ever
  Tween ThereAndBack(int count = 2) const;  // loops too, every second one backwards
  Tween Unscaled() const;                   // also runs while the game is paused
  Tween KeepAlive() const;  // may be played again when it has completed, for as long as a handle is kept
  Tween Of(const Ref<Object>& target) const;  // ends with it, and answers to KillTweensOf(target)

  Tween OnComplete(Callback<> call) const;  // at its end, also when told to complete
  Tween OnRewind(Callback<> call) const;    // back at its start, played backwards or rewound

  void Play() const;  // goes on in the direction it had
  void Pause() const;
  void Restart() const;        // from its start, with its delay
  void Rewind() const;         // to its start, and waits there
  void PlayBackwards() const;  // from where it is
  void Flip() const;           // turns round
  void Kill() const;           // values stay as they are, nothing is called
  // Jumps to the end and calls its own OnComplete; the calls inside a sequence only if asked for, and none of them
  // twice.
  void Complete(bool withInnerCalls = false) const;

 protected:
  friend class Sequence;
  RunningTween* Get() const;  // none once it is gone
  std::shared_ptr<RunningTween> _running;
};

// Tweens one after the other, or side by side; made with NewSequence. It takes over the tweens it is given.
//
//   NewSequence().Append(MoveTo(...)).Join(ScaleTo(...)).Wait(0.5f).Call({this, &Shop::Open}).OnComplete(...);
class Sequence : public Tween {
 public:
  using Tween::Tween;
  Sequence Append(const Tween& step) const;  // after all there is; a sequence will do
  Sequence Join(const Tween& step) const;    // begins together with what was added last
  Sequence Wait(float seconds) const;
  Sequence Call(Callback<> call) const;  // on the way forwards only
};
Sequence NewSequence();                       // one that has no step yet
Tween After(float seconds, Callback<> call);  // in game time

// Of exactly this target; a sequence counts as its own when all its steps are.
void KillTweensOf(const Ref<Object>& target);
void CompleteTweensOf(const Ref<Object>& target);
bool IsTweening(const Ref<Object>& target);
void RunTweens();  // one frame further, by the engine

// ---------------------------------------------------------------------------------------------------------- transforms

enum class Axis { X, Y, Z };

Tween MoveTo(const Ref<Transform>& transform, const Vector3& position, float seconds);  // in the world
Tween MoveTo(const Ref<Transform>& transform, Axis axis, float position, float seconds);
Tween MoveLocalTo(const Ref<Transform>& transform, const Vector3& position, float seconds);
Tween MoveLocalTo(const Ref<Transform>& transform, Axis axis, float position, float seconds);
// The shortest way round.
Tween RotateTo(const Ref<Transform>& transform, const Quaternion& rotation, float seconds);
Tween RotateTo(const Ref<Transform>& transform, const Vector3& euler, float seconds);
Tween RotateLocalTo(const Ref<Transform>& transform, const Quaternion& rotation, float seconds);
Tween RotateLocalTo(const Ref<Transform>& transform, const Vector3& euler, float seconds);
Tween ScaleTo(const Ref<Transform>& transform, const Vector3& scale, float seconds);
Tween ScaleTo(const Ref<Transform>& transform, float scale, float seconds);
Tween ScaleTo(const Ref<Transform>& transform, Axis axis, float scale, float seconds);
// In leaps of that height, upwards in the world.
Tween JumpTo(const Ref<Transform>& transform, const Vector3& position, float height, int jumps, float seconds);

// These add to whatever else moves the transform meanwhile.
Tween MoveBy(const Ref<Transform>& transform, const Vector3& way, float seconds);
Tween MoveLocalBy(const Ref<Transform>& transform, const Vector3& way, float seconds);
Tween RotateBy(const Ref<Transform>& transform, const Vector3& degrees, float seconds);  // own axes; beyond a turn too
// Kicked that far, it swings back to rest: so many swings a second, and so much of them to the other side (0 to 1).
Tween PunchPosition(const Ref<Transform>& transform, const Vector3& way, float seconds, int vibrato = 10,
                    float elasticity = 1);
Tween PunchRotation(const Ref<Transform>& transform, const Vector3& degrees, float seconds, int vibrato = 10,
                    float elasticity = 1);
Tween PunchScale(const Ref<Transform>& transform, const Vector3& scale, float seconds, int vibrato = 10,
                 float elasticity = 1);

// ----------------------------------------------------------------------------------------------------------- any value

// What a tween does to its target.
class TweenMotion {
 public:
  virtual ~TweenMotion() = default;
  virtual void Begin() = 0;             // it starts: remember where the target stands
  virtual void Show(float factor) = 0;  // 0 is the start and 1 the end; some easings go beyond
};
Tween StartTween(const Ref<Object>& target, std::unique_ptr<TweenMotion> motion, float seconds);

inline int LerpUnclamped(int from, int to, float factor) {
  return RoundToInt(static_cast<float>(from) + static_cast<float>(to - from) * factor);
}
Quaternion LerpUnclamped(const Quaternion& from, const Quaternion& to, float factor);  // the shortest way round

template <class Method, class T, class... Value>
decltype(auto) CallOn(Method& method, T& target, const Value&... value) {
  if constexpr (std::is_member_function_pointer_v<Method>) {
    return (target.*method)(value...);
  } else if constexpr (std::is_invocable_v<Method&, T&, const Value&...>) {
    return method(target, value...);
  } else {
    return method(value...);
  }
}

template <class T, class Get, class Set>
class ValueMotion final : public TweenMotion {
 public:
  using Value = std::remove_cvref_t<decltype(CallOn(std::declval<Get&>(), std::declval<T&>()))>;

  ValueMotion(const Ref<T>& target, Get get, Set set, const Value& end)
      : _target(target), _get(std::move(get)), _set(std::move(set)), _end(end) {}
  void Begin() override { _start = CallOn(_get, *_target); }
  void Show(float factor) override { CallOn(_set, *_target, factor == 1 ? _end : LerpUnclamped(_start, _end, factor)); }

 private:
  Ref<T> _target;
  Get _get;
  Set _set;
  Value _start{}, _end;
};

// A number, vector, colour or rotation that `get` reads from the target and `set` writes to it. Both may be methods of
// the target, or functions that take the target first or leave it out. A plain field needs only itself:
//
//   TweenValue(group, &CanvasGroup::GetAlpha, &CanvasGroup::SetAlpha, 0, 0.5f)
//   TweenValue(this, [this] { return Speed; }, [this](float speed) { SetSpeed(speed); }, 90, 2)
//   TweenValue(this, &Spinner::Speed, 90, 2)
template <class Target, class Get, class Set, class Value>
Tween TweenValue(const Target& target, Get get, Set set, const Value& end, float seconds) {
  using T = typename decltype(Ref(target))::Target;
  using Motion = ValueMotion<T, Get, Set>;
  return StartTween(Ref<T>(target),
                    std::make_unique<Motion>(target, std::move(get), std::move(set), typename Motion::Value(end)),
                    seconds);
}
template <class Target, class T, class Value>
Tween TweenValue(const Target& target, Value T::*field, const std::type_identity_t<Value>& end, float seconds) {
  return TweenValue(
      target, [field](T& owner) { return owner.*field; },
      [field](T& owner, const Value& value) { owner.*field = value; }, end, seconds);
}

}  // namespace engine
