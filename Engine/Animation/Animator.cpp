/*
 * Plays a controller's states on a figure: it moves clip times on, follows transitions, blends
 * poses layer by layer and moves the object by the travel of its clips. Advance drives a frame and
 * takes the layers in order, so a later layer's pose and travel go over those of the earlier ones.
 * Play, Set and their like work on _layers and _parameters, and the figure shows the result at the
 * next Advance. They run Prepare first, since a new controller throws both away. _rig does the
 * posing, and OnAnimatorMove, behaviours and clip calls run only once the pose is shown.
 */
#include "Engine/Animation/Animator.h"

#include <algorithm>

#include "Engine/Animation/AnimatorRig.h"
#include "Engine/Scene/Time.h"
#include "Engine/Scene/World.h"

namespace engine {

namespace {

// Lets events that tell a text choose the state or the trigger.
template <void (Animator::*method)(AnimatorId)>
Operation TakingText(std::string_view name) {
  // The method is a template argument, so the lambda needs to capture nothing. The string turns
  // into an AnimatorId, its hash, on the way into the method.
  return {name, &kFieldType<std::string>, [](void* animator, const void* text) {
            (static_cast<Animator*>(animator)->*method)(*static_cast<const std::string*>(text));
          }};
}

}  // namespace

DESCRIBE(Animator, FIELDS(Controller, Speed, ApplyRootMotion), OPERATIONS(Play, SetTrigger, ResetTrigger),
         (Operations{{TakingText<&Animator::Play>("Play"), TakingText<&Animator::SetTrigger>("SetTrigger")}}))

namespace {

constexpr std::size_t kMostBlended = 8;  // states of a layer that fade into each other

// Equal and Different compare floats exactly. That suits switches and triggers, which are stored
// as 1 and 0; a number that is computed rarely hits such a value.
bool Holds(const AnimatorCondition& condition, float value) {
  switch (condition.Is) {
    case AnimatorCondition::Test::Above:
      return value > condition.Value;
    case AnimatorCondition::Test::Below:
      return value < condition.Value;
    case AnimatorCondition::Test::AtLeast:
      return value >= condition.Value;
    case AnimatorCondition::Test::AtMost:
      return value <= condition.Value;
    case AnimatorCondition::Test::Equal:
      return value == condition.Value;
    case AnimatorCondition::Test::Different:
      return value != condition.Value;
  }
  return false;
}

// A state without a clip counts as ended from its start, a looping one never does.
bool HasEnded(const AnimatorState& state, double time) { return !state.Clip || (!state.Clip->Loops && time >= 1); }
float GetLength(const AnimatorState& state) { return state.Clip ? state.Clip->Length : 0; }

}  // namespace

// ---------------------------------------------------------------------------------------------------------- parameters

void Animator::Set(AnimatorId parameter, float value, bool isTrigger) {
  // Has to come first: Prepare clears _parameters for a new controller, and a value stored before
  // that would be lost at the next frame.
  Prepare();
  for (Parameter& known : _parameters)
    if (known.id == parameter) {
      known = {parameter, value, isTrigger};
      return;
    }
  // Parameters that the controller doesn't list are kept too, so its conditions can still read
  // them.
  _parameters.push_back({parameter, value, isTrigger});
}

float Animator::GetFloat(AnimatorId parameter) const {
  for (const Parameter& known : _parameters)
    if (known.id == parameter) return known.value;
  return 0;
}

// -------------------------------------------------------------------------------------------------------------- states

// Begins in the first state of each layer, as often as it gets a controller.
void Animator::Prepare() {
  // A controller has at least one layer, so empty _layers under the same controller mean that the
  // animation was reset and must begin anew.
  if (_prepared == Controller && (!_layers.empty() || !Controller)) return;
  // The rig belongs to the old controller's clips. The parts go back to rest before it is dropped,
  // or the next rig would take the last pose for their rest. After a mere reset the rig stays, and
  // with it the rest it knows.
  if (_prepared != Controller && _rig) {
    _rig->Restore();
    _rig = nullptr;
  }
  _prepared = Controller;
  _layers.clear();
  _parameters.clear();
  if (!Controller) return;
  for (const AnimatorParameter& parameter : Controller->Parameters)
    _parameters.push_back({parameter.Name, parameter.Value});
  for (int i = 0; i < Controller->CountLayers(); ++i) {
    const AnimatorLayer& layer = Controller->GetLayer(i);
    _layers.push_back({layer.Weight, {}});
    // A layer without states keeps an empty playing list. Any other has at least one entry from
    // here on, which is why callers may use back() once HasState has found something.
    if (!layer.States.empty()) Enter(layer.States.front().GetId(), i, 0, 0);
  }
}

// The first layer wins if several have the state. The -1 for none may be passed on as it is:
// HasState and Enter both turn it down.
int Animator::FindLayerWith(AnimatorId state) const {
  for (int i = 0; i < static_cast<int>(_layers.size()); ++i)
    if (HasState(state, i)) return i;
  return -1;
}

bool Animator::HasState(AnimatorId state, int layer) const {
  if (!Controller || layer < 0 || layer >= Controller->CountLayers()) return false;
  const std::vector<AnimatorState>& states = Controller->GetLayer(layer).States;
  return std::any_of(states.begin(), states.end(), [&](const AnimatorState& known) { return known.GetId() == state; });
}

// Appends the state as the layer's current one; nothing happens if the layer or the state doesn't
// exist. The entry points into the controller's own States, so that list must not change while it
// is played.
void Animator::Enter(AnimatorId state, int layer, double time, float fade) {
  if (layer < 0 || layer >= static_cast<int>(_layers.size())) return;
  std::vector<Playing>& playing = _layers[layer].playing;
  if (state == AnimatorId() && !playing.empty()) state = playing.back().state->GetId();
  for (const AnimatorState& known : Controller->GetLayer(layer).States) {
    if (known.GetId() != state) continue;
    // Without a fade nothing of the old states would be seen, so they go at once.
    if (fade <= 0) playing.clear();
    // The oldest one gives way. The next one becomes the first and then counts in full, whatever
    // its own fade says.
    if (playing.size() == kMostBlended) playing.erase(playing.begin());
    playing.push_back({&known, time, fade, 0, time, Time::Frame});
    return;
  }
}

void Animator::Play(AnimatorId state) { PlayOn(state, -1); }
void Animator::PlayOn(AnimatorId state, int layer) {
  Prepare();
  if (layer < 0) layer = FindLayerWith(state);
  if (!HasState(state, layer)) return;
  const Playing& current = _layers[layer].playing.back();
  // A clip that doesn't loop and stands at 1 or later starts again, and so does a state without a
  // clip. A walk that loops at 7.3 just goes on.
  if (current.state->GetId() != state || HasEnded(*current.state, current.time)) Enter(state, layer, 0, 0);
}
void Animator::PlayAt(AnimatorId state, int layer, float normalizedTime) {
  Prepare();
  Enter(state, layer, normalizedTime, 0);
}
void Animator::CrossFade(AnimatorId state, float normalizedDuration, int layer, float normalizedTime) {
  Prepare();
  // The share is of the state being left, so its length is needed before Enter makes the new one
  // current. With 0.25 and a clip of 2 seconds the fade takes 0.5 seconds; without a clip the
  // length is 0 and the change is immediate.
  const float length = GetCurrentState(layer < 0 ? FindLayerWith(state) : layer).Length;
  CrossFadeInSeconds(state, normalizedDuration * length, layer, normalizedTime);
}
void Animator::CrossFadeInSeconds(AnimatorId state, float seconds, int layer, float normalizedTime) {
  Prepare();
  if (layer < 0) layer = FindLayerWith(state);
  if (HasState(state, layer)) {
    Playing& current = _layers[layer].playing.back();
    // Unlike in PlayOn, a state without a clip isn't over here, so asking for it again leaves it
    // alone.
    const bool isOver = current.state->Clip && HasEnded(*current.state, current.time);
    // Comparing with the start lets a caller repeat the same request each frame: a fade to 0.5
    // begins once, as start stays 0.5 while time runs on.
    if (current.state->GetId() == state && !isOver && (normalizedTime == 0 || normalizedTime == current.start)) {
      // A fade of 0 makes GetCover return 1, so the next AdvanceLayer drops the states underneath.
      if (seconds <= 0) current.fade = 0;
      return;
    }
  }
  Enter(state, layer, normalizedTime, seconds);
}

void Animator::SetTime(float seconds) {
  Prepare();
  // States that are fading out are moved too. Second 3 of a 2-second clip becomes 1.5 passes.
  // Calls that are jumped over aren't made, because AdvanceState looks only from the new time on.
  for (Layer& layer : _layers)
    for (Playing& playing : layer.playing)
      if (const float length = GetLength(*playing.state); length > 0) playing.time = seconds / length;
}

AnimatorStateInfo Animator::GetCurrentState(int layer) const {
  if (!Controller || layer < 0 || layer >= Controller->CountLayers()) return {};
  // Being const, this can't prepare the layers, so it answers with what Prepare would enter: the
  // first state at time 0.
  if (_layers.empty() || _prepared != Controller) {
    const std::vector<AnimatorState>& states = Controller->GetLayer(layer).States;
    return states.empty() ? AnimatorStateInfo{} : AnimatorStateInfo{states[0].GetId(), 0, GetLength(states[0])};
  }
  if (_layers[layer].playing.empty()) return {};
  const Playing& current = _layers[layer].playing.back();
  return {current.state->GetId(), static_cast<float>(current.time), GetLength(*current.state)};
}

int Animator::FindLayer(std::string_view name) const {
  for (int i = 0; Controller && i < Controller->CountLayers(); ++i)
    if (Controller->GetLayer(i).Name == name) return i;
  return -1;
}
float Animator::GetLayerWeight(int layer) const {
  return layer >= 0 && layer < static_cast<int>(_layers.size()) ? _layers[layer].weight : 0;
}
void Animator::SetLayerWeight(int layer, float weight) {
  Prepare();
  if (layer >= 0 && layer < static_cast<int>(_layers.size())) _layers[layer].weight = Clamp01(weight);
}

void Animator::OnDisabled() {
  // Only the layers are emptied, which makes the next Prepare start over. If just the animator is
  // switched off, they stay and it goes on from where it was.
  if (!IsOnActiveObject()) _layers.clear();
}

// The copy's parts stand as the clips left them; where they rest only the original knows.
void Animator::OnCopied(const Component& original) {
  const Animator& from = static_cast<const Animator&>(original);
  if (!from._rig) return;
  // Without this Prepare would see a change of controller, and would restore and drop the rig that
  // is taken over next.
  _prepared = from._prepared;
  // A rig of its own, since MoveToCopy redirects its parts and must not touch the original's.
  _rig = std::make_shared<AnimatorRig>(*from._rig);
  _rig->MoveToCopy(GetTransform());
}

// ------------------------------------------------------------------------------------------------------------- a frame

void Animator::AnimateAll() {
  // Animating runs user code that may create or destroy animators. Hence the loop by index, the
  // bound taken beforehand, the second look at the size and the test for empty slots.
  const std::vector<Component*>& animators = Describe().instances;
  const std::size_t count = animators.size();
  for (std::size_t i = 0; i < count && i < animators.size(); ++i)
    if (Component* animator = animators[i]; animator && animator->IsRunning())
      World::Guard(*animator, [&] { static_cast<Animator*>(animator)->Advance(Time::Step); });
}

void Animator::Advance(float seconds) {
  Prepare();
  if (!Controller) return;
  if (!_rig) _rig = std::make_shared<AnimatorRig>(GetTransform(), *Controller);
  std::vector<const AnimationCall*> calls;
  Travel travel;
  // Has to come before Show, as it reads the parts' rest the first time, while no clip has moved
  // them yet.
  _rig->BeginPose();
  for (int i = 0; i < static_cast<int>(_layers.size()); ++i) {
    AdvanceLayer(_layers[i], seconds * Speed, travel, calls);
    // Transitions come between advancing and posing, so a state entered without a fade is seen in
    // this same frame. At Speed 0 none is followed, since that would change the held pose.
    if (Speed != 0) FollowTransitions(i);
    PoseLayer(_layers[i]);
  }
  _rig->Show();
  // Clips travel in the object's own axes. The step is turned into the world before MoveObject
  // changes the rotation.
  _stepMove = travel.move == Vector3::Zero ? Vector3::Zero : GetTransform().ToWorldVector(travel.move);
  _stepTurn = Quaternion::Euler(0, travel.turn, 0);
  MoveObject();
  const Ref<AnimatorController> kept = Controller;  // these calls may give it another one
  for (std::size_t i = 0; i < _layers.size(); ++i) TellBehaviours(_layers[i]);
  for (const AnimationCall* call : calls)
    for (std::size_t i = 0; i < GetObject().GetComponents().size(); ++i) {
      Component& component = *GetObject().GetComponents()[i];
      const Operation* operation = component.GetType().FindOperation(call->Call);
      // Clip calls pass no argument, so operations that expect one are skipped. A name that no
      // component knows does nothing.
      if (operation && !operation->argument) World::Guard(component, [&] { operation->call(&component, nullptr); });
    }
}

void Animator::Travel::Cover(const Travel& other, float weight) {
  move = Lerp(move, other.move, weight);
  turn = Lerp(turn, other.turn, weight);
}

// Moves the layer's states on and blends their travel over that of the layers before. A state
// whose clip doesn't travel lets theirs through, so a waving arm on top doesn't stop the walk.
void Animator::AdvanceLayer(Layer& layer, float seconds, Travel& travel, std::vector<const AnimationCall*>& calls) {
  Travel own = travel;
  std::size_t covered = 0;
  for (std::size_t i = 0; i < layer.playing.size(); ++i) {
    Playing& playing = layer.playing[i];
    const float way = AdvanceState(playing, seconds, calls);
    const AnimationClip* clip = playing.state->Clip.Get();
    // The first state has nothing beneath it and counts in full. If the second has faded for 0.05
    // of 0.2 seconds, it covers 0.25 and the first keeps 0.75.
    const float cover = i == 0 ? 1 : playing.GetCover();
    own.Cover(clip && clip->Travels() ? Travel{clip->Travel * way, clip->TravelTurn * way} : travel, cover);
    if (cover == 1) covered = i;
  }
  // Everything before the last state that covers fully is hidden now. At least that one remains,
  // so the list never runs empty here.
  layer.playing.erase(layer.playing.begin(), layer.playing.begin() + covered);
  travel.Cover(own, layer.weight);
}

// How many passes of its clip it went.
float Animator::AdvanceState(Playing& playing, float seconds, std::vector<const AnimationCall*>& calls) {
  const AnimatorState& state = *playing.state;
  // Entered in this very frame, so it is shown at its start first and moves on from the next
  // frame.
  if (playing.since == Time::Frame) return 0;
  // Fades run in the animator's time, not at the state's own speed. The absolute value lets them
  // finish when Speed is negative as well.
  playing.faded += std::abs(seconds);
  if (!state.Clip || state.Clip->Length <= 0) return 0;
  const AnimationClip& clip = *state.Clip;
  const float speed = state.SpeedParameter == AnimatorId() ? state.Speed : state.Speed * GetFloat(state.SpeedParameter);
  const double from = GetClipTime(playing);
  playing.time += seconds * speed / clip.Length;
  const double to = GetClipTime(playing);

  // A step leaves out its beginning and includes its end, so a call on the border isn't made
  // twice. The first step includes both, or a call at 0 would be missed.
  const bool isFirst = std::exchange(playing.isAtStart, false);
  // Going from 0.9 to 1.1 in a 2-second loop looks at passes 0 and 1: a call at second 1.9 lies at
  // 0.95, one at second 0 at 1.0, and both are made. Played backwards, to is below from and there
  // are no calls.
  for (double pass = clip.Loops ? std::floor(from) : 0; pass <= (clip.Loops ? to : 0) && to > from; ++pass)
    for (const AnimationCall& call : clip.Calls)
      if (const double at = pass + call.At / clip.Length; at <= to && (at > from || (isFirst && at == from)))
        calls.push_back(&call);

  // A clip that ends travels no further than its end: from 0.9 to 1.2 counts as 0.1, while a loop
  // counts the full 0.3.
  return static_cast<float>(clip.Loops ? to - from : std::clamp(to, 0.0, 1.0) - std::clamp(from, 0.0, 1.0));
}

// The offset is added only on reading. playing.time stays free of it, so transitions that wait for
// the end still count from the state's own start.
double Animator::GetClipTime(const Playing& playing) const {
  const AnimatorState& state = *playing.state;
  const bool isOffset = state.OffsetParameter != AnimatorId() && state.Clip && state.Clip->Loops;
  return isOffset ? playing.time + GetFloat(state.OffsetParameter) : playing.time;
}

void Animator::PoseLayer(const Layer& layer) {
  // A layer without weight is still advanced and changes states; only its pose is left out.
  if (layer.weight <= 0) return;
  _rig->BeginLayer();
  for (std::size_t i = 0; i < layer.playing.size(); ++i) {
    const Playing& playing = layer.playing[i];
    _rig->Add(playing.state->Clip.Get(), GetClipTime(playing), i == 0 ? 1 : playing.GetCover());
  }
  _rig->EndLayer(layer.weight);
}

// At most one transition per layer and frame. Those from any state go first, and within a list the
// earlier one wins.
void Animator::FollowTransitions(int layer) {
  const AnimatorLayer& rules = Controller->GetLayer(layer);
  if (_layers[layer].playing.empty()) return;
  for (const AnimatorTransition& transition : rules.FromAny)
    if (Take(transition, layer, true)) return;
  for (const AnimatorTransition& transition : _layers[layer].playing.back().state->Next)
    if (Take(transition, layer, false)) return;
}

bool Animator::Take(const AnimatorTransition& transition, int layer, bool isFromAny) {
  const Playing& current = _layers[layer].playing.back();
  // Without conditions it waits for the end, or it would leave its state at once. Those from any
  // state wait only if AtEnd says so.
  const bool waits = transition.AtEnd || (transition.When.empty() && !isFromAny);
  // The end is time 1, for loops too: they may leave after one pass. A state without a clip has no
  // length to wait for.
  if (waits && GetLength(*current.state) > 0 && current.time < 1) return false;
  bool usesTrigger = false;
  for (const AnimatorCondition& condition : transition.When) {
    if (!Holds(condition, GetFloat(condition.Parameter))) return false;
    for (const Parameter& parameter : _parameters)
      usesTrigger |= parameter.id == condition.Parameter && parameter.isTrigger;
  }
  // Back to the state it is in only by a trigger: a condition that lasts would hold it at its start.
  if (isFromAny && !usesTrigger && current.state->GetId() == AnimatorId(transition.To)) return false;
  if (!HasState(transition.To, layer)) return false;
  // Triggers are used up only after all tests have passed. If `Hit` is set but another condition
  // fails, it stays set for a later frame.
  for (const AnimatorCondition& condition : transition.When)
    for (Parameter& parameter : _parameters)
      if (parameter.id == condition.Parameter && parameter.isTrigger) parameter = {parameter.id};
  Enter(transition.To, layer, 0, transition.Seconds);
  return true;
}

// Each behaviour hears once that its state was left or entered, whoever changed it.
void Animator::TellBehaviours(Layer& layer) {
  if (layer.playing.empty() || !layer.playing.back().isNew) return;
  layer.playing.back().isNew = false;
  const AnimatorState* entered = layer.playing.back().state;
  // The layer is brought up to date before any behaviour runs, since a behaviour may itself change
  // the state or the controller. After this only the two state pointers are used.
  const AnimatorState* left = std::exchange(layer.told, entered);
  if (left)
    for (const Owned<StateBehaviour>& behaviour : left->Behaviours) behaviour->OnStateLeft(*this);
  for (const Owned<StateBehaviour>& behaviour : entered->Behaviours) behaviour->OnStateEntered(*this);
}

void Animator::MoveObject() {
  bool isTakenOver = false;
  for (std::size_t i = 0; i < GetObject().GetComponents().size(); ++i) {
    Component& component = *GetObject().GetComponents()[i];
    if (!(component.GetType().hooks & kAnimatorMoveHook) || !component.IsRunning()) continue;
    isTakenOver = true;
    World::Guard(component, [&] { component.OnAnimatorMove(); });
  }
  // One running component with the hook is enough to replace the built-in movement, even if it
  // does nothing with the step.
  if (isTakenOver || !ApplyRootMotion) return;
  if (_stepMove != Vector3::Zero) GetTransform().Translate(_stepMove);
  // Multiplied from the right, the turn is about the object's own upright axis.
  if (_stepTurn != Quaternion::Identity) GetTransform().SetRotation(GetTransform().GetRotation() * _stepTurn);
}

}  // namespace engine
