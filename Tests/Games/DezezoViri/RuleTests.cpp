/*
 * Checks the rolling game from its level text to the finished track, and then the roll's bounces,
 * skins and haptics. Rebuild sets a level up again from a text or a draw, and Pieces writes the
 * result as names with their z, so that whole tracks can be compared as strings. What leaves no
 * lasting trace in the scene, such as a bounce or a haptic, is read from the log.
 */
#include "Games/DezezoViri/DezezoViriDressing.h"
#include "Games/DezezoViri/DezezoViriObstacleController.h"
#include "Games/DezezoViri/DezezoViriPieces.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Meta/Currency.h"
#include "ZidFramework/Meta/LevelScreens.h"
#include "ZidFramework/Meta/LocalizationAssigners.h"
#include "ZidFramework/Meta/SkinShop.h"

using namespace engine;

namespace {

TEST(DezezoViriText, IsReadPieceByPiece) {
  // The letter gives the type in either case and the number gives the index, 0 when left out.
  // Spaces and a plus sign are accepted and blank entries dropped. An unknown letter or a number
  // with a tail, as in q5 and o1a, becomes Track0.
  const std::pair<const char*, const char*> cases[] = {{"O3,X0,B2", "Track3 Obstacle0 Bouncer2 "},
                                                       {"o,x,b", "Track0 Obstacle0 Bouncer0 "},
                                                       {"o1,,x -2 ,", "Track1 Obstacle-2 "},
                                                       {"q5,x\t+1,o1a", "Track0 Obstacle1 Track0 "}};
  // One level serves all the cases, so each conversion must first drop the chunks of the one
  // before.
  LevelDataSerializable_DezezoViri level;
  for (const auto& [text, expected] : cases) {
    level.LevelDataAreaString = text;
    level.ConvertStringsToData();
    std::string read;
    for (const DezezoViriChunkData& chunk : level.ChunkDataList) read += Join(chunk.Type, chunk.Index, " ");
    EXPECT_EQ(read, expected) << text;
  }
}

class DezezoViri : public Match {
 protected:
  DezezoViri() {
    Launch();
    GetIntoPlay();
  }

  static DezezoViriObstacleController& Builder() { return *FindInScenes<DezezoViriObstacleController>(); }
  static DezezoViriCharacterController& Roll() { return *FindInScenes<DezezoViriCharacterController>(); }
  // Without a text, the track is drawn.
  void Rebuild(const std::string& text = "") {
    auto& level = *LevelManager::Instance->GetLevelData<LevelDataSerializable_DezezoViri>();
    level.UseRandom = text.empty();
    // A drawn track leaves the level's own text as it was.
    if (!text.empty()) level.LevelDataAreaString = text;
    GameplayManager::Instance->GoToSetup();
    Someone->Frame();
  }
  static std::string Pieces() {
    std::string text;
    for (const Ref<SceneObject>& piece : Builder().GameplayObjectInstances)
      text += Join(piece->Name, "@", piece->GetTransform().GetPosition().z, " ");
    return text;
  }
};

TEST_F(DezezoViri, ChunksOutsideTheirListsAreSkippedAndASingleCoinBeginsTheArc) {
  Someone->MeantErrors = {"has no entry"};
  Builder().CoinObstacleCount = 1;
  Builder().CoinObstacleCurveLength = 3;
  Rebuild("o0,o9,x7,o-1,x1,b");
  // o9, x7 and o-1 take up no room, so Candles follows the floor directly at 4. The coin's 4.5 is
  // half the arc's length of 3 before 6, midway between Candles and Trampoline; a lone coin has no
  // gaps to share the arc among.
  EXPECT_EQ(Pieces(), "PlainFloor@0 Candles@4 Coin@4.5 Trampoline@8 ");
  EXPECT_EQ(Builder().FinishLineTransform->GetPosition().z, 24);
  EXPECT_TRUE(Logged.Has("FloorTemplateList has no entry 9") && Logged.Has("ObstacleTemplateList has no entry 7"));
}

TEST_F(DezezoViri, NoSpacingStillLaysAFloorAndReachesTheEnd) {
  Someone->MeantErrors = {"Generated full track in setup"};
  // Without spacing the track must still be filled with floors 4 long: the last begins at 24 and
  // ends at 28, exactly the length asked for.
  Builder().MinMaxContentSpacing = {0, 0};
  Builder().TrackLengthInitial = 28;
  Rebuild();
  EXPECT_TRUE(Pieces().ends_with("PlainFloor@16 PlainFloor@20 PlainFloor@24 ")) << Pieces();
  EXPECT_EQ(Builder().TrackEndTransform->GetPosition().z, 28);
  EXPECT_TRUE(Logged.Has("Generated full track in setup"));
}

TEST_F(DezezoViri, ADrawnTrackNeitherTakesNorDisturbsTheGamesChance) {
  const auto draw = [&](int seed) {
    // Clears the pieces of the draw before, which Pieces would otherwise list as well.
    GameplayManager::Instance->Unsetup(false);
    LevelManager::Instance->GetLevelData<LevelDataSerializable_DezezoViri>()->UseRandom = true;
    // This flag carries over from one build to the next, so both draws must start with the same
    // value.
    Builder().IsLastContentObstacle = true;
    Random::Seed(seed);
    const RandomState before = Random::GetState();
    Builder().CustomSetup();
    EXPECT_TRUE(Random::GetState() == before);
    return Pieces();
  };
  // Different seeds must give the same track, which shows that the draw does not depend on the
  // game's own random state.
  EXPECT_EQ(draw(1), draw(2));
}

TEST_F(DezezoViri, ALevelBuiltBehindTheMenuWaitsAndIsNotBuiltAgain) {
  GameplayManager::Instance->ShouldSetupGameplayInMenu = true;
  FindInScenes<LevelScreens>()->ShowsLevelAtStart = false;
  GameLogic::Instance->ChangeState<GameStatePaused>();
  GameplayManager::Instance->GoToMenu();
  Someone->Wait(1);
  const std::string pieces = Pieces();
  const Ref<DezezoViriCharacterController> roll = &Roll();
  // The track is there behind the menu, but the roll has not moved.
  EXPECT_EQ(roll->RollTransform->GetPosition().z, 0);
  GetIntoPlay();
  Someone->Wait(1);
  EXPECT_GT(roll->RollTransform->GetPosition().z, 5);
  // Each piece was written with one @, so equal counts mean that entering play added no second
  // track.
  EXPECT_EQ(Builder().GameplayObjectInstances.size(), std::ranges::count(pieces, '@'));
}

TEST_F(DezezoViri, ABounceIsHighOnlyOutOfAJump) {
  Rebuild("o0,b,o0,o0,b,o0,o0");
  Someone->Wait(3);
  // Nothing has been tapped so far, so the first trampoline was met rolling. The tap further on
  // puts the roll in the air before the second.
  EXPECT_TRUE(Logged.Has("Jump bounce False") && !Logged.Has("Jump bounce True"));
  Let([&] { Someone->WaitUntil([] { return Roll().RollTransform->GetPosition().z > 25.5f; }); }, 5);
  Someone->Tap();
  Someone->Wait(1);
  EXPECT_TRUE(Logged.Has("Jump bounce True"));
}

TEST_F(DezezoViri, ASkinsPatternShrinksWithTheRollUnlessItSaysOtherwise) {
  const auto skin = Make<SkinDataSO_DezezoViri>();
  skin->MaterialColorData.AlbedoTiling = skin->MaterialColorData.EmissiveTiling = {10, 2};
  skin->ShouldTileEmissive = false;
  // The skin must be set before the rebuild for the new roll to wear it.
  SkinRuntimeManager::Instance->SetSkinDataInstant(skin);
  Rebuild("o0,o0,o0,o0");
  // Losing 1 per unit brings the roll down to its smallest radius within the wait.
  Roll().RadiusSizeLossPerUnit = 1;
  Someone->Wait(1);
  EXPECT_EQ(Roll().CurrentRadiusSize, Roll().MinRadiusSize);
  // The pattern scales with the radius: shrinking from 1 to 0.25 would turn 10 into 2.5. The
  // emissive one keeps its 10 because its tiling is switched off.
  EXPECT_FLOAT_EQ(Roll().RollMaterial->GetTextureScale().x, 10 * Roll().MinRadiusSize / Roll().StartRadiusSize);
  EXPECT_FLOAT_EQ(Roll().RollMaterial->GetTextureScale("_EmissiveTex").x, 10);
}

TEST_F(DezezoViri, ABoughtPaperIsOnTheNextRoll) {
  // Reads the current paper by copying the roll's look into a throwaway skin.
  const auto paper = [] {
    const auto skin = Make<SkinDataSO_DezezoViri>();
    FindInScenes<SkinInfoMono_DezezoViri>()->CacheSkinToSkinDataSO(skin);
    return skin->MaterialColorData.AlbedoTexture;
  };
  const auto first = paper();
  CurrencyController::Instance->SetCurrentCurrency(70);
  SkinRuntimePurchaseManager::Instance->SkinButtonUIList.at(1)->Click();
  Rebuild("o0,o0,o0,o0");
  // The second paper costs 60 of the 70.
  EXPECT_EQ(CurrencyController::Instance->GetCurrentCurrency(), 10);
  EXPECT_TRUE(
      SkinRuntimePurchaseManager::Instance->SkinButtonUIList.at(0)->FindInChildren<LocalizationUITextAssign>(true));
  EXPECT_TRUE(first && paper() && paper() != first);
}

TEST_F(DezezoViri, ABounceIsFeltAndSoIsItsLanding) {
  // Gives the landing a kind of its own, so that the log can tell it from the bounce's Medium.
  FindInScenes<DezezoViriVibrationBridge>()->RollLandHapticType = HapticKind::Warning;
  Rebuild("o0,b,o0,o0,o0");
  // Without a tap, losing CanJump means that the trampoline has thrown the roll up.
  Let([&] { Someone->WaitUntil([] { return !Roll().CanJump; }); }, 3);
  EXPECT_TRUE(Logged.Has("haptic: Medium") && !Logged.Has("haptic: Warning"));
  Someone->Wait(2.5f);
  EXPECT_TRUE(Logged.Has("haptic: Warning"));
}

}  // namespace
