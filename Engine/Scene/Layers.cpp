/*
 * Turns layer names and numbers from content into indices and bit masks, and keeps the table of
 * pairs that collide.
 */
#include "Engine/Scene/Layers.h"

#include "Engine/Content/ContentNode.h"
#include "Engine/Types/Type.h"

namespace engine {

int Layers::Find(std::string_view name) {
  // Unnamed layers hold an empty text, so an empty name would match the first of them.
  for (int i = 0; i < 32; ++i)
    if (!name.empty() && Names[i] == name) return i;
  return -1;
}

static bool IsWholeNumber(const ContentNode& node) {
  return !node.Text.empty() && node.Text.find_first_not_of("-0123456789") == std::string::npos;
}

// Names go first: a layer named "7" wins over the number 7.
int Layers::Read(const ContentNode& node) {
  if (const int layer = Find(node.Text); layer >= 0) return layer;
  if (!IsWholeNumber(node)) {
    const std::string meant = DidYouMean(node.Text, {Names.begin(), Names.end()});
    node.Fail("no layer \"" + node.Text + "\"" + (meant.empty() ? "; Pack.yaml names them under `layers`" : meant));
  }
  if (node.ToInt() < 0 || node.ToInt() > 31) node.Fail("layers are numbered 0 to 31");
  return node.ToInt();
}

void Layers::SetCollide(int a, int b, bool collide) {
  // Written both ways to keep the table symmetric: for 3 and 5, bit 5 of entry 3 and bit 3 of
  // entry 5.
  for (const auto& [from, to] : {std::pair(a, b), std::pair(b, a)})
    Collides[from] = collide ? Collides[from] | 1u << to : Collides[from] & ~(1u << to);
}

void Layers::Reset() {
  Names = {"Default"};
  Collides.fill(~0u);
}
[[maybe_unused]] static const bool isReset = (Layers::Reset(), true);

template <>
void PlainValue<LayerMask>::Read(LayerMask& mask, const ContentNode& node, ContentReader&) {
  const auto add = [&](const ContentNode& item) {
    if (item.Text == "All") {
      mask.Bits = ~0u;
    } else if (IsWholeNumber(item)) {
      // A number is a set of bits here, not an index: 5 adds layers 0 and 2.
      mask.Bits |= static_cast<unsigned>(item.ToLong());
    } else {
      mask.Bits |= 1u << Layers::Read(item);
    }
  };
  mask.Bits = 0;
  if (node.IsText()) add(node);
  for (const ContentNode& item : node.Items) add(item);
}

}  // namespace engine
