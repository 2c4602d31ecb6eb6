/*
 * Makes one glass piece from start to finish: it carves along the target outline, bakes, paints
 * three bands and fits four handles, pressing the button that closes each stage before going on to
 * the next. Carving, spraying and fitting aim at world positions turned into screen points. Losing
 * presses the same closing buttons without doing the work between them.
 */
#include "Tests/Games/Player.h"

#include "Engine/Platform/Screen.h"
#include "Games/DezarAred3E/DezarAred3EBaking.h"
#include "Games/DezarAred3E/DezarAred3EPlacing.h"

using namespace engine;

namespace {

// Follows the outline with the tool, bakes hot, sprays three bands and fits all handles.
struct GlassmakerPlayer : Player {
  GlassmakerPlayer() {
    MeantErrors = {"No hit on current placing object"};
    PortraitLevel = 1;
    PortraitShare = 0.78f;
  }

  // The nearest to the axis that the tool may be there without cutting into the outline.
  static float GetClearance(const DezarAred3ECarveController& carver, float along) {
    const float radius = carver.CarveRadius;
    float fromAxis = 0;
    // A round tool touches a ring when its centre is the ring's x plus the root of radius² -
    // aside² from the axis. With radius 0.5, a ring at x 1 and 0.3 to the side asks for 1 + 0.4 =
    // 1.4. The largest demand wins, and with no ring in reach the result stays 0.
    for (const Vector3& ring : carver.MeshController->TargetVertices)
      if (const float aside = ring.y - along; std::abs(aside) < radius)
        fromAxis = std::max(fromAxis, ring.x + std::sqrt(radius * radius - aside * aside));
    return fromAxis;
  }

  void Carve() {
    const DezarAred3ECarveController& carver = *FindInScenes<DezarAred3ECarveController>();
    const Vector3 start = carver.CarveTransformTool->GetPosition();
    const Vector3 middle = carver.MeshController->GetTransform().GetPosition(), out = (start - middle).Normalized();
    const Vector3 axis = carver.IsHorizontal ? Vector3::Right : Vector3::Up;
    const float half = carver.MeshController->Height / 2;
    Down(OnScreen(start));
    Wait(0.2f);
    // Slides along the axis at the starting distance first, so that the tool is not drawn across
    // the glass on its way to the end where the pass begins.
    MoveTo(OnScreen(start - axis * half), 0.5f);
    for (float along = -half; along < half; along += 0.011f, Frame())
      Down(OnScreen(middle + axis * along + out * GetClearance(carver, along)));
    Up();
    Wait(0.5f);
  }

  void Spray(const std::string& color, float height) {
    TapButton(color);
    // Dividing by the screen height gives a share of the screen, the unit of OnScreen's points.
    // The finger stays that much lower so that the aim above it passes at the wanted height.
    const Vector2 belowAim(0, FindInScenes<DezarAred3EPaintingManager>()->AimUpOffset / Screen::Height);
    Drag(OnScreen({-1.2f, height, -0.6f}) - belowAim, OnScreen({1.2f, height, -0.6f}) - belowAim, 1.3f);
    Wait(0.2f);
  }

  void FitHandles() {
    const DezarAred3EPlacingManager& fitter = *FindInScenes<DezarAred3EPlacingManager>();
    const Vector2 places[] = {{-2.2f, 4.4f}, {0, 3.1f}, {0, 4.2f}, {2.2f, 4.4f}};
    for (int i = 0; i < 4; ++i) {
      Drag(OnScreen(fitter.PlacingObjectsList.at(i)->Collider->GetBounds().Center),
           OnScreen({places[i].x, places[i].y, fitter.PlacingZ}), 0.5f);
      Wait(0.2f);
    }
  }

  void Win() override {
    Wait(0.5f);
    Carve();
    TapButton("Carved");
    // Seeing a low value first makes sure that the high one awaited next is a fresh rise.
    WaitUntil(
        [] { return FindTouchable("Bake") && FindInScenes<DezarAred3EBakingManager>()->GetBakingValue() < 0.2f; });
    WaitUntil([] { return FindInScenes<DezarAred3EBakingManager>()->GetBakingValue() > 0.8f; });
    TapButton("Bake");
    // The colours run from 1 to 5 and wrap round: level 4 takes 5, 1 and 2, at heights 2.7, 4.05
    // and 5.4.
    for (int band = 0; band < 3; ++band) Spray(Join("Paint ", (Level() + band) % 5 + 1), 2.7f + 1.35f * band);
    TapButton("Painted");
    Wait(0.3f);
    FitHandles();
    TapButton("Fitted");
  }

  void Lose() override {
    for (const char* button : {"Carved", "Bake", "Painted", "Fitted"}) TapButton(button);
  }
};

}  // namespace

PLAYER(DezarAred3E, GlassmakerPlayer)
