/*
 * Checks the glass workshop stage by stage: how the target curve is stored and generated, how far
 * the tool carves, and that turning, baking, painting and fitting neither skip a stage nor outlive
 * their level. The fixture launches the game and gets into play, and Press then walks through the
 * stages by their buttons. Some tests call the scene's controllers directly instead, to control a
 * single step exactly.
 */
#include "Engine/Math/Random.h"
#include "Games/DezarAred3E/DezarAred3EBaking.h"
#include "Games/DezarAred3E/DezarAred3ELevels.h"
#include "Games/DezarAred3E/DezarAred3EPlacing.h"
#include "Tests/Games/Match.h"
#include "ZidFramework/Core/GameplayManager.h"
#include "ZidFramework/Core/StoredValues.h"

using namespace engine;

namespace {

struct Workshop : Match {
  Workshop() {
    Launch();
    GetIntoPlay();
  }
  void Press(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) Let([&] { Someone->TapButton(button); }, 5);
    Someone->Wait(0.1f);
  }
};

TEST_F(Workshop, AStoredCurveIsReplayedAndAnUnreadableOneChosenAnew) {
  const auto carver = FindInScenes<DezarAred3ECarveController>();
  const auto model = DezarAred3EModelData::FindCurrent();
  const std::string written = StoredSettings::GetText(carver->PPKey_LevelCurve, "");
  // The text holds pairs of time and value, so this curve is flat at 0.25 and gives that at 0.5
  // too.
  Store(carver->PPKey_LevelCurve, "0;0.25;1;0.25");
  carver->SetupCurveForCurrentLevel();
  EXPECT_FLOAT_EQ(model->Curve.Evaluate(0.5f), 0.25f);
  // Among these are decimal commas, a time without its value and a nan. After each, the text of
  // the first launch must be back, so choosing anew has to give the same curve for the same level.
  for (const char* text : {"0;0,25;1;0,25", "0;0.5;1", "", "0;nan"}) {
    Store(carver->PPKey_LevelCurve, text);
    carver->SetupCurveForCurrentLevel();
    EXPECT_EQ(StoredSettings::GetText(carver->PPKey_LevelCurve, ""), written) << text;
  }
}

TEST_F(Workshop, TheCurveIsStoredWithDecimalPointsOnAnyDevice) {
  const std::string key = FindInScenes<DezarAred3ECarveController>()->PPKey_LevelCurve;
  Store(key, "");
  // German writes decimals with a comma. The locale must be set and the stored curve cleared
  // before the launch, or no new text would be written under it.
  Locale = "de-DE";
  Launch();
  GetIntoPlay();
  const std::string written = StoredSettings::GetText(key, "");
  EXPECT_NE(written.find('.'), std::string::npos) << written;
  EXPECT_EQ(written.find(','), std::string::npos) << written;
}

TEST_F(Workshop, GeneratedCurvesGrowWithTheLevelAndLeaveChanceAlone) {
  const auto model = Make<DezarAred3EModelData>();
  model->CurveGenerationParametersList.emplace_back();
  const RandomState before = Random::GetState();
  for (const auto& [level, keys] : {std::pair(0, 3), {8, 3}, {9, 4}, {99, 7}}) {
    model->GenerateCurve(level);
    EXPECT_EQ(std::ssize(model->Curve.GetKeys()), keys) << level;
  }
  EXPECT_TRUE(Random::GetState() == before);
}

TEST_F(Workshop, AToolHeldStillCarvesToItsEdgeAndRests) {
  const auto carver = FindInScenes<DezarAred3ECarveController>();
  const CylinderMeshGeneratorMono& piece = *carver->MeshController;
  const auto middle = [&] { return piece.Vertices[piece.ReferenceEdgeVertexIndices[piece.YCount / 2]].x; };
  // The tool's centre is 0.8 from the axis and its radius is 0.2, so its edge reaches 0.8 - 0.2 =
  // 0.6, where carving must stop.
  const Vector3 tool = piece.GetTransform().GetPosition() + Vector3::Down * 0.8f;
  carver->CarveAtPosition(tool, 0.2f);
  // One call removes at most MaxDeltaPerFrame, which is why the final depth needs the repeated
  // calls below.
  EXPECT_NEAR(middle(), piece.Radius - carver->MaxDeltaPerFrame, 1e-4f);
  for (int i = 0; i < 99; ++i) carver->CarveAtPosition(tool, 0.2f);
  EXPECT_NEAR(middle(), 0.6f, 1e-4f);
  EXPECT_FALSE(carver->DidCarve);
}

TEST_F(Workshop, TheSecondUprightTurnDoesNotSkipBaking) {
  Press({"Carved"});
  Someone->Wait(5);
  EXPECT_TRUE(Player::FindTouchable("Bake"));
}

TEST_F(Workshop, TheUprightTurnAndTheBakingEndWithTheLevel) {
  // The first round resets the level after carving, during the upright turn, and the second after
  // baking has begun. The long wait gives a leftover routine time to show itself.
  for (const bool isBaking : {false, true}) {
    if (isBaking) {
      Press({"Carved", "Bake"});
    } else {
      Press({"Carved"});
    }
    GameplayManager::Instance->DoResetLevelKeepScore();
    Someone->Wait(6);
    ASSERT_TRUE(Player::FindTouchable("Carved")) << isBaking;
    const auto oven = FindInScenes<DezarAred3EBakingManager>();
    EXPECT_TRUE(oven->BakedMaterial->GetColor() == oven->BakingColorStart) << isBaking;
  }
}

TEST_F(Workshop, ThePainterPaintsAgainAfterBeingDisabled) {
  const auto painter = FindInScenes<DezarAred3EPaintingManager>();
  painter->SetEnabled(false);
  painter->SetEnabled(true);
  painter->PaintOnUV({0, 0.5f});
  const Ref<Texture> shown = painter->RTMeshMaterial->GetTexture();
  ASSERT_TRUE(shown);
  // Paint put at u 0 must also show at 0.98, because the texture closes round the piece and the
  // brush reaches over the seam. The far side at 0.5 stays bare.
  EXPECT_GT(shown->Sample({0.98f, 0.5f}).a, 0.1f);
  EXPECT_EQ(shown->Sample({0.5f, 0.5f}).a, 0);
}

TEST_F(Workshop, LeavingWhilePaintingLeavesNoPaint) {
  const auto painter = FindInScenes<DezarAred3EPaintingManager>();
  // With this on, stopping the game has a mask to fill, and even then no paint may be left in the
  // middle.
  painter->FillMaskOnGameStop = true;
  Press({"Carved", "Bake", "Paint 2"});
  GameplayManager::Instance->Unsetup(true);
  EXPECT_EQ(painter->RT->Sample({0.5f, 0.5f}).a, 0);
}

TEST_F(Workshop, AHandleStaysOnlyAtTheHeightOfThePiece) {
  Press({"Carved", "Bake", "Painted"});
  const auto handle = FindInScenes<DezarAred3EPlacingObject>();
  // The miss at 7 must come first: it leaves the collider on, so the handle can be dragged again.
  // Once it stays at 4, its collider is off.
  for (const float height : {7.f, 4.f}) {
    Someone->Drag(Player::OnScreen(handle->Collider->GetBounds().Center), Player::OnScreen({1, height, -1}));
    Someone->Wait(0.1f);
    EXPECT_EQ(handle->Collider->IsEnabled(), height > 6);
  }
}

}  // namespace
