#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "Engine/Content/Asset.h"
#include "Engine/Platform/Log.h"
#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/Singleton.h"

namespace engine {
class Image;
class Label;
class Rectangle;
class RichLabel;
class Sprite;
}  // namespace engine

// Entries that designers gave an ID, for a main controller to hold: they join when enabled and leave when disabled. The
// first one of an ID is kept, the next refused with a line in the log. An entry has a GetID().
template <class Entry>
class IDRegistry {
 public:
  void Register(const engine::Component& controller, Entry& entry) {
    engine::Ref<Entry>& known = _entries[entry.GetID()];
    if (!known) known = &entry;
    if (known == &entry) return;
    engine::Log(
        engine::LogLevel::Error,
        engine::Join(controller.GetType().name, " - duplicate ", Entry::Describe().name, " ID \"", entry.GetID(),
                     "\" on game object \"", entry.GetObject().Name, "\" and \"", known->GetObject().Name, "\""),
        &entry);
  }
  void Unregister(const Entry& entry) {
    if (Find(entry.GetID()).Get() == &entry) _entries.erase(entry.GetID());  // a refused one has nothing to take along
  }
  engine::Ref<Entry> Find(const std::string& id) const {
    const auto found = _entries.find(id);
    return found == _entries.end() ? nullptr : found->second;
  }

 private:
  std::map<std::string, engine::Ref<Entry>> _entries;
};

// -------------------------------------------------------------------------------------------------------------- labels

class TextID : public engine::Component {
 public:
  const std::string& GetID() const { return _id; }
  void Setup(const std::string& content);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  std::string _id;
  engine::Ref<engine::RichLabel> _richTextText;
  engine::Ref<engine::Label> _sceneText;
  COMPONENT(TextID, engine::Component)
};

class TextIDMainController : public engine::Component {
 public:
  inline static Singleton<TextIDMainController> Instance;

  void Register(TextID& textID) { _textIDs.Register(*this, textID); }
  void Unregister(TextID& textID) { _textIDs.Unregister(textID); }
  engine::Ref<TextID> GetTextID(const std::string& textID) const { return _textIDs.Find(textID); }
  bool Setup(const std::string& textID, const std::string& content);  // an unknown ID is logged, and false

 private:
  IDRegistry<TextID> _textIDs;
  COMPONENT(TextIDMainController, engine::Component)
};

// -------------------------------------------------------------------------------------------------------------- images

class UIImageID : public engine::Component {
 public:
  const std::string& GetID() const { return _id; }
  void Setup(const engine::Ref<engine::Sprite>& sprite);

  void OnEnabled() override;
  void OnDisabled() override;
  void OnReset() override;

 private:
  std::string _id;
  engine::Ref<engine::Image> _image;
  COMPONENT(UIImageID, engine::Component)
};

class UIImageIDMainController : public engine::Component {
 public:
  inline static Singleton<UIImageIDMainController> Instance;

  void Register(UIImageID& uiImageID) { _uiImageIDs.Register(*this, uiImageID); }
  void Unregister(UIImageID& uiImageID) { _uiImageIDs.Unregister(uiImageID); }
  engine::Ref<UIImageID> GetTextID(const std::string& uiImageID) const { return _uiImageIDs.Find(uiImageID); }
  bool Setup(const std::string& uiImageID, const engine::Ref<engine::Sprite>& sprite);  // likewise

 private:
  IDRegistry<UIImageID> _uiImageIDs;
  COMPONENT(UIImageIDMainController, engine::Component)
};

// ---------------------------------------------------------------------------------------------------------- transforms

class TransformID : public engine::Component {
 public:
  const std::string& GetID() const { return _id; }
  const engine::Ref<engine::Transform>& GetReference() const { return _transform; }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  std::string _id;
  engine::Ref<engine::Transform> _transform;
  COMPONENT(TransformID, engine::Component)
};

class TransformIDMainController : public engine::Component {
 public:
  inline static Singleton<TransformIDMainController> Instance;

  void Register(TransformID& transformID) { _transformIDs.Register(*this, transformID); }
  void Unregister(TransformID& transformID) { _transformIDs.Unregister(transformID); }
  engine::Ref<TransformID> GetTransformID(const std::string& transformID) const;  // a missing one is logged

 private:
  IDRegistry<TransformID> _transformIDs;
  COMPONENT(TransformIDMainController, engine::Component)
};

// Known from its first frame until it is destroyed, also while disabled.
class TransformCacheElement : public engine::Component {
 public:
  std::string ID;
  engine::Ref<engine::Transform> Transform;
  engine::Ref<engine::Rectangle> RectTransform;

  void OnFirstFrame() override;
  void OnDestroyed() override;
  void OnReset() override;

 private:
  bool _isRegistered = false;
  COMPONENT(TransformCacheElement, engine::Component)
};

class TransformCacheController : public engine::Component {
 public:
  inline static Singleton<TransformCacheController> Instance;

  // The first one of an ID stays; the next is refused with a line in the log, and false.
  bool Register(const std::string& id, const engine::Ref<engine::Transform>& transform);
  bool Register(const std::string& id, const engine::Ref<engine::Rectangle>& rectTransform);  // as a transform, too
  void Unregister(const std::string& id);
  engine::Ref<engine::Transform> GetTransformForID(const std::string& id) const;
  engine::Ref<engine::Rectangle> GetRectTransformForID(const std::string& id) const;

 private:
  std::map<std::string, engine::Ref<engine::Transform>> _idToTransformDict;
  std::map<std::string, engine::Ref<engine::Rectangle>> _idToRectTransformDict;
  COMPONENT(TransformCacheController, engine::Component)
};

class TransformReferenceHolder : public engine::Component {
 public:
  std::string ID;
  std::vector<engine::Ref<engine::Transform>> TransformList;
  COMPONENT(TransformReferenceHolder, engine::Component)
};

// ----------------------------------------------------------------------------------------------------------- templates

struct IDTemplate {
  std::string ID;
  engine::Ref<engine::SceneObject> Template;
  RECORD(IDTemplate)
};

class IDToTemplateDataSO : public engine::DataAsset {
 public:
  std::vector<IDTemplate> List;
  // The first one for an unknown ID; none, and a line in the log, when the list is empty.
  engine::Ref<engine::SceneObject> GetTemplateForID(std::string_view id) const;
  ASSET(IDToTemplateDataSO, engine::DataAsset)
};
