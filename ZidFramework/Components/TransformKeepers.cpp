/*
 * Holds transforms at a remembered or given position, rotation or scale, or within a range. Most
 * components here take the value once, at creation, enabling or the first frame, and then write it
 * back each frame over whatever has moved the transform since. A late write also overrides changes
 * made earlier in the same frame.
 */
#include "ZidFramework/Components/TransformKeepers.h"

#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Core/Utilities.h"

using namespace engine;

DESCRIBE(LocalKeeper, FIELDS(MyTransform, UseUpdate, CacheInStart))

void LocalKeeper::OnReset() { FillOwn(*this, MyTransform); }
// With CacheInStart off the value is taken anew at every enabling, otherwise once, in the first
// frame.
void LocalKeeper::OnEnabled() {
  if (!CacheInStart) Remember();
}
void LocalKeeper::OnFirstFrame() {
  if (CacheInStart) Remember();
}
void LocalKeeper::OnFrame() {
  if (UseUpdate) PutBack();
}
void LocalKeeper::OnLateFrame() {
  if (!UseUpdate) PutBack();
}

DESCRIBE(KeepLocalPosition)
DESCRIBE(KeepLocalRotation)

DESCRIBE(KeepPosition, FIELDS(Transform, IsLocal, UseCustomPosition, CustomPosition, FreezeX, FreezeY, FreezeZ))

void KeepPosition::OnReset() { FillOwn(*this, Transform); }
void KeepPosition::OnFirstFrame() {
  CachedPosition = UseCustomPosition ? CustomPosition : PositionOf(*Transform, IsLocal);
}
void KeepPosition::OnLateFrame() {
  // Frozen axes come from the cache, the others from where it is now: with only FreezeY, a cached
  // (1, 2, 3) and a current (7, 8, 9) give (7, 2, 9).
  Place(*Transform, IsLocal, MixAxes(FreezeX, FreezeY, FreezeZ, CachedPosition, PositionOf(*Transform, IsLocal)));
}

DESCRIBE(KeepPositionAxis, FIELDS(TargetTransform, KeepX, KeepY, KeepZ))

void KeepPositionAxis::OnReset() { FillOwn(*this, TargetTransform); }
void KeepPositionAxis::OnEnabled() { _cachedPosition = TargetTransform->GetPosition(); }
void KeepPositionAxis::OnFrame() {
  TargetTransform->SetPosition(MixAxes(KeepX, KeepY, KeepZ, _cachedPosition, TargetTransform->GetPosition()));
}

DESCRIBE(KeepLocalPositionPerAxis,
         FIELDS(Transform, CachedPosition, CachePositionInAwake, CacheX, CacheY, CacheZ, FixedX, FixedY, FixedZ))

void KeepLocalPositionPerAxis::OnReset() { FillOwn(*this, Transform); }
void KeepLocalPositionPerAxis::OnCreated() {
  if (!CachePositionInAwake) return;
  // Axes that aren't cached keep what the field already holds, so taken and preset values can be
  // mixed. Which axes are then held is up to the Fixed flags.
  CachedPosition = MixAxes(CacheX, CacheY, CacheZ, Transform->GetPosition(), CachedPosition);
  OnFrame();
}
void KeepLocalPositionPerAxis::OnFrame() {
  Transform->SetPosition(MixAxes(FixedX, FixedY, FixedZ, CachedPosition, Transform->GetPosition()));
}

DESCRIBE(KeepRotation, FIELDS(Transform, UseLocalRotation, UseLateUpdate, UseCustomRotation, CustomRotation))

void KeepRotation::OnReset() { FillOwn(*this, Transform); }
void KeepRotation::OnFirstFrame() {
  _r = UseCustomRotation ? Quaternion::Euler(CustomRotation) : RotationOf(*Transform, UseLocalRotation);
}
void KeepRotation::OnFrame() {
  if (!UseLateUpdate) Turn(*Transform, UseLocalRotation, _r);
}
void KeepRotation::OnLateFrame() {
  if (UseLateUpdate) Turn(*Transform, UseLocalRotation, _r);
}

DESCRIBE(KeepLossyScale, FIELDS(Transform, LossyScaleToKeep))

void KeepLossyScale::OnReset() { FillOwn(*this, Transform); }
void KeepLossyScale::OnLateFrame() {
  const Vector3 parent = Transform->GetParent()->GetWorldScale();
  // The division is only redone when the parent's scale changes, so a new LossyScaleToKeep waits
  // until then. To keep 1 under a parent of 2, the local scale becomes 0.5.
  if (parent == _lastLossyScale) return;
  _lastLossyScale = parent;
  Transform->SetLocalScale(
      {LossyScaleToKeep.x / parent.x, LossyScaleToKeep.y / parent.y, LossyScaleToKeep.z / parent.z});
}

DESCRIBE(ClampLocalPositionController, FIELDS(Transform, XRange, YRange, ZRange))

void ClampLocalPositionController::OnReset() { FillOwn(*this, Transform); }
void ClampLocalPositionController::OnLateFrame() {
  // In each range x is the lower end and y the upper: with (-1, 1), a 3 becomes 1. Equal ends pin
  // the axis.
  Transform->SetLocalPosition(
      Clamp(Transform->GetLocalPosition(), {XRange.x, YRange.x, ZRange.x}, {XRange.y, YRange.y, ZRange.y}));
}
