/*
 * Turns the warrior's contacts into attacks, a win, a loss and enemies thrown about. Entering a
 * formation picks an attack number, which goes to the animator and stays in AnimationNum; an enemy
 * touched afterwards reads it through the core's Instance to choose its force and sound. The
 * animator's own parameter is cleared once an attack's state is entered, while AnimationNum keeps
 * the last attack. The player controller moves the warrior every frame and reports the finish or
 * an obstacle to the gameplay manager.
 */
#include "Games/RededaruVaridiz/RededaruVaridizWarrior.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/RededaruVaridiz/RededaruVaridizCore.h"
#include "ZidFramework/Components/Ragdoll.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(RededaruVaridiz_PlayerAnimationController,
         FIELDS(AnimationNum, _animator, _formation1_Attacks, _formation2_Attacks, _formationSuper_Attack),
         OPERATIONS(PlayDeathAnimation))

int RededaruVaridiz_PlayerAnimationController::SetAnimationInt(AnimatorId animationHash, int animationNum) {
  _animator->SetInt(animationHash, animationNum);
  return animationNum;
}

void RededaruVaridiz_PlayerAnimationController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag != "Formation" || AnimationNum == -1) return;
  // Index 9 is the character right after the nine letters of "Formation". Other digits start no
  // attack and leave AnimationNum at the previous one.
  switch (CharacterAt(other.GetObject().Name, 9)) {
    case '1':
      return Attack(_formation1_Attacks);
    case '2':
      return Attack(_formation2_Attacks);
    case '5':
      AnimationNum = SetAnimationInt(AttackParameter, _formationSuper_Attack);
  }
}

void RededaruVaridiz_PlayerAnimationController::Attack(const std::vector<int>& choice) {
  if (!choice.empty()) AnimationNum = SetAnimationInt(AttackParameter, ListUtilityZid::GetAtRandomIndex(choice));
}

DESCRIBE(RededaruVaridiz_StateMachineIntReset)

void RededaruVaridiz_StateMachineIntReset::OnStateEntered(Animator& animator) {
  constexpr const char* parameter = RededaruVaridiz_PlayerAnimationController::AttackParameter;
  if (animator.GetInt(parameter) > 0) animator.SetInt(parameter, 0);  // a death in the same frame stands
}

DESCRIBE(RededaruVaridiz_PlayerController, FIELDS(AnimationController, _myRigidbody, _playerSpeed, _playerGravity,
                                                  Joystick, _playerXmovementRange, XDeltaPositionFactor))

void RededaruVaridiz_PlayerController::OnPhysicsStep() {
  // Acceleration mode leaves the mass out, so the pull is the same for a body of any weight.
  _myRigidbody->AddForce({0, _playerGravity, 0}, ForceMode::Acceleration);
}

void RededaruVaridiz_PlayerController::OnFrame() {
  Vector3 place = GetTransform().GetPosition();
  // With a factor of 3, a drag over half the screen's width asks for 1.5 metres; from x = 1 that
  // gives 2.5, which the next line holds at the right limit of 2.
  const float x = place.x + XDeltaPositionFactor * _drag.TakeScreenWidths().x;
  place.x = x > _playerXmovementRange.x ? _playerXmovementRange.x : std::max(x, _playerXmovementRange.y);
  place.z += _playerSpeed * Time::Step;
  GetTransform().SetPosition(place);
}

void RededaruVaridiz_PlayerController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Finish") GameplayManager::Instance->GameWon();
  if (other.GetObject().Tag != "Obstacle") return;
  GameplayManager::Instance->GameOver();
  // OnFrame multiplies by this speed, so 0 ends the run forwards. The death animation then sets
  // AnimationNum to -1, which bars attacks on formations entered later.
  _playerSpeed = 0;
  AnimationController->PlayDeathAnimation();
}

DESCRIBE(RededaruVaridiz_EnemyController, FIELDS(Ragdoll, Body, RagdollHitForce, RagdollHitRadius, Formation,
                                                 SFXstickSlap, SFXkick, VFXhit, _playSfxOnce))

void RededaruVaridiz_EnemyController::OnTriggerEnter(Collider& other) {
  if (other.GetObject().Tag == "Death") Destroy(&GetObject());
  if (other.GetObject().Tag == "Respawn") Body->SetActive(true);
}

void RededaruVaridiz_EnemyController::OnCollisionBegin(const Collision& collision) {
  if (collision.Object->Tag != "Player") return;
  Ragdoll->Die();
  const Vector3 point = collision.Points.empty() ? GetTransform().GetPosition() : collision.Points[0].Point;
  const int attack = RededaruVaridiz_Core::Instance->PlayerAnimationController->AnimationNum;
  const bool isSuper = attack == kSuperAttack;
  BlowAway(point, RagdollHitForce * (isSuper ? 5 : 1), RagdollHitRadius * (isSuper ? 2 : 1));
  // Moved before it is switched on, so that the effect shows at the point of contact and not where
  // it stood before.
  VFXhit->SetPosition(point);
  VFXhit->GetObject().SetActive(true);
  GetObject().Layer = kFallenLayer;
  if (Formation) Formation->Layer = kFallenLayer;
  if (_playSfxOnce) PlaySound(attack);
}

// From so near, the whole blast would send each bone another way, faster than joints can hold. So only a part strikes
// them one by one, which makes the figure tumble; the rest throws it as a whole.
void RededaruVaridiz_EnemyController::BlowAway(const Vector3& point, float force, float radius) const {
  const std::vector<Ref<Rigidbody>>& bones = Ragdoll->RagdollRigidbodies;
  // Becomes the vector from the hit point to the mean position of the bones: for bones at heights
  // 1 and 3 and a hit at height 1, it rises by -1 + 0.5 + 1.5 = 1.
  Vector3 way = -point;
  for (const Ref<Rigidbody>& bone : bones) way += bone->GetPosition() / static_cast<float>(bones.size());
  // The tumbling part doesn't grow with a super attack. With RagdollHitForce 100, a plain hit
  // splits into 40 and 60, a super one into 40 and 460. The throw fades evenly towards the radius,
  // so 1 metre away with a radius of 4 leaves 0.75 of it; a radius of 0 means no fading.
  const float tumble = RagdollHitForce * 0.4f, falloff = radius > 0 ? Clamp01(1 - way.Length() / radius) : 1;
  for (const Ref<Rigidbody>& bone : bones) {
    bone->AddExplosionForce(tumble, point, radius);
    bone->AddForce(way.Normalized() * ((force - tumble) * falloff));
  }
}

void RededaruVaridiz_EnemyController::PlaySound(int attack) {
  // A number out of range, such as the -1 after death, silences this enemy for later touches too.
  // 0, from before the first attack, plays nothing but leaves the flag set.
  if (attack < 0 || attack > kSuperAttack) {
    _playSfxOnce = false;
  } else if (attack > 0) {
    (attack == 3 || attack == 5 ? SFXkick : SFXstickSlap)->Play();
  }
}
