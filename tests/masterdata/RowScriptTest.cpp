/*
 * Lets Lua scripts work on rows made in C++, then checks what they return and what they changed.
 * The fixture registers the row types once, before any script runs. Rows reach a script as
 * arguments, or through the Instance of a component in the scene.
 */
#include <gtest/gtest.h>

#include "engine/script/LuaState.h"
#include "masterdata/RegisterMasterData.h"
#include "masterdata/formats/StageDataManager.h"
#include "masterdata/formats/StringManager.h"
#include "masterdata/tables/vorn/PassiveSkill.h"
#include "masterdata/tables/vorn/VornTemplate.h"

using namespace Master;

namespace {

class RowScript : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterMasterData(); }
};

TEST_F(RowScript, ScriptsReadAndChangeTheRowsOfATable) {
  auto vorn = std::make_shared<VornTemplate>();
  vorn->Id = 12;
  vorn->Name = "Ruu";
  vorn->AutoTypeList = {"use_skill"};
  vorn->StackItemBonusList = {std::make_shared<VornTemplate::Types::StackItemBonusEntry>()};
  VornTemplate::Dict = RowDict<int32_t, VornTemplate>({vorn});

  const auto skill = std::make_shared<PassiveSkill>();

  engine::LuaState lua;
  // Lists count from 0, while 12 and 13 are keys of the table. A missing key gives nil, which ends
  // the result. One row plus a Rarity of 0 makes 1, shown as N.
  lua.Run(R"(
    function test(vorns, skill)
      local vorn = vorns[12]
      vorn.StackItemBonusList[0].Value = 1.5
      vorn.Rarity = #vorns + vorn.Rarity
      skill:SetPow(100)
      return vorn.RarityString .. vorn.Name .. vorn.AutoTypeList[0] .. tostring(vorns[13])
    end
  )",
          "rows.lua");
  EXPECT_EQ(engine::LuaState::Call(lua.Find("test"), &VornTemplate::Dict.All(), skill),
            engine::Value("NRuuuse_skillnil"));
  EXPECT_EQ(vorn->Rarity, 1);
  EXPECT_EQ(skill->Pow, 100);
  EXPECT_EQ(vorn->StackItemBonusList[0]->Value, 1.5f);
}

TEST_F(RowScript, ScriptsReachStagesAndTexts) {
  auto& stages = engine::SceneObject::Create("Stages")->Add<StageDataManager>();
  auto area = std::make_shared<AreaData>();
  area->Id = 3;
  area->Name = "Cave";
  stages.areas = {area};
  stages.areaDataDict = RowDict<int32_t, AreaData>(stages.areas);

  engine::LuaState lua;
  lua.Run(R"(
    function test()
      local stages = StageDataManager.Instance
      return stages.areaDataDict[3].Name .. #stages.areas .. StringManager.T("code", 1, "a")
          .. StringManager.EditMessage("", '{"0":"b"}')
    end
  )",
          "stages.lua");
  EXPECT_EQ(engine::LuaState::Call(lua.Find("test")), engine::Value("Cave1code {1,a}b"));
  // Removed at once, so that Instance does not lead later tests to this component.
  stages.Owner().DestroyNow();
}

}  // namespace
