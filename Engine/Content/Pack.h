#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Content/ContentNode.h"

namespace engine {

class SceneObject;

// A folder with one game: `Pack.yaml` names its scenes, everything else is found by its file's name.
//
//   title: Quarnovex
//   scenes: [Start, GameplayScene]     # by build index; files Start.yaml ... anywhere in the pack
//   uses: [Common]                     # folders beside this pack that it also takes from
//   layers: { 8: Player, 9: Ground }
//   apart: [ [Player, Ground] ]        # layers that don't collide
//   screen: [720, 1280]                # the window's size in pixels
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
    std::string inner;  // folder and name within the pack
    std::string stem;
    std::string extension;
    std::vector<Ref<Asset>> assets;  // one for each kind it was asked for as: a picture is a texture and a sprite
    Ref<SceneObject> original;       // of a template
    bool isLoading = false;
  };
  void Add(const std::string& folder);
  File* Find(std::string_view name, const Type* kind);
  bool IsIn(const File& file, std::string_view folder) const;  // a scene or the pack's own file is in none
  Ref<Asset> Load(File& file, const Type& kind);

  std::string _folder;
  std::string _title;
  int _width = 720;
  int _height = 1280;
  std::vector<std::string> _scenes;
  std::map<int, ContentNode> _sceneContents;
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
