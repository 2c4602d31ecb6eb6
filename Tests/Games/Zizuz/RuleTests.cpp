/*
 * Checks the parser of the level text on its own, and then digging, spawning and the health bar in
 * a launched game. The latter tests call Launch and GetIntoPlay first, since they reach the
 * managers through Instance, and then drive these directly instead of by touch.
 */
#include "Games/Zizuz/MoatsGameManager.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"

using namespace engine;

namespace {

using ZizuzRules = Match;

TEST_F(Play, RowsOfHexagonsAreCentred) {
  using enum MoatsLevelDataSerializable::TileType;
  MoatsLevelDataSerializable level;
  // The empty cell that opens the second row gives no tile and takes no room: the row is centred
  // as two tiles, at -0.866 and 0.866. The width is that of the longer row, 3 * 1.732 = 5.196.
  level.LevelDataAreaString = "_;Sx;s\r\n;_;C\n";
  level.ConvertStringsToData();
  const MoatsLevelDataSerializable::TileInfo expected[] = {{{-1.732f, 0, -0.75f}, TILE},
                                                           {{0, 0, -0.75f}, SPAWNPOINT},
                                                           {{1.732f, 0, -0.75f}, UNDEFINED},
                                                           {{-0.866f, 0, 0.75f}, TILE},
                                                           {{0.866f, 0, 0.75f}, CASTLE}};
  ASSERT_EQ(level.TileList.size(), std::size(expected));
  for (std::size_t i = 0; i < std::size(expected); ++i) {
    EXPECT_LT(Distance(level.TileList[i].Position, expected[i].Position), 0.001f) << i;
    EXPECT_EQ(level.TileList[i].Type, expected[i].Type) << i;
  }
  EXPECT_NEAR(level.LevelWidth, 5.196f, 0.001f);
  EXPECT_EQ(level.LevelHeight, 2);
  EXPECT_EQ(Logged.Count(LogLevel::Error), 1);
}

TEST_F(ZizuzRules, TheOldestHoleMoves) {
  Launch();
  GetIntoPlay();
  std::vector<Ref<SceneObject>> tiles;
  // Runs once more than the number of digs, so the last dig has to give the first tile back.
  for (int i = 0; i <= MoatsGameManager::Instance->GetNumberOfDigs(); ++i)
    MoatsGameManager::Instance->DigTile(tiles.emplace_back(FindObject("Turf")));
  EXPECT_TRUE(tiles[0]->IsActive());
  EXPECT_FALSE(tiles[1]->IsActive());
  EXPECT_FALSE(tiles.back()->IsActive());
}

TEST_F(ZizuzRules, EnemiesOfTheLastLevelDontCountForTheNext) {
  Launch();
  GetIntoPlay();
  for (int i = 0; i < 20; ++i) MoatsGameManager::Instance->SpawnEnemy();
  GameplayManager::Instance->Unsetup(false);
  MoatsGameManager::Instance->Setup();
  // Nobody plays for a second, and the level must be neither won nor lost by the twenty enemies
  // spawned before.
  EXPECT_TRUE(PlayLevel(nullptr, 1) == Ending::None);
}

TEST_F(ZizuzRules, TheBarWarnsAfterItRestedOnTheThreshold) {
  Launch();
  GetIntoPlay();
  const auto colorAt = [](float health) {
    MoatsGameManager::Instance->SetHealth(health);
    return FindObject("Castle Health")->GetTransform().FindChild("Bar/Room/Fill")->Find<Image>()->Color;
  };
  const Color healthy = colorAt(100);
  // Exactly 50 still counts as healthy. The call with 40 must come after it, because the change of
  // colour is to be seen from a bar that rested on the threshold.
  EXPECT_TRUE(colorAt(50) == healthy);
  EXPECT_FALSE(colorAt(40) == healthy);
}

}  // namespace
