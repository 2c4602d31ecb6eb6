#pragma once

#include "Engine/Audio/AudioSource.h"
#include "Games/RededaruVaridiz/RededaruVaridizWarrior.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

class FollowTargetTransformController;

struct LevelDataSerializable_RededaruVaridiz : LevelDataBaseSerializable {
  engine::Ref<engine::SceneObject> LevelTemplate;  // with a RededaruVaridiz_LevelData at its root
  int Laps = 0;                                    // has no effect
  RECORD(LevelDataSerializable_RededaruVaridiz, LevelDataBaseSerializable)
};

class LevelDataSO_RededaruVaridiz : public LevelDataBaseSO {
 public:
  LevelDataSerializable_RededaruVaridiz LevelDataSerializable;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelDataSerializable; }
  ASSET(LevelDataSO_RededaruVaridiz, LevelDataBaseSO)
};

// The root of a level: knows its warrior, and starts its music.
class RededaruVaridiz_LevelData : public engine::Component {
 public:
  engine::Ref<engine::Transform> Player;
  engine::Ref<RededaruVaridiz_PlayerController> PlayerController;
  engine::Ref<engine::AudioSource> LvlMusic;
  float OffsetPlayTime = 0;  // seconds of play before the music

  void OnFirstFrame() override { StartRoutine(MusicOffsetStarter()); }
  void OnDisabled() override { StopMusic(); }
  void StopMusic();

 private:
  engine::Routine MusicOffsetStarter();
  COMPONENT(RededaruVaridiz_LevelData, engine::Component)
};

// A warrior stampedes down three lanes, through enemy formations that stand on the beats of the music. A drag steers
// it into them and round the obstacles, up to the finish.
class RededaruVaridiz_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<RededaruVaridiz_Core> Instance;

  engine::Ref<engine::SceneObject> MenuBackground;
  engine::Ref<FollowTargetTransformController> Camera;
  engine::Ref<JoystickController> Joystick;
  engine::Ref<engine::Transform> Player;  // these two are the current level's
  engine::Ref<RededaruVaridiz_PlayerAnimationController> PlayerAnimationController;

  void SetPlayerOnCamera(bool on);

  void OnFirstFrame() override;
  void Setup() override;
  void Pause() override;
  void Resume() override;
  void Stop() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Ref<RededaruVaridiz_LevelData> _level;
  bool _isMusicPaused = false;
  COMPONENT(RededaruVaridiz_Core, GameplayBehaviourBase)
};
