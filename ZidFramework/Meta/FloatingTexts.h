#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Scene/SceneEvent.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/ThisLevel.h"

class FloatingTextController;

// Words that pop up over the game: it moves, grows and fades once whenever it is enabled. It stays when it is done:
// bind OnCompleted to what removes it. What it brings the player is never lost: it arrives at once when the level ends
// or the program is closed.
class FloatingText : public engine::Component, public Fleeting {
 public:
  float Duration = 1;  // seconds
  bool UseUnscaledTime = false;
  engine::Ref<engine::Rectangle> RectTransform;  // that moves; its own, if there is none
  engine::Vector3 PositionOffset{0, 1, 0};       // how far it goes, within its parent
  engine::Curve PositionCurve = engine::Curve::EaseInOut();
  float ScaleAmplitude = 1;
  engine::Curve ScaleCurve = engine::Curve::EaseInOut();
  engine::Gradient Gradient;
  engine::Curve ColorCurve = engine::Curve::EaseInOut();  // where in the gradient it is
  std::vector<engine::Ref<engine::Graphic>> GraphicsToColor;
  std::vector<engine::Ref<engine::GraphicEffect>> BaseMeshEffectToColorAlpha;  // these fade, but keep their colour

  bool UseNormalJitter = false;  // sways on its way, along one of the curves
  std::vector<engine::Curve> NormalJitterCurvesList;
  engine::Vector2 JitterAmplitudeRange{0.5f, 1.5f};
  bool UseJitterAmplitudeAsScreenPercentage = true;  // the amplitude is a share of the screen's width

  engine::Ref<engine::Label> Text;  // either of the two
  engine::Ref<engine::Label> RichTextText;
  engine::Ref<engine::Canvas> MyCanvas;  // switched on with it
  bool ShouldTweenPosition = true;
  bool ShouldOverrideEndPosition = false;  // see FlyTo
  engine::Vector3 OverrideEndPosition;

  engine::SceneEvent OnStart;
  engine::SceneEvent OnCompleted;
  SafeEvent<engine::Ref<FloatingText>> OnCompletedSafe;  // before OnCompleted
  int Amount = 0;                                        // what it is worth to whoever made it

  // A copy of a template that has one. It begins when it is enabled.
  static engine::Ref<FloatingText> CopyTo(const engine::Vector3& position, const engine::Ref<engine::Transform>& parent,
                                          const engine::Ref<engine::SceneObject>& textTemplate);
  void FlyTo(const engine::Vector3& position);  // in the world, instead of going by PositionOffset
  void SetText(const std::string& text);
  void SetColor(const engine::Color& color);
  void SetStartingColors(const engine::Color& color);  // on the whole way; it fades as before
  engine::Vector2 GetPosition() const;                 // within its parent
  void SetPosition(const engine::Vector2& position);
  void Complete();  // arrives at once, if it is still on its way

  void EndWithLevel() override { Complete(); }
  void OnEnabled() override;
  void OnPause(bool isPaused) override;
  void OnQuitting() override { Complete(); }

 private:
  engine::Transform& GetMoved() const;
  void Place(const engine::Vector3& position);
  engine::Routine AnimateCRT();

  bool _isOnItsWay = false;
  engine::Vector3 _goal;
  COMPONENT(FloatingText, engine::Component)
};

// Makes floating texts: FloatingTextUI::Instance->SpawnScreenSpaceFloatingText("Perfect!"). Without a template or a
// root it takes its own. On the screen, positions are pixels.
class FloatingTextUI : public engine::Component {
 public:
  inline static Singleton<FloatingTextUI> Instance;

  engine::Ref<engine::SceneObject> FloatingTextWordTemplate;
  engine::Ref<engine::Rectangle> FloatingTextScreenMiddleRoot;

  engine::Ref<engine::SceneObject> SpawnWorldSpaceFloatingText(
      const std::string& text, const engine::Vector3& startPosition,
      const engine::Ref<engine::SceneObject>& textTemplate = nullptr);
  // On the root.
  engine::Ref<engine::SceneObject> SpawnScreenSpaceFloatingText(
      const std::string& text, const engine::Ref<engine::Rectangle>& rootTransform = nullptr,
      const engine::Ref<engine::SceneObject>& textTemplate = nullptr);
  // From one place to another.
  engine::Ref<engine::SceneObject> SpawnScreenSpaceFloatingText(
      const std::string& text, const engine::Ref<engine::Rectangle>& rootTransform,
      const engine::Ref<engine::SceneObject>& textTemplate, const engine::Vector3& startPos,
      const engine::Vector3& startOffset, const engine::Vector3& endOffset,
      const engine::Ref<engine::Rectangle>& endPositionTransform);
  // At a place.
  engine::Ref<engine::SceneObject> SpawnScreenSpaceFloatingText(
      const std::string& text, const engine::Vector3& startPosition,
      const engine::Ref<engine::Rectangle>& rootTransform = nullptr,
      const engine::Ref<engine::SceneObject>& textTemplate = nullptr);
  COMPONENT(FloatingTextUI, engine::Component)
};

// For whoever doesn't know which of the two the scene has: FloatingTextUI, or else FloatingTextController.
class FloatingTextProxy : public engine::Component {
 public:
  inline static Singleton<FloatingTextProxy> Instance;
  static engine::Ref<FloatingTextProxy> FindInstance();  // makes an object of its own if there is none

  engine::Ref<engine::SceneObject> SpawnWorldSpaceFloatingText(
      const std::string& text, const engine::Vector3& startPosition,
      const engine::Ref<engine::SceneObject>& textTemplate = nullptr);
  engine::Ref<engine::SceneObject> SpawnScreenSpaceFloatingText(
      const std::string& text, const engine::Ref<engine::Rectangle>& rootTransform,
      const engine::Ref<engine::SceneObject>& textTemplate = nullptr);
  engine::Ref<engine::SceneObject> SpawnScreenSpaceFloatingText(
      const std::string& text, const engine::Ref<engine::Rectangle>& rootTransform,
      const engine::Ref<engine::SceneObject>& textTemplate, const engine::Vector3& startPos,
      const engine::Vector3& startOffset, const engine::Vector3& endOffset,
      const engine::Ref<engine::Rectangle>& endPositionTransform);

 private:
  engine::Ref<FloatingTextUI> _floatingTextUI;
  engine::Ref<FloatingTextController> _floatingTextController;
  COMPONENT(FloatingTextProxy, engine::Component)
};

// --------------------------------------------------------------------------------------------- praise, bound to events

class SpawnFloatingTextEffect : public engine::Component {
 public:
  engine::Ref<engine::Rectangle> RootTransform;
  engine::Ref<engine::SceneObject> Template;
  bool UseRandomSampling = false;                         // else one after the other, the second one first
  engine::Ref<engine::Transform> WorldToScreenTransform;  // where it is seen on the screen; else on the root
  std::vector<std::string> TextList{"Nice!", "Cool!", "Great!", "Awesome!"};

  void Spawn();
  void Spawn(const std::string& text);
  void SpawnOnReferenceWorldToScreenPosition(const std::string& text);

 private:
  int _currentIndex = 0;
  COMPONENT(SpawnFloatingTextEffect, engine::Component)
};

// In the middle of the screen; none twice before all were seen.
class SpawnCustomFloatingTextsController : public engine::Component {
 public:
  std::vector<std::string> TextList{"Fantastic!", "Great!", "Awesome!", "Wow!", "Amazing!"};

  void Spawn();

 private:
  std::vector<std::string> _textsLeft;
  COMPONENT(SpawnCustomFloatingTextsController, engine::Component)
};
