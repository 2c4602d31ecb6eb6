#pragma once

#include <span>

#include "Engine/Scene/SceneObject.h"
#include "Engine/Scene/World.h"

namespace engine {

// Tells both sides of a contact, in space or in the plane: the components on each collider's object and on its body's.
// `tell(component, collision)` makes the call. Whoever is called may change, move or destroy whatever it likes.
template <class Collision, class Collider, class Point, class Tell>
void TellBothSides(const Ref<Collider>& a, const Ref<Collider>& b, std::span<Point> points, unsigned hooks,
                   const Tell& tell) {
  const auto objectOf = [](const Ref<Collider>& collider) {
    const auto body = collider->GetBody();
    return Ref<SceneObject>(body ? &body->GetObject() : &collider->GetObject());
  };
  const Collision forA{b, b->GetBody(), objectOf(b), a, points};
  const Collision forB{a, a->GetBody(), objectOf(a), b, points};
  for (const Collision* collision : {&forA, &forB}) {
    const auto tellObject = [&](const Ref<SceneObject>& object) {
      const std::size_t count = object ? object->GetComponents().size() : 0;  // who is added meanwhile wasn't there
      for (std::size_t i = 0; i < count && object && object->IsActive() && i < object->GetComponents().size(); ++i) {
        Component& component = *object->GetComponents()[i];
        if (!collision->Collider) return;
        if (component.GetType().hooks & hooks) World::Guard(component, [&] { tell(component, *collision); });
      }
    };
    if (!collision->Own) return;
    const Ref<SceneObject> own = &collision->Own->GetObject();
    const Ref<SceneObject> bodys = collision == &forA ? forB.Object : forA.Object;
    tellObject(own);
    if (bodys != own) tellObject(bodys);
    for (Point& point : points) point.Normal = -point.Normal;
  }
}

}  // namespace engine
