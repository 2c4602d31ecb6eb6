#pragma once

#include "Engine/Interface/Label.h"
#include "Engine/Scene/Singleton.h"

// Labels and buttons for tools that have no screen of their own. They are asked for anew in each OnLateFrame, and seen
// in that frame. Places are pixels from the top left.
class ImmediateInterface : public engine::Component {
 public:
  static void Label(const engine::Rect& place, const std::string& text, float fontSize, const engine::Color& color);
  static bool Button(const engine::Rect& place, const std::string& text);  // whether it was pressed in this frame

  static engine::Ref<ImmediateInterface> FindInstance();
  void OnLateFrame() override;  // after everybody else's

 private:
  inline static engine::Singleton<ImmediateInterface> _instance;
  engine::Label& Show(const engine::Rect& place, const std::string& text, bool isButton);
  int _shown = 0;
  COMPONENT(ImmediateInterface, engine::Component)
};
