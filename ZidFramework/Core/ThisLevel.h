#pragma once

#include <type_traits>

#include "Engine/Animation/Tween.h"
#include "Engine/Scene/Scene.h"
#include "ZidFramework/Core/Levels.h"

class FollowTargetTransformController;

// There are three ways to end with a level, in this order:
// - a behaviour in the gameplay manager's list has its Unsetup;
// - a component that is of one level whoever made it, like a coin on its way to the counter, is Fleeting;
// - all else that a level starts is handed to ThisLevel by whoever starts it.

// Those that are active when a level ends are told to end at once, so that nothing is left over the start screen.
class Fleeting {
 public:
  virtual void EndWithLevel() = 0;

 protected:
  ~Fleeting() = default;
};

// Whatever is handed to these calls, from anywhere, is stopped, undone or destroyed when the level is taken down:
//
//   void Main::Setup() {
//     ThisLevel::SpawnTemplate();
//     _player = ThisLevel::Spawn(_playerTemplate, _start->GetPosition(), Quaternion::Identity);
//     ThisLevel::Follow(_follower, &_player->GetTransform());
//     ThisLevel::Listen(_input->OnDragPressed, {_player, &Player::Jump});
//   }
//
// What has ended or was destroyed before is passed over. Time scale, physics step and gravity need no call: they always
// go back to what they were before the level's Setup.
namespace ThisLevel {

// ------------------------------------------------------------------------------------------------------------ its data

int GetIndex();  // from 0

// Its record. One of another kind, or none, is logged, and an empty one stands in.
template <class Record>
Record& GetData() {
  if (Record* record = LevelManager::Instance->GetLevelData<Record>()) return *record;
  engine::LogError("Level ", GetIndex() + 1, " has no record of the kind that this game plays");
  static Record empty;
  return empty = Record();
}

// ------------------------------------------------------------------------------------------------------------- objects

// Switched off at the level's end, so that it touches nothing any more, and destroyed.
engine::Ref<engine::SceneObject> Own(const engine::Ref<engine::SceneObject>& object);

// A copy that the level owns, placed as by engine::Copy. Spawn<Player>(...) gives that component of the copy, from its
// root or below.
template <class Root = engine::SceneObject, class... Place>
engine::Ref<Root> Spawn(const engine::Ref<engine::SceneObject>& original, const Place&... place) {
  const engine::Ref<engine::SceneObject> copy = Own(engine::Copy(original, place...));
  if constexpr (std::is_same_v<Root, engine::SceneObject>) {
    return copy;
  } else {
    const engine::Ref<Root> root = copy->FindInChildren<Root>(true);
    if (!root) engine::LogError("The template ", original->Name, " has no ", Root::Describe().name);
    return root;
  }
}
template <class T, class... Place>
requires std::is_base_of_v<engine::Component, T> engine::Ref<T> Spawn(const engine::Ref<T>& original,
                                                                      const Place&... place) {
  const engine::Ref<T> copy = engine::Copy(original, place...);
  Own(&copy->GetObject());
  return copy;
}

// The same of the level's own template, where its record is a LevelDataTemplateSerializable.
template <class Root = engine::SceneObject, class... Place>
engine::Ref<Root> SpawnTemplate(const Place&... place) {
  const engine::Ref<engine::SceneObject> original = GetData<LevelDataTemplateSerializable>().Template;
  if (original) return Spawn<Root>(original, place...);
  engine::LogError("Level ", GetIndex() + 1, " has no template");
  return nullptr;
}

// ----------------------------------------------------------------------------------------------------- what takes time

engine::RoutineHandle Run(const engine::Ref<engine::Component>& host, engine::Routine routine);
engine::RoutineHandle Run(engine::Routine routine);  // goes on when whoever started it is switched off or destroyed
// Stops the one in the handle first, and puts the new one there.
void Rerun(engine::RoutineHandle& handle, const engine::Ref<engine::Component>& host, engine::Routine routine);
engine::Tween Own(const engine::Tween& tween);  // killed where it stands

// In seconds of game time.
engine::Tween After(float seconds, engine::Callback<> call);
void WinAfter(float seconds);
void LoseAfter(float seconds);

// ----------------------------------------------------------------------------------------------------------- listeners

engine::Ref<engine::Object> GetLifetime();  // an owner for callbacks: it is destroyed when the level ends

// To a SafeEvent or a scene event, whose owner may be gone by the end. Each call adds a listener.
template <class Event>
void Listen(Event& event, typename Event::Listener listener) {
  event.AddListener({GetLifetime().Get(), [listener](auto&&... arguments) { listener(arguments...); }});
}

// ------------------------------------------------------------------------------------------------------ what is undone

void AtEnd(engine::Callback<> undo);  // the last one first

// As they are now, so say it before changing them.
void Restore(const engine::Ref<engine::Transform>& transform);  // its parent, and its place and size there
template <class Owner, class T, class Value>
void Restore(const Owner& owner, Value T::*field) {  // Restore(Camera, &engine::Camera::FieldOfView)
  T* target = &*owner;
  AtEnd({target, [target, field, value = target->*field] { target->*field = value; }});
}
void RestoreCamera();  // the main one: as Restore does, and how much it sees

// At the end the follower has no target, and what it moves is back where it is now.
void Follow(const engine::Ref<FollowTargetTransformController>& follower, const engine::Ref<engine::Transform>& target);

// On now, off at the end.
void Show(const engine::Ref<engine::SceneObject>& object);
void Show(const engine::Ref<engine::Component>& canvas);  // or any other component
// For so many seconds in the levels up to this index; hidden in later ones. None is fine.
void ShowHint(const engine::Ref<engine::SceneObject>& hint, int lastLevelIndex, float seconds);

bool HasJustEnded();  // what is destroyed now goes with the level: nobody has broken it

// -------------------------------------------------------------------------------------------- for the gameplay manager

void Begin();
void End();

}  // namespace ThisLevel
