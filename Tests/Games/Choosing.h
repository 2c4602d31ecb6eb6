#pragma once

// How players make up their minds.

#include <vector>

#include "Engine/Navigation/Navigation.h"

// Places to choose from, such as across a track: from the first on, for as long as they don't pass the last.
inline std::vector<float> Steps(float first, float last, float step) {
  std::vector<float> places;
  for (float place = first; place <= last; place += step) places.push_back(place);
  return places;
}

// Of equals, the first.
template <class Worth>
float BestOf(const std::vector<float>& choices, Worth worth) {
  float best = choices.at(0), most = -engine::Infinity;
  for (const float choice : choices)
    if (const float value = worth(choice); value > most) best = choice, most = value;
  return best;
}
template <class Cost>
float CheapestOf(const std::vector<float>& choices, Cost cost) {
  return BestOf(choices, [&](float choice) { return -cost(choice); });
}

// Where to head on the way to a goal: for the first corner that isn't reached yet, else straight for the goal.
inline engine::Vector3 NextCorner(const engine::Vector3& here, const engine::Vector3& goal, float reachedWithin) {
  engine::NavigationPath path;
  engine::Navigation::FindPath(here, goal, path);
  for (const engine::Vector3& corner : path.Corners)
    if (Distance(corner, here) > reachedWithin) return corner;
  return goal;
}
