/*
 * Offers two more ways to choose a source and a target pool, dragging from one to the other or
 * plugging the ends of a hose into valves, and both hand the pair to the level controller's
 * TryShiftWaterLevel. The hose input also runs a fill along the rope's material once a shift
 * succeeds. The other two classes only draw: one hangs a sagging line between two transforms, and
 * the other shows a path up to a given share of its length.
 */
#include "Games/VodoruDadev/VodoruDadevInputs.h"

#include "Engine/Animation/TweenTargets.h"
#include "ZidFramework/Core/PrimaryPointer.h"
#include "ZidFramework/Core/ThisLevel.h"

using namespace engine;

DESCRIBE(VodoruDadevDragAndDropInput, FIELDS(LevelController))
DESCRIBE(VodoruDadevValve, FIELDS(Anchor))
DESCRIBE(VodoruDadevPipeConnectionInput,
         FIELDS(LevelController, InputRopeEnd, OutputRopeEnd, FloatHeight, RopeMaterial, OutputRopeStartPosition,
                RopeMask, PortMask, RopeAnchors, TrackIndexOffset, OnEndMoved))
DESCRIBE(VodoruDadevHose, FIELDS(Line, From, To, Sag))
DESCRIBE(VodoruDadevFillBar, FIELDS(Renderer, _points), OPERATIONS(SetFill))

namespace {

constexpr float kPoolReach = 100, kHoseReach = 5;        // metres from the camera
constexpr float kEndMoveTime = 0.25f, kFlowTime = 0.5f;  // seconds

// Puts an end in place at once, without the glide that Attach uses. Running tweens are killed
// first, or they would carry it off again.
void SeatHoseEnd(const Ref<Transform>& end, const Transform& seat) {
  KillTweensOf(end);
  end->SetPosition(seat.GetPosition());
  end->SetForward(seat.GetForward());
}

}  // namespace

// ------------------------------------------------------------------------------------------------------- drag and drop

void VodoruDadevDragAndDropInput::Setup() {
  Super::Setup();
  _downWaterSegment = nullptr;
  for (const auto& track : LevelController->Tracks)
    for (const Ref<VodoruDadevWaterSegment>& pool : track.Segments)
      pool->OnPressed.AddListener({this, [this, pool] {
                                     // A pool at level 1 or below can't be picked as the source.
                                     // The listener holds its own copy of the pool's reference, as
                                     // the loop variable is gone by the time it runs.
                                     if (LevelController->AllowInput && pool->GetWaterLevel() > 1) Pick(pool);
                                   }});
}

void VodoruDadevDragAndDropInput::Pick(const Ref<VodoruDadevWaterSegment>& pool) {
  // The old highlight goes off before the new one comes on, so picking the same pool again leaves
  // it lit.
  if (_downWaterSegment) _downWaterSegment->SetHighlighted(false);
  _downWaterSegment = pool;
  if (pool) pool->SetHighlighted(true);
}

void VodoruDadevDragAndDropInput::CustomUpdate() {
  if (!_downWaterSegment) return;
  // While input is allowed and the pointer is down, the drag goes on. In the other cases the pool
  // is dropped below, and water is shifted only if the release is seen in this very frame.
  if (LevelController->AllowInput && PrimaryPointer::IsHeld()) return;
  if (LevelController->AllowInput && PrimaryPointer::IsReleased()) {  // not if it was let go during a pause
    const Hit hit = Physics::Raycast(PrimaryPointer::GetRay(), kPoolReach, LayerMask::All());
    if (const auto target = OwnerOf<VodoruDadevWaterSegment>(hit))
      LevelController->TryShiftWaterLevel(_downWaterSegment, target);
  }
  // Comes last, since the shift above still needs the source.
  Pick(nullptr);
}

// ------------------------------------------------------------------------------------------------------------ the hose

const Property VodoruDadevPipeConnectionInput::FILL_START_PROPERTY_ID("_FillStart");
const Property VodoruDadevPipeConnectionInput::FILL_END_PROPERTY_ID("_FillEnd");

void VodoruDadevPipeConnectionInput::Setup() {
  Super::Setup();
  ClearFlow();
  HeldTransformEnd = nullptr;
  InputConnectedIndex = 0;
  // The output end starts at its own resting place and on no valve, so nothing can flow until it
  // has been attached.
  OutputConnectedIndex = -1;
  if (RopeAnchors.empty()) return LogError("The hose has no valves");
  for (int i = 0; i < std::ssize(RopeAnchors); ++i) RopeAnchors[i]->StandFor(*LevelController, i, TrackIndexOffset);
  SeatHoseEnd(InputRopeEnd, *RopeAnchors[0]->Anchor);
  SeatHoseEnd(OutputRopeEnd, *OutputRopeStartPosition);
}

void VodoruDadevPipeConnectionInput::CustomUpdate() {
  if (!PrimaryPointer::IsPressed()) return;
  // Works by clicks, not by dragging: one press takes an end of the rope, a later one puts it on a
  // valve. The mask changes with that, so a held end can't get in the way of the valves unless the
  // masks share a layer. A miss leaves the end held.
  const Hit hit = Physics::Raycast(PrimaryPointer::GetRay(), kHoseReach, HeldTransformEnd ? PortMask : RopeMask);
  if (!hit) return;
  const Ref<Transform> touched = &hit.Collider->GetTransform();
  if (HeldTransformEnd) {
    Attach(touched);
  } else {
    PickUp(touched);
  }
}

void VodoruDadevPipeConnectionInput::PickUp(const Ref<Transform>& end) {
  // The transform compared is that of the collider itself, so each end needs its collider on its
  // own object and not on a child.
  if (end != InputRopeEnd && end != OutputRopeEnd) return;
  HeldTransformEnd = end;
  // Finishes a glide still under way, so that the end rises by FloatHeight from its seat and not
  // from somewhere on the way.
  CompleteTweensOf(end);
  MoveBy(end, {0, FloatHeight, 0}, kEndMoveTime);
  OnEndMoved.Invoke();
}

void VodoruDadevPipeConnectionInput::Attach(const Ref<Transform>& valve) {
  const auto found = std::ranges::find(RopeAnchors, valve->Find<VodoruDadevValve>());
  if (found == RopeAnchors.end()) return;
  const Ref<Transform> end = std::exchange(HeldTransformEnd, nullptr);
  (end == InputRopeEnd ? InputConnectedIndex : OutputConnectedIndex) = static_cast<int>(found - RopeAnchors.begin());
  // Killed and not completed: the end glides on from wherever its rise had got to, and as the
  // target is absolute no error builds up.
  KillTweensOf(end);
  MoveTo(end, (*found)->Anchor->GetPosition(), kEndMoveTime);
  RotateTo(end, (*found)->Anchor->GetRotation(), kEndMoveTime);
  OnEndMoved.Invoke();
  // Runs after the new index is stored. The other end keeps its index, so moving one end is enough
  // to try another shift.
  HandleConnectionChanged();
}

void VodoruDadevPipeConnectionInput::HandleConnectionChanged() {
  if (InputConnectedIndex < 0 || OutputConnectedIndex < 0) return;
  if (!LevelController->TryShiftWaterLevel(VodoruDadevValve::GetPoolIndex(InputConnectedIndex, TrackIndexOffset),
                                           VodoruDadevValve::GetPoolIndex(OutputConnectedIndex, TrackIndexOffset)))
    return;
  // The last flow leaves both values at 1, so they must go back to 0 before they can run again.
  ClearFlow();
  // The end value runs to 1 first and the start value follows, so the stretch between them grows
  // from the start and then shrinks towards the end. At half a second each, the whole takes one
  // second.
  _flow = ThisLevel::Own(NewSequence()
                             .Append(FloatTo(RopeMaterial, FILL_END_PROPERTY_ID, 1, kFlowTime))
                             .Append(FloatTo(RopeMaterial, FILL_START_PROPERTY_ID, 1, kFlowTime)));
}

void VodoruDadevPipeConnectionInput::ClearFlow() {
  // A flow still running would write over the zeros below.
  _flow.Kill();
  RopeMaterial->SetFloat(FILL_START_PROPERTY_ID, 0);
  RopeMaterial->SetFloat(FILL_END_PROPERTY_ID, 0);
}

void VodoruDadevHose::OnLateFrame() {
  constexpr int kPieces = 20;
  const Vector3 sag = GetTransform().ToWorldDirection(Sag);
  Line->SetPointCount(kPieces + 1);
  for (int i = 0; i <= kPieces; ++i) {
    const float t = static_cast<float>(i) / kPieces;
    // 4t(1 - t) is 0 at both ends and 1 in the middle, so the line meets From and To exactly and
    // hangs by the full sag halfway. A quarter along, at i = 5, it is 0.75 of it.
    Line->SetPoint(i, Lerp(From->GetPosition(), To->GetPosition(), t) + sag * (4 * t * (1 - t)));
  }
}

// -------------------------------------------------------------------------------------------------------- the fill bar

void VodoruDadevFillBar::SetPoints(std::vector<Vector3> points) {
  // Keeps one distance fewer than there are points. Nothing is redrawn here; the new path shows at
  // the next SetFill.
  _points = std::move(points);
  _distances.clear();
  _totalDistance = 0;
  for (std::size_t i = 1; i < _points.size(); ++i)
    _totalDistance += _distances.emplace_back(Distance(_points[i - 1], _points[i]));
}

void VodoruDadevFillBar::SetFill(float fill) {
  constexpr float kInFront = -0.01f;
  _fill = Clamp01(fill);
  float remaining = _fill * _totalDistance;
  std::size_t covered = 0;
  while (covered < _distances.size() && remaining >= _distances[covered]) remaining -= _distances[covered++];

  // Takes the covered points and adds one where the fill ends. With pieces of 2 and 3 and a fill
  // of 0.6, 3 is to be covered: the first piece uses 2, and the last point lies a third of the way
  // along the second.
  std::vector<Vector3> line = _points;
  if (covered < _distances.size()) {
    // Only ever shortens the copy, since an uncovered piece means that at least covered + 2 points
    // exist. Pieces of no length were passed over above, so the division below is never by zero.
    line.resize(covered + 2);
    line.back() = Lerp(_points[covered], _points[covered + 1], remaining / _distances[covered]);
  }
  Renderer->SetPositionCount(static_cast<int>(line.size()));
  // The points' own depth is replaced, so the whole line lies in one plane.
  for (int i = 0; i < std::ssize(line); ++i) Renderer->SetPosition(i, {line[i].x, line[i].y, kInFront});
}
