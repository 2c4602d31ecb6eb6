/*
 * Keeps a stack of pieces standing on each other and takes it apart when it bends too far or hits
 * something. The list runs from the base at index 0 to the top, and RefreshStack places the pieces
 * above the base by the current bend, which is why it runs after pushes, pops and new bends.
 * Pieces lost to a fall or a blow leave the list before they are thrown, and with fewer than two
 * left the game is over. Otherwise OnStackChanged tells of the loss, and the level fits its
 * obstacles to the new stack.
 */
#include "Games/Rizora/LimberStack.h"

#include "Engine/Rendering/Lines.h"
#include "Games/Rizora/LimberTrackObjects.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/AudioComponents.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

namespace {

constexpr float kHeightWithoutPieces = 3;
constexpr int kFewestPieces = 2;

}  // namespace

// ------------------------------------------------------------------------------------------------------------- a piece

DESCRIBE(LimberStackPiece, FIELDS(Top, TopMountPoint, PossibleMultipliers, MultiplierText, FearFrequency,
                                  FearAnimationAngleRange, _animator, _startRagdollingSfx, _bounceRagdollingSfx))

void LimberStackPiece::OnCreated() {
  if (!PossibleMultipliers.empty()) _multiplier = ListUtilityZid::GetAtRandomIndex(PossibleMultipliers);
  if (MultiplierText) MultiplierText->Text = Join("x", _multiplier);
}

void LimberStackPiece::SetFearPlaying(bool isPlaying) {
  if (std::exchange(_isFearAnimationPlaying, isPlaying) && !isPlaying) SetYaw(0);
}

void LimberStackPiece::Tremble() {
  if (_isFearAnimationPlaying)
    SetYaw(VectorUtilityZid::Lerp(FearAnimationAngleRange, PingPong(Time::Now * FearFrequency, 1.f)));
}

void LimberStackPiece::SetYaw(float degrees) {
  // Not by its Euler angles, which turn over where it leans by more than 90 degrees.
  const Vector3 right = GetTransform().GetLocalRotation() * Vector3::Right;
  // The yaw is read from where the local right side points: towards -z it is 90 degrees. Just the
  // difference is added, about the parent's vertical, so the piece leans as much as before.
  const float yaw = std::atan2(-right.z, right.x) * Degrees;
  GetTransform().SetLocalRotation(Quaternion::Euler(0, degrees - yaw, 0) * GetTransform().GetLocalRotation());
}

void LimberStackPiece::DoRagdoll(const Vector3& impulse) {
  _isRagdolling = true;
  if (_startRagdollingSfx) _startRagdollingSfx->Play();
  SetFearPlaying(false);
  ThrowOff(&GetTransform(), impulse);
}

void LimberStackPiece::OnCollisionBegin(const Collision& collision) {
  if (_isRagdolling && _bounceRagdollingSfx) _bounceRagdollingSfx->Play();
}

// ----------------------------------------------------------------------------------------------------------- the stack

DESCRIBE(LimberPlayerController,
         FIELDS(StackPieceTemplate, StartingStackPieces, MaxAngleBendPerPiece, ObstacleLayer, FallOverBend,
                FallWarningDelta, _addedToStackEffectTemplate, _addedToStackAudioEffect))

void LimberPlayerController::OnCreated() {
  _rigidbody = Find<Rigidbody>();
  SpawnStartingPieces();
}

void LimberPlayerController::SpawnStartingPieces() {
  for (int i = 0; i < StartingStackPieces; ++i) PushToStack(true);
  OnStackChanged.Invoke();
}

void LimberPlayerController::PushToStack(bool isSilent) {
  const Ref<LimberStackPiece> piece = Copy(StackPieceTemplate, &GetTransform());
  piece->SetIsRunning(_stack.empty());
  _stack.push_back(piece);
  RefreshStack(_bendAmount);
  if (isSilent) return;
  if (_addedToStackEffectTemplate)
    ThisLevel::Spawn(_addedToStackEffectTemplate, piece->GetTransform().GetPosition(), Quaternion::Identity);
  if (_addedToStackAudioEffect) _addedToStackAudioEffect->Play();
  OnStackChanged.Invoke();
}

Ref<LimberStackPiece> LimberPlayerController::PopFromStack(bool isSilent) {
  if (_stack.empty()) return nullptr;
  const Ref<LimberStackPiece> piece = _stack.back();
  _stack.pop_back();
  RefreshStack(_bendAmount);
  if (!isSilent) OnStackChanged.Invoke();
  return piece;
}

void LimberPlayerController::OnLateFrame() { RefreshStack(_bendAmount); }

void LimberPlayerController::RefreshStack(float bendAmount) {
  // From the bottom up, since each piece stands on a mount point that the pass before may have
  // moved. The lean grows with the index: with 10 degrees per piece and a bend of 0.5, pieces 1, 2
  // and 3 lean by 5, 10 and 15.
  for (int i = 1; i < GetStackCount(); ++i) {
    const float tilt = std::min(MaxAngleBendPerPiece * bendAmount * i, 90.f);
    const Vector3 up = Quaternion::AngleAxis(tilt, Vector3::Forward) * Vector3::Up;
    _stack[i]->GetTransform().SetPositionAndRotation(
        _stack[i - 1]->TopMountPoint->GetPosition(),
        Quaternion::LookRotation(Cross(GetTransform().GetRight(), up), up));
    _stack[i]->Tremble();
  }
}

void LimberPlayerController::SetBendAmount(float value) {
  _bendAmount = Clamp(value, -1.f, 1.f);
  RefreshStack(_bendAmount);
  // With a FallOverBend of 0.9 and a FallWarningDelta of 0.2, a bend of 0.75 leaves 0.15 and
  // frightens the pieces, while 0.95 drops the whole stack and ends the game.
  const float margin = FallOverBend - std::abs(_bendAmount);
  if (margin < 0) {
    DropStackFrom(0);
  } else {
    SetIsFeared(margin < FallWarningDelta);
  }
}

void LimberPlayerController::SetIsFeared(bool value) {
  for (const Ref<LimberStackPiece>& piece : _stack) piece->SetFearPlaying(value);
}

void LimberPlayerController::SetSpeed(float deltaMove) {
  if (!_stack.empty()) _stack.front()->SetSpeed(deltaMove);
}

void LimberPlayerController::SetFacing(float) { _rigidbody->MoveRotation(Quaternion::Euler(0, 90, 0)); }

// --------------------------------------------------------------------------------------------------------- its heights

float LimberPlayerController::GetTopPosition() const {
  return _stack.empty() ? 0 : _stack.back()->TopMountPoint->GetPosition().x;
}

float LimberPlayerController::GetHeightTotal() const {
  if (_stack.empty()) return kHeightWithoutPieces;
  return _stack.back()->Top->GetPosition().y - _stack.front()->GetTransform().GetPosition().y;
}

float LimberPlayerController::GetStaticHeightTotal() const {
  if (_stack.empty()) return kHeightWithoutPieces;
  // Pieces below the top count only up to their mount point: 5 of them, 1.5 mounted and 1.8 in
  // full, make 4 * 1.5 + 1.8 = 7.8.
  return (GetStackCount() - 1) * StackPieceTemplate->GetMountedPieceHeight() + StackPieceTemplate->GetPieceHeight();
}

// By the upright template: a piece that leans just now would count its lean twice.
float LimberPlayerController::GetBendHeight(float bend, int count) const {
  if (count < 0 || count > GetStackCount()) count = GetStackCount();
  const LimberStackPiece& piece = *StackPieceTemplate;
  float height = piece.GetMountedPieceHeight();
  // The base counts as upright. With 10 degrees per piece and a bend of 0.3, the three pieces
  // above it lean by 3, 6 and 9 degrees; at 1.5 mounted and 1.8 in full, the four reach about
  // 6.27.
  for (int i = 1; i < count; ++i) {
    const float tilt = MaxAngleBendPerPiece * std::abs(bend) * i;
    // A piece at 90 degrees adds no height, and those above it lean at least as far.
    if (tilt >= 90) break;
    height += (i == count - 1 ? piece.GetPieceHeight() : piece.GetMountedPieceHeight()) * std::cos(tilt * Radians);
  }
  return height;
}

void LimberPlayerController::OnDrawLines() {
  const Vector3 reach = GetTransform().GetPosition() + Vector3::Up * GetBendHeight(_bendAmount, -1);
  Lines::Line(reach + Vector3::Left, reach + Vector3::Right);
}

// --------------------------------------------------------------------------------------------------------------- blows

void LimberPlayerController::OnCollisionBegin(const Collision& collision) {
  if (!collision.Collider || !ObstacleLayer.Has(collision.Collider->GetObject().Layer)) return;
  if (collision.Points.empty() || collision.Points.front().Normal.x > -0.5f) return;  // not from ahead
  const auto piece = OwnerOf<LimberStackPiece>(collision.Own);
  if (!piece) return;
  // A piece that was thrown off earlier isn't in the list, so the search ends at the count and
  // nothing more drops.
  if (const int index = std::ranges::find(_stack, piece) - _stack.begin(); index < GetStackCount()) {
    // A blow to one of the lowest two takes away that piece and what is below it; higher up, it
    // takes the piece and what is above. Of 6 pieces, a hit at index 1 or at 4 leaves 4.
    if (index < 2) {
      DropStackTo(index);
    } else {
      DropStackFrom(index);
    }
  }
  LastHitObstacle = OwnerOf<LimberObstacle>(collision);
}

void LimberPlayerController::DropPiece(int index) {
  const Ref<LimberStackPiece> piece = _stack[index];
  _stack.erase(_stack.begin() + index);
  piece->DoRagdoll(Vector3::Left);
}

void LimberPlayerController::DropStackFrom(int index) {
  for (index = std::max(index, 0); index < GetStackCount();) DropPiece(index);
  if (GetStackCount() < kFewestPieces) {
    GameplayManager::Instance->GameOver();
  } else {
    OnStackChanged.Invoke();
  }
}

void LimberPlayerController::DropStackTo(int index) {
  // Downwards, so that erasing a piece leaves the lower indices as they are.
  for (int i = std::min(index, GetStackCount() - 1); i >= 0; --i) DropPiece(i);
  if (GetStackCount() < kFewestPieces) return GameplayManager::Instance->GameOver();
  Transform& base = _stack.front()->GetTransform();
  // The player moves to the new base first, and the base's offset is cleared after that; the other
  // way round, the place where it stood would be lost. RefreshStack doesn't turn the base, so its
  // lean is undone here.
  GetTransform().SetPosition(base.GetPosition());
  base.SetLocalPosition(Vector3::Zero);
  base.SetLocalRotation(StackPieceTemplate->GetTransform().GetLocalRotation());
  _stack.front()->SetIsRunning(true);
  RefreshStack(_bendAmount);
  OnStackChanged.Invoke();
}

DESCRIBE(LimberStackPickup)

void LimberStackPickup::OnTriggerEnter(Collider& other) {
  const auto player = OwnerOf<LimberPlayerController>(other);
  if (!player || _isPickedUp) return;
  // More than one collider of the stack can enter before the object is gone, and the flag lets the
  // pickup count once.
  _isPickedUp = true;
  player->PushToStack(false);
  Destroy(&GetObject());
}
