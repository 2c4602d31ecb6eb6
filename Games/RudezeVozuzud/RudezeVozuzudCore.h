#pragma once

#include "Games/RudezeVozuzud/RudezeVozuzudViews.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/Singleton.h"

class RudezeVozuzudMissionBase;

// A janitor works through a checklist of chores, each with a place, a view and a gesture of its own. None of them can
// fail, and the level is won when the last one is struck through.
class RudezeVozuzudCore : public GameplayBehaviourBase {
 public:
  using InteractionType = LevelDataSerializable_RudezeVozuzud::InteractionType;
  inline static Singleton<RudezeVozuzudCore> Instance;

  engine::Ref<engine::SceneObject> MainCamera;
  engine::Ref<RudezeVozuzudTutorial> TutController;
  engine::Ref<engine::SceneObject> SchoolYardEnviroment;  // for leaf blowing
  engine::Ref<engine::SceneObject> ClassroomEnviroment;   // for all else
  engine::Ref<engine::SceneObject> Joystick;              // what is seen of the stick
  engine::Ref<::JoystickController> JoystickController;
  engine::Ref<FollowTargetTransformController> CameraFollow;
  engine::Ref<RudezeVozuzudUIController> UIController;
  std::vector<InteractionType> LvlInteractionList;
  std::vector<engine::Ref<engine::SceneObject>> InteractionList;     // a template for each type
  std::vector<engine::Ref<engine::Transform>> InteractionPositions;  // and where it is put
  std::vector<engine::Ref<engine::Transform>> CamPositions;          // four mounts; each should look at its first child
  std::vector<engine::Ref<engine::SceneObject>> InstantiatedList;
  engine::SceneEvent OnMissionDone;

  void NextInteraction();  // each mission calls it once, when it is done

  void SetupBulbChange(engine::Ref<RudezeVozuzudMissionBase> interaction) { SetupIndoors(interaction); }
  void SetupWallDrill(engine::Ref<RudezeVozuzudMissionBase> interaction) { SetupIndoors(interaction); }
  void SetupLeafBlowing(engine::Ref<RudezeVozuzudMissionBase> interaction);
  void SetupCameraReposition(engine::Ref<RudezeVozuzudMissionBase> interaction);
  void SetupUnclogPipe(engine::Ref<RudezeVozuzudMissionBase> interaction) { SetupIndoors(interaction); }
  void SetupRestockVendingMachine(engine::Ref<RudezeVozuzudMissionBase> interaction) { SetupIndoors(interaction); }
  void SetupTrashSort(engine::Ref<RudezeVozuzudMissionBase> interaction) { SetupIndoors(interaction); }

  void OnCreated() override;
  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;

 private:
  engine::Routine NextInteractionCRT();
  bool CreateMission(InteractionType type);
  void SetupIndoors(const engine::Ref<RudezeVozuzudMissionBase>& interaction);
  void ShowSet(bool isYard);

  int _currentInteraction = 0;  // the next one to be created
  COMPONENT(RudezeVozuzudCore, GameplayBehaviourBase)
};
