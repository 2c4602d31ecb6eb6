#include <filesystem>
#include <fstream>

#include "Engine/Content/Pack.h"
#include "Tests/Play.h"

using namespace engine;

namespace {

class Note : public DataAsset {
 public:
  std::string Text;
  std::vector<Ref<Note>> More;
  ASSET(Note, DataAsset)
};
DESCRIBE(Note, FIELDS(Text, More))

class Holder : public Component {
 public:
  Ref<SceneObject> Template;
  Ref<Note> Paper;
  Ref<TextAsset> Letter;
  int Count = 0;
  COMPONENT(Holder, Component)
};
DESCRIBE(Holder, FIELDS(Template, Paper, Letter, Count))

// A pack that is written for the test and gone after it.
struct PackTest : Play {
  std::filesystem::path Folder = std::filesystem::temp_directory_path() / "pack-test";
  PackTest() { std::filesystem::remove_all(Folder); }
  ~PackTest() override {
    World::Get().Reset();
    Pack::Get().Close();
    std::filesystem::remove_all(Folder);
  }
  void Write(const std::string& name, const std::string& text) {
    std::filesystem::create_directories((Folder / name).parent_path());
    std::ofstream(Folder / name) << text;
  }
  std::string OpenFault() {
    try {
      Pack::Get().Open((Folder / "Game").string());
    } catch (const ContentError& error) {
      return error.what();
    }
    return "none";
  }
};

TEST_F(PackTest, ScenesTemplatesAndAssetsAreFoundByName) {
  Write("Game/Pack.yaml", "title: Small\nscenes: [First, Second]\nuses: [Common]\nlayers: { 8: Player }");
  Write("Game/First.yaml", "Door: {}\nKept: {}");
  Write("Game/Second.yaml", R"(
Owner:
  layer: Player
  components: { Holder: { Template: Coin, Paper: { Text: inline, More: [ Big ] }, Letter: Hello } }
Piece:
  copy: Coin
  components: { Holder: { Count: 7 } }
  children: { Shine: { at: [0, 5, 0] }, Extra: {} }
)");
  Write("Game/Data/Big.yaml", "Note: { Text: big }");
  Write("Common/Coin.yaml",
        "Coin: { tag: Pickup, components: { Holder: { Count: 3, Template: Shine } }, children: { Shine: {} } }");
  Write("Common/Hats/Top.yaml", "Top: {}");
  Write("Common/Hats/Cap.yaml", "Cap: {}");
  Write("Common/Hats/Price.yaml", "Note: { Text: dear }");
  Write("Common/Hello.txt", "你好");
  ASSERT_EQ(OpenFault(), "none");
  LoadScene(0);
  Frames(1);
  const Ref<SceneObject> kept = FindObject("Kept");
  KeepAcrossScenes(kept);
  LoadScene("Second");
  Frames(1);
  EXPECT_TRUE(kept);
  EXPECT_FALSE(FindObject("Door"));

  const Ref<Holder> owner = FindObject("Owner")->Find<Holder>();
  EXPECT_EQ(owner->GetObject().Layer, 8);
  EXPECT_EQ(owner->Paper->Text, "inline");
  EXPECT_EQ(owner->Paper->More[0]->Text, "big");
  EXPECT_EQ(owner->Paper->More[0], FindAsset<Note>("Data/Big"));
  EXPECT_EQ(owner->Letter->Text, "你好");
  const Ref<SceneObject> coin = Copy(owner->Template, &owner->GetTransform());
  EXPECT_EQ(coin->Tag, "Pickup");
  EXPECT_EQ(coin->Find<Holder>()->Template, Ref<SceneObject>(&coin->GetTransform().GetChild(0)->GetObject()));

  const std::vector<Ref<SceneObject>> hats = FindTemplates("Hats");
  ASSERT_EQ(hats.size(), 2u);
  EXPECT_EQ(hats[0]->Name + hats[1]->Name, "CapTop");

  const Ref<SceneObject> piece = FindObject("Piece");
  EXPECT_EQ(piece->Find<Holder>()->Count, 7);
  EXPECT_EQ(piece->GetTransform().GetChildCount(), 2);
  EXPECT_EQ(piece->Find<Holder>()->Template->GetTransform().GetLocalPosition().y, 5);
}

TEST_F(PackTest, FaultsAreNamedAndTheOpenSceneStays) {
  Write("Game/Pack.yaml", "scenes: [First, Broken, Loop, Mixed]");
  Write("Game/First.yaml", "Door: {}");
  Write("Game/Broken.yaml", "A: {}\nB: { components: { Holder: { Paper: Nothing } } }");
  Write("Game/Loop.yaml", "A: { copy: Snake }");
  Write("Game/Mixed.yaml", "A: { components: { Holder: { Paper: Snake } } }");
  Write("Game/Snake.yaml", "Snake: { children: { Tail: { copy: Snake } } }");
  ASSERT_EQ(OpenFault(), "none");
  LoadScene(0);
  Frames(1);
  for (const auto& [scene, fault] : {std::pair("Broken", "Broken.yaml:2:30: no Note \"Nothing\""),
                                     std::pair("Mixed", "Mixed.yaml:1:30: \"Snake\" is no Note"),
                                     std::pair("Loop", "\"Snake\" is a copy of itself")}) {
    LoadScene(scene);
    Frames(1);
    EXPECT_TRUE(Logged.Has(fault)) << Logged.Lines.back().text;
    EXPECT_TRUE(FindObject("Door"));
    EXPECT_FALSE(FindObject("A"));
  }
  const std::shared_ptr<SceneLoad> broken = LoadSceneInBackground(1);
  Frames(1);
  EXPECT_TRUE(broken->IsDone() && broken->HasFailed);
  const std::shared_ptr<SceneLoad> sound = LoadSceneInBackground(0);
  sound->MayActivate = false;
  const Ref<SceneObject> door = FindObject("Door");
  Frames(2);
  EXPECT_TRUE(sound->IsReady() && !sound->IsDone() && door);
  sound->MayActivate = true;
  Frames(1);
  EXPECT_TRUE(sound->IsDone() && !sound->HasFailed && !door && FindObject("Door"));
  LoadScene("Nowhere");
  EXPECT_TRUE(Logged.Has("no scene \"Nowhere\" in the pack"));

  Write("Game/Pack.yaml", "scenes: [Missing]");
  EXPECT_EQ(OpenFault(), (Folder / "Game").string() + "/Pack.yaml:1:10: no file for the scene \"Missing\"");
  std::filesystem::remove(Folder / "Game/Pack.yaml");
  EXPECT_EQ(OpenFault(), (Folder / "Game").string() + "/Pack.yaml: the file can't be read");
}

}  // namespace
