#pragma once

#include <deque>
#include <vector>

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/SceneEvents.h"

class DoradiroFloorController;
class DoradiroTargetController;
class DoradiroTileBasedTimeController;
class MaterialPoolController;

// A tile that lights up under the player, gives a shot, and stays lit until it is faded.
class DoradiroFloorTileController : public engine::Component {
 public:
  engine::LayerMask LayerMask;                   // what lights it
  engine::Ref<engine::Transform> MainTransform;  // its scale on x and z is the tile's size
  engine::Ref<engine::Collider> Trigger;
  engine::Ref<engine::Renderer> Renderer;
  std::vector<engine::Color> FadeColorList;  // lit, for each material of the pattern
  float FadeTime = 0.25f;                    // real seconds; the floor sets it
  engine::SceneEvent OnStartColored;
  engine::SceneEvent OnEndColored;
  SceneEventFloat OnFadeFactorChanged;  // 1 when lit, down to 0
  SafeEvent<engine::Ref<DoradiroFloorTileController>> OnPlayerEnteredTile;

  bool IsColored = false;  // lit or fading

  void Setup(const engine::Ref<MaterialPoolController>& materialPoolController,
             const engine::Ref<DoradiroFloorController>& floorController);
  void ActivateTrigger() { Trigger->SetEnabled(true); }
  void SetIndex(int index) { _myIndex = index; }
  void SetMaterial(const engine::Ref<engine::Material>& m);
  void FadeOut();

  void OnTriggerEnter(engine::Collider& other) override;
  void OnDestroyed() override { ReturnMaterial(); }

 private:
  engine::Color GetLitColor() const;
  void ReturnMaterial();
  engine::Routine FadeOutCRT();

  engine::Ref<engine::Material> _originalMaterial;
  engine::Ref<engine::Material> _pooledMaterial;  // while it is lit
  engine::Ref<MaterialPoolController> _materialPoolController;
  engine::Ref<DoradiroFloorController> _floorController;
  int _myIndex = 0;
  COMPONENT(DoradiroFloorTileController, engine::Component)
};

// Paints the level's tiles in diagonal bands, and queues the lit ones. It is set up after the target controller.
class DoradiroFloorController : public GameplayBehaviourBase {
 public:
  engine::Ref<DoradiroTargetController> TargetController;
  engine::Ref<DoradiroTileBasedTimeController> TileBasedTimeController;
  engine::Ref<::MaterialPoolController> MaterialPoolController;  // its materials make the pattern

  std::deque<engine::Ref<DoradiroFloorTileController>> EnteredTileList;  // oldest first

  void OnPlayerEnteredTile(engine::Ref<DoradiroFloorTileController> tile) { EnteredTileList.push_back(tile); }
  void FadeEnteredTile();
  bool CanRecolorTile(const DoradiroFloorTileController&) const { return _canRecolorTiles; }

  void Setup() override;
  void Unsetup(bool) override { _canRecolorTiles = false; }

 private:
  engine::Routine CRT();

  bool _canRecolorTiles = false;
  COMPONENT(DoradiroFloorController, GameplayBehaviourBase)
};
