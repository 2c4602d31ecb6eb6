/*
 * Fills a level's three lanes with copies of templates when the level starts, either at even steps
 * of two beats or at the times of chosen notes. Each spawn point in a copied formation then draws
 * its own enemy and tells it which formation it belongs to. A separate authoring component records
 * its position at each tap of the space key and draws those places next to the beats. Its beat
 * marks and the placement by tempo both take their step from BeatLength, so they agree when given
 * the same tempo and speed.
 */
#include "Games/RededaruVaridiz/RededaruVaridizPlacement.h"

#include "Engine/Math/Random.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Scene.h"
#include "Games/RededaruVaridiz/RededaruVaridizWarrior.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

namespace {

// In metres; 0 where the tempo or the speed gives none.
float BeatLength(int beatsPerMinute, float speed) {
  // Both numbers are integers, so the tempo is cut to whole beats a second: 150 beats a minute
  // count as 2, and at a speed of 8 a beat is 4 metres long. Below 60 the divisor would be 0.
  return beatsPerMinute >= 60 && speed > 0 ? speed / (beatsPerMinute / 60) : 0;
}

}  // namespace

DESCRIBE(NoteInfo, FIELDS(NoteNumber, Time, Length, TimeMetric, LengthMetric))

DESCRIBE(RededaruVaridiz_EnemyPosGenerator,
         FIELDS(IsManualSpawn, Formations, Obstacles, SkipRythimUnits, StartPos, ObstacleRythm, RandomSetObstacles,
                RandomChancesPercent, LinePositions, MusicBPM, PlayerSpeed, LvlLength, LvlYpos, StartOffset,
                PathInAssets, SpawnEnemyNote, DurationMidi, DurationMetric, NoteInfoListCount, NoteCount, RestCount,
                DistancePerSecond, NoteInfoList))

void RededaruVaridiz_EnemyPosGenerator::SpawnFormations() {
  if (Formations.empty() || LinePositions.size() < 3) return LogError("Formations need templates and three lanes");
  if (IsManualSpawn) {
    SpawnByTempo();
  } else {
    SpawnByNotes();
  }
}

void RededaruVaridiz_EnemyPosGenerator::SpawnByTempo() {
  const float step = 2 * BeatLength(MusicBPM, PlayerSpeed);
  if (step <= 0) return LogError("Formations by tempo need at least 60 beats a minute and a speed above 0");
  // The condition tests the place one step before the one that is filled. With StartPos 0, a step
  // of 8 and LvlLength 20, formations stand at 8, 16 and 24.
  for (int i = 0; StartPos + i * step < LvlLength; ++i) {
    const Ref<SceneObject> formation = ListUtilityZid::GetAtRandomIndex(Formations);
    Place(formation, Random::Range(0, 3), StartPos + (i + 1) * step);
  }
}

void RededaruVaridiz_EnemyPosGenerator::SpawnByNotes() {
  const bool hasRhythm = RandomSetObstacles || ObstacleRythm > 0;
  if (!hasRhythm) LogError("Obstacles need a rhythm of 1 or more");
  int lane = 1, runCount = 0;
  for (int i = 0; i < std::ssize(NoteInfoList); ++i) {
    if (NoteInfoList[i].NoteNumber != SpawnEnemyNote) continue;
    lane = DrawNextLane(lane, runCount);
    Place(ListUtilityZid::GetAtRandomIndex(Formations), lane, GetZ(i));
    // The first four entries get no obstacle, which also keeps the entry - 1 in SpawnObstacle
    // inside the list. hasRhythm keeps a rhythm of 0 away from the modulo there.
    if (i >= 4 && hasRhythm) SpawnObstacle(i, lane);
    // Comes on top of the loop's own increment: with 2, a formation at entry 5 makes entry 8 the
    // next one looked at. A negative value counts as 0, or the loop could go back.
    i += std::max(SkipRythimUnits, 0);
  }
}

void RededaruVaridiz_EnemyPosGenerator::SpawnObstacle(int entry, int formationLane) {
  const bool isDue = RandomSetObstacles ? Random::Value() <= RandomChancesPercent : entry % ObstacleRythm == 0;
  if (!isDue || Obstacles.empty()) return;
  const Ref<SceneObject> obstacle = ListUtilityZid::GetAtRandomIndex(Obstacles);
  const int free = Random::Range(0, 2);
  // Stepping over the formation's lane leaves the other two equally likely: with the formation in
  // lane 1, 0 stays 0 and 1 becomes 2.
  Place(obstacle, free < formationLane ? free : free + 1, GetZ(entry - 1));
}

// Never from one side straight to the other, and never for long in one lane.
int RededaruVaridiz_EnemyPosGenerator::DrawNextLane(int lane, int& runCount) {
  const int drawn = Random::Range(lane == 2 ? 1 : 0, lane == 0 ? 2 : 3);
  // A side lane holds at most three formations in a row, then the middle follows. The fourth
  // repeat in the middle draws afresh from all three lanes, so it may still stay there.
  if (drawn == lane && ++runCount < (lane == 1 ? 4 : 3)) return lane;
  runCount = 0;
  if (drawn != lane) return drawn;
  return lane == 1 ? Random::Range(0, 3) : 1;
}

void RededaruVaridiz_EnemyPosGenerator::Place(const Ref<SceneObject>& original, int lane, float z) {
  Copy(original, Vector3(LinePositions[lane], LvlYpos, z), Quaternion::Identity, &GetTransform());
}

DESCRIBE(RededaruVaridiz_RandomSpawner, FIELDS(EnemyTemplates))

void RededaruVaridiz_RandomSpawner::OnFirstFrame() {
  if (EnemyTemplates.empty()) return LogError("The spawn point ", GetObject().Name, " has no enemies");
  const Ref<SceneObject> enemy = Copy(ListUtilityZid::GetAtRandomIndex(EnemyTemplates), &GetTransform());
  enemy->Find<RededaruVaridiz_EnemyController>()->Formation = &GetTransform().GetParent()->GetObject();
}

DESCRIBE(RythmUnit, FIELDS(Time, Z_Distance))
DESCRIBE(RythimUnitsDataSO, FIELDS(RythmUnits))

DESCRIBE(RededaruVaridiz_RythmProducer,
         FIELDS(RythmUnits, Z_positionOffset, DataSO, MusicBPM, PlayerSpeed, LvlLength, _cubeDimensions, StartPos))

void RededaruVaridiz_RythmProducer::OnFrame() {
  if (!Input::IsKeyPressed(KeyCode::Space)) return;
  RythmUnit& tap = RythmUnits.emplace_back();
  tap.Time = _timer;
  tap.Z_Distance = GetTransform().GetPosition().z;
}

void RededaruVaridiz_RythmProducer::OnDisabled() {
  // The new taps replace the stored list as a whole; a run without taps leaves it as it was.
  if (DataSO && !RythmUnits.empty()) DataSO->RythmUnits = RythmUnits;
}

void RededaruVaridiz_RythmProducer::OnDrawLines() {
  if (!DataSO || DataSO->RythmUnits.empty()) return;
  const auto mark = [this](float z) { Lines::FilledBox({0, 1, z + Z_positionOffset}, _cubeDimensions); };
  Lines::Color = Color::Yellow;
  for (const RythmUnit& tap : DataSO->RythmUnits) mark(tap.Z_Distance);
  Lines::Color = Color::Red;
  const float step = BeatLength(MusicBPM, PlayerSpeed);
  for (int i = 0; step > 0 && StartPos + i * step < LvlLength; ++i) mark(StartPos + (i + 1) * step);
}
