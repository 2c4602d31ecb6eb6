#include "Engine/Rendering/Drawing.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Painting.h"
#include "Engine/Rendering/Picture.h"
#include "Engine/Rendering/Triangles.h"

namespace engine {

void DrawFrame() { UpdateVisibility(); }

void Texture::ReadBack() const {}
bool WritePicture(const std::string& path) { return false; }
void DrawInWindow(bool isOn) {}
bool IsDrawing() { return false; }
void DrawTriangles(std::span<const ColoredVertex>, std::span<const unsigned short>, const TriangleStyle&) {}
void Clear(const Ref<RenderTexture>&, const Color&) {}
void Blit(const Ref<Texture>&, const Ref<RenderTexture>&, const Ref<Material>&) {}
void DrawQuad(const Ref<Material>&, const Ref<RenderTexture>&, const Rect&) {}
void Lines::Line(const Vector3&, const Vector3&) {}
void Lines::Box(const Vector3&, const Vector3&) {}
void Lines::Sphere(const Vector3&, float) {}
void Lines::Circle(const Vector3&, float, const Vector3&) {}
void Lines::Keep(const Vector3&, const Vector3&, const engine::Color&, float) {}

}  // namespace engine
