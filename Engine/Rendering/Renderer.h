#pragma once

#include <vector>

#include "Engine/Math/Geometry.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Mesh.h"
#include "Engine/Scene/Component.h"

namespace engine {

class Camera;
class ViewVolume;

// Triangles that a renderer makes anew for each picture.
struct DrawnVertex {
  Vector3 position;
  Vector3 normal;
  Vector2 uv;
  Pixel color{255, 255, 255, 255};
  VertexBinding binding{};
};
struct DrawnTriangles {
  std::vector<DrawnVertex> vertices;
  std::vector<unsigned> indices;

  // Corners from the lower left, clockwise as seen from the front.
  void AddQuad(const DrawnVertex (&corners)[4]);
};

// Shows its object. Tells the object's components when the first camera sees it (OnVisible) and when the last one no
// longer does (OnInvisible), whether or not anything is drawn; disabled or destroyed while it was seen counts as no
// longer seen.
class Renderer : public Component {
 public:
  // One for each submesh, shared with whoever else uses them. Slots may be read, replaced and written back.
  std::vector<Ref<Material>> Materials;
  int SortingOrder = 0;  // higher ones are drawn over lower ones, where they don't hide each other by depth
  bool CastsShadows = true;
  bool ReceivesShadows = true;

  Ref<Material> GetSharedMaterial(int slot = 0) const;  // none past the end
  void SetSharedMaterial(const Ref<Material>& material, int slot = 0);

  // The object's own copies, made when first asked for; they take the slots' places.
  Ref<Material> GetMaterial(int slot = 0);  // of no material, a plain one; none past the end
  const std::vector<Ref<Material>>& GetMaterials();

  bool IsVisible() const { return _isVisible; }
  virtual Bounds GetBounds() const = 0;                // in the world
  virtual bool Touches(const ViewVolume& view) const;  // asked in every frame, drawn or not

  static const std::vector<Renderer*>& GetAll();  // the running ones

  // What it looks like: a mesh in the object's space, or triangles in the world, made for the camera that looks.
  virtual const Mesh* GetDrawnMesh() const { return nullptr; }
  virtual void AddBones(std::vector<Matrix4>& to) const {}  // where those of that mesh are in the world
  virtual void AddTriangles(const Camera& camera, DrawnTriangles& to) const {}
  virtual const Texture* GetDrawnTexture() const { return nullptr; }  // in place of the material's main texture
  virtual const Material& GetPlainMaterial() const;                   // where it has none

  COMPONENT(Renderer, Component)

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  friend void UpdateVisibility();
  void SetVisible(bool isVisible);

  std::vector<Ref<Material>> _ownMaterials;
  int _slot = -1;
  bool _isVisible = false;
};

// Holds the mesh that the object's MeshRenderer draws.
class MeshFilter : public Component {
 public:
  engine::Ref<engine::Mesh> Mesh;  // shared with whoever else uses it

  // The object's own copy, made when first asked for: free to be changed.
  Ref<engine::Mesh> GetOwnMesh();

  COMPONENT(MeshFilter, Component)

 private:
  Ref<engine::Mesh> _ownMesh;
};

class MeshRenderer : public Renderer {
 public:
  Ref<Mesh> GetMesh() const;  // its filter's
  Bounds GetBounds() const override;
  const Mesh* GetDrawnMesh() const override;

  COMPONENT(MeshRenderer, Renderer)

 private:
  mutable Ref<MeshFilter> _filter;
};

// Draws a mesh that bends towards its blend shapes and follows its bones: the objects of their names below this one.
// Once found they may go anywhere; what follows a destroyed one is gone. The graphics card does the following, for all
// figures of one mesh in one call.
class SkinnedMeshRenderer : public Renderer {
 public:
  engine::Ref<engine::Mesh> Mesh;

  float GetBlendShapeWeight(int index) const;  // percent; 0 for one never set
  void SetBlendShapeWeight(int index, float weight);
  Ref<engine::Mesh> Bake() const;  // as it looks now, in its own space
  Bounds GetBounds() const override;
  bool Touches(const ViewVolume& view) const override;
  const engine::Mesh* GetDrawnMesh() const override;
  void AddBones(std::vector<Matrix4>& to) const override;

  COMPONENT(SkinnedMeshRenderer, Renderer)

  void OnEnabled() override;

 private:
  const std::vector<Ref<Transform>>& GetBones() const;  // in the mesh's order
  Ref<engine::Mesh> Bend() const;
  Vector3 GetBlendShapeReach() const;

  std::vector<float> BlendShapeWeights;
  mutable std::vector<Ref<Transform>> _bones;
  mutable Ref<engine::Mesh> _boundMesh;
  mutable float _span = 0;  // no pose takes a vertex further from the first bone
  mutable Ref<engine::Mesh> _baked;
  mutable std::vector<float> _bakedWeights;
  mutable const engine::Mesh* _bakedMesh = nullptr;
  mutable unsigned _bakedVersion = 0;
};

}  // namespace engine
