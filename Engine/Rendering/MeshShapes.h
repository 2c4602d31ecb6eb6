#pragma once

#include "Engine/Rendering/Mesh.h"

// The surfaces that content builds its meshes of, each about its middle. Code usually asks Mesh::Of.
namespace engine {

constexpr int kSmoothSides = 32;  // of what is round, unless it is said otherwise

Ref<Mesh> MakeSmoothShape(MeshKind shape, const Vector3& size, int sides);
// A sphere, cylinder or cone with flat faces, whose corners stray by up to `rough` metres.
Ref<Mesh> MakeFacetedShape(MeshKind shape, const Vector3& size, int sides, float rough);
Ref<Mesh> MakeRoundedBox(const Vector3& size, float round);
// Two balls and the skin between them: the first at the origin, the second above it.
Ref<Mesh> MakeRod(float length, float firstRadius, float secondRadius, int sides);

}  // namespace engine
