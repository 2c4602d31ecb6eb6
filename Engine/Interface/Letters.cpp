/*
 * Turns text into glyphs and glyphs into pictures. A Face opens a font file twice, in HarfBuzz for
 * measures and in FreeType for outlines, and gives its lengths in ems. LetterAtlas draws a glyph
 * when it is first asked for in a size and style, packs it into one texture and remembers where it
 * lies. When the texture is full it starts an empty one and raises its generation, after which
 * earlier letters have to be found again.
 */
#include "Engine/Interface/Letters.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>

#include <filesystem>
#include <map>
#include <unordered_map>

#include "Engine/Platform/Log.h"

namespace engine {

// --------------------------------------------------------------------------------------------------------------- faces

struct Face::Library {
  FT_Library freeType = nullptr;
  FT_Stroker stroker = nullptr;
  // One buffer serves all faces, so two calls of Write must not overlap.
  hb_buffer_t* buffer = hb_buffer_create();
  // By path; a file that could not be used stays here as null.
  std::map<std::string, Face*> faces;

  Library() {
    FT_Init_FreeType(&freeType);
    FT_Stroker_New(freeType, &stroker);
  }
  static Library& Get() {
    static Library& library = *new Library;  // labels in static storage may outlive everything else
    return library;
  }
};

struct Face::Parts {
  FT_Face freeType = nullptr;
  hb_font_t* harfBuzz = nullptr;
  float em = 1;  // in the font's own units
};

Face::Face(std::unique_ptr<Parts> parts) : _parts(std::move(parts)) {}
// Defined here because the unique_ptr can only delete Parts where that type is complete.
Face::~Face() = default;

Face* Face::Load(const std::string& path) {
  Library& library = Library::Get();
  if (const auto known = library.faces.find(path); known != library.faces.end()) return known->second;
  FT_Face freeType = nullptr;
  // FreeType returns 0 for success. The second test runs only with an open face and turns away
  // fonts that have nothing but bitmaps.
  if (FT_New_Face(library.freeType, path.c_str(), 0, &freeType) || !FT_IS_SCALABLE(freeType)) {
    LogError("no letters in \"", path, "\"");
    if (freeType) FT_Done_Face(freeType);
    // The failure is remembered too, so the same path is neither read nor logged again.
    return library.faces[path] = nullptr;
  }
  auto parts = std::make_unique<Parts>();
  parts->freeType = freeType;
  parts->em = freeType->units_per_EM;
  hb_blob_t* file = hb_blob_create_from_file(path.c_str());
  hb_face_t* measures = hb_face_create(file, 0);
  parts->harfBuzz = hb_font_create(measures);  // measures in the font's own units
  // HarfBuzz counts references: the font keeps the face and the face keeps the file, so only our
  // own hold on them ends here.
  hb_face_destroy(measures);
  hb_blob_destroy(file);
  Face* face = new Face(std::move(parts));
  // Failed paths count as well and none is ever removed, so no two faces share a number. The atlas
  // relies on that for its keys.
  face->_number = static_cast<int>(library.faces.size());
  const Rect capital = face->GetBox(FT_Get_Char_Index(freeType, 'H'));
  face->_middle = capital.height > 0 ? capital.height / 2 : 0.36f;
  return library.faces[path] = face;
}

Face* Face::GetDefault() {
  // Runs once. The first file that exists and loads wins, and finding none is remembered as well.
  static Face* found = [] {
    for (const char* path : {"Fonts/wqy-microhei.ttc", "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
                             "/usr/share/fonts/wqy-microhei/wqy-microhei.ttc", "/system/fonts/NotoSansCJK-Regular.ttc",
                             "/system/fonts/DroidSansFallback.ttf", "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf"})
      if (std::filesystem::exists(path))
        if (Face* face = Load(path)) return face;
    LogError("no font on this machine: labels stay empty");
    return static_cast<Face*>(nullptr);
  }();
  return found;
}

bool Face::Has(char32_t character) const { return FT_Get_Char_Index(_parts->freeType, character) != 0; }

void Face::Write(const char32_t* text, int start, int count, std::vector<Glyph>& glyphs) const {
  hb_buffer_t* buffer = Library::Get().buffer;
  hb_buffer_clear_contents(buffer);
  // The text goes in from its beginning, with start as an offset. So HarfBuzz knows what stands
  // before the stretch, and its clusters are places in the whole text: start 5 and count 3 give 5
  // to 7.
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(text), start + count, static_cast<unsigned>(start),
                      count);
  hb_buffer_guess_segment_properties(buffer);
  static const hb_feature_t kPlain[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u}};  // every letter stays its own
  hb_shape(_parts->harfBuzz, buffer, kPlain, 1);
  unsigned found = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &found);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &found);
  // Font units become ems here: an advance of 1024 in a font with 2048 to the em is 0.5.
  for (unsigned i = 0; i < found; ++i)
    glyphs.push_back(
        {infos[i].codepoint, static_cast<int>(infos[i].cluster),
         Vector2(static_cast<float>(places[i].x_offset), static_cast<float>(places[i].y_offset)) / _parts->em,
         static_cast<float>(places[i].x_advance) / _parts->em});
}

Rect Face::GetBox(unsigned glyph) const {
  hb_glyph_extents_t extents;
  if (!hb_font_get_glyph_extents(_parts->harfBuzz, glyph, &extents)) return {};
  const float em = _parts->em;
  // HarfBuzz measures from the top edge with a negative height. With 1000 units to the em, a
  // bearing of 700 and a height of -700 give a bottom of 0 and a height of 0.7.
  return {extents.x_bearing / em, (extents.y_bearing + extents.height) / em, extents.width / em, -extents.height / em};
}

// --------------------------------------------------------------------------------------------------------------- atlas

struct LetterAtlas::Entries {
  std::unordered_map<unsigned long long, Letter> letters;
};

LetterAtlas& LetterAtlas::Get() {
  static LetterAtlas& atlas = *new LetterAtlas;
  return atlas;
}

LetterAtlas::LetterAtlas() : _entries(new Entries) { Begin(1024); }

void LetterAtlas::Begin(int size) {
  _size = size;
  // White even where it is transparent, so that blending at a letter's edge changes only the
  // alpha.
  _texture = Make<Texture>(size, size, Color(1, 1, 1, 0));
  _texture->Name = "Letters";
  _texture->Wrap = TextureWrap::Clamp;
  _texture->HasMipmaps = false;
  // This ends the life of every reference that Find has returned; adding letters does not.
  _entries->letters.clear();
  ++_generation;
  for (int y = 0; y < 4; ++y)
    for (int x = 0; x < 4; ++x) _texture->SetPixel(x, y, Color::White);
  // The middle of the white square of 4 by 4 pixels, so that its neighbours are white too.
  _white = Vector2(2, 2) / static_cast<float>(size);
  _x = 6;
  _y = 0;
  _rowHeight = 6;
}

// Fills rows from left to right, each as high as its tallest picture. False means that the texture
// has no room left for this one.
bool LetterAtlas::Reserve(int width, int height, int& x, int& y) {
  if (_x + width > _size) {
    _x = 0;
    _y += _rowHeight;
    _rowHeight = 0;
  }
  if (_y + height > _size || width > _size) return false;
  x = _x;
  y = _y;
  _x += width;
  _rowHeight = std::max(_rowHeight, height);
  return true;
}

const LetterAtlas::Letter& LetterAtlas::Find(const Face& face, unsigned glyph, int pixels, int boldness, int growth) {
  growth = std::min(growth, 1023);
  const unsigned long long letter = static_cast<unsigned long long>(face._number) << 16 | glyph;
  // Each factor is the range of the number added after it, so keys stay distinct for pixels below
  // 1024 and boldness below 128.
  const unsigned long long key = ((letter * 1024 + pixels) * 128 + boldness) * 1024 + growth;
  // The entry exists before anything is drawn, so blanks and glyphs that fail to load are
  // remembered as empty.
  const auto [entry, isNew] = _entries->letters.try_emplace(key);
  if (!isNew) return entry->second;

  const FT_Face freeType = face._parts->freeType;
  // The size belongs to the FreeType face, which all sizes share, so it is set before each
  // drawing.
  FT_Set_Pixel_Sizes(freeType, 0, static_cast<FT_UInt>(pixels));
  FT_Glyph drawn = nullptr;
  if (!FT_Load_Glyph(freeType, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) {
    if (boldness > 0 && freeType->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
      // In 64ths of a pixel: 40 pixels with a boldness of 50 give 40 * 64 * 50 / 1000 = 128, two
      // pixels.
      const FT_Pos strength = pixels * 64 * boldness / 1000;
      FT_Outline_Embolden(&freeType->glyph->outline, strength);
      FT_Outline_Translate(&freeType->glyph->outline, 0, -strength / 2);
    }
    FT_Get_Glyph(freeType->glyph, &drawn);
  }
  if (drawn && growth > 0) {
    const FT_Stroker stroker = Face::Library::Get().stroker;
    FT_Stroker_Set(stroker, growth * 64, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Takes the outer border alone, so the result is the whole letter grown and filled, not a
    // hollow line.
    FT_Glyph_StrokeBorder(&drawn, stroker, false, true);
  }
  if (drawn) FT_Glyph_To_Bitmap(&drawn, FT_RENDER_MODE_NORMAL, nullptr, true);
  if (!drawn) return entry->second;

  const FT_BitmapGlyph picture = reinterpret_cast<FT_BitmapGlyph>(drawn);
  const int width = static_cast<int>(picture->bitmap.width), height = static_cast<int>(picture->bitmap.rows);
  int x = 0, y = 0;
  if (width > 0 && height > 0) {
    if (!Reserve(width + 2, height + 2, x, y)) {
      FT_Done_Glyph(drawn);
      // Full: everything that is still seen comes back by itself. Larger, unless it is as large as phones can do.
      Begin(std::min(_size * 2, 4096));
      // The entry went with the old letters, so the search starts over.
      return Find(face, glyph, pixels, boldness, growth);
    }
    // The bitmap runs downwards and the texture upwards: of 10 rows the first lands on y + 10 and
    // the last on y + 1, which leaves one free pixel all round.
    for (int row = 0; row < height; ++row)
      for (int column = 0; column < width; ++column)
        if (const unsigned char alpha = picture->bitmap.buffer[row * picture->bitmap.pitch + column])
          _texture->SetPixel(x + 1 + column, y + height - row, {1, 1, 1, alpha / 255.0f});
    // A pixel of its surroundings is part of the picture, so that its edge is smooth.
    const float em = static_cast<float>(pixels), size = static_cast<float>(_size);
    entry->second.place = {(picture->left - 1) / em, (picture->top - height - 1) / em, (width + 2) / em,
                           (height + 2) / em};
    entry->second.uv = {x / size, y / size, (width + 2) / size, (height + 2) / size};
  }
  FT_Done_Glyph(drawn);
  return entry->second;
}

}  // namespace engine
