#include "ZidFramework/Core/Registries.h"

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/FillOwn.h"

namespace {

template <class Map>
typename Map::mapped_type FindIn(const Map& map, const std::string& id) {
  const auto found = map.find(id);
  return found == map.end() ? nullptr : found->second;
}

}  // namespace

void TextID::OnEnabled() { TextIDMainController::Instance->Register(*this); }

void TextID::OnDisabled() {
  if (auto controller = TextIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

void TextID::OnReset() {
  FillOwn(*this, _richTextText);
  FillOwn(*this, _sceneText);
}

void TextID::Setup(const std::string& content) {
  const engine::Ref<engine::Label> label = _richTextText ? _richTextText : _sceneText;
  label->Text = content;
}

DESCRIBE(TextID, FIELDS(_id, _richTextText, _sceneText), OPERATIONS(Setup))

bool TextIDMainController::Setup(const std::string& textID, const std::string& content) {
  const engine::Ref<TextID> entry = GetTextID(textID);
  if (entry) {
    entry->Setup(content);
  } else {
    engine::LogError("TextID \"", textID, "\" not found!");
  }
  return static_cast<bool>(entry);
}

DESCRIBE(TextIDMainController)

void UIImageID::OnEnabled() { UIImageIDMainController::Instance->Register(*this); }

void UIImageID::OnDisabled() {
  if (auto controller = UIImageIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

void UIImageID::OnReset() { FillOwn(*this, _image); }

void UIImageID::Setup(const engine::Ref<engine::Sprite>& sprite) { _image->Sprite = sprite; }

DESCRIBE(UIImageID, FIELDS(_id, _image), OPERATIONS(Setup))

bool UIImageIDMainController::Setup(const std::string& uiImageID, const engine::Ref<engine::Sprite>& sprite) {
  const engine::Ref<UIImageID> entry = GetTextID(uiImageID);
  if (entry) {
    entry->Setup(sprite);
  } else {
    engine::LogError("UIImageID \"", uiImageID, "\" not found!");
  }
  return static_cast<bool>(entry);
}

DESCRIBE(UIImageIDMainController)

void TransformID::OnEnabled() { TransformIDMainController::Instance->Register(*this); }

void TransformID::OnDisabled() {
  if (auto controller = TransformIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

DESCRIBE(TransformID, FIELDS(_id, _transform))

engine::Ref<TransformID> TransformIDMainController::GetTransformID(const std::string& transformID) const {
  const engine::Ref<TransformID> found = _transformIDs.Find(transformID);
  if (!found) engine::LogError("TransformID \"", transformID, "\" not found!");
  return found;
}

DESCRIBE(TransformIDMainController)

// --------------------------------------------------------------------------------------------------------- the cache

void TransformCacheElement::OnFirstFrame() {
  TransformCacheController& cache = *TransformCacheController::Instance;
  _isRegistered = RectTransform ? cache.Register(ID, RectTransform) : cache.Register(ID, Transform);
}

void TransformCacheElement::OnDestroyed() {
  if (auto controller = TransformCacheController::Instance.GetStored(); controller && _isRegistered)
    controller->Unregister(ID);
}

void TransformCacheElement::OnReset() {
  FillOwn(*this, Transform);
  FillOwn(*this, RectTransform);
}

DESCRIBE(TransformCacheElement, FIELDS(ID, Transform, RectTransform))

bool TransformCacheController::Register(const std::string& id, const engine::Ref<engine::Transform>& transform) {
  engine::Ref<engine::Transform>& known = _idToTransformDict[id];
  if (known) {
    engine::Log(engine::LogLevel::Error, "TransformCacheController - duplicate ID \"" + id + "\"", transform.Get());
    return false;
  }
  known = transform;
  return true;
}

bool TransformCacheController::Register(const std::string& id, const engine::Ref<engine::Rectangle>& rectTransform) {
  if (!Register(id, engine::Ref<engine::Transform>(&rectTransform->GetTransform()))) return false;
  _idToRectTransformDict[id] = rectTransform;
  return true;
}

void TransformCacheController::Unregister(const std::string& id) {
  _idToTransformDict.erase(id);
  _idToRectTransformDict.erase(id);
}

engine::Ref<engine::Transform> TransformCacheController::GetTransformForID(const std::string& id) const {
  return FindIn(_idToTransformDict, id);
}

engine::Ref<engine::Rectangle> TransformCacheController::GetRectTransformForID(const std::string& id) const {
  return FindIn(_idToRectTransformDict, id);
}

DESCRIBE(TransformCacheController)
DESCRIBE(TransformReferenceHolder, FIELDS(ID, TransformList))

engine::Ref<engine::SceneObject> IDToTemplateDataSO::GetTemplateForID(std::string_view id) const {
  for (const IDTemplate& entry : List)
    if (entry.ID == id) return entry.Template;
  if (!List.empty()) return List.front().Template;
  engine::Log(engine::LogLevel::Error, engine::Join("No template for ID \"", id, "\": the list is empty"), this);
  return nullptr;
}

DESCRIBE(IDTemplate, FIELDS(ID, Template))
DESCRIBE(IDToTemplateDataSO, FIELDS(List))
