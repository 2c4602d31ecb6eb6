/*
 * Keeps the list of a game's files and turns them into assets and templates on demand. Open lists
 * the files of the pack and of those it uses, and checks the settings; a file is parsed, and its
 * asset or objects made, when something first asks for it. Lookups go through Find for one name or
 * FindIn for a folder, with a test of what the file holds, and then to Load or LoadTemplate, which
 * keep the result in the File. Reading one file may ask for others by name, so a flag marks those
 * in progress and stops a circle. Source files add loaders for further extensions through
 * ReadsFiles.
 */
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
  // With `copy`, the fields start as those of another asset of the same type, and the rest of the
  // node changes them. This asset's own file is marked as loading meanwhile, so a Tree.yaml that
  // copies "Tree" gets the Tree of a pack listed later.
  const ContentNode* named = node.Find("copy");
  if (!named) return ReadFields(this, GetType(), node, reader);
  const Ref<Asset> original = Pack::Get().FindAsset(named->Text, GetType());
  if (!original)
    named->Fail(Join("no ", GetType().name, " \"", named->Text, "\"", DidYouMean(named->Text, Pack::Get().GetNames())));
  CopyFields(this, original.Get(), GetType());
  // The reader is given a node without `copy`, which is no field of the type.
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
// Made at the first call, since ReadsFiles runs while globals are initialised, and their order
// across source files isn't fixed.
std::vector<FileKind>& FileKinds() {
  static std::vector<FileKind> kinds;
  return kinds;
}

// Holds a file's flag up while it is read, also if that fails.
struct Loading {
  // The destructor also runs when an exception passes, so a file that failed can be tried again
  // and isn't taken for a circle.
  explicit Loading(bool& flag) : flag(flag) { flag = true; }
  ~Loading() { flag = false; }
  bool& flag;
};

Ref<Asset> LoadText(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::stringstream text;
  text << file.rdbuf();
  Ref<TextAsset> asset = Make<TextAsset>();
  asset->Text = text.str();
  constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";  // some editors begin a file with it
  if (asset->Text.starts_with(kByteOrderMark)) asset->Text.erase(0, kByteOrderMark.size());
  return asset;
}
// The constant is there for its initialiser, which registers the loader before main.
const bool isTextKnown = ReadsFiles(&TextAsset::Describe, {".txt", ".csv", ".json"}, &LoadText);

// `8: Player` has its number in the key, so a copy of the node carries the key as its text and
// ToInt can read it. Names are set before `apart`, whose pairs are written with them.
void ReadLayers(const ContentNode& settings) {
  if (const ContentNode* layers = settings.Find("layers"))
    for (const ContentNode& layer : layers->Items) {
      ContentNode number = layer;
      number.Kind = ContentNode::Kind::Text;
      number.Text = layer.Key;
      // The range is checked before the number becomes an index: 31 is taken, while 32 and -1
      // fail.
      if (number.ToInt() < 0 || number.ToInt() > 31) layer.Fail("layers are numbered 0 to 31");
      Layers::Names[static_cast<std::size_t>(number.ToInt())] = layer.Text;
    }
  if (const ContentNode* apart = settings.Find("apart"))
    for (const ContentNode& pair : apart->Items) {
      if (pair.Items.size() != 2) pair.Fail("expected two layers");
      Layers::SetCollide(Layers::Read(pair.Items[0]), Layers::Read(pair.Items[1]), false);
    }
}

}  // namespace

// Returns true so that a call can initialise a constant at namespace scope.
bool ReadsFiles(const Type& (*type)(), std::initializer_list<const char*> extensions,
                Ref<Asset> (*load)(const std::string& path)) {
  for (const char* extension : extensions) FileKinds().push_back({&type(), extension, load});
  return true;
}

// Never deleted, so the pack is still there for destructors that run at exit.
Pack& Pack::Get() {
  static Pack& pack = *new Pack;
  return pack;
}

// Templates are destroyed explicitly while the list still has them; assigning a new Pack then
// empties the rest and restores the default screen of 720 by 1280.
void Pack::Close() {
  for (File& file : _files)
    if (file.original) DestroyNow(file.original);
  *this = Pack();
  Layers::Reset();
}

// Appends a folder's files as one unbroken run, which Find relies on to tell where a pack ends. Of
// Common/Art/Floor.png it keeps pack "Common", inner "Art/Floor", stem "Floor" and extension
// ".png".
void Pack::Add(const std::string& folder) {
  // Resolving the path first gives "Common" for "Quarnovex/../Common" too. It throws if there is
  // no such folder.
  const std::string pack = std::filesystem::canonical(folder).filename().string();
  std::vector<File> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (!entry.is_regular_file()) continue;
    const std::filesystem::path inner = entry.path().lexically_relative(folder);
    // The inner path is compared, so a Pack.yaml in a subfolder is still listed.
    if (inner == "Pack.yaml") continue;
    files.push_back({entry.path().string(), pack, (inner.parent_path() / inner.stem()).generic_string(),
                     inner.stem().string(), inner.extension().string()});
  }
  // Floor.yaml comes before Floor.png, which it may say more about.
  std::ranges::sort(files, {},
                    [](const File& file) { return std::tuple(file.inner, file.extension != ".yaml", file.extension); });
  std::move(files.begin(), files.end(), std::back_inserter(_files));
}

void Pack::Open(const std::string& folder) {
  // Also empties _scenes, so scene names at the end of this method can only come from the `scenes`
  // item noted below.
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
        // For the pack "Games/Quarnovex" and `uses: [Common]` this is "Games/Quarnovex/../Common".
        const std::string path = (std::filesystem::path(folder).lexically_normal() / ".." / other.Text).string();
        if (!std::filesystem::is_directory(path)) other.Fail("no folder \"" + other.Text + "\" beside the pack");
        Add(path);
        if (std::filesystem::exists(path + "/Layers.yaml")) ReadLayers(ContentNode::Load(path + "/Layers.yaml"));
      }
    } else if (item.Key == "screen") {
      Vector2Int size;
      Value<Vector2Int>::Read(size, item, reader);
      constexpr int kWidest = 8192;
      // The smaller side is tested against 0 and the larger against the limit, so one test covers
      // both sides: [720, 0] and [9000, 720] fail.
      if (std::min(size.x, size.y) <= 0 || std::max(size.x, size.y) > kWidest)
        item.Fail(Join("expected the screen's size in pixels, each from 1 to ", kWidest));
      _width = size.x;
      _height = size.y;
    } else if (item.Key != "layers" && item.Key != "apart") {
      item.Fail("no setting `" + item.Key + "` of a pack" +
                DidYouMean(item.Key, {"title", "scenes", "uses", "screen", "layers", "apart"}));
    }
  }
  // Read after the layers of the used packs, whatever the order in Pack.yaml, so this pack's name
  // for a number replaces theirs.
  ReadLayers(content);
  // Waits until the files of the used packs are listed, as a scene may be among them. Just the
  // name is checked; whether the file holds objects shows in GetScene.
  for (std::size_t i = 0; i < _scenes.size(); ++i) {
    if (std::ranges::none_of(_files,
                             [&](const File& file) { return file.extension == ".yaml" && file.IsCalled(_scenes[i]); }))
      ItemAt(*scenes, i).Fail("no file for the scene \"" + _scenes[i] + "\"" + DidYouMean(_scenes[i], GetNames()));
  }
}

int Pack::FindScene(std::string_view name) const {
  const auto found = std::find(_scenes.begin(), _scenes.end(), name);
  return found == _scenes.end() ? -1 : static_cast<int>(found - _scenes.begin());
}

// The node belongs to the File and is valid until the pack is closed or another is opened.
const ContentNode& Pack::GetScene(int index) {
  if (index < 0 || index >= CountScenes()) throw ContentError("the pack has no scene " + std::to_string(index));
  File* file = Find(GetSceneName(index), &File::HoldsObjects);
  if (!file) throw ContentError("\"" + GetSceneName(index) + "\" is no scene");
  return file->GetContent();
}

// Art/Floor.png of the pack Common answers to "Floor", "Art/Floor", "Common/Floor" and
// "Common/Art/Floor", also with ".png" at the end.
bool Pack::File::IsCalled(std::string_view name) const {
  if (name.ends_with(extension)) name.remove_suffix(extension.size());
  if (name == stem || name == inner) return true;
  // The first slash must come right after the pack's name: "Commons/Floor" begins with "Common",
  // but its slash is at 7 and not at 6.
  if (!name.starts_with(pack) || name.find('/') != pack.size()) return false;
  name.remove_prefix(pack.size() + 1);
  return name == stem || name == inner;
}

// Parses the file at the first call. Code that uses `content` directly counts on this having run
// before.
const ContentNode& Pack::File::GetContent() {
  if (!content) content = ContentNode::Load(path);
  return *content;
}

// A file is an asset if its one entry is named after a type derived from Asset. Otherwise it
// counts as holding objects.
const Type* Pack::File::GetAssetType() {
  const Type* type = GetContent().Items.size() == 1 ? FindType(content->Items[0].Key) : nullptr;
  return type && type->Is(Asset::Describe()) ? type : nullptr;
}

// A .yaml file is parsed for the answer, and its type must be one that can be made. Other files
// are judged by their extension, without being opened.
bool Pack::File::HoldsAsset(const Type& kind) {
  if (extension == ".yaml") {
    const Type* type = GetAssetType();
    return type && type->Is(kind) && type->makeObject;
  }
  return std::ranges::any_of(
      FileKinds(), [&](const FileKind& known) { return known.extension == extension && known.type->Is(kind); });
}

// A file that is being read is only taken if there is no other, and then says that it needs itself.
Pack::File* Pack::Find(std::string_view name, const std::function<bool(File&)>& fits) {
  // The first pack with a match decides. Within it a file whose inner path is exactly the name
  // wins: "Tree" means Tree.yaml even beside Old/Tree.yaml, whereas Art/Tree.yaml and
  // Old/Tree.yaml alone are ambiguous. Files that differ just in extension are no rivals; the
  // first is taken.
  File* found = nullptr;
  File* rival = nullptr;
  File* loading = nullptr;
  for (File& file : _files) {
    if (found && file.pack != found->pack) break;
    // The name is tested first, because `fits` may have to parse the file.
    if (!file.IsCalled(name) || !fits(file)) continue;
    if (file.isLoading) {
      loading = &file;
    } else if (file.inner == name) {
      return &file;
    } else if (!found) {
      found = &file;
    } else if (file.inner != found->inner) {
      rival = &file;
    }
  }
  if (rival)
    throw AmbiguousName(Join("\"", name, "\" may be \"", found->inner, "\" or \"", rival->inner, "\" of ", found->pack,
                             "; write its folder too"));
  return found ? found : loading;
}

bool Pack::IsIn(const File& file, std::string_view folder) const {
  if (!file.inner.starts_with(folder) || file.inner.size() <= folder.size()) return false;
  // "Art" holds "Art/Floor" but not "Artist/Floor". The length test above keeps the index within
  // the string, and an empty folder name takes in the whole pack.
  if (!folder.empty() && !folder.ends_with('/') && file.inner[folder.size()] != '/') return false;
  return file.extension != ".yaml" || FindScene(file.stem) < 0;
}

// A file hides those at the same place in later packs. Texts don't: a game's words add to those of the stock.
std::vector<Pack::File*> Pack::FindIn(std::string_view folder, const std::function<bool(File&)>& fits) {
  std::vector<File*> found;
  for (File& file : _files) {
    if (!IsIn(file, folder) || !fits(file)) continue;
    // Also true within one pack: if Floor.yaml and Floor.png both fit, the one listed first hides
    // the other.
    const bool isHidden = std::ranges::any_of(found, [&](const File* first) { return first->inner == file.inner; });
    if (!isHidden || file.HoldsAsset(TextAsset::Describe())) found.push_back(&file);
  }
  return found;
}

// Expects a file that HoldsAsset accepted for this kind, which for .yaml has also filled
// `content`.
Ref<Asset> Pack::Load(File& file, const Type& kind) {
  for (const Ref<Asset>& known : file.assets)
    if (known->GetType().Is(kind)) return known;
  Ref<Asset> asset;
  if (file.extension == ".yaml") {
    // Find gives a file in progress only when nothing else fits, so here the circle has no way
    // out.
    if (file.isLoading) file.content->Fail("\"" + file.stem + "\" needs itself");
    // The type comes from the file, and may be derived from the kind asked for.
    asset = static_cast<Asset*>(file.GetAssetType()->makeObject());
    asset->GetLife()->shared = true;
    asset->Name = file.stem;
    const Loading loading(file.isLoading);
    ContentReader reader;
    asset->Read(file.content->Items[0], reader);
  } else {
    for (const FileKind& known : FileKinds())
      if (known.extension == file.extension && known.type->Is(kind)) asset = known.load(file.path);
    if (!asset) return nullptr;
    asset->Name = file.stem;
  }
  // Kept only once reading has succeeded, and before OnLoaded, so that a request for the same
  // asset from there gets this one.
  file.assets.push_back(asset);
  asset->OnLoaded();
  return asset;
}

// Read once and kept as the original, which Close destroys. HoldsTemplate has made sure that there
// is exactly one root.
Ref<SceneObject> Pack::LoadTemplate(File& file) {
  if (!file.original) {
    if (file.isLoading) file.content->Fail("\"" + file.stem + "\" is a copy of itself");
    const Loading loading(file.isLoading);
    file.original = ReadObjects(*file.content).front();
  }
  return file.original;
}

// The kind takes part in the search, so a file of another kind with the same name doesn't get in
// the way.
Ref<Asset> Pack::FindAsset(std::string_view name, const Type& kind) {
  File* file = Find(name, [&](File& known) { return known.HoldsAsset(kind); });
  return file ? Load(*file, kind) : nullptr;
}

Ref<SceneObject> Pack::FindTemplate(std::string_view name) {
  File* file = Find(name, &File::HoldsTemplate);
  return file ? LoadTemplate(*file) : nullptr;
}

std::vector<Ref<Asset>> Pack::FindAssets(std::string_view folder, const Type& kind) {
  std::vector<Ref<Asset>> found;
  for (File* file : FindIn(folder, [&](File& known) { return known.HoldsAsset(kind); }))
    if (const Ref<Asset> asset = Load(*file, kind)) found.push_back(asset);
  return found;
}

std::vector<Ref<SceneObject>> Pack::FindTemplates(std::string_view folder) {
  std::vector<Ref<SceneObject>> found;
  for (File* file : FindIn(folder, &File::HoldsTemplate)) found.push_back(LoadTemplate(*file));
  return found;
}

// The views point into the file list and end with it. Names that several files share appear
// several times.
std::vector<std::string_view> Pack::GetNames() const {
  std::vector<std::string_view> names;
  for (const File& file : _files) names.push_back(file.stem);
  return names;
}

}  // namespace engine
