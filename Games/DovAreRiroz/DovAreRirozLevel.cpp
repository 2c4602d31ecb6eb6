/*
 * Builds a level from its data and answers which rail runs at a given distance. Setup lays the
 * segments end to end along z, with TotalLevelLength as the running position, then puts the end
 * pole, the bonus platforms and the city where that total says. Each segment also leaves an entry
 * in _rails, which GetRail walks during play, so GetRail finds nothing before Setup or after
 * Unsetup.
 */
#include "Games/DovAreRiroz/DovAreRirozLevel.h"

#include "Engine/Physics/Physics.h"
#include "Games/DovAreRiroz/DovAreRirozProps.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(DovAreRirozLevelDataSerializable::RailElement, FIELDS(ElementType, Placement))
DESCRIBE(DovAreRirozLevelDataSerializable::Rail, FIELDS(DoesExist, Elements))
DESCRIBE(DovAreRirozLevelDataSerializable::Segment, FIELDS(Length, StartPoleTemplate, Left, Middle, Right))
DESCRIBE(DovAreRirozLevelDataSerializable,
         FIELDS(Segments, EndPoleTemplate, BonusPlatformEndOffset, BonusPlatformLength))
DESCRIBE(DovAreRirozLevelDataSO, FIELDS(Data))

DESCRIBE(DovAreRirozLevelController,
         FIELDS(FloorOffset, BonusPlatformTemplate, RailTemplate, ElementTemplates, AdditionalEndChunks,
                CityChunkHeight, CityChunkLength, CityChunkTemplates, TotalLevelLength))

template <class T>
Ref<T> DovAreRirozLevelController::Place(const Ref<T>& original, const Vector3& position) {
  // Everything goes under this controller's transform, unrotated. A missing template is logged and
  // gives null, so the rest of the level still gets built.
  if (original) return ThisLevel::Spawn(original, position, Quaternion::Identity, &GetTransform());
  LogError("The level has no template for what stands at z = ", position.z);
  return nullptr;
}

void DovAreRirozLevelController::Setup() {
  const Level& level = ThisLevel::GetData<Level>();
  _rails.clear();
  TotalLevelLength = 0;
  for (const Level::Segment& segment : level.Segments) BuildSegment(segment);
  Place(level.EndPoleTemplate, {0, 0, TotalLevelLength});
  if (const auto row =
          Place(BonusPlatformTemplate, FloorOffset + Vector3(0, 0, TotalLevelLength + level.BonusPlatformEndOffset)))
    row->GeneratePlatforms(level.BonusPlatformLength);
  BuildCity();
}

void DovAreRirozLevelController::BuildSegment(const Level::Segment& segment) {
  // Such a segment takes no room: the next one starts at the same z, and counts as the first if
  // none was built before.
  if (segment.Length <= 0) return LogError("A segment needs a length above 0");
  const Ref<SceneObject> pole = Place(segment.StartPoleTemplate, {0, 0, TotalLevelLength});
  // Has to be asked before the push_back below, which ends the first segment's special case.
  if (pole && _rails.empty())  // the character starts in it
    for (const Ref<Collider>& collider : pole->FindAllInChildren<Collider>()) Destroy(collider);
  const auto build = [&](const Level::Rail& rail, int lane) {
    return GenerateRail(rail, {GetRailXPosition(lane), 0, TotalLevelLength}, segment.Length);
  };
  _rails.push_back({segment.Length, {build(segment.Left, 0), build(segment.Middle, 1), build(segment.Right, 2)}});
  // Grows only after the rails are built, as they start at the old total. With lengths 10 and 20
  // the second segment starts at z = 10 and the total ends at 30.
  TotalLevelLength += segment.Length;
}

Ref<DovAreRirozRail> DovAreRirozLevelController::GenerateRail(const Level::Rail& rail, const Vector3& startOffset,
                                                              float length) {
  // A gap gets no elements either, even if its data lists some.
  if (!rail.DoesExist) return nullptr;
  const Ref<DovAreRirozRail> built = Place(RailTemplate, startOffset);
  if (built) built->Generate(length);
  for (const Level::RailElement& element : rail.Elements) {
    const auto kind = std::ranges::find(ElementTemplates, element.ElementType, &LevelElementTypeTemplate::ElementType);
    // On a rail that starts at z = 10 and is 20 long, a placement of 0.25 lands at z = 15. An
    // unknown type gives an empty template, which Place logs.
    Place(kind == ElementTemplates.end() ? Ref<SceneObject>() : kind->Template,
          startOffset + Vector3(0, 0, length * element.Placement));
  }
  return built;
}

void DovAreRirozLevelController::BuildCity() {
  if (CityChunkTemplates.empty() || CityChunkLength <= 0) return LogError("The city needs chunks, and their length");
  // Rounds up so that the city covers the whole level: 45 m with chunks of 10 m take 5, and 3
  // additional ones make 8.
  const int count = static_cast<int>(std::ceil(TotalLevelLength / CityChunkLength)) + AdditionalEndChunks;
  for (int i = 0; i < count; ++i) {
    const Ref<SceneObject> chunk = ListUtilityZid::GetAtRandomIndex(CityChunkTemplates);
    Place(chunk, {0, CityChunkHeight, CityChunkLength * i});
  }
}

Ref<DovAreRirozRail> DovAreRirozLevelController::GetRail(float distance, int playerRail) const {
  for (const Stretch& stretch : _rails) {
    // What is left of the distance is measured within the current stretch. With lengths 10 and 20,
    // a distance of 15 becomes 5 in the second; exactly 10 still belongs to the first, and above
    // 30 there is no rail.
    if (distance <= stretch.Length) return stretch.Lanes.at(playerRail);
    distance -= stretch.Length;
  }
  return nullptr;
}

DESCRIBE(DovAreRirozLevelController::LevelElementTypeTemplate, FIELDS(ElementType, Template))
