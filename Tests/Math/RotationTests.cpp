/*
 * Pins down the conventions of rotations and matrices: which way an angle turns, in which order
 * factors apply and what range angles are read back in. Rotations are mostly judged by where they
 * take known directions, since a quaternion and its negative mean the same turn. Degenerate input
 * such as zero or opposite directions has a fixed result here too.
 */
#include "Engine/Math/Matrix.h"
#include "Tests/Math/Near.h"

using namespace engine;

TEST(Rotation, TurnsInALeftHandedWorld) {
  struct {
    Vector3 euler, from, to;
  } cases[] = {
      {{0, 90, 0}, Vector3::Forward, Vector3::Right},
      {{90, 0, 0}, Vector3::Forward, Vector3::Down},
      {{0, 0, 90}, Vector3::Right, Vector3::Up},
      // About z, then x, then y: right goes up, then forward, then right again.
      {{90, 90, 90}, Vector3::Right, Vector3::Right},
      {{90, 90, 0}, Vector3::Forward, Vector3::Down},
      {{0, 90, 90}, Vector3::Up, Vector3::Forward},
  };
  for (const auto& c : cases) {
    const Quaternion rotation = Quaternion::Euler(c.euler);
    EXPECT_TRUE(Near(rotation * c.from, c.to)) << c.euler.x << " " << c.euler.y << " " << c.euler.z;
    // Matrix and quaternion have to agree, and the inverse has to lead back.
    EXPECT_TRUE(Near(Matrix4::Rotation(rotation).TransformPoint(c.from), c.to));
    EXPECT_TRUE(Near(rotation.Inverse() * c.to, c.from));
  }
  // The second factor turns in the first one's own axes.
  const Quaternion yawed = Quaternion::Euler(0, 90, 0);
  // The pitch takes up to forward, and the yaw then takes forward to right. In the other order, up
  // would end at forward.
  EXPECT_TRUE(Near(yawed * Quaternion::AngleAxis(90, Vector3::Right) * Vector3::Up, Vector3::Right));
}

TEST(Rotation, EulerAnglesComeBackFromZeroToFullTurn) {
  // Pairs of angles set and angles read. With x at 90, y and z turn about the same line, so just
  // their difference counts and is put into y: 50 - 20 = 30. At -90 it is their sum, 70. The tiny
  // negative angle must read as 0, because adding 360 to it rounds to 360 itself, which is out of
  // range.
  const std::pair<Vector3, Vector3> cases[] = {
      {{0, 0, 0}, {0, 0, 0}},           {{-30, 0, 0}, {330, 0, 0}},     {{0, 180, 0}, {0, 180, 0}},
      {{10, 200, 300}, {10, 200, 300}}, {{100, 0, 0}, {80, 180, 180}},  {{90, 30, 0}, {90, 30, 0}},
      {{90, 50, 20}, {90, 30, 0}},      {{-90, 50, 20}, {270, 70, 0}},  {{0, 720, -1}, {0, 0, 359}},
      {{89.9f, 30, 5}, {89.9f, 30, 5}}, {{-0.00001f, 0, 0}, {0, 0, 0}},
  };
  for (const auto& [set, read] : cases) {
    // Near straight up and down, rounding moves the last two angles against each other.
    EXPECT_TRUE(Near(Quaternion::Euler(set).GetEuler(), read, 0.02f)) << set.x << " " << set.y << " " << set.z;
  }
  for (int i = 0; i < 5000; ++i) {  // whatever is read back is the same rotation
    const Vector3 euler{i * 7.3f, i * 1.7f, i * 3.1f};
    const Quaternion rotation = Quaternion::Euler(euler);
    const Vector3 read = rotation.GetEuler();
    EXPECT_LT(Angle(rotation, Quaternion::Euler(read)), 0.01f) << i;
    for (int axis = 0; axis < 3; ++axis) EXPECT_TRUE(read[axis] >= 0 && read[axis] < 360) << i;
  }
}

TEST(Rotation, LooksAlongADirection) {
  // Zero has no direction to look along.
  EXPECT_EQ(Quaternion::LookRotation(Vector3::Zero), Quaternion::Identity);
  // Straight up and down are included because they are parallel to the default up direction, which
  // then can't settle the roll.
  const Vector3 directions[] = {{0, 0, 2}, {0, 0, -2}, {3, 0, 0}, {1, 2, 3}, {-1, -5, -3}, {0, 1, 0}, {0, -1, 0}};
  for (const Vector3& direction : directions) {
    const Quaternion look = Quaternion::LookRotation(direction);
    EXPECT_TRUE(Near(look * Vector3::Forward, direction.Normalized()));
    EXPECT_NEAR((look * Vector3::Right).y, 0, 1e-6);  // upright
    EXPECT_GE((look * Vector3::Up).y, -1e-6);
  }
  EXPECT_TRUE(Near(Quaternion::LookRotation(Vector3::Right, Vector3::Back) * Vector3::Up, Vector3::Back));
}

TEST(Rotation, TakesTheShortestTurnBetweenDirections) {
  // Holds opposite pairs, where the cross product gives no axis, a pair that is almost equal, and
  // directions that aren't of unit length.
  const Vector3 directions[] = {Vector3::Up,      Vector3::Down, Vector3::Left, Vector3::Right,
                                Vector3::Forward, {1, 2, 3},     {-2, -4, -6},  {1, 2, 3.001f}};
  for (const Vector3& from : directions) {
    for (const Vector3& to : directions) {
      const Quaternion turn = Quaternion::FromTo(from, to);
      EXPECT_TRUE(Near(turn * from.Normalized(), to.Normalized()));
      // The turn is no larger than the angle between the two, so it adds no twist about the
      // target.
      EXPECT_NEAR(Angle(turn, Quaternion::Identity), Angle(from, to), 0.01f);
    }
  }
  EXPECT_EQ(Quaternion::FromTo(Vector3::Zero, Vector3::Up), Quaternion::Identity);
  // For opposite directions many axes would do. Here it must turn about the vertical, so that what
  // stood upright stays so.
  EXPECT_TRUE(Near(Quaternion::FromTo(Vector3::Forward, Vector3::Back) * Vector3::Up, Vector3::Up));
}

TEST(Rotation, InterpolatesTheShorterWayAndArrivesExactly) {
  // 40 degrees apart by way of 0, and 320 the other way round.
  const Quaternion from = Quaternion::Euler(0, 350, 0), to = Quaternion::Euler(0, 30, 0);
  for (const auto blend : {Slerp, Nlerp}) {
    EXPECT_TRUE(Near(blend(from, to, 0.5f).GetEuler(), {0, 10, 0}, 0.001f));
    // Beyond 0 and 1 the blend stops at the ends and returns them exactly, not merely nearly.
    EXPECT_EQ(blend(from, to, 1.5f), to);
    EXPECT_EQ(blend(from, to, -1), from);
  }
  // Asked of Slerp alone: Nlerp doesn't turn at an even speed and agrees with it at the ends and
  // in the middle.
  EXPECT_TRUE(Near(Slerp(from, to, 0.25f).GetEuler(), {0, 0, 0}, 0.001f));
  EXPECT_TRUE(Near(RotateTowards(from, to, 15).GetEuler(), {0, 5, 0}, 0.001f));
  // 41 is more than the 40 that remain, so it arrives instead of passing the target.
  EXPECT_EQ(RotateTowards(from, to, 41), to);
  EXPECT_NEAR(Angle(from, to), 40, 1e-3);
  // The cosine of so small an angle rounds to 1 in a float, so an angle taken from the dot product
  // alone would be 0.
  EXPECT_NEAR(Angle(Quaternion::Euler(0, 0.01f, 0), Quaternion::Identity), 0.01f, 1e-4);

  const Quaternion parent = Quaternion::Euler(20, 50, 70);  // what only rounding changed is no angle
  EXPECT_EQ(Angle(parent * (parent.Inverse() * to), to), 0);
  // All four signs flipped is the same rotation.
  EXPECT_TRUE(IsNear(to, Quaternion(-to.x, -to.y, -to.z, -to.w)));
  EXPECT_FALSE(IsNear(from, to));
}

TEST(Matrix, PlacesAndFindsBack) {
  const Matrix4 place = Matrix4::Placement({10, 0, 0}, Quaternion::Euler(0, 90, 0), {1, 2, 3});
  // Scaled to (0, 2, 3), turned to (3, 2, 0), then moved by 10. A vector goes without the move.
  EXPECT_TRUE(Near(place.TransformPoint({0, 1, 1}), {13, 2, 0}));
  EXPECT_TRUE(Near(place.TransformVector({0, 1, 1}), {3, 2, 0}));
  EXPECT_TRUE(Near(place.Inverse().TransformPoint({13, 2, 0}), {0, 1, 1}));
  // The right factor comes first.
  const Matrix4 both = Matrix4::Translation({1, 0, 0}) * Matrix4::Scaling({2, 2, 2});
  EXPECT_EQ(both.TransformPoint({1, 1, 1}), Vector3(3, 2, 2));
  // A matrix flattened along y has no inverse; the result takes points to zero instead of to
  // infinity or NaN.
  EXPECT_EQ(Matrix4::Scaling({1, 0, 1}).Inverse().TransformPoint({1, 2, 3}), Vector3::Zero);

  // The perspective fills the bottom row, so an inverse made just for placements would fail here.
  const Matrix4 general = Matrix4::Perspective(50, 1.5f, 0.5f, 90) * place;
  for (int column = 0; column < 4; ++column) {
    EXPECT_TRUE(Near((general * general.Inverse()).Columns[column], Matrix4::Identity.Columns[column]));
  }
}

TEST(Matrix, CamerasSeeForward) {
  // At depth 10 the view reaches 10 up and, with an aspect of 2, 20 to the side. Depth runs from
  // -1 at the near plane to 1 at the far one, but not evenly, so the corner's z is taken from a
  // point at the same depth.
  const Matrix4 perspective = Matrix4::Perspective(90, 2, 1, 100);
  EXPECT_TRUE(Near(perspective.ProjectPoint({0, 0, 1}), {0, 0, -1}));
  EXPECT_TRUE(Near(perspective.ProjectPoint({0, 0, 100}), {0, 0, 1}));
  EXPECT_TRUE(Near(perspective.ProjectPoint({20, 10, 10}), {1, 1, perspective.ProjectPoint({0, 0, 10}).z}));
  const Matrix4 orthographic = Matrix4::Orthographic(-2, 4, 0, 10, 1, 5);
  EXPECT_TRUE(Near(orthographic.ProjectPoint({-2, 0, 1}), {-1, -1, -1}));
  EXPECT_TRUE(Near(orthographic.ProjectPoint({4, 10, 5}), {1, 1, 1}));
}

TEST(Rotation, StaysOfUnitLengthHoweverOftenItIsComposed) {
  const Quaternion step = Quaternion::Euler(1.3f, 2.9f, 0.7f);
  Quaternion rotation = step;
  // The last two factors cancel, so a pass advances by one step but rounds three times. Without
  // correction the length could drift over 10000 passes.
  for (int i = 0; i < 10000; ++i) rotation = rotation * step * rotation.Inverse() * rotation;
  EXPECT_NEAR(Dot(rotation, rotation), 1, 0.00001f);
}
