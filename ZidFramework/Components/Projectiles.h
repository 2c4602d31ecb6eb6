#pragma once

#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"

namespace engine {
class Collider;
class LineRenderer;
class Rigidbody;
}  // namespace engine

// Two ways to aim and to foresee a throw: by formula, and by letting a copy fly in a world of its own.

// A body that is shot at a fixed speed.
class Projectile : public engine::Component {
 public:
  engine::Ref<engine::Rigidbody> Rigidbody;
  engine::Ref<engine::Collider> Collider;  // enabled when it is shot
  bool UseSmallerAngle = true;             // the flat way to the target; off: the high one
  float Speed = 100;                       // units per second
  float GravityScale = 1;
  // How its way is foreseen: it ends where a sphere touches one of the layers.
  float SphereRadius = 1;
  engine::LayerMask CastMask;
  bool UseSphereOverlap = true;  // at each point; off: all along the way
  float GizmoTime = 10;          // seconds of flight
  float GizmoStepTime = 0.02f;   // seconds between points, a physics step or more
  // For designers: lines, and a target to try.
  bool DrawGizmos = false;
  engine::Color GizmoColor = engine::Color::Red;
  engine::Ref<engine::Transform> GizmosTestTransform;
  bool GizmoDrawPathFromTestTransform = false;
  engine::Color GizmosTestTransformPathColor = engine::Color::Green;
  engine::Color GizmoColorTestDirection = engine::Color::Yellow;

  void Fire();
  void FireToPosition(const engine::Vector3& position);  // forward along the world's axis when it is out of reach
  void FireToTestPosition();

  // The velocities with which something of that speed reaches the target: none, one, or the flat one before the high
  // one. Gravity is positive where it pulls down.
  static int SolveBallisticArc(const engine::Vector3& position, float speed, const engine::Vector3& target,
                               float gravity, engine::Vector3& s0, engine::Vector3& s1);
  static engine::Quaternion GetRotationToFireAtPosition(const engine::Vector3& sourcePosition,
                                                        const engine::Vector3& targetPosition, float speed,
                                                        float gravityScale, bool useSmallerAngle);
  engine::Quaternion GetRotationToFireAtPosition(const engine::Vector3& targetPosition) const;

  // Points of its way; once shot, of the way it went.
  static std::vector<engine::Vector3> GetPath(bool useSphereOverlap, const engine::Vector3& position,
                                              const engine::Quaternion& rotation, float speed, float time,
                                              int stepCount, float sphereRadius, engine::LayerMask mask,
                                              float gravityScale);
  std::vector<engine::Vector3> GetPathForRotation(const engine::Quaternion& rotation);
  std::vector<engine::Vector3> GetPath();

  void OnReset() override;
  void OnDrawLines() override;

 private:
  bool _isFired = false;
  engine::Vector3 _firedPosition;
  engine::Quaternion _firedRotation;
  COMPONENT(Projectile, engine::Component)
};

// Draws a projectile's way, with an arrow at its end that points back along it.
class ProjectileTrajectoryLineRenderer : public engine::Component {
 public:
  bool AutoUpdateInPlayMode = true;  // each frame; off: when told to
  engine::Ref<::Projectile> Projectile;
  engine::Ref<engine::LineRenderer> LineRenderer;
  engine::Ref<engine::Transform> EndArrowTransform;

  void RefreshPath();

  void OnLateFrame() override;
  void OnDisabled() override;
  COMPONENT(ProjectileTrajectoryLineRenderer, engine::Component)
};

// Foresees throws in a second physics that holds copies of the obstacles, and draws them with its object's line. To
// step that one as it likes it takes over the stepping of the game's own physics, for as long as it is enabled.
class PredictionSimulationController : public engine::Component {
 public:
  void CopyAllObstacles(const engine::Ref<engine::SceneObject>& obstacleRootObject);  // its children with a collider
  void KillAllObstacles();
  // Throws a copy of the subject, a template or an object, and draws where it is after each physics step.
  void CalculatePrediction(const engine::Ref<engine::SceneObject>& subject, const engine::Vector3& currentPosition,
                           const engine::Vector3& force, int maxIterations);

  void OnFirstFrame() override;
  void OnPhysicsStep() override;
  void OnDisabled() override;
  void OnDestroyed() override;

 private:
  void Prepare();

  engine::Ref<engine::Scene> _currentScene;
  engine::Ref<engine::Scene> _predictionScene;
  std::vector<engine::Ref<engine::SceneObject>> _dummyObstacleList;
  engine::Ref<engine::LineRenderer> _lineRenderer;
  COMPONENT(PredictionSimulationController, engine::Component)
};

// Throws copies of a template when the space key goes down, and shows beforehand where they will go.
class PredictionSourceController : public engine::Component {
 public:
  engine::Ref<PredictionSimulationController> PredictionController;
  engine::Ref<engine::SceneObject> TemplateToPredict;
  engine::Ref<engine::Transform> ReferenceTransform;  // thrown from here, forwards
  engine::Ref<engine::SceneObject> ObstacleRootObject;
  float Force = 10;        // newton seconds
  int MaxIterations = 10;  // physics steps that are foreseen, 1 to 1000

  void CalculatePrediction();
  void SpawnTemplate();

  void OnFirstFrame() override;
  void OnFrame() override;

 private:
  engine::Vector3 GetImpulse() const;
  void Remember();

  // Those of the last preview.
  engine::Vector3 _currentPosition;
  engine::Quaternion _currentRotation;
  float _force = 0;
  int _maxIterations = 0;
  COMPONENT(PredictionSourceController, engine::Component)
};
