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
// OnLateFrame. Switched off, the figure holds its pose; on an object that was deactivated, it begins anew.
//
// States and parameters are called by name or id. One that it doesn't have is harmless, and so is an animator without a
// controller.
class Animator : public Component {
 public:
  Ref<AnimatorController> Controller;
  float Speed = 1;              // 0 holds the pose
  bool ApplyRootMotion = true;  // clips with Travel move the object; OnAnimatorMove on the object takes that over

  void Play(AnimatorId state);  // on the first layer that has it; goes on if it is being played
  // From that point of the clip, 0 to 1. State 0 is the one being played.
  void PlayAt(AnimatorId state, int layer, float normalizedTime = 0);
  // The new state is the current one at once. The duration is a share of the length of the state that is left.
  void CrossFade(AnimatorId state, float normalizedDuration, int layer = -1, float normalizedTime = 0);
  void CrossFadeInSeconds(AnimatorId state, float seconds, int layer = -1, float normalizedTime = 0);
  void SetTime(float seconds);  // puts every layer there in its clip

  AnimatorStateInfo GetCurrentState(int layer = 0) const;
  bool IsPlaying(AnimatorId state, int layer = 0) const { return GetCurrentState(layer).IsName(state); }
  bool HasState(AnimatorId state, int layer = 0) const;

  // Parameters are numbers; one that was never set is 0.
  void SetFloat(AnimatorId parameter, float value) { Find(parameter).value = value; }
  void SetInt(AnimatorId parameter, int value) { SetFloat(parameter, static_cast<float>(value)); }
  void SetBool(AnimatorId parameter, bool value) { SetFloat(parameter, value ? 1 : 0); }
  float GetFloat(AnimatorId parameter) const;
  int GetInt(AnimatorId parameter) const { return static_cast<int>(GetFloat(parameter)); }
  bool GetBool(AnimatorId parameter) const { return GetFloat(parameter) != 0; }
  void SetTrigger(AnimatorId parameter);  // true until a transition has used it
  void ResetTrigger(AnimatorId parameter) { SetFloat(parameter, 0); }

  int FindLayer(std::string_view name) const;  // -1 if there is none
  float GetLayerWeight(int layer) const;
  void SetLayerWeight(int layer, float weight);

  // This frame's root motion, in the world. For OnAnimatorMove, which moves the object as it likes.
  const Vector3& GetStepMove() const { return _stepMove; }
  const Quaternion& GetStepTurn() const { return _stepTurn; }

  COMPONENT(Animator, Component)

 protected:
  void OnDisabled() override;

 private:
  friend void AnimateAll();
  struct Parameter {
    AnimatorId id;
    float value = 0;
    bool isTrigger = false;
  };
  struct Playing;  // a state on its way
  struct Layer;
  struct Rig;  // the parts that the controller's clips move

  Parameter& Find(AnimatorId parameter);
  void Prepare();

  std::vector<Parameter> _parameters;
  std::vector<Layer> _layers;
  std::shared_ptr<Rig> _rig;
  Ref<AnimatorController> _prepared;
  Vector3 _stepMove;
  Quaternion _stepTurn;
};

}  // namespace engine
