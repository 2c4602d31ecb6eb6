#pragma once

// What dresses an entity. None of it changes the rules.

#include <string>
#include <vector>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Rendering/Renderer.h"

class DoradiroEntityController;
class SimpleAnimationController;

// A health bar that shows for a moment after each change. It is disabled in its template.
class DoradiroEntityHealthView : public engine::Component {
 public:
  engine::Ref<engine::Transform> MainTransform;  // placed on the screen
  engine::Ref<engine::Slider> HealthSlider;
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::CanvasGroup> CanvasGroup;
  float AlphaShowTime = 0.5f;  // seconds
  float AlphaFadeTime = 0.5f;

  engine::Ref<DoradiroEntityController> Entity;

  void OnHealthChanged(int newValue) { OnHealthChangedShow(newValue, true); }
  void OnHealthChangedShow(int newValue, bool show);
  void OnDie(engine::Vector3 p);

  void OnEnabled() override;

 private:
  engine::Routine ShowCRT();

  int _initialHealthValue = 0;
  COMPONENT(DoradiroEntityHealthView, engine::Component)
};

// Gives an entity its bar, and keeps that over it.
class DoradiroEntityHealthController : public engine::Component {
 public:
  engine::Ref<DoradiroEntityController> Entity;
  engine::Ref<engine::Transform> TrackTransform;
  engine::Ref<engine::SceneObject> Template;
  bool UpdatePosition = false;  // off: the bar stays where it first was

  void OnEnabled() override { StartRoutine(CRT()); }
  void OnLateFrame() override;
  void OnDestroyed() override;

 private:
  engine::Routine CRT();
  void PlaceView();

  engine::Ref<DoradiroEntityHealthView> _viewInstance;
  COMPONENT(DoradiroEntityHealthController, engine::Component)
};

// Draws one of several looks, and darkens the entity when it dies.
class DoradiroEntityVisualController : public engine::Component {
 public:
  struct VisualSubData {
    std::vector<engine::Ref<engine::Material>> MaterialList;  // by slot
    RECORD(VisualSubData)
  };
  struct VisualData {
    std::vector<engine::Ref<engine::SceneObject>> ActiveObjects;
    std::vector<VisualSubData> VisualSubDataList;  // by renderer

    void Apply(bool isVisible, const std::vector<engine::Ref<engine::Renderer>>& renderers) const;
    RECORD(VisualData)
  };

  bool ApplyMaterialOnEnable = false;
  std::vector<engine::Ref<engine::Renderer>> RendererList;
  std::vector<VisualData> VisualDataList;
  engine::Ref<DoradiroEntityController> Entity;
  bool UseColorLerpOnDie = true;
  engine::Color DieTargetMainColor = engine::Color::Black;
  engine::Color DieTargetEmissiveColor{0.5f, 0.5f, 0.5f, 1};
  float DieTargetColorLerpDuration = 1;  // seconds

  void OnDie(engine::Vector3 p);
  void UpdateMaterials(float t);

  void OnCreated() override;
  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  struct ColorLerpData {
    engine::Ref<engine::Material> Material;
    engine::Color DiffuseColor;
    engine::Color EmissiveColor;
  };

  engine::Routine DieCRT();

  std::vector<ColorLerpData> _colorLerpDataList;
  COMPONENT(DoradiroEntityVisualController, engine::Component)
};

// Lets an exclamation rise, when an event says so.
class DoradiroEntityFloatingTextController : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> FloatingTextTemplate;
  engine::Ref<engine::Transform> FloatingTextSpawnPositionTransform;
  std::vector<std::string> TextList;

  void SpawnText();
  COMPONENT(DoradiroEntityFloatingTextController, engine::Component)
};

// Swings a gun back from its firing pose while the state "Shoot" plays.
class DoradiroGunAnimationController : public engine::Component {
 public:
  engine::Ref<SimpleAnimationController> C;
  engine::Ref<engine::Transform> GunTransform;
  engine::Ref<engine::Transform> GunFiringTransform;

  void OnEnabled() override { _originalLocalRotation = GunTransform->GetLocalRotation(); }
  void OnFrame() override;

 private:
  engine::Quaternion _originalLocalRotation;
  COMPONENT(DoradiroGunAnimationController, engine::Component)
};
