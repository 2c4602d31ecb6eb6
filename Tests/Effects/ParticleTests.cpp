/*
 * Checks the particle effects by opening small scenes written as text, calling their components
 * and reading back which particles are alive. The fixture places particles along x and turns those
 * that remain into a string of x values, so one comparison shows both how many there are and where
 * they stand. Bursts by ID or event come first, then grass that is cut or turned near a target,
 * then grids and looks driven by a number. Steps within a test build on each other, so their order
 * matters.
 */
#include "Engine/Rendering/Lines.h"
#include "Engine/Rendering/Material.h"
#include "Engine/Scene/Time.h"
#include "Tests/Effects/Diary.h"
#include "ZidFramework/Core/SceneEvents.h"
#include "ZidFramework/Effects/GrassPatches.h"
#include "ZidFramework/Effects/ParticleEmission.h"
#include "ZidFramework/Effects/ParticleSpawners.h"

namespace {

using engine::Color;
using engine::FindObject;
using engine::ParticleSystem;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

// Particles that stay where they are emitted, only when somebody asks for them.
const std::string kStill =
    "ParticleSystem: { PlaysByItself: false, StartLifetime: 100, StartSpeed: 0, Space: World, MaxParticles: 2000, "
    "Shape: { Kind: Point } }";

struct Particles : EffectPlay {
  ParticleSystem& SystemOf(const char* object) { return Get<ParticleSystem>(object); }
  int CountOf(const char* object) { return SystemOf(object).GetParticleCount(); }
  // Puts particles there, along x.
  void Place(const char* object, std::initializer_list<Vector3> places) {
    SystemOf(object).Clear();
    for (const Vector3& place : places) SystemOf(object).Emit({.Position = place});
  }
  // The x of those that are left.
  std::string Left(const char* object) {
    // An empty system gives an empty string; otherwise the values stand in the order of GetAlive
    // with single spaces between them.
    std::string left;
    for (const engine::Particle& particle : SystemOf(object).GetAlive())
      left += (left.empty() ? "" : " ") + engine::ToText(particle.Position.x);
    return left;
  }
};

TEST_F(Particles, BurstsAreAskedForByID) {
  // Twin shares the ID of Sparks but starts inactive, so it doesn't compete for it until the end.
  // Hand has its own place and turn, which show whose values a burst has used.
  OpenWithDiary("Sparks: { components: { " + kStill + R"(, ParticleSystemEmit: { ID: Sparks, DefaultEmitCount: 3 } } }
Smoke: { components: { )" +
                kStill + R"(, ParticleSystemEmit: { ID: Smoke } } }
Twin: { active: false, components: { ParticleSystemEmit: { ID: Sparks } } }
Hand:
  at: [5, 0, 0]
  turn: [0, 90, 0]
  components:
    ParticleSystemEmitInvoker: { ID: Sparks }
    ParticleSystemEmitInvokerAdvanced: { ID: Sparks, UseCustomRotation: true, CustomRotation: [0, 45, 0] }
    ParticleSystemEmitInvokerMultiple: { IDList: [Missing, Sparks, Smoke] }
    ParticleSystemEmitSetColor: { ID: Sparks, Color: red }
    ParticleSystemEmitChangeAmount: { ID: Sparks }
)");
  const auto& place = FindObject("Sparks")->GetTransform();
  auto& invoker = Get<ParticleSystemEmitInvoker>("Hand");
  invoker.Emit();
  invoker.Emit({1, 0, 0});
  invoker.Emit({2, 0, 0});
  // Each burst brings the default of 3. The system is in world space and its particles have no
  // speed, so earlier ones stay at 0 and 1 when the last appear at 2.
  EXPECT_EQ(Left("Sparks"), "0 0 0 1 1 1 2 2 2");
  invoker.EmitWithMyPositionAndRotation();
  EXPECT_EQ(place.GetPosition(), Vector3(5, 0, 0));
  EXPECT_NEAR(place.GetEuler().y, 90, 0.01f);
  Get<ParticleSystemEmitInvokerAdvanced>("Hand").Emit({0, 1, 0});
  EXPECT_NEAR(place.GetEuler().y, 45, 0.01f);

  // One that is missing doesn't keep the others from bursting.
  Get<ParticleSystemEmitChangeAmount>("Hand").Apply(5);
  Get<ParticleSystemEmitSetColor>("Hand").SetColor();
  // The old particles go first, so that Left shows just the next burst: 5, the amount applied
  // above, at Hand's x of 5. Smoke sets no count in the scene and gives 20.
  SystemOf("Sparks").Clear();
  Get<ParticleSystemEmitInvokerMultiple>("Hand").EmitWithMyPosition();
  EXPECT_TRUE(Logged.Has("No ParticleSystemEmit with ID \"Missing\""));
  EXPECT_EQ(Left("Sparks"), "5 5 5 5 5");
  EXPECT_EQ(CountOf("Smoke"), 20);
  EXPECT_EQ(SystemOf("Sparks").GetAlive().front().StartColor, Color::Red);

  // A second one of an ID is refused; when it goes, it leaves the ID alone.
  const auto twin = FindObject("Hand")->GetScene()->GetRoots()[3];
  const auto sparks = ParticleSystemEmit::FindByID("Sparks");
  twin->SetActive(true);
  EXPECT_EQ(ParticleSystemEmit::FindByID("Sparks"), sparks);
  EXPECT_TRUE(Logged.Has("duplicate ParticleSystemEmit ID \"Sparks\" on game object \"Twin\" and \"Sparks\""));
  // Removal has to check whose entry it is: clearing by ID alone would lose the registration of
  // Sparks when the twin, which holds none, is switched off.
  twin->SetActive(false);
  EXPECT_EQ(ParticleSystemEmit::FindByID("Sparks"), sparks);
  sparks->GetObject().SetActive(false);
  EXPECT_FALSE(ParticleSystemEmit::FindByID("Sparks"));
  sparks->GetObject().SetActive(true);
  EXPECT_EQ(ParticleSystemEmit::FindByID("Sparks"), sparks);
}

// Designers' events reach the operation that takes what they give.
TEST_F(Particles, EventsMakeThingsBurst) {
  OpenWithDiary("Sparks: { components: { " + kStill + R"(, ParticleSystemEmit: {}, ParticleSystemEmitStandalone: {} } }
Switch:
  components:
    SceneEventBoolEffect:
      OnTrue: [{ target: Sparks, call: ParticleSystemEmit.Emit, with: 2 },
          { target: Sparks, call: ParticleSystemEmitStandalone.Emit }]
      OnFalse: { target: Tap, call: Execute }
Tap: { components: { ParticleSystemSetEmissionEnabledEffect: { PS: Sparks } } }
Rain:
  components: { ParticleSystemMultiplePlayStopController: { ParticleSystemList: [Sparks] } }
)");
  Get<SceneEventBoolEffect>("Switch").Trigger(true);
  // 2 come from the event's own argument and 10 from the standalone emitter, which is given no
  // number.
  EXPECT_EQ(CountOf("Sparks"), 12);
  auto& player = Get<ParticleSystemMultiplePlayStopController>("Rain");
  player.Play();
  Seconds(1);
  EXPECT_EQ(CountOf("Sparks"), 22);
  Get<SceneEventBoolEffect>("Switch").Trigger(false);
  Seconds(1);
  EXPECT_EQ(CountOf("Sparks"), 22);
  // Switching emission off isn't stopping: no particle has been added in the last second, yet the
  // system counts as emitting until Stop.
  EXPECT_TRUE(SystemOf("Sparks").IsEmitting());
  player.Stop();
  EXPECT_FALSE(SystemOf("Sparks").IsEmitting());
}

TEST_F(Particles, AFirstBurstIsMadeOutOfSight) {
  OpenWithDiary("Camera: { turn: [0, 90, 0], components: { Camera: {} } }\nSparks: { at: [1, 2, 3], components: { " +
                kStill + R"(, ParticleEffectPreEmitOnAwake: { PS: Sparks, PSTransform: Sparks, CameraTransform: Camera,
    EmitCount: 7 } } })");
  EXPECT_EQ(CountOf("Sparks"), 7);
  // The camera at the origin looks along x after its turn, so this is behind it. The distance
  // counts from the camera: from the x of Sparks, which is 1, it would end at -999.
  EXPECT_NEAR(SystemOf("Sparks").GetAlive().front().Position.x, -1000, 0.01f);
  EXPECT_EQ(FindObject("Sparks")->GetTransform().GetPosition(), Vector3(1, 2, 3));
}

// --------------------------------------------------------------------------------------------------------------- grass

const std::string kField =
    "Field: { at: [10, 0, 0], components: { ParticleSystem: { PlaysByItself: false, "
    "StartLifetime: 100, StartSpeed: 0, MaxParticles: 50 }";

TEST_F(Particles, WhatIsNearIsCut) {
  OpenWithDiary(kField + R"(, ParticleSystemPeriodicProximityKillController: { MyTransform: Field, PS: Field,
      TargetRadius: 2, DeathPS: Bits, DeathPSTransform: Bits, DeathPSCount: 3, NewPS: Stubble } } }
Mower: { at: [11, 5, 0] }
Bits: { components: { )" +
                kStill + " } }\nStubble: { components: { " + kStill + " } }");
  auto& cutter = Get<ParticleSystemPeriodicProximityKillController>("Field");
  Frames(1);
  EXPECT_FALSE(cutter.IsEnabled());  // without a target
  // The field is at x 10 and these are places within it. Seen from a target at 1 they are 2.5, 2,
  // 1, 2 and 3 away, so two of them lie on the border of radius 2.
  const std::initializer_list<Vector3> row = {{-1.5f, 0, 0}, {-1, 0, 0}, {0, 0, 0}, {3, 0, 0}, {4, 0, 0}};

  // The target is at 1 on the ground; one exactly at the radius is spared. The update comes with the target.
  Place("Field", row);
  cutter.SetTargetTransform(&FindObject("Mower")->GetTransform());
  EXPECT_TRUE(cutter.IsEnabled());
  EXPECT_EQ(Left("Field"), "-1.5 -1 3 4");
  // The one cut leaves DeathPSCount bits at its world place, 10 + 0. Stubble gets a single
  // replacement, which keeps the x it had within the field.
  EXPECT_EQ(Left("Bits"), "10 10 10");
  EXPECT_EQ(Left("Stubble"), "0");

  // A radius of 2.6 reaches the one 2.5 away and spares just the one 3 away. The overload that is
  // given a place takes in its border, so -1 and 3 go too, while the box, 4 wide around 1, spares
  // what lies on its edges. The height of 9 plays no part in either.
  const struct {
    std::function<void()> cut;
    const char* left;
  } cases[] = {
      {[&] { cutter.CustomUpdateWithRadius(2.6f); }, "4"},
      {[&] { cutter.CustomUpdate(); }, "-1.5 -1 3 4"},  // the other radius was for once
      {[&] {
         cutter.CustomUpdateWithRadius({11, 9, 0}, 2, false, false);
       },
       "-1.5 4"},
      {[&] {
         cutter.CustomUpdateWithSize({11, 9, 0}, {4, 1, 1}, false, false);
       },
       "-1.5 -1 3 4"},
      {[&] {
         FindObject("Mower")->GetTransform().SetPosition({11, 0, 0.5f});
         cutter.UseForwardZAxis = true;
         cutter.CustomUpdate();
       },
       "-1.5 -1 0 3 4"},
  };
  for (const auto& test : cases) {
    Place("Field", row);
    test.cut();
    EXPECT_EQ(Left("Field"), test.left) << &test - cases;
  }
  // 1 came from setting the target, 4 from radius 2.6 and 1 from the plain update; the calls given
  // false, false leave no stubble.
  EXPECT_EQ(CountOf("Stubble"), 6);  // two passes around the target

  // However long a frame is, there is one update, and the rest of the time counts for the next.
  cutter.UseForwardZAxis = false;
  cutter.SetTargetTransform(&FindObject("Mower")->GetTransform());
  const std::pair<float, const char*> frames[] = {
      {0.25f, "-1.5 -1 3 4"}, {0.01f, "-1.5 -1 3 4"}, {0.01f, "-1.5 -1 0 3 4"}};
  // With an interval of 0.1, for example, 0.25 pays for one update and leaves 0.15. The next frame
  // makes that 0.16, enough for another, and the last has 0.07 and cuts nothing.
  for (const auto& [seconds, left] : frames) {
    Place("Field", row);
    Frames(1, seconds);
    EXPECT_EQ(Left("Field"), left);
  }
  cutter.CanKillParticles = false;
  Place("Field", row);
  Seconds(1);
  EXPECT_EQ(CountOf("Field"), 5);

  // A target that is destroyed where it stands takes nobody along.
  cutter.CanKillParticles = true;
  engine::Destroy(FindObject("Mower"));
  Seconds(1);
  EXPECT_FALSE(cutter.IsEnabled());
  EXPECT_TRUE(Logged.Lines.empty());
}

TEST_F(Particles, WhatIsNearTurnsToTheTarget) {
  OpenWithDiary(kField + R"(, ParticleSystemPeriodicRotationController: { MyTransform: Field, PS: Field,
      StrengthCurve: 0 } } }
Walker: { at: [10, 0, 2] })");
  auto& turner = Get<ParticleSystemPeriodicRotationController>("Field");
  const auto turnOf = [&](int i) { return Quaternion::Euler(-SystemOf("Field").GetAlive()[i].Rotation); };
  // The walker is at (0, 0, 2) within the field. The first particle looks along z to it and the
  // second along -x, a turn of -90. Both are 2 away, the third is 3 away.
  Place("Field", {{0, 0, 0}, {2, 0, 2}, {3, 0, 2}});
  turner.SetTargetTransform(&FindObject("Walker")->GetTransform());
  EXPECT_TRUE(IsNear(turnOf(0), Quaternion::Identity));
  EXPECT_TRUE(IsNear(turnOf(1), Quaternion::Euler(0, -90, 0)));
  EXPECT_EQ(SystemOf("Field").GetAlive()[2].Rotation, Vector3());  // too far away
  // There is an entry for each particle the system may hold, not just for the 3 alive.
  EXPECT_EQ(turner.rotations.size(), 50u);

  turner.UseCachedRotation = true;
  turner.StrengthCurve = engine::Curve::Constant(1);
  turner.CustomUpdate();
  EXPECT_TRUE(IsNear(turnOf(1), Quaternion::Euler(0, -90, 0)));  // as it was
  turner.UseCachedRotation = false;
  turner.CustomUpdate();
  EXPECT_TRUE(IsNear(turnOf(1), turner.rotations[1]));
}

TEST_F(Particles, ABodyMowsThePatchItIsIn) {
  for (const bool usesBox : {false, true}) {
    SCOPED_TRACE(usesBox);
    engine::World::Get().Reset();
    OpenWithDiary(kField + R"(,
    ParticleSystemPeriodicProximityKillController: { MyTransform: Field, PS: Field, TargetRadius: 1 },
    ParticleSystemPeriodicRotationController: { MyTransform: Field, PS: Field },
    UVPaintingController: { ResolutionX: 8, ResolutionY: 8, RTMaterial: { shader: Paint } }, MeshRenderer: {},
    WorldSpaceUVPaintingController: { MyTransform: Field, UVPaintingController: Field, Material: {},
        MeshRenderer: Field },
    BoxCollider: { IsTrigger: true, Size: [4, 4, 4] },
    GenericGrassPatchController: { _rotationController: Field, _proximityKillController: Field,
        _paintingController: Field,
      _boxTransform: Field, _boxSize: [6, 6, 6], _trackedLayerRigidbody: 1,
          OnEnter: { target: Diary, call: Write, with: in },
      _canUseBoxOverlap: )" +
                  (usesBox ? "true" : "false") + R"( } } }
Ghost: { layer: 5, at: [10, 0, 0], components: { SphereCollider: {}, Rigidbody: { IsKinematic: true } } }
Mower: { at: [0, 0, 0], components: { SphereCollider: {}, Rigidbody: { IsKinematic: true } } }
)");
    // The ghost stands in the middle of the patch all this time, but on a layer that isn't
    // tracked, so the patch must still have nobody.
    Seconds(0.2);
    auto& patch = Get<GenericGrassPatchController>("Field");
    engine::Transform& mower = FindObject("Mower")->GetTransform();
    EXPECT_FALSE(patch.HasTransform());
    Place("Field", {{0, 0, 0}, {1, 0, 0}});
    // Within the field this is 1.5: the particle at 1 is 0.5 away and goes, the one at 0 is
    // outside the radius of 1.
    mower.SetPosition({11.5f, 0, 0});
    Frames(3);
    EXPECT_EQ(Take(), "in");
    EXPECT_EQ(Left("Field"), "0");
    // The trigger ends at 12 and the box of size 6 at 13, so the mower has left the first and
    // still touches the second. At 20 it is out of both.
    mower.SetPosition({13, 0, 0});
    Frames(3);
    EXPECT_EQ(patch.HasTransform(), usesBox);
    mower.SetPosition({20, 0, 0});
    Frames(3);
    EXPECT_FALSE(patch.HasTransform());
    EXPECT_FALSE(Get<ParticleSystemPeriodicRotationController>("Field").IsEnabled());
  }
}

TEST_F(Particles, PlacesAreClearedForWhoeverComes) {
  OpenWithDiary(R"(
Round: { at: [1, 0, 0], components: { BoxCollider: { IsTrigger: true },
    ParticleSystemKillWorldSpaceCircleController: {} } }
Square: { at: [5, 0, 0], components: { BoxCollider: { IsTrigger: true },
    ParticleSystemKillWorldSpaceRectangleController: { _size: [3, 1, 1] } } }
Runner:
  at: [20, 0, 0]
  components: { SphereCollider: {}, Rigidbody: { IsKinematic: true } }
  children:
    Grass: { active: false, components: { ParticleSystemPeriodicProximityKillController: { MyTransform: Origin,
        PS: Grass } , ParticleSystem: { StartLifetime: 100 } } }
Origin: {}
)");
  // Grass is inactive and is reached through its parent. Its MyTransform is Origin, so the places
  // of its particles count from there and don't travel with the runner.
  ParticleSystem& system = *FindObject("Runner")->GetTransform().FindChild("Grass")->Find<ParticleSystem>();
  Get<ParticleSystemKillWorldSpaceCircleController>("Round").Execute();  // for nobody
  for (float x : {0, 1, 2, 3, 4, 5, 6, 7}) system.Emit({.Position = Vector3(x, 3, 0)});
  FindObject("Runner")->GetTransform().SetPosition({1, 0, 0});
  Frames(3);
  // The circle around 1 takes 0, 1 and 2. The rectangle is 3 wide around 5, from 3.5 to 6.5, and
  // takes 4, 5 and 6, which leaves 3 and 7. Height 3 saves nobody.
  EXPECT_EQ(system.GetParticleCount(), 5);
  FindObject("Runner")->GetTransform().SetPosition({5, 0, 0});
  Frames(3);
  EXPECT_EQ(system.GetParticleCount(), 2);
}

// --------------------------------------------------------------------------------------------------- grids and factors

TEST_F(Particles, GridsAreLaidOut) {
  OpenWithDiary(
      "Box: { at: [1, 0, 0], components: { " + kStill +
      ", ParticleSystemSpawnInBoxController: { VolumeMin: [0, 0, 0], ParticleCountPerAxis: [2, 1, 1] } } }\n" +
      "Sheet: { components: { " + kStill + ", ParticleSystemSpawnInGrid: { PS: Sheet } } }");
  auto& box = Get<ParticleSystemSpawnInBoxController>("Box");
  box.Emit();
  // The particles sit in the middle of cells 0.2 wide, counted from the box's own x: 1 + 0.1 and 1
  // + 0.3.
  EXPECT_EQ(Left("Box"), "1.1 1.3");
  for (const engine::Particle& particle : SystemOf("Box").GetAlive()) {
    EXPECT_GE(particle.StartSize, 0.15f);
    EXPECT_LE(particle.StartSize, 0.25f);
  }
  box.ParticleCountPerAxis = {5, 0, 5};
  box.Emit();
  EXPECT_EQ(CountOf("Box"), 2);

  auto& sheet = Get<ParticleSystemSpawnInGrid>("Sheet");
  // A reference to the system's list, so the checks further down see each new state through it.
  const auto& alive = SystemOf("Sheet").GetAlive();
  // 10 by 10 cells of size 2 fill a square from -10 to 10, so their centres run from -9 to 9.
  sheet.SpawnInFullArea();
  ASSERT_EQ(alive.size(), 100u);
  EXPECT_EQ(alive.front().Position, Vector3(-9, -9, 0));
  EXPECT_EQ(alive.back().Position, Vector3(9, 9, 0));
  EXPECT_EQ(alive.back().StartSize, 2);

  // The lower left half of a square of 30 units.
  const std::vector<Vector2> corners{{0, 0}, {0, 30}, {30, 0}};
  // Of the sheet's own centres, those from 1 to 9 on both axes lie in the triangle, 5 by 5. Even
  // (9, 9) is inside, since 9 + 9 is below 30.
  SystemOf("Sheet").Clear();
  sheet.OnSurfaceDiscardedListener(corners, {0, 1, 2});
  EXPECT_EQ(alive.size(), 25u);
  SystemOf("Sheet").Clear();
  sheet.UseMinMaxOfDiscardedArea = true;
  sheet.MinCubeSize = 0.5f;
  sheet.OnSurfaceDiscardedListener(corners, {0, 1, 2});
  // The grid now spans the triangle's bounds. Cells of 1.5 make 20 by 20, with 190 centres below
  // the diagonal and 20 on it, so the count may fall between 190 and 210.
  EXPECT_NEAR(alive.size(), 200, 11);  // those on the edge itself are a matter of rounding
  EXPECT_EQ(alive.front().StartSize, 1.5f);
  sheet.OnSurfaceDiscardedListener({}, {});
}

TEST_F(Particles, OneNumberSetsHowTheyLook) {
  OpenWithDiary("Fire: { components: { " + kStill + R"(,
    ParticleSystemFloatFactorController: { _usePausing: true, _magnitudeRange: [0, 10] },
    ParticleSystemSetEmissionRateByNormalizedFactor: { ScaleCurve: { linear: [0, 1, 1, 0] } },
    ParticleSystemSetStartSizeByNormalizedFactor: { FactorRange: [0, 2] } } })");
  ParticleSystem& fire = SystemOf("Fire");
  auto& speed = Get<ParticleSystemFloatFactorController>("Fire");
  speed.UpdateFactor(4);
  EXPECT_EQ(fire.SimulationSpeed, 2);
  EXPECT_TRUE(fire.IsPlaying());
  fire.SimulationSpeed = 7;
  speed.UpdateFactor(4);  // nothing new
  EXPECT_EQ(fire.SimulationSpeed, 7);
  speed.UpdateFactor(0);
  EXPECT_EQ(fire.SimulationSpeed, 0);
  EXPECT_TRUE(fire.IsPaused());

  auto& rate = Get<ParticleSystemSetEmissionRateByNormalizedFactor>("Fire");
  rate.SetFactor(0.25f);
  rate.Execute();
  EXPECT_EQ(fire.Emission.RateOverTime.Constant, 25);
  rate.UseEmissionOverTime = false;
  rate.UseScaleCurve = true;
  // The curve falls from 1 to 0, so 0.25 becomes 0.75 and the rate over distance 75. The rate over
  // time keeps its 25.
  rate.Execute(0.25f);
  EXPECT_EQ(fire.Emission.RateOverDistance.Constant, 75);
  EXPECT_EQ(fire.Emission.RateOverTime.Constant, 25);

  auto& size = Get<ParticleSystemSetStartSizeByNormalizedFactor>("Fire");
  // FactorRange turns 1 into a factor of 2, and 1 to 3 becomes 2 to 6. If the second call built on
  // the first, it would be 4 to 12.
  fire.StartSize = engine::ParticleValue(1, 3);
  size.Execute(1);
  size.Execute(1);  // of what there was at first, not of the last result
  EXPECT_EQ(fire.StartSize.ConstantMin, 2);
  EXPECT_EQ(fire.StartSize.Constant, 6);
  size.UseStartSizeMultiplier = true;
  // Halfway through the range 0 to 2 is 1. With the multiplier, the size becomes that 1 itself and
  // not 3 times 1.
  size.Execute(0.5f);
  EXPECT_EQ(fire.StartSize.Constant, 1);
}

}  // namespace
