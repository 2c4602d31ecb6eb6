#pragma once

#include "Engine/Animation/Animator.h"
#include "Engine/Rendering/Renderer.h"
#include "Games/VudeZurezi/VudeZureziViews.h"
#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Levels.h"

// A level's tricks, in the order in which they are played.
struct LevelDataTemplateSerializable_VudeZurezi : LevelDataBaseSerializable {
  std::vector<engine::Ref<engine::SceneObject>> Templates;
  RECORD(LevelDataTemplateSerializable_VudeZurezi, LevelDataBaseSerializable)
};

// A level.
class VudeZureziLvLDataSO : public LevelDataBaseSO {
 public:
  LevelDataTemplateSerializable_VudeZurezi LevelData;
  LevelDataBaseSerializable* GetSerializableLevelData() override { return &LevelData; }
  ASSET(VudeZureziLvLDataSO, LevelDataBaseSO)
};

// A performer plays yoyo tricks one after another, and the player taps once in each window that a trick opens. The end
// of the last trick wins; the first miss breaks the rope and loses.
class VudeZurezi_Core : public GameplayBehaviourBase {
 public:
  inline static Singleton<VudeZurezi_Core> Instance;

  engine::Ref<VudeZureziCameraController> CameraController;
  engine::Ref<engine::Animator> TapMessage;             // with the states "Success" and "Fail"
  std::vector<engine::Ref<engine::Mesh>> Background;    // one is drawn for each level
  engine::Ref<engine::MeshFilter> MeFl;                 // shows it
  std::vector<engine::Ref<engine::SceneObject>> Faces;  // neutral, happy, sad
  int Level = 0;                                        // the first is a lesson, without windows

  int GetCurrentLvlTemplate() const { return _currentLvlTemplate; }
  void SetCurrentLvlTemplate(int index) { _currentLvlTemplate = index; }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void NextTrick();
  void SetMessage(bool good);

  void OnFirstFrame() override;

 private:
  enum Face { Neutral, Happy, Sad };

  void ShowFace(Face face);
  engine::Routine FaceCRT(Face face);

  std::vector<engine::Ref<engine::SceneObject>> _lvlTemplates;  // this level's tricks
  int _currentLvlTemplate = 0;
  engine::RoutineHandle _face;
  COMPONENT(VudeZurezi_Core, GameplayBehaviourBase)
};
