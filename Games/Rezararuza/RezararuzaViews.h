#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Renderer.h"

// One team's score, on its colour.
class RezararuzaTeamScoreDisplayUi : public engine::Component {
 public:
  engine::Ref<engine::Image> TeamTintedImage;
  engine::Ref<engine::Label> TeamScoreText;

  void SetTeamColor(const engine::Color& color) { TeamTintedImage->Color = color; }
  void SetCurrentScore(int score);
  COMPONENT(RezararuzaTeamScoreDisplayUi, engine::Component)
};

// The scores of all teams, and the round.
class RezararuzaScoringView : public engine::Component {
 public:
  engine::Ref<engine::Canvas> DisplayCanvas;
  engine::Ref<engine::Transform> TeamScoreParent;
  engine::Ref<RezararuzaTeamScoreDisplayUi> TeamScoreTemplate;
  engine::Ref<engine::Label> TimerText;
  std::vector<engine::Color> TeamColors;

  void Show() { DisplayCanvas->SetEnabled(true); }
  void Hide() { DisplayCanvas->SetEnabled(false); }
  void InitializeUi(int numberOfTeams);
  void SetTeamScore(int teamIndex, int score) { _scoreDisplayUis.at(teamIndex)->SetCurrentScore(score); }
  void SetSubText(const std::string& text) { TimerText->Text = text; }
  void Cleanup();

 private:
  std::vector<engine::Ref<RezararuzaTeamScoreDisplayUi>> _scoreDisplayUis;
  COMPONENT(RezararuzaScoringView, engine::Component)
};

// An arrow on the screen towards something that is far away.
class RezararuzaIndicatorUi : public engine::Component {
 public:
  engine::Ref<engine::Transform> Root;  // where the way begins
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Transform> IndicatorImage;  // points to the right, unturned
  float Distance = 300;                           // units of the interface

  engine::Ref<engine::Transform> TrackedTransform;

  void OnFrame() override;
  COMPONENT(RezararuzaIndicatorUi, engine::Component)
};

// Pulls the camera back as something rises.
class RezararuzaCameraZoomController : public engine::Component {
 public:
  engine::Ref<engine::Transform> TrackedTransform;
  engine::Vector2 YPositionRange{0, 10};
  engine::Vector2 DistanceFactorRange{1, 1.5f};

  void OnCreated() override { _distanceCache = GetTransform().GetLocalPosition().z; }
  void OnFrame() override;

 private:
  float _distanceCache = 0;
  COMPONENT(RezararuzaCameraZoomController, engine::Component)
};

// Fades an object by how high the camera is above it.
class RezararuzaMaterialAlphaFadeCameraDistance : public engine::Component {
 public:
  engine::Ref<engine::Renderer> Renderer;
  engine::Vector2 DistanceRange;
  engine::Vector2 AlphaMultiplier;  // at the two ends of that range
  std::string PropertyName = "_TintColor";

  void OnCreated() override;
  void OnFrame() override;

 private:
  engine::Color _baseColor;
  engine::Ref<engine::Material> _materialCopy;  // the renderer's own, and gone with it
  COMPONENT(RezararuzaMaterialAlphaFadeCameraDistance, engine::Component)
};
