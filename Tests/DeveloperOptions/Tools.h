/*
 * Gives the tests a loaded pack, scenes opened by name and taps that act through the real input
 * path, with frames run in between.
 */
#pragma once

#include "Engine/Content/Pack.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Input.h"
#include "Tests/Play.h"
#include "ZidFramework/Play/Replay.h"

// The pack that shows each tool in a scene.
class Tools : public Play {
 protected:
  Tools() { engine::Pack::Get().Open("Tests/Packs/Tools"); }
  ~Tools() override {
    // The world is emptied before the pack is closed, so its objects don't outlive the content
    // they came from.
    engine::World::Get().Reset();
    engine::Pack::Get().Close();
  }

  void Show(const char* scene) {
    OpenWithoutWindow(engine::Pack::Get().FindScene(scene));
    Frames(3);
  }
  void TapAt(float x, float y) {
    engine::Input::Down(0, x, y);
    // Press and release lie in different frames, so code that looks once a frame sees both.
    Frames(2);
    engine::Input::Up(0, x, y);
    Frames(2);
  }
  void Tap(const engine::Ref<engine::Transform>& element, float across = 0.5f) {
    // Opposite corners give the extent; across runs from 0 at the first corner's side to 1 at the
    // other, at half height.
    const auto corners = element->GetObject().Find<engine::Rectangle>()->GetCorners();
    TapAt(engine::Lerp(corners[0].x, corners[2].x, across), (corners[0].y + corners[2].y) / 2);
  }
  void Tap(const char* name) { Tap(At(name)); }
  static engine::Ref<engine::Transform> At(const char* name) { return &engine::FindObject(name)->GetTransform(); }
};
