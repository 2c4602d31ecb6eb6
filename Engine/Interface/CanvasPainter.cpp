/*
 * Draws canvases and free-standing labels, either for a camera or, without one, over the finished
 * picture. DrawInterface fits the canvases, gathers what is seen on each and hands it to a
 * CanvasPainter. Two stores save work between frames: a graphic keeps its Shape in its own space,
 * and a canvas keeps a CanvasPicture, where those shapes are placed, tinted and joined into few
 * parts. Both carry a fingerprint of what went into them and are rebuilt when it differs. Letters
 * share one atlas, whose generation is part of each shape's fingerprint, so a change there reaches
 * shapes and pictures alike.
 */
#include <algorithm>

#include "Engine/Interface/CanvasWalk.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Letters.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Shape.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// What a canvas looked like last: as long as nothing on it changes, its triangles are handed on as they are.
struct CanvasPicture {
  // What one call of DrawTriangles takes: triangles that agree in texture, kind and clip. The
  // 16-bit indices limit how many vertices fit.
  struct Part {
    const Texture* texture;
    bool isSilhouette;
    std::optional<Rect> clip;
    std::vector<ColoredVertex> vertices;
    std::vector<unsigned short> indices;
  };
  std::vector<Part> parts;
  std::size_t count = 0;  // of the parts in use: those beyond keep their memory
  unsigned long long fingerprint = 0;
};

// Turns graphics into triangles. Each keeps its own shape until it changes; one that only moves keeps it too.
class CanvasPainter {
 public:
  explicit CanvasPainter(const Camera* camera) : _camera(camera) {
    const float width = static_cast<float>(Screen::Width), height = static_cast<float>(Screen::Height);
    constexpr float kDepth = 10000;  // room for what turns about the x or y axis
    // Without a camera a unit is a pixel, counted from a corner of the screen; Canvas::Fit relies
    // on that when it puts an overlay's middle at half the screen's size.
    _toClip = camera ? camera->GetProjection() * camera->GetView()
                     : Matrix4::Orthographic(0, width, 0, height, -kDepth, kDepth);
  }

  // All in a space of the given scale, of which one length covers so many pixels.
  void Paint(const std::vector<SeenGraphic>& seen, float scale, float pixels, CanvasPicture& picture) {
    _scale = scale;
    _pixels = pixels;
    // When the letters had to move, shapes that were made before hold wrong places.
    unsigned generation = 0;
    // Preparing a graphic can add letters and so change the atlas, which spoils shapes prepared
    // earlier in the same pass; then all are gone through again. Usually one pass is enough. The
    // limit of three keeps letters that don't fit together from repeating this forever.
    for (int i = 0; i < 3 && generation != LetterAtlas::Get().GetGeneration(); ++i) {
      generation = LetterAtlas::Get().GetGeneration();
      Fingerprint print;
      for (const SeenGraphic& each : seen) {
        // The loop that fills the picture skips the same graphics: one that was not prepared may
        // have no shape yet.
        if (each.tint.a <= 0) continue;
        Prepare(*each.graphic);
        print.Add(each.graphic->_shape->fingerprint);
        print.Add(each.placement);
        print.Add(each.tint);
        print.Add(each.clip ? *each.clip : Rect());
      }
      if (print.Get() != picture.fingerprint) {
        picture.fingerprint = print.Get();
        picture.count = 0;
        for (const SeenGraphic& each : seen)
          if (each.tint.a > 0) Add(each, picture);
      }
    }
    for (std::size_t i = 0; i < picture.count; ++i) {
      const CanvasPicture::Part& part = picture.parts[i];
      TriangleStyle style;
      style.ToClip = _toClip;
      style.Texture = part.texture;
      style.IsAlphaOnly = part.isSilhouette;
      style.TestsDepth = _camera != nullptr;
      style.Clip = part.clip;
      DrawTriangles(part.vertices, part.indices, style);
    }
  }

  // Of the screen, for a length in the world at a point, in steps: letters aren't drawn anew for each step of a walk.
  float FindPixelsPerMetre(const Vector3& point) const {
    const float screen = _camera->GetPixelRect().height;
    // Measured along the view, not straight to the point, and at least to the near plane: a point
    // beside or behind the camera would otherwise give a height of zero or less.
    const float distance = std::max(
        Dot(point - _camera->GetTransform().GetPosition(), _camera->GetTransform().GetForward()), _camera->Near);
    const float height = _camera->IsOrthographic ? _camera->OrthographicSize * 2
                                                 : 2 * distance * std::tan(_camera->FieldOfView / 2 * Radians);
    // Rounds up to the next power of the square root of 2: values above 90.5 and up to 128 pixels
    // all give 128, so small steps keep the same letters, and these are not too coarse.
    return std::exp2(std::ceil(std::log2(screen / height) * 2) / 2);
  }

 private:
  void Prepare(Graphic& graphic) {
    if (!graphic._shape) graphic._shape = std::make_unique<Shape>();
    Shape& shape = *graphic._shape;
    // Dividing by the canvas's scale leaves the graphic's scale within the canvas. A mirrored one
    // has a negative scale, but needs the same fineness.
    const float scale = std::abs(graphic.GetTransform().GetWorldScale().x / _scale);
    // The length of one screen pixel in the graphic's own lengths: 2 pixels to a canvas length and
    // a scale of 1 give 0.5, a scale of 2 gives 0.25.
    const float pixel = 1 / (_pixels * RoundScale(scale));
    Color color = graphic.Color;
    const Material* material = graphic.Material.Get();
    static const Property kColor("_Color"), kTexture("_MainTex");
    const Texture* texture = nullptr;
    Vector2 textureScale(1, 1), offset;
    if (material) {
      if (material->Has(kColor)) color = color * material->GetColor();
      texture = material->GetTexture().Get();
      textureScale = material->GetTextureScale();
      offset = material->GetTextureOffset();
    }

    Fingerprint print;
    print.Add(graphic.GetFingerprint());
    print.Add(pixel);
    print.Add(color);
    print.Add(texture);
    print.Add(textureScale);
    print.Add(offset);
    // Added before building, which may itself change the generation. The stored print is then
    // already out of date, and the next pass builds the shape again.
    print.Add(LetterAtlas::Get().GetGeneration());
    const Outline* outline = nullptr;
    for (const Component* component : graphic.GetObject().GetComponents()) {
      // Disabled effects add nothing to the print, so switching one on or off changes it and the
      // shape is rebuilt.
      if (!component->IsEnabled() || !component->GetType().Is(GraphicEffect::Describe())) continue;
      print.Add(static_cast<const GraphicEffect*>(component)->Color);
      if (component->GetType().Is(Outline::Describe())) {
        // Of several outlines the last enabled one is used; shadows are each drawn.
        outline = static_cast<const Outline*>(component);
        print.Add(outline->Width);
      } else if (component->GetType().Is(Shadow::Describe())) {
        print.Add(static_cast<const Shadow*>(component)->Offset);
        print.Add(static_cast<const Shadow*>(component)->Softness);
      }
    }
    if (print.Get() == shape.fingerprint) return;

    // Layers are built from the bottom up, as later triangles cover earlier ones: the shadows,
    // then the outline, then the graphic itself.
    shape.Clear();
    shape.pixel = pixel;
    ShapeLayer below;
    below.isSilhouette = true;
    // Set before the shadows are built, so they are cast by the outlined shape and not by the
    // thinner one inside.
    if (outline) below.growth = outline->Width;
    for (const Component* component : graphic.GetObject().GetComponents()) {
      if (!component->IsEnabled() || !component->GetType().Is(Shadow::Describe())) continue;
      const Shadow& shadow = static_cast<const Shadow&>(*component);
      below.offset = shadow.Offset;
      below.softness = shadow.Softness;
      // Multiplied by the graphic's own alpha, so the shadow fades with it: 0.5 on a graphic of
      // alpha 0.5 gives 0.25.
      below.color = shadow.Color.WithAlpha(shadow.Color.a * color.a);
      graphic.Build(shape, below);
    }
    if (outline) {
      below.offset = {};
      below.softness = 0;
      below.color = outline->Color.WithAlpha(outline->Color.a * color.a);
      graphic.Build(shape, below);
    }
    // Vertices before this belong to shadows and outline. The material's texture scale and offset
    // must leave those alone.
    const std::size_t firstOwn = shape.vertices.size();
    ShapeLayer own;
    own.color = color;
    graphic.Build(shape, own);
    shape.Close();
    // Letters have to keep the atlas, where their places are; the other parts take the material's
    // texture.
    if (texture)
      for (Shape::Part& part : shape.parts)
        if (part.texture != LetterAtlas::Get().GetTexture()) part.texture = texture;
    if (textureScale != Vector2::One || offset != Vector2::Zero)
      for (std::size_t i = firstOwn; i < shape.vertices.size(); ++i)
        shape.vertices[i].uv = Scale(shape.vertices[i].uv, textureScale) + offset;
    // Filling the atlas may have thrown out letters of this very shape: then it isn't done yet.
    shape.fingerprint = print.Get();
  }

  // Its scale within the canvas; while it grows or shrinks, in steps.
  static float RoundScale(float scale) {
    // Four steps to each doubling, rounded up: 1.3 becomes 1.41. Scales within 0.001 of 1 stay at
    // 1, as rounding up would make 1.0005 into 1.19; zero also gives 1, for its logarithm is not
    // finite.
    return scale <= 0 || std::abs(scale - 1) < 0.001f ? 1 : std::exp2(std::ceil(std::log2(scale) * 4) / 4);
  }

  // A part stores only where its indices end, and begins where the one before ended: ends of 6, 6
  // and 18 mean 0 to 6, nothing, and 6 to 18.
  static void Add(const SeenGraphic& seen, CanvasPicture& picture) {
    const Shape& shape = *seen.graphic->_shape;
    int begin = 0;
    for (const Shape::Part& part : shape.parts) {
      if (part.end > begin) Add(shape, begin, part, seen, picture);
      begin = part.end;
    }
  }

  static void Add(const Shape& shape, int begin, const Shape::Part& part, const SeenGraphic& seen,
                  CanvasPicture& picture) {
    // Only the last part may be added to. Joining an earlier one with the same texture would draw
    // this graphic below things it should cover.
    CanvasPicture::Part* target = picture.count > 0 ? &picture.parts[picture.count - 1] : nullptr;
    // The limit counts all vertices of the shape, though perhaps fewer are added, so that no index
    // passes 65535.
    const bool fits = target && target->texture == part.texture && target->isSilhouette == part.isSilhouette &&
                      target->clip == seen.clip && target->vertices.size() + shape.vertices.size() < 65536;
    if (!fits) {
      if (picture.count == picture.parts.size()) picture.parts.emplace_back();
      target = &picture.parts[picture.count++];
      target->texture = part.texture;
      target->isSilhouette = part.isSilhouette;
      target->clip = seen.clip;
      target->vertices.clear();
      target->indices.clear();
    }
    // Only the stretch of vertices that the part uses.
    const auto indices = std::span(shape.indices).subspan(begin, part.end - begin);
    const auto [low, high] = std::minmax_element(indices.begin(), indices.end());
    // Moves the indices to where the vertices land: after 100 vertices, a part that uses 8 to 11
    // gets a shift of 92, and 8 becomes 100. In an empty target the shift is -8.
    const int shift = static_cast<int>(target->vertices.size()) - *low;
    for (int i = *low; i <= *high; ++i) {
      const ColoredVertex& vertex = shape.vertices[i];
      target->vertices.push_back({seen.placement.TransformPoint(vertex.position), vertex.uv, vertex.color * seen.tint});
    }
    for (const unsigned short index : indices) target->indices.push_back(static_cast<unsigned short>(index + shift));
  }

  const Camera* _camera;
  Matrix4 _toClip;
  float _scale = 1;
  float _pixels = 1;
};

namespace {

// Labels that stand in the world by themselves.
void DrawWorldLabels(const Camera& camera, CanvasPainter& painter) {
  // Pictures belong to a position in the order and not to a label. If another label comes to a
  // position, the fingerprint differs and the picture is made anew.
  static std::vector<SeenGraphic> seen;
  static std::vector<CanvasPicture> pictures;
  std::size_t count = 0;
  for (const Type* type : TypesDerivedFrom(Label::Describe()))
    for (Component* component : type->instances) {
      if (!component || !component->IsRunning() || !camera.Sees.Has(component->GetObject().Layer)) continue;
      Label& label = static_cast<Label&>(*component);
      // A label below a canvas is left to that canvas, or it would be drawn twice.
      if (label.Text.empty() || label.FindInParents<Canvas>()) continue;
      seen.clear();
      seen.push_back({&label, Color::White, label.GetTransform().ToWorld(), std::nullopt, false});
      if (count == pictures.size()) pictures.emplace_back();
      painter.Paint(seen, 1, painter.FindPixelsPerMetre(label.GetTransform().GetPosition()), pictures[count++]);
    }
}

}  // namespace

void DrawInterface(Camera* camera) {
  static std::vector<Canvas*> canvases;
  static std::vector<SeenGraphic> seen;
  // Must come before scales and sizes are read below, as it sets them for the present screen and
  // camera.
  PlaceCanvases();
  CanvasPainter painter(camera);
  if (camera) DrawWorldLabels(*camera, painter);
  FindCanvases(camera, canvases);
  for (Canvas* canvas : canvases) {
    seen.clear();
    FindSeenGraphics(*canvas, seen);
    const float scale = canvas->GetScale();
    // Prepare divides by this scale.
    if (scale <= 0) continue;
    float pixels = scale;
    // Here the scale is in metres, so pixels come from the view instead: 2400 pixels over a canvas
    // 1600 high give 1.5.
    if (canvas->Mode == CanvasMode::Camera) pixels = camera->GetPixelRect().height / canvas->GetSize().y;
    if (canvas->Mode == CanvasMode::World) pixels *= painter.FindPixelsPerMetre(canvas->GetTransform().GetPosition());
    painter.Paint(seen, scale, pixels, canvas->GetPicture());
  }
}

// Empty places among the instances are skipped; a canvas below another is left alone by Fit
// itself.
void PlaceCanvases() {
  for (Component* component : Canvas::Describe().instances)
    if (component && component->IsOnActiveObject()) static_cast<Canvas&>(*component).Fit();
}

CanvasPicture& Canvas::GetPicture() {
  if (!_picture) _picture = std::make_unique<CanvasPicture>();
  return *_picture;
}
// Defined here because the header only declares CanvasPicture, and a unique_ptr needs the whole
// type to delete it.
Canvas::Canvas() = default;
Canvas::~Canvas() = default;

// The variable exists so that the assignment runs during static initialisation; its value isn't
// used.
[[maybe_unused]] static const bool isHooked = (DrawInterfaceHook = &DrawInterface) != nullptr;

}  // namespace engine
