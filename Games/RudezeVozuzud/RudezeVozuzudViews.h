#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/SceneEvent.h"
#include "Games/RudezeVozuzud/RudezeVozuzudLevel.h"

// The texts of both views may be keys of words.

// The checklist: slides in between the chores, and out at a touch.
class RudezeVozuzudUIController : public engine::Component {
 public:
  engine::SceneEvent OnStruck;  // a line, for its sound
  engine::Ref<engine::Rectangle> Todolist;
  engine::Ref<engine::SceneObject> ListHolder;
  engine::Ref<engine::SceneObject> InteractionTemplate;  // one line
  std::vector<engine::Ref<engine::RichLabel>> ThingsList;
  std::vector<std::string> ThingsText;  // for each type

  void PopulateList(const std::vector<LevelDataSerializable_RudezeVozuzud::InteractionType>& interactions);
  void ShowList();
  void HideList();
  bool IsListInView() const { return Todolist->GetTransform().GetLocalPosition().x > kAway; }
  void UpdateList(int crossNr);
  void ClearList();
  engine::Routine ShowHide();
  engine::Routine CrossCRT(int i);
  static engine::Routine WaitForTouch();  // in game time, so that touches in a pause don't count

 private:
  static constexpr float kAway = -1500;

  void SlideTo(float x);

  bool _isShown = false;
  COMPONENT(RudezeVozuzudUIController, engine::Component)
};

// Explains each chore in one of the levels.
class RudezeVozuzudTutorial : public engine::Component {
 public:
  struct TutorialData {
    LevelDataSerializable_RudezeVozuzud::InteractionType TutName{};  // for the reader: its place in the list counts
    engine::Ref<engine::SceneObject> TutObject;
    int TutLvlDisplay = 0;  // the level's number, from 1
    float TutTime = 0;      // seconds
    std::string TutText;
    RECORD(TutorialData)
  };

  bool EnableTutorials = false;
  std::vector<TutorialData> TutData;  // for each type
  engine::Ref<engine::RichLabel> TutText;
  engine::Ref<engine::SceneObject> TextObj;

  void GetTutPlaying(int tutNr, int lvlNr);
  void Hide();

 private:
  engine::Routine TutTimeCRT(float time);

  engine::Ref<engine::SceneObject> _currentTut;
  COMPONENT(RudezeVozuzudTutorial, engine::Component)
};
