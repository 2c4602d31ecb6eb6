#pragma once

#include "Engine/Math/Vector.h"

// A place or a way as seen from above: without its height.
inline engine::Vector3 Flat(const engine::Vector3& v) { return {v.x, 0, v.z}; }
