#pragma once

#include <memory>
#include <string>
#include <vector>

#include "Engine/Math/Geometry.h"
#include "Engine/Rendering/Texture.h"

namespace engine {

// One font file, ready to be written with. Lengths are in ems: the font's size times this.
class Face {
 public:
  struct Glyph {
    unsigned id = 0;
    int character = 0;  // its place in the text
    Vector2 offset;
    float advance = 0;
  };

  // The same face for the same path; none, with a line in the log, if it can't be read.
  static Face* Load(const std::string& path);
  static Face* GetDefault();  // the studio's font, with Chinese; none on a machine without any

  bool Has(char32_t character) const;
  // Adds the glyphs of a stretch of text in one style, in their order on the line.
  void Write(const char32_t* text, int start, int count, std::vector<Glyph>& glyphs) const;
  Rect GetBox(unsigned glyph) const;           // of its ink, from the pen's place on the base line
  float GetMiddle() const { return _middle; }  // half the height of its capitals: where the eye sees a line's middle

 private:
  friend class LetterAtlas;
  struct Library;
  struct Parts;
  explicit Face(std::unique_ptr<Parts> parts);
  ~Face();

  std::unique_ptr<Parts> _parts;
  int _number = 0;
  float _middle = 0;
};

// The texture that holds every letter as it was last drawn, each in the size in which it is seen, and a white spot for
// plain shapes.
class LetterAtlas {
 public:
  struct Letter {
    Rect place;  // of its picture, in ems from the pen's place on the base line
    Rect uv;
  };

  static LetterAtlas& Get();

  // Pixels are an em's height on the screen; boldness makes it thicker by thousandths of an em; growth is the width of
  // a line around the letter, in pixels.
  const Letter& Find(const Face& face, unsigned glyph, int pixels, int boldness, int growth);
  const Texture* GetTexture() const { return _texture.Get(); }
  Vector2 GetWhite() const { return _white; }
  // Grows when letters had to move: what was built from them before is wrong now.
  unsigned GetGeneration() const { return _generation; }

 private:
  LetterAtlas();
  void Begin(int size);
  bool Reserve(int width, int height, int& x, int& y);

  struct Entries;
  Entries* _entries;
  Ref<Texture> _texture;
  Vector2 _white;
  unsigned _generation = 0;
  int _size = 0;
  int _x = 0, _y = 0, _rowHeight = 0;
};

}  // namespace engine
