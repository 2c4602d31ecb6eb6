#include "Engine/Content/Pack.h"
#include "Engine/Scene/Scene.h"
#include "Tests/Play.h"

namespace {

// Each family of components has a scene in which it works by itself, without a complaint.
TEST_F(Play, EveryFamilyOfComponentsAtWork) {
  engine::Pack::Get().Open("Tests/Packs/Components");
  const int count = engine::CountScenes();
  EXPECT_GT(count, 5);
  for (int scene = 0; scene < count; ++scene) {
    engine::LoadScene(scene);
    Seconds(4);
    const std::string name = engine::GetActiveScene()->Name;
    for (const engine::LogRecord::Line& line : Logged.Lines)
      if (line.level != engine::LogLevel::Info) ADD_FAILURE() << name << ": " << line.text;
    Logged.Lines.clear();
  }
  engine::World::Get().Reset();
  engine::Pack::Get().Close();
}

}  // namespace
