#pragma once

#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"
#include "ZidFramework/Core/SafeEvent.h"
#include "ZidFramework/Core/Singleton.h"

// How much of the store the camera shows in this level.
class RozadOdodovuLevelCameraData : public engine::Component {
 public:
  float CameraOrthoSize = 20;  // half the height of the view, in metres
  COMPONENT(RozadOdodovuLevelCameraData, engine::Component)
};

// A clock that runs from the level's creation, in every state of the game.
class RozadOdodovuTimetable {
 public:
  // One frame further: announces, in list order, the entries whose time it passes.
  template <class Entry, class Announce>
  void Advance(const std::vector<Entry>& entries, float Entry::*time, Announce announce) {
    _currentLevelTime += engine::Time::Step;
    for (const Entry& entry : entries)
      if (_oldLevelTime <= entry.*time && entry.*time < _currentLevelTime) announce(entry);
    _oldLevelTime = _currentLevelTime;
  }

 private:
  float _oldLevelTime = 0;
  float _currentLevelTime = 0;
};

// When the level's customers come, and what for.
class RozadOdodovuLevelCustomerData : public engine::Component {
 public:
  struct CustomerData {
    float EntranceTime = 0;                 // seconds
    std::vector<std::string> ActivityList;  // categories of places, in the order of the visit
    RECORD(CustomerData)
  };

  SafeEvent<CustomerData> OnCustomerRequested;

  int GetCustomerCount() const { return static_cast<int>(_customerDataList.size()); }
  int GetActivityIDCount(const std::string& id) const;

  void OnFrame() override;

 private:
  std::vector<CustomerData> _customerDataList;
  RozadOdodovuTimetable _timetable;
  COMPONENT(RozadOdodovuLevelCustomerData, engine::Component)
};

// When the level's chores turn up.
class RozadOdodovuLevelTaskData : public engine::Component {
 public:
  struct TaskData {
    std::string Category;
    float ActivationTime = 0;  // seconds
    RECORD(TaskData)
  };

  SafeEvent<std::string> OnTaskRequested;  // the category

  int GetTaskDataCount() const { return static_cast<int>(_taskDataList.size()); }

  void OnFrame() override;

 private:
  std::vector<TaskData> _taskDataList;
  RozadOdodovuTimetable _timetable;
  COMPONENT(RozadOdodovuLevelTaskData, engine::Component)
};

// What all levels have in common: the door, and the areas to stand about in.
class RozadOdodovuStoreContentController : public engine::Component {
 public:
  inline static Singleton<RozadOdodovuStoreContentController> Instance;

  engine::Ref<engine::Transform> ExitTransform;  // everybody comes and goes here

  engine::Vector3 GetRandomNavmeshPoint() const;
  void CacheNewRandomNavmeshPoint() { _lastRandomPoint = GetRandomNavmeshPoint(); }

  void OnDrawLines() override;

 private:
  std::vector<engine::Ref<engine::Transform>> _transformRectsForRandomPointList;  // boxes, by position and scale
  engine::Vector3 _lastRandomPoint;
  COMPONENT(RozadOdodovuStoreContentController, engine::Component)
};

// They are switched off too, or a level that is set up in the same frame would find them.
template <class Person>
void RozadOdodovuDestroyAll() {
  for (const engine::Ref<Person>& person : engine::FindAllInScenes<Person>()) {
    person->GetObject().SetActive(false);
    engine::Destroy(&person->GetObject());
  }
}
