/*
 * Finds an agent's closest neighbours by sweeping along one axis. Gather has to run first: it
 * copies the positions, sorts them and keeps the largest radius. FindNearest then walks outwards
 * from the asking agent and fills _nearest, which all calls share, with what it returns.
 */
#include "Engine/Navigation/Crowd.h"

#include <algorithm>
#include <cmath>

#include "Engine/Math/Geometry.h"

namespace engine {

void Crowd::Gather(std::span<NavigationAgent* const> agents) {
  _members.clear();
  _largestRadius = 0;
  if (agents.empty()) return;
  Bounds bounds{agents.front()->GetNextPosition(), {}};
  for (const NavigationAgent* agent : agents) {
    _members.push_back({agent->GetNextPosition(), agent});
    bounds.Encapsulate(agent->GetNextPosition());
    _largestRadius = std::max(_largestRadius, agent->Radius);
  }
  // Height is never chosen; the wider spread lets the sweep stop sooner.
  _axis = bounds.Extents.x > bounds.Extents.z ? 0 : 2;
  std::stable_sort(_members.begin(), _members.end(),
                   [&](const Member& a, const Member& b) { return a.position[_axis] < b.position[_axis]; });
}

// Looks outwards along the axis, to both sides, until those there can't be nearer than the ones it has.
std::span<const NavigationAgent* const> Crowd::FindNearest(const NavigationAgent& agent, float gap) {
  const Vector3 here = agent.GetNextPosition();
  const float reach = agent.Radius + _largestRadius + gap;
  float limit = reach * reach;
  std::array<float, kSeen> squares;  // of their distances, rising
  int count = 0;
  const auto look = [&](const Member& member) {
    const Vector3 way = member.position - here;
    // False ends this side, as those further on are at least as far along the axis; true below
    // only passes over one.
    if (way[_axis] * way[_axis] >= limit) return false;
    const float square = way.SquaredLength();
    if (square >= limit || member.agent == &agent || std::abs(way.y) > agent.Height) return true;
    // Once full, the last and farthest gives way, and the limit shrinks to the new last.
    int place = count < kSeen ? count++ : kSeen - 1;
    for (; place > 0 && squares[place - 1] > square; --place) {
      squares[place] = squares[place - 1];
      _nearest[place] = _nearest[place - 1];
    }
    squares[place] = square;
    _nearest[place] = member.agent;
    if (count == kSeen) limit = squares.back();
    return true;
  };
  auto after = std::partition_point(_members.begin(), _members.end(),
                                    [&](const Member& member) { return member.position[_axis] < here[_axis]; });
  // Starts at the element just before after, so none is seen twice.
  auto before = std::make_reverse_iterator(after);
  while (after != _members.end() || before != _members.rend()) {
    if (after != _members.end()) after = look(*after) ? after + 1 : _members.end();
    if (before != _members.rend()) before = look(*before) ? before + 1 : _members.rend();
  }
  return std::span(_nearest).first(count);
}

}  // namespace engine
