// What the server must not do, and that it then has done nothing.

#include "foundation/text/Text.h"
#include "tests/support/SourceFolder.h"
#include "tests/tools/gameserver/ServerTest.h"
#include "tools/gameserver/calls/Calls.h"

namespace {

// Sends the server calls it has to turn down and compares the stored player before and after. The
// first test pairs each call with the one reason expected and demands an unchanged account, the
// second feeds the same nonsense to nearly every handler and allows no gain, and the third goes
// below the game's own caller to send raw bodies without a login. `Kept` is the measure for the
// first, while the second looks at a few figures of the profile, since some of its calls may
// rightly succeed.
class Refusals : public ServerTest {
 protected:
  // All that is kept of the player, also what no answer shows.
  std::string Kept() {
    Json kept;
    server.Change([&](Account& me) {
      // A change is noticed only in what is listed here, so anything else that comes to be stored
      // beside the profile has to be added.
      kept = {gameserver::ToJson<gameserver::Profile>(me), me.vorns.AsJson(), me.arms.AsJson(),
              me.presents.AsJson(), me.duels.AsJson()};
    });
    return kept.dump();
  }
};

// The account is first made poor and busy enough for each refusal to have its cause. As no case
// may change it, the cases don't depend on their order, and one added in the middle finds the same
// player as the rest.
TEST_F(Refusals, ChangeNothingAndSayWhy) {
  const int64_t egg = GiveVorn(11011), locked = GiveVorn(11011), stone = GiveArm(301);
  // These serve the cases about merging: `dear` costs more than the 100 gold left below, and
  // `shield` is an arm that doesn't fit as material.
  const int64_t dear = GiveVorn(16061, 70), twin = GiveVorn(16061), shield = GiveArm(101);
  game("vorns/protect", {{"id", locked}, {"value", true}});
  game("user/login_bonus");
  // Each value serves a refusal. Stamina of 2 is below the 3 points that dungeon 1 costs, and with
  // no emeralds a premium draw can't be paid. Item 33 is given while another incense burns, so
  // that its use fails for that incense and not because the item is missing.
  server.Change([](Account& me) {
    me.Emerald = 0;
    me.Gold = 100;
    me.Stamina.Value = 2;
    me.EarnItem(33, 1);
    me.RateUp = "exp";
    me.RateUpUntil = me.world.now + DateTime::kTicksPerHour;
  });
  const Json none = Json::array({0, 0});
  // Several lists begin with `egg`, which could be sold, and end with something that can't. A call
  // that sold as it went along would lose the egg before noticing, so the whole list has to be
  // checked first. The id egg + 2^32 has the same lower 32 bits as the egg: cut to 32 bits, it
  // would sell a card that was never named.
  const struct {
    const char* call;
    Json body;
    // The exact reason counts, since a call refused for another cause would show nothing about the
    // rule meant here.
    const char* why;
  } cases[] = {
      {"no/such_call", Json::object(), "refused_unknown"},
      {"vorns/sell", {{"ids", {egg, 1}}}, "refused_in_use"},
      {"vorns/sell", {{"ids", {egg, 5}}}, "refused_in_use"},  // in a party of duels only
      {"vorns/sell", {{"ids", {egg, locked}}}, "refused_in_use"},
      {"vorns/sell", {{"ids", {egg, egg}}}, "refused_not_owned"},
      {"vorns/sell", {{"ids", {egg + (int64_t(1) << 32)}}}, "refused_not_owned"},
      {"vorns/sell", {{"ids", "all"}}, "refused_malformed"},
      {"vorns/merge", {{"base_id", egg}, {"merge_ids", {egg}}}, "refused_unfit"},
      {"vorns/merge", {{"base_id", dear}, {"merge_ids", {egg}}}, "refused_no_gold"},
      {"vorns/merge", {{"base_id", 1}, {"merge_ids", Json::array()}}, "refused_malformed"},
      {"vorns/merge",
       {{"base_id", twin}, {"merge_ids", {dear}}, {"merge_mode", "limitbreak"}},
       "refused_unfit"},
      {"vorns/replace_jewel",
       {{"base_id", 1}, {"merge_ids", {egg}}, {"pskill_idx", -1}},
       "refused_unfit"},
      {"vorns/protect", {{"id", 999}, {"value", true}}, "refused_not_owned"},
      {"user/set_equip_vorns",
       {{"ids", {{1, 1, 0}}}, {"current_equip_vorn_set", 0}},
       "refused_unfit"},
      {"user/set_equip_vorns",
       {{"ids", {{1, 99, 0}}}, {"current_equip_vorn_set", 0}},
       "refused_not_owned"},
      {"user/set_equip_vorns",
       {{"ids", {{1, 2, 0}}}, {"current_equip_vorn_set", 1}},
       "refused_malformed"},
      {"user/set_equip_armaments",
       {{"ids", {{2, 1}, none, none, none, none}}, {"current_equip_arm_set", 0}},
       "refused_unfit"},
      {"armament/sell", {{"ids", {stone, 1}}}, "refused_in_use"},
      {"armament/upgrade_arm", {{"base_id", 1}, {"merge_ids", {shield}}}, "refused_unfit"},
      {"armament/append_soul_by_vorn",
       {{"base_id", 1}, {"add_id", twin}, {"slot_idx", 1}},
       "refused_unfit"},
      {"armament/append_soul_by_material",
       {{"base_id", 1}, {"add_id", stone}, {"slot_idx", 0}},
       "refused_unfit"},
      {"armament/remove_soul", {{"base_id", 1}, {"slot_idx", 4}}, "refused_unfit"},
      {"game/start", {{"dungeon_id", 1}}, "refused_no_stamina"},
      {"game/start", {{"dungeon_id", 2}}, "refused_not_reached"},
      {"game/start", {{"dungeon_id", 7}}, "refused_no_item"},
      {"game/start", {{"dungeon_id", 99}}, "refused_not_allowed"},  // the developers' ground
      {"game/start", {{"dungeon_id", 5}}, "refused_unknown"},       // the tower
      {"game/result", {{"dungeon_id", 1}, {"gold", 500}}, "no_run"},
      {"game/do_continue", {{"dungeon_id", 1}}, "refused_no_run"},
      {"event/ruzudud/update", {{"soul", 3}}, "refused_no_run"},
      {"lot/draw", {{"kind", "PREMIUM"}, {"num", 1}}, "refused_no_emerald"},
      {"lot/draw", {{"kind", "PREMIUM"}, {"num", -1}}, "refused_malformed"},
      {"lot/draw", {{"kind", "NORMAL"}, {"num", 1}}, "refused_no_scale"},
      {"lot/draw", {{"kind", "TICKET1001"}, {"num", 6}}, "refused_no_item"},
      {"lot/draw", {{"kind", "EXCHANGE30600"}, {"num", 10}}, "refused_unknown"},
      {"lot/draw", {{"kind", "DUEL"}, {"num", 1}}, "refused_not_allowed"},
      {"user/add", {{"emerald", 50}}, "refused_not_allowed"},
      {"query/pvp_dummy", Json::object(), "refused_not_allowed"},
      {"pvp/battle", {{"debug_dummy_id", 551}}, "refused_not_allowed"},
      {"pvp/battle", Json::object(), "refused_no_name"},
      {"pvp/battle_result", {{"history_id", 1}, {"winner", 0}}, "refused_no_run"},
      {"solo_duel/clear", {{"id", 1}, {"cleared", true}}, "refused_no_run"},
      {"shop/buy_emerald_shop_item", {{"id", "changejewel"}}, "refused_not_reached"},
      {"shop/buy_emerald_shop_item", {{"id", "lunch"}}, "refused_no_emerald"},
      {"user/restore_dp", Json::object(), "refused_already_full"},
      {"user/use_item", {{"stack_item_id", 2003}}, "refused_already_full"},
      {"user/use_item", {{"stack_item_id", 33}}, "refused_other_incense"},
      {"user/use_item", {{"stack_item_id", 1001}}, "refused_unfit"},
      {"user/placement_reward",
       {{"request_id", "r"}, {"item_id", "gold"}, {"quantity", 50}},
       "refused_offer"},
      {"presents/destroy", {{"id", 1}}, "refused_unfit"},  // unread
      {"presents/read_and_draw", {{"id", 1}}, "refused_unfit"},
      {"quests/give_reward", {{"quest_id", 101}}, "refused_not_reached"},
      {"friend/link", {{"target_id", 556}}, "refused_withdrawn"},  // who does not ask
      {"friend/signal", {{"target_id", server.Profile().Id}}, "refused_no_player"},
      {"friend/search",
       {{"user_code", std::to_string(server.Profile().UserCode)}},
       "refused_oneself"},
      {"user/set_name", {{"name", " "}}, "empty"},
      {"user/set_name", {{"name", "あいうえおかきくけこさしす"}}, "too_long"},
      {"user/set_name", {{"name", "[FF0000]Red"}}, "markup"},
      {"user/set_name", {{"name", "Mira\U0001F409"}}, "unreadable"},  // a dragon, which no font has
      {"user/set_name", {{"name", "\u200B"}}, "unreadable"},          // nothing to be seen
      {"user/set_name", {{"name", "Mi\u2028ra"}}, "unreadable"},      // the end of a line
      {"user/register_serial_code", {{"serial_code", "' OR 1=1 --"}}, "unknown"},
      {"user/register_invite_id", {{"invite_id", server.Profile().InviteId}}, "own"},
      {"user_moving/execute", {{"moving_code", ""}}, "unknown"},
  };
  // The file has to exist, for the result is used without a check. Each reason must stand there in
  // capitals before a bar, as "REFUSED_IN_USE |" does, so a new reason needs its text as well.
  const std::string texts =
      *engine::Files::Read(SourceFolder() / "content/tables/string_data-server.txt");
  // Taken after the account is prepared and the table of cases is built, so that neither counts as
  // a change.
  const std::string before = Kept();
  for (const auto& [call, body, why] : cases) {
    // Names the call and its body in a failure, which the shared lines below could not tell apart.
    SCOPED_TRACE(call + body.dump());
    EXPECT_EQ(Caller::Objection(game.Call(call, body)), why);
    EXPECT_THAT(texts, testing::HasSubstr(AsciiUpper(why) + " |"));
    // Stops at the first change, because each later case would be compared with the same old state
    // and fail along with it.
    ASSERT_EQ(Kept(), before);
  }
}

// Whatever stands in the members that calls read: no call breaks down, and none brings riches.
TEST_F(Refusals, NonsenseGainsNothing) {
  game("user/login_bonus");
  // Two adverts are what a day pays. With these, the login bonus and the gold of gifts used up
  // beforehand, a gain further down can't be a rightful one.
  game("user/ad_callback");
  game("user/ad_callback");
  game("user/add", {{"gold", 1}});
  server.Change([](Account& me) { me.GiftGoldOfDay = me.world.numbers.MostGiftGoldOfDay; });
  const gameserver::Profile before = server.Profile();
  // Nothing, a negative, the largest number, a text, and a list with unfit members. The account is
  // not reset between them, so the check at the end covers the gains of all five rounds together.
  for (const Json& value :
       {Json(), Json(-1), Json(INT64_MAX), Json("x"), Json::array({-1, nullptr})}) {
    Json body;
    // One body carries the same value under every name here, and a handler picks out those it
    // reads. A call that reads a new name is tested with nonsense only once that name is added.
    for (const char* key : {"id",
                            "ids",
                            "base_id",
                            "merge_ids",
                            "num",
                            "kind",
                            "gold",
                            "emerald",
                            "dungeon_id",
                            "stats",
                            "users",
                            "target_id",
                            "stack_item_id",
                            "area_id",
                            "quest_id",
                            "slot_idx",
                            "pref",
                            "name",
                            "status",
                            "history_id",
                            "vorn_ids",
                            "latest_present_id",
                            "quantity",
                            "user_code"}) {
      body[key] = value;
    }
    // The list comes from the server itself, so a new call is tested without being named here.
    for (const gameserver::Handler& handler : gameserver::AllHandlers()) {
      if (handler.name == "login") continue;
      const Json answer = game.Call(std::string(handler.name), body);
      // An answer without an error passes as well, because the missing value is replaced by the
      // one expected. Any other error fails and is printed with the handler's name.
      EXPECT_EQ(answer.value("error", "show_dialog"), "show_dialog") << handler.name << answer;
    }
  }
  const gameserver::Profile after = server.Profile();
  // Spending is allowed, gaining is not. The last vorn id must be exactly the same, for it would
  // show a card handed out even if the card were gone again by now.
  EXPECT_LE(after.Gold, before.Gold);
  EXPECT_LE(after.Emerald, before.Emerald);
  EXPECT_EQ(after.LastVornId, before.LastVornId);
}

TEST_F(Refusals, NeedALoginAndABodyThatAGameWouldSend) {
  // Sends the text as it stands and without headers, so neither a login nor well-formed JSON is
  // added on the way.
  const auto post = [&](const char* call, const std::string& body) {
    return server.Answer({"POST", TestServer::kAddress + std::string("api/") + call, {}, body});
  };
  EXPECT_EQ(ReadJson(post("user/get_all", "{}").body)["error"], "require_relogin");
  // Brackets nested 400,000 deep are correct JSON, but reading them by recursion could use up the
  // stack and end the whole server. It has to answer 400 like the others.
  const std::string deep =
      "{\"pref\":" + std::string(400'000, '[') + std::string(400'000, ']') + "}";
  // The other three are no text at all, JSON that is not an object, and an object that breaks off.
  for (const std::string& body : {std::string(), std::string("[]"), std::string("{"), deep}) {
    EXPECT_EQ(post("version", body).status, 400);
  }
  // The game cannot make itself a developer.
  EXPECT_EQ(game("login", {{"device_id", "a"}, {"local_role", "dev"}})["role"], "");
}

}  // namespace
