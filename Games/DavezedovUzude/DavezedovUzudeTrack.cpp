/*
 * Fills the track with what the crowd meets. A pick-up point creates its units idle on the first
 * frame, and when the crowd's anchor touches it, hands them over and destroys itself. The rest
 * stands alone: a part that spins, a wall that fills its slots on request, and the level's sky.
 */
#include "Games/DavezedovUzude/DavezedovUzudeTrack.h"

#include "Engine/Math/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Environment.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "Games/DavezedovUzude/DavezedovUzudeCore.h"

using namespace engine;

DESCRIBE(DavezedovUzudePickUpPoint, FIELDS(UnitTemplate, SpawnDistMinMax, NrOfSpawns))

void DavezedovUzudePickUpPoint::OnFirstFrame() {
  // Drawn separately for x and z, so a range of 1 to 3 puts every unit on the positive side of
  // both; surrounding the point takes a minimum below 0.
  const auto draw = [this] { return Random::Range(SpawnDistMinMax.x, SpawnDistMinMax.y); };
  for (int i = 0; i < NrOfSpawns; ++i) {
    const Vector3 offset{draw(), 0.5f, draw()};
    const auto unit =
        Copy(UnitTemplate, GetTransform().GetPosition() + offset, Quaternion::Identity, GetTransform().GetParent());
    unit->Target = &GetTransform();
    // They wait at the point until OnTriggerEnter gives them the crowd as target.
    unit->CanMove = false;
    _units.push_back(unit);
  }
}

void DavezedovUzudePickUpPoint::OnTriggerEnter(Collider& other) {
  const auto crowd = other.GetObject().Tag == "Waypoint" ? other.Find<DavezedovUzudeCrowdControll>() : nullptr;
  if (!crowd || _units.empty()) return;
  // The list is emptied before the handover, so a further touch finds nothing to give. Units
  // destroyed in the meantime are skipped.
  for (const auto& unit : std::exchange(_units, {})) {
    if (!unit) continue;
    unit->Target = &crowd->GetTransform();
    unit->OnPickup();
    crowd->Units.push_back(unit);
  }
  Destroy(&GetObject());
}

void DavezedovUzudePickUpPoint::OnDrawLines() {
  Lines::Color = Color::Yellow;
  Lines::Sphere(GetTransform().GetPosition(), 1);
}

DESCRIBE(DavezedovUzudeObstacle, FIELDS(RotationSpeed, Obstacle))

void DavezedovUzudeObstacle::OnFrame() { Obstacle->RotateWorld(Vector3::Up, RotationSpeed * Time::Step); }

DESCRIBE(DavezedovUzudeWall, FIELDS(Template), OPERATIONS(PopulateTemplates))

void DavezedovUzudeWall::PopulateTemplates() {
  // Running it again adds another copy to each slot.
  for (int i = 0; i < GetTransform().GetChildCount(); ++i) Copy(Template, GetTransform().GetChild(i));
}

DESCRIBE(DavezedovUzudeLvlData, FIELDS(Skybox))

void DavezedovUzudeLvlData::OnFirstFrame() {
  // Without a skybox the current sky stays.
  if (Skybox) Environment::Current().Sky = Skybox;
}

DESCRIBE(DavezEdovUzudeAdsManager)
DESCRIBE(DavezEdovUzudeMenuAds)
DESCRIBE(DavezEdovUzudePlayAds)
DESCRIBE(DavezEdovUzudeOverAds)
