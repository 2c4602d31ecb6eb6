#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "Engine/Content/ContentNode.h"
#include "Engine/Types/Object.h"

namespace engine {

class Component;
class SceneObject;
class Transform;
struct Type;

// Builds the objects that content describes; they belong to no scene yet, as templates do. Throws ContentError, and
// then nothing is left of them.
//
//   Mill:                        # its name
//     at: [0, 2, 0]              # place within the parent; also `turn` (degrees) and `scale` (one number or three)
//     tag: Obstacle              # also `layer`, `active: false`
//     copy: Building             # begins as a copy of a template; what stands here changes or adds to it
//     components:                # a list `- Rotator: {...}` where one type stands twice
//       Rotator: { Speed: 45, OnStopped: [ { target: Lamp, call: SwitchOff } ] }
//       Light: { enabled: false }
//       BoxCollider: none        # drops what the template has; a child too
//     children:
//       Sail: { ... }
//       Flag: { on: Roof }       # hangs below that part of the mill, however deep it lies
//     inside:                    # changes parts, however deep they lie
//       Roof: { scale: 2 }
//
// References are names: of the own object's surroundings first ("Sail", "Mill/Sail"), then of the scene, then of the
// pack. Of several objects that fit, the one nearest to the top of the surroundings is meant; two equally near are a
// fault.
// "." is the object itself. Where a component is wanted, the first that fits is taken; "Mill:Rotator" names its type.
std::vector<SceneObject*> ReadObjects(const ContentNode& content);

// Where fields are being read: what a reference near them can mean.
class ContentReader {
 public:
  SceneObject* At = nullptr;  // the object whose component is read; none in an asset
  const std::vector<SceneObject*>* Roots = nullptr;

  // The nearest object of that name that fits; none if there is no such object. Two equally near fail at the node.
  SceneObject* FindObject(const ContentNode& node, std::string_view path,
                          const std::function<bool(SceneObject&)>& fits) const;
  SceneObject* FindAnyObject(std::string_view path) const;  // the first, to say what is wrong with it
  // Until the reader goes; by then the field that was read refers to it.
  void Keep(const Ref<Object>& asset) { _kept.push_back(asset); }

 private:
  std::vector<Ref<Object>> _kept;
};

}  // namespace engine
