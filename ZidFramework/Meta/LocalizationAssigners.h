#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Scene/Component.h"

// Shows something in the player's language, and follows when the player changes it. Disabled, it catches up as soon as
// it is enabled again.
class LocalizationAssign : public engine::Component {
 public:
  bool ShouldSubscribeAndSetupInEnable = true;  // off: code sets it up
  int LastLanguageIndexAssigned = -1;           // of what it shows

  virtual void UpdateContent() = 0;
  void Setup();  // begins to follow
  void OnLanguageChangedListener(int lastLanguageID, int newLanguageID);

  void OnEnabled() override;
  void OnDestroyed() override;

 private:
  bool _isSubscribed = false;
  COMPONENT(LocalizationAssign, engine::Component)
};

// A text by its key. Parameters replace {0}, {1} ... in it, and may be keys themselves.
class LocalizationKeyAssign : public LocalizationAssign {
 public:
  std::vector<std::string> Params;
  bool LocalizeParameters = false;
  int FontIndex = -1;  // of the language's fonts; -1: its first
  bool ShouldSubscribeAndSetupOnFirstExternalSetup = false;

  int GetParamsLength() const { return static_cast<int>(Params.size()); }
  // Without parameters, the earlier ones stay.
  void SetupKeyAndLocalize(const std::string& newKey, const std::vector<std::string>& parameters = {},
                           bool localizeParameters = false);
  void UpdateContent() override;
  void ClearText() { SetTextRaw(""); }
  virtual void SetTextRaw(const std::string& text) = 0;
  virtual void SetRawValueExplicit(const std::string& rawValue) = 0;  // a text that isn't localized
  virtual void UpdateFont() = 0;

 protected:
  virtual std::string& GetKey() = 0;
  COMPONENT(LocalizationKeyAssign, LocalizationAssign)
};

// On a plain label or, with a font of the language, on a rich one.
class LocalizationUITextAssign : public LocalizationKeyAssign {
 public:
  std::string ContentKey;
  bool UseSceneText = true;
  engine::Ref<engine::Label> SceneText;  // the plain one
  engine::Ref<engine::Label> RichTextText;

  void SetTextRaw(const std::string& text) override;
  void SetRawValueExplicit(const std::string& rawValue) override;
  void UpdateFont() override;

  void OnReset() override;

 protected:
  std::string& GetKey() override { return ContentKey; }
  COMPONENT(LocalizationUITextAssign, LocalizationKeyAssign)
};

// Has its key from another label, which code writes and nobody sees.
class LocalizationUILabelTextAssign : public LocalizationUITextAssign {
 public:
  engine::Ref<engine::Label> KeyLabel;

  void OnEnabled() override;
  COMPONENT(LocalizationUILabelTextAssign, LocalizationUITextAssign)
};

// The name of a key that the player chose, or a text that says there is none.
class LocalizationInputKeyUITextAssign : public LocalizationKeyAssign {
 public:
  std::string NoneKey;
  engine::Ref<engine::Label> Text;

  void SetTextRaw(const std::string& text) override { Text->Text = text; }
  void SetRawValueExplicit(const std::string& rawValue) override;
  void UpdateFont() override;

  void OnReset() override;

 protected:
  std::string& GetKey() override { return NoneKey; }
  COMPONENT(LocalizationInputKeyUITextAssign, LocalizationKeyAssign)
};

struct LocalizationPiece {
  std::string KeyOrRawValue;
  std::vector<std::string> Params;
  bool IsKey = false;
  RECORD(LocalizationPiece)
};

// A text of several pieces, one after the other.
class LocalizationUITextAssignMultipleKey : public LocalizationAssign {
 public:
  std::vector<LocalizationPiece> Pieces;
  int FontIndex = -1;
  engine::Ref<engine::Label> Text;
  bool ShouldSubscribeAndSetupOnFirstExternalSetup = false;

  void ExternalSetup();  // after Pieces were changed
  void UpdateContent() override;
  void ClearText() { Text->Text.clear(); }

  void OnReset() override;
  COMPONENT(LocalizationUITextAssignMultipleKey, LocalizationAssign)
};

// The font alone, for texts that come from elsewhere.
class LocalizationUIFontOnlyAssign : public LocalizationAssign {
 public:
  int FontIndex = -1;
  engine::Ref<engine::Label> Text;

  void ForceUpdate() { UpdateContent(); }
  void UpdateContent() override;

  void OnReset() override;
  COMPONENT(LocalizationUIFontOnlyAssign, LocalizationAssign)
};

class LocalizationSpriteUIImageAssign : public LocalizationAssign {
 public:
  std::string ContentKey;
  engine::Ref<engine::Image> Image;

  void SetupKeyAndLocalize(const std::string& newKey);
  void UpdateContent() override;

  void OnReset() override;
  COMPONENT(LocalizationSpriteUIImageAssign, LocalizationAssign)
};
