/*
 * Draws and moves what is seen around a yoyo trick: the rope, the camera that looks at it, the
 * yoyo after its rope has broken, and a shrinking ring. The four components don't call one
 * another; they work on the points, bodies and times that they are given through public fields or
 * arguments.
 */
#include "Games/VudeZurezi/VudeZureziViews.h"

#include "Engine/Physics/Collider.h"
#include "Engine/Physics/Collision.h"
#include "Engine/Scene/Time.h"

using namespace engine;

DESCRIBE(VudeZureziRopeRender, FIELDS(Rope, LinePoligon))
DESCRIBE(VudeZureziCameraController, FIELDS(JointsToCalculateView, Lerp))
DESCRIBE(VudeZureziYoyo, FIELDS(RotationSpeed, MyRigidbody, RopeRoot, Iskre))
DESCRIBE(VudeZureziUIcontroller, FIELDS(MainCanvas, OuterCircle),
         OPERATIONS(StartCrycleShrink, RestartCrycle, ResetAndTurnOff))

void VudeZureziRopeRender::Draw() {
  Rope->SetPointCount(static_cast<int>(LinePoligon.size()));
  for (int i = 0; i < std::ssize(LinePoligon); ++i) Rope->SetPoint(i, LinePoligon[i]->GetPosition());
}

void VudeZureziCameraController::OnFrame() {
  // Joints that are gone have to be dropped before the rest are read and counted for the centre.
  std::erase_if(JointsToCalculateView, [](const Ref<Transform>& joint) { return !joint; });
  if (JointsToCalculateView.empty()) return;
  Vector3 center;
  for (const Ref<Transform>& joint : JointsToCalculateView) center += joint->GetPosition();
  center = center / static_cast<float>(JointsToCalculateView.size());
  const Vector3 here = GetTransform().GetPosition(), first = JointsToCalculateView.front()->GetPosition();
  GetTransform().SetRotation(
      Nlerp(Quaternion::LookRotation(center - here), Quaternion::LookRotation(first - here), Clamp01(Lerp)));
}

void VudeZureziYoyo::OnFrame() {
  constexpr int kWhirlingBounces = 3;
  // _touch starts at 1 and goes up with each bounce, so the third bounce makes it 4 and ends the
  // whirl.
  if (_touch > kWhirlingBounces) return;
  _rotationS = std::fmod(_rotationS + RotationSpeed * Time::Step, 360.f);
  RopeRoot->SetEuler({0, 0, -_rotationS});
}

void VudeZureziYoyo::OnCollisionBegin(const Collision& collision) {
  if (!MyRigidbody || collision.Collider->GetObject().Tag != "Ground") return;
  // Each bounce pushes less than the one before: 20, 10, about 6.7, then 5.
  MyRigidbody->AddForce(Vector3::Right * (20.f / _touch++), ForceMode::Impulse);
  StartRoutine(SparkCRT());
}

Routine VudeZureziYoyo::SparkCRT() {
  Iskre->Play();
  for (int i = 0; i < 5; ++i) {
    Iskre->GetTransform().SetPosition(GetTransform().GetPosition() + Vector3::Up * 0.5f);
    co_await Seconds(0.01f);
  }
  Iskre->Stop();
}

void VudeZureziUIcontroller::OnFirstFrame() {
  if (!Instance.GetStored()) Instance = this;
}

void VudeZureziUIcontroller::StartCrycleShrink(float time) {
  MainCanvas->SetEnabled(true);
  _tween.Kill();
  // Shrinks from the scale that the ring has now, so without a RestartCrycle in between, a second
  // shrink would find it at half size already.
  _tween = ScaleTo(&OuterCircle->GetTransform(), Vector3::One * 0.5f, time).Ease(Ease::Linear);
}

void VudeZureziUIcontroller::RestartCrycle() {
  _tween.Kill();
  OuterCircle->GetTransform().SetLocalScale(Vector3::One);
}

void VudeZureziUIcontroller::ResetAndTurnOff() {
  MainCanvas->SetEnabled(false);
  RestartCrycle();
}
