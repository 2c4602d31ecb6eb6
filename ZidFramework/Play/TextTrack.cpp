/*
 * Turns a level's text into entries on a straight track, sizes the floor and markers to match, and
 * turns runners as they move. ParseLevelData splits the text into a grid, works out a position for
 * each cell and hands both to the derived record's ReadCell.
 */
#include "ZidFramework/Play/TextTrack.h"

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(TextTrackSerializable, FIELDS(LevelLength, LevelWidth))

void TextTrackSerializable::ParseLevelData() {
  ClearEntries();
  const TextGrid grid(LevelDataAreaString, TabReplacementSeparatorToken);
  for (int i = 0; i < grid.GetRowCount(); ++i)
    for (int j = 0; j < grid.GetColumnCount(i); ++j) {
      const std::string_view cell = grid.At(i, j);
      // The first row's column count sets the spacing for all rows, so equal columns line up
      // across lanes.
      const Vector3 position = WorldPositionFromStringPosition(i, j, grid.GetColumnCount(), grid.GetRowCount());
      // The empty check must come first: ReadCell may read the first character.
      if (cell.empty() || !ReadCell(cell, position))
        LogAboutLevel(LogLevel::Error,
                      Join("Skipped \"", cell, "\" in row ", i + 1, ", cell ", j + 1, " of the level's text"));
    }
}

void TextTrackSerializable::ConvertString() {
  ReplaceTabsWithSeparatorToken();
  ConvertStringsToData();
}

Vector3 TextTrackSerializable::WorldPositionFromStringPosition(int i, int j, int length, int width) const {
  // Rows are lanes, so the row count, here `width`, goes in as the lane count.
  return TrackPosition(i, j, width, length, LevelWidth, LevelLength) * GetPositionScale();
}

DESCRIBE(TextTrackBuilder, FIELDS(_floorTransform, _startTransform, _goalTransform))

void TextTrackBuilder::LayTrack(const TextTrackSerializable& level, float metresPerUnit) {
  _floorTransform->SetLocalScale({level.LevelWidth, _floorTransform->GetLocalScale().y, level.LevelLength});
  for (const Ref<Transform>& marker : {_startTransform, _goalTransform}) {
    const Vector3 scale = marker->GetLocalScale();
    marker->SetLocalScale({level.LevelWidth, scale.y, scale.z});
  }
  // With a length of 50 and 2 metres per unit, the goal stands 100 ahead of the floor's origin.
  _goalTransform->SetPosition(_floorTransform->GetPosition() + Vector3::Forward * (level.LevelLength * metresPerUnit));
}

void TurnAlongMovement(Transform& runner, Vector3& lastPosition, float leastDistance, float lerpSpeed) {
  const Vector3 way = runner.GetPosition() - lastPosition;
  // The angle has no side of its own, so the sign of x gives it: a way of (-1, 0, 1) yields -45
  // degrees.
  const float yaw = way.Length() > leastDistance ? Angle(Vector3::Forward, way) * Sign(way.x) : 0;
  runner.SetRotation(Nlerp(runner.GetRotation(), Quaternion::Euler(0, yaw, 0), lerpSpeed * Time::Step));
  lastPosition = runner.GetPosition();
}
