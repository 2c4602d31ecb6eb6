/*
 * Checks planes, boxes, rays and flat rectangles, mostly at their borders. Boxes count a shared
 * border as contact, while rectangles don't, so that a point between two neighbours belongs to one
 * of them.
 */
#include "Engine/Math/Geometry.h"
#include "Engine/Math/Matrix.h"
#include "Tests/Math/Near.h"

using namespace engine;

TEST(Geometry, RaysMeetPlanesFromBothSides) {
  const Plane ground(Vector3::Up, {5, 2, 5});
  EXPECT_EQ(ground.DistanceTo({0, 5, 0}), 3);
  EXPECT_EQ(ground.Raycast({{0, 5, 0}, Vector3::Down}), 3);
  EXPECT_EQ(ground.Raycast({{0, -1, 0}, Vector3::Up}), 3);
  EXPECT_FALSE(ground.Raycast({{0, 5, 0}, Vector3::Up}));
  EXPECT_FALSE(ground.Raycast({{0, 5, 0}, Vector3::Forward}));
  // Clockwise seen from above, and tiny.
  EXPECT_EQ(Plane({0, 0, 0}, {0, 0, 0.001f}, {0.001f, 0, 0}).Normal, Vector3::Up);
}

TEST(Geometry, BoxesHoldGrowAndMeet) {
  Bounds box = Bounds::FromSize({1, 1, 1}, {2, 2, 2});
  EXPECT_TRUE(box.Contains({2, 2, 0}));
  EXPECT_FALSE(box.Contains({2, 2.1f, 0}));
  EXPECT_EQ(box.ClosestPoint({5, 1, -3}), Vector3(2, 1, 0));
  EXPECT_TRUE(box.Intersects(Bounds::FromMinMax({2, 0, 0}, {3, 1, 1})));
  EXPECT_FALSE(box.Intersects(Bounds::FromMinMax({2.1f, 0, 0}, {3, 1, 1})));
  box.Encapsulate(Vector3{4, 1, 1});
  EXPECT_EQ(box.Min(), Vector3::Zero);
  EXPECT_EQ(box.Max(), Vector3(4, 2, 2));
  // Scaling gives x from 0 to 8, the turn lays that along negative z, and the move by 10 leaves z
  // from 2 to 10.
  const Bounds turned = box.Transformed(Matrix4::Placement({0, 0, 10}, Quaternion::Euler(0, 90, 0), {2, 1, 1}));
  EXPECT_TRUE(Near(turned.Min(), {0, 0, 2}));
  EXPECT_TRUE(Near(turned.Max(), {2, 2, 10}));
}

TEST(Geometry, RaysMeetBoxes) {
  // The second part is half the size, unlike in FromSize: z runs from 4 to 6. The distances are
  // multiples of the ray's direction as given. From (-3, 0, 2) along (1, 0, 1) the box is entered
  // at 2, not at 2.83. A start inside gives 0.
  const Bounds box{{0, 0, 5}, {1, 1, 1}};
  const struct {
    Ray ray;
    std::optional<float> wanted;
  } cases[] = {{{Vector3::Zero, Vector3::Forward}, 4}, {{{0, 0, 5}, Vector3::Up}, 0},
               {{Vector3::Zero, Vector3::Back}, {}},   {{{1, 0, 0}, Vector3::Forward}, 4},  // along a side
               {{{1.1f, 0, 0}, Vector3::Forward}, {}}, {{{-3, 0, 2}, {1, 0, 1}}, 2},
               {{{-6, 0, 2}, {1, 0, 1}}, {}}};
  for (const auto& c : cases) EXPECT_EQ(box.Raycast(c.ray), c.wanted) << &c - cases;
}

TEST(Geometry, NeighbouringRectanglesShareNoPoint) {
  const Rect left{0, 0, 2, 1}, right{2, 0, 2, 1};
  // The left and lower edges belong to a rectangle, the right and upper ones don't.
  EXPECT_FALSE(left.Contains({2, 0.5f}));
  EXPECT_TRUE(right.Contains({2, 0.5f}));
  EXPECT_FALSE(left.Overlaps(right));
  EXPECT_TRUE(left.Overlaps({1.5f, 0.5f, 9, 9}));
}
