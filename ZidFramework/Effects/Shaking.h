#pragma once

#include <map>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Curve.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Registries.h"
#include "ZidFramework/Core/Singleton.h"

// How something shakes. The curves run over its duration, 0 to 1. The offset swings by the value of the frequency
// curve, not by the time: falling from 1 to 0, that is one swing there and back.
struct ShakePresetData {
  std::string ID;
  float Duration = 1;        // seconds
  float AmplitudeScale = 1;  // units
  engine::Curve AmplitudeCurve = engine::Curve::EaseInOut(0, 1, 1, 0);
  engine::Vector3 Axes{1, 1, 1};  // all three: anywhere in a ball; two: on a disc; else just this way
  engine::Curve FrequencyCurve = engine::Curve::EaseInOut(0, 1, 1, 0);
  float FrequencyBase = 1;
  bool UseRandomSphereEachFrame = false;  // off: one direction for the whole shake

  float GetValueForTime(float time) const;  // seconds
  engine::Vector3 GetVectorValue() const;
  engine::Vector3 GetRandomVectorValueForTime(float time) const { return GetVectorValue() * GetValueForTime(time); }
  engine::Vector3 GetCustomVectorValueForTime(float time, const engine::Vector3& v) const {
    return v * GetValueForTime(time);
  }
  RECORD(ShakePresetData)
};

class ShakePresetDataSO : public engine::DataAsset {
 public:
  ShakePresetData ShakeData;
  ASSET(ShakePresetDataSO, engine::DataAsset)
};

class ShakePresetDataManagerSO : public engine::DataAsset {
 public:
  std::vector<engine::Ref<ShakePresetDataSO>> ShakePresetDataSOList;
  std::map<std::string, engine::Ref<ShakePresetDataSO>> Dict;  // by the presets' IDs; the first of an ID

  void Initialize();
  ASSET(ShakePresetDataManagerSO, engine::DataAsset)
};

// Knows the presets of the scene.
class ShakeRuntimeManager : public engine::Component {
 public:
  inline static Singleton<ShakeRuntimeManager> Instance;
  engine::Ref<ShakePresetDataManagerSO> DataManager;

  engine::Ref<ShakePresetDataSO> GetShakePresetByID(const std::string& id) const;
  COMPONENT(ShakeRuntimeManager, engine::Component)
};

struct ShakeRuntimeData {
  ShakePresetData Data;
  float CurrentDuration = 0;  // seconds since it began
  engine::Vector3 Vector;
};

// Shakes a transform about the place within its parent where it was when this was enabled. Several shakes add up.
class ShakeManager : public engine::Component {
 public:
  engine::Ref<engine::Transform> TransformToShake;
  bool RegisterToPool = false;  // found by its ID, while enabled
  std::string ID;
  bool UseID = true;  // its own shake is the preset of this ID; off: the asset
  std::string ShakePresetDataID;
  engine::Ref<ShakePresetDataSO> ShakeDataSO;
  engine::Vector3 InitialLocalPosition;
  std::vector<ShakeRuntimeData> ShakeRuntimeDataList;

  const std::string& GetID() const { return ID; }
  void Shake();  // its own; a preset that isn't there is logged
  void Shake(const ShakePresetData& shakeData);
  void Stop();
  bool IsShaking() const { return static_cast<bool>(_shaking); }

  // By the manager's ID; nothing without such a manager.
  static void Shake(const std::string& managerID);
  static void Shake(const std::string& managerID, const ShakePresetData& shakeData);
  static void Shake(const std::string& managerID, const engine::Ref<ShakePresetDataSO>& shakeDataSO);
  static void Shake(const std::string& managerID, const std::string& shakePresetDataID);
  // The one that began a shake last, or any if none did.
  static void ShakeLastManager(const engine::Ref<ShakePresetDataSO>& shakeDataSO);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  engine::Routine ShakeCRT();

  engine::RoutineHandle _shaking;
  inline static engine::PerRun<IDRegistry<ShakeManager>> _shakeDict;
  inline static engine::Ref<ShakeManager> _lastUsedShakeManager;
  COMPONENT(ShakeManager, engine::Component)
};

// For designers' events.
class ShakeInvoker : public engine::Component {
 public:
  std::string ManagerID;
  engine::Ref<::ShakePresetDataSO> ShakePresetDataSO;  // none: the manager's own shake

  void Execute();
  COMPONENT(ShakeInvoker, engine::Component)
};
