/*
 * Lets code reach labels, images, transforms and templates by a text ID. Entries in the scene sign
 * up with the main controller of their kind while enabled, and a Setup call on the controller
 * finds the entry and hands it the content. The transform cache works apart from these: its
 * elements stay known while disabled, and its controller keeps plain transforms and rectangles in
 * two maps that have to agree. Templates come from a list in an asset and need no signing up.
 */
#include "ZidFramework/Core/Registries.h"

#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Rendering/Texture.h"
#include "ZidFramework/Core/FillOwn.h"
#include "ZidFramework/Core/Lists.h"

using namespace engine;

namespace {

// Searches without the index operator, which would add an empty entry for an unknown ID and cannot
// be used on a const map. An unknown ID gives null.
template <class Map>
typename Map::mapped_type FindIn(const Map& map, const std::string& id) {
  const auto found = map.find(id);
  return found == map.end() ? nullptr : found->second;
}

}  // namespace

DESCRIBE(TextID, FIELDS(_id, _richTextText, _sceneText), OPERATIONS(Setup))

void TextID::OnEnabled() { TextIDMainController::Instance->Register(*this); }

void TextID::OnDisabled() {
  if (auto controller = TextIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

void TextID::OnReset() {
  FillOwn(*this, _richTextText);
  FillOwn(*this, _sceneText);
}

void TextID::Setup(const std::string& content) {
  // The rich label wins where both are set. At least one of them has to be, as the label is used
  // without a check.
  const Ref<Label> label = _richTextText ? _richTextText : _sceneText;
  label->Text = content;
}

DESCRIBE(TextIDMainController)

bool TextIDMainController::Setup(const std::string& textID, const std::string& content) {
  // A disabled entry has left the registry, so its ID counts as unknown here.
  const Ref<TextID> entry = GetTextID(textID);
  if (entry) {
    entry->Setup(content);
  } else {
    LogError("TextID \"", textID, "\" not found!");
  }
  return static_cast<bool>(entry);
}

DESCRIBE(UIImageID, FIELDS(_id, _image), OPERATIONS(Setup))

void UIImageID::OnEnabled() { UIImageIDMainController::Instance->Register(*this); }

void UIImageID::OnDisabled() {
  if (auto controller = UIImageIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

void UIImageID::OnReset() { FillOwn(*this, _image); }

void UIImageID::Setup(const Ref<Sprite>& sprite) { _image->Sprite = sprite; }

DESCRIBE(UIImageIDMainController)

bool UIImageIDMainController::Setup(const std::string& uiImageID, const Ref<Sprite>& sprite) {
  // Despite its name, this GetTextID looks among the images.
  const Ref<UIImageID> entry = GetTextID(uiImageID);
  if (entry) {
    entry->Setup(sprite);
  } else {
    LogError("UIImageID \"", uiImageID, "\" not found!");
  }
  return static_cast<bool>(entry);
}

DESCRIBE(TransformID, FIELDS(_id, _transform))

void TransformID::OnEnabled() { TransformIDMainController::Instance->Register(*this); }

void TransformID::OnDisabled() {
  if (auto controller = TransformIDMainController::Instance.GetStored()) controller->Unregister(*this);
}

DESCRIBE(TransformIDMainController)

Ref<TransformID> TransformIDMainController::GetTransformID(const std::string& transformID) const {
  // The caller still gets null after the log line and has to check for it.
  const Ref<TransformID> found = _transformIDs.Find(transformID);
  if (!found) LogError("TransformID \"", transformID, "\" not found!");
  return found;
}

// ----------------------------------------------------------------------------------------------------------- the cache

DESCRIBE(TransformCacheElement, FIELDS(ID, Transform, RectTransform))

void TransformCacheElement::OnFirstFrame() {
  TransformCacheController& cache = *TransformCacheController::Instance;
  // A rectangle is preferred, since registering it makes the ID known as a transform as well. The
  // result is kept for OnDestroyed.
  _isRegistered = RectTransform ? cache.Register(ID, RectTransform) : cache.Register(ID, Transform);
}

void TransformCacheElement::OnDestroyed() {
  // Unregister goes by ID alone. A refused duplicate that called it would remove the element that
  // holds the ID.
  if (auto controller = TransformCacheController::Instance.GetStored(); controller && _isRegistered)
    controller->Unregister(ID);
}

void TransformCacheElement::OnReset() {
  FillOwn(*this, Transform);
  FillOwn(*this, RectTransform);
}

DESCRIBE(TransformCacheController)

bool TransformCacheController::Register(const std::string& id, const Ref<Transform>& transform) {
  // The index operator creates an empty reference for a new ID, which is filled below.
  Ref<Transform>& known = _idToTransformDict[id];
  if (known) {
    Log(LogLevel::Error, "TransformCacheController - duplicate ID \"" + id + "\"", transform.Get());
    return false;
  }
  known = transform;
  return true;
}

bool TransformCacheController::Register(const std::string& id, const Ref<Rectangle>& rectTransform) {
  // The transform map decides about duplicates for both kinds, so the rectangle is stored only
  // once the transform was accepted. The explicit Ref picks the other overload.
  if (!Register(id, Ref<Transform>(&rectTransform->GetTransform()))) return false;
  _idToRectTransformDict[id] = rectTransform;
  return true;
}

void TransformCacheController::Unregister(const std::string& id) {
  // Erasing an absent key does nothing, so an ID without a rectangle can go through both lines.
  _idToTransformDict.erase(id);
  _idToRectTransformDict.erase(id);
}

Ref<Transform> TransformCacheController::GetTransformForID(const std::string& id) const {
  return FindIn(_idToTransformDict, id);
}

Ref<Rectangle> TransformCacheController::GetRectTransformForID(const std::string& id) const {
  return FindIn(_idToRectTransformDict, id);
}

DESCRIBE(TransformReferenceHolder, FIELDS(ID, TransformList))

DESCRIBE(IDToTemplateDataSO, FIELDS(List))

Ref<SceneObject> IDToTemplateDataSO::GetTemplateForID(std::string_view id) const {
  if (const IDTemplate* entry = FindByID(List, id)) return entry->Template;
  // With entries "coin" and "gem", asking for "ruby" gives the template of "coin", without a log
  // line.
  if (!List.empty()) return List.front().Template;
  Log(LogLevel::Error, Join("No template for ID \"", id, "\": the list is empty"), this);
  return nullptr;
}

DESCRIBE(IDTemplate, FIELDS(ID, Template))
