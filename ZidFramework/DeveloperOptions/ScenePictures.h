#pragma once

#include "Engine/Content/Asset.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"

void SaveExport(const engine::Texture& texture, const std::string& name);  // as Exports/<name>.png; the log tells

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
