#pragma once

#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Vector.h"

namespace engine {

// Three numbers over time, smooth between the keys. In content `[0, 90, 0]` for a pose that is held, or
// `{ 0: [0, 0, 0], 0.4: [0, 90, 0] }`, each by its second.
class VectorCurve {
 public:
  Curve x, y, z;

  bool IsEmpty() const { return x.GetKeys().empty(); }
  Vector3 Evaluate(float time) const { return {x.Evaluate(time), y.Evaluate(time), z.Evaluate(time)}; }
};
ENGINE_PLAIN_VALUE(VectorCurve)

// Parts that swing to and fro about their place: enough for walking, breathing, waving.
struct AnimationSwing {
  std::vector<std::string> Parts;
  Vector3 Turn;     // degrees to one side; the same to the other
  Vector3 Move;     // units
  Vector3 Scale;    // share of its size
  float Times = 1;  // swings in one pass of the clip
  float Shift = 0;  // where in the swing the clip begins, 0 to 1
  RECORD(AnimationSwing)
};

// What happens to one part over the clip.
struct AnimationTrack {
  std::string Part;        // a child's name or path; none is the animated object itself
  VectorCurve Move;        // units away from its place
  VectorCurve Turn;        // degrees away from it
  VectorCurve Scale;       // times its size
  std::string BlendShape;  // of the part's skinned mesh, by name; Value is its percentage
  std::string Field;       // "Light.Intensity": any number that can be set on the part; Value is what it is
  Curve Value;
  RECORD(AnimationTrack)
};

// Calls an operation of that name on the animated object.
struct AnimationCall {
  float At = 0;  // seconds into the clip
  std::string Call;
  RECORD(AnimationCall)
};

// A movement. It moves parts away from where they stand, so that one clip serves figures of every build. A part that
// a figure doesn't have is left out, with an error in the log unless the clip allows for that.
//
//   AnimationClip:
//     Length: 0.8
//     Loops: true
//     Travel: [0, 0, 1.2]
//     Swings:
//       - { Parts: [LegL, ArmR], Turn: [35, 0, 0] }
//       - { Parts: [LegR, ArmL], Turn: [-35, 0, 0] }
//     Calls: { At: 0.4, Call: PlayStepSound }
class AnimationClip final : public Asset {
 public:
  float Length = 1;  // seconds
  bool Loops = false;
  Vector3 Travel;             // root motion: how far one pass takes the object, in its own axes
  float TravelTurn = 0;       // and how far it turns it, in degrees about up
  bool MayLackParts = false;  // it is meant for figures with fewer parts too
  std::vector<AnimationSwing> Swings;
  std::vector<AnimationTrack> Tracks;
  std::vector<AnimationCall> Calls;

  bool Travels() const { return Travel != Vector3::Zero || TravelTurn != 0; }

  ASSET(AnimationClip, Asset)
};

}  // namespace engine
