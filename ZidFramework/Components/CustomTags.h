#pragma once

#include <string>
#include <vector>

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

class State;

// Something by whose presence others are shown.
class CustomTagSource : public engine::Component {
 public:
  const std::string& GetCustomTag() const { return _customTag; }

 private:
  std::string _customTag;
  COMPONENT(CustomTagSource, engine::Component)
};

// Shows groups of objects while one of their tags is in the level, and hides the others.
class CustomTagObjectActiveController : public GameplayBehaviourBase {
 public:
  struct CustomTagObjectData {
    std::vector<std::string> TagsRequiredList;  // one of them is enough
    std::vector<engine::Ref<engine::SceneObject>> ObjectList;

    void SetActive(bool value) const;
    RECORD(CustomTagObjectData)
  };

  inline static Singleton<CustomTagObjectActiveController> Instance;

  void Setup() override { Apply(); }
  void Unsetup(bool isQuittingGameplay) override;
  void OnCreated() override;

 private:
  void OnGameStateChanged(engine::Ref<State> lastState, engine::Ref<State> newState);
  engine::Routine ApplyCRT();
  void Apply();

  std::vector<CustomTagObjectData> _tagObjectDataList;
  COMPONENT(CustomTagObjectActiveController, GameplayBehaviourBase)
};
