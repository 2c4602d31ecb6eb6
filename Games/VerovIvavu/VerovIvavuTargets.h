/*
 * Declares breakable targets with the manager that keeps their list, helpers for mass and
 * materials, and this game's variants of the environment and colour classes. Targets reach the
 * manager through its static Instance, so one must exist before a target breaks. Pieces that get a
 * material are found by their component, not by name. Colours sit as a record inside an asset,
 * which the scene component looks up by type.
 */
#pragma once

#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"
#include "ZidFramework/Play/ByLevel.h"
#include "ZidFramework/Play/TableColors.h"

// Breaks when it touches certain layers.
class VerovIvavuTarget : public engine::Component {
 public:
  engine::LayerMask DestroyLayerMask;
  engine::SceneEvent OnBroken;  // "OnDestroyed" to designers

  void CustomDestroy();

  void OnCollisionBegin(const engine::Collision& collision) override;
  void OnTriggerEnter(engine::Collider& other) override;

 private:
  // Goes up once and stays up, since the object is destroyed right after.
  bool _isBroken = false;
  COMPONENT(VerovIvavuTarget, engine::Component)
};

// Tells when a target is gone, and when all are.
class VerovIvavuTargetManager : public GameplayBehaviourBase {
 public:
  inline static Singleton<VerovIvavuTargetManager> Instance;
  std::vector<engine::Ref<VerovIvavuTarget>> TargetList;
  SafeEvent<> OnTargetDestroyed;
  SafeEvent<> OnAllTargetsDestroyed;

  // Appends without looking for duplicates, and keeps what is already listed.
  void AddTargets(const std::vector<engine::Ref<VerovIvavuTarget>>& targets);
  void RemoveTarget(const engine::Ref<VerovIvavuTarget>& target);

  void Setup() override {}
  // The argument is not used: the list is emptied either way, and neither event fires.
  void Unsetup(bool isQuittingGameplay) override { TargetList.clear(); }
  COMPONENT(VerovIvavuTargetManager, GameplayBehaviourBase)
};

// Makes a piece as heavy as it is large.
class VerovIvavuSetAutoMass : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rb;
  engine::Ref<engine::Transform> Tr;
  float MassFactor = 1;  // kilograms for each metre of width, height and depth

  // Dot with One adds up the three scales: (1, 2, 3) with a factor of 2 gives 2 * 6 = 12. It is a
  // sum, not a volume, so doubling each side only doubles the mass. Rb and Tr must both be set.
  void UpdateMass() { Rb->Mass = MassFactor * Dot(Tr->GetLocalScale(), engine::Vector3::One); }

  void OnReset() override;
  void OnEnabled() override { UpdateMass(); }
  COMPONENT(VerovIvavuSetAutoMass, engine::Component)
};

// Marks a piece that gets a material by chance.
class VerovIvavuRandomMaterialAssignTarget : public engine::Component {
 public:
  engine::Ref<engine::Renderer> TargetRenderer;

  void OnReset() override;
  COMPONENT(VerovIvavuRandomMaterialAssignTarget, engine::Component)
};

// Deals those materials out.
class VerovIvavuRandomMaterialAssign : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Material>> Materials;
  // While false, enabling changes nothing and Setup has to be called with a root.
  bool ApplyHereOnEnable = false;

  void Setup(const engine::Ref<engine::SceneObject>& root);

  void OnEnabled() override;
  COMPONENT(VerovIvavuRandomMaterialAssign, engine::Component)
};

class VerovIvavuEnvironmentSetup : public EnvironmentSetup {
  COMPONENT(VerovIvavuEnvironmentSetup, EnvironmentSetup)
};

struct ColorData_VerovIvavu : TableColorData {
  ColorData_VerovIvavu DeepCopy() const { return *this; }
  RECORD(ColorData_VerovIvavu, TableColorData)
};

class ColorDataSO_VerovIvavu : public ColorDataBaseSO {
 public:
  ColorData_VerovIvavu ColorData;
  ASSET(ColorDataSO_VerovIvavu, ColorDataBaseSO)
};

class SceneColorInfoMono_VerovIvavu : public TableSceneColorInfo {
 protected:
  TableColorData* FindColors(const engine::Ref<ColorDataBaseSO>& cd) const override;
  COMPONENT(SceneColorInfoMono_VerovIvavu, TableSceneColorInfo)
};
