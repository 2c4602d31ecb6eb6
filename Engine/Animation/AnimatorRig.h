#pragma once

#include <vector>

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Transform.h"

namespace engine {

class SkinnedMeshRenderer;

// The parts of one figure that its controller's clips move, and where they stand by themselves.
class AnimatorRig {
 public:
  AnimatorRig(const Transform& root, const AnimatorController& controller);

  // A pose is put together layer by layer, each from the states it plays, and then shown.
  void BeginPose();
  void BeginLayer();
  // Covers what the layer has so far; time in passes. No clip is one that names nothing.
  void Add(const AnimationClip* clip, double time, float weight);
  void EndLayer(float weight);
  void Show() const;
  void Restore() const;  // as the parts stood before
  // While its figure is being copied: from now on it moves the parts of the copy, which has this root.
  void MoveToCopy(const Transform& root);

 private:
  struct Pose {
    Vector3 move;
    Quaternion turn;
    Vector3 scale{1, 1, 1};
    static Pose Blend(const Pose& from, const Pose& to, float weight);
  };
  struct Part {
    Ref<Transform> transform;
    Vector3 position;
    Quaternion rotation;
    Vector3 scale;
    bool isMoved = false, isTurned = false, isScaled = false;  // by any clip; the rest is left alone
    bool isRestKnown = false;
    void Restore() const;
  };
  struct Number {  // a blend shape's percentage, or a field
    Ref<Component> owner;
    float* field = nullptr;
    int blendShape = -1;
    float rest = 0;
    float Get() const;
    void Set(float value) const;
  };
  struct Bound {  // which parts and numbers a clip means, in the order of its swings and tracks; -1 for none
    const AnimationClip* clip;
    std::vector<int> parts;
    std::vector<int> numbers;
  };
  template <class T>
  struct Values {
    std::vector<T> below;       // what the layers so far make
    std::vector<T> layer;       // and what this one makes of it
    std::vector<T> sample;      // of one clip
    std::vector<char> isNamed;  // by that clip
  };

  void Bind(const AnimationClip& clip, const Transform& root);
  int FindPart(const std::string& name, const Transform& root);
  int FindNumber(const AnimationTrack& track, const Transform& part);
  void Sample(const AnimationClip& clip, float seconds);

  std::vector<Part> _parts;
  std::vector<Number> _numbers;
  std::vector<Bound> _clips;
  Values<Pose> _poses;
  Values<float> _amounts;
};

}  // namespace engine
