/*
 * Makes tweens for physics bodies, materials, lights, sprites and interface objects by telling
 * TweenValue how to read and write one property. The end value is fixed by the call, while the
 * start is read only when the tween begins. From then on each step writes a blend of the two
 * through the given setter or field, and exactly the end value at factor 1.
 */
#include "Engine/Animation/TweenTargets.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Interface/Graphic.h"
#include "Engine/Interface/Rectangle.h"
#include "Engine/Interface/Widgets.h"
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Light.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Rendering/SpriteRenderer.h"

namespace engine {

Tween MoveTo(const Ref<Rigidbody>& body, const Vector3& position, float seconds) {
  return TweenValue(body, &Rigidbody::GetPosition, &Rigidbody::MovePosition, position, seconds);
}
Tween MoveTo(const Ref<Rigidbody>& body, Axis axis, float position, float seconds) {
  // Relies on Axis counting X, Y, Z from 0, in the order of the vector's components.
  const int i = static_cast<int>(axis);
  return TweenValue(
      body, [i](const Rigidbody& b) { return b.GetPosition()[i]; },
      [i](Rigidbody& b, float value) {
        // Builds on the next position, not the current one, so that an x and a y tween can share a
        // body: the y step replaces only y and leaves the x already asked for.
        Vector3 place = b.GetNextPosition();
        place[i] = value;
        b.MovePosition(place);
      },
      position, seconds);
}
Tween RotateTo(const Ref<Rigidbody>& body, const Quaternion& rotation, float seconds) {
  return TweenValue(body, &Rigidbody::GetRotation, &Rigidbody::MoveRotation, rotation, seconds);
}
// As a quaternion the target keeps no whole turns, and the shortest way is taken: from no
// rotation, 270 degrees about y turns 90 the other way, and 370 turns just 10.
Tween RotateTo(const Ref<Rigidbody>& body, const Vector3& euler, float seconds) {
  return RotateTo(body, Quaternion::Euler(euler), seconds);
}

Tween ColorTo(const Ref<Material>& material, const Color& color, float seconds) {
  return ColorTo(material, "_Color", color, seconds);
}
Tween ColorTo(const Ref<Material>& material, Property name, const Color& color, float seconds) {
  return TweenValue(
      material, [name](const Material& m) { return m.GetColor(name); },
      [name](Material& m, const Color& value) { m.SetColor(name, value); }, color, seconds);
}
Tween FloatTo(const Ref<Material>& material, Property name, float value, float seconds) {
  return TweenValue(
      material, [name](const Material& m) { return m.GetFloat(name); },
      [name](Material& m, float now) { m.SetFloat(name, now); }, value, seconds);
}

namespace {

// Writes alpha alone, so something else may change red, green and blue meanwhile. ColorTo writes
// alpha too; run together with a fade, whichever writes last in a frame decides it.
template <class T>
Tween Fade(const Ref<T>& target, float alpha, float seconds) {
  return TweenValue(
      target, [](const T& t) { return t.Color.a; }, [](T& t, float value) { t.Color.a = value; }, alpha, seconds);
}

}  // namespace

Tween ColorTo(const Ref<SpriteRenderer>& sprite, const Color& color, float seconds) {
  return TweenValue(sprite, &SpriteRenderer::Color, color, seconds);
}
Tween FadeTo(const Ref<SpriteRenderer>& sprite, float alpha, float seconds) { return Fade(sprite, alpha, seconds); }
Tween ColorTo(const Ref<Light>& light, const Color& color, float seconds) {
  return TweenValue(light, &Light::Color, color, seconds);
}

Tween ColorTo(const Ref<Graphic>& graphic, const Color& color, float seconds) {
  return TweenValue(graphic, &Graphic::Color, color, seconds);
}
Tween FadeTo(const Ref<Graphic>& graphic, float alpha, float seconds) { return Fade(graphic, alpha, seconds); }
Tween FadeTo(const Ref<CanvasGroup>& group, float alpha, float seconds) {
  return TweenValue(group, &CanvasGroup::Alpha, alpha, seconds);
}
// Easings that overshoot reach the field as they are: from 0 to 1, a factor of 1.1 writes 1.1.
Tween FillTo(const Ref<Image>& image, float amount, float seconds) {
  return TweenValue(image, &Image::FillAmount, amount, seconds);
}
// Goes through SetValue at every step, so whatever that does happens throughout the tween, not
// just at its end.
Tween ValueTo(const Ref<Slider>& slider, float value, float seconds) {
  return TweenValue(slider, &Slider::GetValue, &Slider::SetValue, value, seconds);
}
Tween MoveTo(const Ref<Rectangle>& rectangle, const Vector2& position, float seconds) {
  return TweenValue(rectangle, &Rectangle::GetPosition, &Rectangle::SetPosition, position, seconds);
}
Tween SizeTo(const Ref<Rectangle>& rectangle, const Vector2& size, float seconds) {
  return TweenValue(rectangle, &Rectangle::GetSize, &Rectangle::SetSize, size, seconds);
}

}  // namespace engine
