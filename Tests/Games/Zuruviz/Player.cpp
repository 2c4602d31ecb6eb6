#include "Tests/Games/Player.h"

#include "Games/Zuruviz/ZuruvizViews.h"
#include "ZidFramework/Play/Finding.h"

using namespace engine;

namespace {

// Gives each piece the colour, the oval and the size of its part.
struct ModellerPlayer : Player {
  ModellerPlayer() {
    LevelToLose = 0;
    PortraitShare = 0.995f;
  }

  // Once around, inside the oval to push the clay out, or outside to press it in.
  void Knead(const Vector3& pressAt, const Vector3& oval, float offset, float height) {
    Down(OnScreen(pressAt));
    Wait(0.05f);
    for (float angle = 0; angle < 2 * Pi; angle += 0.06f, Frame()) {
      const Vector3 way(std::cos(angle), 0, std::sin(angle));
      Down(OnScreen(way * (1 / std::hypot(way.x / oval.x, way.z / oval.z) + offset) + Vector3::Up * height));
    }
    Up();
    Wait(0.1f);
  }

  void MakePiece(const ZuruvizLevelDataElement& part, const Color& color) {
    const auto swatch =
        LeastOf(FindAllInScenes<ZuruvizColorSelectionElementView>(), [&](ZuruvizColorSelectionElementView& each) {
          const Color& c = each.ColorImage->Color;
          return std::hypot(c.r - color.r, c.g - color.g, c.b - color.b);
        });
    TapButton(swatch->GetObject().Name);
    TapButton("Coloured");
    Wait(0.2f);
    const Vector3 oval = part.GetMyTransform()->GetLocalScale() * 0.5f;
    const float size = std::min(std::max(oval.x, oval.z) / 0.9f, 1.f);
    Knead(Vector3(), oval / size, -0.4f, 0.4f);
    Knead({2.2f, 0, 0}, oval / size, 0.4f, 0.1f);
    TapButton("Shaped");
    Wait(0.1f);
    Drag({0.9f, 0.5f}, {0.5f + 0.4f * size, 0.5f}, 0.4f);
    TapButton("Sized");
  }

  void Win() override {
    for (;;) {
      WaitUntil([] { return !!FindTouchable("Coloured"); });
      const auto game = FindInScenes<ZuruvizMainController>();
      const auto part = game->GetLevelDataInstance()->GetElementAtIndex(game->GetCurrentPartIndex());
      // The one in the preview blinks; the drawing on the table shows its true colour.
      for (const auto& drawn : FindAllInScenes<ZuruvizLevelDataElement>())
        if (drawn != part && drawn->GetID() == part->GetID()) {
          MakePiece(*part, drawn->Find<Renderer>()->GetSharedMaterial()->GetColor());
          break;
        }
    }
  }
};

}  // namespace

PLAYER(Zuruviz, ModellerPlayer)
