/*
 * Keeps pictures as rows of four-byte pixels from the bottom up, moves them to and from files with
 * stb_image, and cuts sprites out of them. Pixels are looked at through GetPixels, which reads
 * back first, so a render texture answers with what was drawn. SetPixels and SetPixel raise
 * _version with each change they make. A sprite works out its corners from rectangle, pivot and
 * PixelsPerUnit whenever asked, unless OverrideGeometry has fixed them.
 */
#include "Engine/Rendering/Texture.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "Engine/Content/ContentNode.h"
#include "Engine/Content/Pack.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Scene.h"

#define STB_IMAGE_STATIC
#define STB_IMAGE_IMPLEMENTATION
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STB_IMAGE_WRITE_STATIC
#define STB_IMAGE_WRITE_IMPLEMENTATION
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wmissing-field-initializers"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma GCC diagnostic pop

namespace engine {

DESCRIBE(Texture)
DESCRIBE(RenderTexture)
DESCRIBE(Sprite, FIELDS(Texture, Rect, Pivot, PixelsPerUnit, Border))

namespace {

// Adding a half rounds to the nearest byte instead of down: 0.5 gives 127.5, then 128.
unsigned char ToByte(float value) { return static_cast<unsigned char>(Clamp01(value) * 255 + 0.5f); }

Ref<Asset> LoadTexture(const std::string& path) {
  const Ref<Texture> texture = Texture::Load(path);
  if (!texture) throw ContentError(path + ": no picture that can be read");
  return texture;
}
Ref<Asset> LoadSprite(const std::string& path) {
  const Ref<Texture> texture = Cast<Texture>(LoadTexture(path));
  // Set before Sprite::Of, which copies the name: Art/Hero.png gives a sprite called Hero.
  texture->Name = std::filesystem::path(path).stem().string();
  return Sprite::Of(texture);
}
const bool isTextureKnown = ReadsFiles(&Texture::Describe, {".png", ".jpg", ".jpeg"}, &LoadTexture);
const bool isSpriteKnown = ReadsFiles(&Sprite::Describe, {".png", ".jpg", ".jpeg"}, &LoadSprite);

// The remainder of a negative number is negative in C++, so the period is added and the remainder
// taken again. With size 4, place -1 repeats to 3. Mirrored, the period is 8: place 5 becomes 7 -
// 5 = 2, and -1 becomes 7, then 0.
int WrapPlace(int place, int size, TextureWrap wrap) {
  if (wrap == TextureWrap::Clamp) return Clamp(place, 0, size - 1);
  const int period = wrap == TextureWrap::Mirror ? 2 * size : size;
  place = (place % period + period) % period;
  return place < size ? place : period - 1 - place;
}

}  // namespace

Pixel::Pixel(const Color& color) : r(ToByte(color.r)), g(ToByte(color.g)), b(ToByte(color.b)), a(ToByte(color.a)) {}

Texture::Texture(int width, int height, const Color& color)
    : _width(std::max(width, 1)), _height(std::max(height, 1)), _pixels(std::size_t(_width) * _height, Pixel(color)) {}

const std::vector<Pixel>& Texture::GetPixels() const {
  ReadBack();
  return _pixels;
}

Color Texture::GetPixel(int x, int y) const {
  const std::vector<Pixel>& pixels = GetPixels();
  // A texture without pixels can have width 0, which WrapPlace can't divide by.
  if (pixels.empty()) return Color::Clear;
  return Color(pixels[static_cast<std::size_t>(WrapPlace(y, _height, Wrap) * _width + WrapPlace(x, _width, Wrap))]);
}

Color Texture::Sample(const Vector2& uv) const {
  const float x = uv.x * static_cast<float>(_width), y = uv.y * static_cast<float>(_height);
  if (Filter == TextureFilter::Point) return GetPixel(static_cast<int>(std::floor(x)), static_cast<int>(std::floor(y)));
  // Pixel centres lie at halves, so the four nearest are found half a pixel back. At width 4 and u
  // 0.5, x is 2 and left is 1: columns 1 and 2 count half each. Places over the edge are wrapped
  // by GetPixel.
  const float left = std::floor(x - 0.5f), bottom = std::floor(y - 0.5f);
  const int column = static_cast<int>(left), row = static_cast<int>(bottom);
  const float right = x - 0.5f - left;
  return Lerp(Lerp(GetPixel(column, row), GetPixel(column + 1, row), right),
              Lerp(GetPixel(column, row + 1), GetPixel(column + 1, row + 1), right), y - 0.5f - bottom);
}

void Texture::SetPixels(std::vector<Pixel> pixels) {
  if (pixels.size() != static_cast<std::size_t>(_width) * _height) {
    Log(LogLevel::Error, Join("Texture: ", pixels.size(), " pixels for ", _width, " x ", _height), this);
    return;
  }
  _pixels = std::move(pixels);
  ++_version;
}

void Texture::SetPixel(int x, int y, const Color& color) {
  if (x < 0 || y < 0 || x >= _width || y >= _height) return;
  ReadBack();
  _pixels[static_cast<std::size_t>(y) * _width + x] = Pixel(color);
  ++_version;
}

Ref<Texture> Texture::Load(const std::string& path) {
  // stb_image gives the top row first by default, while pixels here begin at the bottom. The
  // switch outlasts the call, so it is set before each load.
  stbi_set_flip_vertically_on_load(true);
  int width = 0, height = 0, channels = 0;
  unsigned char* bytes = stbi_load(path.c_str(), &width, &height, &channels, 4);
  if (!bytes) return nullptr;
  Ref<Texture> texture = Make<Texture>();
  texture->_width = width;
  texture->_height = height;
  texture->_pixels.resize(static_cast<std::size_t>(width) * height);
  std::copy_n(bytes, texture->_pixels.size() * 4, &texture->_pixels[0].r);
  stbi_image_free(bytes);
  return texture;
}

bool Texture::Save(const std::string& path) const {
  const std::vector<Pixel>& pixels = GetPixels();
  stbi_flip_vertically_on_write(true);
  return !pixels.empty() && stbi_write_png(path.c_str(), _width, _height, 4, pixels.data(), _width * 4) != 0;
}

void Texture::Read(const ContentNode& node, ContentReader& reader) {
  for (const ContentNode& item : node.Items) {
    if (item.Key == "Picture") {
      const Ref<Texture> picture = FindAsset<Texture>(item.Text);
      if (!picture) item.Fail("no picture \"" + item.Text + "\"" + DidYouMean(item.Text, Pack::Get().GetNames()));
      _width = picture->_width;
      _height = picture->_height;
      _pixels = picture->_pixels;
    } else if (item.Key == "Wrap") {
      Value<TextureWrap>::Read(Wrap, item, reader);
    } else if (item.Key == "Filter") {
      Value<TextureFilter>::Read(Filter, item, reader);
    } else if (item.Key == "HasMipmaps") {
      HasMipmaps = item.ToBool();
    } else {
      item.Fail("no setting `" + item.Key + "` of a texture" +
                DidYouMean(item.Key, {"Picture", "Wrap", "Filter", "HasMipmaps"}));
    }
  }
  // Checked after the loop, so the keys may come in any order.
  if (_pixels.empty()) node.Fail("a texture needs its `Picture`");
}

RenderTexture::RenderTexture(int width, int height) {
  _width = std::max(width, 1);
  _height = std::max(height, 1);
  Wrap = TextureWrap::Clamp;
  HasMipmaps = false;
}

void RenderTexture::Read(const ContentNode& node, ContentReader& reader) {
  for (const ContentNode& item : node.Items) {
    if (item.Key != "Width" && item.Key != "Height") item.Fail("expected `Width` and `Height` in pixels");
    const int size = item.ToInt();
    if (size < 1 || size > 8192) item.Fail("expected 1 to 8192 pixels");
    (item.Key == "Width" ? _width : _height) = size;
  }
}

// ------------------------------------------------------------------------------------------------------------- sprites

Ref<Sprite> Sprite::Of(const Ref<engine::Texture>& texture) {
  Ref<Sprite> sprite = Make<Sprite>();
  sprite->Texture = texture;
  if (texture) sprite->Name = texture->Name;
  return sprite;
}

// A rectangle without width or height is ignored as a whole, its x and y too. Without a texture it
// is one pixel, so it is never empty.
Rect Sprite::GetRect() const {
  if (Rect.width > 0 && Rect.height > 0) return Rect;
  if (!Texture) return {0, 0, 1, 1};
  return {0, 0, static_cast<float>(Texture->GetWidth()), static_cast<float>(Texture->GetHeight())};
}
Rect Sprite::GetUvRect() const {
  if (!Texture) return {0, 0, 1, 1};
  const engine::Rect rect = GetRect();
  const float width = static_cast<float>(Texture->GetWidth()), height = static_cast<float>(Texture->GetHeight());
  return {rect.x / width, rect.y / height, rect.width / width, rect.height / height};
}
Vector2 Sprite::GetSize() const { return GetRect().Size() / PixelsPerUnit; }
// The middle lies off the pivot by what the pivot lacks to a half: with size 2 x 1 and pivot (0,
// 0) it is at (1, 0.5).
Bounds Sprite::GetBounds() const {
  const Vector2 size = GetSize();
  return Bounds::FromSize(Vector3(Scale(size, Vector2(0.5f, 0.5f) - Pivot)), Vector3(size));
}

const std::vector<Vector2>& Sprite::GetVertices() const {
  // Built anew at each call, since the public fields may have changed. 200 x 100 pixels at 100 a
  // unit around a middle pivot run from (-1, -0.5) to (1, 0.5).
  if (!_isOverridden) {
    const Vector2 size = GetSize(), low = -Scale(size, Pivot), high = low + size;
    _vertices = {low, {low.x, high.y}, high, {high.x, low.y}};
    _triangles = {0, 1, 2, 0, 2, 3};
  }
  return _vertices;
}
const std::vector<unsigned short>& Sprite::GetTriangles() const {
  // Called for its side effect: it fills _triangles too.
  GetVertices();
  return _triangles;
}
std::vector<Vector2> Sprite::GetUvs() const {
  const engine::Rect uvs = GetUvRect();
  const Vector2 size = GetSize();
  std::vector<Vector2> found;
  // Adding the pivot back turns a vertex into its share of the rectangle, for overridden vertices
  // too: x -1 of size 2 with pivot 0.5 is 0, the left edge.
  for (const Vector2& vertex : GetVertices())
    found.push_back(
        {uvs.x + (vertex.x / size.x + Pivot.x) * uvs.width, uvs.y + (vertex.y / size.y + Pivot.y) * uvs.height});
  return found;
}

void Sprite::OverrideGeometry(const std::vector<Vector2>& places, std::vector<unsigned short> triangles) {
  // All indices are checked before anything is changed, so a refused call leaves the old geometry.
  for (const unsigned short index : triangles) {
    if (index < places.size()) continue;
    Log(LogLevel::Error, Join("Sprite: a triangle needs vertex ", index, " of ", places.size()), this);
    return;
  }
  // Places are turned to units with the rectangle, pivot and PixelsPerUnit of this moment, so set
  // those first. In 100 x 100 pixels with a middle pivot and 100 a unit, (50, 0) becomes (0,
  // -0.5).
  const Vector2 size = GetRect().Size();
  _vertices.clear();
  for (const Vector2& place : places)
    _vertices.push_back((Clamp(place, Vector2::Zero, size) - Scale(size, Pivot)) / PixelsPerUnit);
  _triangles = std::move(triangles);
  _isOverridden = true;
}

}  // namespace engine
