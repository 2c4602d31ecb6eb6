/*
 * Shrinks a safe circle step by step and hurts agents who leave it. One routine drives the radius,
 * which lives in the scale of a transform, and the inside test reads that same scale. Trackers
 * poll the test in their frames and run a damage routine between entering the zone and leaving it.
 * The countdown display starts from the manager's event, raised a set time before a step.
 */
#include "Games/DodazuVA/DodazuVAKillZone.h"

#include "Games/DodazuVA/DodazuVAAgents.h"
#include "ZidFramework/Core/Flat.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Meta/FloatingTexts.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(DodazuVAKillZoneManager, FIELDS(XYScaleTransform, SafeTransform, StartSize, EndSize, SizeCurve,
                                         GameplayTimeBeforeShrinking, SecondsBeforeShrinkPeriodStart, ShrinkPeriodList))

bool DodazuVAKillZoneManager::IsInKillZone(const Vector3& position, float radius) const {
  const Vector3 offset = Flat(position - XYScaleTransform->GetPosition());
  // The agent's radius is taken off the circle's: at scale 100 and radius 0.5 the zone begins
  // beyond 99.5 from the centre.
  return offset.Length() > XYScaleTransform->GetLocalScale().x - radius;
}

void DodazuVAKillZoneManager::Setup() {
  Super::Setup();
  SetRadius(StartSize);
  _shrinking = StartRoutine(ShrinkCRT());
}

void DodazuVAKillZoneManager::Stop() {
  Super::Stop();
  StopRoutine(_shrinking);
}

void DodazuVAKillZoneManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  StopRoutine(_shrinking);
}

void DodazuVAKillZoneManager::SetRadius(float radius) {
  XYScaleTransform->SetLocalScale({radius, XYScaleTransform->GetLocalScale().y, radius});
}

// With the defaults and a first period of default values: 2 s of grace, 5 - 3 = 2 s of quiet, the
// event, 3 s of warning, then 2 s of shrinking from 100 to 10 * 0.8 = 8. The factor applies to
// EndSize, not to the radius reached so far.
Routine DodazuVAKillZoneManager::ShrinkCRT() {
  co_await Seconds(GameplayTimeBeforeShrinking);
  float from = StartSize;
  for (const KillZoneShrinkPeriod period : ShrinkPeriodList) {
    co_await Seconds(period.PeriodBefore - SecondsBeforeShrinkPeriodStart);
    OnBeforeShrinkPeriodStart.Invoke();
    co_await Seconds(SecondsBeforeShrinkPeriodStart);
    const float to = EndSize * period.NewEndSizeFactor;
    co_await Glide(period.ShrinkDuration, [&](float t) { SetRadius(Lerp(from, to, SizeCurve.Evaluate(t))); });
    // Lands on the exact radius even if SizeCurve doesn't end at 1.
    SetRadius(to);
    from = to;
  }
}

DESCRIBE(DodazuVAKillZoneManager::KillZoneShrinkPeriod, FIELDS(PeriodBefore, ShrinkDuration, NewEndSizeFactor))

DESCRIBE(DodazuVAKillZoneTracker, FIELDS(MyAgent, MyRadius, TimeBetweenEnterAndDamaging, TimeBetweenDamaging, Damage))

void DodazuVAKillZoneTracker::Stop() {
  StopRoutine(_damaging);
  CanUpdate = false;
}

void DodazuVAKillZoneTracker::OnFrame() {
  if (!CanUpdate || !DodazuVAKillZoneManager::Instance) return;
  const bool isInside = DodazuVAKillZoneManager::Instance->IsInKillZone(MyAgent->MyTransform->GetPosition(), MyRadius);
  // Acts only on a crossing, so the damage routine isn't restarted in every frame. Coming back
  // into the zone waits TimeBetweenEnterAndDamaging anew.
  if (std::exchange(IsInKillZone, isInside) == isInside) return;
  StopRoutine(_damaging);
  if (isInside) _damaging = StartRoutine(DamageCRT());
}

// Loops until it is stopped from outside. With the defaults it hits 0.5, 1.5 and 2.5 s after
// entry. The source is the manager, which is no agent, so Kill credits nobody.
Routine DodazuVAKillZoneTracker::DamageCRT() {
  co_await Seconds(TimeBetweenEnterAndDamaging);
  for (;;) {
    MyAgent->Stats->ChangeStat(DodazuVAStatType::Health, Damage, DodazuVAKillZoneManager::Instance.Get());
    co_await Seconds(TimeBetweenDamaging);
  }
}

DESCRIBE(DodazuVAKillZoneUI, FIELDS(CountdownNumberCount, FloatingTextRoot, FloatingTextTemplate, ZoneCountdownCanvas))

void DodazuVAKillZoneUI::OnEnabled() {
  // Being enabled again mustn't add the listeners twice.
  if (std::exchange(_isListening, true)) return;
  DodazuVAKillZoneManager::Instance->OnBeforeShrinkPeriodStart.AddListener({this, &Self::StartCountdown});
  GameplayManager::Instance->OnGameStop.AddListener({this, &Self::EndCountdown});
  GameplayManager::Instance->OnUnsetup.AddListener({this, [this](bool) { EndCountdown(); }});
}

void DodazuVAKillZoneUI::StartCountdown() {
  EndCountdown();
  StartRoutine(CountdownCRT());
}

void DodazuVAKillZoneUI::EndCountdown() {
  // A countdown cut short never reaches its own last line, so the canvas is hidden here too.
  StopAllRoutines();
  ZoneCountdownCanvas->SetEnabled(false);
}

Routine DodazuVAKillZoneUI::CountdownCRT() {
  ZoneCountdownCanvas->SetEnabled(true);
  for (int number = CountdownNumberCount; number > 0; --number) {
    ThisLevel::Own(
        FloatingTextUI::Instance->SpawnScreenSpaceFloatingText(ToText(number), FloatingTextRoot, FloatingTextTemplate));
    // With the defaults 3 s / 3 gives 1 s a number. A count of 0 skips the loop and so the
    // division.
    co_await Seconds(DodazuVAKillZoneManager::Instance->SecondsBeforeShrinkPeriodStart / CountdownNumberCount);
  }
  ZoneCountdownCanvas->SetEnabled(false);
}
