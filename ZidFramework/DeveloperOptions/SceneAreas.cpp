/*
 * Picks random points in a box and sorts scene objects into the cells of a cubic grid, with lines
 * drawn to show both areas. Sorting and shifting work on the direct children of the source roots,
 * gathered anew at each call. A child's position relative to the reference transform gives whole
 * cell numbers, and these name the object that becomes its parent.
 */
#include "ZidFramework/DeveloperOptions/SceneAreas.h"

#include <map>

#include "Engine/Math/Random.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"

using namespace engine;

DESCRIBE(AreaSamplerCube, FIELDS(Transform, Size, WireColor, FullColor))

void AreaSamplerCube::OnReset() {
  if (!Transform) Transform = &GetTransform();
}

Vector3 AreaSamplerCube::GetRandomPosition() const {
  Vector3 position = Transform->GetPosition();
  // A Size of 4 moves the point by -2 to 2; a 0 keeps that axis at the centre.
  for (int axis = 0; axis < 3; ++axis) position[axis] += Random::Range(-Size[axis] / 2, Size[axis] / 2);
  return position;
}

void AreaSamplerCube::OnDrawLines() {
  Lines::Color = FullColor;
  Lines::FilledBox(Transform->GetPosition(), Size);
  Lines::Color = WireColor;
  Lines::Box(Transform->GetPosition(), Size);
}

DESCRIBE(ReparentTransformsPerPosition, FIELDS(SourceRootList, TargetRoot, ReferenceTransform, Spaces, PositionOffset),
         OPERATIONS(ShiftChildrenPosition, Reparent))

std::vector<Transform*> ReparentTransformsPerPosition::GetSources() const {
  // A separate list, because SetParent can change the roots' own child lists while Reparent walks
  // it.
  std::vector<Transform*> children;
  for (const Ref<Transform>& root : SourceRootList)
    children.insert(children.end(), root->GetChildren().begin(), root->GetChildren().end());
  return children;
}

void ReparentTransformsPerPosition::ShiftChildrenPosition() {
  for (Transform* child : GetSources()) child->SetPosition(child->GetPosition() + PositionOffset);
}

void ReparentTransformsPerPosition::Reparent() {
  if (SourceRootList.empty()) return;
  const float size = ReferenceTransform->GetLocalScale().x;
  if (size == 0) return LogError("The cells of \"", GetObject().Name, "\" have no size");
  std::map<std::string, Ref<Transform>> cells;
  for (Transform* child : GetSources()) {
    // The added half centres cells on whole multiples of the size: with size 2, an offset of 2.9
    // gives 1.95, so cell 1, which spans 1 to 3.
    const Vector3 place = (child->GetPosition() - ReferenceTransform->GetPosition()) / size + Vector3::One / 2;
    const int x = FloorToInt(place.x), y = FloorToInt(place.y), z = FloorToInt(place.z);
    const std::string name = Join("(", x, ", ", y, ", ", z, ")");
    Ref<Transform>& cell = cells[name];
    if (!cell) {
      cell = &NewObject(name, TargetRoot)->GetTransform();
      cell->SetPosition(Vector3(x, y, z) * size);
    }
    child->SetParent(cell);
  }
}

void ReparentTransformsPerPosition::OnDrawLines() {
  if (!ReferenceTransform) return;
  Lines::Color = Color::Green;
  // 5 spaces give 11 cells across: five to each side and the middle one.
  Lines::Box(ReferenceTransform->GetPosition(), ReferenceTransform->GetLocalScale() * (2.f * Spaces + 1));
}
