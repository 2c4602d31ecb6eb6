/*
 * Turns pointer, key and frame callbacks into widget state, and pushes that state back into
 * graphics, labels and rectangles. A setter stores and shows its value through a quiet twin and
 * raises the change event only if the value became another one. Pointer handlers ask CanBeUsed
 * before they go through the same setters; the setters themselves don't ask, so code can change a
 * widget that the player can't use. The scroll view stores no value: it works it out from where
 * its content lies, and every move of the content goes through MoveBy.
 */
#include "Engine/Interface/Widgets.h"

#include <algorithm>

#include "Engine/Interface/Canvas.h"
#include "Engine/Platform/Input.h"
#include "Engine/Platform/Text.h"
#include "Engine/Rendering/Texture.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

namespace engine {

// A value that is kept private, so that setting it is noticed; content and bound events call it by its own name.
#define VALUE(name, field, setter) \
  FIELD_AS(field, name), (Operations{{MakeOperation<Self, &Self::setter>(name, &Self::setter)}}), OPERATIONS(setter)

DESCRIBE(Widget, FIELDS(Interactable, Face, PressedColor, DisabledColor, PressedScale), OPERATIONS(SetInteractable))
DESCRIBE(Button, FIELDS(OnClick), OPERATIONS(Click))
DESCRIBE(Toggle, FIELDS(Mark, OnValueChanged), VALUE("Value", _value, SetValue))
DESCRIBE(Slider, FIELDS(MinValue, MaxValue, WholeNumbers, Direction, Fill, Handle, OnValueChanged),
         VALUE("Value", _value, SetValue), OPERATIONS(SetNormalizedValue))
DESCRIBE(DropdownOption, FIELDS(Text, Image))
DESCRIBE(Dropdown, FIELDS(Options, Caption, CaptionImage, OnValueChanged), VALUE("Value", _value, SetValue),
         OPERATIONS(ClearOptions, Open, Close))
DESCRIBE(InputField, FIELDS(TextLabel, Placeholder, Kind, CharacterLimit, OnValueChanged, OnSelected, OnDeselected),
         VALUE("Text", _text, SetText), OPERATIONS(Select, Deselect))
DESCRIBE(ScrollView, FIELDS(Content, Horizontal, Vertical, OnValueChanged), OPERATIONS(SetValue))

// -------------------------------------------------------------------------------------------------------------- widget

void Widget::OnCreated() {
  if (!Face) Face = Find<Graphic>();
  if (Face && !FindInChildren<Image>(true)) Face->TakesPointer = true;  // a label alone can be a button, too
}

// Walks from the widget's own object up to the root, and one enabled group that isn't interactable
// is enough to refuse. A group's own flag counts before IgnoresParents ends the walk: a usable
// group that ignores its parents stays usable below a blocked one.
bool Widget::CanBeUsed() const {
  if (!Interactable || !IsRunning()) return false;
  for (const Transform* at = &GetTransform(); at; at = at->GetParent().Get()) {
    const Ref<CanvasGroup> group = at->GetObject().Find<CanvasGroup>();
    if (!group || !group->IsEnabled()) continue;
    if (!group->Interactable) return false;
    if (group->IgnoresParents) break;
  }
  return true;
}

void Widget::SetPressed(bool isPressed) {
  // A release can come twice, from the pointer and from OnDisabled; without this the second would
  // start the bounce again.
  if (isPressed == _isPressed) return;
  // Must be read before the fields below change, as GetDrawnScale works from them. A press in the
  // middle of a bounce so starts at the size that is seen, without a jump.
  _changedFrom = GetDrawnScale();
  _changed = Time::Unscaled;
  _isPressed = isPressed;
}

engine::Color Widget::GetTint() const {
  return !CanBeUsed() ? DisabledColor : _isPressed ? PressedColor : Color::White;
}

// Quickly down; back up a little beyond its size, like something soft.
float Widget::GetDrawnScale() const {
  // Negative until the first press, so a new widget doesn't begin with a bounce.
  if (_changed < 0) return 1;
  const float time = static_cast<float>(Time::Unscaled - _changed);
  if (_isPressed) return Lerp(_changedFrom, PressedScale, time / 0.06f);
  if (time >= 0.25f) return 1;
  const float rest = 1 - time / 0.25f;
  // Starts at exactly _changedFrom and ends at 1. The cosine turns negative after about 0.06 s,
  // which gives the overshoot: let go at 0.94, after 0.1 s it is 1 + (-0.06) * 0.36 * (-0.8),
  // about 1.017.
  return 1 + (_changedFrom - 1) * rest * rest * std::cos(time * 25);
}

// -------------------------------------------------------------------------------------------------------------- button

void Button::Click() {
  // Checked here and not in the pointer handler, so a call from code is refused in the same way.
  if (CanBeUsed()) OnClick.Invoke();
}
void Button::OnPointerClick(const PointerEvent&) { Click(); }

// -------------------------------------------------------------------------------------------------------------- toggle

void Toggle::OnEnabled() { SetValueQuietly(_value); }
void Toggle::SetValueQuietly(bool value) {
  _value = value;
  if (Mark) Mark->SetEnabled(value);
}
void Toggle::SetValue(bool value) {
  // Also ends the circle when a listener sets the same value again.
  if (value == _value) return;
  SetValueQuietly(value);
  OnValueChanged.Invoke(value);
}
void Toggle::OnPointerClick(const PointerEvent&) {
  if (CanBeUsed()) SetValue(!_value);
}

// -------------------------------------------------------------------------------------------------------------- slider

float Slider::Hold(float value) const {
  // Rounded before it is limited, so a limit that isn't whole can come out itself: with 0 to 2.5,
  // 2.6 becomes 3 and is then held at 2.5.
  if (WholeNumbers) value = Round(value);
  return value > MinValue ? std::min(value, MaxValue) : MinValue;  // also for what is no number
}
// Held at each reading, because the range can change after the value was stored. A stored 8 reads
// as 5 while MaxValue is 5, and as 8 again when it is raised.
float Slider::GetValue() const { return Hold(_value); }
float Slider::GetNormalizedValue() const { return InverseLerp(MinValue, MaxValue, GetValue()); }
void Slider::SetNormalizedValue(float value) { SetValue(MinValue + (MaxValue - MinValue) * Clamp01(value)); }

void Slider::SetValueQuietly(float value) {
  _value = Hold(value);
  Show();
}
void Slider::SetValue(float value) {
  // Compares with what could be read until now, not with the raw _value: if a narrower range
  // already made 8 read as 5, setting 5 raises nothing.
  const float before = GetValue();
  SetValueQuietly(value);
  if (_value != before) OnValueChanged.Invoke(_value);
}

// Places both graphics by anchors, as shares of their parents. Runs each late frame, so it must
// not raise the change.
void Slider::Show() {
  const int axis = Direction == SliderDirection::BottomToTop || Direction == SliderDirection::TopToBottom;
  const bool isBackwards = Direction == SliderDirection::RightToLeft || Direction == SliderDirection::TopToBottom;
  const float value = GetNormalizedValue();
  if (Fill) {
    // Round ends keep their shape: a little is shown as a dot.
    float share = value;
    const Ref<Rectangle> track = Fill->GetTransform().GetParent()->Find<Rectangle>();
    const Image* image = dynamic_cast<const Image*>(Fill.Get());
    if (track && image && value > 0) {
      const Vector2 size = track->GetSize();
      // The least share is a dot as long as it is thick. With radius 10 in a track of 200 by 16 it
      // is min(20, 16) / 200 = 0.08, so a value of 0.02 is drawn as 0.08. Zero is left out above,
      // so that an empty bar stays empty.
      share = std::max(share, std::min(std::min(2 * image->Radius, size[1 - axis]) / std::max(size[axis], 1.0f), 1.0f));
    }
    // Begins as the whole parent, then one edge moves: right to left at 0.3 sets Min.x to 0.7 and
    // leaves Max.x at 1.
    Anchors part{{0, 0}, {1, 1}};
    (isBackwards ? part.Min : part.Max)[axis] = isBackwards ? 1 - share : share;
    Fill->GetRectangle().FillAnchor(part);
  }
  if (Handle) {
    Anchors place;
    // Equal ends make the anchor a point along the axis; the centred pivot without an offset puts
    // the handle's middle there.
    place.Min[axis] = place.Max[axis] = isBackwards ? 1 - value : value;
    Rectangle& handle = Handle->GetRectangle();
    handle.SetAnchor(place);
    handle.SetPivot({0.5f, 0.5f});
    handle.SetPosition({});
  }
}

// Where the pointer is, along what the handle moves in.
void Slider::MoveTo(const PointerEvent& event) {
  if (!CanBeUsed()) return;
  // The handle's parent comes first, since the handle is what should land under the pointer; with
  // neither graphic the slider's own rectangle counts.
  const Ref<Graphic> moving = Handle ? Handle : Fill;
  const Ref<Transform> around = moving ? moving->GetTransform().GetParent() : nullptr;
  const Ref<Rectangle> track = around ? around->Find<Rectangle>() : Find<Rectangle>();
  if (!track) return;
  const std::optional<Vector2> at = track->ToLocalPoint(event.Position);
  const Rect rect = track->GetRect();
  // An empty track would divide by zero below.
  if (!at || rect.width <= 0 || rect.height <= 0) return;
  // May lie outside 0 to 1 when the pointer is dragged past the ends; SetNormalizedValue limits
  // it. In a track from -100 with width 200, 50 gives 0.75, or 0.25 from right to left.
  const Vector2 share((at->x - rect.x) / rect.width, (at->y - rect.y) / rect.height);
  switch (Direction) {
    case SliderDirection::LeftToRight:
      return SetNormalizedValue(share.x);
    case SliderDirection::RightToLeft:
      return SetNormalizedValue(1 - share.x);
    case SliderDirection::BottomToTop:
      return SetNormalizedValue(share.y);
    case SliderDirection::TopToBottom:
      return SetNormalizedValue(1 - share.y);
  }
}
void Slider::OnPointerDown(const PointerEvent& event) {
  Super::OnPointerDown(event);
  MoveTo(event);
}

// ------------------------------------------------------------------------------------------------------------ dropdown

void Dropdown::OnDisabled() {
  Super::OnDisabled();
  // The list hangs below the canvas, not below this object, so it has to be closed explicitly.
  Close();
}
void Dropdown::OnPointerClick(const PointerEvent&) {
  if (!CanBeUsed()) return;
  if (IsOpen()) {
    Close();
  } else {
    Open();
  }
}

void Dropdown::SetValueQuietly(int index) {
  // Without options the upper limit would be -1; it is raised to 0, so the value is 0 for an empty
  // list, too.
  _value = Clamp(index, 0, std::max(static_cast<int>(Options.size()) - 1, 0));
  Show();
}
void Dropdown::SetValue(int index) {
  const int before = _value;
  SetValueQuietly(index);
  if (_value != before) OnValueChanged.Invoke(_value);
}

void Dropdown::Show() {
  // Checked again although the value was limited when set, because Options is public and can have
  // shrunk since.
  const DropdownOption* chosen =
      _value >= 0 && _value < static_cast<int>(Options.size()) ? &Options[static_cast<std::size_t>(_value)] : nullptr;
  if (Caption) Caption->Text = chosen ? chosen->Text : "";
  if (!CaptionImage) return;
  CaptionImage->Sprite = chosen ? chosen->Image : nullptr;
  // An image without a sprite is a plain coloured area, as Open uses it, so it is switched off.
  CaptionImage->SetEnabled(static_cast<bool>(CaptionImage->Sprite));
}

void Dropdown::ClearOptions() {
  Options.clear();
  SetValueQuietly(0);
}
void Dropdown::AddOption(const std::string& text, const Ref<Sprite>& image) {
  Options.push_back({text, image});
  // The first option added to an empty list is the chosen one at once, as the value is 0 already;
  // the caption has to follow.
  Show();
}

// The list lies over the whole canvas; a touch beside it closes it.
void Dropdown::Open() {
  const Ref<Rectangle> own = Find<Rectangle>();
  const Ref<Canvas> canvas = own ? own->GetCanvas() : nullptr;
  if (!canvas || IsOpen()) return;
  const auto add = [](const char* name, Transform& parent) { return NewObject(name, &parent)->Add<Rectangle>(); };
  const Ref<Rectangle> cover = add("Dropdown List", canvas->GetTransform());
  // All the rest is put below the cover, so this one reference stands for the whole list.
  _list = &cover->GetObject();
  cover->FillAnchor({{0, 0}, {1, 1}});
  // Unseen, but it gives the pointer something to hit all over the canvas.
  cover->GetObject().Add<Image>()->Color = Color::Clear;
  cover->GetObject().Add<Button>()->OnClick.AddListener({this, &Self::Close});

  const Vector2 size = own->GetSize();
  // At most two fifths of the canvas: with a height of 1000, ten rows of 60 need 600 but get a
  // window of 400, and the rest is scrolled to.
  const float room = canvas->GetSize().y * 0.4f;
  const float whole = size.y * static_cast<float>(Options.size());
  const Ref<Rectangle> window = add("Window", cover->GetTransform());
  const Ref<Image> back = window->GetObject().Add<Image>();
  const Ref<Image> face = Cast<Image>(Face);
  back->Color = face ? face->Color : Color::White;
  back->Radius = face ? face->Radius : 0;
  window->GetTransform().SetRotation(GetTransform().GetRotation());
  const Ref<Shadow> shadow = window->GetObject().Add<Shadow>();
  shadow->Offset = {0, -8};
  shadow->Softness = 28;
  // Below, unless the screen ends there.
  const std::array<Vector3, 4> corners = own->GetCorners();
  const float height = std::min(whole, room);
  const Vector3 lower = canvas->GetTransform().ToLocalPoint((corners[0] + corners[3]) / 2);
  // Canvas space has its origin in the middle. With a height of 1000, a lower edge at -200 and a
  // list of 400 would end at -600, beyond -500, so the list opens upwards.
  const bool isBelow = lower.y - height > -canvas->GetSize().y / 2;
  // The pivot is the edge that touches the dropdown: the top one when the list hangs down, the
  // bottom one when it stands above.
  window->SetPivot({0.5f, isBelow ? 1.0f : 0.0f});
  window->SetSize({size.x, height});
  window->GetTransform().SetPosition(isBelow ? (corners[0] + corners[3]) / 2 : (corners[1] + corners[2]) / 2);
  window->GetObject().Add<ScrollView>();
  const Ref<Rectangle> content = add("Options", window->GetTransform());
  // Held at the window's top edge, so the first row is seen first and what is too long hangs out
  // below.
  content->SetAnchor({{0, 1}, {1, 1}});
  content->SetPivot({0.5f, 1});
  content->SetSize({size.x, whole});
  window->Find<ScrollView>()->Content = content;
  for (int i = 0; i < static_cast<int>(Options.size()); ++i) {
    const DropdownOption& option = Options[static_cast<std::size_t>(i)];
    const Ref<Rectangle> row = add(option.Text.c_str(), content->GetTransform());
    row->SetAnchor({{0, 1}, {1, 1}});
    row->SetPivot({0.5f, 1});
    row->SetSize(size);
    row->SetPosition({0, -size.y * static_cast<float>(i)});
    const Ref<Image> ground = row->GetObject().Add<Image>();
    // The other rows get an image with no opacity instead of none, so that they can be hit, too.
    ground->Color = Color::Black.WithAlpha(i == _value ? 0.15f : 0);
    ground->Radius = back->Radius;
    // The index is copied, as the loop goes on long before a click. Close comes last, because it
    // gives up the row whose button is calling.
    row->GetObject().Add<Button>()->OnClick.AddListener({this, [this, i] {
                                                           SetValue(i);
                                                           Close();
                                                         }});
    float left = size.y / 4;
    if (option.Image) {
      const Ref<Rectangle> picture = add("Image", row->GetTransform());
      const Ref<Image> image = picture->GetObject().Add<Image>();
      image->Sprite = option.Image;
      image->KeepsAspect = true;
      picture->SetAnchor({{0, 0.5f}, {0, 0.5f}});
      picture->SetSize(Vector2::One * size.y * 0.7f);
      picture->SetPosition({left, 0});
      left += size.y;
    }
    const Ref<Rectangle> line = add("Text", row->GetTransform());
    const Ref<Label> label = line->GetObject().Add<Label>();
    line->FillAnchor({{0, 0}, {1, 1}});
    // Keeps a quarter of the height free at the right. In a row of 200 by 40 with a picture, left
    // is 50: the text is 200 - 60 = 140 wide and moves by (50 - 10) / 2 = 20 from the middle, so
    // it reaches from 50 to 190.
    line->SetSize(size - Vector2(left + size.y / 4, 0));
    line->SetPosition({(left - size.y / 4) / 2, 0});
    label->Text = option.Text;
    label->Alignment = TextAlignment::Left;
    label->BestFit = true;
    label->FontSize = Caption ? Caption->FontSize : size.y * 0.5f;
    label->Color = Caption ? Caption->Color : Color::Black;
    label->Font = Caption ? Caption->Font : nullptr;
    label->Bold = Caption && Caption->Bold;
  }
}
void Dropdown::Close() {
  if (_list) Destroy(_list);
  // Cleared at once, so that IsOpen is false from here on and a second call does nothing.
  _list = nullptr;
}

// --------------------------------------------------------------------------------------------------------- input field

namespace {

// Judges one byte by what was kept before it, not by the raw text: "1-2" as an integer becomes
// "12", and "1.2.3" as a decimal "1.23".
bool Fits(char character, InputKind kind, const std::string& before) {
  const bool isDigit = character >= '0' && character <= '9';
  const bool isSign = character == '-' && before.empty();
  // Setting this bit makes capitals small and moves nothing else into a to z. Bytes beyond ASCII
  // stay outside, so accented letters are refused as alphanumeric.
  const char small = static_cast<char>(character | 0x20);
  switch (kind) {
    case InputKind::Any:
      // Unsigned, because the bytes of longer characters can be negative as char and would be
      // taken for control characters.
      return static_cast<unsigned char>(character) >= ' ';
    case InputKind::Integer:
      return isDigit || isSign;
    case InputKind::Decimal:
      return isDigit || isSign || (character == '.' && before.find('.') == std::string::npos);
    case InputKind::Alphanumeric:
      return isDigit || (small >= 'a' && small <= 'z');
  }
  return false;
}

}  // namespace

// What doesn't belong into the field is left out.
std::string InputField::Filter(const std::string& text) const {
  std::string kept;
  int count = 0;
  for (const char character : text) {
    if (!Fits(character, Kind, kept)) continue;
    // Counts characters, not bytes, and only those that fit: with a limit of 2, "1a2" as an
    // integer keeps "12". Stops at the first byte of the character too many, so none is cut in
    // half.
    if (BeginsCharacter(character) && CharacterLimit > 0 && ++count > CharacterLimit) break;
    kept += character;
  }
  return kept;
}

void InputField::SetTextQuietly(const std::string& text) {
  // Filter builds a new string, so _text itself can be passed in, as OnEnabled does.
  _text = Filter(text);
  Show();
}
void InputField::SetText(const std::string& text) {
  const std::string before = _text;
  SetTextQuietly(text);
  // Compares after filtering: a typed character that is refused or over the limit raises nothing.
  if (_text != before) OnValueChanged.Invoke(_text);
}

void InputField::Show() {
  // The cursor is put into the label alone, so listeners never get it with the text.
  if (TextLabel) TextLabel->Text = _isSelected ? _text + "|" : _text;
  if (Placeholder) Placeholder->SetEnabled(_text.empty() && !_isSelected);
}

void InputField::Select() {
  if (_isSelected || !CanBeUsed()) return;
  // Must come before WantsText is set, since Deselect of the field selected until now turns it
  // off. This field may be among them, but isn't selected yet, so its Deselect returns at once.
  for (const Ref<InputField>& other : FindAllInScenes<InputField>())
    if (other) other->Deselect();
  _isSelected = true;
  Input::WantsText = true;
  Show();
  OnSelected.Invoke(_text);
}
void InputField::Deselect() {
  // Without this, disabling any unselected field would stop the typing in the selected one.
  if (!_isSelected) return;
  _isSelected = false;
  Input::WantsText = false;
  Show();
  OnDeselected.Invoke(_text);
}

void InputField::OnDisabled() {
  Super::OnDisabled();
  // Otherwise WantsText would stay on for a field that no longer takes the text.
  Deselect();
}

void InputField::OnFrame() {
  if (!_isSelected) return;
  std::string text = _text + Input::GetTypedText();
  // Takes back the whole last character: first the bytes that continue it, then the one that
  // begins it.
  if (Input::IsKeyPressed(KeyCode::Backspace) && !text.empty()) {
    while (text.size() > 1 && !BeginsCharacter(text.back())) text.pop_back();
    text.pop_back();
  }
  // Before the check for the end, so that what was typed in the last frame is still in the text
  // OnDeselected hands over.
  if (text != _text) SetText(text);
  const Ref<Rectangle> area = Find<Rectangle>();
  const bool isElsewhere = Input::IsMousePressed(0) && area && !area->Contains(Input::GetMousePosition());
  if (isElsewhere || Input::IsKeyPressed(KeyCode::Return) || Input::IsKeyPressed(KeyCode::Escape)) Deselect();
}

// --------------------------------------------------------------------------------------------------------- scroll view

void ScrollView::OnReset() {
  if (Content) return;
  // Children without a rectangle are passed over.
  for (const Transform* child : GetTransform().GetChildren())
    if (!Content) Content = child->GetObject().Find<Rectangle>();
}

// The content's edges in the window's space.
Rect ScrollView::FindContentRect() const {
  // Goes through world space, so a scaled content has its true size here. Two corners are enough
  // only while the content isn't turned against the window.
  const Rect rect = Content->GetRect();
  const Vector2 at(GetTransform().ToLocalPoint(Content->GetTransform().ToWorldPoint(Vector3(rect.Min()))));
  const Vector2 end(GetTransform().ToLocalPoint(Content->GetTransform().ToWorldPoint(Vector3(rect.Max()))));
  return {at.x, at.y, end.x - at.x, end.y - at.y};
}

// How far the content has to move back until it fills the window, or lies at its top left when it is smaller.
Vector2 ScrollView::FindOvershoot() const {
  const Rect content = FindContentRect(), window = Find<Rectangle>()->GetRect();
  const Vector2 toLeft = window.Min() - content.Min(), toRight = window.Max() - content.Max();
  Vector2 back;
  // A gap at the left or a content that is too small goes by the left edges; otherwise only a gap
  // at the right counts.
  if (Horizontal) back.x = content.width <= window.width || toLeft.x < 0 ? toLeft.x : std::max(toRight.x, 0.0f);
  // The same from the top. In a window from 0 to 100, a content from -80 to 120 gives 0, one from
  // 10 to 210 gives -10, and one from -120 to 80 gives 20.
  if (Vertical) back.y = content.height <= window.height || toRight.y > 0 ? toRight.y : std::min(toLeft.y, 0.0f);
  return back;
}

void ScrollView::MoveBy(const Vector2& way) {
  const Vector2 allowed(Horizontal ? way.x : 0, Vertical ? way.y : 0);
  // OnLateFrame calls this each frame; a view at rest must not raise the change. Callers have
  // checked that there is content.
  if (allowed == Vector2::Zero) return;
  Content->GetTransform().SetPosition(Content->GetTransform().GetPosition() +
                                      GetTransform().ToWorldVector(Vector3(allowed)));
  OnValueChanged.Invoke(GetValue());
}

Vector2 ScrollView::GetValue() const {
  if (!Content || !Find<Rectangle>()) return {0, 1};
  const Rect content = FindContentRect(), window = Find<Rectangle>()->GetRect();
  const Vector2 hidden = content.Size() - window.Size();
  // With a window of 100 and a content of 200 that begins at -80, the value is 80 / 100 = 0.8.
  // Where nothing is hidden it is the top left, 0 and 1.
  return {hidden.x > 0 ? (window.x - content.x) / hidden.x : 0, hidden.y > 0 ? (window.y - content.y) / hidden.y : 1};
}
void ScrollView::SetValue(const Vector2& value) {
  if (!Content || !Find<Rectangle>()) return;
  const Vector2 hidden = Max(FindContentRect().Size() - Find<Rectangle>()->GetRect().Size(), {});
  // Or the glide would carry the content away from the value just set.
  _velocity = {};
  // Old minus new, as the content moves against the value: from 0.8 to 0.5 with 100 hidden it goes
  // up by 30. A value outside 0 to 1 isn't limited here; OnLateFrame pulls the content back.
  MoveBy(Scale(GetValue() - value, hidden));
}

void ScrollView::OnPointerDown(const PointerEvent&) { _velocity = {}; }
void ScrollView::OnPointerDragBegin(const PointerEvent&) { _isDragged = true; }
void ScrollView::OnPointerDragEnd(const PointerEvent&) { _isDragged = false; }
void ScrollView::OnPointerDrag(const PointerEvent& event) {
  const Ref<Rectangle> window = Find<Rectangle>();
  if (!Content || !window) return;
  const std::optional<Vector2> now = window->ToLocalPoint(event.Position);
  // Both points are taken into the window's space before they are subtracted, so the content keeps
  // to the finger on a scaled canvas, too.
  const std::optional<Vector2> before = window->ToLocalPoint(event.Position - event.Delta);
  if (!now || !before) return;
  Vector2 way = *now - *before;
  const Vector2 overshoot = FindOvershoot();
  // The overshoot points back inside, so a negative product means a pull further out.
  for (int axis = 0; axis < 2; ++axis)
    if (way[axis] * overshoot[axis] < 0) way[axis] /= 3;  // beyond the end it goes heavily
  // Half old, half new, so one uneven frame doesn't decide the throw. A step of zero would divide
  // by zero.
  if (Time::UnscaledStep > 0) _velocity = Lerp(_velocity, way / Time::UnscaledStep, 0.5f);
  MoveBy(way);
}

void ScrollView::OnLateFrame() {
  // While it is dragged, the pull back would work against the finger.
  if (_isDragged || !Content || !Find<Rectangle>()) return;
  const float step = Time::UnscaledStep;
  const Vector2 overshoot = FindOvershoot();
  Vector2 way = _velocity * step;
  for (int axis = 0; axis < 2; ++axis) {
    if (overshoot[axis] == 0) continue;
    // Beyond the end the glide stops and the way back takes its place.
    _velocity[axis] = 0;
    // The exponential makes the return equally quick at any frame rate: about 18% of the rest in a
    // sixtieth of a second. It would never quite arrive, so the last half unit is done at once.
    way[axis] = std::abs(overshoot[axis]) < 0.5f ? overshoot[axis] : overshoot[axis] * (1 - std::exp(-12 * step));
  }
  // About 5% of the speed is left after a second; below 10 units a second it is set to zero, so
  // that the view comes to rest.
  _velocity *= std::exp(-3 * step);
  if (_velocity.SquaredLength() < 100) _velocity = {};
  MoveBy(way);
}

}  // namespace engine
