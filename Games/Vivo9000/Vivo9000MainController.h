#pragma once

#include <vector>

#include "Engine/Math/Vector.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class Vivo9000CameraController;
class Vivo9000Enemy;
class Vivo9000Player;

// Forms and types are compared by their numbers.
enum class Vivo9000PlayerForm { Kid, Adult, Super };
enum class Vivo9000EnemyType { Small, Medium, Boss };

void Vivo9000PayScore(int score);  // into the purse

// The root of a level: it lets its enemies in as the fighter grows, and is won with the last boss.
class Vivo9000LevelController : public engine::Component {
 public:
  inline static Singleton<Vivo9000LevelController> Instance;
  static constexpr engine::Vector2 Bounds{13.1f, 13.1f};  // metres from the origin to the walls

  const engine::Ref<engine::Transform>& GetPlayerStartLocation() const { return _playerStartLocation; }
  engine::Ref<engine::Transform> GetRoot() const { return &GetTransform(); }

  void RegisterEnemy(const engine::Ref<Vivo9000Enemy>& enemy);
  void OnEnemyDeath(const engine::Ref<Vivo9000Enemy>& enemy);
  void OnPlayerReachedForm(Vivo9000PlayerForm form);
  // A copy where `at` stands, for so many seconds. None of no template.
  engine::Ref<engine::SceneObject> ShowEffect(const engine::Ref<engine::SceneObject>& effect,
                                              const engine::Transform& at, float seconds,
                                              const engine::Vector3& offset = {}) const;

  void OnCreated() override { Instance = this; }

 private:
  engine::Ref<engine::Transform> _playerStartLocation;
  std::vector<engine::Ref<Vivo9000Enemy>> _enemies;  // the living, hidden ones too
  int _highestForm = -1;
  COMPONENT(Vivo9000LevelController, engine::Component)
};

// A fighter runs through a square arena without stopping, turned by sideways drags, and power-ups take him through
// three forms. Each form calls up bigger enemies and beats the smaller ones; the last boss's death wins.
class Vivo9000MainController : public GameplayBehaviourBase {
 public:
  inline static Singleton<Vivo9000MainController> Instance;

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Ref<Vivo9000Player> _playerTemplate;
  engine::Ref<Vivo9000CameraController> _cameraController;
  engine::Ref<engine::SceneObject> _menuHolder;  // seen between levels, from (0, 2.5, -10)

  engine::Ref<Vivo9000Player> _player;
  engine::Ref<Vivo9000LevelController> _level;
  COMPONENT(Vivo9000MainController, GameplayBehaviourBase)
};
