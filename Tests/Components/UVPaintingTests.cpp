/*
 * Opens small scenes written as text, moves an object, a finger or a tool over a surface, runs
 * frames and reads single pixels back to see what was painted. One scene text holds a flat sheet
 * marked by what moves over it, the other a board touched through the camera, and the tests append
 * components or objects to them. The expected pixels follow from where a world point lies within
 * the surface. Brush textures are set in code first, because the scene texts name none.
 */
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Platform/Input.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Renderer.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/UVPainting.h"

using engine::Color;
using engine::FindInScenes;
using engine::FindObject;
using engine::Input;
using engine::Vector2;
using engine::Vector3;

namespace {

struct UVPainting : Play {
  // Turns UV into a pixel by a fixed factor of 100, so it fits only pictures of 100 by 100, and u
  // and v must stay below 1. For example, 0.25 and 0.75 read pixel (25, 75).
  Color At(const engine::Ref<engine::Texture>& picture, float u, float v) {
    return picture->GetPixel(static_cast<int>(u * 100), static_cast<int>(v * 100));
  }
};

// A sheet of 4 by 2, seen from above.
const std::string kSheet = R"(
Sheet:
  at: [10, 0, 0]
  components:
    Rigidbody: { IsKinematic: true }
    BoxCollider: { Size: [4, 0.1, 2] }
    MeshRenderer:
    UVPaintingController: { RTMaterial: { shader: Paint }, ResolutionX: 100, ResolutionY: 100, BrushUVSizeX: 0.1, BrushUVSizeY: 0.3 }
    WorldSpaceUVPaintingController: { MyTransform: Sheet, UVPaintingController: Sheet, MeshRenderer: Sheet, Material: { shader: Unlit }, Size: [4, 0, 2] }
Pen: { at: [9, 0, 0.5] }
)";

// The sheet spans x 8 to 12 and z -1 to 1. The pen at (9, 0, 0.5) is therefore at u = (9 - 8) / 4
// = 0.25 and v = (0.5 + 1) / 2 = 0.75.
TEST_F(UVPainting, WhatMovesOverASheetPaints) {
  Open(kSheet);
  Frames(1);
  auto& sheet = *FindInScenes<WorldSpaceUVPaintingController>();
  UVPaintingController& painter = *sheet.UVPaintingController;
  painter.BrushTexture = engine::Make<engine::Texture>(2, 2);
  const auto picture = FindInScenes<engine::MeshRenderer>()->GetSharedMaterial()->GetTexture();
  // The renderer must show the very texture that is painted, or the pixels read from it below
  // would prove nothing.
  ASSERT_EQ(picture, painter.RT);
  EXPECT_FALSE(sheet.IsEnabled());
  engine::Transform& pen = FindObject("Pen")->GetTransform();
  // Without a target the controller is switched off. Setting one paints at once, as no frame runs
  // before the next check.
  sheet.SetTargetTransform(&pen);
  EXPECT_EQ(At(picture, 0.25f, 0.75f), Color::Red);
  EXPECT_EQ(At(picture, 0.25f, 0.5f), Color::White);  // the brush is high, not wide
  // The brush is 0.1 wide, so around u 0.25 it ends at 0.3.
  EXPECT_EQ(At(picture, 0.35f, 0.75f), Color::White);
  pen.SetPosition({11, 0, 0.5f});
  // An ordinary frame after the move paints nothing, while one of 0.3 seconds does: the target is
  // followed by elapsed time, not in each frame.
  Frames(1);
  EXPECT_EQ(At(picture, 0.75f, 0.75f), Color::White);  // not yet
  Frames(1, 0.3f);
  EXPECT_EQ(At(picture, 0.75f, 0.75f), Color::Red);

  painter.SetPaintColor(Color::Blue);
  sheet.CustomUpdateWithRadius(0.5f);
  const Color mixed = At(picture, 0.6f, 0.6f);
  // This pixel was still white, and blue covers it by half: red falls to (1 + 0) / 2 = 0.5 while
  // blue stays 1.
  EXPECT_NEAR(mixed.r, 0.5f, 0.01f);
  EXPECT_NEAR(mixed.b, 1, 0.01f);
  // The radius holds for that one call and must leave the configured brush size alone.
  EXPECT_EQ(painter.BrushUVSizeX, 0.1f);
  EXPECT_EQ(painter.BrushUVSizeY, 0.3f);
  painter.ClearTexture();
  EXPECT_EQ(At(picture, 0.6f, 0.6f), Color::White);
}

TEST_F(UVPainting, StampsMarkTheSheetsThatRunIntoThem) {
  Open(kSheet + R"(
Stamp:
  at: [20, 0, 0.5]
  components: { BoxCollider: { IsTrigger: true }, CustomTriggerEnterWorldSpaceUVPaintingController: { _radius: 0.2 } }
Stone: { at: [20, 5, 0], components: { Rigidbody: {}, SphereCollider: {} } }
)");
  // The private-style field is reached by its described name, so the name and type given here must
  // match the component's.
  const auto brush = engine::Make<engine::Texture>(2, 2);
  *engine::FindFieldOf<engine::Ref<engine::Texture>>(
      FindInScenes<CustomTriggerEnterWorldSpaceUVPaintingController>().Get(),
      CustomTriggerEnterWorldSpaceUVPaintingController::Describe(), "_texture") = brush;
  Seconds(2);  // the stone fell through
  const auto painter = FindInScenes<UVPaintingController>();
  EXPECT_EQ(At(painter->RT, 0.5f, 0.75f), Color::White);
  // The stone has nothing to paint on, so its fall must leave the sheet white. Now the sheet
  // itself moves under the stamp, which lands at u = (20 - 18) / 4 = 0.5.
  FindObject("Sheet")->GetTransform().SetPosition({20, 0, 0});
  Frames(3);
  EXPECT_EQ(At(painter->RT, 0.5f, 0.75f), Color::Red);
  // The stamp's texture is only lent: the painter had no brush before and has none afterwards.
  EXPECT_FALSE(painter->BrushTexture);
}

// A board that the camera looks at, painted by touch.
const std::string kBoard = R"(
Eye: { at: [0, 0, -5], components: { Camera: {}, CameraManager: {} } }
Board:
  components:
    MeshFilter: { Mesh: { shape: Quad, size: [4, 4, 0] } }
    MeshRenderer: { Materials: { shader: Unlit } }
    MeshCollider:
)";

TEST_F(UVPainting, TheFingerPaintsWhereItTouches) {
  // The text goes on inside the board's components, so its indentation must match the end of
  // kBoard.
  Open(kBoard + R"(
    UVPaintingController: { RTMaterial: { shader: Paint }, ResolutionX: 100, ResolutionY: 100, RTMeshMaterial: { shader: Unlit } }
    UVPaintingSimpleInputController: { UVPaintingController: Board }
Stone: { at: [-3, 0, 0], components: { BoxCollider: {} } }
)");
  Frames(1);
  UVPaintingController& painter = *FindInScenes<UVPaintingController>();
  painter.BrushTexture = engine::Make<engine::Texture>(2, 2);
  // The board spans -2 to 2 both ways, so (1, -1) is u = 3 / 4 = 0.75 and v = 1 / 4 = 0.25.
  const Vector3 point = engine::Camera::GetMain()->WorldToScreen({1, -1, 0});
  Input::Down(0, point.x, point.y);
  Frames(1);
  EXPECT_EQ(At(painter.RT, 0.75f, 0.25f), Color::Red);
  EXPECT_EQ(At(painter.RT, 0.25f, 0.75f), Color::White);
  // The touch now lands on the stone. A hit there mistaken for UV (0, 0) would mark the board's
  // corner.
  const Vector3 beside = engine::Camera::GetMain()->WorldToScreen({-3, 0, 0});
  Input::Move(0, beside.x, beside.y);
  Frames(1);
  EXPECT_EQ(At(painter.RT, 0, 0), Color::White);
  Input::Up(0, point.x, point.y);
  // Mouse button 1 wipes the picture.
  Input::MouseDown(1);
  Frames(2);
  EXPECT_EQ(At(painter.RT, 0.75f, 0.25f), Color::White);
}

TEST_F(UVPainting, PaintingGoesOnAfterAWhileSwitchedOff) {
  Open(kSheet + "Vase: { components: { DrawOnCylinder: { Resolution: 100, RTMeshMaterial: { shader: Unlit } } } }");
  Frames(1);
  for (const char* name : {"Sheet", "Vase"}) {
    const auto object = FindObject(name);
    object->SetActive(false);
    object->SetActive(true);
  }
  UVPaintingController& painter = *FindInScenes<UVPaintingController>();
  painter.BrushTexture = engine::Make<engine::Texture>(2, 2);
  painter.PaintOnUV({0.25f, 0.75f});
  // The shown texture is looked up after the switching, so this also holds if the picture was made
  // anew meanwhile.
  const auto shown = FindInScenes<engine::MeshRenderer>()->GetSharedMaterial()->GetTexture();
  ASSERT_TRUE(shown);
  EXPECT_EQ(At(shown, 0.25f, 0.75f), Color::Red);
  const DrawOnCylinder& vase = *FindInScenes<DrawOnCylinder>();
  ASSERT_TRUE(vase.RT);
  EXPECT_EQ(vase.RTMeshMaterial->GetTexture(), vase.RT);
}

TEST_F(UVPainting, AToolDraws) {
  Open(kBoard + R"(
    DrawOnCylinder: { RTMaterial: { shader: Paint }, Resolution: 100, RTMeshMaterial: { shader: Unlit }, DisplayTool: true, DrawingLayerMask: Default, ToolTransform: Tool, ToolObject: Tool, ToolMaterial: { shader: Particles }, UseHueColor: true, HueColorPeriod: 1000, HueColorSatVal: red }
Tool: {}
)");
  DrawOnCylinder& drawing = *FindInScenes<DrawOnCylinder>();
  const auto tool = FindObject("Tool");
  int starts = 0;
  drawing.OnDidStartToDraw.AddListener([&] { ++starts; });
  drawing.BrushTexture = engine::Make<engine::Texture>(2, 2);
  const Vector3 point = engine::Camera::GetMain()->WorldToScreen({1, -1, 0});
  // Above the board's upper edge at y = 2, so the tool has nothing to rest on and stays hidden.
  const Vector3 beside = engine::Camera::GetMain()->WorldToScreen({0, 3, 0});
  Input::Move(0, beside.x, beside.y);
  Frames(1);
  EXPECT_FALSE(tool->IsActive());
  Input::Down(0, point.x, point.y);
  Frames(2);
  EXPECT_TRUE(tool->IsActive());
  EXPECT_LT(Distance(tool->GetTransform().GetPosition(), {1, -1, -0.1f}), 0.01f);
  // Two frames with the finger down are one stroke, so its start is told once.
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(At(drawing.RT, 0.75f, 0.25f), Color::Red);  // the rainbow's beginning

  // Forbidding paint also wipes the picture and hides the tool. The finger stays down throughout,
  // so allowing it again begins a second stroke.
  drawing.SetCanPaint(false);
  EXPECT_EQ(At(drawing.RT, 0.75f, 0.25f), Color::White);
  EXPECT_FALSE(tool->IsActive());
  Frames(1);
  EXPECT_EQ(starts, 1);
  drawing.SetCanPaint(true);
  Frames(1);
  EXPECT_EQ(starts, 2);
}

}  // namespace
