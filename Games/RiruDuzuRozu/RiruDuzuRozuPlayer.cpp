/*
 * Rolls a ball of stickmen, carries the camera along and rebuilds the ball as its count changes.
 * The physics step drives and steers it, and the late frame places the camera from the resulting
 * position. _bodyNumber selects a layout from BodyBallData, which therefore has to be filled
 * before the first change of count. RemoveBody shrinks the ball at once, while RemoveBody2 leaves
 * a gap in _bodyToFill that AddBody closes first. Losing the last body ends the level, and
 * _hasReachFinish decides the result that is reported.
 */
#include "Games/RiruDuzuRozu/RiruDuzuRozuPlayer.h"

#include "Engine/Math/Random.h"
#include "ZidFramework/Components/TransformFollowers.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(BodyBallBakedData, FIELDS(RadiusBallScale, BodyScale, MaxTorque, BodyPositionData, BodyRotationData))
DESCRIBE(RiruDuzuRozu_MovementController)
DESCRIBE(RiruDuzuRozu_Player,
         FIELDS(Movement, PlayerSpeed, CameraHolderFinish, BodyBalls, BodyInBall, BodyBallData, HiCurve, LoCurve,
                BodyToChange),
         OPERATIONS(RemoveBody, SetCurveStickman, BakeData))
DESCRIBE(RiruDuzuRozu_Core)

namespace {
constexpr int kMostInOneModel = 4;
constexpr int kMostRichStickmen = 10;
}  // namespace

void RiruDuzuRozu_Player::OnFirstFrame() {
  Begin(*RiruDuzuRozu_Core::Instance);
  // Obstacles and walls reach the ball through this reference.
  RiruDuzuRozu_Core::Instance->Player = this;
  _hodlerStartPos = CameraHolder->GetLocalPosition();
  _hodlerFinishPos = CameraHolderFinish->GetLocalPosition();
  _hodlerFinishRot = CameraHolderFinish->GetEuler();
  SetCurveStickman(true);
  if (BodyBallData.empty()) BakeData();
}

void RiruDuzuRozu_Player::BakeData() {
  constexpr int kLayouts = 100;
  BodyBallData.assign(kLayouts, {});
  float size = 0;
  for (int bodies = 1; bodies <= kLayouts; ++bodies) {
    // The size grows by ever smaller steps: 1 for one body, 1.5 for two, about 1.83 for three.
    size += 1.f / bodies;
    BodyBallBakedData& layout = BodyBallData[bodies - 1];
    layout.RadiusBallScale = Vector3::One * size;
    // The inverse cancels the ball's own scale for stickmen placed under it: 1.5 times 1/1.5 is 1.
    layout.BodyScale = Vector3::One / size;
    layout.MaxTorque = Movement->MaxTorque - Movement->TorqueChangeFactor * size;
    for (const Vector3& point : GetPointsOnSphere(bodies)) {
      layout.BodyPositionData.push_back(point * size / 10);
      const float roll = Random::Range(0, 360);
      // Each one faces the centre, and the random roll about that line keeps them from looking
      // alike. A new bake therefore gives other angles.
      layout.BodyRotationData.push_back(Quaternion::LookRotation(-point).GetEuler() + Vector3(0, 0, roll));
    }
  }
}

void RiruDuzuRozu_Player::OnPhysicsStep() {
  PlaceTrail();
  Movement->MoveForward(PlayerSpeed);
  if (!_hasReachFinish) return Obey(*Movement);
  Movement->MoveOnSides(-2 * Movement->MyRigidbody->GetPosition().x);  // to the middle in about a second
}

void RiruDuzuRozu_Player::OnLateFrame() {
  const Vector3 place = GetTransform().GetPosition() + _hodlerStartPos;
  // Before the finish the camera stays on the middle line and never sinks below its starting
  // height. With an offset of 5 and the ball at -1, it stays at 5 instead of 4.
  _camera->SetPosition(_hasReachFinish ? place : Vector3(0, std::max(place.y, _hodlerStartPos.y), place.z));
}

void RiruDuzuRozu_Player::OnTriggerEnter(Collider& other) {
  Super::OnTriggerEnter(other);
  // The exchange lets only the first Finish trigger through, so the camera's move is not started
  // again.
  if (other.GetObject().Tag != "Finish" || std::exchange(_hasReachFinish, true)) return;
  // The offset itself is tweened, because OnLateFrame adds it to the ball's position on each
  // frame.
  TweenValue(this, &Self::_hodlerStartPos, _hodlerFinishPos, 4);
  ThisLevel::Own(RotateLocalTo(_camera, _hodlerFinishRot, 4));
  StopFollower();
}

void RiruDuzuRozu_Player::Die() {
  // Past the finish the level can no longer be lost this way.
  if (_hasReachFinish) return;
  GameplayManager::Instance->GameOver();
  Destroy(Movement);
  Destroy(this);
  StopFollower();
}

void RiruDuzuRozu_Player::StopFollower() {
  if (const auto follower = GetTransform().GetParent()->FindInChildren<TransformFollowRigidbody>())
    follower->SetEnabled(false);
}

void RiruDuzuRozu_Player::AddBody() {
  PlayEffect(Bubles, GetTransform().GetPosition());
  ++_bodyNumber;
  // With 7 bodies and one knocked off, the next one met brings 6 back to 7 by showing the hidden
  // stickman. The layout still fits, so only a ball without gaps is rebuilt.
  if (_bodyToFill.empty()) return FitToCount();
  _bodyToFill.front()->SetActive(true);
  _bodyToFill.erase(_bodyToFill.begin());
}

void RiruDuzuRozu_Player::RemoveBody() {
  if (_bodyNumber < 2) return EndLevel();
  --_bodyNumber;
  _bodyToFill.clear();  // the smaller ball has no gaps, so that as many are seen as are counted
  FitToCount();
}

void RiruDuzuRozu_Player::RemoveBody2(const Ref<SceneObject>& body) {
  PlayEffect(Bubles, body->GetTransform().GetPosition());
  PlayEffect(Bodyparts, body->GetTransform().GetPosition());
  _bodyToFill.push_back(body);
  // Neither removal takes the count below 1, which FitToCount relies on when it subtracts one for
  // its index.
  if (_bodyNumber < 2) return EndLevel();
  --_bodyNumber;
  if (_hasReachFinish) CounterText->SetText(Join("+", ++_counter));
}

void RiruDuzuRozu_Player::EndLevel() {
  GameplayManager::Instance->EndGame(_hasReachFinish);
  StopFollower();
  Destroy(Movement->MyRigidbody);
  Destroy(Movement);
  Destroy(this);
}

void RiruDuzuRozu_Player::FitToCount() {
  // Five bodies use index 4. Counts beyond the table keep the last layout.
  const BodyBallBakedData& layout = BodyBallData[std::min<int>(_bodyNumber, BodyBallData.size()) - 1];
  GetTransform().SetLocalScale(layout.RadiusBallScale);
  Movement->AddMaxTorque(layout.MaxTorque);
  // Model i stands for i + 1 bodies, so with four models all of them go dark from five on.
  // ShowStickmen gets 0 for the smaller counts and hides the single stickmen instead.
  for (int i = 0; i < std::ssize(BodyBalls); ++i) BodyBalls[i]->SetActive(i + 1 == _bodyNumber);
  SetCurveStickman(_bodyNumber <= kMostRichStickmen);
  ShowStickmen(_bodyNumber > kMostInOneModel ? _bodyNumber : 0, layout);
}

// Those beyond the last layout share its places.
void RiruDuzuRozu_Player::ShowStickmen(int count, const BodyBallBakedData& layout) {
  // Copies stay in the list and are merely switched off later, so a ball that grows again reuses
  // them. An empty list has nothing to copy from.
  while (!BodyInBall.empty() && std::ssize(BodyInBall) < count)
    BodyInBall.push_back(Copy(BodyInBall.back(), BodyInBall.back()->GetTransform().GetParent()));
  const std::size_t places = std::min(layout.BodyPositionData.size(), layout.BodyRotationData.size());
  for (int i = 0; i < std::ssize(BodyInBall); ++i) {
    BodyInBall[i]->SetActive(i < count);
    // Without places the remainder below would divide by zero, so the stickman is shown where he
    // already is.
    if (i >= count || places == 0) continue;
    Transform& stickman = BodyInBall[i]->GetTransform();
    // With 100 places, the stickman at index 100 shares place 0.
    stickman.SetLocalPosition(layout.BodyPositionData[i % places]);
    stickman.SetLocalScale(layout.BodyScale);
    stickman.SetLocalEuler(layout.BodyRotationData[i % places]);
  }
}

void RiruDuzuRozu_Player::SetCurveStickman(bool isHicurve) {
  for (int i = 0; i < std::min<int>(kMostRichStickmen, BodyToChange.size()); ++i)
    BodyToChange[i]->Mesh = isHicurve ? HiCurve : LoCurve;
}
