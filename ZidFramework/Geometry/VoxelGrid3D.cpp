/*
 * Lays out a box of template copies around a spawn transform and takes it down again. The bounds
 * and the cells' centers are worked out anew on each call from the transform, the cell size and
 * the grid size, so the copies that Setup makes and the lines that are drawn follow the same sums.
 */
#include "ZidFramework/Geometry/VoxelGrid3D.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(VoxelGrid3DChunk, FIELDS(OnInvisible), OPERATIONS(SetVisible))

void VoxelGrid3DChunk::SetVisible(bool value) {
  GetObject().SetActive(value);
  // Comes once the object is inactive, and for each call with false, even if it was hidden before.
  if (!value) OnInvisible.Invoke();
}

DESCRIBE(VoxelGrid3DController, FIELDS(VoxelTemplate, SpawnTransform, VoxelChunkSize, VoxelGridSize))

Vector3 VoxelGrid3DController::GetMinContentBound() const {
  const Vector3 size = Scale(VoxelChunkSize, Vector3(VoxelGridSize));
  // Only x and z are centered: 5 by 2 by 5 cells of size 1 reach from -2.5 to 2.5 across and from
  // 0 to 2 upwards.
  return SpawnTransform->GetPosition() - Vector3(size.x / 2, 0, size.z / 2);
}

Vector3 VoxelGrid3DController::GetMaxContentBound() const {
  return GetMinContentBound() + Scale(VoxelChunkSize, Vector3(VoxelGridSize));
}

std::vector<Vector3> VoxelGrid3DController::GetCenters() const {
  std::vector<Vector3> centers;
  // Half a cell in from the corner; in the same grid the first center is at (-2, 0.5, -2) from the
  // transform.
  const Vector3 first = GetMinContentBound() + VoxelChunkSize / 2;
  for (int x = 0; x < VoxelGridSize.x; ++x)
    for (int y = 0; y < VoxelGridSize.y; ++y)
      for (int z = 0; z < VoxelGridSize.z; ++z) centers.push_back(first + Scale(VoxelChunkSize, Vector3(x, y, z)));
  return centers;
}

void VoxelGrid3DController::Setup() {
  Super::Setup();
  for (const Vector3& center : GetCenters()) {
    _instances.push_back(Copy(VoxelTemplate, center, Quaternion::Identity, SpawnTransform));
    ChunkInstanceList.push_back(_instances.back()->Find<VoxelGrid3DChunk>());
  }
}

void VoxelGrid3DController::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  ListUtilityZid::DestroyObjects(_instances);
  ChunkInstanceList.clear();
}

void VoxelGrid3DController::OnReset() { FillOwn(*this, SpawnTransform); }

void VoxelGrid3DController::OnDrawLines() {
  if (!SpawnTransform) return;
  for (const Vector3& center : GetCenters()) Lines::Box(center, VoxelChunkSize);
  Lines::Color = Color::Green;
  const Vector3 min = GetMinContentBound(), max = GetMaxContentBound();
  Lines::Box((min + max) / 2, max - min);
}
