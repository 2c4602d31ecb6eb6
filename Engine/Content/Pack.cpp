#include "Engine/Content/Pack.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "Engine/Content/SceneReader.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"

namespace engine {

DESCRIBE(Asset)
DESCRIBE(DataAsset)
DESCRIBE(TextAsset)

void Asset::Read(const ContentNode& node, ContentReader& reader) {
  const ContentNode* named = node.Find("copy");
  if (!named) return ReadFields(this, GetType(), node, reader);
  const Ref<Asset> original = Pack::Get().FindAsset(named->Text, GetType());
  if (!original)
    named->Fail(Join("no ", GetType().name, " \"", named->Text, "\"", DidYouMean(named->Text, Pack::Get().GetNames())));
  CopyFields(this, original.Get(), GetType());
  ContentNode changes = node;
  std::erase_if(changes.Items, [](const ContentNode& item) { return item.Key == "copy"; });
  ReadFields(this, GetType(), changes, reader);
}

namespace {

struct FileKind {
  const Type* type;
  std::string extension;
  Ref<Asset> (*load)(const std::string& path);
};
std::vector<FileKind>& FileKinds() {
  static std::vector<FileKind> kinds;
  return kinds;
}

Ref<Asset> LoadText(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  text << file.rdbuf();
  Ref<TextAsset> asset = Make<TextAsset>();
  asset->Text = text.str();
  return asset;
}
const bool isTextKnown = ReadsFiles(&TextAsset::Describe, {".txt", ".csv", ".json"}, &LoadText);

}  // namespace

bool ReadsFiles(const Type& (*type)(), std::initializer_list<const char*> extensions,
                Ref<Asset> (*load)(const std::string& path)) {
  for (const char* extension : extensions) FileKinds().push_back({&type(), extension, load});
  return true;
}

Pack& Pack::Get() {
  static Pack& pack = *new Pack;
  return pack;
}

void Pack::Close() {
  for (File& file : _files)
    if (file.original) DestroyNow(file.original);
  *this = Pack();
  Layers::Reset();
}

void Pack::Add(const std::string& folder) {
  std::vector<File> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    const std::filesystem::path inner = entry.path().lexically_relative(folder);
    files.push_back({entry.path().string(), (inner.parent_path() / inner.stem()).generic_string(),
                     inner.stem().string(), inner.extension().string()});
  }
  std::sort(files.begin(), files.end(), [](const File& a, const File& b) { return a.inner < b.inner; });
  std::move(files.begin(), files.end(), std::back_inserter(_files));
}

void Pack::Open(const std::string& folder) {
  Close();
  _folder = folder;
  const ContentNode content = ContentNode::Load(folder + "/Pack.yaml");
  ContentReader reader;
  Add(folder);
  const ContentNode* scenes = nullptr;
  for (const ContentNode& item : content.Items) {
    if (item.Key == "title") {
      _title = item.Text;
    } else if (item.Key == "scenes") {
      scenes = &item;
      Value<std::vector<std::string>>::Read(_scenes, item, reader);
    } else if (item.Key == "uses") {
      for (std::size_t i = 0; i < CountItems(item); ++i) {
        const ContentNode& other = ItemAt(item, i);
        const std::string path = (std::filesystem::path(folder).lexically_normal() / ".." / other.Text).string();
        if (!std::filesystem::is_directory(path)) other.Fail("no folder \"" + other.Text + "\" beside the pack");
        Add(path);
      }
    } else if (item.Key == "screen") {
      Vector2Int size;
      Value<Vector2Int>::Read(size, item, reader);
      constexpr int kWidest = 8192;
      if (std::min(size.x, size.y) <= 0 || std::max(size.x, size.y) > kWidest)
        item.Fail(Join("expected the screen's size in pixels, each from 1 to ", kWidest));
      _width = size.x;
      _height = size.y;
    } else if (item.Key == "layers") {
      for (const ContentNode& layer : item.Items) {
        ContentNode number = layer;
        number.Kind = ContentNode::Kind::Text;
        number.Text = layer.Key;
        if (number.ToInt() < 0 || number.ToInt() > 31) layer.Fail("layers are numbered 0 to 31");
        Layers::Names[static_cast<std::size_t>(number.ToInt())] = layer.Text;
      }
    } else if (item.Key == "apart") {
      for (const ContentNode& pair : item.Items) {
        if (pair.Items.size() != 2) pair.Fail("expected two layers");
        int layers[2];
        for (int i = 0; i < 2; ++i) {
          layers[i] = Layers::Find(pair.Items[i].Text);
          if (layers[i] < 0) pair.Items[i].Fail("no layer \"" + pair.Items[i].Text + "\"");
        }
        Layers::SetCollide(layers[0], layers[1], false);
      }
    } else {
      item.Fail("no setting `" + item.Key + "` of a pack" +
                DidYouMean(item.Key, {"title", "scenes", "uses", "screen", "layers", "apart"}));
    }
  }
  for (std::size_t i = 0; i < _scenes.size(); ++i) {
    if (!Find(_scenes[i], nullptr))
      ItemAt(*scenes, i).Fail("no file for the scene \"" + _scenes[i] + "\"" + DidYouMean(_scenes[i], GetNames()));
  }
}

int Pack::FindScene(std::string_view name) const {
  const auto found = std::find(_scenes.begin(), _scenes.end(), name);
  return found == _scenes.end() ? -1 : static_cast<int>(found - _scenes.begin());
}

const ContentNode& Pack::GetScene(int index) {
  if (index < 0 || index >= CountScenes()) throw ContentError("the pack has no scene " + std::to_string(index));
  const auto known = _sceneContents.find(index);
  if (known != _sceneContents.end()) return known->second;
  return _sceneContents.emplace(index, ContentNode::Load(Find(GetSceneName(index), nullptr)->path)).first->second;
}

// A kind of asset is only found in files that can hold it; no kind means a content file.
Pack::File* Pack::Find(std::string_view name, const Type* kind) {
  for (File& file : _files) {
    const bool isNamed = file.stem == name || file.inner == name || file.stem + file.extension == name ||
                         file.inner + file.extension == name;
    if (!isNamed) continue;
    if (file.extension == ".yaml") return &file;
    for (const FileKind& known : FileKinds())
      if (kind && known.extension == file.extension && known.type->Is(*kind)) return &file;
  }
  return nullptr;
}

Ref<Asset> Pack::Load(File& file, const Type& kind) {
  for (const Ref<Asset>& known : file.assets)
    if (known->GetType().Is(kind)) return known;
  Ref<Asset> asset;
  if (file.extension == ".yaml") {
    if (!file.assets.empty()) return nullptr;
    const ContentNode content = ContentNode::Load(file.path);
    const Type* type = content.Items.size() == 1 ? FindType(content.Items[0].Key) : nullptr;
    if (!type || !type->Is(Asset::Describe()) || !type->makeObject) return nullptr;
    if (file.isLoading) content.Fail("\"" + file.stem + "\" needs itself");
    asset = static_cast<Asset*>(type->makeObject());
    asset->GetLife()->shared = true;
    asset->Name = file.stem;
    file.isLoading = true;
    ContentReader reader;
    try {
      asset->Read(content.Items[0], reader);
    } catch (...) {
      file.isLoading = false;
      throw;
    }
    file.isLoading = false;
  } else {
    for (const FileKind& known : FileKinds())
      if (known.extension == file.extension && known.type->Is(kind)) asset = known.load(file.path);
    if (!asset) return nullptr;
    asset->Name = file.stem;
  }
  file.assets.push_back(asset);
  asset->OnLoaded();
  return asset->GetType().Is(kind) ? asset : nullptr;
}

Ref<Asset> Pack::FindAsset(std::string_view name, const Type& kind) {
  File* file = Find(name, &kind);
  return file ? Load(*file, kind) : nullptr;
}

bool Pack::IsIn(const File& file, std::string_view folder) const {
  if (!file.inner.starts_with(folder) || file.inner.size() <= folder.size()) return false;
  if (!folder.empty() && !folder.ends_with('/') && file.inner[folder.size()] != '/') return false;
  return file.inner != "Pack" && FindScene(file.stem) < 0;
}

std::vector<Ref<Asset>> Pack::FindAssets(std::string_view folder, const Type& kind) {
  std::vector<Ref<Asset>> found;
  for (File& file : _files) {
    if (!IsIn(file, folder) || !Find(file.inner + file.extension, &kind)) continue;
    if (const Ref<Asset> asset = Load(file, kind)) found.push_back(asset);
  }
  return found;
}

std::vector<Ref<SceneObject>> Pack::FindTemplates(std::string_view folder) {
  std::vector<Ref<SceneObject>> found;
  for (const File& file : _files) {
    if (!IsIn(file, folder) || file.extension != ".yaml") continue;
    if (const Ref<SceneObject> original = FindTemplate(file.inner)) found.push_back(original);
  }
  return found;
}

Ref<SceneObject> Pack::FindTemplate(std::string_view name) {
  File* file = Find(name, nullptr);
  if (!file) return nullptr;
  if (!file->original) {
    const ContentNode content = ContentNode::Load(file->path);
    if (file->isLoading) content.Fail("\"" + file->stem + "\" is a copy of itself");
    if (!content.IsMap() || content.Items.size() != 1) return nullptr;
    if (const Type* type = FindType(content.Items[0].Key); type && type->Is(Asset::Describe())) return nullptr;
    file->isLoading = true;
    try {
      file->original = ReadObjects(content).front();
    } catch (...) {
      file->isLoading = false;
      throw;
    }
    file->isLoading = false;
  }
  return file->original;
}

std::vector<std::string_view> Pack::GetNames() const {
  std::vector<std::string_view> names;
  for (const File& file : _files) names.push_back(file.stem);
  return names;
}

}  // namespace engine
