#pragma once

// What a mesh is, seen from outside.

#include <gtest/gtest.h>

#include <array>
#include <map>

#include "Engine/Rendering/Mesh.h"
#include "Tests/Math/Near.h"

// The volume that its faces enclose: negative when they look inwards.
inline float VolumeOf(const engine::Mesh& mesh) {
  const std::vector<engine::Vector3>& v = mesh.GetVertices();
  const std::vector<int>& t = mesh.GetTriangles();
  double volume = 0;
  for (std::size_t i = 0; i < t.size(); i += 3) volume += Dot(v[t[i]], Cross(v[t[i + 1]], v[t[i + 2]])) / 6;
  return static_cast<float>(volume);
}

// Each edge is walked once in either direction, vertices at one place being one.
inline bool IsClosed(const engine::Mesh& mesh) {
  const auto place = [&](int index) {
    const engine::Vector3 v = mesh.GetVertices()[index] * 1000;
    return std::array<long, 3>{std::lrint(v.x), std::lrint(v.y), std::lrint(v.z)};
  };
  std::map<std::pair<std::array<long, 3>, std::array<long, 3>>, int> open;
  const std::vector<int>& triangles = mesh.GetTriangles();
  for (std::size_t i = 0; i < triangles.size(); ++i) {
    const auto from = place(triangles[i]), to = place(triangles[i % 3 == 2 ? i - 2 : i + 1]);
    if (from == to) continue;
    ++open[{from, to}];
    --open[{to, from}];
  }
  for (const auto& [edge, count] : open)
    if (count != 0) return false;
  return !open.empty();
}

// All faces look this way.
inline testing::AssertionResult Faces(const engine::Mesh& mesh, const engine::Vector3& direction) {
  const std::vector<engine::Vector3>& v = mesh.GetVertices();
  const std::vector<int>& t = mesh.GetTriangles();
  for (std::size_t i = 0; i < t.size(); i += 3) {
    const engine::Vector3 normal = Cross(v[t[i + 1]] - v[t[i]], v[t[i + 2]] - v[t[i]]);
    if (Angle(normal, direction) > 1) return testing::AssertionFailure() << "triangle " << i / 3;
  }
  return t.empty() ? testing::AssertionFailure() << "no triangles" : testing::AssertionSuccess();
}

// Every vertex has a normal, and it points to the side that the face around it shows.
inline testing::AssertionResult HasFittingNormals(const engine::Mesh& mesh) {
  const std::vector<engine::Vector3>&v = mesh.GetVertices(), &n = mesh.GetNormals();
  const std::vector<int>& t = mesh.GetTriangles();
  if (n.size() != v.size()) return testing::AssertionFailure() << n.size() << " normals";
  for (std::size_t i = 0; i < t.size(); ++i) {
    const std::size_t first = i - i % 3;
    const engine::Vector3 face = Cross(v[t[first + 1]] - v[t[first]], v[t[first + 2]] - v[t[first]]);
    if (Dot(face, n[t[i]]) < 0) return testing::AssertionFailure() << "vertex " << t[i];
  }
  return testing::AssertionSuccess();
}
