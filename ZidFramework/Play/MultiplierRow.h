#pragma once

#include <vector>

#include "Engine/Rendering/Material.h"

// The doors or platforms past a finish: each is worth a step more than the one before, and they wear the materials in
// turn. Calls `place(index, multiplier, material)` for each; without materials, with none.
template <class Place>
void LayMultiplierRow(int count, float first, float step, const std::vector<engine::Ref<engine::Material>>& materials,
                      Place place) {
  for (int i = 0; i < count; ++i)
    place(i, first + step * i, materials.empty() ? engine::Ref<engine::Material>() : materials[i % materials.size()]);
}
