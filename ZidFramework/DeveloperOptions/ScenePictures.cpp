/*
 * Bakes the surroundings of a point into one strip of six pictures, and captures the current frame
 * at a list of screen sizes. Both paths draw through TakePicture and hand their results to
 * SaveExport, which writes PNG files and logs the outcome. Baking uses a temporary camera for each
 * side, while the resolution run changes the shared screen size and puts it back at the end.
 */
#include "ZidFramework/DeveloperOptions/ScenePictures.h"

#include <filesystem>

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Layout.h"
#include "Engine/Platform/Log.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Scene/Scene.h"

using namespace engine;

void SaveExport(const Texture& texture, const std::string& name) {
  // Only the last part of the name is used, so "a/b" becomes b.png directly in Exports.
  const std::filesystem::path file = "Exports" / std::filesystem::path(name + ".png").filename();
  // With an error code, a directory that can't be made doesn't throw; the save below then reports
  // the failure.
  std::error_code unmade;
  std::filesystem::create_directories(file.parent_path(), unmade);
  if (texture.Save(file)) {
    LogInfo("Saved ", file.string());
  } else {
    LogError("Can't write ", file.string());
  }
}

DESCRIBE(BakeStaticCubemap,
         FIELDS(RenderPosition, Cubemap, CubemapSize, CameraDepth, CameraLayerMask, CameraBackgroundColor,
                CameraNearPlane, CameraFarPlane, CameraUseOcclusion, CameraHDR, CubemapFilterMode, AntiAliasing,
                CreateIndividualImages, ShouldRotateOriginal),
         OPERATIONS(Bake))

Ref<Texture> BakeStaticCubemap::DrawSide(const Vector3& turn) const {
  const Ref<RenderTexture> side = Make<RenderTexture>(CubemapSize, CubemapSize);
  const Ref<SceneObject> eye = NewObject("Cubemap Camera");
  eye->GetTransform().SetPosition((RenderPosition ? *RenderPosition : GetTransform()).GetPosition());
  eye->GetTransform().SetEuler(turn);
  Camera& camera = *eye->Add<Camera>();
  camera.Target = side;
  // Six views of 90 degrees on square targets meet edge to edge without gaps.
  camera.FieldOfView = 90;
  camera.Near = CameraNearPlane;
  camera.Far = CameraFarPlane;
  camera.Sees = CameraLayerMask;
  camera.Background = CameraBackgroundColor;
  const bool isDrawn = static_cast<bool>(TakePicture());  // every camera draws for it
  // The camera must go before the next side, or it would draw again for every later picture.
  DestroyNow(eye);
  return isDrawn ? side : nullptr;
}

void BakeStaticCubemap::Bake() {
  static const std::pair<const char*, Vector3> kSides[] = {{"+x", {0, 90, 0}},  {"-x", {0, -90, 0}},
                                                           {"+y", {-90, 0, 0}}, {"-y", {90, 0, 0}},
                                                           {"+z", {0, 0, 0}},   {"-z", {0, 180, 0}}};
  if (CubemapSize < 1) return LogError("The cubemap of \"", GetObject().Name, "\" has no size");
  const Ref<Texture> row = Make<Texture>(6 * CubemapSize, CubemapSize);
  row->Wrap = TextureWrap::Clamp;
  // Bilinear and Trilinear both filter linearly; only the mipmaps tell them apart.
  row->Filter = CubemapFilterMode == FilterMode::Point ? TextureFilter::Point : TextureFilter::Linear;
  row->HasMipmaps = CubemapFilterMode == FilterMode::Trilinear;
  for (int left = 0; const auto& [name, turn] : kSides) {
    const Ref<Texture> side = DrawSide(turn);
    // A failed side ends the bake before Cubemap is assigned, so the previous one stays.
    if (!side) return;
    // At 256 pixels the row is 1536 wide, and "+y", the third side, starts at 512.
    for (int y = 0; y < CubemapSize; ++y)
      for (int x = 0; x < CubemapSize; ++x) row->SetPixel(left + x, y, side->GetPixel(x, y).WithAlpha(1));
    if (CreateIndividualImages) SaveExport(*side, Join(GetObject().Name, " ", name));
    left += CubemapSize;
  }
  Cubemap = row;
  SaveExport(*row, GetObject().Name);
}

DESCRIBE(ResolutionListDataSO, FIELDS(ResolutionList), OPERATIONS(SavePictures))

void ResolutionListDataSO::SavePictures() const {
  const auto resize = [](const Vector2Int& size) {
    Screen::Width = size.x;
    Screen::Height = size.y;
    for (const Ref<Canvas>& canvas : FindAllInScenes<Canvas>()) canvas->Fit();
    for (const Ref<Layout>& layout : FindAllInScenes<Layout>())
      if (layout->IsRunning()) layout->Arrange();
  };
  const Vector2Int before(Screen::Width, Screen::Height);
  for (const Vector2Int& size : ResolutionList) {
    // A size below 1 is logged and skipped, and the rest still get their pictures.
    if (size.x < 1 || size.y < 1) {
      LogError("A screen of \"", Name, "\" has no size");
      continue;
    }
    resize(size);
    if (const Ref<Texture> picture = TakePicture()) SaveExport(*picture, Join(Name, " ", size.x, "x", size.y));
  }
  resize(before);
}
