#pragma once

#include <string>

#include "Engine/Math/Color.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Components/PeriodicTargetController.h"
#include "ZidFramework/Core/SafeEvent.h"

namespace engine {
class Material;
class MeshRenderer;
class RenderTexture;
class Texture;
}  // namespace engine

// Painting on what a mesh shows, at places given by its texture coordinates: 0 to 1 from the texture's bottom left.

// Holds the painting, and paints.
class UVPaintingController : public engine::Component {
 public:
  float PaintColorPresetAlpha = 0.5f;  // of every colour set with SetPaintColor
  engine::Vector3 PaintOrigin{0, 4, 0};
  engine::Color PaintColor = engine::Color::Red;
  engine::Color ClearColor = engine::Color::White;
  int ResolutionX = 1024;  // pixels
  int ResolutionY = 1024;
  engine::Ref<engine::Texture> BrushTexture;
  engine::Ref<engine::Material> RTMaterial;  // paints: its shader is "Paint" or takes the same properties
  float BrushUVSizeX = 0.2f;
  float BrushUVSizeY = 0.2f;
  bool WrapUVX = true;  // a stamp across an edge goes on at the opposite one
  bool WrapUVY = true;
  bool PaintOnWholeX = false;  // stamps are repeated all along the axis
  bool PaintOnWholeY = false;
  engine::Ref<engine::Material> RTMeshMaterial;  // shows the painting
  std::string RTMeshTextureName = "_MainTex";
  bool ClearOnStart = true;
  engine::Ref<engine::Material> InitialTextureMaterial;  // drawn over all of it after clearing, if there is one
  engine::Ref<engine::RenderTexture> RT;                 // from the first clearing on; none while disabled
  SafeEvent<engine::Vector3> OnHitPosition;

  void ClearTexture();
  void FillTexture();  // with the colour to paint with
  void SetMeshMaterial(const engine::Ref<engine::Material>& material);
  void SetPaintColor(const engine::Color& color);
  void PaintOnUV(const engine::Vector2& uv);

  void OnFirstFrame() override;
  void OnEnabled() override;  // again: with a fresh sheet
  void OnDisabled() override;

 private:
  bool _didDropTexture = false;
  COMPONENT(UVPaintingController, engine::Component)
};

// The finger paints where it touches a mesh; the right mouse button clears.
class UVPaintingSimpleInputController : public engine::Component {
 public:
  engine::Ref<::UVPaintingController> UVPaintingController;

  void OnFrame() override;
  COMPONENT(UVPaintingSimpleInputController, engine::Component)
};

// Paints on a sheet that lies in the world, wherever something moves over it.
class WorldSpaceUVPaintingController : public PeriodicTargetController {
 public:
  engine::Ref<::UVPaintingController> UVPaintingController;
  engine::Ref<engine::Material> Material;  // the sheet gets a copy of it
  engine::Ref<engine::MeshRenderer> MeshRenderer;
  engine::Vector3 Offset;          // of the sheet's middle, as seen from its transform
  engine::Vector3 Size{1, 0, 1};   // of the sheet, likewise
  engine::Vector3 PositionOffset;  // of where it paints, in the world
  engine::Color GizmoColor = engine::Color::Black;

  void CustomUpdate() override;
  // With another brush this once; the radius is its size in texture coordinates.
  void CustomUpdateWithRadius(float radius);
  void CustomUpdateWithTextureAndRadius(const engine::Vector3& position, const engine::Ref<engine::Texture>& texture,
                                        float radius);

  void OnCreated() override;
  void OnDrawLines() override;

 private:
  void PaintAt(const engine::Vector3& position);

  engine::Ref<engine::Material> _materialInstance;
  COMPONENT(WorldSpaceUVPaintingController, PeriodicTargetController)
};

// Stamps its mark on the sheet of whatever body runs into it.
class CustomTriggerEnterWorldSpaceUVPaintingController : public engine::Component {
 public:
  void Execute();  // on the sheet it met last

  void OnTriggerEnter(engine::Collider& other) override;
  void OnReset() override;
  void OnDrawLines() override;

 private:
  bool _executeOnTriggerEnter = true;
  float _radius = 1;  // of the mark, in texture coordinates
  engine::Ref<engine::Texture> _texture;
  engine::Ref<engine::Transform> _transform;
  engine::Ref<WorldSpaceUVPaintingController> _customUvPaintingController;
  COMPONENT(CustomTriggerEnterWorldSpaceUVPaintingController, engine::Component)
};

// The player paints on an object with a tool that follows the finger.
class DrawOnCylinder : public engine::Component {
 public:
  bool CanPaint = true;
  engine::Color PaintColor = engine::Color::Red;
  engine::Color ClearColor = engine::Color::White;
  int Resolution = 1024;  // pixels each way
  engine::Ref<engine::Texture> BrushTexture;
  engine::Ref<engine::Material> RTMaterial;  // paints, as in UVPaintingController
  float BrushScale = 1;                      // in tenths of the texture
  bool ShouldWrapUV = true;
  bool ShouldRepeatY = false;
  engine::Ref<engine::Material> RTMeshMaterial;
  engine::Ref<engine::RenderTexture> RT;
  bool UseHueColor = false;                             // paints with all colours of the rainbow in turn
  engine::Color HueColorSatVal = engine::Color::White;  // with this one's saturation and value
  float HueColorPeriod = 2;                             // seconds
  engine::LayerMask DrawingLayerMask;                   // what the tool follows
  bool DisplayTool = false;
  engine::Ref<engine::Transform> ToolTransform;
  engine::Ref<engine::SceneObject> ToolObject;
  engine::Ref<engine::Material> ToolMaterial;
  bool DidStartToDraw = false;
  SafeEvent<> OnDidStartToDraw;  // at the first stroke since painting was allowed

  void ClearTexture();
  void SetPaintColor(const engine::Color& color);
  void SetCanPaint(bool value);

  void OnFirstFrame() override { MakeTexture(); }
  void OnFrame() override;
  void OnEnabled() override;  // again: with a fresh sheet
  void OnDisabled() override;

 private:
  void MakeTexture();
  engine::Color GetCurrentColor() const;

  bool _didDropTexture = false;
  COMPONENT(DrawOnCylinder, engine::Component)
};
