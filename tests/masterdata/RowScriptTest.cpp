#include <gtest/gtest.h>

#include "engine/script/LuaState.h"
#include "masterdata/tables/RegisterRows.h"
#include "masterdata/tables/vorn/VornTemplate.h"

using namespace Master;

namespace {

TEST(RowScript, ScriptsReadAndChangeTheRowsOfATable) {
  RegisterRows();
  auto vorn = std::make_shared<VornTemplate>();
  vorn->Id = 12;
  vorn->Name = "Ruu";
  vorn->AutoTypeList = {"use_skill"};
  vorn->StackItemBonusList = {std::make_shared<VornTemplate::Types::StackItemBonusEntry>()};
  VornTemplate::Dict = RowDict<int32_t, VornTemplate>({vorn});

  engine::LuaState lua;
  lua.Run(R"(
    function test(vorns)
      local vorn = vorns[12]
      vorn.StackItemBonusList[0].Value = 1.5
      vorn.Rarity = #vorns + vorn.Rarity
      return vorn.Name .. vorn.AutoTypeList[0] .. tostring(vorns[13])
    end
  )",
          "rows.lua");
  EXPECT_EQ(engine::LuaState::Call(lua.Find("test"), &VornTemplate::Dict.All()),
            engine::Value("Ruuuse_skillnil"));
  EXPECT_EQ(vorn->Rarity, 1);
  EXPECT_EQ(vorn->StackItemBonusList[0]->Value, 1.5f);
}

}  // namespace
