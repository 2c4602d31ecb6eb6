/*
 * Animates the health display and keeps each bar over its ship on the screen. The tweens belong to
 * the label or slider they change, so a new value can find and end the one before it. Places are
 * set late in the frame, after the ships have moved.
 */
#include "Games/Dezavez/PiratesHealthBarCanvas.h"

#include "Engine/Animation/TweenTargets.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"

using namespace engine;

DESCRIBE(PiratesHealthBarCanvas,
         FIELDS(Canvas, HeightOffset, PlayerHealthBarTransform, PlayerHealthText, PlayerHealthBar, PlayerTransform,
                EnemyHealthBarTransform, EnemyHealthText, EnemyHealthBar, EnemyTransform))

void PiratesHealthBarCanvas::CountTo(const Ref<Label>& label, int& displayed, int value) {
  KillTweensOf(label);
  // Stores each number shown, so a count cut off at 285 goes on from there.
  const auto show = [label, &displayed](int number) { label->SetNumber(displayed = number); };
  TweenValue(
      label, [&displayed] { return displayed; }, show, value, 1);
}

void PiratesHealthBarCanvas::FillTo(const Ref<Slider>& bar, float fill) {
  CompleteTweensOf(bar);
  ValueTo(bar, fill, 1);
}

void PiratesHealthBarCanvas::OnLateFrame() {
  if (PlayerTransform) Hang(*PlayerHealthBarTransform, *PlayerTransform);
  if (EnemyTransform) Hang(*EnemyHealthBarTransform, *EnemyTransform);
}

void PiratesHealthBarCanvas::Hang(Rectangle& bar, const Transform& ship) const {
  Vector3 place = Camera::GetMain()->WorldToScreen(ship.GetPosition() + Vector3::Up * HeightOffset);
  // A point behind the camera has no sensible place on the screen, so the bar stays where it was.
  if (place.z <= 0) return;
  // Half the bar in screen pixels: a width of 200 at scale 1.5 keeps its centre 150 from either
  // edge.
  const float margin = bar.GetWidth() * 0.5f * Canvas->GetScale();
  place.x = Clamp(place.x, margin, static_cast<float>(Screen::Width) - margin);
  bar.GetTransform().SetPosition(place);
}
