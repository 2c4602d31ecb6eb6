#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Animation/AnimatorController.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Component.h"

namespace engine {

// What a layer is playing.
struct AnimatorStateInfo {
  AnimatorId Id;             // of the state's name; none if nothing is played
  float NormalizedTime = 0;  // passes of the clip: 1.5 is half through the second one
  float Length = 0;          // seconds
  bool IsName(AnimatorId name) const { return Id == name; }
};

// Moves the object and what is below it through the states of its controller, after every OnFrame and before every
// OnLateFrame. Switched off, the figure holds its pose; on an object that was deactivated, it begins anew, and so
// does the copy of a moving figure.
//
// States and parameters are called by name or id. One that it doesn't have is harmless, and so is an animator without a
// controller.
class Animator : public Component {
 public:
  Ref<AnimatorController> Controller;
  float Speed = 1;              // 0 holds the pose
  bool ApplyRootMotion = true;  // clips with Travel move the object; OnAnimatorMove on the object takes that over

  void Play(AnimatorId state);               // on the first layer that has it; goes on if it is being played
  void PlayOn(AnimatorId state, int layer);  // likewise, on this layer; below 0 on the first that has it
  // From that point of the clip, 0 to 1. State 0 is the one being played.
  void PlayAt(AnimatorId state, int layer, float normalizedTime = 0);
  // The new state is the current one at once. The duration is a share of the length of the state that is left.
  // Goes on if it is being played, unless another point to begin at is named.
  void CrossFade(AnimatorId state, float normalizedDuration, int layer = -1, float normalizedTime = 0);
  void CrossFadeInSeconds(AnimatorId state, float seconds, int layer = -1, float normalizedTime = 0);
  void SetTime(float seconds);  // puts every layer there in its clip

  AnimatorStateInfo GetCurrentState(int layer = 0) const;  // before its first frame: the one it will begin in
  bool IsPlaying(AnimatorId state, int layer = 0) const { return GetCurrentState(layer).IsName(state); }
  bool HasState(AnimatorId state, int layer = 0) const;

  // Parameters are numbers; one that was never set is 0.
  void SetFloat(AnimatorId parameter, float value) { Set(parameter, value, false); }
  void SetInt(AnimatorId parameter, int value) { SetFloat(parameter, static_cast<float>(value)); }
  void SetBool(AnimatorId parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
  float GetFloat(AnimatorId parameter) const;
  int GetInt(AnimatorId parameter) const { return static_cast<int>(GetFloat(parameter)); }
  bool GetBool(AnimatorId parameter) const { return GetFloat(parameter) != 0; }
  void SetTrigger(AnimatorId parameter) { Set(parameter, 1, true); }  // true until a transition has used it
  void ResetTrigger(AnimatorId parameter) { SetFloat(parameter, 0); }

  int FindLayer(std::string_view name) const;  // -1 if there is none
  float GetLayerWeight(int layer) const;
  void SetLayerWeight(int layer, float weight);

  // This frame's root motion, in the world. For OnAnimatorMove, which moves the object as it likes. A layer covers that
  // of the layers before it only with clips that travel.
  const Vector3& GetStepMove() const { return _stepMove; }
  const Quaternion& GetStepTurn() const { return _stepTurn; }

  static void AnimateAll();  // one frame further, by the engine

  COMPONENT(Animator, Component)

  void OnDisabled() override;
  void OnCopied(const Component& original) override;

 private:
  struct Parameter {
    AnimatorId id;
    float value = 0;
    bool isTrigger = false;
  };
  struct Playing {  // a state on its way
    const AnimatorState* state = nullptr;
    double time = 0;  // in passes of its clip
    float fade = 0;   // seconds until it covers what was played before
    float faded = 0;
    double start = 0;     // the time it began at
    long long since = 0;  // the frame in which it began
    bool isNew = true;    // its behaviours haven't heard of it
    bool isAtStart = true;
    float GetCover() const { return faded < fade ? faded / fade : 1; }
  };
  struct Travel {  // in the object's own axes
    Vector3 move;
    float turn = 0;  // degrees
    void Cover(const Travel& other, float weight);
  };
  struct Layer {
    float weight = 1;
    std::vector<Playing> playing;         // the current state is the last one; those before it are being covered
    const AnimatorState* told = nullptr;  // whose behaviours were told that it was entered
  };

  void Set(AnimatorId parameter, float value, bool isTrigger);
  void Prepare();
  int FindLayerWith(AnimatorId state) const;
  void Enter(AnimatorId state, int layer, double time, float fade);
  void Advance(float seconds);
  void AdvanceLayer(Layer& layer, float seconds, Travel& travel, std::vector<const AnimationCall*>& calls);
  float AdvanceState(Playing& playing, float seconds, std::vector<const AnimationCall*>& calls);
  double GetClipTime(const Playing& playing) const;
  void PoseLayer(const Layer& layer);
  void FollowTransitions(int layer);
  bool Take(const AnimatorTransition& transition, int layer, bool isFromAny);
  void TellBehaviours(Layer& layer);
  void MoveObject();

  std::vector<Parameter> _parameters;
  std::vector<Layer> _layers;
  Ref<AnimatorController> _prepared;        // the controller that the layers play
  std::shared_ptr<class AnimatorRig> _rig;  // the parts that its clips move
  Vector3 _stepMove;
  Quaternion _stepTurn;
};

}  // namespace engine
