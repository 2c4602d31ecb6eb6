#pragma once

#include "Engine/Math/Geometry.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Callback.h"
#include "Engine/Scene/Component.h"

namespace engine {

// What a plane makes of a mesh: two closed pieces, the positive one on the side that the plane's normal points to. The
// cut faces are a submesh of their own, the last. Neither is there if the plane misses.
struct MeshPieces {
  Ref<Mesh> Negative, Positive;
};
MeshPieces Slice(const Mesh& mesh, const Plane& plane);  // the plane in the mesh's own space

struct SliceResult {
  bool IsSliced = false;
  Ref<SceneObject> Negative, Positive;
};

// Can be cut in two with all that is shown below it. Each piece is a new object with a still body, and for each mesh
// its part with a collider. The object itself stays, no longer seen nor met.
class Sliceable : public Component {
 public:
  Ref<Material> CutMaterial;  // of the cut faces; none is the mesh's own

  using OnDone = Callback<const SliceResult&>;
  void Slice(const Plane& plane, const OnDone& onDone = {});  // in the world; done when this returns

  COMPONENT(Sliceable, Component)

 protected:
  virtual void OnSliceFinished(const SliceResult& result) {}  // before the callback; also where the plane missed
};

}  // namespace engine
