/*
 * Shows team scores on request and adjusts an arrow, a camera and a material on every frame. The
 * scoring view copies a template once for each team, and later scores find their display by its
 * index in that list. InitializeUi therefore has to run before a score is set, and Cleanup before
 * it runs again, or the old displays would keep the first indices.
 */
#include "Games/Rezararuza/RezararuzaViews.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Scene.h"

using namespace engine;

DESCRIBE(RezararuzaTeamScoreDisplayUi, FIELDS(TeamTintedImage, TeamScoreText))

void RezararuzaTeamScoreDisplayUi::SetCurrentScore(int score) {
  TeamScoreText->SetNumber(score);
  // A score can arrive while the last pulse still runs. Ending that one and going back to scale
  // one keeps the new pulse from starting at a half-grown size.
  KillTweensOf(&GetTransform());
  GetTransform().SetLocalScale(Vector3::One);
  ScaleTo(&GetTransform(), Vector3::One * 2, 0.2f).ThereAndBack(2);
}

DESCRIBE(RezararuzaScoringView, FIELDS(DisplayCanvas, TeamScoreParent, TeamScoreTemplate, TimerText, TeamColors))

void RezararuzaScoringView::InitializeUi(int numberOfTeams) {
  if (std::ssize(TeamColors) < numberOfTeams) LogError("TeamColors has fewer than ", numberOfTeams, " colours");
  for (int team = 0; team < numberOfTeams; ++team) {
    const Ref<RezararuzaTeamScoreDisplayUi> display = Copy(TeamScoreTemplate, TeamScoreParent);
    // Teams beyond the last colour still get a display, which keeps the template's tint.
    if (team < std::ssize(TeamColors)) display->SetTeamColor(TeamColors[team]);
    display->SetCurrentScore(0);
    _scoreDisplayUis.push_back(display);
  }
}

void RezararuzaScoringView::Cleanup() {
  for (const auto& display : std::exchange(_scoreDisplayUis, {}))
    if (display) Destroy(&display->GetObject());
}

DESCRIBE(RezararuzaIndicatorUi, FIELDS(Root, Canvas, IndicatorImage, Distance))

void RezararuzaIndicatorUi::OnFrame() {
  Vector3 way = TrackedTransform ? TrackedTransform->GetPosition() - Root->GetPosition() : Vector3::Zero;
  // Height doesn't count towards the 10 units below. With nothing tracked the way is zero, which
  // hides the arrow too.
  way.y = 0;
  Canvas->SetEnabled(way.Length() > 10);
  if (!Canvas->IsEnabled()) return;
  const Vector3 seen = Camera::GetMain()->GetTransform().ToLocalDirection(way);
  // In the camera's space x is right and y is up. A target seen at (0, 5) turns the image by 90
  // degrees and, at a Distance of 300, puts it at (0, 300).
  IndicatorImage->SetRotation(Quaternion::Euler(0, 0, std::atan2(seen.y, seen.x) * Degrees));
  IndicatorImage->SetLocalPosition(Vector3(seen.x, seen.y, 0).Normalized() * Distance);
}

DESCRIBE(RezararuzaCameraZoomController, FIELDS(TrackedTransform, YPositionRange, DistanceFactorRange))

void RezararuzaCameraZoomController::OnFrame() {
  if (!TrackedTransform) return;
  const float share = InverseLerp(YPositionRange.x, YPositionRange.y, TrackedTransform->GetPosition().y);
  Vector3 place = GetTransform().GetLocalPosition();
  // Scales the first local z, not the present one, so the factor doesn't pile up. With the default
  // ranges, a height of 5 gives a share of 0.5 and a factor of 1.25, so -8 becomes -10.
  place.z = _distanceCache * Lerp(DistanceFactorRange.x, DistanceFactorRange.y, share);
  GetTransform().SetLocalPosition(place);
}

DESCRIBE(RezararuzaMaterialAlphaFadeCameraDistance, FIELDS(Renderer, DistanceRange, AlphaMultiplier, PropertyName))

void RezararuzaMaterialAlphaFadeCameraDistance::OnCreated() {
  _materialCopy = Renderer->GetMaterial();
  _baseColor = _materialCopy->GetColor(PropertyName);
}

void RezararuzaMaterialAlphaFadeCameraDistance::OnFrame() {
  const float height = Camera::GetMain()->GetTransform().GetPosition().y - GetTransform().GetPosition().y;
  // Starts from the stored colour, as multiplying the material's present alpha would fade it
  // further on every frame.
  Color color = _baseColor;
  color.a *= Lerp(AlphaMultiplier.x, AlphaMultiplier.y, InverseLerp(DistanceRange.x, DistanceRange.y, height));
  _materialCopy->SetColor(PropertyName, color);
}
