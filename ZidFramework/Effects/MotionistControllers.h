#pragma once

#include "Engine/Animation/TweenAnimation.h"
#include "Engine/Scene/Callback.h"

namespace engine {
class Canvas;
}

enum class KesMotionistStateLocation { Start, Between, End };
enum class KesMotionistStatePlayback { NotPlaying, Playing, Paused };
enum class KesMotionistListToSequenceType { Join, Append };  // all at once, one after the other

// Plays a tween that designers described, to and fro, and knows where it stands.
class KesMotionistPlayer : public engine::Component {
 public:
  virtual const engine::Tween& GetMyTween() = 0;  // ready to be played

  KesMotionistStateLocation GetLocationState() const { return _locationState; }
  KesMotionistStatePlayback GetPlaybackState() const { return _playbackState; }
  bool IsForward() const { return _isForward; }

  void PlayForward();   // from the start, with its delay
  void PlayBackward();  // from the end
  void Pause();
  void Resume();
  void ReverseDirection();
  void ReverseAnyStateAndPlay();  // as a button does that opens and closes a panel
  void SetToStart();
  void SetToEnd();

  // Called by the tween.
  virtual void OnRewind();
  virtual void OnComplete();

 protected:
  // Makes the animation's tween one that is played from here only, and as often as wanted.
  void TakeOver(engine::TweenAnimation& animation);

 private:
  void SetState(KesMotionistStateLocation location, KesMotionistStatePlayback playback);

  KesMotionistStateLocation _locationState = KesMotionistStateLocation::Start;
  KesMotionistStatePlayback _playbackState = KesMotionistStatePlayback::NotPlaying;
  bool _isForward = true;
  COMPONENT(KesMotionistPlayer, engine::Component)
};

// --------------------------------------------------------------------------------------------------------- controllers

// Adjusts the descriptions of tweens once, before the tweens are made.
class KesMotionistPreprocessorBase : public engine::Component {
 public:
  virtual void Prepare() = 0;
  COMPONENT(KesMotionistPreprocessorBase, engine::Component)
};

// Lets a tween end a canvas's width, or height, away.
class KesMotionistPreprocessorCanvasSize : public KesMotionistPreprocessorBase {
 public:
  engine::Ref<engine::TweenAnimation> MotionistAnimation;
  engine::Ref<engine::Canvas> ReferenceCanvas;
  bool SetWidth = true;

  void Prepare() override;
  void OnReset() override;
  COMPONENT(KesMotionistPreprocessorCanvasSize, KesMotionistPreprocessorBase)
};

// A player that makes its tween at a chosen moment, or when it is first used, and can tell somebody when it is done.
class KesMotionistControllerBase : public KesMotionistPlayer {
 public:
  enum class KesMotionistPrepareLocation { WhenCreated, BeforeFirstFrame };

  KesMotionistPrepareLocation PrepareLocation = KesMotionistPrepareLocation::WhenCreated;
  std::vector<engine::Ref<KesMotionistPreprocessorBase>> PreprocessorList;

  const engine::Tween& GetMyTween() override;
  void ExecutePrepare();  // once
  // Called at the next completion only.
  void SetOnComplete(engine::Callback<> onComplete) { _onComplete = std::move(onComplete); }
  void OnComplete() override;

  void OnCreated() override;
  void OnFirstFrame() override;

 protected:
  virtual const engine::Tween& GetCustomTween() = 0;
  virtual void Prepare() = 0;

 private:
  bool _didPrepare = false;
  engine::Callback<> _onComplete;
  COMPONENT(KesMotionistControllerBase, KesMotionistPlayer)
};

class KesMotionistControllerTween : public KesMotionistControllerBase {
 public:
  engine::Ref<engine::TweenAnimation> MyMotionistAnimation;
  void OnReset() override;

 protected:
  const engine::Tween& GetCustomTween() override { return MyMotionistAnimation->GetTween(); }
  void Prepare() override { TakeOver(*MyMotionistAnimation); }
  COMPONENT(KesMotionistControllerTween, KesMotionistControllerBase)
};

class KesMotionistControllerSequence : public KesMotionistControllerBase {
 public:
  std::vector<engine::Ref<engine::TweenAnimation>> MyMotionistAnimationList;
  KesMotionistListToSequenceType SequenceType = KesMotionistListToSequenceType::Join;
  void OnReset() override;

 protected:
  const engine::Tween& GetCustomTween() override { return _mySequence; }
  void Prepare() override;

 private:
  engine::Sequence _mySequence;
  COMPONENT(KesMotionistControllerSequence, KesMotionistControllerBase)
};

// -------------------------------------------------------------------------------------------------- standalone players

// Plays an animation as its designer set it up. It must not end itself (AutoKill), and must raise its events.
class KesMotionistController : public KesMotionistPlayer {
 public:
  engine::Ref<engine::TweenAnimation> MyMotionistAnimation;

  const engine::Tween& GetMyTween() override { return MyMotionistAnimation->GetTween(); }
  void PrepareTween();  // sets these switches

  void OnCreated() override;
  void OnReset() override;
  COMPONENT(KesMotionistController, KesMotionistPlayer)
};

class KesMotionistControllerTweenStandalone : public KesMotionistPlayer {
 public:
  engine::Ref<engine::TweenAnimation> MyMotionistAnimation;

  const engine::Tween& GetMyTween() override;
  void Prepare();  // once

  void OnCreated() override { Prepare(); }
  void OnReset() override;

 private:
  bool _didPrepare = false;
  COMPONENT(KesMotionistControllerTweenStandalone, KesMotionistPlayer)
};

// ------------------------------------------------------------------------------------------------------------ triggers

// Plays a controller when its interface element is pressed.
class KesMotionistButtonDown : public engine::Component {
 public:
  engine::SceneEvent OnPointerDownEventStarted;
  engine::SceneEvent OnPointerDownEventCompleted;
  engine::Ref<KesMotionistControllerBase> KesMotionistController;
  bool UseUIBlock = true;                         // nothing else can be pressed meanwhile, if this can't be stopped
  bool IsStoppableOnClickWhileProcessing = true;  // a second press takes it back to its start

  void OnPointerDown(const engine::PointerEvent&) override;
  void OnDisabled() override;

 private:
  engine::Routine PlayCRT();
  void OnControllerCompleted() { _isCompleted = true; }
  void StopProcessing(bool unblocks);

  bool _isInProcessing = false;
  bool _isCompleted = false;
  COMPONENT(KesMotionistButtonDown, engine::Component)
};

// Keeps fingers off the interface while a controller plays.
class KesMotionistBlockController : public engine::Component {
 public:
  engine::Ref<KesMotionistControllerBase> KesMotionistController;
  engine::SceneEvent OnComplete;

  void Execute();
  void OnCompleteCallback();

  void OnDestroyed() override;
  void OnReset() override;

 private:
  bool _isBlocking = false;
  COMPONENT(KesMotionistBlockController, engine::Component)
};
