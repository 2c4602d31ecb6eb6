#pragma once

#include "Engine/Rendering/Material.h"
#include "Games/ZudozaRudedeveva/ZudozaRudedevevaPlayer.h"
#include "ZidFramework/Core/GameStates.h"
#include "ZidFramework/Core/InputManagers.h"

// On the root of a level: its weather.
class ZudozaRudedevevaLevelData : public engine::Component {
 public:
  engine::Ref<engine::Material> SkyboxMaterial;
  engine::Color FogColor = engine::Color::White;
  COMPONENT(ZudozaRudedevevaLevelData, engine::Component)
};

// The tools in the order in which playing unlocks them.
class ZudozaRudedevevaMainToolController : public engine::Component {
 public:
  struct ToolData {
    engine::Ref<engine::SceneObject> Template;
    engine::Ref<engine::Sprite> OutlineSprite;
    engine::Ref<engine::Sprite> FillSprite;
    RECORD(ToolData)
  };

  int GetLevelCountPerTool() const { return std::max(_levelCountPerTool, 1); }
  int GetToolCount() const { return static_cast<int>(_toolTemplateList.size()); }
  engine::Ref<engine::SceneObject> GetToolTemplateForCurrentLevel() const;
  const ToolData* GetNextUnlockingToolData() const;  // none once the last is in use
  const ToolData* GetLastUnlockingToolData() const;
  bool IsNewItemUnlockedAfterThisLevel() const;

 private:
  int _levelCountPerTool = 3;
  std::vector<ToolData> _toolTemplateList;
  COMPONENT(ZudozaRudedevevaMainToolController, engine::Component)
};

// A woodcutter walks through a forest, and each swipe swings his axe through whatever bars the way. At the path's end
// stands a big tree, which falls after enough cuts between its moving marks.
class ZudozaRudedevevaMainController : public GameplayBehaviourBase {
 public:
  engine::Ref<engine::SceneObject> LevelInstance;

  engine::Ref<ZudozaRudedevevaPlayerController> GetPlayerInstance() const { return _playerInstance; }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;

 private:
  void OnPressed(engine::Vector3);
  void OnReleased(engine::Vector3 releasePosition);
  void OnTouchOver();
  void OnGameStateChanged(engine::Ref<State> last, engine::Ref<State> current);
  bool BuildLevel();  // unless it stands already; false if it can't be walked
  void PlaceCamera(const engine::Ref<engine::Transform>& parent, const engine::Vector3& position = {},
                   const engine::Quaternion& rotation = engine::Quaternion::Identity);

  engine::Ref<ZudozaRudedevevaMainToolController> _mainToolController;
  engine::Ref<GameplayBehaviourInputManagerDraggable> _inputManager;
  engine::Ref<engine::Transform> _cameraTransform;
  engine::Ref<engine::SceneObject> _playerTemplate;
  engine::Ref<ZudozaRudedevevaPlayerController> _playerInstance;
  engine::Ref<engine::SceneObject> _levelTemplate;  // of the level that stands
  engine::Vector3 _startPosition;
  engine::Quaternion _startRotation;
  COMPONENT(ZudozaRudedevevaMainController, GameplayBehaviourBase)
};
