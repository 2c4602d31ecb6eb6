/*
 * Tests for components that keep, copy, aim, arrange or change the places of objects. Each test
 * opens a scene written as text, runs frames or calls a component directly, and compares the
 * transforms with numbers worked out by hand. PlaceTest supplies the look-ups by object name and
 * by component type, and ExpectNear compares vectors with a tolerance. The numbers in the scene
 * text and those in the expectations belong together, so a change to one calls for a change to the
 * other.
 */
#include "Engine/Physics/Rigidbody.h"
#include "Engine/Rendering/Camera.h"
#include "Tests/Play.h"
#include "ZidFramework/Components/Placement.h"
#include "ZidFramework/Components/TransformEffects.h"
#include "ZidFramework/Components/TransformFollowers.h"
#include "ZidFramework/Components/TransformKeepers.h"
#include "ZidFramework/Components/Waypoints.h"
#include "ZidFramework/Core/SceneEvents.h"

using engine::FindObject;
using engine::Transform;
using engine::Vector3;

namespace {

struct PlaceTest : Play {
  // The result of the search is dereferenced at once, so the name must belong to an object in the
  // open scene.
  Transform& At(const char* name) { return FindObject(name)->GetTransform(); }
  template <class T>
  T& The() {
    return *engine::FindInScenes<T>();
  }
};
void ExpectNear(const Vector3& a, const Vector3& b, float tolerance = 1e-3f) {
  EXPECT_LT(engine::Distance(a, b), tolerance)
      << a.x << ' ' << a.y << ' ' << a.z << " is not " << b.x << ' ' << b.y << ' ' << b.z;
}

// Each keeper stands at (1, 2, 3) below a parent at (10, 0, 0), and is moved by (1, 1, 1) and turned.
TEST_F(PlaceTest, KeepersPutBackWhatTheyKeep) {
  // Kept starts at (11, 2, 3) in the world with a turn of 20, and is then put at (12, 3, 4) with a
  // turn of 40. An axis that is kept therefore shows its first number and a free one the second:
  // with X and Z free the result is (12, 2, 4). The clamp works on the local place (2, 3, 4): x
  // and y are cut to 1 and z stays within 0 to 9, giving (11, 1, 4) in the world.
  const struct {
    // Pasted into the scene as the components of Kept, so it has to be valid scene text.
    const char* component;
    Vector3 position;  // in the world, afterwards
    // Expected turn about the y axis in degrees: 20 if the rotation is put back, 40 if it is left
    // alone, 70 for the custom one.
    float turn;
  } kCases[] = {
      {"KeepLocalPosition: {}", {11, 2, 3}, 40},
      {"KeepLocalPosition: { UseUpdate: false, CacheInStart: false }", {11, 2, 3}, 40},
      {"KeepLocalRotation: {}", {12, 3, 4}, 20},
      {"KeepPosition: { FreezeX: false, FreezeZ: false }", {12, 2, 4}, 40},
      {"KeepPosition: { IsLocal: false, UseCustomPosition: true, CustomPosition: [5, 5, 5] }", {5, 5, 5}, 40},
      {"KeepPositionAxis: { KeepX: false }", {12, 2, 3}, 40},
      {"KeepLocalPositionPerAxis: { FixedX: false, CachedPosition: [7, 8, 9] }", {12, 8, 9}, 40},
      {"KeepLocalPositionPerAxis: { CacheX: false, CachePositionInAwake: true }", {0, 2, 3}, 40},
      {"KeepRotation: {}", {12, 3, 4}, 20},
      {"KeepRotation: { UseLateUpdate: false, UseCustomRotation: true, CustomRotation: [0, 70, 0] }", {12, 3, 4}, 70},
      {"ClampLocalPositionController: { ZRange: [0, 9] }", {11, 1, 4}, 40},
  };
  for (const auto& [component, position, turn] : kCases) {
    SCOPED_TRACE(component);
    // Clears the scene of the case before, as Kept and Parent carry the same names in every case.
    engine::World::Get().Reset();
    Open(engine::Join("Parent: { at: [10, 0, 0], children: { Kept: { at: [1, 2, 3], turn: [0, 20, 0], components: { ",
                      component, " } } } }"));
    // The keepers need a frame to take in the first place and turn before these are disturbed.
    Frames(1);
    At("Kept").SetPosition({12, 3, 4});
    At("Kept").SetEuler({0, 40, 0});
    Frames(1);
    ExpectNear(At("Kept").GetPosition(), position);
    EXPECT_NEAR(At("Kept").GetEuler().y, turn, 0.01f);
  }
}

TEST_F(PlaceTest, ASizeKeptUnderAStretchedParent) {
  Open("Parent: { scale: [2, 1, 0.5], children: { Kept: { components: { KeepLossyScale: {} } } } }");
  Frames(1);
  // The inverse of the parent's stretch, axis by axis: 1 / 2, 1 / 1 and 1 / 0.5, so that the size
  // in the world stays 1.
  EXPECT_EQ(At("Kept").GetLocalScale(), Vector3(0.5f, 1, 2));
  At("Kept").SetLocalScale({3, 3, 3});
  Frames(1);
  EXPECT_EQ(At("Kept").GetLocalScale(), Vector3(3, 3, 3));  // only the parent's changes count
  At("Parent").SetLocalScale({4, 4, 4});
  Frames(1);
  // Now the parent has changed, so the size of 3 set by hand is given up and the size in the world
  // is 1 again.
  EXPECT_EQ(At("Kept").GetWorldScale(), Vector3::One);
}

TEST_F(PlaceTest, Followers) {
  Open(R"(
Parent: { at: [1, 1, 1], children: { Leader: { at: [2, 3, 4], turn: [0, 30, 0], components: { Rigidbody: { IsKinematic: true } } } } }
Same: {}
Local: {}
Copy: { components: { CopyTransformPositionAndRotation: { _transform: Leader } } }
Axes: { components: { TransformFollowRigidbody: { RBTarget: Leader, CurrentFollowAxes: XZ } } }
Syncs: { components: { SyncTransformController: { Source: Leader, Target: Same }, LateUpdateSyncTransformRotateController: { Source: Leader, Target: Local, UpdatePosition: true } } }
Eye: { at: [3, 4, -5], components: { Camera: {}, CameraManager: {}, TransformFollowInScreenSpace: { TransformToFollow: Leader, TransformScreenSpace: Mark, CurrentFollowMode: 1 }, WorldToScreenPointPositionController: { SourceTransform: Leader, TargetTransform: Name, CurrentUpdateType: Fixed } } }
Mark: {}
Name: {}
)");
  Frames(3);
  // The leader's place in the world: its own (2, 3, 4) plus the parent's (1, 1, 1).
  const Vector3 place(3, 4, 5);
  EXPECT_EQ(At("Same").GetPosition(), place);
  EXPECT_EQ(At("Copy").GetPosition(), place);
  // Only x and z are followed, so y keeps the object's own 0.
  EXPECT_EQ(At("Axes").GetPosition(), Vector3(3, 0, 5));
  // This one receives the leader's local place. It has no parent itself, so the same numbers
  // appear as its place in the world.
  EXPECT_EQ(At("Local").GetPosition(), Vector3(2, 3, 4));
  for (const char* name : {"Same", "Local", "Copy"}) EXPECT_NEAR(At(name).GetEuler().y, 30, 0.01f) << name;
  // The camera at (3, 4, -5) has the leader straight ahead at a distance of 10. The point
  // therefore falls on the middle of the screen, (360, 640), with the distance as z.
  for (const char* name : {"Mark", "Name"}) ExpectNear(At(name).GetPosition(), {360, 640, 10}, 0.1f);
}

TEST_F(PlaceTest, Aimers) {
  Open(R"(
Sprite: { components: { LookRotationToTarget: { SourceTransform: Sprite, TargetTransform: Target } } }
Target: { at: [5, 0, 8] }
Board: { components: { CustomBillboardController: { _targetTransform: Eye } } }
Eye: { at: [0, 9, 5] }
Box: { at: [0, 0, 5] }
Arms: { components: { TwoHandGrabController: { TargetTransform: Box, LeftRootTransform: Left, RightRootTransform: Right, LeftLocalOffset: [0, 0, 0], RightLocalOffset: [0, 0, 0], RightRootForwardAxis: pZ, RightLocalRotationAddition: [0, 0, 90] } } }
Left: { at: [0, 0, 2] }
Right: { at: [5, 0, 5] }
)");
  // Whatever its place, the sprite's left side points to the target.
  for (const Vector3& place : {Vector3(5, 0, 8), Vector3(0, 5, 0), Vector3(-3, 3, 1), Vector3(2, -7, 0)}) {
    // One target at the same height, one straight above, one to the upper left and one below cover
    // the different directions of the turn.
    At("Target").SetPosition(place);
    Frames(1);
    // The depth of the target is dropped: (5, 0, 8) counts as the direction (1, 0, 0). The sprite
    // turns within its own plane, and its forward axis must not move.
    ExpectNear(-At("Sprite").GetRight(), Vector3(place.x, place.y, 0).Normalized());
    ExpectNear(At("Sprite").GetForward(), Vector3::Forward);
  }
  // The eye stands about 61 degrees above the board's horizon, yet the board tilts up by only 30,
  // which reads as 330.
  ExpectNear(At("Board").GetEuler(), {330, 0, 0}, 0.01f);
  // Frames have already run with the arms in the scene, but the hands must not turn before IsUsed
  // is set.
  EXPECT_EQ(At("Left").GetRotation(), engine::Quaternion::Identity);
  The<TwoHandGrabController>().IsUsed = true;
  Frames(1);
  ExpectNear(At("Left").GetRotation() * Vector3::Left, Vector3::Forward);
  // The right hand at (5, 0, 5) has the box at (0, 0, 5) to its left, and pZ makes its forward
  // axis the one that points there.
  ExpectNear(At("Right").GetForward(), Vector3::Left);
  // Aiming alone would leave the hand's right axis along world z. The added roll of 90 degrees
  // brings it up.
  ExpectNear(At("Right").GetRight(), Vector3::Up);
}

TEST_F(PlaceTest, GroupsInOrder) {
  Open(R"(
Row: { components: { LocalSpacePositionGroupController: { _centerPositionTransform: Middle, _transformList: [A, B, C] } }, children: { Middle: { at: [1, 0, 0] }, A: {}, B: {}, C: {} } }
Line: { components: { PositionChildrenHelper: { Offset: [0, 0, 5] } }, children: { First: { at: [1, 1, 1] }, Second: {}, Third: {} } }
Grid: { at: [2.5, 3.5, -0.7], components: { PositionRoundingSnapHelper: { TransformList: [Grid], RoundZPosition: false } } }
Spread: { components: { ChangeObjectSpacing: { Parent: ., SpacingFactor: 2 } }, children: { Low: { at: [1, 1, 1], turn: [0, 22, 0] }, High: { at: [3, 1.04, 2] } } }
)");
  auto& row = The<LocalSpacePositionGroupController>();
  row.Refresh();
  // Three members spaced 0.3 apart around the middle at x = 1 stand at 0.7, 1 and 1.3.
  ExpectNear(At("A").GetPosition(), {0.7f, 0, 0});
  ExpectNear(At("C").GetPosition(), {1.3f, 0, 0});
  FindObject("B")->SetActive(false);
  row.Refresh();
  // An inactive member takes up no room: the two that are left stand at 0.85 and 1.15.
  ExpectNear(At("A").GetPosition(), {0.85f, 0, 0});
  The<PositionChildrenHelper>().Align();
  // The first child gives the start and each later one adds the offset: (1, 1, 1) plus twice (0,
  // 0, 5).
  ExpectNear(At("Third").GetPosition(), {1, 1, 11});
  The<PositionRoundingSnapHelper>().ApplyRounding();
  // Halves go to the even neighbour, so 2.5 becomes 2 but 3.5 becomes 4. z is exempt and keeps its
  // fraction.
  ExpectNear(At("Grid").GetPosition(), {2, 4, -0.7f});
  auto& spread = The<ChangeObjectSpacing>();
  spread.ExecuteSnapPosition();
  spread.ExecuteSnapRotation();
  spread.ExecuteSpacing();
  ExpectNear(At("Low").GetPosition(), {1, 1, 1});
  // Snapping first brings y from 1.04 to 1. The spacing then doubles the distance from Low, (2, 0,
  // 1), to (4, 0, 2), which added to (1, 1, 1) gives (5, 1, 3).
  ExpectNear(At("High").GetPosition(), {5, 1, 3});
  // 22 degrees is nearer to 15 than to 30.
  EXPECT_NEAR(At("Low").GetEuler().y, 15, 0.01f);
}

TEST_F(PlaceTest, ABeamReachesToTheFirstThing) {
  Open(R"(
Beam: { scale: [2, 2, 1], components: { ScaleObjectRaycastWorld: { CastDistanceLengthScale: 0.5, CastDistanceLengthOffset: 1 } } }
Zone: { at: [0, 0, 3], components: { BoxCollider: { IsTrigger: true } } }
Wall: { at: [0, 0, 8.5], components: { BoxCollider: {} } }
Eye: { at: [0, 50, 0], components: { Camera: { IsOrthographic: true, OrthographicSize: 10 }, CameraManager: {}, ScaleTransformByCameraOrthoSize: { TransformToScale: Sign } } }
Sign: { scale: 4 }
)");
  Frames(2);
  // The trigger zone is passed through and the wall's near face is at z = 8, so the length is 8 *
  // 0.5 + 1 = 5. The beam's width and height stay as they were.
  ExpectNear(At("Beam").GetLocalScale(), {2, 2, 5});
  EXPECT_EQ(At("Sign").GetLocalScale(), Vector3::One * 2);
  engine::Destroy(FindObject("Wall"));
  Frames(3);
  ExpectNear(At("Beam").GetLocalScale(), {2, 2, 100});
}

TEST_F(PlaceTest, EffectsFromEvents) {
  Open(R"(
House: { at: [5, 0, 0] }
Guest: { at: [1, 0, 0], components: { ParentEffect: { ParentToBe: House, ChildToBe: Guest }, UnparentEffect: {}, EffectSetTransformPosition: { PositionToSet: [0, 1, 0] }, SetTransformScale: { CustomScale: [2, 2, 2] } } }
Pairs: { components: { ChangeHierarchy: { TransformPairList: [ { Parent: House, Child: Ball }, { Parent: Guest, Child: Ball } ] } } }
Ball: { components: { Rigidbody: { UseGravity: false }, SetRigidbodyVelocityEffect: { CustomVelocity: [0, 3, 0] } } }
Eye: { components: { Camera: {}, SetCameraNearPlaneEffect: { NearClipPlaneValue: 2 } } }
Buttons:
  components:
    SceneEventBoolEffect:
      OnTrue: [ { target: Guest, call: ParentEffect.Execute }, { target: Guest, call: EffectSetTransformPosition.Execute }, { target: Guest, call: SetScale }, { target: Pairs, call: Execute }, { target: Ball, call: SetCustomVelocity }, { target: Eye, call: Execute } ]
      OnFalse: [ { target: Guest, call: UnparentEffect.Execute }, { target: Guest, call: SetScale, with: [3, 3, 3] }, { target: Ball, call: SetVelocityToZero } ]
)");
  // The calls run in the order of the list. The guest gets its parent first and its position after
  // that, and (0, 1, 0) below the house at x = 5 is (5, 1, 0) in the world.
  The<SceneEventBoolEffect>().Trigger(true);
  EXPECT_EQ(At("Guest").GetPosition(), Vector3(5, 1, 0));
  EXPECT_EQ(At("Guest").GetLocalScale(), Vector3::One * 2);
  // Both pairs name the ball, so it goes to the house and then to the guest: the last pair wins.
  // Its place in the world stays at the origin throughout.
  EXPECT_EQ(At("Ball").GetParent(), &At("Guest"));
  ExpectNear(At("Ball").GetPosition(), {});
  EXPECT_EQ(FindObject("Ball")->Find<engine::Rigidbody>()->GetVelocity(), Vector3(0, 3, 0));
  EXPECT_EQ(engine::Camera::GetMain()->Near, 2);
  The<SceneEventBoolEffect>().Trigger(false);
  // Leaving the parent must not move the guest in the world, so its position is the same as
  // before.
  EXPECT_FALSE(At("Guest").GetParent());
  EXPECT_EQ(At("Guest").GetPosition(), Vector3(5, 1, 0));
  EXPECT_EQ(At("Guest").GetLocalScale(), Vector3::One * 3);
  EXPECT_EQ(FindObject("Ball")->Find<engine::Rigidbody>()->GetVelocity(), Vector3::Zero);
}

TEST_F(PlaceTest, RotationsByChance) {
  Open(R"(
Still: { turn: [9, 9, 9], components: { SetRandomRotation: { RandomUniform: false } } }
Limited: { components: { SetRandomRotation: { RandomUniform: false, RotationLimitMin: [0, 10, 0], RotationLimitMax: [0, 20, 0] } } }
Twins: { components: { SetRandomRotationMultipleTransforms: { TransformList: [One, Two] } }, children: { One: {}, Two: {} } }
Listed: { components: { SetRandomRotationFromEulerListEffect: { ExecuteOnEnable: true, RotationList: [[0, 90, 0], [0, 180, 0]] } } }
)");
  // With no limits given the random range is empty, so the turn of 9 degrees about each axis is
  // replaced by none.
  EXPECT_EQ(At("Still").GetRotation(), engine::Quaternion::Identity);
  // 15 with a tolerance of 5 is exactly the range from 10 to 20 set in the scene.
  EXPECT_NEAR(At("Limited").GetEuler().y, 15, 5);
  EXPECT_EQ(At("One").GetRotation(), At("Two").GetRotation());
  EXPECT_NE(At("One").GetRotation(), engine::Quaternion::Identity);
  // Both entries of the list, 90 and 180, are 45 away from 135, so one check accepts either.
  EXPECT_NEAR(std::abs(At("Listed").GetEuler().y - 135), 45, 0.01f);
  auto& twins = The<SetRandomRotationMultipleTransforms>();
  twins.UseSameRotationForAllTransforms = false;
  twins.Execute();
  EXPECT_NE(At("One").GetRotation(), At("Two").GetRotation());
}

TEST_F(PlaceTest, ARouteOfWaypoints) {
  Open(R"(
Route:
  components: { WaypointController: {} }
  children:
    Stop (1): { at: [9, 0, 0], tag: Waypoint, components: { WaypointPositionController: {}, BoxCollider: { IsTrigger: true } }, children: { P: {}, Q: { at: [-3, 0, 0] } } }
    Stop (2): { at: [20, 0, 0], components: { WaypointPositionController: {}, BoxCollider: { IsTrigger: true } }, children: { P: {} } }
    Lost: { components: { WaypointPositionController: { WaypointIndex: 7 } } }
Bot: { components: { Rigidbody: { IsKinematic: true }, SphereCollider: {}, WaypointUserController: { _waypointList: [Stop (1), Stop (2)], _nextWaypoint: Stop (1) } } }
)");
  Frames(2);
  // The scene lists no waypoints for the controller, so it must have collected its three children
  // by itself.
  EXPECT_EQ(The<WaypointController>().WaypointList.size(), 3u);
  // A name without a digit gives no index: the one set in the scene stays, and a warning is
  // logged.
  EXPECT_EQ(FindObject("Lost")->Find<WaypointPositionController>()->WaypointIndex, 7);
  EXPECT_TRUE(
      Logged.Has("Waypoint object Lost name must contain number! Example: \"Lost (1)\", \"Lost1\", \"name_1\", "
                 "\"1Lost\". "));
  // All digits of a name are joined into one number, so 1 and 2 make 12.
  EXPECT_EQ(WaypointPositionController::GetIndexFromSceneObjectName("W1_2"), 12);
  auto& bot = The<WaypointUserController>();
  EXPECT_EQ(bot.GetNextWaypointCordinate(), Vector3(9, 0, 0));
  // The bot at the origin is nearer to the child Q, at 9 - 3 = 6, than to P at 9.
  EXPECT_EQ(bot.GetNextNearesWaypointCordinate(), Vector3(6, 0, 0));
  // Standing in the trigger of a tagged waypoint moves the bot on to the next one.
  At("Bot").SetPosition({9, 0, 0});
  Frames(3);
  EXPECT_EQ(bot.GetNextWaypointCordinate(), Vector3(20, 0, 0));
  At("Bot").SetPosition({20, 0, 0});  // not tagged
  Frames(3);
  EXPECT_EQ(bot.GetNextWaypointCordinate(), Vector3(20, 0, 0));
  // Asking for the next one after the last starts the route again from the first.
  bot.GetNextWaypoint();
  EXPECT_EQ(bot.GetNextWaypointCordinate(), Vector3(9, 0, 0));
}

}  // namespace
