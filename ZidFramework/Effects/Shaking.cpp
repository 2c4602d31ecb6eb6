/*
 * Moves a transform about its resting place by the sum of the shakes running on it. A preset,
 * found by ID or handed over, is copied into the manager's list, and one routine per manager plays
 * that list until it is empty and then puts the transform back. The static calls reach managers
 * through a shared registry or the one used last. It all rests on InitialLocalPosition being read
 * only while nothing shakes.
 */
#include "ZidFramework/Effects/Shaking.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"

using namespace engine;

DESCRIBE(ShakePresetData, FIELDS(ID, Duration, AmplitudeScale, AmplitudeCurve, Axes, FrequencyCurve, FrequencyBase,
                                 UseRandomSphereEachFrame))

float ShakePresetData::GetValueForTime(float time) const {
  // The lower bound keeps a Duration of 0 from dividing by zero. With Duration 2, time 0.5 gives u
  // 0.25.
  const float u = time / std::max(std::abs(Duration), 0.01f);
  // With the default preset both curves fall from 1 to 0 together. At 1 the sine is 0, at 0.75 it
  // is -1 and the result -0.75, at 0.25 it is 1 and the result 0.25, and at 0 it rests again.
  return std::sin(FrequencyBase * 2 * Pi * FrequencyCurve.Evaluate(u)) * (AmplitudeScale * AmplitudeCurve.Evaluate(u));
}

Vector3 ShakePresetData::GetVectorValue() const {
  const float sum = Axes.x + Axes.y + Axes.z;
  // The sum tells how many axes are on, if each is 0 or 1: (1, 1, 1) gives 3 and a random point,
  // while (0, 1, 0) gives 1 and is returned unchanged, its length scaling the swing.
  if (sum >= 3) return Random::InSphere();
  if (sum < 2) return Axes;
  const Vector2 point = Random::InCircle();
  return Axes.x + Axes.z >= 2 ? Vector3(point.x, 0, point.y) : Vector3(0, point.x, point.y);
}

DESCRIBE(ShakePresetDataSO, FIELDS(ShakeData))

DESCRIBE(ShakePresetDataManagerSO, FIELDS(ShakePresetDataSOList))

void ShakePresetDataManagerSO::Initialize() {
  // Needed because emplace leaves existing keys alone: without it, presets taken off the list or
  // given another ID would still be found under the old one.
  Dict.clear();
  for (const Ref<ShakePresetDataSO>& preset : ShakePresetDataSOList) Dict.emplace(preset->ShakeData.ID, preset);
}

DESCRIBE(ShakeRuntimeManager, FIELDS(DataManager))

Ref<ShakePresetDataSO> ShakeRuntimeManager::GetShakePresetByID(const std::string& id) const {
  DataManager->Initialize();  // the list may have changed
  const auto found = DataManager->Dict.find(id);
  return found == DataManager->Dict.end() ? nullptr : found->second;
}

// ------------------------------------------------------------------------------------------------------------- manager

namespace {

Ref<ShakePresetDataSO> FindShakePreset(const std::string& id) {
  const ShakeRuntimeManager* presets = ShakeRuntimeManager::Instance.Get();
  // DataManager is tested here because GetShakePresetByID uses it unchecked. If only that is
  // missing, the log reads as for an unknown ID.
  const Ref<ShakePresetDataSO> preset = presets && presets->DataManager ? presets->GetShakePresetByID(id) : nullptr;
  if (!preset) LogError("No shake preset with ID \"", id, presets ? "\"" : "\": no ShakeRuntimeManager");
  return preset;
}

}  // namespace

DESCRIBE(ShakeManager, FIELDS(TransformToShake, RegisterToPool, ID, UseID, ShakePresetDataID, ShakeDataSO),
         OVERLOAD(Shake, ), OPERATIONS(Stop))

void ShakeManager::Shake() {
  if (!UseID && !ShakeDataSO) return Log(LogLevel::Error, "ShakeManager has no ShakeDataSO", this);
  if (const auto preset = UseID ? FindShakePreset(ShakePresetDataID) : ShakeDataSO) Shake(preset->ShakeData);
}

void ShakeManager::Shake(const ShakePresetData& shakeData) {
  _lastUsedShakeManager = this;
  if (!IsShaking()) ShakeRuntimeDataList.clear();  // what was cut short doesn't go on
  // The data is copied and the direction drawn once, so later changes to the preset don't touch a
  // shake under way.
  ShakeRuntimeDataList.push_back({shakeData, 0, shakeData.GetVectorValue()});
  // A running routine picks up the new entry by itself. A second one would advance every shake
  // twice per frame.
  if (!IsShaking()) _shaking = StartRoutine(ShakeCRT());
}

Routine ShakeManager::ShakeCRT() {
  while (true) {
    Vector3 sum;
    // Backwards, so that erasing an entry shifts only those already handled.
    for (std::size_t i = ShakeRuntimeDataList.size(); i-- > 0;) {
      ShakeRuntimeData& shake = ShakeRuntimeDataList[i];
      sum += shake.Data.UseRandomSphereEachFrame
                 ? shake.Data.GetRandomVectorValueForTime(shake.CurrentDuration)
                 : shake.Data.GetCustomVectorValueForTime(shake.CurrentDuration, shake.Vector);
      shake.CurrentDuration += Time::Step;
      if (shake.CurrentDuration >= shake.Data.Duration) ShakeRuntimeDataList.erase(ShakeRuntimeDataList.begin() + i);
    }
    // Leaves before placing the last sum. With Duration 1 and steps of 0.25, a lone shake shows
    // its offsets for 0, 0.25 and 0.5; the fourth pass reaches 1, empties the list and goes to
    // rest.
    if (ShakeRuntimeDataList.empty()) break;
    TransformToShake->SetLocalPosition(InitialLocalPosition + sum);
    do co_await NextFrame();
    while (Time::Step == 0);  // a pause holds the picture still
  }
  TransformToShake->SetLocalPosition(InitialLocalPosition);
}

void ShakeManager::Stop() {
  StopRoutine(_shaking);
  ShakeRuntimeDataList.clear();
  // A stopped routine never gets to its own last line, so the transform is put back here.
  TransformToShake->SetLocalPosition(InitialLocalPosition);
}

void ShakeManager::Shake(const std::string& managerID) {
  if (const Ref<ShakeManager> manager = _shakeDict->Find(managerID)) manager->Shake();
}
void ShakeManager::Shake(const std::string& managerID, const ShakePresetData& shakeData) {
  if (const Ref<ShakeManager> manager = _shakeDict->Find(managerID)) manager->Shake(shakeData);
}
void ShakeManager::Shake(const std::string& managerID, const Ref<ShakePresetDataSO>& shakeDataSO) {
  Shake(managerID, shakeDataSO->ShakeData);
}
void ShakeManager::Shake(const std::string& managerID, const std::string& shakePresetDataID) {
  if (const auto preset = FindShakePreset(shakePresetDataID)) Shake(managerID, preset);
}
void ShakeManager::ShakeLastManager(const Ref<ShakePresetDataSO>& shakeDataSO) {
  // Searches only while none is remembered. If there is still none, the call does nothing.
  if (!_lastUsedShakeManager) _lastUsedShakeManager = FindInScenes<ShakeManager>();
  if (_lastUsedShakeManager) _lastUsedShakeManager->Shake(shakeDataSO->ShakeData);
}

void ShakeManager::OnEnabled() {
  // One that was only switched off went on shaking, and must not come to rest where it happens to be now.
  if (!IsShaking()) InitialLocalPosition = TransformToShake->GetLocalPosition();
  if (RegisterToPool) _shakeDict->Register(*this, *this);
}
void ShakeManager::OnDisabled() {
  if (RegisterToPool) _shakeDict->Unregister(*this);
  // Without this the transform would keep its last offset, and the next OnEnabled would take that
  // for the resting place.
  if (IsShaking() && !IsOnActiveObject()) Stop();  // its routine ends with the object's activity
}
void ShakeManager::OnReset() { FillOwn(*this, TransformToShake); }

DESCRIBE(ShakeInvoker, FIELDS(ManagerID, ShakePresetDataSO), OPERATIONS(Execute))

void ShakeInvoker::Execute() {
  if (ShakePresetDataSO) {
    // Passes the data itself, so the manager's UseID and its own preset play no part.
    ShakeManager::Shake(ManagerID, ShakePresetDataSO->ShakeData);
  } else {
    ShakeManager::Shake(ManagerID);
  }
}
