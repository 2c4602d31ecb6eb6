#pragma once

#include <array>
#include <span>
#include <vector>

#include "Engine/Navigation/Navigation.h"

namespace engine {

// Where the agents stood when the frame began, so that each finds its neighbours without looking at everybody.
class Crowd {
 public:
  static constexpr int kSeen = 6;  // as many as can touch one of their own size

  void Gather(std::span<NavigationAgent* const> agents);
  // The nearest others with no more than that gap to the agent. Holds until it is next asked.
  std::span<const NavigationAgent* const> FindNearest(const NavigationAgent& agent, float gap);

 private:
  struct Member {
    Vector3 position;
    const NavigationAgent* agent;
  };

  std::vector<Member> _members;  // in order along _axis
  int _axis = 0;                 // on which they are spread further
  float _largestRadius = 0;
  std::array<const NavigationAgent*, kSeen> _nearest{};
};

}  // namespace engine
