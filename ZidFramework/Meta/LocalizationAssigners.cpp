/*
 * Keeps labels and images in step with the chosen language. The base component remembers which
 * language it last showed, listens to the manager's change of language and calls UpdateContent
 * when the two differ; the derived ones decide there what to look up and where to put it. A key
 * can also be given from outside, which updates at once and may subscribe as well. Fonts are
 * chosen along with the text, by an index into those of the current language.
 */
#include "ZidFramework/Meta/LocalizationAssigners.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Material.h"
#include "ZidFramework/Components/ComponentHelpers.h"
#include "ZidFramework/Meta/LocalizationRuntimeManager.h"

using namespace engine;

namespace {

// The letters of another language may need another font; a font may come without a material of its own.
void UseFont(Label& label, const LanguageFontData& font) {
  // A label that already has the font keeps its material too, even one that was set for it alone.
  if (label.Font == font.FontAsset) return;
  label.Font = font.FontAsset;
  if (font.Material) label.Material = font.Material;
}

void UseLanguageFont(Label& label, int fontIndex) {
  UseFont(label, LocalizationRuntimeManager::Instance->GetCurrentLanguageFontAsset(fontIndex));
}

}  // namespace

DESCRIBE(LocalizationAssign, FIELDS(ShouldSubscribeAndSetupInEnable), OPERATIONS(UpdateContent, Setup))

void LocalizationAssign::OnEnabled() {
  if (!ShouldSubscribeAndSetupInEnable) return;
  // Catches up with a change missed while it wasn't running: if the language went from 1 to 2
  // meanwhile, the last one assigned is still 1, so the content is updated now. The first argument
  // isn't used.
  OnLanguageChangedListener(0, LocalizationRuntimeManager::Instance->CurrentLanugageIndex);
  Setup();
}

void LocalizationAssign::Setup() {
  // Setup is reached on each enabling and from the external setups, but the listener must be added
  // only once.
  if (_isSubscribed) return;
  _isSubscribed = true;
  LocalizationRuntimeManager::Instance->OnLanguageChanged.AddListener({this, &Self::OnLanguageChangedListener});
}

void LocalizationAssign::OnLanguageChangedListener(int lastLanguageID, int newLanguageID) {
  // Returns without noting the new language, so that the next enabling can still see the
  // difference.
  if (!IsRunning() || newLanguageID == LastLanguageIndexAssigned) return;
  LastLanguageIndexAssigned = newLanguageID;
  UpdateContent();
}

void LocalizationAssign::OnDestroyed() {
  // The manager may be gone before this component; then there is nothing left to unsubscribe from.
  if (_isSubscribed && LocalizationRuntimeManager::HasRawInstance())
    LocalizationRuntimeManager::Instance->OnLanguageChanged.RemoveListener({this, &Self::OnLanguageChangedListener});
}

// ---------------------------------------------------------------------------------------------------------------- keys

DESCRIBE(LocalizationKeyAssign,
         FIELDS(Params, LocalizeParameters, FontIndex, ShouldSubscribeAndSetupOnFirstExternalSetup),
         OPERATIONS(ClearText, SetTextRaw, SetRawValueExplicit, UpdateFont))

void LocalizationKeyAssign::SetupKeyAndLocalize(const std::string& newKey, const std::vector<std::string>& parameters,
                                                bool localizeParameters) {
  // GetKey() gives access to the key itself, so this replaces the stored one.
  GetKey() = newKey;
  LocalizeParameters = localizeParameters;
  // An empty list keeps the earlier parameters: after {"5"}, a call with none still shows 5.
  // LocalizeParameters, in contrast, is overwritten each time.
  if (!parameters.empty()) Params = parameters;
  // Noted here because UpdateContent is called directly, past the listener's checks; the next
  // enabling then doesn't do the same work again.
  LastLanguageIndexAssigned = LocalizationRuntimeManager::Instance->CurrentLanugageIndex;
  UpdateContent();
  if (ShouldSubscribeAndSetupOnFirstExternalSetup) Setup();
}

void LocalizationKeyAssign::UpdateContent() {
  const LocalizationRuntimeManager& manager = *LocalizationRuntimeManager::Instance;
  UpdateFont();
  // Translated in a copy: Params has to keep the keys, or the next language would look up words
  // already translated.
  std::vector<std::string> parameters = Params;
  if (LocalizeParameters)
    for (std::string& parameter : parameters) parameter = manager.GetCurrentLanguageValueForKey(parameter, this);
  SetTextRaw(manager.GetCurrentLanguageValueForKey(GetKey(), this, parameters));
}

DESCRIBE(LocalizationUITextAssign, FIELDS(ContentKey, UseSceneText, SceneText, RichTextText))

void LocalizationUITextAssign::OnReset() {
  // References that are already set stay. Otherwise a RichLabel is preferred, and a plain Label is
  // sought only if there is none.
  if (SceneText || RichTextText) return;
  RichTextText = Find<RichLabel>();
  UseSceneText = !RichTextText;
  if (UseSceneText) SceneText = Find<Label>();
}

void LocalizationUITextAssign::SetTextRaw(const std::string& text) {
  if (const Ref<Label>& label = UseSceneText ? SceneText : RichTextText) {
    label->Text = text;
  } else {
    Log(LogLevel::Error,
        UseSceneText ? "SceneText is null, but UseSceneText set to true!"
                     : "RichTextText is null, but UseSceneText set to false!",
        this);
  }
}
// The key stays as it is, so the next UpdateContent puts its text in place of this one.
void LocalizationUITextAssign::SetRawValueExplicit(const std::string& rawValue) {
  UpdateFont();
  SetTextRaw(rawValue);
}
void LocalizationUITextAssign::UpdateFont() {
  // Only the rich label follows the language's font; a scene text keeps its own.
  if (!UseSceneText && RichTextText) UseLanguageFont(*RichTextText, FontIndex);
}

DESCRIBE(LocalizationUILabelTextAssign, FIELDS(KeyLabel))

void LocalizationUILabelTextAssign::OnEnabled() {
  // Read anew on each enabling, so KeyLabel has to go on holding the key and not its translation.
  ContentKey = KeyLabel->Text;
  // Makes the listener see a new language even if it is the same, since the key may have changed.
  // It must come before the base's OnEnabled, which does the comparison.
  LastLanguageIndexAssigned = -1;
  Super::OnEnabled();
}

DESCRIBE(LocalizationInputKeyUITextAssign, FIELDS(NoneKey, Text))

void LocalizationInputKeyUITextAssign::OnReset() { FillOwn(*this, Text); }
void LocalizationInputKeyUITextAssign::SetRawValueExplicit(const std::string& rawValue) {
  // A raw value takes the default font, not the current language's; the next UpdateContent
  // switches back through UpdateFont.
  UseFont(*Text, LocalizationRuntimeManager::Instance->GetDefaultFontAsset());
  SetTextRaw(rawValue);
}
void LocalizationInputKeyUITextAssign::UpdateFont() { UseLanguageFont(*Text, FontIndex); }

// -------------------------------------------------------------------------------------------------------------- others

DESCRIBE(LocalizationUITextAssignMultipleKey,
         FIELDS(Pieces, FontIndex, Text, ShouldSubscribeAndSetupOnFirstExternalSetup),
         OPERATIONS(ExternalSetup, ClearText))

void LocalizationUITextAssignMultipleKey::OnReset() { FillOwn(*this, Text); }

void LocalizationUITextAssignMultipleKey::ExternalSetup() {
  LastLanguageIndexAssigned = LocalizationRuntimeManager::Instance->CurrentLanugageIndex;
  UpdateContent();
  if (ShouldSubscribeAndSetupOnFirstExternalSetup) Setup();
}

void LocalizationUITextAssignMultipleKey::UpdateContent() {
  const LocalizationRuntimeManager& manager = *LocalizationRuntimeManager::Instance;
  UseLanguageFont(*Text, FontIndex);
  std::string text;
  // Pieces are joined with nothing between them, so spaces must be part of the raw ones: "Level",
  // " " and "3" give "Level 3". Params matter only to pieces that are keys.
  for (const LocalizationPiece& piece : Pieces)
    text += piece.IsKey ? manager.GetCurrentLanguageValueForKey(piece.KeyOrRawValue, this, piece.Params)
                        : piece.KeyOrRawValue;
  Text->Text = text;
}

DESCRIBE(LocalizationPiece, FIELDS(KeyOrRawValue, Params, IsKey))

DESCRIBE(LocalizationUIFontOnlyAssign, FIELDS(FontIndex, Text), OPERATIONS(ForceUpdate))

void LocalizationUIFontOnlyAssign::OnReset() { FillOwn(*this, Text); }
// Leaves the text alone, for labels whose words come from elsewhere.
void LocalizationUIFontOnlyAssign::UpdateContent() { UseLanguageFont(*Text, FontIndex); }

DESCRIBE(LocalizationSpriteUIImageAssign, FIELDS(ContentKey, Image), OPERATIONS(SetupKeyAndLocalize))

void LocalizationSpriteUIImageAssign::OnReset() { FillOwn(*this, Image); }
// Doesn't subscribe: the image follows later changes of language only if Setup is reached in
// another way, such as on enabling.
void LocalizationSpriteUIImageAssign::SetupKeyAndLocalize(const std::string& newKey) {
  ContentKey = newKey;
  LastLanguageIndexAssigned = LocalizationRuntimeManager::Instance->CurrentLanugageIndex;
  UpdateContent();
}
void LocalizationSpriteUIImageAssign::UpdateContent() {
  Image->Sprite = LocalizationRuntimeManager::Instance->GetCurrentLanguageSpriteForKey(ContentKey);
}
