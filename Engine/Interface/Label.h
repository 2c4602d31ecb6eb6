#pragma once

#include <array>
#include <string>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Interface/Graphic.h"

namespace engine {

// Letters from a .ttf, .otf or .ttc file of the pack. Labels without one use the studio's own, which has Chinese too.
class Font : public Asset {
 public:
  std::string Path;
  ASSET(Font, Asset)
};

enum class TextAlignment { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// Text: on a canvas in its rectangle, elsewhere standing in the world around its transform.
class Label : public Graphic {
 public:
  std::string Text;     // UTF-8; a line feed begins a new line
  float FontSize = 36;  // height of a line's letters; in the world ten of them are a metre
  TextAlignment Alignment = TextAlignment::Center;
  bool Wraps = true;     // at the rectangle's width; standing in the world only if it has a rectangle
  bool BestFit = false;  // shrinks from FontSize down to MinSize until all fits
  float MinSize = 10;
  float LineSpacing = 1;  // of the usual
  bool Bold = false;
  bool Italic = false;
  bool Underline = false;
  bool Strikethrough = false;
  Ref<engine::Font> Font;

  void SetText(const std::string& text) { Text = text; }
  void SetNumber(int number);  // in decimal
  void SetFontSize(float size) { FontSize = size; }
  Vector2 GetTextSize() const;  // as laid out

  // A character as it is drawn. Their count and order are the text's, blanks included, tags not.
  struct Character {
    char32_t Code = 0;
    bool IsVisible = false;          // blanks never are; others can be hidden
    std::array<Vector3, 4> Corners;  // bottom left, top left, top right, bottom right, in the transform's own space
    engine::Color Color;
  };
  // For effects that move letters. What is written there shows until the text is laid out again, which happens when a
  // field or the rectangle changes, or here.
  std::vector<Character>& LayOutAfresh();
  std::vector<Character>& GetCharacters();

  COMPONENT(Label, Graphic)
  unsigned long long GetFingerprint() const override;
  void Build(InterfaceMesh& mesh) const override;

 protected:
  void OnDestroyed() override;
  virtual bool HasTags() const { return false; }
};

// A label whose text carries tags: <color=#RRGGBB> <color=#RRGGBBAA> <color=red> <size=50> <size=-10> <size=80%> <b>
// <i> <u> <s> <br> and their ends </color> ... One that is not closed runs on to the end. Anything else in < > is text.
class RichLabel : public Label {
  COMPONENT(RichLabel, Label)

 protected:
  bool HasTags() const override { return true; }
};

}  // namespace engine
