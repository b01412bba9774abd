/*
 * Runs a ScriptMachine on Lua text written in the tests and checks what comes back to C++. Each
 * test gets a new host on a scene object, feeds it code through DoExecute and reads the outcome
 * through Eval or Shown. After their first step, coroutines go on with Frame::Run, so the number
 * of frames is part of what is checked. The reported lines and the scenes outlive a test, so the
 * fixture clears them.
 */
#include <gmock/gmock.h>

#include "engine/Engine.h"
#include "engine/frame/Frame.h"
#include "engine/scene/Scenes.h"
#include "engine/screen/Camera.h"
#include "engine/screen/Canvas.h"
#include "engine/system/Clock.h"
#include "engine/system/Files.h"
#include "engine/system/Log.h"
#include "engine/ui/BoxCollider.h"
#include "foundation/Configure.h"
#include "foundation/json/Json.h"
#include "foundation/ports/GameServer.h"
#include "foundation/ports/ScriptHooks.h"
#include "masterdata/RegisterMasterData.h"
#include "masterdata/tables/vorn/VornTemplate.h"
#include "scripting/host/RegisterScripting.h"
#include "scripting/host/ScriptMachine.h"
#include "tests/contentstore/TestStore.h"
#include "tests/support/Expect.h"
#include "tests/support/SourceFolder.h"

using engine::Value;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The comma operator runs the registrations in this order while statics are set up, before a test
// can create a host.
const bool registered = (engine::RegisterEngine(), RegisterMasterData(), RegisterScripting(), true);

// Writes down what the host reports.
class ServerLog : public GameServer {
 public:
  static inline std::vector<std::string> lines;
  void SendLog(std::string_view message, const Json& details) override {
    EXPECT_TRUE(details.is_null());
    lines.emplace_back(message);
  }
};

class ScriptMachineTest : public testing::Test {
 protected:
  ScriptMachineTest() {
    ServerLog::lines.clear();
    Configure::Parse("Dev=false");
  }
  // Clears the scenes while the port and its server still exist: a destructor's body runs before
  // the members go.
  ~ScriptMachineTest() override { engine::Scenes::Clear(); }

  // The value of an expression.
  Value Eval(const std::string& expression) {
    // Wraps the expression in a global function, replaced at each call: Eval("steps") compiles
    // `function eval() return steps end`. A plain statement would not compile after `return`, but
    // a call made just for its effect does.
    EXPECT_TRUE(host.DoExecute("function eval() return " + expression + " end", "test"))
        << expression;
    return host.Execute("eval");
  }
  // How a script sees it.
  std::string Shown(const std::string& expression) {
    // tostring gives nil and booleans a text to compare and drops all results but the first, so a
    // failed pcall shows as "false" without its message.
    return Eval("tostring(" + expression + ")").To<std::string>();
  }

  ServerLog server;
  Port<GameServer> serverPort{server};
  ScriptMachine& host = engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
};

// The wrapper of the game's own scripts.
class ScriptTasks : public ScriptMachineTest {
 protected:
  ScriptTasks() {
    const auto script = engine::Files::Read(SourceFolder() / "content/scripts/all.lua");
    host.DoExecute(*script, "all.lua");
    // Work adds its size three times but yields only twice, so the last addition and the return
    // share one step. Fail gets through its first step and breaks in the second.
    host.DoExecute(R"(
      steps = 0
      function Work(size)
        for i = 1, 3 do
          steps = steps + size
          if i < 3 then coroutine.yield() end
        end
      end
      function Fail() coroutine.yield() error("broken") end
    )",
                   "test");
  }
};

// The first step runs inside ExecuteThread, so `steps` is 10 before a frame has passed. Frames one
// and two make it 20 and 30, and the callback comes in the third, which the fourth look sees as
// "30 ended".
TEST_F(ScriptTasks, GoOnOnceAFrameAndEndInTheFrameAfterTheirLastStep) {
  int ends = 0;
  host.ExecuteThread("Work", {Value(10)}, [&] { ++ends; });
  std::vector<std::string> seen;
  for (int frame = 0; frame < 4; ++frame) {
    seen.push_back(Shown("steps") + (ends ? " ended" : ""));
    engine::Frame::Run(0.1);
  }
  EXPECT_THAT(seen, ElementsAre("10", "20", "30", "30 ended"));

  host.ExecuteThread("Missing", {}, [&] { ++ends; });
  EXPECT_EQ(ends, 2) << "who waits for a missing function must not wait for ever";
  host.ExecuteThreadWithString("steps = 1", [&] { ++ends; });
  EXPECT_EQ(Eval("steps"), Value(1));
  host.ExecuteThreadWithString("steps = = 2", [&] { ++ends; });
  EXPECT_EQ(ends, 3);
  Eval("ScriptMachine.Instance:ExecuteInCoroutine(function() steps = 7 end, nil, nil)");
  EXPECT_EQ(Eval("steps"), Value(7)) << "scripts may leave out what they do not need";
}

TEST_F(ScriptTasks, EndAlsoWhenTheyFail) {
  ExpectErrors errors;
  int ends = 0;
  host.ExecuteThread("Fail", {}, [&] { ++ends; });
  engine::Frame::Run(0.1, 3);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(errors.Count(), 1);
}

TEST_F(ScriptTasks, StreamsRunAnewForEachSubscriberAndTellOfFailures) {
  // Creating the stream runs nothing, so `steps` is still 0. Each Subscribe starts a run of its
  // own: two runs of three steps of 1 make 6.
  const auto work = ScriptMachine::ExecuteThreadWithFunctionName("Work", {Value(1)});
  EXPECT_EQ(Eval("steps"), Value(0));
  std::vector<std::string> told;
  for (int i = 0; i < 2; ++i) work.Subscribe([&] { told.push_back("done"); });
  ScriptMachine::ExecuteThreadWithFunctionName("Fail", {})
      .Subscribe([&] { told.push_back("done"); }, [&](auto) { told.push_back("failed"); });
  ScriptMachine::ExecuteThreadWithFunctionName("Missing", {}).Subscribe([&] {
    told.push_back("missing");
  });
  engine::Frame::Run(0.1, 3);
  EXPECT_EQ(Eval("steps"), Value(6));
  // Missing completes without an error and comes first although it was subscribed last. Fail
  // breaks in the first frame, and both runs of Work take until the third.
  EXPECT_THAT(told, ElementsAre("missing", "failed", "done", "done"));
}

TEST_F(ScriptTasks, SubscribersKeepTheLastValueOfAStream) {
  host.DoExecute(R"(
    function Wait()
      local waiting = ScriptMachine.Subscriber(ScriptMachine.WaitForSecondL(0.25))
      while not waiting.Finished do steps = steps + 1 coroutine.yield() end
    end
  )",
                 "test");
  host.ExecuteThread("Wait");
  engine::Frame::Run(0.1, 10);
  // Wait counts once at its start and once in each of three frames of 0.1, which together pass the
  // 0.25 seconds; the fourth frame finds Finished set.
  EXPECT_EQ(Eval("steps"), Value(4));
  EXPECT_THAT(Shown("select(2, pcall(ScriptMachine.Subscriber, 5))"),
              HasSubstr("invalid observable an integer"));
}

// A script with the language in its name goes before the plain one: all.jp wins over all, while
// enemy has no variant and loads as it is. boss is found although the request names a folder. The
// error in all.jp comes after its assignment, so the value also shows that the plain script is not
// run afterwards.
TEST_F(ScriptMachineTest, LoadsTheVariantForTheLanguageInPlaceOfAScript) {
  TestStore store;
  store.Add("all.lua.txt", "loaded = 'all'");
  store.Add("all.jp.lua.txt", "loaded = 'all.jp' error('stops here')");
  store.Add("enemy.lua.txt", "loaded = 'enemy'");
  store.Add("boss.jp.lua.txt", "loaded = 'boss.jp'");
  host.LoadFile("all.lua");
  EXPECT_TRUE(Eval("loaded").IsNone()) << "there is no store yet";
  store.Install();
  const std::pair<const char*, const char*> cases[] = {{"all.lua", "all.jp"},
                                                       {"enemy.lua", "enemy"},
                                                       {"floor/boss.lua", "boss.jp"},
                                                       {"missing.lua", "boss.jp"}};
  // The order of the cases counts: missing.lua loads nothing, so `loaded` still holds the value
  // from boss.
  for (const auto& [file, loaded] : cases) {
    Eval("ScriptMachine.Require('" + std::string(file) + "')");
    EXPECT_EQ(Eval("loaded"), Value(loaded)) << file;
  }
}

// ExecuteSafe calls a hook only between UpdateReady and StopUpdate, while Execute works at any
// time. The list {1, 2} arrives as the arguments a and b, which Lua joins to "12".
TEST_F(ScriptMachineTest, CallsHooksOnlyWhileScriptsAreReady) {
  host.DoExecute("Hooks = {} function Hooks.OnPush(a, b) return a .. b end", "test");
  ScriptHooks& hooks = Port<ScriptHooks>::Get();
  const Value asScript = "ScriptMachine.Instance:ExecuteSafe('Hooks.OnPush', {1, 2})";
  EXPECT_TRUE(hooks.ExecuteSafe("Hooks.OnPush", {1, 2}).IsNone());
  EXPECT_EQ(hooks.Execute("Hooks.OnPush", {1, 2}), Value("12"));
  EXPECT_EQ(Eval("type(" + asScript.ToText() + ")"), Value("userdata")) << "never nil";
  Eval("ScriptMachine.UpdateReady()");
  EXPECT_EQ(hooks.ExecuteSafe("Hooks.OnPush", {1, 2}), Value("12"));
  EXPECT_EQ(Eval(asScript.ToText()), Value("12"));
  EXPECT_TRUE(hooks.ExecuteSafe("Hooks.OnPop").IsNone());
  host.StopUpdate();
  EXPECT_TRUE(hooks.ExecuteSafe("Hooks.OnPush", {1, 2}).IsNone());
  EXPECT_EQ(host.Execute("Hooks.OnPush", {1, 2}), Value("12"));
}

TEST_F(ScriptMachineTest, ReportsFailedCalls) {
  host.DoExecute("Hooks = {} function Hooks.OnRequest(api) error(api) end", "test");
  ExpectErrors errors;
  EXPECT_TRUE(host.Execute("Hooks.OnRequest", {"user/get_all"}).IsNone());
  EXPECT_TRUE(host.Execute("Hooks.OnRequest", {"query/log"}).IsNone());
  EXPECT_TRUE(host.Execute("Hooks.Missing").IsNone());
  // Three calls come back empty, yet they leave two errors and a single report; the failure on
  // query/log sends none.
  EXPECT_EQ(errors.Count(), 2);
  EXPECT_THAT(ServerLog::lines, ElementsAre("func call error:Hooks.OnRequest "))
      << "the report of a report would go on for ever";
}

TEST_F(ScriptMachineTest, TracesTheCallsThatDevelopersAskFor) {
  std::vector<std::string> lines;
  const int listener = engine::Log::AddListener(
      [&](std::string_view text, auto, auto) { lines.emplace_back(text); });
  Configure::Parse(
      "Debug.LuaCallName=true\nDebug.LuaCallName.Start=Story, Hooks\n"
      "Debug.LuaCallName.Exclusion.End=Scene");
  host.DoExecute("Hooks = {} function Hooks.OnRequest() end", "test");
  // Start lists prefixes and Exclusion.End an ending: Title.Start fits no prefix, and
  // Hooks.UpdateInGameScene fits one but is left out for its ending. Story.1 is traced although it
  // does not exist, and its line says so.
  for (const char* name :
       {"Hooks.OnRequest", "Hooks.UpdateInGameScene", "Title.Start", "Story.1"}) {
    host.Execute(name);
  }
  engine::Log::Deliver();
  engine::Log::RemoveListener(listener);
  // Settings outlive the test and the fixture's constructor sets only Dev, so the tracing is
  // switched off here.
  Configure::Parse("Debug.LuaCallName=false");
  EXPECT_THAT(lines, ElementsAre("<color=lime><b>Hooks.OnRequest</b></color>",
                                 "<color=lime><b>Story.1</b></color><color=red><b> is not "
                                 "found</b></color>"));
}

TEST_F(ScriptMachineTest, ServesScripts) {
  Configure::Parse("Version=1.2.5");
  engine::SceneObject* panel = engine::SceneObject::Create("Panel");
  engine::SceneObject* row = engine::SceneObject::Create("Row", panel);
  engine::SceneObject::Create("Deep", engine::SceneObject::Create("Label", row));
  engine::SceneObject::Create("Row2", panel);
  auto vorn = std::make_shared<Master::VornTemplate>();
  vorn->Id = 12;
  vorn->Name = "Ruu";
  Master::VornTemplate::Dict = Master::RowDict<int32_t, Master::VornTemplate>({vorn});
  host.DoExecute(R"(
    token = ScriptMachine.JsonFromString('{"a":[1,2],"b":{"c":1.5,"d":"x","e":true,"f":null}}')
    function Select(path) return ScriptMachine.JsonSelect(token, path) end
  )",
                 "test");
  host.GetLua().Run("function Find(name) return ScriptMachine.FindChild(panel, name) end", "test");
  engine::LuaState::Call(Eval("function(p) panel = p end"), panel);

  // With version 1.2.5 set above, 1.2 and 1.3.0 count as ready and 1.1.9 does not. JsonSelect
  // counts list places from 0, so a[1] is 2. A whole list and a null both come back as nil, an
  // object can be indexed further, and an absent name raises an error. Find reaches Label, two
  // levels below Panel, but not Deep at three.
  const std::pair<const char*, const char*> cases[] = {
      {"ScriptMachine.IsVersionReady('1.2')", "true"},
      {"ScriptMachine.IsVersionReady(' 1.3.0')", "true"},
      {"ScriptMachine.IsVersionReady('1.1.9')", "false"},
      {"ScriptMachine.IsVersionReady('1.x')", "true"},
      {"ScriptMachine.IsVersionReady(nil)", "false"},
      {"Select('a')", "nil"},
      {"Select('a[1]')", "2"},
      {"Select('b').d", "x"},
      {"Select('b.c') + 1", "2.5"},
      {"Select('b.e')", "true"},
      {"Select('b.f')", "nil"},
      {"pcall(Select, 'b.g')", "false"},
      {"ScriptMachine.JsonSelect(ScriptMachine.JsonFromString('[5]'), '[0]')", "5"},
      {"Find('Label').name", "Label"},
      {"Find('Deep')", "nil"},
      {"ScriptMachine.FindChild(3, 'Label')", "nil"},
      {"ScriptMachine.VornTemplateDict()[12].Name", "Ruu"},
      {"ScriptMachine.GetSceneType()", "nil"},
      {"ScriptMachine.GetOs()", "android"},
      {"ScriptMachine.GetInstance() == ScriptMachine.Instance", "true"},
      {"ScriptMachine.GetLua() == ScriptMachine.Instance.luaState", "true"},
      {"ScriptMachine.ExecuteFunction(math.max, {3, 8})", "8"},
  };
  for (const auto& [expression, result] : cases) EXPECT_EQ(Shown(expression), result) << expression;

  Eval("ScriptMachine.SetActive(Find('Row2'), false)");
  EXPECT_FALSE(panel->Find("Row2")->IsActive());
}

TEST_F(ScriptMachineTest, ALockedScreenTakesNoTouches) {
  engine::Engine::Start(engine::Engine::Display::None);
  engine::SceneObject::Create("Camera")->Add<engine::Camera>();
  // Runs a frame first so that a lock or unlock just made has taken effect, then asks whether
  // anything lies under the point.
  const auto isBlocked = [] {
    engine::Frame::Run(0.1);
    return engine::Canvas::TopmostAt({3, 1100}) != nullptr;
  };
  Eval("ScriptMachine.LockScreen()");
  // Locking twice and unlocking once leaves the screen open: locks are not counted.
  Eval("ScriptMachine.LockScreen()");
  EXPECT_TRUE(isBlocked());
  EXPECT_EQ(Eval("ScriptMachine.IsScreenLock"), Value(true));
  Eval("ScriptMachine.UnlockScreen()");
  EXPECT_FALSE(isBlocked());
  EXPECT_EQ(Eval("ScriptMachine.IsScreenLock"), Value(false));
  engine::Engine::Stop();
}

}  // namespace
