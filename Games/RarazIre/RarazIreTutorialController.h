#pragma once

#include "ZidFramework/Core/GameplayBehaviours.h"
#include "ZidFramework/Core/Singleton.h"

// Shows how to steer until a level has been won, and how to throw until one after the first has.
class RarazIreTutorialController : public GameplayBehaviourBase {
 public:
  inline static Singleton<RarazIreTutorialController> Instance;
  static constexpr const char* PPKey_DidPlayTutorial = "PPKey_DidPlayTutorial_RarazIre";
  static constexpr const char* PPKey_DidPlayTutorialTap = "PPKey_DidPlayTutorialTap_RarazIre";

  engine::Ref<engine::SceneObject> TutorialGestures;
  engine::Ref<engine::SceneObject> TutorialGesturesTap;
  bool UseTutorial = true;
  bool HideOnFirstTouch = true;

  bool DidPlayTutorial = false;
  bool DidPlayTutorialTap = false;

  bool ShouldPlayTutorial() const { return UseTutorial && !DidPlayTutorial; }
  bool ShouldPlayTutorialTap() const { return UseTutorial && !DidPlayTutorialTap; }

  void Setup() override;
  void Unsetup(bool isQuittingGameplay) override;
  void ShowTapTutorial();  // in place of the swipe
  void HideGesture() { TutorialGestures->SetActive(false); }
  void HideGestureTap() { TutorialGesturesTap->SetActive(false); }
  void OnGameWon(int index);

  void SetDidPlayTutorial(bool value);
  void SetDidPlayTutorialTap(bool value);  // never in the first level
  void Load();
  void Save();
  void SaveTap();
  void ClearSave();

  void OnCreated() override;
  COMPONENT(RarazIreTutorialController, GameplayBehaviourBase)
};
