/*
 * Builds blob bodies out of limbs set on a sphere and a mesh that noise makes bumpy. BakeData
 * works out places and rotations for each number of parts, and LayOut applies them whenever parts
 * come, go or spread. The blob mesh is reshaped each frame from a stored copy of its vertices. A
 * boss joins the two: its HP sets the number of limbs, how far out they stand and the size of the
 * mesh.
 */
#include "Games/VevoRoz/VevoRozBlob.h"

#include "Engine/Math/Random.h"
#include "Games/VevoRoz/VevoRozPlayer.h"

using namespace engine;

DESCRIBE(VevoRozBakedData, FIELDS(BodyPositionData, BodyRotationData))
DESCRIBE(VevoRoz_BlobExpander, FIELDS(IsBoss, Arm, Leg, Hed, ObjectToFill, NumOfParts, BodyBallData, PartList),
         OPERATIONS(AddBody, RemoveBody, MakeItBIG, BakeData))
DESCRIBE(VevoRoz_BlobEffectTest, FIELDS(UseJobs, MshFilter, MeshScale, NoiseScale, Depth))
DESCRIBE(VevoRoz_Boss, FIELDS(HP, Damage, BloobController, ArmsNlegs, CounterText),
         OPERATIONS(GetBigger, GetSmaller, Attack))

std::vector<Vector3> VevoRoz_BlobExpander::GetPointsOnSphere(int n) { return BodyRunnerSpherePoints(n); }

void VevoRoz_BlobExpander::BakeData() {
  constexpr int kLayouts = 200;
  BodyBallData.assign(kLayouts, {});
  for (int parts = 1; parts <= kLayouts; ++parts) {
    // The layout for n parts sits at index n - 1, and LayOut relies on that.
    VevoRozBakedData& layout = BodyBallData[parts - 1];
    layout.BodyPositionData = GetPointsOnSphere(parts);
    for (const Vector3& point : layout.BodyPositionData)
      layout.BodyRotationData.push_back(Quaternion::LookRotation(point));
  }
}

void VevoRoz_BlobExpander::OnCreated() {
  // Layouts that were baked beforehand are kept. LayOut needs at least one, so this has to come
  // before its first call.
  if (BodyBallData.empty()) BakeData();
}

void VevoRoz_BlobExpander::OnFirstFrame() {
  if (!IsBoss) return;
  NumOfParts = 2 * CountBossBodies();
  // Drawn once for the whole boss: each pair has an arm, and its other part is a head in all pairs
  // or a leg in all.
  const bool hasHeads = Random::Range(0, 4) == 3;
  for (int pair = 0; pair < NumOfParts / 2; ++pair) {
    AddPart(hasHeads ? Hed : Leg);
    AddPart(Arm);
  }
  LayOut(NumOfParts);
}

int VevoRoz_BlobExpander::CountBossBodies() const { return FindInParents<VevoRoz_Boss>()->HP; }

void VevoRoz_BlobExpander::AddPart(const Ref<SceneObject>& part) {
  PartList.push_back(&Copy(part, ObjectToFill)->GetTransform());
}

void VevoRoz_BlobExpander::AddBody() {
  NumOfParts += 2;
  const bool isHeads = Random::Range(0, 4) == 2;
  AddPart(isHeads ? Hed : Leg);
  AddPart(isHeads ? Hed : Arm);
  LayOut(NumOfParts);
}

void VevoRoz_BlobExpander::RemoveBody() {
  NumOfParts = std::max(NumOfParts - 2, 0);
  // The oldest parts go first, and an empty list ends the loop early.
  for (int i = 0; i < 2 && !PartList.empty(); ++i) {
    Destroy(&PartList.front()->GetObject());
    PartList.erase(PartList.begin());
  }
  LayOut(NumOfParts);
}

void VevoRoz_BlobExpander::MakeItBIG() {
  // No part is added: the layout still follows NumOfParts, and only the distance follows the
  // bodies. A boss with 10 HP passes 20, which gives a factor of 0.011 * 20 + 1 = 1.22.
  LayOut(2 * (IsBoss ? CountBossBodies() : VevoRoz_Core::Instance->Player->GetBodyNr()));
}

// Parts beyond the last layout share its places.
void VevoRoz_BlobExpander::LayOut(int sizeInParts) {
  const VevoRozBakedData& layout = BodyBallData[std::clamp<int>(NumOfParts, 1, BodyBallData.size()) - 1];
  const std::size_t places = std::min(layout.BodyPositionData.size(), layout.BodyRotationData.size());
  for (std::size_t i = 0; places > 0 && i < PartList.size(); ++i) {
    PartList[i]->SetLocalPosition(layout.BodyPositionData[i % places] * (0.011f * sizeInParts + 1));
    PartList[i]->SetLocalRotation(layout.BodyRotationData[i % places]);
  }
}

void VevoRoz_BlobEffectTest::OnFirstFrame() {
  BlobMesh = MshFilter->GetOwnMesh();
  _vertices = _verticesCopy = BlobMesh->GetVertices();
}

void VevoRoz_BlobEffectTest::OnFrame() {
  if (UseJobs) return;
  const Vector3 position = GetTransform().GetPosition();
  for (std::size_t i = 0; i < _vertices.size(); ++i) {
    const float bump = (_noise.Evaluate(_verticesCopy[i] * NoiseScale + position) + 1) / 2;
    // Starts from the stored copy, so bumps do not pile up from frame to frame. With MeshScale 2
    // and Depth 0.5, a bump of 0 gives a factor of 2 and a bump of 1 gives 3.
    _vertices[i] = _verticesCopy[i] * (MeshScale * (Depth * bump + 1));
  }
  BlobMesh->SetVertices(_vertices);
  BlobMesh->RecalculateNormals();
}

void VevoRoz_BlobEffectTest::Reshape(int bodies) {
  MeshScale = GetSize(bodies);
  // MeshScale is set anew, but these two build on their last value: each call with 10 bodies adds
  // 1.2 here and takes Depth to 96 percent.
  NoiseScale += 0.02f * bodies + 1;
  Depth *= 1 - 0.004f * bodies;
}

void VevoRoz_Boss::OnFirstFrame() {
  GetBigger();
  StartRoutine(FreezeCRT());
}

Routine VevoRoz_Boss::FreezeCRT() {
  co_await Seconds(0.02);
  BloobController->SetEnabled(false);
}

void VevoRoz_Boss::GetBigger() {
  BloobController->Reshape(HP);
  ShowSize();
}

void VevoRoz_Boss::GetSmaller() {
  HP -= Damage;
  // HP may fall below zero, while size and counter stop there. 12 HP less a Damage of 5 leave 7
  // and a scale of 0.7.
  BloobController->MeshScale = 0.1f * std::max(HP, 0);
  BloobController->NoiseScale -= 0.1f;
  BloobController->Depth *= 1.02f;
  ShowSize();
}

void VevoRoz_Boss::Attack() {
  GetBigger();
  ArmsNlegs->MakeItBIG();
}

void VevoRoz_Boss::ShowSize() {
  // Raised by its own scale, so a blob that grows also moves up.
  BloobController->GetTransform().SetLocalPosition({0, BloobController->MeshScale, 0});
  if (CounterText) CounterText->SetNumber(std::max(HP, 0));
}
