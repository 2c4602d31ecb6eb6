/*
 * Turns a drag on a slingshot into a launch velocity, draws the band and the expected flight, and
 * reports when a flying character has stopped. While the band is held, the launcher stores
 * direction and speed and announces the change; the view answers by reading them back for its
 * preview. On release the launcher returns to rest before it announces the launch, and the view
 * then lets the band spring back. The launcher's stored aim is the shared state, so the order of
 * resets and events matters.
 */
#include "Games/VazarovedUdavuv/VazarovedUdavuvLauncher.h"

#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Mesh.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Play/Motions.h"

using namespace engine;

DESCRIBE(VazarovedUdavuvLauncherController,
         FIELDS(CharacterRoot, SlingshotGrabPoint, GrabRange, AllowedDragBounds, AimRangeScale, TurnOnObject,
                YRotationByRange, AimRangeMax, IsDraggable))

void VazarovedUdavuvLauncherController::Setup() {
  _camera = Camera::GetMain();
  if (TurnOnObject) TurnOnObject->SetActive(true);
}

void VazarovedUdavuvLauncherController::Unsetup() {
  if (TurnOnObject) TurnOnObject->SetActive(false);
}

void VazarovedUdavuvLauncherController::GameStart() {
  Super::GameStart();
  SetEnabled(true);
}

void VazarovedUdavuvLauncherController::GameEnd() {
  Super::GameEnd();
  SetEnabled(false);
  // A band still drawn when the game ends goes back without a shot.
  DropAim();
}

// Tilt follows the strength of the draw: with angles from 0 to 20 and a maximum of 50, a range of
// 25 gives 10 degrees.
float VazarovedUdavuvLauncherController::GetAngle() const {
  return Lerp(YRotationByRange.x, YRotationByRange.y, InverseLerp(0.f, AimRangeMax, _aimRange));
}

// The rotation keeps the length, so the speed is still _aimRange.
Vector3 VazarovedUdavuvLauncherController::GetCurrentImpulseVector() const {
  return Quaternion::Euler(GetAngle(), 0, 0) * (_aimDirection * _aimRange);
}

void VazarovedUdavuvLauncherController::OnFrame() {
  if (!_camera) return;
  const auto pointer = PrimaryPointer::GetPointOn(Plane(GetTransform().GetUp(), GetTransform().GetPosition()), _camera);
  const Vector3 seat = SlingshotGrabPoint->GetPosition();
  // The hold is noted even while dragging is not allowed. The offset keeps the band from jumping
  // to the pointer when it is grabbed a little off its seat.
  if (pointer && PrimaryPointer::IsPressed() && Distance(seat, *pointer) < GrabRange) {
    _grabHold = PrimaryPointer::GetHold();
    _grabOffset = seat - *pointer;
  }
  if (!IsDraggable) return;
  // Who pulls a moment before the next one is seated has him as soon as he is.
  if (PrimaryPointer::IsHeld() && PrimaryPointer::GetHold() == _grabHold && !_isGrabbing) {
    _isGrabbing = true;
    OnStartAim.Invoke();
  }
  if (!_isGrabbing) return;
  if (PrimaryPointer::IsHeld()) {
    // Without a point on the plane, the last aim stands.
    if (pointer) UpdateAim(*pointer);
  } else if (PrimaryPointer::IsReleased()) {
    Launch();
  } else {
    // The hold is gone without a release, so nothing is launched.
    DropAim();
  }
}

void VazarovedUdavuvLauncherController::UpdateAim(const Vector3& pointer) {
  constexpr float kLeastDraw = 0.01f;
  const Vector3 rest = GetTransform().GetPosition();
  // The draw is kept inside the bounds, and the offset is then taken anew, which swallows any
  // overshoot. If the band may go to 2 and the pointer is at 3, the offset becomes -1; a pointer
  // back at 2.5 moves the band to 1.5 at once, with no dead travel.
  const Vector3 draw = AllowedDragBounds.ClosestPoint(pointer + _grabOffset - rest);
  _grabOffset = rest + draw - pointer;

  // A draw below kLeastDraw has no usable direction and counts as no aim. At a scale of 10 and a
  // maximum of 50, a draw of 3 gives 30, and one of 6 is capped at 50.
  const bool isDrawn = draw.Length() >= kLeastDraw;
  _aimDirection = isDrawn ? -draw.Normalized() : Vector3();
  _aimRange = isDrawn ? std::min(AimRangeMax, draw.Length() * AimRangeScale) : 0;

  // GetAngle depends on _aimRange, so the range is set first. The character and the grab point get
  // world values after the tilt, so that tilting the launcher can't shift them.
  GetTransform().SetLocalEuler({GetAngle(), 0, 0});
  CharacterRoot->SetRotation(Quaternion::LookRotation(_aimDirection));
  SlingshotGrabPoint->SetPosition(rest + draw);
  OnLauncherPositionUpdated.Invoke();
}

// ReturnToRest leaves direction and range alone, so both events carry the same impulse. DropAim
// would clear them and must not be used here.
void VazarovedUdavuvLauncherController::Launch() {
  OnPreLaunch.Invoke(GetCurrentImpulseVector());
  ReturnToRest();
  OnLaunch.Invoke(GetCurrentImpulseVector());
}

// The aim is cleared before ReturnToRest, whose event makes the view read the range: at 0 it hides
// the preview.
void VazarovedUdavuvLauncherController::DropAim() {
  _aimRange = 0;
  _aimDirection = {};
  ReturnToRest();
}

void VazarovedUdavuvLauncherController::ReturnToRest() {
  SlingshotGrabPoint->SetLocalPosition({});
  GetTransform().SetLocalRotation(Quaternion::Identity);
  CharacterRoot->SetLocalRotation(Quaternion::Identity);
  _isGrabbing = false;
  OnLauncherPositionUpdated.Invoke();
}

void VazarovedUdavuvLauncherController::OnDrawLines() {
  Lines::Box(GetTransform().GetPosition() + AllowedDragBounds.Center, AllowedDragBounds.Size());
}

// -------------------------------------------------------------------------------------------------------------- flight

DESCRIBE(VazarovedUdavuvFlyingCharacterController, FIELDS(MyRigidbody, CharacterView))

void VazarovedUdavuvFlyingCharacterController::OnFrame() {
  constexpr float kLowest = -1, kSquaredRestSpeed = 0.1f;
  const bool didFall = MyRigidbody->GetPosition().y < kLowest;
  // The squared speed limit of 0.1 is about 0.32 metres per second. A body that hasn't been given
  // its velocity yet would count as stopped, so FlyWithRange has to come before the first frame
  // here.
  if (_isStopped || (!didFall && MyRigidbody->GetVelocity().SquaredLength() >= kSquaredRestSpeed)) return;
  _isStopped = true;
  SetEnabled(false);
  OnStop.Invoke(!didFall);
}

void VazarovedUdavuvFlyingCharacterController::GetSimulatedFlightPositions(std::span<Vector3> points,
                                                                           const Vector3& start,
                                                                           const Vector3& impulse) {
  const ThrownArc arc{start, impulse};
  // The impulse is used as a velocity, just as FlyWithRange sets it. An upward speed of 10 against
  // a gravity of -10 reaches the top after 1 second; a downward one gives 0.
  const float toTop = arc.Gravity.y < 0 ? std::max(impulse.y / -arc.Gravity.y, 0.f) : 0;
  std::ranges::copy(arc.GetPoints(static_cast<int>(points.size()), arc.GetTimeDownTo(0).value_or(toTop)),
                    points.begin());
}

// ------------------------------------------------------------------------------------------------------------ the band

DESCRIBE(VazarovedUdavuvCustomLineRenderer, FIELDS(Width, Depth, MyFilter, Positions))

void VazarovedUdavuvCustomLineRenderer::SetPositionCount(int count) {
  if (count == GetPositionCount()) return;
  Positions.resize(std::max(count, 0));
  RecalculateMesh();
}

void VazarovedUdavuvCustomLineRenderer::SetPositions(std::vector<Vector3> positions) {
  Positions = std::move(positions);
  RecalculateMesh();
}

// Each point gets a ring of four corners, set square to the line between its neighbours; an end
// point uses its single neighbour. Two triangles per side join a ring to the next, so four points
// make 16 vertices and 72 indices. The ends stay open, and no points give an empty mesh.
void VazarovedUdavuvCustomLineRenderer::RecalculateMesh() {
  const Vector3 up = GetTransform().GetUp(), rise = up * (Width / 2);
  const int last = GetPositionCount() - 1;
  std::vector<Vector3> vertices;
  std::vector<int> triangles;
  for (int i = 0; i <= last; ++i) {
    const Vector3 at = Positions[i], along = Positions[std::min(i + 1, last)] - Positions[std::max(i - 1, 0)];
    const Vector3 side = Cross(up, along).Normalized() * (Depth / 2);
    vertices.insert(vertices.end(), {at + rise + side, at - rise + side, at - rise - side, at + rise - side});
    for (int corner = 0; corner < 4 && i < last; ++corner) {
      // The remainder closes the ring: corner 3 is joined to corner 0.
      const int a = 4 * i + corner, b = 4 * i + (corner + 1) % 4;
      triangles.insert(triangles.end(), {a, a + 4, b, b, a + 4, b + 4});
    }
  }
  // The band is rebuilt every frame, so one mesh is kept and refilled.
  if (!_mesh) _mesh = Make<Mesh>();
  _mesh->Clear();
  _mesh->SetVertices(std::move(vertices));
  _mesh->SetTriangles(std::move(triangles));
  _mesh->RecalculateNormals();
  _mesh->RecalculateTangents();
  MyFilter->Mesh = _mesh;
}

DESCRIBE(VazarovedUdavuvLauncherViewController,
         FIELDS(SeatRadius, Launcher, SlingshotRenderer, RangeRenderer, TargetRender, LeftAnchor, RightAnchor,
                ReturnCurve, ReturnTime, ReturnRecoilScale))

void VazarovedUdavuvLauncherViewController::OnCreated() {
  Launcher->OnLauncherPositionUpdated.AddListener({this, &Self::LauncherChangeListener});
  Launcher->OnLaunch.AddListener({this, &Self::LaunchListener});
  // Sets the preview to match the launcher before its first event.
  LauncherChangeListener();
}

void VazarovedUdavuvLauncherViewController::LauncherChangeListener() {
  ShowPreview(Launcher->GetAimRange() > 0);
  if (Launcher->GetAimRange() > 0) UpdateRangeRenderPoints();
}

void VazarovedUdavuvLauncherViewController::ShowPreview(bool isShown) {
  TargetRender->SetActive(isShown);
  RangeRenderer->SetEnabled(isShown);
}

void VazarovedUdavuvLauncherViewController::UpdateRangeRenderPoints() {
  VazarovedUdavuvFlyingCharacterController::GetSimulatedFlightPositions(_points, Launcher->CharacterRoot->GetPosition(),
                                                                        Launcher->GetCurrentImpulseVector());
  RangeRenderer->SetPoints({_points.begin(), _points.end()});
  TargetRender->GetTransform().SetPosition(_points.back());
}

void VazarovedUdavuvLauncherViewController::LaunchListener(Vector3 impulse) {
  // The grab point is already back at its seat, so the band starts beyond it in the direction of
  // the shot: an impulse of 20 at a scale of 0.25 puts it 5 past.
  _returnPositionFrom = Launcher->SlingshotGrabPoint->GetLocalPosition() + impulse * ReturnRecoilScale;
  _returnStartTime = Time::Now;
  _isReturning = true;
  // The launcher's return to rest has just shown the preview again, since the range was still
  // above 0.
  ShowPreview(false);
}

void VazarovedUdavuvLauncherViewController::OnFrame() {
  const Vector3 seat = Launcher->SlingshotGrabPoint->GetLocalPosition();
  if (!_isReturning) return UpdateRubberPosition(seat);
  // At a ReturnTime of 0.25, 0.1 seconds give a share of 0.4. A time of 0 goes straight to the
  // end. The unclamped blend lets the curve swing the band past its seat.
  const float share = ReturnTime > 0 ? Clamp01(static_cast<float>(Time::Now - _returnStartTime) / ReturnTime) : 1;
  UpdateRubberPosition(LerpUnclamped(_returnPositionFrom, seat, ReturnCurve.Evaluate(share)));
  _isReturning = share < 1;
}

void VazarovedUdavuvLauncherViewController::UpdateRubberPosition(const Vector3& position) {
  const Vector3 left = LeftAnchor->GetLocalPosition(), right = RightAnchor->GetLocalPosition();
  if (Launcher->CharacterRoot->GetChildCount() > 0) {
    SlingshotRenderer->SetPositions({left, GetLeftTangentPosition(position), GetRightTangentPosition(position), right});
  } else {
    // The midpoint lies on the straight stretch, so the band keeps four points without an extra
    // bend.
    SlingshotRenderer->SetPositions({left, (left + position) / 2, position, right});
  }
}

// Finds where a line from the anchor touches the circle around the seat. With a radius of 0.5 and
// an anchor 1 away, the angle is acos(0.5), or 60 degrees, turned to the given side. An anchor
// inside the circle has no tangent, so the point facing it is taken.
Vector3 VazarovedUdavuvLauncherViewController::GetTangent(const Transform& anchor, const Vector3& seat,
                                                          float side) const {
  const Vector3 way = anchor.GetLocalPosition() - seat;
  const float angle = way.Length() > SeatRadius ? std::acos(SeatRadius / way.Length()) * Degrees : 0;
  return seat + Quaternion::Euler(0, side * angle, 0) * way.Normalized() * SeatRadius;
}

DESCRIBE(VazarovedUdavuvBehaviour)
