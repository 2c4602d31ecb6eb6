/*
 * Finds the value of the track chunk at a position by walking along the chunks' lengths, and
 * measures distances to a line.
 */
#include "ZidFramework/Components/ManualScoreTrack.h"

using namespace engine;

DESCRIBE(ManualScoreTrackChunk, FIELDS(StartTransform, Value, Size))

DESCRIBE(ManualScoreTrackController, FIELDS(TrackChunkTransformList))

float ManualScoreTrackController::GetScoreForPosition(const Vector3& position) const {
  if (TrackChunkTransformList.empty()) return -1;
  // Only the first chunk's position counts; the others are taken to follow without gaps, in list
  // order. With a start at 10 and two chunks of length 5, z 17 leaves 7, then 2, then -3: the
  // second chunk's value.
  float left = position.z - TrackChunkTransformList.front()->StartTransform->GetPosition().z;
  for (const auto& chunk : TrackChunkTransformList) {
    left -= chunk->GetFinalSize();
    // A shared border belongs to the earlier chunk, and a position before the start gets the first
    // chunk's value.
    if (left <= 0) return chunk->Value;
  }
  return -1;
}

float ManualScoreTrackController::DistanceOfPointToLine(const Vector3& a, const Vector3& b, const Vector3& c) {
  return (a - b - Project(a - b, c - b)).Length();
}
float ManualScoreTrackController::DistanceOfPointToLineStart(const Vector3& a, const Vector3& b, const Vector3& c) {
  return Project(a - b, c - b).Length();
}
