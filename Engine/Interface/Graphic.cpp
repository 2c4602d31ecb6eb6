/*
 * Builds the geometry of pictures and plain shapes, one layer at a time, as triangles appended to
 * a Shape. An image takes its look from its sprite, else from its material's texture, else from a
 * block made of rounded rings; a partial fill then cuts away triangles that were just added. A
 * layer brings the colour, offset, growth and softness, so the same code draws the graphic itself
 * and the silhouettes for effects. The fingerprints hash fields that shape the result, while the
 * graphic's own colour comes in only through the layer.
 */
#include "Engine/Interface/Graphic.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Letters.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Shape.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Texture.h"

namespace engine {

DESCRIBE(Graphic, FIELDS(Color, Material, TakesPointer), OPERATIONS(SetColor, SetAlpha))
DESCRIBE(Image,
         FIELDS(Sprite, KeepsAspect, FillAmount, FillMethod, FillOrigin, FillsClockwise, Radius, Shade, Frame,
                FrameColor, Depth),
         OPERATIONS(SetSprite, SetFillAmount, SetNativeSize))
DESCRIBE(RawImage, FIELDS(Texture, Offset, Part), OPERATIONS(SetTexture))
DESCRIBE(GraphicEffect, FIELDS(Color), OPERATIONS(SetColor))
DESCRIBE(Shadow, FIELDS(Offset, Softness))
DESCRIBE(Outline, FIELDS(Width))

Graphic::Graphic() = default;
// Defined here because the header only declares Shape, and deleting it through the unique_ptr
// needs the complete type.
Graphic::~Graphic() = default;

// Though const, this may add a component to the object.
Rectangle& Graphic::GetRectangle() const { return *GetObject().FindOrAdd<Rectangle>(); }

void Graphic::OnCreated() {
  // Outside a canvas no rectangle is added yet; the first call of GetRectangle does that.
  if (!Find<Rectangle>() && FindInParents<Canvas>()) GetRectangle();
}
void Graphic::OnReset() { OnCreated(); }

void Image::SetNativeSize() {
  if (Sprite) GetRectangle().SetSize(Sprite->GetRect().Size());
}
Vector2 Image::GetNaturalSize() const { return Sprite ? Sprite->GetRect().Size() : Super::GetNaturalSize(); }

Vector2 RawImage::GetNaturalSize() const {
  if (!Texture) return Super::GetNaturalSize();
  return {static_cast<float>(Texture->GetWidth()), static_cast<float>(Texture->GetHeight())};
}

unsigned long long Image::GetFingerprint() const {
  // The sprite's texture, border and UV rectangle are hashed beside the reference, as they can
  // change while the reference stays the same.
  return Fingerprint::Of(GetRectangle().GetRect(), Sprite, Sprite ? Sprite->Texture : nullptr,
                         Sprite ? Sprite->Border : Vector4(), Sprite ? Sprite->GetUvRect() : Rect(), KeepsAspect,
                         FillAmount, FillMethod, FillOrigin, FillsClockwise, Radius, Shade, Frame, FrameColor, Depth);
}
unsigned long long RawImage::GetFingerprint() const {
  return Fingerprint::Of(GetRectangle().GetRect(), Texture, Offset, Part);
}

namespace {

// The line around a rounded rectangle at one distance from its edge, in one colour a point.
class Ring {
 public:
  Ring(const Rect& rect, float radius, int steps) : _rect(rect), _radius(radius), _steps(steps) {}

  // Outwards if above 0. Returns the first of its vertices.
  int Add(Shape& shape, float distance, const Color& top, const Color& bottom) const {
    // All points share one texture coordinate, so only their own colours show. It lies in the
    // letter atlas, which must be the texture in use by then.
    const Vector2 white = LetterAtlas::Get().GetWhite();
    const Vector2 min = _rect.Min(), max = _rect.Max();
    // The centres of the corners; a line far inside has corners of its own, so that it never turns over.
    const float radius = std::max(_radius + distance, 0.0f);
    // With a radius of 10, a line at -4 gets radius 6 and one at 2 gets 12, both around centres 10
    // inside the edge. At -15 the radius is 0 and the inset 15, a sharp corner. Half the size is
    // the limit, beyond which opposite sides would cross.
    const float inset = std::min({radius - distance, _rect.width / 2, _rect.height / 2});
    // Anticlockwise from the upper right, to match the angles below: corner 0 sweeps from 0 to 90
    // degrees, corner 1 from 90 to 180.
    const Vector2 centers[] = {{max.x - inset, max.y - inset},
                               {min.x + inset, max.y - inset},
                               {min.x + inset, min.y + inset},
                               {max.x - inset, min.y + inset}};
    const int first = static_cast<int>(shape.vertices.size());
    for (int corner = 0; corner < 4; ++corner)
      for (int step = 0; step <= _steps; ++step) {
        // Both ends of each quarter get a point, hence steps + 1 a corner. The straight sides are
        // the gaps between one corner's last point and the next one's first.
        const float angle =
            (static_cast<float>(corner) + static_cast<float>(step) / static_cast<float>(_steps)) * Pi / 2;
        const Vector2 at = centers[corner] + Vector2(std::cos(angle), std::sin(angle)) * radius;
        // Clamped, since lines outside the rectangle lie above its top or below its bottom.
        const float height = _rect.height > 0 ? Clamp01((at.y - min.y) / _rect.height) : 1;
        shape.Add(Vector3(at), white, Lerp(bottom, top, height));
      }
    return first;
  }
  int CountPoints() const { return 4 * (_steps + 1); }
  void Fill(Shape& shape, int ring) const {
    // A fan from the first point covers the ring because its outline is convex.
    for (int i = 2; i < CountPoints(); ++i) shape.AddTriangle(ring, ring + i, ring + i - 1);
  }
  void Join(Shape& shape, int inner, int outer) const {
    // Starting with the last point closes the loop. Both rings must come from the same Ring, so
    // that their points pair up.
    for (int i = 0, last = CountPoints() - 1; i < CountPoints(); last = i++) {
      shape.AddTriangle(inner + last, inner + i, outer + i);
      shape.AddTriangle(inner + last, outer + i, outer + last);
    }
  }

 private:
  Rect _rect;
  float _radius;
  int _steps;
};

Color Darken(const Color& color, float factor) {
  return {color.r * factor, color.g * factor, color.b * factor, color.a};
}

// One of the nine pieces of a sprite with a border, or all of it.
void AddSprite(Shape& shape, const Sprite& sprite, const Rect& place, const Color& color) {
  const Rect uv = sprite.GetUvRect();
  const Vector4& border = sprite.Border;
  if (border == Vector4::Zero) {
    shape.AddRectangle(place, uv, color);
    return;
  }
  const Vector2 pixels = sprite.GetRect().Size();
  // A border that doesn't fit shrinks.
  const float across = std::min(1.0f, place.width / std::max(border.x + border.z, 1.0f));
  const float upwards = std::min(1.0f, place.height / std::max(border.y + border.w, 1.0f));
  // Borders of 20 and 20 in a width of 30 shrink by 0.75 to 15 each, which leaves a middle column
  // of width 0 that is skipped below. The border holds left, bottom, right and top as x, y, z and
  // w.
  const float xs[] = {place.x, place.x + border.x * across, place.x + place.width - border.z * across,
                      place.x + place.width};
  const float ys[] = {place.y, place.y + border.y * upwards, place.y + place.height - border.w * upwards,
                      place.y + place.height};
  // Texture cuts use the unshrunk border: 20 of a sprite's 100 pixels is always 0.2 of its UV
  // width, so a shrunken border is squeezed rather than cropped.
  const float us[] = {uv.x, uv.x + uv.width * border.x / pixels.x, uv.x + uv.width * (1 - border.z / pixels.x),
                      uv.x + uv.width};
  const float vs[] = {uv.y, uv.y + uv.height * border.y / pixels.y, uv.y + uv.height * (1 - border.w / pixels.y),
                      uv.y + uv.height};
  for (int row = 0; row < 3; ++row)
    for (int column = 0; column < 3; ++column) {
      const Rect piece{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
      if (piece.width <= 0 || piece.height <= 0) continue;
      shape.AddRectangle(piece, {us[column], vs[row], us[column + 1] - us[column], vs[row + 1] - vs[row]}, color);
    }
}

// Pictures grow by being drawn in a circle around their place.
template <class Draw>
void DrawGrown(const ShapeLayer& layer, const Draw& draw) {
  if (layer.growth <= 0) {
    draw(layer.offset);
    return;
  }
  constexpr int kTimes = 12;
  for (int i = 0; i < kTimes; ++i) {
    // Twelve copies, 30 degrees apart, so a grown layer has twelve times the vertices of a plain
    // one.
    const float angle = 2 * Pi * static_cast<float>(i) / kTimes;
    draw(layer.offset + Vector2(std::cos(angle), std::sin(angle)) * layer.growth);
  }
}

}  // namespace

void Image::Build(Shape& shape, const ShapeLayer& layer) const {
  // Written this way round so that NaN also draws nothing.
  if (!(FillAmount > 0)) return;
  const Rect rect = GetRectangle().GetRect();
  // The shape may already hold other layers; the cut at the end must touch only what is added from
  // here on.
  const std::size_t firstIndex = shape.indices.size();
  if (Sprite && Sprite->Texture) {
    Rect place = rect;
    if (KeepsAspect) {
      const Vector2 size = Sprite->GetRect().Size();
      // The smaller factor makes it fit both ways: a sprite of 50 by 50 in 200 by 100 gets min(4,
      // 2) = 2, so it is 100 wide with 50 free on either side.
      const float scale = std::min(rect.width / size.x, rect.height / size.y);
      place = {rect.x + (rect.width - size.x * scale) / 2, rect.y + (rect.height - size.y * scale) / 2, size.x * scale,
               size.y * scale};
    }
    shape.Use(Sprite->Texture.Get(), layer.isSilhouette);
    DrawGrown(layer, [&](const Vector2& offset) {
      AddSprite(shape, *Sprite, {place.x + offset.x, place.y + offset.y, place.width, place.height}, layer.color);
    });
  } else if (Material && Material->GetTexture() && !layer.isSilhouette) {
    shape.Use(Material->GetTexture().Get());
    shape.AddRectangle(rect, {0, 0, 1, 1}, layer.color);
  } else {
    // Must come before DrawBlock, whose rings take their texture coordinates from this atlas.
    shape.Use(LetterAtlas::Get().GetTexture());
    DrawBlock(shape, {rect.x + layer.offset.x, rect.y + layer.offset.y, rect.width, rect.height}, layer);
  }
  if (FillAmount < 1) CutToFill(shape, firstIndex, rect);
}

void Image::DrawBlock(Shape& shape, const Rect& rect, const ShapeLayer& layer) const {
  // Face and side together fill exactly this rectangle, so one face is enough for a silhouette.
  if (Depth <= 0 || layer.isSilhouette) {
    DrawFace(shape, rect, layer);
    return;
  }
  ShapeLayer side = layer;
  // Keeps shade and frame off the side, which has one even colour.
  side.isSilhouette = true;
  side.color = Darken(layer.color, 0.62f);
  DrawFace(shape, rect, side);
  // The face covers all but the lowest strip: at height 100 and depth 10 it spans 10 to 100, and
  // the side shows from 0 to 10. If the depth takes up the whole height, DrawFace skips the face
  // and only the side is left.
  DrawFace(shape, {rect.x, rect.y + Depth, rect.width, rect.height - Depth}, layer);
}

// From the middle outwards: the face, the frame, and half a pixel of softness at each edge.
void Image::DrawFace(Shape& shape, const Rect& rect, const ShapeLayer& layer) const {
  if (rect.width <= 0 || rect.height <= 0) return;
  const float most = std::min(rect.width, rect.height) / 2;
  const float radius = Clamp(Radius, 0.0f, most);
  // Dividing by the size of a pixel gives the radius as it is seen, so that distant or small
  // shapes get fewer points.
  const float onScreen = (radius + layer.growth + layer.softness) / shape.pixel;
  // Steps grow with the root of the radius: 25 pixels give 5 * 1.6 = 8 steps a corner, and from
  // 225 pixels on the limit of 24 holds.
  const Ring ring(rect, radius, Clamp(static_cast<int>(std::sqrt(onScreen) * 1.6f), 1, 24));
  // Half the soft band, which lies evenly on both sides of the edge and is at least a pixel wide.
  const float blur = std::max(layer.softness, shape.pixel) / 2;
  const engine::Color top = layer.color;
  const engine::Color bottom = layer.isSilhouette ? top : Darken(top, Shade);
  if (Frame > 0 && !layer.isSilhouette) {
    // Takes over the face's opacity, so that the frame fades together with it.
    const engine::Color frame = FrameColor * engine::Color{1, 1, 1, top.a};
    // With a frame of 4 and a blur of 0.5 the rings lie at -4.5, -3.5, -0.5 and 0.5: face blends
    // into frame, then solid frame, then a fade to nothing.
    const int face = ring.Add(shape, -Frame - blur, top, bottom);
    const int inner = ring.Add(shape, -Frame + blur, frame, frame);
    const int outer = ring.Add(shape, -blur, frame, frame);
    const int end = ring.Add(shape, blur, frame.WithAlpha(0), frame.WithAlpha(0));
    ring.Fill(shape, face);
    ring.Join(shape, face, inner);
    ring.Join(shape, inner, outer);
    ring.Join(shape, outer, end);
  } else {
    const int face = ring.Add(shape, layer.growth - blur, top, bottom);
    // Keeps the colour and drops only the alpha, so the edge fades without turning into another
    // colour.
    const int end = ring.Add(shape, layer.growth + blur, top.WithAlpha(0), bottom.WithAlpha(0));
    ring.Fill(shape, face);
    ring.Join(shape, face, end);
  }
}

void Image::CutToFill(Shape& shape, std::size_t firstIndex, const Rect& rect) const {
  const Vector2 min = rect.Min(), max = rect.Max();
  if (FillMethod != engine::FillMethod::Radial) {
    const int axis = FillMethod == engine::FillMethod::Horizontal ? 0 : 1;
    Vector2 normal;
    // The normal points to the side that stays. For x from 0 to 200 and an amount of 0.25, origin
    // 0 keeps what lies left of 50, and any other origin what lies right of 150.
    normal[axis] = FillOrigin == 0 ? -1.0f : 1.0f;
    Vector2 point = FillOrigin == 0 ? min : max;
    point[axis] -= normal[axis] * FillAmount * rect.Size()[axis];
    shape.Cut(firstIndex, point, normal);
    return;
  }
  // A piece of cake: what lies between two lines from the middle; beyond a half, all but that.
  const Vector2 middle = rect.Center();
  const float start = (static_cast<float>(FillOrigin) - 1) * Pi / 2;
  // Angles run anticlockwise from the right, so a clockwise sweep is negative.
  const float sweep = (FillsClockwise ? -2 : 2) * Pi * FillAmount;
  const auto sideOf = [](float angle) { return Vector2(-std::sin(angle), std::cos(angle)); };
  const float turn = FillsClockwise ? -1.0f : 1.0f;
  // From the top, clockwise, with an amount of 0.25: start is 90 degrees and the end 0, so the
  // normals are (1, 0) and (0, 1), which leave the upper right quarter.
  const Vector2 afterStart = sideOf(start) * turn, beforeEnd = -sideOf(start + sweep) * turn;
  if (FillAmount <= 0.5f) {
    shape.Cut(firstIndex, middle, afterStart);
    shape.Cut(firstIndex, middle, beforeEnd);
    return;
  }
  // Two cuts in a row can leave half a turn at most. A larger piece is therefore made of the first
  // half turn and a second copy of the triangles, cut to the rest. The copy has to be taken before
  // the first cut changes the indices.
  const std::vector<unsigned short> whole(shape.indices.begin() + static_cast<std::ptrdiff_t>(firstIndex),
                                          shape.indices.end());
  shape.Cut(firstIndex, middle, afterStart);
  const std::size_t rest = shape.indices.size();
  shape.indices.insert(shape.indices.end(), whole.begin(), whole.end());
  // The half that the first cut removed, trimmed at the end line: at 0.75 it adds one more
  // quarter.
  shape.Cut(rest, middle, -afterStart);
  shape.Cut(rest, middle, beforeEnd);
}

void RawImage::Build(Shape& shape, const ShapeLayer& layer) const {
  const Rect rect = GetRectangle().GetRect();
  shape.Use(Texture ? Texture.Get() : LetterAtlas::Get().GetTexture(), layer.isSilhouette && Texture);
  const Vector2 white = LetterAtlas::Get().GetWhite();
  // Without a texture, a UV rectangle of no size at the atlas's white spot gives a plain coloured
  // rectangle.
  const Rect uv = Texture ? Rect{Offset.x, Offset.y, Part.x, Part.y} : Rect{white.x, white.y, 0, 0};
  DrawGrown(layer, [&](const Vector2& offset) {
    shape.AddRectangle({rect.x + offset.x, rect.y + offset.y, rect.width, rect.height}, uv, layer.color);
  });
}

}  // namespace engine
