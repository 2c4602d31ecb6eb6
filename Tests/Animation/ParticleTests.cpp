/*
 * Steps particle systems by known amounts of time and compares counts, places and looks with
 * values that can be worked out by hand. Begin writes a scene around the given settings and
 * returns the system called Spark; particles then come from timed emission or from Emit and are
 * read through GetAlive or GetParticles. They start at a point without speed by default, so
 * movement comes from what a test adds. Where a test opens scenes in a loop, it resets the world
 * or takes the last system found.
 */
#include <algorithm>

#include "Engine/Particles/ParticleRenderer.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

class ParticleTest : public Play {
 protected:
  // Particles that stay where they begin, unless the settings say otherwise.
  ParticleSystem& Begin(const std::string& settings, const std::string& more = "") {
    // The settings land inside the component's braces, while the extra text starts on a new line
    // at the top level and so describes further objects beside Spark.
    Open("Spark: { components: { ParticleSystem: { StartSpeed: 0, Shape: { Kind: Point }, " + settings + " } } }\n" +
         more);
    return *FindObject("Spark")->Find<ParticleSystem>();
  }
};

TEST_F(ParticleTest, EmitsByRateBurstAndWay) {
  // Particles live for 100 seconds, so none dies here and each count is the total emitted so far.
  ParticleSystem& system = Begin(R"(StartLifetime: 100, Duration: 1, Emission: {
      RateOverTime: 10, RateOverDistance: 2, Bursts: { Time: 0.5, Count: 5, Cycles: 2, Interval: 0.25 } })");
  Seconds(0.4);
  EXPECT_EQ(system.GetParticleCount(), 4);
  system.GetTransform().SetPosition({3, 0, 0});
  // Three units at 2 per unit give 6 particles. The frame lasts only a millisecond, so the rate
  // adds nothing and 4 becomes 10.
  Frames(1, 0.001f);
  EXPECT_EQ(system.GetParticleCount(), 10);
  // At 1.011 s the rate has given 10, the distance 6, and the bursts at 0.5 and 0.75 five each:
  // 26. Half a second later it is 15 + 6 + 15 = 36, with the burst at 1.75 still to come.
  Seconds(0.61);
  EXPECT_EQ(system.GetParticleCount(), 26);
  Seconds(0.5);  // the next round has its bursts too
  EXPECT_EQ(system.GetParticleCount(), 36);
  system.Emission.Enabled = false;
  Seconds(1);
  EXPECT_EQ(system.GetParticleCount(), 36);
}

TEST_F(ParticleTest, PlaysStopsPausesAndClearsWithItsChildren) {
  Begin("StartLifetime: 0.5", R"(
Fire:
  components: { ParticleSystem: { PlaysByItself: false, StartLifetime: 0.5, Duration: 1, Looping: false } }
  children: { Smoke: { components: { ParticleSystem: { PlaysByItself: false, StartLifetime: 0.5 } } } }
)");
  ParticleSystem& fire = *FindObject("Fire")->Find<ParticleSystem>();
  ParticleSystem& smoke = *FindObject("Smoke")->Find<ParticleSystem>();
  Seconds(0.5);
  EXPECT_FALSE(fire.IsPlaying() || smoke.IsPlaying());
  fire.Play();
  Seconds(0.5);
  EXPECT_TRUE(fire.GetParticleCount() > 0 && smoke.GetParticleCount() > 0);
  fire.Pause();
  const int count = smoke.GetParticleCount();
  Seconds(1);
  EXPECT_EQ(smoke.GetParticleCount(), count);
  fire.Play();
  // False leaves the children alone, so the smoke plays on while the fire's last particles live
  // out their half second.
  fire.Stop(false);
  EXPECT_TRUE(fire.IsPlaying());  // until the last one has gone
  Seconds(0.6);
  EXPECT_FALSE(fire.IsPlaying());
  EXPECT_TRUE(smoke.IsPlaying());
  fire.Play();
  // Emission ends after the duration of 1 s, but particles born shortly before live until about
  // 1.5 s, so at 1.1 s the system still counts as playing.
  Seconds(1.1);
  EXPECT_FALSE(fire.IsEmitting());  // its second is over
  EXPECT_TRUE(fire.IsPlaying());
  // Without an argument Stop reaches the children as well, so the smoke adds no new particles and
  // the sum can be zero.
  fire.Stop();
  fire.Clear();
  EXPECT_EQ(fire.GetParticleCount() + smoke.GetParticleCount(), 0);
  smoke.GetObject().SetActive(false);
  // The flag is set while the object is inactive, because it takes effect on activation; no frame
  // is needed before the system plays.
  smoke.PlaysByItself = true;
  smoke.GetObject().SetActive(true);
  EXPECT_TRUE(smoke.IsPlaying());
}

TEST_F(ParticleTest, CodeEmitsWithItsOwnValues) {
  ParticleSystem& system = Begin("PlaysByItself: false, StartSize: 3, StartColor: red, MaxParticles: 5, Space: World");
  system.GetTransform().SetPosition({1, 0, 0});
  system.Emit(2);
  // Fields left out fall back to the system's settings, so this particle is still red. Its
  // position is taken as given and not shifted by the object's place at x = 1.
  system.Emit({.Position = Vector3(0, 7, 0), .StartSize = 0.5f});
  // Three particles exist already, so MaxParticles lets just two of these hundred through.
  system.Emit(100);
  ASSERT_EQ(system.GetParticleCount(), 5);
  const Particle& plain = system.GetAlive()[0];
  EXPECT_TRUE(plain.Position == Vector3(1, 0, 0) && plain.StartSize == 3 && plain.StartColor == Color::Red);
  const Particle& own = system.GetAlive()[2];
  EXPECT_TRUE(own.Position == Vector3(0, 7, 0) && own.StartSize == 0.5f && own.StartColor == Color::Red);
}

TEST_F(ParticleTest, ReadChangedAndWrittenBack) {
  ParticleSystem& system = Begin("PlaysByItself: false, Space: World");
  for (int i = 0; i < 6; ++i) system.Emit({.Position = Vector3(static_cast<float>(i), 0, 0)});
  std::vector<Particle> buffer(static_cast<std::size_t>(system.MaxParticles));
  const int count = system.GetParticles(buffer);
  ASSERT_EQ(count, 6);
  for (int i = 0; i < count; ++i) {
    if (i % 2 == 0) {
      // A lifetime of zero removes the particle when the buffer is written back. That takes out 0,
      // 2 and 4; the others keep their order, so index 0 holds x = 1 and index 2 holds x = 5.
      buffer[i].StartLifetime = 0;
    } else {
      buffer[i].Position.y = 1;
    }
  }
  system.Emit({.Position = Vector3(9, 9, 9)});  // meanwhile; what lies beyond in the buffer must not touch it
  // The whole buffer is handed over, not just the six entries that were read, and the particle
  // emitted since then must survive as the fourth.
  system.SetParticles(buffer);
  ASSERT_EQ(system.GetParticleCount(), 4);
  EXPECT_EQ(system.GetAlive()[0].Position, Vector3(1, 1, 0));
  EXPECT_EQ(system.GetAlive()[2].Position, Vector3(5, 1, 0));
  EXPECT_EQ(system.GetAlive()[3].Position, Vector3(9, 9, 9));
  std::vector<Particle> small(2);
  EXPECT_EQ(system.GetParticles(small), 2);
}

TEST_F(ParticleTest, MovesAgesAndChangesOverLife) {
  ParticleSystem& system = Begin(R"(PlaysByItself: false, StartLifetime: 2, StartSize: 4, Gravity: 1, OverLife: {
      Size: { linear: [0, 1, 1, 0] }, Color: ["#ffffffff", "#ffffff00"], Spin: 90 })");
  // After 1 of its 2 seconds the particle is at half its life: size 4 x 0.5 = 2 and alpha 0.5. It
  // has fallen 9.81 / 2, with a tolerance for the error of stepping at 0.01 s.
  system.Emit({.Velocity = Vector3(1, 0, 0)});
  Frames(100, 0.01f);
  const Particle& particle = system.GetAlive()[0];
  EXPECT_NEAR(particle.Position.x, 1, 0.001f);
  EXPECT_NEAR(particle.Position.y, -9.81f / 2, 0.1f);
  EXPECT_NEAR(particle.Rotation.z, 90, 0.1f);
  EXPECT_NEAR(system.GetSize(particle), 2, 0.01f);
  EXPECT_NEAR(system.GetColor(particle).a, 0.5f, 0.01f);
  // This ends at 2.01 s; one frame more than needed keeps rounding from deciding whether the
  // particle is dead.
  Frames(101, 0.01f);
  EXPECT_EQ(system.GetParticleCount(), 0);
}

TEST_F(ParticleTest, EveryShapeKeepsItsParticlesWithin) {
  struct Case {
    const char* shape;
    bool (*holds)(const Vector3& place, const Vector3& way);
  };
  const Case cases[] = {
      {"{ Kind: Sphere, Radius: 2 }",
       [](const Vector3& p, const Vector3& w) { return p.Length() <= 2.001f && Dot(p, w) >= 0; }},
      {"{ Kind: Sphere, Radius: 2, FromSurface: true }",
       [](const Vector3& p, const Vector3&) { return std::abs(p.Length() - 2) < 0.001f; }},
      {"{ Kind: Hemisphere }", [](const Vector3& p, const Vector3& w) { return p.z >= 0 && w.z >= 0; }},
      {"{ Kind: Cone, Angle: 30 }",
       [](const Vector3& p, const Vector3& w) { return p.z == 0 && Angle(w, Vector3::Forward) <= 30.01f; }},
      {"{ Kind: Box, Size: [2, 4, 6], Rotation: [90, 0, 0] }",
       [](const Vector3& p, const Vector3& w) {
         // Half the size is 1, 2 and 3. The turn of 90 degrees about x swaps the limits of y and z
         // and makes the forward way point down, towards y = -1.
         return std::abs(p.x) <= 1 && std::abs(p.y) <= 3.001f && std::abs(p.z) <= 2.001f && w.y < -0.99f;
       }},
      {"{ Kind: Circle, Position: [0, 0, 5] }",
       [](const Vector3& p, const Vector3& w) { return p.z == 5 && std::abs(w.z) < 0.001f; }},
  };
  for (const Case& test : cases) {
    // With a start speed of 1 the velocity is also the unit direction, so the checks can compare
    // its components directly.
    Open(std::string("S: { components: { ParticleSystem: { StartSpeed: 1, PlaysByItself: false, Shape: ") + test.shape +
         "} } }");
    // The world is not reset between the cases, so the newest system is taken from the end of the
    // list.
    ParticleSystem& system = *FindAllInScenes<ParticleSystem>().back();
    system.Emit(200);
    Vector3 sum;
    for (const Particle& particle : system.GetAlive()) {
      EXPECT_TRUE(test.holds(particle.Position, particle.Velocity)) << test.shape;
      sum += particle.Position;
    }
    // A box filled on one side only would average about 0.5 in x and fail, while chance alone
    // hardly moves the mean of 200 particles that far.
    EXPECT_LT(std::abs(sum.x / 200), 0.4f) << test.shape;  // evenly to both sides
  }
}

TEST_F(ParticleTest, StaysInTheWorldOrMovesAlong) {
  for (const bool isLocal : {true, false}) {
    ParticleSystem& system = Begin(std::string("PlaysByItself: false, Space: ") + (isLocal ? "Local" : "World"));
    system.Emit(1);
    system.GetTransform().SetPosition({5, 0, 0});
    EXPECT_EQ(system.GetBounds().Center.x, isLocal ? 5 : 0);
    // Begin finds its system by name, so the first Spark has to go before the second is opened.
    World::Get().Reset();
  }
}

TEST_F(ParticleTest, ForceFieldsPushWhatIsInReach) {
  ParticleSystem& leaves = Begin("PlaysByItself: false, Space: World, StartLifetime: 9", R"(
Wind: { at: [0, 0, 0], components: { ParticleForceField: { Range: 3, Direction: [2, 0, 0] } } }
)");
  leaves.Emit(1);
  leaves.Emit({.Position = Vector3(0, 5, 0)});
  // An acceleration of 2 over one second moves the first leaf by 2 / 2 = 1. The second, 5 away
  // with a range of 3, must not move at all.
  Seconds(1);
  EXPECT_NEAR(leaves.GetAlive()[0].Position.x, 1, 0.1f);
  EXPECT_EQ(leaves.GetAlive()[1].Position.x, 0);
  const Ref<ParticleForceField> wind = FindInScenes<ParticleForceField>();
  wind->Direction = {};
  wind->Range = 100;
  // A negative pull pushes away from the field, so the leaf at height 5 is driven further up.
  wind->Pull = -10;
  Seconds(1);
  EXPECT_GT(leaves.GetAlive()[1].Position.y, 8);
}

TEST_F(ParticleTest, SubEmittersTellOfBirthAndDeath) {
  ParticleSystem& rocket =
      Begin(R"(PlaysByItself: false, StartLifetime: 0.5, SubEmitters: [
      { When: Death, System: Burst, Count: 8 } ])",
            "Burst: { components: { ParticleSystem: { StartSpeed: 0, Shape: { Kind: Point } } } }");
  ParticleSystem& burst = *FindObject("Burst")->Find<ParticleSystem>();
  rocket.Emit({.Position = Vector3(0, 3, 0)});
  // Burst is not told to stay quiet, yet must be empty at 0.4 s: a system named as a sub-emitter
  // waits for its parent's events. The rocket dies at 0.5 s and the eight appear where it was.
  Seconds(0.4);
  EXPECT_EQ(burst.GetParticleCount(), 0);
  Seconds(0.2);
  ASSERT_EQ(burst.GetParticleCount(), 8);
  EXPECT_EQ(burst.GetAlive()[0].Position, Vector3(0, 3, 0));
}

TEST_F(ParticleTest, AdvancesAtOnceAndBakesIntoAMesh) {
  ParticleSystem& pile = Begin("StartLifetime: 100, StartSize: 2");
  pile.GetTransform().SetPosition({0, 4, 0});
  // Five seconds at the default rate of 10 give 50 particles. Each becomes a quad of 4 vertices
  // and 6 indices, hence 200 and 300 below.
  pile.Advance(5);
  pile.Pause();
  EXPECT_EQ(pile.GetParticleCount(), 50);
  const Ref<Mesh> mesh = Make<Mesh>();
  pile.Find<ParticleRenderer>()->BakeMesh(*mesh);
  EXPECT_EQ(mesh->GetVertexCount(), 200);
  EXPECT_EQ(mesh->GetTriangles().size(), 300u);
  EXPECT_TRUE(IsNear(mesh->GetBounds().Center, {0, 4, 0}));
  EXPECT_TRUE(IsNear(mesh->GetBounds().Size(), {2, 2, 0}));
}

TEST_F(ParticleTest, TheSameRunGivesTheSameParticles) {
  std::vector<Vector3> first;
  for (int run = 0; run < 2; ++run) {
    Open("S: { components: { ParticleSystem: { StartSpeed: [1, 5], Noise: { Strength: 1 } } } }");
    Seconds(1);
    std::vector<Vector3> places;
    for (const Particle& particle : FindInScenes<ParticleSystem>()->GetAlive()) places.push_back(particle.Position);
    EXPECT_EQ(places.size(), 10u);
    if (run == 0) first = places;
    // The first run compares with itself; the second is the real check, and it asks for exact
    // equality although speed and noise are random.
    EXPECT_TRUE(places == first);
    World::Get().Reset();
  }
}

}  // namespace
