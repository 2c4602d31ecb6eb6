/*
 * Shakes transforms, frees pieces to physics, predicts throws and lays interface elements over
 * world points. Jitter spans many frames and leaves its cleanup to a destructor, while GetPoints,
 * Show and GetTimeDownTo all rest on the formula in At.
 */
#include "ZidFramework/Play/Motions.h"

#include "Engine/Interface/Canvas.h"
#include "Engine/Math/Random.h"
#include "Engine/Rendering/LineRenderer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

namespace {

// Lives in the routine, so that it also acts when the routine is stopped.
struct JitterReturn {
  Ref<Transform> transform;
  Vector3 rest;
  Vector3 shaken;

  ~JitterReturn() {
    if (transform && transform->GetLocalPosition() == shaken) transform->SetLocalPosition(rest);
  }
};

}  // namespace

Vector3 AnyWayOnScreen() { return Vector3{Random::Range(-1.f, 1.f), Random::Range(-1.f, 1.f), 0}.Normalized(); }

Routine Jitter(Ref<Transform> transform, Vector3 rest, float strength, float seconds, Vector3 (*drawWay)()) {
  // Starting from the present position lets a routine that ends before its first shake still
  // return the transform to rest.
  JitterReturn place{transform, rest, transform->GetLocalPosition()};
  for (float t = 0; t < seconds && transform; t += Time::Step) {
    if (Time::Scale > 0) {
      place.shaken = rest + drawWay() * strength;
      transform->SetLocalPosition(place.shaken);
    }
    co_await NextFrame();
  }
}

Ref<Rigidbody> ThrowOff(const Ref<Transform>& piece, const Vector3& force, ForceMode mode) {
  piece->SetParent(nullptr);
  const Ref<Rigidbody> body = ThisLevel::Own(&piece->GetObject())->FindOrAdd<Rigidbody>();
  body->IsKinematic = false;
  body->AddForce(force, mode);
  return body;
}

Vector3 ThrownArc::At(float seconds) const {
  // Sums a fall in which each step adds to the velocity before moving. With gravity -10, Step 0.02
  // and 1 second, the drop is 5.1 instead of 5.
  return Start + Velocity * seconds + Gravity * (seconds * (seconds + Step) / 2);
}

std::optional<float> ThrownArc::GetTimeDownTo(float height) const {
  // Half a step of gravity is folded into the starting speed, which leaves an ordinary quadratic.
  // From rest at 5.1 down to 0, with the numbers above, rise is -0.1, square 102.01 and the time 1
  // second.
  const float rise = Velocity.y + Gravity.y * Step / 2;
  const float square = rise * rise - 2 * Gravity.y * (Start.y - height);
  if (Gravity.y >= 0 || square < 0) return {};
  // The larger root is the later crossing, on the way down.
  const float seconds = (rise + std::sqrt(square)) / -Gravity.y;
  if (seconds < 0) return {};
  return seconds;
}

std::vector<Vector3> ThrownArc::GetPoints(int count, float seconds) const {
  std::vector<Vector3> points(std::max(count, 0));
  // The divisor is at least 1, so a single point is simply the start.
  for (int i = 0; i < count; ++i) points[i] = At(seconds * i / std::max(count - 1, 1));
  return points;
}

void ThrownArc::Show(LineRenderer& line, int count, float seconds) const {
  line.UsesWorldSpace = true;
  line.SetPoints(GetPoints(count, seconds));
}

bool PlaceOver(Transform& element, const Vector3& point, const Ref<Camera>& camera) {
  const Vector3 seen = (camera ? camera : Camera::GetMain())->WorldToScreen(point);
  if (seen.z <= 0) return false;
  const Ref<Canvas> canvas = element.FindInParents<Canvas>();
  if (const Ref<Camera> viewer = canvas ? canvas->GetCamera() : nullptr) {
    // A canvas with a camera needs a world position, so the pixels are turned back at the canvas's
    // own depth.
    const float depth = viewer->WorldToScreen(canvas->GetTransform().GetPosition()).z;
    element.SetPosition(viewer->ScreenToWorld({seen.x, seen.y, depth}));
  } else {
    element.SetPosition({seen.x, seen.y, 0});
  }
  return true;
}
