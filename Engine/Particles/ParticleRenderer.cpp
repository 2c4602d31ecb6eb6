/*
 * Turns the living particles of a ParticleSystem into triangles in world space: one quad each, or
 * a copy of a mesh. Drawing and BakeMesh share one private AddTriangles, which needs only the
 * rotation of the view. The system is looked up when first needed and then kept. Particles in
 * local space are placed, turned and scaled by the transform here, while those in world space got
 * place and scale when they were emitted.
 */
#include "Engine/Particles/ParticleRenderer.h"

#include <algorithm>

#include "Engine/Rendering/Camera.h"
#include "Engine/Scene/Transform.h"

namespace engine {

DESCRIBE(ParticleRenderer, FIELDS(Look, Mesh, Stretch, TrailMaterial))

namespace {

Ref<Texture> MakeSoftDot() {
  constexpr int kSize = 64;
  const Ref<Texture> dot = Make<Texture>(kSize, kSize);
  dot->Wrap = TextureWrap::Clamp;
  std::vector<Pixel> pixels;
  for (int y = 0; y < kSize; ++y)
    for (int x = 0; x < kSize; ++x) {
      // Pixel centres run from -1 to 1 across the picture: the first lies at 0.5 / 32 - 1, about
      // -0.98.
      const Vector2 place = Vector2(x + 0.5f, y + 0.5f) / (kSize / 2) - Vector2::One;
      // Opaque up to 0.35 of the radius, then fading to nothing at the rim, so the corners stay
      // clear.
      pixels.emplace_back(Color::White.WithAlpha(SmoothStep(1, 0, (place.Length() - 0.35f) / 0.65f)));
    }
  dot->SetPixels(std::move(pixels));
  return dot;
}

}  // namespace

const Material& ParticleRenderer::GetPlainMaterial() const {
  // Made at the first call, shared by all renderers and never destroyed.
  static const Ref<Material>& plain = *new Ref<Material>(Make<Material>(Shader::Find("Particles")));
  return *plain;
}

const Texture* ParticleRenderer::GetDrawnTexture() const {
  const Ref<Material> material = GetSharedMaterial();
  // Relies on the order of ParticleLook: only Billboard and Stretched come up to Stretched.
  if ((material && material->GetTexture()) || Look > ParticleLook::Stretched) return nullptr;
  static const Ref<Texture>& dot = *new Ref<Texture>(MakeSoftDot());
  return dot.Get();
}

const ParticleSystem* ParticleRenderer::FindSystem() const {
  if (!_system) _system = Find<ParticleSystem>();
  return _system.Get();
}

Bounds ParticleRenderer::GetBounds() const {
  const ParticleSystem* system = FindSystem();
  if (!system) return {GetTransform().GetPosition(), {}};
  if (Look != ParticleLook::Mesh || !Mesh) return system->GetBounds();
  const Bounds& mesh = Mesh->GetBounds();
  // No point of the mesh lies further from its origin than this, however the particle is turned.
  return system->GetBounds(mesh.Center.Length() + mesh.Extents.Length());
}

void ParticleRenderer::AddTriangles(const Camera& camera, DrawnTriangles& to) const {
  AddTriangles(camera.GetTransform().GetRotation(), to);
}

void ParticleRenderer::AddTriangles(const Quaternion& view, DrawnTriangles& to) const {
  const ParticleSystem* system = FindSystem();
  if (!system) return;
  const Transform& transform = GetTransform();
  const bool isLocal = system->Space == ParticleSpace::Local;
  const float scale = isLocal ? std::abs(transform.GetWorldScale().x) : 1;
  const Quaternion own = isLocal ? transform.GetRotation() : Quaternion::Identity;
  const Vector3 forward = view * Vector3::Forward;

  Quaternion base = view;
  // Without its upright part the view's direction turns the picture about the vertical only.
  if (Look == ParticleLook::Upright) base = Quaternion::LookRotation(ProjectOnPlane(forward, Vector3::Up));
  if (Look == ParticleLook::Flat) base = Quaternion::Euler(90, 0, 0);
  if (Look == ParticleLook::Free || Look == ParticleLook::Mesh) base = own;

  for (const Particle& particle : system->GetAlive()) {
    const Vector3 place = isLocal ? transform.ToWorldPoint(particle.Position) : particle.Position;
    const float size = system->GetSize(particle) * scale;
    const Pixel color(system->GetColor(particle));
    const Quaternion turn = particle.Rotation == Vector3::Zero ? base : base * Quaternion::Euler(-particle.Rotation);
    if (Look == ParticleLook::Mesh) {
      // The mesh is the same for all particles, so without one there is nothing to draw.
      if (!Mesh) return;
      // The list may already hold vertices, and the mesh counts its own from 0. After 24 of them,
      // its index 2 becomes 26.
      const unsigned first = static_cast<unsigned>(to.vertices.size());
      const std::vector<Vector3>& normals = Mesh->GetNormals();
      const std::vector<Vector2>& uvs = Mesh->GetUvs();
      // Where the mesh lacks normals they point against the view, and missing uvs are zero.
      for (std::size_t i = 0; i < Mesh->GetVertices().size(); ++i)
        to.vertices.push_back({place + turn * (Mesh->GetVertices()[i] * size),
                               i < normals.size() ? turn * normals[i] : -forward, i < uvs.size() ? uvs[i] : Vector2(),
                               color});
      for (int part = 0; part < Mesh->GetSubmeshCount(); ++part)
        for (const int index : Mesh->GetTriangles(part)) to.indices.push_back(first + static_cast<unsigned>(index));
      continue;
    }
    Vector3 right = turn * Vector3::Right * (size / 2);
    Vector3 up = turn * Vector3::Up * (size / 2);
    if (Look == ParticleLook::Stretched) {
      const Vector3 way = isLocal ? transform.ToWorldVector(particle.Velocity) : particle.Velocity;
      // A particle that rests or flies straight along the view has no side; it stays a plain
      // billboard.
      if (const Vector3 side = Cross(way, forward).Normalized(); side != Vector3::Zero) {
        right = side * (size / 2);
        // With size 0.2, speed 10 and Stretch 0.05 it is 0.2 + 0.5 = 0.7 long.
        up = way.Normalized() * (size / 2) + way * (Stretch / 2);
      }
    }
    const Vector3 normal = Cross(up, right).Normalized();
    to.AddQuad({{place - right - up, normal, {0, 0}, color},
                {place - right + up, normal, {0, 1}, color},
                {place + right + up, normal, {1, 1}, color},
                {place + right - up, normal, {1, 0}, color}});
  }
}

void ParticleRenderer::BakeMesh(engine::Mesh& mesh) const {
  DrawnTriangles drawn;
  const Ref<Camera> camera = Camera::GetMain();
  // Without a main camera the particles are baked as an unturned view would see them.
  AddTriangles(camera ? camera->GetTransform().GetRotation() : Quaternion::Identity, drawn);
  std::vector<Vector3> vertices, normals;
  std::vector<Vector2> uvs;
  std::vector<Color> colors;
  for (const DrawnVertex& vertex : drawn.vertices) {
    vertices.push_back(vertex.position);
    normals.push_back(vertex.normal);
    uvs.push_back(vertex.uv);
    colors.push_back(Color(vertex.color));
  }
  mesh.Clear();
  mesh.SetVertices(std::move(vertices));
  mesh.SetNormals(std::move(normals));
  mesh.SetUvs(std::move(uvs));
  mesh.SetColors(std::move(colors));
  mesh.SetTriangles({drawn.indices.begin(), drawn.indices.end()});
}

}  // namespace engine
