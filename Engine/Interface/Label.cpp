/*
 * Turns a label's text into placed characters and those into textured quads. TextLayout reads
 * characters, tags and glyphs once in its constructor; Break may then run again and again at
 * different sizes, and Place writes down the lines of the last Break. Label keeps the result and
 * lays out again only when a fingerprint of its inputs differs, so the methods that need placed
 * characters call LayOut first. The working vectors of TextLayout are static, hence a second
 * layout must not begin while one is still in use, nor on another thread.
 */
#include "Engine/Interface/Label.h"

#include <charconv>

#include "Engine/Content/ContentNode.h"
#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Letters.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Shape.h"
#include "Engine/Platform/Text.h"

namespace engine {

DESCRIBE(Font)
DESCRIBE(Label,
         FIELDS(Text, FontSize, Alignment, Wraps, BestFit, MinSize, LineSpacing, Bold, Italic, Underline, Strikethrough,
                Font),
         OPERATIONS(SetText, SetNumber, SetFontSize))
DESCRIBE(RichLabel)

const bool Font::kIsKnown = ReadsFiles(&Font::Describe, {".ttf", ".otf", ".ttc"}, &Font::Load);
Ref<Asset> Font::Load(const std::string& path) {
  const Ref<Font> font = Make<Font>();
  font->_face = Face::Load(path);
  // A font that is returned has a face; failure is reported only by this exception.
  if (!font->_face) throw ContentError(path + ": no letters that can be read");
  return font;
}

namespace {

constexpr float kLineHeight = 1.2f;  // ems
constexpr float kSlant = 0.2f;       // of italic letters: sideways for each unit upwards
constexpr float kWorldScale = 0.1f;  // metres to a unit of font size

// Broken bytes read as a question mark, each.
char32_t ReadCharacter(std::string_view text, std::size_t& at) {
  // Unsigned, because a plain char may be negative and the shifts below would then drag its sign
  // along.
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  // Moves on by at least one byte whatever follows, so that the caller's loop comes to an end.
  // There must be a byte left.
  const unsigned char first = byte(at++);
  if (first < 0x80) return first;
  // The leading bits tell how many bytes follow: 110 one, 1110 two, 11110 three. Anything else
  // can't begin a character.
  const int more = first >> 5 == 6 ? 1 : first >> 4 == 14 ? 2 : first >> 3 == 30 ? 3 : 0;
  if (more == 0 || at + static_cast<std::size_t>(more) > text.size()) return '?';
  // Drops the length bits: the mask is 0x1f, 0x0f or 0x07 for one, two or three more bytes. E4 BD
  // A0 gives 4, then 0x3d and 0x20 in six bits each, together 0x4f60.
  char32_t code = first & (0x3f >> more);
  for (int i = 0; i < more; ++i) {
    // Only the first byte has been passed here, so the one that didn't fit is read again as a
    // possible beginning.
    if (byte(at + static_cast<std::size_t>(i)) >> 6 != 2) return '?';
    code = code << 6 | (byte(at + static_cast<std::size_t>(i)) & 0x3f);
  }
  at += static_cast<std::size_t>(more);
  return code;
}

// Control characters count as blank, line feeds among them, and so do the no-break, ideographic
// and zero-width spaces.
bool IsBlank(char32_t code) { return code <= ' ' || code == 0xa0 || code == 0x3000 || code == 0x200b; }
// Wider than its name: the ranges also take in kana, Hangul and full-width forms.
bool IsIdeograph(char32_t code) { return (code >= 0x2e80 && code < 0xfe00) || (code >= 0xff00 && code < 0xfff0); }
// In thousandths of an em: Chinese characters have little room between their strokes.
int FindBoldness(char32_t code) { return IsIdeograph(code) ? 28 : 50; }
// Chinese, Japanese and Korean lines may end after any character, but not before one of these.
bool ClosesSomething(char32_t code) {
  constexpr std::u32string_view kMarks = U"!%),.:;?]}。，、！？：；）》」』】”’…";
  return kMarks.find(code) != std::u32string_view::npos;
}

// Letters are drawn for the size in which they are seen; large ones in steps, as one that grows would fill the atlas.
int RoundToLetterSize(float pixels) {
  // The 0.1 keeps a size a hair above a whole number from going up: 20.05 stays 20, while 20.2
  // becomes 21.
  const int whole = static_cast<int>(std::ceil(pixels - 0.1f));
  const int step = whole <= 48 ? 1 : whole <= 96 ? 4 : 16;
  // Rounds up to the step: 50 becomes 52 in steps of 4, and 100 becomes 112 in steps of 16.
  return Clamp((whole + step - 1) / step * step, 6, 256);
}

struct TextStyle {
  std::optional<Color> color;  // none: the label's own
  float size;
  bool isBold, isItalic, isUnderlined, isStruck;
};

// The styles that tags have opened and not closed yet; each kind is closed by itself.
class TagReader {
 public:
  explicit TagReader(const TextStyle& plain) : _style(plain), _plain(plain) {}
  const TextStyle& GetStyle() const { return _style; }

  // Whether a tag begins there; it is obeyed and passed.
  bool Read(std::string_view text, std::size_t& at) {
    const std::size_t end = text.find('>', at);
    // What isn't a tag leaves the position alone, and the caller then shows the bracket as an
    // ordinary character. The same goes for unknown names and values that can't be read.
    if (text[at] != '<' || end == std::string_view::npos) return false;
    std::string_view tag = text.substr(at + 1, end - at - 1);
    const bool closes = tag.starts_with('/');
    if (closes) tag.remove_prefix(1);
    const std::size_t equals = tag.find('=');
    const std::string_view name = tag.substr(0, equals);
    std::string_view value = equals == std::string_view::npos ? std::string_view() : tag.substr(equals + 1);
    // The length check keeps a lone quotation mark from counting as both the opening and the
    // closing one.
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
    if (!Obey(name, value, closes)) return false;
    at = end + 1;
    return true;
  }

 private:
  bool Obey(std::string_view name, std::string_view value, bool closes) {
    if (name == "b") return Switch(_style.isBold, _plain.isBold, closes);
    if (name == "i") return Switch(_style.isItalic, _plain.isItalic, closes);
    if (name == "u") return Switch(_style.isUnderlined, _plain.isUnderlined, closes);
    if (name == "s") return Switch(_style.isStruck, _plain.isStruck, closes);
    if (name == "color") return closes ? Back(_colors, _style.color) : SetColor(value);
    if (name == "size") return closes ? Back(_sizes, _style.size) : SetSize(value);
    return false;
  }
  static bool Switch(bool& flag, bool plain, bool closes) {
    // Closing goes back to the label's own setting, so in a bold label a closing b changes
    // nothing. These flags don't nest: one closing tag ends any number of opened ones.
    flag = !closes || plain;
    return true;
  }
  template <class T>
  static bool Back(std::vector<T>& former, T& now) {
    // A closing tag that nothing opened is swallowed without effect, not shown.
    if (former.empty()) return true;
    now = former.back();
    former.pop_back();
    return true;
  }
  bool SetColor(std::string_view value) {
    static constexpr std::pair<std::string_view, Color> kNames[] = {
        {"white", Color::White}, {"black", Color::Black},   {"red", Color::Red},   {"green", Color::Green},
        {"blue", Color::Blue},   {"yellow", Color::Yellow}, {"gray", Color::Gray}, {"orange", {1, 0.5f, 0}}};
    std::optional<Color> color = Color::FromHex(value);
    for (const auto& [name, named] : kNames)
      if (name == value) color = named;
    if (!color) return false;
    // The former colour is kept, so that nested colours come back one by one.
    _colors.push_back(_style.color);
    _style.color = color;
    return true;
  }
  bool SetSize(std::string_view value) {
    const bool isRelative = value.starts_with('+') || value.starts_with('-');
    const bool isShare = value.ends_with('%');
    // from_chars takes a minus but no plus.
    if (value.starts_with('+')) value.remove_prefix(1);
    float number = 0;
    const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number);
    // The number must reach to the end of the value, or to just before the percent sign.
    if (error != std::errc() || end + isShare != value.data() + value.size()) return false;
    _sizes.push_back(_style.size);
    // Shares and differences refer to the label's own size, not to that of an enclosing tag. With
    // 40 as its own, 150% gives 60, +10 gives 50, -10 gives 30 and a bare 24 gives 24. A result
    // below 1 is raised to 1.
    _style.size = std::max(isShare ? _plain.size * number / 100 : isRelative ? _plain.size + number : number, 1.0f);
    return true;
  }

  TextStyle _style;
  TextStyle _plain;
  std::vector<std::optional<Color>> _colors;
  std::vector<float> _sizes;
};

}  // namespace

// From a text to the place of each character: styles, glyphs, lines, alignment.
class TextLayout {
 public:
  explicit TextLayout(const Label& label) : _label(label) {
    const TextStyle plain{std::nullopt, label.FontSize, label.Bold, label.Italic, label.Underline, label.Strikethrough};
    TagReader tags(plain);
    const bool hasTags = label.HasTags();
    _codes.clear();
    _styles.clear();
    for (std::size_t at = 0; at < label.Text.size();) {
      if (hasTags && tags.Read(label.Text, at)) continue;
      // Codes and styles grow in step, one entry for each character that is written; tags leave
      // none. Later indices all count these characters, not bytes.
      _codes.push_back(ReadCharacter(label.Text, at));
      _styles.push_back(tags.GetStyle());
    }
    FindGlyphs();
  }

  // Breaks lines at that width, in units of the text at a factor of its size; says how large the text is.
  Vector2 Break(float width, float factor) {
    _lines.clear();
    _hasBrokenWord = false;
    Line line;
    float reach = 0;
    int lastBreak = 0;  // the last place where the line may end
    for (int i = 0; i < Count(); ++i) {
      const char32_t code = _codes[i];
      if (code == '\n') {
        // The line feed itself stays outside the line, so the next one begins after it.
        line.end = i;
        Finish(line, factor);
        line.begin = i + 1;
        reach = 0;
        continue;
      }
      // A place at or before the line's beginning would be useless, and MayBreakBefore looks at
      // the character before this one.
      if (i > line.begin && MayBreakBefore(i)) lastBreak = i;
      reach += _written[i].advance * _styles[i].size * factor;
      // A width of 0 means no limit. The first character stays even if it is too wide, as
      // otherwise the loop would never get past it, and blanks may hang over the edge.
      if (width <= 0 || i == line.begin || IsBlank(code) || reach <= width + 0.01f) continue;
      // No allowed place in this line, so it ends in the middle of a word. LayOut counts that as
      // not fitting.
      _hasBrokenWord |= lastBreak <= line.begin;
      line.end = lastBreak > line.begin ? lastBreak : i;
      Finish(line, factor);
      line.begin = line.end;
      reach = 0;
      // Goes back to measure again what moves to the next line; the loop's own step makes up for
      // the 1. With letters one unit wide and a width of 7, "to be or" overflows at r, ends the
      // line before o and continues from that o.
      i = line.begin - 1;
    }
    // The last line is added even if it is empty, so an empty text still has the height of one
    // line.
    line.end = Count();
    Finish(line, factor);
    Vector2 size;
    for (const Line& each : _lines) size = {std::max(size.x, each.width), size.y + each.height};
    return size;
  }

  bool HasBrokenWord() const { return _hasBrokenWord; }

  // Places the characters in a rectangle, or around a point.
  void Place(const Rect& rect, const Vector2& size, float factor, std::vector<Label::Character>& characters,
             std::vector<Label::Ink>& inks) const {
    characters.assign(static_cast<std::size_t>(Count()), Label::Character());
    inks.assign(static_cast<std::size_t>(Count()), Label::Ink());
    // Alignments count row by row from the upper left, three to a row: 4 is column 1, row 1, the
    // centre.
    const int column = static_cast<int>(_label.Alignment) % 3, row = static_cast<int>(_label.Alignment) / 3;
    // Shares out the free height: with 100 for a text of 40, the top lies at 100, 70 or 40 above
    // the lower edge. In a rectangle without size this puts the text around its point.
    float top = rect.y + rect.height - (rect.height - size.y) * static_cast<float>(row) / 2;
    for (const Line& line : _lines) {
      const float middle = top - line.height / 2;
      float x = rect.x + (rect.width - line.width) * static_cast<float>(column) / 2;
      for (int i = line.begin; i < line.end; ++i) {
        const TextStyle& style = _styles[i];
        const Written& written = _written[i];
        Label::Character& character = characters[i];
        Label::Ink& ink = inks[i];
        const float em = style.size * factor;
        // Uses the size of the line's largest letters, so that letters of different sizes in one
        // face stand on the same base line.
        const float baseLine = middle - (written.face ? written.face->GetMiddle() : 0) * line.size * factor;
        character.Code = _codes[i];
        // White leaves the layer's colour as it is when Build multiplies the two.
        character.Color = style.color.value_or(Color::White);
        ink.hasOwnColor = style.color.has_value();
        const float advance = written.advance * em;
        // Each character brings its own piece of the line, as wide as its advance; side by side
        // they join up, across blanks too.
        if (style.isUnderlined) ink.underline = {x, baseLine - em * 0.14f, advance, em * 0.07f};
        if (style.isStruck) ink.strike = {x, baseLine + em * 0.3f, advance, em * 0.07f};
        if (written.face) {
          ink.face = written.face;
          ink.glyph = written.glyph;
          ink.size = em;
          ink.boldness = style.isBold ? FindBoldness(_codes[i]) : 0;
          ink.box = written.face->GetBox(written.glyph);
          character.IsVisible = ink.box.width > 0 && !IsBlank(character.Code);
          const Vector2 pen(x + written.offset.x * em, baseLine + written.offset.y * em);
          // Shifts the top more than the bottom: a point 0.7 em above the base line moves 0.14 em
          // to the right, one on it stays.
          const float slant = style.isItalic ? kSlant : 0;
          const auto corner = [&](float right, float up) {
            return Vector3(pen.x + (right + up * slant) * em, pen.y + up * em, 0);
          };
          const Vector2 min = ink.box.Min(), max = ink.box.Max();
          // Lower left, upper left, upper right, lower right. Build relies on this order.
          character.Corners = {corner(min.x, min.y), corner(min.x, max.y), corner(max.x, max.y), corner(max.x, min.y)};
        }
        x += advance;
      }
      top -= line.height;
    }
    for (int i = 0; i < Count(); ++i) characters[i].Code = _codes[i];  // line feeds belong to no line
  }

 private:
  struct Written {
    const Face* face = nullptr;
    unsigned glyph = 0;
    Vector2 offset;
    float advance = 0;  // ems
  };
  struct Line {
    int begin = 0, end = 0;
    float width = 0, height = 0;
    float size = 0;  // of its largest letters
  };

  int Count() const { return static_cast<int>(_codes.size()); }

  const Face* FindFace(char32_t code) const {
    const Face* own = _label.Font ? _label.Font->GetFace() : nullptr;
    const Face* usual = Face::GetDefault();
    // The label's font comes first, also for blanks; the default steps in for characters it lacks.
    // The result is null if there is neither.
    return own && (IsBlank(code) || own->Has(code) || !usual) ? own : usual;
  }

  void FindGlyphs() {
    _written.assign(_codes.size(), {});
    // Works in runs that share a face, as a face can write only its own letters. A line feed ends
    // a run.
    for (int start = 0; start < Count();) {
      const Face* face = FindFace(_codes[start]);
      int end = start;
      while (end < Count() && _codes[end] != '\n' && FindFace(_codes[end]) == face) ++end;
      if (face && end > start) {
        _glyphs.clear();
        face->Write(_codes.data(), start, end - start, _glyphs);
        // A cluster of several characters has its glyphs dealt out to them; its width stays with the first.
        int last = -1, character = 0;
        for (const Face::Glyph& glyph : _glyphs) {
          // Glyphs that name the same character move on one by one: 5, 5, 8 go to characters 5, 6
          // and 8. Those past the end of the run are dropped.
          character = glyph.character == last ? character + 1 : glyph.character;
          last = glyph.character;
          if (character >= end) continue;
          _written[character] = {face, glyph.id, glyph.offset, glyph.advance};
          // Bold strokes need more room: 50 thousandths add 0.05 em. Glyphs without an advance,
          // such as marks set over a letter, stay without one.
          if (_styles[character].isBold && glyph.advance > 0)
            _written[character].advance += static_cast<float>(FindBoldness(_codes[character])) / 1000;
        }
      }
      // On a line feed the run is empty, so one step is forced to get past it.
      start = std::max(end, start + 1);
    }
  }

  float Measure(int begin, int end) const {
    float width = 0;
    for (int i = begin; i < end; ++i) width += _written[i].advance * _styles[i].size;
    return width;
  }

  bool MayBreakBefore(int i) const {
    const char32_t before = _codes[i - 1], code = _codes[i];
    // Only after the last of several blanks, so that the next line doesn't begin with one.
    if (IsBlank(before)) return !IsBlank(code);
    // Must come before the test for ideographs, which would otherwise let a line begin with a full
    // stop.
    if (ClosesSomething(code)) return false;
    return IsIdeograph(before) || IsIdeograph(code) || before == '-';
  }

  void Finish(Line& line, float factor) {
    int end = line.end;
    while (end > line.begin && IsBlank(_codes[end - 1])) --end;  // blanks at its end don't count
    // The blanks left out of the width still belong to the line and get their places.
    line.width = Measure(line.begin, end) * factor;
    line.size = 0;
    for (int i = line.begin; i < line.end; ++i) line.size = std::max(line.size, _styles[i].size);
    // A line without characters takes the label's size, so that empty lines keep their height.
    if (line.size == 0) line.size = _label.FontSize;
    line.height = line.size * factor * kLineHeight * _label.LineSpacing;
    _lines.push_back(line);
  }

  // Kept from text to text, so that a counter that ticks doesn't ask for memory.
  static inline std::vector<char32_t> _codes;
  static inline std::vector<TextStyle> _styles;
  static inline std::vector<Written> _written;
  static inline std::vector<Face::Glyph> _glyphs;
  static inline std::vector<Line> _lines;
  const Label& _label;
  bool _hasBrokenWord = false;
};

void Label::SetNumber(int number) { Text = ToText(number); }

unsigned long long Label::GetTextPrint() const {
  // What decides the glyphs and their sizes. Alignment, wrapping and fitting are left to LayOut's
  // own fingerprint.
  return Fingerprint::Of(Text, FontSize, LineSpacing, Bold, Italic, Underline, Strikethrough, Font);
}

Vector2 Label::GetNaturalSize() const {
  const unsigned long long print = GetTextPrint();
  if (print != _naturalPrint) {
    _naturalPrint = print;
    // A width of 0: the natural size is that of the text without wrapping.
    _naturalSize = TextLayout(*this).Break(0, IsInWorld() ? kWorldScale : 1);
  }
  return _naturalSize;
}

bool Label::IsInWorld() const { return !FindInParents<Canvas>(); }

void Label::LayOut() const {
  const Rectangle* rectangle = Find<Rectangle>().Get();
  const Rect rect = rectangle ? rectangle->GetRect() : Rect();
  const bool isInWorld = IsInWorld();
  // Covers the rectangle too, so that a resized label is laid out again although its text is the
  // same.
  const unsigned long long print = Fingerprint::Of(GetTextPrint(), rect, isInWorld, Alignment, Wraps, BestFit, MinSize);
  if (print == _layoutPrint) return;
  _layoutPrint = print;
  ++_changes;

  // The text wraps only at a width that is the rectangle's own; otherwise lines end at line feeds
  // alone.
  const float width = Wraps && rectangle && rectangle->HasOwnWidth() ? rect.width : 0;
  const float whole = isInWorld ? kWorldScale : 1;
  TextLayout layout(*this);
  float factor = whole;
  _textSize = layout.Break(width, factor);
  // Judges the latest Break, so each try has to store its size in _textSize first.
  const auto fits = [&] {
    return !layout.HasBrokenWord() && _textSize.x <= rect.width + 0.01f && _textSize.y <= rect.height + 0.01f;
  };
  if (BestFit && rectangle && FontSize > MinSize && !fits()) {
    // Halves the range seven times. From size 40 down to 10 the factor lies between 0.25 and 1,
    // and is found to within 0.75 / 128, about a quarter of a unit of font size.
    float low = whole * MinSize / FontSize, high = whole;
    for (int i = 0; i < 7; ++i) {
      factor = (low + high) / 2;
      _textSize = layout.Break(width, factor);
      (fits() ? low : high) = factor;
    }
    // The largest factor that was seen to fit, or the smallest allowed if none did; in that case
    // the text still reaches beyond its rectangle.
    factor = low;
    // The last try may have been one that was too large, and Place needs the lines that belong to
    // this factor.
    _textSize = layout.Break(width, factor);
  }
  layout.Place(rect, _textSize, factor, _characters, _inks);
}

Vector2 Label::GetTextSize() const {
  LayOut();
  return _textSize;
}
std::vector<Label::Character>& Label::GetCharacters() {
  LayOut();
  // The caller may move or recolour the characters through this reference, so the fingerprint has
  // to differ after each call. Such changes last until the next layout writes the characters anew.
  ++_changes;
  return _characters;
}

unsigned long long Label::GetFingerprint() const {
  LayOut();
  return Fingerprint::Of(_layoutPrint, _changes);
}

void Label::Build(Shape& shape, const ShapeLayer& layer) const {
  LayOut();
  LetterAtlas& atlas = LetterAtlas::Get();
  shape.Use(atlas.GetTexture());
  const auto colorOf = [&](const Character& character, const Ink& ink) {
    // A silhouette takes only the opacity of a character, never its colour.
    if (layer.isSilhouette) return layer.color.WithAlpha(layer.color.a * character.Color.a);
    // What makes the label paler makes its coloured parts so, too.
    return ink.hasOwnColor ? character.Color.WithAlpha(layer.color.a * character.Color.a)
                           : layer.color * character.Color;
  };
  // GetCharacters hands out the vector itself, so its length may no longer match that of the inks.
  const std::size_t count = std::min(_characters.size(), _inks.size());
  for (std::size_t i = 0; i < count; ++i) {
    const Character& character = _characters[i];
    const Ink& ink = _inks[i];
    const Vector2 white = atlas.GetWhite();
    for (const Rect& line : {ink.underline, ink.strike})
      if (line.width > 0)
        shape.AddRectangle({line.x + layer.offset.x - layer.growth, line.y + layer.offset.y - layer.growth,
                            line.width + 2 * layer.growth, line.height + 2 * layer.growth},
                           {white.x, white.y, 0, 0}, colorOf(character, ink));
    // Comes after the lines, which are drawn under blanks as well. An empty box would also mean a
    // division by zero below.
    if (!character.IsVisible || !ink.face || ink.box.width <= 0 || ink.box.height <= 0) continue;

    const int pixels = RoundToLetterSize(ink.size / shape.pixel);
    // From units of the text to pixels of the letter's picture: a growth of 3 at size 30, drawn
    // with 60 pixels, becomes 6. The atlas gets it rounded to a whole number.
    const float growth = layer.growth / ink.size * static_cast<float>(pixels);
    const LetterAtlas::Letter& letter =
        atlas.Find(*ink.face, ink.glyph, pixels, ink.boldness, static_cast<int>(growth + 0.5f));
    // The picture reaches beyond the letter's box on all sides, and follows its corners wherever they were moved.
    const auto corner = [&](float x, float y) {
      // Where the point lies in the letter's box, 0 to 1 from edge to edge. The picture's margin
      // falls outside that range, hence the unclamped lerps: in a box from 0 to 0.5, a left edge
      // at -0.05 gives -0.1.
      const float right = (x - ink.box.x) / ink.box.width, up = (y - ink.box.y) / ink.box.height;
      const auto& at = character.Corners;
      return LerpUnclamped(LerpUnclamped(at[0], at[3], right), LerpUnclamped(at[1], at[2], right), up) +
             Vector3(layer.offset);
    };
    const Vector2 min = letter.place.Min(), max = letter.place.Max();
    const Vector2 uvMin = letter.uv.Min(), uvMax = letter.uv.Max();
    const engine::Color color = colorOf(character, ink);
    // Goes around from the lower left by way of the upper left, so the two triangles share the
    // diagonal from the first to the third vertex.
    const int first = shape.Add(corner(min.x, min.y), uvMin, color);
    shape.Add(corner(min.x, max.y), {uvMin.x, uvMax.y}, color);
    shape.Add(corner(max.x, max.y), uvMax, color);
    shape.Add(corner(max.x, min.y), {uvMax.x, uvMin.y}, color);
    shape.AddTriangle(first, first + 1, first + 2);
    shape.AddTriangle(first, first + 2, first + 3);
  }
}

}  // namespace engine
