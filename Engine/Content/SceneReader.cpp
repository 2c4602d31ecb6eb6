#include "Engine/Content/SceneReader.h"

#include <algorithm>
#include <functional>

#include "Engine/Content/Pack.h"
#include "Engine/Scene/Copier.h"
#include "Engine/Scene/Descendants.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// Why a name leads nowhere: there is no such file, or it holds something else.
static std::string NoSuch(const std::string& kind, const std::string& name) {
  const std::vector<std::string_view> names = Pack::Get().GetNames();
  if (std::find(names.begin(), names.end(), name) != names.end()) return "\"" + name + "\" is no " + kind;
  return "no " + kind + " \"" + name + "\"" + DidYouMean(name, names);
}

// First every object and component exists, so that references find them; then the fields are read; then components may
// fill what the author left open.
class SceneBuilder {
 public:
  explicit SceneBuilder(const ContentNode& content) {
    try {
      Each(content, [&](const ContentNode& node) { _roots.push_back(Build(node, nullptr)); });
      for (const auto& [component, node] : _unread) {
        ContentReader reader;
        reader.At = &component->GetObject();
        reader.Roots = &_roots;
        for (const ContentNode& field : node->Items) {
          if (field.Key == "enabled") component->_isEnabled = field.ToBool();
        }
        ReadFields(component, component->GetType(), *node, reader);
      }
      for (const auto& [component, node] : _unread) component->OnReset();
    } catch (...) {
      for (SceneObject* root : _roots) DestroyNow(root);
      throw;
    }
  }
  std::vector<SceneObject*> Take() { return std::move(_roots); }

 private:
  // A map of things by name, or a list of such maps with one entry each.
  static void Each(const ContentNode& node, const std::function<void(const ContentNode&)>& take) {
    if (node.IsText()) node.Fail("expected `Name: { ... }`");
    for (const ContentNode& item : node.Items) take(node.IsList() ? item.OnlyEntry("`- Name: { ... }`") : item);
  }

  static Vector3 ReadScale(const ContentNode& node, ContentReader& reader) {
    if (node.IsText()) return Vector3::One * node.ToFloat();
    Vector3 scale;
    Value<Vector3>::Read(scale, node, reader);
    return scale;
  }

  static SceneObject& GetPart(const SceneObject& whole, const std::string& name, const ContentNode& node) {
    if (const Ref<Transform> part = FindDescendant(whole.GetTransform(), name)) return part->GetObject();
    std::vector<std::string_view> names;
    for (const Ref<Transform>& part : whole.FindAllInChildren<Transform>(true)) names.push_back(part->GetObject().Name);
    node.Fail("no \"" + name + "\" in \"" + whole.Name + "\"" + DidYouMean(name, names));
  }

  SceneObject* Build(const ContentNode& node, SceneObject* parent) {
    if (!node.IsMap() && !node.IsNone()) node.Fail("expected what \"" + node.Key + "\" is made of");
    SceneObject* object = nullptr;
    if (const ContentNode* original = node.Find("copy")) {
      const Ref<SceneObject> found = FindTemplate(original->Text);
      if (!found) original->Fail(NoSuch("template", original->Text));
      object = Copier::Copy(*found);
      object->Name = node.Key;
    } else {
      object = new SceneObject(node.Key);
    }
    if (parent) {
      object->_transform->_parent = parent->_transform;
      parent->_transform->_children.push_back(object->_transform);
    }
    try {
      Read(node, *object, node.Find("copy") != nullptr);
    } catch (...) {
      if (!parent) DestroyNow(object);
      throw;
    }
    return object;
  }

  // In what was copied from a template, children of the same name are changed, at any depth; otherwise they are new.
  void Read(const ContentNode& node, SceneObject& object, bool isCopied) {
    ContentReader reader;
    Transform& transform = *object._transform;
    for (const ContentNode& item : node.Items) {
      const std::string& key = item.Key;
      Vector3 vector;
      if (key == "at") {
        Value<Vector3>::Read(vector, item, reader);
        transform.SetLocalPosition(vector);
      } else if (key == "turn") {
        Value<Vector3>::Read(vector, item, reader);
        transform.SetLocalEuler(vector);
      } else if (key == "scale") {
        transform.SetLocalScale(ReadScale(item, reader));
      } else if (key == "tag") {
        object.Tag = item.Text;
      } else if (key == "layer") {
        object.Layer = Layers::Find(item.Text);
        if (object.Layer < 0) object.Layer = item.ToInt();
        if (object.Layer < 0 || object.Layer > 31) item.Fail("layers are numbered 0 to 31");
      } else if (key == "active") {
        object._isActiveSelf = item.ToBool();
      } else if (key == "components") {
        std::map<const Type*, int> seen;
        Each(item, [&](const ContentNode& part) { AddComponent(part, object, seen); });
      } else if (key == "children") {
        Each(item, [&](const ContentNode& part) {
          const Ref<Transform> known = transform.FindChild(part.Key);
          if (const ContentNode* bearer = part.Find("on")) {
            Build(part, &GetPart(object, bearer->Text, *bearer));
          } else if (known && isCopied) {
            Read(part, known->GetObject(), true);
          } else {
            Build(part, &object);
          }
        });
      } else if (key == "inside") {
        Each(item, [&](const ContentNode& part) { Read(part, GetPart(object, part.Key, part), true); });
      } else if (key != "copy" && (key != "on" || !transform._parent)) {
        item.Fail("no setting `" + key + "` of an object" +
                  DidYouMean(key, {"at", "turn", "scale", "tag", "layer", "active", "copy", "components", "children",
                                   "inside"}));
      }
    }
  }

  // What a copied template has already is changed; the rest is added.
  void AddComponent(const ContentNode& node, SceneObject& object, std::map<const Type*, int>& seen) {
    const Type* type = FindType(node.Key);
    if (!type || !type->Is(Component::Describe())) {
      std::vector<std::string_view> names;
      for (const Type* known : TypesDerivedFrom(Component::Describe())) names.push_back(known->name);
      node.Fail("no component `" + node.Key + "`" + DidYouMean(node.Key, names));
    }
    if (!type->makeObject) node.Fail("`" + node.Key + "` is only a base of components");
    if (!node.IsMap() && !node.IsNone()) node.Fail("expected the fields of `" + node.Key + "`");
    int index = seen[type]++;
    Component* component = nullptr;
    for (Component* known : object._components)
      if (&known->GetType() == type && index-- == 0) component = known;
    if (!component && seen[type] == 1) component = FindCopiedHeir(object, *type, seen);
    if (!component) component = object.Add(*type).Get();
    _unread.emplace_back(component, &node);
  }

  // `Label` beside a copy means its `RichLabel`, not a second label on top of that.
  static Component* FindCopiedHeir(SceneObject& object, const Type& type, const std::map<const Type*, int>& seen) {
    for (Component* known : object._components)
      if (known->GetType().Is(type) && !seen.contains(&known->GetType())) return known;
    return nullptr;
  }

  std::vector<SceneObject*> _roots;
  std::vector<std::pair<Component*, const ContentNode*>> _unread;
};

std::vector<SceneObject*> ReadObjects(const ContentNode& content) { return SceneBuilder(content).Take(); }

// --------------------------------------------------------------------------------------------------------- references

namespace {

SceneObject* FindBelow(SceneObject& object, std::string_view path) {
  const std::string_view name = path.substr(0, path.find('/'));
  if (object.Name == name) {
    if (name.size() == path.size()) return &object;
    if (const Ref<Transform> child = object.GetTransform().FindChild(path.substr(name.size() + 1)))
      return &child->GetObject();
  }
  for (Transform* child : object.GetTransform().GetChildren())
    if (SceneObject* found = FindBelow(child->GetObject(), path)) return found;
  return nullptr;
}

}  // namespace

SceneObject* ContentReader::FindObject(std::string_view path) const {
  if (path == ".") return At;
  if (At) {
    for (Transform* around = &At->GetTransform(); around; around = around->GetParent().Get())
      if (SceneObject* found = FindBelow(around->GetObject(), path)) return found;
  }
  if (Roots) {
    for (SceneObject* root : *Roots)
      if (SceneObject* found = FindBelow(*root, path)) return found;
  }
  return nullptr;
}

namespace {

// The object itself, one of its components, or none if it has nothing of the kind.
void* FindIn(SceneObject& object, std::string_view typeName, const Wanted& wanted) {
  if (typeName.empty()) {
    if (void* found = wanted.cast(&object)) return found;
    if (void* found = wanted.cast(&object.GetTransform())) return found;
  }
  for (Component* component : object.GetComponents())
    if (typeName.empty() || &component->GetType() == FindType(typeName))
      if (void* found = wanted.cast(component)) return found;
  return nullptr;
}

std::string NameOf(const Wanted& wanted) {
  const Type* type = wanted.describe();
  return std::string(type ? type->name : std::string_view(wanted.type->name()));
}

void* ReadInlineAsset(const ContentNode& node, ContentReader& reader, const Wanted& wanted, const Type& kind) {
  const ContentNode* body = &node;
  const Type* type = &kind;
  if (node.Items.size() == 1)
    if (const Type* named = FindType(node.Items[0].Key); named && named->Is(kind)) {
      type = named;
      body = &node.Items[0];
    }
  if (!type->makeObject) node.Fail("expected `{ Type: { ... } }` with a type of " + NameOf(wanted));
  Asset* asset = static_cast<Asset*>(type->makeObject());
  const Ref<Asset> handle = asset;
  asset->GetLife()->shared = true;
  asset->Name = node.Key;
  asset->Read(*body, reader);
  asset->OnLoaded();
  reader.Keep(handle);
  return wanted.cast(asset);
}

}  // namespace

void* ReadReference(const ContentNode& node, ContentReader& reader, const Wanted& wanted) {
  if (node.IsNone() || (node.IsText() && (node.Text.empty() || node.Text == "none"))) return nullptr;
  const Type* kind = wanted.describe();
  const bool isAsset = kind && kind->Is(Asset::Describe());
  if (node.IsMap() && isAsset) return ReadInlineAsset(node, reader, wanted, *kind);
  if (!node.IsText()) node.Fail("expected the name of a " + NameOf(wanted));
  if (isAsset) {
    if (const Ref<Asset> asset = Pack::Get().FindAsset(node.Text, *kind)) return wanted.cast(asset.Get());
    node.Fail(NoSuch(NameOf(wanted), node.Text));
  }
  const std::size_t colon = node.Text.find(':');
  const std::string path = node.Text.substr(0, colon);
  const std::string typeName = colon == std::string::npos ? "" : node.Text.substr(colon + 1);
  SceneObject* object = reader.FindObject(path);
  if (object) {
    if (void* found = FindIn(*object, typeName, wanted)) return found;
  }
  if (const Ref<SceneObject> original = FindTemplate(path)) {
    if (void* found = FindIn(*original, typeName, wanted)) return found;
    object = original.Get();
  }
  if (object) node.Fail("\"" + path + "\" has no " + (typeName.empty() ? NameOf(wanted) : typeName));
  node.Fail(NoSuch("object or template", path));
}

}  // namespace engine
