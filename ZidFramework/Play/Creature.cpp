/*
 * Walks a creature along a way while the finger turns it, and lets it eat, grow and change form.
 * The player reads the drag in each frame and hands it to the movement in each physics step, and
 * it asks its subclass to bring the camera to a goal. Growth keeps the form's number, which
 * decides the bar's range and which animator the animation calls reach. A mouth reports itself
 * when its form is switched on, so prey goes to the one that is seen.
 */
#include "ZidFramework/Play/Creature.h"

#include <limits>

#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(CreatureCore, FIELDS(Camera, Player))

void CreatureCore::Setup() {
  ThisLevel::Restore(&Camera->GetTransform());
  ThisLevel::SpawnTemplate(Ref<Transform>(&GetTransform()));
}

// ------------------------------------------------------------------------------------------------------------- walking

DESCRIBE(CreatureMovement, FIELDS(MyRigidbody, MinMaxRotation, MinMaxPos), OPERATIONS(MoveForward, MoveOnSides))

void CreatureMovement::MoveForward(float speed) {
  // Replaces the whole velocity, the vertical part too.
  MyRigidbody->SetVelocity(GetTransform().GetForward() * (speed * Time::PhysicsStep));
}

void CreatureMovement::MoveOnSides(float amount) {
  _rotation = Clamp(_rotation + amount, MinMaxRotation.x, MinMaxRotation.y);
  // Asked of the body: the transform of an interpolated one lags behind.
  Vector3 position = MyRigidbody->GetPosition();
  // Past a side the body is put back on the limit and faces straight ahead; with its old heading
  // it would push outwards again in the next step.
  if (position.x < MinMaxPos.x || position.x > MinMaxPos.y) {
    position.x = Clamp(position.x, MinMaxPos.x, MinMaxPos.y);
    MyRigidbody->SetPosition(position);
    _rotation = 0;
  }
  GetTransform().SetEuler({0, _rotation, 0});
}

DESCRIBE(CreaturePlayer,
         FIELDS(AnimationController, Movement, PlayerSpeed, PlayerSideSpeed, CameraHolder, CameraHolderFight),
         OPERATIONS(SetCameraDistance))

void CreaturePlayer::OnFirstFrame() {
  _camera = &GetCore().Camera->GetTransform();
  GetCore().Player = &GetTransform();
  _camera->SetPositionAndRotation(CameraHolder->GetPosition(), CameraHolder->GetRotation());
  StartRoutine(TurnControlsOn());
  AnimationController->SetWalk(true);
  // Points from the holder to the creature, so OnFrame subtracts it to find the camera's goal.
  _cameraDistance = GetTransform().GetPosition() - CameraHolder->GetPosition();
  _startCameraDistance = _cameraDistance.Normalized();
}

Routine CreaturePlayer::TurnControlsOn() {
  co_await Seconds(0.5f);
  _isControlable = true;
}

void CreaturePlayer::SetCameraDistance(const Vector3& distance) {
  // Keeps the first direction and changes the length. If the holder stood at (0, 3, -4) from the
  // creature, a z of -10 puts the goal at (0, 6, -8). Needs the first frame to have run, which
  // sets that direction.
  _cameraDistance = _startCameraDistance * -distance.z;
}

void CreaturePlayer::OnFrame() {
  const float pixels = _drag.TakePixels().x;
  _sideMove = _isControlable ? pixels * PlayerSideSpeed : 0;
  MoveCamera(*_camera, GetTransform().GetPosition() - _cameraDistance);
}

void CreaturePlayer::OnPhysicsStep() {
  // The velocity is set before the turn, so a new heading takes effect from the next step.
  Movement->MoveForward(PlayerSpeed);
  Movement->MoveOnSides(_sideMove);
}

// ------------------------------------------------------------------------------------------------------------- growing

DESCRIBE(CreatureGrowth, FIELDS(MouthPos, GrowthFactor, CameraHolder, Lvl1Text, Lvl2Text, LvlingSlider, EvolutionNr,
                                EvolutionPhase, EvolutionVFX, DeEvolutionVFX, EatVFX))

void CreatureGrowth::CheckPhases(int formCount) {
  if (std::ssize(EvolutionPhase) < formCount) LogError(GetObject().Name, " needs ", formCount, " evolution phases");
}

int CreatureGrowth::GetPhase(int form) const {
  if (form < 0) return 0;
  return form < std::ssize(EvolutionPhase) ? EvolutionPhase[form] : std::numeric_limits<int>::max();
}

void CreatureGrowth::FillBar(int count) {
  // Phases of 5 and 12 at form 1 and a count of 8 fill the bar to (8 - 5) / (12 - 5), about 0.43.
  // Form 0 starts from 0.
  LvlingSlider->FillAmount = InverseLerp(static_cast<float>(GetPhase(EvolutionNr - 1)),
                                         static_cast<float>(GetPhase(EvolutionNr)), static_cast<float>(count));
}

void CreatureGrowth::ShowBar(bool isShown, Label& instead) {
  LvlingSlider->GetTransform().GetParent()->GetObject().SetActive(isShown);
  instead.SetEnabled(!isShown);
}

void CreatureGrowth::SwitchForm(const Forms& forms, int from, int to) {
  // Past the last form the figure stays as it is and just the numbers move on. Neither index may
  // be negative. EvolutionNr isn't changed here, though the bar and the animator go by it.
  if (std::max(from, to) < std::ssize(forms)) {
    forms[from]->SetActive(false);
    forms[to]->SetActive(true);
  }
  Lvl1Text->SetNumber(to + 1);
  Lvl2Text->SetNumber(to + 2);
}

Ref<ParticleSystem> CreatureGrowth::GetEatEffect(int index) const {
  return index < std::ssize(EatVFX) ? EatVFX[index] : nullptr;
}

Routine CreatureGrowth::SwallowCRT(Ref<Transform> prey) {
  // Under the mouth's parent the prey shares the mouth's local space, so this position serves as
  // its goal.
  const Vector3 mouth = MouthPos->GetLocalPosition();
  prey->SetParent(MouthPos->GetParent());
  MoveLocalTo(prey, Axis::Y, mouth.y, 0.4f);
  MoveLocalTo(prey, Axis::X, mouth.x, 0.3f);
  co_await Seconds(0.2f);
  // The prey may have been destroyed during the wait.
  if (!prey) co_return;
  ScaleTo(prey, 0.f, 0.4f).Ease(Ease::InSine);
  // Starts 0.2 s late and ends with the move along y, 0.4 s after the start; the prey is hidden
  // then, halfway through its shrinking.
  MoveLocalTo(prey, Axis::Z, mouth.z, 0.2f).OnComplete({prey.Get(), [prey] { prey->GetObject().SetActive(false); }});
}

void CreatureGrowth::Burst(int effectIndex) {
  GameplayManager::Instance->GameOver();
  if (const Ref<ParticleSystem> effect = GetEatEffect(effectIndex)) {
    // Taken off the creature first, or it would vanish when the creature is switched off below.
    effect->GetTransform().SetParent(GetTransform().GetParent());
    effect->Play();
  }
  GetObject().SetActive(false);
}

DESCRIBE(CreatureMouth)

void CreatureMouth::OnEnabled() {
  if (const auto growth = FindInParents<CreatureGrowth>()) growth->MouthPos = &GetTransform();
}

// ----------------------------------------------------------------------------------------------------------- animation

DESCRIBE(CreatureAnimation, FIELDS(MyAnimator, Player), OPERATIONS(SetWalk, SetDead, Attack, GetHit, Eat))

Ref<Animator> CreatureAnimation::GetAnimator() const {
  const int form = Player->EvolutionNr;
  return EntryAt(MyAnimator, form);
}

void CreatureAnimation::SetAnimators(const CreatureGrowth::Forms& monsters) {
  // Takes three forms at most; a longer list of animators keeps its other entries.
  const std::size_t count = std::min<std::size_t>(monsters.size(), 3);
  if (MyAnimator.size() < count) MyAnimator.resize(count);
  for (std::size_t i = 0; i < count; ++i) MyAnimator[i] = monsters[i]->Find<Animator>();
}

void CreatureAnimation::SetWalk(bool isWalking) {
  if (const Ref<Animator> animator = GetAnimator()) animator->SetBool("Moving", isWalking);
}

void CreatureAnimation::Trigger(AnimatorId name) {
  if (const Ref<Animator> animator = GetAnimator()) animator->SetTrigger(name);
}

void CreatureAnimation::Eat() {
  if (const Ref<Animator> animator = GetAnimator()) animator->SetBool("Eat", true);
  // The layer's weight is cut off at 1, so 2 means a second in full and a second of fading. Eating
  // again starts the time anew.
  _weight = 2;
}

void CreatureAnimation::OnPhysicsStep() {
  const Ref<Animator> animator = GetAnimator();
  if (!animator) return;
  if (_weight > 0) {
    _weight -= Time::PhysicsStep;
    animator->SetLayerWeight(1, Clamp01(_weight));
  } else if (_weight != -1) {
    animator->SetBool("Eat", false);
    // Marks the end as dealt with, so the flag is not reset in each later step.
    _weight = -1;
  }
}
