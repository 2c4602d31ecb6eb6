#pragma once

#include <string>
#include <vector>

#include "Engine/Interface/Label.h"
#include "Engine/Interface/Pointer.h"
#include "Engine/Interface/Rectangle.h"

namespace engine {

// What a player can use. It shows by itself, with all below it, whether it is pressed or can't be used now.
class Widget : public Component {
 public:
  bool Interactable = true;
  Ref<Graphic> Face;                                // its main graphic; filled with the first on the object
  engine::Color PressedColor{0.85f, 0.85f, 0.85f};  // multiplied with all colours while it is pressed
  engine::Color DisabledColor{0.6f, 0.6f, 0.65f};
  float PressedScale = 0.94f;

  bool CanBeUsed() const;  // interactable, running, and no canvas group above says otherwise
  bool IsPressed() const { return _isPressed; }
  void SetInteractable(bool interactable) { Interactable = interactable; }

  COMPONENT(Widget, Component)

  void OnCreated() override;
  void OnReset() override { Widget::OnCreated(); }
  void OnDisabled() override { SetPressed(false); }
  void OnPointerDown(const PointerEvent&) override { SetPressed(CanBeUsed()); }
  void OnPointerUp(const PointerEvent&) override { SetPressed(false); }

  // -------------------------------------------------------------------------------------------------- for who draws it
  engine::Color GetTint() const;
  float GetDrawnScale() const;  // glides between its states

 private:
  void SetPressed(bool isPressed);
  bool _isPressed = false;
  double _changed = -1;    // unscaled time when it was pressed or let go
  float _changedFrom = 1;  // the scale it was drawn with then
};

class Button : public Widget {
 public:
  SceneEvent OnClick;

  void Click();  // as if the player did
  COMPONENT(Button, Widget)

  void OnPointerClick(const PointerEvent&) override;
};

// The widgets below hold a value. Setting another one raises the change; setting an equal one doesn't. In content and
// for bound events the value is called `Value`, for an input field `Text`.

class Toggle : public Widget {
 public:
  Ref<Graphic> Mark;  // seen while on
  SceneEventOf<bool> OnValueChanged;

  bool GetValue() const { return _value; }
  void SetValue(bool value);
  void SetValueQuietly(bool value);  // without raising the change

  COMPONENT(Toggle, Widget)

  void OnEnabled() override;
  void OnPointerClick(const PointerEvent&) override;

 private:
  bool _value = false;
};

enum class SliderDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// Also a progress bar, when it is not interactable.
class Slider : public Widget {
 public:
  float MinValue = 0;
  float MaxValue = 1;
  bool WholeNumbers = false;
  SliderDirection Direction = SliderDirection::LeftToRight;
  Ref<Graphic> Fill;    // reaches from the start to the value, within its parent
  Ref<Graphic> Handle;  // stands at the value, within its parent
  SceneEventOf<float> OnValueChanged;

  Slider() {
    PressedColor = DisabledColor = engine::Color::White;
    PressedScale = 1;
  }
  float GetValue() const;
  void SetValue(float value);  // kept within the range
  void SetValueQuietly(float value);
  float GetNormalizedValue() const;  // 0 to 1
  void SetNormalizedValue(float value);

  COMPONENT(Slider, Widget)

  void OnEnabled() override { Show(); }
  void OnLateFrame() override { Show(); }  // its range may have changed
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerDrag(const PointerEvent& event) override { MoveTo(event); }

 private:
  float Hold(float value) const;
  void Show();
  void MoveTo(const PointerEvent& event);
  float _value = 0;
};

struct DropdownOption {
  std::string Text;
  Ref<Sprite> Image;
  RECORD(DropdownOption)
};

// Shows the chosen option; a click opens the list of all.
class Dropdown : public Widget {
 public:
  std::vector<DropdownOption> Options;
  Ref<Label> Caption;
  Ref<Image> CaptionImage;
  SceneEventOf<int> OnValueChanged;

  int GetValue() const { return _value; }
  void SetValue(int index);
  void SetValueQuietly(int index);
  void ClearOptions();
  void AddOption(const std::string& text, const Ref<Sprite>& image = nullptr);
  void Open();
  void Close();
  bool IsOpen() const { return static_cast<bool>(_list); }

  COMPONENT(Dropdown, Widget)

  void OnEnabled() override { SetValueQuietly(_value); }
  void OnDisabled() override;
  void OnPointerClick(const PointerEvent&) override;

 private:
  void Show();
  int _value = 0;
  Ref<SceneObject> _list;
};

enum class InputKind { Any, Integer, Decimal, Alphanumeric };

// A line that the player types. A click selects it; return or a click elsewhere ends that.
class InputField : public Widget {
 public:
  Ref<Label> TextLabel;
  Ref<Label> Placeholder;  // seen while there is no text
  InputKind Kind = InputKind::Any;
  int CharacterLimit = 0;  // 0: none
  SceneEventOf<std::string> OnValueChanged;
  SceneEventOf<std::string> OnSelected;
  SceneEventOf<std::string> OnDeselected;

  InputField() { PressedScale = 1; }
  const std::string& GetText() const { return _text; }
  void SetText(const std::string& text);
  void SetTextQuietly(const std::string& text);
  void Select();
  void Deselect();
  bool IsSelected() const { return _isSelected; }

  COMPONENT(InputField, Widget)

  void OnEnabled() override { SetTextQuietly(_text); }
  void OnDisabled() override;
  void OnFrame() override;
  void OnPointerClick(const PointerEvent&) override { Select(); }

 private:
  std::string Filter(const std::string& text) const;
  void Show();
  std::string _text;
  bool _isSelected = false;
};

// A window on something larger, which fingers drag. What lies outside the window isn't drawn.
class ScrollView : public Component {
 public:
  Ref<Rectangle> Content;  // none: the first child
  bool Horizontal = false;
  bool Vertical = true;
  SceneEventOf<Vector2> OnValueChanged;  // 0 to 1 from the bottom left

  Vector2 GetValue() const;
  void SetValue(const Vector2& value);

  COMPONENT(ScrollView, Component)

  void OnReset() override;
  void OnLateFrame() override;
  void OnPointerDown(const PointerEvent&) override;
  void OnPointerDragBegin(const PointerEvent&) override;
  void OnPointerDrag(const PointerEvent&) override;
  void OnPointerDragEnd(const PointerEvent&) override;

 private:
  Rect FindContentRect() const;
  Vector2 FindOvershoot() const;
  void MoveBy(const Vector2& way);
  Vector2 _velocity;  // a second
  bool _isDragged = false;
};

}  // namespace engine
