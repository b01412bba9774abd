// Makes a test of every road in the Lua files of this folder.

#include <cstdio>
#include <cstdlib>
#include <regex>

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/RegisterGame.h"
#include "engine/script/LuaState.h"
#include "engine/system/Files.h"
#include "engine/system/GeneralRandom.h"
#include "engine/system/Log.h"
#include "tests/roads/TestPlayer.h"
#include "tests/support/Environment.h"
#include "tests/support/SourceFolder.h"

namespace {

using engine::Files;

engine::Path RoadFolder() { return SourceFolder() / "tests" / "roads"; }

// With the settings and everything else that players get.
const engine::Path programFolder = Files::ProgramFolder();

class Road : public testing::Test {
 public:
  Road(engine::Path file, std::string name, std::string language)
      : file_(std::move(file)), name_(std::move(name)), language_(std::move(language)) {}

  // Settings, windows, time: a game leaves much behind. So each road begins in a process that has
  // played none, but a single one stays in this process, where a debugger sees it.
  void TestBody() override {
    if (testing::UnitTest::GetInstance()->test_to_run_count() == 1) return Play();
    std::fflush(nullptr);
    const pid_t game = fork();
    if (game == 0) PlayAndExit();
    int status = 0;
    ASSERT_EQ(waitpid(game, &status, 0), game) << "there is no process to play in";
    EXPECT_EQ(status, 0) << "the road has failed, as told above";
  }

 private:
  [[noreturn]] void PlayAndExit() {
    try {
      Play();
    } catch (const std::exception& error) {
      ADD_FAILURE() << error.what();
    }
    engine::Log::Deliver();
    std::fflush(nullptr);
    _exit(HasFailure());
  }

  void Play() {
    Files::SetFolders(Files::PersistentFolder(), Files::CacheFolder(), programFolder);
    RegisterGame();
    // The game's chance and the server's: a road goes the same way each time.
    engine::GeneralRandom::SetSeed(FromEnvironment("ROAD_SEED", 1) + Company::IsSecondGame());
    engine::LuaState lua;
    TestPlayer player(language_);
    player.OfferTo(lua);
    for (const engine::Path& steps : Files::List(RoadFolder() / "steps")) Load(lua, steps);
    Load(lua, file_);
    if (Company::IsSecondGame()) return Company::Obey(lua);
    engine::LuaState::Call(lua.Find("Roads." + name_));
    if (lua.HasFunction("Player.Finish")) engine::LuaState::Call(lua.Find("Player.Finish"));
  }

  static void Load(engine::LuaState& lua, const engine::Path& file) {
    lua.Run(Files::Read(file).value(), file.filename().string());
  }

  engine::Path file_;
  std::string name_, language_;
};

bool RegisterRoads() {
  // Another folder is for roads that are only tried.
  const char* other = std::getenv("TAVROLIN_ROADS");
  const std::regex heading(R"(\nfunction Roads\.(\w+)\(\)(?: -- in (both languages|Japanese))?)");
  for (const engine::Path& file : Files::List(other ? other : RoadFolder())) {
    if (file.extension() != ".lua") continue;
    const std::string text = "\n" + Files::Read(file).value();
    for (std::sregex_iterator road(text.begin(), text.end(), heading), end; road != end; ++road) {
      const std::string name = road->str(1);
      const auto add = [&](const std::string& title, const char* language) {
        testing::RegisterTest(file.stem().c_str(), title.c_str(), nullptr, nullptr, file.c_str(), 1,
                              [=]() -> Road* { return new Road(file, name, language); });
      };
      if (road->str(2) != "Japanese") add(name, "en");
      if ((*road)[2].matched) add(name + "InJapanese", "jp");
    }
  }
  return true;
}

const bool areRoadsRegistered = RegisterRoads();

}  // namespace
