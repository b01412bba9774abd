// Friends, duels and the tower.

#include "foundation/text/Text.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "tests/tools/gameserver/ServerTest.h"

namespace {

// Two players share one server: game is the prepared one, and other is a second account that a
// test logs in when it needs it.
class Company : public ServerTest {
 protected:
  Company() { server.PrepareVeteran(); }

  // Fills the duel points first, so that a battle is not refused for want of them, then opens a
  // duel and reports its end under the id it was given. Winner 0 is the player, 1 the rival.
  Json Fight(bool wins) {
    server.Change([](Account& me) { me.DuelPoints().Fill(); });
    const Json history = game("pvp/battle")["history"];
    return game("pvp/battle_result", {{"history_id", history["id"]},
                                      {"winner", wins ? 0 : 1},
                                      {"seed", "42"},
                                      {"max_turn", 25},
                                      {"mvp_vorn_id", 2}});
  }
  Json StartTower(int32_t helper = 551) {
    return game("solo_duel/start", {{"dungeon_id", 5}, {"friend_user_id", helper}})["solo_duel"];
  }
  // Counts the changed boxes among the first ones, which must be there: clear needs at least that
  // many boxes.
  static size_t BetterBoxes(const Json& clear, size_t among) {
    const Json& boxes = clear["treasure_boxes"];
    return size_t(std::count_if(boxes.begin(), boxes.begin() + ptrdiff_t(among),
                                [](const Json& box) { return box["is_change"] == true; }));
  }

  Caller other{server, "other"};
};

TEST_F(Company, AFriendshipHasTwoSides) {
  const Json them = other.Login();
  const int32_t myId = server.Profile().Id;
  const auto statusAt = [](Caller& who, const Json& target) {
    return who("friend/info", {{"target_id", target.dump()}})["friend"]["status"];
  };
  std::string wideCode;
  // Turns the code into full-width digits, so '7' becomes '７'; the search must accept them too.
  for (const char digit : them["user_code"].dump()) AppendCodePoint(wideCode, U'０' + digit - '0');
  const Json found = game("friend/search", {{"user_code", wideCode}})["user_id"];
  game("friend/signal", {{"target_id", found}});
  // The two sides see different numbers: 1 for who has asked, 2 for who is asked, and 0 when there
  // is nothing between them.
  EXPECT_EQ(statusAt(game, found), 1);
  EXPECT_EQ(other("user/update_all")["__push__"]["friend_summary"]["signaled"], 3);
  const Json asking = other("friend/list", {{"status", "signaled"}});
  EXPECT_EQ(asking["friends"].back()["name"], "Mira");
  // Reading the list marks the requests as seen, so the push no longer counts them.
  EXPECT_EQ(asking["__push__"]["friend_summary"]["signaled"], 0);

  // A full list on either side leaves both as they were.
  const auto resize = [&](int32_t mine, int32_t theirs) {
    server.Change([&](Account& me) { me.MaxFriend = mine; });
    server.Change([&](Account& them) { them.MaxFriend = theirs; }, "other");
  };
  const auto accept = [&] {
    return Caller::Objection(other.Call("friend/link", {{"target_id", myId}}));
  };
  // The other player accepts, so a full list of this player's is "theirs" in the answer; the next
  // case is the other way round.
  resize(0, 5);
  EXPECT_EQ(accept(), "refused_their_friends_full");
  resize(5, 0);
  EXPECT_EQ(accept(), "refused_friends_full");
  // The request is still open after both refusals and can be accepted below.
  EXPECT_EQ(statusAt(other, myId), 2);
  resize(5, 5);
  other("friend/link", {{"target_id", myId}});
  // Asking 556 is enough to be linked, so two friends are listed: the other player and 556.
  game("friend/signal", {{"target_id", 556}});
  EXPECT_EQ(game("friend/list", {{"status", "linked"}})["friends"].size(), 2u);

  // What a friend lends has ids of its own, and both get points for it.
  EXPECT_GT(StartTower(found)["friend_vorns"].at(0)["id"], 1'000'000);
  EXPECT_EQ(other("user/update_all")["daily_friend_point"], 50);
  EXPECT_EQ(Items(gameserver::kFriendPoint), 60);
  game("friend/unlink", {{"target_id", found}});
  EXPECT_EQ(statusAt(other, myId), 0);

  // Who plays is here, also when the login was long ago. Who has left the content is forgotten.
  server.PassTime(DateTime::kTicksPerDay);
  // A plain call counts as presence, so the last access moves on without a login.
  other("friend/list", {{"status", "linked"}});
  EXPECT_EQ(game("friend/info", {{"target_id", found}})["friend"]["last_access_at"],
            game.All()["now"]);
  // Number 7 is made a friend though the content has no such player; the next login drops it.
  server.Change([](Account& me) { me.Know(7).Status = gameserver::FriendStatus::Linked; });
  game.Login();
  EXPECT_EQ(server.Profile().Acquaintances.size(), 4u);
}

TEST_F(Company, AnInvitationPaysBothSides) {
  const Json code = other.Login()["invite_id"];
  // The other player reads Japanese, and the message must follow the one who gets it, not the one
  // who made the call.
  server.Change([](Account& them) { them.InJapanese = true; }, "other");
  // Both get 5 emeralds: the caller at once, as 1000 + 5, the inviter as a present.
  EXPECT_EQ(game("user/register_invite_id", {{"invite_id", code}})["action_result"]["emerald"],
            1005);
  const Json present = other.All()["presents"].at(0);
  EXPECT_EQ(present["action"]["emerald"], 5);
  EXPECT_THAT(present["message"], testing::HasSubstr("エメラルド")) << "in their own language";
}

TEST_F(Company, AFriendDrawChargesBettorsAndGivesToAll) {
  const Json them = other.Login();
  const gameserver::Profile me = server.Profile();
  // The other player must sit down with the same bet that the draw then names. The caller bets in
  // both cases.
  const auto draw = [&](bool theyBet) {
    other("lot/take_seat", {{"owner_id", me.Id}, {"bet", theyBet}});
    const Json users = {{std::to_string(me.UserCode), {{"bet", true}}},
                        {them["user_code"].dump(), {{"bet", theyBet}}}};
    return game.Call("lot/draw_with_friend", {{"users", users}, {"level", 1}});
  };
  // The bettor: own, first meeting, bonus. The other: first meeting, bonus.
  const Json first = draw(false);
  EXPECT_EQ(first["vorns"].size(), 5u);
  EXPECT_EQ(first["users"][0]["stack_item"]["num"], 9);
  EXPECT_EQ(other.All()["vorns"].size(), 7u);
  const Json relations =
      game("friend/cross_relations", {{"ids", {me.Id, them["id"]}}})["relations"];
  EXPECT_EQ(relations[them["id"].dump()][std::to_string(me.Id)]["friend_lot_num"], 1);

  // Without tickets a bet costs 5 emeralds: 9 leaves 4, which is too little for the next draw.
  server.Change([](Account& poor) { poor.Items.clear(), poor.Emerald = 9; }, "other");
  const Json second = draw(true);
  EXPECT_EQ(second["vorns"].size(), 6u);
  EXPECT_EQ(second["users"][1]["emerald"], 4);
  EXPECT_EQ(Caller::Objection(draw(true)), "refused_no_emerald");
  // Two draws have cost a ticket apiece; the refused third has charged nobody.
  EXPECT_EQ(Items(gameserver::kFriendTicket), 8);
}

TEST_F(Company, AFriendDrawTakesOnlyWhatEachPlayerHasOffered) {
  const Json them = other.Login();
  const gameserver::Profile me = server.Profile();
  // The bet may be true, false or null. Null renews the seat and leaves the earlier bet standing.
  const auto sit = [&](int32_t owner, Json bet) {
    other("lot/take_seat", {{"owner_id", owner}, {"bet", bet}});
  };
  const auto draw = [&](bool theyBet) {
    // Exactly one of the two bets, so a draw can be tried with either as the one who pays.
    const Json users = {{std::to_string(me.UserCode), {{"bet", !theyBet}}},
                        {them["user_code"].dump(), {{"bet", theyBet}}}};
    return game.Call("lot/draw_with_friend", {{"users", users}});
  };
  const auto isRefused = [&](bool theyBet) {
    return Caller::Objection(draw(theyBet)) == "refused_no_seat";
  };
  // Without tickets the guest pays in emeralds, so 100 turning to 95 shows one paid bet.
  server.Change([](Account& guest) { guest.Items.clear(), guest.Emerald = 100; }, "other");

  EXPECT_TRUE(isRefused(true)) << "a stranger";
  EXPECT_TRUE(isRefused(false)) << "a stranger, whose emeralds the answer would tell";
  sit(me.Id, false);
  EXPECT_TRUE(isRefused(true)) << "a guest who does not bet";
  sit(me.Id, true), sit(me.Id, false);
  EXPECT_TRUE(isRefused(true)) << "a bet that was taken back";
  sit(me.Id + 1000, true);
  EXPECT_TRUE(isRefused(true)) << "a bet in another room";
  sit(me.Id, nullptr);
  EXPECT_EQ(draw(true)["users"][1]["emerald"], 95) << "a bet that has outlasted the last owner";
  sit(me.Id, nullptr);
  EXPECT_TRUE(isRefused(true)) << "a bet that is spent";
  sit(me.Id, true);
  // A seat holds for a while after the last sign of its guest. 601 seconds are too long, while the
  // next test renews it after 500.
  server.PassTime(601 * DateTime::kTicksPerSecond);
  EXPECT_TRUE(isRefused(true)) << "a guest who has fallen silent";
  // None of the refusals since the paid draw has cost the guest anything.
  EXPECT_EQ(server.Profile("other").Emerald, 95);
}

TEST_F(Company, AFriendDrawHasNoHigherLevelThanItsPlayersHaveEarned) {
  const Json them = other.Login();
  const gameserver::Profile me = server.Profile();
  const auto wait = [&](int64_t seconds) { server.PassTime(seconds * DateTime::kTicksPerSecond); };
  const auto sit = [&] { other("lot/take_seat", {{"owner_id", me.Id}}); };
  // Asks for level 10 and reads what the server has granted from the owner's seat.
  const auto levelOfADraw = [&] {
    sit();
    const Json users = {{std::to_string(me.UserCode), {{"bet", true}}},
                        {them["user_code"].dump(), {{"bet", false}}}};
    game("lot/draw_with_friend", {{"users", users}, {"level", 10}});
    return server.Profile().Seat.BonusLevel;
  };
  EXPECT_EQ(levelOfADraw(), 1);
  wait(3000);
  EXPECT_EQ(levelOfADraw(), 2) << "carried into another room";
  // Eight times 500 seconds are longer than the 3601 that end a bonus below, but the guest sits
  // down again in between, so it goes on growing.
  for (int i = 0; i < 8; ++i) wait(500), sit();
  EXPECT_EQ(levelOfADraw(), 3) << "kept by the guest, who has stayed in the room";
  wait(3601);
  EXPECT_EQ(levelOfADraw(), 1) << "run out";
}

TEST_F(Company, DuelsMoveGradesAndPayEachOnce) {
  // A loss at 0 points leaves them at 0.
  EXPECT_EQ(Fight(false)["point"], 0);
  std::string ranks;
  Json result;
  for (int i = 0; i < 4; ++i) {
    result = Fight(true);
    ranks += result["rankings"].empty() ? "-" : result["rankings"][0]["rank"].dump();
  }
  // Only the second of four wins brings a ranking, at rank 6; the fourth moves the player up to
  // grade 1, where the points begin at 0 again.
  EXPECT_EQ(ranks, "-6--");
  EXPECT_EQ(std::pair(result["grade"], result["point"]), std::pair(Json(1), Json(0)));
  EXPECT_EQ(result["history"]["data"]["is_first_promote"], true);
  EXPECT_EQ(result["vorns"][1]["exp"], 220);
  EXPECT_EQ(result["vorns"][1]["mvp_count"], 5);
  EXPECT_EQ(result["dp"], 2);
  // Ten to begin with, one for the loss and five for each of four wins make 31.
  EXPECT_EQ(result["battle_reward"]["stack_items"][0]["num"], 10 + 1 + 4 * 5);
  // The result of this duel is in already, so it cannot be paid twice.
  const Json repeated = {{"history_id", result["history"]["id"]}, {"winner", 0}};
  EXPECT_EQ(Caller::Objection(game.Call("pvp/battle_result", repeated)), "refused_no_run");

  server.Change([](Account& me) {
    // The points are close to the lower edge, so one loss takes the player down a grade. Climbing
    // back is then no first promotion and must say so.
    me.Point = -90, me.Season.Wins = 29;
    me.Season.Id = 99;  // which has been taken out
  });
  EXPECT_EQ(Fight(false)["grade"], 0);
  server.Change([](Account& me) { me.Point = 90; });
  result = Fight(true);
  EXPECT_EQ(result["history"]["data"]["is_first_promote"], false);
  EXPECT_EQ(result["league_rewards"].size(), 1u);
  // The league reward comes with one win and does not come again with the next.
  EXPECT_EQ(Fight(true)["league_rewards"].size(), 0u);
  EXPECT_EQ(game.All()["presents"].size(), 2u);

  // Opens a duel and reports no result. It must stay out of the histories, which hold the eight
  // that Fight has reported, the newest first.
  const int32_t dp = game("pvp/battle")["dp"];  // never reported
  const Json histories = game("pvp/histories")["histories"];
  ASSERT_EQ(histories.size(), 8u);
  EXPECT_EQ(histories.back()["winner"], 1);
  EXPECT_EQ(histories[0]["data"]["seed"], "42");
  EXPECT_EQ(histories[0]["data"]["max_turn"], 25);
  // The point paid for that duel comes back at a login, and the second login must not give it once
  // more.
  for (int i = 0; i < 2; ++i) game.Login();
  EXPECT_EQ(game.All()["dp"], dp + 1) << "without the duel that was never fought";
  // A month later the standing belongs to a new season and begins at 0 points.
  server.PassTime(30 * DateTime::kTicksPerDay);
  const Json standing = game.All()["rankings"][0];
  EXPECT_EQ(Json({standing["season"], standing["point"], standing["enabled_at"]}),
            Json({202605, 0, "2026-05-01T04:00:00Z"}));

  // A grade that the content no longer knows must be brought back to one that exists: the win ends
  // at 6.
  server.Change([](Account& me) { me.Grade = me.BestGrade = 99; });  // which has been taken out
  EXPECT_EQ(Fight(true)["grade"], 6);
}

TEST_F(Company, EachDuelThatNewcomersWinBringsThemTheNextRival) {
  server.Change([](Account& me) {
    me.DuelPoints().Add(1000);
    // The next rival must follow from the wins themselves, even when the content has no
    // statistics.
    Master::UserStatTemplate::DictByName = {};  // content that counts nothing
  });
  // A win adds one rival, up to 556. That number stands twice because there is nobody after it.
  for (const int32_t strongest : {551, 552, 553, 554, 555, 556, 556}) {
    // Begins with a loss, which must not bring the next rival.
    int32_t last = Fight(false)["history"]["target_id"];
    int32_t strongestMet = last;
    // Rivals are drawn at random, so 20 battles are opened to be nearly sure of meeting the
    // strongest. With 551 as the only one a repeat cannot be avoided.
    for (int i = 0; i < 20; ++i) {
      const int32_t rival = game("pvp/battle")["history"]["target_id"];
      if (strongest > 551) EXPECT_NE(rival, last) << "twice in a row";
      strongestMet = std::max(strongestMet, last = rival);
    }
    EXPECT_EQ(strongestMet, strongest);
    Fight(true);
  }
}

TEST_F(Company, WhatTheServerTellsTheGamesHoldsForItToo) {
  const engine::Path list = engine::Files::ProgramFolder() / "server/settings.txt";
  // Adds two settings to the end of the server's list; they take effect through the restart below.
  engine::Files::Write(list,
                       *engine::Files::Read(list) + "pvp_version | 4\nHome.RegainDpPerSec | 60\n");
  server.Restart();
  game.Login();
  const Json duel = Fight(true);
  EXPECT_EQ(duel["history"]["data"]["version"], 4) << "else it could never be replayed";
  server.PassTime(60 * DateTime::kTicksPerSecond);
  EXPECT_EQ(game("pvp/battle")["dp"], duel["dp"]) << "one has come back, one is paid";
  // Settings are shared by the process, so the version is set back for the tests that follow.
  Configure::Parse("pvp_version=0");
}

TEST_F(Company, ATowerIsClimbedStageByStage) {
  EXPECT_EQ(game("solo_duel/friend_list")["friends"].size(), 6u);
  const Json run = StartTower();
  const Json id = run["id"];
  EXPECT_GT(run["vorn_statuses"].at(4)["hp"], 0);
  EXPECT_EQ(Items(gameserver::kTowerKey), 9);
  // Reports the present stage as done and names the next one; 0 says that none follows.
  const auto stage = [&](int32_t next) {
    return game.Call("solo_duel/result", {{"id", id}, {"stage_id", next}});
  };
  const Json clear = {{"id", id}, {"cleared", true}, {"treasure_point", 350}};
  // Neither the reward nor the end of the tower may be claimed before the last stage.
  EXPECT_EQ(Caller::Objection(game.Call("solo_duel/clear", clear)), "refused_not_reached");
  EXPECT_EQ(Caller::Objection(stage(0)), "refused_not_reached");
  EXPECT_EQ(stage(502)["vorns"][0]["exp"], 10 + 4 * 8);
  const Json fallen = {{{"id", 1}, {"hp", 0}, {"max_hp", 90}}};
  const Json loss = {{"id", id}, {"stage_id", 502}, {"vorn_statuses", fallen}};
  // The lost stage adds no experience: it is still 10 + 4 * 8 = 42.
  EXPECT_EQ(game("solo_duel/result", loss)["vorns"][0]["exp"], 10 + 4 * 8);
  EXPECT_EQ(game("solo_duel/do_continue", {{"id", id}})["emerald"], 999);
  const Json revived = game("solo_duel/restore", {{"id", id}})["solo_duel"];
  EXPECT_EQ(revived["vorn_statuses"][0]["hp"], 90) << "also for a game that is closed now";
  EXPECT_EQ(revived["stats_info"]["count_used_continue"], 1);
  // A rest between two stages: it stores the gauge and uses up items, once for each stage.
  const auto rest = [&](const Json& items) {
    game("solo_duel/inter_mission", {{"id", id}, {"assist_gauge", 400}, {"use_items", items}});
  };
  const Json flask = {{{"stack_item_id", 41}, {"stack_item_num", 1}}};
  rest(flask);
  EXPECT_EQ(Items(41), 9);

  // The climb must survive a restart: stage, gauge, used items and the rest already taken are
  // checked below.
  server.Restart();
  server.Change([](Account& me) {
    // Gives the content a daily statistic next to the general one. With the counts cleared, the
    // login makes up for the climb in progress in the general count alone.
    auto statistics = Master::UserStatTemplate::DictByName.All();
    statistics["daily_tower_play"] = statistics.at("tower_play");
    Master::UserStatTemplate::DictByName =
        decltype(Master::UserStatTemplate::DictByName)(statistics);
    me.Stats = {};  // from before climbs were counted
  });
  game.Login();
  EXPECT_EQ(server.Profile().Stats, (gameserver::Tally{{"tower_play", 1}})) << "none of today";
  const Json resumed =
      game("solo_duel/restore", {{"id", game.All()["solo_duel_playing"]}})["solo_duel"];
  EXPECT_EQ(Json({resumed["stage_id"], resumed["assist_gauge"]}), Json({502, 400}));
  EXPECT_EQ(resumed["used_items"], flask);
  EXPECT_EQ(resumed["has_rested"], true) << "nobody recovers once more";
  rest(flask);
  EXPECT_EQ(Items(41), 9) << "the same one again";
  // The next stage allows a new rest, so this time the flask is paid for.
  stage(503);
  EXPECT_EQ(game("solo_duel/restore", {{"id", id}})["solo_duel"]["has_rested"], false);
  rest(flask);
  EXPECT_EQ(Items(41), 8);
  EXPECT_EQ(server.Profile().Stats.contains("tower_clear"), false);
  // Reaching the top is what counts as a clear, before the boxes are fetched. A second report of
  // it gives no experience.
  stage(0);
  EXPECT_EQ(gameserver::CountOf(server.Profile().Stats, "tower_clear"), 1);
  EXPECT_EQ(stage(0)["vorns"], Json::array());
  server.Change([](Account& me) {
    me.world.tables.dungeons.At(me.Tower->DungeonId)->area.reset();  // its event has been taken out
  });
  // The boxes must be paid out although the dungeon's area is gone. 350 points make 3 better ones,
  // one for each full hundred.
  const Json boxes = game("solo_duel/clear", clear);
  EXPECT_EQ(boxes["treasure_results"].size(), 11u);
  EXPECT_EQ(BetterBoxes(boxes, 8), 3u);
  EXPECT_EQ(Caller::Objection(game.Call("solo_duel/clear", clear)), "refused_no_run");
}

TEST_F(Company, AHugeBossKeepsItsWoundsForADay) {
  Configure::Parse("TreasureBase=100");  // each box of the helper is sure to be a better one
  server.Change([](Account& me) {
    me.world.tables.stages.At(501)->DriverParam = R"({"TurnMode":"SEQUENTIAL_ENEMY_NO"})";
  });
  const Json id = StartTower()["id"];
  const Json wounds = {{{"id", 15055}, {"hp", 40}, {"max_hp", 300}}};
  game("solo_duel/result", {{"id", id}, {"stage_id", 501}, {"boss_statuses", wounds}});
  // The climb is given up, yet the boss keeps its wounds for the next one.
  const Json boxes =
      game("solo_duel/clear", {{"id", id}, {"cleared", false}, {"treasure_point", 250}});
  EXPECT_EQ(BetterBoxes(boxes, 8), 2u);
  // 250 points better 2 of the first 8 boxes, and the helper's 3 are sure to be better, which
  // makes 5.
  EXPECT_EQ(BetterBoxes(boxes, 11), 5u);
  // Set back, since the setting is shared with the tests that follow.
  Configure::Parse("TreasureBase=30");
  EXPECT_EQ(game("solo_duel/solo_duel_list")["solo_duel"].at(0)["boss_statuses"], wounds);
  EXPECT_EQ(StartTower()["boss_statuses"], wounds);
  server.PassTime(DateTime::kTicksPerDay);
  EXPECT_EQ(StartTower()["boss_statuses"], Json::array());
}

}  // namespace
