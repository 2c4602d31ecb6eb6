#pragma once

#include <string>

#include "Engine/Types/Type.h"

namespace engine {

class ContentNode;
class ContentReader;

// A thing of the pack that many may use: a texture, a material, a sound, a designer's data. Shared and never copied
// with a template; what is written to it, every user sees.
class Asset : public Object {
 public:
  std::string Name;       // its file's, without folder and extension
  const unsigned Number;  // its own for good. Whoever sorts assets by it, not by address, does the same in every run

  Asset() : Number(++_lastNumber) {}

  const char* GetLabel() const override { return Name.c_str(); }
  // From a content file, or from where it is written into a field. By default the map holds the fields.
  virtual void Read(const ContentNode& node, ContentReader& reader);
  virtual void OnLoaded() {}

  ASSET(Asset, void)

 private:
  static inline unsigned _lastNumber = 0;
};

// Designers' data: a game derives its own with records in it.
class DataAsset : public Asset {
  ASSET(DataAsset, Asset)
};

class TextAsset : public Asset {
 public:
  std::string Text;
  ASSET(TextAsset, Asset)
};

// Says which files hold a kind of asset: `static const bool known = ReadsFiles(Texture::Describe, {".png"},
// &LoadTexture);`
bool ReadsFiles(const Type& (*type)(), std::initializer_list<const char*> extensions,
                Ref<Asset> (*load)(const std::string& path));

}  // namespace engine
