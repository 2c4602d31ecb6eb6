/*
 * Writes small packs into a temporary folder, opens them and checks how names lead to scenes,
 * templates and assets. The pack in Game is the one opened, and it reaches its neighbour Common
 * through `uses`. A faulty Pack.yaml is reported by opening, while faults inside scenes and
 * templates show only when something loads them. A test therefore writes its files, expects
 * OpenFault to say "none", and then loads a scene and runs a frame before it looks.
 */
#include <filesystem>
#include <fstream>

#include "Engine/Content/Pack.h"
#include "Engine/Platform/Device.h"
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
    // Objects go first, then the pack whose templates and assets they refer to, and the files
    // last.
    World::Get().Reset();
    Pack::Get().Close();
    std::filesystem::remove_all(Folder);
  }
  void Write(const std::string& name, const std::string& text) {
    std::filesystem::create_directories((Folder / name).parent_path());
    // The stream is a temporary, so the text is written out by the end of this line. A file that
    // exists is replaced.
    std::ofstream(Folder / name) << text;
  }
  // Returns the message of a ContentError, or "none" if the pack opened; other exceptions pass
  // through and fail the test.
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
  // The number is a place in the pack's list of scenes, so 0 is First.
  LoadScene(0);
  Frames(1);
  const Ref<SceneObject> kept = FindObject("Kept");
  KeepAcrossScenes(kept);
  LoadScene("Second");
  Frames(1);
  // Both came from First; only the one that was marked to be kept may survive the change.
  EXPECT_TRUE(kept);
  EXPECT_FALSE(FindObject("Door"));

  const Ref<Holder> owner = FindObject("Owner")->Find<Holder>();
  EXPECT_EQ(owner->GetObject().Layer, 8);
  EXPECT_EQ(owner->Paper->Text, "inline");
  EXPECT_EQ(owner->Paper->More[0]->Text, "big");
  // Found by its short name or with its folder, an asset is the same object.
  EXPECT_EQ(owner->Paper->More[0], FindAsset<Note>("Data/Big"));
  EXPECT_EQ(owner->Letter->Text, "你好");
  const Ref<SceneObject> coin = Copy(owner->Template, &owner->GetTransform());
  EXPECT_EQ(coin->Tag, "Pickup");
  // A reference inside a template must lead to the copy's own Shine, not to the template's.
  EXPECT_EQ(coin->Find<Holder>()->Template, Ref<SceneObject>(&coin->GetTransform().GetChild(0)->GetObject()));

  const std::vector<Ref<SceneObject>> hats = FindTemplates("Hats");
  // Price lies in the same folder but is a Note, and the templates come in the order of their
  // names.
  ASSERT_EQ(hats.size(), 2u);
  EXPECT_EQ(hats[0]->Name + hats[1]->Name, "CapTop");

  const Ref<SceneObject> piece = FindObject("Piece");
  EXPECT_EQ(piece->Find<Holder>()->Count, 7);
  // Shine is merged with the child that Coin brings and Extra is added, which makes two.
  EXPECT_EQ(piece->GetTransform().GetChildCount(), 2);
  // Count was overridden, but Template still comes from Coin and leads to this piece's Shine, now
  // 5 up.
  EXPECT_EQ(piece->Find<Holder>()->Template->GetTransform().GetLocalPosition().y, 5);
}

TEST_F(PackTest, AGamesOwnFilesWinOverTheStock) {
  Write("Game/Pack.yaml", "uses: [Common]");
  Write("Game/Pieces/Coin.yaml", "Coin: { tag: Own }");
  Write("Common/Coin.yaml", "Coin: { tag: Stock }");
  Write("Common/Purse.yaml", "Purse: { copy: Coin }");
  // This Tree copies the one it hides. If the name led back to itself, the copy would never end.
  Write("Game/Tree.yaml", "Tree: { copy: Tree, children: { Apple: {} } }");
  Write("Common/Tree.yaml", "Tree: { tag: Stock }");
  Write("Game/Smoke.yaml", "Note: { Text: own }");
  Write("Common/Smoke.yaml", "Smoke: { tag: Stock }");
  Write("Common/Notes/Coin.yaml", "Note: { Text: stock }");
  for (const std::string pack : {"Game", "Common"}) {
    Write(pack + "/Hats/Cap.yaml", "Cap: { tag: " + pack + " }");
    Write(pack + "/Hats/Price.yaml", "Note: { Text: " + pack + " }");
    Write(pack + "/Words/Words.txt", "\xEF\xBB\xBF" + pack);
  }
  ASSERT_EQ(OpenFault(), "none");
  EXPECT_EQ(FindTemplate("Coin")->Tag, "Own");
  // Purse belongs to Common and yet gets the game's Coin, as names are looked up from the opened
  // game. Writing the pack's name in front reaches the hidden one.
  EXPECT_EQ(FindTemplate("Purse")->Tag, "Own");
  EXPECT_EQ(FindTemplate("Common/Coin")->Tag, "Stock");
  EXPECT_EQ(FindTemplate("Tree")->Tag, "Stock") << "it begins as the one that it hides";
  EXPECT_EQ(FindTemplate("Tree")->GetTransform().GetChildCount(), 1);
  EXPECT_EQ(FindAsset<Note>("Smoke")->Text, "own");
  EXPECT_EQ(FindTemplate("Smoke")->Tag, "Stock") << "another kind of thing hides nothing";
  EXPECT_EQ(FindAsset<Note>("Coin")->Text, "stock");
  // Both packs have a Cap and a Price in Hats, and only the game's are listed.
  ASSERT_EQ(FindTemplates("Hats").size(), 1u);
  EXPECT_EQ(FindTemplates("Hats")[0]->Tag, "Game");
  ASSERT_EQ(FindAssets<Note>("Hats").size(), 1u);
  EXPECT_EQ(FindAssets<Note>("Hats")[0]->Text, "Game");
  const std::vector<Ref<TextAsset>> words = FindAssets<TextAsset>("Words");
  // Text files of one name don't hide each other: both are listed, the game's first.
  ASSERT_EQ(words.size(), 2u);
  EXPECT_EQ(words[0]->Text + words[1]->Text, "GameCommon") << "without their byte-order marks";
}

TEST_F(PackTest, TwoFilesOfOnePackAreToldApartByTheirFolders) {
  Write("Game/Pack.yaml", "title: Small");
  Write("Game/Hats/Top.yaml", "Top: {}");
  Write("Game/Toys/Top.yaml", "Top: {}");
  ASSERT_EQ(OpenFault(), "none");
  // Within one pack neither file wins, so the short name is a fault until a folder is written
  // before it.
  EXPECT_EQ(Fault("A: { copy: Top }"),
            "test.yaml:1:6: \"Top\" may be \"Hats/Top\" or \"Toys/Top\" of Game; write its folder too");
  EXPECT_EQ(Fault("A: { copy: Toys/Top }"), "none");
}

TEST_F(PackTest, ACopyDropsComponentsAndChildren) {
  Write("Game/Pack.yaml", "title: Small");
  Write("Game/Box.yaml", R"(
Box:
  components: [ Holder: { Count: 1 }, Holder: { Count: 2, Template: Lid } ]
  children: { Lid: {}, Handle: {} }
)");
  ASSERT_EQ(OpenFault(), "none");
  Open("A: { copy: Box, components: { Holder: none }, children: { Lid: none } }");
  const std::vector<Ref<Holder>> left = FindObject("A")->FindAll<Holder>();
  // `none` drops just the first Holder, the one with Count 1. The second stays, and its Template
  // is empty because Lid was dropped as well.
  ASSERT_EQ(left.size(), 1u);
  EXPECT_EQ(left[0]->Count, 2);
  EXPECT_FALSE(left[0]->Template);
  EXPECT_EQ(left[0]->GetTransform().GetChildCount(), 1);
  // Dropping works on the copy; the template keeps both.
  EXPECT_EQ(FindTemplate("Box")->FindAll<Holder>().size(), 2u);
  EXPECT_EQ(Fault("B: { copy: Box, components: { Light: none } }"), "test.yaml:1:31: \"B\" has no `Light` to drop");
  EXPECT_TRUE(Fault("B: { copy: Box, children: { Lid: { copy: Box } } }").find("has a \"Lid\" already") !=
              std::string::npos);
}

TEST_F(PackTest, ASceneThatFailsEndsTheProgram) {
  Write("Game/Pack.yaml", "scenes: [First, Broken]");
  Write("Game/First.yaml", "Door: {}");
  Write("Game/Broken.yaml", "A: { copy: Nothing }");
  ASSERT_EQ(OpenFault(), "none");
  // The numbers are totals, since the log runs on through the loop: Broken adds the first error
  // and Nowhere the second. Reset leaves no open scene to fall back on, so a failed load ends the
  // program.
  for (const auto& [scene, errors] : {std::pair("First", 0), std::pair("Broken", 1), std::pair("Nowhere", 2)}) {
    World::Get().Reset();
    LoadScene(scene);
    Frames(1);
    EXPECT_EQ(IsProgramOver(), errors > 0) << scene;
    EXPECT_EQ(Logged.Count(LogLevel::Error), errors);
  }
}

TEST_F(PackTest, TheClockKnowsWhenTheSceneWasLoaded) {
  Write("Game/Pack.yaml", "scenes: [First]");
  Write("Game/First.yaml", "Door: {}");
  ASSERT_EQ(OpenFault(), "none");
  Seconds(2);
  LoadScene(0);
  Frames(1);
  Time::Scale = 0.5f;
  Seconds(1);
  // The two seconds before the load don't count, and the one after it runs at half speed, which
  // gives 0.5.
  EXPECT_NEAR(Time::SinceSceneLoaded(), 0.5, 1e-4);
}

TEST_F(PackTest, FaultsAreNamedAndTheOpenSceneStays) {
  Write("Game/Pack.yaml", "scenes: [First, Broken, Loop, Mixed]");
  Write("Game/First.yaml", "Door: {}");
  // A is sound and stands before the fault, so finding it afterwards would mean that a scene was
  // half built.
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
    // Unlike at the start of a program, there is an open scene here, and it must outlive the
    // failed loads.
    EXPECT_TRUE(FindObject("Door"));
    EXPECT_FALSE(FindObject("A"));
  }
  const std::shared_ptr<SceneLoad> broken = LoadSceneInBackground(1);
  Frames(1);
  // A failed load counts as done too, so whoever waits for IsDone must also ask HasFailed.
  EXPECT_TRUE(broken->IsDone() && broken->HasFailed);
  const std::shared_ptr<SceneLoad> sound = LoadSceneInBackground(0);
  // Holds the finished load back: it becomes ready but not done, and the old door stays until it
  // may go on.
  sound->MayActivate = false;
  const Ref<SceneObject> door = FindObject("Door");
  Frames(2);
  EXPECT_TRUE(sound->IsReady() && !sound->IsDone() && door);
  sound->MayActivate = true;
  Frames(1);
  // The old door is gone, and the one found by name belongs to the newly loaded scene.
  EXPECT_TRUE(sound->IsDone() && !sound->HasFailed && !door && FindObject("Door"));
  LoadScene("Nowhere");
  EXPECT_TRUE(Logged.Has("no scene \"Nowhere\" in the pack"));

  Write("Game/Pack.yaml", "scenes: [Missing]");
  // A listed scene without a file is noticed on opening, before anything loads it; column 10 is
  // where its name begins.
  EXPECT_EQ(OpenFault(), (Folder / "Game").string() + "/Pack.yaml:1:10: no file for the scene \"Missing\"");
  std::filesystem::remove(Folder / "Game/Pack.yaml");
  EXPECT_EQ(OpenFault(), (Folder / "Game").string() + "/Pack.yaml: the file can't be read");
}

}  // namespace
