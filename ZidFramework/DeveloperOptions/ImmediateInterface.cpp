/*
 * Shows text and buttons that are asked for frame by frame, using a pool of plates kept between
 * frames. Label and Button claim the next plate through Show, which makes a new one when the pool
 * has run out, and _shown counts the claims. OnLateFrame hides the plates that nobody claimed and
 * sets the count back to 0, so it has to run after the callers.
 */
#include "ZidFramework/DeveloperOptions/ImmediateInterface.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Screen.h"

using namespace engine;

DESCRIBE(ImmediateInterface, ORDER(1000))

Ref<ImmediateInterface> ImmediateInterface::FindInstance() {
  const Ref<SceneObject> object = NewObject("ImmediateInterface");
  KeepAcrossScenes(object);
  const Ref<Canvas> canvas = object->Add<Canvas>();
  canvas->ReferenceSize = {};
  canvas->SortingOrder = 1000;
  canvas->Fit();
  return object->Add<ImmediateInterface>();
}

Label& ImmediateInterface::Show(const Rect& place, const std::string& text, bool isButton) {
  // Plates are reused by index: with 3 made and _shown at 3, a fourth is added, and the next frame
  // finds it ready.
  if (_shown == GetTransform().GetChildCount()) {
    const Ref<SceneObject> plate = NewObject("Plate", &GetTransform());
    plate->Add<Rectangle>()->SetAnchor({{0, 1}, {0, 1}});
    plate->Add<Image>()->Color = Color(0.1f, 0.12f, 0.2f, 0.85f);
    const Ref<SceneObject> words = NewObject("Words", &plate->GetTransform());
    words->Add<Rectangle>()->FillAnchor({{0, 0}, {1, 1}});
    words->Add<engine::Label>();
  }
  SceneObject& plate = GetTransform().GetChildren()[_shown++]->GetObject();
  plate.SetActive(true);
  // Places count downwards from the top edge, while the interface's y runs upwards.
  plate.Find<Rectangle>()->SetPosition({place.x, -place.y});
  plate.Find<Rectangle>()->SetSize(place.Size());
  plate.Find<Image>()->SetEnabled(isButton);
  engine::Label& label = *plate.FindInChildren<engine::Label>();
  label.Text = text;
  label.Alignment = isButton ? TextAlignment::Center : TextAlignment::TopLeft;
  return label;
}

void ImmediateInterface::Label(const Rect& place, const std::string& text, float fontSize, const Color& color) {
  engine::Label& label = _instance->Show(place, text, false);
  label.FontSize = fontSize;
  label.Color = color;
}

bool ImmediateInterface::Button(const Rect& place, const std::string& text) {
  engine::Label& label = _instance->Show(place, text, true);
  label.FontSize = place.height / 2;
  label.Color = Color::White;
  const Vector2 pointer = Input::GetMousePosition();
  // The pointer's y counts from the bottom: on a screen 1080 high, a pointer at 1000 is 80 from
  // the top.
  return Input::IsMousePressed(0) && place.Contains({pointer.x, static_cast<float>(Screen::Height) - pointer.y});
}

void ImmediateInterface::OnLateFrame() {
  for (int i = std::exchange(_shown, 0); i < GetTransform().GetChildCount(); ++i)
    GetTransform().GetChildren()[i]->GetObject().SetActive(false);
}
