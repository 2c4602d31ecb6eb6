/*
 * Builds scene objects from parsed content and resolves the names by which fields refer to
 * objects, components and assets. ReadObjects runs a SceneBuilder, which makes the whole tree
 * first and notes the nodes of components and shorthands, then reads these, so a field may name an
 * object that is written further down. Reading a field can lead to ReadReference, which searches
 * outward from the object that bears the component and then asks the pack. Failures are reported
 * at the node that caused them, with similar names suggested.
 */
#include "Engine/Content/SceneReader.h"

#include <algorithm>
#include <functional>

#include "Engine/Content/Pack.h"
#include "Engine/Content/Shorthands.h"
#include "Engine/Platform/Text.h"
#include "Engine/Scene/Copier.h"
#include "Engine/Scene/Descendants.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Transform.h"

namespace engine {

// Why a name leads nowhere: there is no such file, or it holds something else.
// Where an object may have been meant, those below the roots are suggested before the files.
static std::string NoSuch(const std::string& kind, const std::string& name,
                          const std::vector<SceneObject*>* roots = nullptr) {
  const std::vector<std::string_view> files = Pack::Get().GetNames();
  // A file has the name but didn't fit, so the message speaks of its kind and not of a missing
  // name.
  if (std::find(files.begin(), files.end(), name) != files.end()) return "\"" + name + "\" is no " + kind;
  std::vector<std::string_view> names;
  if (roots)
    for (const SceneObject* root : *roots)
      for (const Ref<Transform>& part : root->FindAllInChildren<Transform>(true))
        names.push_back(part->GetObject().Name);
  names.insert(names.end(), files.begin(), files.end());
  return "no " + kind + " \"" + name + "\"" + DidYouMean(name, names);
}

// The pack doesn't know where it was asked for a name.
template <class Ask>
static auto AskPack(const ContentNode& node, const Ask& ask) {
  // Only an ambiguous name is given this node as its place. Other errors, such as those inside the
  // file that was asked for, pass through unchanged.
  try {
    return ask();
  } catch (const AmbiguousName& fault) {
    node.Fail(fault.what());
  }
}

// First every object and component exists, so that references find them; then the fields are read; then components may
// fill what the author left open.
class SceneBuilder {
 public:
  // Keeps pointers to nodes of the content, so the content must outlive the builder.
  explicit SceneBuilder(const ContentNode& content) {
    try {
      Each(content, [&](const ContentNode& node) { _roots.push_back(Build(node, nullptr)); });
      // A component can be noted and then dropped by a later `none`, for example one under
      // `inside`. Its handle is empty by then.
      std::erase_if(_unread, [](const auto& entry) { return !entry.first; });  // dropped since
      for (const auto& [component, node] : _unread) {
        ContentReader reader;
        // The search for names starts at the component's own object, so the same name can mean
        // different objects for two components.
        reader.At = &component->GetObject();
        reader.Roots = &_roots;
        for (const ContentNode& field : node->Items) {
          if (field.Key == "enabled") component->_isEnabled = field.ToBool();
        }
        ReadFields(component.Get(), component->GetType(), *node, reader);
      }
      // Runs after the fields of all components have been read, so shorthands have the last word
      // over them.
      for (const auto& [object, node] : _withShorthands) ApplyShorthands(*node, *object);
      // Comes last so that a component sees its finished fields and can tell what was left open.
      for (const auto& [component, node] : _unread) component->OnReset();
    } catch (...) {
      // The roots finished so far have no other owner yet. One that failed halfway isn't in the
      // list; Build destroys it itself.
      for (SceneObject* root : _roots) DestroyNow(root);
      throw;
    }
  }
  // Hands the roots over to the caller, who has to destroy them from then on.
  std::vector<SceneObject*> Take() { return std::move(_roots); }

 private:
  // A map of things by name, or a list of such maps with one entry each.
  static void Each(const ContentNode& node, const std::function<void(const ContentNode&)>& take) {
    if (node.IsText()) node.Fail("expected `Name: { ... }`");
    for (const ContentNode& item : node.Items) take(node.IsList() ? item.OnlyEntry("`- Name: { ... }`") : item);
  }

  static Vector3 ReadScale(const ContentNode& node, ContentReader& reader) {
    // One number scales all axes alike: `scale: 2` is (2, 2, 2).
    if (node.IsText()) return Vector3::One * node.ToFloat();
    Vector3 scale;
    Value<Vector3>::Read(scale, node, reader);
    return scale;
  }

  // Finds a part below the whole by name, or fails with the names of the parts there are.
  static SceneObject& GetPart(const SceneObject& whole, const std::string& name, const ContentNode& node) {
    if (const Ref<Transform> part = FindDescendant(whole.GetTransform(), name)) return part->GetObject();
    std::vector<std::string_view> names;
    for (const Ref<Transform>& part : whole.FindAllInChildren<Transform>(true)) names.push_back(part->GetObject().Name);
    node.Fail("no \"" + name + "\" in \"" + whole.Name + "\"" + DidYouMean(name, names));
  }

  // Makes one object with all below it, new or as a copy of a template. A node without content
  // gives an object that has just its name.
  SceneObject* Build(const ContentNode& node, SceneObject* parent) {
    if (!node.IsMap() && !node.IsNone()) node.Fail("expected what \"" + node.Key + "\" is made of");
    SceneObject* object = nullptr;
    if (const ContentNode* original = node.Find("copy")) {
      const Ref<SceneObject> found = AskPack(*original, [&] { return FindTemplate(original->Text); });
      if (!found) original->Fail(NoSuch("template", original->Text));
      object = Copier::Copy(*found);
      // The copy is named after its own entry, not after the template.
      object->Name = node.Key;
    } else {
      object = new SceneObject(node.Key);
    }
    if (parent) {
      // Both ends of the link are set before the node is read, as Read accepts `on` only for an
      // object that has a parent.
      object->_transform->_parent = parent->_transform;
      parent->_transform->_children.push_back(object->_transform);
    }
    try {
      Read(node, *object, node.Find("copy") != nullptr);
    } catch (...) {
      // A child already hangs below its parent and goes down with the root, so destroying it here
      // as well would be once too often.
      if (!parent) DestroyNow(object);
      throw;
    }
    return object;
  }

  // In what was copied from a template, children of the same name are changed, at any depth; otherwise they are new.
  void Read(const ContentNode& node, SceneObject& object, bool isCopied) {
    ContentReader reader;
    Transform& transform = *object._transform;
    // Noted once per object, however many shorthands it has, and before its children, so those of
    // a parent are applied first.
    if (std::ranges::any_of(node.Items, IsShorthand)) _withShorthands.emplace_back(&object, &node);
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
        object.Layer = Layers::Read(item);
      } else if (key == "active") {
        object._isActiveSelf = item.ToBool();
      } else if (key == "components") {
        // Counts the entries by type within this one `components`, so that AddComponent can tell a
        // second of a type from the first.
        std::map<const Type*, int> seen;
        Each(item, [&](const ContentNode& part) { AddComponent(part, object, seen); });
      } else if (key == "children") {
        Each(item, [&](const ContentNode& part) {
          const Ref<Transform> known = transform.FindChild(part.Key);
          // `Hat: { on: Head }` hangs a new object below the part Head instead of below this
          // object. It is tested before the rest, so the entry builds something new even if a
          // child is called Hat.
          if (const ContentNode* bearer = part.Find("on")) {
            Build(part, &GetPart(object, bearer->Text, *bearer));
          } else if (part.Text == "none") {
            if (!known) part.Fail("\"" + object.Name + "\" has no child \"" + part.Key + "\" to drop");
            DestroyNow(&known->GetObject());
          } else if (known && isCopied) {
            // A copy in place of an existing child would leave open whether it replaces or changes
            // it.
            if (const ContentNode* other = part.Find("copy"))
              other->Fail(
                  "\"" + object.Name + "\" has a \"" + part.Key +
                  "\" already: change it without `copy`, or drop it with `none` and name the new one otherwise");
            // Only the settings written here change; the others stay as in the template.
            Read(part, known->GetObject(), true);
          } else {
            Build(part, &object);
          }
        });
      } else if (key == "inside") {
        // Reaches parts by their name alone, without the levels between them and this object.
        Each(item, [&](const ContentNode& part) { Read(part, GetPart(object, part.Key, part), true); });
      } else if (IsShorthand(item)) {
        // The components must exist before fields are read, since these may refer to them; the
        // shorthand's values follow in ApplyShorthands.
        AddShorthandComponents(item, object);
      } else if (key != "copy" && (key != "on" || !transform._parent)) {
        // `copy` has been handled by Build, and `on` by the parent's `children`. A root has no
        // parent to hang on, so `on` fails there.
        item.Fail("no setting `" + key + "` of an object" +
                  DidYouMean(key, {"at", "turn", "scale", "tag", "layer", "active", "copy", "components", "children",
                                   "inside", "material", "color", "text", "collider", "trigger"}));
      }
    }
  }

  // What a copied template has already is changed or dropped; the rest is added.
  void AddComponent(const ContentNode& node, SceneObject& object, std::map<const Type*, int>& seen) {
    const Type* type = FindType(node.Key);
    if (!type || !type->Is(Component::Describe())) {
      std::vector<std::string_view> names;
      for (const Type* known : TypesDerivedFrom(Component::Describe())) names.push_back(known->name);
      node.Fail("no component `" + node.Key + "`" + DidYouMean(node.Key, names));
    }
    if (!type->makeObject) node.Fail("`" + node.Key + "` is only a base of components");
    // Entries of a type are matched with the components of exactly that type in order. With two in
    // the template, the first entry has index 0 and changes the first, the second has index 1 and
    // changes the second, and a third finds none and adds one.
    int index = seen[type];
    Component* component = nullptr;
    for (Component* known : object._components)
      if (&known->GetType() == type && index-- == 0) component = known;
    if (!component && seen[type] == 0) component = FindCopiedHeir(object, *type, seen);
    if (node.Text == "none") {
      if (!component) node.Fail("\"" + object.Name + "\" has no `" + node.Key + "` to drop");
      // Returns without counting, so the next entry of this type starts from the same index.
      DestroyNow(component);
      return;
    }
    if (!node.IsMap() && !node.IsNone()) node.Fail("expected the fields of `" + node.Key + "`");
    ++seen[type];
    if (!component) component = object.Add(*type).Get();
    // The fields wait here until the whole tree exists.
    _unread.emplace_back(component, &node);
  }

  // `Label` beside a copy means its `RichLabel`, not a second label on top of that.
  static Component* FindCopiedHeir(SceneObject& object, const Type& type, const std::map<const Type*, int>& seen) {
    // Skips heirs whose own type has already been written in this `components`: after an entry
    // `RichLabel`, an entry `Label` adds a component of its own.
    for (Component* known : object._components)
      if (known->GetType().Is(type) && !seen.contains(&known->GetType())) return known;
    return nullptr;
  }

  std::vector<SceneObject*> _roots;
  // Handles rather than bare pointers, as a component may be destroyed between being noted and
  // being read.
  std::vector<std::pair<Ref<Component>, const ContentNode*>> _unread;
  std::vector<std::pair<SceneObject*, const ContentNode*>> _withShorthands;
};

std::vector<SceneObject*> ReadObjects(const ContentNode& content) { return SceneBuilder(content).Take(); }

// ---------------------------------------------------------------------------------------------------------- references

namespace {

using Objects = std::vector<SceneObject*>;
using FitsName = std::function<bool(SceneObject&)>;

// Where a path leads that begins with this object.
void FollowPath(SceneObject& object, std::string_view path, const FitsName& fits, Objects& found) {
  // For "Body/Arm" the name is "Body"; if it matches, the children are tried with "Arm". Siblings
  // of the same name are all followed, so one path can lead to several objects.
  const std::string_view name = path.substr(0, path.find('/'));
  if (object.Name != name) return;
  if (name.size() < path.size()) {
    for (Transform* child : object.GetTransform().GetChildren())
      FollowPath(child->GetObject(), path.substr(name.size() + 1), fits, found);
  } else if (fits(object)) {
    found.push_back(&object);
  }
}

// Generation by generation, and all from the first that has any.
Objects FindHighest(Objects generation, std::string_view path, const FitsName& fits) {
  // Finishes a whole generation before it stops, so two matches at the same depth are both
  // returned and the caller can see that the path is ambiguous.
  Objects found;
  while (found.empty() && !generation.empty())
    for (SceneObject* object : std::exchange(generation, {})) {
      // The loop runs over the old generation, taken out by the exchange, while the emptied vector
      // collects the children.
      FollowPath(*object, path, fits, found);
      for (Transform* child : object->GetTransform().GetChildren()) generation.push_back(&child->GetObject());
    }
  return found;
}

// Looks below the object itself, then below its parent, and so on outward, and last from the
// roots. With two arms that both have a Hand, a component on one arm gets the Hand of that arm.
Objects FindNearest(const ContentReader& reader, std::string_view path, const FitsName& fits) {
  // A single dot means the object itself, and nothing else is searched if that doesn't fit.
  if (path == ".") return reader.At && fits(*reader.At) ? Objects{reader.At} : Objects{};
  for (Ref<Transform> around = reader.At ? &reader.At->GetTransform() : nullptr; around; around = around->GetParent())
    if (Objects found = FindHighest({&around->GetObject()}, path, fits); !found.empty()) return found;
  return reader.Roots ? FindHighest(*reader.Roots, path, fits) : Objects{};
}

std::string PathOf(const SceneObject& object) {
  const Ref<Transform> parent = object.GetTransform().GetParent();
  return parent ? PathOf(parent->GetObject()) + "/" + object.Name : object.Name;
}

}  // namespace

// Objects that don't fit are left out before counting: of two with the same name, one without the
// wanted component causes no ambiguity.
SceneObject* ContentReader::FindObject(const ContentNode& node, std::string_view path, const FitsName& fits) const {
  const Objects found = FindNearest(*this, path, fits);
  if (found.size() > 1)
    node.Fail(Join("\"", path, "\" may be \"", PathOf(*found[0]), "\" or \"", PathOf(*found[1]),
                   "\"; write more of the path, or name them apart"));
  return found.empty() ? nullptr : found.front();
}

// Takes the first by name alone, whatever it has, which lets ReadReference tell a missing object
// from one that lacks the wanted kind.
SceneObject* ContentReader::FindAnyObject(std::string_view path) const {
  const Objects found = FindNearest(*this, path, [](SceneObject&) { return true; });
  return found.empty() ? nullptr : found.front();
}

namespace {

// The object itself, one of its components, or none if it has nothing of the kind.
void* FindIn(SceneObject& object, std::string_view typeName, const Wanted& wanted) {
  // Without a type name the object comes first, then its transform, then its components in order.
  // With one, just components of exactly that type are considered.
  if (typeName.empty()) {
    if (void* found = wanted.cast(&object)) return found;
    if (void* found = wanted.cast(&object.GetTransform())) return found;
  }
  for (Component* component : object.GetComponents())
    if (typeName.empty() || &component->GetType() == FindType(typeName))
      if (void* found = wanted.cast(component)) return found;
  return nullptr;
}

// A wanted type without a description is given by its name in the code.
std::string NameOf(const Wanted& wanted) {
  const Type* type = wanted.describe();
  return type ? std::string(type->name) : NameInCode(*wanted.type);
}

// Reads an asset written in place of a name. A single entry named after a type of the wanted kind
// chooses that type, and its value holds the fields; otherwise the node itself holds the fields of
// the kind.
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
  // Holds the asset while it is read, as a bare pointer wouldn't.
  const Ref<Asset> handle = asset;
  asset->GetLife()->shared = true;
  asset->Name = node.Key;
  asset->Read(*body, reader);
  asset->OnLoaded();
  // The result is a bare pointer and this handle ends here, so the reader takes over holding the
  // asset.
  reader.Keep(handle);
  return wanted.cast(asset);
}

}  // namespace

// Gives the target as a pointer already cast to the wanted type, or null for an empty value or
// `none`. Assets come from the pack or are written in place; the rest is sought among the objects
// first, then among the templates.
void* ReadReference(const ContentNode& node, ContentReader& reader, const Wanted& wanted) {
  if (node.IsNone() || (node.IsText() && (node.Text.empty() || node.Text == "none"))) return nullptr;
  const Type* kind = wanted.describe();
  const bool isAsset = kind && kind->Is(Asset::Describe());
  if (node.IsMap() && isAsset) return ReadInlineAsset(node, reader, wanted, *kind);
  if (!node.IsText()) node.Fail("expected the name of a " + NameOf(wanted));
  if (isAsset) {
    if (const Ref<Asset> asset = AskPack(node, [&] { return Pack::Get().FindAsset(node.Text, *kind); }))
      return wanted.cast(asset.Get());
    // Only a call takes an asset of any kind, as its target, and it has looked among the objects before.
    if (kind == &Asset::Describe()) node.Fail(NoSuch("object or asset", node.Text, reader.Roots));
    node.Fail(NoSuch(NameOf(wanted), node.Text));
  }
  // "Player/Body:Label" splits into the path "Player/Body" and the type "Label". Without a colon
  // the whole text is the path.
  const std::size_t colon = node.Text.find(':');
  const std::string path = node.Text.substr(0, colon);
  const std::string typeName = colon == std::string::npos ? "" : node.Text.substr(colon + 1);
  const auto take = [&](SceneObject& object) { return FindIn(object, typeName, wanted); };
  // The search uses the same test as the result, so an object that is found surely gives a target.
  if (SceneObject* object = reader.FindObject(node, path, take)) return take(*object);
  // The reference leads to the pack's original of the template, not to a copy of it.
  const Ref<SceneObject> original = AskPack(node, [&] { return FindTemplate(path); });
  if (void* found = original ? take(*original) : nullptr) return found;
  // The name does exist, as a template or an object, so the message says what it lacks.
  if (original || reader.FindAnyObject(path))
    node.Fail("\"" + path + "\" has no " + (typeName.empty() ? NameOf(wanted) : typeName));
  node.Fail(NoSuch("object or template", path, reader.Roots));
}

}  // namespace engine
