#pragma once

// Variants of a scene, switched without code: a set of keys and values is laid over a default one, and behaviours in
// the scene show the objects and wear the materials that the values name.

#include "Engine/Content/Asset.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Core/StringLists.h"
#include "ZidFramework/Core/TestBridgeBase.h"

struct FeatureSetData {
  std::string FeatureID;  // its name, for people
  std::vector<StringPair> KeyValueList;
  RECORD(FeatureSetData)
};

class FeatureSetDataManager : public engine::DataAsset {
 public:
  FeatureSetData DefaultFeatureSet;
  std::vector<FeatureSetData> FeatureSetDataList;
  ASSET(FeatureSetDataManager, engine::DataAsset)
};

class FeatureSetRuntimeManager : public engine::Component {
 public:
  inline static Singleton<FeatureSetRuntimeManager> Instance;
  static engine::Ref<FeatureSetRuntimeManager> GetRawInstance() { return Instance.GetStored(); }
  static engine::Ref<FeatureSetRuntimeManager> FindInstance();

  engine::Ref<::FeatureSetDataManager> FeatureSetDataManager;
  SafeEvent<const std::vector<StringPair>&> OnFeatureSetChanged;
  std::vector<StringPair> CurrentFeatureList;

  int GetCurrentFeatureSetIndex() const { return _index; }  // -1 is the default set
  void SetCurrentFeatureSetIndex(int index);                // tells of it, also if it is the same
  void Initialize() { SetDefaultFeatureSet(); }
  void SetDefaultFeatureSet() { SetCurrentFeatureSetIndex(-1); }
  void SetNextFeatureSet() { SetCurrentFeatureSetIndex(_index + 1 == CountSets() ? -1 : _index + 1); }
  void SetPreviousFeatureSet() { SetCurrentFeatureSetIndex((_index < 0 ? CountSets() : _index) - 1); }
  void UpdateCurrentFeatureList();

  void OnCreated() override;

 private:
  int CountSets() const { return static_cast<int>(FeatureSetDataManager->FeatureSetDataList.size()); }
  int _index = -1;
  COMPONENT(FeatureSetRuntimeManager, engine::Component)
};

class FeatureSetBehaviourBase : public engine::Component {
 public:
  enum class SetupType {
    Start,  // follows from its first frame on, also while disabled
    EnableDisable
  };
  SetupType SetupMode = SetupType::Start;

  virtual void OnFeatureSetChanged(const std::vector<StringPair>& featureSet) = 0;
  void OnFirstFrame() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Follow();
  COMPONENT(FeatureSetBehaviourBase, engine::Component)
};

struct MaterialChangeFeatureData {
  std::vector<engine::Ref<engine::Material>> MaterialList;
  RECORD(MaterialChangeFeatureData)
};
struct MaterialChangeFeatureDataSet {
  std::string FeatureValue;
  MaterialChangeFeatureData FeatureData;
  RECORD(MaterialChangeFeatureDataSet)
};

// Whoever wears a material of any list gets the one at the same place of the chosen list.
class MaterialChangeFeatureSetBehaviour : public FeatureSetBehaviourBase {
 public:
  std::string FeatureID = "ID";
  std::vector<MaterialChangeFeatureDataSet> FeatureDataSetList;

  void OnFeatureSetChanged(const std::vector<StringPair>& featureSet) override;

 private:
  std::size_t FindPosition(const engine::Ref<engine::Material>& material) const;  // the largest there is, for none
  COMPONENT(MaterialChangeFeatureSetBehaviour, FeatureSetBehaviourBase)
};

struct SceneObjectFeatureData {
  std::vector<engine::Ref<engine::SceneObject>> SceneObjectsToActivateList;
  std::vector<engine::Ref<engine::SceneObject>> SceneObjectsToDeactivateList;
  RECORD(SceneObjectFeatureData)
};
struct SceneObjectFeatureDataSet {
  std::string FeatureValue;
  SceneObjectFeatureData FeatureData;
  RECORD(SceneObjectFeatureDataSet)
};

// The chosen value's lists are applied, those of the others the other way round.
class SceneObjectFeatureSetBehaviour : public FeatureSetBehaviourBase {
 public:
  std::string FeatureID = "ID";
  std::vector<SceneObjectFeatureDataSet> FeatureDataSetList;

  void OnFeatureSetChanged(const std::vector<StringPair>& featureSet) override;
  COMPONENT(SceneObjectFeatureSetBehaviour, FeatureSetBehaviourBase)
};

class FeatureSetRuntimeManagerTestBridge : public TestBridgeBase {
 public:
  engine::Ref<::FeatureSetRuntimeManager> FeatureSetRuntimeManager;
  engine::KeyCode DefaultFeatureSetKey = engine::KeyCode::F;
  engine::KeyCode PreviousFeatureSetKey = engine::KeyCode::G;
  engine::KeyCode NextFeatureSetKey = engine::KeyCode::H;

  void OnReset() override;
  COMPONENT(FeatureSetRuntimeManagerTestBridge, TestBridgeBase)
};
