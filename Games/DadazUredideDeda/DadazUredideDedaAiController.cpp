/*
 * Steers a rival by giving Movement one direction a frame. A goal is chosen when the path is empty
 * or its condition no longer holds; Walk then goes from corner to corner and clears the path at
 * its end, which brings on the next choice. The goal is the first standing wall of his team's
 * bridge if he is fat enough, otherwise a pickup, and the far end of the bridge once no wall is
 * left.
 */
#include "Games/DadazUredideDeda/DadazUredideDedaAiController.h"

using namespace engine;

DESCRIBE(DadazUredideDedaAiController, FIELDS(MaxDistance, Movement, CurrentLevel))

void DadazUredideDedaAiController::OnFrame() {
  if (_currentPath.Corners.empty() || (_targetCondition && !_targetCondition())) ChooseGoal();
  Movement->SetTargetDirection(Walk());
}

void DadazUredideDedaAiController::ChooseGoal() {
  if (_currentPlatformIndex >= std::ssize(CurrentLevel->Platforms)) return _currentPath.Clear();
  const DadazUredideDedaPlatform& platform = *CurrentLevel->Platforms[_currentPlatformIndex];
  if (!_nextBridge && Movement->Team < std::ssize(platform.Bridges)) _nextBridge = platform.Bridges[Movement->Team];
  if (!_nextBridge) return _currentPath.Clear();

  if (!_targetObstacle) _targetObstacle = _nextBridge->GetFirstObstacle();
  if (!_targetObstacle) {
    // Without a condition the walk over the bridge isn't broken off. The bridge is dropped only
    // after the path is laid, since GoAlongBridgeTo still reads its start.
    _targetCondition = nullptr;
    ++_currentPlatformIndex;
    GoAlongBridgeTo(_nextBridge->End->GetPosition());
    _nextBridge = nullptr;
    return;
  }
  const auto canPunch = [this] {
    // Stricter than the wall itself, which also gives way to an equal amount: at exactly
    // RequiredFat he goes on eating.
    return _targetObstacle && Movement->GetCurrentFatAmount() > _targetObstacle->RequiredFat;
  };
  if (!canPunch()) return LookForPickup(platform);
  _targetCondition = canPunch;
  GoAlongBridgeTo(_targetObstacle->GetTransform().GetPosition());
}

void DadazUredideDedaAiController::LookForPickup(const DadazUredideDedaPlatform& platform) {
  if (_currentTargetPickup) return;
  _currentTargetPickup = platform.GetPickup(*Movement);
  if (!_currentTargetPickup) return _currentPath.Clear();
  _targetCondition = [this] { return static_cast<bool>(_currentTargetPickup); };
  GoTo(_currentTargetPickup->GetTransform().GetPosition());
}

void DadazUredideDedaAiController::GoTo(const Vector3& point) {
  constexpr std::size_t kMostCorners = 64;
  Navigation::FindPath(GetTransform().GetPosition(), point, _currentPath);
  if (_currentPath.Corners.size() > kMostCorners) _currentPath.Corners.resize(kMostCorners);
  _currentCornerIndex = 0;
}

// By its start: the shortest way may lead over another team's bridge, before which he would stand for ever.
void DadazUredideDedaAiController::GoAlongBridgeTo(const Vector3& point) {
  const Vector3 start = _nextBridge->Start->GetPosition();
  // Positive once he is past the start. With the start at z 0 and the point at z 10, a rival at z
  // -2 gets -20 and goes to the start first.
  if (Dot(GetTransform().GetPosition() - start, point - start) > 0) return GoTo(point);
  GoTo(start);
  _currentPath.Corners.push_back(point);
}

Vector3 DadazUredideDedaAiController::Walk() {
  if (_currentCornerIndex >= std::ssize(_currentPath.Corners)) {
    _currentPath.Clear();
    return {};
  }
  const Vector3 way = _currentPath.Corners[_currentCornerIndex] - GetTransform().GetPosition();
  // A corner 3 metres off gives a direction of length 1, one 0.8 metres off keeps its 0.8.
  if (way.Length() > MaxDistance) return ClampLength(way, 1);
  ++_currentCornerIndex;
  return {};
}
