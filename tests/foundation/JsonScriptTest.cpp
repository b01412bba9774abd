/*
 * Hands a shared Json value to Lua functions, then looks at what they return and at what they
 * changed in it. Runaway growth must end in a ScriptError.
 */
#include <gtest/gtest.h>

#include "engine/script/LuaState.h"
#include "foundation/json/JsonValue.h"

using namespace engine;

namespace {

TEST(JsonScript, ScriptsReadWalkAndChangeJson) {
  LuaState lua;
  lua.Run(R"(
    function test(json)
      local all = json.name .. json.list[1] .. #json .. #json.list
      for key, value in pairs(json) do all = all .. key end
      for i, value in pairs(json.list) do all = all .. i .. value end
      local inner = json.inner
      for i = 1, 50 do json["more" .. i] = i end  -- moves the members
      inner.deep = {json.list[0], {x = true}}
      return all .. tostring(json.missing)
    end
  )",
          "json.lua");
  auto json = std::make_shared<Json>(Json::parse(R"({"name":"x","list":[4,5],"inner":{"a":1}})"));
  // In order: the name x, list[1] = 5 as lists count from 0, 3 members, 2 elements, the keys as
  // they stand, the pairs 0 4 and 1 5, and nil for the missing member.
  EXPECT_EQ(LuaState::Call(lua.Find("test"), json), Value("x532namelistinner0415nil"));
  // The script took inner before it added 50 members, and its later write must still arrive here.
  EXPECT_EQ((*json)["inner"].dump(), R"({"a":1,"deep":[4,{"x":true}]})");
  EXPECT_EQ((*json)["more50"], 50);
}

TEST(JsonScript, ScriptsCannotLetItGrowForEver) {
  LuaState lua;
  lua.Run(R"(
    function inwards(json) for _ = 1, 300 do json.a = {x = 1} json = json.a end end
    function outwards(json) for _ = 1, 300 do json.a = {x = json} end end
    function twice(json) for i = 1, 60 do json["x" .. i] = json end end
  )",
          "json.lua");
  // They nest ever deeper, wrap the value in itself, or copy it into itself, which doubles it with
  // each step.
  for (const char* function : {"inwards", "outwards", "twice"}) {
    EXPECT_THROW(LuaState::Call(lua.Find(function), std::make_shared<Json>(Json::object())),
                 ScriptError)
        << function;
  }
}

}  // namespace
