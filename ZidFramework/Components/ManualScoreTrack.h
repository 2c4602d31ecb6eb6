#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "Engine/Scene/Component.h"

// A stretch of a track that is worth something.
class ManualScoreTrackChunk : public engine::Component {
 public:
  engine::Ref<engine::Transform> StartTransform;
  float Value = 20;
  float Size = 1;  // its length along z, before the scale

  float GetFinalSize() const { return Size * StartTransform->GetWorldScale().z; }
  COMPONENT(ManualScoreTrackChunk, engine::Component)
};

// A row of them along z, as at the end of a runner's level.
class ManualScoreTrackController : public engine::Component {
 public:
  std::vector<engine::Ref<ManualScoreTrackChunk>> TrackChunkTransformList;

  float GetScoreForPosition(const engine::Vector3& position) const;  // -1 beyond the end

  // Of a to the line through b and c, and of the nearest point there to b.
  static float DistanceOfPointToLine(const engine::Vector3& a, const engine::Vector3& b, const engine::Vector3& c);
  static float DistanceOfPointToLineStart(const engine::Vector3& a, const engine::Vector3& b, const engine::Vector3& c);
  COMPONENT(ManualScoreTrackController, engine::Component)
};
