#pragma once

#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Geometry/Noise.h"

// Where so many parts sit on the unit sphere, each looking outwards.
struct VevoRozBakedData {
  std::vector<engine::Vector3> BodyPositionData;
  std::vector<engine::Quaternion> BodyRotationData;
  RECORD(VevoRozBakedData)
};

// The arms, legs and heads that stick out of a blob, two for each body.
class VevoRoz_BlobExpander : public engine::Component {
 public:
  bool IsBoss = false;
  engine::Ref<engine::SceneObject> Arm, Leg, Hed;  // they point along z
  engine::Ref<engine::Transform> ObjectToFill;
  int NumOfParts = 0;
  std::vector<VevoRozBakedData> BodyBallData;            // for 1, 2, ... parts; left empty, it is baked with the level
  std::vector<engine::Ref<engine::Transform>> PartList;  // oldest first

  void AddBody();
  void RemoveBody();
  void MakeItBIG();  // the parts that it has move out to the size of all its bodies
  void BakeData();
  static std::vector<engine::Vector3> GetPointsOnSphere(int n);

  void OnCreated() override;
  void OnFirstFrame() override;

 private:
  int CountBossBodies() const;
  void AddPart(const engine::Ref<engine::SceneObject>& part);
  void LayOut(int sizeInParts);
  COMPONENT(VevoRoz_BlobExpander, engine::Component)
};

// A sphere with bumps that travel over it as it moves. Disabled, it keeps its shape.
class VevoRoz_BlobEffectTest : public engine::Component {
 public:
  bool UseJobs = false;  // on: the mesh is left alone
  engine::Ref<engine::MeshFilter> MshFilter;
  engine::Ref<engine::Mesh> BlobMesh;
  float MeshScale = 1;
  float NoiseScale = 1;  // bumps per metre
  float Depth = 0.2f;    // of the highest bump, as a share of the radius

  static float GetSize(int bodies) { return 1 + 0.02f * bodies; }
  void Reshape(int bodies);  // to their size, with finer and flatter bumps

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  std::vector<engine::Vector3> _vertices;
  std::vector<engine::Vector3> _verticesCopy;  // untouched
  Noise _noise;
  COMPONENT(VevoRoz_BlobEffectTest, engine::Component)
};

// The blob that waits at the finish.
class VevoRoz_Boss : public engine::Component {
 public:
  int HP = 10;     // its bodies
  int Damage = 1;  // bodies lost to each attack of the player
  engine::Ref<VevoRoz_BlobEffectTest> BloobController;
  engine::Ref<VevoRoz_BlobExpander> ArmsNlegs;
  engine::Ref<engine::Label> CounterText;  // may be none

  void GetBigger();
  void GetSmaller();
  void Attack();

  void OnFirstFrame() override;

 private:
  void ShowSize();
  engine::Routine FreezeCRT();
  COMPONENT(VevoRoz_Boss, engine::Component)
};
