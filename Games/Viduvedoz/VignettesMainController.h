#pragma once

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/Viduvedoz/VignettesItem.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Levels.h"
#include "ZidFramework/Meta/Vibration.h"

// Things in the order of play. A thing's first child looks at the camera when it begins, its second when it is solved.
struct LevelDataSerializable_Vignettes : LevelDataBaseSerializable {
  std::vector<engine::Ref<engine::SceneObject>> LevelItemTemplates;
  std::vector<engine::Ref<engine::Sprite>> LevelItemIcons;  // one for each
  RECORD(LevelDataSerializable_Vignettes, LevelDataBaseSerializable)
};

// A level.
class LevelDataSO_Vignettes : public LevelDataBaseSO {
 public:
  LevelDataSerializable_Vignettes LevelDataSerializable;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_Vignettes, LevelDataBaseSO)
};

// Drags turn a thing until the right side of it faces the camera; then it flashes and is the next thing, seen alike.
// The last thing of a level turns itself and wins it, and the background changes colour as a solution comes near.
class VignettesMainController : public GameplayBehaviourBaseUpdateable {
 public:
  static constexpr int GradientsCount = 8;

  engine::Ref<GameplayBehaviourInputManagerDraggable> InputManager;
  engine::Ref<engine::Canvas> ItemSelectCanvas;
  engine::Ref<engine::SceneObject> ItemSelectButtonContainer;
  engine::Ref<engine::SceneObject> Background;           // its material has _TopColor and _BottomColor
  engine::Ref<engine::Material> OutlineMaterial;         // of the flash; it has _outlineColor
  engine::Ref<engine::Texture> BackgroundColorsTexture;  // a column for each scheme: its top colour over its bottom one

  engine::Ref<VignettesItem> GetCurrentItem() const { return _currentItem; }
  void GoToItem(int buttonIndex);

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;
  void OnCreated() override;

 private:
  void ReadLevel();
  void MakeIcons();
  void EnableIcons(bool areEnabled);
  bool IsLast(int index) const { return index + 1 == std::ssize(_levelItems); }
  bool CanTurn() const;
  void OnDragPressed(engine::Vector3 pressPosition);
  void OnDragChanged(engine::Vector3 deltaMove);
  void InstantiateNewItem(std::optional<engine::Quaternion> inRotation = {});  // in place of the one before
  void SetGradients();
  void OnTargetRotMatched();
  engine::Routine RevealNextItemCRT();
  engine::Routine FlashCRT();
  engine::Routine RevealItemIconCRT(int itemIndex);

  float _iconAppearWaitTime = 0.75f;  // seconds
  float _itemFadePerSecond = 4;       // of the flash's opacity
  engine::HapticKind _itemMatchHapticType = engine::HapticKind::Light;

  std::vector<engine::Ref<engine::SceneObject>> _levelItems;
  std::vector<engine::Ref<engine::Sprite>> _levelItemIcons;
  std::vector<engine::Ref<engine::Button>> _itemSelectButtons;
  engine::Ref<VignettesItem> _currentItem;
  int _itemIndex = 0;
  engine::Ref<engine::MeshRenderer> _backgroundRenderer;
  int _gradientIndex = 0;
  engine::Gradient _topColorGradient;  // these two: from the next scheme at 0 to the current one at 1
  engine::Gradient _bottomColorGradient;
  COMPONENT(VignettesMainController, GameplayBehaviourBaseUpdateable)
};
