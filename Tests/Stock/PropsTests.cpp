/*
 * Loads the stock pieces and checks what content may expect of them: that they open without
 * complaint, take a colour or collider in short form, and give way to a pack's own names. The
 * fixture opens the Gallery pack, and most checks read the components that a line of content
 * produced. OpenFor empties the world first, so that the component it finds comes from the new
 * content.
 */
#include <filesystem>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Content/Pack.h"
#include "Engine/Interface/Label.h"
#include "Engine/Particles/ParticleSystem.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Rendering/Renderer.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"
#include "ZidFramework/Core/Gradients.h"

using namespace engine;

namespace {

class PropsTest : public Play {
 protected:
  PropsTest() { Pack::Get().Open("Content/Gallery"); }
  ~PropsTest() override {
    World::Get().Reset();
    Pack::Get().Close();
  }
  template <class T>
  Ref<T> OpenFor(const std::string& content) {
    World::Get().Reset();
    Open(content);
    return FindInScenes<T>();
  }
};

TEST_F(PropsTest, AGradientsPictureIsWideEnough) {
  EXPECT_GE(TextureCreationSettings::GetInstance()->GenerateTextureFromGradient({})->GetWidth(), 256);
}

TEST_F(PropsTest, EveryPieceLoadsAndRuns) {
  for (const char* folder : {"Shapes", "Props", "Stage", "Moods", "Backdrops", "Particles"})
    for (const auto& file : std::filesystem::directory_iterator(std::string("Content/Common/") + folder)) {
      const std::string name = file.path().stem().string();
      // A name that stands for a mesh is no object to copy, so it is passed over.
      if (FindAsset<Mesh>(name)) continue;
      // Fault answers "none" when the content opens without one.
      EXPECT_EQ(Fault("It: { copy: " + name + " }"), "none");
      Frames(2);
      World::Get().Reset();
    }
  // Starts at 1, so the pack's first scene, number 0, is not opened here.
  for (int scene = 1; scene < Pack::Get().CountScenes(); ++scene)
    World::Get().Open(Pack::Get().GetSceneName(scene), Pack::Get().GetScene(scene));
  EXPECT_EQ(Logged.Lines.size(), 0u);
}

TEST_F(PropsTest, AColourReachesWhatWearsTheMainOneAndLeavesTheTemplate) {
  const auto colorOf = [](const Ref<Renderer>& renderer, int slot) {
    return renderer->GetSharedMaterial(slot)->GetColor();
  };
  const Ref<Label> label = OpenFor<Label>("Gate: { copy: Gate, color: red, text: x2 }");
  EXPECT_EQ(label->Text, "x2");
  const auto parts = label->GetTransform().GetParent()->FindAllInChildren<MeshRenderer>();
  EXPECT_EQ(colorOf(parts[0], 0), Color::Red);
  // The second part is see-through and keeps its own alpha under the new colour, so alpha is set
  // to 1 for the comparison and checked separately.
  EXPECT_EQ(colorOf(parts[1], 0).WithAlpha(1), Color::Red);
  EXPECT_LT(colorOf(parts[1], 0).a, 1);
  // The copy is coloured without touching the material of the template it came from.
  EXPECT_NE(colorOf(FindTemplate("Gate")->Find<Renderer>(), 0), Color::Red);

  // Slot 1 of the car does not wear the main colour and stays white.
  EXPECT_EQ(colorOf(OpenFor<Renderer>("Car: { copy: Car, color: blue }"), 1), Color::White);
  const Ref<Renderer> wall = OpenFor<Renderer>("Wall: { copy: Box, color: blue, material: Bricks }");
  EXPECT_EQ(colorOf(wall, 0), Color::Blue);
  EXPECT_TRUE(wall->GetSharedMaterial()->HasKeyword("BRICKS"));
}

TEST_F(PropsTest, CollidersFitTheMeshes) {
  const Ref<BoxCollider> crate = OpenFor<BoxCollider>(
      "Crate: { copy: Crate, scale: 2, collider: Box, components: { BoxCollider: { Friction: 0 } } }");
  // At scale 2 the box reaches from -1 to 1 across and from 0 to 2 in height, so the crate stands
  // on its origin.
  EXPECT_NEAR(Distance(crate->GetBounds().Min(), {-1, 0, -1}), 0, 0.01f);
  EXPECT_NEAR(Distance(crate->GetBounds().Max(), {1, 2, 1}), 0, 0.01f);
  // The fields under `components` go to the collider that the short form made.
  EXPECT_EQ(crate->Friction, 0);
  EXPECT_FALSE(crate->IsTrigger);
  const Ref<SphereCollider> coin =
      OpenFor<SphereCollider>("Coin: { copy: Coin, at: [5, 1, 0], scale: 3, trigger: Sphere }");
  // The radius is in the coin's own units, so the scale of 3 does not show in it.
  EXPECT_NEAR(coin->Radius, 0.35f, 0.01f);
  EXPECT_NEAR(coin->Center.Length(), 0, 0.01f);
  EXPECT_TRUE(coin->IsTrigger);
}

TEST_F(PropsTest, SlipsAreNamed) {
  for (const auto& [content, said] :
       {std::pair("A: { color: red }", "has no Renderer"),
        {"A: { collider: Cube }", "expected Box"},
        {"A: { components: { MeshFilter: { Mesh: { shapes: { side: 5 } } } } }", "`side`"}})
    EXPECT_NE(Fault(content).find(said), std::string::npos) << content;
}

TEST_F(PropsTest, ABackdropKeepsItsAreaFree) {
  Open("Land: { copy: Village, components: { Scenery: { Width: 30, Ahead: 20 } } }");
  const auto renderers = FindInScenes<MeshRenderer>()->GetTransform().GetObject().FindAllInChildren<MeshRenderer>();
  // Makes sure that the loop below has something to check.
  EXPECT_GT(renderers.size(), 4u);
  // Width 30 gives x from -15 to 15, and Ahead 20 the far end in z. It starts at 0.5 above zero,
  // so low ground may lie inside.
  const Bounds area = Bounds::FromMinMax({-15, 0.5f, -40}, {15, 50, 20});
  for (const Ref<MeshRenderer>& renderer : renderers)
    EXPECT_FALSE(renderer->GetBounds().Intersects(area)) << renderer->GetTransform().GetPosition().z;
}

TEST_F(PropsTest, ABurstWaitsAndItsOnceFormPlaysAndGoes) {
  // The copies need an open scene to live in.
  Open("Nothing: {}");
  for (const std::string name : {"Smoke", "Dust", "Explosion", "Splash", "Hit", "Debris", "Sparkle", "Confetti"}) {
    // The plain form must not play by itself. The Once form has particles out after 0.17 seconds
    // and has destroyed itself about four seconds later.
    const Ref<SceneObject> waiting = Copy(FindTemplate(name)), once = Copy(FindTemplate(name + "Once"));
    Seconds(0.17);
    for (const auto& system : waiting->FindAllInChildren<ParticleSystem>()) EXPECT_FALSE(system->IsPlaying()) << name;
    for (const auto& system : once->FindAllInChildren<ParticleSystem>())
      EXPECT_GT(system->GetParticleCount(), 0) << name;
    Seconds(4);
    EXPECT_FALSE(once) << name;
  }
}

TEST_F(PropsTest, NamesAndLayersOfTheStockGiveWayToThePacks) {
  EXPECT_TRUE(FindTemplate("Coin"));
  // A template and a sound may share a name, as the type asked for tells them apart.
  EXPECT_TRUE(FindAsset<AudioClip>("Coin"));
  EXPECT_EQ(Layers::Find("Player"), 24);
  Pack::Get().Open("Content/Quarnovex");
  // The newly opened pack's number for Player replaces the 24 from before.
  EXPECT_EQ(Layers::Find("Player"), 8);
  EXPECT_EQ(Layers::Find("NonPlayer"), 25);
  EXPECT_FALSE(FindTemplate("Tree")->Find<MeshRenderer>()) << "its own is made of children";
}

}  // namespace
