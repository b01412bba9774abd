/*
 * Runs the game's own Lua scripts and the examples of its hooks page in a real script machine, and
 * checks what they do to messages, locks and frames. The fixture loads both into one Lua state, on
 * top of the sample scene. The last test needs no engine: it searches the sources for hook calls
 * and the page for their names.
 */
#include <filesystem>

#include "engine/script/LuaState.h"
#include "scripting/host/ScriptMachine.h"
#include "services/scripted/LuaFrameWindow.h"
#include "tests/services/screens/SampleFrames.h"
#include "tests/support/SourceFolder.h"

namespace {

std::string SourceText(const engine::Path& file) {
  return engine::Files::Read(SourceFolder() / file).value();
}

// Has the examples of the page for makers of content, and the tasks of the game's scripts.
class Scripted : public SampleFrames {
 protected:
  Scripted() {
    scripts = &engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
    scripts->GetLua().Run(SourceText("content/scripts/all.lua"), "all.lua");
    const std::string page = SourceText("content/HOOKS.md"), opener = "```lua\n";
    // Runs the blocks in the order of the page, after all.lua, so an example can build on what the
    // scripts define. The search goes on from inside the block just run; its closing fence has no
    // lua after it and is not taken for an opener.
    for (size_t at = page.find(opener); at != page.npos; at = page.find(opener, at)) {
      at += opener.size();
      scripts->GetLua().Run(page.substr(at, page.find("```", at) - at), "HOOKS.md");
    }
  }

  ScriptMachine* scripts;
};

TEST_F(Scripted, TheExamplesOfHooksDoWhatThePageSays) {
  EXPECT_EQ(scripts->Execute("Hooks.MessagePatch", {"Jelly bites."}).ToText(),
            "Jelly the Great bites.");

  Write("Common/ScreenBarrier", "object ScreenBarrier\n");
  bool isOver = false;
  // The hook runs across several frames: it still holds the lock after 0.3 seconds and has ended
  // by about 0.6, when the callback has been called.
  scripts->ExecuteThread("Hooks.OnSpecialCutin", {}, [&] { isOver = true; });
  Run(0.3);
  EXPECT_TRUE(ScriptMachine::IsScreenLock);
  Run(0.3);
  EXPECT_TRUE(isOver);
  EXPECT_FALSE(ScriptMachine::IsScreenLock);
}

TEST_F(Scripted, TheStackWaitsForAScriptedFrameAndPassesOverStepsThatItLacks) {
  Write("Countdown", R"(
object Countdown
  active: no
  Panel
  LuaFrameWindow
  LuaBehavihour
    script: Countdown
    index:
      - Curtain
  object Curtain
)");
  WindowManager::PushFrame("Countdown?seconds=1").Subscribe();
  // With one second to count, the push is still waiting at 0.8 seconds and is over by about 2.
  Run(0.8);
  EXPECT_TRUE(WindowManager::IsScreenLocked());
  Run(1.2);
  EXPECT_FALSE(WindowManager::IsScreenLocked());
  const auto* frame = engine::Scenes::FindFirst<LuaFrameWindow>();
  ASSERT_TRUE(frame);
  EXPECT_FALSE(frame->Owner().Find("Curtain")->IsActive());
}

TEST_F(Scripted, AComponentKeepsItsFirstInstanceAndRefusesCallsWithoutOne) {
  scripts->GetLua().Run(R"(
    made = 0
    Counter = {New = function() made = made + 1 return {no = made, Add = function(self, n) return self.no + n end} end}
    Broken = {New = function() return 7 end})",
                        "test");
  // Created inactive, so that the script names are set before the first activation asks for an
  // instance.
  engine::SceneObject* object = engine::SceneObject::Create("Object", nullptr, false);
  auto& counter = object->Add<LuaBehavihour>();
  auto& broken = object->Add<LuaBehavihour>();
  counter.script = "Counter";
  broken.script = "Broken";
  for (const bool active : {true, false, true}) object->SetActive(active);

  // New ran once although the object was activated twice: 1 + 10 = 11, where a second instance
  // would give 12. The field no is a number and cannot be called, and the 7 from Broken is no
  // instance at all.
  EXPECT_EQ(counter.CallMethod("Add", {10}).ToInteger(), 11);
  EXPECT_THROW(counter.CallMethod("no"), engine::Error);
  EXPECT_THROW(broken.CallMethodThread("Add"), engine::Error);
}

TEST(HooksPage, NamesEveryHookThatTheGameCalls) {
  const std::string page = SourceText("content/HOOKS.md"), opener = "\"Hooks.";
  int calls = 0;
  for (const char* library : {"foundation", "services", "scripting", "webapi", "account", "dungeon",
                              "partybattle", "startup", "dungeonscene", "home", "devtools"}) {
    // With an error code given, a library folder that is not there yields an empty walk in place
    // of an exception.
    std::error_code missing;
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(SourceFolder() / library, missing)) {
      if (file.path().extension() != ".cpp") continue;
      const std::string code = SourceText(file);
      for (size_t at = code.find(opener); at != code.npos; at = code.find(opener, at), ++calls) {
        at += opener.size();
        const std::string name = code.substr(at, code.find('"', at) - at);
        EXPECT_NE(page.find("`." + name), page.npos) << name << " of " << file;
      }
    }
  }
  // Without this the test would pass when the walk finds no hook calls at all.
  EXPECT_GT(calls, 0);
}

}  // namespace
