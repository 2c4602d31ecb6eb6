#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "Engine/Animation/AnimationClip.h"

namespace engine {

class Animator;

// The name of a state or parameter as a number, the same in every run. Whoever uses one often may look it up once.
class AnimatorId {
 public:
  constexpr AnimatorId() = default;
  constexpr AnimatorId(int hash) : Hash(hash) {}
  constexpr AnimatorId(const char* name) : AnimatorId(std::string_view(name)) {}
  AnimatorId(const std::string& name) : AnimatorId(std::string_view(name)) {}
  constexpr AnimatorId(std::string_view name) {
    unsigned hash = name.empty() ? 0 : 2166136261u;
    for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619u;
    Hash = static_cast<int>(hash);
  }

  int Hash = 0;  // 0 is no name

  constexpr bool operator==(const AnimatorId&) const = default;
};
ENGINE_PLAIN_VALUE(AnimatorId)

// What must be true of a parameter: "Run", "not Run", "Speed > 0.1" (also < >= <= == !=).
struct AnimatorCondition {
  enum class Test { Above, Below, AtLeast, AtMost, Equal, Different };
  AnimatorId Parameter;
  Test Is = Test::Different;
  float Value = 0;
};
ENGINE_PLAIN_VALUE(AnimatorCondition)

// Leads from one state to another as soon as its conditions hold; triggers among them are used up.
struct AnimatorTransition {
  std::string To;
  std::vector<AnimatorCondition> When;  // all of them; none: at the state's end
  bool AtEnd = false;                   // not before the clip has run through
  float Seconds = 0.1f;                 // of cross-fade
  RECORD(AnimatorTransition)
};

// Told when an animator enters and leaves the states that it stands in. Shared by all who use the controller.
class StateBehaviour {
 public:
  virtual ~StateBehaviour() = default;
  virtual void OnStateEntered(Animator& animator) {}
  virtual void OnStateLeft(Animator& animator) {}
  POLYMORPHIC_RECORD(StateBehaviour)
};

struct AnimatorState {
  std::string Name;  // none: that of its clip
  Ref<AnimationClip> Clip;
  float Speed = 1;
  AnimatorId SpeedParameter;   // multiplies the speed, if named
  AnimatorId OffsetParameter;  // how far a looping clip is ahead, 0 to 1, if named: a crowd walks out of step
  std::vector<AnimatorTransition> Next;
  std::vector<Owned<StateBehaviour>> Behaviours;
  AnimatorId GetId() const { return Name.empty() && Clip ? Clip->Name : Name; }
  RECORD(AnimatorState)
};

struct AnimatorLayer {
  std::string Name;
  float Weight = 1;                         // how much it covers what the layers before it do
  std::vector<AnimatorState> States;        // it begins in the first
  std::vector<AnimatorTransition> FromAny;  // from every state but the one it leads to
  RECORD(AnimatorLayer)
};

struct AnimatorParameter {
  std::string Name;
  float Value = 0;
  RECORD(AnimatorParameter)
};

// Which movements a figure has, and what leads from one to the next:
//
//   AnimatorController:
//     States:
//       - { Name: Idle, Clip: Breathe, Next: { To: Move, When: Speed > 0.1 } }
//       - { Name: Move, Clip: Walk, SpeedParameter: Speed, Next: { To: Idle, When: Speed <= 0.1 } }
//       - { Name: Hit, Clip: Stagger, Next: { To: Idle } }
//     FromAny: { To: Hit, When: Hit }
//
// It is its own first layer. A layer moves only the parts that its states' clips name.
class AnimatorController final : public Asset, public AnimatorLayer {
 public:
  std::vector<AnimatorLayer> Layers;          // over the first one
  std::vector<AnimatorParameter> Parameters;  // only those that don't begin at 0 need to be named

  int CountLayers() const { return 1 + static_cast<int>(Layers.size()); }
  const AnimatorLayer& GetLayer(int index) const {
    return index == 0 ? *this : Layers[static_cast<std::size_t>(index - 1)];
  }

  void Read(const ContentNode& node, ContentReader& reader) override;  // refuses a transition that leads nowhere

  const Type& GetType() const override { return Describe(); }
  static const Type& Describe();
  using Self = AnimatorController;
  using Super = Asset;
};

}  // namespace engine
