/*
 * Checks what is chosen by the current level: an entry of a list, an object to enable, or a
 * variant with its behaviours. The second test runs a level through GameplayManager, so that
 * variants are set up and taken down along with it.
 */
#include "Tests/Core/Game.h"
#include "ZidFramework/Play/ByLevel.h"

using namespace engine;

namespace {

using ByLevel = Game;

TEST_F(ByLevel, EachListGoesRoundByItself) {
  OpenGame();
  LevelManager::Instance->SetCurrentLevelIndex(7);
  const std::vector<Ref<SceneObject>> three{NewObject("A"), NewObject("B"), NewObject("C")}, two{three[0], three[1]};
  // The results fit entries that last three levels: 7 / 3 is 2, which is entry 2 of three and,
  // going round, entry 0 of two.
  EXPECT_EQ(EntryForThisLevel(three, 3), three[2]);
  EXPECT_EQ(EntryForThisLevel(two, 3), two[0]);
  EXPECT_FALSE(EntryForThisLevel(std::vector<Ref<SceneObject>>(), 0));

  const auto themes = NewObject("Themes")->Add<LevelBasedEnableObject>();
  themes->SceneObjectList = three;
  themes->Setup();
  for (const auto& theme : three) EXPECT_EQ(theme->IsActive(), theme == three[1]);
}

TEST_F(ByLevel, OnlyTheVariantOfTheLevelTakesPart) {
  OpenGame("", "", R"(
Mine: { active: false, components: { GameplayBehaviourEventEffect: {} } }
Other: { active: false }
Choice:
  components:
    LevelVariants: { Variants: [ { Shown: Other }, { Shown: Mine, Behaviours: Mine } ] }
)");
  const auto choice = FindInScenes<LevelVariants>();
  const Ref<SceneObject> other = choice->Variants[0].Shown[0], mine = choice->Variants[1].Shown[0];
  int standing = 0;
  mine->Find<GameplayBehaviourEventEffect>()->OnSetup.AddListener({choice.Get(), [&] { ++standing; }});
  mine->Find<GameplayBehaviourEventEffect>()->OnUnsetup.AddListener({choice.Get(), [&] { --standing; }});
  GameplayManager::Instance->GoToSetup();
  Frames(1);
  choice->Variants[1].Levels = {LevelManager::Instance->LevelDataSOSource};
  // It joins after the first setup and so takes part from the reset on, where standing must count
  // one setup of Mine that isn't undone yet.
  GameplayManager::Instance->GameplayBehaviourList.push_back(choice);

  GameplayManager::Instance->DoResetLevelKeepScore();
  Frames(2);
  EXPECT_TRUE(mine->IsActive());
  EXPECT_FALSE(other->IsActive());
  EXPECT_EQ(standing, 1);

  GameplayManager::Instance->Unsetup(true);
  EXPECT_FALSE(mine->IsActive());
  EXPECT_EQ(standing, 0);
}

}  // namespace
