#pragma once

#include "Engine/Content/ContentNode.h"

namespace engine {

class SceneObject;

// Settings of an object that say in a word what would take a line of components:
//
//   material: Bricks    the first material of its first renderer
//   color: "#ff8800"    its main colour: that material's, wherever else it is worn below the object; or its particles'
//   text: x2            of its first label
//   collider: Box       Box, Sphere, Capsule or Mesh, fitted to its meshes; `trigger` likewise
//
// "First" looks at the object itself, then below it. All of these throw ContentError.
bool IsShorthand(const ContentNode& setting);
void AddShorthandComponents(const ContentNode& setting, SceneObject& object);  // before references are looked up
void ApplyShorthands(const ContentNode& settings, SceneObject& object);        // when all fields are read

}  // namespace engine
