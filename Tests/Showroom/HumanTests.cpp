// The stock figure, and with it meshes that follow bones.

#include "Engine/Animation/Animator.h"
#include "Engine/Content/Pack.h"
#include "Engine/Rendering/Camera.h"
#include "Engine/Rendering/Graphics.h"
#include "Engine/Scene/Scene.h"
#include "Engine/Scene/Transform.h"
#include "Tests/Rendering/Painted.h"
#include "ZidFramework/Components/Ragdoll.h"

using namespace engine;

namespace {

// Opens the pack for each test. At the end it demands a log without errors or warnings, then
// empties the world before closing the pack its objects were made from.
class HumanTest : public Painted {
 protected:
  HumanTest() { Pack::Get().Open("Tests/Packs/Showroom"); }
  ~HumanTest() override {
    EXPECT_EQ(Logged.Count(LogLevel::Error) + Logged.Count(LogLevel::Warning), 0);
    World::Get().Reset();
    Pack::Get().Close();
  }
  // Before a camera that sees 2.25 m across and 4 m up, on black.
  SkinnedMeshRenderer& Show(const std::string& figure) {
    Open(
        "Eye: { at: [0, 1, 9], turn: [0, 180, 0], components: { Camera: { IsOrthographic: true, OrthographicSize: 2,"
        " Clear: Color, Background: black } } }\nIt: " +
        figure);
    Frames(1);
    return *FindObject("It")->Find<SkinnedMeshRenderer>();
  }
  static Transform& Place(const char* name) { return FindObject(name)->GetTransform(); }
  Color ColorAt(const Vector3& point) {
    const Vector3 pixel = Camera::GetMain()->WorldToScreen(point);
    // The picture is 180 pixels wide and stored row by row: x 90, y 160 is pixel 160 * 180 + 90 =
    // 28890. The point must lie within the view.
    return Color(TakePicture()->GetPixels()[static_cast<std::size_t>(int(pixel.y) * 180 + int(pixel.x))]);
  }
};

TEST_F(HumanTest, EveryFormStandsOnTheGroundWithOneRenderer) {
  for (const char* form :
       {"Human", "DressedHuman", "RagdollHuman", "SolverHuman", "SolverRagdollHuman", "CrowdHuman"}) {
    SCOPED_TRACE(form);
    const SkinnedMeshRenderer& skin = Show(Join("{ copy: ", form, " }"));
    // Passing true counts inactive renderers too, so a hidden second one would be noticed.
    EXPECT_EQ(skin.FindAllInChildren<Renderer>(true).size(), 1u);
    EXPECT_NEAR(skin.GetBounds().Min().y, 0, 0.02f);
    EXPECT_NEAR(skin.GetBounds().Max().y, 1.8f, 0.05f);
    // Clears the figure away, as the next form is opened under the same name.
    World::Get().Reset();
  }
}

TEST_F(HumanTest, NoClipSinksIntoTheGroundOrLeavesTheBounds) {
  const SkinnedMeshRenderer& skin = Show("{ copy: Human }");
  Animator& animator = *skin.Find<Animator>();
  for (const AnimatorState& state : animator.Controller->States)
    for (float time = 0; time < 1; time += 0.1f) {
      // Samples the clip at steps of a tenth of its length.
      animator.PlayAt(state.Name, 0, time);
      // A very short frame applies the pose with hardly any movement past the sampled time.
      Frames(1, 0.001f);
      // Bake gives the mesh as the bones bend it now, to be measured against the bounds the
      // renderer claims.
      const Bounds exact = skin.Bake()->GetBounds();
      EXPECT_GT(exact.Min().y, -0.1f) << state.Name << " at " << time;
      const Bounds bounds{skin.GetBounds().Center, skin.GetBounds().Extents * 1.01f};
      EXPECT_TRUE(bounds.Contains(exact.Min()) && bounds.Contains(exact.Max())) << state.Name;
    }
}

TEST_F(HumanTest, IsDrawnWhereItsBonesAreInOneTintButForTheEyes) {
  // Unlit and pure red, so the expected colour does not depend on lights.
  Show("{ copy: Human, components: { SkinnedMeshRenderer: { Materials: { shader: Unlit, _Color: [1, 0, 0] } } } }");
  EXPECT_TRUE(IsNear(ColorAt(Place("LeftHand").GetPosition()), {1, 0, 0}));
  // Pure red has no blue, so blue here shows that the eyes kept their own colour.
  EXPECT_GT(ColorAt(Place("Eyes").ToWorldPoint({0.1f, 0, 0})).b, 0.15f);
  // Lifts the bone by a metre, and the head is then drawn at 2.7 instead of 1.7. Destroying the
  // bone takes it out of the picture.
  Place("Head").Translate({0, 1, 0});
  EXPECT_TRUE(IsNear(ColorAt({0, 1.7f, 0}), Color::Black));
  EXPECT_TRUE(IsNear(ColorAt({0, 2.7f, 0}), {1, 0, 0}));
  DestroyNow(FindObject("Head"));
  EXPECT_TRUE(IsNear(ColorAt({0, 2.7f, 0}), Color::Black));
}

TEST_F(HumanTest, IsSeenWhereItsBonesAre) {
  const SkinnedMeshRenderer& skin = Show("{ copy: Human }");
  // Otherwise the animator could move the hips back.
  skin.Find<Animator>()->SetEnabled(false);
  // The view ends 1.125 m from the middle. At 1.4 some of the figure still reaches in, at 1.7 none
  // does.
  for (const auto& [x, isSeen] : {std::pair(0.f, true), {30.f, false}, {1.4f, true}, {1.7f, false}}) {
    Place("Hips").SetPosition({x, 1, 0});
    Frames(1);
    EXPECT_EQ(skin.IsVisible(), isSeen) << x;
  }
}

TEST_F(HumanTest, TheRagdollCollapsesInOnePieceAndComesToRest) {
  // Leans by 5 degrees and is caught in mid-run, so the fall does not start from a balanced pose.
  const SkinnedMeshRenderer& skin = Show("{ copy: RagdollHuman, turn: [5, 0, 0] }\nHall: { copy: Hall }");
  skin.Find<Animator>()->Play("Run");
  Seconds(0.4);
  skin.Find<GenericRagdoll>()->Die();
  Seconds(4);
  // The baked bounds are in the figure's own space and are brought into the world's. Their
  // diagonal would grow if a limb came loose.
  const Bounds lying = skin.Bake()->GetBounds().Transformed(skin.GetTransform().ToWorld());
  EXPECT_LT(skin.GetBounds().Max().y, 0.95f);
  EXPECT_LT(lying.Size().Length(), 2.8f);
  const Vector3 head = Place("Head").GetPosition();
  Seconds(1);
  EXPECT_LT(Distance(head, Place("Head").GetPosition()), 0.03f);
}

TEST_F(HumanTest, ThingsHangOnBonesAndClipsAreCopiedWithChanges) {
  // `on` hangs a new child on a bone, `inside` changes a part the copy already has, and the nested
  // copies change a clip's Length for this figure alone.
  const SkinnedMeshRenderer& skin = Show(R"({ copy: Human, children: { Gun: { on: RightHand } },
    inside: { Head: { tag: Target } }, components: { Animator: { Controller: { copy: HumanMoves,
    States: { Name: Mine, Clip: { copy: HumanAim, Length: 3 } } } } } })");
  EXPECT_GT(Place("Gun").GetPosition().z, 0.4f);
  EXPECT_GT(Place("Gun").GetForward().z, 0.99f);
  EXPECT_EQ(FindObject("Head")->Tag, "Target");
  EXPECT_EQ(skin.Find<Animator>()->GetCurrentState().Length, 3);
  // The clip that was copied keeps its own length.
  EXPECT_EQ(FindAsset<AnimationClip>("HumanAim")->Length, 1);
  EXPECT_NE(Fault("A: { copy: Human, children: { Gun: { on: RihgtHand } } }").find("`RightHand`"), std::string::npos);
}

TEST_F(HumanTest, ACrowdOfManyColoursIsDrawnInAFewCalls) {
  Show("{ copy: CrowdHuman }");
  for (int i = 0; i < 300; ++i) {
    // The fans share one place above, except the last, which stands 2 m lower and can be seen by
    // itself.
    const Ref<SceneObject> fan = Copy(FindTemplate("CrowdHuman"), {0, i == 299 ? -1.f : 1.f, -1}, {});
    // Each has a colour of its own, yet the 301 figures must still share a handful of draw calls.
    fan->Find<Renderer>()->GetMaterial()->SetColor({static_cast<float>(i) / 300, 0, 0});
  }
  EXPECT_GT(ColorAt({0, -0.1f, 0}).r + ColorAt({0.11f, -0.7f, 0}).r, 0.6f);  // the last one, by its own bones
  EXPECT_LT(Graphics::DrawCalls, 8);
}

}  // namespace
