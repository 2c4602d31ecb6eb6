#pragma once

#include <vector>

#include "Engine/Scene/SceneObject.h"
#include "ZidFramework/Core/SafeEvent.h"

class VavaRerivEntityController;
class VavaRerivPlayerBuildLadderController;
class VavaRerivPlayerTrailController;
class VavaRerivStackableHuman;

// Humans on each other's shoulders. They stay for whoever comes next, until somebody has climbed them.
class VavaRerivHumanStack : public engine::Component {
 public:
  int MaxStackedHumans = 5;  // make a ladder

  std::vector<engine::Ref<VavaRerivStackableHuman>> StackableHumansList;  // bottom first
  int FloorIndex = 0;

  int GetCount() const { return static_cast<int>(StackableHumansList.size()); }
  void AddToStack(const engine::Ref<VavaRerivStackableHuman>& human);
  void DropAll(const engine::Ref<engine::SceneObject>& pickupTemplate);
  COMPONENT(VavaRerivHumanStack, engine::Component)
};

// A trigger before a wall, where one runner at a time builds. He climbs from its position.
class VavaRerivLadderBuildArea : public engine::Component {
 public:
  engine::Ref<VavaRerivHumanStack> HumanStack;

  bool AreaOccupied = false;

  void Admit(VavaRerivEntityController& runner);  // or turn him around
  void DestroyLadder(const VavaRerivPlayerTrailController& trailController);

  void OnTriggerEnter(engine::Collider& other) override;
  COMPONENT(VavaRerivLadderBuildArea, engine::Component)
};

// On each runner: hands his humans to a ladder spot, and sends him up if they are enough.
class VavaRerivPlayerBuildLadderController : public engine::Component {
 public:
  SafeEvent<int> OnLadderStackItemCountChanged;  // how many the pile has now
  SafeEvent<> OnLadderBuildFinished;             // the player's only

  void BuildLadder(const engine::Ref<VavaRerivLadderBuildArea>& buildArea);
  void DestroyLadder();

  void OnCreated() override;

 private:
  engine::Routine WaitForLadderBuild();

  engine::Ref<VavaRerivEntityController> _entityController;
  engine::Ref<VavaRerivPlayerTrailController> _trailController;
  engine::Ref<VavaRerivLadderBuildArea> _buildArea;
  bool _isPlayer = false;
  COMPONENT(VavaRerivPlayerBuildLadderController, engine::Component)
};
