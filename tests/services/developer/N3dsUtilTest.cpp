/*
 * Prints registered objects and the state of the memory to the log, gathers the text with a
 * listener and looks for the expected parts in it.
 */
#include <gmock/gmock.h>

#include "engine/object/Registry.h"
#include "engine/object/SceneObject.h"
#include "engine/system/Log.h"
#include "foundation/DebugBuild.h"
#include "services/developer/N3dsUtil.h"

namespace {

struct Prize {
  explicit Prize(int amount = 3) : amount(amount) {}
  int amount;
  std::string name = "Gem";
  engine::Ref<engine::SceneObject> icon;
  // Registered like the other fields, yet expected to be left out of the log because of its name.
  int Template = 0;
};

TEST(N3dsUtilTest, LogsTheFieldsOfAllElements) {
  if (!kDebugBuild) GTEST_SKIP() << "players' builds log nothing";
  engine::Registry::Class<Prize>("N3dsUtilTest.Prize")
      .Fields<&Prize::amount, &Prize::name, &Prize::icon, &Prize::Template>();
  std::string log;
  const int listener = engine::Log::AddListener(
      [&](std::string_view text, std::string_view, engine::LogKind) { log += text; });
  N3dsUtil::Debug::DebugPrintObjectVars(std::vector<Prize>{Prize(), Prize(7)});
  N3dsUtil::Debug::DebugPrintObjectVars({});
  N3dsUtil::Debug::PrintMemoryState("boot");
  // Hands the listener what was logged, so it has to come before the listener is removed.
  engine::Log::Deliver();
  engine::Log::RemoveListener(listener);
  // The null reference has a line of its own form, without the "v::" of the plain values.
  for (const char* part :
       {"type N3dsUtilTest.Prize", "  v::amount:3\n  v::name:Gem\nicon: is null\n",
        "  v::amount:7\n", "DebugPrintObjectVars::object is null"}) {
    EXPECT_THAT(log, testing::HasSubstr(part));
  }
  EXPECT_THAT(log, testing::Not(testing::HasSubstr("Template")));
  EXPECT_THAT(log, testing::ContainsRegex("\\[boot\\][0-9]+K[0-9]+K"));
}

}  // namespace
