#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Games/VodoruDadev/VodoruDadevLevel.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

// A numbered push button in the world.
class VodoruDadevConsoleButton : public engine::Component {
 public:
  SafeEvent<> OnClick;
  engine::Ref<engine::Transform> InsetTransform;  // what sinks in
  float AnimationDuration = 0;                    // seconds
  engine::Vector3 InsetOffset;
  engine::Ref<engine::Renderer> Renderer;
  engine::Ref<engine::Material> DefaultMaterial;
  engine::Ref<engine::Material> HighlightMaterial;
  engine::Ref<engine::Material> WrongMaterial;
  engine::Ref<engine::Label> LabelText;
  engine::Ref<engine::SceneObject> FillObject;  // shown while it is enabled

  void SetHighlighted(bool value);
  void PlayWrongAnimation();
  void SetNumber(int number) { LabelText->SetNumber(number); }

  // Buttons stand for pools row by row, so many to a track.
  static engine::Vector2Int GetPoolIndex(int button, int perTrack);
  // Gives it and its pool the same number; it is hidden where the level has no such pool.
  void StandFor(const VodoruDadevLevelController& level, int button, int perTrack);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnPointerClick(const engine::PointerEvent&) override { OnClick.Invoke(); }

 private:
  void ShowMaterial() { Renderer->SetSharedMaterial(_isHighlighted ? HighlightMaterial : DefaultMaterial); }

  bool _isHighlighted = false;
  COMPONENT(VodoruDadevConsoleButton, engine::Component)
};

// Draws the way of the water from one button to another, along a rail between their rows.
class VodoruDadevConsoleView : public engine::Component {
 public:
  engine::Ref<engine::Canvas> Canvas;
  engine::Ref<engine::Image> BarImageTemplate;  // filled from its left
  float LineWidth = 0.02f;                      // lengths of the canvas
  engine::Ref<engine::Rectangle> MiddleImage;   // the rail

  void SetColumns(int columns);
  void AddConnectionLine(const engine::Vector3& startPos, const engine::Vector3& endPos);
  void AddBar(const engine::Vector3& from, const engine::Vector3& to) {
    AddBarInternal(TransformPoint(from), TransformPoint(to));
  }
  void AddBarInternal(const engine::Vector3& localFrom, const engine::Vector3& localTo);
  engine::Vector3 TransformPoint(const engine::Vector3& point) const;  // from the world onto the canvas
  float GetFill() const { return _fill; }
  void SetFill(float fill);
  void InvertDirection();
  void Clear();

 private:
  std::vector<engine::Ref<engine::Image>> _barImages;
  std::vector<float> _distances;
  float _distanceSum = 0;
  std::vector<engine::Ref<engine::Transform>> _buttons;
  float _fill = 0;
  COMPONENT(VodoruDadevConsoleView, engine::Component)
};

// A way to play: one button is pressed for where the water comes from, and another for where it goes.
class VodoruDadevConsoleButtonsInput : public GameplayBehaviourBase {
 public:
  enum class ListenState { FirstPress, SecondPress };

  engine::Ref<engine::Transform> ConsoleTransform;
  float ConsoleStartAngleX = 0;             // degrees, while it is folded away
  float ConsoleIntroAnimationDuration = 1;  // seconds
  engine::Ref<VodoruDadevConsoleView> ConsoleView;
  engine::Ref<VodoruDadevLevelController> LevelController;
  int TrackIndexOffset = 5;  // buttons to a track
  std::vector<engine::Ref<VodoruDadevConsoleButton>> ConsoleButtons;
  engine::Ref<engine::Transform> LinesParent;
  ListenState State = ListenState::FirstPress;
  int FirstButtonPressedIndex = -1;

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void ConsoleButtonClickListener(int idx);
  void CleanupState();
  void ResetButtonHighlights();

  void OnCreated() override;

 private:
  void Swing(float fromDegrees, float toDegrees);
  void ShowFlow(const VodoruDadevConsoleButton& first, const VodoruDadevConsoleButton& second);
  COMPONENT(VodoruDadevConsoleButtonsInput, GameplayBehaviourBase)
};
