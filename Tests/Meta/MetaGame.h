/*
 * Opens a pack before a test builds its scene and offers shorthands that reach components,
 * transforms and label texts. The lookups dereference what they find at once, so they suit only
 * objects that the scene is known to hold.
 */
#pragma once

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Input.h"
#include "Tests/Core/Game.h"

// A game with the stock templates at hand.
class MetaGame : public Game {
 protected:
  MetaGame() { engine::Pack::Get().Open("Tests/Packs/Meta"); }
  ~MetaGame() override {
    // The world is emptied before the pack closes, so no scene object outlives the pack.
    engine::World::Get().Reset();
    engine::Pack::Get().Close();
  }

  template <class T>
  static T& Get(const char* object) {
    return *engine::FindObject(object)->template Find<T>();
  }
  template <class T>
  static T& Get() {
    return *engine::FindInScenes<T>();
  }
  static engine::Transform& At(const char* object) { return engine::FindObject(object)->GetTransform(); }
  static const std::string& TextOf(const char* path) {
    return engine::FindObject("Screen")->GetTransform().FindChild(path)->GetObject().Find<engine::Label>()->Text;
  }
  // Everything that went wrong since, to stand in a failure.
  std::string TakeFaults() {
    std::string faults;
    for (const engine::LogRecord::Line& line : Logged.Lines)
      if (line.level != engine::LogLevel::Info) faults += line.text + "\n";
    Logged.Lines.clear();
    return faults;
  }
};
