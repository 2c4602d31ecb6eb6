#include "Tests/Games/Player.h"

#include "Games/Zuruviz/ZuruvizViews.h"
#include "ZidFramework/Core/Finding.h"

using namespace engine;

namespace {

// Gives each piece the colour, the outline and the size of its part.
struct ModellerPlayer : Player {
  ModellerPlayer() {
    LevelToLose = 0;
    PortraitLevel = 4;
    PortraitShare = 0.998f;
  }

  // The edge of a part as seen from above, from its middle.
  static std::vector<Vector3> GetOutline(const ZuruvizLevelDataElement& part) {
    const Mesh& mesh = *part.Find<MeshFilter>()->Mesh;
    std::vector<Vector3> outline;
    for (const Vector3& vertex : mesh.GetVertices())
      if (std::abs(vertex.y - mesh.GetBounds().Center.y) < 0.01f)
        outline.push_back(Scale({vertex.x, 0, vertex.z}, part.GetMyTransform()->GetLocalScale()));
    return outline;
  }

  // Once around, inside the outline to push the clay out, or outside to press it in.
  void Knead(const Vector3& pressAt, const std::vector<Vector3>& outline, float offset, float height) {
    Down(OnScreen(pressAt));
    Wait(0.05f);
    for (std::size_t i = 0; i < outline.size(); ++i)
      for (const float share : {0.f, 0.33f, 0.67f}) {
        const Vector3 edge = Lerp(outline[i], outline[(i + 1) % outline.size()], share);
        Down(OnScreen(edge + edge.Normalized() * offset + Vector3::Up * height));
        Frame();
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
    std::vector<Vector3> outline = GetOutline(part);
    const float size = std::min(std::ranges::max(outline, {}, &Vector3::Length).Length() / 1.2f, 1.f);
    for (Vector3& edge : outline) edge = edge / std::max(size, 0.25f);
    if (size == 1) Knead(Vector3(), outline, -0.65f, 0.4f);  // the finger can only push an edge that it reaches
    Knead(Vector3(), outline, -0.27f, 0.4f);
    Knead({2.4f, 0, 0}, outline, 0.3f, 0);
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
