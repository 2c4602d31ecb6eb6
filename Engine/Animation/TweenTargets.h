#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Rendering/Shader.h"

namespace engine {

class CanvasGroup;
class Graphic;
class Image;
class Light;
class Material;
class Rectangle;
class Rigidbody;
class Slider;
class SpriteRenderer;

// Tweens of things other than transforms; everything that Tween.h says holds for them.

// Moved as bodies are, so that a kinematic one pushes what is in its way.
Tween MoveTo(const Ref<Rigidbody>& body, const Vector3& position, float seconds);
Tween MoveTo(const Ref<Rigidbody>& body, Axis axis, float position, float seconds);
Tween RotateTo(const Ref<Rigidbody>& body, const Quaternion& rotation, float seconds);
Tween RotateTo(const Ref<Rigidbody>& body, const Vector3& euler, float seconds);

Tween ColorTo(const Ref<Material>& material, const Color& color, float seconds);
Tween ColorTo(const Ref<Material>& material, Property name, const Color& color, float seconds);
Tween FloatTo(const Ref<Material>& material, Property name, float value, float seconds);
Tween ColorTo(const Ref<SpriteRenderer>& sprite, const Color& color, float seconds);
Tween FadeTo(const Ref<SpriteRenderer>& sprite, float alpha, float seconds);
Tween ColorTo(const Ref<Light>& light, const Color& color, float seconds);

Tween ColorTo(const Ref<Graphic>& graphic, const Color& color, float seconds);  // images and labels
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds);
Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float seconds);
Tween FillTo(const Ref<Image>& image, float amount, float seconds);
Tween ValueTo(const Ref<Slider>& slider, float value, float seconds);
Tween MoveTo(const Ref<Rectangle>& rectangle, const Vector2& position,
             float seconds);  // from where its anchor holds it
Tween SizeTo(const Ref<Rectangle>& rectangle, const Vector2& size, float seconds);

}  // namespace engine
