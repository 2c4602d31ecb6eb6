#pragma once

#include <deque>

#include "Engine/Audio/AudioSource.h"
#include "Engine/Rendering/Renderer.h"
#include "ZidFramework/Meta/AudioManager.h"

class DozeVodeveAbstractHordeLeader;

// The strongest leader in its trigger lowers the flag and raises his own, while the houses take on his style. Then it
// is his, and sends him stickmen.
class DozeVodeveVillageController : public engine::Component {
 public:
  using Leader = DozeVodeveAbstractHordeLeader;
  struct GOList {
    std::vector<engine::Ref<engine::SceneObject>> Objects;
    RECORD(GOList)
  };

  engine::Vector3 GetPosition() const { return GetTransform().GetPosition(); }
  engine::Ref<Leader> GetLeader() const;  // the owner; none while the flag isn't up
  const engine::Ref<Leader>& GetLeaderInside() const { return _currentHordeLeaderInside; }
  int GetStickmenInside() const;
  float GetFlagProgress() const { return _flagProgress; }
  void SetFlagProgress(float value);
  float GetMyWaitTime(const Leader& leader) const;  // seconds that his capture takes
  void StopFlagRise() { StopRoutine(_flagRoutine); }
  void Stop();  // for good

  static float CubicEaseIn(float x);
  static float CountManipulationFunction(float x) { return x; }
  static void SetMaterialToRenderer(engine::Renderer& renderer,
                                    const engine::Ref<engine::Material>& material);  // the last

  void OnFirstFrame() override;
  void OnFrame() override;
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;

 private:
  struct HouseInfo {
    engine::Ref<engine::SceneObject> Object;
    std::size_t Index;  // in its style's list
  };

  void SwitchLeader();
  void PlayFlagSound(bool isOn);
  engine::Routine CaptureCRT(float half);
  engine::Routine ResumeCRT(float half);
  engine::Routine RaiseCRT(float t, float half);
  void SwapHouse();
  void FinishRaising();
  engine::Routine ProduceCRT(engine::Ref<Leader> leader);

  std::vector<GOList> _villageList;  // the same houses in each style; the first is that of a free village
  int _stickmenProducedOnTakeover = 5;
  float _baseTakeoverTime = 10;  // seconds for one stickman; two take half
  AudioSFXData _conquerSound;
  engine::Ref<engine::AudioSource> _flagAudioSource;  // while the player captures
  float _minPitch = 1;                                // with the flag down
  float _maxPitch = 2;
  engine::Ref<engine::SceneObject> _neutralStickmanTemplate;
  float _waitTimeBetweenSpawns = 1;                    // seconds
  engine::Ref<engine::Transform> _stickmanSpawnPoint;  // they appear 3 m above it
  float _flagRisePrecision = 0.001f;                   // so near to 1, the flag is up
  engine::Ref<engine::Transform> _flagTransform;
  engine::Ref<engine::Renderer> _flagRenderer;
  engine::Vector3 _minFlagPos;  // local
  engine::Vector3 _maxFlagPos;

  engine::Ref<Leader> _currentHordeLeaderInside;                // who holds the capture
  engine::Ref<Leader> _currentHordeLeaderProgress;              // whose colour the flag shows
  std::vector<engine::Ref<Leader>> _currentHordeLeadersInside;  // as they came
  float _flagProgress = 1;
  bool _canSpawn = false;  // the flag was changed, and its stickmen are still to come
  int _newVillage = 0;     // the style whose number of houses paces the swaps
  int _currentHouseIndex = 0;
  std::deque<HouseInfo> _housesQueue;  // those that are seen, the oldest first
  engine::RoutineHandle _flagRoutine;
  COMPONENT(DozeVodeveVillageController, engine::Component)
};

// A house that springs up whenever it is shown.
class DozeVodeveHouseController : public engine::Component {
 public:
  void OnCreated() override { _scale = GetTransform().GetLocalScale(); }
  void OnEnabled() override;

 private:
  float _animationLength = 1;  // seconds
  AudioSFXData _popSound;

  engine::Vector3 _scale;
  COMPONENT(DozeVodeveHouseController, engine::Component)
};
