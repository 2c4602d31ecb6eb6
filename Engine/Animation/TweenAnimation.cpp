/*
 * Turns the fields a designer set on a component into a running tween and keeps its handle, on
 * which the play controls act. BuildTween takes the motion from MakeTween, lays the other settings
 * over it and routes completion and rewind back to the component's events. The handle reads as
 * false once its tween is gone, which tells GetTween to build another.
 */
#include "Engine/Animation/TweenAnimation.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/SpriteRenderer.h"

namespace engine {

DESCRIBE(TweenAnimation,
         FIELDS(Target, Kind, EndValue, EndColor, IsRelative, Duration, Delay, Ease, Curve, Loops, ThereAndBack,
                UseScaledTime, AutoPlay, AutoKill, HasOnComplete, HasOnRewind, OnComplete, OnRewind),
         OPERATIONS(Play, Pause, Restart, PlayBackwards, Rewind, Complete, Kill))

void TweenAnimation::OnFirstFrame() {
  if (AutoPlay && !_tween) BuildTween();
}

// With AutoKill on, Play after completion builds anew from where the target stands: a relative
// move of 2, played twice to its end, leads 4 away.
const Tween& TweenAnimation::GetTween() { return _tween ? _tween : BuildTween(); }

const Tween& TweenAnimation::BuildTween() {
  // Tweens on one target run side by side, so the old one has to end before its successor is made.
  // Its completion event is not raised.
  _tween.Kill();
  _tween = MakeTween().Delay(Delay).OnComplete({this, &Self::RaiseComplete});
  _tween.OnRewind({this, &Self::RaiseRewind});
  // A punch keeps the easing PunchScale gave it unless the curve has keys. The curve is set
  // second, to replace Ease.
  if (Kind != TweenKind::Punch) _tween.Ease(Ease);
  if (!Curve.GetKeys().empty()) _tween.Ease(Curve);
  if (ThereAndBack) {
    // Loops counts single passes here: 2 goes there and back, 1 only there.
    _tween.ThereAndBack(Loops);
  } else {
    _tween.Loops(Loops);
  }
  if (!UseScaledTime) _tween.Unscaled();
  if (!AutoKill) _tween.KeepAlive();
  if (!AutoPlay) _tween.Pause();
  return _tween;
}

Tween TweenAnimation::MakeTween() const {
  const Ref<Transform> target = Target ? Target : Ref<Transform>(&GetTransform());
  switch (Kind) {
    case TweenKind::Move:
      return IsRelative ? MoveBy(target, EndValue, Duration) : MoveTo(target, EndValue, Duration);
    case TweenKind::MoveLocal:
      return IsRelative ? MoveLocalBy(target, EndValue, Duration) : MoveLocalTo(target, EndValue, Duration);
    case TweenKind::Rotate:
      return IsRelative ? RotateBy(target, EndValue, Duration) : RotateTo(target, EndValue, Duration);
    case TweenKind::RotateLocal:
      return IsRelative ? RotateBy(target, EndValue, Duration) : RotateLocalTo(target, EndValue, Duration);
    case TweenKind::Scale:
      return ScaleTo(target, EndValue, Duration);
    case TweenKind::Punch:
      return PunchScale(target, EndValue, Duration);
    case TweenKind::MoveRectangle:
      // A relative end is fixed now, before Delay has passed: from x 100 with EndValue.x 20 it is
      // 120, wherever the rectangle stands when the tween starts.
      if (const Ref<Rectangle> rectangle = target->Find<Rectangle>())
        return MoveTo(rectangle, IsRelative ? rectangle->GetPosition() + Vector2(EndValue) : Vector2(EndValue),
                      Duration);
      break;
    case TweenKind::Size:
      if (const Ref<Rectangle> rectangle = target->Find<Rectangle>())
        return SizeTo(rectangle, Vector2(EndValue), Duration);
      break;
    case TweenKind::Color:
      if (const Ref<Graphic> graphic = target->Find<Graphic>()) return ColorTo(graphic, EndColor, Duration);
      if (const Ref<SpriteRenderer> sprite = target->Find<SpriteRenderer>()) return ColorTo(sprite, EndColor, Duration);
      break;
    case TweenKind::Fade:
      if (const Ref<CanvasGroup> group = target->Find<CanvasGroup>()) return FadeTo(group, EndValue.x, Duration);
      if (const Ref<Graphic> graphic = target->Find<Graphic>()) return FadeTo(graphic, EndValue.x, Duration);
      if (const Ref<SpriteRenderer> sprite = target->Find<SpriteRenderer>())
        return FadeTo(sprite, EndValue.x, Duration);
      break;
  }
  LogWarning("TweenAnimation on \"", GetLabel(), "\": nothing on its target to ", Kind);
  // An empty wait of the same length stands in, so the settings and events in BuildTween still
  // have a tween to act on.
  return After(Duration, {});
}

void TweenAnimation::RaiseComplete() {
  if (HasOnComplete) OnComplete.Invoke();
}
void TweenAnimation::RaiseRewind() {
  if (HasOnRewind) OnRewind.Invoke();
}

}  // namespace engine
