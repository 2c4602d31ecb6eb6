/*
 * Reads controllers and the values in them from content, and describes the animation types by
 * their fields. Short texts such as `Speed > 0.1` become conditions, and names become hashes. Once
 * a controller's fields are read, its transitions are checked against the states of their own
 * layer, so a wrong name is reported at loading rather than ignored during play.
 */
#include "Engine/Animation/AnimatorController.h"

#include <algorithm>

#include "Engine/Content/ContentNode.h"

namespace engine {

// A map gives keys by time, anything else a curve with a single key at 0. The keys are split by
// axis: (0, 1, 0) at time 0.5 adds 0, 1 and 0 to the three lists, all at 0.5.
template <>
void PlainValue<VectorCurve>::Read(VectorCurve& value, const ContentNode& node, ContentReader& reader) {
  std::vector<CurveKey> keys[3];
  const auto add = [&](float time, const ContentNode& item) {
    Vector3 vector;
    Value<Vector3>::Read(vector, item, reader);
    for (int i = 0; i < 3; ++i) keys[i].push_back({time, vector[i]});
  };
  if (node.IsMap()) {
    for (const ContentNode& item : node.Items) {
      // The key is text, not a node. A copy of the item carries it, so that ToFloat can read it
      // like any other number.
      ContentNode time = item;
      time.Kind = ContentNode::Kind::Text;
      time.Text = item.Key;
      add(time.ToFloat(), item);
    }
  } else {
    add(0, node);
  }
  value = {Curve(std::move(keys[0])), Curve(std::move(keys[1])), Curve(std::move(keys[2]))};
}

template <>
void PlainValue<AnimatorId>::Read(AnimatorId& value, const ContentNode& node, ContentReader&) {
  if (!node.IsText()) node.Fail("expected a name");
  value = node.Text;
}

template <>
void PlainValue<AnimatorCondition>::Read(AnimatorCondition& value, const ContentNode& node, ContentReader&) {
  using Test = AnimatorCondition::Test;
  // The order matters, as the first sign found wins. Signs of two characters come first: otherwise
  // `Speed >= 1` would match `>` and leave `= 1` as the number.
  static constexpr std::pair<std::string_view, Test> kTests[] = {
      {">=", Test::AtLeast}, {"<=", Test::AtMost}, {"!=", Test::Different}, {"==", Test::Equal},
      {">", Test::Above},    {"<", Test::Below},   {"=", Test::Equal},
  };
  const auto trim = [](std::string_view text) {
    const std::size_t begin = text.find_first_not_of(' '), end = text.find_last_not_of(' ');
    return begin == text.npos ? std::string_view() : text.substr(begin, end - begin + 1);
  };
  // The defaults already mean "different from 0", which is what a bare `Run` asks for.
  value = {};
  std::string_view name = node.Text;
  // In `Speed > 0.1` the first four signs aren't found and `>` is, at 6. The rest is trimmed to
  // `0.1`, and the name, cut to `Speed ` with its space, is trimmed below.
  for (const auto& [sign, test] : kTests) {
    const std::size_t place = name.find(sign);
    if (place == name.npos) continue;
    ContentNode number = node;
    number.Text = trim(name.substr(place + sign.size()));
    value.Is = test;
    value.Value = number.ToFloat();
    name = name.substr(0, place);
    break;
  }
  if (name.starts_with("not ")) {
    name.remove_prefix(4);
    // Value is still 0 for `not Run`, so this asks whether Run equals 0.
    value.Is = Test::Equal;
  }
  name = trim(name);
  if (!node.IsText() || name.empty()) node.Fail("expected a condition like `Run`, `not Run` or `Speed > 0.1`");
  value.Parameter = name;
}

// The layer's own node is gone through again, since it knows the lines.
static void CheckTransitions(const AnimatorLayer& layer, const ContentNode& node) {
  std::vector<std::string_view> names;
  for (const AnimatorState& state : layer.States)
    names.push_back(state.Name.empty() && state.Clip ? state.Clip->Name : state.Name);
  const auto check = [&](const ContentNode* transitions) {
    for (std::size_t i = 0; transitions && i < CountItems(*transitions); ++i) {
      const ContentNode* to = ItemAt(*transitions, i).Find("To");
      // Relies on Fail not returning, since `to` is used right after.
      if (!to) ItemAt(*transitions, i).Fail("expected `To` with the name of a state");
      if (std::ranges::count(names, to->Text) == 0)
        to->Fail("no state `" + to->Text + "` in this layer" + DidYouMean(to->Text, names));
    }
  };
  check(node.Find("FromAny"));
  const ContentNode* states = node.Find("States");
  for (std::size_t i = 0; states && i < CountItems(*states); ++i) check(ItemAt(*states, i).Find("Next"));
}

DESCRIBE(AnimatorController, FIELDS(States, FromAny, Layers, Parameters))

void AnimatorController::Read(const ContentNode& node, ContentReader& reader) {
  // The fields have to be read first, because the check compares the nodes with the finished
  // States and Layers.
  Asset::Read(node, reader);
  // The controller is its own first layer, so its node is checked like a layer's. Those under
  // `Layers` follow, matched by index.
  CheckTransitions(*this, node);
  const ContentNode* layers = node.Find("Layers");
  for (std::size_t i = 0; layers && i < CountItems(*layers); ++i) CheckTransitions(Layers.at(i), ItemAt(*layers, i));
}

DESCRIBE(AnimationSwing, FIELDS(Parts, Turn, Move, Scale, Times, Shift))
DESCRIBE(AnimationTrack, FIELDS(Part, Move, Turn, Scale, BlendShape, Field, Value))
DESCRIBE(AnimationCall, FIELDS(At, Call))
DESCRIBE(AnimationClip, FIELDS(Length, Loops, Travel, TravelTurn, MayLackParts, Swings, Tracks, Calls))
DESCRIBE(AnimatorTransition, FIELDS(To, When, AtEnd, Seconds))
DESCRIBE(StateBehaviour)
DESCRIBE(AnimatorState, FIELDS(Name, Clip, Speed, SpeedParameter, OffsetParameter, Next, Behaviours))
DESCRIBE(AnimatorLayer, FIELDS(Name, Weight, States, FromAny))
DESCRIBE(AnimatorParameter, FIELDS(Name, Value))

}  // namespace engine
