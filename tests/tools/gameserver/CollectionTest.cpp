// Draws, merges and the work on armaments.

#include "masterdata/tables/vorn/ActionSkill.h"
#include "tests/tools/gameserver/ServerTest.h"

namespace {

// The tests begin with a prepared account and count on what it owns, such as 1000 emeralds and a
// million gold.
class Collection : public ServerTest {
 protected:
  Collection() { server.PrepareVeteran(); }
};

TEST_F(Collection, DrawsKeepToPriceOddsAndList) {
  std::map<int32_t, int> byRarity;
  // One card opens in the far future and one has a date that cannot be read; neither may be drawn.
  server.Change([](Account&) {
    Master::VornTemplate::Dict.At(13021)->OpenAt = "2030-01-01";
    Master::VornTemplate::Dict.At(13022)->OpenAt = "soon";
  });
  for (int i = 1; i <= 20; ++i) {
    const Json drawn = game("lot/draw", {{"kind", "PREMIUM"}, {"num", 11}});
    // Eleven cards cost 50, so the twentieth draw takes the last emeralds: 1000 - 50 * 20 = 0.
    EXPECT_EQ(drawn["emerald"], 1000 - 50 * i);
    for (size_t place = 0; place < 11; ++place) {
      const int32_t card = drawn["vorns"].at(place)["card_id"];
      // The thousands digit is the rarity: 13021 / 1000 % 10 is 3.
      const int32_t rarity = card / 1000 % 10;
      EXPECT_TRUE(card % 100 < 70 && card != 13021 && card != 13022)
          << card;  // from 71 on they are feed
      EXPECT_GE(rarity, place == 10 ? 5 : 3);
      // The last card has a rarity of at least 5 by rule, so it is left out of the count, which
      // leaves 200 cards drawn by the odds.
      if (place < 10) ++byRarity[rarity];
    }
  }
  // Of 200 cards, 110 are 55 percent and 60 are 30 percent. The margins are wide because the draws
  // are random.
  EXPECT_NEAR(byRarity[3], 110, 25);
  EXPECT_NEAR(byRarity[4], 60, 22);
  EXPECT_EQ(game("lot/draw", {{"kind", "NORMAL"}, {"num", 10}})["scale"], 800);
  EXPECT_EQ(game("lot/draw", {{"kind", "TICKET1009"}, {"num", 2}})["stack_item"]["num"], 8);
  server.Change([](Account& me) { me.Role = "dev"; });
  EXPECT_EQ(game("lot/draw", {{"kind", "DUEL"}, {"num", 1}})["presents"].at(0)["vorns"].size(), 1u);
}

TEST_F(Collection, FestivalsGiveWhatTheyAnnounce) {
  const Json before = game.All();
  // Moves the server's clock on by the difference between the moment and its present time, so
  // moments must be visited from early to late.
  const auto waitFor = [&](const Json& moment) {
    const auto date = [](const Json& text) { return *DateTime::Parse(text.get<std::string>()); };
    server.PassTime(date(moment) - date(game.All()["now"]));
  };
  const int64_t base = GiveVorn(15051, 3);
  // Does 30 merges and counts those with a success rate above 1. Outside the festival fewer than 9
  // are expected, within it more.
  const auto luckyMerges = [&] {
    int count = 0;
    for (int i = 0; i < 30; ++i) {
      const Json merge = {{"base_id", base}, {"merge_ids", {GiveVorn(11011)}}};
      count += game("vorns/merge", merge)["success_rate"] > 1;
    }
    return count;
  };
  EXPECT_LT(luckyMerges(), 9);
  waitFor(before["settings"]["merge_bonus_enabled_at"]);
  EXPECT_GT(luckyMerges(), 9);
  waitFor(before["settings"]["merge_bonus_disabled_at"]);
  EXPECT_LT(luckyMerges(), 9);

  const Json feast = before["time_tables"].back();
  EXPECT_EQ(feast["key"], "costup_festa");
  waitFor(feast["enabled_at"]);
  EXPECT_GT(game.All()["cost_max"], before["cost_max"]);
}

TEST_F(Collection, AMergeGivesWhatItsPreviewShows) {
  const int64_t base = GiveVorn(15051, 3);
  const gameserver::Ids materials = {GiveVorn(15051, 2), GiveVorn(11011), GiveVorn(15071)};
  MonsterVorn::MergeInfo preview;
  int32_t expBefore = 0;
  server.Change([&](Account& me) {
    MonsterVorn& vorn = *me.OwnVorn(base);
    MonsterVorn& twin = *me.OwnVorn(materials[0]);
    // Expected below: 33 + 5 stays at 33, 30 + 5 is cut to 33, and 7 gets nothing. The luck of 2
    // comes from the twin's template.
    vorn.PlusHp = 33;  // full: the preview has a mere sum for it
    vorn.PlusAttack = 30;
    vorn.PlusDefense = 7;
    twin.PlusHp = twin.PlusAttack = 5;
    twin.Template->PlusLuck = 2;
    expBefore = vorn.Exp;
    // The preview must be taken before the merge, which uses the materials up.
    preview = MonsterVorn::GetMergeInfo(vorn, me.CopyOfParty(materials));
  });
  const Json merged = game("vorns/merge", {{"base_id", base}, {"merge_ids", materials}});
  const Json& vorn = merged["vorn"];
  EXPECT_EQ(merged["gold_after"], 1'000'000 - preview.TotalCost());
  // The preview knows nothing of the success rate, so its experience is multiplied here and cut to
  // a whole number, as the merge does.
  EXPECT_EQ(vorn["exp"], expBefore + int32_t(preview.Exp * merged["success_rate"].get<double>()));
  EXPECT_GT(vorn["level"], 3);
  EXPECT_EQ(Json({vorn["plus_hp"], vorn["plus_attack"], vorn["plus_defense"], vorn["luck"]}),
            Json({33, 33, 7, 2}));
  server.Change([&](Account& me) {
    const MonsterVorn& kept = *me.OwnVorn(base);
    // SkillExp holds just the progress within the present level, so the full levels below are
    // added: at level 3 those are levels 1 and 2.
    int32_t skillExp = kept.SkillExp;
    for (int32_t level = 1; level < kept.SkillLevel; ++level)
      skillExp += kept.Skill->GetExpMax(level);
    EXPECT_EQ(skillExp, preview.SkillExp);
    EXPECT_EQ(merged["is_skill_success"], kept.SkillLevel > 1);
    EXPECT_TRUE(me.CopyOfParty(materials).empty());
  });
}

TEST_F(Collection, ALimitBreakTakesExactlyItsMaterialsAndSetsTheirJewels) {
  const int64_t base = GiveVorn(11001, 20), doll = GiveVorn(13081), jewel = GiveVorn(14071);
  const auto merge = [&](const gameserver::Ids& ids) {
    return game.Call("vorns/merge",
                     {{"base_id", base}, {"merge_ids", ids}, {"merge_mode", "limitbreak"}});
  };
  // A doll alone, the wrong order, another doll, one material too many, and a wrong jewel. The
  // refusals must take nothing, since the same doll and jewel are used for the real merge.
  for (const gameserver::Ids& wrong : {gameserver::Ids{doll},
                                       {jewel, doll},
                                       {GiveVorn(13082), jewel},
                                       {doll, jewel, GiveVorn(11011)},
                                       {doll, GiveVorn(13071)}}) {
    EXPECT_EQ(Caller::Objection(merge(wrong)), "refused_unfit");
  }
  // The skill is set in the template, so it holds for jewels of this kind that are already owned.
  const auto setJewel = [&](int32_t skill) {
    server.Change([&](Account&) { Master::VornTemplate::Dict.At(14071)->PskillId = skill; });
  };
  setJewel(201);
  const Json broken = merge({doll, jewel})["vorn"];
  EXPECT_EQ(broken["limit_break_count"], 1);
  EXPECT_EQ(broken["limit_break_doll_count"], 1);
  EXPECT_EQ(broken["custom_soul0"], 201);

  const Json change = {{"base_id", base}, {"merge_ids", {GiveVorn(14071)}}, {"pskill_idx", 0}};
  // A jewel without a skill has nothing to give. The same request goes through once the template
  // has a skill, so the refusal has not used the jewel up.
  setJewel(0);
  EXPECT_EQ(Caller::Objection(game.Call("vorns/replace_jewel", change)), "refused_unfit");
  setJewel(301);
  const int32_t gold = server.Profile().Gold;
  const Json changed = game("vorns/replace_jewel", change);
  EXPECT_EQ(changed["vorn"]["custom_soul0"], 301);
  EXPECT_EQ(changed["vorn"]["exp"], broken["exp"]);
  EXPECT_EQ(changed["gold_after"], gold - 1000);
  EXPECT_EQ(Items(gameserver::kJewelPowder), 9);
}

TEST_F(Collection, AnArmamentGrowsAndItsAbilitiesMoveAsGems) {
  Json arm;
  // The number of tries is limited so that an arm that stops growing fails the check below. At
  // first arm is null, and its missing level is not 10 either.
  for (int tries = 0; tries < 40 && arm["level"] != 10; ++tries) {
    arm = game("armament/upgrade_arm", {{"base_id", 1}, {"merge_ids", {GiveArm(304)}}})["arm"];
  }
  ASSERT_EQ(arm["slot_num"], 1);

  // Five great vorns of one kind are sure to pass their ability on, and to raise it.
  const auto great = [&](size_t count) {
    gameserver::Ids ids;
    while (ids.size() < count) ids.push_back(GiveVorn(16061));
    return ids;
  };
  server.Change([](Account&) { Master::VornTemplate::Dict.At(16061)->WeaponAbilityId = 111; });
  arm = game("armament/append_soul_by_vorn", {{"base_id", 1},
                                              {"add_id", GiveVorn(16061)},
                                              {"merge_ids", great(4)},
                                              {"slot_idx", 1}})["arm"];
  EXPECT_EQ(arm["soul_id1"], 111);
  EXPECT_EQ(game("armament/upgrade_soul",
                 {{"base_id", 1}, {"merge_ids", great(2)}})["arm"]["soul_level1"],
            2);
  // Five are left, so the vorns handed in for both steps above are gone.
  EXPECT_EQ(game.All()["vorns"].size(), 5u);
  const Json idle = {{"base_id", 1}, {"merge_ids", {GiveVorn(15071)}}};
  EXPECT_EQ(Caller::Objection(game.Call("armament/upgrade_soul", idle)), "refused_unfit");
  EXPECT_EQ(game.All()["vorns"].size(), 6u) << "who has nothing to teach stays";

  const Json removal = game("armament/remove_soul", {{"base_id", 1}, {"slot_idx", 1}});
  EXPECT_EQ(removal["arm"]["soul_id1"], 0);
  EXPECT_EQ(removal["material"]["arm_id"], 202);
  EXPECT_EQ(Items(Armament::kRemovalMaterial), 9);
  // The gem is refused by arm 2 and then fits a new arm. Just base_id changes between the calls,
  // so the refusal must leave the gem in place.
  Json setting = {{"base_id", 2}, {"add_id", removal["material"]["id"]}, {"slot_idx", 0}};
  EXPECT_EQ(Caller::Objection(game.Call("armament/append_soul_by_material", setting)),
            "refused_unfit");
  setting["base_id"] = GiveArm(3);
  // The ability was raised to level 2 before its removal, and the gem has kept that level.
  EXPECT_EQ(game("armament/append_soul_by_material", setting)["arm"]["soul_level0"], 2);
  EXPECT_EQ(game("armament/sell", {{"ids", {setting["base_id"]}}})["gold"], 1'000'300);
  EXPECT_EQ(game.All()["armaments"].size(), 2u);
}

}  // namespace
