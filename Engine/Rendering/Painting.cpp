/*
 * Each function readies the graphics, points them at the target, then clears it or draws one flat
 * quad; if they can't be made ready, it returns and leaves the target untouched.
 */
#include "Engine/Rendering/Painting.h"

#include "Engine/Rendering/Graphics.h"

namespace engine {

void Clear(const Ref<RenderTexture>& target, const Color& color) {
  if (!Graphics::MakeReady()) return;
  Graphics::DrawInto(*target);
  glClearColor(color.r, color.g, color.b, color.a);
  glClear(GL_COLOR_BUFFER_BIT);
}

void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Ref<Material>& material) {
  if (!Graphics::MakeReady()) return;
  Graphics::DrawInto(*target);
  // Without a material, the shared copier does the drawing.
  Graphics::DrawFlat(material ? *material : *Graphics::GetCopier(), source.Get(), {0, 0, 1, 1});
}

void DrawQuad(const Ref<Material>& material, const Ref<RenderTexture>& target, const Rect& where) {
  if (!Graphics::MakeReady()) return;
  Graphics::DrawInto(*target);
  Graphics::DrawFlat(*material, nullptr, where);
}

}  // namespace engine
