/*
 * Checks how armaments and their abilities present themselves and how they stand in the player's
 * equipment sets. The fixture replaces the static template tables with four armament rows and one
 * ability row, which the armaments and abilities under test reach by id. The table-driven tests
 * build an armament, set its souls and compare what it derives from kind, level and souls. The
 * last test goes through the account instead, where sets of ids are resolved against the armaments
 * the user owns and saved to a recording server.
 */
#include "tests/account/AccountTest.h"

namespace {

using testing::ElementsAre;
using testing::SizeIs;
using Status = Ability::StatusInfo;

class ArmamentTest : public AccountTest {
 protected:
  ArmamentTest() {
    using namespace Master;
    // The letter serves as both name and kind, so the names expected below also tell which kind a
    // row tests. Level 9 is the top for all four.
    const auto kind = [](const char* id, const char* letter) {
      return MakeRow<ArmamentTemplate>(
          {{"id", id}, {"name", letter}, {"kind", letter}, {"max_level", "9"}});
    };
    ArmamentTemplate::Dict = RowDict<int32_t, ArmamentTemplate>(
        Rows<ArmamentTemplate>{kind("1", "W"), kind("2", "S"), kind("3", "M"), kind("4", "D")});
    AbilityTemplate::Dict = RowDict<int32_t, AbilityTemplate>(
        Rows<AbilityTemplate>{MakeRow<AbilityTemplate>({{"id", "5"},
                                                        {"name", "Edge"},
                                                        {"type", "W"},
                                                        {"max_level", "4"},
                                                        {"base_num", "1"},
                                                        {"max_num", "2"}})});
  }

  // Ids are 20 plus the kind, so Make(1, ...) has Id 21 and two calls with one kind give two
  // records of the same armament.
  static Armament Make(int32_t kind, int32_t level) {
    Armament armament;
    armament.Id = 20 + kind;
    armament.ArmId = kind;
    armament.Level = level;
    armament.FixedAttack = 100;
    armament.FixedDefense = 200;
    return armament;
  }
};

TEST_F(ArmamentTest, OpensItsSlotsOneByOne) {
  // For kind 1 with one opened slot, the third place is Sealed at level 5 but None at the top
  // level 9. A soul of 0 in a place that is open gives Blank, as the last row shows for the very
  // first place.
  const struct {
    int32_t kind, level, slotNum;
    std::vector<int32_t> souls;
    std::array<Status, 4> slots;
  } cases[] = {
      {1, 5, 1, {5, 5}, {Status::Native, Status::Normal, Status::Sealed, Status::None}},
      {1, 9, 1, {5, 5}, {Status::Native, Status::Normal, Status::None, Status::None}},
      {2, 5, 3, {5, 0}, {Status::Native, Status::Blank, Status::Blank, Status::Blank}},
      {3, 0, 0, {5, 5}, {Status::Native, Status::None, Status::None, Status::None}},
      {1, 9, 0, {0, 0}, {Status::Blank, Status::None, Status::None, Status::None}},
  };
  for (const auto& [kind, level, slotNum, souls, slots] : cases) {
    Armament armament = Make(kind, level);
    armament.SlotNum = slotNum;
    armament.SoulId0 = souls[0];
    armament.SoulId1 = souls[1];
    // AbilitiesWithEmpty has to yield four entries whatever the kind, because this array has a
    // fixed size and starts without values.
    std::array<Status, 4> found;
    std::ranges::transform(armament.AbilitiesWithEmpty(), found.begin(), &Ability::Status);
    EXPECT_EQ(found, slots) << kind << " " << level << " " << slotNum;
    EXPECT_EQ(armament.BlankSlotNum(), std::ranges::count(slots, Status::Blank));
  }
}

TEST_F(ArmamentTest, IsWhatItsKindSays) {
  // W adds its level to the fixed attack, 100 + 5 = 105, and reports that as its status, while S
  // reports its defense. M takes its name from its soul, ability 5 at level 2. The level suffix is
  // absent at 0 and coloured at the top level.
  const struct {
    int32_t kind, level, attack, defense;
    const char *name, *status, *icon;
  } cases[] = {{1, 5, 105, 200, "W+5", "105", "pvp_statusicon_total_attack"},
               {1, 9, 109, 200, "W[FFE000]+9", "109", "pvp_statusicon_total_attack"},
               {2, 0, 100, 200, "S", "200", "pvp_statusicon_total_defense"},
               {3, 0, 100, 200, "EdgeLv2", "", "pvp_statusicon_total_attack"},
               {4, 0, 100, 200, "D", "", ""}};
  for (const auto& [kind, level, attack, defense, name, status, icon] : cases) {
    Armament armament = Make(kind, level);
    armament.SoulId0 = 5;
    armament.SoulLevel0 = 2;
    EXPECT_EQ(armament.Attack(), attack) << name;
    EXPECT_EQ(armament.Defense(), defense) << name;
    EXPECT_EQ(armament.GetNameWithLevel(), name);
    EXPECT_EQ(armament.StatusStr(), status) << name;
    EXPECT_EQ(armament.StatusIcon(), icon) << name;
  }
}

TEST_F(ArmamentTest, AbilitiesGrow) {
  // The value agrees with a straight line from base_num to max_num over max_level: 1 + (2 - 1) * 1
  // / 4 = 1.25.
  EXPECT_EQ((Ability{5, 1}).Num(), 1.25f);
  EXPECT_EQ((Ability{5, 1}).NameWithLevel(), "Edge Lv1");
  EXPECT_EQ((Ability{5, 4}).NameWithLevel(), "Edge [FFA000]Lv4");
  EXPECT_EQ(Ability().NameWithLevel(), "");
}

TEST_F(ArmamentTest, StandsInSets) {
  const auto sword = std::make_shared<Armament>(Make(1, 0));
  user.Armaments = {sword};
  user.UserArms = UserArmament(
      {{"equip_arms", {{21, 0}, {0, 12}}}, {"current_equip_arm_set", 1}, {"armament_box", 9}});
  EXPECT_THAT(Ids(user.UserArms.GetArmamentSet(0)), ElementsAre(21, 0));
  // Armament 12 is in the set but not among the user's armaments, so its place resolves to null,
  // which Ids shows as 0.
  EXPECT_THAT(Ids(user.UserArms.GetCurrentArmamentSet()), ElementsAre(0, 0));
  // The sword is in set 0 while set 1 is current, so being equipped does not depend on the current
  // set.
  EXPECT_TRUE(user.UserArms.IsEquip(*sword));

  user.UserArms.UpdateArmament(std::make_shared<Armament>(Make(2, 0)));
  // Same Id 21 as the sword: the record is replaced, not added, and still stands before 22.
  user.UserArms.UpdateArmament(std::make_shared<Armament>(Make(1, 4)));
  EXPECT_THAT(Ids(user.Armaments), ElementsAre(21, 22));
  EXPECT_EQ(user.Armaments[0]->Level, 4);

  // Nothing is sent until someone subscribes, and the ids are read at that moment, so the change
  // to set 1 made in between is part of the request.
  const auto saving = user.UserArms.SaveEquipSet();
  EXPECT_THAT(GetServer().calls, SizeIs(0));
  user.UserArms.EquipArmIds[1] = {0, 22};
  saving.Subscribe();
  EXPECT_THAT(GetServer().calls,
              ElementsAre("user/set_equip_armaments "
                          R"({"ids":[[21,0],[0,22]],"current_equip_arm_set":1})"));
  EXPECT_THROW(UserArmament{Json::object()}, JsonError);
}

}  // namespace
