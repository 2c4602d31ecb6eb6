#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Math/Curve.h"
#include "Engine/Scene/SceneEvent.h"

namespace engine {

enum class TweenKind {
  Move,  // to EndValue, or by it
  MoveLocal,
  MoveRectangle,  // an interface object, from where its anchor holds it
  Size,           // of an interface object
  Rotate,         // degrees
  RotateLocal,
  Scale,
  Punch,  // of the scale
  Color,  // to EndColor: of an image, label or sprite
  Fade,   // to the opacity EndValue.x: of a canvas group, image, label or sprite
};

// A tween that designers describe:
//
//   TweenAnimation: { Kind: Scale, EndValue: [1.2, 1.2, 1.2], Duration: 0.4, Loops: -1, ThereAndBack: true }
class TweenAnimation : public Component {
 public:
  Ref<Transform> Target;  // none: the own object
  TweenKind Kind = TweenKind::Move;
  Vector3 EndValue;
  engine::Color EndColor = engine::Color::White;
  bool IsRelative = false;  // EndValue counts from where it begins; for moving and turning
  float Duration = 1;       // seconds
  float Delay = 0;          // seconds
  engine::Ease Ease = engine::Ease::OutQuad;
  engine::Curve Curve;  // in place of the ease, if it has keys
  int Loops = 1;        // -1 for ever
  bool ThereAndBack = false;
  bool UseScaledTime = true;
  bool AutoPlay = true;        // before its first frame
  bool AutoKill = true;        // off: may be played again when it has completed
  bool HasOnComplete = false;  // whether the events are raised
  bool HasOnRewind = false;
  SceneEvent OnComplete;
  SceneEvent OnRewind;

  const Tween& BuildTween();  // anew, from the fields as they are now; without AutoPlay it waits to be played
  const Tween& GetTween();    // built if there is none

  void Play() { GetTween().Play(); }
  void Pause() { GetTween().Pause(); }
  void Restart() { GetTween().Restart(); }
  void PlayBackwards() { GetTween().PlayBackwards(); }
  void Rewind() { GetTween().Rewind(); }
  void Complete() { GetTween().Complete(); }
  void Kill() { _tween.Kill(); }

  COMPONENT(TweenAnimation, Component)

  void OnFirstFrame() override;
  void OnDestroyed() override { Kill(); }

 private:
  Tween MakeTween() const;
  void RaiseComplete();
  void RaiseRewind();
  Tween _tween;
};

}  // namespace engine
