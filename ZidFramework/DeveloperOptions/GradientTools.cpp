/*
 * Turns gradients into things to look at: a texture with one band for each, or a grid of coloured
 * lines in the scene. The data asset orders and reverses its gradients, bakes them and saves the
 * picture, or hands them to a display object that copies a template for each and sets the camera
 * to frame the grid. A separate component exports a single gradient.
 */
#include "ZidFramework/DeveloperOptions/GradientTools.h"

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Core/CameraManager.h"
#include "ZidFramework/Core/Gradients.h"
#include "ZidFramework/DeveloperOptions/ScenePictures.h"

using namespace engine;
using GradientUtilityZid::LowestGradientHue;

namespace {

constexpr int kSwatches = 8;

}  // namespace

DESCRIBE(CustomGradientData,
         FIELDS(Gradients, TextureWidth, TextureHeightPerGradient, TexturePaddingBetweenGradients,
                ExportColorsRightFromTextures),
         OPERATIONS(ReverseGradientsToLowerHue, ReverseGradientsToHigherHue, SortGradientsByLowestHue,
                    SortGradientsByHighestHue, PreviewGradients, SaveGradientsAsTexture))

void CustomGradientData::ReverseGradientsToLowerHue() {
  // Only the sign counts here and in the method below, so a gradient with a result of exactly 0 is
  // turned by neither.
  for (Gradient& gradient : Gradients)
    if (LowestGradientHue(gradient) < 0) GradientUtilityZid::Reverse(gradient);
}

void CustomGradientData::ReverseGradientsToHigherHue() {
  for (Gradient& gradient : Gradients)
    if (LowestGradientHue(gradient) > 0) GradientUtilityZid::Reverse(gradient);
}

void CustomGradientData::SortGradientsByLowestHue() {
  // Stable, so gradients with equal hues keep their order, and sorting again changes nothing.
  std::ranges::stable_sort(Gradients, std::less(), &LowestGradientHue);
}

void CustomGradientData::SortGradientsByHighestHue() {
  std::ranges::stable_sort(Gradients, std::greater(), &LowestGradientHue);
}

void CustomGradientData::PreviewGradients() {
  // The old display has to go at once, before Instance is asked for, or the new lines could be
  // added to one about to vanish.
  if (const auto shown = FindInScenes<CustomGradientLRDisplay>()) DestroyNow(&shown->GetObject());
  CustomGradientLRDisplay::Instance->PreviewGradientsInScene(Gradients);
}

Ref<Texture> CustomGradientData::BakeTexture() const {
  const int width = TextureWidth, side = TextureHeightPerGradient, padding = TexturePaddingBetweenGradients;
  const int count = static_cast<int>(Gradients.size()), step = side + padding;
  // A width of 1 would divide by zero below, where x runs from 0 to width - 1 to reach both ends
  // of the gradient.
  if (count == 0 || width < 2 || side < 1 || padding < 0) {
    LogError("\"", Name, "\" needs gradients, a width of 2 or more, a height, and no negative padding");
    return nullptr;
  }
  // Width 256, height 10 and padding 2 make a step of 12. Three gradients then need 3 * 12 - 2 =
  // 34 rows, as no padding follows the last, and swatches widen the picture to 256 + 8 * 12 = 352.
  // Padding keeps the black fill.
  const Ref<Texture> texture = Make<Texture>(width + (ExportColorsRightFromTextures ? kSwatches * step : 0),
                                             count * step - padding, Color::Black);
  texture->HasMipmaps = false;
  for (int i = 0; i < count; ++i) {
    const auto fillColumn = [&](int x, const Color& color) {
      for (int y = 0; y < side; ++y) texture->SetPixel(x, i * step + y, color.WithAlpha(1));
    };
    const Gradient& gradient = Gradients[i];
    for (int x = 0; x < width; ++x) fillColumn(x, gradient.Evaluate(static_cast<float>(x) / (width - 1)));
    if (!ExportColorsRightFromTextures) continue;
    // Keys beyond the eighth get no swatch, as the texture has no room for them. In the example
    // above, key 0 fills columns 258 to 267 and key 7 ends at 351, the last column.
    for (int key = 0; key < std::min<int>(kSwatches, gradient.ColorKeys.size()); ++key)
      for (int x = 0; x < side; ++x) fillColumn(width + padding + key * step + x, gradient.ColorKeys[key].Color);
  }
  return texture;
}

void CustomGradientData::SaveGradientsAsTexture() const {
  // BakeTexture has already logged the reason when it returns none.
  if (const Ref<Texture> texture = BakeTexture()) SaveExport(*texture, Name);
}

DESCRIBE(CustomGradientPreviewData, FIELDS(GradientPreviewTemplate, Spacing))

Ref<CustomGradientPreviewData> CustomGradientPreviewData::GetInstance() {
  return FindAsset<CustomGradientPreviewData>("CustomGradientPreviewData");
}

DESCRIBE(CustomGradientLRDisplay, OPERATIONS(ClearPreview))

Ref<CustomGradientLRDisplay> CustomGradientLRDisplay::FindInstance() {
  const Ref<CustomGradientLRDisplay> found = FindInScenes<CustomGradientLRDisplay>();
  return found ? found : NewObject("CustomGradientLRDisplay")->Add<CustomGradientLRDisplay>();
}

void CustomGradientLRDisplay::PreviewGradientsInScene(const std::vector<Gradient>& gradients) {
  const Ref<CustomGradientPreviewData> data = CustomGradientPreviewData::GetInstance();
  // The smallest square grid that holds them all: five gradients get three columns.
  const int count = static_cast<int>(gradients.size()), columns = static_cast<int>(std::ceil(std::sqrt(count)));
  const Vector2 origin = data->Spacing * ((1 - columns) / 2.f);
  for (int i = 0; i < count; ++i) {
    // Rows fill from the top. With three columns the origin lies one spacing left and below the
    // centre, so gradient 0 lands at the upper left and gradient 4 in the middle.
    const Vector2 place = origin + Scale(data->Spacing, Vector2(i % columns, columns - 1 - i / columns));
    const Ref<LineRenderer> line =
        Copy(data->GradientPreviewTemplate, Vector3(place), Quaternion::Identity, &GetTransform())
            ->Find<LineRenderer>();
    line->Colors = gradients[i];
    const int keys = static_cast<int>(gradients[i].ColorKeys.size());
    // Two keys or fewer keep the template's own points. Three are spread over y = -0.5, 0 and 0.5,
    // which gives the line a point for each key.
    if (keys <= 2) continue;
    line->SetPointCount(keys);
    for (int key = 0; key < keys; ++key) line->SetPoint(key, {0, -0.5f + static_cast<float>(key) / (keys - 1), 0});
  }
  Camera& camera = *CameraManager::Instance->Camera;
  camera.Clear = CameraClear::Color;
  camera.Background = Color::Black;
  camera.IsOrthographic = true;
  // At least one row is assumed, so an empty list doesn't give the camera a size of 0.
  camera.OrthographicSize = std::ceil(data->Spacing.y * std::max(columns, 1)) / 2;
}

void CustomGradientLRDisplay::ClearPreview() { Destroy(&GetObject()); }
void CustomGradientLRDisplay::OnDestroyed() { LogInfo("OnDestroy CustomGradientLRDisplay"); }

DESCRIBE(TextureExporterMono, FIELDS(Gradient, Width, Height, UseMip, WrapMode), OPERATIONS(Export))

void TextureExporterMono::Export() const {
  // The file takes the object's name, so exporters on objects of the same name write to the same
  // file.
  SaveExport(*TextureUtilityZid::GenerateTextureFromGradient(Gradient, Width, Height, WrapMode, UseMip),
             GetObject().Name);
}
