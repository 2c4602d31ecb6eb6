/*
 * Starts the built program through a shell and judges it by exit code, output and the files it
 * leaves. The fixture writes two tiny packs into a temporary folder, one sound and one with a
 * misspelt component, and removes the folder afterwards. Play runs a command line and gathers its
 * result, while Write and Read handle files in that folder. The tests cover faults at the start
 * and in a later scene, saved progress, and repeatable runs. Some use a content folder by relative
 * path, so the working directory matters.
 */
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

namespace fs = std::filesystem;

namespace {

// The program itself, called as a player or a build server would; it lies beside this one.
class ProgramTest : public testing::Test {
 protected:
  // The folder's path is a member, so it is set before this body runs although it is declared
  // further down.
  ProgramTest() {
    fs::create_directories(_folder / "Small");
    fs::create_directories(_folder / "Broken");
    for (const char* pack : {"Small", "Broken"}) Write(fs::path(pack) / "Pack.yaml", "title: Small\nscenes: [Start]\n");
    Write("Small/Start.yaml", "Lamp: {}\n");
    Write("Broken/Start.yaml", "Lamp: { components: { Lihgt: {} } }\n");
  }
  ~ProgramTest() override { fs::remove_all(_folder); }

  // The stream is a temporary that closes at the end of the statement, so the file is complete
  // before a program reads it.
  void Write(const fs::path& name, const std::string& text) { std::ofstream(_folder / name) << text; }
  std::string Read(const fs::path& name) {
    // Binary mode keeps picture bytes as they are. A file that can't be opened reads as empty
    // text.
    std::ifstream file(_folder / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }

  struct Result {
    int code;
    std::string output;
  };
  // "@" is the test's own folder.
  Result Play(std::string arguments, std::string environment = "env -u DISPLAY -u WAYLAND_DISPLAY") {
    for (std::string* text : {&arguments, &environment})
      for (std::size_t at; (at = text->find('@')) != std::string::npos;) text->replace(at, 1, _folder.string());
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "Play";
    EXPECT_TRUE(fs::exists(program)) << "build it first";
    // The shell sees the whole line, so arguments may hold quotes or further commands. Errors join
    // the normal output in one pipe.
    FILE* pipe = popen((environment + " " + program.string() + " " + arguments + " 2>&1").c_str(), "r");
    std::string output;
    char part[4096];
    while (const std::size_t size = fread(part, 1, sizeof part, pipe)) output.append(part, size);
    // The output has been read to its end by now, so the program can't be stuck on a full pipe
    // while pclose waits for it.
    return {WEXITSTATUS(pclose(pipe)), output};
  }

  // The process id keeps test programs that run at the same time out of each other's folders.
  const fs::path _folder = fs::temp_directory_path() / ("program" + std::to_string(getpid()));
};

TEST_F(ProgramTest, AFaultIsOneClearLine) {
  Write("touches", "0 down 0.5 0.5\n1 poke 0.5 0.5\n");
  const struct {
    const char* arguments;
    int code;
    const char* says;
  } cases[] = {
      {"@/Nowhere", 2, "no pack \"@/Nowhere\""},
      {"@/Small", 1, "no display"},
      {"@/Small --seconds 1", 2, "--seconds goes with --no-window"},
      {"@/Small --no-window --seconds much", 2, "--seconds needs a number"},
      {"@/Small --no-window --seconds", 2, "--seconds needs a value"},
      {"@/Small --no-window --settings --seed 1", 2, "--settings needs a value"},
      {"@/Small --no-window --picture ''", 2, "--picture needs a value"},
      {"@/Small --no-window --jump", 2, "no option --jump"},
      {"@/Small --no-window --touches @/touches", 2, "touches:2:"},
      {"@/Small --no-window --scene End", 2, "no scene \"End\""},
      {"@/Broken --no-window", 1, "Start.yaml:1:23: no component `Lihgt`"},
  };
  for (const auto& [arguments, code, says] : cases) {
    const Result result = Play(arguments);
    std::string expected = says;
    if (const std::size_t at = expected.find('@'); at != std::string::npos) expected.replace(at, 1, _folder.string());
    EXPECT_EQ(result.code, code) << arguments;
    EXPECT_NE(result.output.find(expected), std::string::npos) << result.output;
    // Exactly one line break, so neither a usage text nor a second message may follow the fault.
    EXPECT_EQ(std::count(result.output.begin(), result.output.end(), '\n'), 1) << result.output;
  }
}

// In a window that SDL keeps in memory, until the player closes it in the first level. What drivers don't give back
// doesn't count.
TEST_F(ProgramTest, ProgressIsKeptWhenTheWindowCloses) {
  const std::string settings = "@/data/ZidGames/Quarnovex/settings.json";
  // The game runs in the background while the loop looks for saved progress, up to 300 times with
  // 0.1 seconds between, about half a minute. Then it is told to end, and waiting for it last
  // makes its exit code the code of the whole line.
  const Result result = Play("Content/Quarnovex 2>&1 & game=$!; for i in $(seq 300); do grep -qs PPKey_CurrentLevel " +
                                 settings + " && break; sleep 0.1; done; kill -TERM $game; wait $game",
                             "env SDL_VIDEODRIVER=offscreen XDG_DATA_HOME=@/data ASAN_OPTIONS=detect_leaks=0");
  EXPECT_EQ(result.code, 0) << result.output;
  // Read adds the folder itself, so the leading "@/" is cut off.
  EXPECT_NE(Read(settings.substr(2)).find("PPKey_CurrentLevel"), std::string::npos);
}

TEST_F(ProgramTest, ALaterSceneThatFailsEndsItWithAFailure) {
  // Door replaces the first scene, and Start keeps the misspelt component from the constructor.
  // The fault can therefore appear only after the game is running.
  Write("Broken/Pack.yaml", "title: Small\nscenes: [Door, Start]\n");
  Write("Broken/Door.yaml", "Door: { components: { FirstIn: {} } }\n");
  for (const char* arguments : {"@/Broken", "@/Broken --no-window"}) {
    const Result result =
        Play(arguments, "env SDL_VIDEODRIVER=offscreen XDG_DATA_HOME=@/data ASAN_OPTIONS=detect_leaks=0 timeout 60");
    EXPECT_EQ(result.code, 1) << arguments;
    EXPECT_NE(result.output.find("no component `Lihgt`"), std::string::npos) << result.output;
  }
}

TEST_F(ProgramTest, TheSameArgumentsGiveTheSameGame) {
  Write("touches", "0.5 down 0.5 0.2\n0.6 up 0.5 0.2\n1 down 0.5 0.3\n1.5 move 0.7 0.3\n");
  const std::string game = "Content/Quarnovex --no-window --seconds 3 --touches @/touches --seed 5";
  // The two runs differ only in the names of the files they write, so seed, touches and length are
  // the same.
  const Result first = Play(game + " --picture @/first.png --settings @/first.json");
  const Result second = Play(game + " --picture @/second.png --settings @/second.json");
  EXPECT_EQ(first.code, 0) << first.output;
  EXPECT_EQ(first.output, second.output);
  // Two missing pictures would both read as empty and compare equal, so the size is checked first.
  EXPECT_GT(Read("first.png").size(), 10'000u);
  // Compared inside EXPECT_TRUE, so that a difference doesn't print the raw picture bytes.
  EXPECT_TRUE(Read("first.png") == Read("second.png"));
  EXPECT_EQ(Read("first.json"), Read("second.json"));
}

}  // namespace
