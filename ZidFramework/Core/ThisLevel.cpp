/*
 * Remembers what the running level starts, changes or spawns, and takes it back when the level
 * ends. The calls that hand something over add to one shared set of lists; End tells the Fleeting
 * components first, then empties the lists and lets Release work through them in a fixed order.
 * Begin has to run before the level changes time scale, physics step or gravity, because it notes
 * the values to return to.
 */
#include "ZidFramework/Core/ThisLevel.h"

#include "Engine/Physics/Physics.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/World.h"
#include "ZidFramework/Core/FollowTargetTransformController.h"
#include "ZidFramework/Core/GameplayManager.h"

namespace ThisLevel {

using namespace engine;

namespace {

struct Belongings {
  Ref<Object> lifetime;
  std::vector<RoutineHandle> routines;
  std::vector<Tween> tweens;
  std::vector<Callback<>> undos;
  std::vector<Ref<SceneObject>> objects;

  bool IsEmpty() const { return !lifetime && routines.empty() && tweens.empty() && undos.empty() && objects.empty(); }
};

PerRun<Belongings> belongings;
PerRun<long long> lastFrame;  // by which what the last level left is destroyed

// A level may fire thousands of shots: those that are gone make room before the list grows.
template <class Handle>
const Handle& Remember(std::vector<Handle>& list, const Handle& handle) {
  // Sweeps only when the list is full. If 6 of 8 are gone, the 2 left keep the room they have; if
  // none is gone, there is room for 16 next.
  if (list.size() == list.capacity()) {
    std::erase_if(list, [](const Handle& kept) { return !kept; });
    list.reserve(2 * list.size());
  }
  list.push_back(handle);
  return handle;
}

// Objects go last: a camera that rides on one has left it by then.
void Release(const Belongings& ended) {
  GameplayManager& manager = *GameplayManager::Instance;
  // First, so that the level's listeners no longer hear what the steps below set off.
  if (ended.lifetime) Object::End(ended.lifetime.Get());
  for (const RoutineHandle& routine : ended.routines) manager.StopRoutine(routine);
  for (const Tween& tween : ended.tweens) tween.Kill();
  // Backwards, so that the oldest note wins: if a field was noted at 60 and later at 40, 40 is
  // written first and 60 last.
  for (auto undo = ended.undos.rbegin(); undo != ended.undos.rend(); ++undo) World::Guard(manager, *undo);
  for (const Ref<SceneObject>& object : ended.objects) {
    if (object) object->SetActive(false);
    // Asked again, because switching it off may have destroyed it.
    if (object) Destroy(object);
  }
}

}  // namespace

int GetIndex() { return LevelManager::Instance->GetCurrentLevelIndex(); }

Ref<SceneObject> Own(const Ref<SceneObject>& object) { return Remember(belongings->objects, object); }
Tween Own(const Tween& tween) { return Remember(belongings->tweens, tween); }

RoutineHandle Run(const Ref<Component>& host, Routine routine) {
  // Taken before the routine starts, since its first stretch may end the level. The reference is
  // then empty, and the handle must not land in the lists of the next level.
  const Ref<Object> level = GetLifetime();
  const RoutineHandle handle = host->StartRoutine(std::move(routine));
  if (level) return Remember(belongings->routines, handle);
  GameplayManager::Instance->StopRoutine(handle);  // its first words took the level down
  return nullptr;
}

RoutineHandle Run(Routine routine) { return Run(GameplayManager::Instance.Get(), std::move(routine)); }

void Rerun(RoutineHandle& handle, const Ref<Component>& host, Routine routine) {
  host->StopRoutine(handle);
  // Left empty if the new routine ended the level at once.
  handle = Run(host, std::move(routine));
}

Tween After(float seconds, Callback<> call) { return Own(engine::After(seconds, std::move(call))); }
// As the level owns the tween, a win or loss still pending when it ends never reaches the next
// level.
void WinAfter(float seconds) {
  ThisLevel::After(seconds, {GameplayManager::Instance.Get(), &GameplayManager::GameWon});
}
void LoseAfter(float seconds) {
  ThisLevel::After(seconds, {GameplayManager::Instance.Get(), &GameplayManager::GameOver});
}

Ref<Object> GetLifetime() {
  // Made on first use, and again after each release.
  if (!belongings->lifetime) belongings->lifetime = Make<DataAsset>();
  return belongings->lifetime;
}

void AtEnd(Callback<> undo) { belongings->undos.push_back(std::move(undo)); }

void Restore(const Ref<Transform>& transform) {
  AtEnd({transform.Get(), [transform, parent = transform->GetParent(), position = transform->GetLocalPosition(),
                           rotation = transform->GetLocalRotation(), scale = transform->GetLocalScale()] {
           // The parent comes first, because the values below are relative to it.
           if (transform->GetParent() != parent) transform->SetParent(parent);
           transform->SetLocalPosition(position);
           transform->SetLocalRotation(rotation);
           transform->SetLocalScale(scale);
         }});
}

void RestoreCamera() {
  const Ref<Camera> camera = Camera::GetMain();
  if (!camera) return;
  Restore(&camera->GetTransform());
  Restore(camera, &Camera::FieldOfView);
  Restore(camera, &Camera::OrthographicSize);
}

void Follow(const Ref<FollowTargetTransformController>& follower, const Ref<Transform>& target) {
  // Noted before the target is set. As undoing runs backwards, the follower loses its target first
  // and can't pull the transform away again once it is back.
  Restore(follower->CameraTransform);
  follower->SetTarget(target);
  AtEnd({follower.Get(), [follower] { follower->SetTarget(nullptr); }});
}

void Show(const Ref<SceneObject>& object) {
  object->SetActive(true);
  AtEnd({object.Get(), [object] { object->SetActive(false); }});
}

void Show(const Ref<Component>& canvas) {
  canvas->SetEnabled(true);
  AtEnd({canvas.Get(), [canvas] { canvas->SetEnabled(false); }});
}

void ShowHint(const Ref<SceneObject>& hint, int lastLevelIndex, float seconds) {
  if (!hint) return;
  // With a last index of 2, the levels 0, 1 and 2 show the hint, and from 3 on it is hidden.
  if (GetIndex() > lastLevelIndex) return hint->SetActive(false);
  Show(hint);
  ThisLevel::After(seconds, {hint.Get(), [hint] { hint->SetActive(false); }});
}

void Begin() {
  // A scale of 0 would leave the game standing still when it is put back, so 1 is noted instead.
  const float scale = Time::Scale > 0 ? Time::Scale : 1;
  AtEnd({GameplayManager::Instance.Get(), [scale, step = Time::PhysicsStep, gravity = Physics::Gravity] {
           // A paused game keeps its scale, so that ending a level doesn't set it going.
           if (!IsGamePaused()) Time::Scale = scale;
           Time::PhysicsStep = step;
           Physics::Gravity = gravity;
         }});
}

// End in frame 100 stores 101, so this holds for the rest of that frame and all of the next.
bool HasJustEnded() { return Time::Frame <= *lastFrame; }

void End() {
  *lastFrame = Time::Frame + 1;
  for (const Ref<Fleeting>& fleeting : FindAllInScenes<Fleeting>())
    World::Guard(*GameplayManager::Instance, [&] {
      // One that ended earlier in this loop may have destroyed it.
      if (fleeting) fleeting->EndWithLevel();
    });
  // What is switched off may leave something behind in its turn, but not for ever.
  constexpr int kRounds = 8;
  // The lists are emptied before their contents are released, so whatever is handed over meanwhile
  // lands in fresh ones and waits for the next round.
  for (int round = 0; round < kRounds && !belongings->IsEmpty(); ++round) Release(std::exchange(*belongings, {}));
}

}  // namespace ThisLevel
