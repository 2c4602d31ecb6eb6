#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"

namespace engine {

struct TextureStore;  // a texture's copy on the graphics card

enum class TextureWrap { Repeat, Clamp, Mirror };
enum class TextureFilter { Point, Linear };

// A colour in four bytes, 0 to 255.
struct Pixel {
  unsigned char r = 0, g = 0, b = 0, a = 255;

  Pixel() = default;
  Pixel(unsigned char r, unsigned char g, unsigned char b, unsigned char a = 255) : r(r), g(g), b(b), a(a) {}
  explicit Pixel(const Color& color);
  explicit operator Color() const { return {r / 255.f, g / 255.f, b / 255.f, a / 255.f}; }
  bool operator==(const Pixel&) const = default;
};

// A picture on surfaces: a .png or .jpg file of the pack, or made while playing. The first row of pixels is the bottom.
// A content file can say how a picture is used: `Texture: { Picture: Bricks.png, Wrap: Clamp, Filter: Point }`.
class Texture : public Asset {
 public:
  TextureWrap Wrap = TextureWrap::Repeat;
  TextureFilter Filter = TextureFilter::Linear;
  bool HasMipmaps = true;  // smaller copies for far away

  Texture() = default;
  Texture(int width, int height, const Color& color = Color::White);

  int GetWidth() const { return _width; }
  int GetHeight() const { return _height; }

  const std::vector<Pixel>& GetPixels() const;      // row after row; of a render texture, what was drawn into it
  Color GetPixel(int x, int y) const;               // beyond the edge: as wrapped
  Color Sample(const Vector2& uv) const;            // 0 to 1 from the bottom left, blended as filtered
  void SetPixels(std::vector<Pixel> pixels);        // width x height of them; refused with a line in the log otherwise
  void SetPixel(int x, int y, const Color& color);  // nothing beyond the edge

  static Ref<Texture> Load(const std::string& path);  // of a picture file anywhere; none if it can't be read
  bool Save(const std::string& path) const;           // as .png

  void Read(const ContentNode& node, ContentReader& reader) override;
  ASSET(Texture, Asset)

 protected:
  friend class Graphics;
  void ReadBack() const;  // of a render texture
  int _width = 0;
  int _height = 0;
  mutable std::vector<Pixel> _pixels;
  mutable unsigned _version = 1;  // another one after every change
  mutable std::shared_ptr<TextureStore> _store;
  mutable bool _isReadBack = false;  // a render texture's pixels are those on the card
};

// What cameras and paint (see Painting.h) draw into. Nothing is in it at first. In content `{ Width: 512, Height: 512
// }`.
class RenderTexture final : public Texture {
 public:
  explicit RenderTexture(int width = 256, int height = 256);

  void Read(const ContentNode& node, ContentReader& reader) override;
  ASSET(RenderTexture, Texture)

 private:
  friend class Graphics;
};

// A piece of a texture for the interface and flat games. A picture file is one too: all of it, 100 pixels a unit.
class Sprite final : public Asset {
 public:
  Ref<engine::Texture> Texture;
  engine::Rect Rect;          // in pixels from the bottom left; all of the texture if it has no size
  Vector2 Pivot{0.5f, 0.5f};  // 0 to 1 within the rectangle
  float PixelsPerUnit = 100;
  Vector4 Border;  // left, bottom, right, top in pixels: edges that keep their size when it is stretched

  engine::Rect GetRect() const;    // never without size
  engine::Rect GetUvRect() const;  // the same, 0 to 1 across the texture
  Vector2 GetSize() const;         // in units
  Bounds GetBounds() const;        // in units around the pivot

  // Its triangles: two unless overridden. Vertices are in units around the pivot.
  const std::vector<Vector2>& GetVertices() const;
  const std::vector<unsigned short>& GetTriangles() const;
  std::vector<Vector2> GetUvs() const;
  // Places are in pixels within the rectangle, and held to it.
  void OverrideGeometry(const std::vector<Vector2>& places, std::vector<unsigned short> triangles);

  static Ref<Sprite> Of(const Ref<engine::Texture>& texture);

  ASSET(Sprite, Asset)

 private:
  mutable std::vector<Vector2> _vertices;
  mutable std::vector<unsigned short> _triangles;
  bool _isOverridden = false;
};

}  // namespace engine
