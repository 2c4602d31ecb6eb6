#pragma once

#include "Engine/Math/Color.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/Texture.h"

namespace engine {

// Drawing into textures, at any time. Works without a window; the first call makes the graphics ready, which takes a
// moment.

// Fills all of it with one colour.
void Clear(const Ref<RenderTexture>& target, const Color& color);
// Draws the source over the whole target, stretched; with a material, through it: the source becomes its "_MainTex".
void Blit(const Ref<Texture>& source, const Ref<RenderTexture>& target, const Ref<Material>& material = nullptr);
// Draws a quad with the material alone, over all of the target or the part given by two corners, 0 to 1.
void DrawQuad(const Ref<Material>& material, const Ref<RenderTexture>& target, const Rect& where = {0, 0, 1, 1});

}  // namespace engine
