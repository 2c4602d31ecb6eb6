/*
 * Aims a shot at a target by the ballistic formula and foresees its flight in two ways. Projectile
 * solves for the launch angle, turns its body that way, fires it, and samples the same parabola
 * into points, which ProjectileTrajectoryLineRenderer hands to a line. PredictionSourceController
 * instead asks a PredictionSimulationController to throw a copy in a second scene and to record
 * where physics takes it. That scene stands still between predictions, while the controllers share
 * one static reference that settles which of them steps the game's own world.
 */
#include "ZidFramework/Components/Projectiles.h"

#include <cmath>

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/LineRenderer.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Flat.h"

using namespace engine;

DESCRIBE(Projectile,
         FIELDS(Rigidbody, Collider, UseSmallerAngle, Speed, GravityScale, SphereRadius, CastMask, UseSphereOverlap,
                GizmoTime, GizmoStepTime, DrawGizmos, GizmoColor, GizmosTestTransform, GizmoDrawPathFromTestTransform,
                GizmosTestTransformPathColor, GizmoColorTestDirection),
         OPERATIONS(Fire, FireToPosition, FireToTestPosition))

int Projectile::SolveBallisticArc(const Vector3& position, float speed, const Vector3& target, float gravity,
                                  Vector3& s0, Vector3& s1) {
  // Both results are zeroed first, so a caller that ignores the count reads zero velocities, not
  // old ones.
  s0 = s1 = {};
  const Vector3 way = target - position;
  const Vector3 ground = Flat(way);
  const double x = ground.Length(), y = way.y, g = gravity, v2 = double(speed) * speed;
  // What stands under the root in the formula for the angle. Below zero the target is out of reach
  // at this speed. With speed 20, gravity 10 and a target 20 away on the level it is 160000 -
  // 40000 = 120000.
  const double root = v2 * v2 - g * (g * x * x + 2 * y * v2);
  if (root < 0) return 0;
  // The tangent is (v2 -/+ root) / (g * x). In the example above the angles come to about 15 and
  // 75 degrees. Using atan2 keeps a target straight overhead, where x is 0, from dividing by zero.
  const double lowAngle = std::atan2(v2 - std::sqrt(root), g * x);
  const double highAngle = std::atan2(v2 + std::sqrt(root), g * x);
  const auto velocityAt = [&](double angle) {
    return ground.Normalized() * (std::cos(angle) * speed) + Vector3::Up * (std::sin(angle) * speed);
  };
  s0 = velocityAt(lowAngle);
  // At the very edge of the reach both angles are one: speed 10, gravity 10 and distance 10 give a
  // root of 0 and 45 degrees, and s1 stays zero.
  if (lowAngle == highAngle) return 1;
  s1 = velocityAt(highAngle);
  return 2;
}

Quaternion Projectile::GetRotationToFireAtPosition(const Vector3& sourcePosition, const Vector3& targetPosition,
                                                   float speed, float gravityScale, bool useSmallerAngle) {
  Vector3 s0, s1;
  // The world's gravity points down and so has a negative y; the solver wants it positive, hence
  // the minus sign.
  const int count =
      SolveBallisticArc(sourcePosition, speed, targetPosition, -Physics::Gravity.y * gravityScale, s0, s1);
  if (count == 0) return Quaternion::Identity;
  // The rotation keeps the direction alone. Fire multiplies by Speed again, so the speed given
  // here has to be the one used for the shot.
  return Quaternion::LookRotation(count == 1 || useSmallerAngle ? s0 : s1);
}

Quaternion Projectile::GetRotationToFireAtPosition(const Vector3& targetPosition) const {
  return GetRotationToFireAtPosition(Rigidbody->GetPosition(), targetPosition, Speed, GravityScale, UseSmallerAngle);
}

std::vector<Vector3> Projectile::GetPath(bool useSphereOverlap, const Vector3& position, const Quaternion& rotation,
                                         float speed, float time, int stepCount, float sphereRadius, LayerMask mask,
                                         float gravityScale) {
  const Vector3 velocity = rotation * Vector3::Forward * speed;
  // The half of 1/2 * g * t * t is put in once, so the loop merely multiplies by t squared.
  const Vector3 fall = Physics::Gravity * (0.5f * gravityScale);
  std::vector<Vector3> path;
  Vector3 previous = position;
  for (int i = 0; i < stepCount; ++i) {
    // Time runs from 0 up to one step short of the end: 10 seconds in 500 steps give points 0.02
    // apart, the last at 9.98. With no steps the path is empty and nothing is divided.
    const float t = time / stepCount * i;
    const Vector3 point = position + velocity * t + fall * (t * t);
    // The point is stored before it is tested, so the one that touches something still ends the
    // path. A start that already overlaps the mask gives a path of one point in overlap mode.
    path.push_back(point);
    if (useSphereOverlap) {
      Ref<engine::Collider> met;
      // Room for a single hit is enough, since it matters only whether there is one.
      if (Physics::OverlapSphereInto({&met, 1}, point, sphereRadius, mask) > 0) break;
    } else if (Physics::SphereCast({previous, point - previous}, sphereRadius, Distance(previous, point), mask)) {
      // The path ends at the far end of the stretch that hit, not at the place of contact, so
      // shorter steps give a closer end.
      break;
    }
    previous = point;
  }
  return path;
}

std::vector<Vector3> Projectile::GetPathForRotation(const Quaternion& rotation) {
  if (!Rigidbody) return {};
  // Written back to the field, so a smaller value set by a designer is raised for good. It also
  // keeps a zero from reaching the division below, given a physics step above zero.
  GizmoStepTime = std::max(GizmoStepTime, Time::PhysicsStep);
  // Once shot, the path starts where the shot began and no longer moves along with the body. The
  // step count is rounded up: 10 seconds at 0.3 give 34 steps of about 0.294.
  return GetPath(UseSphereOverlap, _isFired ? _firedPosition : Rigidbody->GetPosition(), rotation, Speed, GizmoTime,
                 CeilToInt(GizmoTime / GizmoStepTime), SphereRadius, CastMask, GravityScale);
}

std::vector<Vector3> Projectile::GetPath() {
  if (!Rigidbody) return {};
  return GetPathForRotation(_isFired ? _firedRotation : Rigidbody->GetRotation());
}

void Projectile::Fire() {
  // Nothing in this class takes the flag back. Another shot overwrites the remembered start, and
  // the paths follow that one.
  _isFired = true;
  _firedPosition = Rigidbody->GetPosition();
  _firedRotation = Rigidbody->GetRotation();
  // The collider is optional, the body is not: Fire needs Rigidbody to be set.
  if (Collider) Collider->SetEnabled(true);
  Rigidbody->IsKinematic = false;
  Rigidbody->SetVelocity(_firedRotation * Vector3::Forward * Speed);
}

void Projectile::FireToPosition(const Vector3& position) {
  // The body is turned first, because Fire takes its direction from the body's rotation.
  Rigidbody->SetRotation(GetRotationToFireAtPosition(position));
  Fire();
}

void Projectile::FireToTestPosition() { FireToPosition(GizmosTestTransform->GetPosition()); }

void Projectile::OnReset() { FillOwn(*this, Rigidbody); }

void Projectile::OnDrawLines() {
  if (!DrawGizmos || !Rigidbody) return;
  const auto draw = [&](const std::vector<Vector3>& path, const Color& color) {
    Lines::Color = color;
    // Starting at 1 lets an empty path or a single point pass without a line.
    for (std::size_t i = 1; i < path.size(); ++i) Lines::Line(path[i - 1], path[i]);
    if (!path.empty()) Lines::Sphere(path.back(), SphereRadius);
  };
  draw(GetPath(), GizmoColor);
  if (!GizmosTestTransform) return;
  const Quaternion rotation = GetRotationToFireAtPosition(GizmosTestTransform->GetPosition());
  if (GizmoDrawPathFromTestTransform) draw(GetPathForRotation(rotation), GizmosTestTransformPathColor);
  Lines::Color = GizmoColorTestDirection;
  Lines::Ray(Rigidbody->GetPosition(), rotation * Vector3::Forward * 2);
}

DESCRIBE(ProjectileTrajectoryLineRenderer, FIELDS(AutoUpdateInPlayMode, Projectile, LineRenderer, EndArrowTransform),
         OPERATIONS(RefreshPath))

void ProjectileTrajectoryLineRenderer::RefreshPath() {
  if (!Projectile) return;
  std::vector<Vector3> path = Projectile->GetPath();
  if (!LineRenderer->IsEnabled()) {
    // Undoes what OnDisabled hid, so a refresh brings line and arrow back together.
    LineRenderer->SetEnabled(true);
    if (EndArrowTransform) EndArrowTransform->GetObject().SetActive(true);
  }
  if (EndArrowTransform && !path.empty()) {
    EndArrowTransform->SetPosition(path.back());
    // Needs a point before the last. With one point the arrow moves but keeps its old rotation.
    if (path.size() > 1) EndArrowTransform->LookAt(path[path.size() - 2]);
  }
  // Comes last because it gives the points away; the arrow has to read them before.
  LineRenderer->SetPoints(std::move(path));
}

void ProjectileTrajectoryLineRenderer::OnLateFrame() {
  if (AutoUpdateInPlayMode) RefreshPath();
}

void ProjectileTrajectoryLineRenderer::OnDisabled() {
  if (LineRenderer) LineRenderer->SetEnabled(false);
  if (EndArrowTransform) EndArrowTransform->GetObject().SetActive(false);
}

// ------------------------------------------------------------------------------------------------------- by simulation

static PerRun<Ref<PredictionSimulationController>> stepper;  // one of them moves the game's world

DESCRIBE(PredictionSimulationController, OPERATIONS(CopyAllObstacles, KillAllObstacles))

// Whoever asks first may come before the first frame.
void PredictionSimulationController::Prepare() {
  // The scene doubles as the mark that all this is done, so every entry point may call Prepare
  // first at no cost.
  if (_predictionScene) return;
  _currentScene = GetActiveScene();
  _predictionScene = NewScene("Prediction");
  // Nothing moves in there between calls, so a prediction advances by exactly the steps that
  // CalculatePrediction makes.
  _predictionScene->SimulatesByItself = false;
  _lineRenderer = Find<LineRenderer>();
}

void PredictionSimulationController::OnFirstFrame() { Prepare(); }

void PredictionSimulationController::OnPhysicsStep() {
  if (!_currentScene) return;
  // The first controller to find the engine stepping by itself switches that off and becomes the
  // stepper. Others then find it off and leave the world alone, so it isn't moved twice in one
  // step.
  if (Physics::SimulatesByItself) {
    Physics::SimulatesByItself = false;
    *stepper = this;
  }
  if (*stepper == this) Physics::Step(_currentScene, Time::PhysicsStep);
}

void PredictionSimulationController::OnDisabled() {
  // Hands the stepping back to the engine. If another controller is still enabled, its next
  // physics step takes over in the same way.
  if (*stepper == this) Physics::SimulatesByItself = true;
}

void PredictionSimulationController::OnDestroyed() { KillAllObstacles(); }

void PredictionSimulationController::CopyAllObstacles(const Ref<SceneObject>& obstacleRootObject) {
  Prepare();
  for (const Transform* child : obstacleRootObject->GetTransform().GetChildren()) {
    if (!child->Find<Collider>()) continue;
    const Ref<SceneObject> copy =
        Copy(Ref<SceneObject>(&child->GetObject()), child->GetPosition(), child->GetRotation());
    // The child's world scale, with that of its parents in it, becomes the copy's own, as the copy
    // doesn't hang below them.
    copy->GetTransform().SetLocalScale(child->GetWorldScale());
    if (const auto renderer = copy->Find<Renderer>()) renderer->SetEnabled(false);
    MoveToScene(copy, _predictionScene);
    // Copies add up over several calls, so more than one root can be used; they stay as they were
    // when copied, even if the originals move.
    _dummyObstacleList.push_back(copy);
  }
}

void PredictionSimulationController::KillAllObstacles() {
  // The list is emptied before anything is destroyed, so a second call, such as the one from
  // OnDestroyed, finds nothing left to do.
  for (const Ref<SceneObject>& obstacle : std::exchange(_dummyObstacleList, {})) Destroy(obstacle);
}

void PredictionSimulationController::CalculatePrediction(const Ref<SceneObject>& subject,
                                                         const Vector3& currentPosition, const Vector3& force,
                                                         int maxIterations) {
  Prepare();
  if (!_currentScene) return;
  const Ref<SceneObject> dummy = Copy(subject);
  Destroy(dummy);  // when the frame ends
  MoveToScene(dummy, _predictionScene);
  dummy->GetTransform().SetPosition(currentPosition);
  // An impulse changes the velocity by force / mass: 10 newton seconds give a body of 2 kilograms
  // 5 units per second.
  dummy->Find<Rigidbody>()->AddForce(force, ForceMode::Impulse);
  std::vector<Vector3> points{currentPosition};
  for (int i = 0; i < maxIterations; ++i) {
    // All steps run within this call, so its cost grows with maxIterations. They are as long as
    // those of the real world, so that the throw unfolds alike. The line gets one point more than
    // there are steps, for the start.
    Physics::Step(_predictionScene, Time::PhysicsStep);
    points.push_back(dummy->GetTransform().GetPosition());
  }
  dummy->SetActive(false);  // until it is gone, nobody sees it or runs into it
  _lineRenderer->SetPoints(std::move(points));
}

DESCRIBE(PredictionSourceController,
         FIELDS(PredictionController, TemplateToPredict, ReferenceTransform, ObstacleRootObject, Force, MaxIterations),
         OPERATIONS(CalculatePrediction, SpawnTemplate))

Vector3 PredictionSourceController::GetImpulse() const { return ReferenceTransform->GetForward() * Force; }

void PredictionSourceController::CalculatePrediction() {
  PredictionController->CalculatePrediction(TemplateToPredict, ReferenceTransform->GetPosition(), GetImpulse(),
                                            MaxIterations);
}

void PredictionSourceController::SpawnTemplate() {
  const Ref<SceneObject> thrown =
      Copy(TemplateToPredict, ReferenceTransform->GetPosition(), ReferenceTransform->GetRotation());
  thrown->Find<Rigidbody>()->AddForce(GetImpulse(), ForceMode::Impulse);
}

void PredictionSourceController::Remember() {
  _currentPosition = ReferenceTransform->GetPosition();
  _currentRotation = ReferenceTransform->GetRotation();
  _force = Force;
  _maxIterations = MaxIterations;
}

void PredictionSourceController::OnFirstFrame() {
  // Obstacles go in before the first prediction, or the copy would fly through them.
  if (ObstacleRootObject) PredictionController->CopyAllObstacles(ObstacleRootObject);
  Remember();
  CalculatePrediction();
}

void PredictionSourceController::OnFrame() {
  // The pose is compared with some tolerance, so tiny jitter doesn't start a new simulation; the
  // two settings must match exactly.
  if (!IsNear(ReferenceTransform->GetRotation(), _currentRotation) ||
      !IsNear(ReferenceTransform->GetPosition(), _currentPosition) || Force != _force ||
      MaxIterations != _maxIterations) {
    // Clamped before Remember, so that the stored value equals the field. A setting of 5000
    // becomes 1000 in both, and the next frame sees no change.
    MaxIterations = Clamp(MaxIterations, 1, 1000);
    Remember();
    CalculatePrediction();
  }
  if (Input::IsKeyPressed(KeyCode::Space)) SpawnTemplate();
}
