#pragma once

#include "Engine/Physics/Collider.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaObstacles.h"

// The band of heights in which a cut counts. It wanders and breathes, and two markers show its edges.
class ZudozaRudedevevaCutZoneController : public engine::Component {
 public:
  float GetTopLimit() const { return _center + _size / 2; }
  float GetBottomLimit() const { return _center - _size / 2; }
  bool IsYWithinLimits(float y) const { return y >= GetBottomLimit() && y <= GetTopLimit(); }

  void OnFrame() override;
  void OnDrawLines() override;

 private:
  engine::Ref<engine::Transform> _topTransform;
  engine::Ref<engine::Transform> _bottomTransform;
  engine::Vector2 _sizeRange{0.5f, 1};          // metres
  engine::Vector2 _centerRange{0.75f, 1.25f};   // heights in the world
  engine::Vector2 _sizeSinePeriodOffset{1, 0};  // these two: radians per second, and the phase
  engine::Vector2 _centerSinePeriodOffset{1, 0};
  float _size = 0;
  float _center = 0;
  COMPONENT(ZudozaRudedevevaCutZoneController, engine::Component)
};

// A piece of trunk in which each hit deepens a notch, on the side that it came from.
class ZudozaRudedevevaDentableCylinderChunkController : public engine::Component {
 public:
  enum class VertexSelectionType { MinY, MaxY, Center };

  engine::SceneEvent OnFirstCut;
  engine::SceneEvent OnMaxHitCountReached;

  engine::Ref<engine::Mesh> GetNewMesh() const { return _newMesh; }
  bool IsLeftMoreDented() const;  // by chance where both sides are alike
  void Hit(bool isFromLeft);
  void TestHitLeft() { Hit(true); }
  void TestHitRight() { Hit(false); }

  // Seen from above; the first is positive to the right of the way from a to b.
  static float DistanceToLineXZ(const engine::Vector3& p, const engine::Vector3& a, const engine::Vector3& b);
  static float DistanceToLineXZUnsigned(const engine::Vector3& p, const engine::Vector3& a, const engine::Vector3& b);

  void OnFirstFrame() override;
  void OnDrawLines() override;

 private:
  bool IsInBand(float y, float lowest, float highest) const;
  void Dent(float leftFactor, float rightFactor);

  VertexSelectionType _vertexSelectionMode = VertexSelectionType::Center;
  int _maxHitCount = 10;
  float _yProximity = 0.25f;  // metres from the band's line; negative: nothing dents
  float _xzProximity = 1;     // only what is so near to the axis counts for the height; negative: all does
  engine::Ref<engine::Mesh> _originalMesh;  // none: the filter's
  engine::Ref<engine::MeshFilter> _meshFilter;

  int _currentLeftHitCount = 0;
  int _currentRightHitCount = 0;
  bool _didReachMaxHitCount = false;
  engine::Ref<engine::Mesh> _newMesh;
  engine::Vector2 _cachedDistanceRange{engine::Infinity, -engine::Infinity};  // x of the band's vertices
  std::vector<int> _centerVerticesIndicesList;
  COMPONENT(ZudozaRudedevevaDentableCylinderChunkController, engine::Component)
};

// The big tree at a level's end. Cuts within its zone take its health; without any it falls, and the level is won.
class ZudozaRudedevevaTreeController : public engine::Component, public IZudozaRudedevevaCuttable {
 public:
  engine::SceneEvent OnSetup;          // the player has come
  engine::SceneEvent OnSwingStart;     // the tool met anything since then
  SceneEventBool OnCut;                // one that counts; from the left
  SceneEventVector3 OnCutAxePosition;  // any
  engine::SceneEvent OnDie;

  const engine::Vector3& GetPosition() const { return _position; }
  void Setup() { OnSetup.Invoke(); }
  void Cut(float changeHealth, const engine::Vector3& axePosition, bool isFromLeft,
           const engine::Plane& cutPlane) override;
  void ChangeHealth(float delta, bool isFromLeft);

  void OnFirstFrame() override;

 private:
  void Fall();

  float _initialHealthCount = 5;
  engine::Ref<engine::Transform> _myTransform;
  engine::Ref<ZudozaRudedevevaCutZoneController> _cutZoneController;
  engine::Ref<engine::Transform> _topTransformForcePosition;
  engine::Ref<engine::Rigidbody> _topRigidbody;
  std::vector<engine::Ref<engine::Collider>> _topColliderList;  // for a top without a mesh collider
  engine::Ref<engine::MeshCollider> _topMeshCollider;
  engine::Ref<ZudozaRudedevevaDentableCylinderChunkController> _topDentableController;
  engine::Ref<engine::MeshCollider> _bottomMeshCollider;
  engine::Ref<ZudozaRudedevevaDentableCylinderChunkController> _bottomDentableController;
  float _bendForce = 10;  // metres per second

  float _currentHealthCount = 5;
  engine::Vector3 _position;
  COMPONENT(ZudozaRudedevevaTreeController, engine::Component)
};
