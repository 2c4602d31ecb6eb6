#pragma once

#include <array>
#include <string>
#include <string_view>

#include "Engine/Types/Values.h"

namespace engine {

// The 32 layers that objects are on. The pack names them and says which pairs collide.
struct Layers {
  static inline std::array<std::string, 32> Names{"Default"};
  static inline std::array<unsigned, 32> Collides;  // for each layer, a bit for each layer it meets

  static int Find(std::string_view name);    // -1 if there is none
  static int Read(const ContentNode& node);  // a name or a number; throws ContentError
  static bool Collide(int a, int b) { return Collides[a] >> b & 1; }
  static void SetCollide(int a, int b, bool collide);
  static void Reset();
};

// Some of the layers. In content: a name, a list of names, or the number with their bits.
struct LayerMask {
  unsigned Bits = 0;

  bool Has(int layer) const { return Bits >> layer & 1; }
  static constexpr LayerMask All() { return {~0u}; }
  static constexpr LayerMask Only(int layer) { return {1u << layer}; }
  friend bool operator==(const LayerMask&, const LayerMask&) = default;
};
ENGINE_PLAIN_VALUE(LayerMask)

}  // namespace engine
