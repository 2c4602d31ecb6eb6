/*
 * Drives single services by hand: the benches take values from fields, sliders or keys, pass them
 * on, and write what comes back to labels, fields or the log. Some add listeners when they are
 * created or in their first frame, others compare or push values in each frame. The reflection
 * bench finds its target and members by name at run time, and turns the exceptions of a failed
 * call into log lines.
 */
#include "ZidFramework/DeveloperOptions/TestBenches.h"

#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Overloads.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/DeveloperOptions/Controller.h"
#include "ZidFramework/Meta/Buttons.h"

using namespace engine;

DESCRIBE(TestCameraDragPanController, FIELDS(_inputManager, _cameraDragPanController))

void TestCameraDragPanController::OnCreated() {
  // The event brings only the new position, so the start of the movement is asked of the input
  // manager when the event arrives.
  const auto pan = [this](const Vector3& position) {
    _cameraDragPanController->Drag(_inputManager->GetPreviousDraggedPosition(), position);
  };
  _inputManager->OnDragChangedNewPosition.AddListener({this, pan});
}

DESCRIBE(TestChangeRichTextUIFont, FIELDS(CurrentFontIndex, FontAssetList, Text),
         OPERATIONS(NextFont, PrevFont, SetCurrentFont))

void TestChangeRichTextUIFont::Step(int by) {
  const int count = static_cast<int>(FontAssetList.size());
  if (count == 0) return;
  // Wraps at both ends, also from an index that was set out of range. The remainder of a negative
  // index is negative, so twice the count is added before the second one. With 3 fonts, index 0
  // and a step of -1 give (0 - 1 + 6) % 3 = 2; index -5 gives (-2 - 1 + 6) % 3 = 0.
  CurrentFontIndex = (CurrentFontIndex % count + by + 2 * count) % count;
  Text->Font = FontAssetList[CurrentFontIndex];
}

void TestChangeRichTextUIFont::OnFrame() {
  if (Input::IsKeyPressed(KeyCode::Left)) PrevFont();
  if (Input::IsKeyPressed(KeyCode::Right)) NextFont();
}

DESCRIBE(TestFacebookEvents, FIELDS(LevelText, LevelSlider),
         OPERATIONS(ChangeLevel, LogAchievedLevel, LogTutorialCompleted))

void TestFacebookEvents::ChangeLevel(float value) { LevelText->SetNumber(RoundToInt(value)); }
void TestFacebookEvents::LogAchievedLevel() { LogAchievedLevelEvent(1, ToText(RoundToInt(LevelSlider->GetValue()))); }
void TestFacebookEvents::LogTutorialCompleted() { LogError("KES_FB not added to debug symbols"); }
DESCRIBE(TestGameAnalyticsEvents, FIELDS(LevelSlider), OVERLOADS(LogLevelFail, int))

void TestGameAnalyticsEvents::LogLevelFail() { LogLevelFail(RoundToInt(LevelSlider->GetValue())); }
void TestGameAnalyticsEvents::LogLevelFail(int score) { LogError("KES_GA not added to debug symbols"); }

DESCRIBE(TestMultipleValueUIBar, FIELDS(MultipleValueUIBar, ValueList, CanExecuteInEditMode))

void TestMultipleValueUIBar::OnFrame() {
  // Changes the list itself, so a negative entry also turns positive in the field: -2 stays there
  // as 2.
  for (float& value : ValueList) value = std::abs(value);
  MultipleValueUIBar->SetValues(ValueList);
}

DESCRIBE(TestTripleValueUIBar, FIELDS(TripleValueUIBar, TestValues, CanExecuteInEditMode))

void TestTripleValueUIBar::OnFrame() {
  // Written back as well, so the field shows the same numbers that the bar gets.
  TestValues = {std::abs(TestValues.x), std::abs(TestValues.y), std::abs(TestValues.z)};
  TripleValueUIBar->SetValues(TestValues.x, TestValues.y, TestValues.z);
}

DESCRIBE(TestNavMeshSurfaceTargeting,
         FIELDS(_navMeshEntityController, _navMeshAgentVelocityView, DebugMoveFactor, DebugSpeed),
         OPERATIONS(SetMoveFactor))

void TestNavMeshSurfaceTargeting::OnFirstFrame() {
  NavMeshEntityController& entity = *_navMeshEntityController;
  entity.OnStartNavigation.AddListener({this, [] { LogInfo("OnStartNavigation"); }});
  entity.OnStartNavigationFailed.AddListener({this, [] { LogWarning("OnStartNavigationFailed"); }});
  entity.OnReachDestinationPosition.AddListener({this, [] { LogInfo("OnReachDestinationPosition"); }});
  entity.OnReachDestinationRotation.AddListener({this, [] { LogInfo("OnReachDestinationRotation"); }});
  // Keeps the latest speed in a field; it stays as it is until the view reports another.
  _navMeshAgentVelocityView->OnVelocityMagnitudeChanged.AddListener(
      {this, [this](float speed) { DebugSpeed = speed; }});
}

void TestNavMeshSurfaceTargeting::OnFrame() {
  if (!_navMeshEntityController || !Input::IsMousePressed(0)) return;
  // The pointer is met with the level plane through the origin, not with the scene's ground.
  // Without a meeting point the walker keeps its former destination.
  if (const auto point = PrimaryPointer::GetPointOn(Plane(Vector3::Up, Vector3::Zero)))
    _navMeshEntityController->SetDestination(*point);
}

DESCRIBE(TestPriorityProperty, FIELDS(TestPriority, TestValue, Priorities, Values, CurrentValue),
         OPERATIONS(AddPriority, RemovePriority))

void TestPriorityProperty::OnFirstFrame() {
  PPBool.Subscribe({this, &Self::ValueChanged});
  // Takes over the value that the property has now, so CurrentValue is right before the first
  // change.
  ValueChanged(PPBool.GetCurrentValue());
}

void TestPriorityProperty::ValueChanged(bool newValue) {
  CurrentValue = newValue;
  LogInfo("Value Changed => ", newValue);
}

void TestPriorityProperty::AddPriority() {
  PPBool.AddValue(TestPriority, TestValue);
  // The two lists are copies and don't follow the property by themselves.
  Refresh();
}

void TestPriorityProperty::RemovePriority() {
  PPBool.RemoveValue(TestPriority);
  Refresh();
}

void TestPriorityProperty::Refresh() {
  Priorities = PPBool.GetPriorities();
  Values = PPBool.GetValues();
}

// ---------------------------------------------------------------------------------------------------------- reflection

namespace {

// Runs an operation without an argument when the pointer is null, and one that takes an int when
// it is not.
void CallByName(Component& target, const std::string& name, const int* argument) {
  const Operation* operation = target.GetType().FindOperation(name);
  const bool takesInt = operation && operation->argument && *operation->argument->info == typeid(int);
  // The argument is handed on by its address, so its type has to be checked before the call. An
  // unknown name, an operation that wants an argument but gets none, and one that doesn't take an
  // int all end in the exception.
  if (!operation || (argument ? !takesInt : operation->argument != nullptr))
    throw TypeError(Join(target.GetType().name, " has no operation ", name, argument ? "(int)" : "()"));
  operation->call(OriginOf(&target), argument);
}

}  // namespace

DESCRIBE(TestReflection, FIELDS(ComponentName, MethodName, FieldName, PropertyName, FieldIntValue, PropertyIntValue),
         OPERATIONS(CallMethod, SetIntField, SetIntProperty))

void TestReflection::WithTarget(const std::function<void(Component&)>& act) try {
  // Without such a component nothing is run. The handler below belongs to the whole function, so
  // it covers the search as well as the action.
  if (const Ref<Component> target = Kestrane::DeveloperOptions::FindComponentNamed(ComponentName)) act(*target);
} catch (const std::exception& failure) {
  Log(LogLevel::Error, failure.what(), this);
}

void TestReflection::CallMethod() {
  WithTarget([this](Component& target) { CallByName(target, MethodName, nullptr); });
}

void TestReflection::SetIntField() {
  WithTarget([this](Component& target) {
    Kestrane::DeveloperOptions::SetPublicField(target, FieldName, FieldIntValue);
    // Comes after the call, so a failure that throws leaves the number alone. Two good presses
    // from 1 send 1 and then 2.
    ++FieldIntValue;
  });
}

void TestReflection::SetIntProperty() {
  WithTarget([this](Component& target) {
    // The name is put together here: "IntPropertyName" calls SetIntPropertyName, which must be a
    // described operation that takes an int.
    CallByName(target, "Set" + PropertyName, &PropertyIntValue);
    ++PropertyIntValue;
  });
}

DESCRIBE(TestReflectionTarget,
         FIELDS(OnAwakeField, OnAwakeProperty, OnIntVariableNameChanged, OnIntPropertyNameChanged, OnMethodCalled,
                IntVariableName, _intPropertyName),
         OPERATIONS(SetIntPropertyName, MethodName))

void TestReflectionTarget::SetIntPropertyName(int value) {
  _intPropertyName = value;
  // The setter tells of each call, even when the value is the same as before.
  OnIntPropertyNameChanged.Invoke(ToText(value));
}

void TestReflectionTarget::OnCreated() {
  // Must be set before the first OnFrame, or a starting value other than 0 would be reported as a
  // change.
  _lastSeen = IntVariableName;
  OnAwakeField.Invoke(ToText(IntVariableName));
  OnAwakeProperty.Invoke(ToText(_intPropertyName));
}

void TestReflectionTarget::OnFrame() {
  // A plain field can't tell when it is written, so it is compared once a frame. The exchange
  // stores the new value and returns the old one: from 4 to 5 it compares 4 with 5 and reports
  // "5", and in the next frame 5 equals 5. Several writes between two looks count as one, and a
  // value that was put back goes unnoticed.
  if (std::exchange(_lastSeen, IntVariableName) != IntVariableName)
    OnIntVariableNameChanged.Invoke(ToText(IntVariableName));
}

// ------------------------------------------------------------------------------------------------------------ the rest

DESCRIBE(TestToggleView, FIELDS(Toggle), OPERATIONS(Switch))

void TestToggleView::Switch() { UIUtilityZid::Switch(Toggle); }
void TestToggleView::OnReset() { FillOwn(*this, Toggle); }

DESCRIBE(TestVibrationManagerUI, FIELDS(ModeText, ModeSlider, Mode, VibrationManager, ModeDelayText, ModeDelaySlider))

void TestVibrationManagerUI::OnFirstFrame() {
  ModeSlider->OnValueChanged.AddListener({this, &Self::OnModeChanged});
  ModeDelaySlider->OnValueChanged.AddListener({this, &Self::OnDelayChanged});
  // Calls both handlers once by hand, so the labels and Mode match the sliders before anyone moves
  // them.
  OnModeChanged(ModeSlider->GetValue());
  OnDelayChanged(ModeDelaySlider->GetValue());
}

void TestVibrationManagerUI::OnModeChanged(float value) {
  // The rounded slider value is both the number of the HapticKind and the index here, so the names
  // must stay in the order of that type.
  static constexpr std::array kNames{"Selection",    "Success",     "Warning",     "Failure",    "LightImpact",
                                     "MediumImpact", "HeavyImpact", "RigidImpact", "SoftImpact", "None"};
  const int mode = RoundToInt(value);
  Mode = static_cast<HapticKind>(mode);
  // Numbers beyond the ten names are shown as digits: 9 gives "None", 10 gives "10".
  ModeText->Text = mode >= 0 && mode < std::ssize(kNames) ? kNames[mode] : ToText(mode);
}

void TestVibrationManagerUI::OnDelayChanged(float value) { ModeDelayText->Text = ToText(value, 2); }

DESCRIBE(DebugTestColliderBounds, FIELDS(_collider, _rawBounds, _transformedBounds), OPERATIONS(Recalculate))

Bounds DebugTestColliderBounds::TransformBounds(const Transform& transform, const Bounds& bounds) {
  // Only the extents come from the transformed box; the centre is passed through as it was given.
  return {bounds.Center, bounds.Transformed(transform.ToWorld()).Extents};
}

void DebugTestColliderBounds::Recalculate() {
  if (!_collider) return;
  _rawBounds = _collider->GetBounds();
  _transformedBounds = TransformBounds(GetTransform(), _rawBounds);
}

void DebugTestColliderBounds::OnReset() {
  // A collider that was chosen by hand is kept.
  if (!_collider) _collider = FindInChildren<Collider>(true);
}

DESCRIBE(DebugTestKillParticlesInProximityController, FIELDS(PS, TargetTransform, TargetRadius))

void DebugTestKillParticlesInProximityController::OnFrame() {
  // Only the first entries of the buffer were filled in this frame; those behind them may be left
  // from earlier ones.
  const std::span<Particle> alive(_particles.data(), static_cast<std::size_t>(PS->GetParticles(_particles)));
  const Vector3 target = TargetTransform->GetPosition();
  // Compares squares, which saves a root: with a radius of 3, a distance of 2.9 gives 8.41 < 9. A
  // particle exactly on the radius is left alone, so a radius of 0 touches none.
  for (Particle& particle : alive)
    if ((particle.Position - target).SquaredLength() < TargetRadius * TargetRadius) particle.StartLifetime = 0;
  // The changes above are made in the buffer and have to be handed back to the system.
  PS->SetParticles(alive);
}

DESCRIBE(TestEditorSlackBotMessaging)
DESCRIBE(TestSerializableConditions, FIELDS(ExecutionModuloCount, ExecutionConsumableCount, ExecutionChance,
                                            ExecutionTimeSinceLastCall, ScopeConsumableCount))
