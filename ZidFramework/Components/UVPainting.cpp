/*
 * Paints brush stamps into a render texture that a mesh shows through its material, and works out
 * the texture coordinates to stamp at. A touch becomes a coordinate through a raycast on a mesh
 * collider, a position in the world by measuring it against a flat sheet. The painter then hands
 * brush, size and colour to a paint material and runs the picture through it. Disabling a painter
 * can let go of its picture; enabling it again then starts with a cleared one, so the strokes are
 * lost.
 */
#include "ZidFramework/Components/UVPainting.h"

#include <optional>

#include "Engine/Physics/Physics.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/PrimaryPointer.h"

using namespace engine;

namespace {

// A picture can't be painted from itself: it goes there and back. All painters of a size share the other sheet.
void PaintThrough(const Ref<Material>& material, const Ref<RenderTexture>& picture) {
  // Painters can take turns with one sheet because nothing in it has to last: each call fills it
  // from the picture and copies it back at once. The list gains one sheet for each new size.
  static PerRun<std::vector<Ref<RenderTexture>>> sheets;
  Ref<RenderTexture> other;
  for (const Ref<RenderTexture>& sheet : *sheets)
    if (sheet->GetWidth() == picture->GetWidth() && sheet->GetHeight() == picture->GetHeight()) other = sheet;
  if (!other) {
    other = Make<RenderTexture>(picture->GetWidth(), picture->GetHeight());
    sheets->push_back(other);
  }
  // Only the first copy goes through the material. The plain copy back keeps the result in the
  // same texture object, so the mesh's material needs no new texture after a stamp.
  Blit(picture, other, material);
  Blit(other, picture);
}

// Where a ray touches a mesh, on what that shows. Other colliders show nothing.
std::optional<Vector2> FindUv(const Ray& ray) {
  // The one hit decides. If it is not a mesh collider, or is a convex one, the result is empty,
  // and callers skip the stamp instead of painting at 0, 0.
  const Hit hit = Physics::Raycast(ray);
  const auto mesh = Cast<MeshCollider>(hit.Collider);
  return mesh && !mesh->Convex ? std::optional(hit.Uv) : std::nullopt;
}

}  // namespace

// ---------------------------------------------------------------------------------------------------------- a painting

DESCRIBE(UVPaintingController,
         FIELDS(PaintColorPresetAlpha, PaintOrigin, PaintColor, ClearColor, ResolutionX, ResolutionY, BrushTexture,
                RTMaterial, BrushUVSizeX, BrushUVSizeY, WrapUVX, WrapUVY, PaintOnWholeX, PaintOnWholeY, RTMeshMaterial,
                RTMeshTextureName, ClearOnStart, InitialTextureMaterial),
         OPERATIONS(ClearTexture, FillTexture, SetMeshMaterial, SetPaintColor, PaintOnUV))

void UVPaintingController::OnFirstFrame() {
  // With this off there is no picture until something calls ClearTexture, and PaintOnUV does
  // nothing until then.
  if (ClearOnStart) ClearTexture();
}

void UVPaintingController::ClearTexture() {
  // Made once and reused by later clearings, so a changed resolution counts only when the picture
  // has been dropped and is made again.
  if (!RT) RT = Make<RenderTexture>(ResolutionX, ResolutionY);
  SetMeshMaterial(RTMeshMaterial);
  Clear(RT, ClearColor);
  if (InitialTextureMaterial) DrawQuad(InitialTextureMaterial, RT);
}

void UVPaintingController::FillTexture() { Clear(RT, PaintColor); }

void UVPaintingController::SetMeshMaterial(const Ref<Material>& material) {
  // The material is kept even while there is no picture yet. ClearTexture comes back here with it
  // once RT exists, which is when the mesh gets the painting.
  RTMeshMaterial = material;
  if (material) material->SetTexture(RTMeshTextureName, RT);
}

// The alpha of the given colour is replaced: with the preset at 0.5, an opaque red paints at half
// alpha. A PaintColor assigned directly keeps its own.
void UVPaintingController::SetPaintColor(const Color& color) { PaintColor = color.WithAlpha(PaintColorPresetAlpha); }

void UVPaintingController::PaintOnUV(const Vector2& uv) {
  if (!RT) return;
  Material& paint = *RTMaterial;
  // Everything is set again for each stamp, so a paint material used by several painters carries
  // this one's values when the picture goes through it.
  paint.SetTexture("_Brush", BrushTexture);
  paint.SetFloat("_BrushScaleX", BrushUVSizeX);
  paint.SetFloat("_BrushScaleY", BrushUVSizeY);
  // Place and wrapping share one vector: a stamp at 0.25, 0.5 that wraps both ways is sent as
  // (0.25, 0.5, 1, 1).
  paint.SetVector("_PaintUV", {uv.x, uv.y, float(WrapUVX), float(WrapUVY)});
  paint.SetFloat("_RepeatX", PaintOnWholeX);
  paint.SetFloat("_RepeatY", PaintOnWholeY);
  paint.SetColor("_PaintColor", PaintColor);
  PaintThrough(RTMaterial, RT);
}

void UVPaintingController::OnEnabled() {
  // False at the first enabling, which leaves making the picture to OnFirstFrame.
  if (_didDropTexture) ClearTexture();
}

void UVPaintingController::OnDisabled() {
  if (RTMaterial) {
    RTMaterial->SetVector("_PaintUV", {});
    RTMaterial->SetFloat("_BrushScale", 1);
  }
  // Noted before RT is emptied, since OnEnabled relies on it. Without a mesh material the picture
  // is kept, and painting goes on with it after enabling.
  _didDropTexture = RT && RTMeshMaterial;
  if (!_didDropTexture) return;
  RTMeshMaterial->SetTexture(RTMeshTextureName, nullptr);
  RT = nullptr;
}

DESCRIBE(UVPaintingSimpleInputController, FIELDS(UVPaintingController))

void UVPaintingSimpleInputController::OnFrame() {
  if (PrimaryPointer::IsHeld())
    if (const auto uv = FindUv(PrimaryPointer::GetRay())) UVPaintingController->PaintOnUV(*uv);
  // Comes after painting, so in a frame with both the clearing wins.
  if (Input::IsMousePressed(1)) UVPaintingController->ClearTexture();
}

// ------------------------------------------------------------------------------------------------ a sheet in the world

DESCRIBE(WorldSpaceUVPaintingController,
         FIELDS(UVPaintingController, Material, MeshRenderer, Offset, Size, PositionOffset, GizmoColor),
         OPERATIONS(CustomUpdateWithRadius))

void WorldSpaceUVPaintingController::OnCreated() {
  // The sheet shows and paints on its own copy, so other objects that use the same material keep
  // their look. The painter gets the copy here so that its clearing puts the picture into the
  // right one.
  _materialInstance = Material->Copy();
  MeshRenderer->SetSharedMaterial(_materialInstance);
  UVPaintingController->RTMeshMaterial = _materialInstance;
  // Without a target there is nothing to follow. CustomUpdateWithTextureAndRadius takes its own
  // position and needs none.
  if (!TargetTransform) SetEnabled(false);
}

void WorldSpaceUVPaintingController::PaintAt(const Vector3& position) {
  // PositionOffset is added in the world, Offset taken off within the transform. The height is
  // dropped, so something above the sheet paints straight below itself. With a Size.x of 2, a
  // local x of 0.5 gives 0.5 / 2 + 0.5 = 0.75, and the middle gives 0.5. Size.x and Size.z must
  // not be 0, and places beyond the sheet are not clamped.
  const Vector3 local = MyTransform->ToLocalPoint(position + PositionOffset) - Offset;
  UVPaintingController->PaintOnUV({local.x / Size.x + 0.5f, local.z / Size.z + 0.5f});
}

void WorldSpaceUVPaintingController::CustomUpdate() {
  if (TargetTransform) PaintAt(TargetTransform->GetPosition());
}

void WorldSpaceUVPaintingController::CustomUpdateWithRadius(float radius) {
  CustomUpdateWithTextureAndRadius(TargetTransform->GetPosition(), UVPaintingController->BrushTexture, radius);
}

void WorldSpaceUVPaintingController::CustomUpdateWithTextureAndRadius(const Vector3& position,
                                                                      const Ref<Texture>& texture, float radius) {
  ::UVPaintingController& painter = *UVPaintingController;
  const Ref<Texture> ownTexture = std::exchange(painter.BrushTexture, texture);
  // PaintOnUV takes its brush size from the painter's fields, so they are swapped for this one
  // stamp. The radius becomes the size on both axes.
  const float ownSizeX = std::exchange(painter.BrushUVSizeX, radius);
  const float ownSizeY = std::exchange(painter.BrushUVSizeY, radius);
  PaintAt(position);
  // Put back so that later stamps, such as those of CustomUpdate, have the painter's own brush
  // again.
  painter.BrushTexture = ownTexture;
  painter.BrushUVSizeX = ownSizeX;
  painter.BrushUVSizeY = ownSizeY;
}

void WorldSpaceUVPaintingController::OnDrawLines() {
  Lines::Color = GizmoColor;
  Lines::Box(MyTransform->GetPosition() + Offset, Size);
}

DESCRIBE(CustomTriggerEnterWorldSpaceUVPaintingController,
         FIELDS(_executeOnTriggerEnter, _radius, _texture, _transform), OPERATIONS(Execute))

void CustomTriggerEnterWorldSpaceUVPaintingController::OnTriggerEnter(Collider& other) {
  const auto body = OwnerOf<Rigidbody>(other);
  const auto sheet = body ? body->FindInChildren<WorldSpaceUVPaintingController>(true) : nullptr;
  // A collider without a body, or a body without a sheet, leaves the sheet met earlier in place,
  // and a later Execute still marks that one.
  if (!sheet) return;
  _customUvPaintingController = sheet;
  if (_executeOnTriggerEnter) Execute();
}

void CustomTriggerEnterWorldSpaceUVPaintingController::Execute() {
  if (_customUvPaintingController)
    _customUvPaintingController->CustomUpdateWithTextureAndRadius(_transform->GetPosition(), _texture, _radius);
}

void CustomTriggerEnterWorldSpaceUVPaintingController::OnReset() {
  if (!_transform) _transform = &GetTransform();
}
void CustomTriggerEnterWorldSpaceUVPaintingController::OnDrawLines() {
  Lines::Sphere(_transform->GetPosition(), _radius);
}

// --------------------------------------------------------------------------------------------------------- with a tool

DESCRIBE(DrawOnCylinder,
         FIELDS(CanPaint, PaintColor, ClearColor, Resolution, BrushTexture, RTMaterial, BrushScale, ShouldWrapUV,
                ShouldRepeatY, RTMeshMaterial, UseHueColor, HueColorSatVal, HueColorPeriod, DrawingLayerMask,
                DisplayTool, ToolTransform, ToolObject, ToolMaterial),
         OPERATIONS(ClearTexture, SetPaintColor, SetCanPaint))

void DrawOnCylinder::MakeTexture() {
  RT = Make<RenderTexture>(Resolution, Resolution);
  RTMeshMaterial->SetTexture(RT);
  // Comes last because ClearTexture does nothing without a picture, and a new one has no defined
  // content until it is cleared.
  ClearTexture();
}

void DrawOnCylinder::OnEnabled() {
  if (_didDropTexture) MakeTexture();
}

void DrawOnCylinder::OnDisabled() {
  // Remembers whether there was a picture at all. If disabled before its first frame there was
  // none, and OnFirstFrame still makes it.
  _didDropTexture = static_cast<bool>(RT);
  RT = nullptr;
}

void DrawOnCylinder::ClearTexture() {
  if (RT) Clear(RT, ClearColor);
}

void DrawOnCylinder::SetPaintColor(const Color& color) {
  PaintColor = color;
  // The tool shows the colour at half strength, so a red of 1 becomes 0.5. This tint does not
  // follow the changing hue of GetCurrentColor.
  ToolMaterial->SetColor("_TintColor", color * 0.5f);
}

void DrawOnCylinder::SetCanPaint(bool value) {
  CanPaint = value;
  if (value) return;
  // OnFrame returns early while painting is not allowed and would leave the tool standing, so it
  // is hidden here. Resetting DidStartToDraw lets the next first stroke raise the event again.
  if (ToolObject) ToolObject->SetActive(false);
  DidStartToDraw = false;
  ClearTexture();
}

Color DrawOnCylinder::GetCurrentColor() const {
  if (!UseHueColor) return PaintColor;
  const Color::Hsv look = HueColorSatVal.ToHsv();
  // The hue runs from 0 to 1 once per period: at 5 seconds with a period of 2, the rest is 1 and
  // the hue 0.5. The period must not be 0, and a look without saturation, such as white, shows no
  // change of hue.
  const float hue = std::fmod(Time::Real(), HueColorPeriod) / HueColorPeriod;
  return Color::FromHsv(hue, look.Saturation, look.Value);
}

void DrawOnCylinder::OnFrame() {
  if (!CanPaint || !RT) return;
  if (Input::IsKeyPressed(KeyCode::Space)) ClearTexture();
  if (!DisplayTool && !PrimaryPointer::IsHeld()) return;
  const Ray ray = PrimaryPointer::GetRay(CameraManager::Instance->Camera);
  if (DisplayTool) {
    // The layer mask counts for the tool only. FindUv casts the ray again without it, so tool and
    // paint can meet different colliders.
    const Hit hit = Physics::Raycast(ray, Infinity, DrawingLayerMask);
    if (hit) ToolTransform->SetPosition(hit.Point + Vector3::Back * 0.1f);
    ToolObject->SetActive(static_cast<bool>(hit));
  }
  if (!PrimaryPointer::IsHeld()) return;
  const auto uv = FindUv(ray);
  if (!uv) return;

  Material& paint = *RTMaterial;
  paint.SetTexture("_Brush", BrushTexture);
  paint.SetFloat("_BrushScale", BrushScale);
  // Only x can wrap here; the fourth number, which is the wrapping in y, stays 0.
  paint.SetVector("_PaintUV", {uv->x, uv->y, float(ShouldWrapUV), 0});
  paint.SetFloat("_RepeatY", ShouldRepeatY);
  paint.SetColor("_PaintColor", GetCurrentColor());
  PaintThrough(RTMaterial, RT);
  // Yields the old value while setting the new one, so only the first stroke gets past this line
  // until SetCanPaint(false) resets it.
  if (std::exchange(DidStartToDraw, true)) return;
  OnDidStartToDraw.Invoke();
}
