/*
 * Queues raw finger, mouse and key events and turns them, once a frame, into a state that readers
 * see unchanged until the next BeginFrame. Calls such as Down and KeyUp just append to the queue.
 * BeginFrame clears the last frame's edges, applies what it can and leaves the rest for later
 * frames. An event waits if its switch or finger has already changed in this frame, which is how a
 * press and its release end up in different frames. The finger that plays also drives button 0 and
 * the mouse position.
 */
#include "Engine/Platform/Input.h"

#include <algorithm>
#include <array>

#include "Engine/Platform/Screen.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Time.h"

namespace engine {
namespace {

struct Switch {
  bool isHeld = false;
  bool isPressed = false;
  bool isReleased = false;

  // The edges come from comparing with the old isHeld, so that one is written last. Setting the
  // same value twice clears the edges.
  void Set(bool isDown) {
    isPressed = isDown && !isHeld;
    isReleased = !isDown && isHeld;
    isHeld = isDown;
  }
  bool HasChanged() const { return isPressed || isReleased; }
};

struct Axis {
  std::string_view name;
  KeyCode less[2], more[2];
  float value = 0;
};

struct Event {
  enum Source { kFinger, kMouse, kKey } source;
  enum What { kDown, kMove, kUp, kCancel } what;
  int which;  // finger, mouse button or key
  Vector2 position;

  // The same number can stand for a finger, a button and a key, so the source has to match as
  // well.
  bool IsFromSame(const Event& other) const { return source == other.source && which == other.which; }
};

struct State {
  std::vector<Event> events;  // that the game has yet to see
  // A finger that has left stays here until the next BeginFrame. The one that plays is at the
  // front, which GetPlayingFinger relies on.
  std::vector<Finger> fingers;
  // Negative while nobody plays, so finger ids have to start from 0.
  int player = -1;  // the finger that plays
  Vector2 mouse;
  int presses = 0;
  std::string typed, typing;  // as the game sees it; and what comes in the next frame
  std::array<Switch, 3> buttons;
  // Indexed by key code, with more places than KeyCode has values.
  std::array<Switch, 128> keys;
  std::array<Axis, 2> axes{Axis{"Horizontal", {KeyCode::A, KeyCode::Left}, {KeyCode::D, KeyCode::Right}},
                           Axis{"Vertical", {KeyCode::S, KeyCode::Down}, {KeyCode::W, KeyCode::Up}}};
};
PerRun<State> state;

bool IsGone(const Finger& finger) {
  return finger.Phase == FingerPhase::Ended || finger.Phase == FingerPhase::Cancelled;
}

// The finger becomes the one that plays, with a press of its own.
void BeginToPlay(std::vector<Finger>::iterator finger) {
  // A finger that has rested for a while begins anew here, so that readers see a fresh touch.
  finger->Phase = FingerPhase::Began;
  state->player = finger->Id;
  state->mouse = finger->Position;
  ++state->presses;
  state->buttons[0].Set(true);
  // Brings the finger to the front and keeps the others in order. The iterator may point to
  // another finger afterwards.
  std::rotate(state->fingers.begin(), finger, finger + 1);
}

// False if it has to wait for the next frame, as its finger has just come or gone, or the one that played.
bool ApplyFinger(const Event& event) {
  std::vector<Finger>& fingers = state->fingers;
  auto finger = std::find_if(fingers.begin(), fingers.end(), [&](const Finger& f) { return f.Id == event.which; });
  Switch& button = state->buttons[0];
  const bool isNobodyPlaying = state->player < 0;
  if (finger == fingers.end()) {
    // A finger that isn't down hovers: it moves the mouse while nobody plays. If it goes up or is
    // cancelled, that is dropped.
    if (event.what == Event::kMove && isNobodyPlaying) state->mouse = event.position;
    if (event.what != Event::kDown) return true;
    // Button 0 went up in this frame. Pressing it now would wipe out that release before anyone
    // saw it.
    if (isNobodyPlaying && button.HasChanged()) return false;
    finger = fingers.insert(fingers.end(), {event.which, FingerPhase::Began, event.position, event.position});
    if (isNobodyPlaying) BeginToPlay(finger);
    return true;
  }
  // A finger that has just begun is to be seen so for a whole frame. One that has left must first
  // be removed before a new touch can use its id.
  if (finger->Phase == FingerPhase::Began || IsGone(*finger)) return false;
  // A resting finger takes over once it is a tremble away from its resting place: 10 pixels on a
  // screen of 720 by 1280.
  if (event.what == Event::kMove && isNobodyPlaying &&
      Distance(event.position, finger->RestingPlace) >= Input::GetTremble()) {
    if (button.HasChanged()) return false;
    finger->Position = event.position;
    BeginToPlay(finger);
    return true;
  }
  // A cancel carries no position, so the finger keeps its last one.
  if (event.what == Event::kCancel) {
    finger->Phase = FingerPhase::Cancelled;
  } else {
    if (finger->Position != event.position) finger->Phase = FingerPhase::Moved;
    finger->Position = event.position;
    if (event.what == Event::kUp) finger->Phase = FingerPhase::Ended;
  }
  // The resting place follows the finger while somebody plays. Once nobody does, it stands still,
  // so that small moves add up until they reach the tremble.
  if (!isNobodyPlaying) finger->RestingPlace = finger->Position;
  if (finger->Id == state->player) {
    state->mouse = finger->Position;
    if (IsGone(*finger)) {
      state->player = -1;
      button.Set(false);
    }
  }
  return true;
}

bool Apply(const Event& event) {
  if (event.source == Event::kFinger) return ApplyFinger(event);
  Switch& button = event.source == Event::kMouse ? state->buttons[event.which] : state->keys[event.which];
  const bool isDown = event.what == Event::kDown;
  // Dropping the event also saves the edges: Set with the same value would clear a press made
  // earlier in this frame.
  if (isDown == button.isHeld) return true;  // a key that repeats itself
  if (button.HasChanged()) return false;
  button.Set(isDown);
  return true;
}

void Add(Event::Source source, Event::What what, int which, Vector2 position = {}) {
  state->events.push_back({source, what, which, position});
}
void AddButton(Event::What what, int button) {
  // Button 0 belongs to the finger that plays, and Apply uses the number as an index, so other
  // numbers end here.
  if (button == 1 || button == 2) Add(Event::kMouse, what, button);
}

const Switch& ButtonOf(int button) {
  static const Switch none;
  return button >= 0 && button < 3 ? state->buttons[button] : none;
}
const Switch& KeyOf(KeyCode key) { return state->keys[static_cast<std::size_t>(key) % state->keys.size()]; }

float RawValue(const Axis& axis) {
  const auto isHeld = [](const KeyCode(&keys)[2]) { return KeyOf(keys[0]).isHeld || KeyOf(keys[1]).isHeld; };
  // Both directions held cancel out: 1 - 1 is 0.
  return static_cast<float>(isHeld(axis.more) - isHeld(axis.less));
}
const Axis* FindAxis(std::string_view name) {
  for (const Axis& axis : state->axes)
    if (axis.name == name) return &axis;
  return nullptr;
}

}  // namespace

bool Input::IsMousePressed(int button) { return ButtonOf(button).isPressed; }
bool Input::IsMouseHeld(int button) { return ButtonOf(button).isHeld; }
bool Input::IsMouseReleased(int button) { return ButtonOf(button).isReleased; }
int Input::GetMousePressCount() { return state->presses; }
Vector2 Input::GetMousePosition() { return state->mouse; }

const Finger* Input::GetPlayingFinger() {
  const Switch& button = state->buttons[0];
  // In the frame of its release the finger has left but is still first in the list, so front() has
  // something to give. The pointer holds until the next BeginFrame at the longest.
  return button.isHeld || button.isReleased ? &state->fingers.front() : nullptr;
}
const std::vector<Finger>& Input::GetFingers() { return state->fingers; }
float Input::GetTremble() { return static_cast<float>(std::min(Screen::Width, Screen::Height)) / 72; }

bool Input::IsKeyPressed(KeyCode key) { return KeyOf(key).isPressed; }
bool Input::IsKeyHeld(KeyCode key) { return KeyOf(key).isHeld; }
bool Input::IsKeyReleased(KeyCode key) { return KeyOf(key).isReleased; }

const std::string& Input::GetTypedText() { return state->typed; }

float Input::GetAxis(std::string_view name) {
  const Axis* axis = FindAxis(name);
  return axis ? axis->value : 0;
}
float Input::GetRawAxis(std::string_view name) {
  const Axis* axis = FindAxis(name);
  return axis ? RawValue(*axis) : 0;
}

void Input::Down(int finger, float x, float y) { Add(Event::kFinger, Event::kDown, finger, {x, y}); }
void Input::Move(int finger, float x, float y) { Add(Event::kFinger, Event::kMove, finger, {x, y}); }
void Input::Up(int finger, float x, float y) { Add(Event::kFinger, Event::kUp, finger, {x, y}); }
void Input::Cancel(int finger) { Add(Event::kFinger, Event::kCancel, finger); }
void Input::MouseDown(int button) { AddButton(Event::kDown, button); }
void Input::MouseUp(int button) { AddButton(Event::kUp, button); }
void Input::KeyDown(KeyCode key) { Add(Event::kKey, Event::kDown, static_cast<int>(key)); }
void Input::KeyUp(KeyCode key) { Add(Event::kKey, Event::kUp, static_cast<int>(key)); }
void Input::Type(const std::string& text) { state->typing += text; }

void Input::ReleaseAll() {
  // A copy, since the calls below append to the list itself.
  const std::vector<Event> events = state->events;
  for (const Finger& finger : state->fingers) Cancel(finger.Id);
  // Queued without asking whether the button is held: Apply drops a release that changes nothing.
  for (int button = 1; button < 3; ++button) MouseUp(button);
  for (std::size_t key = 0; key < state->keys.size(); ++key)
    if (state->keys[key].isHeld) KeyUp(static_cast<KeyCode>(key));
  for (const Event& event : events)  // what the game has yet to see going down
    if (event.what == Event::kDown)
      Add(event.source, event.source == Event::kFinger ? Event::kCancel : Event::kUp, event.which);
}

void Input::BeginFrame() {
  // The order counts. Old edges go first, or HasChanged would hold back new events, and fingers
  // that left are removed before the phases are reset, or they would seem to be down again.
  for (Switch& button : state->buttons) button.isPressed = button.isReleased = false;
  for (Switch& key : state->keys) key.isPressed = key.isReleased = false;
  std::erase_if(state->fingers, &IsGone);
  for (Finger& finger : state->fingers) finger.Phase = FingerPhase::Stationary;

  // What has to wait keeps its place, and holds up the rest from the same source.
  std::vector<Event>& events = state->events;
  // The events before this place are those that wait. It never overtakes the event being read, so
  // the list can be packed in place. If a key goes down and up between two frames, the down is
  // applied now and the up is kept for the next frame.
  auto waiting = events.begin();
  for (const Event& event : events) {
    const bool isBehind = std::any_of(events.begin(), waiting, [&](const Event& e) { return e.IsFromSame(event); });
    if (isBehind || !Apply(event)) *waiting++ = event;
  }
  events.erase(waiting, events.end());

  state->typed.clear();
  // The text gathered since the last frame becomes visible, and the emptied string gathers the
  // next.
  std::swap(state->typed, state->typing);

  for (Axis& axis : state->axes) {
    const float raw = RawValue(axis);
    // A change of direction starts from the middle: from 1 towards -1 the axis jumps to 0 and
    // glides on from there.
    if (raw * axis.value < 0) axis.value = 0;
    axis.value = MoveTowards(axis.value, raw, 3 * Time::UnscaledStep);
  }
}

}  // namespace engine
