#pragma once

#include <optional>
#include <vector>

#include "Engine/Math/Curve.h"
#include "Games/Rizora/LimberLevel.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/PrimaryPointer.h"

class LimberMinigamePickup;

// A stack of acrobats runs along x, and a drag bends it: under bars, or forward into falling balls. For each ball that
// it heads, another falls at the goal, where the stack slides under them to multiply the score.
class LimberMainController : public GameplayBehaviourBaseUpdateable {
 public:
  enum class State { Core, Minigame, EnterMinigame, EndGameState };

  engine::Ref<LimberMinigamePickup> minigamePickupTemplate;

  State GetCurrentState() const { return _currentState; }

  void Setup() override;
  void CustomUpdate() override;

  void GoToEnterMinigameState();
  void GoToMiniGameState();
  void GoToEndGameState();
  void RefreshCameraPosition(bool doSnapInstantly);
  void UpdatePlayerBend(float targetBend, float bendChangeSpeed);
  void PlayerHitBallListener() { ++_pointPickupCount; }

  void OnCreated() override;

 private:
  using Element = LimberLevelController::LevelElementInstanceData;

  void Run();
  void BendByDrag();
  void SetNextLevelElement(const Element* element);
  void Praise(const Element& passed);
  void Activate(const Element& element);
  void TurnCameraToField();
  void PlayMinigame();
  float SlideByDrag();  // gives the bend that goes with it

  engine::Ref<LimberPlayerController> _playerTemplate;
  engine::Ref<LimberLevelController> _levelController;
  float _playerSpeed = 1;              // metres per second
  float _screenSpaceBendTotal = 0.9f;  // share of the screen's shorter side that gives a bend of 1
  float _bendReturnSpeed = 0;          // bend per second, without a finger
  float _minigameBendChangeSpeed = 0;  // bend per second
  float _bendBySpeedMultiplier = 1;    // bend for sliding across the whole field
  float _idlePlayerWobbleAmplitude = 0.05f;
  float _idlePlayerWobbleFrequency = 4;  // swings within the falloff time
  engine::Curve _idlePlayerWobbleFalloff = engine::Curve::Linear(0, 1, 1, 0);
  float _idlePlayerWobbleFalloffTime = 1;  // seconds
  float _cameraFollowSpeed = 3;            // metres per second
  engine::Vector3 _cameraGameplayRotation{0, 35, 0};
  std::vector<float> _cameraDistanceAddPerPieceCount{1,    1,    1,   2.4f,
                                                     3.2f, 3.8f, 4.2f};  // for each piece, by their number
  float _cameraAngleChangeSpeed = 30;                                    // degrees per second
  float _minigameTimeBetweenBalls = 5;                                   // seconds
  float _timeBetweenShells = 0.5f;                                       // seconds from the minigame's end to the win

  State _currentState = State::Core;
  engine::Ref<LimberPlayerController> _playerInstance;
  std::optional<Element> _localNextLevelElement;
  float _farthestTopPosition = 0;  // a top that swings back behind an element doesn't meet it anew
  int _pointPickupCount = 0;
  float _pixelSpaceBendTotal = 1;
  int _hold = 0;         // the finger's
  float _straightX = 0;  // pixels, where it leaves the stack straight
  bool _isIdle = false;
  double _idlePlayerWobbleStartTime = 0;
  int _spawnedPickups = 0;
  double _minigameStartTime = 0;
  RelativeDrag _minigameDrag;
  float _shellPopOffCountdown = 0;
  float _cameraDistanceCache = 0;
  COMPONENT(LimberMainController, GameplayBehaviourBaseUpdateable)
};
