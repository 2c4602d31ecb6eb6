/*
 * Wins by drawing the shapes that the next group of enemies still asks for. NextShape returns the
 * first unsolved one, or nothing while the group is over 12 units away, and Draw traces its
 * corners from the stroke table with the finger. Solved shapes drop out, so asking again after
 * each stroke works through the group.
 */
#include "Tests/Games/Player.h"

#include "Games/ZivivevIdad/ZivivevIdadPlayerController.h"
#include "Tests/Games/ZivivevIdad/Strokes.h"

using namespace engine;

namespace {

// Draws what the next group still needs, at a person's pace, once it is near enough to be read.
struct DrawingPlayer : Player {
  DrawingPlayer() {
    Buttons.push_back("Give Up");
    PortraitLevel = 1;  // later ones have the banner
    PortraitShare = 0.772f;
  }

  static std::string NextShape() {
    const auto monster = FindInScenes<ZivivevIdadPlayerController>();
    const auto* group = monster->GetGroupAhead();
    if (!group || group->Z - monster->GetTransform().GetPosition().z > 12) return "";
    for (const auto& enemy : group->ObstacleList)
      for (const auto& shape : enemy->ShapeIDList)
        if (!shape.IsSolved) return shape.ID;
    return "";
  }

  void Draw(const std::vector<Vector2>& corners) {
    // Corners from -1 to 1 land between 0.3 and 0.7 across and between 0.17 and 0.37 in height.
    const auto place = [](const Vector2& corner) { return Vector2(0.5f + corner.x * 0.2f, 0.27f + corner.y * 0.1f); };
    Down(place(corners[0]));
    Frame();
    // The half second is shared by the legs, so a shape with nine corners takes 0.0625 seconds for
    // each of its eight.
    for (std::size_t i = 1; i < corners.size(); ++i) MoveTo(place(corners[i]), 0.5f / (corners.size() - 1));
    Up();
    Wait(0.3f);
  }

  void Win() override {
    for (;; Frame())
      if (const std::string shape = NextShape(); !shape.empty()) Draw(kZivivevIdadStrokes.at(shape));
  }

  void Lose() override { TapButton("Give Up"); }
};

}  // namespace

PLAYER(ZivivevIdad, DrawingPlayer)
