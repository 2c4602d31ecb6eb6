#pragma once

// What designers use while they build scenes. None of it takes part in a game.

#include "Engine/Animation/AnimationClip.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleRenderer.h"
#include "Engine/Rendering/SpriteRenderer.h"
#include "Engine/Scene/Layers.h"

void SaveExport(const engine::Texture& texture, const std::string& name);  // as Exports/<name>.png; the log tells

// Shows an effect under its name, and plays it again and again where it doesn't loop by itself.
class ParticleSystemPreviewController : public engine::Component {
 public:
  engine::Ref<engine::ParticleSystem> ParticleSystem;
  engine::Ref<engine::ParticleRenderer> ParticleSystemRenderer;
  engine::Ref<engine::Label> Text;
  bool SetTextByParticleSystemObjectAtRuntime = true;
  float AutoLoopingTimeDelayFactor = 1.5f;                   // from play to play, in lifetimes of a particle
  engine::Ref<engine::Component> DistanceEmissionComponent;  // moves an effect that emits by distance
  engine::Ref<engine::Transform> ParticleSystemRootTransform;
  engine::Ref<engine::Canvas> Canvas;

  void Cache();
  void CacheParticleSystem();
  void Play();
  void Stop();
  void SetMaterials(const engine::Ref<engine::Material>& m, const engine::Ref<engine::Material>& tm);  // where none is
  void SetCanvasEnabled(bool value) { Canvas->SetEnabled(value); }

  void OnReset() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  bool _autoLoop = false;
  float _loopingTime = 0;
  float _currentLoopingTime = 0;
  bool _isStopped = false;
  COMPONENT(ParticleSystemPreviewController, engine::Component)
};

// Works all previews of the scene at once.
class ParticleSystemPreviewSceneManager : public engine::Component {
 public:
  void Play();
  void Stop();
  COMPONENT(ParticleSystemPreviewSceneManager, engine::Component)
};

// A box along the world's axes that gives places by chance.
class AreaSamplerCube : public engine::Component {
 public:
  engine::Ref<engine::Transform> Transform;
  engine::Vector3 Size{1, 0, 1};
  engine::Color WireColor = engine::Color::Green;
  engine::Color FullColor{0, 1, 0, 0.5f};

  engine::Vector3 GetRandomPosition() const;
  void OnReset() override;
  void OnDrawLines() override;
  COMPONENT(AreaSamplerCube, engine::Component)
};

// Sorts scattered objects into the cells of a grid, each cell an object of its own.
class ReparentTransformsPerPosition : public engine::Component {
 public:
  std::vector<engine::Ref<engine::Transform>> SourceRootList;
  engine::Ref<engine::Transform> TargetRoot;
  engine::Ref<engine::Transform> ReferenceTransform;  // the grid's origin; its scale x is the size of a cell
  int Spaces = 5;                                     // cells that are drawn to each side
  engine::Vector3 PositionOffset;

  void ShiftChildrenPosition();
  void Reparent();
  void OnDrawLines() override;

 private:
  std::vector<engine::Transform*> GetSources() const;
  COMPONENT(ReparentTransformsPerPosition, engine::Component)
};

// Makes a picture of all that surrounds a point: six squares in a row, seen along +x, -x, +y, -y, +z and -z.
class BakeStaticCubemap : public engine::Component {
 public:
  enum class AntialiasingType { None = 0, AA_2 = 2, AA_4 = 4, AA_8 = 8 };
  enum class FilterMode { Point, Bilinear, Trilinear };

  engine::Ref<engine::Transform> RenderPosition;  // none: its own place
  engine::Ref<engine::Texture> Cubemap;           // the last one baked
  int CubemapSize = 256;                          // pixels along a square's side
  engine::LayerMask CameraLayerMask = engine::LayerMask::All();
  engine::Color CameraBackgroundColor = engine::Color::Black;
  float CameraNearPlane = 0.1f;
  float CameraFarPlane = 2500;
  FilterMode CubemapFilterMode = FilterMode::Trilinear;
  bool CreateIndividualImages = false;  // a file for each square too

  // Our cameras have no such choices.
  int CameraDepth = 24;
  bool CameraUseOcclusion = true;
  bool CameraHDR = false;
  AntialiasingType AntiAliasing = AntialiasingType::AA_4;
  bool ShouldRotateOriginal = true;

  void Bake();  // saved under its object's name

 private:
  engine::Ref<engine::Texture> DrawSide(const engine::Vector3& turn) const;
  COMPONENT(BakeStaticCubemap, engine::Component)
};

// The screens that a game must look right on.
class ResolutionListDataSO : public engine::DataAsset {
 public:
  std::vector<engine::Vector2Int> ResolutionList;  // pixels

  void SavePictures() const;  // of this frame on each of them, as "<its name> 720x1280"
  ASSET(ResolutionListDataSO, engine::DataAsset)
};

class ComponentCountLogController : public engine::Component {
 public:
  std::string ComponentTypeName = "ParticleSystem";

  void LogCount() const;  // of those on active objects, derived kinds too
  COMPONENT(ComponentCountLogController, engine::Component)
};

class PropertyRemoverFromAnimationClip : public engine::Component {
 public:
  engine::Ref<engine::AnimationClip> AnimationToEdit;
  bool RemovePosition = false;
  bool RemoveRotation = false;
  bool RemoveScale = false;

  void RemoveProperties();  // from the loaded clip; its file stays as it is
  COMPONENT(PropertyRemoverFromAnimationClip, engine::Component)
};

// A mark for an authoring editor. Here water is always seen.
class ShowWaterInEditor : public engine::Component {
  COMPONENT(ShowWaterInEditor, engine::Component)
};

// Three buttons that show and replace the triangles of the object's sprite.
class SpriteMeshOverride : public engine::Component {
 public:
  void DrawDebug();
  void ChangeSprite();  // nudges its third vertex to the right
  void SetPattern1();   // a pinwheel
  void Mesh();          // logs its measures

  void OnFirstFrame() override { _spriteRenderer = Find<engine::SpriteRenderer>(); }
  void OnLateFrame() override;

 private:
  engine::Ref<engine::SpriteRenderer> _spriteRenderer;
  engine::Rect buttonPos1{10, 10, 200, 30};
  engine::Rect buttonPos2{10, 50, 200, 30};
  COMPONENT(SpriteMeshOverride, engine::Component)
};

// Flies a camera: W A S D, Q down and E up, faster with Shift, level with Space; the right mouse button looks around.
class PCMovementRotationController : public engine::Component {
 public:
  engine::Ref<engine::Transform> TargetTransform;
  bool RightClickMustBeDown = true;  // off: the mouse doesn't turn it at all
  float MainSpeed = 10;              // metres per second
  float ShiftAdd = 25;               // more for each second of Shift
  float MaxShift = 100;              // along each axis
  float CamSensitivity = 0.25f;      // degrees per pixel

  void OnReset() override;
  void OnFrame() override;

 private:
  void Look();
  engine::Vector2 _lastMousePosition{255, 255};
  float _totalShiftTime = 1;
  COMPONENT(PCMovementRotationController, engine::Component)
};
