#pragma once

#include <cstring>
#include <string>
#include <vector>

#include "Engine/Math/Color.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Rendering/Triangles.h"
#include "Engine/Types/Object.h"

namespace engine {

// The triangles of one graphic, in its rectangle's own space.
struct Shape {
  struct Part {
    const Texture* texture = nullptr;
    bool isSilhouette = false;  // the texture's alpha alone counts
    int end = 0;                // past its last index
  };
  std::vector<ColoredVertex> vertices;
  std::vector<unsigned short> indices;
  std::vector<Part> parts;
  float pixel = 1;  // how much of its space one pixel of the screen covers, to draw edges and letters for
  unsigned long long fingerprint = 0;

  void Clear();
  void Use(const Texture* texture, bool isSilhouette = false);  // for what is added from here on
  int Add(const Vector3& position, const Vector2& uv, const Color& color) {
    vertices.push_back({position, uv, color});
    return static_cast<int>(vertices.size()) - 1;
  }
  void AddTriangle(int a, int b, int c);
  void AddRectangle(const Rect& place, const Rect& uv, const Color& color);
  // Cuts off what lies behind a line through the point, of all triangles from that index on.
  void Cut(std::size_t firstIndex, const Vector2& point, const Vector2& normal);
  void Close();  // the last part ends here
};

// What is drawn of a graphic: itself, or its silhouette for an effect below it.
struct ShapeLayer {
  bool isSilhouette = false;
  Color color;
  Vector2 offset;
  float growth = 0;    // beyond its edge, on all sides
  float softness = 0;  // width of the edge over which it fades
};

// One number for the state of many things: equal as long as none of them changes.
class Fingerprint {
 public:
  template <class... Parts>
  static unsigned long long Of(const Parts&... parts) {
    Fingerprint print;
    (print.Add(parts), ...);
    return print._value;
  }
  void Add(const std::string& text) { AddBytes(text.data(), text.size()); }
  template <class T>
  void Add(const Ref<T>& reference) {
    Add(reference.Get());
  }
  template <class T>
  requires std::is_trivially_copyable_v<T>
  void Add(const T& value) { AddBytes(&value, sizeof(value)); }
  unsigned long long Get() const { return _value; }

 private:
  void AddBytes(const void* bytes, std::size_t count) {
    const char* at = static_cast<const char*>(bytes);
    unsigned long long word = count;
    Mix(word);
    for (; count >= 8; count -= 8, at += 8) {
      std::memcpy(&word, at, 8);
      Mix(word);
    }
    word = 0;
    std::memcpy(&word, at, count);
    Mix(word);
  }
  void Mix(unsigned long long word) {
    _value = (_value ^ word) * 0x9e3779b97f4a7c15ull;
    _value ^= _value >> 29;
  }
  unsigned long long _value = 0x51ed270b9f3c2a75ull;
};

}  // namespace engine
