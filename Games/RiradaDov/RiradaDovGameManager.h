#pragma once

#include <array>

#include "Engine/Rendering/Renderer.h"
#include "Games/RiradaDov/RiradaDovLevelData.h"
#include "ZidFramework/Core/GameplayBehaviours.h"

class RiradaDovPalleteSwapperBridge;
class RiradaDovPlayerController;

// A runner on a track of cubes that jump up into walls and drop away into holes on the beats of the music; its coins
// play notes. This builds the track, keeps the beat and ends the level.
class RiradaDovGameManager : public GameplayBehaviourBaseUpdateable {
 public:
  using Hurdle = RiradaDovHurdle;
  using MaterialSet = std::vector<engine::Ref<engine::Material>>;
  struct CubeMaterialsList {
    MaterialSet Materials;
    RECORD(CubeMaterialsList)
  };

  inline static Singleton<RiradaDovGameManager> Instance;
  static constexpr int NumberOfHurdleTypes = 2;
  bool IsDead = false;

  int GetTrackWidth() const;
  int GetTrackLength() const;
  float GetTimer() const { return _timer; }
  void SetTimer(float seconds);  // gives at most one beat of each kind

  // Listeners are components.
  void AddHurdleListener(IRiradaDovBeatListener* listener, Hurdle hurdle);
  void RemoveHurdleListener(IRiradaDovBeatListener* listener, Hurdle hurdle);
  bool ContainsHurdleListener(IRiradaDovBeatListener* listener, Hurdle hurdle) const;
  void InformHurdleListeners(int hurdleIndex);
  void ResetHurdleInfo();

  void PlayNote(int index);
  engine::Ref<engine::Mesh> GetRandomCurrencyMesh() const;
  MaterialSet GetCubeMaterials(int index) const;  // none where the palette lacks them
  MaterialSet GetDefaultMaterials() const { return GetCubeMaterials(static_cast<int>(_obstacleMaterials.size()) - 1); }
  void SetCubeMaterials(const std::vector<CubeMaterialsList>& looks) { _obstacleMaterials = looks; }
  void SetCurrencyMaterial(const engine::Ref<engine::Material>& material) { _currencyMaterial = material; }

  void StartGame();
  void CountdownChanged(int index);
  void GameOver();
  void GameWon();

  void OnCreated() override;
  void OnFirstFrame() override;
  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Unsetup(bool isQuittingGameplay) override;
  void CustomUpdate() override;

 private:
  static engine::AudioSource& GetMusic() { return *AudioManager::Instance->AudioSourceMusic; }
  engine::Routine GameOverSlowDown();

  engine::Ref<engine::SceneObject> _cubeTemplate;
  engine::Ref<RiradaDovPlayerController> _playerController;
  float _slowdownDuration = 0;  // real seconds
  float _slowTimeScale = 0;
  std::vector<AudioSFXData> _countdownSounds;
  AudioSFXData _gameOverSound;
  std::vector<engine::Ref<engine::Mesh>> _currencyMeshList;
  engine::Ref<RiradaDovPalleteSwapperBridge> _palleteSwapper;

  std::vector<RiradaDovLevelDataSerializable::TimeStamps> _hurdleTimeStamps{NumberOfHurdleTypes};
  std::array<std::vector<engine::Ref<engine::Component>>, NumberOfHurdleTypes> _hurdleListeners;
  std::array<int, NumberOfHurdleTypes> _beatIndeces{};
  float _timer = 0;
  std::vector<AudioSFXData> _notes;
  bool _gameStarted = false;
  std::vector<CubeMaterialsList> _obstacleMaterials;
  engine::Ref<engine::Material> _currencyMaterial;
  COMPONENT(RiradaDovGameManager, GameplayBehaviourBaseUpdateable)
};
