#pragma once

#include "Engine/Math/Quaternion.h"
#include "Engine/Scene/Component.h"

// Things that are held where they were, whatever their parent, physics or an animation does to them.

// Its place within its parent: remembers it, and puts it back.
class LocalKeeper : public engine::Component {
 public:
  engine::Ref<engine::Transform> MyTransform;
  bool UseUpdate = true;     // off: after everything else has moved
  bool CacheInStart = true;  // off: whenever it is enabled

  void OnReset() override;
  void OnEnabled() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;

 protected:
  virtual void Remember() = 0;
  virtual void PutBack() = 0;
  COMPONENT(LocalKeeper, engine::Component)
};

class KeepLocalPosition : public LocalKeeper {
 public:
  engine::Vector3 LocalPosition;

 private:
  void Remember() override { LocalPosition = MyTransform->GetLocalPosition(); }
  void PutBack() override { MyTransform->SetLocalPosition(LocalPosition); }
  COMPONENT(KeepLocalPosition, LocalKeeper)
};

class KeepLocalRotation : public LocalKeeper {
 private:
  void Remember() override { _localRotation = MyTransform->GetLocalRotation(); }
  void PutBack() override { MyTransform->SetLocalRotation(_localRotation); }

  engine::Quaternion _localRotation;
  COMPONENT(KeepLocalRotation, LocalKeeper)
};

class KeepPosition : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  bool IsLocal = true;
  bool UseCustomPosition = false;  // else where it was before its first frame
  engine::Vector3 CustomPosition;
  engine::Vector3 CachedPosition;
  bool FreezeX = true;
  bool FreezeY = true;
  bool FreezeZ = true;

  void OnReset() override;
  void OnFirstFrame() override;
  void OnLateFrame() override;
  COMPONENT(KeepPosition, engine::Component)
};

// In the world, where it was enabled.
class KeepPositionAxis : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  bool KeepX = true;
  bool KeepY = true;
  bool KeepZ = true;

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  engine::Vector3 _cachedPosition;
  COMPONENT(KeepPositionAxis, engine::Component)
};

// At a position of the world.
class KeepLocalPositionPerAxis : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector3 CachedPosition;
  bool CachePositionInAwake = false;  // the position is where it was created, on the axes below
  bool CacheX = true;
  bool CacheY = true;
  bool CacheZ = true;
  bool FixedX = true;
  bool FixedY = true;
  bool FixedZ = true;

  void OnReset() override;
  void OnCreated() override;
  void OnFrame() override;
  COMPONENT(KeepLocalPositionPerAxis, engine::Component)
};

class KeepRotation : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  bool UseLocalRotation = false;
  bool UseLateUpdate = true;
  bool UseCustomRotation = false;  // else how it was before its first frame
  engine::Vector3 CustomRotation;  // degrees

  void OnReset() override;
  void OnFirstFrame() override;
  void OnFrame() override;
  void OnLateFrame() override;

 private:
  engine::Quaternion _r;
  COMPONENT(KeepRotation, engine::Component)
};

// The same size in the world, whatever its parent's. It needs a parent without a scale of 0.
class KeepLossyScale : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector3 LossyScaleToKeep{1, 1, 1};

  void OnReset() override;
  void OnLateFrame() override;

 private:
  engine::Vector3 _lastLossyScale;
  COMPONENT(KeepLossyScale, engine::Component)
};

// Within a box of its parent.
class ClampLocalPositionController : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector2 XRange{-1, 1};
  engine::Vector2 YRange{-1, 1};
  engine::Vector2 ZRange{-1, 1};

  void OnReset() override;
  void OnLateFrame() override;
  COMPONENT(ClampLocalPositionController, engine::Component)
};
