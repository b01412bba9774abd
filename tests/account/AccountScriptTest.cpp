/*
 * Runs Lua against the account. The first test lets a small script read and change the player
 * through the bindings; the second loads the game's armament.lua and asks Armament what a merge
 * would do. Its rows, cards and armaments are made by hand, so that each rate can be traced. The
 * script host must exist and have run the rules before Armament is asked.
 */
#include "engine/script/LuaState.h"
#include "engine/system/Files.h"
#include "foundation/json/JsonValue.h"
#include "scripting/host/ScriptMachine.h"
#include "tests/account/AccountTest.h"
#include "tests/support/SourceFolder.h"

namespace {

using testing::ElementsAre;

using AccountScript = AccountTest;

TEST_F(AccountScript, ScriptsReadAndChangeTheAccount) {
  user.Vorns = {Vorn(7)};
  user.Pref = std::make_shared<Json>(Json{{"tips", 1}});
  engine::LuaState lua;
  lua.Run(R"(
    function test()
      local user = SingletonRepository.GetInstance("UserData")
      user.Gold = user.Gold + 1
      user.Pref.tips = user.Pref.tips + 1
      user.Vorns[0].Unopen = true
      user.Pvp.Cp = 2
      user:FindStackItemById(3).Num = 4
      assert(user.ServerNow.ticks == user.LastStaminaChangedAt.ticks)
      assert(not pcall(function() return user.SecretCode end))
      assert(user:IsVornEquiped(7) == false and user:IsVornEquiped(user.Vorns[0]) == false)
      return user.Name .. user.StaminaNow .. user.Pvp.DpNow .. user:FindStackItemById(3).Name
    end
  )",
          "account.lua");
  // The text joins the name Mira, stamina 10, dp 2 and the row name Item 3. The 2 was written
  // through Cp and is read back through DpNow. The script's own asserts also require that reading
  // SecretCode raises an error.
  EXPECT_EQ(engine::LuaState::Call(lua.Find("test")), engine::Value("Mira102Item 3"));
  EXPECT_EQ(user.Gold, 201);
  EXPECT_EQ((*user.Pref)["tips"], 2);
  EXPECT_TRUE(user.Vorns[0]->Unopen);
}

// With the game's own rules.
TEST_F(AccountScript, ScriptsSayWhatMergesWouldDo) {
  using namespace Master;
  auto& scripts = engine::SceneObject::Create("Scripts")->Add<ScriptMachine>();
  scripts.DoExecute(*engine::Files::Read(SourceFolder() / "content/scripts/armament.lua"),
                    "armament.lua");
  ArmamentTemplate::Dict =
      RowDict<int32_t, ArmamentTemplate>(Rows<ArmamentTemplate>{MakeRow<ArmamentTemplate>(
          {{"id", "1"}, {"kind", "W"}, {"max_level", "9"}, {"rarity", "2"}})});
  AbilityTemplate::Dict = RowDict<int32_t, AbilityTemplate>(Rows<AbilityTemplate>{
      MakeRow<AbilityTemplate>({{"id", "5"}, {"type", "W"}, {"max_level", "4"}}),
      MakeRow<AbilityTemplate>({{"id", "6"}, {"type", "EDGE"}, {"rarity", "1"}}),
      MakeRow<AbilityTemplate>({{"id", "7"}, {"type", "W"}})});
  // Gives a card its weapon ability by changing the row in the table, so vorns made from that card
  // afterwards carry it: card 1 has ability 5, card 2 has 6 and card 3 has 7.
  const auto card = [](int32_t id, int32_t ability) {
    auto& row = *VornTemplate::Dict.Find(id);
    row.WeaponAbilityId = ability;
    row.Rarity = 4;
  };
  card(1, 5);
  card(2, 6);
  card(3, 7);
  const auto make = [](int64_t id, int32_t level) {
    auto armament = std::make_shared<Armament>();
    armament->Id = id;
    armament->ArmId = 1;
    armament->Level = level;
    armament->SoulId0 = 5;
    return armament;
  };
  const auto base = make(1, 2);
  const auto other = make(2, 0);

  EXPECT_TRUE(Armament::GetPowerupInfo(base, other).Enable);
  EXPECT_EQ(Armament::GetPowerupInfo(base, other).Rate, 50);
  // An armament cannot be merged into itself.
  EXPECT_FALSE(Armament::GetPowerupInfo(base, base).Enable);
  other->Protected = true;  // the list shows it, greyed
  EXPECT_TRUE(Armament::GetPowerupInfo(base, other).Enable);

  // The second number of each vorn is its card, so two of the three carry ability 5, which sits in
  // the base's first slot. That slot gets 0.8 and the other three get 0.
  EXPECT_THAT(Armament::GetMergeAbilityInfo(base, {Vorn(1, 1), Vorn(2, 2), Vorn(3, 1)}),
              ElementsAre(0.8f, 0, 0, 0));

  const auto append = Armament::GetAppendAbilityInfo(base, {Vorn(2, 2), Vorn(1, 1)});
  ASSERT_NE(append.Ability, nullptr);
  EXPECT_EQ(append.Ability->Id, 6);
  EXPECT_FALSE(append.InvalidKind);
  // Each vorn adds 0.2, which makes 0.4 in total; the ability offered is 6, that of the first vorn
  // in the list.
  EXPECT_THAT(append.Probabilities, ElementsAre(0.2f, 0.2f));
  EXPECT_FLOAT_EQ(append.TotalProbability, 0.4f);
  // Ability 7 is of type W, like ability 5 that the base already has.
  EXPECT_TRUE(
      Armament::GetAppendAbilityInfo(base, {Vorn(3, 3)}).InvalidKind);  // another of its type
  EXPECT_EQ(Armament::GetAppendAbilityInfoByVorn(*Vorn(2, 2), 0).Ability->Id, 6);
  EXPECT_EQ(Armament::GetAppendAbilityInfoByVorn(*Vorn(2, 2), 1).Ability, nullptr);
}

}  // namespace
