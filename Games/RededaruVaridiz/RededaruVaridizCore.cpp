/*
 * Builds the level from its template, joins the player to joystick and camera, and keeps the music
 * in step with pauses. Setup destroys a level that is still held before it spawns the next, while
 * Stop and Unsetup both let go of the camera.
 */
#include "Games/RededaruVaridiz/RededaruVaridizCore.h"

#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/InputManagers.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(LevelDataSerializable_RededaruVaridiz, FIELDS(LevelTemplate, Laps))
DESCRIBE(LevelDataSO_RededaruVaridiz, FIELDS(LevelDataSerializable))

DESCRIBE(RededaruVaridiz_LevelData, FIELDS(Player, PlayerController, LvlMusic, OffsetPlayTime))

Routine RededaruVaridiz_LevelData::MusicOffsetStarter() {
  co_await Seconds(OffsetPlayTime);
  if (LvlMusic) LvlMusic->Play();
}

void RededaruVaridiz_LevelData::StopMusic() {
  // The delayed start has to be stopped too, or music still waiting for its offset would begin
  // after the stop.
  StopRoutines("MusicOffsetStarter");
  if (LvlMusic) LvlMusic->Stop();
}

DESCRIBE(RededaruVaridiz_Core, FIELDS(MenuBackground, Camera, Joystick))

void RededaruVaridiz_Core::OnFirstFrame() {
  // An instance that is already stored keeps its place.
  if (!Instance.GetStored()) Instance = this;
}

void RededaruVaridiz_Core::Setup() {
  if (_level) Destroy(&_level->GetObject());
  // A pause left over from the last level must not let Resume start the new level's music.
  _isMusicPaused = false;
  const Ref<SceneObject> original = ThisLevel::GetData<LevelDataSerializable_RededaruVaridiz>().LevelTemplate;
  if (!original) return LogError("Level ", ThisLevel::GetIndex() + 1, " has no template");
  _level = ThisLevel::Spawn<RededaruVaridiz_LevelData>(original, &GetTransform());
  _level->PlayerController->Joystick = Joystick;
  Player = _level->Player;
  PlayerAnimationController = _level->PlayerController->AnimationController;
  MenuBackground->SetActive(false);
  ThisLevel::Restore(Camera->CameraTransform);
  SetPlayerOnCamera(true);
}

void RededaruVaridiz_Core::SetPlayerOnCamera(bool on) {
  Camera->SetEnabled(on);
  Camera->SetTarget(on ? Player : nullptr);
}

// The music waits with the warrior, or the formations would be off the beat ever after.
void RededaruVaridiz_Core::Pause() {
  // Only music that is really playing is marked as paused, so Resume can't start a track early
  // that is still waiting for its offset.
  if (!_level || !_level->LvlMusic || !_level->LvlMusic->IsPlaying()) return;
  _level->LvlMusic->Pause();
  _isMusicPaused = true;
}

void RededaruVaridiz_Core::Resume() {
  // Clearing the mark as it is read makes a second Resume do nothing.
  if (std::exchange(_isMusicPaused, false) && _level) _level->LvlMusic->Play();
}

void RededaruVaridiz_Core::Stop() {
  SetPlayerOnCamera(false);
  if (_level) _level->StopMusic();
}

void RededaruVaridiz_Core::Unsetup(bool isQuittingGameplay) {
  MenuBackground->SetActive(true);
  SetPlayerOnCamera(false);
}
