#include "Games/DodeZozozaRaved/DodeZozozaRavedBomb.h"

#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

DESCRIBE(DodeZozozaRavedLevelData, FIELDS(bombPositionReferenceTransform, _cameraSourceReferenceTransform))
DESCRIBE(DodeZozozaRavedBombBase)

DESCRIBE(DodeZozozaRavedWireColorController::MaterialData, FIELDS(ID, Material))
DESCRIBE(DodeZozozaRavedWireColorController, FIELDS(_defaultMaterial, _materialDataList))

Ref<Material> DodeZozozaRavedWireColorController::GetMaterialForID(const std::string& id) const {
  const auto found = std::ranges::find(_materialDataList, id, &MaterialData::ID);
  return found == _materialDataList.end() ? _defaultMaterial : found->Material;
}

DESCRIBE(DodeZozozaRavedWireController, FIELDS(_id, _inactiveMaterial, _rendererList, OnCut), OPERATIONS(Activate, Cut))

void DodeZozozaRavedWireController::OnFirstFrame() {
  Wear(DodeZozozaRavedWireColorController::Instance->GetMaterialForID(_id));
}

void DodeZozozaRavedWireController::Cut() {
  if (!_isActive || _isCut) return;
  _isCut = true;
  Wear(_inactiveMaterial);
  OnCut.Invoke();
  OnCutWire.Invoke(*this);
}

void DodeZozozaRavedWireController::Wear(const Ref<Material>& material) {
  for (const auto& renderer : _rendererList) renderer->SetSharedMaterial(material);
}

DESCRIBE(DodeZozozaRavedBombController, FIELDS(_idsToCutList, _wireList))

void DodeZozozaRavedBombController::OnFirstFrame() {
  for (const auto& wire : _wireList)
    if (wire) wire->OnCutWire.AddListener({this, &Self::Judge});
  for (int i = 0; i < GetIDToCutCount(); ++i)
    if (!GetWireAtIDToCutIndex(i)) LogError("The bomb has no wire \"", _idsToCutList[i], "\" to cut");
}

Ref<DodeZozozaRavedWireController> DodeZozozaRavedBombController::GetWireAtIDToCutIndex(int index) const {
  for (const auto& wire : _wireList)
    if (wire && wire->GetID() == _idsToCutList.at(index)) return wire;
  return nullptr;
}

std::vector<Ref<DodeZozozaRavedWireController>> DodeZozozaRavedBombController::GetWiresToCut() const {
  std::vector<Ref<DodeZozozaRavedWireController>> wires;
  for (int i = 0; i < GetIDToCutCount(); ++i)
    if (const auto wire = GetWireAtIDToCutIndex(i)) wires.push_back(wire);
  return wires;
}

void DodeZozozaRavedBombController::Judge(DodeZozozaRavedWireController& wire) {
  OnCutWire.Invoke(wire);
  if (std::ranges::count(_idsToCutList, wire.GetID()) == 0) return GameplayManager::Instance->GameOver();
  if (std::ranges::all_of(GetWiresToCut(), [](const auto& listed) { return listed->IsCut(); }))
    GameplayManager::Instance->GameWon();
}

DESCRIBE(DodeZozozaRavedTurningPart::RotatedEventData, FIELDS(OnRotated))
DESCRIBE(DodeZozozaRavedTurningPart,
         FIELDS(_rotationTime, _rotationCurve, _rotationEulerAngleOffset, _maxRotationCount, OnRotationStart, OnRotated,
                OnRotatedEventList),
         OPERATIONS(Rotate))

void DodeZozozaRavedTurningPart::Rotate() {
  if (_currentState == StateType::Rotating || !HasTurnsLeft()) return;
  _currentState = StateType::Rotating;
  StartRoutine(RotateCRT());
}

Routine DodeZozozaRavedTurningPart::RotateCRT() {
  OnRotationStart.Invoke();
  co_await TurnCRT();
  OnRotated.Invoke();
  if (_currentRotationCount < std::ssize(OnRotatedEventList))
    OnRotatedEventList[_currentRotationCount].OnRotated.Invoke();
  _currentState = StateType::Waiting;
  ++_currentRotationCount;
}

DESCRIBE(DodeZozozaRavedBombRotationController, FIELDS(_rotationTransform))

Routine DodeZozozaRavedBombRotationController::TurnCRT() {
  const Quaternion start = _rotationTransform->GetLocalRotation();
  const Quaternion end = start * Quaternion::Euler(_rotationEulerAngleOffset);
  co_await Glide(_rotationTime, [&](float t) {
    _rotationTransform->SetLocalRotation(t < 1 ? Slerp(start, end, _rotationCurve.Evaluate(t)) : end);
  });
}

DESCRIBE(DodeZozozaRavedBombPoleController, FIELDS(_rotationTransformPivot))

Routine DodeZozozaRavedBombPoleController::TurnCRT() {
  const Vector3 start = _rotationTransformPivot->GetLocalEuler(), end = start + _rotationEulerAngleOffset;
  co_await Glide(_rotationTime, [&](float t) {
    _rotationTransformPivot->SetLocalEuler(t < 1 ? Slerp(start, end, _rotationCurve.Evaluate(t)) : end);
  });
}

DESCRIBE(DodeZozozaRavedBombScrewController,
         FIELDS(_rotateTransform, _rotationAxis, _rotationAmountToUnscrew, OnUnscrew), OPERATIONS(Rotate))

void DodeZozozaRavedBombScrewController::Rotate(float amount) {
  _rotateTransform->SetLocalRotation(_rotateTransform->GetLocalRotation() * Quaternion::Euler(_rotationAxis * amount));
  _currentRotationAmountToUnscrew = std::max(_currentRotationAmountToUnscrew - std::abs(amount), 0.f);
  if (_currentRotationAmountToUnscrew > 0) return;
  _isUnscrewed = true;
  OnUnscrew.Invoke();
}

DESCRIBE(DodeZozozaRavedBombScrewPanelController, FIELDS(_screwList, OnAllUnscrewed))

void DodeZozozaRavedBombScrewPanelController::OnFirstFrame() {
  for (const auto& screw : _screwList) screw->OnUnscrew.AddListener({this, &Self::CheckScrews});
}

void DodeZozozaRavedBombScrewPanelController::CheckScrews() {
  if (std::ranges::all_of(_screwList, [](const auto& screw) { return screw->IsUnscrewed(); })) OnAllUnscrewed.Invoke();
}
