/*
 * Plays tweens forwards and backwards and keeps track of where they stand, and lets buttons and
 * blocking steps wait for their end. A player works on what GetMyTween returns; the play calls set
 * the state to playing, and the tween's rewind and complete callbacks set it to resting at the
 * start or end. Controllers prepare their tween once, at a chosen moment or at first use, with
 * their preprocessors run before it. The triggers register a callback, play the controller
 * forward, and lift the interface block when the callback comes.
 */
#include "ZidFramework/Effects/MotionistControllers.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Platform/Log.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Views.h"

using namespace engine;
using Location = KesMotionistStateLocation;
using Playback = KesMotionistStatePlayback;

// -------------------------------------------------------------------------------------------------------------- player

DESCRIBE(KesMotionistPlayer, OPERATIONS(PlayForward, PlayBackward, Pause, Resume, ReverseDirection,
                                        ReverseAnyStateAndPlay, SetToStart, SetToEnd))

void KesMotionistPlayer::SetState(Location location, Playback playback) {
  _locationState = location;
  _playbackState = playback;
}

void KesMotionistPlayer::PlayForward() {
  GetMyTween().Restart();
  _isForward = true;
  // Set after the tween was touched: a callback that Restart sets off would otherwise leave the
  // state at not playing.
  SetState(Location::Between, Playback::Playing);
}
void KesMotionistPlayer::PlayBackward() {
  const Tween& tween = GetMyTween();
  // Jumps to the end first, so that the way back has its full length. If this calls OnComplete,
  // the state it sets is replaced below.
  tween.Complete();
  tween.PlayBackwards();
  _isForward = false;
  SetState(Location::Between, Playback::Playing);
}
// The location stays Between while paused; Resume and ReverseDirection go by the playback state
// alone.
void KesMotionistPlayer::Pause() {
  if (_playbackState != Playback::Playing) return Log(LogLevel::Error, "Cannot pause non-playing", this);
  GetMyTween().Pause();
  _playbackState = Playback::Paused;
}
void KesMotionistPlayer::Resume() {
  if (_playbackState != Playback::Paused) return Log(LogLevel::Error, "Cannot resume non-paused", this);
  GetMyTween().Play();
  _playbackState = Playback::Playing;
}
// Allowed while paused too: the tween is turned round but stays paused until Resume.
void KesMotionistPlayer::ReverseDirection() {
  if (_playbackState == Playback::NotPlaying) return Log(LogLevel::Error, "Cannot reverse non-playing", this);
  GetMyTween().Flip();
  _isForward = !_isForward;
}
// At rest it goes to the other end. Under way it turns round where it is, so one paused halfway
// forward runs back from there to the start.
void KesMotionistPlayer::ReverseAnyStateAndPlay() {
  if (_playbackState == Playback::NotPlaying) {
    if (_locationState == Location::Start) {
      PlayForward();
    } else {
      PlayBackward();
    }
  } else {
    ReverseDirection();
    if (_playbackState == Playback::Paused) Resume();
  }
}
// Neither this nor SetToEnd touches the state; that is left to OnRewind and OnComplete, which must
// be hooked up to the tween.
void KesMotionistPlayer::SetToStart() { GetMyTween().Rewind(); }
void KesMotionistPlayer::SetToEnd() { GetMyTween().Complete(); }

void KesMotionistPlayer::OnRewind() { SetState(Location::Start, Playback::NotPlaying); }
void KesMotionistPlayer::OnComplete() { SetState(Location::End, Playback::NotPlaying); }

// Makes an animation obey this player. AutoKill is off because a finished tween is needed again
// for replays and for playing backwards. Both events are replaced, so listeners set on the
// animation before are dropped. The settings come before BuildTween, which makes the tween from
// them.
void KesMotionistPlayer::TakeOver(TweenAnimation& animation) {
  animation.AutoPlay = animation.AutoKill = false;
  animation.HasOnComplete = animation.HasOnRewind = true;
  animation.OnComplete = {};
  animation.OnComplete.AddListener({this, &Self::OnComplete});
  animation.OnRewind = {};
  animation.OnRewind.AddListener({this, &Self::OnRewind});
  animation.BuildTween();
}

// --------------------------------------------------------------------------------------------------------- controllers

DESCRIBE(KesMotionistPreprocessorBase)
DESCRIBE(KesMotionistPreprocessorCanvasSize, FIELDS(MotionistAnimation, ReferenceCanvas, SetWidth))

void KesMotionistPreprocessorCanvasSize::OnReset() {
  if (!ReferenceCanvas) ReferenceCanvas = FindInParents<Canvas>();
}
void KesMotionistPreprocessorCanvasSize::Prepare() {
  const Vector2 size = ReferenceCanvas->GetSize();
  // A canvas of 1920 by 1080 gives (1920, 0, 0) with SetWidth and (0, 1080, 0) without. It must be
  // in place before the tween is built.
  MotionistAnimation->EndValue = SetWidth ? Vector3(size.x, 0, 0) : Vector3(0, size.y, 0);
}

DESCRIBE(KesMotionistControllerBase, FIELDS(PrepareLocation, PreprocessorList), OPERATIONS(ExecutePrepare))

void KesMotionistControllerBase::OnCreated() {
  if (PrepareLocation == KesMotionistPrepareLocation::WhenCreated) ExecutePrepare();
}
void KesMotionistControllerBase::OnFirstFrame() {
  if (PrepareLocation == KesMotionistPrepareLocation::BeforeFirstFrame) ExecutePrepare();
}
// Runs once in the controller's life, so a canvas resized afterwards isn't taken into account. The
// flag is set before the work, lest a preprocessor that asks for the tween start it all over
// again. Preprocessors come before Prepare because they change values the tween is built from.
void KesMotionistControllerBase::ExecutePrepare() {
  if (_didPrepare) return;
  _didPrepare = true;
  for (const Ref<KesMotionistPreprocessorBase>& preprocessor : PreprocessorList) preprocessor->Prepare();
  Prepare();
}
// Prepares at first use, so a controller played before its PrepareLocation comes round still
// works; the later call then does nothing.
const Tween& KesMotionistControllerBase::GetMyTween() {
  ExecutePrepare();
  return GetCustomTween();
}
// The base sets the state to the end first. The other way round, a callback that plays again would
// have its playing state overwritten. A callback serves one completion and has to be set again for
// the next.
void KesMotionistControllerBase::OnComplete() {
  Super::OnComplete();
  std::exchange(_onComplete, {})();  // which may play it again, and wait for that
}

DESCRIBE(KesMotionistControllerTween, FIELDS(MyMotionistAnimation))

void KesMotionistControllerTween::OnReset() { FillOwn(*this, MyMotionistAnimation); }

DESCRIBE(KesMotionistControllerSequence, FIELDS(MyMotionistAnimationList, SequenceType))

void KesMotionistControllerSequence::OnReset() {
  // Fills only an empty list, so an order chosen by hand survives.
  if (MyMotionistAnimationList.empty()) MyMotionistAnimationList = FindAll<TweenAnimation>();
}
void KesMotionistControllerSequence::Prepare() {
  _mySequence = NewSequence();
  for (const Ref<TweenAnimation>& animation : MyMotionistAnimationList) {
    // The single tweens must neither start nor vanish by themselves, as the sequence drives them.
    animation->AutoKill = animation->AutoPlay = false;
    const Tween& tween = animation->BuildTween();
    // Appended tweens of 1 and 2 seconds follow one another and take 3; joined ones run together
    // and take 2.
    if (SequenceType == KesMotionistListToSequenceType::Append) {
      _mySequence.Append(tween);
    } else {
      _mySequence.Join(tween);
    }
  }
  // Kept alive to be played again, and paused so that it waits for a play call.
  _mySequence.KeepAlive()
      .OnRewind({this, &KesMotionistPlayer::OnRewind})
      .OnComplete({this, &KesMotionistPlayer::OnComplete})
      .Pause();
}

// -------------------------------------------------------------------------------------------------- standalone players

DESCRIBE(KesMotionistController, FIELDS(MyMotionistAnimation), OPERATIONS(PrepareTween))

void KesMotionistController::OnReset() { FillOwn(*this, MyMotionistAnimation); }
void KesMotionistController::OnCreated() {
  if (!MyMotionistAnimation) {
    Log(LogLevel::Error, Join("No MyMotionistAnimation assigned on this object \"", GetObject().Name, "\""), this);
    return;
  }
  // Adds to the animation's listeners, where TakeOver replaces them.
  MyMotionistAnimation->OnRewind.AddListener({this, &KesMotionistPlayer::OnRewind});
  MyMotionistAnimation->OnComplete.AddListener({this, &KesMotionistPlayer::OnComplete});
}
// Sets the same four flags as TakeOver, but leaves the listeners alone and builds no tween.
void KesMotionistController::PrepareTween() {
  MyMotionistAnimation->AutoKill = MyMotionistAnimation->AutoPlay = false;
  MyMotionistAnimation->HasOnRewind = MyMotionistAnimation->HasOnComplete = true;
}

DESCRIBE(KesMotionistControllerTweenStandalone, FIELDS(MyMotionistAnimation))

void KesMotionistControllerTweenStandalone::OnReset() { FillOwn(*this, MyMotionistAnimation); }
void KesMotionistControllerTweenStandalone::Prepare() {
  // exchange gives back the old flag, so the animation is taken over the first time only.
  // GetMyTween can therefore call this freely.
  if (!std::exchange(_didPrepare, true)) TakeOver(*MyMotionistAnimation);
}
const Tween& KesMotionistControllerTweenStandalone::GetMyTween() {
  Prepare();
  return MyMotionistAnimation->GetTween();
}

// ------------------------------------------------------------------------------------------------------------ triggers

DESCRIBE(KesMotionistButtonDown, FIELDS(OnPointerDownEventStarted, OnPointerDownEventCompleted, KesMotionistController,
                                        UseUIBlock, IsStoppableOnClickWhileProcessing))

void KesMotionistButtonDown::OnPointerDown(const PointerEvent&) {
  if (_isInProcessing) {
    if (!IsStoppableOnClickWhileProcessing) return;
    // The waiting routine goes first, so that it can't report a completion. On this path the
    // started event has no completed event after it.
    StopRoutines("PlayCRT");
    KesMotionistController->SetToStart();
    StopProcessing(UseUIBlock);
    return;
  }
  // Set before the listeners run, so that a press they cause counts as one during processing.
  _isInProcessing = true;
  // A stoppable button leaves the interface open, since a block would also keep away the click
  // that stops it.
  if (UseUIBlock && !IsStoppableOnClickWhileProcessing) UIBlockManager::Instance->SetActive(true);
  OnPointerDownEventStarted.Invoke();
  StartRoutine(PlayCRT());
}

Routine KesMotionistButtonDown::PlayCRT() {
  _isCompleted = false;
  // The flag is cleared and the callback set before playing, so that even an animation that ends
  // at once is noticed.
  KesMotionistController->SetOnComplete({this, &Self::OnControllerCompleted});
  KesMotionistController->PlayForward();
  while (!_isCompleted) co_await EndOfFrame();
  // Unblocks before the event, so that listeners find the interface free and the button ready for
  // another press.
  StopProcessing(UseUIBlock && !IsStoppableOnClickWhileProcessing);
  OnPointerDownEventCompleted.Invoke();
}

void KesMotionistButtonDown::StopProcessing(bool unblocks) {
  _isInProcessing = false;
  // The blocker may be gone by the time this runs, hence the check.
  const Ref<UIBlockManager> blocker = UIBlockManager::Instance.GetStored();
  if (unblocks && blocker) blocker->SetActive(false);
}

// Deactivated meanwhile, it would never hear of the end, and leave the interface blocked.
void KesMotionistButtonDown::OnDisabled() {
  // Where the object itself is still active, the routine is left to finish and do this itself.
  if (_isInProcessing && !IsOnActiveObject()) StopProcessing(UseUIBlock && !IsStoppableOnClickWhileProcessing);
}

DESCRIBE(KesMotionistBlockController, FIELDS(KesMotionistController, OnComplete), OPERATIONS(Execute))

void KesMotionistBlockController::OnReset() { FillOwn(*this, KesMotionistController); }
void KesMotionistBlockController::Execute() {
  _isBlocking = true;
  UIBlockManager::Instance->SetActive(true);
  // Set at each Execute, because the controller forgets its callback once it has been called.
  KesMotionistController->SetOnComplete({this, &Self::OnCompleteCallback});
  KesMotionistController->PlayForward();
}
void KesMotionistBlockController::OnCompleteCallback() {
  // The block is lifted before the event. A listener may call Execute again, and lifting it
  // afterwards would undo the new block.
  _isBlocking = false;
  UIBlockManager::Instance->SetActive(false);
  OnComplete.Invoke();
}
// The blocker outlives the scene.
void KesMotionistBlockController::OnDestroyed() {
  const Ref<UIBlockManager> blocker = UIBlockManager::Instance.GetStored();
  // Lifts the block only if this object set it and hasn't yet seen the end, so one that belongs to
  // something else stays.
  if (_isBlocking && blocker) blocker->SetActive(false);
}
