/*
 * Checks the order in which a patrol takes its points, using a guard at the origin who counts a
 * goal as reached at once.
 */
#include "Tests/Play.h"
#include "ZidFramework/Play/Patrol.h"

using namespace engine;

// Is at each goal as soon as he has it.
class HastyGuard : public PatrolBase {
 public:
  std::string Visit(const std::string& points, bool isLoop) {
    RootTransform = &GetTransform();
    std::vector<Waypoint> route;
    for (const char name : points) route.push_back({&FindObject(std::string(1, name))->GetTransform()});
    BeginRoute(route);
    std::string visited;
    for (int i = 0; i < 6; ++i, HeadForNextPoint(isLoop)) visited += GetGoal().GetObject().Name;
    return visited;
  }
  COMPONENT(HastyGuard, PatrolBase)
};
DESCRIBE(HastyGuard)

TEST_F(Play, APatrolBeginsAtTheNearestPointAndGoesRoundOrBack) {
  Open("{ A: { at: [-4, 0, 0] }, B: { at: [1, 0, 0] }, C: { at: [5, 0, 0] } }");
  const auto visit = [](const char* points, bool isLoop) {
    return NewObject("Guard")->Add<HastyGuard>()->Visit(points, isLoop);
  };
  // B at 1 is nearer than A at -4 or C at 5. Without a loop the guard turns at either end: B, C,
  // B, A, B, C.
  EXPECT_EQ(visit("ABC", true), "BCABCA");
  EXPECT_EQ(visit("ABC", false), "BCBABC");
  EXPECT_EQ(visit("ACB", false), "BCACBC");
  EXPECT_EQ(visit("A", false), "AAAAAA");
}
