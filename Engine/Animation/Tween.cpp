/*
 * Changes values over time: RunTweens takes the listed tweens one frame further, and each shows
 * its moment through its motion or, as a sequence, through its steps. StartTween and NewSequence
 * put a RunningTween on the shared list, and the Tween and Sequence handles change it afterwards.
 * Advance, Rewind and Complete all go through GoTo, which shows the moment, then settles the state
 * at either end and makes the call for it. A sequence takes over the tweens given to it, which
 * then leave the list and run on its time. The functions at the end build tweens that move, turn
 * and scale transforms.
 */
#include "Engine/Animation/Tween.h"

#include <algorithm>
#include <limits>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"

namespace engine {

// A tween's whole time is its delay and then its passes. It is shown at any moment of it, in either direction, and so
// are the steps of a sequence, each at its own moment.
class RunningTween {
 public:
  static constexpr double kBefore = -1;  // the moment before everything: where things go when they are rewound
  // No value of the enum, so Eased must look for it before asking Evaluate, which knows nothing of
  // curves.
  static constexpr Ease kCurve{255};

  struct Step {
    // A step without a tween is a moment at which the call is made; it takes no time.
    std::shared_ptr<RunningTween> tween;  // or else a call
    Callback<> call;
    double start = 0;
    // Passed on the way forwards. Going back before its end clears it, so the step can run and
    // call again.
    bool isDone = false;
  };

  // One go at showing a tween. Calls on the way may take the tween elsewhere, and then the go is over.
  struct Go {
    RunningTween& root;
    // GoTo raises the root's count each time, so a go whose number no longer matches has been
    // overtaken by a newer one.
    unsigned number;
    bool makesCalls;
    bool IsOver() const { return !root.isAlive || root.goes != number; }
  };

  // What is needed each frame stands first and together.
  std::unique_ptr<TweenMotion> motion;  // none: a sequence, or nothing but its time
  Ref<Object> target;
  // Includes the delay: with a delay of 1, the first pass begins at 1. In a step that was rewound
  // it stays at kBefore.
  double time = 0;
  double length = 0;  // of a pass
  float delay = 0;
  Ease ease = Ease::OutQuad;
  // Tells a tween that never had a target from one whose target was destroyed; only the latter is
  // ended for it.
  bool hasTarget = false;
  bool isUnscaled = false;
  // Advance alone sets it. Whatever changes the tween must clear it, or Cruise would go on without
  // noticing.
  bool isCruising = false;  // once forwards, on its way and left alone: only the value is to be thought about

  long long since = Time::Frame;  // when it was started: its time runs from the next frame on
  int loops = 1;                  // -1 for ever
  bool isAlive = true;
  bool isPaused = false;
  bool isBackwards = false;
  bool isStep = false;  // of a sequence, which runs it
  bool hasBegun = false;
  bool isComplete = false;
  bool isThereAndBack = false;
  bool isKept = false;
  // Such a sequence has no target itself, so the loss of one of them does not end the whole; only
  // the steps concerned are skipped.
  bool hasMixedTargets = false;
  int pass = 0;
  unsigned goes = 0;
  std::unique_ptr<Curve> curve;  // where the ease is kCurve
  std::vector<Step> steps;
  double lastStart = 0;
  Callback<> onComplete;
  Callback<> onRewind;

  static std::vector<std::shared_ptr<RunningTween>>& GetAll() {
    static PerRun<std::vector<std::shared_ptr<RunningTween>>> all;
    return *all;
  }

  // The delay counts once, not for each pass: a delay of 1 and three passes of 2 end at 7.
  double GetEnd() const { return loops < 0 ? std::numeric_limits<double>::infinity() : delay + length * loops; }
  bool IsTargetGone() const { return hasTarget && !target; }
  // Over, or at one of its ends until somebody plays it again.
  bool IsOver() const { return !isAlive || isStep || (isPaused && (isComplete || time <= 0)); }

  void SetTarget(const Ref<Object>& object) {
    target = object;
    hasTarget = static_cast<bool>(object);
  }

  // One frame further, if it is cruising and stays so.
  bool Cruise() {
    if (!isCruising || IsTargetGone()) return false;
    const float step = isUnscaled ? Time::UnscaledStep : Time::Step;
    const double passed = time + step - delay;
    if (passed >= length) return false;
    // While time stands still the value stays as it is, but the tween keeps cruising.
    if (step == 0) return true;
    time += step;
    const float share = static_cast<float>(passed) / static_cast<float>(length);
    Guard([&] { motion->Show(Eased(share)); });
    return true;
  }
  // The same for all others; false once it needs no more frames.
  bool Advance() {
    // The sequence moves its steps, so a step reports itself over here and RunTweens drops it from
    // the list.
    if (isStep) return false;
    if (IsTargetGone()) End();
    if (isAlive && !isPaused) {
      const double step = since == Time::Frame ? 0 : isUnscaled ? Time::UnscaledStep : Time::Step;
      // In the frame of its start a tween moves by 0, yet it is still shown, so one without a
      // delay takes its starting values at once.
      if (step != 0 || !hasBegun) GoTo(isBackwards ? time - step : time + step, true);
      isCruising = isAlive && !isPaused && !isBackwards && hasBegun && motion && loops == 1;
    }
    return !IsOver();
  }
  // Shows a moment and then settles the state. Only the end that lies in the direction of travel
  // counts, so a tween playing forwards from 0 is not taken for rewound.
  void GoTo(double moment, bool makesCalls) {
    isCruising = false;
    const double end = GetEnd();
    const bool isAtStart = isBackwards && moment <= 0;
    const bool isAtEnd = !isBackwards && moment >= end;
    const Go go{*this, ++goes, makesCalls};
    Guard([&] { Show(isAtStart ? kBefore : std::min(moment, end), go); });
    // A call made by a step has taken the tween elsewhere or ended it, and the state it set must
    // not be overwritten.
    if (go.IsOver()) return;
    // Rewinding leaves kBefore behind, from which the next play would start a second too early.
    time = std::max(time, 0.0);
    if (isAtStart) {
      isPaused = true;
      isBackwards = false;
      Call(onRewind);
    } else if (isAtEnd) {
      // The state is settled before the call, so that onComplete can restart a tween that is kept.
      // One that is not kept has ended by then, and its handle no longer reaches it.
      isPaused = isComplete = true;
      if (!isKept) End();
      Call(onComplete);
    }
  }

  void Complete(bool withInnerCalls) {
    if (!isAlive || isComplete) return;
    // An endless tween has no end to go to, so it gets one after the present pass: in pass 2, the
    // third, loops becomes 3.
    if (loops < 0) loops = pass + 1;
    isBackwards = false;
    // The flag concerns the calls of the steps only; the tween's own onComplete is made either
    // way.
    GoTo(GetEnd(), withInnerCalls);
  }

  // Has to be turned backwards first, or GoTo would not take 0 for the start. It ends up paused
  // and facing forwards.
  void Rewind() {
    Turn(true);
    GoTo(0, false);
  }

  // Goes back without the onRewind call. As hasBegun stays set, a tween that had begun keeps its
  // first starting values and does not read new ones.
  void Restart() {
    const Callback<> silenced = std::exchange(onRewind, {});
    Rewind();
    onRewind = silenced;
    since = Time::Frame;
    isPaused = false;
  }

  void Turn(bool backwards) {
    isBackwards = backwards;
    isComplete = false;
  }

  // Makes no calls. The object stays on the list until RunTweens clears it out.
  void End() {
    isAlive = isCruising = false;
    for (Step& step : steps)
      if (step.tween) step.tween->End();
  }

  // Makes a tween a step of this sequence.
  void Take(const std::shared_ptr<RunningTween>& tween, double start) {
    // A tween can belong to one sequence only and never to itself, which would make the walks
    // through the steps endless.
    if (!tween || !tween->isAlive || tween->isStep || tween.get() == this) return;
    tween->isStep = true;
    tween->isCruising = false;
    tween->hasBegun = tween->isPaused = tween->isBackwards = false;
    tween->time = 0;
    lastStart = start;
    // Counts the step's delay and passes as they are now, so set them before adding it. A step of
    // 2 with a delay of 0.5 appended at 1 gives a length of 3.5.
    length = std::max(length, start + tween->GetEnd());
    if (tween->hasTarget || tween->hasMixedTargets) {
      // The first target found becomes the sequence's own. A different one, or a nested sequence
      // that is mixed already, takes it away for good.
      hasMixedTargets |= tween->hasMixedTargets || (hasTarget && tween->target != target);
      SetTarget(hasMixedTargets ? nullptr : tween->target);
    }
    steps.push_back({tween, {}, start});
  }

  // What it does to one of its several targets.
  void EndStepsOf(const Ref<Object>& object, bool completes) {
    for (Step& step : steps) {
      if (!step.tween || !step.tween->isAlive) continue;
      if (step.tween->target != object) {
        step.tween->EndStepsOf(object, completes);
      } else if (!completes) {
        step.tween->End();
      } else if (step.tween->hasBegun && !step.isDone) {
        step.tween->Complete(false);
      }
    }
  }

 private:
  template <class Action>
  void Guard(const Action& action) {
    try {
      action();
    } catch (const NoneError&) {  // something else that it moves was destroyed
      End();
    } catch (const std::exception& failure) {
      LogError("Tween: ", failure.what());
      End();
    }
  }

  // A failing call is logged and the tween goes on, unlike a failure in Guard.
  static void Call(const Callback<>& call) {
    if (!call || call.IsDead()) return;
    const Ref<Object> owner = call.GetOwner();
    try {
      call();
    } catch (const std::exception& failure) {
      if (owner) {
        World::LogFailure(*owner, failure.what());
      } else {
        LogError("Call of a tween: ", failure.what());
      }
    }
  }

  float Eased(float share) const {
    // The same formula as in Evaluate; the two have to stay alike.
    if (ease == Ease::OutQuad && share >= 0 && share <= 1) return share * (2 - share);  // most tweens, without a call
    return ease == kCurve ? curve->Evaluate(share) : Evaluate(ease, share);
  }

  void Show(double moment, const Go& go) {
    const double before = std::exchange(time, moment);
    const double passed = moment - delay;
    // Starting values are read when the delay is over, not when the tween is made. Rewinding one
    // that has not begun changes nothing, as there is nothing to take back.
    if (!hasBegun) {
      if (passed < 0) return;
      hasBegun = true;
      if (motion) motion->Begin();
    }
    // Already rewound, so there is nothing to show again.
    if (moment < 0 && before < 0) return;

    int newPass = 0;
    double within = length > 0 ? std::max(passed, 0.0) : 0;
    // The end belongs to the last pass, or three passes of 2 would show the start of a fourth at
    // 6. Between the ends, 5 gives pass 2 and 1 within it.
    if (moment >= GetEnd()) {
      newPass = loops - 1;
      within = length;
    } else if (within >= length && length > 0) {
      newPass = static_cast<int>(within / length);
      within = std::max(within - newPass * length, 0.0);
    }
    if (!motion) {
      ShowSteps(newPass, within, go);
      return;
    }
    pass = newPass;
    // A tween without length jumps from 0 to 1 once its delay has passed, and back to 0 when
    // rewound.
    double factor = length > 0 ? within / length : passed >= 0 ? 1 : 0;
    // Mirrored before easing, so the way back retraces the way there: a quarter into an odd pass
    // shows what three quarters into an even one does.
    if (isThereAndBack && pass % 2 == 1) factor = 1 - factor;
    motion->Show(Eased(static_cast<float>(factor)));
  }

  // Through every pass on the way there, so that no step and no call is left out.
  void ShowSteps(int newPass, double within, const Go& go) {
    const auto isReturn = [this] { return isThereAndBack && pass % 2 == 1; };
    while (pass != newPass) {
      const bool isUp = newPass > pass;
      // Finishes the present pass in the direction of travel. On a return pass, going forwards
      // means running the steps down to their start.
      ShowSteps(isUp != isReturn() ? length : kBefore, go);
      if (go.IsOver()) return;
      pass += isUp ? 1 : -1;
      // Passes that do not turn round begin again at the other end. That jump is no part of the
      // play, so it makes no calls.
      if (!isThereAndBack) ShowSteps(isUp ? kBefore : length, {go.root, go.number, false});
    }
    if (time < 0) {
      ShowSteps(kBefore, go);
    } else {
      const double moment = isReturn() ? length - within : within;
      // The ends go through as they are, which also keeps a length of 0 out of the division.
      // Otherwise easing bends the time of the whole sequence, on top of the steps' own easing.
      const bool isEven = ease == Ease::Linear || moment == 0 || moment == length;
      ShowSteps(isEven ? moment : length * Eased(static_cast<float>(moment / length)), go);
    }
  }

  void ShowSteps(double moment, const Go& go) {
    // Stopping at the first later step relies on the steps standing in order of their start, which
    // Append, Join, Wait and Call maintain.
    for (std::size_t i = 0; i < steps.size() && steps[i].start <= moment; ++i) {
      if (steps[i].isDone) continue;
      // Held by a copy, because a call may add steps to this sequence and so move the vector.
      const std::shared_ptr<RunningTween> tween = steps[i].tween;
      if (tween && (!tween->isAlive || tween->IsTargetGone())) continue;
      if (tween) {
        const double end = tween->GetEnd();
        // A step is shown at its very end even if the frame went past it, so it does not stop
        // short of its final value.
        tween->Show(std::min(moment - steps[i].start, end), go);
        if (go.IsOver()) return;
        if (moment < steps[i].start + end) continue;
      }
      // Set before the call, so that a call which shows the sequence again does not set itself off
      // a second time.
      steps[i].isDone = true;
      if (go.makesCalls) Call(tween ? tween->onComplete : Callback<>(steps[i].call));
      if (go.IsOver()) return;
    }
    // Going back, the last ones first: what they changed was built on what those before them did.
    for (std::size_t i = steps.size(); i-- > 0;) {
      RunningTween* tween = steps[i].tween.get();
      // At kBefore, which is negative, this holds even for a step that starts at 0, and so it is
      // rewound too.
      const bool isAhead = steps[i].start > moment;
      // Left alone are steps that remain finished and those still running, which the loop above
      // has shown already.
      if (!isAhead && (!steps[i].isDone || !tween || moment >= steps[i].start + tween->GetEnd())) continue;
      steps[i].isDone = false;
      if (tween && tween->isAlive && !tween->IsTargetGone())
        tween->Show(isAhead ? kBefore : moment - steps[i].start, go);
    }
  }
};

// ------------------------------------------------------------------------------------------------------------- handles

RunningTween* Tween::Get() const {
  if (!_running || !_running->isAlive) return nullptr;
  _running->isCruising = false;  // whoever asks may change something
  return _running.get();
}
Tween::operator bool() const { return Get(); }
bool Tween::IsPlaying() const { return Get() && !_running->isPaused; }
// Asks the tween directly, since one that has ended by completing is no longer alive but should
// still say so.
bool Tween::IsComplete() const { return _running && _running->isComplete; }
float Tween::GetElapsed() const {
  return _running ? static_cast<float>(std::max(_running->time - _running->delay, 0.0)) : 0;
}

Tween Tween::Ease(engine::Ease ease) const {
  if (RunningTween* tween = Get()) tween->ease = ease;
  return *this;
}
Tween Tween::Ease(const Curve& curve) const {
  if (RunningTween* tween = Get()) {
    tween->ease = RunningTween::kCurve;
    tween->curve = std::make_unique<Curve>(curve);
  }
  return *this;
}
Tween Tween::Delay(float seconds) const {
  if (RunningTween* tween = Get()) tween->delay = std::max(seconds, 0.0f);
  return *this;
}
// Any negative count means for ever, and 0 is taken as 1.
Tween Tween::Loops(int count) const {
  if (RunningTween* tween = Get()) tween->loops = count < 0 ? -1 : std::max(count, 1);
  return *this;
}
// Each way counts as a pass: 2 goes there and back once, while 1 only goes there.
Tween Tween::ThereAndBack(int count) const {
  if (RunningTween* tween = Get()) tween->isThereAndBack = true;
  return Loops(count);
}
Tween Tween::Unscaled() const {
  if (RunningTween* tween = Get()) tween->isUnscaled = true;
  return *this;
}
Tween Tween::KeepAlive() const {
  if (RunningTween* tween = Get()) tween->isKept = true;
  return *this;
}
// Decides whose destruction ends the tween and for whom KillTweensOf and the like find it.
Tween Tween::Of(const Ref<Object>& target) const {
  if (RunningTween* tween = Get()) tween->SetTarget(target);
  return *this;
}
Tween Tween::OnComplete(Callback<> call) const {
  if (RunningTween* tween = Get()) tween->onComplete = std::move(call);
  return *this;
}
Tween Tween::OnRewind(Callback<> call) const {
  if (RunningTween* tween = Get()) tween->onRewind = std::move(call);
  return *this;
}

// A completed tween stays paused, as nothing is left ahead of it; turn, rewind or restart it
// first.
void Tween::Play() const {
  if (RunningTween* tween = Get()) tween->isPaused = tween->isComplete;
}
void Tween::Pause() const {
  if (RunningTween* tween = Get()) tween->isPaused = true;
}
void Tween::Restart() const {
  if (RunningTween* tween = Get()) tween->Restart();
}
void Tween::Rewind() const {
  if (RunningTween* tween = Get()) tween->Rewind();
}
// Turning clears isComplete, so a kept tween can run back from its end.
void Tween::PlayBackwards() const {
  if (RunningTween* tween = Get()) {
    tween->Turn(true);
    tween->isPaused = false;
  }
}
// Changes only the direction; a paused tween stays paused.
void Tween::Flip() const {
  if (RunningTween* tween = Get()) tween->Turn(!tween->isBackwards);
}
void Tween::Kill() const {
  if (RunningTween* tween = Get()) tween->End();
}
void Tween::Complete(bool withInnerCalls) const {
  if (RunningTween* tween = Get()) tween->Complete(withInnerCalls);
}

// Begins where the sequence ends so far, whereas Join begins together with what was added last.
Sequence Sequence::Append(const Tween& step) const {
  if (Get()) _running->Take(step._running, _running->length);
  return *this;
}
Sequence Sequence::Join(const Tween& step) const {
  if (Get()) _running->Take(step._running, _running->lastStart);
  return *this;
}
Sequence Sequence::Wait(float seconds) const {
  if (RunningTween* sequence = Get()) {
    // A Join after this starts when the wait begins, not when it is over.
    sequence->lastStart = sequence->length;
    sequence->length += std::max(seconds, 0.0f);
  }
  return *this;
}
Sequence Sequence::Call(Callback<> call) const {
  if (RunningTween* sequence = Get()) {
    sequence->lastStart = sequence->length;
    sequence->steps.push_back({nullptr, std::move(call), sequence->length});
  }
  return *this;
}

// Without a motion the tween is only a time that passes. A negative time counts as 0, so it is
// complete as soon as its delay is over.
Tween StartTween(const Ref<Object>& target, std::unique_ptr<TweenMotion> motion, float seconds) {
  auto running = std::make_shared<RunningTween>();
  running->motion = std::move(motion);
  running->SetTarget(target);
  running->length = std::max(seconds, 0.0f);
  RunningTween::GetAll().push_back(running);
  return Tween(std::move(running));
}
Sequence NewSequence() {
  auto running = std::make_shared<RunningTween>();
  // Steps keep their own pace this way; the usual OutQuad would hurry the first ones and slow the
  // last.
  running->ease = Ease::Linear;
  RunningTween::GetAll().push_back(running);
  return Sequence(std::move(running));
}
Tween After(float seconds, Callback<> call) {
  // Taken before the call is moved away. As the tween's target, the owner takes the waiting call
  // with it when it is destroyed.
  const Ref<Object> owner = call.GetOwner();
  return StartTween(owner, nullptr, seconds).OnComplete(std::move(call));
}

void RunTweens() {
  std::vector<std::shared_ptr<RunningTween>>& tweens = RunningTween::GetAll();
  const std::size_t count = tweens.size();  // those that begin meanwhile run from the next frame on
  bool isAnyOver = false;
  for (std::size_t i = 0; i < count; ++i) {
    // A reference to the tween itself and not into the list, which may move when a call starts
    // another tween.
    RunningTween& tween = *tweens[i];
    if (!tween.Cruise()) isAnyOver |= !tween.Advance();
  }
  if (!isAnyOver) return;
  std::erase_if(tweens, [](const std::shared_ptr<RunningTween>& tween) {
    // A kept tween that rests at one of its ends stays as long as a handle could play it again; a
    // use count of 1 means that only the list still holds it.
    return tween->IsOver() && (!tween->isAlive || tween->isStep || tween.use_count() == 1);
  });
}

namespace {

template <class Action>
void EachTweenOf(const Ref<Object>& target, const Action& action) {
  if (!target) return;
  const std::size_t count = RunningTween::GetAll().size();
  for (std::size_t i = 0; i < count; ++i) {
    // Held by a copy, because completing a tween makes calls, and these may add to the list. Steps
    // are passed over here and reached through their sequence.
    const std::shared_ptr<RunningTween> tween = RunningTween::GetAll()[i];
    if (tween->isAlive && !tween->isStep) action(*tween);
  }
}

}  // namespace

void KillTweensOf(const Ref<Object>& target) {
  EachTweenOf(target, [&](RunningTween& tween) {
    if (tween.target == target) {
      tween.End();
    } else {
      tween.EndStepsOf(target, false);
    }
  });
}
void CompleteTweensOf(const Ref<Object>& target) {
  EachTweenOf(target, [&](RunningTween& tween) {
    if (tween.target == target) {
      // Inner calls are left out, but the tween's own onComplete is made.
      tween.Complete(false);
    } else {
      tween.EndStepsOf(target, true);
    }
  });
}
bool IsTweening(const Ref<Object>& target) {
  bool isFound = false;
  // Only the tween's own target counts, not those of steps in a sequence with several. One still
  // waiting out its delay counts as well.
  EachTweenOf(target, [&](const RunningTween& tween) { isFound |= tween.target == target && !tween.isPaused; });
  return isFound;
}

// ---------------------------------------------------------------------------------------------------------- transforms

Quaternion LerpUnclamped(const Quaternion& from, const Quaternion& to, float factor) {
  Quaternion way = from.Inverse() * to;
  // A quaternion and its negative are the same rotation; the one with a positive w takes the
  // shorter way, 90 degrees back instead of 270 forwards.
  if (way.w < 0) way = {-way.x, -way.y, -way.z, -way.w};
  const Vector3 axis{way.x, way.y, way.z};
  const float length = axis.Length();
  // Practically no turn, and so no axis to divide by.
  if (length < 1e-6f) return to;
  // The factor scales the angle, so values beyond 0 and 1, as Back and Elastic give, turn past the
  // ends.
  return from * Quaternion::AngleAxis(2 * std::atan2(length, way.w) * Degrees * factor, axis / length);
}

namespace {

// Methods known to the compiler are called directly, which the tweens that games use most are worth.
template <auto get, auto set, class Value>
Tween Along(const Ref<Transform>& transform, const Value& end, float seconds) {
  return TweenValue(
      transform, [](const Transform& t) { return (t.*get)(); },
      [](Transform& t, const Value& value) { (t.*set)(value); }, end, seconds);
}
template <auto get, auto set>
Tween AlongAxis(const Ref<Transform>& transform, Axis axis, float end, float seconds) {
  const int i = static_cast<int>(axis);
  return TweenValue(
      transform, [i](const Transform& t) { return (t.*get)()[i]; },
      [i](Transform& t, float value) {
        // Read anew each time, so that other tweens can move the other axes meanwhile.
        Vector3 vector = (t.*get)();
        vector[i] = value;
        (t.*set)(vector);
      },
      end, seconds);
}

// Adds to the transform what is new since the last time, and so leaves room for others.
class Addition final : public TweenMotion {
 public:
  enum class Kind { Position, LocalPosition, Rotation, Scale };

  Addition(const Ref<Transform>& transform, Kind kind, const Vector3& way)
      : _transform(transform), _kind(kind), _way(way) {}
  void Swing(int count, float elasticity) {
    _swings = count;
    _elasticity = elasticity;
  }

  void Begin() override { _done = 0; }
  void Show(float factor) override {
    const float share = _swings > 0 ? GetSwing(factor) : factor;
    // Only the difference is added: going from a share of 0.2 to 0.5 on a way of 10 adds 3. A
    // lower share takes some back, and so rewinding removes just what this tween has added.
    const Vector3 way = _way * (share - _done);
    Transform& transform = *_transform;
    switch (_kind) {
      case Kind::Position:
        transform.SetPosition(transform.GetPosition() + way);
        break;
      case Kind::LocalPosition:
        transform.SetLocalPosition(transform.GetLocalPosition() + way);
        break;
      case Kind::Scale:
        transform.SetLocalScale(transform.GetLocalScale() + way);
        break;
      case Kind::Rotation:
        // Euler angles cannot be added like positions, so the turn made so far is taken off and
        // the new one put on. Normalizing keeps rounding errors from piling up over the frames.
        transform.SetLocalRotation(
            (transform.GetLocalRotation() * Quaternion::Euler(_way * _done).Inverse() * Quaternion::Euler(_way * share))
                .Normalized());
    }
    _done = share;
  }

 private:
  // Reaches 1 at its first peak, then less and less to either side.
  float GetSwing(float factor) const {
    const float peak = 0.5f / static_cast<float>(_swings);
    // Two swings have their peak at 0.25, where this gives 1; at 0.75 it gives -0.25 / 0.75, about
    // -0.33, which elasticity then reduces. At the end it is exactly 0, so nothing of the punch
    // remains.
    const float swing = std::sin(factor / peak * Pi / 2) * (1 - factor) / (1 - peak);
    return factor >= 1 ? 0 : swing < 0 ? swing * _elasticity : swing;
  }

  Ref<Transform> _transform;
  Kind _kind;
  Vector3 _way;
  int _swings = 0;  // half ones; 0: straight there
  float _elasticity = 1;
  float _done = 0;
};

Tween Add(const Ref<Transform>& transform, Addition::Kind kind, const Vector3& way, float seconds) {
  return StartTween(transform, std::make_unique<Addition>(transform, kind, way), seconds);
}
Tween Punch(const Ref<Transform>& transform, Addition::Kind kind, const Vector3& way, float seconds, int vibrato,
            float elasticity) {
  auto addition = std::make_unique<Addition>(transform, kind, way);
  // A vibrato of 10 over 0.5 seconds makes 5 half swings. The least is 2, one to either side.
  addition->Swing(std::max(2, RoundToInt(static_cast<float>(vibrato) * seconds)), Clamp01(elasticity));
  return StartTween(transform, std::move(addition), seconds).Ease(Ease::Linear);
}

}  // namespace

Tween MoveTo(const Ref<Transform>& transform, const Vector3& position, float seconds) {
  return Along<&Transform::GetPosition, &Transform::SetPosition>(transform, position, seconds);
}
Tween MoveTo(const Ref<Transform>& transform, Axis axis, float position, float seconds) {
  return AlongAxis<&Transform::GetPosition, &Transform::SetPosition>(transform, axis, position, seconds);
}
Tween MoveLocalTo(const Ref<Transform>& transform, const Vector3& position, float seconds) {
  return Along<&Transform::GetLocalPosition, &Transform::SetLocalPosition>(transform, position, seconds);
}
Tween MoveLocalTo(const Ref<Transform>& transform, Axis axis, float position, float seconds) {
  return AlongAxis<&Transform::GetLocalPosition, &Transform::SetLocalPosition>(transform, axis, position, seconds);
}
Tween RotateTo(const Ref<Transform>& transform, const Quaternion& rotation, float seconds) {
  return Along<&Transform::GetRotation, &Transform::SetRotation>(transform, rotation, seconds);
}
// Only the final orientation counts, so 370 degrees about an axis is the same as 10; RotateBy
// makes full turns.
Tween RotateTo(const Ref<Transform>& transform, const Vector3& euler, float seconds) {
  return RotateTo(transform, Quaternion::Euler(euler), seconds);
}
Tween RotateLocalTo(const Ref<Transform>& transform, const Quaternion& rotation, float seconds) {
  return Along<&Transform::GetLocalRotation, &Transform::SetLocalRotation>(transform, rotation, seconds);
}
Tween RotateLocalTo(const Ref<Transform>& transform, const Vector3& euler, float seconds) {
  return RotateLocalTo(transform, Quaternion::Euler(euler), seconds);
}
Tween ScaleTo(const Ref<Transform>& transform, const Vector3& scale, float seconds) {
  return Along<&Transform::GetLocalScale, &Transform::SetLocalScale>(transform, scale, seconds);
}
Tween ScaleTo(const Ref<Transform>& transform, float scale, float seconds) {
  return ScaleTo(transform, Vector3::One * scale, seconds);
}
Tween ScaleTo(const Ref<Transform>& transform, Axis axis, float scale, float seconds) {
  return AlongAxis<&Transform::GetLocalScale, &Transform::SetLocalScale>(transform, axis, scale, seconds);
}

Tween JumpTo(const Ref<Transform>& transform, const Vector3& position, float height, int jumps, float seconds) {
  class Jump final : public TweenMotion {
   public:
    Jump(const Ref<Transform>& transform, const Vector3& end, float height, int jumps)
        : _transform(transform), _end(end), _height(height), _jumps(static_cast<float>(std::max(jumps, 1))) {}
    // The start is where the transform stands once the delay is over.
    void Begin() override { _start = _transform->GetPosition(); }
    void Show(float factor) override {
      // The height is a parabola over each leap: with 2 jumps, a factor of 0.25 gives a leap of
      // 0.5 and 4 * 0.5 * 0.5 = 1 times the height. At the end it is set to 0, to land exactly on
      // the goal.
      const float leap = factor >= 1 ? 0 : Repeat(factor * _jumps, 1);
      const Vector3 ground = factor >= 1 ? _end : LerpUnclamped(_start, _end, factor);
      _transform->SetPosition(ground + Vector3::Up * (_height * 4 * leap * (1 - leap)));
    }

   private:
    Ref<Transform> _transform;
    Vector3 _start, _end;
    float _height, _jumps;
  };
  // The leaps take equal times this way; another easing would stretch some of them.
  return StartTween(transform, std::make_unique<Jump>(transform, position, height, jumps), seconds).Ease(Ease::Linear);
}

Tween MoveBy(const Ref<Transform>& transform, const Vector3& way, float seconds) {
  return Add(transform, Addition::Kind::Position, way, seconds);
}
Tween MoveLocalBy(const Ref<Transform>& transform, const Vector3& way, float seconds) {
  return Add(transform, Addition::Kind::LocalPosition, way, seconds);
}
// The angles grow with the share, so 720 degrees about one axis really makes two turns.
Tween RotateBy(const Ref<Transform>& transform, const Vector3& degrees, float seconds) {
  return Add(transform, Addition::Kind::Rotation, degrees, seconds);
}
Tween PunchPosition(const Ref<Transform>& transform, const Vector3& way, float seconds, int vibrato, float elasticity) {
  return Punch(transform, Addition::Kind::LocalPosition, way, seconds, vibrato, elasticity);
}
Tween PunchRotation(const Ref<Transform>& transform, const Vector3& degrees, float seconds, int vibrato,
                    float elasticity) {
  return Punch(transform, Addition::Kind::Rotation, degrees, seconds, vibrato, elasticity);
}
Tween PunchScale(const Ref<Transform>& transform, const Vector3& scale, float seconds, int vibrato, float elasticity) {
  return Punch(transform, Addition::Kind::Scale, scale, seconds, vibrato, elasticity);
}

}  // namespace engine
