/*
 * Lines the track with side objects at even steps along z, and fills a box with randomly chosen,
 * shifted and turned background objects, one per cell of a grid.
 */
#include "Games/DoduridEdu/DoduridEduLevel.h"

#include "Engine/Rendering/Lines.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DoduridEduLevelController, FIELDS(PresetParts, PostsetParts, PostPartsTemplate))

void DoduridEduLevelController::PlaceSideObjects(float finish, float height) {
  // With a finish of 95, a spacing of 10 and PostsetParts 2, last is 9 + 2 = 11, and the closing
  // piece stands at 120.
  const int last = FloorToInt(finish / SideObjectSpacing) + PostsetParts;
  for (int i = -PresetParts; i <= last; ++i) Place(SideObjectTemplate, {-SideX, height, SideObjectSpacing * i});
  if (PostPartsTemplate) Place(PostPartsTemplate, {-SideX, height, SideObjectSpacing * (last + 1)});
}

DESCRIBE(DoduridEduBackgroundObjectGenerator,
         FIELDS(_scaleZByTrackSize, _postEndZOffset, _cubusScale, _objectSize, _randomizationRadius, _templateList))

void DoduridEduBackgroundObjectGenerator::Setup() {
  // Has to precede the cell count. Moving the centre to half the length makes the box start at z =
  // 0: a length of 120 puts it at 60.
  if (_scaleZByTrackSize) {
    _cubusScale.z = FindInScenes<DoduridEduLevelController>()->GetLevelSize() + _postEndZOffset;
    const Vector3 position = GetTransform().GetPosition();
    GetTransform().SetPosition({position.x, position.y, _cubusScale.z / 2});
  }
  if (_objectSize <= 0 || _templateList.empty())
    return LogWarning(GetObject().Name, " needs an object size and templates to fill its box");
  // Only whole cells are filled: 25 units with size 10 give 2 cells and leave 5 empty at the far
  // end.
  const Vector3 cells = _cubusScale / _objectSize;
  for (int x = 0; x < FloorToInt(cells.x); ++x)
    for (int y = 0; y < FloorToInt(cells.y); ++y)
      for (int z = 0; z < FloorToInt(cells.z); ++z) Place(Vector3(x, y, z));
}

void DoduridEduBackgroundObjectGenerator::Place(const Vector3& cell) {
  // Counts from the box's low corner to the cell's middle: a side of 20 around 0 with size 10
  // gives -5 and 5.
  const Vector3 middle = GetTransform().GetPosition() - _cubusScale / 2 + (cell + Vector3::One / 2) * _objectSize;
  const Vector3 position = middle + Random::InSphere() * _randomizationRadius;
  const Ref<SceneObject> original = ListUtilityZid::GetAtRandomIndex(_templateList);
  _instanceList.push_back(ThisLevel::Spawn(original, position, Random::Rotation(), &GetTransform()));
}

void DoduridEduBackgroundObjectGenerator::OnDrawLines() {
  Lines::Color = Color::Green;
  Lines::Box(GetTransform().GetPosition(), _cubusScale);
}
