/*
 * Reads content nodes into values, and copies or searches described objects field by field. A type
 * lists its fields with their offsets, and each field's type brings its own functions to read,
 * copy and locate, so the general code here works on untyped memory. Reading goes from ReadFields
 * through such a function to one of the Read methods, which may in turn read smaller values.
 * ReadPolymorphic first picks a type by its name in the content, then fills the new record through
 * ReadFields. Checks that find a fault fail at the node concerned, so the message can point there.
 */
#include "Engine/Types/Values.h"

#include <array>
#include <cmath>

#include "Engine/Content/ContentNode.h"
#include "Engine/Content/SceneReader.h"
#include "Engine/Math/Color.h"
#include "Engine/Math/Curve.h"
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Gradient.h"
#include "Engine/Math/Quaternion.h"
#include "Engine/Math/Vector.h"
#include "Engine/Platform/Text.h"
#include "Engine/Scene/Component.h"

namespace engine {
namespace {

// "[1, 2, 3]"
template <std::size_t count>
std::array<float, count> ReadNumbers(const ContentNode& node, const char* meant) {
  // The size is checked before any item is touched. With a count of 3, [1, 2] fails as "expected
  // [x, y, z]"; `meant` completes that sentence.
  if (!node.IsList() || node.Items.size() != count) node.Fail(std::string("expected ") + meant);
  std::array<float, count> numbers;
  for (std::size_t i = 0; i < count; ++i) numbers[i] = node.Items[i].ToFloat();
  return numbers;
}

}  // namespace

// `target` must point to where the offsets of `type` begin. Fields that the node doesn't name keep
// their values, which is how content changes a copy of a template; an empty node changes nothing.
void ReadFields(void* target, const Type& type, const ContentNode& node, ContentReader& reader) {
  if (node.IsNone()) return;
  if (!node.IsMap()) node.Fail("expected the fields of " + std::string(type.name));
  // Fields are written as they are met: if the third one fails, the first two have already
  // changed.
  for (const ContentNode& item : node.Items) {
    const Field* field = type.FindField(item.Key);
    if (!field) {
      // A component may be given `enabled` although it is no field, so it is skipped here. In a
      // type that is no component it is an unknown name like any other.
      if (item.Key == "enabled" && type.Is(Component::Describe())) continue;
      std::vector<std::string_view> names;
      for (const Field& known : type.everyField) names.push_back(known.name);
      item.Fail("no field `" + item.Key + "` in " + std::string(type.name) + DidYouMean(item.Key, names));
    }
    field->type->read(static_cast<char*>(target) + field->offset, item, reader);
  }
}

// Both objects must be of `type`. What isn't among its described fields stays as it was in the
// target.
void CopyFields(void* to, const void* from, const Type& type) {
  for (const Field& field : type.everyField)
    field.type->copy(static_cast<char*>(to) + field.offset, static_cast<const char*>(from) + field.offset);
}

// The way is put together from the inside out: the inner search writes its part first, then each
// level sets its own name in front. An inner "[2].Target" found in the field OnStopped becomes
// ".OnStopped[2].Target". The first field that has the handle ends the search.
bool LocateInFields(const void* target, const Type& type, const void* handle, std::string& way) {
  for (const Field& field : type.everyField) {
    if (!field.type->locate(static_cast<const char*>(target) + field.offset, handle, way)) continue;
    way = Join(".", field.name, way);
    return true;
  }
  return false;
}

// The items must lie one after another in memory, `size` bytes apart: with a size of 8, the third
// one begins 16 bytes after `first`.
bool LocateInItems(const void* first, std::size_t count, std::size_t size, decltype(FieldType::locate) locate,
                   const void* handle, std::string& way) {
  for (std::size_t i = 0; i < count; ++i) {
    if (!locate(static_cast<const char*>(first) + i * size, handle, way)) continue;
    way = Join("[", i, "]", way);
    return true;
  }
  return false;
}

template <>
void PlainValue<bool>::Read(bool& value, const ContentNode& node, ContentReader&) {
  value = node.ToBool();
}
template <>
void PlainValue<int>::Read(int& value, const ContentNode& node, ContentReader&) {
  value = node.ToInt();
}
template <>
void PlainValue<unsigned>::Read(unsigned& value, const ContentNode& node, ContentReader&) {
  // Checked while still signed, as the cast would turn -1 into 4294967295 instead of failing.
  if (node.ToInt() < 0) node.Fail("expected a number that is not below 0");
  value = static_cast<unsigned>(node.ToInt());
}
template <>
void PlainValue<long long>::Read(long long& value, const ContentNode& node, ContentReader&) {
  value = node.ToLong();
}
template <>
void PlainValue<float>::Read(float& value, const ContentNode& node, ContentReader&) {
  // "Infinity" is a distance without end.
  value = node.Text == "Infinity" ? std::numeric_limits<float>::infinity() : node.ToFloat();
}
template <>
void PlainValue<double>::Read(double& value, const ContentNode& node, ContentReader&) {
  value = node.ToDouble();
}
template <>
void PlainValue<char>::Read(char& value, const ContentNode& node, ContentReader&) {
  // The size counts bytes, so a letter such as "é", which takes two in UTF-8, is refused here; a
  // char16_t can hold it.
  if (node.Text.size() != 1) node.Fail("expected one character, found \"" + node.Text + "\"");
  value = node.Text[0];
}
// Decodes one UTF-8 character of one to three bytes, which reaches up to U+FFFF. Characters of
// four bytes don't fit into one char16_t and fail.
template <>
void PlainValue<char16_t>::Read(char16_t& value, const ContentNode& node, ContentReader&) {
  const std::string& text = node.Text;
  // Plain char may be signed; a byte above 0x7f would then be negative, and the shifts below would
  // not give the expected 6 or 14.
  const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
  if (text.size() == 1 && byte(0) < 0x80) {
    value = byte(0);
  } else if (text.size() == 2 && byte(0) >> 5 == 6) {
    // Five bits come from the first byte and six from the second: "é" is C3 A9, so 3 << 6 | 0x29
    // gives 0xE9.
    value = static_cast<char16_t>((byte(0) & 0x1f) << 6 | (byte(1) & 0x3f));
  } else if (text.size() == 3 && byte(0) >> 4 == 14) {
    // Four, six and six bits: "€" is E2 82 AC, which gives 0x2000 | 0x80 | 0x2C = 0x20AC.
    value = static_cast<char16_t>((byte(0) & 0x0f) << 12 | (byte(1) & 0x3f) << 6 | (byte(2) & 0x3f));
  } else {
    node.Fail("expected one character, found \"" + text + "\"");
  }
}
template <>
void PlainValue<std::string>::Read(std::string& value, const ContentNode& node, ContentReader&) {
  if (node.IsList() || node.IsMap()) node.Fail("expected a text");
  value = node.Text;
}
template <>
void PlainValue<Vector2>::Read(Vector2& value, const ContentNode& node, ContentReader&) {
  const auto [x, y] = ReadNumbers<2>(node, "[x, y]");
  value = {x, y};
}
template <>
void PlainValue<Vector3>::Read(Vector3& value, const ContentNode& node, ContentReader&) {
  const auto [x, y, z] = ReadNumbers<3>(node, "[x, y, z]");
  value = {x, y, z};
}
template <>
void PlainValue<Vector4>::Read(Vector4& value, const ContentNode& node, ContentReader&) {
  const auto [x, y, z, w] = ReadNumbers<4>(node, "[x, y, z, w]");
  value = {x, y, z, w};
}
template <>
void PlainValue<Vector2Int>::Read(Vector2Int& value, const ContentNode& node, ContentReader&) {
  if (node.Items.size() != 2) node.Fail("expected [x, y]");
  value = {node.Items[0].ToInt(), node.Items[1].ToInt()};
}
template <>
void PlainValue<Vector3Int>::Read(Vector3Int& value, const ContentNode& node, ContentReader&) {
  if (node.Items.size() != 3) node.Fail("expected [x, y, z]");
  value = {node.Items[0].ToInt(), node.Items[1].ToInt(), node.Items[2].ToInt()};
}
template <>
void PlainValue<Quaternion>::Read(Quaternion& value, const ContentNode& node, ContentReader&) {
  const auto [x, y, z] = ReadNumbers<3>(node, "[x, y, z] in degrees");
  value = Quaternion::Euler(x, y, z);
}
template <>
void PlainValue<Rect>::Read(Rect& value, const ContentNode& node, ContentReader&) {
  const auto [x, y, width, height] = ReadNumbers<4>(node, "[x, y, width, height]");
  value = {x, y, width, height};
}

// "#ff8800", "white", [1, 0.5, 0] or [1, 0.5, 0, 1]
template <>
void PlainValue<Color>::Read(Color& value, const ContentNode& node, ContentReader&) {
  if (node.IsList()) {
    if (node.Items.size() == 3) {
      const auto [r, g, b] = ReadNumbers<3>(node, "[r, g, b]");
      value = {r, g, b};
    } else {
      // Lists of any other length come here too and fail on the count, which is why this text
      // names both forms.
      const auto [r, g, b, a] = ReadNumbers<4>(node, "[r, g, b] or [r, g, b, a]");
      value = {r, g, b, a};
    }
    return;
  }
  const std::optional<Color> color = Color::FromText(node.Text);
  if (!color) node.Fail("expected a colour like \"#ff8800\"" + (node.IsText() ? ", found \"" + node.Text + "\"" : ""));
  value = *color;
}

// { center: [0, 0, 0], size: [1, 1, 1] }
template <>
void PlainValue<Bounds>::Read(Bounds& value, const ContentNode& node, ContentReader& reader) {
  for (const ContentNode& item : node.Items) {
    Vector3 vector;
    Value<Vector3>::Read(vector, item, reader);
    if (item.Key == "center") {
      value.Center = vector;
    } else if (item.Key == "size") {
      // Content gives the whole size but the value holds half of it: [1, 1, 1] is stored as 0.5
      // each way.
      value.Extents = vector / 2;
    } else {
      item.Fail("expected `center` or `size`");
    }
  }
}

// A number that always holds; a list of keys [time, value] or [time, value, tangent in, tangent out]; or
// { linear: [t1, v1, t2, v2] } and { ease: [...] }.
template <>
void PlainValue<Curve>::Read(Curve& value, const ContentNode& node, ContentReader&) {
  if (node.IsText()) {
    value = Curve::Constant(node.ToFloat());
    return;
  }
  if (node.IsMap()) {
    // The key of the single entry chooses the shape and its list holds the two ends: { linear: [0,
    // 0, 2, 1] } rises from 0 at time 0 to 1 at time 2.
    const ContentNode& shape = node.OnlyEntry("`{ ease: [t1, v1, t2, v2] }` or `{ linear: ... }`");
    const auto [t1, v1, t2, v2] = ReadNumbers<4>(shape, "[t1, v1, t2, v2]");
    if (shape.Key != "ease" && shape.Key != "linear") shape.Fail("expected `ease` or `linear`");
    value = shape.Key == "ease" ? Curve::EaseInOut(t1, v1, t2, v2) : Curve::Linear(t1, v1, t2, v2);
    return;
  }
  std::vector<CurveKey> keys;
  for (const ContentNode& item : node.Items) {
    // Three numbers are refused, since one tangent alone would not say which side it belongs to.
    // With two numbers the tangents stay as CurveKey sets them.
    if (item.Items.size() != 2 && item.Items.size() != 4) item.Fail("expected [time, value] or with two tangents");
    CurveKey key{item.Items[0].ToFloat(), item.Items[1].ToFloat()};
    if (item.Items.size() == 4) {
      key.InTangent = item.Items[2].ToFloat();
      key.OutTangent = item.Items[3].ToFloat();
    }
    keys.push_back(key);
  }
  value = Curve(std::move(keys));
}

// A list of colours, evenly spread; or { colors: [[time, colour]...], alphas: [[time, alpha]...], mode: Fixed }.
template <>
void PlainValue<Gradient>::Read(Gradient& value, const ContentNode& node, ContentReader& reader) {
  // Starts afresh, so a map that gives only `colors` gets the alphas of a new gradient and not
  // those the field had before.
  value = Gradient();
  if (!node.IsMap()) {
    // A lone `white` counts as a list of one. A lone colour written as numbers needs a list around
    // it, [[1, 0.5, 0]], or its three numbers are read as three colours.
    const std::size_t count = CountItems(node);
    value.ColorKeys.clear();
    value.AlphaKeys.clear();
    for (std::size_t i = 0; i < count; ++i) {
      Color color;
      Value<Color>::Read(color, ItemAt(node, i), reader);
      // The first colour lies at 0 and the last at 1: three stand at 0, 0.5 and 1. A single one
      // gets 0, as the division would be by zero.
      const float time = count > 1 ? static_cast<float>(i) / static_cast<float>(count - 1) : 0;
      value.ColorKeys.push_back({color, time});
      value.AlphaKeys.push_back({color.a, time});
    }
    return;
  }
  for (const ContentNode& item : node.Items) {
    if (item.Key == "mode") {
      Value<GradientMode>::Read(value.Mode, item, reader);
    } else if (item.Key == "colors") {
      value.ColorKeys.clear();
      for (const ContentNode& key : item.Items) {
        if (key.Items.size() != 2) key.Fail("expected [time, colour]");
        Color color;
        Value<Color>::Read(color, key.Items[1], reader);
        // Content names the time first, the key takes the colour first. The colour's alpha makes
        // no alpha key here; those come from `alphas`.
        value.ColorKeys.push_back({color, key.Items[0].ToFloat()});
      }
    } else if (item.Key == "alphas") {
      value.AlphaKeys.clear();
      for (const ContentNode& key : item.Items) {
        const auto [time, alpha] = ReadNumbers<2>(key, "[time, alpha]");
        value.AlphaKeys.push_back({alpha, time});
      }
    } else {
      item.Fail("expected `colors`, `alphas` or `mode`");
    }
  }
}

// Names are tried first and must match exactly, including case.
int ReadEnumeration(const ContentNode& node, const EnumerationNames& names) {
  std::vector<std::string_view> known;
  for (const auto& [name, value] : names.entries) {
    if (name == node.Text) return value;
    known.push_back(name);
  }
  // A number needs no entry among the names, so a value such as 6 can be given for 2 and 4
  // together. Only the characters are tested here; whether they form a number is left to ToInt.
  if (node.IsText() && !node.Text.empty() && node.Text.find_first_not_of("-0123456789") == std::string::npos)
    return node.ToInt();
  std::string list;
  for (std::string_view name : known) list += (list.empty() ? "" : ", ") + std::string(name);
  node.Fail("expected one of " + list + (node.IsText() ? ", found \"" + node.Text + "\"" : ""));
}

// Together with ItemAt this lets a single value stand where a list is expected: a list gives its
// items, an empty node none, and anything else is itself the only item.
std::size_t CountItems(const ContentNode& node) { return node.IsList() ? node.Items.size() : node.IsNone() ? 0 : 1; }
// The index must be below CountItems; for a node that is no list it isn't looked at.
const ContentNode& ItemAt(const ContentNode& node, std::size_t index) {
  return node.IsList() ? node.Items[index] : node;
}

// For lists of fixed length. Unlike with CountItems, a single value doesn't pass for a list of
// one.
void RequireItems(const ContentNode& node, std::size_t count) {
  if (!node.IsList() || node.Items.size() != count) node.Fail(Join("expected a list of ", count, " values"));
}

// The type must have a makeRecord; ReadPolymorphic tests for that before its own call.
void* MakeRecord(const Type& type) { return type.makeRecord(); }

// Gives null for an empty node. Otherwise the result is a raw pointer to a record of the named
// type, which need not be `base` itself.
void* ReadPolymorphic(const ContentNode& node, ContentReader& reader, const Type& base) {
  if (node.IsNone()) return nullptr;
  const std::string meant = "`{ Type: { ... } }` with a kind of " + std::string(base.name);
  const bool isBare = node.IsText();  // "- TimePassed" needs no fields
  const ContentNode& entry = isBare ? node : node.OnlyEntry(meant);
  const std::string& name = isBare ? node.Text : entry.Key;
  const Type* type = FindType(name);
  // A name is refused if it is unknown, if its type is no kind of `base`, or if that type can't be
  // made by itself.
  if (!type || !type->Is(base) || !type->makeRecord) {
    std::vector<std::string_view> names;
    for (const Type* known : TypesDerivedFrom(base)) names.push_back(known->name);
    entry.Fail("expected " + meant + ", found `" + name + "`" + DidYouMean(name, names));
  }
  void* record = type->makeRecord();
  // The entry is both name and fields: its key chose the type, and what stands below it is read
  // into the record.
  if (!isBare) ReadFields(record, *type, entry, reader);
  return record;
}

}  // namespace engine
