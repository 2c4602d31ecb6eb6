#pragma once

#include <optional>
#include <string>

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Math/Curve.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/ThisLevel.h"

// Moves once from one end to the other whenever it is enabled. Either end may be a place, something that moves itself,
// or, for the second one, a way from the first. Positions are those of the world; on the screen, pixels.
class GenericPositioningController : public engine::Component {
 public:
  bool IsScreenSpace = true;  // moves MyRectTransform between rectangles; else MyTransform between transforms
  bool UseScaledTime = true;
  float Duration = 1;  // seconds
  engine::Curve PositionLerpCurve = engine::Curve::EaseInOut();
  SceneEventFloat OnCurrentNormalizedDurationFactorChanged;  // beyond 1 for the frame in which it arrives
  engine::SceneEvent OnStarted;
  SafeEvent<engine::Ref<GenericPositioningController>> OnStartedWithSelfReference;
  engine::SceneEvent OnCompleted;
  SafeEvent<engine::Ref<GenericPositioningController>> OnCompletedWithSelfReference;
  engine::Ref<engine::Transform> MyTransform;
  engine::Ref<engine::Rectangle> MyRectTransform;

  bool UseStartTransform = false;
  engine::Ref<engine::Rectangle> StartRectTransform;
  engine::Ref<engine::Transform> StartTransform;
  engine::Vector3 StartPosition;
  engine::Vector3 StartPositionOffset;  // from the start transform

  bool UseEndTransform = false;
  engine::Ref<engine::Rectangle> EndRectTransform;
  engine::Ref<engine::Transform> EndTransform;
  engine::Vector3 EndPosition;
  engine::Vector3 EndPositionOffset;  // from the end transform
  bool UseOffsetFromStart = false;    // goes by DeltaPositionOffset, where there is no end transform
  engine::Vector3 DeltaPositionOffset;

  float GetCurrentNormalizedDurationFactor() const { return Duration > 0 ? _currentDuration / Duration : 1; }
  void Complete();  // arrives at once
  virtual void UpdatePosition(float t);
  engine::Transform& GetMoved() const;

  void OnEnabled() override;
  void OnReset() override;

 private:
  // What an end follows; none if it is gone.
  const engine::Transform* FindFollowed(const engine::Ref<engine::Rectangle>& rectangle,
                                        const engine::Ref<engine::Transform>& transform) const;
  void Advance(float toSeconds);
  engine::Routine MoveCRT();

  float _currentDuration = 0;
  engine::Vector3 _lastStart;
  engine::Vector3 _lastEnd;
  COMPONENT(GenericPositioningController, engine::Component)
};

// Where code writes a text, whatever shows it.
class TextDisplayProvider : public engine::Component {
 public:
  virtual void SetText(const std::string& text) = 0;
  COMPONENT(TextDisplayProvider, engine::Component)
};
class TextDisplayProviderSceneUI : public TextDisplayProvider {
 public:
  engine::Ref<engine::Label> TextComponent;

  void SetText(const std::string& text) override { TextComponent->Text = text; }
  void OnReset() override;
  COMPONENT(TextDisplayProviderSceneUI, TextDisplayProvider)
};
class TextDisplayProviderRichText : public TextDisplayProviderSceneUI {
 public:
  void OnReset() override;
  COMPONENT(TextDisplayProviderRichText, TextDisplayProviderSceneUI)
};

// One end of a floating text's way: a place, or something that it follows.
struct FloatingTextEnd {
  engine::Ref<engine::Transform> Transform;
  engine::Vector3 Position;
  engine::Vector3 Offset;  // from either

  FloatingTextEnd(const engine::Vector3& position, const engine::Vector3& offset = {})
      : Position(position), Offset(offset) {}
  FloatingTextEnd(const engine::Ref<engine::Transform>& transform, const engine::Vector3& offset = {})
      : Transform(transform), Offset(offset) {}
  FloatingTextEnd(const engine::Ref<engine::Rectangle>& rectangle, const engine::Vector3& offset = {})
      : Transform(&rectangle->GetTransform()), Offset(offset) {}
  engine::Vector3 Find() const { return (Transform ? Transform->GetPosition() : Position) + Offset; }
};

// Floating texts from the pool, for games that show many. A template has a GenericPositioningController that is
// switched off, and a TextDisplayProvider.
class FloatingTextController : public engine::Component, public Fleeting {
 public:
  inline static Singleton<FloatingTextController> Instance;
  using Mover = engine::Ref<GenericPositioningController>;
  using Template = engine::Ref<engine::SceneObject>;

  // What a call leaves out. On the screen, offsets are shares of its width and height.
  engine::Ref<engine::Rectangle> ScreenSpaceCanvasRectTransform;
  Template DefaultScreenSpaceFloatingTextTemplate;
  engine::Ref<engine::Rectangle> DefaultScreenSpaceParentRectTransform;
  engine::Ref<engine::Rectangle> DefaultScreenSpaceStartRectTransform;
  engine::Vector3 DefaultScreenSpaceDeltaPositionOffsetNormalized{0, 0.25f, 0};
  engine::Vector3 DefaultScreenSpaceStartPositionOffsetNormalized;
  engine::Vector3 DefaultScreenSpaceEndPositionOffsetNormalized;
  Template DefaultWorldSpaceFloatingTextTemplate;
  engine::Ref<engine::Transform> DefaultWorldSpaceParentTransform;
  engine::Ref<engine::Transform> DefaultWorldSpaceStartTransform;
  engine::Vector3 DefaultWorldSpaceDeltaPositionOffset{0, 1, 0};
  engine::Vector3 DefaultWorldSpaceStartPositionOffset;
  engine::Vector3 DefaultWorldSpaceEndPositionOffset;

  SafeEvent<Mover> OnFloatingTextStarted;
  SafeEvent<Mover> OnFloatingTextCompleted;

  // From the default start, or from a place, by the default way; or from one end to another. The default offsets are
  // added to the ends.
  Mover SpawnScreenSpaceFloatingText(const std::string& text, const Template& textTemplate = nullptr);
  Mover SpawnScreenSpaceFloatingText(const std::string& text, const engine::Vector3& startPosition,
                                     const Template& textTemplate = nullptr);
  Mover SpawnScreenSpaceFloatingText(const std::string& text, const FloatingTextEnd& start, const FloatingTextEnd& end,
                                     const Template& textTemplate = nullptr);
  Mover SpawnWorldSpaceFloatingText(const std::string& text, const Template& textTemplate = nullptr);
  Mover SpawnWorldSpaceFloatingText(const std::string& text, const engine::Vector3& startPosition,
                                    const Template& textTemplate = nullptr);
  Mover SpawnWorldSpaceFloatingText(const std::string& text, const FloatingTextEnd& start, const FloatingTextEnd& end,
                                    const Template& textTemplate = nullptr);

  // Only the template may be a default one. With a way from the start, the end counts only if it is followed.
  Mover SpawnScreenSpaceFloatingTextFull(const std::string& text, const Template& textTemplate,
                                         const FloatingTextEnd& start, const FloatingTextEnd& end,
                                         const engine::Ref<engine::Rectangle>& rootTransform,
                                         const std::optional<engine::Vector3>& offsetFromStart = {});
  Mover SpawnWorldSpaceFloatingTextFull(const std::string& text, const Template& textTemplate,
                                        const FloatingTextEnd& start, const FloatingTextEnd& end,
                                        const engine::Ref<engine::Transform>& rootTransform,
                                        const std::optional<engine::Vector3>& offsetFromStart = {});

  engine::Vector3 ConvertFromNormalizedToCurrentScreenSpacePosition(const engine::Vector3& v) const;
  engine::Vector3 ConvertFromHDToCurrentScreenSpacePosition(const engine::Vector3& v) const;
  engine::Vector3 SampleRectTransformPosition(const engine::Ref<engine::Rectangle>& rectTransform) const;
  void ClearAllTexts();  // whatever is moved by a GenericPositioningController arrives at once

  void EndWithLevel() override;  // its own texts arrive

 private:
  Mover Spawn(const std::string& text, const Template& textTemplate, bool isScreenSpace, const FloatingTextEnd& start,
              const FloatingTextEnd& end, const engine::Ref<engine::Transform>& root,
              const std::optional<engine::Vector3>& offsetFromStart);
  void OnStarted(const Mover& mover) { OnFloatingTextStarted.Invoke(mover); }
  void OnCompleted(const Mover& mover);
  COMPONENT(FloatingTextController, engine::Component)
};

// For designers who try floating texts out.
class FloatingTextControllerDebug : public engine::Component {
 public:
  engine::Ref<FloatingTextController> Controller;
  std::string DebugText = "1";
  engine::Vector3 ScreenStartPositionNormalized;
  engine::Vector3 ScreenEndPositionNormalized;
  engine::Vector3 WorldStartPosition;
  engine::Vector3 WorldEndPosition;
  engine::Ref<engine::Transform> StartTransform;
  engine::Ref<engine::Transform> EndTransform;

  void OnReset() override;
  COMPONENT(FloatingTextControllerDebug, engine::Component)
};
