/*
 * Checks that a tube made from three rings has the expected size and that its triangles look away
 * from its middle.
 */
#include "Tests/Play.h"
#include "ZidFramework/Geometry/UprightTube.h"

using namespace engine;

TEST_F(Play, AnUprightTubeFacesOutwardsAndIsClosedAtItsStart) {
  const UprightTubeRing rings[] = {{{0, 0, 0}, 0}, {{0, 0, 4}, 4}, {{0, 0, 8}, 8}};
  const Ref<Mesh> tube = MakeUprightTube(rings, 2, 8);
  const std::vector<Vector3>& points = tube->GetVertices();
  const std::vector<int>& corners = tube->GetTriangles();
  ASSERT_EQ(points.size(), 24u);
  // A fan of 8 - 2 = 6 triangles closes the start; two gaps of 7 quads form the wall.
  ASSERT_EQ(corners.size(), 3u * (6 + 2 * 2 * 7));
  EXPECT_EQ(points[8], Vector3(2, 0, 4));
  for (std::size_t i = 0; i < corners.size(); i += 3) {
    const Vector3 a = points[corners[i]], b = points[corners[i + 1]], c = points[corners[i + 2]];
    // The small negative bound lets rounding and triangles without area pass.
    EXPECT_GT(Dot(Cross(b - a, c - a), a - Vector3(0, 0, 4)), -0.001f) << "triangle " << i / 3;
  }
}
