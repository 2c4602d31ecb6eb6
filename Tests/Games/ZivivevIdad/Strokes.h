#pragma once

#include <cmath>
#include <map>
#include <string>
#include <vector>

#include "Engine/Math/Vector.h"

// The corners of each of the pack's shapes, from -1 to 1.
inline const std::map<std::string, std::vector<engine::Vector2>> kZivivevIdadStrokes{
    {"Dash", {{-1, 0}, {1, 0}}},
    {"Bar", {{0, 1}, {0, -1}}},
    {"Vee", {{-1, 1}, {0, -1}, {1, 1}}},
    {"Roof", {{-1, -1}, {0, 1}, {1, -1}}},
    {"Ring",
     {{0, 1}, {-0.7f, 0.7f}, {-1, 0}, {-0.7f, -0.7f}, {0, -1}, {0.7f, -0.7f}, {1, 0}, {0.7f, 0.7f}, {0.2f, 0.95f}}},
};
