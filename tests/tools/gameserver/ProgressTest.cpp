// Dungeons, quests, stamps, presents and what is bought.

#include "masterdata/tables/meta/LoginSheet.h"
#include "masterdata/tables/meta/UserStatTemplate.h"
#include "tests/tools/gameserver/ServerTest.h"

namespace {

using testing::HasSubstr;

// Plays a player's progress against the server: what runs, lessons, quests, stamps, presents,
// codes and the exchange pay, and that claiming too much or asking twice gains nothing more. Calls
// go out through `game` as JSON, while `server.Change` and `server.PassTime` arrange the account
// and the clock directly. The answers are then compared with each other and with the stored
// profile. A test builds on the state its earlier lines have left, so those can't be reordered
// freely, and many sums are spelt out from what a new player owns, such as 3000 gold and 30
// emeralds.
class Progress : public ServerTest {
 protected:
  void OpenPresents() {
    Json ids = Json::array();
    // The answer is held in `all` as long as the loop runs. Looping over game.All()["presents"]
    // directly would read from an answer that is already gone, if the call returns it by value.
    for (const Json all = game.All(); const Json& present : all["presents"])
      ids.push_back(present["id"]);
    game("presents/read_by_ids", {{"ids", ids}});
  }
  // Asking has an effect: a quest listed with 1 the first time can come back with 2 the next, as
  // 101 does below, so an extra call changes what a later one sees. A quest that is not in the
  // list gives 0.
  int32_t QuestStatus(int32_t id) {
    for (const Json list = game("quests/list"); const Json& quest : list["quests"]) {
      if (quest["quest_id"] == id) return quest["status"];
    }
    return 0;
  }
};

TEST_F(Progress, ARunPaysOnceAndNoMoreThanItsDungeonCan) {
  server.Change([](Account& me) { me.world.tables.dungeons.At(1)->MaxExp = 300; });
  const Json start = game("game/start", {{"dungeon_id", 1}});
  // Claims far beyond what the dungeon holds, which are cut down and not refused: 20000 gold is
  // paid, exp stops at the 300 set above plus 2 * 66, and 50 items leave 10 arms. Of the missions
  // 0, 7 and -1 only one counts. The stats need Json::array, because bare braces around a name and
  // a number would turn into one object.
  const Json greedy = ResultOf(
      1, start,
      {{"gold", INT64_MAX},
       {"item_gold", -5},
       {"scale", 9999},
       {"exp", 99999},
       {"missions", {0, 7, -1}},
       {"items", std::vector(50, 85)},
       {"drop_vorns", {{{"enemy_id", 16061}, {"level", 1}}}},
       {"stats", Json::array({Json::array({"+boss_kill", 9}), Json::array({"+kill", 4})})}});
  // A result that names another run must neither pay nor use up the open one, which is why the
  // true result is sent only after it.
  Json stale = greedy;
  stale["dungeon_start_uuid"] = "of another run";
  EXPECT_EQ(game.Call("game/result", stale)["result"], "no_run");

  const Json result = game("game/result", greedy);
  EXPECT_EQ(result["gold"], 3000 + 20000);
  EXPECT_EQ(result["scale"], 200);
  EXPECT_EQ(result["exp_total"], 300 + 2 * 66);
  EXPECT_EQ(result["vorns"], Json::array());
  EXPECT_EQ(result["arms"].size(), 10u);
  EXPECT_EQ(result["achieved_missions"].size(), 1u);
  EXPECT_EQ(result["reward_emerald"], 5);
  const gameserver::Tally stats = server.Profile().Stats;
  EXPECT_EQ(gameserver::CountOf(stats, "enemy_kill"), 4);
  EXPECT_EQ(gameserver::CountOf(stats, "boss_kill"), 0);
  // The second answer has to be the first one again, with the 3000 gold from before the payment
  // and the same arms, while the profile keeps the gold and exp of a single payment.
  const Json repeated = game("game/result", greedy);  // by a game that has never got the answer
  EXPECT_EQ(repeated["gold_before"], 3000);
  EXPECT_EQ(repeated["arms"], result["arms"]);
  EXPECT_EQ(server.Profile().Gold, result["gold"]);
  EXPECT_EQ(server.Profile().Exp, result["exp_total"]);

  // Mission 0 was achieved by the run before, so it pays its emeralds no more.
  const Json again = Clear(1, {{"missions", {0}}});
  EXPECT_EQ(again["reward_emerald"], 0);
  EXPECT_EQ(again["achieved_missions"].size(), 0u);

  // In an area of this kind the claimed 50 gold and 50 exp are not paid, so both totals stay where
  // the previous run left them.
  server.Change(
      [](Account& me) { me.world.tables.dungeons.At(1)->area.lock()->Kind = "EVENT_HELL"; });
  const Json offered = Clear(1, {{"gold", 50}, {"exp", 50}});
  EXPECT_EQ(offered["gold"], again["gold"]);
  EXPECT_EQ(offered["exp_total"], again["exp_total"]);
  EXPECT_EQ(again["new_dungeon"], false);

  const Json kept = result["arms"][0]["id"], sold = result["arms"][1]["id"];
  game("armament/protect", {{"id", kept}, {"value", true}});
  // What can't be sold is skipped here and doesn't refuse the whole sale: vorn 1, the protected
  // arm, and the second mention of the same arm. The answer names what was really sold.
  const Json sale = game("game/sell_result", {{"vorn_ids", {1}}, {"arm_ids", {kept, sold, sold}}});
  EXPECT_EQ(sale["vorn_ids"], Json::array());
  EXPECT_EQ(sale["arm_ids"], Json::array({sold}));
}

TEST_F(Progress, ADropGoesOutAsAMonsterAndComesBackAsItsCardOnce) {
  server.PrepareVeteran();
  Json start, drop;
  // Drops are rolled at each start, so a run may have none. The loop ends with the first run that
  // has one, and `start` and `drop` then belong to the same run, as the result below requires.
  for (int tries = 0; drop.is_null() && tries < 5; ++tries) {
    start = game("game/start", {{"dungeon_id", 2}});
    for (const Json& stage : start["drop_vorns"]) {
      if (!stage["drop_vorns"].empty()) drop = stage["drop_vorns"][0];
    }
  }
  ASSERT_FALSE(drop.is_null());
  // The start names the monster that carries the drop, but the result has to name the card it
  // turns into. Without this exchange the claim would match nothing in the stored run.
  server.Change([&](Account& me) {
    drop["enemy_id"] = me.world.tables.enemies.At(drop["enemy_id"])->CardId;
  });
  // The same drop may have been rolled more than once in this run, so the number is counted from
  // the stored run and not taken to be 1. Twenty copies are claimed below, and just this many may
  // come home.
  const auto rolled = size_t(
      std::ranges::count(server.Profile().Run->Drops,
                         MarloxLib::Qs::JsonUtil::Deserialize<gameserver::DroppedVorn>(drop)));
  const Json vorns =
      game("game/result", ResultOf(2, start, {{"drop_vorns", std::vector(20, drop)}}))["vorns"];
  ASSERT_EQ(vorns.size(), rolled);
  EXPECT_EQ(vorns.at(0)["card_id"], drop["enemy_id"]);

  const auto floorsWithDrops = [&](int dungeon) {
    return game("game/start", {{"dungeon_id", dungeon}})["drop_vorns"].size();
  };
  EXPECT_EQ(floorsWithDrops(6), 1u);
  EXPECT_EQ(floorsWithDrops(61), 0u);  // this lesson has no result, which would bring them home
}

TEST_F(Progress, StaminaKeepsThePointBegunAndIsRefundedOnce) {
  // Read from the account itself, so that no call of the game takes part in the measurement.
  const auto stamina = [&] {
    int32_t now = 0;
    server.Change([&](Account& me) { now = me.StaminaReserve().Now(); });
    return now;
  };
  game("game/start", {{"dungeon_id", 1}});
  // The waits of 200 and 40 seconds must count as 240 together, which makes two points. What the
  // first wait has begun must not be lost when the second start takes its 3 points.
  server.PassTime(200 * DateTime::kTicksPerSecond);
  const Json start = game("game/start", {{"dungeon_id", 1}});
  server.PassTime(40 * DateTime::kTicksPerSecond);
  EXPECT_EQ(stamina(), 20 - 6 + 2);
  // The refund is the 3 points of the last start, 16 to 19, whatever number the game sends. The
  // second request finds nothing left to refund and answers 19 again.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(game("user/restore_stamina", {{"stamina", 99}, {"dungeon_id", 1}})["stamina"], 19);
  }
  // The refund has closed the run, so a player can't have both the stamina and the reward.
  EXPECT_EQ(game.Call("game/result", ResultOf(1, start))["result"], "no_run");
  game("game/start", {{"dungeon_id", 1}});
  game("game/retire", {{"dungeon_id", 1}});  // and the next departure never arrives
  // Giving up a run is no reason for a refund: the start took 19 down to 16, and the request after
  // it leaves 16.
  EXPECT_EQ(game("user/restore_stamina", {{"dungeon_id", 1}})["stamina"], 16);
  EXPECT_EQ(game("shop/restore_stamina")["emerald"], 29);
  EXPECT_EQ(stamina(), 20);
}

TEST_F(Progress, GiftsAndTutorialsShareADailyLimit) {
  // One gift brings 1000 gold at most here, 3000 to 4000, however much is asked for. Emeralds are
  // not given this way, so the next answer still shows 30.
  EXPECT_EQ(game("user/add", {{"gold", 99999}, {"emerald", 9}})["gold"], 4000);
  EXPECT_EQ(game("user/add", {{"gold", -500}})["emerald"], 30);
  // Six results of the same lesson: gold stops at 8000, which is 5000 above the start with the
  // gift included, and the exp of 10 is paid once and not six times.
  for (int i = 0; i < 6; ++i)
    game("game/result", {{"dungeon_id", 6}, {"gold", 20000}, {"exp", 10}});
  EXPECT_EQ(game("user/add", {{"gold", 10}})["gold"], 8000);
  EXPECT_EQ(server.Profile().Exp, 10);
  EXPECT_EQ(gameserver::CountOf(server.Profile().Stats, "tutorial_dungeon"), 5) << "all lessons";
  // The limit is renewed at four in the morning and not at midnight, so the last second before
  // still pays nothing and the next one does.
  server.PassTime(16 * DateTime::kTicksPerHour - DateTime::kTicksPerSecond);  // 03:59:59
  EXPECT_EQ(game("user/add", {{"gold", 10}})["gold"], 8000);
  server.PassTime(DateTime::kTicksPerSecond);
  EXPECT_EQ(game("user/add", {{"gold", 10}})["gold"], 8010);

  // The player has at least five cards before this, so the two tutorial draws together add no more
  // than one.
  for (int i = 0; i < 2; ++i) game("lot/draw", {{"kind", "TUTORIAL"}, {"num", 1}});
  EXPECT_EQ(game.All()["vorns"].size(), 6u);
}

// With nothing but what the game hands out.
TEST_F(Progress, TheFirstQuestsLeadToTheSecondArea) {
  // The order matters, because the first look at the list is what moves the quest from 1 to 2.
  // Quest 102 is not listed yet.
  EXPECT_EQ(QuestStatus(101), 1);
  EXPECT_EQ(QuestStatus(101), 2);
  EXPECT_EQ(QuestStatus(102), 0);
  game("quests/update_user_stat", {{"stats", {{"=tutorial_dungeon", 1}}}});
  // Dungeons 13 and 14 come between 2 and 3. Until 14 is cleared, 3 is refused, and clearing it
  // moves the player to the first dungeon of area 1, counted from 0.
  for (const int32_t dungeon : {1, 2, 13}) Clear(dungeon);
  EXPECT_EQ(Caller::Objection(game.Call("game/start", {{"dungeon_id", 3}})), "refused_not_reached");
  const Json last = Clear(14);
  EXPECT_EQ(std::pair(last["area_no"], last["dungeon_no"]), std::pair(Json(1), Json(0)));
  // The draw, the merge and the upgrade must precede the rewards. The card drawn is used up as
  // material, so the merge costs the player none of the first cards.
  const Json drawn = game("lot/draw", {{"kind", "TICKET1001"}, {"num", 1}})["vorns"][0]["id"];
  game("vorns/merge", {{"base_id", 1}, {"merge_ids", {drawn}}});
  game("armament/upgrade_arm", {{"base_id", 1}, {"merge_ids", {GiveArm(301)}}});
  for (int32_t quest = 101; quest <= 106; ++quest)
    game("quests/give_reward", {{"quest_id", quest}});
  EXPECT_EQ(Caller::Objection(game.Call("quests/give_reward", {{"quest_id", 106}})),
            "refused_already_done");
  // Rewards that lie among the presents count only once opened, so this precedes the sums of items
  // and emeralds.
  OpenPresents();
  game("game/start", {{"dungeon_id", 3}});
  EXPECT_EQ(Items(31), 3 + 1 + 2);
  // The run begun above is needed, for without one this call is refused. Of the 65 emeralds
  // collected by then, 64 are left.
  EXPECT_EQ(game("game/do_continue", {{"dungeon_id", 3}})["emerald"], 30 + 20 + 15 - 1);
}

TEST_F(Progress, ANewDayRenewsQuestsAndKeysAndSendsWhatWasNotClaimed) {
  for (int i = 0; i < 3; ++i) Clear(1);
  EXPECT_EQ(QuestStatus(201), 3);
  // Four keys are spent so that their return to 10 can be seen after the day has passed.
  server.Change([](Account& me) { me.PayItem(gameserver::kTowerKey, 4); });
  server.PassTime(DateTime::kTicksPerDay);
  EXPECT_EQ(QuestStatus(201), 1);
  EXPECT_EQ(Items(gameserver::kTowerKey), 10);
  // The reward of quest 201, finished but not claimed, must not vanish with the day: it arrives as
  // a present of 800 gold, while the quest itself begins again at 1.
  const Json presents = game.All()["presents"];
  ASSERT_EQ(presents.size(), 1u);
  EXPECT_EQ(presents[0]["action"]["gold"], 800);
  EXPECT_THAT(presents[0]["message"], HasSubstr("Today's Expeditions"));
}

TEST_F(Progress, StampsGoOnWhereThePlayerLeftOff) {
  std::string days;
  // Each word holds the first letter of a sheet and its stamp, so "w2f2" means the second stamp on
  // two sheets. One to three days pass between visits, and skipped days cost no stamp. The sheet
  // with d begins once w has reached 7, and starts over after 5.
  for (int day = 0; day < 13; ++day) {
    for (const Json bonus = game("user/login_bonus"); const Json& sheet : bonus["login_sheets"]) {
      days += sheet["sheet_id"].get<std::string>().substr(0, 1) + sheet["num"].dump();
    }
    days += " ";
    // The call above has taken the bonus of the day, so asking again on the same day finds none.
    EXPECT_EQ(game("user/login_bonus")["has_bonus"], false);
    server.PassTime((1 + day % 3) * DateTime::kTicksPerDay);
  }
  EXPECT_EQ(days, "w1f1 w2f2 w3f3 w4 w5 w6 w7 d1 d2 d3 d4 d5 d1 ");

  // A further sheet begins with its first stamp for those who are there, and ends by their clock.
  const auto stampsOf = [&](const std::string& end) {
    server.Change([&](Account& me) {
      me.world.rules.numbers->ExtraLoginSheetsList = {"fullmoon", "welcome"};
      Master::LoginSheet::Dict.At("welcome")->DisabledAt = end;
      // Forgetting the day of the last stamp makes a bonus due again without moving the clock,
      // which would also move the end of the sheet.
      me.StampDay = 0;
    });
    std::string stamps;
    for (const Json bonus = game("user/login_bonus"); const Json& sheet : bonus["login_sheets"]) {
      stamps += sheet["sheet_id"].get<std::string>().substr(0, 1) + sheet["num"].dump();
    }
    return stamps;
  };
  server.Change([](Account& me) { me.ExtraStamps.reset(); });  // as older servers have left it
  game("user/login_bonus");
  // Noon with an offset of nine hours is 21:00 for the player. An end at 21:01:00 still leaves the
  // sheet its first stamp, an end at 21:00:00 is already over, and an end that can't be read as a
  // time closes the sheet too.
  engine::Clock::SetUtcNowTicks(DateTime::Of(2026, 5, 1, 12)->ticks, 9 * DateTime::kTicksPerHour);
  EXPECT_EQ(stampsOf("2026-05-01 21:01:00"), "d3w1");
  EXPECT_EQ(stampsOf("2026-05-01 21:00:00"), "d4");
  EXPECT_EQ(stampsOf("soon"), "d5");
}

// The account is stored as JSON, which has keys in small letters. A day clears only what begins
// with "daily_".
TEST_F(Progress, WhatContentNamesWithCapitalsIsCounted) {
  server.Change([](Account& me) {
    // Adds the row of a known name under a second one and rebuilds the dictionary from the changed
    // rows, so the new name is found like one that came with the tables.
    const auto name = [](auto& dict, const char* known, const char* further) {
      auto rows = dict.All();
      rows[further] = rows.at(known);
      dict = std::decay_t<decltype(dict)>(rows);
    };
    name(Master::LoginSheet::Dict, "welcome", "NewYear");
    name(Master::UserStatTemplate::DictByName, "review", "DailyBread");
    me.world.rules.numbers->ExtraLoginSheetsList = {"NewYear"};
  });
  for (int day = 1; day <= 2; ++day) {
    game("quests/update_user_stat", {{"stats", {{"+DailyBread", 1}}}});
    // The count reaches 2 on the second day: it survives storage with its capitals, and
    // "DailyBread" is not cleared overnight, since it doesn't begin with "daily_". The extra
    // sheet, last in the answer, goes on in the same way.
    EXPECT_EQ(gameserver::CountOf(server.Profile().Stats, "DailyBread"), day);
    EXPECT_EQ(game("user/login_bonus")["login_sheets"].back()["num"], day);
    server.PassTime(DateTime::kTicksPerDay);
  }
}

TEST_F(Progress, AClockThatWasAheadForADayCostsNothing) {
  server.PrepareVeteran();
  constexpr int64_t kTwoYears = 730 * DateTime::kTicksPerDay;
  // Bonus, stamina, incense and adverts all leave times in the account that lie two years ahead
  // once the clock is set back. Were these simply waited for, the player would be locked out for
  // as long.
  server.PassTime(kTwoYears);
  game("user/login_bonus");
  game("game/start", {{"dungeon_id", 1}});
  game("user/use_item", {{"stack_item_id", 33}});
  const auto watch = [&] { return game("user/ad_callback").contains("title"); };  // if it pays
  // Uses up the day's paid adverts, so that a payment after the return shows the count was really
  // renewed.
  while (watch()) {
  }
  server.PassTime(-kTwoYears);
  EXPECT_EQ(game("user/login_bonus")["has_bonus"], false);
  server.PassTime(DateTime::kTicksPerDay);
  EXPECT_EQ(game("user/login_bonus")["has_bonus"], true);
  EXPECT_TRUE(watch());
  game("user/use_item", {{"stack_item_id", 32}});  // the other incense has burnt down
  server.Change([](Account& me) { EXPECT_TRUE(me.StaminaReserve().IsFull()); });
}

TEST_F(Progress, PresentsPayOnceAndOnlyOldReadOnesGo) {
  server.Change([](Account& me) {
    for (int i = 0; i < 54; ++i) me.Send(gameserver::Reward::Emeralds(1), "level", "2", "");
  });
  // Present 2 stands twice and 999 doesn't exist, so 53 are read and paid, 30 + 53 emeralds.
  Json ids = {2, 999};
  for (int id = 2; id <= 54; ++id) ids.push_back(id);
  const Json read = game("presents/read_by_ids", {{"ids", ids}});
  EXPECT_EQ(read["ids"].size(), 53u);
  EXPECT_EQ(read["action_results"].back()["emerald"], 30 + 53);
  EXPECT_EQ(Caller::Objection(game.Call("presents/read", {{"id", 54}})), "refused_already_done");
  // Of 54 presents, 51 remain: the unread one and fifty that are read. Only read ones can be
  // destroyed, so 1 is left out of the answer and still pays afterwards.
  EXPECT_EQ(game.All()["presents"].size(), 51u);
  EXPECT_EQ(game("presents/destroy_by_ids", {{"ids", {1, 2, 54}}})["ids"], Json({2, 54}));
  EXPECT_EQ(game("presents/read", {{"id", 1}})["action_result"]["action"]["emerald"], 1);
}

TEST_F(Progress, CodesShopAndIncenseGiveWhatTheySay) {
  const Json welcome = {{"serial_code", " welcome "}};
  EXPECT_EQ(game("user/register_serial_code", welcome)["action_result"]["emerald"], 35);
  EXPECT_EQ(game.Call("user/register_serial_code", welcome)["result"], "used");
  EXPECT_EQ(game("user/register_invite_id", {{"invite_id", "PELL"}})["action_result"]["emerald"],
            40);
  EXPECT_EQ(game.Call("user/register_invite_id", {{"invite_id", "lune"}})["result"], "used");
  // Two adverts pay one emerald each, and the third pays nothing.
  for (const int emeralds : {41, 42, 42}) EXPECT_EQ(game("user/ad_callback")["emerald"], emeralds);

  const Json eggs = game("shop/buy_emerald_shop_item", {{"id", "eggs"}})["present_result"];
  EXPECT_EQ(eggs["emerald"], 40);
  ASSERT_EQ(eggs["vorns"].size(), 5u);
  // The first egg is new to the player and the second no longer is, though both come from one
  // purchase.
  EXPECT_EQ(eggs["vorns"][0]["discovery"], true);
  EXPECT_EQ(eggs["vorns"][1]["discovery"], false);
  for (const int size : {35, 40, 45, 50})
    EXPECT_EQ(game("user/extent_max_friend")["max_friend"], size);
  EXPECT_EQ(Caller::Objection(game.Call("user/extent_max_friend")), "refused_already_full");

  server.PrepareVeteran();
  for (const int left : {9, 8})  // the second one burns after the first
    EXPECT_EQ(game("user/use_item", {{"stack_item_id", 33}})["stack_item"]["num"], left);
  // Two burnt one after the other last two hours, so the effect is still there one second before
  // and gone at the full time.
  server.PassTime(2 * DateTime::kTicksPerHour - DateTime::kTicksPerSecond);
  EXPECT_EQ(game("user/update_all")["rate_up_type"], "gold_up");
  server.PassTime(DateTime::kTicksPerSecond);
  EXPECT_FALSE(game("user/update_all").contains("rate_up_type"));

  server.Change([](Account& me) { me.Exp = Master::HomeLevel::List.back()->Exp + 7; });
  const Json top = game.All();  // its gauge is full, and nothing is left to gain
  EXPECT_EQ(top["next_exp_total"], top["cur_exp_total"]);
}

TEST_F(Progress, AnExchangePaysOnceAndOnlyWhenItHasAsked) {
  server.Change([](Account& me) { me.EarnItem(1, 50); });
  const std::string agent = "tavrolin:" + server.Profile().SecretCode;
  const auto word = [&] { return "?word=" + server.Profile().ExchangeWord; };
  // Buys and then asks about offer 101, which replaces the word. A word taken before a purchase is
  // therefore stale after it.
  const auto buy = [&](const std::string& offer) {
    Get("api/exchange/buy/" + offer + "&device_id=" + TestServer::kDevice);
    return Get("api/exchange/ask/101", agent);  // a new word
  };
  buy("101?word=");  // nothing was shown yet
  EXPECT_THAT(Get("api/exchange/list/1/", agent),
              AllOf(HasSubstr("api/exchange/ask/104?"), HasSubstr("More experience")));
  const std::string question = Get("api/exchange/ask/104", agent);
  EXPECT_THAT(question, HasSubstr("&amp;word=" + server.Profile().ExchangeWord));
  // The right word is not enough when the caller brings neither the secret code nor the device,
  // and a purchase without a word fails as well. The 50 tokens stay whole.
  Get("api/exchange/buy/104" + word(), "tavrolin:");
  buy("101?after=0");
  EXPECT_EQ(Items(1), 50);

  Get("api/exchange/ask/104", agent);
  const std::string first = word();
  buy("104" + first);  // 15 tokens, once
  buy("101" + first);
  EXPECT_EQ(Items(1), 50 - 15);
  // A fresh question comes before each purchase, so the first two fail for their own reasons and
  // not for the word. Only 101 is sold, for 3 tokens.
  for (const std::string offer : {"104", "106", "101"}) {  // sold out, too dear, and a good one
    Get("api/exchange/ask/" + offer, agent);
    buy(offer + word());
  }
  EXPECT_EQ(Items(1), 50 - 15 - 3);
  EXPECT_EQ(game.All()["presents"].size(), 2u);
  EXPECT_EQ(server.Profile().Stats.at("exchange"), 2);
  EXPECT_THAT(Get("api/exchange/list/1?device_id=\"><b>", agent), testing::Not(HasSubstr("<b>")));
  EXPECT_THAT(Get("api/exchange/list/999", agent), HasSubstr("This is closed now."));
}

TEST_F(Progress, WhoIsInAnEventThatIsTakenOutIsStillPaid) {
  server.PrepareVeteran();
  const Json start = game("game/start", {{"dungeon_id", 4}});
  // Taking the area away leaves the dungeon in its table. A new run is refused, but the one
  // already begun still pays its 10 gold.
  server.Change([](Account& me) { me.world.tables.dungeons.At(4)->area.reset(); });
  EXPECT_EQ(Caller::Objection(game.Call("game/start", {{"dungeon_id", 4}})), "refused_unknown");
  const Json result =
      game("game/result",
           {{"dungeon_id", 4}, {"dungeon_start_uuid", start["dungeon_start_uuid"]}, {"gold", 10}});
  EXPECT_EQ(result["gold"], result["gold_before"].get<int64_t>() + 10);
}

TEST_F(Progress, TheStoryGoesOnWhereAnAreaHasFewerDungeonsThanBefore) {
  server.Change([](Account& me) {
    // The player stands at dungeon 1 of an area that now has only dungeon 0, so the stored place
    // lies past its end. Clearing a dungeon must still lead on to area 1.
    me.DungeonNo = 1;
    me.world.tables.story.front()->dungeons.resize(1);
  });
  EXPECT_EQ(Clear(1)["area_no"], 1);
}

TEST_F(Progress, AnAreaOpensForItsTicketsAndItsTime) {
  server.Change([](Account& me) {
    Master::AreaData& area = *me.world.tables.areas.At(11);
    area.UnlockStackItemId = 1001;
    area.UnlockStackItemNum = 2;
    area.UnlockTime = 30;
  });
  // Compares two sources, the refusal of a start and the `locked` shown in the event list, which
  // must agree. When the area is open, asking really begins a run.
  const auto isLocked = [&] {
    const std::string why = Caller::Objection(game.Call("game/start", {{"dungeon_id", 4}}));
    EXPECT_EQ(game("user/update_all")["event"]["event_areas"][0]["locked"],
              why == "refused_closed");
    return !why.empty();
  };
  EXPECT_TRUE(isLocked());
  game("game/unlock_area", {{"area_id", 11}});
  // Two of five tickets are taken, and the area is shut again once its 30 minutes have passed.
  EXPECT_EQ(Items(1001), 3);
  EXPECT_FALSE(isLocked());
  server.PassTime(30 * DateTime::kTicksPerMinute);
  EXPECT_TRUE(isLocked());
}

}  // namespace
