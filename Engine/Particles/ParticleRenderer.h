#pragma once

#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Rendering/Renderer.h"

namespace engine {

enum class ParticleLook {
  Billboard,  // faces the camera
  Stretched,  // likewise, and drawn out along its way
  Upright,    // stands, and turns to the camera
  Flat,       // lies on the ground
  Free,       // turned as its own rotation says
  Mesh,       // likewise, a mesh in place of a picture
};

// Draws the particles of the system on its object: soft dots, where there is no texture and they face the camera.
class ParticleRenderer : public Renderer {
 public:
  ParticleLook Look = ParticleLook::Billboard;
  engine::Ref<engine::Mesh> Mesh;
  float Stretch = 0.05f;                // seconds of its way that a stretched one is long, beyond its size
  engine::Ref<Material> TrailMaterial;  // kept for authoring tools: particles draw no trails

  Bounds GetBounds() const override;
  void AddTriangles(const Camera& camera, DrawnTriangles& to) const override;
  const Material& GetPlainMaterial() const override;
  const Texture* GetDrawnTexture() const override;

  // The particles as they are now, in the world, as the main camera sees them. The mesh gets nothing else.
  void BakeMesh(engine::Mesh& mesh) const;

  COMPONENT(ParticleRenderer, Renderer)

 private:
  void AddTriangles(const Quaternion& view, DrawnTriangles& to) const;
  const ParticleSystem* FindSystem() const;
  mutable Ref<ParticleSystem> _system;
};

}  // namespace engine
