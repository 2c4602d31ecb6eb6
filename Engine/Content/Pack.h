#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Content/ContentNode.h"

namespace engine {

class SceneObject;

// Two files of one pack have the name that was asked for, and hold the same kind of thing.
struct AmbiguousName : ContentError {
  using ContentError::ContentError;
};

// A folder with one game: `Pack.yaml` names its scenes, everything else is found by its file's name.
//
//   title: Quarnovex
//   scenes: [Start, GameplayScene]     # by build index; files Start.yaml ... anywhere in the pack
//   uses: [Common]                     # folders beside this pack that it also takes from, with their Layers.yaml
//   layers: { 8: Player, 9: Ground }
//   apart: [ [Player, Ground] ]        # layers that don't collide
//   screen: [720, 1280]                # the window's size in pixels
//
// A name means the first file that holds the kind of thing wanted: of the pack itself, then of those it uses, in their
// order. "Common/Tree" means that pack's. A file that names itself means the one that it hides.
class Pack {
 public:
  static Pack& Get();

  void Open(const std::string& folder);  // throws ContentError
  void Close();
  const std::string& GetTitle() const { return _title; }
  const std::string& GetFolder() const { return _folder; }
  int GetScreenWidth() const { return _width; }
  int GetScreenHeight() const { return _height; }

  int CountScenes() const { return static_cast<int>(_scenes.size()); }
  int FindScene(std::string_view name) const;  // -1 if there is none
  const std::string& GetSceneName(int index) const { return _scenes.at(static_cast<std::size_t>(index)); }
  const ContentNode& GetScene(int index);  // throws ContentError

  // By file name, with or without folder and extension; none if there is no such file or it is of another kind.
  Ref<Asset> FindAsset(std::string_view name, const Type& kind);
  Ref<SceneObject> FindTemplate(std::string_view name);
  std::vector<Ref<Asset>> FindAssets(std::string_view folder, const Type& kind);  // all in it, by name
  std::vector<Ref<SceneObject>> FindTemplates(std::string_view folder);           // likewise
  std::vector<std::string_view> GetNames() const;

 private:
  struct File {
    std::string path;
    std::string pack;   // the name of the folder that it came with
    std::string inner;  // folder and name within the pack
    std::string stem;
    std::string extension;
    std::vector<Ref<Asset>> assets;      // one for each kind it was asked for as: a picture is a texture and a sprite
    Ref<SceneObject> original;           // of a template
    std::optional<ContentNode> content;  // of a .yaml file, once read
    bool isLoading = false;

    bool IsCalled(std::string_view name) const;
    const ContentNode& GetContent();
    const Type* GetAssetType();  // of a .yaml file; none if it holds objects
    bool HoldsAsset(const Type& kind);
    bool HoldsObjects() { return extension == ".yaml" && !GetAssetType(); }
    bool HoldsTemplate() { return HoldsObjects() && content->IsMap() && content->Items.size() == 1; }
  };
  void Add(const std::string& folder);
  File* Find(std::string_view name, const std::function<bool(File&)>& fits);
  std::vector<File*> FindIn(std::string_view folder, const std::function<bool(File&)>& fits);
  bool IsIn(const File& file, std::string_view folder) const;  // a scene is in none
  Ref<Asset> Load(File& file, const Type& kind);
  Ref<SceneObject> LoadTemplate(File& file);

  std::string _folder;
  std::string _title;
  int _width = 720;
  int _height = 1280;
  std::vector<std::string> _scenes;
  std::vector<File> _files;
};

// What code asks the pack for by name; none if it isn't there.
template <class T>
Ref<T> FindAsset(std::string_view name) {
  return static_cast<T*>(Pack::Get().FindAsset(name, T::Describe()).Get());
}
template <class T>
std::vector<Ref<T>> FindAssets(std::string_view folder) {
  std::vector<Ref<T>> found;
  for (const Ref<Asset>& asset : Pack::Get().FindAssets(folder, T::Describe()))
    found.push_back(static_cast<T*>(asset.Get()));
  return found;
}
inline Ref<SceneObject> FindTemplate(std::string_view name) { return Pack::Get().FindTemplate(name); }
inline std::vector<Ref<SceneObject>> FindTemplates(std::string_view folder) {
  return Pack::Get().FindTemplates(folder);
}

}  // namespace engine
