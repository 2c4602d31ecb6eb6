#pragma once

#include "Engine/Rendering/LineRenderer.h"
#include "Games/RiradaDov/RiradaDovGameManager.h"

// A level's colours.
class RiradaDovColorPalleteSO : public engine::DataAsset {
 public:
  engine::Ref<engine::Material> ColumnMaterial;
  std::vector<RiradaDovGameManager::CubeMaterialsList> CubeMaterialList;  // walls, holes, and last the floor
  engine::Ref<engine::Material> FogMaterial;
  std::vector<engine::Ref<engine::Material>> SpeakerMaterials;  // of a speaker's first and second child
  engine::Gradient BackdropGradient;
  engine::Ref<engine::Material> EqualizerMaterial;
  engine::Ref<engine::Material> CurrencyMaterial;
  engine::Ref<engine::Material> StartPlatformMaterial;
  engine::Ref<engine::Material> MultiplierPlatformMaterial;
  ASSET(RiradaDovColorPalleteSO, engine::DataAsset)
};

// A bar of the equalizer; its first child is what is seen.
class RiradaDovEqualizerColumnController : public engine::Component {
 public:
  void BeatHappened(float height);
  void Reset();
  void SetMaterial(const engine::Ref<engine::Material>& material);

 private:
  engine::Routine ScaleUp(float height);

  float _downTime = 0;  // seconds
  engine::RoutineHandle _jump;
  COMPONENT(RiradaDovEqualizerColumnController, engine::Component)
};

// A row of bars, in which a pyramid jumps up on every kick. Stands after the game manager in the list of behaviours.
class RiradaDovEqualizerController : public GameplayBehaviourBase, public IRiradaDovBeatListener {
 public:
  void SetColumnMaterials(const engine::Ref<engine::Material>& material);
  void BeatHappened(int index) override;

  void OnFirstFrame() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Ref<engine::SceneObject> _columnTemplate;
  int _equalizerSideLength = 0;  // bars on each side that jump with the kicked one
  float _maxHeight = 0;          // times a bar's own
  int _numOfColumns = 0;

  std::vector<engine::Ref<RiradaDovEqualizerColumnController>> _columns;
  COMPONENT(RiradaDovEqualizerController, GameplayBehaviourBase)
};

// Dresses the scene in a level's palette.
class RiradaDovPalleteSwapperBridge : public engine::Component {
 public:
  void SetPallete(const engine::Ref<RiradaDovColorPalleteSO>& pallete);

 private:
  std::string _columnsTag;
  std::string _speakersTag;
  engine::Ref<RiradaDovEqualizerController> _equalizer;
  engine::Ref<engine::MeshRenderer> _fog;
  engine::Ref<engine::LineRenderer> _cameraBackdrop;
  engine::Ref<engine::MeshRenderer> _startingPlatform;
  engine::Ref<engine::MeshRenderer> _multiplierPlatform;
  COMPONENT(RiradaDovPalleteSwapperBridge, engine::Component)
};
