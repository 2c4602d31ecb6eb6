#pragma once

#include <memory>
#include <vector>

#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Graphics.h"
#include "Engine/Rendering/Shadows.h"
#include "Engine/Rendering/SpriteRenderer.h"

namespace engine {

// Draws what a camera sees: shadows first, then solid things, the sky, and see-through things from the far end to the
// near one. What looks alike is drawn in one call. Kept from frame to frame for its memory.
class ScenePicture {
 public:
  void Draw(const Camera& camera, GLuint frame);  // over what is there

 private:
  // A part of a renderer, and what decides whether it can be drawn together with the next.
  struct Item {
    const Renderer* renderer;
    const Material* material;
    const Texture* texture;
    const MeshBuffers* buffers;  // none for triangles made anew
    unsigned long long look;
    int submesh;
    int queue;
    float distance;
    bool isMirrored;

    bool IsSeeThrough() const { return queue > 2500; }
    bool DrawsLike(const Item& other) const;
  };
  struct Batch {
    const Item* item;
    int firstIndex, indexCount;
    int firstInstance, instanceCount;
  };
  struct Mask {
    const SpriteMask* mask;
    int firstIndex, indexCount;
  };

  static bool IsDrawnBefore(const Item& a, const Item& b);
  void Collect(const Camera& camera);
  void SetLights(const Camera& camera);
  void Arrange(const Camera& camera);
  void Issue(bool isSeeThrough);
  void FillMask(int order);
  void DrawSky(const Camera& camera);

  std::vector<Item> _items;
  std::vector<const SpriteMask*> _spriteMasks;
  std::vector<Instance> _instances;
  std::vector<Matrix4> _bones;
  std::vector<Batch> _batches;
  std::vector<Mask> _masks;
  std::vector<Bounds> _receivers;  // of shadows
  DrawnTriangles _triangles;       // of all that is made anew
  std::unique_ptr<MeshBuffers> _made;
  FrameValues _frame;
  unsigned _features = 0;
  Shadows _shadows;
};

}  // namespace engine
