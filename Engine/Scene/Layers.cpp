#include "Engine/Scene/Layers.h"

#include "Engine/Content/ContentNode.h"

namespace engine {

int Layers::Find(std::string_view name) {
  for (int i = 0; i < 32; ++i)
    if (!name.empty() && Names[i] == name) return i;
  return -1;
}

void Layers::SetCollide(int a, int b, bool collide) {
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
    if (const int layer = Layers::Find(item.Text); layer >= 0) {
      mask.Bits |= 1u << layer;
    } else if (item.Text == "All") {
      mask.Bits = ~0u;
    } else if (item.IsText() && !item.Text.empty() && item.Text.find_first_not_of("-0123456789") == std::string::npos) {
      mask.Bits |= static_cast<unsigned>(std::stoll(item.Text));
    } else {
      item.Fail("no layer \"" + item.Text + "\"");
    }
  };
  mask.Bits = 0;
  if (node.IsText()) add(node);
  for (const ContentNode& item : node.Items) add(item);
}

}  // namespace engine
