// The calls that change one thing of an account, or only look at it.

#include "tests/tools/gameserver/ServerTest.h"

namespace {

using gameserver::Ids;

class SmallCalls : public ServerTest {
 protected:
  // Runs after the restart in the base class, so the account is written by the server that the
  // tests then use.
  SmallCalls() { server.PrepareVeteran(); }
};

TEST_F(SmallCalls, AnEmeraldBuysRoomOrDuelPoints) {
  // With no duel points left there is something to restore; the emerald would otherwise be
  // refused.
  server.Change([](Account& me) { me.Dp = {0, me.world.now}; });
  const gameserver::Profile before = server.Profile();
  EXPECT_EQ(game("user/extent_vorn_box")["vorn_box"], before.VornBox + 5);
  EXPECT_EQ(game("user/extent_armament_box")["armament_box"], before.ArmamentBox + 5);
  // Each of the three calls costs one emerald, hence 3 less after the last.
  EXPECT_EQ(game("user/restore_dp")["emerald"], before.Emerald - 3);

  const gameserver::Profile after = server.Profile();
  EXPECT_EQ(after.VornBox + after.ArmamentBox, before.VornBox + before.ArmamentBox + 10);
  EXPECT_GT(after.Dp.Value, 0);
  // The clock stands still, so the points restored above are still full and a second emerald is
  // refused.
  EXPECT_EQ(Caller::Objection(game.Call("user/restore_dp")), "refused_already_full");
}

TEST_F(SmallCalls, ChoicesOutlastARestart) {
  const int64_t vorn = GiveVorn(11011);
  // One set only, while the next two lists fill all kSets; the same vorn may stand in several
  // sets, and 0 is an empty place.
  const std::vector<Ids> threes = {{vorn, 1, 0}};
  const std::vector<Ids> fives(Account::kSets, {vorn, 0, 0, 0, 0});
  const std::vector<Ids> bareHands(Account::kSets, {0, 0});
  // A full-width space in front and a plain one behind; both are gone from the name that is read
  // back.
  game("user/set_name", {{"name", "　ルカ "}});
  game("user/save_pref", {{"pref", {{"volume", 3}}}});
  game("user/set_equip_vorns", {{"ids", threes}, {"current_equip_vorn_set", 0}});
  game("user/set_friend_party", {{"ids", threes}, {"current_party", 0}});
  game("pvp/set_parties", {{"ids", fives}, {"current_party", 1}, {"current_solo_duel_party", 4}});
  game("user/set_equip_armaments", {{"ids", bareHands}, {"current_equip_arm_set", 2}});
  // Only what was written to the accounts folder gets over this, so the checks below read stored
  // values.
  server.Restart();

  const gameserver::Profile me = server.Profile();
  EXPECT_EQ(me.Name, "ルカ");
  EXPECT_EQ(me.Pref, Json({{"volume", 3}}));
  // The two sets that were not sent are filled up with empty places, whereas the friend parties
  // below stay at the one that was sent.
  EXPECT_EQ(me.VornSets.Slots, std::vector<Ids>({threes[0], {0, 0, 0}, {0, 0, 0}}));
  EXPECT_EQ(me.FriendParties.Slots, threes);
  EXPECT_EQ(me.Parties.Slots, fives);
  EXPECT_EQ(me.ArmamentSets.Slots, bareHands);
  // The two choices of pvp/set_parties part here: 1 is the current party and 4 goes to TowerParty.
  EXPECT_EQ(Ids({me.Parties.Current, me.TowerParty, me.ArmamentSets.Current}), Ids({1, 4, 2}));
}

TEST_F(SmallCalls, AVornOfAPresentIsSoldOnceItIsUnlocked) {
  int64_t present = 0;
  server.Change([&](Account& me) {
    // With no gold to begin with, any gold after the sale comes from the sale.
    me.Gold = 0;
    present = me.Send(gameserver::Reward().AddCard(15051), "level", "2", "")->Id;
  });
  const Json vorn = game("presents/read_and_draw", {{"id", present}})["vorns"].at(0);
  EXPECT_EQ(vorn["card_id"], 15051);
  // This call has a new transaction id, so it is no repeat that gets the old answer: the present
  // itself is used up.
  EXPECT_NE(Caller::Objection(game.Call("presents/read_and_draw", {{"id", present}})), "");

  const Json sale = {{"ids", Json::array({vorn["id"]})}};
  game("vorns/protect", {{"id", vorn["id"]}, {"value", true}});
  EXPECT_EQ(Caller::Objection(game.Call("vorns/sell", sale)), "refused_in_use");
  game("vorns/protect", {{"id", vorn["id"]}, {"value", false}});
  EXPECT_GT(game("vorns/sell", sale)["gold"], 0);
  // Again a new transaction: the vorn is gone, so the refusal is now about owning it and no longer
  // about its protection.
  EXPECT_EQ(Caller::Objection(game.Call("vorns/sell", sale)), "refused_not_owned");
}

TEST_F(SmallCalls, TheSoulsOfARunCountOnce) {
  // This changes the tables of the running server and not the account, so it holds for the later
  // calls too.
  server.Change(
      [](Account& me) { me.world.tables.dungeons.Find(1)->area.lock()->Kind += "_HELL"; });
  // Each round is a new run. Its first report counts and the 999 after it does not, so the total
  // is 40 + 25 = 65.
  for (const int souls : {40, 25}) {
    server.Change([](Account& me) { me.Run = gameserver::DungeonRun{.DungeonId = 1}; });
    game("event/ruzudud/update", {{"soul", souls}});
    game("event/ruzudud/update", {{"soul", 999}});
  }
  // Still within the second run, whose souls are counted already; the call only reads the total.
  EXPECT_EQ(game("event/ruzudud/update", {{"soul", 0}})["total_soul"], 65);
  server.Change([](Account& me) {  // a clear whose answer was lost, and is reported again
    me.Run.reset();
    // With no run but a last result, the report belongs to a run that is over, and the 25 are not
    // added again.
    me.LastResult.emplace();
  });
  EXPECT_EQ(game("event/ruzudud/update", {{"soul", 25}})["total_soul"], 65);
  server.Change([](Account& me) {  // its event has been taken out
    me.Run = gameserver::DungeonRun{.DungeonId = 4};
    me.world.tables.dungeons.At(4)->area.reset();
  });
  // A new run counts even though its dungeon has lost its area: 65 + 5 = 70.
  EXPECT_EQ(game("event/ruzudud/update", {{"soul", 5}})["total_soul"], 70);
  // Three runs were counted, with 40, 25 and 5 souls; the best is 40 because no 999 was taken.
  EXPECT_EQ(server.Profile().Trophy.Ruzudud.NumClear, 3);
  EXPECT_EQ(server.Profile().Trophy.Ruzudud.MaxSoul, 40);
  // A vorn that a monster leaves would count as offered.
  EXPECT_EQ(game("game/start", {{"dungeon_id", 1}})["drop_vorns"], Json::array());
}

TEST_F(SmallCalls, AWornShieldWithoutARowHindersNoOtherSet) {
  // Empties the table and leaves the account alone, so what it wears now points to kinds without a
  // row.
  server.Change([](Account&) { Master::ArmamentTemplate::Dict = {}; });
  const Json worn = game.All()["equip_arms"];
  // The sets go back just as they came and only the choice changes; the call has to succeed all
  // the same.
  game("user/set_equip_armaments", {{"ids", worn}, {"current_equip_arm_set", 1}});
}

TEST_F(SmallCalls, DevelopersChooseARivalAndLookADuelUp) {
  server.Change([](Account& me) { me.Role = "dev"; });
  // The second of the list, so a server that took the first one regardless would be noticed.
  const Json rival = game("query/pvp_dummy")["dummies"].at(1)["id"];
  const Json duel = game("pvp/battle", {{"debug_dummy_id", rival}})["history"];
  EXPECT_EQ(duel["target_id"], rival);
  game("pvp/battle_result",
       {{"history_id", duel["id"]}, {"winner", 0}, {"seed", "42"}, {"max_turn", 9}});
  EXPECT_EQ(game("query/pvp_history", {{"q", {{"id_eq", duel["id"]}}}})["histories"].at(0)["id"],
            duel["id"]);
  // An id that no duel has gives an empty list and no refusal.
  EXPECT_TRUE(game("query/pvp_history", {{"q", {{"id_eq", 999}}}})["histories"].empty());
}

}  // namespace
