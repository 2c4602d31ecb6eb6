/*
 * Builds a level's cubes, keeps the clock that turns timestamps into beats, and ends the level in
 * defeat or victory. Setup loads the data and leaves everything waiting; the end of the countdown
 * then starts music and clock together. From there CustomUpdate advances the timer, SetTimer
 * compares it with the next timestamp of each hurdle kind, and the listeners of that kind are
 * told. The clock adds up frame steps and doesn't read the music's position, so the two must
 * start, pause and resume together.
 */
#include "Games/RiradaDov/RiradaDovGameManager.h"

#include "Engine/Math/Random.h"
#include "Engine/Scene/Time.h"
#include "Games/RiradaDov/RiradaDovDressing.h"
#include "Games/RiradaDov/RiradaDovPlayerController.h"
#include "Games/RiradaDov/RiradaDovTrack.h"
#include "ZidFramework/Core/Finding.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/Lists.h"
#include "ZidFramework/Core/ThisLevel.h"
#include "ZidFramework/Core/Utilities.h"
#include "ZidFramework/Meta/StartCountdownView.h"

using namespace engine;

namespace {

// A cross-cast from the interface to the component that implements it. Anything that isn't a
// component gives null, which InformHurdleListeners skips.
Ref<Component> AsComponent(IRiradaDovBeatListener* listener) { return dynamic_cast<Component*>(listener); }

}  // namespace

DESCRIBE(RiradaDovGameManager,
         FIELDS(_cubeTemplate, _playerController, _slowdownDuration, _slowTimeScale, _countdownSounds, _gameOverSound,
                _currencyMeshList, _palleteSwapper),
         OPERATIONS(GameOver, GameWon))

void RiradaDovGameManager::OnCreated() { BecomeInstance(Instance, this); }

void RiradaDovGameManager::OnFirstFrame() {
  StartCountdownView::Instance->OnCountdownEnd.AddListener({this, &Self::StartGame});
  StartCountdownView::Instance->OnTimerChanged.AddListener({this, &Self::CountdownChanged});
}

int RiradaDovGameManager::GetTrackWidth() const {
  return ThisLevel::GetData<RiradaDovLevelDataSerializable>().TrackWidth;
}
int RiradaDovGameManager::GetTrackLength() const {
  return ThisLevel::GetData<RiradaDovLevelDataSerializable>().TrackLength;
}

void RiradaDovGameManager::Setup() {
  Super::Setup();
  _gameStarted = IsDead = false;
  // Has to precede the spawning below, or it would wipe out whatever the new cubes register.
  ResetHurdleInfo();
  const auto& level = ThisLevel::GetData<RiradaDovLevelDataSerializable>();
  _palleteSwapper->SetPallete(level.ColorPallete);

  _hurdleTimeStamps = level.HurdleTimestamps;
  if (_hurdleTimeStamps.size() < NumberOfHurdleTypes) LogError("The level needs timestamps for both kinds of hurdle");
  // SetTimer and the log below index both kinds without checking, so this must come before them. A
  // missing list becomes an empty one, which simply gives no beats.
  _hurdleTimeStamps.resize(NumberOfHurdleTypes);
  LogInfo("Timestamps: ", _hurdleTimeStamps[0].Timestamps.size(), " kicks, ", _hurdleTimeStamps[1].Timestamps.size(),
          " snares");
  SetTimer(0);

  const MaterialSet look = GetDefaultMaterials();
  for (const auto& cube : level.CubeInfoList)
    ThisLevel::Spawn<RiradaDovTrackObstacle>(_cubeTemplate, cube.Position, Quaternion::Identity)
        ->Initialize(cube, look, _currencyMaterial);
  _notes = level.NotesSO ? level.NotesSO->Notes : std::vector<AudioSFXData>();
  GetMusic().Stop();
  GetMusic().Clip = level.Melody;
}

// The music waits with the clock, or the cubes would be off the beat ever after.
void RiradaDovGameManager::Pause() {
  Super::Pause();
  if (_gameStarted && !IsDead) GetMusic().Pause();
}

void RiradaDovGameManager::Resume() {
  Super::Resume();
  // Before the countdown ends nothing has played yet, and after death the music was stopped for
  // good; without this test, resuming would start the melody in either case.
  if (_gameStarted && !IsDead) GetMusic().Play();
}

void RiradaDovGameManager::Unsetup(bool isQuittingGameplay) {
  Super::Unsetup(isQuittingGameplay);
  // GetMusic dereferences the audio manager unchecked, so its absence during teardown has to be
  // caught here.
  if (AudioManager::Instance) GetMusic().Stop();
}

void RiradaDovGameManager::CountdownChanged(int index) {
  // The index counts down while the sounds are listed in playing order: with three sounds, 2 plays
  // the first and 0 the last. A higher index stays silent.
  const auto step = std::ssize(_countdownSounds) - index - 1;
  if (step >= 0 && index >= 0) _countdownSounds[step].Play();
}

void RiradaDovGameManager::StartGame() {
  _gameStarted = true;
  GetMusic().Play();
}

void RiradaDovGameManager::CustomUpdate() {
  if (_gameStarted) SetTimer(_timer + Time::Step);
}

// Looks only at the next timestamp of each kind, which is why the lists must ascend. If two kicks
// fall within one frame, the second is given on the next call.
void RiradaDovGameManager::SetTimer(float seconds) {
  _timer = seconds;
  for (int kind = 0; kind < NumberOfHurdleTypes; ++kind) {
    const std::vector<float>& times = _hurdleTimeStamps[kind].Timestamps;
    int& beat = _beatIndeces[kind];
    if (beat >= std::ssize(times) || _timer < times[beat]) continue;
    LogInfo(kind == 0 ? "Kick" : "Snare", " index: ", beat, " at timestamp ", times[beat]);
    // Counted before the listeners are told, because InformHurdleListeners passes on this very
    // counter and the first beat has to arrive as 1.
    ++beat;
    InformHurdleListeners(kind);
  }
}

void RiradaDovGameManager::AddHurdleListener(IRiradaDovBeatListener* listener, Hurdle hurdle) {
  // Duplicates aren't filtered: a listener added twice hears each beat twice, though one removal
  // takes out both entries.
  _hurdleListeners[static_cast<int>(hurdle)].push_back(AsComponent(listener));
}

void RiradaDovGameManager::RemoveHurdleListener(IRiradaDovBeatListener* listener, Hurdle hurdle) {
  std::erase(_hurdleListeners[static_cast<int>(hurdle)], AsComponent(listener));
}

bool RiradaDovGameManager::ContainsHurdleListener(IRiradaDovBeatListener* listener, Hurdle hurdle) const {
  return std::ranges::count(_hurdleListeners[static_cast<int>(hurdle)], AsComponent(listener)) > 0;
}

void RiradaDovGameManager::InformHurdleListeners(int hurdleIndex) {
  // Walks over a copy, since a listener may add or remove entries while it handles the beat, which
  // would invalidate the iteration.
  for (const Ref<Component>& listener : std::vector(_hurdleListeners.at(hurdleIndex)))
    if (listener) dynamic_cast<IRiradaDovBeatListener&>(*listener).BeatHappened(_beatIndeces[hurdleIndex]);
}

void RiradaDovGameManager::ResetHurdleInfo() {
  _beatIndeces = {};
  _hurdleListeners = {};
}

void RiradaDovGameManager::PlayNote(int index) {
  if (!HasIndex(_notes, index)) return LogError("The level has no note ", index);
  _notes[index].Play();
}

Ref<Mesh> RiradaDovGameManager::GetRandomCurrencyMesh() const {
  if (_currencyMeshList.empty()) return nullptr;
  return ListUtilityZid::GetAtRandomIndex(_currencyMeshList);
}

// GetDefaultMaterials asks for the last set, which is index -1 when there are none; that ends in
// an empty set here.
RiradaDovGameManager::MaterialSet RiradaDovGameManager::GetCubeMaterials(int index) const {
  return HasIndex(_obstacleMaterials, index) ? _obstacleMaterials[index].Materials : MaterialSet();
}

void RiradaDovGameManager::GameOver() {
  // Several cubes may report the same crash, and only the first report during play counts.
  if (IsDead || !GameplayManager::Instance->IsInGameplay()) return;
  IsDead = true;
  _playerController->Die();
  GetMusic().Stop();
  _gameOverSound.Play();
  ThisLevel::Run(this, GameOverSlowDown());
}

Routine RiradaDovGameManager::GameOverSlowDown() {
  Time::Scale = _slowTimeScale;
  // The steps are in slowed time, so the limit is scaled as well: 2 seconds at a scale of 0.25 end
  // after 0.5 of game time, which is 2 real seconds.
  for (float t = 0; t < _slowdownDuration * _slowTimeScale; t += Time::Step) co_await NextFrame();
  // The scale is global and would otherwise slow down whatever follows the level.
  Time::Scale = 1;
  GameplayManager::Instance->GameOver();
}

void RiradaDovGameManager::GameWon() {
  GetMusic().Stop();
  GameplayManager::Instance->GameWon();
}

DESCRIBE(RiradaDovGameManager::CubeMaterialsList, FIELDS(Materials))
