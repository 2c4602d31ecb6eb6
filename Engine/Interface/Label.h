#pragma once

#include <array>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Math/Geometry.h"

namespace engine {

class Face;

// Letters from a .ttf, .otf or .ttc file of the pack. Labels without one use the studio's own, which has Chinese too.
class Font final : public Asset {
 public:
  const Face* GetFace() const { return _face; }
  ASSET(Font, Asset)

 private:
  static Ref<Asset> Load(const std::string& path);
  static const bool kIsKnown;
  const Face* _face = nullptr;
};

enum class TextAlignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// Text: on a canvas in its rectangle, elsewhere standing in the world around its transform. Touches pass through it.
class Label : public Graphic {
 public:
  std::string Text;     // UTF-8; a line feed begins a new line
  float FontSize = 36;  // an em's height; standing in the world, ten of them are a metre
  TextAlignment Alignment = TextAlignment::Center;
  bool Wraps = true;     // where the rectangle's width is set
  bool BestFit = false;  // shrinks from FontSize down to MinSize until all fits into the rectangle
  float MinSize = 10;
  float LineSpacing = 1;  // times the usual
  bool Bold = false;
  bool Italic = false;
  bool Underline = false;
  bool Strikethrough = false;
  Ref<engine::Font> Font;

  Label() { TakesPointer = false; }
  void SetText(const std::string& text) { Text = text; }
  void SetNumber(int number);  // in decimal
  void SetFontSize(float size) { FontSize = size; }
  Vector2 GetTextSize() const;  // as laid out
  Vector2 GetNaturalSize() const override;

  // A character as it is drawn. Their count and order are those of the text, blanks included, tags not.
  struct Character {
    char32_t Code = 0;
    bool IsVisible = false;          // blanks never are; others may be hidden
    std::array<Vector3, 4> Corners;  // bottom left, top left, top right, bottom right, in the transform's own space
    engine::Color Color;             // times the label's own, unless a tag gave it one
  };
  // For effects that move letters. What is written there shows until the text is laid out again: by the call below, or
  // because a field or the rectangle's size changed.
  std::vector<Character>& GetCharacters();
  void LayOutAfresh() { _layoutPrint = 0; }

  COMPONENT(Label, Graphic)

 protected:
  unsigned long long GetFingerprint() const override;
  void Build(Shape& shape, const ShapeLayer& layer) const override;
  virtual bool HasTags() const { return false; }

 private:
  friend class TextLayout;
  struct Ink {  // what a character is drawn with
    const Face* face = nullptr;
    unsigned glyph = 0;
    Rect box;  // of its ink, in ems from the pen
    float size = 0;
    int boldness = 0;  // thousandths of an em
    bool hasOwnColor = false;
    Rect underline, strike;  // without size where there is none
  };
  void LayOut() const;
  bool IsInWorld() const;
  unsigned long long GetTextPrint() const;

  mutable std::vector<Character> _characters;
  mutable std::vector<Ink> _inks;
  mutable Vector2 _textSize;
  mutable Vector2 _naturalSize;
  mutable unsigned long long _layoutPrint = 0;
  mutable unsigned long long _naturalPrint = 0;
  mutable unsigned _changes = 0;
};

// A label whose text carries tags: <color=#RRGGBB> <color=#RRGGBBAA> <color=red> <size=50> <size=-10> <size=80%> <b>
// <i> <u> <s>, and their ends </color> ... One that is not closed runs on to the end. Anything else in < > is text.
class RichLabel : public Label {
  COMPONENT(RichLabel, Label)

 protected:
  bool HasTags() const override { return true; }
};

}  // namespace engine
