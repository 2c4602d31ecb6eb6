/*
 * Draws three buttons in the late frame step; a press outlines the sprite's triangles or gives the
 * sprite new ones. The renderer found in OnFirstFrame must be there first, as the operations reach
 * the sprite through it. New geometry is written into the sprite object itself, not into a copy
 * kept here.
 */
#include "ZidFramework/DeveloperOptions/SpriteMeshOverride.h"

#include "Engine/Platform/Log.h"
#include "Engine/Rendering/Lines.h"
#include "ZidFramework/DeveloperOptions/ImmediateInterface.h"

using namespace engine;

DESCRIBE(SpriteMeshOverride, OPERATIONS(DrawDebug, ChangeSprite, SetPattern1, Mesh))

void SpriteMeshOverride::OnLateFrame() {
  if (ImmediateInterface::Button(buttonPos1, "Draw Debug")) DrawDebug();
  if (ImmediateInterface::Button(buttonPos2, "Perform OverrideGeometry")) ChangeSprite();
  if (ImmediateInterface::Button({10, 100, 200, 30}, "Pat3")) SetPattern1();
}

void SpriteMeshOverride::DrawDebug() {
  const Sprite& sprite = *_spriteRenderer->Sprite;
  const auto corner = [&](std::size_t i) { return Vector3(sprite.GetVertices()[sprite.GetTriangles()[i]]); };
  // Leaves out an incomplete triple at the end. The remainder by 3 joins the last corner back to
  // the first.
  for (std::size_t first = 0; first + 2 < sprite.GetTriangles().size(); first += 3)
    for (std::size_t i = 0; i < 3; ++i) Lines::Keep(corner(first + i), corner(first + (i + 1) % 3), Color::Red, 100);
}

void SpriteMeshOverride::ChangeSprite() {
  Sprite& sprite = *_spriteRenderer->Sprite;
  const Bounds bounds = sprite.GetBounds();
  const Vector2 size = sprite.GetRect().Size();
  // The extents are divisors below, so a flat sprite has to leave here.
  if (bounds.Extents.x <= 0 || bounds.Extents.y <= 0) return LogError("The sprite \"", sprite.Name, "\" has no size");
  // Vertices are measured about the centre of the bounds, the new places from 0 to the rect's
  // size. With centre 0, extent 0.5 and size 100, a vertex at 0.25 becomes 0.25 / 1 + 0.5 = 0.75,
  // which gives 75.
  std::vector<Vector2> places = sprite.GetVertices();
  for (Vector2& place : places)
    for (int axis = 0; axis < 2; ++axis)
      place[axis] = Clamp01((place[axis] - bounds.Center[axis]) / (2 * bounds.Extents[axis]) + 0.5f) * size[axis];
  // Starts again at the left when less than a full step is left: with a width of 100, 94 goes to
  // 99 but 95 goes to 0.
  if (places.size() > 2) places[2].x = places[2].x < size.x - 5 ? places[2].x + 5 : 0;
  sprite.OverrideGeometry(places, sprite.GetTriangles());
}

void SpriteMeshOverride::SetPattern1() {
  if (!_spriteRenderer || !_spriteRenderer->Sprite) return;
  Sprite& sprite = *_spriteRenderer->Sprite;
  std::vector<Vector2> places{{-0.5f, 0}, {0, 0},        {-0.5f, 0.5f}, {0, 0}, {0.5f, 0.5f},   {0, 0.5f},
                              {0, 0},     {0.5f, -0.5f}, {0.5f, 0},     {0, 0}, {-0.5f, -0.5f}, {0, -0.5f}};
  // The pattern is in fractions of the rect about its centre: with size 100 and centre 50, -0.5
  // gives 0 and 0.5 gives 100.
  for (Vector2& place : places) place = Scale(place, sprite.GetRect().Size()) + sprite.GetRect().Center();
  sprite.OverrideGeometry(places, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
}

void SpriteMeshOverride::Mesh() {
  const Sprite& sprite = *_spriteRenderer->Sprite;
  const Rect rect = sprite.GetRect();
  LogError("Bounds = ", sprite.GetBounds().Center, " ", sprite.GetBounds().Extents);
  LogError("Rect = ", rect.Center(), " ", rect.Size());
  LogError("TextureRect ", rect.Center(), " ", rect.Size());  // sprites are never trimmed or packed here
  for (std::size_t i = 0; i < sprite.GetVertices().size(); ++i) LogInfo("Vertices[", i, "]=", sprite.GetVertices()[i]);
  for (std::size_t i = 0; i < sprite.GetTriangles().size(); ++i)
    LogInfo("Triangles[", i, "]=", static_cast<int>(sprite.GetTriangles()[i]));
}
