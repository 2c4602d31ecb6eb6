/*
 * Declares small components that join a service to fields and widgets, so that it can be tried by
 * hand. Inputs and results are mostly public fields, and the operations read the inputs at the
 * moment they are called. References have to be set before the method that first uses them, which
 * for some is OnCreated or OnFirstFrame. TestReflection and TestReflectionTarget are a pair: the
 * first reaches by name what the second offers, and the second raises events that show what
 * arrived.
 */
#pragma once

// For trying one of the framework's services in a scene of its own. Designers wire their operations to controls.

#include <functional>

#include "Engine/Interface/Widgets.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "ZidFramework/Components/NavMeshEntities.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/PriorityProperty.h"
#include "ZidFramework/Effects/ExecutionConditions.h"
#include "ZidFramework/Meta/ValueWidgets.h"
#include "ZidFramework/Meta/Vibration.h"

// Passes the drags of the input manager on to the camera's pan controller. The input manager is
// needed as early as OnCreated, the pan controller only when a drag arrives.
class TestCameraDragPanController : public engine::Component {
 public:
  void OnCreated() override;

 private:
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  engine::Ref<CameraDragPanController> _cameraDragPanController;
  COMPONENT(TestCameraDragPanController, engine::Component)
};

// The left and right keys go through the fonts.
class TestChangeRichTextUIFont : public engine::Component {
 public:
  // May be set to a number outside the list; the next step wraps it into range and writes it back.
  int CurrentFontIndex = 0;
  std::vector<engine::Ref<engine::Font>> FontAssetList;
  engine::Ref<engine::Label> Text;

  void NextFont() { Step(1); }
  void PrevFont() { Step(-1); }
  // A step of 0 puts an index that was set by hand into effect.
  void SetCurrentFont() { Step(0); }
  void OnFrame() override;

 private:
  // Does nothing without fonts. The wrapping holds for backward steps as long as the list.
  void Step(int by);
  COMPONENT(TestChangeRichTextUIFont, engine::Component)
};

class TestEditorSlackBotMessaging : public engine::Component {
  COMPONENT(TestEditorSlackBotMessaging, engine::Component)
};

// These two are for analytics services that this program is built without.
class TestFacebookEvents : public engine::Component {
 public:
  engine::Ref<engine::Label> LevelText;
  engine::Ref<engine::Slider> LevelSlider;

  // Takes the float of a slider and shows it as a whole number.
  void ChangeLevel(float value);
  void LogAchievedLevel();
  // Has an empty body, so LogAchievedLevel reads the slider and sends nothing.
  void LogAchievedLevelEvent(int valueToSum, const std::string& level) {}
  void LogTutorialCompleted();
  COMPONENT(TestFacebookEvents, engine::Component)
};

class TestGameAnalyticsEvents : public engine::Component {
 public:
  engine::Ref<engine::Slider> LevelSlider;

  // Takes the score from the slider; the other overload is given it by its caller.
  void LogLevelFail();
  void LogLevelFail(int score);
  COMPONENT(TestGameAnalyticsEvents, engine::Component)
};

// Gives the whole list to the bar in each frame, so an edit of the list shows without any further
// call.
class TestMultipleValueUIBar : public engine::Component {
 public:
  // The member has the name of its type, so the leading colons are needed to name the type.
  engine::Ref<::MultipleValueUIBar> MultipleValueUIBar;
  std::vector<float> ValueList;
  bool CanExecuteInEditMode = false;

  void OnFrame() override;
  COMPONENT(TestMultipleValueUIBar, engine::Component)
};

// The same for a bar of exactly three values, held in the parts of one vector.
class TestTripleValueUIBar : public engine::Component {
 public:
  engine::Ref<::TripleValueUIBar> TripleValueUIBar;
  engine::Vector3 TestValues{1, 1, 1};
  bool CanExecuteInEditMode = false;

  void OnFrame() override;
  COMPONENT(TestTripleValueUIBar, engine::Component)
};

// Sends a walker to where the ground is touched, and logs what becomes of it.
class TestNavMeshSurfaceTargeting : public engine::Component {
 public:
  // Only keeps what SetMoveFactor was last given.
  float DebugMoveFactor = 0;
  float DebugSpeed = 0;

  void SetMoveFactor(float f) { DebugMoveFactor = f; }
  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Ref<NavMeshEntityController> _navMeshEntityController;
  engine::Ref<NavMeshAgentVelocityView> _navMeshAgentVelocityView;
  COMPONENT(TestNavMeshSurfaceTargeting, engine::Component)
};

// Adds and removes values under a priority and shows what the property makes of them. TestPriority
// and TestValue are the input for the operations; the fields after them show the outcome.
class TestPriorityProperty : public engine::Component {
 public:
  PriorityPropertyBool PPBool;
  int TestPriority = 1;
  bool TestValue = false;
  // Copied after AddPriority and RemovePriority only. Both lists are empty until then, and a
  // change made directly on PPBool doesn't reach them.
  std::vector<int> Priorities;
  std::vector<bool> Values;
  // Follows the property's own event, unlike the two lists.
  bool CurrentValue = false;

  void AddPriority();
  void RemovePriority();
  void ValueChanged(bool newValue);
  void OnFirstFrame() override;

 private:
  void Refresh();
  COMPONENT(TestPriorityProperty, engine::Component)
};

// Reaches into the first active component of a type by names alone. What fails is logged.
class TestReflection : public engine::Component {
 public:
  std::string ComponentName = "ComponentName";
  std::string MethodName = "MethodName";
  std::string FieldName = "FieldName";
  std::string PropertyName = "PropertyName";  // its operation is called Set and this
  // Goes up by one after each set that worked, so that the next one brings a visible change.
  int FieldIntValue = 1;
  int PropertyIntValue = 1;

  void CallMethod();
  void SetIntField();
  void SetIntProperty();

 private:
  // Runs the action on the component named by ComponentName, and logs a standard exception instead
  // of passing it on.
  void WithTarget(const std::function<void(engine::Component&)>& act);
  COMPONENT(TestReflection, engine::Component)
};

// Offers a plain field, a value with a setter and a method, each with an event of its own. The
// setter and the method raise theirs at once; a change of the field is found in the next OnFrame.
class TestReflectionTarget : public engine::Component {
 public:
  using SceneEventString = engine::SceneEventOf<std::string>;
  SceneEventString OnAwakeField;
  SceneEventString OnAwakeProperty;
  SceneEventString OnIntVariableNameChanged;
  SceneEventString OnIntPropertyNameChanged;
  engine::SceneEvent OnMethodCalled;
  int IntVariableName = 0;

  void SetIntPropertyName(int value);
  void MethodName() { OnMethodCalled.Invoke(); }
  void OnCreated() override;
  void OnFrame() override;

 private:
  // The field's value at the last look, which OnFrame compares with the present one.
  int _lastSeen = 0;
  int _intPropertyName = 0;
  COMPONENT(TestReflectionTarget, engine::Component)
};

// Holds five kinds of condition side by side. Only the one with a scope is given a start and an
// end here, tied to the life of the component.
class TestSerializableConditions : public engine::Component {
 public:
  ExecutionModuloCountSerializableCondition ExecutionModuloCount;
  ExecutionConsumableCountSerializableCondition ExecutionConsumableCount;
  ExecutionChanceSerializableCondition ExecutionChance;
  ExecutionTimeSinceLastCallSerializableCondition ExecutionTimeSinceLastCall;
  ExecutionScopeConsumableCountSerializableCondition ScopeConsumableCount;

  // Paired with the Deinitialize in OnDestroyed; the two must stay together.
  void OnCreated() override { ScopeConsumableCount.Initialize(); }
  void OnDestroyed() override { ScopeConsumableCount.Deinitialize(); }
  COMPONENT(TestSerializableConditions, engine::Component)
};

class TestToggleView : public engine::Component {
 public:
  engine::Ref<engine::Toggle> Toggle;

  void Switch();
  void OnReset() override;
  COMPONENT(TestToggleView, engine::Component)
};

class TestVibrationManagerUI : public engine::Component {
 public:
  engine::Ref<engine::Label> ModeText;
  engine::Ref<engine::Slider> ModeSlider;
  // Replaced by the slider's value in the first frame, so this start value doesn't last.
  engine::HapticKind Mode = engine::HapticKind::Light;
  engine::Ref<::VibrationManager> VibrationManager;
  engine::Ref<engine::Label> ModeDelayText;
  engine::Ref<engine::Slider> ModeDelaySlider;

  void OnFirstFrame() override;

 private:
  void OnModeChanged(float value);
  void OnDelayChanged(float value);
  COMPONENT(TestVibrationManagerUI, engine::Component)
};

class DebugTestColliderBounds : public engine::Component {
 public:
  // Static and without side effects, so it can be used without a component.
  static engine::Bounds TransformBounds(const engine::Transform& transform, const engine::Bounds& bounds);

  void Recalculate();
  void OnReset() override;

 private:
  engine::Ref<engine::Collider> _collider;
  // Both are results of the last Recalculate, and stay as they are when it finds no collider.
  engine::Bounds _rawBounds;
  engine::Bounds _transformedBounds;
  COMPONENT(DebugTestColliderBounds, engine::Component)
};

class DebugTestKillParticlesInProximityController : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> PS;
  engine::Ref<engine::Transform> TargetTransform;
  float TargetRadius = 3;

  // The buffer gets its size once, from the limit at that time. A negative limit counts as 0, as
  // it would otherwise turn into a huge unsigned size.
  void OnFirstFrame() override { _particles.resize(static_cast<std::size_t>(std::max(PS->MaxParticles, 0))); }
  void OnFrame() override;

 private:
  // Kept between frames so that it isn't allocated anew in each.
  std::vector<engine::Particle> _particles;
  COMPONENT(DebugTestKillParticlesInProximityController, engine::Component)
};
