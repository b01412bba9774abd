/*
 * Checks how vorns, armaments and carried items change the numbers that a fight uses. The cases
 * set up vorns, gear, a bag or enemies through the fixture and then read the results from m,
 * player or Team. What items add shows in player.adjust after m.calcEquipPlayer(), so those cases
 * recalculate after they change the bag.
 */
#include "dungeon/combat/PlayerElementInfo.h"
#include "foundation/json/Json.h"
#include "tests/dungeon/player/PlayerTest.h"

namespace RogueLib {
namespace {

using Team = Master::PlayerElementInfo;

class PlayerStats : public PlayerTest {
 protected:
  static Vorn Of(const char* element) {
    const Vorn vorn = TestContent::PlainVorn();
    vorn->Template->Property = element;
    return vorn;
  }
  // The count in rows_ makes each code new, so two items with the same property stay two rows of
  // the content. The result serves as the key for BagSlot and as the folderNo of things put
  // inside.
  int CarryWith(const std::string& property, const char* type = "potion", int folderNo = 0) {
    const std::string code = "P" + std::to_string(++rows_);
    run.content->NewItem(code, type, R"({"property":{)" + property + "}}");
    return Carry(code, 5, folderNo);
  }
  int AttackOfItems() {
    m.calcEquipPlayer();
    return player.adjust.attackItem;
  }

  int rows_ = 0;
};

TEST_F(PlayerStats, ElementsOfVornsAndShieldsGiveResistances) {
  Begin({Of("FIRE"), Of("FIRE"), Of("LIGHT")});
  Wear(ArmKind::Shield, 0, "FIRE");
  Wear(ArmKind::Weapon, 0, "LIGHT");
  const Team team = Team::Create();
  EXPECT_THAT((std::array{team.fire, team.water, team.tree, team.light, team.dark}),
              ElementsAre(0, -27, 27, 0, 11));
  EXPECT_EQ(team.vorn_attack2, 64);
  EXPECT_EQ(team.vorn_defense2, 68);
  // WATER stands at -27, and the 73 percent that are left become the divisor: 1 / 0.73.
  EXPECT_FLOAT_EQ(m.Power().resistance[static_cast<int>(ELEMENT::TYPE::WATER)], 1 / 0.73f);
  EXPECT_EQ(m.Power().weaponElement, ELEMENT::TYPE::LIGHT);
}

TEST_F(PlayerStats, AbilitiesCountForTheVornsThatTheyName) {
  using enum Abilities::Special;
  const Vorn dragon = Of("FIRE");
  dragon->Template->AttributeList = {"dragon"};
  Begin({dragon});
  Wear(ArmKind::Weapon, ATTACK_UP, Abilities::Param::ALL, 10);
  Wear(ArmKind::Weapon, ATTACK_UP, Abilities::Param::DRAGON, 15);
  Wear(ArmKind::Shield, ATTACK_UP, Abilities::Param::ALL, 50);
  Wear(ArmKind::Shield, DEFENSE_UP_ABS, Abilities::Param::FIRE, 7);
  // The dragon gets 10 from ALL and 15 from DRAGON, added up to 1.25; the other vorn gets the 10.
  // The 50 on the shield raises no attack.
  const auto vorns = m.Power().vorns;
  EXPECT_FLOAT_EQ(vorns[0]->attackFactor, 1.25f);
  EXPECT_FLOAT_EQ(vorns[1]->attackFactor, 1.1f);
  EXPECT_EQ(vorns[0]->defensePlus, 7);
  EXPECT_EQ(vorns[1]->defensePlus, 0);

  const auto worn = player.equippedArmament.back();
  EXPECT_TRUE(Team::FindArmamentId(Json::array({worn.armament->ArmId})));
  EXPECT_FALSE(Team::FindArmamentId(Json::array({worn.armament->ArmId, 1})));
}

TEST_F(PlayerStats, VornsRaiseCriticalsAndAmbushes) {
  Begin({With("STATUS", "CRITICAL", 95), With("ATTACK", "SURPRISE", 30),
         With("ATTACK", "SURPRISE", 50)});
  int damage = 7;
  EXPECT_TRUE(m.IfAttackCriticalHit(damage, 0));
  EXPECT_EQ(damage, 14);
  EXPECT_EQ(run.TakeDraws(), 0);
  const EnemyClass& enemy = PutVictim(run.Near(1, 0));
  EXPECT_EQ(m.VornDirectAttackCorrection(100, enemy, false), 100);
  // The two SURPRISE vorns add up: 100 + 30 + 50 percent of 100 is 180.
  EXPECT_EQ(m.VornDirectAttackCorrection(100, enemy, true), 180);
  EXPECT_EQ(m.VornSlingAttackCorrection(100, enemy, true), 100);
}

TEST_F(PlayerStats, ItemsCountWhereTheyLie) {
  const std::string charm = R"("have_status":true,"status":{"attack":3},"folder_status_rate":0.5)";
  const std::string gem = R"("folder_status":[{"folder_status_tag":"ring","status":{"attack":100}},
                                              {"status":{"attack":1000}}])";
  CarryWith(charm);
  EXPECT_EQ(AttackOfItems(), 0);
  SwitchOn("ITEM.PROPERTY.STATUS");
  EXPECT_EQ(AttackOfItems(), 3);

  const int sword = CarryWith(R"("equip_status":true,"status":{"attack":20})");
  const int ring = CarryWith(R"("tag":"ring")", "folder");
  CarryWith(gem);
  EXPECT_EQ(AttackOfItems(), 3);
  m.BagSlot(sword)->isEquipmentBit = 1;
  CarryWith(charm, "potion", ring);
  CarryWith(gem, "potion", ring);
  // The loose charm gives 3 and the worn sword 20. In the ring the charm gives half of 3, cut to
  // 1, and the gem the 100 tagged for that folder: 3 + 20 + 1 + 100 = 124.
  EXPECT_EQ(AttackOfItems(), 124);

  const int sack = CarryWith(
      R"("have_status":true,"folder_status_count":0,"in_item_status_count":true,"status":{"attack":2})",
      "folder");
  for (int i = 0; i < 3; ++i) CarryWith(gem, "potion", sack);
  // The sack's attack of 2 counts for each of its three gems, and the gems themselves add nothing:
  // 124 + 6 = 130.
  EXPECT_EQ(AttackOfItems(), 130);
}

TEST_F(PlayerStats, SomeThingsOfTheContentHelpByBeingCarried) {
  SwitchOn("ITEM.PROPERTY.STATUS");
  Carry("A01"), Carry("A02"), Carry("C01");
  EXPECT_EQ(AttackOfItems(), 12);
  EXPECT_EQ(player.adjust.defenseItem, 12);
  Carry("C01", 1, Carry("F01", 3));
  const int jar = Carry("F04", 3);
  EXPECT_EQ(AttackOfItems(), 12);
  EXPECT_EQ(player.adjust.defenseItem, 27);
  EXPECT_FALSE(player.IsItemEye());
  m.ExecuteFolderAction("new_stage");
  EXPECT_TRUE(player.IsItemEye() && m.BagSlot(jar));
}

TEST_F(PlayerStats, FactorsOfItemsAddUpAndNeverDivideByZero) {
  SwitchOn("ITEM.PROPERTY.STATUS");
  CarryWith(R"("have_status":true,"status":{"attack":"much",
               "element":{"attack":[1.125,1.375,1.5,"x",9],"defense":[1,0.5]}})");
  CarryWith(R"("have_status":true,"status":{"element":{"attack":[1,1,1.5],"defense":[1,0.5,2]}})");
  EXPECT_EQ(AttackOfItems(), 0);
  // Shares add up in percent: 100 + 50 + 50 = 200. Halves go to the even number, 112.5 to 112 and
  // 137.5 to 138. In the defense, 0.5 twice would leave 0, and 100 stands instead.
  EXPECT_THAT(player.elementAttack, ElementsAre(112, 138, 200, 100, 100, 100, 100, 100));
  EXPECT_THAT(m.Power().elementDefense, ElementsAre(100, 100, 200, 100, 100, 100));

  Team team;
  team.fire = -100;
  EXPECT_EQ(team.DamageFactor(ELEMENT::TYPE::FIRE), 1);
}

TEST_F(PlayerStats, NightEyesExposeWhatHides) {
  EnemyClass &mimic = PutVictim(run.Near(2, 0), "TRAPGOLD"), &ghost = PutVictim(run.Near(0, 2));
  mimic.sleepRateCount = ghost.invisibleRateCount = 127;
  // The second round must add no message, since both are exposed by then.
  for (int i = 0; i < 2; ++i) {
    m.ActuateVIEWINVISIBLE();
    m.ActuateVIEWMIMIC("Owl", "Stare");
  }
  EXPECT_THAT(Told(),
              ElementsAre(Message::InvisibleExposed, Message::SoulInvoked, Message::MimicExposed));
  EXPECT_TRUE(mimic.DoNotSleep() && !ghost.IsInvisible());
}

}  // namespace
}  // namespace RogueLib
